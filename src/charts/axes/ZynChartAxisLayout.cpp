// Where the axis stands: its line, the labels beside it, its title.

#include <algorithm>
#include <cmath>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"

// --- Direction and sizes

void CZynChartAxis::SetVertical(BOOL vertical)
{
    // A depth axis is neither upright nor horizontal, so SetVertical and SwapDirection leave it as
    // it is.
    const int component = GetComponentIndex();
    if (component == ZYN_CHART_VALUE_Z)
        return;
    isVertical = vertical;
    // The title runs along its axis, so on an upright one it is turned by 90 degrees.
    titleStyle.m_textFormat.SetDrawingAngle(vertical ? 90 : 0);
    // Numbers in a column end at the axis.
    labelStyle.m_textFormat.SetTextAlignment(!vertical     ? ZynTextCenter
                                             : isSecondary ? ZynTextLeading
                                                           : ZynTextTrailing);
    if (component == ZYN_CHART_VALUE_X && ownerChart && ownerChart->GetDiagram3D()) // also while it isn't shown
        ownerChart->GetDiagram3D()->SetXAxisHorizontal(!vertical);
}

void CZynChartAxis::SwapDirection()
{
    SetVertical(!IsVertical());
}

// Thumbnails get marks of half the length. The unscaled length is for callers that do the scaling
// themselves or don't need it.
int CZynChartAxis::GetMajorTickLength(BOOL scaled) const
{
    const double length = scaled ? majorTickLength * GetScaleAcross() : majorTickLength;
    return ClampToInt(thumbnailMode ? length / 2 : length);
}

int CZynChartAxis::GetMinorTickLength(BOOL scaled) const
{
    const double length = scaled ? minorTickLength * GetScaleAcross() : minorTickLength;
    return ClampToInt(thumbnailMode ? length / 2 : length);
}

// This is the distance from the line to the labels, not the width of the line. CalcLabelsRect and
// GetRoomOutside both use it, so the room reserved matches the place where the labels go.
double CZynChartAxis::GetAxisThickness() const
{
    if (!ownerChart)
        return majorTickLength + labelGap;
    const double gap = GetScaleAcross() * labelGap;
    // Beside solid walls a fixed distance of 6, scaled, takes the place of the length of the
    // marks.
    if (IsChart3D() && ownerChart->GetDiagram3D() && ownerChart->GetDiagram3D()->m_bThickWall)
        return thumbnailMode ? gap : gap + GetScaleAcross() * 6;
    return GetMajorTickLength() + gap;
}

void CZynChartAxis::SetScaleRatio(const CZynSize& ratio)
{
    titleStyle.SetScaleRatio(ratio);
    labelStyle.SetScaleRatio(ratio);
    lineStyle.m_szScaleRatio = majorGridStyle.m_szScaleRatio = minorGridStyle.m_szScaleRatio = ratio;
}

// Tells whether the wish is now in force. It is refused while a saved range is in use, and
// switching on also fails where the axis can't do it.
BOOL CZynChartAxis::SetDisplayDataBetweenTickMarks(BOOL on, BOOL redraw)
{
    if (rangeSaved)
        return FALSE;
    // The state in effect is compared, not the flag, so the chart is laid out again only if
    // something really changes.
    const BOOL before = IsDisplayDataBetweenTickMarks();
    pointsBetweenTicks = on && CanDisplayDataBetweenTickMarks();
    if (before != IsDisplayDataBetweenTickMarks() && ownerChart) {
        if (!intervalMode)
            ownerChart->SetDirtySeries();
        ownerChart->SetDirty(TRUE, redraw);
    }
    return pointsBetweenTicks == on;
}

// --- The line

double CZynChartAxis::GetCrossValue(BOOL inScreen)
{
    CZynChartAxis* crossing = GetPerpendicularAxis();
    if (!crossing)
        return 0;
    // In interval mode the value is read back from the end of the line instead of taken from the
    // shown range.
    const auto atStart = [crossing] {
        return crossing->intervalMode ? crossing->PointToValue(crossing->lineStart) : crossing->shownMin;
    };
    const auto atEnd = [crossing] {
        return crossing->intervalMode ? crossing->PointToValue(crossing->lineEnd) : crossing->shownMax;
    };

    double value = 0;
    // In space the side alone decides, whatever the crossing mode. An unset side leaves the value
    // at 0.
    if (crossingMode == CrossAtDefaultSide || IsChart3D()) {
        if (side == SideLeft || side == SideBottom || side == SideDepthNear)
            value = crossing->shownMin;
        else if (side != SideUnset)
            value = crossing->PointToValue(crossing->lineEnd);
    } else if (crossingMode == CrossAtValue) {
        value = crossingValue;
    } else if (crossingMode == CrossAtMaximum) {
        value = atEnd();
    } else if (crossingMode == CrossAtMinimum) {
        value = atStart();
    } else if (crossingMode == CrossAuto) {
        // A range on both sides of zero is crossed at 0, or at 1 if that axis isn't numeric.
        // Otherwise the end nearest to zero is taken: -10 for -50 to -10, and 20 for 20 to 80.
        if (crossing->shownMin < 0 && crossing->shownMax > 0)
            value = crossing->IsNumeric() ? 0 : 1;
        else
            value = crossing->shownMax < 0 ? atEnd() : atStart();
    }
    return inScreen ? crossing->ValueToPoint(value, TRUE) : value;
}

// Settles first where the line stands across its direction, then lets UpdateAxisPos set its ends,
// and finally puts the scroll bar beside it. A secondary axis reads the line and the labels of its
// opposite, so that one has to be laid out before.
void CZynChartAxis::CalcAxisPos(const CZynRect& area, BOOL keepPrevious)
{
    if (IsChart3D())
        return;
    const BOOL vertical = IsVertical();
    if (!ownerChart) {
        lineStart = {area.left, area.bottom};
        lineEnd = vertical ? CZynPoint(area.left, area.top) : CZynPoint(area.right, area.bottom);
        return;
    }

    double across = GetCrossValue(TRUE);
    // The edges are sorted first because std::clamp requires the lower limit not to exceed the
    // upper one. A crossing value out of view thus puts the line on the nearest edge.
    across = vertical ? std::clamp(across, std::min(area.left, area.right), std::max(area.left, area.right))
                      : std::clamp(across, std::min(area.top, area.bottom), std::max(area.top, area.bottom));

    // Two axes with their labels on one side stand beside each other.
    CZynChartAxis* opposite = isSecondary ? GetOppositeAxis() : nullptr;
    if (opposite && opposite->IsAxisVisible() && !opposite->labelsRect.IsRectEmpty()) {
        const auto isLow = [](const CZynChartAxis* axis) {
            return axis->labelPlacement == LabelsLow || axis->labelsForcedLow;
        };
        const CZynRect& labels = opposite->labelsRect;
        if (labelPlacement == LabelsHigh && opposite->labelPlacement == LabelsHigh)
            across = vertical ? labels.right + GetMajorTickLength() : labels.top - GetMajorTickLength();
        else if (isLow(this) && isLow(opposite))
            across = vertical ? labels.left - GetMajorTickLength() : labels.bottom + GetMajorTickLength();
    }

    // The kept ends serve as the measure for later calls without this flag, such as the one from
    // CalcLabelsRect.
    if (keepPrevious) {
        keptLineStart = lineStart;
        keptLineEnd = lineEnd;
    }
    lineStart.z = lineEnd.z = 0;
    (vertical ? lineStart.x : lineStart.y) = across;
    (vertical ? lineEnd.x : lineEnd.y) = across;
    UpdateAxisPos(area);

    // Of points with a fixed width the newest stay in view when there is more or less room.
    const double keptSize = vertical ? keptLineStart.y - keptLineEnd.y : keptLineEnd.x - keptLineStart.x;
    // A difference of up to half a unit counts as rounding. The comparison needs the new ends of
    // the line, so it can't move before UpdateAxisPos.
    if (!keepPrevious && intervalMode && rangeFixed && rangeSaved && std::abs(keptSize - GetAxisSize()) > 0.5)
        rangeFixed = minFixed = FALSE;

    // Both are emptied before the test for visibility, so a bar that has disappeared leaves
    // nothing behind to be hit.
    scrollBarRect = {};
    if (!ownerChart || !ownerChart->IsDraggingThumbEnd(this)) // its end stays with the mouse
        thumbRect = {};
    if (!IsScrollBarVisible())
        return;
    const double thickness = GetScrollBarSize();
    scrollBarRect = CZynRect(lineStart.x, lineEnd.x, lineStart.y, lineEnd.y);
    scrollBarRect.NormalizeRect();
    if (vertical) {
        // On the right edge of the plot the bar lies to the right of the line, otherwise to the
        // left. With a thickness of 12, a line on the edge at 500 gives 500 to 512, and one at 40
        // gives 28 to 40.
        scrollBarOuter = across >= area.right;
        scrollBarRect.left = scrollBarOuter ? across : across - thickness;
        scrollBarRect.right = scrollBarRect.left + thickness;
    } else {
        scrollBarOuter = across <= area.top;
        scrollBarRect.top = scrollBarOuter ? across - thickness : across;
        scrollBarRect.bottom = scrollBarRect.top + thickness;
    }
    UpdateScrollBarRects();
}

void CZynChartAxis::UpdateAxisPos(const CZynRect& area)
{
    const BOOL vertical = IsVertical();
    const BOOL isWhole = startOffsetPercent == 0 && endOffsetPercent == 0;
    // A secondary axis that isn't split takes over the ends of its opposite, so both have the same
    // length. They are exchanged if just one of the two is reversed.
    CZynChartAxis* opposite = isSecondary && isWhole ? GetOppositeAxis() : nullptr;
    if (opposite) {
        (vertical ? lineStart.y : lineStart.x) = vertical ? opposite->lineStart.y : opposite->lineStart.x;
        (vertical ? lineEnd.y : lineEnd.x) = vertical ? opposite->lineEnd.y : opposite->lineEnd.x;
        if (opposite->isReversed != isReversed)
            vertical ? std::swap(lineStart.y, lineEnd.y) : std::swap(lineStart.x, lineEnd.x);
    } else {
        // The gap is taken off at the end only, so two neighbours don't both leave it. On a height
        // of 400 with a gap of 10, the part with an end offset of 50 runs from 400 to 210, and the
        // part with a start offset of 50 from 200 to 0.
        const double gap = endOffsetPercent != 0 ? GetAxisPartGap() : 0;
        const double length = vertical ? area.Height() : area.Width();
        const double first = startOffsetPercent * length / 100, last = endOffsetPercent * length / 100 + gap;
        double& start = vertical ? lineStart.y : lineStart.x;
        double& end = vertical ? lineEnd.y : lineEnd.x;
        start = vertical ? area.bottom - first : area.left + first;
        end = vertical ? area.top + last : area.right - last;
        if (isReversed)
            std::swap(start, end);
    }
    // This mode overrides the position across that CalcAxisPos has set before.
    if (crossingMode == CrossAtPlotEdge) {
        if (vertical)
            lineStart.x = lineEnd.x = side == SideRight ? area.right : area.left;
        else
            lineStart.y = lineEnd.y = side == SideTop ? area.top : area.bottom;
    }
    // The segments are laid out along the line, so its ends must be final, including any exchange.
    if (!segmentList.empty())
        CalcSegmentPositions();
}

// --- Labels

BOOL CZynChartAxis::IsOutwardLow()
{
    const CZynChartAxis* crossing = GetPerpendicularAxis();
    // The maximum of a reversed axis is where others have their minimum.
    if (crossing && crossing->isReversed)
        return isSecondary || crossingMode == CrossAtMaximum;
    // At the maximum of the crossing axis the outside is the high side, right or top.
    return crossingMode != CrossAtMaximum;
}

BOOL CZynChartAxis::AreLabelsLow()
{
    // Being forced low goes before any placement, even LabelsHigh. Without a placement at one side
    // the labels go where the outside is.
    if (labelsForcedLow || labelPlacement == LabelsLow)
        return TRUE;
    return labelPlacement != LabelsHigh && IsOutwardLow();
}

BOOL CZynChartAxis::HasLabels()
{
    return (labelPlacement != LabelsNone || labelsForcedLow) && CanShowLabels() && IsAxisVisible() &&
           GetPerpendicularAxis();
}

// Needs the size from CalcMaxLabelSize. CalcAxisPos has to run first, as the labels are measured
// from the line and make way for the scroll bar.
void CZynChartAxis::CalcLabelsRect(const CZynRect& area)
{
    CalcAxisPos(area, FALSE);
    labelsRect = {};
    if (!HasLabels()) {
        // The hook is called on this path too, with an empty rectangle.
        OnAfterCalcLabelsRect();
        return;
    }

    const BOOL vertical = IsVertical(), isLow = AreLabelsLow();
    const BOOL isBesideLine = labelPlacement == LabelsNextToAxis && !labelsForcedLow;
    const double size = vertical ? largestLabelSize.cx : largestLabelSize.cy, gap = GetAxisThickness();
    // Upwards or to the right, or the other way.
    const double direction = (vertical ? !isLow : isLow) ? 1 : -1;
    double from = vertical ? lineStart.x : lineStart.y;
    if (!isBesideLine)
        from = vertical ? (isLow ? area.left : area.right) : (isLow ? area.bottom : area.top);
    CZynChartAxis* opposite = isSecondary ? GetOppositeAxis() : nullptr;
    if (opposite && opposite->AreLabelsLow() == isLow && !opposite->labelsRect.IsRectEmpty()) {
        const CZynRect& labels = opposite->labelsRect;
        const double beyond = vertical ? (isLow ? labels.left : labels.right) : (isLow ? labels.bottom : labels.top);
        // The labels start outside those of the opposite axis, but only if these reach further
        // out. On the left, with the start at 60 and the other labels down to 20, (20 - 60) * -1 =
        // 40 is positive, so the start moves to 20 less the gap.
        if ((beyond - from) * direction > 0)
            from = beyond + gap * direction;
    }
    double start = from + gap * direction, end = start + size * direction;
    // scrollBarOuter means right or top, which is the high side. If the bar is on the side of the
    // labels, they move past it by its full size.
    if (!scrollBarRect.IsRectEmpty() && !scrollBarOuter == !!isLow) {
        start += GetScrollBarSize() * direction;
        end += GetScrollBarSize() * direction;
    }
    labelsRect = vertical ? CZynRect(start, end, lineEnd.y, lineStart.y) : CZynRect(lineStart.x, lineEnd.x, start, end);
    labelsRect.NormalizeRect();
    OnAfterCalcLabelsRect();
}

// Adds up what labels and scroll bar need beyond the edge of the plot area. The title is not part
// of it; CalcTitleRect reserves that room.
double CZynChartAxis::GetRoomOutside(const CZynRect& area)
{
    if (!IsAxisVisible())
        return 0;
    const BOOL vertical = IsVertical(), isLow = AreLabelsLow(), hasLabels = HasLabels();
    double room = 0;
    if (hasLabels)
        room += GetAxisThickness() + (vertical ? largestLabelSize.cx : largestLabelSize.cy);
    if (IsScrollBarVisible())
        room += GetScrollBarSize();

    // What stands beside a line inside the plot area needs less room outside of it, or none.
    const BOOL isBesideLine = !hasLabels || (labelPlacement == LabelsNextToAxis && !labelsForcedLow);
    if (isBesideLine && shownUnitCount > 0 && crossingMode != CrossAtPlotEdge) {
        const double across = GetCrossValue(TRUE);
        const double inside = vertical ? (isLow ? across - area.left : area.right - across)
                                       : (isLow ? area.bottom - across : across - area.top);
        room -= std::clamp(inside, 0.0, room);
    }
    return room;
}

// Moves the edge on the side of the labels inwards. A secondary axis whose labels share the side
// of its opposite asks for room for both.
void CZynChartAxis::AdjustPlotArea(CZynRect& area, const CZynRect& outer)
{
    double room = GetRoomOutside(area);
    if (room <= 0)
        return;
    const BOOL isLow = AreLabelsLow();
    CZynChartAxis* opposite = isSecondary ? GetOppositeAxis() : nullptr;
    if (opposite && opposite->AreLabelsLow() == isLow)
        if (const double other = opposite->GetRoomOutside(area); other > 0)
            room += other + opposite->GetAxisThickness();
    // Long names are cut where nothing would be left of the plot.
    room = std::min(room, IsVertical() ? outer.Width() / 2 : outer.Height() * 2 / 3);

    // An edge moves inwards only, so the largest need of several axes counts: with the outer edge
    // at 0 and a room of 60, a left edge at 40 moves to 60, but one at 70 stays. The inner limit
    // keeps the area from turning inside out.
    if (IsVertical() && isLow)
        area.left = std::max(area.left, std::min(outer.left + room, area.right));
    else if (IsVertical())
        area.right = std::min(area.right, std::max(outer.right - room, area.left));
    else if (isLow)
        area.bottom = std::min(area.bottom, std::max(outer.bottom - room, area.top));
    else
        area.top = std::max(area.top, std::min(outer.top + room, area.bottom));
}

// --- The title. It stands outside of everything that belongs to the axes of its side.

void CZynChartAxis::CalcTitleRect(CZynGraphicsManager* manager, CZynRect& area, const CZynRect& outer, BOOL secondPass)
{
    // The first pass stores the size of the title and takes its room from the area; the second
    // gives it its place once the line and the labels are known. The second must keep the
    // rectangle, because an empty one means that the title was left out.
    if (!secondPass)
        titleRect = {};
    if (!ownerChart || ownerChart->GetAxisNameRect(this, titleRect) || !titleShown || !IsAxisVisible())
        return;
    const CZynSize size = ownerChart->CalcAxisNameSize(manager, this);
    if (size.IsEmpty())
        return;

    const double gap = titleGap * GetScaleAcross();
    // In space just the size is stored, at the origin. An upright axis takes room on both sides of
    // the area.
    if (IsChart3D()) {
        if (IsVertical() ? size.cy > area.Height() : size.cx > area.Width())
            return;
        if (IsVertical()) {
            const double room = size.cx + labelGap * GetScaleAcross() + gap;
            area.left += room;
            area.right -= room;
        } else {
            // The title of the depth axis shares the strip below the box, so the higher of the two
            // is reserved.
            const CZynChartAxis* depth = ownerChart->GetChartAxis(ZynAxisZ);
            area.bottom -= std::max(size.cy, depth && depth != this ? depth->titleRect.Height() : 0.0);
        }
        titleRect = CZynRect(CZynPoint(), size);
        return;
    }

    if (!secondPass) {
        // A name that is longer than its side, or than the axis' part of it, is left out.
        const double share = (100 - startOffsetPercent - endOffsetPercent) / 100;
        // An axis with an end offset of 50 has half the side: of a height of 400 it gets 200, and
        // a name 220 long is left out.
        if (IsVertical() ? size.cy > area.Height() * share : size.cx > area.Width() * share)
            return;
        titleRect = CZynRect(CZynPoint(), size);
        if (IsVertical() && isSecondary)
            area.right = std::min(area.right, outer.right - size.cx - gap - 1);
        else if (IsVertical())
            area.left = std::max(area.left, outer.left + size.cx + gap + 1);
        else if (isSecondary)
            area.top = std::max(area.top, outer.top + size.cy + gap + 1);
        else
            area.bottom = std::min(area.bottom, outer.bottom - size.cy - gap - 1);
        return;
    }

    // By now labels may have taken some of its room, and a neighbour's name begins where the part ends.
    const double length = std::abs(GetAxisSize()) + GetAxisPartGap(), needed = IsVertical() ? size.cy : size.cx;
    if ((startOffsetPercent != 0 || endOffsetPercent != 0) && needed > length)
        titleRect = {};
    if (titleRect.IsRectEmpty())
        return;
    const CZynRect& plotArea = ownerChart->m_rectPlotArea;
    const CZynPoint middle = (lineStart + lineEnd) / 2;
    if (IsVertical()) {
        // A name longer than the plot may use the height of the whole chart, but not that of the
        // chart's title.
        CZynRect side = size.cy > plotArea.Height() ? ownerChart->m_rect : plotArea;
        side.top = std::max(side.top, ownerChart->m_rectTitle.bottom);
        const double left = isSecondary ? plotArea.right + gap : plotArea.left - gap - size.cx;
        // If the name is longer than the side, the limits would be the wrong way round for
        // std::clamp; this makes both of them the top.
        const double lowest = std::max(side.bottom - size.cy, side.top);
        titleRect = CZynRect(CZynPoint(left, std::clamp(middle.y - size.cy / 2, side.top, lowest)), size);
        if (CZynRect().IntersectRect(titleRect, ownerChart->m_rectDataTable))
            titleRect = {};
    } else {
        const CZynRect& side = size.cx > plotArea.Width() ? ownerChart->m_rect : plotArea;
        const double top = isSecondary ? plotArea.top - gap - size.cy : plotArea.bottom + gap;
        const double last = std::max(side.right - size.cx, side.left);
        titleRect = CZynRect(CZynPoint(std::clamp(middle.x - size.cx / 2, side.left, last), top), size);
        CZynRect labels = labelsRect;
        // The labels are made smaller by the gap and 2 more at top and bottom, so that slight
        // contact doesn't cost the axis its title.
        labels.DeflateRect(0, gap + 2);
        if (CZynRect().IntersectRect(titleRect, labels)) // they are longer than there is room for
            titleRect = {};
    }
}

// --- Rectangles

CZynRect CZynChartAxis::GetBounds(BOOL withLabels, BOOL withTicks, BOOL withScrollBar)
{
    CZynRect bounds(lineStart.x, lineEnd.x, lineStart.y, lineEnd.y);
    bounds.NormalizeRect();
    if (withTicks)
        IsVertical() ? bounds.InflateRect(GetMajorTickLength(), 0) : bounds.InflateRect(0, GetMajorTickLength());
    // Taking the outermost edges also works for the bare line, whose rectangle has no width or no
    // height.
    const auto include = [&bounds](const CZynRect& rect) {
        bounds = {std::min(bounds.left, rect.left), std::max(bounds.right, rect.right), std::min(bounds.top, rect.top),
                  std::max(bounds.bottom, rect.bottom)};
    };
    if (withLabels && (labelPlacement != LabelsNone || labelsForcedLow) && !labelsRect.IsRectEmpty())
        include(labelsRect);
    if (withScrollBar && !scrollBarRect.IsRectEmpty())
        include(scrollBarRect);
    return bounds;
}

// Limits the rectangle along the direction of the axis. The ends are sorted since a line may run
// either way.
static void NarrowTo(CZynRect& rect, const CZynChartAxis& axis)
{
    if (axis.IsVertical()) {
        rect.top = std::max(rect.top, std::min(axis.lineStart.y, axis.lineEnd.y));
        rect.bottom = std::min(rect.bottom, std::max(axis.lineStart.y, axis.lineEnd.y));
    } else {
        rect.left = std::max(rect.left, std::min(axis.lineStart.x, axis.lineEnd.x));
        rect.right = std::min(rect.right, std::max(axis.lineStart.x, axis.lineEnd.x));
    }
}

// The part of the plot area that this axis and the one it crosses span together, which is the pane
// of a split axis. Without a crossing axis or a chart it is empty.
CZynRect CZynChartAxis::GetAxisPlotRect()
{
    const CZynChartAxis* crossing = GetPerpendicularAxis();
    if (!crossing || !ownerChart)
        return {};
    CZynRect rect = ownerChart->m_rectPlotArea;
    NarrowTo(rect, *this);
    NarrowTo(rect, *crossing);
    return rect;
}
