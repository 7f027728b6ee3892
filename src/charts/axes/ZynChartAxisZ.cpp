#include "charts/axes/ZynChartAxisZ.h"

// Not CZynChartAxisX: see the header.
IMPLEMENT_DYNCREATE(CZynChartAxisZ, CZynChartAxis)

CZynChartAxisZ::CZynChartAxisZ() = default;

CZynChartAxisZ::CZynChartAxisZ(int id, int position, CZynChartVisualObject* chart) : CZynChartAxisX(id, position, chart)
{
    CommonInit();
}

void CZynChartAxisZ::CommonInit() {}

BOOL CZynChartAxisZ::IsAxisVisible()
{
    return FALSE;
}

CZynChartAxis* CZynChartAxisZ::GetPerpendicularAxis()
{
    return nullptr;
}

BOOL CZynChartAxisZ::CalcMinMaxValues()
{
    return FALSE;
}

void CZynChartAxisZ::CalcMaxLabelSize(CZynGraphicsManager* manager) {}

void CZynChartAxisZ::FormatAxisValue(double value, CString& text) {}
