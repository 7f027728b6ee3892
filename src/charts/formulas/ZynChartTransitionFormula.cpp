/*
 * Rebuilds a series point by point from the points that several input series have at the same
 * index. Recalculate gathers the inputs of an index and offers them to OnCalculatePoint, then to
 * the callback, and at last to CombineValues, which folds the Y values from the first series to
 * the last according to m_nTransitionType.
 */
#include "charts/formulas/ZynChartTransitionFormula.h"

#include <algorithm>
#include <cmath>

#include "charts/series/ZynChartSeries.h"

IMPLEMENT_DYNCREATE(CZynChartTransitionFormula, CZynChartBaseFormula)

CZynChartTransitionFormula::CZynChartTransitionFormula() = default;

void CZynChartTransitionFormula::CopyFrom(const CZynChartBaseFormula& other)
{
    const auto* transition = DYNAMIC_DOWNCAST(CZynChartTransitionFormula, &other);
    if (!transition || transition == this)
        return;
    CZynChartBaseFormula::CopyFrom(other);
    m_nTransitionType = transition->m_nTransitionType;
    m_pfnCallback = transition->m_pfnCallback;
}

static double Combine(int type, double result, double value)
{
    switch (type) {
    case ZYN_TRANSITION_SUM:
    case ZYN_TRANSITION_AVERAGE: return result + value;
    case ZYN_TRANSITION_DIFFERENCE: return result - value;
    // This works on the running result: 10, 3 and 9 give 7 and then 2.
    case ZYN_TRANSITION_ABSOLUTE_DIFFERENCE: return std::abs(result - value);
    case ZYN_TRANSITION_MAXIMUM: return std::max(result, value);
    case ZYN_TRANSITION_MINIMUM: return std::min(result, value);
    case ZYN_TRANSITION_PRODUCT: return result * value;
    // A divisor of 0 is passed over: 12, 0 and 3 give 4.
    case ZYN_TRANSITION_QUOTIENT: return value == 0 ? result : result / value;
    }
    // ZYN_TRANSITION_NONE ends here, so the first value is kept and later ones change nothing.
    return result;
}

// What the others are combined with when the first series has no value here.
static CZynChartValue GetStart(int type)
{
    switch (type) {
    case ZYN_TRANSITION_SUM:
    case ZYN_TRANSITION_AVERAGE:
    case ZYN_TRANSITION_ABSOLUTE_DIFFERENCE: return 0.0;
    case ZYN_TRANSITION_PRODUCT: return 1.0;
    case ZYN_TRANSITION_NONE: return 0.0;
    }
    return {}; // the next value
}

CZynChartValue CZynChartTransitionFormula::CombineValues(const std::vector<CZynChartValueArray>& inputs) const
{
    CZynChartValue result;
    int used = 0;
    for (int i = 0; i < int(inputs.size()); ++i) {
        const CZynChartValue value = GetValueAt(inputs[i], ZYN_CHART_VALUE_Y);
        // An empty value is skipped only if its series has an empty point mode; otherwise its
        // stored number takes part.
        if (value.IsEmpty() && GetInputSeries(i)->GetEmptyPointMode()) {
            if (i == 0)
                result = GetStart(m_nTransitionType);
            continue;
        }
        ++used;
        result = result.IsEmpty() ? value.m_dblValue : Combine(m_nTransitionType, result.m_dblValue, value.m_dblValue);
    }
    // Skipped values don't count: 4, an empty one and 8 give 12 / 2 = 6.
    if (m_nTransitionType == ZYN_TRANSITION_AVERAGE)
        return used ? CZynChartValue(result.m_dblValue / used) : CZynChartValue();
    return result.m_dblValue;
}

void CZynChartTransitionFormula::Recalculate()
{
    if (!m_pSeries)
        return;
    m_pSeries->RemoveAllDataPoints();
    int count = 0;
    // The longest input decides how many points there are.
    for (CZynChartSeries* series : m_arInputSeries)
        count = std::max(count, series->GetDataPointCount());

    for (int index = 0; index < count; ++index) {
        std::vector<CZynChartValueArray> inputs;
        for (CZynChartSeries* series : m_arInputSeries)
            inputs.push_back(series->GetDataPointValues(index));
        auto point = std::make_unique<CZynChartDataPoint>();
        CZynChartValueArray values(ZYN_CHART_VALUE_X + 1);
        for (const CZynChartValueArray& input : inputs)
            if (const CZynChartValue x = GetValueAt(input, ZYN_CHART_VALUE_X); !x.IsEmpty()) {
                // When several inputs have an X value, the last one wins.
                values[ZYN_CHART_VALUE_X] = x;
                point->SetValue(x, ZYN_CHART_VALUE_X);
            }
        // The first two ways replace all values of the point, so the X value set above stays only
        // if their array contains it. The array for OnCalculatePoint arrives with it already in
        // place.
        if (OnCalculatePoint(inputs, index, values))
            point->m_arValues = values;
        else if (m_pfnCallback)
            point->m_arValues = m_pfnCallback(inputs, index, m_pSeries, m_nUserData);
        else if (const CZynChartValue value = CombineValues(inputs); !value.IsEmpty())
            point->SetValue(value, ZYN_CHART_VALUE_Y);
        // The series takes over the point, even one without a Y value, so that indexes stay in
        // step with the inputs.
        m_pSeries->AddDataPoint(point.release());
    }
    m_pSeries->RecalcMinMaxValues();
}
