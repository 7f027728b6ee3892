/*
 * Places the points of a histogram series as bars between a base and the value, then draws them.
 * Layout stores one rectangle per point in the series, with its edges in order, and DrawSeries
 * reads just these, so layout has to come first. Where the x axis is vertical the bars lie, with
 * the roles of x and y swapped.
 */
#include "charts/renderers/ZynHistogramChartImpl.h"

#include <algorithm>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/legend/ZynChartLegendCell.h"
#include "charts/renderers/AnimationScope.h"
#include "charts/series/ZynChartHistogramSeries.h"
#include "graphics/ZynGraphicsManager.h"

IMPLEMENT_DYNCREATE(CZynHistogramChartImpl, CZynBarChartImpl)

CZynHistogramChartImpl::CZynHistogramChartImpl(CZynChartVisualObject* chart) : CZynBarChartImpl(chart) {}

void CZynHistogramChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint*, const CZynRect&, CZynChartSeries* series,
                                                         int index)
{
    // Emptied before the checks, so a point without a place or beyond the pane isn't drawn from an
    // old layout.
    series->SetDataPointScreenRect(index, {});
    auto* histogram = DYNAMIC_DOWNCAST(CZynChartHistogramSeries, series);
    CZynChartAxis *x = series->GetRelatedAxis(0), *y = series->GetRelatedAxis(1);
    if (!histogram || !x || !y || series->IsDataPointScreenPointsEmpty(index))
        return;

    const BOOL isLying = x->IsVertical();
    // Half the bar, hence 200 and not 100: a point width of 40 at 75 percent gives 15 to either
    // side.
    const double half = GetPointWidth(series) * histogram->m_nBarWidthPercent / 200;
    const CZynPoint place = series->GetDataPointScreenPoint(index);
    double base;
    // A series that isn't simple starts its bar at the second screen point, if there is one, and
    // not at the common base.
    if (series->m_chartType != ZYN_CHART_TYPE_SIMPLE && series->GetDataPointScreenPointCount(index) > 1) {
        const CZynPoint end = series->GetDataPointScreenPoint(index, 1);
        base = isLying ? end.x : end.y;
    } else if (histogram->m_bOriginAtAxis && x->GetPerpendicularAxis() == y && x->crossingMode != CrossAtPlotEdge) {
        base = GetBasePosition(series);
    } else {
        // The base is the value 0 if the origin belongs to the axis, otherwise the origin set in
        // the series.
        base = y->ValueToPoint(histogram->m_bOriginAtAxis ? 0 : histogram->m_dblOrigin, TRUE);
    }
    CZynRect bar = isLying ? CZynRect(base, place.x, place.y - half, place.y + half)
                           : CZynRect(place.x - half, place.x + half, place.y, base);
    // A lying bar from base 200 to 150 has its edges the wrong way round. The comparisons below
    // need 150 to 200.
    bar.NormalizeRect();
    CZynRect pane = series->GetAxesRect();
    pane.NormalizeRect();
    // A bar from 300 to 340 is beyond a pane that ends at 300. One without extent is kept even at
    // the edge.
    const BOOL isBeyond = isLying ? bar.Width() > 0 && (bar.left >= pane.right || bar.right <= pane.left)
                                  : bar.Height() > 0 && (bar.top >= pane.bottom || bar.bottom <= pane.top);
    if (!isBeyond) // else its label would stand at the edge
        series->SetDataPointScreenRect(index, bar);
}

void CZynHistogramChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series)
{
    auto* histogram = DYNAMIC_DOWNCAST(CZynChartHistogramSeries, series);
    if (!m_pChart || !histogram || !series->GetRelatedAxis(0) || !series->GetRelatedAxis(1))
        return;
    const AnimationScope animation(manager, *series, area, m_clipRect);
    for (int i = series->GetFirstDrawnPoint(), last = series->GetLastDrawnPoint(); i <= last; ++i) {
        const CZynRect bar = series->GetDataPointScreenRect(i);
        // Compared with the default rectangle, because a bar of zero width or height still has to
        // be drawn.
        if (bar == CZynRect())
            continue;
        // At 0 percent the two corners differ in one direction only, so a line joins them.
        if (histogram->m_nBarWidthPercent != 0)
            m_pChart->OnDrawSeriesRect(manager, bar, series, i);
        else
            m_pChart->OnDrawSeriesLine(manager, bar.TopLeft(), bar.BottomRight(), series, i);
    }
}

void CZynHistogramChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                           const CZynChartSeriesFormat&, CZynChartSeries* series, int index)
{
    DrawLegendLine(manager, rect, series, index);
}

void CZynHistogramChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                               const CZynChartLegendCellFormat& format, CZynChartSeries*)
{
    // The width stays between 1 and 7 times the ratio: 20 at a ratio of 1.5 becomes 10.5.
    DrawLegendCellLine(manager, rect, format,
                       std::clamp(format.m_keyLineFormat.m_dblWidth, 1.0, 7 * GetLargerRatio(format.m_szScaleRatio)));
}
