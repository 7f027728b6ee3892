#include "charts/renderers/ZynLineChartImpl.h"

IMPLEMENT_DYNCREATE(CZynLineChartImpl, CZynBaseChartImpl)

CZynLineChartImpl::CZynLineChartImpl(CZynChartVisualObject* chart) : CZynBaseChartImpl(chart) {}

void CZynLineChartImpl::DrawLineSegment(CZynGraphicsManager* manager, CZynChartSeries* series, int firstIndex,
                                        int secondIndex, const CZynPoint& first, const CZynPoint& second, int curveType)
{
}

CZynSize CZynLineChartImpl::GetLegendKeySize(const CZynChartSeries* series, int index)
{
    return CZynBaseChartImpl::GetLegendKeySize(series, index);
}

CZynSize CZynLineChartImpl::GetLegendCellKeySize(const CZynChartLegendCellFormat& format, const CZynChartSeries* series)
{
    return CZynBaseChartImpl::GetLegendCellKeySize(format, series);
}

void CZynLineChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                      const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
    CZynBaseChartImpl::DrawLegendKey(manager, rect, format, series, index);
}

void CZynLineChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                          const CZynChartLegendCellFormat& format, CZynChartSeries* series)
{
    CZynBaseChartImpl::DrawLegendCellKey(manager, rect, format, series);
}

void CZynLineChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) {}

void CZynLineChartImpl::DrawErrorBars(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series)
{
    CZynBaseChartImpl::DrawErrorBars(manager, area, series);
}

BOOL CZynLineChartImpl::HitTestSeries(const CZynPoint& point, CZynChartSeries* series)
{
    return CZynBaseChartImpl::HitTestSeries(point, series);
}
