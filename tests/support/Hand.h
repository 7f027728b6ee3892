#pragma once
// The user's hand on mouse and keyboard. What it does goes the whole way: through the desktop's queue, hit testing,
// capture, focus and the message loop.
//
// Each call returns when the program has come to rest. While the program runs a loop of its own (a menu, a dialog, a
// drag) it doesn't come back to the test; steps given to Later() act there:
//
//     Later([&] { EXPECT_TRUE(IsWindowVisible(list)); Key(VK_ESCAPE); });
//     Click(combo, 90, 10);
//
// Inside a step the hand's calls return at once and are done one after the other when the step has ended.

#include <functional>
#include <string_view>
#include <vector>

#include "platform/platform.h"

namespace test
{

// In client coordinates of the window; without a window on the screen.
void Move(HWND window, int x, int y);
void Press(int button = VK_LBUTTON);
void Release(int button = VK_LBUTTON);
void Click(HWND window, int x, int y, int button = VK_LBUTTON);
void DoubleClick(HWND window, int x, int y, int button = VK_LBUTTON);
void Drag(HWND window, POINT from, POINT to, int button = VK_LBUTTON);
void Wheel(int notches);

void HoldKey(int virtualKey);
void ReleaseKey(int virtualKey);
void Key(std::vector<int> chord); // pressed in this order, released in the opposite one
inline void Key(int virtualKey)
{
    Key(std::vector{virtualKey});
}
void Type(std::u16string_view text);

// Does the step when the program next waits for its user, wherever it does so.
void Later(std::function<void()> step);
// Lets the program do what it has to do.
void Settle();
// Moves the clock; timers fire on the way.
void Pass(int milliseconds);

// How one message is taken out and dispatched, false when there is none; for programs with a loop of their own.
void SetPump(std::function<bool()> pump);

}
