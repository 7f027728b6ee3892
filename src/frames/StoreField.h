#pragma once
// What is being written in a field becomes its value when the focus leaves it.

#include "core/ZynClassTests.h"
#include "platform/platform.h"

inline void LeaveField(HWND field)
{
    const BOOL isInRibbon = IsOfClass(CWnd::FromHandlePermanent(field), "CZynRibbonEditCtrl");
    const HWND frame = ::GetAncestor(field, GA_ROOTOWNER);
    ::SetFocus(nullptr);
    // Its command is posted, and would come too late.
    MSG command;
    if (isInRibbon && ::PeekMessageW(&command, frame, WM_COMMAND, WM_COMMAND, PM_REMOVE))
        ::DispatchMessageW(&command);
}

// The user may go on in the field, if it is still there.
inline void ReturnToField(HWND field, HWND around)
{
    ::SetFocus(::IsWindowVisible(field) ? field : around);
}

inline void StoreField(HWND field, HWND around)
{
    LeaveField(field);
    if (!::GetFocus())
        ReturnToField(field, around);
}

inline BOOL IsInGrid(HWND field)
{
    while (field && !IsOfClass(CWnd::FromHandlePermanent(field), "CZynGridCtrl"))
        field = ::GetParent(field);
    return field != nullptr;
}
