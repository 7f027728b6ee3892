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
BOOL ChangePixels(HBITMAP hBitmap, COLORREF clrTransparent, BOOL bIgnoreAlpha, Change change)
{
    CZynDibBits bits;
    bool isKeyed = clrTransparent != CLR_NONE;
    const Color key = ToColor(clrTransparent);
    if (!bits.Attach(hBitmap) || bits.m_nBytesPerPixel < 3) {
        CZynBitmapDC dc(hBitmap);
        BITMAP record{};
        if (!dc.IsValid() || !GetObjectW(hBitmap, sizeof record, &record))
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
    auto changeOnce = [&](Color color) {
        if (!(color == last)) {
            last = color;
            lastChanged = change(color);
        }
        return lastChanged;
    };
    int step = bits.m_nBytesPerPixel;
    bool hasAlpha = step == 4 && !bIgnoreAlpha;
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
            if (alpha == 0)
                continue;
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

int DepthOf(HBITMAP hBitmap)
{
    BITMAP record{};
    return hBitmap && GetObjectW(hBitmap, sizeof record, &record) == int(sizeof record) ? record.bmBitsPixel : 0;
}

bool IsSection(HBITMAP hBitmap)
{
    DIBSECTION section{};
    return GetObjectW(hBitmap, sizeof section, &section) == int(sizeof section);
}

}

BOOL GrayScaleBitmap(HBITMAP hBitmap, COLORREF clrTransparent, BOOL bIgnoreAlpha, double dLightness)
{
    int depth = DepthOf(hBitmap);
    if (depth < 4)
        return FALSE;
    dLightness = std::clamp(dLightness, 0.0, 2.0);
    if (depth <= 8)
        return ChangePixels(hBitmap, clrTransparent, bIgnoreAlpha, [&](Color color) {
            double h, s, l;
            CZynGdiPainter::RGBToHSL(ToColorRef(color), &h, &s, &l);
            int lightness = ToByte(l * dLightness * 255);
            BYTE gray = lightness < 64 ? 0 : lightness < 128 ? 128 : lightness < 255 ? 192 : 255;
            return Color{gray, gray, gray};
        });
    return ChangePixels(hBitmap, clrTransparent, bIgnoreAlpha, [&](Color color) {
        BYTE gray = ToByte(Luminance(color) * dLightness);
        return Color{gray, gray, gray};
    });
}

BOOL GrayScaleByLightness(HBITMAP hBitmap, COLORREF clrTransparent, double dFactor)
{
    return ChangePixels(hBitmap, clrTransparent, FALSE, [&](Color color) {
        int sum = std::max({color.blue, color.green, color.red}) + std::min({color.blue, color.green, color.red});
        BYTE gray = ToByte(sum * dFactor / 2);
        return Color{gray, gray, gray};
    });
}

BOOL ApplyColorTables(HBITMAP hBitmap, COLORREF clrTransparent, BOOL bIgnoreAlpha, const BYTE* pTables, BOOL bGrayFirst)
{
    if (DepthOf(hBitmap) < 16 || !pTables)
        return FALSE;
    return ChangePixels(hBitmap, clrTransparent, bIgnoreAlpha, [&](Color color) {
        if (bGrayFirst)
            color.blue = color.green = color.red =
                BYTE((299 * color.red + 587 * color.green + 114 * color.blue) / 1000);
        return Color{pTables[color.blue], pTables[256 + color.green], pTables[512 + color.red]};
    });
}

void InitIdentityColorTables(BYTE* pTables)
{
    for (int i = 0; i < 768; ++i)
        pTables[i] = BYTE(i);
}

void MakeColorizeTables(BYTE* pTables, COLORREF clr, int nPercent)
{
    if (nPercent <= 0)
        return;
    double hue, saturation, unused;
    CZynGdiPainter::RGBToHSL(clr, &hue, &saturation, &unused);
    saturation *= std::min(nPercent, 100) / 100.0;
    double base = std::min(Luminance(ToColor(clr)), 255.0) / 255;
    for (int i = 0; i < 256; ++i) {
        double light = 2 * std::min(Luminance({pTables[i], pTables[256 + i], pTables[512 + i]}), 255.0) / 255;
        double lightness = light <= 1 ? base * light : base + (light - 1) * (1 - base);
        Color color = ToColor(CZynGdiPainter::HLSToRGB(hue, lightness, saturation));
        pTables[i] = color.blue;
        pTables[256 + i] = color.green;
        pTables[512 + i] = color.red;
    }
}

BOOL AdjustBitmapBrightness(HBITMAP hBitmap, COLORREF clrTransparent, BOOL bIgnoreAlpha, double dFactor)
{
    if (DepthOf(hBitmap) < 16)
        return FALSE;
    dFactor = std::clamp(dFactor, 0.0, 2.0);
    bool isLighter = dFactor > 1;
    int percent = std::clamp(int(std::floor((isLighter ? dFactor - 1 : dFactor) * 100 + 0.5)), 0, 100);
    COLORREF target = isLighter ? RGB(255, 255, 255) : RGB(0, 0, 0);
    return ChangePixels(hBitmap, clrTransparent, bIgnoreAlpha, [&](Color color) {
        return ToColor(CZynGdiPainter::BlendColors(target, ToColorRef(color), percent));
    });
}

COLORREF AdjustColorLightness(COLORREF clr, double dFactor)
{
    if (dFactor > 2)
        return CZynGdiPainter::SetColorLightness(clr, dFactor - 2);
    return dFactor > 1 ? CZynGdiPainter::LighterColor(clr, dFactor - 1, TRUE)
                       : CZynGdiPainter::DarkerColor(clr, dFactor, TRUE);
}

BOOL AdjustBitmapLightness(HBITMAP hBitmap, COLORREF clrTransparent, double dFactor)
{
    if (dFactor == 1)
        return TRUE;
    CZynDibBits bits;
    if (!IsSection(hBitmap) || !bits.Attach(hBitmap) || bits.m_nBytesPerPixel < 3)
        return FALSE;
    return ChangePixels(hBitmap, clrTransparent, FALSE,
                        [&](Color color) { return ToColor(AdjustColorLightness(ToColorRef(color), dFactor)); });
}

BOOL InvertBitmapColors(HBITMAP hBitmap, COLORREF clrTransparent, BOOL bLightness)
{
    if (DepthOf(hBitmap) < 24 || !IsSection(hBitmap))
        return FALSE;
    return ChangePixels(hBitmap, clrTransparent, FALSE, [&](Color color) {
        if (bLightness)
            return ToColor(CZynGdiPainter::InvertLightness(ToColorRef(color), FALSE));
        return Color{BYTE(255 - color.blue), BYTE(255 - color.green), BYTE(255 - color.red)};
    });
}

HBITMAP RotateBitmap(HBITMAP hBitmap, BOOL bClockwise)
{
    BITMAP record{};
    if (!hBitmap || GetObjectW(hBitmap, sizeof record, &record) != int(sizeof record))
        return nullptr;
    int width = record.bmWidth, height = std::abs(record.bmHeight);
    // Where a pixel of the result comes from.
    auto source = [&](int x, int y) { return bClockwise ? CPoint(y, height - 1 - x) : CPoint(width - 1 - y, x); };

    CZynDibBits from, to;
    if (from.Attach(hBitmap) && from.m_nBytesPerPixel >= 3) {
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

    CZynBitmapDC fromDC(hBitmap);
    if (!fromDC.IsValid())
        return nullptr;
    HBITMAP result = CreateCompatibleBitmap(fromDC, height, width);
    CZynBitmapDC toDC(result);
    for (int y = 0; toDC.IsValid() && y < width; ++y)
        for (int x = 0; x < height; ++x) {
            CPoint at = source(x, y);
            SetPixel(toDC, x, y, GetPixel(fromDC, at.x, at.y));
        }
    return result;
}

HBITMAP IconToBitmap32(HICON hIcon)
{
    platform::IconPixels icon = platform::PixelsOfIcon(hIcon);
    if (!icon.pixels)
        return nullptr;
    CSize size(icon.width, icon.height);
    CZynDibBitmap picture, mask;
    if (!picture.Create(size) || !DrawIconEx(picture.m_dc, 0, 0, hIcon, size.cx, size.cy, 0, nullptr, DI_NORMAL))
        return nullptr;
    CZynDibBits bits, maskBits;
    if (!bits.Attach(picture.m_bitmap))
        return nullptr;
    auto forEach = [&](auto use) {
        for (int y = 0; y < bits.m_nHeight; ++y)
            for (int x = 0; x < bits.Width(); ++x)
                if (use(bits.Row(y) + x * 4, x, y))
                    return true;
        return false;
    };
    bool hasAlpha = forEach([](const BYTE* pixel, int, int) { return pixel[3] != 0; });
    if (!hasAlpha && mask.Create(size) && DrawIconEx(mask.m_dc, 0, 0, hIcon, size.cx, size.cy, 0, nullptr, DI_MASK) &&
        maskBits.Attach(mask.m_bitmap))
        forEach([&](BYTE* pixel, int x, int y) {
            pixel[3] = BYTE(255 - maskBits.Row(y)[x * 4 + 2]);
            return false;
        });
    return CZynGdiPainter::BitmapTo32bpp(picture.m_bitmap);
}

CZynDibBitmap::~CZynDibBitmap()
{
    if (m_hOldBitmap)
        SelectObject(m_dc, m_hOldBitmap);
}

BOOL CZynDibBitmap::Create(SIZE size)
{
    if (!m_dc.m_hDC && !m_dc.CreateCompatibleDC(nullptr))
        return FALSE;
    if (m_bitmap.m_hObject && m_size == CSize(size))
        return TRUE;
    if (m_hOldBitmap)
        SelectObject(m_dc, m_hOldBitmap);
    m_hOldBitmap = nullptr;
    m_bitmap.DeleteObject();
    if (!m_bitmap.Attach(CZynGdiPainter::CreateDIB32(size)))
        return FALSE;
    m_size = size;
    m_hOldBitmap = SelectObject(m_dc, HBITMAP(m_bitmap));
    return m_hOldBitmap != nullptr;
}
