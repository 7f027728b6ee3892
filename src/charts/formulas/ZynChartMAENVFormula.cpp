#include "charts/formulas/ZynChartMAENVFormula.h"

IMPLEMENT_DYNCREATE(CZynChartMAENVFormula, CZynChartAdvancedBandsFormula)

CZynChartMAENVFormula::CZynChartMAENVFormula(int kind, int period, double percent, double bandValue) : m_nKind(kind)
{
    SetPeriod(period);
    SetPercent(percent);
    m_dblBandValue = bandValue;
}

CZynChartValue CZynChartMAENVFormula::CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second)
{
    return {};
}

void CZynChartMAENVFormula::Recalculate() {}

void CZynChartMAENVFormula::CopyFrom(const CZynChartBaseFormula& other) {}
