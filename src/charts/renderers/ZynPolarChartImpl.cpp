#include "charts/renderers/ZynPolarChartImpl.h"

IMPLEMENT_DYNCREATE(CZynPolarChartImpl, CZynLineChartImpl)

CZynPolarChartImpl::CZynPolarChartImpl(CZynChartVisualObject* chart) : CZynLineChartImpl(chart) {}

void CZynPolarChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) {}

BOOL CZynPolarChartImpl::HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index)
{
    return CZynLineChartImpl::HitTestDataPoint(point, series, index);
}

BOOL CZynPolarChartImpl::HitTestSeries(const CZynPoint& point, CZynChartSeries* series)
{
    return CZynLineChartImpl::HitTestSeries(point, series);
}
