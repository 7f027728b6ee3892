#include "charts/formulas/ZynChartBollingerBandsFormula.h"

IMPLEMENT_DYNCREATE(CZynChartBollingerBandsFormula, CZynChartAdvancedBandsFormula)

CZynChartBollingerBandsFormula::CZynChartBollingerBandsFormula(double multiplier, int period, double bandValue)
{
    SetMultiplier(multiplier);
    SetPeriod(period);
    m_dblBandValue = bandValue;
}

CZynChartValue CZynChartBollingerBandsFormula::CalculateValue(int index, CZynChartSeries* source,
                                                              CZynChartValue& second)
{
    return {};
}
