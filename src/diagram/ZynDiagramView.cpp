#include "diagram/ZynDiagramView.h"

#include "core/ZynMessages.h"
#include "diagram/ZynDiagramVisualContainer.h"
#include "diagram/ZynDiagramVisualContainerCtrl.h"

IMPLEMENT_DYNCREATE(CZynDiagramView, CZynVisualContainerView)

CWnd* CZynDiagramView::CreateControl(UINT id)
{
    CWnd* control = CZynVisualContainerView::CreateControl(id);
    if (auto* host = DYNAMIC_DOWNCAST(CZynVisualContainerCtrl, control); host && host->GetVisualContainer())
        host->GetVisualContainer()->EnableScrollBars(TRUE);
    return control;
}

CZynVisualContainerCtrl* CZynDiagramView::CreateContainerCtrl()
{
    return new CZynDiagramVisualContainerCtrl;
}

CZynDiagramVisualContainer* CZynDiagramView::GetDiagramContainer() const
{
    return DYNAMIC_DOWNCAST(CZynDiagramVisualContainer, GetVisualContainer());
}

LRESULT CZynDiagramView::OnStoreWritten(WPARAM, LPARAM)
{
    CZynDiagramVisualContainer* diagram = GetDiagramContainer();
    const HWND control = AfxGetSafeHwnd(GetControl());
    MSG change;
    if (diagram && diagram->IsInplaceEditing() && diagram->EndInplaceEdit(TRUE) && ::IsWindow(control) &&
        ::PeekMessageW(&change, control, ZYLM_DIAGRAM_ITEM_CHANGED, ZYLM_DIAGRAM_ITEM_CHANGED, PM_REMOVE))
        ::DispatchMessageW(&change);
    return 0;
}
