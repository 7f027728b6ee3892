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
CZynBaseControlBar* GetDraggedBar(CWnd* window)
{
    auto* miniFrame = dynamic_cast<CZynMiniFrameWnd*>(window);
    return miniFrame ? miniFrame->GetFirstBar() : dynamic_cast<CZynBaseControlBar*>(window);
}

} // namespace

CZynDockManager* CZynCommonTools::GetDockManager(CWnd* window)
{
    for (int depth = 0; window && depth < 32; ++depth) {
        if (CZynLibraryFrame* frame = CZynLibraryFrame::Of(window))
            return frame->GetDockManager();
        if (dynamic_cast<CDialog*>(window)) {
            if (window == AfxGetMainWnd())
                m_bDialogApp = TRUE;
            return nullptr;
        }
        auto* miniFrame = dynamic_cast<CZynMiniFrameWnd*>(window);
        if (!miniFrame)
            return nullptr;
        if (CZynDockManager* dockManager = miniFrame->GetOwnDockManager())
            return dockManager;
        window = m_bFollowOwner ? miniFrame->GetDockSite() : miniFrame->GetParent();
    }
    return nullptr;
}

BOOL CZynCommonTools::GetDockAlignment(CPoint point, CWnd* pane, int sensitivity, CZynDockManager* dockManager,
                                       BOOL outer, DWORD& alignment, DWORD allowed, const RECT* area)
{
    static constexpr DWORD MarkerSides[] = {CBRS_ALIGN_LEFT, CBRS_ALIGN_RIGHT, CBRS_ALIGN_TOP, CBRS_ALIGN_BOTTOM};
    if (!dockManager && pane)
        dockManager = GetDockManager(pane->GetParent());
    if (CZynSmartDockingManager* smartDocking = dockManager ? dockManager->GetActiveSmartDocking() : nullptr) {
        const int side = smartDocking->m_nHighlighted -
                         int(outer ? CZynSmartDockingManager::FrameLeft : CZynSmartDockingManager::PaneLeft);
        if (side < 0 || side > 3)
            return FALSE;
        alignment = MarkerSides[side];
        return TRUE;
    }

    CRect rect;
    if (pane && AfxGetSafeHwnd(pane))
        pane->GetWindowRect(rect);
    else if (area)
        rect = *area;
    else
        return FALSE;
    CRect outerRect = rect, innerRect = rect;
    if (outer) {
        outerRect.InflateRect(sensitivity, sensitivity);
    } else {
        // A drop on the caption asks for something else.
        if (auto* dockingPane = dynamic_cast<CZynDockingControlBar*>(pane))
            outerRect.top = innerRect.top += dockingPane->GetCaptionHeight();
        innerRect.DeflateRect(sensitivity, sensitivity);
    }
    if (!outerRect.PtInRect(point))
        return FALSE;
    const struct {
        DWORD side;
        bool isHit;
    } strips[] = {
        {CBRS_ALIGN_TOP, point.y < innerRect.top},
        {CBRS_ALIGN_LEFT, point.x < innerRect.left},
        {CBRS_ALIGN_BOTTOM, point.y >= innerRect.bottom},
        {CBRS_ALIGN_RIGHT, point.x >= innerRect.right},
    };
    for (const auto& strip : strips) {
        if (strip.isHit && (strip.side & allowed)) {
            alignment = strip.side;
            return TRUE;
        }
    }
    return FALSE;
}

BOOL CZynCommonTools::FindDockTarget(CZynDockManager* dockManager, CPoint point, CWnd*& target, DWORD& alignment,
                                     BOOL& outer, BOOL& tabArea)
{
    target = nullptr;
    alignment = 0;
    outer = tabArea = FALSE;
    if (!dockManager)
        return FALSE;
    const int sensitivity = CZynDockManager::m_nSensitivity;
    auto* pane = static_cast<CZynDockingControlBar*>(
        dockManager->BarFromPoint(point, sensitivity, TRUE, RUNTIME_CLASS(CZynDockingControlBar), TRUE));
    if (!pane)
        return dockManager->IsPointNearDockSite(point, alignment, outer);
    if (pane->SmartDockingHitTest(point, sensitivity) == CZynDockingControlBar::SmartHitTab) {
        tabArea = TRUE;
        target = pane;
        return TRUE;
    }
    if (GetDockAlignment(point, pane, sensitivity, dockManager, FALSE, alignment))
        target = pane;
    return target != nullptr;
}

void CZynCommonTools::CalcDockTarget(DockDrag& drag)
{
    BOOL tab = FALSE;
    CZynDockingControlBar* target = nullptr;
    drag.rect.SetRectEmpty();
    if (drag.pDockManager)
        drag.pDockManager->CalcDockingRect(drag.pWnd, drag.point, drag.rect, tab, target);
    drag.bDock = tab || !drag.rect.IsRectEmpty();
    drag.pTarget = target;
}

BOOL CZynCommonTools::FindContainerPlace(CZynBarContainerManager& manager, CPoint point, CZynDockingControlBar*& target,
                                         DWORD& alignment, BOOL& tab)
{
    const int sensitivity = CZynDockManager::m_nSensitivity;
    alignment = 0;
    tab = FALSE;
    target = nullptr;
    if (manager.CaptionHitTest(point, target)) {
        tab = TRUE;
        return TRUE;
    }
    BOOL tabArea = FALSE, caption = FALSE;
    target = manager.PaneFromPoint(point, sensitivity, TRUE, tabArea, caption);
    if (!target)
        return FALSE;
    tab = tabArea || caption;
    return tab || GetDockAlignment(point, target, sensitivity, nullptr, FALSE, alignment);
}

void CZynCommonTools::CalcContainerDockRect(CZynBarContainerManager& manager, CWnd* dragged, CPoint point, CRect& rect,
                                            BOOL& tab, CZynDockingControlBar*& target)
{
    rect.SetRectEmpty();
    tab = FALSE;
    target = nullptr;
    CZynBaseControlBar* bar = GetDraggedBar(dragged);
    DWORD alignment;
    if (::GetKeyState(VK_CONTROL) < 0 || !bar || !FindContainerPlace(manager, point, target, alignment, tab))
        return;

    const BOOL sameEdges = target->GetEnabledAlignment() == bar->GetEnabledAlignment();
    BOOL allowed = target != bar && (target->GetEnabledAlignment() & bar->GetEnabledAlignment()) &&
                   target->CanAcceptBar(bar) && (!target->GetParentMiniFrame(TRUE) || IsFloatMulti(dragged));
    if (tab)
        allowed = allowed && sameEdges && target->CanBeAttached() && CanBeAttached(dragged);
    if (!allowed) {
        tab = FALSE;
        target = nullptr;
        return;
    }
    target->GetWindowRect(rect);
    if (tab)
        return;
    // As the pane will stand: its own size, but no more than half of the target's.
    CRect barRect;
    bar->GetWindowRect(barRect);
    const int width = std::min(barRect.Width(), rect.Width() / 2);
    const int height = std::min(barRect.Height(), rect.Height() / 2);
    if (alignment & CBRS_ALIGN_LEFT)
        rect.right = rect.left + width;
    else if (alignment & CBRS_ALIGN_RIGHT)
        rect.left = rect.right - width;
    else if (alignment & CBRS_ALIGN_TOP)
        rect.bottom = rect.top + height;
    else
        rect.top = rect.bottom - height;
}

BOOL CZynCommonTools::CanBeAttached(CWnd* window)
{
    if (auto* miniFrame = dynamic_cast<CZynMiniFrameWnd*>(window))
        return miniFrame->CanBeAttached();
    auto* bar = dynamic_cast<CZynControlBar*>(window);
    return bar && bar->CanBeAttached();
}

BOOL CZynCommonTools::IsFloatMulti(CWnd* window)
{
    auto* bar = dynamic_cast<CZynControlBar*>(GetDraggedBar(window));
    return bar && (bar->IsInMultiMiniFrame() || (bar->GetBarStyle() & CBRS_FLOAT_MULTI));
}

void CZynCommonTools::ReparentBars(const CObList& bars, CWnd* newParent, BOOL visibleOnly)
{
    for (auto* bar : ObjectsOf<CWnd>(bars)) {
        if (!AfxGetSafeHwnd(bar) || (visibleOnly && !(bar->GetStyle() & WS_VISIBLE)))
            continue;
        if (dynamic_cast<CZynSlider*>(bar)) {
            bar->SetParent(newParent);
            continue;
        }
        CRect rect;
        bar->GetWindowRect(rect);
        bar->ShowWindow(SW_HIDE);
        bar->SetParent(newParent);
        newParent->ScreenToClient(rect);
        bar->SetWindowPos(nullptr, rect.left, rect.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
        bar->ShowWindow(SW_SHOWNOACTIVATE);
    }
}

void CZynCommonTools::ClampRectToMonitor(CRect& rect, const RECT* margins)
{
    CPoint point = rect.TopLeft();
    if (m_bClampAtCursor)
        ::GetCursorPos(&point);
    CRect workRect = GetMonitorRectFromPoint(point);
    if (margins)
        workRect.DeflateRect(margins);
    if (rect.right <= workRect.left)
        rect.OffsetRect(workRect.left - rect.right, 0);
    if (rect.left >= workRect.right)
        rect.OffsetRect(workRect.right - rect.left, 0);
    if (rect.top >= workRect.bottom)
        rect.OffsetRect(0, workRect.bottom - rect.top);
    if (rect.bottom < workRect.top)
        rect.OffsetRect(0, workRect.top - rect.bottom);
}

void CZynCommonTools::RecalcFrameLayout(CZynDockManager* dockManager, BOOL force, BOOL hidden, BOOL frameChanged)
{
    CFrameWnd* frame = dockManager ? dockManager->GetDockSite() : nullptr;
    if (!AfxGetSafeHwnd(frame) || (!force && !CZynDockManager::m_bFrameLayouts) ||
        (!hidden && !frame->IsWindowVisible()))
        return;
    {
        // A frame lays itself out when its size changes.
        CZynValueScope maximized(m_bFrameMaximized, frame->IsZoomed());
        CRect rect;
        frame->GetWindowRect(rect);
        constexpr UINT flags = SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE;
        frame->SetRedraw(FALSE);
        frame->SetWindowPos(nullptr, 0, 0, rect.Width() + 1, rect.Height() + 1, flags);
        frame->SetWindowPos(nullptr, 0, 0, rect.Width(), rect.Height(), flags);
        frame->SetRedraw(TRUE);
        if (frameChanged)
            frame->SetWindowPos(nullptr, 0, 0, 0, 0, flags | SWP_NOSIZE | SWP_FRAMECHANGED);
    }
    frame->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW);
}
