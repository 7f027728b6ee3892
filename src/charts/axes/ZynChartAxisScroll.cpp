// Scrolling and zoom, and the scroll bar beside the axis.

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"

// --- The range that can be scrolled over, and the one to go back to

void CZynChartAxis::SetScrollRange(double a, double b, BOOL replace)
{
    // The ends may come in either order. With replace they are taken as they are, even while a
    // zoom or scroll is in force.
    const double low = std::min(a, b), high = std::max(a, b);
    if (replace) {
        scrollMin = low;
        scrollMax = high;
        return;
    }
    // While a state is saved, the shown range is only a part of the whole, so it must not shape
    // the limits.
    if (rangeSaved)
        return;
    // An unset limit is -DBL_MAX or DBL_MAX. It has to give way to the first real value, since
    // std::min with -DBL_MAX would leave it unset for good.
    scrollMin = scrollMin == -DBL_MAX ? low : std::min(scrollMin, low);
    scrollMax = scrollMax == DBL_MAX ? high : std::max(scrollMax, high);
}

// The limits count as the axis's own while they are unset or still equal, to the last bit, what
// UpdateScrollRange wrote last. Other values set through SetScrollRange end that without a flag.
BOOL CZynChartAxis::IsOwnScrollRange() const
{
    return (scrollMin == ownScrollMin && scrollMax == ownScrollMax) || (scrollMin == -DBL_MAX && scrollMax == DBL_MAX);
}

// What was shown in less room, or before an outlier went, is no place to scroll to. Fixed ends and a host's own range
// only let it grow.
void CZynChartAxis::UpdateScrollRange()
{
    if (rangeSaved)
        return;
    // Asked before the limits change below. Afterwards the comparison with the last own values
    // would fail and the axis would take its own range for the host's.
    const BOOL isOwn = IsOwnScrollRange();
    if (isOwn && !rangeFixed && !minFixed && !maxFixed) {
        scrollMin = std::min(shownMin, rangeMin);
        scrollMax = std::max(shownMax, rangeMax);
    } else {
        SetScrollRange(shownMin, shownMax, FALSE);
    }
    // A host's range is not recorded here, so it goes on being recognised as foreign at the next
    // update.
    if (isOwn) {
        ownScrollMin = scrollMin;
        ownScrollMax = scrollMax;
    }
}

// Keeps the range as it was before the first scroll or zoom. Later calls do nothing until
// RestoreState, so however many steps follow, one UnZoom leads back to the start. The scroll
// limits are not part of what is kept.
void CZynChartAxis::SaveState()
{
    if (rangeSaved)
        return;
    savedRange = {rangeFixed, minFixed, maxFixed,      rangeMin,         rangeMax,
                  shownMin,   shownMax, intervalWidth, pointsPerInterval};
    rangeSaved = TRUE;
}

void CZynChartAxis::RestoreState()
{
    if (!rangeSaved)
        return;
    rangeFixed = savedRange.rangeFixed;
    minFixed = savedRange.minFixed;
    maxFixed = savedRange.maxFixed;
    rangeMin = savedRange.rangeMin;
    rangeMax = savedRange.rangeMax;
    shownMin = savedRange.shownMin;
    shownMax = savedRange.shownMax;
    intervalWidth = savedRange.intervalWidth;
    pointsPerInterval = savedRange.pointsPerInterval;
    rangeSaved = FALSE;
}

// --- Scrolling

BOOL CZynChartAxis::CanScrollAxis()
{
    return scrollAllowed && !IsLogScale();
}

// CanScrollAxis tells whether scrolling is permitted at all; this one also wants something to lie
// outside the shown range.
BOOL CZynChartAxis::CanScroll()
{
    return CanScrollAxis() && (shownMin > scrollMin || shownMax < scrollMax);
}

// Moves the shown range by a distance in major units, or in axis values with inValues, and keeps
// its width. Returns FALSE if nothing moves.
BOOL CZynChartAxis::Scroll(double distance, BOOL inValues)
{
    if (!CanScrollAxis())
        return FALSE;
    // Here only whole steps make sense. Less than half a step is dropped and the rest is rounded
    // away from zero: 1.2 becomes 2 and -0.7 becomes -1.
    if (IsIndexedMode() || intervalMode) {
        if (std::abs(distance) < 0.5)
            return FALSE;
        distance = distance > 0 ? std::ceil(distance) : std::floor(distance);
    }
    if (!inValues)
        distance *= majorUnit;

    // No farther than the values go.
    if (distance >= 0 && shownMax + distance > scrollMax)
        distance = std::min(distance, std::max(scrollMax - shownMax, 0.0));
    else if (distance < 0)
        distance = std::max(distance, std::min(scrollMin - shownMin, 0.0));
    // Compares the sums and not the distance with zero, which also catches a distance too small to
    // change values of this size.
    if (shownMin + distance == shownMin && shownMax + distance == shownMax)
        return FALSE;
    // The state has to be saved before the display range is set, or the scrolled range would
    // become the one to go back to.
    SaveState();
    SetFixedDisplayRange(shownMin + distance, shownMax + distance);
    if (ownerChart)
        ownerChart->OnAxisScrolled(this);
    return TRUE;
}

// Puts the value in the middle of the shown range, as far as the limits let it. With limits 0 to
// 100 and a width of 10, the value 98 first gives 93 to 103 and then 90 to 100.
BOOL CZynChartAxis::ScrollTo(double value)
{
    if (!CanScrollAxis())
        return FALSE;
    const double width = shownMax - shownMin;
    double low = value - width / 2, high = value + width / 2;
    if (IsIndexedMode() || intervalMode) {
        low = std::floor(low);
        high = low + width;
    }
    if (low < scrollMin) {
        low = scrollMin;
        high = low + width;
    }
    // If the window is wider than the whole scroll range, both ends land on the limits and the
    // width shrinks.
    if (high > scrollMax) {
        high = scrollMax;
        low = std::max(high - width, scrollMin);
    }
    if (low == shownMin && high == shownMax)
        return FALSE;
    SaveState();
    SetFixedDisplayRange(low, high);
    if (ownerChart)
        ownerChart->OnAxisScrolled(this);
    return TRUE;
}

// --- Zoom

BOOL CZynChartAxis::CanZoom()
{
    return zoomAllowed && !IsLogScale();
}

// unzoomedPoints holds the points per interval from before the zoom; 0 means that none has begun,
// and it is put back to 0 here.
void CZynChartAxis::EndIntervalZoom()
{
    if (unzoomedPoints > 0)
        pointsPerInterval = std::exchange(unzoomedPoints, 0);
}

void CZynChartAxis::UnZoom()
{
    // The order matters: the saved state may hold a pointsPerInterval that was already zoomed, and
    // the older count has to be written last.
    RestoreState();
    EndIntervalZoom(); // it may have begun before the state was saved
    if (ownerChart)
        ownerChart->OnAxisZoomed(this);
}

// Zooms in for positive steps and out for negative ones. With intervals it changes the points in
// each; otherwise it computes a narrower or wider window, fits it into the scroll range and fixes
// it as the display range.
BOOL CZynChartAxis::Zoom(int steps, const CZynPoint& point)
{
    if (!CanZoom() || steps == 0)
        return FALSE;
    if (intervalMode) {
        const int before = pointsPerInterval;
        // Only the first step remembers the count, so that EndIntervalZoom goes back past all of
        // them.
        if (unzoomedPoints == 0)
            unzoomedPoints = before;
        pointsPerInterval = std::clamp(pointsPerInterval - steps, 1, std::max(intervalWidth, 1));
        if (rangeFixed)
            rangeFixed = minFixed = FALSE;
        if (pointsPerInterval != before && ownerChart)
            ownerChart->OnAxisZoomed(this);
        return TRUE;
    }

    // A single step would give a factor of 1 and change nothing, so it counts as 2, or 0.5
    // outwards. Otherwise 3 gives 3 and -3 gives a third.
    const double factor = steps == 1 ? 2 : steps == -1 ? 0.5 : steps > 0 ? steps : 1.0 / -steps;
    const BOOL isNumeric = IsNumeric();
    const double width = shownMax - shownMin;
    if (steps > 0 && !isNumeric && width <= 1)
        return FALSE;

    // The value under the mouse stays there.
    double center = (shownMin + shownMax) / 2, newWidth = width / factor;
    double low = center - newWidth / 2;
    // The distance from the lower end shrinks by the factor, which keeps the value at the same
    // share of the axis. With 0 to 100 shown, the mouse at 20 and a factor of 2, the window is 10
    // to 60, and 20 is still a fifth of the way along. A point with a zero coordinate counts as
    // none, and the middle is used.
    if (point.x != 0 && point.y != 0) {
        center = PointToValue(point) + (IsDisplayDataBetweenTickMarks() ? GetBaseUnitSize() / 2 : 0);
        low = center - std::abs(center - shownMin) / factor;
    }
    const double scrollWidth = scrollMax - scrollMin;
    if (newWidth < scrollWidth && scrollWidth / newWidth > zoomLimit)
        return FALSE;
    // Categories have larger units where they are many.
    if ((majorUnitFixed && !IsIndexedMode()) || (!isNumeric && !denseCategoryUnits)) {
        // At the widest, each minor unit gets one unit of axis length: a length of 300 with a
        // major unit of 1 and two minor ones in it allows 150.
        const double widest = std::abs(GetAxisSize()) * majorUnit / std::max(minorPerMajor, 1);
        if (newWidth > widest) {
            if (steps < 0 && widest <= width * (1 + 1e-9)) { // the only way out leads to all of it
                if (!rangeSaved)
                    return FALSE;
                UnZoom();
                return TRUE;
            }
            newWidth = widest;
            low = center - newWidth / 2;
        }
    }
    // At an end it moves inwards. Were it cut there, zooming out would not come back to all of it.
    low = std::max(std::min(low, scrollMax - newWidth), scrollMin);
    double high = std::min(low + newWidth, scrollMax);
    // A collapsed window gets one major unit: upwards near the start of the scroll range,
    // downwards elsewhere.
    if (high <= low) {
        if (scrollMin + majorUnit > low)
            high = low + majorUnit;
        else
            low = high - majorUnit;
    }
    // A window that covers practically everything is no zoom. UnZoom brings back the saved flags
    // too, so the ends are no longer held by this zoom, and it tells the chart itself.
    if (high - low >= scrollWidth * (1 - 1e-9)) {
        UnZoom();
        return TRUE;
    }
    // Whole positions, from 1 on. The upper end stays, so 0.2 to 0.9 would become 1 to 0.9, which
    // is refused below before any state has been saved.
    if (IsIndexedMode())
        low = std::max(std::floor(low), 1.0);
    if (high <= low) // beside the first one
        return FALSE;
    SaveState();
    SetFixedDisplayRange(low, high);
    if (ownerChart)
        ownerChart->OnAxisZoomed(this);
    return TRUE;
}

// --- The scroll bar

double CZynChartAxis::GetScrollBarSize(BOOL scaled) const
{
    return scaled ? scrollBarThickness * GetScaleAcross() : scrollBarThickness;
}

double CZynChartAxis::GetMinThumbSize(BOOL scaled) const
{
    return scaled ? thumbMinLength * GetScaleAlong() : thumbMinLength;
}

// Showing the bar also permits scrolling, but hiding it does not take that back. An axis with
// scale breaks refuses both.
BOOL CZynChartAxis::ShowScrollBar(BOOL show, BOOL redraw)
{
    if (HasScaleBreaks())
        return FALSE;
    scrollBarShown = show;
    if (show)
        scrollAllowed = TRUE;
    if (ownerChart)
        ownerChart->SetDirty(TRUE, redraw);
    return TRUE;
}

BOOL CZynChartAxis::IsScrollBarVisible()
{
    // Comes first, because pulling an end out to the full range leaves nothing to scroll, and the
    // bar would vanish in the middle of the drag.
    if (ownerChart && ownerChart->IsDraggingThumbEnd(this))
        return TRUE;
    if (IsChart3D() || HasScaleBreaks() || !CanScrollAxis())
        return FALSE;
    if (ownerChart && ownerChart->IsPrinting())
        return FALSE;
    if (IsScrollBarAlwaysVisible())
        return TRUE;
    // Without this test, unset limits would lie outside every shown range and look like room to
    // scroll.
    const BOOL isLimited = scrollMin != -DBL_MAX || scrollMax != DBL_MAX;
    return scrollBarShown && isLimited && (scrollMin < shownMin || scrollMax > shownMax);
}

// At least as long as can be grabbed, and inside the track.
static void FitThumb(CZynRect& thumb, const CZynRect& track, BOOL vertical, double shortest)
{
    // References to the two ends along the axis let the same steps serve both directions.
    double& start = vertical ? thumb.top : thumb.left;
    double& end = vertical ? thumb.bottom : thumb.right;
    const double trackStart = vertical ? track.top : track.left, trackEnd = vertical ? track.bottom : track.right;
    if (start > end)
        std::swap(start, end);
    // Grows about its middle: 20 to 24 with a shortest length of 10 becomes 17 to 27. The shifts
    // below then bring it back into the track, and a track that is shorter still cuts it.
    if (end - start < shortest) {
        start = (start + end - shortest) / 2;
        end = start + shortest;
    }
    if (end > trackEnd) {
        start -= end - trackEnd;
        end = trackEnd;
    }
    if (start < trackStart) {
        end = std::min(end + trackStart - start, trackEnd);
        start = trackStart;
    }
}

void CZynChartAxis::UpdateScrollBarRects()
{
    if (scrollBarRect.IsRectEmpty())
        return;
    const double range = scrollMax - scrollMin;
    // Nothing to divide by, and no position that a thumb could show.
    if (range == 0) {
        thumbRect = thumbStartHandleRect = thumbEndHandleRect = {};
        return;
    }
    const BOOL vertical = IsVertical();
    // During such a drag DragThumbHandle has set the thumb's length and place; only its sides
    // across the axis follow the bar.
    if (ownerChart && ownerChart->IsDraggingThumbEnd(this)) {
        if (vertical) {
            thumbRect.left = scrollBarRect.left;
            thumbRect.right = scrollBarRect.right;
        } else {
            thumbRect.top = scrollBarRect.top;
            thumbRect.bottom = scrollBarRect.bottom;
        }
        return;
    }

    // The signed length turns a reversed axis round.
    const double size = GetAxisSize();
    // Shares of the scroll range outside the view become lengths: with 0 to 100 to scroll over, 25
    // to 75 shown and a size of 200, 50 stay free at each end.
    const double before = size * std::clamp((shownMin - scrollMin) / range, 0.0, 1.0);
    const double after = size * std::clamp((scrollMax - shownMax) / range, 0.0, 1.0);
    thumbRect = scrollBarRect;
    if (vertical) {
        thumbRect.bottom = lineStart.y - before;
        thumbRect.top = lineEnd.y + after;
    } else {
        thumbRect.left = lineStart.x + before;
        thumbRect.right = lineEnd.x - after;
    }
    FitThumb(thumbRect, scrollBarRect, vertical, GetMinThumbSize());

    thumbStartHandleRect = thumbEndHandleRect = {};
    if (!thumbHandles)
        return;
    const double handleSize = 5 * GetScaleAlong();
    thumbStartHandleRect = thumbEndHandleRect = thumbRect;
    if (vertical) {
        thumbStartHandleRect.top = thumbRect.bottom - handleSize;
        thumbEndHandleRect.bottom = thumbRect.top + handleSize;
    } else {
        thumbStartHandleRect.right = thumbRect.left + handleSize;
        thumbEndHandleRect.left = thumbRect.right - handleSize;
    }
}

// Pulls one end of the thumb, handle 0 being the bottom or left one, and turns the new thumb back
// into a display range. grabOffset is the distance from the mouse outwards to the thumb's edge, so
// the edge doesn't jump to the mouse.
BOOL CZynChartAxis::DragThumbHandle(int handle, const CZynPoint& point, double grabOffset)
{
    const double range = scrollMax - scrollMin, size = std::abs(GetAxisSize());
    if (scrollBarRect.IsRectEmpty() || !CanZoom() || !thumbHandles || range == 0 || size == 0)
        return FALSE;

    const BOOL vertical = IsVertical(), isStart = handle == 0;
    CZynRect thumb = thumbRect;
    if (vertical)
        (isStart ? thumb.bottom : thumb.top) = isStart ? point.y + grabOffset : point.y - grabOffset;
    else
        (isStart ? thumb.left : thumb.right) = isStart ? point.x - grabOffset : point.x + grabOffset;
    FitThumb(thumb, scrollBarRect, vertical, GetMinThumbSize());
    const double length = vertical ? thumb.Height() : thumb.Width();
    if (length == (vertical ? thumbRect.Height() : thumbRect.Width()))
        return FALSE;

    // Distances of the thumb's ends from the ends of the axis.
    double before =
        vertical ? std::max(lineStart.y, lineEnd.y) - thumb.bottom : thumb.left - std::min(lineStart.x, lineEnd.x);
    double after =
        vertical ? thumb.top - std::min(lineStart.y, lineEnd.y) : std::max(lineStart.x, lineEnd.x) - thumb.right;
    // The distances were taken by place on the screen; on a reversed axis the low values lie at
    // the other end.
    if (isReversed)
        std::swap(before, after);
    // Stored before the chart is told, since UpdateScrollBarRects keeps this rectangle during the
    // drag. With a scroll range of 0 to 200 over a length of 100, distances of 10 and 20 then show
    // 20 to 160.
    thumbRect = thumb;
    SaveState();
    SetFixedDisplayRange(scrollMin + before * range / size, scrollMax - after * range / size);
    if (ownerChart)
        ownerChart->OnAxisZoomed(this);
    return TRUE;
}
