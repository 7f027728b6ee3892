#include "charts/axes/ZynChartAxis.h"

BOOL CZynChartAxis::CalcMinMaxValues()
{
    return FALSE;
}

void CZynChartAxis::CalcDisplayRange(CZynGraphicsManager* manager, int unitCount) {}

void CZynChartAxis::UpdateDisplayedRange(BOOL fromData, double margin) {}

int CZynChartAxis::GetUnitCountToDisplay(int hint)
{
    return 0;
}

double CZynChartAxis::GetMajorUnit()
{
    return 0;
}

double CZynChartAxis::GetNiceUnit(double unit)
{
    return 0;
}

BOOL CZynChartAxis::SetFixedDisplayRange(double minimum, double maximum, double unit)
{
    return FALSE;
}

BOOL CZynChartAxis::SetFixedMinimum(double value, BOOL keepScrollRange)
{
    return FALSE;
}

BOOL CZynChartAxis::SetFixedMaximum(double value, BOOL keepScrollRange)
{
    return FALSE;
}

void CZynChartAxis::ResetRange() {}

void CZynChartAxis::SetMajorUnit(double unit, BOOL fixed) {}

void CZynChartAxis::SetFixedIntervalWidth(int width, int points) {}

void CZynChartAxis::SetIndexedSeries(CZynChartSeries* series) {}

BOOL CZynChartAxis::IsIndexedMode()
{
    return FALSE;
}

BOOL CZynChartAxis::AllowsNegativeInIntervalMode()
{
    return FALSE;
}

double CZynChartAxis::GetLogValue(double value, BOOL toLog) const
{
    return 0;
}

double CZynChartAxis::GetValueTolerance() const
{
    return 0;
}

int CZynChartAxis::GetIntervalOffsetUnits() const
{
    return 0;
}

BOOL CZynChartAxis::SetDisplayDataBetweenTickMarks(BOOL on, BOOL redraw)
{
    return FALSE;
}
