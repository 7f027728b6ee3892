#pragma once
// What the themes that draw frames and dialogs ask of them, whichever of both it is.

#include "platform/platform.h"

class CZynCaptionButtonRow;

namespace theme
{

bool IsDialogWindow(const CWnd* window); // or a property sheet
const CZynCaptionButtonRow* GetCaptionButtons(CWnd* window);
CRect GetCaptionRect(CWnd* window); // in the window's coordinates
bool OwnsFrame(CWnd* window);       // the library draws it, not the system
// The window's small icon, if it has one, at the start of the row. Returns where the title may begin.
int DrawCaptionIcon(CDC* dc, CWnd* window, const CRect& row);
// Below a glyph on a pane's caption: the usual colour, unless a derived theme has drawn a caption of its own.
COLORREF GetCaptionGround(CDC* dc, CPoint place, COLORREF usual);

}
