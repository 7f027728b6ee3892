#pragma once
// Tells whether a window has outlived a call that may have destroyed it:
//     const CZynWindowGuard guard(this);
//     GetParent()->SendMessage(WM_COMMAND, id);
//     if (!guard.IsAlive())
//         return;

#include "platform/platform.h"

class CZynWindowGuard
{
public:
    explicit CZynWindowGuard(const CWnd* window) : m_hWnd(window->GetSafeHwnd()) {}
    bool IsAlive() const { return ::IsWindow(m_hWnd); }

private:
    HWND m_hWnd;
};
