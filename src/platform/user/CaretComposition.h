#pragma once
// What an input method is still composing, shown where it will be typed.

#include <string_view>

namespace platform
{

// An empty text ends it.
void ShowComposition(std::u16string_view text);

}
