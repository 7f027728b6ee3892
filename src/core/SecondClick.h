#pragma once
// Who clicks twice where once is enough means what lay under the mouse at first, and a click may have moved it away.

#include <cstdlib>
#include <utility>

#include "platform/platform.h"

class CSecondClick
{
public:
    void Await(CPoint first)
    {
        m_first = first;
        m_nTime = DWORD(::GetMessageTime());
        m_bAwaited = TRUE;
    }
    // TRUE once: a third click is meant for what it hits.
    BOOL IsThis(CPoint point)
    {
        return std::exchange(m_bAwaited, FALSE) && DWORD(::GetMessageTime()) - m_nTime <= ::GetDoubleClickTime() &&
               2 * std::abs(point.x - m_first.x) <= ::GetSystemMetrics(SM_CXDOUBLECLK) &&
               2 * std::abs(point.y - m_first.y) <= ::GetSystemMetrics(SM_CYDOUBLECLK);
    }

private:
    CPoint m_first;
    DWORD m_nTime = 0;
    BOOL m_bAwaited = FALSE;
};
