/*
 * Holds flat-faced solids as lists of corners and draws their faces so that nearer ones cover
 * farther ones. A shape gets its model corners, then its view and screen points; ComputeSides
 * derives plane, depth range and facing of the faces from these, and BuildOverlapPolygons prepares
 * the outlines that CompareDepth needs. Drawing follows the m_behind lists, and the m_bDrawn mark
 * stops a face from being drawn again until ResetDrawState. Faces refer to their shape, and to
 * brushes that the shape owns, by plain pointers.
 */
#include "charts/shapes3d/ZynChartShape3D.h"

#include <algorithm>
#include <cmath>

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "charts/series/ZynChartSeries.h"
#include "charts/shapes3d/ZynChartShape3DWall.h"
#include "core/ZynValueScope.h"
#include "graphics/GeometryMath.h"
#include "graphics/ZynEngine3D.h"

IMPLEMENT_DYNCREATE(CZynChartShape3D, CObject)
IMPLEMENT_DYNCREATE(CZynChartShape3DRect, CZynChartShape3D)

namespace
{

// Depths closer than this count as equal in CompareDepth, so rounding alone does not put two faces
// in an order.
constexpr double SameDepth = 2.384185791015625e-07;

// Overlaps are looked for in the plane of the view, with coordinates that many times as large.
constexpr double OverlapScale = 100;

BOOL Touch(const CZynRect& a, const CZynRect& b)
{
    // Rectangles that merely share an edge count as touching. This is a quick test before the
    // costlier polygon intersection.
    return a.left <= b.right && b.left <= a.right && a.top <= b.bottom && b.top <= a.bottom;
}

}

// --- Faces

CZynChartSide3D::CZynChartSide3D(const CZynChartSide3D& other)
{
    *this = other;
}

CZynChartSide3D& CZynChartSide3D::operator=(const CZynChartSide3D& other)
{
    m_bHidden = other.m_bHidden;
    m_bFrontFacing = other.m_bFrontFacing;
    m_dblMeanDepth = other.m_dblMeanDepth;
    m_dblMinDepth = other.m_dblMinDepth;
    m_dblMaxDepth = other.m_dblMaxDepth;
    m_plane = other.m_plane;
    m_normal = other.m_normal;
    m_rectScreen = other.m_rectScreen;
    m_bWall = other.m_bWall;
    m_nAxisId = other.m_nAxisId;
    m_gridAxisIds = other.m_gridAxisIds;
    m_gridFirstWall = other.m_gridFirstWall;
    // The list of faces behind belongs to the order worked out for the other face, so it is not
    // taken over.
    m_behind.clear();
    m_bDrawn = FALSE;
    m_nIndex = other.m_nIndex;
    // The owner is still the other's shape here; CZynChartShape3D::CopyFrom redirects it
    // afterwards.
    m_pOwner = other.m_pOwner;
    ResetColors(); // they may belong to the other's shape
    return *this;
}

void CZynChartSide3D::ResetColors()
{
    m_pFill = m_pLine = nullptr;
    m_pLineWidth = nullptr;
}

void CZynChartSide3D::ResetDrawState(BOOL keepList)
{
    // With keepList the known order can be drawn again, provided that the list was not used up,
    // since Draw clears it.
    m_bDrawn = FALSE;
    if (!keepList)
        m_behind.clear();
}

void CZynChartSide3D::Draw(CZynEngine3D* engine, BOOL fill, BOOL outline)
{
    if (!engine || !m_pOwner || m_bHidden || m_bDrawn)
        return;
    // The mark is set before the faces behind are drawn. If A lists B and B lists A, the call that
    // comes back to A returns at once instead of recursing forever.
    m_bDrawn = TRUE;
    for (CZynChartSide3D* side : m_behind)
        side->Draw(engine, fill, outline);
    m_behind.clear();
    // Faces turned away get no filling, just their outline.
    fill = fill && m_bFrontFacing;
    // The pointers are kept between calls and asked for again if one is missing. If the owner
    // still leaves one null, the face itself stays undrawn, though those behind it have been
    // drawn.
    if (!m_pFill || !m_pLine || !m_pLineWidth)
        m_pOwner->GetSideColors(m_nIndex, m_pFill, m_pLine, m_pLineWidth);
    if (!m_pFill || !m_pLine || !m_pLineWidth)
        return;

    CZynPointsArray points;
    m_pOwner->GetSidePoints(points, m_nIndex, ZynSpaceScreen);
    engine->SetNormal(m_normal[0], m_normal[1], m_normal[2]);
    // The cast is valid only because m_bWall marks faces whose owner is a wall, so that flag must
    // not be set for other shapes.
    auto* wall = m_bWall ? static_cast<CZynChartShape3DWall*>(m_pOwner) : nullptr;
    if (wall)
        wall->DrawSide(engine, *this, points, fill, outline);
    else if (points.GetSize() == 4)
        engine->DrawQuadrangle(points[0], points[1], points[2], points[3], *m_pFill, *m_pLine, *m_pLineWidth, fill,
                               outline);
}

BOOL CZynChartSide3D::HitTest(const CZynPoint& point, CZynChartShape3D*& shape)
{
    // The bounding rectangle from ComputeSides rules out most misses before the exact polygon
    // test. The shape is null whenever the result is FALSE.
    shape = nullptr;
    if (!m_pOwner || m_bHidden || !m_rectScreen.PtInRect(point))
        return FALSE;
    CZynPointsArray points;
    m_pOwner->GetSidePoints(points, m_nIndex, ZynSpaceScreen);
    if (!IsPointInPolygon(points.GetData(), points.GetSize(), point))
        return FALSE;
    shape = m_pOwner;
    return TRUE;
}

BOOL CZynChartSide3D::GetOverlapPoint(const CZynChartSide3D& other, CZynPoint& point, BOOL skipSameFacing) const
{
    if (!m_pOwner || !other.m_pOwner || m_bHidden || other.m_bHidden)
        return FALSE;
    // Within one shape a face is not compared with itself or, with skipSameFacing, with faces that
    // face the same way.
    if (m_pOwner == other.m_pOwner &&
        (skipSameFacing ? m_bFrontFacing == other.m_bFrontFacing : m_nIndex == other.m_nIndex))
        return FALSE;
    // Yields null until the owner has run BuildOverlapPolygons, and the pair then counts as not
    // overlapping.
    const auto polygonOf = [](const CZynChartSide3D& side) -> const CZynPolygon* {
        const auto& polygons = side.m_pOwner->m_overlapPolygons;
        return side.m_nIndex < int(polygons.size()) ? &polygons[side.m_nIndex] : nullptr;
    };
    const CZynPolygon *own = polygonOf(*this), *others = polygonOf(other);
    if (!own || !others || !Touch(own->GetBoundsRect(), others->GetBoundsRect()) ||
        !GetPolygonIntersectionCenter(*own, *others, point))
        return FALSE;
    // Back from the enlarged coordinates: a centre at 150, 200 becomes 1.5, 2.
    point = point / OverlapScale;
    return TRUE;
}

double CZynChartSide3D::GetDepthAt(const CZynPoint& point) const
{
    // Solves ax + by + cz + d = 0 for z. With the plane 1, 0, 2, -8 and x = 2 that is -(2 - 8) / 2
    // = 3. If c is almost 0 the face is seen edge-on and the division would blow up, so the mean
    // depth stands in. The plane is built from view points, so x and y must be view coordinates
    // too.
    const auto [a, b, c, d] = m_plane;
    return std::abs(c) < DBL_EPSILON ? m_dblMeanDepth : -(a * point.x + b * point.y + d) / c;
}

// Below 0 where this face lies farther away.
int CZynChartSide3D::CompareDepth(const CZynChartSide3D& other, BOOL flipped, BOOL skipSameFacing) const
{
    CZynPoint point;
    // Faces that do not overlap cannot cover each other, so either order will do.
    if (!GetOverlapPoint(other, point, skipSameFacing))
        return 0;
    const double difference = GetDepthAt(point) - other.GetDepthAt(point);
    if (std::abs(difference) < SameDepth)
        return 0;
    // A greater depth is farther away: depths 5 and 3 give -1, or 1 when flipped. The double
    // negation turns a BOOL of any nonzero value into true before the comparison.
    return (difference > 0) != !!flipped ? -1 : 1;
}

// --- Shapes

CZynChartShape3D::CZynChartShape3D() = default;

CZynChartShape3D::~CZynChartShape3D() = default;

void CZynChartShape3D::CopyFrom(const CZynChartShape3D& other)
{
    m_vertices = other.m_vertices;
    m_screenPoints = other.m_screenPoints;
    m_viewPoints = other.m_viewPoints;
    m_pSeries = other.m_pSeries;
    m_nDataPoint = other.m_nDataPoint;
    m_sides = other.m_sides;
    // The copied faces still name the other shape as owner and would fetch their points and
    // colours from it. Overlap polygons are not copied, so build them for this shape before
    // comparing depths.
    for (CZynChartSide3D& side : m_sides)
        side.m_pOwner = this;
    m_bVisible = other.m_bVisible;
    m_dblMinDepth = other.m_dblMinDepth;
    m_dblMaxDepth = other.m_dblMaxDepth;
    m_pChart = other.m_pChart;
}

void CZynChartShape3D::InitSides()
{
    // GetSideCount is virtual, and during construction it resolves to the class whose constructor
    // is running. The concrete class must therefore call this itself; from the base constructor it
    // would make no faces.
    m_sides.resize(GetSideCount());
    for (int i = 0; i < GetSideCount(); ++i) {
        m_sides[i].m_nIndex = i;
        m_sides[i].m_pOwner = this;
    }
}

void CZynChartShape3D::SetScreenPoints(const CZynPointsArray& points)
{
    m_screenPoints = points;
}

void CZynChartShape3D::SetViewPoints(const CZynPointsArray& points)
{
    m_viewPoints = points;
}

CZynPoint CZynChartShape3D::GetVertex(int index, int space) const
{
    // The order here must match the values of ZynChartSpace. A bad space or index gives a default
    // point.
    const CZynPolygon* const spaces[] = {&m_vertices, &m_viewPoints, &m_screenPoints};
    if (space < ZynSpaceModel || space > ZynSpaceScreen || index < 0 || index >= spaces[space]->GetSize())
        return {};
    return (*spaces[space])[index];
}

void CZynChartShape3D::GetSidePoints(CZynPointsArray& points, int side, int space) const
{
    points.RemoveAll();
    // Without model corners a face has no points in the other spaces either. The side number is
    // not checked and must be a row of the table, whose corner numbers are stored as doubles.
    if (m_vertices.IsEmpty())
        return;
    for (const double vertex : GetSideTable().ppRows[side])
        points.Add(GetVertex(int(vertex), space));
}

const CZynChartShape3D::Edges& CZynChartShape3D::GetEdges() const
{
    static const Edges none;
    return none;
}

const CZynDoubleMatrix& CZynChartShape3D::GetSideTable() const
{
    static const CZynDoubleMatrix none;
    return none;
}

void CZynChartShape3D::Draw(CZynEngine3D* engine)
{
    if (!m_bVisible)
        return;
    // Faces turned away come first, so that the front ones cover them.
    for (const BOOL front : {FALSE, TRUE}) {
        for (CZynChartSide3D& side : m_sides) {
            if (side.m_bFrontFacing == front)
                side.Draw(engine);
        }
    }
}

void CZynChartShape3D::ComputeSides(CZynChartDiagram3D* diagram)
{
    // The limits start inverted so that the first depth replaces both. They stay so if there is no
    // diagram or no face has points.
    m_dblMinDepth = DBL_MAX;
    m_dblMaxDepth = -DBL_MAX;
    if (!diagram)
        return;
    CZynPointsArray screen, view;
    for (CZynChartSide3D& side : m_sides) {
        GetSidePoints(screen, side.m_nIndex, ZynSpaceScreen);
        GetSidePoints(view, side.m_nIndex, ZynSpaceView);
        if (view.GetSize() < 3)
            continue;
        // View and screen points must be set by now. Plane and depths come from the view points,
        // the normal for the engine from the screen points.
        GetPlaneEquation(view, side.m_plane.data());
        GetPlaneNormal(screen[0], screen[1], screen[2], side.m_normal.data());
        side.m_dblMinDepth = DBL_MAX;
        side.m_dblMaxDepth = -DBL_MAX;
        double sum = 0;
        for (const CZynPoint& point : view) {
            side.m_dblMinDepth = std::min(side.m_dblMinDepth, point.z);
            side.m_dblMaxDepth = std::max(side.m_dblMaxDepth, point.z);
            sum += point.z;
        }
        // Corner depths 2, 2, 4 and 4 give a mean of 3 within the range 2 to 4.
        side.m_dblMeanDepth = sum / view.GetSize();
        side.m_rectScreen = CZynPolygon(screen).GetBoundsRect();
        // The sign of c depends on the order of the corners in the side table, so reordering a row
        // can turn its face around.
        side.m_bFrontFacing = side.m_plane[2] > 0;
        m_dblMinDepth = std::min(m_dblMinDepth, side.m_dblMinDepth);
        m_dblMaxDepth = std::max(m_dblMaxDepth, side.m_dblMaxDepth);
    }
}

void CZynChartShape3D::ResetSideColors()
{
    // The faces point into m_brushes, so their pointers must go together with the brushes.
    for (CZynChartSide3D& side : m_sides)
        side.ResetColors();
    m_brushes = nullptr;
}

void CZynChartShape3D::ResetSideAxes()
{
    for (CZynChartSide3D& side : m_sides) {
        side.m_nAxisId = -1;
        side.m_gridAxisIds = {-1, -1};
        side.m_gridFirstWall = {};
    }
}

void CZynChartShape3D::GetSideColors(int, const CZynBrush*& fill, const CZynBrush*& line, const double*& lineWidth)
{
    // Without a series the arguments stay as they were, so callers have to pass them in as null.
    if (!m_pSeries)
        return;
    if (!m_brushes)
        m_brushes = std::make_unique<CZynChartSeriesBrushes>();
    const CZynChartSeriesFormat* format = m_pSeries->GetColors(*m_brushes, m_nDataPoint);
    if (!format)
        return;
    fill = m_brushes->brushes[ZynSeriesFill];
    line = m_brushes->brushes[ZynSeriesLine];
    // Points into the format that the series returned, so it is valid no longer than that format.
    lineWidth = &format->m_seriesFormat.m_outlineFormat.m_dblWidth;
}

void CZynChartShape3D::CollectSides(CPtrList& sides, BOOL front)
{
    if (!m_bVisible)
        return;
    for (CZynChartSide3D& side : m_sides) {
        // The list gets addresses of elements of m_sides and must not be used after that vector is
        // resized or the shape is gone.
        if (side.m_bFrontFacing == front)
            sides.AddTail(&side);
    }
}

void CZynChartShape3D::BuildOverlapPolygons(int space)
{
    m_overlapPolygons.resize(GetSideCount());
    for (int i = 0; i < GetSideCount(); ++i) {
        CZynPolygon& polygon = m_overlapPolygons[i];
        GetSidePoints(polygon, i, space);
        // Depth is dropped so that the faces are intersected in the plane. Use ZynSpaceView if
        // CompareDepth is to follow, because GetDepthAt works in view coordinates.
        for (CZynPoint& point : polygon)
            point = {point.x * OverlapScale, point.y * OverlapScale, 0};
        // The polygons are reused from build to build, so the old bounds are cleared before new
        // ones are taken from the changed corners.
        polygon.SetBoundsRect({});
        polygon.SetBoundsRect(polygon.GetBoundsRect());
    }
}

void CZynChartShape3D::SetSideHidden(int side, BOOL hidden)
{
    // Hidden faces are left out of drawing, hit tests and overlaps, but CollectSides still lists
    // them. The number is not checked.
    m_sides[side].m_bHidden = hidden;
}

// --- A single face

CZynChartShape3DRect::CZynChartShape3DRect()
{
    InitSides();
}

const CZynChartShape3D::Edges& CZynChartShape3DRect::GetEdges() const
{
    static const Edges edges{{0, 1}, {1, 2}, {2, 3}, {3, 0}};
    return edges;
}

const CZynDoubleMatrix& CZynChartShape3DRect::GetSideTable() const
{
    static const CZynDoubleMatrix table = [] {
        constexpr double corners[] = {0, 1, 2, 3};
        CZynDoubleMatrix sides;
        sides.SetFromFlat(corners, 1, 4);
        return sides;
    }();
    return table;
}

void CZynChartShape3DRect::Draw(CZynEngine3D* engine)
{
    const CZynBrush *fill = nullptr, *line = nullptr;
    const double* width = nullptr;
    // A lone rectangle is painted directly from its screen points, whichever way it faces, without
    // the m_behind list or the drawn mark. The colour pointers start as null because GetSideColors
    // may leave them untouched.
    if (!m_pSeries || !m_bVisible || !engine)
        return;
    GetSideColors(0, fill, line, width);
    if (fill)
        engine->FillPolygon(m_screenPoints, *fill);
    if (line && width) {
        for (const auto& [from, to] : GetEdges())
            engine->DrawLine(GetVertex(from, ZynSpaceScreen), GetVertex(to, ZynSpaceScreen), *line, *width);
    }
}
