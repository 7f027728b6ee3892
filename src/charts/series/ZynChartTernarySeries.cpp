#include "charts/series/ZynChartTernarySeries.h"

IMPLEMENT_DYNCREATE(CZynChartTernarySeries, CZynChartLineSeries)

CZynChartTernarySeries::CZynChartTernarySeries()
{
    CommonInit();
}

CZynChartTernarySeries::CZynChartTernarySeries(CZynChartVisualObject* chart)
    : CZynChartLineSeries(chart, ZYN_CHART_LINE, ZYN_CHART_TYPE_DEFAULT)
{
    CommonInit();
}

double CZynChartTernarySeries::GetComponentPercent(int index, int valueIndex)
{
    return 0;
}

void CZynChartTernarySeries::BindDefaultAxes(BOOL primary)
{
    CZynChartSeries::BindDefaultAxes(primary);
}

void CZynChartTernarySeries::CommonInit() {}
