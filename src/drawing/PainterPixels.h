#pragma once
// What the painter's operations on single pixels share.

#include <span>

#include "platform/platform.h"

// A rectangle of a device context as 32-bit pixels, transparent at first.
class PainterPixels
{
public:
    PainterPixels(CDC& dc, const CRect& rect);
    ~PainterPixels();
    PainterPixels(const PainterPixels&) = delete;

    explicit operator bool() const { return m_pixels != nullptr; }
    int Width() const { return m_rect.Width(); }
    int Height() const { return m_rect.Height(); }
    // From the top; (0, 0) is the rectangle's corner. Pixels are 0xAARRGGBB.
    DWORD* Row(int y) const { return m_pixels + std::ptrdiff_t(m_rect.Height() - 1 - y) * m_rect.Width(); }
    std::span<DWORD> All() const { return {m_pixels, size_t(m_rect.Width()) * size_t(m_rect.Height())}; }

    void Take();                             // what the device context shows
    void Put();                              // over it, alpha and all
    void Blend(const CRect* clip = nullptr); // onto it, premultiplied; the clip has the device context's coordinates

private:
    CDC& m_dc;
    CRect m_rect;
    HDC m_memory = nullptr;
    HBITMAP m_bitmap = nullptr;
    HGDIOBJ m_old = nullptr;
    DWORD* m_pixels = nullptr;
};

// Plain drawing leaves opaque pixels while this lives, also where the surface shows its alpha.
class OpaqueDrawing
{
public:
    explicit OpaqueDrawing(CDC& dc, bool isWanted = true)
        : m_bitmap(isWanted ? HBITMAP(::GetCurrentObject(dc.GetSafeHdc(), OBJ_BITMAP)) : nullptr),
          m_was(m_bitmap && platform::SetPlainAlpha(m_bitmap, true))
    {
    }
    ~OpaqueDrawing()
    {
        if (m_bitmap)
            platform::SetPlainAlpha(m_bitmap, m_was);
    }
    OpaqueDrawing(const OpaqueDrawing&) = delete;

private:
    HBITMAP m_bitmap;
    bool m_was;
};

void FillSolid(CDC& dc, const CRect& rect, COLORREF clr);

constexpr DWORD ColorToPixel(COLORREF clr)
{
    return DWORD(GetRValue(clr)) << 16 | DWORD(GetGValue(clr)) << 8 | GetBValue(clr);
}
constexpr COLORREF PixelToColor(DWORD pixel)
{
    return RGB(pixel >> 16 & 255, pixel >> 8 & 255, pixel & 255);
}
