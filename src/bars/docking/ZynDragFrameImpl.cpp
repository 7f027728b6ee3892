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

CZynDockManager* CZynDragFrameImpl::Init(CWnd* draggedWnd)
{
    m_pDraggedWnd = draggedWnd;
    return FindDockManager();
}

// The dragged window may have come to another frame since.
CZynDockManager* CZynDragFrameImpl::FindDockManager() const
{
    if (auto* bar = dynamic_cast<CZynBaseControlBar*>(m_pDraggedWnd)) {
        if (CZynMiniFrameWnd* miniFrame = bar->GetParentMiniFrame(TRUE))
            return miniFrame->GetDockManager();
        return CZynCommonTools::GetDockManager(bar->GetDockSiteFrameWnd());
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

void CZynDragFrameImpl::MoveDragFrame(BOOL force)
{
    CZynDockManager* dockManager = FindDockManager();
    if (!AfxGetSafeHwnd(m_pDraggedWnd) || !dockManager)
        return;
    CPoint point;
    ::GetCursorPos(&point);
    if (m_ptLast == CPoint(-1, -1))
        m_ptLast = point;
    const CSize offset = point - m_ptLast;
    if (!force && m_rectDrag.IsRectEmpty() && std::abs(offset.cx) <= ::GetSystemMetrics(SM_CXDRAG) &&
        std::abs(offset.cy) <= ::GetSystemMetrics(SM_CYDRAG))
        return;
    if (m_rectDrag.IsRectEmpty())
        BeginOutline(point);
    else
        m_rectDrag.OffsetRect(offset);
    m_ptLast = point;

    BOOL tab;
    CZynDockingControlBar* target;
    dockManager->CalcDockingRect(m_pDraggedWnd, point, m_rectExpectedDocked, tab, target);
    if (m_nInsertedTabID != -1 && (!tab || target != m_pTargetBar))
        RemoveTabPreDocking(m_pTargetBar);
    if (!m_bFrameShown && !m_hwndTabs) {
        m_bFrameShown = TRUE;
        dockManager->LockUpdate(TRUE);
    }
    m_pTargetBar = target;
    if (tab && target) {
        ShowTabbedPlace(target);
        m_nInsertedTabID = 1;
        return;
    }
    if (!m_rectExpectedDocked.IsRectEmpty()) {
        ShowFrame(m_rectExpectedDocked);
        return;
    }
    if (!m_rectDrag.PtInRect(point))
        m_rectDrag.MoveToXY(point.x - m_rectDrag.Width() / 2, point.y - GripOffset);
    if (!dockManager->GetActiveSmartDocking())
        ShowFrame(m_rectDrag);
}

// As large as the window will be when it floats, and under the mouse.
void CZynDragFrameImpl::BeginOutline(CPoint point)
{
    m_pDraggedWnd->GetWindowRect(m_rectDrag);
    auto* bar = dynamic_cast<CZynControlBar*>(m_pDraggedWnd);
    if (bar && !bar->IsFloating() && !bar->m_recentDockInfo.m_rectRecentFloat.IsRectEmpty()) {
        const CSize size = bar->m_recentDockInfo.m_rectRecentFloat.Size();
        m_rectDrag.right = m_rectDrag.left + size.cx;
        m_rectDrag.bottom = m_rectDrag.top + size.cy;
    }
    if (!m_rectDrag.PtInRect(point))
        m_rectDrag.MoveToX(point.x - GripOffset);
}

void CZynDragFrameImpl::EndDrawDragFrame(BOOL clearInternalRects)
{
    CZynDockManager* dockManager = FindDockManager();
    if (m_nInsertedTabID != -1)
        m_bDockToTab = TRUE;
    if (clearInternalRects) {
        RemoveTabPreDocking(m_pTargetBar);
        m_rectDrag.SetRectEmpty();
        m_rectExpectedDocked.SetRectEmpty();
        m_pTargetBar = nullptr;
    }
    if (CZynSmartDockingManager* smartDocking = dockManager ? dockManager->GetActiveSmartDocking() : nullptr)
        smartDocking->HidePlace();
    CloseOutline();
    if (std::exchange(m_bFrameShown, FALSE) && dockManager)
        dockManager->LockUpdate(FALSE);
}

void CZynDragFrameImpl::SetTarget(CZynDockingControlBar* pane)
{
    if (m_nInsertedTabID != -1)
        return;
    ShowTabbedPlace(pane);
    m_pTargetBar = pane;
    m_nInsertedTabID = 1;
}

CString CZynDragFrameImpl::GetTabCaption() const
{
    constexpr int ForTab = 2;
    const auto* miniFrame = dynamic_cast<CZynMiniFrameWnd*>(m_pDraggedWnd);
    const CWnd* window = miniFrame && miniFrame->GetFirstBar() ? miniFrame->GetFirstBar() : m_pDraggedWnd;
    CString caption;
    if (const auto* pane = dynamic_cast<const CZynDockingControlBar*>(window))
        pane->GetWindowTextEx(caption, ForTab);
    else
        window->GetWindowText(caption);
    return caption;
}

BOOL CZynDragFrameImpl::PlaceTabPreDocking(CZynBaseTabbedBar* tabbedBar)
{
    CZynBaseTabWnd* tabWnd = tabbedBar ? tabbedBar->GetTabWnd() : nullptr;
    if (!AfxGetSafeHwnd(tabWnd) || tabWnd->GetVisibleTabsNum() < 2)
        return FALSE; // one tab alone may have no strip
    if (m_hwndTabs == tabWnd->m_hWnd)
        return TRUE;
    EndDrawDragFrame(FALSE); // the tabs can't be painted under the outline
    const int tab = tabWnd->AddTab(nullptr, LPCTSTR(GetTabCaption()));
    if (tab == -1)
        return FALSE;
    m_hwndTabs = tabWnd->m_hWnd;
    m_nTabId = tabWnd->GetTab(tab)->m_nTabId;
    tabWnd->RedrawWindow();
    return TRUE;
}

void CZynDragFrameImpl::RemoveTab()
{
    auto* tabWnd = WindowOf<CZynBaseTabWnd>(std::exchange(m_hwndTabs, nullptr));
    if (const int tab = tabWnd ? tabWnd->GetTabByID(m_nTabId) : -1; tab != -1)
        tabWnd->RemoveTab(tab);
}

void CZynDragFrameImpl::RemoveTabPreDocking(CZynDockingControlBar* pane)
{
    RemoveTab();
    if (std::exchange(m_nInsertedTabID, -1) != -1 && pane)
        ShowTabbedPlace(nullptr);
}

// Null hides it.
void CZynDragFrameImpl::ShowTabbedPlace(CZynDockingControlBar* pane)
{
    CZynDockManager* dockManager = FindDockManager();
    CZynSmartDockingManager* smartDocking = dockManager ? dockManager->GetActiveSmartDocking() : nullptr;
    if (!pane) {
        if (smartDocking)
            smartDocking->HidePlace();
        CloseOutline();
        return;
    }
    CRect rect;
    pane->GetWindowRect(rect);
    if (smartDocking)
        smartDocking->ShowTabbedPlaceAt(rect, pane);
    else if (!PlaceTabPreDocking(dynamic_cast<CZynBaseTabbedBar*>(pane)))
        ShowFrame(rect, CZynDragHighlightWnd::TabFrame, AfxGetSafeHwnd(pane));
}

void CZynDragFrameImpl::ShowFrame(CRect rect, int shape, HWND hwndTarget)
{
    CZynDockManager* dockManager = FindDockManager();
    if (CZynSmartDockingManager* smartDocking = dockManager ? dockManager->GetActiveSmartDocking() : nullptr) {
        smartDocking->ShowPlaceAt(rect, m_pDraggedWnd);
        return;
    }
    if (rect.IsRectEmpty()) {
        CloseOutline();
        return;
    }
    auto* outline = WindowOf<CZynDragHighlightWnd>(m_hwndOutline);
    if (!outline) {
        outline = new CZynDragHighlightWnd(shape);
        if (!outline->Create(CRect(0, 0, 0, 0), m_pDraggedWnd->GetTopLevelFrame(), TRUE)) {
            delete outline;
            return;
        }
        m_hwndOutline = outline->m_hWnd;
    }
    outline->ShowAt(rect, shape, hwndTarget);
}

void CZynDragFrameImpl::CloseOutline()
{
    if (HWND hwnd = std::exchange(m_hwndOutline, nullptr); ::IsWindow(hwnd))
        ::DestroyWindow(hwnd);
}
