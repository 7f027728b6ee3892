#pragma once
// Where the user works.

#include "core/WindowNesting.h"
#include "core/ZynClassTests.h"
#include "platform/platform.h"

// The window with the focus. A list without a caption that stands open for a control, as the words at an editor's
// caret, has it on behalf of that control: its owner.
inline HWND GetWorkingFocus()
{
    const HWND focus = ::GetFocus();
    const CWnd* popup = focus ? CWnd::FromHandlePermanent(::GetAncestor(focus, GA_ROOT)) : nullptr;
    if (!popup || !(popup->GetStyle() & WS_POPUP) || (popup->GetStyle() & WS_CAPTION) == WS_CAPTION)
        return focus;
    const HWND owner = AfxGetSafeHwnd(popup->GetOwner());
    return owner && (::GetWindowLongW(owner, GWL_STYLE) & WS_CHILD) ? owner : focus;
}

// The user works in the window, or in what stands open for it.
inline BOOL IsWorkedIn(const CWnd* window)
{
    const HWND own = AfxGetSafeHwnd(window);
    return own && (HasFocusWithin(own) || IsWithin(own, GetWorkingFocus()));
}

// The ribbon and the menu bar have the focus while they show their keys, after Alt.
inline BOOL ShowsMenuKeys(const CWnd* window)
{
    return IsOfClass(window, {"CZynRibbonBar", "CZynMenuBar"});
}

// The user has gone on to another control of the same window, be it from a document to a pane. In a menu, a list,
// another document or another window he is for a while. The form that a control lies on gives the focus back at once.
inline BOOL HasGoneOn(const CWnd* from, const CWnd* to)
{
    if (!to || ::IsChild(from->m_hWnd, to->m_hWnd) || ShowsMenuKeys(to) ||
        (::IsChild(to->m_hWnd, from->m_hWnd) && to->IsKindOf(RUNTIME_CLASS(CFormView))))
        return FALSE;
    const HWND window = ::GetAncestor(from->m_hWnd, GA_ROOT);
    const CFrameWnd *frame = from->GetParentFrame(), *other = to->GetParentFrame();
    const auto isDocument = [window](const CFrameWnd* each) { return each && each->m_hWnd != window; };
    return ::GetAncestor(to->m_hWnd, GA_ROOT) == window && (frame == other || !isDocument(frame) || !isDocument(other));
}

// The user comes from another control of the same window, maybe after he had been elsewhere: he begins anew.
inline BOOL ComesFromBeside(const CWnd* window, const CWnd* from)
{
    return from && !::IsChild(from->m_hWnd, window->m_hWnd) && HasGoneOn(window, from);
}
