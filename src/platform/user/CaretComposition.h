#pragma once
// What an input method is still composing, shown where it will be typed.

#include <string_view>

namespace platform
{

// An empty text ends it.
void ShowComposition(std::u16string_view text);
// The focus or the caret goes elsewhere: what there is belongs to the field that has it now.
void FinishComposition();
}
