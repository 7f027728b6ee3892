#pragma once
// What a bitmap is, in the terms of image strips.

#include <algorithm>
#include <array>
#include <cstdlib>
#include <utility>

#include "platform/platform.h"

// All zero for no bitmap; the height is never negative.
inline BITMAP DescribeBitmap(HBITMAP bitmap)
{
    BITMAP record{};
    if (!bitmap || !::GetObjectW(bitmap, sizeof record, &record))
        return {};
    record.bmHeight = std::abs(record.bmHeight);
    return record;
}

// Bitmaps of the screen's kind have 32 bits a pixel, but no alpha.
inline int DepthOf(const BITMAP& record)
{
    return record.bmBits ? record.bmBitsPixel : std::min<int>(record.bmBitsPixel, 24);
}

// Black, greys and white in pictures stand for the colours of buttons. These are both, and what exchanges them.
std::array<std::pair<COLORREF, COLORREF>, 4> GetStandardColors();
void MapStandardColors(HBITMAP bitmap, BOOL back = FALSE);
