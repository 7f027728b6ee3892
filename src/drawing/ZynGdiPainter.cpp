/*
 * Alters pixels already drawn in a device context and fills rectangles with gradients. Most
 * effects first deal with empty rectangles and low colour depths, then work on a PainterPixels
 * buffer: Take comes before the changes and Put after them, so leaving out Put would lose the
 * result. Where a channel's new value depends on its old value alone, a table is computed once and
 * looked up for the pixels. Linear gradients are drawn as 64 solid bands, the two-part ones row by
 * row.
 */
#include "drawing/ZynGdiPainter.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>

#include "core/ZynSystemInfo.h"
#include "drawing/PainterPixels.h"

namespace
{

constexpr DWORD Opaque = 0xFF000000;

// Effects look alike at few colours: a light shade over everything.
bool FillsInstead(CDC& dc, const CRect& rect)
{
    if (SystemInfo().m_nBitsPerPixel > 8)
        return false;
    OpaqueDrawing opaque(dc, CZynGdiPainter::m_bAlphaCorrect);
    dc.FillRect(rect, &SystemInfo().m_brLight);
    return true;
}

// New values for the bytes of a pixel, each looked up on its own.
struct ChannelTables {
    // compute receives the value and the channel's shift (0, 8 or 16), with which it can pick the
    // same channel from another pixel. Its result is cut to a byte, so it must stay within 0 to
    // 255 or it wraps.
    template <class Compute>
    explicit ChannelTables(Compute compute)
    {
        for (int channel = 0; channel < 3; ++channel)
            for (int value = 0; value < 256; ++value)
                tables[size_t(channel)][size_t(value)] = BYTE(compute(value, channel * 8));
    }
    DWORD operator()(DWORD pixel) const
    {
        // Whatever alpha the pixel had, the result is opaque.
        return DWORD(tables[2][pixel >> 16 & 255]) << 16 | DWORD(tables[1][pixel >> 8 & 255]) << 8 |
               tables[0][pixel & 255] | Opaque;
    }

    std::array<std::array<BYTE, 256>, 3> tables; // blue, green, red
};

BYTE ScaledByte(int value, double factor)
{
    // All three channels get the same value and factor, so reading red back is enough; the detour
    // keeps the rounding of ScaleColorChannels.
    return GetRValue(CZynGdiPainter::ScaleColorChannels(RGB(value, value, value), factor, factor, factor));
}

bool IsWithin(DWORD pixel, DWORD key, int tolerance)
{
    for (int shift : {0, 8, 16})
        if (std::abs(int(pixel >> shift & 255) - int(key >> shift & 255)) >= tolerance)
            return false;
    return true;
}

// The grey of a pixel's lightness, which is half of its greatest and smallest channel.
BYTE GrayOf(DWORD pixel)
{
    // Lightness depends on the sum of the smallest and greatest channel alone, so 511 entries
    // cover all colours. Any colour with the right sum serves to build an entry: 300 is made of
    // 255 and 45. The table is filled on the first call.
    static const auto grays = [] {
        std::array<BYTE, 511> table;
        for (int sum = 0; sum < 511; ++sum) {
            int high = std::min(sum, 255);
            double hue, saturation, lightness;
            CZynGdiPainter::RGBToHSL(RGB(high, sum - high, sum - high), &hue, &saturation, &lightness);
            table[size_t(sum)] = GetRValue(CZynGdiPainter::HLSToRGB(hue, lightness, 0));
        }
        return table;
    }();
    auto [low, high] = std::minmax({pixel & 255, pixel >> 8 & 255, pixel >> 16 & 255});
    return grays[low + high];
}

}

// --- Effects

BOOL CZynGdiPainter::HighlightRect(CRect rect, int percentage, COLORREF transparentColor, int tolerance,
                                   COLORREF blendColor)
{
    // FillsInstead must stand last because it draws: empty rectangles and a percentage of 100,
    // which changes nothing, have to be ruled out before it.
    if (percentage == 100 || rect.Width() <= 0 || rect.Height() <= 0 || FillsInstead(*m_pDC, rect))
        return TRUE;
    if (blendColor != NoColor && percentage > 100)
        return FALSE;
    PainterPixels pixels(*m_pDC, rect);
    if (!pixels)
        return FALSE;
    pixels.Take();
    DWORD highlight = ColorToPixel(SystemInfo().m_clrBtnHilite), blend = ColorToPixel(blendColor);
    // At -1 a channel moves a third of the way to the highlight: 90 towards 255 becomes (255 +
    // 180) / 3 = 145. With a blend colour it moves by the percentage: 100 towards 200 at 25
    // becomes 125. Otherwise it is scaled.
    ChannelTables change([&](int value, int shift) {
        if (percentage == -1)
            return (int(highlight >> shift & 255) + 2 * value) / 3;
        if (blendColor == NoColor)
            return int(ScaledByte(value, percentage * 0.01));
        return std::min(value + MulDiv(int(blend >> shift & 255) - value, percentage, 100), 255);
    });
    // Without a transparent colour, a tolerance above 0 spares what is near white; with neither,
    // all pixels change.
    DWORD key = transparentColor == NoColor ? 0xFFFFFF : ColorToPixel(transparentColor);
    bool hasKey = transparentColor != NoColor || tolerance > 0;
    for (DWORD& pixel : pixels.All())
        if (!hasKey || !IsWithin(pixel, key, std::max(tolerance, 1)))
            pixel = change(pixel);
    pixels.Put();
    return TRUE;
}

BOOL CZynGdiPainter::GrayRect(CRect rect, int percentage, COLORREF transparentColor, COLORREF disabledColor)
{
    if (rect.Width() <= 0 || rect.Height() <= 0 || FillsInstead(*m_pDC, rect))
        return TRUE;
    PainterPixels pixels(*m_pDC, rect);
    if (!pixels)
        return FALSE;
    pixels.Take();
    DWORD disabled = ColorToPixel(disabledColor == NoColor ? SystemInfo().m_clrBtnHilite : disabledColor);
    // At -1 the grey goes halfway to the disabled colour, so 100 towards 255 becomes 177; other
    // percentages scale it.
    ChannelTables change([&](int gray, int shift) {
        if (percentage != -1)
            return int(ScaledByte(gray, percentage * 0.01));
        return std::min(gray + (int(disabled >> shift & 255) - gray) / 2, 255);
    });
    // Multiplying by 0x010101 copies the grey into the three channels, which the tables may then
    // tint differently. Pixels of the transparent colour go back as they were taken.
    for (DWORD& pixel : pixels.All())
        if (transparentColor == NoColor || (pixel & 0xFFFFFF) != ColorToPixel(transparentColor))
            pixel = change(GrayOf(pixel) * 0x010101u);
    pixels.Put();
    return TRUE;
}

void CZynGdiPainter::MirrorRect(CRect rect, BOOL horz)
{
    CRect clipRect, bothRect;
    m_pDC->GetClipBox(clipRect);
    // The union equals the clip box just when the rectangle lies wholly inside it. Mirroring moves
    // pixels from side to side, so a partly clipped rectangle is left alone.
    bothRect.UnionRect(rect, clipRect);
    if (rect.Width() <= 0 || rect.Height() <= 0 || bothRect != clipRect)
        return;
    PainterPixels pixels(*m_pDC, rect);
    if (!pixels)
        return;
    pixels.Take();
    // The vertical case stops at half the height, as going on would swap the rows back. The middle
    // row of an odd height stays where it is.
    if (horz)
        for (int y = 0; y < pixels.Height(); ++y)
            std::reverse(pixels.Row(y), pixels.Row(y) + pixels.Width());
    else
        for (int y = 0; y < pixels.Height() / 2; ++y)
            std::swap_ranges(pixels.Row(y), pixels.Row(y) + pixels.Width(), pixels.Row(pixels.Height() - 1 - y));
    pixels.Put();
}

BOOL CZynGdiPainter::InvertRectLightness(CRect rect)
{
    if (rect.Width() <= 0 || rect.Height() <= 0)
        return TRUE;
    if (SystemInfo().m_nBitsPerPixel <= 8) {
        m_pDC->InvertRect(rect);
        return TRUE;
    }
    PainterPixels pixels(*m_pDC, rect);
    if (!pixels)
        return FALSE;
    pixels.Take();
    // The way through hue and lightness is long, and neighbours are mostly alike.
    DWORD before = 0, after = ColorToPixel(InvertLightness(0)) | Opaque;
    for (DWORD& pixel : pixels.All()) {
        // Alpha is masked out of the comparison, so pixels that differ in it alone share a result.
        // Starting with black and its inverse makes the remembered pair valid from the first
        // pixel.
        if ((pixel & 0xFFFFFF) != before) {
            before = pixel & 0xFFFFFF;
            after = ColorToPixel(InvertLightness(PixelToColor(before))) | Opaque;
        }
        pixel = after;
    }
    pixels.Put();
    return TRUE;
}

void CZynGdiPainter::FillAlpha(CRect rect, BYTE alpha)
{
    PainterPixels pixels(*m_pDC, rect);
    if (!pixels)
        return;
    pixels.Take();
    // The alpha is added bit by bit: 255 makes a pixel opaque, 0 changes nothing, and 0x80 over
    // 0x40 gives 0xC0.
    for (DWORD& pixel : pixels.All())
        pixel |= DWORD(alpha) << 24;
    pixels.Put();
}

void CZynGdiPainter::DrawRotated90(int left, int top, int right, int bottom, CDC* srcDC, BOOL flip)
{
    int width = right - left, height = bottom - top;
    if (width <= 0 || height <= 0)
        return;
    // Rows and columns trade places, so the source must be height wide and width tall. With flip
    // the source's bottom left pixel lands at the top left, a quarter turn clockwise; without it
    // the picture is mirrored along its diagonal.
    for (int i = 0; i < height; ++i)
        for (int j = 0; j < width; ++j)
            m_pDC->SetPixel(left + j, top + i, srcDC->GetPixel(i, flip ? width - 1 - j : j));
}

// --- Gradients

namespace
{

constexpr int Bands = 64;

COLORREF BandColor(COLORREF startColor, COLORREF finishColor, int band)
{
    // Band 0 has exactly the start colour, while the last stays a sixty-fourth short of the
    // finish: from 0 to 255, band 63 gets 251.
    auto mix = [&](int start, int finish) { return (Bands * start + band * (finish - start)) >> 6; };
    return RGB(mix(GetRValue(startColor), GetRValue(finishColor)), mix(GetGValue(startColor), GetGValue(finishColor)),
               mix(GetBValue(startColor), GetBValue(finishColor)));
}

}

void CZynGdiPainter::FillGradient(CRect rect, COLORREF colorStart, COLORREF colorFinish, BOOL horz,
                                  int startFlatPercentage, int endFlatPercentage)
{
    if (m_bAlphaCorrect)
        rect.NormalizeRect();
    OpaqueDrawing opaque(*m_pDC, m_bAlphaCorrect);
    FillGradientPlain(rect, colorStart, colorFinish, horz, startFlatPercentage, endFlatPercentage);
}

void CZynGdiPainter::FillGradientPlain(CRect rect, COLORREF colorStart, COLORREF colorFinish, BOOL horz,
                                       int startFlatPercentage, int endFlatPercentage)
{
    if (colorStart == colorFinish) {
        FillSolid(*m_pDC, rect, colorStart);
        return;
    }
    int start = std::clamp(startFlatPercentage, 0, 100), end = std::clamp(endFlatPercentage, 0, 100);
    // The flat parts are cut off rect one after the other, so the second percentage applies to
    // what the first left: of 200 pixels, 25 percent takes 50, then 50 percent takes 75, and the
    // bands share the remaining 75.
    if (start > 0) {
        CRect flatRect = rect;
        if (horz)
            flatRect.bottom = rect.top = rect.top + rect.Height() * start / 100;
        else
            flatRect.right = rect.left = rect.left + rect.Width() * start / 100;
        // With horz this part lies at the top, where the gradient ends, hence the finish colour.
        FillSolid(*m_pDC, flatRect, horz ? colorFinish : colorStart);
    }
    if (end > 0) {
        CRect flatRect = rect;
        if (horz)
            flatRect.top = rect.bottom = rect.bottom - rect.Height() * end / 100;
        else
            flatRect.left = rect.right = rect.right - rect.Width() * end / 100;
        FillSolid(*m_pDC, flatRect, horz ? colorStart : colorFinish);
    }
    if (start + end > 100)
        return;
    int length = horz ? rect.Height() : rect.Width();
    for (int i = 0; i < Bands; ++i) {
        // A band ends where the next one starts, so rounding leaves no gaps: a length of 100 gives
        // 0 to 1, then 1 to 3. Below 64 pixels some bands come out empty and are skipped. The
        // 64-bit product keeps long lengths from overflowing.
        int from = int(LONGLONG(length) * i >> 6), to = int(LONGLONG(length) * (i + 1) >> 6);
        if (from == to)
            continue;
        CRect bandRect = rect;
        if (horz) {
            bandRect.top = rect.bottom - to;
            bandRect.bottom = rect.bottom - from;
        } else {
            bandRect.left = rect.left + from;
            bandRect.right = rect.left + to;
        }
        FillSolid(*m_pDC, bandRect, BandColor(colorStart, colorFinish, i));
    }
}

void CZynGdiPainter::FillAngleGradient(CRect rect, COLORREF colorStart, COLORREF colorFinish, int angle)
{
    if (rect.Width() <= 0 || rect.Height() <= 0)
        return;
    // Right angles go to the straight gradient. The slanted way could not replace it: at 90
    // degrees its slant is 0, which would give upright bands instead of flat ones.
    if (colorStart == colorFinish || angle == 0 || angle == 360)
        return FillGradient(rect, colorStart, colorFinish, FALSE);
    if (angle == 90)
        return FillGradient(rect, colorStart, colorFinish, TRUE);
    if (angle == 180)
        return FillGradient(rect, colorFinish, colorStart, FALSE);
    if (angle == 270)
        return FillGradient(rect, colorFinish, colorStart, TRUE);

    int height = rect.Height();
    // The slant is how far a band's lower end is shifted against its upper end: 45 degrees and a
    // height of 100 give -70.
    int slant = int(std::cos((angle + 180) * 0.017453292519943295) * height);
    // The bands must cover both the top and the bottom edge, so they sweep the width plus the
    // slant, 270 for a width of 200. A positive slant moves the start left, or the lower left
    // corner would stay bare.
    int sweep = std::abs(slant) + rect.Width(), first = rect.left - std::max(slant, 0);
    OpaqueDrawing opaque(*m_pDC, m_bAlphaCorrect);
    // The saved state brings back the clip region, pen and brush at the end. Clipping cuts off
    // what the slanted bands paint beyond the rectangle, and the null pen keeps outlines from
    // showing between them.
    int saved = m_pDC->SaveDC();
    m_pDC->IntersectClipRect(rect);
    m_pDC->SelectStockObject(NULL_PEN);
    m_pDC->SelectStockObject(DC_BRUSH);
    for (int i = 0; i < Bands; ++i) {
        int x0 = first + int(LONGLONG(sweep) * i >> 6), x1 = first + int(LONGLONG(sweep) * (i + 1) >> 6);
        if (x0 == x1)
            continue;
        POINT band[]{{x0, rect.top}, {x1, rect.top}, {x1 + slant, rect.bottom}, {x0 + slant, rect.bottom}};
        ::SetDCBrushColor(m_pDC->GetSafeHdc(), BandColor(colorStart, colorFinish, i));
        m_pDC->Polygon(band, 4);
    }
    m_pDC->RestoreDC(saved);
}

void CZynGdiPainter::FillFourColorGradient(CRect rect, COLORREF colorStart1, COLORREF colorFinish1,
                                           COLORREF colorStart2, COLORREF colorFinish2, BOOL horz, int percentage)
{
    percentage = std::clamp(percentage, 0, 100);
    CRect rect1 = rect, rect2 = rect;
    // One assignment sets the edge for both parts, so they meet without gap or overlap: a height
    // of 100 at 30 percent splits 30 pixels down.
    if (horz)
        rect1.bottom = rect2.top = rect.top + rect.Height() * percentage / 100;
    else
        rect1.right = rect2.left = rect.left + rect.Width() * percentage / 100;
    FillGradient(rect1, colorStart1, colorFinish1, horz);
    FillGradient(rect2, colorStart2, colorFinish2, horz);
}

namespace
{

COLORREF TwoPartColor(int y, int top, int bottom, const COLORREF (&colors)[4])
{
    // Each half runs through its own pair of colours, so the distance is doubled: from 0 to 100,
    // row 25 lies at 0.5 between the first two, and row 50 starts afresh with the third.
    int middle = (top + bottom) / 2;
    double height = bottom - top;
    if (y < middle)
        return CZynGdiPainter::InterpolateColor(colors[0], colors[1], (y - top) * 2 / height);
    return CZynGdiPainter::InterpolateColor(colors[2], colors[3], (y - middle) * 2 / height);
}

}

void CZynGdiPainter::DrawTwoPartGradientFrame(CDC* dc, int left, int top, int right, int bottom, COLORREF clr1,
                                              COLORREF clr2, COLORREF clr3, COLORREF clr4)
{
    if (bottom <= top)
        return;
    FillSolid(*dc, CRect(left, top, right, top + 1), clr1);
    FillSolid(*dc, CRect(left, bottom - 1, right, bottom), clr4);
    // The first and last row are already drawn in full, so the sides leave them out.
    for (int y = top + 1; y < bottom - 1; ++y) {
        COLORREF clr = TwoPartColor(y, top, bottom, {clr1, clr2, clr3, clr4});
        dc->SetPixel(left, y, clr);
        dc->SetPixel(right - 1, y, clr);
    }
}

void CZynGdiPainter::FillTwoPartGradient(CDC* dc, int left, int top, int right, int bottom, COLORREF clr1,
                                         COLORREF clr2, COLORREF clr3, COLORREF clr4)
{
    // Without rows the loop never runs, which also keeps TwoPartColor from dividing by a height of
    // 0.
    for (int y = top; y < bottom; ++y)
        FillSolid(*dc, CRect(left, y, right, y + 1), TwoPartColor(y, top, bottom, {clr1, clr2, clr3, clr4}));
}
