#include <algorithm>

#include "drawing/PainterPixels.h"
#include "drawing/ZynGdiPainter.h"

namespace
{

constexpr COLORREF NoColor = COLORREF(-1);

// Keeps what the device context shows in the rectangle.
void SaveStrip(CDC& dc, const CRect& rect, CSize size, CBitmap* bitmap)
{
    if (!bitmap)
        return;
    bitmap->Attach(::CreateCompatibleBitmap(dc.GetSafeHdc(), size.cx, size.cy));
    CDC memory;
    memory.CreateCompatibleDC(&dc);
    CBitmap* old = memory.SelectObject(bitmap);
    memory.BitBlt(0, 0, rect.Width(), rect.Height(), &dc, rect.left, rect.top, SRCCOPY);
    memory.SelectObject(old);
}

void DrawStrip(CDC& dc, const CRect& rect, CBitmap* bitmap)
{
    CDC memory;
    memory.CreateCompatibleDC(&dc);
    CBitmap* old = memory.SelectObject(bitmap);
    dc.BitBlt(rect.left, rect.top, rect.Width(), rect.Height(), &memory, 0, 0, SRCCOPY);
    memory.SelectObject(old);
}

}

BOOL CZynGdiPainter::DrawShadow(CRect rect, int nDepth, int iMinBrightness, int iMaxBrightness, CBitmap* pBmpSaveBottom,
                                CBitmap* pBmpSaveRight, COLORREF clrBase, BOOL bRightShadow)
{
    int w = rect.Width(), h = rect.Height(), d = nDepth;
    if (d <= 0 || w <= d || h <= d)
        return TRUE;
    if (clrBase == NoColor)
        clrBase = RGB(0xC0, 0xC0, 0xC0);

    CRect area(rect.left, rect.top, rect.right + d, rect.bottom + d);
    if (!bRightShadow)
        area.OffsetRect(-d, 0);
    CRect side(area.right - d, area.top, area.right, area.bottom),
        below(area.left, rect.bottom, area.right, area.bottom);
    if (!bRightShadow)
        side.MoveToX(area.left);
    if (pBmpSaveBottom && pBmpSaveRight && pBmpSaveBottom->GetSafeHandle() && pBmpSaveRight->GetSafeHandle()) {
        DrawStrip(*m_pDC, side, pBmpSaveRight);
        DrawStrip(*m_pDC, below, pBmpSaveBottom);
        return TRUE;
    }

    PainterPixels pixels(*m_pDC, area);
    if (!pixels)
        return FALSE;
    pixels.Take();
    auto* bits = reinterpret_cast<COLORREF*>(pixels.All().data());
    auto darken = [&](int x, int y, int percent) {
        SetShadowPixel(bits, rect, x, y, percent, d, clrBase, !bRightShadow);
    };
    int step = (iMaxBrightness - iMinBrightness) / d;
    for (int i = 0; i < d; ++i) {
        int end = iMaxBrightness - (d - i) * step, edge = iMaxBrightness - i * step;
        for (int y = h; y < h + d - i; ++y)
            darken(d + i, y, end);
        for (int x = 2 * d - i; x < w + i; ++x)
            darken(x, h + i, edge);
        for (int y = 2 * d - i; y <= h + i; ++y)
            darken(w + i, y, edge);
        for (int x = w; x < w + d - i; ++x)
            darken(x, d + i, end);
    }
    pixels.Put();

    SaveStrip(*m_pDC, side, CSize(d + 1, h + d), pBmpSaveRight);
    SaveStrip(*m_pDC, below, CSize(w + d, d + 1), pBmpSaveBottom);
    return TRUE;
}

void CZynGdiPainter::SetShadowPixel(COLORREF* pBits, CRect rect, int x, int y, int nPercent, int nDepth,
                                    COLORREF clrBase, BOOL bMirror)
{
    int width = rect.Width() + nDepth, height = rect.Height() + nDepth;
    if (x < 0 || x >= width || y < 0 || y >= height)
        return;
    COLORREF& pixel = pBits[std::ptrdiff_t(height - 1 - y) * width + (bMirror ? width - 1 - x : x)];
    pixel = ScaleColorPercent(pixel, nPercent);
    if (clrBase == NoColor)
        return;
    DWORD base = ColorToPixel(clrBase), mixed = 0;
    for (int shift : {0, 8, 16})
        mixed |= std::min(((base >> shift & 255) + 3 * (pixel >> shift & 255)) / 4, 255u) << shift;
    pixel = mixed;
}
