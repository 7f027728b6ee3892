#include "core/ZynMouseLeave.h"

BOOL TrackMouseByTimer(TRACKMOUSEEVENT* request)
{
    // Windows number their own timers from 1: this one must not take the place of theirs.
    constexpr UINT_PTR TimerId = 0x5A594C02;
    constexpr UINT Interval = 100;
    if (!request || request->cbSize < sizeof(TRACKMOUSEEVENT) || !IsWindow(request->hwndTrack) ||
        (request->dwFlags & TME_LEAVE) == 0)
        return FALSE;
    return SetTimer(request->hwndTrack, TimerId, Interval, TrackMouseTimerProc) != 0;
}

void CALLBACK TrackMouseTimerProc(HWND hwnd, UINT, UINT_PTR id, DWORD)
{
    CRect rect;
    CPoint cursorPoint;
    GetWindowRect(hwnd, &rect);
    GetCursorPos(&cursorPoint);
    if (rect.PtInRect(cursorPoint) && WindowFromPoint(cursorPoint) == hwnd)
        return;
    KillTimer(hwnd, id);
    PostMessageW(hwnd, WM_MOUSELEAVE, 0, 0);
}
