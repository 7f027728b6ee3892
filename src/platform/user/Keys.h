#pragma once
// The keyboard as the messages tell it: the state belongs to the message taken last, not to this moment.

#include "platform/host/Host.h"
#include "platform/user/Windows.h"

namespace platform
{

constexpr UINT WM_KEYF1 = 0x004D; // F1 was pressed, and nobody has used it for a command

int MouseKeys();                              // MK_ flags
int MouseKeysAfter(const host::Event& event); // with what this event changes
// Window managers hold the keyboard at times, and releases get lost: each event says which modifiers are down.
void FollowModifiers(const host::Event& event);
void KeepKeyState(const host::Event& event);   // the event's message was taken
void ForgetKeyState();                         // another program has the keyboard
void UseAlt();                                 // releasing it won't open the menu
WPARAM KeyInLayoutOf(HWND window, WPARAM key); // left and right change places in a mirrored window
// Whether a character was typed by the key for this letter: menus may be written in other letters than the user types.
bool IsKeyFor(char16_t letter, char16_t character);
bool IsTypedByAltGr(const MSG& keyDown); // the key for third characters counts as Control and Alt together
MSG KeyMessage(const host::Event& event, bool hasNoFocus);

}
