#include "charts/series/ZynChartPolarSeries.h"

IMPLEMENT_DYNCREATE(CZynChartPolarSeries, CZynChartLineSeries)

CZynChartPolarSeries::CZynChartPolarSeries()
{
    m_bClosedShape = TRUE;
}

CZynChartPolarSeries::CZynChartPolarSeries(CZynChartVisualObject* chart)
    : CZynChartLineSeries(chart, ZYN_CHART_LINE, ZYN_CHART_TYPE_DEFAULT)
{
    m_chartCategory = ZYN_CHART_POLAR;
    m_bClosedShape = TRUE;
}

void CZynChartPolarSeries::BindDefaultAxes(BOOL primary)
{
    CZynChartSeries::BindDefaultAxes(primary);
}
