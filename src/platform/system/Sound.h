/*
 * Declares the Win32 sound calls and their flags, which combine as bits. SND_SYNC is 0, so & can't
 * find it; it only means that SND_ASYNC is absent.
 */
#pragma once
// Event sounds: the desktop's own where it has any.

#include "platform/base/Types.h"

constexpr DWORD SND_SYNC = 0x0000;
constexpr DWORD SND_ASYNC = 0x0001;
constexpr DWORD SND_NODEFAULT = 0x0002;
constexpr DWORD SND_MEMORY = 0x0004;
constexpr DWORD SND_LOOP = 0x0008;
constexpr DWORD SND_NOSTOP = 0x0010;
constexpr DWORD SND_PURGE = 0x0040;
constexpr DWORD SND_APPLICATION = 0x0080;
constexpr DWORD SND_NOWAIT = 0x2000;
constexpr DWORD SND_ALIAS = 0x10000;
constexpr DWORD SND_FILENAME = 0x20000;

BOOL PlaySoundW(LPCWSTR sound, HMODULE module, DWORD flags);
BOOL MessageBeep(UINT type);
BOOL Beep(DWORD frequency, DWORD duration);
