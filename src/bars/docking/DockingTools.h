#pragma once
// What the sources of docking share.

#include "bars/ZynControlBar.h"

inline BOOL IsShown(const CWnd* window)
{
    return window && window->GetSafeHwnd() && (window->GetStyle() & WS_VISIBLE);
}

inline CZynControlBar* NextBar(const CObList& bars, POSITION& pos)
{
    return static_cast<CZynControlBar*>(bars.GetNext(pos));
}

inline int ReadInt(CArchive& ar)
{
    int value = 0;
    ar >> value;
    return value;
}
