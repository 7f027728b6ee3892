/*
 * Recolours ribbon parts, either by changing palette members around a call to the base class or by
 * working out one colour itself. The button and icon methods leave the drawing to the base class,
 * which then runs while the borrowed colours are in force. The getters answer from the palette and
 * the state of the element. Where a method checks for low colour, that check brings back the base
 * class's own choice.
 */
#include "core/ZynValueScope.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCaptionMDITab.h"
#include "ribbon/ZynRibbonContextCaption.h"
#include "ribbon/ZynRibbonPanel.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManagerVS2026.h"

using namespace theme;
using Painter = CZynGdiPainter;

COLORREF CZynVisualManagerVS2026::FillRibbonButton(CDC* dc, CZynRibbonButton* button)
{
    // A plain fill skips WithButtonColors, so the base class sees the palette as it stands.
    if (button->WantsPlainFill())
        return Base::FillRibbonButton(dc, button);
    return WithButtonColors([&] { return Base::FillRibbonButton(dc, button); });
}

void CZynVisualManagerVS2026::DrawRibbonButtonBorder(CDC* dc, CZynRibbonButton* button)
{
    // In low colour each scope gets the member's present value, so nothing changes. Both are
    // locals made before the base call, so they last until it has returned.
    CZynValueScope<COLORREF> line(m_clrSeparator, IsLowColor() ? m_clrSeparator : m_clrMdiTabActive);
    CZynValueScope<COLORREF> hot(m_clrHighlightDn, IsLowColor() ? m_clrHighlightDn : m_clrPushButtonBorder);
    Base::DrawRibbonButtonBorder(dc, button);
}

void CZynVisualManagerVS2026::DrawRibbonPaletteIcon(CDC* dc, CZynRibbonPaletteIcon* icon)
{
    CZynValueScope<COLORREF> ground(m_clrWindowBack, IsLowColor() ? m_clrWindowBack : m_clrBarCaptionInactive);
    WithButtonColors([&] { Base::DrawRibbonPaletteIcon(dc, icon); });
}

void CZynVisualManagerVS2026::DrawRibbonDefaultPanelButton(CDC* dc, CZynRibbonDefaultPanelButton* button)
{
    WithButtonColors([&] { Base::DrawRibbonDefaultPanelButton(dc, button); });
}

COLORREF CZynVisualManagerVS2026::GetRibbonEditBorderColor(BOOL disabled) const
{
    const COLORREF color = disabled ? m_clrToolbarEditBorderDisabled : m_clrToolbarEditBorder;
    return color == None ? Base::GetRibbonEditBorderColor(disabled) : color;
}

COLORREF CZynVisualManagerVS2026::GetRibbonEditBackColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL focused,
                                                         BOOL disabled)
{
    // Disabled is tested before hot, so a disabled field shows no hover colour.
    const COLORREF color = disabled ? m_clrToolbarEditReadOnly
                           : hot    ? m_clrToolbarComboButtonHot
                                    : m_clrToolbarComboButton;
    return IsLowColor() || color == None ? Base::GetRibbonEditBackColor(edit, hot, focused, disabled) : color;
}

// A strip in the context's colour; the ground stays the frame's.
COLORREF CZynVisualManagerVS2026::DrawRibbonContextCaption(CDC* dc, CZynRibbonContextCaption* caption)
{
    const COLORREF color = GetRibbonContextColor(caption->m_nContextColor);
    if (IsLowColor() || color == None)
        return Base::DrawRibbonContextCaption(dc, caption);
    CRect strip = caption->GetRect();
    strip.bottom = strip.top + Scale(4);
    Fill(dc, strip, IsDarkTheme() ? Painter::DarkerColor(color, 0.1) : Painter::LighterColor(color, 0.1));
    // The returned colour moves away from the ground: lighter by 0.2 on a dark theme, darker by
    // 0.4 on a light one.
    return IsDarkTheme() ? Painter::LighterColor(color, 0.2) : Painter::DarkerColor(color, 0.4);
}

COLORREF CZynVisualManagerVS2026::GetRibbonMdiTabBorderColor(CZynRibbonCaptionMDITab* tab)
{
    if (IsLowColor())
        return Base::GetRibbonMdiTabBorderColor(tab);
    return IsDarkTheme() ? Painter::SetColorLightness(m_clrToolbarDark, 0.4)
                         : Painter::DarkerColor(m_clrBarBorderBlue, 0.1);
}

COLORREF CZynVisualManagerVS2026::GetRibbonMdiTabColor(CZynRibbonCaptionMDITab* tab)
{
    if (IsLowColor())
        return Base::GetRibbonMdiTabColor(tab);
    // The order decides: a checked tab keeps its colour under the mouse, and pressed counts only
    // while the tab is highlighted.
    return tab->IsChecked()        ? m_clrDockLight
           : !tab->IsHighlighted() ? None
           : tab->IsPressed()      ? m_clrMdiTabActiveFocused
                                   : m_clrMdiTabActive;
}

// A lighter spot of the bar; on a nearly black one fixed greys, which factors wouldn't reach.
COLORREF CZynVisualManagerVS2026::GetRibbonStatusBarFill(const CZynBaseRibbonElement* element) const
{
    const bool hot = element->IsHighlighted() || element->IsDroppedDown(), pressed = element->IsPressed();
    if (element->IsDisabled() || (!hot && !pressed && !element->IsChecked()))
        return None;
    double hue, saturation, lightness;
    Painter::RGBToHSL(m_clrFrameBack, &hue, &saturation, &lightness);
    // A grey of 25 has lightness 25 / 255 = 0.098 and gets the fixed greys; one of 26 has 0.102
    // and goes on to the factors.
    if (lightness < 0.1)
        return element->IsChecked() ? RGB(58, 58, 58) : RGB(78, 78, 78);
    // Checked comes first, so a checked element keeps 0.15 even while pressed.
    return Painter::LighterColor(m_clrFrameBack, element->IsChecked() ? 0.15 : pressed ? 0.3 : 0.2);
}
