#include "theme/ZynVisualManagerVS2013.h"

#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

IMPLEMENT_DYNCREATE(CZynVisualManagerVS2013, CZynVisualManagerVS2012)

namespace
{

constexpr COLORREF None = COLORREF(-1);

void ChooseScheme(int theme)
{
    CZynVisualManagerVS2012::SetColorScheme(theme - 22);
}

ThemeRegistry light(22, RUNTIME_CLASS(CZynVisualManagerVS2013), &ChooseScheme);
ThemeRegistry dark(23, RUNTIME_CLASS(CZynVisualManagerVS2013), &ChooseScheme);
ThemeRegistry blue(24, RUNTIME_CLASS(CZynVisualManagerVS2013), &ChooseScheme);

}

CZynVisualManagerVS2013::CZynVisualManagerVS2013()
{
    CZynVisualManagerVS2013::SetupColors();
}

void CZynVisualManagerVS2013::SetBarColors(const BarColors& colors, BOOL dark)
{
    CZynSystemInfo& info = SystemInfo();
    info.m_clrBarFace = colors.face;
    info.m_clrBarText = colors.text;
    info.m_clrBarShadow = colors.shadow;
    info.m_clrBarHilite = colors.highlight;
    info.m_clrBarDkShadow = colors.darkShadow;
    info.m_clrBarLight = colors.light;
    info.m_clrBarWindow = dark ? Painter::DarkerColor(colors.face, 0.1) : info.m_clrWindow;
    info.m_brBarFace.DeleteObject();
    info.m_brBarFace.CreateSolidBrush(colors.face);
}

void CZynVisualManagerVS2013::SetupBarColors()
{
    CZynVisualManagerVS2012::SetupBarColors();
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
    CZynVisualManagerVS2012::SetupSchemeColors();
    const CZynSystemInfo& info = SystemInfo();
    const bool dark = m_nColorScheme == Dark, blue = m_nColorScheme == Blue;
    if (!m_bAccentLight && !m_bAccentVeryDark && m_nAccentColorIndex == 3 && !dark)
        m_clrAccentHot = RGB(162, 194, 57);
    if (blue) {
        m_clrTextDisabled = RGB(128, 128, 128);
        m_clrHighlight = m_clrMenuItemHighlight = m_clrHighlightChecked = RGB(253, 244, 191);
        m_clrHighlightDn = m_clrActiveGround = RGB(255, 242, 157);
        m_clrMenuBack = RGB(234, 240, 255);
        m_clrWindowBack = info.m_clrBarHilite;
    } else if (!dark) {
        m_clrHighlight =
            m_nAccentColorIndex == 0 ? RGB(201, 222, 245) : Painter::SetColorLightness(m_clrAccentColor, 0.9);
        m_clrMenuItemHighlight = m_clrHighlightBorder = m_clrHighlight;
        m_clrMenuBack = RGB(246, 246, 246);
    }
    m_clrBarBack = m_clrPaletteGutter = m_clrMenuBack;
    m_clrEditBack = dark ? Painter::LighterColor(info.m_clrBarFace, 0.15) : info.m_clrBarHilite;
    m_clrMdiTabActive = blue ? Painter::SetColorLightness(m_clrHighlight, 0.97) : m_clrHighlight;
    m_clrMdiTabActiveFocused = m_clrHighlightDn;
    if (!dark)
        m_clrComboButtonFace = m_clrHighlight;
}

BOOL CZynVisualManagerVS2013::MarkActiveTabWithLine(CZynBaseTabWnd*)
{
    return !IsLowColor();
}

BOOL CZynVisualManagerVS2013::UseFlatTabbedBarLayout()
{
    return !IsLowColor() && !IsBlue();
}

void CZynVisualManagerVS2013::DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                              CZynToolbarComboBoxButton* button)
{
    if (IsLowColor() || m_nColorScheme != Light) {
        CZynVisualManagerVS2012::DrawComboBorder(dc, rect, disabled, dropped, hot, button);
        return;
    }
    Box(dc, rect, None, disabled ? SystemInfo().m_clrBarShadow : hot || dropped ? m_clrAccentText : m_clrControlBorder);
}
