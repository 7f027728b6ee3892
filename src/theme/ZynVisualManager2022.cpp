// Schemes and palette.

#include "theme/ZynVisualManager2022.h"

#include "ribbon/ZynRibbonTab.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

// Objects are created through the run-time class without arguments, which works because the
// constructor's only parameter has a default.
IMPLEMENT_DYNCREATE(CZynVisualManager2022, CZynVisualManager2019)

namespace
{

// Subtracted from the theme number to get the scheme: 39 gives 3. The registrations below have to
// start here and keep the order of the schemes.
constexpr int FirstNumber = 36;

void ChooseScheme(int theme)
{
    CZynVisualManager2016::SetScheme(theme - FirstNumber);
}

ThemeRegistry colorful(36, RUNTIME_CLASS(CZynVisualManager2022), &ChooseScheme);
ThemeRegistry darkGray(37, RUNTIME_CLASS(CZynVisualManager2022), &ChooseScheme);
ThemeRegistry white(38, RUNTIME_CLASS(CZynVisualManager2022), &ChooseScheme);
ThemeRegistry black(39, RUNTIME_CLASS(CZynVisualManager2022), &ChooseScheme);

}

CZynVisualManager2022::CZynVisualManager2022(BOOL temporary) : CZynVisualManager2019(temporary)
{
    // A height below 3 also makes GetTabMark lift the bar by one pixel.
    m_nActiveTabMarkHeight = 2;
    // Hot tabs now get a mark and no fill, and the mark of the active tab no longer widens under
    // the mouse.
    m_bRibbonHotTabMark = TRUE;
    // The base constructors have already set up colours, but without the overrides of this class.
    // This call has to stay here for the palette below to take effect.
    CZynVisualManager2022::SetupColors();
}

void CZynVisualManager2022::UpdateBarColors()
{
    static const BarColors light = {RGB(240, 240, 240), RGB(36, 36, 36),    RGB(205, 205, 205),
                                    RGB(253, 253, 253), RGB(171, 171, 171), RGB(248, 248, 248)};
    static const BarColors gray = {RGB(189, 189, 189), RGB(36, 36, 36), RGB(120, 120, 120),
                                   RGB(212, 212, 212), RGB(98, 98, 98), RGB(153, 153, 153)};
    static const BarColors black = {RGB(41, 41, 41), RGB(255, 255, 255), RGB(64, 64, 64),
                                    RGB(67, 67, 67), RGB(98, 98, 98),    RGB(72, 72, 72)};
    // The inherited colours come first, so low colour keeps them and full colour replaces them
    // with one of the tables.
    Base::UpdateBarColors();
    // Two schemes have a table of their own; Colorful and White share the light one.
    if (!IsLowColor())
        SetBarColors(GetScheme() == Black ? black : GetScheme() == DarkGray ? gray : light);
}

void CZynVisualManager2022::SetupSchemeColors()
{
    // Everything below overwrites inherited values, so this call has to be first. The bar colours
    // are read from the system info right after it and must already be those of the current
    // scheme.
    Base::SetupSchemeColors();
    const CZynSystemInfo& info = SystemInfo();
    const COLORREF face = info.m_clrBarFace, shadow = info.m_clrBarShadow;
    // These are starting values for all schemes. DarkGray and Black replace the first two further
    // down, while the light schemes keep them.
    m_clrControlFace = face;
    m_clrRibbonCategoryFace = Painter::LighterColor(face, 0.3);
    m_clrRibbonBack = m_clrRibbonBackActive = None;

    if (GetScheme() == DarkGray) {
        m_clrSeparator = m_clrPaneBorder = RGB(133, 133, 133);
        m_clrHighlight = RGB(209, 209, 209);
        m_clrHighlightDn = RGB(178, 178, 178);
        m_clrHighlightChecked = RGB(200, 200, 200);
        // The face of the controls leaves the bar face here and takes the caption colour.
        m_clrControlFace = m_clrCaptionBar = RGB(78, 87, 95);
        m_clrRibbonCategoryFace = m_clrMenuBack = m_clrToolbarLight = m_clrToolbarDark = face;
        m_clrMenuBorder = shadow;
        m_clrEditBack = m_clrWindowBack = RGB(220, 220, 220);
        m_clrRibbonBottomLine = RGB(255, 255, 255);
        m_clrPaneBack = RGB(102, 102, 102);
        m_clrTextDisabled = Painter::LighterColor(shadow, 0.2);
        // The light grey glyphs get the colour of disabled text, so a disabled icon and its label
        // look alike. The colour must be computed before.
        CZynGlyphImages::SetVariantColor(CZynGlyphImages::LightGray, m_clrTextDisabled);
        m_clrEditorSelection[0] = face; // the highlight is hardly seen on the editor's ground
        m_clrEditorSelection[2] = m_clrHighlight;
        m_clrBarCaptionActive = m_clrBarCaptionInactive = Painter::DarkerColor(face, 0.08);
        m_clrBarCaptionTextActive = m_clrTabLineActive = m_clrAccentText;
        m_clrBarCaptionTextInactive = info.m_clrBarText;
        // Copies the separator, so it has to come after the separator is set above.
        m_clrTabLine = m_clrSeparator;
        m_clrRibbonBack = RGB(50, 53, 56);
    } else if (GetScheme() == Black) {
        m_clrSeparator = RGB(102, 102, 102);
        m_clrHighlight = RGB(61, 61, 61);
        m_clrHighlightDn = RGB(11, 11, 11);
        // Checked is almost the same as highlighted, just 0.008 darker, and follows it when the
        // highlight is changed.
        m_clrHighlightChecked = Painter::DarkerColor(m_clrHighlight, 0.008);
        m_clrControlFace = m_clrCaptionBar = RGB(17, 25, 36);
        m_clrRibbonCategoryFace = m_clrMenuBack = m_clrEditBack = m_clrWindowBack = face;
        m_clrPaneBack = RGB(20, 20, 20);
        m_clrTabLineActive = m_clrAccentText;
        m_clrTabLine = m_clrSeparator;
        m_clrScrollBarBack = RGB(0, 0, 0);
        m_clrCaptionBarBack = RGB(10, 10, 10);
        m_clrFocusBorder = info.m_clrBarDkShadow;
    } else {
        // Colorful and White share these colours; what is special to White is added after the
        // branches.
        m_clrSeparator = RGB(205, 205, 205);
        m_clrHighlight = RGB(230, 230, 230);
        m_clrHighlightDn = Painter::DarkerColor(m_clrHighlight, 0.05);
        m_clrHighlightChecked = Painter::DarkerColor(m_clrHighlight, 0.008);
        m_clrFocusBorder = RGB(150, 150, 150);
        m_clrControlBorder = RGB(197, 197, 197);
    }
    // Builds on the light branch: the tab colours below copy m_clrRibbonCategoryFace and
    // m_clrHighlightDn, so this block must stay behind it.
    if (GetScheme() == White) {
        m_clrEditorSelection[0] = Painter::DarkerColor(face, 0.07);
        m_clrEditorSelection[2] = shadow;
        m_clrFrameBack = info.m_clrBarLight;
        m_clrMdiTabActive = m_clrRibbonCategoryFace;
        m_clrMdiTabActiveFocused = m_clrHighlightDn;
        m_clrRibbonBackActive = RGB(233, 237, 241);
    }
    // One highlight serves menus, hot buttons and the active ground. The copies are made after the
    // branches, because each scheme has its own highlight.
    m_clrMenuItemHighlight = m_clrHotLight = m_clrHotDark = m_clrActiveGround = m_clrHighlight;
    m_clrActiveGroundText = info.m_clrBarText;
    m_clrPressedLight = m_clrPressedDark = m_clrHighlightDn;
    // The brush holds a colour of its own, and DarkGray and Black have changed m_clrCaptionBar
    // since the base set it up. Without renewal the brush could differ from the colour.
    Renew(m_brCaptionBar, m_clrCaptionBar);

    m_clrRibbonCategoryBorder = m_clrSeparator;
    m_clrDropTriangle = m_clrAccentHot;
    // A light accent is too weak for a small triangle, so the accent's text colour takes its
    // place.
    m_clrDropTriangleHot = m_bAccentLight ? m_clrAccentText : m_clrAccentColor;
    m_clrCheckedButtonBorder = info.m_clrBarDkShadow;
    m_clrPlannerHighlight = RGB(176, 214, 242);
    m_clrPlannerLine = GetScheme() == Black ? RGB(0, 0, 0) : shadow;
    m_clrPlannerSelectionFill = m_clrPlannerSelectionBorder = RGB(0, 120, 212);
    // Marker and border are always opposites, black with white or white with black, so the marker
    // shows on any ground.
    m_clrPlannerMarker = IsDarkTheme() ? RGB(0, 0, 0) : RGB(255, 255, 255);
    m_clrPlannerMarkerBorder = IsDarkTheme() ? RGB(255, 255, 255) : RGB(0, 0, 0);
    m_clrPlannerBack = GetScheme() == Black ? face : info.m_clrBarHilite;
    // The flat captions copy a colour that isn't set in this method but comes from the base.
    m_clrPlannerCaptionTextFlat = m_clrPlannerCaptionTextFlatSel = m_clrPlannerCaptionText;
}

// What it answers about itself

int CZynVisualManager2022::GetWindowCornerPreference(CWnd* window)
{
    // In full colour the call skips the parent managers and goes to the root class by name, so
    // their answers don't count.
    return IsLowColor() ? Base::GetWindowCornerPreference(window)
                        : CZynVisualManager::GetWindowCornerPreference(window);
}

BOOL CZynVisualManager2022::IsModernMenuButtonLook()
{
    return !IsLowColor();
}

BOOL CZynVisualManager2022::UseClassicCustomizeLook()
{
    return IsLowColor();
}

BOOL CZynVisualManager2022::HasToolbarRoundedCorners(CZynToolBar*)
{
    return !IsLowColor();
}

BOOL CZynVisualManager2022::UseThemedComboDropDown(CWnd*)
{
    return !IsLowColor();
}

int CZynVisualManager2022::GetMenuTextExtraOffset()
{
    return IsLowColor() ? Base::GetMenuTextExtraOffset() : Scale(2);
}

CSize CZynVisualManager2022::GetRoundedCornerSize()
{
    // A size of zero means square corners, the answer in low colour. In full colour both sides are
    // scaled alike, which keeps the corner round.
    return IsLowColor() ? CSize(0, 0) : CSize(Scale(9), Scale(9));
}

CSize CZynVisualManager2022::GetButtonExtraPadding()
{
    return IsLowColor() ? CSize(0, 0) : CSize(Scale(3), 0);
}

int CZynVisualManager2022::GetEditorCurrentLineStyle(CZynEditCtrl* editor)
{
    constexpr int Bar = 3;
    return IsLowColor() ? Base::GetEditorCurrentLineStyle(editor) : Bar;
}

BOOL CZynVisualManager2022::UsePlannerModernHeader()
{
    // High contrast keeps the modern header even where low colour would turn it off.
    return !IsLowColor() || IsHighContrastMode();
}

BOOL CZynVisualManager2022::IsStatusBarColored()
{
    // Both conditions are needed: without a colour set for the status bar the base isn't even
    // asked.
    return m_clrStatusBarColor != None && Base::IsStatusBarColored();
}

COLORREF CZynVisualManager2022::GetDockingSplitterColor(CZynSlider* slider)
{
    if (IsLowColor())
        return Base::GetDockingSplitterColor(slider);
    return GetScheme() == DarkGray ? SystemInfo().m_clrBarFace : SystemInfo().m_clrBarLight;
}

COLORREF CZynVisualManager2022::GetFrameBackColor()
{
    // Three schemes give the frame the caption colour, so frame and caption look like one piece;
    // only Colorful keeps the inherited one.
    return GetScheme() == Colorful ? Base::GetFrameBackColor() : m_clrCaptionBar;
}

int CZynVisualManager2022::GetCaptionButtonGlyphStyle(int state, BOOL active, BOOL enabled)
{
    if (GetScheme() != White)
        return Base::GetCaptionButtonGlyphStyle(state, active, enabled);
    // Disabled is tested first, so a disabled button stays light grey in an active window too.
    return !enabled ? CZynGlyphImages::LightGray : active ? CZynGlyphImages::Base : CZynGlyphImages::Gray;
}

COLORREF CZynVisualManager2022::GetRibbonTabMarkColor(CZynRibbonTab* tab, BOOL active)
{
    // DarkGray alone has its own marks: the hot accent for the active tab and a light bar colour
    // for the hot one.
    if (IsLowColor() || GetScheme() != DarkGray)
        return Base::GetRibbonTabMarkColor(tab, active);
    return active ? m_clrAccentHot : SystemInfo().m_clrBarLight;
}

COLORREF CZynVisualManager2022::GetRibbonTabTextColor(CZynRibbonTab* tab)
{
    // Unlike in the parent class, a highlighted tab in White keeps its plain text, because hot
    // tabs already show a mark. Contextual tabs are still coloured, and a null tab gets the plain
    // colour.
    if (tab && tab->m_clrContext != None)
        return GetScheme() == DarkGray ? m_clrAccentHot : m_clrAccentText;
    return m_clrRibbonBottomLine;
}

// Check and radio boxes

COLORREF CZynVisualManager2022::GetCheckBoxFillColor(BOOL hot, int, BOOL, BOOL pressed)
{
    if (GetScheme() == Black)
        return pressed || hot ? m_clrHighlightDn : m_clrWindowBack;
    // Pressed goes before hot. The state and the enabled flag aren't used, so a checked box is
    // filled like an empty one.
    return pressed ? m_clrAccentActive : hot ? m_clrAccentHot : SystemInfo().m_clrBarHilite;
}

int CZynVisualManager2022::GetCheckGlyphVariant(BOOL hot, int state, BOOL enabled, BOOL pressed)
{
    const bool black = GetScheme() == Black;
    if (!enabled)
        return black ? CZynGlyphImages::DarkGray : CZynGlyphImages::LightGray;
    if (!hot && !pressed)
        return CZynGlyphImages::Base;
    // The glyph is chosen by the fill it will stand on, so the arguments are passed on unchanged.
    // Black always takes white, without asking for the fill.
    return black || Painter::IsDarkColor(GetCheckBoxFillColor(hot, state, enabled, pressed)) ? CZynGlyphImages::White
                                                                                             : CZynGlyphImages::Own;
}

COLORREF CZynVisualManager2022::GetCheckBoxBorderColor(BOOL hot, int, BOOL enabled, BOOL pressed)
{
    const CZynSystemInfo& info = SystemInfo();
    // Disabled is decided first, so neither the mouse nor a press changes the border of a disabled
    // box.
    if (!enabled)
        return info.m_clrBarShadow;
    if (GetScheme() == Black)
        return pressed ? info.m_clrBarText : info.m_clrBarDkShadow;
    // Outside Black the border changes as soon as the mouse is over the box; in Black it waits for
    // the press.
    return pressed || hot ? m_clrAccentText : info.m_clrBarDkShadow;
}

COLORREF CZynVisualManager2022::GetRadioDotColor(BOOL hot, BOOL enabled, BOOL pressed)
{
    const bool black = GetScheme() == Black;
    if (!enabled)
        return SystemInfo().m_clrBarShadow;
    // An idle dot has a fixed grey, light in Black and dark elsewhere, and doesn't depend on the
    // accent.
    if (!hot && !pressed)
        return black ? RGB(185, 185, 185) : RGB(90, 90, 90);
    // The dot stands on the same fill as a check box, so that colour decides between white and the
    // accent's text colour. The state passed is a fixed 1, which the fill doesn't read.
    return black || Painter::IsDarkColor(GetCheckBoxFillColor(hot, 1, enabled, pressed)) ? RGB(255, 255, 255)
                                                                                         : m_clrAccentText;
}
