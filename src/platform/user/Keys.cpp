/*
 * Keeps one table of pressed keys, together with the last key press and what it typed, and answers
 * the Win32 keyboard calls from it. KeepKeyState moves the table on as events are taken, and
 * FollowModifiers corrects it from the modifiers an event reports as held. KeyMessage and
 * MouseKeysAfter expect a table that doesn't contain their event yet, so a message is built first
 * and its event kept afterwards. TranslateMessage finds the typed text by comparing a message with
 * the last one kept. The second half maps scan codes, virtual keys, characters and names through
 * one table of keys.
 */
#include "platform/user/Keys.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <string_view>

#include "platform/base/String.h"
#include "platform/user/Queue.h"
#include "platform/user/Window.h"

namespace platform
{

namespace
{

constexpr BYTE DOWN = 0x80;

struct KeyboardState {
    // Indexed by virtual key, with DOWN as the pressed bit. SetKey keeps the entry of a modifier
    // in step with those of its left and right keys.
    std::array<BYTE, 256> keys{};
    bool altIsAlone = false; // nothing else was pressed since: its release opens the menu
    // The key message taken last, and what that key types.
    MSG last{};
    // Replaced by key presses alone: releases, mouse events and ForgetKeyState leave it, so a
    // press that is translated late still finds its text.
    std::u16string text;
};

KeyboardState& Keyboard()
{
    static KeyboardState state;
    return state;
}

int GenericKey(int virtualKey)
{
    switch (virtualKey) {
    case VK_LSHIFT:
    case VK_RSHIFT: return VK_SHIFT;
    case VK_LCONTROL:
    case VK_RCONTROL: return VK_CONTROL;
    case VK_LMENU:
    case VK_RMENU: return VK_MENU;
    default: return virtualKey;
    }
}

// Button 0 and anything below it lands on key 0, which has no MK_ flag; numbers above 5 count as
// the second extra button.
int ButtonKey(int button)
{
    constexpr int KEYS[] = {0, VK_LBUTTON, VK_RBUTTON, VK_MBUTTON, VK_XBUTTON1, VK_XBUTTON2};
    return KEYS[std::clamp(button, 0, 5)];
}

void SetKey(std::array<BYTE, 256>& keys, int virtualKey, bool isDown)
{
    // isDown is captured by reference: the second call of set uses the value computed for both
    // sides further down, not the argument.
    auto set = [&](int key) {
        keys[size_t(key)] = BYTE(isDown ? keys[size_t(key)] | DOWN : keys[size_t(key)] & ~DOWN);
    };
    set(virtualKey);
    int generic = GenericKey(virtualKey);
    // A key without sides ends here, and so does a plain VK_SHIFT, VK_CONTROL or VK_MENU, whose
    // left and right entries stay as they were.
    if (generic == virtualKey)
        return;
    // The side keys lie in pairs in the order of the generic ones: for VK_RMENU (0xA5) the generic
    // key is 0x12, so left is 0xA0 + 2 * 2 = 0xA4, VK_LMENU.
    int left = VK_LSHIFT + 2 * (generic - VK_SHIFT);
    // With both Shift keys held, releasing one must leave VK_SHIFT down, so the generic entry
    // follows either side.
    isDown = (keys[size_t(left)] | keys[size_t(left + 1)]) & DOWN;
    set(generic);
}

void ApplyEvent(std::array<BYTE, 256>& keys, const host::Event& event)
{
    using enum host::EventType;
    if (event.type == MouseDown || event.type == MouseUp)
        SetKey(keys, ButtonKey(event.button), event.type == MouseDown);
    else if (event.type == KeyDown || event.type == KeyUp)
        SetKey(keys, event.virtualKey & 0xFF, event.type == KeyDown);
}

int MouseKeysOf(const std::array<BYTE, 256>& keys)
{
    constexpr std::pair<int, int> FLAGS[] = {
        {VK_LBUTTON, MK_LBUTTON}, {VK_RBUTTON, MK_RBUTTON},   {VK_MBUTTON, MK_MBUTTON},  {VK_SHIFT, MK_SHIFT},
        {VK_CONTROL, MK_CONTROL}, {VK_XBUTTON1, MK_XBUTTON1}, {VK_XBUTTON2, MK_XBUTTON2}};
    int result = 0;
    for (auto [key, flag] : FLAGS) {
        if (keys[size_t(key)] & DOWN)
            result |= flag;
    }
    return result;
}

// The index isn't checked here: callers mask it to a byte, test its range or pass a constant.
bool IsDown(int virtualKey)
{
    return Keyboard().keys[size_t(virtualKey)] & DOWN;
}

// Alt with a key, Alt alone and F10 belong to the menu; AltGr that types something doesn't.
bool IsSystemKey(const host::Event& event, int key)
{
    KeyboardState& state = Keyboard();
    bool isUp = event.type == host::EventType::KeyUp;
    // The release of Alt counts for the menu while nothing else came in between; its press does
    // unless Control is already down, as it is with AltGr.
    if (key == VK_MENU)
        return isUp ? state.altIsAlone : !IsDown(VK_CONTROL);
    // Control together with Alt makes ordinary key messages, and so does a key without Alt. F10 is
    // a system key in both cases.
    if (IsDown(VK_CONTROL) || !IsDown(VK_MENU))
        return key == VK_F10;
    // Here Alt is down without Control. If it is the right one and the key types something, it
    // acts as AltGr; the left one makes a system key even of a key with text.
    return !IsDown(VK_RMENU) || event.text.empty();
}

}

int MouseKeys()
{
    return MouseKeysOf(Keyboard().keys);
}

int MouseKeysAfter(const host::Event& event)
{
    // A copy, so that asking doesn't take the event: with Shift held and the left button going
    // down, the answer is MK_SHIFT | MK_LBUTTON while MouseKeys still says MK_SHIFT.
    std::array<BYTE, 256> keys = Keyboard().keys;
    ApplyEvent(keys, event);
    return MouseKeysOf(keys);
}

void FollowModifiers(const host::Event& event)
{
    if (event.held == host::HeldUnknown)
        return;
    KeyboardState& state = Keyboard();
    bool isKey = event.type == host::EventType::KeyDown || event.type == host::EventType::KeyUp;
    // The mouse's events don't tell the key for third characters.
    if (!isKey && IsDown(VK_RMENU))
        return;
    constexpr std::pair<int, int> MODIFIERS[] = {
        {host::HeldShift, VK_SHIFT}, {host::HeldControl, VK_CONTROL}, {host::HeldAlt, VK_MENU}};
    for (auto [flag, key] : MODIFIERS) {
        bool isDown = event.held & flag;
        // The event of a modifier's own key is left to KeepKeyState, which knows from its type
        // whether the key goes down or up.
        if (IsDown(key) == isDown || (isKey && GenericKey(event.virtualKey) == key))
            continue;
        // Which side was pressed isn't known, so a missed press is booked on the left key.
        int left = VK_LSHIFT + 2 * (key - VK_SHIFT);
        // SetKey derives the generic entry from both sides. For a missed release the right key
        // must therefore be cleared as well, or the modifier would stay down.
        SetKey(state.keys, left, isDown);
        if (!isDown)
            SetKey(state.keys, left + 1, false);
        state.altIsAlone = false;
    }
}

void KeepKeyState(const host::Event& event)
{
    KeyboardState& state = Keyboard();
    // Must be read before ApplyEvent marks the key as down, otherwise a first press would look
    // like a repeated one.
    bool wasDown = event.type == host::EventType::KeyDown && IsDown(event.virtualKey & 0xFF);
    // Built from the table as it was before this event, because the repeat flag and the choice of
    // system keys depend on that. TranslateMessage later compares its fields with those of the
    // message it is given.
    MSG message = KeyMessage(event, false);
    ApplyEvent(state.keys, event);
    if (event.type == host::EventType::KeyDown) {
        // A repeated Alt changes nothing here: after Alt, F and again Alt from the repetition,
        // altIsAlone stays false.
        if (GenericKey(event.virtualKey) != VK_MENU)
            state.altIsAlone = false;
        else if (!wasDown)
            state.altIsAlone = !IsDown(VK_CONTROL);
        state.last = message;
        state.text = event.text;
    } else if (event.type == host::EventType::MouseDown) {
        state.altIsAlone = false;
    }
}

void ForgetKeyState()
{
    // The last message and its text are kept, so a key press already taken can still be
    // translated.
    Keyboard().keys = {};
    Keyboard().altIsAlone = false;
}

void UseAlt()
{
    // The release of Alt then comes as WM_KEYUP instead of WM_SYSKEYUP.
    Keyboard().altIsAlone = false;
}

WPARAM KeyInLayoutOf(HWND window, WPARAM key)
{
    if ((key != VK_LEFT && key != VK_RIGHT) || !(GetWindowLongPtrW(window, GWL_EXSTYLE) & WS_EX_LAYOUTRTL))
        return key;
    return key == VK_LEFT ? VK_RIGHT : VK_LEFT;
}

bool IsKeyFor(char16_t letter, char16_t character)
{
    constexpr char16_t FIRST_OTHER = 0x370; // Greek, and all that follows
    const KeyboardState& state = Keyboard();
    // Compared before the characters are made lower case, since the kept text has the case that
    // was typed.
    const bool isOther = character >= FIRST_OTHER && state.text == std::u16string_view(&character, 1);
    CharLowerBuffW(&letter, 1);
    CharLowerBuffW(&character, 1);
    // A Cyrillic letter typed with the F key matches 'f': 'f' - 'a' + 'A' is 'F', the virtual key
    // of the last press. Characters below FIRST_OTHER, such as accented Latin letters, match only
    // themselves.
    return letter == character ||
           (isOther && letter >= u'a' && letter <= u'z' && letter - u'a' + 'A' == int(state.last.wParam));
}

bool IsTypedByAltGr(const MSG& keyDown)
{
    const KeyboardState& state = Keyboard();
    // The kept text belongs to this message only if the key is the same. Space and control
    // characters don't count as typed.
    return IsDown(VK_RMENU) && IsDown(VK_CONTROL) && state.last.wParam == keyDown.wParam && !state.text.empty() &&
           state.text[0] > u' ';
}

MSG KeyMessage(const host::Event& event, bool hasNoFocus)
{
    bool isUp = event.type == host::EventType::KeyUp;
    int key = GenericKey(event.virtualKey);
    bool isSystem = hasNoFocus || IsSystemKey(event, key);
    // A release carries the flag for "was down before" in any case; a press does when the table
    // already has the key.
    bool wasDown = isUp || IsDown(event.virtualKey & 0xFF);
    // The press of Alt itself isn't in the table yet, but its message must already say that Alt is
    // down.
    bool withAlt = IsDown(VK_MENU) || (key == VK_MENU && !isUp);
    // These are the upper 16 bits of lParam. The first press of A, scan code 0x1E, gives 0x001E
    // and so lParam 0x001E0001; Alt+F4, scan code 0x3E, gives 0x203E0001.
    UINT flags = UINT(event.scanCode & 0xFF) | (event.extended ? KF_EXTENDED : 0) |
                 (withAlt && isSystem ? KF_ALTDOWN : 0) | (wasDown ? KF_REPEAT : 0) | (isUp ? KF_UP : 0);
    MSG message{};
    message.message = UINT(isSystem ? (isUp ? WM_SYSKEYUP : WM_SYSKEYDOWN) : (isUp ? WM_KEYUP : WM_KEYDOWN));
    // Both Shift keys arrive as VK_SHIFT; which of them it was can be told from the scan code.
    message.wParam = WPARAM(key);
    message.lParam = LPARAM(flags << 16 | 1);
    message.time = event.time;
    return message;
}

}

using namespace platform;

BOOL TranslateMessage(const MSG* message)
{
    bool isKey = message->message == WM_KEYDOWN || message->message == WM_SYSKEYDOWN;
    if (!isKey)
        return message->message == WM_KEYUP || message->message == WM_SYSKEYUP;
    KeyboardState& state = Keyboard();
    std::u16string text;
    // Key, flags and time must all agree. Then the text comes from the host's event and needn't be
    // worked out again from a table that may have moved on.
    if (state.last.wParam == message->wParam && state.last.lParam == message->lParam &&
        state.last.time == message->time) {
        text = state.text;
    } else {
        // Somebody posted it by hand.
        WCHAR buffer[8];
        int length = ToUnicode(UINT(message->wParam), HIWORD(message->lParam) & 0xFF, state.keys.data(), buffer, 8, 0);
        text.assign(buffer, size_t(std::max(0, length)));
    }
    if (message->message == WM_KEYDOWN && message->wParam == VK_F1)
        PostMessageW(message->hwnd, WM_KEYF1, 0, 0); // no matter whether the window looks at its keys
    UINT character = message->message == WM_KEYDOWN ? WM_CHAR : WM_SYSCHAR;
    // A character outside the basic plane is two units and arrives as two messages.
    for (WCHAR unit : text)
        PostMessageW(message->hwnd, character, unit, message->lParam);
    return TRUE;
}

SHORT GetKeyState(int virtualKey)
{
    if (virtualKey < 0 || virtualKey > 255)
        return 0;
    // Toggling is asked of the host; a low bit stored by SetKeyboardState isn't reported.
    bool isToggled = (virtualKey == VK_CAPITAL || virtualKey == VK_NUMLOCK || virtualKey == VK_SCROLL) &&
                     host::IsKeyToggled(virtualKey);
    // A pressed key gives a negative number, which callers test for. 0xFF80 also sets bit 7, so
    // that GetKeyboardState can cut the result to a byte: 0xFF81 becomes 0x81, down and toggled.
    return SHORT((IsDown(virtualKey) ? 0xFF80 : 0) | isToggled);
}

SHORT GetAsyncKeyState(int virtualKey)
{
    // Asks the host for the present moment, regardless of which messages have been taken.
    return SHORT(host::IsKeyDown(virtualKey) ? 0x8000 : 0);
}

BOOL GetKeyboardState(BYTE* state)
{
    for (int key = 0; key < 256; ++key)
        state[key] = BYTE(GetKeyState(key));
    return TRUE;
}

BOOL SetKeyboardState(BYTE* state)
{
    // The bytes are taken as they come, 256 of them; generic and side entries aren't matched with
    // each other.
    std::memcpy(Keyboard().keys.data(), state, 256);
    return TRUE;
}

HANDLE GetKeyboardLayout(DWORD)
{
    // The same value for every thread and keyboard, so it can't tell layouts apart. What keys type
    // comes from the host.
    return reinterpret_cast<HANDLE>(UINT_PTR(0x04090409));
}

int ToUnicodeEx(UINT virtualKey, UINT scanCode, const BYTE* state, LPWSTR text, int size, UINT, HANDLE)
{
    bool control = state[VK_CONTROL] & DOWN;
    bool alt = state[VK_MENU] & DOWN;
    // Control and Alt together go in as AltGr and no longer as Control; Alt alone doesn't change
    // the text.
    std::u16string typed =
        host::KeyText(int(virtualKey), int(scanCode), state[VK_SHIFT] & DOWN, control && !alt, control && alt);
    if (size <= 0 || typed.empty())
        return 0;
    size_t length = typed.copy(text, size_t(size));
    // The end mark is written only where there is room: with size 1 and one typed character the
    // result is 1 and the text has no terminator.
    if (length < size_t(size))
        text[length] = 0;
    return int(length);
}

int ToUnicode(UINT virtualKey, UINT scanCode, const BYTE* state, LPWSTR text, int size, UINT flags)
{
    return ToUnicodeEx(virtualKey, scanCode, state, text, size, flags, nullptr);
}

// --- Numbers and names of keys

namespace
{

struct KeyName {
    BYTE scanCode;
    bool extended;
    BYTE virtualKey;
    const WCHAR* name; // null: what it types
};

// The order matters, because searches take the first match: VK_RETURN finds the main Enter key,
// and scan code 0x4C finds VK_NUMPAD5 although VK_CLEAR shares it. Left modifiers stand under
// their generic codes, right ones under their own.
constexpr KeyName KEY_NAMES[] = {
    {0x01, false, VK_ESCAPE, u"Esc"},
    {0x02, false, '1', nullptr},
    {0x03, false, '2', nullptr},
    {0x04, false, '3', nullptr},
    {0x05, false, '4', nullptr},
    {0x06, false, '5', nullptr},
    {0x07, false, '6', nullptr},
    {0x08, false, '7', nullptr},
    {0x09, false, '8', nullptr},
    {0x0A, false, '9', nullptr},
    {0x0B, false, '0', nullptr},
    {0x0C, false, VK_OEM_MINUS, nullptr},
    {0x0D, false, VK_OEM_PLUS, nullptr},
    {0x0E, false, VK_BACK, u"Backspace"},
    {0x0F, false, VK_TAB, u"Tab"},
    {0x10, false, 'Q', nullptr},
    {0x11, false, 'W', nullptr},
    {0x12, false, 'E', nullptr},
    {0x13, false, 'R', nullptr},
    {0x14, false, 'T', nullptr},
    {0x15, false, 'Y', nullptr},
    {0x16, false, 'U', nullptr},
    {0x17, false, 'I', nullptr},
    {0x18, false, 'O', nullptr},
    {0x19, false, 'P', nullptr},
    {0x1A, false, VK_OEM_4, nullptr},
    {0x1B, false, VK_OEM_6, nullptr},
    {0x1C, false, VK_RETURN, u"Enter"},
    {0x1C, true, VK_RETURN, u"Num Enter"},
    {0x1D, false, VK_CONTROL, u"Ctrl"},
    {0x1D, true, VK_RCONTROL, u"Right Ctrl"},
    {0x1E, false, 'A', nullptr},
    {0x1F, false, 'S', nullptr},
    {0x20, false, 'D', nullptr},
    {0x21, false, 'F', nullptr},
    {0x22, false, 'G', nullptr},
    {0x23, false, 'H', nullptr},
    {0x24, false, 'J', nullptr},
    {0x25, false, 'K', nullptr},
    {0x26, false, 'L', nullptr},
    {0x27, false, VK_OEM_1, nullptr},
    {0x28, false, VK_OEM_7, nullptr},
    {0x29, false, VK_OEM_3, nullptr},
    {0x2A, false, VK_SHIFT, u"Shift"},
    {0x2B, false, VK_OEM_5, nullptr},
    {0x2C, false, 'Z', nullptr},
    {0x2D, false, 'X', nullptr},
    {0x2E, false, 'C', nullptr},
    {0x2F, false, 'V', nullptr},
    {0x30, false, 'B', nullptr},
    {0x31, false, 'N', nullptr},
    {0x32, false, 'M', nullptr},
    {0x33, false, VK_OEM_COMMA, nullptr},
    {0x34, false, VK_OEM_PERIOD, nullptr},
    {0x35, false, VK_OEM_2, nullptr},
    {0x35, true, VK_DIVIDE, u"Num /"},
    {0x36, false, VK_RSHIFT, u"Right Shift"},
    {0x37, false, VK_MULTIPLY, u"Num *"},
    {0x37, true, VK_SNAPSHOT, u"Prnt Scrn"},
    {0x38, false, VK_MENU, u"Alt"},
    {0x38, true, VK_RMENU, u"Right Alt"},
    {0x39, false, VK_SPACE, u"Space"},
    {0x3A, false, VK_CAPITAL, u"Caps Lock"},
    {0x3B, false, VK_F1, u"F1"},
    {0x3C, false, VK_F2, u"F2"},
    {0x3D, false, VK_F3, u"F3"},
    {0x3E, false, VK_F4, u"F4"},
    {0x3F, false, VK_F5, u"F5"},
    {0x40, false, VK_F6, u"F6"},
    {0x41, false, VK_F7, u"F7"},
    {0x42, false, VK_F8, u"F8"},
    {0x43, false, VK_F9, u"F9"},
    {0x44, false, VK_F10, u"F10"},
    {0x45, false, VK_PAUSE, u"Pause"},
    {0x45, true, VK_NUMLOCK, u"Num Lock"},
    {0x46, false, VK_SCROLL, u"Scroll Lock"},
    {0x46, true, VK_CANCEL, u"Break"},
    {0x47, false, VK_NUMPAD7, u"Num 7"},
    {0x47, true, VK_HOME, u"Home"},
    {0x48, false, VK_NUMPAD8, u"Num 8"},
    {0x48, true, VK_UP, u"Up"},
    {0x49, false, VK_NUMPAD9, u"Num 9"},
    {0x49, true, VK_PRIOR, u"Page Up"},
    {0x4A, false, VK_SUBTRACT, u"Num -"},
    {0x4B, false, VK_NUMPAD4, u"Num 4"},
    {0x4B, true, VK_LEFT, u"Left"},
    {0x4C, false, VK_NUMPAD5, u"Num 5"},
    {0x4C, false, VK_CLEAR, u"Num 5"},
    {0x4D, false, VK_NUMPAD6, u"Num 6"},
    {0x4D, true, VK_RIGHT, u"Right"},
    {0x4E, false, VK_ADD, u"Num +"},
    {0x4F, false, VK_NUMPAD1, u"Num 1"},
    {0x4F, true, VK_END, u"End"},
    {0x50, false, VK_NUMPAD2, u"Num 2"},
    {0x50, true, VK_DOWN, u"Down"},
    {0x51, false, VK_NUMPAD3, u"Num 3"},
    {0x51, true, VK_NEXT, u"Page Down"},
    {0x52, false, VK_NUMPAD0, u"Num 0"},
    {0x52, true, VK_INSERT, u"Insert"},
    {0x53, false, VK_DECIMAL, u"Num Del"},
    {0x53, true, VK_DELETE, u"Delete"},
    {0x56, false, VK_OEM_102, nullptr},
    {0x57, false, VK_F11, u"F11"},
    {0x58, false, VK_F12, u"F12"},
    {0x5B, true, VK_LWIN, u"Left Windows"},
    {0x5C, true, VK_RWIN, u"Right Windows"},
    {0x5D, true, VK_APPS, u"Application"},
};

// What stands on the keys of German keyboards, which are those that type this letter.
std::u16string GermanName(int virtualKey)
{
    constexpr std::pair<int, const WCHAR*> NAMES[] = {
        {VK_CONTROL, u"Strg"},    {VK_SHIFT, u"Umschalt"}, {VK_RETURN, u"Eingabe"}, {VK_BACK, u"R\u00FCcktaste"},
        {VK_SPACE, u"Leertaste"}, {VK_INSERT, u"Einfg"},   {VK_DELETE, u"Entf"},    {VK_HOME, u"Pos1"},
        {VK_END, u"Ende"},        {VK_PRIOR, u"Bild auf"}, {VK_NEXT, u"Bild ab"},   {VK_LEFT, u"Links"},
        {VK_RIGHT, u"Rechts"},    {VK_UP, u"Oben"},        {VK_DOWN, u"Unten"},     {VK_SNAPSHOT, u"Druck"}};
    constexpr int SCAN_CODE = 0x0C;
    auto found = std::ranges::find(NAMES, virtualKey, &std::pair<int, const WCHAR*>::first);
    // The host is asked only for keys in the list. For other keyboards the result is empty, and
    // the caller takes the name from KEY_NAMES.
    const bool isGerman = found != std::end(NAMES) && host::KeyText(-1, SCAN_CODE, false, false, false) == u"\u00DF";
    return isGerman ? found->second : u"";
}

const KeyName* FindVirtualKey(UINT virtualKey)
{
    // Left modifiers have no rows of their own, right ones do: VK_LSHIFT finds 0x2A and VK_RSHIFT
    // 0x36.
    int generic = virtualKey == VK_LSHIFT || virtualKey == VK_LCONTROL || virtualKey == VK_LMENU
                      ? GenericKey(int(virtualKey))
                      : int(virtualKey);
    for (const KeyName& key : KEY_NAMES) {
        if (key.virtualKey == generic)
            return &key;
    }
    return nullptr;
}

const KeyName* FindScanCode(UINT scanCode, bool extended)
{
    for (const KeyName& key : KEY_NAMES) {
        if (key.scanCode == scanCode && key.extended == extended)
            return &key;
    }
    return nullptr;
}

WCHAR CharacterOf(UINT virtualKey, UINT scanCode, bool shift)
{
    std::u16string text = host::KeyText(int(virtualKey), int(scanCode), shift, false, false);
    return text.empty() ? WCHAR(0) : text[0];
}

WCHAR UpperCase(WCHAR letter)
{
    // Covers Latin-1 only: 0xE4 becomes 0xC4. 0xF7 is the division sign, and 0xDF and 0xFF have no
    // capital at this distance.
    bool isLower = (letter >= u'a' && letter <= u'z') || (letter >= 0xE0 && letter <= 0xFE && letter != 0xF7);
    return isLower ? WCHAR(letter - 0x20) : letter;
}

}

UINT MapVirtualKeyExW(UINT code, UINT kind, HANDLE)
{
    if (kind == MAPVK_VK_TO_VSC || kind == MAPVK_VK_TO_VSC_EX) {
        const KeyName* key = FindVirtualKey(code);
        if (!key)
            return 0;
        // The right Control key gives 0xE01D for the extended kind and 0x1D for the plain one.
        return key->scanCode | (kind == MAPVK_VK_TO_VSC_EX && key->extended ? 0xE000u : 0u);
    }
    if (kind == MAPVK_VSC_TO_VK || kind == MAPVK_VSC_TO_VK_EX) {
        const KeyName* key = FindScanCode(code & 0xFF, (code & 0xFF00) == 0xE000);
        // Keys that exist only as extended ones are found without the prefix too: 0x5B gives
        // VK_LWIN.
        if (!key)
            key = FindScanCode(code & 0xFF, true);
        if (!key)
            return 0;
        int virtualKey = GenericKey(key->virtualKey);
        // This kind wants the side: 0x2A is stored as VK_SHIFT and becomes VK_LSHIFT, while 0x36
        // already is VK_RSHIFT.
        if (kind == MAPVK_VSC_TO_VK_EX && virtualKey >= VK_SHIFT && virtualKey <= VK_MENU)
            return UINT(key->virtualKey == virtualKey ? VK_LSHIFT + 2 * (virtualKey - VK_SHIFT) : key->virtualKey);
        return UINT(virtualKey);
    }
    if (kind != MAPVK_VK_TO_CHAR)
        return 0;
    const KeyName* key = FindVirtualKey(code);
    return UpperCase(CharacterOf(code, key ? key->scanCode : 0, false));
}

UINT MapVirtualKeyW(UINT code, UINT kind)
{
    return MapVirtualKeyExW(code, kind, nullptr);
}

SHORT VkKeyScanW(WCHAR character)
{
    // All keys are tried without Shift first, so Shift is reported only for characters that need
    // it. On a US keyboard '!' gives 0x0131, the key '1' with Shift in the high byte.
    for (int shift = 0; shift < 2; ++shift) {
        for (const KeyName& key : KEY_NAMES) {
            if (!key.name && CharacterOf(key.virtualKey, key.scanCode, shift) == character)
                return SHORT(key.virtualKey | shift << 8);
        }
    }
    // Named keys were skipped above, so their characters are answered here. What needs AltGr isn't
    // searched and gives -1.
    switch (character) {
    case u' ': return VK_SPACE;
    case u'\r': return VK_RETURN;
    case u'\t': return VK_TAB;
    case u'\b': return VK_BACK;
    case 27: return VK_ESCAPE;
    default: return -1;
    }
}

int GetKeyNameTextW(LONG keyData, LPWSTR text, int size)
{
    if (!text || size <= 0)
        return 0;
    text[0] = 0;
    UINT scanCode = UINT(keyData >> 16 & 0xFF);
    bool extended = keyData >> 24 & 1;
    bool eitherSide = keyData >> 25 & 1;
    const KeyName* key = FindScanCode(scanCode, extended);
    // Bit 25 says that the side doesn't matter: the right Control key is then called "Ctrl", and
    // the Enter key of the number pad "Enter".
    if (key && eitherSide) {
        if (const KeyName* left = FindVirtualKey(UINT(GenericKey(key->virtualKey))))
            key = left;
    }
    if (!key)
        return 0;
    std::u16string name = GermanName(key->virtualKey);
    if (name.empty() && key->name)
        name = key->name;
    if (name.empty())
        name.assign(1, UpperCase(CharacterOf(key->virtualKey, key->scanCode, false)));
    // A key that types nothing has given a single zero character. The text is already empty then.
    if (!name[0])
        return 0;
    int length = int(name.copy(text, size_t(size - 1)));
    text[length] = 0;
    return length;
}
