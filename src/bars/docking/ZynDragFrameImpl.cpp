#include "bars/docking/ZynDragFrameImpl.h"

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynMultiMiniFrameWnd.h"
#include "bars/docking/ZynDockManager.h"
#include "bars/docking/ZynDragHighlightWnd.h"
#include "bars/docking/ZynSmartDockingManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "menus/ZynBaseTabWnd.h"

namespace
{

constexpr int GripOffset = 5; // the mouse holds the outline so far inside its edge

}

CZynDragFrameImpl::~CZynDragFrameImpl()
{
    RemoveTab();
    CloseOutline();
}

CZynDockManager* CZynDragFrameImpl::Init(CWnd* pDraggedWnd)
{
    m_pDraggedWnd = pDraggedWnd;
    return FindDockManager();
}

// The dragged window may have come to another frame since.
CZynDockManager* CZynDragFrameImpl::FindDockManager() const
{
    if (auto* pBar = dynamic_cast<CZynBaseControlBar*>(m_pDraggedWnd)) {
        if (CZynMiniFrameWnd* pMiniFrame = pBar->GetParentMiniFrame(TRUE))
            return pMiniFrame->GetDockManager();
        return CZynCommonTools::GetDockManager(pBar->GetDockSiteFrameWnd());
    }
    return CZynCommonTools::GetDockManager(m_pDraggedWnd);
}

void CZynDragFrameImpl::ResetState()
{
    m_ptLast = CPoint(-1, -1);
    m_rectDrag.SetRectEmpty();
    m_rectExpectedDocked.SetRectEmpty();
    m_nInsertedTabID = -1;
    m_pTargetBar = nullptr;
    m_bDockToTab = m_bFrameShown = FALSE;
}

void CZynDragFrameImpl::MoveDragFrame(BOOL bForce)
{
    CZynDockManager* pDockManager = FindDockManager();
    if (!AfxGetSafeHwnd(m_pDraggedWnd) || !pDockManager)
        return;
    CPoint point;
    ::GetCursorPos(&point);
    if (m_ptLast == CPoint(-1, -1))
        m_ptLast = point;
    const CSize offset = point - m_ptLast;
    if (!bForce && m_rectDrag.IsRectEmpty() && std::abs(offset.cx) <= ::GetSystemMetrics(SM_CXDRAG) &&
        std::abs(offset.cy) <= ::GetSystemMetrics(SM_CYDRAG))
        return;
    if (!m_bFrameShown && !m_hwndTabs) {
        m_bFrameShown = TRUE;
        pDockManager->LockUpdate(TRUE);
    }
    if (m_rectDrag.IsRectEmpty())
        BeginOutline(point);
    else
        m_rectDrag.OffsetRect(offset);
    m_ptLast = point;

    BOOL bTab;
    CZynDockingControlBar* pTarget;
    pDockManager->CalcDockingRect(m_pDraggedWnd, point, m_rectExpectedDocked, bTab, pTarget);
    if (m_nInsertedTabID != -1 && (!bTab || pTarget != m_pTargetBar))
        RemoveTabPreDocking(m_pTargetBar);
    m_pTargetBar = pTarget;
    if (bTab && pTarget) {
        ShowTabbedPlace(pTarget);
        m_nInsertedTabID = 1;
        return;
    }
    if (!m_rectExpectedDocked.IsRectEmpty()) {
        ShowFrame(m_rectExpectedDocked);
        return;
    }
    if (!m_rectDrag.PtInRect(point))
        m_rectDrag.MoveToXY(point.x - m_rectDrag.Width() / 2, point.y - GripOffset);
    if (!pDockManager->GetActiveSmartDocking())
        ShowFrame(m_rectDrag);
}

// As large as the window will be when it floats, and under the mouse.
void CZynDragFrameImpl::BeginOutline(CPoint point)
{
    m_pDraggedWnd->GetWindowRect(m_rectDrag);
    auto* pBar = dynamic_cast<CZynControlBar*>(m_pDraggedWnd);
    if (pBar && !pBar->IsFloating() && !pBar->m_recentDockInfo.m_rectRecentFloat.IsRectEmpty()) {
        const CSize size = pBar->m_recentDockInfo.m_rectRecentFloat.Size();
        m_rectDrag.right = m_rectDrag.left + size.cx;
        m_rectDrag.bottom = m_rectDrag.top + size.cy;
    }
    if (!m_rectDrag.PtInRect(point))
        m_rectDrag.MoveToX(point.x - GripOffset);
}

void CZynDragFrameImpl::EndDrawDragFrame(BOOL bClearInternalRects)
{
    CZynDockManager* pDockManager = FindDockManager();
    if (m_nInsertedTabID != -1)
        m_bDockToTab = TRUE;
    if (bClearInternalRects) {
        RemoveTabPreDocking(m_pTargetBar);
        m_rectDrag.SetRectEmpty();
        m_rectExpectedDocked.SetRectEmpty();
        m_pTargetBar = nullptr;
    }
    if (CZynSmartDockingManager* pSmartDocking = pDockManager ? pDockManager->GetActiveSmartDocking() : nullptr)
        pSmartDocking->HidePlace();
    CloseOutline();
    if (std::exchange(m_bFrameShown, FALSE) && pDockManager)
        pDockManager->LockUpdate(FALSE);
}

void CZynDragFrameImpl::SetTarget(CZynDockingControlBar* pPane)
{
    if (m_nInsertedTabID != -1)
        return;
    ShowTabbedPlace(pPane);
    m_pTargetBar = pPane;
    m_nInsertedTabID = 1;
}

CString CZynDragFrameImpl::GetTabCaption() const
{
    constexpr int ForTab = 2;
    const auto* pMiniFrame = dynamic_cast<CZynMiniFrameWnd*>(m_pDraggedWnd);
    const CWnd* pWnd = pMiniFrame && pMiniFrame->GetFirstBar() ? pMiniFrame->GetFirstBar() : m_pDraggedWnd;
    CString strCaption;
    if (const auto* pPane = dynamic_cast<const CZynDockingControlBar*>(pWnd))
        pPane->GetWindowTextEx(strCaption, ForTab);
    else
        pWnd->GetWindowText(strCaption);
    return strCaption;
}

BOOL CZynDragFrameImpl::PlaceTabPreDocking(CZynBaseTabbedBar* pTabbedBar)
{
    CZynBaseTabWnd* pTabWnd = pTabbedBar ? pTabbedBar->GetTabWnd() : nullptr;
    if (!AfxGetSafeHwnd(pTabWnd) || pTabWnd->GetVisibleTabsNum() < 2)
        return FALSE; // one tab alone may have no strip
    if (m_hwndTabs == pTabWnd->m_hWnd)
        return TRUE;
    EndDrawDragFrame(FALSE); // the tabs can't be painted under the outline
    const int nTab = pTabWnd->AddTab(nullptr, LPCTSTR(GetTabCaption()));
    if (nTab == -1)
        return FALSE;
    m_hwndTabs = pTabWnd->m_hWnd;
    m_nTabId = pTabWnd->GetTab(nTab)->m_nTabId;
    pTabWnd->RedrawWindow();
    return TRUE;
}

void CZynDragFrameImpl::RemoveTab()
{
    auto* pTabWnd = WindowOf<CZynBaseTabWnd>(std::exchange(m_hwndTabs, nullptr));
    if (const int nTab = pTabWnd ? pTabWnd->GetTabByID(m_nTabId) : -1; nTab != -1)
        pTabWnd->RemoveTab(nTab);
}

void CZynDragFrameImpl::RemoveTabPreDocking(CZynDockingControlBar* pPane)
{
    RemoveTab();
    if (std::exchange(m_nInsertedTabID, -1) != -1 && pPane)
        ShowTabbedPlace(nullptr);
}

// Null hides it.
void CZynDragFrameImpl::ShowTabbedPlace(CZynDockingControlBar* pPane)
{
    CZynDockManager* pDockManager = FindDockManager();
    CZynSmartDockingManager* pSmartDocking = pDockManager ? pDockManager->GetActiveSmartDocking() : nullptr;
    if (!pPane) {
        if (pSmartDocking)
            pSmartDocking->HidePlace();
        CloseOutline();
        return;
    }
    CRect rect;
    pPane->GetWindowRect(rect);
    if (pSmartDocking)
        pSmartDocking->ShowTabbedPlaceAt(rect, pPane);
    else if (!PlaceTabPreDocking(dynamic_cast<CZynBaseTabbedBar*>(pPane)))
        ShowFrame(rect, CZynDragHighlightWnd::TabFrame, AfxGetSafeHwnd(pPane));
}

void CZynDragFrameImpl::ShowFrame(CRect rect, int nShape, HWND hwndTarget)
{
    CZynDockManager* pDockManager = FindDockManager();
    if (CZynSmartDockingManager* pSmartDocking = pDockManager ? pDockManager->GetActiveSmartDocking() : nullptr) {
        pSmartDocking->ShowPlaceAt(rect, m_pDraggedWnd);
        return;
    }
    if (rect.IsRectEmpty()) {
        CloseOutline();
        return;
    }
    auto* pOutline = WindowOf<CZynDragHighlightWnd>(m_hwndOutline);
    if (!pOutline) {
        pOutline = new CZynDragHighlightWnd(nShape);
        if (!pOutline->Create(CRect(0, 0, 0, 0), m_pDraggedWnd->GetTopLevelFrame(), TRUE)) {
            delete pOutline;
            return;
        }
        m_hwndOutline = pOutline->m_hWnd;
    }
    pOutline->ShowAt(rect, nShape, hwndTarget);
}

void CZynDragFrameImpl::CloseOutline()
{
    if (HWND hwnd = std::exchange(m_hwndOutline, nullptr); ::IsWindow(hwnd))
        ::DestroyWindow(hwnd);
}
