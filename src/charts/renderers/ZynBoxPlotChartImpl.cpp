#include "charts/renderers/ZynBoxPlotChartImpl.h"

IMPLEMENT_DYNCREATE(CZynBoxPlotChartImpl, CZynBaseChartImpl)

CZynBoxPlotChartImpl::CZynBoxPlotChartImpl(CZynChartVisualObject* chart) : CZynBaseChartImpl(chart) {}

void CZynBoxPlotChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) {}

void CZynBoxPlotChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area,
                                                       CZynChartSeries* series, int index)
{
    CZynBaseChartImpl::CalcDataPointScreenPosition(point, area, series, index);
}

CZynPoint CZynBoxPlotChartImpl::GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index)
{
    return CZynBaseChartImpl::GetDataLabelAnchor(point, series, index);
}

void CZynBoxPlotChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                         const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
    CZynBaseChartImpl::DrawLegendKey(manager, rect, format, series, index);
}

void CZynBoxPlotChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                             const CZynChartLegendCellFormat& format, CZynChartSeries* series)
{
    CZynBaseChartImpl::DrawLegendCellKey(manager, rect, format, series);
}
