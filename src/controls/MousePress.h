#pragma once
// What all controls do first when the mouse presses them.

#include "platform/platform.h"

// FALSE when the press is over already: whoever had the focus has closed all, or asked the user something.
inline BOOL TakeFocusByMouse(CWnd* window)
{
    const HWND handle = window->m_hWnd;
    const bool isPress = ::GetKeyState(VK_LBUTTON) < 0;
    window->SetFocus();
    return ::IsWindow(handle) && !(isPress && ::GetKeyState(VK_LBUTTON) >= 0);
}
