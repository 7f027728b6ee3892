/*
 * Draws pie, doughnut and torus series flat or in 3D, places their data labels and tests hits on
 * them. The geometry comes from screen points the series has stored for each data point, which
 * Slice unpacks, so they must be calculated before drawing, label layout or hit testing. A flat
 * pie is drawn slice by slice through DrawDataPoint, while DrawScene sorts the slices by depth and
 * calls DrawSlice in two rounds with different faces left out. Label layout starts from the same
 * Slice and ends in PlaceDataLabel.
 */
#include "charts/renderers/ZynPieChartImpl.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartVisualObject.h"
#include "charts/legend/ZynChartLegendCell.h"
#include "charts/renderers/AnimationScope.h"
#include "charts/series/ZynChartPieSeries.h"
#include "graphics/GeometryMath.h"
#include "graphics/ZynGraphicsManager.h"

IMPLEMENT_DYNCREATE(CZynPieChartImpl, CZynPercentChartImpl)

CZynPieChartImpl::CZynPieChartImpl(CZynChartVisualObject* chart, BOOL is3D) : CZynPercentChartImpl(chart, is3D) {}

namespace
{

constexpr double Pi = 3.14159265358979323846;

// What the series has found out about a slice. Angles run clockwise from twelve o'clock.
struct Slice {
    // The stored points are slots rather than places: 0 and 1 are the rim ends, 2 holds both
    // angles, 3 both radii, 4 the center, and the x of 5 the height. Nothing is checked here, so
    // callers make sure the points exist.
    Slice(CZynChartSeries& series, int index)
        : from(series.GetDataPointScreenPoint(index, 0)), to(series.GetDataPointScreenPoint(index, 1)),
          center(series.GetDataPointScreenPoint(index, 4)), height(series.GetDataPointScreenPoint(index, 5).x)
    {
        const CZynPoint angles = series.GetDataPointScreenPoint(index, 2),
                        radii = series.GetDataPointScreenPoint(index, 3);
        start = angles.x;
        finish = angles.y;
        radiusX = radii.x;
        radiusY = radii.y;
    }
    // In radians, and right only if finish counts on past a full turn: 350 to 370 degrees gives
    // 360, whereas 350 to 10 would give 180.
    double GetMiddle() const { return (start + finish) / 2; }
    // A part of 0 is the center and 1 the rim. Cosine is subtracted because y grows downwards: a
    // quarter turn gives (center.x + radiusX, center.y), the three o'clock point.
    CZynPoint GetPoint(double angle, double part) const
    {
        return {center.x + radiusX * part * std::sin(angle), center.y - radiusY * part * std::cos(angle)};
    }

    CZynPoint from, to; // on the rim
    CZynPoint center;
    double start, finish, radiusX, radiusY, height;
};

}

// --- Drawing

void CZynPieChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect&, CZynChartSeries* series)
{
    auto* pie = DYNAMIC_DOWNCAST(CZynChartPieSeries, series);
    if (!m_pChart || !manager || !pie)
        return;
    const AnimationScope animation(manager, *series); // it opens as the series says
    // Only the flat pie goes through the virtual DrawDataPoint; DrawScene calls DrawSlice itself
    // because it has to say which faces to leave out.
    if (Is3D())
        DrawScene(manager, *pie);
    else
        for (int i : pie->GetPieces(m_bInvertedOrder))
            DrawDataPoint(manager, series->GetDataPointAt(i), series, i);
}

// From the back to the front: first the faces that others may hide, then those that hide them.
void CZynPieChartImpl::DrawScene(CZynGraphicsManager* manager, CZynChartPieSeries& series)
{
    using Manager = CZynGraphicsManager;
    // Both masks name faces to leave out of a round, not faces to draw.
    constexpr int Outside = Manager::TopFace | Manager::OuterWallStart | Manager::OuterWallFinish;
    constexpr int Cuts = Manager::CutFaceStart | Manager::CutFaceFinish;

    BOOL isExploded = !m_pChart->m_bThumbnail && series.GetExplodeOffset() > 0;
    int back = -1, front = -1, big = -1, explodedBig = -1;
    BOOL isBigCrossing = FALSE;
    std::vector<std::pair<double, int>> left, right; // by their start
    for (int i : series.GetPieces(m_bInvertedOrder)) {
        isExploded = isExploded || (!m_pChart->m_bThumbnail && series.GetDataPointExplodeOffset(i) > 0);
        const Slice slice(series, i);
        const double percent = series.GetPiecePercent(i);
        // Only one slice can take more than half of the whole, so one index is enough.
        if (percent > 50) {
            big = i;
            if (percent < 100 && isExploded)
                explodedBig = i;
        }
        const double start = NormalizeAngleDeg(slice.start * 180 / Pi);
        // std::minmax returns references to these two members, so slice must stay a named variable
        // that outlives both ends.
        const auto [leftEnd, rightEnd] = std::minmax(slice.from.x, slice.to.x);
        // The slice spans the vertical through the center: with the center at 100, rim ends at 60
        // and 130 cross it, ends at 110 and 130 do not.
        const BOOL isCrossing = leftEnd <= slice.center.x && slice.center.x <= rightEnd;
        if (isCrossing) {
            isBigCrossing = isBigCrossing || percent > 50;
            // A crossing slice whose middle lies above the center is farthest away, one below is
            // nearest. Each place takes the first slice that claims it; a later one falls through
            // to the sides.
            int& place = slice.GetPoint(slice.GetMiddle(), 1).y < slice.center.y ? back : front;
            if (place < 0) {
                place = i;
                continue;
            }
        }
        (slice.from.x >= slice.center.x ? right : left).emplace_back(start, i);
    }
    const auto byAngle = [](const auto& a, const auto& b) { return a.first < b.first; };
    // Clockwise from twelve, the right side runs from back to front as angles grow, the left side
    // as they shrink. So starts of 30 and 100 are drawn in that order on the right, and 300 before
    // 200 on the left.
    std::stable_sort(right.begin(), right.end(), byAngle);
    std::stable_sort(left.begin(), left.end(), [&](const auto& a, const auto& b) { return byAngle(b, a); });

    // Absent slices stay in the list as -1 and are skipped when drawing. The first place must
    // remain that of explodedBig, since the loop below recognizes it by k == 0.
    std::vector<int> order = {explodedBig, back};
    for (const auto& [angle, i] : left)
        order.push_back(i);
    for (const auto& [angle, i] : right)
        order.push_back(i);
    order.push_back(front);
    // The big slice already has a place at the back, the front or a side; this adds it once more
    // at the end so that it is painted over the others.
    if (big != front && big != explodedBig)
        order.push_back(big);

    // The first round leaves inner walls and cut faces, the second the top and the outer walls.
    // With one round only, a cut face of a later slice could be painted over the top of an earlier
    // one.
    for (int leftOut : {Outside, Cuts | int(Manager::InnerWall)}) {
        for (size_t k = 0; k < order.size(); ++k)
            if (order[k] >= 0 && (k == 0 || order[k] != explodedBig))
                DrawSlice(manager, series.GetDataPointAt(order[k]), &series, order[k], isExploded, leftOut);
        if (explodedBig < 0)
            continue;
        // What more than half a pie shows of itself in front of the others.
        const Slice slice(series, explodedBig);
        // Here the second painting is skipped, and the slices that came after the big one in the
        // order stay on top of it.
        if (isBigCrossing && explodedBig != front && (slice.from.y > slice.center.y || slice.to.y > slice.center.y))
            continue;
        // Without the cut faces the first round repaints just the inner wall, the second the top
        // and the outer walls.
        int hidden = leftOut | Cuts;
        // With both ends level with the center or below it, one outer wall stays hidden as well:
        // for a center at 100, ends at 120 and 150 leave out the finish wall, ends at 150 and 120
        // the start wall.
        if (slice.from.y >= slice.center.y && slice.to.y >= slice.center.y)
            hidden |= slice.from.y < slice.to.y ? Manager::OuterWallFinish : Manager::OuterWallStart;
        DrawSlice(manager, series.GetDataPointAt(explodedBig), &series, explodedBig, isExploded, hidden);
    }
}

void CZynPieChartImpl::DrawDataPoint(CZynGraphicsManager* manager, CZynChartDataPoint* point, CZynChartSeries* series,
                                     int index)
{
    DrawSlice(manager, point, series, index);
}

void CZynPieChartImpl::DrawSlice(CZynGraphicsManager* manager, CZynChartDataPoint*, CZynChartSeries* series, int index,
                                 BOOL exploded, int facesLeftOut)
{
    using Manager = CZynGraphicsManager;
    CZynChartSeriesBrushes brushes;
    const CZynChartSeriesFormat* format = series->GetColors(brushes, index);
    // This test has to come before Slice is built, which reads the stored points unchecked.
    if (!format || brushes[ZynSeriesFill].IsFullyEmpty() || series->IsDataPointScreenPointsEmpty(index))
        return;
    Slice slice(*series, index);
    const BOOL isAnimating = series->IsAnimating();
    const BOOL isGrowing = isAnimating && series->GetAnimationStyle() == ZynAnimationGrow;
    const BOOL isOpening = isAnimating && !isGrowing && series->GetAnimationStyle() != ZynAnimationFade;
    // Only the local copy shrinks, not the points in the series: at a progress of 0.5 a radius of
    // 100 becomes 50 while the center stays put.
    if (isGrowing)
        for (double* size : {&slice.radiusX, &slice.radiusY, &slice.height})
            *size *= series->GetAnimationProgress();

    const CZynEllipse ellipse(slice.center, slice.radiusX, slice.radiusY);
    // Turns clockwise radians from twelve o'clock into counterclockwise degrees from three
    // o'clock. The direction reverses, so start and finish change places: a slice from 0 to Pi / 2
    // becomes 0 to 90, still the upper right quarter.
    const double start = (Pi / 2 - slice.finish) * 180 / Pi, finish = (Pi / 2 - slice.start) * 180 / Pi;
    const double hole = GetHoleSize(series) / 100.0;
    const CZynBrush& fill = brushes[ZynSeriesFill];
    const CZynChartLineFormat& outline = format->m_seriesFormat.m_outlineFormat;
    const double width = outline.GetScaledWidth();
    // The conditional makes a temporary brush, which the const reference keeps alive to the end of
    // the method.
    const CZynBrush& line = width > 0 ? brushes[ZynSeriesLine] : CZynBrush();

    if (!Is3D()) {
        manager->DrawDoughnut(ellipse, hole, start, finish, fill, line, 0, width, &outline.m_strokeStyle);
    } else {
        CZynBrush side = fill;
        side.MakeDarker(0.2);
        // The faces between slices are only seen when these are apart.
        int parts = exploded || isOpening
                        ? int(Manager::AllDoughnutParts)
                        : Manager::TopFace | Manager::OuterWallStart | Manager::OuterWallFinish | Manager::InnerWall;
        // A face is drawn only if it is in the set above and not left out by the caller, so in a
        // closed pie at rest the cut faces never appear, whichever round it is.
        parts &= ~facesLeftOut;
        if (IsTorus()) {
            CZynEllipse ring = ellipse;
            if (m_pChart->m_bThumbnail) {
                ring.radiusX -= 6;
                ring.radiusY -= 2;
            }
            // The second argument follows the ring after the thumbnail has been reduced: a radiusY
            // of 62 becomes 60 there and gives 40.
            manager->DrawTorus(ring, ring.radiusY * 2 / 3, start, finish, fill, side, line, 0, parts);
        } else {
            manager->Draw3DDoughnut(ellipse, hole, slice.height, start, finish, fill, side, line, 0, parts, width,
                                    &outline.m_strokeStyle);
        }
    }
    // Uses the slice as scaled above, so the marker moves outwards with a growing rim.
    if (format->m_markerFormat.m_bShowMarker)
        m_pChart->OnDrawMarker(manager, slice.GetPoint(slice.GetMiddle(), 1), format->m_markerFormat, series, index);
}

// --- Data labels

void CZynPieChartImpl::CalcDataPointScreenPosition(CZynChartDataPoint* point, const CZynRect& area,
                                                   CZynChartSeries* series, int index)
{
    // Cleared before the base class runs, so that no rectangle of an earlier layout survives if
    // none is set now.
    series->SetDataPointScreenRect(index, {});
    CZynPercentChartImpl::CalcDataPointScreenPosition(point, area, series, index);
}

CZynPoint CZynPieChartImpl::GetDataLabelAnchor(CZynChartDataPoint* point, CZynChartSeries* series, int index)
{
    if (!point || !DYNAMIC_DOWNCAST(CZynChartPieSeries, series))
        return {};
    const Slice slice(*series, index);
    return slice.GetPoint(slice.GetMiddle(), 1);
}

CZynSize CZynPieChartImpl::WrapDataLabel(CZynGraphicsManager* manager, CZynChartSeries* series, int index,
                                         const CZynSize& size, double width)
{
    CZynTextFormat format = series->GetDataPointFormatOrDefault(index)->m_dataLabelFormat.m_textFormat;
    // A label that fits, wraps anyway or was wrapped before keeps its size; the mark set at the
    // end prevents a second wrapping.
    if (size.cx <= width || format.IsWordWrap() || series->IsDataPointLabelWrapped(index))
        return size;
    const CString text = GetLabelText(series, index);
    const CZynSize line = m_pChart->OnGetTextSize(manager, text, format);
    // What the label needs besides its text: a label of 120 by 30 around a text of 100 by 20
    // leaves 20 by 10, which is taken off the width now and added back to the result.
    const CZynSize around(size.cx - line.cx, size.cy - line.cy); // frame and key
    width -= around.cx;
    // Widens the limit to the longest word so that none has to be broken: with a limit of 50 and
    // words of 40 and 65.2 it becomes 66. Tokenize sets start to -1 when the text is used up.
    for (int start = 0; start != -1;)
        width = std::max(width, std::ceil(m_pChart->OnGetTextSize(manager, text.Tokenize(u" ", start), format).cx));
    // The format is a local copy, so the series is told separately, by the mark below, that this
    // label wraps.
    format.SetWordWrap(TRUE);
    const CZynSize lines = m_pChart->OnGetTextSize(manager, text, format, width);
    series->SetDataPointLabelWrapped(TRUE, index);
    return {lines.cx + around.cx, lines.cy + around.cy};
}

void CZynPieChartImpl::CalcDataLabelRect(CZynGraphicsManager* manager, CZynChartDataPoint* point,
                                         const CZynRect& plotArea, CZynChartSeries* series, int index)
{
    using Options = CZynChartDataLabelOptions;
    CZynSize size;
    CZynPoint anchor;
    auto* pie = DYNAMIC_DOWNCAST(CZynChartPieSeries, series);
    if (!pie || !PrepareDataLabel(manager, point, plotArea, series, index, size, anchor))
        return;
    const Slice slice(*series, index);
    const CZynChartDataLabelFormat& format = series->GetDataPointFormatOrDefault(index)->m_dataLabelFormat;
    const int position = format.m_options.m_nPosition;
    const double ratio = (m_pChart->m_szScaleRatio.cx + m_pChart->m_szScaleRatio.cy) / 2;
    // The label distance is a percentage: 20 at a ratio of 2 gives 0.1, which for a radiusX of 100
    // adds 5 to the padding. A ratio of 0 counts as 1.
    const double distance = series->GetDataPointLabelDistance(index) / (ratio > 0 ? ratio : 1) / 100;
    const CZynSize padding = format.GetContentPadding();
    // A label that had to make way stands beside another part of the rim.
    const double middle = point->m_nLabelAngle == -1 ? slice.GetMiddle() : point->m_nLabelAngle * Pi / 180;
    const double sine = std::sin(middle), cosine = std::cos(middle);
    const CZynSize away(distance * slice.radiusX / 2 + padding.cx, distance * slice.radiusY / 2 + padding.cy);

    CZynPoint center;
    // Captures by reference, so each call sees the current center and the size after wrapping.
    const auto getLabel = [&] { return CZynRect({center.x - size.cx / 2, center.y - size.cy / 2}, size); };
    if (position == Options::Center || position == Options::InsideBase) {
        // Halfway between hole and rim: a hole of 50 percent gives 0.75 of the radius, no hole
        // gives 0.5.
        center = slice.GetPoint(middle, (GetHoleSize(series) / 100.0 + 1) / 2);
    } else if (position == Options::InsideEnd) {
        center = {anchor.x - sine * (away.cx + size.cx / 2), anchor.y + cosine * (away.cy + size.cy / 2)};
    } else {
        // Beside the end of the connector; near the top and the bottom of the pie above or below it.
        const double upright = std::clamp((std::abs(cosine) - 0.7) * 5, 0.0, 1.0);
        // Blends from beside to above or below: up to a cosine of 0.7 upright is 0, from 0.9 on it
        // is 1 and aside is 0. At a cosine of 0.8 and a sine of 0.6 both are 0.5.
        const double aside = std::clamp(2 * sine, -1.0, 1.0) * (1 - upright);
        // The wall hangs below.
        const auto getRim = [&](double angle) {
            return slice.GetPoint(angle, 1) + CZynPoint(0, std::cos(angle) < 0 ? slice.height : 0);
        };
        const CZynPoint rim = getRim(middle);
        // The connector starts at the slice's own middle even when the label itself has moved to
        // another angle.
        anchor = getRim(slice.GetMiddle());
        const CZynRect room = series->GetAxesRect();
        const double beside = aside < 0 ? rim.x + sine * away.cx - room.left : room.right - rim.x - sine * away.cx;
        // Beside the pie only the space up to the edge counts, above or below it the full width.
        // With a room of 400 and 90 beside, an aside of 1 allows 90, 0.5 allows 245 and 0 allows
        // 400.
        size = WrapDataLabel(manager, series, index, size, beside + (room.Width() - beside) * (1 - std::abs(aside)));
        // At an aside of 1 the label's left edge touches the end of the gap, at -1 its right edge
        // does, and at 0 it is centered over it.
        center = {rim.x + sine * away.cx + aside * size.cx / 2,
                  rim.y - cosine * away.cy - (cosine < 0 ? -upright : upright) * size.cy / 2};
        for (int i = 0; i < 3; ++i) { // a wide one would cover a part of the pie
            // A distance of 0.9 pushes the label out by a tenth of the radii along its angle; from
            // 1 on the remaining rounds change nothing.
            const double inside = std::max(1 - pie->GetDistance(index, getLabel()), 0.0);
            center += CZynPoint(sine * inside * slice.radiusX, -cosine * inside * slice.radiusY);
        }
    }
    const CZynRect label = getLabel();
    const BOOL isOutside = position == Options::Automatic || position == Options::OutsideEnd;
    // Outside labels pass the rim point as their anchor, inside ones their own center.
    PlaceDataLabel(label, isOutside ? anchor : center, series, index);
}

// --- Legend

CZynSize CZynPieChartImpl::GetLegendKeySize(const CZynChartSeries*, int)
{
    const CZynSize ratio = m_pChart ? m_pChart->m_szScaleRatio : CZynSize(1, 1);
    return {26 * ratio.cx, 26 * ratio.cy};
}

CZynSize CZynPieChartImpl::GetLegendCellKeySize(const CZynChartLegendCellFormat& format, const CZynChartSeries*)
{
    return {26 * format.m_szScaleRatio.cx, 26 * format.m_szScaleRatio.cy};
}

static CZynEllipse GetKeyEllipse(CZynRect rect, double lineWidth)
{
    // Takes a full line width off every side so that the outline stays within the key: 26 with a
    // line of 2 leaves 22. The rectangle is a copy, so the caller's is unchanged.
    rect.DeflateRect(lineWidth, lineWidth);
    return rect;
}

void CZynPieChartImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                     const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
    if (m_pChart)
        m_pChart->OnDrawSeriesEllipse(
            manager, GetKeyEllipse(rect, format.m_seriesFormat.m_outlineFormat.GetScaledWidth()), series, index);
}

void CZynPieChartImpl::DrawLegendCellKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                         const CZynChartLegendCellFormat& format, CZynChartSeries*)
{
    const CZynChartLineFormat& line = format.m_keyLineFormat;
    const double width = line.m_dblWidth * GetLargerRatio(format.m_szScaleRatio);
    if (m_pChart)
        m_pChart->OnFillDrawEllipse(manager, GetKeyEllipse(rect, width), &format.m_brKey, &line.m_brLine, width,
                                    &line.m_strokeStyle);
}

// --- Hit test

BOOL CZynPieChartImpl::HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index)
{
    auto* pie = DYNAMIC_DOWNCAST(CZynChartPieSeries, series);
    if (!pie)
        return CZynPercentChartImpl::HitTestDataPoint(point, series, index);
    const CZynChartDataPoint* dataPoint = series->GetDataPointAt(index);
    if (!dataPoint || !dataPoint->HasValues() || series->IsDataPointScreenPointsEmpty(index))
        return FALSE;
    const Slice slice(*series, index);
    const CZynPoint away = point - slice.center;
    // Dividing by the radii turns the ellipse into a unit circle: 30 and 20 away at radii of 100
    // and 50 give 0.3 and 0.4, so 0.5, which is inside the opening.
    if (IsTorus() && std::hypot(away.x / slice.radiusX, away.y / slice.radiusY) < 0.55)
        return FALSE; // one sees through it there
    const auto isHit = [&](double down) {
        const CZynEllipse ellipse({slice.center.x, slice.center.y + down}, slice.radiusX, slice.radiusY);
        // Only the zero direction moves, from twelve to three o'clock; the angles stay clockwise
        // radians, unlike those in DrawSlice.
        return IsPointInPieSector(ellipse.GetRect(), slice.start - Pi / 2, slice.finish - Pi / 2, point,
                                  GetHoleSize(series) / 100.0);
    };
    // In 3D the same sector is tried again one height lower, so that points on the lower edge of
    // the wall count too; heights below 1 are not worth the second test.
    return isHit(0) || (Is3D() && slice.height >= 1 && isHit(slice.height));
}
