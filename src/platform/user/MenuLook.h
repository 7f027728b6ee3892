#pragma once
// Lets a program show popup menus in a look of its own, those included that the system opens by itself.

#include <optional>

#include "platform/user/Menus.h"

namespace platform
{

// Answers the chosen command, 0 without one, or nothing: then the system shows the menu.
using PopupMenuLook = std::optional<UINT> (*)(HMENU menu, UINT flags, POINT position, HWND window);
void SetPopupMenuLook(PopupMenuLook look);

}
