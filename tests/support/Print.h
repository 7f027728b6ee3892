/*
 * GoogleTest finds these PrintTo overloads by the argument's type when an assertion fails, and
 * prints their text in place of raw bytes. Points and sizes print as pairs of numbers, rectangles
 * by their four edges.
 */
#pragma once
// How failed tests print rectangles, points, sizes and texts.

#include <ostream>

#include "graphics/ZynRect.h"

inline void PrintTo(const POINT& point, std::ostream* out)
{
    *out << '(' << point.x << ", " << point.y << ')';
}
inline void PrintTo(const CPoint& point, std::ostream* out)
{
    // The cast picks the POINT overload; without it this function would call itself without end.
    PrintTo(static_cast<const POINT&>(point), out);
}
inline void PrintTo(const CZynPoint& point, std::ostream* out)
{
    *out << '(' << point.x << ", " << point.y << ')';
}
inline void PrintTo(const SIZE& size, std::ostream* out)
{
    *out << size.cx << " x " << size.cy;
}
inline void PrintTo(const CSize& size, std::ostream* out)
{
    PrintTo(static_cast<const SIZE&>(size), out);
}
inline void PrintTo(const CZynSize& size, std::ostream* out)
{
    *out << size.cx << " x " << size.cy;
}

// Reads just the four edges by name, so one body serves types that share no base.
template <class Rect>
void PrintEdges(const Rect& rect, std::ostream* out)
{
    *out << "(left " << rect.left << ", top " << rect.top << ", right " << rect.right << ", bottom " << rect.bottom
         << ')';
}
inline void PrintTo(const RECT& rect, std::ostream* out)
{
    PrintEdges(rect, out);
}
inline void PrintTo(const CRect& rect, std::ostream* out)
{
    PrintEdges(rect, out);
}
inline void PrintTo(const CZynRect& rect, std::ostream* out)
{
    PrintEdges(rect, out);
}

// The quotes make an empty text visible.
inline void PrintTo(const CString& text, std::ostream* out)
{
    *out << '"' << platform::ToUtf8(text.GetString()) << '"';
}
