#pragma once
// Tells whether a window has outlived a call that may have destroyed it:
//     const CZynWindowGuard guard(this);
//     GetParent()->SendMessage(WM_COMMAND, id);
//     if (!guard.IsAlive())
//         return;

#include <utility>

#include "platform/platform.h"

class CZynWindowGuard
{
public:
    explicit CZynWindowGuard(const CWnd* window) : m_hWnd(AfxGetSafeHwnd(window)) {}
    bool IsAlive() const { return ::IsWindow(m_hWnd); }
    bool IsGone() const { return m_hWnd && !::IsWindow(m_hWnd); } // one that wasn't there yet can't go
    // Painting asks owners deep inside. Where one of them has closed the window, all that paints it ends here: its
    // window procedure takes this exception as it takes all others.
    void EndPaintingIfGone() const
    {
        if (IsGone())
            AfxThrowUserException();
    }

private:
    HWND m_hWnd;
};

// Asks a window that is being painted.
inline LRESULT AskPainted(CWnd* window, UINT message, WPARAM wParam = 0, LPARAM lParam = 0)
{
    const CZynWindowGuard guard(window);
    const LRESULT answer = window->SendMessage(message, wParam, lParam);
    guard.EndPaintingIfGone();
    return answer;
}

// Paints a window at once, in the middle of a handler, which ends where an owner closes the window meanwhile.
inline void RepaintNow(CWnd* window)
{
    const CZynWindowGuard guard(window);
    window->RedrawWindow();
    guard.EndPaintingIfGone();
}

// FALSE when the window is gone: whoever lost the focus to it may have told its owner, and that closed all.
inline BOOL TakeFocus(CWnd* window)
{
    const CZynWindowGuard guard(window);
    window->SetFocus();
    return guard.IsAlive();
}

// Like CZynValueScope, for a member of a window that may be destroyed within the scope, and its object with it:
//     CZynWindowValueScope byUser(this, m_bUserActivation, TRUE);
template <class Value>
class CZynWindowValueScope
{
public:
    template <class Other>
    CZynWindowValueScope(const CWnd* window, Value& variable, Other&& value)
        : m_guard(window), m_variable(variable), m_old(std::exchange(variable, std::forward<Other>(value)))
    {
    }
    ~CZynWindowValueScope()
    {
        if (!m_guard.IsGone())
            m_variable = std::move(m_old);
    }
    CZynWindowValueScope(const CZynWindowValueScope&) = delete;

private:
    CZynWindowGuard m_guard;
    Value& m_variable;
    Value m_old;
};
