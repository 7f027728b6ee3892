#pragma once
// What a colour holds that is none.

#include "platform/platform.h"

constexpr COLORREF NoColor = COLORREF(-1);  // draw nothing, or keep what is in force
constexpr COLORREF UnsetColor = 0xFF000000; // nobody has chosen yet: the default, mostly the theme's
