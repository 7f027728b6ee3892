// The ribbon of the flat look: one ground for tabs and panels, thin lines between them, the accent colour for what is
// chosen.

#include <algorithm>

#include "dialogs/ZynDialogSupport.h"
#include "drawing/ReadableColor.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCaptionButton.h"
#include "ribbon/ZynRibbonCaptionMDITab.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonContextCaption.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "ribbon/ZynRibbonMinimizeButton.h"
#include "ribbon/ZynRibbonPanel.h"
#include "ribbon/ZynRibbonStatusBarPane.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManagerVS2012.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

// Focus counts even on a disabled element, so that someone using the keyboard can see where they
// are. The mouse and an open menu count on enabled elements alone.
BOOL IsLit(const CZynBaseRibbonElement* element)
{
    return element->IsFocused() || (!element->IsDisabled() && (element->IsHighlighted() || element->IsDroppedDown()));
}

// An open menu holds its element down after the mouse button is released. Because this implies
// IsLit(), callers that distinguish the two have to ask for this one first.
BOOL IsDown(const CZynBaseRibbonElement* element)
{
    return IsLit(element) && (element->IsPressed() || element->IsDroppedDown());
}

// For such a row GetRibbonButtonFill() and DrawRibbonButtonBorder() ignore the checked state, so
// being checked gives it neither a fill nor a frame.
BOOL IsPlainMenuRow(const CZynBaseRibbonElement* element)
{
    return element->IsMenuMode() && !element->KeepsCheckedLookInMenu();
}

// In a menu a button counts as one piece even if it has an arrow part, so its two parts are not
// filled or framed separately there.
BOOL IsSplit(const CZynRibbonButton* button)
{
    return !button->m_rectMenu.IsRectEmpty() && !button->IsMenuMode();
}

// The text fits if exactly one of the two colours is dark. Dark text on a dark ground, or light on
// light, is replaced by a gray computed from the ground.
COLORREF TextFor(COLORREF ground) // the bars' own where that can be read
{
    const COLORREF text = SystemInfo().m_clrBarText;
    return Painter::IsDarkColor(ground) != Painter::IsDarkColor(text) ? text : Painter::ContrastingGray(ground);
}

int DisabledVariant(BOOL dark)
{
    return dark ? CZynGlyphImages::DarkGray : CZynGlyphImages::LightGray;
}

}

// --- What elements stand on

CZynVisualManagerVS2012::RibbonPlace CZynVisualManagerVS2012::GetRibbonPlace(const CZynBaseRibbonElement* element)
{
    // The order of these tests decides. An element on the status bar belongs there whatever else
    // is true of it, and a caption element shown in a popup stands on the menu's ground, not on
    // the caption's.
    if (element->m_bOnStatusBar)
        return RibbonStatusBar;
    if (element->IsMenuMode() || element->IsInPopup())
        return RibbonMenu;
    // The owner is looked up for quick access copies alone. For other elements the pointer stays
    // null and the last test below fails. A copy in a toolbar outside the caption is placed like
    // any other element.
    const CZynRibbonBar* bar = element->IsQATCopy() ? element->GetOwnerRibbonBar() : nullptr;
    if (element->IsCaptionButton() || element->m_bCaptionElement || (bar && bar->IsQuickAccessToolbarInCaption()))
        return RibbonCaption;
    return element->m_bTabRowElement ? RibbonTabRow : RibbonPage;
}

COLORREF CZynVisualManagerVS2012::GetRibbonGround(RibbonPlace place)
{
    // The caption and the tab row share the last case, the bar's face, which is why no edge shows
    // between them.
    return place == RibbonPage        ? m_clrControlFace
           : place == RibbonMenu      ? m_clrMenuBack
           : place == RibbonStatusBar ? GetStatusBarBackColor()
                                      : SystemInfo().m_clrBarFace;
}

void CZynVisualManagerVS2012::FillRibbonBar(CDC* dc, CZynRibbonBar* bar, CRect rect)
{
    int top = rect.top;
    // Fills from where the last band ended down to the given row, clipped to the rect. An empty
    // band is skipped and top can't move back, so the calls have to come in order from top to
    // bottom. With a caption down to 30 and tabs 25 high, a rect from 0 to 120 is split at 30 and
    // 55.
    const auto fill = [&](int bottom, RibbonPlace place) {
        bottom = std::min<int>(bottom, rect.bottom);
        if (bottom > top)
            Fill(dc, CRect(rect.left, top, rect.right, bottom), GetRibbonGround(place));
        top = std::max(top, bottom);
    };
    const CRect caption = bar->GetCaptionRect();
    fill(caption.bottom, RibbonCaption);
    const bool isRaised = !GetRibbonModernAreaRect(bar).IsRectNull(); // a page with the frame around it
    if (bar->IsBackstageMode() && !isRaised && GetRibbonGround(RibbonTabRow) != GetRibbonGround(RibbonCaption)) {
        // Without tabs, the backstage view's page begins there.
        rect.top = std::max(rect.top, caption.bottom);
        dc->FillRect(rect, CBrush::FromHandle(GetDialogBackBrush(bar)));
        return;
    }
    fill(caption.bottom + bar->GetTabsHeight(), RibbonTabRow);
    // A raised page is drawn with room around it, so what lies behind it continues the tab row
    // instead of taking the page's colour.
    fill(rect.bottom, isRaised ? RibbonTabRow : RibbonPage);
}

COLORREF CZynVisualManagerVS2012::GetRibbonQatBackColor()
{
    // The toolbar gets the caption's ground so that it doesn't stand out as a strip of its own.
    return IsLowColor() ? Base::GetRibbonQatBackColor() : GetRibbonGround(RibbonCaption);
}

COLORREF CZynVisualManagerVS2012::GetRibbonCaptionTextColor(CZynRibbonBar* bar, BOOL active)
{
    if (IsLowColor())
        return Base::GetRibbonCaptionTextColor(bar, active);
    return active ? m_clrCaptionText : m_clrCaptionTextInactive;
}

// --- Tabs and their pages

void CZynVisualManagerVS2012::DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect)
{
    if (IsLowColor()) {
        Base::DrawRibbonCategoryBackground(dc, category, rect);
        return;
    }
    const COLORREF ground = GetRibbonGround(RibbonPage);
    Box(dc, rect, ground, m_clrSeparator);
    // The active tab is open to its page; in a popup there is none.
    const CZynRibbonBar* bar = category ? category->GetRibbonBar() : nullptr;
    // The top line is opened for the active tab only if this rect is the category's own place in
    // the bar. A minimized bar has no page below its tabs.
    if (!bar || bar->IsMinimized() || !category->IsActive() || rect != category->GetRect())
        return;
    // Paints over the part of the top line between the sides that DrawRibbonCategoryTab() draws.
    // For a tab from 100 to 160 those stand at 100 and 157, and the line is cleared from 101 to
    // 156. A change to the tab's margins has to be repeated here.
    if (const CRect& tab = category->GetTab().GetRect(); !tab.IsRectEmpty())
        Line(dc, tab.left + 1, rect.top, tab.right - 3, rect.top, ground);
}

COLORREF CZynVisualManagerVS2012::GetRibbonContextTextColor(COLORREF context) const
{
    return m_nColorScheme == Dark ? Painter::LighterColor(context, 0.4) : Painter::DarkerColor(context, 0.4);
}

COLORREF CZynVisualManagerVS2012::DrawRibbonCategoryTab(CDC* dc, CZynRibbonTab* tab, BOOL active)
{
    if (IsLowColor())
        return Base::DrawRibbonCategoryTab(dc, tab, active);
    const CZynSystemInfo& info = SystemInfo();
    const CZynRibbonCategory* category = tab->GetCategory();
    const CZynRibbonBar* bar = category ? category->GetRibbonBar() : nullptr;
    const BOOL minimized = bar && bar->IsMinimized(), open = tab->IsDroppedDown();
    // In a minimized ribbon no page is shown, so a tab looks active just while its popup is open,
    // whatever the caller passed.
    if (minimized)
        active = open;
    const BOOL hot = tab->IsHighlighted() || tab->IsFocused();
    // Other tabs get no fill or frame at all. The text colour alone shows the mouse or the focus.
    if (!active)
        return hot ? m_clrAccentText : info.m_clrBarText;

    const COLORREF context = tab->m_clrContext;
    // The context's colour comes first. The Dark scheme then uses the bar's text above an open
    // popup, where the tab is filled with the highlight colour and not with the page's.
    const COLORREF text = context != None                  ? GetRibbonContextTextColor(context)
                          : open && m_nColorScheme == Dark ? info.m_clrBarText
                                                           : m_clrAccentText;
    COLORREF fill = GetRibbonGround(RibbonPage), line = m_clrSeparator;
    CRect rect = tab->GetRect();
    // The tab starts three pixels lower and ends two earlier, which leaves a gap to the next one.
    // DrawRibbonCategoryBackground() counts on the two pixels at the right.
    rect.top += 3;
    rect.right -= 2;
    if (open) { // above the popup of a minimized ribbon
        fill = context == None          ? m_clrHighlight
               : m_nColorScheme == Dark ? Painter::BlendColorsHSV(context, info.m_clrBarFace, 1, 1, 3)
                                        : Painter::SetColorLightness(context, 0.9);
        // The frame of a context tab takes the colour of its text, so that both belong to the same
        // context.
        line = context == None ? m_clrHighlightDn : text;
    }
    // The fill and both sides run one row past the tab, and no line is drawn at the bottom, so the
    // tab is open to what lies below it.
    Fill(dc, CRect(rect.left, rect.top, rect.right, rect.bottom + 1), fill);
    Line(dc, rect.left, rect.top, rect.right, rect.top, line);
    Line(dc, rect.left, rect.top, rect.left, rect.bottom + 1, line);
    Line(dc, rect.right - 1, rect.top, rect.right - 1, rect.bottom + 1, line);
    return text;
}

void CZynVisualManagerVS2012::DrawRibbonCategoryScroll(CDC* dc, CZynRibbonCategoryScroll* scroll)
{
    if (IsLowColor()) {
        Base::DrawRibbonCategoryScroll(dc, scroll);
        return;
    }
    CRect rect = scroll->GetRect();
    --rect.bottom;
    const BOOL hot = scroll->IsHighlighted();
    // The fill is kept in a variable because the arrow's glyph is chosen to suit it: both have to
    // change together when the mouse is over the button.
    const COLORREF fill = hot ? m_clrHighlight : SystemInfo().m_clrBarFace;
    DrawScaledFrameRect(dc, rect, hot ? m_clrAccentActive : m_clrMenuBorder, fill, nullptr, 0);
    CZynGlyphImages::DrawCentered(dc, scroll->GetGlyph(), rect, VariantOn(fill));
}

COLORREF CZynVisualManagerVS2012::DrawRibbonBottomLine(CDC* dc, CZynRibbonBar* bar, CRect rect)
{
    if (IsLowColor())
        return Base::DrawRibbonBottomLine(dc, bar, rect);
    // An open ribbon already has a line around its page from DrawRibbonCategoryBackground(). A
    // minimized one lacks that page and needs an edge here.
    if (bar->IsMinimized())
        Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, m_clrSeparator);
    return m_clrRibbonBottomLine;
}

void CZynVisualManagerVS2012::DrawRibbonMinimizeButton(CDC* dc, CZynRibbonButton* button, CRect rect)
{
    const CZynRibbonBar* bar = button->GetOwnerRibbonBar();
    // The cast gives null for a button of another class. Such a button has no glyph for the two
    // states of the bar, so Base draws it.
    const auto* minimize = DYNAMIC_DOWNCAST(CZynRibbonMinimizeButton, button);
    if (IsLowColor() || !bar || !minimize) {
        Base::DrawRibbonMinimizeButton(dc, button, rect);
        return;
    }
    // The glyph has to suit what FillRibbonButton() put behind it. TRUE asks for the arrow part,
    // which makes no difference here unless the button is split.
    const int variant =
        button->IsDisabled() ? DisabledVariant(m_nColorScheme == Dark) : VariantOn(GetRibbonButtonGround(button, TRUE));
    CZynGlyphImages::DrawCentered(dc, minimize->GetGlyph(bar->IsMinimized()), rect, variant);
}

// --- The application button and the caption

void CZynVisualManagerVS2012::DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button)
{
    if (IsLowColor()) {
        Base::DrawRibbonMainButton(dc, button);
        return;
    }
    CRect rect = button->GetRect();
    rect.top += 2;
    rect.right -= 2;
    // A disabled button ends here, so it shows neither the lit colours nor a focus frame, although
    // IsLit() accepts focus on disabled elements.
    if (button->IsDisabled()) {
        Fill(dc, rect, SystemInfo().m_clrBarShadow);
        return;
    }
    const BOOL lit = IsLit(button);
    Fill(dc, rect, !lit ? m_clrAccentColor : m_bAccentLight ? m_clrAccentHot : m_clrAccentActive);
    // The frame lies one pixel inside the button, so a rim of the fill stays visible around it.
    // Its colour depends on the accent, since the fill does too.
    if (button->IsFocused()) {
        rect.DeflateRect(1, 1);
        DrawScaledFrameRect(dc, rect, m_bAccentLight ? m_clrAccentText : m_clrAccentHot, None, nullptr, 0);
    }
}

void CZynVisualManagerVS2012::DrawRibbonMainButtonText(CDC* dc, CZynRibbonButton* button, CRect rect)
{
    const auto* main = DYNAMIC_DOWNCAST(CZynRibbonMainButton, button);
    if (IsLowColor() || !main) {
        Base::DrawRibbonMainButtonText(dc, button, rect);
        return;
    }
    CString text = main->GetTabText();
    // The shortcut is put in before the text is made upper case, so that the case applies to the
    // final text.
    button->ReplaceShortcutText(text);
    if (IsMenuBarTextUpperCase())
        text.MakeUpper();
    button->DrawElementText(dc, text, rect, DT_SINGLELINE | DT_CENTER | DT_VCENTER,
                            GetRibbonApplicationButtonTextColor(button));
}

COLORREF CZynVisualManagerVS2012::GetRibbonApplicationButtonTextColor(CZynRibbonButton* button)
{
    // The ground is the accent colour, so the text is nearly black on a light accent and nearly
    // white on a dark one.
    return button->IsDisabled() ? RGB(128, 128, 128) : m_bAccentLight ? RGB(30, 30, 30) : RGB(253, 253, 253);
}

void CZynVisualManagerVS2012::DrawRibbonCaptionButton(CDC* dc, CZynRibbonCaptionButton* button)
{
    if (IsLowColor()) {
        Base::DrawRibbonCaptionButton(dc, button);
        return;
    }
    const CRect& rect = button->GetRect();
    // Keeps track of what is behind the glyph: the caption at rest, or the fill that was just
    // drawn. VariantOn() needs the final value.
    COLORREF ground = GetRibbonGround(RibbonCaption);
    if (IsLit(button)) {
        ground = GetCaptionButtonFill(button->GetID(), IsDown(button));
        Fill(dc, rect, ground);
    }
    // Stays -1 for a command not listed below. Such a button still gets its fill and frame, just
    // no glyph.
    int glyph = -1;
    switch (button->GetID()) {
    case SC_MINIMIZE: glyph = CZynGlyphImages::MinimizeWindow; break;
    case SC_MAXIMIZE: glyph = CZynGlyphImages::MaximizeWindow; break;
    case SC_RESTORE: glyph = CZynGlyphImages::RestoreWindow; break;
    case SC_CLOSE: glyph = CZynGlyphImages::CloseWindow; break;
    }
    if (glyph != -1)
        CZynGlyphImages::DrawCentered(
            dc, glyph, rect, button->IsDisabled() ? DisabledVariant(m_nColorScheme == Dark) : VariantOn(ground));
    if (IsLit(button) && IsBlue())
        DrawScaledFrameRect(dc, rect, m_clrHighlightBorder, None, nullptr, 0);
}

COLORREF CZynVisualManagerVS2012::DrawRibbonContextCaption(CDC* dc, CZynRibbonContextCaption* caption)
{
    if (IsLowColor())
        return Base::DrawRibbonContextCaption(dc, caption);
    const COLORREF face = SystemInfo().m_clrBarFace, color = GetRibbonContextColor(caption->m_nContextColor);
    const bool dark = m_nColorScheme == Dark;
    COLORREF fill, strip, text;
    // A caption without a context colour is built from shades of the bar's face, and its text is
    // computed from the resulting fill.
    if (color == None) {
        fill = dark ? Painter::LighterColor(face, 0.5) : Painter::DarkerColor(face, 0.05);
        strip = Painter::DarkerColor(fill, 0.1);
        text = Painter::ContrastingGray(fill);
    } else {
        // The strip stays close to the context's colour, while the fill is a much paler or more
        // bar-like version of it. They are worked out separately for dark and light styles.
        strip = dark ? Painter::DarkerColor(color, 0.1) : Painter::LighterColor(color, 0.1);
        fill =
            dark || IsBlue() ? Painter::BlendColorsHSV(color, face, 1, 1, 3) : Painter::SetColorLightness(color, 0.97);
        text = GetRibbonContextTextColor(color);
    }
    CRect rect = caption->GetRect();
    Fill(dc, rect, fill);
    // The strip is drawn over the top of the fill, so the order matters. If the caption is lower
    // than the strip, the strip is cut to the caption's height.
    rect.bottom = std::min<int>(rect.bottom, rect.top + Scale(4));
    Fill(dc, rect, strip);
    return text;
}

// --- Documents in the caption

COLORREF CZynVisualManagerVS2012::GetRibbonMdiTabBorderColor(CZynRibbonCaptionMDITab* tab)
{
    if (IsLowColor())
        return Base::GetRibbonMdiTabBorderColor(tab);
    // Only the mouse over a tab that isn't checked changes the border. A null tab gets the
    // ordinary separator.
    return !tab || tab->IsChecked() || !tab->IsHighlighted() ? m_clrSeparator : m_clrHighlightBorder;
}

COLORREF CZynVisualManagerVS2012::GetRibbonMdiTabColor(CZynRibbonCaptionMDITab* tab)
{
    if (IsLowColor())
        return Base::GetRibbonMdiTabColor(tab);
    if (tab->IsChecked())
        return SystemInfo().m_clrBarFace;
    // None means that the caption shows through. A pressed tab gets its colour just while the
    // mouse is over it.
    return !tab->IsHighlighted() ? None : tab->IsPressed() ? m_clrMdiTabActiveFocused : m_clrMdiTabActive;
}

COLORREF CZynVisualManagerVS2012::GetRibbonMdiTabTextColor(CZynRibbonCaptionMDITab* tab)
{
    if (IsLowColor())
        return Base::GetRibbonMdiTabTextColor(tab);
    if (tab->IsChecked())
        return m_clrAccentText;
    // Asks for the fill only when the tab is highlighted, the very case in which
    // GetRibbonMdiTabColor() has one to give. Without that test the gray would be computed from
    // None.
    return tab->IsHighlighted() ? Painter::ContrastingGray(GetRibbonMdiTabColor(tab)) : None;
}

COLORREF CZynVisualManagerVS2012::FillRibbonCaptionButton(CDC* dc, CZynBaseRibbonElement* button, CRect rect,
                                                          COLORREF color)
{
    if (IsLowColor())
        return Base::FillRibbonCaptionButton(dc, button, rect, color);
    // UnsetColor means that the caller leaves the choice to this method. Any other colour is used
    // as given, and the text is computed from whichever was filled.
    if (color == UnsetColor)
        color = IsDown(button) ? m_clrMdiTabActiveFocused : m_clrMdiTabActive;
    Fill(dc, rect, color);
    return Painter::ContrastingGray(color);
}

void CZynVisualManagerVS2012::DrawRibbonMdiDocumentsGlyph(CDC* dc, CZynBaseRibbonElement* button, CRect rect)
{
    if (IsLowColor()) {
        Base::DrawRibbonMdiDocumentsGlyph(dc, button, rect);
        return;
    }
    // These are the colours FillRibbonCaptionButton() chooses by itself, so the arrow suits the
    // fill. IsDown() comes first because a pressed button is lit as well.
    const COLORREF ground = IsDown(button)  ? m_clrMdiTabActiveFocused
                            : IsLit(button) ? m_clrMdiTabActive
                                            : GetRibbonGround(RibbonCaption);
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::LargeDown, rect, VariantOn(ground));
}

// --- Panels

COLORREF CZynVisualManagerVS2012::GetRibbonPanelTextColor(CZynRibbonPanel* panel)
{
    return IsLowColor() ? Base::GetRibbonPanelTextColor(panel) : GetHighlightTextOnAccent();
}

COLORREF CZynVisualManagerVS2012::DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    if (IsLowColor())
        return Base::DrawRibbonPanelBackground(dc, panel, rect);
    dc->FillRect(rect, &m_brAccent);
    return GetRibbonPanelTextColor(panel);
}

void CZynVisualManagerVS2012::DrawRibbonBarLine(CDC* dc, CZynRibbonBar*, CRect rect)
{
    // Passes no panel, which works because below the low colour check the panel is handed on and
    // not read. In low colours nothing is drawn.
    if (!IsLowColor())
        DrawRibbonPanelBackground(dc, nullptr, rect);
}

COLORREF CZynVisualManagerVS2012::DrawRibbonPanel(CDC* dc, CZynRibbonPanel* panel, CRect rect, CRect caption)
{
    if (IsLowColor())
        return Base::DrawRibbonPanel(dc, panel, rect, caption);
    if (panel->IsBackstageViewPanel())
        return DrawRibbonPanelBackground(dc, panel, rect);
    // The line marks the side on which the next panel follows: below in a vertical category, at
    // the right otherwise. A panel without a category is treated as standing in a row.
    if (const CZynRibbonCategory* category = panel->GetParentCategory(); category && category->IsVertical())
        Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, m_clrSeparator);
    else
        Line(dc, rect.right - 1, rect.top, rect.right - 1, rect.bottom, m_clrSeparator);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::FillRibbonPanelCaption(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    // Nothing is filled outside low colours, so the caption shares its panel's ground and just the
    // text colour is returned.
    return IsLowColor() ? Base::FillRibbonPanelCaption(dc, panel, rect) : SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2012::DrawRibbonPanelSeparator(CDC* dc, CZynRibbonPanel*, CRect rect)
{
    const int x = rect.CenterPoint().x;
    Line(dc, x, rect.top, x, rect.bottom, m_clrSeparator);
}

void CZynVisualManagerVS2012::DrawRibbonLaunchButton(CDC* dc, CZynRibbonLaunchButton* button, CZynRibbonPanel* panel)
{
    if (IsLowColor()) {
        Base::DrawRibbonLaunchButton(dc, button, panel);
        return;
    }
    // Fill, glyph, border, in this order: each is drawn on top of the one before. The glyph's
    // variant comes from the same colour the fill uses.
    FillRibbonButton(dc, button);
    const int variant =
        button->IsDisabled() ? DisabledVariant(m_nColorScheme == Dark) : VariantOn(GetRibbonButtonGround(button, TRUE));
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Launch, button->GetRect(), variant);
    DrawRibbonButtonBorder(dc, button);
}

void CZynVisualManagerVS2012::DrawRibbonDefaultPanelButton(CDC* dc, CZynRibbonDefaultPanelButton* button)
{
    // As a menu row or a quick access copy, a collapsed panel is an ordinary button.
    // FillRibbonButton() and DrawRibbonButtonBorder() make the same distinction in order to leave
    // the other case to this method.
    if (IsLowColor() || button->IsMenuMode() || button->IsQATCopy()) {
        Base::DrawRibbonDefaultPanelButton(dc, button);
        return;
    }
    const COLORREF before = dc->GetTextColor();
    if (IsLit(button)) {
        CRect rect = button->GetRect();
        --rect.right;
        // Holds the ground while the content is drawn. GetRibbonButtonGround() returns it ahead of
        // anything else, so glyphs and images drawn during that time suit this fill.
        m_clrRibbonPanelButton = button->IsDroppedDown() ? m_clrHighlightDn : m_clrHighlight;
        Fill(dc, rect, m_clrRibbonPanelButton);
        dc->SetTextColor(Painter::ContrastingGray(m_clrRibbonPanelButton));
    }
    DrawRibbonDefaultPanelButtonContent(dc, button);
    dc->SetTextColor(before);
    // Must be cleared once the content is done, or every button drawn later would be taken to
    // stand on this colour.
    m_clrRibbonPanelButton = None;
}

// --- Buttons

// What is seen behind a button: behind the arrow part of a split one, or else behind its command part. A part that is
// not filled shows the bar.
COLORREF CZynVisualManagerVS2012::GetRibbonButtonFill(const CZynRibbonButton* button, BOOL menuPart) const
{
    const BOOL lit = IsLit(button), row = IsPlainMenuRow(button), checked = button->IsChecked() && !row;
    // A disabled button that is checked gets no fill either; DrawRibbonButtonBorder() shows its
    // state by a frame.
    if (!lit && (!checked || button->IsDisabled()))
        return None;
    // In the caption and the tab row the colours of the document tabs are used, with no separate
    // one for checked. A checked button at rest looks there like one under the mouse.
    if (const RibbonPlace place = GetRibbonPlace(button); place == RibbonCaption || place == RibbonTabRow)
        return IsDown(button) ? m_clrMdiTabActiveFocused : m_clrMdiTabActive;
    // A pressed button has the same colour in both parts. A plain menu row is left out and ends up
    // with the ordinary highlight, even while its submenu is open.
    if (IsDown(button) && !row)
        return m_clrHighlightDn;
    const BOOL split = IsSplit(button);
    // At rest, being checked belongs to the command, so the arrow part of a split button stays
    // empty.
    if (!lit)
        return split && menuPart ? None : GetRibbonCheckedColor();
    // Under the mouse, the command part of a checked split button keeps its checked colour while
    // the arrow part gets the highlight. A checked button that isn't split has a colour of its own
    // for this state.
    if (checked && !(split && menuPart))
        return split ? GetRibbonCheckedColor() : m_clrHighlightChecked;
    return m_clrHighlight;
}

COLORREF CZynVisualManagerVS2012::GetRibbonButtonGround(const CZynRibbonButton* button, BOOL menuPart)
{
    // The order matters: a panel being drawn overrides all else, then the status bar with its own
    // set of colours, then the button's fill, and last the place it stands on.
    if (m_clrRibbonPanelButton != None)
        return m_clrRibbonPanelButton;
    if (button->m_bOnStatusBar) {
        const COLORREF fill = GetRibbonStatusBarFill(button);
        return fill == None ? GetStatusBarBackColor() : fill;
    }
    const COLORREF fill = GetRibbonButtonFill(button, menuPart);
    return fill != None ? fill : GetRibbonGround(GetRibbonPlace(button));
}

COLORREF CZynVisualManagerVS2012::FillRibbonButton(CDC* dc, CZynRibbonButton* button)
{
    if (IsLowColor())
        return Base::FillRibbonButton(dc, button);
    if (IsOfClass(button, "CZynRibbonEdit"))
        return FillRibbonEdit(dc, button);
    // DrawRibbonDefaultPanelButton() has already filled this one. A second fill would cover it
    // with the colour for ordinary buttons.
    if (button->IsDefaultPanelButton() && !button->IsMenuMode() && !button->IsQATCopy())
        return None;
    if (button->m_bOnStatusBar)
        return FillRibbonStatusBarElement(dc, button);
    if (button->IsMainPanelElement())
        return FillBackstageButton(dc, button);

    const BOOL split = IsSplit(button);
    // Both parts are worked out first because the text may stand on either. For a button that
    // isn't split the two values are equal and only the first is drawn, over the whole rect.
    const COLORREF command = GetRibbonButtonFill(button, FALSE), menu = GetRibbonButtonFill(button, TRUE);
    if (command != None)
        FillRibbonButtonPart(dc, button, split ? button->m_rectCommand : button->GetRect(), command);
    if (split && menu != None)
        FillRibbonButtonPart(dc, button, button->m_rectMenu, menu);
    // The text of a large split button stands in its lower part.
    const COLORREF behindText = split && button->m_bMenuBelow ? menu : command;
    // Here the text has to suit grounds that differ from the page's, so it is computed even if
    // nothing was filled. For a disabled button None leaves the colour to the caller.
    if (const RibbonPlace place = GetRibbonPlace(button); place == RibbonCaption || place == RibbonTabRow)
        return button->IsDisabled() ? None : TextFor(behindText == None ? GetRibbonGround(place) : behindText);
    // On a page or in a menu the pressed colour alone calls for a text colour of its own. With any
    // other ground None tells the caller to keep its usual one.
    return behindText == m_clrHighlightDn && !button->IsDisabled() ? m_clrHighlightText : None;
}

// The command whose page is shown has a strip at its left edge. The column below has the accent's colour in some
// styles.
COLORREF CZynVisualManagerVS2012::FillBackstageButton(CDC* dc, CZynRibbonButton* button)
{
    const CRect& rect = button->GetRect();
    // Taken one pixel inside the button and before the fill below, which would otherwise be
    // mistaken for the ground.
    const COLORREF ground = GroundColor(dc, CPoint(rect.left + 1, rect.top + 1));
    const BOOL dark = Painter::IsDarkColor(ground);
    // The strongest component separates near black from a dark accent. RGB(45, 45, 48) has 48,
    // below 128, and is mixed with white. RGB(0, 122, 204) has 204 and, if it counts as dark, is
    // mixed with black instead.
    if (IsLit(button)) {
        // On the accent's colour white texts would lose their contrast if it became lighter.
        const BOOL isNearBlack = dark && std::max({GetRValue(ground), GetGValue(ground), GetBValue(ground)}) < 128;
        Fill(dc, rect,
             isNearBlack ? Painter::BlendColors(RGB(255, 255, 255), ground, 10)
             : dark      ? Painter::BlendColors(RGB(0, 0, 0), ground, 18)
                         : Painter::DarkerColor(ground, 0.07));
    }
    if (!button->IsChecked())
        return button->IsDisabled() ? None : TextFor(ground);
    const COLORREF heading = GetHeadingTextColor();
    // The heading's colour is used if it stands out from the ground. If both are dark or both
    // light, the ordinary text colour takes its place. The result colours the strip and is
    // returned for the text, so the two match.
    const COLORREF mark = dark == Painter::IsDarkColor(heading) ? TextFor(ground) : heading;
    CRect strip = rect;
    strip.right = strip.left + CZynCommonTools::ScaleByDpi(3, button->GetParentWnd());
    Fill(dc, strip, mark);
    return mark;
}

void CZynVisualManagerVS2012::FillRibbonButtonPart(CDC* dc, CZynRibbonButton*, CRect rect, COLORREF color)
{
    // None asks for no border, since DrawRibbonButtonBorder() adds one later for the states that
    // have it.
    Box(dc, rect, color, None);
}

void CZynVisualManagerVS2012::DrawRibbonButtonBorder(CDC* dc, CZynRibbonButton* button)
{
    if (IsLowColor()) {
        Base::DrawRibbonButtonBorder(dc, button);
        return;
    }
    if (button->IsMainPanelElement())
        return;
    if (IsOfClass(button, "CZynRibbonEdit")) {
        DrawRibbonEditBorder(dc, button, 0);
        return;
    }
    // These were filled without a frame by their own methods. The condition repeats the one in
    // FillRibbonButton(), and the two have to agree.
    if (button->m_bOnStatusBar || (button->IsDefaultPanelButton() && !button->IsMenuMode() && !button->IsQATCopy()))
        return;
    const BOOL lit = IsLit(button), checked = button->IsChecked() && !IsPlainMenuRow(button);
    const COLORREF color = IsBlue() ? m_clrHighlightBorder : m_clrHighlightDn;
    // The cases run from special to general. A split button that is lit but not pressed frames one
    // part, and with focus that is the command. A checked button gets a whole frame if it is lit
    // or disabled. What remains is framed in the blue style alone, and a checked split button at
    // rest just around its command, the part that is filled.
    if (lit && IsSplit(button) && !IsDown(button)) // the part under the mouse
        DrawScaledFrameRect(
            dc, button->IsMenuAreaHighlighted() && !button->IsFocused() ? button->m_rectMenu : button->m_rectCommand,
            color, None, nullptr, 0);
    else if (checked && (lit || button->IsDisabled()))
        DrawScaledFrameRect(dc, button->GetRect(), color, None, nullptr, 0);
    else if (IsBlue() && (lit || checked))
        DrawScaledFrameRect(dc, IsSplit(button) && !lit ? button->m_rectCommand : button->GetRect(), color, None,
                            nullptr, 0);
}

void CZynVisualManagerVS2012::DrawRibbonMenuArrow(CDC* dc, CZynBaseRibbonElement* element, CRect rect)
{
    auto* button = DYNAMIC_DOWNCAST(CZynRibbonButton, element);
    if (IsLowColor() || !button) {
        Base::DrawRibbonMenuArrow(dc, element, rect);
        return;
    }
    const int glyph = element->OpensMenuBeside() ? CZynGlyphImages::Right : CZynGlyphImages::ChevronDown;
    // The arrow belongs to the menu part, whose ground can differ from the command's, so that part
    // is asked for with TRUE.
    const int variant = element->IsDisabled() ? DisabledVariant(m_nColorScheme == Dark)
                                              : VariantOn(GetRibbonButtonGround(button, TRUE));
    CZynGlyphImages::DrawCentered(dc, glyph, rect, variant);
}

COLORREF CZynVisualManagerVS2012::DrawRibbonButtonsGroup(CDC* dc, CZynBaseRibbonElement* group, CRect rect)
{
    // A group gets no ground of its own, and its buttons stand directly on the page.
    return IsLowColor() ? Base::DrawRibbonButtonsGroup(dc, group, rect) : None;
}

// Between the commands beside the pages.
COLORREF CZynVisualManagerVS2012::GetBackstageLineColor()
{
    return m_clrSeparator;
}

void CZynVisualManagerVS2012::DrawRibbonSeparator(CDC* dc, CRect rect, BOOL horizontal)
{
    const CPoint center = rect.CenterPoint();
    // The separator isn't passed to this method, so the window whose scaling is in use tells
    // whether it belongs to the backstage view. This matters for horizontal lines only.
    const bool isBackstage = IsOfClass(CZynCommonTools::GetDpiContextWnd(), "CZynRibbonBackstageView");
    if (IsLowColor())
        Base::DrawRibbonSeparator(dc, rect, horizontal);
    else if (horizontal)
        Line(dc, rect.left, center.y, rect.right, center.y, isBackstage ? GetBackstageLineColor() : m_clrSeparator);
    else
        Line(dc, center.x, rect.top, center.x, rect.bottom, m_clrSeparator);
}

void CZynVisualManagerVS2012::DrawRibbonCheckMark(CDC* dc, CRect rect, int state)
{
    // State 2 goes to Base even in full colours, because the glyph used below stands for one kind
    // of mark. It is drawn in the variant for a menu's ground.
    if (IsLowColor() || state == 2)
        Base::DrawRibbonCheckMark(dc, rect, state);
    else
        CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::GetCheckGlyph(), rect, VariantOn(m_clrMenuBack));
}

void CZynVisualManagerVS2012::DrawRibbonRadioMark(CDC* dc, CRect rect)
{
    if (IsLowColor())
        Base::DrawRibbonRadioMark(dc, rect);
    else
        CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Radio, rect, VariantOn(m_clrMenuBack));
}

COLORREF CZynVisualManagerVS2012::GetRibbonHyperlinkColor(CZynBaseRibbonElement* element)
{
    if (IsLowColor() || !element || element->IsDisabled())
        return Base::GetRibbonHyperlinkColor(element);
    const RibbonPlace place = GetRibbonPlace(element);
    const BOOL hot = element->IsHighlighted();
    const COLORREF ground = GetRibbonGround(place);
    // The caption and the tab row have the bar's face as their ground, so this applies to the
    // status bar when its colour differs. The accent might not be readable there, so links use the
    // text colour, mixed with the ground under the mouse.
    if (place != RibbonPage && place != RibbonMenu && ground != SystemInfo().m_clrBarFace) {
        const COLORREF text = TextFor(ground);
        return hot ? Painter::BlendColors(text, ground, 80) : text;
    }
    if (Painter::IsDarkColor(ground))
        return hot ? Painter::LighterColor(m_clrAccentText, 0.1) : m_clrAccentText;
    // A light accent is too pale for text at rest on a light ground, so it is darkened by 0.15.
    // Under the mouse the undarkened colour appears.
    if (m_bAccentLight)
        return hot ? m_clrAccentText : Painter::DarkerColor(m_clrAccentText, 0.15);
    return hot ? m_clrAccentActive : m_clrAccentText;
}

void CZynVisualManagerVS2012::FillRibbonMenuArea(CDC* dc, CRect rect)
{
    if (IsLowColor())
        Base::FillRibbonMenuArea(dc, rect);
    else
        dc->FillRect(rect, &m_brWindowBack);
}

COLORREF CZynVisualManagerVS2012::GetRibbonDisabledTextColor(BOOL disabled)
{
    if (IsLowColor())
        return Base::GetRibbonDisabledTextColor(disabled);
    return disabled ? m_clrTextDisabled : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::GetRibbonDisabledColor(BOOL flag)
{
    // A FALSE flag goes to Base in full colours too; the theme replaces the disabled colour alone.
    return IsLowColor() || !flag ? Base::GetRibbonDisabledColor(flag) : m_clrTextDisabled;
}

COLORREF CZynVisualManagerVS2012::GetRibbonEditBackColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL focused,
                                                         BOOL disabled)
{
    if (IsLowColor())
        return Base::GetRibbonEditBackColor(edit, hot, focused, disabled);
    return disabled ? SystemInfo().m_clrBarFace : m_clrEditBack;
}

COLORREF CZynVisualManagerVS2012::GetRibbonEditTextColor(CZynRibbonEditCtrl* edit, BOOL hot, BOOL disabled)
{
    if (IsLowColor())
        return Base::GetRibbonEditTextColor(edit, hot, disabled);
    return disabled ? m_clrTextDisabled : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::GetRibbonComboTextColor(CZynBaseRibbonElement* element, BOOL hot, BOOL disabled,
                                                          BOOL prompt)
{
    if (IsLowColor())
        return Base::GetRibbonComboTextColor(element, hot, disabled, prompt);
    // Disabled outranks the prompt, so a disabled box showing its prompt looks like any other
    // disabled one.
    return disabled ? m_clrTextDisabled : prompt ? m_clrPromptText : SystemInfo().m_clrBarText;
}

// --- The status bar

BOOL CZynVisualManagerVS2012::IsRibbonStatusBarDark()
{
    if (IsLowColor())
        return FALSE;
    // Without a colour set for the bar, the ground it really has decides.
    if (m_clrStatusBarColor == None)
        return Painter::IsDarkColor(GetStatusBarBackColor());
    double hue, saturation, lightness;
    Painter::RGBToHSL(m_clrStatusBarColor, &hue, &saturation, &lightness);
    // The limit lies above the middle, so mid tones still count as dark and get white text. RGB(0,
    // 122, 204) has a lightness of 0.4 and is dark; RGB(200, 200, 200) has about 0.78 and is not.
    return lightness < 0.7;
}

COLORREF CZynVisualManagerVS2012::GetRibbonStatusBarFill(const CZynBaseRibbonElement* element) const
{
    const BOOL hot = element->IsHighlighted() || element->IsDroppedDown();
    const COLORREF own = m_clrStatusBarColor;
    // None means that the bar shows through. A disabled element has no fill even if it is checked.
    if (element->IsDisabled() || (!hot && !element->IsChecked()))
        return None;
    // Under the mouse the fill is lighter than the bar's own colour. Pressed, or checked without
    // the mouse, it goes darker instead. If the bar has no colour of its own, accent colours take
    // their place.
    if (hot && !element->IsPressed())
        return own != None ? Painter::LighterColor(own, 0.2) : m_clrAccentActive;
    return own != None ? Painter::DarkerColor(own, 0.1) : m_bAccentLight ? m_clrAccentHot : m_clrAccentText;
}

COLORREF CZynVisualManagerVS2012::FillRibbonStatusBarElement(CDC* dc, CZynBaseRibbonElement* element)
{
    if (const COLORREF fill = GetRibbonStatusBarFill(element); fill != None) {
        Fill(dc, element->GetRect(), fill);
        return Painter::ContrastingGray(fill);
    }
    const COLORREF text = IsRibbonStatusBarDark() ? RGB(255, 255, 255) : RGB(10, 10, 10);
    // Only an element without a fill gets here, which includes every disabled one. Mixing the text
    // with the ground makes it fainter on dark and light bars alike.
    return element->IsDisabled() ? Painter::BlendColors(text, GetStatusBarBackColor(), 60) : text;
}

COLORREF CZynVisualManagerVS2012::DrawRibbonStatusBarPane(CDC* dc, CZynRibbonStatusBar* bar,
                                                          CZynRibbonStatusBarPane* pane)
{
    return IsLowColor() ? Base::DrawRibbonStatusBarPane(dc, bar, pane) : FillRibbonStatusBarElement(dc, pane);
}

COLORREF CZynVisualManagerVS2012::GetRibbonLabelTextColor(CZynBaseRibbonElement* element)
{
    if (IsLowColor() || !element || !element->m_bOnStatusBar)
        return Base::GetRibbonLabelTextColor(element);
    // The same two colours as in FillRibbonStatusBarElement(), so a label matches the elements
    // beside it.
    return IsRibbonStatusBarDark() ? RGB(255, 255, 255) : RGB(10, 10, 10);
}

// --- Images

BOOL CZynVisualManagerVS2012::IsRibbonBackgroundDark()
{
    return IsLowColor() ? Base::IsRibbonBackgroundDark() : m_nColorScheme == Dark;
}

int CZynVisualManagerVS2012::GetRibbonImageEffect(CZynBaseRibbonElement* element)
{
    if (IsLowColor() || IsBlue() || !element)
        return Base::GetRibbonImageEffect(element);
    // The result leaves as a plain int, 0, 1 or 2, so the order of these names must not change.
    enum { AsIs, Monochrome, Inverted };
    // Dialogs in the system's colours stay light; the images were made for a dark ground.
    if (element->m_bDrawingInList && !element->IsDrawingTooltipImage() && !CZynDialogSupport::AreDialogsThemed())
        return m_nColorScheme == Dark ? Inverted : AsIs;
    // A collapsed panel shows its image on a ground of its own.
    const auto* button = DYNAMIC_DOWNCAST(CZynRibbonButton, element);
    // Copies in the quick access toolbar and elements that aren't buttons keep their images as
    // they are, as does everything drawn while a collapsed panel is lit.
    if (!button || button->IsQATCopy() || m_clrRibbonPanelButton != None)
        return AsIs;
    // The image stands on the command part, so a lit arrow part must not affect it.
    const BOOL onDark = Painter::IsDarkColor(GetRibbonButtonGround(button, FALSE));
    // In the Dark scheme an image is changed when its ground turns light, in the others when it
    // turns dark. The first case inverts it, the second reduces it to one colour.
    if (m_nColorScheme == Dark)
        return onDark ? AsIs : Inverted;
    return onDark ? Monochrome : AsIs;
}

BOOL CZynVisualManagerVS2012::UseLightImagesInPanelMenu(CZynBaseRibbonElement* element)
{
    if (IsLowColor())
        return Base::UseLightImagesInPanelMenu(element);
    return NeedsLightImage(element);
}

// On its own ground.
BOOL CZynVisualManagerVS2012::NeedsLightImage(CZynBaseRibbonElement* element)
{
    // With no element there is no ground to examine, so the colour scheme has to answer.
    if (!element)
        return m_nColorScheme == Dark;
    const auto* button = DYNAMIC_DOWNCAST(CZynRibbonButton, element);
    // A button is judged by its current fill, so the answer can change while the mouse is over it.
    // Other elements are judged by the place they stand on.
    return Painter::IsDarkColor(button ? GetRibbonButtonGround(button, FALSE)
                                       : GetRibbonGround(GetRibbonPlace(element)));
}

BOOL CZynVisualManagerVS2012::UseLightImagesInTabRow(CZynBaseRibbonElement* element)
{
    if (IsLowColor())
        return Base::UseLightImagesInTabRow(element);
    return NeedsLightImage(element);
}

BOOL CZynVisualManagerVS2012::UseLightImagesInRibbonStatusBar(CZynBaseRibbonElement* element)
{
    if (IsLowColor())
        return Base::UseLightImagesInRibbonStatusBar(element);
    const COLORREF fill = element ? GetRibbonStatusBarFill(element) : None;
    // An element without a fill shows the bar, so the bar's own test decides, with its higher
    // limit for mid tones.
    return fill == None ? IsRibbonStatusBarDark() : Painter::IsDarkColor(fill);
}

BOOL CZynVisualManagerVS2012::UseLightImagesOnRibbonButton(CZynBaseRibbonElement* element)
{
    return IsLowColor() ? Base::UseLightImagesOnRibbonButton(element) : NeedsLightImage(element);
}

BOOL CZynVisualManagerVS2012::UseLightImagesOnBar(CZynBaseRibbonElement* element)
{
    // Goes by the scheme alone, unlike the methods that call NeedsLightImage(): the state of the
    // element makes no difference outside low colours.
    return IsLowColor() ? Base::UseLightImagesOnBar(element) : m_nColorScheme == Dark;
}
