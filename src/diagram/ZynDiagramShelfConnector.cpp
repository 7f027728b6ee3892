/*
 * Routes a connector through four points, of which the two inner ones are always computed from the
 * ends and the shelf size. RecalcPoints lets the base class go first and then routes both the real
 * and the tracked points, so a line being dragged keeps its shelves.
 */
#include "diagram/ZynDiagramShelfConnector.h"

IMPLEMENT_DYNCREATE(CZynDiagramShelfConnector, CZynDiagramConnector)

CZynDiagramShelfConnector::CZynDiagramShelfConnector(double shelfSize) : m_dblShelfSize(shelfSize)
{
    m_nCurveType = CurveStraight;
}

void CZynDiagramShelfConnector::SetShelfSize(double size)
{
    m_dblShelfSize = size;
    SetRect(m_rect, TRUE);
}

void CZynDiagramShelfConnector::Route(Points& points, BOOL tracked) const
{
    EnsureFourPoints(points);
    if (points.size() < 4)
        return;
    const CZynPoint start = GetPosition(points[0], tracked), end = GetPosition(points[3], tracked);
    // Each shelf points towards the other end. From x = 100 to x = 20 with a size of 10, the inner
    // points are at 90 and 30.
    const double shelf = (end.x < start.x ? -1 : 1) * m_dblShelfSize * m_szScaleRatio.cx;
    points[1] = CZynPoint(start.x + shelf, start.y);
    points[2] = CZynPoint(end.x - shelf, end.y);
}

void CZynDiagramShelfConnector::RecalcPoints()
{
    CZynDiagramConnector::RecalcPoints();
    Route(m_points, FALSE);
    Route(m_trackedPoints, TRUE);
}

int CZynDiagramShelfConnector::HitTestPoints(const CZynPoint& point, int* index)
{
    const int hit = CZynDiagramConnector::HitTestPoints(point, index);
    // Route would overwrite a dragged inner point, so hits beyond ZynAnchorFurther count as
    // nothing.
    if (hit <= int(ZynAnchorFurther))
        return hit;
    if (index)
        *index = -1;
    return ZynHitNothing;
}

void CZynDiagramShelfConnector::CalcTrackers(const CZynRect& rect)
{
    CZynDiagramConnector::CalcTrackers(rect);
    RemoveMiddleTrackers();
}

void CZynDiagramShelfConnector::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynDiagramConnector::CopyFrom(other);
    if (const auto* connector = dynamic_cast<const CZynDiagramShelfConnector*>(&other))
        m_dblShelfSize = connector->m_dblShelfSize;
}
