#include "charts/formulas/ZynChartMAENVFormula.h"

#include <cmath>

IMPLEMENT_DYNCREATE(CZynChartMAENVFormula, CZynChartAdvancedBandsFormula)

CZynChartMAENVFormula::CZynChartMAENVFormula(int kind, int period, double percent, double bandValue) : m_nKind(kind)
{
    SetPeriod(period);
    SetPercent(percent);
    m_dblBandValue = bandValue;
}

CZynChartValue CZynChartMAENVFormula::CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second)
{
    const double average = GetMovingAverage(index, source, m_nKind);
    if (IsWarmingUp(index))
        return {};
    second = std::abs(average) * m_dblPercent * 0.02;
    return average;
}

// The band begins half of its height below the average.
void CZynChartMAENVFormula::PlaceResult(int, CZynChartSeries*, CZynChartValue& value, CZynChartValue& second)
{
    value.m_dblValue -= second.m_dblValue / 2;
}

void CZynChartMAENVFormula::CopyFrom(const CZynChartBaseFormula& other)
{
    const auto* envelope = DYNAMIC_DOWNCAST(CZynChartMAENVFormula, &other);
    if (!envelope || envelope == this)
        return;
    CZynChartAdvancedBandsFormula::CopyFrom(other);
    m_nKind = envelope->m_nKind;
}
