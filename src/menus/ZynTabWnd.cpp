/*
 * Lays out a strip of tabs with its buttons, scroll bar and page area, and switches between the
 * pages. RecalcLayout divides the client area and places the pages, then lets AdjustTabs place the
 * tabs by the scroll offset; the height it uses must have been set by RecalcTabsHeight before.
 * Keys, the wheel and the tab menu lead to SetActiveTab, which asks first, then shows the page,
 * scrolls to its tab, moves the focus and reports. Messages sent on the way can destroy this
 * window, so a saved handle or a guard is tested before members are used again. In groups of
 * documents the parent window takes part in drags.
 */
#include "menus/ZynTabWnd.h"

#include "app/ZynContextMenuManager.h"
#include "bars/ZynBaseTabbedBar.h"
#include "bars/docking/ZynDragHighlightWnd.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "controls/ZynEdit.h"
#include "controls/ZynTooltipFactory.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynGlyphImages.h"
#include "platform/user/ScrollBars.h"
#include "resources/bars/Ids.h"
#include "resources/ribbon/Ids.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Who closes a document while he writes in a pane goes on there. There is but one mouse.
HWND focusBeside = nullptr;

}

IMPLEMENT_DYNAMIC(CZynTabButton, CZynButton)

// Who scrolls the tabs goes on with what had the focus.
LRESULT CZynTabButton::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Both handles are copied first, because the click may destroy this button. After the base
    // call only these locals are used.
    const HWND window = m_hWnd, before = m_hwndFocusBefore;
    if (message == UINT(WM_SETFOCUS))
        m_hwndFocusBefore = HWND(wParam);
    const LRESULT result = CZynButton::WindowProc(message, wParam, lParam);
    const HWND focus = ::GetFocus();
    // The focus goes back only if it is still on the button or nowhere. If the click has led it
    // elsewhere, say to a newly active page, it stays there.
    if (message == UINT(WM_LBUTTONUP) && (focus == window || !focus) && ::IsWindow(window) && ::IsWindow(before))
        ::SetFocus(before);
    return result;
}

void CZynTabButton::OnFillBackground(CDC* dc, CRect rect)
{
    Theme().DrawTabButton(dc, rect, this, &m_tabs);
}

void CZynTabButton::OnDrawBorder(CDC* dc, CRect& rect, UINT state)
{
    // At rest the button has no border and blends in with the strip.
    if (hot || IsPressed())
        Theme().DrawTabButtonBorder(dc, rect, this, state, &m_tabs);
}

IMPLEMENT_DYNCREATE(CZynTabWnd, CZynBaseTabWnd)

BEGIN_MESSAGE_MAP(CZynTabWnd, CZynBaseTabWnd)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_SETFOCUS()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_CANCELMODE()
ON_WM_MOUSEWHEEL()
ON_WM_SETCURSOR()
ON_WM_TIMER()
ON_WM_HSCROLL()
ON_MESSAGE(WM_PRINTCLIENT, &CZynTabWnd::OnPrintClient)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynTabWnd::OnDpiChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYLM_POSTDPICHANGED, &CZynTabWnd::OnPostDpiChanged)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynTabWnd::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynTabWnd::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_AFTER_CHANGE_UI_LANGUAGE, &CZynTabWnd::OnAfterChangeUILanguage)
END_MESSAGE_MAP()

CZynTabWnd::CZynTabWnd()
{
    m_bDestroyTabWnd = TRUE;
}

CZynTabWnd::~CZynTabWnd() = default;

// The style settings are stored before the window is created, since OnCreate runs inside the base
// call and builds the buttons and the height from them.
BOOL CZynTabWnd::Create(Style style, const RECT& rect, CWnd* parentWnd, UINT id, Location location, BOOL closeButton)
{
    m_style = style;
    m_location = location;
    m_bCloseInStrip = closeButton;
    m_bScrollButtons = style != Tabs3D && style != Rounded && style != Dots;
    // OneNote turns hot tracking on, but no style turns it off, so a setting made by the caller
    // before survives.
    m_bHotTracking |= style == OneNote;
    return CZynBaseTabWnd::Create(SystemInfo().RegisterWindowClass(u"ZynTabWnd"), u"",
                                  WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN, rect, parentWnd, id);
}

int CZynTabWnd::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynBaseTabWnd::OnCreate(createStruct) == -1)
        return -1;
    ModifyStyleEx(0, WS_EX_CONTROLPARENT); // in a dialog, the Tab key finds its pages
    CreateButtons();
    CreateToolTips();
    RecalcTabsHeight();
    return 0;
}

// Before the window exists, the style is only stored. With recreateButtons the buttons are built
// anew and the strip is laid out; without it only the glyphs and the height are renewed, and no
// layout is done here.
BOOL CZynTabWnd::ModifyTabStyle(Style style, BOOL recreateButtons)
{
    m_style = style;
    m_bHotTracking |= style == OneNote;
    if (!GetSafeHwnd())
        return TRUE;
    if (recreateButtons) {
        m_bScrollButtons = style != Tabs3D && style != Rounded && style != Dots && style != Underline;
        CreateButtons();
    }
    UpdateButtonGlyphs();
    RecalcTabsHeight();
    if (recreateButtons) {
        RecalcLayout();
        EnsureVisible(m_nActiveTab);
        SyncScrollBar();
    }
    return TRUE;
}

void CZynTabWnd::CreateToolTips()
{
    for (CToolTipCtrl** tips : {&m_pToolTip, &m_pCloseToolTip}) {
        // Flat tabs get no tips for their labels, but the tips for close buttons are made for them
        // too.
        if (tips == &m_pToolTip && IsFlatTab())
            continue;
        CZynTooltipFactory::CreateToolTip(*tips, this, CZynTooltipFactory::Tabs);
        if (!AfxGetSafeHwnd(*tips))
            continue;
        // The tools are known by m_nTabId and not by index, and they start with empty rectangles.
        // A layout must follow before they cover anything, as OnUpdateToolTips shows.
        for (const auto& tab : m_tabs)
            (*tips)->AddTool(this, LPSTR_TEXTCALLBACKW, CRect(0, 0, 0, 0), tab->m_nTabId);
    }
}

void CZynTabWnd::OnDestroyTabs()
{
    // The timer and the indicator are stopped before the tabs they work on go away.
    KillTimer(ImageTimer);
    m_indicator.Stop();
    CZynBaseTabWnd::OnDestroyTabs();
}

// --- Settings

void CZynTabWnd::SetLocation(Location location)
{
    if (location != m_location)
        CZynBaseTabWnd::SetLocation(location);
}

void CZynTabWnd::SetSingleTabHidden(BOOL hide)
{
    CZynBaseTabWnd::SetSingleTabHidden(hide);
    SyncScrollBar();
}

void CZynTabWnd::EnableTabCloseButtons(CloseButtons mode)
{
    m_closeButtons = mode;
    RecalcLayout();
    EnsureVisible(m_nActiveTab);
}

void CZynTabWnd::EnableTabListMenu(BOOL enable, int glyphStyle)
{
    // Flat tabs without scroll buttons have no button that could open the list.
    if (IsFlatTab() && !m_bScrollButtons)
        return;
    m_bTabList = enable;
    m_nTabListGlyph = glyphStyle;
    // The offset in pixels, the one the user chose and the first tab shown describe one position,
    // so they go back to the start together.
    m_nScrollOffset = m_nChosenOffset = m_nFirstShown = 0;
    if (!GetSafeHwnd())
        return;
    UpdateButtonGlyphs();
    RecalcLayout();
    EnsureVisible(m_nActiveTab);
}

void CZynTabWnd::AutoHideScrollButtons(BOOL hide)
{
    m_bAutoHideButtons = hide;
    // Both are shown first and UpdateButtons then hides them if need be. It returns early for flat
    // tabs, where this line alone decides.
    for (int role : {Left, Right})
        if (m_buttons[role])
            m_buttons[role]->ShowWindow(SW_SHOWNOACTIVATE);
    UpdateButtons();
    RecalcLayout();
}

void CZynTabWnd::SetButtonsVisible(BOOL visible)
{
    m_bButtonsVisible = visible;
    RecalcLayout();
}

void CZynTabWnd::SetActiveTabBoldFont(BOOL bold)
{
    m_bBoldActive = bold && !IsFlatTab();
    RecalcLayout();
}

void CZynTabWnd::HideNoTabs(BOOL hide)
{
    m_bHideNoTabs = hide;
    RecalcLayout();
}

void CZynTabWnd::SetTabOffset(int pixels)
{
    m_nTabOffset = pixels;
    RefreshLayout();
}

void CZynTabWnd::SetExtendLastTab(ExtendLast mode)
{
    m_extendLast = mode;
    // The index of the extended tab belongs to the old mode and is forgotten before the new
    // layout.
    m_nExtendedTab = -1;
    RecalcLayout();
}

void CZynTabWnd::SetResizeMode(ResizeBar mode)
{
    m_resizeBar = mode;
    RecalcLayout();
}

void CZynTabWnd::SetImagePlace(ImagePlace place)
{
    m_imagePlace = place;
    RefreshLayout();
}

void CZynTabWnd::SetTabWidthLimits(int min, int max)
{
    m_nMinTabWidth = min;
    m_nMaxTabWidth = max;
    RecalcLayout();
}

void CZynTabWnd::SetDocumentAreaFocused(BOOL focused)
{
    m_bDocumentAreaFocused = focused;
    if (!GetSafeHwnd())
        return;
    if (!focused)
        ClearSelection();
    Invalidate(FALSE); // the frame around the documents changes its colour with the tabs
}

BOOL CZynTabWnd::SetImageList(UINT resourceId, int cx, COLORREF transparentColor)
{
    return !IsFlatTab() && CZynBaseTabWnd::SetImageList(resourceId, cx, transparentColor);
}

void CZynTabWnd::EnableNewTab(BOOL enable)
{
    // A BOOL may hold any nonzero value for true, so the negations are compared and not the
    // values.
    if (!enable == !m_bNewTab)
        return;
    if (enable) {
        // The button for a new tab is itself a record in m_tabs, without a window and at the end
        // of the list. Code that counts or walks the tabs has to leave it out by m_bNewTab.
        auto tab = std::make_unique<CZynTabRecord>(nullptr, m_strNewTabLabel, -1, TakeTabId(), FALSE);
        tab->m_bNewTab = TRUE;
        AddRecord(std::move(tab), -1);
        m_bNewTab = TRUE;
    } else {
        // The flag is raised just for the length of this call, to tell the removal of the button
        // from that of an ordinary tab.
        m_bRemoveNewTab = TRUE;
        RemoveTab(GetTabsNum() - 1, FALSE);
        m_bRemoveNewTab = FALSE;
        m_bNewTab = FALSE;
    }
    RecalcLayout();
}

void CZynTabWnd::SetStripCloseButton(BOOL show)
{
    if (!m_bCloseInStrip == !show)
        return;
    m_bCloseInStrip = show;
    RecalcLayout();
}

void CZynTabWnd::SetExtraTabHeight(int pixels)
{
    if (std::exchange(m_nExtraTabHeight, pixels) == pixels)
        return;
    // The height comes first, because RecalcLayout takes the stored value and does not measure
    // again.
    RecalcTabsHeight();
    RecalcLayout();
}

void CZynTabWnd::SetHighButtons(BOOL high)
{
    if (std::exchange(m_bHighButtons, high) != high)
        RecalcLayout();
}

void CZynTabWnd::SetNewTabLabel(const CString& label)
{
    if (label == m_strNewTabLabel)
        return;
    m_strNewTabLabel = label;
    // The button is the last record, so its label is reached through back().
    if (m_bNewTab)
        m_tabs.back()->m_strLabel = label;
    RecalcLayout();
}

BOOL CZynTabWnd::RemoveTab(int index, BOOL recalcLayout)
{
    const CZynTabRecord* tab = GetTab(index);
    // The record is read before the base class removes it. Only a tab that starts left of the
    // strip, so one scrolled out at least in part, changes the offset.
    if (tab && m_nScrollOffset > 0 && tab->m_bVisible && tab->m_rect.left < m_rectTabs.left) { // the others stay there
        // The offset shrinks by the room the tab took up. With a full width of 100 and a scroll
        // step width of 10, it falls by 91, from 200 to 109.
        m_nScrollOffset -= tab->m_nFullWidth - GetScrollStepWidth() + 1;
        m_nFirstShown -= ScrollsByTabs() ? 1 : 0;
    }
    return CZynBaseTabWnd::RemoveTab(index, recalcLayout);
}

void CZynTabWnd::MoveTab(int from, int to)
{
    // The scroll position refers to the order of the tabs, which is about to change.
    ResetScrolling();
    CZynBaseTabWnd::MoveTab(from, to);
}

// --- Activation

void CZynTabWnd::ActivateTabWnd(CWnd* window)
{
    if (SystemInfo().m_bTabsFocusPages)
        CZynBaseTabWnd::ActivateTabWnd(window);
}

// FALSE comes back for a bad index, a page without a window, a refusal by a listener, or when this
// window or the page is destroyed on the way. Choosing the tab that is already active succeeds
// without asking or telling anyone but the group.
BOOL CZynTabWnd::SetActiveTab(int index)
{
    if (!GetTab(index))
        return FALSE;
    if (index == m_nActiveTab) {
        ActivateMDITab(index);
        return TRUE;
    }
    m_indicator.Stop();
    m_indicator.m_rectStart.SetRectEmpty();
    // Choosing the button for a new tab means the tab before it: with three real tabs the button
    // has index 3 and tab 2 is taken. If the button stands alone, there is nothing to activate.
    if (IsNewTabPseudo(index)) {
        if (GetTabsNum() < 2)
            return FALSE;
        if (--index == m_nActiveTab)
            return TRUE;
    }
    CWnd* newPage = GetTabWndRaw(index);
    if (!AfxGetSafeHwnd(newPage))
        return FALSE;
    // The calls below run code of listeners and pages, which may destroy either window. The guards
    // tell so without touching the objects.
    const CZynWindowGuard tabs(this), page(newPage);
    if (IsMDITabGroup() && m_bDragging && ::GetCapture() == m_hWnd) { // the drop would take this one for the dragged
        SendMessage(WM_CANCELMODE);
        // Ending the drag may have left the tabs in another order, so the index is looked up again
        // by the page.
        index = GetTabFromHwnd(newPage->m_hWnd);
    }
    if (CWnd* documents = newPage->GetParent(); IsMDITabGroup() && documents != GetParent()) // it lies beside them
        documents->SendMessage(ZYLM_ON_CHANGING_ACTIVE_TAB, index, LPARAM(this));
    // A nonzero answer is a refusal. A listener may also add, remove or move tabs, so the index
    // must still lead to the same page afterwards.
    if (!tabs.IsAlive() || FireChangingActiveTab(index) || !tabs.IsAlive() || !page.IsAlive() ||
        GetTabWndRaw(index) != newPage)
        return FALSE;

    // The old tab is read only now, since a listener could have changed the active one while it
    // was asked.
    int oldTab = m_nActiveTab;
    CWnd* oldPage = GetActiveWnd();
    m_nActiveTab = index;
    ShowActivePage(oldPage, newPage);
    if (!tabs.IsAlive() || !page.IsAlive())
        return FALSE;
    // In these cases the size of a tab depends on whether it is active, so switching moves its
    // neighbours. Otherwise the tabs stay where they are.
    if (m_bBoldActive || IsTabCloseButton() || m_nTabOffset > 0)
        RecalcLayout();
    EnsureVisible(index);
    SyncScrollBar();
    OnActiveLabelChanged();
    // This comes after layout and scrolling, because it takes the rectangles of both tabs as they
    // are now.
    StartIndicator(oldTab);
    RedrawWindow();

    if (oldTab != -1 || ::GetFocus() == m_hWnd) { // whoever has closed the last page writes in the next one
        // A view is activated through its frame, so that the frame sends commands to it. Other
        // windows, and views when m_bFocusViewsDirectly is set, are activated directly.
        CFrameWnd* frame =
            newPage->IsKindOf(RUNTIME_CLASS(CView)) && !m_bFocusViewsDirectly ? newPage->GetParentFrame() : nullptr;
        if (frame)
            frame->SetActiveView(static_cast<CView*>(newPage));
        else
            ActivateTabWnd(newPage);
        if (!tabs.IsAlive() || !page.IsAlive())
            return FALSE;
    }
    if (m_bCloseInStrip && m_buttons[Close]) {
        CMenu* menu = newPage->GetSystemMenu(FALSE);
        UINT state = menu ? menu->GetMenuState(SC_CLOSE, MF_BYCOMMAND) : 0;
        // The button follows the close command in the system menu of the page. GetMenuState gives
        // -1 when there is no such command, and that counts as enabled, as does a page with no
        // system menu; only a disabled or grayed command turns it off.
        m_buttons[Close]->EnableWindow(state == UINT(-1) || !(state & (MF_DISABLED | MF_GRAYED)));
    }
    FireChangeActiveTab(m_nActiveTab);
    return tabs.IsAlive();
}

// Old and new page are either swapped or, without m_bHideInactiveWnd, stacked with the new one on
// top. At the end the page is set one pixel too wide and then right, for instance 301 and 300,
// because a page that already had its size would otherwise get no WM_SIZE.
void CZynTabWnd::ShowActivePage(CWnd* oldPage, CWnd* newPage)
{
    HWND page = newPage->m_hWnd, window = m_hWnd;
    if (AfxGetSafeHwnd(oldPage) && m_bHideInactiveWnd)
        oldPage->ShowWindow(SW_HIDE);
    for (CWnd* under : {oldPage, newPage}) // or one paints over those above it
        if (!m_bHideInactiveWnd && AfxGetSafeHwnd(under))
            under->ModifyStyle(0, WS_CLIPSIBLINGS);
    ::ShowWindow(page, SW_SHOW);
    if (!::IsWindow(window))
        return;
    if (!m_bHideInactiveWnd)
        ::BringWindowToTop(page);
    // Pages of documents lie beside this window.
    CRect rect = m_rectPage;
    ::MapWindowPoints(m_hWnd, ::GetParent(page), reinterpret_cast<POINT*>(&rect), 2);
    // A change of its size makes it lay out what it holds.
    for (int more : {1, 0})
        ::SetWindowPos(page, nullptr, rect.left, rect.top, rect.Width() + more, rect.Height(),
                       SWP_NOACTIVATE | SWP_NOZORDER);
}

// The indicator slides only after a click, in styles that have one, and when both tabs have a
// place on the strip. An old index of -1, as after the last tab was closed, is rejected by GetTab.
void CZynTabWnd::StartIndicator(int oldTab)
{
    constexpr double Duration = 0.2;
    if (!m_bAnimateIndicator || !m_bClickActivation || IsMDITabGroup() || !GetTab(oldTab) ||
        !(IsSlidingBoxStyle() || IsUnderlineStyle()) || m_tabs[oldTab]->m_rect.IsRectEmpty() ||
        m_tabs[m_nActiveTab]->m_rect.IsRectEmpty())
        return;
    // An underline runs below the label only, so it starts from the label area; a box starts from
    // the whole tab.
    m_indicator.m_rectStart = IsUnderlineStyle() ? GetLabelArea(oldTab) : m_tabs[oldTab]->m_rect;
    m_indicator.Start(0, 1, Duration, CZynAnimationController::AccelerateDecelerate);
}

// The search wraps around: with four tabs and tab 0 active, going back gives (0 + 3) % 4 = 3.
// Hidden tabs and the button for a new tab are passed over, and coming back to the start means
// there is no neighbour. An active tab is required, as the loop ends by returning to it; both
// callers test for -1.
void CZynTabWnd::ActivateNeighbour(BOOL forward)
{
    int tab = m_nActiveTab, tabs = GetTabsNum();
    do
        tab = (tab + (forward ? 1 : tabs - 1)) % tabs;
    while (tab != m_nActiveTab && (!m_tabs[tab]->m_bVisible || m_tabs[tab]->m_bNewTab));
    if (tab == m_nActiveTab)
        return;
    HWND window = m_hWnd;
    // While the scope lasts, the change counts as made by the user. The handle is saved above
    // because SetActiveTab may destroy this window.
    CZynWindowValueScope user(this, m_bUserActivation, TRUE);
    if (SetActiveTab(tab) && ::IsWindow(window))
        FocusActiveWnd();
}

BOOL CZynTabWnd::PreTranslateMessage(MSG* msg)
{
    // Ctrl+Page Up and Ctrl+Page Down are used up here even if there is no other tab to go to, so
    // the page never sees them while a tab is active.
    if (msg->message == WM_KEYDOWN && m_nActiveTab != -1 && ::GetKeyState(VK_CONTROL) < 0 &&
        (msg->wParam == VK_PRIOR || msg->wParam == VK_NEXT)) {
        ActivateNeighbour(msg->wParam == VK_NEXT);
        return TRUE;
    }
    for (CToolTipCtrl* tips : {m_pToolTip, m_pCloseToolTip})
        if (AfxGetSafeHwnd(tips))
            tips->RelayEvent(msg);
    if (msg->message == WM_LBUTTONDBLCLK && m_buttons[Close] && msg->hwnd == m_buttons[Close]->m_hWnd)
        return TRUE; // the second click would close another tab
    return CZynBaseTabWnd::PreTranslateMessage(msg);
}

BOOL CZynTabWnd::OnMouseWheel(UINT flags, short zDelta, CPoint pt)
{
    ScreenToClient(&pt);
    // The wheel leaves the tabs alone while several are selected, a label is being edited or a
    // mouse button is down, since a switch would disturb what is going on.
    if (!m_bWheelSwitches || !m_rectTabs.PtInRect(pt) || IsMultipleSelectionActive() || m_pEdit ||
        CZynCommonTools::IsPrimaryMouseButtonDown())
        return CZynBaseTabWnd::OnMouseWheel(flags, zDelta, pt);
    // Turns smaller than one notch are swallowed: a delta of 60 does nothing, -120 goes to the
    // next tab and 120 to the previous one.
    if (std::abs(zDelta) >= WHEEL_DELTA && GetRealTabsNum() > 1 && m_nActiveTab != -1)
        ActivateNeighbour(zDelta < 0);
    return TRUE;
}

// --- Buttons

void CZynTabWnd::CreateButtons()
{
    // Roles that the style doesn't use stay null from here on, which is why the other methods test
    // a button before they use it.
    for (auto& button : m_buttons)
        button.reset();
    // The pages are detached from the shared bar before it is destroyed, or they would go on with
    // a window that is gone.
    if (m_scrollBar.GetSafeHwnd()) {
        ShareScrollBar(nullptr);
        m_scrollBar.DestroyWindow();
    }
    if (!m_bScrollButtons)
        return;
    for (int role = First; role < ButtonCount; role++) {
        if (!IsFlatTab() && (role == First || role == Last))
            continue;
        m_buttons[role] = std::make_unique<CZynTabButton>(*this);
        m_buttons[role]->drawFocus = FALSE;
        m_buttons[role]->useTheme = FALSE; // as a push button; it has a look of its own among the tabs
        m_buttons[role]->Create(u"", WS_CHILD | WS_VISIBLE, CRect(0, 0, 0, 0), this, UINT(-1));
    }
    UpdateButtonGlyphs();
    if (m_style == FlatSharedScrollBar)
        m_scrollBar.Create(WS_CHILD | WS_VISIBLE | SBS_HORZ, CRect(0, 0, 0, 0), this, UINT(-1));
}

// Dialog colours in a property sheet win over the theme, and the theme over the style. An answer
// of -1 means that the theme has no wish of its own.
int CZynTabWnd::GetButtonGlyphState(CZynButton*) const
{
    auto* self = const_cast<CZynTabWnd*>(this);
    if (IsInPropertySheet() && UsesDialogColors())
        return CZynGlyphImages::Own2;
    int state = Theme().GetTabIconEffect(self, -1);
    if (state != -1)
        return state;
    return IsStandardStyle() ? CZynGlyphImages::DarkGray : CZynGlyphImages::Base;
}

void CZynTabWnd::UpdateButtonGlyphs()
{
    if (!m_bScrollButtons)
        return;
    int variant = GetButtonGlyphState(nullptr);
    m_nButtonVariant = variant;
    auto set = [&](int role, int glyph, int disabled = -1) {
        if (!m_buttons[role])
            return;
        m_buttons[role]->SetStdImage(glyph, variant, disabled);
        m_buttons[role]->Invalidate();
    };
    BOOL flat = IsFlatTab();
    set(First, CZynGlyphImages::First);
    set(Left, flat ? CZynGlyphImages::LargeLeft : CZynGlyphImages::PreviousTab,
        flat ? -1 : int(CZynGlyphImages::PreviousTabDisabled));
    // With the tab list on, the right button opens the menu instead of scrolling. A glyph set by
    // the caller goes before that of the theme, and without a special style the glyph tells
    // whether tabs are hidden, so it must be renewed when m_bOverflow changes.
    if (m_bTabList) {
        int style = m_nTabListGlyph != -1 ? m_nTabListGlyph : Theme().GetTabCloseButtonStyle(this);
        set(Right, style == 1    ? CZynGlyphImages::Dots
                   : style == 2  ? CZynGlyphImages::Menu
                   : m_bOverflow ? CZynGlyphImages::HiddenTabs
                                 : CZynGlyphImages::LargeDown);
    } else {
        set(Right, flat ? CZynGlyphImages::LargeRight : CZynGlyphImages::NextTab,
            flat ? -1 : int(CZynGlyphImages::NextTabDisabled));
    }
    set(Last, CZynGlyphImages::Last);
    set(Close, CZynGlyphImages::Close);
    // Holding the button repeats only when it scrolls by pixels. A menu or a jump by whole tabs
    // should come once for a click.
    int repeat = m_bTabList || ScrollsByTabs() ? 0 : 50;
    for (int role : {Left, Right})
        if (m_buttons[role])
            m_buttons[role]->SetAutoRepeatMode(repeat);
    UpdateButtonTips();
}

void CZynTabWnd::UpdateButtonTips()
{
    if (IsFlatTab())
        return;
    const std::pair<int, UINT> tips[] = {{Left, IDS_ZYN_SCROLL_LEFT},
                                         {Right, m_bTabList ? IDS_ZYN_ACTIVE_FILES : IDS_ZYN_SCROLL_RIGHT},
                                         {Close, IDS_ZYN_CLOSE}};
    for (auto [role, id] : tips)
        if (m_buttons[role])
            m_buttons[role]->SetTooltip(LoadTranslatedText(id));
}

LRESULT CZynTabWnd::OnAfterChangeUILanguage(WPARAM, LPARAM)
{
    UpdateButtonTips();
    RecalcLayout(); // the labels need another room
    OnActiveLabelChanged();
    Invalidate();
    return 0;
}

void CZynTabWnd::UpdateButtons()
{
    if (!m_bScrollButtons || IsFlatTab())
        return;
    // With a largest offset of 120, only the right button works at 0, both work at 50 and only the
    // left one at 120. The tab list needs the right button at any offset.
    BOOL left = m_nScrollOffset > 0, right = m_nScrollOffset < m_nMaxScrollOffset || m_bTabList;
    // When whole tabs are scrolled, the right button works until the last visible tab ends within
    // the strip or is itself the first one shown.
    if (ScrollsByTabs()) {
        int last = -1;
        GetLastVisibleTab(last);
        left = m_nFirstShown > 0;
        right = m_bTabList || (last != -1 && m_tabs[last]->m_rect.right > m_rectTabs.right && m_nFirstShown < last);
    }
    // Without tabs the list has nothing to offer either, so this overrides m_bTabList.
    if (m_tabs.empty())
        left = right = FALSE;
    BOOL show = !m_bAutoHideButtons || left || right;
    for (auto [nRole, bEnable] : {std::pair(Left, left), std::pair(Right, right)}) {
        CZynTabButton& button = *m_buttons[nRole];
        // A button that is held down while it becomes disabled must let go first, or it would stay
        // pressed and keep the mouse.
        if (!bEnable && button.IsPressed())
            button.SendMessage(WM_CANCELMODE);
        button.EnableWindow(bEnable);
        button.ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
    }
    // The layout may have changed m_bOverflow, and with it the glyph of the list button.
    if (m_bTabList)
        UpdateButtonGlyphs();
}

void CZynTabWnd::Scroll(int offset)
{
    offset = std::max(offset, 0);
    // Scrolling by pixels is limited at both ends: with a maximum of 120, a request for 150 gives
    // 120. When scrolling by tabs there is no upper limit here, since ScrollByTab picks a tab that
    // exists.
    if (!ScrollsByTabs())
        offset = std::min(offset, m_nMaxScrollOffset);
    if (offset == m_nScrollOffset)
        return;
    // The chosen offset is kept as well, so that LayOutAnew can return to it.
    m_nScrollOffset = m_nChosenOffset = offset;
    AdjustTabs();
    UpdateButtons();
    RedrawTabStrip();
}

void CZynTabWnd::ScrollByTab(BOOL forward)
{
    // m_nFirstShown is a position in the display order and not an index into m_tabs, so each tab
    // is reached through order. Hidden tabs are passed over on the way.
    std::vector<int> order = GetDisplayOrder();
    int first = m_nFirstShown + (forward ? 1 : -1);
    while (first > 0 && first < int(order.size()) && !m_tabs[order[first]]->m_bVisible)
        first += forward ? 1 : -1;
    if (first < 0 || first >= int(order.size()))
        return;
    m_nFirstShown = first;
    // The rectangle already contains the present offset, which is therefore added back. A tab at
    // 150, with the strip starting at 20 and an offset of 40, gives 170, and that moves its left
    // edge to 20.
    int offset = m_nScrollOffset + m_tabs[order[first]]->m_rect.left - m_rectTabs.left;
    Scroll(offset);
}

BOOL CZynTabWnd::OnCommand(WPARAM wParam, LPARAM lParam)
{
    // The buttons share one id, so the sender is found by its window. Commands without a window,
    // as from a menu, and those of other controls go to the base class.
    int role = 0;
    while (role < ButtonCount && !(m_buttons[role] && m_buttons[role]->m_hWnd == HWND(lParam)))
        role++;
    int step = CZynCommonTools::ScaleByDpi(20, this);
    switch (lParam ? role : int(ButtonCount)) {
    case First: Scroll(0); return TRUE;
    case Last: Scroll(m_nMaxScrollOffset); return TRUE;
    case Left: ScrollsByTabs() ? ScrollByTab(FALSE) : Scroll(m_nScrollOffset - step); return TRUE;
    case Right: {
        if (!m_bTabList) {
            ScrollsByTabs() ? ScrollByTab(TRUE) : Scroll(m_nScrollOffset + step);
            return TRUE;
        }
        CRect rect;
        m_buttons[Right]->GetWindowRect(rect);
        // The button is released before the menu opens, since the menu takes over the mouse and
        // the button may miss the end of the click.
        m_buttons[Right]->SendMessage(WM_CANCELMODE);
        ShowTabsMenu(rect.left, rect.bottom + 2);
        return TRUE;
    }
    case Close: CloseTabWnd(GetActiveWnd()); return TRUE;
    }
    return CZynBaseTabWnd::OnCommand(wParam, lParam);
}

void CZynTabWnd::ShowTabsMenu(int x, int y)
{
    // The index travels with its label through the sort. The sort is stable, so tabs with equal
    // labels keep their order in the strip.
    std::vector<std::pair<CString, int>> items;
    for (int i = 0; i < GetTabsNum(); i++) {
        if (!m_tabs[i]->m_bVisible || m_tabs[i]->m_bNewTab || !IsTabInMenu(i))
            continue;
        CString label = CZynBaseTabWnd::GetTabLabel(i);
        if (SystemInfo().m_bKeepMenuAmpersands) {
            // Doubled ampersands are first reduced to one, so that both "A&B" and "A&&B" end as
            // "A&&B" and the menu shows a single one.
            label.Replace(u"&&", u"&");
            label.Replace(u"&", u"&&");
        }
        items.emplace_back(label, i);
    }
    std::stable_sort(items.begin(), items.end(),
                     [](const auto& a, const auto& b) { return a.first.CompareNoCase(b.first) < 0; });
    constexpr int FirstCommand = -100; // and downwards, where no program has commands
    CMenu menu;
    menu.CreatePopupMenu();
    CZynCommandIcons icons;
    for (const auto& [label, tab] : items) {
        // A tab with id 7 gets command -107, from which the choice below gets back -100 + 107 = 7.
        const UINT command = UINT(FirstCommand - m_tabs[tab]->m_nTabId); // others may come and go while it is open
        menu.AppendMenu(MF_STRING | (IsTabMenuItemDisabled(tab) ? UINT(MF_GRAYED) : 0) |
                            (tab == m_nActiveTab ? UINT(MF_CHECKED) : 0),
                        command, label);
        if (CWnd* page = GetTabWnd(tab); AfxGetSafeHwnd(page))
            icons.Add(command, HICON(page->SendMessage(WM_GETICON, ICON_SMALL)));
    }
    HWND window = m_hWnd;
    const int chosen = int(TrackContextMenu(menu, CPoint(x, y), this));
    // A menu closed without a choice gives 0, which lies above FirstCommand and is passed over.
    // The window may have gone while the menu was open.
    if (chosen <= FirstCommand && ::IsWindow(window)) {
        CZynWindowValueScope user(this, m_bUserActivation, TRUE);
        SetActiveTab(GetTabByID(FirstCommand - chosen));
    }
}

// --- Height and layout

CFont* CZynTabWnd::GetTabFont() const
{
    return IsFlatTab() && !m_hFont && m_fontFlat.GetSafeHandle() ? const_cast<CFont*>(&m_fontFlat)
                                                                 : CZynBaseTabWnd::GetTabFont();
}

// As high as a scroll bar, in letters that fit.
void CZynTabWnd::MakeFlatFonts()
{
    LOGFONT lf;
    CZynCommonTools::GetRegularFont(this)->GetLogFont(&lf);
    // With a strip of 17 and a scaled margin of 4, the letters may be 15 high.
    int room = m_nTabsHeight - CZynCommonTools::ScaleByDpi(m_nTabMargin, this) / 2;
    CClientDC dc(this);
    // The font height may be negative, which counts the letters without their inner leading.
    // Either way it moves by one towards 0, as from -12 to -11, until the measured text fits, and
    // at 0 the loop ends.
    for (int sign = lf.lfHeight < 0 ? 1 : -1; lf.lfHeight != 0; lf.lfHeight += sign) {
        m_fontFlat.DeleteObject();
        m_fontFlat.CreateFontIndirect(&lf);
        CFont* old = dc.SelectObject(&m_fontFlat);
        TEXTMETRIC tm;
        dc.GetTextMetrics(&tm);
        dc.SelectObject(old);
        if (tm.tmHeight <= room)
            break;
    }
    // The bold font takes the height found for the regular one.
    lf.lfWeight = FW_BOLD;
    m_fontFlatBold.DeleteObject();
    m_fontFlatBold.CreateFontIndirect(&lf);
}

// The result is kept even while the strip is hidden; GetTabsHeight then answers 0. Without a
// window there is nothing to measure by, and OnCreate calls this again.
void CZynTabWnd::RecalcTabsHeight()
{
    if (!GetSafeHwnd())
        return;
    int margin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this), offset = 0;
    int text = GetTextHeight(offset), image = GetImageSize().cy;
    if (IsDotsStyle()) {
        // Dots have a height of their own, to which neither the extra of the theme nor
        // m_nTabOffset and m_nExtraTabHeight are added.
        m_nTabsHeight = text + 2 * CZynCommonTools::GetTextMargin(this);
        return;
    }
    int extra = Theme().GetTabsExtraHeight(this);
    if (IsFlatTab() && !m_hFont) {
        m_nTabsHeight = margin / 2 + CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYHSCROLL) + extra;
        MakeFlatFonts();
    } else if (!IsImageBesideLabel() && image > 0) {
        // Here image and label lie one above the other, so their heights add up.
        m_nTabsHeight = text + margin + image + extra;
    } else if (IsVS2005Style() || IsSlidingBoxStyle()) {
        // The larger need decides: an image of 16 asks for 23, and text of 15 with no extra and no
        // offset asks for 21, so the strip is 23 high before the additions below.
        m_nTabsHeight = std::max(image > 0 ? image + 7 : 0, extra + text - offset + 6);
    } else {
        CZynBaseTabWnd::RecalcTabsHeight();
        m_nTabsHeight += extra;
    }
    m_nTabsHeight += m_nTabOffset + m_nExtraTabHeight;
}

BOOL CZynTabWnd::IsStripHidden() const
{
    // This strip also holds the scroll bar of the page, which is needed even with one tab or none.
    if (m_style == FlatSharedScrollBar)
        return FALSE;
    // The button for a new tab doesn't count: one tab and the button make 2 - 1 = 1, and that is a
    // single tab.
    int visible = GetVisibleTabsNum() - (m_bNewTab ? 1 : 0);
    return (IsSingleTabHidden() && visible < 2) || (m_bHideNoTabs && visible == 0);
}

int CZynTabWnd::GetTabsHeight() const
{
    return IsStripHidden() ? 0 : m_nTabsHeight;
}

int CZynTabWnd::GetIndicatorHeight() const
{
    if (GetVisibleTabsNum() == 0 || IsStripHidden())
        return 0;
    if (IsSlidingBoxStyle())
        return CZynCommonTools::GetTextHeight(this);
    return IsUnderlineStyle() ? CZynCommonTools::ScaleByDpi(6, this) : 0;
}

BOOL CZynTabWnd::IsButtonShown(int role) const
{
    if (!m_buttons[role] || !m_bButtonsVisible || IsStripHidden())
        return FALSE;
    // The button in the strip gives way when the tabs have close buttons of their own.
    if (role == Close)
        return m_bCloseInStrip && !IsTabCloseButton();
    if (m_bTabList && role == Left)
        return FALSE;
    // With automatic hiding, both scroll buttons go by whether either is enabled. UpdateButtons
    // sets that state, so a change there can alter the room for the tabs and call for another
    // layout.
    return role == First || role == Last || !m_bAutoHideButtons || m_buttons[Left]->IsWindowEnabled() ||
           m_buttons[Right]->IsWindowEnabled();
}

int CZynTabWnd::GetButtonSize() const
{
    if (m_bHighButtons)
        return std::max(0, m_nTabsHeight - 2);
    CZynDpiContextScope scope(this);
    int size = Theme().GetButtonExtraPadding().cx + CZynGlyphImages::GetSize().cx + 4;
    if (IsSlantedStyle())
        size = std::min(size + 2, m_nTabsHeight - 4);
    return size;
}

// The order matters, as each step takes its share from what the one before has left: resize bar,
// strip, buttons, pages, scroll bar and at last the tabs. With buttons that hide themselves, the
// outcome may ask for one more pass.
void CZynTabWnd::RecalcLayout()
{
    if (!GetSafeHwnd())
        return;
    int height = GetTabsHeight(), border = GetTabBorderSize(), indicator = GetIndicatorHeight();
    BOOL top = m_location == Top;
    CRect clientRect;
    GetClientRect(clientRect);
    int resize = CZynCommonTools::ScaleByDpi(4, this);
    m_rectResizeBar = CRect(0, 0, 0, 0);
    if (m_resizeBar == ResizeBarRight) {
        m_rectResizeBar = CRect(clientRect.right - resize, clientRect.top, clientRect.right, clientRect.bottom);
        clientRect.right -= resize;
    } else if (m_resizeBar == ResizeBarBelow) {
        m_rectResizeBar = CRect(clientRect.left, clientRect.bottom - resize, clientRect.right, clientRect.bottom);
        clientRect.bottom -= resize;
    } else if (IsMDITabGroup() && !top) {
        clientRect.bottom--;
    }

    int spacing = CZynCommonTools::ScaleByDpi(3, this), button = GetButtonSize(), buttons = 0;
    for (int role = First; role < ButtonCount; role++)
        buttons += IsButtonShown(role) ? button + spacing : 0;
    const BOOL canScroll = IsButtonShown(Left);

    const BOOL hadStrip = m_rectTabs.Height() > 0;
    m_rectTabs = clientRect;
    m_rectTabs.DeflateRect(Theme().GetTabsAreaHorzMargin(this), 0);
    // This is the width the tabs would have if the scroll buttons were gone. In a strip of 400
    // with three buttons of 20 and a spacing of 3, it is 400 - 69 + 46 = 377.
    const int room = m_rectTabs.Width() - buttons + (canScroll ? 2 * (button + spacing) : 0); // without scrolling
    (top ? m_rectTabs.bottom : m_rectTabs.top) = top ? m_rectTabs.top + height : m_rectTabs.bottom - height;
    // The copy is taken before the room for the buttons is cut from m_rectTabs.
    CRect buttonsRect = m_rectTabs;
    if (IsFlatTab()) {
        m_rectTabs.OffsetRect(0, (top ? 1 : -1) * std::max(border - 1, 0));
        buttonsRect = CRect(m_rectTabs.left, m_rectTabs.top, m_rectTabs.left + buttons, m_rectTabs.bottom);
        m_rectTabs.left += buttons + 1;
        m_rectTabs.right--;
        // A window too low for strip and border shows no tabs at all.
        if (clientRect.Height() < height + border)
            m_rectTabs.SetRectEmpty();
        m_rectTabs.right = std::max(m_rectTabs.left, m_rectTabs.right);
    } else if (m_bScrollButtons) {
        m_rectTabs.right = std::max(m_rectTabs.left, m_rectTabs.right - buttons);
        // Sloping tabs start behind the button that scrolls back.
        if (ScrollsByTabs() && !m_bTabList && IsButtonShown(Left))
            m_rectTabs.OffsetRect(button + spacing, 0);
    }
    PositionButtons(buttonsRect);

    m_rectPage = clientRect;
    m_rectPage.DeflateRect(border + 1, border + 1);
    if (height > 0) {
        int gap = IsFlatTab() ? (border > 0 ? 0 : 1) : border + indicator;
        (top ? m_rectPage.top : m_rectPage.bottom) = top ? m_rectTabs.bottom + gap : m_rectTabs.top - gap;
    }
    // In a very small window the borders would turn the rectangle inside out, so it ends as empty
    // instead.
    m_rectPage.right = std::max(m_rectPage.left, m_rectPage.right);
    m_rectPage.bottom = std::max(m_rectPage.top, m_rectPage.bottom);
    // Documents lie beside this window, and are placed by theirs.
    for (const auto& tab : m_tabs) {
        CWnd* page = tab->GetWnd();
        if (AfxGetSafeHwnd(page) && tab->m_bVisible && ::GetParent(page->m_hWnd) == m_hWnd)
            ::SetWindowPos(page->m_hWnd, nullptr, m_rectPage.left, m_rectPage.top, m_rectPage.Width(),
                           m_rectPage.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
    }
    // The scroll bar cuts m_rectTabs short, so it must be placed before AdjustTabs spreads the
    // tabs over what remains.
    PositionScrollBar();
    AdjustTabs();
    // A separate display order is needed only while the tabs overflow. Once all fit, it is dropped
    // and they are placed again in their own order.
    if (!m_bOverflow && !m_order.empty()) {
        m_order.clear();
        AdjustTabs();
    }
    UpdateScrollRange();
    // The room is worked out alike with and without the buttons, so the two passes agree. Tabs of
    // 350 fit into 377: the first pass turns the buttons off, and the second, with 400 - 23 = 377,
    // finds nothing to change.
    if (m_bAutoHideButtons && m_bScrollButtons && !m_bTabList && !IsFlatTab() && canScroll != (m_nTotalWidth > room)) {
        if (canScroll) { // all tabs have room once the buttons are gone
            ResetScrolling();
            for (int role : {Left, Right})
                m_buttons[role]->EnableWindow(FALSE);
        }
        // Another pass is made only if the visibility of the buttons has really changed, which
        // keeps this from calling itself forever.
        if (IsButtonShown(Left) != canScroll)
            return RecalcLayout();
    }
    CZynBaseTabbedBar* pane = hadStrip != (height > 0) ? GetTabbedPane() : nullptr;
    if (pane) // its border ends at the strip
        pane->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_NOCHILDREN);
    Invalidate();
}

// Flat tabs have their buttons at the left, others at the right end. Two buttons of 20 with a
// spacing of 3 and a right edge at 400 start at 400 - 46 + 3 = 357, so the second one ends exactly
// at the edge.
void CZynTabWnd::PositionButtons(CRect rect)
{
    int size = GetButtonSize(), spacing = CZynCommonTools::ScaleByDpi(3, this);
    int height = std::min(size, rect.Height()), y = rect.top + (rect.Height() - height) / 2;
    BOOL leftFirst = ScrollsByTabs() && !m_bTabList && IsButtonShown(Left);
    int x = rect.left;
    if (!IsFlatTab()) {
        x = rect.right;
        for (int role = First; role < ButtonCount; role++)
            if (IsButtonShown(role) && !(leftFirst && role == Left))
                x -= size + spacing;
        x += spacing;
    }
    for (int role = First; role < ButtonCount; role++) {
        if (!m_buttons[role])
            continue;
        // A button that is not to be shown gets an empty rectangle and thus takes neither room nor
        // clicks.
        CRect buttonRect(0, 0, 0, 0);
        if (IsButtonShown(role)) {
            if (leftFirst && role == Left) {
                buttonRect = CRect(CPoint(rect.left, y), CSize(size, height));
            } else {
                buttonRect = CRect(CPoint(x, y), CSize(size, height));
                x += size + spacing;
            }
        }
        m_buttons[role]->SetWindowPos(nullptr, buttonRect.left, buttonRect.top, buttonRect.Width(), buttonRect.Height(),
                                      SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOCOPYBITS); // others may be over its picture
    }
}

void CZynTabWnd::GetTabArea(CRect& topRect, CRect& bottomRect) const
{
    // The rectangle for the side without tabs stays empty, which tells the caller where they are.
    // The other is in screen coordinates.
    topRect.SetRectEmpty();
    bottomRect.SetRectEmpty();
    CRect& rect = m_location == Top ? topRect : bottomRect;
    rect = m_rectTabs;
    ClientToScreen(rect);
}

CWnd* CZynTabWnd::FindTargetWnd(CPoint point)
{
    return point.y > GetTabsHeight() || GetTabFromPoint(point) != -1 ? nullptr : GetParent();
}

void CZynTabWnd::OnSize(UINT type, int cx, int cy)
{
    CZynBaseTabWnd::OnSize(type, cx, cy);
    int arrow = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXHSCROLL);
    int room = cx - 2 * GetTabBorderSize() - 4 * CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    // The bar takes half the room, all of it if half is too little for its arrows, or nothing.
    // With arrows of 17, a room of 400 gives 200, one of 60 gives 60 and one of 30 gives 0. A
    // width set by dragging the splitter lasts until the next change of size.
    m_nScrollBarWidth = 2 * arrow >= room ? 0 : 2 * arrow < room / 2 ? room / 2 : room;
    LayOutAnew();
    SyncScrollBar();
}

// The strip or its tabs have another size.
void CZynTabWnd::LayOutAnew()
{
    // Scrolling to the active tab can overwrite m_nChosenOffset, so it is saved here and put back
    // at the end.
    const int chosen = m_nScrollOffset = m_nChosenOffset;
    ResetScrolling();
    RecalcLayout();
    EnsureVisible(m_nActiveTab);
    m_nChosenOffset = chosen; // for the time when there is room again
}

// --- The scroll bar beside the tabs, which is that of the active page

void CZynTabWnd::PositionScrollBar()
{
    m_rectSplitter.SetRectEmpty();
    if (!m_scrollBar.GetSafeHwnd())
        return;
    CRect rect(0, 0, 0, 0);
    // A bar narrower than its two arrows is not shown; it then gets the empty rectangle, and so
    // does the splitter.
    if (m_nScrollBarWidth >= 2 * CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXHSCROLL)) {
        // With the strip ending at 500, a vertical scroll bar width of 17 and a bar of 200, the
        // bar lies from 283 to 483. A splitter of 5 in front of it starts at 278, where the tabs
        // now end.
        int right = m_rectTabs.right - CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
        rect = CRect(right - m_nScrollBarWidth, m_rectTabs.top + 1, right, m_rectTabs.bottom - 2);
        m_rectSplitter = rect;
        m_rectSplitter.right = rect.left;
        m_rectSplitter.left = rect.left - CZynCommonTools::ScaleByDpi(5, this);
        m_rectTabs.right = std::max(m_rectTabs.left, m_rectSplitter.left);
    }
    m_scrollBar.MoveWindow(rect);
}

void CZynTabWnd::ShareScrollBar(const CWnd* page)
{
    // One page at most uses the shared bar. The rest are told to use none, and a null page
    // detaches them all.
    for (const auto& tab : m_tabs)
        if (const CWnd* each = tab->GetWnd(); AfxGetSafeHwnd(each))
            platform::ShowScrollBarIn(each == page ? m_scrollBar.m_hWnd : nullptr, each->m_hWnd, SB_HORZ);
}

void CZynTabWnd::SyncScrollBar()
{
    if (!m_scrollBar.GetSafeHwnd())
        return;
    CWnd* page = GetActiveWnd();
    // A page with a scroll bar control of its own is treated like no page: the shared bar is
    // emptied and disabled.
    if (AfxGetSafeHwnd(page) && page->GetScrollBarCtrl(SB_HORZ))
        page = nullptr; // it keeps its own
    ShareScrollBar(page);
    SCROLLINFO info{};
    if (AfxGetSafeHwnd(page))
        page->GetScrollInfo(SB_HORZ, &info, SIF_RANGE | SIF_PAGE | SIF_POS);
    // The mask is set after GetScrollInfo, which has its own. SIF_DISABLENOSCROLL keeps the bar in
    // place, grayed, when there is nothing to scroll.
    info.fMask = SIF_RANGE | SIF_PAGE | SIF_POS | SIF_DISABLENOSCROLL;
    m_scrollBar.SetScrollInfo(&info);
    m_scrollBar.EnableWindow(AfxGetSafeHwnd(page) != nullptr);
}

void CZynTabWnd::OnHScroll(UINT code, UINT pos, CScrollBar* scrollBar)
{
    CWnd* page = GetActiveWnd();
    if (scrollBar != &m_scrollBar || !AfxGetSafeHwnd(page) || m_bInHScroll) {
        CZynBaseTabWnd::OnHScroll(code, pos, scrollBar);
        return;
    }
    // If the page passes the message back to this window, the flag sends it to the base class
    // instead of to the page once more.
    CZynWindowValueScope scrolling(this, m_bInHScroll, TRUE);
    HWND window = m_hWnd;
    page->SendMessage(WM_HSCROLL, MAKEWPARAM(code, pos), 0);
    if (!::IsWindow(window))
        return;
    SyncScrollBar();
    if (CWnd* parent = GetParent())
        parent->SendMessage(ZYLM_ON_HSCROLL, MAKEWPARAM(code, pos));
}

// --- Moving images

BOOL CZynTabWnd::StartTabAnimation(int index, BOOL redraw)
{
    CZynTabRecord* tab = GetTab(index);
    if (!tab || tab->m_nFrame != -1 || GetAnimationImageCount() == 0)
        return FALSE;
    tab->m_nFrame = 0;
    // One timer serves all tabs. It starts with the first moving image and ends with the last, so
    // m_nAnimatedTabs must match the number of tabs whose m_nFrame is not -1.
    if (m_nAnimatedTabs++ == 0)
        SetTimer(ImageTimer, UINT(m_nAnimationInterval), nullptr);
    if (redraw)
        InvalidateTab(index);
    return TRUE;
}

BOOL CZynTabWnd::StopTabAnimation(int index, BOOL redraw)
{
    CZynTabRecord* tab = GetTab(index);
    if (!tab || tab->m_nFrame == -1)
        return FALSE;
    tab->m_nFrame = -1;
    if (--m_nAnimatedTabs == 0)
        KillTimer(ImageTimer);
    if (redraw)
        InvalidateTab(index);
    return TRUE;
}

BOOL CZynTabWnd::IsTabAnimating(int index) const
{
    const CZynTabRecord* tab = GetTab(index);
    return tab && tab->m_nFrame != -1;
}

void CZynTabWnd::OnTimer(UINT_PTR idEvent)
{
    if (idEvent != ImageTimer) {
        CZynBaseTabWnd::OnTimer(idEvent);
        return;
    }
    // The images may be taken away while tabs are still moving, and the remainder by 0 must not be
    // formed. With four images, frame 3 is followed by 0.
    int images = std::max(GetAnimationImageCount(), 1);
    for (int i = 0; i < GetTabsNum(); i++) {
        if (m_tabs[i]->m_nFrame == -1)
            continue;
        m_tabs[i]->m_nFrame = (m_tabs[i]->m_nFrame + 1) % images;
        InvalidateTab(i, 0, 0);
    }
}

// --- Other messages

void CZynTabWnd::OnSetFocus(CWnd* oldWnd)
{
    CZynBaseTabWnd::OnSetFocus(oldWnd);
    if (m_pEdit)
        m_pEdit->SetFocus(); // back from a message, the user goes on with the name
    else
        FocusActiveWnd();
}

void CZynTabWnd::FocusActiveWnd()
{
    CWnd* active = GetActiveWnd();
    if (!AfxGetSafeHwnd(active) || !(active->GetStyle() & WS_VISIBLE)) // a sheet's page takes its place
        return;
    // The handle is taken now because activating the view runs other code before the focus is set.
    const HWND page = active->m_hWnd;
    auto* view = m_bFocusViewsDirectly ? nullptr : DYNAMIC_DOWNCAST(CView, active);
    CFrameWnd* frame = view ? view->GetParentFrame() : nullptr;
    // A view around these tabs that became the active one hands that on: the commands are those of the page.
    if (const CView* outer = frame ? frame->GetActiveView() : nullptr; outer && outer->IsChild(this)) {
        frame->SetActiveView(view);
        // If activating the view has already moved the focus away from this window, it is left
        // where it went.
        if (::GetFocus() != m_hWnd)
            return;
    }
    ::SetFocus(page);
}

void CZynTabWnd::OnLButtonDown(UINT flags, CPoint point)
{
    const CZynTabRecord* tab = GetTab(GetTabFromPoint(point));
    const BOOL isClosing = IsMDITabGroup() && tab && tab->m_rectClose.PtInRect(point);
    // The window with the focus is remembered only when the click closes a document and the focus
    // lies outside the parent. Otherwise the value is cleared, so OnLButtonUp doesn't use one from
    // an earlier click.
    focusBeside = isClosing && !GetParent()->IsChild(GetFocus()) ? ::GetFocus() : nullptr;
    if (m_rectSplitter.PtInRect(point)) {
        m_bSplitterDrag = TRUE;
        SetCapture();
        return;
    }
    if (m_rectResizeBar.PtInRect(point)) {
        StartResize(point);
        return;
    }
    HWND window = m_hWnd;
    if (IsMDITabGroup() && m_nActiveTab != -1 && GetTabFromPoint(point) == m_nActiveTab) {
        ActivateMDITab(-1); // another group may have been in use
        if (!::IsWindow(window))
            return;
    }
    CZynBaseTabWnd::OnLButtonDown(flags, point);
    // A click that hit no tab and started no drag is passed on, provided this window has outlived
    // the base call.
    if (::IsWindow(window) && !m_bDragging && GetTabFromPoint(point) == -1)
        PassToTarget(WM_LBUTTONDOWN, flags, point);
}

void CZynTabWnd::OnLButtonDblClk(UINT flags, CPoint point)
{
    if (GetTabFromPoint(point) == -1)
        PassToTarget(WM_LBUTTONDBLCLK, flags, point);
    else
        CZynBaseTabWnd::OnLButtonDblClk(flags, point);
}

// The empty strip beside the tabs belongs to the pane.
void CZynTabWnd::PassToTarget(UINT message, UINT flags, CPoint point)
{
    if (CWnd* target = FindTargetWnd(point)) {
        MapWindowPoints(target, &point, 1);
        target->SendMessage(message, flags, MAKELPARAM(point.x, point.y));
    }
}

void CZynTabWnd::OnMouseMove(UINT flags, CPoint point)
{
    // A drag of the resize bar or of the splitter keeps the move from the tabs. While a document
    // tab is dragged, the base class sees it only in a group drag for which the parent answers 0.
    if (m_bResizeDrag) {
        DragResizeBar();
        return;
    }
    if (!m_bSplitterDrag) {
        // The parent moves tabs from group to group.
        if (IsMDITabGroup() && m_bDragging && ::GetCapture() == m_hWnd &&
            (!IsGroupDrag() ||
             GetParent()->SendMessage(ZYLM_ON_TABGROUPMOUSEMOVE, flags, MAKELPARAM(point.x, point.y))))
            return;
        CZynBaseTabWnd::OnMouseMove(flags, point);
        return;
    }
    int arrow = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXHSCROLL);
    CRect rect;
    m_scrollBar.GetWindowRect(rect);
    ScreenToClient(rect);
    int max = rect.right - m_rectTabs.left - m_rectSplitter.Width();
    // The width runs from the pointer to the fixed right end: with that at 483 and the pointer at
    // 300 it is 183. It never gets smaller than two arrows, and the inner max keeps the upper
    // limit from falling below the lower one, which std::clamp requires.
    m_nScrollBarWidth = std::clamp(int(rect.right - point.x), 2 * arrow, std::max(max, 2 * arrow));
    RecalcLayout();
}

void CZynTabWnd::OnLButtonUp(UINT flags, CPoint point)
{
    if (m_bResizeDrag) {
        EndResize(TRUE);
        return;
    }
    if (!m_bSplitterDrag) {
        HWND window = m_hWnd;
        if (IsMDITabGroup()) {
            if (m_bDragging && ::GetCapture() == m_hWnd && IsGroupDrag()) {
                ::ReleaseCapture();
                // A tab dropped on this strip stays in its group, so the parent only ends the
                // move. Anywhere else the parent decides where it goes.
                if (IsPtInTabArea(point))
                    GetParent()->SendMessage(ZYLM_ON_CANCELTABMOVE);
                else
                    GetParent()->SendMessage(ZYLM_ON_MOVETABCOMPLETE, WPARAM(this), MAKELPARAM(point.x, point.y));
            } else {
                ActivateMDITab(-1);
            }
        }
        if (::IsWindow(window))
            CZynBaseTabWnd::OnLButtonUp(flags, point);
        // The handle is used once and cleared. IsWindowVisible is false for null and for a window
        // that has since gone, and then the focus stays where it is.
        if (const HWND focus = std::exchange(focusBeside, nullptr); ::IsWindowVisible(focus))
            ::SetFocus(focus);
        return;
    }
    m_bSplitterDrag = FALSE;
    ::ReleaseCapture();
    // The drag may have narrowed the strip so far that the active tab no longer shows.
    EnsureVisible(m_nActiveTab);
}

void CZynTabWnd::OnCancelMode()
{
    m_bSplitterDrag = FALSE;
    if (m_bResizeDrag)
        EndResize(FALSE);
    HWND window = m_hWnd;
    // The capture tells that a drag is under way, of which the parent must hear. Its answer may
    // destroy this window, hence the test below.
    if (IsMDITabGroup() && ::GetCapture() == window)
        GetParent()->SendMessage(ZYLM_ON_CANCELTABMOVE);
    if (::IsWindow(window))
        CZynBaseTabWnd::OnCancelMode();
}

BOOL CZynTabWnd::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    HCURSOR cursor = nullptr;
    if (m_rectSplitter.PtInRect(point) || (m_resizeBar == ResizeBarRight && m_rectResizeBar.PtInRect(point)))
        cursor = CZynCommonTools::GetSizingCursor(TRUE, this);
    else if (m_rectResizeBar.PtInRect(point))
        cursor = CZynCommonTools::GetSizingCursor(FALSE, this);
    else if (m_bHandCursor && GetTabFromPoint(point) != -1)
        cursor = CZynCommonTools::GetDpiMetrics(this)->GetHandCursor();
    // Outside the client area the base class chooses the cursor, even if the point falls into one
    // of these rectangles.
    if (!cursor || hitTest != HTCLIENT)
        return CZynBaseTabWnd::OnSetCursor(window, hitTest, message);
    ::SetCursor(cursor);
    return TRUE;
}

LRESULT CZynTabWnd::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    if (wParam & CZynTooltipFactory::Tabs) {
        CreateToolTips();
        // The new tips have empty tools, and only a layout gives them their places.
        RecalcLayout();
    }
    return 0;
}

LRESULT CZynTabWnd::OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam)
{
    CZynBaseTabWnd::OnDpiChangedAfterParent(wParam, lParam);
    UpdateButtonGlyphs();
    RefreshLayout();
    SyncScrollBar();
    return 0;
}

LRESULT CZynTabWnd::OnPostDpiChanged(WPARAM wParam, LPARAM lParam)
{
    CZynBaseTabWnd::OnPostDpiChanged(wParam, lParam);
    LayOutAnew();
    if (CFrameWnd* frame = GetParentFrame(); frame && IsMDITabGroup())
        frame->RecalcLayout(); // documents lie beside the tabs, which have their height only now
    return 0;
}

LRESULT CZynTabWnd::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    // The theme adds its own share to the height, so this is measured anew before LayOutAnew uses
    // it.
    RecalcTabsHeight();
    CZynBaseTabWnd::OnChangeVisualManager(wParam, lParam);
    LayOutAnew();
    return 0;
}
