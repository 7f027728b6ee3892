#include "charts/axes/ZynChartAxisPolarY.h"

IMPLEMENT_DYNCREATE(CZynChartAxisPolarY, CZynChartAxisY)

CZynChartAxisPolarY::CZynChartAxisPolarY() = default;

CZynChartAxisPolarY::CZynChartAxisPolarY(int id, int position, CZynChartVisualObject* chart)
    : CZynChartAxisY(id, position, chart)
{
    CommonInit();
}

void CZynChartAxisPolarY::CommonInit() {}

CZynChartAxis* CZynChartAxisPolarY::GetPerpendicularAxis()
{
    return nullptr;
}

BOOL CZynChartAxisPolarY::IsVertical() const
{
    return TRUE;
}

void CZynChartAxisPolarY::UpdateAxisPos(const CZynRect& area) {}

void CZynChartAxisPolarY::CalcAxisPos(const CZynRect& area, BOOL keepPrevious) {}

void CZynChartAxisPolarY::CalcLabelsRect(const CZynRect& area) {}

double CZynChartAxisPolarY::PointToValue(const CZynPoint& point, int rounding)
{
    return 0;
}

BOOL CZynChartAxisPolarY::HitTestGridLines(const CZynPoint& point, CZynChartHitInfo* hit)
{
    return FALSE;
}

void CZynChartAxisPolarY::OnDraw(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartAxisPolarY::OnDrawMajorGridLines(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartAxisPolarY::OnDrawMinorGridLines(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartAxisPolarY::OnFillInterlace(CZynGraphicsManager* manager, const CZynRect& rect) {}

CZynRect CZynChartAxisPolarY::GetAxisPlotRect()
{
    return {};
}

CZynRect CZynChartAxisPolarY::CollectPlotRects(CArray<CZynRect, const CZynRect&>& rects)
{
    return {};
}
