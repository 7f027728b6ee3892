#pragma once
#include "platform/mfc/Wnd.h"

constexpr UINT WM_STOREWRITTEN = 0x0377; // to the views of a document that asks whether it has to be saved
