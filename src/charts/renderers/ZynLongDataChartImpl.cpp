#include "charts/renderers/ZynLongDataChartImpl.h"

IMPLEMENT_DYNCREATE(CZynLongDataChartImpl, CZynBaseChartImpl)

CZynLongDataChartImpl::CZynLongDataChartImpl(CZynChartVisualObject* chart) : CZynBaseChartImpl(chart) {}

void CZynLongDataChartImpl::CalcScreenPositions(CZynGraphicsManager* manager, const CZynRect& area,
                                                CZynChartSeries* series)
{
    CZynBaseChartImpl::CalcScreenPositions(manager, area, series);
}

void CZynLongDataChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) {}

void CZynLongDataChartImpl::DrawMarkers(CZynGraphicsManager* manager, CZynChartSeries* series, const CZynRect& clip)
{
    CZynBaseChartImpl::DrawMarkers(manager, series, clip);
}

void CZynLongDataChartImpl::DrawDataLabels(CZynGraphicsManager* manager, CZynChartSeries* series)
{
    CZynBaseChartImpl::DrawDataLabels(manager, series);
}

CZynSize CZynLongDataChartImpl::GetLegendKeySize(const CZynChartSeries* series, int index)
{
    return CZynBaseChartImpl::GetLegendKeySize(series, index);
}

CZynSize CZynLongDataChartImpl::GetLegendCellKeySize(const CZynChartLegendCellFormat& format,
                                                     const CZynChartSeries* series)
{
    return CZynBaseChartImpl::GetLegendCellKeySize(format, series);
}

void CZynLongDataChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                          const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
    CZynBaseChartImpl::DrawLegendKey(manager, rect, format, series, index);
}

void CZynLongDataChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                              const CZynChartLegendCellFormat& format, CZynChartSeries* series)
{
    CZynBaseChartImpl::DrawLegendCellKey(manager, rect, format, series);
}
