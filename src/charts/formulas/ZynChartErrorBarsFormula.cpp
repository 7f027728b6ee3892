#include "charts/formulas/ZynChartErrorBarsFormula.h"

#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/renderers/ZynBarChartImpl.h"
#include "charts/renderers/ZynBoxPlotChartImpl.h"
#include "charts/series/ZynChartErrorBarsSeries.h"

IMPLEMENT_DYNCREATE(CZynChartErrorBarsFormula, CZynChartBaseFormula)

CZynChartErrorBarsFormula::CZynChartErrorBarsFormula() = default;

void CZynChartErrorBarsFormula::CopyFrom(const CZynChartBaseFormula& other)
{
    const auto* bars = DYNAMIC_DOWNCAST(CZynChartErrorBarsFormula, &other);
    if (!bars || bars == this)
        return;
    CZynChartBaseFormula::CopyFrom(other);
    m_nErrorBarsType = bars->m_nErrorBarsType;
    m_pfnCallback = bars->m_pfnCallback;
    m_bNoZeroEnds = bars->m_bNoZeroEnds;
    m_dblFixedValue = bars->m_dblFixedValue;
    m_dblPercent = bars->m_dblPercent;
    m_dblCount = bars->m_dblCount;
    m_dblSum = bars->m_dblSum;
    m_dblAbsoluteDeviations = bars->m_dblAbsoluteDeviations;
    m_dblSquaredDeviations = bars->m_dblSquaredDeviations;
}

// Where the point stands on the chart, on the others of its stack.
static double GetPosition(CZynChartSeries& source, int index)
{
    const double value = source.GetDataPointValue(index, ZYN_CHART_VALUE_Y).m_dblValue;
    const BOOL inPercent = source.m_chartType == ZYN_CHART_TYPE_STACKED_100;
    if (!inPercent && source.m_chartType != ZYN_CHART_TYPE_STACKED)
        return value;
    const CObject* renderer = source.GetChartImpl();
    const BOOL isBar = renderer && (renderer->IsKindOf(RUNTIME_CLASS(CZynBarChartImpl)) ||
                                    renderer->IsKindOf(RUNTIME_CLASS(CZynBoxPlotChartImpl)));
    const CZynChartStackedBase base = source.GetStackedBase(index);
    const double top = value + (!isBar ? base.all : value >= 0 ? base.positive : base.negative);
    return !inPercent ? top : base.total == 0 ? 0 : top * 100 / base.total;
}

// How far the bars reach when all have the same length; unset when each has its own.
double CZynChartErrorBarsFormula::GetCommonAmount() const
{
    const double perValue = m_dblSquaredDeviations / m_dblCount;
    const double perFreeValue = m_dblSquaredDeviations / (m_dblCount - 1);
    switch (m_nErrorBarsType) {
    case ZYN_ERROR_BARS_SAMPLE_ERROR: return std::sqrt(perFreeValue / m_dblCount);
    case ZYN_ERROR_BARS_POPULATION_ERROR: return std::sqrt(perValue / m_dblCount);
    case ZYN_ERROR_BARS_SAMPLE_DEVIATION: return std::sqrt(perFreeValue);
    case ZYN_ERROR_BARS_POPULATION_DEVIATION: return std::sqrt(perValue);
    }
    return ZynUnset;
}

void CZynChartErrorBarsFormula::CalculateStatistics(const std::vector<double>& positions)
{
    for (double position : positions)
        m_dblSum += position;
    m_dblCount = double(positions.size());
    for (double position : positions) {
        const double deviation = position - m_dblSum / m_dblCount;
        m_dblAbsoluteDeviations += std::abs(deviation);
        m_dblSquaredDeviations += deviation * deviation;
    }
}

// FALSE: the point has no bars. What stays unset is an end that isn't there.
BOOL CZynChartErrorBarsFormula::GetAmounts(int index, CZynChartSeries* source, const CZynChartValue& previous,
                                           double& center, double& minus, double& plus) const
{
    const double value = source->GetDataPointValue(index, ZYN_CHART_VALUE_Y).m_dblValue;
    switch (m_nErrorBarsType) {
    case ZYN_ERROR_BARS_FIXED: minus = plus = m_dblFixedValue; break;
    case ZYN_ERROR_BARS_PERCENT: minus = plus = value * m_dblPercent / 100; break;
    case ZYN_ERROR_BARS_CHANGE:
        if (index > 0 && (!previous.IsEmpty() || !source->GetEmptyPointMode())) {
            const double change = value - previous.m_dblValue;
            if (change != 0)
                (change < 0 ? minus : plus) = std::abs(change);
        }
        break;
    case ZYN_ERROR_BARS_CUSTOM: {
        double at = value;
        if (!m_pfnCallback || !m_pfnCallback(index, source, m_nUserData, at, minus, plus))
            return FALSE;
        center += at - value;
        break;
    }
    }
    if (source->m_chartType == ZYN_CHART_TYPE_STACKED_100 && m_nErrorBarsType >= ZYN_ERROR_BARS_FIXED)
        if (const double total = source->GetStackedBase(index).total; total != 0)
            for (double* amount : {&minus, &plus})
                if (*amount != ZynUnset)
                    *amount *= 100 / total;
    return TRUE;
}

std::vector<double> CZynChartErrorBarsFormula::FindPositions()
{
    CZynChartSeries* source = GetInputSeries(0);
    std::vector<double> positions(source ? source->GetDataPointCount() : 0);
    for (int i = 0; i < int(positions.size()); ++i)
        positions[i] = GetPosition(*source, i);
    return positions;
}

void CZynChartErrorBarsFormula::FollowSource()
{
    if (FindPositions() != m_positions)
        Recalculate();
}

void CZynChartErrorBarsFormula::Recalculate()
{
    m_positions = FindPositions();
    m_dblCount = m_dblSum = m_dblAbsoluteDeviations = m_dblSquaredDeviations = 0;
    auto* bars = DYNAMIC_DOWNCAST(CZynChartErrorBarsSeries, m_pSeries);
    if (!bars)
        return;
    bars->RemoveAllDataPoints();
    bars->m_centerPoint.m_arValues.clear();
    CZynChartSeries* source = GetInputSeries(0);
    if (!source || !source->m_pChart)
        return;
    const int count = source->GetDataPointCount();
    const auto isLeftOut = [&](int index) {
        return source->GetEmptyPointMode() && source->GetDataPointValue(index, ZYN_CHART_VALUE_Y).IsEmpty();
    };

    double common = ZynUnset;
    const BOOL isAroundMean =
        m_nErrorBarsType == ZYN_ERROR_BARS_SAMPLE_DEVIATION || m_nErrorBarsType == ZYN_ERROR_BARS_POPULATION_DEVIATION;
    if (m_nErrorBarsType <= ZYN_ERROR_BARS_POPULATION_DEVIATION) {
        std::vector<double> positions;
        for (int i = 0; i < count; ++i)
            if (!isLeftOut(i))
                positions.push_back(GetPosition(*source, i));
        if (positions.size() < 2)
            return;
        CalculateStatistics(positions);
        common = GetCommonAmount();
        if (isAroundMean)
            bars->m_centerPoint.SetValue(m_dblSum / m_dblCount, ZYN_CHART_VALUE_Y);
    }

    CZynChartValue previous;
    for (int i = 0; i < count; ++i) {
        auto point = std::make_unique<CZynChartDataPoint>();
        const CZynChartValue x = source->GetDataPointValue(i, ZYN_CHART_VALUE_X);
        if (!x.IsEmpty())
            point->SetValue(x, ZYN_CHART_VALUE_X);
        double center = isAroundMean ? m_dblSum / m_dblCount : GetPosition(*source, i);
        double minus = common, plus = common;
        if (isLeftOut(i)) {
            bars->AddDataPoint(point.release());
            continue;
        }
        if (GetAmounts(i, source, previous, center, minus, plus)) {
            const auto hasEnd = [&](double amount) { return amount != ZynUnset && !(m_bNoZeroEnds && amount == 0); };
            if (hasEnd(minus))
                point->SetValue(center - minus, ZYN_CHART_VALUE_Y1);
            if (hasEnd(plus))
                point->SetValue(center + plus, ZYN_CHART_VALUE_Y);
        }
        previous = source->GetDataPointValue(i, ZYN_CHART_VALUE_Y);
        bars->AddDataPoint(point.release());
    }
    source->RecalcMinMaxValues();
}
