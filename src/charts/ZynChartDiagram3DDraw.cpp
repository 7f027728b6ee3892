// Walls and floor of charts in three dimensions.

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "charts/axes/ZynChartAxis.h"
#include "graphics/GeometryMath.h"
#include "graphics/ZynEngine3D.h"

// The manager is kept even without an engine and stays set until EndDraw clears it, so the two
// calls belong in pairs. The chart's hook runs after AttachManager and therefore finds the engine
// already attached.
void CZynChartDiagram3D::BeginDraw(CZynGraphicsManager* manager)
{
    m_pManager = manager;
    if (!m_pEngine)
        return;
    m_pEngine->AttachManager(manager);
    if (m_pChart)
        m_pChart->OnAfterBegin3DDraw(manager);
}

// Mirrors BeginDraw in reverse: the chart's hook comes before DetachManager, while the engine is
// still attached, and GetManager answers with the manager until the very end.
void CZynChartDiagram3D::EndDraw(const CZynRect& rect, CZynGraphicsManager* manager)
{
    if (m_pEngine) {
        if (m_pChart)
            m_pChart->OnBeforeEnd3DDraw(rect, manager);
        m_pEngine->DetachManager(rect, manager);
    }
    m_pManager = nullptr;
}

void CZynChartDiagram3D::DrawWalls(CZynGraphicsManager* manager, BOOL fill, BOOL outline)
{
    if (m_bThickWall) // the series' renderer draws them among its shapes
        return;
    DrawFloor(manager, fill, outline);
    DrawSideWalls(manager, fill, outline);
}

void CZynChartDiagram3D::DrawWallShapes(CZynGraphicsManager*)
{
    // The opposite test to the one in DrawWalls, so for either value of m_bThickWall just one of
    // the two methods draws the walls.
    if (!m_bThickWall)
        return;
    for (CZynChartShape3DWall& wall : m_arWalls)
        wall.Draw(m_pEngine);
}

void CZynChartDiagram3D::DrawFloor(CZynGraphicsManager* manager, BOOL fill, BOOL outline)
{
    // The floor's corners are picked by fixed indexes up to 6, hence the need for the projected
    // vertices to be there.
    if (!m_pChart || !m_pEngine || m_arScreenVertices.size() < 8)
        return;
    const CZynPointsArray face{m_arScreenVertices[1], m_arScreenVertices[2], m_arScreenVertices[5],
                               m_arScreenVertices[6]};
    // An engine that draws through the manager gets the floor's fill only while the tilt is above
    // 0; at 0 or below it is left out. Other engines get it at any tilt. The outline doesn't
    // depend on this.
    const BOOL isSeenFromAbove = m_dblYRotation > 0 || !m_pEngine->DrawsThroughManager();
    const int floor = CZynChartShape3DWall::Floor;
    if (fill && (m_dwWallMask & FillFloor) && isSeenFromAbove)
        m_pEngine->DrawQuadrangle(face[0], face[1], face[2], face[3], GetWallBrush(floor, WallFace), CZynBrush(), 1,
                                  TRUE, FALSE);
    if (outline && (m_dwWallMask & OutlineFloor))
        DrawFaceOutline(manager, face, GetWallBrush(floor, WallLine), m_wallFormat.m_outlineFormat.m_dblWidth);
}

void CZynChartDiagram3D::DrawSideWalls(CZynGraphicsManager* manager, BOOL fill, BOOL outline)
{
    DrawWall(manager, CZynChartShape3DWall::BackWall, fill, outline);
    DrawWall(manager, CZynChartShape3DWall::LeftWall, fill, outline);
}

// The wall that shows the lines of the level axis, or of the one into the depth.
void CZynChartDiagram3D::DrawWall(CZynGraphicsManager* manager, int wall, BOOL fill, BOOL outline)
{
    const BOOL isBack = wall == CZynChartShape3DWall::BackWall || wall == CZynChartShape3DWall::FrontWall;
    // A wall is found by way of an axis: the edge along which that axis runs names the two edges
    // that span its wall. Back and front walls take X or Y, whichever lies level, the others Z. A
    // negative index means there is no such edge, and nothing is drawn.
    const int edge = FindAxisEdge(isBack ? GetHorizontalAxisId() : int(ZynAxisZ));
    if (!m_pChart || !m_pEngine || edge < 0 || m_arScreenVertices.size() < 8)
        return;
    const auto vertex = [&](int spanning, BOOL second) {
        const CZynChartDiagramEdge& side = m_arEdges[spanning];
        return m_arScreenVertices[second ? side.nVertex2 : side.nVertex1];
    };
    const int first = m_arEdges[edge].nEdge1, second = m_arEdges[edge].nEdge2;
    CZynPointsArray face{vertex(first, FALSE), vertex(first, TRUE), vertex(second, FALSE), vertex(second, TRUE)};
    // The two edges may run the same way, which gives a bow tie instead of a ring. With
    // (0,0)-(10,0) and (0,10)-(10,10), the sides 0-3 and 1-2 cross at (5,5); swapping the last two
    // corners gives (0,0), (10,0), (10,10), (0,10). Edges that run in opposite ways don't cross
    // and stay as they are.
    if (CZynPoint crossing; IntersectSegments(face[0], face[3], face[1], face[2], crossing))
        std::swap(face[2], face[3]);
    if (fill && (m_dwWallMask & (isBack ? FillBackWall : FillSideWall)))
        m_pEngine->DrawQuadrangle(face[0], face[1], face[2], face[3], GetWallBrush(wall, WallFace), CZynBrush(), 1,
                                  TRUE, FALSE);
    if (outline && (m_dwWallMask & (isBack ? OutlineBackWall : OutlineSideWall)))
        DrawFaceOutline(manager, face, GetWallBrush(wall, WallLine), m_wallFormat.m_outlineFormat.m_dblWidth);
}

// Where an axis runs, its own line is drawn.
void CZynChartDiagram3D::DrawFaceOutline(CZynGraphicsManager*, const CZynPointsArray& face, const CZynBrush& brush,
                                         double width)
{
    if (!m_pEngine || !m_pChart)
        return;
    // A side is left out only if both its ends lie within 0.5 of the same visible axis; one that
    // merely touches an axis at a corner is still drawn. isNear reads the axis, so it must stay
    // behind the null test in the condition.
    const auto isAxisLine = [this](const CZynPoint& from, const CZynPoint& to) {
        for (const int id : {ZynAxisY, ZynAxisX, ZynAxisZ}) {
            const CZynChartAxis* axis = m_pChart->GetChartAxis(id);
            const auto isNear = [&](const CZynPoint& point) {
                return IsPointNearSegment(axis->lineStart, axis->lineEnd, point, 0.5) == ZynSegmentHit;
            };
            if (axis && const_cast<CZynChartAxis*>(axis)->IsAxisVisible() && isNear(from) && isNear(to))
                return true;
        }
        return false;
    };
    for (int i = 0; i < face.GetSize(); ++i) {
        // The remainder closes the ring: with four corners, the last side runs from 3 back to 0.
        const CZynPoint &from = face[i], &to = face[(i + 1) % face.GetSize()];
        if (!isAxisLine(from, to))
            m_pEngine->DrawLine(from, to, brush, width);
    }
}
