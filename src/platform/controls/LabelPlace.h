#pragma once
// Where a label's text stands in a room that is a little too low for it.

#include "platform/gdi/Text.h"

namespace platform
{

// How far it moves up: at large scales letters are slightly taller than the units of their dialog. They can do without
// the empty room above them, but not without their lower ends.
LONG GetLabelRise(HDC dc, LPCWSTR text, const RECT& room, UINT format);

}
