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

CZynVisualManagerVS2019::CZynVisualManagerVS2019()
{
    CZynVisualManagerVS2019::SetupColors();
}

void CZynVisualManagerVS2019::SetupBarColors()
{
    CZynVisualManagerVS2013::SetupBarColors();
    if (!IsLowColor() && m_nColorScheme == Blue)
        SetBarColors({RGB(204, 213, 240), RGB(30, 30, 30), RGB(188, 199, 221), RGB(247, 249, 254), RGB(148, 166, 202),
                      RGB(226, 231, 245)},
                     FALSE);
}

void CZynVisualManagerVS2019::SetupSchemeColors()
{
    CZynVisualManagerVS2013::SetupSchemeColors();
    if (m_nColorScheme != Blue)
        return;
    const CZynSystemInfo& info = SystemInfo();
    m_clrTextDisabled = RGB(128, 128, 128);
    m_clrHighlightChecked = m_clrMenuItemHighlight = RGB(180, 200, 255);
    m_clrHighlight = m_clrComboButtonFace = RGB(229, 235, 255);
    m_clrHighlightDn = m_clrMdiTabActiveFocused = RGB(255, 255, 255);
    m_clrHighlightText = info.m_clrBarText;
    m_clrMenuBack = m_clrBarBack = m_clrPaletteGutter = RGB(233, 238, 255);
    m_clrHighlightBorder = m_clrMenuBorder = m_clrFrameBorder = info.m_clrBarShadow;
    m_clrControlBorder = RGB(189, 196, 209);
    m_clrWindowBack = m_clrEditBack = info.m_clrBarHilite;
    m_clrPaneBack = Painter::LighterColor(info.m_clrBarLight, 0.02);
    m_clrTabStripBorder = RGB(93, 107, 153);
    m_clrMdiTabActive = RGB(248, 249, 255);
    m_clrTabLine = RGB(62, 82, 123);
    m_clrPaneCaption = RGB(64, 86, 141);
    m_clrPaneCaptionText = RGB(255, 255, 255);
    m_clrActiveGround = RGB(245, 204, 132);
    m_clrActiveGroundText = info.m_clrBarText;
    m_clrFrameBack = RGB(64, 80, 141);
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::Own, RGB(50, 50, 50));
}
