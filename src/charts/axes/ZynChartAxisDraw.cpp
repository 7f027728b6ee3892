// The axis on the screen: line, marks, grid lines, bands, labels and scroll bar.

#include <algorithm>
#include <cmath>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ScaleWalk.h"
#include "graphics/ZynEngine3D.h"

// Behind the last value, where the walk goes one step too far.
static BOOL IsPastEnd(const CZynChartAxis& axis, const CZynPoint& point, const ScaleWalk& walk)
{
    // The slack of a millionth of a unit absorbs rounding, so a value that should equal the end
    // still counts as inside. In interval mode the callers rely on the walk itself to stop.
    if (axis.intervalMode || walk.value <= walk.end + walk.unit * 1e-6)
        return FALSE;
    const CZynPoint &start = axis.lineStart, &end = axis.lineEnd;
    // The sign of the product follows the direction of the line, so a reversed axis needs no case
    // of its own. Upright from y = 300 to y = 100, a point at 90 gives (90 - 100) * (300 - 100) =
    // -2000 and is past the end; reversed, from 100 to 300, a point at 310 gives 10 * -200,
    // negative too.
    return axis.IsVertical() ? (point.y - end.y) * (start.y - end.y) < 0 : (point.x - end.x) * (end.x - start.x) > 0;
}

// In three dimensions with solid walls a value counts where it lies in the box.
static BOOL IsInView(CZynChartAxis& axis, const CZynPoint& point, double value)
{
    // Without a 3D diagram or without its solid walls, the point on the axis line decides, as it
    // does on a flat chart.
    const CZynChartDiagram3D* diagram = axis.IsChart3D() ? axis.ownerChart->GetDiagram3D() : nullptr;
    return diagram && diagram->m_bThickWall ? axis.IsValueInBox3D(axis.ValueToPoint(value, TRUE))
                                            : axis.IsPointOnAxis(point);
}

// On a logarithmic axis the parts of a unit follow from its base.
static int GetMinorCount(CZynChartAxis& axis)
{
    // Base 10 gives nine parts, base 2 gives one. The result is at least 1 because the callers
    // divide the unit by it.
    return std::max(axis.IsLogScale() ? ClampToInt(axis.logBase - 1) : axis.minorPerMajor, 1);
}

// Every so many units are named.
static int GetLabelStep(const CZynChartAxis& axis, double distance)
{
    // What counts is how much room a label takes along the axis: its height on an upright axis,
    // its width on the other.
    const double extent = axis.IsVertical() ? axis.largestLabelSize.cy : axis.largestLabelSize.cx;
    const BOOL isThinned = axis.labelThinning && !axis.IsChart3D() && distance < extent;
    // Labels 44 wide at marks 20 apart give 2.2, so 2 + 1 = 3: every third is named, and 60 is
    // room enough for 44. A distance of practically zero gives 1 instead of a division by it.
    return isThinned && distance > 1e-9 ? ClampToInt(std::min(extent / distance, 1e6)) + 1 : 1;
}

namespace
{

// Marks of very many values would run together; they stand where the labels do.
class DenseMarks
{
public:
    DenseMarks(CZynChartAxis& axis, double unit) : m_axis(axis)
    {
        // Marks closer than three scaled units count as dense. The negated comparison also turns
        // away a distance that is not a number. Each early return leaves m_step at 1, which keeps
        // all marks.
        const double apart = 3 * axis.GetScaleAlong(), distance = std::abs(axis.ValueSpanToSize(unit));
        if (axis.IsChart3D() || axis.IsLogScale() || axis.HasScaleBreaks() || !(distance > 1e-9) || distance >= apart)
            return;
        // The larger step wins. With marks 0.5 apart and a limit of 3, six units are needed; if
        // the labels stand at every ninth unit, the marks go there too.
        m_step = std::max(GetLabelStep(axis, distance), ClampToInt(std::min(std::ceil(apart / distance), 1e6)));
    }
    // To be asked for one value after the other.
    BOOL LeavesOut(double value)
    {
        // The order of the conditions matters: the count moves on only for values that are in view
        // and marked, the same ones OnDrawAxisLabels counts. With a step of 3 the counts 0, 3 and
        // 6 stay, so the first such value keeps its mark.
        return m_step > 1 && IsInView(m_axis, m_axis.PointFromValue(value, TRUE), value) && m_axis.IsMarked(value) &&
               m_count++ % m_step != 0;
    }

private:
    CZynChartAxis& m_axis;
    int m_step = 1;
    int m_count = 0;
};

}

// --- Line and marks

void CZynChartAxis::OnDrawAxisLine(CZynGraphicsManager* manager)
{
    if (!ownerChart)
        return;
    // A line brush of the axis' own goes before the one of the theme.
    const CZynBrush& brush =
        lineStyle.m_brLine.IsFullyEmpty() ? ownerChart->m_theme.GetBrush(ZynBrushAxisLine) : lineStyle.m_brLine;
    const double width = lineStyle.GetScaledWidth();
    if (!IsChart3D()) {
        manager->DrawLine(lineStart, lineEnd, brush, width, &lineStyle.m_strokeStyle);
        return;
    }
    // In a 3D chart the line goes through the engine instead of the manager; without a diagram or
    // an engine nothing is drawn.
    CZynChartDiagram3D* diagram = ownerChart->GetDiagram3D();
    if (CZynEngine3D* engine = diagram ? diagram->GetEngine3D() : nullptr)
        engine->DrawLine(lineStart, lineEnd, brush, width, &lineStyle.m_strokeStyle);
}

// Walks from unit to unit and draws the major mark at each value, followed by the minor marks up
// to the next one. The line comes last, so that it covers the inner ends of the marks.
void CZynChartAxis::OnDraw(CZynGraphicsManager* manager, const CZynRect& rect)
{
    if (!ownerChart || !IsAxisVisible())
        return;
    if (shownUnitCount == 0)
        OnDrawScrollBar(manager, scrollBarRect);
    if (majorUnit == 0 || (majorTicks == TickNone && minorTicks == TickNone)) {
        OnDrawAxisLine(manager);
        return;
    }

    const BOOL vertical = IsVertical(), in3D = IsChart3D();
    // Low means left of an upright axis and below a horizontal one. When a box is turned by 90
    // degrees or more, but less than 270, the outside of its upright axes changes sides.
    BOOL isOutwardLow = in3D ? !isSecondary : IsOutwardLow();
    if (const CZynChartDiagram3D* diagram = in3D && vertical ? ownerChart->GetDiagram3D() : nullptr)
        if (diagram->GetTurn() >= 90 && diagram->GetTurn() < 270)
            isOutwardLow = !isOutwardLow;
    const double barSize = IsScrollBarVisible() ? GetScrollBarSize() - 1 : 0;

    const auto drawTick = [&](double value, int style, double length, BOOL major) {
        const CZynPoint point = PointFromValue(value, TRUE);
        if (style == TickNone || !IsPointOnAxis(point) || !IsMarked(value))
            return;
        CZynPoint from = point, to = point;
        // Screen coordinates grow to the right and downwards, so "low" is the negative direction
        // for an upright axis and the positive one for a horizontal axis.
        double outward = (vertical ? !isOutwardLow : isOutwardLow) ? 1 : -1;
        // The reach grows by the size of the scroll bar if the mark points to the side where the
        // bar lies. CalcAxisPos sets scrollBarOuter for a bar to the right or on top, which
        // matches the signs compared here; without a bar barSize is 0.
        double reach = length;
        if (style != TickCross) {
            if (style == TickInside)
                outward = -outward;
            // Across the scroll bar, where that is in the way.
            if ((vertical ? outward > 0 : outward < 0) == !!scrollBarOuter)
                reach += barSize;
        }
        (vertical ? from.x : from.y) += outward * reach;
        // A crossing mark extends by the same length to both sides and takes no account of the
        // scroll bar.
        if (style == TickCross)
            (vertical ? to.x : to.y) -= outward * length;
        ownerChart->OnDrawTickMark(manager, from, to, lineStyle, value, major);
    };

    const int minorCount = GetMinorCount(*this);
    const BOOL isNumeric = IsNumeric();
    ScaleWalk walk(*this, 1);
    DenseMarks dense(*this, walk.unit);
    while (walk.Next()) {
        if (!dense.LeavesOut(walk.value))
            drawTick(walk.value, majorTicks, GetMajorTickLength(), TRUE);
        // Minor marks belong to the stretch after a value, and after the end there is none.
        if (minorTicks == TickNone || walk.value >= walk.end)
            continue;
        const double step = walk.unit / minorCount;
        // Numeric axes begin with 0, on the major value itself, so a minor mark stands there even
        // if major marks are off or left out. With a unit of 10 in five parts, 20 is followed by
        // 22, 24, 26 and 28. The slack keeps a mark that falls on the end.
        for (int i = isNumeric ? 0 : 1; i < minorCount; ++i)
            if (const double value = walk.value + i * step; value <= walk.end + step * 1e-6)
                drawTick(value, minorTicks, GetMinorTickLength(), FALSE);
    }
    OnDrawAxisLine(manager);
}

// --- Grid lines

void CZynChartAxis::DrawGridLines(CZynGraphicsManager* manager, const CZynRect& rect, BOOL major)
{
    std::vector<CRect>& hitRects = major ? majorGridRects : minorGridRects;
    const CZynChartLineFormat& format = major ? majorGridStyle : minorGridStyle;
    CZynChartAxis* crossing = GetPerpendicularAxis();
    if (shownUnitCount == 0 || !ownerChart || !IsAxisVisible() || !(major ? majorGridShown : minorGridShown) ||
        !crossing)
        return;
    // Every drawing collects the rectangles anew. On a 3D chart they stay empty, since drawLine
    // returns before it adds one.
    hitRects.clear();

    const BOOL vertical = IsVertical(), in3D = IsChart3D();
    CArray<CZynRect, const CZynRect&> panes;
    CollectPlotRects(panes);
    // The extent across the axis, used for the hit rectangles: the whole passed rectangle, or just
    // the length of the crossing axis.
    double from = vertical ? rect.left : rect.top, to = vertical ? rect.right : rect.bottom;
    if (gridToCrossingAxis) {
        from = vertical ? crossing->lineStart.x : crossing->lineStart.y;
        to = vertical ? crossing->lineEnd.x : crossing->lineEnd.y;
    }

    const auto drawLine = [&](double value) {
        const CZynPoint point = PointFromValue(value, TRUE);
        if (!IsInView(*this, point, value))
            return;
        if (in3D) {
            // The lowest and the highest value lie on edges of the box, where a line of the grid
            // would add nothing.
            if (value == shownMin || value == shownMax)
                return;
            // A line in space has two parts that meet in the corner: from the axis over the first
            // wall, then over the second wall to its far edge. Each wall can be switched off by
            // itself.
            CZynPoint corner, far;
            GetGridLinePoints3D(value, corner, far);
            if (gridOnFirstWall)
                ownerChart->OnDrawGridLine(manager, PointFromValue(value, TRUE, TRUE), corner, this, value, format,
                                           TRUE);
            if (gridOnSecondWall && crossing->IsAxisVisible())
                ownerChart->OnDrawGridLine(manager, corner, far, this, value, format, TRUE);
            return;
        }
        for (int i = 0; i < panes.GetSize(); ++i) {
            // With a single pane and no limit to the crossing axis, the line runs over the whole
            // passed rectangle; otherwise it is drawn pane by pane.
            const CZynRect pane = gridToCrossingAxis || panes.GetSize() > 1 ? panes[i] : rect;
            const CZynPoint start = vertical ? CZynPoint(pane.left, point.y) : CZynPoint(point.x, pane.top);
            const CZynPoint end = vertical ? CZynPoint(pane.right, point.y) : CZynPoint(point.x, pane.bottom);
            ownerChart->OnDrawGridLine(manager, start, end, this, value, format, major);
        }
        // One rectangle covers the line over all panes, widened by GridHitMargin to both sides so
        // that a thin line can be hit.
        CRect hit = vertical ? CRect(ClampToInt(from), ClampToInt(point.y) - GridHitMargin, ClampToInt(to),
                                     ClampToInt(point.y) + GridHitMargin)
                             : CRect(ClampToInt(point.x) - GridHitMargin, ClampToInt(from),
                                     ClampToInt(point.x) + GridHitMargin, ClampToInt(to));
        // An upright crossing axis runs from the bottom to the top, for instance from y = 300 to y
        // = 100. Its ends have to be put in order, or the rectangle would have a negative height.
        hit.NormalizeRect();
        hitRects.push_back(hit);
    };

    const int minorCount = GetMinorCount(*this);
    ScaleWalk walk(*this, major ? 1 : 0);
    DenseMarks dense(*this, walk.unit);
    while (walk.Next()) {
        if (IsPastEnd(*this, PointFromValue(walk.value, TRUE), walk))
            break;
        if (major) {
            // The mark of a break takes the place of the last line below it.
            const BOOL isBelowBreak = walk.segment && walk.segment->markShape != 0 &&
                                      walk.segment != &segmentList.back() &&
                                      walk.value + walk.segment->minorUnit > walk.end;
            // LeavesOut stands first because it counts. If it were asked for some of the values
            // only, the lines would fall out of step with the marks in OnDraw.
            const BOOL isLeftOut = dense.LeavesOut(walk.value) && walk.value < shownMax; // the last one is an edge
            // Below a break, the last line is the one from which another minor unit would pass the
            // end. In a segment that ends at 50 with a minor unit of 2, this holds for 50 (52 >
            // 50) but not for 45. The topmost segment has no break above it and keeps its last
            // line.
            if (!isBelowBreak && !isLeftOut)
                drawLine(walk.value);
            continue;
        }
        const double step = walk.unit / minorCount;
        // This starts at 0 for every kind of axis, unlike the marks in OnDraw, so minor lines also
        // lie on the major values.
        for (int i = 0; i < minorCount; ++i)
            if (const double value = walk.value + i * step; value <= walk.end + step * 1e-6)
                drawLine(value);
    }
}

void CZynChartAxis::OnDrawMajorGridLines(CZynGraphicsManager* manager, const CZynRect& rect)
{
    DrawGridLines(manager, rect, TRUE);
}

void CZynChartAxis::OnDrawMinorGridLines(CZynGraphicsManager* manager, const CZynRect& rect)
{
    DrawGridLines(manager, rect, FALSE);
}

// --- Bands

const CZynBrush& CZynChartAxis::GetBandFill(CZynGraphicsManager* manager) const
{
    if (!bandFill.IsFullyEmpty())
        return bandFill;
    // A manager that can't draw effects gets the plain brush of the theme. OnFillInterlace chooses
    // the brush of the first wall by the same test.
    const BOOL isPlain = !(manager->GetCapabilities() & ZynCanDrawEffects);
    return ownerChart->m_theme.GetBrush(isPlain ? ZynBrushPlainBand : ZynBrushBand);
}

// Fills the space between two successive values of the walk. The position of the earlier value is
// kept in the "previous" points, so a band is drawn when its second edge is reached.
void CZynChartAxis::OnFillInterlace(CZynGraphicsManager* manager, const CZynRect& rect)
{
    CZynChartAxis* crossing = GetPerpendicularAxis();
    if (shownUnitCount == 0 || !ownerChart || !IsAxisVisible() || !bandsShown || !crossing)
        return;
    const CZynBrush& fill = GetBandFill(manager);
    const BOOL isPlain = !(manager->GetCapabilities() & ZynCanDrawEffects);
    // This brush is for the first wall in space. Whether bandFill is set decides here too, so
    // bandFill2 is used even when it is empty itself.
    const CZynBrush& wallFill = !bandFill.IsFullyEmpty()
                                    ? bandFill2
                                    : ownerChart->m_theme.GetBrush(isPlain ? ZynBrushPlainWallBand : ZynBrushWallBand);

    const BOOL vertical = IsVertical(), in3D = IsChart3D();
    CArray<CZynRect, const CZynRect&> panes;
    CollectPlotRects(panes);
    double from = vertical ? rect.left : rect.top, to = vertical ? rect.right : rect.bottom;
    if (gridToCrossingAxis) {
        from = vertical ? crossing->lineStart.x : crossing->lineStart.y;
        to = vertical ? crossing->lineEnd.x : crossing->lineEnd.y;
    }

    const int period = std::max(bandStep, 1);
    // The first value merely opens a band, hence -1. Starting sinceFill one short of the period
    // fills the first band that is allowed: with firstBand 0 and a period of 2, bands 0, 2 and 4
    // are filled.
    int band = -1, sinceFill = period - 1;
    CZynPoint previous, previousCorner, previousFar;
    for (ScaleWalk walk(*this, pointsPerInterval + 1); walk.Next();) {
        const CZynPoint point = PointFromValue(walk.value, TRUE, in3D);
        if (IsPastEnd(*this, point, walk))
            break;
        // A skipped value is neither counted nor remembered, so the next band starts at the last
        // value that was in view. In interval mode values outside count as well; flat stripes are
        // then cut to the panes.
        if (!intervalMode && !IsInView(*this, point, walk.value))
            continue;
        CZynPoint corner, far;
        if (in3D)
            GetGridLinePoints3D(walk.value, corner, far);
        if (band >= firstBand && ++sinceFill == period) {
            sinceFill = 0;
            // The four points go around the band on the wall: along its earlier edge to the
            // corner, over to the later edge and back. Another order would make the sides cross.
            if (in3D) {
                if (bandsOnFirstWall)
                    ownerChart->OnFillAxisInterlace(
                        manager, CZynPolygonGeometry({previous, previousCorner, corner, point}), wallFill);
                if (bandsOnSecondWall && crossing->IsAxisVisible())
                    ownerChart->OnFillAxisInterlace(
                        manager, CZynPolygonGeometry({previousCorner, previousFar, far, corner}), fill);
            } else {
                CZynRect stripe =
                    vertical ? CZynRect(from, to, previous.y, point.y) : CZynRect(previous.x, point.x, from, to);
                // On an upright axis that isn't reversed the later value lies higher, with the
                // smaller y, so the edges have to be put in order before the stripe is
                // intersected.
                stripe.NormalizeRect();
                for (int i = 0; i < panes.GetSize(); ++i)
                    if (CZynRect part; part.IntersectRect(stripe, panes[i]))
                        ownerChart->OnFillAxisInterlaceRect(manager, part, fill);
            }
        }
        ++band;
        previous = point;
        previousCorner = corner;
        previousFar = far;
    }
}

// --- Labels

// From the left to the right: as far as the names of the upright axes and the legend.
static CZynRect GetLabelRoom(const CZynChartAxis& axis)
{
    CZynRect room = axis.ownerChart->m_rect;
    const CZynRect& labels = axis.labelsRect;
    // Only what shares some height with the labels and lies wholly to one side of them narrows the
    // room. With labels from 60 to 680 and a legend from 700, the room ends at 700; something that
    // overlaps them sideways changes nothing.
    const auto leaveOut = [&](const CZynRect& rect) {
        if (rect.IsRectEmpty() || rect.bottom <= labels.top || rect.top >= labels.bottom)
            return;
        if (rect.right <= labels.left)
            room.left = std::max(room.left, rect.right);
        else if (rect.left >= labels.right)
            room.right = std::min(room.right, rect.left);
    };
    for (const CZynChartAxis* other : axis.ownerChart->GetAxes())
        if (other->IsVertical()) {
            leaveOut(other->titleRect);
            leaveOut(other->labelsRect); // where the axis crosses the plot
        }
    leaveOut(axis.ownerChart->m_rectLegend);
    return room;
}

// A value gets its label if it is in view, is chosen by the thinning, says something new and
// doesn't overlap the label drawn before. The walk goes in one direction, so the earlier of two
// colliding labels stays.
void CZynChartAxis::OnDrawAxisLabels(CZynGraphicsManager* manager, const CZynRect& rect)
{
    if (shownUnitCount == 0 || !ownerChart || !HasLabels())
        return;
    const BOOL vertical = IsVertical(), in3D = IsChart3D(), isBetweenTicks = IsDisplayDataBetweenTickMarks();

    double unit = intervalMode ? pointsPerInterval : GetMajorUnit();
    if (!(unit > 0))
        unit = 1;
    ScaleWalk walk(*this, unit);
    // On a date axis the walk settles the unit, and everything below has to reckon with that one.
    if (dateValues)
        unit = walk.unit;
    // On a logarithmic axis the unit is multiplied by the lowest value shown to get a span; 1
    // takes the place of 0, which would give no span at all.
    const double distance = std::abs(ValueSpanToSize(IsLogScale() ? unit * (shownMin == 0 ? 1 : shownMin) : unit));
    const int every = GetLabelStep(*this, distance);
    // Zero means that no round time is used. The function below divides by it and is therefore
    // called for a positive time only.
    const double time = dateValues && every > 1 && !in3D ? GetRoundTime(every * unit, unit, shownMax - shownMin) : 0;
    // The same dates are named when the user moves them.
    const BOOL isDated = dateValues && !IsIndexedMode() && !in3D;
    // Rounding down keeps the result positive before zero as well: with a time of 0.5, the value
    // -0.1 gives -0.1 + 0.5 = 0.4.
    const auto getTimeSince = [time](double value) { return value - std::floor(value / time) * time; };
    // Half the distance moves a label from its mark to the middle of the space after it: 25 gives
    // 12. A reversed axis moves it the other way, and upright axes subtract it since y grows
    // downwards.
    const double center = !isBetweenTicks ? 0 : isReversed ? -std::trunc(distance / 2) : std::trunc(distance / 2);
    const CZynSize padding = labelStyle.GetContentPadding();

    const CZynRect room = vertical || in3D ? CZynRect() : GetLabelRoom(*this);
    int index = 0;
    CZynRect last;
    CString text, named, between;
    double namedValue = 0;
    while (walk.Next()) {
        CZynPoint point = PointFromValue(walk.value, TRUE);
        if (IsPastEnd(*this, point, walk) || (isBetweenTicks && walk.value >= shownMax))
            break;
        // Between two marks the text's own place decides, not that of the mark before it.
        const double place = in3D && isBetweenTicks ? walk.value + majorUnit / 2 : walk.value;
        if (in3D)
            point = PointFromValue(place, TRUE);
        else
            (vertical ? point.y : point.x) += vertical ? -center : center;
        if (!IsInView(*this, point, place) || !IsMarked(walk.value))
            continue;
        // For dates named at round times, the tenth of a unit also catches a value just short of
        // one. With a time of 0.25 and a unit of 1/24, 0.2499 becomes about 0.2541 and is named,
        // while 0.2083 (five o'clock) is not. Other dates are counted from the first day, the rest
        // from the first value in view.
        const int count = index++;
        // The unit is as exact as the readings: of ten in a second none may stand at the second itself.
        const BOOL isNamed = time > 0  ? getTimeSince(walk.value + unit / 10) < unit
                             : isDated ? std::lround((walk.value - GetFirstDay()) / unit) % every == 0
                                       : count % every == 0;
        // With few units and no fixed unit the unnamed values go on as well, and the overlap test
        // below decides about them.
        if (!isNamed && (shownUnitCount > thinningThreshold || majorUnitFixed))
            continue;

        FormatAxisValue(walk.value, text);
        // A month that is longer than the unit is named once, but each midnight: some odd time between tells which.
        if (dateValues && text == named) {
            // For two midnights this is a time shortly before nine in the morning. A format with
            // hours then gives another text and the label stays; one with just the month gives the
            // same text and it is dropped.
            FormatAxisValue(namedValue + (walk.value - namedValue) * 0.37, between);
            if (text == between)
                continue;
        }
        const CZynSize size = ownerChart->GetAxisLabelSize(manager, this, walk.value, text, labelStyle.m_textFormat);
        CZynRect label;
        if (in3D) {
            label = CalcLabelRect3D(point, size);
        } else if (vertical) {
            const double half = size.cy / 2 + padding.cy;
            const CZynRect& chart = ownerChart->m_rect;
            // The upper limit is applied first, so a label taller than the chart starts at its
            // top.
            const double middle = std::max(std::min(point.y, chart.bottom - half), chart.top + half);
            label = {labelsRect.left, labelsRect.right, middle - half, middle + half};
        } else {
            // In a room from 0 to 500, a label with half a width of 40 at 490 is moved to 460 and
            // ends exactly at 500.
            const double half = size.cx / 2 + padding.cx;
            // A long text at an end stays in the chart.
            const double middle = std::max(std::min(point.x, room.right - half), room.left + half);
            label = {middle - half, middle + half, labelsRect.top, labelsRect.bottom};
        }
        if (!in3D && !last.IsRectEmpty() && CZynRect().IntersectRect(label, last))
            continue; // around a box, the chart keeps all labels apart
        ownerChart->OnDrawAxisLabel(manager, walk.value, text, this, label, labelsRect);
        // These remember the last label that was drawn, not the last value, so that a skipped
        // label can't suppress its neighbour.
        last = label;
        named = text;
        namedValue = walk.value;
    }
}

// --- Scroll bar

void CZynChartAxis::OnDrawScrollBar(CZynGraphicsManager* manager, const CZynRect& rect)
{
    if (!ownerChart || !IsScrollBarVisible() || rect.IsRectEmpty())
        return;
    // This has to come before the thumb is drawn, because CalcAxisPos may have emptied thumbRect.
    UpdateScrollBarRects();
    const CZynChartTheme& theme = ownerChart->m_theme;
    const CZynBrush& frame = lineStyle.m_brLine.IsFullyEmpty() ? theme.GetBrush(ZynBrushAxisLine) : lineStyle.m_brLine;
    ownerChart->OnFillDrawRect(manager, rect, &theme.GetBrush(ZynBrushPlotArea), &frame, 1, nullptr);
    const CZynBrush& thumb = theme.GetBrush(IsVertical() ? ZynBrushVerticalThumb : ZynBrushHorizontalThumb);
    ownerChart->OnFillDrawRect(manager, thumbRect, &thumb, &frame, 1, nullptr);
}

void CZynChartAxis::DrawScrollBar(CZynGraphicsManager* manager)
{
    // OnDrawScrollBar asks for the bar but not for the axis, so that is tested here.
    if (IsAxisVisible())
        OnDrawScrollBar(manager, scrollBarRect);
}
