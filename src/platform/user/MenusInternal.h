#pragma once
// A menu's items, for the sources that keep and show them.

#include <memory>
#include <string>
#include <vector>

#include "platform/base/Handles.h"
#include "platform/user/Menus.h"
#include "platform/user/Messages.h"

namespace platform
{

struct MenuItem {
    UINT type = MFT_STRING;
    UINT state = 0;
    UINT id = 0;
    HMENU subMenu = nullptr;
    HBITMAP checkedBitmap = nullptr;
    HBITMAP uncheckedBitmap = nullptr;
    HBITMAP bitmap = nullptr;
    ULONG_PTR data = 0;
    ULONG_PTR typeData = 0; // a bitmap or the owner's value, where the type isn't text
    std::u16string text;

    bool IsSeparator() const { return type & MFT_SEPARATOR; }
    bool IsOwnerDrawn() const { return type & MFT_OWNERDRAW; }
    bool IsEnabled() const { return !(state & MFS_GRAYED); }
};

struct Menu {
    std::vector<MenuItem> items;
    bool isPopup = false;
    bool isSystemMenu = false;
    MENUINFO info{};
};

Menu* FindMenu(HMENU menu);
// The item and the menu that holds it; by command the submenus are searched as well.
struct MenuPlace {
    Menu* menu = nullptr;
    size_t index = 0;
    MenuItem* operator->() const { return &menu->items[index]; }
    explicit operator bool() const { return menu != nullptr; }
};
MenuPlace FindMenuItem(HMENU menu, UINT item, bool position);

// Of the windows that menus open in.
constexpr UINT MN_GETHMENU = 0x01E1;
constexpr UINT MN_GETSELECTED = WM_USER; // -1: none
constexpr UINT MN_CHOOSE = WM_USER + 1;  // posted, with the item's place

// A window that is just being made has its menu bar before its frame is first measured.
void GiveMenuBar(HWND window, HMENU bar);

}
