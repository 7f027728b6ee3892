/*
 * Turns polylines into the edges of the outline that a line of a given width covers, with its
 * caps, corners and dashes. Stroke sends a figure straight to StrokeLine, or through StrokeDashes,
 * which cuts it into pieces and sends those there. StrokeLine calls Start, Join at the corners
 * between and Finish, or Join alone round a ring. These move two points, m_left and m_right, and a
 * move through Left or Right emits one edge to the sink. Both points must be set before the first
 * move, and must meet or return to their beginnings at the end, or the outline stays open.
 */
#include "platform/vector/Stroker.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace platform::vector
{

float StrokeStyle::Reach() const
{
    float reach = 0.75f; // a square cap's corner
    // A miter's tip is at most miterLimit half widths from the corner, so miterLimit / 2 widths;
    // the 0.5 is added on top. The default limit of 10 gives 5.5.
    if (join == D2D1_LINE_JOIN_MITER || join == D2D1_LINE_JOIN_MITER_OR_BEVEL)
        reach = std::max(reach, miterLimit / 2 + 0.5f);
    return reach;
}

Stroker::Stroker(const StrokeStyle& style, double width, double tolerance, EdgeSink& sink)
    : m_style(style), m_half(width / 2), m_sink(sink)
{
    // A straight piece over the angle s strays r * (1 - cos(s / 2)) from the circle, which solved
    // for s gives 2 * acos(1 - tolerance / r). Half width 10 and tolerance 0.1 give 2 *
    // acos(0.99), about 0.283, so 12 pieces for a half circle. A tolerance above the half width
    // gives part 0, and the step is then cut to an eighth of a turn.
    double part = std::clamp(1 - tolerance / std::max(m_half, tolerance), 0.0, 1.0);
    m_roundStep = std::clamp(2 * std::acos(part), 0.02, std::numbers::pi / 4);
}

// The left side runs forward, the right side back, so that both together run round what is covered.
void Stroker::Left(double x, double y)
{
    Point next{float(x), float(y)};
    m_sink.Edge(m_left, next);
    m_left = next;
}

void Stroker::Right(double x, double y)
{
    Point next{float(x), float(y)};
    // The edge runs from the new point to the old one, which is what turns this side's direction
    // round.
    m_sink.Edge(next, m_right);
    m_right = next;
}

// From and to are the offsets of the arc's ends from its centre; the left side turns clockwise on the screen.
void Stroker::RoundLeft(Point center, Vector from, Vector to)
{
    double sweep = std::atan2(from.x * to.y - from.y * to.x, from.x * to.x + from.y * to.y);
    // Rounding can make a cap's half circle come out near -pi; a whole turn added keeps it going
    // clockwise, round the outside of the end.
    if (sweep < 0)
        sweep += 2 * std::numbers::pi;
    int parts = int(std::ceil(sweep / m_roundStep));
    for (int i = 1; i < parts; ++i) {
        double angle = sweep * i / parts, c = std::cos(angle), s = std::sin(angle);
        Left(center.x + from.x * c - from.y * s, center.y + from.x * s + from.y * c);
    }
    // The last point is the given offset itself, not a rotated one, so that no rounding error is
    // left where the next edge begins. A sweep of 0 gives this point alone.
    Left(center.x + to.x, center.y + to.y);
}

void Stroker::RoundRight(Point center, Vector from, Vector to)
{
    double sweep = std::atan2(from.x * to.y - from.y * to.x, from.x * to.x + from.y * to.y);
    // The right side turns the other way, so a reversal that atan2 reports as pi has to become
    // -pi.
    if (sweep > 0)
        sweep -= 2 * std::numbers::pi;
    int parts = int(std::ceil(-sweep / m_roundStep));
    for (int i = 1; i < parts; ++i) {
        double angle = sweep * i / parts, c = std::cos(angle), s = std::sin(angle);
        Right(center.x + from.x * c - from.y * s, center.y + from.x * s + from.y * c);
    }
    Right(center.x + to.x, center.y + to.y);
}

// With y downward, the left of a direction (x, y) is (y, -x).
void Stroker::Start(Point p, Vector d, D2D1_CAP_STYLE cap)
{
    const double h = m_half;
    const double back = cap == D2D1_CAP_STYLE_SQUARE ? h : 0;
    // Both sides begin at the right side's corner, and the cap takes the left side across to its
    // own. A square cap at (20, 20) with direction (1, 0) and half width 5 runs from (15, 25) to
    // (15, 15).
    m_left = m_right = {float(p.x - d.y * h - d.x * back), float(p.y + d.x * h - d.y * back)};
    switch (cap) {
    case D2D1_CAP_STYLE_ROUND: RoundLeft(p, {-d.y * h, d.x * h}, {d.y * h, -d.x * h}); break;
    case D2D1_CAP_STYLE_TRIANGLE: Left(p.x - d.x * h, p.y - d.y * h); [[fallthrough]];
    default: Left(p.x + d.y * h - d.x * back, p.y - d.x * h - d.y * back); break;
    }
}

void Stroker::Finish(Point p, Vector d, D2D1_CAP_STYLE cap)
{
    const double h = m_half;
    const double on = cap == D2D1_CAP_STYLE_SQUARE ? h : 0;
    // Both sides reach the end first; the cap then leads the left side to where the right one
    // stands, which closes the outline.
    Left(p.x + d.y * h + d.x * on, p.y - d.x * h + d.y * on);
    Right(p.x - d.y * h + d.x * on, p.y + d.x * h + d.y * on);
    switch (cap) {
    case D2D1_CAP_STYLE_ROUND: RoundLeft(p, {d.y * h, -d.x * h}, {-d.y * h, d.x * h}); break;
    case D2D1_CAP_STYLE_TRIANGLE: Left(p.x + d.x * h, p.y + d.y * h); [[fallthrough]];
    default: Left(m_right.x, m_right.y); break;
    }
}

void Stroker::Join(Point p, Vector a, Vector b, double lengthBefore, double lengthAfter)
{
    const double h = m_half;
    const double turn = a.x * b.y - a.y * b.x; // above 0: to the right on the screen
    const double along = a.x * b.x + a.y * b.y;
    const bool right = turn > 0;

    // At the inner side the edges meet before the corner, unless the lines are shorter than that.
    const double inner = along > -0.999 ? h * std::abs(turn) / (1 + along) : 1e30;
    // The distance is h * tan(half the turn). At a right angle with half width 5 the inner edges
    // meet 5 before the corner, so both lines must be at least 5 long. Near a reversal the 1e30
    // makes this fail, which keeps the huge value of middle out of use.
    const bool innerMeets = inner <= std::min(lengthBefore, lengthAfter);
    // Of both offsets' sum, which points along the corner's middle.
    const double middle = h / (1 + along);

    // Nearly straight on, the sides just move to the new offsets. A reversal has the same small
    // cross product, hence the test of along.
    if (std::abs(turn) < 1e-4 && along > 0) {
        Left(p.x + b.y * h, p.y - b.x * h);
        Right(p.x - b.y * h, p.y + b.x * h);
        return;
    }
    auto innerSide = [&](auto add, double side) {
        if (innerMeets) {
            add(p.x + side * (a.y + b.y) * middle, p.y - side * (a.x + b.x) * middle);
        } else {
            add(p.x + side * a.y * h, p.y - side * a.x * h);
            add(p.x, p.y);
            add(p.x + side * b.y * h, p.y - side * b.x * h);
        }
    };
    // The two offsets alone make a bevel; a miter puts the tip between them. A right angle has its
    // tip at sqrt(2), about 1.41 half widths, so a limit of 1 cuts it off.
    auto outerSide = [&](auto add, double side) {
        add(p.x + side * a.y * h, p.y - side * a.x * h);
        // The tip is 1 / cos(half the turn) half widths away. Sharper corners are cut off.
        if (m_style.join != D2D1_LINE_JOIN_BEVEL && along > -0.999999 &&
            std::sqrt(2 / (1 + along)) <= std::max(1.0f, m_style.miterLimit))
            add(p.x + side * (a.y + b.y) * middle, p.y - side * (a.x + b.x) * middle);
        add(p.x + side * b.y * h, p.y - side * b.x * h);
    };
    auto left = [this](double x, double y) { Left(x, y); };
    auto rightAdd = [this](double x, double y) { Right(x, y); };
    if (right) {
        if (m_style.join == D2D1_LINE_JOIN_ROUND) {
            Left(p.x + a.y * h, p.y - a.x * h);
            RoundLeft(p, {a.y * h, -a.x * h}, {b.y * h, -b.x * h});
        } else {
            outerSide(left, 1);
        }
        innerSide(rightAdd, -1);
    } else {
        if (m_style.join == D2D1_LINE_JOIN_ROUND) {
            Right(p.x - a.y * h, p.y + a.x * h);
            RoundRight(p, {-a.y * h, a.x * h}, {-b.y * h, b.x * h});
        } else {
            outerSide(rightAdd, -1);
        }
        innerSide(left, 1);
    }
}

void Stroker::StrokeLine(const Point* points, size_t count, bool isClosed, D2D1_CAP_STYLE startCap,
                         D2D1_CAP_STYLE endCap, Vector direction)
{
    // Without a length there is no direction: points that repeat the one before them are left out.
    m_clean.clear();
    for (size_t i = 0; i < count; ++i) {
        if (m_clean.empty() ||
            std::abs(points[i].x - m_clean.back().x) + std::abs(points[i].y - m_clean.back().y) > 1e-5f)
            m_clean.push_back(points[i]);
    }
    const auto same = [](Point a, Point b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y) <= 1e-5f; };
    // The closing line of such a figure would have no length, and directionOf divides by the
    // length.
    while (isClosed && m_clean.size() > 1 && same(m_clean.front(), m_clean.back()))
        m_clean.pop_back();
    const size_t n = m_clean.size();
    if (n == 0)
        return;
    if (n == 1) {
        // A dot, unless the ends are cut off where it is.
        if (startCap != D2D1_CAP_STYLE_FLAT || endCap != D2D1_CAP_STYLE_FLAT) {
            Start(m_clean[0], direction, startCap);
            Finish(m_clean[0], direction, endCap);
        }
        return;
    }

    double length = 0;
    // Also leaves the distance in length, which the calls of Join below pass on.
    auto directionOf = [&](size_t from, size_t to) {
        double x = double(m_clean[to].x) - m_clean[from].x;
        double y = double(m_clean[to].y) - m_clean[from].y;
        length = std::sqrt(x * x + y * y);
        return Vector{x / length, y / length};
    };
    if (isClosed && n > 2) {
        Vector before = directionOf(n - 1, 0);
        double lengthBefore = length;
        const Vector first = before;
        // Two rings: begin on both at the first line's offsets and come back to them.
        const double h = m_half;
        // The first corner in the loop is point 0, reached by the line from the last point, so the
        // sides begin at that line's offsets.
        const Point start = m_clean[n - 1];
        m_left = {float(start.x + first.y * h), float(start.y - first.x * h)};
        m_right = {float(start.x - first.y * h), float(start.y + first.x * h)};
        const Point leftStart = m_left;
        const Point rightStart = m_right;
        for (size_t i = 0; i < n; ++i) {
            Vector after = directionOf(i, i + 1 < n ? i + 1 : 0);
            Join(m_clean[i], before, after, lengthBefore, length);
            before = after;
            lengthBefore = length;
        }
        Left(leftStart.x, leftStart.y);
        Right(rightStart.x, rightStart.y);
        return;
    }
    Vector before = directionOf(0, 1);
    double lengthBefore = length;
    Start(m_clean[0], before, startCap);
    for (size_t i = 1; i + 1 < n; ++i) {
        Vector after = directionOf(i, i + 1);
        Join(m_clean[i], before, after, lengthBefore, length);
        before = after;
        lengthBefore = length;
    }
    Finish(m_clean[n - 1], before, endCap);
}

void Stroker::StrokeDashes(const Point* points, size_t count, bool isClosed)
{
    const double width = 2 * m_half;
    const std::vector<float>& dashes = m_style.dashes;
    double total = 0;
    for (float dash : dashes)
        total += std::max(0.0f, dash) * width;
    // With an odd count, dashes and gaps change places on the second pass: {3} at width 2 is 6 on
    // and 6 off, a period of 12.
    if (dashes.size() % 2)
        total *= 2;
    double whole = 0;
    for (size_t i = 1; i < count; ++i)
        whole += std::hypot(points[i].x - points[i - 1].x, points[i].y - points[i - 1].y);
    // Dashes too fine to be seen, or on a line without end, would only take time.
    constexpr double MostDashes = 200000;
    if (!(total > 0.01 && whole / total < MostDashes))
        return StrokeLine(points, count, isClosed, m_style.startCap, m_style.endCap, {1, 0});

    size_t index = 0;
    double left = std::fmod(m_style.dashOffset * width, total);
    if (left < 0)
        left += total;
    auto lengthOf = [&](size_t i) { return std::max(0.0f, dashes[i % dashes.size()]) * width; };
    // Finds the entry in which the figure begins. Width 2, dashes {3, 1} and offset 3.5 leave 7 of
    // a period of 8: 6 go to the dash, 1 to the gap of 2, so the figure begins in a gap with 1 to
    // go.
    while (left > 0 && left >= lengthOf(index))
        left -= lengthOf(index++);
    left = lengthOf(index) - left;

    std::vector<Point> dash;
    std::vector<Point> firstDash; // of a closed figure: it goes on where the last one ends
    Vector direction{1, 0};
    bool isFirst = true;
    const bool beginsOn = index % 2 == 0;
    auto finish = [&](bool atEnd) {
        if (!dash.empty()) {
            if (isClosed && isFirst && beginsOn && !atEnd) {
                firstDash = dash;
            } else {
                StrokeLine(dash.data(), dash.size(), false,
                           isFirst && beginsOn && !isClosed ? m_style.startCap : m_style.dashCap,
                           atEnd && !isClosed ? m_style.endCap : m_style.dashCap, direction);
            }
        }
        dash.clear();
        isFirst = false;
    };

    bool on = beginsOn;
    if (on)
        dash.push_back(points[0]);
    const size_t lines = isClosed ? count : count - 1;
    for (size_t i = 0; i < lines; ++i) {
        const Point a = points[i];
        const Point b = points[i + 1 < count ? i + 1 : 0];
        const double dx = double(b.x) - a.x;
        const double dy = double(b.y) - a.y;
        const double length = std::sqrt(dx * dx + dy * dy);
        if (!(length > 0) || !std::isfinite(length))
            continue;
        direction = {dx / length, dy / length};
        double done = 0;
        // A dash of length 0 passes here with left at 0 and becomes a single point, which
        // StrokeLine draws as a dot in the current direction.
        while (length - done > left) {
            done += left;
            Point at{float(a.x + direction.x * done), float(a.y + direction.y * done)};
            if (on) {
                dash.push_back(at);
                finish(false);
            } else {
                dash.assign(1, at);
            }
            on = !on;
            left = lengthOf(++index);
        }
        left -= length - done;
        if (on)
            dash.push_back(b);
    }
    if (isClosed && on && !firstDash.empty()) {
        dash.insert(dash.end(), firstDash.begin(), firstDash.end());
        firstDash.clear();
    }
    // No change from dash to gap occurred, so one dash covers the ring, which is drawn closed and
    // without caps.
    const bool isWhole = isClosed && isFirst && on && beginsOn;
    if (isWhole)
        StrokeLine(points, count, true, m_style.dashCap, m_style.dashCap, direction);
    else
        finish(true);
    // Still here if the figure ended in a gap, so that no last dash ran on into the first.
    if (!firstDash.empty())
        StrokeLine(firstDash.data(), firstDash.size(), false, m_style.dashCap, m_style.dashCap, direction);
}

void Stroker::Stroke(const Polylines& lines)
{
    for (const Polylines::Figure& figure : lines.figures) {
        const Point* points = lines.PointsOf(figure);
        if (m_style.dashes.empty() || figure.count < 2)
            StrokeLine(points, figure.count, figure.isClosed, m_style.startCap, m_style.endCap, {1, 0});
        else
            StrokeDashes(points, figure.count, figure.isClosed);
    }
}

}
