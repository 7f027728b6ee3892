#include "dialogs/ZynDlgPopupMenu.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "dialogs/ZynPopupDlg.h"

IMPLEMENT_DYNAMIC(CZynDlgPopupMenu, CZynPopupMenu)

BEGIN_MESSAGE_MAP(CZynDlgPopupMenu, CZynPopupMenu)
ON_WM_CREATE()
ON_WM_DESTROY()
END_MESSAGE_MAP()

CZynDlgPopupMenu::CZynDlgPopupMenu(CZynDlgPopupOwner* pOwner, CRuntimeClass* pDialogClass, UINT nDialogId)
    : m_pOwner(pOwner), m_nDialogId(nDialogId)
{
    m_bNoAnimation = TRUE; // the dialog can be used at once
    CObject* pObject = pDialogClass ? pDialogClass->CreateObject() : nullptr;
    m_pDialog.reset(DYNAMIC_DOWNCAST(CZynDialog, pObject));
    if (!m_pDialog)
        delete pObject;
    else if (auto* pPopupDlg = DYNAMIC_DOWNCAST(CZynPopupDlg, pObject))
        pPopupDlg->m_pPopupOwner = pOwner;
}

CZynDlgPopupMenu::CZynDlgPopupMenu(CZynEdit* pOwner, CRuntimeClass* pDialogClass, UINT nDialogId)
    : CZynDlgPopupMenu(new CZynDlgPopupOwnerEdit(pOwner), pDialogClass, nDialogId)
{
}

CZynDlgPopupMenu::CZynDlgPopupMenu(CZynMenuButton* pOwner, CRuntimeClass* pDialogClass, UINT nDialogId)
    : CZynDlgPopupMenu(new CZynDlgPopupOwnerMenuButton(pOwner), pDialogClass, nDialogId)
{
}

CZynDlgPopupMenu::CZynDlgPopupMenu(CZynRibbonButton* pOwner, CRuntimeClass* pDialogClass, UINT nDialogId)
    : CZynDlgPopupMenu(new CZynDlgPopupOwnerRibbonButton(pOwner), pDialogClass, nDialogId)
{
}

CZynDlgPopupMenu::~CZynDlgPopupMenu() = default;

int CZynDlgPopupMenu::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (!m_pDialog || CZynPopupMenu::OnCreate(lpCreateStruct) == -1)
        return -1;
    if (!CZynPopupDlg::CreateInside(*m_pDialog, m_nDialogId, this))
        return -1;
    m_pDialog->SetFont(CZynCommonTools::GetRegularFont(this));
    CRect rect;
    m_pDialog->GetWindowRect(rect);
    CSize size = rect.Size();
    if (CZynControlsLayout* pLayout = m_pDialog->GetDialogSupport()->GetControlsLayout()) {
        const CSize sizeMin = pLayout->GetMinSize();
        size = CSize(std::max(size.cx, sizeMin.cx), std::max(size.cy, sizeMin.cy));
    }
    m_wndDialogBar.m_size = size;
    if (m_bResizable)
        EnableResize(size + CSize(2 * GetBorderSize(), 2 * GetBorderSize()));
    m_wndDialogBar.ShowWindow(SW_HIDE);
    RecalcLayout();
    m_pDialog->ShowWindow(SW_SHOWNOACTIVATE);
    return 0;
}

void CZynDlgPopupMenu::OnDestroy()
{
    if (m_pOwner)
        m_pOwner->OnClosePopup();
    if (auto* pPopupDlg = DYNAMIC_DOWNCAST(CZynPopupDlg, m_pDialog.get()))
        pPopupDlg->m_pPopupOwner = nullptr;
    m_pOwner.reset();
    if (m_pDialog && m_pDialog->m_hWnd)
        m_pDialog->DestroyWindow();
    CZynPopupMenu::OnDestroy();
}

// The dialog stands where the items would.
void CZynDlgPopupMenu::RecalcLayout(BOOL bNotify)
{
    CZynPopupMenu::RecalcLayout(bNotify);
    if (!m_pDialog || !m_pDialog->m_hWnd || !m_wndDialogBar.m_hWnd)
        return;
    CRect rect;
    m_wndDialogBar.GetWindowRect(rect);
    ScreenToClient(rect);
    m_wndDialogBar.ShowWindow(SW_HIDE);
    m_pDialog->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
}

CWnd* CZynDlgPopupMenu::GetOwnerItemRect(CRect& rect) const
{
    CWnd* pWnd = m_pOwner ? m_pOwner->GetRect(rect) : nullptr;
    if (!pWnd)
        return CZynPopupMenu::GetOwnerItemRect(rect);
    pWnd->ClientToScreen(rect);
    return pWnd;
}

BOOL CZynDlgPopupMenu::HasChildDropDown() const
{
    HWND hwnd = ::GetFocus();
    if (!m_pDialog || !m_pDialog->m_hWnd || !::IsChild(m_pDialog->m_hWnd, hwnd))
        return FALSE;
    for (; hwnd != m_pDialog->m_hWnd; hwnd = ::GetParent(hwnd)) // the edit inside a combo box may have it
        if (CZynCommonTools::IsWindowClass(CWnd::FromHandle(hwnd), u"COMBOBOX"))
            return ::SendMessageW(hwnd, CB_GETDROPPEDSTATE, 0, 0) != 0;
    return FALSE;
}
