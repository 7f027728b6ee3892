// What lies under the mouse, and what becomes of it. Elements may rebuild the bar or destroy its window while they
// handle a click: the window's handle and m_bElementsChanged tell.
#include "core/HeldKeys.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/HostedWindows.h"
#include "ribbon/RibbonBarParts.h"
#include "ribbon/ToolTipRelay.h"
#include "ribbon/ZynRibbonCaptionMDITabs.h"
#include "theme/ZynVisualManager.h"

namespace
{

// A null element and an empty rectangle both hold nothing, so elements that are absent or not laid
// out can be passed in. PtInRect leaves out the right and bottom edges: of (0, 0, 10, 10) the
// point (9, 9) is inside and (10, 10) is not.
BOOL Holds(const CZynBaseRibbonElement* element, CPoint point)
{
    return element && element->GetRect().PtInRect(point);
}

CRect WithBorder(CRect rect)
{
    rect.InflateRect(1, 1);
    return rect;
}

}

// The first match wins, so the order of the tests is the order in which elements cover each other:
// main button, caption tabs, the rows of the bar, caption buttons, extras, context captions,
// category tabs and last the body of the active category. Null means that nothing there takes the
// mouse.
CZynBaseRibbonElement* CZynRibbonBar::HitTest(CPoint point, BOOL, BOOL checkCategory)
{
    // While the bar is collapsed, its other elements may still have rectangles from the last
    // layout, so nothing but the one button is asked.
    if (IsAutoHideCollapsed())
        return Holds(m_pAutoHideButton.get(), point) ? m_pAutoHideButton.get() : nullptr;

    if (m_pMainButton && !m_pMainButton->GetRect().IsRectEmpty()) {
        CRect rect = m_pMainButton->GetRect();
        if (!IsTabStyleMainButton())
            rect.left = rect.top = 0; // a round button is hit in the very corner, too
        // A disabled main button ends the search with null instead of letting it go on, so nothing
        // that lies under it is hit in its place.
        if (rect.PtInRect(point))
            return m_pMainButton->IsDisabled() ? nullptr : m_pMainButton;
    }
    // The rectangle is only the first sieve: the element's own HitTest names the part that is hit.
    // It may answer null, and then the search goes on with the next element.
    auto inside = [point](CZynBaseRibbonElement* element) {
        return Holds(element, point) ? element->HitTest(point) : nullptr;
    };
    if (CZynBaseRibbonElement* found = inside(m_pCaptionMDITabs))
        return found;
    if (m_bBackstageMode) {
        if (Holds(m_pBackstageCloseButton.get(), point))
            return m_pBackstageCloseButton.get();
    } else {
        for (CZynBaseRibbonElement* part : {static_cast<CZynBaseRibbonElement*>(m_pQAT.get()),
                                            static_cast<CZynBaseRibbonElement*>(m_pCaptionElements.get()),
                                            static_cast<CZynBaseRibbonElement*>(m_pTabElements.get()), m_pSearchBox})
            if (CZynBaseRibbonElement* found = inside(part))
                return found;
    }
    for (auto& button : m_captionButtons)
        if (Holds(button.get(), point))
            return button.get();
    for (INT_PTR i = 0; i < m_arExtraElements.GetSize(); ++i)
        if (CZynBaseRibbonElement* found = inside(m_arExtraElements[i]))
            return found;

    if (!m_pActiveCategory || (m_bBackstageMode && Theme().IsRibbonFlat()))
        return nullptr;
    if (GetContextCaptionsMode())
        for (const auto& caption : m_contextCaptions)
            if (Holds(caption.get(), point))
                return caption.get();
    // Tabs are found in a minimized bar, too; only the body of the category, asked below, needs
    // the bar to be open and out of the backstage.
    for (int i = 0; i < GetCategoryCount(); ++i)
        if (Holds(&m_arCategories[i]->GetTab(), point))
            return &m_arCategories[i]->GetTab();
    return checkCategory && !IsMinimized() && !m_bBackstageMode ? m_pActiveCategory->HitTest(point, TRUE) : nullptr;
}

// Where the frame can be taken.
CRect CZynRibbonBar::GetDragArea(BOOL startBackstage) const
{
    CRect area = m_rectCaption;
    // An empty caption stays empty, so a bar that draws no caption offers nothing to drag.
    // Otherwise the row of tabs may be added: a caption from 0 to 30 with tabs of 24 gives an area
    // down to 54.
    if (!area.IsRectEmpty() && (Theme().IsCaptionAreaDraggable() || (m_bBackstageMode && Theme().IsRibbonFlat()) ||
                                (startBackstage && m_bStartBackstageMode)))
        area.bottom += m_nTabsHeight;
    return area;
}

// Where a caption without an icon still opens the system menu.
BOOL CZynRibbonBar::IsOnSystemMenuCorner(CPoint point) const
{
    // The corner is a square as wide as the caption is high: with a caption from (0, 0) and 30
    // high, x and y must both be below 30. Left and top are not checked here.
    return m_rectFrameIcon.IsRectEmpty() && point.x - m_rectCaption.left < m_rectCaption.Height() &&
           point.y < m_rectCaption.bottom;
}

// A press goes through fixed stages: give back the focus, close an open menu, frame icon, then the
// element under the mouse, the caption or the active category. Each stage can run foreign code, so
// the guard is asked before a member is touched again.
void CZynRibbonBar::OnLButtonDown(UINT flags, CPoint point)
{
    CZynWindowGuard window(this);
    m_pClicked = HitTest(point);
    // Kept beside m_pClicked for OnLButtonDblClk: if that is null by then, this still tells a
    // first press on an element that has gone from a press on nothing.
    m_bElementClicked = m_pClicked != nullptr;
    m_bStrayClick = FALSE;
    HideKeyTips();
    // From an edit or the key tips the focus has come here. Who goes on with the mouse wants to type in the document.
    if (GetFocus() == this) {
        ribbon::GiveFocusBack(this);
        if (!window.IsAlive())
            return;
    }
    if (CZynBaseRibbonElement* open = GetDroppedDown()) {
        // Asked before the menu closes, because closing it may change the bar and so the answer.
        BOOL itself = HitTest(point) == open;
        open->ClosePopupMenu();
        if (!window.IsAlive() || itself) // a second press only closes what the first one opened
            return;
    }
    if (m_rectFrameIcon.PtInRect(point)) {
        CPoint corner(m_rectFrameIcon.left, m_rectFrameIcon.bottom);
        ClientToScreen(&corner);
        ShowSystemMenu(corner);
        return;
    }
    // Brings the highlight and m_bPressed up to date for this very point, since the last move may
    // have been seen elsewhere.
    OnMouseMove(flags, point);
    if (!window.IsAlive())
        return;

    if (const WeakRef<CZynBaseRibbonElement> element = HitTest(point)) {
        // Cleared right before the call, so that afterwards it speaks only of what this handler
        // did.
        m_bElementsChanged = FALSE;
        element->OnMouseButtonDown(point);
        if (!window.IsAlive())
            return;
        // After a rebuild the element may be gone or lie elsewhere. The press is dropped as a
        // whole, rather than kept for a button that no longer matches.
        if (m_bElementsChanged || !element) {
            ReleaseElements();
            return;
        }
        if (!IsKeyHeld(VK_LBUTTON)) { // a menu of its own has seen the button go up
            OnMouseMove(0, CPoint(-1, -1));
            return;
        }
        element->m_bPressed = TRUE;
        m_pPressed = element;
        RedrawElement(element);
        // Under a held button OnMouseMove lights nothing but m_pPressed. That has been set only
        // now, so the call further up could not do it.
        if (window.IsAlive() && m_pPressed && m_pHighlighted != m_pPressed)
            OnMouseMove(flags, point); // an open menu, which closed with this press, kept it from lighting up
        if (!window.IsAlive())
            return;
    } else if (GetDragArea().PtInRect(point)) {
        // The gaps between the caption buttons belong to them: a press there must not start to
        // move the frame.
        if (m_rectCaptionButtons.PtInRect(point))
            return;
        CPoint screen = point;
        ClientToScreen(&screen);
        if (IsOnSystemMenuCorner(point)) {
            CPoint corner(m_rectCaption.left, m_rectCaption.bottom);
            ClientToScreen(&corner);
            ShowSystemMenu(corner);
        } else if (CFrameWnd* frame = GetFrame()) {
            // By default the frame now runs the system's move loop, and the call returns only when
            // that ends. The bar may be gone by then, so nothing follows but the return.
            frame->SendMessage(WM_NCLBUTTONDOWN, HTCAPTION, MAKELPARAM(screen.x, screen.y));
        }
        return;
    } else if (m_pActiveCategory && !IsMinimized() && !m_bBackstageMode) {
        m_bElementsChanged = FALSE;
        CZynBaseRibbonElement* pressed = m_pActiveCategory->OnLButtonDown(point);
        if (!window.IsAlive())
            return;
        // A pointer that the category returned from before a rebuild may no longer be valid, so it
        // is not kept.
        m_pPressed = m_bElementsChanged ? nullptr : pressed;
    }
    if (!m_pPressed)
        return;
    StartRepeating();
    // With the capture, a dragged element gets its moves from outside the bar as well.
    // OnMouseLeave then leaves the press alone, and OnLButtonUp frees the capture.
    if (m_pPressed->IsDragged())
        SetCapture();
}

void CZynRibbonBar::StartRepeating()
{
    // Starts as the delay of the bar; IsRepeatButton gets its address and so can put in another.
    // m_pPressed must be set when this method is called.
    int delay = m_nRepeatDelay;
    if (!m_pPressed->IsRepeatButton(&delay))
        return;
    m_bRepeating = TRUE;
    SetTimer(RepeatTimer, UINT(delay), nullptr);
}

void CZynRibbonBar::StopRepeating()
{
    // The flag makes a second call harmless, and it is cleared even if there is no window whose
    // timer could be killed.
    if (std::exchange(m_bRepeating, FALSE) && GetSafeHwnd())
        KillTimer(RepeatTimer);
}

void CZynRibbonBar::OnLButtonUp(UINT flags, CPoint point)
{
    CZynWindowGuard window(this);
    StopRepeating();
    if (::GetCapture() == m_hWnd)
        ReleaseCapture();
    m_bElementsChanged = FALSE;
    // This release belongs to a second press that OnLButtonDblClk turned down. Passing it on would
    // click an element on which no press was begun.
    if (std::exchange(m_bStrayClick, FALSE))
        return;
    // The release goes to what lies under the mouse now, which need not be m_pPressed. m_bPressed
    // is cleared only after the call, so the element can still see there whether it was down.
    if (const WeakRef<CZynBaseRibbonElement> element = HitTest(point)) {
        element->OnMouseButtonUp(point);
        if (!window.IsAlive())
            return;
        if (m_bElementsChanged || !element) {
            ReleaseElements();
            return;
        }
        element->m_bPressed = FALSE;
    }
    if (m_pActiveCategory && !IsMinimized()) {
        m_pActiveCategory->OnLButtonUp(point);
        if (!window.IsAlive())
            return;
    }
    // This empties m_pPressed as well, so the block below finds nothing to redraw.
    if (m_bElementsChanged)
        ReleaseElements();
    if (const WeakRef<CZynBaseRibbonElement> pressed = std::exchange(m_pPressed, nullptr)) {
        pressed->m_bPressed = FALSE;
        RedrawElement(pressed);
        if (!window.IsAlive())
            return;
    }
    // The position is read anew, because the handlers above may have taken a while and the mouse
    // may have moved on since the message.
    CPoint cursor;
    ::GetCursorPos(&cursor);
    ScreenToClient(&cursor);
    OnMouseMove(flags, cursor);
}

// Windows sends this in place of the second WM_LBUTTONDOWN, so OnLButtonDown has not run for this
// press. A release follows here, too.
void CZynRibbonBar::OnLButtonDblClk(UINT, CPoint point)
{
    CZynBaseRibbonElement* element = HitTest(point);
    // Both presses must have met the same thing. If the first one hit an element and the bar
    // changed under the mouse, the second is stray, and m_bStrayClick makes OnLButtonUp skip its
    // release.
    m_bStrayClick = element != m_pClicked || (!element && m_bElementClicked);
    if (m_bStrayClick)
        return;
    // A context caption is left to the code below, where a double click on it counts as one on the
    // frame's caption.
    if (element && !element->IsKindOf(RUNTIME_CLASS(CZynRibbonContextCaption))) {
        element->OnMouseDblClk(point);
        return;
    }
    if (!element && !GetDragArea(FALSE).PtInRect(point)) {
        // The second press on a button of a panel is a press like the first.
        if (m_pActiveCategory && !IsMinimized() && !m_bBackstageMode && m_pActiveCategory->GetRect().PtInRect(point))
            OnLButtonDown(0, point);
        return;
    }
    if (m_rectCaptionButtons.PtInRect(point) || IsAutoHideCollapsed())
        return;
    // By default HTSYSMENU closes the frame and HTCAPTION maximizes or restores it, so the icon
    // has to be told from the rest of the caption.
    BOOL onIcon = m_rectFrameIcon.PtInRect(point) || IsOnSystemMenuCorner(point);
    CloseAllPopupMenus();
    if (CFrameWnd* frame = GetFrame())
        frame->SendMessage(WM_NCLBUTTONDBLCLK, onIcon ? HTSYSMENU : HTCAPTION, MAKELPARAM(point.x, point.y));
}

// Keeps at most one element lit, m_pHighlighted, and passes moves on to it. The point (-1, -1)
// stands for nowhere: it puts out the light without hit testing, which OnLButtonDown and
// OnMouseLeave use.
void CZynRibbonBar::OnMouseMove(UINT, CPoint point)
{
    const CPoint nowhere(-1, -1);
    CZynWindowGuard window(this);
    if (point != nowhere) {
        // TME_LEAVE holds for one leave only. The flag saves asking at each move, and OnMouseLeave
        // clears it so that the next move asks again.
        if (!m_bTracked) {
            m_bTracked = TRUE;
            TRACKMOUSEEVENT track{sizeof(track), TME_LEAVE, m_hWnd, 0};
            SystemInfo().TrackMouseEvent(&track);
        }
        // The button went up where the bar did not hear of it. The element loses its pressed look,
        // while m_pPressed itself stays set.
        if (m_pPressed && !IsKeyHeld(VK_LBUTTON) && m_pPressed->m_bPressed) {
            m_pPressed->m_bPressed = FALSE;
            RedrawElement(m_pPressed);
        }
        // A drag takes all moves for itself: until it ends, no other element lights up and no
        // tooltip starts.
        if (m_pPressed && m_pPressed->IsDragged()) {
            m_pPressed->OnMouseMoveOver(point);
            return;
        }
    }

    const WeakRef<CZynBaseRibbonElement> hit = point == nowhere ? nullptr : HitTest(point);
    if (hit != m_pHighlighted) {
        // The member is emptied before OnHighlight runs, so a nested call from there does not put
        // out the same element twice.
        if (const WeakRef<CZynBaseRibbonElement> old = std::exchange(m_pHighlighted, nullptr)) {
            old->m_bHighlighted = FALSE;
            InvalidateRect(WithBorder(old->GetRect()), FALSE);
            old->OnHighlight(FALSE);
            if (!window.IsAlive())
                return;
        }
        // While the button is held, nothing but the pressed element may light up; sliding off it
        // over its neighbours leaves them dark, and coming back lights it again.
        if (hit && (!IsKeyHeld(VK_LBUTTON) || hit == m_pPressed)) {
            m_pHighlighted = hit;
            hit->m_bHighlighted = TRUE;
            InvalidateRect(WithBorder(hit->GetRect()), FALSE);
            hit->OnHighlight(TRUE);
            if (hit)
                hit->OnMouseMoveOver(point);
        }
        if (!window.IsAlive())
            return;
        UpdateWindow();
    } else if (hit) {
        if (!std::exchange(hit->m_bHighlighted, TRUE)) // its command has ended that
            InvalidateRect(WithBorder(hit->GetRect()), FALSE);
        hit->OnMouseMoveOver(point);
    }
    if (window.IsAlive() && m_pActiveCategory && !m_pActiveCategory->GetPopup())
        m_pActiveCategory->OnMouseMove(point);
    if (window.IsAlive())
        RestartToolTip(point);
}

LRESULT CZynRibbonBar::OnMouseLeave(WPARAM, LPARAM)
{
    CPoint cursor;
    ::GetCursorPos(&cursor);
    const HWND under = ::WindowFromPoint(cursor); // a popup may lie over the bar, and nobody tells when it goes
    m_bTracked = FALSE;
    // The mouse is still over the bar or a window in it, such as an edit, so highlight and press
    // stay as they are.
    if (under == m_hWnd || ::IsChild(m_hWnd, under))
        return 0;
    const CZynWindowGuard window(this);
    OnMouseMove(0, CPoint(-1, -1));
    if (window.IsAlive() && ::GetCapture() != m_hWnd) { // the button goes up elsewhere, and nobody tells
        StopRepeating();
        ReleaseElements();
    }
    return 0;
}

void CZynRibbonBar::OnCancelMode()
{
    CZynControlBar::OnCancelMode();
    OnCancelModeRibbon();
}

void CZynRibbonBar::OnCancelModeRibbon()
{
    // Timer flag and elements are reset even without a window; only what follows the check below
    // needs a handle.
    StopRepeating();
    m_bTracked = FALSE;
    if (m_pActiveCategory)
        m_pActiveCategory->OnCancelMode();
    ReleaseElements();
    if (!GetSafeHwnd())
        return;
    KillTimer(KeyTipTimer);
    m_bAltPressPending = FALSE;
    HideKeyTips();
}

void CZynRibbonBar::ReleaseElements()
{
    // Both members are emptied before the first redraw, so code that runs from there finds neither
    // set. One element may stand in both; it is then simply cleared twice. Unlike OnMouseMove,
    // this does not call OnHighlight.
    for (const WeakRef<CZynBaseRibbonElement>& element :
         {std::exchange(m_pHighlighted, nullptr), std::exchange(m_pPressed, nullptr)}) {
        if (!element)
            continue;
        element->m_bHighlighted = element->m_bPressed = FALSE;
        RedrawElement(element);
    }
}

void CZynRibbonBar::ResetMouseState()
{
    OnCancelModeRibbon();
}

BOOL CZynRibbonBar::OnMouseWheel(UINT, short delta, CPoint point)
{
    CWnd* focus = CWnd::GetFocus();
    CRect window;
    GetWindowRect(window);
    // FALSE leaves the wheel to others: to an open menu, to a child window with the focus, or to
    // whatever lies under a mouse outside the bar. The point is in screen coordinates, like the
    // window rectangle.
    if (CZynPopupMenu::GetActiveMenu() || !m_pActiveCategory || IsMinimized() || m_bBackstageMode ||
        m_nKeyTipLevel >= 0 || (focus && focus != this && IsChild(focus)) || !window.PtInRect(point))
        return FALSE;
    BOOL back = delta > 0;
    // Scrolling comes first. Only a category that cannot go further in this direction lets the
    // wheel change the tab.
    if (m_pActiveCategory->CanScroll(back))
        return m_pActiveCategory->ScrollHorizontally(back);
    Categories list;
    GetCategoriesInOrder(list);
    INT_PTR index = 0;
    while (index < list.GetSize() && list[index] != m_pActiveCategory)
        ++index;
    // Takes the nearest category that is shown and has a tab. With the second of three active,
    // index is 1, so back tries 0 and forward tries 2. However large the delta, one message moves
    // one tab at most.
    for (index += back ? -1 : 1; index >= 0 && index < list.GetSize(); index += back ? -1 : 1)
        if (IsCategoryShown(list[index]) && !list[index]->GetTab().GetRect().IsRectEmpty())
            return SetActiveCategory(list[index]);
    // At either end the wheel is used up without effect.
    return TRUE;
}

void CZynRibbonBar::OnTimer(UINT_PTR id)
{
    if (id == KeyTipTimer) {
        OnKeyTipTimer();
        return;
    }
    if (id != RepeatTimer) {
        CZynControlBar::OnTimer(id);
        return;
    }
    CPoint cursor;
    ::GetCursorPos(&cursor);
    ScreenToClient(&cursor);
    CZynWindowGuard window(this);
    // With the mouse off the pressed element the timer runs on without a tick, so repeating
    // resumes when it comes back. It stops when nothing is pressed or when OnRepeatTick returns
    // FALSE.
    if ((!m_pPressed || (Holds(m_pPressed, cursor) && !m_pPressed->OnRepeatTick())) && window.IsAlive())
        StopRepeating();
}

// --- Tooltips

// The whole bar is one tool, but each element has a tip of its own.
void CZynRibbonBar::RestartToolTip(CPoint point)
{
    // Kept as a bare address that is compared and never followed, so it does no harm if the
    // element is deleted meanwhile.
    const void* element = HitTest(point, TRUE, TRUE);
    if (std::exchange(m_pToolTipElement, element) == element || !m_pToolTip || !m_pToolTip->GetSafeHwnd())
        return;
    m_pToolTip->Pop();
    // A tooltip that has been popped waits for a mouse move before it starts its delay again. This
    // one is made up for it, so that the new element's tip appears even if the mouse now rests.
    MSG move{};
    move.hwnd = m_hWnd;
    move.message = WM_MOUSEMOVE;
    move.lParam = MAKELPARAM(point.x, point.y);
    m_pToolTip->RelayEvent(&move);
}

void CZynRibbonBar::HideToolTip()
{
    if (m_pToolTip && m_pToolTip->GetSafeHwnd())
        m_pToolTip->Pop();
}

BOOL CZynRibbonBar::OnToolTipNeedText(UINT, NMHDR* header, LRESULT* result)
{
    if (!m_pToolTip || header->hwndFrom != m_pToolTip->GetSafeHwnd())
        return FALSE;
    // TRUE without a text marks the request as handled, and a tip that has no text is not shown.
    if (!m_bToolTips || !IsWindowEnabled() || CZynPopupMenu::GetActiveMenu())
        return TRUE;
    CPoint cursor;
    ::GetCursorPos(&cursor);
    ScreenToClient(&cursor);
    CZynBaseRibbonElement* element = HitTest(cursor, TRUE, TRUE);
    if (!element)
        return TRUE;
    // Static because the control reads the text through the pointer after this handler has
    // returned.
    static CString text;
    text = element->GetToolTipText();
    if (text.IsEmpty())
        return TRUE;

    CPoint position(-1, -1);
    if (!m_bInDialogBar && element->IsInsideCategory()) { // below the ribbon, so that nothing of it is covered
        CRect window;
        GetWindowRect(window);
        position = CPoint(element->GetRect().left, 0);
        // Only x is wanted from this; y is replaced by the line just below the window, so a window
        // that ends at 160 puts the tip at 161.
        ClientToScreen(&position);
        position.y = window.bottom + 1;
    }
    // Must come before OnPrepareToolTip, which reads the command set here to decide on the footer.
    SetToolTipFooterCommand(element);
    OnPrepareToolTip(m_pToolTip, element, position);
    reinterpret_cast<TOOLTIPTEXTW*>(header)->lpszText = const_cast<LPTSTR>(LPCTSTR(text));
    *result = 0;
    return TRUE;
}

CZynRibbonButton* CZynRibbonBar::GetToolTipButton()
{
    CPoint cursor;
    ::GetCursorPos(&cursor);
    ScreenToClient(&cursor);
    auto* button = DYNAMIC_DOWNCAST(CZynRibbonButton, HitTest(cursor, TRUE, TRUE));
    // The button must still be the one that the tip was started for. Otherwise the mouse has moved
    // on, and the tip would show the image of another command.
    return button && button == m_pToolTipElement && !button->IsCaptionButton() && button->HasImage(TRUE) ? button
                                                                                                         : nullptr;
}

LRESULT CZynRibbonBar::OnGetToolTipImageSize(WPARAM, LPARAM lParam)
{
    CZynRibbonButton* button = GetToolTipButton();
    BOOL large;
    CSize size = button ? button->GetCurrentImageSize(large) : CSize(0, 0);
    // FALSE tells the tooltip that there is no image, and the caller's SIZE is left untouched.
    if (size.cx <= 0 || size.cy <= 0)
        return FALSE;
    *reinterpret_cast<SIZE*>(lParam) = size;
    return TRUE;
}

LRESULT CZynRibbonBar::OnDrawToolTipImage(WPARAM wParam, LPARAM lParam)
{
    CZynRibbonButton* button = GetToolTipButton();
    if (button)
        button->DrawTooltipImage(CDC::FromHandle(HDC(wParam)), *reinterpret_cast<RECT*>(lParam));
    return button != nullptr;
}

BOOL CZynRibbonBar::PreTranslateMessage(MSG* msg)
{
    ribbon::RelayToToolTip(m_pToolTip, this, msg);
    if (msg->message == WM_LBUTTONDOWN) {
        Elements elements;
        CollectVisible(elements);
        ribbon::LeaveEditOnClick(elements, msg);
    }
    if (msg->message == WM_KEYDOWN && PreTranslateKey(msg))
        return TRUE;
    // The tabs only get to see these buttons; the message still goes on to the base class.
    if ((msg->message == WM_RBUTTONDOWN || msg->message == WM_MBUTTONDOWN) && msg->hwnd == m_hWnd)
        if (auto* tabs = DYNAMIC_DOWNCAST(CZynRibbonCaptionMDITabs, m_pCaptionMDITabs))
            tabs->OnOtherButtonDown(msg->message, CPoint(msg->lParam));
    return CZynControlBar::PreTranslateMessage(msg);
}
