// Bars that the frame hides for a while, panes shown as documents, and the menu that lists the frame's bars.

#include <algorithm>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynAutoHideDockBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "menus/ZynPopupMenu.h"

// --- Print preview

void CZynDockManager::SetPrintPreviewMode(BOOL preview, CPrintPreviewState*)
{
    // A repeated call must do nothing: a second TRUE would clear the list of what was hidden, and
    // those bars would not come back.
    if (preview == m_bPrintPreview)
        return;
    m_bPrintPreview = preview;
    if (preview) {
        m_arPreviewHidden.clear();
        HideAutoHideBars(nullptr, TRUE); // they would slide in meanwhile, and their sliders come back alone
        HideForPreview(m_lstAutoHide);
        HideForPreview(m_lstBars);
        for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames)) {
            if (!miniFrame->IsWindowVisible())
                continue;
            miniFrame->ShowWindow(SW_HIDE);
            m_arPreviewHidden.push_back(miniFrame->m_hWnd);
        }
    } else {
        // Window handles are kept rather than pointers, so what was destroyed during the preview
        // is just skipped. The list is emptied before the first bar is shown.
        for (HWND hwnd : std::exchange(m_arPreviewHidden, {})) {
            if (auto* bar = WindowOf<CZynBaseControlBar>(hwnd))
                bar->ShowControlBar(TRUE, TRUE, FALSE);
            else if (::IsWindow(hwnd))
                ::ShowWindow(hwnd, SW_SHOWNOACTIVATE);
        }
    }
    // A frame whose menu is a bar lays itself out for the room that this one leaves.
    if (!m_bMenuBarHidden || !AfxGetSafeHwnd(m_pDockSite))
        return;
    // HideForPreview sets the flag when it hides the menu bar. It is still TRUE on the way back,
    // so WM_SIZE goes out in both directions, and this line then clears it.
    m_bMenuBarHidden = preview;
    CRect rect;
    m_pDockSite->GetClientRect(rect);
    m_pDockSite->SendMessage(WM_SIZE, m_pDockSite->IsZoomed() ? SIZE_MAXIMIZED : SIZE_RESTORED,
                             MAKELPARAM(rect.Width(), rect.Height()));
}

void CZynDockManager::HideForPreview(const CObList& bars)
{
    for (auto* bar : ObjectsOf<CZynBaseControlBar>(bars)) {
        // Hiding a bar can change the list, so the pointer is looked up again before it is used.
        if (!bars.Find(bar) || !AfxGetSafeHwnd(bar) || !bar->IsVisible() || !bar->HideWithFrameBars())
            continue;
        // Panes, sliders and auto-hide dock bars stay visible unless m_bHideAllInPreview is set.
        const BOOL stays =
            !m_bHideAllInPreview && (dynamic_cast<CZynDockingControlBar*>(bar) ||
                                     dynamic_cast<CZynAutoHideDockBar*>(bar) || dynamic_cast<CZynSlider*>(bar));
        if (stays)
            continue;
        bar->ShowControlBar(FALSE, TRUE, FALSE);
        m_arPreviewHidden.push_back(bar->m_hWnd);
        m_bMenuBarHidden |= IsOfClass(bar, "CZynFrameMenuBar");
    }
}

// --- An object edited in place brings its own bars

BOOL CZynDockManager::HideBarsForInPlace(BOOL hide)
{
    if (hide == m_bInPlaceHidden)
        return FALSE;
    {
        // The block ends before AdjustDockingLayout, so the layout is locked while the bars change
        // one by one and is done once at the end.
        CZynValueScope locked(m_bLayoutLocked, TRUE);
        CZynValueScope autoHide(CZynDockingControlBar::m_bAutoHideVisibility, TRUE);
        if (hide) {
            m_arInPlaceHidden.clear();
            CObList bars;
            GetControlBarList(bars, TRUE, nullptr, TRUE);
            for (auto* bar : ObjectsOf<CZynBaseControlBar>(bars)) {
                // An auto-hide pane may be out of sight and still has to go, hence the second
                // test.
                if (!AfxGetSafeHwnd(bar) || !(bar->GetBarStyle() & CBRS_HIDE_INPLACE) ||
                    (!bar->IsVisible() && !bar->IsAutoHideMode()))
                    continue;
                m_arInPlaceHidden.push_back(bar->m_hWnd);
                bar->ShowControlBar(FALSE, TRUE, FALSE);
            }
        } else {
            for (HWND hwnd : std::exchange(m_arInPlaceHidden, {}))
                if (auto* bar = WindowOf<CZynBaseControlBar>(hwnd))
                    bar->ShowControlBar(TRUE, TRUE, FALSE);
        }
    }
    m_bInPlaceHidden = hide;
    AdjustDockingLayout();
    return FALSE;
}

// --- Floating frames

void CZynDockManager::HideFloating(BOOL show, std::vector<HWND>& hidden, BOOL toolbarsOnly)
{
    // TRUE restores, whatever the method's name says. Each reason for hiding has a list of its
    // own, and frames that are hidden already are passed over. So one that HideMiniFrames(FALSE)
    // has hidden isn't entered by ShowFloatingFrames(FALSE), and ShowFloatingFrames(TRUE) doesn't
    // bring it back too early.
    if (show) {
        for (HWND hwnd : std::exchange(hidden, {})) {
            auto* miniFrame = WindowOf<CZynMiniFrameWnd>(hwnd);
            // A frame that has lost all its bars meanwhile stays hidden.
            if (miniFrame && miniFrame->GetControlBarCount() > 0)
                miniFrame->ShowWindow(SW_SHOWNOACTIVATE);
        }
        return;
    }
    for (auto* miniFrame : ObjectsOf<CZynMiniFrameWnd>(m_lstMiniFrames)) {
        if (!miniFrame->IsWindowVisible() ||
            (toolbarsOnly && !dynamic_cast<CZynBaseToolBar*>(miniFrame->GetFirstBar())))
            continue;
        miniFrame->ShowWindow(SW_HIDE);
        // A frame that was shown by other means and is hidden again may still be in the list from
        // the first time.
        if (std::find(hidden.begin(), hidden.end(), miniFrame->m_hWnd) == hidden.end())
            hidden.push_back(miniFrame->m_hWnd);
    }
}

void CZynDockManager::HideMiniFramesOnDeactivate(BOOL show)
{
    // Showing goes through even with KeepFloating, so frames hidden under another setting still
    // come back.
    if (!m_pDockSite || (!show && m_nHideFloatingOnDeactivate == KeepFloating))
        return;
    const BOOL toolbarsOnly =
        m_nHideFloatingOnDeactivate == HideFloatingToolbars && !IsOfClass(m_pDockSite, "CZynMDIChildWnd");
    HideFloating(show, m_arDeactivationHidden, toolbarsOnly);
}

void CZynDockManager::HideMiniFrames(BOOL show)
{
    HideFloating(show, m_arHiddenMiniFrames, FALSE);
}

void CZynDockManager::ShowFloatingFrames(BOOL show)
{
    HideFloating(show, m_arCoveredMiniFrames, FALSE);
}

// --- Panes shown as documents

void CZynDockManager::AddMDITabbedPane(CZynBaseControlBar* pane)
{
    const HWND hwnd = AfxGetSafeHwnd(pane);
    if (hwnd && std::find(m_arMDITabbed.begin(), m_arMDITabbed.end(), hwnd) == m_arMDITabbed.end())
        m_arMDITabbed.push_back(hwnd);
}

// Call this while the window still exists: afterwards the handle is null, which matches no entry
// because AddMDITabbedPane lets no null in.
void CZynDockManager::RemoveMDITabbedPane(CZynBaseControlBar* pane)
{
    std::erase(m_arMDITabbed, AfxGetSafeHwnd(pane));
}

// --- The menu of bars

void CZynDockManager::EnableBarsMenu(BOOL enable, UINT customizeID, const CString& customize, BOOL withoutToolbars,
                                     BOOL withRebarBands)
{
    m_bBarsMenu = enable;
    // With 0 here BuildBarsMenu adds no entry for customizing.
    m_nCustomizeID = customizeID;
    m_strCustomize = customize;
    m_bBarsMenuWithoutToolbars = withoutToolbars;
    m_bBarsMenuWithRebarBands = withRebarBands;
}

// Fills the menu and, by command ID, m_mapBarsMenu, through which OnBarsMenuCommand finds the bar
// again. Toolbars come in a second pass, after the other bars, and panes shown as documents follow
// them.
void CZynDockManager::BuildBarsMenu(CMenu& menu, BOOL withoutToolbars)
{
    m_mapBarsMenu.clear();
    CObList bars;
    GetControlBarList(bars, TRUE);
    const std::vector<CZynBaseControlBar*> barList = ObjectsOf<CZynBaseControlBar>(bars);
    for (const bool toolbars : {false, true}) {
        if (toolbars && withoutToolbars)
            break;
        // This is only a request: ListInBarsMenu adds the separator with the first entry that it
        // really appends, so a group without entries leaves no line behind.
        BOOL separator = toolbars && menu.GetMenuItemCount() > 0;
        for (CZynBaseControlBar* bar : barList)
            if (toolbars == (dynamic_cast<CZynToolBar*>(bar) != nullptr))
                ListInBarsMenu(menu, bar, separator);
    }
    BOOL separator = FALSE;
    for (HWND hwnd : m_arMDITabbed)
        ListInBarsMenu(menu, WindowOf<CZynBaseControlBar>(hwnd), separator);
    if (!m_nCustomizeID)
        return;
    if (menu.GetMenuItemCount() > 0)
        menu.AppendMenu(MF_SEPARATOR);
    menu.AppendMenu(MF_STRING, m_nCustomizeID, m_strCustomize);
}

void CZynDockManager::ListInBarsMenu(CMenu& menu, CZynBaseControlBar* listed, BOOL& separator)
{
    auto* bar = dynamic_cast<CZynControlBar*>(listed);
    if (!AfxGetSafeHwnd(bar))
        return;
    // A tabbed bar gives way to its tabs, which may be tabbed bars themselves; a CZynOutlookBar is
    // listed as one entry.
    if (dynamic_cast<CZynBaseTabbedBar*>(bar) && !IsOfClass(bar, "CZynOutlookBar")) {
        for (CZynBaseControlBar* tab : GetTabs(bar))
            ListInBarsMenu(menu, tab, separator);
        return;
    }
    // The control ID is both the menu command and the key of the map, so of several bars with the
    // same ID only the first is listed.
    const UINT id = UINT(bar->GetDlgCtrlID());
    if (m_mapBarsMenu.count(id) || !bar->AllowShowOnBarMenu() || !bar->CanBeClosed())
        return;
    CString name;
    bar->GetBarName(name);
    GetUILanguageManager()->TranslateString(name, CZynUILanguageManager::ControlBar,
                                            reinterpret_cast<void*>(UINT_PTR(id)));
    if (std::exchange(separator, FALSE))
        menu.AppendMenu(MF_SEPARATOR);
    menu.AppendMenu(MF_STRING, id, name);
    m_mapBarsMenu[id] = bar->m_hWnd;
}

BOOL CZynDockManager::ShowBarsMenu(CPoint point)
{
    CFrameWnd* frame = AfxGetSafeHwnd(m_pDockSite) ? m_pDockSite->GetTopLevelFrame() : nullptr;
    if (!m_bBarsMenu || m_bPrintPreview || !frame)
        return FALSE;
    CMenu menu;
    menu.CreatePopupMenu();
    BuildBarsMenu(menu, m_bBarsMenuWithoutToolbars);
    if (menu.GetMenuItemCount() == 0)
        return FALSE;
    m_bBarsMenuOpen = TRUE;
    auto* popupMenu = new CZynPopupMenu;
    // Detach gives the handle away; otherwise the destructor of menu would destroy it on return.
    if (!popupMenu->Create(frame, point.x, point.y, HMENU(menu.Detach())))
        return FALSE;
    m_hwndBarsMenu = popupMenu->m_hWnd;
    return TRUE;
}

void CZynDockManager::ResetBarsMenuState()
{
    // The map has to last as long as the popup window, since OnBarsMenuCommand needs it to check
    // and run the entries.
    if (!m_bBarsMenuOpen || ::IsWindow(m_hwndBarsMenu))
        return;
    m_bBarsMenuOpen = FALSE;
    m_mapBarsMenu.clear();
}

BOOL CZynDockManager::OnBarsMenuCommand(UINT id, int code, CCmdUI* cmdUI)
{
    const auto entry = m_mapBarsMenu.find(id);
    if (entry == m_mapBarsMenu.end())
        return FALSE;
    // The bar may have been destroyed since the menu was built; the command then counts as not
    // handled, like an ID that isn't in the map.
    auto* bar = WindowOf<CZynBaseControlBar>(entry->second);
    if (!bar)
        return FALSE;
    if (code == CN_UPDATE_COMMAND_UI) {
        if (!cmdUI)
            return FALSE;
        cmdUI->Enable(TRUE);
        cmdUI->SetCheck(bar->IsVisible() ? 1 : 0);
        return TRUE;
    }
    if (code != CN_COMMAND)
        return FALSE;
    // Clearing makes entry invalid, so bar had to be fetched before. The map serves a single
    // command; the next one needs a new BuildBarsMenu.
    m_mapBarsMenu.clear();
    bar->ShowControlBar(!bar->IsVisible(), FALSE, TRUE);
    if (CFrameWnd* frame = m_pDockSite->GetTopLevelFrame())
        frame->RecalcLayout(TRUE);
    else
        RecalcLayout(TRUE);
    return TRUE;
}
