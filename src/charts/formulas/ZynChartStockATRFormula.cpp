/*
 * Averages the true range of a stock series by handing it to the inherited moving average in place
 * of the Y value; other series and other value indexes take the base class's way.
 */
#include "charts/formulas/ZynChartStockATRFormula.h"

#include "charts/series/ZynBaseChartStockSeries.h"

IMPLEMENT_DYNCREATE(CZynChartStockATRFormula, CZynChartMAFormula)

CZynChartStockATRFormula::CZynChartStockATRFormula(int period, int kind) : CZynChartMAFormula(kind, period) {}

CZynChartValue CZynChartStockATRFormula::GetSourceValue(CZynChartSeries* series, int index, int valueIndex)
{
    auto* stock = DYNAMIC_DOWNCAST(CZynBaseChartStockSeries, series);
    return stock && valueIndex == ZYN_CHART_VALUE_Y ? stock->GetTrueRange(index)
                                                    : CZynChartMAFormula::GetSourceValue(series, index, valueIndex);
}
