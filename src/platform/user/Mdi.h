#pragma once
// Many documents in one frame. Their windows lie in a window of the class "MDICLIENT", which knows the active one and
// arranges them. Frame and documents pass on here what they don't handle themselves.

#include "platform/user/Windows.h"

// A style of the client: its windows keep the styles that they are created with, and may lack caption and buttons.
constexpr DWORD MDIS_ALLCHILDSTYLES = 0x0001;

LRESULT DefFrameProcW(HWND frame, HWND client, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT DefMDIChildProcW(HWND child, UINT message, WPARAM wParam, LPARAM lParam);
// Ctrl with F4, F6 and Tab, and Alt with minus.
BOOL TranslateMDISysAccel(HWND client, MSG* message);

namespace platform
{

HWND MaximizedDocumentOf(HWND frame); // null: none is

}
