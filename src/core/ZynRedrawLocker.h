#pragma once

#include "platform/platform.h"

// Keeps a window from painting while much of it changes. At the end it is redrawn as the flags (RDW_) say.
class CZynRedrawLocker
{
public:
    explicit CZynRedrawLocker(CWnd* window, UINT redrawFlags = 0)
        : m_hWnd(window->GetSafeHwnd()), m_nRedrawFlags(redrawFlags), m_bLocked(::IsWindowVisible(m_hWnd))
    {
        if (m_bLocked)
            ::SendMessageW(m_hWnd, WM_SETREDRAW, FALSE, 0);
    }
    ~CZynRedrawLocker() { Unlock(); }
    CZynRedrawLocker(const CZynRedrawLocker&) = delete;

    void Unlock()
    {
        if (!std::exchange(m_bLocked, FALSE) || !::IsWindow(m_hWnd))
            return;
        ::SendMessageW(m_hWnd, WM_SETREDRAW, TRUE, 0);
        if (m_nRedrawFlags)
            ::RedrawWindow(m_hWnd, nullptr, nullptr, m_nRedrawFlags);
    }

private:
    HWND m_hWnd;
    UINT m_nRedrawFlags;
    BOOL m_bLocked;
};
