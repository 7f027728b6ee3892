// The line, its arrows and the handles of its points.

#include <cmath>

#include "diagram/ZynDiagramConnector.h"
#include "diagram/ZynDiagramVisualContainer.h"

// Dragged items take their lines along only when they are dropped.
int CZynDiagramConnector::GetDrawnPositions(CZynPointsArray& positions) const
{
    // While selected, the line shows the dragged places, unless an item that it is attached to is
    // selected too: then, or when no tracked positions exist, the committed points are used. The
    // path, both caps and the hit test take their positions from here, so they agree on where the
    // line is.
    if (m_bSelected && !IsAttachedItemSelected() && GetTrackedPositions(positions))
        return positions.GetSize();
    return GetPointPositions(positions);
}

double CZynDiagramConnector::GetPathWidth() const
{
    return ScaleDoubleByDpi(this, GetDrawnLineWidth());
}

void CZynDiagramConnector::OnDraw(CZynGraphicsManager* manager, const CZynRect&, DWORD passes)
{
    // Nothing is drawn in other passes.
    if (!(passes & ZynDrawStatic))
        return;
    // Returns a reference to one of two members, so no brush is copied. The path comes first and
    // the caps after it, over its ends.
    auto orLine = [this](const CZynBrush& brush) -> const CZynBrush& {
        return brush.IsFullyEmpty() ? m_brOutline : brush;
    };
    DrawPath(manager, m_brOutline);
    DrawBeginCap(manager, orLine(m_beginCap.outline), orLine(m_beginCap.fill));
    DrawEndCap(manager, orLine(m_endCap.outline), orLine(m_endCap.fill));
}

void CZynDiagramConnector::DrawPath(CZynGraphicsManager* manager, const CZynBrush& brush)
{
    CZynPointsArray positions;
    const int count = GetDrawnPositions(positions);
    // A single point gives no direction and no neighbour to measure from.
    if (count < 2)
        return;
    // Translucent arrows show no line through them.
    const CZynPoint start = GetPullBack(m_beginCap, positions[0], positions[1]);
    // Both shifts are worked out before either end is moved. With two points each end is the
    // other's neighbour, and a moved one would falsify the length test in GetPullBack.
    const CZynPoint end = GetPullBack(m_endCap, positions[count - 1], positions[count - 2]);
    positions[0] += start;
    positions[count - 1] += end;

    // Only the path gets thicker by selection; the caps take the plain GetPathWidth. SetSelected
    // redraws the area for this reason when the selection goes.
    const double thicker = m_bSelected ? ScaleDoubleByDpi(this, 2 * GetScale()) : 0;
    const double width = GetPathWidth() + thicker;
    // Two points give a straight line whatever the curve type says.
    if (count == 2)
        return manager->DrawLines(positions, brush, width, &m_strokeStyle);
    if (m_nCurveType == CurveStraight)
        return manager->DrawGeometry(CZynPolygonGeometry(positions, FALSE), brush, width, &m_strokeStyle);
    manager->DrawGeometry(CZynSplineGeometry(positions, CZynSplineGeometry::ChordLength, FALSE), brush, width,
                          &m_strokeStyle);
}

// --- Arrows

// From the line's end towards its neighbour; the odd ones lie beside the line.
CZynDiagramConnector::CapPoints CZynDiagramConnector::CalcCapPoints(const ArrowCap& cap, const CZynPoint& end,
                                                                    const CZynPoint& neighbour) const
{
    // When both points coincide there is no direction; (1, 0) stands in and avoids a division by
    // zero.
    const double distance = end.DistanceTo(neighbour);
    const CZynPoint direction = distance > 0 ? (neighbour - end) / distance : CZynPoint(1, 0);
    const double length = cap.length, width = cap.width;
    // Three places at the tip, three halfway, three at the full length, and one on the line for
    // the notch. DrawCap and GetPullBack pick them by index, so the order must stay. At a scale
    // ratio of 1, length 11, width 3, end (100, 50) and neighbour (0, 50), place 6 becomes (89,
    // 50), place 7 (89, 53) and place 9 (98, 50).
    const CZynPoint places[] = {
        {0, 0},      {0, -width},      {0, width},      {length / 2, 0},   {length / 2, -width}, {length / 2, width},
        {length, 0}, {length, -width}, {length, width}, {2 * width / 3, 0}};
    CapPoints points;
    for (size_t i = 0; i < points.size(); ++i) {
        const double x = places[i].x, y = places[i].y;
        points[i] = {end.x + x * direction.x * m_szScaleRatio.cx - y * direction.y * m_szScaleRatio.cy,
                     end.y + x * direction.y * m_szScaleRatio.cy + y * direction.x * m_szScaleRatio.cx};
    }
    return points;
}

CZynPoint CZynDiagramConnector::GetPullBack(const ArrowCap& cap, const CZynPoint& end, const CZynPoint& neighbour) const
{
    // The comparisons rely on the order of CapType: no cap and the open arrow have no body, so the
    // line runs up to the tip. A cap as long as the first piece of line or longer gets no shift
    // either, which would carry the end onto or past its neighbour: length 11 at scale 1 on a
    // piece of 10 gives none.
    if (cap.type <= CapOpenArrow || cap.type > CapFilledDiamond || cap.length <= 0 || cap.width <= 0 ||
        cap.length * GetScale() >= end.DistanceTo(neighbour))
        return {};
    const CapPoints points = CalcCapPoints(cap, end, neighbour);
    // The result is an offset from the end, which DrawPath adds. The notched arrow is concave, so
    // the line reaches further into it, up to the notch.
    return points[cap.type == CapNotchedArrow ? 9 : 6] - end;
}

void CZynDiagramConnector::DrawCap(CZynGraphicsManager* manager, const ArrowCap& cap, const CZynPoint& end,
                                   const CZynPoint& neighbour, const CZynBrush& outline, const CZynBrush& fill)
{
    // Here the open arrow passes, and so does a cap longer than its piece of line: it is drawn
    // although the path was not shortened for it.
    if (cap.type <= CapNone || cap.type > CapFilledDiamond || cap.length <= 0 || cap.width <= 0)
        return;
    static const CZynStrokeStyle style(ZynCapSquare, ZynCapSquare);
    const double width = GetPathWidth();
    const CapPoints p = CalcCapPoints(cap, end, neighbour);
    const BOOL isFilled = cap.type == CapNotchedArrow || cap.type == CapFilledTriangle ||
                          cap.type == CapFilledEllipse || cap.type == CapFilledDiamond;
    if (cap.type == CapEllipse || cap.type == CapFilledEllipse) {
        // The centre lies half a length from the end and the radii are half a length too, so at
        // scale 1 a length of 11 gives a radius of 5.5 and the edge touches the end. The cap's
        // width has no say here beyond having to be positive.
        const CZynEllipse ellipse(p[3], cap.length / 2 * m_szScaleRatio.cx, cap.length / 2 * m_szScaleRatio.cy);
        if (isFilled)
            manager->FillEllipse(ellipse, fill);
        return manager->DrawEllipse(ellipse, outline, width, &style);
    }
    CZynPointsArray points;
    switch (cap.type) {
    // Two strokes from the back corners to the tip; this is the one shape that is left open below.
    case CapOpenArrow: points = {p[7], p[0], p[8]}; break;
    case CapNotchedArrow: points = {p[0], p[7], p[9], p[8]}; break;
    case CapDiamond:
    case CapFilledDiamond: points = {p[0], p[4], p[6], p[5]}; break;
    // Both triangles; they differ only in isFilled.
    default: points = {p[0], p[7], p[8]}; break;
    }
    const CZynPolygonGeometry shape(points, cap.type != CapOpenArrow);
    // Filled before it is outlined, so that the outline lies on top.
    if (isFilled)
        manager->FillGeometry(shape, fill);
    manager->DrawGeometry(shape, outline, width, &style);
}

void CZynDiagramConnector::DrawBeginCap(CZynGraphicsManager* manager, const CZynBrush& outline, const CZynBrush& fill)
{
    // The positions are fetched afresh instead of taken from DrawPath, which has pulled its own
    // copy back; the tip has to lie on the true end.
    CZynPointsArray positions;
    if (GetDrawnPositions(positions) > 1)
        DrawCap(manager, m_beginCap, positions[0], positions[1], outline, fill);
}

void CZynDiagramConnector::DrawEndCap(CZynGraphicsManager* manager, const CZynBrush& outline, const CZynBrush& fill)
{
    CZynPointsArray positions;
    const int count = GetDrawnPositions(positions);
    if (count > 1)
        DrawCap(manager, m_endCap, positions[count - 1], positions[count - 2], outline, fill);
}

// --- Handles

// The ends are round. An attached one has the colours of attachment.
void CZynDiagramConnector::DrawTrackers(CZynGraphicsManager* manager, const CZynBrush& outline, const CZynBrush& fill)
{
    const CZynDiagramVisualContainer* container = GetDiagramContainer();
    if (!m_bSelected || !container)
        return;
    // The stored rectangles are widened only for drawing: where 4 scales to 6, each side grows by
    // 2.
    const double grow = std::max(0.0, ScaleDoubleByDpi(this, 4) - 4);
    for (const auto& [handle, place] : m_trackers) {
        const BOOL isFirst = handle == int(ZynAnchorFirstPoint), isLast = handle == int(ZynAnchorLastPoint);
        // Reverses the numbering of CalcTrackers. Without tracked points the last index wraps to a
        // huge value, and a handle that stands for no point may give an odd one; the size test
        // below turns both into "not attached".
        const size_t index = isFirst ? 0 : isLast ? m_trackedPoints.size() - 1 : size_t(handle - int(ZynAnchorFurther));
        const BOOL isAttached = index < m_trackedPoints.size() && m_trackedPoints[index].IsAttached();
        const CZynBrush& inside = isAttached ? container->m_brAttachedFill : fill;
        const CZynBrush& around = isAttached ? container->m_brAttachedOutline : outline;
        CZynRect rect = place;
        rect.InflateRect(grow, grow);
        if (isFirst || isLast) {
            manager->FillEllipse(rect, inside);
            manager->DrawEllipse(rect, around, GetScale());
        } else {
            manager->FillRectangle(rect, inside);
            manager->DrawRectangle(rect, around, GetScale());
        }
    }
}
