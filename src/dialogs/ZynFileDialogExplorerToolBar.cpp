#include "dialogs/ZynFileDialogExplorerToolBar.h"

#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "dialogs/ZynFilePane.h"
#include "drawing/ZynGdiPainter.h"
#include "resources/dialogs/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynFileDialogExplorerToolBar, CZynExplorerToolBar)
IMPLEMENT_DYNCREATE(CZynFileDialogViewStyleMenuButton, CZynToolbarMenuButton)

BEGIN_MESSAGE_MAP(CZynFileDialogExplorerToolBar, CZynExplorerToolBar)
ON_WM_SETFOCUS()
ON_WM_CONTEXTMENU()
ON_MESSAGE(WM_IDLEUPDATECMDUI, &CZynFileDialogExplorerToolBar::OnIdleUpdateCmdUI)
END_MESSAGE_MAP()

CZynFileDialogViewStyleMenuButton::CZynFileDialogViewStyleMenuButton(HMENU hMenu, CWnd* pPane)
    : CZynToolbarMenuButton(ID_FILE_CHANGE_VIEW, hMenu, FirstImage)
{
    SetMessageWnd(pPane);
}

BOOL CZynFileDialogExplorerToolBar::Create(CZynFilePane* pPane, const CRect& rect)
{
    m_pPane = pPane;
    m_bGlass = FALSE;
    m_bDropTarget = FALSE;
    m_bShowTooltips = TRUE;
    // No frame docks it, so that it isn't made as other bars are.
    if (!CZynToolBar::CreateEx(pPane, TBSTYLE_FLAT, WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | CBRS_TOP | CBRS_TOOLTIPS,
                               CRect(0, 0, 0, 0), 0xE800))
        return FALSE;
    SetBarStyle(GetBarStyle() & ~DWORD(CBRS_GRIPPER));
    ModifyStyleEx(0, WS_EX_CONTROLPARENT);
    SetOwner(pPane);
    CZynResourceScope resources;
    // The bar scales them itself only where each monitor has a resolution of its own.
    const BOOL bScaledLater = CZynSystemInfo::IsPerMonitorDpiAwareV2();
    SetLockedSizes(bScaledLater ? CSize(23, 22) : CSize(CZynCommonTools::ScalePointByDpi(23, 22, this)), CSize(16, 16));
    LoadBitmapLocked(IDR_FILE_IMAGES);
    SetNavigationButtons(ID_FILE_BACK, ID_FILE_FORWARD, 0, 0, 4, ID_FILE_UP, TRUE, 0, ID_FILE_REFRESH);
    InsertButton(CZynToolbarButton(ID_FILE_NEW_FOLDER, 0, nullptr, FALSE, TRUE));
    CMenu menu;
    menu.LoadMenu(IDR_FILE_VIEWS);
    InsertButton(CZynFileDialogViewStyleMenuButton(menu.GetSubMenu(0)->GetSafeHmenu(), pPane));
    SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
    return TRUE;
}

void CZynFileDialogExplorerToolBar::SetView(int nView)
{
    if (CZynToolbarButton* pButton = FindButton(ID_FILE_CHANGE_VIEW)) {
        pButton->SetImage(CZynFileDialogViewStyleMenuButton::FirstImage + nView);
        pButton->Redraw();
    }
}

void CZynFileDialogExplorerToolBar::UpdateCommands()
{
    HWND hwnd = m_hWnd;
    for (int i = 0; ::IsWindow(hwnd) && i < GetCount(); i++) {
        if (GetItemID(i) != ID_FILE_ADDRESS)
            UpdateButton(i);
    }
}

LRESULT CZynFileDialogExplorerToolBar::OnIdleUpdateCmdUI(WPARAM, LPARAM)
{
    UpdateCommands();
    return 0;
}

CCmdTarget* CZynFileDialogExplorerToolBar::GetUpdateTarget() const
{
    return m_pPane;
}

// Keys in the path are the pane's, or the bar would take them for its own dialog's.
BOOL CZynFileDialogExplorerToolBar::PreTranslateMessage(MSG* pMsg)
{
    return (pMsg->message < UINT(WM_KEYFIRST) || pMsg->message > UINT(WM_KEYLAST)) &&
           CZynExplorerToolBar::PreTranslateMessage(pMsg);
}

void CZynFileDialogExplorerToolBar::OnSetFocus(CWnd*)
{
    if (m_pPane)
        m_pPane->SetFocus();
}

HBRUSH CZynFileDialogExplorerToolBar::GetBackBrush() const
{
    return CZynVisualManager::GetInstance()->GetDialogBackBrush(m_pPane);
}

void CZynFileDialogExplorerToolBar::OnFillBackground(CDC* pDC)
{
    CRect rect;
    GetClientRect(rect);
    ::FillRect(pDC->GetSafeHdc(), rect, GetBackBrush());
}

COLORREF CZynFileDialogExplorerToolBar::GetNavigationTextColor()
{
    LOGBRUSH brush{};
    ::GetObjectW(GetBackBrush(), sizeof brush, &brush);
    return CZynGdiPainter::IsDarkColor(brush.lbColor) ? RGB(0xD0, 0xD0, 0xD0) : RGB(0x40, 0x40, 0x40);
}

BOOL CZynFileDialogExplorerToolBar::GetButtonTooltipFromFrame(CZynToolbarButton* pButton, CString& strText) const
{
    return m_pPane && m_pPane->GetCommandTip(pButton->m_nID, strText);
}

BOOL CZynFileDialogExplorerToolBar::GetButtonShortcutText(CZynToolbarButton* pButton, CString& strText) const
{
    switch (pButton->m_nID) {
    case ID_FILE_REFRESH: strText = u"F5"; break;
    case ID_FILE_UP: strText = u"Alt+Up"; break;
    case ID_FILE_BACK: strText = u"Alt+Left"; break;
    case ID_FILE_FORWARD: strText = u"Alt+Right"; break;
    case ID_FILE_NEW_FOLDER: strText = u"Ctrl+Shift+N"; break;
    case ID_FILE_CHANGE_VIEW: strText = u"F7"; break;
    default: return FALSE;
    }
    return TRUE;
}
