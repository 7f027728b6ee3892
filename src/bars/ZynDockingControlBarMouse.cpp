// The mouse on a docking pane: its caption buttons, its scroll buttons, and the start of a drag.

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynDragFrameImpl.h"
#include "bars/docking/ZynSmartDockingManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynWorkspace.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynPopupMenu.h"

constexpr UINT HitMenu = CZynCaptionButton::HitPin; // in panes this number is the docking menu's
constexpr UINT HitPin = CZynCaptionButton::HitMaximizePane;
constexpr UINT HitClose = CZynCaptionButton::HitClose;

static BOOL IsScrollButton(UINT nHit)
{
    return nHit >= CZynCaptionButton::HitScrollUp && nHit <= CZynCaptionButton::HitScrollRight;
}

CZynCaptionButton* CZynDockingControlBar::FindCaptionButton(UINT nHit) const
{
    for (INT_PTR i = 0; i < m_arrButtons.GetSize(); ++i)
        if (auto* pButton = static_cast<CZynCaptionButton*>(m_arrButtons[i]); pButton->m_nHit == nHit)
            return pButton;
    for (const CZynPaneScrollButton& button : m_scrollButtons)
        if (button.m_nHit == nHit)
            return const_cast<CZynPaneScrollButton*>(&button);
    return nullptr;
}

CZynCaptionButton* CZynDockingControlBar::CaptionButtonFromPoint(CPoint point) const
{
    point = ScreenToWindow(point);
    for (INT_PTR i = 0; i < m_arrButtons.GetSize(); ++i)
        if (auto* pButton = static_cast<CZynCaptionButton*>(m_arrButtons[i]);
            pButton->m_bEnabled && pButton->GetRect().PtInRect(point))
            return pButton;
    for (const CZynPaneScrollButton& button : m_scrollButtons)
        if (button.GetRect().PtInRect(point))
            return const_cast<CZynPaneScrollButton*>(&button);
    return nullptr;
}

// --- Hit tests

int CZynDockingControlBar::HitTest(CPoint point, BOOL bDetectCaption) const
{
    constexpr int ByDefault = -2;
    CRect rect;
    GetWindowRect(rect);
    if (!rect.PtInRect(point))
        return HTNOWHERE;
    CZynDockManager* pDockManager = GetDockSiteManager();
    if (!pDockManager || !pDockManager->IsUpdateLocked())
        if (CZynCaptionButton* pButton = CaptionButtonFromPoint(point))
            return int(pButton->m_nHit);
    CRect rectClient;
    GetClientRect(rectClient);
    ClientToScreen(rectClient);
    if (rectClient.PtInRect(point))
        return HTCLIENT;
    if (!IsDocked())
        return ByDefault;
    CRect rectCaption = GetCaptionRect();
    rectCaption.bottom += m_scrollButtons[ScrollUp].GetRect().Height();
    if (rectCaption.PtInRect(ScreenToWindow(point)))
        return bDetectCaption ? HTCAPTION : HTCLIENT;
    return ByDefault;
}

LRESULT CZynDockingControlBar::OnNcHitTest(CPoint point)
{
    // The caption answers as client area, so that a drag goes on in client messages.
    int nHit = HitTest(point, FALSE);
    return nHit == -2 ? CZynControlBar::OnNcHitTest(point) : nHit;
}

// --- Hot and pressed buttons

void CZynDockingControlBar::RedrawCaptionButton(CZynCaptionButton* pButton)
{
    if (!pButton || !GetSafeHwnd())
        return;
    m_rectPartialPaint = pButton->GetRect();
    if (!m_rectPartialPaint.IsRectEmpty())
        SendMessage(WM_NCPAINT);
    m_rectPartialPaint.SetRectEmpty();
}

CZynCaptionButton* CZynDockingControlBar::HitTestCaptionButton(CPoint point)
{
    if (IsMenuOpen())
        return nullptr;
    CZynCaptionButton* pButton = CaptionButtonFromPoint(point);
    const UINT nHit = pButton ? pButton->m_nHit : 0;
    if (nHit != m_nHotButton) {
        CZynCaptionButton* pOld = FindCaptionButton(m_nHotButton);
        m_nHotButton = nHit;
        if (pOld) {
            pOld->m_bHighlighted = FALSE;
            RedrawCaptionButton(pOld);
        }
        if (pButton) {
            pButton->m_bHighlighted = !m_nPressedButton || m_nPressedButton == nHit;
            RedrawCaptionButton(pButton);
        }
    }
    // Only a captured mouse tells when it leaves the button, and brings the click as a client message.
    if (pButton && !m_bButtonCapture) {
        SetCapture();
        m_bButtonCapture = TRUE;
    } else if (!pButton && m_bButtonCapture && !m_nPressedButton) {
        m_bButtonCapture = FALSE;
        if (GetCapture() == this)
            ReleaseCapture();
    }
    return pButton;
}

void CZynDockingControlBar::ReleaseCaptionButton()
{
    CZynCaptionButton* pPressed = FindCaptionButton(m_nPressedButton);
    CZynCaptionButton* pHot = FindCaptionButton(m_nHotButton);
    m_nPressedButton = m_nHotButton = 0;
    KillTimer(TimerScroll);
    if (m_bButtonCapture) {
        m_bButtonCapture = FALSE;
        if (GetCapture() == this)
            ReleaseCapture();
    }
    for (CZynCaptionButton* pButton : {pPressed, pHot})
        if (pButton) {
            pButton->m_bPushed = pButton->m_bHighlighted = FALSE;
            RedrawCaptionButton(pButton);
        }
}

void CZynDockingControlBar::OnNcMouseMove(UINT nHitTest, CPoint point)
{
    HitTestCaptionButton(point);
    CZynControlBar::OnNcMouseMove(nHitTest, point);
}

void CZynDockingControlBar::OnNcLButtonDown(UINT nHitTest, CPoint point)
{
    // A press can come without a move before it, from a finger or when another window had the mouse.
    if (HitTestCaptionButton(point)) {
        ScreenToClient(&point);
        OnLButtonDown(MK_LBUTTON, point);
        return;
    }
    if (!IsDocked())
        CZynControlBar::OnNcLButtonDown(nHitTest, point);
}

void CZynDockingControlBar::OnLButtonDown(UINT nFlags, CPoint point)
{
    HWND hwnd = m_hWnd;
    if (CZynCaptionButton* pButton = FindCaptionButton(m_nHotButton)) {
        SetFocus();
        if (!::IsWindow(hwnd))
            return;
        m_nPressedButton = pButton->m_nHit;
        pButton->m_bPushed = pButton->m_bHighlighted = TRUE;
        RedrawCaptionButton(pButton);
        if (IsScrollButton(m_nPressedButton)) {
            SetTimer(TimerScroll, m_nScrollRepeatInterval, nullptr);
            ScrollByButton(m_nPressedButton, FALSE);
        }
        return;
    }
    SetFocus();
    CWnd* pChild = ::IsWindow(hwnd) ? GetWindow(GW_CHILD) : nullptr;
    if (pChild && !pChild->GetNextWindow() && GetFocus() == this)
        pChild->SetFocus();
    if (!::IsWindow(hwnd) || IsAutoHideMode() || IsTabbed())
        return;
    m_bPrepareToFloat = CanFloat();
    m_bEntered = FALSE;
    CZynControlBar::OnLButtonDown(nFlags, point);
}

void CZynDockingControlBar::OnLButtonUp(UINT nFlags, CPoint point)
{
    if (!m_nPressedButton) {
        m_bPrepareToFloat = FALSE;
        CZynControlBar::OnLButtonUp(nFlags, point);
        return;
    }
    HWND hwnd = m_hWnd;
    const UINT nPressed = m_nPressedButton;
    CPoint ptScreen = point;
    ClientToScreen(&ptScreen);
    ReleaseCaptionButton();
    CZynCaptionButton* pButton = CaptionButtonFromPoint(ptScreen);
    if (pButton && pButton->m_nHit == nPressed)
        OnClickCaptionButton(pButton);
    if (::IsWindow(hwnd))
        Default();
}

void CZynDockingControlBar::OnClickCaptionButton(CZynCaptionButton* pButton)
{
    const UINT nHit = pButton->m_nHit;
    if (nHit == HitMenu) {
        if (!m_bCaptionMenuButton)
            return;
        HWND hwnd = m_hWnd;
        CRect rect = pButton->GetRect(), rectWindow;
        GetWindowRect(rectWindow);
        rect.OffsetRect(rectWindow.TopLeft());
        BOOL bRTL = (GetExStyle() & WS_EX_LAYOUTRTL) != 0;
        pButton->m_bPushed = pButton->m_bHighlighted = TRUE;
        RedrawCaptionButton(pButton);
        ShowDockingContextMenu(CPoint(bRTL ? rect.right : rect.left, rect.bottom + 1));
        if (!::IsWindow(hwnd))
            return;
        pButton = FindCaptionButton(nHit);
        pButton->m_bPushed = pButton->m_bHighlighted = FALSE;
        RedrawCaptionButton(pButton);
    } else if (nHit == HitPin) {
        OnClickPin();
    } else if (nHit == HitClose) {
        CZynLibraryFrame* pFrame = CZynLibraryFrame::Of(GetTopLevelFrame());
        if (!pFrame || pFrame->OnCloseControlBar(this))
            OnPressCloseButton();
    } else if (!IsScrollButton(nHit)) {
        OnPressButton(nHit);
    }
}

void CZynDockingControlBar::OnRButtonDown(UINT nFlags, CPoint point)
{
    HWND hwnd = m_hWnd;
    SetFocus();
    if (::IsWindow(hwnd))
        CZynControlBar::OnRButtonDown(nFlags, point);
}

void CZynDockingControlBar::OnContextMenu(CWnd* pWnd, CPoint point)
{
    ReleaseCaptionButton();
    CZynControlBar::OnContextMenu(pWnd, point);
}

void CZynDockingControlBar::OnCancelMode()
{
    ReleaseCaptionButton();
    m_bPrepareToFloat = FALSE;
    CZynControlBar::OnCancelMode();
}

// --- Scrolling

void CZynDockingControlBar::ApplyScrolling(WORD wCode)
{
    HWND hwnd = m_hWnd;
    const UINT nOldButtons = ScrollButtonsState();
    ScrollContent(wCode);
    if (!::IsWindow(hwnd))
        return;
    const UINT nCan = (CanScrollVertically(TRUE) ? 1u : 0) | (CanScrollVertically(FALSE) ? 2u : 0) |
                      (CanScrollHorizontally(TRUE) ? 4u : 0) | (CanScrollHorizontally(FALSE) ? 8u : 0);
    if (nCan != nOldButtons)
        RefreshFrame();
}

void CZynDockingControlBar::ScrollByButton(UINT nHit, BOOL bToEnd)
{
    const WORD wLine = nHit == CZynCaptionButton::HitScrollDown || nHit == CZynCaptionButton::HitScrollRight;
    const WORD wCode = bToEnd ? (wLine ? SB_BOTTOM : SB_TOP) : (wLine ? SB_LINEDOWN : SB_LINEUP);
    const BOOL bVertical = nHit == CZynCaptionButton::HitScrollUp || nHit == CZynCaptionButton::HitScrollDown;
    ApplyScrolling(bVertical ? WORD(wCode << 8 | 0xFF) : WORD(0xFF00 | wCode));
}

BOOL CZynDockingControlBar::OnMouseWheel(UINT nFlags, short zDelta, CPoint pt)
{
    if (IsMenuOpen())
        return TRUE;
    if (nFlags & (MK_SHIFT | MK_CONTROL))
        return FALSE;
    const BOOL bUp = CanScrollVertically(TRUE), bDown = CanScrollVertically(FALSE);
    if (!bUp && !bDown)
        return CZynControlBar::OnMouseWheel(nFlags, zDelta, pt);
    if (zDelta > 0 ? !bUp : !bDown) {
        CZynWorkspace* pWorkspace = GetWorkspace();
        return pWorkspace && pWorkspace->m_bWheelUnderCursor ? TRUE : CZynControlBar::OnMouseWheel(nFlags, zDelta, pt);
    }
    ScrollByButton(zDelta > 0 ? CZynCaptionButton::HitScrollUp : CZynCaptionButton::HitScrollDown, FALSE);
    return TRUE;
}

// --- Dragging

BOOL CZynDockingControlBar::EnterDragMode(BOOL bSetStartPoint)
{
    m_bCaptionDrag = TRUE;
    return CZynControlBar::EnterDragMode(bSetStartPoint);
}

BOOL CZynDockingControlBar::CanChangeState(CRect rect, int nMethod)
{
    if (nMethod == ZYN_DOCK_DRAG)
        m_bCaptionDrag = FALSE;
    return CZynControlBar::CanChangeState(rect, nMethod);
}

void CZynDockingControlBar::OnMouseMove(UINT nFlags, CPoint point)
{
    if (GetDockingMode() & ZYN_DOCKING_IMMEDIATE) {
        DragImmediately(nFlags, point);
    } else if (m_bPrepareToFloat) {
        CZynControlBar::OnMouseMove(nFlags, point);
    } else {
        ClientToScreen(&point);
        HitTestCaptionButton(point);
    }
}

void CZynDockingControlBar::DragImmediately(UINT, CPoint)
{
    CPoint ptCursor;
    GetCursorPos(&ptCursor);
    const BOOL bHolds = GetCapture() == this;
    if (!m_bButtonCapture && (m_bCaptured != bHolds || !CZynCommonTools::IsPrimaryMouseButtonDown())) {
        if (bHolds)
            ReleaseCapture();
        m_bCaptured = m_bPrepareToFloat = FALSE;
        SetDragMode(FALSE);
        KillTimer(TimerScroll);
    }
    if (!m_bPrepareToFloat) {
        HitTestCaptionButton(ptCursor);
        return;
    }

    CRect rect;
    GetWindowRect(rect);
    m_bEntered = m_bEntered || rect.PtInRect(ptCursor);
    CSize offset = ptCursor - m_pDragFrame->m_ptLast;
    m_pDragFrame->m_ptLast = ptCursor;
    OffsetBarRect(offset.cx, offset.cy);
    CPoint ptStart = m_ptDragStart;
    ClientToScreen(&ptStart);
    if (!m_bEntered || !CZynCommonTools::IsDragDistanceExceeded(ptStart, ptCursor))
        return;

    m_bPrepareToFloat = m_bEntered = FALSE;
    HWND hwnd = m_hWnd;
    CZynDockManager* pDockManager = GetDockSiteManager();
    if (CZynBaseTabWnd* pTabWnd = IsTabbed() ? GetParentTabWnd() : nullptr) {
        pTabWnd->DetachTab(CZynBaseTabWnd::ByDrag);
    } else {
        CRect rectFloat = m_recentDockInfo.m_rectRecentFloat;
        if (m_bFloatAtWindowSize) {
            rectFloat = rect;
            rectFloat.InflateRect(m_nCaptionOffset, m_nCaptionOffset);
            CZynMiniFrameWnd::AdjustRectForFrame(rectFloat, this);
        }
        FloatControlBar(rectFloat, ZYN_DOCK_DRAG, TRUE);
    }
    if (::IsWindow(hwnd))
        CZynCommonTools::RecalcFrameLayout(pDockManager);
}

CZynDockingControlBar* CZynDockingControlBar::GetTabOwner() const
{
    CZynDockingControlBar* pOwner = IsTabbed() ? GetParentTabbedBar() : nullptr;
    return pOwner ? pOwner : const_cast<CZynDockingControlBar*>(this);
}

void CZynDockingControlBar::OnLButtonDblClk(UINT nFlags, CPoint point)
{
    if (m_nHotButton) {
        if (IsScrollButton(m_nHotButton))
            ScrollByButton(m_nHotButton, TRUE);
        else
            OnLButtonDown(nFlags, point); // two quick clicks on a button are two clicks
        return;
    }
    if (IsAutoHideMode()) {
        Default();
        return;
    }
    CZynDockingControlBar* pSubject = GetTabOwner();
    if (auto* pMiniFrame = DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, GetParentMiniFrame())) {
        OnBeforeToggleDocking();
        pMiniFrame->DockControlBarToRecentPos(pSubject);
        return;
    }
    if (!::IsWindow(pSubject->GetDefaultSliderWnd())) {
        OnBeforeToggleDocking();
        return;
    }
    auto* pRecentFrame = DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, pSubject->m_recentDockInfo.GetRecentMiniFrame());
    if (pRecentFrame && pSubject->m_recentDockInfo.GetRecentContainer(FALSE)) {
        if (!CanChangeState(m_recentDockInfo.m_rectRecentFloat, ZYN_DOCK_RECENT))
            return;
        HWND hwnd = pSubject->m_hWnd, hwndFrame = pRecentFrame->m_hWnd;
        pSubject->OnBeforeToggleDocking();
        pSubject->UndockControlBar(FALSE);
        pRecentFrame->AddRecentControlBar(pSubject);
        if (::IsWindow(hwnd))
            pSubject->OnAfterFloat();
        if (::IsWindow(hwnd) && ::IsWindow(hwndFrame) && pSubject->CanFocus())
            pRecentFrame->SetFocus();
        return;
    }
    pSubject->CZynControlBar::OnLButtonDblClk(nFlags, point);
}

BOOL CZynDockingControlBar::PreTranslateMessage(MSG* pMsg)
{
    if (pMsg->message == WM_KEYDOWN && pMsg->wParam == VK_ESCAPE) {
        CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame();
        CWnd* pDragged = nullptr;
        if (m_bCaptionDrag && m_bCaptured)
            pDragged = this;
        else if (pMiniFrame && pMiniFrame->IsInDrag())
            pDragged = pMiniFrame;
        else if (CZynBaseTabbedBar* pTabbedBar = GetParentTabbedBar(); pTabbedBar && pTabbedBar->IsInDragMode())
            pDragged = pTabbedBar;
        if (pDragged) {
            pDragged->PostMessage(WM_CANCELMODE);
            return TRUE;
        }
    }
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->RelayEvent(pMsg);
    return CZynControlBar::PreTranslateMessage(pMsg);
}
