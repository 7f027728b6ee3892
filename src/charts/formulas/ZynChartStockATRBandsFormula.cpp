#include "charts/formulas/ZynChartStockATRBandsFormula.h"

IMPLEMENT_DYNCREATE(CZynChartStockATRBandsFormula, CZynChartMAENVFormula)

CZynChartStockATRBandsFormula::CZynChartStockATRBandsFormula(int source, int period, double multiplier,
                                                             double bandValue)
    : CZynChartMAENVFormula(ZYN_MA_SMOOTHED, period, multiplier * 100, bandValue), m_nSource(source)
{
}

CZynChartValue CZynChartStockATRBandsFormula::CalculateValue(int index, CZynChartSeries* source, CZynChartValue& second)
{
    return {};
}

void CZynChartStockATRBandsFormula::Recalculate() {}

CZynChartValue CZynChartStockATRBandsFormula::GetSourceValue(CZynChartSeries* series, int index, int valueIndex)
{
    return {};
}

void CZynChartStockATRBandsFormula::CopyFrom(const CZynChartBaseFormula& other) {}
