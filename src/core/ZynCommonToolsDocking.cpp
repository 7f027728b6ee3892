// What docking panes, floating frames, sliders and frames share.

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynSmartDockingManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "core/ZynValueScope.h"
#include "frames/ZynLibraryFrame.h"

namespace
{

// The pane that a dragged window stands for.
CZynBaseControlBar* GetDraggedBar(CWnd* pWnd)
{
    auto* pMiniFrame = dynamic_cast<CZynMiniFrameWnd*>(pWnd);
    return pMiniFrame ? pMiniFrame->GetFirstBar() : dynamic_cast<CZynBaseControlBar*>(pWnd);
}

} // namespace

CZynDockManager* CZynCommonTools::GetDockManager(CWnd* pWnd)
{
    for (int nDepth = 0; pWnd && nDepth < 32; ++nDepth) {
        if (CZynLibraryFrame* pFrame = CZynLibraryFrame::Of(pWnd))
            return pFrame->GetDockManager();
        if (dynamic_cast<CDialog*>(pWnd)) {
            if (pWnd == AfxGetMainWnd())
                m_bDialogApp = TRUE;
            return nullptr;
        }
        auto* pMiniFrame = dynamic_cast<CZynMiniFrameWnd*>(pWnd);
        if (!pMiniFrame)
            return nullptr;
        if (CZynDockManager* pDockManager = pMiniFrame->GetOwnDockManager())
            return pDockManager;
        pWnd = m_bFollowOwner ? pMiniFrame->GetDockSite() : pMiniFrame->GetParent();
    }
    return nullptr;
}

BOOL CZynCommonTools::GetDockAlignment(CPoint point, CWnd* pPane, int nSensitivity, CZynDockManager* pDockManager,
                                       BOOL bOuter, DWORD& dwAlignment, DWORD dwAllowed, const RECT* pRect)
{
    static constexpr DWORD MarkerSides[] = {CBRS_ALIGN_LEFT, CBRS_ALIGN_RIGHT, CBRS_ALIGN_TOP, CBRS_ALIGN_BOTTOM};
    if (!pDockManager && pPane)
        pDockManager = GetDockManager(pPane->GetParent());
    if (CZynSmartDockingManager* pSmartDocking = pDockManager ? pDockManager->GetActiveSmartDocking() : nullptr) {
        const int nSide = pSmartDocking->m_nHighlighted -
                          int(bOuter ? CZynSmartDockingManager::FrameLeft : CZynSmartDockingManager::PaneLeft);
        if (nSide < 0 || nSide > 3)
            return FALSE;
        dwAlignment = MarkerSides[nSide];
        return TRUE;
    }

    CRect rect;
    if (pPane && AfxGetSafeHwnd(pPane))
        pPane->GetWindowRect(rect);
    else if (pRect)
        rect = *pRect;
    else
        return FALSE;
    CRect rectOuter = rect, rectInner = rect;
    if (bOuter) {
        rectOuter.InflateRect(nSensitivity, nSensitivity);
    } else {
        // A drop on the caption asks for something else.
        if (auto* pDockingPane = dynamic_cast<CZynDockingControlBar*>(pPane))
            rectOuter.top = rectInner.top += pDockingPane->GetCaptionHeight();
        rectInner.DeflateRect(nSensitivity, nSensitivity);
    }
    if (!rectOuter.PtInRect(point))
        return FALSE;
    const struct {
        DWORD dwSide;
        bool bHit;
    } strips[] = {
        {CBRS_ALIGN_TOP, point.y < rectInner.top},
        {CBRS_ALIGN_LEFT, point.x < rectInner.left},
        {CBRS_ALIGN_BOTTOM, point.y >= rectInner.bottom},
        {CBRS_ALIGN_RIGHT, point.x >= rectInner.right},
    };
    for (const auto& strip : strips) {
        if (strip.bHit && (strip.dwSide & dwAllowed)) {
            dwAlignment = strip.dwSide;
            return TRUE;
        }
    }
    return FALSE;
}

BOOL CZynCommonTools::FindDockTarget(CZynDockManager* pDockManager, CPoint point, CWnd*& pTarget, DWORD& dwAlignment,
                                     BOOL& bOuter, BOOL& bTabArea)
{
    pTarget = nullptr;
    dwAlignment = 0;
    bOuter = bTabArea = FALSE;
    if (!pDockManager)
        return FALSE;
    const int nSensitivity = CZynDockManager::m_nSensitivity;
    auto* pPane = static_cast<CZynDockingControlBar*>(
        pDockManager->BarFromPoint(point, nSensitivity, TRUE, RUNTIME_CLASS(CZynDockingControlBar), TRUE));
    if (!pPane)
        return pDockManager->IsPointNearDockSite(point, dwAlignment, bOuter);
    if (pPane->SmartDockingHitTest(point, nSensitivity) == CZynDockingControlBar::SmartHitTab) {
        bTabArea = TRUE;
        pTarget = pPane;
        return TRUE;
    }
    if (GetDockAlignment(point, pPane, nSensitivity, pDockManager, FALSE, dwAlignment))
        pTarget = pPane;
    return pTarget != nullptr;
}

void CZynCommonTools::CalcDockTarget(DockDrag& drag)
{
    BOOL bTab = FALSE;
    CZynDockingControlBar* pTarget = nullptr;
    drag.rect.SetRectEmpty();
    if (drag.pDockManager)
        drag.pDockManager->CalcDockingRect(drag.pWnd, drag.point, drag.rect, bTab, pTarget);
    drag.bDock = bTab || !drag.rect.IsRectEmpty();
    drag.pTarget = pTarget;
}

BOOL CZynCommonTools::FindContainerPlace(CZynBarContainerManager& manager, CPoint point,
                                         CZynDockingControlBar*& pTarget, DWORD& dwAlignment, BOOL& bTab)
{
    const int nSensitivity = CZynDockManager::m_nSensitivity;
    dwAlignment = 0;
    bTab = FALSE;
    pTarget = nullptr;
    if (manager.CaptionHitTest(point, pTarget)) {
        bTab = TRUE;
        return TRUE;
    }
    BOOL bTabArea = FALSE, bCaption = FALSE;
    pTarget = manager.PaneFromPoint(point, nSensitivity, TRUE, bTabArea, bCaption);
    if (!pTarget)
        return FALSE;
    bTab = bTabArea || bCaption;
    return bTab || GetDockAlignment(point, pTarget, nSensitivity, nullptr, FALSE, dwAlignment);
}

void CZynCommonTools::CalcContainerDockRect(CZynBarContainerManager& manager, CWnd* pDragged, CPoint point, CRect& rect,
                                            BOOL& bTab, CZynDockingControlBar*& pTarget)
{
    rect.SetRectEmpty();
    bTab = FALSE;
    pTarget = nullptr;
    CZynBaseControlBar* pBar = GetDraggedBar(pDragged);
    DWORD dwAlignment;
    if (::GetKeyState(VK_CONTROL) < 0 || !pBar || !FindContainerPlace(manager, point, pTarget, dwAlignment, bTab))
        return;

    const BOOL bSameEdges = pTarget->GetEnabledAlignment() == pBar->GetEnabledAlignment();
    BOOL bAllowed = pTarget != pBar && (pTarget->GetEnabledAlignment() & pBar->GetEnabledAlignment()) &&
                    pTarget->CanAcceptBar(pBar) && (!pTarget->GetParentMiniFrame(TRUE) || IsFloatMulti(pDragged));
    if (bTab)
        bAllowed = bAllowed && bSameEdges && pTarget->CanBeAttached() && CanBeAttached(pDragged);
    if (!bAllowed) {
        bTab = FALSE;
        pTarget = nullptr;
        return;
    }
    pTarget->GetWindowRect(rect);
    if (bTab)
        return;
    // As the pane will stand: its own size, but no more than half of the target's.
    CRect rectBar;
    pBar->GetWindowRect(rectBar);
    const int nWidth = std::min(rectBar.Width(), rect.Width() / 2);
    const int nHeight = std::min(rectBar.Height(), rect.Height() / 2);
    if (dwAlignment & CBRS_ALIGN_LEFT)
        rect.right = rect.left + nWidth;
    else if (dwAlignment & CBRS_ALIGN_RIGHT)
        rect.left = rect.right - nWidth;
    else if (dwAlignment & CBRS_ALIGN_TOP)
        rect.bottom = rect.top + nHeight;
    else
        rect.top = rect.bottom - nHeight;
}

BOOL CZynCommonTools::CanBeAttached(CWnd* pWnd)
{
    if (auto* pMiniFrame = dynamic_cast<CZynMiniFrameWnd*>(pWnd))
        return pMiniFrame->CanBeAttached();
    auto* pBar = dynamic_cast<CZynControlBar*>(pWnd);
    return pBar && pBar->CanBeAttached();
}

BOOL CZynCommonTools::IsFloatMulti(CWnd* pWnd)
{
    auto* pBar = dynamic_cast<CZynControlBar*>(GetDraggedBar(pWnd));
    return pBar && (pBar->IsInMultiMiniFrame() || (pBar->GetBarStyle() & CBRS_FLOAT_MULTI));
}

void CZynCommonTools::ReparentBars(const CObList& lstBars, CWnd* pNewParent, BOOL bVisibleOnly)
{
    for (auto* pBar : ObjectsOf<CWnd>(lstBars)) {
        if (!AfxGetSafeHwnd(pBar) || (bVisibleOnly && !(pBar->GetStyle() & WS_VISIBLE)))
            continue;
        if (dynamic_cast<CZynSlider*>(pBar)) {
            pBar->SetParent(pNewParent);
            continue;
        }
        CRect rect;
        pBar->GetWindowRect(rect);
        pBar->ShowWindow(SW_HIDE);
        pBar->SetParent(pNewParent);
        pNewParent->ScreenToClient(rect);
        pBar->SetWindowPos(nullptr, rect.left, rect.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
        pBar->ShowWindow(SW_SHOWNOACTIVATE);
    }
}

void CZynCommonTools::ClampRectToMonitor(CRect& rect, const RECT* pMargins)
{
    CPoint point = rect.TopLeft();
    if (m_bClampAtCursor)
        ::GetCursorPos(&point);
    CRect rectWork = GetMonitorRectFromPoint(point);
    if (pMargins)
        rectWork.DeflateRect(pMargins);
    if (rect.right <= rectWork.left)
        rect.OffsetRect(rectWork.left - rect.right, 0);
    if (rect.left >= rectWork.right)
        rect.OffsetRect(rectWork.right - rect.left, 0);
    if (rect.top >= rectWork.bottom)
        rect.OffsetRect(0, rectWork.bottom - rect.top);
    if (rect.bottom < rectWork.top)
        rect.OffsetRect(0, rectWork.top - rect.bottom);
}

void CZynCommonTools::RecalcFrameLayout(CZynDockManager* pDockManager, BOOL bForce, BOOL bHidden, BOOL bFrameChanged)
{
    CFrameWnd* pFrame = pDockManager ? pDockManager->GetDockSite() : nullptr;
    if (!AfxGetSafeHwnd(pFrame) || (!bForce && !CZynDockManager::m_bFrameLayouts) ||
        (!bHidden && !pFrame->IsWindowVisible()))
        return;
    {
        // A frame lays itself out when its size changes.
        CZynValueScope maximized(m_bFrameMaximized, pFrame->IsZoomed());
        CRect rect;
        pFrame->GetWindowRect(rect);
        constexpr UINT nFlags = SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE;
        pFrame->SetRedraw(FALSE);
        pFrame->SetWindowPos(nullptr, 0, 0, rect.Width() + 1, rect.Height() + 1, nFlags);
        pFrame->SetWindowPos(nullptr, 0, 0, rect.Width(), rect.Height(), nFlags);
        pFrame->SetRedraw(TRUE);
        if (bFrameChanged)
            pFrame->SetWindowPos(nullptr, 0, 0, 0, 0, nFlags | SWP_NOSIZE | SWP_FRAMECHANGED);
    }
    pFrame->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW);
}
