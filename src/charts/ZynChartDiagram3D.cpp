/*
 * Holds the box of a 3D chart and works out how it is seen. The setters change turn, tilt, depth
 * or zoom and mark the layout dirty; AdjustLayout then builds projection, extents, scaling and
 * walls, and repeats this with wider margins until the axis labels have their room. Points of the
 * box, from -1 to 1 with the depth shortened, go through ProjectVector into the view and through
 * ToScreen into the window. The turn, in quarters of 90 degrees, decides which walls are visible
 * and where the axes run.
 */
#include "charts/ZynChartDiagram3D.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "graphics/GeometryMath.h"
#include "graphics/ZynEngine3D.h"

namespace
{

constexpr double SameNumber = 4.440892e-16;
// Multiplied by the perspective setting, which goes from 0 to 1: the default of 0.5 gives about
// 0.139.
constexpr double StrongestPerspective = 5.0 / 18;

using Matrix = CZynChartDiagram3D::Matrix;

Matrix Identity()
{
    Matrix matrix{};
    for (int i = 0; i < 4; ++i)
        matrix[i][i] = 1;
    return matrix;
}

Matrix Product(const Matrix& a, const Matrix& b)
{
    Matrix result;
    MultiplyMatrix4x4(a[0].data(), b[0].data(), result[0].data());
    return result;
}

Matrix Inverse(Matrix matrix)
{
    // The parameter is a copy, so inverting it in place leaves the caller's matrix alone.
    InvertMatrix4x4(matrix[0].data());
    return matrix;
}

CZynPoint Transform(const Matrix& matrix, const CZynPoint& point)
{
    return TransformPoint4x4(matrix[0].data(), point);
}

enum Turn { AboutVertical, Tilt };

Matrix Rotation(Turn kind, double degrees)
{
    const double angle = degrees * std::numbers::pi / 180, c = std::cos(angle), s = std::sin(angle);
    Matrix matrix = Identity();
    // A turn mixes X with Z, a tilt X with Y. The two entries off the diagonal have opposite
    // signs: -s at [0][2] and s at [2][0] for a turn.
    const int other = kind == AboutVertical ? 2 : 1;
    matrix[0][0] = matrix[other][other] = c;
    matrix[0][other] = kind == AboutVertical ? -s : s;
    matrix[other][0] = -matrix[0][other];
    return matrix;
}

}

CZynChartDiagram3D::CZynChartDiagram3D()
{
    ResetDefaults();
}

CZynChartDiagram3D::~CZynChartDiagram3D()
{
    // Named with its class, because a destructor can't reach the override of a derived class any
    // more.
    CZynChartDiagram3D::ReleaseEngine();
}

// --- Settings

void CZynChartDiagram3D::ResetDefaults()
{
    // Each with the two edges that span the walls of the axis that may run along it.
    m_arEdges = {{1, 0, -1, -1, -1}, {1, 2, -1, 7, 9},   {2, 3, -1, 5, 10},  {3, 0, -1, -1, -1},
                 {4, 3, -1, -1, -1}, {5, 4, -1, 2, 0},   {5, 2, -1, 8, 11},  {5, 6, -1, 1, 3},
                 {6, 1, -1, 6, 4},   {4, 7, -1, -1, -1}, {6, 7, -1, -1, -1}, {0, 7, -1, -1, -1}};
    // Needs the edges above: it calls UpdateEdgeAxes, which writes the axes into them and does
    // nothing while there are none.
    SetRenderingType(ZynEngine3DPlain);
    UpdateEdgeAxes(TRUE);
    // Lies outside what SetDepth accepts, so the next call can't return early and does build the
    // vertices.
    m_dblDepth = 0;
    SetDepth(0.1);
    SetPosition(15, 15, 0.5);
}

void CZynChartDiagram3D::SetChart(CZynChartVisualObject* chart)
{
    m_pChart = chart;
    for (CZynChartShape3DWall& wall : m_arWalls)
        wall.m_pChart = chart;
}

void CZynChartDiagram3D::SetLayoutDirty()
{
    m_bLayoutDirty = TRUE;
    if (m_pChart)
        m_pChart->SetDirty(TRUE, FALSE);
}

void CZynChartDiagram3D::SetPosition(double turn, double elevation, double perspective)
{
    // Stored 90 degrees ahead, so a turn of 15 is kept as 105. GetTurn takes them off again, while
    // BuildProjection uses the stored value.
    m_dblXRotation = NormalizeAngleDeg(turn) + 90;
    m_dblYRotation = std::clamp(elevation, -90.0, 90.0);
    m_dblPerspective = std::clamp(perspective, 0.0, 1.0);
    UpdateEdgeAxes(FALSE);
    SetLayoutDirty();
}

void CZynChartDiagram3D::SetDepth(double depth)
{
    // The lower limit matters to BuildWalls, which divides by the depth.
    depth = std::clamp(depth, 0.01, 1.0);
    if (std::abs(depth - m_dblDepth) < SameNumber)
        return;
    m_dblDepth = depth;
    BuildVertices();
    SetLayoutDirty();
}

void CZynChartDiagram3D::SetZoom(double zoom)
{
    m_dblZoom = std::clamp(zoom, 0.1, 10.0);
    m_bLayoutDirty = TRUE;
    // Zooming leaves the projection as it is, so the scaling can be rebuilt at once from the
    // extents of the last layout. The walls wait for the next one, since their thickness in units
    // of the box depends on the scaling.
    BuildScaling();
}

void CZynChartDiagram3D::SetXAxisHorizontal(BOOL horizontal)
{
    if (horizontal == m_bXAxisHorizontal)
        return;
    m_bXAxisHorizontal = horizontal;
    UpdateEdgeAxes(TRUE);
    SetLayoutDirty();
}

void CZynChartDiagram3D::SetRenderingType(int kind, int mode)
{
    // The engine stays only if both its kind and its mode fit already. Otherwise an owned one is
    // deleted, and pointers got from GetEngine3D() end with it.
    if (m_pEngine && m_pEngine->IsHardware() == (kind == ZynEngine3DOpenGL) && m_pEngine->GetMode() == mode)
        return;
    ReleaseEngine();
    m_pEngine = CreateEngine3D(kind, mode);
    m_bOwnsEngine = TRUE;
    // The engine has a say in whether the axes follow the turn, so they are assigned again even
    // though the angle is the same.
    UpdateEdgeAxes(TRUE);
}

void CZynChartDiagram3D::SetWallMask(DWORD mask, BOOL redraw)
{
    m_dwWallMask = mask;
    if (redraw && m_pChart)
        m_pChart->Redraw();
}

double CZynChartDiagram3D::GetTurn() const
{
    return m_dblXRotation - 90;
}

double CZynChartDiagram3D::GetElevation() const
{
    return m_dblYRotation;
}

double CZynChartDiagram3D::GetDepthScale() const
{
    // 0 means automatic: 2 for area charts, 1 for the others.
    if (m_dblDepthScale != 0)
        return m_dblDepthScale;
    return m_pChart && m_pChart->m_nChartCategory == ZYN_CHART_AREA_3D ? 2 : 1;
}

BOOL CZynChartDiagram3D::IsWallVisible(int wall) const
{
    return wall >= 0 && wall < int(m_arWalls.size()) && m_arWalls[wall].m_bVisible;
}

CZynEngine3D* CZynChartDiagram3D::GetEngine3D()
{
    return m_pEngine;
}

void CZynChartDiagram3D::ReleaseEngine()
{
    if (m_bOwnsEngine)
        delete m_pEngine;
    m_pEngine = nullptr;
}

const CZynBrush& CZynChartDiagram3D::GetWallBrush(int wall, int role) const
{
    struct Group {
        const CZynBrush& own;
        const CZynBrush& line;
        int face, shades; // of the theme: the bottom, the edges, the top
    };
    using Wall = CZynChartShape3DWall;
    const CZynChartElementFormat& format = m_wallFormat;
    const Group group =
        wall == Wall::Floor
            ? Group{format.m_brAux[2], format.m_auxLineFormat1.m_brLine, ZynBrushFloor, ZynBrushFloorBottom}
        : wall == Wall::LeftWall || wall == Wall::RightWall
            ? Group{format.m_brAux[0], format.m_auxLineFormat2.m_brLine, ZynBrushSideWall, ZynBrushSideWallBottom}
            : Group{format.m_brFill, format.m_outlineFormat.m_brLine, ZynBrushBackWall, ZynBrushBackWallBottom};
    const CZynBrush& own = role == WallLine ? group.line : group.own;
    // The format's own brush comes first, and the theme stands in for an empty one. Without a
    // chart there is no theme to ask, so the empty brush is returned.
    if (!own.IsFullyEmpty() || !m_pChart)
        return own;
    // The theme's shades follow each other in the same order as the roles, so the distance of the
    // role from WallBottom leads to the right one.
    return m_pChart->m_theme.GetBrush(role == WallLine   ? int(ZynBrushMajorGrid)
                                      : role == WallFace ? group.face
                                                         : group.shades + role - WallBottom);
}

// --- The box: its edges and walls depend on the side from which it is seen

// Axes run along the edges that lie nearest to the viewer.
void CZynChartDiagram3D::UpdateEdgeAxes(BOOL force)
{
    // With this setting and an engine that draws by itself, the axes stay where they are at a turn
    // of 10, in the first quarter. Thick walls make them follow the turn again.
    const BOOL isFixed = m_bHardwareEdgeAngle && m_pEngine && !m_pEngine->DrawsThroughManager() && !m_bThickWall;
    const double angle = isFixed ? 10 : GetTurn();
    // `force` is for changes that leave the angle alone, such as swapped axes or another engine.
    if (m_arEdges.empty() || (angle == m_dblEdgeAngle && !force))
        return;
    m_dblEdgeAngle = angle;
    // FindAxisEdge takes the first edge that has the axis, so none may be left from the last
    // quarter.
    for (CZynChartDiagramEdge& edge : m_arEdges)
        edge.nAxisID = -1;
    static constexpr struct {
        int vertical, span, horizontal, depth;
    } Quarters[] = {{5, 2, 7, 8}, {2, 5, 1, 8}, {5, 10, 1, 6}, {2, 0, 7, 6}};
    // A turn of 200 gives quarter 2. The clamp keeps the index inside the table, even at 360.
    const auto& quarter = Quarters[std::clamp(int(angle / 90), 0, 3)];
    m_arEdges[quarter.vertical].nAxisID = GetVerticalAxisId();
    // The first vertices of the axis's own edge, of nEdge1 and of nEdge2 are the lower corners of
    // the two visible walls. In quarter 0 these are edges 5, 2 and 0 and so vertices 5, 2 and 1:
    // along the left wall, then along the back one. nEdge2 stays as ResetDefaults set it.
    m_arEdges[quarter.vertical].nEdge1 = quarter.span;
    m_arEdges[quarter.horizontal].nAxisID = GetHorizontalAxisId();
    if (quarter.horizontal == 1) { // from the left to the right like the other one
        // Vertex 2 is at X -1 and vertex 1 at X 1, just as vertices 5 and 6 of edge 7 are.
        m_arEdges[1].nVertex1 = 2;
        m_arEdges[1].nVertex2 = 1;
    }
    m_arEdges[quarter.depth].nAxisID = ZynAxisZ;
}

void CZynChartDiagram3D::BuildVertices()
{
    m_arVertices = {{1, 1, 1}, {1, -1, 1}, {-1, -1, 1}, {-1, 1, 1}, {-1, 1, -1}, {-1, -1, -1}, {1, -1, -1}, {1, 1, -1}};
    // Only Z is shortened: a depth of 0.1 lets the box reach from -0.1 to 0.1.
    for (CZynPoint& vertex : m_arVertices)
        vertex.z *= m_dblDepth;
}

void CZynChartDiagram3D::BuildWalls()
{
    const double thickness = m_pChart ? m_pChart->GetMaxAxisThickness() : 6;
    // The thickness is a size on the screen, and Unscale turns it into units of the view, for
    // which BuildScaling must have run. Height and depth are then divided by the factors that
    // ProjectVector and BuildVertices put in.
    const CZynPoint vector = Unscale({thickness, thickness, thickness});
    const double x = vector.x, y = vector.y / m_dblHeightScale, z = x / (GetDepthScale() * m_dblDepth);
    UpdateWalls(); // walls that stand beside a visible one reach around it
    for (int kind = 0; kind < int(m_arWalls.size()); ++kind) {
        CZynChartShape3DWall& wall = m_arWalls[kind];
        wall.m_pChart = m_pChart;
        if (kind == CZynChartShape3DWall::Floor)
            wall.BuildWall(kind, y, 0, 0);
        else if (kind == CZynChartShape3DWall::LeftWall || kind == CZynChartShape3DWall::RightWall)
            wall.BuildWall(kind, x, y, 0);
        else
            wall.BuildWall(kind, z, y, x);
    }
}

void CZynChartDiagram3D::UpdateWalls()
{
    using Wall = CZynChartShape3DWall;
    struct Quarter {
        int side, back;             // the walls that are seen
        int floorFront, floorSide;  // faces along which the two level axes run
        int axisWall, axisFace;     // where the vertical one does
        int sideFace, backFace;     // that show lines
        // Has to agree with the spans in UpdateEdgeAxes. In quarter 2 the vertical axis goes from
        // vertex 5 to 6 along the front wall and only then to 1 along the right one, so the side
        // wall comes second and this is FALSE.
        BOOL isVerticalFirstAtSide; // of its two walls, this one comes first for the vertical axis
    };
    static constexpr Quarter Quarters[] = {
        {Wall::LeftWall, Wall::BackWall, Wall::Front, Wall::Right, Wall::LeftWall, Wall::Front, Wall::Right,
         Wall::Front, TRUE},
        {Wall::LeftWall, Wall::FrontWall, Wall::Back, Wall::Right, Wall::LeftWall, Wall::Back, Wall::Right, Wall::Back,
         TRUE},
        {Wall::RightWall, Wall::FrontWall, Wall::Back, Wall::Left, Wall::FrontWall, Wall::Left, Wall::Left, Wall::Back,
         FALSE},
        {Wall::RightWall, Wall::BackWall, Wall::Front, Wall::Left, Wall::BackWall, Wall::Left, Wall::Left, Wall::Front,
         FALSE},
    };
    const Quarter& quarter = Quarters[std::clamp(int(GetTurn() / 90), 0, 3)];
    for (int kind = 0; kind < int(m_arWalls.size()); ++kind) {
        m_arWalls[kind].m_bVisible = kind == Wall::Floor || kind == quarter.side || kind == quarter.back;
        // Takes the axes of the last quarter off the faces before those of this one are set below.
        m_arWalls[kind].ResetSideAxes();
    }
    const int horizontal = GetHorizontalAxisId(), vertical = GetVerticalAxisId();
    const auto showLines = [this](int wall, int face, int axis1, BOOL first1, int axis2, BOOL first2) {
        CZynChartSide3D& side = m_arWalls[wall].m_sides[face];
        side.m_gridAxisIds = {axis1, axis2};
        side.m_gridFirstWall = {first1, first2};
    };
    showLines(Wall::Floor, Wall::Bottom, horizontal, TRUE, ZynAxisZ,
              TRUE); // its upper face: data has the lower end first
    m_arWalls[Wall::Floor].m_sides[quarter.floorFront].m_nAxisId = horizontal;
    m_arWalls[Wall::Floor].m_sides[quarter.floorSide].m_nAxisId = ZynAxisZ;
    m_arWalls[quarter.axisWall].m_sides[quarter.axisFace].m_nAxisId = vertical;
    showLines(quarter.side, quarter.sideFace, vertical, quarter.isVerticalFirstAtSide, ZynAxisZ, FALSE);
    showLines(quarter.back, quarter.backFace, vertical, !quarter.isVerticalFirstAtSide, horizontal, FALSE);
}

int CZynChartDiagram3D::FindAxisEdge(int axisId) const
{
    const auto found = std::find_if(m_arEdges.begin(), m_arEdges.end(),
                                    [axisId](const CZynChartDiagramEdge& edge) { return edge.nAxisID == axisId; });
    return found == m_arEdges.end() ? -1 : int(found - m_arEdges.begin());
}

CZynPoint CZynChartDiagram3D::GetAxisEdgePoint(int axisId, int which) const
{
    const int own = FindAxisEdge(axisId);
    // An axis without an edge, or a `which` other than 0 to 2, gives a default point; so does a
    // missing span of -1 below.
    if (own < 0 || which < 0 || which > 2)
        return {};
    const int edge = which == 0 ? own : which == 1 ? m_arEdges[own].nEdge1 : m_arEdges[own].nEdge2;
    return edge < 0 ? CZynPoint() : m_arVertices[m_arEdges[edge].nVertex1];
}

BOOL CZynChartDiagram3D::GetAxisLine(int axisId, CZynPoint& from, CZynPoint& to) const
{
    if (m_bThickWall) {
        from = to = {};
        // The search stops at the first wall that has the axis, so the ends it found stay in
        // `from` and `to`.
        return std::any_of(m_arWalls.begin(), m_arWalls.end(),
                           [&](const CZynChartShape3DWall& wall) { return wall.GetAxisEdge(axisId, from, to); });
    }
    const int edge = FindAxisEdge(axisId);
    if (edge < 0)
        return FALSE;
    from = m_arVertices[m_arEdges[edge].nVertex1];
    to = m_arVertices[m_arEdges[edge].nVertex2];
    return TRUE;
}

// --- From the box to the screen

void CZynChartDiagram3D::BuildProjection()
{
    // The order counts, because rotations can't be swapped: the turn, the tilt, then the fixed
    // rotation.
    m_matProjection = Product(Product(Rotation(AboutVertical, m_dblXRotation), Rotation(Tilt, m_dblYRotation)),
                              Rotation(AboutVertical, m_dblFixedRotation));
    const double strength = m_dblPerspective * StrongestPerspective;
    const double x = m_dblXRotation * std::numbers::pi / 180, y = m_dblYRotation * std::numbers::pi / 180;
    // These three entries make the size depend on the place. With a perspective of 0 they are all
    // 0, and parallel lines stay parallel.
    m_matProjection[0][3] = strength * std::cos(x);
    m_matProjection[1][3] = -strength * std::sin(y);
    // ProjectVector multiplies Z by the depth scale. Dividing by it here keeps a scale of 2 from
    // doubling the perspective as well; scales below 1 are left as they are.
    m_matProjection[2][3] = strength * std::cos(y) * std::sin(x) / std::max(GetDepthScale(), 1.0);
    m_matProjectionInv = Inverse(m_matProjection);
}

void CZynChartDiagram3D::BuildScaling()
{
    // A flat extent counts as 1, so that nothing is divided by zero.
    const auto extent = [](double low, double high) { return high - low == 0 ? 1 : high - low; };
    const double width = m_rectPlot.Width(), height = m_rectPlot.Height();
    const double sx = width * m_dblZoom / extent(m_dblMinX, m_dblMaxX);
    const double sy = height * m_dblZoom / extent(m_dblMinY, m_dblMaxY);
    // The smaller factor lets the box fit both ways. A plot of 400 by 200 with extents of 4 and
    // 2.5 gives 100 and 80, so 80 is taken.
    const double common = std::min(sx, sy);
    m_matScale = Identity();
    m_matScale[0][0] = m_matScale[1][1] = common;
    // Has nothing to do with pixels: at a zoom of 1 the whole depth becomes 2 long.
    m_matScale[2][2] = 2 * m_dblZoom / extent(m_dblMinZ, m_dblMaxZ);
    // Without a fixed aspect a wide plot may stretch the box sideways, by no more than the plot's
    // own proportions. In the example above that allows 400 * 80 / 200 = 160, so X gets its full
    // 100.
    if (!m_bFixedAspect && height > 0 && width >= height)
        m_matScale[0][0] = std::min(sx, width * common / height);
    m_matScaleInv = Inverse(m_matScale);
}

CZynPoint CZynChartDiagram3D::ProjectPoint(const CZynPoint& point, const CZynPoint& center, BOOL toScreen) const
{
    CZynPoint result = point;
    ProjectVector(result, GetDepthScale(), center, toScreen);
    return result;
}

void CZynChartDiagram3D::ProjectVector(CZynPoint& point, double zScale, const CZynPoint& center, BOOL toScreen) const
{
    // Height and depth are scaled before the rotation, along the box's own directions. GetEye
    // divides both out again.
    point = Transform(m_matProjection, {point.x, point.y * m_dblHeightScale, point.z * zScale});
    if (toScreen)
        ToScreen(point, center);
}

void CZynChartDiagram3D::ToScreen(CZynPoint& point, const CZynPoint& center) const
{
    const CZynPoint middle = GetCenter(center);
    // The middle of the extents comes to lie on the middle of the plot, and Y is turned round
    // because it grows downwards in a window. FromScreen takes the same steps backwards, so the
    // two have to change together.
    point = Transform(m_matScale, point - m_ptCentre);
    point.x = m_ptOffset.x + middle.x + point.x;
    point.y = m_ptOffset.y + middle.y - point.y;
}

void CZynChartDiagram3D::FromScreen(CZynPoint& point, const CZynPoint& center) const
{
    const CZynPoint middle = GetCenter(center);
    point.x = point.x - middle.x - m_ptOffset.x;
    point.y = m_ptOffset.y + middle.y - point.y;
    point = Transform(m_matScaleInv, point) + m_ptCentre;
}

CZynPoint CZynChartDiagram3D::Unscale(const CZynPoint& vector) const
{
    return Transform(m_matScaleInv, vector);
}

void CZynChartDiagram3D::ProjectShape(CZynChartShape3D* shape, BOOL withView)
{
    if (!shape)
        return;
    const CZynPoint center = m_rectPlot.CenterPoint();
    CZynPointsArray view = shape->m_vertices, screen;
    for (CZynPoint& point : view)
        point = ProjectPoint(point, center, FALSE);
    // The screen points start from the view points, which saves a second projection.
    screen = view;
    for (CZynPoint& point : screen)
        ToScreen(point, center);
    shape->SetScreenPoints(screen);
    if (withView)
        shape->SetViewPoints(view);
    shape->ComputeSides(this);
}

// All lines of sight meet in the eye: it is what the projection sends to the far end of the depth.
BOOL CZynChartDiagram3D::GetEye(CZynPoint& eye) const
{
    const auto& row = m_matProjectionInv[2];
    const double zScale = GetDepthScale();
    const BOOL isNear = std::abs(row[3]) > 1e-9;
    // Row 2 of the inverse leads back from a point endlessly far along the view's depth, and its
    // last number is the divisor. Without perspective that number is 0: there is no eye then,
    // `eye` holds just a direction, and the result is FALSE.
    const double factor = isNear ? 1 / row[3] : -1;
    eye = {row[0] * factor, row[1] * factor / m_dblHeightScale, row[2] * factor / zScale};
    return isNear;
}

void CZynChartDiagram3D::CollectWallSides(CPtrList& back, CPtrList& front)
{
    for (CZynChartShape3DWall& wall : m_arWalls) {
        wall.CollectSides(back, FALSE);
        wall.CollectSides(front, TRUE);
    }
}

// --- Layout: the axes' labels need room around the box, and how much depends on the box

void CZynChartDiagram3D::AdjustLayout(CZynGraphicsManager* manager, const CZynRect& plotArea)
{
    if (!m_pChart)
        return;
    // Gathered once, since wider margins change the size of the box but not its turn. Edges whose
    // axis the chart doesn't have are left out.
    std::vector<CZynChartAxis*> axes;
    for (const CZynChartDiagramEdge& edge : m_arEdges) {
        if (CZynChartAxis* axis = edge.nAxisID < 0 ? nullptr : m_pChart->GetChartAxis(edge.nAxisID))
            axes.push_back(axis);
    }
    const auto placeAxes = [&] {
        for (CZynChartAxis* axis : axes) {
            axis->UpdateAxisPos3D(plotArea, FALSE);
            axis->CalcDisplayRange(manager, -1);
        }
    };
    // Each layout finds them anew. Labels that need more than this are thinned out.
    const CZynSize most(plotArea.Width() * 0.3, plotArea.Height() / 4), previous = std::exchange(m_szMargins, {});
    // The margins of the last layout have just been dropped, so a box that was built with them no
    // longer fits the plot.
    m_bLayoutDirty = m_bLayoutDirty || previous != CZynSize();
    // Each pass lays out the box, measures the labels and ends the loop if the margins are enough.
    // Margins only grow, up to `most`, so the layout can't swing between two sizes.
    for (BOOL grows = TRUE; grows;) {
        m_rectPlot = plotArea;
        m_rectPlot.DeflateRect(m_szMargins.cx, m_szMargins.cy, m_szMargins.cx, m_szMargins.cy);
        if (m_bLayoutDirty) {
            // The order counts: the extents need the projection, the scaling needs the extents,
            // and the walls need the inverse of the scaling.
            BuildProjection();
            m_dblMinX = m_dblMinY = m_dblMinZ = DBL_MAX;
            m_dblMaxX = m_dblMaxY = m_dblMaxZ = -DBL_MAX;
            for (const CZynPoint& vertex : m_arVertices) {
                const CZynPoint point = ProjectPoint(vertex, {}, FALSE);
                m_dblMinX = std::min(m_dblMinX, point.x);
                m_dblMaxX = std::max(m_dblMaxX, point.x);
                m_dblMinY = std::min(m_dblMinY, point.y);
                m_dblMaxY = std::max(m_dblMaxY, point.y);
                m_dblMinZ = std::min(m_dblMinZ, point.z);
                m_dblMaxZ = std::max(m_dblMaxZ, point.z);
            }
            m_ptCentre = {(m_dblMinX + m_dblMaxX) / 2, (m_dblMinY + m_dblMaxY) / 2, (m_dblMinZ + m_dblMaxZ) / 2};
            BuildScaling();
            BuildWalls();
            m_bLayoutDirty = FALSE;
        }
        if (m_pEngine) {
            CZynRect target = plotArea;
            m_pChart->OnCalcPlotArea(target);
            target.DeflateRect(1, 1, 1, 0);
            m_pEngine->SetTargetRect(target, m_dblMinZ, m_dblMaxZ);
        }
        m_arScreenVertices.resize(m_arVertices.size());
        for (size_t i = 0; i < m_arVertices.size(); ++i)
            m_arScreenVertices[i] = ProjectPoint(m_arVertices[i], m_rectPlot.CenterPoint());
        for (CZynChartShape3DWall& wall : m_arWalls) {
            ProjectShape(&wall, TRUE);
            wall.BuildOverlapPolygons(ZynSpaceView);
        }

        placeAxes();
        CZynSize room;
        for (CZynChartAxis* axis : axes) {
            axis->CalcMaxLabelSize(manager);
            const double around = axis->GetAxisThickness() + axis->labelGap;
            // Those below the box stand under their place.
            const CZynPoint run = axis->lineEnd - axis->lineStart;
            const BOOL isBelow = axis->GetComponentIndex() == ZYN_CHART_VALUE_X && std::abs(run.x) > std::abs(run.y);
            // Only about half of such a label sticks out sideways: 60 wide with 10 around it takes
            // 40 instead of 70.
            const double share = isBelow ? 0.5 : 1;
            // In a plot area 400 wide `most.cx` is 120, so a need of 160 is cut to 120. The lower
            // bound is the room found so far, so the axis that needs most decides.
            room.cx = std::clamp(share * axis->largestLabelSize.cx + around, room.cx, std::max(room.cx, most.cx));
            room.cy = std::clamp(axis->largestLabelSize.cy + around, room.cy, std::max(room.cy, most.cy));
        }
        grows = room.cx > m_szMargins.cx || room.cy > m_szMargins.cy;
        if (grows) {
            m_szMargins = {std::max(room.cx, m_szMargins.cx), std::max(room.cy, m_szMargins.cy)};
            m_bLayoutDirty = TRUE;
        }
    }
    // Once more, now that the labels have been measured in the final box.
    placeAxes();
}

// --- Mouse

void CZynChartDiagram3D::OnMouseDown(const CZynPoint& point)
{
    if (!(m_dwMouseRotationMask & (MouseTurns | MouseTilts)))
        return;
    // Both start at the press, so the first move is measured from there.
    m_ptDragStart = m_ptLastDrag = point;
    if (m_dwMouseRotationMask & MouseShowsHand)
        ::SetCursor(SystemInfo().GetHandCursor());
}

void CZynChartDiagram3D::OnMouseMove(const CZynPoint& point)
{
    if (!(m_dwMouseRotationMask & (MouseTurns | MouseTilts)) || !IsRotating() || !m_pChart)
        return;
    // The button may have been released where this chart got no message, so its present state is
    // asked for.
    if (!CZynCommonTools::IsPrimaryMouseButtonDown()) {
        StopRotation();
        return;
    }
    CZynChartRotationRecord record{m_ptDragStart, m_ptLastDrag, point, m_dwMouseRotationMask};
    // The chart can use the drag for itself, and the box stays as it is then. m_ptLastDrag moves
    // on all the same, so that no jump follows.
    if (!m_pChart->OnSeriesMouseDrag(record) && m_pChart->IsChart3D()) {
        const double dx = m_dwMouseRotationMask & MouseTurns ? point.x - m_ptLastDrag.x : 0;
        const double dy = m_dwMouseRotationMask & MouseTilts ? point.y - m_ptLastDrag.y : 0;
        // One degree for each unit of movement: 10 to the right takes a turn of 15 to 5, and 10
        // downwards takes an elevation of 15 to 25. SetPosition keeps both in range.
        SetPosition(GetTurn() - dx, m_dblYRotation + dy, m_dblPerspective);
        m_pChart->Redraw();
    }
    m_ptLastDrag = point;
}

BOOL CZynChartDiagram3D::OnMouseWheel(const CZynPoint&, short delta)
{
    if (!m_bWheelPerspective)
        return FALSE;
    const double change = CZynChartMouseConfig::GetWheelSteps(delta) * m_dblWheelStep;
    const double perspective = m_dblPerspective + change;
    // A step that would leave the range is refused and not shortened: with a wheel step of 0.1, a
    // perspective of 0.95 stays, and FALSE says that nothing changed.
    if (std::abs(change) <= SameNumber || perspective < 0 || perspective > 1)
        return FALSE;
    SetPosition(GetTurn(), m_dblYRotation, perspective);
    return TRUE;
}

void CZynChartDiagram3D::StopRotation()
{
    m_ptDragStart = m_ptLastDrag = {-1, -1};
    if (m_dwMouseRotationMask & MouseShowsHand)
        ::SetCursor(::LoadCursorW(nullptr, IDC_ARROW));
}
