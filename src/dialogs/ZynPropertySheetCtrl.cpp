/*
 * Runs a property sheet as a child window inside another window. CreateControl makes and places
 * the window, and OnInitDialog then fits its styles and tabs to that role. PreTranslateMessage
 * notes which field has the focus, so that OnSetFocus can return to it. Once the window is gone,
 * PostNcDestroy may delete the object.
 */
#include "dialogs/ZynPropertySheetCtrl.h"

IMPLEMENT_DYNCREATE(CZynPropertySheetCtrl, CZynPropertySheet)

BEGIN_MESSAGE_MAP(CZynPropertySheetCtrl, CZynPropertySheet)
ON_WM_NCLBUTTONDOWN()
ON_WM_SETFOCUS()
END_MESSAGE_MAP()

CWnd* CZynPropertySheetCtrl::CreateControl(CWnd* parent, UINT id, DWORD style, const RECT& rect, DWORD_PTR)
{
    if (!Create(parent, (style & ~WS_POPUP) | WS_CHILD | WS_CLIPSIBLINGS | DS_CONTROL, 0))
        return nullptr;
    if (id)
        SetDlgCtrlID(int(id));
    const CRect place(rect);
    SetWindowPos(nullptr, place.left, place.top, place.Width(), place.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
    return this;
}

BOOL CZynPropertySheetCtrl::OnInitDialog()
{
    const BOOL result = CZynPropertySheet::OnInitDialog();
    ModifyStyleEx(0, WS_EX_CONTROLPARENT);
    m_bDrawPageFrame = FALSE;
    if (CZynTabWnd* tabs = GetTabWnd()) {
        if (m_bAutoHideTabButtons)
            tabs->AutoHideScrollButtons();
        else
            tabs->SetButtonsVisible(FALSE);
    }
    AdjustLayout();
    return result;
}

BOOL CZynPropertySheetCtrl::PreTranslateMessage(MSG* msg)
{
    // IsChild is false for the sheet's own window, so the remembered field survives when the sheet
    // itself gets the focus.
    if (HWND focus = ::GetFocus(); ::IsChild(m_hWnd, focus))
        m_hWndFocus = focus;
    return (m_hAccelerators && ::TranslateAcceleratorW(m_hWnd, m_hAccelerators, msg)) ||
           CZynPropertySheet::PreTranslateMessage(msg);
}

// The window around it moves instead.
void CZynPropertySheetCtrl::OnNcLButtonDown(UINT hitTest, CPoint point)
{
    if (hitTest == HTCAPTION && m_Support.IsDragByClient() && GetParent())
        GetParent()->SendMessage(WM_NCLBUTTONDOWN, HTCAPTION, MAKELPARAM(point.x, point.y));
    else
        Default();
}

// Whoever comes back to a document goes on in the same field.
void CZynPropertySheetCtrl::OnSetFocus(CWnd*)
{
    CPropertyPage* page = GetActivePage();
    if (page && ::IsChild(page->GetSafeHwnd(), m_hWndFocus) && ::IsWindowEnabled(m_hWndFocus))
        ::SetFocus(m_hWndFocus);
    else
        Default();
}

void CZynPropertySheetCtrl::PostNcDestroy()
{
    CZynPropertySheet::PostNcDestroy();
    // After the delete no member may be touched. Modal sheets are left alone, as their caller
    // still uses the object.
    if (IsModeless() && m_bAutoDelete)
        delete this;
}
