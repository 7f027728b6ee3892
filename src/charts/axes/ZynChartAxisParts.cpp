#include "charts/axes/ZynChartAxis.h"

CZynRect CZynChartAxis::CollectPlotRects(CArray<CZynRect, const CZynRect&>& rects)
{
    return {};
}

CZynChartAxis* CZynChartAxis::Split(double percent, int gap, CRuntimeClass* axisClass, BOOL farEnd)
{
    return nullptr;
}

BOOL CZynChartAxis::CanResize(const CZynPoint& offset, BOOL atEnd)
{
    return FALSE;
}

void CZynChartAxis::SetAxisOffsets(double start, double end, int gap) {}

double CZynChartAxis::GetAxisPartGap() const
{
    return 0;
}

BOOL CZynChartAxis::UpdateAxisOffsets(const CZynPoint& offset, BOOL atEnd, const CZynRect& plotArea)
{
    return FALSE;
}
