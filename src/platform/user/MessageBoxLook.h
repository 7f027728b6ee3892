#pragma once
// Lets a program show message boxes in a look of its own, those included that the system opens by itself.

#include <optional>

#include "platform/user/Dialogs.h"

namespace platform
{

// Answers the chosen button, or nothing: then the system shows the box.
using MessageBoxLook = std::optional<int> (*)(HWND owner, LPCWSTR text, LPCWSTR caption, UINT type);
void SetMessageBoxLook(MessageBoxLook look);

}
