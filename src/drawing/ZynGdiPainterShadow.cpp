/*
 * Draws a shadow along the bottom and one side of a rectangle and can keep the finished strips for
 * the next time. DrawShadow puts saved strips back if it has both; otherwise it blends a soft
 * shadow through a kept renderer, and if that isn't possible it darkens the pixels one by one
 * through DarkenAround and SetShadowPixel. Only then are the strips saved, so they hold the shadow
 * together with the background. CreateShadowBitmap makes a round, soft spot as a bitmap of its
 * own.
 */
#include <algorithm>
#include <cmath>

#include "core/ZynSystemInfo.h"
#include "drawing/PainterPixels.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynShadowRenderer.h"

namespace
{

// Keeps what the device context shows in the rectangle.
void SaveStrip(CDC& dc, const CRect& rect, CSize size, CBitmap* bitmap)
{
    if (!bitmap)
        return;
    // The caller's CBitmap owns the new bitmap. The size may exceed the rectangle by a pixel,
    // which the copy below leaves unfilled.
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
BOOL DrawSoftShadow(CDC& dc, CRect rect, int depth, int minBrightness, int maxBrightness, COLORREF baseColor,
                    BOOL rightShadow)
{
    using Shadow = CZynShadowRenderer;
    // As long as the program, since menus and frames ask for the same again. Pictures aren't turned over in a mirrored
    // device context, so there it gets its own.
    static auto* shadows = new Shadow[2];
    const bool isMirrored = dc.GetLayout() & LAYOUT_RTL;
    Shadow& shadow = shadows[isMirrored];
    // The renderer takes the complement of each percentage: a brightness of 60 goes in as 40.
    if (!SystemInfo().m_bAlphaSupported ||
        !shadow.CreateShadow(depth, baseColor, 100 - minBrightness, 100 - maxBrightness))
        return FALSE;
    // The renderer outlives this call, so the test keeps it from being turned over a second time.
    if (isMirrored && !shadow.m_bMirror)
        shadow.Mirror();
    shadow.m_nFrameParts = Shadow::FrameBottom | (rightShadow ? Shadow::FrameRight : Shadow::FrameLeft);
    rect.OffsetRect(rightShadow ? depth : -depth, depth);
    // The qualified name calls the base class's version directly, past any override.
    shadow.CZynControlRenderer::DrawFrame(&dc, rect, 0, 255);
    return TRUE;
}

}

BOOL CZynGdiPainter::DrawShadow(CRect rect, int depth, int minBrightness, int maxBrightness, CBitmap* saveBottomBitmap,
                                CBitmap* saveRightBitmap, COLORREF baseColor, BOOL rightShadow)
{
    int w = rect.Width(), h = rect.Height(), d = depth;
    // Too small to cast a shadow of this depth; that counts as success.
    if (d <= 0 || w <= d || h <= d)
        return TRUE;
    if (baseColor == NoColor)
        baseColor = RGB(0xC0, 0xC0, 0xC0);

    CRect area(rect.left, rect.top, rect.right + d, rect.bottom + d);
    if (!rightShadow)
        area.OffsetRect(-d, 0);
    // Both strips contain the corner where they meet. For a rectangle of 100 by 50 and a depth of
    // 4 the side is 4 by 54 and the lower one 104 by 4.
    CRect side(area.right - d, area.top, area.right, area.bottom),
        below(area.left, rect.bottom, area.right, area.bottom);
    if (!rightShadow)
        side.MoveToX(area.left);
    // Blending again would darken a shadow that is already there. The strips hold the old
    // background and size, so a caller who changes either has to empty the bitmaps first.
    if (saveBottomBitmap && saveRightBitmap && saveBottomBitmap->GetSafeHandle() && saveRightBitmap->GetSafeHandle()) {
        DrawStrip(*m_pDC, side, saveRightBitmap);
        DrawStrip(*m_pDC, below, saveBottomBitmap);
        return TRUE;
    }

    if (!DrawSoftShadow(*m_pDC, rect, d, minBrightness, maxBrightness, baseColor, rightShadow) &&
        !DarkenAround(rect, area, d, minBrightness, maxBrightness, baseColor, rightShadow))
        return FALSE;
    SaveStrip(*m_pDC, side, CSize(d + 1, h + d), saveRightBitmap);
    SaveStrip(*m_pDC, below, CSize(w + d, d + 1), saveBottomBitmap);
    return TRUE;
}

// Where nothing can be blended: each pixel by itself.
BOOL CZynGdiPainter::DarkenAround(const CRect& rect, const CRect& area, int d, int minBrightness, int maxBrightness,
                                  COLORREF baseColor, BOOL rightShadow)
{
    const int w = rect.Width(), h = rect.Height();
    PainterPixels pixels(*m_pDC, area);
    if (!pixels)
        return FALSE;
    pixels.Take();
    auto* bits = reinterpret_cast<COLORREF*>(pixels.All().data());
    // The loops below are written for a shadow on the right; for one on the left SetShadowPixel
    // mirrors x.
    auto darken = [&](int x, int y, int percent) {
        SetShadowPixel(bits, rect, x, y, percent, d, baseColor, !rightShadow);
    };
    // Usually negative steps from maxBrightness at the rectangle to minBrightness outside: with
    // 100, 50 and a depth of 5 the step is -10. `edge` then runs 50, 60, 70, 80, 90 going
    // outwards, and `end`, for the two tapering tips, 100, 90, 80, 70, 60 going inwards.
    int step = (maxBrightness - minBrightness) / d;
    for (int i = 0; i < d; ++i) {
        int end = maxBrightness - (d - i) * step, edge = maxBrightness - i * step;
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

HBITMAP CZynGdiPainter::CreateShadowBitmap(int depth, COLORREF baseColor, int minBrightness, int maxBrightness,
                                           double sharpness, double colorFactor)
{
    // An odd side, so that one pixel is the exact centre.
    const int n = 2 * depth + 1;
    void* bits = nullptr;
    HBITMAP bitmap = depth > 0 ? CreateDIB32(CSize(n, n), &bits) : nullptr;
    if (!bitmap)
        return nullptr;
    if (sharpness <= 0)
        sharpness = 1;
    // q is the square of half the side, which r, a squared distance, is compared with. A depth of
    // 2 gives n = 5, q = 6.25 and a limit of 6, so the corners at r = 8 keep the zeros of the new
    // bitmap.
    const double q = n * n / 4.0, lo = minBrightness / 100.0, hi = maxBrightness / 100.0;
    const int limit = int(std::floor(q + 0.5));
    auto* pixel = static_cast<DWORD*>(bits);
    for (int j = -depth; j <= depth; ++j) {
        for (int i = -depth; i <= depth; ++i, ++pixel) {
            const int r = i * i + j * j;
            if (r > limit)
                continue;
            // The falloff is a bell curve: hi at the centre, and at r = q with a sharpness of 1
            // only e^-2, about 0.14, of the way from lo to hi.
            const double t =
                std::clamp(lo + (hi - lo) * std::exp(-2 * sharpness * r / q), std::min(lo, hi), std::max(lo, hi));
            // Colours are premultiplied by t; a colorFactor above 1 can take them past a byte,
            // hence the limit.
            const auto channel = [t](double value) { return DWORD(std::clamp(t * value, 0.0, 255.0)); };
            *pixel = channel(255) << 24 | channel(GetRValue(baseColor) * colorFactor) << 16 |
                     channel(GetGValue(baseColor) * colorFactor) << 8 | channel(GetBValue(baseColor) * colorFactor);
        }
    }
    return bitmap;
}

void CZynGdiPainter::SetShadowPixel(COLORREF* bits, CRect rect, int x, int y, int percent, int depth,
                                    COLORREF baseColor, BOOL mirror)
{
    int width = rect.Width() + depth, height = rect.Height() + depth;
    if (x < 0 || x >= width || y < 0 || y >= height)
        return;
    // The buffer is bottom-up and as wide as the rectangle plus the shadow, so y = 0 is its last
    // row.
    COLORREF& pixel = bits[std::ptrdiff_t(height - 1 - y) * width + (mirror ? width - 1 - x : x)];
    // One percentage for all channels, so it doesn't matter that red and blue are swapped in the
    // pixel.
    pixel = ScaleColorPercent(pixel, percent);
    if (baseColor == NoColor)
        return;
    DWORD base = ColorToPixel(baseColor), mixed = 0;
    // One part base colour to three parts darkened picture: 192 over 100 gives (192 + 300) / 4 =
    // 123.
    for (int shift : {0, 8, 16})
        mixed |= std::min(((base >> shift & 255) + 3 * (pixel >> shift & 255)) / 4, 255u) << shift;
    pixel = mixed;
}
