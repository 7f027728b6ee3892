/*
 * Builds the outlines of parametric shapes on demand. The setters go through Change, which stores
 * a new value and calls ResetHandle, and that drops the segments; BuildShape then finds an empty
 * path and lays the corners out anew from the centre, the half extents and the shape's own
 * parameters. SetPath or the segment calls put down the unturned outline, and FinishShape closes
 * and turns it. Moving and scaling change the parameters along with the path, so that a later
 * rebuild starts from the new centre. Coordinates have y pointing down.
 */
#include "graphics/ZynShapeGeometry.h"

#include <algorithm>
#include <cfloat>
#include <cmath>
#include <numbers>

#include "graphics/GeometryMath.h"

IMPLEMENT_DYNAMIC(CZynShapeGeometry, CZynComplexGeometry)
IMPLEMENT_DYNAMIC(CZynShapeBasicGeometry, CZynShapeGeometry)
IMPLEMENT_DYNAMIC(CZynShapePolygonGeometry, CZynShapeGeometry)
IMPLEMENT_DYNAMIC(CZynShapeStarGeometry, CZynShapePolygonGeometry)

void CZynShapeGeometry::ResetHandle()
{
    // BuildShape takes an empty path as the sign to build, so the segments must go as well.
    m_segments.clear();
    CZynComplexGeometry::ResetHandle();
}

void CZynShapeGeometry::SetCenter(const CZynPoint& center)
{
    Change(m_center, center);
}

void CZynShapeGeometry::SetSize(const CZynSize& halfExtents)
{
    Change(m_size, halfExtents);
}

void CZynShapeGeometry::SetAngle(double degrees)
{
    // Normalized before the comparison, so that the same direction written another way needs no
    // rebuild.
    Change(m_angle, NormalizeAngleDeg(degrees));
}

void CZynShapeGeometry::Reset()
{
    Clear();
    m_center = CZynPoint();
    m_size = CZynSize();
    m_angle = 0;
}

void CZynShapeGeometry::Scale(double sx, double sy, const CZynPoint& center)
{
    // Without the new centre and size, the next parameter change would rebuild the shape at its
    // old place.
    ScalePointAround(m_center, sx, sy, 1, center);
    m_size = {m_size.cx * sx, m_size.cy * sy};
    CZynComplexGeometry::Scale(sx, sy, center);
}

void CZynShapeGeometry::Offset(const CZynPoint& offset)
{
    m_center += offset;
    CZynComplexGeometry::Offset(offset);
}

// Lists the start and then the end of each segment, with both control points before it for a
// curve. An arc can't be told by points alone: a single one empties the list and the result is
// FALSE.
BOOL CZynShapeGeometry::GetPoints(CZynPointsArray& points) const
{
    points.RemoveAll();
    if (!HasStart())
        return FALSE;
    points.Add(m_start);
    for (const auto& segment : m_segments) {
        if (dynamic_cast<const CZynArcSegment*>(segment.get())) {
            points.RemoveAll();
            break;
        }
        if (const auto* bezier = dynamic_cast<const CZynBezierSegment*>(segment.get())) {
            points.Add(bezier->m_control1);
            points.Add(bezier->m_control2);
        }
        points.Add(segment->m_point);
    }
    return !points.IsEmpty();
}

void CZynShapeGeometry::SetPath(const std::vector<CZynPoint>& points)
{
    // The list must hold at least one point; it becomes the start, and the others become line
    // ends.
    SetStart(points[0]);
    for (size_t i = 1; i < points.size(); ++i)
        AddLine(points[i]);
}

// Turning comes last, because the corners are laid out along the axes. At 90 degrees a point 10 to
// the right of the centre ends up 10 above it. The closing line has its own end point, which turns
// too and so still meets the start.
BOOL CZynShapeGeometry::FinishShape(BOOL addClosingLine)
{
    if (m_segments.empty())
        return FALSE;
    if (addClosingLine && !m_isClosed)
        AddLine(m_start);
    if (m_angle == 0)
        return TRUE;
    const double angle = m_angle * std::numbers::pi / 180;
    const double c = std::cos(angle);
    const double s = std::sin(angle);
    auto turn = [&](CZynPoint& point) {
        const CZynPoint d = point - m_center;
        point.x = m_center.x + d.x * c + d.y * s;
        point.y = m_center.y - d.x * s + d.y * c;
    };
    turn(m_start);
    for (const auto& segment : m_segments) {
        turn(segment->m_point);
        if (auto* bezier = dynamic_cast<CZynBezierSegment*>(segment.get())) {
            turn(bezier->m_control1);
            turn(bezier->m_control2);
        }
    }
    return TRUE;
}

// --- Basic shapes

void CZynShapeBasicGeometry::SetPercentage(double percentage)
{
    Change(m_percentage, std::clamp(percentage, 0.0, 100.0));
}

void CZynShapeBasicGeometry::Reset()
{
    CZynShapeGeometry::Reset();
    m_type = Rectangle;
    m_percentage = 0;
}

BOOL CZynShapeBasicGeometry::BuildShape()
{
    if (!IsEmptyPath())
        return TRUE;
    const double part = m_percentage / 100;
    // Places run from -1 to 1 in both directions, with (1, 1) at the lower right.
    auto at = [this](double x, double y) { return CZynPoint(m_center.x + x * m_size.cx, m_center.y + y * m_size.cy); };
    // At 0, 50 and 100 percent this is -1, 0 and 1: the tip of a triangle moves from the left end
    // of the top to the right.
    const double slope = 2 * part - 1;
    // At 0 percent the top of the trapezoid is as wide as its base, at 100 it shrinks to a point.
    const double narrow = 1 - part;
    switch (m_type) {
    case Rectangle: SetPath({at(1, 1), at(1, -1), at(-1, -1), at(-1, 1)}); break;
    case Ellipse: {
        constexpr double Reach = 0.5522847498307935; // makes quarters of a circle of the curves
        SetStart(at(-1, 0));
        AddBezier(at(-1, -Reach), at(-Reach, -1), at(0, -1));
        AddBezier(at(Reach, -1), at(1, -Reach), at(1, 0));
        AddBezier(at(1, Reach), at(Reach, 1), at(0, 1));
        AddBezier(at(-Reach, 1), at(-1, Reach), at(-1, 0));
        // The last curve ends where the path starts, so no closing line is needed.
        return FinishShape(FALSE);
    }
    case Diamond: SetPath({at(1, 0), at(0, -1), at(-1, 0), at(0, 1)}); break;
    case Triangle: SetPath({at(1, 1), at(slope, -1), at(-1, 1)}); break;
    case Parallelogram: SetPath({at(slope, 1), at(1, -1), at(-slope, -1), at(-1, 1)}); break;
    case Trapezoid: SetPath({at(1, 1), at(narrow, -1), at(-narrow, -1), at(-1, 1)}); break;
    case Cross:
        // At 25 percent the arms are a quarter as thick as the box, at 100 they fill it.
        SetPath({at(part, 1), at(part, part), at(1, part), at(1, -part), at(part, -part), at(part, -1), at(-part, -1),
                 at(-part, -part), at(-1, -part), at(-1, part), at(-part, part), at(-part, 1)});
        break;
    default: return FALSE;
    }
    return FinishShape();
}

// --- Polygons and stars

void CZynShapePolygonGeometry::SetSides(int sides)
{
    Change(m_sides, std::max(sides, 3));
}

void CZynShapePolygonGeometry::SetStarMode(int mode, double innerPercentage, double innerRotation)
{
    Change(m_starMode, mode);
    Change(m_innerPercentage, innerPercentage);
    Change(m_innerRotation, NormalizeAngleDeg(innerRotation));
}

void CZynShapePolygonGeometry::Reset()
{
    CZynShapeGeometry::Reset();
    m_sides = 3;
    m_startAngle = 0;
    m_starMode = NoStar;
    m_innerPercentage = 0;
    m_innerRotation = 0;
}

BOOL CZynShapePolygonGeometry::BuildShape()
{
    if (!IsEmptyPath())
        return TRUE;
    constexpr double Pi = std::numbers::pi;
    const double step = 2 * Pi / m_sides;
    // Odd ones stand on a side, with a corner at the top.
    const double start = 2 * Pi - (m_startAngle - (m_sides % 2 ? 90 : 0)) * Pi / 180;
    // The sine is subtracted, so growing angles run counter-clockwise; m_startAngle is itself
    // subtracted in start and turns the shape clockwise.
    auto corner = [this](double angle, double rx, double ry) {
        return CZynPoint(m_center.x + rx * std::cos(angle), m_center.y - ry * std::sin(angle));
    };
    if (m_starMode == NoStar) {
        std::vector<CZynPoint> points;
        for (int i = 0; i < m_sides; ++i)
            points.push_back(corner(start + i * step, m_size.cx, m_size.cy));
        SetPath(points);
        return FinishShape();
    }

    double factor = 1 + m_innerPercentage / 100;
    if (m_starMode == InnerFromEdges) {
        // Measured halfway between two corners, to the ellipse here and to the middle of the edge
        // below. Their ratio brings the inner corners from the ellipse to the edge: about 0.81
        // with five sides, so that -50 percent gives a factor of 0.5 * 0.81, about 0.40.
        const double reach = std::hypot(std::sin(step / 2) * m_size.cy, std::cos(step / 2) * m_size.cx);
        if (reach > FLT_EPSILON)
            factor *= std::hypot((std::cos(step) + 1) * m_size.cx / 2, std::sin(step) * m_size.cy / 2) / reach;
    }
    // Half a step further on, each inner corner falls between two outer ones.
    const double inner = start + step / 2 - m_innerRotation * Pi / 180;
    std::vector<CZynPoint> points;
    for (int i = 0; i < m_sides; ++i) {
        points.push_back(corner(start + i * step, m_size.cx, m_size.cy));
        points.push_back(corner(inner + i * step, m_size.cx * factor, m_size.cy * factor));
    }
    SetPath(points);
    return FinishShape();
}

void CZynShapeStarGeometry::SetDepth(double percentage)
{
    Change(m_depth, std::clamp(percentage, 1.0, 99.0));
}

void CZynShapeStarGeometry::Reset()
{
    CZynShapePolygonGeometry::Reset();
    m_depth = 50;
    // Must follow the base Reset, which sets NoStar.
    SetStarMode(InnerFromEdges, -m_depth, 0);
}

BOOL CZynShapeStarGeometry::BuildShape()
{
    if (!IsEmptyPath())
        return TRUE;
    // SetDepth stores only the depth; it reaches the polygon's parameters here, before the corners
    // are made from them.
    SetStarMode(InnerFromEdges, -m_depth, 0);
    return CZynShapePolygonGeometry::BuildShape();
}
