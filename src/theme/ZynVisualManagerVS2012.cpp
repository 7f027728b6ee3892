// Colour schemes, accent colour and palette of the flat look.

#include "theme/ZynVisualManagerVS2012.h"

#include "bars/ZynStatusBar.h"
#include "core/WindowLists.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

// Turns two shared settings, a colour scheme and an accent colour, into the full palette of the
// flat look. The static setters store a choice and let the installed theme, if it belongs to this
// family, rebuild its colours and repaint; otherwise the next theme to be constructed starts from
// it. SetupColors lets the base class go first, derives the colours from the shared bar colours
// and the accent, and makes brushes and pens last, so a colour has to be final before that step.
// The getters answer from the finished palette, and several hand over to the base class in low
// colour.
IMPLEMENT_DYNCREATE(CZynVisualManagerVS2012, CZynVisualManagerVS2010)

namespace
{

// The theme number minus this gives the scheme: 16, 17 and 18 become Light 0, Dark 1 and Blue 2.
// The registrations below repeat the numbers as literals and have to move along with it.
constexpr int FirstNumber = 16; // of the three themes, in the order of the schemes

void ChooseScheme(int theme)
{
    CZynVisualManagerVS2012::SetColorScheme(theme - FirstNumber);
}

// Constructing these objects during static initialisation does the registering. RUNTIME_CLASS
// yields the address of static data, so that argument is valid in whatever order the source files
// are initialised.
ThemeRegistry light(16, RUNTIME_CLASS(CZynVisualManagerVS2012), &ChooseScheme);
ThemeRegistry dark(17, RUNTIME_CLASS(CZynVisualManagerVS2012), &ChooseScheme);
ThemeRegistry blue(18, RUNTIME_CLASS(CZynVisualManagerVS2012), &ChooseScheme);

}

int CZynVisualManagerVS2012::m_nColorScheme = Light;
int CZynVisualManagerVS2012::m_nAccentColorIndex = 0;
BOOL CZynVisualManagerVS2012::m_bAccentColorChosen = FALSE;
// Agrees with the index above: entry 0 of the table in GetAccentPaletteColor is this same colour.
COLORREF CZynVisualManagerVS2012::m_clrAccentColor = RGB(0, 122, 204);

// Virtual calls made from here end in this class, so a derived theme's SetupSchemeColors or
// GetStatusBarBackColor takes no part until the colours are set up again after its own constructor
// has begun.
CZynVisualManagerVS2012::CZynVisualManagerVS2012(BOOL temporary) : CZynVisualManagerVS2010(temporary)
{
    // A derived theme may have changed the scheme in use; this brings back what SetColorScheme was
    // last given.
    m_nColorScheme = m_nChosenScheme;
    // A custom accent has no table entry and the stored colour is its only copy, so it must not be
    // looked up. Other indexes are looked up afresh, which also fetches the current system accent
    // for SystemAccent.
    if (m_nAccentColorIndex != CustomAccent)
        m_clrAccentColor = GetAccentPaletteColor(m_nAccentColorIndex);
    // INT_MAX means that no index was set; the colour then keeps what the application put there.
    if (m_nStatusBarColorIndex != INT_MAX)
        m_clrStatusBarColor = GetAccentPaletteColor(m_nStatusBarColorIndex);
    m_bGradientTabs = FALSE;
    m_bJoinMenuToButton = TRUE;
    static const int metrics[11] = {4, 4, 4, 0, 0, 0, 0, 0, 12, 5, 4};
    std::copy(std::begin(metrics), std::end(metrics), m_nTasksPaneMetrics);
    CZynVisualManagerVS2012::SetupColors();
}

CZynVisualManagerVS2012::~CZynVisualManagerVS2012() = default;

// Settings that the family shares

void CZynVisualManagerVS2012::Reapply()
{
    // Another kind of theme, or none, may be installed. The cast then gives null and the new
    // settings wait in the static members for the next constructor.
    auto* theme = dynamic_cast<CZynVisualManagerVS2012*>(m_pInstance);
    if (!theme)
        return;
    // Colours first, repainting second: RDW_UPDATENOW makes the dialogs paint inside the next
    // call, with whatever brushes exist then. The call is virtual, so a derived theme rebuilds its
    // own palette.
    theme->SetupColors();
    RedrawDialogs(TRUE, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW | RDW_FRAME);
    WindowLists::InvalidateAll(); // frames paint later: another theme may follow at once
}

// The colours are computed from m_nColorScheme, while later constructors start from
// m_nChosenScheme, so both are written. UpdateBarColors uses the Light row for a number other than
// Dark or Blue.
void CZynVisualManagerVS2012::SetColorScheme(int scheme)
{
    m_nColorScheme = m_nChosenScheme = scheme;
    Reapply();
}

// Looks the colour up at once, so m_clrAccentColor is right even while no theme of this family is
// installed.
void CZynVisualManagerVS2012::SetAccentColorIndex(int index)
{
    m_bAccentColorChosen = TRUE;
    m_nAccentColorIndex = index;
    m_clrAccentColor = GetAccentPaletteColor(index);
    Reapply();
}

void CZynVisualManagerVS2012::SetCustomAccentColor(COLORREF color, BOOL adjustLightness)
{
    if (adjustLightness) {
        double hue, saturation, lightness;
        Painter::RGBToHSL(color, &hue, &saturation, &lightness);
        // Mind the order: RGBToHSL delivers saturation before lightness, HLSToRGB wants lightness
        // before saturation. Black, with lightness 0, is raised to 0.16, white drops from 1 to
        // 0.98, and a lightness of 0.4 stays as it is.
        color = Painter::HLSToRGB(hue, std::clamp(lightness, 0.16, 0.98), saturation);
    }
    m_clrAccentColor = color;
    // Has to be set before Reapply. If the index still said SystemAccent, SetupSchemeColors would
    // replace the custom colour with the system's.
    m_nAccentColorIndex = CustomAccent;
    m_bAccentColorChosen = TRUE;
    Reapply();
}

// Gives a colour for any int: 9 is the last entry, RGB(3, 131, 135), while 10 or -5 falls back to
// entry 0, as does SystemAccent when the system reports None.
COLORREF CZynVisualManagerVS2012::GetAccentPaletteColor(int index)
{
    static const COLORREF accents[] = {RGB(0, 122, 204), RGB(160, 80, 0),  RGB(51, 153, 51),  RGB(137, 164, 48),
                                       RGB(216, 0, 115), RGB(247, 99, 12), RGB(223, 76, 165), RGB(162, 0, 255),
                                       RGB(229, 20, 0),  RGB(3, 131, 135)};
    if (index == SystemAccent) {
        COLORREF system = SystemInfo().GetSystemAccentColor();
        return system == None ? accents[0] : system;
    }
    return accents[index >= 0 && index < int(std::size(accents)) ? index : 0];
}

// Palette

void CZynVisualManagerVS2012::SetBarColors(const BarColors& colors)
{
    // SetupSchemeColors reads these fields back, so they must be filled for the scheme in use
    // before it runs. The window colour depends on the text: dark text keeps the system's window
    // colour, light text gets the face darkened by 0.1.
    CZynSystemInfo& info = SystemInfo();
    info.m_clrBarFace = colors.face;
    info.m_clrBarText = colors.text;
    info.m_clrBarShadow = colors.shadow;
    info.m_clrBarHilite = colors.highlight;
    info.m_clrBarDkShadow = colors.darkShadow;
    info.m_clrBarLight = colors.light;
    // What is drawn on it is drawn in the bars' text colour.
    info.m_clrBarWindow = Painter::IsDarkColor(colors.text) ? info.m_clrWindow : Painter::DarkerColor(colors.face, 0.1);
    Renew(info.m_brBarFace, colors.face);
}

void CZynVisualManagerVS2012::UpdateBarColors()
{
    // Rows follow the values of ColorScheme, columns the fields of BarColors.
    static const BarColors schemes[] = {
        {RGB(239, 239, 242), RGB(30, 30, 30), RGB(204, 206, 219), RGB(255, 255, 255), RGB(162, 164, 165),
         RGB(254, 254, 254)},
        {RGB(45, 45, 48), RGB(241, 241, 241), RGB(120, 120, 120), RGB(104, 104, 104), RGB(190, 190, 190),
         RGB(90, 90, 90)},
        {RGB(214, 219, 233), RGB(27, 41, 62), RGB(190, 195, 203), RGB(255, 255, 255), RGB(133, 145, 162),
         RGB(241, 243, 248)},
    };
    // The same test as in SetupColors. The two have to agree, or the palette would mix the base
    // class's colours with those of a scheme.
    if (IsLowColor())
        Base::UpdateBarColors();
    else
        SetBarColors(schemes[m_nColorScheme == Dark || m_nColorScheme == Blue ? m_nColorScheme : Light]);
}

void CZynVisualManagerVS2012::SetupColors()
{
    Base::SetupColors();
    if (IsLowColor())
        return;
    SetupSchemeColors();
    KeepDisabledTextReadable();
    // Taken over after the scheme step, so a value that SetupSchemeColors gives to m_clrBarBack or
    // m_clrPaletteGutter is replaced here.
    m_clrBarBack = m_clrPaletteGutter = m_clrMenuBack;
    m_dblImageFade = m_nColorScheme == Dark ? 1.1 : 0.8;

    // The brushes are references, so Renew works on the members themselves; the colours are copies
    // taken now, which is why they must be final by this point.
    const struct {
        CBrush& brush;
        COLORREF color;
    } brushes[] = {{m_brAccent, m_clrAccentColor},
                   {m_brWindowBack, m_clrWindowBack},
                   {m_brDialogBack, m_clrPaneBack},
                   {m_brEditBack, m_clrEditBack},
                   {m_brEditDisabledBack, m_clrEditDisabledBack},
                   {m_brHighlight, m_clrHighlight},
                   {m_brHighlightDn, m_clrHighlightDn},
                   {m_brHighlightChecked, m_clrHighlightChecked},
                   {m_brMenuBack, m_clrMenuBack},
                   {m_brBarBack, m_clrBarBack},
                   {m_brMenuJunction, m_clrMenuBack},
                   {m_brPaletteGutter, m_clrPaletteGutter},
                   {m_brLightFace, m_clrTabBack},
                   {m_brFloatBorder, SystemInfo().m_clrBarFace},
                   {m_brBarFace, SystemInfo().m_clrBarFace},
                   {m_brToolbarLight, m_clrToolbarLight},
                   {m_brMenuButtonBack, SystemInfo().m_clrBarLight},
                   {m_brMenuButtonPressed, SystemInfo().m_clrBarLight},
                   {m_brHeaderFace, m_clrHeaderFace},
                   {m_brFrameBack, GetStatusBarBackColor()},
                   {m_brFrameDark, SystemInfo().m_clrBarFace},
                   {m_brFrameDither, m_clrTabStripBorder},
                   {m_brBarShadow, m_clrCaptionBarBack},
                   {m_brPlannerToday, m_clrEditorSelection[0]},
                   {m_brPlannerTodayBack, m_clrEditorSelection[2]}};
    for (const auto& entry : brushes)
        Renew(entry.brush, entry.color);
    Renew(m_penSeparator, m_clrSeparator);
    Renew(m_penHighlightBorder, m_clrHighlightBorder);
    Renew(m_penToolbarEdge, m_clrToolbarEdge);

    // Two dots in each square of four pixels, in the text colour of the device context.
    const WORD rows[] = {0x70, 0xF0, 0xD0, 0xF0};
    // Each row uses the upper four bits of its low byte: 0x70 is 0111, 0xF0 is 1111 and 0xD0 is
    // 1101. A monochrome pattern brush paints zero bits in the text colour, so the dots fall on
    // column 0 of row 0 and column 2 of row 2.
    CBitmap dots;
    dots.CreateBitmap(4, 4, 1, 1, rows);
    // The old handles have to go before new ones are attached, or a brush would leak with each
    // change of colours.
    m_brGripperHorz.DeleteObject();
    m_brGripperVert.DeleteObject();
    // A pattern brush does not need its bitmap after creation, so the local one may end with this
    // method.
    m_brGripperHorz.CreatePatternBrush(&dots);
    m_brGripperVert.CreatePatternBrush(&dots);

    // Only the installed theme may colour the frame of a real window; another instance stops here
    // with its palette complete.
    if (m_pInstance != this)
        return;
    // GetFocus gives null when no window of the calling thread has the focus. The main window is
    // used then, and it may be missing too.
    CWnd* focus = CWnd::GetFocus();
    CWnd* window = focus ? focus->GetTopLevelParent() : AfxGetMainWnd();
    if (window && window->GetSafeHwnd())
        ApplyDwmFrameColors(window);
}

// Unless light and dark grounds meet in one scheme.
void CZynVisualManagerVS2012::KeepDisabledTextReadable()
{
    const COLORREF grounds[] = {SystemInfo().m_clrBarFace, m_clrMenuBack, m_clrWindowBack, m_clrPaneBack};
    // Each pass starts from the result of the one before and adjusts it for one ground, so a later
    // pass may spoil an earlier one.
    COLORREF text = m_clrTextDisabled;
    for (const COLORREF ground : grounds)
        text = ReadableColor(text, ground, DisabledContrast);
    // Hence the final colour is tested against all grounds once more. If one still falls short,
    // m_clrTextDisabled keeps the value from SetupSchemeColors.
    if (std::ranges::all_of(grounds, [=](COLORREF ground) { return GetContrast(text, ground) >= DisabledContrast; }))
        m_clrTextDisabled = text;
}

// White has to pass both tests, a dark ground and enough contrast. A white ground, for instance,
// gives RGB(10, 10, 10).
COLORREF CZynVisualManagerVS2012::GetTextOnStrong(COLORREF ground)
{
    constexpr COLORREF white = RGB(255, 255, 255), black = RGB(10, 10, 10);
    constexpr double LeastContrast = 3; // less than other texts need, since such grounds are made for white
    return Painter::IsDarkColor(ground) && GetContrast(white, ground) >= LeastContrast ? white : black;
}

// Both flags depend on the accent alone, so this has to run after each change of it and before the
// shades are derived. A brightness of 69 counts as very dark, 70 does not.
void CZynVisualManagerVS2012::UpdateAccentKind()
{
    m_bAccentLight = !Painter::IsDarkColor(m_clrAccentColor);
    m_bAccentVeryDark = Painter::ColorBrightness(m_clrAccentColor) < 70;
}

// Order matters here: the accent, its shades, the scheme's own colours, and then those that copy
// earlier ones, such as m_clrFrameBorder, which repeats m_clrMenuBorder.
void CZynVisualManagerVS2012::SetupSchemeColors()
{
    const CZynSystemInfo& info = SystemInfo();
    const COLORREF face = info.m_clrBarFace, text = info.m_clrBarText, shadow = info.m_clrBarShadow;
    const COLORREF highlight = info.m_clrBarHilite, darkShadow = info.m_clrBarDkShadow, light = info.m_clrBarLight;
    const bool dark = m_nColorScheme == Dark, blue = m_nColorScheme == Blue;

    // The system's accent may change while the program runs, so it is read again on each setup.
    // While the bit depth is 0, or when the system reports None, the former accent stays.
    if (m_nAccentColorIndex == SystemAccent) {
        if (COLORREF system = info.m_nBitsPerPixel ? SystemInfo().GetSystemAccentColor() : None; system != None)
            m_clrAccentColor = system;
    }
    UpdateAccentKind();
    const COLORREF accent = m_clrAccentColor;
    // A light accent is darkened in every scheme. Its text shade is darkened by 0.5 to stand out,
    // but by just 0.1 in Dark unless the accent is very light.
    if (m_bAccentLight) {
        m_clrAccentHot = Painter::DarkerColor(accent, 0.1);
        m_clrAccentActive = Painter::DarkerColor(accent, 0.05);
        m_clrAccentText = Painter::DarkerColor(accent, dark && !Painter::IsVeryLightColor(accent) ? 0.1 : 0.5);
    } else if (m_bAccentVeryDark && dark) {
        m_clrAccentHot = Painter::SetColorLightness(accent, 0.5);
        m_clrAccentActive = Painter::SetColorLightness(accent, 0.6);
        m_clrAccentText = Painter::SetColorLightness(accent, 0.7);
    } else if (m_bAccentVeryDark) {
        m_clrAccentHot = Painter::LighterColor(accent, 0.5);
        m_clrAccentActive = Painter::LighterColor(accent, 0.8);
        m_clrAccentText = Painter::LighterColor(accent, 0.3);
    } else {
        // The schemes mirror each other: what is scaled above 100 percent in light ones is scaled
        // below it in Dark, and the other way round for the text shade.
        m_clrAccentHot = Painter::ScaleColorPercent(accent, dark ? 75 : 140);
        m_clrAccentActive = Painter::ScaleColorPercent(accent, dark ? 85 : 115);
        m_clrAccentText = Painter::ScaleColorPercent(accent, dark ? 140 : 75);
    }

    m_clrGripperDots = m_clrGripper = dark ? RGB(90, 91, 93) : RGB(70, 70, 74);
    m_clrGripperBack = face;
    m_clrTextDisabled = dark ? shadow : darkShadow;
    m_clrPromptText = dark ? Painter::DarkerColor(text, 0.35) : Painter::LighterColor(info.m_clrWindowText, 0.45);
    m_clrTabLineActive = m_clrAccentText;
    m_clrBarBorderBlue = blue ? RGB(220, 224, 236) : None;

    // Highlights in Blue are fixed and do not follow the accent, which still shows in
    // m_clrFrameBack, the focus border and the links.
    if (blue) {
        m_clrHighlight = m_clrMenuItemHighlight = m_clrHotLight = m_clrHotDark = RGB(255, 240, 208);
        m_clrMenuHighlightLight = m_clrMenuHighlightLighter = m_clrMenuHighlightDark = m_clrHighlight;
        m_clrHighlightDn = m_clrHighlightChecked = m_clrPressedLight = m_clrPressedDark = RGB(255, 232, 166);
        m_clrHighlightBorder = m_clrHotButtonBorder = RGB(229, 195, 101);
        m_clrMenuBack = RGB(208, 215, 236);
        m_clrHeaderFace = m_clrPaneFace = RGB(233, 236, 238);
        m_clrMenuBorder = RGB(155, 167, 183);
        m_clrControlBorder = darkShadow;
        m_clrWindowBack = RGB(255, 255, 255);
        m_clrPaneBack = Painter::LighterColor(face, 0.06);
        // The caption gradient colours are read here, not set, so they must be in place before
        // this method runs.
        m_clrTabLine = m_clrPaneCaption = m_clrCaptionBarLight = m_clrCaptionGradientLight;
        m_clrCaptionBarDark = m_clrCaptionGradientDark;
        m_clrPaneCaptionText = RGB(255, 255, 255);
    } else {
        m_clrHighlight = m_clrHighlightBorder = dark ? Painter::DarkerColor(light, 0.1) : light;
        m_clrMenuItemHighlight = dark ? RGB(51, 51, 52) : RGB(248, 249, 250);
        m_clrHotLight = m_clrHotDark = highlight;
        m_clrHighlightDn = m_clrPressedLight = m_clrPressedDark = accent;
        m_clrHotButtonBorder = m_clrMenuHighlightDark = accent;
        m_clrHighlightChecked = face;
        m_clrMenuBack = dark ? RGB(27, 27, 27) : RGB(231, 232, 236);
        m_clrHeaderFace = m_clrPaneFace = light;
        m_clrMenuBorder = dark ? Painter::LighterColor(face, 0.2) : shadow;
        m_clrControlBorder = dark ? Painter::LighterColor(face, 0.5) : Painter::DarkerColor(face, 0.09);
        m_clrWindowBack = dark ? Painter::DarkerColor(face, 0.1) : Painter::LighterColor(face, 0.028);
        m_clrPaneBack = dark ? Painter::LighterColor(face, 0.2) : face;
        m_clrTabLine = dark ? light : shadow;
        m_clrCaptionBarLight = m_clrCaptionBarDark = shadow;
        m_clrPaneCaption = face;
        m_clrPaneCaptionText = text;
    }

    // What the shaded looks fill with gradients is flat.
    for (COLORREF* color :
         {&m_clrToolbarLight, &m_clrToolbarDark, &m_clrToolbarDarkShade, &m_clrVertToolbarLight, &m_clrVertToolbarDark,
          &m_clrDockLight, &m_clrDockDark, &m_clrCustomizeLight, &m_clrCustomizeDark, &m_clrTabBack,
          &m_clrComboButtonFace, &m_clrEditDisabledBack, &m_clrSmallCaptionButton, &m_clrPlannerHighlight})
        *color = face;
    for (COLORREF* color : {&m_clrSeparator, &m_clrPaneBorder, &m_clrBarBackEdge, &m_clrToolbarEdge, &m_clrTaskBorder,
                            &m_clrSmallCaptionButtonBorder, &m_clrPlannerLine})
        *color = shadow;
    m_clrImageBack = highlight;
    m_clrEditBack = dark ? Painter::LighterColor(face, 0.15) : light;
    m_clrInactiveTabText = text;
    m_clrStatusText = None;
    SetupSelectionColors();

    SetGlyphColors(dark ? RGB(153, 153, 153) : RGB(113, 113, 113), m_bAccentLight ? m_clrAccentText : accent);
    m_clrHighlightText = text;
    // Picks the text for m_clrHighlightDn. Outside Dark the smallest channel decides: accent
    // RGB(0, 122, 204) has 0, which is at most 128, and gets the bars' highlight colour, while
    // Blue's RGB(255, 232, 166) has 166 and keeps the bar text.
    if (dark && m_bAccentLight)
        m_clrHighlightText = RGB(10, 10, 10);
    else if (!dark &&
             std::min({GetRValue(m_clrHighlightDn), GetGValue(m_clrHighlightDn), GetBValue(m_clrHighlightDn)}) <= 128)
        m_clrHighlightText = highlight;

    m_clrActiveGround = blue ? m_clrHighlightDn : accent;
    m_clrActiveGroundText = blue ? text : GetHighlightTextOnAccent();
    m_clrCaptionBar = face;
    m_clrCaptionText = text;
    m_clrCaptionTextInactive = darkShadow;
    m_clrFrameBorder = m_clrMenuBorder;
    m_clrFocusBorder = m_bAccentLight ? m_clrAccentText : accent;
    m_clrMdiTabActive = blue ? Painter::SetColorLightness(m_clrHighlight, 0.97) : m_clrHighlight;
    m_clrMdiTabActiveFocused = m_clrHighlightDn;
    m_clrTaskTextHot = m_clrAccentText;
    m_clrTabStripBorder = blue ? RGB(41, 58, 86) : m_clrTabLine;
    m_clrScrollThumb = shadow;
    m_clrScrollThumbHot = darkShadow;
    m_clrScrollThumbPressed = m_clrPromptText;
    m_clrFrameBack = accent;
    m_clrRibbonBottomLine = text;
    m_clrControlFace = face;
    // Asks the virtual IsDarkTheme instead of the local flag, so a derived theme that calls itself
    // dark without the Dark scheme gets the dark choice here.
    m_clrCaptionBarBack = IsDarkTheme() ? light : Painter::DarkerColor(face, blue ? 0.1 : 0.05);
    m_clrShortcutBarFrame = dark ? Painter::LighterColor(face, 0.3) : Painter::DarkerColor(face, 0.08);
}

void CZynVisualManagerVS2012::SetGlyphColors(COLORREF gray, COLORREF own)
{
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::Base, RGB(113, 113, 113));
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::Gray, gray);
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::Own, own);
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::White, RGB(255, 255, 255));
}

// Of the editor, the grid and the planner.
void CZynVisualManagerVS2012::SetupSelectionColors()
{
    const CZynSystemInfo& info = SystemInfo();
    const COLORREF accent = m_clrAccentColor, onAccent = RGB(10, 10, 10);
    const auto textOn = [&](COLORREF back) {
        return Painter::IsDarkColor(back) ? info.m_clrBarHilite : info.m_clrBarText;
    };
    // Two pairs of ground and text: entries 0 and 1, then 2 and 3. SetupColors makes the planner's
    // brushes from the two grounds.
    COLORREF(&selection)[4] = m_clrEditorSelection;
    if (IsDarkTheme()) {
        selection[0] = m_bAccentLight ? Painter::SetColorLightness(accent, 0.2) : m_clrAccentHot;
        selection[1] = RGB(218, 218, 218);
        selection[2] = info.m_clrBarLight;
        selection[3] = info.m_clrBarText;
    } else {
        selection[0] = Painter::SetColorLightness(accent, 0.87);
        selection[1] = m_bAccentLight ? onAccent : textOn(selection[0]);
        selection[2] = Painter::SetColorLightness(accent, 0.95);
        selection[3] = textOn(selection[2]);
    }
    m_clrGridHighlight = m_clrCaptionGradientDark;
    m_clrPlannerSelectionFill = m_clrPlannerMarkerBorder = accent;
    m_clrPlannerSelectionBorder = m_clrAccentText;
    m_clrPlannerMarker = m_clrAccentHot;
}

// Status bar

COLORREF CZynVisualManagerVS2012::GetStatusBarBackColor()
{
    return m_clrStatusBarColor == None ? m_clrFrameBack : m_clrStatusBarColor;
}

BOOL CZynVisualManagerVS2012::IsStatusBarColored()
{
    // In full colour the answer is yes whatever the setting, because the accent fills in; in low
    // colour it takes a colour set by the application.
    return !IsLowColor() || m_clrStatusBarColor != None;
}

BOOL CZynVisualManagerVS2012::IsFrameLinkedToStatusBar()
{
    // Unlinked in one case: the bar is coloured, shows the accent because no colour was set, and
    // that accent is light.
    return !(IsStatusBarColored() && m_clrStatusBarColor == None && m_bAccentLight);
}

void CZynVisualManagerVS2012::RefreshStatusBar()
{
    // The brush comes first, as RedrawStatusBar paints at once. m_nStatusBarColorIndex is not
    // looked at here; the constructor is what turns it into a colour.
    Renew(m_brFrameBack, GetStatusBarBackColor());
    RedrawStatusBar();
}

void CZynVisualManagerVS2012::RedrawStatusBar()
{
    CWnd* main = AfxGetMainWnd();
    // TRUE limits the search to permanent CWnd objects, so a bar without one of its own is not
    // found.
    CWnd* bar = main && main->GetSafeHwnd() ? main->GetDescendantWindow(AFX_IDW_STATUS_BAR, TRUE) : nullptr;
    if (!bar || !bar->IsWindowVisible() || !(IsOfClass(bar, "CZynStatusBar") || IsOfClass(bar, "CZynRibbonStatusBar")))
        return;
    bar->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
    // RDW_FRAME works only together with RDW_INVALIDATE; the two bring the frame's non-client area
    // up to date along with the bar.
    main->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW | RDW_FRAME);
}

// What it answers about itself

BOOL CZynVisualManagerVS2012::IsDarkCaption()
{
    return IsLowColor() ? Base::IsDarkCaption() : m_nColorScheme == Dark;
}

BOOL CZynVisualManagerVS2012::IsSystemLookFor(int kind)
{
    // Decided before the low colour test, so the base class is not asked about 0.
    if (kind == 0)
        return FALSE;
    if (IsLowColor())
        return Base::IsSystemLookFor(kind);
    // Kind 16 also counts in Blue; another kind, 4 for example, counts in Dark alone.
    return kind == 16 ? m_nColorScheme != Light : m_nColorScheme == Dark;
}

BOOL CZynVisualManagerVS2012::IsOwnerDrawnFrame()
{
    return !SystemInfo().m_bRemoteSession && !IsLowColor();
}

BOOL CZynVisualManagerVS2012::UseThemedIcons()
{
    return m_bThemedIcons && SystemInfo().m_nBitsPerPixel > 8 && !SystemInfo().m_bHighContrast;
}

BOOL CZynVisualManagerVS2012::IsSystemAccentColorUsed()
{
    return !IsLowColor() && m_nAccentColorIndex == SystemAccent;
}

COLORREF CZynVisualManagerVS2012::GetAccentColor()
{
    return IsLowColor() ? Base::GetAccentColor() : m_clrAccentColor;
}

COLORREF CZynVisualManagerVS2012::GetAccentColorForBackground(COLORREF background)
{
    if (IsLowColor())
        return Base::GetAccentColorForBackground(background);
    // On a dark ground the trouble is a very dark accent, on a light ground a light one. In both
    // cases m_clrAccentText, which is shifted away from the ground, replaces it. The background
    // passed in is not used in full colour.
    if (m_nColorScheme == Dark)
        return m_bAccentVeryDark ? m_clrAccentText : m_clrAccentColor;
    return !IsDarkTheme() && m_bAccentLight ? m_clrAccentText : m_clrAccentColor;
}

COLORREF CZynVisualManagerVS2012::GetControlAccentColor(CWnd* control)
{
    // A null control or one without a window counts as enabled and gets the grey.
    if (IsLowColor() || (control && control->GetSafeHwnd() && !control->IsWindowEnabled()))
        return UnsetColor;
    return IsDarkTheme() ? RGB(144, 144, 144) : RGB(90, 90, 90);
}

COLORREF CZynVisualManagerVS2012::GetBarFaceColor()
{
    return SystemInfo().m_clrBarFace;
}

COLORREF CZynVisualManagerVS2012::GetDisabledTextColor()
{
    return IsLowColor() ? Base::GetDisabledTextColor() : m_clrTextDisabled;
}

COLORREF CZynVisualManagerVS2012::GetToolbarDisabledTextColor()
{
    return IsLowColor() ? Base::GetToolbarDisabledTextColor() : m_clrTextDisabled;
}

COLORREF CZynVisualManagerVS2012::GetPromptTextColor()
{
    return IsLowColor() ? Base::GetPromptTextColor() : m_clrPromptText;
}

COLORREF CZynVisualManagerVS2012::GetWindowBackColor()
{
    return IsLowColor() ? SystemInfo().m_clrBarWindow : m_clrWindowBack;
}

COLORREF CZynVisualManagerVS2012::GetWindowTextColor()
{
    return IsLowColor() ? Base::GetWindowTextColor() : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::GetHeadingTextColor()
{
    return IsLowColor() ? Base::GetHeadingTextColor() : m_clrAccentText;
}

COLORREF CZynVisualManagerVS2012::GetLinkColor()
{
    return IsLowColor() ? Base::GetLinkColor() : m_clrAccentText;
}
