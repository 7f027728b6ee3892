#pragma once
// Global memory: blocks that clipboard, drag data and streams hand from one owner to the next.

#include "platform/base/Types.h"

constexpr UINT GMEM_FIXED = 0;
constexpr UINT GMEM_MOVEABLE = 2;
constexpr UINT GMEM_ZEROINIT = 0x40;
constexpr UINT GMEM_MODIFY = 0x80;
constexpr UINT GMEM_DDESHARE = 0x2000;
constexpr UINT GMEM_SHARE = 0x2000;
constexpr UINT GHND = GMEM_MOVEABLE | GMEM_ZEROINIT;
constexpr UINT GPTR = GMEM_FIXED | GMEM_ZEROINIT;
constexpr UINT LMEM_FIXED = GMEM_FIXED;
constexpr UINT LMEM_MOVEABLE = GMEM_MOVEABLE;
constexpr UINT LMEM_ZEROINIT = GMEM_ZEROINIT;
constexpr UINT LPTR = GPTR;

// A fixed block's handle is its address. Freed and unknown handles make every call fail quietly.
HGLOBAL GlobalAlloc(UINT flags, SIZE_T size);
HGLOBAL GlobalReAlloc(HGLOBAL memory, SIZE_T size, UINT flags);
// Null when the block is gone; the handle itself when it could not be freed.
HGLOBAL GlobalFree(HGLOBAL memory);
LPVOID GlobalLock(HGLOBAL memory);
BOOL GlobalUnlock(HGLOBAL memory);
// The size that was asked for, not rounded.
SIZE_T GlobalSize(HGLOBAL memory);
HGLOBAL GlobalHandle(LPCVOID address);

inline HLOCAL LocalAlloc(UINT flags, SIZE_T size)
{
    return GlobalAlloc(flags, size);
}
inline HLOCAL LocalFree(HLOCAL memory)
{
    return GlobalFree(memory);
}
inline LPVOID LocalLock(HLOCAL memory)
{
    return GlobalLock(memory);
}
inline BOOL LocalUnlock(HLOCAL memory)
{
    return GlobalUnlock(memory);
}
inline SIZE_T LocalSize(HLOCAL memory)
{
    return GlobalSize(memory);
}
