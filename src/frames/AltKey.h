#pragma once
#include "platform/platform.h"

// A control takes a key with Alt before its frame can see it. Else the ribbon would take Alt for pressed alone and show
// its key tips over the list that has just opened.
void TellFrameOfAltKey(CWnd& control);
// The letters that Alt has underlined on bars, once it is released for another purpose.
void HideKeyboardCues();
