/*
 * Keeps menus as objects in a handle table and carries out the system's menu calls on them.
 * Callers hold handles; a call turns its handle into the object, finds the item by position or by
 * command, and changes or reads it in place. New items come from older flags, from an info
 * structure or from a menu resource, and all of them enter a menu through one insertion routine. A
 * second table ties windows to their menu bar and system menu. Submenus go down with the menu that
 * holds them, so an item must be taken out first if its submenu is to live on.
 */
#include "platform/user/Menus.h"

#include <algorithm>
#include <cstring>
#include <map>

#include "platform/system/Errors.h"
#include "platform/system/Modules.h"
#include "platform/system/Settings.h"
#include "platform/user/MenusInternal.h"
#include "platform/user/Windows.h"

namespace platform
{

namespace
{

// Bounds the recursion through submenus. Past it a search by command finds nothing, a check for
// nesting answers yes so that the insertion is refused, and a template fails to load.
constexpr int DeepestMenu = 32;
// These two masks filter what an info structure may store in an item; other bits in it are
// dropped.
constexpr UINT ItemStates = MFS_GRAYED | MFS_CHECKED | MFS_HILITE | MFS_DEFAULT;
constexpr UINT ItemTypes = MFT_BITMAP | MFT_MENUBARBREAK | MFT_MENUBREAK | MFT_OWNERDRAW | MFT_RADIOCHECK |
                           MFT_SEPARATOR | MFT_RIGHTORDER | MFT_RIGHTJUSTIFY;

using MenuTable = HandleTable<Menu, HMENU, HandleKind::Menu>;

// Created on first use and never deleted, so menu calls made while the program's static objects
// are being destroyed still find the table.
MenuTable& Menus()
{
    static auto* table = new MenuTable;
    return *table;
}

// What a window has been given. The system menu stays null until somebody asks for it.
struct WindowMenus {
    HMENU bar = nullptr;
    HMENU system = nullptr;
};

std::map<HWND, WindowMenus>& MenusOfWindows()
{
    static auto* menus = new std::map<HWND, WindowMenus>;
    return *menus;
}

HMENU CreateMenuObject(bool isPopup)
{
    auto menu = std::make_shared<Menu>();
    menu->isPopup = isPopup;
    return Menus().Add(std::move(menu));
}

// Tells whether wanted is the menu itself or lies anywhere below it. It is asked before a submenu
// is put into a menu, as a ring would make the recursive calls endless.
bool Holds(HMENU menu, HMENU wanted, int depth = 0)
{
    if (menu == wanted)
        return true;
    Menu* object = FindMenu(menu);
    // A handle without a menu holds nothing. A menu nested too deeply counts as holding the wanted
    // one, which errs on the side of refusing.
    if (!object || depth > DeepestMenu)
        return object != nullptr;
    return std::ranges::any_of(
        object->items, [&](const MenuItem& item) { return item.subMenu && Holds(item.subMenu, wanted, depth + 1); });
}

// Searches depth first, in item order. A popup can carry a number too, but it is only the second
// choice: with popup 5 at index 0 and command 5 at index 1 the answer is index 1, and without that
// command it is index 0.
MenuPlace FindByCommand(HMENU handle, UINT id, int depth = 0)
{
    Menu* menu = FindMenu(handle);
    if (!menu || depth > DeepestMenu)
        return {};
    MenuPlace popup;
    for (size_t index = 0; index < menu->items.size(); ++index) {
        const MenuItem& item = menu->items[index];
        if (item.subMenu) {
            // The inside of a popup is searched before its own number is compared, so a command
            // within it wins over the popup that holds it.
            if (MenuPlace place = FindByCommand(item.subMenu, id, depth + 1))
                return place;
            if (item.id == id && !popup)
                popup = {menu, index}; // a command of this number further on goes first
        } else if (item.id == id) {
            return {menu, index};
        }
    }
    return popup;
}

// What the older calls say in flags, text or pointer.
MenuItem ItemOf(UINT flags, UINT_PTR idOrSubMenu, LPCWSTR text)
{
    MenuItem item;
    // The two types taken out share their bits with unrelated flags of the older calls, so they
    // can't be asked for this way.
    item.type = flags & ItemTypes & ~(MFT_RADIOCHECK | MFT_RIGHTORDER);
    item.state = flags & (MFS_GRAYED | MFS_CHECKED | MFS_HILITE);
    // MFS_GRAYED is two bits, MF_GRAYED and MF_DISABLED. If either is given, both are set: 1 or 2
    // becomes 3.
    if (item.state & MFS_GRAYED)
        item.state |= MFS_GRAYED;
    item.id = UINT(idOrSubMenu);
    if (flags & MF_POPUP)
        item.subMenu = reinterpret_cast<HMENU>(idOrSubMenu);
    // The text parameter has three meanings: the program's own data for an owner-drawn item, a
    // bitmap handle for a bitmap item, and otherwise a string. A null string makes the item a
    // separator.
    if (item.type & MFT_OWNERDRAW) {
        item.data = item.typeData = reinterpret_cast<ULONG_PTR>(text);
    } else if (item.type & MFT_BITMAP) {
        item.typeData = reinterpret_cast<ULONG_PTR>(text);
    } else if (!(item.type & MFT_SEPARATOR)) {
        if (text)
            item.text = text;
        else
            item.type |= MFT_SEPARATOR;
    }
    return item;
}

// Copies the fields named in the mask into the item and leaves the others alone. The submenu comes
// first because it is the only part that can be refused, and then the item must still be
// unchanged. A submenu that is replaced here is not destroyed.
bool Apply(const MENUITEMINFO& info, MenuItem& item, HMENU owner)
{
    if (info.fMask & MIIM_SUBMENU) {
        if (info.hSubMenu && (!FindMenu(info.hSubMenu) || Holds(info.hSubMenu, owner)))
            return false; // a menu can't hold itself
        item.subMenu = info.hSubMenu;
    }
    if (info.fMask & (MIIM_TYPE | MIIM_FTYPE))
        item.type = info.fType & ItemTypes;
    // Relies on the type set just above. MIIM_TYPE covers type and content in one, so the content
    // may be a bitmap or data instead of text; MIIM_STRING alone means text. A null text becomes
    // an empty one.
    if (info.fMask & (MIIM_TYPE | MIIM_STRING)) {
        if ((info.fMask & MIIM_TYPE) && (item.type & (MFT_BITMAP | MFT_OWNERDRAW)))
            item.typeData = reinterpret_cast<ULONG_PTR>(info.dwTypeData);
        else
            item.text = info.dwTypeData ? info.dwTypeData : u"";
    }
    if (info.fMask & MIIM_STATE)
        item.state = info.fState & ItemStates;
    if (info.fMask & MIIM_ID)
        item.id = info.wID;
    if (info.fMask & MIIM_CHECKMARKS) {
        item.checkedBitmap = info.hbmpChecked;
        item.uncheckedBitmap = info.hbmpUnchecked;
    }
    if (info.fMask & MIIM_DATA)
        item.data = info.dwItemData;
    if (info.fMask & MIIM_BITMAP)
        item.bitmap = info.hbmpItem;
    return true;
}

// By position the place is cut to the item count, so 9 in a menu of three items gives index 3, and
// UINT(-1) appends. By command the item goes before the one found, in whichever submenu that lies;
// if none is found, it goes to the end of the given menu.
BOOL Insert(HMENU handle, UINT place, bool position, MenuItem item)
{
    Menu* menu = FindMenu(handle);
    size_t index = menu ? menu->items.size() : 0;
    if (position) {
        index = std::min<size_t>(place, index);
    } else if (MenuPlace found = FindByCommand(handle, place)) {
        menu = found.menu;
        index = found.index;
    }
    if (!menu) {
        SetLastError(ERROR_INVALID_MENU_HANDLE);
        return FALSE;
    }
    // A menu made as a bar becomes a popup once it hangs below an item.
    if (item.subMenu)
        if (Menu* subMenu = FindMenu(item.subMenu))
            subMenu->isPopup = true;
    menu->items.insert(menu->items.begin() + std::ptrdiff_t(index), std::move(item));
    return TRUE;
}

// Offers only what the window's style allows at this moment. A later change of style doesn't alter
// the menu until it is built anew.
HMENU CreateSystemMenu(HWND window)
{
    HMENU menu = CreatePopupMenu();
    FindMenu(menu)->isSystemMenu = true;
    DWORD style = DWORD(GetWindowLongPtrW(window, GWL_STYLE));
    auto add = [&](UINT command, LPCWSTR text) { AppendMenuW(menu, MF_STRING, command, text); };
    if (style & (WS_MINIMIZEBOX | WS_MAXIMIZEBOX))
        add(SC_RESTORE, u"&Restore");
    add(SC_MOVE, u"&Move");
    if (style & WS_THICKFRAME)
        add(SC_SIZE, u"&Size");
    if (style & WS_MINIMIZEBOX)
        add(SC_MINIMIZE, u"Mi&nimize");
    if (style & WS_MAXIMIZEBOX)
        add(SC_MAXIMIZE, u"Ma&ximize");
    AppendMenuW(menu, MF_SEPARATOR, 0, nullptr);
    // The tab parts the label from its shortcut. Child windows close with Ctrl+F4, others with
    // Alt+F4.
    add(SC_CLOSE, style & WS_CHILD ? u"&Close\tCtrl+F4" : u"&Close\tAlt+F4");
    SetMenuDefaultItem(menu, SC_CLOSE, FALSE);
    return menu;
}

// Menu resources: the plain form is a list of flags, id and text; the extended one adds type, state and help.
class TemplateReader
{
public:
    explicit TemplateReader(const void* data) : m_at(static_cast<const BYTE*>(data)), m_start(m_at) {}

    // Version 0 is the plain form, 1 the extended one, and higher ones are refused. The caller
    // owns the menu returned.
    HMENU Read()
    {
        WORD version = Word();
        WORD offset = Word();
        if (version > 1)
            return nullptr;
        // The offset counts from behind the two header words. With an offset of 4 the items start
        // at byte 8.
        m_at += offset;
        HMENU menu = CreateMenu();
        // Submenus are hung into their parent before they are read, so destroying the top menu
        // also frees all that was built before a failure.
        if (!(version ? ReadExtended(menu, 0) : ReadPlain(menu, 0))) {
            DestroyMenu(menu);
            return nullptr;
        }
        return menu;
    }

private:
    WORD Word()
    {
        WORD value;
        // Copied bytewise because the data needn't lie on an even address.
        std::memcpy(&value, m_at, sizeof value);
        m_at += sizeof value;
        return value;
    }
    DWORD Double()
    {
        // The low half is read in a statement of its own, since the operands of | have no fixed
        // order. The words 0x5678 and 0x1234 give 0x12345678.
        DWORD low = Word();
        return low | DWORD(Word()) << 16;
    }
    std::u16string Text()
    {
        // Reads up to the zero word and steps past it; an empty text still takes up one word.
        std::u16string text;
        while (char16_t character = Word())
            text += character;
        return text;
    }
    // Moves on to the next multiple of four, counted from the template's start and not from the
    // address in memory: 6 bytes in, -6 & 3 is 2, which leads to byte 8.
    void Align() { m_at += (m_start - m_at) & 3; }

    bool ReadPlain(HMENU menu, int depth)
    {
        if (depth > DeepestMenu)
            return false;
        WORD flags;
        do {
            flags = Word();
            UINT_PTR id = 0;
            HMENU subMenu = nullptr;
            // A popup has no id in the plain form; its text follows the flags directly.
            if (flags & MF_POPUP)
                id = UINT_PTR(subMenu = CreatePopupMenu());
            else
                id = Word();
            std::u16string text = Text();
            bool isSeparator = text.empty() && !id && !subMenu;
            // MF_END has the same bit as MF_HILITE, so the last item of each menu would appear
            // highlighted if it were passed on.
            AppendMenuW(menu, isSeparator ? MF_SEPARATOR : flags & ~MF_END, id, text.c_str());
            if (subMenu && !ReadPlain(subMenu, depth + 1))
                return false;
        } while (!(flags & MF_END));
        return true;
    }

    bool ReadExtended(HMENU menu, int depth)
    {
        if (depth > DeepestMenu)
            return false;
        WORD flags;
        do {
            MENUITEMINFO info{};
            info.cbSize = sizeof info;
            info.fMask = MIIM_FTYPE | MIIM_STATE | MIIM_ID | MIIM_STRING | MIIM_SUBMENU;
            info.fType = Double();
            info.fState = Double();
            info.wID = Double();
            flags = Word();
            std::u16string text = Text();
            // Items start on four-byte borders, and the help context of a popup is aligned in the
            // same way, so this comes before both.
            Align();
            info.dwTypeData = text.data();
            // In this form bit 0 marks a popup. Its help context is read only to get past it, as
            // its items follow.
            if (flags & 1) {
                Double(); // the help context
                info.hSubMenu = CreatePopupMenu();
            }
            InsertMenuItemW(menu, UINT(-1), TRUE, &info);
            if (info.hSubMenu && !ReadExtended(info.hSubMenu, depth + 1))
                return false;
        } while (!(flags & MF_END));
        return true;
    }

    const BYTE* m_at;
    const BYTE* m_start;
};

}

Menu* FindMenu(HMENU menu)
{
    return Menus().Get(menu);
}

// A position counts in the given menu only, while a command is looked for in its submenus as well.
// The place returned points into the menu's item list, so use it before items are added or
// removed.
MenuPlace FindMenuItem(HMENU handle, UINT item, bool position)
{
    if (!position)
        return FindByCommand(handle, item);
    Menu* menu = FindMenu(handle);
    return menu && item < menu->items.size() ? MenuPlace{menu, item} : MenuPlace{};
}

// Destroys the bar and the system menu with their window. The entry is taken out first, so the
// table never names menus that are already gone.
void MenusWindowGone(HWND window)
{
    auto found = MenusOfWindows().find(window);
    if (found == MenusOfWindows().end())
        return;
    WindowMenus menus = found->second;
    MenusOfWindows().erase(found);
    DestroyMenu(menus.bar);
    DestroyMenu(menus.system);
}

size_t MenuCount()
{
    return Menus().Count();
}

}

using namespace platform;

HMENU CreateMenu()
{
    return CreateMenuObject(false);
}

HMENU CreatePopupMenu()
{
    return CreateMenuObject(true);
}

// Destroys the submenus too, at every level. The removed object is held here until the loop ends,
// so its items stay readable.
BOOL DestroyMenu(HMENU handle)
{
    // Closed first: a menu that was put into itself by way of others ends here.
    auto menu = Menus().Remove(handle);
    if (!menu)
        return FALSE;
    for (const MenuItem& item : menu->items)
        if (item.subMenu)
            DestroyMenu(item.subMenu);
    return TRUE;
}

BOOL IsMenu(HMENU menu)
{
    return FindMenu(menu) != nullptr;
}

HMENU LoadMenuW(HINSTANCE module, LPCWSTR name)
{
    HRSRC resource = FindResourceW(module, name, RT_MENU);
    HGLOBAL data = resource ? LoadResource(module, resource) : nullptr;
    return data ? LoadMenuIndirectW(LockResource(data)) : nullptr;
}

HMENU LoadMenuIndirectW(const void* menuTemplate)
{
    return menuTemplate ? TemplateReader(menuTemplate).Read() : nullptr;
}

// UINT(-1) as a position is beyond every item and is cut to the end.
BOOL AppendMenuW(HMENU menu, UINT flags, UINT_PTR idOrSubMenu, LPCWSTR text)
{
    return InsertMenuW(menu, UINT(-1), flags | MF_BYPOSITION, idOrSubMenu, text);
}

BOOL InsertMenuW(HMENU menu, UINT item, UINT flags, UINT_PTR idOrSubMenu, LPCWSTR text)
{
    if ((flags & MF_POPUP) && Holds(reinterpret_cast<HMENU>(idOrSubMenu), menu))
        return FALSE;
    return Insert(menu, item, flags & MF_BYPOSITION, ItemOf(flags & ~MF_BYPOSITION, idOrSubMenu, text));
}

BOOL InsertMenuItemW(HMENU menu, UINT item, BOOL position, const MENUITEMINFO* info)
{
    MenuItem created;
    if (!info || !Apply(*info, created, menu))
        return FALSE;
    return Insert(menu, item, position, std::move(created));
}

BOOL ModifyMenuW(HMENU menu, UINT item, UINT flags, UINT_PTR idOrSubMenu, LPCWSTR text)
{
    MenuPlace place = FindMenuItem(menu, item, flags & MF_BYPOSITION);
    if (!place || ((flags & MF_POPUP) && Holds(reinterpret_cast<HMENU>(idOrSubMenu), menu)))
        return FALSE;
    MenuItem changed = ItemOf(flags & ~(MF_BYPOSITION | MF_CHANGE), idOrSubMenu, text);
    // The older flags can't express check mark bitmaps, so the item keeps those it had.
    changed.checkedBitmap = place->checkedBitmap;
    changed.uncheckedBitmap = place->uncheckedBitmap;
    // The old submenu is destroyed unless the item goes on using the same one; that happens after
    // the item is overwritten, so it never refers to a dead menu.
    HMENU replaced = place->subMenu != changed.subMenu ? place->subMenu : nullptr;
    *place.operator->() = std::move(changed);
    if (replaced)
        DestroyMenu(replaced);
    return TRUE;
}

// Destroys the item's submenu as well; RemoveMenu is the call that spares it.
BOOL DeleteMenu(HMENU menu, UINT item, UINT flags)
{
    MenuPlace place = FindMenuItem(menu, item, flags & MF_BYPOSITION);
    if (!place)
        return FALSE;
    HMENU subMenu = place->subMenu;
    place.menu->items.erase(place.menu->items.begin() + std::ptrdiff_t(place.index));
    if (subMenu)
        DestroyMenu(subMenu);
    return TRUE;
}

// The submenu survives and is now the caller's to destroy or to put elsewhere.
BOOL RemoveMenu(HMENU menu, UINT item, UINT flags)
{
    MenuPlace place = FindMenuItem(menu, item, flags & MF_BYPOSITION);
    if (!place)
        return FALSE;
    place.menu->items.erase(place.menu->items.begin() + std::ptrdiff_t(place.index));
    return TRUE;
}

int GetMenuItemCount(HMENU handle)
{
    Menu* menu = FindMenu(handle);
    return menu ? int(menu->items.size()) : -1;
}

// UINT(-1) stands both for a popup and for a position without an item. A negative position turns
// into a huge one and so finds nothing.
UINT GetMenuItemID(HMENU menu, int position)
{
    MenuPlace place = FindMenuItem(menu, UINT(position), true);
    return place && !place->subMenu ? place->id : UINT(-1);
}

HMENU GetSubMenu(HMENU menu, int position)
{
    MenuPlace place = FindMenuItem(menu, UINT(position), true);
    return place ? place->subMenu : nullptr;
}

UINT GetMenuState(HMENU menu, UINT item, UINT flags)
{
    MenuPlace place = FindMenuItem(menu, item, flags & MF_BYPOSITION);
    if (!place)
        return UINT(-1);
    UINT state = place->type | place->state;
    if (!place->subMenu)
        return state;
    // For a popup the low byte keeps the flags and the bits from 8 up hold its item count: three
    // items and no other flags give 0x310. A submenu that no longer exists counts as 0, not -1.
    return (state & 0xFF) | MF_POPUP | UINT(std::max(0, GetMenuItemCount(place->subMenu))) << 8;
}

int GetMenuStringW(HMENU menu, UINT item, LPWSTR text, int size, UINT flags)
{
    MenuPlace place = FindMenuItem(menu, item, flags & MF_BYPOSITION);
    // The buffer is emptied before the item is checked, so the caller gets a valid string even on
    // failure.
    if (text && size > 0)
        text[0] = 0;
    if (!place)
        return 0;
    // Without a buffer the answer is the full length, excluding the final zero. With one it is
    // what was copied: 7 characters into a size of 5 give 4.
    if (!text || size <= 0)
        return int(place->text.size());
    size_t length = std::min(place->text.size(), size_t(size - 1));
    std::copy_n(place->text.data(), length, text);
    text[length] = 0;
    return int(length);
}

BOOL GetMenuItemInfoW(HMENU menu, UINT item, BOOL position, MENUITEMINFO* info)
{
    MenuPlace place = FindMenuItem(menu, item, position);
    if (!place || !info)
        return FALSE;
    if (info->fMask & (MIIM_TYPE | MIIM_FTYPE))
        info->fType = place->type;
    if (info->fMask & MIIM_STATE)
        info->fState = place->state;
    if (info->fMask & MIIM_ID)
        info->wID = place->id;
    if (info->fMask & MIIM_SUBMENU)
        info->hSubMenu = place->subMenu;
    if (info->fMask & MIIM_CHECKMARKS) {
        info->hbmpChecked = place->checkedBitmap;
        info->hbmpUnchecked = place->uncheckedBitmap;
    }
    if (info->fMask & MIIM_DATA)
        info->dwItemData = place->data;
    if (info->fMask & MIIM_BITMAP)
        info->hbmpItem = place->bitmap;
    if ((info->fMask & MIIM_TYPE) && (place->type & (MFT_BITMAP | MFT_OWNERDRAW))) {
        info->dwTypeData = reinterpret_cast<LPWSTR>(place->typeData);
        info->cch = 0;
    } else if (info->fMask & (MIIM_TYPE | MIIM_STRING)) {
        size_t length = place->text.size();
        // On entry cch is the buffer's size with room for the zero, on return the length without
        // it. Without a buffer the full length comes back, so a caller can ask first and then
        // allocate cch + 1.
        if (info->dwTypeData && info->cch) {
            length = std::min<size_t>(length, info->cch - 1);
            std::copy_n(place->text.data(), length, info->dwTypeData);
            info->dwTypeData[length] = 0;
        }
        info->cch = UINT(length);
    }
    return TRUE;
}

BOOL SetMenuItemInfoW(HMENU menu, UINT item, BOOL position, const MENUITEMINFO* info)
{
    MenuPlace place = FindMenuItem(menu, item, position);
    return place && info && Apply(*info, *place.operator->(), menu);
}

// Returns the earlier check state; DWORD(-1) means that no item was found, as 0 is a valid answer
// for an unchecked one.
DWORD CheckMenuItem(HMENU menu, UINT item, UINT flags)
{
    MenuPlace place = FindMenuItem(menu, item, flags & MF_BYPOSITION);
    if (!place)
        return DWORD(-1);
    UINT before = place->state & MFS_CHECKED;
    place->state = (place->state & ~MFS_CHECKED) | (flags & MFS_CHECKED);
    return before;
}

BOOL EnableMenuItem(HMENU menu, UINT item, UINT flags)
{
    MenuPlace place = FindMenuItem(menu, item, flags & MF_BYPOSITION);
    if (!place)
        return -1;
    UINT before = place->state & (MF_GRAYED | MF_DISABLED);
    // Both bits are cleared before the given ones are set, so flags without either of them enable
    // the item.
    place->state = (place->state & ~MFS_GRAYED) | (flags & (MF_GRAYED | MF_DISABLED));
    return BOOL(before);
}

BOOL CheckMenuRadioItem(HMENU menu, UINT first, UINT last, UINT check, UINT flags)
{
    BOOL done = FALSE;
    for (UINT item = first; item <= last; ++item) {
        MenuPlace place = FindMenuItem(menu, item, flags & MF_BYPOSITION);
        if (place && item == check) {
            place->type |= MFT_RADIOCHECK;
            place->state |= MFS_CHECKED;
            done = TRUE;
        } else if (place) {
            place->state &= ~MFS_CHECKED;
        }
        // If last is the highest UINT, the increment would wrap to 0 and the loop would never end.
        if (item == UINT(-1))
            break;
    }
    return done;
}

BOOL HiliteMenuItem(HWND, HMENU menu, UINT item, UINT flags)
{
    MenuPlace place = FindMenuItem(menu, item, flags & MF_BYPOSITION);
    if (place)
        place->state = (place->state & ~MFS_HILITE) | (flags & MFS_HILITE);
    return bool(place);
}

BOOL SetMenuItemBitmaps(HMENU menu, UINT item, UINT flags, HBITMAP unchecked, HBITMAP checked)
{
    MenuPlace place = FindMenuItem(menu, item, flags & MF_BYPOSITION);
    if (!place)
        return FALSE;
    place->uncheckedBitmap = unchecked;
    place->checkedBitmap = checked;
    return TRUE;
}

// Looks at this menu's own items only, not at submenus. UINT(-1) takes the default away from all.
// If nothing matches, the present default stays, which is why the search runs before any state is
// changed.
BOOL SetMenuDefaultItem(HMENU handle, UINT item, UINT position)
{
    Menu* menu = FindMenu(handle);
    if (!menu)
        return FALSE;
    auto isWanted = [&](size_t index) { return position ? index == item : menu->items[index].id == item; };
    bool found = item == UINT(-1);
    for (size_t index = 0; index < menu->items.size(); ++index)
        found |= isWanted(index);
    for (size_t index = 0; found && index < menu->items.size(); ++index) {
        UINT& state = menu->items[index].state;
        state = (state & ~MFS_DEFAULT) | (item != UINT(-1) && isWanted(index) ? UINT(MFS_DEFAULT) : 0);
    }
    return found;
}

UINT GetMenuDefaultItem(HMENU handle, UINT position, UINT flags)
{
    Menu* menu = FindMenu(handle);
    if (!menu)
        return UINT(-1);
    for (size_t index = 0; index < menu->items.size(); ++index) {
        const MenuItem& item = menu->items[index];
        // A disabled default item is passed over unless the flags allow it.
        if (!(item.state & MFS_DEFAULT) || (!item.IsEnabled() && !(flags & GMDI_USEDISABLED)))
            continue;
        // If the popup has no default inside, the popup itself is the answer.
        if (item.subMenu && (flags & GMDI_GOINTOPOPUPS))
            if (UINT inner = GetMenuDefaultItem(item.subMenu, position, flags); inner != UINT(-1))
                return inner;
        return position ? UINT(index) : item.id;
    }
    return UINT(-1);
}

BOOL GetMenuInfo(HMENU handle, MENUINFO* info)
{
    Menu* menu = FindMenu(handle);
    if (!menu || !info)
        return FALSE;
    DWORD mask = info->fMask;
    if (mask & MIM_MAXHEIGHT)
        info->cyMax = menu->info.cyMax;
    if (mask & MIM_BACKGROUND)
        info->hbrBack = menu->info.hbrBack;
    if (mask & MIM_HELPID)
        info->dwContextHelpID = menu->info.dwContextHelpID;
    if (mask & MIM_MENUDATA)
        info->dwMenuData = menu->info.dwMenuData;
    if (mask & MIM_STYLE)
        info->dwStyle = menu->info.dwStyle;
    return TRUE;
}

BOOL SetMenuInfo(HMENU handle, const MENUINFO* info)
{
    Menu* menu = FindMenu(handle);
    if (!menu || !info)
        return FALSE;
    DWORD mask = info->fMask;
    if (mask & MIM_MAXHEIGHT)
        menu->info.cyMax = info->cyMax;
    if (mask & MIM_BACKGROUND)
        menu->info.hbrBack = info->hbrBack;
    if (mask & MIM_HELPID)
        menu->info.dwContextHelpID = info->dwContextHelpID;
    if (mask & MIM_MENUDATA)
        menu->info.dwMenuData = info->dwMenuData;
    if (mask & MIM_STYLE)
        menu->info.dwStyle = info->dwStyle;
    // The same structure goes down with its mask, so the flag reaches every level. Results from
    // submenus don't affect the answer.
    if (mask & MIM_APPLYTOSUBMENUS)
        for (const MenuItem& item : menu->items)
            SetMenuInfo(item.subMenu, info);
    return TRUE;
}

LONG GetMenuCheckMarkDimensions()
{
    return MAKELONG(GetSystemMetrics(SM_CXMENUCHECK), GetSystemMetrics(SM_CYMENUCHECK));
}

// Only records the bar: unlike SetMenu it checks neither handle and doesn't redraw the frame.
void platform::GiveMenuBar(HWND window, HMENU bar)
{
    MenusOfWindows()[window].bar = bar;
}

HMENU GetMenu(HWND window)
{
    auto found = MenusOfWindows().find(window);
    return found == MenusOfWindows().end() ? nullptr : found->second.bar;
}

BOOL SetMenu(HWND window, HMENU menu)
{
    if (!IsWindow(window) || (menu && !IsMenu(menu)))
        return FALSE;
    // Setting the same bar again succeeds without a redraw. A null menu takes the bar away.
    if (GetMenu(window) == menu)
        return TRUE;
    MenusOfWindows()[window].bar = menu; // the old one is the caller's again
    return DrawMenuBar(window);
}

BOOL DrawMenuBar(HWND window)
{
    // Moves and resizes nothing; SWP_FRAMECHANGED makes the window work out its frame again, where
    // the bar has its room.
    return SetWindowPos(window, nullptr, 0, 0, 0, 0,
                        SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
}

HMENU GetSystemMenu(HWND window, BOOL revert)
{
    if (!IsWindow(window))
        return nullptr;
    // A reference into the map, so that the assignments below are stored; entries of a std::map
    // stay in place when others are added.
    HMENU& menu = MenusOfWindows()[window].system;
    // Reverting throws the changed menu away and returns null; the next call without it builds a
    // fresh one.
    if (revert) {
        DestroyMenu(menu);
        menu = nullptr;
        return nullptr;
    }
    // Testing the handle and not just for null also replaces a system menu that was destroyed in
    // the meantime. Windows without WS_SYSMENU get none.
    if (!IsMenu(menu) && (GetWindowLongPtrW(window, GWL_STYLE) & WS_SYSMENU))
        menu = CreateSystemMenu(window);
    return menu;
}
