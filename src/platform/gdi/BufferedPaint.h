#pragma once
// The system's own double buffering: buffers are kept and used again from one paint to the next.

#include "platform/gdi/Gdi.h"

DECLARE_HANDLE(HPAINTBUFFER);

enum BP_BUFFERFORMAT { BPBF_COMPATIBLEBITMAP, BPBF_DIB, BPBF_TOPDOWNDIB, BPBF_TOPDOWNMONODIB };
enum : DWORD { BPPF_ERASE = 1, BPPF_NOCLIP = 2, BPPF_NONCLIENT = 4 };
struct BP_PAINTPARAMS {
    DWORD cbSize;
    DWORD dwFlags;
    const RECT* prcExclude;
    const BLENDFUNCTION* pBlendFunction;
};

HRESULT BufferedPaintInit();
HRESULT BufferedPaintUnInit();
// The buffer's device context takes the target's coordinates. Buffers begin black and transparent.
HPAINTBUFFER BeginBufferedPaint(HDC target, const RECT* rect, BP_BUFFERFORMAT format, BP_PAINTPARAMS* params, HDC* dc);
HRESULT EndBufferedPaint(HPAINTBUFFER buffer, BOOL updateTarget);
HRESULT BufferedPaintSetAlpha(HPAINTBUFFER buffer, const RECT* rect, BYTE alpha);
