#pragma once
// Shapes as sets of pixels: what a polygon, an ellipse or a stroke of a pen covers.

#include <cstdint>
#include <functional>
#include <span>
#include <vector>

#include "platform/gdi/Region.h"

namespace platform
{

// In sixteenths of a pixel. Whole numbers of pixels lie on the pixels' centres.
struct FixPoint {
    std::int64_t x, y;
};
constexpr int FixOne = 16;
using Figure = std::vector<FixPoint>;

Figure ToFigure(std::span<const POINT> points);
// A pixel belongs to a polygon when its centre lies within, or on a left or upper edge: neighbours never share one.
// Gives the pieces of the rows, from top to bottom and from left to right, some dozens at a time.
using TakeSpans = std::function<void(std::span<const RECT> spans)>;
void ScanFigures(std::span<const Figure> figures, int fillMode, const RECT& limit, const TakeSpans& take);
Region FillFigures(std::span<const Figure> figures, int fillMode, const RECT& limit);

Region EllipseRegion(const RECT& box);
Region RoundRectRegion(const RECT& box, int width, int height);
// The pixels that lie less than so far from the region's edge, inside.
Region FrameOf(const Region& region, int width, int height);

// A curve or an arc as points less than a pixel apart.
Figure FlattenBezier(std::span<const POINT> points);
Figure FlattenArc(const RECT& box, double start, double sweep); // radians, anticlockwise from the right

// Pixels of a line of width 1, gathered in drawing order, so that dashes run on over its corners.
class ThinLine
{
public:
    // `dashes` are lengths of ink and gap in turn; none: a solid line.
    ThinLine(const RECT& limit, std::vector<int> dashes) : m_limit(limit), m_dashes(std::move(dashes)) {}

    void Draw(POINT from, POINT to); // without the last pixel
    void DrawCurve(const Figure& figure);

    Region Ink() const { return Gather(m_ink); }
    Region Gaps() const { return Gather(m_gaps); }

private:
    static Region Gather(std::vector<RECT> runs);
    void Add(int x, int y, std::int64_t step);

    RECT m_limit;
    std::vector<int> m_dashes;
    std::int64_t m_step = 0;
    std::vector<RECT> m_ink;
    std::vector<RECT> m_gaps;
};

// Calls plot(x, y, step) for the pixels from `from` up to but without `to` that lie within the limit. Where the line
// runs exactly between two pixels it takes the upper or left one, whichever end it starts from.
template <class Plot>
void WalkLine(POINT from, POINT to, const RECT& limit, Plot plot)
{
    std::int64_t dx = std::int64_t(to.x) - from.x, dy = std::int64_t(to.y) - from.y;
    std::int64_t width = dx < 0 ? -dx : dx, height = dy < 0 ? -dy : dy;
    bool isSteep = height > width;
    std::int64_t length = isSteep ? height : width, side = isSteep ? width : height;
    if (!length)
        return;
    int majorStep = (isSteep ? dy : dx) < 0 ? -1 : 1, minorStep = (isSteep ? dx : dy) < 0 ? -1 : 1;
    std::int64_t major = isSteep ? from.y : from.x, minor = isSteep ? from.x : from.y;
    std::int64_t low = isSteep ? limit.top : limit.left, high = (isSteep ? limit.bottom : limit.right) - 1;
    std::int64_t first = majorStep > 0 ? low - major : major - high, last = majorStep > 0 ? high - major : major - low;
    first = first < 0 ? 0 : first;
    last = last < length ? last : length - 1;
    if (first > last)
        return;
    // The distance from the line's start in units of 1 / (2 * length), moved by half a pixel.
    std::int64_t bias = minorStep > 0 ? length - 1 : length;
    __int128 position = __int128(first) * side * 2 + bias;
    std::int64_t whole = std::int64_t(position / (2 * length)), rest = std::int64_t(position % (2 * length));
    for (std::int64_t step = first; step <= last; ++step) {
        int along = int(major + majorStep * step), across = int(minor + minorStep * whole);
        if (isSteep ? across >= limit.left && across < limit.right : across >= limit.top && across < limit.bottom)
            plot(isSteep ? across : along, isSteep ? along : across, step);
        rest += 2 * side;
        if (rest >= 2 * length) {
            rest -= 2 * length;
            ++whole;
        }
    }
}

enum class LineCap { Round, Square, Flat };
enum class LineJoin { Round, Bevel, Miter };
struct WidePen {
    double width = 1; // pixels
    LineCap cap = LineCap::Round;
    LineJoin join = LineJoin::Round;
    double miterLimit = 10;
    std::vector<double> dashes; // pixels of ink and gap in turn
};
Region StrokeFigures(std::span<const Figure> figures, bool isClosed, const WidePen& pen, const RECT& limit);

}
