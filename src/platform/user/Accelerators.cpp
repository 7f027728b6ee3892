/*
 * Turns key messages into commands by means of tables of key combinations. A table is made from an
 * array or from a module's resource and lives behind a handle until it is destroyed. Translating a
 * message picks the first entry that fits, asks the window's system menu and then its menu bar
 * whether the command is available, and sends WM_SYSCOMMAND or WM_COMMAND. Tables from resources
 * are also remembered by the address of their data, with a count of users that loading and
 * destroying keep.
 */
#include "platform/user/Accelerators.h"

#include <algorithm>
#include <cstring>
#include <map>
#include <vector>

#include "platform/base/Handles.h"
#include "platform/system/Modules.h"
#include "platform/user/Keys.h"
#include "platform/user/Menus.h"
#include "platform/user/Windows.h"

using namespace platform;

namespace
{

using Table = std::vector<ACCEL>;
using TableHandles = HandleTable<Table, HACCEL, HandleKind::Accelerators>;

// The bits of an entry that are compared with the keys held. FVIRTKEY and FNOINVERT stay out of
// it.
constexpr BYTE Modifiers = FSHIFT | FCONTROL | FALT;

TableHandles& Tables()
{
    // Not deleted, so it still works while static objects are destroyed at the end.
    static auto* tables = new TableHandles;
    return *tables;
}

// Tables of resources. Loaded twice, it is the same table, and goes with the last one who destroys it.
struct LoadedTable {
    // Null again once the last user has destroyed the table; the record itself stays in the map.
    HACCEL handle = nullptr;
    int users = 0;
};

std::map<const void*, LoadedTable>& LoadedTables()
{
    static auto* tables = new std::map<const void*, LoadedTable>;
    return *tables;
}

BYTE HeldModifiers()
{
    BYTE held = 0;
    if (GetKeyState(VK_SHIFT) < 0)
        held |= FSHIFT;
    if (GetKeyState(VK_CONTROL) < 0)
        held |= FCONTROL;
    if (GetKeyState(VK_MENU) < 0)
        held |= FALT;
    return held;
}

// The modifiers must agree exactly. An entry with FVIRTKEY | FCONTROL for S fits S with Control
// held (0x08 == 0x08), but not with Shift as well (0x08 against 0x0C).
bool Matches(const ACCEL& entry, const MSG& message)
{
    bool isCharacter = message.message == WM_CHAR || message.message == WM_SYSCHAR;
    if (message.wParam != entry.key || isCharacter == bool(entry.fVirt & FVIRTKEY))
        return false;
    // Characters already say what Shift and Control did to them.
    BYTE asked = isCharacter ? BYTE(FALT) : Modifiers;
    // WM_SYSCHAR itself says that Alt was down, so the keyboard isn't asked for characters.
    BYTE held = isCharacter ? BYTE(message.message == WM_SYSCHAR ? FALT : 0) : HeldModifiers();
    return (entry.fVirt & asked) == held;
}

// The menu or submenu that holds the command, and its place in the menu above.
bool FindCommand(HMENU menu, UINT command, HMENU& holder, int& place)
{
    for (int index = 0; index < GetMenuItemCount(menu); ++index) {
        if (HMENU subMenu = GetSubMenu(menu, index)) {
            if (FindCommand(subMenu, command, holder, place)) {
                // Only the level right above the holder sets the place; levels further up leave it
                // alone. A command in the outermost menu leaves the caller's value.
                if (holder == subMenu)
                    place = index;
                return true;
            }
        } else if (GetMenuItemID(menu, index) == command) {
            holder = menu;
            return true;
        }
    }
    return false;
}

enum class Answer { NotInMenu, Allowed, Refused };

// A command that a menu offers too is only as available as it is there, after its owner had the chance to say so.
Answer AskMenu(HWND window, HMENU menu, UINT command, bool isSystemMenu)
{
    HMENU holder = nullptr;
    int place = 0;
    if (!menu || !FindCommand(menu, command, holder, place))
        return Answer::NotInMenu;
    if (GetCapture() || !IsWindowEnabled(window))
        return Answer::Refused;
    SendMessageW(window, WM_INITMENU, WPARAM(menu), 0);
    // A menu bar isn't a popup, so a command directly in it needs no second message. The system
    // menu is one itself and gets it even when it holds the command.
    if (holder != menu || isSystemMenu)
        SendMessageW(window, WM_INITMENUPOPUP, WPARAM(holder), MAKELPARAM(place, isSystemMenu));
    // Read after both messages, since their handlers may grey or enable the item. If they removed
    // it, the state is UINT(-1), and that doesn't count as refused.
    UINT state = GetMenuState(menu, command, MF_BYCOMMAND);
    bool refused = (state != UINT(-1) && (state & (MF_GRAYED | MF_DISABLED))) || (!isSystemMenu && IsIconic(window));
    return refused ? Answer::Refused : Answer::Allowed;
}

}

HACCEL CreateAcceleratorTableW(ACCEL* entries, int count)
{
    if (count < 0 || (count && !entries))
        return nullptr;
    return Tables().Add(std::make_shared<Table>(entries, entries + count));
}

int CopyAcceleratorTableW(HACCEL handle, ACCEL* entries, int count)
{
    auto table = Tables().Find(handle);
    if (!table)
        return 0;
    // Without a buffer the caller learns how many entries there are.
    if (!entries)
        return int(table->size());
    count = std::clamp(count, 0, int(table->size()));
    std::copy_n(table->begin(), count, entries);
    return count;
}

BOOL DestroyAcceleratorTable(HACCEL table)
{
    // Loaded twice, a table has 2 users: the first call leaves 1 and returns FALSE, the second
    // clears the record and removes the table. Tables made from arrays aren't in this map and go
    // at once.
    for (auto& [data, loaded] : LoadedTables()) {
        if (!table || loaded.handle != table)
            continue;
        if (--loaded.users > 0)
            return FALSE;
        loaded.handle = nullptr;
    }
    return Tables().Remove(table) != nullptr;
}

HACCEL LoadAcceleratorsW(HINSTANCE module, LPCWSTR name)
{
    HRSRC resource = FindResourceW(module, name, RT_ACCELERATOR);
    HGLOBAL loaded = resource ? LoadResource(module, resource) : nullptr;
    auto* data = static_cast<const BYTE*>(loaded ? LockResource(loaded) : nullptr);
    if (!data)
        return nullptr;
    // The first load creates an empty record here; later ones find the handle and add a user.
    LoadedTable& table = LoadedTables()[data];
    if (Tables().Get(table.handle)) {
        ++table.users;
        return table.handle;
    }
    constexpr size_t EntrySize = 8;
    constexpr WORD Last = 0x80;
    std::vector<ACCEL> entries;
    // An entry takes 8 bytes: three words, which are read, and two bytes that are skipped. The bit
    // 0x80 in the first word ends the table; without it the size does. Of 20 bytes, the entries at
    // 0 and 8 are read, as 16 + 8 is too much.
    for (size_t at = 0; at + EntrySize <= SizeofResource(module, resource); at += EntrySize) {
        WORD values[3];
        std::memcpy(values, data + at, sizeof values);
        entries.push_back({BYTE(values[0] & ~Last), values[1], values[2]});
        if (values[0] & Last)
            break;
    }
    table = {CreateAcceleratorTableW(entries.data(), int(entries.size())), 1};
    return table.handle;
}

int TranslateAcceleratorW(HWND window, HACCEL handle, MSG* message)
{
    if (!message || !IsWindow(window))
        return FALSE;
    if (message->message != WM_KEYDOWN && message->message != WM_SYSKEYDOWN && message->message != WM_CHAR &&
        message->message != WM_SYSCHAR)
        return FALSE;
    auto table = Tables().Find(handle);
    if (!table)
        return FALSE;
    // A letter of the user's language goes before the command that has Control and Alt with its key.
    if (message->message == WM_KEYDOWN && IsTypedByAltGr(*message))
        return FALSE;
    auto entry = std::ranges::find_if(*table, [&](const ACCEL& entry) { return Matches(entry, *message); });
    if (entry == table->end())
        return FALSE;
    UINT command = entry->cmd;
    DWORD style = DWORD(GetWindowLongPtrW(window, GWL_STYLE));
    HMENU systemMenu = style & WS_SYSMENU ? GetSystemMenu(window, FALSE) : nullptr;
    Answer answer = AskMenu(window, systemMenu, command, true);
    if (answer == Answer::Allowed) {
        SendMessageW(window, WM_SYSCOMMAND, command, MAKELPARAM(0, 1));
        return TRUE;
    }
    if (answer == Answer::NotInMenu)
        answer = AskMenu(window, style & WS_CHILD ? nullptr : GetMenu(window), command, false);
    // A command that is in neither menu is sent too. A refused one isn't, but the result is still
    // TRUE, so the key counts as used.
    if (answer != Answer::Refused)
        SendMessageW(window, WM_COMMAND, MAKEWPARAM(command, 1), 0);
    return TRUE;
}
