#include "diagram/ZynDiagramConnector.h"

#include <algorithm>
#include <cmath>

#include "diagram/ZynDiagramVisualContainer.h"
#include "graphics/GeometryMath.h"

IMPLEMENT_DYNCREATE(CZynDiagramConnector, CZynDiagramVisualObject)

namespace
{

using Points = std::vector<CZynDiagramConnectionPoint>;

// Free points go with the rectangle around them.
void MapPoints(Points& target, const Points& source, const CZynRect& to, const CZynRect& from, BOOL onlyMove)
{
    if (target.size() != source.size())
        return;
    target = source;
    if (to == from || to.Size().IsEmpty() || from.Size().IsEmpty())
        return;
    const double sx = onlyMove ? 1 : to.Width() / from.Width(), sy = onlyMove ? 1 : to.Height() / from.Height();
    for (size_t i = 0; i < source.size(); ++i) {
        CZynPoint& point = target[i].point;
        if (!target[i].IsAttached())
            point = {to.left + (point.x - from.left) * sx, to.top + (point.y - from.top) * sy};
    }
}

}

CZynDiagramConnector::CZynDiagramConnector(CZynVisualContainer* container)
{
    m_brOutline = CZynBrush(RGB(128, 128, 128));
    m_szRedrawMargin = {10, 10}; // arrows lie beside the points
    if (container)
        container->AddObject(this);
}

CZynDiagramConnector::~CZynDiagramConnector()
{
    if (m_pContainer)
        m_pContainer->RemoveObject(this, FALSE);
}

// --- Points

BOOL CZynDiagramConnector::Connect(CZynDiagramVisualObject* first, CZynDiagramVisualObject* second, UINT firstAnchor,
                                   UINT secondAnchor)
{
    if (!first || !second || !first->m_pContainer || first->m_pContainer != second->m_pContainer)
        return FALSE;
    first->RecalcAnchorPoints();
    second->RecalcAnchorPoints();
    return AddEnds(first->GetConnectionPoint(firstAnchor), second->GetConnectionPoint(secondAnchor));
}

BOOL CZynDiagramConnector::AddEnds(const CZynDiagramConnectionPoint& start, const CZynDiagramConnectionPoint& end)
{
    m_points.push_back(start);
    m_points.push_back(end);
    if (CZynDiagramVisualContainer* container = GetDiagramContainer()) {
        container->OnConnectionPointChanged(start, GetItemId(), TRUE);
        container->OnConnectionPointChanged(end, GetItemId(), TRUE);
    }
    SetRect(GetPathBounds());
    return TRUE;
}

BOOL CZynDiagramConnector::InsertPoint(int index, const CZynPoint& position)
{
    if (index < 0 || index > int(m_points.size()))
        return FALSE;
    m_points.insert(m_points.begin() + index, position);
    SetRect(GetPathBounds());
    return TRUE;
}

int CZynDiagramConnector::FindPoint(const CZynDiagramConnectionPoint& point) const
{
    const auto found = std::find(m_points.begin(), m_points.end(), point);
    return found == m_points.end() ? -1 : int(found - m_points.begin());
}

CZynPoint CZynDiagramConnector::GetPosition(const CZynDiagramConnectionPoint& point, BOOL tracked) const
{
    const CZynDiagramVisualContainer* container = GetDiagramContainer();
    return container ? container->GetAnchorPosition(point, tracked) : point.point;
}

int CZynDiagramConnector::GetPointPositions(CZynPointsArray& positions) const
{
    positions.RemoveAll();
    for (const CZynDiagramConnectionPoint& point : m_points)
        positions.Add(GetPosition(point));
    return positions.GetSize();
}

int CZynDiagramConnector::GetTrackedPositions(CZynPointsArray& positions) const
{
    positions.RemoveAll();
    for (const CZynDiagramConnectionPoint& point : m_trackedPoints)
        positions.Add(GetPosition(point, TRUE));
    return positions.GetSize();
}

CZynRect CZynDiagramConnector::GetPathBounds() const
{
    CZynPointsArray positions;
    if (!m_bSelected || !GetTrackedPositions(positions))
        GetPointPositions(positions);
    if (positions.IsEmpty())
        return {};
    const auto [left, right] =
        std::minmax_element(positions.begin(), positions.end(), [](const auto& a, const auto& b) { return a.x < b.x; });
    const auto [top, bottom] =
        std::minmax_element(positions.begin(), positions.end(), [](const auto& a, const auto& b) { return a.y < b.y; });
    CZynRect bounds(left->x, right->x, top->y, bottom->y);
    bounds.InflateRect(bounds.Width() == 0 ? 1 : 0, bounds.Height() == 0 ? 1 : 0);
    return bounds;
}

BOOL CZynDiagramConnector::IsAttached() const
{
    return std::any_of(m_points.begin(), m_points.end(), [](const auto& point) { return point.IsAttached(); });
}

BOOL CZynDiagramConnector::IsAttachedItemSelected() const
{
    const CZynDiagramVisualContainer* container = GetDiagramContainer();
    return container && std::any_of(m_points.begin(), m_points.end(),
                                    [container](const auto& point) { return container->IsAnchorItemSelected(point); });
}

// --- Look

void CZynDiagramConnector::SetCurveType(int type)
{
    m_nCurveType = type;
    SetDirty(TRUE);
    Invalidate();
}

void CZynDiagramConnector::SetCap(ArrowCap& cap, int type, double length, double width)
{
    cap.type = type;
    cap.length = length;
    cap.width = width;
    SetDirty(TRUE);
    Invalidate();
}

void CZynDiagramConnector::SetCapBrush(CZynBrush& brush, const CZynBrush& value)
{
    brush = value;
    SetDirty(TRUE);
}

// --- Place

void CZynDiagramConnector::SetRect(const CZynRect& rect, BOOL redraw)
{
    if (!m_bSelected && !IsAttached() && !(m_dwEditOptions & ZynEditNoMove))
        MapPoints(m_points, m_points, rect, m_rect, m_dwEditOptions & ZynEditNoHandles);
    RecalcPoints();
    if (m_bSelected)
        SyncTrackedPoints(TRUE);
    WidenRedrawArea();
    CZynDiagramVisualObject::SetRect(m_points.empty() ? rect : GetPathBounds(), redraw);
}

void CZynDiagramConnector::RecalcPoints()
{
    if (!m_bSelected || IsTrackingPoint() || (m_dwEditOptions & ZynEditNoMove))
        return;
    MapPoints(m_trackedPoints, m_points, m_rectTracker, m_rect,
              (m_dwEditOptions & ZynEditNoHandles) || IsAttachedItemSelected());
}

void CZynDiagramConnector::SyncTrackedPoints(BOOL apply)
{
    if (apply && m_trackedPoints.size() == m_points.size())
        m_points = m_trackedPoints;
}

// Between its points a curve swings out by up to a quarter of their distance.
void CZynDiagramConnector::WidenRedrawArea()
{
    CZynPointsArray positions;
    if (m_nCurveType == CurveStraight || GetDrawnPositions(positions) < 3)
        return;
    double& margin = m_szRedrawMargin.cx;
    for (int i = 1; i < positions.GetSize(); ++i)
        margin = std::max(margin, 10 + positions[i - 1].DistanceTo(positions[i]) / 4);
    m_szRedrawMargin.cy = margin;
}

// The lines themselves, where they are and where they are being dragged to.
void CZynDiagramConnector::Invalidate()
{
    WidenRedrawArea();
    CZynRect area = GetPathBounds();
    area.UnionRect(area, m_rect);
    area.UnionRect(area, m_rectTracker);
    const double more = std::max(0.0, ScaleDoubleByDpi(this, 4) - 4) + GetScale(); // as they are drawn
    for (auto [hit, handle] : m_trackers) {
        handle.InflateRect(more, more);
        area.UnionRect(area, handle);
    }
    InvalidateRect(GetRedrawArea(area));
}

void CZynDiagramConnector::RecalcAnchorPoints()
{
    m_anchors.clear();
    if (m_points.size() < 2 || !GetDiagramContainer())
        return;
    m_anchors[ZynAnchorFirstPoint] = GetPosition(m_points.front());
    m_anchors[ZynAnchorLastPoint] = GetPosition(m_points.back());
}

// --- Belonging

void CZynDiagramConnector::OnAddedToDiagram(CZynDiagramVisualContainer* container)
{
    for (const CZynDiagramConnectionPoint& point : m_points)
        container->OnConnectionPointChanged(point, GetItemId(), TRUE);
}

void CZynDiagramConnector::DetachConnectors(CZynDiagramVisualContainer* container)
{
    CZynDiagramVisualObject::DetachConnectors(container);
    for (CZynDiagramConnectionPoint& point : m_points) {
        const CZynPoint position = container->GetAnchorPosition(point, FALSE);
        container->OnConnectionPointChanged(point, GetItemId(), FALSE);
        point = position;
    }
}

void CZynDiagramConnector::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynDiagramVisualObject::CopyFrom(other);
    const auto* connector = dynamic_cast<const CZynDiagramConnector*>(&other);
    if (!connector || connector == this)
        return;
    m_nCurveType = connector->m_nCurveType;
    m_beginCap = connector->m_beginCap;
    m_endCap = connector->m_endCap;
    CZynPointsArray positions;
    if (connector->m_bSelected && connector->m_rectTracker != connector->m_rect &&
        connector->IsAttachedItemSelected()) {
        connector->GetTrackedPositions(positions); // dragged with an item, it reaches from there to the other one
        m_rect = connector->m_rectTracker;
    } else {
        connector->GetPointPositions(positions);
    }
    m_points.assign(positions.begin(), positions.end());
}

// --- Zoom and resolution

void CZynDiagramConnector::Rescale(double sx, double sy, BOOL caps, BOOL lineWidth)
{
    for (CZynDiagramConnectionPoint& point : m_points) {
        if (!point.IsAttached())
            point.point = {point.point.x * sx, point.point.y * sy};
    }
    if (m_bSelected)
        m_trackedPoints = m_points;
    if (caps && sx != 1) {
        for (ArrowCap* cap : {&m_beginCap, &m_endCap}) {
            cap->length *= sx;
            cap->width *= sx;
        }
    }
    if (lineWidth && sx > 1)
        m_dblLineWidth *= sx;
    m_rect = m_rectTracker = GetPathBounds(); // the points are where they belong
    SetRect(m_rect);
}

void CZynDiagramConnector::SetScaleRatio(const CZynSize& previous)
{
    CZynDiagramVisualObject::SetScaleRatio(previous);
    if (!previous.IsEmpty() && !m_szScaleRatio.IsEmpty() && !m_bNoRescale)
        Rescale(m_szScaleRatio.cx / previous.cx, m_szScaleRatio.cy / previous.cy, FALSE, FALSE);
}

void CZynDiagramConnector::OnChangeDPI(UINT dpi)
{
    CZynDiagramVisualObject::OnChangeDPI(dpi);
    if (!m_nDpi || dpi == m_nDpi || m_bNoRescale)
        return;
    const double factor = double(dpi) / m_nDpi;
    Rescale(factor, factor, TRUE, FALSE);
    SetDirty(TRUE);
}
