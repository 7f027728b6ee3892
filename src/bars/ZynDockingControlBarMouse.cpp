// The mouse on a docking pane: its caption buttons, its scroll buttons, and the start of a drag.

#include "app/ZynWorkspace.h"
#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynDragFrameImpl.h"
#include "bars/docking/ZynSmartDockingManager.h"
#include "core/FramePlaces.h"
#include "core/ZynCommonTools.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynPopupMenu.h"

// Turns mouse messages on a docking pane into button presses, scrolling, docking toggles and the
// start of a floating drag. CaptionButtonFromPoint matches a screen point to a button, and
// HitTestCaptionButton keeps the result in m_nHotButton, on which the press and double-click
// handlers rely. A press copies that code to m_nPressedButton, and the release runs the click if
// the pointer is still over the same button. A press elsewhere can arm m_bPrepareToFloat, after
// which DragImmediately tears the pane off once the pointer has gone far enough. Handlers that may
// run foreign code keep the window handle first and test it before they go on.
constexpr UINT HitMenu = CZynCaptionButton::HitPin; // in panes this number is the docking menu's
constexpr UINT HitPin = CZynCaptionButton::HitMaximizePane;
constexpr UINT HitClose = CZynCaptionButton::HitClose;

static BOOL IsScrollButton(UINT hit)
{
    return hit >= CZynCaptionButton::HitScrollUp && hit <= CZynCaptionButton::HitScrollRight;
}

// Caption buttons are searched before scroll buttons, and a disabled one is found as well, unlike
// in CaptionButtonFromPoint.
CZynCaptionButton* CZynDockingControlBar::FindCaptionButton(UINT hit) const
{
    for (INT_PTR i = 0; i < m_arrButtons.GetSize(); ++i)
        if (auto* found = static_cast<CZynCaptionButton*>(m_arrButtons[i]); found->m_nHit == hit)
            return found;
    for (const CZynPaneScrollButton& button : m_scrollButtons)
        if (button.m_nHit == hit)
            return const_cast<CZynPaneScrollButton*>(&button);
    return nullptr;
}

CZynCaptionButton* CZynDockingControlBar::CaptionButtonFromPoint(CPoint point) const
{
    // Button rectangles are kept in window coordinates, while callers pass screen points. Disabled
    // caption buttons are skipped below; a scroll button has no such test, but an empty rectangle
    // can't contain a point.
    point = ScreenToWindow(point);
    for (INT_PTR i = 0; i < m_arrButtons.GetSize(); ++i)
        if (auto* found = static_cast<CZynCaptionButton*>(m_arrButtons[i]);
            found->m_bEnabled && found->GetRect().PtInRect(point))
            return found;
    for (const CZynPaneScrollButton& button : m_scrollButtons)
        if (button.GetRect().PtInRect(point))
            return const_cast<CZynPaneScrollButton*>(&button);
    return nullptr;
}

// --- Hit tests

int CZynDockingControlBar::HitTest(CPoint point, BOOL detectCaption) const
{
    // Means that the pane has no answer of its own; OnNcHitTest then asks the base class.
    constexpr int ByDefault = -2;
    CRect rect;
    GetWindowRect(rect);
    if (!rect.PtInRect(point))
        return HTNOWHERE;
    CZynDockManager* dockManager = GetDockSiteManager();
    // While the dock manager has updates locked, buttons are not reported and the point falls
    // through to the client and caption tests.
    if (!dockManager || !dockManager->IsUpdateLocked())
        if (CZynCaptionButton* button = CaptionButtonFromPoint(point))
            return int(button->m_nHit);
    CRect clientRect;
    GetClientRect(clientRect);
    ClientToScreen(clientRect);
    if (clientRect.PtInRect(point))
        return HTCLIENT;
    if (!IsDocked())
        return ByDefault;
    CRect captionRect = GetCaptionRect();
    // The strip of the upper scroll button counts as caption too. With a caption 20 high and a
    // button 12 high the zone is 32 high; a button without height adds nothing.
    captionRect.bottom += m_scrollButtons[ScrollUp].GetRect().Height();
    if (captionRect.PtInRect(ScreenToWindow(point)))
        return detectCaption ? HTCAPTION : HTCLIENT;
    return ByDefault;
}

LRESULT CZynDockingControlBar::OnNcHitTest(CPoint point)
{
    // The caption answers as client area, so that a drag goes on in client messages.
    int hit = HitTest(point, FALSE);
    return hit == -2 ? CZynControlBar::OnNcHitTest(point) : hit;
}

// --- Hot and pressed buttons

void CZynDockingControlBar::RedrawCaptionButton(CZynCaptionButton* button)
{
    if (!button || !GetSafeHwnd())
        return;
    // SendMessage paints before it returns, so the member holds this one rectangle just for that
    // paint. Left set, it would still be there at the next full paint of the frame.
    m_rectPartialPaint = button->GetRect();
    if (!m_rectPartialPaint.IsRectEmpty())
        SendMessage(WM_NCPAINT);
    m_rectPartialPaint.SetRectEmpty();
}

CZynCaptionButton* CZynDockingControlBar::HitTestCaptionButton(CPoint point)
{
    // With a menu open the hot button and the capture stay as they are.
    if (IsMenuOpen())
        return nullptr;
    CZynCaptionButton* button = CaptionButtonFromPoint(point);
    const UINT hit = button ? button->m_nHit : 0;
    // Moves within the same button change nothing here and so cause no repaint.
    if (hit != m_nHotButton) {
        CZynCaptionButton* old = FindCaptionButton(m_nHotButton);
        m_nHotButton = hit;
        if (old) {
            old->m_bHighlighted = FALSE;
            RedrawCaptionButton(old);
        }
        if (button) {
            // During a press no other button lights up: with the pin held down, the close button
            // stays plain under the pointer, and the pin lights again when the pointer comes back.
            button->m_bHighlighted = !m_nPressedButton || m_nPressedButton == hit;
            RedrawCaptionButton(button);
        }
    }
    // Only a captured mouse tells when it leaves the button, and brings the click as a client message.
    if (button && !m_bButtonCapture) {
        SetCapture();
        m_bButtonCapture = TRUE;
    } else if (!button && m_bButtonCapture && !m_nPressedButton) {
        // A pressed button keeps the capture while the pointer is away from it, so that the
        // release still arrives here.
        m_bButtonCapture = FALSE;
        if (GetCapture() == this)
            ReleaseCapture();
    }
    return button;
}

// Ends a press without running its click. OnLButtonUp runs the click itself afterwards; the
// context menu and cancel mode drop it.
void CZynDockingControlBar::ReleaseCaptionButton()
{
    CZynCaptionButton* pressed = FindCaptionButton(m_nPressedButton);
    CZynCaptionButton* hot = FindCaptionButton(m_nHotButton);
    // The buttons are looked up before their codes are cleared. The codes and the capture flag are
    // cleared before ReleaseCapture, which sends WM_CAPTURECHANGED at once: whatever runs in
    // answer finds no press under way.
    m_nPressedButton = m_nHotButton = 0;
    KillTimer(TimerScroll);
    if (m_bButtonCapture) {
        m_bButtonCapture = FALSE;
        if (GetCapture() == this)
            ReleaseCapture();
    }
    for (CZynCaptionButton* button : {pressed, hot})
        if (button) {
            button->m_bPushed = button->m_bHighlighted = FALSE;
            RedrawCaptionButton(button);
        }
}

void CZynDockingControlBar::OnNcMouseMove(UINT hitTest, CPoint point)
{
    HitTestCaptionButton(point);
    CZynControlBar::OnNcMouseMove(hitTest, point);
}

void CZynDockingControlBar::OnNcLButtonDown(UINT hitTest, CPoint point)
{
    // A press can come without a move before it, from a finger or when another window had the mouse.
    if (HitTestCaptionButton(point)) {
        // Non-client messages carry screen points, but OnLButtonDown takes client ones.
        ScreenToClient(&point);
        OnLButtonDown(MK_LBUTTON, point);
        return;
    }
    // On a docked pane the caption answers as HTCLIENT, so a press there comes through
    // OnLButtonDown instead.
    if (!IsDocked())
        CZynControlBar::OnNcLButtonDown(hitTest, point);
}

// A click on its caption leaves the user at the field where he was.
static void ActivatePane(CWnd& pane)
{
    if (const CWnd* focus = CWnd::GetFocus(); !focus || !pane.IsChild(focus))
        pane.SetFocus();
}

void CZynDockingControlBar::OnLButtonDown(UINT flags, CPoint point)
{
    // Moving the focus runs handlers that may destroy the pane, so the handle is kept where it can
    // be tested without touching the object.
    HWND hwnd = m_hWnd;
    if (CZynCaptionButton* button = FindCaptionButton(m_nHotButton)) {
        ActivatePane(*this);
        if (!::IsWindow(hwnd))
            return;
        m_nPressedButton = button->m_nHit;
        button->m_bPushed = button->m_bHighlighted = TRUE;
        RedrawCaptionButton(button);
        if (IsScrollButton(m_nPressedButton)) {
            // The first step is made at once by the next line and the timer stands for the
            // repeats; ReleaseCaptionButton stops it. It is set first because scrolling may
            // destroy the window.
            SetTimer(TimerScroll, m_nScrollRepeatInterval, nullptr);
            ScrollByButton(m_nPressedButton, FALSE);
        }
        return;
    }
    ActivatePane(*this);
    // Tabbed and auto-hidden panes take the focus but arm no drag here.
    if (!::IsWindow(hwnd) || IsAutoHideMode() || IsTabbed())
        return;
    m_bPrepareToFloat = CanFloat();
    CRect rect;
    GetWindowRect(rect);
    CPoint screenPoint = point;
    ClientToScreen(&screenPoint);
    m_bEntered = rect.PtInRect(screenPoint); // a quick hand is outside before it is seen to move
    CZynControlBar::OnLButtonDown(flags, point);
}

void CZynDockingControlBar::OnLButtonUp(UINT flags, CPoint point)
{
    if (!m_nPressedButton) {
        m_bPrepareToFloat = FALSE;
        CZynControlBar::OnLButtonUp(flags, point);
        return;
    }
    HWND hwnd = m_hWnd;
    // ReleaseCaptionButton clears the pressed code, so it is copied before. The pointer is then
    // tested afresh, and a release over another button or beside them runs no click.
    const UINT pressed = m_nPressedButton;
    CPoint screenPoint = point;
    ClientToScreen(&screenPoint);
    ReleaseCaptionButton();
    CZynCaptionButton* button = CaptionButtonFromPoint(screenPoint);
    if (button && button->m_nHit == pressed)
        OnClickCaptionButton(button);
    // The click may have closed the pane.
    if (::IsWindow(hwnd))
        Default();
}

// One value for every pane, since the second click can land on another one.
static DWORD thePinClicked = 0;

// The pane moves at the first click. The second one meets whatever has come there by then: the pin again, another
// button, the caption, or the pin of another pane.
static bool EndsDoubleClickOnPin()
{
    // Unsigned subtraction stays right when the tick count wraps: a click at 0xFFFFFF00 and one at
    // 0x64 are 0x164, or 356 ms, apart.
    return ::GetTickCount() - thePinClicked < ::GetDoubleClickTime();
}

void CZynDockingControlBar::OnClickCaptionButton(CZynCaptionButton* button)
{
    const UINT hit = button->m_nHit;
    if (EndsDoubleClickOnPin())
        return;
    if (hit == HitMenu) {
        if (!m_bCaptionMenuButton)
            return;
        HWND hwnd = m_hWnd;
        // The place is taken in screen coordinates before the menu opens. It hangs one pixel below
        // the button, from its right edge in a right-to-left layout.
        const CRect rect = FrameToScreen(*this, button->GetRect());
        BOOL rtl = (GetExStyle() & WS_EX_LAYOUTRTL) != 0;
        // The release has just cleared these flags; they are set again so that the button looks
        // pressed while the menu is up.
        button->m_bPushed = button->m_bHighlighted = TRUE;
        RedrawCaptionButton(button);
        ShowDockingContextMenu(CPoint(rtl ? rect.right : rect.left, rect.bottom + 1));
        if (!::IsWindow(hwnd))
            return;
        button = FindCaptionButton(hit);
        button->m_bPushed = button->m_bHighlighted = FALSE;
        RedrawCaptionButton(button);
    } else if (hit == HitPin) {
        // Stamped before the pane moves, so that the time the move takes counts towards the
        // double-click interval.
        thePinClicked = ::GetTickCount();
        OnClickPin();
    } else if (hit == HitClose) {
        CZynLibraryFrame* frame = CZynLibraryFrame::Of(GetTopLevelFrame());
        // The frame can refuse by returning FALSE; where there is no library frame the pane closes
        // without asking.
        if (!frame || frame->OnCloseControlBar(this))
            OnPressCloseButton();
    } else if (!IsScrollButton(hit)) {
        // Scroll buttons did their work at the press, so their release ends without effect.
        OnPressButton(hit);
    }
}

void CZynDockingControlBar::OnRButtonDown(UINT flags, CPoint point)
{
    HWND hwnd = m_hWnd;
    ActivatePane(*this);
    if (::IsWindow(hwnd))
        CZynControlBar::OnRButtonDown(flags, point);
}

void CZynDockingControlBar::OnContextMenu(CWnd* window, CPoint point)
{
    ReleaseCaptionButton();
    CZynControlBar::OnContextMenu(window, point);
}

void CZynDockingControlBar::OnCancelMode()
{
    ReleaseCaptionButton();
    m_bPrepareToFloat = FALSE;
    CZynControlBar::OnCancelMode();
}

// --- Scrolling

void CZynDockingControlBar::ApplyScrolling(WORD code)
{
    HWND hwnd = m_hWnd;
    const UINT oldButtons = ScrollButtonsState();
    ScrollContent(code);
    if (!::IsWindow(hwnd))
        return;
    // Bits 1 and 2 stand for up and down, 4 and 8 for the horizontal pair. At the top of long
    // content the state is 2; one line down makes it 3, and the frame is refreshed to show both
    // buttons.
    const UINT can = (CanScrollVertically(TRUE) ? 1u : 0) | (CanScrollVertically(FALSE) ? 2u : 0) |
                     (CanScrollHorizontally(TRUE) ? 4u : 0) | (CanScrollHorizontally(FALSE) ? 8u : 0);
    if (can != oldButtons)
        RefreshFrame();
}

void CZynDockingControlBar::ScrollByButton(UINT hit, BOOL toEnd)
{
    const WORD line = hit == CZynCaptionButton::HitScrollDown || hit == CZynCaptionButton::HitScrollRight;
    const WORD code = toEnd ? (line ? SB_BOTTOM : SB_TOP) : (line ? SB_LINEDOWN : SB_LINEUP);
    const BOOL vertical = hit == CZynCaptionButton::HitScrollUp || hit == CZynCaptionButton::HitScrollDown;
    // The vertical code goes into the high byte and the horizontal one into the low byte, with
    // 0xFF for the direction that doesn't move. One line down is 0x01FF, one line right is 0xFF01.
    ApplyScrolling(vertical ? WORD(code << 8 | 0xFF) : WORD(0xFF00 | code));
}

BOOL CZynDockingControlBar::OnMouseWheel(UINT flags, short zDelta, CPoint pt)
{
    if (IsMenuOpen())
        return TRUE;
    if (flags & (MK_SHIFT | MK_CONTROL))
        return FALSE;
    const BOOL up = CanScrollVertically(TRUE), down = CanScrollVertically(FALSE);
    if (!up && !down)
        return CZynControlBar::OnMouseWheel(flags, zDelta, pt);
    // The content is at its end in the wheel's direction. With m_bWheelUnderCursor the message
    // stops here; otherwise the base class gets it.
    if (zDelta > 0 ? !up : !down) {
        CZynWorkspace* workspace = GetWorkspace();
        return workspace && workspace->m_bWheelUnderCursor ? TRUE : CZynControlBar::OnMouseWheel(flags, zDelta, pt);
    }
    // The size of zDelta doesn't count: 120 and 360 both ask for one line.
    ScrollByButton(zDelta > 0 ? CZynCaptionButton::HitScrollUp : CZynCaptionButton::HitScrollDown, FALSE);
    return TRUE;
}

// --- Dragging

BOOL CZynDockingControlBar::EnterDragMode(BOOL setStartPoint)
{
    // PreTranslateMessage reads this flag to let Escape cancel the drag; CanChangeState clears it
    // when a drag asks to change the docking state.
    m_bCaptionDrag = TRUE;
    return CZynControlBar::EnterDragMode(setStartPoint);
}

BOOL CZynDockingControlBar::CanChangeState(CRect rect, int method)
{
    if (method == ZYN_DOCK_DRAG)
        m_bCaptionDrag = FALSE;
    return CZynControlBar::CanChangeState(rect, method);
}

void CZynDockingControlBar::OnMouseMove(UINT flags, CPoint point)
{
    if (GetDockingMode() & ZYN_DOCKING_IMMEDIATE) {
        DragImmediately(flags, point);
    } else if (m_bPrepareToFloat) {
        CZynControlBar::OnMouseMove(flags, point);
    } else {
        ClientToScreen(&point);
        HitTestCaptionButton(point);
    }
}

void CZynDockingControlBar::DragImmediately(UINT, CPoint)
{
    CPoint cursorPoint;
    GetCursorPos(&cursorPoint);
    const BOOL holds = GetCapture() == this;
    // A drag lives only while the recorded capture matches the real one and the primary button is
    // down. When either fails, it is called off. A capture taken for a caption button is left
    // alone.
    if (!m_bButtonCapture && (m_bCaptured != holds || !CZynCommonTools::IsPrimaryMouseButtonDown())) {
        if (holds)
            ReleaseCapture();
        m_bCaptured = m_bPrepareToFloat = FALSE;
        SetDragMode(FALSE);
        KillTimer(TimerScroll);
    }
    if (!m_bPrepareToFloat) {
        HitTestCaptionButton(cursorPoint);
        return;
    }

    CRect rect;
    GetWindowRect(rect);
    // Once set it stays set, so the pointer may leave the pane again before the drag distance is
    // reached.
    m_bEntered = m_bEntered || rect.PtInRect(cursorPoint);
    CSize offset = cursorPoint - m_pDragFrame->m_ptLast;
    m_pDragFrame->m_ptLast = cursorPoint;
    OffsetBarRect(offset.cx, offset.cy);
    CPoint startPoint = m_ptDragStart;
    ClientToScreen(&startPoint);
    if (!m_bEntered || !CZynCommonTools::IsDragDistanceExceeded(startPoint, cursorPoint))
        return;

    // Disarmed before the pane is detached, or a mouse move handled meanwhile could start the drag
    // a second time. The dock manager is fetched now because the pane is about to leave its place.
    m_bPrepareToFloat = m_bEntered = FALSE;
    HWND hwnd = m_hWnd;
    CZynDockManager* dockManager = GetDockSiteManager();
    if (CZynBaseTabWnd* tabWnd = IsTabbed() ? GetParentTabWnd() : nullptr) {
        tabWnd->DetachTab(CZynBaseTabWnd::ByDrag);
    } else {
        CRect floatRect = m_recentDockInfo.m_rectRecentFloat;
        if (m_bFloatAtWindowSize) {
            // The window rectangle is enlarged by the caption offset and the floating frame's
            // borders, so that the pane floats at about the size it had docked.
            floatRect = rect;
            floatRect.InflateRect(m_nCaptionOffset, m_nCaptionOffset);
            CZynMiniFrameWnd::AdjustRectForFrame(floatRect, this);
        }
        FloatControlBar(floatRect, ZYN_DOCK_DRAG, TRUE);
    }
    if (::IsWindow(hwnd))
        CZynCommonTools::RecalcFrameLayout(dockManager);
}

// Double-clicks act on the whole tabbed group where there is one; a pane that isn't tabbed, or has
// no tabbed parent, stands for itself.
CZynDockingControlBar* CZynDockingControlBar::GetTabOwner() const
{
    CZynDockingControlBar* owner = IsTabbed() ? GetParentTabbedBar() : nullptr;
    return owner ? owner : const_cast<CZynDockingControlBar*>(this);
}

void CZynDockingControlBar::OnLButtonDblClk(UINT flags, CPoint point)
{
    if (EndsDoubleClickOnPin())
        return;
    if (m_nHotButton) {
        if (IsScrollButton(m_nHotButton))
            ScrollByButton(m_nHotButton, TRUE);
        else
            OnLButtonDown(flags, point); // two quick clicks on a button are two clicks
        return;
    }
    if (IsAutoHideMode()) {
        Default();
        return;
    }
    CZynDockingControlBar* subject = GetTabOwner();
    // A floating pane goes back to where it was docked; the branches below handle a docked one.
    if (auto* miniFrame = DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, GetParentMiniFrame())) {
        OnBeforeToggleDocking();
        miniFrame->DockControlBarToRecentPos(subject);
        return;
    }
    if (!::IsWindow(subject->GetDefaultSliderWnd())) {
        OnBeforeToggleDocking();
        return;
    }
    auto* recentFrame = DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, subject->m_recentDockInfo.GetRecentMiniFrame());
    // The earlier floating frame is reused only if the pane still remembers a place in it;
    // otherwise the base class does the toggle.
    if (recentFrame && (subject->m_recentDockInfo.GetRecentContainer(FALSE) ||
                        subject->m_recentDockInfo.GetRecentTabContainer(FALSE))) {
        if (!CanChangeState(m_recentDockInfo.m_rectRecentFloat, ZYN_DOCK_RECENT))
            return;
        // The calls below may destroy the pane or the frame, so both handles are kept and tested.
        HWND hwnd = subject->m_hWnd, hwndFrame = recentFrame->m_hWnd;
        subject->OnBeforeToggleDocking();
        subject->UndockControlBar(FALSE);
        recentFrame->AddRecentControlBar(subject);
        if (::IsWindow(hwnd))
            subject->OnAfterFloat();
        if (::IsWindow(hwnd) && ::IsWindow(hwndFrame) && subject->CanFocus())
            recentFrame->SetFocus();
        return;
    }
    // The qualified name matters: a virtual call would lead back into this override for the same
    // double-click.
    subject->CZynControlBar::OnLButtonDblClk(flags, point);
}

BOOL CZynDockingControlBar::PreTranslateMessage(MSG* msg)
{
    if (msg->message == WM_KEYDOWN && msg->wParam == VK_ESCAPE) {
        CZynMiniFrameWnd* miniFrame = GetParentMiniFrame();
        CWnd* dragged = nullptr;
        if (m_bCaptionDrag && m_bCaptured)
            dragged = this;
        else if (miniFrame && miniFrame->IsInDrag())
            dragged = miniFrame;
        else if (CZynBaseTabbedBar* tabbedBar = GetParentTabbedBar(); tabbedBar && tabbedBar->IsInDragMode())
            dragged = tabbedBar;
        if (dragged) {
            // Posted, so that the drag is cancelled after this message has been dealt with. TRUE
            // keeps the Escape key from being dispatched any further.
            dragged->PostMessage(WM_CANCELMODE);
            return TRUE;
        }
    }
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->RelayEvent(msg);
    return CZynControlBar::PreTranslateMessage(msg);
}
