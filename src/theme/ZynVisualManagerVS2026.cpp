// The colour pairs, and what follows from them.

#include "theme/ZynVisualManagerVS2026.h"

#include "core/ZynValueScope.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

IMPLEMENT_DYNCREATE(CZynVisualManagerVS2026, CZynVisualManager2022)

namespace
{

// Theme numbers run on from here by pair index: 43 is the first pair, 49 is index 6, and 56 is
// CustomPair.
constexpr int FirstTheme = 43;

// The row number is the accent index, so the order matters: DarkAccent and SpicyRedAccent in the
// header must go on pointing at rows 1 and 6. A missing row would be filled with zeros and give a
// black pair, while one too many doesn't compile. CustomPair has no row.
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

// Guards the table. CustomPair equals AccentCount and so fails here; callers test for it
// themselves.
bool IsNamed(int index)
{
    return index >= 0 && index < CZynVisualManagerVS2026::AccentCount;
}

// An index that is neither custom nor in the table, such as -1, yields None, and SetupSchemeColors
// then leaves the accent to the base.
COLORREF PairAccent(int index)
{
    return index == CZynVisualManagerVS2026::CustomPair ? CZynVisualManagerVS2026::m_clrCustomAccent
           : IsNamed(index)                             ? Pairs[index].accent
                                                        : None;
}

// The themes share one class, so the theme number is what tells the pairs apart. Theme 49 gives 49
// - 43 = 6, Spicy Red.
void ChoosePair(int theme)
{
    CZynVisualManagerVS2026::SetAccentIndex(theme - FirstTheme);
}

// A static object whose constructor runs at program start and registers the themes. The loop
// includes CustomPair, which makes 14 entries for 13 table rows.
const struct Registration {
    Registration()
    {
        for (int index = 0; index <= CZynVisualManagerVS2026::CustomPair; index++)
            ThemeRegistry(FirstTheme + index, RUNTIME_CLASS(CZynVisualManagerVS2026), &ChoosePair);
    }
} registration;

}

// Shared by the instances, so a choice outlives the manager that is installed at the time. It
// starts with the Light pair.
int CZynVisualManagerVS2026::m_nAccentIndex = 0;

CZynVisualManagerVS2026::CZynVisualManagerVS2026(BOOL temporary) : CZynVisualManager2022(temporary)
{
    // While the base constructor runs, virtual calls don't reach the overrides of this class.
    // Setting up the colours from here lets them take part.
    CZynVisualManagerVS2026::SetupColors();
}

// The index is stored before the scheme is chosen, because IsDarkBackground reads it. It isn't
// checked: one without a pair has no background and leads to the White scheme. For CustomPair the
// scheme follows the custom background as it is at this moment, so changing that colour later
// needs another call.
void CZynVisualManagerVS2026::SetAccentIndex(int index)
{
    m_nAccentIndex = index;
    SetScheme(IsDarkBackground() ? Black : White);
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
    // None is not a colour to measure. Without a pair the background counts as light.
    return background != None && Painter::IsDarkColor(background);
}

// Choosing the system's accent doesn't count as a choice here, so the pair's accent replaces it.
bool CZynVisualManagerVS2026::HasChosenAccent()
{
    return m_bAccentColorChosen && m_nAccentColorIndex != SystemAccent;
}

BOOL CZynVisualManagerVS2026::IsDarkTheme()
{
    return IsDarkBackground();
}

COLORREF CZynVisualManagerVS2026::GetAccentColor()
{
    return IsLowColor() ? Base::GetAccentColor() : m_clrAccentColor;
}

// In many colours a pair's accent stands in for the system's, so the answer there is FALSE
// whatever index is stored.
BOOL CZynVisualManagerVS2026::IsSystemAccentColorUsed()
{
    return IsLowColor() && Base::IsSystemAccentColorUsed();
}

void CZynVisualManagerVS2026::UpdateBarColors()
{
    Base::UpdateBarColors();
    // Follows the base call, which would otherwise overwrite it. Dark backgrounds keep the text
    // colour that the base set.
    if (!IsLowColor() && !IsDarkBackground())
        SystemInfo().m_clrBarText = RGB(32, 32, 32);
}

void CZynVisualManagerVS2026::SetupSchemeColors()
{
    // An accent colour that the application chose goes before the pair's. The pair's own isn't kept as a choice, so
    // that the next theme has its own again.
    const COLORREF accent = PairAccent(m_nAccentIndex);
    if (!HasChosenAccent() && accent != None) {
        m_clrAccentColor = accent;
        // Makes the base work from m_clrAccentColor as set above while it derives its own colours.
        // The old index returns at the end of this block, so the object needs its name: an unnamed
        // one would restore it before the base call.
        CZynValueScope<int> fixed(m_nAccentColorIndex, int(CustomAccent));
        Base::SetupSchemeColors();
    } else {
        Base::SetupSchemeColors();
    }

    // Without a pair the colours below are derived from the bar face, and the light branch is
    // taken.
    const COLORREF background = GetBackgroundColor() == None ? SystemInfo().m_clrBarFace : GetBackgroundColor();
    m_clrRibbonBackActive = None;
    // Has to come between the base's setup, whose values it replaces or builds on, and the
    // assignments below, which copy members that both branches set.
    if (IsDarkBackground())
        SetupDarkColors(background);
    else
        SetupLightColors(background);

    m_clrBarCaptionInactive = m_clrPaneBack = m_clrBarCaptionActive;
    m_clrTabTextActive = m_clrTabTextActiveInBar = m_clrBarCaptionTextActive;
    m_clrTabText = m_clrTabTextInBar = m_clrCaptionTextInactive = m_clrBarCaptionTextInactive;
    m_clrDockLight = m_clrDockDark = m_clrControlFace = m_clrCaptionBar = background;
    // The brush is made from the colour and doesn't follow it by itself, so it is renewed after
    // the change.
    Renew(m_brCaptionBar, m_clrCaptionBar);
    m_clrToolbarLight = m_clrTabBack = m_clrRibbonCategoryFace = m_clrToolbarDark;
    // Sets the tab area off from the toolbar colour: towards white on a dark background, towards
    // black on a light one, where a much smaller step is used.
    m_clrTabAreaInBar = IsDarkBackground() ? Painter::LighterColor(m_clrToolbarDark, 0.4, TRUE)
                                           : Painter::DarkerColor(m_clrToolbarDark, 0.05, TRUE);
    m_clrStatusText = RGB(255, 255, 255);
    m_bRedCloseButton = FALSE;
    m_clrRibbonCategoryBorder = m_clrBarBorderBlue;
    // The Dark pair keeps the palette icon border that the base's setup left.
    if (m_nAccentIndex != DarkAccent)
        m_clrPaletteIconBorder = m_clrBarBorderBlue;
    m_clrCheckedButtonBorder = m_clrTabLineActive;
    m_clrShortcutBarFrame = m_clrButtonPressed;
    m_clrActiveGround = m_clrButtonChecked;
}

void CZynVisualManagerVS2026::SetupLightColors(COLORREF background)
{
    const CZynSystemInfo& info = SystemInfo();
    // Later lines derive the window background from this and may limit the toolbar colour by it,
    // so it comes first.
    m_clrBarCaptionActive = Painter::SetColorLightness(background, 0.97);
    const bool veryLight = Painter::IsVeryLightColor(background);
    // A background that is already very light is moved by 0.04 rather than 0.1.
    m_clrToolbarDark = Painter::LighterColor(background, veryLight ? 0.04 : 0.1);
    // Keeps a custom toolbar colour from being brighter than the active caption: if it is, it
    // becomes the caption colour darkened by 0.02. The named pairs aren't checked. This has to
    // precede the lines that build on m_clrToolbarDark.
    if (m_nAccentIndex == CustomPair && !veryLight &&
        Painter::ColorBrightness(m_clrToolbarDark) > Painter::ColorBrightness(m_clrBarCaptionActive))
        m_clrToolbarDark = Painter::DarkerColor(m_clrBarCaptionActive, 0.02);
    m_clrBarBorderBlue = m_clrPushButtonBorder = Painter::DarkerColor(background, 0.075);
    m_clrToolbarEditBorderDisabled = m_clrControlBorder = Painter::DarkerColor(m_clrToolbarDark, 0.085);
    m_clrBarCaptionTextActive = RGB(33, 33, 33);
    m_clrBarCaptionTextInactive = RGB(90, 90, 90);
    m_clrFrameBack = Painter::DarkerColor(Painter::InterpolateColor(RGB(65, 65, 65), background, 0.5), 0.3);
    // The three button states differ by small steps from the background: 0.045 for hot, 0.03 for
    // pressed and 0.05 for checked. A pressed button is thus lighter than a hot one.
    m_clrButtonHot = m_clrMdiTabActive = Painter::DarkerColor(background, 0.045);
    m_clrButtonPressed = m_clrMdiTabActiveFocused = Painter::DarkerColor(background, 0.03);
    m_clrButtonChecked = m_clrBarBackEdge = Painter::DarkerColor(background, 0.05);
    m_clrWindowBack = m_clrToolbarComboButton = Painter::LighterColor(m_clrBarCaptionActive, 0.02);
    m_clrToolbarComboButtonHot = Painter::DarkerColor(m_clrToolbarComboButton, 0.01);
    m_clrToolbarEditReadOnly = m_clrCaptionBarBack = m_clrPushButtonFace = m_clrToolbarDark;
    m_clrSeparator = Painter::LighterColor(info.m_clrBarDkShadow, 0.1);
    // With m_bAccentLight set, the accent itself isn't used for these lines on the light
    // background; m_clrAccentText takes its place.
    m_clrTabLineActive = m_clrFocusBorder = m_bAccentLight ? m_clrAccentText : m_clrAccentColor;
    m_clrTabLine = Painter::DarkerColor(background, 0.2);
    m_clrScrollBarBack = RGB(252, 252, 252);
    m_clrGripperDots = Painter::SetColorLightness(background, 0.3);
    m_clrEditorSelection[0] = RGB(153, 201, 239);
    m_clrEditorSelection[2] = RGB(229, 235, 241);
    m_clrEditorSelection[1] = m_clrEditorSelection[3] = RGB(15, 2, 25);
}

void CZynVisualManagerVS2026::SetupDarkColors(COLORREF background)
{
    const CZynSystemInfo& info = SystemInfo();
    m_clrBarCaptionActive = Painter::InterpolateColor(RGB(40, 40, 40), background, 0.2);
    // The Dark pair has fixed greys instead of shades of its background. This branch doesn't set
    // the MDI tab colours, m_clrCaptionBarBack or m_clrControlBorder, so these keep the base's
    // values.
    if (m_nAccentIndex == DarkAccent) {
        m_clrToolbarDark = RGB(38, 38, 38);
        m_clrBarBorderBlue = RGB(14, 14, 14);
        m_clrButtonHot = m_clrPushButtonBorder = m_clrBarBackEdge = RGB(58, 58, 58);
        m_clrButtonPressed = RGB(32, 32, 32);
        m_clrButtonChecked = m_clrHighlightChecked;
        m_clrTabLine = info.m_clrBarShadow;
        m_clrToolbarComboButton = m_clrToolbarEditReadOnly = m_clrPushButtonFace = RGB(51, 51, 51);
        m_clrToolbarComboButtonHot = RGB(56, 56, 56);
        m_clrFrameBack = RGB(20, 20, 20);
    } else {
        const bool red = m_nAccentIndex == SpicyRedAccent;
        // Replaced at once for Spicy Red, which has a fixed colour. For the others it holds unless
        // it is less bright than the active caption; then the background darkened by 0.35 is used.
        m_clrToolbarDark = Painter::SetColorLightness(background, 0.122);
        if (red)
            m_clrToolbarDark = RGB(74, 9, 13);
        else if (Painter::ColorBrightness(m_clrToolbarDark) < Painter::ColorBrightness(m_clrBarCaptionActive))
            m_clrToolbarDark = Painter::DarkerColor(background, 0.35);
        m_clrBarBorderBlue = Painter::SetColorLightness(background, 0.15);
        m_clrButtonHot = m_clrMdiTabActive = Painter::LighterColor(background, 0.3);
        // Derived from the hot colour, not from the background, so a change to the 0.3 above moves
        // the pressed colour along with it.
        m_clrButtonPressed = m_clrMdiTabActiveFocused = Painter::DarkerColor(m_clrButtonHot, 0.1);
        m_clrButtonChecked = Painter::LighterColor(background, 0.1);
        m_clrTabLine = Painter::LighterColor(background, 0.7);
        m_clrToolbarEditReadOnly = Painter::LighterColor(m_clrToolbarDark, 0.4);
        m_clrToolbarComboButton = red ? RGB(85, 23, 27) : m_clrToolbarEditReadOnly;
        // Builds on the line before, so for Spicy Red it is a lighter shade of the fixed RGB(85,
        // 23, 27).
        m_clrToolbarComboButtonHot = Painter::LighterColor(m_clrToolbarComboButton, 0.2);
        m_clrFrameBack = m_clrCaptionBarBack = m_clrToolbarDark;
        m_clrPushButtonFace = Painter::LighterColor(m_clrToolbarDark, 0.2);
        m_clrPushButtonBorder = Painter::LighterColor(m_clrBarBorderBlue, 0.5);
        m_clrBarBackEdge = Painter::LighterColor(background, 0.35);
        m_clrControlBorder = Painter::LighterColor(m_clrBarCaptionActive, 0.4);
    }
    m_clrBarCaptionTextActive = info.m_clrBarText;
    m_clrBarCaptionTextInactive = RGB(190, 190, 190);
    // Follows both branches, since each sets m_clrToolbarComboButton in its own way. Background
    // and borders are equal, so an edit box on a toolbar shows no outline.
    m_clrToolbarEditBack = m_clrToolbarEditBorder = m_clrToolbarEditBorderDisabled = m_clrToolbarComboButton;
    m_clrTabLineActive = m_clrAccentText;
    m_clrFocusBorder = m_clrTabLineActive; // anything darker is harder to see than the border without the focus
    m_clrScrollBarBack = RGB(46, 46, 46);
    m_clrFrameBorder = info.m_clrBarDkShadow;
    m_clrScrollThumb = RGB(77, 77, 77);
    m_clrScrollThumbHot = RGB(120, 120, 120);
    m_clrScrollThumbPressed = RGB(90, 90, 90);
    // Goes the other way than in SetupLightColors: here the window is slightly darker than the
    // active caption, there slightly lighter.
    m_clrWindowBack = Painter::DarkerColor(m_clrBarCaptionActive, 0.05);
    m_clrGripperDots = Painter::SetColorLightness(background, 0.5);
    m_clrEditorSelection[0] = RGB(38, 79, 120);
    m_clrEditorSelection[2] = RGB(58, 58, 58);
    m_clrEditorSelection[1] = m_clrEditorSelection[3] = RGB(220, 220, 220);
}
