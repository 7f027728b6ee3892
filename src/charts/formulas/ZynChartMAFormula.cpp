#include "charts/formulas/ZynChartMAFormula.h"

IMPLEMENT_DYNCREATE(CZynChartMAFormula, CZynChartAdvancedFormula)

CZynChartMAFormula::CZynChartMAFormula(int kind, int period) : m_nKind(kind)
{
    SetPeriod(period);
}

CZynChartValue CZynChartMAFormula::CalculateValue(int index, CZynChartSeries* source, CZynChartValue&)
{
    const double average = GetMovingAverage(index, source, m_nKind);
    const BOOL needsWindow = m_nKind != ZYN_MA_WEIGHTED && m_nKind != ZYN_MA_CUMULATIVE;
    return needsWindow && IsWarmingUp(index) ? CZynChartValue() : CZynChartValue(average);
}

void CZynChartMAFormula::CopyFrom(const CZynChartBaseFormula& other)
{
    const auto* average = DYNAMIC_DOWNCAST(CZynChartMAFormula, &other);
    if (!average || average == this)
        return;
    CZynChartAdvancedFormula::CopyFrom(other);
    m_nKind = average->m_nKind;
}
