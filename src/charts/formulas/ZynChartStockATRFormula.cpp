#include "charts/formulas/ZynChartStockATRFormula.h"

IMPLEMENT_DYNCREATE(CZynChartStockATRFormula, CZynChartMAFormula)

CZynChartStockATRFormula::CZynChartStockATRFormula(int period, int kind) : CZynChartMAFormula(kind, period) {}

CZynChartValue CZynChartStockATRFormula::GetSourceValue(CZynChartSeries* series, int index, int valueIndex)
{
    return {};
}
