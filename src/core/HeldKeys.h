#pragma once
#include "platform/platform.h"

inline BOOL IsKeyHeld(int key)
{
    return ::GetKeyState(key) < 0;
}

// Control is held, and gives commands. AltGr counts as Control and Alt, and types characters.
inline BOOL IsControlAlone()
{
    return IsKeyHeld(VK_CONTROL) && !IsKeyHeld(VK_MENU);
}
