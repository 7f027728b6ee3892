// A surface's grid cut into triangles, and these along the heights where its colours change.

#include <algorithm>
#include <cmath>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartSurfaceSeries.h"
#include "graphics/GeometryMath.h"

void CZynChartSurfaceSeries::OnCalcScreenPoints(CZynGraphicsManager*, const CZynRect&)
{
    CZynChartAxis *x = GetRelatedAxis(0), *y = GetRelatedAxis(1), *z = GetRelatedAxis(2);
    if (!x || !y || !z || !m_pChart || !m_pChart->GetDiagram3D())
        return;
    if (m_nShading == 0 || m_nShading == 1) {
        for (int i = 0; i < GetDataPointCount(); ++i) {
            if (GetDataPointScreenValue(i, ZYN_CHART_VALUE_Y).IsEmpty()) {
                RemoveDataPointScreenPoints(i);
                continue;
            }
            SetDataPointScreenPoint(i, 0,
                                    {x->ValueToPoint(GetDataPointValue(i, ZYN_CHART_VALUE_X).m_dblValue),
                                     y->ValueToPoint(GetDataPointScreenValue(i, ZYN_CHART_VALUE_Y).m_dblValue),
                                     z->ValueToPoint(GetDataPointValue(i, ZYN_CHART_VALUE_Z).m_dblValue)});
        }
    }
    double minimum, maximum;
    GetLevelRange(minimum, maximum);
    m_arLevelCoords.resize(m_nLevels + 1);
    for (int i = 0; i <= m_nLevels; ++i)
        m_arLevelCoords[i] = y->ValueToPoint(minimum + i * (maximum - minimum) / m_nLevels);
    BuildTriangles((m_arLevelCoords[m_nLevels] - m_arLevelCoords[0]) / m_nLevels);
}

int CZynChartSurfaceSeries::GetLevelOfCoord(double height, double step) const
{
    const double level = step == 0 ? 0 : (height - m_arLevelCoords[0]) / step;
    return std::clamp(ClampToInt(level), 0, m_nLevels - 1);
}

void CZynChartSurfaceSeries::BuildTriangles(double step)
{
    const int columns = m_nRowSize, rows = columns < 2 ? 0 : GetDataPointCount() / columns;
    m_arTriangles.clear();
    m_arPolygons.clear();
    if (rows < 2)
        return;
    m_arTriangles.resize(size_t(columns - 1) * (rows - 1) * 2);
    m_arPolygons.reserve(m_arTriangles.size());
    const double flat = std::clamp(GetRelatedAxis(1)->ValueToPoint(m_dblFlatLevel), -0.985, 1.0);

    std::vector<CZynPoint> points(size_t(columns) * rows);
    std::vector<char> isThere(points.size());
    for (int i = 0; i < int(points.size()); ++i) {
        isThere[i] = !IsDataPointScreenPointsEmpty(i);
        if (isThere[i])
            points[i] = GetDataPointScreenPoint(i);
    }

    CZynSurfaceTriangle* next = m_arTriangles.data();
    for (int row = 0; row < rows - 1; ++row) {
        for (int column = 0; column < columns - 1; ++column) {
            const int cell = row * columns + column;
            const int corners[2][3] = {{cell, cell + columns + 1, cell + columns},
                                       {cell, cell + 1, cell + columns + 1}};
            double low = DBL_MAX, high = -DBL_MAX;
            for (int half = 0; half < 2; ++half) {
                CZynSurfaceTriangle& triangle = next[half];
                triangle.m_nCellPoint = cell;
                triangle.m_bFirstOfCell = half == 0;
                for (int i = 0; i < 3; ++i) {
                    triangle.m_bInvalid = triangle.m_bInvalid || !isThere[corners[half][i]];
                    triangle.m_corners[i] = points[corners[half][i]];
                    low = std::min(low, triangle.m_corners[i].y);
                    high = std::max(high, triangle.m_corners[i].y);
                }
            }
            for (int half = 0; half < 2; ++half, ++next) {
                if (next->m_bInvalid)
                    continue;
                if (m_nShading == 0) { // one level for the cell
                    const int level = GetLevelOfCoord((low + high) / 2, step);
                    TessellateTriangle(*next, level, level, step, flat);
                    continue;
                }
                const auto [least, greatest] =
                    std::minmax({next->m_corners[0].y, next->m_corners[1].y, next->m_corners[2].y});
                TessellateTriangle(*next, GetLevelOfCoord(least, step), GetLevelOfCoord(greatest, step), step, flat);
            }
        }
    }
}

// What is left of a polygon above or below a height.
static int CutAt(const CZynPoint* points, int count, double height, BOOL above, CZynPoint* result)
{
    int kept = 0;
    for (int i = 0; i < count; ++i) {
        const CZynPoint &from = points[i], &to = points[(i + 1) % count];
        const BOOL isFromIn = above ? from.y >= height : from.y <= height;
        const BOOL isToIn = above ? to.y >= height : to.y <= height;
        if (isFromIn)
            result[kept++] = from;
        if (isFromIn != isToIn && from.y != height && to.y != height)
            result[kept++] = from + (to - from) * ((height - from.y) / (to.y - from.y));
    }
    return kept;
}

void CZynChartSurfaceSeries::TessellateTriangle(CZynSurfaceTriangle& triangle, int firstLevel, int lastLevel,
                                                double step, double flat)
{
    const CZynChartDiagram3D* diagram = m_pChart->GetDiagram3D();
    const CZynPoint center = diagram->m_rectPlot.CenterPoint();
    const double zScale = diagram->GetDepthScale();
    const auto project = [&](CZynPoint point) {
        if (m_bFlat)
            point.y = flat;
        diagram->ProjectVector(point, zScale, center, FALSE);
        return point;
    };
    CZynPoint view[3];
    for (int i = 0; i < 3; ++i) {
        view[i] = project(triangle.m_corners[i]);
        triangle.m_dblMinDepth = std::min(triangle.m_dblMinDepth, view[i].z);
        triangle.m_screen[i] = view[i];
        diagram->ToScreen(triangle.m_screen[i], center);
    }
    double plane[4];
    GetPlaneEquation(view[0], view[1], view[2], plane);
    triangle.m_bBackFacing = plane[2] < -DBL_EPSILON;

    triangle.m_nFirstPolygon = int(m_arPolygons.size());
    constexpr int Room = CZynSurfacePolygon::MaxPoints + 2;
    for (int level = firstLevel; level <= lastLevel; ++level) {
        CZynPoint upper[Room], band[Room];
        const CZynPoint* points = triangle.m_corners.data();
        int count = 3;
        if (firstLevel != lastLevel) {
            const double bottom = m_arLevelCoords[level], top = bottom + step;
            count = level == firstLevel ? 3 : CutAt(points, count, bottom, step > 0, upper);
            if (level != firstLevel)
                points = upper;
            if (level != lastLevel) {
                count = CutAt(points, count, top, step < 0, band);
                points = band;
            }
        }
        if (count < 3)
            continue;
        CZynSurfacePolygon& polygon = m_arPolygons.emplace_back();
        polygon.m_nLevel = level;
        polygon.m_nPoints = std::min<int>(count, CZynSurfacePolygon::MaxPoints);
        for (int i = 0; i < polygon.m_nPoints; ++i) {
            polygon.m_points[i] = project(points[i]);
            diagram->ToScreen(polygon.m_points[i], center);
        }
        AssignPolygonBrushes(polygon);
    }
    triangle.m_nPolygons = int(m_arPolygons.size()) - triangle.m_nFirstPolygon;
}
