/*
 * Keeps the shapes that the graphics manager draws, lets them be scaled, moved and compared, and
 * turns the polygons, splines, paths and groups into integer points for GDI. The methods that
 * change a shape also call Destroy, because what was built from the old shape no longer fits.
 * GetPathPoints fills one list with points and another with the number of points in each figure.
 * Curves and arcs are cut into short straight steps for it, while a group strings the lists of its
 * children together.
 */
#include "graphics/ZynGeometry.h"

#include <algorithm>
#include <cfloat>
#include <cmath>
#include <numbers>

#include "graphics/GeometryMath.h"
#include "graphics/ZynGraphicsManager.h"

IMPLEMENT_DYNAMIC(CZynGeometry, CZynGraphicsResource)
IMPLEMENT_DYNAMIC(CZynRectangleGeometry, CZynGeometry)
IMPLEMENT_DYNAMIC(CZynRoundedRectangleGeometry, CZynGeometry)
IMPLEMENT_DYNAMIC(CZynEllipseGeometry, CZynGeometry)
IMPLEMENT_DYNAMIC(CZynPolygonGeometry, CZynGeometry)
IMPLEMENT_DYNAMIC(CZynSplineGeometry, CZynGeometry)
IMPLEMENT_DYNAMIC(CZynSegment, CObject)
IMPLEMENT_DYNAMIC(CZynLineSegment, CZynSegment)
IMPLEMENT_DYNAMIC(CZynBezierSegment, CZynSegment)
IMPLEMENT_DYNAMIC(CZynArcSegment, CZynSegment)
IMPLEMENT_DYNAMIC(CZynComplexGeometry, CZynGeometry)
IMPLEMENT_DYNAMIC(CZynGeometryGroup, CZynGeometry)

namespace
{

// An offset equal to this changes nothing, so the Offset methods of the geometries return before
// Destroy.
constexpr CZynPoint Nowhere{};

// Halves go up on both sides of zero: 2.5 becomes 3 and -2.5 becomes -2. Shapes thus keep their
// form when moved by whole pixels across zero.
LONG Round(double value)
{
    return LONG(std::floor(value + 0.5));
}

POINT RoundPoint(double x, double y)
{
    return {Round(x), Round(y)};
}

// Cuts towards zero, unlike Round: 2.9 becomes 2 and -2.9 becomes -2. The start of a path and the
// ends of its lines and arcs go through here.
POINT Truncate(const CZynPoint& point)
{
    return {LONG(point.x), LONG(point.y)};
}

bool IsSame(const POINT& a, const POINT& b)
{
    return a.x == b.x && a.y == b.y;
}

// Compares with the last point only, so a curve that returns to an earlier pixel keeps it.
void AddDifferent(std::vector<POINT>& points, POINT point)
{
    if (points.empty() || !IsSame(points.back(), point))
        points.push_back(point);
}

// The width and the height grow from the corner, which moves away from the centre.
void ScaleRect(CZynRect& rect, double sx, double sy, const CZynPoint& center)
{
    // Has to be read before left and top move, as the size depends on them. Scaled by 2 around 0,
    // an extent from 10 to 20 gets left 20 and width 20, and so ends at 40.
    const CZynSize size = rect.Size();
    rect.left = center.x + (rect.left - center.x) * sx;
    rect.top = center.y + (rect.top - center.y) * sy;
    rect.SetSize({size.cx * sx, size.cy * sy});
}

// A part for each pixel of a curve's length. Pictures from outside may name any length, and no more than this is seen.
int PartsOf(double length)
{
    // Limits the work and also keeps the conversion to int in range. NaN fails the comparison and
    // gives the maximum as well.
    constexpr double Most = 4000;
    return length < Most ? int(length) : int(Most);
}

void FlattenBezier(const CZynPoint& p0, const CZynPoint& p1, const CZynPoint& p2, const CZynPoint& p3,
                   std::vector<POINT>& points)
{
    // The curve as a polynomial in t, evaluated below as ((a * t + b) * t + c) * t + p0. At t = 0
    // that is p0, and at t = 1 the terms add up to p3.
    const CZynPoint a = p1 * 3 - p0 - p2 * 3 + p3;
    const CZynPoint b = (p0 - p1 * 2 + p2) * 3;
    const CZynPoint c = (p1 - p0) * 3;
    // The start is added even if it equals the last point in the list, so joined curves hold their
    // common point twice. The list is not emptied here, which lets callers append curve after
    // curve.
    points.push_back(RoundPoint(p0.x, p0.y));
    // The way along the control points is never shorter than the curve, so the steps are about a
    // pixel or less until the maximum is reached.
    const double length = p0.DistanceTo(p1) + p1.DistanceTo(p2) + p2.DistanceTo(p3);
    const int parts = PartsOf(length);
    for (int i = 1; i < parts; ++i) {
        // A length of 10.5 gives 10 parts and t from 1 / 10.5 to 9 / 10.5. A length of 5000 is
        // held at 4000 parts, and the divisor at 4001, so that t still runs nearly to 1. Below a
        // length of 2 the loop does not run and only the ends remain.
        const double t = i / std::min(length, double(parts) + 1);
        const CZynPoint point = ((a * t + b) * t + c) * t + p0;
        AddDifferent(points, RoundPoint(point.x, point.y));
    }
    // Added apart from the loop, so that the curve ends exactly on the rounded p3 whatever the
    // last step was.
    AddDifferent(points, RoundPoint(p3.x, p3.y));
}

void ToDevice(std::vector<POINT>& points, BOOL toDevice, CDC* dc)
{
    // Converts in place. Without a device context the points stay in logical units.
    if (toDevice && dc && !points.empty())
        dc->LPtoDP(points.data(), int(points.size()));
}

}

// --- All geometries

CZynRect CZynGeometry::GetBoundingRect() const
{
    // Stays a default rectangle while the geometry has no manager.
    CZynRect rect;
    if (CZynGraphicsManager* manager = GetManager())
        manager->GetGeometryBoundingRect(*this, rect);
    return rect;
}

void CZynGeometry::Scale(double, double, const CZynPoint&) {}

void CZynGeometry::Offset(const CZynPoint&) {}

void CZynGeometry::GetPathPoints(std::vector<POINT>& points, std::vector<int>& counts, BOOL, CDC*) const
{
    // The overrides call this first, so old contents never mix with new ones and a shape without a
    // path leaves both lists empty.
    points.clear();
    counts.clear();
}

void CZynGeometry::SetWinding(BOOL winding)
{
    // An unchanged flag must not cost a rebuild.
    if (m_isWinding == winding)
        return;
    m_isWinding = winding;
    Destroy();
}

void CZynGeometry::SetTransform(const CZynMatrix& transform)
{
    m_transform = transform;
    Destroy();
}

void CZynGeometry::CopyBase(const CZynGeometry& other)
{
    // Does not call Destroy itself; CopyFrom has already done so through Clear.
    m_isWinding = other.m_isWinding;
    m_transform = other.m_transform;
}

// --- Plain shapes

void CZynRectangleGeometry::SetRect(const CZynRect& rect)
{
    Destroy();
    m_rect = rect;
}

BOOL CZynRectangleGeometry::IsNull() const
{
    // A default rectangle alone is not enough: the base class has to report null too.
    return m_rect == CZynRect() && CZynGeometry::IsNull();
}

void CZynRectangleGeometry::Scale(double sx, double sy, const CZynPoint& center)
{
    Destroy();
    ScaleRect(m_rect, sx, sy, center);
}

void CZynRectangleGeometry::Offset(const CZynPoint& offset)
{
    if (offset == Nowhere)
        return;
    Destroy();
    m_rect.OffsetRect(offset);
}

void CZynRoundedRectangleGeometry::SetRoundedRect(const CZynRoundedRect& rect)
{
    Destroy();
    m_rect = rect;
}

BOOL CZynRoundedRectangleGeometry::IsNull() const
{
    // Only the shape counts here, unlike in the plain rectangle. No width, no height or a radius
    // of 0 is enough.
    return m_rect.rect.left == m_rect.rect.right || m_rect.rect.top == m_rect.rect.bottom || m_rect.radiusX == 0 ||
           m_rect.radiusY == 0;
}

void CZynRoundedRectangleGeometry::Scale(double sx, double sy, const CZynPoint& center)
{
    Destroy();
    ScaleRect(m_rect.rect, sx, sy, center);
    m_rect.radiusX *= sx;
    m_rect.radiusY *= sy;
}

void CZynRoundedRectangleGeometry::Offset(const CZynPoint& offset)
{
    if (offset == Nowhere)
        return;
    Destroy();
    m_rect.rect.OffsetRect(offset);
}

void CZynEllipseGeometry::SetEllipse(const CZynEllipse& ellipse)
{
    Destroy();
    m_ellipse = ellipse;
}

BOOL CZynEllipseGeometry::IsNull() const
{
    return m_ellipse.IsNull() && CZynGeometry::IsNull();
}

void CZynEllipseGeometry::Scale(double sx, double sy, const CZynPoint& center)
{
    Destroy();
    ScalePointAround(m_ellipse.center, sx, sy, 1, center);
    m_ellipse.radiusX *= sx;
    m_ellipse.radiusY *= sy;
}

void CZynEllipseGeometry::Offset(const CZynPoint& offset)
{
    if (offset == Nowhere)
        return;
    Destroy();
    m_ellipse.center += offset;
}

// --- Polygons

CZynPolygonGeometry::CZynPolygonGeometry(const CZynPointsArray& points, BOOL closed, int curveKind)
    : m_points(points), m_isClosed(closed), m_curveKind(curveKind)
{
}

void CZynPolygonGeometry::SetPoints(const CZynPointsArray& points, BOOL closed, int curveKind)
{
    Destroy();
    m_points = points;
    m_isClosed = closed;
    m_curveKind = curveKind;
}

void CZynPolygonGeometry::Clear()
{
    SetPoints(CZynPointsArray());
}

BOOL CZynPolygonGeometry::IsEqual(const CZynPolygonGeometry& other) const
{
    // The four-iterator form of std::equal also compares the lengths, so three points never equal
    // the first three of four. Winding and transform are not compared.
    return m_isClosed == other.m_isClosed && m_curveKind == other.m_curveKind &&
           std::equal(m_points.begin(), m_points.end(), other.m_points.begin(), other.m_points.end());
}

BOOL CZynPolygonGeometry::IsNull() const
{
    return m_points.IsEmpty() && CZynGeometry::IsNull();
}

void CZynPolygonGeometry::Scale(double sx, double sy, const CZynPoint& center)
{
    Destroy();
    m_points.Scale(center, sx, sy);
}

void CZynPolygonGeometry::Offset(const CZynPoint& offset)
{
    if (offset == Nowhere)
        return;
    Destroy();
    for (CZynPoint& point : m_points)
        point += offset;
}

void CZynPolygonGeometry::GetPathPoints(std::vector<POINT>& points, std::vector<int>& counts, BOOL toDevice,
                                        CDC* dc) const
{
    CZynGeometry::GetPathPoints(points, counts, toDevice, dc);
    // An open polygon has no path: both lists stay empty.
    if (!m_isClosed || m_points.IsEmpty())
        return;
    // Each curve takes four points and shares its last one with the next, so 7 points make two
    // curves. If points are missing at the end, the last one is repeated: with 6 points the second
    // curve uses 3, 4, 5 and 5. A single point goes to the other branch.
    if (m_curveKind == Bezier && m_points.GetSize() > 1) {
        const int last = m_points.GetSize() - 1;
        for (int i = 0; i < last; i += 3)
            FlattenBezier(m_points[i], m_points[std::min(i + 1, last)], m_points[std::min(i + 2, last)],
                          m_points[std::min(i + 3, last)], points);
    } else {
        for (const CZynPoint& point : m_points)
            points.push_back(RoundPoint(point.x, point.y));
    }
    // One figure, one count. This is the form in which PolyPolygon of GDI takes its figures.
    counts.push_back(int(points.size()));
    ToDevice(points, toDevice, dc);
}

// --- Splines

CZynSplineGeometry::CZynSplineGeometry(const CZynPointsArray& points, int kind, BOOL closed, double tension,
                                       double bias, double continuity)
{
    SetPoints(points, kind, closed, tension, bias, continuity);
}

void CZynSplineGeometry::SetPoints(const CZynPointsArray& p, int kind, BOOL closed, double tension, double bias,
                                   double continuity)
{
    const CZynPointsArray input = p; // may be this spline's own
    Clear();
    // Must follow Clear, which sets the flag to TRUE.
    m_isClosed = closed;
    const int n = input.GetSize();
    // Fewer than three points leave the spline empty.
    if (n < 3)
        return;
    tension = std::clamp(tension, -1.0, 1.0);
    bias = std::clamp(bias, -1.0, 1.0);
    continuity = std::clamp(continuity, -1.0, 1.0);
    // The result is used as a divisor. For points that coincide it gives 1, and the vector between
    // them is then about zero anyway, so its term drops out.
    auto distance = [](const CZynPoint& a, const CZynPoint& b) {
        const double length = a.DistanceTo(b);
        return length > FLT_EPSILON ? length : 1;
    };
    m_points.Add(input[0]);
    for (int i = 0; i + 1 < n; ++i) {
        const CZynPoint from = input[i];
        const CZynPoint to = input[i + 1];
        // The neighbours before the first and after the last point. An open spline takes the end
        // point itself, which makes the vector zero. A closed one expects the first point to be
        // repeated at the end: in A, B, C, A the point before the first A is C, at n - 2, and the
        // one after the last A is B, at 1.
        const CZynPoint before = i > 0 ? input[i - 1] : input[closed ? n - 2 : 0];
        const CZynPoint after = i + 2 < n ? input[i + 2] : input[closed ? 1 : n - 1];
        const CZynPoint in = from - before;
        const CZynPoint along = to - from;
        const CZynPoint out = after - to;
        if (kind != Hermite) {
            // The neighbouring vectors are scaled to the length of this part, so a long neighbour
            // does not make a short part swing out. For 0, 1 and 4 on a line, the open part from 1
            // to 4 gets the control points 1 + (3 + 1 * 3) / 6 = 2 and 4 - 3 / 6 = 3.5.
            const double length = distance(from, to);
            m_points.Add(from + (along + in * (length / distance(before, from))) / 6);
            m_points.Add(to - (out * (length / distance(to, after)) + along) / 6);
        } else {
            // Tangents with tension, bias and continuity. With all three at 0 the first control
            // point is from + (in + along) / 6, a Catmull-Rom spline. Tension 1 makes t = 0, so
            // the control points fall on the ends and the parts become straight.
            const double t = (1 - tension) / 6;
            m_points.Add(from + (in * ((1 + bias) * (1 + continuity)) + along * ((1 - bias) * (1 - continuity))) * t);
            m_points.Add(to - (along * ((1 + bias) * (1 - continuity)) + out * ((1 - bias) * (1 + continuity))) * t);
        }
        // Each part adds two control points and its end, so n input points give 3 * (n - 1) + 1 in
        // all, for example 10 for 4. GetPathPoints relies on this when it steps by three.
        m_points.Add(to);
    }
}

void CZynSplineGeometry::Clear()
{
    Destroy();
    m_points.RemoveAll();
    m_isClosed = TRUE;
}

BOOL CZynSplineGeometry::IsNull() const
{
    return m_points.IsEmpty() && CZynGeometry::IsNull();
}

void CZynSplineGeometry::Scale(double sx, double sy, const CZynPoint& center)
{
    Destroy();
    m_points.Scale(center, sx, sy);
}

void CZynSplineGeometry::Offset(const CZynPoint& offset)
{
    if (offset == Nowhere)
        return;
    Destroy();
    for (CZynPoint& point : m_points)
        point += offset;
}

void CZynSplineGeometry::GetPathPoints(std::vector<POINT>& points, std::vector<int>& counts, BOOL toDevice,
                                       CDC* dc) const
{
    CZynGeometry::GetPathPoints(points, counts, toDevice, dc);
    if (!m_isClosed || m_points.IsEmpty())
        return;
    // The end of one curve is the start of the next: 10 points are read from 0, 3 and 6.
    for (int i = 0; i + 3 < m_points.GetSize(); i += 3)
        FlattenBezier(m_points[i], m_points[i + 1], m_points[i + 2], m_points[i + 3], points);
    counts.push_back(int(points.size()));
    ToDevice(points, toDevice, dc);
}

// --- Segments

BOOL CZynSegment::IsEqual(const CZynSegment& other) const
{
    // The overrides cast the other segment to their own type after this test, so comparing the
    // classes has to stay in it.
    return GetRuntimeClass() == other.GetRuntimeClass() && m_point == other.m_point;
}

void CZynSegment::Scale(double sx, double sy, const CZynPoint& center)
{
    ScalePointAround(m_point, sx, sy, 1, center);
}

void CZynSegment::Offset(const CZynPoint& offset)
{
    m_point += offset;
}

BOOL CZynBezierSegment::IsEqual(const CZynSegment& other) const
{
    if (!CZynSegment::IsEqual(other))
        return FALSE;
    const auto& bezier = static_cast<const CZynBezierSegment&>(other);
    return m_control1 == bezier.m_control1 && m_control2 == bezier.m_control2;
}

void CZynBezierSegment::Scale(double sx, double sy, const CZynPoint& center)
{
    CZynSegment::Scale(sx, sy, center);
    ScalePointAround(m_control1, sx, sy, 1, center);
    ScalePointAround(m_control2, sx, sy, 1, center);
}

void CZynBezierSegment::Offset(const CZynPoint& offset)
{
    CZynSegment::Offset(offset);
    m_control1 += offset;
    m_control2 += offset;
}

// Negative radii become 0, which GetCenter reports as no arc.
CZynArcSegment::CZynArcSegment(const CZynPoint& end, const CZynSize& radii, BOOL clockwise, BOOL largeArc,
                               double rotation)
    : CZynSegment(end), m_radii{std::max(radii.cx, 0.0), std::max(radii.cy, 0.0)}, m_isClockwise(clockwise),
      m_isLargeArc(largeArc), m_rotation(rotation)
{
}

CZynSegment* CZynArcSegment::Clone() const
{
    return new CZynArcSegment(m_point, m_radii, m_isClockwise, m_isLargeArc, m_rotation);
}

BOOL CZynArcSegment::IsEqual(const CZynSegment& other) const
{
    if (!CZynSegment::IsEqual(other))
        return FALSE;
    const auto& arc = static_cast<const CZynArcSegment&>(other);
    return m_radii == arc.m_radii && m_isClockwise == arc.m_isClockwise && m_isLargeArc == arc.m_isLargeArc &&
           m_rotation == arc.m_rotation;
}

void CZynArcSegment::Scale(double sx, double sy, const CZynPoint& center)
{
    CZynSegment::Scale(sx, sy, center);
    m_radii = {m_radii.cx * sx, m_radii.cy * sy};
}

// Finds the centre of the ellipse from the two ends, the radii and the two flags. `radii` receives
// the radii to draw with, which may be larger than the stored ones, or 0 if there is no arc;
// callers must use these with the returned centre.
CZynPoint CZynArcSegment::GetCenter(const CZynPoint& start, CZynSize& radii) const
{
    radii = m_radii;
    // Written as a negation so that NaN is turned away too.
    if (!(radii.cx > 0 && radii.cy > 0)) {
        radii = CZynSize();
        return start;
    }
    // On a unit circle the centre lies across the middle of the line between both points.
    const double angle = m_rotation * std::numbers::pi / 180;
    const double c = std::cos(angle);
    const double s = std::sin(angle);
    const CZynPoint half = (start - m_point) / 2;
    // Half the line between the ends, turned back by the rotation and divided by the radii, so
    // that the ellipse becomes a unit circle.
    double x = (half.x * c + half.y * s) / radii.cx;
    double y = (half.y * c - half.x * s) / radii.cy;
    const double square = x * x + y * y;
    const CZynPoint middle = (start + m_point) / 2;
    // The ends are too far apart for these radii, or just far enough. Both radii grow until the
    // line between the ends is a diameter: with radii of 3 and ends 10 apart the square is about
    // 2.78, and the radii become 5.
    if (square >= 1) {
        const double grow = std::sqrt(square);
        radii = {radii.cx * grow, radii.cy * grow};
        return {middle.x, middle.y};
    }
    // Both ends are the same point, so no direction leads to the centre, and the division below
    // would be by zero.
    if (square == 0)
        return {middle.x, middle.y};
    // How far the centre lies from the middle, as a multiple of the half line. From (0, 0) to (6,
    // 0) with radii of 5 the square is 0.36 and this is 4 / 3, which puts the centre 4 away from
    // (3, 0).
    double away = std::sqrt(1 / square - 1);
    // Two centres fit, one on each side of the line. In the example a small clockwise arc keeps
    // the sign and gets (3, 4); a large clockwise one gets (3, -4).
    if ((m_isClockwise != FALSE) == (m_isLargeArc != FALSE))
        away = -away;
    const double centerX = y * away * radii.cx;
    const double centerY = -x * away * radii.cy;
    return {middle.x + centerX * c - centerY * s, middle.y + centerX * s + centerY * c};
}

// --- Paths

void CZynComplexGeometry::SetStart(const CZynPoint& point)
{
    Destroy();
    m_start = point;
}

void CZynComplexGeometry::AddLine(const CZynPoint& point)
{
    // A segment stores no start of its own, so without a start point the call is ignored.
    if (!HasStart())
        return;
    Destroy();
    m_segments.push_back(std::make_unique<CZynLineSegment>(point));
}

void CZynComplexGeometry::AddBezier(const CZynPoint& control1, const CZynPoint& control2, const CZynPoint& end)
{
    if (!HasStart())
        return;
    Destroy();
    m_segments.push_back(std::make_unique<CZynBezierSegment>(control1, control2, end));
}

void CZynComplexGeometry::AddArc(const CZynPoint& end, const CZynSize& radii, BOOL clockwise, BOOL largeArc,
                                 double rotation)
{
    if (!HasStart())
        return;
    Destroy();
    m_segments.push_back(std::make_unique<CZynArcSegment>(end, radii, clockwise, largeArc, rotation));
}

void CZynComplexGeometry::AddPoints(const CZynPointsArray& points, BOOL bezier)
{
    const int count = points.GetSize();
    if (count == 0)
        return;
    // On a path already begun, the first point is joined to it by a line instead of starting anew.
    const bool isNew = !HasStart();
    if (isNew)
        SetStart(points[0]);
    else
        AddLine(points[0]);
    // Two points cannot form a curve, so they become a line even if one is asked for.
    if (!bezier || count == 2) {
        for (int i = 1; i < count; ++i)
            AddLine(points[i]);
        return;
    }
    // The points after the first are taken in threes, and the last is repeated where some are
    // missing. Three points give one curve with the second as first control point and the third as
    // both second control point and end.
    for (int i = 1; i < count; i += 3)
        AddBezier(points[i], points[std::min(i + 1, count - 1)], points[std::min(i + 2, count - 1)]);
}

void CZynComplexGeometry::SetClosed(BOOL closed)
{
    if (m_isClosed == closed)
        return;
    Destroy();
    m_isClosed = closed;
}

void CZynComplexGeometry::Clear()
{
    Destroy();
    m_segments.clear();
    m_start = UnsetStart();
    m_isClosed = TRUE;
}

void CZynComplexGeometry::CopyFrom(const CZynComplexGeometry& other)
{
    // Clear would empty the source as well if a path were copied onto itself.
    if (this == &other)
        return;
    Clear();
    CopyBase(other);
    m_start = other.m_start;
    m_isClosed = other.m_isClosed;
    // Segments are cloned because Scale and Offset change them in place; shared ones would move in
    // both paths.
    for (const auto& segment : other.m_segments)
        m_segments.emplace_back(segment->Clone());
}

BOOL CZynComplexGeometry::IsEqual(const CZynComplexGeometry& other) const
{
    return m_start == other.m_start && m_isClosed == other.m_isClosed &&
           std::equal(m_segments.begin(), m_segments.end(), other.m_segments.begin(), other.m_segments.end(),
                      [](const auto& a, const auto& b) { return a->IsEqual(*b) != FALSE; });
}

BOOL CZynComplexGeometry::IsNull() const
{
    return m_segments.empty() && CZynGeometry::IsNull();
}

void CZynComplexGeometry::Scale(double sx, double sy, const CZynPoint& center)
{
    Destroy();
    // The marker for an unset start must keep its value, or HasStart could take it for a real
    // point.
    if (HasStart())
        ScalePointAround(m_start, sx, sy, 1, center);
    for (const auto& segment : m_segments)
        segment->Scale(sx, sy, center);
}

void CZynComplexGeometry::Offset(const CZynPoint& offset)
{
    if (offset == Nowhere)
        return;
    Destroy();
    if (HasStart())
        m_start += offset;
    for (const auto& segment : m_segments)
        segment->Offset(offset);
}

void CZynComplexGeometry::GetPathPoints(std::vector<POINT>& points, std::vector<int>& counts, BOOL toDevice,
                                        CDC* dc) const
{
    CZynGeometry::GetPathPoints(points, counts, toDevice, dc);
    // A start without segments makes no figure.
    if (m_segments.empty())
        return;
    points.push_back(Truncate(m_start));
    // Moves along with the loop, since curves and arcs need the end of the segment before them.
    CZynPoint current = m_start;
    for (const auto& segment : m_segments) {
        const CZynPoint end = segment->m_point;
        if (const auto* bezier = dynamic_cast<const CZynBezierSegment*>(segment.get())) {
            FlattenBezier(current, bezier->m_control1, bezier->m_control2, end, points);
        } else if (const auto* arc = dynamic_cast<const CZynArcSegment*>(segment.get())) {
            CZynSize radii;
            const CZynPoint center = arc->GetCenter(current, radii);
            // An arc without a radius drops the whole path, not just this segment. No count has
            // been added yet, so both lists end up empty.
            if (radii.cx == 0 || radii.cy == 0) {
                points.clear();
                return;
            }
            // Angles on the ellipse before it is turned, clockwise on the screen.
            const double turn = arc->m_rotation * std::numbers::pi / 180;
            const double c = std::cos(turn);
            const double s = std::sin(turn);
            // Undoes the rotation and divides by the radii before taking the angle. The radii have
            // to be those from GetCenter, as the ends lie on the ellipse only with them.
            auto angleOf = [&](const CZynPoint& point) {
                const CZynPoint d = point - center;
                return std::atan2((d.y * c - d.x * s) / radii.cy, (d.x * c + d.y * s) / radii.cx);
            };
            const double from = angleOf(current);
            // The difference can have the wrong sign for the direction, and a full turn then
            // corrects it. From 170 to -170 degrees it is -340: clockwise this becomes 20, the
            // other way it stays. The large-arc flag is not needed here, because the choice of the
            // centre has settled it.
            double sweep = angleOf(end) - from;
            if (arc->m_isClockwise && sweep < 0)
                sweep += 2 * std::numbers::pi;
            else if (!arc->m_isClockwise && sweep > 0)
                sweep -= 2 * std::numbers::pi;
            // Roughly the way around the whole ellipse, whatever the sweep: radii of 10 and 10
            // give 62 parts. For a short arc the steps are finer than a pixel, and AddDifferent
            // drops the repeats.
            const int parts = PartsOf((radii.cx + radii.cy) * std::numbers::pi);
            for (int i = 1; i < parts; ++i) {
                const double angle = from + sweep * i / parts;
                const double x = std::cos(angle) * radii.cx;
                const double y = std::sin(angle) * radii.cy;
                AddDifferent(points, RoundPoint(center.x + x * c - y * s, center.y + x * s + y * c));
            }
            AddDifferent(points, Truncate(end));
        } else {
            points.push_back(Truncate(end));
        }
        current = end;
    }
    counts.push_back(int(points.size()));
    ToDevice(points, toDevice, dc);
}

// --- Groups

void CZynGeometryGroup::AddGeometry(CZynGeometry* geometry)
{
    if (!geometry)
        return;
    // Calls the base version on purpose: the override would also destroy the children, which have
    // not changed.
    CZynGeometry::Destroy();
    m_geometries.push_back(geometry);
}

void CZynGeometryGroup::RemoveAll()
{
    // The children are neither destroyed nor deleted here; the group just forgets them.
    m_geometries.clear();
    CZynGeometry::Destroy();
}

void CZynGeometryGroup::Destroy(BOOL detach)
{
    // The children get the same `detach` as the group itself.
    CZynGeometry::Destroy(detach);
    for (CZynGeometry* geometry : m_geometries)
        geometry->Destroy(detach);
}

void CZynGeometryGroup::Scale(double sx, double sy, const CZynPoint& center)
{
    // Only the group's own part, as each child deals with itself in its Scale. A geometry added
    // twice is scaled twice.
    CZynGeometry::Destroy();
    for (CZynGeometry* geometry : m_geometries)
        geometry->Scale(sx, sy, center);
}

void CZynGeometryGroup::Offset(const CZynPoint& offset)
{
    if (offset == Nowhere)
        return;
    CZynGeometry::Destroy();
    for (CZynGeometry* geometry : m_geometries)
        geometry->Offset(offset);
}

void CZynGeometryGroup::GetPathPoints(std::vector<POINT>& points, std::vector<int>& counts, BOOL toDevice,
                                      CDC* dc) const
{
    CZynGeometry::GetPathPoints(points, counts, toDevice, dc);
    for (const CZynGeometry* geometry : m_geometries) {
        // Each child needs lists of its own, because its GetPathPoints empties what it is given.
        // The child also converts to device units, so the joined points must not be converted
        // again here.
        std::vector<POINT> childPoints;
        std::vector<int> childCounts;
        geometry->GetPathPoints(childPoints, childCounts, toDevice, dc);
        points.insert(points.end(), childPoints.begin(), childPoints.end());
        counts.insert(counts.end(), childCounts.begin(), childCounts.end());
    }
}
