#include "dialogs/ZynDlgPopupOwner.h"

#include "controls/ZynEdit.h"
#include "controls/ZynMenuButton.h"
#include "core/ZynWindowGuard.h"
#include "ribbon/ZynRibbonButton.h"

namespace
{

constexpr UINT RedrawAll = RDW_FRAME | RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW;

}

// --- Edit boxes

CZynDlgPopupOwnerEdit::CZynDlgPopupOwnerEdit(CZynEdit* edit) : m_hwndOwner(AfxGetSafeHwnd(edit)) {}

CZynEdit* CZynDlgPopupOwnerEdit::GetOwner() const
{
    return DYNAMIC_DOWNCAST(CZynEdit, CWnd::FromHandlePermanent(m_hwndOwner));
}

void CZynDlgPopupOwnerEdit::SetValue(LPCTSTR text, BOOL accepted, LPARAM value)
{
    CZynEdit* edit = GetOwner();
    if (!edit)
        return;
    const CZynWindowGuard guard(edit); // the popup and this object go with it
    if (text && accepted) {
        edit->SetWindowText(text);
        if (guard.IsAlive()) { // as if it were typed
            const int end = edit->GetWindowTextLength();
            edit->SetSel(end, end);
            edit->SetModify();
        }
    }
    if (guard.IsAlive())
        edit->ClosePopupDlg(accepted, value);
}

void CZynDlgPopupOwnerEdit::OnClosePopup()
{
    if (CZynEdit* edit = GetOwner()) {
        edit->m_pPopupDlg = nullptr;
        edit->RedrawWindow(nullptr, nullptr, RedrawAll);
    }
}

CWnd* CZynDlgPopupOwnerEdit::GetRect(RECT* rect)
{
    CZynEdit* edit = GetOwner();
    if (!edit)
        return nullptr;
    edit->GetWindowRect(rect);
    edit->ScreenToClient(rect);
    return edit;
}

void CZynDlgPopupOwnerEdit::GetText(CString& text)
{
    if (CZynEdit* edit = GetOwner())
        edit->GetWindowText(text);
}

void CZynDlgPopupOwnerEdit::SetText(LPCTSTR text)
{
    if (CZynEdit* edit = GetOwner())
        edit->SetWindowText(text);
}

// --- Menu buttons

CZynDlgPopupOwnerMenuButton::CZynDlgPopupOwnerMenuButton(CZynMenuButton* button) : m_hwndOwner(AfxGetSafeHwnd(button))
{
}

CZynMenuButton* CZynDlgPopupOwnerMenuButton::GetOwner() const
{
    return DYNAMIC_DOWNCAST(CZynMenuButton, CWnd::FromHandlePermanent(m_hwndOwner));
}

void CZynDlgPopupOwnerMenuButton::SetValue(LPCTSTR text, BOOL accepted, LPARAM)
{
    CZynMenuButton* button = GetOwner();
    if (!button)
        return;
    const CZynWindowGuard guard(button); // as above
    if (text && accepted)
        button->SetWindowText(text);
    if (guard.IsAlive())
        button->ClosePopupDialog();
}

void CZynDlgPopupOwnerMenuButton::OnClosePopup()
{
    if (CZynMenuButton* button = GetOwner()) {
        button->popupDialog = nullptr;
        button->pushed = button->hot = button->menuOpen = FALSE;
        button->RedrawWindow(nullptr, nullptr, RedrawAll);
    }
}

CWnd* CZynDlgPopupOwnerMenuButton::GetRect(RECT* rect)
{
    CZynMenuButton* button = GetOwner();
    if (!button)
        return nullptr;
    button->GetWindowRect(rect);
    button->ScreenToClient(rect);
    return button;
}

void CZynDlgPopupOwnerMenuButton::GetText(CString& text)
{
    if (CZynMenuButton* button = GetOwner())
        button->GetWindowText(text);
}

void CZynDlgPopupOwnerMenuButton::SetText(LPCTSTR text)
{
    if (CZynMenuButton* button = GetOwner())
        button->SetWindowText(text);
}

// --- Ribbon elements. They may go while the popup is open.

CZynDlgPopupOwnerRibbonButton::CZynDlgPopupOwnerRibbonButton(CZynRibbonButton* button) : m_button(button) {}

void CZynDlgPopupOwnerRibbonButton::SetValue(LPCTSTR text, BOOL accepted, LPARAM)
{
    if (m_button)
        m_button->ClosePopupDialog(text, accepted);
}

void CZynDlgPopupOwnerRibbonButton::OnClosePopup()
{
    if (m_button)
        m_button->ClosePopupDialog();
}

CWnd* CZynDlgPopupOwnerRibbonButton::GetRect(RECT* rect)
{
    if (!m_button)
        return nullptr;
    *rect = m_button->GetRect();
    return m_button->GetParentWnd();
}

void CZynDlgPopupOwnerRibbonButton::GetText(CString& text)
{
    if (m_button)
        text = m_button->GetText();
}

void CZynDlgPopupOwnerRibbonButton::SetText(LPCTSTR text)
{
    if (m_button)
        m_button->OnPopupDialogText(text);
}
