/*
 * Places a close between the lowest low and the highest high of a sliding window, averages several
 * such places and gives the result as a percentage. CalculateValue stores the extremes of its
 * index and reads those of earlier indexes back, so the indexes have to be calculated in ascending
 * order.
 */
#include "charts/formulas/ZynChartStochasticFormula.h"

#include <algorithm>

#include "charts/series/ZynChartStockSeries.h"

IMPLEMENT_DYNCREATE(CZynChartStochasticFormula, CZynChartAdvancedFormula)

CZynChartStochasticFormula::CZynChartStochasticFormula() = default;

void CZynChartStochasticFormula::SetRangePeriod(int count, BOOL recalculate)
{
    SetFormulaValue(*this, m_nRangePeriod, std::max(count, 1), recalculate);
}

void CZynChartStochasticFormula::SetSmoothingPeriod(int count, BOOL recalculate)
{
    // CalculateValue divides by this period, so 0 and less become 1.
    SetFormulaValue(*this, m_nSmoothingPeriod, std::max(count, 1), recalculate);
}

CZynChartValue CZynChartStochasticFormula::CalculateValue(int index, CZynChartSeries* source, CZynChartValue&)
{
    enum { Lows = 0, Highs = 1 };
    const int first = index - m_nRangePeriod + 1;
    // A period of 5 has its first full window at index 4.
    if (first < 0)
        return {};
    CZynChartSeries *highs = source, *lows = source, *closes = source;
    const auto* stock = DYNAMIC_DOWNCAST(CZynChartStockSeries, source);
    // Without closes the series itself serves as highs, lows and closes.
    if (stock && stock->GetChildStockSeries(2)) {
        highs = stock->GetChildStockSeries(0);
        lows = stock->GetChildStockSeries(1);
        closes = stock->GetChildStockSeries(2);
    }
    double lowest = GetSourceNumber(lows, first), highest = GetSourceNumber(highs, first);
    for (int i = first + 1; i <= index; ++i) {
        lowest = std::min(lowest, GetSourceNumber(lows, i));
        highest = std::max(highest, GetSourceNumber(highs, i));
    }
    // Stored even when no result follows below, because later indexes average over these extremes.
    Store(Lows, index, lowest);
    Store(Highs, index, highest);

    const auto getPlace = [&](int i) {
        const double low = GetStored(Lows, i), high = GetStored(Highs, i);
        // A flat window would divide by zero and counts as 1, the top of the range. A close of 15
        // between 10 and 20 gives 0.5.
        return high == low ? 1 : (GetSourceNumber(closes, i) - low) / (high - low);
    };
    const int firstPlace = index - m_nSmoothingPeriod + 1;
    if (m_nSmoothingPeriod > 1 && firstPlace < m_nRangePeriod)
        return {};
    double sum = 0;
    for (int i = firstPlace; i <= index; ++i)
        sum += getPlace(i);
    return sum / m_nSmoothingPeriod * 100;
}

void CZynChartStochasticFormula::CopyFrom(const CZynChartBaseFormula& other)
{
    const auto* stochastic = DYNAMIC_DOWNCAST(CZynChartStochasticFormula, &other);
    if (!stochastic || stochastic == this)
        return;
    CZynChartAdvancedFormula::CopyFrom(other);
    m_nRangePeriod = stochastic->m_nRangePeriod;
    m_nSmoothingPeriod = stochastic->m_nSmoothingPeriod;
}
