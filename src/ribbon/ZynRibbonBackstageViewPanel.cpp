/*
 * Keeps a column of commands and shows the page of the selected one to its right. SelectElement
 * marks the command, places its page, and then either starts a transition or sets the scroll bars
 * at once. Each layout goes the same way: PlacePage measures the page, and PlaceScrollBars derives
 * the bars from that size, which may shrink m_rectInner or correct the scroll offsets and so lead
 * to a second layout. m_rectInner and the offsets are shared by these steps, so their order
 * matters. Mouse and keys both end in SelectElement, whose FALSE means that the command has no
 * page to show or can't be used.
 */
#include "ribbon/ZynRibbonBackstageViewPanel.h"

#include <algorithm>

#include "app/LettersOfKey.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "ribbon/ElementLoop.h"
#include "ribbon/ZynRibbonBackstageViewItem.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonBackstageViewPanel, CZynRibbonMainPanel)

// --- Commands

BOOL CZynRibbonBackstageViewPanel::Insert(CZynBaseRibbonElement* element, int index)
{
    if (!CZynRibbonMainPanel::Insert(element, index))
        return FALSE;
    element->SetMainPanelElement();
    return TRUE;
}

BOOL CZynRibbonBackstageViewPanel::Add(CZynBaseRibbonElement* element)
{
    // Goes before the commands kept at the bottom: with 6 elements, 2 of them at the bottom, the
    // new one gets index 4.
    return Insert(element, GetCount() - m_nBottomCount);
}

BOOL CZynRibbonBackstageViewPanel::AddSeparator(BOOL visible)
{
    return InsertSeparator(GetCount() - m_nBottomCount, visible);
}

// Nothing but the program says which pages can be opened.
void CZynRibbonBackstageViewPanel::CopyFrom(const CZynRibbonPanel& other)
{
    CZynRibbonMainPanel::CopyFrom(other);
    // Compares by position, so the copy must have the same elements in the same order as its
    // source.
    for (int i = 0; i < GetCount(); i++)
        if (GetPage(m_arElements[i]))
            m_arElements[i]->m_bDisabled = other.GetElement(i)->m_bDisabled;
}

// Null for no command, for one without a page, and for one whose page is of another class. The
// other methods use this to tell commands with pages from those that just do something.
CZynRibbonBackstageViewItemForm* CZynRibbonBackstageViewPanel::GetPage(const CZynBaseRibbonElement* command)
{
    return command ? DYNAMIC_DOWNCAST(CZynRibbonBackstageViewItemForm, command->GetBackstagePage()) : nullptr;
}

// Counts only commands with a page: if the second of three has none, the third has index 1.
// FindFormIndex, SelectFirstPage and the ribbon's start page use the same numbering. Without a
// selection the result is -1.
int CZynRibbonBackstageViewPanel::GetSelectedIndex() const
{
    int index = 0;
    for (CZynBaseRibbonElement* command : Each(m_arElements)) {
        if (!GetPage(command))
            continue;
        if (command == m_selected)
            return index;
        index++;
    }
    return -1;
}

int CZynRibbonBackstageViewPanel::FindFormIndex(CRuntimeClass* dialogClass, BOOL derived) const
{
    int index = 0;
    for (CZynBaseRibbonElement* command : Each(m_arElements)) {
        const CZynRibbonBackstageViewItemForm* page = GetPage(command);
        if (!page)
            continue;
        // A page made without a class reports CZynDialog, and so do property sheets; a search for
        // that class finds them too.
        const CRuntimeClass* pageClass = page->GetDialogClass();
        if (dialogClass && pageClass &&
            (pageClass == dialogClass || (derived && pageClass->IsDerivedFrom(dialogClass))))
            return index;
        index++;
    }
    return -1;
}

// The command must not be null. The index is stored last, because GetSelectedIndex reads
// m_selected.
void CZynRibbonBackstageViewPanel::MarkSelected(CZynBaseRibbonElement* command)
{
    if (m_selected) {
        m_selected->m_bChecked = FALSE;
        RedrawElement(m_selected);
    }
    m_selected = command;
    command->m_bChecked = TRUE;
    RedrawElement(command);
    if (CZynRibbonBar* bar = GetRibbonBar())
        bar->SetLastBackstagePage(GetSelectedIndex());
}

// The page asked for, else the first that can be shown
void CZynRibbonBackstageViewPanel::SelectFirstPage()
{
    CZynRibbonBar* bar = GetRibbonBar();
    if (!bar || !m_pParentMenu)
        return;
    // Brings the commands' enabled states up to date before they are read below.
    m_pParentMenu->OnUpdateCmdUI(bar->GetFrame(), TRUE);
    CZynBaseRibbonElement* first = nullptr;
    int index = 0;
    for (CZynBaseRibbonElement* command : Each(m_arElements)) {
        CZynRibbonBackstageViewItemForm* page = GetPage(command);
        if (!page)
            continue;
        // Unusable pages still count in the index, so the number asked for does not depend on
        // which are enabled. If the page asked for is unusable, the first usable one is taken.
        const BOOL usable = !command->IsDisabled() && !command->IsHiddenByCustomization();
        if (usable && index == bar->GetBackstageStartPage()) {
            // Must come before the page is placed, as a property sheet reads the value when its
            // window is made.
            page->SetStartValue(bar->GetBackstageStartValue());
            first = command;
            break;
        }
        if (usable && !first)
            first = command;
        index++;
    }
    // Nothing is selected then, and the next layout tries again.
    if (!first)
        return;
    MarkSelected(first);
    if (!m_pHighlighted)
        m_pHighlighted = first;
}

BOOL CZynRibbonBackstageViewPanel::SelectElement(CZynBaseRibbonElement* command)
{
    m_transition.StopTransition(FALSE);
    if (!command || command->IsDisabled() || !GetPage(command))
        return FALSE;
    // Keeps the scroll position. Placing the page also shows its window again if a transition that
    // was just stopped had left it hidden.
    if (command == m_selected) {
        PlacePage();
        return TRUE;
    }
    m_nScrollOffset = m_nHorzScrollOffset = 0;
    // Making the new page can run code of its dialog, so the old command is held by a reference
    // that turns null if it is deleted meanwhile.
    const WeakRef<CZynBaseRibbonElement> before(m_selected);
    MarkSelected(command);
    // The order matters: a transition needs the windows of both pages, so the new one is placed
    // first and the old one hidden only afterwards.
    PlacePage();
    const BOOL animated = StartTransition(before, command);
    HidePage(before);
    // After a transition, OnPageTransitionFinished sets the scroll bars instead.
    if (!animated)
        PlaceScrollBars();
    if (CWnd* host = GetParentWnd(); AfxGetSafeHwnd(host) && !animated)
        host->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    return TRUE;
}

// --- Pages

BOOL CZynRibbonBackstageViewPanel::FocusPage()
{
    const CZynRibbonBackstageViewItemForm* page = GetPage(m_selected);
    CWnd* window = page ? page->GetPageWindow() : nullptr;
    if (!AfxGetSafeHwnd(window))
        return FALSE;
    // Without a control that takes the Tab key, the page window itself gets the focus.
    CWnd* first = window->GetNextDlgTabItem(nullptr);
    (first ? first : window)->SetFocus();
    return TRUE;
}

void CZynRibbonBackstageViewPanel::HidePage(CZynBaseRibbonElement* command)
{
    if (CZynRibbonBackstageViewItemForm* page = GetPage(command)) {
        // The empty rectangle makes the page hide its window, which keeps its contents for the
        // next time.
        page->m_rect.SetRectEmpty();
        page->OnRectChanged(nullptr);
    }
}

// A page that wants more than there is room for is scrolled.
void CZynRibbonBackstageViewPanel::PlacePage()
{
    CZynRibbonBackstageViewItemForm* page = GetPage(m_selected);
    CZynRibbonBar* bar = GetRibbonBar();
    if (!page || !AfxGetSafeHwnd(bar))
        return;
    // Comes before GetLargeSize, which adds the caption's height.
    page->ShowCaption(bar->HasBackstagePageCaptions() ? m_selected->m_strText : CString());
    CClientDC dc(bar);
    m_sizePage = page->GetLargeSize(&dc);
    const CPoint corner(m_rectCommands.right, m_rect.top - m_nScrollOffset);
    // The page fills the room there is, or goes beyond it. With commands up to 150 and room up to
    // 800, a page 500 wide ends at 800, and one 900 wide at 1050.
    page->m_rect = CRect(corner.x, corner.y, std::max<int>(m_rectInner.right, corner.x + m_sizePage.cx),
                         std::max<int>(m_rectInner.bottom, corner.y + m_sizePage.cy));
    page->OnRectChanged(&dc);
}

// Returns the position really used, which may differ from the one passed; the caller must take it
// over. An empty rectangle hides the bar and resets the position to 0.
int CZynRibbonBackstageViewPanel::PlaceScrollBar(CScrollBar& bar, const CRect& rect, int content, int page,
                                                 int position)
{
    if (rect.IsRectEmpty()) {
        bar.ShowWindow(SW_HIDE);
        return 0;
    }
    bar.SetWindowPos(&CWnd::wndTop, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE);
    // With content 1000 and page 600, position 500 becomes 400. Content that fits gives 0.
    position = std::clamp(position, 0, std::max(0, content - page));
    // The range includes its upper end, hence content - 1; the last position the user can reach is
    // then content - page.
    SCROLLINFO info{sizeof info, SIF_ALL, 0, content - 1, UINT(page), position, 0};
    bar.SetScrollInfo(&info);
    bar.ShowWindow(SW_SHOWNOACTIVATE);
    return position;
}

void CZynRibbonBackstageViewPanel::PlaceScrollBars()
{
    CWnd* host = GetParentWnd();
    if (m_bPlacingScrollBars || !AfxGetSafeHwnd(m_pScrollBar) || !AfxGetSafeHwnd(m_pHorzScrollBar) ||
        !AfxGetSafeHwnd(host))
        return;
    // The layout below comes back to this method, and the flag stops it there. It also tells
    // LayOutElements to keep m_rectInner.
    CZynValueScope once(m_bPlacingScrollBars, TRUE);
    const int barWidth = CZynCommonTools::GetSystemMetricsForWindow(host, SM_CXVSCROLL);
    const int barHeight = CZynCommonTools::GetSystemMetricsForWindow(host, SM_CYHSCROLL);
    const CSize content(m_rectCommands.Width() + m_sizePage.cx, std::max<int>(m_nTotalHeight, m_sizePage.cy));
    // One bar can make the other necessary. In 800 x 600 with bars of 17, content of 810 x 590
    // needs the horizontal one, which leaves 583 in height, so the vertical one is added. A third
    // test isn't needed, as the horizontal one is there already in that case.
    BOOL vert = m_rect.Height() < content.cy;
    const BOOL horz = m_rect.Width() - (vert ? barWidth : 0) < content.cx;
    vert = vert || (horz && m_rect.Height() - barHeight < content.cy);

    m_rectInner = m_rect;
    m_rectInner.right -= vert ? barWidth : 0;
    m_rectInner.bottom -= horz ? barHeight : 0;
    const CRect right(m_rectInner.right, m_rect.top, m_rect.right, m_rectInner.bottom);
    const CRect bottom(m_rect.left, m_rectInner.bottom, m_rectInner.right, m_rect.bottom);
    m_rectCorner = CRect(m_rectInner.BottomRight(),
                         m_rect.BottomRight()); // empty unless there are both
    const int y = PlaceScrollBar(*m_pScrollBar, right, content.cy, m_rectInner.Height(), m_nScrollOffset);
    const int x = PlaceScrollBar(*m_pHorzScrollBar, bottom, content.cx, m_rectInner.Width(), m_nHorzScrollOffset);
    // A corrected offset moves the commands as well, so everything is laid out again. Otherwise
    // only the page has to follow the new m_rectInner.
    if (y != m_nScrollOffset || x != m_nHorzScrollOffset) {
        m_nScrollOffset = y;
        m_nHorzScrollOffset = x;
        CClientDC dc(GetRibbonBar());
        CFont* before = dc.SelectObject(GetRibbonBar()->GetFont());
        LayOutElements(&dc, m_rect);
        dc.SelectObject(before);
        host->Invalidate();
    } else {
        PlacePage();
    }
}

void CZynRibbonBackstageViewPanel::LayOutElements(CDC* dc, const CRect& rect)
{
    CZynRibbonMainPanel::LayOutElements(dc, rect);
    // A measuring pass must not select a page or move windows.
    if (m_bMeasuring || !m_pParentMenu)
        return;
    // The full area is the starting point, except in the layout called by PlaceScrollBars, which
    // has already taken off the bars.
    if (!m_bPlacingScrollBars)
        m_rectInner = rect;
    if (!m_selected)
        SelectFirstPage();
    // Sets m_sizePage, from which PlaceScrollBars works out whether bars are needed.
    PlacePage();
    PlaceScrollBars();
}

// --- Transitions

BOOL CZynRibbonBackstageViewPanel::StartTransition(CZynBaseRibbonElement* from, CZynBaseRibbonElement* to)
{
    const CZynRibbonBar* bar = GetRibbonBar();
    const CZynRibbonBackstageViewItemForm *oldPage = GetPage(from), *newPage = GetPage(to);
    // MouseButtonDown sets m_bAnimate around its selection and OnKey does not, so keys change
    // pages at once. The new page is not tested, because SelectElement has already done so.
    if (!m_bAnimate || !bar || !oldPage || SystemInfo().IsHighContrastMode())
        return FALSE;
    CWnd *oldWindow = oldPage->GetPageWindow(), *newWindow = newPage->GetPageWindow();
    if (!AfxGetSafeHwnd(oldWindow) || !AfxGetSafeHwnd(newWindow))
        return FALSE;
    m_transition.m_nEffect = bar->GetBackstageTransitionEffect();
    m_transition.m_nDuration = bar->GetBackstageTransitionDuration();
    m_transition.m_clrBackground = Theme().UseWhiteDialogBackground() ? RGB(255, 255, 255) : SystemInfo().m_clrBtnFace;
    // Going to a command higher up in the list counts as backward.
    const BOOL backward = GetIndex(to) < GetIndex(from);
    if (!m_transition.StartTransitionBetween(GetParentWnd()->m_hWnd, oldWindow->m_hWnd, newWindow->m_hWnd, backward))
        return FALSE;
    newWindow->ShowWindow(SW_HIDE); // until its picture has arrived
    return TRUE;
}

void CZynRibbonBackstageViewPanel::Transition::OnPageTransitionFinished()
{
    // Shows the window that StartTransition hid, by way of the page's OnRectChanged; the scroll
    // bars need the size measured there.
    m_panel.PlacePage();
    m_panel.PlaceScrollBars();
}

void CZynRibbonBackstageViewPanel::DoPaint(CDC* dc)
{
    CZynRibbonMainPanel::DoPaint(dc);
    CWnd* host = GetParentWnd();
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    // While a transition runs, its picture stands in for the page windows, over a fresh
    // background.
    if (m_transition.IsTransitionRunning()) {
        look->FillPropertySheetBackground(dc, host, m_transition.GetRect());
        m_transition.DrawTransition(dc);
    }
    if (!m_rectCorner.IsRectEmpty())
        look->FillPropertySheetBackground(dc, host, m_rectCorner);
}

// --- Mouse and keyboard

CZynBaseRibbonElement* CZynRibbonBackstageViewPanel::MouseButtonDown(CPoint point)
{
    const WeakRef<CZynRibbonPanel> self(this);
    CZynBaseRibbonElement* pressed = CZynRibbonMainPanel::MouseButtonDown(point);
    // The base class may have run a command that closed the view and deleted this panel, so self
    // is tested before any member is used.
    if (!self || !pressed || pressed->IsDisabled())
        return nullptr;
    CZynValueScope animate(m_bAnimate, TRUE);
    // The result isn't needed: a command without a page was left to the base class above.
    SelectElement(pressed);
    return pressed;
}

BOOL CZynRibbonBackstageViewPanel::OnKey(UINT key)
{
    // Keys are swallowed until the new page is in place.
    if (m_transition.IsTransitionRunning())
        return TRUE;
    if (key == VK_RIGHT || key == VK_TAB) {
        // If the highlighted command has no page, this changes nothing, and the focus goes to the
        // page already shown.
        SelectElement(m_pHighlighted);
        return FocusPage();
    }
    // A new page takes the focus; so does one that is already shown.
    if (key == VK_RETURN || key == VK_SPACE)
        if (SelectElement(m_pHighlighted)) {
            FocusPage();
            return TRUE;
        }
    if (CZynBaseRibbonElement* command = FindByMnemonic(key)) {
        // A command without a page is carried out instead, as if its key tip had been pressed.
        if (SelectElement(command))
            FocusPage();
        else
            command->OnKeyTipPressed(FALSE); // the view may be gone now
        return TRUE;
    }
    return CZynRibbonMainPanel::OnKey(key);
}

CZynBaseRibbonElement* CZynRibbonBackstageViewPanel::FindByMnemonic(UINT key) const
{
    const auto letters = LettersOfKey(key);
    for (CZynBaseRibbonElement* command : Each(m_arElements)) {
        const UINT mnemonic = CZynCommonTools::GetMnemonicChar(command->m_strText);
        // A mnemonic of 0 means that the text has none. Commands that are disabled or have no
        // place are skipped, and of two with the same letter the first wins.
        if (mnemonic && std::ranges::count(letters, mnemonic) && !command->IsDisabled() &&
            !command->m_rect.IsRectEmpty())
            return command;
    }
    return nullptr;
}
