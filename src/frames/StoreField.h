#pragma once
// What is being written in a field becomes its value when the focus leaves it.

#include "core/ZynClassTests.h"
#include "platform/platform.h"

// The user may go on in the field, if it is still there.
inline void StoreField(HWND field, HWND around)
{
    ::SetFocus(nullptr);
    if (!::GetFocus() && ::IsWindow(around))
        ::SetFocus(::IsWindowVisible(field) ? field : around);
}

inline BOOL IsInGrid(HWND field)
{
    while (field && !IsOfClass(CWnd::FromHandlePermanent(field), "CZynGridCtrl"))
        field = ::GetParent(field);
    return field != nullptr;
}
