#include "drawing/ZynDibBits.h"

#include <cstdlib>

void CZynDibBits::Reset()
{
    BYTE bytesPerPixel = m_nBytesPerPixel;
    *this = CZynDibBits();
    m_nBytesPerPixel = bytesPerPixel;
}

BOOL CZynDibBits::Attach(HBITMAP hBitmap, POINT ptOrigin, BOOL bMemoryOrder)
{
    Reset();
    if (!hBitmap)
        return FALSE;
    DIBSECTION section{};
    BITMAP& bitmap = section.dsBm;
    int width = 0, height = 0;
    if (GetObjectW(hBitmap, sizeof section, &section) == int(sizeof section) && bitmap.bmBits &&
        bitmap.bmBitsPixel >= 8) {
        width = section.dsBmih.biWidth;
        height = section.dsBmih.biHeight;
    } else {
        if (!GetObjectW(hBitmap, sizeof bitmap, &bitmap) || !bitmap.bmBits || bitmap.bmBitsPixel < 8)
            return FALSE;
        width = bitmap.bmWidth;
        height = bitmap.bmHeight;
    }
    bool isBottomUp = !bMemoryOrder && height > 0;
    height = std::abs(height);
    CRect region;
    region.IntersectRect(CRect(0, 0, width, height), CRect(CPoint(ptOrigin), CSize(width, height)));
    int bytesPerPixel = bitmap.bmBitsPixel / 8, stride = (width * bytesPerPixel + 3) / 4 * 4;
    return SetBits(static_cast<BYTE*>(bitmap.bmBits), region, height, stride, BYTE(bytesPerPixel), isBottomUp);
}

BOOL CZynDibBits::SetBits(BYTE* pBits, RECT rcRegion, int nTotalHeight, int nStride, BYTE nBytesPerPixel,
                          BOOL bBottomUp)
{
    int width = rcRegion.right - rcRegion.left;
    nStride = nStride ? nStride : width;
    nTotalHeight = nTotalHeight ? nTotalHeight : rcRegion.bottom;
    if (!pBits || nStride < width || nTotalHeight < rcRegion.bottom)
        return FALSE;
    m_nStride = nStride;
    m_nTop = rcRegion.top;
    m_nLeft = rcRegion.left;
    m_nHeight = rcRegion.bottom - rcRegion.top;
    m_nRowBytes = width * nBytesPerPixel;
    m_nPitch = bBottomUp ? -nStride : nStride;
    m_nBytesPerPixel = nBytesPerPixel;
    m_nTotalHeight = nTotalHeight;
    m_pRow = m_pFirstRow = GetRow(pBits);
    m_pEnd = GetLastRow(pBits);
    return TRUE;
}

BYTE* CZynDibBits::GetRow(BYTE* pBits) const
{
    std::ptrdiff_t row = m_nPitch < 0 ? m_nTotalHeight - m_nTop - 1 : m_nTop;
    return pBits + row * m_nStride + std::ptrdiff_t(m_nLeft) * m_nBytesPerPixel;
}
