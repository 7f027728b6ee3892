#pragma once
// What is being written in a field becomes its value when the focus leaves it.

#include <utility>

#include "core/FocusedField.h"
#include "core/ZynClassTests.h"
#include "platform/mfc/DocumentMessages.h"
#include "platform/platform.h"

inline BOOL IsInRibbon(HWND field)
{
    return IsOfClass(CWnd::FromHandlePermanent(field), "CZynRibbonEditCtrl");
}

// FALSE: the field has taken the focus back, as it can't take the text.
inline BOOL LeaveField(HWND field)
{
    const BOOL isInRibbon = IsInRibbon(field);
    const HWND frame = ::GetAncestor(field, GA_ROOTOWNER);
    ::SetFocus(nullptr);
    // Its command is posted, and would come too late.
    MSG command;
    if (isInRibbon && ::PeekMessageW(&command, frame, WM_COMMAND, WM_COMMAND, PM_REMOVE))
        ::DispatchMessageW(&command);
    return ::GetFocus() != field;
}

// The user may go on in the field, if it is still there.
inline void ReturnToField(const FocusedField& field, HWND around)
{
    if (::IsWindowVisible(field.window))
        field.GoOn();
    else
        ::SetFocus(around);
}

inline BOOL StoreField(HWND field, HWND around)
{
    const FocusedField before(field);
    const BOOL isLeft = LeaveField(field);
    if (!::GetFocus())
        ReturnToField(before, around);
    return isLeft;
}

inline BOOL IsInGrid(HWND field)
{
    while (field && !IsOfClass(CWnd::FromHandlePermanent(field), "CZynGridCtrl"))
        field = ::GetParent(field);
    return field != nullptr;
}

// A text that its cell can't take would be lost with the window. Who closes once more, without another text, means it.
inline BOOL StaysForRefusedText(HWND frame, HWND field)
{
    static std::pair<HWND, CString> warned;
    const BOOL goes = ::IsChild(frame, field) || ::GetAncestor(field, GA_ROOTOWNER) == frame;
    if (!goes || !IsInGrid(::GetParent(field)))
        return FALSE;
    std::pair<HWND, CString> refused(field, CString());
    CWnd::FromHandle(field)->GetWindowText(refused.second);
    if (refused == warned)
        return FALSE;
    warned = refused;
    ::MessageBeep(UINT(-1));
    return TRUE;
}

// The same for what stands open in the active view while the user is in another program.
inline BOOL StaysForOpenText(CFrameWnd& frame)
{
    const HWND view = AfxGetSafeHwnd(frame.GetActiveFrame()->GetActiveView());
    const HWND refused = HWND(::SendMessageW(view, WM_STOREWRITTEN, 0, 0));
    if (!refused || !StaysForRefusedText(frame.m_hWnd, refused))
        return FALSE;
    frame.SetForegroundWindow();
    return TRUE;
}
