#include "charts/series/ZynChartStockSeries.h"

IMPLEMENT_DYNCREATE(CZynChartStockSeries, CZynBaseChartStockSeries)

CZynChartStockSeries::CZynChartStockSeries() = default;

CZynChartStockSeries::CZynChartStockSeries(CZynChartVisualObject* chart, int stockChartType)
    : CZynBaseChartStockSeries(chart, stockChartType)
{
}

CZynBaseChartStockSeries* CZynChartStockSeries::GetChildStockSeries(int index) const
{
    return nullptr;
}

BOOL CZynChartStockSeries::CalcLineScreenPoints()
{
    return FALSE;
}

CZynChartValue CZynChartStockSeries::GetCustomValue(int index)
{
    return {};
}
