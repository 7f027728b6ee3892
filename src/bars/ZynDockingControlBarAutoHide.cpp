// A pane hidden at the frame's edge: it slides out over the frame's content while the user is with it.

#include <algorithm>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynAutoHideButton.h"
#include "bars/docking/ZynAutoHideDockBar.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "bars/docking/ZynDockManager.h"
#include "core/WindowNesting.h"
#include "core/WorkingFocus.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"

// Moves a pane into and out of auto-hide mode and animates it at the frame's edge. SetAutoHideMode
// detaches the pane, gives it a slider of its own and a button on a toolbar, then hides it;
// CancelAutoHideMode undoes this and docks the pane again. Slide sets the start, the step and a
// timer, and OnTimer then runs OnSlide and CheckStopSlideCondition on each tick until the end is
// reached. Once the pane is out, a second timer polls CheckAutoHideCondition, which starts the
// slide back. All of them share m_rectSlidOut, the pane's full place in the frame's client
// coordinates.
constexpr UINT RedrawAll = RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE;

// Null when there is no toolbar, or when the toolbar's parent dock bar is of another class, so
// callers test only the result.
static CZynAutoHideDockBar* DockBarOf(CZynAutoHideToolBar* toolBar)
{
    return toolBar ? DYNAMIC_DOWNCAST(CZynAutoHideDockBar, toolBar->GetParentDockBar()) : nullptr;
}

// The edge is taken from the slider, so a pane without a live slider can't be auto-hidden, nor one
// at an edge that the dock manager has not enabled for panes.
BOOL CZynDockingControlBar::CanAutoHide() const
{
    CZynSlider* slider = GetDefaultSlider();
    CZynDockManager* dockManager = GetDockSiteManager();
    return CZynControlBar::CanAutoHide() && slider && dockManager &&
           (dockManager->m_dwEnabledPaneAlignments & slider->GetCurrentAlignment()) != 0;
}

// The pane only keeps these pointers and never deletes them here; CancelAutoHideMode sets both
// back to null.
void CZynDockingControlBar::SetAutoHideButton(CZynAutoHideButton* button, CZynAutoHideToolBar* toolBar)
{
    m_pAutoHideButton = button;
    m_pAutoHideToolBar = toolBar;
}

// Zeroes the caller's variable as well, so a second call for the same timer does nothing.
void CZynDockingControlBar::StopTimer(UINT_PTR& timer)
{
    if (timer)
        KillTimer(timer);
    timer = 0;
}

// --- In and out of the mode

void CZynDockingControlBar::ToggleAutoHide()
{
    CZynSlider* slider = GetDefaultSlider();
    if (CanAutoHide() && slider)
        SetAutoHideMode(!m_bAutoHideMode, slider->GetCurrentAlignment(), nullptr, TRUE);
}

// A plain click toggles this pane alone through SetAutoHideMode. With Ctrl held and m_bAutoHideAll
// set, it pins or unpins a whole group, with the frame's redrawing switched off until the end.
void CZynDockingControlBar::OnClickPin()
{
    CZynSlider* slider = GetDefaultSlider();
    if (!slider)
        return;
    const DWORD alignment = slider->GetCurrentAlignment();
    if (!m_bAutoHideAll || GetKeyState(VK_CONTROL) >= 0) {
        CZynDockManager* dockManager = GetDockSiteManager();
        if (dockManager && (dockManager->m_dwEnabledPaneAlignments & alignment))
            SetAutoHideMode(!m_bAutoHideMode, alignment, nullptr, TRUE);
        return;
    }

    CFrameWnd* dockSite = GetDockSiteFrameWnd();
    if (!dockSite)
        return;
    HWND hwndSite = dockSite->m_hWnd;
    dockSite->SetRedraw(FALSE);
    if (m_bAutoHideMode) {
        if (CZynAutoHideDockBar* dockBar = DockBarOf(m_pAutoHideToolBar))
            dockBar->UnpinGroup(nullptr);
    } else if (CZynBarContainerManager* manager = slider->GetManager()) {
        // Handles are copied first because each SetAutoHideMode takes its pane out of the
        // container, which would upset a walk over the live list. A window destroyed on the way is
        // then no longer found by FromHandlePermanent and is passed over.
        std::vector<HWND> panes;
        for (POSITION pos = manager->GetPanes().GetHeadPosition(); pos;)
            panes.push_back(static_cast<CWnd*>(manager->GetPanes().GetNext(pos))->m_hWnd);
        // useTimer is FALSE here, so the panes vanish at once instead of each running its own
        // animation.
        for (HWND hwnd : panes)
            if (auto* pane = DYNAMIC_DOWNCAST(CZynDockingControlBar, CWnd::FromHandlePermanent(hwnd));
                pane && pane->GetAutoHideValue() && pane->CanAutoHide())
                pane->SetAutoHideMode(TRUE, alignment, nullptr, FALSE);
    }
    if (!::IsWindow(hwndSite))
        return;
    dockSite->SetRedraw(TRUE);
    dockSite->RecalcLayout();
    dockSite->RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_INVALIDATE);
}

// Turning the mode on returns the toolbar that holds the button, or null if there is no dock
// manager or no slider could be made. Turning it off only asks the dock bar to unpin the pane's
// toolbar; m_bAutoHideMode itself is cleared in CancelAutoHideMode. When nothing is to change, or
// on turning off, the caller's toolBar comes back untouched.
CZynAutoHideToolBar* CZynDockingControlBar::SetAutoHideMode(BOOL mode, DWORD alignment, CZynAutoHideToolBar* toolBar,
                                                            BOOL useTimer)
{
    if (mode == m_bAutoHideMode)
        return toolBar;
    if (!mode) {
        if (CZynAutoHideDockBar* dockBar = DockBarOf(m_pAutoHideToolBar))
            dockBar->UnpinGroup(m_pAutoHideToolBar);
        return toolBar;
    }

    HWND hwnd = m_hWnd;
    if (IsOfClass(GetParent(), "CZynMDIChildWnd"))
        OnMDITabbedChange(FALSE); // its document would stay, empty
    // Leaving the tabbed document may have destroyed this window, so the handle is checked before
    // any member is used.
    CFrameWnd* dockSite = ::IsWindow(hwnd) ? GetDockFrame() : nullptr;
    CZynDockManager* dockManager = dockSite ? GetDockSiteManager() : nullptr;
    if (!dockManager)
        return nullptr;
    // Visibility and place are read before the pane is detached; oldRect is the area of the frame
    // to repaint afterwards.
    const BOOL visible = (GetStyle() & WS_VISIBLE) != 0;
    CRect oldRect;
    GetWindowRect(oldRect);
    dockSite->ScreenToClient(oldRect);
    // Must come before the pane leaves its place: CancelAutoHideMode docks it again from this
    // record.
    StoreRecentDockInfo();
    if (CZynBaseTabbedBar* tabbedBar = IsTabbed() ? GetParentTabbedBar() : nullptr) {
        StoreRecentTabInfo();
        SetParent(dockSite); // the last of the tabs takes its bar along
        tabbedBar->RemoveControlBar(this);
        EnableGripper(TRUE);
    } else {
        if (GetParentMiniFrame(TRUE)) // which would take it along
            MoveToParent(dockSite, ZYN_DOCK_UNKNOWN);
        UndockControlBar(FALSE);
    }
    CZynSlider* slider = CreateDefaultSlider(alignment, dockSite);
    if (!slider) {
        DockToWindow(this, nullptr, ZYN_DOCK_RECENT);
        return nullptr;
    }
    // Slide refuses to work without both the flag and a live slider, so both are in place before
    // it is called below.
    m_bAutoHideMode = TRUE;
    slider->SetAutoHideMode(TRUE);
    m_hwndDefaultSlider = slider->m_hWnd;
    slider->AddPane(this);
    SetBarAlignment(alignment);
    toolBar = dockManager->AutoHideControlBar(this, toolBar);
    if (!::IsWindow(hwnd))
        return toolBar;

    if (visible) {
        slider->RedrawWindow(nullptr, nullptr, RedrawAll);
        RedrawWindow(nullptr, nullptr, RedrawAll);
        dockSite->RedrawWindow(oldRect, nullptr, RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_INVALIDATE);
    } else {
        ShowWindow(SW_SHOWNOACTIVATE);
    }
    if (useTimer) {
        m_nCheckTimer = SetTimer(TimerCheckAutoHide, m_nAutoHideCheckInterval, nullptr);
        Slide(FALSE, TRUE);
        dockSite->SetFocus();
    } else {
        Slide(FALSE, FALSE);
    }
    RefreshFrame(SWP_NOREDRAW);
    return toolBar;
}

// FALSE means that the pane was not in the mode, that docking failed, or that the window did not
// survive; in the last two cases the mode has been left all the same. With a target the pane
// becomes one of its tabs, otherwise it returns to its recent docked place.
BOOL CZynDockingControlBar::CancelAutoHideMode(CZynDockingControlBar* target)
{
    if (!m_bAutoHideMode)
        return FALSE;
    HWND hwnd = m_hWnd;
    // Cleared before anything else, so that a Slide or OnSlide reached during the steps below
    // returns at once.
    m_bAutoHideMode = FALSE;
    StopTimer(m_nCheckTimer);
    StopTimer(m_nSlideTimer);
    m_bSliding = m_bSlidingIn = FALSE;
    // Read now, because the toolbar is given up on the next lines; it decides whether the pane is
    // activated after docking.
    const BOOL wasActive = m_pAutoHideToolBar && m_pAutoHideToolBar->m_bGroupActive;
    // The member is already null when the button is removed, so a call that comes back to this
    // pane meanwhile finds no toolbar.
    if (CZynAutoHideToolBar* toolBar = std::exchange(m_pAutoHideToolBar, nullptr))
        toolBar->RemoveAutoHideButton(this);
    m_pAutoHideButton = nullptr;
    SetDefaultSlider(nullptr);
    // At another edge it had another size.
    const CRect dockedRect = m_recentDockInfo.GetRecentRect(TRUE);
    if (GetCurrentAlignment() != m_recentDockInfo.m_dwRecentAlignment && !target)
        SetWindowPos(nullptr, dockedRect.left, dockedRect.top, dockedRect.Width(), dockedRect.Height(),
                     SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOREDRAW, nullptr);
    if (target)
        AttachToTabWnd(target, ZYN_DOCK_RECENT_PANE, wasActive);
    else if (!DockToWindow(this, nullptr, ZYN_DOCK_RECENT))
        return FALSE;
    if (!::IsWindow(hwnd))
        return FALSE;
    CZynValueScope keepSize(m_bRestoreSliderSize, FALSE);
    ShowControlBar(TRUE, FALSE, wasActive);
    return AdjustDockingLayout();
}

// --- Visibility

BOOL CZynDockingControlBar::IsAutoHideButtonVisible() const
{
    return m_pAutoHideToolBar && m_pAutoHideToolBar->IsVisible();
}

// While m_bAutoHideVisibility is set, show applies to the button alone. Otherwise the button is
// always shown, a request to hide does not slide the pane in, and the pane slides out only if it
// is to be activated.
void CZynDockingControlBar::ShowAutoHidden(BOOL show, BOOL, BOOL activate)
{
    if (!m_pAutoHideToolBar)
        return;
    HWND hwnd = m_hWnd;
    if (m_bAutoHideVisibility) {
        m_pAutoHideToolBar->ShowAutoHideButton(this, show);
        return;
    }
    m_pAutoHideToolBar->ShowAutoHideButton(this, TRUE);
    if (!show || !activate || !::IsWindow(hwnd))
        return;
    // A pane that is already out, or on its way out, is left as it is; one that is sliding in
    // turns round.
    if (!(GetStyle() & WS_VISIBLE) || m_bSlidingIn)
        Slide(TRUE, TRUE);
    SetFocus();
    // Covers the case where taking the focus has not marked the pane active; the new state needs a
    // fresh layout.
    if (::IsWindow(hwnd) && !m_bActive) {
        m_bActive = TRUE;
        AdjustPaneLayout();
    }
}

// A change of size moves the bars of the whole dock bar, anything else only repaints this toolbar.
// A toolbar that is missing or not visible needs neither.
void CZynDockingControlBar::OnAutoHideStateChanged(BOOL sizeChanged)
{
    if (!AfxGetSafeHwnd(m_pAutoHideToolBar) || !m_pAutoHideToolBar->IsWindowVisible())
        return;
    if (CZynAutoHideDockBar* dockBar = sizeChanged ? DockBarOf(m_pAutoHideToolBar) : nullptr)
        dockBar->RepositionBars(CRect(0, 0, 0, 0));
    m_pAutoHideToolBar->RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
}

// --- Sliding

// A pane at an edge seen so that it slides along one axis, away from the edge in growing numbers.
struct CZynDockingControlBar::SlideAxis {
    BOOL isHorizontal; // moves sideways
    BOOL isFar;        // from the right or the lower edge
    int Along(const CRect& rect) const { return isHorizontal ? rect.Width() : rect.Height(); }
    // The edge towards the middle of the frame. Coordinates of far edges are negated so that
    // sliding out always means a growing number: a pane at the right with left 800 and right 1000
    // has Inner -800 and Outer -1000, and its length of 200 is still Inner minus Outer.
    int Inner(const CRect& rect) const
    {
        return isHorizontal ? (isFar ? -rect.left : rect.right) : isFar ? -rect.top : rect.bottom;
    }
    int Outer(const CRect& rect) const
    {
        return isHorizontal ? (isFar ? -rect.right : rect.left) : isFar ? -rect.bottom : rect.top;
    }
    // A positive n moves away from the frame's edge, whichever edge that is.
    void Offset(CRect& rect, int n) const
    {
        isHorizontal ? rect.OffsetRect(isFar ? -n : n, 0) : rect.OffsetRect(0, isFar ? -n : n);
    }
    // Moves one side only, so the rectangle changes its size; n is a number as Inner gives it, and
    // the sign is turned back for far edges.
    void SetInner(CRect& rect, int n) const
    {
        (isHorizontal ? (isFar ? rect.left : rect.right) : isFar ? rect.top : rect.bottom) = isFar ? -n : n;
    }
};

CZynDockingControlBar::SlideAxis CZynDockingControlBar::GetSlideAxis() const
{
    const DWORD alignment = GetCurrentAlignment();
    if (!(alignment & CBRS_ORIENT_VERT))
        return {FALSE, (alignment & CBRS_ALIGN_BOTTOM) != 0};
    // Where the frame is mirrored, its numbers grow to the left.
    const bool isRight = (alignment & CBRS_ALIGN_RIGHT) != 0;
    // In a mirrored frame a pane at the left edge has the large x coordinates, so it counts as far
    // and one at the right does not.
    return {TRUE, isRight != bool(CZynCommonTools::IsWindowRTL(GetDockSiteFrameWnd()))};
}

// With no reference the rectangle stays in screen coordinates.
static CRect RectIn(const CWnd* window, CWnd* reference)
{
    CRect rect;
    window->GetWindowRect(rect);
    if (reference)
        reference->ScreenToClient(rect);
    return rect;
}

// Starts the movement and returns; the timer does the rest. Without the timer the pane and its
// slider are hidden at once, whatever slideOut says. FALSE means that the pane is not in the mode
// or has no slider, and then nothing has been touched, not even the timers.
BOOL CZynDockingControlBar::Slide(BOOL slideOut, BOOL useTimer)
{
    CZynSlider* slider = GetDefaultSlider();
    if (!m_bAutoHideMode || !slider)
        return FALSE;
    StopTimer(m_nSlideTimer);
    StopTimer(m_nCheckTimer);
    CFrameWnd* dockSite = GetDockSiteFrameWnd();
    const SlideAxis axis = GetSlideAxis();
    const CRect nowRect = RectIn(this, dockSite);
    if (!useTimer) {
        if (m_bSliding && !m_rectSlidOut.IsRectEmpty()) // only half of it may be out
            SetWindowPos(nullptr, m_rectSlidOut.left, m_rectSlidOut.top, m_rectSlidOut.Width(), m_rectSlidOut.Height(),
                         SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOREDRAW, nullptr);
        else
            m_rectSlidOut = nowRect;
        m_bSliding = m_bSlidingIn = FALSE;
        ShowWindow(SW_HIDE);
        slider->ShowWindow(SW_HIDE);
        return TRUE;
    }

    CZynDockManager* dockManager = GetDockSiteManager();
    const BOOL turnsBack = m_bSliding; // it goes on from where it is
    // In a reversal m_rectSlidOut is kept, since the current rectangle shows only a stage of the
    // movement. PrepareSlideOut is skipped for the same reason: it would take that stage for the
    // full place.
    if (slideOut) {
        if (dockManager) {
            dockManager->HideAutoHideBars(this, FALSE);
            if (!turnsBack)
                dockManager->AlignAutoHideBar(slider, TRUE);
        }
        if (!turnsBack)
            PrepareSlideOut(slider);
        // Shown only after PrepareSlideOut has put it at its start, or it would flash at its full
        // place first.
        ShowWindow(SW_SHOWNOACTIVATE);
        slider->ShowWindow(SW_SHOWNOACTIVATE);
    } else if (!turnsBack) {
        m_rectSlidOut = nowRect;
    }
    SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE, nullptr);
    slider->SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE, nullptr);
    // When moving, the whole pane starts beyond its outer edge and would cover the bars there, so
    // they are raised above it again. A stretching pane never crosses that edge.
    if (m_nSlideMode == SlideMove && dockManager)
        dockManager->BringBarsToTop(0, TRUE);

    const int length = axis.Along(m_rectSlidOut.IsRectEmpty() ? nowRect : m_rectSlidOut);
    const BOOL oneStep = m_bNoSlideAnimation || SystemInfo().m_bRemoteSession;
    // The step is at least 1: a pane 8 pixels long in 12 steps would otherwise get a step of 0 and
    // never arrive. Without animation the step is the full length, so the first tick finishes the
    // movement.
    m_nSlideStep = oneStep ? std::max(1, length) : std::max(1, length / std::max(1, m_nSlideSteps));
    m_bSliding = TRUE;
    m_bSlidingIn = !slideOut;
    m_nSlideTicks = 0;
    m_nSlideTimer = SetTimer(slideOut ? TimerSlideOut : TimerSlideIn, m_nSlideInterval, nullptr);
    return TRUE;
}

// Finds the place where the pane will stand, and puts it to where it comes from.
void CZynDockingControlBar::PrepareSlideOut(CZynSlider* slider)
{
    CFrameWnd* dockSite = GetDockSiteFrameWnd();
    const SlideAxis axis = GetSlideAxis();
    // Relies on the hidden pane having its full size, which OnTimer restores after each slide in.
    m_rectSlidOut = RectIn(this, dockSite);
    CRect rect = m_rectSlidOut, sliderRect = RectIn(slider, dockSite);
    const int length = axis.Along(rect);
    // Both modes start with the inner edge on the outer one, so OnSlide can treat them alike. For
    // a pane at the top from 20 to 170, SlideMove begins at -130 to 20 and SlideStretch at 20 to
    // 20; the slider goes back by 150 in both.
    axis.Offset(sliderRect, -length);
    if (m_nSlideMode == SlideMove)
        axis.Offset(rect, -length);
    else
        axis.SetInner(rect, axis.Outer(rect));
    PlaceSliding(rect, sliderRect);
}

// Leaves the stacking order alone, as Slide has already arranged it.
void CZynDockingControlBar::PlaceSliding(const CRect& rect, const CRect& sliderRect)
{
    SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
    if (CZynSlider* slider = GetDefaultSlider())
        slider->SetWindowPos(nullptr, sliderRect.left, sliderRect.top, sliderRect.Width(), sliderRect.Height(),
                             SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
}

// Advances by one step, measured from where the window is now, so a reversal needs no extra state.
// A pane 200 long in 12 steps has a step of 16: twelve ticks cover 192, and the thirteenth is cut
// to 8 by the limit.
void CZynDockingControlBar::OnSlide(BOOL slideOut)
{
    CZynSlider* slider = GetDefaultSlider();
    if (!m_bAutoHideMode || !slider)
        return;
    ++m_nSlideTicks;
    CFrameWnd* dockSite = GetDockSiteFrameWnd();
    const SlideAxis axis = GetSlideAxis();
    CRect rect = RectIn(this, dockSite), sliderRect = RectIn(slider, dockSite);
    const int inner = axis.Inner(rect);
    const int fresh = slideOut ? std::min(inner + m_nSlideStep, axis.Inner(m_rectSlidOut))
                               : std::max(inner - m_nSlideStep, axis.Outer(m_rectSlidOut));
    if (m_nSlideMode == SlideMove)
        axis.Offset(rect, fresh - inner);
    else
        axis.SetInner(rect, fresh);
    // Uses the distance really covered, not m_nSlideStep, so the slider stays against the pane
    // when the last step is cut short.
    axis.Offset(sliderRect, fresh - inner);
    PlaceSliding(rect, sliderRect);
}

// Also TRUE once the mode has been left, so a late tick ends the movement instead of repeating it.
BOOL CZynDockingControlBar::CheckStopSlideCondition(BOOL slideOut)
{
    if (!m_bAutoHideMode)
        return TRUE;
    const SlideAxis axis = GetSlideAxis();
    const int inner = axis.Inner(RectIn(this, GetDockSiteFrameWnd()));
    return slideOut ? inner >= axis.Inner(m_rectSlidOut) : inner <= axis.Outer(m_rectSlidOut);
}

void CZynDockingControlBar::OnTimer(UINT_PTR idEvent)
{
    // Kept because a handler below may destroy the window, after which members must not be
    // touched.
    HWND hwnd = m_hWnd;
    switch (idEvent) {
    case TimerSlideIn:
    case TimerSlideOut: {
        const BOOL slideOut = idEvent == TimerSlideOut;
        m_bSlidingIn = !slideOut;
        OnSlide(slideOut);
        if (!::IsWindow(hwnd) || !CheckStopSlideCondition(slideOut))
            return;
        StopTimer(m_nSlideTimer);
        m_bSliding = m_bSlidingIn = FALSE;
        m_nSlideTicks = 0;
        CZynSlider* slider = GetDefaultSlider();
        if (slideOut) {
            RedrawWindow(nullptr, nullptr, RedrawAll);
            if (slider)
                slider->Invalidate();
            // The watch on the mouse begins only when the pane is fully out; Slide stops it again
            // for any new movement.
            m_nCheckTimer = SetTimer(TimerCheckAutoHide, m_nAutoHideCheckInterval, nullptr);
        } else {
            ReleaseCaptionButton(); // the mouse may rest on one
            ShowWindow(SW_HIDE);
            if (slider)
                slider->ShowWindow(SW_HIDE);
            // Its place is measured from its size the next time.
            SetWindowPos(nullptr, m_rectSlidOut.left, m_rectSlidOut.top, m_rectSlidOut.Width(), m_rectSlidOut.Height(),
                         SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOREDRAW, nullptr);
        }
        break;
    }
    case TimerCheckAutoHide:
        // Slide normally stops this timer itself, but not when it finds no slider; then it is
        // stopped here.
        if (CheckAutoHideCondition() && ::IsWindow(hwnd))
            StopTimer(m_nCheckTimer);
        break;
    case TimerScroll:
        // While the button stays pressed with the mouse off it, the timer runs on without
        // scrolling, so scrolling resumes when the mouse returns. With no button pressed the timer
        // ends itself.
        if (!m_nPressedButton)
            KillTimer(TimerScroll);
        else if (m_nPressedButton == m_nHotButton)
            ScrollByButton(m_nPressedButton, FALSE);
        break;
    default: CZynControlBar::OnTimer(idEvent);
    }
}

// TRUE means that nothing holds the pane any longer and the slide back has been requested. It
// stays out while it is kept out on purpose, a menu or tooltip is open, the focus is inside, or
// the mouse is over the pane, its slider or its button.
BOOL CZynDockingControlBar::CheckAutoHideCondition()
{
    if (!m_bAutoHideMode || m_bKeepSlidOut || IsMenuOpen() || IsWithin(m_hWnd, GetWorkingFocus()) ||
        (AfxGetSafeHwnd(m_pToolTip) && m_pToolTip->IsWindowVisible()))
        return FALSE;
    CPoint cursorPoint;
    GetCursorPos(&cursorPoint);
    CZynSlider* slider = GetDefaultSlider();
    CWnd* wndAtCursor = CWnd::WindowFromPoint(cursorPoint);
    if (IsOfClass(wndAtCursor, "CZynInplaceToolTipCtrl"))
        return FALSE;
    HWND hwndAtCursor = AfxGetSafeHwnd(wndAtCursor);
    if (IsWithin(m_hWnd, hwndAtCursor) || IsWithin(AfxGetSafeHwnd(slider), hwndAtCursor))
        return FALSE;
    // The window under the mouse is not enough: another window may lie over the pane, so the joint
    // rectangle of pane and slider is tested as well.
    CRect rect;
    GetWindowRect(rect);
    if (slider) {
        CRect sliderRect;
        slider->GetWindowRect(sliderRect);
        rect.UnionRect(rect, sliderRect);
    }
    if (rect.PtInRect(cursorPoint))
        return FALSE;
    // The button's rectangle is in the toolbar's client coordinates, the cursor's in the screen's.
    // Without this test the pane would slide in while the mouse still rests on the button.
    if (m_pAutoHideButton && AfxGetSafeHwnd(m_pAutoHideToolBar)) {
        CRect buttonRect = m_pAutoHideButton->m_rect;
        m_pAutoHideToolBar->ClientToScreen(buttonRect);
        if (buttonRect.PtInRect(cursorPoint))
            return FALSE;
    }
    Slide(FALSE, TRUE);
    return TRUE;
}
