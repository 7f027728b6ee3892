/*
 * Shows either a copy of a whole category (m_pCategory) or a single panel (m_pPanel) in a popup,
 * and passes layout, painting, mouse and keys to the one that exists, asking for the category
 * first. GetPopupBarSize measures the contents, and LayoutButtons later places them in the real
 * client area. Submenus are driven by two timers that share m_pWaitingToOpen and m_pWaitingToClose
 * with the highlight code. Commands and menus can destroy this window, so many handlers keep its
 * handle in a local variable and test it with IsWindow before they touch a member again.
 */
#include "ribbon/ZynRibbonPanelMenuBar.h"

#include "app/ZynWinApp.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynMemoryDC.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/HostedWindows.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonFloaty.h"
#include "ribbon/ZynRibbonPaletteButton.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonPanelMenuBar, CZynPopupMenuBar)

BEGIN_MESSAGE_MAP(CZynRibbonPanelMenuBar, CZynPopupMenuBar)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_TIMER()
ON_WM_MOUSEMOVE()
ON_MESSAGE(WM_MOUSELEAVE, &CZynRibbonPanelMenuBar::OnMouseLeave)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_SIZE()
ON_WM_VSCROLL()
ON_WM_HSCROLL()
ON_WM_CONTEXTMENU()
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynRibbonPanelMenuBar::OnNeedTipText)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynRibbonPanelMenuBar::OnUpdateToolTips)
ON_REGISTERED_MESSAGE(ZYLM_ON_ERASE_COMPACT_SCROLLBAR, &CZynRibbonPanelMenuBar::OnEraseScrollBar)
END_MESSAGE_MAP()

namespace
{

// In screen pixels and for each axis on its own: a move of 9 is still ignored, one of 10 counts.
constexpr int StillMouse = 10; // the popup may open under a mouse that hardly moves

}

CZynRibbonPanelMenuBar::CZynRibbonPanelMenuBar() : m_pPanel(new CZynRibbonPanel)
{
    m_pPanel->SetParentMenu(this);
}

CZynRibbonPanelMenuBar::CZynRibbonPanelMenuBar(CZynRibbonPanel* panel)
{
    // Created through the runtime class, so that a derived panel keeps its type in the popup. A
    // class that does not support this yields null, and a plain panel takes its place.
    m_pPanel = DYNAMIC_DOWNCAST(CZynRibbonPanel, panel->GetRuntimeClass()->CreateObject());
    if (!m_pPanel)
        m_pPanel = new CZynRibbonPanel;
    m_pPanel->CopyFrom(*panel);
    m_pPanel->SetParentMenu(this);
    m_pRibbonBar = panel->GetRibbonBar();
}

CZynRibbonPanelMenuBar::CZynRibbonPanelMenuBar(CZynRibbonBar* bar, const CZynRibbonElementArray& elements, int rowMode,
                                               BOOL fillTexts, BOOL simplified)
    : CZynRibbonPanelMenuBar()
{
    AddElements(bar, elements, rowMode, fillTexts, simplified);
}

CZynRibbonPanelMenuBar::CZynRibbonPanelMenuBar(CZynRibbonCategory* category, CSize size)
    : m_pCategory(DYNAMIC_DOWNCAST(CZynRibbonCategory, category->GetRuntimeClass()->CreateObject())),
      m_sizeCategory(size)
{
    m_pRibbonBar = category->GetRibbonBar();
    if (!m_pCategory)
        return;
    // The copy has to be filled before the loop below, which goes over the panels of the copy and
    // makes this bar their parent menu.
    m_pCategory->CopyFrom(*category);
    m_pCategory->SetPopup(this);
    for (int i = 0; i < m_pCategory->GetPanelCount(); i++)
        m_pCategory->GetPanel(i)->SetParentMenu(this);
}

CZynRibbonPanelMenuBar::CZynRibbonPanelMenuBar(CZynRibbonPaletteButton* gallery)
    : m_pPanel(new CZynRibbonPanel(gallery))
{
    CZynRibbonElementArray elements;
    gallery->GetMenuElements(elements);
    // AddElements fills the panel but does not create one, so m_pPanel must already be set, as it
    // is by the initializer above.
    AddElements(gallery->GetOwnerRibbonBar(), elements, 0, FALSE, FALSE);
}

CZynRibbonPanelMenuBar::~CZynRibbonPanelMenuBar()
{
    // The member is null before the delete starts, so code called back during the destruction
    // finds no half-destroyed object.
    delete std::exchange(m_pPanel, nullptr);
    delete std::exchange(m_pCategory, nullptr);
}

void CZynRibbonPanelMenuBar::AddElements(CZynRibbonBar* bar, const CZynRibbonElementArray& elements, int rowMode,
                                         BOOL fillTexts, BOOL simplified)
{
    m_bElementList = TRUE;
    // Lists with filled-in texts open their submenus by a click: OnTimer then opens none, and
    // OnLButtonUp does it instead.
    m_bOpenOnClick = fillTexts;
    m_pRibbonBar = bar;
    m_pPanel->SetParentMenu(this);
    m_pPanel->m_nPopupRowMode = rowMode;
    m_pPanel->m_nHorzMargin = 2;
    m_pPanel->m_nVertMargin = rowMode ? CZynCommonTools::ScaleByDpi(4, bar) : 2;
    m_pPanel->RemoveAll();
    for (int i = 0; i < elements.GetSize(); i++) {
        CZynBaseRibbonElement* original = elements[i];
        // An element that returns no copy is left out, so the panel can hold fewer elements than
        // the array and the indexes need not match.
        CZynBaseRibbonElement* copy = original->CreateCopy();
        if (!copy)
            continue;
        copy->SetOriginal(original);
        // Taken over by hand so that the popup has the right state before the first command update
        // reaches it.
        copy->m_bDisabled = original->m_bDisabled;
        copy->m_bChecked = original->m_bChecked;
        copy->m_bCompact = TRUE;
        copy->SetHighlightSearchText(original->m_bHighlightSearchText);
        if (fillTexts) {
            // The tooltip stands in for a missing text, and a single space for a missing tooltip,
            // so the text is never left empty.
            if (copy->m_strText.IsEmpty())
                copy->SetText(copy->m_strToolTip.IsEmpty() ? CString(u" ") : copy->m_strToolTip);
            copy->m_bAlwaysLarge = FALSE;
        }
        // A panel gives its elements its own category; these come from many.
        CZynRibbonCategory* category = copy->m_pParentCategory;
        m_pPanel->Add(copy);
        copy->SetParentCategory(category);
        copy->SetParentMenu(this);
        copy->SetSimplifiedMode(simplified);
    }
}

CZynRibbonBar* CZynRibbonPanelMenuBar::GetRibbonBar() const
{
    return m_pRibbonBar;
}

CFont* CZynRibbonPanelMenuBar::SelectFont(CDC& dc) const
{
    // Returns the font that was selected before. Callers must select it again before their device
    // context goes away.
    CFont* font = AfxGetSafeHwnd(m_pRibbonBar) ? m_pRibbonBar->GetFont() : nullptr;
    return dc.SelectObject(font ? font : CZynCommonTools::GetRegularFont(this));
}

// --- Layout

void CZynRibbonPanelMenuBar::LayoutButtons()
{
    if (!m_hWnd)
        return;
    CZynDpiContextScope dpi(this);
    CRect client;
    GetClientRect(client);
    client.DeflateRect(m_nInnerMargin, m_nInnerMargin);
    CClientDC dc(this);
    CFont* before = SelectFont(dc);
    if (m_pCategory) {
        m_pCategory->SetRect(client);
        m_pCategory->RecalcLayout(&dc);
    } else if (m_pPanel) {
        // A plain menu list scrolls by rows, and the panel must know the first one before it
        // places its elements. A gallery keeps its own offset, which must not be overwritten here.
        if (m_pPanel->m_bMenuMode && !m_pPanel->m_pGallery)
            m_pPanel->m_nScrollOffset = m_nFirstRow;
        m_pPanel->LayOutElements(&dc, client);
        m_pPanel->OnAfterChangeRect(&dc);
    }
    dc.SelectObject(before);
}

CSize CZynRibbonPanelMenuBar::GetPopupBarSize(BOOL)
{
    // A category popup has the size its creator gave it; only a panel is measured.
    CSize size = m_sizeCategory;
    if (!m_pCategory) {
        CZynDpiContextScope dpi(this);
        CClientDC dc(AfxGetSafeHwnd(m_pRibbonBar) ? static_cast<CWnd*>(m_pRibbonBar) : this);
        CFont* before = SelectFont(dc);
        size = GetListSize(dc);
        dc.SelectObject(before);
    }
    // The counterpart of the deflation in LayoutButtons: contents of 300 x 90 with a margin of 2
    // ask for 304 x 94, and the layout gets 300 x 90 back.
    return size + CSize(2 * m_nInnerMargin, 2 * m_nInnerMargin);
}

CSize CZynRibbonPanelMenuBar::GetListSize(CDC& dc)
{
    CZynRibbonPanel& panel = *m_pPanel;
    panel.m_bQATMenuLook = m_bQATMenuLook;
    if (m_bDropDown) {
        // These settings must be in place before the layout below, since its result is the
        // measured size.
        panel.m_bMenuMode = TRUE;
        panel.m_bLargeMenuItems = m_bAllItemsAreMenu;
        panel.m_nMinItemWidth = m_nMinItemWidth;
        // An empty rectangle lets a menu list find its own size. A gallery gets a width to arrange
        // its icons in: the preferred one or that of its palette menu, whichever is larger.
        CRect measured(0, 0, 0, 0);
        if (panel.m_pGallery)
            measured.right = std::max<int>(m_sizePreferred.cx, panel.GetPaletteMenuSize().cx);
        panel.LayOutElements(&dc, measured);
        const CSize size = panel.GetRect().Size();
        const int height = std::max<int>(size.cy, m_nMinHeight);
        // The preferred width can only widen the list, but a preferred height replaces the
        // measured one. Contents of 180 x 240 with a preferred size of 200 x 0 give 200 x 240;
        // with 200 x 150 they give 200 x 150, whatever m_nMinHeight says.
        return CSize(std::max<int>(size.cx, m_sizePreferred.cx), m_sizePreferred.cy > 0 ? m_sizePreferred.cy : height);
    }

    // As high as a category on the ribbon, if the ribbon has a height to give; otherwise the
    // caption and the contents of the panel decide.
    const int height = AfxGetSafeHwnd(m_pRibbonBar) && m_pRibbonBar->GetCategoryHeight() > 0
                           ? m_pRibbonBar->GetCategoryHeight()
                           : panel.GetCaptionSize(&dc).cy + panel.GetHeight(&dc);
    const BOOL asOnRibbon = panel.m_bAlignByColumn && !panel.m_nPopupRowMode && !panel.UsesMainPanelLook();
    // Widths that the panel already has are kept. The others depend on the height: columns need
    // the limited one of the ribbon, the other layouts may grow downwards.
    if (panel.m_arWidths.IsEmpty())
        panel.RecalcWidths(&dc, asOnRibbon ? height : int(CZynRibbonPanel::OpenHeight));
    const int margin = panel.m_nHorzMargin, widths = int(panel.m_arWidths.GetSize());
    // The width of 32767 is practically no limit, for a panel laid out in columns as on the
    // ribbon. The cases below replace it with a width from m_arWidths.
    CRect rect(0, 0, 32767, height - 2 * panel.m_nVertMargin);
    if (m_bQATMenuLook)
        rect.SetRect(0, 0, panel.m_arWidths[0] + 2 * margin, CZynRibbonPanel::OpenHeight);
    else if (panel.m_nPopupRowMode)
        rect.SetRect(0, 0, panel.m_arWidths[widths > 2 ? 1 : 0] + 4 * margin, CZynRibbonPanel::OpenHeight);
    else if (!asOnRibbon)
        rect.SetRect(0, 0, panel.m_arWidths[0] + 4 * margin, height - 2 * panel.m_nVertMargin);
    panel.LayOutElements(&dc, rect);
    if (!m_bElementList || panel.GetCount() == 0 || m_bQATMenuLook)
        return panel.GetRect().Size();

    // The panel was given a rectangle that its elements may not fill, so the space they really
    // take is measured. UnionRect skips empty rectangles, so neither the start value nor an
    // element without a size distorts the result. Elements covering 150 x 44 with margins of 2
    // give 154 x 48.
    CRect all(0, 0, 0, 0);
    for (int i = 0; i < panel.GetCount(); i++)
        all.UnionRect(all, panel.GetElement(i)->m_rect);
    return CSize(all.Width() + 2 * margin, all.Height() + 2 * panel.m_nVertMargin);
}

void CZynRibbonPanelMenuBar::DoPaint(CDC* target)
{
    CZynDpiContextScope dpi(this);
    CRect client, clip;
    GetClientRect(client);
    target->GetClipBox(clip);
    CZynMemoryDC buffer(*target, this);
    CDC* dc = &buffer.GetDC();
    CFont* before = SelectFont(*dc);
    dc->SetBkMode(TRANSPARENT);
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    CRect back = client;
    // Drawn 3 pixels larger on each side, so the outer edge of the background falls outside the
    // client area.
    back.InflateRect(3, 3);
    if (m_pCategory) {
        look->DrawRibbonCategoryBackground(dc, m_pCategory, back);
        m_pCategory->OnDraw(dc);
    } else if (m_pPanel) {
        if (m_pPanel->GetParentCategory())
            look->DrawRibbonPanelMenuBackground(dc, m_pPanel->GetParentCategory(), back);
        else if (m_bQATMenuLook)
            look->FillRibbonPanelMenuBar(dc, client);
        else {
            // A gallery has no image column in its background. The flag is changed for this one
            // drawing call and put back when the scope ends.
            CZynValueScope images(m_bNoImageColumn, m_bNoImageColumn || m_pPanel->m_pGallery != nullptr);
            look->DrawBarBackground(dc, this, client, clip, FALSE);
        }
        m_pPanel->DoPaint(dc);
    }
    dc->SelectObject(before);
}

// --- Elements

CZynBaseRibbonElement* CZynRibbonPanelMenuBar::HitTestElement(CPoint point) const
{
    return m_pCategory ? m_pCategory->HitTest(point) : m_pPanel ? m_pPanel->HitTest(point) : nullptr;
}

CZynBaseRibbonElement* CZynRibbonPanelMenuBar::FindByOriginal(const CZynBaseRibbonElement* element) const
{
    // A popup with a category finds nothing here, as only a panel is searched.
    return m_pPanel ? m_pPanel->FindByOriginal(element) : nullptr;
}

void CZynRibbonPanelMenuBar::GetVisibleElements(CZynRibbonElementArray& elements) const
{
    if (m_pCategory)
        m_pCategory->GetVisibleElements(elements);
    else if (m_pPanel)
        m_pPanel->CollectVisible(elements);
}

int CZynRibbonPanelMenuBar::GetVisibleElementCount() const
{
    CZynRibbonElementArray elements;
    GetVisibleElements(elements);
    return int(elements.GetSize());
}

CZynRibbonButton* CZynRibbonPanelMenuBar::GetDroppedDown() const
{
    // An open element that is not a CZynRibbonButton counts as none, because the cast then gives
    // null.
    return DYNAMIC_DOWNCAST(CZynRibbonButton, m_pCategory ? m_pCategory->GetDroppedDown()
                                              : m_pPanel  ? m_pPanel->GetDroppedDown()
                                                          : nullptr);
}

void CZynRibbonPanelMenuBar::OnClickButton(CZynRibbonButton* clicked, CPoint)
{
    // The gallery and the command below may destroy this window, the button or both. The handle,
    // the weak reference and the KeepAlive make it possible to notice that, and what is needed of
    // the button later is read now.
    const HWND hwnd = m_hWnd;
    const WeakRef<CZynRibbonButton> button(clicked);
    CZynPopupMenu* popup = GetPopupMenu();
    CZynPopupMenu::KeepAlive keep(popup);
    const BOOL found = button->m_bHighlightSearchText; // by the command search
    const BOOL stays = button->DoesNotCloseParentPopup() && !found;
    const UINT id = button->GetID();
    // Reset and redrawn before the command runs, since that may take long or show a dialog, and
    // the button would look pressed all the while.
    button->m_bHighlighted = button->m_bPressed = FALSE;
    button->Redraw();
    // The gallery is asked first; if it takes the click, no command is sent and the popup is not
    // closed from here.
    if (m_pPanel && m_pPanel->m_pGallery && m_pPanel->m_pGallery->OnClickMenuItem(button, this))
        return;
    if (!IsWindow(hwnd) || !button)
        return;
    CZynRibbonBar* bar = m_pRibbonBar;
    const HWND hwndBar = AfxGetSafeHwnd(bar);
    const BOOL sent = button->SendCommand(TRUE);
    if (!IsWindow(hwnd) || stays)
        return;
    if (found && IsWindow(hwndBar)) {
        // The box that searches ends its list when it loses the focus.
        if (bar->IsAutoHideModeOn())
            bar->ShowAutoHidePopup(FALSE);
        else
            ribbon::GiveFocusBack(bar);
        return;
    }
    if (IsBackstageView()) {
        const auto* app = DYNAMIC_DOWNCAST(CZynWinApp, AfxGetApp());
        // A theme command chosen with the mouse closes the view at once. In the other cases the
        // message is posted, so the view closes after the current one has been dealt with.
        if (sent && !m_bClosedByKeyboard && app && app->IsThemeSelectorCommand(id))
            SendMessage(WM_CLOSE);
        else if (sent)
            PostMessage(WM_CLOSE);
        return;
    }
    if (!popup)
        return;
    // A floaty stays open after a command; it only leaves its context menu state.
    if (popup->IsFloaty()) {
        if (auto* floaty = DYNAMIC_DOWNCAST(CZynRibbonFloaty, popup))
            floaty->LeaveContextMenu();
        return;
    }
    // Set before this popup is destroyed, so that the parent already knows a command was sent when
    // its submenu goes.
    if (sent)
        if (auto* parent = dynamic_cast<CZynRibbonPanelMenu*>(popup->GetParentPopupMenu()))
            parent->m_bCloseWithSubMenu = TRUE;
    popup->DestroyWindow();
}

void CZynRibbonPanelMenuBar::NotifyHighlightToMenu(CZynBaseRibbonElement* element)
{
    if (auto* menu = dynamic_cast<CZynRibbonPanelMenu*>(GetPopupMenu()))
        menu->OnHighlightElement(element);
}

void CZynRibbonPanelMenuBar::OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHandler)
{
    UpdateElements(target, disableIfNoHandler);
}

void CZynRibbonPanelMenuBar::UpdateElements(CCmdTarget* target, BOOL disableIfNoHandler)
{
    if (!target)
        return;
    CZynRibbonCmdUI update;
    update.m_pOther = this;
    if (m_pCategory)
        m_pCategory->OnUpdateCmdUI(&update, target, disableIfNoHandler);
    else if (m_pPanel)
        m_pPanel->OnUpdateCmdUI(&update, target, disableIfNoHandler);
}

BOOL CZynRibbonPanelMenuBar::ClosesByOwnerClick() const
{
    return !m_bDropDown && !IsMainPanel();
}

void CZynRibbonPanelMenuBar::PopTooltip()
{
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->SendMessage(TTM_POP);
}

// --- Submenus open and close when the mouse rests, so that it may cross other items on its way.

BOOL CZynRibbonPanelMenuBar::IsUnderCursor(const CRect& rect) const
{
    CPoint point;
    GetCursorPos(&point);
    ScreenToClient(&point);
    return rect.PtInRect(point);
}

void CZynRibbonPanelMenuBar::KillOpenTimer()
{
    if (std::exchange(m_pWaitingToOpen, nullptr))
        KillTimer(TimerOpen);
}

void CZynRibbonPanelMenuBar::OnChangeHighlighted(CZynBaseRibbonElement* element)
{
    if (!m_hWnd || !m_pPanel || !m_pPanel->m_bMenuMode)
        return;
    auto* next = DYNAMIC_DOWNCAST(CZynRibbonButton, element);
    CZynRibbonButton* dropped = GetDroppedDown();
    // When the highlight moves to nothing, or to something that is not a button, an open submenu
    // stays as it is.
    if (dropped && !next)
        return;
    // Back on the item whose submenu is open: a close that is still pending is called off.
    if (next && next == dropped) {
        if (m_pWaitingToClose == next)
            RestoreDelayedSubMenu();
        return;
    }
    // The old submenu is due one millisecond before the new one: with a delay of 400 they get 399
    // and 400. A delay of 0 becomes 1 for both, and the open timer then closes the old submenu
    // itself.
    const UINT delay = UINT(std::max(m_nSubMenuDelay, 1));
    if (dropped) {
        m_pWaitingToClose = dropped;
        SetTimer(TimerClose, std::max(delay, 2u) - 1, nullptr);
    }
    KillOpenTimer();
    if (next && next->HasMenu() && !next->IsDisabled()) {
        m_pWaitingToOpen = next;
        SetTimer(TimerOpen, delay, nullptr);
    }
    if (CZynPopupMenu* popup = GetPopupMenu()) {
        // The way into this popup led over other items of its parent.
        CZynPopupMenu* parent = popup->GetParentPopupMenu();
        auto* parentBar = parent ? DYNAMIC_DOWNCAST(CZynRibbonPanelMenuBar, parent->GetMenuBar()) : nullptr;
        if (parentBar && parentBar->m_pWaitingToClose == popup->GetParentRibbonElement())
            parentBar->RestoreDelayedSubMenu();
        if (CZynBaseRibbonElement* owner = popup->GetParentRibbonElement())
            owner->OnHighlightMenuItem(this, next);
    }
}

void CZynRibbonPanelMenuBar::CloseDelayedSubMenu()
{
    if (!m_pWaitingToClose)
        return;
    KillTimer(TimerClose);
    // Cleared before the call, because closing a menu can lead back into this bar.
    std::exchange(m_pWaitingToClose, nullptr)->ClosePopupMenu();
}

void CZynRibbonPanelMenuBar::RestoreDelayedSubMenu()
{
    // Cleared first, so that the highlight set below does not find a pending close and come back
    // here. The highlight goes by position, hence the corner of the item.
    CZynRibbonButton* kept = std::exchange(m_pWaitingToClose, nullptr);
    if (!kept)
        return;
    KillTimer(TimerClose);
    if (m_pPanel && m_pPanel->GetHighlighted() != kept)
        m_pPanel->Highlight(TRUE, kept->m_rect.TopLeft());
    Invalidate();
    UpdateWindow();
}

void CZynRibbonPanelMenuBar::OnTimer(UINT_PTR idEvent)
{
    const HWND hwnd = m_hWnd; // the program hears of menus that open and close
    switch (idEvent) {
    case TimerOpen: {
        // Windows repeats a timer until it is killed, and this one is meant to fire once.
        KillTimer(TimerOpen);
        const WeakRef<CZynRibbonButton> next = std::exchange(m_pWaitingToOpen, nullptr);
        // The mouse has returned to the item with the open submenu, so the other one is not
        // opened.
        if (m_pWaitingToClose && m_pWaitingToClose != next && IsUnderCursor(m_pWaitingToClose->m_rect))
            return;
        CloseDelayedSubMenu();
        // Checked only now, since closing the old submenu may have changed the highlight, removed
        // the item or destroyed this window.
        if (IsWindow(hwnd) && next && next->IsHighlighted() && !next->IsDroppedDown() && !m_bOpenOnClick)
            next->ShowPopupMenu();
        return;
    }
    case TimerClose:
        KillTimer(TimerClose);
        if (m_pWaitingToClose && !IsUnderCursor(m_pWaitingToClose->m_rect))
            CloseDelayedSubMenu();
        // Also forgotten when the mouse was back over the item; its submenu then stays open.
        if (IsWindow(hwnd))
            m_pWaitingToClose = nullptr;
        return;
    // Posted once by OnCreate and not set as a timer there, so there is nothing to kill.
    case TimerKeyTips:
        if (m_pRibbonBar->GetKeyTipLevel() >= 0)
            m_pRibbonBar->ShowKeyTips(GetShownPart());
        return;
    case TimerAccFocus: {
        KillTimer(TimerAccFocus);
        CPoint point;
        GetCursorPos(&point);
        ScreenToClient(&point);
        // Child numbers in accessibility events start at 1, because 0 means the window itself.
        if (const int index = GetVisibleElementIndex(HitTestElement(point)); index >= 0)
            SystemInfo().NotifyWinEvent(EVENT_OBJECT_FOCUS, m_hWnd, OBJID_CLIENT, index + 1);
        return;
    }
    case TimerRepeat:
        // Repeating ends when the element refuses a tick or is gone. While the mouse is merely
        // beside the element the timer runs on without ticks, so the repetition resumes when it
        // returns.
        if ((!m_pRepeating || (IsUnderCursor(m_pRepeating->m_rect) && !m_pRepeating->OnRepeatTick())) &&
            IsWindow(hwnd)) {
            KillTimer(TimerRepeat);
            m_pRepeating = nullptr;
        }
        return;
    }
    CZynPopupMenuBar::OnTimer(idEvent);
}

CZynBaseAccessibleObject* CZynRibbonPanelMenuBar::GetShownPart() const
{
    return m_pCategory ? static_cast<CZynBaseAccessibleObject*>(m_pCategory) : m_pPanel;
}

// --- Mouse and keyboard

int CZynRibbonPanelMenuBar::OnCreate(LPCREATESTRUCT cs)
{
    if (CZynPopupMenuBar::OnCreate(cs) == -1)
        return -1;
    // The starting point for OnMouseMove, which ignores the mouse until it has really moved away
    // from here.
    GetCursorPos(&m_ptOpened);
    CreateToolTip();
    const CRect nowhere(0, 0, 0, 0);
    if (HasScrollBars() && m_wndVertScroll.Create(WS_CHILD | WS_VISIBLE | SBS_VERT, nowhere, this, 1))
        m_pPanel->m_pScrollBar = &m_wndVertScroll;
    if (IsBackstageView() && m_wndHorzScroll.Create(WS_CHILD | SBS_HORZ, nowhere, this, 2))
        m_pPanel->m_pHorzScrollBar = &m_wndHorzScroll;
    CZynGestureConfig gestures;
    gestures.EnablePan(TRUE, GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_SINGLE_FINGER_HORIZONTALLY |
                                 GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA);
    CZynGestureApi::SetGestureConfig(m_hWnd, gestures);
    // A ribbon in a dialog has no frame that its commands could go to.
    if (CZynPopupMenu* popup = GetPopupMenu(); popup && AfxGetSafeHwnd(m_pRibbonBar) && !m_pRibbonBar->GetFrame())
        popup->SetMessageWnd(m_pRibbonBar->GetOwnerWindow());
    if (m_pRibbonBar && m_pRibbonBar->GetKeyTipLevel() >= 0)
        PostMessage(WM_TIMER, TimerKeyTips); // once everything has its place, and before the next key
    return 0;
}

void CZynRibbonPanelMenuBar::OnDestroy()
{
    if (m_pRibbonBar)
        m_pRibbonBar->ForgetKeyTipOwner(GetShownPart(), m_bBackToKeyTips);
    CZynRibbonElementArray elements;
    if (m_pCategory)
        m_pCategory->GetElements(elements);
    else if (m_pPanel)
        m_pPanel->GetElements(elements, TRUE);
    // The elements are told before the base class handles the message, while the window still
    // exists.
    for (int i = 0; i < elements.GetSize(); i++) {
        auto* gallery = DYNAMIC_DOWNCAST(CZynRibbonPaletteButton, elements[i]);
        if (gallery && !gallery->IsButtonMode() && gallery->GetHighlighted())
            gallery->NotifyHighlightListItem(-1); // what was shown for its item ends with the popup
        elements[i]->OnRemoveFromPopup(this);
    }
    CZynPopupMenuBar::OnDestroy();
}

void CZynRibbonPanelMenuBar::OnMouseMove(UINT, CPoint point)
{
    if (m_pDragged && m_pDragged->IsDragged()) {
        m_pDragged->OnMouseMoveOver(point);
        return;
    }
    CPoint screen = point;
    ClientToScreen(&screen);
    // For a popup opened with the mouse at (500, 300), a move to (507, 309) changes nothing, while
    // (510, 300) counts. From then on m_ptOpened is (-1, -1) and this test is off.
    if (m_ptOpened.x != -1 && std::abs(screen.x - m_ptOpened.x) < StillMouse &&
        std::abs(screen.y - m_ptOpened.y) < StillMouse)
        return;
    m_ptOpened = CPoint(-1, -1);
    // Windows reports the leaving once per request, so OnMouseLeave clears the flag and the next
    // move asks again.
    if (!m_bTracking)
        m_bTracking = CZynCommonTools::TrackMouseLeave(this);
    // Setting the timer again restarts it, so a screen reader hears of an element only when the
    // mouse has not gone on to another for half a second.
    if (SystemInfo().m_bAccessibilitySupport)
        if (CZynBaseRibbonElement* under = HitTestElement(point); std::exchange(m_pAccElement, under) != under && under)
            SetTimer(TimerAccFocus, 500, nullptr);
    if (m_pCategory) {
        // With a menu open, the highlight in a category stays where it is. In a menu list it
        // follows the mouse, as that is how submenus change.
        if (!m_pCategory->GetDroppedDown())
            m_pCategory->OnMouseMove(point);
    } else if (m_pPanel && (m_pPanel->m_bMenuMode || !m_pPanel->GetDroppedDown())) {
        m_pPanel->Highlight(TRUE, point);
    }
}

LRESULT CZynRibbonPanelMenuBar::OnMouseLeave(WPARAM, LPARAM)
{
    const HWND hwnd = m_hWnd;
    m_bTracking = FALSE;
    if (m_pDragged)
        return 0;
    if (m_pCategory)
        m_pCategory->OnMouseMove(CPoint(-1, -1));
    else if (m_pPanel && !m_pPanel->GetDroppedDown())
        m_pPanel->Highlight(FALSE, CPoint(-1, -1));

    CRect client;
    if (!IsWindow(hwnd))
        return 0;
    GetClientRect(client);
    // Leaving is also reported when the mouse goes onto a child window such as a scroll bar. It is
    // then still inside, and a pressed element stays pressed.
    if (IsUnderCursor(client))
        return 0;
    // The button goes up elsewhere, and nobody tells.
    KillTimer(TimerRepeat);
    m_pRepeating = nullptr;
    // Without a category the loop runs once, for m_pPanel.
    for (int i = 0; i < (m_pCategory ? m_pCategory->GetPanelCount() : 1); ++i)
        if (CZynRibbonPanel* panel = m_pCategory ? m_pCategory->GetPanel(i) : m_pPanel)
            if (CZynBaseRibbonElement* pressed = panel->GetPressed()) {
                pressed->m_bPressed = FALSE;
                pressed->Redraw();
            }
    return 0;
}

void CZynRibbonPanelMenuBar::OnLButtonDown(UINT, CPoint point)
{
    const HWND hwnd = m_hWnd;
    // A real press ends the waiting for movement; otherwise OnLButtonUp would take the release for
    // that of the opening click.
    m_ptOpened = CPoint(-1, -1);
    CZynBaseRibbonElement* under = HitTestElement(point);
    if (CZynRibbonButton* dropped = GetDroppedDown(); dropped && dropped != under)
        dropped->ClosePopupMenu();
    if (!IsWindow(hwnd))
        return;
    CZynBaseRibbonElement* pressed = nullptr;
    if (m_pCategory) {
        // The highlight is brought to the point first, as a press can come without a move before
        // it. This may call other code, hence the test of the window.
        m_pCategory->OnMouseMove(point);
        pressed = IsWindow(hwnd) ? m_pCategory->OnLButtonDown(point) : nullptr;
    } else if (m_pPanel) {
        m_pPanel->Highlight(TRUE, point);
        pressed = IsWindow(hwnd) ? m_pPanel->MouseButtonDown(point) : nullptr;
    }
    if (!IsWindow(hwnd) || !pressed)
        return;
    // A submenu opens without waiting.
    auto* button = DYNAMIC_DOWNCAST(CZynRibbonButton, pressed);
    const CZynRibbonBar* ribbon = pressed->GetOwnerRibbonBar();
    // The delay is a starting value that IsRepeatButton may change; 100 serves an element without
    // a ribbon.
    int delay = ribbon ? ribbon->m_nRepeatDelay : 100;
    // Only a press outside m_rectCommand opens the submenu. Inside it the press belongs to the
    // command of a split button.
    if (button && m_pPanel && m_pPanel->m_bMenuMode && button->HasMenu() && !button->IsDisabled() &&
        !button->IsDroppedDown() && !button->m_rectCommand.PtInRect(point)) {
        KillOpenTimer();
        button->ShowPopupMenu();
    } else if (pressed->IsRepeatButton(&delay)) {
        m_pRepeating = pressed;
        SetTimer(TimerRepeat, UINT(delay), nullptr);
    } else if (pressed->IsDragged()) {
        m_pDragged = pressed;
        // With the capture the moves keep coming when the mouse leaves the window, until
        // OnLButtonUp releases it.
        SetCapture();
    }
}

void CZynRibbonPanelMenuBar::OnLButtonUp(UINT, CPoint point)
{
    const HWND hwnd = m_hWnd;
    KillTimer(TimerRepeat);
    m_pRepeating = nullptr;
    if (m_ptOpened.x != -1)
        return; // of the click that has opened the popup
    if (std::exchange(m_pDragged, nullptr))
        ReleaseCapture();
    // Here a list with m_bOpenOnClick opens its submenus. The release is used up even if the
    // submenu is already open, so no command is sent.
    if (auto* button = m_bOpenOnClick ? DYNAMIC_DOWNCAST(CZynRibbonButton, HitTestElement(point)) : nullptr;
        button && button->HasMenu() && !button->IsDisabled() && !button->m_rectCommand.PtInRect(point)) {
        if (!button->IsDroppedDown())
            button->ShowPopupMenu();
        return;
    }
    if (m_pCategory)
        m_pCategory->OnLButtonUp(point);
    else if (m_pPanel)
        m_pPanel->MouseButtonUp(point);
    if (IsWindow(hwnd))
        Invalidate();
}

// The second of two quick presses counts like the first, unless the element makes more of it.
void CZynRibbonPanelMenuBar::OnLButtonDblClk(UINT flags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    if (ClosesByOwnerClick())
        if (CZynRibbonButton* dropped = GetDroppedDown())
            dropped->ClosePopupMenu();
    CZynBaseRibbonElement* under = IsWindow(hwnd) ? HitTestElement(point) : nullptr;
    // A repeat button is not asked, so that quick presses on it all count as single ones.
    if (under && !under->IsRepeatButton() && under->OnMouseDblClk(point))
        return;
    if (IsWindow(hwnd))
        OnLButtonDown(flags, point);
}

// TRUE means that the key is used up; on FALSE the popup window hands it to its base class.
BOOL CZynRibbonPanelMenuBar::OnKey(UINT key)
{
    const HWND hwnd = m_hWnd;
    // Holds for the last key only. OnDestroy passes it on, so the ribbon learns whether Escape
    // came last before the popup closed.
    m_bBackToKeyTips = key == VK_ESCAPE;
    if (key == VK_APPS || (key == VK_F10 && GetKeyState(VK_SHIFT) < 0)) {
        // The position (-1, -1) is the Windows convention for a context menu asked for by
        // keyboard.
        OnContextMenu(this, CPoint(-1, -1));
        return TRUE;
    }
    if (m_pRibbonBar && m_pRibbonBar->GetKeyTipLevel() >= 0 && m_pRibbonBar->ProcessKeyTipKey(key))
        return TRUE;
    if (m_pCategory) {
        // Tab closes the open list of an element with editable text and then goes on to the
        // category. With any other open menu the key is left to the caller.
        if (CZynBaseRibbonElement* dropped = key == VK_TAB ? m_pCategory->GetDroppedDown() : nullptr) {
            if (!dropped->HasEditableText())
                return FALSE;
            dropped->ClosePopupMenu();
            if (!IsWindow(hwnd))
                return TRUE;
        }
        if (CZynBaseRibbonElement* focused = m_pCategory->GetFocused(); focused && focused->OnProcessKey(key))
            return TRUE;
        // If the focused element destroyed the window, the key counts as used, and m_pCategory is
        // not touched any more.
        return !IsWindow(hwnd) || m_pCategory->OnKey(key);
    }
    return m_pPanel && m_pPanel->OnKey(key);
}
