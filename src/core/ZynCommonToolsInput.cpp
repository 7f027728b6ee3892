// Keys, mouse and wheel.

#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMouseLeave.h"
#include "core/ZynValueScope.h"

void CZynCommonTools::NotifyReleasedCapture(CWnd* control)
{
    if (!IsWindow(AfxGetSafeHwnd(control)))
        return;
    constexpr UINT ReleasedCapture = UINT(-16); // as the system's controls say it
    NMHDR header{};
    header.hwndFrom = control->m_hWnd;
    header.idFrom = UINT_PTR(control->GetDlgCtrlID());
    header.code = ReleasedCapture;
    // Sent and not posted, so header may live on the stack until the parent has answered.
    if (HWND hwndParent = GetParent(control->m_hWnd))
        SendMessageW(hwndParent, WM_NOTIFY, header.idFrom, LPARAM(&header));
}

BOOL CZynCommonTools::RouteMouseWheel(WPARAM wParam, LPARAM lParam)
{
    // The window that gets the message may ask again.
    static BOOL isRouting = FALSE;
    // TRUE tells the inner call that the wheel is dealt with; otherwise two windows could pass the
    // message round without end.
    if (isRouting)
        return TRUE;
    CPoint cursorPoint;
    GetCursorPos(&cursorPoint);
    // A window without a permanent CWnd, such as one of another program, is left to the caller.
    CWnd* target = CWnd::FromHandlePermanent(WindowFromPoint(cursorPoint));
    if (!AfxGetSafeHwnd(target))
        return FALSE;
    CWnd* focus = CWnd::GetFocus();
    // An open list keeps the wheel even when the cursor is elsewhere. Otherwise children of a
    // ribbon bar are refused, and the caller handles the message.
    if (IsWindowClass(focus, u"COMBOBOX", u"ComboBoxEx32") && focus->SendMessage(CB_GETDROPPEDSTATE))
        target = focus;
    else if (IsOfClass(target->GetParent(), "CZynRibbonBar"))
        return FALSE;
    CZynValueScope routing(isRouting, TRUE);
    target->SendMessage(WM_MOUSEWHEEL, wParam, lParam);
    return TRUE;
}

BOOL CZynCommonTools::TrackMouseLeave(CWnd* window, DWORD flags, DWORD hoverTime, BOOL system)
{
    TRACKMOUSEEVENT request{sizeof(TRACKMOUSEEVENT), flags, AfxGetSafeHwnd(window), hoverTime};
    // The timer steps in when the caller does not want the system's tracking, before Windows 10,
    // and when the system's call fails.
    if (system && SystemInfo().m_bIsWindows10OrLater && SystemInfo().TrackMouseEvent(&request))
        return TRUE;
    return TrackMouseByTimer(&request);
}

// One axis is enough, and the distance must be greater than the limit, which is at least 2: with a
// limit of 4, a move of 4 is no drag yet and 5 is.
BOOL CZynCommonTools::IsDragDistanceExceeded(CPoint point1, CPoint point2)
{
    return std::abs(point1.x - point2.x) > std::max(GetSystemMetrics(SM_CXDRAG), 2) ||
           std::abs(point1.y - point2.y) > std::max(GetSystemMetrics(SM_CYDRAG), 2);
}

BOOL CZynCommonTools::IsPrimaryMouseButtonDown()
{
    // GetAsyncKeyState reports the physical buttons, so swapped ones must be looked up here. A
    // negative value means that the button is down now.
    return GetAsyncKeyState(GetSystemMetrics(SM_SWAPBUTTON) ? VK_RBUTTON : VK_LBUTTON) < 0;
}

int CZynCommonTools::GetWheelScrollAmount(BOOL lines, int fallback)
{
    UINT amount = 0;
    // The setting for scrolling by whole pages is the largest UINT and so arrives as -1, which
    // callers must treat apart from a count.
    return SystemParametersInfoW(lines ? SPI_GETWHEELSCROLLLINES : SPI_GETWHEELSCROLLCHARS, 0, &amount, 0) ? int(amount)
                                                                                                           : fallback;
}

// A delta below one notch is raised to a full one with its sign: 30 becomes 120 and -30 becomes
// -120, while 0 counts as positive. In notches the division drops the rest, so 300 gives 2.
int CZynCommonTools::NormalizeWheelDelta(int delta, BOOL notches)
{
    if (std::abs(delta) < WHEEL_DELTA)
        delta = delta < 0 ? -WHEEL_DELTA : WHEEL_DELTA;
    return notches ? delta / WHEEL_DELTA : delta;
}

// Here a part of a notch beyond the first survives: 180 gives 1.5.
double CZynCommonTools::NormalizeWheelDelta(double delta, BOOL notches)
{
    if (std::abs(delta) < WHEEL_DELTA)
        delta = delta < 0 ? -WHEEL_DELTA : WHEEL_DELTA;
    return notches ? delta / WHEEL_DELTA : delta;
}

float CZynCommonTools::NormalizeWheelDelta(float delta, BOOL notches)
{
    return float(NormalizeWheelDelta(double(delta), notches));
}
