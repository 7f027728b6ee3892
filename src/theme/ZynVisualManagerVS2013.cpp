#include "theme/ZynVisualManagerVS2013.h"

#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

IMPLEMENT_DYNCREATE(CZynVisualManagerVS2013, CZynVisualManagerVS2012)

namespace
{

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
    CZynVisualManagerVS2013::SetupColors();
}

void CZynVisualManagerVS2013::UpdateBarColors()
{
    Base::UpdateBarColors();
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
    if (!m_bAccentLight && !m_bAccentVeryDark && m_nAccentColorIndex == 3 && !IsDarkTheme())
        m_clrAccentHot = m_clrPlannerMarker = RGB(162, 194, 57);
    if (blue) {
        constexpr COLORREF caption = RGB(77, 96, 130), ground = RGB(234, 240, 255);
        m_clrTextDisabled = RGB(128, 128, 128);
        m_clrHighlight = m_clrHighlightChecked = m_clrMenuItemHighlight = m_clrHotLight = m_clrHotDark =
            RGB(253, 244, 191);
        m_clrHighlightDn = m_clrPressedLight = m_clrPressedDark = m_clrActiveGround = RGB(255, 242, 157);
        m_clrMenuHighlightLight = m_clrMenuHighlightLighter = m_clrMenuHighlightDark = m_clrHighlightDn;
        m_clrMenuBack = m_clrPaneFace = ground;
        m_clrHeaderFace = RGB(242, 244, 254);
        m_clrWindowBack = info.m_clrBarHilite;
        m_clrToolbarLight = m_clrToolbarDark = RGB(207, 214, 229);
        m_clrCaptionGradientDark = m_clrCaptionGradientLight = m_clrCaptionBarDark = m_clrCaptionBarLight = caption;
        m_clrGridHighlight = m_clrPaneCaption = m_clrTabLine = caption;
        m_clrTabLineActive = m_clrAccentColor;
    } else if (!dark) {
        m_clrHighlight =
            m_nAccentColorIndex == 0 ? RGB(201, 222, 245) : Painter::SetColorLightness(m_clrAccentColor, 0.9);
        m_clrMenuItemHighlight = m_clrHighlightBorder = m_clrHighlight;
        m_clrMenuBack = RGB(246, 246, 246);
    }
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
        Base::DrawComboBorder(dc, rect, disabled, dropped, hot, button);
        return;
    }
    Box(dc, rect, None, disabled ? SystemInfo().m_clrBarShadow : hot || dropped ? m_clrAccentText : m_clrControlBorder);
}
