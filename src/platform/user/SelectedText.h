#pragma once
// What is selected with the mouse can be pasted with its middle button, here and in other programs.

#include "platform/base/Handles.h"

namespace platform
{

// The window answers EM_GETSEL; what it had selected before is forgotten.
void SelectionChanged(HWND window);
// Where the mouse is, if text can be typed there.
void PasteSelectedText(HWND window, LPARAM place);

}
