#include "charts/axes/ZynChartAxisY.h"

IMPLEMENT_DYNCREATE(CZynChartAxisY, CZynChartAxis)

CZynChartAxisY::CZynChartAxisY() = default;

CZynChartAxisY::CZynChartAxisY(int id, int position, CZynChartVisualObject* chart) : CZynChartAxis(id, position, chart)
{
    CommonInit();
}

void CZynChartAxisY::CommonInit() {}

CZynChartAxis* CZynChartAxisY::GetPerpendicularAxis()
{
    return nullptr;
}

CZynChartAxis* CZynChartAxisY::GetOppositeAxis()
{
    return nullptr;
}

void CZynChartAxisY::GetPerpendicularAxes(CZynChartAxis*& primary, CZynChartAxis*& secondary) {}

BOOL CZynChartAxisY::CalcMinMaxValues()
{
    return FALSE;
}

void CZynChartAxisY::FormatAxisValue(double value, CString& text) {}

int CZynChartAxisY::GetMaxUnitCount()
{
    return 0;
}

int CZynChartAxisY::GetUnitCountToDisplay(int hint)
{
    return 0;
}
