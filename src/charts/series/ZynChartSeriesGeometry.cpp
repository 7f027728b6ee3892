#include "charts/series/ZynChartSeries.h"

CZynRect CZynChartSeries::GetDataPointScreenRect(int index)
{
    return {};
}

void CZynChartSeries::SetDataPointScreenRect(int index, const CZynRect& rect) {}

CZynRect CZynChartSeries::GetDataPointLabelRect(int index)
{
    return {};
}

void CZynChartSeries::SetDataPointLabelRect(int index, const CZynRect& rect) {}

BOOL CZynChartSeries::GetDataPointLabelConnector(int index, CZynPoint& start, CZynPoint& anchor, CZynPoint& end)
{
    return FALSE;
}

void CZynChartSeries::SetDataPointLabelConnector(int index, const CZynPoint& start, const CZynPoint& anchor,
                                                 const CZynPoint& end)
{
}

double CZynChartSeries::GetDataPointLabelAngle(int index)
{
    return 0;
}

double CZynChartSeries::GetDataPointLabelDistance(int index)
{
    return 0;
}

void CZynChartSeries::SetDataPointLabelWrapped(BOOL wrapped, int index) {}

BOOL CZynChartSeries::IsDataPointLabelWrapped(int index)
{
    return FALSE;
}

CZynChartShape3D* CZynChartSeries::GetDataPointShape3D(int index)
{
    return nullptr;
}

void CZynChartSeries::SetDataPointShape3D(CZynChartShape3D* shape, int index) {}

BOOL CZynChartSeries::SetDataPointShape3D(const CZynChartShape3D& shape, int index)
{
    return FALSE;
}

void CZynChartSeries::ResetShapes3D() {}
