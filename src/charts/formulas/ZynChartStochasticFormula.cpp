#include "charts/formulas/ZynChartStochasticFormula.h"

IMPLEMENT_DYNCREATE(CZynChartStochasticFormula, CZynChartAdvancedFormula)

CZynChartStochasticFormula::CZynChartStochasticFormula() = default;

void CZynChartStochasticFormula::SetRangePeriod(int count, BOOL recalculate) {}

void CZynChartStochasticFormula::SetSmoothingPeriod(int count, BOOL recalculate) {}

CZynChartValue CZynChartStochasticFormula::CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second)
{
    return {};
}

void CZynChartStochasticFormula::CopyFrom(const CZynChartBaseFormula& other) {}
