#include "charts/series/ZynChartLineSeries.h"

#include "charts/series/ZynChartErrorBarsSeries.h"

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
    return m_chartCategory == ZYN_CHART_LINE ? int(ZynGradientNone) : int(ZynGradientDiagonalDown);
}

int CZynChartLineSeries::GetDefaultAnimationStyle()
{
    return m_chartCategory == ZYN_CHART_LINE_3D ? ZynAnimationGrow : ZynAnimationFromLeft;
}

void CZynChartLineSeries::CommonInit()
{
    m_nThemeColorKind = GetDefaultThemeColorKind();
}
