/*
 * Lays out, draws and hit-tests columns and lying bars. CalcDataPointScreenPosition builds a bar
 * from the point's screen position and its base, cuts it to the visible pane and stores the
 * rectangle in the series. Drawing, label placement and hit tests read that rectangle back, so the
 * layout has to run before them, and an empty rectangle means there is no bar to show. Axis 0
 * carries the categories and axis 1 the values; whether axis 0 is vertical decides which
 * coordinate is the length of a bar and which its width.
 */
#include "charts/renderers/ZynBarChartImpl.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/renderers/AnimationScope.h"
#include "charts/renderers/ColumnPlace.h"
#include "charts/series/ZynChartBarSeries.h"
#include "graphics/ZynGraphicsManager.h"

// Creation at run time needs a constructor without arguments, which the default null chart
// provides. That is why methods here have to reckon with m_pChart being null.
IMPLEMENT_DYNCREATE(CZynBarChartImpl, CZynBaseChartImpl)

CZynBarChartImpl::CZynBarChartImpl(CZynChartVisualObject* chart) : CZynBaseChartImpl(chart) {}

namespace
{

// A vertical category axis makes the values run sideways, so the bars lie. Without a category axis
// the answer is FALSE, the same as for columns.
BOOL IsLying(const CZynChartSeries& series)
{
    const CZynChartAxis* axis = series.GetRelatedAxis(0);
    return axis && axis->IsVertical();
}

BOOL IsBarAlternative(int category)
{
    return category == ZYN_CHART_BAR_ALT || category == ZYN_CHART_BAR_ALT_3D;
}

}

// --- Layout

BOOL CZynBarChartImpl::IsReversedOrder(CZynChartSeries* series)
{
    // One failing condition is enough for the normal order. A full overlap of stacked columns,
    // custom widths or offsets, a reversed category axis and a row for each series in 3D all rule
    // the reversal out.
    auto* bars = DYNAMIC_DOWNCAST(CZynChartBarSeries, series);
    if (!m_pChart || !bars || !bars->m_bVisible || !IsBarAlternative(m_pChart->m_nChartCategory) || !IsLying(*bars) ||
        (m_pChart->IsChart3D() && !m_pChart->IsSingleRow3D()) || bars->m_bCustomBarWidth || bars->m_bCustomBarOffset ||
        bars->m_chartType == ZYN_CHART_TYPE_RANGE ||
        (IsStackedType(bars->m_chartType) && bars->GetColumnOverlapPercent() == 100) ||
        bars->GetRelatedAxis(0)->isReversed)
        return FALSE;
    // Zero stands for a count not worked out yet, so it is filled in before the comparison. A
    // single column has no order to reverse.
    if (bars->m_nColumnCount == 0)
        bars->CalcColumnCount();
    return bars->m_nColumnCount > 1;
}

// Centres the whole group of columns on the category and picks the slot of one of them. With three
// columns of width 10 the offsets are -15, -5 and 5, so the group reaches from -15 to 15. The
// rectangle takes its numbers as left, right, top, bottom, and min and max keep these in order
// whichever way the bar runs.
CZynRect CZynBarChartImpl::CalcBarRect(const CZynPoint& position, const CZynPoint& base, int index, int count,
                                       double width, BOOL vertical)
{
    const double offset = index * width - count * width / 2;
    if (vertical)
        return {std::min(position.x, base.x), std::max(position.x, base.x), position.y + offset,
                position.y + offset + width};
    return {position.x + offset, position.x + offset + width, std::min(position.y, base.y),
            std::max(position.y, base.y)};
}

// Zero counts as positive. A reversed axis flips the result: -5 on such an axis runs forward, and
// 5 runs backward.
BOOL CZynBarChartImpl::RunsForward(CZynChartSeries* series, int index)
{
    const CZynChartAxis* axis = series->GetRelatedAxis(1);
    return (series->GetDataPointScreenValue(index, ZYN_CHART_VALUE_Y).m_dblValue >= 0) != (axis && axis->isReversed);
}

double CZynBarChartImpl::GetBasePosition(CZynChartSeries* series)
{
    // The category axis must exist, since it is used without a check; the value axis may be null.
    CZynChartAxis *x = series->GetRelatedAxis(0), *y = series->GetRelatedAxis(1);
    // In a pane of their own bars don't begin at an axis that lies below another one.
    const BOOL isOtherPane = y && y->IsCustom() && y != x->GetPerpendicularAxis();
    // Negative values hang from zero, though the axis lies at the lower end below them. It always does on the floor of
    // a three-dimensional chart, and where the newest values are shown.
    const CZynChartAxis* crossing = x->GetPerpendicularAxis();
    const BOOL isHanging =
        y && y == crossing && y->IsNumeric() && y->shownMin < 0 &&
        (x->IsChart3D() || x->crossingMode == CrossAtDefaultSide || (x->crossingMode == CrossAuto && y->shownMax == 0));
    // The zeros of two axes lie apart where one of them reaches below its own.
    if (y && crossing && y != crossing && !isOtherPane && y->IsNumeric() && !x->IsChart3D() &&
        x->crossingMode == CrossAuto && std::min(y->shownMin, crossing->shownMin) < 0)
        return y->ValueToPoint(std::max(y->shownMin, std::min(y->shownMax, 0.0)), TRUE);
    // A hanging bar needs only the upper clamp, because its axis already begins below zero: on a
    // span from -50 to -10 the base is at -10, on one from -50 to 50 it is at 0. Two value axes
    // with separate zeros, handled above, need both clamps, so that a span from 10 to 50 gives 10.
    return isOtherPane || isHanging ? y->ValueToPoint(std::min(y->shownMax, 0.0), TRUE) : x->GetCrossValue(TRUE);
}

// Returns an empty rectangle where there is no chart, bar series, category axis or screen
// position. A result that isn't empty therefore also tells the caller that m_pChart can be used.
CZynRect CZynBarChartImpl::CalcWholeBar(CZynChartSeries* series, int index, CZynPoint& base)
{
    auto* bars = DYNAMIC_DOWNCAST(CZynChartBarSeries, series);
    if (!m_pChart || !bars || !series->GetRelatedAxis(0) || series->IsDataPointScreenPointsEmpty(index))
        return {};

    const BOOL isLying = IsLying(*series), in3D = m_pChart->IsChart3D();
    const BOOL hasRowEach = in3D && !m_pChart->IsSingleRow3D();
    const ColumnOptions options{bars->m_bCustomBarWidth,  bars->m_nCustomBarWidthPercent,
                                bars->m_bCustomBarOffset, bars->m_nCustomBarOffsetPercent,
                                bars->m_nColumnCount,     hasRowEach};
    // The columns are turned round where exactly one of the two holds: the order is reversed, or
    // the chart is three-dimensional. The negations on both sides turn the BOOL values into plain
    // truth values before they are compared.
    const BOOL isTurnedRound =
        isLying && bars->m_chartType != ZYN_CHART_TYPE_RANGE && !IsReversedOrder(series) != !in3D;
    const ColumnPlace column(*series, GetPointWidth(series), options, isTurnedRound);

    const CZynPoint place = series->GetDataPointScreenPoint(index);
    // Stacked and range bars bring their lower end as a second screen point. Otherwise just the
    // coordinate along the value axis is written to base, the one that CalcBarRect reads for the
    // length.
    if (bars->m_chartType != ZYN_CHART_TYPE_SIMPLE && series->GetDataPointScreenPointCount(index) > 1)
        base = series->GetDataPointScreenPoint(index, 1);
    else
        (isLying ? base.x : base.y) = GetBasePosition(series);

    // The offsets shift the two long sides separately, so they can change the width of the bar as
    // well as its place.
    CZynRect bar = CalcBarRect(place, base, column.index, column.count, column.width, isLying);
    (isLying ? bar.top : bar.left) += column.startOffset;
    (isLying ? bar.bottom : bar.right) += column.endOffset;
    return bar;
}

void CZynBarChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint*, const CZynRect& area, CZynChartSeries* series,
                                                   int index)
{
    // Cleared first, so that each early return below leaves the point without a bar instead of
    // with the one from an earlier layout.
    series->SetDataPointScreenRect(index, {});
    CZynPoint base;
    CZynRect bar = CalcWholeBar(series, index, base);
    if (bar == CZynRect())
        return;

    // In 3D the rectangle is stored as it was calculated, neither cut to the pane nor shortened at
    // its foot.
    const BOOL isLying = IsLying(*series), in3D = m_pChart->IsChart3D();
    if (!in3D) {
        if (series->m_chartType == ZYN_CHART_TYPE_RANGE) {
            // Something is seen of a range without height.
            if (isLying && bar.Width() == 0)
                bar.right += 1;
            else if (!isLying && bar.Height() == 0)
                bar.top -= 1;
        }
        CZynRect pane = series->GetAxesRect();
        pane.NormalizeRect();
        // IntersectRect cuts the bar in place, first to the plot and then to the pane of its axes.
        // A bar without width or height skips this test and keeps its rectangle.
        if (bar.Width() > 0 && bar.Height() > 0 && !(bar.IntersectRect(area) && bar.IntersectRect(pane)))
            return;
    }
    // The line from which the bar rises stays free.
    if (const double value = in3D ? 0 : series->GetDataPointScreenValue(index, ZYN_CHART_VALUE_Y).m_dblValue;
        value != 0) {
        // Cutting comes before this step: a side that was cut off at the edge of the view no
        // longer equals the base and keeps its place. The comparison can be exact, as CalcBarRect
        // passes the base coordinate on unchanged. A column from a base at 200 up to 120 ends up
        // with its bottom at 199.
        const BOOL isForward = RunsForward(series, index);
        if (isLying && isForward && bar.left == base.x)
            bar.left += 1;
        else if (isLying && !isForward && bar.right == base.x)
            bar.right -= 1;
        else if (!isLying && isForward && bar.bottom == base.y)
            bar.bottom -= 1;
        else if (!isLying && !isForward && bar.top == base.y)
            bar.top += 1;
    }
    series->SetDataPointScreenRect(index, bar);
}

// Keeps the coordinate along the value axis and moves the other to the middle of the bar. The
// error bars of the base class go through here, so they stand on their own column and not on the
// centre of the category.
CZynPoint CZynBarChartImpl::TransformScreenPoint(const CZynPoint& point, CZynChartSeries* series, int index, BOOL)
{
    if (!series->GetRelatedAxis(0))
        return {};
    CZynRect bar = series->GetDataPointScreenRect(index);
    if (CZynPoint base; bar == CZynRect()) // out of view, as where a chart is zoomed to the end of an error bar
        bar = CalcWholeBar(series, index, base);
    const CZynPoint center = bar.CenterPoint();
    return IsLying(*series) ? CZynPoint(point.x, center.y) : CZynPoint(center.x, point.y);
}

// --- Data labels

CZynPoint CZynBarChartImpl::GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index)
{
    // The anchor is the middle of the side where the bar ends: the top of a rising column, the
    // bottom of one that hangs. Markers are drawn at the same place.
    if (!point || !series->GetRelatedAxis(0))
        return {};
    const CZynRect bar = series->GetDataPointScreenRect(index);
    const CZynPoint center = bar.CenterPoint();
    const BOOL isForward = RunsForward(series, index);
    return IsLying(*series) ? CZynPoint(isForward ? bar.right : bar.left, center.y)
                            : CZynPoint(center.x, isForward ? bar.top : bar.bottom);
}

// Moves a span into another one; a longer one begins where the other does.
static void MoveInto(double& start, double& end, double low, double high)
{
    // Moved into 10 to 40, a span from 35 to 50 becomes 25 to 40. One from 20 to 70 is too long
    // and becomes 10 to 60, because the larger of the two negative offsets wins.
    const double offset = start < low ? low - start : end > high ? std::max(high - end, low - start) : 0;
    start += offset;
    end += offset;
}

void CZynBarChartImpl::CalcDataLabelRect(CZynGraphicsManager* manager, CZynChartDataPoint* point,
                                         const CZynRect& plotArea, CZynChartSeries* series, int index)
{
    using Options = CZynChartDataLabelOptions;
    CZynSize size;
    CZynPoint anchor;
    if (!PrepareDataLabel(manager, point, plotArea, series, index, size, anchor))
        return;
    // PrepareDataLabel has succeeded only with a chart and a point that has values, so both can be
    // used from here on.
    const BOOL in3D = m_pChart->IsChart3D(), isLying = IsLying(*series);
    int position = series->GetDataPointFormatOrDefault(index)->m_dataLabelFormat.m_options.m_nPosition;
    if (isLying && in3D)
        position = Options::Center;
    else if (position == Options::Automatic)
        position = !IsStackedType(series->m_chartType) ? Options::OutsideEnd
                   : in3D                              ? Options::Center
                                                       : Options::InsideBase;
    // Center to OutsideEnd are taken as one unbroken range of the enumeration, which a new
    // position must not disturb. Positions outside it are left to the base class, which measures
    // the label again.
    if (position < Options::Center || position > Options::OutsideEnd) {
        CZynBaseChartImpl::CalcDataLabelRect(manager, point, plotArea, series, index);
        return;
    }

    const CZynRect bar = series->GetDataPointScreenRect(index);
    const CZynPoint center = bar.CenterPoint();
    CZynRect label({center.x - size.cx / 2, center.y - size.cy / 2}, size);
    double distance = series->GetDataPointLabelDistance(index);
    if (position != Options::Center) {
        // All distances run from the centre of the bar to the centre of the label. For a bar 100
        // long, a text 20 high and a distance of 4, outside gives 50 + 10 + 4 = 64. Inside, a
        // distance of 10 gives 50 - 5 - 10 = 35, which leaves 5 between the text and the end.
        const double length = isLying ? bar.Width() : bar.Height(), extent = isLying ? size.cx : size.cy;
        if (position == Options::OutsideEnd)
            distance += length / 2 + extent / 2;
        else
            distance = length / 2 - length * distance / 200 - extent / 2; // inside it is a part of the bar
        // The base lies opposite the end, so InsideBase turns the direction round. Screen
        // coordinates grow downwards, hence the negative offset for a column that runs forward.
        const BOOL isForward = RunsForward(series, index) != (position == Options::InsideBase);
        if (isLying)
            label.OffsetRect(isForward ? distance : -distance, 0);
        else
            label.OffsetRect(0, isForward ? -distance : distance);
    }
    if (position == Options::InsideEnd || position == Options::InsideBase) {
        // Along the bar the label is pulled in even if it is longer than the bar. Across it this
        // happens only if it fits; a wide text on a narrow column stays centred instead of
        // starting at the column's left side.
        if (isLying || size.cx <= bar.Width())
            MoveInto(label.left, label.right, bar.left, bar.right);
        if (!isLying || size.cy <= bar.Height())
            MoveInto(label.top, label.bottom, bar.top, bar.bottom);
    }
    // An outside label keeps the anchor, so a connector can lead to it. The others pass their own
    // centre, which needs no connector unless the label is pushed away from it.
    PlaceDataLabel(label, position == Options::OutsideEnd ? anchor : label.CenterPoint(), series, index);
}

// --- Drawing

void CZynBarChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series)
{
    // Both axes are needed, since the pyramid methods use them without checking.
    if (!m_pChart || !series || !series->GetRelatedAxis(0) || !series->GetRelatedAxis(1))
        return;
    // This has to be a named local that lives until the loop is done; a temporary would be gone
    // before the first bar is drawn.
    const AnimationScope animation(manager, *series, area, m_clipRect);
    auto* bars = DYNAMIC_DOWNCAST(CZynChartBarSeries, series);
    const int shape = bars ? bars->GetEffectiveBarShape(TRUE) : int(CZynChartBarSeries::Rectangles);
    for (int i = series->GetFirstDrawnPoint(), last = series->GetLastDrawnPoint(); i <= last; ++i) {
        const CZynRect bar = series->GetDataPointScreenRect(i);
        if (bar == CZynRect())
            continue;
        if (shape == CZynChartBarSeries::Rectangles)
            m_pChart->OnDrawSeriesRect(manager, bar, series, i);
        else
            DrawPyramid(manager, series, i, shape);
    }
}

// The position of the apex over a stack or over the category.
double CZynBarChartImpl::GetPyramidTop(CZynChartSeries* series, int index, int shape) const
{
    // The stack is read from stored rectangles, so the other series of the group must be laid out
    // before this one is drawn.
    CZynChartAxis* axis = series->GetRelatedAxis(1);
    const BOOL isLying = IsLying(*series), isForward = RunsForward(series, index);
    // Undoes the flip made by RunsForward and gives the sign of the value again: forward on a
    // reversed axis means negative.
    const BOOL isPositive = isForward != axis->isReversed;
    CZynRect stack;
    double highest = 0;
    for (CZynChartSeries* other : m_pChart->GetAllSeries(TRUE)) {
        if (!other->IsRelatedAxis(axis))
            continue;
        if (other->m_nStackGroup == series->m_nStackGroup)
            stack.UnionRect(stack, other->GetDataPointScreenRect(index));
        const CZynChartValue end =
            isPositive ? other->GetMaxValue(ZYN_CHART_VALUE_Y) : other->GetMinValue(ZYN_CHART_VALUE_Y);
        // The search starts from 0, so a series whose values lie wholly on the other side of zero
        // can't pull the apex across it.
        if (!end.IsEmpty())
            highest = isPositive ? std::max(highest, end.m_dblValue) : std::min(highest, end.m_dblValue);
    }
    if (shape == CZynChartBarSeries::PyramidOverCategory)
        return axis->ValueToPoint(highest);
    return isLying ? (isForward ? stack.right : stack.left) : (isForward ? stack.top : stack.bottom);
}

void CZynBarChartImpl::DrawPyramid(CZynGraphicsManager* manager, CZynChartSeries* series, int index, int shape)
{
    CZynRect bar = series->GetDataPointScreenRect(index);
    // Shortening the foot during layout can swap the sides of a bar that is shorter than one unit,
    // so they are put in order before start and end are read from them.
    bar.NormalizeRect();
    const BOOL isLying = IsLying(*series), isForward = RunsForward(series, index);
    const double start = isLying ? (isForward ? bar.left : bar.right) : (isForward ? bar.bottom : bar.top);
    const double end = isLying ? (isForward ? bar.right : bar.left) : (isForward ? bar.top : bar.bottom);
    const double half = (isLying ? bar.Height() : bar.Width()) / 2;

    // What each side of the slice lacks of the whole width, on the left and on the right.
    double startInset = 0, endInset = half;
    // A plain pyramid fills its bar, from the full width at the foot to a point. Other bars are
    // slices of a taller pyramid between base and apex. With half a width of 20, a base at 300 and
    // an apex at 100, a slice from 250 to 200 gets insets of 5 and 10, so its half widths are 15
    // and 10.
    if (shape != CZynChartBarSeries::Pyramids || IsStackedType(series->m_chartType)) {
        const double base = GetBasePosition(series), height = std::abs(GetPyramidTop(series, index, shape) - base);
        // Without height there is no pyramid, and the divisions below would fail.
        if (height == 0)
            return;
        // The cap at half keeps the sides from crossing where a slice reaches past the apex.
        startInset = std::min(half * std::abs(start - base) / height, half);
        endInset = std::min(half * std::abs(end - base) / height, half);
    }
    const double middle = isLying ? bar.CenterPoint().y : bar.CenterPoint().x;
    CZynPointsArray points;
    const auto add = [&](double along, double across) {
        points.Add(isLying ? CZynPoint(along, middle + across) : CZynPoint(middle + across, along));
    };
    // The corners go up one side and come back down the other; another order would make the
    // outline cross itself.
    add(start, startInset - half);
    add(end, endInset - half);
    // At the apex both upper corners fall together, so the polygon stays a triangle.
    if (endInset < half)
        add(end, half - endInset);
    add(start, half - startInset);
    m_pChart->OnDrawSeriesGeometry(manager, CZynPolygonGeometry(points), series, index);
}

void CZynBarChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect, const CZynChartSeriesFormat&,
                                     CZynChartSeries* series, int index)
{
    // The key goes through OnDrawSeriesRect, the same call that draws rectangular bars.
    DrawLegendBox(manager, rect, series, index);
}

void CZynBarChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                         const CZynChartLegendCellFormat& format, CZynChartSeries*)
{
    DrawLegendCellBox(manager, rect, format);
}

// --- Hit test

BOOL CZynBarChartImpl::HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index)
{
    const CZynChartDataPoint* dataPoint = series ? series->GetDataPointAt(index) : nullptr;
    if (!dataPoint || !dataPoint->HasValues())
        return FALSE;
    CZynRect bar = series->GetDataPointScreenRect(index);
    if (!m_pChart || bar == CZynRect())
        return FALSE;
    // A bar that is thinner than a hand can aim wants to be hit too.
    bar.NormalizeRect();
    const CZynSize least = m_pChart->GetHitTolerance(TRUE);
    // With a tolerance of 8 a bar 2 wide grows by 3 on both sides. The zero keeps larger bars from
    // shrinking. A pyramid is tested by its whole rectangle too, not by its outline.
    bar.InflateRect(std::max(0.0, (least.cx - bar.Width()) / 2), std::max(0.0, (least.cy - bar.Height()) / 2));
    return bar.PtInRect(point);
}
