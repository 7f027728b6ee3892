/*
 * Gives the blue scheme its own palette and its own painting of captions, combos, lists, grids and
 * menu images, while light and dark mostly pass through to the base. Nearly every drawing method
 * opens with the same test and hands over to the base at low colour depth or outside the blue
 * scheme. SetupSchemeColors prepares the members that the drawing methods read, and it must run
 * again after a change of scheme. Two of those members, m_clrButtonHighlight and
 * m_clrComboBorderHot, are filled in here and not by the base.
 */
#include "theme/ZynVisualManagerVS2019.h"

#include "bars/ZynBaseControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "controls/ZynListBox.h"
#include "core/ZynValueScope.h"
#include "grid/ZynGridCtrl.h"
#include "ribbon/ZynRibbonButton.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

IMPLEMENT_DYNCREATE(CZynVisualManagerVS2019, CZynVisualManagerVS2013)

namespace
{

// Themes 29, 30 and 31 become schemes 0, 1 and 2.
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
    // The base constructors have run their own setup, but without the overrides of this class,
    // which virtual calls reach only from here on.
    CZynVisualManagerVS2019::SetupColors();
}

void CZynVisualManagerVS2019::UpdateBarColors()
{
    Base::UpdateBarColors();
    // Replaces the blue bar colours that the base has just written; light and dark keep theirs.
    if (!IsLowColor() && m_nColorScheme == Blue)
        SetBarColors({RGB(204, 213, 240), RGB(30, 30, 30), RGB(188, 199, 221), RGB(247, 249, 254), RGB(148, 166, 202),
                      RGB(226, 231, 245)});
}

void CZynVisualManagerVS2019::SetupSchemeColors()
{
    Base::SetupSchemeColors();
    // Both are set in each scheme, before the return below, so that nothing of the blue scheme
    // stays behind after a switch. A hot border of None also tells the combo methods to leave the
    // drawing to the base.
    m_clrButtonHighlight = m_clrHighlight;
    m_clrComboBorderHot = None;
    if (m_nColorScheme != Blue)
        return;
    constexpr COLORREF caption = RGB(93, 107, 153), gold = RGB(229, 195, 101);
    const CZynSystemInfo& info = SystemInfo();
    const COLORREF face = info.m_clrBarFace, shadow = info.m_clrBarShadow, highlight = info.m_clrBarHilite;
    // Toolbar buttons turn warm under the mouse, while m_clrHighlight, used for other elements,
    // becomes a pale blue a few lines below.
    m_clrButtonHighlight = RGB(255, 237, 200);
    m_clrComboBorderHot = gold;
    m_clrBarBorderBlue = None;
    m_clrHighlightChecked = m_clrMenuItemHighlight = RGB(180, 200, 255);
    m_clrHighlight = m_clrComboButtonFace = RGB(229, 235, 255);
    m_clrHotLight = m_clrHotDark = RGB(240, 249, 255);
    // One white for the pressed state, the menu highlights and the focused document tab; the list
    // holds addresses so that the loop writes to the members themselves.
    for (COLORREF* color : {&m_clrHighlightDn, &m_clrPressedLight, &m_clrPressedDark, &m_clrMenuHighlightLight,
                            &m_clrMenuHighlightLighter, &m_clrMenuHighlightDark, &m_clrMdiTabActiveFocused})
        *color = RGB(255, 255, 255);
    m_clrMenuBack = m_clrPaneFace = m_clrHeaderFace = RGB(233, 238, 255);
    // Here the active tab line takes the bar shadow in place of the accent colour that the base
    // gave it.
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
    // The base may have set this same variant to the hot accent for a very dark accent. Coming
    // later, the dark grey wins in the blue scheme.
    CZynGlyphImages::SetVariantColor(CZynGlyphImages::Own, RGB(50, 50, 50));
}

// The blue scheme

COLORREF CZynVisualManagerVS2019::DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active)
{
    if (IsLowColor() || !IsBlue())
        return Base::DrawMiniFrameCaption(dc, rect, frame, active);
    // A floating toolbar never gets the gold ground: its caption is drawn as inactive even when
    // its frame is active.
    active = active && !IsOfClass(frame->GetFirstBar(), "CZynBaseToolBar");
    Fill(dc, rect, active ? m_clrActiveGround : m_clrPaneCaption);
    return active ? m_clrActiveGroundText : m_clrPaneCaptionText;
}

void CZynVisualManagerVS2019::DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border)
{
    if (IsLowColor() || !IsBlue()) {
        Base::DrawMiniFrameBorder(dc, frame, rect, border);
        return;
    }
    // The border has the colour of the inactive caption, so the two merge into one surface. The
    // outline is drawn last, or the border would cover it.
    CBrush brush(m_clrPaneCaption);
    FrameBorder(dc, rect, border, &brush, &brush);
    Frame(dc, rect, SystemInfo().m_clrBarDkShadow);
}

void CZynVisualManagerVS2019::FillHighlightArea(CDC* dc, CRect rect, CBrush* brush, CObject* element)
{
    auto* button = DYNAMIC_DOWNCAST(CZynToolbarButton, element);
    // The brush is recognised by its address: only the plain highlight brush is replaced, so
    // pressed and checked grounds drawn with other brushes still come from the base. Elements that
    // are not toolbar buttons give a null pointer in the cast and go to the base too, as do
    // disabled buttons and those in popup menus.
    if (IsLowColor() || !IsBlue() || !button || brush != &m_brHighlight || button->IsDisabled() ||
        IsOfClass(button->m_pWndParent, "CZynPopupMenuBar"))
        Base::FillHighlightArea(dc, rect, brush, element);
    else
        Box(dc, rect, m_clrButtonHighlight, None);
}

void CZynVisualManagerVS2019::DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                              CZynToolbarComboBoxButton* button)
{
    // Outside the blue scheme the hot border is None, so this test covers the scheme as well.
    // Otherwise disabled goes before hot and dropped.
    if (IsLowColor() || m_clrComboBorderHot == None)
        Base::DrawComboBorder(dc, rect, disabled, dropped, hot, button);
    else
        Box(dc, rect, None,
            disabled         ? SystemInfo().m_clrBarShadow
            : hot || dropped ? m_clrComboBorderHot
                             : m_clrControlBorder);
}

void CZynVisualManagerVS2019::DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                                  CZynToolbarComboBoxButton* button)
{
    if (IsLowColor() || m_clrComboBorderHot == None || disabled) {
        Base::DrawComboDropButton(dc, rect, disabled, dropped, hot, button);
        return;
    }
    // At rest the arrow has no border and lies on the ground of an edit field, or on that of a
    // window if there is no button.
    COLORREF fill = button ? m_clrEditBack : m_clrWindowBack, border = None;
    if (dropped || hot) {
        // Dropped goes before hot and has the deeper of the two shades.
        fill = dropped ? RGB(252, 216, 159) : RGB(253, 226, 180);
        border = m_clrComboBorderHot;
        // Grows by one pixel at the top, right and bottom but not at the left.
        rect.InflateRect(0, 1, 1, 1);
    }
    Box(dc, rect, fill, border);
    // The arrow's variant is chosen for the final fill, so this has to follow the choice of
    // colour.
    CZynGlyphImages::DrawCentered(dc, GetDropArrowGlyph(FALSE), rect, VariantOn(fill));
}

// What is selected in a list has the menus' colour

COLORREF CZynVisualManagerVS2019::DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused,
                                                       BOOL selected)
{
    if (IsLowColor() || !IsBlue())
        return Base::DrawDropDownListItem(dc, list, item, rect, focused, selected);
    // Plain items are filled too, which wipes out an earlier highlight.
    Fill(dc, rect, focused || selected ? m_clrMenuItemHighlight : m_clrWindowBack);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2019::DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect,
                                                           BOOL focused, BOOL selected)
{
    // Unlike most methods here, this one handles the light scheme as well. Without a list the item
    // counts as enabled.
    if (IsLowColor() || m_nColorScheme == Dark || (list && !list->IsItemEnabled(item)))
        return Base::DrawListBoxItemSelection(dc, list, item, rect, focused, selected);
    // In light the highlight is used whether or not the item is selected; in blue an item that is
    // not selected gets the bar face.
    Fill(dc, rect, selected || !IsBlue() ? m_clrMenuItemHighlight : SystemInfo().m_clrBarFace);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2019::GetListCtrlItemBackColor(CWnd* list, int focused, BOOL disabled)
{
    if (IsLowColor() || !IsBlue())
        return Base::GetListCtrlItemBackColor(list, focused, disabled);
    // Without the focus the item falls back to the bar face. A disabled list gets no colour of its
    // own here.
    return focused ? m_clrMenuItemHighlight : SystemInfo().m_clrBarFace;
}

COLORREF CZynVisualManagerVS2019::GetListCtrlItemTextColor(CWnd* list, int focused, BOOL disabled)
{
    return IsLowColor() || !IsBlue() ? Base::GetListCtrlItemTextColor(list, focused, disabled)
                                     : SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2019::GetInfoBoxColors(void* infoBox, COLORREF& back, COLORREF& text, COLORREF& border,
                                               COLORREF& link)
{
    // A background chosen by the caller is kept. The default goes in before the base is called, so
    // that the base already finds a colour there.
    if (!IsLowColor() && IsBlue() && back == UnsetColor)
        back = RGB(255, 237, 200);
    Base::GetInfoBoxColors(infoBox, back, text, border, link);
}

void CZynVisualManagerVS2019::DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                          COLORREF& text)
{
    if (IsLowColor() || !IsBlue()) {
        Base::DrawShortcutBarScrollButton(dc, rect, highlighted, pressed, text);
        return;
    }
    // Pressed goes before highlighted, so a button that is both looks pressed.
    dc->FillRect(rect, pressed ? &m_brHighlightChecked : highlighted ? &m_brHighlight : &SystemInfo().m_brBarFace);
    text = SystemInfo().m_clrBarText;
}

BOOL CZynVisualManagerVS2019::FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors)
{
    const BOOL result = Base::FillGridColorRecord(grid, colors);
    if (IsLowColor() || !IsBlue())
        return result;
    // Clears what the base put into the selection colours, so that only the two values below
    // remain set.
    colors.m_SelColors = {};
    colors.m_SelColors.m_clrBack = Painter::LighterColor(m_clrMenuItemHighlight, 0.05);
    colors.m_SelColors.m_clrText = SystemInfo().m_clrBarText;
    return result;
}

// A shade deeper than on toolbars.
COLORREF CZynVisualManagerVS2019::FillRibbonButton(CDC* dc, CZynRibbonButton* button)
{
    // Buttons with a separate menu part keep the usual shades.
    if (IsLowColor() || !IsBlue() || !button->m_rectMenu.IsRectEmpty())
        return Base::FillRibbonButton(dc, button);
    // Worked out before the scopes start, because they change the very member it is read from. The
    // scopes are named objects and so last until the base has returned; unnamed ones would end
    // before the call.
    const COLORREF deeper = Painter::DarkerColor(m_clrHighlight, 0.075);
    const CZynValueScope hot(m_clrHighlight, deeper), pressed(m_clrHighlightDn, deeper);
    return Base::FillRibbonButton(dc, button);
}

COLORREF CZynVisualManagerVS2019::FillGridSelectedHeader(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL horizontal)
{
    if (IsLowColor() || !IsBlue() || !grid || !grid->IsVisualManagerStyle())
        return Base::FillGridSelectedHeader(grid, dc, rect, horizontal);
    const COLORREF fill = Painter::LighterColor(SystemInfo().m_clrBarFace, 0.04);
    Fill(dc, rect, fill);
    // The text colour is derived from the fill, so the two stay readable if the bar face changes.
    return Painter::ContrastingGray(fill);
}

void CZynVisualManagerVS2019::DrawCheckedImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (IsLowColor() || !IsBlue()) {
        Base::DrawCheckedImageFrame(dc, button, rect, state);
        return;
    }
    if (button->IsDisabled() || button->GetImage() < 0)
        return;
    // Each enabled item with an image gets the pale ground, checked or not. For a checked one the
    // inner part is then filled in cream, which leaves a pale rim of one pixel: of 20 by 20
    // pixels, 18 by 18 turn cream.
    Fill(dc, rect, RGB(249, 252, 255));
    rect.DeflateRect(1, 1);
    if (button->IsChecked())
        Fill(dc, rect, RGB(255, 248, 223));
}
