#include "charts/renderers/ZynLineChart3DImpl.h"

IMPLEMENT_DYNCREATE(CZynLineChart3DImpl, CZynLineChartImpl)

CZynLineChart3DImpl::CZynLineChart3DImpl(CZynChartVisualObject* chart) : CZynLineChartImpl(chart) {}

void CZynLineChart3DImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) {}

void CZynLineChart3DImpl::CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area,
                                                      CZynChartSeries* series, int index)
{
    CZynLineChartImpl::CalcDataPointScreenPosition(point, area, series, index);
}
