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
    bool IsGone() const { return m_hWnd && !::IsWindow(m_hWnd); } // one that wasn't there yet can't go

private:
    HWND m_hWnd;
};
