/*
 * Recolours, rotates and converts whole bitmaps. A recolouring function hands ChangePixels a
 * function from colour to colour, after its own checks of depth or kind; ChangePixels alone deals
 * with memory layout, the key colour and premultiplied alpha, so the colour functions see plain
 * colours. Tables for ApplyColorTables are filled by InitIdentityColorTables and may then be
 * tinted in place by MakeColorizeTables. CZynDibBitmap keeps a bitmap selected in its own device
 * context, which IconToBitmap32 uses for drawing.
 */
#include "drawing/BitmapEffects.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "drawing/Pixels.h"
#include "drawing/ZynDibBits.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynSelectors.h"

using pixels::ToByte;

namespace
{

// The members lie in the order of the bytes of a 24- or 32-bit DIB pixel, so that pixel[0] to
// pixel[2] can initialize it directly.
struct Color {
    BYTE blue, green, red;

    bool operator==(const Color&) const = default;
};

Color ToColor(COLORREF clr)
{
    return {GetBValue(clr), GetGValue(clr), GetRValue(clr)};
}

COLORREF ToColorRef(Color color)
{
    return RGB(color.red, color.green, color.blue);
}

double Luminance(Color color)
{
    return 0.299 * color.red + 0.587 * color.green + 0.114 * color.blue;
}

// Puts every pixel through a function from colour to colour.
template <class Change>
BOOL ChangePixels(HBITMAP bitmap, COLORREF transparentColor, BOOL ignoreAlpha, Change change)
{
    CZynDibBits bits;
    // Kept apart from the key, because CLR_NONE cut down to three channels is white, and white
    // pixels would be skipped.
    bool isKeyed = transparentColor != CLR_NONE;
    const Color key = ToColor(transparentColor);
    // Without direct access to at least three bytes a pixel, go through GetPixel and SetPixel.
    // This path knows no alpha, and only writes pixels whose colour really changes.
    if (!bits.Attach(bitmap) || bits.m_nBytesPerPixel < 3) {
        CZynBitmapDC dc(bitmap);
        BITMAP record{};
        if (!dc.IsValid() || !GetObjectW(bitmap, sizeof record, &record))
            return FALSE;
        for (int y = 0; y < std::abs(record.bmHeight); ++y)
            for (int x = 0; x < record.bmWidth; ++x) {
                Color color = ToColor(GetPixel(dc, x, y));
                if (isKeyed && color == key)
                    continue;
                Color changed = change(color);
                if (!(changed == color))
                    SetPixel(dc, x, y, ToColorRef(changed));
            }
        return TRUE;
    }

    // Neighbouring pixels are often alike.
    Color last{}, lastChanged = change(last);
    // Remembers the last colour and its result. Both start out valid, for black, so the first
    // pixel needs no special case. The change must depend on nothing but the colour, since it
    // isn't called again for equal neighbours.
    auto changeOnce = [&](Color color) {
        if (!(color == last)) {
            last = color;
            lastChanged = change(color);
        }
        return lastChanged;
    };
    int step = bits.m_nBytesPerPixel;
    bool hasAlpha = step == 4 && !ignoreAlpha;
    for (int y = 0; y < bits.m_nHeight; ++y) {
        BYTE* pixel = bits.Row(y);
        for (int x = 0; x < bits.Width(); ++x, pixel += step) {
            Color color{pixel[0], pixel[1], pixel[2]};
            if (!hasAlpha) {
                if (isKeyed && color == key)
                    continue;
                color = changeOnce(color);
                pixel[0] = color.blue;
                pixel[1] = color.green;
                pixel[2] = color.red;
                continue;
            }
            int alpha = pixel[3];
            // A fully transparent pixel has no colour to change, and dividing by its alpha would
            // fail. On this path alpha decides what is skipped, not the key colour.
            if (alpha == 0)
                continue;
            // Undo the premultiplication, so that the change sees the real colour: 20 at alpha 51
            // is 100. If that becomes 50, 10 is stored below. The limit catches channels that are
            // greater than their alpha.
            if (alpha != 255)
                for (BYTE* channel : {&color.blue, &color.green, &color.red})
                    *channel = BYTE(std::min(*channel * 255 / alpha, 255));
            color = changeOnce(color);
            pixel[0] = BYTE(color.blue * alpha / 255);
            pixel[1] = BYTE(color.green * alpha / 255);
            pixel[2] = BYTE(color.red * alpha / 255);
        }
    }
    return TRUE;
}

// Gives 0 for null or for a handle that isn't a bitmap, which the callers' minimum depths then
// turn away.
int DepthOf(HBITMAP bitmap)
{
    BITMAP record{};
    return bitmap && GetObjectW(bitmap, sizeof record, &record) == int(sizeof record) ? record.bmBitsPixel : 0;
}

bool IsSection(HBITMAP bitmap)
{
    // GetObject fills the whole DIBSECTION only for DIB sections; for other bitmaps it returns the
    // smaller size of a BITMAP.
    DIBSECTION section{};
    return GetObjectW(bitmap, sizeof section, &section) == int(sizeof section);
}

}

BOOL GrayScaleBitmap(HBITMAP bitmap, COLORREF transparentColor, BOOL ignoreAlpha, double lightnessFactor)
{
    int depth = DepthOf(bitmap);
    if (depth < 4)
        return FALSE;
    lightnessFactor = std::clamp(lightnessFactor, 0.0, 2.0);
    // Bitmaps with a palette get only four greys, which the standard 16 colours contain. A
    // lightness of 0.6 at factor 1 is about 153 and becomes 192; only the full 255 becomes white.
    if (depth <= 8)
        return ChangePixels(bitmap, transparentColor, ignoreAlpha, [&](Color color) {
            double h, s, l;
            CZynGdiPainter::RGBToHSL(ToColorRef(color), &h, &s, &l);
            int lightness = ToByte(l * lightnessFactor * 255);
            BYTE gray = lightness < 64 ? 0 : lightness < 128 ? 128 : lightness < 255 ? 192 : 255;
            return Color{gray, gray, gray};
        });
    return ChangePixels(bitmap, transparentColor, ignoreAlpha, [&](Color color) {
        BYTE gray = ToByte(Luminance(color) * lightnessFactor);
        return Color{gray, gray, gray};
    });
}

BOOL GrayScaleByLightness(HBITMAP bitmap, COLORREF transparentColor, double factor)
{
    return ChangePixels(bitmap, transparentColor, FALSE, [&](Color color) {
        // Twice the HSL lightness: channels 0, 100 and 200 have the sum 200 and give grey 100 at
        // factor 1. The sum is an int, so it may exceed 255.
        int sum = std::max({color.blue, color.green, color.red}) + std::min({color.blue, color.green, color.red});
        BYTE gray = ToByte(sum * factor / 2);
        return Color{gray, gray, gray};
    });
}

BOOL ApplyColorTables(HBITMAP bitmap, COLORREF transparentColor, BOOL ignoreAlpha, const BYTE* tables, BOOL grayFirst)
{
    if (DepthOf(bitmap) < 16 || !tables)
        return FALSE;
    return ChangePixels(bitmap, transparentColor, ignoreAlpha, [&](Color color) {
        // The weights add up to 1000, so white stays 255; pure red gives 76. All three tables are
        // then asked for the same index.
        if (grayFirst)
            color.blue = color.green = color.red =
                BYTE((299 * color.red + 587 * color.green + 114 * color.blue) / 1000);
        return Color{tables[color.blue], tables[256 + color.green], tables[512 + color.red]};
    });
}

void InitIdentityColorTables(BYTE* tables)
{
    // The cast wraps at 256 and 512, so each of the three tables runs from 0 to 255.
    for (int i = 0; i < 768; ++i)
        tables[i] = BYTE(i);
}

// Tints what the tables already hold, so they must be filled before. Each step reads and replaces
// only the entries of its own index, which is why this works in place. The percentage scales the
// tint's saturation; it doesn't mix with the old colours, and at 0 or less the tables stay as they
// are.
void MakeColorizeTables(BYTE* tables, COLORREF clr, int percent)
{
    if (percent <= 0)
        return;
    double hue, saturation, unused;
    CZynGdiPainter::RGBToHSL(clr, &hue, &saturation, &unused);
    saturation *= std::min(percent, 100) / 100.0;
    double base = std::min(Luminance(ToColor(clr)), 255.0) / 255;
    for (int i = 0; i < 256; ++i) {
        double light = 2 * std::min(Luminance({tables[i], tables[256 + i], tables[512 + i]}), 255.0) / 255;
        // Black stays black, white stays white, and middle grey gets the tint's own luminance.
        // With a base of 0.4, an entry of luminance 51 has light 0.4 and gets 0.16; one of 204 has
        // light 1.6 and gets 0.76.
        double lightness = light <= 1 ? base * light : base + (light - 1) * (1 - base);
        Color color = ToColor(CZynGdiPainter::HLSToRGB(hue, lightness, saturation));
        tables[i] = color.blue;
        tables[256 + i] = color.green;
        tables[512 + i] = color.red;
    }
}

BOOL AdjustBitmapBrightness(HBITMAP bitmap, COLORREF transparentColor, BOOL ignoreAlpha, double factor)
{
    if (DepthOf(bitmap) < 16)
        return FALSE;
    factor = std::clamp(factor, 0.0, 2.0);
    bool isLighter = factor > 1;
    // Whole percents, rounded: 1.25 gives 25 with white as the target, 0.3 gives 30 with black.
    int percent = std::clamp(int(std::floor((isLighter ? factor - 1 : factor) * 100 + 0.5)), 0, 100);
    COLORREF target = isLighter ? RGB(255, 255, 255) : RGB(0, 0, 0);
    return ChangePixels(bitmap, transparentColor, ignoreAlpha, [&](Color color) {
        return ToColor(CZynGdiPainter::BlendColors(target, ToColorRef(color), percent));
    });
}

// One number selects among three operations: 1.25 lightens by 0.25, up to 1 the factor goes to
// DarkerColor as it is, and above 2 the excess is the lightness to set, so 2.5 sets 0.5.
COLORREF AdjustColorLightness(COLORREF clr, double factor)
{
    if (factor > 2)
        return CZynGdiPainter::SetColorLightness(clr, factor - 2);
    return factor > 1 ? CZynGdiPainter::LighterColor(clr, factor - 1, TRUE)
                      : CZynGdiPainter::DarkerColor(clr, factor, TRUE);
}

BOOL AdjustBitmapLightness(HBITMAP bitmap, COLORREF transparentColor, double factor)
{
    if (factor == 1)
        return TRUE;
    // Attached only as a test: it keeps ChangePixels, which attaches the bitmap itself, off its
    // slow path.
    CZynDibBits bits;
    if (!IsSection(bitmap) || !bits.Attach(bitmap) || bits.m_nBytesPerPixel < 3)
        return FALSE;
    return ChangePixels(bitmap, transparentColor, FALSE,
                        [&](Color color) { return ToColor(AdjustColorLightness(ToColorRef(color), factor)); });
}

BOOL InvertBitmapColors(HBITMAP bitmap, COLORREF transparentColor, BOOL lightness)
{
    if (DepthOf(bitmap) < 24 || !IsSection(bitmap))
        return FALSE;
    return ChangePixels(bitmap, transparentColor, FALSE, [&](Color color) {
        if (lightness)
            return ToColor(CZynGdiPainter::InvertLightness(ToColorRef(color), FALSE));
        // With alpha, this gets the colour without premultiplication: 20 stored at alpha 51 is
        // 100, inverts to 155 and is stored as 31. Inverting the stored byte would give 235, far
        // above its alpha.
        return Color{BYTE(255 - color.blue), BYTE(255 - color.green), BYTE(255 - color.red)};
    });
}

HBITMAP RotateBitmap(HBITMAP bitmap, BOOL clockwise)
{
    BITMAP record{};
    if (!bitmap || GetObjectW(bitmap, sizeof record, &record) != int(sizeof record))
        return nullptr;
    // The result is height wide and width high. For a picture 2 wide and 3 high, its corner (0, 0)
    // comes from (0, 2), the bottom left, when turning clockwise, and from (1, 0), the top right,
    // otherwise.
    int width = record.bmWidth, height = std::abs(record.bmHeight);
    // Where a pixel of the result comes from.
    auto source = [&](int x, int y) { return clockwise ? CPoint(y, height - 1 - x) : CPoint(width - 1 - y, x); };

    CZynDibBits from, to;
    if (from.Attach(bitmap) && from.m_nBytesPerPixel >= 3) {
        int step = from.m_nBytesPerPixel;
        HBITMAP result =
            step == 4 ? CZynGdiPainter::CreateDIB32({height, width}) : CZynGdiPainter::CreateDIB24({height, width});
        if (!to.Attach(result)) {
            DeleteObject(result);
            return nullptr;
        }
        for (int y = 0; y < width; ++y)
            for (int x = 0; x < height; ++x) {
                CPoint at = source(x, y);
                std::memcpy(to.Row(y) + x * step, from.Row(at.y) + at.x * step, size_t(step));
            }
        return result;
    }

    CZynBitmapDC fromDC(bitmap);
    if (!fromDC.IsValid())
        return nullptr;
    // Must be made from the context that holds the source bitmap, to get the same format; a fresh
    // memory context would give a monochrome one.
    HBITMAP result = CreateCompatibleBitmap(fromDC, height, width);
    CZynBitmapDC toDC(result);
    for (int y = 0; toDC.IsValid() && y < width; ++y)
        for (int x = 0; x < height; ++x) {
            CPoint at = source(x, y);
            SetPixel(toDC, x, y, GetPixel(fromDC, at.x, at.y));
        }
    return result;
}

HBITMAP IconToBitmap32(HICON iconHandle)
{
    platform::IconPixels icon = platform::PixelsOfIcon(iconHandle);
    if (!icon.pixels)
        return nullptr;
    CSize size(icon.width, icon.height);
    CZynDibBitmap picture, mask;
    if (!picture.Create(size) || !DrawIconEx(picture.m_dc, 0, 0, iconHandle, size.cx, size.cy, 0, nullptr, DI_NORMAL))
        return nullptr;
    CZynDibBits bits, maskBits;
    if (!bits.Attach(picture.m_bitmap))
        return nullptr;
    // Stops with true at the first pixel for which the function returns true; one that returns
    // false visits them all.
    auto forEach = [&](auto use) {
        for (int y = 0; y < bits.m_nHeight; ++y)
            for (int x = 0; x < bits.Width(); ++x)
                if (use(bits.Row(y) + x * 4, x, y))
                    return true;
        return false;
    };
    // Icons without an alpha channel leave every alpha byte at 0 when drawn, and would be
    // invisible. Their alpha is taken from the mask instead.
    bool hasAlpha = forEach([](const BYTE* pixel, int, int) { return pixel[3] != 0; });
    if (!hasAlpha && mask.Create(size) &&
        DrawIconEx(mask.m_dc, 0, 0, iconHandle, size.cx, size.cy, 0, nullptr, DI_MASK) &&
        maskBits.Attach(mask.m_bitmap))
        forEach([&](BYTE* pixel, int x, int y) {
            // The mask is white where the icon is transparent, so 255 becomes alpha 0 and black
            // becomes 255. It has no other colours, so one channel is enough.
            pixel[3] = BYTE(255 - maskBits.Row(y)[x * 4 + 2]);
            return false;
        });
    return CZynGdiPainter::BitmapTo32bpp(picture.m_bitmap);
}

CZynDibBitmap::~CZynDibBitmap()
{
    // GDI doesn't delete a bitmap that is selected in a device context, so it must be out before
    // the members are destroyed.
    if (m_hOldBitmap)
        SelectObject(m_dc, m_hOldBitmap);
}

BOOL CZynDibBitmap::Create(SIZE size)
{
    if (!m_dc.m_hDC && !m_dc.CreateCompatibleDC(nullptr))
        return FALSE;
    // The same size keeps the bitmap together with its old contents; it isn't cleared.
    if (m_bitmap.m_hObject && m_size == CSize(size))
        return TRUE;
    if (m_hOldBitmap)
        SelectObject(m_dc, m_hOldBitmap);
    // If making the new bitmap fails, nothing is left to deselect. The old bitmap is gone by then,
    // and m_size is out of date, which is why the check above asks for the handle too.
    m_hOldBitmap = nullptr;
    m_bitmap.DeleteObject();
    if (!m_bitmap.Attach(CZynGdiPainter::CreateDIB32(size)))
        return FALSE;
    m_size = size;
    m_hOldBitmap = SelectObject(m_dc, HBITMAP(m_bitmap));
    return m_hOldBitmap != nullptr;
}
