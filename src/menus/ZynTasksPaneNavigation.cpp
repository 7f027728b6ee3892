/*
 * Moves a tasks pane between its pages and keeps the controls for this in step with it. The
 * history of page indexes and the position in it are the shared state, and the active page is
 * whatever stands at that position. Menus, tabs, toolbar and caption buttons come in through
 * SetActivePage, which adds a step, or GoBySteps, which only moves along the history. Both end in
 * ShowPage, which resets focus and scrolling, updates the controls and lays out the pane. Menu
 * commands count from FirstPageItem: in the list of pages they give an index, in the history menus
 * a number of steps.
 */
#include "menus/ZynTasksPaneNavigation.h"

#include <algorithm>

#include "bars/ZynCaptionMenuButton.h"
#include "core/LibraryText.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGlyphImages.h"
#include "menus/ZynPopupMenu.h"
#include "resources/bars/Ids.h"
#include "resources/drawing/Ids.h"
#include "resources/menus/Ids.h"
#include "theme/ZynVisualManager.h"

// --- History

int CZynTasksPane::GetActivePage() const
{
    return m_nPosition >= 0 && m_nPosition < int(m_history.size()) ? m_history[m_nPosition] : -1;
}

void CZynTasksPane::SetActivePage(int page)
{
    // An index out of range or the page already shown changes nothing. That also ends the circle
    // when ShowPage selects a tab and the tab reports the change back.
    if (page < 0 || page >= GetPageCount() || page == GetActivePage())
        return;
    const int before = GetActivePage();
    PushHistory(page);
    // PushHistory leaves the position alone, so it has to be set to the new last entry before
    // ShowPage.
    m_nPosition = int(m_history.size()) - 1;
    if (before != page)
        ShowPage(m_nPosition);
}

// A new way drops the steps forward, and the oldest page when there are too many.
void CZynTasksPane::PushHistory(int page)
{
    // With the history 0, 2, 1 at position 1, going to page 3 gives 0, 2, 3. At position -1 the
    // list is emptied first.
    m_history.resize(m_nPosition + 1);
    if (m_history.size() >= HistoryLength)
        m_history.erase(m_history.begin());
    m_history.push_back(page);
}

void CZynTasksPane::ShowPage(int position)
{
    // The argument is a position in the history, not the index of a page, and the history must not
    // be empty.
    m_nPosition = std::clamp(position, 0, int(m_history.size()) - 1);
    const BOOL hadFocus = m_pFocusedTask || m_pFocusedGroup;
    // The animation, the hot items and the focus belong to tasks of the page that is left, so they
    // are ended before the new page is laid out.
    m_animation.Stop(TRUE);
    ReleaseHotItems();
    m_pFocusedTask = nullptr;
    m_pFocusedGroup = nullptr;
    m_nOffset = 0;
    UpdateCaption();
    OnActivatePage(GetActivePage());
    UpdateNavigationState();
    UpdateLayout(TRUE, TRUE);
    // The pane had the focus on an item, so it gets it on the new page too, once the layout has
    // given the items their places.
    if (hadFocus)
        FocusFirstItem();
    if (m_pTabs && m_pTabs->GetSafeHwnd() && m_pTabs->GetActiveTab() != GetActivePage())
        m_pTabs->SetActiveTab(GetActivePage());
}

void CZynTasksPane::GoBySteps(int steps)
{
    // The history itself stays as it is, so the way forward remains after going back.
    if (steps != 0 && CanGo(steps))
        ShowPage(m_nPosition + steps);
}

void CZynTasksPane::GoBack()
{
    GoBySteps(-1);
}

void CZynTasksPane::GoForward()
{
    GoBySteps(1);
}

void CZynTasksPane::GoHome()
{
    // Home is a new step like any other: it drops the steps forward, and going back leads to the
    // page that was left.
    SetActivePage(0);
}

// The nearest page comes first, so entry i lies i + 1 steps back. With the history 0, 2, 1, 3 at
// position 2, the names are those of the pages 2 and 0, and GetForwardHistory gives that of 3.
std::vector<CString> CZynTasksPane::GetBackHistory() const
{
    std::vector<CString> names;
    for (int i = m_nPosition - 1; i >= 0; --i)
        names.push_back(GetPageName(m_history[i]));
    return names;
}

std::vector<CString> CZynTasksPane::GetForwardHistory() const
{
    std::vector<CString> names;
    for (int i = m_nPosition + 1; i < int(m_history.size()); ++i)
        names.push_back(GetPageName(m_history[i]));
    return names;
}

// An item's command is FirstPageItem plus the index of its page, which ShowPagesMenu and the
// toolbar's menu button subtract again. The menu goes to the caller, who has to destroy it or pass
// it on.
HMENU CZynTasksPane::BuildPagesMenu() const
{
    const HMENU menu = ::CreatePopupMenu();
    for (int i = 0; i < GetPageCount(); ++i)
        ::AppendMenuW(menu, MF_STRING | (i == GetActivePage() ? UINT(MF_CHECKED) : 0u), FirstPageItem + i,
                      GetPageName(i));
    return menu;
}

BOOL CZynTasksPane::ShowPagesMenu(CZynCaptionButton* button, CWnd* owner)
{
    auto* const menuButton = DYNAMIC_DOWNCAST(CZynCaptionMenuButton, button);
    if (!menuButton)
        return FALSE;
    // The pane may be destroyed while the menu is open. The handle is kept in a local, so that
    // this can be tested afterwards without touching a member.
    const HWND hwnd = m_hWnd;
    const HMENU menu = BuildPagesMenu();
    menuButton->ShowMenu(menu, owner);
    ::DestroyMenu(menu);
    if (!::IsWindow(hwnd))
        return TRUE;
    // A smaller value means that no page was chosen. SetActivePage checks the upper end.
    if (const UINT chosen = menuButton->m_nChosenCommand; chosen >= FirstPageItem)
        SetActivePage(int(chosen - FirstPageItem));
    return TRUE;
}

void CZynTasksPane::UpdateNavigationState()
{
    if (m_pToolBar)
        m_pToolBar->UpdateHistoryButtons();
    if (!GetSafeHwnd())
        return;
    // A pane floating in its own kind of frame has its buttons in that frame's caption. A docked
    // one draws them in its own non-client area, which SWP_FRAMECHANGED has calculated again.
    if (auto* frame = DYNAMIC_DOWNCAST(CZynTaskPaneMiniFrameWnd, GetParentMiniFrame(TRUE)))
        frame->UpdateNavigation();
    else if (!IsFloating())
        CWnd::SetWindowPos(nullptr, 0, 0, 0, 0,
                           SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
}

// Without a caption of its own the pane can't have buttons there.
BOOL CZynTasksPane::NeedsNavigationToolBar() const
{
    if (!GetSafeHwnd())
        return FALSE;
    const CWnd* const frame = GetParentMiniFrame(TRUE);
    // Tabbed panes, and those floating in another kind of mini frame, fall back on the toolbar.
    return IsTabbed() || (frame && !frame->IsKindOf(RUNTIME_CLASS(CZynTaskPaneMiniFrameWnd)));
}

BOOL CZynTasksPane::HasCaptionNavigation() const
{
    // Caption buttons are used only when neither toolbar nor tabs were asked for. UpdateLayout
    // compares this with the last value and updates the caption when it changes.
    return GetPageCount() > 1 && !m_bNavigationToolBar && !m_bPageTabs;
}

// --- Buttons of the docked pane's caption

void CZynTasksPane::SetCaptionButtons()
{
    CZynDockingControlBar::SetCaptionButtons();
    m_arrButtons.Add(new CZynCaptionMenuButton(CZynCaptionButton::HitPages, 0, this));
    m_arrButtons.Add(new CZynCaptionButton(CZynCaptionButton::HitForward, this));
    m_arrButtons.Add(new CZynCaptionButton(CZynCaptionButton::HitBack, this));
}

// The result says whether the button is visible, and `enabled` whether it can be pressed. For the
// list of pages `enabled` keeps the caller's value. The floating frame asks here too, so both
// captions follow the same rule.
BOOL CZynTasksPane::IsCaptionButtonShown(UINT hit, BOOL& enabled) const
{
    if (hit == CZynCaptionButton::HitBack)
        enabled = CanGo(-1);
    else if (hit == CZynCaptionButton::HitForward)
        enabled = CanGo(1);
    else if (hit != CZynCaptionButton::HitPages)
        return CZynDockingControlBar::IsCaptionButtonShown(hit, enabled);
    return HasCaptionNavigation();
}

void CZynTasksPane::OnPressButton(UINT hit)
{
    if (hit == CZynCaptionButton::HitBack) {
        GoBack();
    } else if (hit == CZynCaptionButton::HitForward) {
        GoForward();
    } else if (hit == CZynCaptionButton::HitPages) {
        for (INT_PTR i = 0; i < m_arrButtons.GetSize(); ++i)
            if (auto* button = static_cast<CZynCaptionButton*>(m_arrButtons[i]); button->m_nHit == hit) {
                ShowPagesMenu(button, this);
                // Leaves at once, because the pane may be gone after the menu and the loop would
                // read m_arrButtons again.
                return;
            }
    }
}

// --- Toolbar and tabs

BOOL CZynTasksPane::CreateNavigation()
{
    m_pToolBar = std::make_unique<CZynTasksPaneToolBar>(*this);
    if (!m_pToolBar->CreateEx(this, TBSTYLE_FLAT,
                              WS_CHILD | WS_CLIPSIBLINGS | CBRS_ALIGN_TOP | CBRS_TOOLTIPS | CBRS_FLYBY,
                              CRect(0, 0, 0, 0), 1))
        return FALSE;
    // As the owner, the pane receives the toolbar's commands, which OnNavigate and
    // OnUpdateNavigate handle.
    m_pToolBar->SetOwner(this);
    m_pToolBar->SetBarStyle(m_pToolBar->GetBarStyle() & ~(CBRS_BORDER_ANY | CBRS_GRIPPER));
    // The images and sizes are loaded before Fill creates the buttons that use them.
    LoadNavigationImages();
    m_pToolBar->Fill();

    m_pTabs = std::make_unique<CZynTaskPaneTabWnd>();
    if (!m_pTabs->Create(CZynTabWnd::SlidingBox, CRect(0, 0, 0, 0), this, 1, CZynTabWnd::Top))
        return FALSE;
    m_pTabs->AutoHideScrollButtons();
    m_pTabs->m_bScaleImages = TRUE;
    m_pTabs->ShowWindow(SW_HIDE);
    // Pages added before the tabs existed get theirs now.
    SyncTabs();
    return TRUE;
}

BOOL CZynTasksPane::SetNavigationImages(UINT resourceId, CSize image, CSize button)
{
    m_nNavigationImages = resourceId;
    m_sizeNavigationImage = image;
    m_sizeNavigationButton = button;
    // Before the toolbar exists the values are only stored, and CreateNavigation loads them later;
    // this counts as success. A resource of 0 goes back to the built-in images.
    const BOOL isLoaded = !m_pToolBar || LoadNavigationImages();
    UpdateLayout(TRUE, TRUE);
    return isLoaded;
}

BOOL CZynTasksPane::LoadNavigationImages()
{
    const CSize image = m_nNavigationImages ? m_sizeNavigationImage : CSize(16, 16);
    CSize button = m_nNavigationImages ? m_sizeNavigationButton : CSize(0, 0);
    // Without a button size, each side is 8 more than the image: 16 by 16 gives 24 by 24.
    if (button == CSize(0, 0))
        button = image + CSize(8, 8);
    for (CZynImageStrip* strip : m_pToolBar->m_LockedImages.All())
        strip->Clear();
    m_pToolBar->SetLockedSizes(button, image);
    if (m_nNavigationImages)
        return m_pToolBar->LoadBitmap(m_nNavigationImages, 0, 0, TRUE);
    if (!m_bMonochromeImages)
        return m_pToolBar->LoadBitmap(IDR_TASKS_NAVIGATION, 0, 0, TRUE);
    // The colours are adapted only if the bitmap was loaded.
    return m_pToolBar->LoadBitmap(IDR_EXPLORER_GLYPHS, 0, 0, TRUE) &&
           m_pToolBar->m_LockedImages.m_images.AdaptColors(0, SystemInfo().m_clrBarText);
}

BOOL CZynTasksPane::SetTabImages(UINT resourceId, int width)
{
    // The flag is set only when the tabs exist and their images were loaded, so SyncTabs otherwise
    // keeps the names visible.
    m_bTabImages = m_pTabs && resourceId && m_pTabs->SetImageList(resourceId, width);
    SyncTabs();
    UpdateLayout(TRUE, TRUE);
    return m_bTabImages;
}

void CZynTasksPane::SyncTabs()
{
    if (!m_pTabs || !m_pTabs->GetSafeHwnd())
        return;
    // Rebuilding changes the active tab on the way. While this flag is set OnChangeActiveTab
    // ignores such messages, which would otherwise add steps to the history.
    const CZynValueScope syncing(m_bSyncingTabs, TRUE);
    m_pTabs->RemoveAllTabs();
    // The tabs are added in the order of the pages, so a tab's index is the page's index. ShowPage
    // and OnChangeActiveTab rely on that.
    for (const auto& page : m_pages) {
        CString name = page->m_strName;
        GetUILanguageManager()->TranslateString(name, CZynUILanguageManager::TaskGroup);
        // The number of tabs before adding is the index of the new one, so the first tab gets
        // image 0, the second image 1.
        const int tab = m_pTabs->AddTab(nullptr, LPCTSTR(name), m_bTabImages ? m_pTabs->GetTabsNum() : -1);
        if (m_bTabImages)
            m_pTabs->SetTabLabelHidden(tab, TRUE, m_pTabs.get()); // with data it has its name as a tip
    }
    if (GetActivePage() >= 0)
        m_pTabs->SetActiveTab(GetActivePage());
}

LRESULT CZynTasksPane::OnChangeActiveTab(WPARAM wParam, LPARAM lParam)
{
    if (m_pTabs && reinterpret_cast<CWnd*>(lParam) == m_pTabs.get() && !m_bSyncingTabs)
        SetActivePage(int(wParam));
    return 0;
}

void CZynTasksPane::OnNavigate(UINT command)
{
    switch (command) {
    case IDS_ZYN_BACK: GoBack(); break;
    case IDS_ZYN_FORWARD: GoForward(); break;
    case IDS_ZYN_HOME: GoHome(); break;
    case IDS_ZYN_CLOSE_TASKS: OnPressCloseButton(); break;
    default: break;
    }
}

void CZynTasksPane::OnUpdateNavigate(CCmdUI* cmdUI)
{
    switch (cmdUI->m_nID) {
    case IDS_ZYN_BACK: cmdUI->Enable(CanGo(-1)); break;
    case IDS_ZYN_FORWARD: cmdUI->Enable(CanGo(1)); break;
    case IDS_ZYN_CLOSE_TASKS: cmdUI->Enable(CanBeClosed()); break;
    default: cmdUI->Enable(TRUE); break;
    }
}

IMPLEMENT_SERIAL(CZynTasksPaneNavigateButton, CZynToolbarButton, 1)
IMPLEMENT_SERIAL(CZynTasksPaneHistoryButton, CZynToolbarMenuButton, 1)
IMPLEMENT_SERIAL(CZynTasksPaneMenuButton, CZynToolbarMenuButton, 1)
IMPLEMENT_DYNAMIC(CZynTasksPaneToolBar, CZynToolBar)
IMPLEMENT_DYNAMIC(CZynTaskPaneTabWnd, CZynTabWnd)

BOOL CZynTaskPaneTabWnd::SetActiveTab(int index)
{
    if (!GetTab(index))
        return FALSE;
    // The change is reported only when the index is another one; selecting the active tab again
    // succeeds silently.
    if (std::exchange(m_nActiveTab, index) != index) {
        EnsureVisible(index);
        Invalidate();
        FireChangeActiveTab(index);
    }
    return TRUE;
}

// Gives null when the bar has no window or its parent isn't a tasks pane; the buttons then do
// nothing with their menus.
static CZynTasksPane* PaneOf(CWnd* bar)
{
    return AfxGetSafeHwnd(bar) ? DYNAMIC_DOWNCAST(CZynTasksPane, bar->GetParent()) : nullptr;
}

void CZynTasksPaneHistoryButton::OnChangeParentWnd(CWnd* parent)
{
    CZynToolbarMenuButton::OnChangeParentWnd(parent);
    m_pWndMessage = m_pPane = PaneOf(parent); // it knows the state of the menu's items
    m_bDrawArrow = TRUE;                      // items come later
}

void CZynTasksPaneHistoryButton::RebuildMenu()
{
    if (!m_pPane)
        return;
    const BOOL isBack = m_nID == IDS_ZYN_BACK;
    RemoveAllItems();
    const std::vector<CString> names = isBack ? m_pPane->GetBackHistory() : m_pPane->GetForwardHistory();
    // Entry i stands for i + 1 steps, which TakesMenuCommand counts back from the command.
    for (int i = 0; i < int(names.size()); ++i)
        AddItem(new CZynToolbarMenuButton(CZynTasksPane::FirstPageItem + i, nullptr, -1, names[i]));
}

BOOL CZynTasksPaneHistoryButton::TakesMenuCommand(UINT command)
{
    if (!m_pPane || command < CZynTasksPane::FirstPageItem)
        return FALSE;
    const int steps = int(command - CZynTasksPane::FirstPageItem) + 1;
    // On its way through ShowPage this rebuilds the history menus, this button's own items
    // included, so no item may be used after the call.
    m_pPane->GoBySteps(m_nID == IDS_ZYN_BACK ? -steps : steps);
    return TRUE;
}

void CZynTasksPaneMenuButton::OnChangeParentWnd(CWnd* parent)
{
    CZynToolbarMenuButton::OnChangeParentWnd(parent);
    m_pWndMessage = m_pPane = PaneOf(parent);
    m_bDrawArrow = TRUE; // the pages are listed when it opens
}

BOOL CZynTasksPaneMenuButton::GetCustomToolTipText(CString& text) const
{
    text = LoadTranslatedText(IDS_ZYN_OTHER_PAGES);
    return TRUE;
}

BOOL CZynTasksPaneMenuButton::TakesMenuCommand(UINT command)
{
    if (!m_pPane || command < CZynTasksPane::FirstPageItem)
        return FALSE;
    // Here the offset is the index of the page, unlike in the history menus, where it counts
    // steps.
    m_pPane->SetActivePage(int(command - CZynTasksPane::FirstPageItem));
    return TRUE;
}

HMENU CZynTasksPaneMenuButton::CreateMenu() const
{
    return m_pPane ? m_pPane->BuildPagesMenu() : nullptr;
}

CZynPopupMenu* CZynTasksPaneMenuButton::CreatePopupMenu(CZynPopupMenu* parent)
{
    CZynPopupMenu* const menu = CZynToolbarMenuButton::CreatePopupMenu(parent);
    // The menu is aligned to the right, or to the left where the pane runs from right to left.
    menu->SetRightAlign(!CZynCommonTools::IsWindowRTL(m_pPane));
    return menu;
}

// Builds the buttons anew and then brings them up to date with the pane: the page's name on the
// menu button, the history menus and the disabled states. Whether the steps have menus is decided
// here, so a change of m_bHistoryMenus takes effect only with another call.
void CZynTasksPaneToolBar::Fill()
{
    RemoveAllButtons();
    const std::pair<UINT, int> steps[] = {{IDS_ZYN_BACK, 0}, {IDS_ZYN_FORWARD, 1}};
    for (const auto& [command, image] : steps) {
        if (m_pane.m_bHistoryMenus)
            InsertButtonObject(new CZynTasksPaneHistoryButton(command, image, LoadLibraryText(command)));
        else
            InsertButtonObject(new CZynTasksPaneNavigateButton(command, image, LoadLibraryText(command)));
    }
    InsertButtonObject(new CZynTasksPaneNavigateButton(IDS_ZYN_HOME, 2, LoadLibraryText(IDS_ZYN_HOME)));
    InsertSeparator();
    auto* const pages = new CZynTasksPaneMenuButton(LoadLibraryText(IDS_ZYN_TASKS_PANE));
    pages->m_bText = TRUE;
    pages->m_bImage = FALSE;
    InsertButtonObject(pages);
    if (const int page = m_pane.GetActivePage(); page >= 0)
        SetPageMenuButtonText(m_pane.GetPageName(page));
    UpdateHistoryButtons();
}

void CZynTasksPaneToolBar::SetPageMenuButtonText(LPCTSTR text)
{
    for (int i = 0; i < GetCount(); ++i) {
        if (auto* pages = DYNAMIC_DOWNCAST(CZynTasksPaneMenuButton, GetButton(i))) {
            pages->m_strText = text;
            InvalidateButton(i);
        }
    }
}

void CZynTasksPaneToolBar::UpdateHistoryButtons()
{
    for (int i = 0; i < GetCount(); ++i)
        if (auto* history = DYNAMIC_DOWNCAST(CZynTasksPaneHistoryButton, GetButton(i)))
            history->RebuildMenu();
    // Buttons without a menu also need their state after a step, so this runs whichever kind Fill
    // has inserted. The override ignores both arguments.
    OnUpdateCmdUI(nullptr, FALSE);
}

// The name of the page has what the others leave.
void CZynTasksPaneToolBar::LayoutButtons()
{
    CZynToolBar::LayoutButtons();
    if (!GetSafeHwnd())
        return;
    CRect client;
    GetClientRect(client);
    for (int i = 0; i < GetCount(); ++i) {
        if (auto* pages = DYNAMIC_DOWNCAST(CZynTasksPaneMenuButton, GetButton(i))) {
            CRect rect = pages->GetRect();
            // The button reaches to a pixel before the right edge but is at least three times as
            // wide as high. Starting at 90 and 24 high, it ends at 199 in a client of 200, and at
            // 162 in one of 120.
            rect.right = std::max(client.right - 1, rect.left + 3 * rect.Height());
            pages->SetRect(rect);
        }
    }
    // The tips go by the rectangles, so they follow the change above.
    UpdateTooltips();
}

// What lies below it moves, when its icons have another size.
void CZynTasksPaneToolBar::AdjustSizeImmediate(BOOL recalc)
{
    const HWND hwnd = m_hWnd;
    CZynToolBar::AdjustSizeImmediate(recalc);
    // The base call may have cost the toolbar its window, and the pane is laid out only while it
    // is still the parent.
    if (::IsWindow(hwnd) && ::GetParent(hwnd) == m_pane.GetSafeHwnd())
        m_pane.UpdateLayout(TRUE, TRUE);
}

BOOL CZynTasksPaneToolBar::GetMessageString(UINT id, CString& text) const
{
    // For identifiers from IDS_ZYN_BACK to IDS_ZYN_OTHER_PAGES it answers FALSE and leaves the
    // text alone. This counts on the values between them belonging to the navigation.
    return (id < IDS_ZYN_BACK || id > IDS_ZYN_OTHER_PAGES) && CZynToolBar::GetMessageString(id, text);
}

// The pane answers for the buttons, not the frame.
void CZynTasksPaneToolBar::OnUpdateCmdUI(CFrameWnd*, BOOL)
{
    for (int i = 0; i < GetCount(); ++i) {
        const CZynToolbarButton* const button = GetButton(i);
        const BOOL isDead = (button->m_nID == IDS_ZYN_BACK && !m_pane.CanGo(-1)) ||
                            (button->m_nID == IDS_ZYN_FORWARD && !m_pane.CanGo(1));
        // The style is set only when the state differs, so repeated updates leave the buttons
        // alone.
        if (!button->IsSeparator() && isDead != button->IsDisabled())
            SetButtonStyle(i, isDead ? UINT(CZynToolbarButton::Disabled) : 0);
    }
}

// --- Areas that scroll

void CZynTasksPaneScrollButton::OnDraw(CDC* dc, CRect rect, UINT)
{
    CZynVisualManager* const theme = CZynVisualManager::GetInstance();
    // The button is a window over the pane, so it paints the pane's background itself before the
    // arrow.
    theme->FillTasksPaneBackground(dc, rect);
    rect.DeflateRect(1, 1);
    theme->DrawTasksPaneScrollButton(dc, rect, 0, m_bUp ? CZynGlyphImages::Up : CZynGlyphImages::Down,
                                     m_pane.GetScrollDirection() == (m_bUp ? -1 : 1));
}

LRESULT CZynTasksPaneScrollButton::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_MOUSEMOVE) {
        // While the mouse is over the button the pane gets no moves of its own, so they are passed
        // on in its coordinates. SHORT keeps negative positions negative.
        CPoint point(SHORT(LOWORD(lParam)), SHORT(HIWORD(lParam)));
        MapWindowPoints(&m_pane, &point, 1);
        m_pane.OnMouseMove(UINT(wParam), point);
        Invalidate(FALSE);
    }
    return CZynButton::WindowProc(message, wParam, lParam);
}

// --- The floating frame

IMPLEMENT_SERIAL(CZynTaskPaneMiniFrameWnd, CZynMiniFrameWnd, VERSIONABLE_SCHEMA | 2)

CZynTasksPane* CZynTaskPaneMiniFrameWnd::GetPane() const
{
    return DYNAMIC_DOWNCAST(CZynTasksPane, GetControlBar());
}

void CZynTaskPaneMiniFrameWnd::SetCaptionButtons(DWORD flags)
{
    CZynMiniFrameWnd::SetCaptionButtons(flags);
    for (const UINT hit : {CZynCaptionButton::HitPages, CZynCaptionButton::HitForward, CZynCaptionButton::HitBack})
        AddCaptionButton(hit);
    // The three buttons are added whether they are needed or not; this call hides those that
    // aren't.
    UpdateNavigation();
}

// The first of the list is the one at the right end, and that is to stay the close button.
POSITION CZynTaskPaneMiniFrameWnd::AddCaptionButton(UINT hit)
{
    const bool isPages = hit == CZynCaptionButton::HitPages;
    const bool isStep = hit == CZynCaptionButton::HitForward || hit == CZynCaptionButton::HitBack;
    // A button that is already there isn't made a second time here, and other kinds are left to
    // the base class.
    if ((!isPages && !isStep) || FindCaptionButton(hit))
        return CZynMiniFrameWnd::AddCaptionButton(hit);
    return m_lstCaptionButtons.AddTail(isPages ? new CZynCaptionMenuButton(hit, 0, this)
                                               : new CZynCaptionButton(hit, this));
}

void CZynTaskPaneMiniFrameWnd::UpdateNavigation()
{
    const CZynTasksPane* const pane = GetPane();
    for (const UINT hit : {CZynCaptionButton::HitPages, CZynCaptionButton::HitForward, CZynCaptionButton::HitBack}) {
        // Without a pane the buttons are hidden and m_bEnabled isn't touched, as the second test
        // isn't reached.
        if (CZynCaptionButton* button = FindCaptionButton(hit))
            button->m_bHidden = !pane || !pane->IsCaptionButtonShown(hit, button->m_bEnabled);
    }
    RepositionCaptionButtons();
    RedrawFrame();
}

void CZynTaskPaneMiniFrameWnd::OnPressCaptionButton(UINT hit)
{
    CZynTasksPane* const pane = GetPane();
    if (pane && hit == CZynCaptionButton::HitPages)
        pane->ShowPagesMenu(FindCaptionButton(hit), this);
    else if (pane && (hit == CZynCaptionButton::HitBack || hit == CZynCaptionButton::HitForward))
        pane->OnPressButton(hit);
    else
        CZynMiniFrameWnd::OnPressCaptionButton(hit);
}
