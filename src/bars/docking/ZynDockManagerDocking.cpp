// Where bars dock, and what happens to them while the user drags them.

#include "bars/ZynDockingControlBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/ZynStatusBar.h"
#include "bars/docking/ZynAutoHideDockBar.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynSmartDockingManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"

namespace
{

DWORD AlignmentOfDockBar(UINT nDockBarID)
{
    switch (nDockBarID) {
    case AFX_IDW_DOCKBAR_TOP: return CBRS_ALIGN_TOP;
    case AFX_IDW_DOCKBAR_BOTTOM: return CBRS_ALIGN_BOTTOM;
    case AFX_IDW_DOCKBAR_LEFT: return CBRS_ALIGN_LEFT;
    case AFX_IDW_DOCKBAR_RIGHT: return CBRS_ALIGN_RIGHT;
    }
    return 0;
}

// The user holds the key that keeps a dragged bar from docking.
bool IsDockingHeldBack()
{
    return ::GetKeyState(VK_CONTROL) < 0;
}

} // namespace

template <class DockBar>
BOOL CZynDockManager::CreateDockBars(DWORD dwAlignment)
{
    if (!AfxGetSafeHwnd(m_pDockSite))
        return FALSE;
    // Horizontal dock bars take the corners. Each stands inside of those of its kind that are there already.
    for (DWORD dwEdge : {CBRS_ALIGN_TOP, CBRS_ALIGN_BOTTOM, CBRS_ALIGN_LEFT, CBRS_ALIGN_RIGHT}) {
        if (!(dwAlignment & dwEdge))
            continue;
        CZynBaseControlBar* pLast = nullptr;
        BOOL bFound = FALSE;
        for (auto* pDockBar : ObjectsOf<CZynDockBar>(m_lstBars)) {
            if (typeid(*pDockBar) == typeid(DockBar) && pDockBar->GetCurrentAlignment() == dwEdge)
                bFound = TRUE;
            pLast = pDockBar;
        }
        if (bFound)
            continue;
        // A status bar that came right after them keeps the whole width of the frame.
        POSITION pos = pLast ? m_lstBars.Find(pLast) : nullptr;
        if (pos)
            m_lstBars.GetNext(pos);
        if (auto* pStatusBar = pos ? dynamic_cast<CZynStatusBar*>(m_lstBars.GetAt(pos)) : nullptr)
            pLast = pStatusBar;
        auto* pDockBar = new DockBar;
        if (!pDockBar->Create(WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN | dwEdge, CRect(0, 0, 0, 0),
                              m_pDockSite, 0))
            return FALSE;
        if (m_lstBars.Find(pDockBar))
            continue;
        if (!pLast || !InsertControlBar(pDockBar, pLast))
            AddControlBar(pDockBar, FALSE, FALSE, TRUE);
    }
    return TRUE;
}

void CZynDockManager::DockControlBar(CZynBaseControlBar* pBar, UINT nDockBarID, LPCRECT lpRect)
{
    if (!AfxGetSafeHwnd(pBar))
        return;
    pBar->UndockControlBar(TRUE);
    if (!pBar->IsResizable() && !pBar->CanFloat()) {
        AddControlBar(pBar);
        return;
    }
    if (!pBar->IsResizable()) {
        // The first toolbar brings the places for all.
        if (ObjectsOf<CZynDockBar>(m_lstBars).empty())
            CreateDockBars<CZynDockBar>(pBar->GetEnabledAlignment());
        for (auto* pDockBar : ObjectsOf<CZynDockBar>(m_lstBars)) {
            if ((nDockBarID && pDockBar->GetDockBarID() != nDockBarID) || !pBar->CanDockTo(pDockBar) ||
                !pDockBar->CanAcceptBar(pBar))
                continue;
            if (pBar->DockToWindow(pDockBar, lpRect, ZYN_DOCK_RECT))
                pBar->Invalidate();
            return;
        }
        return;
    }
    DWORD dwAlignment = pBar->GetCurrentAlignment();
    if (nDockBarID) {
        dwAlignment = AlignmentOfDockBar(nDockBarID);
        if (!(dwAlignment & pBar->GetEnabledAlignment()))
            return;
    }
    pBar->DockToFrameWindow(dwAlignment, lpRect);
}

CZynAutoHideToolBar* CZynDockManager::AutoHideControlBar(CZynDockingControlBar* pPane, CZynAutoHideToolBar* pToolBar)
{
    const DWORD dwAlignment = pPane->GetCurrentAlignment();
    // The first hidden pane brings the places for all: without one it would be gone for good.
    CreateDockBars<CZynAutoHideDockBar>(m_dwEnabledPaneAlignments | dwAlignment);
    std::vector<CZynAutoHideDockBar*> arDockBars = ObjectsOf<CZynAutoHideDockBar>(m_lstBars);
    std::erase_if(arDockBars, [&](auto* pDockBar) { return pDockBar->GetCurrentAlignment() != dwAlignment; });
    CZynSlider* pSlider = pPane->GetDefaultSlider();
    if (arDockBars.empty() || !pSlider)
        return nullptr;

    const BOOL bNew = !pToolBar;
    if (bNew) {
        CRuntimeClass* pClass = CZynAutoHideToolBar::m_pToolBarClass;
        CObject* pObject = (pClass ? pClass : RUNTIME_CLASS(CZynAutoHideToolBar))->CreateObject();
        pToolBar = dynamic_cast<CZynAutoHideToolBar*>(pObject);
        if (!pToolBar || !pToolBar->Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 0, 0), m_pDockSite, 1)) {
            delete pObject;
            return nullptr;
        }
    }
    pToolBar->EnableDocking(CBRS_ALIGN_ANY);
    pToolBar->AddAutoHideButton(pPane, dwAlignment);
    if (bNew) {
        CZynAutoHideDockBar* pDockBar = arDockBars.back();
        if (!pDockBar->IsVisible())
            pDockBar->ShowWindow(SW_SHOWNOACTIVATE);
        pToolBar->DockToWindow(pDockBar, nullptr, ZYN_DOCK_RECT);
    }
    AdjustDockingLayout();
    AddControlBar(pSlider, TRUE, TRUE);
    AlignAutoHideBar(pSlider, TRUE);
    pPane->BringWindowToTop();
    pSlider->BringWindowToTop();
    return pToolBar;
}

void CZynDockManager::HideAutoHideBars(CZynBaseControlBar* pExcept, BOOL bImmediately)
{
    for (auto* pSlider : ObjectsOf<CZynSlider>(m_lstAutoHide)) {
        CZynDockingControlBar* pPane = m_lstAutoHide.Find(pSlider) ? pSlider->GetFirstPane() : nullptr;
        if (!pPane || pPane == pExcept || !(pPane->GetStyle() & WS_VISIBLE))
            continue;
        const HWND hwndFocus = ::GetFocus();
        if (hwndFocus == pPane->m_hWnd || ::IsChild(pPane->m_hWnd, hwndFocus))
            m_pDockSite->SetFocus(); // nobody types into what can't be seen
        pPane->Slide(FALSE, !bImmediately);
    }
}

void CZynDockManager::AlignAutoHideBar(CZynSlider* pSlider, BOOL bVisible)
{
    const DWORD dwAlignment = pSlider->GetCurrentAlignment();
    const BOOL bHorz = (dwAlignment & CBRS_ORIENT_HORZ) != 0;
    CRect rectInner = m_rectInnerBounds;
    if (bVisible) {
        m_pDockSite->ClientToScreen(rectInner);
        CRect rect;
        pSlider->GetWindowRect(rect);
        const CSize size = pSlider->CalcFixedLayout(FALSE, bHorz);
        rect.right = rect.left + size.cx;
        rect.bottom = rect.top + size.cy;
        HDWP hdwp = nullptr;
        pSlider->RepositionInDockSite(AlignBarRect(rectInner, rect, dwAlignment, bHorz, TRUE), hdwp);
        return;
    }

    // Slid in, both stand just outside of their edge.
    CZynDockingControlBar* pPane = pSlider->GetFirstPane();
    CWnd* pParent = pSlider->GetParent();
    CRect rectSlider, rectPane(0, 0, 0, 0);
    pSlider->GetWindowRect(rectSlider);
    if (pPane)
        pPane->GetWindowRect(rectPane);
    pParent->ScreenToClient(rectSlider);
    pParent->ScreenToClient(rectPane);
    for (CRect* pRect : {&rectSlider, &rectPane}) {
        if (bHorz) {
            pRect->left = rectInner.left;
            pRect->right = rectInner.right;
        } else {
            pRect->top = rectInner.top;
            pRect->bottom = rectInner.bottom;
        }
    }
    CRect rectBoth;
    rectBoth.UnionRect(rectSlider, rectPane);
    CPoint ptOffset(0, 0);
    if (dwAlignment & CBRS_ALIGN_LEFT)
        ptOffset.x = rectInner.left - rectBoth.right;
    else if (dwAlignment & CBRS_ALIGN_RIGHT)
        ptOffset.x = rectInner.right - rectBoth.left;
    else if (dwAlignment & CBRS_ALIGN_TOP)
        ptOffset.y = rectInner.top - rectBoth.bottom;
    else
        ptOffset.y = rectInner.bottom - rectBoth.top;
    rectSlider.OffsetRect(ptOffset);
    rectPane.OffsetRect(ptOffset);
    constexpr UINT nFlags = SWP_NOZORDER | SWP_NOACTIVATE;
    pSlider->SetWindowPos(nullptr, rectSlider.left, rectSlider.top, rectSlider.Width(), rectSlider.Height(), nFlags,
                          nullptr);
    if (pPane) {
        pPane->SetWindowPos(nullptr, rectPane.left, rectPane.top, rectPane.Width(), rectPane.Height(), nFlags, nullptr);
        pPane->AdjustPaneLayout();
    }
}

BOOL CZynDockManager::IsPointNearDockSite(CPoint point, DWORD& dwAlignment, BOOL& bOuter)
{
    bOuter = FALSE;
    dwAlignment = 0;
    if (!AfxGetSafeHwnd(m_pDockSite))
        return FALSE;
    // Beyond the edges of all panes a new one goes outside of them, within the free area beside it.
    for (BOOL bOutside : {TRUE, FALSE}) {
        CRect rect = bOutside ? m_rectInnerBounds : m_rectClientBounds;
        m_pDockSite->ClientToScreen(rect);
        if (CZynCommonTools::GetDockAlignment(point, nullptr, m_nSensitivity, this, bOutside, dwAlignment,
                                              m_dwEnabledPaneAlignments, rect)) {
            bOuter = bOutside;
            return TRUE;
        }
    }
    return FALSE;
}

int CZynDockManager::HitTestDockTarget(CPoint point, int nSensitivity, DWORD dwEnabledAlignment,
                                       CZynBaseControlBar*& pTarget, const CZynBaseControlBar* pExclude,
                                       const CZynBaseControlBar* pDragged)
{
    pTarget = BarFromPoint(point, nSensitivity, TRUE, RUNTIME_CLASS(CZynDockingControlBar), TRUE, pExclude);
    int nHit = HitDock;
    if (!pTarget) {
        CZynMiniFrameWnd* pMiniFrame =
            MiniFrameFromPoint(point, pDragged ? pDragged->GetParentMiniFrame(TRUE) : nullptr);
        if (pMiniFrame && pMiniFrame->HitTest(point, TRUE) == HTCAPTION && pMiniFrame->GetControlBarCount() == 1) {
            pTarget = dynamic_cast<CZynDockingControlBar*>(pMiniFrame->GetControlBar());
            nHit = HitTab;
        }
    }
    if (pTarget) {
        if (pTarget->GetParentMiniFrame(TRUE)) {
            if (!pDragged || !(pDragged->GetBarStyle() & CBRS_FLOAT_MULTI) ||
                !(pTarget->GetBarStyle() & CBRS_FLOAT_MULTI)) {
                pTarget = nullptr;
                return HitNothing;
            }
        } else if (!(pTarget->GetCurrentAlignment() & dwEnabledAlignment)) {
            return HitNothing;
        }
        return nHit == HitTab
                   ? nHit
                   : int(static_cast<CZynDockingControlBar*>(pTarget)->SmartDockingHitTest(point, nSensitivity));
    }
    DWORD dwAlignment;
    BOOL bOuter;
    return IsPointNearDockSite(point, dwAlignment, bOuter) && (dwAlignment & dwEnabledAlignment) ? HitDock : HitNothing;
}

void CZynDockManager::CalcDockingRect(CWnd* pDragged, CPoint point, CRect& rect, BOOL& bTab,
                                      CZynDockingControlBar*& pTarget)
{
    rect.SetRectEmpty();
    bTab = FALSE;
    pTarget = nullptr;
    if (IsDockingHeldBack() || !AfxGetSafeHwnd(m_pDockSite))
        return;
    auto* pMiniFrame = dynamic_cast<CZynMiniFrameWnd*>(pDragged);
    auto* pBar = pMiniFrame ? pMiniFrame->GetFirstBar() : dynamic_cast<CZynBaseControlBar*>(pDragged);
    if (!pBar)
        return;

    if (CZynMiniFrameWnd* pOther = MiniFrameFromPoint(point, pMiniFrame, TRUE)) {
        pOther->CalcExpectedDockedRect(point, rect, bTab, pDragged, pTarget);
        if (bTab || !rect.IsRectEmpty())
            return;
    }
    pTarget = static_cast<CZynDockingControlBar*>(
        BarFromPoint(point, CZynDockManager::m_nSensitivity, TRUE, RUNTIME_CLASS(CZynDockingControlBar), TRUE, pBar));
    if (pTarget) {
        CZynSlider* pSlider = pTarget->GetDefaultSlider();
        const BOOL bAccepted = pMiniFrame ? pMiniFrame->CanBeDockedTo(pTarget) : pTarget->CanAcceptBar(pBar);
        if (pSlider && pSlider->GetManager() && bAccepted)
            CZynCommonTools::CalcContainerDockRect(*pSlider->GetManager(), pDragged, point, rect, bTab, pTarget);
        else
            pTarget = nullptr;
        if (bTab || !rect.IsRectEmpty())
            return;
        pTarget = nullptr;
    }

    DWORD dwAlignment;
    BOOL bOuter;
    if (!IsPointNearDockSite(point, dwAlignment, bOuter) || !(dwAlignment & pBar->GetEnabledAlignment()))
        return;
    CRect rectDragged;
    if (pMiniFrame)
        pMiniFrame->GetClientRect(rectDragged);
    else
        pBar->GetWindowRect(rectDragged);
    rect = bOuter ? m_rectInnerBounds : m_rectClientBounds;
    const bool bMirrored = CZynCommonTools::IsWindowRTL(m_pDockSite);
    if (dwAlignment & CBRS_ALIGN_TOP)
        rect.bottom = rect.top + rectDragged.Height();
    else if (dwAlignment & CBRS_ALIGN_BOTTOM)
        rect.top = rect.bottom - rectDragged.Height();
    else if (bool(dwAlignment & CBRS_ALIGN_LEFT) != bMirrored)
        rect.right = rect.left + rectDragged.Width();
    else
        rect.left = rect.right - rectDragged.Width();
    ClampDockRect(rect, dwAlignment);
    m_pDockSite->ClientToScreen(rect);
}

// FALSE until the mouse has rested over the same target for the delay; the mini-frame's timer asks again then.
BOOL CZynDockManager::HasRestedOver(CWnd* pTarget, int nKind, int nDelay, CZynMiniFrameWnd* pMiniFrame)
{
    const DWORD dwNow = ::GetTickCount();
    if (m_hover.nKind != nKind || m_hover.pTarget != pTarget || !m_hover.dwStart) {
        m_hover = {pTarget, dwNow, nKind};
        pMiniFrame->SetDockingTimer(nDelay);
        return FALSE;
    }
    return int(dwNow - m_hover.dwStart) > nDelay;
}

BOOL CZynDockManager::OnDragMiniFrame(CZynMiniFrameWnd* pMiniFrame)
{
    if (IsDockingHeldBack() || !AfxGetSafeHwnd(pMiniFrame))
        return TRUE;
    CRect rect;
    pMiniFrame->GetWindowRect(rect);
    const CRect rectOld = rect;
    const int nCaption = pMiniFrame->GetCaptionHeight();
    CZynCommonTools::ClampRectToMonitor(rect, CRect(nCaption, nCaption, nCaption, nCaption));
    if (rect != rectOld)
        pMiniFrame->SetWindowPos(nullptr, rect.left, rect.top, 0, 0, SWP_NOACTIVATE | SWP_NOZORDER | SWP_NOSIZE);

    CPoint point;
    ::GetCursorPos(&point);
    const BOOL bSmart = GetActiveSmartDocking() != nullptr;
    auto* pBar = dynamic_cast<CZynControlBar*>(pMiniFrame->GetControlBar());
    const auto isPaneWithOthers = [](CZynControlBar* pPane) {
        return dynamic_cast<CZynDockingControlBar*>(pPane) && (pPane->GetBarStyle() & CBRS_FLOAT_MULTI);
    };
    if (!pBar || (!bSmart && isPaneWithOthers(pBar))) {
        auto* pOther = dynamic_cast<CZynMultiMiniFrameWnd*>(MiniFrameFromPoint(point, pMiniFrame, TRUE));
        if (!pOther || pOther->GetDockSite() != pMiniFrame->GetDockSite()) {
            m_pHoverMiniFrame = nullptr;
        } else if (pOther != m_pHoverMiniFrame) {
            m_pHoverMiniFrame = pOther;
            m_hover = {};
            HasRestedOver(pOther, 0, m_nPaneHoverDelay, pMiniFrame);
            return TRUE;
        } else {
            if (!HasRestedOver(pOther, 0, m_nPaneHoverDelay, pMiniFrame))
                return TRUE;
            m_pHoverMiniFrame = nullptr;
            m_hover = {};
            pMiniFrame->KillDockingTimer();
            return pOther->DockMiniFrame(pMiniFrame, ZYN_DOCK_DRAG);
        }
    }
    if (!pBar || !pBar->GetEnabledAlignment())
        return TRUE;

    CZynBaseControlBar* pTarget = nullptr;
    int nKind = pBar->DockTargetHitTest(CZynDockManager::m_nSensitivity, pTarget);
    if (pTarget == pBar)
        nKind = HitNothing;
    if (!bSmart && nKind != HitNothing) {
        const int nDelay = dynamic_cast<CZynDockBar*>(pTarget) ? m_nDockBarHoverDelay : m_nPaneHoverDelay;
        if (!HasRestedOver(pTarget, nKind, nDelay, pMiniFrame))
            return TRUE;
    }
    m_hover = {};
    pMiniFrame->KillDockingTimer();
    if (nKind == HitNothing)
        return TRUE;
    if (nKind == HitDockBar)
        return !pTarget || !pBar->DockControlBarAt(pTarget);
    if (bSmart)
        return TRUE; // the drop decides
    if (nKind != HitTab)
        return pMiniFrame->DockFrameToTarget(CZynMiniFrameWnd::DockAtBar, pTarget, ZYN_DOCK_DRAG);
    const BOOL bFloats = pMiniFrame->DockFrameToTarget(CZynMiniFrameWnd::DockAsTab, pTarget, ZYN_DOCK_DRAG);
    AdjustDockingLayout();
    return bFloats;
}

BOOL CZynDockManager::EnableDocking(DWORD dwAlignment)
{
    m_dwEnabledPaneAlignments |= dwAlignment & CBRS_ALIGN_ANY;
    return CreateDockBars<CZynDockBar>(dwAlignment);
}

BOOL CZynDockManager::EnableAutoHide(DWORD dwAlignment)
{
    return CreateDockBars<CZynAutoHideDockBar>(dwAlignment);
}
