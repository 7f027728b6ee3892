#pragma once
// Numbers that people type and paste, with the signs of their country.

#include <limits>
#include <optional>
#include <string_view>

#include "platform/base/String.h"

namespace platform
{

// Whether this sign parts the thousands of the text's first number, as in 1.234.567 or India's 12,34,567. It doesn't in
// 0.125, 1234.567 and 1.5.
bool PartsThousands(std::u16string_view text, char16_t sign);

std::optional<double> ReadWrittenReal(CString text); // 1.5, and 1,5 or 1.234,5 where people write it so
std::optional<__int128> ReadWrittenWhole(CString text);

template <class Number>
bool ReadWrittenWhole(const CString& text, Number& value)
{
    const std::optional<__int128> number = ReadWrittenWhole(text);
    if (!number || *number < std::numeric_limits<Number>::min() || *number > std::numeric_limits<Number>::max())
        return false;
    value = Number(*number);
    return true;
}

}
