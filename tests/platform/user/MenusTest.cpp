/*
 * Checks menus as stored data, without showing one. The tests build small trees and look items up
 * by position or by command, where a command is also found in submenus below the menu that is
 * asked. They also follow handles through removal and deletion, and read a tree from a resource
 * template.
 */
#include "support/Support.h"

namespace
{

std::u16string TextOf(HMENU menu, UINT position)
{
    char16_t text[64];
    GetMenuStringW(menu, position, text, 64, MF_BYPOSITION);
    return text;
}

}

TEST(MenusTest, KeepsIdsAndDataWhole)
{
    HMENU menu = CreatePopupMenu();
    MENUITEMINFO info{.cbSize = sizeof info, .fMask = MIIM_ID | MIIM_DATA | MIIM_STRING | MIIM_STATE};
    // An id beyond 16 bits and data that fills 64 bits, so that narrowing on the way would show.
    info.wID = UINT(-107);
    info.dwItemData = 0x123456789ABCDEF0;
    info.dwTypeData = const_cast<LPWSTR>(u"&Open\tCtrl+O");
    info.fState = MFS_CHECKED | MFS_DEFAULT;
    ASSERT_TRUE(InsertMenuItemW(menu, 0, TRUE, &info));

    char16_t text[6];
    MENUITEMINFO read{.cbSize = sizeof read, .fMask = MIIM_ID | MIIM_DATA | MIIM_STRING | MIIM_STATE | MIIM_FTYPE};
    read.dwTypeData = nullptr;
    ASSERT_TRUE(GetMenuItemInfoW(menu, UINT(-107), FALSE, &read));
    EXPECT_EQ(read.cch, 12u) << "the length, so that the caller can make room";
    read.dwTypeData = text;
    // Has to be set again, because the call before left 12 there, more than the buffer holds. The
    // 6 includes the closing null, so five characters come back.
    read.cch = 6;
    ASSERT_TRUE(GetMenuItemInfoW(menu, 0, TRUE, &read));
    EXPECT_EQ(std::u16string(text), u"&Open");
    EXPECT_EQ(read.wID, UINT(-107));
    EXPECT_EQ(read.dwItemData, 0x123456789ABCDEF0u);
    EXPECT_EQ(read.fState, MFS_CHECKED | MFS_DEFAULT);
    EXPECT_EQ(GetMenuDefaultItem(menu, FALSE, 0), UINT(-107));
    DestroyMenu(menu);
}

TEST(MenusTest, CommandsAreFoundInSubmenusAndDeletionTakesThemAlong)
{
    HMENU menu = CreateMenu();
    HMENU file = CreatePopupMenu();
    AppendMenuW(file, MF_STRING, 10, u"New");
    AppendMenuW(file, MF_STRING | MF_GRAYED, 11, u"Open");
    AppendMenuW(file, MF_SEPARATOR, 0, nullptr);
    AppendMenuW(menu, MF_POPUP, UINT_PTR(file), u"File");
    AppendMenuW(menu, MF_STRING, 20, u"Help");

    EXPECT_EQ(GetMenuItemID(menu, 0), UINT(-1));
    // A submenu's state has its flags in the low byte and its number of items above them, here 3.
    EXPECT_EQ(GetMenuState(menu, 0, MF_BYPOSITION), UINT(MF_POPUP | 3 << 8));
    EXPECT_EQ(GetMenuState(file, 2, MF_BYPOSITION), UINT(MF_SEPARATOR));
    // The result is the state before the call, and -1 when no item has the command. The same holds
    // for the check marks below.
    EXPECT_EQ(EnableMenuItem(menu, 11, MF_ENABLED), BOOL(MF_GRAYED | MF_DISABLED));
    EXPECT_EQ(CheckMenuItem(menu, 10, MF_CHECKED), DWORD(MF_UNCHECKED));
    EXPECT_EQ(CheckMenuItem(menu, 10, MF_UNCHECKED), DWORD(MF_CHECKED));
    EXPECT_EQ(CheckMenuItem(menu, 99, MF_CHECKED), DWORD(-1));

    ASSERT_TRUE(InsertMenuW(menu, 11, MF_BYCOMMAND | MF_STRING, 12, u"Save"));
    EXPECT_EQ(TextOf(file, 1), u"Save") << "before the item with that command, where it stands";

    // A menu that held itself would never end.
    EXPECT_FALSE(AppendMenuW(file, MF_POPUP, UINT_PTR(menu), u"Loop"));
    MENUITEMINFO info{.cbSize = sizeof info, .fMask = MIIM_SUBMENU, .hSubMenu = menu};
    EXPECT_FALSE(SetMenuItemInfoW(file, 0, TRUE, &info));

    EXPECT_TRUE(RemoveMenu(menu, 0, MF_BYPOSITION));
    EXPECT_TRUE(IsMenu(file));
    AppendMenuW(menu, MF_POPUP, UINT_PTR(file), u"File");
    // File now stands behind Help, at position 1. RemoveMenu only took the submenu out, while
    // DeleteMenu destroys it with its item.
    EXPECT_TRUE(DeleteMenu(menu, 1, MF_BYPOSITION));
    EXPECT_FALSE(IsMenu(file));
    EXPECT_TRUE(DestroyMenu(menu));
    // The handle is dead from here on, and the calls must report that by their failure values.
    EXPECT_FALSE(DestroyMenu(menu));
    EXPECT_EQ(GetMenuItemCount(menu), -1);
    EXPECT_EQ(GetMenuState(menu, 0, MF_BYPOSITION), UINT(-1));
}

TEST(MenusTest, ReadsAMenuResource)
{
    // File > (New, -, Recent > (checked One)), Help
    const WORD resource[] = {
        0,  0,   MF_POPUP, 'F',    0,  0,   10, 'N', 0, 0, 0, 0, MF_POPUP | MF_END, 'R', 0, MF_CHECKED | MF_END,
        11, 'O', 0,        MF_END, 20, 'H', 0};
    // MF_END stands on the last item of its level, so it occurs three times: on R, on O inside it,
    // and on H at the top. Entries with MF_POPUP have no id, their text follows the flags
    // directly.
    HMENU menu = LoadMenuIndirectW(resource);
    ASSERT_EQ(GetMenuItemCount(menu), 2);
    HMENU file = GetSubMenu(menu, 0);
    ASSERT_EQ(GetMenuItemCount(file), 3);
    EXPECT_EQ(GetMenuState(file, 1, MF_BYPOSITION), UINT(MF_SEPARATOR));
    EXPECT_EQ(TextOf(file, 2), u"R");
    EXPECT_EQ(GetMenuState(menu, 11, MF_BYCOMMAND), UINT(MF_CHECKED));
    EXPECT_EQ(GetMenuItemID(menu, 1), 20u);
    DestroyMenu(menu);
}
