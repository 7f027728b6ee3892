#pragma once
// What is being written in a field becomes its value when the focus leaves it: before its document is saved or closed.

#include "core/FocusedField.h"
#include "platform/platform.h"

BOOL IsInRibbon(HWND field);
BOOL IsInGrid(HWND window);

// Programs take the end of typing in a cell as one change, and it is posted. Told afterwards, they would close their
// document without a question, or ask about what has just been saved.
void TellOfWrittenCells();

// FALSE: the field has taken the focus back, as it can't take the text.
BOOL LeaveField(HWND field);
void ReturnToField(const FocusedField& field, HWND around); // where it is gone, to what was around it

// A text that its cell can't take would be lost with the window. Who closes once more, without another text, means it.
BOOL StaysForRefusedText(HWND frame, HWND field);
// The same for what stands open in the active view while the user is in another program.
BOOL StaysForOpenText(CFrameWnd& frame);

// Of a frame's command that saves or closes the document. FALSE: the document stays open.
BOOL StoreFieldBefore(UINT command, CFrameWnd& frame);
