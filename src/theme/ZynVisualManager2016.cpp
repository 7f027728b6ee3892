// Schemes and palette.

#include "theme/ZynVisualManager2016.h"

#include "controls/ZynSliderCtrl.h"
#include "core/WindowLists.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

IMPLEMENT_DYNCREATE(CZynVisualManager2016, CZynVisualManager2013)

namespace
{

// Has to equal the number of the first entry registered below, because the scheme is the theme's
// number minus this: 25 gives 0 and 28 gives 3. The entries must therefore keep the order of the
// scheme values, which also index the table in UpdateBarColors.
constexpr int FirstNumber = 25;

void ChooseScheme(int theme)
{
    CZynVisualManager2016::SetScheme(theme - FirstNumber);
}

ThemeRegistry colorful(25, RUNTIME_CLASS(CZynVisualManager2016), &ChooseScheme);
ThemeRegistry darkGray(26, RUNTIME_CLASS(CZynVisualManager2016), &ChooseScheme);
ThemeRegistry white(27, RUNTIME_CLASS(CZynVisualManager2016), &ChooseScheme);
ThemeRegistry black(28, RUNTIME_CLASS(CZynVisualManager2016), &ChooseScheme);

}

// A static of its own beside the one in CZynVisualManager2013. Data members are not virtual, so
// inherited code keeps reading the 2013 scheme, and the two have to be kept in step while this
// theme is active.
int CZynVisualManager2016::m_nScheme = Colorful;

CZynVisualManager2016::CZynVisualManager2016(BOOL temporary) : CZynVisualManager2013(temporary)
{
    // Black maps to the parent's dark grey with the dark colour scheme, the others to its white
    // with the light one. This has to happen before SetupColors, which works from these statics.
    m_nColorScheme = m_nScheme == Black ? Dark : Light;
    CZynVisualManager2013::m_nScheme =
        m_nScheme == Black ? CZynVisualManager2013::DarkGray : CZynVisualManager2013::White;
    // While the parent's constructor ran, virtual calls could not reach this class, so the colours
    // are set up from here, where its overrides take part.
    CZynVisualManager2016::SetupColors();
}

void CZynVisualManager2016::SetScheme(int scheme)
{
    // Stored even when no theme of this class is active, so that the constructor finds it later.
    // If the cast fails, the parent's statics stay as they are and nothing is repainted.
    m_nScheme = scheme;
    if (auto* theme = dynamic_cast<CZynVisualManager2016*>(m_pInstance)) {
        m_nColorScheme = scheme == Black ? Dark : Light;
        CZynVisualManager2013::m_nScheme =
            scheme == Black ? CZynVisualManager2013::DarkGray : CZynVisualManager2013::White;
        // The statics are already changed at this point, and the windows are invalidated last so
        // that they repaint with finished colours.
        theme->SetupColors();
        WindowLists::InvalidateAll();
    }
}

void CZynVisualManager2016::UpdateBarColors()
{
    // Indexed by scheme. The empty third row holds the place of White, which keeps the base
    // class's colours, so that Black stays at index 3.
    static const BarColors schemes[] = {
        {RGB(230, 230, 230), RGB(70, 70, 70), RGB(205, 205, 205), RGB(253, 253, 253), RGB(171, 171, 171),
         RGB(241, 241, 241)},
        {RGB(171, 171, 171), RGB(38, 38, 38), RGB(68, 68, 68), RGB(212, 212, 212), RGB(48, 48, 48), RGB(153, 153, 153)},
        {},
        {RGB(54, 54, 54), RGB(233, 233, 233), RGB(66, 66, 66), RGB(67, 67, 67), RGB(98, 98, 98), RGB(72, 72, 72)},
    };
    Base::UpdateBarColors();
    // SetScheme stores its number unchecked, so the range is tested before the table is read.
    if (!IsLowColor() && m_nScheme != White && m_nScheme >= 0 && m_nScheme < int(std::size(schemes)))
        SetBarColors(schemes[m_nScheme]);
}

void CZynVisualManager2016::SetupSchemeColors()
{
    // Set before the base call so that it is in force while the base class sets its colours. White
    // then returns early with those colours, changing just the status text and the caption bar.
    m_bUseBasePalette = m_nScheme == Black;
    Base::SetupSchemeColors();
    m_clrStatusText = None;
    const CZynSystemInfo& info = SystemInfo();
    if (m_nScheme == White) {
        m_clrCaptionBar = info.m_clrBarFace;
        Renew(m_brCaptionBar, m_clrCaptionBar);
        return;
    }

    m_clrRibbonBottomLine = IsFrameBarRowTinted() ? RGB(255, 255, 255) : info.m_clrBarText;
    m_clrHotButtonBorder = info.m_clrBarDkShadow;
    if (m_nScheme == Colorful)
        SetupColorful();
    else if (m_nScheme == Black)
        SetupBlack();
    else
        SetupDarkGray();
    // These copies have to come after the scheme's own setup: each of the three methods assigns
    // m_clrHighlight, m_clrSeparator and m_clrFocusBorder, and the dark grey one also changes
    // m_clrAccentHot. Moved up, they would pick up the values from before.
    m_clrHighlightBorder = m_clrHotLight = m_clrHotDark = m_clrActiveGround = m_clrHighlight;
    m_clrActiveGroundText = info.m_clrBarText;
    m_clrPlannerLine = m_nScheme == Black ? m_clrFocusBorder : m_clrSeparator;
    m_clrPlannerMarker = m_clrAccentHot;
    m_clrPlannerMarkerBorder = m_clrAccentColor;
    m_clrEditorSelection[0] = m_clrHighlight;
    m_clrEditorSelection[1] = m_clrEditorSelection[3] = info.m_clrBarText;
    m_clrEditorSelection[2] = IsDarkTheme() ? info.m_clrBarLight : info.m_clrBarShadow;
    // The brush is renewed last, once the colour it has to match is final.
    Renew(m_brCaptionBar, m_clrCaptionBar);
}

void CZynVisualManager2016::SetupColorful()
{
    const CZynSystemInfo& info = SystemInfo();
    const COLORREF accent = m_clrAccentColor;
    m_clrAccentText = m_bAccentVeryDark ? Painter::LighterColor(accent, 0.6) : Painter::DarkerColor(accent, 0.1);
    m_clrMenuBack = info.m_clrBarHilite;
    m_clrSeparator = RGB(213, 213, 213);
    m_clrHighlight = m_clrMenuItemHighlight = Painter::DarkerColor(info.m_clrBarFace, 0.1);
    m_clrHighlightDn = m_clrPressedLight = m_clrPressedDark = Painter::DarkerColor(m_clrHighlight, 0.05);
    m_clrHighlightChecked = Painter::DarkerColor(m_clrHighlight, 0.008);
    m_clrToolbarLight = m_clrToolbarDark = Painter::LighterColor(info.m_clrBarFace, 0.04);
    m_clrControlBorder = RGB(197, 197, 197);
    m_clrFocusBorder = RGB(150, 150, 150);
    m_clrMdiTabActive = m_clrAccentActive;
    // The caption bar takes the accent colour, so a light accent needs near-black text, while
    // others use the bright bar colour.
    m_clrCaptionText = m_bAccentLight ? RGB(10, 10, 10) : info.m_clrBarHilite;
    m_clrCaptionTextInactive = m_bAccentLight ? RGB(110, 110, 110) : info.m_clrBarShadow;
    m_clrFrameBack = info.m_clrBarLight;
    m_clrCaptionBar = accent;
    m_clrScrollBarThumb = Painter::DarkerColor(info.m_clrBarDkShadow, 0.1);
    // m_clrMenuBorder is not assigned in this method, so this takes over the value it had on
    // entry.
    m_clrScrollBarBack = m_clrMenuBorder;
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::Base, RGB(119, 119, 119));
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::LightGray, m_clrTextDisabled);
}

void CZynVisualManager2016::SetupDarkGray()
{
    const CZynSystemInfo& info = SystemInfo();
    const COLORREF face = info.m_clrBarFace, accent = m_clrAccentColor;
    m_clrAccentHot = m_clrTaskTextHot = Painter::SetColorLightness(accent, 0.75);
    m_clrTextDisabled = Painter::LighterColor(info.m_clrBarShadow, 1.1);
    m_clrControlFace = RGB(178, 178, 178);
    m_clrMenuBack = RGB(240, 240, 240);
    m_clrPaneBorder = RGB(227, 227, 227);
    m_clrMenuBorder = face;
    m_clrSeparator = info.m_clrBarLight;
    m_clrHighlight = Painter::DarkerColor(face, 0.12);
    m_clrMenuItemHighlight = Painter::LighterColor(face, 0.2);
    m_clrHighlightDn = Painter::DarkerColor(m_clrHighlight, 0.02);
    m_clrHighlightChecked = Painter::DarkerColor(m_clrHighlight, 0.008);
    m_clrToolbarLight = m_clrToolbarDark = Painter::LighterColor(face, 0.08);
    m_clrPaneBack = m_clrControlBorder = RGB(106, 106, 106);
    m_clrControlBorderLight = RGB(144, 144, 144);
    m_clrFocusBorder = m_clrCaptionBar = m_clrMainButton = m_clrBarCaptionTextInactive = info.m_clrBarShadow;
    m_clrMdiTabActive = RGB(100, 100, 100);
    m_clrMdiTabActiveFocused = m_clrScrollBarThumb = info.m_clrBarDkShadow;
    m_clrCaptionText = info.m_clrBarHilite;
    m_clrCaptionTextInactive = info.m_clrBarLight;
    m_clrFrameBack = Painter::DarkerColor(m_clrMdiTabActive, 0.15);
    m_clrScrollBarBack = RGB(80, 80, 80);
    m_clrPaletteIconBorder = info.m_clrBarLight;
    m_clrPaletteIconBorderHot = info.m_clrBarShadow;
    m_clrBarCaptionTextActive = m_bAccentLight ? Painter::DarkerColor(m_clrAccentText, 0.1) : accent;
    m_clrPlannerCaptionTextFlatSel = info.m_clrBarText;
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::Base, RGB(48, 48, 48));
}

void CZynVisualManager2016::SetupBlack()
{
    const CZynSystemInfo& info = SystemInfo();
    const COLORREF face = info.m_clrBarFace, accent = m_clrAccentColor;
    // Accents that are not light keep the accent text from before; very light ones are darkened by
    // 0.3 in place of 0.1.
    if (m_bAccentLight)
        m_clrAccentText = Painter::DarkerColor(accent, Painter::IsVeryLightColor(accent) ? 0.3 : 0.1);
    m_clrTextDisabled = Painter::LighterColor(info.m_clrBarShadow, 1.1);
    m_clrControlFace = m_clrMenuBack = face;
    m_clrPaneBorder = m_clrSeparator = m_clrHighlightDn = info.m_clrBarLight;
    m_clrMenuBorder = info.m_clrBarDkShadow;
    m_clrHighlight = m_clrMenuItemHighlight = RGB(87, 87, 87);
    m_clrHighlightChecked = RGB(24, 24, 24);
    m_clrWindowBack = m_clrToolbarLight = m_clrToolbarDark = m_clrScrollBarThumb = Painter::DarkerColor(face, 0.1);
    m_clrPaneBack = RGB(37, 37, 37);
    m_clrControlBorder = RGB(106, 106, 106);
    m_clrControlBorderLight = RGB(97, 97, 97);
    m_clrFocusBorder = RGB(153, 153, 153);
    m_clrMdiTabActive = RGB(100, 100, 100);
    m_clrMdiTabActiveFocused = RGB(70, 70, 70);
    m_clrCaptionText = info.m_clrBarText;
    m_clrCaptionTextInactive = Painter::DarkerColor(info.m_clrBarText, 0.3);
    m_clrFrameBorder = RGB(122, 122, 122);
    m_clrFrameBack = RGB(20, 20, 20);
    m_clrCaptionBar = RGB(10, 10, 10);
    m_clrScrollBarBack = info.m_clrBarHilite;
    m_clrPaletteIconBorder = info.m_clrBarLight;
    m_clrPaletteIconBorderHot = m_clrMainButton = info.m_clrBarShadow;
    m_clrPlannerCaptionText = m_clrPlannerCaptionTextToday = info.m_clrBarText;
    m_clrPlannerCaptionTextFlat = m_clrPlannerCaptionTextFlatSel = m_clrPlannerCellText = face;
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::DarkGray, RGB(128, 128, 128));
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::Base, RGB(192, 192, 192));
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::LightGray, m_clrTextDisabled);
}

// What it answers about itself

BOOL CZynVisualManager2016::IsRibbonTabRowDark()
{
    // In the colorful scheme the caption bar takes the accent, so a light accent makes the row
    // count as light.
    return m_nScheme != White && !(m_nScheme == Colorful && m_bAccentLight);
}

BOOL CZynVisualManager2016::IsSystemLookFor(int kind)
{
    // Kind 0 is answered with FALSE before low colour or scheme is looked at.
    return kind != 0 && (IsLowColor() ? Base::IsSystemLookFor(kind) : m_nScheme == Black);
}

int CZynVisualManager2016::GetQatButtonSpacing(BOOL)
{
    return Scale(7);
}

BOOL CZynVisualManager2016::IsStatusBarColored()
{
    return IsLowColor() || m_clrStatusBarColor != None ? Base::IsStatusBarColored() : m_nScheme == White;
}

BOOL CZynVisualManager2016::IsFrameBarRowTinted()
{
    return !IsLowColor() && m_nScheme != White;
}

int CZynVisualManager2016::GetCaptionButtonGlyphStyle(int state, BOOL active, BOOL enabled)
{
    // White and light accents leave the glyphs to the base class. Elsewhere state is ignored, and
    // a button has to be both active and enabled to get the white glyph.
    if (m_nScheme == White || (m_nScheme == Colorful && m_bAccentLight))
        return Base::GetCaptionButtonGlyphStyle(state, active, enabled);
    return active && enabled ? CZynGlyphImages::White : CZynGlyphImages::LightGray;
}

COLORREF CZynVisualManager2016::GetSliderThumbDefaultColor(CZynSliderCtrl* slider)
{
    if (IsLowColor() || m_nScheme != DarkGray)
        return Base::GetSliderThumbDefaultColor(slider);
    // The handle is tested first because GetFocus may return null: a slider without a window would
    // otherwise match it and look focused. A null slider counts as unfocused.
    const bool focused = slider && slider->GetSafeHwnd() && ::GetFocus() == slider->GetSafeHwnd();
    return focused ? SystemInfo().m_clrBarText : RGB(199, 199, 199);
}

COLORREF CZynVisualManager2016::GetProgressBarBackColor()
{
    return IsLowColor() || m_nScheme != DarkGray || m_nProgressState != 1 ? Base::GetProgressBarBackColor()
                                                                          : SystemInfo().m_clrBarLight;
}
