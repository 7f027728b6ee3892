#pragma once
// What the themes that draw frames and dialogs ask of them, whichever of both it is.

#include "platform/platform.h"

class CZynCaptionButtonRow;

namespace theme
{

bool IsDialogWindow(const CWnd* window); // or a property sheet
const CZynCaptionButtonRow* GetCaptionButtons(CWnd* window);
CRect GetCaptionRect(CWnd* window); // in the window's coordinates

}
