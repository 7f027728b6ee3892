/*
 * Converts colours between RGB, HSL and HSV and derives lighter, darker, mixed, inverted and
 * contrasting ones from them. The lightness functions go through ToHsl, change the parts and come
 * back through HLSToRGB. Hue is a fraction of the circle in HSL but degrees in HSV and in the
 * functions ending in Deg, so the two kinds must not be mixed. At the end HueShift holds the step
 * from one colour to another, and AdaptBitmapColors picks one of three ways to apply it to a
 * bitmap's pixels.
 */
#include "drawing/ZynGdiPainter.h"

#include <algorithm>
#include <cmath>

#include "core/ZynSystemInfo.h"

namespace
{

// One 255th, so that a byte of 255 becomes 1.
constexpr double ByteToFraction = 0.00392156862745098;

struct Hsl {
    double h, s, l;
};

Hsl ToHsl(COLORREF clr)
{
    Hsl color{};
    CZynGdiPainter::RGBToHSL(clr, &color.h, &color.s, &color.l);
    return color;
}

struct Channels {
    double r, g, b;
    double Max() const { return std::max({r, g, b}); }
    double Min() const { return std::min({r, g, b}); }
};

Channels Fractions(COLORREF clr)
{
    return {GetRValue(clr) * ByteToFraction, GetGValue(clr) * ByteToFraction, GetBValue(clr) * ByteToFraction};
}

// In sixths of the colour circle, -1 to 5; the colour must not be grey.
double HueSector(const Channels& color)
{
    // For a grey d would be 0 and the divisions below meaningless, so callers test for max == min
    // first. Magenta, (1, 0, 1), takes the red branch and gives -1, which they wrap around to 300
    // degrees.
    double max = color.Max(), d = max - color.Min();
    if (color.r == max)
        return (color.g - color.b) / d;
    return color.g == max ? 2 + (color.b - color.r) / d : 4 + (color.r - color.g) / d;
}

// Halves go up; only where a channel can leave the range is it clamped.
int RoundedByte(double fraction)
{
    return int(std::clamp(fraction * 255 + 0.5, 0.0, 255.0));
}

COLORREF Gray(int level)
{
    return RGB(level, level, level);
}

// The operation gets the channels as ints and has to return 0 to 255 itself, because RGB just cuts
// its arguments to bytes: 256 would become 0. Callers with a single colour pass 0 as the second
// and ignore it.
template <class Operation>
COLORREF ForEachChannel(COLORREF clr1, COLORREF clr2, Operation operation)
{
    return RGB(operation(GetRValue(clr1), GetRValue(clr2)), operation(GetGValue(clr1), GetGValue(clr2)),
               operation(GetBValue(clr1), GetBValue(clr2)));
}

}

COLORREF CZynGdiPainter::ScaleColorPercent(COLORREF clr, int percent)
{
    // Cut down, not rounded, and limited at the top only, so the percentage must not be negative.
    // 200 at 75 gives 150, at 150 it stops at 255.
    return ForEachChannel(clr, 0, [&](int c, int) { return std::min(c * percent / 100, 255); });
}

COLORREF CZynGdiPainter::ScaleColorChannels(COLORREF clr, double red, double green, double blue)
{
    // Multiplying would leave a zero channel at zero, so it gets the part of k above 1 instead: 0
    // with 1.2 becomes int(51.5) = 51.
    auto scale = [](int c, double k) {
        // Black brightens too.
        double scaled = c == 0 && k > 1 ? (k - 1) * 255 + 0.5 : c * k + 0.5;
        return int(std::min(scaled, 255.0));
    };
    return RGB(scale(GetRValue(clr), red), scale(GetGValue(clr), green), scale(GetBValue(clr), blue));
}

COLORREF CZynGdiPainter::BlendColors(COLORREF clr1, COLORREF clr2, int percent)
{
    // The percentage is the share of clr1: channels of 200 and 100 at 25 give (5000 + 7500) / 100
    // = 125.
    return ForEachChannel(clr1, clr2, [&](int c1, int c2) { return (percent * c1 + (100 - percent) * c2) / 100; });
}

COLORREF CZynGdiPainter::InterpolateColor(COLORREF clr1, COLORREF clr2, double pos)
{
    // Runs the other way from BlendColors: 0 gives clr1 and 1 gives clr2.
    return ForEachChannel(clr1, clr2, [&](int c1, int c2) { return int(std::min(c1 + (c2 - c1) * pos, 255.0)); });
}

// Takes the hue from the weighted mix, the saturation from the weighted mean of the mix's and
// clr2's, and the value from clr2 alone. The lightness factor is applied last, in HSL.
COLORREF CZynGdiPainter::BlendColorsHSV(COLORREF clr1, COLORREF clr2, double lightness, int weight1, int weight2)
{
    int weight = weight1 + weight2;
    // The sum is a divisor below.
    if (weight == 0)
        return 0;
    COLORREF mix = ForEachChannel(
        clr1, clr2, [&](int c1, int c2) { return std::min((weight1 * c1 + weight2 * c2) / weight, 255); });
    double hue, mixSaturation, mixValue, hue2, saturation2, value2;
    RGBToHSV(mix, &hue, &mixSaturation, &mixValue);
    RGBToHSV(clr2, &hue2, &saturation2, &value2);
    COLORREF result = HSVToRGB(hue, (weight2 * saturation2 + weight1 * mixSaturation) / weight, value2);
    // Spares the trip through HSL and its rounding when nothing would change.
    if (lightness == 1)
        return result;
    Hsl color = ToHsl(result);
    return HLSToRGB(color.h, std::min(color.l * lightness, 1.0), color.s);
}

void CZynGdiPainter::RGBToHSL(COLORREF clr, double* h, double* s, double* l)
{
    Channels color = Fractions(clr);
    double max = color.Max(), min = color.Min();
    *l = (max + min) / 2;
    // A grey has no hue; 0 stands in for it, and HueSector is kept from dividing by zero.
    if (max == min) {
        *h = *s = 0;
        return;
    }
    *s = *l < 0.5 ? (max - min) / (max + min) : (max - min) / (2 - max - min);
    double hue = HueSector(color) / 6;
    *h = hue < 0 ? hue + 1 : hue > 1 ? hue - 1 : hue;
}

// One channel's curve around the colour circle between the lowest value m1 and the highest m2: it
// rises over the first sixth, stays at m2 up to a half, falls until two thirds and then stays at
// m1. Only one turn is corrected, which is enough for a hue of 0 to 1 moved by a third.
double CZynGdiPainter::HueToChannel(double m1, double m2, double h)
{
    if (h < 0)
        h += 1;
    if (h > 1)
        h -= 1;
    if (6 * h < 1)
        return m1 + (m2 - m1) * 6 * h;
    if (2 * h < 1)
        return m2;
    if (3 * h < 2)
        return m1 + (m2 - m1) * (2.0 / 3 - h) * 6;
    return m1;
}

COLORREF CZynGdiPainter::HLSToRGB(double H, double L, double S)
{
    if (S == 0)
        return Gray(RoundedByte(L));
    // m2 and m1 are the highest and lowest channel, and their mean is L. Pure red, H = 0, L = 0.5,
    // S = 1, gives m2 = 1 and m1 = 0; red is then read at 1/3, on the plateau, and green at 0, at
    // the foot of the curve.
    double m2 = L >= 0.5 ? L + S - L * S : L * (1 + S);
    double m1 = 2 * L - m2;
    return RGB(RoundedByte(HueToChannel(m1, m2, H + 1.0 / 3)), RoundedByte(HueToChannel(m1, m2, H)),
               RoundedByte(HueToChannel(m1, m2, H - 1.0 / 3)));
}

// The curve of HueToChannel in degrees, with the same single turn of correction, so the hue may
// lie between -360 and 720.
BYTE CZynGdiPainter::HueToChannelDeg(double m1, double m2, double hue)
{
    if (hue > 360)
        hue -= 360;
    else if (hue < 0)
        hue += 360;
    double value = hue < 60    ? m1 + (m2 - m1) * hue / 60
                   : hue < 180 ? m2
                   : hue < 240 ? m1 + (m2 - m1) * (240 - hue) / 60
                               : m1;
    return BYTE(RoundedByte(value));
}

COLORREF CZynGdiPainter::HLSToRGBDeg(double H, double L, double S)
{
    // A lightness of 0.5 gives 127 here but 128 in HLSToRGB.
    if (S == 0)
        return Gray(int(L * 255)); // not rounded, unlike every other way
    double m2 = L > 0.5 ? L + S - L * S : L * (1 + S);
    double m1 = 2 * L - m2;
    return RGB(HueToChannelDeg(m1, m2, H + 120), HueToChannelDeg(m1, m2, H), HueToChannelDeg(m1, m2, H - 120));
}

void CZynGdiPainter::RGBToHSV(COLORREF clr, double* h, double* s, double* v)
{
    Channels color = Fractions(clr);
    double max = color.Max(), min = color.Min();
    *v = max;
    // Black has neither hue nor saturation, and max is a divisor below; -1 marks the hue as
    // undefined.
    if (max == 0) {
        *s = 0;
        *h = -1;
        return;
    }
    *s = (max - min) / max;
    // A grey gets 60 degrees without asking HueSector, which would divide by zero. HSVToRGB
    // ignores the hue as long as the saturation is 0.
    double hue = (max == min ? 1 : HueSector(color)) * 60;
    *h = hue < 0 ? hue + 360 : hue > 360 ? hue - 360 : hue;
}

COLORREF CZynGdiPainter::HSVToRGB(double H, double S, double V)
{
    auto color = [](double r, double g, double b) {
        // Nothing is clamped here, so S and V must lie between 0 and 1.
        auto byte = [](double fraction) { return int(fraction * 255 + 0.5); };
        return RGB(byte(r), byte(g), byte(b));
    };
    if (S == 0)
        return color(V, V, V);
    // f is the place within a sixth of the circle; p is the lowest channel, q falls and t rises
    // with f. A hue of 90 with S = V = 1 is sector 1 with f = 0.5, which gives q = 0.5, p = 0 and
    // the colour (128, 255, 0).
    double sector = std::floor(H / 60), f = H / 60 - sector;
    double p = V * (1 - S), q = V * (1 - S * f), t = V * (1 - S * (1 - f));
    switch (int(sector)) {
    case 0: return color(V, t, p);
    case 1: return color(q, V, p);
    case 2: return color(p, V, t);
    case 3: return color(p, q, V);
    case 4: return color(t, p, V);
    // Sector 5, and also -1, which comes from the hue of -1 that RGBToHSV gives for black.
    default: return color(V, p, q);
    }
}

int CZynGdiPainter::ColorBrightness(COLORREF clr)
{
    // The weights add up to 1000, so the result stays within 0 to 255; green counts the most, pure
    // green giving 149 and pure blue 29.
    return (299 * GetRValue(clr) + 587 * GetGValue(clr) + 114 * GetBValue(clr)) / 1000;
}

COLORREF CZynGdiPainter::LighterColor(COLORREF clr, double ratio, BOOL keepSaturation)
{
    // Black at this very ratio would come out as 26 by the rule below; it gets a clearer 50. The
    // comparison is exact and meets the 0.1 that AdjustColorSlightly passes.
    if (clr == 0 && ratio == 0.1)
        return Gray(50);
    Hsl color = ToHsl(clr);
    // Nothing can be multiplied out of black.
    if (color.h < 0.01 && color.s < 0.01 && color.l < 0.01)
        return Gray(int(ratio * 255 + 0.5));
    double k = 1 + ratio;
    return HLSToRGB(color.h, std::min(color.l * k, 1.0), keepSaturation ? color.s : std::min(color.s * k, 1.0));
}

COLORREF CZynGdiPainter::DarkerColor(COLORREF clr, double ratio, BOOL keepSaturation)
{
    Hsl color = ToHsl(clr);
    // From a ratio of 1 upwards the factor stays 0 and the result is black. A negative ratio
    // lightens, hence the upper limits below.
    double k = std::max(1 - ratio, 0.0);
    return HLSToRGB(color.h, std::min(color.l * k, 1.0), keepSaturation ? color.s : std::min(color.s * k, 1.0));
}

COLORREF CZynGdiPainter::SetColorLightness(COLORREF clr, double L)
{
    Hsl color = ToHsl(clr);
    return HLSToRGB(color.h, L, color.s);
}

COLORREF CZynGdiPainter::InvertColor(COLORREF clr)
{
    return ForEachChannel(clr, 0, [](int c, int) { return 255 - c; });
}

COLORREF CZynGdiPainter::InvertLightness(COLORREF clr, BOOL keepContrast)
{
    Hsl color = ToHsl(clr);
    // Mirrors the lightness and keeps hue and saturation: 0.2 becomes 0.8.
    COLORREF result = HLSToRGB(color.h, std::clamp(1 - color.l, 0.0, 1.0), color.s);
    if (!keepContrast)
        return result;
    int brightness = ColorBrightness(result);
    // Equal lightness doesn't look equally bright in every hue, so the result is pushed further
    // from the original the more it falls short. A brightness of 128 gives a ratio of 50 / 255,
    // about 0.2. That scales the lightness and doesn't promise to reach 178.
    if (IsDarkColor(clr))
        return brightness < 178 ? LighterColor(result, (178 - brightness) / 255.0) : result;
    return brightness >= 144 ? DarkerColor(result, (brightness - 143) / 255.0) : result;
}

COLORREF CZynGdiPainter::ContrastingGray(COLORREF clr, COLORREF otherColor, double ratio)
{
    // One colour is dark and the other isn't, so no grey is called for.
    if (otherColor != NoColor && IsDarkColor(clr) != IsDarkColor(otherColor))
        return NoColor;
    // A ratio outside 0 to 1, or at either end, means full contrast: white on dark, black on
    // light. With 0.5 it is 127 on dark and 128 on light.
    int level = ratio <= 0 || ratio >= 1 ? 255 : int(ratio * 255);
    return Gray(IsDarkColor(clr) ? level : 255 - level);
}

COLORREF CZynGdiPainter::AdjustColorSlightly(COLORREF clr, BOOL darkenDark)
{
    if (clr == NoColor)
        return clr;
    if (IsDarkColor(clr))
        return darkenDark ? DarkerColor(clr, 0.1) : LighterColor(clr, 0.1);
    // A very light colour has no room above it: a lightness of 0.95 times 1.1 would be capped at
    // 1, plain white.
    return IsVeryLightColor(clr) ? DarkerColor(clr, 0.025) : LighterColor(clr, 0.1);
}

BOOL CZynGdiPainter::ColorsMatch(COLORREF clr1, COLORREF clr2, double allowed)
{
    // Levels allowed in each channel by itself: 0.1 gives 25, and 0 asks for equal colours.
    int tolerance = int(allowed * 255);
    return std::abs(GetRValue(clr1) - GetRValue(clr2)) <= tolerance &&
           std::abs(GetGValue(clr1) - GetGValue(clr2)) <= tolerance &&
           std::abs(GetBValue(clr1) - GetBValue(clr2)) <= tolerance;
}

BOOL CZynGdiPainter::ColorsDiffer(COLORREF clr1, COLORREF clr2, double tolerance)
{
    if (clr1 == clr2)
        return FALSE;
    // A difference in lightness is enough by itself; only colours about equally light are told
    // apart by hue. Saturation takes no part.
    Hsl color1 = ToHsl(clr1), color2 = ToHsl(clr2);
    if (std::fabs(color1.l - color2.l) > tolerance)
        return TRUE;
    double max = std::max(color1.h, color2.h), min = std::min(color1.h, color2.h);
    // Not the way around the colour circle; the themes are tuned to this test.
    return max - min >= tolerance && 2 * tolerance <= std::fabs(1 - max - min);
}

namespace
{

// Carries the HSL difference between a base and a tone colour over to other colours whose hue is
// near the base's. It is worked out once for a bitmap and then applied pixel by pixel.
class HueShift
{
public:
    HueShift(COLORREF base, COLORREF tone, BOOL keepLightness) : m_base(ToHsl(base))
    {
        Hsl to = ToHsl(tone);
        m_shift = {to.h - m_base.h, to.s - m_base.s, to.l - m_base.l};
        // Lightness is kept only towards a light tone; with a dark one the pixels follow it even
        // if the caller asked otherwise.
        m_keepsLightness = keepLightness && to.l > 0.5;
    }

    // Grey pixels of 24-bit pictures always follow the lightness.
    bool Apply(COLORREF& clr, bool greysKeepLightness) const
    {
        Hsl color = ToHsl(clr);
        // The colour is left untouched, so callers needn't write the pixel back.
        if (std::fabs(m_base.h - color.h) >= CZynGdiPainter::m_dHueTolerance)
            return false;
        // modf keeps the sign, so whole turns drop out and a negative rest is wrapped below: 0.9 +
        // 0.3 gives 0.2, and 0.1 - 0.3 gives 0.8.
        double whole, hue = std::modf(color.h + m_shift.h, &whole);
        bool keeps = m_keepsLightness && (greysKeepLightness || color.s != 0);
        clr = CZynGdiPainter::HLSToRGB(hue < 0 ? hue + 1 : hue,
                                       keeps ? color.l : std::clamp(color.l + m_shift.l, 0.0, 1.0),
                                       std::clamp(color.s + m_shift.s, 0.0, 1.0));
        return true;
    }

private:
    Hsl m_base, m_shift{};
    bool m_keepsLightness;
};

void AdaptPixels24(const BITMAP& bitmap, const HueShift& shift, COLORREF transparent)
{
    // DIB rows are padded to four bytes: a width of 5 needs 15 and takes 16.
    size_t rowSize = (size_t(bitmap.bmWidth) * 3 + 3) / 4 * 4;
    for (LONG y = 0; y < std::abs(bitmap.bmHeight); ++y) {
        BYTE* pixel = static_cast<BYTE*>(bitmap.bmBits) + rowSize * size_t(y);
        for (LONG x = 0; x < bitmap.bmWidth; ++x, pixel += 3) {
            // DIB pixels lie in memory as blue, green, red, the reverse of RGB's arguments.
            COLORREF clr = RGB(pixel[2], pixel[1], pixel[0]);
            if (clr == transparent || !shift.Apply(clr, false))
                continue;
            pixel[0] = GetBValue(clr);
            pixel[1] = GetGValue(clr);
            pixel[2] = GetRValue(clr);
        }
    }
}

void AdaptPixels32(const BITMAP& bitmap, const HueShift& shift)
{
    BYTE* pixel = static_cast<BYTE*>(bitmap.bmBits);
    BYTE* end = pixel + size_t(bitmap.bmWidth) * size_t(std::abs(bitmap.bmHeight)) * 4;
    for (; pixel < end; pixel += 4) {
        int alpha = pixel[3];
        // Nothing shows here, and alpha is a divisor below.
        if (alpha == 0)
            continue;
        // The channels are stored multiplied by alpha and have to be restored before their hue and
        // lightness mean anything: 64 at alpha 128 becomes 127. The limit catches channels greater
        // than their alpha.
        auto straight = [alpha](int c) { return std::min(c * 255 / alpha, 255); };
        COLORREF clr = RGB(straight(pixel[2]), straight(pixel[1]), straight(pixel[0]));
        if (!shift.Apply(clr, true))
            continue;
        pixel[0] = BYTE(GetBValue(clr) * alpha / 255);
        pixel[1] = BYTE(GetGValue(clr) * alpha / 255);
        pixel[2] = BYTE(GetRValue(clr) * alpha / 255);
    }
}

// Through device contexts, into a bitmap that takes the old one's place.
BOOL AdaptDeviceBitmap(HBITMAP& bitmapHandle, const BITMAP& bitmap, const HueShift& shift, COLORREF transparent)
{
    int width = bitmap.bmWidth, height = std::abs(bitmap.bmHeight);
    HDC source = CreateCompatibleDC(nullptr), target = CreateCompatibleDC(nullptr);
    HDC screen = GetDC(nullptr);
    // Made for the screen, because a fresh memory context holds a monochrome bitmap and a
    // compatible one would be monochrome too.
    HBITMAP copy = screen ? CreateCompatibleBitmap(screen, width, height) : nullptr;
    HGDIOBJ oldSource = source ? SelectObject(source, bitmapHandle) : nullptr;
    HGDIOBJ oldTarget = target && copy ? SelectObject(target, copy) : nullptr;
    BOOL done = oldSource && oldTarget && BitBlt(target, 0, 0, width, height, source, 0, 0, SRCCOPY);
    for (int y = 0; done && y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            COLORREF clr = GetPixel(target, x, y);
            if (clr != transparent && shift.Apply(clr, true))
                SetPixel(target, x, y, clr);
        }
    }
    // A bitmap can't be deleted while it is selected, so both leave their contexts before the
    // DeleteObject below.
    if (oldSource)
        SelectObject(source, oldSource);
    if (oldTarget)
        SelectObject(target, oldTarget);
    DeleteDC(source);
    DeleteDC(target);
    ReleaseDC(nullptr, screen);
    // After the swap `copy` holds the old bitmap, so the one DeleteObject frees the old picture on
    // success and the unused copy on failure. The caller's former handle is then no longer valid.
    if (done)
        std::swap(bitmapHandle, copy);
    DeleteObject(copy);
    return done;
}

}

BOOL CZynGdiPainter::AdaptBitmapColors(HBITMAP& bitmapHandle, COLORREF baseColor, COLORREF toneColor,
                                       BOOL keepLightness, COLORREF transparentColor, int bitsPerPixel)
{
    BITMAP bitmap{};
    if (!GetObjectW(bitmapHandle, sizeof bitmap, &bitmap))
        return FALSE;
    if (transparentColor == NoColor)
        transparentColor = SystemInfo().m_clrBtnFace;
    int depth = bitsPerPixel ? bitsPerPixel : bitmap.bmBitsPixel;
    HueShift shift(baseColor, toneColor, keepLightness);
    // Without reachable bits the device contexts have to do the work, and also when the caller
    // names a lower depth for a 24- or 32-bit section. Sections with fewer than 24 bits are
    // refused.
    if (depth < 24 || !bitmap.bmBits) {
        if (bitmap.bmBits && bitmap.bmBitsPixel < 24)
            return FALSE;
        return AdaptDeviceBitmap(bitmapHandle, bitmap, shift, transparentColor);
    }
    // The depth given by the caller may be higher than the bitmap's own, and the loops below rely
    // on whole bytes for each channel.
    if (bitmap.bmBitsPixel < 24)
        return FALSE;
    // The transparent colour counts only here; in 32 bits an alpha of 0 marks what to leave alone.
    if (bitmap.bmBitsPixel == 24)
        AdaptPixels24(bitmap, shift, transparentColor);
    else
        AdaptPixels32(bitmap, shift);
    return TRUE;
}
