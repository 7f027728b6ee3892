// The places of a docking pane, and its ways between them.

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynBarContainer.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynSmartDockingManager.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "frames/ZynLibraryFrame.h"
#include "frames/ZynMDIChildWnd.h"
#include "frames/ZynMDIFrameWnd.h"
#include "menus/ZynBaseTabWnd.h"

CFrameWnd* CZynDockingControlBar::GetDockFrame() const
{
    CFrameWnd* pFrame = GetDockSiteFrameWnd();
    return pFrame ? pFrame : CZynSystemInfo::FindParentFrame(const_cast<CZynDockingControlBar*>(this));
}

// --- Where it is

BOOL CZynDockingControlBar::IsDocked() const
{
    CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame();
    if (!pMiniFrame)
        return TRUE;
    return (IsInMultiMiniFrame() ? pMiniFrame->GetVisibleBarCount() : pMiniFrame->GetControlBarCount()) != 1;
}

BOOL CZynDockingControlBar::IsInMultiMiniFrame() const
{
    return DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, GetParentMiniFrame()) != nullptr;
}

BOOL CZynDockingControlBar::CanAcceptBar(CZynBaseControlBar* pBar) const
{
    return DYNAMIC_DOWNCAST(CZynDockingControlBar, pBar) && (IsDocked() || IsInMultiMiniFrame());
}

CSize CZynDockingControlBar::CalcFixedLayout(BOOL, BOOL)
{
    return GetWindowBox().Size();
}

CZynSlider* CZynDockingControlBar::GetDefaultSlider() const
{
    return CZynRecentDockInfo::GetSliderFromHandle(m_hwndDefaultSlider);
}

void CZynDockingControlBar::SetDefaultSlider(HWND hwndSlider)
{
    if (hwndSlider == m_hwndDefaultSlider)
        return;
    CZynSlider* pOldSlider = GetDefaultSlider();
    m_hwndDefaultSlider = hwndSlider;
    if (pOldSlider)
        pOldSlider->RemovePane(this);
}

CZynSlider* CZynDockingControlBar::CreateDefaultSlider(DWORD dwAlignment, CWnd* pDockSite, CRuntimeClass* pSliderClass)
{
    CZynSlider* pSlider = CZynSlider::CreateSliderObject(TRUE, pDockSite, pSliderClass);
    if (!pSlider)
        return nullptr;
    const BOOL bVertical = (dwAlignment & (CBRS_ALIGN_LEFT | CBRS_ALIGN_RIGHT)) != 0;
    const int nThickness = CZynBarContainerManager::m_nSliderThickness;
    if (!pSlider->Create(WS_VISIBLE | (bVertical ? ZYN_SLIDER_VERTICAL : ZYN_SLIDER_HORIZONTAL),
                         CRect(0, 0, nThickness, nThickness), pDockSite, UINT(-1))) {
        delete pSlider;
        return nullptr;
    }
    pSlider->SetBarAlignment(dwAlignment);
    return pSlider;
}

void CZynDockingControlBar::CopyDockingState(CZynDockingControlBar* pBar)
{
    CopyControlBarState(pBar);
    m_rectSlidOut = pBar->m_rectSlidOut;
    m_nSlideMode = pBar->GetSlideState();
    m_bAutoHideAll = pBar->GetAutoHideValue();
}

void CZynDockingControlBar::StoreRecentDockInfo()
{
    CZynDockingControlBar* pOwner = GetTabOwner();
    if (CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame())
        pMiniFrame->StoreRecentDockInfo(pOwner);
    else if (CZynSlider* pSlider = pOwner->GetDefaultSlider())
        pSlider->StoreRecentContainerOf(pOwner);
}

void CZynDockingControlBar::FitToSliderRect(CZynSlider* pSlider)
{
    CWnd* pParent = GetSafeHwnd() ? GetParent() : nullptr;
    if (!pSlider || !pParent)
        return;
    CRect rectSlider;
    {
        CZynValueScope exclude(m_bExcludedFromLayout, m_bRestoreSliderSize);
        pSlider->GetRootRect(rectSlider);
    }
    if (rectSlider.IsRectEmpty() && m_bRestoreSliderSize)
        pSlider->GetRootRect(rectSlider);
    if (rectSlider.IsRectEmpty())
        return;
    CRect rect;
    GetWindowRect(rect);
    if (rect.left >= rectSlider.left && rect.top >= rectSlider.top && rect.right <= rectSlider.right &&
        rect.bottom <= rectSlider.bottom)
        return;
    pParent->ScreenToClient(rectSlider);
    SetWindowPos(nullptr, rectSlider.left, rectSlider.top, rectSlider.Width(), rectSlider.Height(),
                 SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
}

// --- Between two parents

void CZynDockingControlBar::OnBeforeChangeParent(CWnd* pNewParent, BOOL bDelay)
{
    const BOOL bDocument = IsOfClass(pNewParent, "CZynMDIChildWnd");
    if (bDocument)
        StoreRecentDockInfo();
    if (bDocument || DYNAMIC_DOWNCAST(CZynMiniFrameWnd, pNewParent) || DYNAMIC_DOWNCAST(CZynBaseTabWnd, pNewParent) ||
        DYNAMIC_DOWNCAST(CZynBaseTabbedBar, pNewParent))
        UndockControlBar(bDelay);
    CZynControlBar::OnBeforeChangeParent(pNewParent, bDelay);
}

void CZynDockingControlBar::OnAfterChangeParent(CWnd* pOldParent)
{
    CZynControlBar::OnAfterChangeParent(pOldParent);
    auto* pOldFrame = DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, pOldParent);
    if (pOldFrame && AfxGetSafeHwnd(pOldFrame) && pOldFrame->GetControlBarCount() == 1) {
        pOldFrame->CheckGrippers();
        pOldFrame->RecalcLayout();
    }
    if (GetParentMiniFrame())
        CZynMiniFrameWnd::UpdateFloatingRegister(this, TRUE);
}

void CZynDockingControlBar::UndockControlBar(BOOL bDelay)
{
    if (CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame()) {
        if (!IsTabbed())
            pMiniFrame->RemoveControlBar(this);
        return;
    }
    SetDefaultSlider(nullptr);
    TakeOutOfDockManager(this, FALSE, !bDelay);
    if (!bDelay && !IsFloating())
        AdjustDockingLayout();
}

// --- Docking

BOOL CZynDockingControlBar::PerformDock(CZynBaseControlBar* pTarget, LPCRECT lpRect, int nMethod)
{
    if ((pTarget && pTarget != this && !pTarget->CanAcceptBar(this)) || (nMethod == ZYN_DOCK_RECT && !lpRect))
        return FALSE;
    m_bPrepareToFloat = FALSE;
    auto* pTargetPane = DYNAMIC_DOWNCAST(CZynDockingControlBar, pTarget);
    switch (nMethod) {
    case ZYN_DOCK_RECENT:
    case ZYN_DOCK_RECENT_PANE: return DockToRecentPlace(lpRect);
    case ZYN_DOCK_DRAG:
    case ZYN_DOCK_DROP: {
        DWORD dwAlignment = 0;
        if (!pTargetPane) {
            BOOL bOuterEdge = FALSE;
            CPoint ptCursor;
            GetCursorPos(&ptCursor);
            IsPointNearDockSite(ptCursor, dwAlignment, bOuterEdge);
            return dwAlignment && DockToFrameWindow(dwAlignment, nullptr, 1, nullptr, -1, bOuterEdge);
        }
        CPoint ptCursor;
        GetCursorPos(&ptCursor);
        CZynCommonTools::GetDockAlignment(ptCursor, pTargetPane, CZynDockManager::m_nSensitivity, nullptr, FALSE,
                                          dwAlignment);
        return DockToControlBar(pTargetPane, dwAlignment);
    }
    default:
        if (pTargetPane && pTargetPane != this)
            return DockToControlBar(pTargetPane, 0, lpRect);
        return lpRect && DockToFrameWindow(GetCurrentAlignment(), lpRect);
    }
}

BOOL CZynDockingControlBar::DockToRecentPlace(LPCRECT lpRect)
{
    HWND hwnd = m_hWnd;
    const BOOL bWasFloating = IsInMultiMiniFrame();
    CZynBarContainerRef keepDocked(m_recentDockInfo.GetRecentContainer(TRUE));
    CZynDockingControlBar* pTabTarget = m_recentDockInfo.GetRecentTabTarget(TRUE);
    if (!pTabTarget && bWasFloating)
        pTabTarget = m_recentDockInfo.GetRecentTabTarget(FALSE);
    const CRect rectRecent = lpRect ? CRect(lpRect) : m_recentDockInfo.GetRecentRect(TRUE);

    ShowWindow(SW_HIDE);
    MoveToParent(GetDockFrame(), ZYN_DOCK_RECENT);
    SetBarAlignment(m_recentDockInfo.m_dwRecentAlignment);
    if (pTabTarget && AfxGetSafeHwnd(pTabTarget)) {
        const BOOL bAttached = AttachToTabWnd(pTabTarget, ZYN_DOCK_RECENT, TRUE) == this;
        if (bAttached)
            ShowControlBar(TRUE, FALSE, TRUE);
        AdjustDockingLayout();
        if (bAttached)
            return TRUE;
    }

    // Others may have taken its place in the group while it remembers none: then it makes a group of its own.
    CZynSlider* pSlider = CZynRecentDockInfo::GetSliderFromHandle(m_recentDockInfo.m_hwndRecentSlider);
    const BOOL bRemembered = m_recentDockInfo.GetRecentContainer(TRUE) || m_recentDockInfo.GetRecentTabContainer(TRUE);
    if (!pSlider || pSlider->IsAutoHideMode() || (!bRemembered && pSlider->GetFirstPane())) {
        const BOOL bDocked = DockToFrameWindow(m_recentDockInfo.m_dwRecentAlignment, rectRecent);
        if (::IsWindow(hwnd) && !(GetStyle() & WS_VISIBLE))
            ShowControlBar(TRUE, FALSE, TRUE);
        return bDocked;
    }
    SetDefaultSlider(pSlider->m_hWnd);
    EnableGripper(TRUE);
    FitToSliderRect(pSlider);
    if (!InsertIntoDockSite(this, pSlider, TRUE))
        AddToDockSite(this);
    ShowWindow(SW_SHOWNOACTIVATE);
    CZynDockingControlBar* pStanding = pSlider->AddRecentPane(this);
    if (!pStanding && pSlider->GetFirstPane()) {
        SetDefaultSlider(nullptr);
        return DockToFrameWindow(m_recentDockInfo.m_dwRecentAlignment, rectRecent);
    }
    if (!pStanding)
        pSlider->AddPane(this);
    if (pStanding && pStanding != this) {
        pStanding->AdjustDockingLayout();
        return FALSE;
    }
    AdjustDockingLayout();
    OnAfterDock(this, nullptr, ZYN_DOCK_RECENT);
    return TRUE;
}

// Nothing of a window is painted while it wanders; the picture comes at the end.
class PaintingPause
{
public:
    explicit PaintingPause(CWnd* pWnd) : m_bLocked(pWnd->LockWindowUpdate()) {}
    ~PaintingPause()
    {
        if (m_bLocked)
            ::LockWindowUpdate(nullptr);
    }

private:
    BOOL m_bLocked;
};

BOOL CZynDockingControlBar::DockToFrameWindow(DWORD dwAlignment, LPCRECT lpRect, DWORD, CZynBaseControlBar*, int,
                                              BOOL bOuterEdge)
{
    CFrameWnd* pFrame = GetDockFrame();
    if (!pFrame)
        return FALSE;
    {
        PaintingPause pause(this);
        const BOOL bVisible = (GetStyle() & WS_VISIBLE) != 0;
        MoveToParent(pFrame, ZYN_DOCK_UNKNOWN);
        if (GetDefaultSlider())
            UndockControlBar(FALSE);
        m_pDockSite = pFrame;

        CZynSlider* pSlider = CreateDefaultSlider(dwAlignment, pFrame);
        if (!pSlider) {
            ShowWindow(SW_SHOW);
            return FALSE;
        }
        CSize sizeMin;
        GetMinSize(sizeMin);
        CRect rectNow;
        GetWindowRect(rectNow);
        pFrame->ScreenToClient(rectNow);
        CRect rect = lpRect ? CRect(lpRect) : rectNow;
        rect.right = std::max(rect.right, rect.left + sizeMin.cx);
        rect.bottom = std::max(rect.bottom, rect.top + sizeMin.cy);
        CZynDockManager* pDockManager = GetDockSiteManager();
        if (pDockManager)
            pDockManager->ClampDockRect(rect, dwAlignment);
        if (rect != rectNow)
            SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE,
                         nullptr);
        SetBarAlignment(dwAlignment);
        m_recentDockInfo.m_dwRecentAlignment = dwAlignment;
        m_hwndDefaultSlider = pSlider->m_hWnd;
        pSlider->AddPane(this);
        if (bOuterEdge && pDockManager)
            pDockManager->AddControlBar(pSlider, FALSE, FALSE, TRUE);
        else
            AddToDockSite(pSlider);
        if (pDockManager)
            pDockManager->InsertControlBar(this, pSlider, TRUE);
        EnableGripper(TRUE);
        if (!bVisible)
            pSlider->CheckVisibility();
    }
    AdjustDockingLayout();
    OnAfterDock(this, lpRect, ZYN_DOCK_UNKNOWN);
    return TRUE;
}

BOOL CZynDockingControlBar::DockToControlBar(CZynDockingControlBar* pTarget, DWORD dwAlignment, LPCRECT lpRect)
{
    CZynSlider* pSlider = pTarget ? pTarget->GetDefaultSlider() : nullptr;
    if (!pSlider) {
        ShowWindow(SW_SHOW);
        return FALSE;
    }
    if (GetDefaultSlider())
        UndockControlBar(FALSE);
    MoveToParent(pTarget->GetDockFrame(), ZYN_DOCK_UNKNOWN);
    m_pDockSite = pTarget->m_pDockSite;
    if (!pSlider->InsertPane(this, pTarget, dwAlignment, lpRect)) {
        // It has left its place already, and must not hang in the frame outside of every group.
        DockToFrameWindow(m_recentDockInfo.m_dwRecentAlignment, m_recentDockInfo.GetRecentRect(TRUE));
        return FALSE;
    }
    InsertIntoDockSite(this, pTarget, TRUE);
    SetBarAlignment(pSlider->GetCurrentAlignment());
    m_hwndDefaultSlider = pSlider->m_hWnd;
    EnableGripper(TRUE);
    RefreshFrame();
    AdjustDockingLayout();
    OnAfterDock(pTarget, lpRect, ZYN_DOCK_UNKNOWN);
    return TRUE;
}

BOOL CZynDockingControlBar::DockContainer(CZynBarContainerManager& manager, DWORD dwAlignment, int)
{
    CZynSlider* pSlider = GetDefaultSlider();
    if (!pSlider)
        return FALSE;
    const CObList& panes = manager.GetPanes();
    for (POSITION pos = panes.GetHeadPosition(); pos;) {
        auto* pPane = DYNAMIC_DOWNCAST(CZynDockingControlBar, panes.GetNext(pos));
        if (!pPane)
            continue;
        InsertIntoDockSite(pPane, this, TRUE);
        pPane->m_hwndDefaultSlider = m_hwndDefaultSlider;
        pPane->SetBarAlignment(GetCurrentAlignment());
    }
    return pSlider->AddManagerBeside(this, manager, dwAlignment);
}

void CZynDockingControlBar::OnAfterDock(CZynBaseControlBar*, LPCRECT, int)
{
    if (!CZynDockManager::IsRestoringLayout() && (GetStyle() & WS_VISIBLE))
        SetFocus();
    if (GetDockingMode() & ZYN_DOCKING_IMMEDIATE) {
        GetCursorPos(&m_ptDragStart);
        ScreenToClient(&m_ptDragStart);
    }
    if (GetDlgCtrlID() != -1 && !GetParentMiniFrame())
        CZynMiniFrameWnd::UpdateFloatingRegister(this, FALSE);
    UpdateScrollBars();
    RefreshFrame();
}

// --- Dropping

int CZynDockingControlBar::SmartDockingHitTest(CPoint point, int nSensitivity)
{
    CZynDockManager* pDockManager = GetDockSiteManager();
    CZynSmartDockingManager* pSmart = pDockManager ? pDockManager->GetActiveSmartDocking() : nullptr;
    const int nMarker = pSmart ? pSmart->m_nHighlighted : CZynSmartDockingManager::None;
    CRect rectTop, rectBottom;
    GetTabArea(rectTop, rectBottom);
    if (HitTest(point, TRUE) == HTCAPTION || rectTop.PtInRect(point) || rectBottom.PtInRect(point) ||
        nMarker == CZynSmartDockingManager::PaneTab)
        return SmartHitTab;
    CRect rect;
    GetWindowRect(rect);
    if (nSensitivity == -1)
        return rect.PtInRect(point) ? SmartHitSide : SmartHitNone;
    rect.DeflateRect(nSensitivity, nSensitivity);
    return rect.PtInRect(point) ? SmartHitNone : SmartHitSide;
}

BOOL CZynDockingControlBar::DockTargetHitTest(int nSensitivity, CZynBaseControlBar*& pTarget)
{
    pTarget = nullptr;
    CZynDockManager* pDockManager = GetDockSiteManager();
    if (CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame())
        pDockManager = pMiniFrame->GetDockManager();
    if (!pDockManager)
        return SmartHitNone;
    CPoint ptCursor;
    GetCursorPos(&ptCursor);
    return pDockManager->HitTestDockTarget(ptCursor, nSensitivity, GetEnabledAlignment(), pTarget, this, this);
}

CZynBaseControlBar* CZynDockingControlBar::FindDockTarget(BOOL& bDone)
{
    bDone = FALSE;
    CZynBaseControlBar* pTarget = nullptr;
    const int nHit =
        DockTargetHitTest(GetDockingMode() & ZYN_DOCKING_SMART ? -1 : CZynDockManager::m_nSensitivity, pTarget);
    if (pTarget == this || nHit == SmartHitNone || GetKeyState(VK_CONTROL) < 0)
        return nullptr;
    auto* pPane = DYNAMIC_DOWNCAST(CZynDockingControlBar, pTarget);
    if (nHit == SmartHitTab && pPane) {
        if (!pPane->CanAcceptBar(this) || !CanBeAttached())
            return nullptr;
        CZynDockingControlBar* pTabbedBar = nullptr;
        CRect rect;
        (GetParentMiniFrame() ? static_cast<CWnd*>(GetParentMiniFrame()) : this)->GetWindowRect(rect);
        UndockControlBar(FALSE);
        AttachToTabWnd(pPane, ZYN_DOCK_DROP, TRUE, &pTabbedBar);
        bDone = pTabbedBar != nullptr;
        if (!bDone) // it has left its place
            FloatControlBar(rect, ZYN_DOCK_UNKNOWN, TRUE);
        return pTabbedBar;
    }
    if (auto* pMiniFrame = pTarget ? DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, pTarget->GetParentMiniFrame()) : nullptr)
        bDone = (GetBarStyle() & CBRS_FLOAT_MULTI) && !pMiniFrame->AddControlBarAtCursor(this);
    else
        bDone = DockToWindow(pTarget, nullptr, ZYN_DOCK_DROP);
    return pTarget;
}

void CZynDockingControlBar::DrawDragRect(const CRect& rect, const CRect& rectLast)
{
    CWindowDC dc(CWnd::GetDesktopWindow());
    dc.DrawDragRect(rect, CSize(1, 1), rectLast, CSize(1, 1));
}

// --- Tabs

CZynDockingControlBar* CZynDockingControlBar::CreateTabbedControlBar()
{
    auto* pTabbedBar =
        DYNAMIC_DOWNCAST(CZynBaseTabbedBar, m_pTabbedBarClass ? m_pTabbedBarClass->CreateObject() : nullptr);
    if (!pTabbedBar)
        return nullptr;
    pTabbedBar->SetAutoDestroy(TRUE);
    CWnd* pParent = GetParent();
    CRect rect;
    GetWindowRect(rect);
    if (pParent)
        pParent->ScreenToClient(rect);
    if (!pTabbedBar->Create(u"", pParent, rect, TRUE, UINT(-1), GetStyle() | CBRS_FLOAT_MULTI, ZYN_TABS_REGULAR,
                            ZYN_BAR_ALL)) {
        delete pTabbedBar;
        return nullptr;
    }
    CZynRecentDockInfo& recent = pTabbedBar->m_recentDockInfo;
    recent.m_rectRecentFloat = m_recentDockInfo.m_rectRecentFloat;
    recent.m_docked.m_rect = m_recentDockInfo.m_docked.m_rect;
    recent.m_floating.m_rect = m_recentDockInfo.m_floating.m_rect;
    return pTabbedBar;
}

CZynDockingControlBar* CZynDockingControlBar::AttachToTabWnd(CZynDockingControlBar* pTarget, int nMethod,
                                                             BOOL bActivate, CZynDockingControlBar** ppTabbedBar)
{
    if (ppTabbedBar)
        *ppTabbedBar = nullptr;
    if (!pTarget || pTarget == this || !pTarget->CanBeAttached() || !CanBeAttached() || !pTarget->CanAcceptBar(this))
        return nullptr;

    auto* pTabbedBar = DYNAMIC_DOWNCAST(CZynBaseTabbedBar, pTarget);
    if (!pTabbedBar)
        pTabbedBar = pTarget->GetParentTabbedBar();
    const BOOL bNew = !pTabbedBar;
    CRect rectTarget;
    if (bNew) {
        CWnd* pParent = pTarget->GetParent();
        pTarget->GetWindowRect(rectTarget);
        if (pParent)
            pParent->ScreenToClient(rectTarget);
        pTarget->StoreRecentDockInfo();
        pTabbedBar = static_cast<CZynBaseTabbedBar*>(pTarget->CreateTabbedControlBar());
        if (!pTabbedBar)
            return nullptr;
        pTabbedBar->EnableDocking(pTarget->GetEnabledAlignment());
        pTabbedBar->SetBarAlignment(pTarget->GetCurrentAlignment());
        if (CZynMiniFrameWnd* pMiniFrame = pTarget->GetParentMiniFrame()) {
            pMiniFrame->ReplaceControlBar(pTarget, pTabbedBar);
            pTarget->SetDefaultSlider(nullptr);
        } else {
            pTarget->InsertIntoDockSite(pTabbedBar, pTarget, TRUE);
            CZynSlider* pSlider = pTarget->GetDefaultSlider();
            if (!pSlider || !pSlider->ReplacePane(pTarget, pTabbedBar)) {
                TakeOutOfDockManager(pTabbedBar, FALSE, FALSE);
                pTabbedBar->DestroyWindow();
                return nullptr;
            }
            pTabbedBar->m_hwndDefaultSlider = pSlider->m_hWnd;
            // Its group knows the tabbed pane in its place now.
            pTarget->m_hwndDefaultSlider = nullptr;
            TakeOutOfDockManager(pTarget, FALSE, FALSE);
        }
        pTabbedBar->AddTab(pTarget, TRUE, TRUE, TRUE);
        pTarget->EnableGripper(FALSE);
    }
    if (ppTabbedBar)
        *ppTabbedBar = pTabbedBar;

    HWND hwnd = m_hWnd;
    EnableGripper(FALSE);
    OnBeforeDock(pTabbedBar, nullptr, nMethod);
    CWnd* pOldParent = GetParent();
    OnBeforeChangeParent(pTabbedBar);
    MoveToParent(pTabbedBar, nMethod);
    const BOOL bAdded = pTabbedBar->AddTab(this, TRUE, bActivate, TRUE);
    if (bAdded) {
        OnAfterChangeParent(pOldParent);
        OnAfterDock(pTabbedBar, nullptr, nMethod);
    }
    if (bNew) {
        pTabbedBar->SetWindowPos(nullptr, rectTarget.left, rectTarget.top, rectTarget.Width(), rectTarget.Height(),
                                 SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
        if (bAdded)
            pTabbedBar->AdjustDockingLayout();
    }
    pTabbedBar->AdjustLayout();
    return bAdded && ::IsWindow(hwnd) ? this : pTabbedBar;
}

void CZynDockingControlBar::StoreRecentTabInfo()
{
    CZynBaseTabbedBar* pTabbedBar = GetParentTabbedBar();
    if (!pTabbedBar)
        return;
    CZynBarContainerManager* pManager = nullptr;
    if (auto* pMiniFrame = DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, GetParentMiniFrame()))
        pManager = &pMiniFrame->GetContainerManager();
    else if (CZynSlider* pSlider = pTabbedBar->GetDefaultSlider())
        pManager = pSlider->GetManager();
    BOOL bFirst = FALSE;
    m_recentDockInfo.StoreDockInfo(pManager ? pManager->FindContainer(pTabbedBar, bFirst) : nullptr, pTabbedBar);
}

void CZynDockingControlBar::ActivateInTabWnd()
{
    HWND hwndTab;
    CZynBaseTabWnd* pTabWnd = GetParentTabWnd(hwndTab);
    const int nTab = pTabWnd ? pTabWnd->GetTabFromHwnd(hwndTab) : -1;
    if (nTab >= 0)
        pTabWnd->SetActiveTab(nTab);
}

CZynMDIChildWnd* CZynDockingControlBar::CreateTabbedDocumentFrame()
{
    return new CZynMDIChildWnd;
}

void CZynDockingControlBar::OnMDITabbedChange(BOOL)
{
    auto* pFrame = dynamic_cast<CZynMDIFrameWnd*>(m_pDockSite);
    if (IsAutoHideMode() || !pFrame)
        return;
    if (auto* pDocument = dynamic_cast<CZynMDIChildWnd*>(GetParent())) {
        pFrame->TabbedDocumentToControlBar(pDocument);
        return;
    }
    if (CZynBaseTabbedBar* pTabbedBar = GetParentTabbedBar()) {
        StoreRecentTabInfo();
        pTabbedBar->RemoveControlBar(this);
    }
    pFrame->CreateTabbedDocumentChild(this);
}

// --- Showing

BOOL CZynDockingControlBar::IsVisible() const
{
    if (!m_bAutoHideMode)
        return CZynControlBar::IsVisible();
    return m_bAutoHideVisibility && IsAutoHideButtonVisible();
}

void CZynDockingControlBar::ShowControlBar(BOOL bShow, BOOL bDelay, BOOL bActivate)
{
    if (!GetSafeHwnd())
        return;
    HWND hwnd = m_hWnd;
    if (m_bAutoHideMode) {
        ShowAutoHidden(bShow, bDelay, bActivate);
        return;
    }
    CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame();
    HWND hwndFrame = AfxGetSafeHwnd(pMiniFrame);
    if (IsFloating() || IsTabbed()) {
        CZynControlBar::ShowControlBar(bShow, bDelay, bActivate);
        if (::IsWindow(hwndFrame))
            pMiniFrame->OnShowControlBar(this, bShow);
        if (!::IsWindow(hwnd))
            return;
        if (CZynBaseTabbedBar* pTabbedBar = bDelay ? GetParentTabbedBar() : nullptr)
            pTabbedBar->AdjustLayout();
    } else if (IsMDITabbed()) {
        if (!bShow)
            GetParentFrame()->PostMessage(WM_CLOSE);
        else if (!IsWindowVisible())
            OnMDITabbedChange(TRUE);
        else
            ShowWindow(SW_SHOW);
    } else if (bShow != ((GetStyle() & WS_VISIBLE) != 0)) {
        ShowWindow(bShow ? SW_SHOWNOACTIVATE : SW_HIDE);
        CZynSlider* pSlider = GetDefaultSlider();
        if (bShow && pSlider)
            FitToSliderRect(pSlider);
        if (pMiniFrame) {
            pMiniFrame->OnShowControlBar(this, bShow);
        } else if (pSlider) {
            pSlider->OnShowPane(this, bShow);
            if (!bDelay)
                AdjustDockingLayout();
        }
    }
    if (::IsWindow(hwnd) && bShow && bActivate && IsTabbed())
        ActivateInTabWnd();
}

// --- Saved with a layout

void CZynDockingControlBar::Serialize(CArchive& ar)
{
    CZynControlBar::Serialize(ar);
    if (ar.IsStoring()) {
        if (CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame())
            pMiniFrame->GetWindowRect(m_recentDockInfo.m_rectRecentFloat);
        else if (GetSafeHwnd())
            RefreshRecentDockedRect();
        ar << m_recentDockInfo.m_rectRecentFloat << m_recentDockInfo.m_docked.m_rect << m_bWasFloating;
    } else {
        ar >> m_recentDockInfo.m_rectRecentFloat >> m_recentDockInfo.m_docked.m_rect >> m_bWasFloating;
        m_rectRecentDockedRead = m_recentDockInfo.m_docked.m_rect;
    }
}
