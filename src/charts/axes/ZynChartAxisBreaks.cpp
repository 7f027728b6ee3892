// An axis whose values lie in clusters far apart shows each of them on a part of its length and leaves out what is
// between them.

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ScaleWalk.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartSeries.h"

namespace
{

// Before CalcSegmentRanges has set a shown limit, the limit of the data stands in for it.
double GetLow(const CZynChartAxisSegment& segment)
{
    return segment.shownLow == ZynUnset ? segment.lowValue : segment.shownLow;
}

double GetHigh(const CZynChartAxisSegment& segment)
{
    return segment.shownHigh == ZynUnset ? segment.highValue : segment.shownHigh;
}

// The upper one goes into the lower one.
void Merge(std::list<CZynChartAxisSegment>& segments, std::list<CZynChartAxisSegment>::iterator upper)
{
    // The upper segment must not be the first in the list. Just limits and count are combined; the
    // lower one's other fields stay.
    const auto lower = std::prev(upper);
    lower->lowValue = std::min(lower->lowValue, upper->lowValue);
    lower->highValue = std::max(lower->highValue, upper->highValue);
    lower->valueCount += upper->valueCount;
    segments.erase(upper);
}

}

BOOL CZynChartAxis::CanDisplayScaleBreaks()
{
    return breaksEnabled && !IsLogScale() && !CanScrollAxis() && !IsChart3D();
}

BOOL CZynChartAxis::HasScaleBreaks() const
{
    // CalcSegmentRanges sets the units, so a zero unit in the first segment means the breaks
    // aren't ready for use. A single visible segment counts as an unbroken axis.
    return !segmentList.empty() && const_cast<CZynChartAxis*>(this)->CanDisplayScaleBreaks() &&
           segmentList.front().majorUnit != 0 && GetVisibleSegmentCount() > 1;
}

int CZynChartAxis::GetVisibleSegmentCount() const
{
    return int(std::count_if(segmentList.begin(), segmentList.end(),
                             [](const CZynChartAxisSegment& segment) { return segment.isShown; }));
}

// --- Segments

void CZynChartAxis::UpdateScaleBreaks()
{
    if (ownerChart && breaksEnabled)
        ownerChart->SetDirty(TRUE); // each layout finds them again
}

// Rebuilds the list from scratch, either from the breaks given by the user or from clusters in the
// data. An automatic axis with an empty range ends up without segments.
void CZynChartAxis::BuildSegments()
{
    segmentList.clear();
    if (!ownerChart)
        return;
    if (!breakOptions.autoBreaks) {
        CreateSegmentsFromBreaks();
    } else if (rangeMax > rangeMin) {
        CollectSegments();
        // The first segment has a set share and the others divide the rest evenly: with 60 percent
        // and three segments they cover 0 to 60, 60 to 80 and 80 to 100. A lone segment would
        // divide by zero, hence the condition.
        const double share =
            segmentList.size() > 1 ? (100 - breakOptions.firstSegmentShare) / (segmentList.size() - 1) : 0;
        double start = 0;
        for (CZynChartAxisSegment& segment : segmentList) {
            segment.startShare = start;
            segment.endShare = start = start == 0 ? breakOptions.firstSegmentShare : start + share;
            segment.gapPixels = breakOptions.gapPixels;
            segment.markShape = breakOptions.markShape;
        }
        // Removes rounding differences at the end and gives a lone segment the whole axis.
        if (!segmentList.empty())
            segmentList.back().endShare = 100;
    }
    CalcSegmentPositions();
}

// Values further apart than a good part of what the axis shows lie in different segments.
void CZynChartAxis::CollectSegments()
{
    std::vector<double> values;
    for (CZynChartSeries* series : ownerChart->GetAllSeries(TRUE)) {
        if (!series->IsRelatedAxis(this))
            continue;
        const BOOL isStacked =
            GetComponentIndex() == ZYN_CHART_VALUE_Y && series->m_chartType == ZYN_CHART_TYPE_STACKED;
        for (int i = 0, count = series->GetDataPointCount(); i < count; ++i) {
            CZynChartValue value = series->GetDataPointValue(i, GetComponentIndex());
            // A stacked point is drawn up to the end of its stack, so that position decides its
            // cluster, not its own value.
            if (isStacked && !value.IsEmpty())
                value = series->GetStackedEnd(i);
            // Clamping pulls values outside the range to its ends, so they can't open clusters
            // beyond it.
            if (!(value.IsEmpty() && series->GetEmptyPointMode()) && std::isfinite(value.m_dblValue))
                values.push_back(std::clamp(value.m_dblValue, rangeMin, rangeMax));
        }
    }
    if (values.empty())
        return;
    // The ends of the range count too: stacks reach further than their values.
    values.push_back(rangeMin);
    // As both ends are in the list, the segments together reach from rangeMin to rangeMax. They
    // also add to valueCount.
    values.push_back(rangeMax);
    if (breakOptions.keepZero && (rangeMin > 0 || rangeMax < 0))
        values.push_back(0);
    // The loop below compares each value with the top of the last segment alone, which works just
    // on ascending values.
    std::sort(values.begin(), values.end());
    // A percentage of the whole spread. For 0, 10, 20, 900 and 1000 with clusterGap 25 the gap is
    // 250, which gives the segments 0 to 20 and 900 to 1000.
    const double gap = (values.back() - values.front()) * breakOptions.clusterGap / 100;
    for (double value : values) {
        if (segmentList.empty() || value - segmentList.back().highValue >= gap) {
            segmentList.emplace_back();
            segmentList.back().lowValue = value;
            segmentList.back().valueCount = 0;
        }
        segmentList.back().highValue = value;
        ++segmentList.back().valueCount;
    }
    // A zero alone is no cluster: the lowest values begin there.
    if (breakOptions.keepZero && rangeMin > 0 && segmentList.size() > 1 && segmentList.front().highValue == 0)
        Merge(segmentList, std::next(segmentList.begin()));
    if (breakOptions.keepZero && rangeMax < 0 && segmentList.size() > 1 && segmentList.back().lowValue == 0)
        Merge(segmentList, std::prev(segmentList.end()));
    // One break fewer than segments: a limit of 2 leaves three of them. The loop runs just with
    // two or more segments, so Merge has a lower neighbor to work on.
    while (int(segmentList.size()) - 1 > std::max(breakOptions.breakLimit, 0))
        Merge(segmentList,
              breakOptions.mergeUpperSegments ? std::prev(segmentList.end()) : std::next(segmentList.begin()));
}

// Each break closes one segment at its fromValue and opens the next at its toValue, so n breaks
// give n + 1 segments in the order of breakList.
void CZynChartAxis::CreateSegmentsFromBreaks()
{
    segmentList.clear();
    if (breakList.empty())
        return;
    // Both limits at zero are taken as a range not yet calculated.
    if (rangeMin == 0 && rangeMax == 0)
        CalcMinMaxValues();
    double from = rangeMin, start = 0;
    int rest = int(breakList.size());
    for (const CZynChartAxisScaleBreak& each : breakList) {
        CZynChartAxisSegment segment;
        segment.lowValue = from;
        segment.highValue = each.fromValue;
        segment.startShare = start;
        // A break position that doesn't lie beyond the previous one is replaced by an even split
        // of what remains. Two breaks without usable positions end their segments at 33.3 and then
        // at 33.3 + 66.7 / 2 = 66.7.
        segment.endShare = each.breakPosition > start ? each.breakPosition : start + (100 - start) / (rest + 1);
        // The gap and its look are stored with the segment below it, which is where drawing and
        // hit testing read them.
        segment.gapPixels = each.gapPixels;
        segment.markShape = each.markShape;
        segment.markFormat = each.markFormat;
        from = each.toValue;
        start = segment.endShare;
        --rest;
        segmentList.push_back(segment);
    }
    CZynChartAxisSegment last;
    last.lowValue = from;
    // Keeps the last segment from being inverted when a break reaches past the range.
    last.highValue = std::max(rangeMax, from);
    last.startShare = start;
    last.gapPixels = 0;
    segmentList.push_back(last);
}

void CZynChartAxis::CalcSegmentPositions()
{
    if (!ownerChart)
        return;
    const double base = IsVertical() ? lineStart.y : lineStart.x;
    // Screen y falls towards the end of a vertical axis, so its length is negative.
    const double length = IsVertical() ? -GetAxisSize() : GetAxisSize(); // towards the axis' end
    double gap = 0;
    for (CZynChartAxisSegment& segment : segmentList) {
        // The gap is taken from the start of the upper segment. With base 400, length -300, a
        // first share of 60 and a gap of 10, the first runs from 400 to 220 and the second from
        // 210 to 100.
        segment.screenStart = base + length * segment.startShare / 100 + (length < 0 ? -gap : gap);
        segment.screenEnd = base + length * segment.endShare / 100;
        gap = std::trunc(segment.gapPixels * GetScaleAlong());
    }
}

// Gives each visible segment its own unit and rounded limits, then widens the axis range to cover
// them all. It needs the screen positions from CalcSegmentPositions and uses the label sizes from
// CalcSegmentLabelSizes, which in turn needs the units set here.
void CZynChartAxis::CalcSegmentRanges(CZynGraphicsManager*)
{
    if (segmentList.size() < 2)
        return;
    const double low = shownMin, high = shownMax;
    CZynChartAxisSegment* previous = nullptr;
    for (CZynChartAxisSegment& segment : segmentList) {
        // Cleared first, so a segment that is skipped below falls back to its data limits.
        segment.shownLow = segment.shownHigh = ZynUnset;
        segment.isShown = segment.highValue >= segment.lowValue && segment.lowValue < std::max(high, rangeMax) &&
                          (!previous || previous->isShown);
        if (!segment.isShown)
            continue;

        // As many units as there is room for, but not many more than values.
        const double label = IsVertical() ? segment.largestSegmentLabel.cy : segment.largestSegmentLabel.cx;
        const double length = std::abs(segment.screenEnd - segment.screenStart);
        // Automatic segments get at most two units per value, though the limit never drops below
        // 4. With 3 values and a maximum of 10 the limit is 6, even if there is room for more
        // labels.
        const int most = std::max(
            breakOptions.autoBreaks ? std::min(GetMaxUnitCount(), 2 * segment.valueCount) : GetMaxUnitCount(), 4);
        // The label extent counts as at least 1, since it can still be zero before labels are
        // measured.
        const int count = std::clamp(ClampToInt(length / (1.1 * std::max(label, 1.0))), 1, most);
        double range = segment.highValue - segment.lowValue;
        // A segment with practically one value has no range to divide, so a tenth of its size is
        // used: 5 for the value 50. The epsilon covers zero.
        if (range <= GetValueTolerance())
            range = std::max(std::abs(segment.highValue) / 10, DBL_EPSILON);
        segment.majorUnit = GetNiceUnit(count, range, 1.05);
        segment.minorUnit = segment.majorUnit / std::max(minorPerMajor, 1);

        const BOOL isFirst = &segment == &segmentList.front(), isLast = &segment == &segmentList.back();
        const double unit = segment.majorUnit, tolerance = unit * 1e-9;
        // Limits go outwards to multiples of the unit: 902 to 995 with unit 20 shows 900 to 1000.
        // The tolerance stops a limit a hair off a multiple from adding a whole unit.
        segment.shownLow = std::floor((segment.lowValue + tolerance) / unit) * unit;
        segment.shownHigh = std::ceil((segment.highValue - tolerance) / unit) * unit;
        if (segment.shownLow == segment.shownHigh)
            segment.shownHigh += unit;
        if (isFirst && IsFixedMinimum())
            segment.shownLow = rangeMin;
        if (isLast && IsFixedMaximum())
            segment.shownHigh = rangeMax;
        // Something is seen of a value at the lower end.
        if (previous && segment.shownLow > segment.lowValue - tolerance)
            segment.shownLow -= unit;
        // The extra unit must not reach into the segment below, or a value could belong to both.
        if (previous)
            segment.shownLow = std::max(segment.shownLow, previous->shownHigh);
        previous = &segment;
    }
    // With fewer than two visible segments nothing is broken, so the axis keeps the range it had
    // on entry.
    if (GetVisibleSegmentCount() < 2) {
        shownMin = low;
        shownMax = high;
        return;
    }
    previous->screenEnd = segmentList.back().screenEnd; // the last one in view has all that is left
    // The axis now spans from the first to the last visible segment, including the values left out
    // between them.
    shownMin = segmentList.front().shownLow;
    shownMax = previous->shownHigh;
}

void CZynChartAxis::CalcSegmentLabelSizes(CZynGraphicsManager* manager)
{
    // HasScaleBreaks requires units, so CalcSegmentRanges must have run. Labels forced low are
    // measured even when the placement is none.
    if (!HasScaleBreaks() || !ownerChart || !CanShowLabels() || (labelPlacement == LabelsNone && !labelsForcedLow))
        return;
    const CZynSize padding = labelStyle.GetContentPadding();
    for (ScaleWalk walk(*this); walk.Next();) {
        CString text;
        FormatAxisValue(walk.value, text);
        if (text.IsEmpty() || !walk.segment)
            continue;
        const CZynSize size = ownerChart->GetAxisLabelSize(manager, this, walk.value, text, labelStyle.m_textFormat);
        const CZynSize whole(size.cx + 2 * padding.cx, size.cy + 2 * padding.cy);
        largestLabelSize = {std::max(largestLabelSize.cx, whole.cx), std::max(largestLabelSize.cy, whole.cy)};
        // The walk hands out const segments of this axis' own list. Sizes just grow here, both for
        // the axis and for the segment, whose size then limits its unit count.
        CZynSize& own = const_cast<CZynChartAxisSegment*>(walk.segment)->largestSegmentLabel;
        own = {std::max(own.cx, whole.cx), std::max(own.cy, whole.cy)};
    }
}

// --- From values to points and back

BOOL CZynChartAxis::FindSegmentByValue(double value, const CZynChartAxisSegment*& segment) const
{
    const double tolerance = GetValueTolerance();
    // The first match wins, so a value on a limit shared by two segments belongs to the lower one.
    // Without a match the output pointer is left alone.
    for (const CZynChartAxisSegment& each : segmentList)
        if (each.isShown && value >= GetLow(each) - tolerance && value <= GetHigh(each) + tolerance) {
            segment = &each;
            return TRUE;
        }
    return FALSE;
}

BOOL CZynChartAxis::FindSegmentByPoint(const CZynPoint& point, const CZynChartAxisSegment*& segment, int& index) const
{
    const double place = IsVertical() ? point.y : point.x;
    index = 0;
    for (const CZynChartAxisSegment& each : segmentList) {
        // On a vertical axis screenStart is the larger coordinate, so the ends are ordered before
        // comparing.
        if (each.isShown && place >= std::min(each.screenStart, each.screenEnd) &&
            place <= std::max(each.screenStart, each.screenEnd)) {
            segment = &each;
            return TRUE;
        }
        // Hidden segments are counted too, so the index is a position in the whole list.
        ++index;
    }
    return FALSE;
}

// Searches the breaks given by the user, both ends included; gaps found automatically aren't in
// this list.
BOOL CZynChartAxis::FindScaleBreak(double value, const CZynChartAxisScaleBreak*& scaleBreak, int& index) const
{
    index = 0;
    for (const CZynChartAxisScaleBreak& each : breakList) {
        if (value >= each.fromValue && value <= each.toValue) {
            scaleBreak = &each;
            return TRUE;
        }
        ++index;
    }
    return FALSE;
}

double CZynChartAxis::ValueToPointWithBreaks(double value, BOOL noCenter)
{
    const CZynChartAxisSegment* segment = nullptr;
    if (FindSegmentByValue(value, segment)) {
        const double range = GetHigh(*segment) - GetLow(*segment);
        if (range == 0)
            return segment->screenStart;
        // The shift to the middle of a base unit comes after the search, so the original value
        // decides the segment.
        if (!noCenter && IsDisplayDataBetweenTickMarks())
            value += GetBaseUnitSize() / 2;
        // Linear within the segment: for 900 to 1000 drawn from 210 to 100, the value 950 lands at
        // 210 - 55 = 155.
        return segment->screenStart + (value - GetLow(*segment)) * (segment->screenEnd - segment->screenStart) / range;
    }
    // What is left out lies at the nearer end of the gap.
    double nearest = ZynUnset, place = IsVertical() ? lineStart.y : lineStart.x;
    for (const CZynChartAxisSegment& each : segmentList) {
        if (!each.isShown)
            continue;
        for (const auto& [end, screen] :
             {std::pair(GetLow(each), each.screenStart), std::pair(GetHigh(each), each.screenEnd)})
            if (std::abs(value - end) < nearest) {
                nearest = std::abs(value - end);
                place = screen;
            }
    }
    return place;
}

double CZynChartAxis::PointToValueWithBreaks(const CZynPoint& point, int rounding)
{
    const CZynChartAxisSegment* segment = nullptr;
    int index;
    // A point in a gap or off the axis gives 0, the same result as a true value of 0.
    if (!FindSegmentByPoint(point, segment, index))
        return 0;
    const double length = segment->screenEnd - segment->screenStart, low = GetLow(*segment);
    if (length == 0)
        return 0;
    double offset = ((IsVertical() ? point.y : point.x) - segment->screenStart) * (GetHigh(*segment) - low) / length;
    // Undoes the shift that ValueToPointWithBreaks adds.
    if (IsDisplayDataBetweenTickMarks())
        offset -= GetBaseUnitSize() / 2;
    const double unit = segment->majorUnit;
    // Steps are counted from the segment's low end, not from zero. From 900 with unit 20, an
    // offset of 45 gives 940 rounded down and 960 otherwise; an offset of exactly 40 also moves on
    // to 960 in the second case.
    if (rounding != RoundNone && unit > 0)
        offset = unit * (std::trunc(offset / unit) + (rounding == RoundDown ? 0 : 1));
    return low + offset;
}

// --- Marks

BOOL CZynChartAxis::GetScaleBreakAtPoint(const CZynPoint& point, CZynChartAxisScaleBreak& scaleBreak, int& index) const
{
    const double place = IsVertical() ? point.y : point.x;
    index = 0;
    for (auto upper = segmentList.begin(); upper != segmentList.end(); ++upper) {
        if (upper == segmentList.begin())
            continue;
        const CZynChartAxisSegment& lower = *std::prev(upper);
        // Both ends are excluded because they belong to the neighboring segments in
        // FindSegmentByPoint.
        if (upper->isShown && place > std::min(lower.screenEnd, upper->screenStart) &&
            place < std::max(lower.screenEnd, upper->screenStart)) {
            // The first segment is skipped without counting, so index 0 is the gap above it and
            // matches the first entry of breakList. Automatic gaps have no entry there, so one is
            // assembled from the neighbors.
            if (!breakOptions.autoBreaks && index < int(breakList.size()))
                scaleBreak = *std::next(breakList.begin(), index);
            else
                scaleBreak = {GetHigh(lower),  GetLow(*upper),  upper->startShare,
                              lower.gapPixels, lower.markShape, breakOptions.markFormat};
            return TRUE;
        }
        ++index;
    }
    return FALSE;
}

void CZynChartAxis::OnDrawScaleBreaks(CZynGraphicsManager* manager, const CZynRect& rect)
{
    if (!HasScaleBreaks())
        return;
    CZynRect pane = GetAxisPlotRect();
    pane.NormalizeRect();
    // HasScaleBreaks ensures at least two segments, so std::next is valid. Drawing stops at the
    // first hidden segment.
    for (auto upper = std::next(segmentList.begin()); upper != segmentList.end() && upper->isShown; ++upper) {
        const CZynChartAxisSegment& lower = *std::prev(upper);
        CZynChartScaleBreakMark mark;
        mark.manager = manager;
        // The band spans the plot area across the axis and just the gap along it.
        mark.band = pane;
        (IsVertical() ? mark.band.top : mark.band.left) = std::min(lower.screenEnd, upper->screenStart);
        (IsVertical() ? mark.band.bottom : mark.band.right) = std::max(lower.screenEnd, upper->screenStart);
        mark.style = lower.markShape;

        // The break's own brush comes first, then the one common to all breaks, then the theme's.
        const auto choose = [](const CZynBrush& own, const CZynBrush& common, const CZynBrush& theme) {
            return !own.IsFullyEmpty() ? &own : !common.IsFullyEmpty() ? &common : &theme;
        };
        const CZynChartElementFormat &own = lower.markFormat, &common = breakOptions.markFormat;
        const CZynChartTheme& theme = ownerChart->m_theme;
        mark.fill = choose(own.m_brFill, common.m_brFill, theme.GetBrush(ZynBrushChartArea));
        mark.line =
            choose(own.m_outlineFormat.m_brLine, common.m_outlineFormat.m_brLine, theme.GetBrush(ZynBrushAxisLine));
        // Width and stroke style follow the line brush: a break without its own line brush takes
        // both from the common format, even if it has its own width.
        const CZynChartLineFormat& line =
            own.m_outlineFormat.m_brLine.IsFullyEmpty() ? common.m_outlineFormat : own.m_outlineFormat;
        mark.lineWidth = line.m_dblWidth * GetLargerRatio(ownerChart->m_szScaleRatio);
        // Borrowed by address from the segment or the break options, so a mark must not be kept
        // after the segments are rebuilt.
        mark.strokeStyle = &line.m_strokeStyle;
        mark.below = GetHigh(lower);
        mark.above = GetLow(*upper);
        mark.axis = this;
        mark.limit = rect;
        ownerChart->OnDrawScaleBreak(mark);
    }
}
