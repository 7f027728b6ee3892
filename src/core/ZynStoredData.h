#pragma once
// What stored layouts are read with. Their bytes may be damaged: what makes no sense throws.

#include <memory>

#include "platform/platform.h"

// For those who own what they read: an object that was read before belongs to somebody, and throws.
std::unique_ptr<CObject> ReadNewObject(CArchive& ar, const CRuntimeClass* expected);

inline int ReadInt(CArchive& ar)
{
    int value = 0;
    ar >> value;
    return value;
}

// Where a window stands. No screen is so large that coordinates go beyond 16 bits, and sums of larger ones overflow.
inline CRect ReadPlace(CArchive& ar)
{
    CRect rect;
    ar >> rect;
    for (LONG edge : {rect.left, rect.top, rect.right, rect.bottom})
        if (edge != SHORT(edge))
            AfxThrowArchiveException(CArchiveException::badIndex);
    return rect;
}
