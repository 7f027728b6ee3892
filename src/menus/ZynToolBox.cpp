/*
 * Implements two toolboxes whose pages hold selectable tools: CZynToolBox shows one page at a time
 * through an outlook bar, and CZynToolBoxEx stacks its pages as groups of a tasks pane, with a
 * filter and keyboard control. A clicked tool ends in SendClick, which posts a command to the
 * owner. In CZynToolBoxEx the page windows and their groups are paired in m_toolPages, and layout
 * turns each page's height and state into the size and visibility of its group. The keyboard's
 * place is either a selected tool or a focused caption, and the navigation methods keep the two in
 * step.
 */
#include "menus/ZynToolBox.h"

#include <algorithm>

#include "core/KeyAsShown.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "menus/ZynOutlookWnd.h"
#include "theme/ZynVisualManager.h"

// The message is posted, so the click handler returns before the owner acts on it. A command of 0
// stands for the toolbox's own control id, and the window handle in LPARAM tells the owner which
// toolbox it was.
static void SendClick(CWnd& toolBox, UINT command)
{
    CWnd* const owner = toolBox.GetOwner() ? toolBox.GetOwner() : toolBox.GetParent();
    if (owner)
        owner->PostMessage(WM_COMMAND, command ? command : UINT(toolBox.GetDlgCtrlID()), LPARAM(toolBox.m_hWnd));
}

// Gives null when the window can't be created; the page object is then freed here. The empty
// rectangle is filled in by later layout.
static std::unique_ptr<CZynToolBoxPage> CreatePage(CWnd* parent, UINT id)
{
    auto page = std::make_unique<CZynToolBoxPage>();
    const DWORD style = WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS;
    return page->Create(style, CRect(0, 0, 0, 0), parent, id) ? std::move(page) : nullptr;
}

// --- With a shortcut bar

IMPLEMENT_SERIAL(CZynToolBox, CZynDockingControlBar, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynToolBox, CZynDockingControlBar)
ON_WM_CREATE()
ON_WM_SIZE()
ON_REGISTERED_MESSAGE(ZYLM_ONGETGESTURECONFIG, &CZynToolBox::OnGetGestureConfig)
END_MESSAGE_MAP()

void CZynToolBoxPagesBar::OnPageActivated()
{
    m_pToolBox->UpdateScrollButtons(m_pToolBox->GetActivePageIndex());
}

void CZynToolBoxPagesBar::OnScrollPage(BOOL down)
{
    m_pToolBox->ScrollActivePage(down);
}

int CZynToolBox::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynDockingControlBar::OnCreate(createStruct) == -1)
        return -1;
    // The bar's callbacks use this pointer without a check, so it is set before the bar gets its
    // window.
    m_bar.m_pToolBox = this;
    if (!m_bar.CreateEx(0, u"", this, CRect(0, 0, 0, 0), FALSE, 1, WS_CHILD | WS_VISIBLE | CBRS_LEFT, ZYN_TABS_OUTLOOK,
                        0))
        return -1;
    m_bar.SetBarStyle(CBRS_ALIGN_LEFT | CBRS_TOOLTIPS | CBRS_FLYBY | CBRS_SIZE_DYNAMIC);
    m_bar.GetOutlookWnd()->m_bCapitalLabels = TRUE;
    return 0;
}

CZynToolBoxPage* CZynToolBox::AddPage(LPCTSTR caption)
{
    CZynOutlookWnd* const tabs = m_bar.GetOutlookWnd();
    // Ids follow the order of adding: the first page gets 100, the second 101.
    std::unique_ptr<CZynToolBoxPage> page = tabs ? CreatePage(tabs, 100 + GetPageCount()) : nullptr;
    if (!page)
        return nullptr;
    page->m_pToolBox = this;
    page->SetWindowText(caption);
    // The toolbox owns the page from here on; the tab below gets a plain pointer, and the local
    // one is empty after the move.
    m_pages.push_back(std::move(page));
    tabs->m_bWrapWindows = FALSE; // pages stay in their toolbox
    tabs->AddTab(m_pages.back().get(), caption, -1, FALSE);
    return m_pages.back().get();
}

CZynToolBoxPage* CZynToolBox::GetPage(int index) const
{
    return index >= 0 && index < GetPageCount() ? m_pages[index].get() : nullptr;
}

int CZynToolBox::GetPageIndex(const CZynToolBoxPage* page) const
{
    const auto found = std::ranges::find(m_pages, page, [](const auto& each) { return each.get(); });
    return found == m_pages.end() ? -1 : int(found - m_pages.begin());
}

int CZynToolBox::GetActivePageIndex() const
{
    const CZynOutlookWnd* const tabs = m_bar.GetOutlookWnd();
    // No active window, or one that is no toolbox page, becomes null in the cast and so -1 in the
    // search.
    return tabs ? GetPageIndex(DYNAMIC_DOWNCAST(CZynToolBoxPage, tabs->GetActiveWnd())) : -1;
}

void CZynToolBox::OnClickTool(int, int)
{
    SendClick(*this, m_nCommand);
}

// The buttons belong to the bar and serve the active page only, so a call for another index, or
// for -1, changes nothing.
void CZynToolBox::UpdateScrollButtons(int index)
{
    const CZynToolBoxPage* const page = GetPage(index);
    if (page && index == GetActivePageIndex())
        m_bar.GetOutlookWnd()->EnableScrollButtons(page->CanScrollUp() || page->CanScrollDown(), page->CanScrollUp(),
                                                   page->CanScrollDown());
}

void CZynToolBox::ScrollActivePage(BOOL down)
{
    const int index = GetActivePageIndex();
    if (CZynToolBoxPage* page = GetPage(index)) {
        page->ScrollRows(down);
        // Scrolling can bring the page to either end, so the buttons are set anew after it.
        UpdateScrollButtons(index);
    }
}

void CZynToolBox::AdjustSizeImmediate(BOOL)
{
    // Until OnCreate has made the bar there is nothing to size.
    if (!m_bar.GetSafeHwnd())
        return;
    CRect client;
    GetClientRect(client);
    ::SetWindowPos(m_bar.m_hWnd, nullptr, 0, 0, client.Width(), client.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
    // A new height can change whether the page still has hidden tools above or below.
    UpdateScrollButtons(GetActivePageIndex());
}

void CZynToolBox::OnSize(UINT type, int cx, int cy)
{
    CZynDockingControlBar::OnSize(type, cx, cy);
    AdjustSizeImmediate();
}

// --- As a tasks pane

IMPLEMENT_SERIAL(CZynToolBoxEx, CZynTasksPane, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynToolBoxEx, CZynTasksPane)
ON_WM_CREATE()
ON_WM_SIZE()
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynToolBoxEx::OnDpiChangedAfterParent)
ON_EN_CHANGE(FilterId, &CZynToolBoxEx::OnFilterChanged)
END_MESSAGE_MAP()

CZynToolBoxEx::CZynToolBoxEx()
{
    // Pages fill the pane from edge to edge, without the spacing between groups that a tasks pane
    // may have.
    m_nVertMargin = m_nHorzMargin = m_nGroupSpacing = m_nCaptionHorzOffset = m_nCaptionVertOffset = 0;
    m_bIndentWindows = FALSE;
}

int CZynToolBoxEx::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynTasksPane::OnCreate(createStruct) == -1)
        return -1;
    EnableScrollButtons(FALSE);
    // EnableFilter may have been called before there was a window; it then only set the flag, and
    // the edit is made now.
    if (m_bFilter)
        EnableFilter();
    return 0;
}

void CZynToolBoxEx::OnSize(UINT type, int cx, int cy)
{
    CZynTasksPane::OnSize(type, cx, cy);
    AdjustSizeImmediate();
}

// The window is made before the group, so a failure leaves no empty group behind. m_toolPages owns
// the window and holds just a pointer to the group. AddWindow puts the window into the group as
// the task that AdjustSizeImmediate sizes later.
CZynToolBoxPage* CZynToolBoxEx::AddToolPage(LPCTSTR caption)
{
    std::unique_ptr<CZynToolBoxPage> window = CreatePage(this, 100 + GetToolPageCount());
    CZynTaskGroup* const group = window ? AddGroup(0, caption) : nullptr;
    if (!group)
        return nullptr;
    CZynToolBoxPage* const page = window.get();
    page->SetWindowText(caption);
    m_toolPages.push_back({std::move(window), group});
    AddWindow(group, page->m_hWnd, 0);
    page->m_pToolBoxEx = this;
    return page;
}

CZynToolBoxPage* CZynToolBoxEx::GetToolPage(int index) const
{
    return index >= 0 && index < GetToolPageCount() ? m_toolPages[index].window.get() : nullptr;
}

CZynTaskGroup* CZynToolBoxEx::GetPageGroup(int index) const
{
    return index >= 0 && index < GetToolPageCount() ? m_toolPages[index].group : nullptr;
}

int CZynToolBoxEx::GetPageGroupIndex(const CZynToolBoxPage* page) const
{
    const auto found = std::ranges::find(m_toolPages, page, [](const ToolPage& each) { return each.window.get(); });
    return found == m_toolPages.end() ? -1 : int(found - m_toolPages.begin());
}

// Searches from the first page and stops at the first that has a selected tool. The caller's page
// receives its index, or -1 together with a null result.
CZynToolBoxButton* CZynToolBoxEx::GetSelectedTool(int& page) const
{
    for (page = 0; page < GetToolPageCount(); ++page)
        if (CZynToolBoxButton* tool = m_toolPages[page].window->GetTool(m_toolPages[page].window->GetSelected()))
            return tool;
    page = -1;
    return nullptr;
}

void CZynToolBoxEx::OnClickTool(int page, int)
{
    SendClick(*this, m_nCommand);
    // As the command was only posted, the other pages have lost their selection by the time the
    // owner handles it.
    ClearOtherSelections(page);
}

// The given page keeps its selection; -1 matches no index and so clears every page. The result is
// the number of pages, not of those that changed.
int CZynToolBoxEx::ClearOtherSelections(int page)
{
    for (int i = 0; i < GetToolPageCount(); ++i) {
        if (i == page)
            continue;
        m_toolPages[i].window->SelectTool(-1);
        m_toolPages[i].window->SetHotTool(-1);
    }
    return GetToolPageCount();
}

void CZynToolBoxEx::OnClipTaskWindow(HWND window, int hiddenTop)
{
    // The pane may clip windows of other kinds; only a toolbox page takes the hidden height as its
    // scroll offset.
    if (auto* page = DYNAMIC_DOWNCAST(CZynToolBoxPage, CWnd::FromHandlePermanent(window)))
        page->SetScrollOffset(hiddenTop);
}

// Every page is as high as its tools; one without any goes.
void CZynToolBoxEx::AdjustSizeImmediate(BOOL)
{
    if (!GetSafeHwnd() || m_bAdjusting)
        return;
    // UpdateLayout can resize windows and so lead back here; the flag makes such a nested call
    // return at once.
    const CZynValueScope adjusting(m_bAdjusting, TRUE);
    CRect client;
    GetClientRect(client);
    // Room for the scroll bar is taken off whether or not it shows, so its coming and going
    // doesn't change the page heights. A client width of 300 with a bar of 17 gives 283.
    const int width = client.Width() - CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    for (const ToolPage& page : m_toolPages) {
        const int height = page.window->CalcHeight(width);
        // The first task is the page window that AddToolPage put into the group.
        page.group->m_tasks[0]->m_nWndHeight = height;
        // A page needs some height and its own m_bShown; one with no enabled tool also needs
        // m_bShowDisabledPages.
        page.group->m_bVisible =
            height > 0 && page.window->m_bShown &&
            (m_bShowDisabledPages || page.window->GetEnabledState() != CZynToolBoxPage::NoneEnabled);
    }
    UpdateLayout(TRUE, TRUE);
}

// The groups are laid out first, since the pages then arrange their tools within the sizes they
// were given.
void CZynToolBoxEx::LayOutPosted()
{
    AdjustSizeImmediate();
    for (const ToolPage& page : m_toolPages)
        page.window->AdjustSizeImmediate();
}

void CZynToolBoxEx::FillBackground(CDC* dc, CRect rect)
{
    CZynVisualManager* const theme = CZynVisualManager::GetInstance();
    theme->DrawBarBackground(dc, this, rect, rect);
    const auto isVisible = [](const ToolPage& page) { return page.group->m_bVisible; };
    // The message is for a toolbox that has pages but shows none of them, as when a filter matches
    // nothing. A toolbox without pages stays blank.
    if (m_toolPages.empty() || m_strNoMatches.IsEmpty() || std::ranges::any_of(m_toolPages, isVisible))
        return;
    CString text = m_strNoMatches;
    GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::MessageString);
    CRect area = GetTasksArea();
    // The text starts a third of the way down: in an area 300 high, 100 below its top.
    area.DeflateRect(10, area.Height() / 3, 10, 0);
    CFont* const oldFont = dc->SelectObject(GetRegularFont());
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(theme->GetToolBoxItemTextColor(nullptr));
    dc->DrawText(text, area, DT_CENTER | DT_WORDBREAK);
    dc->SelectObject(oldFont);
}

// --- The filter

void CZynToolBoxEx::EnableFilter(BOOL enable)
{
    // Kept even without a window, for OnCreate to act on.
    m_bFilter = enable;
    if (!GetSafeHwnd())
        return;
    if (!enable) {
        // The pane lets go of the edit before it is destroyed, and the empty filter then brings
        // back the tools that were filtered out.
        SetHeader(nullptr);
        m_filter.DestroyWindow();
        SetFilter(CString());
    } else if (!m_filter.GetSafeHwnd()) {
        m_filter.CreateEx(WS_EX_CLIENTEDGE, u"Edit", u"", WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL,
                          CRect(0, 0, 100, GetFilterHeight()), this, FilterId);
        m_filter.SetFont(GetRegularFont());
        m_filter.m_bVisualManagerStyle = TRUE;
        m_filter.SetPrompt(u"Search");
        SetHeader(m_filter.m_hWnd);
    }
}

int CZynToolBoxEx::GetFilterHeight() const
{
    return CZynCommonTools::GetTextHeight(this) + CZynCommonTools::ScaleByDpi(8, this);
}

LRESULT CZynToolBoxEx::OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam)
{
    CZynTasksPane::OnDpiChangedAfterParent(wParam, lParam);
    if (m_filter.GetSafeHwnd()) {
        m_filter.SetFont(GetRegularFont());
        // The height depends on the text height and the DPI, so it is worked out again; the
        // position is left alone.
        m_filter.SetWindowPos(nullptr, 0, 0, 100, GetFilterHeight(), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    return 0;
}

void CZynToolBoxEx::OnFilterChanged()
{
    CString text;
    m_filter.GetWindowText(text);
    SetFilter(text);
}

// The text is trimmed and put in upper case before the pages see it, so " pen " filters as "PEN".
// It then goes to each page in turn, and the layout follows at once because matches change page
// heights.
void CZynToolBoxEx::SetFilter(const CString& text)
{
    m_strFilter = text;
    m_strFilter.Trim();
    m_strFilter.MakeUpper();
    BOOL isSelected = FALSE;
    for (const ToolPage& page : m_toolPages) {
        // The second argument is TRUE only until a page has matched, so later pages are told not
        // to select a tool as well.
        const BOOL matches = page.window->ApplyFilter(m_strFilter, !isSelected);
        isSelected = isSelected || matches;
        // Pages with matches are opened to show them. Clearing the filter doesn't close them
        // again.
        if (matches && !m_strFilter.IsEmpty())
            page.group->m_bCollapsed = FALSE;
    }
    LayOutPosted();
}

void CZynToolBoxEx::OnAddTool(CZynToolBoxButton& tool)
{
    // A tool added while a filter is on must obey it too; m_strFilter is already trimmed and in
    // upper case.
    tool.ApplyFilter(m_strFilter);
    PostLayout();
}

// --- The keyboard

int CZynToolBoxEx::GetFocusedPage() const
{
    int page;
    if (GetSelectedTool(page))
        return page;
    const auto found = std::ranges::find(m_toolPages, GetFocusedGroup(), &ToolPage::group);
    return found == m_toolPages.end() ? -1 : int(found - m_toolPages.begin());
}

// Starts at the given page itself and walks by step until a visible one or either end. With page 1
// of 0 to 2 hidden, starting at 1 gives 2 for step 1 and 0 for step -1; a start outside the range
// gives -1.
int CZynToolBoxEx::FindVisiblePage(int from, int step) const
{
    while (GetToolPage(from) && !GetPageGroup(from)->m_bVisible)
        from += step;
    return GetToolPage(from) ? from : -1;
}

void CZynToolBoxEx::SelectCaption(int page)
{
    // GetFocusedPage prefers a selected tool, so none may be left when a caption takes over.
    ClearOtherSelections(-1);
    SetFocusedGroup(GetPageGroup(page));
}

// A tool's place is relative to its page; adding the corner of the group's task area turns it into
// pane coordinates. Both indexes must be valid, as the page is not checked.
CRect CZynToolBoxEx::GetToolRect(int page, int tool) const
{
    return GetToolPage(page)->GetToolPlace(tool) + GetPageGroup(page)->m_rectTasks.TopLeft();
}

void CZynToolBoxEx::ShowSelected()
{
    int page;
    if (!GetSelectedTool(page))
        return;
    ClearOtherSelections(page);
    // The group is opened before the scrolling, since a tool in a collapsed one can't be brought
    // into view.
    SetGroupCollapsed(GetPageGroup(page), FALSE);
    ScrollIntoView(GetToolRect(page, GetToolPage(page)->GetSelected()));
}

BOOL CZynToolBoxEx::ActivateFocusedItem()
{
    int page;
    // Without a selected tool the keyboard is on a caption or nowhere, which the base class deals
    // with.
    if (!GetSelectedTool(page))
        return CZynTasksPane::ActivateFocusedItem();
    m_toolPages[page].window->ClickTool(m_toolPages[page].window->GetSelected());
    return TRUE;
}

BOOL CZynToolBoxEx::ToggleGroup(CZynTaskGroup* group, BOOL immediately)
{
    if (!CZynTasksPane::ToggleGroup(group, immediately))
        return FALSE;
    // The toggled group takes over the keyboard's place. If it was already the focused one, the
    // tool selection stays.
    if (group != GetFocusedGroup()) {
        ClearOtherSelections(-1);
        SetFocusedGroup(group);
    }
    return TRUE;
}

// Through captions and tools in the order in which they stand.
BOOL CZynToolBoxEx::MoveSelection(BOOL forward)
{
    int page;
    const BOOL isOnTool = GetSelectedTool(page) != nullptr;
    // Overwrites the index from the line above, because the keyboard may also be on a caption.
    page = GetFocusedPage();
    if (CZynToolBoxPage* current = GetToolPage(page)) {
        // From a tool it goes to its neighbour, from a caption forward to the first tool;
        // ShowSelected opens the group if it was collapsed.
        if (isOnTool ? (forward ? current->SelectNext() : current->SelectPrev()) : forward && current->SelectFirst()) {
            ShowSelected();
            return TRUE;
        }
        // Back from the first tool leads to the caption of the same page.
        if (isOnTool && !forward) {
            SelectCaption(page);
            return TRUE;
        }
    } else if (!forward) {
        // With no place yet, going back starts past the end and so reaches the last visible page,
        // while going forward starts from -1 and reaches the first.
        page = GetToolPageCount();
    }
    const int step = forward ? 1 : -1;
    page = FindVisiblePage(page + step, step);
    if (page < 0)
        return TRUE; // it stays at the end
    // Going back enters the previous page at its last tool; a page without one to select gets its
    // caption instead, as does every page entered going forward.
    if (!forward && GetToolPage(page)->SelectLast())
        ShowSelected();
    else
        SelectCaption(page);
    return TRUE;
}

// What comes to stand where the keyboard was has it now.
BOOL CZynToolBoxEx::MoveByPage(BOOL down)
{
    int page = GetFocusedPage();
    if (page < 0)
        return FALSE;
    const int selected = GetToolPage(page)->GetSelected();
    // Taken before scrolling, in pane coordinates, so that the loop can look for what lies at the
    // same spot afterwards.
    const CPoint point = (selected >= 0 ? GetToolRect(page, selected) : GetPageGroup(page)->m_rect).CenterPoint();
    // Sent rather than posted: the scrolling must be done before the rectangles below are compared
    // with the point.
    SendMessage(WM_VSCROLL, down ? SB_PAGEDOWN : SB_PAGEUP);
    for (page = 0; page < GetToolPageCount(); ++page) {
        const CZynTaskGroup* const group = GetPageGroup(page);
        if (group->m_bVisible && group->m_rect.PtInRect(point)) {
            SelectCaption(page);
            return TRUE;
        }
        for (int tool = 0; !group->m_bCollapsed && group->m_bVisible && tool < GetToolPage(page)->GetToolCount();
             ++tool) {
            if (GetToolRect(page, tool).PtInRect(point)) {
                GetToolPage(page)->SelectTool(tool);
                ShowSelected();
                return TRUE;
            }
        }
    }
    return TRUE;
}

// Returns TRUE for a key that is used up here. FALSE leaves it to others, which lets ordinary
// typing reach the filter's edit.
BOOL CZynToolBoxEx::ProcessNavigationKey(UINT key)
{
    const BOOL isControl = ::GetKeyState(VK_CONTROL) < 0, isInFilter = CWnd::GetFocus() == &m_filter;
    if (isControl && key == 'F' && m_filter.GetSafeHwnd()) {
        m_filter.SetFocus();
        return TRUE;
    }
    if (isInFilter) {
        if (CZynCommonTools::ProcessEditKey(&m_filter, key, TRUE)) // before the frame deletes or pastes something
            return TRUE;
        if (key != VK_ESCAPE && key != VK_RETURN)
            return FALSE;
        // Changing the text runs OnFilterChanged, so Escape also removes the filter; Return keeps
        // it. Both give the focus back to the toolbox.
        if (key == VK_ESCAPE)
            m_filter.SetWindowText(u"");
        SetFocus();
        return TRUE;
    }
    switch (KeyAsShown(*this, key)) {
    case VK_RIGHT: return MoveSelection(TRUE);
    case VK_LEFT: return MoveSelection(FALSE);
    case VK_PRIOR: return MoveByPage(FALSE);
    case VK_NEXT: return MoveByPage(TRUE);
    case VK_HOME:
    case VK_END: {
        if (isControl) {
            // With Ctrl the keys go to the first or last visible caption, without it to the first
            // or last tool of the current page.
            SelectCaption(key == VK_HOME ? FindVisiblePage(0, 1) : FindVisiblePage(GetToolPageCount() - 1, -1));
            return TRUE;
        }
        CZynToolBoxPage* const page = GetToolPage(GetFocusedPage());
        if (!page || !(key == VK_HOME ? page->SelectFirst() : page->SelectLast()))
            return FALSE;
        ShowSelected();
        return TRUE;
    }
    default: return CZynTasksPane::ProcessNavigationKey(key);
    }
}
