// Where the parts of a tasks pane stand, and how they are painted. From top to bottom: the header, toolbar or tabs, an
// area that scrolls up, the tasks, one that scrolls down, the footer. The content moves by rows.

#include <algorithm>

#include "core/WindowNesting.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynMemoryDC.h"
#include "menus/ZynTasksPaneNavigation.h"
#include "theme/ZynVisualManager.h"

// The theme's places for its metrics
namespace
{

// The values index Theme().m_nTasksPaneMetrics in GetMetric, so their order has to match that
// array. A new metric put in the middle would shift the meaning of those after it.
enum Metric {
    VertMargin,
    HorzMargin,
    GroupSpacing,
    CaptionHeight,
    CaptionHorzOffset,
    CaptionVertOffset,
    TaskHeight,
    TaskSpacing,
    TaskHorzOffset,
    IconGap,
    GroupInset
};

constexpr int SeparatorHeight = 10;

}

// The pane's own setting wins when it is 0 or more and is taken as it is, without scaling. A
// negative value means unset, and then the theme's metric is used, scaled by the DPI. An own
// margin of 0 is therefore a real margin of 0.
int CZynTasksPane::GetMetric(int own, int index) const
{
    return own >= 0 ? own : CZynCommonTools::ScaleByDpi(Theme().m_nTasksPaneMetrics[index], this);
}

BOOL CZynTasksPane::HasBorder() const
{
    // A tabbed pane has no border in either style. A docked one keeps it only while the state of
    // its inactive caption gives NoColor.
    return IsToolBoxStyle() && !IsTabbed() && !(IsDocked() && GetCaptionVisualState(CaptionInactive) != NoColor);
}

// Takes the heights of the header and footer windows off the client area. A handle that is no
// longer a window, or one without height, takes nothing. With a client 400 high, a header of 30
// and a footer of 20, the content runs from 30 to 380. UpdateLayout gives both windows these same
// heights again, so there they only change in width and place.
CRect CZynTasksPane::GetContentRect() const
{
    CRect rect;
    GetClientRect(rect);
    for (const HWND window : {m_hwndHeader, m_hwndFooter}) {
        CRect part;
        if (!::IsWindow(window) || !::GetWindowRect(window, part) || part.Height() <= 0)
            continue;
        (window == m_hwndHeader ? rect.top : rect.bottom) += window == m_hwndHeader ? part.Height() : -part.Height();
    }
    return rect;
}

int CZynTasksPane::GetScrollAreaHeight() const
{
    CZynDpiContextScope scope(const_cast<CZynTasksPane*>(this));
    // Half as high again as a glyph, and 2 pixels more: a glyph of 9 gives 13 + 2 = 15.
    return CZynGlyphImages::GetSize().cy * 3 / 2 + 2;
}

int CZynTasksPane::GetLastOffset() const
{
    // This is the last position a scroll bar reaches with the range and page that
    // UpdateScrollState sets, so bar and offset agree on the end. With m_nRows 19 and 9 rows per
    // page it is 19 - 9 + 1 = 11.
    return std::max(m_nRows - m_nRowsPerPage + 1, 0);
}

// --- The areas

void CZynTasksPane::UpdateLayout(BOOL recalc, BOOL redraw)
{
    // The order of the steps below matters. Header, footer, border and navigation first leave
    // their rest in m_rectTasks. That is measured for scrolling, then narrowed by the bar or the
    // scroll areas, and at last the tasks are placed in what remains. Without the window or its
    // scroll bar nothing happens.
    if (!GetSafeHwnd() || !m_scrollBar.GetSafeHwnd())
        return;
    m_bLayoutPosted = FALSE;
    // The new value is stored before the calls, so a layout that they cause finds no change and
    // doesn't come here again.
    if (const BOOL navigates = HasCaptionNavigation(); std::exchange(m_bCaptionNavigation, navigates) != navigates) {
        UpdateNavigationState();
        UpdateCaption();
    }
    constexpr UINT Flags = SWP_NOZORDER | SWP_NOACTIVATE;
    CRect client, area = GetContentRect();
    GetClientRect(client);
    if (::IsWindow(m_hwndHeader))
        ::SetWindowPos(m_hwndHeader, nullptr, 0, 0, client.Width(), area.top, Flags);
    if (::IsWindow(m_hwndFooter))
        ::SetWindowPos(m_hwndFooter, nullptr, 0, area.bottom, client.Width(), client.bottom - area.bottom, Flags);
    // The top and bottom lose a pixel only when the scroll areas are painted by the pane itself;
    // otherwise the border takes its pixel just from the sides.
    if (HasBorder())
        area.DeflateRect(1, m_bScrollAreas && m_bIntegratedScrollAreas);
    PlaceNavigation(area);
    // UpdateScrollState measures against m_rectTasks, so it has to be set before the call.
    m_rectTasks = area;

    // Wrapped texts are higher where a scroll bar narrows them, which may take it away again.
    const int barWidth = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    UpdateScrollState();
    // The first measuring had the full width. If that needs scrolling, the bar takes its width and
    // wrapped texts are measured again. Texts that don't wrap keep their height, so for them the
    // first result stands.
    if (!m_bScrollAreas && CanScroll()) {
        m_rectTasks.right -= barWidth;
        if (m_bWrapTasks || m_bWrapLabels) {
            UpdateScrollState();
            if (!CanScroll())
                m_rectTasks.right += barWidth;
        }
    }
    const BOOL hasBar = !m_bScrollAreas && CanScroll();
    if (hasBar)
        m_scrollBar.SetWindowPos(nullptr, m_rectTasks.right, m_rectTasks.top, barWidth, m_rectTasks.Height(),
                                 Flags | SWP_SHOWWINDOW);
    else
        m_scrollBar.ShowWindow(SW_HIDE);

    m_rectUp.SetRectEmpty();
    m_rectDown.SetRectEmpty();
    // This comes after UpdateScrollState, because which area is shown depends on the corrected
    // offset. It shrinks m_rectTasks itself, and LayoutTasks below then starts the content under
    // the upper area.
    if (m_bScrollAreas)
        PlaceScrollAreas(m_rectTasks);
    PositionScrollButtons();
    if (recalc)
        LayoutTasks(FALSE);
    if (redraw)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN);
}

// Stacks the toolbar and the tabs at the top of the area, each moving area.top down by its height
// but never past the bottom. What they took together becomes m_rectNavigation, which stays empty
// when neither is shown. With a single page both are hidden.
void CZynTasksPane::PlaceNavigation(CRect& area)
{
    m_rectNavigation.SetRectEmpty();
    const int top = area.top;
    const auto place = [&](CWnd* window, BOOL show, int height) {
        if (!AfxGetSafeHwnd(window))
            return;
        if (!show) {
            window->ShowWindow(SW_HIDE);
            return;
        }
        ::SetWindowPos(window->m_hWnd, nullptr, area.left, area.top, area.Width(), height,
                       SWP_NOZORDER | SWP_NOACTIVATE | SWP_SHOWWINDOW);
        area.top = std::min(area.top + height, area.bottom);
    };
    const BOOL hasPages = GetPageCount() > 1,
               hasToolBar = m_pToolBar && hasPages && (m_bNavigationToolBar || NeedsNavigationToolBar());
    place(m_pToolBar.get(), hasToolBar, hasToolBar ? int(m_pToolBar->CalcFixedLayout(FALSE, TRUE).cy) : 0);
    // Below the tabs runs a line that points at the active one.
    place(m_pTabs.get(), hasPages && m_bPageTabs,
          m_pTabs ? m_pTabs->GetTabsHeight() + CZynCommonTools::GetTextHeight(this) : 0);
    if (area.top > top)
        m_rectNavigation = CRect(area.left, top, area.right, area.top);
}

void CZynTasksPane::UpdateScrollState()
{
    // LayoutTasks also sets m_nRowHeight, which the lines below divide by. Where it has nothing to
    // lay out it returns 0, and then there are no rows to scroll.
    const int content = LayoutTasks(TRUE);
    const int visible = m_rectTasks.Height() - (m_bScrollAreas ? GetScrollAreaHeight() + 1 : 0);
    m_nRows = m_nRowsPerPage = 0;
    // For example, content of 400 in an area of 200 with rows of 20 and no scroll areas gives 200
    // / 20 - 1 = 9 rows per page and 400 / 20 - 1 = 19 rows. At least one row per page remains,
    // however low the pane is.
    if (m_nRowHeight > 0 && content > m_rectTasks.Height()) {
        m_nRowsPerPage = std::max(visible / m_nRowHeight - 1, 1);
        m_nRows = content / m_nRowHeight - 1;
    }
    // When groups close or the pane grows, the old offset may lie past the new end, so it is
    // pulled back here before anything is placed with it.
    m_nOffset = CanScroll() ? std::clamp(m_nOffset, 0, GetLastOffset()) : 0;
    if (!m_bScrollAreas) {
        SCROLLINFO info{sizeof info, SIF_ALL, 0, m_nRows, UINT(m_nRowsPerPage), m_nOffset};
        m_scrollBar.SetScrollInfo(&info);
    }
    m_scrollBar.EnableScrollBar(m_bScrollAreas || !CanScroll() ? ESB_DISABLE_BOTH : ESB_ENABLE_BOTH);
}

// Each area exists only while there is something to reach in its direction. With a height of 15
// and a gap of 1, an area from 0 to 200 scrolled halfway gets the upper one from 1 to 16 and the
// lower one from 185 to 200, and the tasks keep 16 to 184.
void CZynTasksPane::PlaceScrollAreas(CRect& area)
{
    const int height = GetScrollAreaHeight(), gap = m_bIntegratedScrollAreas;
    if (m_nOffset > 0) {
        m_rectUp = CRect(area.left, area.top + gap, area.right, area.top + gap + height);
        area.top = m_rectUp.bottom;
    }
    if (CanScroll() && m_nOffset < GetLastOffset()) {
        m_rectDown = CRect(area.left, area.bottom - height, area.right, area.bottom);
        area.bottom -= height + gap;
    }
    // In a very low pane the two areas may overlap; the tasks then get a height of 0, not a
    // negative one.
    area.bottom = std::max(area.top, area.bottom);
}

void CZynTasksPane::PositionScrollButtons()
{
    // The buttons are windows of their own and serve only when the areas aren't integrated;
    // integrated ones are painted by DrawTasks. An empty rectangle hides its button.
    for (const auto& button : m_scrollButtons) {
        if (!button || !button->GetSafeHwnd())
            continue;
        const CRect& rect = button->m_bUp ? m_rectUp : m_rectDown;
        if (m_bIntegratedScrollAreas || !m_bScrollAreas || rect.IsRectEmpty())
            button->ShowWindow(SW_HIDE);
        else
            ::SetWindowPos(button->m_hWnd, HWND_TOP, rect.left, rect.top, rect.Width(), rect.Height(),
                           SWP_NOACTIVATE | SWP_SHOWWINDOW);
    }
    for (const HWND window : {m_hwndHeader, m_hwndFooter}) // content that scrolls stays below them
        if (::IsWindow(window))
            ::SetWindowPos(window, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}

// --- Groups and tasks

int CZynTasksPane::LayoutTasks(BOOL measureOnly)
{
    // One walk serves two purposes. With measureOnly it returns the height of the content and
    // leaves the rectangles of tasks and groups as they are; without it, it also places them,
    // shows the windows and updates the tips. Both ways set m_nRowHeight. With no groups or no
    // room it returns 0 at once.
    if (!GetSafeHwnd() || m_groups.empty() || m_rectTasks.Width() <= 0 || m_rectTasks.Height() <= 0)
        return 0;
    CClientDC dc(this);
    CFont* const oldFont = dc.SelectObject(GetBoldFont());
    m_nRowHeight = std::max<int>(m_sizeIcon.cy, dc.GetTextExtent(u"A", 1).cy);

    CRect area = m_rectTasks;
    area.DeflateRect(GetMetric(m_nHorzMargin, HorzMargin), GetMetric(m_nVertMargin, VertMargin));
    // The content starts above the area by the rows scrolled away: at offset 3 with rows of 20 it
    // begins 60 pixels higher.
    int y = area.top - m_nRowHeight * m_nOffset;
    const auto isVisible = [](const auto& group) { return group->m_bVisible; };
    // The visible groups are counted over the whole pane, not just among the active ones.
    const BOOL areCaptionsHidden = m_bHideSingleCaption && std::ranges::count_if(m_groups, isVisible) <= 1;
    const int spacing = GetMetric(m_nGroupSpacing, GroupSpacing);
    const std::vector<CZynTaskGroup*> groups = GetActiveGroups();
    for (CZynTaskGroup* group : groups) {
        const int caption = GetCaptionHeightOf(*group, areCaptionsHidden);
        // An icon of 32 over a caption of 22 moves the caption down by 10. An icon too wide for
        // the area gets no extra room.
        if (group->m_bVisible && group->m_hIcon && group->m_sizeIcon.cx < area.Width() - caption)
            y += std::max(int(group->m_sizeIcon.cy) - caption, 0); // the icon stands out above its caption
        const CRect rect(area.left, y, area.right, y + caption);
        y += caption;
        const int top = y;
        const BOOL isAnimated = group == m_pAnimatedGroup && m_nAnimatedHeight > 0 && !measureOnly;
        // A group without a caption counts as open even when it is collapsed, since there is no
        // caption to open it by.
        const BOOL isOpen = !m_bCanCollapse || !group->m_bCollapsed || caption == 0;
        if (group->m_bVisible && (isOpen || isAnimated)) {
            PlaceTasks(dc, *group, area, y, measureOnly);
        } else if (!measureOnly) {
            // DrawTasks and ShowWindows go by empty rectangles, so the old places of a closed
            // group's tasks have to be wiped out.
            for (const auto& task : group->m_tasks)
                task->m_rect.SetRectEmpty();
        }
        if (group == m_pMeasuredGroup)
            m_nMeasuredHeight = y - top;
        if (!measureOnly) {
            group->m_rect = group->m_bVisible ? rect : CRect(0, 0, 0, 0);
            group->m_rectTasks = CRect(area.left, top, area.right, y);
        }
        if (group->m_bVisible)
            y += spacing;
    }
    dc.SelectObject(oldFont);
    if (!measureOnly) {
        // Only a group that is last and doesn't need scrolling can sink to the bottom. This comes
        // before ShowWindows, so that the windows go to the moved places.
        if (!groups.empty() && groups.back()->m_bAtBottom && !CanScroll())
            PushDown(*groups.back(), area.bottom);
        ShowWindows();
        UpdateToolTipRects();
    }
    // The scrolled rows are added back, so the result doesn't depend on the offset. It holds the
    // margin above and below but not the spacing after the last group: a margin of 12 and 300 of
    // groups give 324.
    return m_nRowHeight * m_nOffset + y + (area.top - m_rectTasks.top) - spacing - m_rectTasks.top;
}

// The height is 0 for a hidden or nameless group, or when single captions are hidden; LayoutTasks
// then treats the group as open. Otherwise text and offset are compared with the least height: a
// text of 15 with an offset of 5 gives 20 against a least height of 18.
int CZynTasksPane::GetCaptionHeightOf(const CZynTaskGroup& group, BOOL areCaptionsHidden) const
{
    if (!group.m_bVisible || group.m_strName.IsEmpty() || areCaptionsHidden)
        return 0;
    int offset = GetMetric(m_nCaptionVertOffset, CaptionVertOffset),
        least = GetMetric(m_nGroupCaptionHeight, CaptionHeight);
    if (IsToolBoxStyle()) {
        offset = std::max(offset, 5);
        if (m_nGroupCaptionHeight < 0)
            least = CZynCommonTools::ScaleByDpi(18, this);
    }
    return std::max(CZynCommonTools::GetTextHeight(this) + offset, least);
}

void CZynTasksPane::PlaceTasks(CDC& dc, CZynTaskGroup& group, const CRect& area, int& y, BOOL measureOnly)
{
    // y runs on through the group and comes back to LayoutTasks as its lower end.
    const int top = y, spacing = GetMetric(m_nTaskSpacing, TaskSpacing);
    const BOOL isAnimated = &group == m_pAnimatedGroup && m_nAnimatedHeight > 0 && !measureOnly;
    BOOL isRunStart = TRUE;
    for (const auto& task : group.m_tasks) {
        const CRect before = task->m_rect;
        if (task->m_hWnd)
            PlaceWindow(*task, area, y, isRunStart, measureOnly);
        else if (task->m_bVisible)
            PlaceText(dc, *task, area, y, isRunStart);
        else
            task->m_rect.SetRectEmpty();
        y += spacing;
        // While a group opens or closes, its content ends at the animated height. With the limit
        // at 50, a task from 48 to 68 is cut to end at 50, and those after it come out empty.
        if (isAnimated && y > top + m_nAnimatedHeight) {
            y = top + m_nAnimatedHeight;
            task->m_rect.bottom = std::max(task->m_rect.top, std::min<LONG>(task->m_rect.bottom, y));
        }
        // Placing writes into m_rect even when it only measures, so the place that painting still
        // uses is put back.
        if (measureOnly)
            task->m_rect = before;
    }
}

void CZynTasksPane::PlaceWindow(CZynTaskItem& task, const CRect& area, int& y, BOOL& isRunStart, BOOL measureOnly)
{
    const CSize border = GetGroupAreaBorders();
    const int inset = m_bIndentWindows ? GetMetric(m_nGroupInset, GroupInset) : int(border.cy);
    const int height = task.m_bVisible ? task.m_nWndHeight : 0;
    // The inset above is added only at the start of a run. Below, isRunStart is set again, so a
    // text after a window gets its distance as if it were the first.
    if (task.m_bVisible && isRunStart)
        y += inset;
    CRect rect(area.left, y, area.right, y + height);
    rect.DeflateRect(m_bIndentWindows ? GetMetric(m_nTaskHorzOffset, TaskHorzOffset) : int(border.cx), 0);
    // Only a window narrower than its place is aligned. With a width of 120 in 200 the room is 80,
    // which puts 80 before it at the right and 40 in the centre. AlignFill, or no width, takes the
    // whole place.
    if (const int room = rect.Width() - task.m_nWndWidth; task.m_nWndWidth > 0 && room > 0) {
        const int before = task.m_nWndAlign == CZynTaskItem::AlignRight    ? room
                           : task.m_nWndAlign == CZynTaskItem::AlignCenter ? room / 2
                                                                           : 0;
        if (task.m_nWndAlign != CZynTaskItem::AlignFill)
            rect = CRect(CPoint(rect.left + before, rect.top), CSize(task.m_nWndWidth, rect.Height()));
    }
    // The rectangle is cut to the visible part, and OnClipTaskWindow learns how much is missing at
    // the top: a window that begins at -30 in an area from 16 is cut to 17 and misses 47. y goes
    // on by the full height, so the cut doesn't move what follows.
    if (m_bIntegratedScrollAreas && !measureOnly) { // no window of ours covers what is scrolled out
        const int top = rect.top;
        rect.top = std::max(rect.top, m_rectTasks.top + 1);
        rect.bottom = std::min(rect.bottom, m_rectTasks.bottom);
        if (rect.bottom <= rect.top)
            rect.SetRectEmpty();
        OnClipTaskWindow(task.m_hWnd, rect.IsRectEmpty() ? 0 : rect.top - top);
    }
    task.m_rect = rect;
    if (task.m_bVisible) {
        y += height + inset;
        isRunStart = TRUE;
    }
}

void CZynTasksPane::PlaceText(CDC& dc, CZynTaskItem& task, const CRect& area, int& y, BOOL& isRunStart)
{
    const int inset = GetMetric(m_nGroupInset, GroupInset), offset = GetMetric(m_nTaskHorzOffset, TaskHorzOffset);
    if (isRunStart)
        y += GetMetric(m_nTaskSpacing, TaskSpacing) + inset;
    const CString text = task.GetShownName();
    CFont* const oldFont = dc.SelectObject(GetUnderlineFont());
    int height = dc.GetTextExtent(text.IsEmpty() ? CString(u"A") : text).cy;
    // Items with a command and plain labels wrap by different flags. The text is measured in the
    // width that icon and gap leave: in 200 with an offset of 10, an icon of 16 and a gap of 6 it
    // has 158. At least one pixel remains.
    if (task.m_nCommand ? m_bWrapTasks : m_bWrapLabels) {
        const int left = area.left + offset + m_sizeIcon.cx + GetMetric(m_nIconGap, IconGap);
        CRect rect(left, 0, std::max<LONG>(area.right - offset, left + 1), 0);
        dc.DrawText(text, rect, DT_CALCRECT | DT_WORDBREAK);
        height = std::max(height, rect.Height());
    }
    dc.SelectObject(oldFont);
    height = task.m_bSeparator ? SeparatorHeight
                               : std::max({height, int(m_sizeIcon.cy), GetMetric(m_nTaskHeight, TaskHeight)});
    task.m_rect = CRect(area.left + offset, y, std::max(area.right - offset, area.left + offset), y + height);
    y += height + inset;
    isRunStart = FALSE;
}

void CZynTasksPane::PushDown(CZynTaskGroup& group, int bottom)
{
    // The distance is taken from the end of the group's tasks, and caption, tasks and area move by
    // it together. Empty rectangles stay where they are.
    const int distance = bottom - group.m_rectTasks.bottom;
    if (distance < 1 || std::ranges::none_of(group.m_tasks, [](const auto& task) { return task->m_bVisible; }))
        return;
    for (const auto& task : group.m_tasks)
        if (!task->m_rect.IsRectEmpty())
            task->m_rect.OffsetRect(0, distance);
    group.m_rect.OffsetRect(0, distance);
    group.m_rectTasks.OffsetRect(0, distance);
}

void CZynTasksPane::ShowWindows()
{
    const int active = GetActivePage();
    // This goes through the groups of all the pages, not just the active ones, because windows of
    // a page that was left have to be hidden too.
    for (const auto& group : m_groups) {
        for (const auto& task : group->m_tasks) {
            if (!::IsWindow(task->m_hWnd))
                continue;
            const BOOL isOpen =
                active >= 0 && group->m_pPage == m_pages[active].get() && group->m_bVisible && task->m_bVisible;
            if (isOpen && !task->m_rect.IsRectEmpty())
                ::SetWindowPos(task->m_hWnd, nullptr, task->m_rect.left, task->m_rect.top, task->m_rect.Width(),
                               task->m_rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE | SWP_SHOWWINDOW);
            else if (isOpen && !group->m_bCollapsed && HasFocusWithin(task->m_hWnd))
                ::SetWindowPos(task->m_hWnd, nullptr, 0, 0x7000, 0, 0, // scrolled away, but somebody writes in it
                               SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOSIZE);
            else
                ::ShowWindow(task->m_hWnd, SW_HIDE);
        }
    }
}

int CZynTasksPane::GetGroupFullHeight(CZynTaskGroup* group)
{
    // The group is measured as if it were open, without placing anything. The result is set to 0
    // before, since LayoutTasks may return early or not meet the group at all.
    const CZynValueScope collapsed(group->m_bCollapsed, FALSE);
    m_nMeasuredHeight = 0;
    m_pMeasuredGroup = group;
    LayoutTasks(TRUE);
    m_pMeasuredGroup = nullptr;
    return m_nMeasuredHeight;
}

void CZynTasksPane::EnsureVisible()
{
    if (!m_pFocusedTask && !m_pFocusedGroup)
        return;
    CRect rect = m_pFocusedTask ? m_pFocusedTask->m_rect : m_pFocusedGroup->m_rect;
    // PlaceWindow may have cut the rectangle, so the full one is rebuilt from the edge that is
    // still true. If the top lies below the cutting line, the bottom is derived from it, otherwise
    // the top from the bottom: 17 to 57 of a window 100 high becomes -43 to 57.
    if (m_pFocusedTask && m_pFocusedTask->m_hWnd) { // it may be cut off
        if (rect.top > m_rectTasks.top + 1)
            rect.bottom = rect.top + m_pFocusedTask->m_nWndHeight;
        else
            rect.top = rect.bottom - m_pFocusedTask->m_nWndHeight;
    }
    ScrollIntoView(rect);
}

void CZynTasksPane::ScrollIntoView(const CRect& rect)
{
    if (m_nRowHeight == 0)
        return;
    // Rounds up, so that a part of a row still scrolls a whole one.
    const auto toRows = [this](int pixels) { return (pixels + m_nRowHeight - 1) / m_nRowHeight; };
    int rows = 0;
    if (rect.bottom > m_rectTasks.bottom && rect.top > m_rectTasks.top)
        rows = std::min(toRows(rect.bottom - m_rectTasks.bottom), int(rect.top - m_rectTasks.top) / m_nRowHeight);
    else if (rect.top < m_rectTasks.top && rect.bottom < m_rectTasks.bottom)
        rows = -toRows(m_rectTasks.top - rect.top);
    if (rows != 0)
        ScrollTo(m_nOffset + rows);
}

void CZynTasksPane::ScrollTo(int row)
{
    row = std::clamp(row, 0, GetLastOffset());
    if (row == m_nOffset)
        return;
    // The places under the mouse change with the offset, so the hot items are let go before the
    // layout.
    ReleaseHotItems();
    m_nOffset = row;
    UpdateLayout(TRUE, TRUE);
}

// --- Painting

void CZynTasksPane::FillBackground(CDC* dc, CRect rect)
{
    Theme().FillTasksPaneBackground(dc, rect);
}

void CZynTasksPane::DoPaint(CDC* dc)
{
    CRect client;
    GetClientRect(client);
    CRect rect = GetContentRect();
    // Header and footer strips are filled directly, while the content is drawn through the memory
    // DC, with the border last so that it lies over the tasks.
    for (const CRect& strip : {CRect(0, 0, client.right, rect.top), CRect(0, rect.bottom, client.right, client.bottom)})
        if (!strip.IsRectEmpty())
            dc->FillRect(strip, &SystemInfo().m_brBarFace);
    if (rect.IsRectEmpty())
        return;
    CZynMemoryDC memory(*dc, rect);
    CDC& target = memory.GetDC();
    DrawTasks(&target);
    if (HasBorder())
        Theme().DrawTasksPaneBorder(&target, rect);
}

void CZynTasksPane::DrawTasks(CDC* dc)
{
    CZynVisualManager* const theme = CZynVisualManager::GetInstance();
    CRect ground = GetContentRect();
    ground.top -= m_nRowHeight * m_nOffset; // it scrolls with the content
    FillBackground(dc, ground);

    const BOOL isFocusShown = IsActive() && !IsHostedWindow(::GetFocus()); // which shows it itself
    const int saved = dc->SaveDC();
    // Tasks that are partly scrolled out would otherwise paint over the navigation and the scroll
    // areas.
    dc->IntersectClipRect(m_rectTasks);
    dc->SetBkMode(TRANSPARENT);
    for (CZynTaskGroup* group : GetActiveGroups()) {
        if (!group->m_bVisible)
            continue;
        const CRect& area = group->m_rectTasks;
        const BOOL hasCaption = !group->m_rect.IsRectEmpty();
        if (!area.IsRectEmpty())
            FillGroupArea(dc, group);
        if (hasCaption)
            theme->DrawTaskGroupCaption(dc, group, group == m_pHotGroup, IsToolBoxStyle() && group == m_pFocusedGroup,
                                        m_bCanCollapse); // elsewhere the focus has a frame
        if (const CSize borders = GetGroupAreaBorders(); !area.IsRectEmpty() && borders.cx > 0 && borders.cy > 0)
            theme->DrawTaskGroupTopLine(dc, area, group->m_bSpecial, !hasCaption);
        for (const auto& task : group->m_tasks) {
            if (!task->m_bVisible || task->m_hWnd || task->m_rect.IsRectEmpty() || !OnBeforeDrawTask(dc, task.get()))
                continue;
            const int before = dc->SaveDC();
            dc->IntersectClipRect(task->m_rect);
            CImageList* const images = !task->m_bEnabled && m_disabledImages ? m_disabledImages.get() : &m_images;
            theme->DrawTask(dc, task.get(), images, task.get() == m_pHotTask, task.get() == m_pFocusedTask);
            int number = 0;
            if (task->m_nCommand && GetCommandManager()->m_mapGlyphs.Lookup(task->m_nCommand, number) && number > 0) {
                // The badge is at least as wide as it is high: a task 24 high gives 22 after a
                // pixel is taken off above and below. It sits at the right end.
                const int side = std::max<int>(theme->GetBadgeSize(task->m_rect.Size()).cx, task->m_rect.Height() - 2);
                CRect badge = task->m_rect;
                badge.DeflateRect(0, 1);
                badge.left = badge.right - side;
                DrawTaskBadge(dc, task.get(), badge, number);
            }
            // The task's own clipping ends here, so the focus and OnAfterDrawTask may reach beyond
            // its rectangle, within m_rectTasks.
            dc->RestoreDC(before);
            if (isFocusShown && task.get() == m_pFocusedTask)
                DrawTaskFocus(dc, task.get());
            OnAfterDrawTask(dc, task.get());
        }
        if (isFocusShown && group == m_pFocusedGroup && hasCaption)
            DrawGroupFocus(dc, group);
    }
    dc->RestoreDC(saved);

    // These areas lie outside m_rectTasks, so they are painted after its clipping is gone.
    if (m_bScrollAreas && m_bIntegratedScrollAreas) {
        CZynDpiContextScope scope(this);
        if (!m_rectUp.IsRectEmpty())
            theme->DrawTasksPaneScrollButton(dc, m_rectUp, 0, CZynGlyphImages::Up, m_nScrollDirection < 0);
        if (!m_rectDown.IsRectEmpty())
            theme->DrawTasksPaneScrollButton(dc, m_rectDown, 0, CZynGlyphImages::Down, m_nScrollDirection > 0);
    }
}

void CZynTasksPane::FillGroupArea(CDC* dc, CZynTaskGroup* group)
{
    if (!group->m_bPlainArea || IsToolBoxStyle())
        Theme().DrawTasksPaneSeparator(dc, group->m_rectTasks);
}

void CZynTasksPane::DrawTaskFocus(CDC* dc, CZynTaskItem* task)
{
    Theme().DrawTasksPaneFocusRect(dc, task->m_rect);
}

void CZynTasksPane::DrawGroupFocus(CDC* dc, CZynTaskGroup* group)
{
    Theme().DrawTasksPaneFocusRect(dc, group->m_rect);
}

void CZynTasksPane::DrawTaskBadge(CDC* dc, CZynTaskItem* task, CRect rect, int number)
{
    // The colour stays UnsetColor when the command has none in the map.
    COLORREF color = UnsetColor;
    GetCommandManager()->m_mapGlyphColors.Lookup(task->m_nCommand, color);
    Theme().DrawBadge(dc, rect, number, color);
}

LRESULT CZynTasksPane::OnEraseCompactScrollBar(WPARAM, LPARAM lParam)
{
    const auto* info = reinterpret_cast<const CZynScrollBarDrawInfo*>(lParam);
    if (!info || !info->pDC)
        return 0;
    CRect client;
    GetClientRect(client);
    // The filled rectangle is as wide as the whole client and ends at the bar's right edge, so the
    // background behind the bar is the right end of one drawn across the pane.
    FillBackground(info->pDC,
                   CRect(info->rect.right - client.Width(), info->rect.top, info->rect.right, info->rect.bottom));
    return TRUE;
}
