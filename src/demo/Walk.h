#pragma once
#include "platform/platform.h"

// Without a screen the program still shows itself at work: it walks through what it can do, leaves pictures and ends.
// `pictures` is the folder for them. Call it before the program's loop begins.
void WalkThrough(HWND frame, const CString& pictures);
BOOL HasWalkFailed(); // a picture could not be saved
