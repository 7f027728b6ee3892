#include "charts/formulas/ZynChartTrendFormula.h"

IMPLEMENT_DYNCREATE(CZynChartTrendFormula, CZynChartBaseFormula)

CZynChartTrendFormula::CZynChartTrendFormula() = default;

CString CZynChartTrendFormula::GetEquationText()
{
    return {};
}

void CZynChartTrendFormula::CalculateCoefficients() {}

void CZynChartTrendFormula::CalculateLinear() {}

void CZynChartTrendFormula::CalculateLogarithmic() {}

void CZynChartTrendFormula::CalculateExponential() {}

void CZynChartTrendFormula::CalculatePower() {}

void CZynChartTrendFormula::CalculatePolynomial() {}

CZynChartValue CZynChartTrendFormula::GetValueAt(double x)
{
    return {};
}

void CZynChartTrendFormula::Recalculate() {}

void CZynChartTrendFormula::CopyFrom(const CZynChartBaseFormula& other) {}
