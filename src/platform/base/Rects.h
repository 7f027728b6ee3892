/*
 * Small helpers that read RECT and POINT and return new values without changing their arguments.
 * Right and bottom lie outside the rectangle: one from 0 to 10 doesn't contain 10 and doesn't
 * touch one that begins at 10.
 */
#pragma once
// Rectangles as values.

#include <algorithm>

#include "platform/base/Types.h"

namespace platform
{

inline int Width(const RECT& rect)
{
    return rect.right - rect.left;
}
inline int Height(const RECT& rect)
{
    return rect.bottom - rect.top;
}
inline bool IsEmpty(const RECT& rect)
{
    return rect.left >= rect.right || rect.top >= rect.bottom;
}
inline RECT Moved(const RECT& rect, int dx, int dy)
{
    return {rect.left + dx, rect.top + dy, rect.right + dx, rect.bottom + dy};
}
inline RECT Moved(const RECT& rect, POINT by)
{
    return Moved(rect, by.x, by.y);
}
inline RECT Common(const RECT& a, const RECT& b)
{
    const RECT result{std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right),
                      std::min(a.bottom, b.bottom)};
    // Without overlap the edges cross, such as left 20 and right 10, so the answer becomes all
    // zeros.
    return IsEmpty(result) ? RECT{} : result;
}
inline bool Touch(const RECT& a, const RECT& b)
{
    return a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;
}
inline bool Contains(const RECT& rect, POINT point)
{
    return point.x >= rect.left && point.x < rect.right && point.y >= rect.top && point.y < rect.bottom;
}

}
