/*
 * Declares menus in the shape of the Win32 menu API: flag words, item and menu descriptions, and
 * calls that work on an HMENU. A menu is made empty or loaded from a template, filled with the
 * append and insert calls, and then either given to a window with SetMenu or run with
 * TrackPopupMenu. Items are named by command or by position, and a flag or a BOOL beside the item
 * number says which. The same numbers come back in several flag groups, so a bit has a meaning
 * only together with the call or field it goes to.
 */
#pragma once
// Menus as data, and the pop-up menu that the layer draws itself.

#include "platform/base/Types.h"

// Bits are reused here: MF_CHANGE, MF_HILITE and MF_END are all 0x0080, and MF_APPEND equals
// MF_OWNERDRAW, so which one is meant depends on the call that gets the word. The names worth 0,
// such as MF_BYCOMMAND, MF_ENABLED and MF_STRING, can't be tested with &; they hold when the
// opposite bit is missing.
enum : UINT {
    MF_INSERT = 0x0000,
    MF_CHANGE = 0x0080,
    MF_APPEND = 0x0100,
    MF_DELETE = 0x0200,
    MF_REMOVE = 0x1000,
    MF_BYCOMMAND = 0x0000,
    MF_BYPOSITION = 0x0400,
    MF_SEPARATOR = 0x0800,
    MF_ENABLED = 0x0000,
    MF_GRAYED = 0x0001,
    MF_DISABLED = 0x0002,
    MF_UNCHECKED = 0x0000,
    MF_CHECKED = 0x0008,
    MF_USECHECKBITMAPS = 0x0200,
    MF_STRING = 0x0000,
    MF_BITMAP = 0x0004,
    MF_OWNERDRAW = 0x0100,
    MF_POPUP = 0x0010,
    MF_MENUBARBREAK = 0x0020,
    MF_MENUBREAK = 0x0040,
    MF_UNHILITE = 0x0000,
    MF_HILITE = 0x0080,
    MF_DEFAULT = 0x1000,
    MF_SYSMENU = 0x2000,
    MF_HELP = 0x4000,
    MF_RIGHTJUSTIFY = 0x4000,
    MF_MOUSESELECT = 0x8000,
    MF_END = 0x0080, // in menu resources only
};
// Most of these keep their MF_ value, so a type can be taken over from an MF_ word. MFT_RADIOCHECK
// and MFT_RIGHTORDER are the exceptions: in an MF_ word their bits are MF_USECHECKBITMAPS and
// MF_SYSMENU.
enum : UINT {
    MFT_STRING = MF_STRING,
    MFT_BITMAP = MF_BITMAP,
    MFT_MENUBARBREAK = MF_MENUBARBREAK,
    MFT_MENUBREAK = MF_MENUBREAK,
    MFT_OWNERDRAW = MF_OWNERDRAW,
    MFT_RADIOCHECK = 0x0200,
    MFT_SEPARATOR = MF_SEPARATOR,
    MFT_RIGHTORDER = 0x2000,
    MFT_RIGHTJUSTIFY = MF_RIGHTJUSTIFY,
};
enum : UINT {
    // Both MF_GRAYED (1) and MF_DISABLED (2). A test with & is true for either bit, so a state of
    // 2 alone already makes MenuItem::IsEnabled false.
    MFS_GRAYED = 0x0003,
    MFS_DISABLED = MFS_GRAYED,
    MFS_CHECKED = MF_CHECKED,
    MFS_HILITE = MF_HILITE,
    MFS_ENABLED = MF_ENABLED,
    MFS_UNCHECKED = MF_UNCHECKED,
    MFS_UNHILITE = MF_UNHILITE,
    MFS_DEFAULT = MF_DEFAULT,
};
// Goes into MENUITEMINFO::fMask and tells which fields of the structure count; the others are left
// alone.
enum : UINT {
    MIIM_STATE = 0x0001,
    MIIM_ID = 0x0002,
    MIIM_SUBMENU = 0x0004,
    MIIM_CHECKMARKS = 0x0008,
    MIIM_TYPE = 0x0010,
    MIIM_DATA = 0x0020,
    MIIM_STRING = 0x0040,
    MIIM_BITMAP = 0x0080,
    MIIM_FTYPE = 0x0100,
};
enum : UINT { GMDI_USEDISABLED = 1, GMDI_GOINTOPOPUPS = 2 };
enum : UINT {
    TPM_LEFTBUTTON = 0x0000,
    TPM_RIGHTBUTTON = 0x0002,
    TPM_LEFTALIGN = 0x0000,
    TPM_CENTERALIGN = 0x0004,
    TPM_RIGHTALIGN = 0x0008,
    TPM_TOPALIGN = 0x0000,
    TPM_VCENTERALIGN = 0x0010,
    TPM_BOTTOMALIGN = 0x0020,
    TPM_HORIZONTAL = 0x0000,
    TPM_VERTICAL = 0x0040,
    TPM_NONOTIFY = 0x0080,
    // Makes the tracking call return the chosen command instead of plain success, with 0 for no
    // choice. Command ids of 0 therefore can't be told from giving up.
    TPM_RETURNCMD = 0x0100,
    TPM_RECURSE = 0x0001,
    TPM_HORPOSANIMATION = 0x0400,
    TPM_HORNEGANIMATION = 0x0800,
    TPM_VERPOSANIMATION = 0x1000,
    TPM_VERNEGANIMATION = 0x2000,
    TPM_NOANIMATION = 0x4000,
    TPM_LAYOUTRTL = 0x8000,
    // Lies above the low 16 bits, so these flags must not be narrowed to a WORD on the way.
    TPM_WORKAREA = 0x10000,
};
// What WM_MENUCHAR answers in its high word.
enum : UINT { MNC_IGNORE = 0, MNC_CLOSE = 1, MNC_EXECUTE = 2, MNC_SELECT = 3 };

enum : DWORD {
    MNS_NOCHECK = 0x80000000,
    MNS_MODELESS = 0x40000000,
    MNS_DRAGDROP = 0x20000000,
    MNS_AUTODISMISS = 0x10000000,
    MNS_NOTIFYBYPOS = 0x08000000,
    MNS_CHECKORBMP = 0x04000000,
};
// MIM_APPLYTOSUBMENUS uses the top bit, which a signed 32-bit type couldn't hold; hence the fixed
// DWORD.
enum : DWORD {
    MIM_MAXHEIGHT = 0x01,
    MIM_BACKGROUND = 0x02,
    MIM_HELPID = 0x04,
    MIM_MENUDATA = 0x08,
    MIM_STYLE = 0x10,
    MIM_APPLYTOSUBMENUS = 0x80000000,
};

struct MENUITEMINFO {
    UINT cbSize;
    UINT fMask;
    UINT fType;
    UINT fState;
    UINT wID;
    HMENU hSubMenu;
    HBITMAP hbmpChecked;
    HBITMAP hbmpUnchecked;
    ULONG_PTR dwItemData;
    LPWSTR dwTypeData;
    UINT cch;
    HBITMAP hbmpItem;
};
using MENUITEMINFOW = MENUITEMINFO;
using LPMENUITEMINFO = MENUITEMINFO*;
using LPCMENUITEMINFO = const MENUITEMINFO*;

struct MENUINFO {
    DWORD cbSize;
    DWORD fMask;
    DWORD dwStyle;
    UINT cyMax;
    HBRUSH hbrBack;
    DWORD dwContextHelpID;
    ULONG_PTR dwMenuData;
};

struct TPMPARAMS {
    UINT cbSize;
    RECT rcExclude;
};
using LPTPMPARAMS = TPMPARAMS*;

HMENU CreateMenu();
HMENU CreatePopupMenu();
BOOL DestroyMenu(HMENU menu);
BOOL IsMenu(HMENU menu);
HMENU LoadMenuW(HINSTANCE module, LPCWSTR name);
HMENU LoadMenuIndirectW(const void* menuTemplate);

// With MF_POPUP in flags, idOrSubMenu carries an HMENU, otherwise a command id. It is as wide as a
// pointer for that reason.
BOOL AppendMenuW(HMENU menu, UINT flags, UINT_PTR idOrSubMenu, LPCWSTR text);
BOOL InsertMenuW(HMENU menu, UINT item, UINT flags, UINT_PTR idOrSubMenu, LPCWSTR text);
BOOL InsertMenuItemW(HMENU menu, UINT item, BOOL position, const MENUITEMINFO* info);
BOOL ModifyMenuW(HMENU menu, UINT item, UINT flags, UINT_PTR idOrSubMenu, LPCWSTR text);
BOOL DeleteMenu(HMENU menu, UINT item, UINT flags);
// Takes the item out but leaves its submenu alive, so the caller keeps the duty to destroy it;
// DeleteMenu destroys the submenu too.
BOOL RemoveMenu(HMENU menu, UINT item, UINT flags);

int GetMenuItemCount(HMENU menu);
UINT GetMenuItemID(HMENU menu, int position);
HMENU GetSubMenu(HMENU menu, int position);
UINT GetMenuState(HMENU menu, UINT item, UINT flags);
int GetMenuStringW(HMENU menu, UINT item, LPWSTR text, int size, UINT flags);
BOOL GetMenuItemInfoW(HMENU menu, UINT item, BOOL position, MENUITEMINFO* info);
BOOL SetMenuItemInfoW(HMENU menu, UINT item, BOOL position, const MENUITEMINFO* info);
DWORD CheckMenuItem(HMENU menu, UINT item, UINT flags);
BOOL EnableMenuItem(HMENU menu, UINT item, UINT flags);
BOOL CheckMenuRadioItem(HMENU menu, UINT first, UINT last, UINT check, UINT flags);
BOOL HiliteMenuItem(HWND window, HMENU menu, UINT item, UINT flags);
BOOL SetMenuItemBitmaps(HMENU menu, UINT item, UINT flags, HBITMAP unchecked, HBITMAP checked);
BOOL SetMenuDefaultItem(HMENU menu, UINT item, UINT position);
UINT GetMenuDefaultItem(HMENU menu, UINT position, UINT flags);
BOOL GetMenuInfo(HMENU menu, MENUINFO* info);
BOOL SetMenuInfo(HMENU menu, const MENUINFO* info);
LONG GetMenuCheckMarkDimensions();

HMENU GetMenu(HWND window);
BOOL SetMenu(HWND window, HMENU menu);
BOOL DrawMenuBar(HWND window);
HMENU GetSystemMenu(HWND window, BOOL revert);

BOOL TrackPopupMenu(HMENU menu, UINT flags, int x, int y, int reserved, HWND window, const RECT* rect);
BOOL TrackPopupMenuEx(HMENU menu, UINT flags, int x, int y, HWND window, TPMPARAMS* parameters);
BOOL EndMenu();
BOOL GetMenuItemRect(HWND window, HMENU menu, UINT position, RECT* rect);
int MenuItemFromPoint(HWND window, HMENU menu, POINT point);

namespace platform
{

// The window layer calls this when a window is gone: its menu and its system menu go with it.
void MenusWindowGone(HWND window);
size_t MenuCount(); // live menus, for leak checks

}
