#pragma once
// The left and the right arrow as a window reads them: exchanged where its coordinates run from the right.

#include "platform/platform.h"

inline UINT KeyAsShown(const CWnd& window, UINT key)
{
    const bool isSideways = key == VK_LEFT || key == VK_RIGHT;
    return isSideways && (window.GetExStyle() & WS_EX_LAYOUTRTL) ? VK_LEFT + VK_RIGHT - key : key;
}
