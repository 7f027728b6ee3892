#include "charts/renderers/ZynAreaChart3DImpl.h"

IMPLEMENT_DYNCREATE(CZynAreaChart3DImpl, CZynAreaChartImpl)

CZynAreaChart3DImpl::CZynAreaChart3DImpl(CZynChartVisualObject* chart) : CZynAreaChartImpl(chart) {}

void CZynAreaChart3DImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) {}

void CZynAreaChart3DImpl::CalcScreenPositions(CZynGraphicsManager* manager, const CZynRect& area,
                                              CZynChartSeries* series)
{
    CZynAreaChartImpl::CalcScreenPositions(manager, area, series);
}

void CZynAreaChart3DImpl::CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area,
                                                      CZynChartSeries* series, int index)
{
    CZynAreaChartImpl::CalcDataPointScreenPosition(point, area, series, index);
}
