#include "charts/view/ZynChartView.h"

IMPLEMENT_DYNCREATE(CZynChartView, CZynScrollView)

CZynChartView::CZynChartView() = default;

CZynChartView::~CZynChartView() = default;

CZynChartCtrl* CZynChartView::CreateChartCtrl()
{
    return nullptr;
}

CZynChartLegendCtrl* CZynChartView::CreateLegendCtrl()
{
    return nullptr;
}

void CZynChartView::AdjustLayout(int cx, int cy) {}

CZynChartVisualObject* CZynChartView::GetChart()
{
    return nullptr;
}

COLORREF CZynChartView::GetBackgroundColor()
{
    return COLORREF(-1);
}
