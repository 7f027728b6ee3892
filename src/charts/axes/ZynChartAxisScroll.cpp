#include "charts/axes/ZynChartAxis.h"

void CZynChartAxis::SetScrollRange(double a, double b, BOOL replace) {}

void CZynChartAxis::SaveState() {}

void CZynChartAxis::RestoreState() {}

BOOL CZynChartAxis::Scroll(double distance, BOOL inValues)
{
    return FALSE;
}

BOOL CZynChartAxis::ScrollTo(double value)
{
    return FALSE;
}

BOOL CZynChartAxis::Zoom(int steps, const CZynPoint& point)
{
    return FALSE;
}

void CZynChartAxis::UnZoom() {}

BOOL CZynChartAxis::CanZoom()
{
    return FALSE;
}

BOOL CZynChartAxis::CanScrollAxis()
{
    return FALSE;
}

BOOL CZynChartAxis::CanScroll()
{
    return FALSE;
}

BOOL CZynChartAxis::ShowScrollBar(BOOL show, BOOL redraw)
{
    return FALSE;
}

BOOL CZynChartAxis::IsScrollBarVisible()
{
    return FALSE;
}

void CZynChartAxis::UpdateScrollBarRects() {}

BOOL CZynChartAxis::DragThumbHandle(int handle, const CZynPoint& point, double grabOffset)
{
    return FALSE;
}

double CZynChartAxis::GetScrollBarSize(BOOL scaled) const
{
    return 0;
}

double CZynChartAxis::GetMinThumbSize(BOOL scaled) const
{
    return 0;
}
