// Windows, frames and monitors.

#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynContextMenuManager.h"
#include "drawing/ZynGdiPainter.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

namespace
{

CRect RectOfMonitor(HMONITOR hMonitor, BOOL bWorkArea)
{
    MONITORINFO info{};
    info.cbSize = sizeof info;
    if (GetMonitorInfoW(hMonitor, &info))
        return bWorkArea ? info.rcWork : info.rcMonitor;
    if (!bWorkArea)
        return CRect(0, 0, GetSystemMetrics(SM_CXFULLSCREEN), GetSystemMetrics(SM_CYFULLSCREEN));
    CRect rect;
    SystemParametersInfoW(SPI_GETWORKAREA, 0, &rect, 0);
    return rect;
}

CRect GetPrimaryWorkArea()
{
    CRect rect;
    SystemParametersInfoW(SPI_GETWORKAREA, 0, &rect, 0);
    return rect;
}

void EnableSystemCommand(CMenu& menu, UINT nCommand, bool bEnable)
{
    menu.EnableMenuItem(nCommand, MF_BYCOMMAND | (bEnable ? MF_ENABLED : MF_DISABLED | MF_GRAYED));
}

void RedrawTree(HWND hwnd, UINT nFlags)
{
    if (!IsWindowVisible(hwnd))
        return;
    RedrawWindow(hwnd, nullptr, nullptr, nFlags);
    // Painting may destroy windows, so the children are gathered before.
    std::vector<HWND> children;
    for (HWND hwndChild = GetWindow(hwnd, GW_CHILD); hwndChild; hwndChild = GetWindow(hwndChild, GW_HWNDNEXT))
        children.push_back(hwndChild);
    for (HWND hwndChild : children)
        if (IsWindow(hwndChild))
            RedrawTree(hwndChild, nFlags);
}

}

CSize CZynCommonTools::GetFrameBorderSize(const CWnd* pWnd)
{
    if (!IsWindow(AfxGetSafeHwnd(pWnd)))
        return CSize(0, 0);
    DWORD dwStyle = pWnd->GetStyle();
    // A dialog that draws its caption itself has given up WS_CAPTION, not its frame.
    if (CZynDialogSupport* pSupport = GetDialogSupport(const_cast<CWnd*>(pWnd));
        pSupport && IsOfClass(pWnd, {"CZynDialog", "CZynPropertySheet"}) && (dwStyle & WS_CHILD) == 0)
        dwStyle |= WS_CAPTION;
    if (IsOfClass(pWnd, "CZynMDIChildWnd"))
        dwStyle &= ~WS_CHILD;
    return CalcFrameBorderSize(dwStyle, GetDpiForWindow(pWnd));
}

CSize CZynCommonTools::CalcFrameBorderSize(DWORD dwStyle, UINT nDpi)
{
    const auto metric = [nDpi](int nIndex) { return GetSystemMetricsForDpi(nIndex, nDpi); };
    const CSize sizeDialogFrame(metric(SM_CXDLGFRAME), metric(SM_CYDLGFRAME));
    const bool bCaption = (dwStyle & WS_CAPTION) != 0;
    if ((dwStyle & WS_THICKFRAME) == 0)
        return bCaption || (dwStyle & (WS_BORDER | DS_MODALFRAME)) ? sizeDialogFrame : CSize(0, 0);
    if (dwStyle & (WS_CHILD | WS_MINIMIZE))
        return sizeDialogFrame;

    CSize size(metric(SM_CXFRAME), metric(SM_CYFRAME));
    if (!bCaption)
        size -= CSize(metric(SM_CXBORDER), metric(SM_CYBORDER));
    if (size.cx != 0 && size.cy != 0) {
        int nPadding = metric(SM_CXPADDEDBORDER);
        size += CSize(nPadding, nPadding);
    }
    return size;
}

CSize CZynCommonTools::GetCaptionButtonSize(const CWnd* pWnd, UINT nSysCommand)
{
    NONCLIENTMETRICS ncm;
    GetDpiMetrics(pWnd)->GetNonClientMetrics(ncm);
    CSize size(ncm.iCaptionWidth, ncm.iCaptionHeight);
    HWND hwnd = AfxGetSafeHwnd(pWnd);
    if (!SystemInfo().m_bVistaOrLater || !IsWindow(hwnd))
        return size;

    enum { MinimizeButton = 2, MaximizeButton = 3, CloseButton = 5 };
    TITLEBARINFOEX info{};
    info.cbSize = sizeof info;
    SendMessageW(hwnd, WM_GETTITLEBARINFOEX, 0, LPARAM(&info));
    CRect rectButton(info.rgrect[nSysCommand == SC_MINIMIZE   ? MinimizeButton
                                 : nSysCommand == SC_MAXIMIZE ? MaximizeButton
                                                              : CloseButton]);
    if (!rectButton.IsRectEmpty())
        size = rectButton.Size();

    // The window manager may draw the buttons smaller than the title bar tells.
    constexpr DWORD NcRenderingEnabled = 1, CaptionButtonBounds = 5;
    BOOL bRendering = FALSE;
    if (SystemInfo().m_bIsWindows10OrLater && CZynVisualManager::GetInstance()->IsDwmCompositionUsed() &&
        SystemInfo().DwmGetWindowAttribute(hwnd, NcRenderingEnabled, &bRendering, sizeof bRendering) && bRendering) {
        CRect rectBounds;
        if (SystemInfo().DwmGetWindowAttribute(hwnd, CaptionButtonBounds, &rectBounds, sizeof rectBounds)) {
            if (rectBounds.Width() > 0)
                size.cx = std::min<LONG>(size.cx, rectBounds.Width());
            if (rectBounds.Height() > 0)
                size.cy = std::min<LONG>(size.cy, rectBounds.Height());
        }
    }
    return size;
}

CSize CZynCommonTools::GetFrameCaptionButtonSize(const CWnd* pWnd)
{
    const CZynSystemInfo& info = SystemInfo();
    NONCLIENTMETRICS ncm;
    if (!info.IsHighContrastMode() && info.m_bIsWindows8OrLater && GetDpiMetrics(pWnd)->GetNonClientMetrics(ncm) &&
        ncm.iCaptionWidth > 0 && ncm.iCaptionHeight > 0)
        return CSize(info.m_bIsWindows10OrLater ? ScaleByDpi(47, pWnd) : ncm.iCaptionWidth, ncm.iCaptionHeight);
    return CSize(GetSystemMetricsForWindow(pWnd, SM_CXMENUSIZE) + ScaleByDpi(8, pWnd),
                 GetSystemMetricsForWindow(pWnd, SM_CYMENUSIZE));
}

CRect CZynCommonTools::GetMonitorRectFromWindow(const CWnd* pWnd, BOOL bWorkArea)
{
    return RectOfMonitor(MonitorFromWindow(AfxGetSafeHwnd(pWnd), MONITOR_DEFAULTTONEAREST), bWorkArea);
}

CRect CZynCommonTools::GetMonitorRectFromPoint(POINT point, BOOL bWorkArea)
{
    return RectOfMonitor(MonitorFromPoint(point, MONITOR_DEFAULTTONEAREST), bWorkArea);
}

CRect CZynCommonTools::GetMonitorRectFromRect(const RECT& rect, BOOL bWorkArea)
{
    return RectOfMonitor(MonitorFromRect(&rect, MONITOR_DEFAULTTONEAREST), bWorkArea);
}

// Window placements count from the work area's corner, rectangles of windows from the screen's.
void CZynCommonTools::AdjustRectToWorkArea(CRect& rect, BOOL bFromScreen)
{
    const CPoint ptWorkArea = GetPrimaryWorkArea().TopLeft();
    if (!bFromScreen) {
        rect.OffsetRect(ptWorkArea);
        return;
    }
    rect.OffsetRect(-ptWorkArea.x, -ptWorkArea.y);
    const CRect rectMonitor = GetMonitorRectFromRect(rect);
    if (!CRect().IntersectRect(rect, rectMonitor))
        rect.MoveToXY(rectMonitor.TopLeft());
}

BOOL CZynCommonTools::IsWindowRTL(const CWnd* pWnd)
{
    return IsWindow(AfxGetSafeHwnd(pWnd)) && (pWnd->GetExStyle() & (WS_EX_LAYOUTRTL | WS_EX_RTLREADING)) != 0;
}

int CZynCommonTools::GetBorderType(const CWnd* pWnd)
{
    if (!IsWindow(AfxGetSafeHwnd(pWnd)))
        return 0;
    if (pWnd->GetExStyle() & WS_EX_STATICEDGE)
        return 1;
    return (pWnd->GetExStyle() & WS_EX_CLIENTEDGE) || (pWnd->GetStyle() & WS_BORDER) ? 2 : 0;
}

BOOL CZynCommonTools::IsWindowClass(const CWnd* pWnd, LPCWSTR lpszClass, LPCWSTR lpszOtherClass)
{
    WCHAR szClass[256] = {};
    if (!GetClassNameW(AfxGetSafeHwnd(pWnd), szClass, 256))
        return FALSE;
    CString strClass(szClass);
    return (lpszClass && strClass.CompareNoCase(lpszClass) == 0) ||
           (lpszOtherClass && strClass.CompareNoCase(lpszOtherClass) == 0);
}

BOOL CZynCommonTools::IsFocusCueVisible(const CWnd* pWnd)
{
    HWND hwnd = AfxGetSafeHwnd(pWnd);
    if (!hwnd || GetFocus() != hwnd)
        return FALSE;
    return !SystemInfo().m_bIsWindows10OrLater || (SendMessageW(hwnd, WM_QUERYUISTATE, 0, 0) & UISF_HIDEFOCUS) == 0;
}

BOOL CZynCommonTools::RedrawWindowTree(CWnd* pWnd, UINT nFlags, BOOL bChildren)
{
    HWND hwnd = AfxGetSafeHwnd(pWnd);
    if (!hwnd || !IsWindowVisible(hwnd))
        return FALSE;
    if (!bChildren)
        return RedrawWindow(hwnd, nullptr, nullptr, nFlags);
    RedrawTree(hwnd, nFlags);
    return FALSE;
}

void CZynCommonTools::SetDropShadow(CWnd* pWnd, BOOL bOn)
{
    HWND hwnd = AfxGetSafeHwnd(pWnd);
    if (!SystemInfo().m_bVistaOrLater || !IsWindow(hwnd))
        return;
    const ULONG_PTR nStyle = GetClassLongPtrW(hwnd, GCL_STYLE);
    if (((nStyle & CS_DROPSHADOW) != 0) == (bOn != FALSE))
        return;
    SetClassLongPtrW(hwnd, GCL_STYLE, LONG_PTR(nStyle ^ CS_DROPSHADOW));
    if (!IsWindowVisible(hwnd))
        return;

    // The shadow comes and goes only when the window is shown.
    const int nShow = IsZoomed(hwnd) ? SW_SHOWMAXIMIZED : IsIconic(hwnd) ? SW_SHOWMINIMIZED : SW_SHOW;
    ShowWindow(hwnd, SW_HIDE);
    ShowWindow(hwnd, nShow);
    SetWindowPos(hwnd, nullptr, 0, 0, 0, 0, SWP_FRAMECHANGED | SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    if (hwnd == AfxGetSafeHwnd(AfxGetMainWnd()))
        BringWindowToTop(hwnd);
}

void CZynCommonTools::RemoveSizingCommands(CWnd* pWnd)
{
    if (!IsWindow(AfxGetSafeHwnd(pWnd)))
        return;
    pWnd->ModifyStyle(WS_MAXIMIZEBOX | WS_MINIMIZEBOX, 0);
    CMenu* pMenu = pWnd->GetSystemMenu(FALSE);
    if (!pMenu)
        return;
    for (UINT nCommand : {SC_SIZE, SC_MINIMIZE, SC_MAXIMIZE, SC_RESTORE})
        pMenu->DeleteMenu(nCommand, MF_BYCOMMAND);
    if (pMenu->GetMenuItemCount() > 1 && (pMenu->GetMenuState(1, MF_BYPOSITION) & MF_SEPARATOR))
        pMenu->DeleteMenu(1, MF_BYPOSITION);
}

BOOL CZynCommonTools::ShowFrameSystemMenu(CWnd* pBar, int x, int y, BOOL bLibraryMenu)
{
    CWnd* pFrame = IsWindow(AfxGetSafeHwnd(pBar)) ? pBar->GetParent() : nullptr;
    CMenu* pMenu = pFrame ? pFrame->GetSystemMenu(FALSE) : nullptr;
    if (!pMenu)
        return FALSE;
    pMenu->SetDefaultItem(SC_CLOSE);
    const bool bZoomed = pFrame->IsZoomed();
    const DWORD dwStyle = pFrame->GetStyle();
    EnableSystemCommand(*pMenu, SC_RESTORE, bZoomed);
    EnableSystemCommand(*pMenu, SC_MOVE, !bZoomed);
    EnableSystemCommand(*pMenu, SC_MAXIMIZE, !bZoomed);
    EnableSystemCommand(*pMenu, SC_SIZE, !bZoomed && (dwStyle & WS_THICKFRAME) != 0);
    if ((dwStyle & WS_MAXIMIZEBOX) == 0) {
        pMenu->DeleteMenu(SC_RESTORE, MF_BYCOMMAND);
        pMenu->DeleteMenu(SC_MAXIMIZE, MF_BYCOMMAND);
    }
    if ((dwStyle & WS_MINIMIZEBOX) == 0)
        pMenu->DeleteMenu(SC_MINIMIZE, MF_BYCOMMAND);

    HWND hwndFrame = pFrame->m_hWnd;
    CZynContextMenuManager* pMenus = bLibraryMenu ? GetContextMenuManager() : nullptr;
    const UINT nCommand = pMenus ? pMenus->TrackPopupMenu(pMenu->m_hMenu, x, y, pBar)
                                 : UINT(pMenu->TrackPopupMenu(TPM_RETURNCMD, x, y, pBar));
    if (nCommand && IsWindow(hwndFrame))
        SendMessageW(hwndFrame, WM_SYSCOMMAND, nCommand, 0);
    return TRUE;
}

BOOL CZynCommonTools::UpdateClassBackground(CWnd* pWnd)
{
    HWND hwnd = AfxGetSafeHwnd(pWnd);
    if (!SystemInfo().m_bDarkClassBackground || !IsWindow(hwnd) || !GetClassLongPtrW(hwnd, GCLP_HBRBACKGROUND))
        return FALSE;
    const int nBrush = CZynGdiPainter::IsDarkColor(SystemInfo().m_clrBtnFace) ? BLACK_BRUSH : WHITE_BRUSH;
    SetClassLongPtrW(hwnd, GCLP_HBRBACKGROUND, LONG_PTR(GetStockObject(nBrush)));
    return TRUE;
}

BOOL CZynCommonTools::EnableMainWindow(CWnd* pWnd, BOOL bEnable, CWnd* pKeepEnabled)
{
    CWnd* pMainWnd = AfxGetMainWnd();
    CWnd* pParent = IsWindow(AfxGetSafeHwnd(pWnd)) ? pWnd->GetParent() : nullptr;
    if (!IsWindow(AfxGetSafeHwnd(pMainWnd)) || (pParent && pParent->IsKindOf(RUNTIME_CLASS(CDialog))))
        return FALSE;
    pMainWnd->EnableWindow(bEnable);
    if (!bEnable && IsWindow(AfxGetSafeHwnd(pKeepEnabled)))
        pKeepEnabled->EnableWindow(TRUE);
    return TRUE;
}

BOOL CZynCommonTools::IsInActivePopupMenu(const CWnd* pWnd)
{
    CZynPopupMenu* pActive = CZynPopupMenu::GetActiveMenu();
    if (!pActive || !IsWindow(AfxGetSafeHwnd(pWnd)))
        return FALSE;
    for (HWND hwnd = GetParent(pWnd->m_hWnd); hwnd; hwnd = GetParent(hwnd))
        if (hwnd == pActive->m_hWnd)
            return TRUE;
    return FALSE;
}

// Only frames that mark their focused view have a state to tell, and there are none of them yet.
BOOL CZynCommonTools::IsFocusedViewHighlighted(const CWnd*, BOOL*)
{
    return FALSE;
}
