#include "charts/shapes3d/ZynChartShape3DWall.h"

IMPLEMENT_DYNCREATE(CZynChartShape3DWall, CZynChartShape3DCube)

CZynChartShape3DWall::CZynChartShape3DWall() = default;

void CZynChartShape3DWall::BuildWall(int kind, double thickness, double heightExtension, double sideExtension) {}

BOOL CZynChartShape3DWall::GetAxisEdge(int axisId, CZynPoint& from, CZynPoint& to) const
{
    return FALSE;
}
