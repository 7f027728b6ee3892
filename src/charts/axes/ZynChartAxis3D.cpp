#include "charts/axes/ZynChartAxis.h"

void CZynChartAxis::UpdateAxisPos3D(const CZynRect& plotArea, BOOL fixed) {}

CZynPoint CZynChartAxis::GetPoint3D(double coordinate, BOOL onWall)
{
    return {};
}

void CZynChartAxis::GetGridLinePoints3D(double value, CZynPoint& first, CZynPoint& second) {}

CZynRect CZynChartAxis::CalcLabelRect3D(const CZynPoint& anchor, const CZynSize& size)
{
    return {};
}

void CZynChartAxis::OnDrawAxisName3D(CZynGraphicsManager* manager) {}

void CZynChartAxis::OnDrawAxisOnWall(CZynGraphicsManager* manager, const CZynChartSide3D& face) {}

void CZynChartAxis::OnFillInterlaceOnWall(CZynGraphicsManager* manager, const CZynChartSide3D& face, BOOL firstWall) {}

void CZynChartAxis::OnDrawGridLinesOnWall(CZynGraphicsManager* manager, const CZynChartSide3D& face, BOOL firstWall) {}
