#pragma once
// Styles of date pickers and calendars that resource scripts of Windows programs name.

#include "platform/base/Types.h"

constexpr DWORD DTS_RIGHTALIGN = 0x0020; // the calendar ends where the field does
constexpr DWORD MCS_NOTODAY = 0x0010;    // without the line that tells today's date
