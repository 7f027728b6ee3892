// How the user moves, docks and closes a floating frame.

#include "bars/ZynCaptionButton.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/DockingTools.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynSmartDockingManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"

namespace
{

// Turns mouse, keyboard and timer messages of a floating frame into button presses, drags, docking
// and closing. A press either holds a caption button or calls EnterDragMode; OnMouseMove then
// feeds DragTo, and OnLButtonUp finishes with DropOnButton, DropAsTabbedDocument or
// DockControlBarOnDrop. Between messages a drag lives in m_bInDrag, m_dragFrame and the mouse
// capture, which EndDrag and CancelDrag take down again. Docking and calls to other windows can
// destroy the frame, so handlers keep its handle in a local variable and test it before they touch
// members again. Tearing off a menu is separate and runs a message loop of its own.
CPoint CursorPos()
{
    CPoint point;
    ::GetCursorPos(&point);
    return point;
}

// Where the user worked when he pressed a caption button.
HWND theActiveBeforePress;

} // namespace

// --- The mouse

void CZynMiniFrameWnd::OnLButtonDown(UINT flags, CPoint point)
{
    if (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu())
        menu->SendMessage(WM_CLOSE);
    m_bMoved = FALSE;
    // Activating the window runs other handlers, which may destroy the frame; the guard tells so
    // without reading a member.
    const CZynWindowGuard guard(this);
    // Must be read before SetActiveWindow, since DropOnButton gives the activation back to this
    // window if the press is called off.
    theActiveBeforePress = ::GetActiveWindow();
    if (!GetHostedToolBar())
        SetActiveWindow(); // the press doesn't where a hot button has the mouse
    if (!guard.IsAlive())
        return;
    // The tracked hot button decides, not the point. A disabled button is never hot, so a press on
    // it starts a drag like one on the bare caption.
    if (CZynCaptionButton* button = FindCaptionButton(m_nHotButton)) {
        m_nPressedButton = m_nHotButton;
        button->m_bPushed = TRUE;
        RedrawCaptionButton(button);
        CWnd::OnLButtonDown(flags, point);
        return;
    }
    EnterDragMode(nullptr);
    // Notes the place before the drag has moved anything; OnChar puts it back into the bar's
    // docking information on Escape.
    StoreRecentFloatingState();
    if (!GetHostedToolBar())
        SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    CWnd::OnLButtonDown(flags, point);
}

// Does nothing when a drag is already under way. The frame takes over captureOwner: OnCapture
// destroys that window when the drag ends, and the first one given is kept until then.
void CZynMiniFrameWnd::EnterDragMode(CWnd* captureOwner)
{
    if (m_bInDrag)
        return;
    SetCapture();
    if (!m_hwndCaptureOwner)
        m_hwndCaptureOwner = AfxGetSafeHwnd(captureOwner);
    m_bInDrag = TRUE;
    OnCapture(TRUE);
    m_dragFrame.ResetState();
    // All start at the same point: m_ptLast tells whether the mouse has moved at all,
    // m_ptDragStart is what MoveWithCursor measures its distance from.
    m_ptDragStart = m_ptLast = m_dragFrame.m_ptLast = CursorPos();
    // True only for immediate docking without smart docking: with both bits set the masked value
    // differs from ZYN_DOCKING_IMMEDIATE.
    if ((GetDockingMode() & (ZYN_DOCKING_IMMEDIATE | ZYN_DOCKING_SMART)) == ZYN_DOCKING_IMMEDIATE)
        ::SetCursor(CZynCommonTools::GetSizeAllCursor(this));
    if (CZynDockManager* dockManager = GetDockManager())
        dockManager->SortMiniFramesByZOrder();
}

void CZynMiniFrameWnd::OnCapture(BOOL captured)
{
    if (CZynControlBar* bar = GetHostedBar())
        bar->SetDragMode(captured);
    if (captured)
        return;
    // By now another pane may be the hosted one: the one that got the focus.
    for (CWnd* child = GetWindow(GW_CHILD); child; child = child->GetWindow(GW_HWNDNEXT))
        if (auto* bar = DYNAMIC_DOWNCAST(CZynControlBar, child))
            bar->SetDragMode(FALSE);
    // The member is cleared before the window is destroyed, so a nested call finds nothing left to
    // destroy.
    if (HWND hwnd = std::exchange(m_hwndCaptureOwner, nullptr); ::IsWindow(hwnd))
        ::DestroyWindow(hwnd);
}

void CZynMiniFrameWnd::EndDrag()
{
    if (!m_bInDrag)
        return;
    // Cleared before the capture is released, so that a call coming back from ReleaseCapture
    // returns at once. Capture that another window holds by now is left to it.
    m_bInDrag = FALSE;
    if (GetCapture() == this)
        ReleaseCapture();
    OnCapture(FALSE);
}

void CZynMiniFrameWnd::StoreRecentFloatingState()
{
    // A maximized frame stores the rectangle it will be restored to, not the one it fills now.
    if (IsMaximized())
        m_rectRecentFloat = m_rectRestore;
    else
        GetWindowRect(m_rectRecentFloat);
    if (CZynControlBar* bar = GetHostedBar())
        bar->m_recentDockInfo.m_rectRecentFloat = m_rectRecentFloat;
}

void CZynMiniFrameWnd::OnMouseMove(UINT flags, CPoint point)
{
    // The flag is cleared by the first move in any case, but that move is ignored only if the
    // cursor is still where it was.
    if (std::exchange(m_bSkipMouseMove, FALSE) && CursorPos() == m_ptLast)
        return; // the frame came under the mouse, not the mouse over it
    if (!m_bInDrag) {
        OnTrackCaptionButtons(CursorPos());
        CWnd::OnMouseMove(flags, point);
        return;
    }
    const CPoint cursorPoint = CursorPos();
    const BOOL moved = cursorPoint != m_ptLast;
    // The first move of a maximized frame only restores it. Setting m_ptLast keeps another message
    // from the same place from counting as a move.
    if (moved && IsMaximized()) {
        Restore();
        m_ptLast = cursorPoint;
        return;
    }
    // Windows also sends WM_MOUSEMOVE when the mouse has stayed still. Waiting for a real move
    // keeps a plain click from starting smart docking, and OnLButtonUp docks only if m_bMoved is
    // set.
    if (!m_bMoved) {
        if (!moved)
            return;
        m_bMoved = TRUE;
        CZynDockManager* dockManager = GetDockManager();
        const CZynDockingControlBar* pane = GetFirstPane();
        if (dockManager && pane && pane->GetEnabledAlignment() && (GetDockingMode() & ZYN_DOCKING_SMART)) {
            if (CZynSmartDockingManager* smartDocking = dockManager->GetSmartDockingManager()) {
                // The bounds are passed before Start, for a pane that may be docked and in smart
                // mode only.
                smartDocking->OnPosChange(dockManager->GetInnerBounds());
                smartDocking->Start(this);
            }
        }
    }
    CZynValueScope hint(m_bSmartDockingHint, TRUE);
    DragTo(cursorPoint);
}

// Shows where a drop would go, or moves the frame. Over a marker or a place for tabs the frame
// stays where it is; otherwise it follows the cursor.
void CZynMiniFrameWnd::DragTo(CPoint point)
{
    const HWND hwnd = m_hWnd;
    const int mode = GetDockingMode();
    CZynDockManager* dockManager = GetDockManager();
    CZynSmartDockingManager* smartDocking = dockManager ? dockManager->GetActiveSmartDocking() : nullptr;
    if (smartDocking)
        smartDocking->OnMouseMove(point);
    // Without immediate docking the frame itself stays put during the drag and only its outline
    // moves; DockControlBarOnDrop places the frame at the end.
    if (!(mode & ZYN_DOCKING_IMMEDIATE)) {
        m_dragFrame.MoveDragFrame();
        return;
    }

    BOOL tabShown = FALSE;
    if (smartDocking && !IsDockingHeldBack()) {
        tabShown = ShowSmartPlaces(point, dockManager);
        smartDocking->OnMouseMove(point); // the markers may have come under the mouse
        if (smartDocking->m_nHighlighted != CZynSmartDockingManager::None) {
            // The marker under the mouse tells where the pane goes; the frame waits.
            const CPoint startPoint = m_ptDragStart;
            m_dragFrame.MoveDragFrame();
            // Keeps the distance travelled over the marker. If the drag started at x 100 and the
            // mouse leaves the marker at 320, the frame then moves by 220 and is under the cursor
            // again.
            m_ptDragStart = startPoint;
            return;
        }
    }
    if (tabShown)
        return;
    // No tab is offered at this point, so what an earlier move has shown is taken back before the
    // frame moves.
    m_dragFrame.RemoveTabPreDocking(m_dragFrame.m_pTargetBar);
    if (smartDocking)
        smartDocking->HidePlace();
    MoveWithCursor(point);
    // Moving can end with the frame destroyed, so the handle saved at the start is tested first.
    if (::IsWindow(hwnd) && !(mode & ZYN_DOCKING_SMART))
        ::SetCursor(CZynCommonTools::GetSizeAllCursor(this));
}

// Places the markers over the pane under the mouse. TRUE: a drop would make tabs, and the target shows that.
BOOL CZynMiniFrameWnd::ShowSmartPlaces(CPoint point, CZynDockManager* dockManager)
{
    // Not tested for null: DragTo calls this only while smart docking is active.
    CZynSmartDockingManager* smartDocking = dockManager->GetActiveSmartDocking();
    CZynDockingControlBar* pane = GetFirstPane();
    if (!pane)
        return FALSE;
    const DWORD alignments = pane->GetEnabledAlignment();
    const BOOL floatMulti = CZynCommonTools::IsFloatMulti(this);
    // Tabs need another pane that can be attached, a frame that can be attached as well, and
    // exactly the same enabled alignments; sharing some of them is not enough.
    const auto matches = [&](CZynDockingControlBar* target) {
        return target && target != pane && target->CanBeAttached() && CanBeAttached() &&
               target->GetEnabledAlignment() == alignments && CanBeDockedTo(target);
    };

    // Other floating frames are looked at first. Their caption takes tabs only if they show a
    // single bar, as then it stands for that one pane.
    CZynMiniFrameWnd* other = dockManager->MiniFrameFromPoint(point, this);
    if (other && other->GetVisibleBarCount() == 1 && floatMulti && matches(other->GetFirstPane()) &&
        other->HitTest(point, TRUE) == HTCAPTION) {
        // The central markers are hidden here because the target itself shows the new tab.
        smartDocking->ShowCentralGroup(FALSE);
        m_dragFrame.SetTarget(other->GetFirstPane());
        return TRUE;
    }

    auto* target = static_cast<CZynDockingControlBar*>(dockManager->BarFromPoint(
        point, CZynDockManager::m_nSensitivity, TRUE, RUNTIME_CLASS(CZynDockingControlBar), TRUE, pane));
    const BOOL targetFloats = target && target->GetParentMiniFrame(TRUE);
    // Without multiple panes in a floating frame, a pane that floats is no target at all.
    if (targetFloats && !floatMulti)
        target = nullptr;
    if (matches(target)) {
        CRect topRect, bottomRect;
        target->GetTabArea(topRect, bottomRect);
        // A drop makes tabs on the target's caption or on either of its tab strips; elsewhere over
        // the pane the markers decide.
        if (target->HitTest(point, TRUE) == HTCAPTION || topRect.PtInRect(point) || bottomRect.PtInRect(point)) {
            smartDocking->ShowCentralGroup(FALSE);
            m_dragFrame.SetTarget(target);
            return TRUE;
        }
    }

    smartDocking->ShowCentralGroup(TRUE, alignments);
    // A docked target must lie on a side where the dragged pane may dock too; a floating one has
    // no side to compare.
    if (target && CanBeDockedTo(target) && (targetFloats || (target->GetCurrentAlignment() & alignments))) {
        CRect rect;
        target->GetWindowRect(rect);
        smartDocking->MoveCentralGroup(rect, matches(target), alignments);
        return FALSE;
    }
    // With no pane to dock to, the markers go over the dock site's client area, if the mouse is in
    // it.
    CRect rect = dockManager->GetClientBounds();
    dockManager->GetDockSite()->ClientToScreen(rect);
    if (rect.PtInRect(point))
        smartDocking->MoveCentralGroup(rect, pane->GetMDITabHost() != nullptr, alignments); // as a document
    return FALSE;
}

BOOL CZynMiniFrameWnd::CanMoveWithCursor()
{
    // The library frame can refuse a move, and without one the frame doesn't move either.
    CZynLibraryFrame* frame = CZynLibraryFrame::Of(GetDockSite());
    return frame && frame->OnMoveMiniFrame(this);
}

void CZynMiniFrameWnd::MoveWithCursor(CPoint point)
{
    const HWND hwnd = m_hWnd;
    // The order counts: asking the library frame may dock the pane or end the drag, so the handle
    // is tested next, and m_bInDrag is read only when the window still exists.
    if (!CanMoveWithCursor() || !::IsWindow(hwnd) || !m_bInDrag)
        return;
    CRect rect;
    GetWindowRect(rect);
    // Moves by the distance since the last step. With the left edge at 200, the start at 100 and
    // the cursor at 130, it goes to 230, and 130 becomes the new start.
    rect.OffsetRect(point - m_ptDragStart);
    m_ptDragStart = m_dragFrame.m_ptLast = point;
    m_dragFrame.m_rectDrag = rect;
    SetWindowPos(nullptr, rect.left, rect.top, 0, 0, SWP_SHOWWINDOW | SWP_NOZORDER | SWP_NOSIZE | SWP_NOACTIVATE);
}

void CZynMiniFrameWnd::OnMoving(UINT side, LPRECT rect)
{
    CWnd::OnMoving(side, rect);
    // The library frame is told of the move, but its answer is not used here.
    CanMoveWithCursor();
}

void CZynMiniFrameWnd::SetDockingTimer(UINT interval)
{
    // Stops a running timer first, so a new interval replaces the old one.
    KillDockingTimer();
    m_nDockingTimer = SetTimer(DockingTimer, interval, nullptr);
}

void CZynMiniFrameWnd::KillDockingTimer()
{
    if (m_nDockingTimer)
        KillTimer(std::exchange(m_nDockingTimer, 0));
}

void CZynMiniFrameWnd::OnTimer(UINT_PTR idEvent)
{
    if (idEvent == DockingTimer) {
        CZynDockManager* dockManager = GetDockManager();
        // A timer that outlives its drag stops itself at the next tick.
        if (m_bInDrag && dockManager)
            dockManager->OnDragMiniFrame(this);
        else
            KillDockingTimer();
        return;
    }
    if (idEvent == RollUpTimer)
        CheckRollState();
    CWnd::OnTimer(idEvent);
}

// A release belongs either to a pressed button or to a drag. The base handler is called only if
// the frame still exists and the drop hasn't dealt with the message.
void CZynMiniFrameWnd::OnLButtonUp(UINT flags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    const BOOL moved = std::exchange(m_bMoved, FALSE);
    if (m_nPressedButton && !m_bInDrag) {
        if (DropOnButton(CursorPos()) && ::IsWindow(hwnd))
            CWnd::OnLButtonUp(flags, point);
        return;
    }
    if (m_bInDrag) {
        // Ends before any docking, so the capture is free and OnCapture has reset the bars while
        // they are still in this frame.
        EndDrag();
        KillDockingTimer();
        // A press and release without a move in between must not dock anything.
        if (moved) {
            if (DropAsTabbedDocument())
                return;
            BOOL docked = FALSE;
            // Fetched beforehand because the layout is recalculated after docking, when this frame
            // may be gone.
            CZynDockManager* dockManager = GetDockManager();
            const CZynDockingControlBar* dockedInto = DockControlBarOnDrop(docked);
            if (docked)
                CZynCommonTools::RecalcFrameLayout(dockManager);
            // Any one of these means that the frame has given up its pane or no longer exists, so
            // nothing more is done with it.
            if (dockedInto || docked || !::IsWindow(hwnd))
                return;
        }
        m_dragFrame.EndDrawDragFrame();
    }
    CWnd::OnLButtonUp(flags, point);
    if (!::IsWindow(hwnd))
        return;
    CZynToolBar* toolBar = GetHostedToolBar();
    // The flag is cleared even if no toolbar is hosted, so it can't carry over to a later drag.
    if (std::exchange(m_bToolbarNeedsResize, FALSE) && toolBar)
        toolBar->AdjustSizeImmediate();
}

// The mouse was released with a caption button pressed. FALSE: the message is done with.
BOOL CZynMiniFrameWnd::DropOnButton(CPoint point)
{
    // Saved first, as StopCaptionButtonsTracking sets the member to 0.
    const UINT pressed = m_nPressedButton;
    StopCaptionButtonsTracking();
    const CZynCaptionButton* button = CaptionButtonFromPoint(point);
    // Released beside the pressed button, the press is called off. The earlier window gets the
    // activation back only if this frame still has it and that window can be seen and used.
    if (!button || button->m_nHit != pressed) {
        const HWND before = std::exchange(theActiveBeforePress, nullptr);
        if (GetActiveWindow() == this && ::IsWindowVisible(before) && ::IsWindowEnabled(before))
            ::SetActiveWindow(before); // he has thought better of it
        return TRUE;
    }
    switch (pressed) {
    case HitPin:
        m_bPinned = !m_bPinned;
        RedrawFrame();
        break;
    case HitClose:
        if (CanClose())
            CloseMiniFrame();
        // Also when closing was refused; the caller then leaves out the base handler.
        return FALSE;
    case HitMaximize: Maximize(); break;
    case HitRestore: Restore(); break;
    case HitMenu:
        // Without a toolbar this is the pane's own menu, opened at the button's lower left corner
        // in screen coordinates. With one the case falls through to OnPressCaptionButton, which
        // opens the toolbar's options.
        if (!GetHostedToolBar()) {
            CRect rect;
            GetWindowRect(rect);
            rect = button->GetRect() + rect.TopLeft();
            if (!TakeFocus(this))
                return FALSE;
            OnContextMenu(this, CPoint(rect.left, rect.bottom));
            break;
        }
        [[fallthrough]];
    default:
        if (!CZynToolBar::m_bCustomizeMode)
            OnPressCaptionButton(pressed);
    }
    return TRUE;
}

// The central marker of a frame with tabbed documents takes the pane in as one.
BOOL CZynMiniFrameWnd::DropAsTabbedDocument()
{
    CZynDockManager* dockManager = GetDockManager();
    CZynSmartDockingManager* smartDocking = dockManager ? dockManager->GetActiveSmartDocking() : nullptr;
    CZynDockingControlBar* pane = GetFirstPane();
    if (!smartDocking || smartDocking->m_nHighlighted != CZynSmartDockingManager::PaneTab || !pane ||
        IsDockingHeldBack() || !pane->GetMDITabHost())
        return FALSE;
    const CPoint point = CursorPos();
    // Over another frame or pane the central marker means tabs with that one, not a document, so
    // the normal docking has to handle it.
    if (dockManager->MiniFrameFromPoint(point, this) ||
        dockManager->BarFromPoint(point, 0, TRUE, RUNTIME_CLASS(CZynDockingControlBar), TRUE, pane))
        return FALSE;
    m_dragFrame.EndDrawDragFrame();
    // Only now, since the tests above still needed the highlighted marker.
    dockManager->StopSmartDocking();
    ConvertToTabbedDocument();
    return TRUE;
}

void CZynMiniFrameWnd::ConvertToTabbedDocument()
{
    if (CZynDockingControlBar* pane = GetFirstPane()) {
        pane->OnMDITabbedChange(FALSE);
        // Posted rather than sent, so the check runs when the handling of this drop is over.
        PostMessage(ZYNMSG_CHECKEMPTYMINIFRAME);
    }
}

// --- Docking

CZynDockingControlBar* CZynMiniFrameWnd::DockControlBarOnDrop(BOOL& docked)
{
    // docked tells whether the drop is settled, and the result is the pane it ended in. They can
    // differ: docked TRUE with a null result still means that the caller must leave the frame
    // alone.
    docked = FALSE;
    CZynDockManager* dockManager = GetDockManager();
    if (!dockManager)
        return nullptr;
    const HWND hwnd = m_hWnd;
    if ((GetDockingMode() & ZYN_DOCKING_IMMEDIATE) && !dockManager->GetActiveSmartDocking()) {
        auto* pane = dynamic_cast<CZynDockingControlBar*>(GetFirstBar());
        // DockFrameToTarget sets both values. They are taken out as they are read, so a later drop
        // can't repeat an old docking.
        const DockKind kind = std::exchange(m_pendingDock, DockNone);
        CZynDockingControlBar* target = std::exchange(m_pPendingTarget, nullptr);
        if (!pane || kind == DockNone)
            return nullptr;
        if (kind == DockAsTab && target) {
            docked = TRUE;
            return pane->AttachToTabWnd(target, ZYN_DOCK_DRAG, TRUE);
        }
        // Also reached by DockAsTab without a target.
        docked = pane->DockControlBarAt(target);
        return docked ? pane : nullptr;
    }

    // Both are read before EndDrawDragFrame takes the outline down, as they are needed below if
    // nothing docks.
    const CRect rect = m_dragFrame.m_rectDrag;
    const BOOL outline = m_dragFrame.m_bFrameShown;
    m_dragFrame.EndDrawDragFrame();
    CZynDockingControlBar* dockedInto;
    {
        CZynValueScope inDocking(m_bInDocking, TRUE);
        dockedInto = DockAtCursor(docked);
    }
    dockManager->StopSmartDocking();
    if (docked || !::IsWindow(hwnd)) {
        // A frame that was destroyed on the way counts as docked, so callers stay away from it.
        docked = TRUE;
        dockManager->AdjustDockingLayout();
        return dockedInto;
    }
    // It was dropped beside every place: the frame goes where its outline was.
    if (outline && !rect.IsRectEmpty())
        SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                     SWP_NOCOPYBITS | SWP_NOZORDER | SWP_NOACTIVATE | (GetVisibleBarCount() > 0 ? SWP_SHOWWINDOW : 0));
    return nullptr;
}

CZynDockingControlBar* CZynMiniFrameWnd::DockAtCursor(BOOL& docked)
{
    docked = FALSE;
    auto* pane = dynamic_cast<CZynDockingControlBar*>(GetFirstBar());
    if (!pane || !IsDockingPossible())
        return nullptr;
    // Outside immediate docking a hidden pane is shown before the search for a target, without
    // taking the activation.
    if (!pane->IsVisible() && !(GetDockingMode() & ZYN_DOCKING_IMMEDIATE))
        pane->ShowWindow(SW_SHOWNOACTIVATE);
    return dynamic_cast<CZynDockingControlBar*>(pane->FindDockTarget(docked));
}

BOOL CZynMiniFrameWnd::IsDockingPossible()
{
    if (IsDockingHeldBack())
        return FALSE;
    CZynDockManager* dockManager = GetDockManager();
    // Without a dock manager there is nothing to calculate with, so the attempt is allowed.
    if (!dockManager)
        return TRUE;
    CRect rect;
    BOOL tab;
    CZynDockingControlBar* target;
    dockManager->CalcDockingRect(this, CursorPos(), rect, tab, target);
    // Either a place among tabs or a rectangle that isn't empty will do.
    return tab || !rect.IsRectEmpty();
}

// Offers no place of its own: the three results are always set to empty, so callers get defined
// values.
void CZynMiniFrameWnd::CalcExpectedDockedRect(CPoint, CRect& rect, BOOL& tab, CWnd*, CZynDockingControlBar*& target)
{
    rect.SetRectEmpty();
    tab = FALSE;
    target = nullptr;
}

// TRUE means that nothing was docked and the frame goes on as before; FALSE means that the pane
// has left it. A tab is taken only with an attachable target that doesn't float.
BOOL CZynMiniFrameWnd::DockFrameToTarget(int kind, CZynBaseControlBar* target, int)
{
    if (kind == DockNone)
        return TRUE;
    if (kind == DockAsTab && (!target || !target->CanBeAttached() || target->GetParentMiniFrame(TRUE)))
        return TRUE;
    CZynBaseControlBar* bar = GetFirstBar();
    if (!bar || (target && !target->CanAcceptBar(bar)))
        return TRUE;

    // Read before EndDrag clears it; it decides at the end whether the pane takes over the drag.
    const BOOL wasInDrag = m_bInDrag;
    EndDrag();
    m_pendingDock = DockKind(kind);
    m_pPendingTarget = dynamic_cast<CZynDockingControlBar*>(target);
    BOOL docked;
    CZynDockingControlBar* pane = DockControlBarOnDrop(docked);
    if (!pane)
        return !docked;
    // Adjusting the layout may destroy the pane, so its handle is tested before the drag is
    // carried on.
    const HWND hwndPane = pane->m_hWnd;
    pane->AdjustDockingLayout();
    if (wasInDrag && ::IsWindow(hwndPane))
        pane->EnterDragMode(FALSE); // the mouse may carry it on
    return FALSE;
}

void CZynMiniFrameWnd::DockToRecentPos()
{
    Restore();
    CZynControlBar* bar = GetHostedBar();
    if (!bar || !bar->GetEnabledAlignment())
        return;
    StoreRecentFloatingState();
    // Fetched before docking, which may destroy this frame.
    CZynDockManager* dockManager = GetDockManager();
    if (bar->DockToWindow(nullptr, nullptr, ZYN_DOCK_RECENT))
        CZynCommonTools::RecalcFrameLayout(dockManager);
}

void CZynMiniFrameWnd::MoveToRecentFloatRect()
{
    SetWindowPos(nullptr, m_rectRecentFloat.left, m_rectRecentFloat.top, m_rectRecentFloat.Width(),
                 m_rectRecentFloat.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
}

// --- Letting go

void CZynMiniFrameWnd::OnChar(UINT character, UINT repCnt, UINT flags)
{
    if (character == VK_ESCAPE && m_bInDrag) {
        CZynControlBar* bar = GetHostedBar();
        // Where only an outline has moved, or the bar can't be docked, cancelling is enough. In
        // immediate docking the frame has already moved, so the pane is sent back to its recent
        // docked place.
        if (!(GetDockingMode() & ZYN_DOCKING_IMMEDIATE) || !bar || !bar->GetEnabledAlignment()) {
            CancelDrag();
        } else {
            const HWND hwnd = m_hWnd;
            EndDrag();
            KillDockingTimer();
            // Puts back the floating place noted when the drag began, in case the drag has changed
            // the bar's copy.
            bar->m_recentDockInfo.m_rectRecentFloat = m_rectRecentFloat;
            if (!bar->DockToWindow(nullptr, nullptr, ZYN_DOCK_RECENT) || !::IsWindow(hwnd))
                return;
        }
    }
    CWnd::OnChar(character, repCnt, flags);
}

void CZynMiniFrameWnd::OnCancelMode()
{
    CancelDrag();
    CWnd::OnCancelMode();
}

void CZynMiniFrameWnd::CancelDrag()
{
    m_bToolbarNeedsResize = FALSE;
    // Done before the test for a drag, because a button can be pressed with no drag going on.
    StopCaptionButtonsTracking();
    if (!m_bInDrag)
        return;
    CZynDockManager* dockManager = GetDockManager();
    m_dragFrame.EndDrawDragFrame();
    if (dockManager)
        dockManager->StopSmartDocking();
    EndDrag();
    KillDockingTimer();

    // A pane that had only just left its place goes back there.
    CZynControlBar* bar = GetHostedBar();
    // The hidden frame tells that the pane hadn't been shown floating yet. If it can't be docked
    // again it is shown here instead, so that it doesn't vanish.
    if (IsWindowVisible() || !bar || bar->GetParent() != this)
        return;
    const HWND hwndBar = bar->m_hWnd;
    if (!bar->DockToWindow(nullptr, nullptr, ZYN_DOCK_RECENT) && ::IsWindow(hwndBar))
        bar->ShowControlBar(TRUE, FALSE, TRUE);
}

void CZynMiniFrameWnd::OnLButtonDblClk(UINT flags, CPoint point)
{
    // Windows sends a double click in place of the second press, so without this every other fast
    // click on a button would be lost.
    if (CaptionButtonFromPoint(CursorPos())) {
        OnLButtonDown(flags, point);
        return;
    }
    const HWND hwnd = m_hWnd;
    const CZynDockManager* dockManager = GetDockManager();
    // Maximizes only if both settings allow it and no toolbar is hosted; otherwise a double click
    // docks the bar at its recent place.
    if (GetHostedToolBar() || !dockManager || !dockManager->m_bMaximizeFloating || !dockManager->m_bMaximizeOnDblClick)
        DockToRecentPos();
    else
        ToggleMaximize();
    if (::IsWindow(hwnd))
        CWnd::OnLButtonDblClk(flags, point);
}

void CZynMiniFrameWnd::OnContextMenu(CWnd*, CPoint point)
{
    if (CZynToolBar::m_bCustomizeMode || m_bInDrag || CZynPopupMenu::GetActiveMenu())
        return;
    StopCaptionButtonsTracking();
    const HWND hwnd = m_hWnd;
    auto* bar = dynamic_cast<CZynControlBar*>(GetFirstVisibleBar());
    // The bar's own menu goes first. Only if it shows none, and the point is in the caption, does
    // the dock site's menu of control bars follow.
    if (!bar || bar->ShowDockingContextMenu(point) || !::IsWindow(hwnd))
        return;
    CRect rect;
    GetWindowRect(rect);
    if (CWnd* dockSite = GetDockSite(); dockSite && (GetCaptionRect() + rect.TopLeft()).PtInRect(point))
        bar->OnShowControlBarMenu(dockSite, point);
}

BOOL CZynMiniFrameWnd::CanClose()
{
    // The active library frame is asked first, then the one this frame belongs to. Without either,
    // closing is allowed.
    CZynLibraryFrame* frame = CZynLibraryFrame::GetActive();
    if (!frame)
        frame = CZynLibraryFrame::Of(GetTopLevelFrame());
    return !frame || frame->OnCloseMiniFrame(this);
}

void CZynMiniFrameWnd::CloseMiniFrame()
{
    // Read before hiding, as handlers of that may destroy the frame. Closing only hides the frame
    // and its bar; neither is destroyed here.
    const HWND hwndBar = m_hwndBar;
    ShowWindow(SW_HIDE);
    if (::IsWindow(hwndBar))
        ::ShowWindow(hwndBar, SW_HIDE);
}

void CZynMiniFrameWnd::OnClose()
{
    if (CanClose())
        CloseMiniFrame();
}

// --- A menu that was torn off becomes a floating bar

BOOL CZynMiniFrameWnd::StartTearOff(CZynPopupMenu* menu)
{
    const HWND hwndMenu = AfxGetSafeHwnd(menu);
    ::ShowWindow(hwndMenu, SW_HIDE);
    CZynBaseControlBar* bar = GetFirstBar();
    // TRUE also covers the case where no drag could begin because a window already has the
    // capture.
    if (!bar || GetCapture())
        return TRUE; // it stays where it is
    MSG msg;
    // Handles the waiting paint messages first, so the frame is drawn before the loop below takes
    // over.
    while (::PeekMessageW(&msg, nullptr, WM_PAINT, WM_PAINT, PM_NOREMOVE)) {
        // GetMessage returns 0 for WM_QUIT whatever the filter. It is posted again so that the
        // outer message loop gets it too.
        if (!::GetMessageW(&msg, nullptr, WM_PAINT, WM_PAINT)) {
            ::PostQuitMessage(int(msg.wParam));
            return TRUE;
        }
        ::DispatchMessageW(&msg);
    }

    constexpr int grip = 5; // below the frame's top
    CRect rect;
    GetWindowRect(rect);
    // The cursor is set to the middle of the frame, 5 below its top, and that offset holds for the
    // whole drag. A frame 200 wide at x 100 puts it at 200; moved to 260, the frame's left edge
    // goes to 160.
    const int offset = rect.Width() / 2;
    bar->SetCapture();
    ::SetCursorPos(rect.left + offset, rect.top + grip);
    const HWND hwndBar = bar->m_hWnd;
    BOOL kept = FALSE;
    // Also ends when another window takes the capture; kept is then still FALSE and the tear-off
    // counts as cancelled.
    while (::GetCapture() == hwndBar) {
        if (!::GetMessageW(&msg, nullptr, 0, 0)) {
            ::PostQuitMessage(int(msg.wParam));
            break;
        }
        if (msg.message == WM_LBUTTONUP) {
            kept = TRUE;
            break;
        }
        if (msg.message == WM_RBUTTONDOWN || (msg.message == WM_KEYDOWN && msg.wParam == VK_ESCAPE))
            break;
        if (msg.message == WM_MOUSEMOVE)
            SetWindowPos(nullptr, msg.pt.x - offset, msg.pt.y - grip, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
        else if (msg.message != WM_KEYDOWN)
            ::DispatchMessageW(&msg);
    }
    if (::GetCapture() == hwndBar)
        ::ReleaseCapture();
    if (kept) {
        // Messages dispatched in the loop may have destroyed the menu, so its handle is tested
        // here and below.
        if (::IsWindow(hwndMenu))
            ::SendMessageW(hwndMenu, WM_CLOSE, 0, 0);
        if (CZynLibraryFrame* frame = CZynLibraryFrame::GetActive())
            frame->GetFrameWnd()->SetFocus();
        return TRUE;
    }
    // Cancelled: the menu hidden at the start appears again, without taking the activation.
    if (::IsWindow(hwndMenu))
        ::ShowWindow(hwndMenu, SW_SHOWNOACTIVATE);
    return FALSE;
}
