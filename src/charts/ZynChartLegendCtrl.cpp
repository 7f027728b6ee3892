/*
 * Puts a legend's visual object into a window of its own and has the parent chart view redo its
 * layout when that window is shown or hidden.
 */
#include "charts/ZynChartLegendCtrl.h"

#include "charts/legend/ZynChartLegendVisualObject.h"
#include "charts/view/ZynChartView.h"

IMPLEMENT_DYNAMIC(CZynChartLegendCtrl, CZynVisualCtrl)

BEGIN_MESSAGE_MAP(CZynChartLegendCtrl, CZynVisualCtrl)
ON_WM_WINDOWPOSCHANGED()
END_MESSAGE_MAP()

CZynBaseVisualObject* CZynChartLegendCtrl::CreateHostedObject()
{
    return new CZynChartLegendVisualObject;
}

CZynChartLegendVisualObject* CZynChartLegendCtrl::GetLegend()
{
    // The cast is unchecked, so an override of CreateHostedObject must still create this type.
    return static_cast<CZynChartLegendVisualObject*>(GetHostedObject());
}

// The chart beside it has the room of a hidden legend.
void CZynChartLegendCtrl::OnWindowPosChanged(WINDOWPOS* position)
{
    CZynVisualCtrl::OnWindowPosChanged(position);
    auto* view = DYNAMIC_DOWNCAST(CZynChartView, GetParent());
    // Plain moves and sizes stop here and start no new layout.
    if (!view || !(position->flags & (SWP_SHOWWINDOW | SWP_HIDEWINDOW)))
        return;
    CRect client;
    view->GetClientRect(client);
    view->AdjustLayout(client.Width(), client.Height());
}
