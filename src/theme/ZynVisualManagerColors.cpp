// Colour sets of composite controls.

#include "core/ZynCommonTools.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "theme/ControlColors.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager.h"

using Painter = CZynGdiPainter;
using namespace theme;

namespace
{

// Shades of the bars that gauges are built from.
struct GaugeShades {
    // Has to stay the first member. Members are initialised in the order of declaration, and the
    // four shades below read their base colours through this reference.
    const CZynSystemInfo& info = SystemInfo();
    // The shades are worked out once when the struct is created, so they are a snapshot. Create a
    // new one for each request, as both gauge methods do, and a change of the system colours is
    // picked up.
    COLORREF text = Painter::LighterColor(info.m_clrBarText, 0.5);
    COLORREF outline = Painter::DarkerColor(info.m_clrBarShadow, 0.2);
    COLORREF light = Painter::SetColorLightness(info.m_clrBarFace, 0.97);
    COLORREF dark = Painter::DarkerColor(info.m_clrBarFace, 0.1);
};

// Saves the callers from wrapping both colours. The order of the two colours matters, since the
// type only says how they are laid out.
CZynBrush Gradient(COLORREF first, COLORREF second, int type)
{
    return CZynBrush(CZynColor(first), CZynColor(second), type);
}

}

void CZynVisualManager::GetChartThemeColors(CZynChartThemeColors& colors)
{
    const CZynSystemInfo& info = SystemInfo();
    colors.background = colors.plotArea = CZynColor(info.m_clrWindow);
    colors.text = colors.line = CZynColor(info.m_clrWindowText);
}

// Fills the brushes in two steps. Pointer and frame are set before the branch and are thus the
// same in both modes; the others are flat system colours in high contrast and shades or gradients
// of the bar colours otherwise. A new brush has to be set in both branches or before them.
void CZynVisualManager::GetCircularGaugeColors(CZynGaugeColors& colors)
{
    using Colors = CZynGaugeColors;
    GaugeShades shades;
    const CZynSystemInfo& info = shades.info;
    auto& b = colors.brushes;
    b[Colors::Pointer] = b[Colors::PointerOutline] = Solid(info.m_clrHilite);
    b[Colors::Frame] = Gradient(info.m_clrBarShadow, info.m_clrBarHilite, ZynGradientDiagonalDown);
    if (info.IsHighContrastMode()) {
        b[Colors::Text] = Solid(info.m_clrBarText);
        b[Colors::FrameOutline] = b[Colors::CapOutline] = b[Colors::TickMarkOutline] = Solid(info.m_clrBarShadow);
        b[Colors::Face] = b[Colors::TickMark] = Solid(info.m_clrBarFace);
        b[Colors::Cap] = Solid(info.m_clrBarHilite);
    } else {
        b[Colors::Text] = Solid(shades.text);
        b[Colors::FrameOutline] = b[Colors::CapOutline] = b[Colors::TickMarkOutline] = Solid(shades.outline);
        b[Colors::Face] = Gradient(shades.dark, shades.light, ZynGradientDiagonalDown);
        b[Colors::Cap] = Gradient(shades.dark, shades.light, ZynGradientRadialTop);
        b[Colors::TickMark] = Gradient(info.m_clrBarFace, info.m_clrBarHilite, ZynGradientDiagonalDown);
    }
}

// Works like the circular version but without a cap, and the frame is chosen inside the branch:
// flat in high contrast, a gradient otherwise. Only the pointer brushes are common to both modes.
void CZynVisualManager::GetLinearGaugeColors(CZynLinearGaugeColors& colors)
{
    using Colors = CZynLinearGaugeColors;
    GaugeShades shades;
    const CZynSystemInfo& info = shades.info;
    auto& b = colors.brushes;
    b[Colors::Pointer] = b[Colors::PointerOutline] = Solid(info.m_clrHilite);
    if (info.IsHighContrastMode()) {
        b[Colors::Text] = Solid(info.m_clrBarText);
        b[Colors::FrameOutline] = b[Colors::TickMarkOutline] = Solid(info.m_clrBarShadow);
        b[Colors::Face] = Solid(info.m_clrBarFace);
        b[Colors::Frame] = b[Colors::TickMark] = Solid(info.m_clrBarHilite);
    } else {
        b[Colors::Text] = Solid(shades.text);
        b[Colors::FrameOutline] = b[Colors::TickMarkOutline] = Solid(shades.outline);
        b[Colors::Face] = Gradient(shades.dark, shades.light, ZynGradientDiagonalDown);
        b[Colors::Frame] = Gradient(info.m_clrBarShadow, info.m_clrBarHilite, ZynGradientDiagonalDown);
        b[Colors::TickMark] = Gradient(info.m_clrBarFace, info.m_clrBarHilite, ZynGradientDiagonalDown);
    }
}

// Reads colors.controlLook as input and fills one of three sets. Brushes that a set does not name
// keep what the caller had in them, so the caller's defaults count.
void CZynVisualManager::GetSwitchColors(CZynSwitchColors& colors, CWnd*)
{
    using Colors = CZynSwitchColors;
    const CZynSystemInfo& info = SystemInfo();
    const bool highContrast = info.IsHighContrastMode();
    auto& b = colors.brushes;
    if (!colors.controlLook) {
        b[Colors::Fill] = Solid(info.m_clrBarLight);
        b[Colors::TrackOutline] = Solid(info.m_clrBarShadow);
        b[Colors::ThumbOutline] = Solid(info.m_clrBarDkShadow);
        b[Colors::Thumb] = Solid(highContrast ? info.m_clrBarShadow : info.m_clrBarDkShadow);
        // In high contrast ThumbOn is left as it came in.
        if (!highContrast)
            b[Colors::ThumbOn] = Solid(info.m_clrBarLight);
        b[Colors::FillOn] = b[Colors::ThumbOnOutline] = b[Colors::OnOutline] = Solid(info.m_clrHilite);
        b[Colors::FillOff] = Solid(info.m_clrBarFace);
        b[Colors::Focus] = Solid(info.m_clrBarShadow);
        return;
    }
    // Holds for Windows 8 and 8.1 only, as the second test shuts out Windows 10 and later. Just
    // three brushes are touched, and the off state gets an empty brush instead of a colour.
    if (info.m_bIsWindows8OrLater && !info.m_bIsWindows10OrLater && !highContrast) {
        b[Colors::TrackOutline] = Solid(RGB(151, 179, 203));
        b[Colors::FillOn] = Solid(RGB(66, 172, 255));
        b[Colors::FillOff].Empty();
        return;
    }
    COLORREF highlight = ::GetSysColor(COLOR_HIGHLIGHT);
    // Moves the highlight by half towards the other end: a dark one gets lighter, a light one
    // darker. The result is used for the fill and both outlines of the on state, so the three
    // always match.
    highlight =
        Painter::IsDarkColor(highlight) ? Painter::LighterColor(highlight, 0.5) : Painter::DarkerColor(highlight, 0.5);
    b[Colors::FillOn] = b[Colors::ThumbOnOutline] = b[Colors::OnOutline] = Solid(highlight);
    b[Colors::FillOff] = Solid(highContrast ? info.m_clrWindow : info.m_clrBarHilite);
    b[Colors::TrackOutline] = Solid(highContrast ? info.m_clrWindowText : info.m_clrBarDkShadow);
}

void CZynVisualManager::GetIndicatorColors(CZynNumericIndicatorColors& colors, BOOL digital)
{
    using Colors = CZynNumericIndicatorColors;
    const CZynSystemInfo& info = SystemInfo();
    const bool highContrast = info.IsHighContrastMode();
    COLORREF text = info.m_clrBarText;
    if (!highContrast)
        text = Painter::IsLightColor(text) ? Painter::DarkerColor(text, 0.3) : Painter::LighterColor(text, 0.3);
    auto& b = colors.brushes;
    b[Colors::Outline] = b[Colors::Separator] = Solid(info.m_clrBarDkShadow);
    b[Colors::Digit] = b[Colors::Sign] = b[Colors::Dot] = Solid(text);

    // Both ends start equal, so in high contrast the gradient is flat. Otherwise just one end
    // moves: near gets lighter on a dark bar, far slightly darker on any other bar.
    COLORREF far = info.m_clrBarFace, near = info.m_clrBarFace;
    if (!highContrast && Painter::IsDarkColor(info.m_clrBarFace))
        near = Painter::LighterColor(info.m_clrBarFace, 0.3);
    else if (!highContrast)
        far = Painter::DarkerColor(info.m_clrBarFace, 0.05);
    // Judged from near after it may have been lightened, not from the bar face itself, so that the
    // decimals suit the ground that is really painted.
    const bool dark = Painter::IsDarkColor(near);
    if (digital) {
        b[Colors::Fill] = Gradient(near, far, ZynGradientDiagonalDown);
        b[Colors::Decimal] = Solid(dark ? RGB(100, 149, 237) : RGB(70, 130, 180));
    } else {
        b[Colors::Fill] = Gradient(near, far, ZynGradientCenterVertical);
        b[Colors::Decimal] = Solid(dark ? RGB(205, 92, 92) : RGB(139, 0, 0));
    }
}

// Fills only what is still UnsetColor, so colours that the caller has chosen survive.
void CZynVisualManager::GetRatingColors(CWnd*, CZynRatingColors& colors)
{
    const CZynSystemInfo& info = SystemInfo();
    if (colors.fill == UnsetColor)
        colors.fill = ::GetSysColor(COLOR_HIGHLIGHT);
    if (colors.outline == UnsetColor)
        colors.outline = info.IsHighContrastMode() ? info.m_clrWindowText : info.m_clrBtnDkShadow;
}

void CZynVisualManager::GetTilesColors(CZynTilesColors& colors)
{
    const CZynSystemInfo& info = SystemInfo();
    colors.back = Solid(info.IsHighContrastMode() ? info.m_clrWindow : info.m_clrBarLight);
    colors.captionButtonFrame = Solid(info.m_clrBarShadow);
    colors.tile = colors.hotTile = Solid(info.m_clrBarFace);
    colors.border = colors.focus = CZynColor(info.m_clrBarShadow);
    colors.hotBorder = colors.pressedBorder = CZynColor(info.m_clrHilite);
    colors.tileText = CZynColor(info.m_clrBarText);
    // Goes through the virtual GetLinkColor, so a theme that overrides the link colour changes the
    // tile captions too.
    colors.captionText = CZynColor(GetLinkColor());
    colors.cornerRadius = 0;
}

// All four colours are in and out: a value other than UnsetColor is kept. The text must come after
// the back, because its grey is computed from the final back colour, be it the caller's or the
// default.
void CZynVisualManager::GetInfoBoxColors(void*, COLORREF& back, COLORREF& text, COLORREF& border, COLORREF& link)
{
    const CZynSystemInfo& info = SystemInfo();
    bool highContrast = info.IsHighContrastMode();
    if (back == UnsetColor)
        back = highContrast ? ::GetSysColor(COLOR_INFOBK) : RGB(255, 251, 224);
    if (border == UnsetColor)
        border = highContrast ? info.m_clrBarShadow : RGB(220, 220, 220);
    if (text == UnsetColor)
        text = Painter::ContrastingGray(back);
    if (link == UnsetColor)
        link = info.m_clrHotLinkText;
}

int CZynVisualManager::DrawLightBoxCloseButton(CDC* dc, CWnd*, CRect rect, BOOL hot, BOOL pressed)
{
    rect.DeflateRect(2, 2);
    // Pressed wins over hot: it fills the square, while hot only frames it.
    if (pressed)
        Fill(dc, rect, SystemInfo().m_clrBtnShadow);
    else if (hot)
        Frame(dc, rect, SystemInfo().m_clrBtnShadow);
    return CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Close, rect,
                                         hot || pressed ? CZynGlyphImages::Own : CZynGlyphImages::Base);
}

COLORREF CZynVisualManager::GetThemePaletteColor(int index)
{
    static const COLORREF accents[] = {RGB(0, 122, 204), RGB(160, 80, 0),  RGB(51, 153, 51),  RGB(137, 164, 48),
                                       RGB(216, 0, 115), RGB(247, 99, 12), RGB(223, 76, 165), RGB(162, 0, 255),
                                       RGB(229, 20, 0),  RGB(3, 131, 135)};
    // -1 asks for the accent of the system, with the first entry as the fallback when there is
    // none. Any other index outside the table also gives the first entry, so 9 gives the last
    // colour but 10 and -2 give the first.
    if (index == -1) {
        COLORREF system = SystemInfo().GetSystemAccentColor();
        return system == NoColor ? accents[0] : system;
    }
    return accents[index >= 0 && index < int(std::size(accents)) ? index : 0];
}

COLORREF CZynVisualManager::GetHeadingTextColor()
{
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager::GetLinkColor()
{
    return SystemInfo().m_clrHotLinkText;
}

COLORREF CZynVisualManager::GetRibbonContextColor(int colorIndex)
{
    static const COLORREF soft[] = {RGB(255, 160, 160), RGB(239, 189, 55),  RGB(253, 229, 27), RGB(113, 190, 89),
                                    RGB(128, 181, 196), RGB(114, 163, 224), RGB(214, 178, 209)};
    static const COLORREF plain[] = {RGB(255, 0, 0), RGB(255, 128, 0), RGB(255, 255, 0), RGB(0, 255, 0),
                                     RGB(0, 0, 255), RGB(0, 0, 128),   RGB(255, 0, 255)};
    // Counted from 1, so 1 reads entry 0 and 7 reads entry 6. With 0, a negative number or 8 the
    // result is NoColor, which callers must handle. Both tables need seven entries for this test
    // to hold.
    if (colorIndex < 1 || colorIndex > 7)
        return NoColor;
    return (SystemInfo().IsHighContrastMode() ? plain : soft)[colorIndex - 1];
}
