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
    explicit CZynWindowGuard(const CWnd* window) : m_hWnd(window->GetSafeHwnd()) {}
    bool IsAlive() const { return ::IsWindow(m_hWnd); }
    bool IsGone() const { return m_hWnd && !::IsWindow(m_hWnd); } // one that wasn't there yet can't go

private:
    HWND m_hWnd;
};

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
        if (m_guard.IsAlive())
            m_variable = std::move(m_old);
    }
    CZynWindowValueScope(const CZynWindowValueScope&) = delete;

private:
    CZynWindowGuard m_guard;
    Value& m_variable;
    Value m_old;
};
