#include "dialogs/ZynDlgPopupOwner.h"

#include "controls/ZynEdit.h"
#include "controls/ZynMenuButton.h"
#include "ribbon/ZynRibbonButton.h"

namespace
{

constexpr UINT RedrawAll = RDW_FRAME | RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW;

}

// --- Edit boxes

CZynDlgPopupOwnerEdit::CZynDlgPopupOwnerEdit(CZynEdit* pEdit) : m_hwndOwner(AfxGetSafeHwnd(pEdit)) {}

CZynEdit* CZynDlgPopupOwnerEdit::GetOwner() const
{
    return DYNAMIC_DOWNCAST(CZynEdit, CWnd::FromHandlePermanent(m_hwndOwner));
}

void CZynDlgPopupOwnerEdit::SetValue(LPCTSTR lpszText, BOOL bAccepted, LPARAM lValue)
{
    CZynEdit* pEdit = GetOwner();
    if (!pEdit)
        return;
    if (lpszText && bAccepted)
        pEdit->SetWindowText(lpszText);
    if (pEdit = GetOwner(); pEdit)
        pEdit->ClosePopupDlg(bAccepted, lValue);
}

void CZynDlgPopupOwnerEdit::OnClosePopup()
{
    if (CZynEdit* pEdit = GetOwner()) {
        pEdit->m_pPopupDlg = nullptr;
        pEdit->RedrawWindow(nullptr, nullptr, RedrawAll);
    }
}

CWnd* CZynDlgPopupOwnerEdit::GetRect(RECT* pRect)
{
    CZynEdit* pEdit = GetOwner();
    if (!pEdit)
        return nullptr;
    pEdit->GetWindowRect(pRect);
    pEdit->ScreenToClient(pRect);
    return pEdit;
}

void CZynDlgPopupOwnerEdit::GetText(CString& strText)
{
    if (CZynEdit* pEdit = GetOwner())
        pEdit->GetWindowText(strText);
}

void CZynDlgPopupOwnerEdit::SetText(LPCTSTR lpszText)
{
    if (CZynEdit* pEdit = GetOwner())
        pEdit->SetWindowText(lpszText);
}

// --- Menu buttons

CZynDlgPopupOwnerMenuButton::CZynDlgPopupOwnerMenuButton(CZynMenuButton* pButton) : m_hwndOwner(AfxGetSafeHwnd(pButton))
{
}

CZynMenuButton* CZynDlgPopupOwnerMenuButton::GetOwner() const
{
    return DYNAMIC_DOWNCAST(CZynMenuButton, CWnd::FromHandlePermanent(m_hwndOwner));
}

void CZynDlgPopupOwnerMenuButton::SetValue(LPCTSTR lpszText, BOOL bAccepted, LPARAM)
{
    CZynMenuButton* pButton = GetOwner();
    if (!pButton)
        return;
    if (lpszText && bAccepted)
        pButton->SetWindowText(lpszText);
    if (pButton = GetOwner(); pButton)
        pButton->ClosePopupDialog();
}

void CZynDlgPopupOwnerMenuButton::OnClosePopup()
{
    if (CZynMenuButton* pButton = GetOwner()) {
        pButton->popupDialog = nullptr;
        pButton->pushed = pButton->hot = pButton->menuOpen = FALSE;
        pButton->RedrawWindow(nullptr, nullptr, RedrawAll);
    }
}

CWnd* CZynDlgPopupOwnerMenuButton::GetRect(RECT* pRect)
{
    CZynMenuButton* pButton = GetOwner();
    if (!pButton)
        return nullptr;
    pButton->GetWindowRect(pRect);
    pButton->ScreenToClient(pRect);
    return pButton;
}

void CZynDlgPopupOwnerMenuButton::GetText(CString& strText)
{
    if (CZynMenuButton* pButton = GetOwner())
        pButton->GetWindowText(strText);
}

void CZynDlgPopupOwnerMenuButton::SetText(LPCTSTR lpszText)
{
    if (CZynMenuButton* pButton = GetOwner())
        pButton->SetWindowText(lpszText);
}

// --- Ribbon elements

void CZynDlgPopupOwnerRibbonButton::SetValue(LPCTSTR lpszText, BOOL bAccepted, LPARAM)
{
    m_pButton->ClosePopupDialog(lpszText, bAccepted);
}

void CZynDlgPopupOwnerRibbonButton::OnClosePopup()
{
    m_pButton->ClosePopupDialog();
}

CWnd* CZynDlgPopupOwnerRibbonButton::GetRect(RECT* pRect)
{
    *pRect = m_pButton->GetRect();
    return m_pButton->GetParentWnd();
}

void CZynDlgPopupOwnerRibbonButton::GetText(CString& strText)
{
    strText = m_pButton->GetText();
}

void CZynDlgPopupOwnerRibbonButton::SetText(LPCTSTR lpszText)
{
    m_pButton->OnPopupDialogText(lpszText);
}
