#include "charts/formulas/ZynChartRSIFormula.h"

IMPLEMENT_DYNCREATE(CZynChartRSIFormula, CZynChartAdvancedFormula)

CZynChartRSIFormula::CZynChartRSIFormula() = default;

CZynChartValue CZynChartRSIFormula::CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second)
{
    return {};
}

void CZynChartRSIFormula::CopyFrom(const CZynChartBaseFormula& other) {}
