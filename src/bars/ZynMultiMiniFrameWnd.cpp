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
    DestroyOwnWindow();
}

int CZynMultiMiniFrameWnd::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynMiniFrameWnd::OnCreate(lpCreateStruct) == -1)
        return -1;
    m_pContainers->Create(this, nullptr);
    return 0;
}

std::vector<CZynDockingControlBar*> CZynMultiMiniFrameWnd::GetPanes() const
{
    return ObjectsOf<CZynDockingControlBar>(m_pContainers->GetPanes());
}

// --- The panes

void CZynMultiMiniFrameWnd::AddControlBar(CWnd* pPane)
{
    if (m_pContainers->IsEmpty()) {
        m_pContainers->AddPane(dynamic_cast<CZynDockingControlBar*>(pPane));
        CZynMiniFrameWnd::AddControlBar(pPane);
    }
    StartRollUpTimer();
}

BOOL CZynMultiMiniFrameWnd::RemoveControlBar(CWnd* pPane, BOOL bDestroy, BOOL)
{
    auto* pDockingPane = dynamic_cast<CZynDockingControlBar*>(pPane);
    if (pDockingPane)
        m_pContainers->RemovePane(pDockingPane);
    if (m_pContainers->IsEmpty()) {
        CZynMiniFrameWnd::RemoveControlBar(pPane, FALSE, FALSE);
    } else if (m_hwndBar == AfxGetSafeHwnd(pPane)) {
        CZynMiniFrameWnd::ReplaceControlBar(pPane, m_pContainers->GetFirstPane());
    } else {
        UpdateFloatingRegister(pPane, FALSE);
    }
    if (bDestroy && m_pContainers->IsEmpty()) {
        PostMessage(ZYNMSG_CHECKEMPTYMINIFRAME);
    } else {
        if (pDockingPane && AfxGetSafeHwnd(pDockingPane))
            pDockingPane->EnableGripper(TRUE);
        CheckGrippers();
        RecalcLayout();
        RedrawFrame();
    }
    StopRollUpTimer();
    return !m_pContainers->IsEmpty();
}

void CZynMultiMiniFrameWnd::ReplaceControlBar(CWnd* pOldBar, CWnd* pNewBar)
{
    auto* pOldPane = dynamic_cast<CZynDockingControlBar*>(pOldBar);
    auto* pNewPane = dynamic_cast<CZynDockingControlBar*>(pNewBar);
    if (pOldPane && pNewPane)
        m_pContainers->ReplacePane(pOldPane, pNewPane);
    if (m_hwndBar == AfxGetSafeHwnd(pOldBar))
        m_hwndBar = AfxGetSafeHwnd(pNewBar);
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
    if (CWnd* pActive = CWnd::FromHandlePermanent(m_hwndBar))
        return pActive;
    CWnd* pVisible = m_pContainers->GetFirstVisiblePane();
    return pVisible ? pVisible : m_pContainers->GetFirstPane();
}

CWnd* CZynMultiMiniFrameWnd::GetFirstVisibleBar() const
{
    return m_pContainers->GetFirstVisiblePane();
}

CZynBaseControlBar* CZynMultiMiniFrameWnd::ControlBarFromPoint(CPoint point, int nSensitivity, BOOL bCheckVisible) const
{
    if (bCheckVisible && !IsWindowVisible())
        return nullptr;
    BOOL bTabArea = FALSE, bCaption = FALSE;
    return m_pContainers->PaneFromPoint(point, nSensitivity, FALSE, bTabArea, bCaption);
}

CString CZynMultiMiniFrameWnd::GetCaptionText() const
{
    CString strText;
    auto* pPane = m_pContainers->GetVisiblePaneCount() == 1 ? m_pContainers->GetFirstVisiblePane() : nullptr;
    if (pPane)
        pPane->GetWindowTextEx(strText, 0);
    else if (const CWinApp* pApp = AfxGetApp())
        strText = pApp->m_pszAppName;
    return strText;
}

// A pane alone leaves its caption to the frame.
void CZynMultiMiniFrameWnd::CheckGrippers()
{
    if (!IsWindowVisible())
        return;
    if (m_pContainers->GetVisiblePaneCount() == 1)
        m_pContainers->GetFirstVisiblePane()->EnableGripper(FALSE);
    else
        m_pContainers->EnableGrippers(TRUE);
    RefreshBarFrames(); // those that had no caption while they were alone measure themselves anew
}

void CZynMultiMiniFrameWnd::OnShowControlBar(CWnd*, BOOL bShow)
{
    m_pContainers->UpdateVisibility();
    if (bShow) {
        ShowWindow(SW_SHOWNOACTIVATE);
        StartRollUpTimer();
    } else if (m_pContainers->GetVisiblePaneCount() == 0) {
        ShowWindow(SW_HIDE);
        StopRollUpTimer();
    }
    CheckGrippers();
    RecalcLayout();
    SetWindowPos(nullptr, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
}

void CZynMultiMiniFrameWnd::RemoveNonValidBars()
{
    m_pContainers->DropInvalidPanes();
}

BOOL CZynMultiMiniFrameWnd::RegisterControlBar(CWnd* pPane)
{
    UpdateFloatingRegister(pPane, TRUE);
    return TRUE;
}

BOOL CZynMultiMiniFrameWnd::ClearMaximizedBars()
{
    BOOL bAny = FALSE;
    for (CZynDockingControlBar* pPane : GetPanes()) {
        CObList lstTabs;
        if (auto* pTabbedBar = dynamic_cast<CZynBaseTabbedBar*>(pPane))
            pTabbedBar->GetPaneList(lstTabs);
        lstTabs.AddTail(pPane);
        for (auto* pBar : ObjectsOf<CZynControlBar>(lstTabs))
            bAny |= std::exchange(pBar->m_bMaximized, FALSE);
    }
    return bAny;
}

// --- Size

void CZynMultiMiniFrameWnd::RecalcLayout()
{
    if (m_bRolledUp)
        return;
    CRect rect;
    GetClientRect(rect);
    HDWP hdwp = ::BeginDeferWindowPos(20);
    m_pContainers->ResizeTree(rect, hdwp);
    if (hdwp)
        ::EndDeferWindowPos(hdwp);
    if (!m_bMinSizes)
        return;
    CSize sizeMin;
    m_pContainers->GetMinSize(sizeMin);
    const CSize missing(std::max<int>(sizeMin.cx - rect.Width(), 0), std::max<int>(sizeMin.cy - rect.Height(), 0));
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

void CZynMultiMiniFrameWnd::OnSize(UINT nType, int cx, int cy)
{
    CWnd::OnSize(nType, cx, cy);
    RecalcLayout();
    RepositionCaptionButtons();
    RedrawFrame();
}

void CZynMultiMiniFrameWnd::OnSizing(UINT nSide, LPRECT lpRect)
{
    CWnd::OnSizing(nSide, lpRect);
}

void CZynMultiMiniFrameWnd::OnGetMinMaxInfo(MINMAXINFO* lpMMI)
{
    if (!m_bRolledUp) {
        CSize sizeMin(0, 0);
        m_pContainers->GetMinSize(sizeMin);
        ApplyMinTrackSize(sizeMin, lpMMI);
    }
    CWnd::OnGetMinMaxInfo(lpMMI);
}

void CZynMultiMiniFrameWnd::RefreshBarFrames()
{
    for (CZynDockingControlBar* pPane : GetPanes())
        pPane->SetWindowPos(nullptr, 0, 0, 0, 0,
                            SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED, nullptr);
}

BOOL CZynMultiMiniFrameWnd::HasRollUpBar() const
{
    const std::vector<CZynDockingControlBar*> arPanes = GetPanes();
    return std::any_of(arPanes.begin(), arPanes.end(),
                       [](auto* pPane) { return (pPane->GetControlBarStyle() & ZYN_BAR_ROLLUP) != 0; });
}

// --- What others ask

BOOL CZynMultiMiniFrameWnd::CanBeDockedTo(CZynBaseControlBar* pTarget) const
{
    const std::vector<CZynDockingControlBar*> arPanes = GetPanes();
    return pTarget && std::any_of(arPanes.begin(), arPanes.end(), [&](auto* pPane) {
               return pTarget->CanAcceptBar(pPane) && pPane->CanAcceptBar(pTarget);
           });
}

BOOL CZynMultiMiniFrameWnd::CanBeAttached() const
{
    return m_pContainers->CanAllBeAttached();
}

void CZynMultiMiniFrameWnd::CalcExpectedDockedRect(CPoint point, CRect& rect, BOOL& bTab, CWnd* pDragged,
                                                   CZynDockingControlBar*& pTarget)
{
    CZynMiniFrameWnd::CalcExpectedDockedRect(point, rect, bTab, pDragged, pTarget);
    if (!m_bRolledUp)
        CZynCommonTools::CalcContainerDockRect(*m_pContainers, pDragged, point, rect, bTab, pTarget);
}

void CZynMultiMiniFrameWnd::StoreRecentDockInfo(CWnd* pPane)
{
    BOOL bFirst;
    auto* pDockingPane = dynamic_cast<CZynDockingControlBar*>(pPane);
    if (CZynBarContainer* pContainer = pDockingPane ? m_pContainers->FindContainer(pDockingPane, bFirst) : nullptr)
        pDockingPane->m_recentDockInfo.StoreDockInfo(pContainer);
}

void CZynMultiMiniFrameWnd::StoreRecentContainer(CZynRecentDockInfo& info, CWnd* pPane)
{
    BOOL bFirst;
    auto* pDockingPane = dynamic_cast<CZynDockingControlBar*>(pPane);
    if (CZynBarContainer* pContainer = pDockingPane ? m_pContainers->FindContainer(pDockingPane, bFirst) : nullptr)
        info.StoreDockInfo(pContainer, pDockingPane);
}

void CZynMultiMiniFrameWnd::StoreRecentFloatingState()
{
    CZynMiniFrameWnd::StoreRecentFloatingState();
    for (CZynDockingControlBar* pPane : GetPanes())
        pPane->m_recentDockInfo.m_rectRecentFloat = m_rectRecentFloat;
}

// --- Docking

void CZynMultiMiniFrameWnd::CheckEmpty()
{
    SendMessage(ZYNMSG_CHECKEMPTYMINIFRAME);
}

LRESULT CZynMultiMiniFrameWnd::OnCheckEmptyMiniFrame(WPARAM, LPARAM)
{
    // A pane that remembers its place here will look for this frame.
    const BOOL bRemembered = m_pContainers->GetTotalRefCount() > 0;
    if (m_pContainers->IsEmpty() && !bRemembered) {
        CancelDrag();
        DestroyWindow();
    } else if (m_pContainers->GetVisiblePaneCount() == 0) {
        ShowWindow(SW_HIDE);
        CancelDrag();
    }
    return 0;
}

BOOL CZynMultiMiniFrameWnd::AddControlBarAtCursor(CWnd* pWnd)
{
    auto* pPane = dynamic_cast<CZynDockingControlBar*>(pWnd);
    CPoint point;
    ::GetCursorPos(&point);
    CZynDockingControlBar* pTarget;
    DWORD dwAlignment;
    BOOL bTab;
    if (!pPane || !CZynCommonTools::FindContainerPlace(*m_pContainers, point, pTarget, dwAlignment, bTab) || bTab)
        return TRUE;
    pPane->StoreRecentDockInfo();
    pPane->UndockControlBar(FALSE);
    pPane->SetParent(this);
    if (!m_pContainers->InsertPane(pPane, pTarget, dwAlignment)) {
        pPane->DockToWindow(nullptr, nullptr, ZYN_DOCK_RECENT);
        return TRUE;
    }
    UpdateFloatingRegister(pPane, TRUE);
    CheckGrippers();
    RecalcLayout();
    RedrawFrame();
    StartRollUpTimer();
    if (pPane->CanFocus())
        pPane->SetFocus();
    return FALSE;
}

BOOL CZynMultiMiniFrameWnd::AddRecentControlBar(CWnd* pWnd)
{
    auto* pPane = dynamic_cast<CZynDockingControlBar*>(pWnd);
    if (!pPane)
        return FALSE;
    const CZynRecentDockInfo& info = pPane->m_recentDockInfo;
    CZynBarContainer* pContainer = info.GetRecentContainer(FALSE);
    CZynBarContainer* pTabContainer = info.GetRecentTabContainer(FALSE);
    if (!pContainer && !pTabContainer)
        return FALSE;
    pPane->SetParent(this);
    UpdateFloatingRegister(pPane, TRUE);
    if (pContainer) {
        CZynDockingControlBar* pInserted = m_pContainers->AddPaneToRecentContainer(pPane, pContainer);
        if (!::IsWindow(m_hwndBar))
            m_hwndBar = AfxGetSafeHwnd(pInserted);
        if (m_pContainers->GetVisiblePaneCount() == 1 && m_pContainers->GetFirstVisiblePane() == pPane)
            MoveToRecentFloatRect();
        if (pInserted)
            OnShowControlBar(pPane, TRUE);
    } else if (CZynDockingControlBar* pNeighbour =
                   info.IsRecentLeftBar(FALSE) ? pTabContainer->m_pFirstPane : pTabContainer->m_pSecondPane) {
        pPane->AttachToTabWnd(pNeighbour, ZYN_DOCK_RECENT, TRUE);
        pPane->ShowControlBar(TRUE, FALSE, TRUE);
        RecalcLayout();
    } else {
        m_pContainers->AddPaneToRecentContainer(pPane, pTabContainer);
        OnShowControlBar(pPane, TRUE);
    }
    StartRollUpTimer();
    return TRUE;
}

BOOL CZynMultiMiniFrameWnd::DockMiniFrame(CZynMiniFrameWnd* pOtherFrame, int nMethod)
{
    auto* pOther = dynamic_cast<CZynMultiMiniFrameWnd*>(pOtherFrame);
    auto* pFirst = pOther ? dynamic_cast<CZynBaseControlBar*>(pOther->GetFirstVisibleBar()) : nullptr;
    if (!pFirst || !pFirst->GetEnabledAlignment())
        return TRUE;
    CPoint point;
    ::GetCursorPos(&point);
    CZynDockingControlBar* pTarget;
    DWORD dwAlignment;
    BOOL bTab;
    if (!CZynCommonTools::FindContainerPlace(*m_pContainers, point, pTarget, dwAlignment, bTab))
        return TRUE;

    // A tabbed pane gives its tabs away, and is gone.
    std::vector<HWND> arPanes;
    for (CZynDockingControlBar* pPane : pOther->GetPanes())
        arPanes.push_back(pPane->m_hWnd);
    const HWND hwndOther = pOther->m_hWnd, hwndFirst = pFirst->m_hWnd;
    const BOOL bWasInDrag = pOther->IsInDrag();
    const BOOL bDone = bTab ? m_pContainers->AttachManagerAsTabs(pTarget, *pOther->m_pContainers)
                            : m_pContainers->AddManagerBeside(pTarget, dwAlignment, *pOther->m_pContainers, TRUE);
    if (!bDone)
        return TRUE;
    if (bWasInDrag && ::IsWindow(hwndOther))
        pOther->EndDrag();
    for (HWND hwndPane : arPanes)
        if (CWnd* pPane = CWnd::FromHandlePermanent(hwndPane))
            UpdateFloatingRegister(pPane, TRUE);
    if (::IsWindow(hwndOther))
        pOther->CheckEmpty();
    if (::IsWindow(hwndOther))
        pOther->MoveToRecentFloatRect();
    CheckGrippers();
    RecalcLayout();
    RedrawFrame();
    auto* pDragged = WindowOf<CZynControlBar>(hwndFirst);
    if (nMethod == ZYN_DOCK_DRAG && bWasInDrag && pDragged)
        pDragged->EnterDragMode(TRUE);
    StartRollUpTimer();
    return FALSE;
}

// All panes go together: beside the target, into its tabs, or to the frame's edge.
BOOL CZynMultiMiniFrameWnd::DockFrameToTarget(int nKind, CZynBaseControlBar* pTargetBar, int nMethod)
{
    if (nKind == DockNone || !GetDockManager() || m_pContainers->IsEmpty() ||
        (nKind == DockAsTab && (!pTargetBar || !pTargetBar->CanBeAttached())))
        return TRUE;
    const HWND hwnd = m_hWnd;
    const BOOL bWasInDrag = IsInDrag();
    const HWND hwndFirst = AfxGetSafeHwnd(m_pContainers->GetFirstVisiblePane());
    std::vector<HWND> arPanes;
    for (CZynDockingControlBar* pPane : GetPanes()) {
        pPane->StoreRecentDockInfo();
        arPanes.push_back(pPane->m_hWnd);
    }

    if (auto* pTarget = dynamic_cast<CZynDockingControlBar*>(pTargetBar)) {
        CZynDockingControlBar* pOwnFirst = m_pContainers->GetFirstPane();
        if (!pOwnFirst || !pOwnFirst->CanAcceptBar(pTarget) || !pTarget->CanAcceptBar(pOwnFirst))
            return TRUE;
        if (nKind == DockAsTab) {
            for (HWND hwndPane : arPanes)
                if (auto* pPane = WindowOf<CZynDockingControlBar>(hwndPane)) {
                    UpdateFloatingRegister(pPane, FALSE);
                    pPane->AttachToTabWnd(pTarget, nMethod, TRUE);
                }
        } else {
            CPoint point;
            ::GetCursorPos(&point);
            DWORD dwAlignment;
            if (!CZynCommonTools::GetDockAlignment(point, pTarget, CZynDockManager::m_nSensitivity, nullptr, FALSE,
                                                   dwAlignment) ||
                !pTarget->DockContainer(*m_pContainers, dwAlignment, nMethod))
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
    auto* pFirst = WindowOf<CZynDockingControlBar>(hwndFirst);
    if (nMethod == ZYN_DOCK_DRAG && bWasInDrag && pFirst)
        pFirst->EnterDragMode(FALSE);
    FinishDocking(arPanes);
    return FALSE;
}

BOOL CZynMultiMiniFrameWnd::DockToEdge()
{
    CZynDockManager* pDockManager = GetDockManager();
    CPoint point;
    ::GetCursorPos(&point);
    DWORD dwAlignment;
    BOOL bOuter;
    if (!pDockManager->IsPointNearDockSite(point, dwAlignment, bOuter) ||
        !(dwAlignment & m_pContainers->GetFirstPane()->GetEnabledAlignment()))
        return FALSE;
    CZynSlider* pSlider = CZynDockingControlBar::CreateDefaultSlider(dwAlignment, pDockManager->GetDockSite());
    if (!pSlider)
        return FALSE;
    CRect rect;
    GetClientRect(rect);
    if (pDockManager->ClampDockRect(rect, dwAlignment)) {
        HDWP hdwp = nullptr;
        m_pContainers->ResizeTree(rect, hdwp);
    }
    pDockManager->AddControlBar(pSlider, !bOuter, FALSE, bOuter);
    if (!pSlider->TakeOverManager(*m_pContainers, bOuter)) {
        pDockManager->RemoveControlBar(pSlider, TRUE, FALSE);
        return FALSE;
    }
    return TRUE;
}

void CZynMultiMiniFrameWnd::FinishDocking(const std::vector<HWND>& arPanes)
{
    for (HWND hwnd : arPanes)
        if (auto* pPane = WindowOf<CZynDockingControlBar>(hwnd)) {
            UpdateFloatingRegister(pPane, pPane->GetParentMiniFrame(TRUE) != nullptr);
            pPane->AdjustDockingLayout();
            pPane->OnAfterDockDefault();
        }
}

CZynDockingControlBar* CZynMultiMiniFrameWnd::DockAtCursor(BOOL& bDocked)
{
    bDocked = FALSE;
    CZynDockManager* pDockManager = GetDockManager();
    if (!IsDockingPossible() || !pDockManager)
        return nullptr;
    const HWND hwndFocus = ::GetFocus();
    CPoint point;
    ::GetCursorPos(&point);
    CRect rect;
    BOOL bTab;
    CZynDockingControlBar* pTarget;
    pDockManager->CalcDockingRect(this, point, rect, bTab, pTarget);
    auto* pOther = pTarget ? dynamic_cast<CZynMultiMiniFrameWnd*>(pTarget->GetParentMiniFrame(TRUE)) : nullptr;
    if (pOther)
        bDocked = !pOther->DockMiniFrame(this, ZYN_DOCK_DROP);
    else
        bDocked = !DockFrameToTarget(bTab ? DockAsTab : DockAtBar, pTarget, ZYN_DOCK_DROP);
    if (::IsWindow(hwndFocus))
        ::SetFocus(hwndFocus);
    return nullptr;
}

void CZynMultiMiniFrameWnd::DockControlBarToRecentPos(CWnd* pWnd)
{
    if (auto* pPane = dynamic_cast<CZynDockingControlBar*>(pWnd)) {
        UpdateFloatingRegister(pPane, FALSE);
        pPane->DockToWindow(nullptr, nullptr, ZYN_DOCK_RECENT);
    }
}

void CZynMultiMiniFrameWnd::DockToRecentPos()
{
    Restore();
    const HWND hwnd = m_hWnd;
    CZynDockManager* pDockManager = GetDockManager();
    std::vector<HWND> arPanes;
    for (CZynDockingControlBar* pPane : GetPanes()) {
        pPane->StoreRecentDockInfo();
        arPanes.push_back(pPane->m_hWnd);
    }
    for (HWND hwndPane : arPanes)
        DockControlBarToRecentPos(CWnd::FromHandlePermanent(hwndPane));
    CZynCommonTools::RecalcFrameLayout(pDockManager);
    if (::IsWindow(hwnd))
        CheckEmpty();
}

void CZynMultiMiniFrameWnd::OnLButtonDblClk(UINT nFlags, CPoint point)
{
    CPoint ptCursor;
    ::GetCursorPos(&ptCursor);
    const CZynDockManager* pDockManager = GetDockManager();
    if (CaptionButtonFromPoint(ptCursor))
        OnLButtonDown(nFlags, point);
    else if (pDockManager && pDockManager->m_bMaximizeFloating && pDockManager->m_bMaximizeOnDblClick)
        ToggleMaximize();
    else
        DockToRecentPos();
}

void CZynMultiMiniFrameWnd::ConvertToTabbedDocument()
{
    for (CZynDockingControlBar* pPane : GetPanes())
        pPane->OnMDITabbedChange(FALSE);
    PostMessage(ZYNMSG_CHECKEMPTYMINIFRAME);
}

void CZynMultiMiniFrameWnd::CloseMiniFrame()
{
    if (!CanClose())
        return;
    ShowWindow(SW_HIDE);
    m_pContainers->HideAll();
}

// --- Focus and look

void CZynMultiMiniFrameWnd::OnSetFocus(CWnd* pOldWnd)
{
    CWnd::OnSetFocus(pOldWnd);
    auto* pActive = WindowOf<CZynDockingControlBar>(m_hwndBar);
    if (pActive && m_pContainers->GetPanes().Find(pActive) && pActive->IsWindowVisible())
        pActive->SetFocus();
    else if (CZynDockingControlBar* pPane = m_pContainers->GetFirstVisiblePane(); pPane && pPane->CanFocus())
        pPane->SetFocus();
}

LRESULT CZynMultiMiniFrameWnd::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    CZynMiniFrameWnd::OnChangeVisualManager(wParam, lParam);
    for (CZynDockingControlBar* pPane : GetPanes()) {
        if (pPane->m_hWnd == m_hwndBar)
            continue; // knows already
        pPane->SendMessage(ZYLM_CHANGEVISUALMANAGER);
        pPane->SendMessageToDescendants(ZYLM_CHANGEVISUALMANAGER, wParam, lParam, TRUE, TRUE);
    }
    return 0;
}

// --- Saved state

void CZynMultiMiniFrameWnd::Serialize(CArchive& ar)
{
    CZynMiniFrameWnd::Serialize(ar);
    m_pContainers->Serialize(ar);
}

BOOL CZynMultiMiniFrameWnd::SaveState(LPCTSTR lpszProfileName, UINT)
{
    for (CZynDockingControlBar* pPane : GetPanes())
        pPane->SaveState(lpszProfileName);
    return TRUE;
}

BOOL CZynMultiMiniFrameWnd::LoadState(LPCTSTR lpszProfileName, UINT)
{
    for (CZynDockingControlBar* pPane : GetPanes())
        pPane->LoadState(lpszProfileName);
    return TRUE;
}

void CZynMultiMiniFrameWnd::RestoreLoadedBars(CZynDockManager* pDockManager)
{
    if (m_pContainers->IsEmpty()) {
        PostMessage(ZYNMSG_CHECKEMPTYMINIFRAME);
        return;
    }
    const DWORD dwCaptionButtons = m_dwCaptionButtons;
    std::vector<CZynBaseTabbedBar*> arEmpty;
    for (CZynDockingControlBar* pPane : GetPanes()) {
        auto* pTabbedBar = dynamic_cast<CZynBaseTabbedBar*>(pPane);
        if (!pTabbedBar) {
            RestorePane(pPane);
            continue;
        }
        RestoreTabs(pTabbedBar, pDockManager);
        if (pTabbedBar->GetTabsNum() == 0)
            arEmpty.push_back(pTabbedBar);
    }
    for (CZynBaseTabbedBar* pTabbedBar : arEmpty) {
        RemoveControlBar(pTabbedBar, FALSE, TRUE);
        pTabbedBar->DestroyWindow();
    }
    if (m_pContainers->IsEmpty()) {
        CheckEmpty();
        return;
    }

    for (CZynDockingControlBar* pPane : GetPanes()) {
        pPane->ShowControlBar(pPane->GetRecentVisibleState(), FALSE, FALSE);
        UpdateFloatingRegister(pPane, TRUE);
    }
    CWnd* pFirst = m_pContainers->GetFirstPane();
    m_hwndBar = pFirst->m_hWnd;
    SetWindowText(GetCaptionText());
    SetIcon(pFirst->GetIcon(FALSE), FALSE);
    SetIcon(pFirst->GetIcon(TRUE), TRUE);
    StartRollUpTimer();
    SetCaptionButtons(dwCaptionButtons);
    m_pContainers->UpdateVisibility();
    CheckGrippers();
    CRect rect;
    GetClientRect(rect);
    PlaceBetweenSliders(m_pContainers->GetRoot(), rect);
    RecalcLayout();
}

// Only the sliders were stored with their places.
void CZynMultiMiniFrameWnd::PlaceBetweenSliders(CZynBarContainer* pNode, CRect rect)
{
    if (!pNode)
        return;
    CRect rectFirst = rect, rectSecond = rect;
    if (pNode->m_pSlider && !pNode->IsFirstEmpty(TRUE) && !pNode->IsSecondEmpty(TRUE)) {
        CRect rectSlider;
        pNode->m_pSlider->GetWindowRect(rectSlider);
        ScreenToClient(rectSlider);
        if (pNode->IsHorizontal()) {
            rectFirst.bottom = rectSlider.top;
            rectSecond.top = rectSlider.bottom;
        } else {
            rectFirst.right = rectSlider.left;
            rectSecond.left = rectSlider.right;
        }
    }
    for (auto [pPane, pRect] : {std::pair(pNode->m_pFirstPane, &rectFirst), {pNode->m_pSecondPane, &rectSecond}})
        if (pPane)
            pPane->SetWindowPos(nullptr, pRect->left, pRect->top, pRect->Width(), pRect->Height(),
                                SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
    PlaceBetweenSliders(pNode->m_pFirstChild, rectFirst);
    PlaceBetweenSliders(pNode->m_pSecondChild, rectSecond);
}

void CZynMultiMiniFrameWnd::RestoreTabs(CZynBaseTabbedBar* pTabbedBar, CZynDockManager* pDockManager)
{
    BOOL bFirst;
    CZynBarContainer* pContainer = m_pContainers->FindContainer(pTabbedBar, bFirst);
    const auto* pIds = pContainer ? pContainer->GetTabIdList(pTabbedBar) : nullptr;
    for (POSITION pos = pIds ? pIds->GetHeadPosition() : nullptr; pos;) {
        auto* pPane = dynamic_cast<CZynDockingControlBar*>(pDockManager->FindBarById(pIds->GetNext(pos), TRUE));
        if (!pPane || pPane->GetParentTabbedBar() == pTabbedBar)
            continue;
        CZynMiniFrameWnd* pOldFrame = pPane->GetParentMiniFrame(TRUE);
        const HWND hwndOldFrame = AfxGetSafeHwnd(pOldFrame);
        RestorePane(pPane);
        pPane->AttachToTabWnd(pTabbedBar, ZYN_DOCK_UNKNOWN, FALSE);
        if (hwndOldFrame && hwndOldFrame != m_hWnd && ::IsWindow(hwndOldFrame))
            ::PostMessageW(hwndOldFrame, ZYNMSG_CHECKEMPTYMINIFRAME, 0, 0);
    }
    if (pTabbedBar->GetTabsNum() > 0) {
        pTabbedBar->ApplyRestoredTabInfo(FALSE);
        pTabbedBar->AdjustLayout();
    }
}

// Takes a pane out of wherever it is and into this frame.
void CZynMultiMiniFrameWnd::RestorePane(CZynDockingControlBar* pPane)
{
    if (pPane->IsTabbed()) {
        CZynBaseTabbedBar* pTabbedBar = pPane->GetParentTabbedBar();
        pPane->SetParent(GetDockSite());
        if (pTabbedBar)
            pTabbedBar->RemoveControlBar(pPane);
        pPane->EnableGripper(TRUE);
        pPane->ShowWindow(SW_SHOWNOACTIVATE);
    }
    if (pPane->IsAutoHideMode())
        pPane->SetAutoHideMode(FALSE, CBRS_ALIGN_ANY, nullptr, TRUE);
    CZynMiniFrameWnd* pOldFrame = pPane->GetParentMiniFrame(TRUE);
    if (pOldFrame == this)
        return;
    if (pOldFrame)
        pOldFrame->RemoveControlBar(pPane, FALSE, FALSE);
    else
        pPane->UndockControlBar(TRUE);
    pPane->SetParent(this);
}
