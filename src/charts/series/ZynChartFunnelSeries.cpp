#include "charts/series/ZynChartFunnelSeries.h"

IMPLEMENT_DYNCREATE(CZynChartFunnelSeries, CZynChartPyramidSeries)

CZynChartFunnelSeries::CZynChartFunnelSeries()
{
    m_bFunnel = TRUE;
}

CZynChartFunnelSeries::CZynChartFunnelSeries(CZynChartVisualObject* chart, int category)
    : CZynChartPyramidSeries(chart, category)
{
    m_bFunnel = TRUE;
}
