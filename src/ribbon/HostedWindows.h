#pragma once
#include "ribbon/ZynBaseRibbonElement.h"

namespace ribbon
{

// The window belongs to one of them.
BOOL HoldsWindow(const CZynRibbonElementArray& elements, HWND window);

// In a pane or on a toolbar of the frame, be it a floating one.
BOOL IsOnBar(HWND window, HWND frame);

// A button goes down. An edit that has the focus may give it up.
void LeaveEditOnClick(const CZynRibbonElementArray& elements, const MSG* msg);

// The user is done with the ribbon: its frame gets the focus, or the control of a pane or of its dialog where he came
// from.
void GiveFocusBack(const CZynRibbonBar* bar);
void GiveFocusBackLater(const CZynRibbonBar* bar); // a dialog has it now; when the frame is active again
void GiveOwedFocusBack(const CZynRibbonBar* bar);
void TakeFocusFrom(const CZynRibbonBar* bar, const CWnd* window); // the ribbon has it now
BOOL HasLostFocus(const CZynRibbonBar* bar);                      // to another part of its window, or with the window

// By its keys. The editor of a cell ends then, and the frame of a floating pane gives the focus to its document first.
void FocusBar(CZynRibbonBar& bar);

}
