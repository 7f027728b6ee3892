/*
 * Reads rectangles, ellipses, lines and polygons from their elements and paints them. Each
 * constructor turns attributes into numbers, and Draw hands PaintShape what fills and what strokes
 * the outline, so that brushes and widths come from the base and only the outline from the shape.
 * CopyFrom and IsEqual let the base deal with what is common and add the shape's own fields. Lines
 * and polygons also work out where markers stand and which way they point.
 */
#include "svg/ZynSVGShapes.h"

#include <cmath>
#include <numbers>

#include "core/ZynValueScope.h"
#include "core/ZynXmlDocument.h"
#include "graphics/ZynGraphicsManager.h"

IMPLEMENT_DYNCREATE(CZynSVGRect, CZynSVGBase)
IMPLEMENT_DYNCREATE(CZynSVGEllipse, CZynSVGBase)
IMPLEMENT_DYNCREATE(CZynSVGLine, CZynSVGBase)
IMPLEMENT_DYNCREATE(CZynSVGPolygon, CZynSVGBase)

double svg::GetDirectionAngle(const CZynPoint& from, const CZynPoint& to)
{
    const CZynPoint d = to - from;
    // For a level direction atan2 would give 180 or -180 by the sign of the zero; here leftward is
    // -180, and two equal points give 0.
    if (d.y == 0)
        return d.x < 0 ? -180 : 0;
    return std::atan2(d.y, d.x) * 180 / std::numbers::pi;
}

bool svg::ReadPoint(const Words& words, size_t& index, CZynPoint& point, bool relative)
{
    double x, y;
    // Both numbers are read before the point is touched, so it stays as it was when one is
    // missing.
    if (!ReadNextNumber(words, index, x) || !ReadNextNumber(words, index, y))
        return false;
    point.x = relative ? point.x + x : x;
    point.y = relative ? point.y + y : y;
    return true;
}

// --- Rectangle

CZynSVGRect::CZynSVGRect(CZynSVGBase* parent, const CZynXmlElement& element) : CZynSVGBase(parent, element)
{
    m_own.tagName = u"rect";
    m_own.position = {ReadLength(element, u"x", Horizontal, FALSE), ReadLength(element, u"y", Vertical, FALSE)};
    m_size = {ReadLength(element, u"width", Horizontal, TRUE), ReadLength(element, u"height", Vertical, TRUE)};
    m_radii = {std::max(0.0, svg::ReadNumber(element, u"rx")), std::max(0.0, svg::ReadNumber(element, u"ry"))};
    // One radius alone serves for both directions: rx 4 without ry gives 4 and 4. Afterwards both
    // are zero or neither is, which the tests for a rounded rectangle build on.
    if (m_radii.cx == 0 || m_radii.cy == 0)
        m_radii.cx = m_radii.cy = std::max(m_radii.cx, m_radii.cy);
}

void CZynSVGRect::CopyFrom(const CZynSVGBase& other)
{
    CZynSVGBase::CopyFrom(other);
    // Unchecked: other has to be a CZynSVGRect. The other shapes ask the same of theirs.
    const auto& rect = static_cast<const CZynSVGRect&>(other);
    m_size = rect.m_size;
    m_radii = rect.m_radii;
}

BOOL CZynSVGRect::IsEqual(const CZynSVGBase& other) const
{
    // Null for another kind of shape, which is then unequal.
    const auto* rect = dynamic_cast<const CZynSVGRect*>(&other);
    return rect && CZynSVGBase::IsEqual(other) && m_size == rect->m_size && m_radii == rect->m_radii;
}

BOOL CZynSVGRect::Draw(CZynGraphicsManager* manager)
{
    const CZynRect rect = GetBoundingRect();
    const CZynRoundedRect rounded(rect, m_radii.cx, m_radii.cy);
    const bool isRounded = m_radii != CZynSize();
    // The picture says where its outlines run, to the part of a pixel.
    CZynValueScope snapping(CZynGraphicsManager::m_bSnapRectanglesToPixels, FALSE);
    PaintShape(
        *manager,
        [&](const CZynBrush& brush) {
            if (isRounded)
                manager->FillRoundedRectangle(rounded, brush);
            else
                manager->FillRectangle(rect, brush);
        },
        [&](const CZynBrush& brush, double width, const CZynStrokeStyle* style) {
            if (isRounded)
                manager->DrawRoundedRectangle(rounded, brush, width, style);
            else
                manager->DrawRectangle(rect, brush, width, style);
        });
    return TRUE;
}

std::unique_ptr<CZynGeometry> CZynSVGRect::CreateGeometry() const
{
    // Tests the radii as Draw does, so the geometry has the outline that is painted.
    if (m_radii == CZynSize())
        return std::make_unique<CZynRectangleGeometry>(GetBoundingRect());
    return std::make_unique<CZynRoundedRectangleGeometry>(CZynRoundedRect(GetBoundingRect(), m_radii.cx, m_radii.cy));
}

// --- Ellipse

CZynSVGEllipse::CZynSVGEllipse(CZynSVGBase* parent, const CZynXmlElement& element) : CZynSVGBase(parent, element)
{
    // Circle and ellipse share this class, so the name comes from the element.
    m_own.tagName = element.GetTagName();
    m_own.position = {ReadLength(element, u"cx", Horizontal, FALSE), ReadLength(element, u"cy", Vertical, FALSE)};
    // A circle's r serves both ways; where it comes to zero, rx and ry are read.
    m_radii.cx = m_radii.cy = ReadLength(element, u"r", Horizontal, TRUE);
    if (m_radii.cx == 0)
        m_radii = {ReadLength(element, u"rx", Horizontal, TRUE), ReadLength(element, u"ry", Vertical, TRUE)};
}

void CZynSVGEllipse::CopyFrom(const CZynSVGBase& other)
{
    CZynSVGBase::CopyFrom(other);
    m_radii = static_cast<const CZynSVGEllipse&>(other).m_radii;
}

BOOL CZynSVGEllipse::IsEqual(const CZynSVGBase& other) const
{
    const auto* ellipse = dynamic_cast<const CZynSVGEllipse*>(&other);
    return ellipse && CZynSVGBase::IsEqual(other) && m_radii == ellipse->m_radii;
}

BOOL CZynSVGEllipse::Draw(CZynGraphicsManager* manager)
{
    const CZynEllipse ellipse = GetEllipse();
    PaintShape(
        *manager, [&](const CZynBrush& brush) { manager->FillEllipse(ellipse, brush); },
        [&](const CZynBrush& brush, double width, const CZynStrokeStyle* style) {
            manager->DrawEllipse(ellipse, brush, width, style);
        });
    return TRUE;
}

std::unique_ptr<CZynGeometry> CZynSVGEllipse::CreateGeometry() const
{
    return std::make_unique<CZynEllipseGeometry>(GetEllipse());
}

// --- Line

CZynSVGLine::CZynSVGLine(CZynSVGBase* parent, const CZynXmlElement& element) : CZynSVGBase(parent, element)
{
    m_own.tagName = u"line";
    m_own.position = {ReadLength(element, u"x1", Horizontal, FALSE), ReadLength(element, u"y1", Vertical, FALSE)};
    m_end = {ReadLength(element, u"x2", Horizontal, FALSE), ReadLength(element, u"y2", Vertical, FALSE)};
    // A line is straight, so its markers point the same way at both ends.
    const double angle = svg::GetDirectionAngle(m_own.position, m_end);
    m_own.startPlace = {m_own.position, angle};
    m_own.endPlace = {m_end, angle};
}

void CZynSVGLine::CopyFrom(const CZynSVGBase& other)
{
    CZynSVGBase::CopyFrom(other);
    m_end = static_cast<const CZynSVGLine&>(other).m_end;
}

BOOL CZynSVGLine::IsEqual(const CZynSVGBase& other) const
{
    const auto* line = dynamic_cast<const CZynSVGLine*>(&other);
    return line && CZynSVGBase::IsEqual(other) && m_end == line->m_end;
}

BOOL CZynSVGLine::Draw(CZynGraphicsManager* manager)
{
    // Pixels can only be met where user units are pixels.
    CZynMatrix transform;
    manager->GetTransformMatrix(transform);
    BOOL& snaps = CZynGraphicsManager::m_bSnapLinesToPixels;
    // Can only switch snapping off, never on: with a scale of 2 in either direction the value is
    // FALSE, whatever m_bSnapLinesToPixels was.
    CZynValueScope snapping(snaps, snaps && transform.m11 == 1 && transform.m22 == 1);
    // No function to fill with: a line has no area.
    PaintShape(*manager, nullptr, [&](const CZynBrush& brush, double width, const CZynStrokeStyle* style) {
        manager->DrawLineXY(m_own.position.x, m_own.position.y, m_end.x, m_end.y, brush, width, style);
    });
    DrawMarkers(manager);
    return TRUE;
}

// --- Polygon

CZynSVGPolygon::CZynSVGPolygon(CZynSVGBase* parent, const CZynXmlElement& element, BOOL isClosed)
    : CZynSVGBase(parent, element)
{
    m_own.tagName = element.GetTagName();
    const CString text = element.GetAttribute(u"points");
    const svg::Words words = svg::SplitNumbers(svg::View(text));
    CZynPointsArray points;
    CZynPoint point;
    // Ends at the first pair that isn't complete: "1 2 3 4 5" gives two points and leaves out the
    // 5.
    for (size_t i = 0; svg::ReadPoint(words, i, point);)
        points.Add(point);
    m_geometry.SetPoints(points, isClosed);
    // Measured once the points are in and then kept; only CopyFrom replaces both.
    m_bounds = GetGeometryBounds();
    // A direction takes two points; with fewer, the places for markers stay as the base made them.
    if (const int last = points.GetSize() - 1; last > 0) {
        m_own.startPlace = {points[0], svg::GetDirectionAngle(points[0], points[1])};
        m_own.endPlace = {points[last], svg::GetDirectionAngle(points[last - 1], points[last])};
    }
}

void CZynSVGPolygon::CopyFrom(const CZynSVGBase& other)
{
    CZynSVGBase::CopyFrom(other);
    const auto& polygon = static_cast<const CZynSVGPolygon&>(other);
    m_geometry.SetPoints(polygon.m_geometry.GetPoints(), polygon.m_geometry.IsClosed());
    // The bounds are copied along with the points they belong to, not measured again.
    m_bounds = polygon.m_bounds;
}

BOOL CZynSVGPolygon::IsEqual(const CZynSVGBase& other) const
{
    const auto* polygon = dynamic_cast<const CZynSVGPolygon*>(&other);
    return polygon && CZynSVGBase::IsEqual(other) && m_geometry.IsEqual(polygon->m_geometry);
}

BOOL CZynSVGPolygon::Draw(CZynGraphicsManager* manager)
{
    // The constructor doesn't set the fill rule, so it has to be passed on before the geometry is
    // filled.
    m_geometry.SetWinding(IsNonZeroFillRule());
    PaintShape(
        *manager, [&](const CZynBrush& brush) { manager->FillGeometry(m_geometry, brush); },
        [&](const CZynBrush& brush, double width, const CZynStrokeStyle* style) {
            manager->DrawGeometry(m_geometry, brush, width, style);
        });
    DrawMarkers(manager);
    return TRUE;
}

std::unique_ptr<CZynGeometry> CZynSVGPolygon::CreateGeometry() const
{
    // Wraps m_geometry, which stays a member of the polygon; the caller owns only the group.
    auto group = std::make_unique<CZynGeometryGroup>();
    group->AddGeometry(&m_geometry);
    return group;
}
