#include "bars/ZynDockingCBWrapper.h"

IMPLEMENT_SERIAL(CZynDockingCBWrapper, CZynDockingControlBar, VERSIONABLE_SCHEMA | 1)

BEGIN_MESSAGE_MAP(CZynDockingCBWrapper, CZynDockingControlBar)
END_MESSAGE_MAP()

BOOL CZynDockingCBWrapper::LoadState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    return {};
}

BOOL CZynDockingCBWrapper::SaveState(LPCTSTR lpszProfileName, int nIndex, UINT uiID)
{
    return {};
}

void CZynDockingCBWrapper::OnSize(UINT nType, int cx, int cy) {}

BOOL CZynDockingCBWrapper::SetWrappedWindow(CWnd* pWnd)
{
    return {};
}
