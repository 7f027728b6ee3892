#pragma once
// The rows of a bitmap's pixels from the top down, whichever way they lie in memory.

#include <algorithm>

#include "platform/platform.h"

// A view: the bitmap must outlive it. Row r starts at m_pFirstRow + r * m_nPitch.
class CZynDibBits
{
public:
    CZynDibBits() = default;

    void Reset();
    // The view begins at the origin. With memoryOrder the first row is the one that comes first in memory.
    BOOL Attach(HBITMAP bitmapHandle, POINT originPoint = {}, BOOL memoryOrder = FALSE);
    BOOL SetBits(BYTE* bits, RECT regionRect, int totalHeight, int stride, BYTE bytesPerPixel, BOOL bottomUp);

    // Where the region's first and last row stand in bits laid out as these.
    BYTE* GetRow(BYTE* bits) const;
    BYTE* GetLastRow(BYTE* bits) const { return GetRow(bits) + std::ptrdiff_t(std::max(m_nHeight - 1, 0)) * m_nPitch; }

    int Width() const { return m_nBytesPerPixel ? m_nRowBytes / m_nBytesPerPixel : 0; }
    BYTE* Row(int row) const { return m_pFirstRow + std::ptrdiff_t(row) * m_nPitch; }

    BYTE* m_pRow = nullptr; // for callers that walk
    BYTE* m_pFirstRow = nullptr;
    BYTE* m_pEnd = nullptr; // the last row
    int m_nStride = 0;      // bytes of a row in memory
    int m_nTop = 0;
    int m_nLeft = 0;
    int m_nHeight = 0;
    int m_nRowBytes = 0; // of the region
    int m_nPitch = 0;    // from one row to the next below it
    BYTE m_nBytesPerPixel = 0;
    int m_nTotalHeight = 0;
};
