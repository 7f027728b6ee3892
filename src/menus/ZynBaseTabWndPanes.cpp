// Tabs that hold docking panes: wrapping, detaching, and what a tabbed pane stores.

#include <algorithm>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynDockingCBWrapper.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "menus/ZynBaseTabWnd.h"

// Makes windows into tabs that can be docked, floats them again, and saves and restores the set of
// tabs. CreateWrapper puts a docking bar around a plain window, and the lookups see through it.
// DetachTab hands a tab to the dock manager's side and clears away a pane left empty. Loading in
// Serialize just fills m_restored; ApplyRestoredState must follow once the panes exist, to match
// entries with tabs by control id. Entries without a tab wait in m_absent, and the next save
// writes them back at their places.
CWnd* CZynBaseTabWnd::CreateWrapper(CWnd* window, LPCTSTR label, BOOL detachable)
{
    if (!AfxGetSafeHwnd(window))
        return window;
    // Docking bars need no wrapper, and windows that can't be detached gain nothing from one.
    if (!m_bWrapWindows || !detachable || window->IsKindOf(RUNTIME_CLASS(CZynDockingControlBar))) {
        if (!IsMDITabGroup() && (window->GetStyle() & WS_CHILD) && window->GetParent() != this)
            window->SetParent(this); // it couldn't lie on this window otherwise
        return window;
    }

    CRuntimeClass* runtimeClass = m_pWrapperClass ? m_pWrapperClass : RUNTIME_CLASS(CZynDockingCBWrapper);
    // The cast isn't checked: m_pWrapperClass has to derive from CZynDockingCBWrapper and support
    // dynamic creation.
    auto* wrapper = static_cast<CZynDockingCBWrapper*>(runtimeClass->CreateObject());
    if (!wrapper)
        return window;
    DWORD style = WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN, options = ZYN_BAR_ALL;
    if (auto* bar = DYNAMIC_DOWNCAST(CZynBaseControlBar, window)) {
        style |= bar->GetBarStyle();
        // A bar's own docking options replace the full set, but zero counts as "none given".
        if (bar->GetControlBarStyle())
            options = bar->GetControlBarStyle();
    }
    CRect rect;
    GetClientRect(rect);
    // The wrapper takes over the window's control id, so the saved state, which goes by ids, finds
    // the tab with or without a wrapper. If creation fails, the bare window becomes the tab.
    if (!wrapper->Create(label, this, rect, TRUE, UINT(window->GetDlgCtrlID()), style, ZYN_TABS_REGULAR, options)) {
        delete wrapper;
        return window;
    }
    wrapper->m_bAutoDelete = TRUE; // nobody else knows of it
    wrapper->EnableGripper(FALSE);
    wrapper->SetWrappedWindow(window);
    return wrapper;
}

// Gives the window inside the wrapper, where GetTabWndRaw gives the wrapper itself. An empty
// wrapper is returned as it is.
CWnd* CZynBaseTabWnd::GetTabWnd(int index) const
{
    CWnd* window = GetTabWndRaw(index);
    auto* wrapper = DYNAMIC_DOWNCAST(CZynDockingCBWrapper, window);
    return wrapper && wrapper->GetWrappedWindow() ? wrapper->GetWrappedWindow() : window;
}

int CZynBaseTabWnd::GetTabFromHwnd(HWND window) const
{
    // Without this test a null handle would match the first tab that has no window. Below, both
    // the wrapper and the window in it count as the tab.
    if (!window)
        return -1;
    for (int i = 0; i < GetTabsNum(); i++)
        if (AfxGetSafeHwnd(GetTabWndRaw(i)) == window || AfxGetSafeHwnd(GetTabWnd(i)) == window)
            return i;
    return -1;
}

CZynBaseTabbedBar* CZynBaseTabWnd::GetTabbedPane() const
{
    return GetSafeHwnd() ? DYNAMIC_DOWNCAST(CZynBaseTabbedBar, GetParent()) : nullptr;
}

void CZynBaseTabWnd::OnActiveLabelChanged()
{
    CZynBaseTabbedBar* pane = GetTabbedPane();
    if (!pane || !pane->GetCaptionFollowsTab())
        return;
    pane->TakeCaptionOf(m_nActiveTab);
    CWnd* framed = pane->IsDocked() ? pane->GetParent() : pane;
    // RDW_FRAME includes the non-client area, which a plain invalidation leaves out.
    if (framed)
        framed->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
}

void CZynBaseTabWnd::GetTabArea(CRect& topRect, CRect& bottomRect) const
{
    topRect.SetRectEmpty();
    bottomRect.SetRectEmpty();
}

// --- Floating

BOOL CZynBaseTabWnd::DetachTab(DetachMethod how, int index)
{
    index = ResolveTabIndex(index);
    // The raw window is taken, so a wrapper leaves together with its content.
    auto* bar = DYNAMIC_DOWNCAST(CZynControlBar, GetTabWndRaw(index));
    if (!bar || !IsTabDetachable(index) || !bar->CanFloat())
        return FALSE;
    if (how == ByDrag) {
        CPoint point;
        ::GetCursorPos(&point);
        // The distance counts from where StartTabDrag noted the cursor, so a slight slip off the
        // tabs detaches nothing.
        if (!CZynCommonTools::IsDragDistanceExceeded(m_ptDragStart, point) || !bar->CanBeAttached())
            return FALSE;
    }

    HWND window = m_hWnd;
    CZynBaseTabbedBar* tabbed = GetTabbedPane();
    if (!tabbed)
        return FALSE;
    // A pane that can't float itself may give up a tab while another visible one remains, but not
    // its last.
    if (!tabbed->CanFloat() && GetVisibleTabsNum() < 2)
        return FALSE;
    // CreateWrapper has switched the gripper off for life as a tab; on its own the pane needs it.
    if (auto* pane = DYNAMIC_DOWNCAST(CZynDockingControlBar, bar))
        pane->EnableGripper(TRUE);
    if (index != m_nActiveTab)
        bar->ShowWindow(SW_SHOW);
    // Detaching may destroy the tabbed pane and this window with it, so both handles are tested
    // afterwards.
    HWND tabbedWindow = tabbed->m_hWnd;
    if (!tabbed->DetachControlBar(bar, index, how == ByDrag ? ZYN_DOCK_DRAG : ZYN_DOCK_RECENT))
        return FALSE;

    if (::IsWindow(window)) {
        // The press is over for this window, so a later release must not report a move.
        m_bDragging = FALSE;
        m_nPressedTab = -1;
        if (::GetCapture() == window)
            ::ReleaseCapture();
    }
    if (::IsWindow(tabbedWindow) && ::IsWindow(window)) {
        // No tabs at all means the pane can go; with hidden ones left it is just hidden, as they
        // may be shown again. DropEmptyPane may destroy this window, so no member is used after
        // it.
        if (GetRealTabsNum() == 0)
            DropEmptyPane(*tabbed);
        else if (GetVisibleTabsNum() == 0)
            tabbed->Hide();
        else
            RecalcLayout();
    }
    // The mouse is still down: it carries the pane on.
    if (how == ByDrag)
        if (CZynMiniFrameWnd* frame = bar->GetParentMiniFrame(TRUE); frame && !frame->IsInDrag())
            frame->EnterDragMode();
    return TRUE;
}

void CZynBaseTabWnd::DropEmptyPane(CZynBaseTabbedBar& pane)
{
    // A pane that must outlive its tabs stays, and just the tab window disappears.
    if (!pane.DestroyWhenEmpty()) {
        ShowWindow(SW_HIDE);
        return;
    }
    HWND paneWindow = pane.m_hWnd;
    // The pane leaves its mini frame or its docking place before it is destroyed, so neither goes
    // on holding it. This may already destroy the window, hence the test of the handle below.
    if (CZynMiniFrameWnd* frame = pane.GetParentMiniFrame(TRUE))
        frame->RemoveControlBar(&pane, TRUE);
    else
        pane.UndockControlBar(FALSE);
    if (::IsWindow(paneWindow))
        ::DestroyWindow(paneWindow);
}

// --- State

void CZynBaseTabWnd::Serialize(CArchive& ar)
{
    CZynWnd::Serialize(ar);
    if (ar.IsStoring()) {
        std::vector<CZynTabStateEntry> entries;
        for (const auto& tab : m_tabs) {
            CWnd* window = tab->GetWnd();
            entries.push_back({tab->m_strLabel, tab->m_bVisible, AfxGetSafeHwnd(window) ? window->GetDlgCtrlID() : -1,
                               tab->m_bDetachable, tab->m_clrText, tab->m_clrBack});
        }
        // Waiting entries go back to their places, and the active index moves along. With tabs A
        // and C, C active at 1 and B waiting for place 1, the list becomes A B C and active 2.
        // Places must ascend, since each counts the entries put in before it; one beyond the end
        // is appended.
        int active = m_nActiveTab;
        for (const auto& [place, entry] : m_absent) {
            if (IsPaneThere(entry.m_nCtrlId))
                continue; // made meanwhile
            const int index = std::min(place, int(entries.size()));
            entries.insert(entries.begin() + index, entry);
            active += active >= index;
        }
        // Loading reads the same fields in the same order and as the same integers, so a change
        // here needs its counterpart below.
        ar << int(entries.size());
        for (const CZynTabStateEntry& entry : entries)
            ar << entry.m_strLabel << int(entry.m_bVisible) << entry.m_nCtrlId << int(entry.m_bDetachable)
               << int(entry.m_clrText) << int(entry.m_clrBack);
        ar << active << int(m_location);
        return;
    }
    m_restored.clear();
    int count = 0;
    for (ar >> count; count > 0; count--) {
        CZynTabStateEntry entry;
        int text = 0, back = 0;
        ar >> entry.m_strLabel >> entry.m_bVisible >> entry.m_nCtrlId >> entry.m_bDetachable >> text >> back;
        entry.m_clrText = COLORREF(text);
        entry.m_clrBack = COLORREF(back);
        m_restored.push_back(entry);
    }
    ar >> m_nRestoredActive >> m_nRestoredLocation;
}

// Looks among these tabs and then through the dock manager. Serialize uses it to drop a waiting
// entry whose pane exists by now, which would otherwise be stored twice.
BOOL CZynBaseTabWnd::IsPaneThere(int ctrlId) const
{
    CZynTabRecord* tab = nullptr;
    GetTabByCtrlID(ctrlId, tab);
    CZynBaseTabbedBar* tabbed = GetTabbedPane();
    CZynDockManager* dockManager = tabbed ? tabbed->GetDockSiteManager() : nullptr;
    return tab || (dockManager && dockManager->FindBarById(UINT(ctrlId), TRUE));
}

BOOL CZynBaseTabWnd::HasRestoredPanes() const
{
    return std::ranges::any_of(m_restored, [this](const auto& entry) { return IsPaneThere(entry.m_nCtrlId); });
}

// Panes that were tabs here and stand elsewhere now.
void CZynBaseTabWnd::FetchRestoredPanes()
{
    CZynBaseTabbedBar* tabbed = GetTabbedPane();
    CZynDockManager* dockManager = tabbed ? tabbed->GetDockSiteManager() : nullptr;
    if (!dockManager)
        return;
    // The loop runs over a copy, so it stays valid even if adding a tab changes m_restored.
    for (const CZynTabStateEntry& entry : std::vector(m_restored)) {
        CZynTabRecord* tab = nullptr;
        GetTabByCtrlID(entry.m_nCtrlId, tab);
        if (tab || entry.m_nCtrlId == -1)
            continue;
        auto* pane = DYNAMIC_DOWNCAST(CZynDockingControlBar, dockManager->FindBarById(UINT(entry.m_nCtrlId), TRUE));
        if (!pane || pane == tabbed)
            continue;
        // The pane must leave its old place before it becomes a tab here.
        dockManager->TakeOut(pane);
        tabbed->AddTab(pane, TRUE, FALSE, entry.m_bDetachable);
    }
}

// Tabs of a new version stand behind the neighbour that they have in the program's own order. Their places.
static std::vector<int> PlaceNewTabs(CZynBaseTabWnd& tabs, const std::vector<HWND>& program, int known)
{
    // Expects the restored tabs in front, up to known, and the new ones behind them. Handles are
    // kept because each move shifts the indices.
    std::vector<HWND> fresh;
    for (int i = known; i < tabs.GetTabsNum(); i++)
        fresh.push_back(AfxGetSafeHwnd(tabs.GetTabWndRaw(i)));
    std::vector<int> places;
    for (size_t i = 0; i < program.size(); i++) {
        if (std::ranges::find(fresh, program[i]) == fresh.end())
            continue;
        // Going through the program's order means that the left neighbour, itself perhaps new,
        // already has its place. With program order A N B and restored A B, N moves from 2 to 1.
        places.push_back(i ? tabs.GetTabFromHwnd(program[i - 1]) + 1 : 0);
        tabs.MoveTab(tabs.GetTabFromHwnd(program[i]), places.back());
    }
    return places;
}

void CZynBaseTabWnd::ApplyRestoredState(BOOL restoreOrder)
{
    if (!GetSafeHwnd() || m_restored.empty())
        return;
    FetchRestoredPanes();
    // The program's order is noted after fetching and before any swap; PlaceNewTabs needs it when
    // it has been overwritten.
    std::vector<HWND> program;
    for (int i = 0; i < GetTabsNum(); i++)
        program.push_back(AfxGetSafeHwnd(GetTabWndRaw(i)));
    m_absent.clear();
    // Tabs before place are finished. The active index shrinks for each entry missing before it:
    // stored A B C with 2 active and B missing gives 1, where C now stands.
    int place = 0, active = m_nRestoredActive;
    for (int i = 0; i < int(m_restored.size()); i++) {
        const CZynTabStateEntry& entry = m_restored[size_t(i)];
        CZynTabRecord* tab = nullptr;
        int tabIndex = GetTabByCtrlID(entry.m_nCtrlId, tab);
        if (!tab) {
            active -= i < m_nRestoredActive;
            if (restoreOrder && entry.m_nCtrlId != -1)
                m_absent.emplace_back(i, entry);
            continue;
        }
        // Pages that were made with the same id come in their order.
        if (CWnd* here = GetTabWndRaw(place); AfxGetSafeHwnd(here) && here->GetDlgCtrlID() == entry.m_nCtrlId) {
            tabIndex = place;
            tab = GetTab(place);
        }
        if (IsLabelRestorable()) {
            if (CZynDockManager::m_bRestoreTabLabels && !entry.m_strLabel.IsEmpty())
                tab->m_strLabel = entry.m_strLabel;
            tab->m_clrText = entry.m_clrText;
            tab->m_clrBack = entry.m_clrBack;
            tab->m_bDetachable = entry.m_bDetachable;
        }
        ShowTab(tabIndex, entry.m_bVisible, FALSE, FALSE);
        if (restoreOrder && tabIndex != place) {
            SwapTabs(tabIndex, place);
            if (!m_bSwapAccepted)
                return;
            // SwapTabs leaves the active index to its caller, so it follows the tab here,
            // whichever of the two was active.
            if (m_nActiveTab == tabIndex)
                m_nActiveTab = place;
            else if (m_nActiveTab == place)
                m_nActiveTab = tabIndex;
        }
        place++;
    }
    if (restoreOrder) {
        // Moving the new tabs shifts the indices, so the active tab is remembered by its window.
        const HWND activeWindow = AfxGetSafeHwnd(GetTabWndRaw(active));
        // Waiting places count the waiting entries before them, new places don't, so those are
        // subtracted first. With entries at 1 and 3 and a new tab at 2, the first compares as 1
        // and stays, the second as 2 and moves to 4.
        for (const int fresh : PlaceNewTabs(*this, program, place))
            for (int before = 0; auto& [absentPlace, entry] : m_absent) // they stay behind the same tabs
                absentPlace += fresh <= absentPlace - before++;
        active = activeWindow ? GetTabFromHwnd(activeWindow) : active;
    }
    // RestoreActiveTab reads this member, which still counts in the stored list; it gets the index
    // that holds now.
    CZynValueScope restoredActive(m_nRestoredActive, active);
    // A pane without visible tabs is hidden, unless it still waits for some to come.
    if (GetVisibleTabsNum() > 0)
        RestoreActiveTab();
    else if (CZynBaseTabbedBar* tabbed = GetTabbedPane(); tabbed && !tabbed->IsWaitingForTabs())
        tabbed->Hide();
    RecalcLayout();
}

void CZynBaseTabWnd::RestoreActiveTab()
{
    // If the stored tab is hidden or missing, the first visible one is activated instead; without
    // any, nothing happens.
    int tab = IsTabVisible(m_nRestoredActive) ? m_nRestoredActive : -1;
    if (tab != -1 || GetFirstVisibleTab(tab))
        SetActiveTab(tab);
}
