#include "gallery/Gallery.h"

// The bar that a frame gets for its menu as long as nothing finer takes its place.
static gallery::Page page(
    u"MenuBar",
    [](HWND window) {
        HMENU bar = CreateMenu(), file = CreatePopupMenu(), view = CreatePopupMenu();
        AppendMenuW(file, MF_STRING, 1, u"&New\tCtrl+N");
        AppendMenuW(file, MF_STRING, 2, u"&Open...\tCtrl+O");
        AppendMenuW(view, MF_STRING | MF_CHECKED, 3, u"&Toolbar");
        AppendMenuW(bar, MF_POPUP, UINT_PTR(file), u"&File");
        AppendMenuW(bar, MF_POPUP, UINT_PTR(view), u"&View");
        AppendMenuW(bar, MF_STRING | MF_GRAYED, 4, u"&Help");
        SetMenu(window, bar);
        PostMessageW(window, WM_SYSCOMMAND, SC_KEYMENU, u'f');
    },
    420, 240);
