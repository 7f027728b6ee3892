#include "demo/MainFrame.h"

#include "core/ZynCommonTools.h"
#include "core/ZynWorkspace.h"
#include "theme/WindowLists.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CMainFrame, CFrameWnd)

BEGIN_MESSAGE_MAP(CMainFrame, CFrameWnd)
ON_WM_CLOSE()
ON_WM_SYSCOLORCHANGE()
ON_WM_SETTINGCHANGE()
END_MESSAGE_MAP()

BOOL CMainFrame::PreCreateWindow(CREATESTRUCT& cs)
{
    if (!CFrameWnd::PreCreateWindow(cs))
        return FALSE;
    // The first time, before there is a place to come back to.
    CRect area = CZynCommonTools::GetMonitorRectFromPoint(CPoint(0, 0));
    cs.cx = std::min(area.Width(), CZynCommonTools::ScaleByDpi(1000, nullptr));
    cs.cy = std::min(area.Height(), CZynCommonTools::ScaleByDpi(680, nullptr));
    cs.x = area.left + (area.Width() - cs.cx) / 2;
    cs.y = area.top + (area.Height() - cs.cy) / 3;
    return TRUE;
}

BOOL CMainFrame::LoadFrame(UINT nIDResource, DWORD dwDefaultStyle, CWnd* pParentWnd, CCreateContext* pContext)
{
    if (!CFrameWnd::LoadFrame(nIDResource, dwDefaultStyle, pParentWnd, pContext))
        return FALSE;
    WindowLists::Add(WindowLists::Frame, m_hWnd);
    GetWorkspace()->LoadState(nullptr, &m_support);
    return TRUE;
}

void CMainFrame::OnClose()
{
    GetWorkspace()->OnClosingMainFrame(&m_support);
    CFrameWnd::OnClose();
}

void CMainFrame::OnSysColorChange()
{
    CFrameWnd::OnSysColorChange();
    SystemInfo().UpdateSysColors();
    CZynVisualManager::GetInstance()->SetupColors();
    CZynVisualManager::RedrawAllWindows(TRUE);
}

void CMainFrame::OnSettingChange(UINT uFlags, LPCTSTR lpszSection)
{
    CFrameWnd::OnSettingChange(uFlags, lpszSection);
    SystemInfo().OnSettingChange(lpszSection, this);
}
