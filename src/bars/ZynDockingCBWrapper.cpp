#include "bars/ZynDockingCBWrapper.h"

#include "core/ZynRegistry.h"

IMPLEMENT_SERIAL(CZynDockingCBWrapper, CZynDockingControlBar, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynDockingCBWrapper, CZynDockingControlBar)
ON_WM_SIZE()
END_MESSAGE_MAP()

BOOL CZynDockingCBWrapper::SetWrappedWindow(CWnd* pWnd)
{
    pWnd->SetParent(this);
    m_pWrappedWnd = pWnd;
    auto* pBar = DYNAMIC_DOWNCAST(CZynBaseControlBar, pWnd);
    EnableDocking(pBar ? pBar->GetEnabledAlignment() : m_dwEnabledAlignmentInitial);
    if (pBar) {
        m_bRecentVisible = pBar->GetRecentVisibleState();
        SetRestoredFromRegistry(pBar->IsRestoredFromRegistry());
    }
    if (auto* pControlBar = DYNAMIC_DOWNCAST(CZynControlBar, pWnd))
        m_recentDockInfo.m_docked.m_rect = pControlBar->m_recentDockInfo.GetRecentRect(TRUE);
    CRect rect;
    GetClientRect(rect);
    OnSize(SIZE_RESTORED, rect.Width(), rect.Height());
    return TRUE;
}

void CZynDockingCBWrapper::OnSize(UINT nType, int cx, int cy)
{
    CZynDockingControlBar::OnSize(nType, cx, cy);
    if (AfxGetSafeHwnd(m_pWrappedWnd))
        m_pWrappedWnd->SetWindowPos(nullptr, 0, 0, cx, cy, SWP_NOACTIVATE | SWP_NOZORDER);
}

BOOL CZynDockingCBWrapper::LoadState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (!registry.Open(GetStateKey(ZYN_CONTROL_BARS_SECTION, u"ZynDockingCBWrapper", lpszProfileName, nIndex, uiID)))
        return FALSE;
    CString strName;
    if (registry.Read(u"BarName", strName) && !strName.IsEmpty())
        SetWindowText(strName);
    return CZynDockingControlBar::LoadState(lpszProfileName, nIndex, uiID);
}

BOOL CZynDockingCBWrapper::SaveState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry();
    CString strName;
    GetWindowText(strName);
    BOOL bSaved = registry.CreateKey(
                      GetStateKey(ZYN_CONTROL_BARS_SECTION, u"ZynDockingCBWrapper", lpszProfileName, nIndex, uiID)) &&
                  registry.Write(u"BarName", LPCTSTR(strName));
    return CZynDockingControlBar::SaveState(lpszProfileName, nIndex, uiID) && bSaved;
}

void CZynDockingCBWrapper::PostNcDestroy()
{
    CZynDockingControlBar::PostNcDestroy();
    if (m_bAutoDelete)
        delete this;
}
