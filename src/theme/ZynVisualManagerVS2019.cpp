#include "theme/ZynVisualManagerVS2019.h"

#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

IMPLEMENT_DYNCREATE(CZynVisualManagerVS2019, CZynVisualManagerVS2013)

namespace
{

void ChooseScheme(int theme)
{
    CZynVisualManagerVS2012::SetColorScheme(theme - 29);
}

ThemeRegistry light(29, RUNTIME_CLASS(CZynVisualManagerVS2019), &ChooseScheme);
ThemeRegistry dark(30, RUNTIME_CLASS(CZynVisualManagerVS2019), &ChooseScheme);
ThemeRegistry blue(31, RUNTIME_CLASS(CZynVisualManagerVS2019), &ChooseScheme);

}

CZynVisualManagerVS2019::CZynVisualManagerVS2019(BOOL temporary) : CZynVisualManagerVS2013(temporary)
{
    CZynVisualManagerVS2019::SetupColors();
}

void CZynVisualManagerVS2019::UpdateBarColors()
{
    Base::UpdateBarColors();
    if (!IsLowColor() && m_nColorScheme == Blue)
        SetBarColors({RGB(204, 213, 240), RGB(30, 30, 30), RGB(188, 199, 221), RGB(247, 249, 254), RGB(148, 166, 202),
                      RGB(226, 231, 245)});
}

void CZynVisualManagerVS2019::SetupSchemeColors()
{
    Base::SetupSchemeColors();
    m_clrButtonHighlight = m_clrHighlight;
    m_clrComboBorderHot = None;
    if (m_nColorScheme != Blue)
        return;
    constexpr COLORREF caption = RGB(93, 107, 153), gold = RGB(229, 195, 101);
    const CZynSystemInfo& info = SystemInfo();
    const COLORREF face = info.m_clrBarFace, shadow = info.m_clrBarShadow, highlight = info.m_clrBarHilite;
    m_clrButtonHighlight = RGB(255, 237, 200);
    m_clrComboBorderHot = gold;
    m_clrBarBorderBlue = None;
    m_clrHighlightChecked = m_clrMenuItemHighlight = RGB(180, 200, 255);
    m_clrHighlight = m_clrComboButtonFace = RGB(229, 235, 255);
    m_clrHotLight = m_clrHotDark = RGB(240, 249, 255);
    for (COLORREF* color : {&m_clrHighlightDn, &m_clrPressedLight, &m_clrPressedDark, &m_clrMenuHighlightLight,
                            &m_clrMenuHighlightLighter, &m_clrMenuHighlightDark, &m_clrMdiTabActiveFocused})
        *color = RGB(255, 255, 255);
    m_clrMenuBack = m_clrPaneFace = m_clrHeaderFace = RGB(233, 238, 255);
    m_clrHotButtonBorder = m_clrHighlightBorder = m_clrMenuBorder = m_clrFrameBorder = m_clrTabLineActive = shadow;
    m_clrControlBorder = RGB(189, 196, 209);
    m_clrWindowBack = m_clrEditBack = highlight;
    m_clrPaneBack = Painter::LighterColor(info.m_clrBarLight, 0.02);
    for (COLORREF* color : {&m_clrCaptionGradientDark, &m_clrCaptionGradientLight, &m_clrCaptionBarLight,
                            &m_clrCaptionBarDark, &m_clrGridHighlight, &m_clrTabStripBorder})
        *color = caption;
    m_clrToolbarLight = m_clrToolbarDark = m_clrCaptionBarBack = face;
    m_clrTabLine = RGB(62, 82, 123);
    m_clrMdiTabActive = RGB(248, 249, 255);
    m_clrTabInactive = m_clrTabHot = RGB(187, 198, 241);
    m_clrFrameBack = RGB(64, 80, 141);
    m_clrPaneCaption = RGB(64, 86, 141);
    m_clrPaneCaptionText = RGB(255, 255, 255);
    m_clrActiveGround = RGB(245, 204, 132);
    m_clrActiveGroundText = m_clrHighlightText = info.m_clrBarText;
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::Own, RGB(50, 50, 50));
}
