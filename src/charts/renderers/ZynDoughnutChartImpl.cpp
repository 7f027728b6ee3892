#include "charts/renderers/ZynDoughnutChartImpl.h"

IMPLEMENT_DYNCREATE(CZynDoughnutChartImpl, CZynPieChartImpl)

CZynDoughnutChartImpl::CZynDoughnutChartImpl(CZynChartVisualObject* chart, BOOL is3D, BOOL nested)
    : CZynPieChartImpl(chart, is3D), m_bNested(nested)
{
}

int CZynDoughnutChartImpl::GetHoleSize(CZynChartSeries* series)
{
    return 0;
}
