#include "diagram/ZynDiagramView.h"

#include "core/ZynWindowGuard.h"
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
    // What is being written belongs to what the document saves. One that closes looks for it itself, as it hears of the
    // change only afterwards.
    const BOOL saves = id == ID_FILE_SAVE || id == ID_FILE_SAVE_AS;
    CZynDiagramVisualContainer* diagram = GetDiagramContainer();
    if (saves && code == CN_COMMAND && !handlerInfo && diagram && diagram->IsInplaceEditing()) {
        const CZynWindowGuard guard(this);
        diagram->EndInplaceEdit(TRUE);
        if (!guard.IsAlive())
            return TRUE;
    }
    return CZynVisualContainerView::OnCmdMsg(id, code, extra, handlerInfo);
}
