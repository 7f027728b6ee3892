/*
 * Works out the range, units and labels of a chart's horizontal-role axis, whose positions are
 * either numbers or categories counted from 1. CalcMinMaxValues first settles which of the two
 * applies and gathers the range from the series; CalcDisplayRange then turns that into the shown
 * range and units, and relies on the earlier result. Numeric, interval and most dense cases are
 * handed to the base class, while plain categories get one unit each. isTooDense, set when
 * categories outnumber the room, is shared state that changes tick placement, unit counts and
 * label texts.
 */
#include "charts/axes/ZynChartAxisX.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/series/ZynChartBarSeries.h"
#include "core/ZynValueScope.h"

IMPLEMENT_DYNCREATE(CZynChartAxisX, CZynChartAxis)

CZynChartAxisX::CZynChartAxisX() = default;

CZynChartAxisX::CZynChartAxisX(int id, int position, CZynChartVisualObject* chart) : CZynChartAxis(id, position, chart)
{
    CZynChartAxisX::CommonInit();
}

void CZynChartAxisX::CommonInit()
{
    // The base class goes first, so that the values below replace its defaults.
    CZynChartAxis::CommonInit();
    minorPerMajor = 2;
    unitCountLimit = 1;
    rangeFixed = FALSE;
    largestPointCount = 0;
    numericValues = formulaSeriesOnly = isTooDense = FALSE;
    pointsBetweenTicks = TRUE;
}

void CZynChartAxisX::Reset()
{
    // Unlike ResetView, this also drops the category names and the choice between categories and
    // values.
    CZynChartAxis::Reset();
    categoryTexts.clear();
    largestPointCount = 0;
    numericValues = formulaSeriesOnly = isTooDense = FALSE;
    unitCountLimit = 1;
    pointsBetweenTicks = TRUE;
}

void CZynChartAxisX::ResetView()
{
    CZynChartAxis::ResetView();
    largestPointCount = 0;
    // CalcMinMaxValues mostly raises this limit with std::max, so it has to start low again or an
    // earlier, larger count would stay.
    unitCountLimit = 1;
    isTooDense = FALSE;
}

// --- Neighbours

CZynChartAxis* CZynChartAxisX::GetPerpendicularAxis()
{
    if (perpendicularOverride)
        return perpendicularOverride;
    // An axis at the top belongs with the secondary Y axis, any other with the primary one.
    return ownerChart ? ownerChart->GetChartAxis(side == SideTop ? ZynAxisSecondaryY : ZynAxisY) : nullptr;
}

CZynChartAxis* CZynChartAxisX::GetOppositeAxis()
{
    return ownerChart ? ownerChart->GetChartAxis(side == SideBottom ? ZynAxisSecondaryX : ZynAxisX) : nullptr;
}

void CZynChartAxisX::GetPerpendicularAxes(CZynChartAxis*& primary, CZynChartAxis*& secondary)
{
    primary = ownerChart ? ownerChart->GetChartAxis(ZynAxisY) : nullptr;
    secondary = ownerChart ? ownerChart->GetChartAxis(ZynAxisSecondaryY) : nullptr;
}

// --- Categories or values

void CZynChartAxisX::UpdateValueMode()
{
    // One series with values of its own makes the whole axis numeric. Formula series have no say;
    // if there is nothing else, formulaSeriesOnly stays TRUE, which is also so without any series.
    numericValues = FALSE;
    if (IsIndexedMode() || !ownerChart)
        return;
    formulaSeriesOnly = TRUE;
    for (CZynChartSeries* series : GetRangeSeries()) {
        if (series->m_pFormula)
            continue;
        formulaSeriesOnly = FALSE;
        if (series->HasValues(GetComponentIndex())) {
            numericValues = TRUE;
            return;
        }
    }
}

BOOL CZynChartAxisX::IsScaleNumeric()
{
    return numericValues;
}

// Categories and dates ignore the logarithmic setting, which also keeps scrolling and zoom open to
// them.
BOOL CZynChartAxisX::IsLogScale()
{
    return isLogarithmic && IsNumeric() && !dateValues;
}

// The kinds that draw a body with a width around each position, and not just a point.
static BOOL HasColumns(const CZynChartSeries& series)
{
    return series.IsKindOf(RUNTIME_CLASS(CZynChartBarSeries)) || series.m_chartCategory == ZYN_CHART_HISTOGRAM ||
           series.m_chartCategory == ZYN_CHART_BOX_PLOT || series.m_chartCategory == ZYN_CHART_STOCK;
}

BOOL CZynChartAxisX::IsDisplayDataBetweenTickMarks()
{
    // Wins over everything below, even on a numeric axis.
    if (labelsForcedLow)
        return TRUE;
    // The first column needs a place of its own, too.
    if (IsIndexedMode())
        return HasColumns(*indexSeries) && (intervalMode || !isTooDense);
    return pointsBetweenTicks && !IsNumeric() && !isTooDense;
}

BOOL CZynChartAxisX::CanDisplayDataBetweenTickMarks()
{
    return !IsNumeric() && !formulaSeriesOnly;
}

// --- Range

BOOL CZynChartAxisX::CalcMinMaxValues()
{
    // The mode must be renewed before the range is started: values begin at 0 and categories at 1.
    // isNumeric keeps that answer for the whole method.
    UpdateValueMode();
    isTooDense = FALSE; // there may be more room now
    const BOOL isNumeric = IsNumeric();
    if (!IsFixedDisplayRange()) {
        if (!minFixed)
            rangeMin = isNumeric ? 0 : 1;
        if (!maxFixed)
            rangeMax = isNumeric ? 0 : 1;
    }
    const BOOL found = CZynChartAxis::CalcMinMaxValues();
    // Categories are numbered from 1, so the first one belongs to the range even if the data begin
    // later.
    if (found && !IsFixedDisplayRange() && !isNumeric && !minFixed)
        rangeMin = std::min(rangeMin, 1.0);

    largestPointCount = 0;
    BOOL seriesSeen = FALSE;
    // Lifts only a limit that is still at its start. One that came from counting categories stays.
    const auto removeLimit = [this] {
        if (unitCountLimit <= 2)
            unitCountLimit = Unlimited;
    };
    for (CZynChartSeries* series : GetRangeSeries()) {
        seriesSeen = TRUE;
        if (series->IsVirtualFormula())
            continue;
        // One such series is enough to lift the limit. The loop ends here, so neither it nor later
        // series enter largestPointCount.
        if (series->IsIndexedX()) {
            unitCountLimit = Unlimited;
            break;
        }
        const int count = series->GetDataPointCount();
        largestPointCount = std::max(largestPointCount, count);
        if (IsFixedDisplayRange() || isNumeric) {
            removeLimit();
        } else if (!maxFixed) {
            // Every category needs a place: 12 points push the end to at least 12 and the limit to
            // 12.
            rangeMax = std::max(rangeMax, double(count));
            unitCountLimit = std::max(unitCountLimit, largestPointCount);
        }
    }
    if (formulaSeriesOnly)
        removeLimit();
    // An axis without series follows the other side in being numeric or not. FALSE tells the
    // caller that no range was found here.
    if (!seriesSeen) {
        CZynChartAxis* opposite = GetOppositeAxis();
        numericValues = opposite && opposite->IsNumeric();
        formulaSeriesOnly = FALSE; // it has the categories of the other side
        return FALSE;
    }
    if (isNumeric)
        removeLimit();
    MakeRoomFor(largestPointCount, isNumeric);
    return TRUE;
}

void CZynChartAxisX::MakeRoomFor(int units, BOOL isNumeric)
{
    const BOOL isBetween = IsDisplayDataBetweenTickMarks();
    if (isBetween && units > 0) // an empty chart may get numbers yet, which aren't limited
        ++unitCountLimit;
    // Between tick marks the last category needs a tick after it: 5 categories reach to 6, and 1
    // to 6 holds five whole places. On the tick marks, 5 is enough.
    if (!maxFixed && (isBetween || !isNumeric))
        rangeMax = std::max(rangeMax, double(units) + (isBetween ? 1 : 0));
}

// Zoomed in, less than one is in view.
static int CountCategories(double from, double to)
{
    return std::max(ClampToInt(to - from + 1e-6), to > from ? 1 : 0);
}

// Chooses among three ways: dates with a free unit, the base class's scale, and one unit for each
// category. The last falls back on the base class if the pane is too small.
void CZynChartAxisX::CalcDisplayRange(CZynGraphicsManager* manager, int unitCount)
{
    const BOOL isIndexed = IsIndexedMode();
    if (dateValues && !majorUnitFixed && !isIndexed) {
        CZynChartAxis::CalcDisplayRange(manager, unitCount);
        // Without a multiple, the smallest distance between points serves as the unit. The unit
        // count and the minor unit depend on it and are renewed after it.
        if (majorUnitMultiple == 0) {
            if (minPointSpacing != ZynUnset && minPointSpacing != 0)
                majorUnit = minPointSpacing;
            else if (rangeMin == rangeMax)
                majorUnit = 1; // a day at each side of the only one
            shownUnitCount = std::max(GetUnitCountToDisplay(), 1);
            minorUnit = majorUnit / std::max(minorPerMajor, 1);
        }
        // Leaves one unit free at each end that isn't fixed: dates 10 to 20 with a unit of 2 show
        // 8 to 22.
        if (!IsFixedDisplayRange()) {
            if (!minFixed)
                shownMin = rangeMin - majorUnit;
            if (!maxFixed)
                shownMax = rangeMax + majorUnit;
        }
        // Only after the ends have moved, so that the scroll limits take in the added room.
        UpdateScrollRange();
        return;
    }
    // Dates get here only with a fixed major unit; the others have been dealt with above.
    if (intervalMode || (!isIndexed && (IsNumeric() || formulaSeriesOnly || dateValues || majorUnitFixed))) {
        CZynChartAxis::CalcDisplayRange(manager, unitCount);
        return;
    }

    // One unit for each category, unless they are too many.
    CalcMaxLabelSize(manager);
    majorUnit = 1;
    minorUnit = 1.0 / std::max(minorPerMajor, 1);
    shownMin = rangeMin;
    shownMax = rangeMax;
    shownUnitCount = CountCategories(rangeMin, rangeMax);
    const CZynRect pane = GetAxisPlotRect();
    if (!pane.IsRectEmpty() && !IsChart3D() && denseCategoryUnits) {
        // Too dense means less than 2 units of pane length for each category: a pane 300 wide
        // takes a range of up to 150. The flag is set before the base class runs because
        // GetUnitCountToDisplay and the placing between tick marks read it.
        isTooDense = std::trunc((IsVertical() ? pane.Height() : pane.Width()) / 2) < rangeMax - rangeMin;
        if (isTooDense) {
            // Points that count by their numbers have steps of 1, which is too little here.
            const CZynValueScope fixed(majorUnitFixed, BOOL(majorUnitFixed && !isIndexed));
            CZynChartAxis::CalcDisplayRange(manager, unitCount);
            // Indexed points count from 0, so 1000 of them end at 999. The scroll range is
            // replaced and not merely widened, so it can shrink with the data.
            if (isIndexed) {
                const double last = indexSeries->GetDataPointCount() - 1;
                shownMin = rangeMin;
                shownMax = maxFixed ? rangeMax : std::min(rangeMax, last);
                SetScrollRange(0, std::max(last, shownMax), TRUE);
            }
            return;
        }
    }
    const CZynChartAxis* crossing = GetPerpendicularAxis();
    // The place where the other axis crosses has to be in view: a crossing at 0 widens 1 to 6 into
    // 0 to 6, and the count is taken anew.
    if (crossing && crossing->crossingMode == CrossAtValue && !IsChart3D()) {
        shownMin = std::min(shownMin, crossing->crossingValue);
        shownMax = std::max(shownMax, crossing->crossingValue);
        shownUnitCount = CountCategories(shownMin, shownMax);
    }
    UpdateScrollRange();
    rangeComputed = TRUE;
}

int CZynChartAxisX::GetUnitCountToDisplay(int hint)
{
    // A count that has been set wins over all that is computed.
    if (unitCountFixed)
        return fixedUnitCount;
    // All that the values need: those that have room for a label may be fewer. Decades aren't counted by the unit.
    if (majorUnitFixed && majorUnit > 0 && !intervalMode && !borrowedScale && !IsLogScale()) {
        // With values from 0 to 10 and a unit of 2 this gives 5 + 2 = 7; with names over 1 to 6
        // and a unit of 1 it gives 5 + 1 = 6. The cap bounds the count when the unit is tiny
        // against the range.
        const int begun = !IsNumeric() && majorUnit <= 1 ? 1 : 2; // at both ends, but names have a whole one each
        return ClampToInt(std::min((rangeMax - rangeMin) / majorUnit, 65532.0)) + begun;
    }
    const int count = CZynChartAxis::GetUnitCountToDisplay(hint);
    if (isTooDense && !intervalMode && denseCategoryUnits)
        return count;
    // Zoomed in on dates, the count follows the part in view: 30 days at a spacing of 1 give 30.
    if (IsFixedDisplayRange() && minPointSpacing != ZynUnset && minPointSpacing > 0 && rangeSaved && dateValues &&
        count < largestPointCount)
        return ClampToInt((shownMax - shownMin) / minPointSpacing);
    if (((count >= largestPointCount || !dateValues) && IsNumeric()) || borrowedScale || majorUnitFixed || rangeSaved ||
        formulaSeriesOnly)
        return count;
    // Plain categories are counted in full, whatever the base class found room for, with one more
    // tick to close the last place.
    return largestPointCount + (IsDisplayDataBetweenTickMarks() ? 1 : 0);
}

// --- Labels

void CZynChartAxisX::FormatAxisValue(double value, CString& text)
{
    text.Empty();
    // The chart is asked first; if it answers TRUE, its text stands, even an empty one.
    if (ownerChart && ownerChart->OnGetAxisLabelText(this, value, text))
        return;
    const BOOL isIndexed = IsIndexedMode();
    if (!IsNumeric() && !(isIndexed && indexSeries->HasXValues())) {
        // Names belong to whole positions, so 2.4 takes the name of 2. That name is at index 1,
        // but at index 2 for indexed points, which count from 0.
        value = std::floor(value + 0.5);
        const double index = isIndexed ? value : value - 1; // categories are numbered from 1
        // A borrowed scale shows the other side's categories, so the names come from there. The
        // cast gives null if that axis is missing or of another class, and then this axis uses its
        // own.
        const auto* opposite = borrowedScale ? DYNAMIC_DOWNCAST(CZynChartAxisX, GetOppositeAxis()) : nullptr;
        const CZynChartAxisX& named = opposite ? *opposite : *this;
        const std::vector<CString>& texts = named.categoryTexts;
        if (index >= 0 && index < double(texts.size()))
            text = texts[size_t(index)];
        else if ((named.isTooDense || named.majorUnitFixed) && !isIndexed && !texts.empty() &&
                 (index < 0 || index >= named.largestPointCount))
            return; // round steps go on beside the first and the last category: no number stands among the names
        // A category with an empty name, or with none, goes on to the base class and shows its
        // number.
        if (!text.IsEmpty())
            return;
    }
    CZynChartAxis::FormatAxisValue(value, text);
}

void CZynChartAxisX::CalcMaxLabelSize(CZynGraphicsManager* manager)
{
    CZynSize size;
    // The chart's own answer is asked for last, once all other conditions hold. If any of them
    // fails, or the chart supplies a size, the base class does the work.
    const BOOL isMeasured = !IsNumeric() && !categoryTexts.empty() && fixedLabelSize == CZynSize() &&
                            labelSizeSample.IsEmpty() && manager && HasLabels() &&
                            !ownerChart->OnCalcAxisLabelsMaxSize(this, size);
    if (!isMeasured) {
        CZynChartAxis::CalcMaxLabelSize(manager);
        return;
    }
    // Measures every name, so the cost grows with their number. Width and height are kept apart
    // and may come from different names.
    for (size_t i = 0; i < categoryTexts.size(); ++i) {
        const CZynSize text =
            ownerChart->GetAxisLabelSize(manager, this, double(i + 1), categoryTexts[i], labelStyle.m_textFormat);
        size.cx = std::max(size.cx, text.cx);
        size.cy = std::max(size.cy, text.cy);
    }
    // Padding counts on both sides: a widest text of 40 with a padding of 3 takes 46.
    const CZynSize padding = labelStyle.GetContentPadding();
    largestLabelSize = {size.cx + 2 * padding.cx, size.cy + 2 * padding.cy};
}
