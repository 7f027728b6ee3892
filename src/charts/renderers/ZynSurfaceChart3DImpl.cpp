/*
 * Paints the surfaces of a 3D chart from the back to the front, so that nearer cells cover farther
 * ones. CalcScreenPositions has the series compute its points and empties m_order; DrawSeries
 * fills it again when it is empty or the diagram asks for it, then draws the walls and the
 * entries. OrderCells sorts rows and columns by the eye and hands the cells to AddCell, which
 * stores whole cells, runs made by JoinLastCells, or single triangles. Entries index a series'
 * triangles, so they are good only until these are computed again.
 */
#include "charts/renderers/ZynSurfaceChart3DImpl.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/series/ZynChartSurfaceSeries.h"
#include "core/ZynValueScope.h"
#include "graphics/GeometryMath.h"
#include "graphics/ZynEngine3D.h"

IMPLEMENT_DYNCREATE(CZynSurfaceChart3DImpl, CZynBaseChartImpl)

namespace
{

std::vector<CZynChartSurfaceSeries*> GetSurfaces(const CZynChartVisualObject& chart)
{
    std::vector<CZynChartSurfaceSeries*> surfaces;
    for (CZynChartSeries* series : chart.GetAllSeries(TRUE)) {
        if (auto* surface = DYNAMIC_DOWNCAST(CZynChartSurfaceSeries, series))
            surfaces.push_back(surface);
    }
    return surfaces;
}

// Places along one side of the grid, the farthest from the eye first. What lies on one side of the eye never covers
// what lies on the other, so neighbours stay together; the cell in front of the eye comes last.
std::vector<int> GetOrderOfPlaces(const std::vector<double>& places, double eye, BOOL isNear)
{
    std::vector<int> order(places.size());
    std::iota(order.begin(), order.end(), 0);
    // A place stands for the cell from it to the next one: 0 is wholly below the eye, 1 wholly
    // above, 2 holds or touches it. The last place has no next and counts as a point. With places
    // 0, 1, 2, 3 and the eye at 1.5 the sides are 0, 2, 1, 1 and the order is 0, 3, 2, 1.
    const auto getSide = [&](int i) {
        const int next = i + 1 < int(places.size()) ? i + 1 : i;
        const auto [low, high] = std::minmax(places[i], places[next]);
        return high < eye ? 0 : low > eye ? 1 : 2;
    };
    std::stable_sort(order.begin(), order.end(), [&](int a, int b) {
        // Only the sign of eye matters here: with -1, places 0, 1, 2 are ordered 2, 1, 0. With 0
        // all are equal, and the stable sort leaves them as they are.
        if (!isNear)
            return places[a] * eye < places[b] * eye;
        const int sideA = getSide(a), sideB = getSide(b);
        return sideA != sideB ? sideA < sideB : std::abs(places[a] - eye) > std::abs(places[b] - eye);
    });
    return order;
}

// The inverse of an order, telling when each place is drawn: order 2, 0, 1 gives ranks 1, 2, 0.
std::vector<int> GetRanks(const std::vector<int>& order)
{
    std::vector<int> ranks(order.size());
    for (int i = 0; i < int(order.size()); ++i)
        ranks[order[i]] = i;
    return ranks;
}

// The triangle must have a polygon, or the index leads to one that isn't its own.
const CZynSurfacePolygon& GetFirstPolygon(const CZynChartSurfaceSeries& surface, const CZynSurfaceTriangle& triangle)
{
    return surface.m_arPolygons[triangle.m_nFirstPolygon];
}

// Whether two triangles look like one face: they show the same side and lie in the same level.
BOOL AreAlike(const CZynChartSurfaceSeries& surface, int first, int second)
{
    const CZynSurfaceTriangle &a = surface.m_arTriangles[first], &b = surface.m_arTriangles[second];
    // Exactly one polygon each, since a whole cell is filled with the brush of its first polygon
    // alone.
    return !a.m_bInvalid && !b.m_bInvalid && a.m_nPolygons == 1 && b.m_nPolygons == 1 &&
           a.m_bBackFacing == b.m_bBackFacing && a.m_nLevel == b.m_nLevel;
}

const CZynBrush* GetFrameBrush(const CZynChartSurfaceSeries& surface, const CZynSurfaceTriangle& triangle,
                               const CZynSurfacePolygon& polygon)
{
    // The series' own brush goes before those of the level, for both sides. The result may be
    // null; callers then draw no lines.
    if (!surface.m_brFrame.IsFullyEmpty())
        return &surface.m_brFrame;
    return triangle.m_bBackFacing ? polygon.m_pLineSide : polygon.m_pLine;
}

}

CZynSurfaceChart3DImpl::CZynSurfaceChart3DImpl(CZynChartVisualObject* chart) : CZynBaseChartImpl(chart) {}

void CZynSurfaceChart3DImpl::CalcScreenPositions(CZynGraphicsManager* manager, const CZynRect& area,
                                                 CZynChartSeries* series)
{
    auto* surface = DYNAMIC_DOWNCAST(CZynChartSurfaceSeries, series);
    if (!surface || !m_pChart || !m_pChart->GetDiagram3D() || !surface->GetRelatedAxis(0))
        return;
    m_pChart->GetDiagram3D()->SetDepth(1);
    surface->OnCalcScreenPoints(manager, area);
    // The old entries may index triangles that have just been replaced. Being empty, the list is
    // built anew by the next DrawSeries.
    m_order.clear();
}

void CZynSurfaceChart3DImpl::DrawLegendKey(CZynGraphicsManager* manager, const CZynRect& rect,
                                           const CZynChartSeriesFormat& format, CZynChartSeries* series, int index)
{
    const auto* surface = DYNAMIC_DOWNCAST(CZynChartSurfaceSeries, series);
    if (!surface)
        return;
    const CZynBrush *fill = surface->GetLevelFillBrush(std::max(index, 0)),
                    *line = surface->GetLevelLineBrush(std::max(index, 0));
    if (!fill || !line)
        return;
    CZynRect key = rect;
    const auto& keys = surface->m_arLegendKeyRects;
    const double pitch = surface->m_bJoinedLegendKeys && keys.size() > 1 ? std::abs(keys[1].top - keys[0].top) : 0;
    // Joined keys grow until they touch: with tops 20 apart and a height of 12, each side gets (20
    // - 12) / 2 = 4. Separate keys have pitch 0 and grow by the least, 1.
    key.InflateRect(0, std::max(1.0, (pitch - rect.Height()) / 2));
    manager->FillRectangle(key, *fill);
    if (!surface->m_bJoinedLegendKeys)
        manager->DrawRectangle(key, *line, format.m_seriesFormat.m_outlineFormat.GetScaledWidth(),
                               &format.m_seriesFormat.m_outlineFormat.m_strokeStyle);
}

void CZynSurfaceChart3DImpl::Collect3DShapes(CPtrList& back, CPtrList& drawing)
{
    if (m_pChart->GetDiagram3D()->m_bThickWall)
        m_pChart->GetDiagram3D()->CollectWallSides(back, drawing);
}

// A surface has one height at each place, so what lies nearer to the eye on the ground covers what lies behind it.
void CZynSurfaceChart3DImpl::OrderCells()
{
    m_order.clear();
    const CZynChartDiagram3D* diagram = m_pChart->GetDiagram3D();
    CZynPoint eye;
    const BOOL isNear = diagram->GetEye(eye);
    // Joined cells have an order, but not one depth.
    const CZynEngine3D* engine = m_pChart->GetDiagram3D()->GetEngine3D();
    const BOOL joins = engine && engine->DrawsThroughManager();
    const std::vector<CZynChartSurfaceSeries*> surfaces = GetSurfaces(*m_pChart);
    // The places themselves aren't compared. Only the first surface is the measure, so two later
    // ones that match just each other stay in groups of their own.
    const auto isAlike = [&](const CZynChartSurfaceSeries* surface) {
        return surface->m_nRowSize == surfaces[0]->m_nRowSize &&
               surface->m_arTriangles.size() == surfaces[0]->m_arTriangles.size();
    };
    // Surfaces over the same grid are drawn together, cell by cell; others one after the other.
    std::vector<std::vector<CZynChartSurfaceSeries*>> groups;
    for (CZynChartSurfaceSeries* surface : surfaces) {
        if (!groups.empty() && isAlike(surface))
            groups[0].push_back(surface);
        else
            groups.push_back({surface});
    }
    for (const auto& group : groups) {
        const auto& triangles = group[0]->m_arTriangles;
        // A cell has two triangles, and a row one cell less than points: row size 4 and 12
        // triangles give 3 columns and 2 rows. Fewer than two points in a row give no rows, which
        // avoids dividing by zero.
        const int columns = group[0]->m_nRowSize - 1, rows = columns < 1 ? 0 : int(triangles.size()) / 2 / columns;
        // The grid must be straight, with one x per column and one z per row, as only the first
        // row and the first column are read.
        std::vector<double> x(std::max(columns, 0)), z(rows);
        for (int column = 0; column < int(x.size()) && rows > 0; ++column)
            x[column] = triangles[size_t(column) * 2].m_corners[0].x;
        for (int row = 0; row < rows; ++row)
            z[row] = triangles[size_t(row) * columns * 2].m_corners[0].z;
        const std::vector<int> columnOrder = GetOrderOfPlaces(x, eye.x, isNear);
        const std::vector<int> rowOrder = GetOrderOfPlaces(z, eye.z, isNear);
        const std::vector<int> columnRanks = GetRanks(columnOrder), rowRanks = GetRanks(rowOrder);
        for (const int row : rowOrder) {
            for (const int column : columnOrder) {
                const size_t start = m_order.size();
                for (CZynChartSurfaceSeries* surface : group) {
                    // Neighbours differ in just one of the two ranks, so the greater sum is drawn
                    // later. The half is the neighbour's triangle at the shared side; if it is
                    // invalid, it won't draw the line, and this cell must.
                    const auto isLater = [&](int otherRow, int otherColumn, int half) {
                        return otherRow >= 0 && otherRow < rows && otherColumn >= 0 && otherColumn < columns &&
                               rowRanks[otherRow] + columnRanks[otherColumn] > rowRanks[row] + columnRanks[column] &&
                               !surface->m_arTriangles[(otherRow * columns + otherColumn) * 2 + half].m_bInvalid;
                    };
                    // A shared line is left to the later of two neighbours, whose fill would
                    // otherwise paint over it. Sides at the border of the grid have no neighbour
                    // and stay here.
                    const int sides =
                        (isLater(row - 1, column, 0) ? 0 : FirstSide) | (isLater(row + 1, column, 1) ? 0 : SecondSide) |
                        (isLater(row, column - 1, 1) ? 0 : StartSide) | (isLater(row, column + 1, 0) ? 0 : EndSide);
                    AddCell(surface, (row * columns + column) * 2, sides, joins && group.size() == 1);
                }
                if (group.size() == 1)
                    continue;
                // The surfaces' pieces in this one cell, the deepest first. Entries before start
                // belong to cells already in order and mustn't move.
                std::stable_sort(m_order.begin() + start, m_order.end(), [](const OrderEntry& a, const OrderEntry& b) {
                    return a.series->m_arTriangles[a.triangle].m_dblMinDepth >
                           b.series->m_arTriangles[b.triangle].m_dblMinDepth;
                });
            }
        }
    }
}

void CZynSurfaceChart3DImpl::AddCell(CZynChartSurfaceSeries* surface, int triangle, int sides, BOOL joins)
{
    // Halves that look alike become one entry; otherwise each valid half is stored alone. Both
    // then get the sides of the whole cell, and DrawCell picks those its triangle touches.
    if (AreAlike(*surface, triangle, triangle + 1)) {
        const OrderEntry cell{surface, triangle, sides, 1};
        if (!joins || !JoinLastCells(cell))
            m_order.push_back(cell);
        return;
    }
    for (int half = triangle; half < triangle + 2; ++half) {
        if (!surface->m_arTriangles[half].m_bInvalid)
            m_order.push_back({surface, half, sides, 0});
    }
}

// Filling a few large faces is much faster than many small ones. Cells beside each other that show the same side can't
// cover one another.
BOOL CZynSurfaceChart3DImpl::JoinLastCells(const OrderEntry& cell)
{
    if (m_order.empty())
        return FALSE;
    OrderEntry& last = m_order.back();
    // Triangles per row. Dividing by it keeps a run within one row: with 6 per row, triangles 4
    // and 6 follow each other, but 4 / 6 = 0 and 6 / 6 = 1.
    const int rowLength = 2 * (cell.series->m_nRowSize - 1);
    const BOOL isBefore = cell.triangle + 2 == last.triangle;
    constexpr int Along = FirstSide | SecondSide;
    // Lines along the row are drawn in one piece for the run, so its cells must agree on FirstSide
    // and SecondSide.
    if (last.series != cell.series || last.wholeCells == 0 || (last.sides & Along) != (cell.sides & Along) ||
        last.triangle / rowLength != cell.triangle / rowLength ||
        (!isBefore && last.triangle + 2 * last.wholeCells != cell.triangle) ||
        !AreAlike(*cell.series, last.triangle, cell.triangle))
        return FALSE;
    // Only the outer end takes the new cell's bit. A run of 2 cells at triangle 4 reaches to 7:
    // cell 8 makes it 3 cells at 4, cell 2 makes it 3 cells at 2.
    const int end = isBefore ? StartSide : EndSide;
    last.sides = (last.sides & ~end) | (cell.sides & end);
    last.triangle = std::min(last.triangle, cell.triangle);
    ++last.wholeCells;
    return TRUE;
}

void CZynSurfaceChart3DImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect&, CZynChartSeries*)
{
    CZynChartDiagram3D* diagram = m_pChart ? m_pChart->GetDiagram3D() : nullptr;
    CZynEngine3D* engine = diagram ? diagram->GetEngine3D() : nullptr;
    if (!engine)
        return;
    // One order holds all surfaces of the chart, whichever series is being drawn.
    if (m_order.empty() || diagram->m_bReorder)
        OrderCells();
    diagram->m_bReorder = FALSE;
    if (diagram->m_bThickWall) {
        // From below one looks through the floor.
        CZynValueScope mask(diagram->m_dwWallMask, diagram->GetElevation() < 0
                                                       ? diagram->m_dwWallMask & ~DWORD(CZynChartDiagram3D::FillFloor)
                                                       : diagram->m_dwWallMask);
        Draw3DShapes();
    }
    CZynValueScope surface(engine->m_isDrawingSurface, TRUE);
    for (const OrderEntry& entry : m_order)
        DrawCell(engine, entry);
}

void CZynSurfaceChart3DImpl::DrawWholeCells(CZynEngine3D* engine, const OrderEntry& entry)
{
    const CZynChartSurfaceSeries& series = *entry.series;
    const CZynSurfaceTriangle* triangles = series.m_arTriangles.data() + entry.triangle;
    const CZynSurfacePolygon& polygon = GetFirstPolygon(series, triangles[0]);
    // The two sides of the row; each cell's halves are the triangles before and behind its diagonal.
    CZynPointsArray near{triangles[0].m_screen[0]}, far{triangles[0].m_screen[2]};
    for (int i = 0; i < entry.wholeCells; ++i) {
        near.Add(triangles[2 * i + 1].m_screen[1]);
        far.Add(triangles[2 * i].m_screen[1]);
    }
    const CZynBrush* fill = triangles[0].m_bBackFacing ? polygon.m_pFillSide : polygon.m_pFill;
    if (fill && !series.m_bNoFill) {
        CZynPolygon outline(near);
        // Back along the far side, so that the outline doesn't cross itself: two cells give near
        // 0, 1, 2, then far 2, 1, 0.
        for (int i = entry.wholeCells; i >= 0; --i)
            outline.Add(far[i]);
        engine->FillPolygon(outline, *fill);
    }
    const CZynBrush* line = series.m_nFrameStyle & 1 ? GetFrameBrush(series, triangles[0], polygon) : nullptr;
    if (!line)
        return;
    if (entry.sides & FirstSide)
        engine->DrawLines(near, *line);
    if (entry.sides & SecondSide)
        engine->DrawLines(far, *line);
    // Lines between joined cells don't depend on the sides, only the two ends do. With 3 cells and
    // just EndSide, i runs from 1 to 3.
    const int last = entry.sides & EndSide ? entry.wholeCells : entry.wholeCells - 1;
    for (int i = entry.sides & StartSide ? 0 : 1; i <= last; ++i)
        engine->DrawLine(near[i], far[i], *line);
}

void CZynSurfaceChart3DImpl::DrawCell(CZynEngine3D* engine, const OrderEntry& entry)
{
    if (entry.wholeCells > 0) {
        DrawWholeCells(engine, entry);
        return;
    }
    const CZynChartSurfaceSeries& series = *entry.series;
    const CZynSurfaceTriangle& triangle = series.m_arTriangles[entry.triangle];
    const CZynSurfacePolygon* polygons = series.m_arPolygons.data() + triangle.m_nFirstPolygon;
    if (!series.m_bNoFill) {
        for (int i = 0; i < triangle.m_nPolygons; ++i) {
            const CZynSurfacePolygon& polygon = polygons[i];
            if (const CZynBrush* fill = triangle.m_bBackFacing ? polygon.m_pFillSide : polygon.m_pFill)
                engine->FillPolygon(CZynPolygon(CZynPointsArray(polygon.m_points.data(), polygon.m_nPoints)), *fill);
        }
    }
    if (series.m_nFrameStyle == 0)
        return;

    // The sides of the cell are the first triangle's second and third edge, and the second one's first and second.
    const auto isOnEdge = [&](const CZynPoint& from, const CZynPoint& to, int edge) {
        // A polygon may cover only part of the triangle, so its corners are looked for along the
        // whole edge, with a tolerance for rounding.
        const CZynPoint &start = triangle.m_screen[edge], &end = triangle.m_screen[(edge + 1) % 3];
        const auto isOn = [&](const CZynPoint& point) {
            return IsPointNearSegment(start, end, point, 1e-3) == ZynSegmentHit;
        };
        return isOn(from) && isOn(to);
    };
    // The edge between the two halves: corners 0 to 1 in the first triangle, 2 to 0 in the second.
    // It lies inside the cell and is never drawn.
    const int diagonal = triangle.m_bFirstOfCell ? 0 : 2;
    for (int i = 0; i < triangle.m_nPolygons; ++i) {
        const CZynSurfacePolygon& polygon = polygons[i];
        const CZynBrush* line = GetFrameBrush(series, triangle, polygon);
        for (int k = 0; line && k < polygon.m_nPoints; ++k) {
            const CZynPoint &from = polygon.m_points[k], &to = polygon.m_points[(k + 1) % polygon.m_nPoints];
            if (isOnEdge(from, to, diagonal))
                continue;
            // Counting on from the diagonal, the first triangle has edges 1 and 2, the second 0
            // and 1. What lies on none of them is a line inside the triangle and gets 0.
            const int side = isOnEdge(from, to, (diagonal + 1) % 3)   ? triangle.m_bFirstOfCell ? SecondSide : FirstSide
                             : isOnEdge(from, to, (diagonal + 2) % 3) ? triangle.m_bFirstOfCell ? StartSide : EndSide
                                                                      : 0;
            // Cell sides need the value 1 in the style and the entry's bit; lines inside need the
            // value 2.
            if (side ? (series.m_nFrameStyle & 1) && (entry.sides & side) : series.m_nFrameStyle & 2)
                engine->DrawLine(from, to, *line);
        }
    }
}
