/*
 * Stores paths as verbs and points, and turns them into bounds, straight lines and hit tests. Each
 * verb stands for a fixed number of points, so Path::Bounds and Path::Flatten walk the verbs and
 * take points in step; whatever adds to one list must add to the other to match. A figure runs
 * from Begin to End, and Flatten records it only at its End. Arcs and whole shapes are reduced to
 * lines and cubic curves as they are added. Contains works on the straight lines that Flatten
 * leaves.
 */
#include "platform/vector/Path.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace platform::vector
{

// Mapping by the product equals mapping by a and then by b. So a's translation goes through b,
// while b's own is just added in the last row.
Matrix Multiply(const Matrix& a, const Matrix& b)
{
    return {a._11 * b._11 + a._12 * b._21,         a._11 * b._12 + a._12 * b._22,
            a._21 * b._11 + a._22 * b._21,         a._21 * b._12 + a._22 * b._22,
            a._31 * b._11 + a._32 * b._21 + b._31, a._31 * b._12 + a._32 * b._22 + b._32};
}

bool Invert(const Matrix& m, Matrix& inverse)
{
    double determinant = double(m._11) * m._22 - double(m._12) * m._21;
    // The comparison is negated so that a determinant that is no number fails too. The inverse is
    // then left as it was.
    if (!(std::abs(determinant) > 1e-30) || !std::isfinite(determinant))
        return false;
    double f = 1 / determinant;
    inverse = {float(m._22 * f),
               float(-m._12 * f),
               float(-m._21 * f),
               float(m._11 * f),
               float((double(m._21) * m._32 - double(m._22) * m._31) * f),
               float((double(m._12) * m._31 - double(m._11) * m._32) * f)};
    return true;
}

double ScaleOf(const Matrix& m)
{
    // The determinant is the factor for areas: scaling by 2 and 8 gives 16, so the length is 4.
    return std::sqrt(std::abs(double(m._11) * m._22 - double(m._12) * m._21));
}

bool IsAxisAligned(const Matrix& m)
{
    return (m._12 == 0 && m._21 == 0) || (m._11 == 0 && m._22 == 0);
}

bool IsSimilarity(const Matrix& m)
{
    float size = std::abs(m._11) + std::abs(m._12);
    auto same = [&](float a, float b) { return std::abs(a - b) <= size * 1e-5f; };
    // The first pair fits a turn with one scale, the second the same with a mirror. The tolerance
    // is relative to the matrix's size.
    return (same(m._11, m._22) && same(m._12, -m._21)) || (same(m._11, -m._22) && same(m._12, m._21));
}

Box Intersect(const Box& a, const Box& b)
{
    return {std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right), std::min(a.bottom, b.bottom)};
}

Box MapBox(const Matrix& matrix, const Box& box)
{
    // Without limits it stays so: infinities times 0 would give no number.
    constexpr float Endless = 1e30f;
    if (box.left <= -Endless && box.top <= -Endless && box.right >= Endless && box.bottom >= Endless)
        return box;
    Box result = NoBox;
    for (Point corner :
         {Point{box.left, box.top}, {box.right, box.top}, {box.right, box.bottom}, {box.left, box.bottom}})
        result.Add(Map(matrix, corner));
    return result;
}

RECT PixelsOf(const Box& box, const RECT& limit)
{
    // Clamping comes before the conversion, as a float can lie far outside the range of LONG.
    auto within = [](double value, int low, int high) { return LONG(std::clamp(value, double(low), double(high))); };
    if (box.IsEmpty() || limit.left >= limit.right || limit.top >= limit.bottom)
        return {};
    // Rounds outward: 1.2 to 3.5 gives 1 to 4, the right side being exclusive.
    return {within(std::floor(box.left), limit.left, limit.right), within(std::floor(box.top), limit.top, limit.bottom),
            within(std::ceil(box.right), limit.left, limit.right),
            within(std::ceil(box.bottom), limit.top, limit.bottom)};
}

Box Polylines::Bounds() const
{
    Box box = NoBox;
    for (Point point : points)
        box.Add(point);
    return box;
}

void Path::Begin(Point start, bool filled)
{
    if (m_verbs.empty()) { // most paths are short
        m_verbs.reserve(8);
        m_points.reserve(8);
    }
    m_verbs.push_back(filled ? MoveFilled : MoveHollow);
    m_points.push_back(start);
}

void Path::LineTo(Point point)
{
    m_verbs.push_back(Line);
    m_points.push_back(point);
}

void Path::CurveTo(Point control1, Point control2, Point end)
{
    m_verbs.push_back(Curve);
    m_points.insert(m_points.end(), {control1, control2, end});
}

void Path::End(bool closed)
{
    m_verbs.push_back(closed ? EndClosed : EndOpen);
}

// Finds the circle through both ends once the ellipse's turn and radii are undone, then follows it
// with curves. A figure must have been begun, since the arc starts at the last stored point.
void Path::ArcTo(Point end, float radiusX, float radiusY, float rotation, bool clockwise, bool large)
{
    // A copy, because CurveTo may reallocate m_points.
    const Point start = m_points.back();
    double rx = std::abs(radiusX);
    double ry = std::abs(radiusY);
    if (start.x == end.x && start.y == end.y)
        return;
    if (!(rx > 0 && ry > 0))
        return LineTo(end);

    // The ellipse becomes a unit circle, on which the middle point is easy to find.
    const double angle = rotation * std::numbers::pi / 180;
    const double cosine = std::cos(angle);
    const double sine = std::sin(angle);
    const double dx = (double(start.x) - end.x) / 2;
    const double dy = (double(start.y) - end.y) / 2;
    // With the origin midway between the ends, the start is now (x, y) and the end (-x, -y).
    double x = (dx * cosine + dy * sine) / rx;
    double y = (dy * cosine - dx * sine) / ry;
    double square = x * x + y * y;
    // The ends are more than a diameter apart. With radii of 10 and ends 40 apart, square is 4, so
    // the radii double to 20.
    if (square > 1) {
        double grow = std::sqrt(square);
        rx *= grow;
        ry *= grow;
        x /= grow;
        y /= grow;
        square = 1;
    }
    // The centre lies at right angles to (x, y), at a distance of sqrt(1 - square); away is that
    // distance relative to the length of (x, y). There is a centre on either side, and the two
    // flags pick one.
    double away = std::sqrt(std::max(0.0, 1 / square - 1));
    if (clockwise == large)
        away = -away;
    const double centerX = y * away;
    const double centerY = -x * away;
    const double from = std::atan2(y - centerY, x - centerX);
    double sweep = std::atan2(-y - centerY, -x - centerX) - from;
    if (clockwise && sweep < 0)
        sweep += 2 * std::numbers::pi;
    if (!clockwise && sweep > 0)
        sweep -= 2 * std::numbers::pi;

    auto at = [&](double px, double py) {
        px = (px + centerX) * rx;
        py = (py + centerY) * ry;
        return Point{float(px * cosine - py * sine + (double(start.x) + end.x) / 2),
                     float(px * sine + py * cosine + (double(start.y) + end.y) / 2)};
    };
    // The small allowance keeps rounding from adding a part: a quarter turn takes 2 even when the
    // division gives slightly more.
    const int parts = std::max(1, int(std::ceil(std::abs(sweep) / (std::numbers::pi / 4) - 1e-6)));
    const double step = sweep / parts;
    // The usual handle length for a cubic along a unit circle. It has the sign of the sweep, so
    // the formulas below serve both directions.
    const double reach = 4.0 / 3 * std::tan(step / 4);
    for (int i = 0; i < parts; ++i) {
        double a = from + i * step;
        double b = a + step;
        Point last = at(std::cos(b), std::sin(b));
        // The last curve gets the given end itself, not a computed one, so what follows joins
        // without a gap.
        CurveTo(at(std::cos(a) - reach * std::sin(a), std::sin(a) + reach * std::cos(a)),
                at(std::cos(b) + reach * std::sin(b), std::sin(b) - reach * std::cos(b)), i + 1 < parts ? last : end);
    }
}

bool Path::IsRectangle() const
{
    static constexpr Verb Verbs[] = {MoveFilled, Line, Line, Line};
    // The fifth verb needs no look: the first four use up all four points, so it can only be an
    // End.
    if (m_points.size() != 4 || m_verbs.size() != 5 || !std::equal(std::begin(Verbs), std::end(Verbs), m_verbs.begin()))
        return false;
    const std::vector<Point>& p = m_points;
    return (p[0].y == p[1].y && p[1].x == p[2].x && p[2].y == p[3].y && p[3].x == p[0].x) ||
           (p[0].x == p[1].x && p[1].y == p[2].y && p[2].x == p[3].x && p[3].y == p[0].y);
}

void Path::AddRectangle(const Box& box)
{
    Begin({box.left, box.top});
    LineTo({box.right, box.top});
    LineTo({box.right, box.bottom});
    LineTo({box.left, box.bottom});
    End(true);
}

void Path::AddEllipse(Point center, float radiusX, float radiusY)
{
    Point right{center.x + radiusX, center.y};
    Point left{center.x - radiusX, center.y};
    // Two halves, since ArcTo adds nothing when both ends are equal.
    Begin(right);
    ArcTo(left, radiusX, radiusY, 0, true, false);
    ArcTo(right, radiusX, radiusY, 0, true, false);
    End(true);
}

void Path::AddRoundedRectangle(const Box& box, float radiusX, float radiusY)
{
    const float width = std::abs(box.right - box.left);
    const float height = std::abs(box.bottom - box.top);
    // A box of 100 by 20 with radii of 15 gets 15 and 10, so neighbouring arcs can meet but not
    // overlap.
    const float rx = std::min(std::abs(radiusX), width / 2);
    const float ry = std::min(std::abs(radiusY), height / 2);
    if (!(rx > 0 && ry > 0))
        return AddRectangle(box);
    const Box b{std::min(box.left, box.right), std::min(box.top, box.bottom), std::max(box.left, box.right),
                std::max(box.top, box.bottom)};
    Begin({b.left + rx, b.top});
    LineTo({b.right - rx, b.top});
    ArcTo({b.right, b.top + ry}, rx, ry, 0, true, false);
    LineTo({b.right, b.bottom - ry});
    ArcTo({b.right - rx, b.bottom}, rx, ry, 0, true, false);
    LineTo({b.left + rx, b.bottom});
    ArcTo({b.left, b.bottom - ry}, rx, ry, 0, true, false);
    LineTo({b.left, b.top + ry});
    ArcTo({b.left + rx, b.top}, rx, ry, 0, true, false);
    End(true);
}

void Path::AddPath(const Path& path, const Matrix& matrix)
{
    // Verbs don't depend on the transform, and a curve with mapped control points is the mapped
    // curve. The path must be another one, as a vector can't insert its own range.
    m_verbs.insert(m_verbs.end(), path.m_verbs.begin(), path.m_verbs.end());
    m_points.reserve(m_points.size() + path.m_points.size());
    for (Point point : path.m_points)
        m_points.push_back(Map(matrix, point));
}

namespace
{

Point At(const Point* p, double t)
{
    double s = 1 - t;
    double a = s * s * s, b = 3 * s * s * t, c = 3 * s * t * t, d = t * t * t;
    return {float(a * p[0].x + b * p[1].x + c * p[2].x + d * p[3].x),
            float(a * p[0].y + b * p[1].y + c * p[2].y + d * p[3].y)};
}

// Where the curve turns back in one coordinate.
void AddTurns(Box& box, const Point* p, float Point::*axis)
{
    // A third of the derivative, as a * t * t + b * t + c. For the coordinates 0, 10, 10, 0 it is
    // 10 - 20 * t: the turn is at 0.5, where the curve reaches 7.5.
    double a = -double(p[0].*axis) + 3.0 * p[1].*axis - 3.0 * p[2].*axis + p[3].*axis;
    double b = 2 * (double(p[0].*axis) - 2.0 * p[1].*axis + p[2].*axis);
    double c = double(p[1].*axis) - p[0].*axis;
    auto add = [&](double t) {
        if (t > 0 && t < 1)
            box.Add(At(p, t));
    };
    if (std::abs(a) < 1e-9) {
        if (std::abs(b) > 1e-12)
            add(-c / b);
        return;
    }
    double root = b * b - 4 * a * c;
    if (root >= 0) {
        root = std::sqrt(root);
        add((-b + root) / (2 * a));
        add((-b - root) / (2 * a));
    }
}

}

Box Path::Bounds(const Matrix& matrix) const
{
    Box box = NoBox;
    const Point* next = m_points.data();
    Point curve[4]{};
    for (Verb verb : m_verbs) {
        switch (verb) {
        case MoveFilled:
        case MoveHollow:
        case Line:
            // Mapped first, since a turned curve has its extremes elsewhere. A following curve
            // starts from curve[0].
            curve[0] = Map(matrix, *next++);
            box.Add(curve[0]);
            break;
        case Curve:
            for (int i = 1; i < 4; ++i)
                curve[i] = Map(matrix, *next++);
            box.Add(curve[3]);
            AddTurns(box, curve, &Point::x);
            AddTurns(box, curve, &Point::y);
            curve[0] = curve[3];
            break;
        case EndOpen:
        case EndClosed: break;
        }
    }
    return box;
}

void Path::Flatten(const Matrix& matrix, double tolerance, Polylines& result) const
{
    std::vector<Point>& points = result.points;
    points.reserve(points.size() + m_points.size());
    const Point* next = m_points.data();
    size_t first = points.size();
    bool filled = true;
    for (Verb verb : m_verbs) {
        switch (verb) {
        case MoveFilled:
        case MoveHollow:
            filled = verb == MoveFilled;
            first = points.size();
            points.push_back(Map(matrix, *next++));
            break;
        case Line: points.push_back(Map(matrix, *next++)); break;
        case Curve: {
            Point curve[4] = {points.back()};
            for (int i = 1; i < 4; ++i)
                curve[i] = Map(matrix, *next++);
            auto bend = [&](int i) {
                return std::hypot(curve[i].x - 2 * curve[i + 1].x + curve[i + 2].x,
                                  curve[i].y - 2 * curve[i + 1].y + curve[i + 2].y);
            };
            // A cubic cut into n equal parts strays from its chords by at most 0.75 * bend / (n *
            // n). A bend of 12 and a tolerance of 0.25 give the root of 36, so 6 lines.
            double parts = std::ceil(std::sqrt(0.75 * std::max(bend(0), bend(1)) / tolerance));
            // No number, as from 0 / 0, fails the test and gives one line. The cap comes before
            // the conversion, which can't take infinity.
            int count = parts >= 1 ? int(std::min(parts, 1000.0)) : 1;
            for (int i = 1; i < count; ++i)
                points.push_back(At(curve, double(i) / count));
            points.push_back(curve[3]);
            break;
        }
        case EndOpen:
        case EndClosed: result.figures.push_back({first, points.size() - first, verb == EndClosed, filled}); break;
        }
    }
}

bool Contains(const Polylines& lines, bool winding, Point point)
{
    // Counts the edges to the left of the point, +1 for those running down and -1 for those
    // running up.
    int turns = 0;
    for (const Polylines::Figure& figure : lines.figures) {
        if (!figure.isFilled)
            continue;
        const Point* points = lines.PointsOf(figure);
        for (size_t i = 0; i < figure.count; ++i) {
            Point a = points[i];
            Point b = points[i + 1 < figure.count ? i + 1 : 0];
            // An end at the point's own height counts as above it, so an outline passing through a
            // corner there is counted once. Level edges drop out too, which keeps the division
            // below from dividing by 0.
            if ((a.y <= point.y) == (b.y <= point.y))
                continue;
            double x = a.x + (double(point.y) - a.y) * (double(b.x) - a.x) / (double(b.y) - a.y);
            if (x <= point.x)
                turns += a.y < b.y ? 1 : -1;
        }
    }
    // A square drawn twice the same way gives 2 or -2: inside when winding, outside otherwise.
    return winding ? turns != 0 : turns & 1;
}

}
