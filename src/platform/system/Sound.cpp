/*
 * Turns the Win32 sound calls into event sounds of the host. PlaySoundW and MessageBeep hand a
 * name to PlayEvent, which swaps it for the desktop's where the table has one; if that fails they
 * beep, unless SND_NODEFAULT forbids it.
 */
#include "platform/system/Sound.h"

#include <string_view>

#include "platform/host/Host.h"

namespace
{

// The desktop has names of its own for the same events.
bool PlayEvent(std::u16string_view name)
{
    constexpr std::u16string_view names[][2] = {
        {u"SystemDefault", u"bell"},
        {u"SystemHand", u"dialog-error"},
        {u"SystemQuestion", u"dialog-question"},
        {u"SystemExclamation", u"dialog-warning"},
        {u"SystemAsterisk", u"dialog-information"},
        {u"MenuPopup", u"menu-popup"},
        {u"MenuCommand", u"menu-click"},
    };
    // The loop goes on after a match, so no desktop name may equal a system name further down.
    for (const auto& [system, desktop] : names)
        if (name == system)
            name = desktop;
    return platform::host::PlayEventSound(name);
}

}

BOOL PlaySoundW(LPCWSTR sound, HMODULE, DWORD flags)
{
    // Null, or a purge, stops what plays; the desktop's event sounds are too short to be worth it.
    if (!sound || (flags & SND_PURGE))
        return TRUE;
    // Here sound points to wave data, not text, so it must not reach PlayEvent.
    if (flags & SND_MEMORY)
        return FALSE;
    if (PlayEvent(sound))
        return TRUE;
    if (!(flags & SND_NODEFAULT))
        platform::host::Beep();
    return FALSE;
}

BOOL MessageBeep(UINT type)
{
    constexpr UINT IconMask = 0xF0;
    const char16_t* name = u"SystemDefault";
    // Must be tested before masking, which would turn it into 0xF0.
    if (type != UINT(-1)) {
        switch (type & IconMask) {
        case 0x10: name = u"SystemHand"; break;
        case 0x20: name = u"SystemQuestion"; break;
        case 0x30: name = u"SystemExclamation"; break;
        case 0x40: name = u"SystemAsterisk"; break;
        }
    }
    if (!PlayEvent(name))
        platform::host::Beep();
    return TRUE;
}

BOOL Beep(DWORD, DWORD)
{
    platform::host::Beep();
    return TRUE;
}
