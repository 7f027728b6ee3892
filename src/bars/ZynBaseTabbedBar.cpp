#include "bars/ZynBaseTabbedBar.h"

#include <algorithm>

#include "bars/ZynDockingCBWrapper.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/docking/ZynDockBar.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "menus/ZynBaseTabWnd.h"

IMPLEMENT_DYNAMIC(CZynBaseTabbedBar, CZynDockingControlBar)

BEGIN_MESSAGE_MAP(CZynBaseTabbedBar, CZynDockingControlBar)
ON_WM_SIZE()
ON_WM_NCDESTROY()
ON_WM_SETFOCUS()
ON_WM_ERASEBKGND()
ON_REGISTERED_MESSAGE(ZYLM_ONCHANGE_ACTIVE_TAB, &CZynBaseTabbedBar::OnChangeActiveTab)
END_MESSAGE_MAP()

CZynBaseTabbedBar::CZynBaseTabbedBar(BOOL bAutoDestroy) : m_bAutoDestroy(bAutoDestroy)
{
    EnableDocking(CBRS_ALIGN_ANY);
}

CZynBaseTabbedBar::~CZynBaseTabbedBar() = default;

// --- Its tabs

int CZynBaseTabbedBar::GetTabsNum() const
{
    return m_pTabWnd ? m_pTabWnd->GetTabsNum() : 0;
}

int CZynBaseTabbedBar::GetVisibleTabsNum() const
{
    return m_pTabWnd ? m_pTabWnd->GetVisibleTabsNum() : 0;
}

CWnd* CZynBaseTabbedBar::GetTabBar(int nTab, BOOL bUnwrap) const
{
    if (!m_pTabWnd)
        return nullptr;
    return bUnwrap ? m_pTabWnd->GetTabWnd(nTab) : m_pTabWnd->GetTabWndRaw(nTab);
}

CWnd* CZynBaseTabbedBar::GetFirstVisibleTab(int& nTab) const
{
    nTab = -1;
    return m_pTabWnd ? m_pTabWnd->GetFirstVisibleTab(nTab) : nullptr;
}

CWnd* CZynBaseTabbedBar::FindTabBarById(UINT nID) const
{
    CZynTabRecord* pTab = nullptr;
    if (m_pTabWnd)
        m_pTabWnd->GetTabByCtrlID(int(nID), pTab);
    return pTab ? pTab->GetWnd() : nullptr;
}

void CZynBaseTabbedBar::GetPaneList(CObList& lstPanes, const CRuntimeClass* pClass) const
{
    for (int i = 0; i < GetTabsNum(); i++) {
        auto* pPane = DYNAMIC_DOWNCAST(CZynDockingControlBar, GetTabBar(i, FALSE));
        if (pPane && (!pClass || pPane->GetRuntimeClass() == pClass))
            lstPanes.AddTail(pPane);
    }
}

BOOL CZynBaseTabbedBar::AddTab(CWnd* pBar, BOOL bVisible, BOOL bSetActive, BOOL bDetachable)
{
    if (!m_pTabWnd || !AfxGetSafeHwnd(pBar))
        return FALSE;
    if (auto* pTabbed = DYNAMIC_DOWNCAST(CZynBaseTabbedBar, pBar)) {
        TakeTabsOf(*pTabbed);
        return FALSE;
    }

    auto* pPane = DYNAMIC_DOWNCAST(CZynDockingControlBar, pBar);
    if (auto* pControlBar = DYNAMIC_DOWNCAST(CZynControlBar, pBar)) {
        CWnd* pOldParent = pControlBar->GetParent();
        pControlBar->OnBeforeChangeParent(m_pTabWnd);
        pControlBar->SetParent(m_pTabWnd);
        pControlBar->OnAfterChangeParent(pOldParent);
        if (pPane)
            pPane->EnableGripper(FALSE);
    }

    CString strLabel, strToolTip;
    HICON hIcon = nullptr;
    BOOL bDestroyIcon = FALSE;
    if (pPane) {
        pPane->GetTabCaption(strLabel, strToolTip, hIcon, bDestroyIcon);
        if (bDestroyIcon)
            ::DestroyIcon(hIcon);
    } else {
        pBar->GetWindowText(strLabel);
    }
    int nTab;
    {
        CZynValueScope keepHidden(m_pTabWnd->m_bKeepHidden, bVisible && bSetActive ? FALSE : m_pTabWnd->m_bKeepHidden);
        nTab = m_pTabWnd->AddTab(pBar, LPCTSTR(strLabel), -1, bDetachable);
    }
    if (nTab == -1)
        return FALSE;
    if (auto hSmall = HICON(pBar->SendMessage(WM_GETICON, ICON_SMALL)))
        m_pTabWnd->SetTabHicon(nTab, hSmall);
    m_pTabWnd->EnableTabDetach(nTab, bDetachable);
    if (!bVisible)
        ShowTab(pBar, FALSE, FALSE, FALSE);
    else if (bSetActive)
        m_pTabWnd->SetActiveTab(nTab);
    return TRUE;
}

void CZynBaseTabbedBar::TakeTabsOf(CZynBaseTabbedBar& source)
{
    CZynBaseTabWnd* pTabs = source.GetTabWnd();
    if (&source == this || !pTabs)
        return;
    for (int i = 0; i < pTabs->GetTabsNum(); i++) {
        CWnd* pBar = pTabs->GetTabWndRaw(i);
        if (!pBar || pTabs->IsNewTabPseudo(i))
            continue;
        BOOL bVisible = pTabs->IsTabVisible(i);
        auto* pPane = DYNAMIC_DOWNCAST(CZynDockingControlBar, pBar);
        if (pPane)
            pPane->EnableGripper(FALSE);
        AddTab(pBar, bVisible, bVisible, pTabs->IsTabDetachable(i));
        if (pPane)
            pPane->m_recentDockInfo.CopySideFrom(!source.IsFloating(), source.m_recentDockInfo);
    }
    {
        // Their windows are here now.
        CZynValueScope keep(pTabs->m_bDestroyTabWnd, FALSE);
        pTabs->RemoveAllTabs();
    }
    source.DestroyWindow();
}

BOOL CZynBaseTabbedBar::RemoveControlBar(CWnd* pBar)
{
    int nTab = m_pTabWnd ? m_pTabWnd->GetTabFromHwnd(AfxGetSafeHwnd(pBar)) : -1;
    if (nTab == -1)
        return FALSE;
    HWND hWnd = m_hWnd;
    {
        CZynValueScope keep(m_pTabWnd->m_bDestroyTabWnd, FALSE); // the bar goes on elsewhere
        m_pTabWnd->RemoveTab(nTab, TRUE);
        if (!::IsWindow(hWnd))
            return FALSE;
    }
    if (m_pTabWnd->GetRealTabsNum() > 0)
        return TRUE;
    if (!DestroyWhenEmpty()) {
        m_pTabWnd->ShowWindow(SW_HIDE);
        return TRUE;
    }
    if (!IsFloating())
        UndockControlBar(FALSE);
    else if (CZynMiniFrameWnd* pFrame = GetParentMiniFrame(TRUE))
        pFrame->RemoveControlBar(this);
    if (::IsWindow(hWnd))
        DestroyWindow();
    return FALSE;
}

BOOL CZynBaseTabbedBar::ShowTab(CWnd* pBar, BOOL bShow, BOOL bDelay, BOOL bActivate)
{
    int nTab = m_pTabWnd ? m_pTabWnd->GetTabFromHwnd(AfxGetSafeHwnd(pBar)) : -1;
    if (nTab == -1)
        return FALSE;
    m_pTabWnd->ShowTab(nTab, bShow, !bDelay, bActivate);
    BOOL bAnyVisible = GetVisibleTabsNum() > 0;
    if (bAnyVisible && !(m_pTabWnd->GetStyle() & WS_VISIBLE))
        m_pTabWnd->ShowWindow(SW_SHOW);
    if (!m_bShowingTab) {
        CZynValueScope showing(m_bShowingTab, TRUE);
        ShowControlBar(bAnyVisible, bDelay, bActivate);
    }
    return TRUE;
}

BOOL CZynBaseTabbedBar::FloatTab(CWnd* pBar, int)
{
    int nTab = m_pTabWnd ? m_pTabWnd->GetTabFromHwnd(AfxGetSafeHwnd(pBar)) : -1;
    return nTab != -1 && m_pTabWnd->DetachTab(CZynBaseTabWnd::ByDoubleClick, nTab);
}

BOOL CZynBaseTabbedBar::DetachControlBar(CWnd* pBar, int nTab, int nMethod, BOOL bHide)
{
    if (!m_pTabWnd || !m_pTabWnd->GetTab(nTab))
        return FALSE;
    CString strText;
    pBar->GetWindowText(strText);
    if (strText.IsEmpty())
        pBar->SetWindowText(m_pTabWnd->GetTabLabel(nTab));

    CRect rectTabs;
    m_pTabWnd->GetWindowRect(rectTabs);
    HWND hWnd = m_hWnd, hBar = pBar->m_hWnd;
    {
        CZynValueScope keep(m_pTabWnd->m_bDestroyTabWnd, FALSE);
        m_pTabWnd->RemoveTab(nTab, TRUE);
        if (!::IsWindow(hWnd) || !::IsWindow(hBar))
            return FALSE;
    }
    if (nMethod == ZYN_DOCK_DRAG)
        m_pTabWnd->SendMessage(WM_LBUTTONUP); // its drag is over; the bar's own begins

    auto* pPane = DYNAMIC_DOWNCAST(CZynDockingControlBar, pBar);
    if (pPane)
        pPane->StoreRecentTabInfo();
    auto* pControlBar = DYNAMIC_DOWNCAST(CZynControlBar, pBar);
    if (!pControlBar)
        return FALSE;
    // On the tab window, but no tab, it would count as hidden, and what is hidden doesn't float.
    if (CFrameWnd* pDockSite = pControlBar->GetDockSiteFrameWnd())
        pControlBar->SetParent(pDockSite);
    pControlBar->ShowWindow(SW_SHOWNOACTIVATE);
    CRect rect = pControlBar->m_recentDockInfo.m_rectRecentFloat;
    if (nMethod == ZYN_DOCK_DRAG && m_bFloatAtTabSize) {
        rect = rectTabs;
        CZynMiniFrameWnd::AdjustRectForFrame(rect, pControlBar);
        CZynCommonTools::AdjustRectToWorkArea(rect, TRUE);
    }
    pControlBar->ShowWindow(SW_SHOWNA); // hidden bars don't float
    pControlBar->FloatControlBar(rect, nMethod, !bHide);
    return TRUE;
}

// --- As a pane

HICON CZynBaseTabbedBar::GetBarIcon(BOOL bLarge)
{
    if (HICON hIcon = CZynDockingControlBar::GetBarIcon(bLarge))
        return hIcon;
    auto* pActive = m_pTabWnd ? DYNAMIC_DOWNCAST(CZynBaseControlBar, m_pTabWnd->GetActiveWnd()) : nullptr;
    return pActive ? pActive->GetBarIcon(bLarge) : nullptr;
}

BOOL CZynBaseTabbedBar::FloatControlBar(CRect rect, int nMethod, BOOL bShow)
{
    BOOL bFloated = CZynDockingControlBar::FloatControlBar(rect, nMethod, bShow);
    CWnd* pActive = m_pTabWnd ? m_pTabWnd->GetActiveWnd() : nullptr;
    CZynMiniFrameWnd* pFrame = bFloated ? GetParentMiniFrame(TRUE) : nullptr;
    if (AfxGetSafeHwnd(pActive) && pFrame)
        if (LRESULT hIcon = pActive->SendMessage(WM_GETICON, ICON_SMALL))
            pFrame->SendMessage(WM_SETICON, ICON_SMALL, hIcon);
    return bFloated;
}

void CZynBaseTabbedBar::AdjustLayout()
{
    CZynDockingControlBar::AdjustLayout();
    if (AfxGetSafeHwnd(m_pTabWnd))
        m_pTabWnd->RecalcLayout();
}

void CZynBaseTabbedBar::GetMinSize(CSize& size) const
{
    auto* pActive =
        m_bSizeFollowsTab && m_pTabWnd ? DYNAMIC_DOWNCAST(CZynControlBar, m_pTabWnd->GetActiveWnd()) : nullptr;
    if (pActive)
        pActive->GetMinSize(size);
    else
        CZynDockingControlBar::GetMinSize(size);
}

void CZynBaseTabbedBar::StoreRecentDockInfo()
{
    CObList lstPanes;
    GetPaneList(lstPanes);
    for (POSITION pos = lstPanes.GetHeadPosition(); pos;)
        static_cast<CZynDockingControlBar*>(lstPanes.GetNext(pos))->StoreRecentTabInfo();
    CZynDockingControlBar::StoreRecentDockInfo();
}

BOOL CZynBaseTabbedBar::AdjustPaneLayout()
{
    BOOL bBorder = CZynDockingControlBar::AdjustPaneLayout();
    if (AfxGetSafeHwnd(m_pTabWnd))
        m_pTabWnd->RedrawWindow();
    return bBorder;
}

void CZynBaseTabbedBar::ActivateVisibleTab()
{
    int nTab = -1;
    if (m_pTabWnd->GetActiveTab() == -1 && m_pTabWnd->GetFirstVisibleTab(nTab))
        m_pTabWnd->SetActiveTab(nTab);
    m_pTabWnd->RecalcLayout();
    ShowControlBar(TRUE, FALSE, FALSE);
}

// The panes that may leave, out of their tabs and with captions again.
std::vector<CZynDockingControlBar*> CZynBaseTabbedBar::ReleaseDetachableTabs()
{
    std::vector<CZynDockingControlBar*> panes;
    for (int i = 0; i < GetTabsNum(); i++)
        if (m_pTabWnd->IsTabVisible(i) && m_pTabWnd->IsTabDetachable(i))
            if (auto* pPane = DYNAMIC_DOWNCAST(CZynDockingControlBar, GetTabBar(i, FALSE)))
                panes.push_back(pPane);
    CZynValueScope keep(m_pTabWnd->m_bDestroyTabWnd, FALSE);
    for (CZynDockingControlBar* pPane : panes) {
        pPane->StoreRecentTabInfo();
        m_pTabWnd->RemoveTab(m_pTabWnd->GetTabFromHwnd(pPane->m_hWnd), FALSE);
        pPane->EnableGripper(TRUE);
    }
    return panes;
}

BOOL CZynBaseTabbedBar::PerformDock(CZynBaseControlBar* pTarget, LPCRECT lpRect, int nMethod)
{
    if (nMethod != ZYN_DOCK_RECENT || !m_pTabWnd || !IsFloating() || m_recentDockInfo.GetRecentContainer(TRUE))
        return CZynDockingControlBar::PerformDock(pTarget, lpRect, nMethod);

    CObList lstPanes;
    GetPaneList(lstPanes);
    for (POSITION pos = lstPanes.GetHeadPosition(); pos;) {
        auto* pPane = static_cast<CZynDockingControlBar*>(lstPanes.GetNext(pos));
        if (m_pTabWnd->IsTabDetachable(m_pTabWnd->GetTabFromHwnd(pPane->m_hWnd)) &&
            !pPane->m_recentDockInfo.GetRecentContainer(TRUE))
            return CZynDockingControlBar::PerformDock(pTarget, lpRect, nMethod);
    }
    // Each pane knows where it was, this one doesn't: it fell together while it floated.
    HWND hWnd = m_hWnd;
    for (CZynDockingControlBar* pPane : ReleaseDetachableTabs())
        pPane->PerformDock(nullptr, nullptr, ZYN_DOCK_RECENT);
    if (!::IsWindow(hWnd))
        return FALSE;
    if (GetTabsNum() == 0) {
        DestroyWindow();
        return FALSE;
    }
    if (GetVisibleTabsNum() == 0)
        return FALSE;
    ActivateVisibleTab();
    return CZynDockingControlBar::PerformDock(pTarget, lpRect, nMethod);
}

CZynAutoHideToolBar* CZynBaseTabbedBar::SetAutoHideMode(BOOL bMode, DWORD dwAlignment, CZynAutoHideToolBar* pToolBar,
                                                        BOOL bUseTimer)
{
    CFrameWnd* pDockSite = GetDockSiteFrameWnd();
    if (!bMode || IsAutoHideMode() || !m_pTabWnd || !pDockSite)
        return CZynDockingControlBar::SetAutoHideMode(bMode, dwAlignment, pToolBar, bUseTimer);

    // Each pane gets a button of its own, and the strip remembers that they belong together.
    CZynValueScope keepSize(m_bSizeFollowsTab, FALSE);
    const HWND hWnd = m_hWnd, hActive = AfxGetSafeHwnd(m_pTabWnd->GetActiveWnd());
    CRect rect;
    GetWindowRect(rect);
    pDockSite->ScreenToClient(rect);
    ShowControlBar(FALSE, FALSE, FALSE);
    const std::vector<CZynDockingControlBar*> panes = ReleaseDetachableTabs();
    const BOOL bActiveLeft = std::ranges::any_of(panes, [&](auto* pPane) { return pPane->m_hWnd == hActive; });
    for (CZynDockingControlBar* pPane : panes) {
        pPane->SetParent(pDockSite);
        pPane->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE,
                            nullptr);
        const BOOL bActive = bActiveLeft ? pPane->m_hWnd == hActive : pPane == panes.back();
        pToolBar = pPane->SetAutoHideMode(TRUE, dwAlignment, nullptr, bUseTimer && bActive);
        if (!pToolBar)
            continue;
        pToolBar->m_bGroupStart = pPane == panes.front();
        pToolBar->m_bGroupEnd = pPane == panes.back();
        pToolBar->m_bGroupActive = bActive;
    }
    if (CZynDockBar* pDockBar = pToolBar ? pToolBar->GetParentDockBar() : nullptr)
        pDockBar->RepositionBars(CRect(0, 0, 0, 0));
    if (::IsWindow(hWnd) && GetVisibleTabsNum() > 0) {
        ActivateVisibleTab();
        return CZynDockingControlBar::SetAutoHideMode(bMode, dwAlignment, nullptr, bUseTimer);
    }
    return pToolBar;
}

// The active tab becomes a document, or each one that is seen.
void CZynBaseTabbedBar::OnMDITabbedChange(BOOL bTabbed)
{
    std::vector<HWND> panes;
    for (int i = 0; i < GetTabsNum(); i++)
        if (bTabbed ? i == m_pTabWnd->GetActiveTab() : m_pTabWnd->IsTabVisible(i))
            panes.push_back(AfxGetSafeHwnd(GetTabBar(i, FALSE)));
    HWND hWnd = m_hWnd;
    for (HWND hPane : panes)
        if (auto* pPane = DYNAMIC_DOWNCAST(CZynDockingControlBar, CWnd::FromHandlePermanent(hPane)))
            pPane->OnMDITabbedChange(bTabbed);
    if (::IsWindow(hWnd) && GetTabsNum() > 0 && GetVisibleTabsNum() == 0)
        ShowControlBar(FALSE, FALSE, FALSE);
}

// --- State

void CZynBaseTabbedBar::Serialize(CArchive& ar)
{
    CZynDockingControlBar::Serialize(ar);
    if (ar.IsStoring())
        ar << int(m_bAutoDestroy);
    else
        ar >> m_bAutoDestroy;
}

void CZynBaseTabbedBar::SerializeTabWnd(CArchive& ar)
{
    if (m_pTabWnd)
        m_pTabWnd->Serialize(ar);
}

void CZynBaseTabbedBar::ApplyRestoredTabInfo(BOOL bUseIds)
{
    if (m_pTabWnd)
        m_pTabWnd->ApplyRestoredState(bUseIds);
}

void CZynBaseTabbedBar::SaveTabInfo(CArchive& ar)
{
    if (!ar.IsStoring() || GetTabsNum() == 0)
        return;
    ar << GetTabsNum();
    for (int i = 0; i < GetTabsNum(); i++) {
        CWnd* pBar = GetTabBar(i, FALSE);
        ar << int(AfxGetSafeHwnd(pBar) ? pBar->GetDlgCtrlID() : -1);
    }
}

void CZynBaseTabbedBar::LoadTabInfo(CArchive& ar, CList<UINT, UINT>& lstIds)
{
    int nCount = 0, nId = 0;
    for (ar >> nCount; nCount > 0; nCount--) {
        ar >> nId;
        lstIds.AddTail(UINT(nId));
    }
}

BOOL CZynBaseTabbedBar::LoadState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    m_arTabIds.RemoveAll();
    for (int i = 0; i < GetTabsNum(); i++)
        if (CWnd* pBar = GetTabBar(i, FALSE))
            m_arTabIds.Add(UINT(pBar->GetDlgCtrlID()));
    CZynDockingControlBar::LoadState(lpszProfileName, nIndex, uiID);
    if (LoadsTabStates())
        for (int i = 0; i < GetTabsNum(); i++)
            if (auto* pBar = DYNAMIC_DOWNCAST(CZynBaseControlBar, GetTabBar(i, FALSE)))
                pBar->LoadState(lpszProfileName);
    return TRUE;
}

BOOL CZynBaseTabbedBar::SaveState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    if (!CZynDockingControlBar::SaveState(lpszProfileName, nIndex, uiID))
        return FALSE;
    for (int i = 0; i < GetTabsNum(); i++)
        if (auto* pBar = DYNAMIC_DOWNCAST(CZynBaseControlBar, GetTabBar(i, FALSE)))
            if (!pBar->SaveState(lpszProfileName))
                return FALSE;
    return TRUE;
}

// --- Messages

void CZynBaseTabbedBar::OnSize(UINT nType, int cx, int cy)
{
    CZynDockingControlBar::OnSize(nType, cx, cy);
    if (AfxGetSafeHwnd(m_pTabWnd))
        m_pTabWnd->SetWindowPos(nullptr, 0, 0, cx, cy, SWP_NOACTIVATE | SWP_NOREDRAW | SWP_NOZORDER);
}

void CZynBaseTabbedBar::OnNcDestroy()
{
    delete std::exchange(m_pTabWnd, nullptr);
    BOOL bDelete = m_bAutoDestroy;
    CZynDockingControlBar::OnNcDestroy();
    if (bDelete)
        delete this;
}

void CZynBaseTabbedBar::OnSetFocus(CWnd* pOldWnd)
{
    CZynDockingControlBar::OnSetFocus(pOldWnd);
    if (AfxGetSafeHwnd(m_pTabWnd))
        m_pTabWnd->SetFocus();
}

LRESULT CZynBaseTabbedBar::OnChangeActiveTab(WPARAM wParam, LPARAM)
{
    int nTab = int(wParam);
    CString strLabel = m_pTabWnd ? m_pTabWnd->GetTabLabel(nTab) : CString();
    if (m_bCaptionFollowsTab && !strLabel.IsEmpty()) {
        auto* pPane = DYNAMIC_DOWNCAST(CZynDockingControlBar, GetTabBar(nTab, FALSE));
        if (pPane && !pPane->GetTabLabel().IsEmpty())
            pPane->GetWindowText(strLabel); // the label is only for the tab
        SetWindowText(strLabel);
    }
    HWND hWnd = m_hWnd;
    OnActiveTabChanged(nTab);
    if (m_bSizeFollowsTab && ::IsWindow(hWnd)) {
        if (CZynMiniFrameWnd* pFrame = GetParentMiniFrame(TRUE))
            pFrame->AdjustLayout();
        else
            CZynCommonTools::RecalcFrameLayout(GetDockSiteManager());
    }
    return 0;
}
