// How a bar follows the mouse, docks, floats and finds its way back.

#include <algorithm>

#include "app/ZynContextMenuManager.h"
#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynControlBar.h"
#include "bars/ZynDockingCBWrapper.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynDragFrameImpl.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynWindowGuard.h"
#include "frames/ZynMDIFrameWnd.h"
#include "frames/ZynMainClientAreaWnd.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynPopupMenu.h"
#include "resources/bars/Ids.h"

// Gates dragging, double clicks and the docking menu. A bar has a place when it lies in a dock
// bar, directly in a mini frame, or is a tab whose parent is no docking wrapper. Without a window
// the parent is null, both casts fail, and the dock bar pointer and IsTabbed() decide.
BOOL CZynControlBar::HasDockingPlace() const
{
    // What lies inside of a pane, wrapped or not, is a part of it.
    CWnd* parent = GetSafeHwnd() ? GetParent() : nullptr;
    return m_pParentDockBar || DYNAMIC_DOWNCAST(CZynMiniFrameWnd, parent) ||
           (IsTabbed() && !DYNAMIC_DOWNCAST(CZynDockingCBWrapper, parent));
}

BOOL CZynControlBar::IsMenuOpen()
{
    return CZynToolBar::m_bCustomizeMode || CZynPopupMenu::GetActiveMenu();
}

// --- Dragging

void CZynControlBar::EndDrag()
{
    // Capture is given up only while this bar still holds it, so a window that has taken it
    // meanwhile keeps it.
    if (GetCapture() == this)
        ReleaseCapture();
    m_bCaptured = FALSE;
    SetDragMode(FALSE);
}

void CZynControlBar::DestroyLeftMiniFrame()
{
    // The member is cleared before the window is destroyed, so a call that comes back here during
    // DestroyWindow finds null and destroys nothing twice.
    HWND hwnd = std::exchange(m_hwndLeftMiniFrame, nullptr);
    if (::IsWindow(hwnd))
        ::DestroyWindow(hwnd);
}

BOOL CZynControlBar::EnterDragMode(BOOL setStartPoint)
{
    RefreshBarRect();
    CPoint cursorPoint;
    GetCursorPos(&cursorPoint);
    // The grip point is kept in client coordinates and set before the check for a running drag, so
    // a second call during a drag can still move it.
    if (setStartPoint) {
        m_ptDragStart = cursorPoint;
        ScreenToClient(&m_ptDragStart);
    }
    if (m_bCaptured)
        return TRUE;
    if (!IsDocked())
        return FALSE;
    SetCapture();
    // Starting from the current cursor, the first mouse move measures only what the mouse has
    // travelled since the drag began.
    m_pDragFrame->m_ptLast = cursorPoint;
    m_bCaptured = TRUE;
    SetDragMode(TRUE);
    GetWindowRect(m_rectDrag);
    return TRUE;
}

void CZynControlBar::OnLButtonDown(UINT flags, CPoint point)
{
    // A bar alone in its mini frame hands the press to the frame. One that shares a frame, or
    // docks immediately, stores its way back and drags itself. With outline docking the drag
    // starts without storing, since OnLButtonUp does that before the bar moves.
    if (!m_bCaptured && CanFloat() && HasDockingPlace()) {
        CZynMiniFrameWnd* miniFrame = GetParentMiniFrame();
        if (miniFrame || (GetDockingMode() & ZYN_DOCKING_IMMEDIATE)) {
            StoreRecentDockInfo();
            // A mouse message carries client coordinates, so the point is converted from the bar
            // to the frame before it is passed on. OnLButtonUp passes the release on in the same
            // way.
            if (miniFrame && miniFrame->GetControlBarCount() == 1) {
                // The bar moves with its frame.
                MapWindowPoints(miniFrame, &point, 1);
                miniFrame->SendMessage(WM_LBUTTONDOWN, flags, MAKELPARAM(point.x, point.y));
                return;
            }
            EnterDragMode(TRUE);
        } else if (GetDockingMode() & ZYN_DOCKING_OUTLINE) {
            EnterDragMode(TRUE);
        }
    }
    CZynBaseControlBar::OnLButtonDown(flags, point);
}

void CZynControlBar::OnMouseMove(UINT flags, CPoint point)
{
    if (!m_bCaptured) {
        CZynBaseControlBar::OnMouseMove(flags, point);
        return;
    }
    // Without immediate docking only the outline follows the mouse. The bar stays where it is
    // until the button is released.
    if (!(GetDockingMode() & ZYN_DOCKING_IMMEDIATE)) {
        m_pDragFrame->MoveDragFrame();
        return;
    }
    CPoint cursorPoint;
    GetCursorPos(&cursorPoint);
    CSize offset = cursorPoint - m_pDragFrame->m_ptLast;
    // Windows also sends WM_MOUSEMOVE when the cursor has not moved, and such a message must not
    // start a new layout of the row.
    if (offset == CSize(0, 0))
        return;
    m_pDragFrame->m_ptLast = cursorPoint;
    m_rectDrag.OffsetRect(offset);
    OffsetBarRect(offset.cx, offset.cy);
    if (!m_pParentDockBar)
        return;
    // The handle is copied because the move may end with this window destroyed. The check before
    // the redraw then relies on the local copy and not on a member.
    HWND hwnd = m_hWnd;
    // In a mirrored dock bar x grows to the left, while the offset was measured on the screen. A
    // move of 7 pixels to the right is passed on as -7.
    const int dx = CZynCommonTools::IsWindowRTL(m_pParentDockBar) ? -offset.cx : offset.cx;
    m_pParentDockBar->MoveControlBar(this, flags, dx, offset.cy);
    if (::IsWindow(hwnd))
        RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
}

void CZynControlBar::OnLButtonUp(UINT flags, CPoint point)
{
    CZynMiniFrameWnd* miniFrame = GetParentMiniFrame();
    if (m_bCaptured) {
        EndDrag();
        // FloatControlBar sends ButtonUpByCode in the middle of a drag, while the user still holds
        // the button. The frame left behind must survive that message and goes only with a real
        // release.
        if (flags != ButtonUpByCode)
            DestroyLeftMiniFrame();
        if (CZynDockManager* dockManager = CZynCommonTools::GetDockManager(GetParent()))
            dockManager->StopSmartDocking();
        if ((GetDockingMode() & ZYN_DOCKING_OUTLINE) &&
            (m_pDragFrame->m_bFrameShown || m_pDragFrame->m_nInsertedTabID != -1)) {
            // The rectangle is copied before the outline is taken down, since the bar may have to
            // float there afterwards.
            CRect finalRect = m_pDragFrame->m_rectDrag;
            m_pDragFrame->EndDrawDragFrame();
            StoreRecentDockInfo();
            BOOL done = FALSE;
            // The bar floats at the outline unless docking succeeded, the target is the bar
            // itself, or the rectangle is empty. A dock bar that was found but refused leaves done
            // at FALSE, so the bar floats in that case too.
            CZynBaseControlBar* target = FindDockTarget(done);
            if (!done && target != this && !finalRect.IsRectEmpty())
                FloatControlBar(finalRect, ZYN_DOCK_DROP, TRUE);
            return;
        }
    } else if (miniFrame && !m_bToggled) {
        // The press went to the frame, so the release must go there as well. After a double click
        // m_bToggled holds this back once, and is then cleared below.
        if (miniFrame->IsWindowVisible()) {
            MapWindowPoints(miniFrame, &point, 1);
            miniFrame->SendMessage(WM_LBUTTONUP, flags, MAKELPARAM(point.x, point.y));
            return;
        }
    }
    m_bToggled = FALSE;
    if (m_pDockBarRow)
        m_pDockBarRow->FixLayout(this);
    CZynBaseControlBar::OnLButtonUp(flags, point);
}

// no
void CZynControlBar::OnCancelMode()
{
    // Cancelling ends the drag but does not undo it: a bar that has already moved with immediate
    // docking stays where it has arrived.
    CZynBaseControlBar::OnCancelMode();
    if (!m_bCaptured)
        return;
    if (GetDockingMode() & ZYN_DOCKING_OUTLINE)
        m_pDragFrame->EndDrawDragFrame();
    EndDrag();
    DestroyLeftMiniFrame();
}

void CZynControlBar::OnChar(UINT character, UINT repCnt, UINT flags)
{
    // The escape key produces the character 27, which equals VK_ESCAPE, so the key code can be
    // compared with a character here. The base class gets the character in either case.
    if (character == VK_ESCAPE)
        OnCancelMode();
    CZynBaseControlBar::OnChar(character, repCnt, flags);
}

void CZynControlBar::OnBeforeToggleDocking()
{
    // The flag tells the next OnLButtonUp that it ends a double click. The place is stored while
    // the bar still lies there, before the toggling moves it.
    m_bToggled = TRUE;
    StoreRecentDockInfo();
    if (m_bCaptured) {
        EndDrag();
        DestroyLeftMiniFrame();
    }
}

void CZynControlBar::OnLButtonDblClk(UINT flags, CPoint point)
{
    OnBeforeToggleDocking();
    if (!CanFloat() || !HasDockingPlace())
        return;
    // Floating can end with the bar destroyed, so the base class hears of the double click only if
    // the window still exists.
    HWND hwnd = m_hWnd;
    FloatControlBar(m_recentDockInfo.m_rectRecentFloat, ZYN_DOCK_RECENT, TRUE);
    if (::IsWindow(hwnd))
        CZynBaseControlBar::OnLButtonDblClk(flags, point);
}

// --- Docking

BOOL CZynControlBar::CanDockTo(CZynBaseControlBar* dockBar) const
{
    // Both values are masks of CBRS_ALIGN bits, and one common bit is enough. A bar enabled for
    // left and right has 0x5000; a left dock bar with 0x1000 matches, one at the top with 0x2000
    // does not.
    return dockBar && (dockBar->GetCurrentAlignment() & GetEnabledAlignment()) != 0;
}

BOOL CZynControlBar::DockToWindow(CZynBaseControlBar* target, LPCRECT rect, int method)
{
    const CZynWindowGuard guard(this); // it takes the focus, and whoever loses that tells its owner
    // OnBeforeDock can refuse before anything has changed. Once PerformDock has succeeded the
    // result is TRUE even if the bar is gone by then, and only the call to OnAfterDock is dropped.
    if (!OnBeforeDock(target, rect, method) || !PerformDock(target, rect, method))
        return FALSE;
    if (!guard.IsGone())
        OnAfterDock(target, rect, method);
    return TRUE;
}

BOOL CZynControlBar::DockControlBarAt(CZynBaseControlBar* target)
{
    return DockToWindow(target, nullptr, ZYN_DOCK_DRAG);
}

BOOL CZynControlBar::OnBeforeDock(CZynBaseControlBar*, LPCRECT, int)
{
    // The pin state is read while the bar is still in its frame. OnAfterFloat gives it to the next
    // frame that the bar floats in.
    if (CZynMiniFrameWnd* miniFrame = GetParentMiniFrame())
        m_nPinState = miniFrame->IsPinned();
    return TRUE;
}

BOOL CZynControlBar::PerformDock(CZynBaseControlBar* target, LPCRECT area, int method)
{
    auto* dockBar = DYNAMIC_DOWNCAST(CZynDockBar, target);
    // For the recent place the given target is replaced by the remembered dock bar. A handle that
    // no longer belongs to a known window yields null, and the bar then docks at the dock site's
    // default place, which counts as success.
    if (method == ZYN_DOCK_RECENT) {
        dockBar = DYNAMIC_DOWNCAST(CZynDockBar, CWnd::FromHandlePermanent(m_recentDockInfo.m_hwndRecentDockBar));
        if (!dockBar) {
            DockAtDockSite(this);
            return TRUE;
        }
    }
    if (!dockBar || !CanDockTo(dockBar) || !dockBar->CanAcceptBar(this))
        return FALSE;

    CRect rect;
    // The screen rectangle and the drag state are read before the bar is attached, because
    // attaching takes it out of the frame that they come from.
    GetWindowRect(rect);
    CZynMiniFrameWnd* miniFrame = GetParentMiniFrame();
    // A bar without a mini frame goes on dragging after the dock. One from a frame does so only if
    // that frame was being dragged.
    BOOL goOnDragging = !miniFrame || miniFrame->IsInDrag();
    HWND hwndDockBar = dockBar->m_hWnd;
    // Drawing is held back while the row is rearranged. It must be switched on again below,
    // followed by a full repaint, as switching it on does not draw what changed in between.
    dockBar->SetRedraw(FALSE);
    AttachToDockBar(dockBar, method);
    if (method == ZYN_DOCK_DRAG) {
        dockBar->DockControlBar(this, method, rect);
        if (goOnDragging)
            StartDragAtCurrentPoint();
    } else {
        dockBar->DockControlBar(this, method, area);
    }
    // The bar may have taken its dock bar with it while docking, so the handle is tested before
    // the pointer is used.
    if (::IsWindow(hwndDockBar)) {
        dockBar->SetRedraw(TRUE);
        dockBar->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_ALLCHILDREN | RDW_INVALIDATE | RDW_ERASE);
    }
    return TRUE;
}

void CZynControlBar::AttachToDockBar(CZynDockBar* dockBar, int method)
{
    if (!dockBar)
        return;
    // The move comes first: it removes the bar from the old dock bar through m_pParentDockBar,
    // which must not name the new one yet.
    MoveToParent(dockBar, method);
    m_pParentDockBar = dockBar;
    SetCurrentBarStyle((GetCurrentBarStyle() & ~DWORD(CBRS_FLOATING)) | CBRS_BORDER_ANY);
    SetBarAlignment(dockBar->GetCurrentAlignment());
}

void CZynControlBar::MoveToParent(CWnd* newParent, int method)
{
    // This must run while m_pParentDockBar still names the old dock bar, since that is where
    // OnBeforeChangeParent removes the bar.
    OnBeforeChangeParent(newParent, FALSE);
    CZynMiniFrameWnd* miniFrame = GetParentMiniFrame();
    if (miniFrame && miniFrame != newParent) {
        // Removing the bar may destroy the frame, so from here on it is known only by its handle.
        HWND hwndFrame = miniFrame->m_hWnd;
        // The frame that the mouse holds must outlive the drag: the rest of it comes through there.
        BOOL keep = method == ZYN_DOCK_DRAG && !m_hwndLeftMiniFrame;
        // Only one frame is kept for each drag. Its handle stays in m_hwndLeftMiniFrame until
        // DestroyLeftMiniFrame clears it away when the drag ends or is cancelled.
        miniFrame->RemoveControlBar(this, FALSE, keep);
        if (keep && ::IsWindow(hwndFrame)) {
            m_hwndLeftMiniFrame = hwndFrame;
            SendMessageW(hwndFrame, WM_LBUTTONUP, ButtonUpByCode, 0);
        }
    }
    CWnd* oldParent = GetParent();
    const CZynWindowGuard oldGuard(oldParent); // tabs go with their last pane
    auto* pane = DYNAMIC_DOWNCAST(CZynDockingControlBar, this);
    CZynBaseTabbedBar* tabs = pane && pane->IsTabbed() ? pane->GetParentTabbedBar() : nullptr;
    // A pane counts as leaving only while the tab window still lists it. One whose tab is already
    // gone needs no removal and must not overwrite its stored tab place.
    const BOOL leavesTabs =
        tabs && tabs != newParent && tabs->GetTabWnd() && tabs->GetTabWnd()->GetTabFromHwnd(m_hWnd) >= 0;
    // A tab behind the active one is hidden, but not closed.
    const BOOL opens = leavesTabs && method == ZYN_DOCK_UNKNOWN && DYNAMIC_DOWNCAST(CFrameWnd, newParent) &&
                       !CZynDockManager::IsRestoringLayout() && tabs->IsVisible() &&
                       tabs->GetTabWnd()->IsTabVisible(tabs->GetTabWnd()->GetTabFromHwnd(m_hWnd));
    if (leavesTabs)
        pane->StoreRecentTabInfo();
    // The window moves out before the tabs drop it. Tabs that vanish with their last pane would
    // otherwise destroy it too, as a parent window takes its children along.
    SetParent(newParent);
    if (leavesTabs) {
        tabs->RemoveControlBar(this);
        pane->EnableGripper(TRUE);
    }
    if (opens)
        ShowWindow(SW_SHOWNOACTIVATE);
    // The old parent may have been destroyed on the way, and in that case null is passed instead
    // of a dangling pointer.
    OnAfterChangeParent(oldGuard.IsAlive() ? oldParent : nullptr);
}

void CZynControlBar::OnBeforeChangeParent(CWnd*, BOOL)
{
    if (m_pParentDockBar)
        m_pParentDockBar->RemoveControlBar(this);
}

void CZynControlBar::OnAfterChangeParent(CWnd*)
{
    RefreshBarRect();
    // Under a dock bar the two pointers are kept, as AttachToDockBar and the dock bar look after
    // them. Anywhere else they would point to a row that the bar has left.
    if (!GetSafeHwnd() || DYNAMIC_DOWNCAST(CZynDockBar, GetParent()))
        return;
    m_pParentDockBar = nullptr;
    m_pDockBarRow = nullptr;
}

void CZynControlBar::UndockControlBar(BOOL delay)
{
    if (m_pParentDockBar)
        m_pParentDockBar->RemoveControlBar(this);
    // With delay set the gap stays until the caller lays out the frame, so several bars can go
    // with a single layout.
    if (!delay)
        AdjustDockingLayout();
}

void CZynControlBar::AdjustLayout()
{
    // A docked bar is measured anew by its row, a floating one by its frame. A tab changes
    // neither, because its tab window gives it its place.
    if (m_pDockBarRow) {
        m_pDockBarRow->RefreshBarSize(this);
        return;
    }
    CZynMiniFrameWnd* miniFrame = GetParentMiniFrame();
    if (miniFrame && !DYNAMIC_DOWNCAST(CZynBaseTabWnd, GetParent()))
        miniFrame->AdjustLayout();
}

void CZynControlBar::MoveAcrossDockBar(int delta)
{
    if (!m_pParentDockBar || !delta)
        return;
    // The shift runs across the rows: down for a horizontal dock bar, sideways for a vertical one.
    // With a delta of 24 a horizontal bar goes from top 0 to top 24 and keeps its left edge.
    CPoint offset = m_pParentDockBar->IsHorizontal() ? CPoint(0, delta) : CPoint(delta, 0);
    CRect rect;
    GetWindowRect(rect);
    m_pParentDockBar->ScreenToClient(rect);
    rect.OffsetRect(offset);
    // The stored rectangle moves with the window, so the two do not drift apart.
    m_rectBar.OffsetRect(offset);
    SetWindowPos(nullptr, rect.left, rect.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
}

BOOL CZynControlBar::IsPointBefore(CPoint point) const
{
    // The point is expected in the dock bar's client coordinates. Without a dock bar there is
    // nothing to compare with, and the point counts as lying before the bar.
    if (!m_pParentDockBar)
        return TRUE;
    CRect rect;
    GetWindowRect(rect);
    m_pParentDockBar->ScreenToClient(rect);
    return m_pParentDockBar->IsHorizontal() ? point.x < rect.left : point.y < rect.top;
}

CZynBaseControlBar* CZynControlBar::FindDockTarget(BOOL& done)
{
    done = FALSE;
    CPoint cursorPoint;
    GetCursorPos(&cursorPoint);
    CZynBaseControlBar* dockBar =
        ControlBarFromPoint(cursorPoint, CZynDockManager::m_nSensitivity, FALSE, RUNTIME_CLASS(CZynDockBar));
    // Null means that no dock bar lies under the mouse or that its side is not enabled. A dock bar
    // returned with done at FALSE was allowed but did not take the bar.
    if (!dockBar || !CanDockTo(dockBar))
        return nullptr;
    CRect rect = m_pDragFrame->m_rectDrag;
    done = DockToWindow(dockBar, rect, ZYN_DOCK_RECT);
    return dockBar;
}

BOOL CZynControlBar::DockTargetHitTest(int sensitivity, CZynBaseControlBar*& target)
{
    CPoint pt;
    GetCursorPos(&pt);
    target = ControlBarFromPoint(pt, sensitivity, FALSE, RUNTIME_CLASS(CZynDockBar));
    CRect dockBarRect, rect;
    // The result has two meanings. For a docked bar TRUE says that it has been pulled out of its
    // dock bar, for any other that the dock bar near the mouse would take it.
    if (m_pParentDockBar) {
        m_pParentDockBar->GetWindowRect(dockBarRect);
        // m_rectBar is kept in the dock bar's client coordinates and is converted to compare it on
        // the screen. If the two no longer touch, the bar is out, wherever the cursor is.
        rect = m_rectBar;
        m_pParentDockBar->ClientToScreen(rect);
        if (!CRect().IntersectRect(rect, dockBarRect))
            return TRUE;
        // Only the length of the dock bar counts here, as leaving it sideways ends the overlap
        // tested above. With a sensitivity of 10 and a left edge at 100, a bar at 79 sticks out by
        // 21 and passes the limit of 20; at 80 it does not. The cursor must be outside as well.
        BOOL sticksOut =
            m_pParentDockBar->IsHorizontal()
                ? dockBarRect.left - rect.left > 2 * sensitivity || rect.right - dockBarRect.right > 2 * sensitivity
                : dockBarRect.top - rect.top > 2 * sensitivity || rect.bottom - dockBarRect.bottom > 2 * sensitivity;
        return sticksOut && !dockBarRect.PtInRect(pt);
    }

    if (!target || !CanDockTo(target))
        return FALSE;
    target->GetWindowRect(dockBarRect);
    if (dockBarRect.PtInRect(pt))
        return TRUE;
    GetWindowRect(rect);
    // The more of the bar lies beyond the mouse, the sooner it docks.
    double width = std::max(1, rect.Width()), height = std::max(1, rect.Height());
    int distance;
    double share;
    // The sides are tried in turn, so at a corner only the horizontal distance counts. With a
    // sensitivity of 20, a dock bar at 500, the mouse at 488 and a bar from 463 to 563, the share
    // is 0.75 and the limit 15: the distance of 12 docks. If only half the bar lay beyond the
    // mouse, the limit would be 10 and it would not.
    if (pt.x < dockBarRect.left) {
        distance = dockBarRect.left - pt.x;
        share = (rect.right - pt.x) / width;
    } else if (pt.x > dockBarRect.right) {
        distance = pt.x - dockBarRect.right;
        share = (pt.x - rect.left) / width;
    } else if (pt.y < dockBarRect.top) {
        distance = dockBarRect.top - pt.y;
        share = (rect.bottom - pt.y) / height;
    } else {
        distance = pt.y - dockBarRect.bottom;
        share = (pt.y - rect.top) / height;
    }
    return distance <= sensitivity * share;
}

// --- Floating

CZynMiniFrameWnd* CZynControlBar::CreateDefaultMiniFrame(CRect rect)
{
    // The class comes from m_pMiniFrameClass, so a bar can float in a derived frame. Null is
    // returned if no such object can be made, and callers must expect that.
    auto* miniFrame = DYNAMIC_DOWNCAST(CZynMiniFrameWnd, m_pMiniFrameClass->CreateObject());
    if (!miniFrame)
        return nullptr;
    CFrameWnd* dockSite = GetDockSiteFrameWnd();
    // The dock manager is set before Create, so the frame already has it while its window is being
    // made.
    miniFrame->SetDockManager(GetDockSiteManager());
    CFrameWnd* frame = CZynSystemInfo::FindParentFrame(this);
    if (!miniFrame->Create(u"", WS_POPUP, rect, frame ? frame : dockSite))
        return nullptr; // it has deleted itself
    return miniFrame;
}

BOOL CZynControlBar::FloatControlBar(CRect rect, int method, BOOL show)
{
    const CZynWindowGuard guard(this);
    if (IsMDITabbed())
        OnMDITabbedChange(FALSE); // its document window would stay, empty
    if (guard.IsGone())
        return FALSE;
    // A tab that is just leaving has no visibility of its own.
    const BOOL tabbed = IsTabbed();
    // TRUE here means that there was nothing to do. FALSE is left for a bar that has gone or a
    // frame that could not be made.
    if (!CanFloat() || (!tabbed && (IsFloating() || !IsVisible())))
        return TRUE;
    if (!CanChangeState(rect, method))
        return TRUE;

    HWND hwnd = m_hWnd;
    CFrameWnd* dockSite = GetDockSiteFrameWnd();
    CRect oldRect;
    // The old place is taken in the dock site's coordinates before the bar moves, because that
    // area is repainted at the end.
    GetWindowRect(oldRect);
    if (dockSite)
        dockSite->ScreenToClient(oldRect);
    CPoint cursorPoint, dragStartPoint = m_ptDragStart;
    GetCursorPos(&cursorPoint);
    // The grip point is relative to the bar's present place and must become a screen point before
    // the bar gets another parent.
    ClientToScreen(&dragStartPoint);
    // Those that have never floated all begin at the frame's corner.
    if (rect == m_recentDockInfo.m_rectRecentFloat && !CZynDockManager::IsRestoringLayout() && GetDockSiteManager())
        GetDockSiteManager()->KeepCaptionsFree(rect);
    const CRect marginsRect(16, 16, 16, 16);
    CZynCommonTools::ClampRectToMonitor(rect, marginsRect);

    CZynMiniFrameWnd* miniFrame = CreateDefaultMiniFrame(rect);
    if (!miniFrame)
        return FALSE;
    HWND hwndFrame = miniFrame->m_hWnd;
    // A drag keeps the place stored before it began, and a layout being restored keeps the one it
    // has loaded. Storing now would replace either with a place on the way.
    if (method != ZYN_DOCK_DRAG && !CZynDockManager::IsRestoringLayout()) {
        StoreRecentDockInfo();
        if (auto* pane = tabbed ? DYNAMIC_DOWNCAST(CZynDockingControlBar, this) : nullptr)
            pane->StoreRecentTabInfo();
    }
    miniFrame->SetRecentFloatRect(m_recentDockInfo.m_rectRecentFloat);
    // The pointer is saved here because the change of parent clears the member.
    CZynDockBar* oldDockBar = m_pParentDockBar;
    OnBeforeChangeParent(miniFrame, FALSE);

    if (method == ZYN_DOCK_DRAG) {
        CPoint point = cursorPoint;
        ScreenToClient(&point);
        // The bar's own drag ends here with a release made by code, before the new frame takes
        // over the mouse. The real button is still down.
        SendMessage(WM_LBUTTONUP, ButtonUpByCode, MAKELPARAM(point.x, point.y));
        CZynMiniFrameWnd* oldFrame = GetParentMiniFrame();
        if (oldFrame && IsTabbed())
            oldFrame->SendMessage(WM_LBUTTONUP, ButtonUpByCode, 0);
    }

    CWnd* oldParent = oldDockBar ? oldDockBar : GetParent();
    // The tabs may be destroyed during the move, so only their handle is kept. Looking it up again
    // later gives null if they are gone.
    const HWND hwndTabbedBar = AfxGetSafeHwnd(GetParentTabbedBar());
    SetParent(miniFrame);
    OnAfterChangeParent(oldParent);
    m_pParentDockBar = nullptr;
    if (tabbed && show)
        ShowWindow(SW_SHOWNOACTIVATE);
    if (auto* tabbedBar = DYNAMIC_DOWNCAST(CZynBaseTabbedBar, CWnd::FromHandlePermanent(hwndTabbedBar)))
        tabbedBar->RemoveControlBar(this); // unless its tab went before it
    miniFrame->AddControlBar(this);
    // A bar of fixed size forces its size on the frame, while a resizable one fills the rectangle
    // that was asked for.
    if (!IsResizable())
        miniFrame->SizeToControlBar();
    miniFrame->RecalcLayout(); // it fills the frame, which may have had its size from the start
    SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOACTIVATE, nullptr);
    // With immediate docking the frame now carries on the drag that the bar has just ended.
    if (method == ZYN_DOCK_DRAG && (GetDockingMode() & ZYN_DOCKING_IMMEDIATE)) {
        miniFrame->EnterDragMode();
        miniFrame->SkipNextMouseMove();
    }
    OnAfterFloat();
    SetCurrentBarStyle(GetCurrentBarStyle() | CBRS_FLOATING);
    AdjustLayout();
    if (show)
        miniFrame->OnShowControlBar(this, TRUE);

    if (method == ZYN_DOCK_DRAG) {
        // The mouse must not leave the frame that it drags.
        CRect frameRect;
        miniFrame->GetWindowRect(frameRect);
        // If the grip point misses the new frame, its centre or the middle of the caption stands
        // in. For a frame from 200 to 400 and a grip and cursor at 450, the grip becomes 300 and
        // the frame moves by 150 to 350, which puts its centre under the cursor.
        if (dragStartPoint.x < frameRect.left || dragStartPoint.x >= frameRect.right)
            dragStartPoint.x = frameRect.CenterPoint().x;
        if (dragStartPoint.y < frameRect.top || dragStartPoint.y >= frameRect.bottom)
            dragStartPoint.y = frameRect.top + miniFrame->GetCaptionHeight() / 2;
        frameRect.OffsetRect(cursorPoint - dragStartPoint);
        miniFrame->SetWindowPos(nullptr, frameRect.left, frameRect.top, 0, 0,
                                SWP_NOSIZE | SWP_NOACTIVATE | SWP_NOZORDER);
        miniFrame->m_ptDragStart = cursorPoint;
    }
    if (!show)
        return TRUE;
    miniFrame->ShowWindow(SW_SHOWNA);
    // The vacated area is repainted at once, so the bar does not seem to remain there until the
    // next paint.
    if (AfxGetSafeHwnd(dockSite))
        dockSite->RedrawWindow(oldRect, nullptr,
                               RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_NOERASE | RDW_NOINTERNALPAINT |
                                   RDW_INVALIDATE);
    // Showing and repainting run other handlers, so both windows are tested before the focus
    // moves.
    if (::IsWindow(hwnd) && ::IsWindow(hwndFrame) && CanFocus())
        miniFrame->SetFocus();
    return TRUE;
}

void CZynControlBar::OnAfterFloat()
{
    // A floating bar has no side of its own and is laid out like one at the top.
    SetBarAlignment(CBRS_ALIGN_TOP);
    if (CZynMiniFrameWnd* miniFrame = GetParentMiniFrame()) {
        miniFrame->SetPinned(m_nPinState);
        // Nothing moves here: SWP_FRAMECHANGED makes Windows calculate the frame's border and
        // caption again.
        miniFrame->SetWindowPos(nullptr, 0, 0, 0, 0,
                                SWP_FRAMECHANGED | SWP_NOACTIVATE | SWP_NOZORDER | SWP_NOMOVE | SWP_NOSIZE);
    }
    if (m_bRemoveRegionOnFloat)
        SetWindowRgn(nullptr, FALSE);
}

// --- The way back

void CZynControlBar::RefreshRecentDockedRect()
{
    if (IsAutoHideMode())
        return; // it isn't there
    CRect& rect = m_recentDockInfo.m_docked.m_rect;
    // The rectangle is stored relative to the dock bar, or to the dock site's frame when there is
    // none, so it stays valid when the main window moves.
    GetWindowRect(rect);
    if (CWnd* reference = m_pParentDockBar ? static_cast<CWnd*>(m_pParentDockBar) : GetDockSiteFrameWnd())
        reference->ScreenToClient(rect);
}

void CZynControlBar::StoreRecentDockInfo()
{
    m_recentDockInfo.m_hwndRecentDockBar = AfxGetSafeHwnd(m_pParentDockBar);
    // A floating bar stores a null handle but keeps its last alignment and row. These two let
    // DockToRecentPos find a dock bar on the same side.
    if (m_pParentDockBar) {
        m_recentDockInfo.m_dwRecentAlignment = m_pParentDockBar->GetCurrentAlignment();
        m_recentDockInfo.m_nRecentRowIndex = m_pParentDockBar->GetRowIndex(m_pDockBarRow);
    }
    RefreshRecentDockedRect();
}

// The dock bar that a floating bar left in an earlier run
static void FindRecentDockBar(CZynRecentDockInfo& info, CZynDockManager& manager)
{
    // A dock bar is accepted only if its direction agrees with the bar's shape. A rectangle of 300
    // by 40 is wider than high and needs a horizontal one; a square counts as vertical. A negative
    // row means that the bar was never docked in one.
    const CRect rect = info.GetRecentRect(TRUE);
    CZynDockBar* dockBar =
        info.m_nRecentRowIndex < 0 ? nullptr : manager.FindDockBarByAlignment(info.m_dwRecentAlignment);
    // Older layouts may tell the left edge for a bar that lay at the top.
    if (dockBar && dockBar->IsHorizontal() == (rect.Width() > rect.Height()))
        info.m_hwndRecentDockBar = dockBar->m_hWnd;
}

BOOL CZynControlBar::DockToRecentPos(CZynDockManager* dockManager)
{
    // A hidden one whose frame the layout doesn't know has stayed in its dock bar, and waits there.
    if (m_bWasFloating && !m_pParentDockBar) {
        // A bar that floated stays floating, and only its way back is filled in. Any other is
        // docked by alignment, and FALSE is returned if that side has no dock bar.
        FindRecentDockBar(m_recentDockInfo, *dockManager);
        ShowControlBar(GetRecentVisibleState(), TRUE, FALSE);
        return TRUE;
    }
    CZynDockBar* dockBar = dockManager->FindDockBarByAlignment(m_recentDockInfo.m_dwRecentAlignment);
    if (!dockBar)
        return FALSE;
    dockManager->DockControlBar(this, dockBar->GetDockBarID(), m_recentDockInfo.GetRecentRect(TRUE));
    // Docking may have been refused, so the dock bar and the row are tested again before they are
    // used.
    if (m_pParentDockBar)
        m_pParentDockBar->ShowBarInRow(this, GetRecentVisibleState(), TRUE);
    if (m_pDockBarRow)
        m_pDockBarRow->FixLayout(nullptr);
    return TRUE;
}

CWnd* CZynControlBar::GetMDITabHost()
{
    // The cast gives null for a frame of another kind and for no frame at all. Null as the result
    // also removes the tabbed document item from the docking menu.
    auto* frame = dynamic_cast<CZynMDIFrameWnd*>(m_pDockSite);
    if (IsAutoHideMode() || !frame || !frame->AreMDITabs() || !frame->CanConvertPanesToTabbedDocuments())
        return nullptr;
    return &frame->GetClientArea();
}

void CZynControlBar::OnPressCloseButton()
{
    CZynMiniFrameWnd* miniFrame = GetParentMiniFrame();
    // Only a floating bar is closed here, through its frame and only if the frame allows it. A
    // docked one is left as it is.
    if (IsFloating() && miniFrame && miniFrame->CanClose())
        miniFrame->CloseMiniFrame();
}

// --- The docking menu

void CZynControlBar::GetCaptionText(UINT stringID, CString& text) const
{
    // A tabbed pane speaks for the tab that the user sees.
    auto* tabbedBar = dynamic_cast<const CZynBaseTabbedBar*>(this);
    CZynBaseTabWnd* tabWnd = tabbedBar ? tabbedBar->GetTabWnd() : nullptr;
    // The call goes down through nested tabs until a bar has no active tab, and that bar loads the
    // text. A missing string leaves the text empty.
    if (auto* bar = DYNAMIC_DOWNCAST(CZynControlBar, tabWnd ? tabWnd->GetActiveWnd() : nullptr))
        bar->GetCaptionText(stringID, text);
    else if (!text.LoadString(stringID))
        text.Empty();
}

BOOL CZynControlBar::ShowDockingContextMenu(CPoint point)
{
    CZynContextMenuManager* manager = GetContextMenuManager();
    const BOOL isPane = IsDockingPane(); // toolbars neither slide away nor become documents
    const BOOL canAutoHide = isPane && CanAutoHide() && !GetParentMiniFrame();
    // The menu is refused when the bar could neither dock, float nor slide away, so the caller can
    // offer something else.
    if (!manager || !HasDockingPlace() || (!GetEnabledAlignment() && !CanFloat() && !canAutoHide))
        return FALSE;

    const BOOL hidden = IsAutoHideMode(), document = IsMDITabbed(), floating = IsFloating();
    const BOOL elsewhere = hidden || document;
    // Each row says whether a command applies and whether it is checked. For a floating pane,
    // Floating is checked, Docking is not, and AutoHide does not apply because the pane has a mini
    // frame. What does not apply is dropped or greyed, as m_bDeleteInapplicableItems says.
    const struct {
        DockingCommand command;
        UINT textId;
        BOOL applies;
        BOOL isChecked;
    } items[] = {
        {CommandFloating, IDS_ZYN_DOCKING_FLOATING, CanFloat() && !elsewhere, floating},
        {CommandDocking, IDS_ZYN_DOCKING_DOCKING, GetEnabledAlignment() && !elsewhere, !floating && !elsewhere},
        {CommandTabbedDocument, IDS_ZYN_DOCKING_TABBED, document || (isPane && GetMDITabHost()), document},
        {CommandAutoHide, IDS_ZYN_DOCKING_AUTOHIDE, canAutoHide, hidden},
        {CommandHide, IDS_ZYN_DOCKING_HIDE, CanBeClosed() && !hidden, FALSE},
    };
    CMenu menu;
    menu.CreatePopupMenu();
    {
        CZynResourceScope resources;
        for (const auto& item : items) {
            if (!item.applies && m_bDeleteInapplicableItems)
                continue;
            CString text;
            GetCaptionText(item.textId, text);
            menu.AppendMenu(MF_STRING | (item.applies ? MF_ENABLED : MF_GRAYED) |
                                (item.isChecked ? MF_CHECKED : MF_UNCHECKED),
                            UINT(item.command), text);
        }
    }
    if (!OnBeforeShowDockingMenu(menu))
        return FALSE;
    // The bar may be gone once the menu has closed, so the handle is tested before the command
    // runs. A command of 0 means that nothing was chosen, which still returns TRUE because the
    // menu was shown.
    HWND hwnd = m_hWnd;
    const int command = int(manager->TrackPopupMenu(menu, point.x, point.y, this));
    if (command && ::IsWindow(hwnd) && OnBeforeDockingMenuCommand(command))
        OnDockingMenuCommand(command);
    return TRUE;
}

void CZynControlBar::OnDockingMenuCommand(int command)
{
    switch (command) {
    case CommandTabbedDocument: OnMDITabbedChange(!IsMDITabbed()); break;
    case CommandHide:
        // A docked toolbar is hidden directly, since OnPressCloseButton here acts only on a
        // floating bar.
        if (IsDockingPane() || IsFloating())
            OnPressCloseButton();
        else
            ShowControlBar(FALSE, FALSE, FALSE);
        break;
    case CommandAutoHide: ToggleAutoHide(); break;
    case CommandDocking:
        // The command works only from the floating state. For a docked bar the item is checked
        // already, and choosing it changes nothing.
        if (CZynMiniFrameWnd* miniFrame = IsFloating() ? GetParentMiniFrame() : nullptr)
            miniFrame->DockToRecentPos();
        break;
    case CommandFloating: {
        HWND hwndTab;
        CZynBaseTabbedBar* tabbedBar = GetParentTabbedBar();
        if (!tabbedBar) {
            FloatControlBar(m_recentDockInfo.m_rectRecentFloat, ZYN_DOCK_UNKNOWN, TRUE);
            break;
        }
        HWND hwndTabbedBar = tabbedBar->m_hWnd;
        // GetParentTabWnd fills in hwndTab, which is then looked up. C++17 evaluates the object
        // before the arguments of the call, so the lookup sees the filled value.
        const int tab = GetParentTabWnd(hwndTab)->GetTabFromHwnd(hwndTab);
        // When the last visible tab has floated and only hidden ones remain, the tabbed bar would
        // show an empty pane, so it is hidden as well. If no tabs are left at all, nothing is
        // hidden.
        if (tabbedBar->FloatTab(this, tab) && ::IsWindow(hwndTabbedBar) && tabbedBar->GetTabsNum() > 0 &&
            tabbedBar->GetVisibleTabsNum() == 0)
            tabbedBar->Hide();
        break;
    }
    default: break;
    }
}
