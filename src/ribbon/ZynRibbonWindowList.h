#pragma once
// Open windows that panels show as buttons of their own, behind the button of one command. The application fills the
// list and lays the ribbon out anew (CZynRibbonBar::ForceRecalcLayout).

#include <vector>

#include "platform/platform.h"

struct CZynRibbonWindowList {
    struct Window {
        UINT m_nID = 0; // within the range
        CString m_strText;
        HICON m_hIcon = nullptr; // null: that of the window
        HWND m_hWnd = nullptr;
    };

    BOOL Holds(UINT id) const { return id != 0 && id >= m_nFirstID && id <= m_nLastID; }

    UINT m_nFirstID = 0; // commands of the buttons; none: there is no list
    UINT m_nLastID = 0;
    UINT m_nCommand = 0; // they stand behind its button
    std::vector<Window> m_windows;
};

// The program's
CZynRibbonWindowList& GetRibbonWindowList();
