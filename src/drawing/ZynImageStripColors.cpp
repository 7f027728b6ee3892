/*
 * Recolours, converts, resizes and mirrors the images of a strip, pixels and SVG pictures alike.
 * An operation that suits pictures changes these first and then the bitmap, whose pixels it skips
 * when the strip holds pictures alone. Small helpers walk over pictures, pixels or colour tables,
 * and their callers supply just the rule for one item. Changes of depth or size build a new bitmap
 * aside and hand it to SetWell, while the public colour changes report through OnWellChanged or
 * OnPicturesChanged. Going to 32 bits swaps the key colour for alpha, and resizing relies on that.
 */
#include <algorithm>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "drawing/BitmapEffects.h"
#include "drawing/BitmapRecord.h"
#include "drawing/ZynDibBits.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynImageStrip.h"
#include "drawing/ZynResampleContributions.h"
#include "drawing/ZynSelectors.h"
#include "svg/ZynSVGImage.h"

namespace
{

using Pictures = std::vector<std::shared_ptr<CZynSVGImage>>;

// The change goes through the shared pointer, so whoever else holds the same picture sees it too.
template <class Change>
void ChangePictures(const Pictures& pictures, Change change)
{
    for (const auto& picture : pictures) {
        if (picture)
            change(*picture);
    }
}

// Each pixel of a 32-bit bitmap as blue, green, red and alpha. FALSE for any other.
template <class Change>
BOOL ChangePixels(HBITMAP bitmap, Change change)
{
    CZynDibBits bits;
    if (!bits.Attach(bitmap) || bits.m_nBytesPerPixel != 4)
        return FALSE;
    for (int y = 0; y < bits.m_nHeight; ++y) {
        BYTE* pixel = bits.Row(y);
        for (int x = 0; x < bits.Width(); ++x, pixel += 4)
            change(pixel);
    }
    return TRUE;
}

// The bitmap's colours where it has a table of them, else those of its pixels.
template <class Change>
void ChangeColors(HBITMAP bitmap, Change change)
{
    const BITMAP record = DescribeBitmap(bitmap);
    if (!record.bmWidth)
        return;
    CZynBitmapDC dc(bitmap);
    // Only a DIB section has bmBits, and only up to 8 bits does it have a colour table. Changing
    // at most 256 entries then recolours the whole bitmap without touching a pixel.
    if (record.bmBits && record.bmBitsPixel <= 8) {
        RGBQUAD table[256];
        const UINT count = ::GetDIBColorTable(dc, 0, 256, table);
        for (RGBQUAD& entry : std::span(table, count)) {
            const COLORREF clr = change(RGB(entry.rgbRed, entry.rgbGreen, entry.rgbBlue));
            // RGBQUAD starts with blue, a COLORREF with red, so the channels are set one by one.
            entry = {GetBValue(clr), GetGValue(clr), GetRValue(clr), 0};
        }
        ::SetDIBColorTable(dc, 0, count, table);
        return;
    }
    for (int y = 0; y < record.bmHeight; ++y)
        for (int x = 0; x < record.bmWidth; ++x) {
            // Only pixels whose colour changes are written. The others keep their fourth byte as
            // well, which SetPixel would not preserve.
            const COLORREF clr = dc.GetPixel(x, y), newColor = change(clr);
            if (newColor != clr)
                dc.SetPixel(x, y, newColor);
        }
}

}

// --- Colours of the scheme

std::array<std::pair<COLORREF, COLORREF>, 4> GetStandardColors()
{
    const CZynSystemInfo& info = SystemInfo();
    return {{{RGB(0, 0, 0), info.m_clrBtnText},
             {RGB(128, 128, 128), info.m_clrBtnShadow},
             {RGB(192, 192, 192), info.m_clrBtnFace},
             {RGB(255, 255, 255), info.m_clrBtnHilite}}};
}

// Each colour is looked up once, so a result that equals another standard colour isn't mapped
// again. With back, the first match wins: if face and highlight are both white in the scheme,
// white goes back to RGB(192, 192, 192), and the way back isn't exact.
void MapStandardColors(HBITMAP bitmap, BOOL back)
{
    const auto colors = GetStandardColors();
    ChangeColors(bitmap, [&](COLORREF clr) {
        for (const auto& [clrStandard, clrSystem] : colors) {
            if (clr == (back ? clrSystem : clrStandard))
                return back ? clrStandard : clrSystem;
        }
        return clr;
    });
}

BOOL CZynImageStrip::MapTo3DColors(BOOL rgbQuad, COLORREF srcColor, COLORREF destColor)
{
    if (IsAllSVG())
        return TRUE;
    if (!m_hbmImageWell)
        return FALSE;
    // With both colours given, only that one is replaced; if either is missing, the four standard
    // colours are mapped to the scheme.
    if (srcColor != NoColor && destColor != NoColor) {
        // Red and blue trade places: RGB(255, 128, 0) becomes RGB(0, 128, 255).
        if (rgbQuad)
            destColor = RGB(GetBValue(destColor), GetGValue(destColor), GetRValue(destColor));
        ChangeColors(m_hbmImageWell, [&](COLORREF clr) { return clr == srcColor ? destColor : clr; });
    } else {
        MapStandardColors(m_hbmImageWell);
    }
    OnWellChanged();
    return TRUE;
}

BOOL CZynImageStrip::AdaptColors(COLORREF baseColor, COLORREF toneColor, BOOL extra)
{
    ChangePictures(m_arSVGItems, [&](CZynSVGImage& picture) { picture.AdaptColors(baseColor, toneColor, extra); });
    // Reported here already, since a strip of pictures alone returns before OnWellChanged.
    OnPicturesChanged();
    if (IsAllSVG())
        return TRUE;
    if (!m_hbmImageWell)
        return FALSE;
    // The painter gets the handle itself and may put another bitmap in its place, which is why the
    // well must exist by now.
    const BOOL result = CZynGdiPainter::AdaptBitmapColors(m_hbmImageWell.InPlace(), baseColor, toneColor, extra,
                                                          m_clrTransparent, m_nBitsPerPixel);
    OnWellChanged();
    return result;
}

BOOL CZynImageStrip::InvertColors()
{
    ChangePictures(m_arSVGItems, [](CZynSVGImage& picture) { picture.InvertColors(); });
    // The result speaks for the bitmap alone. Pictures are already inverted if this fails, and
    // OnWellChanged is called either way.
    const BOOL result = IsAllSVG() || InvertBitmapColors(m_hbmImageWell, GetBackColor());
    OnWellChanged();
    return result;
}

BOOL CZynImageStrip::InvertLightness()
{
    ChangePictures(m_arSVGItems, [](CZynSVGImage& picture) { picture.InvertLightness(); });
    const BOOL result = IsAllSVG() || InvertBitmapColors(m_hbmImageWell, GetBackColor(), TRUE);
    OnWellChanged();
    return result;
}

// Works on the bitmap it is given, not on the well or the pictures, and notes which look held at
// that moment.
void CZynImageStrip::InvertForDarkLook(HBITMAP bitmap)
{
    InvertBitmapColors(bitmap, GetBackColor(), TRUE);
    m_bDarkConverted = IsDarkLook(TRUE);
}

BOOL CZynImageStrip::ConvertToGrayScale(double lightness, BOOL remember)
{
    if (!m_hbmImageWell)
        return FALSE;
    ChangePictures(m_arSVGItems, [&](CZynSVGImage& picture) { picture.ConvertToGrayScale(lightness); });
    // Without remember, an earlier remembered conversion is forgotten, and a reload won't repeat
    // it.
    m_bGrayScaleSet = remember;
    m_dGrayScaleLightness = lightness;
    const BOOL result = IsAllSVG() || GrayScaleBitmap(m_hbmImageWell, GetBackColor(), FALSE, lightness);
    OnWellChanged();
    return result;
}

BOOL CZynImageStrip::MakeLighter(double ratio)
{
    ChangePictures(m_arSVGItems, [&](CZynSVGImage& picture) { picture.MakeLighter(ratio); });
    // Pictures take the increase and bitmaps the whole factor: a ratio of 0.25 is a factor of 1.25
    // here.
    const BOOL result = IsAllSVG() || AdjustBitmapLightness(m_hbmImageWell, GetBackColor(), 1 + ratio);
    OnWellChanged();
    return result;
}

BOOL CZynImageStrip::AdjustLightness(double factor)
{
    // A factor of 1.25 makes pictures lighter by 0.25, but 0.8 goes to MakeDarker as it is. At
    // exactly 1 they stay untouched.
    ChangePictures(m_arSVGItems, [&](CZynSVGImage& picture) {
        if (factor > 1)
            picture.MakeLighter(factor - 1);
        else if (factor < 1)
            picture.MakeDarker(factor);
    });
    const BOOL result = IsAllSVG() || AdjustBitmapLightness(m_hbmImageWell, GetBackColor(), factor);
    OnWellChanged();
    return result;
}

BOOL CZynImageStrip::SetGrayLightness(int percentage)
{
    // Noted before the checks, so that a strip still without a bitmap gets the conversion when it
    // loads again.
    m_bGrayLightnessSet = TRUE;
    m_nGrayLightness = percentage;
    if (!m_hbmImageWell || SystemInfo().m_nBitsPerPixel <= 8)
        return TRUE;
    // Zero or less stands for 130 percent, a factor of 1.3.
    const double lightness = (percentage > 0 ? percentage : 130) * 0.01;
    ChangePictures(m_arSVGItems, [&](CZynSVGImage& picture) { picture.ConvertToGrayScale(lightness); });
    const BOOL result = IsAllSVG() || GrayScaleByLightness(m_hbmImageWell, GetBackColor(), lightness);
    OnWellChanged();
    return result;
}

BOOL CZynImageStrip::ConvertToMonochrome()
{
    if (m_nBitsPerPixel < 32 || SystemInfo().m_nBitsPerPixel <= 8)
        return TRUE;
    ChangePictures(m_arSVGItems, [](CZynSVGImage& picture) { picture.ConvertToMonochrome(); });
    OnPicturesChanged();
    if (IsAllSVG())
        return TRUE;
    // What is nearly white is paper, and the rest is drawn on it. Thin strokes of paper are only nearly as light.
    constexpr double Paper = 0.87, Ink = 0.75;
    const BOOL result = ChangePixels(m_hbmImageWell, [](BYTE* pixel) {
        const BYTE alpha = pixel[3];
        // Half of the largest plus the smallest channel is the lightness. The channels are
        // multiplied by alpha, so dividing by it gives the lightness of the colour itself. Clear
        // pixels count as white paper and stay clear.
        const int sum = std::max({pixel[0], pixel[1], pixel[2]}) + std::min({pixel[0], pixel[1], pixel[2]});
        const double lightness = alpha ? sum / (2.0 * alpha) : 1;
        // Equal values in all four bytes are white, multiplied by its alpha. An opaque pixel of
        // lightness 0.75 or less gets 255, one of 0.81 lies halfway and gets about 128, and from
        // 0.87 on it vanishes.
        std::fill_n(pixel, 4, BYTE(alpha * std::clamp((Paper - lightness) / (Paper - Ink), 0.0, 1.0) + 0.5));
    });
    OnWellChanged();
    return result;
}

// --- Alpha

BOOL CZynImageStrip::PreMultiplyAlpha(HBITMAP bitmap)
{
    BOOL hasAlpha = FALSE, multiplied = TRUE;
    if (!ChangePixels(bitmap, [&](const BYTE* pixel) {
            hasAlpha |= pixel[3] != 0;
            // One channel above its alpha proves that the bitmap isn't multiplied yet.
            multiplied &= std::max({pixel[0], pixel[1], pixel[2]}) <= pixel[3];
        }))
        return FALSE;
    // Multiplying twice would darken half-clear pixels. Without the flag the caller must know that
    // the bitmap is not multiplied.
    if (m_bCheckPreMultiplied && multiplied)
        return TRUE;
    if (!hasAlpha) { // many programs write 32 bits and mean 24
        const COLORREF keyColor = GetKeyColor();
        return ChangePixels(bitmap, [&](BYTE* pixel) {
            if (RGB(pixel[2], pixel[1], pixel[0]) == keyColor)
                std::fill_n(pixel, 4, BYTE(0));
            else
                pixel[3] = 255;
        });
    }
    return ChangePixels(bitmap, [](BYTE* pixel) {
        // Rounds channel * alpha / 255 to the nearest whole number: 200 at alpha 128 gives 51455 /
        // 510, which is 100.
        for (BYTE& channel : std::span(pixel, 3))
            channel = BYTE((channel * pixel[3] * 2 + 255) / 510);
    });
}

BOOL CZynImageStrip::UnPreMultiplyAlpha(HBITMAP bitmap)
{
    return ChangePixels(bitmap, [](BYTE* pixel) {
        const int alpha = pixel[3];
        if (alpha == 0 || alpha == 255)
            return;
        // The inverse, also rounded: 100 at alpha 128 gives 51128 / 256, which is 199 and not the
        // 200 it may have been. The limit catches channels above their alpha, which would overflow
        // a byte.
        for (BYTE& channel : std::span(pixel, 3))
            channel = BYTE(std::min((channel * 510 + alpha) / (2 * alpha), 255));
    });
}

BOOL CZynImageStrip::IsAlphaBlendSupported()
{
    return SystemInfo().m_bAlphaSupported;
}

BOOL CZynImageStrip::ConvertTo32Bits(COLORREF transparentColor)
{
    if (!m_hbmImageWell)
        return FALSE;
    if (m_nBitsPerPixel >= 32)
        return TRUE;
    HBITMAP fresh = CZynGdiPainter::BitmapTo32bpp(m_hbmImageWell,
                                                  transparentColor != NoColor ? transparentColor : m_clrTransparent);
    if (!fresh)
        return FALSE;
    // Asked while depth and key colour are still the old ones. The pixels are turned for good, so
    // that the images look the same afterwards.
    if (IsMirroredWhenDrawn()) // which ends with the 24 bits
        MirrorBitmap(fresh, m_sizeImage.cx);
    // The key colour is kept for GetKeyColor; the check stops an empty one from overwriting a
    // colour saved earlier.
    if (m_clrTransparent != NoColor)
        m_clrTransparentSaved = m_clrTransparent;
    m_clrTransparent = NoColor;
    m_nBitsPerPixel = 32;
    SetWell(fresh);
    return TRUE;
}

BOOL CZynImageStrip::IncreaseDepth(int bitsPerPixel)
{
    // An empty strip has nothing to convert. It just takes the greater depth, and the next check
    // then returns.
    if (!m_hbmImageWell)
        m_nBitsPerPixel = std::max(m_nBitsPerPixel, bitsPerPixel);
    if (bitsPerPixel <= m_nBitsPerPixel)
        return TRUE;
    if (bitsPerPixel >= 32)
        return ConvertTo32Bits();
    const BITMAP well = DescribeBitmap(m_hbmImageWell);
    HBITMAP fresh = CZynGdiPainter::CreateDIB24(CSize(well.bmWidth, well.bmHeight));
    if (!fresh)
        return FALSE;
    {
        // The inner scope ends both DCs before SetWell takes the new bitmap.
        CZynBitmapDC oldDC(m_hbmImageWell), newDC(fresh);
        newDC.BitBlt(0, 0, well.bmWidth, well.bmHeight, &oldDC, 0, 0, SRCCOPY);
    }
    m_nBitsPerPixel = 24;
    SetWell(fresh);
    return TRUE;
}

// --- Size

BOOL CZynImageStrip::Scale(double ratio, BOOL checkAutoScale)
{
    // Written as a negation so that it refuses NaN along with zero and negative ratios.
    if ((checkAutoScale && ScalesWhenDrawn()) || !m_hbmImageWell || m_nBitsPerPixel < 24 || !(ratio > 0))
        return FALSE;
    if (ratio == 1.0)
        return TRUE;
    // Rounded to whole pixels: 16 x 15 at 1.25 becomes 20 x 19.
    if (!Resize(CSize(int(m_sizeImage.cx * ratio + 0.5), int(m_sizeImage.cy * ratio + 0.5)), checkAutoScale))
        return FALSE;
    // Ratios add up by multiplication: 1.25 and then 2 make 2.5.
    m_dScale *= ratio;
    return TRUE;
}

BOOL CZynImageStrip::Resize(CSize newSize, BOOL checkAutoScale)
{
    if ((checkAutoScale && ScalesWhenDrawn()) || !m_hbmImageWell || m_nBitsPerPixel < 24)
        return FALSE;
    if (newSize == m_sizeImage || std::min(newSize.cx, newSize.cy) <= 0 || m_iCount == 0 ||
        std::min(m_sizeImage.cx, m_sizeImage.cy) <= 0)
        return TRUE;
    // Resampling blends colours, and a blended edge would no longer match a key colour. Alpha has
    // no such trouble. This may replace the well, so its size is read only afterwards.
    if (!ConvertTo32Bits())
        return FALSE;

    // A single image may hold its states one below the other.
    const BITMAP well = DescribeBitmap(m_hbmImageWell);
    const int columns = m_iCount;
    // A bitmap 60 high with one image of 16 x 15 has four rows. With several images there is a
    // single row.
    const int rows = m_iCount == 1 ? std::max<int>(well.bmHeight / m_sizeImage.cy, 1) : 1;
    CZynBitmapRef resized(CZynGdiPainter::CreateDIB32(CSize(columns * newSize.cx, rows * newSize.cy)));
    if (!resized)
        return FALSE;
    // Each by itself, so that none takes colour from its neighbour.
    for (int i = 0; !IsAllSVG() && i < columns * rows; ++i) {
        const auto cell = [&](CSize size) { return CRect(CPoint(i % columns * size.cx, i / columns * size.cy), size); };
        if (!ResampleBitmap(resized, cell(newSize), m_hbmImageWell, cell(m_sizeImage)))
            return FALSE;
    }
    // Set by the first resize only, so later ones don't lose the original size.
    if (m_sizeImageUnscaled == CSize(0, 0))
        m_sizeImageUnscaled = m_sizeImage;
    m_sizeImage = newSize;
    SetWell(resized.Detach());
    return TRUE;
}

// --- Mirroring

BOOL CZynImageStrip::Mirror()
{
    ChangePictures(m_arSVGItems, [](CZynSVGImage& picture) { picture.Mirror(); });
    OnPicturesChanged();
    if (IsAllSVG())
        return TRUE;
    for (CZynBitmapRef* bitmap : {&m_hbmImageWell, &m_hbmImageLight, &m_hbmImageShadow}) {
        if (*bitmap && !MirrorBitmap(bitmap->InPlace(), m_sizeImage.cx))
            return FALSE;
    }
    // The grey and scaled copies are dropped instead of turned, so none is left facing the old
    // way.
    m_hbmImageGray = m_hbmScaled = CZynBitmapRef();
    return TRUE;
}

BOOL CZynImageStrip::MirrorVert()
{
    if (m_nSVGCount > 0) { // only pixels can be turned upside down
        // The order matters: once the pictures are cleared, there is nothing left to render. From
        // here on the strip has pixels only.
        RenderSVGIntoWell();
        ClearSVGItems();
        UpdateCount();
    }
    for (CZynBitmapRef* bitmap : {&m_hbmImageWell, &m_hbmImageLight, &m_hbmImageShadow}) {
        if (*bitmap && !MirrorBitmapVert(bitmap->InPlace(), m_sizeImage.cy))
            return FALSE;
    }
    m_hbmImageGray = m_hbmScaled = CZynBitmapRef();
    return TRUE;
}

BOOL CZynImageStrip::MirrorBitmap(HBITMAP& bitmap, int imageWidth)
{
    if (imageWidth <= 0 || !bitmap)
        return TRUE;
    const BITMAP record = DescribeBitmap(bitmap);
    // Source and target overlap, and a bitmap can be selected into only one DC at a time, so the
    // pixels come from a copy.
    CZynBitmapRef copy(CopyBitmap(bitmap));
    CZynBitmapDC fromDC(copy), toDC(bitmap);
    if (!fromDC.IsValid() || !toDC.IsValid())
        return FALSE;
    // Each image is turned within its own cell, so their order stays. A negative width draws
    // leftwards from the last column: the cell at 16 with width 16 is filled from 31 down to 16. A
    // narrower rest at the right is left alone.
    for (int x = 0; x + imageWidth <= record.bmWidth; x += imageWidth)
        toDC.StretchBlt(x + imageWidth - 1, 0, -imageWidth, record.bmHeight, &fromDC, x, 0, imageWidth, record.bmHeight,
                        SRCCOPY);
    return TRUE;
}

BOOL CZynImageStrip::MirrorBitmapVert(HBITMAP& bitmap, int imageHeight)
{
    if (imageHeight <= 0 || !bitmap)
        return TRUE;
    const BITMAP record = DescribeBitmap(bitmap);
    CZynBitmapRef copy(CopyBitmap(bitmap));
    CZynBitmapDC fromDC(copy), toDC(bitmap);
    if (!fromDC.IsValid() || !toDC.IsValid())
        return FALSE;
    // Turns whole bands across the full width, from the last row upwards: with a height of 15, the
    // first band is filled from row 14 to 0.
    for (int y = 0; y + imageHeight <= record.bmHeight; y += imageHeight)
        toDC.StretchBlt(0, y + imageHeight - 1, record.bmWidth, -imageHeight, &fromDC, 0, y, record.bmWidth,
                        imageHeight, SRCCOPY);
    return TRUE;
}
