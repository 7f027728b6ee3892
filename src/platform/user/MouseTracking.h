#pragma once
// Windows that have asked for it (TrackMouseEvent) learn that the mouse leaves them or rests over them.

#include "platform/base/Types.h"

namespace platform
{

// Over this part of this window now; null: over none of ours.
void MouseIsOver(HWND window, bool isFrame, POINT point);
void ForgetTrackingOf(HWND window);

}
