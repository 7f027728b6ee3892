#include "charts/axes/ZynChartAxis.h"

BOOL CZynChartAxis::CanDisplayScaleBreaks()
{
    return FALSE;
}

void CZynChartAxis::UpdateScaleBreaks() {}

void CZynChartAxis::CreateSegmentsFromBreaks() {}

BOOL CZynChartAxis::HasScaleBreaks() const
{
    return FALSE;
}

int CZynChartAxis::GetVisibleSegmentCount() const
{
    return 0;
}

void CZynChartAxis::CalcSegmentPositions() {}

void CZynChartAxis::CalcSegmentRanges(CZynGraphicsManager* manager) {}

void CZynChartAxis::CalcSegmentLabelSizes(CZynGraphicsManager* manager) {}

double CZynChartAxis::ValueToPointWithBreaks(double value, BOOL noCenter)
{
    return 0;
}

double CZynChartAxis::PointToValueWithBreaks(const CZynPoint& point, int rounding)
{
    return 0;
}

BOOL CZynChartAxis::FindSegmentByValue(double value, const CZynChartAxisSegment*& segment) const
{
    return FALSE;
}

BOOL CZynChartAxis::FindSegmentByPoint(const CZynPoint& point, const CZynChartAxisSegment*& segment, int& index) const
{
    return FALSE;
}

BOOL CZynChartAxis::FindScaleBreak(double value, const CZynChartAxisScaleBreak*& scaleBreak, int& index) const
{
    return FALSE;
}

BOOL CZynChartAxis::GetScaleBreakAtPoint(const CZynPoint& point, CZynChartAxisScaleBreak& scaleBreak, int& index) const
{
    return FALSE;
}

void CZynChartAxis::OnDrawScaleBreaks(CZynGraphicsManager* manager, const CZynRect& rect) {}
