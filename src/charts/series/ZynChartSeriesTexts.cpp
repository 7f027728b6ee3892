#include "charts/series/ZynChartSeries.h"

BOOL CZynChartSeries::SetDataPointText(int index, const CString& text)
{
    return FALSE;
}

BOOL CZynChartSeries::GetDataPointText(int index, CString& text)
{
    return FALSE;
}

CString CZynChartSeries::GetDataPointCategoryName(int index)
{
    return {};
}

BOOL CZynChartSeries::SetDataPointCategoryName(const CString& name, int index)
{
    return FALSE;
}

BOOL CZynChartSeries::GetDataPointLabelText(int index, DWORD flags, CString& text)
{
    return FALSE;
}

BOOL CZynChartSeries::GetDataPointTableText(int index, CString& text, int decimals)
{
    return FALSE;
}

BOOL CZynChartSeries::GetDataPointTooltip(int index, CString& title, CString& text)
{
    return FALSE;
}

void CZynChartSeries::GetDataPointDisplayName(int index, CString& text) {}

BOOL CZynChartSeries::IsInLegend()
{
    return TRUE;
}

int CZynChartSeries::GetLegendEntryCount()
{
    return 1;
}

BOOL CZynChartSeries::IsDataPointVisible(int index)
{
    return FALSE;
}

BOOL CZynChartSeries::HitTest(const CZynPoint& point, CZynChartHitInfo* hit, DWORD mask)
{
    return FALSE;
}

BOOL CZynChartSeries::HitTestDataPoint(const CZynPoint& point, CZynChartHitInfo* hit)
{
    return FALSE;
}

BOOL CZynChartSeries::HitTestDataLabel(const CZynPoint& point, CZynChartHitInfo* hit)
{
    return FALSE;
}

BOOL CZynChartSeries::HitTestSeriesArea(const CZynPoint& point, CZynChartHitInfo* hit)
{
    return FALSE;
}
