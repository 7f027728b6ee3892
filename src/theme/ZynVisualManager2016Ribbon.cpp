// The ribbon: its caption and its tabs are one area in the colour of the caption.

#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonContextCaption.h"
#include "ribbon/ZynRibbonPanelButtons.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager2016.h"

using namespace theme;
using Painter = CZynGdiPainter;

COLORREF CZynVisualManager2016::GetRibbonGround(RibbonPlace place)
{
    // Places other than the caption and the row of tabs are left to the inherited manager, and so
    // is each place in White.
    if (m_nScheme == White || (place != RibbonCaption && place != RibbonTabRow))
        return Base::GetRibbonGround(place);
    // The caption always has the caption colour. The row of tabs follows only while
    // IsFrameBarRowTinted says so and otherwise takes the ground of the page. A derived manager
    // can thus move the tabs to the page by overriding that one method.
    return place == RibbonCaption || IsFrameBarRowTinted() ? m_clrCaptionBar : Base::GetRibbonGround(RibbonPage);
}

COLORREF CZynVisualManager2016::GetCaptionButtonFill(UINT command, BOOL pressed)
{
    // Red is for the close button alone, and only while m_bRedCloseButton is set. The pressed red
    // is the lighter of the two.
    if (command != SC_CLOSE || !m_bRedCloseButton)
        return Base::GetCaptionButtonFill(command, pressed);
    return pressed ? RGB(241, 112, 122) : RGB(232, 17, 35);
}

// In the accent colour on every ground.
void CZynVisualManager2016::DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button)
{
    // The class is named outright, so the call goes straight to that version whatever Base stands
    // for. Managers derived from this one reach it through their own Base.
    CZynVisualManagerVS2012::DrawRibbonMainButton(dc, button);
}

void CZynVisualManager2016::DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect)
{
    if (IsLowColor() || m_nScheme == White) {
        Base::DrawRibbonCategoryBackground(dc, category, rect);
        return;
    }
    // The ground is the one an active tab is filled with, so the tab and its page join without a
    // seam.
    Fill(dc, rect, GetRibbonGround(RibbonPage));
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, m_clrSeparator);
}

COLORREF CZynVisualManager2016::DrawRibbonCategoryTab(CDC* dc, CZynRibbonTab* tab, BOOL active)
{
    // The rest of the method assumes tabs on the caption colour. Where the row isn't tinted, the
    // inherited drawing is used.
    if (IsLowColor() || !IsFrameBarRowTinted())
        return Base::DrawRibbonCategoryTab(dc, tab, active);
    const CZynRibbonCategory* category = tab->GetCategory();
    const CZynRibbonBar* bar = category ? category->GetRibbonBar() : nullptr;
    // A minimized ribbon shows no page, so its active tab isn't marked unless it is dropped down.
    // A missing category or bar leaves the argument as it came.
    if (bar && bar->IsMinimized())
        active = tab->IsDroppedDown();
    CRect rect = tab->GetRect();
    // Two pixels stay free above and to the right, and one row is added below so that the fill
    // meets the page. A tab of (10, 0, 60, 24) is filled as (10, 2, 58, 25).
    rect.top += 2;
    rect.right -= 2;
    rect.bottom++;
    const COLORREF context = tab->m_clrContext;
    if (active) {
        Fill(dc, rect, GetRibbonGround(RibbonPage));
        // A contextual tab keeps its own hue in the text, moved by 0.5 away from the ground:
        // lighter in Black, darker elsewhere.
        if (context != None)
            return m_nScheme == Black ? Painter::LighterColor(context, 0.5) : Painter::DarkerColor(context, 0.5);
        return m_nScheme == Colorful ? m_clrAccentText : SystemInfo().m_clrBarText;
    }
    // This keeps track of the colour the text will stand on. An idle tab paints nothing and counts
    // on the caption colour below it; a hot or focused one replaces it.
    COLORREF ground = m_clrCaptionBar;
    if (tab->IsHighlighted() || tab->IsFocused()) {
        ground = m_nScheme == Black ? m_clrHighlight : m_clrAccentActive;
        Fill(dc, rect, ground);
    }
    // The text follows the ground just found: white on dark, nearly black on light.
    return Painter::IsDarkColor(ground) ? RGB(255, 255, 255) : RGB(10, 10, 10);
}

COLORREF CZynVisualManager2016::FillRibbonPanelCaption(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    // Colorful paints nothing here and only returns a fixed grey, so whatever lies below the
    // caption stays visible.
    return IsLowColor() || m_nScheme != Colorful ? Base::FillRibbonPanelCaption(dc, panel, rect) : RGB(102, 102, 102);
}

// Backstage
COLORREF CZynVisualManager2016::DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    if (IsLowColor() || !IsDarkTheme())
        return Base::DrawRibbonPanelBackground(dc, panel, rect);
    // In a dark scheme other than Black the ground is the bars' text colour. The text therefore
    // can't use that colour and comes from GetRibbonPanelTextColor, which gives white here.
    Fill(dc, rect, m_nScheme == Black ? m_clrCaptionBar : SystemInfo().m_clrBarText);
    return GetRibbonPanelTextColor(panel);
}

COLORREF CZynVisualManager2016::GetBackstageLineColor()
{
    return IsDarkTheme() ? m_clrControlBorder : Base::GetBackstageLineColor();
}

COLORREF CZynVisualManager2016::GetRibbonPanelTextColor(CZynRibbonPanel* panel)
{
    if (IsLowColor() || m_nScheme == White)
        return Base::GetRibbonPanelTextColor(panel);
    // Nearly black text is used in one case only, Colorful with a light accent. All dark schemes
    // get white.
    return m_nScheme == Colorful && m_bAccentLight ? RGB(10, 10, 10) : RGB(255, 255, 255);
}

COLORREF CZynVisualManager2016::DrawRibbonContextCaption(CDC* dc, CZynRibbonContextCaption* caption)
{
    if (IsLowColor() || m_nScheme == White)
        return Base::DrawRibbonContextCaption(dc, caption);
    const COLORREF fill = IsDarkTheme() ? m_clrPaneBack : Painter::DarkerColor(m_clrCaptionBar, 0.1);
    const COLORREF context = GetRibbonContextColor(caption->m_nContextColor);
    // In a light scheme a caption that isn't very light still counts as dark, and the context
    // colours are then lightened instead of darkened.
    const bool onDark = IsDarkTheme() || !Painter::IsVeryLightColor(m_clrCaptionBar);
    COLORREF strip, text;
    // Without a context colour, the strip and the text are derived from the fill itself, so they
    // stay visible on it.
    if (context == None) {
        strip = IsDarkTheme() ? Painter::LighterColor(fill, 0.2) : Painter::DarkerColor(fill, 0.1);
        text = Painter::ContrastingGray(fill);
    } else {
        strip = onDark ? Painter::LighterColor(context, 0.1) : Painter::DarkerColor(context, 0.3);
        // On a light ground the text is the darkened strip colour; on a dark one it is lightened
        // much more than the strip.
        text = onDark ? Painter::LighterColor(context, 0.6) : strip;
    }
    CRect rect = caption->GetRect();
    Fill(dc, rect, fill);
    // The strip is cut off at the bottom of the caption. If Scale(4) gives 4, a caption from 10 to
    // 40 gets a strip from 10 to 14, and one only 3 pixels high is covered by it. The fill must
    // come first or it would hide the strip.
    rect.bottom = std::min<int>(rect.bottom, rect.top + Scale(4));
    Fill(dc, rect, strip);
    return text;
}

void CZynVisualManager2016::DrawRibbonPaletteFrame(CDC* dc, CZynRibbonPaletteButton* palette, CRect rect)
{
    if (IsLowColor() || m_nScheme == White)
        Base::DrawRibbonPaletteFrame(dc, palette, rect);
    else
        Box(dc, rect, m_clrWindowBack, GetRibbonPaletteBorderColor(FALSE));
}

// The icon of a panel that has shrunk to a button stands in a frame.
void CZynVisualManager2016::DrawRibbonDefaultPanelButtonImage(CDC* dc, CZynRibbonDefaultPanelButton* button, CRect rect)
{
    if (IsLowColor() || m_nScheme == White) {
        Base::DrawRibbonDefaultPanelButtonImage(dc, button, rect);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    const bool lit = button->IsHighlighted() || button->IsDroppedDown();
    // Black is decided first, lit or not. In the other schemes an idle button has one common fill,
    // and only the lit one differs between DarkGray and the rest.
    const COLORREF fill = m_nScheme == Black      ? lit ? m_clrWindowBack : m_clrPaneBack
                          : !lit                  ? info.m_clrBarHilite
                          : m_nScheme == DarkGray ? Painter::LighterColor(info.m_clrBarLight, 0.1)
                                                  : info.m_clrBarLight;
    rect.DeflateRect(1, 1);
    DrawScaledFrameRect(dc, rect, m_nScheme == DarkGray ? info.m_clrBarShadow : m_clrMenuBorder, fill, nullptr, 0);
    const CSize size = button->GetImageSize(TRUE);
    // The icon is centred in the reduced frame. A button of 34 by 34 at the origin shrinks to 32,
    // so an icon of 16 starts at (9, 9). A larger icon sticks out evenly on both sides.
    const CPoint place(rect.left + (rect.Width() - size.cx) / 2, rect.top + (rect.Height() - size.cy) / 2);
    button->DrawImage(dc, TRUE, CRect(place, size));
}

// The status bar

COLORREF CZynVisualManager2016::GetRibbonStatusBarFill(const CZynBaseRibbonElement* element) const
{
    const CZynSystemInfo& info = SystemInfo();
    // A status bar colour set by the application leaves the fills to the inherited manager, as
    // White does.
    if (m_nScheme == White || m_clrStatusBarColor != None)
        return Base::GetRibbonStatusBarFill(element);
    const BOOL hot = element->IsHighlighted() || element->IsDroppedDown();
    // None means no fill. A disabled element never gets one, even if it is checked.
    if (element->IsDisabled() || (!hot && !element->IsChecked()))
        return None;
    // Pressed counts only while the element is hot. One that is checked but not hot keeps the
    // lighter fill when pressed.
    return hot && element->IsPressed() ? info.m_clrBarDkShadow : info.m_clrBarShadow;
}
