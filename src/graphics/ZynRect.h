#pragma once
// Rectangles in doubles, and what is described by one: ellipses and rounded rectangles.

#include "graphics/ZynPoint.h"

// The edges stand in the order left, right, top, bottom, also in constructors and in stored data.
class CZynRect
{
public:
    constexpr CZynRect() = default;
    constexpr CZynRect(double left, double right, double top, double bottom)
        : left(left), right(right), top(top), bottom(bottom)
    {
    }
    constexpr CZynRect(const CZynPoint& topLeft, const CZynSize& size)
        : left(topLeft.x), right(topLeft.x + size.cx), top(topLeft.y), bottom(topLeft.y + size.cy)
    {
    }
    constexpr CZynRect(const RECT& rect) : left(rect.left), right(rect.right), top(rect.top), bottom(rect.bottom) {}

    // Each edge loses its fraction.
    operator CRect() const { return {int(left), int(top), int(right), int(bottom)}; }

    constexpr bool operator==(const CZynRect&) const = default;

    constexpr double Width() const { return right - left; }
    constexpr double Height() const { return bottom - top; }
    constexpr CZynSize Size() const { return {right - left, bottom - top}; }
    constexpr CZynPoint TopLeft() const { return {left, top}; }
    constexpr CZynPoint BottomRight() const { return {right, bottom}; }
    constexpr CZynPoint CenterPoint() const { return {(left + right) / 2, (top + bottom) / 2}; }
    constexpr BOOL IsRectEmpty() const { return !(left < right && top < bottom); }
    // All four edges count as inside.
    constexpr BOOL PtInRect(const CZynPoint& point) const
    {
        return point.x >= left && point.x <= right && point.y >= top && point.y <= bottom;
    }

    void SetSize(const CZynSize& size);
    void SetRectEmpty() { *this = CZynRect(); }
    void NormalizeRect();
    void SwapTopBottom();
    void OffsetRect(double dx, double dy);
    void OffsetRect(const CZynPoint& offset) { OffsetRect(offset.x, offset.y); }
    void InflateRect(double left, double top, double right, double bottom);
    void InflateRect(double dx, double dy) { InflateRect(dx, dy, dx, dy); }
    void DeflateRect(double left, double top, double right, double bottom);
    void DeflateRect(double dx, double dy) { DeflateRect(dx, dy, dx, dy); }
    // Keeps what both have; all zero and FALSE when that is nothing.
    BOOL IntersectRect(const CZynRect& first, const CZynRect& second);
    BOOL IntersectRect(const CZynRect& other) { return IntersectRect(*this, other); }
    // The smallest rectangle around both; an empty one adds nothing.
    void UnionRect(const CZynRect& first, const CZynRect& second);

    double left = 0;
    double right = 0;
    double top = 0;
    double bottom = 0;
};

class CZynEllipse
{
public:
    constexpr CZynEllipse() = default;
    constexpr CZynEllipse(const CZynPoint& center, double radiusX, double radiusY)
        : center(center), radiusX(radiusX), radiusY(radiusY)
    {
    }
    // The one that touches the rectangle's edges.
    constexpr CZynEllipse(const CZynRect& rect)
        : center(rect.CenterPoint()), radiusX(rect.Width() / 2), radiusY(rect.Height() / 2)
    {
    }

    constexpr bool operator==(const CZynEllipse&) const = default;
    constexpr BOOL IsNull() const { return !(radiusX > 0 && radiusY > 0); }
    constexpr CZynRect GetRect() const
    {
        return {center.x - radiusX, center.x + radiusX, center.y - radiusY, center.y + radiusY};
    }
    BOOL PtInEllipse(const CZynPoint& point) const;

    CZynPoint center;
    double radiusX = 0;
    double radiusY = 0;
};

class CZynRoundedRect
{
public:
    constexpr CZynRoundedRect() = default;
    constexpr CZynRoundedRect(const CZynRect& rect, double radiusX, double radiusY)
        : rect(rect), radiusX(radiusX), radiusY(radiusY)
    {
    }

    constexpr bool operator==(const CZynRoundedRect&) const = default;

    CZynRect rect;
    double radiusX = 0;
    double radiusY = 0;
};
