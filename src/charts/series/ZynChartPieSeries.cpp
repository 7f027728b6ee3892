#include "charts/series/ZynChartPieSeries.h"

IMPLEMENT_DYNCREATE(CZynChartPieSeries, CZynChartPercentSeries)

CZynChartPieSeries::CZynChartPieSeries()
{
    CommonInit();
}

CZynChartPieSeries::CZynChartPieSeries(CZynChartVisualObject* chart, int category)
    : CZynChartPercentSeries(chart, category)
{
    CommonInit();
}

double CZynChartPieSeries::GetDataPointExplodeOffset(int index)
{
    return 0;
}

void CZynChartPieSeries::GetPieRect(CZynRect& rect, const CZynRect& cell, BOOL outsideLabels, double labelRoom) {}

void CZynChartPieSeries::CommonInit() {}
