#include <algorithm>
#include <cstring>

#include "drawing/ZynGdiPainter.h"

namespace
{

HBITMAP CreateDib(CSize size, int bitsPerPixel, LPVOID* ppBits)
{
    if (ppBits)
        *ppBits = nullptr;
    if (size.cx <= 0 || size.cy == 0)
        return nullptr;
    BITMAPINFO info{};
    info.bmiHeader = {sizeof info.bmiHeader, size.cx, size.cy, 1, WORD(bitsPerPixel)};
    LPVOID bits = nullptr;
    HBITMAP bitmap = CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, &bits, nullptr, 0);
    if (bitmap && bits && ppBits)
        *ppBits = bits;
    return bitmap;
}

}

HBITMAP CZynGdiPainter::CreateDIB32(CSize size, LPVOID* ppBits)
{
    return CreateDib(size, 32, ppBits);
}

HBITMAP CZynGdiPainter::CreateDIB24(CSize size, LPVOID* ppBits)
{
    return CreateDib(size, 24, ppBits);
}

HBITMAP CZynGdiPainter::BitmapTo32bpp(HBITMAP hBitmap, COLORREF clrTransparent, BOOL bCheckAlpha)
{
    BITMAP source{};
    if (!hBitmap || !GetObjectW(hBitmap, sizeof source, &source))
        return nullptr;
    LPVOID bits = nullptr;
    HBITMAP result = CreateDIB32({source.bmWidth, source.bmHeight}, &bits);
    if (!result || !bits)
        return nullptr;
    size_t count = size_t(source.bmWidth) * size_t(std::abs(source.bmHeight));
    if (source.bmBitsPixel == 32 && source.bmBits) {
        std::memcpy(bits, source.bmBits, count * 4);
        return result;
    }

    CDC from, to;
    from.CreateCompatibleDC(nullptr);
    to.CreateCompatibleDC(nullptr);
    HGDIOBJ oldFrom = SelectObject(from, hBitmap), oldTo = SelectObject(to, result);
    BitBlt(to, 0, 0, source.bmWidth, std::abs(source.bmHeight), from, 0, 0, SRCCOPY);
    SelectObject(from, oldFrom);
    SelectObject(to, oldTo);

    auto* pixels = static_cast<DWORD*>(bits);
    DWORD* end = pixels + count;
    if (clrTransparent != COLORREF(-1)) {
        DWORD key = RGB(GetBValue(clrTransparent), GetGValue(clrTransparent), GetRValue(clrTransparent));
        for (; pixels != end; ++pixels)
            *pixels = (*pixels & 0xFFFFFF) == key ? 0 : *pixels | 0xFF000000;
        return result;
    }
    if (source.bmBitsPixel == 32 && bCheckAlpha) {
        if (std::any_of(pixels, end, [](DWORD pixel) { return pixel >> 24; }))
            return result;
        if (std::all_of(pixels, end, [](DWORD pixel) { return pixel == 0; }))
            return result;
    }
    for (; pixels != end; ++pixels)
        *pixels |= 0xFF000000;
    return result;
}
