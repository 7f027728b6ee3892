#pragma once
// What the sources of docking share.

#include "bars/ZynControlBar.h"
#include "core/HeldKeys.h"
#include "core/ZynStoredData.h"

inline BOOL IsShown(const CWnd* window)
{
    return window && window->GetSafeHwnd() && (window->GetStyle() & WS_VISIBLE);
}

inline CZynControlBar* NextBar(const CObList& bars, POSITION& pos)
{
    return static_cast<CZynControlBar*>(bars.GetNext(pos));
}

// The user holds the key that keeps a dragged bar from docking.
inline BOOL IsDockingHeldBack()
{
    return IsKeyHeld(VK_CONTROL);
}
