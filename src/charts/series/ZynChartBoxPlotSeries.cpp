#include "charts/series/ZynChartBoxPlotSeries.h"

IMPLEMENT_DYNCREATE(CZynChartBoxPlotSeries, CZynBaseChartMultiSeries)

CZynChartBoxPlotSeries::CZynChartBoxPlotSeries()
{
    CommonInit();
}

CZynChartBoxPlotSeries::CZynChartBoxPlotSeries(CZynChartVisualObject* chart)
    : CZynBaseChartMultiSeries(chart, ZYN_CHART_BOX_PLOT, ZYN_CHART_TYPE_DEFAULT)
{
    CommonInit();
}

void CZynChartBoxPlotSeries::CalcColumnCount() {}

int CZynChartBoxPlotSeries::GetDefaultShadowAngle()
{
    return 350;
}

void CZynChartBoxPlotSeries::CommonInit() {}
