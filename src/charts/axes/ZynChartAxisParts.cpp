// Parts of an axis that share the plot area, one beyond the other.

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"

// Finds the plot areas of the axes that cross this one and returns their union. When the crossing
// axis is split, each part contributes its own piece. Rectangles already in the array count too.
CZynRect CZynChartAxis::CollectPlotRects(CArray<CZynRect, const CZynRect&>& rects)
{
    if (ownerChart)
        for (CZynChartAxis* axis : ownerChart->GetAxes()) {
            // The negations make two BOOLs comparable even if true is stored as different numbers.
            if (axis == this || !axis->IsVertical() == !IsVertical() || axis->GetPerpendicularAxis() != this)
                continue;
            CZynRect rect = axis->GetAxisPlotRect();
            rect.NormalizeRect();
            rects.Add(rect);
        }
    if (rects.IsEmpty())
        rects.Add(GetAxisPlotRect());

    CZynRect all;
    for (int i = 0; i < rects.GetSize(); ++i)
        all.UnionRect(all, rects[i]);
    return all;
}

// Splits this axis's range and gives one piece to a new axis. percent is the share of the piece at
// the far end, whichever axis gets it: with 30 on a full axis, farEnd gives the new part 70 to
// 100; otherwise the new part gets 0 to 70 and this axis keeps the rest.
CZynChartAxis* CZynChartAxis::Split(double percent, int gap, CRuntimeClass* axisClass, BOOL farEnd)
{
    if (!ownerChart)
        return nullptr;
    // Held here until the cast proves it an axis, so an object of another class is deleted on
    // return.
    std::unique_ptr<CObject> object((axisClass ? axisClass : GetRuntimeClass())->CreateObject());
    auto* part = DYNAMIC_DOWNCAST(CZynChartAxis, object.get());
    if (!part)
        return nullptr;
    object.release();

    percent = std::clamp(percent, 1.0, 99.0);
    partGap = gap;
    part->ownerChart = ownerChart;
    part->SetDefaultPosition(side);
    part->axisId = ownerChart->GetNextCustomAxisId();
    part->CommonInit();
    part->SetVertical(IsVertical()); // beside lying bars values run along the chart
    part->zoomAllowed = FALSE;
    part->partGap = gap;
    ownerChart->AddAxis(part);

    // Only the range this axis still has is divided, so a part can be split again.
    const double own = 100 - startOffsetPercent - endOffsetPercent;
    if (farEnd) {
        part->endOffsetPercent = endOffsetPercent;
        part->startOffsetPercent = startOffsetPercent + own * (100 - percent) / 100;
        // End offsets count from the far end, hence the complement to 100.
        endOffsetPercent = 100 - part->startOffsetPercent;
        part->nextPart = this;
        part->previousPart = previousPart;
        // The old neighbour must be linked to the new part before the own link is overwritten.
        // Previous parts lie towards the far end.
        if (previousPart)
            previousPart->nextPart = part;
        previousPart = part;
    } else {
        part->startOffsetPercent = startOffsetPercent;
        startOffsetPercent += own * (100 - percent) / 100;
        // Relies on the start offset having just been moved, so that both parts meet.
        part->endOffsetPercent = 100 - startOffsetPercent;
        part->previousPart = this;
        part->nextPart = nextPart;
        if (nextPart)
            nextPart->previousPart = part;
        nextPart = part;
    }
    return part;
}

// Moving the end along the axis lengthens it, moving the start the same way shortens it: a length
// of 100 with its start moved by 95 leaves 5, which is refused.
BOOL CZynChartAxis::CanResize(const CZynPoint& offset, BOOL atEnd)
{
    constexpr double Shortest = 10;
    const double growth = IsVertical() ? -offset.y : offset.x;
    return std::abs(GetAxisSize()) + (atEnd ? growth : -growth) > Shortest;
}

void CZynChartAxis::SetAxisOffsets(double start, double end, int gap)
{
    startOffsetPercent = start;
    endOffsetPercent = end;
    partGap = gap;
    if (ownerChart)
        ownerChart->SetDirty(TRUE);
}

double CZynChartAxis::GetAxisPartGap() const
{
    return partGap * GetScaleAlong();
}

// Turns a drag into the percentage left free between the moved end and the edge of the plot area.
// Only this axis changes; neighbours keep their offsets.
BOOL CZynChartAxis::UpdateAxisOffsets(const CZynPoint& offset, BOOL atEnd, const CZynRect& plotArea)
{
    const BOOL vertical = IsVertical();
    const double length = vertical ? plotArea.Height() : plotArea.Width();
    if ((vertical ? offset.y : offset.x) == 0 || length <= 0)
        return FALSE;
    const CZynRect bounds = GetBounds(FALSE, FALSE, FALSE);
    // The gap counts only where the axis already ends short of the edge.
    const double gap = endOffsetPercent != 0 ? GetAxisPartGap() : 0;
    double free;
    // With 60 free below a vertical axis in a plot 400 high, a drag of the start by -20 leaves 80
    // free, so 20 percent.
    if (atEnd)
        free = vertical ? offset.y - gap + bounds.top - plotArea.top : plotArea.right - offset.x - gap - bounds.right;
    else
        free = vertical ? plotArea.bottom - bounds.bottom - offset.y : bounds.left + offset.x - plotArea.left;
    (atEnd ? endOffsetPercent : startOffsetPercent) = std::clamp(free * 100 / length, 0.0, 100.0);
    return TRUE;
}
