/*
 * Gives each of the three schemes a new palette and repaints dark captions and the highlight of
 * menu items. UpdateBarColors picks a row of bar colours by scheme, and SetupSchemeColors builds
 * on those and on what the base has set, first with assignments shared between schemes and then
 * with a branch for each. Dark captions have one ground in both states and show activity by a line
 * at the top and by the text colour; light and blue captions are left to the base.
 */
#include "theme/ZynVisualManagerVS2022.h"

#include "bars/ZynCaptionButton.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;

IMPLEMENT_DYNCREATE(CZynVisualManagerVS2022, CZynVisualManagerVS2019)

namespace
{

// Themes 40, 41 and 42 become schemes 0, 1 and 2, which are also the row numbers of the table in
// UpdateBarColors.
void ChooseScheme(int theme)
{
    CZynVisualManagerVS2012::SetColorScheme(theme - 40);
}

ThemeRegistry light(40, RUNTIME_CLASS(CZynVisualManagerVS2022), &ChooseScheme);
ThemeRegistry dark(41, RUNTIME_CLASS(CZynVisualManagerVS2022), &ChooseScheme);
ThemeRegistry blue(42, RUNTIME_CLASS(CZynVisualManagerVS2022), &ChooseScheme);

}

CZynVisualManagerVS2022::CZynVisualManagerVS2022(BOOL temporary) : CZynVisualManagerVS2019(temporary)
{
    // Needed although the base constructors have run their setup: virtual calls made there could
    // not reach the overrides of this class.
    CZynVisualManagerVS2022::SetupColors();
}

void CZynVisualManagerVS2022::UpdateBarColors()
{
    // The rows must stay in the order light, dark, blue, since the scheme number is the index:
    // theme 41 gives 41 - 40 = 1, the second row. A scheme other than dark or blue falls back to
    // the light row, which keeps the index within the table.
    static const BarColors schemes[] = {
        {RGB(239, 239, 242), RGB(30, 30, 30), RGB(204, 206, 219), RGB(255, 255, 255), RGB(178, 178, 178),
         RGB(254, 254, 254)},
        {RGB(31, 31, 31), RGB(214, 214, 214), RGB(61, 61, 61), RGB(104, 104, 104), RGB(150, 150, 150), RGB(46, 46, 46)},
        {RGB(204, 213, 240), RGB(30, 30, 30), RGB(177, 197, 255), RGB(247, 249, 254), RGB(133, 145, 162),
         RGB(233, 238, 255)},
    };
    Base::UpdateBarColors();
    if (!IsLowColor())
        SetBarColors(schemes[m_nColorScheme == Dark || m_nColorScheme == Blue ? m_nColorScheme : Light]);
}

void CZynVisualManagerVS2022::SetupSchemeColors()
{
    Base::SetupSchemeColors();
    const CZynSystemInfo& info = SystemInfo();
    const bool dark = m_nColorScheme == Dark, blue = m_nColorScheme == Blue;
    // Light leaves both at None; dark and blue fill them in below. The reset clears what an
    // earlier scheme left.
    m_clrFlatCaptionTextActive = m_clrFlatCaptionTextInactive = None;
    if (dark || blue) {
        m_clrMenuBack = m_clrHeaderFace = m_clrPaneFace = info.m_clrBarLight;
        m_clrHighlightChecked = m_clrMenuItemHighlight = info.m_clrBarShadow;
        m_clrFlatCaptionTextActive = RGB(250, 250, 250);
    }
    // The dark branch sets only elements 0 and 1 of the selection colours, so 2 and 3 keep their
    // earlier values there.
    if (!dark) {
        m_clrEditorSelection[0] = RGB(153, 201, 239);
        m_clrEditorSelection[2] = RGB(229, 235, 241);
        m_clrEditorSelection[1] = m_clrEditorSelection[3] = RGB(0, 10, 73);
        m_clrWindowBack = RGB(252, 252, 252);
    }

    if (dark) {
        m_clrHotButtonBorder = m_clrHighlightBorder = RGB(112, 112, 112);
        m_clrHighlight = m_clrMdiTabActive = m_clrComboButtonFace = m_clrPaneBorder = info.m_clrBarShadow;
        m_clrControlBorder = m_clrFrameBorder = info.m_clrBarShadow;
        m_clrHighlightDn = info.m_clrBarLight;
        m_clrEditBack = m_clrTabLine = RGB(56, 56, 56);
        m_clrEditDisabledBack = m_clrFrameBack = RGB(51, 51, 51);
        m_clrMenuBorder = RGB(66, 66, 66);
        m_clrTextDisabled = RGB(92, 92, 92);
        m_clrHighlightText = RGB(250, 250, 250);
        m_clrFlatCaptionTextInactive = RGB(178, 178, 178);
        m_clrScrollThumb = RGB(77, 77, 77);
        m_clrTabLineActive = m_clrAccentColor;
        m_clrEditorSelection[0] = RGB(38, 79, 120);
        m_clrEditorSelection[1] = RGB(220, 220, 220);
        m_clrPlannerLine = RGB(0, 0, 0);
    } else if (blue) {
        m_clrHotButtonBorder = m_clrHighlightBorder = RGB(32, 61, 119);
        // m_clrButtonHighlight and m_clrComboBorderHot are not touched, so toolbar buttons and
        // combos keep the warm colours of the base beside this pale blue.
        m_clrHighlight = m_clrHotLight = m_clrHotDark = RGB(236, 244, 255);
        m_clrHighlightDn = RGB(255, 255, 255);
        m_clrComboButtonFace = RGB(252, 252, 252);
        m_clrEditBack = RGB(242, 245, 253);
        m_clrEditDisabledBack = RGB(223, 231, 243);
        m_clrPaneBack = RGB(239, 243, 253);
        m_clrPaneBorder = RGB(192, 202, 233);
        m_clrControlBorder = m_clrMenuBorder = info.m_clrBarDkShadow;
        m_clrFocusBorder = RGB(130, 93, 7);
        m_clrSeparator = RGB(148, 166, 202);
        m_clrScrollThumb = RGB(194, 195, 201);
        m_clrScrollThumbHot = RGB(145, 145, 145);
        m_clrScrollThumbPressed = RGB(104, 104, 104);
        m_clrFlatCaptionTextInactive = RGB(217, 225, 250);
    } else {
        // The borders follow the accent here, whereas dark and blue have fixed ones.
        m_clrHotButtonBorder = m_clrHighlightBorder = m_clrAccentText;
        m_clrEditBack = RGB(252, 252, 252);
        m_clrPaneBack = RGB(245, 245, 245);
    }
    // Has to follow the branches, which set m_clrEditBack: the focused document tab becomes
    // RGB(56, 56, 56) in dark and RGB(242, 245, 253) in blue.
    if (dark || blue)
        m_clrMdiTabActiveFocused = m_clrEditBack;
}

COLORREF CZynVisualManagerVS2022::DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect,
                                                 CRect buttons)
{
    if (IsLowColor() || m_nColorScheme != Dark)
        return Base::DrawBarCaption(dc, bar, active, rect, buttons);
    // The ground covers one more row of pixels at the bottom.
    rect.bottom++;
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    // The rectangle is reused for the line along the top edge, so the ground must be filled before
    // this. An active caption has the thicker line, 2 against 1 before scaling, in the accent
    // colour.
    rect.bottom = rect.top + Scale(active ? 2 : 1);
    Fill(dc, rect, active ? m_clrAccentColor : SystemInfo().m_clrBarShadow);
    return active ? m_clrFlatCaptionTextActive : m_clrFlatCaptionTextInactive;
}

// The dark captions have one ground, whether active or not.
void CZynVisualManagerVS2022::DrawBarCaptionText(CDC* dc, CZynBaseControlBar* bar, BOOL active, const CString& text,
                                                 CRect rect)
{
    Base::DrawBarCaptionText(dc, bar, active && m_nColorScheme != Dark, text, rect);
}

void CZynVisualManagerVS2022::DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal,
                                                   BOOL maximized, BOOL disabled, int glyph)
{
    // As with the text, dark buttons are drawn as on an inactive caption, because the ground does
    // not change.
    Base::DrawBarCaptionButton(dc, button, active && m_nColorScheme != Dark, horizontal, maximized, disabled, glyph);
}

COLORREF CZynVisualManagerVS2022::DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active)
{
    if (IsLowColor() || m_nColorScheme != Dark)
        return Base::DrawMiniFrameCaption(dc, rect, frame, active);
    // No line along the top here: in a dark mini frame only the text colour tells active from
    // inactive.
    dc->FillRect(rect, &SystemInfo().m_brBarFace);
    return active ? SystemInfo().m_clrBarText : m_clrFlatCaptionTextInactive;
}

void CZynVisualManagerVS2022::DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text)
{
    if (IsLowColor()) {
        Base::DrawMenuItemHighlight(dc, button, rect, text);
        return;
    }
    rect.DeflateRect(1, 0);
    // A disabled item gets the outline without the fill, so it can still be seen where the
    // selection is. The frame comes after the fill, which would otherwise cover it.
    if (!button->IsDisabled())
        Fill(dc, rect, m_clrMenuItemHighlight);
    Frame(dc, rect, m_clrHighlightBorder);
    text = button->IsDisabled() ? m_clrTextDisabled : SystemInfo().m_clrBarText;
}
