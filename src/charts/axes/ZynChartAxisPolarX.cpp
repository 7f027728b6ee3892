#include "charts/axes/ZynChartAxisPolarX.h"

IMPLEMENT_DYNCREATE(CZynChartAxisPolarX, CZynChartAxisX)

CZynChartAxisPolarX::CZynChartAxisPolarX() = default;

CZynChartAxisPolarX::CZynChartAxisPolarX(int id, int position, CZynChartVisualObject* chart)
    : CZynChartAxisX(id, position, chart)
{
    CommonInit();
}

CZynPoint CZynChartAxisPolarX::CalcPointOnCircle(const CZynPoint& center, double radiusX, double radiusY,
                                                 double angle) const
{
    return center;
}

double CZynChartAxisPolarX::GetAngleOfIndex(int index) const
{
    return 0;
}

double CZynChartAxisPolarX::GetPolarCenter(CZynPoint& center) const
{
    return 0;
}

double CZynChartAxisPolarX::GetCircumference()
{
    return 0;
}

void CZynChartAxisPolarX::CommonInit() {}

CZynChartAxis* CZynChartAxisPolarX::GetPerpendicularAxis()
{
    return nullptr;
}

void CZynChartAxisPolarX::CalcDisplayRange(CZynGraphicsManager* manager, int unitCount) {}

void CZynChartAxisPolarX::UpdateDisplayedRange(BOOL fromData, double margin) {}

double CZynChartAxisPolarX::PointToValue(const CZynPoint& point, int rounding)
{
    return 0;
}

BOOL CZynChartAxisPolarX::IsDisplayDataBetweenTickMarks()
{
    return FALSE;
}

void CZynChartAxisPolarX::SetMajorUnit(double unit, BOOL fixed) {}

double CZynChartAxisPolarX::GetDrawingAngle(double value)
{
    return 0;
}

BOOL CZynChartAxisPolarX::HitTest(const CZynPoint& point, CZynChartHitInfo* hit, DWORD mask)
{
    return FALSE;
}

BOOL CZynChartAxisPolarX::HitTestGridLines(const CZynPoint& point, CZynChartHitInfo* hit)
{
    return FALSE;
}

BOOL CZynChartAxisPolarX::HitTestAxisLine(const CZynPoint& point, double tolerance)
{
    return FALSE;
}

BOOL CZynChartAxisPolarX::HitTestAxisLabels(const CZynPoint& point)
{
    return FALSE;
}

void CZynChartAxisPolarX::OnDraw(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartAxisPolarX::OnDrawMajorGridLines(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartAxisPolarX::OnDrawMinorGridLines(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartAxisPolarX::OnDrawAxisLabels(CZynGraphicsManager* manager, const CZynRect& rect) {}

void CZynChartAxisPolarX::OnFillInterlace(CZynGraphicsManager* manager, const CZynRect& rect) {}

CZynRect CZynChartAxisPolarX::GetAxisPlotRect()
{
    return {};
}

CZynRect CZynChartAxisPolarX::CollectPlotRects(CArray<CZynRect, const CZynRect&>& rects)
{
    return {};
}
