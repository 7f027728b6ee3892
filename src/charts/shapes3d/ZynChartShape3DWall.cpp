/*
 * Builds the floor and the walls of a 3D chart as thin boxes around a plot cube that runs from -1
 * to 1, and draws their faces. BuildWall shapes the box and notes its kind, which GetAxisEdge,
 * GetSideColors and DrawSide all go by, so it has to run before them. Colours, line widths,
 * visibility flags and depth are read from the chart's diagram, and without one nothing is built
 * or drawn. DrawSide paints a face and then lets the axes assigned to that side draw on top of it.
 */
#include "charts/shapes3d/ZynChartShape3DWall.h"

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "core/ZynValueScope.h"
#include "graphics/ZynEngine3D.h"

IMPLEMENT_DYNCREATE(CZynChartShape3DWall, CZynChartShape3DCube)

CZynChartShape3DWall::CZynChartShape3DWall()
{
    for (CZynChartSide3D& side : m_sides)
        side.m_bWall = TRUE;
}

CZynChartDiagram3D* CZynChartShape3DWall::GetDiagram() const
{
    // Null while the box belongs to no chart, so callers test it before use.
    return m_pChart ? m_pChart->GetDiagram3D() : nullptr;
}

void CZynChartShape3DWall::BuildWall(int kind, double thickness, double heightExtension, double sideExtension)
{
    const CZynChartDiagram3D* diagram = GetDiagram();
    if (!diagram)
        return;
    // An extension of 0 stands for the thickness itself, which makes joined walls meet flush at
    // the corners.
    if (heightExtension == 0)
        heightExtension = thickness;
    if (sideExtension == 0)
        sideExtension = thickness;

    // The values go in as left, right, top, bottom, unlike those of a Windows RECT. The thickness
    // is added outwards, so the inner faces stay on the cube at -1 and 1.
    CZynRect rect; // its top is above
    double centerDepth = 0, depth = 2;
    // Joined walls reach down past the floor's edge. With a thickness of 0.1 and no extension
    // given, the foot is at -1.1, level with the floor's underside.
    const double foot = diagram->m_bJoinWalls ? -1 - heightExtension : -1;
    switch (kind) {
    case Floor: rect = {-1, 1, -1, -1 - thickness}; break;
    case LeftWall: rect = {-1 - thickness, -1, 1, foot}; break;
    case RightWall: rect = {1, 1 + thickness, 1, foot}; break;
    case BackWall:
    case FrontWall:
        rect = {-1, 1, 1, foot};
        // Widened only towards a side wall that is shown, to fill the corner behind it. Without
        // that wall the edge stays at the cube.
        if (diagram->m_bJoinWalls && diagram->IsWallVisible(LeftWall))
            rect.left -= sideExtension;
        if (diagram->m_bJoinWalls && diagram->IsWallVisible(RightWall))
            rect.right += sideExtension;
        // The centre lies half a thickness outside the cube: for 0.1 the back wall is centred at
        // 1.05 and spans 1 to 1.1, the front wall -1.1 to -1.
        centerDepth = (kind == BackWall ? 1 : -1) * (1 + thickness / 2);
        depth = thickness;
        break;
    default: break;
    }
    SetBoxFromRect(rect, centerDepth, depth);
    FlipVertices(TRUE); // data has its lower end first
    m_nKind = kind;
    // The depths above are those of the unscaled cube, so the diagram's depth is applied once the
    // box is complete.
    ScaleDepth(diagram->m_dblDepth);
}

// The line along which an axis runs, in the box's own coordinates.
BOOL CZynChartShape3DWall::GetAxisEdge(int axisId, CZynPoint& from, CZynPoint& to) const
{
    // The side is a face of the box; from and to are indexes into the four corners that
    // GetSidePoints gives for it.
    struct Edge {
        int kind, side, from, to;
    };
    static constexpr Edge Edges[] = {
        {Floor, Front, 1, 2},   {Floor, Right, 0, 1},     {Floor, Back, 0, 3},
        {Floor, Left, 3, 2},    {LeftWall, Back, 0, 1},   {LeftWall, Front, 1, 0},
        {BackWall, Left, 2, 1}, {RightWall, Front, 2, 3}, {FrontWall, Left, 3, 0},
    };
    const CZynChartAxis* axis = m_pChart ? m_pChart->GetChartAxis(axisId) : nullptr;
    if (!axis)
        return FALSE;
    // The first side that carries the axis decides.
    for (const CZynChartSide3D& side : m_sides) {
        if (side.m_nAxisId != axisId)
            continue;
        CZynPointsArray points;
        GetSidePoints(points, side.m_nIndex, ZynSpaceModel);
        for (const Edge& edge : Edges) {
            if (edge.kind == m_nKind && edge.side == side.m_nIndex) {
                from = points[edge.from];
                to = points[edge.to];
            }
        }
        // A joined wall goes on below the floor's surface, but a vertical axis starts on it: a
        // foot at -1.1 is brought back to -1.
        if (axis->IsVertical() && from.y < -1)
            from.y = -1;
        return TRUE;
    }
    return FALSE;
}

void CZynChartShape3DWall::GetSideColors(int side, const CZynBrush*& fill, const CZynBrush*& line,
                                         const double*& lineWidth)
{
    const CZynChartDiagram3D* diagram = GetDiagram();
    if (!diagram || m_nKind < Floor || m_nKind > FrontWall)
        return;
    using Diagram = CZynChartDiagram3D;
    const int role = side == Top                     ? Diagram::WallTop
                     : side == Bottom                ? Diagram::WallBottom
                     : side == Left || side == Right ? Diagram::WallEdge
                                                     : Diagram::WallFace;
    // The results point into the diagram's own formats, so they hold only as long as those do.
    // Without a diagram or a built kind they are left untouched.
    fill = &diagram->GetWallBrush(m_nKind, role);
    line = &diagram->GetWallBrush(m_nKind, Diagram::WallLine);
    lineWidth = &diagram->m_wallFormat.m_outlineFormat.m_dblWidth;
}

// Axes draw on the wall that they run along, and their lines and bands on those that show their values.
void CZynChartShape3DWall::DrawSide(CZynEngine3D* engine, const CZynChartSide3D& side, const CZynPointsArray& points,
                                    BOOL fill, BOOL outline)
{
    CZynChartDiagram3D* diagram = GetDiagram();
    CZynGraphicsManager* manager = diagram ? diagram->GetManager() : nullptr;
    if (!manager)
        return;
    // A wall doesn't fade in with the series.
    CZynValueScope engineFactor(engine->m_opacityFactor, -1.0), managerFactor(manager->m_opacityFactor, -1.0);
    const DWORD mask = diagram->m_dwWallMask;
    // Narrows what the caller asked for: a face is filled or outlined only if both the argument
    // and the diagram's mask say so.
    const auto allow = [&](DWORD fillFlag, DWORD lineFlag) {
        fill = fill && (mask & fillFlag);
        outline = outline && (mask & lineFlag);
    };
    if (m_nKind == Floor)
        allow(CZynChartDiagram3D::FillFloor, CZynChartDiagram3D::OutlineFloor);
    else if (m_nKind == LeftWall || m_nKind == RightWall)
        allow(CZynChartDiagram3D::FillSideWall, CZynChartDiagram3D::OutlineSideWall);
    else
        allow(CZynChartDiagram3D::FillBackWall, CZynChartDiagram3D::OutlineBackWall);

    // The fill needs exactly four corners. The quadrangle is told to draw no outline, because
    // DrawFaceOutline does that below.
    if (points.GetSize() == 4) {
        CZynValueScope isWall(engine->m_isDrawingWall, BOOL(m_nKind != Floor));
        engine->DrawQuadrangle(points[0], points[1], points[2], points[3], *side.m_pFill, CZynBrush(),
                               *side.m_pLineWidth, fill, FALSE);
    }
    if (outline)
        diagram->DrawFaceOutline(manager, points, *side.m_pLine, *side.m_pLineWidth);
    // The chart can't be null here, since GetDiagram has found a diagram through it.
    if (CZynChartAxis* axis = m_pChart->GetChartAxis(side.m_nAxisId))
        axis->OnDrawAxisOnWall(manager, side);
    const auto forGridAxes = [&](auto draw) {
        for (int i = 0; i < 2; ++i) {
            if (CZynChartAxis* axis = m_pChart->GetChartAxis(side.m_gridAxisIds[i]))
                (axis->*draw)(manager, side, side.m_gridFirstWall[i]);
        }
    };
    // Both axes fill their bands before either draws grid lines; otherwise the second axis' bands
    // would cover the first one's lines.
    forGridAxes(&CZynChartAxis::OnFillInterlaceOnWall);
    forGridAxes(&CZynChartAxis::OnDrawGridLinesOnWall);
}
