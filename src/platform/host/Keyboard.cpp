/*
 * Builds the key table of a United States keyboard and answers what a key press writes. The
 * constructor unpacks the static table into m_keys, which the lookups search from the front and
 * Text reads. SetTexts lays another layout over the same keys and renames their virtual keys, so
 * it changes what later lookups by virtual key find. Kernel codes and scan codes keep their values
 * throughout; only texts and virtual keys move.
 */
#include "platform/host/Keyboard.h"

#include <algorithm>
#include <set>

namespace platform::host
{

namespace
{

// The bit lies above the byte of the scan code, so one number in the table carries both; the
// constructor takes them apart again.
constexpr int Extended = 0x100; // on the scan code

// Keys that write nothing leave both characters at 0, which Text answers with an empty string.
struct Entry {
    short code;
    short scanCode;
    short virtualKey;
    char16_t plain = 0;
    char16_t shifted = 0;
};

// Where a value stands twice, the earlier row wins in the lookups: 0x0D finds code 28, the main
// Enter key, not code 96 on the number pad.
constexpr Entry Keys[] = {
    {1, 0x01, 0x1B, 27, 27},
    {2, 0x02, '1', '1', '!'},
    {3, 0x03, '2', '2', '@'},
    {4, 0x04, '3', '3', '#'},
    {5, 0x05, '4', '4', '$'},
    {6, 0x06, '5', '5', '%'},
    {7, 0x07, '6', '6', '^'},
    {8, 0x08, '7', '7', '&'},
    {9, 0x09, '8', '8', '*'},
    {10, 0x0A, '9', '9', '('},
    {11, 0x0B, '0', '0', ')'},
    {12, 0x0C, 0xBD, '-', '_'},
    {13, 0x0D, 0xBB, '=', '+'},
    {14, 0x0E, 0x08, 8, 8},
    {15, 0x0F, 0x09, 9, 9},
    {16, 0x10, 'Q', 'q', 'Q'},
    {17, 0x11, 'W', 'w', 'W'},
    {18, 0x12, 'E', 'e', 'E'},
    {19, 0x13, 'R', 'r', 'R'},
    {20, 0x14, 'T', 't', 'T'},
    {21, 0x15, 'Y', 'y', 'Y'},
    {22, 0x16, 'U', 'u', 'U'},
    {23, 0x17, 'I', 'i', 'I'},
    {24, 0x18, 'O', 'o', 'O'},
    {25, 0x19, 'P', 'p', 'P'},
    {26, 0x1A, 0xDB, '[', '{'},
    {27, 0x1B, 0xDD, ']', '}'},
    {28, 0x1C, 0x0D, 13, 13},
    {29, 0x1D, 0xA2},
    {30, 0x1E, 'A', 'a', 'A'},
    {31, 0x1F, 'S', 's', 'S'},
    {32, 0x20, 'D', 'd', 'D'},
    {33, 0x21, 'F', 'f', 'F'},
    {34, 0x22, 'G', 'g', 'G'},
    {35, 0x23, 'H', 'h', 'H'},
    {36, 0x24, 'J', 'j', 'J'},
    {37, 0x25, 'K', 'k', 'K'},
    {38, 0x26, 'L', 'l', 'L'},
    {39, 0x27, 0xBA, ';', ':'},
    {40, 0x28, 0xDE, '\'', '"'},
    {41, 0x29, 0xC0, '`', '~'},
    {42, 0x2A, 0xA0},
    {43, 0x2B, 0xDC, '\\', '|'},
    {44, 0x2C, 'Z', 'z', 'Z'},
    {45, 0x2D, 'X', 'x', 'X'},
    {46, 0x2E, 'C', 'c', 'C'},
    {47, 0x2F, 'V', 'v', 'V'},
    {48, 0x30, 'B', 'b', 'B'},
    {49, 0x31, 'N', 'n', 'N'},
    {50, 0x32, 'M', 'm', 'M'},
    {51, 0x33, 0xBC, ',', '<'},
    {52, 0x34, 0xBE, '.', '>'},
    {53, 0x35, 0xBF, '/', '?'},
    {54, 0x36, 0xA1},
    {55, 0x37, 0x6A, '*', '*'},
    {56, 0x38, 0xA4},
    {57, 0x39, 0x20, ' ', ' '},
    {58, 0x3A, 0x14},
    {59, 0x3B, 0x70},
    {60, 0x3C, 0x71},
    {61, 0x3D, 0x72},
    {62, 0x3E, 0x73},
    {63, 0x3F, 0x74},
    {64, 0x40, 0x75},
    {65, 0x41, 0x76},
    {66, 0x42, 0x77},
    {67, 0x43, 0x78},
    {68, 0x44, 0x79},
    {69, 0x45 | Extended, 0x90},
    {70, 0x46, 0x91},
    {71, 0x47, 0x67, '7', '7'},
    {72, 0x48, 0x68, '8', '8'},
    {73, 0x49, 0x69, '9', '9'},
    {74, 0x4A, 0x6D, '-', '-'},
    {75, 0x4B, 0x64, '4', '4'},
    {76, 0x4C, 0x65, '5', '5'},
    {77, 0x4D, 0x66, '6', '6'},
    {78, 0x4E, 0x6B, '+', '+'},
    {79, 0x4F, 0x61, '1', '1'},
    {80, 0x50, 0x62, '2', '2'},
    {81, 0x51, 0x63, '3', '3'},
    {82, 0x52, 0x60, '0', '0'},
    {83, 0x53, 0x6E, '.', '.'},
    {86, 0x56, 0xE2, '\\', '|'},
    {87, 0x57, 0x7A},
    {88, 0x58, 0x7B},
    {96, 0x1C | Extended, 0x0D, 13, 13},
    {97, 0x1D | Extended, 0xA3},
    {98, 0x35 | Extended, 0x6F, '/', '/'},
    {99, 0x37 | Extended, 0x2C},
    {100, 0x38 | Extended, 0xA5},
    {102, 0x47 | Extended, 0x24},
    {103, 0x48 | Extended, 0x26},
    {104, 0x49 | Extended, 0x21},
    {105, 0x4B | Extended, 0x25},
    {106, 0x4D | Extended, 0x27},
    {107, 0x4F | Extended, 0x23},
    {108, 0x50 | Extended, 0x28},
    {109, 0x51 | Extended, 0x22},
    {110, 0x52 | Extended, 0x2D},
    {111, 0x53 | Extended, 0x2E},
    {113, 0x20 | Extended, 0xAD},
    {114, 0x2E | Extended, 0xAE},
    {115, 0x30 | Extended, 0xAF},
    {119, 0x45, 0x13},
    {125, 0x5B | Extended, 0x5B},
    {126, 0x5C | Extended, 0x5C},
    {127, 0x5D | Extended, 0x5D},
    {138, 0x63, 0x2F},
    {158, 0x6A | Extended, 0xA6},
    {159, 0x69 | Extended, 0xA7},
    {163, 0x19 | Extended, 0xB0},
    {164, 0x22 | Extended, 0xB3},
    {165, 0x10 | Extended, 0xB1},
    {166, 0x24 | Extended, 0xB2},
    {172, 0x32 | Extended, 0xAC},
    {173, 0x67 | Extended, 0xA8},
    {183, 0x64, 0x7C},
    {184, 0x65, 0x7D},
    {185, 0x66, 0x7E},
    {186, 0x67, 0x7F},
};

// The virtual key that a character has on every keyboard that types it with a key of its own.
int VirtualKeyOfText(char16_t text)
{
    // Only small letters need a look, since callers pass the plain text of a key: 'q' gives 'Q',
    // 0x51.
    if (text >= 'a' && text <= 'z')
        return text - 'a' + 'A';
    switch (text) {
    case '+': return 0xBB;
    case ',': return 0xBC;
    case '-': return 0xBD;
    case '.': return 0xBE;
    }
    // 0 tells SetTexts that the character names no key.
    return 0;
}

// The virtual keys for punctuation and national letters, whose meaning changes with the layout.
// Only these may stay at their place when SetTexts finds no name for a key.
bool IsOemKey(int virtualKey)
{
    return (virtualKey >= 0xBA && virtualKey <= 0xC0) || (virtualKey >= 0xDB && virtualKey <= 0xE2);
}

bool TypesText(const KeyCap& key) // the main block, without the space bar and the number pad
{
    // The comparison also drops Escape, Backspace, Tab and Enter, whose texts are control
    // characters. Code 86 is the extra key of the main block that is numbered after the number
    // pad.
    return key.text[0] > ' ' && (key.code <= 53 || key.code == 86);
}

}

Keyboard::Keyboard()
{
    for (const Entry& entry : Keys) {
        // This layout has no third characters, so both AltGr places stay 0.
        m_keys.push_back({entry.code,
                          entry.scanCode & 0xFF,
                          (entry.scanCode & Extended) != 0,
                          entry.virtualKey,
                          {entry.plain, entry.shifted, 0, 0}});
    }
}

const KeyCap* Keyboard::FindCode(int code) const
{
    // The pointer stays valid as long as the keyboard, because m_keys doesn't grow after the
    // constructor; SetTexts changes the key it points to.
    auto found = std::ranges::find(m_keys, code, &KeyCap::code);
    return found == m_keys.end() ? nullptr : &*found;
}

const KeyCap* Keyboard::FindVirtualKey(int virtualKey) const
{
    auto found = std::ranges::find(m_keys, virtualKey, &KeyCap::virtualKey);
    return found == m_keys.end() ? nullptr : &*found;
}

const KeyCap* Keyboard::FindScanCode(int scanCode, bool extended) const
{
    // The scan code alone is not enough: 0x45 is Num Lock with the extended flag and Pause without
    // it.
    auto found = std::ranges::find_if(
        m_keys, [=](const KeyCap& key) { return key.scanCode == scanCode && key.extended == extended; });
    return found == m_keys.end() ? nullptr : &*found;
}

void Keyboard::SetTexts(const std::vector<std::pair<int, std::array<char16_t, 4>>>& texts)
{
    // Keys whose new text gives them no name wait here until all the named ones have taken theirs.
    std::vector<KeyCap*> unnamed;
    std::set<int> used;
    for (const auto& [code, text] : texts) {
        auto* key = const_cast<KeyCap*>(FindCode(code));
        if (!key || !TypesText(*key))
            continue;
        key->text = text;
        // The digit row keeps '0' to '9' whatever it types. A French keyboard writes '-' on the
        // key of '6', and it must not become 0xBD.
        bool digitRow = key->scanCode >= 0x02 && key->scanCode <= 0x0B;
        // Greek, Cyrillic and later scripts keep the Latin name of the place: the key of 'A' that
        // types U+0444 is still 'A'. An 'ö', U+00F6, is below the limit and goes on to the unnamed
        // keys.
        bool foreignLetter = text[0] >= 0x370; // typed where the Latin letters are, which name the keys
        // On a German keyboard code 21 types 'z' and so changes from 'Y' to 'Z'.
        if (int named = VirtualKeyOfText(text[0]); named && !digitRow)
            key->virtualKey = named;
        else if (!digitRow && !foreignLetter)
            unnamed.push_back(key);
    }
    // Collects what is taken by all other keys, number pad and function keys included, before a
    // name is given to the waiting ones.
    for (const KeyCap& key : m_keys)
        if (std::ranges::find(unnamed, &key) == unnamed.end())
            used.insert(key.virtualKey);
    // The others keep their place's key where nobody has taken it.
    auto rest = std::stable_partition(unnamed.begin(), unnamed.end(), [&](KeyCap* key) {
        // The insert is part of the test: a key that keeps its name claims it at once, so a second
        // key can't keep the same one.
        return IsOemKey(key->virtualKey) && used.insert(key->virtualKey).second;
    });
    // Tried from the front. If '-' has moved from 0xBF's place and taken 0xBD, the 'ß' at the old
    // place of 0xBD finds 0xBA and 0xBB in use on a German keyboard and gets the free 0xBF.
    constexpr int Spare[] = {0xBA, 0xBB, 0xBF, 0xC0, 0xDB, 0xDC, 0xDD, 0xDE, 0xDF, 0xE2, 0xBC, 0xBD, 0xBE};
    for (; rest != unnamed.end(); ++rest) {
        auto spare = std::ranges::find_if(Spare, [&](int key) { return !used.contains(key); });
        (*rest)->virtualKey = spare == std::end(Spare) ? 0 : *spare;
        // Marks the name as taken for the next key in the loop. When the spares run out the key
        // gets 0, which is no spare itself.
        used.insert((*rest)->virtualKey);
    }
}

// Finds the key, then chooses between a control code and one of its four characters. An empty
// result means that the key types nothing.
std::u16string Keyboard::Text(int virtualKey, int scanCode, bool shift, bool control, bool altGr, bool capsLock) const
{
    const KeyCap* key = FindVirtualKey(virtualKey);
    // A virtual key that no row has may still be known by its place; only the plain, not extended,
    // scan code is tried.
    if (!key)
        key = FindScanCode(scanCode, false);
    if (!key || !key->text[0])
        return {};
    // Control together with AltGr is no control code, since AltGr counts as Control and Alt; it
    // falls through to the third characters.
    if (control && !altGr) {
        // Control codes: letters give 1 to 26, a few others what terminals expect.
        if (virtualKey >= 'A' && virtualKey <= 'Z')
            return std::u16string(1, char16_t(virtualKey - 'A' + 1));
        // Backspace gives DEL here, and the keys of '[', '\' and ']' give the codes after the 26
        // letters.
        switch (virtualKey) {
        case 0x08: return u"\x7F";
        case 0x0D: return u"\n";
        case 0x20: return u" ";
        case 0xDB: return u"\x1B";
        case 0xDC: return u"\x1C";
        case 0xDD: return u"\x1D";
        }
        return {};
    }
    char16_t plain = key->text[altGr ? 2 : 0];
    // Caps Lock works on keys named 'A' to 'Z' only, so it doesn't turn '1' into '!'.
    bool isLetter = key->text[1] != key->text[0] && virtualKey >= 'A' && virtualKey <= 'Z';
    // Shift and Caps Lock cancel each other: with both, 'a' is written small again.
    bool upper = shift != (capsLock && isLetter);
    char16_t text = upper ? key->text[altGr ? 3 : 1] : plain;
    // An empty AltGr place gives no text and does not fall back to the plain character.
    return text ? std::u16string(1, text) : std::u16string();
}

}
