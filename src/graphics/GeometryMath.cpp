/*
 * Answers geometric questions for drawing and hit testing, and does the arithmetic for 4 x 4
 * matrices and planes. The functions keep no state and build on one another: projection carries
 * the perpendicular hit test and that the polyline test, while outcodes carry clipping, which
 * carries the cutting of segments. Polygon and triangle overlaps are collected from corners lying
 * inside the other shape plus the places where edges cross. Failure is mostly told by the return
 * value, so check it before using an output argument.
 */
#include "graphics/GeometryMath.h"

#include <algorithm>
#include <cfloat>
#include <cmath>
#include <numbers>

namespace
{

constexpr double Tiny = FLT_EPSILON;

double Normalize(double angle, double turn)
{
    // trunc rounds towards zero, so the remainder keeps its sign and one added turn is enough:
    // -450 becomes -90, then 270.
    if (std::abs(angle) >= turn)
        angle -= std::trunc(angle / turn) * turn;
    return angle < 0 ? angle + turn : angle;
}

// Beyond `end`, seen from `start`, in either coordinate.
bool IsBeyond(const CZynPoint& start, const CZynPoint& end, const CZynPoint& point)
{
    // The comparisons are strict: the end itself is not beyond, and a coordinate in which start
    // and end agree decides nothing.
    return (start.x < end.x && end.x < point.x) || (start.x > end.x && end.x > point.x) ||
           (start.y < end.y && end.y < point.y) || (start.y > end.y && end.y > point.y);
}

int SideOf(const CZynPoint& a, const CZynPoint& b, const CZynPoint& point)
{
    // The sign of the cross product tells the side: for a line from (0, 0) to (1, 0), the point
    // (0, 1) gives 1 and (0, -1) gives -1. 0 means exactly on the endless line, without tolerance.
    const double cross = (b.x - a.x) * (point.y - a.y) - (b.y - a.y) * (point.x - a.x);
    return cross > 0 ? 1 : cross < 0 ? -1 : 0;
}

// Hands every place where an edge of the first polygon meets one of the second to `add`.
template <class Add>
void CrossEdges(const CZynPoint* a, int n, const CZynPoint* b, int m, Add add)
{
    for (int k = 0; k < n; ++k) {
        const CZynPoint& a1 = a[k];
        // The modulo joins the last corner to the first, so the polygons need not repeat their
        // starting point.
        const CZynPoint& a2 = a[(k + 1) % n];
        for (int l = 0; l < m; ++l) {
            const CZynPoint& b1 = b[l];
            const CZynPoint& b2 = b[(l + 1) % m];
            CZynPoint crossing;
            // Edges lying along the same line give 0 on both ends and are skipped. An end exactly
            // on the line passes, so a crossing at a corner can be reported more than once; the
            // callers drop repeats with AddUniquePoint.
            if (SideOf(a1, a2, b1) != SideOf(a1, a2, b2) && IntersectSegments(a1, a2, b1, b2, crossing))
                add(crossing);
        }
    }
}

}

double NormalizeAngleRad(double angle)
{
    return Normalize(angle, 2 * std::numbers::pi);
}

double NormalizeAngleDeg(double angle)
{
    return Normalize(angle, 360);
}

BOOL AreAnglesEqual(double a, double b, BOOL reverse, double tolerance)
{
    const double from = NormalizeAngleDeg(a);
    const double to = NormalizeAngleDeg(b);
    // 0 and 360 both normalize to 0 although they differ as given, so they match whatever the
    // tolerance is.
    if (std::abs(from - to) < Tiny && std::abs(a - b) > Tiny)
        return TRUE;
    // From 350 to 10 the way forward is 10 + 360 - 350 = 20, while the reverse way below is 340.
    if (!reverse)
        return (to >= from ? to - from : to + 360 - from) <= tolerance;
    return (to > from ? from + 360 - to : from - to) <= tolerance;
}

double DotProduct2D(const CZynPoint& a, const CZynPoint& b)
{
    return a.x * b.x + a.y * b.y;
}

BOOL NormalizeVector2D(const CZynPoint& vector, CZynPoint& result)
{
    const double length = std::sqrt(DotProduct2D(vector, vector));
    // The result stays untouched when there is no direction to take.
    if (length == 0)
        return FALSE;
    result.x = vector.x / length;
    result.y = vector.y / length;
    return TRUE;
}

BOOL ProjectVector2D(const CZynPoint& direction, const CZynPoint& vector, CZynPoint& result)
{
    if (!NormalizeVector2D(direction, result))
        return FALSE;
    // The result first holds the unit direction, then that direction times the projected length:
    // (3, 4) on (2, 0) goes through (1, 0) to (3, 0). As it is overwritten before the vector is
    // read, the two must not be the same object.
    result = result * DotProduct2D(result, vector);
    return TRUE;
}

BOOL ProjectPointOnLine(const CZynPoint& a, const CZynPoint& b, const CZynPoint& point, CZynPoint& result)
{
    if (!ProjectVector2D(b - a, point - a, result))
        return FALSE;
    // The projection was relative to a, so a is added back; the result must therefore be a
    // different object from a. The foot may lie outside the stretch from a to b.
    result += a;
    return TRUE;
}

int IsPointNearSegment(const CZynPoint& a, const CZynPoint& b, const CZynPoint& p, double tolerance)
{
    const double dx = b.x - a.x;
    const double dy = b.y - a.y;
    if (dx == 0 && dy == 0)
        return tolerance >= a.DistanceTo(p) ? ZynSegmentHit : ZynSegmentMissed;
    auto isBetween = [](double value, double x, double y) {
        return value >= std::min(x, y) && value <= std::max(x, y);
    };
    // The first two tests serve segments that are almost vertical or horizontal. The third
    // measures the gap along y, not at a right angle: for a segment from (0, 0) to (10, 10), the
    // point (5, 7) is 2 away, though its true distance is about 1.4.
    const bool isNear =
        (std::abs(dx) <= 2 * tolerance && std::abs(p.x - a.x) <= tolerance && isBetween(p.y, a.y, b.y)) ||
        (std::abs(dy) <= 2 * tolerance && std::abs(p.y - a.y) <= tolerance && isBetween(p.x, a.x, b.x)) ||
        (dx != 0 && std::abs(dy * (p.x - a.x) / dx - (p.y - a.y)) <= tolerance);
    if (!isNear)
        return ZynSegmentMissed;
    // With the ends exchanged, beyond the start as seen from b means before the segment.
    if (IsBeyond(b, a, p))
        return ZynSegmentBeforeStart;
    return IsBeyond(a, b, p) ? ZynSegmentBehindEnd : ZynSegmentHit;
}

int HitTestSegmentPerpendicular(const CZynPoint& a, const CZynPoint& b, const CZynPoint& p, double tolerance)
{
    CZynPoint foot;
    // This is the true distance to the line. For a segment from (0, 0) to (10, 0), the point (12,
    // 1) has its foot at (12, 0), so with tolerance 2 it is reported as behind the end. A segment
    // without length is missed.
    if (!ProjectPointOnLine(a, b, p, foot) || foot.DistanceTo(p) > tolerance)
        return ZynSegmentMissed;
    if (IsBeyond(b, a, foot))
        return ZynSegmentBeforeStart;
    return IsBeyond(a, b, foot) ? ZynSegmentBehindEnd : ZynSegmentHit;
}

BOOL IsPointNearPolyline(const CZynPoint* points, int count, const CZynPoint& p, double tolerance, BOOL closed)
{
    for (int i = 1; i < count; ++i) {
        // Results before the start or behind the end don't count, so a point just outside a sharp
        // corner can miss both neighbours even within the tolerance.
        if (HitTestSegmentPerpendicular(points[i - 1], points[i], p, tolerance) == ZynSegmentHit)
            return TRUE;
    }
    // The closing edge is tested just when the last point doesn't already repeat the first; the
    // count test also keeps an empty list from being read.
    return closed && count >= 3 && points[0] != points[count - 1] &&
           HitTestSegmentPerpendicular(points[count - 1], points[0], p, tolerance) == ZynSegmentHit;
}

BOOL IsPointInPolygon(const CZynPoint* points, int count, const CZynPoint& p)
{
    if (count < 3)
        return FALSE;
    bool isInside = false;
    auto cross = [&](const CZynPoint& a, const CZynPoint& b) {
        // Each edge crossed by a ray going left from p flips the state. Comparing with > on both
        // ends counts a shared corner once and skips horizontal edges, which would divide by zero.
        // In a square from 0 to 10, (0, 5) is inside and (10, 5) is outside.
        if ((b.y > p.y) != (a.y > p.y) && p.x - a.x >= (b.x - a.x) * (p.y - a.y) / (b.y - a.y))
            isInside = !isInside;
    };
    for (int i = 1; i < count; ++i)
        cross(points[i - 1], points[i]);
    if (points[0] != points[count - 1])
        cross(points[count - 1], points[0]);
    return isInside;
}

BOOL IsPointInEllipse(const CZynPoint& center, double radiusX, double radiusY, const CZynPoint& point)
{
    // An ellipse without width or height contains nothing, and its radius would be a divisor
    // below.
    if (radiusX == 0 || radiusY == 0)
        return FALSE;
    const double x = (point.x - center.x) / radiusX;
    const double y = (point.y - center.y) / radiusY;
    return x * x + y * y <= 1;
}

BOOL IsPointInPieSector(const CZynRect& rect, double start, double finish, const CZynPoint& point, double innerRatio)
{
    if (!rect.PtInRect(point))
        return FALSE;
    const CZynPoint center = rect.CenterPoint();
    const double rx = rect.Width() / 2;
    const double ry = rect.Height() / 2;
    // Angles are those on a circle.
    CZynPoint round = point - center;
    // Shrinks the longer axis so that the ellipse becomes a circle: with radii 20 and 10, the
    // offset (10, 5) becomes (5, 5), which is 45 degrees.
    if (rx > ry && rx != 0)
        round.x *= ry / rx;
    else if (rx < ry && ry != 0)
        round.y *= rx / ry;
    const double angle = NormalizeAngleRad(std::atan2(round.y, round.x));
    const double from = NormalizeAngleRad(start);
    const double to = NormalizeAngleRad(finish);
    constexpr double Degrees = 180 / std::numbers::pi;
    // Start and finish that normalize to the same angle, such as 0 and 2 pi, mean the whole pie
    // and not an empty sector.
    const bool isFull = AreAnglesEqual(from * Degrees, to * Degrees, TRUE, 0.1f);
    // When from is larger than to, the sector runs through 0: from 300 to 60 degrees, just the
    // angles between 60 and 300 are outside.
    if (!isFull && (from <= to ? angle < from || angle > to : angle > to && angle < from))
        return FALSE;
    // The angle belongs to the circle, so scaling its cosine and sine by the radii gives the rim
    // point in that direction. The outer rim counts as inside, the inner one doesn't; with ratio 0
    // the centre itself is left out.
    const double edge = std::hypot(std::cos(angle) * rx, std::sin(angle) * ry);
    const double distance = center.DistanceTo(point);
    return distance <= edge && distance > innerRatio * edge;
}

void ScalePointAround(CZynPoint& point, double sx, double sy, double sz, const CZynPoint& center)
{
    point = {center.x + (point.x - center.x) * sx, center.y + (point.y - center.y) * sy,
             center.z + (point.z - center.z) * sz};
}

int GetClipOutcode(const CZynRect& rect, const CZynPoint& point)
{
    // Points on the border get 0. Each axis sets at most one bit, so left and above together give
    // 5.
    return (point.x < rect.left    ? 1
            : point.x > rect.right ? 2
                                   : 0) |
           (point.y < rect.top      ? 4
            : point.y > rect.bottom ? 8
                                    : 0);
}

BOOL ClipLineToRect(const CZynRect& rect, CZynPoint& p1, CZynPoint& p2)
{
    // A rectangle without area clips nothing: the points stay as they are and count as visible.
    if (rect.left == rect.right || rect.top == rect.bottom)
        return TRUE;
    if (p1 == p2)
        return rect.PtInRect(p1);
    CZynPoint moving = p1;
    CZynPoint other = p2;
    int code = GetClipOutcode(rect, moving);
    int otherCode = GetClipOutcode(rect, other);
    const double dx = p2.x - p1.x;
    const double dy = p2.y - p1.y;
    if (dx == 0 && dy == 0)
        return code == 0;
    bool isExchanged = false;
    // Ends when both points lie beyond the same side, because nothing between them can then be
    // visible. Otherwise the outer point moves to one border at a time, with the two exchanged
    // when the moving one is already inside.
    for (int moves = 0; !(code & otherCode);) {
        if (code == 0) {
            if (otherCode == 0) {
                // For a segment from (-5, 5) to (5, 5) and a rectangle from 0 to 10, p1 comes back
                // as (5, 5) and p2 as (0, 5). SubtractRectFromSegment relies on this exchange.
                p1 = isExchanged ? moving : other;
                p2 = isExchanged ? other : moving;
                return TRUE;
            }
            std::swap(moving, other);
            std::swap(code, otherCode);
            isExchanged = !isExchanged;
        }
        // Two points need at most two moves each; the limit keeps rounding at a border from
        // looping forever.
        if (++moves > 4)
            return FALSE;
        if (code & 3) {
            const double x = code & 1 ? rect.left : rect.right;
            // Moves along the line: from (-5, 0) with slope 1 to x = 0, y becomes 5. The slope
            // comes from the given points, so earlier cuts don't change it.
            moving.y += dx != 0 ? dy / dx * (x - moving.x) : 0;
            moving.x = x;
        } else {
            const double y = code & 4 ? rect.top : rect.bottom;
            moving.x += dy != 0 ? dx / dy * (y - moving.y) : 0;
            moving.y = y;
        }
        code = GetClipOutcode(rect, moving);
    }
    return FALSE;
}

int SubtractRectFromSegment(const CZynRect& rect, CZynPoint& p1, CZynPoint& p2, CZynPoint* second1, CZynPoint* second2)
{
    if (rect.left == rect.right || rect.top == rect.bottom)
        return 1;
    const BOOL isFirstInside = rect.PtInRect(p1);
    const BOOL isSecondInside = rect.PtInRect(p2);
    if (isFirstInside && isSecondInside)
        return 0;
    CZynPoint exit = p1;
    CZynPoint entry = p2;
    // After clipping, exit is the cut nearer p2 and entry the one nearer p1. A segment that misses
    // the rectangle stays whole, as one piece.
    if (p1 == p2 || !ClipLineToRect(rect, exit, entry))
        return 1;
    if (isFirstInside) {
        p1 = exit;
        return 1;
    }
    const bool hasSecond = !isSecondInside && second1 && second2;
    // p2 has to be saved in the second piece before it is overwritten. With a rectangle from 0 to
    // 10, (-5, 5) to (15, 5) leaves (-5, 5) to (0, 5) and (10, 5) to (15, 5).
    if (hasSecond) {
        *second1 = exit;
        *second2 = p2;
    }
    p2 = entry;
    return hasSecond ? 2 : 1;
}

BOOL GetSegmentEntryPoint(const CZynRect& rect, const CZynPoint& p1, const CZynPoint& p2, CZynPoint& result)
{
    CZynPoint from = p1;
    CZynPoint to = p2;
    // No room is given for a second piece, so the count is 0 or 1, and 0 means both ends are
    // inside. A segment that misses the rectangle gives TRUE with its own end p2.
    if (SubtractRectFromSegment(rect, from, to) != 1)
        return FALSE;
    result = to;
    return TRUE;
}

BOOL IntersectSegments(const CZynPoint& p1, const CZynPoint& p2, const CZynPoint& q1, const CZynPoint& q2,
                       CZynPoint& result)
{
    const CZynPoint p = p2 - p1;
    const CZynPoint q = q1 - q2;
    const CZynPoint between = q1 - p1;
    // Solves p1 + t p = q1 - u q for t and u. The factor is 0 for parallel segments, also when
    // they overlap, and for those without length.
    const double factor = q.x * p.y - p.x * q.y;
    if (factor == 0)
        return FALSE;
    const double t = (q.x * between.y - q.y * between.x) / factor;
    const double u = (p.y * between.x - p.x * between.y) / factor;
    // Written as a negation so that a NaN fails too. The diagonals (0, 0) to (10, 10) and (0, 10)
    // to (10, 0) give t = u = 0.5 and meet at (5, 5).
    if (!(t >= 0 && t <= 1 && u >= 0 && u <= 1))
        return FALSE;
    result.x = p1.x + p.x * t;
    result.y = p1.y + p.y * t;
    return TRUE;
}

int FindPointIndex(const CZynPoint* points, int count, const CZynPoint& point)
{
    for (int i = 0; i < count; ++i) {
        // Compared exactly and without z, so points a rounding error apart count as different.
        if (points[i].x == point.x && points[i].y == point.y)
            return i;
    }
    return -1;
}

int FindPointIndex(const CZynPointsArray& points, const CZynPoint& point)
{
    return FindPointIndex(points.GetData(), points.GetSize(), point);
}

BOOL AddUniquePoint(CZynPoint* points, int& count, const CZynPoint& point)
{
    if (FindPointIndex(points, count, point) >= 0)
        return FALSE;
    // The caller's array must have room for one more point.
    points[count++] = point;
    return TRUE;
}

BOOL AddUniquePoint(CZynPointsArray& points, const CZynPoint& point)
{
    if (FindPointIndex(points, point) >= 0)
        return FALSE;
    points.Add(point);
    return TRUE;
}

BOOL GetPolygonIntersectionCenter(const CZynPolygon& a, const CZynPolygon& b, CZynPoint& center)
{
    if (a.IsEmpty() || b.IsEmpty())
        return FALSE;
    CZynPointsArray corners;
    auto addInside = [&corners](const CZynPolygon& from, const CZynPolygon& in) {
        int added = 0;
        for (const CZynPoint& point : from)
            added += in.PtInPolygon(point) && AddUniquePoint(corners, point);
        return added;
    };
    const int ofFirst = addInside(a, b);
    // If every corner of the first polygon was added, the overlap is taken to be that polygon and
    // the rest is skipped. Likewise, edges aren't crossed when the second lies wholly in the
    // first.
    if (ofFirst != a.GetSize()) {
        const int ofSecond = addInside(b, a);
        if (ofFirst != 0 || ofSecond != b.GetSize())
            CrossEdges(a.GetData(), a.GetSize(), b.GetData(), b.GetSize(),
                       [&](const CZynPoint& point) { AddUniquePoint(corners, point); });
    }
    if (corners.GetSize() < 2)
        return FALSE;
    // The plain average of the collected corners, not the centre of the area.
    CZynPoint sum;
    for (const CZynPoint& point : corners)
        sum += point;
    center = sum / corners.GetSize();
    return TRUE;
}

BOOL IntersectTriangles(const CZynPoint* a, const CZynPoint* b, CZynPoint* result, int& count)
{
    count = 0;
    auto addInside = [&](const CZynPoint* from, const CZynPoint* in) {
        int added = 0;
        for (int i = 0; i < 3; ++i)
            added += IsPointInPolygon(in, 3, from[i]) && AddUniquePoint(result, count, from[i]);
        return added;
    };
    const int ofFirst = addInside(a, b);
    if (ofFirst == 3)
        return TRUE;
    // The call stands first in the condition so that b's corners are collected even when some of
    // a's were found.
    if (addInside(b, a) == 3 && ofFirst == 0)
        return TRUE;
    CrossEdges(a, 3, b, 3, [&](const CZynPoint& point) { AddUniquePoint(result, count, point); });
    // Fewer than three points enclose no area. The points come in the order found, not around the
    // outline, so sort them before drawing.
    if (count >= 3)
        return TRUE;
    count = 0;
    return FALSE;
}

CZynSize GetRotatedExtent(double degrees, const CZynSize& size)
{
    if (degrees == 0)
        return size;
    const double angle = degrees * std::numbers::pi / 180;
    // Absolute values fold every turn into the first quarter: at 90 degrees, 100 x 20 becomes
    // about 20 x 100.
    const double c = std::abs(std::cos(angle));
    const double s = std::abs(std::sin(angle));
    return {size.cx * c + size.cy * s, size.cx * s + size.cy * c};
}

double RoundToDecimals(double value, int decimals)
{
    if (decimals < 0 || value == 0)
        return value;
    constexpr double Smallest = DBL_EPSILON / 2;
    double whole;
    // Just the fraction is scaled, so a large whole part loses no digits: 12.3456 with 2 decimals
    // gives 34.56, then 35, then 12.35.
    const double part = std::modf(value, &whole);
    if (std::abs(part) <= Smallest)
        return whole;
    const double base = std::pow(10, std::min(decimals, 15));
    // Halves go up, not away from zero: with 0 decimals, 2.5 becomes 3 and -2.5 becomes -2.
    const double rounded = std::floor(base * part + 0.5);
    return whole + rounded / base + (rounded > 0 ? Smallest : rounded < 0 ? -Smallest : 0);
}

double GetTileSize(double width, double height, int count)
{
    if (count <= 0 || width * height < count)
        return 0;
    if (count == 1)
        return std::min(width, height);
    // Estimates the columns as if the squares filled the area exactly. Five squares in 300 x 200
    // give 2.7 across, so 2 columns, 1 row and size 150, which holds just two.
    const double across = std::sqrt(count / (height / width));
    const double columns = std::max(1.0, std::floor(across));
    const double rows = std::max(1.0, std::floor(across * height / width));
    const double size = std::min(std::floor(width / columns), std::floor(height / rows));
    const double m = std::floor(width / size);
    const double o = std::floor(height / size);
    if (m * o >= count)
        return size;
    // Neither one more column nor one more row is enough, so both are added: five squares then get
    // 3 columns, 2 rows and size 100.
    if (count > (m + 1) * o && count > m * (o + 1))
        return std::min(std::floor(width / (m + 1)), std::floor(height / (o + 1)));
    // One direction is enough here, so the better of more columns and more rows wins.
    return std::max(std::min(std::floor(width / std::ceil(count / o)), std::floor(height / o)),
                    std::min(std::floor(width / m), std::floor(height / std::ceil(count / m))));
}

void MultiplyMatrix4x4(const double* a, const double* b, double* result)
{
    // Collected apart, so the result may be the same array as a or b.
    double product[16];
    for (int i = 0; i < 4; ++i) {
        for (int k = 0; k < 4; ++k)
            product[4 * i + k] =
                a[4 * i] * b[k] + a[4 * i + 1] * b[4 + k] + a[4 * i + 2] * b[8 + k] + a[4 * i + 3] * b[12 + k];
    }
    std::copy(product, product + 16, result);
}

CZynPoint TransformPoint4x4(const double* m, const CZynPoint& p)
{
    auto column = [&](int i) { return p.x * m[i] + p.y * m[4 + i] + p.z * m[8 + i] + m[12 + i]; };
    // Elements 12 to 14 shift the point, and dividing by the fourth column applies perspective;
    // that divisor is 1 for plain moves, turns and scalings.
    return CZynPoint(column(0), column(1), column(2)) / column(3);
}

double GetDeterminant(const double* matrix, int order)
{
    if (order < 1 || order > 4)
        return 0;
    double rows[4][4];
    for (int i = 0; i < order; ++i)
        std::copy(matrix + 4 * i, matrix + 4 * i + order, rows[i]);
    double result = 1;
    // Elimination makes the block triangular, and the determinant is the product of the pivots.
    // Each exchange of rows flips the sign: rows (0, 2) and (3, 4) give -1 * 3 * 2 = -6.
    for (int i = 0; i < order; ++i) {
        int pivot = i;
        for (int k = i + 1; k < order; ++k) {
            if (std::abs(rows[k][i]) > std::abs(rows[pivot][i]))
                pivot = k;
        }
        if (rows[pivot][i] == 0)
            return 0;
        if (pivot != i) {
            std::swap(rows[pivot], rows[i]);
            result = -result;
        }
        result *= rows[i][i];
        for (int k = i + 1; k < order; ++k) {
            const double factor = rows[k][i] / rows[i][i];
            for (int j = i; j < order; ++j)
                rows[k][j] -= factor * rows[i][j];
        }
    }
    return result;
}

BOOL InvertMatrix4x4(double* matrix)
{
    // The left half starts as the matrix and the right half as the identity. The steps that turn
    // the left into the identity turn the right into the inverse.
    double rows[4][8] = {};
    for (int i = 0; i < 4; ++i) {
        std::copy(matrix + 4 * i, matrix + 4 * i + 4, rows[i]);
        rows[i][4 + i] = 1;
    }
    for (int i = 0; i < 4; ++i) {
        int pivot = i;
        for (int k = i + 1; k < 4; ++k) {
            if (std::abs(rows[k][i]) > std::abs(rows[pivot][i]))
                pivot = k;
        }
        if (rows[pivot][i] == 0)
            return FALSE;
        std::swap(rows[pivot], rows[i]);
        // Copied first, because the loop overwrites the pivot itself.
        const double head = rows[i][i];
        for (double& value : rows[i])
            value /= head;
        for (int k = 0; k < 4; ++k) {
            const double factor = rows[k][i];
            for (int j = 0; k != i && j < 8; ++j)
                rows[k][j] -= factor * rows[i][j];
        }
    }
    for (int i = 0; i < 4; ++i)
        std::copy(rows[i] + 4, rows[i] + 8, matrix + 4 * i);
    return TRUE;
}

void GetPlaneNormal(const CZynPoint& p1, const CZynPoint& p2, const CZynPoint& p3, double normal[4])
{
    double plane[4];
    GetPlaneEquation(p1, p2, p3, plane);
    const double length = std::sqrt(plane[0] * plane[0] + plane[1] * plane[1] + plane[2] * plane[2]);
    // Points on one line have no normal and give zeros instead of a division by zero.
    for (int i = 0; i < 3; ++i)
        normal[i] = length == 0 ? 0 : plane[i] / length;
    normal[3] = 0;
}

void GetPlaneEquation(const CZynPoint& p1, const CZynPoint& p2, const CZynPoint& p3, double plane[4])
{
    // The order of the points sets the direction: (0, 0, 0), (1, 0, 0), (0, 1, 0) give (0, 0, 1),
    // and the reverse order gives the opposite.
    const CZynPoint u = p1 - p2;
    const CZynPoint v = p2 - p3;
    plane[0] = u.y * v.z - u.z * v.y;
    plane[1] = u.z * v.x - u.x * v.z;
    plane[2] = u.x * v.y - u.y * v.x;
    plane[3] = -(plane[0] * p1.x + plane[1] * p1.y + plane[2] * p1.z);
}

void GetPlaneEquation(const CZynPointsArray& points, double plane[4])
{
    // Just the first three points count; with fewer, the plane keeps what the caller put there.
    if (points.GetSize() >= 3)
        GetPlaneEquation(points[0], points[1], points[2], plane);
}
