#include "diagram/ZynDiagramVisualContainerCtrl.h"

#include "bars/toolbars/MenuKeys.h"
#include "core/ZynCommonTools.h"
#include "core/ZynWindowGuard.h"
#include "diagram/ZynDiagramVisualContainer.h"

IMPLEMENT_DYNCREATE(CZynDiagramVisualContainerCtrl, CZynVisualContainerCtrl)

BEGIN_MESSAGE_MAP(CZynDiagramVisualContainerCtrl, CZynVisualContainerCtrl)
ON_WM_SETFOCUS()
END_MESSAGE_MAP()

CZynDiagramVisualContainerCtrl::CZynDiagramVisualContainerCtrl()
{
    m_pContainerClass = RUNTIME_CLASS(CZynDiagramVisualContainer);
}

BOOL CZynDiagramVisualContainerCtrl::PreTranslateMessage(MSG* message)
{
    auto* diagram = DYNAMIC_DOWNCAST(CZynDiagramVisualContainer, GetVisualContainer());
    if (!diagram || !diagram->IsInplaceEditing())
        return CZynVisualContainerCtrl::PreTranslateMessage(message);
    CWnd* edit = diagram->GetInplaceEditWnd();
    const BOOL isTyped = message->message == WM_KEYDOWN && !AreKeysForMenu(message->hwnd);
    if (isTyped && diagram->OnEditKey(*message))
        return TRUE;
    // Frames have commands for the keys of the clipboard.
    if (isTyped && edit && message->hwnd == edit->m_hWnd &&
        CZynCommonTools::ProcessEditKey(edit, UINT(message->wParam), TRUE))
        return TRUE;
    const BOOL isPress =
        message->message == WM_LBUTTONDOWN || message->message == WM_RBUTTONDOWN || message->message == WM_MBUTTONDOWN;
    if (isPress && edit && message->hwnd != edit->m_hWnd && !diagram->EndInplaceEdit(TRUE))
        return TRUE; // the user has to write something else first
    return CZynVisualContainerCtrl::PreTranslateMessage(message);
}

// Back from another window, the user goes on with the text.
void CZynDiagramVisualContainerCtrl::OnSetFocus(CWnd* oldWnd)
{
    const CZynWindowGuard guard(this);
    CZynVisualContainerCtrl::OnSetFocus(oldWnd);
    auto* diagram = guard.IsAlive() ? DYNAMIC_DOWNCAST(CZynDiagramVisualContainer, GetVisualContainer()) : nullptr;
    CWnd* edit = diagram && diagram->IsInplaceEditing() ? diagram->GetInplaceEditWnd() : nullptr;
    if (AfxGetSafeHwnd(edit))
        edit->SetFocus();
}
