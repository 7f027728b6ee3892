#include "charts/formulas/ZynChartMinFormula.h"

#include <algorithm>

IMPLEMENT_DYNCREATE(CZynChartMinFormula, CZynChartAdvancedFormula)

CZynChartMinFormula::CZynChartMinFormula(int period)
{
    SetPeriod(period);
}

// The window is one value shorter than the period.
CZynChartValue CZynChartMinFormula::CalculateValue(int index, CZynChartSeries* source, CZynChartValue&)
{
    if (IsWarmingUp(index))
        return {};
    double result = GetSourceNumber(source, index);
    for (int i = 1; i < m_nPeriod - 1 && i <= index; ++i)
        result = std::min(result, GetSourceNumber(source, index - i));
    return result;
}
