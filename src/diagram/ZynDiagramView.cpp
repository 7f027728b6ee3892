/*
 * Fills a view with a diagram and stores the text under edit when the view is left or its document
 * is saved. Both paths go through the container's InterruptEdit; the saving path also delivers a
 * change message that still waits in the queue.
 */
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

// What was written is kept, as the next view may change the document, which fills this diagram anew.
void CZynDiagramView::OnActivateView(BOOL activate, CView* activateView, CView* deactiveView)
{
    CZynVisualContainerView::OnActivateView(activate, activateView, deactiveView);
    CZynDiagramVisualContainer* diagram = activate ? nullptr : GetDiagramContainer();
    if (diagram)
        diagram->InterruptEdit();
}

LRESULT CZynDiagramView::OnStoreWritten(WPARAM, LPARAM)
{
    CZynDiagramVisualContainer* diagram = GetDiagramContainer();
    // The handle is taken before the edit is interrupted, so that IsWindow can tell afterwards
    // whether the control outlived it.
    const HWND control = AfxGetSafeHwnd(GetControl());
    if (diagram)
        diagram->InterruptEdit(); // the user goes on after it is saved
    // NotifyItemChanged only posts its message. Dispatched here, it reaches its handler before
    // this method returns, and not some time after the save.
    MSG change;
    if (::IsWindow(control) &&
        ::PeekMessageW(&change, control, ZYLM_DIAGRAM_ITEM_CHANGED, ZYLM_DIAGRAM_ITEM_CHANGED, PM_REMOVE))
        ::DispatchMessageW(&change);
    return 0;
}
