#include "charts/formulas/ZynChartBollingerBandsFormula.h"

#include <algorithm>
#include <cmath>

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
    if (IsWarmingUp(index))
        return {};
    const double average = GetMovingAverage(index, source, ZYN_MA_SIMPLE);
    double squares = 0;
    const int first = std::max(0, index - m_nPeriod + 1);
    for (int i = first; i <= index; ++i) {
        const double deviation = GetSourceNumber(source, i) - average;
        squares += deviation * deviation;
    }
    const double half = std::sqrt(squares / (index - first + 1)) * m_dblPercent * 0.01;
    second = 2 * half;
    return average - half;
}
