#pragma once
// A scroll bar's parts, picture and behaviour under the mouse: the same for those of windows and for the control.

#include <functional>

#include "platform/user/Windows.h"

namespace platform
{

struct ScrollState {
    int minimum = 0;
    int maximum = 100;
    UINT page = 0;
    int position = 0;
    int track = 0;          // where the user holds the box; the position otherwise
    UINT disabled = 0;      // ESB_ flags
    HWND control = nullptr; // takes the place of the window's own bar

    int LastPosition() const { return page ? maximum - int(page) + 1 : maximum; }
    bool CanScroll() const { return disabled != ESB_DISABLE_BOTH && LastPosition() > minimum; }
};

// Takes what SetScrollInfo is given; true when the picture changes.
bool ChangeScrollState(ScrollState& state, const SCROLLINFO& info);
bool DescribeScrollState(const ScrollState& state, SCROLLINFO& info);

enum class ScrollPart { None, LineUp, PageUp, Box, PageDown, LineDown };

void DrawScrollBar(HDC dc, const RECT& rect, bool isVertical, const ScrollState& state, ScrollPart hot,
                   ScrollPart pressed);

// One bar, wherever it is. The functions are asked again after each message, since the window may be gone.
struct ScrollBarAccess {
    HWND window = nullptr; // gets the capture
    bool isVertical = false;
    bool isReversed = false; // runs from right to left
    std::function<ScrollState*()> state;
    std::function<RECT()> rect; // on the screen
    std::function<void(ScrollPart hot, ScrollPart pressed)> paint;
    std::function<void(int code, int position)> notify;
};
// A scroll bar elsewhere shows what the window's own one would; null gives that back. Whoever owns the control hands
// its messages on to the window.
void ShowScrollBarIn(HWND control, HWND window, int bar);
bool HasScrollBarElsewhere(HWND window, int bar);

// Runs until the button is released or the capture is lost.
void TrackScrollBar(const ScrollBarAccess& bar, POINT point);

}
