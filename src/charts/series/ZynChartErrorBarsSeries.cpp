#include "charts/series/ZynChartErrorBarsSeries.h"

IMPLEMENT_DYNCREATE(CZynChartErrorBarsSeries, CZynChartSeries)

CZynChartErrorBarsSeries::CZynChartErrorBarsSeries()
{
    m_chartType = ZYN_CHART_TYPE_RANGE;
}

CZynChartErrorBarsSeries::CZynChartErrorBarsSeries(CZynChartVisualObject* chart)
    : CZynChartSeries(chart, ZYN_CHART_BUBBLE, ZYN_CHART_TYPE_RANGE)
{
}

void CZynChartErrorBarsSeries::SetErrorBarFlags(int flags) {}

void CZynChartErrorBarsSeries::CalcErrorBarScreenPoints(int index, const CZynChartValueArray& center,
                                                        CZynChartDataPoint* point)
{
}
