#include "charts/series/ZynChartLineSeries.h"

IMPLEMENT_DYNCREATE(CZynChartLineSeries, CZynChartSeries)

CZynChartLineSeries::CZynChartLineSeries()
{
    CommonInit();
}

CZynChartLineSeries::CZynChartLineSeries(CZynChartVisualObject* chart, int category, int type)
    : CZynChartSeries(chart, category, type)
{
    CommonInit();
}

int CZynChartLineSeries::GetDefaultThemeColorKind()
{
    return 0;
}

int CZynChartLineSeries::GetDefaultAnimationStyle()
{
    return 4;
}

void CZynChartLineSeries::CommonInit() {}
