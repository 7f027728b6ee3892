/*
 * Makes 24- and 32-bit DIB sections and looks after the alpha byte. A bitmap is copied into a new
 * section, its alpha is then filled in directly in memory, and the result can be blended with
 * per-pixel alpha. The bitmaps returned here are new and belong to the caller, who must delete
 * them; null means that none was made.
 */
#include <algorithm>
#include <cstdlib>
#include <span>

#include "drawing/PainterPixels.h"
#include "drawing/ZynGdiPainter.h"

namespace
{

HBITMAP CreateDIB(CSize size, int bitsPixel, LPVOID* bits)
{
    if (bits)
        *bits = nullptr;
    // A negative height passes, since it asks for rows stored from the top down.
    if (size.cx <= 0 || !size.cy)
        return nullptr;
    BITMAPINFO info{{sizeof(BITMAPINFOHEADER), size.cx, size.cy, 1, WORD(bitsPixel)}, {}};
    return ::CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, bits, nullptr, 0);
}

}

HBITMAP CZynGdiPainter::CreateDIB32(CSize size, LPVOID* bits)
{
    return CreateDIB(size, 32, bits);
}

HBITMAP CZynGdiPainter::CreateDIB24(CSize size, LPVOID* bits)
{
    return CreateDIB(size, 24, bits);
}

HBITMAP CZynGdiPainter::BitmapTo32bpp(HBITMAP bitmapHandle, COLORREF transparentColor, BOOL checkAlpha)
{
    BITMAP bitmap{};
    void* bits = nullptr;
    if (!bitmapHandle || !::GetObjectW(bitmapHandle, sizeof(bitmap), &bitmap))
        return nullptr;
    // The absolute height makes the copy bottom-up, whichever way the source runs.
    HBITMAP result = CreateDIB32(CSize(bitmap.bmWidth, std::abs(bitmap.bmHeight)), &bits);
    if (!result)
        return nullptr;
    CDC sourceDC, resultDC;
    sourceDC.CreateCompatibleDC(nullptr);
    resultDC.CreateCompatibleDC(nullptr);
    HGDIOBJ oldSource = ::SelectObject(sourceDC, bitmapHandle), oldResult = ::SelectObject(resultDC, result);
    resultDC.BitBlt(0, 0, bitmap.bmWidth, std::abs(bitmap.bmHeight), &sourceDC, 0, 0, SRCCOPY);
    ::SelectObject(sourceDC, oldSource);
    ::SelectObject(resultDC, oldResult);
    if (bitmap.bmBitsPixel == 32 && bitmap.bmBits)
        return result; // it has its alpha already

    std::span pixels(static_cast<DWORD*>(bits), size_t(bitmap.bmWidth) * size_t(std::abs(bitmap.bmHeight)));
    // A match becomes 0, wholly transparent; the pixel's own top byte is masked out of the
    // comparison.
    if (transparentColor != NoColor) {
        for (DWORD& pixel : pixels)
            pixel = (pixel & 0xFFFFFF) == ColorToPixel(transparentColor) ? 0 : pixel | 0xFF000000;
        return result;
    }
    if (bitmap.bmBitsPixel == 32 && checkAlpha) {
        bool hasAlpha = std::ranges::any_of(pixels, [](DWORD pixel) { return pixel >> 24; });
        // A single non-zero alpha shows that the byte is in use. A picture of nothing but zeros is
        // taken as wholly transparent; the loop below would turn it opaque black.
        if (hasAlpha || std::ranges::none_of(pixels, [](DWORD pixel) { return pixel; }))
            return result;
    }
    for (DWORD& pixel : pixels)
        pixel |= 0xFF000000;
    return result;
}

void CZynGdiPainter::DrawAlpha(CDC* destDC, CRect destRect, CDC* srcDC, CRect srcRect, BYTE opacity)
{
    ::AlphaBlend(destDC->GetSafeHdc(), destRect.left, destRect.top, destRect.Width(), destRect.Height(),
                 srcDC->GetSafeHdc(), srcRect.left, srcRect.top, srcRect.Width(), srcRect.Height(),
                 {AC_SRC_OVER, 0, opacity, AC_SRC_ALPHA});
}

void CZynGdiPainter::FillBitmapAlpha(CRect rect, HBITMAP bitmap, BYTE alpha)
{
    DIBSECTION section{};
    // GetObject fills a whole DIBSECTION only for a DIB section, so this also turns away bitmaps
    // whose bits can't be reached.
    if (::GetObjectW(bitmap, sizeof(section), &section) != sizeof(section) || section.dsBm.bmBitsPixel != 32)
        return;
    int width = section.dsBm.bmWidth, height = section.dsBm.bmHeight;
    rect &= CRect(0, 0, width, height);
    for (int y = rect.top; y < rect.bottom; ++y) {
        // Bottom-up bitmaps store the last row first: with a height of 10, y = 0 is row 9.
        int row = section.dsBmih.biHeight < 0 ? y : height - 1 - y;
        DWORD* pixels = static_cast<DWORD*>(section.dsBm.bmBits) + std::ptrdiff_t(row) * width;
        for (int x = rect.left; x < rect.right; ++x)
            pixels[x] = (pixels[x] & 0xFFFFFF) | DWORD(alpha) << 24;
    }
}
