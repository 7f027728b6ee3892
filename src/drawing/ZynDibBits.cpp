/*
 * Describes a rectangle of a bitmap's pixels by its first row, last row and a signed pitch, so
 * that a caller can walk downward without knowing the storage order. Attach learns the layout from
 * GDI and passes it to SetBits, which stores it. SetBits must fill the fields before it asks
 * GetRow and GetLastRow for pointers, since both compute from those fields.
 */
#include "drawing/ZynDibBits.h"

#include <cstdlib>

void CZynDibBits::Reset()
{
    // The pixel size outlives the reset; the pointers and measures do not.
    BYTE bytesPerPixel = m_nBytesPerPixel;
    *this = CZynDibBits();
    m_nBytesPerPixel = bytesPerPixel;
}

BOOL CZynDibBits::Attach(HBITMAP bitmapHandle, POINT originPoint, BOOL memoryOrder)
{
    Reset();
    if (!bitmapHandle)
        return FALSE;
    DIBSECTION section{};
    BITMAP& bitmap = section.dsBm;
    int width = 0, height = 0;
    // GetObjectW fills the whole structure just for a DIB section; other bitmaps take the shorter
    // BITMAP query below.
    if (GetObjectW(bitmapHandle, sizeof section, &section) == int(sizeof section) && bitmap.bmBits &&
        bitmap.bmBitsPixel >= 8) {
        width = section.dsBmih.biWidth;
        height = section.dsBmih.biHeight;
    } else {
        if (!GetObjectW(bitmapHandle, sizeof bitmap, &bitmap) || !bitmap.bmBits || bitmap.bmBitsPixel < 8)
            return FALSE;
        width = bitmap.bmWidth;
        height = bitmap.bmHeight;
    }
    bool isBottomUp = !memoryOrder && height > 0;
    height = std::abs(height);
    CRect region;
    // An origin cuts off what lies left of and above it: 100 by 50 from (10, 5) leaves 90 by 45.
    region.IntersectRect(CRect(0, 0, width, height), CRect(CPoint(originPoint), CSize(width, height)));
    // Rows are padded to four bytes: 5 pixels of 3 bytes take 15, so the stride is 16.
    int bytesPerPixel = bitmap.bmBitsPixel / 8, stride = (width * bytesPerPixel + 3) / 4 * 4;
    return SetBits(static_cast<BYTE*>(bitmap.bmBits), region, height, stride, BYTE(bytesPerPixel), isBottomUp);
}

BOOL CZynDibBits::SetBits(BYTE* bits, RECT regionRect, int totalHeight, int stride, BYTE bytesPerPixel, BOOL bottomUp)
{
    int width = regionRect.right - regionRect.left;
    stride = stride ? stride : width;
    totalHeight = totalHeight ? totalHeight : regionRect.bottom;
    if (!bits || stride < width || totalHeight < regionRect.bottom)
        return FALSE;
    m_nStride = stride;
    m_nTop = regionRect.top;
    m_nLeft = regionRect.left;
    m_nHeight = regionRect.bottom - regionRect.top;
    m_nRowBytes = width * bytesPerPixel;
    m_nPitch = bottomUp ? -stride : stride;
    m_nBytesPerPixel = bytesPerPixel;
    m_nTotalHeight = totalHeight;
    m_pRow = m_pFirstRow = GetRow(bits);
    m_pEnd = GetLastRow(bits);
    return TRUE;
}

BYTE* CZynDibBits::GetRow(BYTE* bits) const
{
    // Bottom-up bits hold the top row last: with 50 rows in all and a top of 5, the region starts
    // at memory row 44.
    std::ptrdiff_t row = m_nPitch < 0 ? m_nTotalHeight - m_nTop - 1 : m_nTop;
    return bits + row * m_nStride + std::ptrdiff_t(m_nLeft) * m_nBytesPerPixel;
}
