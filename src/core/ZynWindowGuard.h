#pragma once
#include "platform/platform.h"

// Keeps the window that a call may destroy. Where it is gone, so may be the object that stands for it.
class CZynWindowGuard
{
public:
    explicit CZynWindowGuard(const CWnd* window) : m_hWnd(window->GetSafeHwnd()) {}
    bool IsAlive() const { return ::IsWindow(m_hWnd); }

private:
    HWND m_hWnd;
};
