#include "charts/renderers/ZynBarChart3DImpl.h"

IMPLEMENT_DYNCREATE(CZynBarChart3DImpl, CZynBarChartImpl)

CZynBarChart3DImpl::CZynBarChart3DImpl(CZynChartVisualObject* chart) : CZynBarChartImpl(chart) {}

void CZynBarChart3DImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) {}

void CZynBarChart3DImpl::CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area,
                                                     CZynChartSeries* series, int index)
{
    CZynBarChartImpl::CalcDataPointScreenPosition(point, area, series, index);
}

CZynPoint CZynBarChart3DImpl::GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index)
{
    return CZynBarChartImpl::GetDataLabelAnchor(point, series, index);
}
