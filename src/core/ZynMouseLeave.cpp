#include "core/ZynMouseLeave.h"

BOOL TrackMouseByTimer(TRACKMOUSEEVENT* pRequest)
{
    // Windows number their own timers from 1: this one must not take the place of theirs.
    constexpr UINT_PTR TimerId = 0x5A594C02;
    constexpr UINT Interval = 100;
    if (!pRequest || pRequest->cbSize < sizeof(TRACKMOUSEEVENT) || !IsWindow(pRequest->hwndTrack) ||
        (pRequest->dwFlags & TME_LEAVE) == 0)
        return FALSE;
    return SetTimer(pRequest->hwndTrack, TimerId, Interval, TrackMouseTimerProc) != 0;
}

void CALLBACK TrackMouseTimerProc(HWND hwnd, UINT, UINT_PTR nId, DWORD)
{
    CRect rect;
    CPoint ptCursor;
    GetWindowRect(hwnd, &rect);
    GetCursorPos(&ptCursor);
    if (rect.PtInRect(ptCursor) && WindowFromPoint(ptCursor) == hwnd)
        return;
    KillTimer(hwnd, nId);
    PostMessageW(hwnd, WM_MOUSELEAVE, 0, 0);
}
