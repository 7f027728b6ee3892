#pragma once
// How a screen reader steps through an object whose children are numbered from 1.

#include "platform/platform.h"

// From the object itself (CHILDID_SELF) only its first and its last child are reached. S_FALSE: there is none that way.
inline HRESULT StepToChild(LONG direction, LONG from, LONG count, VARIANT* end)
{
    LONG to = 0;
    if (from == CHILDID_SELF)
        to = direction == NAVDIR_FIRSTCHILD ? 1 : direction == NAVDIR_LASTCHILD ? count : 0;
    else if (direction == NAVDIR_LEFT || direction == NAVDIR_PREVIOUS)
        to = from - 1;
    else if (direction == NAVDIR_RIGHT || direction == NAVDIR_NEXT)
        to = from + 1;
    end->vt = VT_EMPTY;
    if (to < 1 || to > count)
        return S_FALSE;
    end->vt = VT_I4;
    end->lVal = to;
    return S_OK;
}
