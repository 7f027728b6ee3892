// A surface's grid cut into triangles, and these along the heights where its colours change.

#include <algorithm>
#include <cmath>
#include <utility>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/AxisMap.h"
#include "charts/series/ZynChartSurfaceSeries.h"
#include "graphics/GeometryMath.h"

// Works in two stages: places and cuts in the box of the axes, then the projection to the screen.
// The costly cutting is skipped when only the view has changed, while the projection runs on every
// call.
void CZynChartSurfaceSeries::OnCalcScreenPoints(CZynGraphicsManager*, const CZynRect&)
{
    CZynChartAxis *x = GetRelatedAxis(0), *y = GetRelatedAxis(1), *z = GetRelatedAxis(2);
    if (!x || !y || !z || !m_pChart || !m_pChart->GetDiagram3D())
        return;
    // A turned surface has the same cuts.
    const BOOL isOther = FindPlaces();
    double minimum, maximum;
    GetLevelRange(minimum, maximum);
    // Borders of the bands in axis coordinates, one more than there are bands. On a reversed axis
    // they descend, which makes the step passed to CutTriangles negative.
    std::vector<double> levels(m_nLevels + 1);
    for (int i = 0; i <= m_nLevels; ++i)
        levels[i] = y->ValueToPoint(minimum + i * (maximum - minimum) / m_nLevels);
    const std::pair options(m_nRowSize, m_nShading);
    // The row size and shading are compared too, because they change the triangles or their levels
    // even when no point has moved.
    if (isOther || levels != m_arLevelCoords || options != m_cutOptions) {
        m_cutOptions = options;
        m_arLevelCoords = std::move(levels);
        CutTriangles((m_arLevelCoords[m_nLevels] - m_arLevelCoords[0]) / m_nLevels);
    }
    ProjectTriangles();
}

// In the box of the axes; whether they are others than before.
BOOL CZynChartSurfaceSeries::FindPlaces()
{
    // Points of an unfinished last row are left out: 14 points in rows of 4 give 3 rows and 3 * 2
    // * 2 = 12 triangles. An unknown row size gives none.
    const int columns = m_nRowSize, rows = columns < 2 ? 0 : GetDataPointCount() / columns;
    const size_t triangles = rows < 2 ? 0 : size_t(columns - 1) * (rows - 1) * 2;
    BOOL isOther = triangles != m_arTriangles.size();
    const AxisMap x(*GetRelatedAxis(0)), y(*GetRelatedAxis(1)), z(*GetRelatedAxis(2));
    m_grid.resize(GetDataPointCount());
    for (int i = 0; i < int(m_grid.size()); ++i) {
        Corner corner;
        // Other shadings take the places already stored as the series' screen points instead of
        // mapping the values.
        if (m_nShading != 0 && m_nShading != 1) {
            corner.isThere = !IsDataPointScreenPointsEmpty(i);
            corner.place = corner.isThere ? GetDataPointScreenPoint(i) : CZynPoint();
        } else if (const CZynChartValue height = GetDataPointScreenValue(i, ZYN_CHART_VALUE_Y); !height.IsEmpty()) {
            corner.isThere = TRUE;
            corner.place = {x(GetDataPointValue(i, ZYN_CHART_VALUE_X).m_dblValue), y(height.m_dblValue),
                            z(GetDataPointValue(i, ZYN_CHART_VALUE_Z).m_dblValue)};
        }
        // The grid still holds the last layout's places, so this comparison is what tells a moved
        // point from a mere change of view.
        if (corner.isThere == m_grid[i].isThere && corner.place == m_grid[i].place)
            continue;
        isOther = TRUE;
        m_grid[i] = corner;
    }
    if (isOther)
        for (int i = 0; i < int(m_grid.size()); ++i) {
            // What is stored is the place in the axes' box, not the projected point; that one
            // stays in the grid.
            if (m_grid[i].isThere)
                SetDataPointScreenPoint(i, 0, m_grid[i].place);
            else
                RemoveDataPointScreenPoints(i);
        }
    return isOther;
}

int CZynChartSurfaceSeries::GetLevelOfCoord(double height, double step) const
{
    // Dividing by a negative step still counts upwards from the first border: with a border at 1
    // and a step of -0.125, height 0.5 gives 4. Unlike in GetDataPointLevel, the maximum is
    // clamped into the last band, as are heights outside the range.
    const double level = step == 0 ? 0 : (height - m_arLevelCoords[0]) / step;
    return std::clamp(ClampToInt(level), 0, m_nLevels - 1);
}

namespace
{

// How the diagram shows a point of the surface.
struct Projection {
    Projection(const CZynChartSurfaceSeries& series, const CZynChartDiagram3D& diagram)
        : diagram(diagram), center(diagram.m_rectPlot.CenterPoint()), depthScale(diagram.GetDepthScale()),
          isFlat(series.m_bFlat),
          flatHeight(std::clamp(series.GetRelatedAxis(1)->ValueToPoint(series.m_dblFlatLevel), -0.985, 1.0))
    {
    }
    CZynPoint Turn(CZynPoint point) const
    {
        // Flattening happens only here, after the cuts, so bands keep the levels of their true
        // heights and switching it needs no new cutting.
        if (isFlat)
            point.y = flatHeight;
        // The turned point is kept apart from the screen point because its z serves for depth and
        // facing.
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

}

void CZynChartSurfaceSeries::CutTriangles(double step)
{
    const int columns = m_nRowSize, rows = columns < 2 ? 0 : GetDataPointCount() / columns;
    m_arTriangles.clear();
    m_arPolygons.clear();
    m_cutPlaces.clear();
    if (rows < 2)
        return;
    // Sized once so that next stays valid while it walks the cells, two triangles for each.
    m_arTriangles.resize(size_t(columns - 1) * (rows - 1) * 2);
    m_arPolygons.reserve(m_arTriangles.size());

    CZynSurfaceTriangle* next = m_arTriangles.data();
    for (int row = 0; row < rows - 1; ++row) {
        for (int column = 0; column < columns - 1; ++column) {
            // Gathered over both halves before either is cut, since a cell with one level needs
            // the heights of both.
            double low = DBL_MAX, high = -DBL_MAX;
            for (int half = 0; half < 2; ++half) {
                CZynSurfaceTriangle& triangle = next[half];
                triangle.m_nCellPoint = row * columns + column;
                triangle.m_bFirstOfCell = half == 0;
                const std::array<int, 3> points = triangle.GetPoints(columns);
                for (int i = 0; i < 3; ++i) {
                    const Corner& corner = m_grid[points[i]];
                    triangle.m_bInvalid = triangle.m_bInvalid || !corner.isThere;
                    triangle.m_corners[i] = corner.place;
                    low = std::min(low, corner.place.y);
                    high = std::max(high, corner.place.y);
                }
            }
            for (int half = 0; half < 2; ++half, ++next) {
                // An invalid triangle keeps its slot with no polygons; the loop header still moves
                // next on.
                if (next->m_bInvalid)
                    continue;
                if (m_nShading == 0) { // one level for the cell
                    // With borders from -1 in steps of 0.125, heights from -0.5 to 0.25 have their
                    // middle at -0.125, which is 0.875 / 0.125 = level 7.
                    const int level = GetLevelOfCoord((low + high) / 2, step);
                    CutTriangle(*next, level, level, step);
                    continue;
                }
                const auto [least, greatest] =
                    std::minmax({next->m_corners[0].y, next->m_corners[1].y, next->m_corners[2].y});
                // On a reversed axis the highest level is at the bottom.
                const auto [first, last] = std::minmax({GetLevelOfCoord(least, step), GetLevelOfCoord(greatest, step)});
                CutTriangle(*next, first, last, step);
            }
        }
    }
}

void CZynChartSurfaceSeries::ProjectTriangles()
{
    const Projection projection(*this, *m_pChart->GetDiagram3D());
    // Each corner is projected once and then copied to the triangles that share it.
    for (Corner& corner : m_grid) {
        if (!corner.isThere)
            continue;
        corner.turned = projection.Turn(corner.place);
        corner.screen = projection.ToScreen(corner.turned);
    }
    // Walks the cut places in the order in which CutTriangle appended them. Triangles and polygons
    // must be visited in that same order, or bands would get each other's points.
    const CZynPoint* place = m_cutPlaces.data();
    for (CZynSurfaceTriangle& triangle : m_arTriangles) {
        const std::array<int, 3> points = triangle.GetPoints(m_nRowSize);
        const Corner &a = m_grid[points[0]], &b = m_grid[points[1]], &c = m_grid[points[2]];
        triangle.m_screen = {a.screen, b.screen, c.screen};
        triangle.m_dblMinDepth = std::min({a.turned.z, b.turned.z, c.turned.z});
        double plane[4];
        GetPlaneEquation(a.turned, b.turned, c.turned, plane);
        // The sign of the normal's z tells the facing; the tolerance keeps triangles seen edge-on
        // from counting as backs.
        triangle.m_bBackFacing = plane[2] < -DBL_EPSILON;

        CZynSurfacePolygon* polygons = m_arPolygons.data() + triangle.m_nFirstPolygon;
        // An uncut triangle has nothing in m_cutPlaces, so its polygon takes the screen corners
        // and place does not move.
        if (!triangle.m_bCut && triangle.m_nPolygons > 0)
            std::copy_n(triangle.m_screen.begin(), 3, polygons->m_points.begin());
        for (int i = 0; triangle.m_bCut && i < triangle.m_nPolygons; ++i)
            for (int k = 0; k < polygons[i].m_nPoints; ++k)
                polygons[i].m_points[k] = projection.ToScreen(projection.Turn(*place++));
    }
}

// What is left of a polygon above or below a height.
static int CutAt(const CZynPoint* points, int count, double height, BOOL above, CZynPoint* result)
{
    // The result must not be the input array, as the last edge reads the first point again.
    int kept = 0;
    for (int i = 0; i < count; ++i) {
        const CZynPoint &from = points[i], &to = points[(i + 1) % count];
        // Points exactly at the height belong to both sides, so neighbouring bands share their
        // border.
        const BOOL isFromIn = above ? from.y >= height : from.y <= height;
        const BOOL isToIn = above ? to.y >= height : to.y <= height;
        if (isFromIn)
            result[kept++] = from;
        // An end lying on the height is already kept as a corner; adding a crossing there would
        // double it. The ends differ in height here, so the division is never by zero.
        if (isFromIn != isToIn && from.y != height && to.y != height)
            result[kept++] = from + (to - from) * ((height - from.y) / (to.y - from.y));
    }
    return kept;
}

// Expects firstLevel not to be above lastLevel. With borders from -1 in steps of 0.25, corners at
// -0.9, -0.65 and -0.4 span levels 0 to 2 and give polygons of 3, 5 and 3 points.
void CZynChartSurfaceSeries::CutTriangle(CZynSurfaceTriangle& triangle, int firstLevel, int lastLevel, double step)
{
    triangle.m_nFirstPolygon = int(m_arPolygons.size());
    const auto add = [this](int level, int count) {
        CZynSurfacePolygon& polygon = m_arPolygons.emplace_back();
        polygon.m_nLevel = level;
        polygon.m_nPoints = count;
        AssignPolygonBrushes(polygon);
    };
    if (firstLevel == lastLevel) {
        add(firstLevel, 3);
        triangle.m_nLevel = firstLevel;
        triangle.m_nPolygons = 1;
        return;
    }
    constexpr int Room = CZynSurfacePolygon::MaxPoints + 2;
    for (int level = firstLevel; level <= lastLevel; ++level) {
        CZynPoint upper[Room], band[Room];
        const CZynPoint* points = triangle.m_corners.data();
        int count = 3;
        // With a negative step top lies below bottom, which is why the side to keep depends on the
        // sign of the step.
        const double bottom = m_arLevelCoords[level], top = bottom + step;
        // The first level is not cut at its bottom nor the last at its top, so parts beyond the
        // level range stay in the end bands.
        if (level != firstLevel) {
            count = CutAt(points, count, bottom, step > 0, upper);
            points = upper;
        }
        if (level != lastLevel) {
            count = CutAt(points, count, top, step < 0, band);
            points = band;
        }
        // A band that only touches a corner or an edge has no area and gets no polygon.
        if (count < 3)
            continue;
        count = std::min<int>(count, CZynSurfacePolygon::MaxPoints);
        add(level, count);
        // Appended together with the polygon and with the same count, which ProjectTriangles
        // relies on.
        m_cutPlaces.insert(m_cutPlaces.end(), points, points + count);
    }
    triangle.m_bCut = TRUE;
    triangle.m_nPolygons = int(m_arPolygons.size()) - triangle.m_nFirstPolygon;
    // All bands may have been dropped, and then there is no first polygon to read.
    if (triangle.m_nPolygons > 0)
        triangle.m_nLevel = m_arPolygons[size_t(triangle.m_nFirstPolygon)].m_nLevel;
}
