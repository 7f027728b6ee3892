#pragma once
// Tables of key combinations that stand for commands.

#include "platform/base/Types.h"

struct MSG;

enum : BYTE { FVIRTKEY = 0x01, FNOINVERT = 0x02, FSHIFT = 0x04, FCONTROL = 0x08, FALT = 0x10 };

struct ACCEL { // stored by callers as it is: 6 bytes
    BYTE fVirt;
    WORD key;
    WORD cmd;
};
using LPACCEL = ACCEL*;
static_assert(sizeof(ACCEL) == 6);

HACCEL CreateAcceleratorTableW(ACCEL* entries, int count);
int CopyAcceleratorTableW(HACCEL table, ACCEL* entries, int count);
BOOL DestroyAcceleratorTable(HACCEL table);
HACCEL LoadAcceleratorsW(HINSTANCE module, LPCWSTR name);
int TranslateAcceleratorW(HWND window, HACCEL table, MSG* message);
