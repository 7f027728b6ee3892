// The range that an axis shows, and the units that divide it.

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartErrorBarsSeries.h"

// The gap between 1 and the next larger double; here also the least major unit when there is
// something to divide.
static constexpr double Epsilon = 2.220446049250313e-16;

// --- The values of the series

BOOL CZynChartAxis::CalcMinMaxValues()
{
    // Returns TRUE when rangeMin and rangeMax were settled from the data or by the host, and FALSE
    // when there was nothing to measure, even if a scale was borrowed.
    if (!ownerChart || !ownerChart->HasAxisSeries())
        return FALSE;
    CZynChartAxis* crossing = GetPerpendicularAxis();
    if (!crossing)
        return FALSE;
    minPointSpacing = ZynUnset;

    CZynChartValue lowest, highest;
    BOOL seriesSeen = FALSE;
    if (IsIndexedMode()) {
        const int last = indexSeries->GetDataPointCount() - 1;
        lowest = 0.0;
        // Points are placed by index: 10 points run from 0 to 9, or to 10 when they stand between
        // tick marks outside interval mode.
        highest = double(last + GetIntervalOffsetUnits());
        minPointSpacing = 1;
        seriesSeen = TRUE;
    } else {
        const int component = GetComponentIndex();
        for (CZynChartSeries* series : GetRangeSeries()) {
            seriesSeen = TRUE;
            // What is in view depends on the series' axis whose points have a fixed width.
            CZynChartAxis* other = series->GetRelatedAxis(component == ZYN_CHART_VALUE_X ? 1 : 0);
            if (other && other->IsIndexedMode() && other->intervalMode)
                series->RecalcMinMaxValues();
            const CZynChartErrorBarsSeries* bars =
                component == ZYN_CHART_VALUE_Y ? series->GetErrorBarsSeries() : nullptr;
            // The error bars were last measured for the other kind of scale, so they are measured
            // again before the minimum and maximum are read. The two negations make BOOLs
            // comparable whatever their nonzero value.
            if (bars && !bars->m_bRangeLogarithmic != !IsLogScale())
                series->UpdateRanges();
            // Empty and non-finite limits are passed over, so one NaN can't spoil the range of the
            // other series.
            const CZynChartValue low = series->GetMinValue(component), high = series->GetMaxValue(component);
            if (!low.IsEmpty() && std::isfinite(low.m_dblValue) &&
                (lowest.IsEmpty() || low.m_dblValue < lowest.m_dblValue))
                lowest = low.m_dblValue;
            if (!high.IsEmpty() && std::isfinite(high.m_dblValue) &&
                (highest.IsEmpty() || high.m_dblValue > highest.m_dblValue))
                highest = high.m_dblValue;
            minPointSpacing = std::min(minPointSpacing, series->GetMinXStep());
        }
    }
    // A scale borrowed while the axis had no series goes back before the new range is written.
    if (seriesSeen)
        ReturnScale();

    double minimum = lowest.m_dblValue, maximum = highest.m_dblValue;
    // The host has the last word: its range is stored even where an end is fixed.
    if (ownerChart->OnGetAxisRange(this, minimum, maximum)) {
        rangeMin = minimum;
        rangeMax = maximum;
        return TRUE;
    }
    if (!lowest.IsEmpty() || !highest.IsEmpty()) {
        if (!minFixed)
            rangeMin = minimum;
        if (!maxFixed)
            rangeMax = maximum;
        return TRUE;
    }
    // Series that hold no usable value leave the range as it was and borrow nothing.
    if (seriesSeen)
        return FALSE;

    // An axis without series shows what its opposite shows.
    CZynChartAxis* opposite = GetOppositeAxis();
    if (!opposite)
        return FALSE;
    // Kept at the first borrowing alone; a second pass would overwrite the axis's own scale with
    // the borrowed one.
    if (!borrowedScale)
        ownScale = TieScale();
    TieScale() = opposite->TieScale();
    shownMin = opposite->shownMin;
    shownMax = opposite->shownMax;
    majorUnit = opposite->majorUnit;
    minorUnit = opposite->minorUnit;
    shownUnitCount = opposite->shownUnitCount;
    pointsBetweenTicks = opposite->IsDisplayDataBetweenTickMarks();
    borrowedScale = TRUE;
    return FALSE;
}

// What the host has changed since stays.
void CZynChartAxis::ReturnScale()
{
    if (!borrowedScale)
        return;
    borrowedScale = FALSE;
    CZynChartAxis* opposite = GetOppositeAxis();
    if (!opposite)
        return;
    // A setting that still equals the opposite's counts as borrowed. With an own value of 5 and a
    // borrowed 10, a 10 found here becomes 5 again, while a 20 set meanwhile stays.
    const auto giveBack = [](auto& value, const auto& borrowed, const auto& own) {
        if (value == borrowed)
            value = own;
    };
    // The tuple holds references, so writing to its elements changes the axis itself.
    auto mine = TieScale();
    const auto theirs = opposite->TieScale();
    [&]<size_t... i>(std::index_sequence<i...>)
    {
        (giveBack(std::get<i>(mine), std::get<i>(theirs), std::get<i>(ownScale)), ...);
    }
    (std::make_index_sequence<std::tuple_size_v<Scale>>());
}

// --- Arithmetic

double CZynChartAxis::GetNiceUnit(int count, double value, double margin) const
{
    if (margin == 0 || value <= 0)
        return 1;
    if (majorUnitPixels)
        return value / std::max(count, 1);
    // The smallest of the steps 1, 2 or 5 times a power of ten with which count units cover the
    // value and its margin. For 87 in 5 units with 1.05, the base is 10 and 9.135 must fit into 5
    // steps: 1 gives 5, 2 gives 10, so the unit is 20. A count of 0 fits no candidate and ends at
    // ten times the base.
    const double exponent = std::floor(std::log10(value)), fraction = std::log10(value) - exponent;
    const double base = std::pow(10.0, exponent);
    for (double candidate : {0.1, 0.2, 0.5, 1.0, 2.0, 5.0})
        if (fraction <= std::log10(count * candidate / margin))
            return base * candidate;
    return base * 10;
}

double CZynChartAxis::RoundToUnit(double value, double unit, double margin)
{
    // The result is the next multiple above the value, or one further when that leaves less room
    // than the margin asks. On a logarithmic scale the value comes back as it is.
    if (IsLogScale() || unit == 0)
        return value;

    const double fraction = std::abs(unit - std::trunc(unit));
    if (fraction == 0) {
        if (std::abs(value / unit) > 1e15) // its multiples can't be told apart
            return value >= 0 ? value + unit : value - unit;
        const double whole = std::trunc(value);
        // With unit 20 and margin 1.06, 87 gives 100. For 97, 100 is below the wanted 103, so the
        // result is 120. A value that is itself a multiple moves up too: 80 gives 100.
        double result = std::trunc(value / unit) * unit;
        if (result <= whole)
            result += unit;
        return result < std::trunc(value * margin + 0.5) ? result + unit : result;
    }

    // In whole numbers, with as many decimals as the unit has.
    int digits = int(std::abs(std::log10(fraction)) + 1);
    // Unit 0.25 starts with one decimal, where 2.5 isn't whole, and settles at two with a step of
    // 25. The value 1.3 is then 130, and the next multiple, 150, returns as 1.5.
    double scale = std::pow(10.0, digits);
    while (digits < 15 && std::abs(unit * scale - std::round(unit * scale)) > 1e-6 * unit * scale) {
        ++digits;
        scale *= 10;
    }
    const double step = std::round(unit * scale), whole = std::trunc(value * scale);
    double result = step * std::trunc(whole / step);
    if (result <= whole)
        result += step;
    if (result < margin * whole)
        result += step;
    return result / scale;
}

double CZynChartAxis::GetLogValue(double value, BOOL toLog) const
{
    // The major unit serves as the base of the logarithm, so it has to be set before this is
    // called. Values of 0 or less give 0, the same as the value 1.
    if (!toLog)
        return std::pow(majorUnit, value);
    if (majorUnit == 0 || majorUnit == 1)
        return 0;
    return value <= 0 ? 0 : std::log(value) / std::log(majorUnit);
}

double CZynChartAxis::GetValueTolerance() const
{
    return majorUnit > Epsilon ? 3 * Epsilon : minorUnit;
}

double CZynChartAxis::GetFirstDay() const
{
    // A saved range goes before the current one. The allowance lets a value a hair below a whole
    // day count as that day: 44999.9995 gives 45000.
    return std::floor((rangeSaved ? savedRange.rangeMin : rangeMin) + 1e-3);
}

int CZynChartAxis::GetIntervalOffsetUnits()
{
    if (!intervalMode)
        return IsIndexedMode() && IsDisplayDataBetweenTickMarks() ? 1 : 0;
    // Width 30 with 3 points makes 10 per point, so a shift of 25 is 2 whole units.
    const int shift = intervalShift / std::max(intervalWidth / std::max(pointsPerInterval, 1), 1);
    return std::max(shift, IsDisplayDataBetweenTickMarks() ? 1 : 0);
}

// The step's next whole multiple, where there is one that units keep to.
static double RaiseToMultiple(double unit, double multiple)
{
    // With a multiple of 10, a unit of 4 becomes 10 and one of 25 becomes 30; a multiple of 0 sets
    // no condition.
    unit = std::max(unit, multiple);
    return multiple != 0 && unit != multiple ? (std::floor(unit / multiple) + 1) * multiple : unit;
}

// --- The shown range

void CZynChartAxis::CalcDisplayRange(CZynGraphicsManager* manager, int unitCount)
{
    // Turns rangeMin and rangeMax into a major unit, a unit count and the shown range. An axis
    // without length, a range of 0 to 0 or one that isn't finite leaves the earlier results in
    // place.
    const double size = std::abs(GetAxisSize());
    if (size == 0 || (rangeMin == 0 && rangeMax == 0) || !std::isfinite(rangeMax - rangeMin))
        return;
    shownUnitCount = std::max(GetUnitCountToDisplay(unitCount), 1);

    // The room that a label takes along the axis.
    const auto labelSize = [this] { return IsVertical() ? largestLabelSize.cy : largestLabelSize.cx; };

    // A fixed unit isn't fitted to the labels; the shown range alone follows from it.
    if (majorUnitFixed) {
        if (majorUnit == 0)
            majorUnit = std::abs(rangeMax - rangeMin) / shownUnitCount;
        UpdateDisplayedRange(TRUE, 1.06);
        rangeComputed = TRUE;
        if (!indexSeries)
            UpdateScrollRange();
        else if (IsIndexedMode() && indexSeries->GetDataPointCount() > 0)
            SetScrollRange(0, indexSeries->GetDataPointCount() + GetIntervalOffsetUnits() - 1, TRUE);
        return;
    }

    if (IsLogScale()) {
        // Set before the range is worked out, because GetLogValue takes its base from majorUnit.
        majorUnit = minorUnit = logBase;
        UpdateDisplayedRange(TRUE, 1.06);
        CalcMaxLabelSize(manager);
        if (const double label = 1.2 * labelSize(); label > 0) {
            double room = size - labelSize();
            if (room < 0)
                room = 1;
            const double decades = GetLogValue(shownMax, TRUE) - GetLogValue(shownMin, TRUE);
            // For 12 decades, labels of 20 and an axis of 220, 12 * 24 / 200 = 1.44 rounds up to
            // 2, so with base 10 the unit becomes 100 and one decade in two is marked.
            const double step = std::ceil(decades * label / room);
            majorUnit = minorUnit = std::pow(logBase, std::max(step, 1.0));
        }
        rangeComputed = TRUE;
        return;
    }

    // Data that lie close together, far from 0, are divided by their own spread.
    const BOOL oneSign = (rangeMax > 0 && rangeMin >= 0) || (rangeMax <= 0 && rangeMin < 0);
    double spread = std::abs(rangeMax - rangeMin);
    if (spread < 1e-12 * std::abs(rangeMax) && !IsFixedDisplayRange())
        spread = 0; // computed values that are equal but for their last digit
    double divided = spread;
    BOOL fromData = TRUE;
    if (oneSign && !IsFixedDisplayRange()) {
        divided = rangeMax > 0 ? rangeMax : std::abs(rangeMin);
        const double nearest = rangeMax > 0 ? rangeMin : std::abs(rangeMax);
        // Values from 90 to 100 are far, since 90 exceeds 83.3, and their spread of 10 is divided.
        // Values from 10 to 100 are not, so the 100 is divided and the scale starts at 0.
        const BOOL isFar = nearest > 0.83333 * divided || GetNiceUnit(10, divided, 1.05) > spread;
        fromData = unanchoredRange || (isFar && spread > 0);
        if (fromData)
            divided = spread;
    }

    majorUnit = GetNiceUnit(shownUnitCount, divided, 1.05);
    if (majorUnit > divided && IsFixedDisplayRange() && shownUnitCount <= 2)
        majorUnit = divided;
    // For 87, both 9 and 5 units need a step of 20 while 4 need 50, so the count falls from 9 to
    // 5.
    if (!intervalMode && !majorUnitPixels && shownUnitCount > 2) {
        // As few units as still have this size.
        int count = shownUnitCount - 1;
        while (count >= 0 && GetNiceUnit(count, divided, 1.05) == majorUnit)
            --count;
        shownUnitCount = count + 1;
    }
    majorUnit = RaiseToMultiple(majorUnit, majorUnitMultiple);
    if (majorUnit < Epsilon && divided > Epsilon)
        majorUnit = Epsilon;
    minorUnit = majorUnit / std::max(minorPerMajor, 1);
    UpdateDisplayedRange(fromData && !IsFixedMinimum(), 1.06);
    // The labels are measured after the range, as their text comes from it.
    CalcMaxLabelSize(manager);

    // Just the outer call, with unitCount -1, thins out the labels; the inner calls name a count
    // and skip this block. It ends when the labels fit or when the count no longer falls, as with
    // a fixed count.
    if (shownUnitCount > 3 && unitCount == -1 && !intervalMode && !majorUnitPixels) {
        const auto fits = [&] { return shownUnitCount * 1.2 * labelSize() - 1 <= size - labelSize(); };
        for (int previous = shownUnitCount; !fits() && previous > 1;) {
            CalcDisplayRange(manager, previous - 1);
            if (shownUnitCount >= previous)
                break;
            previous = shownUnitCount;
        }
    }
    if (CanDisplayScaleBreaks() && !segmentList.empty())
        CalcSegmentRanges(manager);
    rangeComputed = TRUE;
    UpdateScrollRange();
}

void CZynChartAxis::UpdateDisplayedRange(BOOL fromData, double margin)
{
    const int count = shownUnitCount;
    const double unit = majorUnit;
    const BOOL noNegatives = intervalMode && !AllowsNegativeInIntervalMode();

    // In interval mode the width of the points decides how much is shown, so a fixed range is then
    // held at one end only.
    if (rangeFixed && !intervalMode) {
        shownMin = rangeMin;
        shownMax = rangeMax;
        return;
    }
    if (maxFixed) {
        shownMax = rangeMax;
        shownMin = shownMax - count * unit;
        // Where negatives are barred the window slides up to 0: a maximum of 5 with 8 units of 1
        // would give -3 to 5 and becomes 0 to 8.
        if (noNegatives && shownMin < 0) {
            shownMin = 0;
            shownMax = count * unit;
        }
        return;
    }
    if (minFixed) {
        shownMin = rangeMin;
        shownMax = shownMin + count * unit;
        return;
    }
    if (IsLogScale()) {
        // The top rises to a whole power and the bottom drops one power further than needed: with
        // base 10, 30 to 4000 is shown as 1 to 10000. A minimum of 0 or less has no logarithm and
        // starts at 1.
        shownMax = std::pow(logBase, std::ceil(GetLogValue(rangeMax, TRUE)));
        shownMin = rangeMin <= 0 ? 1 : std::pow(logBase, std::floor(GetLogValue(rangeMin, TRUE)) - 1);
        return;
    }

    // With few units an extra one takes up much of the axis, so the headroom shrinks to one
    // percent.
    if (count < 4)
        margin = 1.01;
    const double value = rangeMax > 0 ? rangeMax : std::abs(rangeMin);
    if (fromData && majorUnitFixed) {
        if (noNegatives) {
            shownMin = rangeMin;
            shownMax = count * unit;
        } else {
            // The window is centred on the data, and count / 2 drops its remainder: 5 units of 10
            // around 50 show 30 to 70.
            const double middle = (rangeMin + rangeMax) / 2;
            shownMin = middle - count / 2 * unit;
            shownMax = middle + count / 2 * unit;
        }
    } else if (fromData && rangeMax > 0 && rangeMin < 0) {
        // For -30 to 70 with 6 units of 20 the top is 80 and the bottom starts at 80 - 140 = -60.
        // As -40 still leaves the margin below -30, the bottom moves up to -40.
        shownMax = RoundToUnit(rangeMax, unit, margin);
        shownMin = shownMax - (count + 1) * unit;
        if (shownMin + unit < margin * rangeMin)
            shownMin += unit;
        else if (shownMin - rangeMin > unit * 1e-6) // a value just below 0 would be cut off
            shownMin -= unit;
    } else if (fromData) {
        // The window hangs from the rounded top and stops at 0. For 92 to 98 with 7 units of 1,
        // the top is 100 and the length 9, so 91 to 100 is shown.
        const double top = RoundToUnit(value, unit, margin), length = (count >= 3 ? count + 2 : count + 1) * unit;
        if (rangeMax > 0) {
            shownMax = top;
            shownMin = std::max(top - length, 0.0);
        } else {
            shownMin = -top;
            shownMax = std::min(length - top, 0.0);
        }
    } else {
        const double top = RoundToUnit(value, unit, margin);
        shownMin = rangeMax > 0 ? 0 : -top;
        shownMax = rangeMax > 0 ? top : 0;
        if (unanchoredRange && rangeMin >= 0) {
            // One to two units are left below the data: a minimum of 60 with unit 10 rounds to 70
            // and gives 50.
            const double low = RoundToUnit(rangeMin, unit, 1.04) - 2 * unit;
            shownMin = rangeMin - unit > 2 * unit && low >= 0 ? low : 0;
        } else if (unanchoredRange && rangeMax < 0) {
            const double high = RoundToUnit(rangeMax, unit, 1.04) + 2 * unit;
            shownMax = std::abs(rangeMax) - unit > 2 * unit && high <= 0 ? high : 0;
        }
    }
    if (noNegatives)
        shownMin = std::max(shownMin, 0.0);
}

int CZynChartAxis::GetUnitCountToDisplay(int hint)
{
    if (borrowedScale) {
        CZynChartAxis* opposite = GetOppositeAxis();
        // An opposite that borrows too gives 0, which keeps the two axes from asking each other
        // without end.
        return opposite && !opposite->borrowedScale ? opposite->GetUnitCountToDisplay(hint) : 0;
    }
    if (unitCountFixed)
        return fixedUnitCount;

    const double size = std::abs(GetAxisSize());
    if (intervalMode) {
        const double width = std::max(intervalWidth * GetScaleAlong(), 1.0);
        const int whole = ClampToInt(size / width);
        if (intervalLinear)
            return whole * pointsPerInterval;
        const double pointWidth = std::max(std::trunc(width / pointsPerInterval), 1.0);
        // For a size of 325, a width of 100 and 5 points, 3 whole intervals give 15, and the
        // remaining 25 holds one more point of 20: 16, or 15 when a partial interval isn't
        // counted.
        return whole * pointsPerInterval + ClampToInt((size - width * whole) / pointWidth) -
               (partialIntervalCounted ? 0 : 1);
    }
    if (hint == -1) {
        // Labels not yet measured count as 16 by 16, so an axis of 320 starts with 320 / 17.6, or
        // 18 units.
        const CZynSize label = largestLabelSize.cx == 0 ? CZynSize(16, 16) : largestLabelSize;
        hint = ClampToInt(size / (1.1 * std::max(IsVertical() ? label.cy : label.cx, 1.0)));
    }
    int count = GetMaxUnitCount();
    if (count >= hint && !majorUnitPixels)
        count = hint;
    return std::max(count, 1);
}

double CZynChartAxis::GetMajorUnit()
{
    if (!majorUnitPixels)
        return majorUnit;
    // The spacing is laid off from the start of the line, and the difference of the values at its
    // two ends is the unit.
    double spacing = majorUnitPixels * GetScaleAlong();
    if (isReversed)
        spacing = -spacing;
    CZynPoint next = lineStart;
    if (IsVertical())
        next.y -= spacing;
    else
        next.x += spacing;
    return RaiseToMultiple(std::abs(PointToValue(next) - PointToValue(lineStart)), majorUnitMultiple);
}

// --- Ranges that the host or the user sets

BOOL CZynChartAxis::SetFixedDisplayRange(double minimum, double maximum, double unit)
{
    OnAdjustFixedDisplayRange(minimum, maximum);
    if (!std::isfinite(maximum - minimum))
        return FALSE;
    // Equal ends would leave nothing to divide, so the lower one is moved down: 5 to 5 with a
    // minor unit of 1 becomes 4 to 5.
    if (minimum == maximum)
        minimum = maximum - (minorUnit > 0 ? minorUnit : 0.1);
    rangeMin = std::min(minimum, maximum);
    rangeMax = std::max(minimum, maximum);
    // An axis with its own scroll range widens the limits to hold the request; otherwise the
    // request is cut to them. With limits 0 to 100, asking for -20 to 50 moves the lower limit to
    // -20 in the first case and shows 0 to 50 in the second.
    if (CanScrollAxis() && !rangeSaved && IsOwnScrollRange()) {
        // What the data have come to is no limit for the host; there may be others by now.
        scrollMin = ownScrollMin = std::min(scrollMin, rangeMin);
        scrollMax = ownScrollMax = std::max(scrollMax, rangeMax);
    } else if (CanScrollAxis()) {
        rangeMin = std::clamp(rangeMin, scrollMin, scrollMax);
        rangeMax = std::clamp(rangeMax, scrollMin, scrollMax);
    }
    if (IsIndexedMode())
        rangeMin = std::max(std::floor(minimum), 0.0);
    shownMin = rangeMin;
    shownMax = rangeMax;
    rangeFixed = minFixed = maxFixed = TRUE;
    if (unit > 0) {
        majorUnit = unit;
        minorUnit = unit / std::max(minorPerMajor, 1);
        majorUnitFixed = TRUE;
    }
    return TRUE;
}

BOOL CZynChartAxis::SetFixedMinimum(double value, BOOL keepScrollRange)
{
    // The result tells whether the other end is fixed as well, so that the whole range now is; a
    // value that isn't finite changes nothing.
    if (!std::isfinite(value))
        return maxFixed;
    // The state is saved before anything changes, so that it holds the range from before this
    // call.
    if (keepScrollRange)
        SaveState();
    if (CanScrollAxis() && value < scrollMin) {
        if (keepScrollRange)
            value = scrollMin;
        else
            scrollMin = value;
    }
    rangeMin = shownMin = value;
    minFixed = TRUE;
    if (maxFixed)
        rangeFixed = TRUE;
    return maxFixed;
}

BOOL CZynChartAxis::SetFixedMaximum(double value, BOOL keepScrollRange)
{
    if (!std::isfinite(value))
        return minFixed;
    if (keepScrollRange)
        SaveState();
    // The mirror of SetFixedMinimum: either the value gives way to the scroll limit or the limit
    // to the value.
    if (CanScrollAxis() && value > scrollMax) {
        if (keepScrollRange)
            value = scrollMax;
        else
            scrollMax = value;
    }
    rangeMax = shownMax = value;
    maxFixed = TRUE;
    if (minFixed)
        rangeFixed = TRUE;
    return minFixed;
}

void CZynChartAxis::ResetRange()
{
    RestoreState();
    // Cleared after RestoreState, so flags that it might bring back don't survive.
    rangeFixed = minFixed = maxFixed = FALSE;
    scrollMin = -DBL_MAX;
    scrollMax = DBL_MAX;
}

void CZynChartAxis::SetMajorUnit(double unit, BOOL fixed)
{
    // A logarithmic axis takes its unit from logBase, so a fixed one is refused.
    if (fixed && IsLogScale())
        return;
    // Fixing with a unit of 0 or less holds the present unit.
    if (fixed && unit > 0) {
        majorUnit = unit;
        minorUnit = unit / std::max(minorPerMajor, 1);
    }
    majorUnitFixed = fixed;
}

void CZynChartAxis::SetFixedIntervalWidth(int width, int points)
{
    // A negative number of points switches the mode off and frees a unit fixed at 1.
    intervalMode = points >= 0;
    if (!intervalMode) {
        if (majorUnitFixed && majorUnit == 1)
            majorUnitFixed = FALSE;
        return;
    }
    intervalWidth = std::max(width, 2);
    // No more points than the width has units, so a point keeps a width of at least 1: width 10
    // with 20 points gives 10.
    pointsPerInterval = std::clamp(points, 1, intervalWidth);
    unzoomedPoints = 0;
}

void CZynChartAxis::SetIndexedSeries(CZynChartSeries* series)
{
    indexSeries = series;
    // Indexes advance by 1, so the unit is fixed at that; passing null frees it again.
    SetMajorUnit(1, series != nullptr);
}

BOOL CZynChartAxis::IsIndexedMode()
{
    return indexSeries && indexSeries->IsIndexedX();
}

BOOL CZynChartAxis::AllowsNegativeInIntervalMode()
{
    return intervalNegativesAllowed && !IsIndexedMode();
}
