// The colour pairs, and what follows from them.

#include "theme/ZynVisualManagerVS2026.h"

#include "core/ZynValueScope.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

IMPLEMENT_DYNCREATE(CZynVisualManagerVS2026, CZynVisualManagerVS2022)

namespace
{

constexpr COLORREF None = COLORREF(-1);
constexpr int FirstTheme = 43;

constexpr struct {
    COLORREF background, accent;
} Pairs[CZynVisualManagerVS2026::AccentCount] = {
    {RGB(238, 238, 238), RGB(86, 73, 176)}, // Light
    {RGB(28, 28, 28), RGB(154, 142, 239)},  // Dark
    {RGB(69, 35, 114), RGB(211, 193, 236)}, // Juicy Plum
    {RGB(167, 198, 219), RGB(30, 57, 74)},  // Cool Breeze
    {RGB(202, 224, 228), RGB(50, 91, 99)},  // Icy Mint
    {RGB(15, 43, 72), RGB(137, 182, 230)},  // Moonlight Glow
    {RGB(106, 13, 18), RGB(242, 156, 162)}, // Spicy Red
    {RGB(241, 203, 160), RGB(105, 61, 15)}, // Mango Paradise
    {RGB(20, 62, 29), RGB(143, 219, 159)},  // Mystical Forest
    {RGB(43, 52, 65), RGB(181, 192, 206)},  // Cool Slate
    {RGB(249, 188, 211), RGB(143, 12, 62)}, // Bubblegum
    {RGB(237, 225, 186), RGB(113, 92, 29)}, // Sunny Day
    {RGB(240, 227, 225), RGB(122, 69, 61)}, // Silky Pink
};

bool IsNamed(int index)
{
    return index >= 0 && index < CZynVisualManagerVS2026::AccentCount;
}

COLORREF PairAccent(int index)
{
    return index == CZynVisualManagerVS2026::CustomPair ? CZynVisualManagerVS2026::m_clrCustomAccent
           : IsNamed(index)                             ? Pairs[index].accent
                                                        : None;
}

void ChoosePair(int theme)
{
    CZynVisualManagerVS2026::SetAccentIndex(theme - FirstTheme);
}

const struct Registration {
    Registration()
    {
        for (int index = 0; index <= CZynVisualManagerVS2026::CustomPair; index++)
            ThemeRegistry(FirstTheme + index, RUNTIME_CLASS(CZynVisualManagerVS2026), &ChoosePair);
    }
} registration;

}

int CZynVisualManagerVS2026::m_nAccentIndex = 0;

CZynVisualManagerVS2026::CZynVisualManagerVS2026()
{
    CZynVisualManagerVS2026::SetupColors();
}

void CZynVisualManagerVS2026::SetAccentIndex(int index)
{
    m_nAccentIndex = index;
    SetColorScheme(IsDarkBackground() ? Dark : Light);
}

COLORREF CZynVisualManagerVS2026::GetBackgroundColor()
{
    return m_nAccentIndex == CustomPair ? m_clrCustomBackground
           : IsNamed(m_nAccentIndex)    ? Pairs[m_nAccentIndex].background
                                        : None;
}

BOOL CZynVisualManagerVS2026::IsDarkBackground()
{
    const COLORREF background = GetBackgroundColor();
    return background != None && Painter::IsDarkColor(background);
}

BOOL CZynVisualManagerVS2026::IsDarkTheme()
{
    return IsDarkBackground();
}

COLORREF CZynVisualManagerVS2026::GetAccentColor()
{
    return IsLowColor() ? CZynVisualManagerVS2022::GetAccentColor() : m_clrAccentColor;
}

BOOL CZynVisualManagerVS2026::IsSystemAccentColorUsed()
{
    return IsLowColor() && CZynVisualManagerVS2022::IsSystemAccentColorUsed();
}

void CZynVisualManagerVS2026::SetupBarColors()
{
    m_nColorScheme = IsDarkBackground() ? Dark : Light; // the shared drawing goes by it
    if (IsLowColor())
        return;
    if (m_nColorScheme == Dark)
        SetBarColors(
            {RGB(41, 41, 41), RGB(255, 255, 255), RGB(64, 64, 64), RGB(67, 67, 67), RGB(98, 98, 98), RGB(72, 72, 72)},
            TRUE);
    else
        SetBarColors({RGB(240, 240, 240), RGB(32, 32, 32), RGB(205, 205, 205), RGB(253, 253, 253), RGB(171, 171, 171),
                      RGB(248, 248, 248)},
                     FALSE);
}

void CZynVisualManagerVS2026::SetupSchemeColors()
{
    // An accent colour that the application chose goes before the pair's. The pair's own isn't kept as a choice, so
    // that the next theme has its own again.
    const bool chosen = m_bAccentColorChosen && m_nAccentColorIndex != SystemAccent;
    const COLORREF accent = PairAccent(m_nAccentIndex);
    if (!chosen && accent != None) {
        m_clrAccentColor = accent;
        CZynValueScope<int> fixed(m_nAccentColorIndex, int(CustomAccent));
        CZynVisualManagerVS2022::SetupSchemeColors();
    } else {
        CZynVisualManagerVS2022::SetupSchemeColors();
    }

    COLORREF background = GetBackgroundColor();
    if (background == None)
        background = SystemInfo().m_clrBarFace;
    if (m_nColorScheme == Dark)
        SetupDarkColors(background);
    else
        SetupLightColors(background);

    const CZynSystemInfo& info = SystemInfo();
    m_clrPaneBack = m_clrPaneCaption = m_clrMenuBack = m_clrBarBack = m_clrPaletteGutter = m_clrPaneGround;
    m_clrPaneCaptionText = m_clrCaptionTextInactive = m_clrPaneTextInactive;
    m_clrTabBack = m_clrToolbarGround;
    m_clrMenuItemHighlight = m_clrHighlight;
    m_clrHighlightBorder = m_clrPushButtonBorder;
    m_clrHighlightText = info.m_clrBarText; // the pressed ones have no accent colour either
    m_clrShortcutBarFrame = m_clrHighlightDn;
    m_clrMdiTabActive = m_clrHighlight;
    m_clrMdiTabActiveFocused = m_clrHighlightDn;
}

void CZynVisualManagerVS2026::SetupLightColors(COLORREF background)
{
    const CZynSystemInfo& info = SystemInfo();
    m_clrPaneGround = Painter::SetColorLightness(background, 0.97);
    const bool veryLight = Painter::IsVeryLightColor(background);
    m_clrToolbarGround = Painter::LighterColor(background, veryLight ? 0.04 : 0.1);
    if (m_nAccentIndex == CustomPair && !veryLight &&
        Painter::ColorBrightness(m_clrToolbarGround) > Painter::ColorBrightness(m_clrPaneGround))
        m_clrToolbarGround = Painter::DarkerColor(m_clrPaneGround, 0.02);
    m_clrBarBorderBlue = m_clrPushButtonBorder = Painter::DarkerColor(background, 0.075);
    m_clrControlBorder = Painter::DarkerColor(m_clrToolbarGround, 0.085);
    m_clrPaneText = RGB(33, 33, 33);
    m_clrPaneTextInactive = RGB(90, 90, 90);
    m_clrFrameBack = Painter::DarkerColor(Painter::InterpolateColor(RGB(65, 65, 65), background, 0.5), 0.3);
    m_clrHighlight = Painter::DarkerColor(background, 0.045);
    m_clrHighlightDn = Painter::DarkerColor(background, 0.03);
    m_clrHighlightChecked = m_clrBarBackEdge = Painter::DarkerColor(background, 0.05);
    m_clrWindowBack = m_clrComboButtonFace = m_clrEditBack = Painter::LighterColor(m_clrPaneGround, 0.02);
    m_clrSeparator = Painter::LighterColor(info.m_clrBarDkShadow, 0.1);
    m_clrTabLineActive = m_clrFocusBorder = m_bAccentLight ? m_clrAccentText : m_clrAccentColor;
    m_clrTabLine = Painter::DarkerColor(background, 0.2);
    m_clrScrollBarBack = RGB(252, 252, 252);
    m_clrPushButtonFace = m_clrToolbarGround;
}

void CZynVisualManagerVS2026::SetupDarkColors(COLORREF background)
{
    const CZynSystemInfo& info = SystemInfo();
    m_clrPaneGround = Painter::InterpolateColor(RGB(40, 40, 40), background, 0.2);
    if (m_nAccentIndex == DarkAccent) {
        m_clrToolbarGround = RGB(38, 38, 38);
        m_clrBarBorderBlue = RGB(14, 14, 14);
        m_clrHighlight = m_clrPushButtonBorder = m_clrBarBackEdge = RGB(58, 58, 58);
        m_clrHighlightDn = RGB(32, 32, 32);
        m_clrHighlightChecked = Painter::DarkerColor(RGB(61, 61, 61), 0.008);
        m_clrTabLine = info.m_clrBarShadow;
        m_clrComboButtonFace = m_clrPushButtonFace = RGB(51, 51, 51);
        m_clrFrameBack = RGB(20, 20, 20);
    } else {
        const bool red = m_nAccentIndex == SpicyRedAccent;
        m_clrToolbarGround = Painter::SetColorLightness(background, 0.122);
        if (red)
            m_clrToolbarGround = RGB(74, 9, 13);
        else if (Painter::ColorBrightness(m_clrToolbarGround) < Painter::ColorBrightness(m_clrPaneGround))
            m_clrToolbarGround = Painter::DarkerColor(background, 0.35);
        m_clrBarBorderBlue = Painter::SetColorLightness(background, 0.15);
        m_clrHighlight = Painter::LighterColor(background, 0.3);
        m_clrHighlightDn = Painter::DarkerColor(m_clrHighlight, 0.1);
        m_clrHighlightChecked = Painter::LighterColor(background, 0.1);
        m_clrTabLine = Painter::LighterColor(background, 0.7);
        m_clrComboButtonFace = red ? RGB(85, 23, 27) : Painter::LighterColor(m_clrToolbarGround, 0.4);
        m_clrFrameBack = m_clrToolbarGround;
        m_clrPushButtonFace = Painter::LighterColor(m_clrToolbarGround, 0.2);
        m_clrPushButtonBorder = Painter::LighterColor(m_clrBarBorderBlue, 0.5);
        m_clrBarBackEdge = Painter::LighterColor(background, 0.35);
        m_clrControlBorder = Painter::LighterColor(m_clrPaneGround, 0.4);
    }
    m_clrSeparator = RGB(102, 102, 102);
    m_clrPaneText = info.m_clrBarText;
    m_clrPaneTextInactive = RGB(190, 190, 190);
    m_clrEditBack = m_clrComboButtonFace;
    m_clrTabLineActive = m_clrAccentText;
    m_clrFocusBorder = Painter::DarkerColor(m_clrTabLineActive, 0.4);
    m_clrScrollBarBack = RGB(46, 46, 46);
    m_clrFrameBorder = info.m_clrBarDkShadow;
    m_clrScrollThumb = RGB(77, 77, 77);
    m_clrScrollThumbHot = RGB(120, 120, 120);
    m_clrScrollThumbPressed = RGB(90, 90, 90);
    m_clrWindowBack = Painter::DarkerColor(m_clrPaneGround, 0.05);
}
