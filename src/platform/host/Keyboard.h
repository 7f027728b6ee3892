#pragma once
// The keys of a PC keyboard: kernel code, scan code and virtual key, and what the user's layout writes on them.

#include <array>
#include <string>
#include <vector>

#include "platform/base/Types.h"

namespace platform::host
{

struct KeyCap {
    int code = 0;     // the kernel's number; X servers add 8
    int scanCode = 0; // as a PC keyboard sends it
    bool extended = false;
    int virtualKey = 0;
    std::array<char16_t, 4> text{}; // plain, Shift, AltGr, Shift and AltGr
};

class Keyboard
{
public:
    Keyboard(); // as in the United States

    const KeyCap* FindCode(int code) const;
    const KeyCap* FindVirtualKey(int virtualKey) const;
    const KeyCap* FindScanCode(int scanCode, bool extended) const;

    // Writes another layout on the keys that type text: by kernel code, zero where nothing is typed. Virtual keys
    // move with the letters, as keyboards for those countries have them.
    void SetTexts(const std::vector<std::pair<int, std::array<char16_t, 4>>>& texts);

    // The right Alt key types third characters; it counts as Control and Alt together.
    void SetAltGr(bool on) { m_hasAltGr = on; }
    bool HasAltGr() const { return m_hasAltGr; }

    std::u16string Text(int virtualKey, int scanCode, bool shift, bool control, bool altGr, bool capsLock) const;

private:
    std::vector<KeyCap> m_keys;
    bool m_hasAltGr = false;
};

}
