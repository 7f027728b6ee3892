#pragma once
// A control's own popup, such as the list of a combo box.

#include "platform/base/Types.h"

namespace platform
{

// The control ends it. Otherwise the window that owns it would, before its children hear of their end; but they are
// asked for what the popup knows until then.
void LeaveToControl(HWND popup);

}
