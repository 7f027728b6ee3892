/*
 * Stands between the window's messages and the diagram while a text is edited. Keys and clicks
 * pass PreTranslateMessage before the edit box or another window gets them. When the focus goes
 * elsewhere in the program or the resolution changes, the edit is interrupted; when the focus
 * comes back, the control posts a command to itself that lets typing go on.
 */
#include "diagram/ZynDiagramVisualContainerCtrl.h"

#include "bars/toolbars/MenuKeys.h"
#include "core/ZynCommonTools.h"
#include "core/ZynWindowGuard.h"
#include "diagram/ZynDiagramVisualContainer.h"
#include "diagram/ZynDiagramVisualObject.h"

IMPLEMENT_DYNCREATE(CZynDiagramVisualContainerCtrl, CZynVisualContainerCtrl)

BEGIN_MESSAGE_MAP(CZynDiagramVisualContainerCtrl, CZynVisualContainerCtrl)
ON_WM_SETFOCUS()
ON_CONTROL(EN_KILLFOCUS, EditId, &CZynDiagramVisualContainerCtrl::OnEditKillFocus)
ON_CONTROL(EN_UPDATE, EditId, &CZynDiagramVisualContainerCtrl::OnEditUpdate)
ON_CONTROL(TypingGoesOn, EditId, &CZynDiagramVisualContainerCtrl::OnTypingGoesOn)
END_MESSAGE_MAP()

CZynDiagramVisualContainerCtrl::CZynDiagramVisualContainerCtrl()
{
    m_pContainerClass = RUNTIME_CLASS(CZynDiagramVisualContainer);
}

CZynDiagramVisualContainer* CZynDiagramVisualContainerCtrl::GetDiagram()
{
    return DYNAMIC_DOWNCAST(CZynDiagramVisualContainer, GetVisualContainer());
}

BOOL CZynDiagramVisualContainerCtrl::PreTranslateMessage(MSG* message)
{
    CZynDiagramVisualContainer* diagram = GetDiagram();
    if (!diagram || !diagram->IsInplaceEditing())
        return CZynVisualContainerCtrl::PreTranslateMessage(message);
    CWnd* edit = diagram->GetInplaceEditWnd();
    const BOOL isTyped = message->message == WM_KEYDOWN && !AreKeysForMenu(message->hwnd);
    // The diagram is asked before the edit box, as Return and Escape end the edit instead of being
    // typed.
    if (isTyped && diagram->OnEditKey(*message))
        return TRUE;
    // Frames have commands for the keys of the clipboard.
    if (isTyped && edit && message->hwnd == edit->m_hWnd &&
        CZynCommonTools::ProcessEditKey(edit, UINT(message->wParam), TRUE))
        return TRUE;
    const BOOL isPress =
        message->message == WM_LBUTTONDOWN || message->message == WM_RBUTTONDOWN || message->message == WM_MBUTTONDOWN;
    // A click into the edit box is its own affair. One elsewhere stores the text first, and is
    // swallowed if the text is refused.
    if (isPress && edit && message->hwnd != edit->m_hWnd && !diagram->EndInplaceEdit(TRUE))
        return TRUE; // the user has to write something else first
    return CZynVisualContainerCtrl::PreTranslateMessage(message);
}

void CZynDiagramVisualContainerCtrl::OnChangeDPI(UINT dpi)
{
    // Storing the text may lead an owner to destroy this window; the guard tells whether the base
    // class can still be called.
    const CZynWindowGuard guard(this);
    if (CZynDiagramVisualContainer* diagram = GetDiagram())
        diagram->InterruptEdit();
    if (guard.IsAlive())
        CZynVisualContainerCtrl::OnChangeDPI(dpi);
}

// Back from another window, the user goes on with the text.
void CZynDiagramVisualContainerCtrl::OnSetFocus(CWnd* oldWnd)
{
    const CZynWindowGuard guard(this);
    CZynVisualContainerCtrl::OnSetFocus(oldWnd);
    CZynDiagramVisualContainer* diagram = guard.IsAlive() ? GetDiagram() : nullptr;
    if (!diagram)
        return;
    // An open edit box takes the focus at once. Otherwise the command is posted, so the text opens
    // only after the message that brought the focus is through.
    if (CWnd* edit = diagram->GetInplaceEditWnd(); AfxGetSafeHwnd(edit))
        edit->SetFocus();
    else
        PostMessage(WM_COMMAND, MAKEWPARAM(EditId, TypingGoesOn), LPARAM(m_hWnd)); // if he doesn't click elsewhere
}

// To a message, a button or another pane, which may store the diagram. In another program the user keeps his place.
void CZynDiagramVisualContainerCtrl::OnEditKillFocus()
{
    // GetFocus gives null when no window of this thread has the focus, and then the edit box stays
    // open.
    if (CZynDiagramVisualContainer* diagram = GetDiagram(); diagram && ::GetFocus())
        diagram->InterruptEdit();
}

void CZynDiagramVisualContainerCtrl::OnTypingGoesOn()
{
    // The focus may have moved on while the command waited. The interrupted text is then kept for
    // the next time.
    if (CZynDiagramVisualContainer* diagram = GetDiagram(); diagram && ::GetFocus() == m_hWnd)
        diagram->GoOnTyping();
}

void CZynDiagramVisualContainerCtrl::OnEditUpdate()
{
    CZynDiagramVisualContainer* diagram = GetDiagram();
    // EN_UPDATE comes before the edit box draws its changed text, so the box has its new size by
    // then.
    if (CZynDiagramVisualObject* item = diagram ? diagram->GetEditedItem() : nullptr)
        item->FitEditToLines();
}
