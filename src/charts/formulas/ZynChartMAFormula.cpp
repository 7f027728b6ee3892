#include "charts/formulas/ZynChartMAFormula.h"

IMPLEMENT_DYNCREATE(CZynChartMAFormula, CZynChartAdvancedFormula)

CZynChartMAFormula::CZynChartMAFormula(int kind, int period) : m_nKind(kind)
{
    SetPeriod(period);
}

CZynChartValue CZynChartMAFormula::CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second)
{
    return {};
}

void CZynChartMAFormula::CopyFrom(const CZynChartBaseFormula& other) {}
