/*
 * Puts the pane's commands for navigation, new folders and views on a bar that lives in a dialog,
 * not in a frame. Create makes the window and its buttons and sets the pane as owner; the pane is
 * also the target of the updates and the source of the tooltips, so what a button does and whether
 * it is enabled is decided there. The background is that of the dialog, and keys are left to the
 * pane.
 */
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

CZynFileDialogViewStyleMenuButton::CZynFileDialogViewStyleMenuButton(HMENU menu, CWnd* pane)
    : CZynToolbarMenuButton(ID_FILE_CHANGE_VIEW, menu, FirstImage)
{
    SetMessageWnd(pane);
}

BOOL CZynFileDialogExplorerToolBar::Create(CZynFilePane* pane, const CRect& rect)
{
    m_pPane = pane;
    m_bGlass = FALSE;
    m_bDropTarget = FALSE;
    // No frame docks it, so that it isn't made as other bars are.
    if (!CZynToolBar::CreateEx(pane, TBSTYLE_FLAT | TBSTYLE_TRANSPARENT,
                               WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | CBRS_TOP | CBRS_TOOLTIPS, CRect(0, 0, 0, 0),
                               0xE800))
        return FALSE;
    RemoveAllButtons(); // of the time before, where a dialog is shown again
    SetBarStyle(GetBarStyle() & ~DWORD(CBRS_GRIPPER | CBRS_BORDER_ANY));
    // Lets the Tab key reach the controls inside the bar, such as the path.
    ModifyStyleEx(0, WS_EX_CONTROLPARENT);
    SetOwner(pane);
    CZynResourceScope resources;
    // The bar scales them itself only where each monitor has a resolution of its own.
    const BOOL scaledLater = CZynSystemInfo::IsPerMonitorDpiAwareV2();
    // Where the bar doesn't scale by itself, the button size is scaled here: at 200 % the 23 by 22
    // become 46 by 44. The pictures are given as 16 by 16 in both cases.
    SetLockedSizes(scaledLater ? CSize(23, 22) : CSize(CZynCommonTools::ScalePointByDpi(23, 22, this)), CSize(16, 16));
    LoadBitmapLocked(IDR_FILE_IMAGES);
    SetNavigationButtons(ID_FILE_BACK, ID_FILE_FORWARD, 0, 0, 4, ID_FILE_UP, TRUE, 0, ID_FILE_REFRESH);
    InsertButton(CZynToolbarButton(ID_FILE_NEW_FOLDER, 0, nullptr, FALSE, TRUE));
    CMenu menu;
    menu.LoadMenu(IDR_FILE_VIEWS);
    InsertButton(CZynFileDialogViewStyleMenuButton(menu.GetSubMenu(0)->GetSafeHmenu(), pane));
    SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
    return TRUE;
}

void CZynFileDialogExplorerToolBar::SetView(int view)
{
    if (CZynToolbarButton* button = FindButton(ID_FILE_CHANGE_VIEW)) {
        // The pictures follow the order of the LVS_ values, from FirstImage on: LVS_ICON, 0, takes
        // picture 1 and LVS_REPORT, 1, takes picture 2.
        button->SetImage(CZynFileDialogViewStyleMenuButton::FirstImage + view);
        button->Redraw();
    }
}

void CZynFileDialogExplorerToolBar::UpdateCommands()
{
    // An update handler may destroy the bar, so the handle is kept in a local and tested before
    // each access to a member.
    HWND hwnd = m_hWnd;
    for (int i = 0; ::IsWindow(hwnd) && i < GetCount(); i++) {
        // This item holds the path control and is no command to enable or disable.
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
    // The ON_UPDATE_COMMAND_UI handlers of the pane decide on the buttons.
    return m_pPane;
}

// Keys in the path are the pane's, or the bar would take them for its own dialog's.
BOOL CZynFileDialogExplorerToolBar::PreTranslateMessage(MSG* msg)
{
    // FALSE for a key message leaves it to the normal way; mouse and other messages still get to
    // the base class.
    return (msg->message < UINT(WM_KEYFIRST) || msg->message > UINT(WM_KEYLAST)) &&
           CZynExplorerToolBar::PreTranslateMessage(msg);
}

void CZynFileDialogExplorerToolBar::OnSetFocus(CWnd*)
{
    // The bar doesn't keep the focus for itself.
    if (m_pPane)
        m_pPane->SetFocus();
}

HBRUSH CZynFileDialogExplorerToolBar::GetBackBrush() const
{
    // Shared by the background and the choice of the text colour, so that the two fit together.
    return Theme().GetDialogBackBrush(m_pPane);
}

void CZynFileDialogExplorerToolBar::OnFillBackground(CDC* dc)
{
    CRect rect;
    GetClientRect(rect);
    ::FillRect(dc->GetSafeHdc(), rect, GetBackBrush());
}

COLORREF CZynFileDialogExplorerToolBar::GetNavigationTextColor()
{
    // Zeroed first: if no brush can be read, the colour stays 0, which is black.
    LOGBRUSH brush{};
    ::GetObjectW(GetBackBrush(), sizeof brush, &brush);
    return CZynGdiPainter::IsDarkColor(brush.lbColor) ? RGB(0xD0, 0xD0, 0xD0) : RGB(0x40, 0x40, 0x40);
}

BOOL CZynFileDialogExplorerToolBar::GetButtonTooltipFromFrame(CZynToolbarButton* button, CString& text) const
{
    // The pane knows the folders visited and can name the target in the tip.
    return m_pPane && m_pPane->GetCommandTip(button->m_nID, text);
}

BOOL CZynFileDialogExplorerToolBar::GetButtonShortcutText(CZynToolbarButton* button, CString& text) const
{
    // These texts are only shown. The keys themselves are handled in
    // CZynFilePane::TranslateShortcut, and a change there has to be made here as well.
    switch (button->m_nID) {
    case ID_FILE_REFRESH: text = u"F5"; break;
    case ID_FILE_UP: text = u"Alt+Up"; break;
    case ID_FILE_BACK: text = u"Alt+Left"; break;
    case ID_FILE_FORWARD: text = u"Alt+Right"; break;
    case ID_FILE_NEW_FOLDER: text = u"Ctrl+Shift+N"; break;
    case ID_FILE_CHANGE_VIEW: text = u"F7"; break;
    default: return FALSE;
    }
    return TRUE;
}
