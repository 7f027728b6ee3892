/*
 * Shows each point of a series as a marker whose diameter is worked out on the screen. Layout
 * turns a centre and a diameter, kept as the point's two screen points, into a rectangle stored in
 * the series. Drawing and hit test read that rectangle, so layout has to run before them, and an
 * empty one means that there is nothing to draw or hit. Labels go back to the screen points for
 * the radius.
 */
#include "charts/renderers/ZynBubbleChartImpl.h"

#include <algorithm>

#include "charts/ZynChartVisualObject.h"
#include "charts/legend/ZynChartLegendCell.h"
#include "charts/renderers/AnimationScope.h"
#include "charts/series/ZynChartBubbleSeries.h"

IMPLEMENT_DYNCREATE(CZynBubbleChartImpl, CZynBaseChartImpl)

CZynBubbleChartImpl::CZynBubbleChartImpl(CZynChartVisualObject* chart) : CZynBaseChartImpl(chart) {}

// The point's marker as a bubble; the chart multiplies its size by the ratio again.
static CZynChartMarkerFormat GetBubble(CZynChartSeries* series, int index, double diameter)
{
    CZynChartMarkerFormat marker = series->GetDataPointFormatOrDefault(index)->m_markerFormat;
    // The division takes out what the chart will multiply in: a diameter of 30 at a ratio of 1.5
    // gives size 20, drawn as 30 again. A ratio of zero or less is left out.
    const double ratio = marker.m_szScaleRatio.cy;
    marker.m_nMarkerSize = ClampToInt(ratio > 0 ? diameter / ratio : diameter);
    return marker;
}

void CZynBubbleChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint*, const CZynRect&, CZynChartSeries* series,
                                                      int index)
{
    // Cleared first, so a point that has lost its place or its diameter doesn't keep the rectangle
    // of an earlier layout.
    series->SetDataPointScreenRect(index, {});
    if (series->GetDataPointScreenPointCount(index) < 2)
        return;
    const CZynPoint center = series->GetDataPointScreenPoint(index);
    // The x of the second screen point is a diameter, not a place. With 40 there and a centre of
    // (100, 50) the rectangle goes from 80 to 120 and from 30 to 70.
    const double radius = series->GetDataPointScreenPoint(index, 1).x / 2;
    series->SetDataPointScreenRect(index, {center.x - radius, center.x + radius, center.y - radius, center.y + radius});
}

void CZynBubbleChartImpl::CalcDataLabelRect(CZynGraphicsManager* manager, CZynChartDataPoint* point,
                                            const CZynRect& plotArea, CZynChartSeries* series, int index)
{
    CZynSize size;
    CZynPoint anchor;
    if (!PrepareDataLabel(manager, point, plotArea, series, index, size, anchor))
        return;
    if (series->GetDataPointFormatOrDefault(index)->m_dataLabelFormat.m_options.m_nPosition ==
        CZynChartDataLabelOptions::Center) {
        // A centred label has its middle on the anchor, so angle and distance don't count.
        PlaceDataLabel({CZynPoint(anchor.x - size.cx / 2, anchor.y - size.cy / 2), size}, anchor, series, index);
        return;
    }
    // The distance counts in percent of the radius.
    const double ratio = (m_pChart->m_szScaleRatio.cx + m_pChart->m_szScaleRatio.cy) / 2;
    // Dividing by the mean ratio turns the distance into a percentage: 30 at a ratio of 1.5 is 20
    // percent, which puts the label 1.2 * 50 = 60 from the anchor for a radius of 50.
    const double percent = series->GetDataPointLabelDistance(index) / (ratio > 0 ? ratio : 1);
    const double radius = series->GetDataPointScreenPoint(index, 1).x / 2;
    PlaceDataLabel(GetLabelRectAt(anchor, size, series->GetDataPointLabelAngle(index), (1 + percent / 100) * radius),
                   anchor, series, index);
}

void CZynBubbleChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect&, CZynChartSeries* series)
{
    if (!m_pChart || !series)
        return;
    const AnimationScope animation(manager, *series);
    // Bubbles reach into the plot area from outside.
    const int first = std::max(series->GetFirstDrawnPoint() - 1, 0);
    // One more point on either side, but within the series: if 3 to 7 of 8 points are drawn, the
    // loop goes from 2 to 7.
    const int last = std::min(series->GetLastDrawnPoint() + 1, series->GetDataPointCount() - 1);
    for (int i = first; i <= last; ++i) {
        const CZynRect bubble = series->GetDataPointScreenRect(i);
        if (series->GetDataPointAt(i) && !bubble.IsRectEmpty())
            m_pChart->OnDrawMarker(manager, bubble.CenterPoint(), GetBubble(series, i, bubble.Width()), series, i,
                                   TRUE);
    }
}

void CZynBubbleChartImpl::DrawMarker(CZynGraphicsManager*, CZynChartSeries*, int, CZynChartDataPoint*,
                                     const CZynChartSeriesFormat&, const CZynRect&)
{
    // The bubble is the marker.
}

void CZynBubbleChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                        const CZynChartSeriesFormat&, CZynChartSeries* series, int index)
{
    // The height of the key is the diameter, so a wide key doesn't enlarge the bubble.
    if (m_pChart && series)
        m_pChart->OnDrawMarker(manager, rect.CenterPoint(), GetBubble(series, index, rect.Height()), series, index,
                               TRUE);
}

void CZynBubbleChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                            const CZynChartLegendCellFormat& format, CZynChartSeries*)
{
    if (m_pChart)
        m_pChart->OnDrawMarkerEx(manager, rect.CenterPoint(), {rect.Height(), rect.Height()}, format.m_brKey,
                                 format.m_keyLineFormat, format.m_nMarkerShape);
}

BOOL CZynBubbleChartImpl::HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index)
{
    // A series of another type is left to the test of the base class.
    if (!DYNAMIC_DOWNCAST(CZynChartBubbleSeries, series))
        return CZynBaseChartImpl::HitTestDataPoint(point, series, index);
    const CZynRect bubble = series->GetDataPointScreenRect(index);
    // The rectangle sorts out distant points first. The marker test then decides, with the same
    // size that DrawSeries uses.
    return m_pChart && series->GetDataPointAt(index) && !bubble.IsRectEmpty() && bubble.PtInRect(point) &&
           m_pChart->HitTestDataPointMarker(point, bubble.CenterPoint(), GetBubble(series, index, bubble.Width()),
                                            FALSE);
}
