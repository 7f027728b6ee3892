// Where bars dock, and what happens to them while the user drags them.

#include "bars/ZynDockingControlBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/ZynStatusBar.h"
#include "bars/docking/DockingTools.h"
#include "bars/docking/ZynAutoHideDockBar.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynSmartDockingManager.h"
#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"

namespace
{

// An ID other than these four gives 0, which shares no bit with any enabled alignment, so
// DockControlBar then turns the request down.
DWORD AlignmentOfDockBar(UINT dockBarID)
{
    switch (dockBarID) {
    case AFX_IDW_DOCKBAR_TOP: return CBRS_ALIGN_TOP;
    case AFX_IDW_DOCKBAR_BOTTOM: return CBRS_ALIGN_BOTTOM;
    case AFX_IDW_DOCKBAR_LEFT: return CBRS_ALIGN_LEFT;
    case AFX_IDW_DOCKBAR_RIGHT: return CBRS_ALIGN_RIGHT;
    }
    return 0;
}

} // namespace

// Makes sure that each edge in alignment has a dock bar of exactly the class DockBar; edges that
// have one are passed over, so a repeated call adds nothing. A new dock bar is placed by the last
// one in m_lstBars, not simply at the end of the list. If a window can't be created it returns
// FALSE at once, and the dock bars made before it stay.
template <class DockBar>
BOOL CZynDockManager::CreateDockBars(DWORD alignment)
{
    if (!AfxGetSafeHwnd(m_pDockSite))
        return FALSE;
    // Horizontal dock bars take the corners. Each stands inside of those of its kind that are there already.
    for (DWORD edge : {CBRS_ALIGN_TOP, CBRS_ALIGN_BOTTOM, CBRS_ALIGN_LEFT, CBRS_ALIGN_RIGHT}) {
        if (!(alignment & edge))
            continue;
        CZynBaseControlBar* last = nullptr;
        BOOL found = FALSE;
        for (auto* dockBar : ObjectsOf<CZynDockBar>(m_lstBars)) {
            if (typeid(*dockBar) == typeid(DockBar) && dockBar->GetCurrentAlignment() == edge)
                found = TRUE;
            last = dockBar;
        }
        if (found)
            continue;
        // A status bar that came right after them keeps the whole width of the frame.
        POSITION pos = last ? m_lstBars.Find(last) : nullptr;
        if (pos)
            m_lstBars.GetNext(pos);
        if (auto* statusBar = pos ? dynamic_cast<CZynStatusBar*>(m_lstBars.GetAt(pos)) : nullptr)
            last = statusBar;
        auto* dockBar = new DockBar;
        if (!dockBar->Create(WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN | edge, CRect(0, 0, 0, 0),
                             m_pDockSite, 0))
            return FALSE;
        // Once created, the bar may be in the list already, and it must not be entered twice.
        if (m_lstBars.Find(dockBar))
            continue;
        if (!last || !InsertControlBar(dockBar, last))
            AddControlBar(dockBar, FALSE, FALSE, TRUE);
    }
    return TRUE;
}

// Docks a bar in one of three ways: one that neither resizes nor floats is just entered with the
// manager, a toolbar goes to a dock bar, and a resizable pane goes to the frame itself. With
// dockBarID 0 a toolbar takes the first dock bar that suits it, and a pane keeps its current
// alignment.
void CZynDockManager::DockControlBar(CZynBaseControlBar* bar, UINT dockBarID, LPCRECT rect)
{
    if (!AfxGetSafeHwnd(bar))
        return;
    bar->UndockControlBar(TRUE);
    if (!bar->IsResizable() && !bar->CanFloat()) {
        AddControlBar(bar);
        return;
    }
    if (!bar->IsResizable()) {
        // The first toolbar brings the places for all.
        if (ObjectsOf<CZynDockBar>(m_lstBars).empty())
            CreateDockBars<CZynDockBar>(bar->GetEnabledAlignment());
        for (auto* dockBar : ObjectsOf<CZynDockBar>(m_lstBars)) {
            if ((dockBarID && dockBar->GetDockBarID() != dockBarID) || !bar->CanDockTo(dockBar) ||
                !dockBar->CanAcceptBar(bar))
                continue;
            if (bar->DockToWindow(dockBar, rect, ZYN_DOCK_RECT))
                bar->Invalidate();
            return;
        }
        return;
    }
    DWORD alignment = bar->GetCurrentAlignment();
    if (dockBarID) {
        alignment = AlignmentOfDockBar(dockBarID);
        // A pane enabled for top and bottom only shares no bit with CBRS_ALIGN_LEFT, so
        // AFX_IDW_DOCKBAR_LEFT doesn't dock it.
        if (!(alignment & bar->GetEnabledAlignment()))
            return;
    }
    bar->DockToFrameWindow(alignment, rect);
}

// Gives the pane a button on an auto-hide tool bar at its edge. With toolBar null a new one is
// created and docked; one that is passed in just gets another button. Returns null if the pane is
// null, has no slider or finds no dock bar at its edge, or if the tool bar can't be created.
CZynAutoHideToolBar* CZynDockManager::AutoHideControlBar(CZynDockingControlBar* pane, CZynAutoHideToolBar* toolBar)
{
    if (!pane)
        return nullptr;
    const DWORD alignment = pane->GetCurrentAlignment();
    // The first hidden pane brings the places for all: without one it would be gone for good.
    CreateDockBars<CZynAutoHideDockBar>(m_dwEnabledPaneAlignments | alignment);
    std::vector<CZynAutoHideDockBar*> dockBars = ObjectsOf<CZynAutoHideDockBar>(m_lstBars);
    std::erase_if(dockBars, [&](auto* dockBar) { return dockBar->GetCurrentAlignment() != alignment; });
    CZynSlider* slider = pane->GetDefaultSlider();
    if (dockBars.empty() || !slider)
        return nullptr;

    const BOOL isNew = !toolBar;
    if (isNew) {
        // A class set in m_pToolBarClass replaces the built-in one and has to derive from
        // CZynAutoHideToolBar, or the cast gives null. That is why the failure path deletes object
        // and not toolBar.
        CRuntimeClass* runtimeClass = CZynAutoHideToolBar::m_pToolBarClass;
        CObject* object = (runtimeClass ? runtimeClass : RUNTIME_CLASS(CZynAutoHideToolBar))->CreateObject();
        toolBar = dynamic_cast<CZynAutoHideToolBar*>(object);
        if (!toolBar || !toolBar->Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 0, 0), m_pDockSite, 1)) {
            delete object;
            return nullptr;
        }
    }
    toolBar->EnableDocking(CBRS_ALIGN_ANY);
    toolBar->AddAutoHideButton(pane, alignment);
    if (isNew) {
        CZynAutoHideDockBar* dockBar = dockBars.back();
        if (!dockBar->IsVisible())
            dockBar->ShowWindow(SW_SHOWNOACTIVATE);
        toolBar->DockToWindow(dockBar, nullptr, ZYN_DOCK_RECT);
    }
    // AlignAutoHideBar works from m_rectInnerBounds, so the layout runs first, with the tool bar
    // already docked.
    AdjustDockingLayout();
    AddControlBar(slider, TRUE, TRUE);
    AlignAutoHideBar(slider, TRUE);
    // The slider is raised last and so ends up above the pane; the other way round the pane could
    // cover it.
    pane->BringWindowToTop();
    slider->BringWindowToTop();
    return toolBar;
}

void CZynDockManager::HideAutoHideBars(CZynBaseControlBar* except, BOOL immediately)
{
    for (auto* slider : ObjectsOf<CZynSlider>(m_lstAutoHide)) {
        // The loop runs over a separate list, and moving the focus or sliding a pane can change
        // m_lstAutoHide meanwhile. So the slider is looked up again before it is touched.
        CZynDockingControlBar* pane = m_lstAutoHide.Find(slider) ? slider->GetFirstPane() : nullptr;
        if (!pane || pane == except || !(pane->GetStyle() & WS_VISIBLE))
            continue;
        if (HasFocusWithin(*pane))
            m_pDockSite->SetFocus(); // nobody types into what can't be seen
        pane->Slide(FALSE, !immediately);
    }
}

// Puts the slider at the edge of the inner bounds or, with visible FALSE, moves slider and pane
// together beyond that edge. m_rectInnerBounds is in client coordinates of the dock site. The
// second case compares it directly with client coordinates of the slider's parent, so both windows
// need the same client origin.
void CZynDockManager::AlignAutoHideBar(CZynSlider* slider, BOOL visible)
{
    const DWORD alignment = slider->GetCurrentAlignment();
    const BOOL horz = (alignment & CBRS_ORIENT_HORZ) != 0;
    CRect innerRect = m_rectInnerBounds;
    if (visible) {
        m_pDockSite->ClientToScreen(innerRect);
        CRect rect;
        slider->GetWindowRect(rect);
        const CSize size = slider->CalcFixedLayout(FALSE, horz);
        rect.right = rect.left + size.cx;
        rect.bottom = rect.top + size.cy;
        HDWP hdwp = nullptr;
        slider->RepositionInDockSite(AlignBarRect(innerRect, rect, alignment, horz, TRUE), hdwp);
        return;
    }

    // Slid in, both stand just outside of their edge.
    CZynDockingControlBar* pane = slider->GetFirstPane();
    CWnd* parent = slider->GetParent();
    CRect sliderRect, paneRect(0, 0, 0, 0);
    slider->GetWindowRect(sliderRect);
    // Without a pane the rectangle stays empty, even after the stretching below, and UnionRect
    // ignores it.
    if (pane)
        pane->GetWindowRect(paneRect);
    parent->ScreenToClient(sliderRect);
    parent->ScreenToClient(paneRect);
    for (CRect* area : {&sliderRect, &paneRect}) {
        if (horz) {
            area->left = innerRect.left;
            area->right = innerRect.right;
        } else {
            area->top = innerRect.top;
            area->bottom = innerRect.bottom;
        }
    }
    CRect bothRect;
    bothRect.UnionRect(sliderRect, paneRect);
    // One offset for both keeps them side by side. On the left, with innerRect.left 0, a pane from
    // 0 to 200 and a slider from 200 to 204, the union ends at 204 and the offset is -204: the
    // pane goes to -204 to -4, the slider to -4 to 0.
    CPoint offsetPoint(0, 0);
    if (alignment & CBRS_ALIGN_LEFT)
        offsetPoint.x = innerRect.left - bothRect.right;
    else if (alignment & CBRS_ALIGN_RIGHT)
        offsetPoint.x = innerRect.right - bothRect.left;
    else if (alignment & CBRS_ALIGN_TOP)
        offsetPoint.y = innerRect.top - bothRect.bottom;
    else
        offsetPoint.y = innerRect.bottom - bothRect.top;
    sliderRect.OffsetRect(offsetPoint);
    paneRect.OffsetRect(offsetPoint);
    constexpr UINT flags = SWP_NOZORDER | SWP_NOACTIVATE;
    slider->SetWindowPos(nullptr, sliderRect.left, sliderRect.top, sliderRect.Width(), sliderRect.Height(), flags,
                         nullptr);
    if (pane) {
        pane->SetWindowPos(nullptr, paneRect.left, paneRect.top, paneRect.Width(), paneRect.Height(), flags, nullptr);
        pane->AdjustPaneLayout();
    }
}

// Tells whether point, in screen coordinates, is close enough to an edge to dock there. The inner
// bounds are tried before the client bounds and win where both match; outer tells the caller which
// of the two to use. alignment has a meaning only when the result is TRUE.
BOOL CZynDockManager::IsPointNearDockSite(CPoint point, DWORD& alignment, BOOL& outer)
{
    outer = FALSE;
    alignment = 0;
    if (!AfxGetSafeHwnd(m_pDockSite))
        return FALSE;
    // Beyond the edges of all panes a new one goes outside of them, within the free area beside it.
    for (BOOL outside : {TRUE, FALSE}) {
        CRect rect = outside ? m_rectInnerBounds : m_rectClientBounds;
        m_pDockSite->ClientToScreen(rect);
        if (CZynCommonTools::GetDockAlignment(point, nullptr, m_nSensitivity, this, outside, alignment,
                                              m_dwEnabledPaneAlignments, rect)) {
            outer = outside;
            return TRUE;
        }
    }
    return FALSE;
}

// Finds what the dragged bar would dock to at point. A pane there comes first, then the caption of
// a floating frame with a single bar, which means tabbing with that bar, and last the edge of the
// dock site, which is reported as HitDock with target null.
int CZynDockManager::HitTestDockTarget(CPoint point, int sensitivity, DWORD enabledAlignment,
                                       CZynBaseControlBar*& target, const CZynBaseControlBar* exclude,
                                       const CZynBaseControlBar* dragged)
{
    target = BarFromPoint(point, sensitivity, TRUE, RUNTIME_CLASS(CZynDockingControlBar), TRUE, exclude);
    int hit = HitDock;
    if (!target) {
        CZynMiniFrameWnd* miniFrame = MiniFrameFromPoint(point, dragged ? dragged->GetParentMiniFrame(TRUE) : nullptr);
        if (miniFrame && miniFrame->HitTest(point, TRUE) == HTCAPTION && miniFrame->GetControlBarCount() == 1) {
            target = dynamic_cast<CZynDockingControlBar*>(miniFrame->GetControlBar());
            hit = HitTab;
        }
    }
    if (target) {
        if (target->GetParentMiniFrame(TRUE)) {
            if (!dragged || !(dragged->GetBarStyle() & CBRS_FLOAT_MULTI) ||
                !(target->GetBarStyle() & CBRS_FLOAT_MULTI)) {
                target = nullptr;
                return HitNothing;
            }
        } else if (!(target->GetCurrentAlignment() & enabledAlignment)) {
            // target stays set here, so callers have to look at the result before they use it.
            return HitNothing;
        }
        return hit == HitTab
                   ? hit
                   : int(static_cast<CZynDockingControlBar*>(target)->SmartDockingHitTest(point, sensitivity));
    }
    DWORD alignment;
    BOOL outer;
    return IsPointNearDockSite(point, alignment, outer) && (alignment & enabledAlignment) ? HitDock : HitNothing;
}

// Works out where the dragged window would land, without docking it. A floating frame under the
// mouse is asked first, then a pane, then the edges of the dock site; each is passed over if it
// gives neither a tab nor a rectangle. When none answers, rect is empty, tab FALSE and target
// null.
void CZynDockManager::CalcDockingRect(CWnd* dragged, CPoint point, CRect& rect, BOOL& tab,
                                      CZynDockingControlBar*& target)
{
    rect.SetRectEmpty();
    tab = FALSE;
    target = nullptr;
    if (IsDockingHeldBack() || !AfxGetSafeHwnd(m_pDockSite))
        return;
    auto* miniFrame = dynamic_cast<CZynMiniFrameWnd*>(dragged);
    auto* bar = miniFrame ? miniFrame->GetFirstBar() : dynamic_cast<CZynBaseControlBar*>(dragged);
    if (!bar)
        return;

    if (CZynMiniFrameWnd* other = MiniFrameFromPoint(point, miniFrame, TRUE)) {
        other->CalcExpectedDockedRect(point, rect, tab, dragged, target);
        if (tab || !rect.IsRectEmpty())
            return;
    }
    target = static_cast<CZynDockingControlBar*>(
        BarFromPoint(point, CZynDockManager::m_nSensitivity, TRUE, RUNTIME_CLASS(CZynDockingControlBar), TRUE, bar));
    if (target) {
        CZynSlider* slider = target->GetDefaultSlider();
        const BOOL accepted = miniFrame ? miniFrame->CanBeDockedTo(target) : target->CanAcceptBar(bar);
        if (slider && slider->GetManager() && accepted)
            CZynCommonTools::CalcContainerDockRect(*slider->GetManager(), dragged, point, rect, tab, target);
        else
            target = nullptr;
        if (tab || !rect.IsRectEmpty())
            return;
        target = nullptr;
    }

    DWORD alignment;
    BOOL outer;
    if (!IsPointNearDockSite(point, alignment, outer) || !(alignment & bar->GetEnabledAlignment()))
        return;
    CRect draggedRect;
    if (miniFrame)
        miniFrame->GetClientRect(draggedRect);
    else
        bar->GetWindowRect(draggedRect);
    rect = outer ? m_rectInnerBounds : m_rectClientBounds;
    // In a mirrored window client x counts from the right, so the left side is the high end of
    // rect. With bounds from 0 to 1000 and a bar 200 wide, docking left gives 0 to 200 normally
    // and 800 to 1000 when mirrored.
    const bool mirrored = CZynCommonTools::IsWindowRTL(m_pDockSite);
    if (alignment & CBRS_ALIGN_TOP)
        rect.bottom = rect.top + draggedRect.Height();
    else if (alignment & CBRS_ALIGN_BOTTOM)
        rect.top = rect.bottom - draggedRect.Height();
    else if (bool(alignment & CBRS_ALIGN_LEFT) != mirrored)
        rect.right = rect.left + draggedRect.Width();
    else
        rect.left = rect.right - draggedRect.Width();
    ClampDockRect(rect, alignment);
    m_pDockSite->ClientToScreen(rect);
}

// FALSE until the mouse has rested over the same target for the delay; the mini-frame's timer asks again then.
BOOL CZynDockManager::HasRestedOver(CWnd* target, int kind, int delay, CZynMiniFrameWnd* miniFrame)
{
    const DWORD now = ::GetTickCount();
    // The kind counts too, so going from docking beside a pane to tabbing with it starts the wait
    // again. A dwStart of 0 marks the state cleared by m_hover = {}.
    if (m_hover.nKind != kind || m_hover.pTarget != target || !m_hover.dwStart) {
        m_hover = {target, now, kind};
        miniFrame->SetDockingTimer(delay);
        return FALSE;
    }
    // Unsigned subtraction stays right when the tick count wraps: from 0xFFFFFFF0 to 0x10 is 32
    // ms.
    return int(now - m_hover.dwStart) > delay;
}

// Runs while a mini-frame is dragged: corrects its position on the monitor, then looks for a place
// to dock. Other floating frames are tried first, then the targets of the frame's own bar. It
// returns TRUE where nothing was docked and the drag goes on.
BOOL CZynDockManager::OnDragMiniFrame(CZynMiniFrameWnd* miniFrame)
{
    if (IsDockingHeldBack() || !AfxGetSafeHwnd(miniFrame))
        return TRUE;
    CRect rect;
    miniFrame->GetWindowRect(rect);
    const CRect oldRect = rect;
    const int caption = miniFrame->GetCaptionHeight();
    CZynCommonTools::ClampRectToMonitor(rect, CRect(caption, caption, caption, caption));
    if (rect != oldRect)
        miniFrame->SetWindowPos(nullptr, rect.left, rect.top, 0, 0, SWP_NOACTIVATE | SWP_NOZORDER | SWP_NOSIZE);

    CPoint point;
    ::GetCursorPos(&point);
    const BOOL smart = GetActiveSmartDocking() != nullptr;
    auto* bar = dynamic_cast<CZynControlBar*>(miniFrame->GetControlBar());
    const auto isPaneWithOthers = [](CZynControlBar* pane) {
        return dynamic_cast<CZynDockingControlBar*>(pane) && (pane->GetBarStyle() & CBRS_FLOAT_MULTI);
    };
    // A frame without a single CZynControlBar to stand for it can only join another floating
    // frame; the test of bar further down ends the call for it.
    if (!bar || (!smart && isPaneWithOthers(bar))) {
        auto* other = dynamic_cast<CZynMultiMiniFrameWnd*>(MiniFrameFromPoint(point, miniFrame, TRUE));
        if (!other || other->GetDockSite() != miniFrame->GetDockSite()) {
            m_pHoverMiniFrame = nullptr;
        } else if (other != m_pHoverMiniFrame) {
            m_pHoverMiniFrame = other;
            m_hover = {};
            // m_hover was just cleared, so this call only starts the wait, and its result is FALSE
            // in any case.
            HasRestedOver(other, 0, m_nPaneHoverDelay, miniFrame);
            return TRUE;
        } else {
            if (!HasRestedOver(other, 0, m_nPaneHoverDelay, miniFrame))
                return TRUE;
            m_pHoverMiniFrame = nullptr;
            m_hover = {};
            miniFrame->KillDockingTimer();
            return other->DockMiniFrame(miniFrame, ZYN_DOCK_DRAG);
        }
    }
    if (!bar || !bar->GetEnabledAlignment())
        return TRUE;

    CZynBaseControlBar* target = nullptr;
    int kind = bar->DockTargetHitTest(CZynDockManager::m_nSensitivity, target);
    if (target == bar)
        kind = HitNothing;
    if (!smart && kind != HitNothing) {
        const int delay = dynamic_cast<CZynDockBar*>(target) ? m_nDockBarHoverDelay : m_nPaneHoverDelay;
        if (!HasRestedOver(target, kind, delay, miniFrame))
            return TRUE;
    }
    m_hover = {};
    miniFrame->KillDockingTimer();
    if (kind == HitNothing)
        return TRUE;
    // This stands before the test of smart, so a dock bar takes the bar during the drag even while
    // smart docking is active.
    if (kind == HitDockBar)
        return !target || !bar->DockControlBarAt(target);
    if (smart)
        return TRUE; // the drop decides
    if (kind != HitTab)
        return miniFrame->DockFrameToTarget(CZynMiniFrameWnd::DockAtBar, target, ZYN_DOCK_DRAG);
    const BOOL floats = miniFrame->DockFrameToTarget(CZynMiniFrameWnd::DockAsTab, target, ZYN_DOCK_DRAG);
    AdjustDockingLayout();
    return floats;
}

// Calls add up: each can add edges where panes may dock, and none takes one away.
// AutoHideControlBar and IsPointNearDockSite read the sum.
BOOL CZynDockManager::EnableDocking(DWORD alignment)
{
    m_dwEnabledPaneAlignments |= alignment & CBRS_ALIGN_ANY;
    return CreateDockBars<CZynDockBar>(alignment);
}

BOOL CZynDockManager::EnableAutoHide(DWORD alignment)
{
    return CreateDockBars<CZynAutoHideDockBar>(alignment);
}
