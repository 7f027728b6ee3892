#pragma once
// The blinking mark where text is typed. It lies above the window's image, which never contains it.

#include "platform/base/Types.h"

// `bitmap` null: solid; 1: grey.
BOOL CreateCaret(HWND window, HBITMAP bitmap, int width, int height);
BOOL DestroyCaret();
BOOL ShowCaret(HWND window);
BOOL HideCaret(HWND window);
BOOL SetCaretPos(int x, int y);
BOOL GetCaretPos(POINT* position);
UINT GetCaretBlinkTime();
BOOL SetCaretBlinkTime(UINT milliseconds);

namespace platform
{

// The window layer calls these: a window moved, was covered or hidden; a window is gone; a part of a window's client
// area was scrolled.
void CaretWindowChanged(HWND window);
void CaretWindowGone(HWND window);
void CaretScrolled(HWND window, int dx, int dy, const RECT& area);

}
