#pragma once
// What stored layouts are read with. Their bytes may be damaged: what makes no sense throws.

#include <memory>

#include "platform/platform.h"

class CZynRegistry;

// For those who own what they read: an object that was read before belongs to somebody, and throws.
std::unique_ptr<CObject> ReadNewObject(CArchive& ar, const CRuntimeClass* expected);

inline int ReadInt(CArchive& ar)
{
    int value = 0;
    ar >> value;
    return value;
}

// The resolution that the state being read was stored at: what it says in pixels becomes as large on the screen as it
// was. 0: nobody knows, and it stays.
inline UINT storedDpi = 0;
int FromStoredDpi(int length);
CRect FromStoredDpi(const CRect& screenRect); // its corner stays where there is room for it
CRect PlaceFromStoredDpi(const CRect& rect);  // within another window
// Beside what was stored.
BOOL WriteStoredDpi(CZynRegistry& registry);
UINT ReadStoredDpi(CZynRegistry& registry);

// Where a window stands within another one, and on the screen. No screen is so large that coordinates go beyond 16
// bits, and sums of larger ones overflow.
CRect ReadPlace(CArchive& ar);
CRect ReadScreenPlace(CArchive& ar);
