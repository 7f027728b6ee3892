#include "charts/axes/ZynChartAxis.h"

IMPLEMENT_DYNCREATE(CZynChartAxis, CObject)

CZynChartAxis::CZynChartAxis() = default;

CZynChartAxis::CZynChartAxis(int id, int position, CZynChartVisualObject* chart) : axisId(id), ownerChart(chart)
{
    SetDefaultPosition(position);
}

CZynChartAxis::~CZynChartAxis() = default;

void CZynChartAxis::CommonInit() {}

void CZynChartAxis::Reset() {}

void CZynChartAxis::SetDefaultPosition(int position) {}

BOOL CZynChartAxis::IsAxisVisible()
{
    return FALSE;
}

BOOL CZynChartAxis::HasVisibleSeries()
{
    return FALSE;
}

BOOL CZynChartAxis::CanShowLabels()
{
    return FALSE;
}

BOOL CZynChartAxis::IsCustom() const
{
    return FALSE;
}

double CZynChartAxis::GetScaleAlong() const
{
    return 0;
}

double CZynChartAxis::GetScaleAcross() const
{
    return 0;
}

void CZynChartAxis::GetPerpendicularAxes(CZynChartAxis*& primary, CZynChartAxis*& secondary) {}
