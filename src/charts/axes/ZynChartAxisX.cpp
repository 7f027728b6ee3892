#include "charts/axes/ZynChartAxisX.h"

IMPLEMENT_DYNCREATE(CZynChartAxisX, CZynChartAxis)

CZynChartAxisX::CZynChartAxisX() = default;

CZynChartAxisX::CZynChartAxisX(int id, int position, CZynChartVisualObject* chart) : CZynChartAxis(id, position, chart)
{
    CommonInit();
}

void CZynChartAxisX::UpdateValueMode() {}

void CZynChartAxisX::CommonInit() {}

void CZynChartAxisX::Reset() {}

CZynChartAxis* CZynChartAxisX::GetPerpendicularAxis()
{
    return nullptr;
}

CZynChartAxis* CZynChartAxisX::GetOppositeAxis()
{
    return nullptr;
}

void CZynChartAxisX::GetPerpendicularAxes(CZynChartAxis*& primary, CZynChartAxis*& secondary) {}

BOOL CZynChartAxisX::IsLogScale()
{
    return FALSE;
}

BOOL CZynChartAxisX::CalcMinMaxValues()
{
    return FALSE;
}

void CZynChartAxisX::CalcDisplayRange(CZynGraphicsManager* manager, int unitCount) {}

void CZynChartAxisX::CalcMaxLabelSize(CZynGraphicsManager* manager) {}

void CZynChartAxisX::FormatAxisValue(double value, CString& text) {}

BOOL CZynChartAxisX::IsDisplayDataBetweenTickMarks()
{
    return FALSE;
}

BOOL CZynChartAxisX::CanDisplayDataBetweenTickMarks()
{
    return FALSE;
}

int CZynChartAxisX::GetUnitCountToDisplay(int hint)
{
    return 0;
}

BOOL CZynChartAxisX::IsScaleNumeric()
{
    return FALSE;
}
