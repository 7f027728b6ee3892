/*
 * Finds which part of a chart lies below a point and reports it as a kind with up to two indexes.
 * HitTest converts the window point and asks the parts in a fixed order, from the title and the
 * legend over the series and axes down to the plot area; the first match ends the search. The bits
 * of m_dwTrackingHitMask decide which parts are asked, and HitTestWithMask puts another mask there
 * for one call. TRUE alone doesn't mean that something was hit: a point outside the chart also
 * returns TRUE, with the kind ZynChartHitNothing.
 */
#include <cmath>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/objects/ZynChartObject.h"
#include "charts/series/ZynChartSurfaceSeries.h"
#include "core/ZynValueScope.h"
#include "graphics/ZynPointsArray.h"

// Returns TRUE in every case, so that callers can end with it. Indexes that aren't given go back
// to -1, while m_nShapeIndex and m_pObject stay as the caller has set them.
static BOOL Found(CZynChartHitInfo& hit, DWORD kind, int index1 = -1, int index2 = -1)
{
    hit.m_nHitKind = kind;
    hit.m_nIndex1 = index1;
    hit.m_nIndex2 = index2;
    return TRUE;
}

// Surfaces go through each other: the triangle that is nearer was meant.
static BOOL LiesBefore(const CZynChartSeries& series, const CZynChartHitInfo& hit, const CZynChartSeries& other,
                       const CZynChartHitInfo& otherHit)
{
    // What isn't a surface, or has no such triangle, counts as farthest away. Two of these are
    // equal, so the comparison is FALSE and the one found first stays in front.
    const auto getDepth = [](const CZynChartSeries& each, int triangle) {
        const auto* surface = DYNAMIC_DOWNCAST(CZynChartSurfaceSeries, &each);
        const BOOL isThere = surface && triangle >= 0 && triangle < int(surface->m_arTriangles.size());
        return isThere ? surface->m_arTriangles[triangle].m_dblMinDepth : DBL_MAX;
    };
    return getDepth(series, hit.m_nShapeIndex) < getDepth(other, otherHit.m_nShapeIndex);
}

BOOL CZynChartVisualObject::HitTest(const CZynPoint& windowPoint, CZynChartHitInfo* hit)
{
    if (m_bDirty || !hit)
        return FALSE;
    const DWORD mask = m_dwTrackingHitMask;
    const CZynPoint point = FromWindow(windowPoint);
    // Cleared before the first way out, so that a structure used again doesn't bring along the
    // object or triangle of an earlier hit.
    hit->m_nIndex1 = hit->m_nIndex2 = hit->m_nShapeIndex = -1;
    hit->m_pObject = nullptr;
    if (!m_rect.PtInRect(point))
        return Found(*hit, ZynChartHitNothing);

    CZynRect title = m_rectTitle;
    OnCalcTitleRect(title);
    if ((mask & ZynChartHitChartTitle) && !title.IsRectEmpty() && title.PtInRect(point))
        return Found(*hit, ZynChartHitChartTitle);
    if ((mask & ZynChartHitDataTable) && !m_rectDataTable.IsRectEmpty() && m_rectDataTable.PtInRect(point))
        return HitTestDataTable(point, *hit);
    if ((mask & ZynChartHitLegend) && m_nLegendPosition != ZynLegendNone && !m_bThumbnail &&
        !m_rectLegend.IsRectEmpty() && m_rectLegend.PtInRect(point))
        return HitTestLegend(point, *hit, mask);

    if (m_nChartCategory != ZYN_CHART_LONG_DATA && m_nChartCategory != ZYN_CHART_HISTORICAL_LINE) {
        const std::vector<CZynChartSeries*> all = GetAllSeries(TRUE);
        // The kind is the outer loop: a label of a series at the back wins over the body of one at
        // the front.
        for (const DWORD kind : {ZynChartHitDataLabel, ZynChartHitDataPoint, ZynChartHitSeries}) {
            if (!(mask & kind))
                continue;
            const CZynChartSeries* front = nullptr;
            CZynChartHitInfo best;
            // Backwards, as the last series is drawn on top. Surfaces are the exception: there the
            // loop runs through all of them and LiesBefore compares depths.
            for (auto series = all.rbegin(); series != all.rend(); ++series) {
                CZynChartHitInfo found;
                if (!(*series)->HitTest(point, &found, kind) || (front && !LiesBefore(**series, found, *front, best)))
                    continue;
                front = *series;
                best = found;
                if (m_nChartCategory != ZYN_CHART_SURFACE_3D)
                    break; // the last one lies in front
            }
            if (front) {
                hit->m_nShapeIndex = best.m_nShapeIndex;
                // The first index is the place of the series in the chart; only the second, and
                // the shape set above, come from the series' own answer.
                return Found(*hit, kind, FindSeriesIndex(front), best.m_nIndex2);
            }
        }
    }
    if (mask & ZynChartHitChartObject)
        for (const BOOL foreground : {FALSE, TRUE})
            for (const auto& object : m_lstChartObjects)
                if (object->m_bForeground == foreground && object->IsVisible() && object->HitTest(point)) {
                    // A plain pointer: the hit doesn't keep the object alive.
                    hit->m_pObject = object.get();
                    return Found(*hit, ZynChartHitChartObject, object->m_nId);
                }

    const std::vector<CZynChartAxis*> axes = GetAxes();
    constexpr DWORD AxisParts = ZynChartHitScaleBreak | ZynChartHitPaneDivider | ZynChartHitScrollThumb |
                                ZynChartHitScrollBar | ZynChartHitAxisName | ZynChartHitAxis;
    if (mask & AxisParts)
        for (CZynChartAxis* axis : axes)
            if (axis->HitTest(point, hit, mask))
                return TRUE;
    if (mask & ZynChartHitGridLine)
        for (CZynChartAxis* axis : axes)
            if (axis->HitTestGridLines(point, hit))
                return TRUE;

    if (!(mask & ZynChartHitPlotArea) || !m_rectPlotArea.PtInRect(point))
        return Found(*hit, ZynChartHitChartArea);
    // Valid without indexes too: if no axis matches below, both stay -1.
    Found(*hit, ZynChartHitPlotArea);
    for (CZynChartAxis* axis : axes) {
        if (!axis->HasVisibleSeries() || !axis->GetAxisPlotRect().PtInRect(point))
            continue;
        const CZynChartAxis* across = axis->GetPerpendicularAxis();
        const int other = across ? across->axisId : axis->axisId;
        // The horizontal axis comes first whichever is found: horizontal 3 with vertical 7 gives
        // 3, 7 from either side. Without a partner the axis' own id stands in both places.
        return Found(*hit, ZynChartHitPlotArea, axis->IsVertical() ? other : axis->axisId,
                     axis->IsVertical() ? axis->axisId : other);
    }
    return TRUE;
}

BOOL CZynChartVisualObject::HitTestLegend(const CZynPoint& point, CZynChartHitInfo& hit, DWORD mask)
{
    if (!(mask & ZynChartHitLegendEntry))
        return Found(hit, ZynChartHitLegend);
    // The boxes of the entries are relative to the legend's origin, so the point is moved there.
    const CZynPoint inside = point - GetLegendOrigin(m_rectLegend);
    // Key and label count as one box with the gap between them: with a key from 0 to 10 and a
    // label from 14 to 60, x = 12 is a hit.
    const auto isOn = [&inside](const CZynRect& key, const CZynRect& label) {
        return inside.x >= std::min(key.left, label.left) && inside.x <= std::max(key.right, label.right) &&
               inside.y >= std::min(key.top, label.top) && inside.y <= std::max(key.bottom, label.bottom);
    };
    for (CZynChartSeries* series : GetAllSeries()) {
        if (!series->IsInLegend())
            continue;
        const int index = FindSeriesIndex(series);
        if (!series->m_bLegendPerPoint) {
            if (isOn(series->m_rectLegendKey, series->m_rectLegendLabel))
                return Found(hit, ZynChartHitLegendEntry, index);
            continue;
        }
        // The index is that of the data point, not of the entry: if point 1 is hidden, the second
        // entry reports 2.
        for (int i = 0, count = series->GetDataPointCount(); i < count; ++i)
            if (const CZynChartDataPoint* data = series->IsDataPointVisible(i) ? series->GetDataPointAt(i) : nullptr;
                data && isOn(data->m_rectAux1, data->m_rectAux2))
                return Found(hit, ZynChartHitLegendEntry, index, i);
    }
    return Found(hit, ZynChartHitLegend);
}

BOOL CZynChartVisualObject::HitTestWithMask(const CZynPoint& point, CZynChartHitInfo* hit, DWORD mask)
{
    if (m_bThumbnail)
        return FALSE;
    const CZynValueScope scope(m_dwTrackingHitMask, mask);
    return HitTest(point, hit);
}

BOOL CZynChartVisualObject::HitTestDataPointMarker(const CZynPoint& point, const CZynPoint& center,
                                                   const CZynChartMarkerFormat& format, BOOL ignoreLineWidth)
{
    // Unless the line is ignored, the marker gets the same rounding as in drawing, so that its
    // outline can be hit too.
    CZynPoint middle = center;
    double size = format.m_nMarkerSize * GetLargerRatio(format.m_szScaleRatio);
    if (!ignoreLineWidth)
        CalcMarkerGeometry(nullptr, center, size, format.m_outlineFormat.GetScaledWidth(), middle, size);
    const double radius = size / 2, dx = point.x - middle.x, dy = point.y - middle.y;
    if (format.m_nMarkerShape == CZynChartMarkerFormat::Circle)
        return dx * dx + dy * dy <= radius * radius;
    if (format.m_nMarkerShape == CZynChartMarkerFormat::Square)
        return std::abs(dx) <= radius && std::abs(dy) <= radius;
    CZynPointsArray outline;
    return BuildMarkerPolygon(middle, size, format.m_nMarkerShape, outline) && CZynPolygon(outline).PtInPolygon(point);
}

CZynSize CZynChartVisualObject::GetHitTolerance(BOOL scaled) const
{
    if (!scaled)
        return m_szHitTolerance;
    return {m_szHitTolerance.cx * m_szScaleRatio.cx, m_szHitTolerance.cy * m_szScaleRatio.cy};
}
