#include "charts/series/ZynChartPercentSeries.h"

IMPLEMENT_DYNAMIC(CZynChartPercentSeries, CZynChartSeries)

CZynChartPercentSeries::CZynChartPercentSeries() = default;

CZynChartPercentSeries::CZynChartPercentSeries(CZynChartVisualObject* chart, int category)
    : CZynChartSeries(chart, category, ZYN_CHART_TYPE_DEFAULT)
{
}

int CZynChartPercentSeries::BuildSortedPoints(std::vector<CZynChartDataPoint*>* points)
{
    return 0;
}

BOOL CZynChartPercentSeries::RecalcPercentages()
{
    return FALSE;
}

double CZynChartPercentSeries::GetSortValue(int index)
{
    return 0;
}

void CZynChartPercentSeries::GetSortedPoints(std::vector<CZynChartDataPoint*>& points) {}
