#include <algorithm>
#include <cmath>

#include "core/ZynSystemInfo.h"
#include "drawing/PainterPixels.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynShadowRenderer.h"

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

// Blends soft corners and sides over what is there.
BOOL DrawSoftShadow(CDC& dc, CRect rect, int nDepth, int iMinBrightness, int iMaxBrightness, COLORREF clrBase,
                    BOOL bRightShadow)
{
    using Shadow = CZynShadowRenderer;
    static auto* pShadow = new Shadow; // as long as the program, since menus and frames ask for the same again
    if (!SystemInfo().m_bAlphaSupported ||
        !pShadow->CreateShadow(nDepth, clrBase, 100 - iMinBrightness, 100 - iMaxBrightness))
        return FALSE;
    // In right-to-left layout the renderer exchanges left and right.
    const bool isRight = !bRightShadow == !!CZynImageStrip::IsRTL();
    pShadow->m_nFrameParts = Shadow::FrameBottom | (isRight ? Shadow::FrameRight : Shadow::FrameLeft);
    rect.OffsetRect(bRightShadow ? nDepth : -nDepth, nDepth);
    pShadow->DrawFrame(&dc, rect);
    return TRUE;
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

    if (!DrawSoftShadow(*m_pDC, rect, d, iMinBrightness, iMaxBrightness, clrBase, bRightShadow) &&
        !DarkenAround(rect, area, d, iMinBrightness, iMaxBrightness, clrBase, bRightShadow))
        return FALSE;
    SaveStrip(*m_pDC, side, CSize(d + 1, h + d), pBmpSaveRight);
    SaveStrip(*m_pDC, below, CSize(w + d, d + 1), pBmpSaveBottom);
    return TRUE;
}

// Where nothing can be blended: each pixel by itself.
BOOL CZynGdiPainter::DarkenAround(const CRect& rect, const CRect& area, int d, int iMinBrightness, int iMaxBrightness,
                                  COLORREF clrBase, BOOL bRightShadow)
{
    const int w = rect.Width(), h = rect.Height();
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
    return TRUE;
}

HBITMAP CZynGdiPainter::CreateShadowBitmap(int nDepth, COLORREF clrBase, int iMinBrightness, int iMaxBrightness,
                                           double dSharpness, double dColorFactor)
{
    const int n = 2 * nDepth + 1;
    void* pBits = nullptr;
    HBITMAP hBitmap = nDepth > 0 ? CreateDIB32(CSize(n, n), &pBits) : nullptr;
    if (!hBitmap)
        return nullptr;
    if (dSharpness <= 0)
        dSharpness = 1;
    const double q = n * n / 4.0, lo = iMinBrightness / 100.0, hi = iMaxBrightness / 100.0;
    const int nLimit = int(std::floor(q + 0.5));
    auto* pPixel = static_cast<DWORD*>(pBits);
    for (int j = -nDepth; j <= nDepth; ++j) {
        for (int i = -nDepth; i <= nDepth; ++i, ++pPixel) {
            const int r = i * i + j * j;
            if (r > nLimit)
                continue;
            const double t =
                std::clamp(lo + (hi - lo) * std::exp(-2 * dSharpness * r / q), std::min(lo, hi), std::max(lo, hi));
            const auto channel = [t](double value) { return DWORD(std::clamp(t * value, 0.0, 255.0)); };
            *pPixel = channel(255) << 24 | channel(GetRValue(clrBase) * dColorFactor) << 16 |
                      channel(GetGValue(clrBase) * dColorFactor) << 8 | channel(GetBValue(clrBase) * dColorFactor);
        }
    }
    return hBitmap;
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
