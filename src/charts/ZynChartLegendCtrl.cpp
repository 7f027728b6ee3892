#include "charts/ZynChartLegendCtrl.h"

#include "charts/legend/ZynChartLegendVisualObject.h"

IMPLEMENT_DYNAMIC(CZynChartLegendCtrl, CZynVisualCtrl)

CZynBaseVisualObject* CZynChartLegendCtrl::CreateHostedObject()
{
    auto* legend = new CZynChartLegendVisualObject;
    legend->m_nDpi = 96; // its lengths; the window tells what they are to become
    return legend;
}

CZynChartLegendVisualObject* CZynChartLegendCtrl::GetLegend()
{
    return static_cast<CZynChartLegendVisualObject*>(GetHostedObject());
}
