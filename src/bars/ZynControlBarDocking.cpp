// How a bar follows the mouse, docks, floats and finds its way back.

#include <algorithm>

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynDragFrameImpl.h"
#include "core/ZynCommonTools.h"
#include "core/ZynContextMenuManager.h"
#include "core/ZynResourceScope.h"
#include "frames/ZynMDIFrameWnd.h"
#include "frames/ZynMainClientAreaWnd.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynPopupMenu.h"
#include "resources/bars/Ids.h"

BOOL CZynControlBar::IsMenuOpen()
{
    return CZynToolBar::m_bCustomizeMode || CZynPopupMenu::GetActiveMenu();
}

// --- Dragging

void CZynControlBar::EndDrag()
{
    if (GetCapture() == this)
        ReleaseCapture();
    m_bCaptured = FALSE;
    SetDragMode(FALSE);
}

void CZynControlBar::DestroyLeftMiniFrame()
{
    HWND hwnd = std::exchange(m_hwndLeftMiniFrame, nullptr);
    if (::IsWindow(hwnd))
        ::DestroyWindow(hwnd);
}

BOOL CZynControlBar::EnterDragMode(BOOL bSetStartPoint)
{
    RefreshBarRect();
    CPoint ptCursor;
    GetCursorPos(&ptCursor);
    if (bSetStartPoint) {
        m_ptDragStart = ptCursor;
        ScreenToClient(&m_ptDragStart);
    }
    if (m_bCaptured)
        return TRUE;
    if (!IsDocked())
        return FALSE;
    SetCapture();
    m_pDragFrame->m_ptLast = ptCursor;
    m_bCaptured = TRUE;
    SetDragMode(TRUE);
    GetWindowRect(m_rectDrag);
    return TRUE;
}

void CZynControlBar::OnLButtonDown(UINT nFlags, CPoint point)
{
    if (!m_bCaptured && CanFloat()) {
        CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame();
        if (pMiniFrame || (GetDockingMode() & ZYN_DOCKING_IMMEDIATE)) {
            StoreRecentDockInfo();
            if (pMiniFrame && pMiniFrame->GetControlBarCount() == 1) {
                // The bar moves with its frame.
                m_bDragFromFloat = TRUE;
                MapWindowPoints(pMiniFrame, &point, 1);
                pMiniFrame->SendMessage(WM_LBUTTONDOWN, nFlags, MAKELPARAM(point.x, point.y));
                return;
            }
            m_bDragFromFloat = FALSE;
            EnterDragMode(TRUE);
        } else if (GetDockingMode() & ZYN_DOCKING_OUTLINE) {
            EnterDragMode(TRUE);
        }
    }
    CZynBaseControlBar::OnLButtonDown(nFlags, point);
}

void CZynControlBar::OnMouseMove(UINT nFlags, CPoint point)
{
    if (!m_bCaptured) {
        CZynBaseControlBar::OnMouseMove(nFlags, point);
        return;
    }
    if (!(GetDockingMode() & ZYN_DOCKING_IMMEDIATE)) {
        m_pDragFrame->MoveDragFrame();
        return;
    }
    CPoint ptCursor;
    GetCursorPos(&ptCursor);
    CSize offset = ptCursor - m_pDragFrame->m_ptLast;
    if (offset == CSize(0, 0))
        return;
    m_pDragFrame->m_ptLast = ptCursor;
    m_rectDrag.OffsetRect(offset);
    OffsetBarRect(offset.cx, offset.cy);
    if (!m_pParentDockBar)
        return;
    HWND hwnd = m_hWnd;
    m_pParentDockBar->MoveControlBar(this, nFlags, offset.cx, offset.cy);
    if (::IsWindow(hwnd))
        RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
}

void CZynControlBar::OnLButtonUp(UINT nFlags, CPoint point)
{
    CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame();
    if (m_bCaptured) {
        EndDrag();
        if (nFlags != ButtonUpByCode)
            DestroyLeftMiniFrame();
        if (CZynDockManager* pDockManager = CZynCommonTools::GetDockManager(GetParent()))
            pDockManager->StopSmartDocking();
        if ((GetDockingMode() & ZYN_DOCKING_OUTLINE) &&
            (m_pDragFrame->m_bFrameShown || m_pDragFrame->m_nInsertedTabID != -1)) {
            CRect rectFinal = m_pDragFrame->m_rectDrag;
            m_pDragFrame->EndDrawDragFrame();
            StoreRecentDockInfo();
            BOOL bDone = FALSE;
            CZynBaseControlBar* pTarget = FindDockTarget(bDone);
            if (!bDone && pTarget != this && !rectFinal.IsRectEmpty())
                FloatControlBar(rectFinal, ZYN_DOCK_DROP, TRUE);
            return;
        }
    } else if (pMiniFrame && !m_bToggled) {
        if (pMiniFrame->IsWindowVisible()) {
            MapWindowPoints(pMiniFrame, &point, 1);
            pMiniFrame->SendMessage(WM_LBUTTONUP, nFlags, MAKELPARAM(point.x, point.y));
            return;
        }
    }
    m_bToggled = FALSE;
    if (m_pDockBarRow)
        m_pDockBarRow->FixLayout(this);
    CZynBaseControlBar::OnLButtonUp(nFlags, point);
}

void CZynControlBar::OnCancelMode()
{
    CZynBaseControlBar::OnCancelMode();
    if (!m_bCaptured)
        return;
    if (GetDockingMode() & ZYN_DOCKING_OUTLINE)
        m_pDragFrame->EndDrawDragFrame();
    EndDrag();
    DestroyLeftMiniFrame();
}

void CZynControlBar::OnChar(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    if (nChar == VK_ESCAPE)
        OnCancelMode();
    CZynBaseControlBar::OnChar(nChar, nRepCnt, nFlags);
}

void CZynControlBar::OnBeforeToggleDocking()
{
    m_bToggled = TRUE;
    StoreRecentDockInfo();
    if (m_bCaptured) {
        EndDrag();
        DestroyLeftMiniFrame();
    }
}

void CZynControlBar::OnLButtonDblClk(UINT nFlags, CPoint point)
{
    OnBeforeToggleDocking();
    if (!CanFloat())
        return;
    HWND hwnd = m_hWnd;
    FloatControlBar(m_recentDockInfo.m_rectRecentFloat, ZYN_DOCK_RECENT, TRUE);
    if (::IsWindow(hwnd))
        CZynBaseControlBar::OnLButtonDblClk(nFlags, point);
}

// --- Docking

BOOL CZynControlBar::CanDockTo(CZynBaseControlBar* pDockBar) const
{
    return pDockBar && (pDockBar->GetCurrentAlignment() & GetEnabledAlignment()) != 0;
}

BOOL CZynControlBar::DockToWindow(CZynBaseControlBar* pTarget, LPCRECT lpRect, int nMethod)
{
    if (!OnBeforeDock(pTarget, lpRect, nMethod) || !PerformDock(pTarget, lpRect, nMethod))
        return FALSE;
    OnAfterDock(pTarget, lpRect, nMethod);
    return TRUE;
}

BOOL CZynControlBar::DockControlBarAt(CZynBaseControlBar* pTarget)
{
    return DockToWindow(pTarget, nullptr, ZYN_DOCK_DRAG);
}

BOOL CZynControlBar::OnBeforeDock(CZynBaseControlBar*, LPCRECT, int)
{
    if (CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame())
        m_nPinState = pMiniFrame->IsPinned();
    return TRUE;
}

BOOL CZynControlBar::PerformDock(CZynBaseControlBar* pTarget, LPCRECT lpRect, int nMethod)
{
    auto* pDockBar = DYNAMIC_DOWNCAST(CZynDockBar, pTarget);
    if (nMethod == ZYN_DOCK_RECENT) {
        pDockBar = DYNAMIC_DOWNCAST(CZynDockBar, CWnd::FromHandlePermanent(m_recentDockInfo.m_hwndRecentDockBar));
        if (!pDockBar) {
            DockAtDockSite(this);
            return TRUE;
        }
    }
    if (!pDockBar || !CanDockTo(pDockBar) || !pDockBar->CanAcceptBar(this))
        return FALSE;

    CRect rect;
    GetWindowRect(rect);
    CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame();
    BOOL bGoOnDragging = !pMiniFrame || pMiniFrame->IsInDrag();
    HWND hwndDockBar = pDockBar->m_hWnd;
    pDockBar->SetRedraw(FALSE);
    AttachToDockBar(pDockBar, nMethod);
    if (nMethod == ZYN_DOCK_DRAG) {
        pDockBar->DockControlBar(this, nMethod, rect);
        if (bGoOnDragging)
            StartDragAtCurrentPoint();
    } else {
        pDockBar->DockControlBar(this, nMethod, lpRect);
    }
    if (::IsWindow(hwndDockBar)) {
        pDockBar->SetRedraw(TRUE);
        pDockBar->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_ALLCHILDREN | RDW_INVALIDATE | RDW_ERASE);
    }
    return TRUE;
}

void CZynControlBar::AttachToDockBar(CZynDockBar* pDockBar, int nMethod)
{
    if (!pDockBar)
        return;
    MoveToParent(pDockBar, nMethod);
    m_pParentDockBar = pDockBar;
    SetCurrentBarStyle((GetCurrentBarStyle() & ~DWORD(CBRS_FLOATING)) | CBRS_BORDER_ANY);
    SetBarAlignment(pDockBar->GetCurrentAlignment());
}

void CZynControlBar::MoveToParent(CWnd* pNewParent, int nMethod)
{
    OnBeforeChangeParent(pNewParent, FALSE);
    CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame();
    if (pMiniFrame && pMiniFrame != pNewParent) {
        HWND hwndFrame = pMiniFrame->m_hWnd;
        // The frame that the mouse holds must outlive the drag: the rest of it comes through there.
        BOOL bKeep = nMethod == ZYN_DOCK_DRAG && !m_hwndLeftMiniFrame;
        pMiniFrame->RemoveControlBar(this, FALSE, bKeep);
        if (bKeep && ::IsWindow(hwndFrame)) {
            m_hwndLeftMiniFrame = hwndFrame;
            SendMessageW(hwndFrame, WM_LBUTTONUP, ButtonUpByCode, 0);
        }
    }
    CWnd* pOldParent = GetParent();
    SetParent(pNewParent);
    OnAfterChangeParent(pOldParent);
}

void CZynControlBar::OnBeforeChangeParent(CWnd*, BOOL)
{
    if (m_pParentDockBar)
        m_pParentDockBar->RemoveControlBar(this);
}

void CZynControlBar::OnAfterChangeParent(CWnd*)
{
    RefreshBarRect();
    if (!GetSafeHwnd() || DYNAMIC_DOWNCAST(CZynDockBar, GetParent()))
        return;
    m_pParentDockBar = nullptr;
    m_pDockBarRow = nullptr;
}

void CZynControlBar::UndockControlBar(BOOL bDelay)
{
    if (m_pParentDockBar)
        m_pParentDockBar->RemoveControlBar(this);
    if (!bDelay)
        AdjustDockingLayout();
}

void CZynControlBar::AdjustLayout()
{
    if (m_pDockBarRow) {
        RefreshBarRect();
        return;
    }
    CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame();
    if (pMiniFrame && !DYNAMIC_DOWNCAST(CZynBaseTabWnd, GetParent()))
        pMiniFrame->AdjustLayout();
}

void CZynControlBar::MoveAcrossDockBar(int nDelta)
{
    if (!m_pParentDockBar || !nDelta)
        return;
    CPoint offset = m_pParentDockBar->IsHorizontal() ? CPoint(0, nDelta) : CPoint(nDelta, 0);
    CRect rect;
    GetWindowRect(rect);
    m_pParentDockBar->ScreenToClient(rect);
    rect.OffsetRect(offset);
    m_rectBar.OffsetRect(offset);
    SetWindowPos(nullptr, rect.left, rect.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE, nullptr);
}

BOOL CZynControlBar::IsPointBefore(CPoint point) const
{
    if (!m_pParentDockBar)
        return TRUE;
    CRect rect;
    GetWindowRect(rect);
    m_pParentDockBar->ScreenToClient(rect);
    return m_pParentDockBar->IsHorizontal() ? point.x < rect.left : point.y < rect.top;
}

CZynBaseControlBar* CZynControlBar::FindDockTarget(BOOL& bDone)
{
    bDone = FALSE;
    CPoint ptCursor;
    GetCursorPos(&ptCursor);
    CZynBaseControlBar* pDockBar =
        ControlBarFromPoint(ptCursor, CZynDockManager::m_nSensitivity, FALSE, RUNTIME_CLASS(CZynDockBar));
    if (!pDockBar || !CanDockTo(pDockBar))
        return nullptr;
    CRect rect = m_pDragFrame->m_rectDrag;
    bDone = DockToWindow(pDockBar, rect, ZYN_DOCK_RECT);
    return pDockBar;
}

BOOL CZynControlBar::DockTargetHitTest(int nSensitivity, CZynBaseControlBar*& pTarget)
{
    CPoint pt;
    GetCursorPos(&pt);
    pTarget = ControlBarFromPoint(pt, nSensitivity, FALSE, RUNTIME_CLASS(CZynDockBar));
    CRect rectDockBar, rect;
    if (m_pParentDockBar) {
        m_pParentDockBar->GetWindowRect(rectDockBar);
        rect = m_rectBar;
        m_pParentDockBar->ClientToScreen(rect);
        if (!CRect().IntersectRect(rect, rectDockBar))
            return TRUE;
        BOOL bSticksOut =
            m_pParentDockBar->IsHorizontal()
                ? rectDockBar.left - rect.left > 2 * nSensitivity || rect.right - rectDockBar.right > 2 * nSensitivity
                : rectDockBar.top - rect.top > 2 * nSensitivity || rect.bottom - rectDockBar.bottom > 2 * nSensitivity;
        return bSticksOut && !rectDockBar.PtInRect(pt);
    }

    if (!pTarget || !CanDockTo(pTarget))
        return FALSE;
    pTarget->GetWindowRect(rectDockBar);
    if (rectDockBar.PtInRect(pt))
        return TRUE;
    GetWindowRect(rect);
    // The more of the bar lies beyond the mouse, the sooner it docks.
    double dWidth = std::max(1, rect.Width()), dHeight = std::max(1, rect.Height());
    int nDistance;
    double dShare;
    if (pt.x < rectDockBar.left) {
        nDistance = rectDockBar.left - pt.x;
        dShare = (rect.right - pt.x) / dWidth;
    } else if (pt.x > rectDockBar.right) {
        nDistance = pt.x - rectDockBar.right;
        dShare = (pt.x - rect.left) / dWidth;
    } else if (pt.y < rectDockBar.top) {
        nDistance = rectDockBar.top - pt.y;
        dShare = (rect.bottom - pt.y) / dHeight;
    } else {
        nDistance = pt.y - rectDockBar.bottom;
        dShare = (pt.y - rect.top) / dHeight;
    }
    return nDistance <= nSensitivity * dShare;
}

// --- Floating

CZynMiniFrameWnd* CZynControlBar::CreateDefaultMiniFrame(CRect rect)
{
    auto* pMiniFrame = DYNAMIC_DOWNCAST(CZynMiniFrameWnd, m_pMiniFrameClass->CreateObject());
    if (!pMiniFrame)
        return nullptr;
    CFrameWnd* pDockSite = GetDockSiteFrameWnd();
    pMiniFrame->SetDockManager(GetDockSiteManager());
    CFrameWnd* pFrame = CZynSystemInfo::FindParentFrame(this);
    if (!pMiniFrame->Create(u"", WS_POPUP, rect, pFrame ? pFrame : pDockSite)) {
        delete pMiniFrame;
        return nullptr;
    }
    return pMiniFrame;
}

BOOL CZynControlBar::FloatControlBar(CRect rect, int nMethod, BOOL bShow)
{
    // A tab that is just leaving has no visibility of its own.
    const BOOL bTabbed = IsTabbed();
    if (!CanFloat() || (!bTabbed && (IsFloating() || !IsVisible())))
        return TRUE;
    if (!CanChangeState(rect, nMethod))
        return TRUE;

    HWND hwnd = m_hWnd;
    CFrameWnd* pDockSite = GetDockSiteFrameWnd();
    CRect rectOld;
    GetWindowRect(rectOld);
    if (pDockSite)
        pDockSite->ScreenToClient(rectOld);
    CPoint ptCursor, ptDragStart = m_ptDragStart;
    GetCursorPos(&ptCursor);
    ClientToScreen(&ptDragStart);
    const CRect rectMargins(16, 16, 16, 16);
    CZynCommonTools::ClampRectToMonitor(rect, rectMargins);

    CZynMiniFrameWnd* pMiniFrame = CreateDefaultMiniFrame(rect);
    if (!pMiniFrame)
        return FALSE;
    HWND hwndFrame = pMiniFrame->m_hWnd;
    if (nMethod != ZYN_DOCK_DRAG && !CZynDockManager::IsRestoringLayout())
        StoreRecentDockInfo();
    pMiniFrame->SetRecentFloatRect(m_recentDockInfo.m_rectRecentFloat);
    CZynDockBar* pOldDockBar = m_pParentDockBar;
    OnBeforeChangeParent(pMiniFrame, FALSE);

    if (nMethod == ZYN_DOCK_DRAG) {
        CPoint point = ptCursor;
        ScreenToClient(&point);
        SendMessage(WM_LBUTTONUP, ButtonUpByCode, MAKELPARAM(point.x, point.y));
        CZynMiniFrameWnd* pOldFrame = GetParentMiniFrame();
        if (pOldFrame && IsTabbed())
            pOldFrame->SendMessage(WM_LBUTTONUP, ButtonUpByCode, 0);
    }

    CWnd* pOldParent = pOldDockBar ? pOldDockBar : GetParent();
    const HWND hwndTabbedBar = AfxGetSafeHwnd(GetParentTabbedBar());
    SetParent(pMiniFrame);
    OnAfterChangeParent(pOldParent);
    m_pParentDockBar = nullptr;
    if (bTabbed && bShow)
        ShowWindow(SW_SHOWNOACTIVATE);
    if (auto* pTabbedBar = DYNAMIC_DOWNCAST(CZynBaseTabbedBar, CWnd::FromHandlePermanent(hwndTabbedBar)))
        pTabbedBar->RemoveControlBar(this); // unless its tab went before it
    pMiniFrame->AddControlBar(this);
    if (IsResizable())
        pMiniFrame->RecalcLayout(); // it fills the frame, which has the size that the user saw
    else
        pMiniFrame->SizeToControlBar();
    SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOACTIVATE, nullptr);
    if (nMethod == ZYN_DOCK_DRAG && (GetDockingMode() & ZYN_DOCKING_IMMEDIATE)) {
        pMiniFrame->EnterDragMode();
        pMiniFrame->SkipNextMouseMove();
    }
    OnAfterFloat();
    SetCurrentBarStyle(GetCurrentBarStyle() | CBRS_FLOATING);
    AdjustLayout();
    if (bShow)
        pMiniFrame->OnShowControlBar(this, TRUE);

    if (nMethod == ZYN_DOCK_DRAG) {
        // The mouse must not leave the frame that it drags.
        CRect rectFrame;
        pMiniFrame->GetWindowRect(rectFrame);
        if (ptDragStart.x < rectFrame.left || ptDragStart.x >= rectFrame.right)
            ptDragStart.x = rectFrame.CenterPoint().x;
        if (ptDragStart.y < rectFrame.top || ptDragStart.y >= rectFrame.bottom)
            ptDragStart.y = rectFrame.top + pMiniFrame->GetCaptionHeight() / 2;
        rectFrame.OffsetRect(ptCursor - ptDragStart);
        pMiniFrame->SetWindowPos(nullptr, rectFrame.left, rectFrame.top, 0, 0,
                                 SWP_NOSIZE | SWP_NOACTIVATE | SWP_NOZORDER);
        pMiniFrame->m_ptDragStart = ptCursor;
    }
    if (!bShow)
        return TRUE;
    pMiniFrame->ShowWindow(SW_SHOWNA);
    if (AfxGetSafeHwnd(pDockSite))
        pDockSite->RedrawWindow(rectOld, nullptr,
                                RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_NOERASE | RDW_NOINTERNALPAINT |
                                    RDW_INVALIDATE);
    if (::IsWindow(hwnd) && ::IsWindow(hwndFrame) && CanFocus())
        pMiniFrame->SetFocus();
    return TRUE;
}

void CZynControlBar::OnAfterFloat()
{
    SetBarAlignment(CBRS_ALIGN_TOP);
    if (CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame()) {
        pMiniFrame->SetPinned(m_nPinState);
        pMiniFrame->SetWindowPos(nullptr, 0, 0, 0, 0,
                                 SWP_FRAMECHANGED | SWP_NOACTIVATE | SWP_NOZORDER | SWP_NOMOVE | SWP_NOSIZE);
    }
    if (m_bRemoveRegionOnFloat)
        SetWindowRgn(nullptr, FALSE);
}

// --- The way back

void CZynControlBar::RefreshRecentDockedRect()
{
    CRect& rect = m_recentDockInfo.m_docked.m_rect;
    GetWindowRect(rect);
    if (CWnd* pReference = m_pParentDockBar ? static_cast<CWnd*>(m_pParentDockBar) : GetDockSiteFrameWnd())
        pReference->ScreenToClient(rect);
}

void CZynControlBar::StoreRecentDockInfo()
{
    m_recentDockInfo.m_hwndRecentDockBar = AfxGetSafeHwnd(m_pParentDockBar);
    if (m_pParentDockBar)
        m_recentDockInfo.m_nRecentRowIndex = m_pParentDockBar->GetRowIndex(m_pDockBarRow);
    RefreshRecentDockedRect();
}

BOOL CZynControlBar::DockToRecentPos(CZynDockManager* pDockManager)
{
    if (m_bWasFloating) {
        ShowControlBar(GetRecentVisibleState(), TRUE, FALSE);
        return TRUE;
    }
    CZynDockBar* pDockBar = pDockManager->FindDockBarByAlignment(m_recentDockInfo.m_dwRecentAlignment);
    if (!pDockBar)
        return FALSE;
    pDockManager->DockControlBar(this, pDockBar->GetDockBarID(), m_recentDockInfo.GetRecentRect(TRUE));
    if (m_pParentDockBar)
        m_pParentDockBar->ShowBarInRow(this, GetRecentVisibleState(), TRUE);
    if (m_pDockBarRow)
        m_pDockBarRow->FixLayout(nullptr);
    return TRUE;
}

CWnd* CZynControlBar::GetMDITabHost()
{
    auto* pFrame = dynamic_cast<CZynMDIFrameWnd*>(m_pDockSite);
    if (IsAutoHideMode() || !pFrame || !pFrame->AreMDITabs() || !pFrame->CanConvertPanesToTabbedDocuments())
        return nullptr;
    return &pFrame->GetClientArea();
}

void CZynControlBar::OnPressCloseButton()
{
    CZynMiniFrameWnd* pMiniFrame = GetParentMiniFrame();
    if (IsFloating() && pMiniFrame && pMiniFrame->CanClose())
        pMiniFrame->CloseMiniFrame();
}

// --- The docking menu

void CZynControlBar::GetCaptionText(UINT nStringID, CString& strText) const
{
    // A tabbed pane speaks for the tab that the user sees.
    auto* pTabbedBar = dynamic_cast<const CZynBaseTabbedBar*>(this);
    CZynBaseTabWnd* pTabWnd = pTabbedBar ? pTabbedBar->GetTabWnd() : nullptr;
    if (auto* pBar = DYNAMIC_DOWNCAST(CZynControlBar, pTabWnd ? pTabWnd->GetActiveWnd() : nullptr))
        pBar->GetCaptionText(nStringID, strText);
    else if (!strText.LoadString(nStringID))
        strText.Empty();
}

BOOL CZynControlBar::ShowDockingContextMenu(CPoint point)
{
    CZynContextMenuManager* pManager = GetContextMenuManager();
    const BOOL bCanAutoHide = CanAutoHide() && !GetParentMiniFrame();
    if (!pManager || (!GetEnabledAlignment() && !CanFloat() && !bCanAutoHide))
        return FALSE;

    const BOOL bHidden = IsAutoHideMode(), bDocument = IsMDITabbed(), bFloating = IsFloating();
    const BOOL bElsewhere = bHidden || bDocument;
    const struct {
        DockingCommand nCommand;
        UINT nTextID;
        BOOL bApplies;
        BOOL bChecked;
    } arItems[] = {
        {CommandFloating, IDS_ZYN_DOCKING_FLOATING, CanFloat() && !bElsewhere, bFloating},
        {CommandDocking, IDS_ZYN_DOCKING_DOCKING, GetEnabledAlignment() && !bElsewhere, !bFloating && !bElsewhere},
        {CommandTabbedDocument, IDS_ZYN_DOCKING_TABBED, bDocument || GetMDITabHost(), bDocument},
        {CommandAutoHide, IDS_ZYN_DOCKING_AUTOHIDE, bCanAutoHide, bHidden},
        {CommandHide, IDS_ZYN_DOCKING_HIDE, CanBeClosed() && !bHidden, FALSE},
    };
    CMenu menu;
    menu.CreatePopupMenu();
    {
        CZynResourceScope resources;
        for (const auto& item : arItems) {
            if (!item.bApplies && m_bDeleteInapplicableItems)
                continue;
            CString strText;
            GetCaptionText(item.nTextID, strText);
            menu.AppendMenu(MF_STRING | (item.bApplies ? MF_ENABLED : MF_GRAYED) |
                                (item.bChecked ? MF_CHECKED : MF_UNCHECKED),
                            UINT(item.nCommand), strText);
        }
    }
    if (!OnBeforeShowDockingMenu(menu))
        return FALSE;
    HWND hwnd = m_hWnd;
    const int nCommand = int(pManager->TrackPopupMenu(menu, point.x, point.y, this));
    if (nCommand && ::IsWindow(hwnd) && OnBeforeDockingMenuCommand(nCommand))
        OnDockingMenuCommand(nCommand);
    return TRUE;
}

void CZynControlBar::OnDockingMenuCommand(int nCommand)
{
    switch (nCommand) {
    case CommandTabbedDocument: OnMDITabbedChange(!IsMDITabbed()); break;
    case CommandHide: OnPressCloseButton(); break;
    case CommandAutoHide: ToggleAutoHide(); break;
    case CommandDocking:
        if (CZynMiniFrameWnd* pMiniFrame = IsFloating() ? GetParentMiniFrame() : nullptr)
            pMiniFrame->DockToRecentPos();
        break;
    case CommandFloating: {
        HWND hwndTab;
        CZynBaseTabbedBar* pTabbedBar = GetParentTabbedBar();
        if (!pTabbedBar) {
            FloatControlBar(m_recentDockInfo.m_rectRecentFloat, ZYN_DOCK_UNKNOWN, TRUE);
            break;
        }
        HWND hwndTabbedBar = pTabbedBar->m_hWnd;
        const int nTab = GetParentTabWnd(hwndTab)->GetTabFromHwnd(hwndTab);
        if (pTabbedBar->FloatTab(this, nTab) && ::IsWindow(hwndTabbedBar) && pTabbedBar->GetTabsNum() > 0 &&
            pTabbedBar->GetVisibleTabsNum() == 0)
            pTabbedBar->ShowControlBar(FALSE, FALSE, FALSE);
        break;
    }
    default: break;
    }
}
