#pragma once
// Somebody types in a cell or the like when a message comes up by itself. His text is taken, for whoever reads or
// stores it now; once he has answered he types on where he was.

#include "core/HeldKeys.h"
#include "core/WorkingFocus.h"
#include "platform/platform.h"

struct InterruptedTyping {
    CString text;
    DWORD start = 0, end = 0; // of the selection

    InterruptedTyping() = default;
    explicit InterruptedTyping(CWnd& edit)
    {
        edit.GetWindowText(text);
        edit.SendMessage(EM_GETSEL, WPARAM(&start), LPARAM(&end));
    }
    void GoOnIn(CWnd& edit) const
    {
        CString shown;
        edit.GetWindowText(shown);
        if (shown != text) // half a number was completed
            edit.SetWindowText(text);
        edit.SendMessage(EM_SETSEL, start, end);
        edit.SendMessage(EM_SCROLLCARET);
    }
};

// As the field loses the focus: to a message, a dialog, another document or program. Who clicks another window leaves
// it himself.
inline BOOL IsTypingInterrupted(const CWnd& edit)
{
    const HWND focus = ::GetFocus(), window = ::GetAncestor(edit.m_hWnd, GA_ROOT);
    if (!focus)
        return !::GetForegroundWindow();
    if (::GetAncestor(focus, GA_ROOT) == window)
        return !HasGoneOn(&edit, CWnd::FromHandle(focus));
    return !::IsWindowEnabled(window) || ::GetAsyncKeyState(VK_LBUTTON) >= 0;
}

// Besides letters, of who has typed some text and goes on with it. The arrows are for what holds the text.
inline BOOL IsTextKey(UINT key)
{
    return key == VK_BACK || key == VK_DELETE || key == VK_RETURN || key == VK_ESCAPE ||
           (key == 'V' && IsControlAlone());
}
