/*
 * Supplies the small value types that the rectangles, polygons and matrices here are built from.
 * Both start at zero, convert implicitly from their Windows integer counterparts and compare
 * exactly, without tolerance.
 */
#pragma once
// Points and sizes in doubles: pixels of the target before any transform, y downward.

#include "platform/platform.h"

class CZynPoint
{
public:
    constexpr CZynPoint() = default;
    constexpr CZynPoint(double x, double y, double z = 0) : x(x), y(y), z(z) {}
    // Implicit on purpose of use: CZynPolygon::SetPoints hands POINTs straight to Add through it.
    constexpr CZynPoint(const POINT& point) : x(point.x), y(point.y) {}

    // Compares z too, so points that differ only in z are unequal although DistanceTo gives 0.
    constexpr bool operator==(const CZynPoint&) const = default;
    constexpr CZynPoint operator+(const CZynPoint& other) const { return {x + other.x, y + other.y, z + other.z}; }
    constexpr CZynPoint operator-(const CZynPoint& other) const { return {x - other.x, y - other.y, z - other.z}; }
    constexpr CZynPoint operator*(double factor) const { return {x * factor, y * factor, z * factor}; }
    constexpr CZynPoint operator/(double divisor) const { return {x / divisor, y / divisor, z / divisor}; }
    constexpr CZynPoint& operator+=(const CZynPoint& other) { return *this = *this + other; }
    constexpr CZynPoint& operator-=(const CZynPoint& other) { return *this = *this - other; }

    // In the plane; z does not count.
    double DistanceTo(const CZynPoint& other) const;

    double x = 0;
    double y = 0;
    double z = 0; // only charts in three dimensions use it
};

class CZynSize
{
public:
    constexpr CZynSize() = default;
    constexpr CZynSize(double cx, double cy) : cx(cx), cy(cy) {}
    constexpr CZynSize(const SIZE& size) : cx(size.cx), cy(size.cy) {}

    constexpr bool operator==(const CZynSize&) const = default;
    // One zero side is enough; negative sides do not count as empty.
    constexpr bool IsEmpty() const { return cx == 0 || cy == 0; }

    double cx = 0;
    double cy = 0;
};
