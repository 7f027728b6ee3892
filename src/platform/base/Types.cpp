/*
 * Scales an int by a fraction through a 64-bit product, so that the multiplication can't overflow
 * before the division.
 */
#include "platform/base/Types.h"

#include <cstdlib>

int MulDiv(int number, int numerator, int denominator)
{
    if (denominator == 0)
        return -1;
    std::int64_t product = std::int64_t(number) * numerator;
    std::int64_t divisor = denominator;
    std::int64_t half = std::llabs(divisor) / 2;
    // Works on magnitudes and restores the sign afterwards: -5 * 1 / 2 gives (5 + 1) / 2 = 3, then
    // -3.
    std::int64_t result = (std::llabs(product) + half) / std::llabs(divisor);
    if ((product < 0) != (divisor < 0))
        result = -result;
    return result == int(result) ? int(result) : -1;
}
