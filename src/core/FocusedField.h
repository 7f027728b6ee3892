#pragma once
// Where the user was when he turned to something else, as a menu or a message. Most fields forget what was selected in
// them, and would select all when he comes back.

#include "platform/platform.h"

struct FocusedField {
    HWND window = nullptr;
    DWORD start = 0, end = 0; // of the selection

    FocusedField() = default;
    explicit FocusedField(HWND focus) : window(focus)
    {
        if (focus)
            ::SendMessageW(focus, EM_GETSEL, WPARAM(&start), LPARAM(&end));
    }
    void GoOn() const
    {
        ::SetFocus(window);
        SelectAgain();
    }
    void SelectAgain() const
    {
        if (const FocusedField now(::GetFocus()); now.window == window && (now.start != start || now.end != end))
            ::SendMessageW(window, EM_SETSEL, start, end);
    }
};
