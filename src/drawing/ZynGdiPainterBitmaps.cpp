#include <algorithm>
#include <cstdlib>
#include <span>

#include "drawing/PainterPixels.h"
#include "drawing/ZynGdiPainter.h"

namespace
{

HBITMAP CreateDIB(CSize size, int bitsPixel, LPVOID* ppBits)
{
    if (ppBits)
        *ppBits = nullptr;
    if (size.cx <= 0 || !size.cy)
        return nullptr;
    BITMAPINFO info{{sizeof(BITMAPINFOHEADER), size.cx, size.cy, 1, WORD(bitsPixel)}, {}};
    return ::CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, ppBits, nullptr, 0);
}

}

HBITMAP CZynGdiPainter::CreateDIB32(CSize size, LPVOID* ppBits)
{
    return CreateDIB(size, 32, ppBits);
}

HBITMAP CZynGdiPainter::CreateDIB24(CSize size, LPVOID* ppBits)
{
    return CreateDIB(size, 24, ppBits);
}

HBITMAP CZynGdiPainter::BitmapTo32bpp(HBITMAP hBitmap, COLORREF clrTransparent, BOOL bCheckAlpha)
{
    BITMAP bitmap{};
    void* bits = nullptr;
    if (!hBitmap || !::GetObjectW(hBitmap, sizeof(bitmap), &bitmap))
        return nullptr;
    HBITMAP hResult = CreateDIB32(CSize(bitmap.bmWidth, std::abs(bitmap.bmHeight)), &bits);
    if (!hResult)
        return nullptr;
    CDC dcSource, dcResult;
    dcSource.CreateCompatibleDC(nullptr);
    dcResult.CreateCompatibleDC(nullptr);
    HGDIOBJ oldSource = ::SelectObject(dcSource, hBitmap), oldResult = ::SelectObject(dcResult, hResult);
    dcResult.BitBlt(0, 0, bitmap.bmWidth, std::abs(bitmap.bmHeight), &dcSource, 0, 0, SRCCOPY);
    ::SelectObject(dcSource, oldSource);
    ::SelectObject(dcResult, oldResult);
    if (bitmap.bmBitsPixel == 32 && bitmap.bmBits)
        return hResult; // it has its alpha already

    std::span pixels(static_cast<DWORD*>(bits), size_t(bitmap.bmWidth) * size_t(std::abs(bitmap.bmHeight)));
    if (clrTransparent != COLORREF(-1)) {
        for (DWORD& pixel : pixels)
            pixel = (pixel & 0xFFFFFF) == ColorToPixel(clrTransparent) ? 0 : pixel | 0xFF000000;
        return hResult;
    }
    if (bitmap.bmBitsPixel == 32 && bCheckAlpha) {
        bool hasAlpha = std::ranges::any_of(pixels, [](DWORD pixel) { return pixel >> 24; });
        if (hasAlpha || std::ranges::none_of(pixels, [](DWORD pixel) { return pixel; }))
            return hResult;
    }
    for (DWORD& pixel : pixels)
        pixel |= 0xFF000000;
    return hResult;
}

void CZynGdiPainter::DrawAlpha(CDC* pDestDC, CRect rectDest, CDC* pSrcDC, CRect rectSrc, BYTE nOpacity)
{
    ::AlphaBlend(pDestDC->GetSafeHdc(), rectDest.left, rectDest.top, rectDest.Width(), rectDest.Height(),
                 pSrcDC->GetSafeHdc(), rectSrc.left, rectSrc.top, rectSrc.Width(), rectSrc.Height(),
                 {AC_SRC_OVER, 0, nOpacity, AC_SRC_ALPHA});
}

void CZynGdiPainter::FillBitmapAlpha(CRect rect, HBITMAP hBitmap, BYTE alpha)
{
    DIBSECTION section{};
    if (::GetObjectW(hBitmap, sizeof(section), &section) != sizeof(section) || section.dsBm.bmBitsPixel != 32)
        return;
    int width = section.dsBm.bmWidth, height = section.dsBm.bmHeight;
    rect &= CRect(0, 0, width, height);
    for (int y = rect.top; y < rect.bottom; ++y) {
        int row = section.dsBmih.biHeight < 0 ? y : height - 1 - y;
        DWORD* pixels = static_cast<DWORD*>(section.dsBm.bmBits) + std::ptrdiff_t(row) * width;
        for (int x = rect.left; x < rect.right; ++x)
            pixels[x] = (pixels[x] & 0xFFFFFF) | DWORD(alpha) << 24;
    }
}
