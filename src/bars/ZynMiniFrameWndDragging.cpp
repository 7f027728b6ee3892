// How the user moves, docks and closes a floating frame.

#include "bars/ZynCaptionButton.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynSmartDockingManager.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"
#include "core/ZynValueScope.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"

namespace
{

CPoint CursorPos()
{
    CPoint point;
    ::GetCursorPos(&point);
    return point;
}

bool IsDockingHeldBack()
{
    return ::GetKeyState(VK_CONTROL) < 0;
}

} // namespace

// --- The mouse

void CZynMiniFrameWnd::OnLButtonDown(UINT nFlags, CPoint point)
{
    if (CZynPopupMenu* pMenu = CZynPopupMenu::GetActiveMenu())
        pMenu->SendMessage(WM_CLOSE);
    m_bMoved = FALSE;
    if (CZynCaptionButton* pButton = FindCaptionButton(m_nHotButton)) {
        m_nPressedButton = m_nHotButton;
        pButton->m_bPushed = TRUE;
        RedrawCaptionButton(pButton);
        CWnd::OnLButtonDown(nFlags, point);
        return;
    }
    EnterDragMode(nullptr);
    StoreRecentFloatingState();
    if (!GetHostedToolBar())
        SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    CWnd::OnLButtonDown(nFlags, point);
}

void CZynMiniFrameWnd::EnterDragMode(CWnd* pCaptureOwner)
{
    if (m_bInDrag)
        return;
    SetCapture();
    if (!m_hwndCaptureOwner)
        m_hwndCaptureOwner = AfxGetSafeHwnd(pCaptureOwner);
    m_bInDrag = TRUE;
    OnCapture(TRUE);
    m_dragFrame.ResetState();
    m_ptDragStart = m_ptLast = m_dragFrame.m_ptLast = CursorPos();
    if ((GetDockingMode() & (ZYN_DOCKING_IMMEDIATE | ZYN_DOCKING_SMART)) == ZYN_DOCKING_IMMEDIATE)
        ::SetCursor(CZynCommonTools::GetSizeAllCursor(this));
    if (CZynDockManager* pDockManager = GetDockManager())
        pDockManager->SortMiniFramesByZOrder();
}

void CZynMiniFrameWnd::OnCapture(BOOL bCaptured)
{
    if (CZynControlBar* pBar = GetHostedBar())
        pBar->SetDragMode(bCaptured);
    if (bCaptured)
        return;
    if (HWND hwnd = std::exchange(m_hwndCaptureOwner, nullptr); ::IsWindow(hwnd))
        ::DestroyWindow(hwnd);
}

void CZynMiniFrameWnd::EndDrag()
{
    if (!m_bInDrag)
        return;
    m_bInDrag = FALSE;
    if (GetCapture() == this)
        ReleaseCapture();
    OnCapture(FALSE);
}

void CZynMiniFrameWnd::StoreRecentFloatingState()
{
    if (IsMaximized())
        m_rectRecentFloat = m_rectRestore;
    else
        GetWindowRect(m_rectRecentFloat);
    if (CZynControlBar* pBar = GetHostedBar())
        pBar->m_recentDockInfo.m_rectRecentFloat = m_rectRecentFloat;
}

void CZynMiniFrameWnd::OnMouseMove(UINT nFlags, CPoint point)
{
    if (std::exchange(m_bSkipMouseMove, FALSE) && CursorPos() == m_ptLast)
        return; // the frame came under the mouse, not the mouse over it
    if (!m_bInDrag) {
        OnTrackCaptionButtons(CursorPos());
        CWnd::OnMouseMove(nFlags, point);
        return;
    }
    const CPoint ptCursor = CursorPos();
    const BOOL bMoved = ptCursor != m_ptLast;
    if (bMoved && IsMaximized()) {
        Restore();
        m_ptLast = ptCursor;
        return;
    }
    if (!m_bMoved) {
        if (!bMoved)
            return;
        m_bMoved = TRUE;
        CZynDockManager* pDockManager = GetDockManager();
        const CZynDockingControlBar* pPane = GetFirstPane();
        if (pDockManager && pPane && pPane->GetEnabledAlignment() && (GetDockingMode() & ZYN_DOCKING_SMART)) {
            if (CZynSmartDockingManager* pSmartDocking = pDockManager->GetSmartDockingManager()) {
                pSmartDocking->OnPosChange(pDockManager->GetInnerBounds());
                pSmartDocking->Start(this);
            }
        }
    }
    CZynValueScope hint(m_bSmartDockingHint, TRUE);
    DragTo(ptCursor);
}

void CZynMiniFrameWnd::DragTo(CPoint point)
{
    const HWND hwnd = m_hWnd;
    const int nMode = GetDockingMode();
    CZynDockManager* pDockManager = GetDockManager();
    CZynSmartDockingManager* pSmartDocking = pDockManager ? pDockManager->GetActiveSmartDocking() : nullptr;
    if (pSmartDocking)
        pSmartDocking->OnMouseMove(point);
    if (!(nMode & ZYN_DOCKING_IMMEDIATE)) {
        m_dragFrame.MoveDragFrame();
        return;
    }

    BOOL bTabShown = FALSE;
    if (pSmartDocking && !IsDockingHeldBack()) {
        bTabShown = ShowSmartPlaces(point, pDockManager);
        pSmartDocking->OnMouseMove(point); // the markers may have come under the mouse
        if (pSmartDocking->m_nHighlighted != CZynSmartDockingManager::None) {
            // The marker under the mouse tells where the pane goes; the frame waits.
            const CPoint ptStart = m_ptDragStart;
            m_dragFrame.MoveDragFrame();
            m_ptDragStart = ptStart;
            return;
        }
    }
    if (bTabShown)
        return;
    m_dragFrame.RemoveTabPreDocking(m_dragFrame.m_pTargetBar);
    if (pSmartDocking)
        pSmartDocking->HidePlace();
    MoveWithCursor(point);
    if (::IsWindow(hwnd) && !(nMode & ZYN_DOCKING_SMART))
        ::SetCursor(CZynCommonTools::GetSizeAllCursor(this));
}

// Places the markers over the pane under the mouse. TRUE: a drop would make tabs, and the target shows that.
BOOL CZynMiniFrameWnd::ShowSmartPlaces(CPoint point, CZynDockManager* pDockManager)
{
    CZynSmartDockingManager* pSmartDocking = pDockManager->GetActiveSmartDocking();
    CZynDockingControlBar* pPane = GetFirstPane();
    if (!pPane)
        return FALSE;
    const DWORD dwAlignments = pPane->GetEnabledAlignment();
    const BOOL bFloatMulti = CZynCommonTools::IsFloatMulti(this);
    const auto matches = [&](CZynDockingControlBar* pTarget) {
        return pTarget && pTarget != pPane && pTarget->CanBeAttached() && CanBeAttached() &&
               pTarget->GetEnabledAlignment() == dwAlignments && CanBeDockedTo(pTarget);
    };

    CZynMiniFrameWnd* pOther = pDockManager->MiniFrameFromPoint(point, this);
    if (pOther && pOther->GetVisibleBarCount() == 1 && bFloatMulti && matches(pOther->GetFirstPane()) &&
        pOther->HitTest(point, TRUE) == HTCAPTION) {
        pSmartDocking->ShowCentralGroup(FALSE);
        m_dragFrame.SetTarget(pOther->GetFirstPane());
        return TRUE;
    }

    auto* pTarget = static_cast<CZynDockingControlBar*>(pDockManager->BarFromPoint(
        point, CZynDockManager::m_nSensitivity, TRUE, RUNTIME_CLASS(CZynDockingControlBar), TRUE, pPane));
    const BOOL bTargetFloats = pTarget && pTarget->GetParentMiniFrame(TRUE);
    if (bTargetFloats && !bFloatMulti)
        pTarget = nullptr;
    if (matches(pTarget)) {
        CRect rectTop, rectBottom;
        pTarget->GetTabArea(rectTop, rectBottom);
        if (pTarget->HitTest(point, TRUE) == HTCAPTION || rectTop.PtInRect(point) || rectBottom.PtInRect(point)) {
            pSmartDocking->ShowCentralGroup(FALSE);
            m_dragFrame.SetTarget(pTarget);
            return TRUE;
        }
    }

    pSmartDocking->ShowCentralGroup(TRUE, dwAlignments);
    if (pTarget && CanBeDockedTo(pTarget) && (bTargetFloats || (pTarget->GetCurrentAlignment() & dwAlignments))) {
        CRect rect;
        pTarget->GetWindowRect(rect);
        pSmartDocking->MoveCentralGroup(rect, matches(pTarget), dwAlignments);
        return FALSE;
    }
    CRect rect = pDockManager->GetClientBounds();
    pDockManager->GetDockSite()->ClientToScreen(rect);
    if (rect.PtInRect(point))
        pSmartDocking->MoveCentralGroup(rect, FALSE, dwAlignments);
    return FALSE;
}

BOOL CZynMiniFrameWnd::CanMoveWithCursor()
{
    CZynLibraryFrame* pFrame = CZynLibraryFrame::Of(GetDockSite());
    return pFrame && pFrame->OnMoveMiniFrame(this);
}

void CZynMiniFrameWnd::MoveWithCursor(CPoint point)
{
    const HWND hwnd = m_hWnd;
    if (!CanMoveWithCursor() || !::IsWindow(hwnd) || !m_bInDrag)
        return;
    CRect rect;
    GetWindowRect(rect);
    rect.OffsetRect(point - m_ptDragStart);
    m_ptDragStart = m_dragFrame.m_ptLast = point;
    m_dragFrame.m_rectDrag = rect;
    SetWindowPos(nullptr, rect.left, rect.top, 0, 0, SWP_SHOWWINDOW | SWP_NOZORDER | SWP_NOSIZE | SWP_NOACTIVATE);
}

void CZynMiniFrameWnd::OnMoving(UINT nSide, LPRECT lpRect)
{
    CWnd::OnMoving(nSide, lpRect);
    CanMoveWithCursor();
}

void CZynMiniFrameWnd::SetDockingTimer(UINT nInterval)
{
    KillDockingTimer();
    m_nDockingTimer = SetTimer(DockingTimer, nInterval, nullptr);
}

void CZynMiniFrameWnd::KillDockingTimer()
{
    if (m_nDockingTimer)
        KillTimer(std::exchange(m_nDockingTimer, 0));
}

void CZynMiniFrameWnd::OnTimer(UINT_PTR nIDEvent)
{
    if (nIDEvent == DockingTimer) {
        CZynDockManager* pDockManager = GetDockManager();
        if (m_bInDrag && pDockManager)
            pDockManager->OnDragMiniFrame(this);
        else
            KillDockingTimer();
        return;
    }
    if (nIDEvent == RollUpTimer)
        CheckRollState();
    CWnd::OnTimer(nIDEvent);
}

void CZynMiniFrameWnd::OnLButtonUp(UINT nFlags, CPoint point)
{
    const HWND hwnd = m_hWnd;
    const BOOL bMoved = std::exchange(m_bMoved, FALSE);
    if (m_nPressedButton && !m_bInDrag) {
        if (DropOnButton(CursorPos()) && ::IsWindow(hwnd))
            CWnd::OnLButtonUp(nFlags, point);
        return;
    }
    if (m_bInDrag) {
        EndDrag();
        KillDockingTimer();
        if (bMoved) {
            if (DropAsTabbedDocument())
                return;
            BOOL bDocked = FALSE;
            CZynDockManager* pDockManager = GetDockManager();
            const CZynDockingControlBar* pDockedInto = DockControlBarOnDrop(bDocked);
            if (bDocked)
                CZynCommonTools::RecalcFrameLayout(pDockManager);
            if (pDockedInto || bDocked || !::IsWindow(hwnd))
                return;
        }
        m_dragFrame.EndDrawDragFrame();
    }
    CWnd::OnLButtonUp(nFlags, point);
    if (!::IsWindow(hwnd))
        return;
    CZynToolBar* pToolBar = GetHostedToolBar();
    if (std::exchange(m_bToolbarNeedsResize, FALSE) && pToolBar)
        pToolBar->AdjustSizeImmediate();
}

// The mouse was released with a caption button pressed. FALSE: the message is done with.
BOOL CZynMiniFrameWnd::DropOnButton(CPoint point)
{
    const UINT nPressed = m_nPressedButton;
    StopCaptionButtonsTracking();
    const CZynCaptionButton* pButton = CaptionButtonFromPoint(point);
    if (!pButton || pButton->m_nHit != nPressed)
        return TRUE;
    switch (nPressed) {
    case HitPin:
        m_bPinned = !m_bPinned;
        RedrawFrame();
        break;
    case HitClose:
        if (CanClose())
            CloseMiniFrame();
        return FALSE;
    case HitMaximize: Maximize(); break;
    case HitRestore: Restore(); break;
    case HitMenu:
        if (!GetHostedToolBar()) {
            CRect rect;
            GetWindowRect(rect);
            rect = pButton->GetRect() + rect.TopLeft();
            SetFocus();
            OnContextMenu(this, CPoint(rect.left, rect.bottom));
            break;
        }
        [[fallthrough]];
    default:
        if (!CZynToolBar::m_bCustomizeMode)
            OnPressCaptionButton(nPressed);
    }
    return TRUE;
}

// The central marker of a frame with tabbed documents takes the pane in as one.
BOOL CZynMiniFrameWnd::DropAsTabbedDocument()
{
    CZynDockManager* pDockManager = GetDockManager();
    CZynSmartDockingManager* pSmartDocking = pDockManager ? pDockManager->GetActiveSmartDocking() : nullptr;
    CZynDockingControlBar* pPane = GetFirstPane();
    if (!pSmartDocking || pSmartDocking->m_nHighlighted != CZynSmartDockingManager::PaneTab || !pPane ||
        IsDockingHeldBack() || !pPane->GetMDITabHost())
        return FALSE;
    const CPoint point = CursorPos();
    if (pDockManager->MiniFrameFromPoint(point, this) ||
        pDockManager->BarFromPoint(point, 0, TRUE, RUNTIME_CLASS(CZynDockingControlBar), TRUE, pPane))
        return FALSE;
    m_dragFrame.EndDrawDragFrame();
    pDockManager->StopSmartDocking();
    ConvertToTabbedDocument();
    return TRUE;
}

void CZynMiniFrameWnd::ConvertToTabbedDocument()
{
    if (CZynDockingControlBar* pPane = GetFirstPane()) {
        pPane->OnMDITabbedChange(FALSE);
        PostMessage(ZYNMSG_CHECKEMPTYMINIFRAME);
    }
}

// --- Docking

CZynDockingControlBar* CZynMiniFrameWnd::DockControlBarOnDrop(BOOL& bDocked)
{
    bDocked = FALSE;
    CZynDockManager* pDockManager = GetDockManager();
    if (!pDockManager)
        return nullptr;
    const HWND hwnd = m_hWnd;
    if ((GetDockingMode() & ZYN_DOCKING_IMMEDIATE) && !pDockManager->GetActiveSmartDocking()) {
        auto* pPane = dynamic_cast<CZynDockingControlBar*>(GetFirstBar());
        const DockKind kind = std::exchange(m_pendingDock, DockNone);
        CZynDockingControlBar* pTarget = std::exchange(m_pPendingTarget, nullptr);
        if (!pPane || kind == DockNone)
            return nullptr;
        if (kind == DockAsTab && pTarget) {
            bDocked = TRUE;
            return pPane->AttachToTabWnd(pTarget, ZYN_DOCK_DRAG, TRUE);
        }
        bDocked = pPane->DockControlBarAt(pTarget);
        return bDocked ? pPane : nullptr;
    }

    const CRect rect = m_dragFrame.m_rectDrag;
    const BOOL bOutline = m_dragFrame.m_bFrameShown;
    m_dragFrame.EndDrawDragFrame();
    CZynDockingControlBar* pDockedInto;
    {
        CZynValueScope inDocking(m_bInDocking, TRUE);
        pDockedInto = DockAtCursor(bDocked);
    }
    pDockManager->StopSmartDocking();
    if (bDocked || !::IsWindow(hwnd)) {
        bDocked = TRUE;
        pDockManager->AdjustDockingLayout();
        return pDockedInto;
    }
    // It was dropped beside every place: the frame goes where its outline was.
    if (bOutline && !rect.IsRectEmpty())
        SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                     SWP_NOCOPYBITS | SWP_NOZORDER | SWP_NOACTIVATE | (GetVisibleBarCount() > 0 ? SWP_SHOWWINDOW : 0));
    return nullptr;
}

CZynDockingControlBar* CZynMiniFrameWnd::DockAtCursor(BOOL& bDocked)
{
    bDocked = FALSE;
    auto* pPane = dynamic_cast<CZynDockingControlBar*>(GetFirstBar());
    if (!pPane || !IsDockingPossible())
        return nullptr;
    if (!pPane->IsVisible() && !(GetDockingMode() & ZYN_DOCKING_IMMEDIATE))
        pPane->ShowWindow(SW_SHOWNOACTIVATE);
    return dynamic_cast<CZynDockingControlBar*>(pPane->FindDockTarget(bDocked));
}

BOOL CZynMiniFrameWnd::IsDockingPossible()
{
    if (IsDockingHeldBack())
        return FALSE;
    CZynDockManager* pDockManager = GetDockManager();
    if (!pDockManager)
        return TRUE;
    CRect rect;
    BOOL bTab;
    CZynDockingControlBar* pTarget;
    pDockManager->CalcDockingRect(this, CursorPos(), rect, bTab, pTarget);
    return bTab || !rect.IsRectEmpty();
}

void CZynMiniFrameWnd::CalcExpectedDockedRect(CPoint, CRect& rect, BOOL& bTab, CWnd*, CZynDockingControlBar*& pTarget)
{
    rect.SetRectEmpty();
    bTab = FALSE;
    pTarget = nullptr;
}

BOOL CZynMiniFrameWnd::DockFrameToTarget(int nKind, CZynBaseControlBar* pTarget, int)
{
    if (nKind == DockNone)
        return TRUE;
    if (nKind == DockAsTab && (!pTarget || !pTarget->CanBeAttached() || pTarget->GetParentMiniFrame(TRUE)))
        return TRUE;
    CZynBaseControlBar* pBar = GetFirstBar();
    if (!pBar || (pTarget && !pTarget->CanAcceptBar(pBar)))
        return TRUE;

    const BOOL bWasInDrag = m_bInDrag;
    EndDrag();
    m_pendingDock = DockKind(nKind);
    m_pPendingTarget = dynamic_cast<CZynDockingControlBar*>(pTarget);
    BOOL bDocked;
    CZynDockingControlBar* pPane = DockControlBarOnDrop(bDocked);
    if (!pPane)
        return !bDocked;
    const HWND hwndPane = pPane->m_hWnd;
    pPane->AdjustDockingLayout();
    if (bWasInDrag && ::IsWindow(hwndPane))
        pPane->EnterDragMode(FALSE); // the mouse may carry it on
    return FALSE;
}

void CZynMiniFrameWnd::DockToRecentPos()
{
    Restore();
    CZynControlBar* pBar = GetHostedBar();
    if (!pBar || !pBar->GetEnabledAlignment())
        return;
    StoreRecentFloatingState();
    CZynDockManager* pDockManager = GetDockManager();
    if (pBar->DockToWindow(nullptr, nullptr, ZYN_DOCK_RECENT))
        CZynCommonTools::RecalcFrameLayout(pDockManager);
}

void CZynMiniFrameWnd::MoveToRecentFloatRect()
{
    SetWindowPos(nullptr, m_rectRecentFloat.left, m_rectRecentFloat.top, m_rectRecentFloat.Width(),
                 m_rectRecentFloat.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
}

// --- Letting go

void CZynMiniFrameWnd::OnChar(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    if (nChar == VK_ESCAPE && m_bInDrag) {
        CZynControlBar* pBar = GetHostedBar();
        if (!(GetDockingMode() & ZYN_DOCKING_IMMEDIATE) || !pBar || !pBar->GetEnabledAlignment()) {
            CancelDrag();
        } else {
            const HWND hwnd = m_hWnd;
            EndDrag();
            KillDockingTimer();
            pBar->m_recentDockInfo.m_rectRecentFloat = m_rectRecentFloat;
            if (!pBar->DockToWindow(nullptr, nullptr, ZYN_DOCK_RECENT) || !::IsWindow(hwnd))
                return;
        }
    }
    CWnd::OnChar(nChar, nRepCnt, nFlags);
}

void CZynMiniFrameWnd::OnCancelMode()
{
    CancelDrag();
    CWnd::OnCancelMode();
}

void CZynMiniFrameWnd::CancelDrag()
{
    m_bToolbarNeedsResize = FALSE;
    StopCaptionButtonsTracking();
    if (!m_bInDrag)
        return;
    CZynDockManager* pDockManager = GetDockManager();
    m_dragFrame.EndDrawDragFrame();
    if (pDockManager)
        pDockManager->StopSmartDocking();
    EndDrag();
    KillDockingTimer();

    // A pane that had only just left its place goes back there.
    CZynControlBar* pBar = GetHostedBar();
    if (IsWindowVisible() || !pBar || pBar->GetParent() != this)
        return;
    const HWND hwndBar = pBar->m_hWnd;
    if (!pBar->DockToWindow(nullptr, nullptr, ZYN_DOCK_RECENT) && ::IsWindow(hwndBar))
        pBar->ShowControlBar(TRUE, FALSE, TRUE);
}

void CZynMiniFrameWnd::OnLButtonDblClk(UINT nFlags, CPoint point)
{
    if (CaptionButtonFromPoint(CursorPos())) {
        OnLButtonDown(nFlags, point);
        return;
    }
    const HWND hwnd = m_hWnd;
    const CZynDockManager* pDockManager = GetDockManager();
    if (GetHostedToolBar() || !pDockManager || !pDockManager->m_bMaximizeFloating ||
        !pDockManager->m_bMaximizeOnDblClick)
        DockToRecentPos();
    else
        ToggleMaximize();
    if (::IsWindow(hwnd))
        CWnd::OnLButtonDblClk(nFlags, point);
}

void CZynMiniFrameWnd::OnContextMenu(CWnd*, CPoint point)
{
    if (CZynToolBar::m_bCustomizeMode || m_bInDrag || CZynPopupMenu::GetActiveMenu())
        return;
    StopCaptionButtonsTracking();
    const HWND hwnd = m_hWnd;
    auto* pBar = dynamic_cast<CZynControlBar*>(GetFirstVisibleBar());
    if (!pBar || pBar->ShowDockingContextMenu(point) || !::IsWindow(hwnd))
        return;
    CRect rect;
    GetWindowRect(rect);
    if (CWnd* pDockSite = GetDockSite(); pDockSite && (GetCaptionRect() + rect.TopLeft()).PtInRect(point))
        pBar->OnShowControlBarMenu(pDockSite, point);
}

BOOL CZynMiniFrameWnd::CanClose()
{
    CZynLibraryFrame* pFrame = CZynLibraryFrame::GetActive();
    if (!pFrame)
        pFrame = CZynLibraryFrame::Of(GetTopLevelFrame());
    return !pFrame || pFrame->OnCloseMiniFrame(this);
}

void CZynMiniFrameWnd::CloseMiniFrame()
{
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

BOOL CZynMiniFrameWnd::StartTearOff(CZynPopupMenu* pMenu)
{
    const HWND hwndMenu = AfxGetSafeHwnd(pMenu);
    ::ShowWindow(hwndMenu, SW_HIDE);
    CZynBaseControlBar* pBar = GetFirstBar();
    if (!pBar || GetCapture())
        return FALSE;
    MSG msg;
    while (::PeekMessageW(&msg, nullptr, WM_PAINT, WM_PAINT, PM_NOREMOVE)) {
        if (!::GetMessageW(&msg, nullptr, WM_PAINT, WM_PAINT)) {
            ::PostQuitMessage(int(msg.wParam));
            return FALSE;
        }
        ::DispatchMessageW(&msg);
    }

    constexpr int nGrip = 5; // below the frame's top
    CRect rect;
    GetWindowRect(rect);
    const int nOffset = rect.Width() / 2;
    pBar->SetCapture();
    ::SetCursorPos(rect.left + nOffset, rect.top + nGrip);
    const HWND hwndBar = pBar->m_hWnd;
    BOOL bKept = FALSE;
    while (::GetCapture() == hwndBar) {
        if (!::GetMessageW(&msg, nullptr, 0, 0)) {
            ::PostQuitMessage(int(msg.wParam));
            break;
        }
        if (msg.message == WM_LBUTTONUP) {
            bKept = TRUE;
            break;
        }
        if (msg.message == WM_RBUTTONDOWN || (msg.message == WM_KEYDOWN && msg.wParam == VK_ESCAPE))
            break;
        if (msg.message == WM_MOUSEMOVE)
            SetWindowPos(nullptr, msg.pt.x - nOffset, msg.pt.y - nGrip, 0, 0,
                         SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
        else if (msg.message != WM_KEYDOWN)
            ::DispatchMessageW(&msg);
    }
    if (::GetCapture() == hwndBar)
        ::ReleaseCapture();
    if (bKept) {
        if (::IsWindow(hwndMenu))
            ::SendMessageW(hwndMenu, WM_CLOSE, 0, 0);
        if (CZynLibraryFrame* pFrame = CZynLibraryFrame::GetActive())
            pFrame->GetFrameWnd()->SetFocus();
        return TRUE;
    }
    if (::IsWindow(hwndMenu))
        ::ShowWindow(hwndMenu, SW_SHOWNOACTIVATE);
    if (CWnd* pTornOff = CWnd::FromHandlePermanent(hwndBar)) {
        pTornOff->DestroyWindow();
        delete pTornOff;
    }
    return FALSE;
}
