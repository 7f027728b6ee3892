#include "charts/shapes3d/ZynChartShape3DCube.h"

IMPLEMENT_DYNCREATE(CZynChartShape3DCube, CZynChartShape3D)

CZynChartShape3DCube::CZynChartShape3DCube() = default;

CZynChartShape3DCube::CZynChartShape3DCube(const CZynPoint& topLeft, const CZynPoint& topRight,
                                           const CZynPoint& bottomLeft, const CZynPoint& bottomRight,
                                           double centerDepth, double depth)
{
    SetBox(topLeft, topRight, bottomLeft, bottomRight, centerDepth, depth);
}

void CZynChartShape3DCube::CopyFrom(const CZynChartShape3D& other) {}

void CZynChartShape3DCube::SetBox(const CZynPoint& topLeft, const CZynPoint& topRight, const CZynPoint& bottomLeft,
                                  const CZynPoint& bottomRight, double centerDepth, double depth)
{
}

void CZynChartShape3DCube::SetBoxFromRect(const CZynRect& rect, double centerDepth, double depth) {}

void CZynChartShape3DCube::SetBoxFromSegment(const CZynPoint& from, const CZynPoint& to, double thickness,
                                             double centerDepth, double depth)
{
}

void CZynChartShape3DCube::FlipVertices(BOOL topToBottom) {}

void CZynChartShape3DCube::ScaleDepth(double factor) {}
