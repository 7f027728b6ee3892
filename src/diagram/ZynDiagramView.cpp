#include "diagram/ZynDiagramView.h"

#include "core/StoreBeforeSaving.h"
#include "core/ZynMessages.h"
#include "diagram/ZynDiagramVisualContainer.h"
#include "diagram/ZynDiagramVisualContainerCtrl.h"
#include "platform/mfc/DocumentMessages.h"

IMPLEMENT_DYNCREATE(CZynDiagramView, CZynVisualContainerView)

BEGIN_MESSAGE_MAP(CZynDiagramView, CZynVisualContainerView)
ON_MESSAGE(WM_STOREWRITTEN, &CZynDiagramView::OnStoreWritten)
END_MESSAGE_MAP()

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

// The document hears of the change before it is saved or asks whether it has to be.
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

BOOL CZynDiagramView::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo)
{
    return !StoreBeforeSaving(*this, id, code, handlerInfo, [this] { OnStoreWritten(0, 0); }) ||
           CZynVisualContainerView::OnCmdMsg(id, code, extra, handlerInfo);
}
