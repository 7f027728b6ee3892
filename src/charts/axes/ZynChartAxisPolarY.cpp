/*
 * Turns values into distances from the middle of a polar plot, and draws the rings and bands that
 * lie at those distances. CalcAxisPos has to run first: it stores the line between middle and rim
 * along which the radii, hit tests and label places are measured. On a reversed axis the two ends
 * of that line are swapped, so the code that needs the middle takes lineEnd instead of lineStart.
 * Drawing and hit testing take their rings from the same list, so a ring that isn't drawn can't be
 * hit.
 */
#include "charts/axes/ZynChartAxisPolarY.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <numbers>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ScaleWalk.h"
#include "charts/axes/ZynChartAxisPolarX.h"
#include "graphics/GeometryMath.h"

IMPLEMENT_DYNCREATE(CZynChartAxisPolarY, CZynChartAxisY)

CZynChartAxisPolarY::CZynChartAxisPolarY() = default;

CZynChartAxisPolarY::CZynChartAxisPolarY(int id, int position, CZynChartVisualObject* chart)
    : CZynChartAxisY(id, position, chart)
{
    // Virtual calls made in a constructor stop at this class, so a derived class has to run its
    // own CommonInit.
    CZynChartAxisPolarY::CommonInit();
}

void CZynChartAxisPolarY::CommonInit()
{
    CZynChartAxisY::CommonInit();
    // Circles are the starting state; a chart that wants polygons has to clear this after
    // CommonInit has run.
    isCircular = TRUE;
    firstLabelRounded = FALSE;
}

void CZynChartAxisPolarY::Reset()
{
    CZynChartAxisY::Reset();
    firstLabelRounded = FALSE;
}

CZynChartAxis* CZynChartAxisPolarY::GetPerpendicularAxis()
{
    return GetAngleAxis();
}

CZynChartAxisPolarX* CZynChartAxisPolarY::GetAngleAxis() const
{
    // Null without a chart, or when the axis found there is of another class; callers have to test
    // for it.
    return ownerChart ? DYNAMIC_DOWNCAST(CZynChartAxisPolarX, ownerChart->GetChartAxis(ZynAxisPolarX)) : nullptr;
}

// --- Place

BOOL CZynChartAxisPolarY::IsVertical() const
{
    const CZynChartAxisPolarX* angles = GetAngleAxis();
    // Without an angle axis the line counts as vertical, as it does with the default start at the
    // top.
    return !angles || angles->startDirection == CZynChartAxisPolarX::FromTop ||
           angles->startDirection == CZynChartAxisPolarX::FromBottom;
}

void CZynChartAxisPolarY::UpdateAxisPos(const CZynRect& area)
{
    CalcAxisPos(area, FALSE);
}

// From the middle to the rim, where the angles begin.
void CZynChartAxisPolarY::CalcAxisPos(const CZynRect& area, BOOL)
{
    CZynChartAxisPolarX* angles = GetAngleAxis();
    // Without the angle axis there is no direction or label size to go by, so the earlier line
    // stays.
    if (!angles)
        return;
    const double gap = 2 * ownerChart->m_szScaleRatio.cy + angles->GetAxisThickness();
    CZynSize outside(gap, gap);
    if (angles->HasLabels()) {
        outside.cx += angles->largestLabelSize.cx;
        outside.cy += angles->largestLabelSize.cy;
    }
    // However large its labels are, the circle keeps a quarter of the smaller side.
    const double least = std::max(std::min(area.Width(), area.Height()) / 8, 1.0);
    // The tighter side decides: an area of 400 by 300 with 20 and 15 kept outside gives min(180,
    // 135) = 135, well above the least radius of 300 / 8 = 37.5.
    double radius = std::max(std::min(area.Width() / 2 - outside.cx, area.Height() / 2 - outside.cy), least);

    // A polygon with an odd number of corners reaches less far on the side where it has none.
    const CZynPoint direction = angles->CalcPointOnCircle({}, 1, 1, 0);
    CZynPoint center = area.CenterPoint();
    // The radius grows until the longest diagonal is as long as the old diameter, and the middle
    // moves back by the growth, so the first corner stays where it was. With 3 corners and radius
    // 100 the new radius is 100 / cos(30°), about 115.5, and the middle moves by 15.5.
    if (const int corners = angles->GetSpokeCount(); !isCircular && corners > 2 && corners % 2 == 1) {
        const double larger = radius / std::cos(std::numbers::pi / (2 * corners));
        center = center - direction * (larger - radius);
        radius = larger;
    }
    // The middle is cut to whole coordinates before the end is derived from it, so the length of
    // the line still equals the radius.
    lineStart = {std::trunc(center.x), std::trunc(center.y)};
    lineEnd = lineStart + direction * radius;
    if (isReversed)
        std::swap(lineStart, lineEnd);
}

void CZynChartAxisPolarY::CalcLabelsRect(const CZynRect& area)
{
    // The label strip is built on the line, so the line has to be placed first.
    CalcAxisPos(area, FALSE);
    labelsRect = {};
    if (!HasLabels())
        return;
    labelsRect = CZynRect(lineStart.x, lineEnd.x, lineStart.y, lineEnd.y);
    // A line that runs up or to the left gives edges in the wrong order.
    labelsRect.NormalizeRect();
    const BOOL isOutside = labelPlacement == LabelsHigh && !labelsForcedLow;
    const double gap = GetAxisThickness();
    // The strip keeps its extent along the line, and just the other two edges are replaced. With a
    // vertical line at x = 200, a gap of 5 and labels 30 wide, it reaches from 165 to 195.
    if (IsVertical()) {
        labelsRect.right = isOutside ? area.right + gap + largestLabelSize.cx : lineStart.x - gap;
        labelsRect.left = labelsRect.right - largestLabelSize.cx;
    } else {
        labelsRect.top = isOutside ? area.top - gap - largestLabelSize.cy : lineStart.y + gap;
        labelsRect.bottom = labelsRect.top + largestLabelSize.cy;
    }
}

CZynRect CZynChartAxisPolarY::GetAxisPlotRect()
{
    const CZynPoint center = isReversed ? lineEnd : lineStart;
    const double radius = std::abs(GetAxisSize());
    return {center.x - radius, center.x + radius, center.y - radius, center.y + radius};
}

CZynRect CZynChartAxisPolarY::CollectPlotRects(CArray<CZynRect, const CZynRect&>& rects)
{
    const CZynRect rect = GetAxisPlotRect();
    rects.Add(rect);
    return rect;
}

// --- Values

BOOL CZynChartAxisPolarY::IsMarked(double value)
{
    // Zero goes unmarked when it falls on the middle, as with a range of 0 to 100; with -50 to 50
    // it lies halfway out and is marked.
    return value != 0 || GetRadius(value) > 0.5;
}

double CZynChartAxisPolarY::GetRadius(double value)
{
    const CZynPoint center = isReversed ? lineEnd : lineStart;
    // ValueToPoint gives a y on a vertical axis and an x on a horizontal one, so the matching
    // coordinate of the middle is subtracted. The absolute value serves lines that run either way.
    return std::abs(ValueToPoint(value, TRUE) - (IsVertical() ? center.y : center.x));
}

double CZynChartAxisPolarY::PointToValue(const CZynPoint& point, int rounding)
{
    const CZynPoint center = isReversed ? lineEnd : lineStart;
    const double length = std::abs(GetAxisSize());
    double distance = std::hypot(point.x - center.x, point.y - center.y);
    // A point beyond the rim gives 0, not the value at the rim.
    if (distance > length)
        return 0;
    // Now measured from the rim, where a reversed line starts. With length 100 and a start at the
    // top, a point 30 from the middle gives -70, which is 70 below the rim.
    if (isReversed)
        distance -= length;
    const CZynPoint along =
        IsVertical() ? CZynPoint(lineStart.x, lineStart.y - distance) : CZynPoint(lineStart.x + distance, lineStart.y);
    return CZynChartAxisY::PointToValue(along, rounding);
}

// --- Rings

std::vector<double> CZynChartAxisPolarY::GetRingValues(BOOL major)
{
    std::vector<double> values;
    if (shownUnitCount == 0 || !GetAngleAxis() || !IsAxisVisible() || !(major ? majorGridShown : minorGridShown) ||
        (!major && IsLogScale()))
        return values;
    // With 5 parts and a unit of 10, the minor rings after 10 are 12, 14, 16 and 18; 10 itself is
    // added when the major rings are hidden.
    const int parts = major ? 1 : std::max(minorPerMajor, 1);
    for (ScaleWalk walk(*this); walk.Next();)
        for (int i = major || !majorGridShown ? 0 : 1; i < parts; ++i) {
            const double value = walk.value + i * walk.unit / parts;
            // The small allowance keeps a last ring that rounding has pushed just past the end.
            // Rings of half a unit or less would be mere dots in the middle.
            if (value <= walk.end + walk.unit * 1e-6 && GetRadius(value) > 0.5)
                values.push_back(value);
        }
    return values;
}

void CZynChartAxisPolarY::DrawRings(CZynGraphicsManager* manager, BOOL major)
{
    const CZynChartLineFormat& format = major ? majorGridStyle : minorGridStyle;
    for (double value : GetRingValues(major)) {
        const double radius = GetRadius(value);
        if (isCircular) {
            const CZynPoint center = isReversed ? lineEnd : lineStart;
            ownerChart->OnDrawGridEllipse(manager, {center, radius, radius}, this, value, format, major);
            continue;
        }
        // The angle axis exists here, since GetRingValues returns an empty list without it.
        const CZynPolygon corners = GetAngleAxis()->GetSpokeEnds(radius);
        for (int i = 0, count = corners.GetSize(); i < count; ++i)
            ownerChart->OnDrawGridLine(manager, corners[i], corners[(i + 1) % count], this, value, format, major);
    }
}

void CZynChartAxisPolarY::OnDrawMajorGridLines(CZynGraphicsManager* manager, const CZynRect&)
{
    DrawRings(manager, TRUE);
}

void CZynChartAxisPolarY::OnDrawMinorGridLines(CZynGraphicsManager* manager, const CZynRect&)
{
    DrawRings(manager, FALSE);
}

void CZynChartAxisPolarY::OnFillInterlace(CZynGraphicsManager* manager, const CZynRect&)
{
    const CZynChartAxisPolarX* angles = GetAngleAxis();
    if (shownUnitCount == 0 || !angles || !IsAxisVisible() || !bandsShown || !majorGridShown || IsLogScale())
        return;
    const CZynBrush& fill = GetBandFill(manager);
    const CZynPoint center = isReversed ? lineEnd : lineStart;
    const auto makeDisk = [&](double radius) -> std::unique_ptr<CZynGeometry> {
        if (isCircular)
            return std::make_unique<CZynEllipseGeometry>(CZynEllipse(center, radius, radius));
        return std::make_unique<CZynPolygonGeometry>(angles->GetSpokeEnds(radius));
    };
    int band = 0;
    for (ScaleWalk walk(*this); walk.Next(); ++band) {
        const double next = walk.value + walk.unit;
        // With firstBand 1 and bandStep 2 the bands 1, 3, 5 are filled. A last unit that reaches
        // past the shown maximum is left out.
        if (band < firstBand || (band - firstBand) % std::max(bandStep, 1) != 0 || next > shownMax + walk.unit * 1e-6)
            continue;
        // On a reversed axis the next value lies nearer to the middle, so the two radii are
        // sorted.
        const auto [inner, outer] = std::minmax({GetRadius(walk.value), GetRadius(next)});
        CZynGeometry ring;
        if (inner < 0.5)
            ownerChart->OnFillAxisInterlace(manager, *makeDisk(outer), fill);
        else if (manager->CombineGeometry(ring, *makeDisk(outer), *makeDisk(inner), RGN_DIFF))
            ownerChart->OnFillAxisInterlace(manager, ring, fill);
    }
}

BOOL CZynChartAxisPolarY::HitTestGridLines(const CZynPoint& point, CZynChartHitInfo* hit)
{
    const CZynPoint center = isReversed ? lineEnd : lineStart;
    const double distance = std::hypot(point.x - center.x, point.y - center.y);
    // Major rings are tested first, so they win where a minor ring is equally near.
    for (BOOL major : {TRUE, FALSE})
        for (double value : GetRingValues(major)) {
            const double radius = GetRadius(value);
            const CZynPolygon corners = isCircular ? CZynPolygon() : GetAngleAxis()->GetSpokeEnds(radius);
            if (isCircular ? std::abs(distance - radius) <= GridHitMargin
                           : corners.PtNearOutline(point, GridHitMargin, TRUE))
                return ReportHit(hit, ZynChartHitGridLine, major);
        }
    return FALSE;
}

void CZynChartAxisPolarY::OnDraw(CZynGraphicsManager* manager, const CZynRect& rect)
{
    if (ownerChart && IsAxisVisible())
        CZynChartAxisY::OnDraw(manager, rect);
}
