// Charts are flat so far: nothing here turns or draws anything yet.

#include "charts/ZynChartDiagram3D.h"

CZynChartDiagram3D::CZynChartDiagram3D() = default;

CZynChartDiagram3D::~CZynChartDiagram3D() = default;

void CZynChartDiagram3D::ResetDefaults() {}

void CZynChartDiagram3D::SetChart(CZynChartVisualObject* chart) {}

void CZynChartDiagram3D::SetPosition(double turn, double elevation, double perspective) {}

void CZynChartDiagram3D::SetDepth(double depth) {}

void CZynChartDiagram3D::SetZoom(double zoom) {}

void CZynChartDiagram3D::SetXAxisHorizontal(BOOL horizontal) {}

void CZynChartDiagram3D::SetRenderingType(int kind, int mode) {}

void CZynChartDiagram3D::SetWallMask(DWORD mask, BOOL redraw) {}

double CZynChartDiagram3D::GetTurn() const
{
    return 0;
}

double CZynChartDiagram3D::GetElevation() const
{
    return m_dblYRotation;
}

double CZynChartDiagram3D::GetDepthScale() const
{
    return 1;
}

BOOL CZynChartDiagram3D::IsWallVisible(int wall) const
{
    return FALSE;
}

CZynEngine3D* CZynChartDiagram3D::GetEngine3D()
{
    return nullptr;
}

void CZynChartDiagram3D::ReleaseEngine() {}

const CZynBrush& CZynChartDiagram3D::GetWallBrush(int wall, int role) const
{
    static const CZynBrush none;
    return none;
}

int CZynChartDiagram3D::FindAxisEdge(int axisId) const
{
    return -1;
}

CZynPoint CZynChartDiagram3D::GetAxisEdgePoint(int axisId, int which) const
{
    return {};
}

BOOL CZynChartDiagram3D::GetAxisLine(int axisId, CZynPoint& from, CZynPoint& to) const
{
    return FALSE;
}

void CZynChartDiagram3D::ProjectVector(CZynPoint& point, double zScale, const CZynPoint& center, BOOL toScreen) const {}

void CZynChartDiagram3D::ToScreen(CZynPoint& point, const CZynPoint& center) const {}

void CZynChartDiagram3D::FromScreen(CZynPoint& point, const CZynPoint& center) const {}

CZynPoint CZynChartDiagram3D::Unscale(const CZynPoint& vector) const
{
    return vector;
}

void CZynChartDiagram3D::ProjectShape(CZynChartShape3D* shape, BOOL withView) {}

void CZynChartDiagram3D::CollectWallSides(CPtrList& back, CPtrList& front) {}

void CZynChartDiagram3D::AdjustLayout(CZynGraphicsManager* manager, const CZynRect& plotArea) {}

void CZynChartDiagram3D::BeginDraw(CZynGraphicsManager* manager) {}

void CZynChartDiagram3D::EndDraw(const CZynRect& rect, CZynGraphicsManager* manager) {}

void CZynChartDiagram3D::DrawWalls(CZynGraphicsManager* manager, BOOL fill, BOOL outline) {}

void CZynChartDiagram3D::DrawSideWalls(CZynGraphicsManager* manager, BOOL fill, BOOL outline) {}

void CZynChartDiagram3D::DrawFloor(CZynGraphicsManager* manager, BOOL fill, BOOL outline) {}

void CZynChartDiagram3D::DrawWallShapes(CZynGraphicsManager* manager) {}

void CZynChartDiagram3D::DrawWall(CZynGraphicsManager* manager, int wall, BOOL fill, BOOL outline) {}

void CZynChartDiagram3D::DrawFaceOutline(CZynGraphicsManager* manager, const CZynPointsArray& face,
                                         const CZynBrush& brush, double width)
{
}

void CZynChartDiagram3D::OnMouseDown(const CZynPoint& point) {}

void CZynChartDiagram3D::OnMouseMove(const CZynPoint& point) {}

BOOL CZynChartDiagram3D::OnMouseWheel(const CZynPoint& point, short delta)
{
    return FALSE;
}

void CZynChartDiagram3D::StopRotation() {}
