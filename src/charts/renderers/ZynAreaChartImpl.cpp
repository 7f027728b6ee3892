#include "charts/renderers/ZynAreaChartImpl.h"

IMPLEMENT_DYNCREATE(CZynAreaChartImpl, CZynBaseChartImpl)

CZynAreaChartImpl::CZynAreaChartImpl(CZynChartVisualObject* chart) : CZynBaseChartImpl(chart) {}

CZynSize CZynAreaChartImpl::GetLegendKeySize(const CZynChartSeries* series, int index)
{
    return CZynBaseChartImpl::GetLegendKeySize(series, index);
}

CZynSize CZynAreaChartImpl::GetLegendCellKeySize(const CZynChartLegendCellFormat& format, const CZynChartSeries* series)
{
    return CZynBaseChartImpl::GetLegendCellKeySize(format, series);
}

void CZynAreaChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                      const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
    CZynBaseChartImpl::DrawLegendKey(manager, rect, format, series, index);
}

void CZynAreaChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                          const CZynChartLegendCellFormat& format, CZynChartSeries* series)
{
    CZynBaseChartImpl::DrawLegendCellKey(manager, rect, format, series);
}

void CZynAreaChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) {}

void CZynAreaChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area,
                                                    CZynChartSeries* series, int index)
{
    CZynBaseChartImpl::CalcDataPointScreenPosition(point, area, series, index);
}

void CZynAreaChartImpl::DrawErrorBars(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series)
{
    CZynBaseChartImpl::DrawErrorBars(manager, area, series);
}

BOOL CZynAreaChartImpl::HitTestSeries(const CZynPoint& point, CZynChartSeries* series)
{
    return CZynBaseChartImpl::HitTestSeries(point, series);
}
