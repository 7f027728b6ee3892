#pragma once
#include "platform/platform.h"

// For systems and windows without the message WM_MOUSELEAVE: a timer watches the mouse, and posts the message once it
// is no longer over the window itself. Only TME_LEAVE is known.
BOOL TrackMouseByTimer(TRACKMOUSEEVENT* request);
void CALLBACK TrackMouseTimerProc(HWND hwnd, UINT message, UINT_PTR id, DWORD time);
