#include "charts/renderers/ZynPercentChartImpl.h"

IMPLEMENT_DYNAMIC(CZynPercentChartImpl, CZynBaseChartImpl)

CZynPercentChartImpl::CZynPercentChartImpl(CZynChartVisualObject* chart, BOOL is3D)
    : CZynBaseChartImpl(chart), m_b3D(is3D)
{
}

void CZynPercentChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series) {}

BOOL CZynPercentChartImpl::HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index)
{
    return CZynBaseChartImpl::HitTestDataPoint(point, series, index);
}
