/*
 * Lays out, draws and hit-tests line series. A curve from a formula is drawn from its own points.
 * A long plain line is drawn in one go from point groups. Other lines are split into runs of
 * points that belong together, and each run becomes a spline, one outline or separate pieces. The
 * hit test goes through the same choices and outlines, so a change in drawing has to be made there
 * too. The legend keys repeat the look with a line or a box and a marker.
 */
#include "charts/renderers/ZynLineChartImpl.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/formulas/ZynChartTrendFormula.h"
#include "charts/legend/ZynChartLegendCell.h"
#include "charts/renderers/AnimationScope.h"
#include "charts/renderers/LineOutline.h"
#include "charts/series/ZynChartLineSeries.h"
#include "core/ZynValueScope.h"
#include "graphics/ZynGraphicsManager.h"

IMPLEMENT_DYNCREATE(CZynLineChartImpl, CZynBaseChartImpl)

CZynLineChartImpl::CZynLineChartImpl(CZynChartVisualObject* chart) : CZynBaseChartImpl(chart) {}

namespace
{

BOOL IsClosed(CZynChartSeries* series)
{
    // A series of another type gives a null cast and counts as open.
    auto* line = DYNAMIC_DOWNCAST(CZynChartLineSeries, series);
    return line && line->IsClosedShape();
}

BOOL IsFilled(CZynChartSeries* series)
{
    return series->IsKindOf(RUNTIME_CLASS(CZynChartLineSeries)) && series->GetLineDrawOption();
}

// Its look is in the area: there is no line around it.
// Lines of a three-dimensional chart are bodies: their outline alone would hardly be seen.
BOOL HasBoxAsKey(CZynChartSeries* series, const CZynChartLineFormat& line)
{
    if (series->m_pChart && series->m_pChart->IsChart3D())
        return TRUE;
    // With two points or fewer there is no area to stand for, so the key stays a line.
    return IsFilled(series) && series->GetDataPointCount() > 2 && line.m_dblWidth == 0;
}

BOOL IsCurve(CZynChartSeries* series)
{
    return series->m_pFormula && series->m_pFormula->IsContinuous();
}

// From so many points on a straight line is drawn in one go.
constexpr int ManyPoints = 200;

// Of a line that is long and plain enough to be drawn from them.
const PointGroups* GetLineGroups(CZynChartSeries* series)
{
    // Null sends the caller to the way through single points. That is needed for splines, steps,
    // areas, closed shapes, error bars and formulas, which groups of points can't stand for.
    CZynChartAxis* axis = series->GetRelatedAxis(0);
    if (!axis || !series->GetRelatedAxis(1) || !series->m_pChart || series->m_pChart->IsChart3D() || IsCurve(series) ||
        series->GetCurveType() != ZynCurveLine || series->GetErrorBarsSeries() || series->GetLineOption() ||
        IsClosed(series) || IsFilled(series))
        return nullptr;
    const PointGroups* groups = series->GetPointGroups();
    // The groups need points that run in order along the axis. An indexed axis gives that order;
    // otherwise the values have to rise.
    return groups && (axis->IsIndexedMode() || groups->IsRising()) ? groups : nullptr;
}

// Drawn in one go a line is as wide as one in pieces, and blunt: the tips of sharp corners would show values that
// aren't there.
class WholeLineScope
{
public:
    // Changes the format in the series itself and puts it back at the end, so drawing calls made
    // meanwhile see the limited look. The series has to outlive the object.
    explicit WholeLineScope(CZynChartSeries& series)
        : m_line(series.m_format.m_seriesFormat.m_outlineFormat), m_width(m_line.m_dblWidth),
          m_join(m_line.m_strokeStyle.GetLineJoin())
    {
        // The limits are meant for the scaled width, the field holds the unscaled one, so it is
        // multiplied by their quotient. At a ratio of 2 the limit is 14, and a width of 10, scaled
        // to 20, becomes 7. A width of zero becomes 0.5 there, which is 1 when scaled.
        const double widest = 7 * GetLargerRatio(series.m_pChart->m_szScaleRatio), width = m_line.GetScaledWidth();
        if (width > 0 && (width < 1 || width > widest))
            m_line.m_dblWidth *= std::clamp(width, 1.0, widest) / width;
        else if (width <= 0)
            m_line.m_dblWidth = 1 / GetLargerRatio(m_line.m_szScaleRatio);
        if (m_join == ZynJoinMiter)
            m_line.m_strokeStyle.SetLineJoin(ZynJoinBevel);
    }
    ~WholeLineScope()
    {
        m_line.m_dblWidth = m_width;
        m_line.m_strokeStyle.SetLineJoin(m_join);
    }
    // A copy would put the old format back a second time, perhaps in the middle of drawing.
    WholeLineScope(const WholeLineScope&) = delete;

private:
    CZynChartLineFormat& m_line;
    double m_width;
    int m_join;
};

// The categories of a radar stand in a circle. Where one has no value the line is open, and a line from the last one
// goes on to the first, not across the chart.
BOOL OpenAtGaps(CZynChartSeries& series, std::vector<std::vector<int>>& runs)
{
    // TRUE means that the caller mustn't close the outline. The test for no runs has to stand
    // before front() and back() are used.
    if (series.m_chartCategory != ZYN_CHART_POLAR || series.HasXValues() || runs.empty() ||
        series.GetEmptyPointMode() == ZynEmptyPointsBridge)
        return FALSE;
    const BOOL goesOn =
        runs.front().front() == series.GetFirstDrawnPoint() && runs.back().back() == series.GetLastDrawnPoint();
    // One run from the first to the last point has no gap. Leaving here also keeps the insertion
    // below from copying a vector into itself.
    if (goesOn && runs.size() == 1)
        return FALSE;
    if (goesOn) {
        // Runs {0, 1} and {4, 5} of points 0 to 5 become the single run {4, 5, 0, 1}. DrawSegments
        // knows the seam by an index lower than the one before it.
        runs.back().insert(runs.back().end(), runs.front().begin(), runs.front().end());
        runs.erase(runs.begin());
    }
    return TRUE;
}

// Of a series that a formula draws as a curve.
const CZynPointsArray& GetCurvePoints(CZynChartSeries* series)
{
    // A trend has screen points of its own; for other formulas they are kept in the series.
    const auto* trend = DYNAMIC_DOWNCAST(CZynChartTrendFormula, series->m_pFormula.get());
    return trend ? trend->GetScreenPoints() : series->GetVirtualScreenPoints();
}

}

// --- Layout

void CZynLineChartImpl::CalcScreenPositions(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series)
{
    if (!series)
        return;
    // Labels need the place of each point, so a line that shows them gets the full layout even if
    // it could be drawn from groups.
    const BOOL isLong = !series->m_format.m_dataLabelFormat.m_options.m_bShown && GetLineGroups(series);
    // Set in both cases, so the setting is also taken back when a line no longer qualifies.
    series->FindPlacesWhenAsked(isLong);
    if (!isLong)
        CZynBaseChartImpl::CalcScreenPositions(manager, area, series);
}

// --- Drawing

void CZynLineChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series)
{
    if (!m_pChart || !series)
        return;
    const AnimationScope animation(manager, *series, area, m_clipRect);
    const BOOL isClosed = IsClosed(series), isFilled = IsFilled(series);
    const int curve = series->GetCurveType();
    // Comes first, because runs, gaps and steps of the data points mean nothing for a curve with
    // points of its own.
    if (IsCurve(series)) {
        m_pChart->OnDrawSeriesGeometry(manager, CZynPolygonGeometry(GetCurvePoints(series), isClosed), series, -1,
                                       SeriesBody, !isFilled, curve == ZynCurveNone);
        return;
    }
    // Compares the distance between the indexes: points 0 to 200 still go the ordinary way, 0 to
    // 201 are drawn in one go.
    if (const PointGroups* groups = GetLineGroups(series);
        groups && series->GetLastDrawnPoint() - series->GetFirstDrawnPoint() > ManyPoints) {
        const WholeLineScope whole(*series);
        for (const CZynPolygon& outline : GetSeenOutlines(*series, *groups))
            m_pChart->OnDrawSeriesGeometry(manager, CZynPolygonGeometry(outline, FALSE), series, -1, SeriesBody, TRUE);
        return;
    }
    std::vector<std::vector<int>> runs = GetRuns(series);
    // Has to come before the loop, since it may join the last run to the first and so change the
    // list.
    const BOOL isOpen = isClosed && OpenAtGaps(*series, runs);
    // A series without a curve type gets no line at all here; its runs pass through both branches.
    for (const std::vector<int>& points : runs) {
        if (curve == ZynCurveSpline || curve == ZynCurveChordSpline) {
            DrawSpline(manager, series, points, isClosed && !isOpen, isFilled);
        } else if (curve != ZynCurveNone) {
            // DrawSegments fills closed shapes only, so the area of an opened one is drawn here,
            // before its line.
            if (isOpen && isFilled)
                m_pChart->OnDrawSeriesGeometry(manager, CZynPolygonGeometry(GetRunOutline(series, points)), series, -1,
                                               SeriesBody, FALSE, TRUE);
            DrawSegments(manager, series, points, isClosed && !isOpen, isFilled);
        }
    }
}

// Dashes run on from point to point, a translucent line has no darker joints, and steps meet in their corners. Many
// points are drawn sooner.
BOOL CZynLineChartImpl::IsDrawnWhole(CZynChartSeries* series, size_t count)
{
    CZynChartSeriesBrushes brushes;
    const CZynChartSeriesFormat* format = series->GetColors(brushes, -1);
    // A range chart stays in pieces, because DrawLineSegment adds a band to each of them. A solid,
    // opaque straight line is in pieces up to 200 points and whole from 201.
    return format && !series->GetLineOption() && series->m_chartType != ZYN_CHART_TYPE_RANGE &&
           (series->GetCurveType() != ZynCurveLine || count > ManyPoints ||
            format->m_seriesFormat.m_outlineFormat.m_strokeStyle.GetDashStyle() != ZynDashSolid ||
            brushes[ZynSeriesLine].GetOpacity() < 1);
}

CZynPolygon CZynLineChartImpl::GetRunOutline(CZynChartSeries* series, const std::vector<int>& points)
{
    const int curve = series->GetCurveType();
    // The callers keep splines and series without a curve out, so whatever isn't a straight line
    // is a step.
    const BOOL inSteps = curve != ZynCurveLine;
    // The edges of upright and level lines fall between two pixels.
    const int width = ClampToInt(series->m_format.m_seriesFormat.m_outlineFormat.GetScaledWidth() + 0.5);
    const double shift = width % 2 == 1 ? 0.5 : 0;
    CZynPolygon outline;
    for (int i : points) {
        CZynPoint place = series->GetDataPointScreenPoint(i);
        // At an odd width 10.2 becomes round(9.7) + 0.5 = 10.5, at an even one 10. Straight lines
        // keep their exact places.
        if (inSteps)
            place = {std::round(place.x - shift) + shift, std::round(place.y - shift) + shift};
        // The corner is taken from the adjusted places, so it lies exactly level with one and
        // upright to the other. A run of 4 points gives 7 in the outline.
        if (inSteps && !outline.IsEmpty())
            outline.Add(GetStepCorner(*series, outline[outline.GetSize() - 1], place, curve));
        outline.Add(place);
    }
    return outline;
}

void CZynLineChartImpl::DrawSegments(CZynGraphicsManager* manager, CZynChartSeries* series,
                                     const std::vector<int>& points, BOOL isClosed, BOOL isFilled)
{
    const BOOL isWhole = IsDrawnWhole(series, points.size()), hasArea = isClosed && isFilled;
    // Optional, so that the limits can be set under a condition and still hold until the outline
    // is drawn. A closed area keeps its own width and joins.
    std::optional<WholeLineScope> whole;
    if (isWhole && !hasArea && series->GetCurveType() == ZynCurveLine)
        whole.emplace(*series);
    // An area whose line isn't drawn whole is drawn without it here; the pieces that follow then
    // lie on top.
    if (isWhole || hasArea)
        m_pChart->OnDrawSeriesGeometry(manager, CZynPolygonGeometry(GetRunOutline(series, points), isClosed), series,
                                       -1, SeriesBody, !hasArea, !isWhole);
    if (isWhole)
        return;
    const int curve = series->GetCurveType();
    // Level pieces of a line would jump to the next pixel, away from their neighbours.
    const CZynValueScope snaps(CZynGraphicsManager::m_bSnapLinesToPixels, curve != ZynCurveLine);
    const BOOL isBridged = series->GetEmptyPointMode() == ZynEmptyPointsBridge;
    // The run mustn't be empty, as its first point is read without a check. It is kept for the
    // closing piece.
    const CZynPoint start = series->GetDataPointScreenPoint(points[0]);
    CZynPoint previous = start;
    for (size_t i = 1; i < points.size(); ++i) {
        const CZynPoint place = series->GetDataPointScreenPoint(points[i]);
        // Without bridging only neighbours are joined: 4 to 5, but not 4 to 7. A step down, such
        // as 5 to 0, is the seam made by OpenAtGaps.
        if (isBridged || points[i] == points[i - 1] + 1 || points[i] < points[i - 1]) // on from the last to the first
            DrawLineSegment(manager, series, points[i - 1], points[i], previous, place, curve);
        // Moves on even where no piece was drawn, so the next one doesn't start before the gap.
        previous = place;
    }
    if (isClosed)
        DrawLineSegment(manager, series, points.back(), points[0], previous, start, curve);
}

void CZynLineChartImpl::DrawSpline(CZynGraphicsManager* manager, CZynChartSeries* series,
                                   const std::vector<int>& indexes, BOOL isClosed, BOOL isFilled)
{
    CZynPointsArray points;
    for (int i : indexes)
        points.Add(series->GetDataPointScreenPoint(i));
    // Fewer than three points have no bend to work out, so they are joined straight.
    if (points.GetSize() < 3) {
        m_pChart->OnDrawSeriesGeometry(manager, CZynPolygonGeometry(points, isClosed), series, -1, SeriesBody,
                                       !isFilled);
        return;
    }
    // The first point is repeated to lead the curve back, unless the run already ends there; twice
    // the same point would add a piece of no length.
    if (isClosed && points[0] != points[points.GetSize() - 1])
        points.Add(points[0]);
    const int kind =
        series->GetCurveType() == ZynCurveSpline ? CZynSplineGeometry::Hermite : CZynSplineGeometry::ChordLength;
    m_pChart->OnDrawSeriesGeometry(manager, CZynSplineGeometry(points, kind, isClosed), series, -1, SeriesBody,
                                   !isFilled);
}

CZynPoint CZynLineChartImpl::GetStepCorner(const CZynChartSeries& series, const CZynPoint& from, const CZynPoint& to,
                                           int curveType)
{
    const CZynChartAxis* axis = series.GetRelatedAxis(0);
    const BOOL isVertical = axis && axis->IsVertical();
    // From (10, 50) to (30, 20) on a horizontal axis a step turns at (30, 50): it keeps the old
    // value up to the next point. A reversed step turns at (10, 20). A vertical axis swaps the
    // two, and a missing axis counts as horizontal.
    return (curveType == ZynCurveStep) != !isVertical ? CZynPoint(from.x, to.y) : CZynPoint(to.x, from.y);
}

void CZynLineChartImpl::DrawLineSegment(CZynGraphicsManager* manager, CZynChartSeries* series, int firstIndex,
                                        int secondIndex, const CZynPoint& first, const CZynPoint& second, int curveType)
{
    if (curveType == ZynCurveStep || curveType == ZynCurveReversedStep) {
        const CZynPoint corner = GetStepCorner(*series, first, second, curveType);
        // Both halves carry the index of the second point, so one step isn't split between the
        // looks of two points.
        m_pChart->OnDrawSeriesLine(manager, first, corner, series, secondIndex);
        m_pChart->OnDrawSeriesLine(manager, corner, second, series, secondIndex);
        return;
    }
    if (series->m_chartType == ZYN_CHART_TYPE_RANGE) {
        const auto getEnd = [&](int index, const CZynPoint& start) {
            const CZynPoint end = series->GetDataPointScreenPoint(index, 1);
            // A default point stands for a missing second end. The band then narrows to the line
            // at that point instead of reaching for the corner of the screen.
            return end == CZynPoint() ? start : end;
        };
        const CZynPoint firstEnd = getEnd(firstIndex, first), secondEnd = getEnd(secondIndex, second);
        // The corners go round the band, out along one point and back along the other. In the
        // order first, second, firstEnd, secondEnd the sides would cross.
        m_pChart->OnDrawSeriesGeometry(manager, CZynPolygonGeometry({first, firstEnd, secondEnd, second}), series,
                                       secondIndex);
        // This is the far edge of the band; the near one is the line drawn below for ordinary
        // series too.
        m_pChart->OnDrawSeriesLine(manager, firstEnd, secondEnd, series, secondIndex);
    }
    m_pChart->OnDrawSeriesLine(manager, first, second, series, secondIndex);
}

void CZynLineChartImpl::DrawErrorBars(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series)
{
    if (!m_pChart || !series)
        return;
    const AnimationScope animation(manager, *series, area, m_clipRect);
    // Takes the runs as they come, without OpenAtGaps: a joined run such as {4, 5, 0, 1} has no
    // range from its front to its back.
    for (const std::vector<int>& points : GetRuns(series))
        DrawErrorBarsRange(manager, area, series, points.front(), points.back());
}

// --- Legend

// As high as the markers, but not higher than a letter.
static double GetKeyHeight(int markerSize, const CZynSize& ratio)
{
    // A marker size of 20 counts as 9, which at a ratio of 1.5 gives a height of 13.5.
    return std::clamp(markerSize, -9, 9) * ratio.cy;
}

CZynSize CZynLineChartImpl::GetLegendKeySize(const CZynChartSeries* series, int)
{
    if (!m_pChart || !series)
        return {};
    const CZynSize& ratio = m_pChart->m_szScaleRatio;
    return {28 * ratio.cx, GetKeyHeight(series->m_format.m_markerFormat.m_nMarkerSize, ratio)};
}

CZynSize CZynLineChartImpl::GetLegendCellKeySize(const CZynChartLegendCellFormat& format, const CZynChartSeries*)
{
    return {28 * format.m_szScaleRatio.cx, GetKeyHeight(format.m_nMarkerSize, format.m_szScaleRatio)};
}

void CZynLineChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                      const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
    if (!m_pChart || !series)
        return;
    if (HasBoxAsKey(series, format.m_seriesFormat.m_outlineFormat))
        m_pChart->OnDrawSeriesRect(manager, rect, series, index);
    else
        DrawLegendLine(manager, rect, series, index);
    if (!format.m_markerFormat.m_bShowMarker || IsCurve(series) || m_pChart->IsChart3D())
        return;

    // A copy, since the size is fitted to this key and the format of the series has to stay as it
    // is.
    CZynChartMarkerFormat marker = format.m_markerFormat;
    const double size = marker.m_nMarkerSize * GetLargerRatio(marker.m_szScaleRatio);
    // A marker that would fill the key is cut to its height. At a height of 12 and a ratio of 1.5,
    // size 9 would be 13.5 high, so it becomes 8, and its outline gets width 1. The test for a
    // positive ratio guards the division.
    if (size + marker.m_outlineFormat.GetScaledWidth() >= rect.Height() && marker.m_szScaleRatio.cy > 0) {
        marker.m_nMarkerSize = ClampToInt(rect.Height() / marker.m_szScaleRatio.cy);
        marker.m_outlineFormat.m_dblWidth = 1;
    }
    m_pChart->OnDrawMarker(manager, rect.CenterPoint(), marker, series, index);
}

void CZynLineChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                          const CZynChartLegendCellFormat& format, CZynChartSeries* series)
{
    if (!m_pChart || !series)
        return;
    const CZynChartLineFormat& line = format.m_keyLineFormat;
    // A line as thick as the key would look like a box, so it is held below the height: 15 in a
    // key 12 high becomes 12 - 2 * 1.5 = 9.
    const double ratio = GetLargerRatio(format.m_szScaleRatio), width = line.m_dblWidth * ratio;
    if (HasBoxAsKey(series, line))
        m_pChart->OnFillDrawRect(manager, rect, &format.m_brKey, &line.m_brLine, width, &line.m_strokeStyle);
    else
        DrawLegendCellLine(manager, rect, format, width < rect.Height() ? width : rect.Height() - 2 * ratio);
    if (!format.m_bShowMarker || IsCurve(series) || m_pChart->IsChart3D())
        return;

    CZynChartLineFormat outline = format.m_markerLineFormat;
    CZynSize size(format.m_nMarkerSize * format.m_szScaleRatio.cx, format.m_nMarkerSize * format.m_szScaleRatio.cy);
    // Here the size is already scaled, so it takes the height of the key directly, in both
    // directions.
    if (size.cy + outline.GetScaledWidth() >= rect.Height()) {
        size = {rect.Height(), rect.Height()};
        outline.m_dblWidth = 1;
    }
    m_pChart->OnDrawMarkerEx(manager, rect.CenterPoint(), size, format.m_brMarker, outline, format.m_nMarkerShape);
}

// --- Hit test

BOOL CZynLineChartImpl::HitTestSeries(const CZynPoint& point, CZynChartSeries* series)
{
    if (!m_pChart || !series)
        return FALSE;
    const int curve = series->GetCurveType();
    // Splines have no outline of straight pieces to measure against, so they are never hit as a
    // line.
    if (curve != ZynCurveLine && curve != ZynCurveStep && curve != ZynCurveReversedStep)
        return FALSE;
    const CZynSize around = m_pChart->GetHitTolerance(TRUE);
    // Half the drawn width counts if it is larger, so a thick line can be hit up to its edge: a
    // width of 10 gives 5 even where the usual tolerance is 3. It is at least 1.
    const double tolerance = std::max(std::max(1.0, (around.cx + around.cy) / 2),
                                      series->m_format.m_seriesFormat.m_outlineFormat.GetScaledWidth() / 2);
    const BOOL isClosed = IsClosed(series), isFilled = IsFilled(series);
    // The test below holds this by reference, so the value set after the runs are known still
    // reaches it.
    BOOL isOpen = FALSE;
    const auto isHit = [&](const CZynPolygon& outline) {
        // Inside a filled shape each place counts, not just the line. Gaps don't matter here,
        // because an opened shape is filled as well.
        if (isFilled && isClosed && outline.GetSize() > 1)
            return outline.PtInPolygon(point);
        return outline.PtNearOutline(point, tolerance, isClosed && !isOpen);
    };
    if (IsCurve(series))
        return isHit(GetCurvePoints(series));
    // Uses the groups for short lines too; the limit on the number of points isn't asked here.
    if (const PointGroups* groups = GetLineGroups(series)) {
        const std::vector<CZynPolygon> outlines = GetSeenOutlines(*series, *groups);
        return std::any_of(outlines.begin(), outlines.end(), isHit);
    }

    std::vector<std::vector<int>> runs = GetRuns(series);
    // May join runs as it does for drawing, so the seam between last and first point can be hit as
    // well.
    isOpen = isClosed && OpenAtGaps(*series, runs);
    return std::ranges::any_of(runs, [&](const auto& points) { return isHit(GetRunOutline(series, points)); });
}
