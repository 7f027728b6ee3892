/*
 * Gives a value axis its range, its neighbours, its number of units and its label texts.
 * CalcMinMaxValues lets the base class find the range and then pulls an end near 100, -100 or 0
 * percent to that number if series of shares are shown. The bits in fixedForShares remember which
 * ends were fixed that way, so the next layout can free those and leave a host's own alone. The
 * three setters therefore clear bits before they hand over to the base class.
 */
#include "charts/axes/ZynChartAxisY.h"

#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/series/ZynChartSeries.h"

IMPLEMENT_DYNCREATE(CZynChartAxisY, CZynChartAxis)

CZynChartAxisY::CZynChartAxisY() = default;

CZynChartAxisY::CZynChartAxisY(int id, int position, CZynChartVisualObject* chart) : CZynChartAxis(id, position, chart)
{
    // In a constructor a virtual call goes no deeper than this class, so a derived class has to
    // call its own CommonInit.
    CZynChartAxisY::CommonInit();
}

void CZynChartAxisY::CommonInit()
{
    CZynChartAxis::CommonInit();
    minorPerMajor = 5;
    unitCountLimit = 9;
}

// --- Neighbours

CZynChartAxis* CZynChartAxisY::GetPerpendicularAxis()
{
    // An axis set by hand goes before the chart's; otherwise a Y axis on the right pairs with the
    // secondary X axis.
    if (perpendicularOverride)
        return perpendicularOverride;
    return ownerChart ? ownerChart->GetChartAxis(side == SideRight ? ZynAxisSecondaryX : ZynAxisX) : nullptr;
}

CZynChartAxis* CZynChartAxisY::GetOppositeAxis()
{
    return ownerChart ? ownerChart->GetChartAxis(side == SideLeft ? ZynAxisSecondaryY : ZynAxisY) : nullptr;
}

void CZynChartAxisY::GetPerpendicularAxes(CZynChartAxis*& primary, CZynChartAxis*& secondary)
{
    primary = ownerChart ? ownerChart->GetChartAxis(ZynAxisX) : nullptr;
    secondary = ownerChart ? ownerChart->GetChartAxis(ZynAxisSecondaryX) : nullptr;
}

// --- Range

BOOL CZynChartAxisY::CalcMinMaxValues()
{
    // What the last layout has fixed for shares is free again; ranges of the host and of a zoom stay.
    if (fixedForShares & FixedMinimum)
        minFixed = rangeFixed = FALSE;
    if (fixedForShares & FixedMaximum)
        maxFixed = rangeFixed = FALSE;
    // Cleared only after both tests have read it; the code below sets the bits anew for this
    // layout.
    fixedForShares = 0;

    const BOOL found = CZynChartAxis::CalcMinMaxValues();
    // Zeros only, on an axis that has shown nothing yet: it would have no numbers at all.
    if (found && !rangeComputed && !maxFixed && !IsLogScale() && rangeMin == 0 && rangeMax == 0)
        rangeMax = 1;
    if (!found || !ownerChart || rangeSaved)
        return found;
    BOOL hasShares = FALSE;
    for (const CZynChartSeries* series : ownerChart->GetAllSeries(TRUE))
        hasShares = hasShares || series->m_chartType == ZYN_CHART_TYPE_STACKED_100;
    if (!hasShares)
        return found;

    // A tolerance for sums of shares that rounding has left just beside 0 or 100.
    constexpr double Almost = 1.1920928955078125e-07;
    // The bit is set after the call, because SetFixedMinimum clears it.
    const auto fixMinimum = [this](double value) {
        SetFixedMinimum(value);
        fixedForShares |= FixedMinimum;
    };
    // With shares from 0 to 93 the axis runs from 0 to 100; with a largest share of 60 the end
    // stays where the data put it.
    if (!maxFixed && rangeMax > 80 && rangeMax < 100 + Almost) {
        SetFixedMaximum(100);
        fixedForShares |= FixedMaximum;
    }
    if (!minFixed && rangeMin < -80 && rangeMin > -100 - Almost)
        fixMinimum(-100);
    else if (!minFixed && std::abs(rangeMin) < Almost)
        fixMinimum(0);
    return found;
}

// What a host sets is its own, whatever was fixed for shares before.
BOOL CZynChartAxisY::SetFixedDisplayRange(double minimum, double maximum, double unit)
{
    fixedForShares = 0;
    return CZynChartAxis::SetFixedDisplayRange(minimum, maximum, unit);
}

BOOL CZynChartAxisY::SetFixedMinimum(double value, BOOL keepScrollRange)
{
    fixedForShares &= ~FixedMinimum;
    return CZynChartAxis::SetFixedMinimum(value, keepScrollRange);
}

BOOL CZynChartAxisY::SetFixedMaximum(double value, BOOL keepScrollRange)
{
    fixedForShares &= ~FixedMaximum;
    return CZynChartAxis::SetFixedMaximum(value, keepScrollRange);
}

int CZynChartAxisY::GetMaxUnitCount()
{
    // Two units are added for partly filled ends: 300 pixels at 50 each, with a scale of 1, give
    // 8.
    if (majorUnitPixels)
        return ClampToInt(std::abs(GetAxisSize()) / (majorUnitPixels * GetScaleAlong()) + 2);
    // A span of 10 in multiples of 2 gives 7; the cap applies before the number becomes an int.
    if (majorUnitMultiple != 0)
        return ClampToInt(std::min((rangeMax - rangeMin) / majorUnitMultiple + 2, 65534.0));
    return unitCountLimit;
}

int CZynChartAxisY::GetUnitCountToDisplay(int hint)
{
    // A span of 10 with a fixed unit of 2.5 gives 4 + 2 = 6. The cap of 65532 leaves room for the
    // 2.
    if (majorUnitFixed && majorUnit != 0)
        return ClampToInt(std::min(std::abs((rangeMax - rangeMin) / majorUnit), 65532.0)) + 2;
    return CZynChartAxis::GetUnitCountToDisplay(hint);
}

// --- Labels

void CZynChartAxisY::FormatAxisValue(double value, CString& text)
{
    if (!ownerChart || !ownerChart->OnGetAxisLabelText(this, value, text))
        CZynChartAxis::FormatAxisValue(value, text);
}
