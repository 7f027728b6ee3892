#pragma once
// A dialog may choose its look before it makes its own objects for its controls. These come first, and the look then
// gives objects to the others.

#include "platform/platform.h"

class ControlsToCome
{
public:
    static void Begin(HWND dialog) { ::SetPropW(dialog, Mark, HANDLE(1)); }
    static bool End(HWND dialog) { return ::RemovePropW(dialog, Mark) != nullptr; } // false: it was over
    static bool IsSo(HWND dialog) { return ::GetPropW(dialog, Mark) != nullptr; }

private:
    static constexpr LPCTSTR Mark = u"ZynControlsToCome";
};
