#include "drawing/PaperPicture.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <vector>

#include "core/ZynSystemInfo.h"
#include "drawing/PainterPixels.h"
#include "drawing/ZynGdiPainter.h"

constexpr int Places = 32; // that are looked at, in each direction

static std::map<COLORREF, int> CountColors(CDC* dc, const CRect& picture)
{
    std::map<COLORREF, int> counts;
    for (int y = 0; y < Places; ++y) {
        for (int x = 0; x < Places; ++x)
            ++counts[dc->GetPixel(picture.left + picture.Width() * x / Places,
                                  picture.top + picture.Height() * y / Places)];
    }
    return counts;
}

static BOOL HasManyColors(const std::map<COLORREF, int>& counts)
{
    return counts.size() > 2 * Places;
}

// Photographs and the like have no colour that fills much of them. Where rows or days are striped, several share it.
static COLORREF FindGround(const std::map<COLORREF, int>& counts)
{
    const auto most = std::ranges::max_element(counts, {}, [](const auto& entry) { return entry.second; });
    return most->second > Places * Places / (HasManyColors(counts) ? 4 : 8) ? most->first : CLR_NONE;
}

// What stands on this ground, as far as it is a rectangle of some size. A few of its pixels may have the same colour.
static std::vector<CRect> FindBlocks(const PainterPixels& pixels, const CRect& area, DWORD ground)
{
    constexpr int Least = 24, Gap = 3;
    std::vector<CRect> open, blocks;
    for (int y = area.top; y <= area.bottom; ++y) {
        std::vector<CRect> next;
        for (int x = area.left, start = -1, end = -1; y < area.bottom && x <= area.right; ++x) {
            if (x < area.right && (pixels.Row(y)[x] & 0xFFFFFF) != ground) {
                start = start < 0 ? x : start;
                end = x + 1;
            } else if (start >= 0 && (x == area.right || x - end >= Gap)) {
                if (end - start >= Least)
                    next.emplace_back(start, y, end, y + 1);
                start = -1;
            }
        }
        for (const CRect& block : open) {
            const auto more = std::ranges::find_if(next, [&](const CRect& row) {
                return std::abs(row.left - block.left) <= Gap && std::abs(row.right - block.right) <= Gap;
            });
            if (more != next.end())
                *more |= block;
            else if (block.Height() >= Least)
                blocks.push_back(block);
        }
        open = std::move(next);
    }
    return blocks;
}

// They stand on the ground of the whole, or on that of a striped or chosen row.
static void FindPhotographs(CDC* dc, const CRect& picture, const PainterPixels& pixels, const CRect& area,
                            std::vector<CRect>& photographs)
{
    const std::map<COLORREF, int> colors = CountColors(dc, area + picture.TopLeft());
    if (const COLORREF ground = FindGround(colors); ground != CLR_NONE) {
        for (const CRect& block : FindBlocks(pixels, area, ColorToPixel(ground) & 0xFFFFFF))
            if (block != area)
                FindPhotographs(dc, picture, pixels, block, photographs);
    } else if (HasManyColors(colors)) { // else it shades off
        photographs.push_back(area);
    }
}

// In a light theme a dark window is meant to be dark, and a yellow one yellow; in a dark one a black picture is.
static BOOL IsGroundOfTheme(COLORREF ground)
{
    constexpr int Tint = 24; // light themes have no stronger one
    const COLORREF themes = SystemInfo().m_clrBarWindow;
    const int brightness = CZynGdiPainter::ColorBrightness(ground), usual = CZynGdiPainter::ColorBrightness(themes);
    if (CZynGdiPainter::IsDarkColor(themes))
        return CZynGdiPainter::IsDarkColor(ground) && brightness >= usual / 2;
    const auto [least, most] = std::minmax({GetRValue(ground), GetGValue(ground), GetBValue(ground)});
    return brightness >= usual * 7 / 8 && most - least <= Tint;
}

void TurnLightForPaper(CDC* dc, const CRect& picture)
{
    const COLORREF ground = FindGround(CountColors(dc, picture));
    if (ground == CLR_NONE || ground == RGB(255, 255, 255) || !IsGroundOfTheme(ground))
        return;
    PainterPixels pixels(*dc, picture);
    if (!pixels)
        return;
    pixels.Take();
    std::vector<CRect> photographs;
    FindPhotographs(dc, picture, pixels, CRect(CPoint(), picture.Size()), photographs);
    const std::vector<DWORD> shown(pixels.All().begin(), pixels.All().end());
    const auto turn = [isDark = CZynGdiPainter::IsDarkColor(ground)](COLORREF color) {
        return isDark ? CZynGdiPainter::InvertLightness(color, FALSE) : color;
    };
    const COLORREF white = turn(ground); // what is to become it
    const auto channel = [](int value, int most) { return std::min(value * 255 / std::max(most, 1), 255); };
    DWORD before = 0, after = 0xFFFFFFFF; // neighbours are mostly alike
    for (DWORD& pixel : pixels.All()) {
        if (pixel != before) {
            before = pixel;
            const COLORREF turned = turn(PixelToColor(pixel & 0xFFFFFF));
            after = 0xFF000000 | ColorToPixel(RGB(channel(GetRValue(turned), GetRValue(white)),
                                                  channel(GetGValue(turned), GetGValue(white)),
                                                  channel(GetBValue(turned), GetBValue(white))));
        }
        pixel = after;
    }
    for (const CRect& photograph : photographs) {
        for (int y = photograph.top; y < photograph.bottom; ++y) {
            DWORD* row = pixels.Row(y);
            const DWORD* from = shown.data() + (row - pixels.All().data());
            std::copy(from + photograph.left, from + photograph.right, row + photograph.left);
        }
    }
    pixels.Put();
}
