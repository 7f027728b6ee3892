#include "charts/series/ZynChartBubbleSeries.h"

IMPLEMENT_DYNCREATE(CZynChartBubbleSeries, CZynChartSeries)

CZynChartBubbleSeries::CZynChartBubbleSeries()
{
    CommonInit();
}

CZynChartBubbleSeries::CZynChartBubbleSeries(CZynChartVisualObject* chart)
    : CZynChartSeries(chart, ZYN_CHART_BUBBLE, ZYN_CHART_TYPE_DEFAULT)
{
    CommonInit();
}

void CZynChartBubbleSeries::UpdateMinMaxValues(const CZynChartValue& value, int valueIndex, int index)
{
    CZynChartSeries::UpdateMinMaxValues(value, valueIndex, index);
}

void CZynChartBubbleSeries::OnCalcScreenPoints(CZynGraphicsManager* manager, const CZynRect& area)
{
    CZynChartSeries::OnCalcScreenPoints(manager, area);
}

BOOL CZynChartBubbleSeries::IsDataPointVisible(int index)
{
    return CZynChartSeries::IsDataPointVisible(index);
}

int CZynChartBubbleSeries::GetDefaultAnimatedValueIndex(int style)
{
    return ZYN_CHART_VALUE_Y1;
}

int CZynChartBubbleSeries::AddDataPoints(const std::vector<double>& y, const std::vector<double>* x,
                                         const std::vector<double>* y1, BOOL recalc)
{
    return AddDataPointObjects(y, x, y1, recalc);
}

void CZynChartBubbleSeries::CommonInit() {}
