#pragma once
// A tab that grows narrower in steps. Each of its two edges consists of separate strokes.

#include <utility>
#include <vector>

#include "core/ZynCommonTools.h"

namespace theme
{

struct SteppedOutline {
    std::vector<CPoint> points; // down the left edge, wide end first, and up the right one
    int left, right;            // what is free for the content

    // Either edge may be steeper by a pixel.
    SteppedOutline(const CRect& tab, bool steepLeft, bool steepRight)
    {
        points = {{tab.left, tab.top}, {tab.left, tab.top + 2}};
        std::vector<CPoint> other = {{tab.right, tab.top}, {tab.right, tab.top + 2}};
        int x1 = tab.left + 1, x2 = tab.right - 1, y = tab.top + 2;
        const auto add = [&](CPoint a, CPoint b, CPoint c, CPoint d) {
            points.insert(points.end(), {a, b});
            other.insert(other.end(), {c, d});
        };
        for (; y < tab.bottom - 4; y += 2, x1++, x2--)
            add({x1, y}, {x1, y + 2}, {x2, y}, {x2, y + 2});
        x1 -= steepLeft;
        x2 += steepRight;
        left = x1 - 1;
        right = x2 + 1;
        for (; y < tab.bottom - 1; y++, x1++, x2--) {
            add({x1, y}, {x1 + 1, y + 1}, {x2, y}, {x2 - 1, y + 1});
            if (y + 2 == tab.bottom)
                add({x1 + 1, y + 1}, {x1 + 3, y + 1}, {x2, y + 1}, {x2 - 2, y + 1});
        }
        points.emplace_back(x1 + 2, tab.bottom);
        points.emplace_back(x2 - 2, tab.bottom);
        points.insert(points.end(), other.rbegin(), other.rend());
    }

    // With the device context's pen; `middle` lies between the edges.
    static void Draw(CDC* dc, const std::vector<CPoint>& points, CPoint middle, bool sideways = false)
    {
        for (size_t i = 0; i + 1 < points.size(); i += 2) {
            CPoint upper = points[i], lower = points[i + 1];
            if (upper.y > lower.y)
                std::swap(upper, lower);
            if (!sideways && upper.x > middle.x && lower.x > middle.x) {
                upper.x--;
                lower.x--;
            } else if (sideways && upper.y > middle.y && lower.y > middle.y) {
                upper.y--;
                lower.y--;
            }
            dc->MoveTo(upper);
            dc->LineTo(lower);
        }
    }
};

}
