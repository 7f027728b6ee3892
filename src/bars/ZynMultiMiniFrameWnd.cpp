/*
 * Keeps several panes together in one floating window, arranged by the container tree in
 * m_pContainers with sliders between them. When panes come, go or change visibility, the tree is
 * altered first, and the frame then mends what follows from it: floating register, grippers,
 * layout and roll-up timer. m_hwndBar names the one pane that stands for the frame and moves on
 * when that pane leaves. Whether an emptied frame is destroyed or just hidden is decided by the
 * handler of the check-empty message. Docking can destroy panes and frame windows on the way, so
 * that code carries HWNDs across such steps and looks the windows up again.
 */
#include "bars/ZynMultiMiniFrameWnd.h"

#include <algorithm>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynSlider.h"
#include "bars/docking/ZynBarContainer.h"
#include "bars/docking/ZynBarContainerManager.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynObjects.h"

// VERSIONABLE_SCHEMA keeps MFC from throwing when an archive holds another schema number; the
// number is then left for Serialize to ask for.
IMPLEMENT_SERIAL(CZynMultiMiniFrameWnd, CZynMiniFrameWnd, VERSIONABLE_SCHEMA | 2)

BEGIN_MESSAGE_MAP(CZynMultiMiniFrameWnd, CZynMiniFrameWnd)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_SIZING()
ON_WM_GETMINMAXINFO()
ON_WM_LBUTTONDBLCLK()
ON_WM_SETFOCUS()
ON_REGISTERED_MESSAGE(ZYNMSG_CHECKEMPTYMINIFRAME, &CZynMultiMiniFrameWnd::OnCheckEmptyMiniFrame)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynMultiMiniFrameWnd::OnChangeVisualManager)
END_MESSAGE_MAP()

CZynMultiMiniFrameWnd::CZynMultiMiniFrameWnd() : m_pContainers(std::make_unique<CZynBarContainerManager>())
{
    m_bHostsToolbar = FALSE;
}

CZynMultiMiniFrameWnd::~CZynMultiMiniFrameWnd()
{
    // The window must go while m_pContainers still exists: members die after this body, and the
    // message handlers above use the manager.
    DestroyOwnWindow();
}

int CZynMultiMiniFrameWnd::OnCreate(LPCREATESTRUCT createStruct)
{
    // The manager is tied to this window only after the base has succeeded; returning -1 makes
    // Windows give up the creation.
    if (CZynMiniFrameWnd::OnCreate(createStruct) == -1)
        return -1;
    m_pContainers->Create(this, nullptr);
    return 0;
}

// Returns a copy of the list, so a caller may change the tree while looping over it. The copy
// doesn't keep the panes alive, though, so code that may destroy some of them collects handles
// instead.
std::vector<CZynDockingControlBar*> CZynMultiMiniFrameWnd::GetPanes() const
{
    return ObjectsOf<CZynDockingControlBar>(m_pContainers->GetPanes());
}

// --- The panes

void CZynMultiMiniFrameWnd::AddControlBar(CWnd* pane)
{
    // Only the first pane enters the tree this way. Further ones need a place in it, and come
    // through AddControlBarAtCursor, AddRecentControlBar or DockMiniFrame.
    if (m_pContainers->IsEmpty()) {
        m_pContainers->AddPane(dynamic_cast<CZynDockingControlBar*>(pane));
        CZynMiniFrameWnd::AddControlBar(pane);
    }
    StartRollUpTimer();
}

// Returns TRUE while panes remain. With destroy FALSE an emptied frame stays as it is, and the
// caller has to have it checked.
BOOL CZynMultiMiniFrameWnd::RemoveControlBar(CWnd* pane, BOOL destroy, BOOL)
{
    auto* dockingPane = dynamic_cast<CZynDockingControlBar*>(pane);
    if (dockingPane)
        m_pContainers->RemovePane(dockingPane);
    // The tree has already let go of the pane, so three cases remain: it was the last one, it was
    // the one in m_hwndBar and the first remaining pane takes over, or it is just struck from the
    // register. The base's ReplaceControlBar is called by name because the override here would try
    // to swap the pane in the tree as well.
    if (m_pContainers->IsEmpty()) {
        CZynMiniFrameWnd::RemoveControlBar(pane, FALSE, FALSE);
    } else if (m_hwndBar == AfxGetSafeHwnd(pane)) {
        CZynMiniFrameWnd::ReplaceControlBar(pane, m_pContainers->GetFirstPane());
    } else {
        UpdateFloatingRegister(pane, FALSE);
    }
    if (destroy && m_pContainers->IsEmpty()) {
        // Posted, not sent, so that the frame outlives this call and its callers.
        PostMessage(ZYNMSG_CHECKEMPTYMINIFRAME);
    } else {
        // CheckGrippers may have switched this off while the pane was alone here; wherever it goes
        // next, it needs its caption back.
        if (dockingPane && AfxGetSafeHwnd(dockingPane))
            dockingPane->EnableGripper(TRUE);
        CheckGrippers();
        RecalcLayout();
        RedrawFrame();
    }
    StopRollUpTimer();
    return !m_pContainers->IsEmpty();
}

void CZynMultiMiniFrameWnd::ReplaceControlBar(CWnd* oldBar, CWnd* newBar)
{
    auto* oldPane = dynamic_cast<CZynDockingControlBar*>(oldBar);
    auto* newPane = dynamic_cast<CZynDockingControlBar*>(newBar);
    if (oldPane && newPane)
        m_pContainers->ReplacePane(oldPane, newPane);
    // The handle must follow the swap, or GetControlBar and OnSetFocus would go on looking for the
    // old pane.
    if (m_hwndBar == AfxGetSafeHwnd(oldBar))
        m_hwndBar = AfxGetSafeHwnd(newBar);
    StartRollUpTimer();
}

int CZynMultiMiniFrameWnd::GetControlBarCount() const
{
    return int(m_pContainers->GetPanes().GetCount());
}

int CZynMultiMiniFrameWnd::GetVisibleBarCount() const
{
    return m_pContainers->GetVisiblePaneCount();
}

CWnd* CZynMultiMiniFrameWnd::GetControlBar() const
{
    // A handle whose window is gone has no permanent object, so the answer falls back to a visible
    // pane, and then to the first one, shown or not.
    if (CWnd* active = CWnd::FromHandlePermanent(m_hwndBar))
        return active;
    CWnd* visible = m_pContainers->GetFirstVisiblePane();
    return visible ? visible : m_pContainers->GetFirstPane();
}

CWnd* CZynMultiMiniFrameWnd::GetFirstVisibleBar() const
{
    return m_pContainers->GetFirstVisiblePane();
}

CZynBaseControlBar* CZynMultiMiniFrameWnd::ControlBarFromPoint(CPoint point, int sensitivity, BOOL checkVisible) const
{
    if (checkVisible && !IsWindowVisible())
        return nullptr;
    BOOL tabArea = FALSE, caption = FALSE;
    return m_pContainers->PaneFromPoint(point, sensitivity, FALSE, tabArea, caption);
}

CString CZynMultiMiniFrameWnd::GetCaptionText() const
{
    CString text;
    // One visible pane lends the frame its title; with none, or with two and more, the
    // application's name stands there. Hiding one of two panes thus changes the text to the title
    // of the other.
    auto* pane = m_pContainers->GetVisiblePaneCount() == 1 ? m_pContainers->GetFirstVisiblePane() : nullptr;
    if (pane)
        pane->GetWindowTextEx(text, 0);
    else if (const CWinApp* app = AfxGetApp())
        text = app->m_pszAppName;
    return text;
}

// A pane alone leaves its caption to the frame.
void CZynMultiMiniFrameWnd::CheckGrippers()
{
    // Nothing is changed while the frame is hidden, which is why OnShowControlBar shows the window
    // before it calls this.
    if (!IsWindowVisible())
        return;
    if (m_pContainers->GetVisiblePaneCount() == 1)
        m_pContainers->GetFirstVisiblePane()->EnableGripper(FALSE);
    else
        m_pContainers->EnableGrippers(TRUE);
    RefreshBarFrames(); // those that had no caption while they were alone measure themselves anew
}

void CZynMultiMiniFrameWnd::OnShowControlBar(CWnd*, BOOL show)
{
    // The pane passed in isn't looked at, as the state is read from the whole tree. With two panes
    // shown, hiding one leaves the frame up and takes the gripper off the other; hiding that one
    // too brings the count to 0 and hides the frame.
    m_pContainers->UpdateVisibility();
    if (show) {
        ShowWindow(SW_SHOWNOACTIVATE);
        StartRollUpTimer();
    } else if (m_pContainers->GetVisiblePaneCount() == 0) {
        ShowWindow(SW_HIDE);
        StopRollUpTimer();
    }
    CheckGrippers();
    RecalcLayout();
    // Neither moves nor resizes: SWP_FRAMECHANGED makes Windows measure the non-client area again.
    SetWindowPos(nullptr, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
}

void CZynMultiMiniFrameWnd::RemoveNonValidBars()
{
    m_pContainers->DropInvalidPanes();
}

BOOL CZynMultiMiniFrameWnd::RegisterControlBar(CWnd* pane)
{
    UpdateFloatingRegister(pane, TRUE);
    return TRUE;
}

BOOL CZynMultiMiniFrameWnd::ClearMaximizedBars()
{
    BOOL any = FALSE;
    for (CZynDockingControlBar* pane : GetPanes()) {
        // The tree holds a tabbed bar as one pane, so its tabs are gathered separately and the bar
        // itself is added to them. For a plain pane the list holds just that pane.
        CObList tabs;
        if (auto* tabbedBar = dynamic_cast<CZynBaseTabbedBar*>(pane))
            tabbedBar->GetPaneList(tabs);
        tabs.AddTail(pane);
        for (auto* bar : ObjectsOf<CZynControlBar>(tabs))
            any |= std::exchange(bar->m_bMaximized, FALSE);
    }
    return any;
}

// --- Size

void CZynMultiMiniFrameWnd::RecalcLayout()
{
    // A rolled-up frame has no room for its panes, and a layout now would squeeze them into what
    // is left.
    if (m_bRolledUp)
        return;
    CRect rect;
    GetClientRect(rect);
    // 20 is only the starting capacity, which the system raises at need. The windows move together
    // when the batch is ended.
    HDWP hdwp = ::BeginDeferWindowPos(20);
    m_pContainers->ResizeTree(rect, hdwp);
    if (hdwp)
        ::EndDeferWindowPos(hdwp);
    if (!CZynBarContainer::m_bKeepMinSizes)
        return;
    CSize minSize;
    m_pContainers->GetMinSize(minSize);
    // What the client area lacks is added to the window size, since the borders stay the same. A
    // minimum of 200 x 150 in a client area of 180 x 160 gives 20 and 0: the window grows 20 wider
    // and keeps its height. The resize comes back through OnSize, and the layout is done again
    // with the new room.
    const CSize missing(std::max<int>(minSize.cx - rect.Width(), 0), std::max<int>(minSize.cy - rect.Height(), 0));
    if (missing == CSize(0, 0))
        return;
    GetWindowRect(rect);
    SetWindowPos(nullptr, 0, 0, rect.Width() + missing.cx, rect.Height() + missing.cy,
                 SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynMultiMiniFrameWnd::AdjustLayout()
{
    RecalcLayout();
}

// This handler, OnSizing and OnGetMinMaxInfo pass straight to CWnd, so nothing that
// CZynMiniFrameWnd might do for these messages runs here.
void CZynMultiMiniFrameWnd::OnSize(UINT type, int cx, int cy)
{
    CWnd::OnSize(type, cx, cy);
    RecalcLayout();
    RepositionCaptionButtons();
    RedrawFrame();
}

void CZynMultiMiniFrameWnd::OnSizing(UINT side, LPRECT rect)
{
    CWnd::OnSizing(side, rect);
}

void CZynMultiMiniFrameWnd::OnGetMinMaxInfo(MINMAXINFO* mmi)
{
    // The minimum of the panes must not apply while rolled up, or the frame could not be as small
    // as its caption.
    if (!m_bRolledUp) {
        CSize minSize(0, 0);
        m_pContainers->GetMinSize(minSize);
        ApplyMinTrackSize(minSize, mmi);
    }
    CWnd::OnGetMinMaxInfo(mmi);
}

void CZynMultiMiniFrameWnd::RefreshBarFrames()
{
    for (CZynDockingControlBar* pane : GetPanes())
        pane->SetWindowPos(nullptr, 0, 0, 0, 0,
                           SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED, nullptr);
}

BOOL CZynMultiMiniFrameWnd::HasRollUpBar() const
{
    const std::vector<CZynDockingControlBar*> panes = GetPanes();
    return std::any_of(panes.begin(), panes.end(),
                       [](auto* pane) { return (pane->GetControlBarStyle() & ZYN_BAR_ROLLUP) != 0; });
}

// --- What others ask

BOOL CZynMultiMiniFrameWnd::CanBeDockedTo(CZynBaseControlBar* target) const
{
    // One pane is enough, but the consent has to be mutual: the target must accept the pane and
    // the pane the target. If A is refused and B agrees, the answer is TRUE.
    const std::vector<CZynDockingControlBar*> panes = GetPanes();
    return target && std::any_of(panes.begin(), panes.end(),
                                 [&](auto* pane) { return target->CanAcceptBar(pane) && pane->CanAcceptBar(target); });
}

BOOL CZynMultiMiniFrameWnd::CanBeAttached() const
{
    return m_pContainers->CanAllBeAttached();
}

void CZynMultiMiniFrameWnd::CalcExpectedDockedRect(CPoint point, CRect& rect, BOOL& tab, CWnd* dragged,
                                                   CZynDockingControlBar*& target)
{
    CZynMiniFrameWnd::CalcExpectedDockedRect(point, rect, tab, dragged, target);
    // The base's result stands for a rolled-up frame, which shows no panes to dock beside;
    // otherwise the tree may refine the same outputs.
    if (!m_bRolledUp)
        CZynCommonTools::CalcContainerDockRect(*m_pContainers, dragged, point, rect, tab, target);
}

void CZynMultiMiniFrameWnd::StoreRecentDockInfo(CWnd* pane)
{
    BOOL first;
    // A window that is no docking pane, or has no container in this tree, keeps the info it had.
    auto* dockingPane = dynamic_cast<CZynDockingControlBar*>(pane);
    if (CZynBarContainer* container = dockingPane ? m_pContainers->FindContainer(dockingPane, first) : nullptr)
        dockingPane->m_recentDockInfo.StoreDockInfo(container);
}

void CZynMultiMiniFrameWnd::StoreRecentContainer(CZynRecentDockInfo& info, CWnd* pane)
{
    BOOL first;
    auto* dockingPane = dynamic_cast<CZynDockingControlBar*>(pane);
    if (CZynBarContainer* container = dockingPane ? m_pContainers->FindContainer(dockingPane, first) : nullptr)
        info.StoreDockInfo(container, dockingPane);
}

void CZynMultiMiniFrameWnd::StoreRecentFloatingState()
{
    CZynMiniFrameWnd::StoreRecentFloatingState();
    // Each pane gets the frame's rectangle, so that it still knows where it floated after it has
    // left the frame.
    for (CZynDockingControlBar* pane : GetPanes())
        pane->m_recentDockInfo.m_rectRecentFloat = m_rectRecentFloat;
}

// --- Docking

void CZynMultiMiniFrameWnd::CheckEmpty()
{
    // Sent, so the window may be destroyed when this returns. Callers that go on with the frame
    // have to test its handle first.
    SendMessage(ZYNMSG_CHECKEMPTYMINIFRAME);
}

LRESULT CZynMultiMiniFrameWnd::OnCheckEmptyMiniFrame(WPARAM, LPARAM)
{
    // A pane that remembers its place here will look for this frame.
    const BOOL remembered = m_pContainers->GetTotalRefCount() > 0;
    // An empty frame that some pane remembers falls through to the second branch and is hidden,
    // like one whose panes are all hidden. The drag is cancelled before DestroyWindow, while there
    // is still a window to cancel it on.
    if (m_pContainers->IsEmpty() && !remembered) {
        CancelDrag();
        DestroyWindow();
    } else if (m_pContainers->GetVisiblePaneCount() == 0) {
        ShowWindow(SW_HIDE);
        CancelDrag();
    }
    return 0;
}

// Returns FALSE when the pane was taken in and TRUE when it was not; DockMiniFrame and
// DockFrameToTarget answer the same way.
BOOL CZynMultiMiniFrameWnd::AddControlBarAtCursor(CWnd* window)
{
    auto* pane = dynamic_cast<CZynDockingControlBar*>(window);
    CPoint point;
    ::GetCursorPos(&point);
    CZynDockingControlBar* target;
    DWORD alignment;
    BOOL tab;
    // A place among tabs is turned down here; only a place beside a pane will do.
    if (!pane || !CZynCommonTools::FindContainerPlace(*m_pContainers, point, target, alignment, tab) || tab)
        return TRUE;
    // The old place has to be recorded before undocking takes the pane out of it.
    pane->StoreRecentDockInfo();
    pane->UndockControlBar(FALSE);
    pane->SetParent(this);
    if (!m_pContainers->InsertPane(pane, target, alignment)) {
        // The pane has already left its old place, so a refusal must send it back there, using the
        // info stored above.
        pane->DockToWindow(nullptr, nullptr, ZYN_DOCK_RECENT);
        return TRUE;
    }
    UpdateFloatingRegister(pane, TRUE);
    CheckGrippers();
    RecalcLayout();
    RedrawFrame();
    StartRollUpTimer();
    if (pane->CanFocus())
        pane->SetFocus();
    return FALSE;
}

BOOL CZynMultiMiniFrameWnd::AddRecentControlBar(CWnd* window)
{
    auto* pane = dynamic_cast<CZynDockingControlBar*>(window);
    if (!pane)
        return FALSE;
    const CZynRecentDockInfo& info = pane->m_recentDockInfo;
    // The pane may remember a place of its own, a place among tabs, or both; its own place wins.
    // Unlike AddControlBarAtCursor, this method returns TRUE for success.
    CZynBarContainer* container = info.GetRecentContainer(FALSE);
    CZynBarContainer* tabContainer = info.GetRecentTabContainer(FALSE);
    if (!container && !tabContainer)
        return FALSE;
    pane->SetParent(this);
    UpdateFloatingRegister(pane, TRUE);
    if (container) {
        CZynDockingControlBar* inserted = m_pContainers->AddPaneToRecentContainer(pane, container);
        // A frame that was emptied but kept for its memory has no live bar any more, so the
        // returning pane becomes it.
        if (!::IsWindow(m_hwndBar))
            m_hwndBar = AfxGetSafeHwnd(inserted);
        // A pane that comes back alone takes the frame to where it last floated. If others are
        // already showing, the frame stays where it is.
        if (m_pContainers->GetVisiblePaneCount() == 1 && m_pContainers->GetFirstVisiblePane() == pane)
            MoveToRecentFloatRect();
        if (inserted)
            OnShowControlBar(pane, TRUE);
    } else if (CZynDockingControlBar* neighbour =
                   info.IsRecentLeftBar(FALSE) ? tabContainer->m_pFirstPane : tabContainer->m_pSecondPane) {
        // Whoever now holds the remembered side of the container gets the pane as a tab. With that
        // side vacant, the last branch puts the pane itself there.
        pane->AttachToTabWnd(neighbour, ZYN_DOCK_RECENT, TRUE);
        pane->ShowControlBar(TRUE, FALSE, TRUE);
        RecalcLayout();
    } else {
        m_pContainers->AddPaneToRecentContainer(pane, tabContainer);
        OnShowControlBar(pane, TRUE);
    }
    StartRollUpTimer();
    return TRUE;
}

BOOL CZynMultiMiniFrameWnd::DockMiniFrame(CZynMiniFrameWnd* otherFrame, int method)
{
    auto* other = dynamic_cast<CZynMultiMiniFrameWnd*>(otherFrame);
    auto* first = other ? dynamic_cast<CZynBaseControlBar*>(other->GetFirstVisibleBar()) : nullptr;
    // The first visible pane answers for the whole frame: without one, or if it may not dock to
    // any side, nothing is merged.
    if (!first || !first->GetEnabledAlignment())
        return TRUE;
    CPoint point;
    ::GetCursorPos(&point);
    CZynDockingControlBar* target;
    DWORD alignment;
    BOOL tab;
    if (!CZynCommonTools::FindContainerPlace(*m_pContainers, point, target, alignment, tab))
        return TRUE;

    // A tabbed pane gives its tabs away, and is gone.
    std::vector<HWND> panes;
    for (CZynDockingControlBar* pane : other->GetPanes())
        panes.push_back(pane->m_hWnd);
    // All that is needed later is read now, because the merge can destroy the other frame and some
    // of its panes.
    const HWND hwndOther = other->m_hWnd, hwndFirst = first->m_hWnd;
    const BOOL wasInDrag = other->IsInDrag();
    const BOOL done = tab ? m_pContainers->AttachManagerAsTabs(target, *other->m_pContainers)
                          : m_pContainers->AddManagerBeside(target, alignment, *other->m_pContainers, TRUE);
    if (!done)
        return TRUE;
    if (wasInDrag && ::IsWindow(hwndOther))
        other->EndDrag();
    for (HWND hwndPane : panes)
        if (CWnd* pane = CWnd::FromHandlePermanent(hwndPane))
            UpdateFloatingRegister(pane, TRUE);
    // CheckEmpty may destroy the other frame, hence the second test. If panes still remember it,
    // it lives on hidden and is put back to its recent floating place for them.
    if (::IsWindow(hwndOther))
        other->CheckEmpty();
    if (::IsWindow(hwndOther))
        other->MoveToRecentFloatRect();
    CheckGrippers();
    RecalcLayout();
    RedrawFrame();
    auto* dragged = WindowOf<CZynControlBar>(hwndFirst);
    // The frame under the mouse has been emptied, so a drag in progress is carried on by its first
    // pane, if that still exists.
    if (method == ZYN_DOCK_DRAG && wasInDrag && dragged)
        dragged->EnterDragMode(TRUE);
    StartRollUpTimer();
    return FALSE;
}

// All panes go together: beside the target, into its tabs, or to the frame's edge.
BOOL CZynMultiMiniFrameWnd::DockFrameToTarget(int kind, CZynBaseControlBar* targetBar, int method)
{
    // All of this is tested before anything changes, and TRUE means refused. Tabs need a target
    // that allows attaching; docking at a bar may come without a target, and then goes to the
    // frame's edge.
    if (kind == DockNone || !GetDockManager() || m_pContainers->IsEmpty() ||
        (kind == DockAsTab && (!targetBar || !targetBar->CanBeAttached())))
        return TRUE;
    const HWND hwnd = m_hWnd;
    const BOOL wasInDrag = IsInDrag();
    const HWND hwndFirst = AfxGetSafeHwnd(m_pContainers->GetFirstVisiblePane());
    std::vector<HWND> panes;
    for (CZynDockingControlBar* pane : GetPanes()) {
        // Stored for all panes before the first one moves, while the tree still shows where each
        // of them stood.
        pane->StoreRecentDockInfo();
        panes.push_back(pane->m_hWnd);
    }

    if (auto* target = dynamic_cast<CZynDockingControlBar*>(targetBar)) {
        CZynDockingControlBar* ownFirst = m_pContainers->GetFirstPane();
        // The first pane speaks for the others, and both sides must accept.
        if (!ownFirst || !ownFirst->CanAcceptBar(target) || !target->CanAcceptBar(ownFirst))
            return TRUE;
        if (kind == DockAsTab) {
            // Each handle is resolved only when its turn comes, since attaching one pane may do
            // away with another.
            for (HWND hwndPane : panes)
                if (auto* pane = WindowOf<CZynDockingControlBar>(hwndPane)) {
                    UpdateFloatingRegister(pane, FALSE);
                    pane->AttachToTabWnd(target, method, TRUE);
                }
        } else {
            CPoint point;
            ::GetCursorPos(&point);
            DWORD alignment;
            if (!CZynCommonTools::GetDockAlignment(point, target, CZynDockManager::m_nSensitivity, nullptr, FALSE,
                                                   alignment) ||
                !target->DockContainer(*m_pContainers, alignment, method))
                return TRUE;
        }
    } else if (!DockToEdge()) {
        return TRUE;
    }

    if (::IsWindow(hwnd)) {
        EndDrag();
        CheckEmpty();
    }
    if (::IsWindow(hwnd)) {
        MoveToRecentFloatRect();
        StartRollUpTimer();
    }
    auto* first = WindowOf<CZynDockingControlBar>(hwndFirst);
    if (method == ZYN_DOCK_DRAG && wasInDrag && first)
        first->EnterDragMode(FALSE);
    FinishDocking(panes);
    return FALSE;
}

// Returns TRUE for success, the reverse of its caller. DockFrameToTarget has already made sure of
// a dock manager and a non-empty tree, so neither is tested here.
BOOL CZynMultiMiniFrameWnd::DockToEdge()
{
    CZynDockManager* dockManager = GetDockManager();
    CPoint point;
    ::GetCursorPos(&point);
    DWORD alignment;
    BOOL outer;
    // The alignment is a set of bits, and the side under the cursor must be among those the first
    // pane allows. A left edge with a pane that allows only top and bottom gives 0, and the
    // docking is refused.
    if (!dockManager->IsPointNearDockSite(point, alignment, outer) ||
        !(alignment & m_pContainers->GetFirstPane()->GetEnabledAlignment()))
        return FALSE;
    CZynSlider* slider = CZynDockingControlBar::CreateDefaultSlider(alignment, dockManager->GetDockSite());
    if (!slider)
        return FALSE;
    CRect rect;
    GetClientRect(rect);
    // If the rectangle had to be cut down, the tree is fitted to it before the slider takes it
    // over. There is no batch here, so the handle is null.
    if (dockManager->ClampDockRect(rect, alignment)) {
        HDWP hdwp = nullptr;
        m_pContainers->ResizeTree(rect, hdwp);
    }
    // The slider is registered before it takes over the panes, and taken out again if that fails,
    // so that no empty slider is left at the edge.
    dockManager->AddControlBar(slider, !outer, FALSE, outer);
    if (!slider->TakeOverManager(*m_pContainers, outer)) {
        dockManager->RemoveControlBar(slider, TRUE, FALSE);
        return FALSE;
    }
    return TRUE;
}

void CZynMultiMiniFrameWnd::FinishDocking(const std::vector<HWND>& panes)
{
    for (HWND hwnd : panes)
        if (auto* pane = WindowOf<CZynDockingControlBar>(hwnd)) {
            // The target may itself float in another frame, so the register depends on where the
            // pane ended up, not on the fact that it was docked.
            UpdateFloatingRegister(pane, pane->GetParentMiniFrame(TRUE) != nullptr);
            pane->AdjustDockingLayout();
            pane->OnAfterDockDefault();
        }
}

// The return value is null in every case; the outcome is in docked, negated because both helpers
// return FALSE for success.
CZynDockingControlBar* CZynMultiMiniFrameWnd::DockAtCursor(BOOL& docked)
{
    docked = FALSE;
    CZynDockManager* dockManager = GetDockManager();
    if (!IsDockingPossible() || !dockManager)
        return nullptr;
    const HWND hwndFocus = ::GetFocus();
    CPoint point;
    ::GetCursorPos(&point);
    CRect rect;
    BOOL tab;
    CZynDockingControlBar* target;
    dockManager->CalcDockingRect(this, point, rect, tab, target);
    // A target that floats in a frame of this kind lets that frame do the merging, as it owns the
    // tree that grows. Other targets, or none, are handled from this side.
    auto* other = target ? dynamic_cast<CZynMultiMiniFrameWnd*>(target->GetParentMiniFrame(TRUE)) : nullptr;
    if (other)
        docked = !other->DockMiniFrame(this, ZYN_DOCK_DROP);
    else
        docked = !DockFrameToTarget(tab ? DockAsTab : DockAtBar, target, ZYN_DOCK_DROP);
    if (::IsWindowVisible(hwndFocus)) // else it is the page of another tab now
        ::SetFocus(hwndFocus);
    return nullptr;
}

void CZynMultiMiniFrameWnd::DockControlBarToRecentPos(CWnd* window)
{
    if (auto* pane = dynamic_cast<CZynDockingControlBar*>(window)) {
        UpdateFloatingRegister(pane, FALSE);
        pane->DockToWindow(nullptr, nullptr, ZYN_DOCK_RECENT);
    }
}

void CZynMultiMiniFrameWnd::DockToRecentPos()
{
    Restore();
    // Handle and dock manager are fetched now because the frame may be gone once its panes have
    // left.
    const HWND hwnd = m_hWnd;
    CZynDockManager* dockManager = GetDockManager();
    std::vector<HWND> panes;
    // Two passes are needed: moving a pane changes the containers, and those still waiting would
    // then record a place that is no longer the one they had.
    for (CZynDockingControlBar* pane : GetPanes()) {
        pane->StoreRecentDockInfo();
        panes.push_back(pane->m_hWnd);
    }
    for (HWND hwndPane : panes)
        DockControlBarToRecentPos(CWnd::FromHandlePermanent(hwndPane));
    CZynCommonTools::RecalcFrameLayout(dockManager);
    if (::IsWindow(hwnd))
        CheckEmpty();
}

void CZynMultiMiniFrameWnd::OnLButtonDblClk(UINT flags, CPoint point)
{
    CPoint cursorPoint;
    ::GetCursorPos(&cursorPoint);
    const CZynDockManager* dockManager = GetDockManager();
    // Two quick clicks on a caption button arrive as a double click, so the second must count as
    // an ordinary press.
    if (CaptionButtonFromPoint(cursorPoint))
        OnLButtonDown(flags, point);
    else if (dockManager && dockManager->m_bMaximizeFloating && dockManager->m_bMaximizeOnDblClick)
        ToggleMaximize();
    else
        DockToRecentPos();
}

void CZynMultiMiniFrameWnd::ConvertToTabbedDocument()
{
    for (CZynDockingControlBar* pane : GetPanes())
        pane->OnMDITabbedChange(FALSE);
    PostMessage(ZYNMSG_CHECKEMPTYMINIFRAME);
}

void CZynMultiMiniFrameWnd::CloseMiniFrame()
{
    if (!CanClose())
        return;
    // Closing only hides: the panes stay in the tree, and OnShowControlBar brings the frame back
    // when one is shown.
    ShowWindow(SW_HIDE);
    m_pContainers->HideAll();
}

// --- Focus and look

void CZynMultiMiniFrameWnd::OnSetFocus(CWnd* oldWnd)
{
    CWnd::OnSetFocus(oldWnd);
    auto* active = WindowOf<CZynDockingControlBar>(m_hwndBar);
    // The handle in m_hwndBar may belong to a pane that has left this tree or is hidden; the focus
    // then goes to the first visible one.
    const BOOL isHere = active && m_pContainers->GetPanes().Find(active) && active->IsWindowVisible();
    FocusPane(isHere ? active : m_pContainers->GetFirstVisiblePane());
}

LRESULT CZynMultiMiniFrameWnd::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    // The base call may end this object, so the handle is kept in a local and compared with this
    // before a member is touched.
    const HWND frame = m_hWnd;
    CZynMiniFrameWnd::OnChangeVisualManager(wParam, lParam);
    if (FromHandlePermanent(frame) != this)
        return 0;
    for (CZynDockingControlBar* pane : GetPanes()) {
        if (pane->m_hWnd == m_hwndBar)
            continue; // knows already
        pane->SendMessage(ZYLM_CHANGEVISUALMANAGER);
        pane->SendMessageToDescendants(ZYLM_CHANGEVISUALMANAGER, wParam, lParam, TRUE, TRUE);
    }
    return 0;
}

// --- Saved state

void CZynMultiMiniFrameWnd::Serialize(CArchive& ar)
{
    // Loading and storing share this order, so stored frames can be read only while the base's
    // data comes first and the tree second.
    CZynMiniFrameWnd::Serialize(ar);
    m_pContainers->Serialize(ar);
}

BOOL CZynMultiMiniFrameWnd::SaveState(LPCTSTR profileName, UINT)
{
    for (CZynDockingControlBar* pane : GetPanes())
        pane->SaveState(profileName);
    return TRUE;
}

BOOL CZynMultiMiniFrameWnd::LoadState(LPCTSTR profileName, UINT)
{
    for (CZynDockingControlBar* pane : GetPanes())
        pane->LoadState(profileName);
    return TRUE;
}

// Finishes a frame that Serialize has read: panes are brought in, tabbed bars filled, empty ones
// dropped, and only then is the stored split put back. The order matters, as showing panes
// disturbs the sliders.
void CZynMultiMiniFrameWnd::RestoreLoadedBars(CZynDockManager* dockManager)
{
    if (m_pContainers->IsEmpty()) {
        PostMessage(ZYNMSG_CHECKEMPTYMINIFRAME);
        return;
    }
    const DWORD captionButtons = m_dwCaptionButtons;
    std::vector<std::pair<HWND, CRect>> sliders; // tabs that come and show themselves push them away
    for (auto* slider : ObjectsOf<CZynSlider>(m_pContainers->GetSliders())) {
        CRect sliderRect;
        slider->GetWindowRect(sliderRect);
        // The sliders are children of the frame, and SetWindowPos takes client coordinates for
        // those.
        ScreenToClient(sliderRect);
        sliders.emplace_back(slider->m_hWnd, sliderRect);
    }
    // Tabbed bars that found none of their tabs are collected here and destroyed after the loop,
    // which still works on the list of panes.
    std::vector<CZynBaseTabbedBar*> empty;
    for (CZynDockingControlBar* pane : GetPanes()) {
        auto* tabbedBar = dynamic_cast<CZynBaseTabbedBar*>(pane);
        if (!tabbedBar || pane->GetDlgCtrlID() != -1) { // the program's own, which has its tabs
            RestorePane(pane);
            continue;
        }
        RestoreTabs(tabbedBar, dockManager);
        if (tabbedBar->GetTabsNum() == 0)
            empty.push_back(tabbedBar);
    }
    for (CZynBaseTabbedBar* tabbedBar : empty) {
        // With destroy FALSE no check is posted from here; the test after the loop does it once
        // for all bars.
        RemoveControlBar(tabbedBar, FALSE, TRUE);
        tabbedBar->DestroyWindow();
    }
    if (m_pContainers->IsEmpty()) {
        CheckEmpty();
        return;
    }

    for (CZynDockingControlBar* pane : GetPanes()) {
        pane->ShowControlBar(pane->GetRecentVisibleState(), FALSE, FALSE);
        UpdateFloatingRegister(pane, TRUE);
    }
    CWnd* first = m_pContainers->GetFirstPane();
    m_hwndBar = first->m_hWnd;
    SetWindowText(GetCaptionText());
    SetIcon(first->GetIcon(FALSE), FALSE);
    SetIcon(first->GetIcon(TRUE), TRUE);
    StartRollUpTimer();
    SetCaptionButtons(captionButtons);
    m_pContainers->UpdateVisibility();
    CheckGrippers();
    // Sliders first, then the panes between them, then the layout: PlaceBetweenSliders reads the
    // sliders' actual positions, and RecalcLayout should start from sizes that fit the stored
    // split.
    for (const auto& [slider, place] : sliders)
        ::SetWindowPos(slider, nullptr, place.left, place.top, place.Width(), place.Height(),
                       SWP_NOZORDER | SWP_NOACTIVATE);
    CRect rect;
    GetClientRect(rect);
    PlaceBetweenSliders(m_pContainers->GetRoot(), rect);
    RecalcLayout();
}

// Only the sliders were stored with their places.
void CZynMultiMiniFrameWnd::PlaceBetweenSliders(CZynBarContainer* node, CRect rect)
{
    if (!node)
        return;
    CRect firstRect = rect, secondRect = rect;
    // The slider divides the space only if both sides hold something; otherwise the filled side
    // gets all of it. In a client area from 0 to 300 with an upright slider from 100 to 104, the
    // first side gets 0 to 100 and the second 104 to 300.
    if (node->m_pSlider && !node->IsFirstEmpty(TRUE) && !node->IsSecondEmpty(TRUE)) {
        CRect sliderRect;
        node->m_pSlider->GetWindowRect(sliderRect);
        ScreenToClient(sliderRect);
        if (node->IsHorizontal()) {
            firstRect.bottom = sliderRect.top;
            secondRect.top = sliderRect.bottom;
        } else {
            firstRect.right = sliderRect.left;
            secondRect.left = sliderRect.right;
        }
    }
    // A side may hold a pane, a child node or nothing. Null panes are skipped here, and null
    // children return at once from the calls below.
    for (auto [pPane, pRect] : {std::pair(node->m_pFirstPane, &firstRect), {node->m_pSecondPane, &secondRect}})
        if (pPane)
            pPane->SetWindowPos(nullptr, pRect->left, pRect->top, pRect->Width(), pRect->Height(),
                                SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
    PlaceBetweenSliders(node->m_pFirstChild, firstRect);
    PlaceBetweenSliders(node->m_pSecondChild, secondRect);
}

void CZynMultiMiniFrameWnd::RestoreTabs(CZynBaseTabbedBar* tabbedBar, CZynDockManager* dockManager)
{
    BOOL first;
    CZynBarContainer* container = m_pContainers->FindContainer(tabbedBar, first);
    const auto* ids = container ? container->GetTabIdList(tabbedBar) : nullptr;
    // Without a stored list the loop doesn't run. GetNext moves pos on before the body can
    // continue, so a skipped ID can't stall it.
    for (POSITION pos = ids ? ids->GetHeadPosition() : nullptr; pos;) {
        auto* pane = dynamic_cast<CZynDockingControlBar*>(dockManager->FindBarById(ids->GetNext(pos), TRUE));
        // IDs without a pane are passed over, and so are panes that are already tabs here, which
        // keeps them from being attached twice.
        if (!pane || pane->GetParentTabbedBar() == tabbedBar)
            continue;
        CZynMiniFrameWnd* oldFrame = pane->GetParentMiniFrame(TRUE);
        // RestorePane takes the pane out of its old frame, so only the handle is relied on
        // afterwards.
        const HWND hwndOldFrame = AfxGetSafeHwnd(oldFrame);
        // The edge that the tabs came from is stored with the panes only.
        tabbedBar->m_recentDockInfo.m_dwRecentAlignment = pane->m_recentDockInfo.m_dwRecentAlignment;
        RestorePane(pane);
        pane->AttachToTabWnd(tabbedBar, ZYN_DOCK_UNKNOWN, FALSE);
        // The old frame may have just lost its last pane, and is told to check for that later.
        // This frame is left out because RestoreLoadedBars does its own check.
        if (hwndOldFrame && hwndOldFrame != m_hWnd && ::IsWindow(hwndOldFrame))
            ::PostMessageW(hwndOldFrame, ZYNMSG_CHECKEMPTYMINIFRAME, 0, 0);
    }
    if (tabbedBar->GetTabsNum() > 0) {
        tabbedBar->ApplyRestoredTabInfo(FALSE);
        tabbedBar->AdjustLayout();
    }
}

// Takes a pane out of wherever it is and into this frame.
void CZynMultiMiniFrameWnd::RestorePane(CZynDockingControlBar* pane)
{
    if (pane->IsTabbed()) {
        // The tabbed bar is looked up while the pane still belongs to it. The pane then gets the
        // dock site as parent, so it is no longer a child window of the bar when the bar lets it
        // go.
        CZynBaseTabbedBar* tabbedBar = pane->GetParentTabbedBar();
        pane->SetParent(GetDockSite());
        if (tabbedBar)
            tabbedBar->RemoveControlBar(pane);
        // As a tab the pane may have been hidden and without a caption of its own.
        pane->EnableGripper(TRUE);
        pane->ShowWindow(SW_SHOWNOACTIVATE);
    }
    if (pane->IsAutoHideMode())
        pane->SetAutoHideMode(FALSE, CBRS_ALIGN_ANY, nullptr, TRUE);
    CZynMiniFrameWnd* oldFrame = pane->GetParentMiniFrame(TRUE);
    // Already at home here, as a pane of this frame or as a tab just freed within it; nothing else
    // has to let go of it.
    if (oldFrame == this)
        return;
    if (oldFrame)
        oldFrame->RemoveControlBar(pane, FALSE, FALSE);
    else
        pane->UndockControlBar(TRUE);
    // Only the parent window changes. The pane's place in the tree was loaded with it, or
    // RestoreTabs is about to make it a tab.
    pane->SetParent(this);
}
