/*
 * Turns two kinds of key numbers into the names that page scripts see in a key event. The kernel's
 * number says where a key lies; it indexes one table directly, and the sparse numbers above that
 * are searched in a list of pairs. A virtual key says what a key does and is searched in a list of
 * its own. Both searches share one template and differ in what an unknown number gives: an empty
 * string for a place, null for a function. The names are literals, so nobody frees them and they
 * stay valid.
 */
#include "platform/host/WebKeys.h"

#include <algorithm>
#include <iterator>

#include "platform/user/Messages.h"

namespace platform::host
{

namespace
{

// One pair of the lists that are searched. What `number` counts depends on the list: the kernel's
// numbers in OtherKeys, virtual keys in Functions. The two must not be mixed, since the same
// number stands for different keys in them.
struct KeyName {
    int number;
    const char* name;
};

// The index is the kernel's number, so the order carries the meaning: 1 is Escape, 30 is KeyA, 57
// is Space, and the last, 83, is NumpadDecimal. An entry put in or taken out in the middle would
// shift each name behind it to a wrong key. Number 0 is no key and only holds its place.
const char* const PlainKeys[] = {"",
                                 "Escape",
                                 "Digit1",
                                 "Digit2",
                                 "Digit3",
                                 "Digit4",
                                 "Digit5",
                                 "Digit6",
                                 "Digit7",
                                 "Digit8",
                                 "Digit9",
                                 "Digit0",
                                 "Minus",
                                 "Equal",
                                 "Backspace",
                                 "Tab",
                                 "KeyQ",
                                 "KeyW",
                                 "KeyE",
                                 "KeyR",
                                 "KeyT",
                                 "KeyY",
                                 "KeyU",
                                 "KeyI",
                                 "KeyO",
                                 "KeyP",
                                 "BracketLeft",
                                 "BracketRight",
                                 "Enter",
                                 "ControlLeft",
                                 "KeyA",
                                 "KeyS",
                                 "KeyD",
                                 "KeyF",
                                 "KeyG",
                                 "KeyH",
                                 "KeyJ",
                                 "KeyK",
                                 "KeyL",
                                 "Semicolon",
                                 "Quote",
                                 "Backquote",
                                 "ShiftLeft",
                                 "Backslash",
                                 "KeyZ",
                                 "KeyX",
                                 "KeyC",
                                 "KeyV",
                                 "KeyB",
                                 "KeyN",
                                 "KeyM",
                                 "Comma",
                                 "Period",
                                 "Slash",
                                 "ShiftRight",
                                 "NumpadMultiply",
                                 "AltLeft",
                                 "Space",
                                 "CapsLock",
                                 "F1",
                                 "F2",
                                 "F3",
                                 "F4",
                                 "F5",
                                 "F6",
                                 "F7",
                                 "F8",
                                 "F9",
                                 "F10",
                                 "NumLock",
                                 "ScrollLock",
                                 "Numpad7",
                                 "Numpad8",
                                 "Numpad9",
                                 "NumpadSubtract",
                                 "Numpad4",
                                 "Numpad5",
                                 "Numpad6",
                                 "NumpadAdd",
                                 "Numpad1",
                                 "Numpad2",
                                 "Numpad3",
                                 "Numpad0",
                                 "NumpadDecimal"};

// The numbers beyond the plain table have gaps, which is why they come as pairs. One that falls
// into a gap, such as 84 or 99, isn't found and ends as an empty name.
constexpr KeyName OtherKeys[] = {{86, "IntlBackslash"}, {87, "F11"},          {88, "F12"},        {96, "NumpadEnter"},
                                 {97, "ControlRight"},  {98, "NumpadDivide"}, {100, "AltRight"},  {102, "Home"},
                                 {103, "ArrowUp"},      {104, "PageUp"},      {105, "ArrowLeft"}, {106, "ArrowRight"},
                                 {107, "End"},          {108, "ArrowDown"},   {109, "PageDown"},  {110, "Insert"},
                                 {111, "Delete"},       {125, "MetaLeft"},    {126, "MetaRight"}, {127, "ContextMenu"}};

// Left and right forms share a name, because it tells the function and not the place; only the
// right Alt has one of its own, AltGraph. Letters and digits have no entry, and so count as keys
// that type.
constexpr KeyName Functions[] = {{VK_BACK, "Backspace"},
                                 {VK_TAB, "Tab"},
                                 {VK_RETURN, "Enter"},
                                 {VK_SHIFT, "Shift"},
                                 {VK_LSHIFT, "Shift"},
                                 {VK_RSHIFT, "Shift"},
                                 {VK_CONTROL, "Control"},
                                 {VK_LCONTROL, "Control"},
                                 {VK_RCONTROL, "Control"},
                                 {VK_MENU, "Alt"},
                                 {VK_LMENU, "Alt"},
                                 {VK_RMENU, "AltGraph"},
                                 {VK_PAUSE, "Pause"},
                                 {VK_CAPITAL, "CapsLock"},
                                 {VK_ESCAPE, "Escape"},
                                 {VK_PRIOR, "PageUp"},
                                 {VK_NEXT, "PageDown"},
                                 {VK_END, "End"},
                                 {VK_HOME, "Home"},
                                 {VK_LEFT, "ArrowLeft"},
                                 {VK_UP, "ArrowUp"},
                                 {VK_RIGHT, "ArrowRight"},
                                 {VK_DOWN, "ArrowDown"},
                                 {VK_INSERT, "Insert"},
                                 {VK_DELETE, "Delete"},
                                 {VK_APPS, "ContextMenu"},
                                 {VK_NUMLOCK, "NumLock"},
                                 {VK_SCROLL, "ScrollLock"},
                                 {VK_F1, "F1"},
                                 {VK_F2, "F2"},
                                 {VK_F3, "F3"},
                                 {VK_F4, "F4"},
                                 {VK_F5, "F5"},
                                 {VK_F6, "F6"},
                                 {VK_F7, "F7"},
                                 {VK_F8, "F8"},
                                 {VK_F9, "F9"},
                                 {VK_F10, "F10"},
                                 {VK_F11, "F11"},
                                 {VK_F12, "F12"}};

// Takes the array by reference, so that its length is deduced and lists of different lengths can
// share the search. The first match wins. `other` is handed back as it is when nothing matches,
// and may be null.
template <size_t Count>
const char* Find(const KeyName (&names)[Count], int number, const char* other)
{
    auto found = std::ranges::find(names, number, &KeyName::number);
    return found == std::end(names) ? other : found->name;
}

}

// Takes any number: 30 lies within the plain table and gives "KeyA", 96 lies beyond it and gives
// "NumpadEnter", while 84, 0 and negative ones are in neither place and give "". The result is
// never null.
const char* NameOfKeyCode(int code)
{
    // Zero and negative numbers have to fail the first test, before the array is indexed. The size
    // is cast so that both sides of the comparison are signed.
    return code > 0 && code < int(std::size(PlainKeys)) ? PlainKeys[code] : Find(OtherKeys, code, "");
}

// VK_LSHIFT gives "Shift", but the virtual key of a letter gives null, so the result must be
// tested before it is used as a string.
const char* NameOfVirtualKey(int virtualKey)
{
    return Find(Functions, virtualKey, nullptr);
}

}
