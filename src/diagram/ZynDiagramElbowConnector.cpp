/*
 * Routes a connector as three straight pieces at right angles, with one handle on the middle
 * piece. The bend is kept as a ratio of the way between the ends, so it follows when they move;
 * the middle points are derived from it by Route. There is one ratio for the committed points and
 * one for the tracked ones. A drag of the middle piece goes through BeginTrackPoint,
 * TrackExtraHandle and EndTrackPoint, and only an applied end or SyncTrackedPoints carries the
 * tracked ratio over.
 */
#include "diagram/ZynDiagramElbowConnector.h"

#include <cmath>

IMPLEMENT_DYNCREATE(CZynDiagramElbowConnector, CZynDiagramConnector)

void CZynDiagramElbowConnector::SetOrientation(int orientation)
{
    m_nOrientation = orientation;
    SetRect(m_rect, TRUE);
}

int CZynDiagramElbowConnector::GetOrientation(const CZynPoint& start, const CZynPoint& end) const
{
    if (m_nOrientation != Automatic)
        return m_nOrientation;
    // The longer distance decides; a tie gives level ends.
    return std::abs(end.y - start.y) > std::abs(end.x - start.x) ? UprightEnds : LevelEnds;
}

void CZynDiagramElbowConnector::SetElbowPoint(const CZynPoint& point)
{
    // A default point puts the bend back halfway, as does a line that has no four points yet.
    m_dblRatio = point == CZynPoint() || m_points.size() < 4
                     ? 0.5
                     : CalcRatio(GetPosition(m_points[0]), GetPosition(m_points[3]), point);
    m_dblTrackedRatio = m_dblRatio;
    SetRect(m_rect, TRUE);
}

// --- The way

CZynPoint CZynDiagramElbowConnector::CalcElbowPoint(const CZynPoint& start, const CZynPoint& end, double ratio) const
{
    const CZynPoint middle = (start + end) / 2;
    // Across the way the elbow is always centred. From (0, 0) to (100, 40) with a ratio of 0.25
    // the ends are level and the elbow is (25, 20).
    return GetOrientation(start, end) == LevelEnds ? CZynPoint(start.x + ratio * (end.x - start.x), middle.y)
                                                   : CZynPoint(middle.x, start.y + ratio * (end.y - start.y));
}

// It may lie beyond both ends.
double CZynDiagramElbowConnector::CalcRatio(const CZynPoint& start, const CZynPoint& end, const CZynPoint& point) const
{
    const BOOL isLevel = GetOrientation(start, end) == LevelEnds;
    const double way = isLevel ? end.x - start.x : end.y - start.y;
    // The inverse of CalcElbowPoint: on a way from 0 to 100, a point at 150 gives 1.5. With no way
    // at all any ratio would do, so the middle is taken and no division by zero occurs.
    return way == 0 ? 0.5 : (isLevel ? point.x - start.x : point.y - start.y) / way;
}

void CZynDiagramElbowConnector::Route(Points& points, double ratio, CZynPoint& elbow, BOOL tracked) const
{
    EnsureFourPoints(points);
    // An empty list of tracked points ends here too, and its elbow keeps its last value.
    if (points.size() < 4)
        return;
    const CZynPoint start = GetPosition(points[0], tracked), end = GetPosition(points[3], tracked);
    elbow = CalcElbowPoint(start, end, ratio);
    const BOOL isLevel = GetOrientation(start, end) == LevelEnds;
    // Each middle point shares one coordinate with its end and the other with the elbow, which
    // makes the corners square. For the example (0, 0) to (100, 40) with 0.25 they are (25, 0) and
    // (25, 40).
    points[1] = isLevel ? CZynPoint(elbow.x, start.y) : CZynPoint(start.x, elbow.y);
    points[2] = isLevel ? CZynPoint(elbow.x, end.y) : CZynPoint(end.x, elbow.y);
}

void CZynDiagramElbowConnector::RecalcPoints()
{
    CZynDiagramConnector::RecalcPoints();
    // The inherited default is a spline, which would round the corners off.
    m_nCurveType = CurveStraight;
    Route(m_points, m_dblRatio, m_ptElbow, FALSE);
    Route(m_trackedPoints, m_dblTrackedRatio, m_ptTrackedElbow, TRUE);
}

void CZynDiagramElbowConnector::SyncTrackedPoints(BOOL apply)
{
    CZynDiagramConnector::SyncTrackedPoints(apply);
    if (!apply)
        return;
    m_dblRatio = m_dblTrackedRatio;
    // The committed points still follow the old ratio and have to be routed again.
    Route(m_points, m_dblRatio, m_ptElbow, FALSE);
}

// --- The middle piece is dragged: to the connector this looks as if one of its two points were

BOOL CZynDiagramElbowConnector::IsTrackingExtraHandle() const
{
    return m_points.size() > 3 && (m_nTrackedPoint == 1 || m_nTrackedPoint == 2);
}

int CZynDiagramElbowConnector::HitTestPoints(const CZynPoint& point, int* index)
{
    if (m_points.size() > 3 && MakeTrackerRect(m_bSelected ? m_ptTrackedElbow : m_ptElbow).PtInRect(point)) {
        // At a ratio of 0 point 1 coincides with the start, at 1 point 2 with the end. Taking the
        // further one lets BeginTrackPoint, which searches by the point, find a middle index.
        if (index)
            *index = m_dblRatio < 0.5 ? 2 : 1; // not the one that may lie on an end
        if (!IsEditMode() || (m_dwEditOptions & ZynEditNoMove))
            return ZynHitInside;
        // With level ends the middle piece is upright and moves sideways, hence the left handle;
        // otherwise it moves up and down.
        return GetOrientation(GetPosition(m_points[0]), GetPosition(m_points[3])) == LevelEnds ? ZynHitLeft : ZynHitTop;
    }
    const int hit = CZynDiagramConnector::HitTestPoints(point, index);
    // Hits on the two middle points are dropped, since the elbow's handle stands for them.
    if (hit <= int(ZynAnchorFurther))
        return hit;
    if (index)
        *index = -1;
    return ZynHitNothing;
}

void CZynDiagramElbowConnector::BeginTrackPoint(const CZynDiagramConnectionPoint& point)
{
    CZynDiagramConnector::BeginTrackPoint(point);
    m_dblTrackedRatio = m_dblRatio;
}

BOOL CZynDiagramElbowConnector::TrackExtraHandle(const CZynPoint& point)
{
    if (m_trackedPoints.size() < 4)
        return FALSE;
    // Measured against the tracked ends, as Route does for the tracked points. CalcTrackers then
    // routes them again through RecalcPoints.
    m_dblTrackedRatio = CalcRatio(GetPosition(m_trackedPoints[0], TRUE), GetPosition(m_trackedPoints[3], TRUE), point);
    CalcTrackers(GetPathBounds());
    return TRUE;
}

void CZynDiagramElbowConnector::EndTrackPoint(BOOL apply)
{
    if (!IsTrackingExtraHandle())
        return CZynDiagramConnector::EndTrackPoint(apply);
    // The drag changed a ratio and no connection point, so the base class is told not to apply
    // anything. Both ratios are settled before it recalculates the bounds; a cancelled drag falls
    // back to the committed one.
    if (apply)
        m_dblRatio = m_dblTrackedRatio;
    m_dblTrackedRatio = m_dblRatio;
    CZynDiagramConnector::EndTrackPoint(FALSE);
}

// --- Selection

void CZynDiagramElbowConnector::SetSelected(BOOL select)
{
    // Set before the base call, so that anything calculated there already uses the committed
    // ratio.
    if (select)
        m_dblTrackedRatio = m_dblRatio;
    CZynDiagramConnector::SetSelected(select);
}

void CZynDiagramElbowConnector::CalcTrackers(const CZynRect& rect)
{
    CZynDiagramConnector::CalcTrackers(rect);
    // The base class has made handles for all four points; the middle ones give way to the
    // elbow's, which is added only after the removal.
    RemoveMiddleTrackers();
    if (m_trackedPoints.size() > 3)
        m_trackers[ZynAnchorElbow] = MakeTrackerRect(m_ptTrackedElbow);
}

BOOL CZynDiagramElbowConnector::OnSetCursor(const CZynPoint& point)
{
    const int hit = HitTestPoints(point, nullptr);
    if (hit != ZynHitLeft && hit != ZynHitTop)
        return CZynDiagramConnector::OnSetCursor(point);
    ::SetCursor(::LoadCursorW(nullptr, hit == ZynHitLeft ? IDC_SIZEWE : IDC_SIZENS));
    return TRUE;
}

void CZynDiagramElbowConnector::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynDiagramConnector::CopyFrom(other);
    const auto* connector = dynamic_cast<const CZynDiagramElbowConnector*>(&other);
    // Another kind of connector as the source leaves orientation and ratio as they were.
    if (!connector)
        return;
    m_nOrientation = connector->m_nOrientation;
    // The source's committed ratio is taken for both, so a drag in progress there is not copied.
    m_dblRatio = m_dblTrackedRatio = connector->m_dblRatio;
}
