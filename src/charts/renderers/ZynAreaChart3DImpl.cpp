/*
 * Turns an area series into three-dimensional slabs, each from a point to a later one. The work is
 * done while positions are calculated: flat screen points are cut to the part between the walls,
 * made into a box and handed to KeepShape3D, so that drawing has no geometry left to do. The first
 * drawn point of a series must be calculated before its others, because that call finds the end
 * points which the later ones compare with. The finished box also yields the points' screen
 * rectangles.
 */
#include "charts/renderers/ZynAreaChart3DImpl.h"

#include <cmath>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartAreaSeries.h"

IMPLEMENT_DYNCREATE(CZynAreaChart3DImpl, CZynAreaChartImpl)

CZynAreaChart3DImpl::CZynAreaChart3DImpl(CZynChartVisualObject* chart) : CZynAreaChartImpl(chart) {}

void CZynAreaChart3DImpl::DrawSeries(CZynGraphicsManager*, const CZynRect&, CZynChartSeries*)
{
    Draw3DShapes();
}

void CZynAreaChart3DImpl::FindEnds(CZynChartSeries* series)
{
    // Both stay -1 if all drawn points are empty.
    m_nFirstPoint = m_nLastPoint = -1;
    for (int i = series->GetFirstDrawnPoint(); i <= series->GetLastDrawnPoint(); ++i) {
        if (series->IsDataPointScreenPointsEmpty(i))
            continue;
        if (m_nFirstPoint < 0)
            m_nFirstPoint = i;
        m_nLastPoint = i;
    }
}

// A slab to the next point. The last point has none.
void CZynAreaChart3DImpl::CalcDataPointScreenPosition(CZynChartDataPoint*, const CZynRect&, CZynChartSeries* series,
                                                      int index)
{
    using Cube = CZynChartShape3DCube;
    if (!m_pChart || !series)
        return;
    // The old shape goes first, so that none is left over when one of the returns below is taken.
    series->SetDataPointShape3D(nullptr, index);
    // FindEnds looks at the whole drawn range, so the flat screen points of all its points must be
    // set by now.
    if (index == series->GetFirstDrawnPoint())
        FindEnds(series);
    CZynChartAxis *x = series->GetRelatedAxis(0), *y = series->GetRelatedAxis(1), *z = series->GetRelatedAxis(2);
    auto* areaSeries = DYNAMIC_DOWNCAST(CZynChartAreaSeries, series);
    if (!m_pChart->GetDiagram3D() || !x || !y || !z || !areaSeries || series->IsDataPointScreenPointsEmpty(index))
        return;
    const int type = series->m_chartType;
    const BOOL isStacked = IsStackedType(type);
    if (index == m_nLastPoint)
        return;

    // With gaps, a slab towards an empty neighbour is marked not to be kept, but calculation goes
    // on because the point's own place is taken from the box. Otherwise empty points are skipped:
    // with 3 and 4 empty, point 2 is joined to 5. The search ends at the last point that isn't
    // empty.
    int next = index + 1;
    BOOL keep = TRUE;
    if (series->GetEmptyPointMode() == ZynEmptyPointsGap)
        keep = !series->IsDataPointScreenPointsEmpty(next);
    else
        while (next < m_nLastPoint && series->IsDataPointScreenPointsEmpty(next))
            ++next;

    ProposeDepth(series);
    CZynPoint from = series->GetDataPointScreenPoint(index), to = series->GetDataPointScreenPoint(next);
    const auto [begin, finish] = GetPartBetweenWalls(series, from, to);
    // Nothing of this slab lies between the walls.
    if (begin >= finish)
        return;
    CZynPoint fromBase, toBase;
    if (isStacked || type == ZYN_CHART_TYPE_RANGE) {
        fromBase = series->GetDataPointScreenPoint(index, 1);
        toBase = series->GetDataPointScreenPoint(next, 1);
    } else {
        double origin = x->GetCrossValue(TRUE);
        if (!areaSeries->m_originValue.IsEmpty())
            origin = y->ValueToPoint(areaSeries->m_originValue.m_dblValue, TRUE);
        // Both coordinates get the origin, since just the one along the value axis is read below.
        // Cutting leaves it unchanged, as the way between two equal points is zero.
        fromBase = toBase = {origin, origin};
    }
    // Start and way are stored first because `from` is overwritten before `to` is worked out. With
    // parts 0.25 and 1, a way from 100 to 200 becomes 125 to 200.
    const auto cut = [begin, finish](CZynPoint& from, CZynPoint& to) {
        const CZynPoint start = from, way = to - from;
        from = start + way * begin;
        to = start + way * finish;
    };
    cut(from, to);
    cut(fromBase, toBase);
    // A step of a thousandth beyond either end tells whether the slab stops at a wall there: if
    // the step leaves the space between the walls, it does.
    const CZynPoint little = (to - from) * 0.001;
    const BOOL beginsAtWall = !IsBetweenWalls(series, from - little);
    const BOOL endsAtWall = !IsBetweenWalls(series, to + little);
    Cube box;
    const double row = GetRowDepth(series, index), depth = ScaleDepth3D(z->GetUnitSize() / 2);
    const BOOL isVertical = x->IsVertical();
    constexpr double Thinnest = 1.1920928955078125e-07; // faces without height have no front
    double fromHeight = isVertical ? from.x - fromBase.x : from.y - fromBase.y;
    double toHeight = isVertical ? to.x - toBase.x : to.y - toBase.y;
    // A zero height takes the sign of the other end, so that the slab doesn't cross over its base.
    // If both are zero, the second follows the tiny height just given to the first.
    if (fromHeight == 0)
        fromHeight = std::copysign(Thinnest, toHeight);
    if (toHeight == 0)
        toHeight = std::copysign(Thinnest, fromHeight);
    if (isVertical)
        box.SetBox({fromBase.x, from.y}, {fromBase.x + fromHeight, from.y}, {toBase.x, to.y},
                   {toBase.x + toHeight, to.y}, row, depth);
    else
        box.SetBox({from.x, fromBase.y}, {to.x, toBase.y}, {from.x, fromBase.y + fromHeight},
                   {to.x, toBase.y + toHeight}, row, depth);

    // The faces of a slab that grows backwards look outwards once it is flipped.
    const BOOL isBackwards = (isVertical ? to.y < from.y : to.x < from.x) != (fromHeight < 0);
    // Two reversals cancel out: a slab that runs against its axis direction and also has a
    // negative height isn't flipped.
    if (isBackwards)
        box.FlipVertices(TRUE);

    // Where slabs meet, nothing is seen of their ends.
    const int start = !isVertical ? Cube::Left : isBackwards ? Cube::Bottom : Cube::Top;
    const int end = !isVertical ? Cube::Right : isBackwards ? Cube::Top : Cube::Bottom;
    const BOOL hasGaps = series->GetEmptyPointMode() == ZynEmptyPointsGap;
    // The starting side stays visible at a wall, at the first point and after a gap. The test for
    // the first point comes before the look at index - 1, which therefore stays within the points
    // found by FindEnds.
    box.SetSideHidden(start, !beginsAtWall && index != m_nFirstPoint &&
                                 !(hasGaps && series->IsDataPointScreenPointsEmpty(index - 1)));
    // The same holds for the far side: the test for the last point guards the look at next + 1.
    box.SetSideHidden(end, !endsAtWall && next != m_nLastPoint &&
                               !(hasGaps && series->IsDataPointScreenPointsEmpty(next + 1)));
    KeepShape3D(box, series, index, keep);

    // A point's place is where its value ends the slab, in a stack the middle of that end.
    const auto setPlace = [&](int point, int side, int corner) {
        CZynRect place = box.m_sides[side].m_rectScreen;
        // Outside a stack the place is the rectangle around two corners of the box, four apart in
        // its numbering. In a stack the whole side is taken and flattened to its middle line.
        if (!isStacked)
            place = CZynPolygon({box.m_screenPoints[corner], box.m_screenPoints[corner + 4]}).GetBoundsRect();
        else if (isVertical)
            place.left = place.right = (place.left + place.right) / 2;
        else
            place.top = place.bottom = (place.top + place.bottom) / 2;
        series->SetDataPointScreenRect(point, place);
    };
    setPlace(index, start, isVertical ? (isBackwards ? 2 : 3) : (isBackwards ? 0 : 1));
    // The last point builds no slab, so it gets its place from the far end of the slab that
    // reaches it.
    if (keep && next == m_nLastPoint)
        setPlace(next, end, isBackwards ? 3 : 2);
}
