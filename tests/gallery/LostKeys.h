#pragma once
// Keys that reach nobody: the window with the focus can't be seen or used, or there is none.

#include <string>

namespace gallery
{

// Where they go, if that is nowhere; else nothing.
std::string FindLostKeys();

// The program hides or disables the control where the user is, or a window around it...
void HideWhereTheUserIs(unsigned choice);
// ...and later gives all back.
void ShowAllAgain();

}
