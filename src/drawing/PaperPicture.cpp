#include "drawing/PaperPicture.h"

#include <algorithm>
#include <map>

#include "core/ZynSystemInfo.h"
#include "drawing/PainterPixels.h"
#include "drawing/ZynGdiPainter.h"

// Photographs and the like have no colour that fills much of them.
static COLORREF FindGround(CDC* dc, const CRect& picture)
{
    constexpr int Places = 32; // in each direction
    std::map<COLORREF, int> counts;
    for (int y = 0; y < Places; ++y) {
        for (int x = 0; x < Places; ++x)
            ++counts[dc->GetPixel(picture.left + picture.Width() * x / Places,
                                  picture.top + picture.Height() * y / Places)];
    }
    const auto most = std::ranges::max_element(counts, {}, [](const auto& entry) { return entry.second; });
    return most->second > Places * Places / 4 ? most->first : CLR_NONE;
}

// In a light theme a dark window is meant to be dark, and in a dark one a black picture is.
static BOOL IsGroundOfTheme(COLORREF ground)
{
    const COLORREF themes = SystemInfo().m_clrBarWindow;
    return CZynGdiPainter::IsDarkColor(themes) && CZynGdiPainter::IsDarkColor(ground) &&
           CZynGdiPainter::ColorBrightness(ground) >= CZynGdiPainter::ColorBrightness(themes) / 2;
}

void TurnLightForPaper(CDC* dc, const CRect& picture)
{
    const COLORREF ground = FindGround(dc, picture);
    if (ground == CLR_NONE || !IsGroundOfTheme(ground))
        return;
    PainterPixels pixels(*dc, picture);
    if (!pixels)
        return;
    pixels.Take();
    const COLORREF white = CZynGdiPainter::InvertLightness(ground, FALSE); // what is to become it
    const auto channel = [](int value, int most) { return std::min(value * 255 / std::max(most, 1), 255); };
    DWORD before = 0, after = 0xFFFFFFFF; // neighbours are mostly alike
    for (DWORD& pixel : pixels.All()) {
        if (pixel != before) {
            before = pixel;
            const COLORREF turned = CZynGdiPainter::InvertLightness(PixelToColor(pixel & 0xFFFFFF), FALSE);
            after = 0xFF000000 | ColorToPixel(RGB(channel(GetRValue(turned), GetRValue(white)),
                                                  channel(GetGValue(turned), GetGValue(white)),
                                                  channel(GetBValue(turned), GetBValue(white))));
        }
        pixel = after;
    }
    pixels.Put();
}
