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

// Places along one side of the grid, the farthest from the eye first.
std::vector<int> GetOrderOfPlaces(const std::vector<double>& places, double eye, BOOL isNear)
{
    std::vector<int> order(places.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(), [&](int a, int b) {
        return isNear ? std::abs(places[a] - eye) > std::abs(places[b] - eye) : places[a] * eye < places[b] * eye;
    });
    return order;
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
    const std::vector<CZynChartSurfaceSeries*> surfaces = GetSurfaces(*m_pChart);
    const auto isAlike = [&](const CZynChartSurfaceSeries* surface) {
        return surface->m_nRowSize == surfaces[0]->m_nRowSize &&
               surface->m_arTriangles.size() == surfaces[0]->m_arTriangles.size();
    };
    const auto addCell = [&](const std::vector<CZynChartSurfaceSeries*>& group, int first) {
        const size_t start = m_order.size();
        for (CZynChartSurfaceSeries* surface : group) {
            for (int cell = first; cell < first + 2; ++cell) {
                if (!surface->m_arTriangles[cell].m_bInvalid)
                    m_order.push_back({surface, cell});
            }
        }
        std::stable_sort(m_order.begin() + start, m_order.end(), [](const OrderEntry& a, const OrderEntry& b) {
            return a.series->m_arTriangles[a.cell].m_dblMinDepth > b.series->m_arTriangles[b.cell].m_dblMinDepth;
        });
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
        const int columns = group[0]->m_nRowSize - 1, rows = columns < 1 ? 0 : int(triangles.size()) / 2 / columns;
        std::vector<double> x(std::max(columns, 0)), z(rows);
        for (int column = 0; column < int(x.size()) && rows > 0; ++column)
            x[column] = triangles[size_t(column) * 2].m_corners[0].x;
        for (int row = 0; row < rows; ++row)
            z[row] = triangles[size_t(row) * columns * 2].m_corners[0].z;
        const std::vector<int> columnOrder = GetOrderOfPlaces(x, eye.x, isNear);
        for (const int row : GetOrderOfPlaces(z, eye.z, isNear)) {
            for (const int column : columnOrder)
                addCell(group, (row * columns + column) * 2);
        }
    }
}

void CZynSurfaceChart3DImpl::DrawSeries(CZynGraphicsManager* manager, const CZynRect&, CZynChartSeries*)
{
    CZynChartDiagram3D* diagram = m_pChart ? m_pChart->GetDiagram3D() : nullptr;
    CZynEngine3D* engine = diagram ? diagram->GetEngine3D() : nullptr;
    if (!engine)
        return;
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

void CZynSurfaceChart3DImpl::DrawCell(CZynEngine3D* engine, const OrderEntry& entry)
{
    const CZynChartSurfaceSeries& series = *entry.series;
    const CZynSurfaceTriangle& triangle = series.m_arTriangles[entry.cell];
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
        const CZynPoint &start = triangle.m_screen[edge], &end = triangle.m_screen[(edge + 1) % 3];
        const auto isOn = [&](const CZynPoint& point) {
            return IsPointNearSegment(start, end, point, 1e-3) == ZynSegmentHit;
        };
        return isOn(from) && isOn(to);
    };
    const int diagonal = triangle.m_bFirstOfCell ? 0 : 2;
    for (int i = 0; i < triangle.m_nPolygons; ++i) {
        const CZynSurfacePolygon& polygon = polygons[i];
        const CZynBrush* line = !series.m_brFrame.IsFullyEmpty() ? &series.m_brFrame
                                : triangle.m_bBackFacing         ? polygon.m_pLineSide
                                                                 : polygon.m_pLine;
        for (int k = 0; line && k < polygon.m_nPoints; ++k) {
            const CZynPoint &from = polygon.m_points[k], &to = polygon.m_points[(k + 1) % polygon.m_nPoints];
            if (isOnEdge(from, to, diagonal))
                continue;
            const BOOL isSide = isOnEdge(from, to, (diagonal + 1) % 3) || isOnEdge(from, to, (diagonal + 2) % 3);
            if (series.m_nFrameStyle & (isSide ? 1 : 2))
                engine->DrawLine(from, to, *line);
        }
    }
}
