/*
 * Turns outlines into regions and runs of pixels: filled polygons, ellipses, rounded rectangles,
 * frames, curves, and lines thin or wide. The points of a Figure are fixed point, with FixOne for
 * one pixel, so edges can be stepped in whole numbers without drift. Curves are flattened into
 * short sides, which ThinLine turns into single pixels and StrokeFigures into overlapping polygons
 * built by a Stroker. Those polygons and plain fills meet in ScanFigures, which walks the rows
 * from top to bottom and hands out spans; FillFigures gathers these into a Region.
 */
#include "platform/gdi/Figures.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/gdi/Gdi.h"

namespace platform
{

namespace
{

// Further out nothing can be seen, and products of two distances still fit 64 bits.
constexpr std::int64_t Farthest = std::int64_t(1) << 26;

// Division in C++ cuts towards zero, which would round the wrong way for negative coordinates. -7
// / 2 gives -3 with a remainder, and the differing signs take off one more: -4.
std::int64_t FloorDivide(std::int64_t a, std::int64_t b)
{
    std::int64_t quotient = a / b;
    return quotient - (a % b != 0 && (a < 0) != (b < 0));
}
std::int64_t CeilDivide(std::int64_t a, std::int64_t b)
{
    return -FloorDivide(-a, b);
}

// One edge of a polygon, stepped exactly from row to row: `x` is the first pixel not left of it.
struct Edge {
    std::int64_t first, last; // rows, the last one excluded
    // `rest / divisor` is the part of a pixel carried along, with 0 <= rest < divisor. `step` and
    // `stepRest` split the slope per row in the same way, so an edge leaning left by 1/3 has a
    // step of -1 and a rest of 2/3.
    std::int64_t x, rest, divisor;
    std::int64_t step, stepRest;
    int direction;

    void Advance()
    {
        // Without a branch: nobody could foresee it.
        rest += stepRest;
        // Both parts are below `divisor`, so their sum holds at most one carry and one subtraction
        // is enough. `-carry` is all ones or zero and serves as a mask. At a slope of 1/3, x moves
        // on in every third row.
        std::int64_t carry = rest >= divisor;
        rest -= divisor & -carry;
        x += step + carry;
    }
};

void AddEdge(std::vector<Edge>& edges, FixPoint from, FixPoint to, const RECT& limit)
{
    // A level edge crosses no row; the sides that meet it bound the span.
    if (from.y == to.y)
        return;
    int direction = from.y < to.y ? 1 : -1;
    if (direction < 0)
        std::swap(from, to);
    Edge edge{};
    // A row y belongs to the edge when from.y <= y * FixOne < to.y, so a corner where one side
    // follows another downwards is met once, not twice. From 1.25 to 3 pixels only row 2 belongs.
    // Rows above the limit are jumped over, as the position is computed for the first row wanted.
    edge.first = std::max<std::int64_t>(CeilDivide(from.y, FixOne), limit.top);
    edge.last = std::min<std::int64_t>(CeilDivide(to.y, FixOne), limit.bottom);
    if (edge.first >= edge.last)
        return;
    std::int64_t dx = to.x - from.x, dy = to.y - from.y;
    edge.direction = direction;
    edge.divisor = dy * FixOne;
    // The crossing with the first row is `position / divisor` in pixels, and the added `divisor -
    // 1` turns the floor into a ceiling: 2.5 gives x = 3, and 3 stays 3. This surplus remains in
    // `rest`, so Advance keeps rounding up.
    std::int64_t position = from.x * dy + (edge.first * FixOne - from.y) * dx + edge.divisor - 1;
    edge.x = FloorDivide(position, edge.divisor);
    edge.rest = position - edge.x * edge.divisor;
    edge.step = FloorDivide(dx * FixOne, edge.divisor);
    edge.stepRest = dx * FixOne - edge.step * edge.divisor;
    edges.push_back(edge);
}

// How many pixels a row of an ellipse lacks on each side.
int Inset(int row, int width, int height)
{
    // `above` places the row's centre between -1 and 1, and `half` is the full width of the
    // ellipse there. A pixel counts when its centre is inside; 1e-9 keeps one that lies right on
    // the curve. For 4 by 4, row 0 has half = 2.65 and (3 - 2.65) / 2 = 0.18, hence an inset of 1;
    // row 1 has none.
    double above = (2.0 * row + 1 - height) / height;
    double half = width * std::sqrt(std::max(0.0, 1 - above * above));
    return std::max(0, int(std::ceil((width - 1 - half) / 2 - 1e-9)));
}

void AppendRow(Region& region, int y, int left, int right)
{
    RECT span{left, y, right, y + 1};
    if (left < right)
        region.Append(y, y + 1, {&span, 1});
}

}

Figure ToFigure(std::span<const POINT> points)
{
    Figure figure;
    figure.reserve(points.size());
    for (POINT point : points)
        figure.push_back({std::clamp<std::int64_t>(point.x, -Farthest, Farthest) * FixOne,
                          std::clamp<std::int64_t>(point.y, -Farthest, Farthest) * FixOne});
    return figure;
}

// Figures are taken as closed, the last point joining the first. Edges wait sorted by first row,
// enter `active` when y reaches them and leave at their end. `take` gets spans one row high, from
// top to bottom, and a row is not split between two calls, on which FillFigures relies.
void ScanFigures(std::span<const Figure> figures, int fillMode, const RECT& limit, const TakeSpans& take)
{
    std::vector<Edge> edges;
    for (const Figure& figure : figures)
        for (size_t i = 0; i < figure.size(); ++i)
            AddEdge(edges, figure[i], figure[(i + 1) % figure.size()], limit);
    std::ranges::sort(edges, {}, &Edge::first);

    std::vector<Edge> active;
    std::int64_t nextEnd = 0;
    constexpr size_t enough = 64;
    // Up to 63 spans may wait when a row begins. A row gives fewer spans than it has edges, so one
    // more place per edge is room enough.
    std::vector<RECT> spans(enough + edges.size());
    RECT* free = spans.data();
    auto flush = [&] {
        if (free != spans.data())
            take({spans.data(), free});
        free = spans.data();
    };
    size_t next = 0;
    for (std::int64_t y = edges.empty() ? 0 : edges[0].first; next < edges.size() || !active.empty(); ++y) {
        if (active.empty())
            y = edges[next].first;
        for (; next < edges.size() && edges[next].first == y; ++next) {
            // `nextEnd` is the nearest row at which an active edge ends, so the list need not be
            // searched for ended ones in the rows before.
            nextEnd = active.empty() ? edges[next].last : std::min(nextEnd, edges[next].last);
            active.push_back(edges[next]);
        }
        Edge *first = active.data(), *end = first + active.size();
        // Nearly sorted already: the order only changes where edges cross.
        for (Edge* edge = first + 1; edge < end; ++edge)
            for (Edge* place = edge; place != first && place->x < place[-1].x; --place)
                std::swap(*place, place[-1]);
        // Spans that touch become one.
        std::int64_t left = 0, right = INT64_MIN;
        auto add = [&] {
            if (left < right)
                *free++ = {LONG(left), LONG(y), LONG(right), LONG(y) + 1};
        };
        int winding = 0;
        for (Edge* edge = first; edge + 1 < end; ++edge) {
            // WINDING adds up the directions; otherwise the count flips between 0 and 1. For two
            // figures of the same direction, one inside the other, the counts are 1, 2, 1 and the
            // middle is filled, or 1, 0, 1 and it is a hole.
            winding += fillMode == WINDING ? edge->direction : winding ? -1 : 1;
            std::int64_t from = std::max<std::int64_t>(edge->x, limit.left);
            std::int64_t to = std::min<std::int64_t>(edge[1].x, limit.right);
            if (!winding || from >= to)
                continue;
            // 2 to 5 and 5 to 8 go on as one span, since 5 is not greater than 5; 6 to 8 would
            // start a new one. The first span always does, and add() then writes nothing because
            // `right` is still below `left`.
            if (from > right) {
                add();
                left = from;
            }
            right = to;
        }
        add();
        if (free >= spans.data() + enough)
            flush();
        for (Edge* edge = first; edge != end; ++edge)
            edge->Advance();
        if (y + 1 == nextEnd) {
            std::erase_if(active, [&](const Edge& edge) { return edge.last == nextEnd; });
            nextEnd = INT64_MAX;
            for (const Edge& edge : active)
                nextEnd = std::min(nextEnd, edge.last);
        }
    }
    flush();
}

Region FillFigures(std::span<const Figure> figures, int fillMode, const RECT& limit)
{
    Region region;
    ScanFigures(figures, fillMode, limit, [&](std::span<const RECT> spans) {
        while (!spans.empty()) {
            size_t count = 1;
            while (count < spans.size() && spans[count].top == spans[0].top)
                ++count;
            region.Append(spans[0].top, spans[0].bottom, spans.first(count));
            spans = spans.subspan(count);
        }
    });
    return region;
}

Region EllipseRegion(const RECT& box)
{
    return RoundRectRegion(box, box.right - box.left, box.bottom - box.top);
}

Region RoundRectRegion(const RECT& box, int width, int height)
{
    if (box.left >= box.right || box.top >= box.bottom)
        return {};
    width = std::min<int>(std::abs(width), box.right - box.left);
    height = std::min<int>(std::abs(height), box.bottom - box.top);
    if (!width || !height)
        return Region(box);
    Region region;
    // With an odd height the middle row of the ellipse has full width, so it can go to `middle`:
    // height 5 leaves 2 rows above and 2 below.
    int rounded = height / 2;
    // Rows that lie beyond every surface would only take their time.
    constexpr std::int64_t Reach = 1 << 17;
    auto toRow = [&](std::int64_t row) { return int(std::clamp<std::int64_t>(row, 0, rounded)); };
    for (int row = toRow(-Reach - box.top), end = toRow(Reach - box.top); row < end; ++row) {
        int inset = Inset(row, width, height);
        AppendRow(region, box.top + row, box.left + inset, box.right - inset);
    }
    RECT middle{box.left, box.top + rounded, box.right, box.bottom - rounded};
    region.Append(middle.top, middle.bottom, {&middle, 1});
    // The lower corners are the upper ones upside down. Counting `row` backwards still appends to
    // the region from top to bottom.
    for (int row = toRow(box.bottom + Reach) - 1, end = toRow(box.bottom - Reach); row >= end; --row) {
        int inset = Inset(row, width, height);
        AppendRow(region, box.bottom - 1 - row, box.left + inset, box.right - inset);
    }
    return region;
}

// Finds what lies far enough from the border and subtracts it. First the spans lose `width` on
// both sides; one no wider than 2 * width vanishes from `inside` and so belongs wholly to the
// frame.
Region FrameOf(const Region& region, int width, int height)
{
    Region inside;
    auto rects = region.Rects();
    std::vector<RECT> spans;
    for (size_t i = 0; i < rects.size();) {
        RECT band = rects[i];
        spans.clear();
        for (; i < rects.size() && rects[i].top == band.top; ++i)
            if (rects[i].right - rects[i].left > 2 * width)
                spans.push_back({rects[i].left + width, 0, rects[i].right - width, 0});
        inside.Append(band.top, band.bottom, spans);
    }
    if (region.IsRect()) {
        RECT bounds = region.Bounds();
        inside &= Region({bounds.left, bounds.top + height, bounds.right, bounds.bottom - height});
    } else {
        // A pixel stays inside only if the region also covers the `height` pixels above and below
        // it. The nearer distances are tested too, because a narrow gap would go unseen at the
        // farthest.
        for (int distance = 1; distance <= height && !inside.IsEmpty(); ++distance)
            for (int side : {-distance, distance}) {
                Region moved = region;
                moved.Offset(0, side);
                inside &= moved;
            }
    }
    return region - inside;
}

Figure FlattenBezier(std::span<const POINT> points)
{
    Figure figure = ToFigure(points.first(std::min<size_t>(points.size(), 1)));
    for (size_t i = 0; i + 3 < points.size(); i += 3) {
        const POINT* p = &points[i];
        double length = 0;
        for (int k = 0; k < 3; ++k)
            length += std::hypot(double(p[k + 1].x) - p[k].x, double(p[k + 1].y) - p[k].y);
        // The way along the control points is never shorter than the curve, so steps average at
        // most one pixel until 8192 caps them. At least one step keeps the division valid when the
        // points coincide.
        int steps = int(std::clamp(std::ceil(length), 1.0, 8192.0));
        for (int step = 1; step <= steps; ++step) {
            double t = double(step) / steps, s = 1 - t;
            double weights[4]{s * s * s, 3 * s * s * t, 3 * s * t * t, t * t * t};
            double x = 0, y = 0;
            for (int k = 0; k < 4; ++k) {
                x += weights[k] * p[k].x;
                y += weights[k] * p[k].y;
            }
            figure.push_back({std::llround(x * FixOne), std::llround(y * FixOne)});
        }
    }
    return figure;
}

Figure FlattenArc(const RECT& box, double start, double sweep)
{
    // One is taken off so that the curve stays on pixels of the box: 0 to 11 gives a radius of 5
    // around 5 and reaches from 0 to 10.
    double radiusX = (box.right - box.left - 1) / 2.0, radiusY = (box.bottom - box.top - 1) / 2.0;
    double x = box.left + radiusX, y = box.top + radiusY;
    // Angles are in radians, so sweep times the greater radius is about the length in pixels. Both
    // ends are included, and a full turn comes back to its start, by which DrawCurve knows a
    // closed line.
    int steps = int(std::clamp(std::ceil(std::abs(sweep) * std::max(radiusX, radiusY)), 4.0, 16384.0));
    Figure figure;
    for (int i = 0; i <= steps; ++i) {
        double angle = start + sweep * i / steps;
        figure.push_back({std::llround((x + radiusX * std::cos(angle)) * FixOne),
                          std::llround((y - radiusY * std::sin(angle)) * FixOne)});
    }
    return figure;
}

// --- Lines of width 1

void ThinLine::Add(int x, int y, std::int64_t step)
{
    // Lengths alternate between ink and gap, beginning with ink. With {3, 1}, step 7 has place 3
    // in a period of 4; the first length uses that up, and 0 falls into the gap. If there are
    // lengths, their sum must not be 0, as it divides.
    std::vector<RECT>* runs = &m_ink;
    if (!m_dashes.empty()) {
        std::int64_t period = 0;
        for (int length : m_dashes)
            period += length;
        std::int64_t place = step % period;
        for (int length : m_dashes) {
            if (place < length)
                break;
            place -= length;
            runs = runs == &m_ink ? &m_gaps : &m_ink;
        }
    }
    if (!runs->empty() && runs->back().top == y) {
        RECT& run = runs->back();
        if (x >= run.left - 1 && x <= run.right) {
            run.left = std::min<LONG>(run.left, x);
            run.right = std::max<LONG>(run.right, x + 1);
            return;
        }
    }
    runs->push_back({x, y, x + 1, y + 1});
}

void ThinLine::Draw(POINT from, POINT to)
{
    // `m_step` grows by the line's full length whatever the limit cuts off, so the dashes do not
    // shift with it. From (0, 0) to (5, 2) adds 5, which makes the end point's step the one where
    // the next line begins.
    std::int64_t start = m_step;
    WalkLine(from, to, m_limit, [&](int x, int y, std::int64_t step) { Add(x, y, start + step); });
    m_step += std::max(std::abs(std::int64_t(to.x) - from.x), std::abs(std::int64_t(to.y) - from.y));
}

void ThinLine::DrawCurve(const Figure& figure)
{
    std::vector<POINT> pixels;
    auto isNear = [](POINT a, POINT b) { return std::abs(a.x - b.x) <= 1 && std::abs(a.y - b.y) <= 1; };
    for (FixPoint point : figure) {
        POINT pixel{int(FloorDivide(point.x + FixOne / 2, FixOne)), int(FloorDivide(point.y + FixOne / 2, FixOne))};
        if (!pixels.empty() && pixels.back().x == pixel.x && pixels.back().y == pixel.y)
            continue;
        // No corner where the line can go straight from one pixel to the next but one.
        if (pixels.size() > 1 && isNear(pixels[pixels.size() - 2], pixel))
            pixels.back() = pixel;
        else
            pixels.push_back(pixel);
    }
    // A closed one ends where it began.
    const bool isClosed =
        pixels.size() > 1 && pixels.front().x == pixels.back().x && pixels.front().y == pixels.back().y;
    // Left in, the start would be counted twice and shift the dashes.
    if (isClosed)
        pixels.pop_back();
    for (size_t i = 0; i < pixels.size(); ++i) {
        POINT pixel = pixels[i], next = pixels[(i + 1) % pixels.size()];
        bool isLast = i + 1 == pixels.size();
        // Pixels further apart are a straight side for Draw, which also moves `m_step`. In an open
        // line the way from the last pixel back to the first is no side, so the last pixel is
        // added by itself.
        if (!isNear(pixel, next) && (!isLast || isClosed)) { // a straight side
            Draw(pixel, next);
            continue;
        }
        if (pixel.x >= m_limit.left && pixel.x < m_limit.right && pixel.y >= m_limit.top && pixel.y < m_limit.bottom)
            Add(pixel.x, pixel.y, m_step);
        ++m_step;
    }
}

Region ThinLine::Gather(std::vector<RECT> runs)
{
    // Runs come in drawing order and may overlap. Sorting puts those that can touch next to each
    // other: 2 to 5 and 4 to 9 become 2 to 9.
    std::ranges::sort(runs,
                      [](const RECT& a, const RECT& b) { return a.top != b.top ? a.top < b.top : a.left < b.left; });
    Region region;
    std::vector<RECT> spans;
    for (size_t i = 0; i < runs.size();) {
        LONG y = runs[i].top;
        spans.clear();
        for (; i < runs.size() && runs[i].top == y; ++i) {
            if (!spans.empty() && spans.back().right >= runs[i].left)
                spans.back().right = std::max(spans.back().right, runs[i].right);
            else
                spans.push_back(runs[i]);
        }
        region.Append(y, y + 1, spans);
    }
    return region;
}

// --- Wide lines

namespace
{

struct Vector {
    double x, y;
};
Vector operator+(Vector a, Vector b)
{
    return {a.x + b.x, a.y + b.y};
}
Vector operator-(Vector a, Vector b)
{
    return {a.x - b.x, a.y - b.y};
}
Vector operator*(Vector a, double factor)
{
    return {a.x * factor, a.y * factor};
}
double Cross(Vector a, Vector b)
{
    return a.x * b.y - a.y * b.x;
}
double Length(Vector a)
{
    return std::hypot(a.x, a.y);
}

// Gathers the pieces of a stroke that can be seen. All turn the same way, so that where they overlap they add up
// instead of cancelling.
class Stroker
{
public:
    Stroker(const WidePen& pen, const RECT& limit)
        : m_pen(pen), m_half(pen.width / 2), m_left(limit.left - 1.0), m_top(limit.top - 1.0),
          m_right(limit.right + 1.0), m_bottom(limit.bottom + 1.0)
    {
    }

    // Builds the stroke from overlapping pieces: a rectangle for each segment, plus caps and
    // joins. Neighbouring points must differ, because a segment's direction is divided by its
    // length; ToVectors drops repeated points for this. A lone point becomes a circle unless the
    // cap is flat.
    void Line(const std::vector<Vector>& points, bool isClosed)
    {
        size_t count = points.size();
        if (count < 2) {
            if (count && m_pen.cap != LineCap::Flat)
                Circle(points[0]);
            return;
        }
        size_t segments = isClosed ? count : count - 1;
        for (size_t i = 0; i < segments; ++i) {
            Vector from = points[i], to = points[(i + 1) % count];
            // From (0, 0) to (10, 0) at width 4, `side` is (0, 2) and the rectangle covers y from
            // -2 to 2. A square cap at both ends stretches x to -2 and 12.
            Vector along = (to - from) * (1 / Length(to - from)), side = Vector{-along.y, along.x} * m_half;
            bool isFirst = !isClosed && !i, isLast = !isClosed && i + 1 == segments;
            if (m_pen.cap == LineCap::Square) {
                if (isFirst)
                    from = from - along * m_half;
                if (isLast)
                    to = to + along * m_half;
            }
            Add({from + side, to + side, to - side, from - side});
            if (m_pen.cap == LineCap::Round) {
                if (isFirst)
                    Circle(from);
                if (isLast)
                    Circle(to);
            }
            if (!isLast)
                Join(points[i], points[(i + 1) % count], points[(i + 2) % count]);
        }
    }

    // The part of the way that comes near what can be seen, in shares of its length; none: both are 1.
    std::pair<double, double> GetSeenPart(Vector from, Vector way) const
    {
        double first = 0, last = 1;
        // Narrows the shares one axis at a time: from 0 with a way of 100, a range of 20 to 50
        // gives 0.2 and 0.5. A way that runs backwards meets the high side first, hence the swap.
        const auto cut = [&](double start, double step, double low, double high) {
            if (step < 0)
                std::swap(low, high);
            if (step) {
                first = std::max(first, (low - start) / step);
                last = std::min(last, (high - start) / step);
            } else if (start < low || start > high) {
                last = -1;
            }
        };
        cut(from.x, way.x, m_left - m_pen.width, m_right + m_pen.width);
        cut(from.y, way.y, m_top - m_pen.width, m_bottom + m_pen.width);
        return first <= last ? std::pair(first, last) : std::pair(1.0, 1.0);
    }

    std::vector<Figure> pieces;

private:
    bool IsSeen(const std::vector<Vector>& points) const
    {
        const auto [left, right] = std::ranges::minmax(points, {}, &Vector::x);
        const auto [top, bottom] = std::ranges::minmax(points, {}, &Vector::y);
        return left.x <= m_right && right.x >= m_left && top.y <= m_bottom && bottom.y >= m_top;
    }

    void Add(const std::vector<Vector>& points)
    {
        if (!IsSeen(points))
            return;
        // The sum is twice the signed area, and just its sign matters here.
        double area = 0;
        for (size_t i = 0; i < points.size(); ++i)
            area += Cross(points[i], points[(i + 1) % points.size()]);
        Figure figure;
        for (Vector point : points)
            figure.push_back({std::llround(point.x * FixOne), std::llround(point.y * FixOne)});
        if (area < 0)
            std::ranges::reverse(figure);
        pieces.push_back(std::move(figure));
    }

    void Circle(Vector center)
    {
        int corners = 8 + int(m_half) * 4;
        std::vector<Vector> points;
        for (int i = 0; i < corners; ++i) {
            double angle = 2 * std::numbers::pi * i / corners;
            points.push_back(center + Vector{std::cos(angle), std::sin(angle)} * m_half);
        }
        Add(points);
    }

    void Join(Vector before, Vector corner, Vector after)
    {
        if (m_pen.join == LineJoin::Round)
            return Circle(corner);
        Vector in = (corner - before) * (1 / Length(corner - before)),
               out = (after - corner) * (1 / Length(after - corner));
        // The gap opens on the outside of the bend, where `first` and `second` are the corners of
        // the two rectangles.
        double turn = Cross(in, out), outer = turn > 0 ? -m_half : m_half;
        Vector first = corner + Vector{-in.y, in.x} * outer, second = corner + Vector{-out.y, out.x} * outer;
        // At a right angle the cosine is 0 and `tip` 1.414, so a lower miterLimit cuts the corner
        // flat. The test of `turn` also keeps out a line that goes straight back, where `middle`
        // has no length to divide by.
        double cosine = in.x * out.x + in.y * out.y;
        // The tip stands 1 / cos(half the turn) half-widths away from the corner.
        double tip = std::sqrt(2 / std::max(1e-9, 1 + cosine));
        if (m_pen.join == LineJoin::Miter && tip <= m_pen.miterLimit && std::abs(turn) > 1e-9) {
            Vector middle = (first + second) * 0.5 - corner;
            Add({corner, first, corner + middle * (tip * m_half / Length(middle)), second});
        } else {
            Add({corner, first, second});
        }
    }

    const WidePen& m_pen;
    double m_half;
    double m_left, m_top, m_right, m_bottom;
};

std::vector<Vector> ToVectors(const Figure& figure)
{
    std::vector<Vector> points;
    for (FixPoint point : figure) {
        Vector vector{double(point.x) / FixOne, double(point.y) / FixOne};
        if (points.empty() || Length(vector - points.back()) > 1e-6)
            points.push_back(vector);
    }
    return points;
}

// Hands each drawn dash to the stroker as an open line with caps of its own. Entries at even
// places are drawn, the odd ones are gaps. `piece` also collects the corners passed, so a dash can
// bend and gets its joins.
void AddDashes(Stroker& stroker, const std::vector<Vector>& points, const std::vector<double>& dashes)
{
    size_t dash = 0;
    double left = dashes[0], period = 0;
    for (double length : dashes)
        period += std::max(length, 1e-3);
    std::vector<Vector> piece{points[0]};
    for (size_t i = 1; i < points.size(); ++i) {
        Vector from = points[i - 1], way = points[i] - from;
        double length = Length(way), done = 0;
        const auto [firstSeen, lastSeen] = stroker.GetSeenPart(from, way);
        while (length - done > left) {
            done += left;
            Vector at = from + way * (done / length);
            if (dash % 2 == 0) {
                piece.push_back(at);
                stroker.Line(piece, false);
            }
            dash = (dash + 1) % dashes.size();
            left = std::max(dashes[dash], 1e-3);
            // Far out there may be millions of them.
            const double next = done < firstSeen * length  ? firstSeen * length
                                : done > lastSeen * length ? length
                                                           : done;
            // Skipping whole periods leaves `dash` and `left` valid. With a period of 10, `done`
            // at 5 and the seen part starting at 98, 9 periods lead to 95, still before it. Behind
            // the seen part the jump aims at the segment's end.
            if (const double unseen = std::floor((next - done) / period); unseen > 0) {
                done += unseen * period;
                at = from + way * (done / length);
            }
            piece.assign({at});
        }
        left -= length - done;
        piece.push_back(points[i]);
    }
    if (dash % 2 == 0 && piece.size() > 1)
        stroker.Line(piece, false);
}

}

Region StrokeFigures(std::span<const Figure> figures, bool isClosed, const WidePen& pen, const RECT& limit)
{
    Stroker stroker(pen, limit);
    for (const Figure& figure : figures) {
        std::vector<Vector> points = ToVectors(figure);
        // Two points enclose nothing and stay an open line. A start repeated at the end is
        // dropped, as Line closes the figure itself and would meet a side without length.
        bool closes = isClosed && points.size() > 2;
        if (closes && Length(points.front() - points.back()) <= 1e-6)
            points.pop_back();
        if (points.size() < 2 || pen.dashes.empty()) {
            stroker.Line(points, closes);
            continue;
        }
        // AddDashes takes open ways, so the closing side comes from repeating the start.
        if (closes)
            points.push_back(points.front());
        AddDashes(stroker, points, pen.dashes);
    }
    // The pieces overlap, and with alternate filling the overlaps could become holes.
    return FillFigures(stroker.pieces, WINDING, limit);
}

}
