#pragma once
// More places that SHGetSpecialFolderLocation knows.

#include "platform/com/Shell.h"

constexpr int CSIDL_LOCAL_APPDATA = 0x001C; // what programs keep for this user on this machine
