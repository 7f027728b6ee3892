// The XP look of the ribbon: that of its menus.

#include "ribbon/ZynRibbonCaptionMDITab.h"
#include "ribbon/ZynRibbonColorButton.h"
#include "ribbon/ZynRibbonPanel.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManagerXP.h"

using namespace theme;

namespace
{

// Focus counts even on a disabled element, while highlight, an open drop-down and a press count
// only on an enabled one.
BOOL IsActive(const CZynBaseRibbonElement* element)
{
    return element->IsFocused() ||
           (!element->IsDisabled() && (element->IsHighlighted() || element->IsDroppedDown() || element->IsPressed()));
}

// In a menu the checked state is ignored unless the element asks to keep that look, so the fill
// and the border both pass over it there.
BOOL IsCheckedOnRibbon(const CZynBaseRibbonElement* element)
{
    return element->IsChecked() && (!element->IsMenuMode() || element->KeepsCheckedLookInMenu());
}

COLORREF ContrastWith(COLORREF color)
{
    return CZynGdiPainter::IsDarkColor(color) ? RGB(255, 255, 255) : RGB(0, 0, 0);
}

}

// A collapsed panel is painted over its default button's rectangle instead of the one passed in,
// and the text colour comes from that call too.
COLORREF CZynVisualManagerXP::DrawRibbonPanel(CDC* dc, CZynRibbonPanel* panel, CRect rect, CRect)
{
    const CZynSystemInfo& info = SystemInfo();
    if (panel->IsCollapsed())
        return DrawRibbonPanelBackground(dc, panel, panel->GetDefaultButton().GetRect());
    if (panel->IsHot() && !IsHighContrast())
        CZynGdiPainter(*dc).HighlightRect(rect, 105);
    // The two frames lie one pixel apart and give an etched line. For a rectangle 0,0,100,60 the
    // light frame is 1,1,100,60 and the dark one 0,0,99,59. The dark one comes second, so it wins
    // where they cross.
    rect.DeflateRect(1, 1, 0, 0);
    Frame(dc, rect, info.m_clrBarHilite);
    rect.OffsetRect(-1, -1);
    Frame(dc, rect, info.m_clrBarShadow);
    return info.m_clrBarText;
}

// Edit boxes go to the base class. An idle button that is unchecked or disabled is left unpainted,
// and None is returned for it.
COLORREF CZynVisualManagerXP::FillRibbonButton(CDC* dc, CZynRibbonButton* button)
{
    if (IsOfClass(button, "CZynRibbonEdit"))
        return CZynVisualManager::FillRibbonButton(dc, button);
    const BOOL active = IsActive(button), checked = IsCheckedOnRibbon(button);
    if (!active && (!checked || button->IsDisabled()))
        return None;
    const BOOL menu = button->IsMenuMode();
    // In a menu the pressed brush is not used. Elsewhere a checked button that becomes active
    // looks pressed, so it differs from one that is merely checked.
    const BOOL down = !menu && (button->IsPressed() || button->IsDroppedDown() || (checked && active));
    // The order matters: pressed beats active, and active beats checked. A checked button with the
    // focus gets m_brHighlightDn on the ribbon but m_brHighlight in a menu.
    CBrush* brush = down ? &m_brHighlightDn : active ? &m_brHighlight : &m_brHighlightChecked;
    const CRect &rect = button->GetRect(), &menuPart = button->m_rectMenu;
    if (menuPart.IsRectEmpty() || menu) {
        FillHighlightArea(dc, rect, brush, button);
    } else if (!active) {
        // A checked split button at rest is marked on its command part alone; its menu part keeps
        // the background.
        FillHighlightArea(dc, button->m_rectCommand, brush, button);
    } else {
        // The part under the mouse stands out; the other only belongs to it.
        const BOOL onMenu = button->IsMenuAreaHighlighted() || button->IsDroppedDown();
        // When neither part is under the mouse, as with keyboard focus, the command part takes the
        // full brush, so at least one part stands out. With the drop-down open and the command
        // part not highlighted, the command part turns pale instead.
        const BOOL onCommand = button->IsCommandAreaHighlighted() || !onMenu;
        const COLORREF pale = CZynGdiPainter::BlendColors(m_clrHighlight, SystemInfo().m_clrBarFace, 35);
        auto fill = [&](const CRect& part, BOOL hot) {
            if (hot)
                FillHighlightArea(dc, part, brush, button);
            else
                Fill(dc, part, pale);
        };
        fill(button->m_rectCommand, onCommand);
        fill(menuPart, onMenu);
    }
    return IsHighContrast() ? ContrastWith(m_clrHighlight) : None;
}

// The test for idle buttons matches that of FillRibbonButton, so such a button gets neither fill
// nor border.
void CZynVisualManagerXP::DrawRibbonButtonBorder(CDC* dc, CZynRibbonButton* button)
{
    const BOOL active = IsActive(button);
    if (!active && (!IsCheckedOnRibbon(button) || button->IsDisabled()))
        return;
    const BOOL down = button->IsPressed() || button->IsDroppedDown();
    // m_clrHotButtonBorder is optional: while it is None, and in menus, the ordinary highlight
    // border is used for pressed buttons too.
    const COLORREF color =
        m_clrHotButtonBorder != None && down && !button->IsMenuMode() ? m_clrHotButtonBorder : m_clrHighlightBorder;
    Box(dc, button->GetRect(), None, color);
    const CRect& menu = button->m_rectMenu;
    if (menu.IsRectEmpty())
        return;
    // The dividing line runs along the edge where the menu part meets the command part: its top
    // edge if the menu is below, otherwise its left edge.
    if (button->m_bMenuBelow)
        Line(dc, menu.left, menu.top, menu.right, menu.top, m_clrHighlightBorder);
    else
        Line(dc, menu.left, menu.top, menu.left, menu.bottom, m_clrHighlightBorder);
}

// The menu area is tested first, so it or the focus lights the whole row, while the command area
// lights only its own part. The last parameter is left as the caller set it.
COLORREF CZynVisualManagerXP::FillRecentFileButton(CDC* dc, CZynRibbonButton* button, BOOL&)
{
    if (button->IsMenuAreaHighlighted() || button->IsFocused())
        dc->FillRect(button->GetRect(), &m_brHighlight);
    else if (button->IsCommandAreaHighlighted())
        dc->FillRect(button->m_rectCommand, &m_brHighlight);
    return None;
}

// The tests and their order must stay the same as in FillRecentFileButton, or the frame would not
// enclose the filled area.
void CZynVisualManagerXP::DrawRecentFileButtonBorder(CDC* dc, CZynRibbonButton* button)
{
    if (button->IsMenuAreaHighlighted() || button->IsFocused())
        Frame(dc, button->GetRect(), m_clrHighlightBorder);
    else if (button->IsCommandAreaHighlighted())
        Frame(dc, button->m_rectCommand, m_clrHighlightBorder);
}

void CZynVisualManagerXP::DrawRibbonButtonCheckFrame(CDC* dc, CRect rect)
{
    DrawHighlight(dc, rect, &m_brHighlight);
}

COLORREF CZynVisualManagerXP::GetRibbonEditBackColor(CZynRibbonEditCtrl*, BOOL hot, BOOL, BOOL disabled)
{
    // Disabled is tested before hot, so a disabled box under the mouse keeps the bar's face
    // colour.
    return disabled ? SystemInfo().m_clrBarFace : hot ? SystemInfo().m_clrBarWindow : m_clrMenuBack;
}

void CZynVisualManagerXP::FillRibbonMainPanel(CDC* dc, CZynRibbonPanel*, CRect rect)
{
    dc->FillRect(rect, &m_brMenuBack);
}

void CZynVisualManagerXP::FillRibbonMainPanelBottom(CDC* dc, CZynRibbonPanel*, CRect rect)
{
    dc->FillRect(rect, &m_brBarBack);
    Frame(dc, CRect(rect.left, rect.top, rect.left + 2, rect.bottom), SystemInfo().m_clrBarShadow,
          SystemInfo().m_clrBarHilite);
}

void CZynVisualManagerXP::DrawRibbonSeparator(CDC* dc, CRect rect, BOOL)
{
    // The line stands in the middle, rounded down for positive coordinates: a rectangle from 10 to
    // 15 gets it at 12.
    const int x = (rect.left + rect.right) / 2;
    Line(dc, x, rect.top, x, rect.bottom, m_clrSeparator);
}

void CZynVisualManagerXP::DrawRibbonColorBoxBorder(CDC* dc, CZynBaseRibbonElement*, CRect rect, BOOL hot, BOOL pressed)
{
    // Pressed wins over hot; with neither, nothing is drawn.
    if (pressed)
        Frame(dc, rect, m_clrHotButtonBorder == None ? m_clrHighlightBorder : m_clrHotButtonBorder);
    else if (hot)
        Frame(dc, rect, m_clrHighlightBorder);
}

void CZynVisualManagerXP::DrawRibbonColorButton(CDC* dc, CZynRibbonColorButton* button, CZynRibbonPaletteIcon*,
                                                CRect rect, COLORREF color, BOOL top, BOOL bottom, BOOL hot,
                                                BOOL selected)
{
    rect.DeflateRect(1, 0);
    CRect box = rect;
    if (hot || selected) {
        FillHighlightArea(dc, rect, &m_brHighlight, button);
        box.DeflateRect(1, 2);
    } else {
        // The top and bottom flags drop the gap on their side, and further down the line there as
        // well, so boxes can join into a column. With a rectangle 1,0,19,20 and only top set, the
        // box becomes 1,0,19,18.
        box.DeflateRect(0, top ? 0 : 2, 0, bottom ? 0 : 2);
    }
    // NoColor leaves the inside as it is, but the grey outline is still drawn.
    if (color != NoColor)
        Fill(dc, box, color);
    const COLORREF frame = RGB(197, 197, 197);
    Line(dc, box.left, box.top, box.left, box.bottom, frame);
    Line(dc, box.right - 1, box.top, box.right - 1, box.bottom, frame);
    if (!top)
        Line(dc, box.left, box.top, box.right, box.top, frame);
    if (!bottom)
        Line(dc, box.left, box.bottom - 1, box.right, box.bottom - 1, frame);
    // The selected state is passed as pressed, so it outranks hot. The border follows the outer
    // rectangle, not the shrunken box.
    DrawRibbonColorBoxBorder(dc, button, rect, hot, selected);
}

// --- Documents' tabs in the caption

COLORREF CZynVisualManagerXP::GetRibbonMdiTabBorderColor(CZynRibbonCaptionMDITab* tab)
{
    // A null tab is allowed here and gets the separator's colour, as do checked and idle tabs.
    return !tab || tab->IsChecked() || !tab->IsHighlighted() ? m_clrSeparator : m_clrHighlightBorder;
}

COLORREF CZynVisualManagerXP::GetRibbonMdiTabColor(CZynRibbonCaptionMDITab* tab)
{
    if (IsLowColor())
        return CZynVisualManager::GetRibbonMdiTabColor(tab);
    if (tab->IsChecked())
        return SystemInfo().m_clrBarFace;
    return tab->IsHighlighted() ? GetSliderChannelColor(tab->IsPressed()) : NoColor;
}

// Only a hot, unchecked tab is contrasted with its own fill. The other cases leave first, so the
// NoColor of an idle tab does not reach ContrastWith.
COLORREF CZynVisualManagerXP::GetRibbonMdiTabTextColor(CZynRibbonCaptionMDITab* tab)
{
    if (IsLowColor() || tab->IsChecked() || !tab->IsHighlighted())
        return CZynVisualManager::GetRibbonMdiTabTextColor(tab);
    return ContrastWith(GetRibbonMdiTabColor(tab));
}

// --- Sliders

void CZynVisualManagerXP::GetRibbonSliderButtonColors(CZynRibbonSlider* slider, BOOL hot, BOOL pressed, BOOL disabled,
                                                      COLORREF& frame, COLORREF& fill, COLORREF& glyph)
{
    const CZynSystemInfo& info = SystemInfo();
    if (IsLowColor()) {
        CZynVisualManager::GetRibbonSliderButtonColors(slider, hot, pressed, disabled, frame, fill, glyph);
        return;
    }
    frame = disabled           ? info.m_clrBarShadow
            : !hot && !pressed ? info.m_clrBarDkShadow
                               : CZynGdiPainter::BlendColors(m_clrHighlightBorder, RGB(0, 0, 0), 80);
    // Pressed changes the fill only while the mouse is also over the button; pressed without hot
    // keeps the bar's face, though the frame already takes the blended colour.
    fill = hot && pressed ? m_clrHighlightDn : hot ? m_clrHighlight : info.m_clrBarFace;
    glyph = disabled ? info.m_clrGrayText : info.m_clrBarText;
}
