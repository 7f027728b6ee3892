#include "charts/axes/ZynChartAxis.h"

BOOL CZynChartAxis::HitTest(const CZynPoint& point, CZynChartHitInfo* hit, DWORD mask)
{
    return FALSE;
}

BOOL CZynChartAxis::HitTestGridLines(const CZynPoint& point, CZynChartHitInfo* hit)
{
    return FALSE;
}

BOOL CZynChartAxis::HitTestAxisLine(const CZynPoint& point, double tolerance)
{
    return FALSE;
}

BOOL CZynChartAxis::HitTestAxisShape(const CZynPoint& point)
{
    return FALSE;
}

BOOL CZynChartAxis::HitTestAxisLabels(const CZynPoint& point)
{
    return FALSE;
}
