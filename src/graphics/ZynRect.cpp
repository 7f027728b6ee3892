/*
 * Changes and combines rectangles by their four edges. Edges may be reversed, and such a rectangle
 * counts as empty until NormalizeRect puts them in order. Intersection and union build their
 * result before assigning it, so either argument may be the rectangle itself.
 */
#include "graphics/ZynRect.h"

#include <algorithm>
#include <utility>

#include "graphics/GeometryMath.h"

void CZynRect::SetSize(const CZynSize& size)
{
    right = left + size.cx;
    bottom = top + size.cy;
}

void CZynRect::NormalizeRect()
{
    if (left > right)
        std::swap(left, right);
    if (top > bottom)
        std::swap(top, bottom);
}

void CZynRect::SwapTopBottom()
{
    std::swap(top, bottom);
}

void CZynRect::OffsetRect(double dx, double dy)
{
    left += dx;
    right += dx;
    top += dy;
    bottom += dy;
}

// The order here is left, top, right, bottom, unlike the constructor's left, right, top, bottom.
void CZynRect::InflateRect(double dl, double dt, double dr, double db)
{
    left -= dl;
    top -= dt;
    right += dr;
    bottom += db;
}

void CZynRect::DeflateRect(double dl, double dt, double dr, double db)
{
    InflateRect(-dl, -dt, -dr, -db);
}

BOOL CZynRect::IntersectRect(const CZynRect& first, const CZynRect& second)
{
    *this = CZynRect(std::max(first.left, second.left), std::min(first.right, second.right),
                     std::max(first.top, second.top), std::min(first.bottom, second.bottom));
    // Rectangles that merely touch have no common area: 0 to 10 and 10 to 20 give left 10 and
    // right 10, which is empty.
    if (!IsRectEmpty())
        return TRUE;
    SetRectEmpty();
    return FALSE;
}

void CZynRect::UnionRect(const CZynRect& first, const CZynRect& second)
{
    // An empty rectangle must not take part, or its zero edges would stretch the result to the
    // origin.
    if (first.IsRectEmpty() || second.IsRectEmpty()) {
        *this = first.IsRectEmpty() ? second : first;
        return;
    }
    *this = CZynRect(std::min(first.left, second.left), std::max(first.right, second.right),
                     std::min(first.top, second.top), std::max(first.bottom, second.bottom));
}

BOOL CZynEllipse::PtInEllipse(const CZynPoint& point) const
{
    return IsPointInEllipse(center, radiusX, radiusY, point);
}
