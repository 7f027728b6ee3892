#include "charts/series/ZynChartHistogramSeries.h"

IMPLEMENT_DYNCREATE(CZynChartHistogramSeries, CZynChartSeries)

CZynChartHistogramSeries::CZynChartHistogramSeries()
{
    CommonInit();
}

CZynChartHistogramSeries::CZynChartHistogramSeries(CZynChartVisualObject* chart, int type)
    : CZynChartSeries(chart, ZYN_CHART_HISTOGRAM, type)
{
    CommonInit();
}

void CZynChartHistogramSeries::ResetMinMaxValues()
{
    CZynChartSeries::ResetMinMaxValues();
}

void CZynChartHistogramSeries::CommonInit() {}
