#pragma once
#include "platform/platform.h"

// Control is held, and gives commands. AltGr counts as Control and Alt, and types characters.
inline BOOL IsControlAlone()
{
    return ::GetKeyState(VK_CONTROL) < 0 && ::GetKeyState(VK_MENU) >= 0;
}
