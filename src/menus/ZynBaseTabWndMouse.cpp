// Clicks on tabs: choosing, selecting and dragging them.

#include <algorithm>
#include <numeric>

#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynWindowGuard.h"
#include "menus/ZynBaseTabWnd.h"
#include "theme/ZynVisualManager.h"

// Turns mouse messages into activation, selection, closing and dragging of tabs. OnLButtonDown
// notes what was hit, lets the selection keys act first, then activates at once or leaves that to
// OnLButtonUp, and may start a drag. OnMouseMove feeds the drag, which swaps tabs or detaches one,
// and otherwise tracks the hot tab; OnLButtonUp reports a finished move, and OnCancelMode takes it
// back. The handlers share the pressed, hot and dragged tab and the mouse capture. Activation and
// notifications can destroy the window, so a copied handle is tested before members are used
// again.
void CZynBaseTabWnd::InvalidateTab(int index, int dx, int dy)
{
    CRect rect;
    // Callers also pass -1 for "no tab"; a tab that isn't found or has an empty rectangle leaves
    // nothing to repaint.
    if (!GetSafeHwnd() || !GetTabRect(index, rect) || rect.IsRectEmpty())
        return;
    rect.InflateRect(dx, dy);
    InvalidateRect(rect);
}

// Activates a tab with both user flags set, and reports the change itself if SetActiveTab
// succeeded but m_bChangeFired is still FALSE afterwards. That flag is cleared first, or an
// earlier report would hide this one.
void CZynBaseTabWnd::SetTabActiveByUser(int index)
{
    HWND window = m_hWnd;
    m_nPreviousTab = m_nActiveTab;
    m_bChangeFired = FALSE;
    BOOL done;
    {
        // The block ends before the report below, which is therefore sent outside these two
        // scopes.
        CZynWindowValueScope user(this, m_bUserActivation, TRUE);
        CZynWindowValueScope click(this, m_bClickActivation, TRUE);
        done = SetActiveTab(index);
        if (!::IsWindow(window))
            return;
    }
    if (done && !m_bChangeFired)
        FireChangeActiveTab(m_nActiveTab);
}

// --- The left button

void CZynBaseTabWnd::OnLButtonDown(UINT flags, CPoint point)
{
    HWND window = m_hWnd;
    CZynWnd::OnLButtonDown(flags, point);
    if (!::IsWindow(window) || (GetTabsNum() == 1 && m_bIgnoreSingleTabMouse))
        return;
    int tab = GetTabFromPoint(point);
    CZynTabRecord* tabRecord = GetTab(tab);
    // Both click fields are written before the test for "no tab", so a click on empty space
    // overwrites the last one. OnLButtonDblClk compares them with what lies under the mouse at the
    // second click.
    m_bCloseClicked = tabRecord && tabRecord->m_rectClose.PtInRect(point);
    m_nClickedTabId = tabRecord ? tabRecord->m_nTabId : -1;
    if (!tabRecord)
        return;
    // Pressing the cross just arms it: OnLButtonUp closes the tab if the button is released over
    // the same cross. The capture brings that release here even from outside the window.
    if (m_bCloseClicked) {
        tabRecord->m_bClosePressed = TRUE;
        SetCapture();
        InvalidateRect(tabRecord->m_rectClose);
        return;
    }

    m_nPressedTab = tab;
    // FALSE means that the selection has used up the click. After TRUE the window still needs
    // testing, as clearing a selection sends a notification.
    if (IsMultipleSelectionActive() && !SelectWithKeys(tab, flags))
        return;
    if (!::IsWindow(window))
        return;

    // In this mode the press activates nothing. OnLButtonUp does so if the mouse is still over
    // m_nUpTab, so moving off the tab before the release cancels the click.
    if (IsActivateOnButtonUp()) {
        m_nUpTab = tab;
        SetCapture();
        InvalidateTab(tab);
        return;
    }

    // OnWindowPosChanged sets this flag. Cleared here, it tells below whether the activation has
    // moved or resized the window.
    m_bWndMoved = FALSE;
    if (tab == m_nActiveTab) {
        ActivateTabWnd(GetActiveWnd());
    } else if (IsNewTabPseudo(tab)) {
        FireNewTab();
        if (::IsWindow(window))
            m_nPressedTab = -1;
        return;
    } else {
        SetTabActiveByUser(tab);
    }
    if (!::IsWindow(window))
        return;
    // Hot tracking may hold the capture already; StartTabDrag takes it again if a drag follows.
    if (::GetCapture() == window)
        ::ReleaseCapture();
    InvalidateTab(m_nActiveTab);
    // Activation may be refused, or may shift the tabs or the window. A drag started then would
    // pull a tab that the mouse isn't on, so all three conditions must hold.
    if (tab == m_nActiveTab && GetTabFromPoint(point) == tab && !m_bWndMoved)
        StartTabDrag();
}

void CZynBaseTabWnd::OnLButtonUp(UINT flags, CPoint point)
{
    HWND window = m_hWnd;
    // An armed cross takes the whole release. The loop must return after it, because CloseTabWnd
    // may change m_tabs.
    for (const auto& tab : m_tabs) {
        if (!tab->m_bClosePressed)
            continue;
        tab->m_bClosePressed = FALSE;
        // Rectangle and window are copied because ReleaseCapture sends a message at once, and the
        // record isn't relied on after that.
        CRect closeRect = tab->m_rectClose;
        CWnd* owner = tab->GetWnd();
        InvalidateRect(closeRect);
        ::ReleaseCapture();
        if (closeRect.PtInRect(point) && ::IsWindow(window))
            CloseTabWnd(owner);
        return;
    }

    // The drag state is emptied before any message goes out, so code that runs during those
    // messages finds no press or drag in progress.
    int upTab = std::exchange(m_nUpTab, -1), pressed = std::exchange(m_nPressedTab, -1);
    // The index changes with every swap, but the id goes with the tab. Dragged from place 1 past
    // two others, the tab is found by its id at 3, and the parent gets 1 and 3. Dragged back to 1,
    // it causes no message.
    const int from = std::exchange(m_nDragStartTab, -1), to = GetTabByID(m_nDraggedTabId);
    BOOL dragged = std::exchange(m_bDragging, FALSE);
    if (::GetCapture() == window)
        ::ReleaseCapture();
    if (!::IsWindow(window))
        return;
    if (dragged && from != -1 && to != -1 && from != to) {
        ClearSelection();
        CWnd* parent = GetParent();
        if (parent)
            parent->SendMessage(ZYLM_ON_MOVE_TAB, from, to);
        // Whoever made the pane of tabs listens at the frame.
        if (::IsWindow(window) && IsOfClass(parent, {"CZynBaseTabbedBar", "CZynMainClientAreaWnd"}))
            if (CFrameWnd* frame = parent->GetParentFrame())
                frame->SendMessage(ZYLM_ON_MOVE_TAB, from, to);
        if (!::IsWindow(window))
            return;
    }
    // Activation on release needs the same tab under the mouse as at the press, and one that isn't
    // active yet.
    if (upTab != -1) {
        InvalidateTab(pressed);
        if (GetTabFromPoint(point) == upTab && upTab != m_nActiveTab) {
            InvalidateTab(m_nActiveTab);
            // Where the button went down still counts during the activation.
            m_nPressedTab = upTab;
            SetTabActiveByUser(upTab);
            if (!::IsWindow(window))
                return;
            m_nPressedTab = -1;
            InvalidateTab(m_nActiveTab);
        }
    }
    if (IsOneNoteStyle())
        InvalidateRect(GetTabsRect());
    CZynWnd::OnLButtonUp(flags, point);
    if (::IsWindow(window))
        TrackHotTab(point); // the click has given the capture away
}

void CZynBaseTabWnd::OnLButtonDblClk(UINT flags, CPoint point)
{
    int tab = GetTabFromPoint(point);
    if (tab == -1)
        return;
    // An activated tab has another width, and a cross: both may bring under the mouse what nobody has clicked.
    if (!m_bCloseClicked && (m_tabs[tab]->m_nTabId != m_nClickedTabId || m_tabs[tab]->m_rectClose.PtInRect(point)))
        return;
    if (IsRenameEnabled() && !m_bCloseClicked) {
        if (tab == m_nActiveTab)
            StartRenameTab(tab);
        return;
    }
    const HWND window = m_hWnd;
    // Whatever can't be detached gets a normal press, so the release that follows finds the usual
    // state.
    if ((m_bCloseClicked || !DetachTab(ByDoubleClick)) && ::IsWindow(window))
        OnLButtonDown(flags, point); // a quick second click counts like the first
}

void CZynBaseTabWnd::OnRButtonDown(UINT flags, CPoint point)
{
    HWND window = m_hWnd;
    int tab = GetTabFromPoint(point);
    if (m_bActivateOnRightButton && tab != -1 && !IsNewTabPseudo(tab)) {
        // While this is set ClearSelection does nothing, so a right click can activate one of
        // several selected tabs without losing the others.
        CZynWindowValueScope keep(this, m_bKeepSelection, TRUE);
        if (tab == m_nActiveTab)
            ActivateTabWnd(GetActiveWnd());
        else
            SetTabActiveByUser(tab);
        if (!::IsWindow(window))
            return;
    }
    CZynWnd::OnRButtonDown(flags, point);
}

void CZynBaseTabWnd::OnMButtonUp(UINT flags, CPoint point)
{
    int tab = GetTabFromPoint(point);
    if (IsMDITabGroup() && m_bCloseOnMiddleClick && tab != -1 && !IsNewTabPseudo(tab))
        CloseTabWnd(GetTabWndRaw(tab));
    else
        CZynWnd::OnMButtonUp(flags, point);
}

// Forgets a press without acting on it. OnMouseMove calls it when another window lies under the
// mouse, OnCancelMode when the click is broken off.
void CZynBaseTabWnd::ReleasePressedTab()
{
    int pressed = std::exchange(m_nPressedTab, -1);
    m_nUpTab = -1;
    if (::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    if (pressed != -1) {
        OnHotTabChanged(pressed);
        InvalidateTab(pressed);
    }
}

void CZynBaseTabWnd::OnCancelMode()
{
    CZynWnd::OnCancelMode();
    for (const auto& tab : m_tabs)
        tab->m_bClosePressed = FALSE;
    const HWND window = m_hWnd;
    // The tab goes back to where the drag began, but not if another one is active now, since
    // MoveActiveTab would move that one. Tabs may have gone meanwhile: with start 4 and three real
    // tabs left, the target is 2.
    if (std::exchange(m_bDragging, FALSE) && IsDraggedTabActive()) {
        MoveActiveTab(std::min(m_nDragStartTab, GetRealTabsNum() - 1));
        if (!::IsWindow(window))
            return;
    }
    m_nDragStartTab = -1;
    if (m_nHotTab != -1) {
        InvalidateTab(m_nHotTab);
        m_nHotTab = -1;
    }
    ReleasePressedTab();
}

void CZynBaseTabWnd::OnWindowPosChanged(WINDOWPOS* pos)
{
    CZynWnd::OnWindowPosChanged(pos);
    m_bWndMoved = TRUE;
}

// --- Moves of the mouse

void CZynBaseTabWnd::OnMouseMove(UINT flags, CPoint point)
{
    CZynWnd::OnMouseMove(flags, point);
    // DragOver has moved the cursor. Moves that were queued with the old position are dropped
    // until one arrives over the active tab; they would swap the tabs back.
    if (m_bWarped) {
        if (GetTabFromPoint(point) != m_nActiveTab)
            return;
        m_bWarped = FALSE;
    }
    if (GetTabsNum() == 1 && m_bIgnoreSingleTabMouse)
        return;
    TrackCloseButtons(point);
    if (m_bDragging) {
        DragOver(point);
        return;
    }
    if (m_nPressedTab != -1 && !IsActivateOnButtonUp()) {
        CPoint screenPoint = point;
        ClientToScreen(&screenPoint);
        if (::WindowFromPoint(screenPoint) != m_hWnd)
            ReleasePressedTab();
    }
    TrackHotTab(point);
}

void CZynBaseTabWnd::TrackCloseButtons(CPoint point)
{
    for (const auto& tab : m_tabs) {
        BOOL hot = tab->m_bVisible && tab->m_rectClose.PtInRect(point);
        // The negations make truth values of both sides, so that two different non-zero values
        // count as equal and cause no repainting.
        if (!hot == !tab->m_bCloseHot)
            continue;
        tab->m_bCloseHot = hot;
        InvalidateRect(tab->m_rectClose);
    }
}

void CZynBaseTabWnd::TrackHotTab(CPoint point)
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    if (!m_bHotTracking && !IsTabCloseButton() && !theme->HighlightHotTab() && !theme->AlwaysHighlightHotTab())
        return;
    CPoint screenPoint = point;
    ClientToScreen(&screenPoint);
    // With the capture held, moves arrive from outside too. WindowFromPoint tells whether another
    // window is really under the mouse, and then no tab is hot.
    int tab = ::WindowFromPoint(screenPoint) == m_hWnd ? GetTabFromPoint(point) : -1;
    if (tab == m_nHotTab) {
        // The capture may have been released since the tab became hot, and without it the leaving
        // move would be missed. One held by another window of this thread is left alone.
        if (tab != -1 && !::GetCapture())
            SetCapture();
        return;
    }
    // The new value is stored before OnHotTabChanged, so that code called from there already sees
    // the current hot tab.
    int previous = std::exchange(m_nHotTab, tab);
    // The capture tells when the mouse leaves, and when a pressed button is released.
    const bool closePressed =
        std::any_of(m_tabs.begin(), m_tabs.end(), [](const auto& each) { return each->m_bClosePressed; });
    if (tab != -1)
        SetCapture();
    else if (m_nPressedTab == -1 && !closePressed && ::GetCapture() == m_hWnd)
        ::ReleaseCapture();
    OnHotTabChanged(previous);
    int dx = CZynCommonTools::ScaleByDpi(2, this), dy = CZynCommonTools::ScaleByDpi(4, this);
    InvalidateTab(previous, dx, dy);
    InvalidateTab(tab, dx, dy);
}

void CZynBaseTabWnd::StartTabDrag()
{
    m_bDragging = TRUE;
    SetCapture();
    ::GetCursorPos(&m_ptDragStart);
    m_nDragStartTab = m_nActiveTab;
    // Swaps change the index of the dragged tab, so it is recognised by its id later.
    m_nDraggedTabId = GetTab(m_nActiveTab) ? m_tabs[m_nActiveTab]->m_nTabId : -1;
    CPoint point = m_ptDragStart;
    ScreenToClient(&point);
    CRect rect;
    GetTabRect(m_nActiveTab, rect);
    // The distance from the tab's left edge lets DragOver put the cursor on the same spot again:
    // with the mouse at 130 and the edge at 100 it is 30, and a tab moved to 180 gets the cursor
    // at 210.
    m_nDragOffset = point.x - rect.left;
}

// FALSE: it has gone, or the program has shown another one meanwhile.
BOOL CZynBaseTabWnd::IsDraggedTabActive() const
{
    const CZynTabRecord* active = GetTab(m_nActiveTab);
    return active && active->m_nTabId == m_nDraggedTabId;
}

// It changes places with one after the other, so that those keep their order which a quick mouse has left out.
BOOL CZynBaseTabWnd::MoveActiveTab(int to)
{
    HWND window = m_hWnd;
    // A copy, since swapping may change m_order. If its size doesn't fit the tabs, plain index
    // order is used. The active tab must exist here; both callers check that through
    // IsDraggedTabActive.
    std::vector<int> order = m_order;
    if (order.size() != m_tabs.size()) {
        order.resize(m_tabs.size());
        std::iota(order.begin(), order.end(), 0);
    }
    // Reversing lets one forward loop serve both directions. In A B C D E with D active and B the
    // target, D changes with C, then with B, which gives A D B C E. One direct swap would give A D
    // C B E.
    if (std::ranges::find(order, m_nActiveTab) > std::ranges::find(order, to))
        std::ranges::reverse(order);
    const int start = m_nActiveTab;
    for (auto next = std::ranges::find(order, start) + 1; next != order.end() && m_nActiveTab != to; ++next) {
        // Hidden tabs are passed over, except the target itself, where the loop has to arrive.
        if (*next != to && !IsTabVisible(*next))
            continue;
        SwapTabs(m_nActiveTab, *next);
        // If the number of tabs has changed during the swap, the indices in the copied order no
        // longer hold.
        if (!::IsWindow(window) || order.size() != m_tabs.size())
            return FALSE;
        // A refused swap ends the move, but those already made stay and count as a move in the
        // result.
        if (!m_bSwapAccepted)
            break;
        m_nActiveTab = *next;
    }
    if (m_nActiveTab == start)
        return FALSE;
    RecalcLayout();
    return TRUE;
}

void CZynBaseTabWnd::DragOver(CPoint point)
{
    if (!IsDraggedTabActive())
        return;
    HWND window = m_hWnd;
    if (!IsPtInTabArea(point)) {
        int tabs = GetTabsNum();
        // Leaving the tab area tries to detach the tab; if that is refused, the drag goes on and
        // the mouse may come back.
        if (DetachTab(ByDrag) && ::IsWindow(window) && tabs > 2)
            m_bDragging = FALSE;
        return;
    }
    int tab = GetTabFromPoint(point);
    // MoveActiveTab stands last, so it runs after the other tests have passed.
    if (GetTabsNum() < 2 || !m_bTabSwap || tab == -1 || tab == m_nActiveTab || IsNewTabPseudo(tab) ||
        !MoveActiveTab(tab))
        return;
    FireChangeActiveTab(m_nActiveTab);
    if (!::IsWindow(window) || GetTabFromPoint(point) == m_nActiveTab)
        return;
    // Between tabs of different widths the mouse would be over another one now, which would be swapped back.
    CRect rect;
    GetTabRect(m_nActiveTab, rect);
    CPoint newPoint(rect.left + m_nDragOffset, point.y);
    // In a tab narrower than the offset the cursor would land beside it, so the middle is taken.
    if (!rect.PtInRect(newPoint))
        newPoint.x = rect.CenterPoint().x;
    m_bWarped = TRUE;
    ClientToScreen(&newPoint);
    ::SetCursorPos(newPoint.x, newPoint.y);
}

// --- Selecting several tabs

BOOL CZynBaseTabWnd::IsMultipleSelectionActive() const
{
    return m_bMultipleSelection && (IsStandardStyle() || IsFlatTab() || IsDotsStyle()) &&
           !(IsFlatTab() && HasTabColors());
}

void CZynBaseTabWnd::EnableMultipleSelection(BOOL enable)
{
    m_bMultipleSelection = enable;
    if (!enable)
        ClearSelection();
}

BOOL CZynBaseTabWnd::IsTabSelected(int index) const
{
    const CZynTabRecord* tab = GetTab(index);
    if (!tab || !IsMultipleSelectionActive())
        return FALSE;
    std::vector<int> selected;
    // The active tab carries no mark of its own until it is part of a selection, so it counts as
    // selected when GetSelectedTabs finds more than one.
    return tab->m_bSelected || (index == m_nActiveTab && GetSelectedTabs(selected) > 1);
}

// Fills in the indices in ascending order; SelectWithKeys relies on this for the ends of a range.
// The active tab is counted in, but alone it is no selection: with 2 active and 0 marked the
// result is 0 and 2, with nothing else marked it is empty.
int CZynBaseTabWnd::GetSelectedTabs(std::vector<int>& tabs) const
{
    tabs.clear();
    if (!IsMultipleSelectionActive())
        return 0;
    for (int i = 0; i < GetTabsNum(); i++)
        if (m_tabs[i]->m_bSelected || i == m_nActiveTab)
            tabs.push_back(i);
    if (tabs.size() == 1 && tabs.front() == m_nActiveTab)
        tabs.clear();
    return int(tabs.size());
}

// Returns how many marks were removed, so that a caller can notify just when something changed.
// Under m_bKeepSelection it returns 0 and changes nothing.
int CZynBaseTabWnd::ClearSelection()
{
    if (m_bKeepSelection)
        return 0;
    int cleared = 0;
    for (const auto& tab : m_tabs)
        cleared += std::exchange(tab->m_bSelected, FALSE) ? 1 : 0;
    if (cleared && GetSafeHwnd())
        RedrawWindow();
    return cleared;
}

// FALSE: that was all the click was for.
BOOL CZynBaseTabWnd::SelectWithKeys(int tabIndex, UINT flags)
{
    HWND window = m_hWnd;
    CZynTabRecord& tab = *m_tabs[tabIndex];
    if (!(flags & (MK_CONTROL | MK_SHIFT))) {
        // A plain click on an unmarked tab drops the selection and goes on as a normal click. On a
        // marked one the selection stays, and the drag starts from here.
        if (!tab.m_bSelected) {
            if (ClearSelection())
                FireChangeTabSelection();
            return TRUE;
        }
        CZynWindowValueScope keep(this, m_bKeepSelection, TRUE);
        if (tabIndex != m_nActiveTab)
            SetTabActiveByUser(tabIndex);
        if (::IsWindow(window))
            StartTabDrag();
        return FALSE;
    }
    if (tab.m_bNewTab)
        return TRUE;

    if (flags & MK_SHIFT) {
        std::vector<int> selected;
        GetSelectedTabs(selected);
        if (selected.empty() && m_nActiveTab != -1)
            selected.push_back(m_nActiveTab);
        // The range runs from the lowest selected tab, or the active one, to the click. With 2
        // active, a click on 5 selects 2 to 5; then 4 shortens it to 2 to 4, while 1 instead
        // extends it to 1 to 5. The active tab stays the same.
        int first = tabIndex, last = tabIndex;
        if (!selected.empty() && selected.front() < tabIndex)
            first = selected.front();
        else if (!selected.empty())
            last = std::max(tabIndex, selected.back());
        for (int i = 0; i < GetTabsNum(); i++)
            m_tabs[i]->m_bSelected = i >= first && i <= last && !m_tabs[i]->m_bNewTab && m_tabs[i]->m_bVisible;
    } else {
        CZynWindowValueScope keep(this, m_bKeepSelection, TRUE);
        if (tabIndex != m_nActiveTab) {
            tab.m_bSelected = !tab.m_bSelected;
            if (tab.m_bSelected) {
                // The tab active so far belonged to the selection without a mark. It needs one
                // now, or it would drop out when the other becomes active.
                if (CZynTabRecord* active = GetTab(m_nActiveTab))
                    active->m_bSelected = TRUE;
                SetTabActiveByUser(tabIndex);
            }
        } else {
            tab.m_bSelected = FALSE;
            // Taking the active tab out needs another active one: the first marked tab takes over.
            // Without any it stays active.
            for (int i = 0; i < GetTabsNum(); i++) {
                if (i == tabIndex || !m_tabs[i]->m_bSelected)
                    continue;
                SetTabActiveByUser(i);
                break;
            }
        }
    }
    if (!::IsWindow(window))
        return FALSE;
    RedrawWindow();
    FireChangeTabSelection();
    // The click is used up, so OnMouseMove must not find a pressed tab.
    m_nPressedTab = -1;
    return FALSE;
}
