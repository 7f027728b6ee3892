/*
 * Sets the colours of a flat look in a light, a dark and a blue scheme, and paints the tabs, combo
 * borders and menu images that differ from the base. The bar colours in the record behind
 * SystemInfo() have to be in place before the scheme colours, which are partly derived from them
 * and from the accent colour; the drawing methods then read both. At low colour depth drawing is
 * left to the base. For tabs, DrawTab takes its ground from GetTabStripColor, and GetTabTextColor
 * tests that same ground before it picks a text colour.
 */
#include "theme/ZynVisualManagerVS2013.h"

#include "bars/toolbars/ZynToolbarButton.h"
#include "menus/ZynBaseTabWnd.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

IMPLEMENT_DYNCREATE(CZynVisualManagerVS2013, CZynVisualManagerVS2012)

namespace
{

// The themes are numbered in a row, so the subtraction yields the scheme: 22 gives 0, 23 gives 1
// and 24 gives 2. The call is static, so no manager has to exist yet.
void ChooseScheme(int theme)
{
    CZynVisualManagerVS2012::SetColorScheme(theme - 22);
}

ThemeRegistry light(22, RUNTIME_CLASS(CZynVisualManagerVS2013), &ChooseScheme);
ThemeRegistry dark(23, RUNTIME_CLASS(CZynVisualManagerVS2013), &ChooseScheme);
ThemeRegistry blue(24, RUNTIME_CLASS(CZynVisualManagerVS2013), &ChooseScheme);

}

CZynVisualManagerVS2013::CZynVisualManagerVS2013(BOOL temporary) : CZynVisualManagerVS2012(temporary)
{
    // While the base constructor runs, virtual calls end at the base's overrides. The setup is
    // repeated here, where they reach the overrides of this class.
    CZynVisualManagerVS2013::SetupColors();
}

void CZynVisualManagerVS2013::UpdateBarColors()
{
    Base::UpdateBarColors();
    // The light scheme passes both tests below and keeps the bar colours of the base.
    if (IsLowColor())
        return;
    CZynSystemInfo& info = SystemInfo();
    if (m_nColorScheme == Dark) {
        info.m_clrBarLight = RGB(70, 70, 75);
    } else if (m_nColorScheme == Blue) {
        info.m_clrBarHilite = RGB(252, 252, 252);
        info.m_clrBarLight = RGB(220, 224, 236);
    }
}

void CZynVisualManagerVS2013::SetupSchemeColors()
{
    Base::SetupSchemeColors();
    const CZynSystemInfo& info = SystemInfo();
    const bool dark = m_nColorScheme == Dark, blue = m_nColorScheme == Blue;
    // Replaces the hot accent for accent index 3 alone, and only while no light, very dark or dark
    // variant is in force.
    if (!m_bAccentLight && !m_bAccentVeryDark && m_nAccentColorIndex == 3 && !IsDarkTheme())
        m_clrAccentHot = m_clrPlannerMarker = RGB(162, 194, 57);
    if (blue) {
        constexpr COLORREF caption = RGB(77, 96, 130), ground = RGB(234, 240, 255);
        m_clrTextDisabled = RGB(128, 128, 128);
        m_clrHighlight = m_clrHighlightChecked = m_clrMenuItemHighlight = m_clrHotLight = m_clrHotDark =
            RGB(253, 244, 191);
        m_clrHighlightDn = m_clrPressedLight = m_clrPressedDark = m_clrActiveGround = RGB(255, 242, 157);
        // Copies m_clrHighlightDn, so it must stay below the line that sets it.
        m_clrMenuHighlightLight = m_clrMenuHighlightLighter = m_clrMenuHighlightDark = m_clrHighlightDn;
        m_clrMenuBack = m_clrPaneFace = ground;
        m_clrHeaderFace = RGB(242, 244, 254);
        m_clrWindowBack = info.m_clrBarHilite;
        m_clrToolbarLight = m_clrToolbarDark = RGB(207, 214, 229);
        m_clrCaptionGradientDark = m_clrCaptionGradientLight = m_clrCaptionBarDark = m_clrCaptionBarLight = caption;
        m_clrGridHighlight = m_clrPaneCaption = m_clrTabLine = caption;
        m_clrTabLineActive = m_clrAccentColor;
    } else if (!dark) {
        // The highlight follows the accent: index 0 has a fixed pale blue, the others take the
        // accent colour at lightness 0.9.
        m_clrHighlight =
            m_nAccentColorIndex == 0 ? RGB(201, 222, 245) : Painter::SetColorLightness(m_clrAccentColor, 0.9);
        m_clrMenuItemHighlight = m_clrHighlightBorder = m_clrHighlight;
        m_clrMenuBack = RGB(246, 246, 246);
    }
    // Shared by light and blue, and placed after their branches because m_clrHighlight is read
    // here: the accent's tint in light, pale yellow in blue.
    if (!dark) {
        m_clrEditBack = info.m_clrBarHilite;
        m_clrComboButtonFace = m_clrHighlight;
        m_clrControlFace = Painter::LighterColor(info.m_clrBarFace, 0.04);
    }
    if (m_bAccentVeryDark)
        CZynGlyphImages::SetVariantColor(CZynGlyphImages::Own, m_clrAccentHot);
}

BOOL CZynVisualManagerVS2013::MarkActiveTabWithLine(CZynBaseTabWnd*)
{
    // The tab window is not looked at, so the answer is the same for each of them.
    return !IsLowColor();
}

BOOL CZynVisualManagerVS2013::UseFlatTabbedBarLayout()
{
    return !IsLowColor() && !IsBlue();
}

// Tabs of panes. In the blue scheme they lie on the colour of the panes' captions.

static bool IsOnPane(CZynBaseTabWnd* tabs)
{
    return tabs->IsStandardStyle() && !tabs->m_bIsDlgControl && !tabs->IsMDITabGroup();
}

COLORREF CZynVisualManagerVS2013::GetTabStripColor(CZynBaseTabWnd* tabs)
{
    // Tabs that use dialog colours stay with the base even in the blue scheme, as do tabs that are
    // not on a pane.
    return IsBlue() && IsOnPane(tabs) && !tabs->UsesDialogColors() ? m_clrCaptionGradientDark
                                                                   : Base::GetTabStripColor(tabs);
}

COLORREF CZynVisualManagerVS2013::GetTabTextColor(CZynBaseTabWnd* tabs, BOOL active, BOOL focused, int index)
{
    if (tabs->IsMDITabGroup())
        return Base::GetTabTextColor(tabs, active, focused, index);
    // The strip can be dark or pale in the blue scheme, depending on the tabs, so its actual
    // colour decides. On the dark caption colour an inactive tab gets light text, even under the
    // mouse.
    if (!active && IsBlue() && Painter::IsDarkColor(GetTabStripColor(tabs)))
        return SystemInfo().m_clrBarLight;
    return active || focused ? m_clrAccentText : SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2013::DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs)
{
    if (IsLowColor() || !IsOnPane(tabs)) {
        Base::DrawTab(dc, tab, index, active, tabs);
        return;
    }
    const bool atTop = tabs->m_location == CZynBaseTabWnd::Top, hot = !active && tabs->GetHotTab() == index;
    const COLORREF own = tabs->GetTabBkColorForDraw(index), strip = GetTabStripColor(tabs);
    // The last tab may reach past the tab area and is cut off at its edge.
    tab.right = std::min(tab.right, tabs->GetTabsRect().right);
    COLORREF text = tabs->GetTabTextColor(index);
    // A text colour set for the tab itself comes first. The hot state is passed as "focused",
    // which gives a hot tab the accent text.
    if (text == None)
        text = GetTabTextColor(tabs, active, hot, index);
    if (active) {
        CRect shape = tab;
        (atTop ? shape.bottom : shape.top) += atTop ? 1 : -1; // over the page's edge
        m_clrCurrentTab = own == None ? m_clrWindowBack : own;
        Fill(dc, shape, m_clrCurrentTab);
        const COLORREF line = SystemInfo().m_clrBarShadow;
        // Three sides get a line. The side towards the page has none, so that the tab and its page
        // look joined.
        Line(dc, shape.left, shape.top, shape.left, shape.bottom, line);
        Line(dc, shape.right - 1, shape.top, shape.right - 1, shape.bottom, line);
        Line(dc, shape.left, atTop ? shape.top : shape.bottom - 1, shape.right, atTop ? shape.top : shape.bottom - 1,
             line);
        // Overrides even the tab's own text colour, since the text now stands on the tab's own
        // ground and must contrast with it.
        if (own != None)
            text = Painter::ContrastingGray(own);
    } else {
        m_clrCurrentTab = strip;
        CRect inside = tab;
        inside.DeflateRect(0, 1);
        // A hot tab takes the hover colour in preference to its inactive ground.
        if (hot)
            m_clrCurrentTab = !IsBlue()                  ? m_clrHighlight
                              : tabs->UsesDialogColors() ? m_clrHighlightDn
                                                         : Painter::DarkerColor(m_clrCaptionGradientDark, 0.1);
        else if (const COLORREF ground = GetInactiveTabBackColor(tabs, index); ground != None)
            m_clrCurrentTab = ground;
        if (m_clrCurrentTab != strip)
            Fill(dc, inside, m_clrCurrentTab);
        if (own != None) {
            CRect mark = tab;
            mark.DeflateRect(2, 0);
            // The tab's own colour shows as a mark on the side of the page, a sixth of the height
            // but at least 3: a height of 24 gives 4, a height of 12 gives 3.
            const int height = std::max(3, tab.Height() / 6);
            (atTop ? mark.top : mark.bottom) = atTop ? mark.bottom - height : mark.top + height;
            Fill(dc, mark, own);
        }
    }
    DrawTabContent(dc, tab, index, active, tabs, text);
}

void CZynVisualManagerVS2013::DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                              CZynToolbarComboBoxButton* button)
{
    if (IsLowColor() || m_nColorScheme != Light) {
        Base::DrawComboBorder(dc, rect, disabled, dropped, hot, button);
        return;
    }
    // Disabled is tested first, so a disabled combo never shows the accent, even when hot.
    Box(dc, rect, None, disabled ? SystemInfo().m_clrBarShadow : hot || dropped ? m_clrAccentText : m_clrControlBorder);
}

// --- Images of checked menu items. Those without an image have their mark alone.

void CZynVisualManagerVS2013::DrawCheckedImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (IsLowColor()) {
        Base::DrawCheckedImageFrame(dc, button, rect, state);
        return;
    }
    const bool isFilled = IsBlue() || IsDarkTheme();
    // In the light scheme nothing is painted behind the image, and the base is not called either.
    if (!isFilled || !button->IsChecked() || button->IsDisabled() || button->GetImage() < 0)
        return;
    rect.DeflateRect(1, 1);
    Fill(dc, rect, Painter::LighterColor(m_clrHighlight, 0.12));
}

void CZynVisualManagerVS2013::DrawMenuImageBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (IsLowColor() || button->GetImage() >= 0)
        Base::DrawMenuImageBorder(dc, button, rect, state);
}
