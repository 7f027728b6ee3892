#include "charts/renderers/ZynStockChartImpl.h"

IMPLEMENT_DYNCREATE(CZynStockChartImpl, CZynLineChartImpl)

CZynStockChartImpl::CZynStockChartImpl(CZynChartVisualObject* chart) : CZynLineChartImpl(chart) {}

CZynSize CZynStockChartImpl::GetLegendKeySize(const CZynChartSeries* series, int index)
{
    return CZynLineChartImpl::GetLegendKeySize(series, index);
}

CZynSize CZynStockChartImpl::GetLegendCellKeySize(const CZynChartLegendCellFormat& format,
                                                  const CZynChartSeries* series)
{
    return CZynLineChartImpl::GetLegendCellKeySize(format, series);
}

void CZynStockChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                       const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
    CZynLineChartImpl::DrawLegendKey(manager, rect, format, series, index);
}

void CZynStockChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                           const CZynChartLegendCellFormat& format, CZynChartSeries* series)
{
    CZynLineChartImpl::DrawLegendCellKey(manager, rect, format, series);
}

void CZynStockChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) {}

void CZynStockChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area,
                                                     CZynChartSeries* series, int index)
{
    CZynLineChartImpl::CalcDataPointScreenPosition(point, area, series, index);
}
