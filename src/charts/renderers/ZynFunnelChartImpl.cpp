#include "charts/renderers/ZynFunnelChartImpl.h"

IMPLEMENT_DYNCREATE(CZynFunnelChartImpl, CZynPyramidChartImpl)

CZynFunnelChartImpl::CZynFunnelChartImpl(CZynChartVisualObject* chart, BOOL is3D) : CZynPyramidChartImpl(chart, is3D)
{
    m_bInvertedOrder = FALSE;
    m_bFunnel = TRUE;
}

void CZynFunnelChartImpl::DrawDataPoint(CZynGraphicsManager* manager, CZynChartDataPoint* point,
                                        CZynChartSeries* series, int index)
{
}

void CZynFunnelChartImpl::DrawFunnelSlice(CZynGraphicsManager* manager, CZynChartSeries* series, int index) {}

CZynPoint CZynFunnelChartImpl::GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index)
{
    return CZynPyramidChartImpl::GetDataLabelAnchor(point, series, index);
}

BOOL CZynFunnelChartImpl::HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index)
{
    return CZynPyramidChartImpl::HitTestDataPoint(point, series, index);
}
