/*
 * Runs a docking pane whose content is a tab window, with other bars as its tabs. Bars come in
 * through AddTab, which makes them children of the tab window, and go out through
 * RemoveControlBar, DetachControlBar or ReleaseDetachableTabs, which hold m_bDestroyTabWnd at
 * FALSE so that the bar's own window outlives its tab. Showing, docking back, auto-hiding and
 * saved state are handed on to the tabs where they concern them, and the pane itself hides when no
 * tab is visible. Removing a tab can end in the destruction of this object, so methods copy the
 * window handle first and test it before they touch a member again.
 */
#include "bars/ZynBaseTabbedBar.h"

#include <algorithm>

#include "bars/ZynDockingCBWrapper.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "menus/ZynBaseTabWnd.h"

IMPLEMENT_DYNAMIC(CZynBaseTabbedBar, CZynDockingControlBar)

BEGIN_MESSAGE_MAP(CZynBaseTabbedBar, CZynDockingControlBar)
ON_WM_SIZE()
ON_WM_NCDESTROY()
ON_WM_SETFOCUS()
ON_WM_ERASEBKGND()
ON_REGISTERED_MESSAGE(ZYLM_ONCHANGE_ACTIVE_TAB, &CZynBaseTabbedBar::OnChangeActiveTab)
END_MESSAGE_MAP()

CZynBaseTabbedBar::CZynBaseTabbedBar(BOOL autoDestroy) : m_bAutoDestroy(autoDestroy)
{
    EnableDocking(CBRS_ALIGN_ANY);
}

// The tab window is deleted in OnNcDestroy, not here.
CZynBaseTabbedBar::~CZynBaseTabbedBar() = default;

// --- Its tabs

int CZynBaseTabbedBar::GetTabsNum() const
{
    // Without a tab window the count is 0, so loops up to GetTabsNum may use m_pTabWnd inside
    // without a test of their own.
    return m_pTabWnd ? m_pTabWnd->GetTabsNum() : 0;
}

int CZynBaseTabbedBar::GetVisibleTabsNum() const
{
    // 0 here while GetTabsNum is above 0 means that the tabs are closed, not that the bar is
    // empty.
    return m_pTabWnd ? m_pTabWnd->GetVisibleTabsNum() : 0;
}

// With unwrap FALSE the window comes just as the tab holds it; the loops here that cast tabs to
// panes or collect their handles ask for that form.
CWnd* CZynBaseTabbedBar::GetTabBar(int tab, BOOL unwrap) const
{
    if (!m_pTabWnd)
        return nullptr;
    return unwrap ? m_pTabWnd->GetTabWnd(tab) : m_pTabWnd->GetTabWndRaw(tab);
}

CWnd* CZynBaseTabbedBar::GetFirstVisibleTab(int& tab) const
{
    // Set first, so that the caller reads -1 and no leftover index when there is no tab window.
    tab = -1;
    return m_pTabWnd ? m_pTabWnd->GetFirstVisibleTab(tab) : nullptr;
}

CWnd* CZynBaseTabbedBar::FindTabBarById(UINT id) const
{
    CZynTabRecord* tab = nullptr;
    if (m_pTabWnd)
        m_pTabWnd->GetTabByCtrlID(int(id), tab);
    return tab ? tab->GetWnd() : nullptr;
}

// Appends to the list without clearing it. Tabs that are no docking panes are left out, and a
// given class must match exactly: a pane of a derived class doesn't count.
void CZynBaseTabbedBar::GetPaneList(CObList& panes, const CRuntimeClass* runtimeClass) const
{
    for (int i = 0; i < GetTabsNum(); i++) {
        auto* pane = DYNAMIC_DOWNCAST(CZynDockingControlBar, GetTabBar(i, FALSE));
        if (pane && (!runtimeClass || pane->GetRuntimeClass() == runtimeClass))
            panes.AddTail(pane);
    }
}

// FALSE doesn't always mean that nothing happened: another tabbed bar is never added as a tab
// itself, it gives up its tabs to this one instead and is destroyed.
BOOL CZynBaseTabbedBar::AddTab(CWnd* bar, BOOL visible, BOOL setActive, BOOL detachable)
{
    if (!m_pTabWnd || !AfxGetSafeHwnd(bar))
        return FALSE;
    if (auto* tabbed = DYNAMIC_DOWNCAST(CZynBaseTabbedBar, bar)) {
        TakeTabsOf(*tabbed);
        return FALSE;
    }

    auto* pane = DYNAMIC_DOWNCAST(CZynDockingControlBar, bar);
    if (auto* controlBar = DYNAMIC_DOWNCAST(CZynControlBar, bar)) {
        CWnd* oldParent = controlBar->GetParent();
        // The bar hears of the change before and after SetParent, and the old parent has to be
        // read before it, as the bar can't tell it afterwards.
        controlBar->OnBeforeChangeParent(m_pTabWnd);
        controlBar->SetParent(m_pTabWnd);
        controlBar->OnAfterChangeParent(oldParent);
        // Inside a tab window the tab stands for the caption; ReleaseDetachableTabs turns the
        // gripper on again.
        if (pane)
            pane->EnableGripper(FALSE);
    }

    CString label, toolTip;
    HICON icon = nullptr;
    BOOL destroyIcon = FALSE;
    if (pane) {
        pane->GetTabCaption(label, toolTip, icon, destroyIcon);
        // The icon is not used here, since the tab gets the one that WM_GETICON returns further
        // down; when the flag says so, it must be freed at once or it leaks.
        if (destroyIcon)
            ::DestroyIcon(icon);
        // With a title "Output" that translates to "Ausgabe", a label "Ausgabe" is put back to
        // "Output". A label that differs from the translation stays, and a tab label of the pane's
        // own goes before both.
        CString title, translated;
        pane->GetWindowTextEx(title, 2);
        translated = title;
        GetUILanguageManager()->TranslateString(translated, CZynUILanguageManager::ControlBar, pane);
        if (label == translated)
            label = title; // the tabs translate it as they are drawn: the language may change
        if (!pane->GetTabLabel().IsEmpty())
            label = pane->GetTabLabel();
    } else {
        bar->GetWindowText(label);
    }
    int tab;
    {
        // Only a bar that is to be seen and active lifts m_bKeepHidden, and just for this call;
        // otherwise the scope sets the value that is already there.
        CZynWindowValueScope keepHidden(m_pTabWnd, m_pTabWnd->m_bKeepHidden,
                                        visible && setActive ? FALSE : m_pTabWnd->m_bKeepHidden);
        tab = m_pTabWnd->AddTab(bar, LPCTSTR(label), -1, detachable);
    }
    if (tab == -1)
        return FALSE;
    if (auto small = HICON(bar->SendMessage(WM_GETICON, ICON_SMALL)))
        m_pTabWnd->SetTabHicon(tab, small);
    m_pTabWnd->EnableTabDetach(tab, detachable);
    // A bar added as hidden goes through ShowTab because that also hides this whole pane if no
    // other tab is visible. setActive has no effect then.
    if (!visible)
        ShowTab(bar, FALSE, FALSE, FALSE);
    else if (setActive)
        m_pTabWnd->SetActiveTab(tab);
    return TRUE;
}

void CZynBaseTabbedBar::TakeTabsOf(CZynBaseTabbedBar& source)
{
    CZynBaseTabWnd* tabs = source.GetTabWnd();
    if (&source == this || !tabs)
        return;
    // The indexes run over the source's own list, which is emptied in one go only after the loop.
    for (int i = 0; i < tabs->GetTabsNum(); i++) {
        CWnd* bar = tabs->GetTabWndRaw(i);
        if (!bar || tabs->IsNewTabPseudo(i))
            continue;
        BOOL visible = tabs->IsTabVisible(i);
        auto* pane = DYNAMIC_DOWNCAST(CZynDockingControlBar, bar);
        if (pane)
            pane->EnableGripper(FALSE);
        // Visible tabs are also made active, each in its turn, so the last visible one stays
        // active: of A visible, B hidden and C visible, that is C.
        AddTab(bar, visible, visible, tabs->IsTabDetachable(i));
        // Copies one side of the group's recent place, chosen by whether the group is docked or
        // floating now, so that the pane can go back there without the group.
        if (pane)
            pane->m_recentDockInfo.CopySideFrom(!source.IsFloating(), source.m_recentDockInfo);
    }
    {
        // Their windows are here now.
        CZynValueScope keep(tabs->m_bDestroyTabWnd, FALSE);
        tabs->RemoveAllTabs();
    }
    // A source with m_bAutoDestroy deletes itself in OnNcDestroy, so it must not be used after
    // this, and neither may the bar that was passed to AddTab.
    source.DestroyWindow();
}

// TRUE: the bar is out and this window lives on. FALSE: either the bar was no tab here or this
// window is gone, so the caller must not go on with this object untested.
BOOL CZynBaseTabbedBar::RemoveControlBar(CWnd* bar)
{
    int tab = m_pTabWnd ? m_pTabWnd->GetTabFromHwnd(AfxGetSafeHwnd(bar)) : -1;
    if (tab == -1)
        return FALSE;
    // Copied because m_hWnd can't be read any more if the removal deletes this object.
    HWND window = m_hWnd;
    {
        CZynWindowValueScope keep(m_pTabWnd, m_pTabWnd->m_bDestroyTabWnd, FALSE); // the bar goes on elsewhere
        m_pTabWnd->RemoveTab(tab, TRUE);
        if (!::IsWindow(window))
            return FALSE;
    }
    // While a layout is restored, its tabs may be on their way to the edge, from where they return; and which of the
    // others are open comes last.
    const BOOL isRestored = CZynDockManager::IsRestoringLayout() && GetDlgCtrlID() != -1;
    if (m_pTabWnd->GetRealTabsNum() > 0) {
        if (m_pTabWnd->GetVisibleTabsNum() == 0 && !isRestored)
            Hide(); // the others are closed
        return TRUE;
    }
    // A bar that stays although it is empty hides its tab window, and IsWaitingForTabs then
    // answers FALSE for it. During a restore this also keeps a bar that has no mini-frame.
    if (!DestroyWhenEmpty() || (isRestored && !GetParentMiniFrame(TRUE))) {
        m_pTabWnd->ShowWindow(SW_HIDE);
        return TRUE;
    }
    if (!IsFloating())
        UndockControlBar(FALSE);
    else if (CZynMiniFrameWnd* frame = GetParentMiniFrame(TRUE))
        frame->RemoveControlBar(this);
    // Leaving the dock bar or the mini-frame may already have destroyed the window.
    if (::IsWindow(window))
        DestroyWindow();
    return FALSE;
}

BOOL CZynBaseTabbedBar::ShowTab(CWnd* bar, BOOL show, BOOL delay, BOOL activate)
{
    int tab = m_pTabWnd ? m_pTabWnd->GetTabFromHwnd(AfxGetSafeHwnd(bar)) : -1;
    if (tab == -1)
        return FALSE;
    m_pTabWnd->ShowTab(tab, show, !delay, activate);
    BOOL anyVisible = GetVisibleTabsNum() > 0;
    // The tab window was hidden when its last tab left. Its own style is tested, as
    // IsWindowVisible would also say no whenever a parent is hidden.
    if (anyVisible && !(m_pTabWnd->GetStyle() & WS_VISIBLE))
        m_pTabWnd->ShowWindow(SW_SHOW);
    // The pane is shown as long as one tab is visible. A ShowTab that arrives while ShowControlBar
    // is at work changes only its tab and leaves the pane to the outer call.
    if (!m_bShowingTab) {
        CZynWindowValueScope showing(this, m_bShowingTab, TRUE);
        ShowControlBar(anyVisible, delay, activate);
    }
    return TRUE;
}

BOOL CZynBaseTabbedBar::FloatTab(CWnd* bar, int)
{
    int tab = m_pTabWnd ? m_pTabWnd->GetTabFromHwnd(AfxGetSafeHwnd(bar)) : -1;
    // The tab leaves as if it had been double-clicked, whatever method the caller passed.
    return tab != -1 && m_pTabWnd->DetachTab(CZynBaseTabWnd::ByDoubleClick, tab);
}

// TRUE only when the bar was sent to its new place. FALSE can also come after the tab was removed,
// if a window died on the way or the bar is no control bar.
BOOL CZynBaseTabbedBar::DetachControlBar(CWnd* bar, int tab, int method, BOOL hide)
{
    if (!m_pTabWnd || !m_pTabWnd->GetTab(tab))
        return FALSE;
    CString text;
    bar->GetWindowText(text);
    // A bar without a title takes the label of its tab, or its floating frame would have nothing
    // to show in the caption.
    if (text.IsEmpty())
        bar->SetWindowText(m_pTabWnd->GetTabLabel(tab));

    // The mini-frame and the rectangle of the tabs are read before the tab goes, because this pane
    // may not survive that. The handle shows later whether the frame still exists.
    auto* group = DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, GetParentMiniFrame());
    const HWND groupWindow = AfxGetSafeHwnd(group);
    CRect tabsRect;
    m_pTabWnd->GetWindowRect(tabsRect);
    HWND window = m_hWnd, barWindow = bar->m_hWnd;
    {
        CZynWindowValueScope keep(m_pTabWnd, m_pTabWnd->m_bDestroyTabWnd, FALSE);
        m_pTabWnd->RemoveTab(tab, TRUE);
        if (!::IsWindow(window) || !::IsWindow(barWindow))
            return FALSE;
    }
    if (method == ZYN_DOCK_DRAG)
        m_pTabWnd->SendMessage(WM_LBUTTONUP); // its drag is over; the bar's own begins

    auto* pane = DYNAMIC_DOWNCAST(CZynDockingControlBar, bar);
    if (pane)
        pane->StoreRecentTabInfo();
    auto* controlBar = DYNAMIC_DOWNCAST(CZynControlBar, bar);
    if (!controlBar)
        return FALSE;
    // On the tab window, but no tab, it would count as hidden, and what is hidden doesn't float.
    if (CFrameWnd* dockSite = controlBar->GetDockSiteFrameWnd())
        controlBar->SetParent(dockSite);
    controlBar->ShowWindow(SW_SHOWNOACTIVATE);
    if (!::IsWindow(window) || !::IsWindow(barWindow))
        return FALSE;
    // A double click goes there and back between the frame's edge and a floating group.
    if (pane && method == ZYN_DOCK_RECENT) {
        // From a floating group the pane goes to its recent docked place; from anywhere else it
        // tries the group it last floated in. If that is gone or doesn't take it, it floats alone
        // as below.
        if (::IsWindow(groupWindow)) {
            group->DockControlBarToRecentPos(pane);
            return TRUE;
        }
        auto* recent = DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, pane->m_recentDockInfo.GetRecentMiniFrame());
        if (recent && recent->AddRecentControlBar(pane))
            return TRUE;
    }
    CRect rect = controlBar->m_recentDockInfo.m_rectRecentFloat;
    if (method == ZYN_DOCK_DRAG)
        controlBar->SetDragStartPoint(CPoint(SHRT_MIN, SHRT_MIN)); // taken by its tab: the mouse gets its caption
    // Other methods, or a drag without this flag, use the last floating rectangle. Here the size
    // of the tab window counts, widened for the frame and then fitted to the work area.
    if (method == ZYN_DOCK_DRAG && m_bFloatAtTabSize) {
        rect = tabsRect;
        CZynMiniFrameWnd::AdjustRectForFrame(rect, controlBar);
        CZynCommonTools::AdjustRectToWorkArea(rect, TRUE);
    }
    controlBar->ShowWindow(SW_SHOWNA); // hidden bars don't float
    if (!::IsWindow(barWindow))
        return FALSE;
    controlBar->FloatControlBar(rect, method, !hide);
    return TRUE;
}

// --- As a pane

HICON CZynBaseTabbedBar::GetBarIcon(BOOL large)
{
    // An icon of the pane's own goes first; the active tab only fills in.
    if (HICON icon = CZynDockingControlBar::GetBarIcon(large))
        return icon;
    auto* active = m_pTabWnd ? DYNAMIC_DOWNCAST(CZynBaseControlBar, m_pTabWnd->GetActiveWnd()) : nullptr;
    return active ? active->GetBarIcon(large) : nullptr;
}

BOOL CZynBaseTabbedBar::FloatControlBar(CRect rect, int method, BOOL show)
{
    BOOL floated = CZynDockingControlBar::FloatControlBar(rect, method, show);
    CWnd* active = m_pTabWnd ? m_pTabWnd->GetActiveWnd() : nullptr;
    CZynMiniFrameWnd* frame = floated ? GetParentMiniFrame(TRUE) : nullptr;
    // The mini-frame exists only after the base class has floated the pane, so the icon of the
    // active tab is passed to it afterwards.
    if (AfxGetSafeHwnd(active) && frame)
        if (LRESULT hIcon = active->SendMessage(WM_GETICON, ICON_SMALL))
            frame->SendMessage(WM_SETICON, ICON_SMALL, hIcon);
    return floated;
}

void CZynBaseTabbedBar::AdjustLayout()
{
    CZynDockingControlBar::AdjustLayout();
    if (AfxGetSafeHwnd(m_pTabWnd))
        m_pTabWnd->RecalcLayout();
}

void CZynBaseTabbedBar::GetMinSize(CSize& size) const
{
    // With m_bSizeFollowsTab the minimum changes with the active tab, which is why
    // OnChangeActiveTab lays out again. An active window that is no control bar leaves the pane's
    // own minimum in force.
    auto* active =
        m_bSizeFollowsTab && m_pTabWnd ? DYNAMIC_DOWNCAST(CZynControlBar, m_pTabWnd->GetActiveWnd()) : nullptr;
    if (active)
        active->GetMinSize(size);
    else
        CZynDockingControlBar::GetMinSize(size);
}

void CZynBaseTabbedBar::StoreRecentDockInfo()
{
    // Each tab notes its own place here too, so that PerformDock and the buttons at the edge can
    // later bring it back by itself.
    CObList panes;
    GetPaneList(panes);
    for (POSITION pos = panes.GetHeadPosition(); pos;)
        static_cast<CZynDockingControlBar*>(panes.GetNext(pos))->StoreRecentTabInfo();
    CZynDockingControlBar::StoreRecentDockInfo();
}

BOOL CZynBaseTabbedBar::AdjustPaneLayout()
{
    BOOL border = CZynDockingControlBar::AdjustPaneLayout();
    if (AfxGetSafeHwnd(m_pTabWnd))
        m_pTabWnd->RedrawWindow();
    return border;
}

void CZynBaseTabbedBar::ActivateVisibleTab()
{
    // For use after ReleaseDetachableTabs, which may have taken the active tab away. It needs a
    // tab window and at least one visible tab; with none, ShowControlBar would open a closed one.
    int tab = -1;
    if (m_pTabWnd->GetActiveTab() == -1 && m_pTabWnd->GetFirstVisibleTab(tab))
        m_pTabWnd->SetActiveTab(tab);
    m_pTabWnd->RecalcLayout();
    ShowControlBar(TRUE, FALSE, FALSE);
}

// The panes that may leave, out of their tabs and with captions again.
std::vector<CZynDockingControlBar*> CZynBaseTabbedBar::ReleaseDetachableTabs()
{
    // Handles are collected first because each removal shifts the indexes: once tab 0 is out, the
    // old tab 1 is the new 0 and a counting loop would skip it. Closed tabs and those that can't
    // be detached stay.
    std::vector<HWND> windows;
    for (int i = 0; i < GetTabsNum(); i++)
        if (m_pTabWnd->IsTabVisible(i) && m_pTabWnd->IsTabDetachable(i))
            windows.push_back(AfxGetSafeHwnd(GetTabBar(i, FALSE)));
    std::vector<CZynDockingControlBar*> panes;
    const CZynWindowGuard tabs(m_pTabWnd); // which tell of each other tab that becomes active
    CZynWindowValueScope keep(m_pTabWnd, m_pTabWnd->m_bDestroyTabWnd, FALSE);
    for (HWND window : windows) {
        auto* pane = DYNAMIC_DOWNCAST(CZynDockingControlBar, CWnd::FromHandlePermanent(window));
        if (!pane || !tabs.IsAlive())
            continue;
        pane->StoreRecentTabInfo();
        // The index is looked up anew for each window, as earlier removals have moved it.
        m_pTabWnd->RemoveTab(m_pTabWnd->GetTabFromHwnd(window), FALSE);
        if (!::IsWindow(window))
            continue;
        pane->EnableGripper(TRUE);
        panes.push_back(pane);
    }
    if (tabs.IsAlive() && GetTabsNum() == 0)
        m_pTabWnd->ShowWindow(SW_HIDE);
    return panes;
}

BOOL CZynBaseTabbedBar::PerformDock(CZynBaseControlBar* target, LPCRECT rect, int method)
{
    // Only a floating group sent back without a docked container of its own needs the special way;
    // all else is the base class's work.
    if (method != ZYN_DOCK_RECENT || !m_pTabWnd || !IsFloating() || m_recentDockInfo.GetRecentContainer(TRUE))
        return CZynDockingControlBar::PerformDock(target, rect, method);

    CObList panes;
    GetPaneList(panes);
    for (POSITION pos = panes.GetHeadPosition(); pos;) {
        auto* pane = static_cast<CZynDockingControlBar*>(panes.GetNext(pos));
        // One detachable pane that doesn't know its docked place is enough to dock the group as a
        // whole. This is settled before a single tab has moved.
        if (m_pTabWnd->IsTabDetachable(m_pTabWnd->GetTabFromHwnd(pane->m_hWnd)) &&
            !pane->m_recentDockInfo.GetRecentContainer(TRUE))
            return CZynDockingControlBar::PerformDock(target, rect, method);
    }
    // Each pane knows where it was, this one doesn't: it fell together while it floated.
    HWND window = m_hWnd;
    for (CZynDockingControlBar* pane : ReleaseDetachableTabs()) {
        pane->m_recentDockInfo.GetSide(FALSE).m_tabContainer.Reset(); // not back into this group
        pane->PerformDock(nullptr, nullptr, ZYN_DOCK_RECENT);
    }
    if (!::IsWindow(window))
        return FALSE;
    // What stays decides the rest. No tabs: the pane is destroyed. Only closed ones: it remains
    // where it is. With three visible tabs of which two are detachable, those two go to their
    // places and the pane docks with the third.
    if (GetTabsNum() == 0) {
        DestroyWindow();
        return FALSE;
    }
    if (GetVisibleTabsNum() == 0)
        return FALSE;
    ActivateVisibleTab();
    return CZynDockingControlBar::PerformDock(target, rect, method);
}

CZynDockingControlBar* CZynBaseTabbedBar::FindPinnedTab() const
{
    CObList panes;
    if (CZynDockManager* manager = GetDockSiteManager())
        manager->GetControlBarList(panes, TRUE, nullptr, TRUE);
    for (POSITION pos = panes.GetHeadPosition(); pos;) {
        auto* pane = DYNAMIC_DOWNCAST(CZynDockingControlBar, panes.GetNext(pos));
        // A pinned pane is no tab while it sits at the edge; that it belongs here is known only
        // from the tab target in its recent docked place.
        if (pane && pane->IsAutoHideMode() && pane->m_recentDockInfo.GetRecentTabTarget(TRUE) == this)
            return pane;
    }
    return nullptr;
}

// The tab window hides when its last one leaves.
BOOL CZynBaseTabbedBar::IsWaitingForTabs() const
{
    // So an empty pane whose tab window still has WS_VISIBLE didn't lose its tabs by removal. The
    // style says this even while the pane itself is hidden.
    return GetTabsNum() == 0 && AfxGetSafeHwnd(m_pTabWnd) && (m_pTabWnd->GetStyle() & WS_VISIBLE);
}

void CZynBaseTabbedBar::ShowControlBar(BOOL show, BOOL delay, BOOL activate)
{
    if (show && GetVisibleTabsNum() == 0) { // an empty one would say nothing
        if (CZynDockingControlBar* pinned = FindPinnedTab()) {
            pinned->ShowControlBar(show, delay, TRUE); // only then it comes out
            return;
        }
        // All tabs are closed, so the active one is opened, or tab 0 if the active index is -1.
        // ShowTab then calls back here, now with a visible tab, and the base class shows the pane.
        if (CWnd* closed = GetTabsNum() > 0 ? GetTabBar(std::max(m_pTabWnd->GetActiveTab(), 0), FALSE) : nullptr) {
            ShowTab(closed, TRUE, delay, TRUE);
            return;
        }
    }
    CZynDockingControlBar::ShowControlBar(show, delay, activate);
}

CZynAutoHideToolBar* CZynBaseTabbedBar::SetAutoHideMode(BOOL mode, DWORD alignment, CZynAutoHideToolBar* toolBar,
                                                        BOOL useTimer)
{
    CFrameWnd* dockSite = GetDockSiteFrameWnd();
    // The group itself isn't in auto-hide mode once its panes have been pinned one by one, so the
    // call to unpin it goes to one of those panes.
    if (!mode && !IsAutoHideMode())
        if (CZynDockingControlBar* pane = FindPinnedTab())
            return pane->SetAutoHideMode(FALSE, alignment, toolBar, useTimer);
    if (!mode || IsAutoHideMode() || !m_pTabWnd || !dockSite)
        return CZynDockingControlBar::SetAutoHideMode(mode, alignment, toolBar, useTimer);

    // Each pane gets a button of its own, and the strip remembers that they belong together.
    CZynWindowValueScope keepSize(this, m_bSizeFollowsTab, FALSE);
    // The active tab and the rectangle are read before Hide and the release change them. The
    // rectangle is turned into the frame's client coordinates, as the panes become its children.
    const HWND window = m_hWnd, active = AfxGetSafeHwnd(m_pTabWnd->GetActiveWnd());
    CRect rect;
    GetWindowRect(rect);
    dockSite->ScreenToClient(rect);
    Hide();
    const std::vector<CZynDockingControlBar*> panes = ReleaseDetachableTabs();
    if (!::IsWindow(window))
        return nullptr;
    // If the active tab can't be detached it isn't among the released panes, and the last of them
    // takes its part: with A, B and C, B active but fixed, that is C.
    const BOOL activeLeft = std::ranges::any_of(panes, [&](auto* pane) { return pane->m_hWnd == active; });
    for (CZynDockingControlBar* pane : panes) {
        pane->SetParent(dockSite);
        pane->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE,
                           nullptr);
        const BOOL isActive = activeLeft ? pane->m_hWnd == active : pane == panes.back();
        // Each pane asks for a strip button of its own, and only the active one may use the timer.
        // The variable ends with the result for the last pane, which is what the caller gets.
        toolBar = pane->SetAutoHideMode(TRUE, alignment, nullptr, useTimer && isActive);
        if (!toolBar)
            continue;
        // For A, B and C the start is marked at A and the end at C; a single pane carries both
        // marks.
        toolBar->m_bGroupStart = pane == panes.front();
        toolBar->m_bGroupEnd = pane == panes.back();
        toolBar->m_bGroupActive = isActive;
        pane->m_recentDockInfo.m_docked.m_rect = rect; // they return with the room of all of them, not of a tab
    }
    if (CZynDockBar* dockBar = toolBar ? toolBar->GetParentDockBar() : nullptr)
        dockBar->RepositionBars(CRect(0, 0, 0, 0));
    // Visible tabs that couldn't be detached are still here, and they go to the edge together as
    // one pane.
    if (::IsWindow(window) && GetVisibleTabsNum() > 0) {
        ActivateVisibleTab();
        return CZynDockingControlBar::SetAutoHideMode(mode, alignment, nullptr, useTimer);
    }
    return toolBar;
}

// The active tab becomes a document, or each one that is seen.
void CZynBaseTabbedBar::OnMDITabbedChange(BOOL tabbed)
{
    // Handles are taken before the first pane changes, since that may take tabs out and shift the
    // indexes. FromHandlePermanent gives null for a window that has gone meanwhile, and it is
    // passed over.
    std::vector<HWND> panes;
    for (int i = 0; i < GetTabsNum(); i++)
        if (tabbed ? i == m_pTabWnd->GetActiveTab() : m_pTabWnd->IsTabVisible(i))
            panes.push_back(AfxGetSafeHwnd(GetTabBar(i, FALSE)));
    HWND window = m_hWnd;
    for (HWND pane : panes)
        if (auto* paneBar = DYNAMIC_DOWNCAST(CZynDockingControlBar, CWnd::FromHandlePermanent(pane)))
            paneBar->OnMDITabbedChange(tabbed);
    if (::IsWindow(window) && GetTabsNum() > 0 && GetVisibleTabsNum() == 0)
        Hide();
}

// --- State

void CZynBaseTabbedBar::Serialize(CArchive& ar)
{
    CZynDockingControlBar::Serialize(ar);
    if (ar.IsStoring())
        ar << int(m_bAutoDestroy);
    else
        ar >> m_bAutoDestroy;
}

void CZynBaseTabbedBar::SerializeTabWnd(CArchive& ar)
{
    // Without a tab window nothing is written or read, so storing and loading must agree on
    // whether there is one, or the archive gets out of step.
    if (m_pTabWnd)
        m_pTabWnd->Serialize(ar);
}

void CZynBaseTabbedBar::ApplyRestoredTabInfo(BOOL useIds)
{
    if (m_pTabWnd)
        m_pTabWnd->ApplyRestoredState(useIds);
}

void CZynBaseTabbedBar::SaveTabInfo(CArchive& ar)
{
    // Tabs with the ids 101 and 102 are written as 2, 101, 102, and a tab without a window as -1.
    // An empty pane writes nothing, not even a 0, while LoadTabInfo always reads a count: call
    // that only where tabs were saved.
    if (!ar.IsStoring() || GetTabsNum() == 0)
        return;
    ar << GetTabsNum();
    for (int i = 0; i < GetTabsNum(); i++) {
        CWnd* bar = GetTabBar(i, FALSE);
        ar << int(AfxGetSafeHwnd(bar) ? bar->GetDlgCtrlID() : -1);
    }
}

void CZynBaseTabbedBar::LoadTabInfo(CArchive& ar, CList<UINT, UINT>& ids)
{
    int count = 0, id = 0;
    for (ar >> count; count > 0; count--) {
        ar >> id;
        ids.AddTail(UINT(id));
    }
}

BOOL CZynBaseTabbedBar::LoadState(LPCTSTR profileName, int index, UINT id)
{
    // The ids and the visible state are taken before the base class loads, so they tell how the
    // pane stood until now.
    m_arTabIds.RemoveAll();
    for (int i = 0; i < GetTabsNum(); i++)
        if (CWnd* bar = GetTabBar(i, FALSE))
            m_arTabIds.Add(UINT(bar->GetDlgCtrlID()));
    const BOOL isShown = (GetStyle() & WS_VISIBLE) != 0;
    CZynDockingControlBar::LoadState(profileName, index, id);
    if (IsWaitingForTabs())
        m_bRecentVisible = m_bRecentVisible && isShown; // it was open with tabs, and would be empty now
    if (LoadsTabStates())
        for (int i = 0; i < GetTabsNum(); i++)
            if (auto* bar = DYNAMIC_DOWNCAST(CZynBaseControlBar, GetTabBar(i, FALSE)))
                bar->LoadState(profileName);
    return TRUE;
}

BOOL CZynBaseTabbedBar::SaveState(LPCTSTR profileName, int index, UINT id)
{
    if (!CZynDockingControlBar::SaveState(profileName, index, id))
        return FALSE;
    // The first tab that fails ends the saving; what was written before it stays written.
    for (int i = 0; i < GetTabsNum(); i++)
        if (auto* bar = DYNAMIC_DOWNCAST(CZynBaseControlBar, GetTabBar(i, FALSE)))
            if (!bar->SaveState(profileName))
                return FALSE;
    return TRUE;
}

// --- Messages

void CZynBaseTabbedBar::OnSize(UINT type, int cx, int cy)
{
    CZynDockingControlBar::OnSize(type, cx, cy);
    if (AfxGetSafeHwnd(m_pTabWnd))
        m_pTabWnd->SetWindowPos(nullptr, 0, 0, cx, cy, SWP_NOACTIVATE | SWP_NOREDRAW | SWP_NOZORDER);
}

void CZynBaseTabbedBar::OnNcDestroy()
{
    // The member is null before the deletion begins, so anything that calls back meanwhile finds a
    // pane without tabs instead of a half-deleted window.
    delete std::exchange(m_pTabWnd, nullptr);
    // Copied before the base class runs its own clean-up; after the delete no member may be
    // touched.
    BOOL isDelete = m_bAutoDestroy;
    CZynDockingControlBar::OnNcDestroy();
    if (isDelete)
        delete this;
}

void CZynBaseTabbedBar::OnSetFocus(CWnd* oldWnd)
{
    // Handlers that run while the focus moves may destroy this pane, so the guard is asked before
    // each further step.
    const CZynWindowGuard guard(this);
    CZynDockingControlBar::OnSetFocus(oldWnd);
    if (!guard.IsAlive() || !AfxGetSafeHwnd(m_pTabWnd))
        return;
    m_pTabWnd->SetFocus();
    // The tabs of a shortcut bar know no keys, but what stands on its page does.
    CWnd* page = guard.IsAlive() && GetFocus() == m_pTabWnd ? m_pTabWnd->GetActiveWnd() : nullptr;
    if (AfxGetSafeHwnd(page) && page->IsWindowVisible() && !DYNAMIC_DOWNCAST(CZynToolBar, page))
        page->SetFocus();
}

void CZynBaseTabbedBar::SetCaptionFollowsTab(BOOL follow)
{
    // Switching it on takes the active tab's caption at once; switching it off leaves the caption
    // as it is.
    m_bCaptionFollowsTab = follow;
    if (AfxGetSafeHwnd(m_pTabWnd))
        TakeCaptionOf(m_pTabWnd->GetActiveTab());
}

void CZynBaseTabbedBar::TakeCaptionOf(int tab)
{
    CString label = m_pTabWnd ? m_pTabWnd->GetTabLabel(tab) : CString();
    if (!m_bCaptionFollowsTab || label.IsEmpty())
        return;
    auto* pane = DYNAMIC_DOWNCAST(CZynDockingControlBar, GetTabBar(tab, FALSE));
    // A pane titled "Search Results" with the tab label "Results" gives this pane the caption
    // "Search Results".
    if (pane && !pane->GetTabLabel().IsEmpty())
        pane->GetWindowText(label); // the label is only for the tab
    SetWindowText(label);
}

LRESULT CZynBaseTabbedBar::OnChangeActiveTab(WPARAM wParam, LPARAM)
{
    int tab = int(wParam);
    TakeCaptionOf(tab);
    // OnActiveTabChanged may destroy the pane, so the handle is kept for the test after it.
    HWND window = m_hWnd;
    OnActiveTabChanged(tab);
    // The new tab may have another minimum size, see GetMinSize, so the holder must lay out again:
    // the mini-frame when floating, otherwise the main frame through its dock manager.
    if (m_bSizeFollowsTab && ::IsWindow(window)) {
        if (CZynMiniFrameWnd* frame = GetParentMiniFrame(TRUE))
            frame->AdjustLayout();
        else
            CZynCommonTools::RecalcFrameLayout(GetDockSiteManager());
    }
    return 0;
}
