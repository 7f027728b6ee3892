// The places of a docking pane, and its ways between them.

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynDockingControlBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/ZynReBar.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynBarContainer.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynSmartDockingManager.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynStoredData.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "frames/ZynLibraryFrame.h"
#include "frames/ZynMDIChildWnd.h"
#include "frames/ZynMDIFrameWnd.h"
#include "menus/ZynBaseTabWnd.h"

// Moves a docking pane between its places: a group bounded by a slider, a floating mini frame, a
// tab group or a tabbed document. A move broadly ends the hidden or document state through
// BringOut, leaves the old place through UndockControlBar, changes the parent window, enters the
// pane in slider and dock manager, and finishes in OnAfterDock. m_hwndDefaultSlider ties a pane to
// its docked group, and m_recentDockInfo holds the places it can go back to. Many of these steps
// can destroy windows, so handles or guards taken beforehand are tested before a window is used
// again.
CFrameWnd* CZynDockingControlBar::GetDockFrame() const
{
    CFrameWnd* frame = GetDockSiteFrameWnd();
    return frame ? frame : CZynSystemInfo::FindParentFrame(const_cast<CZynDockingControlBar*>(this));
}

// --- Where it is

BOOL CZynDockingControlBar::IsDocked() const
{
    CZynMiniFrameWnd* miniFrame = GetParentMiniFrame();
    if (!miniFrame)
        return TRUE;
    // A floating pane counts as docked as long as it is not alone in its frame. A multi mini frame
    // counts its visible bars, so two panes of which one is hidden give 1, and the result is
    // FALSE.
    return (IsInMultiMiniFrame() ? miniFrame->GetVisibleBarCount() : miniFrame->GetControlBarCount()) != 1;
}

BOOL CZynDockingControlBar::HasDockingPlace() const
{
    // A pane without a slider still has a place while it is auto-hidden or a document; the base
    // class is asked last.
    return GetDefaultSlider() || IsAutoHideMode() || IsMDITabbed() || CZynControlBar::HasDockingPlace();
}

BOOL CZynDockingControlBar::IsInMultiMiniFrame() const
{
    return DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, GetParentMiniFrame()) != nullptr;
}

BOOL CZynDockingControlBar::CanAcceptBar(CZynBaseControlBar* bar) const
{
    // A null bar fails the cast and is refused. A pane alone in a plain mini frame accepts
    // nothing, as it is neither docked nor in a multi mini frame.
    return DYNAMIC_DOWNCAST(CZynDockingControlBar, bar) && (IsDocked() || IsInMultiMiniFrame());
}

// The pane keeps the size its window has now; both layout flags are ignored.
CSize CZynDockingControlBar::CalcFixedLayout(BOOL, BOOL)
{
    return GetWindowBox().Size();
}

// The slider is kept as a handle and looked up on each call, so callers have to expect null.
CZynSlider* CZynDockingControlBar::GetDefaultSlider() const
{
    return CZynRecentDockInfo::GetSliderFromHandle(m_hwndDefaultSlider);
}

void CZynDockingControlBar::SetDefaultSlider(HWND hwndSlider)
{
    if (hwndSlider == m_hwndDefaultSlider)
        return;
    CZynSlider* oldSlider = GetDefaultSlider();
    // The old slider is looked up before this line because the lookup reads the field, and told
    // after it, so that code reached from RemovePane already sees the new value. The new slider is
    // not told here; adding the pane to it is up to the caller.
    m_hwndDefaultSlider = hwndSlider;
    if (oldSlider)
        oldSlider->RemovePane(this);
}

CZynSlider* CZynDockingControlBar::CreateDefaultSlider(DWORD alignment, CWnd* dockSite, CRuntimeClass* sliderClass)
{
    CZynSlider* slider = CZynSlider::CreateSliderObject(TRUE, dockSite, sliderClass);
    if (!slider)
        return nullptr;
    // CBRS_ALIGN_LEFT or CBRS_ALIGN_RIGHT gives a vertical slider; every other value, 0 included,
    // gives a horizontal one.
    const BOOL vertical = (alignment & (CBRS_ALIGN_LEFT | CBRS_ALIGN_RIGHT)) != 0;
    const int thickness = CZynBarContainerManager::m_nSliderThickness;
    if (!slider->Create(WS_VISIBLE | (vertical ? ZYN_SLIDER_VERTICAL : ZYN_SLIDER_HORIZONTAL),
                        CRect(0, 0, thickness, thickness), dockSite, UINT(-1)))
        return nullptr; // it has deleted itself
    slider->SetBarAlignment(alignment);
    return slider;
}

void CZynDockingControlBar::CopyDockingState(CZynDockingControlBar* bar)
{
    CopyControlBarState(bar);
    m_rectSlidOut = bar->m_rectSlidOut;
    m_nSlideMode = bar->GetSlideState();
    m_bAutoHideAll = bar->GetAutoHideValue();
}

void CZynDockingControlBar::StoreRecentDockInfo()
{
    // Tabs share one place, so it is stored for the tab owner and not for the single tab. A mini
    // frame goes before a slider; with neither, nothing is stored.
    CZynDockingControlBar* owner = GetTabOwner();
    if (CZynMiniFrameWnd* miniFrame = GetParentMiniFrame())
        miniFrame->StoreRecentDockInfo(owner);
    else if (CZynSlider* slider = owner->GetDefaultSlider())
        slider->StoreRecentContainerOf(owner);
}

// Puts the pane into the area of its slider's group, but only if it sticks out of it. Without a
// window, a parent or a slider nothing happens.
void CZynDockingControlBar::FitToSliderRect(CZynSlider* slider)
{
    CWnd* parent = GetSafeHwnd() ? GetParent() : nullptr;
    if (!slider || !parent)
        return;
    CRect sliderRect;
    {
        // With m_bRestoreSliderSize set, the pane is left out while the group is measured, so that
        // its own stale size does not count.
        CZynValueScope exclude(m_bExcludedFromLayout, m_bRestoreSliderSize);
        slider->GetRootRect(sliderRect);
    }
    // A group that holds nothing but this pane measures empty without it, so it is measured again
    // with the pane included. Without the flag a second try would only repeat the first.
    if (sliderRect.IsRectEmpty() && m_bRestoreSliderSize)
        slider->GetRootRect(sliderRect);
    if (sliderRect.IsRectEmpty())
        return;
    CRect rect;
    GetWindowRect(rect);
    // Both rectangles are in screen coordinates here. With a slider area from 0 to 200 across, a
    // pane from 10 to 190 stays as it is, while one reaching to 210 gets the whole area.
    if (rect.left >= sliderRect.left && rect.top >= sliderRect.top && rect.right <= sliderRect.right &&
        rect.bottom <= sliderRect.bottom)
        return;
    parent->ScreenToClient(sliderRect);
    SetWindowPos(nullptr, sliderRect.left, sliderRect.top, sliderRect.Width(), sliderRect.Height(),
                 SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
}

// --- Between two parents

void CZynDockingControlBar::OnBeforeChangeParent(CWnd* newParent, BOOL delay)
{
    const BOOL document = IsOfClass(newParent, "CZynMDIChildWnd");
    // The place has to be stored before the undocking below, which clears the slider that
    // StoreRecentDockInfo reads. A pane that is a document already would have no docked place to
    // store.
    if (document && !IsMDITabbed())
        StoreRecentDockInfo();
    // Only these parents make the pane leave its old place here. A move to the frame window itself
    // does not, so the docking methods that go there undock on their own.
    if (document || DYNAMIC_DOWNCAST(CZynMiniFrameWnd, newParent) || DYNAMIC_DOWNCAST(CZynBaseTabWnd, newParent) ||
        DYNAMIC_DOWNCAST(CZynBaseTabbedBar, newParent))
        UndockControlBar(delay);
    CZynControlBar::OnBeforeChangeParent(newParent, delay);
}

void CZynDockingControlBar::OnAfterChangeParent(CWnd* oldParent)
{
    CZynControlBar::OnAfterChangeParent(oldParent);
    auto* oldFrame = DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, oldParent);
    // A frame left with a single pane may need other grippers and a new layout. A frame whose
    // window is already gone is passed over.
    if (oldFrame && AfxGetSafeHwnd(oldFrame) && oldFrame->GetControlBarCount() == 1) {
        oldFrame->CheckGrippers();
        oldFrame->RecalcLayout();
    }
    if (GetParentMiniFrame())
        CZynMiniFrameWnd::UpdateFloatingRegister(this, TRUE);
}

void CZynDockingControlBar::UndockControlBar(BOOL delay)
{
    if (CZynMiniFrameWnd* miniFrame = GetParentMiniFrame()) {
        // The mini frame holds the tab group and not its tabs, so a tabbed pane is not removed
        // from it here. The slider and the dock manager are left alone for floating panes.
        if (!IsTabbed())
            miniFrame->RemoveControlBar(this);
        return;
    }
    SetDefaultSlider(nullptr);
    TakeOutOfDockManager(this, FALSE, !delay);
    // With a delay the layout stays as it is, and the caller has to adjust it once its own changes
    // are done.
    if (!delay && !IsFloating())
        AdjustDockingLayout();
}

// --- Docking

BOOL CZynDockingControlBar::PerformDock(CZynBaseControlBar* target, LPCRECT rect, int method)
{
    // A target equal to this pane passes the test and counts as no target further down.
    // ZYN_DOCK_RECT is refused without a rectangle, since it has nothing else to go by.
    if ((target && target != this && !target->CanAcceptBar(this)) || (method == ZYN_DOCK_RECT && !rect))
        return FALSE;
    m_bPrepareToFloat = FALSE;
    auto* targetPane = DYNAMIC_DOWNCAST(CZynDockingControlBar, target);
    switch (method) {
    case ZYN_DOCK_RECENT:
    case ZYN_DOCK_RECENT_PANE: return DockToRecentPlace(rect);
    case ZYN_DOCK_DRAG:
    case ZYN_DOCK_DROP: {
        DWORD alignment = 0;
        if (!targetPane) {
            BOOL outerEdge = FALSE;
            CPoint cursorPoint;
            GetCursorPos(&cursorPoint);
            IsPointNearDockSite(cursorPoint, alignment, outerEdge);
            // No pane under the cursor means docking to the frame. The alignment starts as 0 and
            // stays so when the cursor is near no edge, and then nothing is moved.
            return alignment && DockToFrameWindow(alignment, nullptr, 1, nullptr, -1, outerEdge);
        }
        CPoint cursorPoint;
        GetCursorPos(&cursorPoint);
        CZynCommonTools::GetDockAlignment(cursorPoint, targetPane, CZynDockManager::m_nSensitivity, nullptr, FALSE,
                                          alignment);
        return DockToControlBar(targetPane, alignment);
    }
    default:
        // Another pane as target wins over the frame, with alignment 0 and the rectangle passed
        // on. Without such a target a rectangle is required, and the pane keeps its current side.
        if (targetPane && targetPane != this)
            return DockToControlBar(targetPane, 0, rect);
        return rect && DockToFrameWindow(GetCurrentAlignment(), rect);
    }
}

static BOOL IsDocument(const CZynDockingControlBar& pane)
{
    // Both tests are needed: a pane can be marked as MDI tabbed while its window still hangs in
    // the dock site, a case that ShowControlBar turns into a document.
    return pane.IsMDITabbed() && IsOfClass(pane.GetParent(), "CZynMDIChildWnd");
}

// What is hidden at the edge or shown as a document comes back before a program puts it or something else to a place:
// nobody would find a pane again that was added there, and the document would stay, empty.
static BOOL BringOut(std::initializer_list<CZynDockingControlBar*> panes)
{
    // The guards watch the first and the last entry, so the list must hold one or two panes. With
    // one pane both guards watch the same window.
    const CZynWindowGuard first(*panes.begin()), second(*(panes.end() - 1));
    for (CZynDockingControlBar* pane : panes) {
        // Bringing out one pane can close either of them, so both are tested again before each
        // step.
        if (first.IsAlive() && second.IsAlive() && IsDocument(*pane))
            pane->OnMDITabbedChange(FALSE);
        if (first.IsAlive() && second.IsAlive() && pane->IsAutoHideMode())
            pane->SetAutoHideMode(FALSE, CBRS_ALIGN_ANY, nullptr, FALSE);
    }
    // After FALSE the calling pane itself may be gone, so callers return at once without touching
    // a member.
    return first.IsAlive() && second.IsAlive();
}

BOOL CZynDockingControlBar::DockToRecentPlace(LPCRECT rect)
{
    if (IsAutoHideMode() || IsDocument(*this))
        return BringOut({this}); // to that place
    HWND hwnd = m_hWnd;
    CFrameWnd* frame = GetDockFrame();
    if (!frame)
        return FALSE;
    const BOOL wasFloating = IsInMultiMiniFrame();
    // Held until the method ends, because the container is asked for again after the window has
    // moved to the frame.
    CZynBarContainerRef keepDocked(m_recentDockInfo.GetRecentContainer(TRUE));
    CZynDockingControlBar* tabTarget = m_recentDockInfo.GetRecentTabTarget(TRUE);
    // A pane coming from a multi mini frame that has no docked tab partner may join the partner of
    // its floating place.
    if (!tabTarget && wasFloating)
        tabTarget = m_recentDockInfo.GetRecentTabTarget(FALSE);
    // A given rectangle wins over the remembered one. Either is used only where DockToFrameWindow
    // has to make a new slider, not for tabs or a slider found again.
    const CRect recentRect = rect ? CRect(rect) : m_recentDockInfo.GetRecentRect(TRUE);

    ShowWindow(SW_HIDE);
    MoveToParent(frame, ZYN_DOCK_RECENT);
    SetBarAlignment(m_recentDockInfo.m_dwRecentAlignment);
    if (tabTarget && AfxGetSafeHwnd(tabTarget)) {
        // Only a result equal to this means success. On anything else the pane goes on to try its
        // old slider, and it is still hidden at that point.
        const BOOL attached = AttachToTabWnd(tabTarget, ZYN_DOCK_RECENT, TRUE) == this;
        if (attached)
            ShowControlBar(TRUE, FALSE, TRUE);
        AdjustDockingLayout();
        if (attached)
            return TRUE;
    }

    CZynSlider* slider = CZynRecentDockInfo::GetSliderFromHandle(m_recentDockInfo.m_hwndRecentSlider);
    const BOOL remembered = m_recentDockInfo.GetRecentContainer(TRUE) || m_recentDockInfo.GetRecentTabContainer(TRUE);
    // A new slider is made if the old one is gone, now serves auto-hidden panes, or no container
    // is remembered in it.
    if (!slider || slider->IsAutoHideMode() || !remembered) {
        const BOOL docked = DockToFrameWindow(m_recentDockInfo.m_dwRecentAlignment, recentRect);
        // Docking may have destroyed the window, so the handle is tested before the style is read.
        // DockToFrameWindow does not show a hidden pane, and this one was hidden above.
        if (::IsWindow(hwnd) && !(GetStyle() & WS_VISIBLE))
            ShowControlBar(TRUE, FALSE, TRUE);
        return docked;
    }
    // Goes through the setter and not the field, so that a former slider gives up the pane.
    SetDefaultSlider(slider->m_hWnd);
    EnableGripper(TRUE);
    FitToSliderRect(slider);
    if (!InsertIntoDockSite(this, slider, TRUE))
        AddToDockSite(this);
    ShowWindow(SW_SHOWNOACTIVATE);
    CZynDockingControlBar* standing = slider->AddRecentPane(this);
    if (!standing) { // its place is gone: others came, or a layout was loaded
        // Cleared first, so that the pane is bound to no slider when DockToFrameWindow makes a new
        // one.
        SetDefaultSlider(nullptr);
        return DockToFrameWindow(m_recentDockInfo.m_dwRecentAlignment, recentRect);
    }
    if (standing != this) {
        standing->AdjustDockingLayout();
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
    explicit PaintingPause(CWnd* window) : m_bLocked(window->LockWindowUpdate()) {}
    ~PaintingPause()
    {
        // Only one window in the system can be locked at a time. If the lock was refused,
        // unlocking would end someone else's, so the result is remembered.
        if (m_bLocked)
            ::LockWindowUpdate(nullptr);
    }

private:
    BOOL m_bLocked;
};

// Docks the pane at a side of the frame with a slider of its own. The area is in client
// coordinates of the frame; without one the pane keeps its present rectangle. The unnamed
// parameters have no effect.
BOOL CZynDockingControlBar::DockToFrameWindow(DWORD alignment, LPCRECT area, DWORD, CZynBaseControlBar*, int,
                                              BOOL outerEdge)
{
    if (!BringOut({this}))
        return FALSE;
    CFrameWnd* frame = GetDockFrame();
    if (!frame)
        return FALSE;
    {
        // The inner block ends the pause before the layout is adjusted and focus is taken, so that
        // both are painted.
        PaintingPause pause(this);
        const BOOL visible = (GetStyle() & WS_VISIBLE) != 0;
        MoveToParent(frame, ZYN_DOCK_UNKNOWN);
        // The move to the frame does not undock by itself, see OnBeforeChangeParent, so the old
        // group is left here.
        if (GetDefaultSlider())
            UndockControlBar(FALSE);
        m_pDockSite = frame;

        CZynSlider* slider = CreateDefaultSlider(alignment, frame);
        if (!slider) {
            ShowWindow(SW_SHOW);
            return FALSE;
        }
        CSize minSize;
        GetMinSize(minSize);
        CRect nowRect;
        GetWindowRect(nowRect);
        frame->ScreenToClient(nowRect);
        CRect rect = area ? CRect(area) : nowRect;
        // The area grows to the right and down to the minimum size: left 50 and right 120 with a
        // minimum width of 100 give right 150. The dock manager may still change the result
        // afterwards.
        rect.right = std::max(rect.right, rect.left + minSize.cx);
        rect.bottom = std::max(rect.bottom, rect.top + minSize.cy);
        CZynDockManager* dockManager = GetDockSiteManager();
        if (dockManager)
            dockManager->ClampDockRect(rect, alignment);
        if (rect != nowRect)
            SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE,
                         nullptr);
        SetBarAlignment(alignment);
        m_recentDockInfo.m_dwRecentAlignment = alignment;
        // The field is written directly, as the old slider has been left above. It is set before
        // AddPane, so that the new slider meets a pane that already names it.
        m_hwndDefaultSlider = slider->m_hWnd;
        slider->AddPane(this);
        if (outerEdge && dockManager)
            dockManager->AddControlBar(slider, FALSE, FALSE, TRUE);
        else
            AddToDockSite(slider);
        // The pane is entered next to its slider, so the slider has to be in the dock manager
        // first.
        if (dockManager)
            dockManager->InsertControlBar(this, slider, TRUE);
        EnableGripper(TRUE);
        // The slider was created visible, so with a hidden pane it has to find out whether it
        // should show at all.
        if (!visible)
            slider->CheckVisibility();
    }
    AdjustDockingLayout();
    OnAfterDock(this, area, ZYN_DOCK_UNKNOWN);
    return TRUE;
}

BOOL CZynDockingControlBar::DockToControlBar(CZynDockingControlBar* target, DWORD alignment, LPCRECT rect)
{
    if (target && target != this && !BringOut({this, target}))
        return FALSE;
    CZynSlider* slider = target && target != this ? target->GetDefaultSlider() : nullptr;
    // Without a slider at the target, as with a floating pane, or with this pane as its own
    // target, nothing is docked. The pane is only shown where it is.
    if (!slider) {
        if (!IsTabbed()) // it would lie over the active tab
            ShowControlBar(TRUE, FALSE, FALSE);
        return FALSE;
    }
    // If both panes stand in the same group, this one is taken out first and then inserted at its
    // new position.
    if (GetDefaultSlider())
        UndockControlBar(FALSE);
    MoveToParent(target->GetDockFrame(), ZYN_DOCK_UNKNOWN);
    // The target may belong to another frame, so its dock site is taken over along with its frame.
    m_pDockSite = target->m_pDockSite;
    if (!slider->InsertPane(this, target, alignment, rect)) {
        // It has left its place already, and must not hang in the frame outside of every group.
        DockToFrameWindow(m_recentDockInfo.m_dwRecentAlignment, m_recentDockInfo.GetRecentRect(TRUE));
        return FALSE;
    }
    InsertIntoDockSite(this, target, TRUE);
    SetBarAlignment(slider->GetCurrentAlignment());
    m_hwndDefaultSlider = slider->m_hWnd;
    EnableGripper(TRUE);
    RefreshFrame();
    AdjustDockingLayout();
    OnAfterDock(target, rect, ZYN_DOCK_UNKNOWN);
    return TRUE;
}

// Takes the panes of a whole container manager into the group of this pane. Entries that are not
// docking panes are passed over. Without a slider here nothing is changed.
BOOL CZynDockingControlBar::DockContainer(CZynBarContainerManager& manager, DWORD alignment, int)
{
    CZynSlider* slider = GetDefaultSlider();
    if (!slider)
        return FALSE;
    const CObList& panes = manager.GetPanes();
    for (POSITION pos = panes.GetHeadPosition(); pos;) {
        auto* pane = DYNAMIC_DOWNCAST(CZynDockingControlBar, panes.GetNext(pos));
        if (!pane)
            continue;
        InsertIntoDockSite(pane, this, TRUE);
        // Written directly, because SetDefaultSlider would make the former slider remove the pane.
        pane->m_hwndDefaultSlider = m_hwndDefaultSlider;
        pane->SetBarAlignment(GetCurrentAlignment());
    }
    return slider->AddManagerBeside(this, manager, alignment);
}

void CZynDockingControlBar::OnAfterDock(CZynBaseControlBar*, LPCRECT, int)
{
    // Taking focus runs foreign handlers, so after FALSE no member is used any more. Hidden panes
    // and panes of a layout being restored take no focus.
    if (!CZynDockManager::IsRestoringLayout() && (GetStyle() & WS_VISIBLE) && !TakeFocus(this))
        return;
    if (GetDockingMode() & ZYN_DOCKING_IMMEDIATE) {
        // In immediate mode the pane can dock while it is being dragged, so the drag start is set
        // anew to the cursor, in client coordinates of the pane's new position.
        GetCursorPos(&m_ptDragStart);
        ScreenToClient(&m_ptDragStart);
    }
    // Bars with the id -1, such as the tab groups created here, are not entered in the register.
    if (GetDlgCtrlID() != -1 && !GetParentMiniFrame())
        CZynMiniFrameWnd::UpdateFloatingRegister(this, FALSE);
    UpdateScrollBars();
    RefreshFrame();
}

// --- Dropping

int CZynDockingControlBar::SmartDockingHitTest(CPoint point, int sensitivity)
{
    CZynDockManager* dockManager = GetDockSiteManager();
    CZynSmartDockingManager* smart = dockManager ? dockManager->GetActiveSmartDocking() : nullptr;
    const int marker = smart ? smart->m_nHighlighted : CZynSmartDockingManager::None;
    CRect topRect, bottomRect;
    GetTabArea(topRect, bottomRect);
    // The tab hit is tested before the sides. A highlighted tab marker is enough by itself,
    // wherever the point lies.
    if (HitTest(point, TRUE) == HTCAPTION || topRect.PtInRect(point) || bottomRect.PtInRect(point) ||
        marker == CZynSmartDockingManager::PaneTab)
        return SmartHitTab;
    CRect rect;
    GetWindowRect(rect);
    if (sensitivity == -1)
        return rect.PtInRect(point) ? SmartHitSide : SmartHitNone;
    // Only a border counts as a side: with a sensitivity of 10 and a pane from 0 to 200, a point
    // at 5 is on the side and one at 50 is not. A point outside gives a side as well, so the
    // caller must choose the pane under the cursor first.
    rect.DeflateRect(sensitivity, sensitivity);
    return rect.PtInRect(point) ? SmartHitNone : SmartHitSide;
}

BOOL CZynDockingControlBar::DockTargetHitTest(int sensitivity, CZynBaseControlBar*& target)
{
    target = nullptr;
    CZynDockManager* dockManager = GetDockSiteManager();
    // For a floating pane the manager of its mini frame takes the place of the dock site's.
    if (CZynMiniFrameWnd* miniFrame = GetParentMiniFrame())
        dockManager = miniFrame->GetDockManager();
    if (!dockManager)
        return SmartHitNone;
    CPoint cursorPoint;
    GetCursorPos(&cursorPoint);
    return dockManager->HitTestDockTarget(cursorPoint, sensitivity, GetEnabledAlignment(), target, this, this);
}

CZynBaseControlBar* CZynDockingControlBar::FindDockTarget(BOOL& done)
{
    done = FALSE;
    CZynBaseControlBar* target = nullptr;
    // Smart docking passes -1, with which the whole surface of a pane counts and not only its
    // border.
    const int hit =
        DockTargetHitTest(GetDockingMode() & ZYN_DOCKING_SMART ? -1 : CZynDockManager::m_nSensitivity, target);
    // Holding Ctrl while dropping prevents docking; the high bit of the key state makes it
    // negative.
    if (target == this || hit == SmartHitNone || GetKeyState(VK_CONTROL) < 0)
        return nullptr;
    auto* pane = DYNAMIC_DOWNCAST(CZynDockingControlBar, target);
    if (hit == SmartHitTab && pane) {
        if (!pane->CanAcceptBar(this) || !CanBeAttached())
            return nullptr;
        CZynDockingControlBar* tabbedBar = nullptr;
        // The outer rectangle is taken before undocking, so that the pane can float at the same
        // spot if attaching fails.
        CRect rect;
        (GetParentMiniFrame() ? static_cast<CWnd*>(GetParentMiniFrame()) : this)->GetWindowRect(rect);
        UndockControlBar(FALSE);
        AttachToTabWnd(pane, ZYN_DOCK_DROP, TRUE, &tabbedBar);
        done = tabbedBar != nullptr;
        if (!done) // it has left its place
            FloatControlBar(rect, ZYN_DOCK_UNKNOWN, TRUE);
        return tabbedBar;
    }
    if (auto* miniFrame = target ? DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, target->GetParentMiniFrame()) : nullptr)
        done = (GetBarStyle() & CBRS_FLOAT_MULTI) && !miniFrame->AddControlBarAtCursor(this);
    else
        done = DockToWindow(target, nullptr, ZYN_DOCK_DROP);
    // The target is returned even when docking failed, so the caller has to look at done.
    return target;
}

void CZynDockingControlBar::DrawDragRect(const CRect& rect, const CRect& lastRect)
{
    CWindowDC dc(CWnd::GetDesktopWindow());
    // Drawing the last rectangle again erases it, so each call must be given the one drawn before.
    dc.DrawDragRect(rect, CSize(1, 1), lastRect, CSize(1, 1));
}

// --- Tabs

CZynDockingControlBar* CZynDockingControlBar::CreateTabbedControlBar()
{
    auto* tabbedBar =
        DYNAMIC_DOWNCAST(CZynBaseTabbedBar, m_pTabbedBarClass ? m_pTabbedBarClass->CreateObject() : nullptr);
    if (!tabbedBar)
        return nullptr;
    // The group closes itself when its last pane leaves, so pointers to it must not be used after
    // removing a tab.
    tabbedBar->SetAutoDestroy(TRUE);
    CWnd* parent = GetParent();
    CRect rect;
    GetWindowRect(rect);
    if (parent)
        parent->ScreenToClient(rect);
    if (!tabbedBar->Create(u"", parent, rect, TRUE, UINT(-1), GetStyle() | CBRS_FLOAT_MULTI, ZYN_TABS_REGULAR,
                           ZYN_BAR_ALL)) {
        delete tabbedBar;
        return nullptr;
    }
    // The group takes over the remembered rectangles of the pane, so that it floats and docks
    // again where the pane would have.
    CZynRecentDockInfo& recent = tabbedBar->m_recentDockInfo;
    recent.m_rectRecentFloat = m_recentDockInfo.m_rectRecentFloat;
    recent.m_docked.m_rect = m_recentDockInfo.m_docked.m_rect;
    recent.m_floating.m_rect = m_recentDockInfo.m_floating.m_rect;
    return tabbedBar;
}

// Returns this when the pane is in the group, the group when adding failed, and null when it was
// refused or the group is gone. The target can be a group, a tab in one, or a single pane that
// gets a new group.
CZynDockingControlBar* CZynDockingControlBar::AttachToTabWnd(CZynDockingControlBar* target, int method, BOOL activate,
                                                             CZynDockingControlBar** tabbedBar)
{
    if (tabbedBar)
        *tabbedBar = nullptr;
    if (!target || target == this || !target->CanBeAttached() || !CanBeAttached() || !target->CanAcceptBar(this))
        return nullptr;
    if (method == ZYN_DOCK_UNKNOWN && !BringOut({this, target}))
        return nullptr;

    auto* tabbedPane = DYNAMIC_DOWNCAST(CZynBaseTabbedBar, target);
    if (!tabbedPane)
        tabbedPane = target->GetParentTabbedBar();
    // Both are in the same group already, so at most the active tab changes.
    if (tabbedPane && tabbedPane == GetParentTabbedBar()) {
        if (tabbedBar)
            *tabbedBar = tabbedPane;
        if (activate)
            ActivateInTabWnd();
        return this;
    }
    const BOOL isNew = !tabbedPane;
    CRect targetRect;
    if (isNew) {
        CWnd* parent = target->GetParent();
        target->GetWindowRect(targetRect);
        if (parent)
            parent->ScreenToClient(targetRect);
        // Stored first, because the target gives its slider or floating place to the group below.
        target->StoreRecentDockInfo();
        tabbedPane = static_cast<CZynBaseTabbedBar*>(target->CreateTabbedControlBar());
        if (!tabbedPane)
            return nullptr;
        tabbedPane->EnableDocking(target->GetEnabledAlignment());
        tabbedPane->SetBarAlignment(target->GetCurrentAlignment());
        if (CZynMiniFrameWnd* miniFrame = target->GetParentMiniFrame()) {
            miniFrame->ReplaceControlBar(target, tabbedPane);
            target->SetDefaultSlider(nullptr);
        } else {
            // The group is entered beside the target and replaces it in the slider before the
            // target is taken out, so the place is never empty. If the slider refuses, the group
            // is destroyed and the target keeps its slider.
            target->InsertIntoDockSite(tabbedPane, target, TRUE);
            CZynSlider* slider = target->GetDefaultSlider();
            if (!slider || !slider->ReplacePane(target, tabbedPane)) {
                TakeOutOfDockManager(tabbedPane, FALSE, FALSE);
                tabbedPane->DestroyWindow();
                return nullptr;
            }
            tabbedPane->m_hwndDefaultSlider = slider->m_hWnd;
            // Its group knows the tabbed pane in its place now.
            target->m_hwndDefaultSlider = nullptr;
            TakeOutOfDockManager(target, FALSE, FALSE);
        }
        const CZynWindowGuard self(this), group(tabbedPane), first(target);
        tabbedPane->AddTab(target);
        // Adding a tab can close windows, so all three are tested before any of them is used
        // again.
        if (!self.IsAlive() || !group.IsAlive() || !first.IsAlive())
            return nullptr;
        target->EnableGripper(FALSE);
    }
    if (tabbedBar)
        *tabbedBar = tabbedPane;

    // Kept in a local variable, as this object may be gone when the final result is worked out.
    HWND hwnd = m_hWnd;
    EnableGripper(FALSE);
    OnBeforeDock(tabbedPane, nullptr, method);
    CWnd* oldParent = GetParent();
    const CZynWindowGuard oldGuard(oldParent), tabsGuard(tabbedPane); // tabs go with their last pane
    // A tab group is one of the parents for which the pane undocks, so the old place is left
    // before the window moves.
    OnBeforeChangeParent(tabbedPane);
    MoveToParent(tabbedPane, method);
    const BOOL added = tabbedPane->AddTab(this, TRUE, activate, TRUE);
    if (added) {
        OnAfterChangeParent(oldGuard.IsAlive() ? oldParent : nullptr);
        OnAfterDock(tabbedPane, nullptr, method);
    }
    if (!tabsGuard.IsAlive()) // an owner was told of it, and has closed all
        return nullptr;
    if (isNew) {
        // A new group gets the rectangle its first pane had before, in client coordinates of the
        // parent.
        tabbedPane->SetWindowPos(nullptr, targetRect.left, targetRect.top, targetRect.Width(), targetRect.Height(),
                                 SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
        if (added)
            tabbedPane->AdjustDockingLayout();
    }
    tabbedPane->AdjustLayout();
    return added && ::IsWindow(hwnd) ? this : tabbedPane;
}

void CZynDockingControlBar::StoreRecentTabInfo()
{
    CZynBaseTabbedBar* tabbedBar = GetParentTabbedBar();
    if (!tabbedBar)
        return;
    CZynBarContainerManager* manager = nullptr;
    if (auto* miniFrame = DYNAMIC_DOWNCAST(CZynMultiMiniFrameWnd, GetParentMiniFrame()))
        manager = &miniFrame->GetContainerManager();
    else if (CZynSlider* slider = tabbedBar->GetDefaultSlider())
        manager = slider->GetManager();
    BOOL first = FALSE;
    // Without a manager the container is stored as null, but the tab group is still remembered.
    m_recentDockInfo.StoreDockInfo(manager ? manager->FindContainer(tabbedBar, first) : nullptr, tabbedBar);
}

void CZynDockingControlBar::ActivateInTabWnd()
{
    HWND hwndTab;
    CZynBaseTabWnd* tabWnd = GetParentTabWnd(hwndTab);
    // The tab handle counts only if a tab window was found; otherwise -1 makes the call do
    // nothing.
    const int tab = tabWnd ? tabWnd->GetTabFromHwnd(hwndTab) : -1;
    if (tab >= 0)
        tabWnd->SetActiveTab(tab);
}

CZynMDIChildWnd* CZynDockingControlBar::CreateTabbedDocumentFrame()
{
    return new CZynMDIChildWnd;
}

// Switches between document and pane. The argument is ignored: the present parent decides the
// direction. Auto-hidden panes and dock sites other than an MDI frame are left alone.
void CZynDockingControlBar::OnMDITabbedChange(BOOL)
{
    auto* frame = dynamic_cast<CZynMDIFrameWnd*>(m_pDockSite);
    if (IsAutoHideMode() || !frame)
        return;
    if (auto* document = dynamic_cast<CZynMDIChildWnd*>(GetParent())) {
        frame->TabbedDocumentToControlBar(document);
        return;
    }
    if (CZynBaseTabbedBar* tabbedBar = GetParentTabbedBar()) {
        // Must come before the parent changes, since the group is found through the parent.
        StoreRecentTabInfo();
        ShowWindow(SW_HIDE);
        SetParent(frame); // the last of the tabs takes its bar along
        tabbedBar->RemoveControlBar(this);
    }
    frame->CreateTabbedDocumentChild(this);
}

// --- Showing

BOOL CZynDockingControlBar::IsVisible() const
{
    if (!m_bAutoHideMode)
        return CZynControlBar::IsVisible();
    // An auto-hidden pane counts as visible by its button, even while its window is slid in.
    return m_bAutoHideVisibility && IsAutoHideButtonVisible();
}

void CZynDockingControlBar::ShowControlBar(BOOL show, BOOL delay, BOOL activate)
{
    if (!GetSafeHwnd())
        return;
    HWND hwnd = m_hWnd;
    if (m_bAutoHideMode) {
        ShowAutoHidden(show, delay, activate);
        return;
    }
    CZynMiniFrameWnd* miniFrame = GetParentMiniFrame();
    // The base class may close the mini frame while showing or hiding, so its handle is kept to
    // test the pointer before use.
    HWND hwndFrame = AfxGetSafeHwnd(miniFrame);
    if (IsFloating() || IsTabbed() || DYNAMIC_DOWNCAST(CZynReBar, GetParent())) {
        CZynControlBar::ShowControlBar(show, delay, activate);
        if (::IsWindow(hwndFrame))
            miniFrame->OnShowControlBar(this, show);
        if (!::IsWindow(hwnd))
            return;
        if (CZynBaseTabbedBar* tabbedBar = delay ? GetParentTabbedBar() : nullptr)
            tabbedBar->AdjustLayout();
    } else if (IsMDITabbed()) {
        if (!show) {
            // It leaves at once: what comes next may show it again, or a layout with it. Else it is closed already.
            if (auto* document = dynamic_cast<CZynMDIChildWnd*>(GetParent())) {
                document->ReleasePane();
                // Posted, so the emptied document closes only after the present call has finished.
                document->PostMessage(WM_CLOSE);
            }
        } else if (GetParent() == m_pDockSite) {
            // The window still hangs in the dock site and has no document yet, so one is made
            // instead of just showing it.
            OnMDITabbedChange(TRUE);
        } else {
            ShowWindow(SW_SHOW);
            if (auto* document = activate ? dynamic_cast<CMDIChildWnd*>(GetParent()) : nullptr)
                document->MDIActivate();
        }
    } else if (show != ((GetStyle() & WS_VISIBLE) != 0)) {
        ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
        CZynSlider* slider = GetDefaultSlider();
        if (show && slider)
            FitToSliderRect(slider);
        if (miniFrame) {
            miniFrame->OnShowControlBar(this, show);
        } else if (slider) {
            // The slider is told at once even with a delay; only the layout waits.
            slider->OnShowPane(this, show);
            if (!delay)
                AdjustDockingLayout();
        }
    }
    if (::IsWindow(hwnd) && show && activate && IsTabbed())
        ActivateInTabWnd();
}

// --- Saved with a layout

void CZynDockingControlBar::Serialize(CArchive& ar)
{
    CZynControlBar::Serialize(ar);
    if (ar.IsStoring()) {
        // The rectangle of the present place is refreshed before writing: the mini frame's when
        // floating, else the docked one. Reading must follow the same order as the writing below.
        if (CZynMiniFrameWnd* miniFrame = GetParentMiniFrame())
            miniFrame->GetWindowRect(m_recentDockInfo.m_rectRecentFloat);
        else if (GetSafeHwnd())
            RefreshRecentDockedRect();
        ar << m_recentDockInfo.m_rectRecentFloat << m_recentDockInfo.m_docked.m_rect << m_bWasFloating;
    } else {
        m_recentDockInfo.m_rectRecentFloat = ReadScreenPlace(ar);
        m_recentDockInfo.m_docked.m_rect = ReadPlace(ar);
        ar >> m_bWasFloating;
        // A second copy of the rectangle as read, since the first is overwritten when the docked
        // place is refreshed.
        m_rectRecentDockedRead = m_recentDockInfo.m_docked.m_rect;
    }
}
