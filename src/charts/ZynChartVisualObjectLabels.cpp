// Data labels that make way for each other, for the points and for the bars.

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/renderers/ZynBaseChartImpl.h"
#include "charts/series/ZynChartPieSeries.h"
#include "charts/series/ZynChartPyramidSeries.h"
#include "graphics/GeometryMath.h"

namespace
{

constexpr int Gap = 4; // between two labels, and between a label and a point

// Sides far outside come nearer, so that widths and heights stay numbers.
CRect ToWholeRect(CZynRect rect)
{
    // The sides may come in swapped, and floor and ceil below need to know which is which.
    // Rounding goes outwards, so the whole rectangle covers the given one: 10.2 to 19.1 becomes 10
    // to 20.
    rect.NormalizeRect();
    // With sides within a billion of zero a width is at most 2,000,000,000, which still fits into
    // an int.
    const auto clamp = [](double side) { return ClampToInt(std::clamp(side, -1e9, 1e9)); };
    return {clamp(std::floor(rect.left)), clamp(std::floor(rect.top)), clamp(std::ceil(rect.right)),
            clamp(std::ceil(rect.bottom))};
}

BOOL HasBars(const CZynChartSeries& series)
{
    switch (series.m_chartCategory) {
    case ZYN_CHART_COLUMN:
    case ZYN_CHART_BAR:
    case ZYN_CHART_BAR_ALT:
    case ZYN_CHART_BOX_PLOT: return TRUE;
    }
    return FALSE;
}

const CZynChartDataLabelFormat& GetLabelFormat(CZynChartSeries& series, int index)
{
    return series.GetDataPointFormatOrDefault(index)->m_dataLabelFormat;
}

// The series' own setting answers at once. Single points are asked only when some have looks of
// their own, and only within the drawn range.
BOOL ShowsLabels(CZynChartSeries& series)
{
    if (series.m_format.m_dataLabelFormat.m_options.m_bShown)
        return TRUE;
    if (series.HasPointLooks())
        for (int i = series.GetFirstDrawnPoint(), last = series.GetLastDrawnPoint(); i <= last; ++i)
            if (GetLabelFormat(series, i).m_options.m_bShown)
                return TRUE;
    return FALSE;
}

// Rectangles by the squares that they touch, so that only those nearby are looked at.
template <class Rect>
class PlaceMap
{
public:
    // However large the area is, there are no more than so many squares.
    explicit PlaceMap(const CZynRect& area)
        : m_area(ToWholeRect(area)), m_square(std::max({32, m_area.Width() / 256, m_area.Height() / 256}))
    {
        // The extra column and row take the rest that doesn't fill a whole square. An area of 800
        // by 600 has squares of 32, so 800 / 32 + 1 = 26 columns and 600 / 32 + 1 = 19 rows.
        m_columns = m_area.Width() / m_square + 1;
        m_squares.resize(size_t(m_columns) * (m_area.Height() / m_square + 1));
    }

    // The rectangle is stored uncut in each square that it touches. The function given to
    // AnySquare returns false so that the walk doesn't stop at the first square.
    void Add(const Rect& rect)
    {
        AnySquare(rect, [&](std::vector<Rect>& square) {
            square.push_back(rect);
            return false;
        });
    }
    // `counts` can let a rectangle pass although it overlaps. It is asked only about those that
    // really intersect, and perhaps more than once about the same one, as that may stand in
    // several squares.
    template <class Counts>
    BOOL IsCovered(const Rect& rect, Counts counts)
    {
        return AnySquare(rect, [&](const std::vector<Rect>& square) {
            return std::any_of(square.begin(), square.end(),
                               [&](const Rect& other) { return Rect().IntersectRect(rect, other) && counts(other); });
        });
    }
    BOOL IsCovered(const Rect& rect)
    {
        return IsCovered(rect, [](const Rect&) { return true; });
    }

private:
    // What lies outside of the area touches none.
    template <class Function>
    BOOL AnySquare(const Rect& rect, Function function)
    {
        CRect part;
        // Cutting to the area keeps the indexes below within m_squares. An empty rectangle has no
        // part in it either and touches nothing.
        if (!part.IntersectRect(ToWholeRect(rect), m_area))
            return FALSE;
        part.OffsetRect(-m_area.left, -m_area.top);
        // Right and bottom are exclusive, hence the - 1: a part from 0 to 32 touches only square
        // 0, one from 0 to 33 also square 1.
        for (int row = part.top / m_square; row <= (part.bottom - 1) / m_square; ++row)
            for (int column = part.left / m_square; column <= (part.right - 1) / m_square; ++column)
                if (function(m_squares[size_t(row) * m_columns + column]))
                    return TRUE;
        return FALSE;
    }

    CRect m_area;
    // Length of a square's side, at least 32, so it can be divided by.
    int m_square;
    int m_columns;
    // Row after row, m_columns squares in each.
    std::vector<std::vector<Rect>> m_squares;
};

// Points without data or without a place on the screen are passed over, so `function` may use both
// unchecked.
template <class Function>
void ForEachPoint(const std::vector<CZynChartSeries*>& all, Function function)
{
    for (CZynChartSeries* series : all)
        for (int i = series->GetFirstDrawnPoint(), last = series->GetLastDrawnPoint(); i <= last; ++i)
            if (series->GetDataPointAt(i) && !series->IsDataPointScreenPointsEmpty(i))
                function(*series, i);
}

// The series whose labels can move; none when one of them keeps its labels to itself.
std::vector<CZynChartSeries*> FindArrangedSeries(const CZynChartVisualObject& chart)
{
    const std::vector<CZynChartSeries*> all = chart.GetAllSeries(TRUE);
    for (CZynChartSeries* series : all) {
        if (series->IsValueArrayMode() || !series->GetChartImpl() || !series->GetChartImpl()->HasAxes())
            return {};
        if (!HasBars(*series))
            return all;
    }
    return {};
}

// Where the marker or the bubble of a point is. Of a bar only its end: labels of lines may lie over bars.
CRect GetOccupiedRect(CZynChartSeries& series, int index)
{
    const CZynPoint end = series.GetDataPointScreenPoint(index);
    // A CZynRect takes left, right, top, bottom here, unlike the CRect that ToWholeRect builds.
    // The end of a bar is a rectangle without any size, which gets its extent only from the
    // inflating below.
    CZynRect rect = HasBars(series) ? CZynRect(end.x, end.x, end.y, end.y) : series.GetDataPointScreenRect(index);
    rect.NormalizeRect();
    const CZynChartMarkerFormat& marker = series.GetDataPointFormatOrDefault(index)->m_markerFormat;
    // The rectangle of a bubble isn't widened by a marker, only by the gap. For a line with
    // markers of 8 and a ratio of 1 each side moves out by 8 / 2 + 4 = 8.
    const double size = series.m_chartCategory == ZYN_CHART_BUBBLE ? 0 : marker.m_nMarkerSize / 2.0;
    rect.InflateRect(size * marker.m_szScaleRatio.cx + Gap, size * marker.m_szScaleRatio.cy + Gap);
    return ToWholeRect(rect);
}

// Turns the label around its point, then moves it away, until nothing is in its way.
template <class IsFree>
BOOL PlaceFreeLabel(CZynChartVisualObject& chart, CZynGraphicsManager* manager, CZynChartSeries& series, int index,
                    IsFree isFree)
{
    CZynChartDataPoint* point = series.GetDataPointAt(index);
    const CZynChartDataLabelOptions& options = GetLabelFormat(series, index).m_options;
    const double ratio = GetLargerRatio(options.m_szScaleRatio);
    const int firstAngle = int(options.m_dblAngle), firstDistance = int(series.GetDataPointLabelDistance(index));
    // The limit is a percentage of the first distance: 12 with a maximum of 300 gives 36. A first
    // distance of 0 leaves only that one distance to try.
    const int farthest = chart.m_bDataLabelVaryDistance
                             ? firstDistance * std::clamp(chart.m_nDataLabelMaxDistance, 100, 1000) / 100
                             : firstDistance;
    const int range = chart.m_bDataLabelVaryAngle ? std::clamp(chart.m_nDataLabelAngleRange, 0, 360) : 0;
    // About ten steps outwards and twenty around, never less than 1, or the loops wouldn't end.
    // From 12 to 36 the step is 2, which makes 13 distances; a range of 360 gives steps of 18 and
    // 21 angles, so at most 273 places.
    const int distanceStep = std::max((farthest - firstDistance) / 10, 1), angleStep = std::max(range / 20, 1);
    // The size comes from the label as it stands now, so the caller has to pass only points whose
    // label isn't empty.
    const CZynRect current = series.GetDataPointLabelRect(index);
    const CSize size(ClampToInt(current.Width()), ClampToInt(current.Height()));
    const CZynPoint anchor = series.GetChartImpl()->GetDataLabelAnchor(point, &series, index);
    const BOOL isBubble = series.m_chartCategory == ZYN_CHART_BUBBLE; // its distances are parts of the radius
    const CZynChartMarkerFormat& marker = series.GetDataPointFormatOrDefault(index)->m_markerFormat;
    const int half = ClampToInt(marker.m_nMarkerSize * GetLargerRatio(marker.m_szScaleRatio) / 2);
    const double radius = isBubble ? series.GetDataPointScreenPoint(index, 1).x / 2 : 0;
    const double chartRatio = (chart.m_szScaleRatio.cx + chart.m_szScaleRatio.cy) / 2;
    const auto getWay = [&](int distance) {
        // For a bubble the way starts at its centre: a distance of 50 at a chart ratio of 1 and a
        // radius of 40 gives 1.5 * 40 = 60. For other points half the marker is added, so that the
        // distance counts from its edge.
        return isBubble ? ClampToInt((1 + distance / (chartRatio > 0 ? chartRatio : 1) / 100) * radius)
                        : distance + half;
    };

    // The angles are the inner loop: a label turns through its whole range before it goes one step
    // farther from its point.
    for (int distance = firstDistance; distance <= farthest; distance += distanceStep)
        for (int angle = firstAngle; angle <= firstAngle + range; angle += angleStep) {
            // Measuring its text again at each place would take much longer. Bubbles have theirs between whole pixels.
            CRect place = chart.CalcLabelRect(anchor, size, angle, getWay(distance));
            // Rounding could make a free place look taken, so a bubble's label is tried slightly
            // smaller here. The check of the renderer's rectangle below is the one that decides.
            place.DeflateRect(isBubble ? 2 : 0, isBubble ? 2 : 0);
            if (!isFree(place))
                continue;
            // -1 stands for no angle of its own, as set below, so negative angles go once around:
            // -45 is stored as 315.
            point->m_nLabelAngle = angle < 0 ? angle + 360 : angle;
            // The point keeps its distance without the scale: 30 at a ratio of 2 is stored as 15.
            point->m_dblLabelDistance = ratio > 0 ? distance / ratio : distance;
            series.GetChartImpl()->CalcDataLabelRect(manager, point, chart.m_rectAxesArea, &series, index);
            // The renderer keeps labels near the plot.
            const CZynRect label = series.GetDataPointLabelRect(index);
            if (!label.IsRectEmpty() && isFree(ToWholeRect(label)))
                return TRUE;
        }
    // Angle and distance go back to unset, but the rectangle is still that of the last attempt.
    // The caller has to empty it.
    point->m_nLabelAngle = -1;
    point->m_dblLabelDistance = ZynUnset;
    return FALSE;
}

}

CRect CZynChartVisualObject::CalcLabelRect(const CZynPoint& anchor, const CSize& size, int angle, int distance,
                                           BOOL horizontalOnly)
{
    const double radians = angle * 0.017453292519943295, sine = std::sin(radians), cosine = std::cos(radians);
    CZynPoint center(anchor.x + (angle > 0 ? distance : -distance), anchor.y);
    // Angles run clockwise from the top. Half the label's size is added to the distance, so that
    // the gap is measured to its edge: a label of 60 by 20 at distance 10 has its centre 20 above
    // the anchor at angle 0, and 40 to the right of it at 90.
    if (!horizontalOnly)
        center = {anchor.x + sine * (distance + size.cx / 2), anchor.y - cosine * (distance + size.cy / 2)};
    const CPoint corner(ClampToInt(center.x - size.cx / 2), ClampToInt(center.y - size.cy / 2));
    return {corner, size};
}

// --- Labels of shares keep to their figure

static BOOL IsOutside(CZynChartSeries& series, int index)
{
    // Automatic counts as outside, so such labels are turned or spread like those placed there on
    // purpose.
    const int position = GetLabelFormat(series, index).m_options.m_nPosition;
    return position == CZynChartDataLabelOptions::Automatic || position == CZynChartDataLabelOptions::OutsideEnd;
}

static BOOL IsCovered(const CZynRect& label, const std::vector<CZynRect>& taken)
{
    return std::any_of(taken.begin(), taken.end(),
                       [&](const CZynRect& other) { return CZynRect().IntersectRect(label, other); });
}

// Both sides of a pie count from 0 at the top to 180 at the bottom. Angles on the left are
// mirrored, so a slice whose middle is at 270 has 90 here, and one loop serves both sides.
struct SliceLabel {
    double angle; // from the top, in degrees
    int index;
};

// On each side of the pie they make way downwards, and upwards again where the side ends: on the other one they would
// seem to belong to other slices. FALSE: there is no room for all. `taken` is where others are, and gets theirs.
static BOOL TurnLabels(CZynGraphicsManager* manager, CZynChartPieSeries& pie, std::vector<SliceLabel> side,
                       BOOL isRight, std::vector<CZynRect>& taken)
{
    constexpr int Step = 3, Farthest = 75, Side = 180;
    // Only the way upwards decides this, because the places of the way downwards are given up
    // again.
    BOOL areFree = TRUE;
    const auto makeWay = [&](SliceLabel& label, int step) {
        // Downwards a label may go 75 degrees, upwards twice as far, as it may have to take back
        // its way down first, but not past the top. One at 100 can come down to 175; one at 40 can
        // go up by 40 at most.
        const double last = label.angle + (step > 0 ? Farthest : -std::min<double>(2 * Farthest, label.angle));
        // On the way up a label beyond the bottom goes on even if nothing covers it, until it is
        // back on its own side. The last condition keeps a step from going past the limit.
        while ((IsCovered(pie.GetDataPointLabelRect(label.index), taken) || (step < 0 && label.angle > Side)) &&
               std::abs(last - label.angle) >= Step) {
            label.angle += step;
            CZynChartDataPoint* point = pie.GetDataPointAt(label.index);
            // The left side is mirrored back here: 90 becomes 270.
            point->m_nLabelAngle = int(NormalizeAngleDeg(isRight ? label.angle : -label.angle));
            pie.GetChartImpl()->CalcDataLabelRect(manager, point, pie.m_pChart->m_rectAxesArea, &pie, label.index);
        }
        areFree = areFree && (step > 0 || !IsCovered(pie.GetDataPointLabelRect(label.index), taken));
        taken.push_back(pie.GetDataPointLabelRect(label.index));
    };
    // The first pass, from top to bottom, pushes the labels down. Its places are then dropped from
    // `taken`, otherwise each label would find itself there in the second pass, which starts at
    // the lowest one. Both passes need `side` sorted by angle.
    const size_t before = taken.size();
    for (SliceLabel& label : side)
        makeWay(label, Step);
    taken.resize(before);
    for (auto label = side.rbegin(); label != side.rend(); ++label)
        makeWay(*label, -Step);
    return areFree;
}

// Those of small slices lie on each other. Where there isn't room for all, the largest ones have it.
static void TurnLabels(CZynGraphicsManager* manager, CZynChartPieSeries& pie)
{
    constexpr int Side = 180;
    std::vector<SliceLabel> right, left;
    std::vector<CZynRect> taken;
    for (int i : pie.GetPieces(FALSE)) {
        const CZynPoint slice = pie.GetDataPointScreenPoint(i, 2);
        // This point holds the two angles of the slice in radians. Half their sum in degrees is
        // the middle: 0 and 1.5708 give 45.
        const double middle = NormalizeAngleDeg((slice.x + slice.y) * 90 / std::acos(-1.0));
        // Labels that aren't outside don't move, but the others have to go around them.
        if (!IsOutside(pie, i))
            taken.push_back(pie.GetDataPointLabelRect(i));
        else if (middle < Side)
            right.push_back({middle, i});
        else
            left.push_back({2 * Side - middle, i});
    }
    for (std::vector<SliceLabel>* side : {&right, &left}) {
        const BOOL isRight = side == &right;
        // Each attempt starts again from these. For the left side they already include the final
        // places of the right one.
        const std::vector<CZynRect> others = taken;
        const auto turnLargest = [&](size_t count) {
            taken = others;
            // `side` is sorted by share, so its first entries are the largest slices. The copy is
            // sorted by angle, as the passes need it, and the angles in `side` stay at the middles
            // for the next attempt.
            std::vector<SliceLabel> largest(side->begin(), side->begin() + count);
            std::ranges::stable_sort(largest, {}, &SliceLabel::angle);
            return TurnLabels(manager, pie, largest, isRight, taken);
        };
        // Gives the turned labels the renderer's own place again, or those left out of the next
        // attempt would stay where the previous one put them.
        const auto turnBack = [&] {
            for (const SliceLabel& label : *side) {
                CZynChartDataPoint* point = pie.GetDataPointAt(label.index);
                if (point->m_nLabelAngle == -1)
                    continue;
                point->m_nLabelAngle = -1;
                pie.GetChartImpl()->CalcDataLabelRect(manager, point, pie.m_pChart->m_rectAxesArea, &pie, label.index);
            }
        };
        std::ranges::stable_sort(*side, std::greater(),
                                 [&](const SliceLabel& label) { return pie.GetPiecePercent(label.index); });
        // Around half a pie there is never room for more than along two sides of the plot.
        const CZynRect& area = pie.m_pChart->m_rectAxesArea;
        const double height = side->empty() ? 1 : std::max(pie.GetDataPointLabelRect((*side)[0].index).Height(), 1.0);
        // A plot of 300 by 200 with labels 20 high has a limit of 25. Beyond that the attempt with
        // all of them is spared.
        const auto limit = size_t(std::max((area.Width() + area.Height()) / height, 1.0));
        if (side->size() <= limit && turnLargest(side->size()))
            continue;
        // Halves the interval between a number that has room and one that hasn't. Of 12 labels, 6
        // are tried first; if they fit, 9 is next, otherwise 3. It takes for granted that fewer
        // labels fit wherever more do.
        size_t most = 0;
        for (size_t tooMany = std::min(side->size(), limit + 1); tooMany - most > 1;) {
            const size_t count = (most + tooMany) / 2;
            turnBack();
            (turnLargest(count) ? most : tooMany) = count;
        }
        // The last attempt may have been one that failed, so the best number is laid out once
        // more. The remaining labels keep their usual place and go later if something covers them.
        turnBack();
        turnLargest(most);
    }
}

// Beside pyramids and funnels they stand in a column, in the order of the pieces.
static void SpreadLabels(CZynChartPyramidSeries& figure, BOOL atLeft)
{
    const CZynRect area = figure.GetAxesRect();
    std::vector<std::pair<CZynRect, int>> column;
    double height = 0;
    for (int i : figure.GetPieces(figure.m_bFunnel)) {
        const CZynRect label = figure.GetDataPointLabelRect(i);
        // The side is judged by the middle of the label. Empty labels and those inside the figure
        // take no room in the column.
        if (label.IsRectEmpty() || !IsOutside(figure, i) || (label.CenterPoint().x < area.CenterPoint().x) != !!atLeft)
            continue;
        column.push_back({label, i});
        height += label.Height();
    }
    // The smallest ones have to go when there is no room for all.
    while (height > area.Height() && !column.empty()) {
        // Shares are compared, not heights. Each label removed gives its height back, so no more
        // go than necessary.
        const auto smallest = std::min_element(column.begin(), column.end(), [&](const auto& a, const auto& b) {
            return figure.GetPiecePercent(a.second) < figure.GetPiecePercent(b.second);
        });
        height -= smallest->first.Height();
        figure.SetDataPointLabelRect(smallest->second, {});
        column.erase(smallest);
    }
    // First down from the top, then up from the bottom. In an area from 0 to 100, labels at 80 to
    // 100 and 85 to 105 become 80 to 100 and 100 to 120, and then 60 to 80 and 80 to 100. As the
    // heights together fit, the way up can't push one above the area.
    double free = area.top;
    for (auto& [label, index] : column) {
        label.OffsetRect(0, std::max(free - label.top, 0.0));
        free = label.bottom;
    }
    free = area.bottom;
    for (auto place = column.rbegin(); place != column.rend(); ++place) {
        auto& [label, index] = *place;
        label.OffsetRect(0, std::min(free - label.bottom, 0.0));
        free = label.top;

        // The figure still has the old rectangle here, so this has to be read before the new one
        // is set. The connector's ends follow the label while its anchor stays.
        const double moved = label.top - figure.GetDataPointLabelRect(index).top;
        figure.SetDataPointLabelRect(index, label);
        CZynPoint start, anchor, end;
        if (moved != 0 && figure.GetDataPointLabelConnector(index, start, anchor, end))
            figure.SetDataPointLabelConnector(index, start + CZynPoint(0, moved), anchor, end + CZynPoint(0, moved));
    }
}

// Where an upright axis runs through the plot, its names lie over the bars to the left. Values stand beyond them, or
// behind the axis.
static void AvoidNames(CZynGraphicsManager* manager, CZynChartSeries& series)
{
    CZynChartAxis* axis = series.GetRelatedAxis(0);
    // This concerns only bars that lie along an upright axis with names on it. Numeric axes are
    // left out.
    if (!HasBars(series) || !axis || !axis->IsVertical() || !axis->HasLabels() || axis->IsNumeric())
        return;
    const CZynRect &names = axis->labelsRect, &area = series.m_pChart->m_rectAxesArea;
    // Names that end left of the plot, or reach across the axis line, are not in the way described
    // above.
    if (names.right <= area.left || names.right > axis->lineStart.x)
        return;
    const CZynRect room = series.UsesCustomAxes() ? series.GetAxesRect() : series.m_pChart->m_rect;
    for (int i = series.GetFirstDrawnPoint(), last = series.GetLastDrawnPoint(); i <= last; ++i) {
        CZynRect label = series.GetDataPointLabelRect(i);
        if (label.IsRectEmpty())
            continue;
        // Without indexed mode the first point stands at 1, not at 0.
        const double value = axis->IsIndexedMode() ? i : i + 1, middle = axis->PointFromValue(value).y;
        CString text;
        axis->FormatAxisValue(value, text);
        const CZynSize size = series.m_pChart->OnGetTextSize(manager, text, axis->labelStyle.m_textFormat);
        // Names end at the right edge of the axis labels, so the measured width goes to the left
        // from there.
        const CZynRect name(names.right - size.cx, names.right, middle - size.cy / 2, middle + size.cy / 2);
        if (!CZynRect().IntersectRect(label, name))
            continue;
        // Both are shifts. With a name from 100 to 140 and a label from 110 to 130, `beyond` is
        // 100 - 4 - 130 = -34 and puts the label at 76 to 96; `behind` is 140 + 4 - 110 = 34 and
        // puts it at 144 to 164.
        const double beyond = name.left - Gap - label.right, behind = name.right + Gap - label.left;
        // Only a bar that ends left of the axis has its label beyond the name, and only if there
        // is room at the left. Otherwise it goes behind, and is left out if that passes the right
        // edge.
        const BOOL isBeyond =
            series.GetDataPointScreenPoint(i).x < axis->lineStart.x && label.left + beyond >= room.left;
        label.OffsetRect(isBeyond ? beyond : behind, 0);
        series.SetDataPointLabelRect(i, label.right > room.right ? CZynRect() : label);
        series.SetDataPointLabelConnector(i, {}, {}, {}); // it would run through the name
    }
}

void CZynChartVisualObject::ArrangeDataLabels(CZynGraphicsManager* manager)
{
    for (CZynChartSeries* series : GetAllSeries(TRUE)) {
        if (auto* pie = DYNAMIC_DOWNCAST(CZynChartPieSeries, series)) {
            TurnLabels(manager, *pie);
        } else if (auto* figure = DYNAMIC_DOWNCAST(CZynChartPyramidSeries, series)) {
            SpreadLabels(*figure, FALSE);
            SpreadLabels(*figure, TRUE);
        }
    }
    if (!IsChart3D()) {
        MoveDataLabels(manager);
        for (CZynChartSeries* series : GetAllSeries(TRUE))
            if (ShowsLabels(*series))
                AvoidNames(manager, *series);
    }
    // This has to come last, since the steps before can still bring labels together, and in 3D it
    // is the only check between the labels of different series.
    LeaveOutCoveredLabels();
}

// The legend lies over the labels, which step aside.
static void AvoidLegend(CZynChartSeries& series, int index, const CZynRect& legend)
{
    CZynRect label = series.GetDataPointLabelRect(index);
    if (label.IsRectEmpty() || !CZynRect().IntersectRect(label, legend))
        return;
    const CZynPoint middle = label.CenterPoint() - legend.CenterPoint();
    // The shift that just clears the legend on the side where the label's middle is. For a legend
    // from 200 to 300 and a label from 190 to 220 that is 200 - 220 = -20.
    const double dx = middle.x < 0 ? legend.left - label.right : legend.right - label.left;
    const double dy = middle.y < 0 ? legend.top - label.bottom : legend.bottom - label.top;
    // The shorter way wins; equal ones go up or down.
    const CZynPoint step = std::abs(dx) < std::abs(dy) ? CZynPoint(dx, 0) : CZynPoint(0, dy);
    label.OffsetRect(step.x, step.y);
    // Not over the names on the other side.
    const CZynRect& area = series.m_pChart->m_rectAxesArea;
    // Only the edge towards which the label moves is checked.
    const BOOL hasRoom = step.x < 0   ? label.left >= area.left
                         : step.x > 0 ? label.right <= area.right
                         : step.y < 0 ? label.top >= area.top
                                      : label.bottom <= area.bottom;
    series.SetDataPointLabelRect(index, hasRoom ? label : CZynRect());
    CZynPoint start, anchor, end;
    if (series.GetDataPointLabelConnector(index, start, anchor, end))
        series.SetDataPointLabelConnector(index, start + step, anchor, end + step);
}

// Small slices lose their labels before large ones do.
static std::vector<int> GetLabelOrder(CZynChartSeries& series)
{
    std::vector<int> order;
    for (int i = series.GetFirstDrawnPoint(), last = series.GetLastDrawnPoint(); i <= last; ++i)
        order.push_back(i);
    // The sort is stable, so equal shares keep the order of their points, as other series do
    // throughout.
    if (auto* shares = DYNAMIC_DOWNCAST(CZynChartPercentSeries, &series))
        std::ranges::stable_sort(order, std::greater(), [=](int i) { return shares->GetPiecePercent(i); });
    return order;
}

// Where there isn't room for both, the pie is worth more.
static BOOL HidesPie(CZynChartSeries& series, int index, const CZynRect& label)
{
    auto* pie = DYNAMIC_DOWNCAST(CZynChartPieSeries, &series);
    return pie && IsOutside(series, index) && pie->GetDistance(index, label) < 0.5;
}

// Every label is whole or absent.
void CZynChartVisualObject::LeaveOutCoveredLabels()
{
    PlaceMap<CZynRect> taken(m_rect);
    for (CZynChartSeries* series : GetAllSeries(TRUE)) {
        if (!ShowsLabels(*series))
            continue;
        for (int i : GetLabelOrder(*series)) {
            // The label steps aside first, so that its new place is the one compared with the
            // others.
            AvoidLegend(*series, i, m_rectLegend);
            CZynRect label = series->GetDataPointLabelRect(i);
            // Labels that merely touch may both stay. One no larger than a pixel in width or
            // height is empty after this and is passed over.
            label.DeflateRect(0.5, 0.5);
            if (label.IsRectEmpty())
                continue;
            // Who comes first stays: earlier series before later ones, and within a series the
            // order from GetLabelOrder.
            if (taken.IsCovered(label) || HidesPie(*series, i, label))
                series->SetDataPointLabelRect(i, {});
            else
                taken.Add(label);
        }
    }
}

void CZynChartVisualObject::MoveDataLabels(CZynGraphicsManager* manager)
{
    // Without any freedom they stay where the renderers have put them.
    if (!m_bDataLabelVaryAngle && !m_bDataLabelVaryDistance)
        return;
    const std::vector<CZynChartSeries*> all = FindArrangedSeries(*this);
    // Bars are only obstacles here, so there has to be a series without bars that shows labels. An
    // empty list ends here too.
    if (std::none_of(all.begin(), all.end(), [](auto* series) { return !HasBars(*series) && ShowsLabels(*series); }))
        return;

    PlaceMap<CRect> occupied(m_rect);
    occupied.Add(ToWholeRect(m_rectLegend));
    // To its own point a label may be nearer than to others.
    CRect own;
    // `own` is taken by reference and changes with each point below. Its rectangle in the map is
    // recognised by its value, so both loops have to get it from GetOccupiedRect. Without the gap
    // it is the point itself, which its label may not cover either.
    const auto isFree = [&](const CRect& rect) {
        CRect ownInner = own;
        ownInner.DeflateRect(Gap, Gap);
        return !CRect().IntersectRect(rect, ownInner) &&
               !occupied.IsCovered(rect, [&](const CRect& other) { return other != own; });
    };
    const auto occupy = [&](const CZynRect& label) {
        if (label.IsRectEmpty())
            return;
        CRect rect = ToWholeRect(label);
        // The map holds labels with the gap already around them, so places are tested without
        // adding it again.
        rect.InflateRect(Gap, Gap);
        occupied.Add(rect);
    };
    // The points go into the map before the first label is placed, otherwise a label could land on
    // a point that comes later. Labels of bars don't move and are obstacles from the start.
    ForEachPoint(all, [&](CZynChartSeries& series, int i) {
        occupied.Add(GetOccupiedRect(series, i));
        if (HasBars(series))
            occupy(series.GetDataPointLabelRect(i));
    });

    ForEachPoint(all, [&](CZynChartSeries& series, int i) {
        const CZynChartDataLabelOptions& options = GetLabelFormat(series, i).m_options;
        const CZynRect label = series.GetDataPointLabelRect(i);
        if (HasBars(series) || !options.m_bShown || label.IsRectEmpty())
            return;
        // This has to be set before isFree is used for the point.
        own = GetOccupiedRect(series, i);
        // A centred label lies on its point on purpose and stays, but others still have to avoid
        // it.
        if (options.m_nPosition != CZynChartDataLabelOptions::Center &&
            !PlaceFreeLabel(*this, manager, series, i, isFree)) {
            series.SetDataPointLabelRect(i, {});
            series.GetDataPointAt(i)->m_bLabelEnabled = FALSE;
            return;
        }
        // Only now is the place final. Later labels have to go around it, so earlier points have
        // the first choice.
        occupy(series.GetDataPointLabelRect(i));
    });
}
