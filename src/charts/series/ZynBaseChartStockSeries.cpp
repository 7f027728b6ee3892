#include "charts/series/ZynBaseChartStockSeries.h"

IMPLEMENT_DYNCREATE(CZynBaseChartStockSeries, CZynBaseChartMultiSeries)

CZynBaseChartStockSeries::CZynBaseChartStockSeries() = default;

CZynBaseChartStockSeries::CZynBaseChartStockSeries(CZynChartVisualObject* chart, int stockChartType)
    : CZynBaseChartMultiSeries(chart, ZYN_CHART_STOCK, ZYN_CHART_TYPE_DEFAULT), m_stockChartType(stockChartType)
{
}

BOOL CZynBaseChartStockSeries::HasStockData()
{
    return FALSE;
}

CZynChartStockData CZynBaseChartStockSeries::GetStockData(int index)
{
    return {};
}

std::vector<CZynChartStockData>& CZynBaseChartStockSeries::GetStockDataArray()
{
    return m_arStockData;
}

CZynChartValue CZynBaseChartStockSeries::GetTrueRange(int index)
{
    return {};
}
