/*
 * Keeps the lowest and highest values of a series, piles up stacks, turns values into places on
 * the screen and ties the series to its axes. RecalcMinMaxValues walks the points in view;
 * UpdateMinMaxValues adds what stacks and ranges pile up and hands the result to WidenRange.
 * LoseRange only marks a range as lost, and EnsureRangeValid finds it again before it is needed.
 * OnCalcScreenPoints then stores the places, for which the axes must be bound and their shown part
 * known. Stacks depend on the other series of their group, so a change in one reaches them all.
 */
#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxisX.h"
#include "charts/formulas/ZynChartAdvancedFormula.h"
#include "charts/formulas/ZynChartVirtualFormula.h"
#include "charts/renderers/ZynBarChartImpl.h"
#include "charts/renderers/ZynBoxPlotChartImpl.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "charts/series/ZynChartSeries.h"
#include "core/ZynValueScope.h"

namespace
{

// The array grows as needed: index 3 in an array of one entry makes four, with default values
// between. A negative index is ignored.
void SetEntry(CZynChartValueArray& values, int index, const CZynChartValue& value)
{
    if (index < 0)
        return;
    if (index >= int(values.size()))
        values.resize(index + 1);
    values[index] = value;
}

// A three-dimensional area can't go below its floor.
double GetStackedValue(const CZynChartSeries& series, double value)
{
    return series.m_chartCategory == ZYN_CHART_AREA_3D ? std::abs(value) : value;
}

}

// --- Minimum and maximum

CZynChartValue CZynChartSeries::GetMinValue(int valueIndex)
{
    return GetValueAt(m_arMinValues, valueIndex);
}

CZynChartValue CZynChartSeries::GetMaxValue(int valueIndex)
{
    return GetValueAt(m_arMaxValues, valueIndex);
}

void CZynChartSeries::SetMinValue(double value, int valueIndex)
{
    // Error bars may reach further than the points, so their end is taken in here: a value of 10
    // with bars down to 7 stores 7. The bars must have their own range by then.
    if (m_pErrorBarsSeries && valueIndex == ZYN_CHART_VALUE_Y) {
        const CZynChartValue end = m_pErrorBarsSeries->GetMinValue(valueIndex);
        if (!end.IsEmpty())
            value = std::min(value, end.m_dblValue);
    }
    SetEntry(m_arMinValues, valueIndex, value);
}

void CZynChartSeries::SetMaxValue(double value, int valueIndex)
{
    // The same for the upper end: the higher of the value and the end of the bars is stored.
    if (m_pErrorBarsSeries && valueIndex == ZYN_CHART_VALUE_Y) {
        const CZynChartValue end = m_pErrorBarsSeries->GetMaxValue(valueIndex);
        if (!end.IsEmpty())
            value = std::max(value, end.m_dblValue);
    }
    SetEntry(m_arMaxValues, valueIndex, value);
}

void CZynChartSeries::ResetMinMaxValues()
{
    for (CZynChartValue& value : m_arMinValues)
        value.SetEmpty();
    for (CZynChartValue& value : m_arMaxValues)
        value.SetEmpty();
    // First and last start the wrong way round, so that the first point used replaces both through
    // min and max. m_bHasZValues isn't reset here.
    m_nFirstVisiblePoint = GetDataPointCount();
    m_nLastVisiblePoint = 0;
    m_bHasXValues = FALSE;
    if (m_pErrorBarsSeries)
        m_pErrorBarsSeries->ResetMinMaxValues();
}

void CZynChartSeries::WidenRange(double value, int valueIndex, int index)
{
    // With indexed X the place on the axis is the number of the point, whatever X value it has.
    if (m_bIndexedX && valueIndex == ZYN_CHART_VALUE_X)
        value = index;
    const CZynChartValue low = GetMinValue(valueIndex), high = GetMaxValue(valueIndex);
    // An empty end takes the value as it is, so a first value of 5 gives 5 to 5, and an 8 after it
    // gives 5 to 8. Starting from 0 instead would pull zero into every range.
    SetMinValue(low.IsEmpty() ? value : std::min(value, low.m_dblValue), valueIndex);
    SetMaxValue(high.IsEmpty() ? value : std::max(value, high.m_dblValue), valueIndex);
    if (valueIndex == ZYN_CHART_VALUE_X)
        m_bHasXValues = TRUE;
    if (valueIndex == ZYN_CHART_VALUE_Z)
        m_bHasZValues = TRUE;
}

void CZynChartSeries::UpdateMinMaxValues(const CZynChartValue& value, int valueIndex, int index)
{
    // A single infinite value would spoil the whole range. Empty values pass with the number they
    // hold unless they are to be ignored.
    if (!std::isfinite(value.m_dblValue) || (value.IsEmpty() && m_bIgnoreEmptyValues) || !GetChartImpl())
        return;
    const BOOL isPoint = index >= 0 && index < GetDataPointCount();
    switch (m_chartType) {
    case ZYN_CHART_TYPE_SIMPLE: WidenRange(value.m_dblValue, valueIndex, index); break;
    case ZYN_CHART_TYPE_STACKED:
    case ZYN_CHART_TYPE_STACKED_100: {
        // Only Y values of real points are piled up. The others widen the range as they are, and
        // without a Y axis nothing is widened.
        if (valueIndex != ZYN_CHART_VALUE_Y || !isPoint || !m_pChart || !m_pYAxis) {
            if (m_pYAxis)
                WidenRange(value.m_dblValue, valueIndex, index);
            break;
        }
        // Both the value and the top of its pile go into the range. A value of 30 on a base of 50
        // gives 30 and 80 when stacked; in percent, with a column total of 200, it gives 0 and 40.
        const double own = m_chartType == ZYN_CHART_TYPE_STACKED ? GetStackedValue(*this, value.m_dblValue) : 0;
        const double top = GetStackedTop(value.m_dblValue, index, FALSE, nullptr);
        WidenRange(own, valueIndex, index);
        WidenRange(top, valueIndex, index);
        break;
    }
    // Y1 is a height above Y and not a place, so it widens the range of Y: a Y of 10 with a Y1 of
    // 5 reaches 15.
    case ZYN_CHART_TYPE_RANGE:
        if (!isPoint || valueIndex == ZYN_CHART_VALUE_Y) {
            WidenRange(value.m_dblValue, valueIndex, index);
        } else if (valueIndex == ZYN_CHART_VALUE_Y1) {
            WidenRange(GetDataPointValue(index, ZYN_CHART_VALUE_Y).m_dblValue + value.m_dblValue, ZYN_CHART_VALUE_Y,
                       index);
        } else if (valueIndex == ZYN_CHART_VALUE_X) {
            WidenRange(value.m_dblValue, valueIndex, index);
        }
        break;
    }
}

// Where it was an end of the range, the next layout looks for another one. Stacks stand on each other.
void CZynChartSeries::LoseRange(const CZynChartValue& value, int valueIndex)
{
    // In a simple series, a value inside the range can go without a new search; only one that
    // equals an end may have held it there.
    if (m_chartType == ZYN_CHART_TYPE_SIMPLE) {
        m_bRangeLost = m_bRangeLost || (!value.IsEmpty() && (value == GetMinValue(valueIndex).m_dblValue ||
                                                             value == GetMaxValue(valueIndex).m_dblValue));
        return;
    }
    m_bRangeLost = TRUE;
    // The tops of the other series in the group rest on this value, so their ranges are lost as
    // well.
    if (IsStackedType(m_chartType))
        for (CZynChartSeries* series : GetStackGroup())
            series->m_bRangeLost = TRUE;
}

// What is new widens the ranges, unless the axis shows a part only, which they follow.
void CZynChartSeries::FoldNewPoints(int first)
{
    // Only the new points are folded in, which spares a walk through all of them. That needs an
    // existing range to widen, no groups and an X axis without fixed ends; otherwise everything is
    // found again.
    if (first == 0 || GetPointGroups() || (m_pXAxis && (m_pXAxis->IsFixedMinimum() || m_pXAxis->IsFixedMaximum()))) {
        UpdateRanges();
        return;
    }
    for (int i = first, count = GetDataPointCount(); i < count; ++i)
        FoldIntoRanges(GetDataPointValues(i), i);
}

void CZynChartSeries::FoldGroups(const PointGroups& groups, int first, int last)
{
    // The groups name the points with the lowest and the highest value of the run, and these two
    // are enough for the range of Y. A negative index means that the run has no values.
    const PointGroups::Run run = groups.Find(first, last);
    if (run.low >= 0) {
        UpdateMinMaxValues(run.lowest, ZYN_CHART_VALUE_Y, run.low);
        UpdateMinMaxValues(run.highest, ZYN_CHART_VALUE_Y, run.high);
    }
    // The two ends stand for the whole run in X, since RecalcMinMaxValues comes here only where
    // the axis goes by number or X rises.
    if (run.withX > 0)
        for (int i : {first, last})
            UpdateMinMaxValues(groups.Read(i).x, ZYN_CHART_VALUE_X, i);
}

void CZynChartSeries::UpdateRanges()
{
    // The flag tells RecalcMinMaxValues that the series knows of all changes, so the groups are
    // kept. A direct call without it makes them be forgotten.
    const CZynValueScope known(m_bChangesKnown, TRUE);
    RecalcMinMaxValues();
}

void CZynChartSeries::RecalcMinMaxValues()
{
    if (!m_bChangesKnown)
        m_groups.Forget();
    if (m_pFormula && m_pFormula->IsContinuous() && !IsVirtualFormula())
        return; // the curve finds its own with each layout
    CZynChartAxis* axis = m_pXAxis;
    // With both axes fixed, the range of the values decides nothing, so the walk is spared. It is
    // still needed once, while the range of Y is empty, and always for stacks and for series with
    // X values.
    if (!IsStackedType(m_chartType) && axis && !axis->intervalMode && axis->IsFixedDisplayRange() && !HasXValues() &&
        m_pYAxis && m_pYAxis->IsFixedDisplayRange() && !GetMinValue(ZYN_CHART_VALUE_Y).IsEmpty() &&
        (!m_pZAxis || m_pZAxis->IsFixedDisplayRange()))
        return;

    ResetMinMaxValues();
    // This has to come between the reset and the first value, because SetMinValue and SetMaxValue
    // read the ends of the bars.
    if (m_pErrorBarsSeries)
        m_pErrorBarsSeries->RecalcMinMaxValues(); // they may reach further
    m_bRangeValid = m_bRangeLost = FALSE;
    const int count = GetDataPointCount();
    // The ranges stay empty here, and the axes must cope with that.
    if (count == 0 || IsVirtualFormula())
        return;
    const BOOL restricted = axis && RestrictsToDisplayRange();
    const BOOL byNumber = restricted && axis->IsIndexedMode();
    BOOL hasLow = FALSE, hasHigh = FALSE;
    double low = 0, high = 0;
    int first = 0, last = count - 1;
    if (byNumber) {
        // The shown ends are numbers of points here, and two zeros count as no limit. With ten
        // points, a view from 2 to 5 takes points 2 to 6, one more than shown; ends beyond the
        // points are clamped to them.
        if (axis->shownMin != 0 || axis->shownMax != 0) {
            first = int(std::clamp(axis->shownMin, 0.0, double(count - 1)));
            last = int(std::clamp(axis->shownMax + 1, 0.0, double(count - 1)));
        }
        m_nFirstVisiblePoint = first;
        m_nLastVisiblePoint = last;
    } else if (restricted) {
        hasLow = axis->IsFixedMinimum();
        hasHigh = axis->IsFixedMaximum();
        low = axis->shownMin;
        high = axis->shownMax;
        // A fixed view narrower than one major unit also takes in the points around it: 10 to 12
        // with a unit of 5 searches from 5 to 17. The axis itself isn't changed.
        if (hasLow && hasHigh && axis->majorUnitFixed && high - low < axis->majorUnit) {
            low -= axis->majorUnit;
            high += axis->majorUnit;
        }
    }

    BOOL used = FALSE;
    CZynChartValueArray values; // of its own: questions fill the point of value arrays again
    // It outlives the loop, because the place where the walk ended is needed when no point was in
    // view.
    int index = first;
    const PointGroups* groups = GetPointGroups();
    // Where X rises or the axis goes by number, the groups give the result without a walk through
    // the points.
    if (groups && (byNumber || (!m_bIndexedX && groups->IsRising()))) {
        if (hasLow)
            first = groups->FindX(low);
        // The next larger number is searched for, so that points exactly at the upper end belong
        // to the run, as they do in the loop below.
        if (hasHigh)
            last = groups->FindX(std::nextafter(high, DBL_MAX)) - 1;
        // This is where the loop would have stopped, which the code after it relies on.
        index = last + 1;
        used = first <= last;
        if (used) {
            FoldGroups(*groups, first, last);
            if (!byNumber) {
                m_nFirstVisiblePoint = first;
                m_nLastVisiblePoint = last;
            }
        }
        last = -1; // nothing is left
    }
    for (; index <= last; ++index) {
        const CZynChartDataPoint* point = GetDataPointAt(index);
        if (!point)
            continue;
        const CZynChartValue xValue = point->GetValue(ZYN_CHART_VALUE_X);
        // A point without an X value stands at its number counted from 1, so the first one lies at
        // 1. Indexed series count from 0.
        const double x = m_bIndexedX ? index : xValue.IsEmpty() ? index + 1 : xValue.m_dblValue;
        if (hasLow && x < low)
            continue;
        // The walk ends at the first point beyond the view, which takes X values to be in rising
        // order.
        if (hasHigh && x > high)
            break;
        values = point->m_arValues;
        // A point without values counts as zero unless such points are ignored, so the range then
        // reaches down or up to 0.
        if (point->HasValues())
            FoldIntoRanges(values, index);
        else if (!m_bIgnoreEmptyValues)
            UpdateMinMaxValues(0.0, ZYN_CHART_VALUE_Y, index);
        used = TRUE;
        if (!byNumber) {
            m_nFirstVisiblePoint = std::min(m_nFirstVisiblePoint, index);
            m_nLastVisiblePoint = std::max(m_nLastVisiblePoint, index);
        }
    }
    // A view between two points doesn't say that these have no place of their own.
    if (!used && restricted && !byNumber && !IsValueArrayMode())
        m_bHasXValues = groups ? groups->GetAll().withX > 0
                               : std::any_of(m_arDataPoints.begin(), m_arDataPoints.end(), [](const auto& point) {
                                     return point && !point->GetValue(ZYN_CHART_VALUE_X).IsEmpty();
                                 });
    // One neighbour on each side counts as visible, so that lines run on to the edge. If no point
    // is in view, the place where the search ended is used: for points at 1, 5 and 9 and a view
    // from 6 to 8 that is index 2, and points 1 and 2 become the visible ones.
    if (hasHigh && !byNumber) {
        if (!used)
            m_nFirstVisiblePoint = m_nLastVisiblePoint = std::min(index, count - 1);
        m_nFirstVisiblePoint = std::max(0, m_nFirstVisiblePoint - 1);
        m_nLastVisiblePoint = std::min(count - 1, m_nLastVisiblePoint + 1);
    }
    if (groups && groups->GetAll().withX > 0 && !byNumber && !IsValueArrayMode()) {
        m_dblMinXStep = groups->GetMinXStep();
    } else if (m_bHasXValues && !byNumber && !IsValueArrayMode()) {
        // Points may have got other values without the series.
        m_dblMinXStep = ZynUnset;
        // The step is measured between neighbours in their order, so it starts with the second
        // point; pairs with an empty slot are passed over.
        for (int i = 1; i < count; ++i)
            if (m_arDataPoints[i - 1] && m_arDataPoints[i])
                UpdateMinXStep(m_arDataPoints[i - 1]->GetValue(ZYN_CHART_VALUE_X),
                               m_arDataPoints[i]->GetValue(ZYN_CHART_VALUE_X));
    }
    m_bRangeValid = FALSE;
}

// Stacks are found again with each call, other series only after their range was lost.
void CZynChartSeries::EnsureRangeValid()
{
    // What a stack stands on may have been hidden or moved to another one.
    if (m_bRangeLost || IsStackedType(m_chartType))
        UpdateRanges();
    m_bRangeValid = TRUE;
}

void CZynChartSeries::SetIgnoreEmptyValues(int mode, BOOL recalc)
{
    if (m_bIgnoreEmptyValues == mode)
        return;
    m_bIgnoreEmptyValues = mode;
    // With recalc FALSE the ranges still follow the old setting until the caller finds them again.
    if (recalc)
        RecalcMinMaxValues();
    for (CZynChartAxis* axis : {m_pXAxis, m_pYAxis})
        if (axis)
            axis->UpdateScaleBreaks();
    if (m_pChart)
        m_pChart->SetDirty(TRUE, TRUE);
}

BOOL CZynChartSeries::HasValues(int valueIndex)
{
    // Each index other than X is answered with the flag for Z.
    return valueIndex == ZYN_CHART_VALUE_X ? HasXValues() : m_bHasZValues;
}

BOOL CZynChartSeries::HasXValues()
{
    // Value arrays have X values only if the array has entries; for point objects the flag comes
    // from the last search for the ranges.
    return !m_arXValues.empty() || (!IsValueArrayMode() && m_bHasXValues);
}

// --- Stacks

BOOL CZynChartSeries::StacksLikeBars()
{
    // These renderers pile negative values downwards from zero, apart from the positive ones;
    // GetStackedTop adds up everything for the others.
    const CZynBaseChartImpl* renderer = GetChartImpl();
    return renderer && (renderer->IsKindOf(RUNTIME_CLASS(CZynBarChartImpl)) ||
                        renderer->IsKindOf(RUNTIME_CLASS(CZynBoxPlotChartImpl)));
}

std::vector<CZynChartSeries*> CZynChartSeries::GetStackGroup() const
{
    // The group keeps the order of the chart's series, and this order decides what stands on what.
    // In three dimensions the axis doesn't matter. Without a chart the group is empty, so the
    // condition below never reads a null chart.
    std::vector<CZynChartSeries*> group = m_pChart ? m_pChart->GetAllSeries(TRUE) : std::vector<CZynChartSeries*>();
    std::erase_if(group, [this](const CZynChartSeries* series) {
        return !IsStackedType(series->m_chartType) || series->m_nStackGroup != m_nStackGroup ||
               (!series->IsRelatedAxis(m_pYAxis) && !m_pChart->IsChart3D());
    });
    return group;
}

// Sums up what lies below one series, while the total takes in the whole column without signs. For
// 10, -4 and 6, asked for the third, positive is 10, negative -4, all 6 and total 20. Empty values
// and those that aren't finite add nothing.
static CZynChartStackedBase SumStack(const std::vector<CZynChartSeries*>& group, const CZynChartSeries* until,
                                     int index, BOOL shown)
{
    CZynChartStackedBase sums;
    BOOL below = TRUE;
    for (CZynChartSeries* series : group) {
        if (series == until)
            below = FALSE;
        const CZynChartValue value = shown ? series->GetDataPointScreenValue(index, ZYN_CHART_VALUE_Y)
                                           : series->GetDataPointValue(index, ZYN_CHART_VALUE_Y);
        if (value.IsEmpty() || !std::isfinite(value.m_dblValue))
            continue;
        sums.total += std::abs(value.m_dblValue);
        if (!below)
            continue;
        const double own = GetStackedValue(*series, value.m_dblValue);
        sums.all += own;
        (own < 0 ? sums.negative : sums.positive) += own;
    }
    return sums;
}

CZynChartStackedBase CZynChartSeries::GetStackedBase(int index)
{
    // Plain stacks are summed from the values on the screen, other types from the stored ones.
    return SumStack(GetStackGroup(), this, index, m_chartType == ZYN_CHART_TYPE_STACKED);
}

double CZynChartSeries::GetStackedEnd(int index)
{
    return GetStackedTop(GetDataPointValue(index, ZYN_CHART_VALUE_Y).m_dblValue, index, FALSE, nullptr);
}

// Where a stacked value ends, and where it begins: in values, or in percent of the column.
double CZynChartSeries::GetStackedTop(double value, int index, BOOL shown, double* base)
{
    const std::vector<CZynChartSeries*> group = GetStackGroup();
    const BOOL inPercent = m_chartType == ZYN_CHART_TYPE_STACKED_100;
    // Percentages are always taken from the stored values, even when the shown ones are asked for.
    // CalcStackedPoint reads its own value in the same way, so that part and total fit together.
    const CZynChartStackedBase sums = SumStack(group, this, index, shown && !inPercent);
    value = GetStackedValue(*this, value);
    // Bars begin at the sum of their own sign. A value of 20 on positives of 30 goes from 30 to
    // 50; with a total of 80 that is 37.5 to 62.5 percent.
    double bottom = !StacksLikeBars() ? sums.all : value >= 0 ? sums.positive : sums.negative;
    double top = bottom + value;
    if (inPercent) {
        // A column of nothing but zeros has no shares, and the check avoids a division by zero.
        bottom = sums.total == 0 ? 0 : bottom * 100 / sums.total;
        top = sums.total == 0 ? 0 : top * 100 / sums.total;
    }
    if (base)
        *base = bottom;
    return top;
}

// --- Places on the screen

// Where values lie that aren't numbers.
static BOOL IsNowhere(const CZynPoint& point)
{
    return !std::isfinite(point.x) || !std::isfinite(point.y);
}

void CZynChartSeries::OnCalcScreenPoints(CZynGraphicsManager*, const CZynRect&)
{
    // The curve of such a formula isn't made of the points, so it calculates its own places.
    if (m_pFormula && m_pFormula->IsContinuous()) {
        m_pFormula->Recalculate();
        return;
    }
    if (IsValueArrayMode() && !IsStackedType(m_chartType))
        return; // found when asked
    // Points outside the drawn part keep the places of an earlier layout, except in percent
    // stacks, where all are found again.
    const BOOL all = m_chartType == ZYN_CHART_TYPE_STACKED_100;
    const int first = all ? 0 : GetFirstDrawnPoint();
    const int last = all ? GetDataPointCount() - 1 : GetLastDrawnPoint();
    for (int index = first; index <= last; ++index) {
        CZynChartDataPoint* point = GetDataPointAt(index);
        if (!point)
            continue;
        // Empty values leave the cases below without setting a place, so the old ones have to go
        // first or the point would still be drawn there.
        RemoveDataPointScreenPoints(index);
        BOOL isEmpty = FALSE;
        switch (m_chartType) {
        case ZYN_CHART_TYPE_STACKED:
        case ZYN_CHART_TYPE_STACKED_100: CalcStackedPoint(index); break;
        case ZYN_CHART_TYPE_RANGE: {
            // The array is a copy, because its Y is overwritten for the second place. The first
            // place lies at Y, the second at Y plus the height: 10 and 5 give 10 and 15.
            CZynChartValueArray values = point->GetShownValues();
            const CZynChartValue y = GetValueAt(values, ZYN_CHART_VALUE_Y);
            const CZynChartValue height = GetValueAt(values, ZYN_CHART_VALUE_Y1);
            CZynPoint place = m_pChart ? m_pChart->CalcScreenPoint(values, index, isEmpty, this) : CZynPoint();
            if (isEmpty)
                break;
            SetDataPointScreenPoint(index, 0, place);
            SetEntry(values, ZYN_CHART_VALUE_Y, y.m_dblValue + GetStackedValue(*this, height.m_dblValue));
            place = m_pChart ? m_pChart->CalcScreenPoint(values, index, isEmpty, this) : CZynPoint();
            if (!isEmpty)
                SetDataPointScreenPoint(index, 1, place);
            break;
        }
        default:
            isEmpty = m_bIgnoreEmptyValues && GetValueAt(point->GetShownValues(), ZYN_CHART_VALUE_Y).IsEmpty();
            if (!isEmpty)
                SetDataPointScreenPoint(index, 0, GetScreenPointForValues(point->GetShownValues(), index));
            break;
        }
        // One unusable place discards them all, so that no renderer gets half a column.
        if (std::any_of(point->m_arScreenPoints.begin(), point->m_arScreenPoints.end(), IsNowhere)) {
            RemoveDataPointScreenPoints(index);
            isEmpty = TRUE;
        }
        // The bars are a series of their own with the same numbering, and their places are
        // calculated around the center value instead of the point's Y.
        if (m_pErrorBarsSeries && !isEmpty)
            if (CZynChartDataPoint* bar = m_pErrorBarsSeries->GetDataPointAt(index)) {
                CZynChartValueArray center = point->GetShownValues();
                SetEntry(center, ZYN_CHART_VALUE_Y, GetErrorBarsCenterScreenValue(index, ZYN_CHART_VALUE_Y));
                m_pErrorBarsSeries->CalcErrorBarScreenPoints(index, center, bar);
            }
    }
}

void CZynChartSeries::CalcStackedPoint(int index)
{
    // The caller must have made sure that the point exists. The values are copied, since their Y
    // is replaced by the top and then by the base.
    CZynChartValueArray values = GetDataPointAt(index)->GetShownValues();
    const CZynChartValue y = m_chartType == ZYN_CHART_TYPE_STACKED ? GetValueAt(values, ZYN_CHART_VALUE_Y)
                                                                   : GetDataPointValue(index, ZYN_CHART_VALUE_Y);
    if ((y.IsEmpty() && m_bIgnoreEmptyValues) || !m_pChart)
        return;
    double base = 0;
    const double top = GetStackedTop(y.m_dblValue, index, TRUE, &base);
    // Place 0 is the top and place 1 the base. If the top has no place, the base isn't set either.
    for (const auto& [which, value] : {std::pair(0, top), std::pair(1, base)}) {
        SetEntry(values, ZYN_CHART_VALUE_Y, value);
        BOOL isEmpty = FALSE;
        const CZynPoint place = m_pChart->CalcScreenPoint(values, index, isEmpty, this);
        if (isEmpty)
            return;
        SetDataPointScreenPoint(index, which, place);
    }
}

int CZynChartSeries::GetFirstDrawnPoint()
{
    const int count = GetDataPointCount();
    if (!m_pXAxis || count == 0 || (GetChartImpl() && !GetChartImpl()->HasAxes()))
        return 0;
    // Converting a double beyond the range of int is undefined, so the end is limited before the
    // casts below.
    const double shown = std::clamp(m_pXAxis->shownMin, -1e9, 1e9);
    if (m_pXAxis->majorUnitFixed && m_bIndexedX)
        return std::clamp(int(shown) - 1, 0, count);
    // Two points before the view are drawn too, so that lines enter from outside: a view from 10.7
    // starts with point 8.
    if (!m_pXAxis->IsNumeric())
        return std::clamp(int(shown) - 2, 0, count);
    // Numeric axes show X values and not numbers of points, so the first one must be searched for.
    // That works only where X rises; otherwise drawing starts at 0.
    const PointGroups* groups = m_pXAxis->shownMax > m_pXAxis->shownMin ? GetPointGroups() : nullptr;
    return groups && groups->IsRising() ? std::max(groups->FindX(m_pXAxis->shownMin) - 2, 0) : 0;
}

int CZynChartSeries::GetLastDrawnPoint()
{
    // The last point is included. An empty series gives -1 with a first point of 0, so a loop from
    // first to last doesn't run.
    const int count = GetDataPointCount();
    if (!m_pXAxis || count == 0 || (GetChartImpl() && !GetChartImpl()->HasAxes()))
        return count - 1;
    const double shown = std::clamp(m_pXAxis->shownMax, -1e9, 1e9);
    if (m_pXAxis->majorUnitFixed && m_bIndexedX)
        return std::clamp(int(shown), -1, count - 1);
    if (m_pXAxis->IsNumeric()) {
        const PointGroups* groups = m_pXAxis->shownMax > m_pXAxis->shownMin ? GetPointGroups() : nullptr;
        return groups && groups->IsRising() ? std::min(groups->FindX(m_pXAxis->shownMax) + 2, count - 1) : count - 1;
    }
    // Advanced formulas get no points beyond the view.
    const int more = m_pFormula && m_pFormula->IsKindOf(RUNTIME_CLASS(CZynChartAdvancedFormula)) ? 0 : 2;
    return std::clamp(int(shown) + more, -1, count - 1);
}

BOOL CZynChartSeries::IsDataPointScreenPointsEmpty(int index)
{
    // For points whose places aren't kept, the values decide. An index without a point is not
    // reported as empty.
    if (!IsValueArrayMode()) {
        const CZynChartDataPoint* point = GetDataPointAt(index);
        return point && (KeepsPlaces() ? point->m_arScreenPoints.IsEmpty() : !ReadPoint(index).isThere);
    }
    // Places of value arrays aren't stored, so the value itself must tell: it has to lie within
    // the filled part, be finite and, where empty values are ignored, differ from the empty one.
    return index < m_nFirstValueIndex || index >= int(m_arYValues.size()) || !std::isfinite(m_arYValues[index]) ||
           (m_bIgnoreEmptyValues && m_arYValues[index] == GetEmptyValue());
}

int CZynChartSeries::GetDataPointScreenPointCount(int index)
{
    // A second array of values gives each point a second place, the end of its range.
    if (IsValueArrayMode())
        return IsDataPointScreenPointsEmpty(index) ? 0 : m_arY1Values.empty() ? 1 : 2;
    const CZynChartDataPoint* point = GetDataPointAt(index);
    return point && KeepsPlaces() ? point->m_arScreenPoints.GetSize() : 1;
}

CZynPoint CZynChartSeries::GetDataPointScreenPoint(int index, int which)
{
    if (IsVirtualFormula()) {
        const CZynPointsArray& points = GetVirtualScreenPoints();
        return index >= 0 && index < points.GetSize() ? points[index] : CZynPoint();
    }
    if (!IsValueArrayMode()) {
        const CZynChartDataPoint* point = GetDataPointAt(index);
        return !point          ? CZynPoint()
               : KeepsPlaces() ? point->GetScreenPoint(which)
                               : GetScreenPointForValues(point->GetShownValues(), index);
    }
    // The question for the point isn't only a check: it also fills m_virtualPoint, which the next
    // step reads.
    if (index < m_nFirstValueIndex || !GetDataPointAt(index))
        return {};
    CZynPoint place = GetScreenPointForValues(m_virtualPoint.m_arValues, index);
    // Only the coordinate along the Y axis differs between the two places, and on a horizontal Y
    // axis that is x. For a Y of 10 and a Y1 of 5 it is the place of 15.
    if (which == 1 && !m_arY1Values.empty() && m_pYAxis) {
        const double end = m_pYAxis->ValueToPoint(m_arYValues[index] + m_arY1Values[index]);
        (m_pYAxis->IsVertical() ? place.y : place.x) = end;
    }
    return place;
}

void CZynChartSeries::SetDataPointScreenPoint(int index, int which, const CZynPoint& point)
{
    // Nothing is stored for value arrays, whose places are calculated with each question.
    CZynChartDataPoint* dataPoint = IsValueArrayMode() ? nullptr : GetDataPointAt(index);
    if (dataPoint && which >= 0)
        dataPoint->m_arScreenPoints.SetAtGrow(which, point);
}

void CZynChartSeries::RemoveDataPointScreenPoints(int index)
{
    if (CZynChartDataPoint* point = IsValueArrayMode() ? nullptr : GetDataPointAt(index))
        point->m_arScreenPoints.RemoveAll();
}

CZynPoint CZynChartSeries::GetScreenPointForValues(const CZynChartValueArray& values, int index)
{
    // Whether the value was empty is not passed on, so callers that care must check it before, as
    // OnCalcScreenPoints does.
    BOOL isEmpty = FALSE;
    return m_pChart ? m_pChart->CalcScreenPoint(values, index, isEmpty, this) : CZynPoint();
}

const CZynPointsArray& CZynChartSeries::GetVirtualScreenPoints()
{
    // The result is a reference, so without a virtual formula it needs the member to refer to.
    const auto* formula = DYNAMIC_DOWNCAST(CZynChartVirtualFormula, m_pFormula.get());
    return formula ? formula->GetScreenPoints() : m_arVirtualScreenPoints;
}

CZynRect CZynChartSeries::GetAxesRect()
{
    if (!m_pXAxis || !m_pYAxis)
        return {};
    return (m_pYAxis->IsCustom() ? m_pYAxis : m_pXAxis)->GetAxisPlotRect();
}

// --- Axes

CZynChartAxis* CZynChartSeries::GetRelatedAxis(int which) const
{
    return which == 0 ? m_pXAxis : which == 1 ? m_pYAxis : which == 2 ? m_pZAxis : nullptr;
}

BOOL CZynChartSeries::IsRelatedAxis(const CZynChartAxis* axis) const
{
    return axis && (axis == m_pXAxis || axis == m_pYAxis || axis == m_pZAxis);
}

void CZynChartSeries::SetRelatedAxis(CZynChartAxis* axis, int which)
{
    // The error bars must lie on the same axes as their series, so they follow each change, also
    // one to null.
    if (m_pErrorBarsSeries)
        m_pErrorBarsSeries->SetRelatedAxis(axis, which);
    if (axis)
        axis->ReturnScale();
    switch (which) {
    case 0:
        // This has to happen before the new axis is stored, since LeaveIndex works on the old one
        // in m_pXAxis.
        if (m_pXAxis && m_pXAxis != axis && m_pXAxis->indexSeries == this)
            LeaveIndex();
        m_pXAxis = axis;
        if (!axis)
            break;
        UpdateAxisCategoryNames();
        UpdateTickMode();
        // The first indexed series counts the places of an axis; later ones leave it in charge.
        if (m_bIndexedX && !axis->indexSeries)
            axis->SetIndexedSeries(this);
        if (IsValueArrayMode())
            axis->SetFixedIntervalWidth(m_nValueArrayXOption1, m_nValueArrayXFlag1);
        break;
    case 1:
        m_pYAxis = axis;
        // Value arrays switch off the breaks of the scale, for all other series on this axis too.
        if (axis && IsValueArrayMode()) {
            axis->breaksEnabled = FALSE;
            axis->breakOptions.autoBreaks = FALSE;
        }
        break;
    case 2: m_pZAxis = axis; break;
    default: return;
    }
    if (axis && axis->IsAxisVisible())
        axis->UpdateScaleBreaks();
}

// Another series counts the places of the axis from now on.
void CZynChartSeries::LeaveIndex()
{
    // The first other indexed series on the same axis takes over; without one the axis gets null.
    // m_pXAxis must be set when this is called.
    CZynChartSeries* next = nullptr;
    for (CZynChartSeries* series : m_pChart ? m_pChart->GetAllSeries() : std::vector<CZynChartSeries*>())
        if (!next && series != this && series->m_pXAxis == m_pXAxis && series->m_bIndexedX)
            next = series;
    m_pXAxis->SetIndexedSeries(next);
}

static BOOL HasColumns(const CZynChartSeries& series)
{
    switch (series.m_chartCategory) {
    case ZYN_CHART_COLUMN:
    case ZYN_CHART_BAR:
    case ZYN_CHART_BAR_ALT:
    case ZYN_CHART_HISTOGRAM:
    case ZYN_CHART_BOX_PLOT: return TRUE;
    }
    return FALSE;
}

// The newest series says whether points lie on the ticks, but columns always need the room around them.
void CZynChartSeries::UpdateTickMode()
{
    CZynChartAxis* axis = m_pChart ? m_pChart->GetChartAxis(ZynAxisX) : nullptr;
    if (!axis || IsKindOf(RUNTIME_CLASS(CZynChartErrorBarsSeries)))
        return;
    // A series on the secondary axis decides for that one, any other for the main X axis.
    if (m_pXAxis && m_pXAxis->axisId == ZynAxisSecondaryX)
        axis = m_pXAxis;
    // An area alone puts its points on the ticks, but as soon as a column series is in the chart
    // the points lie between them, whichever was added last.
    const BOOL onTicks = m_chartCategory == ZYN_CHART_AREA || m_chartCategory == ZYN_CHART_STOCK ||
                         m_chartCategory == ZYN_CHART_LONG_DATA || m_chartCategory == ZYN_CHART_HISTORICAL_LINE;
    BOOL hasColumns = FALSE;
    for (CZynChartSeries* series : m_pChart->GetAllSeries(TRUE))
        hasColumns = hasColumns || HasColumns(*series);
    axis->SetDisplayDataBetweenTickMarks(!onTicks || hasColumns); // no drawing while the series is half made
}

void CZynChartSeries::SetRelatedAxes(CZynChartAxis* x, CZynChartAxis* y, CZynChartAxis* z)
{
    SetRelatedAxis(x, 0);
    SetRelatedAxis(y, 1);
    SetRelatedAxis(z, 2);
}

void CZynChartSeries::ReplaceAxis(CZynChartAxis* old, CZynChartAxis* axis)
{
    // Only the first role in which the old axis is found changes. A null old axis is ignored, or
    // it would match each role that isn't bound.
    for (int which = 0; which < 3; ++which)
        if (old && GetRelatedAxis(which) == old) {
            SetRelatedAxis(axis, which);
            return;
        }
}

void CZynChartSeries::BindDefaultAxes(BOOL primary)
{
    if (!m_pChart)
        return;
    const BOOL in3D = m_pChart->IsChart3D();
    // Three-dimensional charts use the primary axes whatever the caller asks for, and only they
    // bind a Z axis.
    primary = primary || in3D;
    SetRelatedAxis(m_pChart->GetChartAxis(primary ? ZynAxisX : ZynAxisSecondaryX), 0);
    SetRelatedAxis(m_pChart->GetChartAxis(primary ? ZynAxisY : ZynAxisSecondaryY), 1);
    if (in3D)
        SetRelatedAxis(m_pChart->GetChartAxis(ZynAxisZ), 2);
}

BOOL CZynChartSeries::UsesCustomAxes() const
{
    // An axis that is moved in from the ends of the plot counts like a custom one.
    for (const CZynChartAxis* axis : {m_pXAxis, m_pYAxis, m_pZAxis})
        if (axis && (axis->IsCustom() || axis->startOffsetPercent != 0 || axis->endOffsetPercent != 0))
            return TRUE;
    return FALSE;
}

void CZynChartSeries::UpdateAxisCategoryNames()
{
    static constexpr int MostNames = 500; // more than anyone can read, and slow
    auto* axis = DYNAMIC_DOWNCAST(CZynChartAxisX, m_pXAxis);
    const int count = GetDataPointCount();
    if (!axis || axis->dateValues || count > MostNames || IsValueArrayMode())
        return;
    for (int i = 0; i < count; ++i) {
        const CZynChartDataPoint* point = GetDataPointAt(i);
        if (!point || point->GetCategoryName().IsEmpty())
            continue;
        // Names are put in at the number of their point, and a point without a name leaves the
        // text there. So several series can fill each other's gaps, and the last one with a name
        // wins.
        if (i >= int(axis->categoryTexts.size()))
            axis->categoryTexts.resize(i + 1);
        axis->categoryTexts[i] = point->GetCategoryName();
    }
}

void CZynChartSeries::SetIndexedX(BOOL indexed)
{
    m_bIndexedX = indexed;
    if (m_pXAxis) {
        // The series takes the count only if nobody has it and gives it up only if it is its own,
        // so other series on the axis aren't disturbed.
        if (indexed && !m_pXAxis->indexSeries)
            m_pXAxis->SetIndexedSeries(this);
        else if (!indexed && m_pXAxis->indexSeries == this)
            m_pXAxis->SetIndexedSeries(nullptr);
    }
    if (m_pErrorBarsSeries)
        m_pErrorBarsSeries->SetIndexedX(indexed);
}

int CZynChartSeries::GetColumnOverlapPercent() const
{
    return m_pXAxis ? m_pXAxis->barOverlapPercent : 0;
}

int CZynChartSeries::GetColumnDistancePercent() const
{
    // Without an axis the gap is 150 percent.
    return m_pXAxis ? m_pXAxis->categoryGapPercent : 150;
}
