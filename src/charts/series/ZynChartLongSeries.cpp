#include "charts/series/ZynChartLongSeries.h"

IMPLEMENT_DYNCREATE(CZynChartLongSeries, CZynChartSeries)

CZynChartLongSeries::CZynChartLongSeries() = default;

CZynChartLongSeries::CZynChartLongSeries(CZynChartVisualObject* chart, int initialSize, int growBy)
    : CZynChartSeries(chart, ZYN_CHART_LONG_DATA, ZYN_CHART_TYPE_DEFAULT)
{
}

void CZynChartLongSeries::SetDataPoint(double y, double x, int index) {}

BOOL CZynChartLongSeries::FindNearestScreenPoint(const CZynPoint& point, CZynPoint& found, double& x, double& y)
{
    return FALSE;
}

void CZynChartLongSeries::SetScaleRatio(const CZynSize& ratio)
{
    CZynChartSeries::SetScaleRatio(ratio);
}
