// Tabs, auto-hide buttons, grid, dialogs, controls and ribbon.

#include "bars/docking/ZynAutoHideButton.h"
#include "controls/ZynButton.h"
#include "controls/ZynGroup.h"
#include "controls/ZynTabCtrl.h"
#include "drawing/ReadableColor.h"
#include "grid/ZynGridCtrl.h"
#include "menus/ZynBaseTabWnd.h"
#include "ribbon/ZynRibbonCaptionMDITab.h"
#include "ribbon/ZynRibbonStatusBarPane.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManagerVS2010.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

// White is a text and fill colour here and has nothing to do with CZynGlyphImages::White, which
// names a glyph variant. DeepBlue is for the text of a hot tab with a light fill, where white
// would be lost.
constexpr COLORREF White = RGB(255, 255, 255), DeepBlue = RGB(58, 81, 120);

// Narrower than m_bIsDlgControl: tabs that use the dialog's colours are left out. Code that must
// catch those as well has to test the member itself, as DrawTabAreaBackground does.
bool IsInDialog(const CZynBaseTabWnd* tabs)
{
    return tabs->m_bIsDlgControl && !tabs->UsesDialogColors();
}

// The methods for tabs, tab buttons and glyph buttons leave these styles to the VS2008 look. A
// style added here drops out of all three at once.
bool HasBareStrip(const CZynBaseTabWnd* tabs)
{
    return tabs->IsSlidingBoxStyle() || tabs->IsUnderlineStyle();
}

// Documents: the strip's edge and the active tab have one colour.
bool HasColoredEdge(const CZynBaseTabWnd* tabs)
{
    // This one test drives the margin, the extra height, the fill, the bar and the frame of
    // document tabs. They have to agree: with another test in the margin methods, the frame would
    // be drawn without room kept for it, or room would stay empty.
    return tabs->IsMDITabGroup() && !tabs->m_bIsDlgControl && !tabs->IsFlatTab() && !tabs->IsSlantedStyle();
}

// Picks between the two pairs of selection colours. A null grid counts as focused, so callers may
// pass one.
bool IsGrouped(const CZynGridCtrl* grid) // it has the focus, or there is none to ask
{
    return !grid || grid->HasGridFocus();
}

// The old brush and pen go back before the return, because callers pass a pen that lives on their
// own stack, and GDI can't properly free an object that is still selected. corner is the width and
// height of the ellipse that rounds the corners, so 5 gives a radius of about two and a half
// pixels.
void RoundBox(CDC* dc, const CRect& rect, CBrush* brush, CPen* pen, int corner)
{
    CBrush* oldBrush = dc->SelectObject(brush);
    CPen* oldPen = dc->SelectObject(pen);
    dc->RoundRect(rect, CPoint(corner, corner));
    dc->SelectObject(oldPen);
    dc->SelectObject(oldBrush);
}

}

// Tabs

void CZynVisualManagerVS2010::DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    // Flat tabs are tested first and so get the VS2008 strip even inside a dialog or a property
    // sheet.
    if (IsLowColor() || tabs->IsFlatTab()) {
        CZynVisualManagerVS2008::DrawTabAreaBackground(dc, rect, tabs);
    } else if (tabs->m_bIsDlgControl || HasBareStrip(tabs)) {
        // In a property sheet the strip has to join the dialog around it, so the ground is that of
        // the parent window. Tabs that use the dialog's colours are left to the VS2008 look.
        if (tabs->IsInPropertySheet() && !tabs->UsesDialogColors())
            FillDialogBackground(dc, tabs->GetParent(), rect);
        else
            CZynVisualManagerVS2008::DrawTabAreaBackground(dc, rect, tabs);
    } else {
        // Passing tabs puts the strip on the gradient of the whole frame. Without a window the
        // strip would get a full gradient of its own and show a seam against its surroundings.
        FillFrameBackground(dc, rect, tabs);
    }
}

void CZynVisualManagerVS2010::DrawTabStripBorder(CDC* dc, CZynBaseTabWnd* tabs, BOOL vertical, CRect rect,
                                                 CBrush* brush, CPen* pen)
{
    // The border is painted over with the frame's gradient, so no line shows. brush and pen matter
    // only to the VS2008 version.
    if (IsLowColor() || tabs->IsFlatTab())
        CZynVisualManagerVS2008::DrawTabStripBorder(dc, tabs, vertical, rect, brush, pen);
    else
        FillFrameBackground(dc, rect, tabs);
}

BOOL CZynVisualManagerVS2010::FillTabAreaWithTabColor(CDC* dc, CRect rect, CZynBaseTabWnd* tabs)
{
    if (IsLowColor() || !HasColoredEdge(tabs))
        return CZynVisualManagerVS2008::FillTabAreaWithTabColor(dc, rect, tabs);
    // Even where a tab's colour is asked for, a document strip keeps the frame's gradient; the
    // coloured edge is left to DrawTabFrame.
    FillFrameBackground(dc, rect, tabs);
    return TRUE;
}

void CZynVisualManagerVS2010::GetTabColors(CZynBaseTabWnd* tabs, COLORREF& shadow, COLORREF& text, COLORREF& highlight,
                                           COLORREF& face, COLORREF& darkShadow, COLORREF& light, CBrush*& faceBrush,
                                           CBrush*& darkBrush)
{
    // Must run first: it gives shadow its value, and face is copied from that below. Moved to the
    // end, it could overwrite both changes.
    CZynVisualManagerVS2008::GetTabColors(tabs, shadow, text, highlight, face, darkShadow, light, faceBrush, darkBrush);
    if (IsLowColor() || tabs->m_bIsDlgControl || tabs->IsFlatTab())
        return;
    face = shadow;
    faceBrush = &m_brFrameDark;
}

int CZynVisualManagerVS2010::GetTabsAreaHorzMargin(CZynBaseTabWnd* tabs)
{
    // Keeps room for the edge that DrawTabFrame paints, whose strips are GetTabBorderSize() + 1
    // high. With a border of 1 both come to 2, and the two sums should stay alike.
    return !IsLowColor() && HasColoredEdge(tabs) ? tabs->GetTabBorderSize() + 1 : 0;
}

int CZynVisualManagerVS2010::GetTabsExtraHeight(CZynBaseTabWnd* tabs)
{
    // With a text margin of 4 this adds 2 * 4 - 2 = 6. A margin of 1 adds nothing, and a smaller
    // one would give a negative height.
    return !IsLowColor() && HasColoredEdge(tabs) ? 2 * CZynCommonTools::GetTextMargin(tabs) - 2 : 0;
}

int CZynVisualManagerVS2010::GetTabIconEffect(CZynBaseTabWnd* tabs, int index)
{
    // A hot tab is answered like the tabs of dialogs, with -1 in place of the white variant. The
    // test for index >= 0 matters when no tab is meant: an index of -1 would otherwise match a hot
    // tab of -1.
    if (IsLowColor() || !tabs || IsInDialog(tabs) || tabs->IsFlatTab() || HasBareStrip(tabs) ||
        (index >= 0 && tabs->GetHotTab() == index))
        return -1;
    return CZynGlyphImages::White;
}

// The order decides: a colour set on the tab wins, then white for tabs without a coloured edge,
// then the menu's ground for a document group that isn't active, and last a highlight colour. It
// looks at the active tab of the window and not at the one being drawn, so DrawTab may use it for
// the active tab only.
COLORREF CZynVisualManagerVS2010::GetActiveTabFill(CZynBaseTabWnd* tabs) const
{
    const COLORREF own = tabs->GetTabBkColorForDraw(tabs->GetActiveTab());
    if (own != None)
        return own;
    if (!HasColoredEdge(tabs))
        return White;
    if (!tabs->IsActiveDocumentGroup())
        return m_clrMenuBack;
    return m_bGradientTabs ? m_clrHighlightDn : m_clrHighlight;
}

// Works in three steps: the ground, the text colour, the content. DrawTabContent comes last
// because it draws on the finished ground and needs the colour chosen for it.
void CZynVisualManagerVS2010::DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs)
{
    if (IsLowColor() || tabs->IsFlatTab() || tabs->IsSlantedStyle() || tabs->IsRoundedStyle() || HasBareStrip(tabs)) {
        CZynVisualManagerVS2008::DrawTab(dc, tab, index, active, tabs);
        return;
    }
    const COLORREF own = tabs->GetTabBkColorForDraw(index);
    // hot leaves out the active tab, so that one keeps its active look under the mouse. top
    // decides the directions below: a tab at the bottom is the mirror image of one at the top.
    const bool hot = !active && tabs->GetHotTab() == index, top = tabs->m_location == CZynBaseTabWnd::Top;
    bool onLight = false;
    // An idle tab without a colour of its own gets no shape, clip or outline. Here
    // GetInactiveTabBackColor gives NoColor, so nothing is painted and the frame shows through; a
    // derived look that gives a colour gets a plain rectangle.
    if (!active && !hot && own == None) {
        if (const COLORREF fill = GetInactiveTabBackColor(tabs, index); fill != None) {
            // One scaled pixel stays free on the page's side. At normal scale a top tab from 0 to
            // 22 is filled from 0 to 21, and a bottom tab with the same bounds from 1 to 22.
            CRect area = tab;
            (top ? area.bottom : area.top) += top ? -Scale(1, tabs) : Scale(1, tabs);
            Fill(dc, area, fill);
        }
    } else {
        const bool edged = HasColoredEdge(tabs);
        CRect shape = tab;
        // The active document tab stands out by one pixel, away from the page. Only shape grows;
        // tab keeps its size, since the bar and the content are placed by it.
        if (active && edged)
            (top ? shape.top : shape.bottom) += top ? -1 : 1;
        // The open side is that of the page.
        const std::vector<CPoint> outline =
            CreateAutoHideButtonOutline(shape, top ? CBRS_ALIGN_BOTTOM : CBRS_ALIGN_TOP);
        {
            // The block around this ends the clip before the bar and the outline are drawn. The
            // bar lies outside the tab, so a clip still in force would cut it away.
            const SavedDC saved(dc);
            ClipToOutline(dc, outline);
            if (active) {
                const COLORREF fill = GetActiveTabFill(tabs);
                if (!m_bGradientTabs)
                    Fill(dc, shape, fill);
                else if (edged)
                    FillSplit(dc, shape, White, Painter::ScaleColorPercent(fill, 115), fill);
                else
                    FillDown(dc, shape, fill, White);
            } else {
                // outer is the colour on the side away from the page, inner the one next to it. A
                // colour set on the tab wins over the hot one and is blended with a scaled version
                // of itself.
                const COLORREF outer = own != None ? own : hot ? m_clrTabHot : m_clrTabInactive;
                const COLORREF inner = own != None ? Painter::ScaleColorPercent(own, 125) : m_clrTabInactive;
                // Judged by the outer end of the gradient and kept for the text colour further
                // down.
                onLight = Painter::IsLightColor(outer);
                // FillDown starts at the top, so the two ends are swapped for tabs at the bottom;
                // outer then still lies away from the page.
                if (!m_bGradientTabs)
                    Fill(dc, shape, outer);
                else
                    FillDown(dc, shape, top ? outer : inner, top ? inner : outer);
            }
        }
        if (active && edged) {
            // The bar joins the active tab to the page. For a top tab from 10 to 90 whose bottom
            // is 22 it covers 10 to 89 across and 22 to 25 down; for a bottom tab it takes the
            // three pixels above the tab.
            const CRect bar(tab.left, top ? tab.bottom : tab.top - 3, tab.right - 1, top ? tab.bottom + 3 : tab.top);
            Fill(dc, bar, GetActiveTabFill(tabs));
        } else if (m_bGradientTabs) {
            const CZynPenSelector pen(*dc, SystemInfo().m_clrBarShadow);
            dc->Polyline(outline.data(), int(outline.size()));
        }
    }

    // A text colour set on the tab beats the cases below. They are in order of rank: active, own
    // ground colour, hot, idle. A hot tab with its own colour therefore takes the gray that
    // contrasts with it, shifted a little, and not the text of other hot tabs.
    COLORREF text = tabs->GetTabTextColor(index);
    if (text == None && active) {
        text = RGB(0, 0, 0);
    } else if (text == None && own != None) {
        text = Painter::ContrastingGray(own);
        if (hot)
            text = Painter::IsLightColor(text) ? Painter::DarkerColor(text, 0.2) : Painter::LighterColor(text, 0.4);
    } else if (text == None && hot) {
        // Tabs with their own colour were dealt with above, so onLight can only speak of
        // m_clrTabHot here.
        text = onLight ? DeepBlue : IsInDialog(tabs) ? SystemInfo().m_clrBarLight : White;
    } else if (text == None) {
        text = IsInDialog(tabs) ? SystemInfo().m_clrBarText : White;
    }
    // Noted before the content is drawn, because DrawGlyphButton picks its glyph by this field. A
    // tab without its own colour doesn't write to it.
    if (own != None)
        m_clrCurrentTab = own;
    DrawTabContent(dc, tab, index, active, tabs, text);
}

void CZynVisualManagerVS2010::DrawTabButton(CDC* dc, CRect rect, CZynButton* button, CZynBaseTabWnd* tabs)
{
    if (IsLowColor() || !tabs || tabs->IsFlatTab() || IsInDialog(tabs) || HasBareStrip(tabs)) {
        CZynVisualManagerVS2008::DrawTabButton(dc, rect, button, tabs);
    } else if (button->hot) {
        // pushed counts only while the mouse is over the button. A button that is pushed but no
        // longer hot gets the plain background.
        FillDown(dc, rect, button->pushed ? m_clrPressedLight : m_clrHotLight,
                 button->pushed ? m_clrPressedDark : m_clrHotDark);
    } else if (!tabs->m_bIsDlgControl || !FillDialogBackground(dc, tabs->GetParent(), rect)) {
        // In a dialog this is the way out when FillDialogBackground gives FALSE; elsewhere || has
        // stopped before that call. The button and not the tab window is passed, as it is the
        // button's place on the gradient that counts.
        FillFrameBackground(dc, rect, button);
    }
}

void CZynVisualManagerVS2010::DrawGlyphButton(CDC* dc, CRect rect, CWnd* window, int glyph, BOOL highlighted,
                                              BOOL pressed, BOOL spare)
{
    // The cast gives null for a null window as well as for one of another class, so both end up in
    // the VS2008 look and tabs can be used freely after the test.
    auto* tabs = DYNAMIC_DOWNCAST(CZynBaseTabWnd, window);
    if (IsLowColor() || !tabs || tabs->IsSlantedStyle() || tabs->IsRoundedStyle() || HasBareStrip(tabs)) {
        CZynVisualManagerVS2008::DrawGlyphButton(dc, rect, window, glyph, highlighted, pressed, spare);
        return;
    }
    rect.DeflateRect(1, 0);
    if (highlighted || pressed) {
        // pressed wins when both flags are set, and it also counts without the mouse over the
        // button.
        dc->FillRect(rect, highlighted && !pressed ? &m_brHighlight : &m_brMenuButtonPressed);
        CZynGlyphImages::DrawCentered(dc, glyph, rect, CZynGlyphImages::Base);
        Frame(dc, rect, m_clrHighlightBorder);
        return;
    }
    // Needed only when no colour is noted for the current tab. Buttons on the active tab and in
    // dialogs then get the Base glyph, the others the light gray one. m_nCurrentTab and
    // m_clrCurrentTab must describe the tab that carries the button before this is called.
    const bool onActive = m_nCurrentTab == tabs->GetActiveTab() || tabs->m_bIsDlgControl;
    CZynGlyphImages::DrawCentered(dc, glyph, rect,
                                  m_clrCurrentTab != None ? VariantOn(m_clrCurrentTab)
                                  : onActive              ? int(CZynGlyphImages::Base)
                                                          : int(CZynGlyphImages::LightGray));
}

// Both edges have the active tab's colour and round corners.
void CZynVisualManagerVS2010::DrawTabFrame(CDC* dc, CZynBaseTabWnd* tabs, CRect rect, COLORREF frame, CPen& pen)
{
    if (IsLowColor() || !HasColoredEdge(tabs)) {
        CZynVisualManagerVS2008::DrawTabFrame(dc, tabs, rect, frame, pen);
        return;
    }
    const COLORREF color = GetActiveTabFill(tabs);
    const int height = tabs->GetTabBorderSize() + 1;
    // The saved state lasts for one call of the lambda, so the clip of the first strip is gone
    // when the second is drawn. Otherwise the two clips would be cut with each other and nothing
    // of the lower strip would show.
    const auto fill = [&](const CRect& strip, DWORD side) {
        const SavedDC saved(dc);
        ClipToOutline(dc, CreateAutoHideButtonOutline(strip, side));
        Fill(dc, strip, color);
    };
    // The open side is given as for tabs: the upper strip is open below and rounded above, the
    // lower one the other way round. With a rectangle from 0 to 100 and a height of 2 they cover 0
    // to 2 and 98 to 100.
    fill(CRect(rect.left, rect.top, rect.right, rect.top + height), CBRS_ALIGN_BOTTOM);
    fill(CRect(rect.left, rect.bottom - height, rect.right, rect.bottom), CBRS_ALIGN_TOP);
}

void CZynVisualManagerVS2010::DrawTabScrollBoxFrame(CDC* dc, CZynBaseTabWnd* tabs, CRect rect)
{
    if (IsLowColor()) {
        CZynVisualManagerVS2008::DrawTabScrollBoxFrame(dc, tabs, rect);
        return;
    }
    const int side = rect.Width();
    // Cuts the rectangle into squares as wide as itself and fills the inside of each. A width of
    // 16 and a height of 32 give squares at 0 and 16, each with a filled area of 13 by 13; a rest
    // shorter than a square stays unpainted. The test for side > 3 is essential: at 3 there is
    // nothing to fill, and at 0 y would never move on and the loop would not end.
    for (int y = rect.top; side > 3 && y + side <= rect.bottom; y += side)
        Fill(dc, CRect(rect.left + 1, y + 2, rect.right - 2, y + side - 1), SystemInfo().m_clrBarDkShadow);
}

void CZynVisualManagerVS2010::DrawTabCtrlTab(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected,
                                             BOOL pressed, BOOL hot, BOOL separatorOnly)
{
    // A call for the separator alone draws no tab, so it must leave before the boxes below.
    if (IsLowColor() || separatorOnly) {
        CZynVisualManagerVS2008::DrawTabCtrlTab(dc, tabs, rect, index, selected, pressed, hot, separatorOnly);
        return;
    }
    CPen plain(PS_SOLID, 1, SystemInfo().m_clrBarShadow);
    constexpr int Corner = 5;
    // selected outranks pressed and hot, so a selected tab doesn't change under the mouse. Of the
    // other two, pressed wins.
    if (selected)
        RoundBox(dc, rect, &m_brHighlightChecked, &m_penSeparator, Corner);
    else if (pressed || hot)
        RoundBox(dc, rect, pressed ? &m_brHighlightDn : &m_brHighlight, &m_penHighlightBorder, Corner);
    else
        RoundBox(dc, rect, &SystemInfo().m_brBarFace, &plain, Corner);
}

COLORREF CZynVisualManagerVS2010::GetTabCtrlBackColor(CZynTabCtrl* tabs)
{
    if (IsLowColor() || (tabs && tabs->m_bParentBackground))
        return CZynVisualManagerVS2008::GetTabCtrlBackColor(tabs);
    return SystemInfo().m_clrBarLight;
}

COLORREF CZynVisualManagerVS2010::GetFindHighlightColor(BOOL background)
{
    if (IsLowColor())
        return CZynVisualManagerVS2008::GetFindHighlightColor(background);
    // Gold behind the found text, black for the text itself. Both are fixed and belong together,
    // so change them as a pair.
    return background ? RGB(255, 215, 0) : RGB(0, 0, 0);
}

// Auto-hide buttons, docking markers, shortcut bar

void CZynVisualManagerVS2010::DrawAutoHideButtonBorder(CDC* dc, CRect rect, CRect widths, CZynAutoHideButton* button)
{
    // Without a button there is neither a state nor an alignment to read, so a null one goes the
    // same way as low colour.
    if (IsLowColor() || !button) {
        CZynVisualManagerVS2008::DrawAutoHideButtonBorder(dc, rect, widths, button);
        return;
    }
    (button->IsHorizontal() ? rect.right : rect.bottom)--;
    if (!button->IsHighlighted()) {
        // A button at rest is filled one pixel inside its rectangle, a highlighted one right up to
        // the rim. The border follows in both cases and so lies on top.
        CRect inside = rect;
        inside.DeflateRect(1, 1);
        dc->FillRect(inside, &m_brFrameDark);
    } else {
        // Buttons at the left or right edge blend across, the others downwards. default stands for
        // the bottom edge and also takes a button without alignment bits.
        switch (button->m_dwAlignment & CBRS_ALIGN_ANY) { // lighter at the frame's edge
        case CBRS_ALIGN_LEFT: FillAcross(dc, rect, m_clrTabHot, m_clrTabInactive); break;
        case CBRS_ALIGN_RIGHT: FillAcross(dc, rect, m_clrTabInactive, m_clrTabHot); break;
        case CBRS_ALIGN_TOP: FillDown(dc, rect, m_clrTabHot, m_clrTabInactive); break;
        default: FillDown(dc, rect, m_clrTabInactive, m_clrTabHot); break;
        }
    }
    // Names the VS2005 class on purpose of the call: the VS2008 version is passed over here and
    // serves only the cases that left above.
    CZynVisualManagerVS2005::DrawAutoHideButtonBorder(dc, rect, widths, button);
}

COLORREF CZynVisualManagerVS2010::GetAutoHideButtonTextColor(CZynAutoHideButton* button)
{
    return IsLowColor() ? CZynVisualManagerVS2008::GetAutoHideButtonTextColor(button) : White;
}

COLORREF CZynVisualManagerVS2010::GetAutoHideButtonBorderColor(CZynAutoHideButton* button)
{
    if (IsLowColor())
        return CZynVisualManagerVS2008::GetAutoHideButtonBorderColor(button);
    return button && button->IsHighlighted() ? RGB(209, 209, 209) : RGB(54, 78, 111);
}

int CZynVisualManagerVS2010::GetSmartDockingStyle()
{
    // 3 takes both enough colours and support for layered windows; if either is missing the answer
    // is 1. && binds tighter than ?:, so the whole test picks the number.
    return !IsLowColor() && SystemInfo().IsLayeredWindowSupported() ? 3 : 1;
}

void CZynVisualManagerVS2010::DrawShortcutBarCaption(CDC* dc, CRect rect, COLORREF& text)
{
    if (IsLowColor()) {
        CZynVisualManagerVS2008::DrawShortcutBarCaption(dc, rect, text);
        return;
    }
    // The arguments stand for left, top, right and bottom, so the fill reaches one pixel further
    // up and one further to the right. The caller's rectangle is a copy and stays as it is.
    rect.InflateRect(0, 1, 1, 0);
    FillInactiveCaption(dc, rect);
    text = White;
}

void CZynVisualManagerVS2010::DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                          COLORREF& text)
{
    if (IsLowColor() || (!highlighted && !pressed)) {
        CZynVisualManagerVS2008::DrawShortcutBarScrollButton(dc, rect, highlighted, pressed, text);
        return;
    }
    // pressed is enough to get here; the mouse needn't be over the button.
    FillHighlightArea(dc, rect, pressed ? &m_brHighlightDn : &m_brHighlight);
    text = SystemInfo().m_clrBarText;
}

// A filled corner when open, else a triangle that points to the right.
void CZynVisualManagerVS2010::DrawTreeExpandBox(CDC* dc, CRect rect, BOOL expanded, COLORREF color)
{
    // The normal text colours of bars and buttons are exchanged for the matching dark shadow,
    // while any other colour from the caller is kept. ReadableColor comes after the exchange, so
    // that the new colour is checked as well.
    const CZynSystemInfo& info = SystemInfo();
    if (IsLowColor()) {
        CZynVisualManagerVS2008::DrawTreeExpandBox(dc, rect, expanded, color);
        return;
    }
    if (color == info.m_clrBarText)
        color = info.m_clrBarDkShadow;
    else if (color == info.m_clrBtnText)
        color = info.m_clrBtnDkShadow;
    color = ReadableColor(dc, rect, color);
    const int side = std::min(rect.Width(), rect.Height());
    // The largest square that fits, centred. In an area of 12 by 9 the side is 9 and the square
    // starts one pixel from the left; the odd pixel falls to the right.
    const CRect box(CPoint(rect.left + (rect.Width() - side) / 2, rect.top + (rect.Height() - side) / 2),
                    CSize(side, side));
    if (expanded) {
        // Drawn in columns from right to left, each one pixel shorter at the top. With a side of 9
        // the leg is 45 / 7 = 6: the first column is 6 high, the last one 1, and the right angle
        // lies at the lower right.
        const int leg = side * 5 / 7;
        for (int i = 0; i < leg; i++)
            Fill(dc, CRect(box.right - 1 - i, box.bottom - leg + i, box.right - i, box.bottom), color);
        return;
    }
    // Whole-number division throughout. For a square of 9 at 0, 0 this gives a width of 6, left 1
    // and middle 4; the upright line runs from 0 to 8 and the tip lies at 5, 4.
    const int width = side * 5 / 7, left = box.left + side / 7, middle = box.top + side / 2;
    Painter painter(*dc);
    painter.DrawLine(left, middle - width / 2 - 1, left, middle + width / 2 + 1, color);
    painter.DrawLine(left, middle - width / 2 - 1, left + width / 2 + 1, middle, color);
    painter.DrawLine(left, middle + width / 2 + 1, left + width / 2 + 1, middle, color);
}

// Grid and Gantt chart

void CZynVisualManagerVS2010::FillGridHeaderBackground(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    if (IsLowColor())
        CZynVisualManagerVS2008::FillGridHeaderBackground(grid, dc, rect);
    else
        FillHeaderFace(dc, rect);
}

void CZynVisualManagerVS2010::FillGridSelectAllBox(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    if (IsLowColor())
        CZynVisualManagerVS2008::FillGridSelectAllBox(grid, dc, rect, pressed);
    else
        FillHeaderFace(dc, rect);
}

BOOL CZynVisualManagerVS2010::DrawGridHeaderItemBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    if (IsLowColor())
        return CZynVisualManagerVS2008::DrawGridHeaderItemBorder(grid, dc, rect, pressed);
    // The ground is painted again together with the border, so whatever was drawn in the cell
    // before is covered; its text has to come afterwards.
    if (pressed)
        FillDown(dc, rect, m_clrHotLight, m_clrHotDark);
    else
        FillHeaderFace(dc, rect);
    // Right, top and bottom get a line, the left side none. Between two adjoining headers there is
    // thus one line and not a double one.
    Line(dc, rect.right - 1, rect.top, rect.right - 1, rect.bottom, m_clrSeparator);
    Line(dc, rect.left, rect.top, rect.right, rect.top, m_clrSeparator);
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, m_clrSeparator);
    return FALSE;
}

void CZynVisualManagerVS2010::FillGridRowHeader(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    if (IsLowColor())
        CZynVisualManagerVS2008::FillGridRowHeader(grid, dc, rect);
    else
        dc->FillRect(rect, &m_brMenuBack);
}

BOOL CZynVisualManagerVS2010::DrawGridRowHeaderBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    // Calls the 2003 look by name, past the versions in between, and without a test for low
    // colour.
    return CZynVisualManager2003::DrawGridRowHeaderBorder(grid, dc, rect, pressed);
}

BOOL CZynVisualManagerVS2010::DrawGridSelectAllBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    if (IsLowColor())
        return CZynVisualManagerVS2008::DrawGridSelectAllBorder(grid, dc, rect, pressed);
    Frame(dc, rect, m_clrSeparator);
    return FALSE;
}

COLORREF CZynVisualManagerVS2010::FillGridGroupByArea(CDC* dc, CRect rect)
{
    if (IsLowColor())
        return CZynVisualManagerVS2008::FillGridGroupByArea(dc, rect);
    dc->FillRect(rect, &m_brDialogBack);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2010::FillGridGroupByItem(CDC* dc, CRect rect)
{
    // Items have the same ground as the area they lie on. The area's method is called virtually,
    // so a derived look that changes the area changes its items too.
    return IsLowColor() ? CZynVisualManagerVS2008::FillGridGroupByItem(dc, rect) : FillGridGroupByArea(dc, rect);
}

COLORREF CZynVisualManagerVS2010::GetGridGroupByTextColor()
{
    return IsLowColor() ? CZynVisualManagerVS2008::GetGridGroupByTextColor() : SystemInfo().m_clrBarDkShadow;
}

void CZynVisualManagerVS2010::DrawGridColumnBox(CDC* dc, CRect rect, CZynGridCtrl* grid)
{
    if (IsLowColor()) {
        CZynVisualManagerVS2008::DrawGridColumnBox(dc, rect, grid);
        return;
    }
    FillHeaderFace(dc, rect);
    Frame(dc, rect, SystemInfo().m_clrWindow, SystemInfo().m_clrBtnShadow);
}

COLORREF CZynVisualManagerVS2010::GetGridLineColor(CZynGridCtrl* grid)
{
    return IsLowColor() ? CZynVisualManagerVS2008::GetGridLineColor(grid) : m_clrHeaderFace;
}

void CZynVisualManagerVS2010::DrawGridGroupRowLine(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    if (IsLowColor())
        CZynVisualManagerVS2008::DrawGridGroupRowLine(grid, dc, rect);
    else
        Fill(dc, rect, m_clrGridHighlight);
}

COLORREF CZynVisualManagerVS2010::FillGridGroupRow(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected)
{
    if (IsLowColor() || !selected)
        return CZynVisualManagerVS2008::FillGridGroupRow(grid, dc, rect, selected);
    // The brush and the text colour hang on the same test: entry 1 belongs to m_brPlannerToday,
    // entry 3 to m_brPlannerTodayBack. FillGridItemSelection uses the same pairs, so selected
    // group rows and cells match.
    dc->FillRect(rect, IsGrouped(grid) ? &m_brPlannerToday : &m_brPlannerTodayBack);
    return m_clrEditorSelection[IsGrouped(grid) ? 1 : 3];
}

COLORREF CZynVisualManagerVS2010::FillGridItemSelection(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL selected,
                                                        BOOL active, BOOL sorted)
{
    // The active cell of a selection is left to the VS2008 look, even though it is selected, and
    // so isn't filled with the selection's brush.
    if (IsLowColor() || !selected || active)
        return CZynVisualManagerVS2008::FillGridItemSelection(grid, dc, rect, selected, active, sorted);
    dc->FillRect(rect, IsGrouped(grid) ? &m_brPlannerToday : &m_brPlannerTodayBack);
    return m_clrEditorSelection[IsGrouped(grid) ? 1 : 3];
}

void CZynVisualManagerVS2010::DrawGridFocusFrame(CDC* dc, CRect rect, CZynGridCtrl* grid)
{
    if (IsLowColor()) {
        CZynVisualManagerVS2008::DrawGridFocusFrame(dc, rect, grid);
        return;
    }
    // Two frames, the second one pixel further in: an area of 20 by 10 gets another one of 18 by 8
    // inside. The darker rim marks the focus without touching the cell's ground further in.
    Frame(dc, rect, m_clrSeparator);
    rect.DeflateRect(1, 1);
    Frame(dc, rect, m_clrSeparator);
}

HBRUSH CZynVisualManagerVS2010::GetGridCaptionRowBrush(CZynGridCtrl* grid)
{
    // The handle belongs to a brush of the shared system information, so the caller must not
    // delete it.
    return IsLowColor() ? CZynVisualManagerVS2008::GetGridCaptionRowBrush(grid)
                        : HBRUSH(SystemInfo().m_brBarFace.GetSafeHandle());
}

void CZynVisualManagerVS2010::DrawGridExpandBox(CDC* dc, CRect rect, BOOL expanded, COLORREF color)
{
    // Grids and trees show the same sign. The test for low colour is made in the method called, so
    // none is needed here.
    DrawTreeExpandBox(dc, rect, expanded, color);
}

BOOL CZynVisualManagerVS2010::FillGridColorRecord(CZynGridCtrl* grid, CZynGridColors& colors)
{
    // Must come first: the selection's colours are copied from the filled record below, and the
    // changes would be lost if the base class wrote after them. Its result is passed on unchanged
    // in both cases.
    const BOOL result = CZynVisualManagerVS2008::FillGridColorRecord(grid, colors);
    if (IsLowColor())
        return result;
    const CZynSystemInfo& info = SystemInfo();
    colors.m_HeaderSelColors = colors.m_SelColors;
    colors.m_GroupColors.m_clrBack = info.m_clrBarLight;
    colors.m_EvenColors.m_clrText = colors.m_OddColors.m_clrText = colors.m_GroupColors.m_clrText = info.m_clrBarText;
    return result;
}

void CZynVisualManagerVS2010::DrawGanttHeaderCell(CZynGanttChart* chart, CDC* dc, const CZynGanttHeaderCell& cell,
                                                  BOOL highlighted)
{
    CZynVisualManagerVS2008::DrawGanttHeaderCell(chart, dc, cell, highlighted);
}

// Lists

COLORREF CZynVisualManagerVS2010::GetListCtrlItemBackColor(CWnd* list, int focused, BOOL disabled)
{
    if (IsLowColor())
        return CZynVisualManagerVS2008::GetListCtrlItemBackColor(list, focused, disabled);
    // Any value of focused but 0 counts as having the focus.
    return focused ? m_clrHotDark : SystemInfo().m_clrBarShadow;
}

COLORREF CZynVisualManagerVS2010::GetListCtrlItemTextColor(CWnd* list, int focused, BOOL disabled)
{
    return IsLowColor() ? CZynVisualManagerVS2008::GetListCtrlItemTextColor(list, focused, disabled)
                        : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2010::GetTreeCtrlItemBackColor(CWnd* tree, HANDLE selected, BOOL focused, BOOL disabled)
{
    // None is the answer for low colour and for a null item. After that the list's method can be
    // used as it is, which gives trees and lists the same selection.
    return IsLowColor() || !selected ? None : GetListCtrlItemBackColor(tree, focused, disabled);
}

COLORREF CZynVisualManagerVS2010::GetTreeCtrlItemTextColor(CWnd*, HANDLE selected, BOOL, BOOL)
{
    return IsLowColor() || !selected ? None : SystemInfo().m_clrBarText;
}

// Dialogs and controls

HBRUSH CZynVisualManagerVS2010::GetDialogBackBrush(CWnd* dialog)
{
    // GetSafeHandle gives null as long as the brush hasn't been created, and dialogs then take the
    // VS2008 brush instead of none.
    auto brush = HBRUSH(m_brDialogBack.GetSafeHandle());
    return IsLowColor() || !brush ? CZynVisualManagerVS2008::GetDialogBackBrush(dialog) : brush;
}

void CZynVisualManagerVS2010::DrawControlSeparator(CDC* dc, CWnd* control, CRect rect, BOOL horizontal)
{
    if (IsLowColor()) {
        CZynVisualManagerVS2008::DrawControlSeparator(dc, control, rect, horizontal);
        return;
    }
    // Clears the whole area first, so that only the line in its middle remains. A horizontal
    // separator from 10 to 16 has its line at 13.
    dc->FillRect(rect, &m_brDialogBack);
    const CPoint middle = rect.CenterPoint();
    if (horizontal)
        Line(dc, rect.left, middle.y, rect.right, middle.y, m_clrSeparator);
    else
        Line(dc, middle.x, rect.top, middle.x, rect.bottom, m_clrSeparator);
}

BOOL CZynVisualManagerVS2010::DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text)
{
    // A button without a window counts as enabled, because IsWindowEnabled can only be asked of a
    // real window.
    if (IsLowColor() || (button->GetSafeHwnd() && !button->IsWindowEnabled()))
        return CZynVisualManagerVS2008::DrawButtonBackground(dc, rect, button, text);
    const bool focused = button->GetSafeHwnd() && ::GetFocus() == button->GetSafeHwnd();
    const bool pressed = button->IsPressed();
    // Has to live until RoundBox is done with it, so it can't move into the branch that needs it;
    // pen may point to it right to the end.
    CPen plain(PS_SOLID, 1, SystemInfo().m_clrBarShadow);
    CBrush* fill = &SystemInfo().m_brBarFace;
    CPen* pen = &plain;
    // The checked look is for a button at rest. With the focus, under the mouse or pressed it
    // takes the highlight of the next branch, just like an unchecked one.
    if (button->IsChecked() && !focused && !pressed && !button->hot) {
        fill = &m_brHighlightChecked;
        pen = &m_penSeparator;
    } else if (pressed || button->hot || focused) {
        fill = pressed ? &m_brHighlightDn : &m_brHighlight;
        pen = &m_penHighlightBorder;
    } else if (button->GetSafeHwnd() && button->IsDefaultButton(TRUE)) {
        // A default button at rest differs in its border alone; the fill stays that of the bar.
        pen = &m_penHighlightBorder;
    }
    RoundBox(dc, rect, fill, pen, Scale(5, button));
    text = SystemInfo().m_clrBarText;
    return TRUE;
}

// The frame begins at half the height of its caption.
int CZynVisualManagerVS2010::DrawGroupBox(CDC* dc, CZynGroup* group, CRect rect, const CString& text)
{
    if (IsLowColor())
        return CZynVisualManagerVS2008::DrawGroupBox(dc, group, rect, text);
    const CSize check = group->GetCheckSize();
    // Worked out from the full rectangle, so it must come before the top is moved. With text 16
    // high the frame then begins 8 lower, level with the middle of the caption.
    const CRect caption = group->GetCaptionRect(dc, text, rect, check);
    rect.top += dc->GetTextExtent(u"A", 1).cy / 2;
    {
        // The clip keeps the frame's line from running through the caption. It must be gone before
        // OnDrawCaption is called, which draws in the very area that was cut out.
        const SavedDC saved(dc);
        if (!text.IsEmpty())
            dc->ExcludeClipRect(caption);
        Painter(*dc).DrawRoundRect(rect, CSize(6, 6), None, m_clrSeparator);
    }
    return text.IsEmpty() ? 0 : group->OnDrawCaption(dc, caption, check, Scale(6, group));
}

COLORREF CZynVisualManagerVS2010::DrawPaneButton(CDC* dc, CRect& rect, BOOL pressed, BOOL hot)
{
    // A box from 0 to 16 both ways becomes 1 to 16 across and 0 to 15 down. As rect is a
    // reference, callers go on with these smaller bounds.
    rect.left++;
    rect.bottom--;
    if (!pressed && !hot) {
        Box(dc, rect, SystemInfo().m_clrBarFace, SystemInfo().m_clrBarShadow);
        return SystemInfo().m_clrBarFace;
    }
    // pressed wins over hot, here as in the result, so the colour given back belongs to the brush
    // used.
    FillHighlightArea(dc, rect, pressed ? &m_brHighlightDn : &m_brHighlight);
    Box(dc, rect, None, SystemInfo().m_clrBarDkShadow);
    return pressed ? m_clrHighlightDn : m_clrHighlight;
}

void CZynVisualManagerVS2010::DrawPropListDropButton(CDC* dc, CRect rect, BOOL enabled, BOOL pressed, BOOL hot)
{
    if (IsLowColor() || !enabled) {
        CZynVisualManagerVS2008::DrawPropListDropButton(dc, rect, enabled, pressed, hot);
        return;
    }
    const COLORREF ground = DrawPaneButton(dc, rect, pressed, hot);
    // rect was made smaller by the call above, so the arrow sits in the middle of the drawn box.
    // Its variant follows the ground that call gave back.
    CZynGlyphImages::DrawCentered(dc, GetDropArrowGlyph(FALSE), rect, VariantOn(ground));
}

COLORREF CZynVisualManagerVS2010::DrawPropListBrowseButton(CDC* dc, CRect rect, BOOL barLook, BOOL enabled,
                                                           BOOL pressed, BOOL hot, CZynPropList* list)
{
    if (IsLowColor() || !enabled)
        return CZynVisualManagerVS2008::DrawPropListBrowseButton(dc, rect, barLook, enabled, pressed, hot, list);
    const COLORREF ground = DrawPaneButton(dc, rect, pressed, hot);
    // White is for dark grounds of a light theme. With a dark theme the bar's text colour is kept
    // on dark grounds too.
    return !IsDarkTheme() && Painter::IsDarkColor(ground) ? White : SystemInfo().m_clrBarText;
}

// Ribbon

void CZynVisualManagerVS2010::DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect)
{
    if (IsLowColor()) {
        CZynVisualManagerVS2008::DrawRibbonCategoryBackground(dc, category, rect);
        return;
    }
    // The two pixels given up at the right and bottom are where the shadow of depth 2 goes.
    // Without them it would fall outside the category's area.
    rect.DeflateRect(0, 0, 2, 2);
    Box(dc, rect, m_clrMenuBack, SystemInfo().m_clrBarShadow);
    Painter(*dc).DrawShadow(rect, 2, 100, 75);
}

COLORREF CZynVisualManagerVS2010::DrawRibbonBottomLine(CDC* dc, CZynRibbonBar* bar, CRect rect)
{
    return IsLowColor() ? CZynVisualManagerVS2008::DrawRibbonBottomLine(dc, bar, rect) : None;
}

COLORREF CZynVisualManagerVS2010::DrawRibbonStatusBarPane(CDC* dc, CZynRibbonStatusBar* bar,
                                                          CZynRibbonStatusBarPane* pane)
{
    if (IsLowColor() || pane->IsDisabled())
        return CZynVisualManagerVS2008::DrawRibbonStatusBarPane(dc, bar, pane);
    CRect rect = pane->GetRect();
    rect.DeflateRect(1, 1);
    // At rest nothing is painted, so the white text stands on the ground the status bar already
    // has.
    if (!pane->IsHighlighted() && !pane->IsChecked())
        return White;
    // Highlighted outranks checked, and pressed only counts while the pane is highlighted. The
    // near-black text given back suits these light grounds.
    DrawHighlight(dc, rect,
                  !pane->IsHighlighted() ? &m_brHighlightChecked
                  : pane->IsPressed()    ? &m_brHighlightDn
                                         : &m_brHighlight,
                  pane);
    return RGB(10, 10, 10);
}

COLORREF CZynVisualManagerVS2010::GetRibbonLabelTextColor(CZynBaseRibbonElement* element)
{
    // White is for labels on the status bar; a null element can't tell where it lies and goes to
    // the VS2008 look.
    return IsLowColor() || !element || !element->m_bOnStatusBar
               ? CZynVisualManagerVS2008::GetRibbonLabelTextColor(element)
               : White;
}

COLORREF CZynVisualManagerVS2010::GetRibbonHyperlinkColor(CZynBaseRibbonElement* element)
{
    if (IsLowColor() || !element->m_bOnStatusBar)
        return CZynVisualManagerVS2008::GetRibbonHyperlinkColor(element);
    // Two light blues, the paler one under the mouse. They are meant for links on the status bar
    // only; others have left above.
    return element->IsHighlighted() ? RGB(174, 222, 241) : RGB(135, 206, 235);
}

COLORREF CZynVisualManagerVS2010::GetRibbonMdiTabColor(CZynRibbonCaptionMDITab* tab)
{
    return !IsLowColor() && tab->IsChecked() ? m_clrMenuBarGradientTop
                                             : CZynVisualManagerVS2008::GetRibbonMdiTabColor(tab);
}

void CZynVisualManagerVS2010::GetRibbonSliderButtonColors(CZynRibbonSlider* slider, BOOL hot, BOOL pressed,
                                                          BOOL disabled, COLORREF& frame, COLORREF& fill,
                                                          COLORREF& glyph)
{
    const CZynSystemInfo& info = SystemInfo();
    if (IsLowColor()) {
        CZynVisualManagerVS2008::GetRibbonSliderButtonColors(slider, hot, pressed, disabled, frame, fill, glyph);
        return;
    }
    frame = disabled ? info.m_clrBarShadow : info.m_clrBarDkShadow;
    // The order of the tests is the order of rank: disabled, pressed, hot. A disabled button keeps
    // the bar's face even under the mouse, and frame and glyph follow the same flag.
    fill = disabled ? info.m_clrBarFace : pressed ? m_clrHighlightDn : hot ? m_clrHighlight : info.m_clrBarFace;
    glyph = disabled ? info.m_clrGrayText : info.m_clrBarText;
}
