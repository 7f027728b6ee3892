#include "bars/ZynBaseTabbedBar.h"

IMPLEMENT_DYNAMIC(CZynBaseTabbedBar, CZynDockingControlBar)

BEGIN_MESSAGE_MAP(CZynBaseTabbedBar, CZynDockingControlBar)
END_MESSAGE_MAP()

CZynBaseTabbedBar::CZynBaseTabbedBar(BOOL bAutoDestroy) : m_bAutoDestroy(bAutoDestroy)
{
    EnableDocking(CBRS_ALIGN_ANY);
}

CZynBaseTabbedBar::~CZynBaseTabbedBar() = default;

int CZynBaseTabbedBar::GetTabsNum() const
{
    return {};
}

int CZynBaseTabbedBar::GetVisibleTabsNum() const
{
    return {};
}

BOOL CZynBaseTabbedBar::AddTab(CWnd* pBar, BOOL bVisible, BOOL bSetActive, BOOL bDetachable)
{
    return {};
}

BOOL CZynBaseTabbedBar::DetachControlBar(CWnd* pBar, int nTab, int nMethod, BOOL bHide)
{
    return {};
}

BOOL CZynBaseTabbedBar::FloatTab(CWnd* pBar, int nTab)
{
    return {};
}

BOOL CZynBaseTabbedBar::RemoveControlBar(CWnd* pBar)
{
    return {};
}

BOOL CZynBaseTabbedBar::ShowTab(CWnd* pBar, BOOL bShow, BOOL bDelay, BOOL bActivate)
{
    return {};
}

CWnd* CZynBaseTabbedBar::FindTabBarById(UINT nID) const
{
    return {};
}

CWnd* CZynBaseTabbedBar::GetTabBar(int nTab, BOOL bUnwrap) const
{
    return {};
}

CWnd* CZynBaseTabbedBar::GetFirstVisibleTab(int& nTab) const
{
    return {};
}

void CZynBaseTabbedBar::ApplyRestoredTabInfo(BOOL bUseIds) {}

void CZynBaseTabbedBar::SerializeTabWnd(CArchive& ar) {}

void CZynBaseTabbedBar::SaveTabInfo(CArchive& ar) {}

void CZynBaseTabbedBar::LoadTabInfo(CArchive& ar, CList<UINT, UINT>& lstIds) {}

void CZynBaseTabbedBar::GetPaneList(CObList& lstPanes, const CRuntimeClass* pClass) const {}

HICON CZynBaseTabbedBar::GetBarIcon(BOOL bLarge)
{
    return {};
}

BOOL CZynBaseTabbedBar::FloatControlBar(CRect rect, int nMethod, BOOL bShow)
{
    return {};
}

void CZynBaseTabbedBar::AdjustLayout() {}

BOOL CZynBaseTabbedBar::LoadState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    return {};
}

BOOL CZynBaseTabbedBar::SaveState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    return {};
}

void CZynBaseTabbedBar::GetMinSize(CSize& size) const {}

void CZynBaseTabbedBar::OnMDITabbedChange(BOOL bTabbed) {}

BOOL CZynBaseTabbedBar::PerformDock(CZynBaseControlBar* pTarget, LPCRECT lpRect, int nMethod)
{
    return {};
}

void CZynBaseTabbedBar::StoreRecentDockInfo() {}

CZynAutoHideToolBar* CZynBaseTabbedBar::SetAutoHideMode(BOOL bMode, DWORD dwAlignment, CZynAutoHideToolBar* pToolBar,
                                                        BOOL bUseTimer)
{
    return {};
}

BOOL CZynBaseTabbedBar::AdjustPaneLayout()
{
    return {};
}

void CZynBaseTabbedBar::Serialize(CArchive& ar) {}

void CZynBaseTabbedBar::OnSize(UINT nType, int cx, int cy) {}

void CZynBaseTabbedBar::OnNcDestroy() {}

void CZynBaseTabbedBar::OnSetFocus(CWnd* pOldWnd) {}

LRESULT CZynBaseTabbedBar::OnChangeActiveTab(WPARAM wParam, LPARAM lParam)
{
    return {};
}
