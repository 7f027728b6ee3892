#include "bars/ZynDockingCBWrapper.h"

IMPLEMENT_SERIAL(CZynDockingCBWrapper, CZynDockingControlBar, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynDockingCBWrapper, CZynDockingControlBar)
    ON_WM_SIZE()
END_MESSAGE_MAP()

BOOL CZynDockingCBWrapper::SetWrappedWindow(CWnd* pWnd)
{
    pWnd->SetParent(this);
    m_pWrappedWnd = pWnd;
    auto* pBar = DYNAMIC_DOWNCAST(CZynBaseControlBar, pWnd);
    if (!pBar) {
        EnableDocking(m_dwEnabledAlignmentInitial);
        return TRUE;
    }
    EnableDocking(pBar->GetEnabledAlignment());
    m_bRecentVisible = pBar->GetRecentVisibleState();
    SetRestoredFromRegistry(pBar->IsRestoredFromRegistry());
    if (auto* pControlBar = DYNAMIC_DOWNCAST(CZynControlBar, pWnd))
        m_rectRecentDockedRead = pControlBar->m_rectRecentDockedRead;
    return TRUE;
}

BOOL CZynDockingCBWrapper::LoadState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    return {};
}

BOOL CZynDockingCBWrapper::SaveState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    return {};
}

void CZynDockingCBWrapper::OnSize(UINT nType, int cx, int cy)
{
    CZynDockingControlBar::OnSize(nType, cx, cy);
    if (m_pWrappedWnd->GetSafeHwnd())
        ::SetWindowPos(m_pWrappedWnd->m_hWnd, nullptr, 0, 0, cx, cy, SWP_NOACTIVATE | SWP_NOZORDER);
}

void CZynDockingCBWrapper::PostNcDestroy()
{
    CZynDockingControlBar::PostNcDestroy();
    if (m_bAutoDelete)
        delete this;
}
