/*
 * Adds a hole to the pie renderer: its size in percent comes from the doughnut series, and a
 * series of another type gets 0, no hole.
 */
#include "charts/renderers/ZynDoughnutChartImpl.h"

#include "charts/series/ZynChartDoughnutSeries.h"

IMPLEMENT_DYNCREATE(CZynDoughnutChartImpl, CZynPieChartImpl)

CZynDoughnutChartImpl::CZynDoughnutChartImpl(CZynChartVisualObject* chart, BOOL is3D, BOOL nested)
    : CZynPieChartImpl(chart, is3D), m_bNested(nested)
{
}

int CZynDoughnutChartImpl::GetHoleSize(CZynChartSeries* series)
{
    auto* doughnut = DYNAMIC_DOWNCAST(CZynChartDoughnutSeries, series);
    return doughnut ? doughnut->GetHoleSizePercent() : 0;
}
