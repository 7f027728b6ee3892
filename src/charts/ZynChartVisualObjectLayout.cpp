#include "charts/ZynChartVisualObject.h"

void CZynChartVisualObject::RecalcLayout(CZynGraphicsManager* manager) {}

void CZynChartVisualObject::OnAfterRecalcLayout(CZynGraphicsManager* manager) {}

CZynRect CZynChartVisualObject::GetChartAreaPadding(BOOL scaled) const
{
    return {};
}

CZynSize CZynChartVisualObject::GetTitleMargin(BOOL scaled) const
{
    return {};
}

CZynSize CZynChartVisualObject::GetLegendMargin(BOOL scaled) const
{
    return {};
}

CZynSize CZynChartVisualObject::GetLegendInnerMargin(BOOL scaled) const
{
    return {};
}

CZynSize CZynChartVisualObject::GetDataTableMargin(BOOL scaled) const
{
    return {};
}

BOOL CZynChartVisualObject::OnCalcLegendRect(CZynGraphicsManager* manager, CZynRect& rect)
{
    return FALSE;
}

BOOL CZynChartVisualObject::OnCalcTitleRect(CZynRect& rect)
{
    return FALSE;
}

BOOL CZynChartVisualObject::OnCalcPlotArea(CZynRect& rect)
{
    return FALSE;
}

void CZynChartVisualObject::AssignBarGroups() {}

BOOL CZynChartVisualObject::OnCalcScreenPositions(CZynGraphicsManager* manager, BOOL recalc)
{
    return FALSE;
}

CZynSize CZynChartVisualObject::CalcTitleSize(CZynGraphicsManager* manager)
{
    return {};
}

BOOL CZynChartVisualObject::CalcDataTableSize(CZynGraphicsManager* manager, double& header, double& total, double& row,
                                              double& key)
{
    return FALSE;
}

CZynSize CZynChartVisualObject::CalcAxisNameSize(CZynGraphicsManager* manager, const CZynChartAxis* axis)
{
    return {};
}

BOOL CZynChartVisualObject::GetAxisNameRect(const CZynChartAxis* axis, CZynRect& rect)
{
    return FALSE;
}

double CZynChartVisualObject::GetMaxAxisThickness()
{
    return 0;
}

CZynSize CZynChartVisualObject::OnGetTextSize(CZynGraphicsManager* manager, const CString& text,
                                              const CZynTextFormat& format, double maxWidth)
{
    return {};
}

CZynSize CZynChartVisualObject::GetAxisLabelSize(CZynGraphicsManager* manager, const CZynChartAxis* axis, double value,
                                                 const CString& text, const CZynTextFormat& format)
{
    return {};
}

BOOL CZynChartVisualObject::OnCalcDataLabelSize(CZynGraphicsManager* manager, const CString& text,
                                                const CZynChartSeries* series, int index, CZynSize& size)
{
    return FALSE;
}
