#include "charts/formulas/ZynChartMaxFormula.h"

#include <algorithm>

IMPLEMENT_DYNCREATE(CZynChartMaxFormula, CZynChartAdvancedFormula)

CZynChartMaxFormula::CZynChartMaxFormula(int period)
{
    SetPeriod(period);
}

// The window is one value shorter than the period.
CZynChartValue CZynChartMaxFormula::CalculateValue(int index, CZynChartSeries* source, CZynChartValue&)
{
    if (IsWarmingUp(index))
        return {};
    double result = GetSourceNumber(source, index);
    for (int i = 1; i < m_nPeriod - 1 && i <= index; ++i)
        result = std::max(result, GetSourceNumber(source, index - i));
    return result;
}
