#pragma once
// What is on the screen, in a window or in a device context, as pixels to look at.

#include <cstdint>
#include <string>
#include <vector>

#include "platform/platform.h"

namespace test
{

struct Picture {
    int width = 0;
    int height = 0;
    std::vector<std::uint32_t> pixels; // 0xAARRGGBB, from top to bottom

    COLORREF At(int x, int y) const;
    Picture Part(const RECT& rect) const;
    // As a PNG; relative names go into the folder PICTURES names, else into the temporary one.
    bool Save(const std::string& file, int scale = 1) const;
};

Picture TakeScreen();
Picture TakeWindow(HWND window);      // as the user sees it, with whatever lies above it
Picture TakeArea(const RECT& screen); // at once, as it is
Picture TakeDC(HDC dc, int width, int height);

// How many pixels differ by more than the tolerance in one of their colours; all of them when the sizes do.
int Differences(const Picture& a, const Picture& b, int tolerance = 0);

}
