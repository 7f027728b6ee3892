#pragma once
// What an input method is still composing, shown where it will be typed.

#include <string_view>

#include "platform/base/Types.h"

namespace platform
{

// An empty text ends it. The part in the middle is being chosen; without a length it is the caret.
void ShowComposition(std::u16string_view text, int from = 0, int to = 0);
// Before each wait for the user: its field may have moved or scrolled.
void FollowCaret();
HWND CaretWindow(); // without the focus where a list has dropped from it
int CaretWidth();

// Letters may choose commands of an open menu while a field has the caret. Input methods rest then.
void SetMenuKeysTest(bool (*areForMenu)(HWND field));
void UpdateInputMethod(); // before each wait for the user

// The focus or the caret goes elsewhere: what there is belongs to the field that has it now.
void FinishComposition();
}
