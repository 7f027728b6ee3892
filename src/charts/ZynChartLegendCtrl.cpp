#include "charts/ZynChartLegendCtrl.h"

IMPLEMENT_DYNAMIC(CZynChartLegendCtrl, CZynVisualCtrl)

CZynChartLegendVisualObject* CZynChartLegendCtrl::GetLegend()
{
    return nullptr;
}

CZynBaseVisualObject* CZynChartLegendCtrl::CreateHostedObject()
{
    return nullptr;
}
