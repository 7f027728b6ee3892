#pragma once
// Rectangles as values, so that a place can be named where it is needed:
//     DrawImage(dc, Centered(imageSize, Shrunk(button, 2)));
//     const CRect arrow = CutRight(content, arrowWidth); // content is what is left

#include "platform/platform.h"

// What is larger than the room reaches out on both sides.
inline CRect Centered(CSize size, const CRect& room)
{
    return CRect(CPoint(room.left + (room.Width() - size.cx) / 2, room.top + (room.Height() - size.cy) / 2), size);
}

inline CRect Shrunk(CRect rect, int x, int y) // on each side
{
    rect.DeflateRect(x, y);
    return rect;
}
inline CRect Shrunk(const CRect& rect, int by)
{
    return Shrunk(rect, by, by);
}
inline CRect Shrunk(CRect rect, int left, int top, int right, int bottom)
{
    rect.DeflateRect(left, top, right, bottom);
    return rect;
}

inline CRect Moved(CRect rect, int x, int y)
{
    rect.OffsetRect(x, y);
    return rect;
}
inline CRect Moved(const CRect& rect, CPoint by)
{
    return Moved(rect, by.x, by.y);
}

// Slices: each takes its part off the rectangle, at most all of it.
inline CRect CutLeft(CRect& rect, int width)
{
    CRect slice = rect;
    slice.right = rect.left = std::min(rect.left + width, std::max(rect.left, rect.right));
    return slice;
}
inline CRect CutTop(CRect& rect, int height)
{
    CRect slice = rect;
    slice.bottom = rect.top = std::min(rect.top + height, std::max(rect.top, rect.bottom));
    return slice;
}
inline CRect CutRight(CRect& rect, int width)
{
    CRect slice = rect;
    slice.left = rect.right = std::max(rect.right - width, std::min(rect.left, rect.right));
    return slice;
}
inline CRect CutBottom(CRect& rect, int height)
{
    CRect slice = rect;
    slice.top = rect.bottom = std::max(rect.bottom - height, std::min(rect.top, rect.bottom));
    return slice;
}
