/*
 * Gives POINT, SIZE and RECT constructors and arithmetic, and declares the plain rectangle
 * functions. The classes add no fields of their own, so they convert freely from and to the plain
 * structures. CRect changes its edges through a few basic overloads that the others call, and
 * leaves tests and set operations to the plain functions, called with :: because its members hide
 * them. Edges are taken as given: nothing puts them in order until NormalizeRect() is called.
 */
#pragma once
// Points, sizes and rectangles, as plain functions and as the classes CPoint, CSize and CRect.

#include "platform/base/Types.h"

// Fails only for null. Crossed edges are stored as they come.
BOOL SetRect(LPRECT rect, int left, int top, int right, int bottom);
BOOL SetRectEmpty(LPRECT rect);
BOOL CopyRect(LPRECT target, const RECT* source);
BOOL IsRectEmpty(const RECT* rect);
// Compares edges, not areas: two empty rectangles with different edges differ. Null equals
// nothing, not even another null.
BOOL EqualRect(const RECT* first, const RECT* second);
// The right and the bottom edge are outside.
BOOL PtInRect(const RECT* rect, POINT point);
// Both sides move by x, so the width grows by twice that much.
BOOL InflateRect(LPRECT rect, int x, int y);
BOOL OffsetRect(LPRECT rect, int x, int y);
// Without a common area the target becomes all zeros and the result is FALSE.
BOOL IntersectRect(LPRECT target, const RECT* first, const RECT* second);
// An empty rectangle adds nothing.
BOOL UnionRect(LPRECT target, const RECT* first, const RECT* second);
// Cuts only where a rectangle remains.
BOOL SubtractRect(LPRECT target, const RECT* source, const RECT* cut);

// Declared ahead because the operators of CSize name both classes before they are defined.
class CPoint;
class CRect;

class CSize : public SIZE
{
public:
    constexpr CSize() : SIZE{0, 0} {}
    constexpr CSize(int width, int height) : SIZE{width, height} {}
    constexpr CSize(const SIZE& size) : SIZE(size) {}
    // Explicit, so that a point turns into a size only where the code says so.
    constexpr explicit CSize(const POINT& point) : SIZE{point.x, point.y} {}
    // The low word is the width and the high word the height, both signed: 0xFFFF0005 gives 5 and
    // -1.
    constexpr explicit CSize(DWORD packed) : SIZE{SHORT(LOWORD(packed)), SHORT(HIWORD(packed))} {}

    void SetSize(int width, int height) { *this = CSize(width, height); }

    constexpr bool operator==(const SIZE& size) const { return cx == size.cx && cy == size.cy; }
    constexpr CSize& operator+=(const SIZE& size) { return *this = CSize(cx + size.cx, cy + size.cy); }
    constexpr CSize& operator-=(const SIZE& size) { return *this = CSize(cx - size.cx, cy - size.cy); }
    constexpr CSize operator+(const SIZE& size) const { return {cx + size.cx, cy + size.cy}; }
    constexpr CSize operator-(const SIZE& size) const { return {cx - size.cx, cy - size.cy}; }
    constexpr CSize operator-() const { return {-cx, -cy}; }
    // Only declared here, as CPoint is still incomplete. The body follows that class.
    constexpr CPoint operator+(const POINT& point) const;
    constexpr CPoint operator-(const POINT& point) const;
    CRect operator+(const RECT* rect) const;
    CRect operator-(const RECT* rect) const;
};

class CPoint : public POINT
{
public:
    constexpr CPoint() : POINT{0, 0} {}
    constexpr CPoint(int left, int top) : POINT{left, top} {}
    constexpr CPoint(const POINT& point) : POINT(point) {}
    constexpr explicit CPoint(const SIZE& size) : POINT{size.cx, size.cy} {}
    // A position as messages carry it: two signed halves.
    constexpr explicit CPoint(LPARAM packed) : POINT{GET_X_LPARAM(packed), GET_Y_LPARAM(packed)} {}

    void SetPoint(int left, int top) { *this = CPoint(left, top); }
    void Offset(int dx, int dy) { *this = CPoint(x + dx, y + dy); }
    void Offset(const POINT& point) { Offset(point.x, point.y); }
    void Offset(const SIZE& size) { Offset(size.cx, size.cy); }

    constexpr bool operator==(const POINT& point) const { return x == point.x && y == point.y; }
    constexpr CPoint& operator+=(const SIZE& size) { return *this = CPoint(x + size.cx, y + size.cy); }
    constexpr CPoint& operator-=(const SIZE& size) { return *this = CPoint(x - size.cx, y - size.cy); }
    constexpr CPoint& operator+=(const POINT& point) { return *this = CPoint(x + point.x, y + point.y); }
    constexpr CPoint& operator-=(const POINT& point) { return *this = CPoint(x - point.x, y - point.y); }
    constexpr CPoint operator+(const SIZE& size) const { return {x + size.cx, y + size.cy}; }
    constexpr CPoint operator-(const SIZE& size) const { return {x - size.cx, y - size.cy}; }
    constexpr CPoint operator+(const POINT& point) const { return {x + point.x, y + point.y}; }
    // The distance between two points is a size, while the sum above stays a point.
    constexpr CSize operator-(const POINT& point) const { return {x - point.x, y - point.y}; }
    constexpr CPoint operator-() const { return {-x, -y}; }
    CRect operator+(const RECT* rect) const;
    CRect operator-(const RECT* rect) const;
};

constexpr CPoint CSize::operator+(const POINT& point) const
{
    return {cx + point.x, cy + point.y};
}
constexpr CPoint CSize::operator-(const POINT& point) const
{
    return {cx - point.x, cy - point.y};
}

class CRect : public RECT
{
public:
    constexpr CRect() : RECT{0, 0, 0, 0} {}
    constexpr CRect(int l, int t, int r, int b) : RECT{l, t, r, b} {}
    constexpr CRect(const RECT& rect) : RECT(rect) {}
    // Reads through the pointer at once, so it must not be null. This also holds for the members
    // that build a CRect from a pointer, such as CopyRect().
    constexpr CRect(const RECT* rect) : RECT(*rect) {}
    // The size is added to the corner: {5,5} with {10,20} gives {5,5,15,25}. A negative size gives
    // crossed edges.
    constexpr CRect(const POINT& point, const SIZE& size) : RECT{point.x, point.y, point.x + size.cx, point.y + size.cy}
    {
    }
    constexpr CRect(const POINT& topLeft, const POINT& bottomRight)
        : RECT{topLeft.x, topLeft.y, bottomRight.x, bottomRight.y}
    {
    }

    // Lets a CRect be passed without & where a pointer is wanted. The pointer leads to this object
    // and lasts no longer than it does.
    operator LPRECT() { return this; }
    operator LPCRECT() const { return this; }

    // Negative when the edges are crossed.
    constexpr int Width() const { return right - left; }
    constexpr int Height() const { return bottom - top; }
    constexpr CSize Size() const { return {Width(), Height()}; }
    // A reference into the rectangle, not a copy: setting TopLeft().x sets left.
    CPoint& TopLeft() { return *reinterpret_cast<CPoint*>(&left); }
    CPoint& BottomRight() { return *reinterpret_cast<CPoint*>(&right); }
    const CPoint& TopLeft() const { return *reinterpret_cast<const CPoint*>(&left); }
    const CPoint& BottomRight() const { return *reinterpret_cast<const CPoint*>(&right); }
    // The division rounds towards zero: edges 0 and 5 give 2, but -5 and 0 give -2.
    constexpr CPoint CenterPoint() const { return {(left + right) / 2, (top + bottom) / 2}; }

    BOOL IsRectEmpty() const { return ::IsRectEmpty(this); }
    // Stricter than empty: {5,5,5,5} is empty but not null.
    BOOL IsRectNull() const { return !left && !top && !right && !bottom; }
    BOOL PtInRect(POINT point) const { return ::PtInRect(this, point); }
    BOOL EqualRect(const RECT* rect) const { return ::EqualRect(this, rect); }

    void SetRect(int l, int t, int r, int b) { *this = CRect(l, t, r, b); }
    void SetRect(POINT topLeft, POINT bottomRight) { *this = CRect(topLeft, bottomRight); }
    void SetRectEmpty() { *this = CRect(); }
    void CopyRect(const RECT* rect) { *this = CRect(rect); }
    void SwapLeftRight();
    void NormalizeRect();

    void InflateRect(int x, int y) { InflateRect(x, y, x, y); }
    void InflateRect(SIZE size) { InflateRect(size.cx, size.cy); }
    // The four fields are amounts for the four sides here, not a place.
    void InflateRect(const RECT* rect) { InflateRect(rect->left, rect->top, rect->right, rect->bottom); }
    // The other overloads end up here. Positive amounts push every edge outwards: {10,10,20,20}
    // with 1, 2, 3, 4 becomes {9,8,23,24}.
    void InflateRect(int l, int t, int r, int b) { *this = CRect(left - l, top - t, right + r, bottom + b); }
    // Nothing stops at zero: a width of 10 deflated by 6 becomes -2.
    void DeflateRect(int x, int y) { InflateRect(-x, -y); }
    void DeflateRect(SIZE size) { InflateRect(-size.cx, -size.cy); }
    void DeflateRect(const RECT* rect) { DeflateRect(rect->left, rect->top, rect->right, rect->bottom); }
    void DeflateRect(int l, int t, int r, int b) { InflateRect(-l, -t, -r, -b); }

    void OffsetRect(int x, int y) { *this = CRect(left + x, top + y, right + x, bottom + y); }
    void OffsetRect(SIZE size) { OffsetRect(size.cx, size.cy); }
    void OffsetRect(POINT point) { OffsetRect(point.x, point.y); }
    // Shifts by the distance from the present edge, so the size is kept: {10,0,30,5} moved to 0 is
    // offset by -10 and becomes {0,0,20,5}.
    void MoveToX(int x) { OffsetRect(x - left, 0); }
    void MoveToY(int y) { OffsetRect(0, y - top); }
    void MoveToXY(int x, int y) { OffsetRect(x - left, y - top); }
    void MoveToXY(POINT point) { MoveToXY(point.x, point.y); }

    // The result replaces this rectangle, which may itself be one of the sources.
    BOOL IntersectRect(const RECT* first, const RECT* second) { return ::IntersectRect(this, first, second); }
    BOOL UnionRect(const RECT* first, const RECT* second) { return ::UnionRect(this, first, second); }
    BOOL SubtractRect(const RECT* source, const RECT* cut) { return ::SubtractRect(this, source, cut); }

    constexpr bool operator==(const RECT& rect) const
    {
        return left == rect.left && top == rect.top && right == rect.right && bottom == rect.bottom;
    }
    void operator+=(POINT point) { OffsetRect(point); }
    void operator+=(SIZE size) { OffsetRect(size); }
    // A rectangle pointer inflates, while a point or a size moves. Adding {1,1,1,1} to
    // {10,10,20,20} gives {9,9,21,21}, not a union.
    void operator+=(const RECT* rect) { InflateRect(rect); }
    void operator-=(POINT point) { OffsetRect(-point.x, -point.y); }
    void operator-=(SIZE size) { OffsetRect(-size.cx, -size.cy); }
    void operator-=(const RECT* rect) { DeflateRect(rect); }
    // Leaves all zeros when the two have nothing in common.
    void operator&=(const RECT& rect) { ::IntersectRect(this, this, &rect); }
    // Gives the smallest rectangle around both, so it may cover area that neither has: {0,0,1,1}
    // and {9,9,10,10} give {0,0,10,10}.
    void operator|=(const RECT& rect) { ::UnionRect(this, this, &rect); }
    // This and the operators below change a copy through the matching assignment operator, so both
    // follow the same rules and this object stays as it is.
    CRect operator+(POINT point) const
    {
        CRect result(*this);
        result += point;
        return result;
    }
    CRect operator+(SIZE size) const
    {
        CRect result(*this);
        result += size;
        return result;
    }
    CRect operator+(const RECT* rect) const
    {
        CRect result(*this);
        result += rect;
        return result;
    }
    CRect operator-(POINT point) const
    {
        CRect result(*this);
        result -= point;
        return result;
    }
    CRect operator-(SIZE size) const
    {
        CRect result(*this);
        result -= size;
        return result;
    }
    CRect operator-(const RECT* rect) const
    {
        CRect result(*this);
        result -= rect;
        return result;
    }
    CRect operator&(const RECT& rect) const
    {
        CRect result(*this);
        result &= rect;
        return result;
    }
    CRect operator|(const RECT& rect) const
    {
        CRect result(*this);
        result |= rect;
        return result;
    }

    // Returns the scaled rectangle and leaves this one alone.
    CRect MulDiv(int multiplier, int divisor) const;
};

// The same as the rectangle plus the size. The pointer must not be null.
inline CRect CSize::operator+(const RECT* rect) const
{
    return CRect(rect) + *this;
}
// Despite the order of the operands, the rectangle is moved back by the size: {5,5} minus
// {10,10,20,20} gives {5,5,15,15}.
inline CRect CSize::operator-(const RECT* rect) const
{
    return CRect(rect) - *this;
}
inline CRect CPoint::operator+(const RECT* rect) const
{
    return CRect(rect) + *this;
}
// Here too the rectangle is what moves, back by the point's coordinates.
inline CRect CPoint::operator-(const RECT* rect) const
{
    return CRect(rect) - *this;
}
