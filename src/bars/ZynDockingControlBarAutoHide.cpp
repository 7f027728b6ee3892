// A pane hidden at the frame's edge: it slides out over the frame's content while the user is with it.

#include <algorithm>

#include "bars/ZynDockingControlBar.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynAutoHideButton.h"
#include "bars/docking/ZynAutoHideDockBar.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"

constexpr UINT RedrawAll = RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE;

static CZynAutoHideDockBar* DockBarOf(CZynAutoHideToolBar* pToolBar)
{
    return pToolBar ? DYNAMIC_DOWNCAST(CZynAutoHideDockBar, pToolBar->GetParentDockBar()) : nullptr;
}

BOOL CZynDockingControlBar::CanAutoHide() const
{
    CZynSlider* pSlider = GetDefaultSlider();
    CZynDockManager* pDockManager = GetDockSiteManager();
    return CZynControlBar::CanAutoHide() && pSlider && pDockManager &&
           (pDockManager->m_dwEnabledPaneAlignments & pSlider->GetCurrentAlignment()) != 0;
}

void CZynDockingControlBar::SetAutoHideButton(CZynAutoHideButton* pButton, CZynAutoHideToolBar* pToolBar)
{
    m_pAutoHideButton = pButton;
    m_pAutoHideToolBar = pToolBar;
}

void CZynDockingControlBar::StopTimer(UINT_PTR& nTimer)
{
    if (nTimer)
        KillTimer(nTimer);
    nTimer = 0;
}

// --- In and out of the mode

void CZynDockingControlBar::ToggleAutoHide()
{
    CZynSlider* pSlider = GetDefaultSlider();
    if (CanAutoHide() && pSlider)
        SetAutoHideMode(!m_bAutoHideMode, pSlider->GetCurrentAlignment(), nullptr, TRUE);
}

void CZynDockingControlBar::OnClickPin()
{
    CZynSlider* pSlider = GetDefaultSlider();
    if (!pSlider)
        return;
    const DWORD dwAlignment = pSlider->GetCurrentAlignment();
    if (!m_bAutoHideAll || GetKeyState(VK_CONTROL) >= 0) {
        CZynDockManager* pDockManager = GetDockSiteManager();
        if (pDockManager && (pDockManager->m_dwEnabledPaneAlignments & dwAlignment))
            SetAutoHideMode(!m_bAutoHideMode, dwAlignment, nullptr, TRUE);
        return;
    }

    CFrameWnd* pDockSite = GetDockSiteFrameWnd();
    if (!pDockSite)
        return;
    HWND hwndSite = pDockSite->m_hWnd;
    pDockSite->SetRedraw(FALSE);
    if (m_bAutoHideMode) {
        if (CZynAutoHideDockBar* pDockBar = DockBarOf(m_pAutoHideToolBar))
            pDockBar->UnpinGroup(nullptr);
    } else if (CZynBarContainerManager* pManager = pSlider->GetManager()) {
        std::vector<HWND> panes;
        for (POSITION pos = pManager->GetPanes().GetHeadPosition(); pos;)
            panes.push_back(static_cast<CWnd*>(pManager->GetPanes().GetNext(pos))->m_hWnd);
        for (HWND hwnd : panes)
            if (auto* pPane = DYNAMIC_DOWNCAST(CZynDockingControlBar, CWnd::FromHandlePermanent(hwnd));
                pPane && pPane->GetAutoHideValue() && pPane->CanAutoHide())
                pPane->SetAutoHideMode(TRUE, dwAlignment, nullptr, FALSE);
    }
    if (!::IsWindow(hwndSite))
        return;
    pDockSite->SetRedraw(TRUE);
    pDockSite->RecalcLayout();
    pDockSite->RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_INVALIDATE);
}

CZynAutoHideToolBar* CZynDockingControlBar::SetAutoHideMode(BOOL bMode, DWORD dwAlignment,
                                                            CZynAutoHideToolBar* pToolBar, BOOL bUseTimer)
{
    if (bMode == m_bAutoHideMode)
        return pToolBar;
    if (!bMode) {
        if (CZynAutoHideDockBar* pDockBar = DockBarOf(m_pAutoHideToolBar))
            pDockBar->UnpinGroup(m_pAutoHideToolBar);
        return pToolBar;
    }

    CFrameWnd* pDockSite = GetDockFrame();
    CZynDockManager* pDockManager = GetDockSiteManager();
    if (!pDockSite || !pDockManager)
        return nullptr;
    HWND hwnd = m_hWnd;
    const BOOL bVisible = (GetStyle() & WS_VISIBLE) != 0;
    CRect rectOld;
    GetWindowRect(rectOld);
    pDockSite->ScreenToClient(rectOld);
    StoreRecentDockInfo();
    UndockControlBar(FALSE);
    CZynSlider* pSlider = CreateDefaultSlider(dwAlignment, pDockSite);
    if (!pSlider) {
        DockToWindow(this, nullptr, ZYN_DOCK_RECENT);
        return nullptr;
    }
    m_bAutoHideMode = TRUE;
    pSlider->SetAutoHideMode(TRUE);
    m_hwndDefaultSlider = pSlider->m_hWnd;
    pSlider->AddPane(this);
    SetBarAlignment(dwAlignment);
    pToolBar = pDockManager->AutoHideControlBar(this, pToolBar);
    if (!::IsWindow(hwnd))
        return pToolBar;

    if (bVisible) {
        pSlider->RedrawWindow(nullptr, nullptr, RedrawAll);
        RedrawWindow(nullptr, nullptr, RedrawAll);
        pDockSite->RedrawWindow(rectOld, nullptr, RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_INVALIDATE);
    } else {
        ShowWindow(SW_SHOWNOACTIVATE);
    }
    if (bUseTimer) {
        m_nCheckTimer = SetTimer(TimerCheckAutoHide, m_nAutoHideCheckInterval, nullptr);
        Slide(FALSE, TRUE);
        pDockSite->SetFocus();
    } else {
        Slide(FALSE, FALSE);
    }
    RefreshFrame(SWP_NOREDRAW);
    return pToolBar;
}

BOOL CZynDockingControlBar::CancelAutoHideMode(CZynDockingControlBar* pTarget)
{
    if (!m_bAutoHideMode)
        return FALSE;
    HWND hwnd = m_hWnd;
    m_bAutoHideMode = FALSE;
    StopTimer(m_nCheckTimer);
    StopTimer(m_nSlideTimer);
    m_bSliding = m_bSlidingIn = FALSE;
    const BOOL bWasActive = m_pAutoHideToolBar && m_pAutoHideToolBar->m_bGroupActive;
    if (CZynAutoHideToolBar* pToolBar = std::exchange(m_pAutoHideToolBar, nullptr))
        pToolBar->RemoveAutoHideButton(this);
    m_pAutoHideButton = nullptr;
    SetDefaultSlider(nullptr);
    if (pTarget)
        AttachToTabWnd(pTarget, ZYN_DOCK_RECENT_PANE, bWasActive);
    else if (!DockToWindow(this, nullptr, ZYN_DOCK_RECENT))
        return FALSE;
    if (!::IsWindow(hwnd))
        return FALSE;
    CZynValueScope keepSize(m_bRestoreSliderSize, FALSE);
    ShowControlBar(TRUE, FALSE, bWasActive);
    return AdjustDockingLayout();
}

// --- Visibility

BOOL CZynDockingControlBar::IsAutoHideButtonVisible() const
{
    return m_pAutoHideToolBar && m_pAutoHideToolBar->IsVisible();
}

void CZynDockingControlBar::ShowAutoHidden(BOOL bShow, BOOL, BOOL bActivate)
{
    if (!m_pAutoHideToolBar)
        return;
    HWND hwnd = m_hWnd;
    if (m_bAutoHideVisibility) {
        m_pAutoHideToolBar->ShowAutoHideButton(this, bShow);
        return;
    }
    m_pAutoHideToolBar->ShowAutoHideButton(this, TRUE);
    if (!bShow || !bActivate || !::IsWindow(hwnd))
        return;
    if (!(GetStyle() & WS_VISIBLE) || m_bSlidingIn)
        Slide(TRUE, TRUE);
    SetFocus();
    if (::IsWindow(hwnd) && !m_bActive) {
        m_bActive = TRUE;
        AdjustPaneLayout();
    }
}

void CZynDockingControlBar::OnAutoHideStateChanged(BOOL bSizeChanged)
{
    if (!AfxGetSafeHwnd(m_pAutoHideToolBar) || !m_pAutoHideToolBar->IsWindowVisible())
        return;
    if (CZynAutoHideDockBar* pDockBar = bSizeChanged ? DockBarOf(m_pAutoHideToolBar) : nullptr)
        pDockBar->RepositionBars(CRect(0, 0, 0, 0));
    m_pAutoHideToolBar->RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
}

// --- Sliding

// A pane at an edge seen so that it slides along one axis, away from the edge in growing numbers.
struct CZynDockingControlBar::SlideAxis {
    BOOL bHorz; // moves sideways
    BOOL bFar;  // from the right or the lower edge
    int Along(const CRect& rect) const { return bHorz ? rect.Width() : rect.Height(); }
    int Inner(const CRect& rect) const
    {
        return bHorz ? (bFar ? -rect.left : rect.right) : bFar ? -rect.top : rect.bottom;
    }
    int Outer(const CRect& rect) const
    {
        return bHorz ? (bFar ? -rect.right : rect.left) : bFar ? -rect.bottom : rect.top;
    }
    void Offset(CRect& rect, int n) const
    {
        bHorz ? rect.OffsetRect(bFar ? -n : n, 0) : rect.OffsetRect(0, bFar ? -n : n);
    }
    void SetInner(CRect& rect, int n) const
    {
        (bHorz ? (bFar ? rect.left : rect.right) : bFar ? rect.top : rect.bottom) = bFar ? -n : n;
    }
};

CZynDockingControlBar::SlideAxis CZynDockingControlBar::GetSlideAxis() const
{
    const DWORD dwAlignment = GetCurrentAlignment();
    return {(dwAlignment & CBRS_ORIENT_VERT) != 0, (dwAlignment & (CBRS_ALIGN_RIGHT | CBRS_ALIGN_BOTTOM)) != 0};
}

static CRect RectIn(const CWnd* pWnd, CWnd* pReference)
{
    CRect rect;
    pWnd->GetWindowRect(rect);
    if (pReference)
        pReference->ScreenToClient(rect);
    return rect;
}

BOOL CZynDockingControlBar::Slide(BOOL bSlideOut, BOOL bUseTimer)
{
    CZynSlider* pSlider = GetDefaultSlider();
    if (!m_bAutoHideMode || !pSlider)
        return FALSE;
    StopTimer(m_nSlideTimer);
    StopTimer(m_nCheckTimer);
    CFrameWnd* pDockSite = GetDockSiteFrameWnd();
    const SlideAxis axis = GetSlideAxis();
    const CRect rectNow = RectIn(this, pDockSite);
    if (!bUseTimer) {
        if (m_bSliding && !m_rectSlidOut.IsRectEmpty()) // only half of it may be out
            SetWindowPos(nullptr, m_rectSlidOut.left, m_rectSlidOut.top, m_rectSlidOut.Width(), m_rectSlidOut.Height(),
                         SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOREDRAW, nullptr);
        else
            m_rectSlidOut = rectNow;
        m_bSliding = m_bSlidingIn = FALSE;
        ShowWindow(SW_HIDE);
        pSlider->ShowWindow(SW_HIDE);
        return TRUE;
    }

    CZynDockManager* pDockManager = GetDockSiteManager();
    const BOOL bTurnsBack = m_bSliding; // it goes on from where it is
    if (bSlideOut) {
        if (pDockManager) {
            pDockManager->HideAutoHideBars(this, FALSE);
            if (!bTurnsBack)
                pDockManager->AlignAutoHideBar(pSlider, TRUE);
        }
        if (!bTurnsBack)
            PrepareSlideOut(pSlider);
        ShowWindow(SW_SHOWNOACTIVATE);
        pSlider->ShowWindow(SW_SHOWNOACTIVATE);
    } else if (!bTurnsBack) {
        m_rectSlidOut = rectNow;
    }
    SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE, nullptr);
    pSlider->SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE, nullptr);
    if (m_nSlideMode == SlideMove && pDockManager)
        pDockManager->BringBarsToTop(0, TRUE);

    const int nLength = axis.Along(m_rectSlidOut.IsRectEmpty() ? rectNow : m_rectSlidOut);
    const BOOL bOneStep = m_bNoSlideAnimation || SystemInfo().m_bRemoteSession;
    m_nSlideStep = bOneStep ? std::max(1, nLength) : std::max(1, nLength / std::max(1, m_nSlideSteps));
    m_bSliding = TRUE;
    m_bSlidingIn = !bSlideOut;
    m_nSlideTicks = 0;
    m_nSlideTimer = SetTimer(bSlideOut ? TimerSlideOut : TimerSlideIn, m_nSlideInterval, nullptr);
    return TRUE;
}

// Finds the place where the pane will stand, and puts it to where it comes from.
void CZynDockingControlBar::PrepareSlideOut(CZynSlider* pSlider)
{
    CFrameWnd* pDockSite = GetDockSiteFrameWnd();
    const SlideAxis axis = GetSlideAxis();
    m_rectSlidOut = RectIn(this, pDockSite);
    CRect rect = m_rectSlidOut, rectSlider = RectIn(pSlider, pDockSite);
    const int nLength = axis.Along(rect);
    axis.Offset(rectSlider, -nLength);
    if (m_nSlideMode == SlideMove)
        axis.Offset(rect, -nLength);
    else
        axis.SetInner(rect, axis.Outer(rect));
    PlaceSliding(rect, rectSlider);
}

void CZynDockingControlBar::PlaceSliding(const CRect& rect, const CRect& rectSlider)
{
    SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
    if (CZynSlider* pSlider = GetDefaultSlider())
        pSlider->SetWindowPos(nullptr, rectSlider.left, rectSlider.top, rectSlider.Width(), rectSlider.Height(),
                              SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
}

void CZynDockingControlBar::OnSlide(BOOL bSlideOut)
{
    CZynSlider* pSlider = GetDefaultSlider();
    if (!m_bAutoHideMode || !pSlider)
        return;
    ++m_nSlideTicks;
    CFrameWnd* pDockSite = GetDockSiteFrameWnd();
    const SlideAxis axis = GetSlideAxis();
    CRect rect = RectIn(this, pDockSite), rectSlider = RectIn(pSlider, pDockSite);
    const int nInner = axis.Inner(rect);
    const int nNew = bSlideOut ? std::min(nInner + m_nSlideStep, axis.Inner(m_rectSlidOut))
                               : std::max(nInner - m_nSlideStep, axis.Outer(m_rectSlidOut));
    if (m_nSlideMode == SlideMove)
        axis.Offset(rect, nNew - nInner);
    else
        axis.SetInner(rect, nNew);
    axis.Offset(rectSlider, nNew - nInner);
    PlaceSliding(rect, rectSlider);
}

BOOL CZynDockingControlBar::CheckStopSlideCondition(BOOL bSlideOut)
{
    if (!m_bAutoHideMode)
        return TRUE;
    const SlideAxis axis = GetSlideAxis();
    const int nInner = axis.Inner(RectIn(this, GetDockSiteFrameWnd()));
    return bSlideOut ? nInner >= axis.Inner(m_rectSlidOut) : nInner <= axis.Outer(m_rectSlidOut);
}

void CZynDockingControlBar::OnTimer(UINT_PTR nIDEvent)
{
    HWND hwnd = m_hWnd;
    switch (nIDEvent) {
    case TimerSlideIn:
    case TimerSlideOut: {
        const BOOL bSlideOut = nIDEvent == TimerSlideOut;
        m_bSlidingIn = !bSlideOut;
        OnSlide(bSlideOut);
        if (!::IsWindow(hwnd) || !CheckStopSlideCondition(bSlideOut))
            return;
        StopTimer(m_nSlideTimer);
        m_bSliding = m_bSlidingIn = FALSE;
        m_nSlideTicks = 0;
        CZynSlider* pSlider = GetDefaultSlider();
        if (bSlideOut) {
            RedrawWindow(nullptr, nullptr, RedrawAll);
            if (pSlider)
                pSlider->Invalidate();
            m_nCheckTimer = SetTimer(TimerCheckAutoHide, m_nAutoHideCheckInterval, nullptr);
        } else {
            ReleaseCaptionButton(); // the mouse may rest on one
            ShowWindow(SW_HIDE);
            if (pSlider)
                pSlider->ShowWindow(SW_HIDE);
            // Its place is measured from its size the next time.
            SetWindowPos(nullptr, m_rectSlidOut.left, m_rectSlidOut.top, m_rectSlidOut.Width(), m_rectSlidOut.Height(),
                         SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOREDRAW, nullptr);
        }
        break;
    }
    case TimerCheckAutoHide:
        if (CheckAutoHideCondition() && ::IsWindow(hwnd))
            StopTimer(m_nCheckTimer);
        break;
    case TimerScroll:
        if (!m_nPressedButton)
            KillTimer(TimerScroll);
        else if (m_nPressedButton == m_nHotButton)
            ScrollByButton(m_nPressedButton, FALSE);
        break;
    default: CZynControlBar::OnTimer(nIDEvent);
    }
}

BOOL CZynDockingControlBar::CheckAutoHideCondition()
{
    HWND hwndFocus = ::GetFocus();
    if (!m_bAutoHideMode || m_bKeepSlidOut || IsMenuOpen() || hwndFocus == m_hWnd || ::IsChild(m_hWnd, hwndFocus) ||
        (AfxGetSafeHwnd(m_pToolTip) && m_pToolTip->IsWindowVisible()))
        return FALSE;
    CPoint ptCursor;
    GetCursorPos(&ptCursor);
    CZynSlider* pSlider = GetDefaultSlider();
    CWnd* pWndAtCursor = CWnd::WindowFromPoint(ptCursor);
    if (IsOfClass(pWndAtCursor, "CZynInplaceToolTipCtrl"))
        return FALSE;
    HWND hwndAtCursor = AfxGetSafeHwnd(pWndAtCursor);
    for (HWND hwnd : {m_hWnd, AfxGetSafeHwnd(pSlider)})
        if (hwnd && (hwnd == hwndAtCursor || ::IsChild(hwnd, hwndAtCursor)))
            return FALSE;
    CRect rect;
    GetWindowRect(rect);
    if (pSlider) {
        CRect rectSlider;
        pSlider->GetWindowRect(rectSlider);
        rect.UnionRect(rect, rectSlider);
    }
    if (rect.PtInRect(ptCursor))
        return FALSE;
    if (m_pAutoHideButton && AfxGetSafeHwnd(m_pAutoHideToolBar)) {
        CRect rectButton = m_pAutoHideButton->m_rect;
        m_pAutoHideToolBar->ClientToScreen(rectButton);
        if (rectButton.PtInRect(ptCursor))
            return FALSE;
    }
    Slide(FALSE, TRUE);
    return TRUE;
}
