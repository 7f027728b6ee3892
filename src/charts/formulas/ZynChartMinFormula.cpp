#include "charts/formulas/ZynChartMinFormula.h"

IMPLEMENT_DYNCREATE(CZynChartMinFormula, CZynChartAdvancedFormula)

CZynChartMinFormula::CZynChartMinFormula(int period)
{
    SetPeriod(period);
}

CZynChartValue CZynChartMinFormula::CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second)
{
    return {};
}
