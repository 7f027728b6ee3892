// The ribbon: a raised page on the frame's ground. Buttons have round corners.

#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonPaletteIcon.h"
#include "ribbon/ZynRibbonPanel.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager2022.h"

using namespace theme;
using Painter = CZynGdiPainter;

COLORREF CZynVisualManager2022::GetRibbonGround(RibbonPlace place)
{
    // The page stands on what lies behind the tabs and, in white, behind the caption.
    if (place == RibbonPage)
        return m_clrRibbonCategoryFace;
    // In the other schemes the caption goes to Base, while the tab row has the frame's colour in
    // each of them.
    const bool isFrame = place == RibbonTabRow || (place == RibbonCaption && GetScheme() == White);
    return isFrame ? m_clrControlFace : Base::GetRibbonGround(place);
}

CRect CZynVisualManager2022::GetRibbonModernAreaRect(CZynRibbonBar*)
{
    // Not a rectangle but four margins: 4 at the left, 2 above, 4 at the right and 5 below, before
    // scaling. DrawRibbonCategoryBackground takes the bottom one off the client area.
    return IsLowColor() ? CRect(0, 0, 0, 0) : CRect(Scale(4), Scale(2), Scale(4), Scale(5));
}

CRect CZynVisualManager2022::GetRibbonModernAreaRectEx(CZynRibbonBar* bar)
{
    // A missing bar gets the full margins, as the method called here does not use its argument.
    return bar && bar->IsMinimized() ? CRect(0, 0, 0, 0) : GetRibbonModernAreaRect(bar);
}

void CZynVisualManager2022::DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect)
{
    // A missing category leaves the bar null too, and the test for a popup below catches both
    // before either is used.
    CZynRibbonBar* bar = category ? category->GetRibbonBar() : nullptr;
    if (IsLowColor()) {
        Base::DrawRibbonCategoryBackground(dc, category, rect);
        return;
    }
    if (!bar || bar->IsMinimized() || rect != category->GetRect()) { // in a popup
        Box(dc, rect, m_clrRibbonCategoryFace, m_clrRibbonCategoryBorder);
        return;
    }
    // A toolbar below the ribbon stands on the same page.
    const int line = rect.bottom;
    const bool hasToolbar = bar->IsQuickAccessToolbarVisible() && !bar->IsQuickAccessToolbarInCaption();
    if (hasToolbar) {
        CRect client;
        bar->GetClientRect(client);
        // With a toolbar below, the page grows down to the margin. If the category ends at 120 and
        // the client area at 150, the page ends at 145 unscaled; max keeps it from ending above
        // the category.
        rect.bottom = std::max<int>(rect.bottom, client.bottom - GetRibbonModernAreaRect(bar).bottom);
    }
    const int corner = Scale(15, bar);
    Painter painter(*dc);
    // The shadow goes first, so that the page covers its inner part. Its right side is pulled in
    // by half a corner, 7 of 15 pixels.
    painter.DrawShadow(CRect(rect.left, rect.top - 1, rect.right - corner / 2, rect.bottom - 1), Scale(3, bar), 100,
                       75);
    painter.DrawRoundRect(rect, CSize(corner, corner), m_clrRibbonCategoryFace, m_clrRibbonCategoryBorder);
    // The line marks the category's old lower edge, and is needed only if the page really grew
    // beyond it.
    if (hasToolbar && line < rect.bottom)
        Line(dc, rect.left + Scale(4, bar), line, rect.right - Scale(4, bar), line, m_clrSeparator);
}

// The toolbar below a minimized ribbon has no page, but images that are made for one.
void CZynVisualManager2022::DrawRibbonBackgroundDecoration(CDC* dc, CZynRibbonBar* bar, CRect rect)
{
    // The bar is used without a null test once the colour and scheme tests have passed, so callers
    // must supply one.
    if (IsLowColor() || GetScheme() != DarkGray || !bar->IsMinimized() || bar->IsQuickAccessToolbarInCaption())
        return;
    CRect client;
    bar->GetClientRect(client);
    // Covers the full client width down to its bottom; only the top comes from rect.
    Fill(dc, CRect(client.left, rect.top, client.right, client.bottom), m_clrRibbonCategoryFace);
}

void CZynVisualManager2022::FillRibbonPanelMenuBar(CDC* dc, CRect rect)
{
    if (IsLowColor())
        Base::FillRibbonPanelMenuBar(dc, rect);
    else
        Fill(dc, rect, m_clrRibbonCategoryFace);
}

// --- Buttons

int CZynVisualManager2022::GetRibbonCorner(const CZynRibbonButton* button)
{
    // A corner of 0 means square, and the methods for fill and border then hand over to Base. Menu
    // rows are square unless they keep their checked look.
    const BOOL menuRow = button->IsMenuMode() && !button->KeepsCheckedLookInMenu();
    return button->IsCaptionButton() || button->IsMainPanelElement() || menuRow
               ? 0
               : Scale(IsOfClass(button, "CZynRibbonEdit") ? 9 : 7);
}

void CZynVisualManager2022::FillRibbonButtonPart(CDC* dc, CZynRibbonButton* button, CRect rect, COLORREF color)
{
    const int corner = GetRibbonCorner(button);
    if (corner == 0) {
        Base::FillRibbonButtonPart(dc, button, rect, color);
        return;
    }
    // The whole button's round shape is drawn, clipped to the part. Thus a split button is round
    // only at its outer corners and straight where the parts meet. The clip ends with the saved
    // DC.
    const SavedDC saved(dc);
    dc->IntersectClipRect(rect);
    Painter(*dc).DrawRoundRect(button->GetRect(), CSize(corner, corner), color, None);
}

void CZynVisualManager2022::DrawRibbonButtonBorder(CDC* dc, CZynRibbonButton* button)
{
    const int corner = GetRibbonCorner(button);
    if (IsLowColor() || corner == 0 || button->m_bOnStatusBar) {
        Base::DrawRibbonButtonBorder(dc, button);
        return;
    }
    // Edits leave before the state tests below, so those do not decide whether an edit has a
    // border.
    if (IsOfClass(button, "CZynRibbonEdit")) {
        DrawRibbonEditBorder(dc, button, corner);
        return;
    }
    const bool checked = button->IsChecked(), pressed = button->IsPressed() || button->IsDroppedDown();
    // A disabled button has a border only if checked or pressed; an enabled one needs at least one
    // of the four states.
    if ((button->IsDisabled() && !checked && !pressed) || button->IsDefaultPanelButton() ||
        !(button->IsHighlighted() || checked || button->IsFocused() || pressed))
        return;
    // The order is the rank: disabled wins over checked, and the theme decides only for the rest.
    const COLORREF color = button->IsDisabled() ? m_clrTextDisabled
                           : checked            ? m_clrCheckedButtonBorder
                           : IsDarkTheme()      ? m_clrSeparator
                                                : m_clrHighlightDn;
    DrawScaledFrameRect(dc, button->GetRect(), color, None, nullptr, corner);
    // An empty menu rectangle means that there is no separate menu part, so no dividing line.
    const CRect& menu = button->m_rectMenu;
    if (menu.IsRectEmpty())
        return;
    // The line across stops one pixel short at both ends to keep off the border at the sides.
    if (button->m_bMenuBelow)
        Line(dc, menu.left + 1, menu.top, menu.right - 1, menu.top, color);
    else
        Line(dc, menu.left, menu.top, menu.left, menu.bottom, color);
}

// --- Galleries and boxes

// Its first value is the rounding.
CRect CZynVisualManager2022::GetRibbonEditPadding(CZynBaseRibbonElement* edit)
{
    // Rows in menus and caption buttons get no padding, by the same menu test as in
    // GetRibbonCorner. A missing edit counts as a row.
    const bool isRow = !edit || edit->IsCaptionButton() || (edit->IsMenuMode() && !edit->KeepsCheckedLookInMenu());
    const int corner = IsLowColor() || isRow ? 0 : Scale(7);
    return CRect(corner, corner, corner, corner);
}

void CZynVisualManager2022::UpdateRibbonMetrics(CZynRibbonBar* bar, CRect& imageRect)
{
    // Outside the colorful scheme imageRect stays exactly as the caller passed it.
    if (GetScheme() == Colorful)
        Base::UpdateRibbonMetrics(bar, imageRect);
}

CSize CZynVisualManager2022::GetRibbonMdiTabPadding()
{
    const int padding = IsLowColor() || !m_bModernTabs ? 0 : Scale(6);
    return CSize(padding, padding);
}

// The three of them are the gallery's right end, with round corners outside.
void CZynVisualManager2022::DrawRibbonPaletteIcon(CDC* dc, CZynRibbonPaletteIcon* icon)
{
    if (IsLowColor()) {
        Base::DrawRibbonPaletteIcon(dc, icon);
        return;
    }
    const BOOL hot = !icon->IsDisabled() && (icon->IsHighlighted() || icon->IsPressed() || icon->IsFocused());
    const COLORREF border = GetRibbonPaletteBorderColor(hot);
    const CRect& rect = icon->GetRect();
    const int corner = Scale(7);
    // The shape reaches one icon further left, and further up or down unless the icon is at that
    // end. A middle icon at 0, 20, 15, 40 gives -15, 0, 15, 60, so all round corners fall outside
    // the clip and it looks square.
    CRect end = rect;
    end.left -= rect.Width();
    if (!icon->IsRowUpIcon())
        end.top -= rect.Height();
    if (!icon->IsMoreIcon())
        end.bottom += rect.Height();
    const SavedDC saved(dc);
    dc->IntersectClipRect(rect);
    Painter(*dc).DrawRoundRect(end, CSize(corner, corner), hot ? m_clrHighlight : m_clrWindowBack, border);
    // The shape's own left side is clipped away, so this edge has to be drawn apart.
    Line(dc, rect.left, rect.top, rect.left, rect.bottom, border);
    // The last icon needs no line here, since its lower edge is that of the round shape.
    if (!icon->IsMoreIcon())
        Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, border);
}

void CZynVisualManager2022::DrawRibbonPaletteFrame(CDC* dc, CZynRibbonPaletteButton* palette, CRect rect)
{
    // The same rounding of 7 as at the icons, so that the frame and the gallery's right end fit
    // together.
    if (IsLowColor())
        Base::DrawRibbonPaletteFrame(dc, palette, rect);
    else
        DrawScaledFrameRect(dc, rect, GetRibbonPaletteBorderColor(FALSE), None, nullptr, Scale(7));
}

// --- Backstage

COLORREF CZynVisualManager2022::GetBackstageLineColor()
{
    return SystemInfo().m_clrBarDkShadow;
}

COLORREF CZynVisualManager2022::DrawRibbonPanelBackground(CDC* dc, CZynRibbonPanel* panel, CRect rect)
{
    if (IsLowColor())
        return Base::DrawRibbonPanelBackground(dc, panel, rect);
    // Goes by the window of the current DPI context, not by the panel.
    const bool active = IsWindowActiveCached(CZynCommonTools::GetDpiContextWnd());
    // None means not set. An active window without a colour of its own falls back to the general
    // one, and then to the face of controls.
    const COLORREF ground = m_clrRibbonBackActive != None && active ? m_clrRibbonBackActive
                            : m_clrRibbonBack != None               ? m_clrRibbonBack
                                                                    : m_clrControlFace;
    Fill(dc, rect, ground);
    // What is returned is a gray worked out from the ground just painted and the panel's text
    // colour, not the text colour itself.
    return Painter::ContrastingGray(ground, GetRibbonPanelTextColor(panel));
}

COLORREF CZynVisualManager2022::GetRibbonPanelTextColor(CZynRibbonPanel* panel)
{
    if (IsLowColor())
        return Base::GetRibbonPanelTextColor(panel);
    return GetScheme() == DarkGray ? RGB(255, 255, 255) : SystemInfo().m_clrBarText;
}
