#include "charts/formulas/ZynChartRSIFormula.h"

#include <algorithm>
#include <cmath>

IMPLEMENT_DYNCREATE(CZynChartRSIFormula, CZynChartAdvancedFormula)

CZynChartRSIFormula::CZynChartRSIFormula() = default;

CZynChartValue CZynChartRSIFormula::CalculateValue(int index, CZynChartSeries* source, CZynChartValue&)
{
    enum { Gains = 0, Losses = 1 };
    if (index < m_nPeriod) {
        Store(Gains, index, 0);
        Store(Losses, index, 0);
        return {};
    }

    double gain = 0, loss = 0;
    if (index == m_nPeriod || m_nKind == ZYN_MA_SIMPLE) {
        for (int i = index - m_nPeriod + 1; i <= index; ++i) {
            const double change = GetSourceNumber(source, i) - GetSourceNumber(source, i - 1);
            (change > 0 ? gain : loss) += std::abs(change);
        }
        gain /= m_nPeriod;
        loss /= m_nPeriod;
    } else {
        const double change = GetSourceNumber(source, index) - GetSourceNumber(source, index - 1);
        const auto goOn = [&](int list, double value) {
            const double previous = GetStored(list, index - 1);
            return m_nKind == ZYN_MA_EXPONENTIAL ? ExponentialStep(value, previous, m_dblSmoothing)
                   : m_nKind == ZYN_MA_SMOOTHED  ? (previous * (m_nPeriod - 1) + value) / m_nPeriod
                                                 : previous;
        };
        gain = goOn(Gains, std::max(change, 0.0));
        loss = goOn(Losses, std::max(-change, 0.0));
    }
    Store(Gains, index, gain);
    Store(Losses, index, loss);
    return loss == 0 ? 100 : 100 - 100 / (gain / loss + 1);
}

void CZynChartRSIFormula::CopyFrom(const CZynChartBaseFormula& other)
{
    const auto* index = DYNAMIC_DOWNCAST(CZynChartRSIFormula, &other);
    if (!index || index == this)
        return;
    CZynChartAdvancedFormula::CopyFrom(other);
    m_nKind = index->m_nKind;
}
