#pragma once
// Between the sources of the dialogs.

#include "platform/user/Dialogs.h"

namespace platform
{

struct DialogTemplate;

// A modal dialog; -1 when it could not be made.
INT_PTR RunDialog(HINSTANCE module, const DialogTemplate& read, HWND owner, DLGPROC procedure, LPARAM parameter);

UINT DefaultButton(HWND dialog);   // the id, 0 for none
HWND OutermostDialog(HWND dialog); // of which it is a part by its style DS_CONTROL, or itself
// As the Tab key does it: a text is selected whole.
void FocusControl(HWND control);
// Marks the push button that Enter presses: the focused one, else the dialog's own.
void UpdateDefaultButton(HWND dialog, HWND focus);
// WM_NEXTDLGCTL. Not only dialogs answer it: Tab leads through the controls of any window that asks for it.
LRESULT FollowNextControl(HWND window, WPARAM wParam, LPARAM lParam);

}
