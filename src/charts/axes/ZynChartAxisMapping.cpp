#include "charts/axes/ZynChartAxis.h"

double CZynChartAxis::ValueToPoint(double value, BOOL noCenter, BOOL raw)
{
    return 0;
}

CZynPoint CZynChartAxis::PointFromValue(double value, BOOL noCenter, BOOL onWall, BOOL raw)
{
    return {};
}

double CZynChartAxis::PointToValue(const CZynPoint& point, int rounding)
{
    return 0;
}

double CZynChartAxis::PointToValueInScrollRange(const CZynPoint& point, int rounding)
{
    return 0;
}

double CZynChartAxis::ValueSpanToSize(double span)
{
    return 0;
}

double CZynChartAxis::ValueToScene(double value, const CZynPoint& start, double length, BOOL center, int component,
                                   BOOL raw)
{
    return 0;
}

double CZynChartAxis::GetUnitSize()
{
    return 0;
}

double CZynChartAxis::GetAxisSize(BOOL in3D)
{
    return 0;
}

double CZynChartAxis::GetBaseUnitSize()
{
    return 0;
}

BOOL CZynChartAxis::IsChart3D() const
{
    return FALSE;
}

BOOL CZynChartAxis::IsPointOnAxis(const CZynPoint& point) const
{
    return FALSE;
}

BOOL CZynChartAxis::IsValueInBox3D(double coordinate) const
{
    return FALSE;
}
