/*
 * Draws and hit-tests a series around the middle of a polar angle axis in one of three ways: as a
 * line through the base renderer, as sectors, or as groups of points that are each joined to the
 * middle. The drawing methods here and the sector hit test read screen points already stored in
 * the series, so these have to be calculated first. Drawing and hit test build the same sector
 * from them, which keeps the area that can be hit equal to the shape that is seen.
 */
#include "charts/renderers/ZynPolarChartImpl.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxisPolarX.h"
#include "charts/renderers/AnimationScope.h"
#include "charts/series/ZynChartPolarSeries.h"
#include "graphics/GeometryMath.h"
#include "graphics/ZynGraphicsManager.h"

IMPLEMENT_DYNCREATE(CZynPolarChartImpl, CZynLineChartImpl)

CZynPolarChartImpl::CZynPolarChartImpl(CZynChartVisualObject* chart) : CZynLineChartImpl(chart) {}

namespace
{

// A sector from the middle, with the angles in which it begins and ends: clockwise, from the right.
struct Sector {
    // The radius is the x of a stored point, the other two are real places on the screen. The
    // caller has to rule out an index with empty points first.
    Sector(CZynChartSeries& series, int index, const CZynPoint& center, BOOL clockwise)
        : radius(series.GetDataPointScreenPoint(index, CZynChartPolarSeries::SectorRadius).x),
          start(series.GetDataPointScreenPoint(index, CZynChartPolarSeries::SectorStart)),
          end(series.GetDataPointScreenPoint(index, CZynChartPolarSeries::SectorEnd))
    {
        // On the screen y grows downwards, so these angles grow clockwise. The swap comes before
        // they are taken, so that the way from start to end is clockwise on both kinds of axis:
        // counterclockwise from 0 to 270 degrees, a quarter, becomes clockwise from 270 to 0.
        if (!clockwise)
            std::swap(start, end);
        startAngle = NormalizeAngleRad(std::atan2(start.y - center.y, start.x - center.x));
        endAngle = NormalizeAngleRad(std::atan2(end.y - center.y, end.x - center.x));
    }
    // Compares the places on the screen, not the angles, so both ends have to fall on exactly the
    // same point.
    BOOL IsLine() const { return start == end; }

    double radius;
    CZynPoint start;
    CZynPoint end;
    double startAngle;
    double endAngle;
};

}

// --- Drawing

void CZynPolarChartImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect& area, CZynChartSeries* series)
{
    auto* polar = DYNAMIC_DOWNCAST(CZynChartPolarSeries, series);
    // Without a polar angle axis there is no middle to draw around, and the series is left out.
    const auto* angles = polar ? DYNAMIC_DOWNCAST(CZynChartAxisPolarX, polar->GetRelatedAxis(0)) : nullptr;
    if (!m_pChart || !angles)
        return;
    CZynPoint center;
    const double radius = angles->GetPolarCenter(center);
    // A step below 1 counts as 1, which means no grouping.
    const int curve = polar->GetCurveType(), step = std::max(polar->m_nPointStep, 1);
    const BOOL hasSectors = polar->m_nPolarStyle == CZynChartPolarSeries::Sectors;
    const BOOL isCurve = curve == ZynCurveLine || curve == ZynCurveSpline || curve == ZynCurveChordSpline;

    // Grouping only matters when it splits the points. With 12 points a step of 3 gives four
    // figures, while a step of 1 or of 12 and more leaves one ordinary line for the base. Curve
    // types other than these three go there as well, whatever the step.
    if (!hasSectors && (!isCurve || step == 1 || step >= polar->GetDataPointCount())) {
        // The radius is 1 larger so that a line along the rim is not cut at the circle itself. The
        // ellipse is intersected with the clip already set, and the release below has to stay
        // paired with it.
        if (polar->m_bClipToCircle)
            manager->SetClipEllipse({center, radius + 1, radius + 1}, RGN_AND);
        CZynLineChartImpl::DrawSeries(manager, area, series);
        if (polar->m_bClipToCircle)
            manager->ReleaseClip();
        return;
    }
    // Lives until the end of the function, so both ways of drawing below happen inside it.
    const AnimationScope animation(manager, *series, area, m_clipRect);
    if (hasSectors)
        DrawSectors(manager, *polar, center, !angles->isReversed);
    else
        DrawGroups(manager, *polar, center);
}

void CZynPolarChartImpl::DrawSectors(CZynGraphicsManager* manager, CZynChartPolarSeries& series,
                                     const CZynPoint& center, BOOL clockwise)
{
    const BOOL noOutline = series.GetCurveType() == ZynCurveNone;
    // Only the first point of each step gives a sector: with a step of 4 these are 0, 4 and 8. The
    // lower bound keeps the loop moving when the step is 0.
    for (int i = 0; i < series.GetDataPointCount(); i += std::max(series.m_nPointStep, 1)) {
        if (series.IsDataPointScreenPointsEmpty(i))
            continue;
        const Sector sector(series, i, center, clockwise);
        // An arc between equal ends gives no area, so a plain line from the middle stands for the
        // point.
        if (sector.IsLine()) {
            m_pChart->OnDrawSeriesLine(manager, center, sector.end, &series, i);
            continue;
        }
        // Two arcs of the same radius join the same ends, and this picks one. From 300 to 210
        // degrees the difference of -90 becomes 270, the large arc; from 350 to 20 it becomes 30,
        // the small one.
        const BOOL isLarge = NormalizeAngleRad(sector.endAngle - sector.startAngle) > std::numbers::pi;
        CZynComplexGeometry shape(center);
        shape.AddLine(sector.start);
        shape.AddArc(sector.end, {sector.radius, sector.radius}, TRUE, isLarge);
        m_pChart->OnDrawSeriesGeometry(manager, shape, &series, i, SeriesBody, FALSE, noOutline);
    }
}

// Each group of points makes a figure with the middle.
void CZynPolarChartImpl::DrawGroups(CZynGraphicsManager* manager, CZynChartPolarSeries& series, const CZynPoint& center)
{
    // The step is taken as it is, because DrawSeries comes here only with one of at least 2. A
    // step of 0 would keep the loop below from ending.
    const int count = series.GetDataPointCount(), step = series.m_nPointStep, curve = series.GetCurveType();
    for (int first = 0; first < count; first += step) {
        CZynPolygon points;
        points.Add(center);
        // The last group may be shorter: 7 points with a step of 3 give 0 to 2, 3 to 5 and 6
        // alone. Empty points are passed over and their neighbours are joined directly.
        for (int i = first; i < std::min(first + step, count); ++i)
            if (!series.IsDataPointScreenPointsEmpty(i))
                points.Add(series.GetDataPointScreenPoint(i));
        const BOOL noFill = !series.m_bFillClosedShape;
        // Fewer than 3 points means at most one besides the middle, too few for a curve. The index
        // is -1 because the figure belongs to several points, not to one.
        if (curve == ZynCurveLine || points.GetSize() < 3) {
            m_pChart->OnDrawSeriesGeometry(manager, CZynPolygonGeometry(points), &series, -1, SeriesBody, noFill);
            continue;
        }
        // The middle is added again so that the curve comes back to where it began; the polygon
        // above is made without this.
        points.Add(center);
        const int kind = curve == ZynCurveSpline ? CZynSplineGeometry::Hermite : CZynSplineGeometry::ChordLength;
        m_pChart->OnDrawSeriesGeometry(manager, CZynSplineGeometry(points, kind), &series, -1, SeriesBody, noFill);
    }
}

// --- Hit test

BOOL CZynPolarChartImpl::HitTestDataPoint(const CZynPoint& point, CZynChartSeries* series, int index)
{
    // The base test comes first for each style; what follows only adds the area of sectors.
    if (CZynLineChartImpl::HitTestDataPoint(point, series, index))
        return TRUE;
    auto* polar = DYNAMIC_DOWNCAST(CZynChartPolarSeries, series);
    const auto* angles = polar ? DYNAMIC_DOWNCAST(CZynChartAxisPolarX, polar->GetRelatedAxis(0)) : nullptr;
    if (!m_pChart || !angles || polar->m_nPolarStyle != CZynChartPolarSeries::Sectors ||
        polar->IsDataPointScreenPointsEmpty(index))
        return FALSE;
    CZynPoint center;
    angles->GetPolarCenter(center);
    // Has to take the direction from the axis just as DrawSeries does, or the area hit would be
    // the rest of the circle.
    const Sector sector(*polar, index, center, !angles->isReversed);
    if (!sector.IsLine())
        return IsPointInPieSector(
            {center.x - sector.radius, center.x + sector.radius, center.y - sector.radius, center.y + sector.radius},
            sector.startAngle, sector.endAngle, point, 0);
    // Half the mean of both directions, where a thick line counts if it is wider than the
    // tolerance. A tolerance of 6 by 6 with a width of 2 gives 3, a width of 10 gives 5, half the
    // line; at least 1 remains.
    const CZynSize around = m_pChart->GetHitTolerance(TRUE);
    const double width = polar->m_format.m_seriesFormat.m_outlineFormat.GetScaledWidth();
    const double tolerance = (std::max(around.cx, width) + std::max(around.cy, width)) / 4;
    return polar->GetCurveType() != ZynCurveNone &&
           IsPointNearSegment(center, sector.end, point, std::max(tolerance, 1.0)) == ZynSegmentHit;
}

// Sectors are hit through their points and never as a whole series.
BOOL CZynPolarChartImpl::HitTestSeries(const CZynPoint& point, CZynChartSeries* series)
{
    const auto* polar = DYNAMIC_DOWNCAST(CZynChartPolarSeries, series);
    return polar && polar->m_nPolarStyle != CZynChartPolarSeries::Sectors &&
           CZynLineChartImpl::HitTestSeries(point, series);
}
