/*
 * Draws area series in two dimensions and tells whether a point lies on one. A series is taken in
 * runs of point indexes; for each run an upper edge is built, and then a way back along a lower
 * edge or a straight base, which together enclose a region. Drawing and hit testing use the same
 * helpers for this, so a change to an edge affects both. When drawing, the region is output before
 * its edge lines, and an AnimationScope covers the whole series.
 */
#include "charts/renderers/ZynAreaChartImpl.h"

#include <algorithm>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/legend/ZynChartLegendCell.h"
#include "charts/renderers/AnimationScope.h"
#include "charts/renderers/ZynLineChartImpl.h"
#include "charts/series/ZynChartAreaSeries.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "graphics/ZynGraphicsManager.h"

IMPLEMENT_DYNCREATE(CZynAreaChartImpl, CZynBaseChartImpl)

CZynAreaChartImpl::CZynAreaChartImpl(CZynChartVisualObject* chart) : CZynBaseChartImpl(chart) {}

// --- Edges

// With the corners of steps, or the Bezier points of a curve.
struct CZynAreaChartImpl::Edge {
    // For a curve these include control points, so they must not be taken for corners of a
    // polygon.
    CZynPointsArray points;
    BOOL isCurve = FALSE;
};

namespace
{

// Stacked areas and bands have a lower edge of their own, the others a straight base.
BOOL HasLowerEdge(const CZynChartSeries& series)
{
    return IsStackedType(series.m_chartType) || series.m_chartType == ZYN_CHART_TYPE_RANGE;
}

// The one that a stacked area stands on.
CZynChartSeries* FindSeriesBelow(CZynChartSeries& series)
{
    // Series are visited in the chart's order, and the latest match before this one wins. With A,
    // B and C in one stack group and on one value axis, C stands on B. The lowest one gets null.
    CZynChartSeries* below = nullptr;
    if (IsStackedType(series.m_chartType))
        for (CZynChartSeries* other : series.m_pChart->GetAllSeries(TRUE)) {
            if (other == &series)
                return below;
            if (IsStackedType(other->m_chartType) && other->m_nStackGroup == series.m_nStackGroup &&
                other->IsRelatedAxis(series.GetRelatedAxis(1)))
                below = other;
        }
    return nullptr;
}

}

// Collects the screen points of one edge, 0 for the upper and 1 for the lower, from the first to
// the last index of the run. `indexes` must not be empty, and indexes between its ends count even
// if they aren't listed.
CZynAreaChartImpl::Edge CZynAreaChartImpl::GetEdge(CZynChartSeries& series, const std::vector<int>& indexes, int which)
{
    Edge edge;
    CZynChartSeries* below = which ? FindSeriesBelow(series) : nullptr;
    const int curve = series.GetCurveType();
    for (int i = indexes.front(); i <= indexes.back(); ++i) {
        // Across a gap the lower edge follows what it stands on.
        const BOOL isGap = series.IsDataPointScreenPointsEmpty(i);
        // For the upper edge `below` is null, so its gaps are left out. The lower edge also leaves
        // out a gap if the series below has no point there or an empty one.
        if (isGap && (!below || !below->GetDataPointAt(i) || below->IsDataPointScreenPointsEmpty(i)))
            continue;
        // The upper place of the series below is the lower edge here, hence no `which` for it.
        const CZynPoint place = isGap ? below->GetDataPointScreenPoint(i) : series.GetDataPointScreenPoint(i, which);
        // The corner comes between the previous place and the new one, so the first point has
        // none.
        if ((curve == ZynCurveStep || curve == ZynCurveReversedStep) && !edge.points.IsEmpty())
            edge.points.Add(
                CZynLineChartImpl::GetStepCorner(series, edge.points[edge.points.GetSize() - 1], place, curve));
        edge.points.Add(place);
    }
    // Two points or fewer stay a straight line even if the series asks for a curve.
    edge.isCurve = (curve == ZynCurveSpline || curve == ZynCurveChordSpline) && edge.points.GetSize() > 2;
    if (edge.isCurve) {
        const int kind = curve == ZynCurveSpline ? CZynSplineGeometry::Hermite : CZynSplineGeometry::ChordLength;
        // From here on the list holds Bezier points instead of the places themselves, which is why
        // the flag must travel with it.
        edge.points = CZynSplineGeometry(edge.points, kind, FALSE).GetPoints();
    }
    return edge;
}

// It stays inside the axes' area.
CZynPoint CZynAreaChartImpl::GetBasePoint(CZynChartSeries& series, const CZynPoint& point)
{
    // The cast isn't checked, so callers must pass an area series that has both of its axes.
    const auto* areaSeries = DYNAMIC_DOWNCAST(CZynChartAreaSeries, &series);
    CZynRect area = series.GetAxesRect();
    // An axes' rectangle may have its sides swapped, and std::clamp needs the lower bound first.
    // With an area from 50 to 250, a base at 300 ends up at 250.
    area.NormalizeRect();
    const double base = series.GetRelatedAxis(1)->ValueToPoint(areaSeries->m_originValue.m_dblValue, TRUE);
    if (series.GetRelatedAxis(0)->IsVertical())
        return {std::clamp(base, area.left, area.right), point.y};
    return {point.x, std::clamp(base, area.top, area.bottom)};
}

CZynPointsArray CZynAreaChartImpl::GetLowerEdge(CZynChartSeries& series, const std::vector<int>& indexes,
                                                const Edge& upper, Edge& lower)
{
    if (!HasLowerEdge(series)) {
        const CZynPointsArray& points = upper.points;
        // The last point's base comes first, because the upper edge ends there and the outline
        // goes on from it. `lower` is left empty, so it counts as straight. The upper edge must
        // have at least one point.
        return {GetBasePoint(series, points[points.GetSize() - 1]), GetBasePoint(series, points[0])};
    }
    lower = GetEdge(series, indexes, 1);
    // The reversed copy goes back to the caller, while `lower` itself keeps its forward order for
    // drawing its line.
    CZynPointsArray back = lower.points;
    std::reverse(back.begin(), back.end());
    return back;
}

// --- Drawing

void CZynAreaChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series)
{
    if (!m_pChart || !DYNAMIC_DOWNCAST(CZynChartAreaSeries, series) || !series->GetRelatedAxis(0) ||
        !series->GetRelatedAxis(1) || series->GetCurveType() == ZynCurveNone)
        return;
    // Must live until all runs are drawn, since its destructor ends the fade or the wipe.
    const AnimationScope animation(manager, *series, area, m_clipRect);
    for (const std::vector<int>& indexes : GetRuns(series)) {
        const Edge upper = GetEdge(*series, indexes, 0);
        Edge lower;
        const CZynPointsArray back = GetLowerEdge(*series, indexes, upper, lower);
        CZynComplexGeometry region;
        region.AddPoints(upper.points, upper.isCurve);
        // Each edge brings its own flag, as a curved top may stand on a straight base.
        region.AddPoints(back, lower.isCurve);
        m_pChart->OnDrawSeriesGeometry(manager, region, series, -1, SeriesBody, FALSE, TRUE);

        const auto drawEdge = [&](const Edge& edge) {
            const CZynPolygonGeometry line(edge.points, FALSE,
                                           edge.isCurve ? CZynPolygonGeometry::Bezier : CZynPolygonGeometry::Straight);
            m_pChart->OnDrawSeriesGeometry(manager, line, series, -1, SeriesBody, TRUE);
        };
        drawEdge(upper);
        // Of the lower edges only a range's gets a line; a straight base and the lower edge of a
        // stacked area get none.
        if (series->m_chartType == ZYN_CHART_TYPE_RANGE)
            drawEdge(lower);
    }
}

void CZynAreaChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area,
                                                    CZynChartSeries* series, int index)
{
    // The rectangle is emptied before the base class runs, so that one from an earlier calculation
    // can't remain if no new one is set. Series in value array mode skip this.
    if (!series->IsValueArrayMode())
        series->SetDataPointScreenRect(index, {});
    CZynBaseChartImpl::CalcDataPointScreenPosition(point, area, series, index);
}

void CZynAreaChartImpl::DrawErrorBars(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series)
{
    if (!m_pChart || !series)
        return;
    // The same scope as for the areas, so the bars fade or are uncovered in step with them.
    const AnimationScope animation(manager, *series, area, m_clipRect);
    // A run is passed on as its first and last index.
    for (const std::vector<int>& indexes : GetRuns(series))
        DrawErrorBarsRange(manager, area, series, indexes.front(), indexes.back());
}

// --- Legend

CZynSize CZynAreaChartImpl::GetLegendKeySize(const CZynChartSeries*, int)
{
    // At a scale ratio of 1.5 the key measures 42 by 13.5. Without a chart there is no ratio and
    // the size is empty.
    return m_pChart ? CZynSize(28 * m_pChart->m_szScaleRatio.cx, 9 * m_pChart->m_szScaleRatio.cy) : CZynSize();
}

CZynSize CZynAreaChartImpl::GetLegendCellKeySize(const CZynChartLegendCellFormat& format, const CZynChartSeries*)
{
    // The ratio comes from the cell's format, so this one works without a chart.
    return {28 * format.m_szScaleRatio.cx, 9 * format.m_szScaleRatio.cy};
}

void CZynAreaChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeriesFormat&,
                                      CZynChartSeries* series, int index)
{
    DrawLegendBox(manager, rect, series, index);
}

void CZynAreaChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                          const CZynChartLegendCellFormat& format, CZynChartSeries*)
{
    DrawLegendCellBox(manager, rect, format);
}

// --- Hit test

BOOL CZynAreaChartImpl::HitTestSeries(const CZynPoint& point, CZynChartSeries* series)
{
    // Curved series give no hit, because their edges consist of Bezier points, which don't outline
    // the area as a polygon.
    if (!m_pChart || !DYNAMIC_DOWNCAST(CZynChartAreaSeries, series) || !series->GetRelatedAxis(0) ||
        !series->GetRelatedAxis(1) || series->GetCurveType() == ZynCurveSpline ||
        series->GetCurveType() == ZynCurveChordSpline)
        return FALSE;
    for (const std::vector<int>& indexes : GetRuns(series)) {
        const Edge upper = GetEdge(*series, indexes, 0);
        Edge lower;
        CZynPolygon region(upper.points);
        // Upper edge forwards, then lower edge backwards: in any other order the polygon would
        // cross itself.
        region.Append(GetLowerEdge(*series, indexes, upper, lower));
        if (region.PtInPolygon(point))
            return TRUE;
    }
    return FALSE;
}
