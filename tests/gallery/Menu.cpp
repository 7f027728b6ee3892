/*
 * Opens a sample menu by itself, 100 ms after the page is set up. The page merely starts a timer;
 * its callback builds the menu, tracks it until it closes and then destroys it.
 */
#include "gallery/Gallery.h"

// A pop-up menu with everything that an item can have; a right click opens it.
namespace
{

HMENU CreateSample()
{
    HMENU recent = CreatePopupMenu(), menu = CreatePopupMenu();
    AppendMenuW(recent, MF_STRING, 20, u"&1 Report.txt");
    AppendMenuW(recent, MF_STRING, 21, u"&2 Letter.txt");
    AppendMenuW(menu, MF_STRING, 1, u"&Open...\tCtrl+O");
    AppendMenuW(menu, MF_STRING, 2, u"&Save\tCtrl+S");
    AppendMenuW(menu, MF_STRING | MF_GRAYED, 3, u"Save &as...\tCtrl+Shift+S");
    AppendMenuW(menu, MF_SEPARATOR, 0, nullptr);
    AppendMenuW(menu, MF_STRING | MF_CHECKED, 4, u"&Toolbar");
    AppendMenuW(menu, MF_STRING, 5, u"Small icons");
    AppendMenuW(menu, MF_STRING, 6, u"Large icons");
    // Puts the radio mark on item 6 and takes it from 5, the other one in the range.
    CheckMenuRadioItem(menu, 5, 6, 6, MF_BYCOMMAND);
    AppendMenuW(menu, MF_SEPARATOR, 0, nullptr);
    AppendMenuW(menu, MF_POPUP, UINT_PTR(recent), u"&Recent files");
    AppendMenuW(menu, MF_STRING, 7, u"&Quit\tAlt+F4");
    SetMenuDefaultItem(menu, 1, FALSE);
    return menu;
}

void CALLBACK OpenMenu(HWND window, UINT, UINT_PTR timer, DWORD)
{
    // The timer goes first: TrackPopupMenu runs its own message loop until the menu closes, and
    // another tick would open a second menu.
    KillTimer(window, timer);
    POINT position{24, 24};
    ClientToScreen(window, &position);
    HMENU menu = CreateSample();
    TrackPopupMenu(menu, TPM_RIGHTBUTTON, position.x, position.y, 0, window, nullptr);
    // Destroys the submenu as well, since it is attached to this menu.
    DestroyMenu(menu);
}

}

static gallery::Page page(
    u"Menu", [](HWND window) { SetTimer(window, 1, 100, OpenMenu); }, 420, 320);
