#pragma once
// Keys that are pressed in something that edits by itself, but mean a command of the menus around it.

#include "core/HeldKeys.h"
#include "platform/platform.h"

inline BYTE GetPressedModifiers() // as accelerators say them
{
    return BYTE(FVIRTKEY | (IsKeyHeld(VK_CONTROL) ? FCONTROL : 0) | (IsKeyHeld(VK_SHIFT) ? FSHIFT : 0) |
                (IsKeyHeld(VK_MENU) ? FALT : 0));
}

// Neither types a character nor moves the caret.
inline bool IsCommandKey(UINT key, BYTE modifiers)
{
    const bool isLetter = (key >= 'A' && key <= 'Z') || (key >= '0' && key <= '9');
    return (key >= VK_F1 && key <= VK_F24) || (isLetter && (modifiers & (FCONTROL | FALT)) == FCONTROL);
}

// Those for editing stay with the editor.
inline bool IsMenuKey(UINT key, BYTE modifiers, UINT command)
{
    return command && IsCommandKey(key, modifiers) && (command < ID_EDIT_CLEAR || command > ID_EDIT_REDO);
}
