#include "charts/series/ZynChartPyramidSeries.h"

IMPLEMENT_DYNCREATE(CZynChartPyramidSeries, CZynChartPercentSeries)

CZynChartPyramidSeries::CZynChartPyramidSeries()
{
    CommonInit();
}

CZynChartPyramidSeries::CZynChartPyramidSeries(CZynChartVisualObject* chart, int category)
    : CZynChartPercentSeries(chart, category)
{
    CommonInit();
}

BOOL CZynChartPyramidSeries::CalcFigureRects(CZynGraphicsManager* manager, CZynRect& full, CZynRect& body)
{
    return FALSE;
}

int CZynChartPyramidSeries::GetDefaultThemeColorKind()
{
    return 0;
}

int CZynChartPyramidSeries::GetDefaultAnimationStyle()
{
    return HasDefaultAnimation() ? 3 : 1;
}

void CZynChartPyramidSeries::CommonInit() {}
