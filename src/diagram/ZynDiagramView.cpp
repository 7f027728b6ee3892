#include "diagram/ZynDiagramView.h"

#include "core/StoreBeforeSaving.h"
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

BOOL CZynDiagramView::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo)
{
    const auto store = [this, id] {
        // A document that closes looks for it itself, as it hears of the change only afterwards.
        CZynDiagramVisualContainer* diagram = id != ID_FILE_CLOSE ? GetDiagramContainer() : nullptr;
        if (diagram && diagram->IsInplaceEditing())
            diagram->EndInplaceEdit(TRUE);
    };
    return !StoreBeforeSaving(*this, id, code, handlerInfo, store) ||
           CZynVisualContainerView::OnCmdMsg(id, code, extra, handlerInfo);
}
