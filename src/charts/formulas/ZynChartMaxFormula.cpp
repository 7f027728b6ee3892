#include "charts/formulas/ZynChartMaxFormula.h"

IMPLEMENT_DYNCREATE(CZynChartMaxFormula, CZynChartAdvancedFormula)

CZynChartMaxFormula::CZynChartMaxFormula(int period)
{
    SetPeriod(period);
}

CZynChartValue CZynChartMaxFormula::CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second)
{
    return {};
}
