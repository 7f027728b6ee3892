#include "charts/renderers/ZynHistogramChartImpl.h"

IMPLEMENT_DYNCREATE(CZynHistogramChartImpl, CZynBarChartImpl)

CZynHistogramChartImpl::CZynHistogramChartImpl(CZynChartVisualObject* chart) : CZynBarChartImpl(chart) {}

void CZynHistogramChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                           const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
    CZynBarChartImpl::DrawLegendKey(manager, rect, format, series, index);
}

void CZynHistogramChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                               const CZynChartLegendCellFormat& format, CZynChartSeries* series)
{
    CZynBarChartImpl::DrawLegendCellKey(manager, rect, format, series);
}

void CZynHistogramChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) {}

void CZynHistogramChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area,
                                                         CZynChartSeries* series, int index)
{
    CZynBarChartImpl::CalcDataPointScreenPosition(point, area, series, index);
}
