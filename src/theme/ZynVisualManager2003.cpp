// Scheme and palette of the 2003 look.

#include "theme/ZynVisualManager2003.h"

#include "bars/toolbars/ZynToolBar.h"
#include "drawing/NoColor.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

// The macro supplies the runtime class that the static registration below hands to the registry,
// so a manager can be created without naming its type.
IMPLEMENT_DYNCREATE(CZynVisualManager2003, CZynVisualManagerXP)

static ThemeRegistry registered(3, RUNTIME_CLASS(CZynVisualManager2003));

namespace
{

// The result of GetStandardWindowsTheme is stored as is and compared with these values, so the
// numbers have to match. Two further values occur in m_nScheme: -1 when no detection took place
// and 0 when standard schemes are switched off; both lie outside the range that sets
// m_bStandardScheme.
enum Scheme { Blue = 1, Olive = 2, Silver = 3 };

// Properties of visual styles
enum { BorderColor = 3801, FillColor, GradientColor1 = 3810, GradientColor2, FillHint = 3821, BorderHint, AccentHint };

// The two accents stand in where the visual style gives no colour, and Blue on Vista or later uses
// them without asking the style at all.
constexpr COLORREF AccentOrange = RGB(250, 196, 88), AccentRed = RGB(228, 93, 61), DeepBlue = RGB(7, 57, 142);

COLORREF Mix(COLORREF first, COLORREF second, double lightness, int a, int b)
{
    return Painter::BlendColorsHSV(first, second, lightness, a, b);
}

COLORREF Percent(COLORREF color, int percent)
{
    return Painter::ScaleColorPercent(color, percent);
}

}

CZynVisualManager2003::CZynVisualManager2003(BOOL temporary) : CZynVisualManagerXP(temporary)
{
    m_nMenuShadowDepth = 3;
    m_bShadowHighlightedImage = FALSE;
    m_bFadeInactiveImage = FALSE;
    static const int metrics[11] = {8, 8, 8, 18, 3, 3, 0, 0, 8, 5, 4};
    // Copies eleven values, so m_nTasksPaneMetrics must hold at least that many.
    std::copy(std::begin(metrics), std::end(metrics), m_nTasksPaneMetrics);
    m_bMinimizeButton = TRUE;
    // The qualified call binds to this class's version. An override in a derived class does not
    // run from here, so such a class has to set up its own colours once this constructor is done.
    CZynVisualManager2003::SetupColors();
}

COLORREF CZynVisualManager2003::GetThemeSystemColor(int index) const
{
    // Both the open theme handle and the loaded function are needed; if either is missing, the
    // plain system colour is returned.
    return m_hThemeWindow && m_pfGetThemeSysColor ? m_pfGetThemeSysColor(m_hThemeWindow, index) : ::GetSysColor(index);
}

// The colour from which the bar palette is blended. Outside the standard schemes it is the bar
// face kept in the shared system info, so UpdateBarColors has to run before SetBarPalette, or the
// blends start from an outdated face.
COLORREF CZynVisualManager2003::GetBaseThemeColor()
{
    return m_bStandardScheme && m_hThemeWindow ? GetThemeSystemColor(COLOR_MENUHILIGHT) : SystemInfo().m_clrBarFace;
}

COLORREF CZynVisualManager2003::GetThemeBarFaceColor()
{
    return SystemInfo().m_clrBarFace;
}

void CZynVisualManager2003::DetectScheme()
{
    ReopenThemes();
    CWnd* main = AfxGetMainWnd();
    // There may be no main window yet; GetSafeHwnd then gives a null handle.
    // m_bSchemeWithoutWindowTheme skips the window check altogether.
    BOOL detect = m_bSchemeWithoutWindowTheme || (m_pfGetWindowTheme && m_pfGetWindowTheme(main->GetSafeHwnd()));
    m_nScheme = detect ? GetStandardWindowsTheme() : -1;
    // With standard schemes switched off, a detected scheme becomes 0 while -1 is kept. Olive (2),
    // for example, turns into 0, fails the range test below and ends up in SetOtherPalette.
    if (!m_bStandardSchemes && m_nScheme != -1)
        m_nScheme = 0;
    m_bStandardScheme = m_nScheme >= Blue && m_nScheme <= Silver;
}

// Writes the bar colours into the shared system info, either blended from the theme or taken
// directly from the system. For a standard scheme some of them are interim values:
// SetStandardPalette later replaces the dark shadow, and outside Silver the shadow too.
void CZynVisualManager2003::UpdateBarColors()
{
    CZynSystemInfo& info = SystemInfo();
    if (!IsLowColor() && m_bStandardScheme) {
        COLORREF base = GetBaseThemeColor(), window = GetThemeSystemColor(COLOR_WINDOW), face;
        // The Olive face is the blend of the dark and light toolbar colours that SetBarPalette
        // computes with the same factors. A change to one place needs the same change in the
        // other, or bars and toolbars drift apart.
        if (m_nScheme == Olive)
            face = Mix(Percent(base, 120), Mix(base, window, 1.0, 2, 1), 1.0, 2, 1);
        else if (m_nScheme == Silver)
            face = Percent(Mix(Mix(base, GetThemeSystemColor(COLOR_BTNFACE), 0.75, 2, 1), Mix(base, window, 1.03, 1, 1),
                               1.0, 1, 1),
                           95);
        else
            face = Mix(GetThemeSystemColor(COLOR_MENUHILIGHT), window, 1.0, 1, 1);
        info.m_clrBarFace = face;
        info.m_clrBarShadow = Percent(face, 70);
        info.m_clrBarHilite = Percent(face, 130);
        info.m_clrBarDkShadow = Percent(face, 50);
        info.m_clrBarLight = Percent(face, 110);
    } else {
        // Unlike GetThemeSystemColor, this asks the button theme instead of the window theme.
        auto color = [this](int index) {
            return m_hThemeButton && m_pfGetThemeSysColor ? m_pfGetThemeSysColor(m_hThemeButton, index)
                                                          : ::GetSysColor(index);
        };
        info.m_clrBarFace = color(COLOR_BTNFACE);
        info.m_clrBarShadow = color(COLOR_BTNSHADOW);
        info.m_clrBarHilite = color(COLOR_BTNHIGHLIGHT);
        info.m_clrBarDkShadow = color(COLOR_3DDKSHADOW);
        info.m_clrBarLight = color(COLOR_3DLIGHT);
    }
    // The brush and pens carry the colour they were built with, so they are renewed only after
    // both branches have settled the values.
    Renew(info.m_brBarFace, info.m_clrBarFace);
    Renew(info.m_penBarFace, info.m_clrBarFace);
    Renew(info.m_penBarShadow, info.m_clrBarShadow);
}

// Rebuilds the whole palette, and the order matters. Detection comes first because the later steps
// branch on the scheme; the base class runs before the palettes here, so that their values win
// over its own.
void CZynVisualManager2003::SetupColors()
{
    DetectScheme();
    UpdateBarColors();
    CZynVisualManagerXP::SetupColors();
    // In low colour the blends are skipped. SetPlainPalette renews its own pens and brushes, since
    // the code below is not reached.
    if (IsLowColor()) {
        SetPlainPalette();
        return;
    }
    CZynSystemInfo& info = SystemInfo();
    SetBarPalette();
    // Neither variable is initialised, so both palette functions must assign both on every path.
    COLORREF separator, markerBorder;
    if (m_bStandardScheme)
        SetStandardPalette(separator, markerBorder);
    else
        SetOtherPalette(separator, markerBorder);

    // Derived from the hot and pressed colours just chosen, so this has to follow the palette
    // call. In the non-standard case m_clrPressedLight is already m_clrHighlight at 120 percent,
    // so m_clrCheckedDark is scaled by 120 percent twice.
    m_clrPressedDark = m_clrCheckedLight = m_clrHotDark;
    m_clrCheckedDark = Percent(m_clrPressedLight, 120);
    Renew(m_brLightFace, m_clrToolbarLight);
    Renew(m_penSeparatorLight, info.m_clrBarHilite);
    Renew(m_brBarFace, info.m_clrBarFace);
    Renew(m_brToolbarLight, m_clrToolbarLight);
    m_clrSeparator = separator;
    Renew(m_penSeparator, separator);
    m_clrImageBack = Mix(m_clrToolbarDark, m_clrToolbarLight, 0.92, 1, 1);
    Renew(m_penToolbarEdge, m_clrToolbarEdge);

    // Reads the dock, toolbar and customize colours as its defaults, so it comes after them; the
    // task border pen in turn needs the border colour it settles.
    SetTaskPanePalette();
    Renew(m_penTaskBorder, m_clrTaskBorder);
    m_clrTaskTextHot = info.m_clrHilite;
    Renew(m_penLightEdge, Percent(m_clrToolbarEdge, 210));
    Renew(m_penDarkEdge, Percent(m_clrToolbarEdge, 75));
    m_clrPlannerHighlight = RGB(255, 255, 213);
    m_clrPlannerSelectionBorder = markerBorder;
    Renew(m_penPlannerMarkerBorder, markerBorder);
    m_clrSmallCaptionButton = m_clrDockDark;
    m_clrGridHeaderSeparator = m_clrHighlightDn;
    // Taken at the end because SetStandardPalette replaces the dark shadow; an earlier copy would
    // keep the interim value from UpdateBarColors.
    m_clrBarShadowCopy = info.m_clrBarDkShadow;
}

// Low-colour palette: members get unblended system or highlight colours, so no mixed shades need
// to be shown.
void CZynVisualManager2003::SetPlainPalette()
{
    const CZynSystemInfo& info = SystemInfo();
    // Nothing is left to chance for derived themes that read the members all the same.
    for (COLORREF* color :
         {&m_clrDockDark, &m_clrToolbarDark, &m_clrVertToolbarLight, &m_clrVertToolbarDark, &m_clrCustomizeDark,
          &m_clrCustomizeLight, &m_clrToolbarLightShade, &m_clrToolbarDarkShade, &m_clrCaptionBarLight,
          &m_clrCaptionBarDark, &m_clrTaskCaptionLeft, &m_clrTaskCaptionRight, &m_clrSpecialFirst, &m_clrSpecialSecond})
        *color = info.m_clrBarFace;
    for (COLORREF* color : {&m_clrTaskPaneBottom, &m_clrTaskPaneTop, &m_clrTaskAreaTop, &m_clrTaskAreaBottom,
                            &m_clrSpecialHint, &m_clrTabFace})
        *color = info.m_clrBarWindow;
    m_clrToolbarEdge = m_clrGripperDots = m_clrGridHeaderSeparator = info.m_clrBarShadow;
    // Light and dark ends are equal here, for hot and for pressed, which makes AreHighlightsFlat
    // return TRUE.
    m_clrHotLight = m_clrHotDark = m_clrHighlight;
    m_clrPressedLight = m_clrPressedDark = m_clrHighlightDn;
    m_clrCheckedLight = m_clrCheckedDark = m_clrHighlightChecked;
    m_clrMenuItemHighlight = NoColor;
    m_clrTaskBorder = info.m_clrBtnShadow;
    m_clrToolbarLight = m_clrDockLight = info.m_clrBarLight;
    m_clrImageBack = info.m_clrBtnHilite;
    m_clrPlannerSelectionFill = m_clrPlannerSelectionBorder = info.m_clrHilite;

    Renew(m_penTaskBorder, m_clrTaskBorder);
    Renew(m_penLightEdge, info.m_clrBtnLight);
    Renew(m_penDarkEdge, info.m_clrBtnShadow);
    Renew(m_penToolbarEdge, m_clrToolbarEdge);
    Renew(m_penSeparatorLight, info.m_clrBarHilite);
    Renew(m_penPlannerMarkerBorder, m_clrPlannerSelectionBorder);
    Renew(m_brBarFace, info.m_clrBarFace);
    Renew(m_brToolbarLight, m_clrToolbarLight);
}

// Sets the toolbar and dock colours from which the later palettes derive edges, shades, separators
// and the task pane.
void CZynVisualManager2003::SetBarPalette()
{
    COLORREF base = GetBaseThemeColor(), window = GetThemeSystemColor(COLOR_WINDOW);
    COLORREF face = GetThemeSystemColor(COLOR_BTNFACE);
    if (m_nScheme == Olive) {
        m_clrToolbarDark = Percent(base, 120);
        m_clrDockDark = Mix(base, face, 0.87, 1, 3);
        m_clrToolbarLight = Mix(base, window, 1.0, 2, 1);
        m_clrDockLight = Mix(base, window, 1.03, 1, 1);
    } else if (m_nScheme == Silver) {
        m_clrToolbarDark = Mix(base, face, 0.75, 2, 1);
        m_clrDockDark = Percent(base, 120);
        m_clrToolbarLight = Mix(base, GetThemeSystemColor(COLOR_BTNHIGHLIGHT), 0.98, 1, 1);
        m_clrDockLight = Mix(base, window, 1.03, 1, 1);
    } else {
        // Serves Blue as well as the non-standard values 0 and -1; only the light colour below
        // tells them apart.
        m_clrToolbarDark = Mix(base, face, 0.93, 2, 1);
        m_clrDockDark = Mix(base, GetThemeSystemColor(COLOR_3DLIGHT), 0.99, 2, 1);
        m_clrToolbarLight = m_clrDockLight =
            m_nScheme == Blue ? Mix(base, window, 1.03, 1, 1) : Mix(base, window, 1.0, 1, 4);
    }
    m_clrVertToolbarLight = m_clrToolbarLight;
    m_clrVertToolbarDark = Percent(m_clrToolbarDark, 98);
}

void CZynVisualManager2003::SetStandardPalette(COLORREF& separator, COLORREF& markerBorder)
{
    CZynSystemInfo& info = SystemInfo();
    COLORREF base = GetBaseThemeColor();
    // Asks the style for a colour and returns the fallback if the theme is not open, the function
    // is not loaded or the call fails. Testing the result keeps a value left behind by a failed
    // call from being used.
    auto themeColor = [this](HTHEME theme, int part, int state, int property, COLORREF other) {
        COLORREF color = other;
        bool found = theme && m_pfGetThemeColor && m_pfGetThemeColor(theme, part, state, property, &color) == S_OK;
        return found ? color : other;
    };
    COLORREF accent = AccentOrange, accent2 = AccentOrange, warm = AccentRed;
    if (m_nScheme != Blue || !info.m_bVistaOrLater) {
        accent = themeColor(m_hThemeButton, 1, 0, AccentHint, AccentOrange);
        accent2 = themeColor(m_hThemeButton, 2, 0, AccentHint, AccentOrange);
        warm = themeColor(m_hThemeWindow, 18, 0, FillHint, AccentRed);
    }
    m_clrMenuItemHighlight = Mix(accent, accent2, 1.3, 1, 1);
    m_clrHotLight = Mix(accent, warm, 1.55, 2, 1);
    m_clrHotDark = Mix(accent, accent2, 1.03, 2, 1);
    m_clrPressedLight = Mix(accent, warm, 1.03, 1, 2);

    COLORREF border = themeColor(m_hThemeButton, 2, 0, BorderHint, Percent(base, 50));
    COLORREF push = themeColor(m_hThemeButton, 1, 5, AccentHint, base);
    Renew(m_brFloatBorder, Mix(border, base, 0.84, 1, 4));
    if (m_nScheme == Olive) {
        m_clrCustomizeDark = Mix(border, base, 0.63, 1, 3);
        m_clrCustomizeLight = Mix(push, base, 1.2, 1, 3);
    } else {
        // Blue and Silver come here. The light customize colour is mixed from the dark one, so the
        // dark one must be set first.
        m_clrCustomizeDark = info.m_bVistaOrLater ? DeepBlue : Percent(info.m_clrActiveCaption, 60);
        m_clrCustomizeLight = Mix(m_clrCustomizeDark, base, m_nScheme == Blue ? 1.61 : 1.0, 3, 1);
    }
    info.m_clrBarDkShadow = m_clrCustomizeDark;
    // Silver keeps the shadow from UpdateBarColors, 70 percent of the face. For the others the pen
    // was built from that older value and has to be renewed.
    if (m_nScheme != Silver) {
        info.m_clrBarShadow = Mix(push, base, 1.4, 1, 3);
        Renew(info.m_penBarShadow, info.m_clrBarShadow);
    }

    m_clrToolbarEdge = Percent(m_clrToolbarDark, m_nScheme == Silver ? 80 : 50);
    m_clrToolbarLightShade = Percent(m_clrToolbarLight, 92);
    m_clrToolbarDarkShade = Percent(m_clrToolbarDark, 97);
    m_clrGripperDots = Percent(m_clrVertToolbarDark, 40);
    separator = Percent(m_clrVertToolbarDark, 81);
    m_clrHighlightBorder = m_clrGripperDots;
    m_clrMenuBorder = Percent(base, 80);
    m_clrCaptionBarDark = m_clrCustomizeDark;
    m_clrCaptionBarLight = m_clrCustomizeLight;
    m_clrPlannerSelectionFill = RGB(249, 203, 95);
    markerBorder = RGB(187, 85, 3);
    m_clrMenuBack = Painter::ScaleColorChannels(info.m_clrBarWindow, 0.96, 0.96, 0.96);
    Renew(m_brMenuBack, m_clrMenuBack);
}

// Palette for styles outside the three standard schemes, drawn from the highlight colours and the
// bar colours in the system info.
void CZynVisualManager2003::SetOtherPalette(COLORREF& separator, COLORREF& markerBorder)
{
    const CZynSystemInfo& info = SystemInfo();
    m_clrMenuItemHighlight = NoColor;
    m_clrHotLight = m_clrPlannerSelectionFill = m_clrHighlight;
    m_clrHotDark = m_clrHighlightDn;
    m_clrPressedLight = Percent(m_clrHighlight, 120);
    m_clrCustomizeDark = m_clrGripperDots = separator = m_clrCaptionBarLight = info.m_clrBarShadow;
    m_clrCustomizeLight = Mix(info.m_clrBarShadow, info.m_clrBarFace, 1.0, 1, 1);
    m_clrToolbarEdge = Percent(m_clrToolbarDark, 75);
    m_clrToolbarDarkShade = m_clrToolbarDark;
    m_clrToolbarLightShade = info.m_clrBarLight;
    m_clrCaptionBarDark = info.m_clrBarDkShadow;
    markerBorder = m_clrHighlightBorder;
}

void CZynVisualManager2003::SetTaskPanePalette()
{
    // Defaults from the bar palette come first, so each member has a value even if the style is
    // not standard or some of the reads below fail.
    m_clrTaskPaneBottom = m_clrTaskCaptionRight = m_clrDockDark;
    m_clrTaskPaneTop = m_clrTaskCaptionLeft = m_clrToolbarLight;
    m_clrSpecialFirst = Mix(m_clrCustomizeDark, Percent(SystemInfo().m_clrBarShadow, 125), 1.0, 1, 1);
    m_clrSpecialSecond = m_clrCustomizeLight;
    m_clrTaskAreaTop = m_clrTaskAreaBottom = m_clrSpecialHint = m_clrTabFace = m_clrTaskBorder = m_clrToolbarLight;
    if (!m_bStandardScheme || !m_hThemeExplorerBar || !m_pfGetThemeColor)
        return;

    // What the style doesn't tell stays as it is.
    auto read = [this](int part, int property, COLORREF& color) {
        COLORREF found = 0;
        if (m_pfGetThemeColor(m_hThemeExplorerBar, part, 0, property, &found) == S_OK)
            color = found;
    };
    read(0, GradientColor1, m_clrTaskPaneTop);
    read(0, GradientColor2, m_clrTaskPaneBottom);
    read(5, FillColor, m_clrTaskCaptionRight);
    read(12, FillColor, m_clrSpecialFirst);
    // Follows whatever m_clrTaskCaptionRight now holds: the style's fill, or the dark dock colour
    // if that read failed.
    m_clrSpecialSecond = m_clrTaskCaptionRight;
    read(5, FillColor, m_clrTaskAreaTop);
    m_clrTaskAreaBottom = m_clrTaskAreaTop;
    read(9, FillHint, m_clrSpecialHint);
    m_clrTabFace = m_clrSpecialHint;
    read(5, BorderColor, m_clrTaskBorder);
    m_clrTaskCaptionLeft = m_clrTaskBorder;
    // Has to stay last, as it puts bar palette colours back over values just read from the style.
    if (m_nScheme == Blue && SystemInfo().m_bVistaOrLater) {
        m_clrTaskPaneBottom = m_clrDockDark;
        m_clrTaskPaneTop = m_clrDockLight;
        m_clrSpecialFirst = m_clrToolbarDark;
        m_clrSpecialSecond = m_clrToolbarLight;
    }
}

// TRUE when the hot and the pressed pair each have equal ends, so that a gradient between them
// would show a single colour.
BOOL CZynVisualManager2003::AreHighlightsFlat()
{
    return m_clrHotLight == m_clrHotDark && m_clrPressedLight == m_clrPressedDark;
}

BOOL CZynVisualManager2003::HasToolbarRoundedCorners(CZynToolBar* toolbar)
{
    return !IsOfClass(toolbar, "CZynMenuBar");
}

int CZynVisualManager2003::GetCustomizeButtonMargin()
{
    return Scale(1);
}

int CZynVisualManager2003::GetShowAllButtonHeight()
{
    return CZynVisualManagerXP::GetShowAllButtonHeight() + 4;
}

COLORREF CZynVisualManager2003::GetMenuBackBaseColor()
{
    return GetThemeSystemColor(COLOR_WINDOW);
}

// Low colour returns the input unchanged, and pure white becomes the button face instead of a
// computed grey.
COLORREF CZynVisualManager2003::GetDarkerColor(COLORREF color)
{
    if (IsLowColor())
        return color;
    if (color == RGB(255, 255, 255))
        return SystemInfo().m_clrBtnFace;
    double hue, saturation, lightness;
    Painter::RGBToHSL(color, &hue, &saturation, &lightness);
    // Fully saturated colours shift in hue and lose only 5 percent of lightness. RGB(255, 255,
    // 213), for example, has saturation 42 / 42 = 1, and its lightness goes from about 0.918 to
    // 0.872. Mind the argument order: HLSToRGB takes lightness before saturation, while RGBToHSL
    // returns them the other way round.
    if (saturation == 1.0) // pure colours would lose their brilliance
        return Painter::HLSToRGB(hue * 0.84, lightness * 0.95, saturation);
    return Painter::HLSToRGB(hue, lightness * 0.84, saturation);
}

COLORREF CZynVisualManager2003::GetPlannerWorkingBackColor(CZynPlannerView* view)
{
    COLORREF color = GetPlannerBackColor(view);
    if (IsNone(color))
        color = m_clrPlannerHighlight;
    // The condition groups as (not low colour, or high contrast). Only low colour without high
    // contrast drops the chosen colour for the bar window colour.
    return !IsLowColor() || IsHighContrastMode() ? color : SystemInfo().m_clrBarWindow;
}

// Darkens the working colour, so the two follow each other; in low colour GetDarkerColor changes
// nothing and both are the same.
COLORREF CZynVisualManager2003::GetPlannerNonWorkingBackColor(CZynPlannerView* view)
{
    return GetDarkerColor(GetPlannerWorkingBackColor(view));
}
