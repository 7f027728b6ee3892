// Tabs that hold docking panes: wrapping, detaching, and what a tabbed pane stores.

#include "bars/ZynBaseTabbedBar.h"
#include "bars/ZynDockingCBWrapper.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynDockManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "menus/ZynBaseTabWnd.h"

CWnd* CZynBaseTabWnd::CreateWrapper(CWnd* pWnd, LPCTSTR lpszLabel, BOOL bDetachable)
{
    if (!AfxGetSafeHwnd(pWnd))
        return pWnd;
    if (!m_bWrapWindows || !bDetachable || pWnd->IsKindOf(RUNTIME_CLASS(CZynDockingControlBar))) {
        if (!IsMDITabGroup() && (pWnd->GetStyle() & WS_CHILD) && pWnd->GetParent() != this)
            pWnd->SetParent(this); // it couldn't lie on this window otherwise
        return pWnd;
    }

    CRuntimeClass* pClass = m_pWrapperClass ? m_pWrapperClass : RUNTIME_CLASS(CZynDockingCBWrapper);
    auto* pWrapper = static_cast<CZynDockingCBWrapper*>(pClass->CreateObject());
    if (!pWrapper)
        return pWnd;
    DWORD dwStyle = WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN, dwOptions = ZYN_BAR_ALL;
    if (auto* pBar = DYNAMIC_DOWNCAST(CZynBaseControlBar, pWnd)) {
        dwStyle |= pBar->GetBarStyle();
        if (pBar->GetControlBarStyle())
            dwOptions = pBar->GetControlBarStyle();
    }
    CRect rect;
    GetClientRect(rect);
    if (!pWrapper->Create(lpszLabel, this, rect, FALSE, UINT(pWnd->GetDlgCtrlID()), dwStyle, ZYN_TABS_REGULAR,
                          dwOptions)) {
        delete pWrapper;
        return pWnd;
    }
    pWrapper->m_bAutoDelete = TRUE; // nobody else knows of it
    pWrapper->EnableGripper(FALSE);
    pWrapper->SetWrappedWindow(pWnd);
    return pWrapper;
}

CWnd* CZynBaseTabWnd::GetTabWnd(int nIndex) const
{
    CWnd* pWnd = GetTabWndRaw(nIndex);
    auto* pWrapper = DYNAMIC_DOWNCAST(CZynDockingCBWrapper, pWnd);
    return pWrapper && pWrapper->GetWrappedWindow() ? pWrapper->GetWrappedWindow() : pWnd;
}

int CZynBaseTabWnd::GetTabFromHwnd(HWND hWnd) const
{
    if (!hWnd)
        return -1;
    for (int i = 0; i < GetTabsNum(); i++)
        if (AfxGetSafeHwnd(GetTabWndRaw(i)) == hWnd || AfxGetSafeHwnd(GetTabWnd(i)) == hWnd)
            return i;
    return -1;
}

CZynBaseTabbedBar* CZynBaseTabWnd::GetTabbedPane() const
{
    return GetSafeHwnd() ? DYNAMIC_DOWNCAST(CZynBaseTabbedBar, GetParent()) : nullptr;
}

void CZynBaseTabWnd::OnActiveLabelChanged()
{
    CZynBaseTabbedBar* pPane = GetTabbedPane();
    if (!pPane || !pPane->GetCaptionFollowsTab())
        return;
    pPane->SetWindowText(GetTabLabel(m_nActiveTab));
    CWnd* pFramed = pPane->IsDocked() ? pPane->GetParent() : pPane;
    if (pFramed)
        pFramed->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE);
}

void CZynBaseTabWnd::GetTabArea(CRect& rectTop, CRect& rectBottom) const
{
    rectTop.SetRectEmpty();
    rectBottom.SetRectEmpty();
}

// --- Floating

BOOL CZynBaseTabWnd::DetachTab(DetachMethod how, int nIndex)
{
    nIndex = ResolveTabIndex(nIndex);
    auto* pBar = DYNAMIC_DOWNCAST(CZynControlBar, GetTabWndRaw(nIndex));
    if (!pBar || !IsTabDetachable(nIndex) || !pBar->CanFloat())
        return FALSE;
    if (how == ByDrag) {
        CPoint point;
        ::GetCursorPos(&point);
        if (!CZynCommonTools::IsDragDistanceExceeded(m_ptDragStart, point) || !pBar->CanBeAttached())
            return FALSE;
    }

    HWND hWnd = m_hWnd;
    CZynBaseTabbedBar* pTabbed = GetTabbedPane();
    if (!pTabbed)
        return FALSE;
    if (!pTabbed->CanFloat() && GetVisibleTabsNum() < 2)
        return FALSE;
    if (auto* pPane = DYNAMIC_DOWNCAST(CZynDockingControlBar, pBar))
        pPane->EnableGripper(TRUE);
    if (nIndex != m_nActiveTab)
        pBar->ShowWindow(SW_SHOW);
    HWND hTabbed = pTabbed->m_hWnd;
    if (!pTabbed->DetachControlBar(pBar, nIndex, how == ByDrag ? ZYN_DOCK_DRAG : ZYN_DOCK_RECENT))
        return FALSE;

    if (::IsWindow(hWnd)) {
        m_bDragging = FALSE;
        m_nPressedTab = -1;
        if (::GetCapture() == hWnd)
            ::ReleaseCapture();
    }
    if (::IsWindow(hTabbed) && ::IsWindow(hWnd)) {
        if (GetRealTabsNum() == 0)
            DropEmptyPane(*pTabbed);
        else if (GetVisibleTabsNum() == 0)
            pTabbed->ShowControlBar(FALSE, FALSE, FALSE);
        else
            RecalcLayout();
    }
    // The mouse is still down: it carries the pane on.
    if (how == ByDrag)
        if (CZynMiniFrameWnd* pFrame = pBar->GetParentMiniFrame(TRUE); pFrame && !pFrame->IsInDrag())
            pFrame->EnterDragMode();
    return TRUE;
}

void CZynBaseTabWnd::DropEmptyPane(CZynBaseTabbedBar& pane)
{
    if (!pane.DestroyWhenEmpty()) {
        ShowWindow(SW_HIDE);
        return;
    }
    HWND hPane = pane.m_hWnd;
    if (CZynMiniFrameWnd* pFrame = pane.GetParentMiniFrame(TRUE))
        pFrame->RemoveControlBar(&pane, TRUE);
    else
        pane.UndockControlBar(FALSE);
    if (::IsWindow(hPane))
        ::DestroyWindow(hPane);
}

// --- State

void CZynBaseTabWnd::Serialize(CArchive& ar)
{
    CZynWnd::Serialize(ar);
    if (ar.IsStoring()) {
        ar << GetTabsNum();
        for (const auto& pTab : m_tabs) {
            CWnd* pWnd = pTab->GetWnd();
            ar << pTab->m_strLabel << int(pTab->m_bVisible) << int(AfxGetSafeHwnd(pWnd) ? pWnd->GetDlgCtrlID() : -1)
               << int(pTab->m_bDetachable) << int(pTab->m_clrText) << int(pTab->m_clrBack);
        }
        ar << m_nActiveTab << int(m_location);
        return;
    }
    m_restored.clear();
    int nCount = 0;
    for (ar >> nCount; nCount > 0; nCount--) {
        CZynTabStateEntry entry;
        int nText = 0, nBack = 0;
        ar >> entry.m_strLabel >> entry.m_bVisible >> entry.m_nCtrlId >> entry.m_bDetachable >> nText >> nBack;
        entry.m_clrText = COLORREF(nText);
        entry.m_clrBack = COLORREF(nBack);
        m_restored.push_back(entry);
    }
    ar >> m_nRestoredActive >> m_nRestoredLocation;
}

// Panes that were tabs here and stand elsewhere now.
void CZynBaseTabWnd::FetchRestoredPanes()
{
    CZynBaseTabbedBar* pTabbed = GetTabbedPane();
    CZynDockManager* pDockManager = pTabbed ? CZynCommonTools::GetDockManager(pTabbed) : nullptr;
    if (!pDockManager)
        return;
    for (const CZynTabStateEntry& entry : std::vector(m_restored)) {
        CZynTabRecord* pTab = nullptr;
        GetTabByCtrlID(entry.m_nCtrlId, pTab);
        if (pTab || entry.m_nCtrlId == -1)
            continue;
        auto* pPane = DYNAMIC_DOWNCAST(CZynDockingControlBar, pDockManager->FindBarById(UINT(entry.m_nCtrlId), TRUE));
        if (!pPane || pPane == pTabbed)
            continue;
        if (CZynMiniFrameWnd* pFrame = pPane->GetParentMiniFrame(TRUE))
            pFrame->RemoveControlBar(pPane);
        else
            pPane->UndockControlBar(FALSE);
        pTabbed->AddTab(pPane, TRUE, FALSE, entry.m_bDetachable);
        pPane->ShowWindow(SW_SHOW);
    }
}

void CZynBaseTabWnd::ApplyRestoredState(BOOL bRestoreOrder)
{
    if (!GetSafeHwnd() || m_restored.empty())
        return;
    FetchRestoredPanes();
    int nPlace = 0;
    for (const CZynTabStateEntry& entry : m_restored) {
        CZynTabRecord* pTab = nullptr;
        int nTab = GetTabByCtrlID(entry.m_nCtrlId, pTab);
        if (!pTab)
            continue;
        if (IsLabelRestorable()) {
            if (!entry.m_strLabel.IsEmpty())
                pTab->m_strLabel = entry.m_strLabel;
            pTab->m_clrText = entry.m_clrText;
            pTab->m_clrBack = entry.m_clrBack;
            pTab->m_bDetachable = entry.m_bDetachable;
            SetToolText(*pTab);
        }
        ShowTab(nTab, entry.m_bVisible, FALSE, FALSE);
        if (bRestoreOrder && nTab != nPlace) {
            SwapTabs(nTab, nPlace);
            if (!m_bSwapAccepted)
                return;
            if (m_nActiveTab == nTab)
                m_nActiveTab = nPlace;
            else if (m_nActiveTab == nPlace)
                m_nActiveTab = nTab;
        }
        nPlace++;
    }
    if (GetVisibleTabsNum() > 0)
        RestoreActiveTab();
    else if (CZynBaseTabbedBar* pTabbed = GetTabbedPane())
        pTabbed->ShowControlBar(FALSE, FALSE, FALSE);
    RecalcLayout();
}

void CZynBaseTabWnd::RestoreActiveTab()
{
    int nTab = IsTabVisible(m_nRestoredActive) ? m_nRestoredActive : -1;
    if (nTab != -1 || GetFirstVisibleTab(nTab))
        SetActiveTab(nTab);
}
