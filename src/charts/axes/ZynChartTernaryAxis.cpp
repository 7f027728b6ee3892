#include "charts/axes/ZynChartTernaryAxis.h"

IMPLEMENT_DYNCREATE(CZynChartTernaryAxis, CZynChartAxis)

CZynChartTernaryAxis::CZynChartTernaryAxis() = default;

CZynChartTernaryAxis::CZynChartTernaryAxis(int id, int position, CZynChartVisualObject* chart)
    : CZynChartAxis(id, position, chart)
{
    CommonInit();
}

CZynPoint CZynChartTernaryAxis::ComponentsToPoint(const CZynChartValueArray& values) const
{
    return {};
}

void CZynChartTernaryAxis::OnDrawGridLine(CZynGraphicsManager* manager, double value, BOOL major) {}

void CZynChartTernaryAxis::CommonInit() {}

CZynChartAxis* CZynChartTernaryAxis::GetPerpendicularAxis()
{
    return nullptr;
}

void CZynChartTernaryAxis::UpdateDisplayedRange(BOOL fromData, double margin) {}

void CZynChartTernaryAxis::CalcAxisPos(const CZynRect& area, BOOL keepPrevious) {}

BOOL CZynChartTernaryAxis::CalcMinMaxValues()
{
    return TRUE;
}

void CZynChartTernaryAxis::CalcTitleRect(CZynGraphicsManager* manager, CZynRect& area, const CZynRect& outer,
                                         BOOL secondPass)
{
}

void CZynChartTernaryAxis::FormatAxisValue(double value, CString& text) {}

double CZynChartTernaryAxis::PointToValue(const CZynPoint& point, int rounding)
{
    return 0;
}

BOOL CZynChartTernaryAxis::HitTestGridLines(const CZynPoint& point, CZynChartHitInfo* hit)
{
    return FALSE;
}

void CZynChartTernaryAxis::OnDraw(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartTernaryAxis::OnDrawMajorGridLines(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartTernaryAxis::OnDrawMinorGridLines(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartTernaryAxis::OnDrawAxisLabels(CZynGraphicsManager* manager, const CZynRect& rect) {}
