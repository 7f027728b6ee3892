// Documents as tabs in several groups, side by side or one below the other.

#include <algorithm>
#include <cmath>
#include <numeric>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "frames/ZynMDIChildWnd.h"
#include "frames/ZynMDIFrameWnd.h"
#include "frames/ZynMainClientAreaWnd.h"

namespace
{

// Keeps the open documents as tabs in one or more groups and gives each group its share of the
// client area. m_Groups holds the groups in their order on screen, and m_Orientation says along
// which axis they lie; each method that adds or removes a group brings the resize bars up to date
// afterwards. Refreshing compares the child windows with the tabs, adds or drops what differs and
// then fits the documents to the page area of their group. Activating, adding or removing tabs can
// run outside code, so longer methods hold a window guard and stop when the area is gone.
constexpr UINT InPlace = SWP_NOACTIVATE | SWP_NOZORDER;

}

// Gives a group ready for use, or null. Without a window passed in, a spare group is taken if the
// settings allow it, otherwise a new one is made; the caller puts it into m_Groups.
CZynTabWnd* CZynMainClientAreaWnd::CreateTabGroupWnd(CZynTabWnd* tabWnd)
{
    // The strip m_wndTabs is a member and sits next to the area under the same parent. That is why
    // it gets another parent than the groups and is not deleted when creation fails.
    const BOOL isStrip = tabWnd == &m_wndTabs;
    if (!tabWnd && m_Settings.m_bReuseGroups && !m_SpareGroups.empty()) {
        tabWnd = m_SpareGroups.back();
        m_SpareGroups.pop_back();
    }
    if (!tabWnd) {
        CZynMDIFrameWnd* frame = GetMDIFrame();
        tabWnd = frame ? frame->CreateTabGroupWnd() : new CZynTabWnd;
    }
    if (!tabWnd)
        return nullptr;
    if (!tabWnd->GetSafeHwnd() &&
        !tabWnd->Create(CZynTabWnd::Style(m_Settings.m_nStyle), CRect(0, 0, 0, 0), isStrip ? GetParent() : this,
                        UINT(-1), CZynBaseTabWnd::Location(m_Settings.m_nLocation), m_Settings.m_bStripCloseButton)) {
        if (!isStrip)
            delete tabWnd;
        return nullptr;
    }
    // Done for windows that already existed as well: a spare group may still carry the settings of
    // its earlier use.
    ApplyTabSettings(*tabWnd, m_Settings);
    tabWnd->SetDocumentAreaFocused(m_bFocused);
    return tabWnd;
}

void CZynMainClientAreaWnd::ShowTabGroups(BOOL show, const CZynMdiTabSettings& settings)
{
    // Hiding groups that aren't shown does nothing, but showing them again goes through, so that
    // new settings reach the existing groups.
    if (!GetSafeHwnd() || (!show && !m_bTabGroups))
        return;
    RememberTabs();
    // Kept as a handle, because the steps below activate other tabs and may close the window; it
    // is activated again at the end if it still exists.
    const HWND active = AfxGetSafeHwnd(GetActiveChild());
    const CZynWindowGuard guard(this); // tabs tell of each one that becomes active
    if (show) {
        ShowMdiTabs(FALSE, settings);
        if (!guard.IsAlive())
            return;
        m_pCaptionTabs = nullptr;
    }
    // The old value is compared in the same step as the new one is stored, so the children and the
    // client edge are switched only on a real change.
    const BOOL changes = std::exchange(m_bTabGroups, show) != show;
    m_Settings = settings;
    for (CZynTabWnd* group : m_Groups) {
        group->ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
        if (show)
            ApplyTabSettings(*group, settings);
    }
    while (!show && !m_Groups.empty()) { // the next time begins with one group
        CZynTabWnd* const last = m_Groups.back();
        // The tabs go first, so that the group is empty when it moves to the spare ones.
        // RemoveTabGroup shortens m_Groups, which ends the loop.
        last->RemoveAllTabs();
        if (!guard.IsAlive())
            return;
        RemoveTabGroup(last);
    }
    if (changes) {
        ShowChildrenAsTabs(show);
        if (!guard.IsAlive())
            return;
        SetClientEdge(!show);
    }
    if (show) {
        RefreshTabGroups(TRUE);
        if (!guard.IsAlive())
            return;
        for (CZynTabWnd* group : m_Groups)
            group->RecalcLayout();
        if (::IsWindow(active))
            ActivateChildTab(active);
    }
    if (!guard.IsAlive())
        return;
    RelayoutFrame();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
}

// --- Which group

BOOL CZynMainClientAreaWnd::IsTabGroup(const CWnd* window) const
{
    // Only the pointer is compared, so it may be asked about a group that has been removed in the
    // meantime.
    return window && std::ranges::find(m_Groups, window) != m_Groups.end();
}

// On failure tab is -1 and the result null; on success tab is the index within the group returned.
CZynTabWnd* CZynMainClientAreaWnd::FindGroupOfWindow(HWND child, int& tab) const
{
    for (CZynTabWnd* group : m_Groups) {
        tab = group->GetTabFromHwnd(child);
        if (tab >= 0)
            return group;
    }
    tab = -1;
    return nullptr;
}

CZynTabWnd* CZynMainClientAreaWnd::GetGroupOfActiveChild() const
{
    CZynMDIChildWnd* active = GetActiveChild();
    // The child's own pointer counts only while that group is still in the list; after a removal
    // it may name a spare one.
    return active && IsTabGroup(active->GetTabGroup()) ? active->GetTabGroup() : nullptr;
}

CZynTabWnd* CZynMainClientAreaWnd::GetActiveTabGroup() const
{
    auto found = std::ranges::find_if(m_Groups, [](CZynTabWnd* group) { return group->IsActiveDocumentGroup(); });
    return found == m_Groups.end() ? nullptr : *found;
}

CZynTabWnd* CZynMainClientAreaWnd::GetNextTabGroup(const CZynTabWnd* group) const
{
    auto found = std::ranges::find(m_Groups, group);
    return found == m_Groups.end() || found + 1 == m_Groups.end() ? nullptr : found[1];
}

CZynTabWnd* CZynMainClientAreaWnd::GetPreviousTabGroup(const CZynTabWnd* group) const
{
    auto found = std::ranges::find(m_Groups, group);
    return found == m_Groups.end() || found == m_Groups.begin() ? nullptr : found[-1];
}

CZynTabWnd* CZynMainClientAreaWnd::TabGroupFromPoint(CPoint screenPoint) const
{
    for (CZynTabWnd* group : m_Groups) {
        CRect rect;
        group->GetWindowRect(rect);
        if (rect.PtInRect(screenPoint))
            return group;
    }
    return nullptr;
}

// Tells which moves are possible for the active document. If it sits in the first of two groups
// side by side, with three tabs there, the result is NewGroupBeside and ToNextGroup; with a single
// tab the new group falls away, as splitting would only empty the old one.
int CZynMainClientAreaWnd::GetTabGroupMenuFlags() const
{
    CZynTabWnd* group = m_bTabGroups ? GetGroupOfActiveChild() : nullptr;
    if (!group)
        return 0;
    int flags = 0;
    if (group->GetRealTabsNum() > 1)
        flags = m_Orientation == OneGroup     ? NewGroupBeside | NewGroupBelow
                : m_Orientation == SideBySide ? NewGroupBeside
                                              : NewGroupBelow;
    if (group != m_Groups.front())
        flags |= ToPreviousGroup;
    if (group != m_Groups.back())
        flags |= ToNextGroup;
    CZynMDIFrameWnd* frame = GetMDIFrame();
    // The active child can't be null here, since its group was found above.
    if (GetActiveChild()->GetHostedPane() && frame && frame->CanConvertPanesToTabbedDocuments())
        flags |= BackToPane;
    return flags;
}

CZynTabWnd* CZynMainClientAreaWnd::GetWorkingGroup(CZynMDIChildWnd& child)
{
    if (CZynTabWnd* active = GetActiveTabGroup())
        return active;
    if (m_Groups.empty()) {
        if (CZynTabWnd* first = CreateTabGroupWnd(nullptr)) {
            m_Groups.push_back(first);
            UpdateResizeBars();
        }
    }
    return m_Groups.empty() ? nullptr : m_Groups.front();
}

// --- Tabs and documents in step

void CZynMainClientAreaWnd::RefreshTabGroups(BOOL ensureActiveVisible)
{
    // Adding or removing a tab below may lead back here, and m_bRefreshing turns that call away.
    // MoveTabToGroup uses m_bUpdatesLocked for the same end.
    if (m_bUpdatesLocked || m_bRefreshing || !GetSafeHwnd())
        return;
    const CZynWindowGuard guard(this);
    BOOL changed = FALSE;
    {
        const CZynWindowValueScope refreshing(this, m_bRefreshing, TRUE);
        for (CWnd* each : GetChildrenForTabs()) {
            auto* child = dynamic_cast<CZynMDIChildWnd*>(each);
            if (!child)
                continue;
            // Asks for the window's own style and not IsWindowVisible, which would be false for
            // every child while the frame is hidden.
            const BOOL shown = (child->GetStyle() & WS_VISIBLE) && child->CanShowOnMDITabs() && !child->IsClosing();
            CZynTabWnd* group = IsTabGroup(child->GetTabGroup()) ? child->GetTabGroup() : nullptr;
            const int tab = group ? group->GetTabFromHwnd(child->m_hWnd) : -1;
            // Four cases: a shown child with a tab is updated, a tab whose child is no longer
            // shown is removed, a shown child without a tab gets one, and a hidden one without a
            // tab is left alone.
            if (tab >= 0 && shown) {
                const BOOL resized = UpdateTab(*group, tab, child);
                changed |= resized;
                ensureActiveVisible |= resized && child == GetActiveChild();
            } else if (tab >= 0) {
                ForgetChild(child);
                if (!guard.IsAlive())
                    return;
                changed = TRUE;
            } else if (shown && (group = GetWorkingGroup(*child)) != nullptr) {
                child->ShowAsTab(TRUE);
                // The child knows its group before the tab is added, so code that runs during the
                // adding already finds it there.
                child->SetTabGroup(group);
                changed |= AddChildTab(*group, child) >= 0;
            }
        }
        m_TabsBefore.clear();
    }
    // Outside the scope above, so a refresh set off by the activation is no longer turned away.
    if (CZynMDIChildWnd* active = GetActiveChild())
        ActivateChildTab(active->m_hWnd);
    if (changed && guard.IsAlive()) {
        for (CZynTabWnd* group : m_Groups)
            group->RecalcLayout(); // an icon takes room, too
        RelayoutFrame();
    }
    if (!guard.IsAlive())
        return;
    for (CZynTabWnd* group : m_Groups)
        FitChildrenToTabWnd(*group);
    // Tabs that come before the active one push it away.
    const BOOL inFront = m_Settings.m_nInsertPosition == CZynBaseTabWnd::AtStart ||
                         m_Settings.m_nInsertPosition == CZynBaseTabWnd::AtActive;
    if (CZynTabWnd* group = ensureActiveVisible || inFront ? GetActiveTabGroup() : nullptr)
        group->EnsureVisible(group->GetActiveTab());
}

// Moves one tab, or with -1 the selected ones or else the active one. FALSE means that nothing was
// moved or that the move was broken off, for example because a window vanished on the way; with
// several tabs, some may have moved by then.
BOOL CZynMainClientAreaWnd::MoveTabToGroup(CZynTabWnd* from, CZynTabWnd* to, int tabIndex)
{
    std::vector<int> selected;
    if (tabIndex == -1 && m_Settings.m_bMultipleSelection && from->GetSelectedTabs(selected)) {
        // Indices shift with each tab that leaves: after tab 1 of the selection 1, 3 has gone, the
        // other one is at 2. So the windows are remembered and each index is looked up anew.
        std::vector<HWND> children;
        for (int tab : selected)
            children.push_back(AfxGetSafeHwnd(from->GetTabWndRaw(tab)));
        for (HWND child : children) {
            // The source stops being a group once its last tab has left, hence the test in each
            // round.
            const int tab = IsTabGroup(from) ? from->GetTabFromHwnd(child) : -1;
            if (tab < 0 || !MoveTabToGroup(from, to, tab))
                return FALSE;
        }
        return TRUE;
    }
    if (tabIndex == -1)
        tabIndex = from->GetActiveTab();
    auto* child = dynamic_cast<CZynMDIChildWnd*>(from->GetTabWndRaw(tabIndex));
    if (!child || from == to || !IsTabGroup(from) || !IsTabGroup(to))
        return FALSE;

    const CZynWindowGuard guard(this), childGuard(child); // tabs tell of each one that becomes active
    const HWND childWindow = child->m_hWnd, toWindow = to->m_hWnd;
    // These belong to the tab and not to the document, so they are read before RemoveTab and set
    // again on the new tab.
    const COLORREF back = from->GetTabBkColor(tabIndex), text = from->GetTabTextColor(tabIndex);
    const BOOL animated = from->IsTabAnimating(tabIndex);
    {
        // Its old neighbour isn't to be activated in between.
        const CZynWindowValueScope locked(this, m_bUpdatesLocked, TRUE);
        child->SetTabGroup(to);
        from->RemoveTab(tabIndex);
        if (!guard.IsAlive() || !childGuard.IsAlive() || !IsTabGroup(to))
            return FALSE;
        const int tab = AddChildTab(*to, child);
        if (!guard.IsAlive() || !IsTabGroup(to))
            return FALSE;
        to->SetTabBkColor(tab, back);
        to->SetTabTextColor(tab, text);
    }
    // The source may have been removed while tabs changed. If it is still a group and has become
    // empty it goes now, and its neighbour takes over the room.
    const HWND fromWindow = IsTabGroup(from) ? from->m_hWnd : nullptr;
    if (fromWindow && from->GetRealTabsNum() > 0)
        FitChildrenToTabWnd(*from);
    else if (fromWindow)
        RemoveTabGroup(from);
    SendMessage(WM_MDIACTIVATE, WPARAM(childWindow));
    if (guard.IsAlive())
        ActivateChildTab(childWindow);
    if (!guard.IsAlive())
        return FALSE;
    RelayoutFrame();
    // A group emptied by the move is only hidden and put among the spare ones, so its handle can
    // still be sent along.
    if (CZynMDIFrameWnd* frame = GetMDIFrame())
        frame->SendMessage(ZYLM_ON_MOVETOTABGROUP, ::IsWindow(fromWindow) ? WPARAM(fromWindow) : 0, LPARAM(toWindow));
    if (animated && ::IsWindow(childWindow))
        child->StartTabAnimation();
    return TRUE;
}

BOOL CZynMainClientAreaWnd::MoveActiveTab(GroupCommands command)
{
    CZynTabWnd* group = GetGroupOfActiveChild();
    // The flags are what makes the rest hold: a neighbour exists for the two moves between groups,
    // and there is a frame and a hosted pane for BackToPane.
    if (!(GetTabGroupMenuFlags() & command) || !group)
        return FALSE;
    if (command == BackToPane)
        return GetMDIFrame()->TabbedDocumentToControlBar(GetActiveChild());
    if (command == ToPreviousGroup || command == ToNextGroup)
        return MoveTabToGroup(group, command == ToNextGroup ? GetNextTabGroup(group) : GetPreviousTabGroup(group));
    const BOOL beside = command == NewGroupBeside;
    CRect rect;
    group->GetWindowRect(rect);
    (beside ? rect.left : rect.top) += (beside ? rect.Width() : rect.Height()) / 2;
    CZynTabWnd* made = InsertTabGroup(group, rect, beside);
    return made && MoveTabToGroup(group, made);
}

// --- Groups come and go

CRect CZynMainClientAreaWnd::GetGroupRect(const CZynTabWnd& group) const
{
    CRect rect;
    group.GetWindowRect(rect);
    ScreenToClient(rect);
    return rect;
}

void CZynMainClientAreaWnd::PlaceGroup(CZynTabWnd& group, CRect rect, UINT flags)
{
    // A bar dragged past an edge can leave a rectangle with negative size, which counts as zero
    // here. The documents follow at once, as they are siblings of the group and not its children.
    group.SetWindowPos(nullptr, rect.left, rect.top, std::max(0, rect.Width()), std::max(0, rect.Height()),
                       InPlace | flags);
    FitChildrenToTabWnd(group);
}

// Between two groups lies a bar that belongs to the first of them.
void CZynMainClientAreaWnd::UpdateResizeBars()
{
    // With fewer than two groups there is no direction, and the next split may choose one freely.
    // A caller that sets m_Orientation must therefore have its new group in m_Groups before it
    // calls this.
    if (m_Groups.size() < 2)
        m_Orientation = OneGroup;
    const auto bar = m_Orientation == SideBySide ? CZynTabWnd::ResizeBarRight : CZynTabWnd::ResizeBarBelow;
    for (CZynTabWnd* group : m_Groups)
        group->SetResizeMode(group == m_Groups.back() ? CZynTabWnd::NoResizeBar : bar);
}

CZynTabWnd* CZynMainClientAreaWnd::InsertTabGroup(CZynTabWnd* afterGroup, CRect rect, BOOL beside)
{
    if (!IsTabGroup(afterGroup))
        return nullptr;
    CZynTabWnd* made = CreateTabGroupWnd(nullptr);
    if (!made)
        return nullptr;
    m_Orientation = beside ? SideBySide : Stacked;
    m_Groups.insert(std::ranges::find(m_Groups, afterGroup) + 1, made);
    UpdateResizeBars();
    made->ShowWindow(SW_SHOWNOACTIVATE);
    // With equal groups all of them have just been placed, and the requested size is ignored.
    if (ArrangeTabGroupsEvenly(beside))
        return made;
    CRect before = GetGroupRect(*afterGroup), after = before;
    if (beside)
        after.left = before.right = std::max(before.left, before.right - rect.Width());
    else
        after.top = before.bottom = std::max(before.top, before.bottom - rect.Height());
    PlaceGroup(*afterGroup, before);
    PlaceGroup(*made, after);
    return made;
}

void CZynMainClientAreaWnd::RemoveTabGroup(CZynTabWnd* group)
{
    auto found = std::ranges::find(m_Groups, group);
    if (found == m_Groups.end())
        return;
    // Looked up before the erase, after which the iterator is no longer valid. The group before
    // takes the room; only the first group leaves it to the one behind.
    CZynTabWnd* neighbour = found == m_Groups.begin() ? GetNextTabGroup(group) : found[-1];
    m_Groups.erase(found);
    group->SetActiveDocumentGroup(FALSE);
    group->ShowWindow(SW_HIDE);
    UpdateResizeBars();
    if (neighbour) {
        CRect rect;
        // A hidden window keeps its rectangle, so the group's room can still be read here.
        rect.UnionRect(GetGroupRect(*neighbour), GetGroupRect(*group));
        PlaceGroup(*neighbour, rect);
    }
    group->ResetIconImages();
    m_GroupIcons.erase(group);
    m_SpareGroups.push_back(group); // it may be at work just now
}

// --- Places

void CZynMainClientAreaWnd::LayoutTabGroups(CRect rect)
{
    if (m_Groups.size() < 2) {
        if (!m_Groups.empty())
            PlaceGroup(*m_Groups.front(), rect, SWP_SHOWWINDOW);
        return;
    }
    const BOOL beside = m_Orientation == SideBySide;
    const int length = beside ? rect.Width() : rect.Height();
    std::vector<int> sizes;
    for (CZynTabWnd* group : m_Groups) {
        const CRect place = GetGroupRect(*group);
        // At least 1, so that the total is never zero when it divides below.
        sizes.push_back(std::max(1, beside ? place.Width() : place.Height()));
    }
    // Sizes other than those placed last time mean that a bar was dragged or a group came or went;
    // only then do the present sizes become the new shares.
    if (sizes != m_PlacedSizes)
        m_GroupShares.assign(sizes.begin(), sizes.end());
    m_PlacedSizes.clear();
    const double total = std::accumulate(m_GroupShares.begin(), m_GroupShares.end(), 0.0);
    int offset = 0;
    double end = 0;
    for (size_t i = 0; i < m_Groups.size(); i++) {
        // The running end is rounded, not each size, so rounding errors don't add up and the last
        // group reaches the far edge.
        end += m_GroupShares[i] * length / total;
        const int others = m_nMinGroupSize * int(m_Groups.size() - i - 1); // need their room, too
        // Room is held back for the groups still to come. If there isn't enough for all, each
        // keeps the minimum and the last ones run past the edge.
        const int size = std::max(std::min(int(std::lround(end)), length - others) - offset, m_nMinGroupSize);
        m_PlacedSizes.push_back(size);
        PlaceGroup(*m_Groups[i], beside ? CRect(offset, 0, offset + size, rect.Height())
                                        : CRect(0, offset, rect.Width(), offset + size));
        offset += size;
    }
}

BOOL CZynMainClientAreaWnd::ArrangeTabGroupsEvenly(BOOL beside)
{
    const int count = int(m_Groups.size());
    if (!m_Settings.m_bEqualGroups || count < 2)
        return FALSE;
    CRect client;
    GetClientRect(client);
    const int length = beside ? client.Width() : client.Height(), slice = length / count;
    // FALSE leaves everything in place, and InsertTabGroup then splits just the one group.
    if (slice < CZynCommonTools::ScaleByDpi(m_nMinGroupSize, this))
        return FALSE;
    for (int i = 0; i < count; i++) {
        // The last group takes the remainder: a length of 1000 for three groups gives 333, 333 and
        // 334.
        const int from = i * slice, to = i + 1 == count ? length : from + slice;
        PlaceGroup(*m_Groups[size_t(i)],
                   beside ? CRect(from, 0, to, client.Height()) : CRect(0, from, client.Width(), to));
    }
    return TRUE;
}

void CZynMainClientAreaWnd::FitChildrenToTabWnd(CZynTabWnd& tabs)
{
    if (!tabs.GetSafeHwnd())
        return;
    CRect page = tabs.GetPageArea();
    tabs.MapWindowPoints(this, page);
    for (int tab = 0; tab < tabs.GetRealTabsNum(); tab++) {
        CWnd* child = tabs.GetTabWndRaw(tab);
        // A document that has moved to another parent is left alone, as the page is in coordinates
        // of this area.
        if (!AfxGetSafeHwnd(child) || child->GetParent() != this)
            continue;
        // Restored first, because a minimized window would take the new size for its icon and not
        // for its normal place.
        if (child->IsIconic())
            child->ShowWindow(SW_SHOWNOACTIVATE);
        child->SetWindowPos(nullptr, page.left, page.top, page.Width(), page.Height(), InPlace);
    }
}
