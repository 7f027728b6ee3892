#include "charts/series/ZynChartDoughnutSeries.h"

IMPLEMENT_DYNCREATE(CZynChartDoughnutSeries, CZynChartPieSeries)

CZynChartDoughnutSeries::CZynChartDoughnutSeries() = default;

CZynChartDoughnutSeries::CZynChartDoughnutSeries(CZynChartVisualObject* chart, int category)
    : CZynChartPieSeries(chart, category)
{
}

double CZynChartDoughnutSeries::GetExplodeOffset()
{
    return CZynChartPieSeries::GetExplodeOffset();
}

void CZynChartDoughnutSeries::AdjustRingRadii(double& radiusX, double& radiusY) {}

BOOL CZynChartDoughnutSeries::IsAltDoughnut()
{
    return FALSE;
}
