/*
 * Hosts a chart object in a window, and switches its 3D engine to mode 0 for as long as the chart
 * is being printed.
 */
#include "charts/ZynChartCtrl.h"

#include "charts/ZynChartDiagram3D.h"
#include "charts/ZynChartVisualObject.h"
#include "graphics/ZynEngine3D.h"

IMPLEMENT_DYNAMIC(CZynChartCtrl, CZynVisualCtrl)

CZynBaseVisualObject* CZynChartCtrl::CreateHostedObject()
{
    return new CZynChartVisualObject;
}

CZynChartVisualObject* CZynChartCtrl::GetChart()
{
    // The cast relies on CreateHostedObject, which makes this type.
    return static_cast<CZynChartVisualObject*>(GetHostedObject());
}

BOOL CZynChartCtrl::DoPrint(CDC* dc, CPrintInfo* info)
{
    // Paper has no depth buffer.
    CZynChartVisualObject* chart = GetChart();
    CZynEngine3D* engine = chart->IsChart3D() && chart->GetDiagram3D() ? chart->GetDiagram3D()->GetEngine3D() : nullptr;
    const int mode = engine ? engine->GetMode() : 0;
    if (mode == 0)
        return CZynVisualCtrl::DoPrint(dc, info);
    engine->SetMode(0);
    const BOOL result = CZynVisualCtrl::DoPrint(dc, info);
    // The screen gets its mode back whether printing succeeded or not.
    engine->SetMode(mode);
    return result;
}
