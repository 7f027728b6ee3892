// Schemes and palette.

#include "theme/ZynVisualManager2013.h"

#include "controls/ZynListBox.h"
#include "core/WindowLists.h"
#include "core/ZynCommonTools.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

// MFC creates the object through its default constructor here, so the constructor must stay
// callable without arguments.
IMPLEMENT_DYNCREATE(CZynVisualManager2013, CZynVisualManagerVS2012)

namespace
{

constexpr int FirstNumber = 19;

// Turns a registered theme number into a scheme: 19 gives White (0), 20 LightGray (1) and 21
// DarkGray (2). The numbers must stay consecutive and in the order of the enum.
void ChooseScheme(int theme)
{
    CZynVisualManager2013::SetScheme(theme - FirstNumber);
}

// Three numbers share one runtime class, so the number handed to ChooseScheme is what tells the
// schemes apart.
ThemeRegistry white(19, RUNTIME_CLASS(CZynVisualManager2013), &ChooseScheme);
ThemeRegistry lightGray(20, RUNTIME_CLASS(CZynVisualManager2013), &ChooseScheme);
ThemeRegistry darkGray(21, RUNTIME_CLASS(CZynVisualManager2013), &ChooseScheme);

}

// Static, so a scheme chosen while another manager is in use is kept for the next object of this
// class.
int CZynVisualManager2013::m_nScheme = White;

CZynVisualManager2013::CZynVisualManager2013(BOOL temporary) : CZynVisualManagerVS2012(temporary)
{
    m_nColorScheme = Light; // on which all of these build
    // Virtual calls made during construction stop at this class, so a derived theme has to run its
    // own SetupColors from its own constructor.
    CZynVisualManager2013::SetupColors();
}

// The scheme is kept even if the current manager is null or of an unrelated class; then nothing is
// redrawn. Otherwise the virtual SetupColors rebuilds the colours first, so that the windows
// repaint with the new ones.
void CZynVisualManager2013::SetScheme(int scheme)
{
    m_nScheme = scheme;
    if (auto* theme = dynamic_cast<CZynVisualManager2013*>(m_pInstance)) {
        theme->SetupColors();
        WindowLists::InvalidateAll();
    }
}

// Replaces the planner's fixed colours by those of the system. It has to run after the base setup,
// or the scheme's values could overwrite these.
void CZynVisualManager2013::SetPlannerSystemColors()
{
    const CZynSystemInfo& info = SystemInfo();
    m_clrPlannerCaptionText = m_clrPlannerCaptionTextFlat = m_clrPlannerCellText = info.m_clrWindowText;
    m_clrPlannerCaptionTextToday = m_clrPlannerCaptionTextFlatSel = info.m_clrTextHilite;
    m_clrPlannerBack = info.m_clrWindow;
    m_clrPlannerSelectionBase = UnsetColor;
}

void CZynVisualManager2013::SetupColors()
{
    Base::SetupColors();
    // The table refers to the brushes but copies the colours, so it is built after the base call.
    // A toolbar colour changed later does not reach its brush until SetupColors runs again.
    const struct {
        CBrush& brush;
        COLORREF color;
    } brushes[] = {{m_brToolbarEditBack, m_clrToolbarEditBack},
                   {m_brToolbarComboButton, m_clrToolbarComboButton},
                   {m_brToolbarComboButtonHot, m_clrToolbarComboButtonHot},
                   {m_brToolbarEditReadOnly, m_clrToolbarEditReadOnly}};
    for (const auto& entry : brushes) {
        // CreateSolidBrush needs an empty CBrush, so the old handle goes first; on the first run
        // there is none and DeleteObject just returns FALSE. Low colour, or a colour of None,
        // leaves the brush empty.
        entry.brush.DeleteObject();
        if (!IsLowColor() && entry.color != None)
            entry.brush.CreateSolidBrush(entry.color);
    }
    if (IsLowColor() && IsHighContrastMode())
        SetPlannerSystemColors();
}

void CZynVisualManager2013::UpdateBarColors()
{
    // The rows stand in the order of Scheme, as the scheme is the index. A number that is neither
    // grey, say 7, takes row 0, White.
    static const BarColors schemes[] = {
        {RGB(255, 255, 255), RGB(59, 59, 59), RGB(220, 220, 220), RGB(255, 255, 255), RGB(162, 162, 162),
         RGB(255, 255, 255)},
        {RGB(241, 241, 241), RGB(30, 30, 30), RGB(200, 200, 200), RGB(255, 255, 255), RGB(198, 198, 198),
         RGB(250, 250, 250)},
        {RGB(229, 229, 229), RGB(30, 30, 30), RGB(190, 190, 190), RGB(255, 255, 255), RGB(171, 171, 171),
         RGB(243, 243, 243)},
    };
    if (IsLowColor())
        Base::UpdateBarColors();
    else
        SetBarColors(schemes[m_nScheme == LightGray || m_nScheme == DarkGray ? m_nScheme : White]);
}

void CZynVisualManager2013::SetupSchemeColors()
{
    // The accent is settled before the base call, so that whatever is derived from it there sees
    // the new one. A custom accent is left as it was set.
    if (m_nAccentColorIndex != CustomAccent) {
        if (const COLORREF own = GetThemePaletteColor(m_nAccentColorIndex); own != None)
            m_clrAccentColor = own;
    }
    Base::SetupSchemeColors();
    const CZynSystemInfo& info = SystemInfo();
    const COLORREF face = info.m_clrBarFace, text = info.m_clrBarText, accent = m_clrAccentColor;
    // Set before the lines below that copy m_clrAccentText into glyphs, task text, captions and
    // tabs.
    if (m_nAccentColorIndex == 0 && !IsDarkTheme())
        m_clrAccentText = RGB(13, 100, 200);

    m_clrMenuBack = RGB(255, 255, 255);
    m_clrAccentHot = m_clrHighlight = m_clrMenuItemHighlight = m_clrHotLight = m_clrHotDark =
        Painter::SetColorLightness(accent, 0.85);
    // Both darker shades start from the pale accent, by 0.14 for pressed and 0.05 for checked, so
    // m_clrAccentHot must be assigned first.
    m_clrHighlightDn = m_clrPressedLight = m_clrPressedDark = Painter::DarkerColor(m_clrAccentHot, 0.14);
    m_clrHighlightChecked = Painter::DarkerColor(m_clrAccentHot, 0.05);
    m_clrControlBorder = RGB(171, 171, 171);
    m_clrControlBorderLight = RGB(210, 210, 210);
    // Greyer bars need darker lines to stay visible: 212 on White, 198 on LightGray, 171 on
    // DarkGray. Pane borders, planner lines and tab lines copy this value.
    m_clrSeparator = m_nScheme == DarkGray    ? RGB(171, 171, 171)
                     : m_nScheme == LightGray ? RGB(198, 198, 198)
                                              : RGB(212, 212, 212);
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::Base, RGB(119, 119, 119));
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::Own, m_clrAccentText);
    m_clrRibbonBottomLine = RGB(102, 102, 102);
    m_clrMenuBorder = Painter::LighterColor(info.m_clrBarDkShadow, 0.1);
    m_clrEditorSelection[0] = Painter::SetColorLightness(accent, 0.85);
    m_clrEditorSelection[2] = Painter::SetColorLightness(accent, 0.95);
    m_clrTabBack = face;
    m_clrGripperDots = info.m_clrBarDkShadow;
    m_clrGridHighlight = m_clrHighlightText = text;
    m_clrControlFace = m_clrPaneBack = info.m_clrBarLight;
    m_clrEditBack = m_clrWindowBack = info.m_clrBarHilite;
    m_clrPlannerHighlight = RGB(205, 230, 247);
    m_clrPaneBorder = m_clrPlannerLine = m_clrSeparator;
    m_clrPlannerSelectionFill = m_clrPlannerSelectionBorder = RGB(153, 200, 233);
    m_clrPlannerMarker = m_clrAccentHot;
    m_clrPlannerMarkerBorder = accent;
    m_clrPlannerBack = m_clrPlannerCaptionTextToday = m_clrPlannerCaptionTextFlatSel = info.m_clrBarHilite;
    m_clrPlannerCaptionText = m_clrPlannerCaptionTextFlat = m_clrPlannerCellText = text;
    m_clrCaptionText = RGB(68, 68, 68);
    m_clrCaptionTextInactive = m_nScheme == DarkGray ? RGB(128, 128, 128) : RGB(177, 177, 177);
    m_clrFrameBorder = RGB(131, 131, 131);
    // The other two schemes keep what the base call left in these three fields.
    if (m_nScheme == DarkGray) {
        m_clrFrameBack = RGB(51, 51, 51);
        m_clrStatusText = RGB(255, 255, 255);
        m_clrMainButton = info.m_clrBarShadow;
    }
    m_clrCaptionBarBack = Painter::DarkerColor(m_clrPaneBack, 0.02);
    m_clrMdiTabActive = m_clrHighlight;
    m_clrMdiTabActiveFocused = m_clrHighlightDn;
    m_clrPaletteIconBorder = info.m_clrBarShadow;
    m_clrPaletteIconBorderHot = accent;
    m_clrTaskTextHot = m_clrAccentText;
    // Active and inactive captions share one ground, so the text colour alone tells them apart.
    m_clrBarCaptionActive = m_clrBarCaptionInactive = face;
    m_clrBarCaptionTextActive = m_clrTabTextActive = m_clrAccentText;
    m_clrBarCaptionTextInactive = m_clrTabText = m_clrTabTextActiveInBar = m_clrTabTextInBar = text;
    m_clrTabLineActive = m_clrHighlightDn;
    m_clrTabLine = m_clrSeparator;
    m_clrActiveGround = m_clrAccentHot;
    m_clrActiveGroundText = Painter::ContrastingGray(m_clrAccentHot);
}

COLORREF CZynVisualManager2013::GetThemePaletteColor(int index)
{
    static const COLORREF colors[] = {RGB(24, 90, 189),  RGB(170, 49, 0),  RGB(16, 124, 65), RGB(106, 147, 2),
                                      RGB(187, 47, 127), RGB(196, 62, 28), RGB(240, 32, 68), RGB(119, 25, 170),
                                      RGB(175, 32, 49),  RGB(3, 131, 135)};
    // With the flag set, the base class answers for every index, custom and system accents
    // included.
    if (m_bUseBasePalette)
        return Base::GetThemePaletteColor(index);
    // Index 3 gives RGB(106, 147, 2). An index outside 0 to 9 goes on to the system accent or the
    // current one, and to entry 0 if that is None.
    if (index >= 0 && index < int(std::size(colors)))
        return colors[index];
    const COLORREF accent = index == SystemAccent ? SystemInfo().GetSystemAccentColor() : GetAccentColor();
    return accent == None ? colors[0] : accent;
}

BOOL CZynVisualManager2013::UseFlatDialogLayout()
{
    return !IsLowColor();
}

BOOL CZynVisualManager2013::UseFlatTabbedBarLayout()
{
    return !IsLowColor();
}

BOOL CZynVisualManager2013::UseLargeCaptionFont()
{
    return !IsLowColor();
}

BOOL CZynVisualManager2013::UseLayeredPopupWindows()
{
    return !IsLowColor();
}

COLORREF CZynVisualManager2013::GetScrollBarButtonColor(BOOL, BOOL pressed, BOOL disabled)
{
    const CZynSystemInfo& info = SystemInfo();
    // Disabled wins over pressed. Hovering does not change the fill; DrawScrollBarArrow shows it
    // in the border.
    if (disabled)
        return m_nScheme == White ? info.m_clrBarShadow : info.m_clrBarFace;
    return pressed ? info.m_clrBarShadow : info.m_clrBarLight;
}

int CZynVisualManager2013::GetListBoxItemExtraHeight(CZynListBox* list)
{
    // The 20 is scaled for the list's own DPI. Lists without check boxes, and low colour, get no
    // extra height.
    return list->m_bHasCheckBoxes && !IsLowColor() ? CZynCommonTools::ScaleByDpi(20, list) : 0;
}
