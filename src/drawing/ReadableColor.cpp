/*
 * Measures the contrast of two colours and, where a text falls short on its ground, mixes it
 * towards black or white until it stands out. The variant with a device context first lets
 * GroundColor read what is already there, so the ground must be painted before the text colour is
 * chosen.
 */
#include "drawing/ReadableColor.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "core/ZynSystemInfo.h"
#include "drawing/NoColor.h"
#include "drawing/ZynGdiPainter.h"

namespace
{

double Luminance(COLORREF color)
{
    // Undoes the sRGB curve for each possible channel value, once, at the first call.
    static const std::array<double, 256> linear = [] { // a chart asks for hundreds of labels
        std::array<double, 256> values;
        for (size_t i = 0; i < values.size(); ++i) {
            const double value = i / 255.0;
            values[i] = value <= 0.04045 ? value / 12.92 : std::pow((value + 0.055) / 1.055, 2.4);
        }
        return values;
    }();
    return 0.2126 * linear[GetRValue(color)] + 0.7152 * linear[GetGValue(color)] + 0.0722 * linear[GetBValue(color)];
}

}

double GetContrast(COLORREF first, COLORREF second)
{
    const double a = Luminance(first), b = Luminance(second);
    // The 0.05 keeps the divisor above zero; white against black gives 1.05 / 0.05 = 21.
    return (std::max(a, b) + 0.05) / (std::min(a, b) + 0.05);
}

COLORREF ReadableColor(COLORREF text, COLORREF ground, double contrast)
{
    constexpr COLORREF black = RGB(0, 0, 0), white = RGB(255, 255, 255);
    constexpr double HighContrast = 7;
    // Only the usual demand is raised; a caller that passes another contrast, such as
    // DisabledContrast, keeps it.
    if (contrast == ReadableContrast && SystemInfo().IsHighContrastMode())
        contrast = HighContrast;
    // Values above white are no plain colours, such as the CLR_INVALID of a failed GetPixel, and
    // leave the text as it is.
    if (text > white || ground > white || GetContrast(text, ground) >= contrast)
        return text;
    // It stays lighter or darker than the ground if there is room.
    COLORREF end = Luminance(text) > Luminance(ground) ? white : black;
    // On a ground of luminance 0.5, white reaches only 1.05 / 0.55 = 1.9 but black 0.55 / 0.05 =
    // 11, so even a lighter text turns black.
    if (GetContrast(end, ground) < contrast)
        end = GetContrast(white, ground) > GetContrast(black, ground) ? white : black;
    if (SystemInfo().IsHighContrastMode() || text == black || text == white)
        return end;                       // there is no tint to keep
    const double reserve = contrast / 10; // as grounds are often shaded
    // The first mixture that passes is taken; for 4.5 it has to reach 4.95.
    for (int share = 95; share > 0; share -= 5) {
        const COLORREF color = CZynGdiPainter::BlendColors(text, end, share);
        if (GetContrast(color, ground) >= contrast + reserve)
            return color;
    }
    return end;
}

COLORREF GroundColor(CDC* dc, CPoint place)
{
    CRect seen;
    dc->GetClipBox(seen);
    const auto within = [](LONG value, LONG first, LONG end) {
        // The end is exclusive, and the inner max keeps the range valid when the clip box is
        // empty.
        return std::clamp(value, first, std::max(first, end - 1));
    };
    place = CPoint(within(place.x, seen.left, seen.right), within(place.y, seen.top, seen.bottom));
    if (dc->PtVisible(place))
        return dc->GetPixel(place);
    // The clip is of several pieces: the nearest one beside, above or below.
    for (int away = 1; away < std::max(seen.Width(), seen.Height()); ++away)
        for (const CSize way : {CSize(away, 0), CSize(-away, 0), CSize(0, away), CSize(0, -away)})
            if (dc->PtVisible(place + way))
                return dc->GetPixel(place + way);
    return dc->GetPixel(place);
}

// Looks half the shorter side in from the left, at mid-height: 10 from the edge in a rectangle of
// 100 by 20.
COLORREF ReadableColor(CDC* dc, const CRect& rect, COLORREF text, double contrast)
{
    // Beside the edges, where there may be a border.
    const CPoint place(rect.left + std::min(rect.Width(), rect.Height()) / 2, rect.CenterPoint().y);
    return ReadableColor(text, GroundColor(dc, place), contrast);
}
