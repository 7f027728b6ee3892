// Windows, frames and monitors.

#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynThemeAnswers.h"
#include "drawing/ZynGdiPainter.h"

namespace
{

// If the monitor cannot be asked, for example because its handle is no longer valid, the primary
// monitor's measures are used.
CRect RectOfMonitor(HMONITOR monitor, BOOL workArea)
{
    MONITORINFO info{};
    info.cbSize = sizeof info;
    if (GetMonitorInfoW(monitor, &info))
        return workArea ? info.rcWork : info.rcMonitor;
    if (!workArea)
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

// Paints a window before its children. A hidden window ends its branch, and a child destroyed
// meanwhile is skipped.
void RedrawTree(HWND hwnd, UINT flags)
{
    if (!IsWindowVisible(hwnd))
        return;
    RedrawWindow(hwnd, nullptr, nullptr, flags);
    // Painting may destroy windows, so the children are gathered before.
    std::vector<HWND> children;
    for (HWND hwndChild = GetWindow(hwnd, GW_CHILD); hwndChild; hwndChild = GetWindow(hwndChild, GW_HWNDNEXT))
        children.push_back(hwndChild);
    for (HWND hwndChild : children)
        if (IsWindow(hwndChild))
            RedrawTree(hwndChild, flags);
}

}

CSize CZynCommonTools::GetFrameBorderSize(const CWnd* window)
{
    if (!IsWindow(AfxGetSafeHwnd(window)))
        return CSize(0, 0);
    DWORD style = window->GetStyle();
    // A dialog that draws its caption itself has given up WS_CAPTION, not its frame.
    if (CZynDialogSupport* support = GetDialogSupport(const_cast<CWnd*>(window));
        support && IsOfClass(window, {"CZynDialog", "CZynPropertySheet"}) && (style & WS_CHILD) == 0)
        style |= WS_CAPTION;
    // CalcFrameBorderSize gives child windows only the thin dialog frame. An MDI child shows a
    // full sizing frame, so it must not count as a child there.
    if (IsOfClass(window, "CZynMDIChildWnd"))
        style &= ~WS_CHILD;
    return CalcFrameBorderSize(style, GetDpiForWindow(window));
}

// Windows that cannot be sized get the dialog frame or none; children and minimized windows get
// the dialog frame even if they can be sized. The others get frame plus padding: 4 and 4 make 8,
// or 7 where the missing caption takes off a border of 1.
CSize CZynCommonTools::CalcFrameBorderSize(DWORD style, UINT dpi)
{
    const auto metric = [dpi](int index) { return GetSystemMetricsForDpi(index, dpi); };
    const CSize dialogFrameSize(metric(SM_CXDLGFRAME), metric(SM_CYDLGFRAME));
    const bool caption = (style & WS_CAPTION) != 0;
    if ((style & WS_THICKFRAME) == 0)
        return caption || (style & (WS_BORDER | DS_MODALFRAME)) ? dialogFrameSize : CSize(0, 0);
    if (style & (WS_CHILD | WS_MINIMIZE))
        return dialogFrameSize;

    CSize size(metric(SM_CXFRAME), metric(SM_CYFRAME));
    if (!caption)
        size -= CSize(metric(SM_CXBORDER), metric(SM_CYBORDER));
    if (size.cx != 0 && size.cy != 0) {
        int padding = metric(SM_CXPADDEDBORDER);
        size += CSize(padding, padding);
    }
    return size;
}

// Starts from the user's metrics for a caption button and refines them by what the window itself
// reports. Without a window, or before Vista, the metrics are the answer.
CSize CZynCommonTools::GetCaptionButtonSize(const CWnd* window, UINT sysCommand)
{
    NONCLIENTMETRICS ncm;
    GetDpiMetrics(window)->GetNonClientMetrics(ncm);
    CSize size(ncm.iCaptionWidth, ncm.iCaptionHeight);
    HWND hwnd = AfxGetSafeHwnd(window);
    if (!SystemInfo().m_bVistaOrLater || !IsWindow(hwnd))
        return size;

    enum { MinimizeButton = 2, MaximizeButton = 3, CloseButton = 5 };
    TITLEBARINFOEX info{};
    info.cbSize = sizeof info;
    SendMessageW(hwnd, WM_GETTITLEBARINFOEX, 0, LPARAM(&info));
    // Commands other than minimize and maximize get the close button.
    CRect buttonRect(info.rgrect[sysCommand == SC_MINIMIZE   ? MinimizeButton
                                 : sysCommand == SC_MAXIMIZE ? MaximizeButton
                                                             : CloseButton]);
    if (!buttonRect.IsRectEmpty())
        size = buttonRect.Size();

    // The window manager may draw the buttons smaller than the title bar tells.
    constexpr DWORD NcRenderingEnabled = 1, CaptionButtonBounds = 5;
    BOOL rendering = FALSE;
    if (SystemInfo().m_bIsWindows10OrLater && CZynThemeAnswers::Current().IsDwmCompositionUsed() &&
        SystemInfo().DwmGetWindowAttribute(hwnd, NcRenderingEnabled, &rendering, sizeof rendering) && rendering) {
        CRect boundsRect;
        if (SystemInfo().DwmGetWindowAttribute(hwnd, CaptionButtonBounds, &boundsRect, sizeof boundsRect)) {
            // The bounds can only make the size smaller, and an extent of 0 is ignored because it
            // would leave no button.
            if (boundsRect.Width() > 0)
                size.cx = std::min<LONG>(size.cx, boundsRect.Width());
            if (boundsRect.Height() > 0)
                size.cy = std::min<LONG>(size.cy, boundsRect.Height());
        }
    }
    return size;
}

// High contrast, systems before Windows 8 and metrics without a usable size fall through to the
// menu button's size, widened by a scaled 8. Windows 10 takes a fixed width of 47, scaled, and
// only the height from the metrics.
CSize CZynCommonTools::GetFrameCaptionButtonSize(const CWnd* window)
{
    const CZynSystemInfo& info = SystemInfo();
    NONCLIENTMETRICS ncm;
    if (!info.IsHighContrastMode() && info.m_bIsWindows8OrLater && GetDpiMetrics(window)->GetNonClientMetrics(ncm) &&
        ncm.iCaptionWidth > 0 && ncm.iCaptionHeight > 0)
        return CSize(info.m_bIsWindows10OrLater ? ScaleByDpi(47, window) : ncm.iCaptionWidth, ncm.iCaptionHeight);
    return CSize(GetSystemMetricsForWindow(window, SM_CXMENUSIZE) + ScaleByDpi(8, window),
                 GetSystemMetricsForWindow(window, SM_CYMENUSIZE));
}

// MONITOR_DEFAULTTONEAREST makes a window beyond the edge of the screens count for the closest
// monitor; the two variants below do the same.
CRect CZynCommonTools::GetMonitorRectFromWindow(const CWnd* window, BOOL workArea)
{
    return RectOfMonitor(MonitorFromWindow(AfxGetSafeHwnd(window), MONITOR_DEFAULTTONEAREST), workArea);
}

CRect CZynCommonTools::GetMonitorRectFromPoint(POINT point, BOOL workArea)
{
    return RectOfMonitor(MonitorFromPoint(point, MONITOR_DEFAULTTONEAREST), workArea);
}

CRect CZynCommonTools::GetMonitorRectFromRect(const RECT& rect, BOOL workArea)
{
    return RectOfMonitor(MonitorFromRect(&rect, MONITOR_DEFAULTTONEAREST), workArea);
}

// Window placements count from the work area's corner, rectangles of windows from the screen's.
void CZynCommonTools::AdjustRectToWorkArea(CRect& rect, BOOL fromScreen)
{
    // With a taskbar 40 high at the top, the corner is (0, 40): a placement at (100, 100) is at
    // (100, 140) on the screen, and fromScreen takes the 40 off again.
    const CPoint workAreaPoint = GetPrimaryWorkArea().TopLeft();
    if (!fromScreen) {
        rect.OffsetRect(workAreaPoint);
        return;
    }
    rect.OffsetRect(-workAreaPoint.x, -workAreaPoint.y);
    const CRect monitorRect = GetMonitorRectFromRect(rect);
    // A rectangle that misses even the nearest monitor moves to that monitor's corner and keeps
    // its size, so that the window can be reached.
    if (!CRect().IntersectRect(rect, monitorRect))
        rect.MoveToXY(monitorRect.TopLeft());
}

BOOL CZynCommonTools::IsWindowRTL(const CWnd* window)
{
    return IsWindow(AfxGetSafeHwnd(window)) && (window->GetExStyle() & (WS_EX_LAYOUTRTL | WS_EX_RTLREADING)) != 0;
}

int CZynCommonTools::GetBorderType(const CWnd* window)
{
    if (!IsWindow(AfxGetSafeHwnd(window)))
        return 0;
    // The static edge is asked first and wins if a window has both edges; a client edge and a
    // plain border give the same 2.
    if (window->GetExStyle() & WS_EX_STATICEDGE)
        return 1;
    return (window->GetExStyle() & WS_EX_CLIENTEDGE) || (window->GetStyle() & WS_BORDER) ? 2 : 0;
}

// Compares the names of window classes, not of runtime classes, without regard to case. A null
// window has no class name and gives FALSE, which FillComboFromResource relies on when the dialog
// lacks the control.
BOOL CZynCommonTools::IsWindowClass(const CWnd* window, LPCWSTR runtimeClass, LPCWSTR otherClass)
{
    WCHAR classText[256] = {};
    if (!GetClassNameW(AfxGetSafeHwnd(window), classText, 256))
        return FALSE;
    CString className(classText);
    return (runtimeClass && className.CompareNoCase(runtimeClass) == 0) ||
           (otherClass && className.CompareNoCase(otherClass) == 0);
}

// Needs the focus in this very window, not in a child. Before Windows 10 that is enough; from then
// on the window's UI state may hide the cue until the keyboard is used.
BOOL CZynCommonTools::IsFocusCueVisible(const CWnd* window)
{
    HWND hwnd = AfxGetSafeHwnd(window);
    if (!hwnd || GetFocus() != hwnd)
        return FALSE;
    return !SystemInfo().m_bIsWindows10OrLater || (SendMessageW(hwnd, WM_QUERYUISTATE, 0, 0) & UISF_HIDEFOCUS) == 0;
}

BOOL CZynCommonTools::RedrawWindowTree(CWnd* window, UINT flags, BOOL children)
{
    HWND hwnd = AfxGetSafeHwnd(window);
    if (!hwnd || !IsWindowVisible(hwnd))
        return FALSE;
    if (!children)
        return RedrawWindow(hwnd, nullptr, nullptr, flags);
    // Neither window nor hwnd may be used after this call, since painting may have destroyed them.
    RedrawTree(hwnd, flags);
    return FALSE;
}

void CZynCommonTools::SetDropShadow(CWnd* window, BOOL on)
{
    HWND hwnd = AfxGetSafeHwnd(window);
    if (!SystemInfo().m_bVistaOrLater || !IsWindow(hwnd))
        return;
    const ULONG_PTR style = GetClassLongPtrW(hwnd, GCL_STYLE);
    if (((style & CS_DROPSHADOW) != 0) == (on != FALSE))
        return;
    // The bit is known to differ from what is wanted, so flipping it sets it right. The style
    // belongs to the class and so reaches all its windows.
    SetClassLongPtrW(hwnd, GCL_STYLE, LONG_PTR(style ^ CS_DROPSHADOW));
    if (!IsWindowVisible(hwnd))
        return;

    // The shadow comes and goes only when the window is shown.
    const int show = IsZoomed(hwnd) ? SW_SHOWMAXIMIZED : IsIconic(hwnd) ? SW_SHOWMINIMIZED : SW_SHOW;
    ShowWindow(hwnd, SW_HIDE);
    ShowWindow(hwnd, show);
    SetWindowPos(hwnd, nullptr, 0, 0, 0, 0, SWP_FRAMECHANGED | SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    // Hiding the main window can let another one come to the front, so it is brought back.
    if (hwnd == AfxGetSafeHwnd(AfxGetMainWnd()))
        BringWindowToTop(hwnd);
}

void CZynCommonTools::RemoveSizingCommands(CWnd* window)
{
    if (!IsWindow(AfxGetSafeHwnd(window)))
        return;
    window->ModifyStyle(WS_MAXIMIZEBOX | WS_MINIMIZEBOX, 0, window->IsWindowVisible() ? SWP_FRAMECHANGED : 0);
    // FALSE gives this window's own copy of the system menu, so other windows keep their commands.
    CMenu* menu = window->GetSystemMenu(FALSE);
    if (!menu)
        return;
    for (UINT command : {SC_SIZE, SC_MINIMIZE, SC_MAXIMIZE, SC_RESTORE})
        menu->DeleteMenu(command, MF_BYCOMMAND);
    // Move, a separator and Close usually remain; the separator then goes as well. The count is
    // checked first because GetMenuState returns -1 for a missing item, and that has the
    // MF_SEPARATOR bit set too.
    if (menu->GetMenuItemCount() > 1 && (menu->GetMenuState(1, MF_BYPOSITION) & MF_SEPARATOR))
        menu->DeleteMenu(1, MF_BYPOSITION);
}

BOOL CZynCommonTools::UpdateClassBackground(CWnd* window)
{
    HWND hwnd = AfxGetSafeHwnd(window);
    // A class without a background brush keeps none, since giving it one would make the system
    // erase its windows.
    if (!SystemInfo().m_bDarkClassBackground || !IsWindow(hwnd) || !GetClassLongPtrW(hwnd, GCLP_HBRBACKGROUND))
        return FALSE;
    const int brush = CZynGdiPainter::IsDarkColor(SystemInfo().m_clrBtnFace) ? BLACK_BRUSH : WHITE_BRUSH;
    // A stock brush need not be deleted, so nobody has to own it. The change reaches all windows
    // of the class.
    SetClassLongPtrW(hwnd, GCLP_HBRBACKGROUND, LONG_PTR(GetStockObject(brush)));
    return TRUE;
}

// FALSE means that the main window was left alone, because it does not exist or because the given
// window sits in a dialog.
BOOL CZynCommonTools::EnableMainWindow(CWnd* window, BOOL enable, CWnd* keepEnabled)
{
    CWnd* mainWnd = AfxGetMainWnd();
    CWnd* parent = IsWindow(AfxGetSafeHwnd(window)) ? window->GetParent() : nullptr;
    if (!IsWindow(AfxGetSafeHwnd(mainWnd)) || (parent && parent->IsKindOf(RUNTIME_CLASS(CDialog))))
        return FALSE;
    mainWnd->EnableWindow(enable);
    // Has to come second: if keepEnabled is the main window itself, the call above has just
    // disabled it.
    if (!enable && IsWindow(AfxGetSafeHwnd(keepEnabled)))
        keepEnabled->EnableWindow(TRUE);
    return TRUE;
}
