#include "charts/ZynChartLegendCtrl.h"

#include "charts/legend/ZynChartLegendVisualObject.h"

IMPLEMENT_DYNAMIC(CZynChartLegendCtrl, CZynVisualCtrl)

CZynBaseVisualObject* CZynChartLegendCtrl::CreateHostedObject()
{
    return new CZynChartLegendVisualObject;
}

CZynChartLegendVisualObject* CZynChartLegendCtrl::GetLegend()
{
    return static_cast<CZynChartLegendVisualObject*>(GetHostedObject());
}
