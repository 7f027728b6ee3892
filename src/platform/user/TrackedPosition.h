#pragma once
// Where the dragged box of a scroll bar stands.

#include "platform/user/Windows.h"

namespace platform
{

// The message has 16 bits for it. The whole position is known while the system's own box is dragged, not a theme's.
inline int TrackedPosition(const SCROLLINFO& info, int position)
{
    return LOWORD(info.nTrackPos) == position ? info.nTrackPos : position;
}

}
