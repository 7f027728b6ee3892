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

// How the diagram shows a point of the surface.
struct CZynChartSurfaceSeries::Projection {
    Projection(const CZynChartSurfaceSeries& series, const CZynChartDiagram3D& diagram)
        : diagram(diagram), center(diagram.m_rectPlot.CenterPoint()), depthScale(diagram.GetDepthScale()),
          isFlat(series.m_bFlat),
          flatHeight(std::clamp(series.GetRelatedAxis(1)->ValueToPoint(series.m_dblFlatLevel), -0.985, 1.0))
    {
    }
    CZynPoint Turn(CZynPoint point) const
    {
        if (isFlat)
            point.y = flatHeight;
        diagram.ProjectVector(point, depthScale, center, FALSE);
        return point;
    }
    CZynPoint ToScreen(CZynPoint turned) const
    {
        diagram.ToScreen(turned, center);
        return turned;
    }

    const CZynChartDiagram3D& diagram;
    CZynPoint center;
    double depthScale;
    BOOL isFlat;
    double flatHeight;
};

void CZynChartSurfaceSeries::BuildTriangles(double step)
{
    const int columns = m_nRowSize, rows = columns < 2 ? 0 : GetDataPointCount() / columns;
    m_arTriangles.clear();
    m_arPolygons.clear();
    if (rows < 2)
        return;
    m_arTriangles.resize(size_t(columns - 1) * (rows - 1) * 2);
    m_arPolygons.reserve(m_arTriangles.size());

    // Up to six triangles share a point.
    struct Corner {
        BOOL isThere = FALSE;
        CZynPoint place, turned, screen;
    };
    const Projection projection(*this, *m_pChart->GetDiagram3D());
    std::vector<Corner> points(size_t(columns) * rows);
    for (int i = 0; i < int(points.size()); ++i) {
        if (IsDataPointScreenPointsEmpty(i))
            continue;
        const CZynPoint place = GetDataPointScreenPoint(i), turned = projection.Turn(place);
        points[i] = {TRUE, place, turned, projection.ToScreen(turned)};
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
                    const Corner& corner = points[corners[half][i]];
                    triangle.m_bInvalid = triangle.m_bInvalid || !corner.isThere;
                    triangle.m_corners[i] = corner.place;
                    triangle.m_screen[i] = corner.screen;
                    triangle.m_dblMinDepth = std::min(triangle.m_dblMinDepth, corner.turned.z);
                    low = std::min(low, corner.place.y);
                    high = std::max(high, corner.place.y);
                }
                double plane[4];
                GetPlaneEquation(points[corners[half][0]].turned, points[corners[half][1]].turned,
                                 points[corners[half][2]].turned, plane);
                triangle.m_bBackFacing = plane[2] < -DBL_EPSILON;
            }
            for (int half = 0; half < 2; ++half, ++next) {
                if (next->m_bInvalid)
                    continue;
                if (m_nShading == 0) { // one level for the cell
                    const int level = GetLevelOfCoord((low + high) / 2, step);
                    TessellateTriangle(*next, level, level, step, projection);
                    continue;
                }
                const auto [least, greatest] =
                    std::minmax({next->m_corners[0].y, next->m_corners[1].y, next->m_corners[2].y});
                TessellateTriangle(*next, GetLevelOfCoord(least, step), GetLevelOfCoord(greatest, step), step,
                                   projection);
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
                                                double step, const Projection& projection)
{
    triangle.m_nFirstPolygon = int(m_arPolygons.size());
    const auto add = [this](int level, int count) -> CZynSurfacePolygon& {
        CZynSurfacePolygon& polygon = m_arPolygons.emplace_back();
        polygon.m_nLevel = level;
        polygon.m_nPoints = count;
        AssignPolygonBrushes(polygon);
        return polygon;
    };
    if (firstLevel == lastLevel) {
        std::copy_n(triangle.m_screen.begin(), 3, add(firstLevel, 3).m_points.begin());
        triangle.m_nPolygons = 1;
        return;
    }
    constexpr int Room = CZynSurfacePolygon::MaxPoints + 2;
    for (int level = firstLevel; level <= lastLevel; ++level) {
        CZynPoint upper[Room], band[Room];
        const CZynPoint* points = triangle.m_corners.data();
        int count = 3;
        const double bottom = m_arLevelCoords[level], top = bottom + step;
        if (level != firstLevel) {
            count = CutAt(points, count, bottom, step > 0, upper);
            points = upper;
        }
        if (level != lastLevel) {
            count = CutAt(points, count, top, step < 0, band);
            points = band;
        }
        if (count < 3)
            continue;
        count = std::min<int>(count, CZynSurfacePolygon::MaxPoints);
        CZynSurfacePolygon& polygon = add(level, count);
        for (int i = 0; i < count; ++i)
            polygon.m_points[i] = projection.ToScreen(projection.Turn(points[i]));
    }
    triangle.m_nPolygons = int(m_arPolygons.size()) - triangle.m_nFirstPolygon;
}
