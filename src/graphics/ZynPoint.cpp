/*
 * Measures plane distance with hypot, which avoids overflow from squaring large coordinates.
 */
#include "graphics/ZynPoint.h"

#include <cmath>

double CZynPoint::DistanceTo(const CZynPoint& other) const
{
    return std::hypot(other.x - x, other.y - y);
}
