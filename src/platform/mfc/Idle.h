#pragma once
// Idle time that doesn't come by itself.

#include "platform/system/Time.h"

namespace platform
{

// A drawing that takes longer than its timer's period keeps the queue filled for good. What is left to idle time is
// done between its messages then: toolbars follow what happens, and dialogs appear.
class IdleWait
{
public:
    void Begin() { m_since = GetTickCount64(); }
    bool IsTooLong() const { return GetTickCount64() - m_since > Longest; }

private:
    static constexpr ULONGLONG Longest = 250; // milliseconds
    ULONGLONG m_since = GetTickCount64();
};

}
