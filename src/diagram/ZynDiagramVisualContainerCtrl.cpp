#include "diagram/ZynDiagramVisualContainerCtrl.h"

#include "diagram/ZynDiagramVisualContainer.h"

IMPLEMENT_DYNCREATE(CZynDiagramVisualContainerCtrl, CZynVisualContainerCtrl)

CZynDiagramVisualContainerCtrl::CZynDiagramVisualContainerCtrl()
{
    m_pContainerClass = RUNTIME_CLASS(CZynDiagramVisualContainer);
}

BOOL CZynDiagramVisualContainerCtrl::PreTranslateMessage(MSG* message)
{
    auto* diagram = DYNAMIC_DOWNCAST(CZynDiagramVisualContainer, GetVisualContainer());
    if (!diagram || !diagram->IsInplaceEditing())
        return CZynVisualContainerCtrl::PreTranslateMessage(message);
    if (message->message == WM_KEYDOWN && diagram->OnEditKey(*message))
        return TRUE;
    const BOOL isPress =
        message->message == WM_LBUTTONDOWN || message->message == WM_RBUTTONDOWN || message->message == WM_MBUTTONDOWN;
    const CWnd* edit = diagram->GetInplaceEditWnd();
    if (isPress && edit && message->hwnd != edit->m_hWnd && !diagram->EndInplaceEdit(TRUE))
        return TRUE; // the user has to write something else first
    return CZynVisualContainerCtrl::PreTranslateMessage(message);
}
