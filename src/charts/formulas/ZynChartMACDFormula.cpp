#include "charts/formulas/ZynChartMACDFormula.h"

IMPLEMENT_DYNCREATE(CZynChartMACDFormula, CZynChartAdvancedFormula)

CZynChartMACDFormula::CZynChartMACDFormula(int fast, int slow, BOOL percentage) : m_bPercentage(percentage)
{
    SetPeriods(fast, slow);
    m_nOutputCategory = ZYN_CHART_HISTOGRAM;
}

void CZynChartMACDFormula::SetPeriods(int fast, int slow, BOOL recalculate) {}

CZynChartValue CZynChartMACDFormula::CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second)
{
    return {};
}

void CZynChartMACDFormula::CopyFrom(const CZynChartBaseFormula& other) {}
