#pragma once
// Bars of further windows and documents have the same numbers, so they are stored under the same key. What the user has
// arranged last is kept, whichever window closes later.

#include <algorithm>
#include <map>

#include "platform/platform.h"

class Arrangement
{
public:
    void Change() { m_number = ++m_last; } // by the user
    bool IsNewer(const CString& key) const { return m_number > m_stored[key]; }
    bool IsOlder(const CString& key) const { return m_number < m_stored[key]; }
    void OnStored(const CString& key) { m_stored[key] = m_number; }
    void OnLoaded(const CString& key) { m_number = std::max(m_number, m_stored[key]); }

private:
    unsigned m_number = 0;
    static inline unsigned m_last = 0;
    static inline std::map<CString, unsigned> m_stored;
};
