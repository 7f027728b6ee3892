#include "diagram/ZynDiagramView.h"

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
