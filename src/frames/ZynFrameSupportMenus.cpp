// What opens over a frame: popup menus and the backstage view of its ribbon.

#include "app/ZynWinApp.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/WindowNesting.h"
#include "frames/ZynFrameSupport.h"
#include "menus/ZynMenuBar.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynPopupMenuBar.h"
#include "ribbon/HostedWindows.h"
#include "ribbon/ZynRibbonBackstageView.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonFloaty.h"

// --- Popup menus

void CZynFrameSupport::SetPanesMenu(UINT command, int option)
{
    m_nPanesMenuCommand = command;
    m_nPanesMenuOption = option;
}

// The list of panes, and that of themes, are made when their menu opens.
void CZynFrameSupport::FillPlaceholders(CZynPopupMenu* popupMenu)
{
    CZynPopupMenuBar* bar = popupMenu->GetMenuBar();
    auto replace = [bar](UINT command, auto build) {
        // Zero means that no placeholder was set, and -1 that this menu lacks the command, so
        // other menus pass unchanged.
        if (!command || bar->CommandToIndex(command) == -1)
            return;
        CMenu menu;
        menu.CreatePopupMenu();
        build(menu);
        // CMenu destroys its menu when the lambda ends, so the import has to be done before that.
        bar->ImportFromMenu(menu.m_hMenu, TRUE);
    };
    replace(m_nPanesMenuCommand, [this](CMenu& menu) {
        if (CZynDockManager* docking = GetDockManager())
            docking->BuildBarsMenu(menu, m_nPanesMenuOption != 0);
    });
    replace(m_nThemeMenuCommand, [](CMenu& menu) {
        if (auto* app = DYNAMIC_DOWNCAST(CZynWinApp, AfxGetApp()))
            app->BuildThemeMenu(menu);
    });
}

BOOL CZynFrameSupport::OnShowPopupMenu(CZynPopupMenu* menu)
{
    CZynDockManager* docking = GetDockManager();
    if (menu && docking && docking->IsUpdateLocked())
        return FALSE; // a pane is being dragged
    // In customize mode the placeholder stays a plain command instead of giving way to the
    // generated list.
    if (menu && !CZynToolBar::m_bCustomizeMode)
        FillPlaceholders(menu);
    CZynPopupMenu::SetActiveMenu(menu);
    return TRUE;
}

void CZynFrameSupport::OnClosePopupMenu(CZynPopupMenu* menu)
{
    if (IsKeyboardNavigationActive() && menu->GetParentToolBar() == m_pMenuBar)
        m_pMenuBar->HighlightButtonObject(menu->m_pParentButton);
    // A submenu has a parent popup menu, so its closing leaves the floaty open; that of the
    // outermost menu takes the floaty along, unless it is the one closing.
    CZynRibbonFloaty* floaty = CZynRibbonFloaty::GetCurrent();
    if (floaty && floaty != menu && floaty->IsWithContextMenu() && !menu->GetParentPopupMenu())
        floaty->SendMessage(WM_CLOSE);
}

// --- The backstage view

void CZynFrameSupport::SetBackstageView(CZynRibbonBackstageView* view)
{
    m_pBackstageView = view;
    if (!view && AfxGetSafeHwnd(m_pRibbonBar))
        m_pRibbonBar->PostMessage(WM_IDLEUPDATECMDUI, TRUE);
}

// A posted close returns with the view still there, and the result tells only whether the message
// was queued.
BOOL CZynFrameSupport::CloseBackstageView(BOOL post)
{
    if (!AfxGetSafeHwnd(m_pBackstageView))
        return FALSE;
    if (post)
        return m_pBackstageView->PostMessage(WM_CLOSE);
    // The handle is taken first because the change of focus runs other code, which may close the
    // view and clear the pointer; IsWindow then skips the message.
    const HWND view = m_pBackstageView->m_hWnd;
    m_pFrame->SetFocus();
    if (::IsWindow(view))
        ::SendMessageW(view, WM_CLOSE, 0, 0);
    return TRUE;
}

// Focus that is already on a control inside the view stays there, as SetFocus on the view would
// take it away.
void CZynFrameSupport::FocusBackstageView()
{
    if (!AfxGetSafeHwnd(m_pBackstageView))
        ribbon::GiveOwedFocusBack(GetRibbonBar());
    else if (!HasFocusWithin(*m_pBackstageView))
        m_pBackstageView->SetFocus();
}

void CZynFrameSupport::AdjustBackstageView()
{
    if (AfxGetSafeHwnd(m_pBackstageView) && !m_pFrame->IsIconic())
        m_pBackstageView->AdjustLocation();
}
