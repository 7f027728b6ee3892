// A connector under the mouse: its points are hit, and dragged to other places and anchors.

#include <algorithm>

#include "diagram/ZynDiagramConnector.h"
#include "diagram/ZynDiagramVisualContainer.h"
#include "graphics/GeometryMath.h"

// --- Hits

BOOL CZynDiagramConnector::IsDraggable() const
{
    // ZynEditNoMove holds every connector, ZynEditNoHandles only one that is attached.
    return !(m_dwEditOptions & ZynEditNoMove) && !((m_dwEditOptions & ZynEditNoHandles) && IsAttached());
}

int CZynDiagramConnector::HitTestPoints(const CZynPoint& point, int* index)
{
    if (index)
        *index = -1;
    // Points are tried from the start on, so where two handles overlap the earlier one wins.
    // Without a container nothing is hit.
    for (int i = 0; GetDiagramContainer() && i < int(m_points.size()); ++i) {
        if (!MakeTrackerRect(GetPosition(m_points[i])).PtInRect(point))
            continue;
        // The index is reported even when the point may not be dragged; the return value tells the
        // two cases apart.
        if (index)
            *index = i;
        if (!IsEditMode() || !IsDraggable())
            return ZynHitInside;
        // Middle handles start at ZynAnchorFurther + 1, as i is at least 1 here. CalcTrackers,
        // DrawTrackers and RemoveMiddleTrackers count on the same numbering.
        return i == 0                          ? int(ZynAnchorFirstPoint)
               : i == int(m_points.size()) - 1 ? int(ZynAnchorLastPoint)
                                               : int(ZynAnchorFurther) + i;
    }
    return ZynHitNothing;
}

int CZynDiagramConnector::HitTest(const CZynPoint& point)
{
    if (CZynDiagramVisualObject::HitTest(point) == ZynHitNothing)
        return ZynHitNothing;
    // Handles go before the line, which runs through them. The call is virtual, so a derived
    // connector's own handles are found too. The condition needs ZynHitNothing to be 0.
    if (const int hit = HitTestPoints(point, nullptr))
        return hit;
    CZynPointsArray positions;
    GetDrawnPositions(positions);
    const double tolerance = GetHitTolerance();
    // The straight pieces between the points are tested, for a spline as well.
    for (int i = 1; i < positions.GetSize(); ++i) {
        const CZynPoint& a = positions[i - 1];
        const CZynPoint& b = positions[i];
        CZynRect around(a.x, b.x, a.y, b.y);
        // The second point may lie left of or above the first. The inflating gives level and
        // upright pieces an area at all: from (0, 50) to (100, 50) with a tolerance of 8 the box
        // reaches from 42 to 58 in height.
        around.NormalizeRect();
        around.InflateRect(tolerance, tolerance);
        if (around.PtInRect(point) && HitTestSegmentPerpendicular(a, b, point, tolerance) == ZynSegmentHit)
            return IsEditMode() && IsDraggable() ? ZynHitMove : ZynHitInside;
    }
    return ZynHitNothing;
}

BOOL CZynDiagramConnector::OnSetCursor(const CZynPoint& point)
{
    const int hit = HitTest(point);
    const BOOL isPoint =
        hit == int(ZynAnchorFirstPoint) || hit == int(ZynAnchorLastPoint) || hit > int(ZynAnchorFurther);
    if (hit != ZynHitMove && !isPoint)
        return FALSE;
    ::SetCursor(::LoadCursorW(nullptr, isPoint ? IDC_CROSS : IDC_SIZEALL));
    return TRUE;
}

// --- Selection

void CZynDiagramConnector::SetSelected(BOOL select)
{
    // The base class then starts from the bounds of the current path.
    if (select && IsEditMode())
        m_rect = GetPathBounds();
    // Must come before the base call, while the connector still counts as selected.
    if (!select && m_bSelected)
        Invalidate(); // it was thicker
    CZynDiagramVisualObject::SetSelected(select);
    if (m_bSelected)
        return;
    // Deselecting drops an unfinished drag; the emptied list makes CalcTrackers start again from
    // m_points.
    m_nTrackedPoint = -1;
    m_trackedPoints.clear();
}

void CZynDiagramConnector::CalcTrackers(const CZynRect& rect)
{
    // A rectangle below the minimum size changes nothing: the old handles stay.
    const CZynSize least = GetMinSize();
    if (!least.IsEmpty() && (rect.Width() < least.cx || rect.Height() < least.cy))
        return;
    Invalidate();
    m_rectTracker = rect;
    m_trackers.clear();
    const CZynDiagramVisualContainer* container = GetDiagramContainer();
    if (!container)
        return;
    // Tracked points of the right number are kept, since they may hold a drag in progress.
    if (m_trackedPoints.size() != m_points.size())
        m_trackedPoints = m_points;

    // Dragged along with items that it is attached to, it goes as far as they go.
    if (m_rectTracker != m_rect && IsAttachedItemSelected()) {
        CZynPoint moved;
        int count = 0;
        for (const CZynDiagramConnectionPoint& point : m_points) {
            if (!point.IsAttached())
                continue;
            // The rectangle moves by the mean shift of the attached points. If one of two moves by
            // (30, 0) and the other stays, it moves by (15, 0).
            moved += container->GetAnchorPosition(point, TRUE) - container->GetAnchorPosition(point, FALSE);
            ++count;
        }
        m_rectTracker = m_rect;
        if (count)
            m_rectTracker.OffsetRect(moved / count);
    }
    // Has to run before the positions are read, as derived connectors place their middle points in
    // it.
    RecalcPoints();

    CZynPointsArray positions;
    const int last = GetTrackedPositions(positions) - 1;
    for (int i = 0; last > 0 && i <= last; ++i) {
        const int handle = i == 0      ? int(ZynAnchorFirstPoint)
                           : i == last ? int(ZynAnchorLastPoint)
                                       : int(ZynAnchorFurther) + i;
        m_trackers[handle] = MakeTrackerRect(positions[i]);
    }
    // The second call covers the new place, the one above the old.
    Invalidate();
}

void CZynDiagramConnector::RemoveMiddleTrackers()
{
    std::erase_if(m_trackers, [](const auto& handle) { return handle.first > int(ZynAnchorFurther); });
}

void CZynDiagramConnector::EnsureFourPoints(Points& points)
{
    // Lists of any other size stay as they are, so repeated calls add nothing.
    if (points.size() == 2)
        points.insert(points.begin() + 1, 2, CZynDiagramConnectionPoint());
}

// --- One point is dragged

void CZynDiagramConnector::BeginTrackPoint(const CZynDiagramConnectionPoint& point)
{
    // If the point is not found the index is -1, and SetTrackedPoint and EndTrackPoint then do
    // nothing.
    m_nTrackedPoint = FindPoint(point);
    m_trackedPoints = m_points;
}

CZynDiagramConnectionPoint CZynDiagramConnector::GetTrackedPoint() const
{
    return m_nTrackedPoint >= 0 && m_nTrackedPoint < int(m_trackedPoints.size()) ? m_trackedPoints[m_nTrackedPoint]
                                                                                 : CZynDiagramConnectionPoint();
}

BOOL CZynDiagramConnector::SetTrackedPoint(const CZynDiagramConnectionPoint& point)
{
    if (m_nTrackedPoint < 0 || m_nTrackedPoint >= int(m_trackedPoints.size()) ||
        point == m_trackedPoints[m_nTrackedPoint])
        return FALSE;
    // The old place is invalidated before the point changes; CalcTrackers sees to the new one.
    Invalidate();
    m_trackedPoints[m_nTrackedPoint] = point;
    CalcTrackers(GetPathBounds());
    return TRUE;
}

void CZynDiagramConnector::EndTrackPoint(BOOL apply)
{
    const int index = m_nTrackedPoint;
    if (index < 0)
        return;
    Invalidate(); // where it was dragged to
    CZynDiagramVisualContainer* container = GetDiagramContainer();
    // Read now, because the index and the tracked points are reset below.
    const CZynDiagramConnectionPoint dropped = GetTrackedPoint();
    if (apply && container && index < int(m_points.size()) && dropped != m_points[index]) {
        // The container hears of the old point's release before the new one is announced, each
        // time with the point concerned.
        container->OnConnectionPointChanged(m_points[index], GetItemId(), FALSE);
        m_points[index] = dropped;
        container->OnConnectionPointChanged(dropped, GetItemId(), TRUE);
    }
    // From here on nothing is being dragged. Copying m_points back makes a cancelled drag return
    // to its start and an applied one stay.
    m_nTrackedPoint = -1;
    m_trackedPoints = m_points;
    m_rectTracker = m_rect = GetPathBounds();
    SetRect(m_rect);
    Invalidate();
}
