#pragma once
// The menu bar that the layer draws for a frame whose menu nobody else shows.

#include "platform/base/Types.h"

namespace platform
{

void PaintMenuBar(HWND window, HDC windowDC);
int MenuBarItemAt(HWND window, POINT screen); // -1 where none is
RECT MenuBarItemRect(HWND window, int item);  // on the screen

// Runs until the user has chosen or given up.
void ClickMenuBar(HWND window, POINT screen);
// The letter that was typed with Alt; 0 for Alt alone. False if the bar has no such item.
bool OpenMenuBar(HWND window, char16_t letter);

// The way from an open menu to the bar it hangs from.
struct MenuBarLink {
    HWND window;
    int item;
    bool byKey = false; // the first item is selected at once
    int next = -1;      // where the user went instead
};
void TrackMenuOfBar(MenuBarLink& link);

}
