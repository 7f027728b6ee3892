#pragma once
// The wheel scrolls what controls stand in, and doesn't turn the values that come under the mouse meanwhile.

#include "core/WindowNesting.h"
#include "core/ZynClassTests.h"

// Whether the window lies in a child of the parent's that it would turn. The one with the focus is meant.
inline BOOL IsTurnedByWheel(HWND window, HWND parent)
{
    const HWND control = ChildAround(window, parent);
    if (!control || HasFocusWithin(control))
        return FALSE;
    WCHAR name[32] = {};
    ::GetClassNameW(control, name, 31);
    const CString kind(name);
    if (kind.CompareNoCase(u"ComboBox") == 0)
        return !::SendMessageW(control, CB_GETDROPPEDSTATE, 0, 0);
    return kind == TRACKBAR_CLASSW || kind == UPDOWN_CLASSW || kind == DATETIMEPICK_CLASSW ||
           IsOfClass(CWnd::FromHandlePermanent(control), {"CZynDateTimeCtrl", "CZynDurationCtrl"});
}
