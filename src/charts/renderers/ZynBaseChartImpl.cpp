/*
 * Provides the layout, labels, markers, error bars, legend keys and hit tests that chart renderers
 * share. CalcScreenPositions is the layout pass: it has the series work out its screen points,
 * then stores a rectangle for each point and, where one is shown, for its label. The drawing and
 * hit-test methods only read these results, so they depend on a layout that is up to date. A
 * renderer adapts the shared steps by overriding the place of a point, its label anchor or the
 * transformation of its error bars, as the bar renderer does.
 */
#include "charts/renderers/ZynBaseChartImpl.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxisPolarX.h"
#include "charts/legend/ZynChartLegendCell.h"
#include "charts/renderers/AnimationScope.h"
#include "charts/series/ZynChartErrorBarsSeries.h"
#include "charts/series/ZynChartPolarSeries.h"
#include "charts/shapes3d/ZynChartShape3D.h"
#include "graphics/ZynGraphicsManager.h"

// Gives run-time type checks but no creation at run time, unlike the DYNCREATE macro used for the
// bar renderer.
IMPLEMENT_DYNAMIC(CZynBaseChartImpl, CObject)

CZynBaseChartImpl::CZynBaseChartImpl(CZynChartVisualObject* chart) : m_pChart(chart) {}

CZynBaseChartImpl::~CZynBaseChartImpl() = default;

static constexpr double Pi = 3.14159265358979323846;

// Points on the edge are inside, whatever arithmetic has made of them.
static BOOL IsInside(CZynRect area, const CZynPoint& point)
{
    // The area is a copy, so normalizing and growing it leaves the caller's rectangle alone.
    area.NormalizeRect();
    area.InflateRect(0.5, 0.5);
    return area.PtInRect(point);
}

// --- Layout

void CZynBaseChartImpl::CalcScreenPositions(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series)
{
    if (!series || !m_pChart)
        return;
    // The screen points come first, as the rectangles, anchors and labels in the loop are derived
    // from them.
    series->OnCalcScreenPoints(manager, area);
    for (int i = series->GetFirstDrawnPoint(), last = series->GetLastDrawnPoint(); i <= last; ++i) {
        CZynChartDataPoint* point = series->GetDataPointAt(i);
        if (!point)
            continue;
        CalcDataPointScreenPosition(point, area, series, i);
        // The old label state is wiped before a new label is calculated. A label that isn't shown
        // any more thus leaves no rectangle for drawing or hit tests, and one that was disabled in
        // an earlier layout gets another chance, since PrepareDataLabel turns disabled ones away.
        series->SetDataPointLabelRect(i, {});
        point->m_nLabelAngle = -1;
        point->m_dblLabelDistance = ZynUnset;
        point->m_bLabelEnabled = TRUE;
        if (series->GetDataPointFormatOrDefault(i)->m_dataLabelFormat.m_options.m_bShown)
            CalcDataLabelRect(manager, point, area, series, i);
        // The overlap polygons are built after the point has been placed, and only in a 3D chart
        // is a shape asked for at all.
        if (CZynChartShape3D* shape = m_pChart->IsChart3D() ? series->GetDataPointShape3D(i) : nullptr)
            shape->BuildOverlapPolygons(1);
    }
}

void CZynBaseChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint*, const CZynRect&, CZynChartSeries* series,
                                                    int index)
{
    if (series->IsValueArrayMode() || series->IsDataPointScreenPointsEmpty(index))
        return; // those in arrays are where they are when asked
    const CZynPoint place = series->GetDataPointScreenPoint(index);
    // The rectangle has no size and merely marks the place; HitTestDataPoint widens it by the
    // marker or the tolerance.
    series->SetDataPointScreenRect(index, {place.x, place.x, place.y, place.y});
}

// Error bars pass both their start and their ends through here. A renderer that draws its points
// beside the category position, as with grouped columns, has to shift them.
CZynPoint CZynBaseChartImpl::TransformScreenPoint(const CZynPoint& point, CZynChartSeries*, int, BOOL)
{
    return point;
}

// The two lists run in parallel and hold the first and last index of a run, both inclusive. Where
// empty points leave gaps, drawn points 2, 3 and 5 give first = {2, 5} and last = {3, 5}.
void CZynBaseChartImpl::GetDataPointRuns(CZynChartSeries* series, std::vector<int>& first, std::vector<int>& last)
{
    first.clear();
    last.clear();
    const int from = series->GetFirstDrawnPoint(), to = series->GetLastDrawnPoint();
    // In the other modes the whole visible range is a single run, even with empty points inside
    // it. If nothing is visible the lists stay empty.
    if (series->GetEmptyPointMode() != ZynEmptyPointsGap) {
        if (from <= to) {
            first.push_back(from);
            last.push_back(to);
        }
        return;
    }
    for (int i : GetDrawnPoints(series)) {
        // A new run begins where the index doesn't follow the one before; otherwise the last run
        // just grows by one.
        if (last.empty() || last.back() != i - 1) {
            first.push_back(i);
            last.push_back(i);
        }
        last.back() = i;
    }
}

// The indices come out in ascending order, which the binary searches in GetRuns rely on.
std::vector<int> CZynBaseChartImpl::GetDrawnPoints(CZynChartSeries* series)
{
    std::vector<int> drawn;
    for (int i = series->GetFirstDrawnPoint(), last = series->GetLastDrawnPoint(); i <= last; ++i)
        if (!series->IsDataPointScreenPointsEmpty(i) && series->GetDataPointAt(i))
            drawn.push_back(i);
    return drawn;
}

// Splits the visible points into lists that can each be drawn as one line. Drawn points 1, 2, 4
// and 5 become {1, 2} and {4, 5}, or a single list if empty points are bridged.
std::vector<std::vector<int>> CZynBaseChartImpl::GetRuns(CZynChartSeries* series)
{
    std::vector<int> first, last;
    GetDataPointRuns(series, first, last);
    const std::vector<int> drawn = GetDrawnPoints(series);
    const BOOL isBridged = series->GetEmptyPointMode() == ZynEmptyPointsBridge;
    std::vector<std::vector<int>> runs;
    for (size_t run = 0; run < first.size(); ++run) {
        // The two searches pick the drawn points between the first and the last index of the run,
        // whether or not those two are drawn themselves.
        auto from = std::lower_bound(drawn.begin(), drawn.end(), first[run]);
        const auto end = std::upper_bound(from, drawn.end(), last[run]);
        while (from != end) {
            // A value that isn't a number leaves a gap.
            auto next = isBridged ? end : std::adjacent_find(from, end, [](int a, int b) { return b != a + 1; });
            // adjacent_find stops at the left point of the pair with the gap. One step further
            // makes it the end of the list, so that this point still belongs to it. The step also
            // guarantees progress, or the loop wouldn't end.
            if (next != end)
                ++next;
            runs.emplace_back(from, next);
            from = next;
        }
    }
    return runs;
}

// Gives the screen length of one step on the category axis, which the bar renderer divides among
// its columns. It is 0 without such an axis.
double CZynBaseChartImpl::GetPointWidth(CZynChartSeries* series)
{
    CZynChartAxis* axis = series->GetRelatedAxis(0);
    if (!axis)
        return 0;
    // The lower limit of 1 keeps an interval without points from causing a division by zero.
    if (axis->intervalMode)
        return axis->intervalWidth * axis->GetScaleAlong() / std::max(axis->pointsPerInterval, 1);
    const double range = axis->shownMax - axis->shownMin;
    // On a logarithmic scale steps have no common length, and an empty range would divide by zero,
    // so the axis is asked for its unit instead.
    if (axis->IsLogScale() || range <= 0)
        return axis->GetUnitSize();
    // Categories are 1 apart, numbers and dates as they come.
    const BOOL isSpaced = series->HasXValues() && !axis->IsIndexedMode() && series->GetMinXStep() != ZynUnset;
    // An axis 400 long that shows a range of 10 gives 40 for categories. Values that are at least
    // 0.5 apart give 20, so that neighbours don't overlap. The size of an axis can be negative,
    // hence the absolute value.
    return std::abs(axis->GetAxisSize(TRUE)) / range * (isSpaced ? series->GetMinXStep() : 1);
}

// --- Data labels: their place

CString CZynBaseChartImpl::GetLabelText(CZynChartSeries* series, int index)
{
    CString text;
    const int content = series->GetDataPointFormatOrDefault(index)->m_dataLabelFormat.m_options.m_nContent;
    // A text that the point supplies itself goes first; the one made from the content options is
    // only the fallback.
    if (!series->GetDataPointText(index, text))
        series->GetDataPointLabelText(index, content, text);
    return text;
}

CZynPoint CZynBaseChartImpl::GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index)
{
    // A missing point yields the zero point, which PlaceDataLabel takes as having no anchor.
    return point ? series->GetDataPointScreenPoint(index) : CZynPoint();
}

// Decides whether a point gets a label and, if so, measures it. The size and the anchor may be
// used only after TRUE, as the anchor can already be written when a later test fails.
BOOL CZynBaseChartImpl::PrepareDataLabel(CZynGraphicsManager* manager, CZynChartDataPoint* point,
                                         const CZynRect& plotArea, CZynChartSeries* series, int index, CZynSize& size,
                                         CZynPoint& anchor)
{
    if (!m_pChart || !point || !point->HasValues() || !point->m_bLabelEnabled ||
        series->IsDataPointScreenPointsEmpty(index) ||
        !series->GetDataPointFormatOrDefault(index)->m_dataLabelFormat.m_options.m_bShown)
        return FALSE;
    anchor = GetDataLabelAnchor(point, series, index);
    // Reads the rectangle stored by CalcDataPointScreenPosition, which therefore has to run before
    // the label is calculated.
    const CZynPoint corner = series->GetDataPointScreenRect(index).TopLeft();
    if (m_pChart->IsChart3D()) {
        if (HasAxes() && !IsBetweenWalls(series, series->GetDataPointScreenPoint(index)))
            return FALSE;
        // In 3D the corner of the rectangle replaces the anchor found above, and the walls take
        // the place of the flat plot area as the limit.
        anchor = corner;
    } else if (!IsInside(plotArea, anchor) || !IsInside(series->GetAxesRect(), corner)) {
        return FALSE;
    }
    size = MeasureDataLabel(manager, point, series, index);
    return TRUE;
}

CZynSize CZynBaseChartImpl::MeasureDataLabel(CZynGraphicsManager* manager, CZynChartDataPoint* point,
                                             CZynChartSeries* series, int index)
{
    CZynSize size;
    const CString text = GetLabelText(series, index);
    // The chart may set the size itself. Only if it declines is the size calculated here, and only
    // then is the wrapping flag of the label updated.
    if (!m_pChart || !m_pChart->OnCalcDataLabelSize(manager, text, series, index, size))
        size = CalcDataLabelSize(manager, text, point, series, index);
    return size;
}

// The angle is in degrees, clockwise from straight up. For an anchor at (100, 100), a label of 40
// by 20 and a distance of 5, angle 0 puts the centre at (100, 85) and angle 90 at (125, 100). Half
// the size is added so that the distance counts from the edge of the label.
CZynRect CZynBaseChartImpl::GetLabelRectAt(const CZynPoint& anchor, const CZynSize& size, double angle, double distance)
{
    const double sine = std::sin(angle * Pi / 180), cosine = std::cos(angle * Pi / 180);
    const CZynPoint center(anchor.x + (distance + size.cx / 2) * sine, anchor.y - (distance + size.cy / 2) * cosine);
    return {CZynPoint(center.x - size.cx / 2, center.y - size.cy / 2), size};
}

void CZynBaseChartImpl::CalcDataLabelRect(CZynGraphicsManager* manager, CZynChartDataPoint* point,
                                          const CZynRect& plotArea, CZynChartSeries* series, int index)
{
    CZynSize size;
    CZynPoint anchor;
    if (!PrepareDataLabel(manager, point, plotArea, series, index, size, anchor))
        return;
    const CZynChartSeriesFormat& format = *series->GetDataPointFormatOrDefault(index);
    const int category = series->m_chartCategory;
    const BOOL isStackedIn3D = (category == ZYN_CHART_COLUMN_3D || category == ZYN_CHART_BAR_3D ||
                                category == ZYN_CHART_AREA_3D || category == ZYN_CHART_BAR_ALT_3D) &&
                               IsStackedType(series->m_chartType);
    // In these cases the label is centred on its anchor, and its angle and distance play no part.
    if (isStackedIn3D || format.m_dataLabelFormat.m_options.m_nPosition == CZynChartDataLabelOptions::Center) {
        const CZynPoint corner(anchor.x - size.cx / 2, anchor.y - size.cy / 2);
        PlaceDataLabel({corner, size}, anchor, series, index);
        return;
    }
    // The distance counts from the edge of the marker: a marker of 8 at a scale of 1 and a
    // distance of 4 give 8 from the anchor.
    const double marker = format.m_markerFormat.m_nMarkerSize * GetLargerRatio(format.m_markerFormat.m_szScaleRatio);
    const double distance = series->GetDataPointLabelDistance(index) + marker / 2;
    PlaceDataLabel(GetLabelRectAt(anchor, size, series->GetDataPointLabelAngle(index), distance), anchor, series,
                   index);
}

// Moves what sticks out of a span back into it, if there is room.
static void PushInside(double& start, double& end, double low, double high)
{
    if (end - start > high - low)
        return;
    // Since the span fits, moving one end to the limit can't push the other one out. A span from
    // 95 to 115 within 0 to 100 becomes 80 to 100.
    const double offset = start < low ? low - start : end > high ? high - end : 0;
    start += offset;
    end += offset;
}

// From the label to its anchor: a side's middle or a corner.
static CZynPoint GetConnectorStart(const CZynRect& label, const CZynPoint& anchor)
{
    const BOOL isBelow = anchor.y > label.bottom, isAbove = anchor.y < label.top;
    const CZynPoint center = label.CenterPoint();
    // An anchor beside and below the label gives a corner, one straight below gives the middle of
    // the bottom side. Larger y values lie further down.
    const double y = isBelow ? label.bottom : isAbove ? label.top : center.y;
    return {anchor.x < label.left ? label.left : anchor.x > label.right ? label.right : center.x, y};
}

// The connector runs on under the text. Where the anchor lies above the label it passes the label's corner.
static void GetUnderline(const CZynRect& label, const CZynPoint& anchor, CZynPoint& start, CZynPoint& end)
{
    // The underline starts at the side nearer to the anchor, so the connector doesn't have to
    // cross the text to reach it.
    const BOOL atLeft = anchor.x - label.left <= label.right - anchor.x;
    const double nearSide = atLeft ? label.left : label.right;
    start = {nearSide, label.bottom};
    end = {atLeft ? label.right : label.left, label.bottom};
    // Extends the line from the anchor through the upper corner down to the bottom edge. For a
    // label from 0 to 100 across and 40 to 60 down, with the anchor at (20, 20), start.x is 20 -
    // 20 * 40 / 20 = -20. The anchor lies above the top here, so the divisor is positive.
    if (anchor.x > label.left && anchor.x < label.right && anchor.y < label.top)
        start.x = anchor.x + (nearSide - anchor.x) * (label.bottom - anchor.y) / (label.top - anchor.y);
}

// Data labels may stick out of the plot as far as the texts of the axes.
static void LeaveOutAxisTexts(CZynRect& around, const CZynRect& area, const CZynChartVisualObject& chart)
{
    for (CZynChartAxis* axis : chart.GetAxes()) {
        const CZynRect& texts = axis->labelsRect;
        // An axis that is hidden or has no labels takes no room away.
        if (!axis->IsAxisVisible() || !axis->HasLabels())
            continue;
        // The middle of the texts tells on which side of the plot they stand, and one side is
        // narrowed for each axis. Texts within the plot narrow nothing. With several axes on one
        // side the innermost texts set the limit, as max and min keep the tighter value.
        const CZynPoint middle = texts.CenterPoint();
        if (axis->IsKindOf(RUNTIME_CLASS(CZynChartAxisPolarX)))
            around.IntersectRect(axis->GetAxisPlotRect()); // they stand around the circle
        else if (middle.x < area.left)
            around.left = std::max(around.left, texts.right);
        else if (middle.x > area.right)
            around.right = std::min(around.right, texts.left);
        else if (middle.y < area.top)
            around.top = std::max(around.top, texts.bottom);
        else if (middle.y > area.bottom)
            around.bottom = std::min(around.bottom, texts.top);
    }
}

// Around a circle stand names, also in the corners of its square.
static void PushInsideCircle(CZynRect& label, const CZynPoint& center, double radius)
{
    const CZynPoint middle = label.CenterPoint();
    // Only the corner farthest from the centre has to be tested; if it is within the circle, the
    // other three are too.
    const CZynPoint farthest(middle.x < center.x ? label.left : label.right,
                             middle.y < center.y ? label.top : label.bottom);
    const double distance = std::hypot(farthest.x - center.x, farthest.y - center.y);
    // Moves the label straight towards the centre by what the corner sticks out. With a radius of
    // 100 and the corner at (90, 120) from the centre, the distance is 150 and the shift a third
    // of the way, which leaves the corner at (60, 80), exactly on the circle.
    if (distance > radius)
        label.OffsetRect((center - farthest) * (1 - radius / distance));
}

// Brings a label into the room around the plot, stores it and works out its connector. The label
// is a copy, so callers don't see the shift. The chart must exist, which PrepareDataLabel has
// checked for them.
void CZynBaseChartImpl::PlaceDataLabel(CZynRect label, const CZynPoint& anchor, CZynChartSeries* series, int index)
{
    const BOOL in3D = m_pChart->IsChart3D();
    if (CZynRect area = series->GetAxesRect(); !in3D && area != CZynRect()) {
        area.NormalizeRect();
        CZynRect around = area;
        // A label may stand wholly beside the plot but only by half its height above or below it,
        // and never outside the chart.
        around.InflateRect(label.Width() + 1, label.Height() / 2);
        around.IntersectRect(m_pChart->m_rect);
        --around.right, --around.bottom; // frames lie on these edges
        if (series->UsesCustomAxes() && !m_pChart->m_dataLabelOptions.m_bNoClip)
            around.IntersectRect(area); // the rest would be cut off
        if (HasAxes() && m_pChart->m_nChartCategory != ZYN_CHART_TERNARY)
            LeaveOutAxisTexts(around, area, *m_pChart);
        // Each direction is handled on its own, so a label that is too wide can still be moved up
        // or down.
        PushInside(label.left, label.right, around.left, around.right);
        PushInside(label.top, label.bottom, around.top, around.bottom);
        auto* angles = DYNAMIC_DOWNCAST(CZynChartAxisPolarX, series->GetRelatedAxis(0));
        if (angles && angles->IsAxisVisible() && angles->HasLabels()) {
            CZynPoint center;
            const double radius = angles->GetPolarCenter(center);
            // The circle comes last, as it works on the place that the steps above have given the
            // label.
            PushInsideCircle(label, center, radius);
        }
    }
    series->SetDataPointLabelRect(index, label);

    const CZynChartDataLabelOptions& options = series->GetDataPointFormatOrDefault(index)->m_dataLabelFormat.m_options;
    // A label that covers its anchor needs no connector, and one left from an earlier layout is
    // removed.
    if (label.PtInRect(anchor)) {
        series->SetDataPointLabelConnector(index, {}, {}, {});
        return;
    }
    // The zero point stands for a missing anchor. Without a connector, underline or frame among
    // the options there is nothing to lead a line to.
    if (anchor == CZynPoint() || in3D || (!options.m_bConnector && !options.m_bUnderline && !options.m_bFrame))
        return;
    CZynPoint start = GetConnectorStart(label, anchor), end;
    // A frame takes precedence over the underline. Without an underline the end point keeps its
    // default value.
    if (options.m_bUnderline && !options.m_bFrame)
        GetUnderline(label, anchor, start, end);
    series->SetDataPointLabelConnector(index, start, anchor, end);
}

CZynSize CZynBaseChartImpl::CalcDataLabelSize(CZynGraphicsManager* manager, const CString& text,
                                              CZynChartDataPoint* point, CZynChartSeries* series, int index)
{
    if (!point || !m_pChart)
        return {};
    const CZynChartDataLabelFormat& format = series->GetDataPointFormatOrDefault(index)->m_dataLabelFormat;
    const CZynChartDataLabelOptions& options = format.m_options;
    // Zero means that the text has no width limit of its own, and only then can the wrapping by
    // aspect ratio below apply.
    const double maxWidth =
        format.m_textFormat.IsWordWrap() ? format.m_dblMaxTextWidth * GetLargerRatio(format.m_szScaleRatio) : 0;
    CZynSize size = m_pChart->OnGetTextSize(manager, text, format.m_textFormat, maxWidth);

    // Long texts become less wide and higher.
    const BOOL isWrapped = maxWidth == 0 && options.m_bWordWrap && options.m_dblMaxAspectRatio > 0 && size.cy > 0 &&
                           options.m_dblWrapDivisor > 0 && size.cx / size.cy > options.m_dblMaxAspectRatio;
    // A text of 300 by 15 has a ratio of 20. With a limit of 10 and a divisor of 2 it is measured
    // again at a width of 150. The format is copied, because word wrap must not stay switched on
    // in the shared one.
    if (isWrapped) {
        CZynTextFormat wrapped = format.m_textFormat;
        wrapped.SetWordWrap(TRUE);
        size = m_pChart->OnGetTextSize(manager, text, wrapped, size.cx / options.m_dblWrapDivisor);
    }
    // Written in both cases, so a text that has become short loses its flag again.
    series->SetDataPointLabelWrapped(isWrapped, index);

    const CZynSize padding = format.GetContentPadding();
    const CZynSize key = options.m_bLegendKey ? GetLegendKeySize(series, index) : CZynSize();
    const double gap = key.cx > 0 ? options.m_nKeyGap * GetLargerRatio(options.m_szScaleRatio) : 0;
    // The key stands beside the text, so widths add up while the greater height counts. Padding of
    // 3 by 2, a text of 50 by 12, a key of 7 by 8 and a gap of 4 give 67 by 16.
    return {2 * padding.cx + size.cx + key.cx + gap, 2 * padding.cy + std::max(size.cy, key.cy)};
}

// --- Data labels and markers: their drawing

void CZynBaseChartImpl::DrawDataLabels(CZynGraphicsManager* manager, CZynChartSeries* series)
{
    // The loop is skipped only if the series hides its labels and no points have looks of their
    // own; otherwise the format of each point decides.
    if (!series->m_format.m_dataLabelFormat.m_options.m_bShown && !series->HasPointLooks())
        return;
    for (int i = series->GetFirstDrawnPoint(), last = series->GetLastDrawnPoint(); i <= last; ++i) {
        CZynChartDataPoint* point = series->GetDataPointAt(i);
        const CZynChartSeriesFormat& format = *series->GetDataPointFormatOrDefault(i);
        if (point && point->m_bLabelEnabled && format.m_dataLabelFormat.m_options.m_bShown)
            DrawDataLabel(manager, GetLabelText(series, i), series, i, point, format);
    }
}

void CZynBaseChartImpl::DrawDataLabel(CZynGraphicsManager* manager, const CString& text, CZynChartSeries* series,
                                      int index, CZynChartDataPoint* point, const CZynChartSeriesFormat& format)
{
    if (!m_pChart || !point || !point->m_bLabelEnabled || !format.m_dataLabelFormat.m_options.m_bShown ||
        text.IsEmpty())
        return;
    const CZynRect label = series->GetDataPointLabelRect(index);
    // The layout leaves the rectangle empty for a label that found no place.
    if (label.IsRectEmpty())
        return;
    if (CZynRect area = series->GetAxesRect(); !m_pChart->IsChart3D() && area != CZynRect()) {
        area.NormalizeRect();
        // The margin is slightly wider than the one PlaceDataLabel allows, so a label that was
        // moved to its outer limit is still drawn. Touching the grown area is enough.
        area.InflateRect(label.Width() + 2, label.Height() / 2);
        if (!area.IntersectRect(label))
            return;
    }
    m_pChart->OnDrawDataLabel(manager, label, text, series, index);
}

void CZynBaseChartImpl::DrawMarkers(CZynGraphicsManager* manager, CZynChartSeries* series, const CZynRect& clip)
{
    if (!m_pChart || !series || (!series->m_format.m_markerFormat.m_bShowMarker && !series->HasPointLooks()))
        return;
    // These points have both data and a screen position, so the data point handed on below can't
    // be null.
    for (int i : GetDrawnPoints(series)) {
        const CZynChartSeriesFormat& format = *series->GetDataPointFormatOrDefault(i);
        if (format.m_markerFormat.m_bShowMarker)
            DrawMarker(manager, series, i, series->GetDataPointAt(i), format, clip);
    }
}

void CZynBaseChartImpl::DrawMarker(CZynGraphicsManager* manager, CZynChartSeries* series, int index,
                                   CZynChartDataPoint* point, const CZynChartSeriesFormat& format, const CZynRect& clip)
{
    // Using the label anchor puts a marker where the renderer sees the end of its point, which for
    // a column is the end of the bar. The chart isn't checked here but in DrawMarkers.
    const CZynPoint anchor = GetDataLabelAnchor(point, series, index);
    if (IsInside(clip, anchor))
        m_pChart->OnDrawMarker(manager, anchor, format.m_markerFormat, series, index);
}

// --- Error bars

CZynChartErrorBarsSeries* CZynBaseChartImpl::GetErrorBarsSeries(const CZynChartSeries* series) const
{
    return series ? series->GetErrorBarsSeries() : nullptr;
}

void CZynBaseChartImpl::DrawErrorBars(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series)
{
    if (!m_pChart || !series)
        return;
    // Must stay alive while the lines are drawn; DrawErrorBarsRange creates no scope of its own.
    const AnimationScope animation(manager, *series, area, m_clipRect);
    DrawErrorBarsRange(manager, area, series, series->GetFirstDrawnPoint(), series->GetLastDrawnPoint());
}

// The vector from a bar's end to one end of its cap.
static CZynPoint GetCapDirection(const CZynChartSeries& series, const CZynPoint& from, const CZynPoint& end,
                                 const CZynSize& half)
{
    if (series.IsKindOf(RUNTIME_CLASS(CZynChartPolarSeries))) {
        // The cap stands at a right angle to the bar. The y difference is turned round because
        // screen coordinates grow downwards: for a bar going straight up the angle is 90 + 90 =
        // 180 degrees, so the cap is level.
        const double angle = std::atan2(from.y - end.y, end.x - from.x) + Pi / 2;
        return {half.cx * std::cos(angle), -half.cx * std::sin(angle)};
    }
    const CZynChartAxis* axis = series.GetRelatedAxis(0);
    // With a vertical category axis the error bars run sideways and their caps stand upright.
    return axis && axis->IsVertical() ? CZynPoint(0, half.cy) : CZynPoint(half.cx, 0);
}

void CZynBaseChartImpl::DrawErrorBarsRange(CZynGraphicsManager* manager, const CZynRect&, CZynChartSeries* series,
                                           int first, int last)
{
    CZynChartErrorBarsSeries* bars = GetErrorBarsSeries(series);
    if (!bars || !m_pChart)
        return;
    struct End {
        int flag, valueIndex, screenPoint;
    };
    // Pairs each flag with its value and its screen point: the plus end uses the first of both,
    // the minus end the second. The order has to match the one in which the error series fills
    // them.
    static constexpr End Ends[] = {{ZYN_ERROR_BAR_PLUS, ZYN_CHART_VALUE_Y, 0},
                                   {ZYN_ERROR_BAR_MINUS, ZYN_CHART_VALUE_Y1, 1}};
    for (int i = first; i <= last; ++i) {
        // Both the error bar and the point it belongs to need a position, as the line runs from
        // one to the other.
        if (!bars->GetDataPointAt(i) || bars->IsDataPointScreenPointsEmpty(i) ||
            series->IsDataPointScreenPointsEmpty(i))
            continue;
        const CZynPoint from = TransformScreenPoint(series->GetErrorBarsAnchorPoint(i), series, i, TRUE);
        const CZynChartMarkerFormat& marker = series->GetDataPointFormatOrDefault(i)->m_markerFormat;
        // Half the marker size sets the reach of the cap to either side, even where the marker
        // itself isn't shown.
        const CZynSize half(marker.m_nMarkerSize * marker.m_szScaleRatio.cx / 2,
                            marker.m_nMarkerSize * marker.m_szScaleRatio.cy / 2);
        std::vector<CZynPoint> ends;
        for (const End& each : Ends) {
            // An end that is switched off or has no value isn't collected, so it gets no cap
            // either.
            if (!(bars->m_nErrorBarFlags & each.flag) || bars->GetDataPointValue(i, each.valueIndex).IsEmpty())
                continue;
            ends.push_back(TransformScreenPoint(bars->GetDataPointScreenPoint(i, each.screenPoint), series, i, FALSE));
            m_pChart->OnDrawSeriesLine(manager, from, ends.back(), bars, i);
        }
        if (!(bars->m_nErrorBarFlags & ZYN_ERROR_BAR_CAPS))
            continue;
        for (const CZynPoint& end : ends) {
            const CZynPoint cap = GetCapDirection(*series, from, end, half);
            // A marker size of 0 gives no direction, and a cap without length is left out.
            if (cap != CZynPoint())
                m_pChart->OnDrawSeriesLine(manager, end + cap, end - cap, bars, i);
        }
    }
}

// --- Legend

CZynSize CZynBaseChartImpl::GetLegendKeySize(const CZynChartSeries*, int)
{
    // Without a chart the key has its unscaled size of 7 by 8.
    const CZynSize ratio = m_pChart ? m_pChart->m_szScaleRatio : CZynSize(1, 1);
    return {7 * ratio.cx, 8 * ratio.cy};
}

CZynSize CZynBaseChartImpl::GetLegendCellKeySize(const CZynChartLegendCellFormat& format, const CZynChartSeries*)
{
    return {7 * format.m_szScaleRatio.cx, 8 * format.m_szScaleRatio.cy};
}

void CZynBaseChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                      const CZynChartSeriesFormat& format, CZynChartSeries*, int)
{
    manager->FillRectangle(rect, format.m_markerFormat.m_brFill);
}

void CZynBaseChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                          const CZynChartLegendCellFormat& format, CZynChartSeries*)
{
    manager->FillRectangle(rect, format.m_brKey);
}

void CZynBaseChartImpl::DrawLegendBox(CZynGraphicsManager* manager, const CZynRect& rect, CZynChartSeries* series,
                                      int index)
{
    if (m_pChart)
        m_pChart->OnDrawSeriesRect(manager, rect, series, index);
}

void CZynBaseChartImpl::DrawLegendCellBox(CZynGraphicsManager* manager, const CZynRect& rect,
                                          const CZynChartLegendCellFormat& format)
{
    const CZynChartLineFormat& line = format.m_keyLineFormat;
    // The line width is scaled here, because OnFillDrawRect is given the plain number and not the
    // format.
    if (m_pChart)
        m_pChart->OnFillDrawRect(manager, rect, &format.m_brKey, &line.m_brLine,
                                 line.m_dblWidth * GetLargerRatio(format.m_szScaleRatio), &line.m_strokeStyle);
}

void CZynBaseChartImpl::DrawLegendLine(CZynGraphicsManager* manager, const CZynRect& rect, CZynChartSeries* series,
                                       int index)
{
    if (!m_pChart || !series)
        return;
    // The chart reads the width from the series, which gets it back.
    CZynChartLineFormat& line = series->GetDataPointFormat(index, FALSE)->m_seriesFormat.m_outlineFormat;
    // The line is a reference into the format that the series itself uses. The old width must be
    // restored after drawing, or the series would keep the thin line; a return added in between
    // would have to restore it as well.
    const double width = line.m_dblWidth;
    // A line as thick as the key would fill it. For a height of 8 and a scale of 1 the width
    // becomes 6, and for very low keys it stops at 0.
    if (line.GetScaledWidth() >= rect.Height())
        line.m_dblWidth = std::max(0.0, rect.Height() / GetLargerRatio(line.m_szScaleRatio) - 2);
    const double middle = rect.CenterPoint().y;
    m_pChart->OnDrawSeriesLine(manager, {rect.left, middle}, {rect.right, middle}, series, index);
    line.m_dblWidth = width;
}

void CZynBaseChartImpl::DrawLegendCellLine(CZynGraphicsManager* manager, const CZynRect& rect,
                                           const CZynChartLegendCellFormat& format, double width)
{
    // The width is used as the caller gives it, neither scaled nor limited to the height of the
    // key.
    const double middle = rect.CenterPoint().y;
    manager->DrawLineXY(rect.left, middle, rect.right, middle, format.m_keyLineFormat.m_brLine, width,
                        &format.m_keyLineFormat.m_strokeStyle);
}

// --- Hit test

BOOL CZynBaseChartImpl::HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index)
{
    if (!m_pChart || !series || !series->GetDataPointAt(index) || series->IsDataPointScreenPointsEmpty(index))
        return FALSE;
    const CZynChartSeriesFormat& format = *series->GetDataPointFormatOrDefault(index);
    const CZynChartMarkerFormat& marker = format.m_markerFormat;
    CZynSize size(marker.m_nMarkerSize * marker.m_szScaleRatio.cx, marker.m_nMarkerSize * marker.m_szScaleRatio.cy);
    // A visible marker is hit by its own size. Without one, the line width or the tolerance
    // counts, whichever is larger, so that thin lines can still be hit.
    if (!marker.m_bShowMarker) {
        const double line = format.m_seriesFormat.m_outlineFormat.GetScaledWidth();
        const CZynSize tolerance = m_pChart->GetHitTolerance(TRUE);
        size = {std::max(tolerance.cx, line), std::max(tolerance.cy, line)};
    }
    CZynRect area = series->GetDataPointScreenRect(index);
    area.NormalizeRect();
    // Growing by half the size on all sides centres the target on the point: a marker of 10
    // reaches 5 each way.
    area.InflateRect(size.cx / 2, size.cy / 2);
    return area.PtInRect(point);
}

BOOL CZynBaseChartImpl::HitTestDataLabel(const CZynPoint& point, CZynChartSeries* series, int index)
{
    if (!series || !series->GetDataPointAt(index) ||
        !series->GetDataPointFormatOrDefault(index)->m_dataLabelFormat.m_options.m_bShown)
        return FALSE;
    CZynRect label = series->GetDataPointLabelRect(index);
    label.NormalizeRect();
    // A label without a place has an empty rectangle and can't be hit.
    return !label.IsRectEmpty() && label.PtInRect(point);
}

BOOL CZynBaseChartImpl::HitTestSeries(const CZynPoint&, CZynChartSeries*)
{
    // There is no shape here beyond the single points and their labels, which have tests of their
    // own.
    return FALSE;
}
