#include "charts/series/ZynChartAreaSeries.h"

IMPLEMENT_DYNCREATE(CZynChartAreaSeries, CZynChartSeries)

CZynChartAreaSeries::CZynChartAreaSeries()
{
    CommonInit();
}

CZynChartAreaSeries::CZynChartAreaSeries(CZynChartVisualObject* chart, int category, int type)
    : CZynChartSeries(chart, category, type)
{
    CommonInit();
}

CZynChartAreaSeries::CZynChartAreaSeries(CZynChartVisualObject* chart, const CString& name, const CZynColor& color,
                                         int category, int type)
    : CZynChartSeries(chart, name, color, category, type)
{
    CommonInit();
}

int CZynChartAreaSeries::AddDataPoint(CZynChartDataPoint* point)
{
    return CZynChartSeries::AddDataPoint(point);
}

BOOL CZynChartAreaSeries::SetDataPointValue(int index, double value, int valueIndex)
{
    return CZynChartSeries::SetDataPointValue(index, value, valueIndex);
}

void CZynChartAreaSeries::RecalcMinMaxValues()
{
    CZynChartSeries::RecalcMinMaxValues();
}

void CZynChartAreaSeries::ResetMinMaxValues()
{
    CZynChartSeries::ResetMinMaxValues();
}

int CZynChartAreaSeries::GetDefaultAnimationStyle()
{
    return 4;
}

void CZynChartAreaSeries::CommonInit() {}
