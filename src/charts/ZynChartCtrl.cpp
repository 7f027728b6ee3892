#include "charts/ZynChartCtrl.h"

IMPLEMENT_DYNAMIC(CZynChartCtrl, CZynVisualCtrl)

CZynChartVisualObject* CZynChartCtrl::GetChart()
{
    return nullptr;
}

BOOL CZynChartCtrl::DoPrint(CDC* dc, CPrintInfo* info)
{
    return CZynVisualCtrl::DoPrint(dc, info);
}

CZynBaseVisualObject* CZynChartCtrl::CreateHostedObject()
{
    return nullptr;
}
