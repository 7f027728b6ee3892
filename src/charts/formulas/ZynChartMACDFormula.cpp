#include "charts/formulas/ZynChartMACDFormula.h"

#include <algorithm>

IMPLEMENT_DYNCREATE(CZynChartMACDFormula, CZynChartAdvancedFormula)

CZynChartMACDFormula::CZynChartMACDFormula(int fast, int slow, BOOL percentage) : m_bPercentage(percentage)
{
    SetPeriods(fast, slow);
    m_nOutputCategory = ZYN_CHART_HISTOGRAM;
}

void CZynChartMACDFormula::SetPeriods(int fast, int slow, BOOL recalculate)
{
    fast = std::max(fast, 1);
    slow = std::max(slow, 1);
    m_dblFastSmoothing = 2.0 / (fast + 1);
    m_dblSlowSmoothing = 2.0 / (slow + 1);
    if (fast == m_nFastPeriod && slow == m_nSlowPeriod)
        return;
    m_nFastPeriod = fast;
    m_nSlowPeriod = slow;
    if (recalculate)
        Recalculate();
}

CZynChartValue CZynChartMACDFormula::CalculateValue(int index, CZynChartSeries* source, CZynChartValue&)
{
    enum { FastAverages = 0, SlowAverages = 1 };
    const double current = GetSourceNumber(source, index);
    const auto goOn = [&](int list, int period, double smoothing) {
        double previous = 0;
        if (index >= m_nPeriod)
            previous = GetStored(list, index - 1);
        else if (const int count = SumValues(index - 1, period, source, previous))
            previous /= count;
        const double average = ExponentialStep(current, previous, smoothing);
        Store(list, index, average);
        return average;
    };
    const double fast = goOn(FastAverages, m_nFastPeriod, m_dblFastSmoothing);
    const double slow = goOn(SlowAverages, m_nSlowPeriod, m_dblSlowSmoothing);
    if (!m_bPercentage)
        return fast - slow;
    return slow == 0 ? CZynChartValue() : CZynChartValue((fast - slow) * 100 / slow);
}

void CZynChartMACDFormula::CopyFrom(const CZynChartBaseFormula& other)
{
    const auto* difference = DYNAMIC_DOWNCAST(CZynChartMACDFormula, &other);
    if (!difference || difference == this)
        return;
    CZynChartAdvancedFormula::CopyFrom(other);
    SetPeriods(difference->m_nFastPeriod, difference->m_nSlowPeriod);
    m_bPercentage = difference->m_bPercentage;
}
