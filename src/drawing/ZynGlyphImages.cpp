/*
 * Draws small one-coloured signs that are rasterised from an SVG resource on demand. Draw settles
 * size, mirroring and variant and asks GetStrip for a strip, which is kept in one shared store by
 * pixel size and mirroring. DrawStrip makes the shapes for a new size, and Recolored makes a
 * variant from the alpha of a strip that is already there. SetVariantColor repaints the stored
 * strips, while Reset and the clean-up listener empty the store, so that the next Draw fills it
 * again.
 */
#include "drawing/ZynGlyphImages.h"

#include <algorithm>
#include <array>
#include <map>
#include <memory>

#include "core/ZynCommonTools.h"
#include "core/ZynResourceData.h"
#include "drawing/GlyphFitting.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynDibBits.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynImageStrip.h"
#include "resources/drawing/Ids.h"
#include "svg/ZynSVGImageList.h"

namespace
{

constexpr int Units = 9; // the side of a glyph, and its size at 96 DPI
constexpr int Variants = 7;
constexpr COLORREF DefaultColors[Variants] = {
    0, RGB(128, 128, 128), RGB(192, 192, 192), RGB(255, 255, 255), RGB(72, 72, 72), 0, 0};

using Strip = std::unique_ptr<CZynImageStrip>;

// The glyphs in use, by their size in pixels and whether they are mirrored.
struct Glyphs {
    std::map<std::pair<int, bool>, std::array<Strip, Variants>> sizes;
    std::array<COLORREF, Variants> colors;
    BOOL isDisabled = FALSE;

    Glyphs() { colors.fill(NoColor); }
};

Glyphs& TheGlyphs()
{
    static auto* glyphs = new Glyphs; // as long as the program
    return *glyphs;
}

const CZynRecordListener g_cleanUp(CZynRecordListener::CleanUp, [] { TheGlyphs().sizes.clear(); });

// A colour that was set is used as it is, even in high contrast; only the defaults are inverted
// there, so that RGB(72, 72, 72) becomes RGB(183, 183, 183) and black becomes white.
COLORREF ColorOf(int variant)
{
    const COLORREF own = TheGlyphs().colors[size_t(variant)];
    if (own != NoColor)
        return own;
    const COLORREF color = DefaultColors[variant];
    return SystemInfo().m_bHighContrast ? color ^ RGB(255, 255, 255) : color;
}

Strip DrawStrip(int pixels, bool isMirrored)
{
    const CZynResourceData data(IDR_GLYPHS, u"SVG");
    const std::string svg =
        FitGlyphs({reinterpret_cast<const char*>(data.GetData()), size_t(data.GetSize())}, Units, pixels);
    CZynSVGImageList pictures;
    if (!data.GetSize() || !pictures.LoadFromBuffer(svg.data(), UINT(svg.size())))
        return nullptr;
    HBITMAP bitmap = pictures.ExportToBitmap();
    if (!bitmap)
        return nullptr;
    if (isMirrored)
        CZynImageStrip::MirrorBitmap(bitmap, pixels);
    auto strip = std::make_unique<CZynImageStrip>();
    strip->SetBitmap(bitmap, CSize(pixels, pixels));
    return strip;
}

// Only the alpha of the base counts, so any variant serves as the source. The pixels are
// premultiplied, in the order blue, green, red, alpha: a channel of 72 at alpha 128 becomes 72 *
// 128 / 255 = 36, and at alpha 0 the colour vanishes.
Strip Recolored(const CZynImageStrip& base, COLORREF color)
{
    auto strip = std::make_unique<CZynImageStrip>();
    base.CopyTo(*strip);
    CZynDibBits bits;
    bits.Attach(strip->m_hbmImageWell);
    for (int y = 0; y < bits.m_nHeight; ++y) {
        BYTE* pixel = bits.Row(y);
        for (int x = 0; x < bits.Width(); ++x, pixel += 4) {
            pixel[0] = BYTE(GetBValue(color) * pixel[3] / 255);
            pixel[1] = BYTE(GetGValue(color) * pixel[3] / 255);
            pixel[2] = BYTE(GetRValue(color) * pixel[3] / 255);
        }
    }
    return strip;
}

// The marks of what is checked are small and thin: where a theme's glyphs are of a middling grey they'd look disabled.
int VariantOfMark(int variant)
{
    const COLORREF base = ColorOf(CZynGlyphImages::Base), dark = ColorOf(CZynGlyphImages::DarkGray);
    const auto brightness = CZynGdiPainter::ColorBrightness;
    const bool isMiddling = CZynGdiPainter::IsDarkColor(base) && brightness(dark) < brightness(base);
    return variant == CZynGlyphImages::Base && isMiddling ? int(CZynGlyphImages::DarkGray) : variant;
}

// Null when there are no glyphs.
CZynImageStrip* GetStrip(int pixels, int variant, bool isMirrored)
{
    Glyphs& glyphs = TheGlyphs();
    if (glyphs.isDisabled || pixels <= 0)
        return nullptr;
    // The entry is created at once, but a failed drawing leaves its strips null, so the next call
    // tries again.
    auto& strips = glyphs.sizes[{pixels, isMirrored}];
    Strip& strip = strips[size_t(variant)];
    if (strip)
        return strip.get();
    // Shapes are drawn once; any variant that is there will do.
    for (const Strip& other : strips) {
        if (other) {
            strip = Recolored(*other, ColorOf(variant));
            return strip.get();
        }
    }
    if (const Strip drawn = DrawStrip(pixels, isMirrored))
        strip = Recolored(*drawn, ColorOf(variant));
    return strip.get();
}

}

BOOL CZynGlyphImages::Initialize()
{
    return GetStrip(Units, Base, false) != nullptr;
}

CSize CZynGlyphImages::GetSize()
{
    return TheGlyphs().isDisabled ? CSize(0, 0) : CSize(CZynCommonTools::ScalePointByDpi(Units, Units, &CWnd::wndTop));
}

BOOL CZynGlyphImages::Draw(CDC* dc, int glyph, CPoint pt, int variant, CSize size)
{
    if (size == CSize(0, 0))
        size = GetSize();
    // The smaller side keeps the glyph square: with a size of 30 x 12 it is drawn at 12 pixels and
    // centred in the rectangle.
    const int pixels = std::min(size.cx, size.cy);
    // Arrows point as the device context runs. A check stays a check, and a question mark readable.
    const bool isMirrored = dc && dc->GetLayout() & LAYOUT_RTL;
    // Either index of the check is accepted, since the layout of the device context decides and
    // not the caller.
    if (glyph == Check || glyph == CheckMirrored)
        glyph = isMirrored ? CheckMirrored : Check;
    if (glyph == Check || glyph == CheckMirrored || glyph == Radio)
        variant = VariantOfMark(variant);
    // A variant out of range would reach past the array of strips, so Own is used for it.
    CZynImageStrip* strip =
        GetStrip(pixels, variant >= 0 && variant < Variants ? variant : Own, isMirrored && glyph != Help);
    return strip && strip->DrawEx(dc, CRect(pt, size), glyph, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter);
}

BOOL CZynGlyphImages::DrawCentered(CDC* dc, int glyph, CRect rect, int variant, CSize size)
{
    if (size == CSize(0, 0))
        size = GetSize();
    // An odd remainder is rounded away from zero: 7 spare pixels give 4 and -7 give -4, while 6
    // give 3.
    const auto half = [](int n) { return n < 0 ? (n - 1) / 2 : (n + 1) / 2; };
    const CPoint pt(rect.left + half(rect.Width() - size.cx), rect.top + half(rect.Height() - size.cy));
    return Draw(dc, glyph, pt, variant, size);
}

void CZynGlyphImages::Reset(BOOL disable)
{
    TheGlyphs().sizes.clear();
    TheGlyphs().isDisabled = disable;
}

void CZynGlyphImages::SetVariantColor(int variant, COLORREF clr)
{
    if (variant < 0 || variant >= Variants)
        return;
    // The colour has to be stored first, since ColorOf reads it for the strips below. Variants
    // that don't exist yet get it when GetStrip makes them.
    TheGlyphs().colors[size_t(variant)] = clr;
    for (auto& [size, strips] : TheGlyphs().sizes) {
        // One variant has to stay, since the others are made from it.
        if (Strip& strip = strips[size_t(variant)])
            strip = Recolored(*strip, ColorOf(variant));
    }
}

int CZynGlyphImages::VariantForBackground(COLORREF backColor, BOOL adjust)
{
    if (backColor == NoColor || CZynGdiPainter::m_bAlphaCorrect)
        return Base;
    // With adjust the colour is that of a text, so the test turns round: dark text means a light
    // ground. High contrast turns it once more below, because the default colours are inverted
    // there and White is the dark one.
    const bool isDark = CZynGdiPainter::IsDarkColor(backColor) != !!adjust;
    const Variant usual = isDark != !!SystemInfo().m_bHighContrast ? White : Base;
    // Dark themes give the usual ones light colours, which aren't seen on what stays light there.
    const COLORREF ground = adjust ? CZynGdiPainter::ContrastingGray(backColor) : backColor;
    const auto contrast = [=](Variant variant) { return GetContrast(ColorOf(variant), ground); };
    return contrast(usual) >= DisabledContrast
               ? usual
               : std::max({Base, White, DarkGray}, [&](Variant a, Variant b) { return contrast(a) < contrast(b); });
}

int CZynGlyphImages::GetCheckGlyph()
{
    return CZynImageStrip::IsRTL() ? CheckMirrored : Check;
}
