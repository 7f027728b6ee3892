// Bars, menus, buttons and alerts of the 2003 look.

#include "bars/ZynCaptionBar.h"
#include "bars/ZynCaptionButton.h"
#include "bars/ZynStatusBar.h"
#include "bars/docking/ZynAutoHideButton.h"
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/ZynToolBar.h"
#include "controls/ZynButton.h"
#include "controls/ZynEdit.h"
#include "controls/ZynHeaderCtrl.h"
#include "controls/ZynProgressCtrl.h"
#include "core/FramePlaces.h"
#include "core/ZynValueScope.h"
#include "drawing/ReadableColor.h"
#include "frames/ZynPopupWindow.h"
#include "menus/ZynPopupMenu.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager2003.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

// A bar in a dialog that keeps the system's colours keeps the flat look, too.
bool IsPlain(const CZynBaseControlBar* bar)
{
    // A null bar counts as not plain, so methods called without a bar, such as DrawBarGripper from
    // the tear-off bar, still get the gradient look.
    return bar && bar->UsesDialogColors();
}

bool IsToolbar(const CZynBaseControlBar* bar)
{
    // Menu bars are left out so that DrawBarBackground shades them like the docking area around
    // them and not like a toolbar.
    return IsOfClass(bar, "CZynToolBar") && !IsOfClass(bar, "CZynMenuBar");
}

// From the client area to the whole window. Its borders belong to the same gradient.
CRect WithBorders(const CZynBaseControlBar* bar, CRect client)
{
    CRect window;
    bar->GetWindowRect(window);
    // The client's place inside its window gives the width of each border. With a window of 200 by
    // 30 and the client at (2, 3) to (198, 27), a client rectangle of (0, 0) to (196, 24) grows to
    // (-2, -3) to (198, 27).
    const CRect inner = ClientInFrame(*bar);
    client.InflateRect(inner.left, inner.top, window.Width() - inner.right, window.Height() - inner.bottom);
    return client;
}

// All docking areas of a frame continue one gradient, which begins at the frame's left edge.
void ExtendToFrame(CZynBaseControlBar* bar, CRect& rect, bool nonClient)
{
    // Without a window there is no frame to measure against, so the rectangle stays as it is.
    if (!bar->GetSafeHwnd())
        return;
    int left = rect.left;
    // In the bar's coordinates the frame's edge is usually negative. A bar which is itself the top
    // window, such as a floating one, keeps its own left edge.
    if (CWnd* frame = CWnd::FromHandle(::GetAncestor(*bar, GA_ROOT)); frame && frame != bar)
        left = std::min(left, int(ClientOf(*frame, *bar, nonClient).left));
    rect.left = left;
    // The length comes from the whole virtual screen and not from the bar, so neighbouring bars
    // show the same colour at the same place and resizing the frame does not shift it. With a
    // screen 1910 wide and a bar 300 to the right of the frame's edge, the gradient runs from -300
    // to 1620.
    rect.right = std::max(int(rect.right), left + ::GetSystemMetrics(SM_CXVIRTUALSCREEN) + 10);
}

// What is under a child's window, in the coordinates of that window.
void DrawBarBehind(CZynVisualManager& look, CDC* dc, CWnd* child, CZynBaseControlBar* parent)
{
    CRect window, client;
    child->GetWindowRect(window);
    // From here on the child's window is given in the parent's client coordinates, which is what
    // the parent's background is drawn in.
    parent->ScreenToClient(window);
    parent->GetClientRect(client);
    SavedDC saved(dc);
    // Moves the origin so that the parent's point under the child's corner falls on the child's
    // own (0, 0). For a child at (40, 10), what the parent draws at (40, 10) appears in the
    // corner. The saved state puts the origin back afterwards.
    dc->OffsetWindowOrg(window.left, window.top);
    look.DrawBarBackground(dc, parent, client, window, FALSE);
}

bool IsMenuItem(const CObject* element)
{
    // The class alone does not decide: the same kind of button also sits on bars, so the parent
    // has to be a popup menu as well. The cast removes const only because DYNAMIC_DOWNCAST takes a
    // plain pointer.
    auto* item = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, const_cast<CObject*>(element));
    return item && IsOfClass(item->m_pWndParent, "CZynPopupMenuBar");
}

}

// Backgrounds

void CZynVisualManager2003::DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip,
                                              BOOL nonClient)
{
    // The bar may be null or have no window yet. GetParent and the measuring of borders need a
    // real window, so they are used only when this is true.
    const bool window = bar && bar->GetSafeHwnd();
    if (bar && bar->m_bOnGlass && IsDwmCompositionUsed()) {
        Fill(dc, client, RGB(0, 0, 0)); // what the desktop shows through
        return;
    }
    // A rebar, or a bar inside one, shows its parent's background. This comes before the test for
    // few colours and so applies there, too.
    if (IsOfClass(bar, "CReBar") || IsOfClass(bar, "CZynReBar") ||
        (window && (IsOfClass(bar->GetParent(), "CReBar") || IsOfClass(bar->GetParent(), "CZynReBar")))) {
        DrawThemedParentBackground(dc, bar, client);
        return;
    }
    // The bars named here keep the parent theme's background. Past this point the bar is not null
    // and the gradient palette applies.
    if (!bar || IsLowColor() || IsPlain(bar) || IsOfClass(bar, "CZynColorBar") || IsOfClass(bar, "CZynCalculator") ||
        IsOfClass(bar, "CZynCalendarBar") || IsOfClass(bar, "CZynOutlookBarPane")) {
        CZynVisualManagerXP::DrawBarBackground(dc, bar, client, clip, nonClient);
        return;
    }
    // If the visual style offers nothing for status bars, control falls through and the bar is
    // shaded like a docking area further down.
    if ((m_bThemedStatusBar && IsOfClass(bar, "CZynStatusBar")) || IsOfClass(bar, "CZynRibbonStatusBar")) {
        HTHEME theme = GetHandlesForWindow(bar)->m_hThemeStatusBar;
        if (theme && m_pfDrawThemeBackground) {
            m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), 0, 0, client, nullptr);
            return;
        }
    }
    // An empty clip stands for the whole client area. Of the branches below only the popup menu
    // uses it; the gradients are always laid over the full rectangle, because a smaller one would
    // shift their colours.
    if (clip.IsRectEmpty())
        clip = client;

    if (auto* caption = DYNAMIC_DOWNCAST(CZynCaptionBar, bar)) {
        COLORREF own = caption->m_clrBackground;
        // Message bar mode comes first, so a background colour set on the caption bar has no
        // effect in that mode. Otherwise the bar's own colour is shaded from 150 per cent of
        // itself at the top down to itself, and the palette serves bars without one.
        if (caption->IsMessageBarMode())
            FillAcross(dc, client, m_clrDockDark, m_clrDockLight);
        else if (own != None)
            FillDown(dc, client, Painter::ScaleColorPercent(own, 150), own);
        else
            FillDown(dc, client, m_clrCaptionBarLight, m_clrCaptionBarDark);
        return;
    }
    if (auto* menu = DYNAMIC_DOWNCAST(CZynPopupMenuBar, bar)) {
        dc->FillRect(clip, &m_brMenuBack);
        // The image column is laid over the menu's ground. It is one pixel shorter at the top and
        // at the bottom, so the ground stays visible there.
        if (!menu->m_bNoImageColumn) {
            CRect gutter = client;
            gutter.right = gutter.left + menu->GetGutterWidth();
            gutter.DeflateRect(0, 1);
            FillAcross(dc, gutter, m_clrToolbarLight, m_clrToolbarDark, 35);
        }
        return;
    }

    const bool horizontal = (bar->GetBarStyle() & CBRS_ORIENT_HORZ) != 0;
    if (IsToolBox(bar)) {
        // Light on the left and dark on the right, the reverse of the docking areas.
        FillAcross(dc, client, m_clrDockLight, m_clrDockDark);
        return;
    }
    if (!IsToolbar(bar)) {
        // Menu bars, docking areas and all remaining bars come here. The extended rectangle is
        // wider than the bar on purpose; it sets where the gradient begins and ends, not how much
        // is visible.
        ExtendToFrame(bar, client, nonClient);
        FillAcross(dc, client, m_clrDockDark, m_clrDockLight);
        return;
    }

    // Shades always across the narrow side: from top to bottom on a horizontal toolbar, from left
    // to right on a vertical one, with a separate pair of colours for each.
    auto fill = [&](const CRect& rect, int flat) {
        if (horizontal)
            FillDown(dc, rect, m_clrToolbarLight, m_clrToolbarDark, flat);
        else
            FillAcross(dc, rect, m_clrVertToolbarLight, m_clrVertToolbarDark, flat);
    };
    // The cast holds because IsToolbar has let only toolbars through.
    auto* toolbar = static_cast<CZynToolBar*>(bar);
    if (!nonClient) {
        // Painting the client area alone would start the gradient at the client's edge and leave a
        // step against the border, which is painted separately. The rectangle is therefore widened
        // to the window, although only its client part shows.
        fill(window ? WithBorders(bar, client) : client, 25);
        return;
    }
    // Floating and drop-down toolbars, and those without rounded corners, get a plain gradient
    // over the whole window, with neither corners nor shadow.
    if (!window || IsOfClass(bar, "CZynDropDownToolBar") || !toolbar->IsDocked() ||
        !HasToolbarRoundedCorners(toolbar)) {
        fill(client, 25);
        return;
    }
    fill(client, 25);
    if (auto* ground = DYNAMIC_DOWNCAST(CZynBaseControlBar, bar->GetParent())) { // shows in its corners
        // Only the outermost pixel of each top corner is replaced, which is enough to look
        // rounded. In a window 200 wide these are the columns 0 and 199.
        for (int x : {int(client.left), int(client.right) - 1}) {
            SavedDC saved(dc);
            // The whole background of the parent bar is drawn next, but this clip lets just one
            // pixel of it through. Without it the toolbar would be painted over.
            dc->IntersectClipRect(CRect(x, client.top, x + 1, client.top + 1));
            DrawBarBehind(*this, dc, bar, ground);
        }
    }
    // The outer columns are shaded once more with another setting for the flat part. They begin
    // one row down, so the corner pixels just drawn remain.
    fill(CRect(client.left, client.top + 1, client.left + 1, client.bottom), 0);
    fill(CRect(client.right - 1, client.top + 1, client.right, client.bottom), 0);
    // Comes last, because the shadow and the customize button lie on top of the gradient.
    DrawToolbarEnd(dc, toolbar, client, horizontal);
}

// Moves the button's rectangle from client to window coordinates and stretches it to the end of
// the toolbar and over its full thickness. In a window of 300 by 26 with the client at (2, 2), a
// horizontal button that begins at 285 gives (287, 0) to (300, 26). An empty rectangle, or one
// without a window, comes back unchanged.
CRect CZynVisualManager2003::GetCustomizeButtonArea(const CCustomizeButton* button) const
{
    CWnd* bar = button->m_pWndParent;
    CRect rect = button->GetRect();
    if (rect.IsRectEmpty() || !bar || !bar->GetSafeHwnd())
        return rect;
    CRect window;
    bar->GetWindowRect(window);
    rect.OffsetRect(ClientInFrame(*bar).TopLeft());
    if (button->m_bHorz)
        return CRect(rect.left, 0, window.Width(), window.Height());
    return CRect(0, rect.top, window.Width(), window.Height());
}

// The shadow under the toolbar, and the customize button where it covers the toolbar's border.
void CZynVisualManager2003::DrawToolbarEnd(CDC* dc, CZynToolBar* toolbar, const CRect& window, bool horizontal)
{
    // Without a button the end is an empty rectangle in the bottom right corner, so the vertical
    // shadow below can use its top without a special case.
    CRect end(window.right, window.bottom, window.right, window.bottom);
    CCustomizeButton* button = toolbar->HasVisibleCustomizeButton() ? toolbar->m_pCustomizeButton : nullptr;
    // A button that is present but has no room counts as missing; otherwise its stretched area
    // would cover part of the toolbar.
    if (button && !button->GetRect().IsRectEmpty())
        end = GetCustomizeButtonArea(button);
    else
        button = nullptr;
    // The old pen must go back before the method returns: GDI does not delete a pen that is still
    // selected, and the palette may need to replace this one.
    CPen* old = dc->SelectObject(&m_penToolbarEdge);
    if (horizontal) {
        // Begins and ends two pixels from the corners to keep them round. With a button the line
        // runs right up to it. In a window 200 by 26 without one it covers the columns 2 to 197 of
        // row 25, as LineTo leaves out its end point.
        dc->MoveTo(window.left + 2, window.bottom - 1);
        dc->LineTo(button ? end.left : window.right - 2, window.bottom - 1);
    } else {
        dc->MoveTo(window.right - 1, window.top + 2);
        dc->LineTo(window.right - 1, end.top - 2);
    }
    dc->SelectObject(old);
    if (!button)
        return;
    bool hot = button->IsPressed() || toolbar->GetHotButton() == button;
    // An open menu takes precedence over hot, so the state is 2 even while the mouse is over the
    // button.
    DrawCustomizeButton(dc, end, horizontal,
                        button->IsDroppedDown() ? 2
                        : hot                   ? 1
                                                : 0,
                        !button->m_lstHidden.IsEmpty(), button->HasCustomizeCommand());
}

void CZynVisualManager2003::DrawCustomizeButton(CDC* dc, CRect rect, BOOL horizontal, int state, BOOL hasHiddenButtons,
                                                BOOL canCustomize)
{
    // States 1 and 2 look the same here. A derived theme that overrides the method can tell them
    // apart.
    COLORREF start = state ? m_clrHotDark : m_clrCustomizeDark, end = state ? m_clrHotLight : m_clrCustomizeLight;
    SavedDC saved(dc);
    // The side towards the buttons is cut in by two or three pixels, so that the end of the
    // toolbar appears to curve around the last button. The first outline is for horizontal
    // toolbars, the second for vertical ones.
    POINT across[] = {{rect.left, rect.top},  {rect.left + 3, rect.top + 2}, {rect.right - 3, rect.top + 3},
                      {rect.right, rect.top}, {rect.right, rect.bottom},     {rect.left, rect.bottom}};
    POINT upright[] = {{rect.left, rect.top},    {rect.left + 2, rect.top + 1}, {rect.left + 3, rect.bottom - 3},
                       {rect.left, rect.bottom}, {rect.right, rect.bottom},     {rect.right, rect.top}};
    POINT* outline = horizontal ? across : upright;
    // Clip regions are in device units while the outline is in logical ones. Without the
    // conversion the region would be misplaced whenever the origin has been moved.
    dc->LPtoDP(outline, 6);
    CRgn region;
    region.CreatePolygonRgn(outline, 6, WINDING);
    // Combined with the existing clip so as not to paint outside it. GDI keeps a copy of the
    // region, so the local one may go; the saved state removes the clip at the end.
    dc->SelectClipRgn(&region, RGN_AND);
    if (horizontal)
        FillDown(dc, rect, end, start);
    else
        FillAcross(dc, rect, start, end);

    // Keeps the marks off the rim and away from the curved side. For a horizontal toolbar, (287,
    // 0) to (300, 26) becomes (289, 2) to (300, 24).
    rect.DeflateRect(horizontal ? 0 : 2, horizontal ? 2 : 0);
    (horizontal ? rect.left : rect.top) += 2;
    // Doubled because each mark is centred in its place and so has half of this on either side.
    // With a margin of 4, a mark 7 high and a bottom at 24, the place begins at 13 and the mark
    // ends 2 pixels above the bottom.
    const int margin = 2 * GetCustomizeButtonMargin();
    CSize size = CZynGlyphImages::GetSize();
    if (CZynToolBar::IsLargeIcons())
        size = CSize(2 * size.cx, 2 * size.cy);
    auto draw = [&](int glyph, CRect place) { // over a light copy, as if it were cut in
        place.OffsetRect(1, 1);
        CZynGlyphImages::DrawCentered(dc, glyph, place, CZynGlyphImages::White, size);
        place.OffsetRect(-1, -1);
        CZynGlyphImages::DrawCentered(dc, glyph, place, CZynGlyphImages::Base, size);
    };
    // The two marks lie at opposite ends, this one at the bottom or right and the one for hidden
    // buttons at the top or left, so both can be shown together.
    if (canCustomize) {
        CRect place = rect;
        if (horizontal)
            place.top = rect.bottom - margin - size.cy;
        else
            place.left = rect.right - margin - size.cx;
        draw(horizontal ? CZynGlyphImages::Customize : CZynGlyphImages::CustomizeUpright, place);
    }
    if (hasHiddenButtons) {
        CRect place = rect;
        if (horizontal)
            place.bottom = rect.top + margin + size.cy;
        else
            place.right = rect.left + margin + size.cx;
        draw(horizontal ? CZynGlyphImages::Hidden : CZynGlyphImages::HiddenUpright, place);
    }
}

void CZynVisualManager2003::FillBarBackgroundFramed(CDC* dc, const CRect& rect)
{
    // High contrast uses the brush of the parent theme for the ground, but the frame is drawn in
    // either case.
    if (IsHighContrast())
        dc->FillRect(rect, &m_brBarBack);
    else
        Fill(dc, rect, m_clrToolbarLight);
    Frame(dc, rect, m_clrMenuBorder);
}

// Chooses the two ends of a gradient from the brush's address and the kind of element. The start
// is the bottom or the left, the end the top or the right. If no case sets both, they stay None
// and the parent class fills the area.
void CZynVisualManager2003::FillHighlightArea(CDC* dc, CRect rect, CBrush* brush, CObject* element)
{
    if (IsLowColor()) {
        CZynVisualManagerXP::FillHighlightArea(dc, rect, brush, element);
        return;
    }
    auto* button = DYNAMIC_DOWNCAST(CZynToolbarButton, element);
    const bool menuItem = IsMenuItem(element), horizontal = !button || button->m_bHorz;
    // Only the ordinary highlight takes the flat colour; pressed and checked menu items go on to
    // the cases below.
    if (menuItem && brush == &m_brHighlight && m_clrMenuItemHighlight != None) {
        Box(dc, rect, m_clrMenuItemHighlight, None);
        return;
    }
    COLORREF start = None, end = None;
    // A menu button on a bar with its menu open takes the toolbar's colours, whichever brush was
    // passed. This has to be tested before the brushes, or the button would look merely pressed or
    // hot.
    if (button && !menuItem && IsOfClass(button, "CZynToolbarMenuButton") && button->IsDroppedDown()) {
        start = Painter::ScaleColorPercent(m_clrToolbarDark, m_bStandardScheme ? 101 : 120);
        end = Painter::ScaleColorPercent(m_clrToolbarLight, 110);
    } else if (brush == &m_brHighlight) {
        start = m_clrHotDark;
        // In a menu item both ends are the same colour, so the result is flat. The pressed and
        // checked cases below do likewise.
        end = menuItem ? m_clrHotDark : m_clrHotLight;
    } else if (m_bStandardScheme && brush == &m_brHighlightDn) {
        end = m_clrPressedLight;
        start = menuItem ? m_clrPressedLight : m_clrPressedDark;
    } else if (m_bStandardScheme && brush == &m_brHighlightChecked) {
        end = m_clrCheckedLight;
        start = menuItem ? m_clrCheckedLight : m_clrCheckedDark;
    }
    if (start == None || end == None)
        CZynVisualManagerXP::FillHighlightArea(dc, rect, brush, element);
    else if (horizontal)
        FillDown(dc, rect, end, start);
    else
        FillAcross(dc, rect, start, end);
}

void CZynVisualManager2003::DrawBarBorder(CDC* dc, CZynBaseControlBar* bar, CRect& rect)
{
    // The gradient look draws no border, as DrawBarBackground has shaded that area already and put
    // the toolbar's shadow there; a border would cover both.
    if (IsLowColor() || IsPlain(bar))
        CZynVisualManagerXP::DrawBarBorder(dc, bar, rect);
}

void CZynVisualManager2003::DrawPopupMenuBorder(CDC* dc, CRect rect, CZynPopupMenu* menu)
{
    bool apart = menu && IsOfClass(menu->m_pParentButton, "CCustomizeButton");
    // The menu of a customize button is not joined to it, so the flag is off for the length of the
    // parent's drawing only and then gets its former value back.
    CZynValueScope<BOOL> join(m_bJoinMenuToButton, m_bJoinMenuToButton && !apart);
    CZynVisualManagerXP::DrawPopupMenuBorder(dc, rect, menu);
}

void CZynVisualManager2003::DrawGripperDots(CDC* dc, CPoint first, int size, int count, bool downwards)
{
    // Half a dot, but at least one pixel, so the light copy shows even behind the smallest dots.
    // It is drawn first, and the dot covers most of it.
    const int shadow = std::max(1, size / 2);
    for (int i = 0; i < count; i++) {
        CRect dot(first, CSize(size, size));
        if (m_bGripperShadow)
            Fill(dc, dot + CPoint(shadow, shadow), SystemInfo().m_clrBtnHilite);
        Fill(dc, dot, m_clrGripperDots);
        (downwards ? first.y : first.x) += 2 * size;
    }
}

void CZynVisualManager2003::DrawBarGripper(CDC* dc, CRect rect, BOOL horizontal, CZynBaseControlBar* bar)
{
    if (IsLowColor() || IsPlain(bar)) {
        CZynVisualManagerXP::DrawBarGripper(dc, rect, horizontal, bar);
        return;
    }
    // Only for a toolbar with a window, as the client area and the size of the buttons have to be
    // measured. With a client 30 high and buttons of 22, four pixels go at either end; buttons
    // larger than the client leave the gripper as it is.
    if (auto* toolbar = DYNAMIC_DOWNCAST(CZynToolBar, bar); toolbar && toolbar->GetSafeHwnd()) {
        // As long as the buttons are high.
        CRect client;
        toolbar->GetClientRect(client);
        CSize button = toolbar->CalcCellSize();
        if (horizontal)
            rect.DeflateRect(0, std::max(0, int(client.Height() - button.cy) / 2));
        else
            rect.DeflateRect(std::max(0, int(client.Width() - button.cx) / 2), 0);
    }
    const int room = horizontal ? rect.Width() : rect.Height();
    // A dot takes at most about a third of the narrow side, yet never less than two pixels. When
    // there is no bar, the scale is taken from wndTop instead.
    const int size = std::max(2, std::min(Scale(2, bar ? bar : &CWnd::wndTop), (room + 1) / 3)), step = 2 * size;
    // For a gripper 6 wide and 22 high with dots of 2, the step is 4 and the length 18. That gives
    // four dots, the offset is (2 + 4) / 2 = 3, and they begin at 3, 7, 11 and 15 from the top.
    const int length = (horizontal ? rect.Height() : rect.Width()) - step;
    // Too short for a single dot with its margins.
    if (length < step)
        return;
    const int offset = (length % step + step) / 2;
    const CPoint first = horizontal ? CPoint(rect.right - step, rect.top + offset)
                                    : CPoint(rect.left + offset, rect.CenterPoint().y - size / 2);
    DrawGripperDots(dc, first, size, length / step, horizontal);
}

void CZynVisualManager2003::DrawSeparator(CDC* dc, CZynBaseControlBar* bar, CRect rect, BOOL horizontal)
{
    // Menus, too, use the parent theme's separators. The test for null has to stand here because
    // the code below needs a bar.
    if (IsLowColor() || !bar || IsPlain(bar) || IsOfClass(bar, "CZynPopupMenuBar")) {
        CZynVisualManagerXP::DrawSeparator(dc, bar, rect, horizontal);
        return;
    }
    if (IsOfClass(bar, "CZynRibbonStatusBar")) {
        HTHEME theme = GetHandlesForWindow(bar)->m_hThemeStatusBar;
        if (theme && m_pfDrawThemeBackground) {
            // The visual style gets a rectangle larger than the separator itself, by one pixel at
            // the sides and five above and below.
            rect.InflateRect(1, 5);
            m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), 1, 0, rect, nullptr);
            return;
        }
    }
    if (!IsOfClass(bar, "CZynToolBar")) {
        CZynVisualManagerXP::DrawSeparator(dc, bar, rect, horizontal);
        return;
    }
    const COLORREF light = SystemInfo().m_clrBarHilite;
    if (horizontal) {
        // Takes a fifth off each end and draws a dark line with a light one beside it, one pixel
        // lower, so the separator looks engraved. For a rectangle 6 wide and 20 high the dark line
        // is at x = 2 from 4 to 15, the light one at x = 3 from 5 to 16.
        rect.DeflateRect(0, rect.Height() / 5);
        int x = rect.left + rect.Width() / 2;
        Line(dc, x - 1, rect.top, x - 1, rect.bottom - 1, m_clrSeparator);
        Line(dc, x, rect.top + 1, x, rect.bottom, light);
    } else {
        rect.DeflateRect(rect.Width() / 5, 0);
        int y = rect.top + rect.Height() / 2;
        Line(dc, rect.left, y - 1, rect.right - 1, y - 1, m_clrSeparator);
        Line(dc, rect.left + 1, y, rect.right, y, light);
    }
}

COLORREF CZynVisualManager2003::DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect, CRect buttons)
{
    // The rectangle of the buttons matters to the parent class only; the gradient runs beneath
    // them.
    if (IsLowColor() || IsPlain(bar))
        return CZynVisualManagerXP::DrawBarCaption(dc, bar, active, rect, buttons);
    if (active)
        FillDown(dc, rect, m_clrHotLight, m_clrHotDark);
    else
        FillDown(dc, rect, m_clrToolbarLight, m_clrToolbarDark);
    return SystemInfo().m_clrBarText;
}

// Captions of panes are light, active or not; only floating frames can have a dark one.
void CZynVisualManager2003::DrawCaptionButtonGlyph(CDC* dc, CZynCaptionButton* button, int glyph, BOOL active,
                                                   BOOL disabled, CPoint topLeft)
{
    // With few colours the value given by the caller is passed on unchanged.
    if (!IsLowColor())
        active = active && IsOfClass(button->m_pWndParent, "CZynMiniFrameWnd") &&
                 Painter::IsDarkColor(SystemInfo().m_clrActiveCaption);
    CZynVisualManagerXP::DrawCaptionButtonGlyph(dc, button, glyph, active, disabled, topLeft);
}

// Status bar and progress

void CZynVisualManager2003::DrawStatusBarPaneBorder(CDC* dc, CZynStatusBar* bar, CRect rect, int pane, UINT style)
{
    HTHEME theme = GetHandlesForWindow(bar)->m_hThemeStatusBar;
    // A theme handle is of no use without the drawing function, so it is dropped here and the
    // tests below need to look at the handle alone.
    if (!m_pfDrawThemeBackground)
        theme = nullptr;
    if (!m_bThemedStatusBar || !theme)
        CZynVisualManagerXP::DrawStatusBarPaneBorder(dc, bar, rect, pane, style);
    if (theme && !(style & SBPS_NOBORDERS))
        m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), 1, 0, rect, nullptr);
}

void CZynVisualManager2003::DrawStatusBarProgress(CDC* dc, CZynStatusBar* bar, CRect rect, int total, int current,
                                                  COLORREF barColor, COLORREF barEndColor, COLORREF text,
                                                  BOOL showPercent)
{
    // The result tells whether the visual style has drawn the bar. Only if it has not does the
    // parent class draw, so the two never overlap.
    if (!DrawThemedProgress(dc, bar, rect, total, current, barColor, barEndColor, text, showPercent))
        CZynVisualManagerXP::DrawStatusBarProgress(dc, bar, rect, total, current, barColor, barEndColor, text,
                                                   showPercent);
}

void CZynVisualManager2003::DrawStatusBarSizeBox(CDC* dc, CZynStatusBar* bar, CRect rect)
{
    // Tries the status bar's own style first, then the size box of the scroll bar's style, where
    // the state depends on whether the layout runs from right to left, and last the parent class.
    const CZynUxThemeHandles* handles = GetHandlesForWindow(bar);
    if (m_pfDrawThemeBackground && handles->m_hThemeStatusBar)
        m_pfDrawThemeBackground(handles->m_hThemeStatusBar, dc->GetSafeHdc(), 3, 0, rect, nullptr);
    else if (m_pfDrawThemeBackground && handles->m_hThemeScrollBar)
        m_pfDrawThemeBackground(handles->m_hThemeScrollBar, dc->GetSafeHdc(), 10, SystemInfo().m_bRTL ? 2 : 1, rect,
                                nullptr);
    else
        CZynVisualManagerXP::DrawStatusBarSizeBox(dc, bar, rect);
}

void CZynVisualManager2003::DrawProgressBarBack(CDC* dc, CZynProgressCtrl* progress, CRect rect, CRect filled)
{
    if (!IsHighContrast()) {
        bool window = progress && progress->GetSafeHwnd();
        DWORD style = window ? progress->GetStyle() : 0;
        // Without a control the bar counts as empty: state 1 and a range of 0 to 100 with the
        // position at its lower end.
        int state = progress ? progress->GetState() : 1, low = 0, high = 100;
        if (window)
            progress->GetRange(low, high);
        // DrawThemedProgressBar has no argument for the state, so it is handed over in this
        // member. It is restored at the end of the block, before the parent class can be called.
        CZynValueScope<int> fillState(m_nProgressState, state);
        if (DrawThemedProgressBar(dc, rect, filled, (style & PBS_MARQUEE) != 0, (style & PBS_VERTICAL) != 0,
                                  window ? progress->GetPos() : low, low, high))
            return;
    }
    CZynVisualManagerXP::DrawProgressBarBack(dc, progress, rect, filled);
}

// Combo boxes, menus and buttons

void CZynVisualManager2003::DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                                CZynToolbarComboBoxButton* button)
{
    if (IsLowColor()) {
        CZynVisualManagerXP::DrawComboDropButton(dc, rect, disabled, dropped, hot, button);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    // Follows whatever fill is drawn below, because the arrow's variant is chosen to stand out
    // against it. A disabled arrow is grey on any ground. A new case must set this as well.
    COLORREF ground = m_clrToolbarLight;
    if (disabled) {
        ground = info.m_clrBtnFace;
        Box(dc, rect, ground, None);
    } else if (dropped || hot) {
        // No element is passed, so the highlight is shaded from top to bottom as for a horizontal
        // button.
        FillHighlightArea(dc, rect, dropped ? &m_brHighlightDn : &m_brHighlight, nullptr);
        Line(dc, rect.left, rect.top, rect.left, rect.bottom, m_clrHighlightBorder);
        ground = dropped ? m_clrPressedLight : m_clrHotLight;
    } else {
        FillDown(dc, rect, m_clrToolbarLight, m_clrToolbarDark);
        Box(dc, rect, None, info.m_clrWindow);
    }
    CZynGlyphImages::DrawCentered(dc, GetDropArrowGlyph(FALSE), rect,
                                  disabled ? int(CZynGlyphImages::Gray) : VariantOn(ground));
}

void CZynVisualManager2003::DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                            CZynToolbarComboBoxButton* button)
{
    if (IsLowColor()) {
        CZynVisualManagerXP::DrawComboBorder(dc, rect, disabled, dropped, hot, button);
        return;
    }
    // A combo box at rest has a border only while the painter's alpha correction is switched on.
    if (!disabled && !dropped && !hot && !Painter::m_bAlphaCorrect)
        return;
    rect.DeflateRect(1, 1);
    Box(dc, rect, None,
        disabled         ? SystemInfo().m_clrBtnShadow
        : dropped || hot ? m_clrHighlightBorder
                         : m_clrSeparator);
}

void CZynVisualManager2003::DrawMenuTearOffBar(CDC* dc, CRect rect, BOOL active)
{
    if (IsLowColor()) {
        CZynVisualManagerXP::DrawMenuTearOffBar(dc, rect, active);
        return;
    }
    dc->FillRect(rect, &m_brMenuBack);
    const int pixel = Scale(1);
    rect.DeflateRect(pixel, pixel);
    // The highlight is filled in full, and then the rectangle loses a pixel on either side, so the
    // frame drawn at the end lies slightly within it.
    if (active) {
        FillHighlightArea(dc, rect, &m_brHighlight);
        rect.DeflateRect(pixel, 0);
    } else {
        dc->FillRect(rect, &m_brBarFace);
    }
    CRect dots = rect;
    // The dots take a strip in the middle, twice as wide as a menu image but at least 20. In a bar
    // of 120 with images of 16 the strip is 32 wide with 44 free on each side; a narrower bar is
    // used whole.
    const int width = std::max(2 * int(GetMenuImageSize().cx), 20);
    dots.DeflateRect(std::max(0, (rect.Width() - width) / 2), 0);
    DrawBarGripper(dc, dots, FALSE, nullptr);
    if (active)
        Frame(dc, rect, m_clrMenuBorder);
}

void CZynVisualManager2003::DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    auto* customize = DYNAMIC_DOWNCAST(CCustomizeButton, button);
    // Only the customize button is handled here; all other buttons keep the frame of the parent
    // theme.
    if (!customize || IsLowColor()) {
        CZynVisualManagerXP::DrawMenuImageFrame(dc, button, rect, state);
        return;
    }
    CRect area = rect;
    if (CWnd* bar = customize->m_pWndParent; bar && bar->GetSafeHwnd()) {
        // The area comes in window coordinates, but here the client area is being painted, so it
        // is moved back by the client's offset. It may then begin above 0; what lies on the border
        // is drawn by DrawToolbarEnd.
        area = GetCustomizeButtonArea(customize);
        area.OffsetRect(-ClientInFrame(*bar).TopLeft());
    }
    // Any state other than 0 counts as hot, unless the menu is open.
    DrawCustomizeButton(dc, area, customize->m_bHorz, customize->IsDroppedDown() ? 2 : state != 0,
                        !customize->m_lstHidden.IsEmpty(), customize->HasCustomizeCommand());
    customize->m_bDrawn = TRUE;
}

void CZynVisualManager2003::DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    // The customize button gets no border, since its fill already covers the whole end of the
    // toolbar.
    if (IsLowColor() || !IsOfClass(button, "CCustomizeButton"))
        CZynVisualManagerXP::DrawButtonBorder(dc, button, rect, state);
}

void CZynVisualManager2003::DrawEmbeddedPaletteBorder(CDC* dc, CRect rect)
{
    if (IsLowColor()) {
        CZynVisualManagerXP::DrawEmbeddedPaletteBorder(dc, rect);
        return;
    }
    // Only the image column is shaded. With images of 16 and a margin of 3 it is 16 + 6 + 1 = 23
    // pixels wide.
    rect.right = rect.left + GetMenuImageSize().cx + 2 * GetMenuImageMargin() + 1;
    FillAcross(dc, rect, m_clrPaletteGutter, m_clrToolbarDark);
}

int CZynVisualManager2003::DrawShowAllButton(CDC* dc, CRect rect, int state)
{
    if (!IsLowColor()) {
        // A disc as high as the button, less a pixel all round, centred across its width. It must
        // be drawn before the parent class is called, which puts its own drawing on top.
        CRect circle(CPoint(rect.CenterPoint().x - rect.Height() / 2, rect.top), CSize(rect.Height(), rect.Height()));
        circle.DeflateRect(1, 1);
        Painter(*dc).DrawEllipse(circle, m_clrMenuBack, m_clrToolbarDark);
    }
    return CZynVisualManagerXP::DrawShowAllButton(dc, rect, state);
}

// Caption bar and shortcut bar

void CZynVisualManager2003::DrawCaptionBarButton(CDC* dc, CZynCaptionBar* bar, CRect rect, COLORREF color, BOOL flat)
{
    if (IsLowColor()) {
        CZynVisualManagerXP::DrawCaptionBarButton(dc, bar, rect, color, flat);
        return;
    }
    // A colour passed by the caller wins. Without one, a bar that keeps the dialog's colours gets
    // the system's button face and any other the theme's.
    if (color != None)
        Fill(dc, rect, color);
    else
        dc->FillRect(rect, IsPlain(bar) ? &SystemInfo().m_brBtnFace : &m_brBarFace);
    if (!flat)
        Frame(dc, rect, m_clrDockLight, m_clrToolbarEdge);
}

void CZynVisualManager2003::DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                        COLORREF& text)
{
    if (IsLowColor()) {
        CZynVisualManagerXP::DrawShortcutBarScrollButton(dc, rect, highlighted, pressed, text);
        return;
    }
    // While pressed with the mouse over it the button runs from light to dark; pressed with the
    // mouse elsewhere, the same colours are reversed.
    if (pressed && highlighted)
        FillDown(dc, rect, m_clrPressedLight, m_clrPressedDark);
    else if (pressed)
        FillDown(dc, rect, m_clrPressedDark, m_clrPressedLight);
    else if (highlighted)
        FillDown(dc, rect, m_clrHotLight, m_clrHotDark);
    else
        FillDown(dc, rect, m_clrDockLight, m_clrDockDark);
    text = SystemInfo().m_clrBtnText;
}

void CZynVisualManager2003::DrawShortcutBarScrollButtonBorder(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed)
{
    if (IsLowColor())
        CZynVisualManagerXP::DrawShortcutBarScrollButtonBorder(dc, rect, highlighted, pressed);
    else
        Frame(dc, rect, SystemInfo().m_clrBtnHilite, m_clrGripperDots);
}

void CZynVisualManager2003::DrawShortcutBarFrame(CDC* dc, CRect rect)
{
    if (IsLowColor()) {
        CZynVisualManagerXP::DrawShortcutBarFrame(dc, rect);
        return;
    }
    FillDown(dc, rect, m_clrCaptionBarLight, m_clrCaptionBarDark);
    // At most ten dots, and fewer when there is no room: with dots of 3 and a step of 6, a width
    // of 40 gives (40 - 4) / 6 = 6. In a very narrow bar the count falls to zero or below, and the
    // loop draws nothing.
    const int size = Scale(3), step = 2 * size, count = std::min(10, (rect.Width() - 4) / step);
    CRect dot(CPoint(rect.CenterPoint().x - (count * step - size) / 2, rect.top + (rect.Height() - size) / 2),
              CSize(size - 1, size - 1));
    for (int i = 0; i < count; i++) {
        Fill(dc, dot + CPoint(1, 1), SystemInfo().m_clrBtnHilite);
        Fill(dc, dot, m_clrGripperDots);
        dot.OffsetRect(step, 0);
    }
}

void CZynVisualManager2003::DrawShortcutBarCaption(CDC* dc, CRect rect, COLORREF& text)
{
    if (IsLowColor()) {
        CZynVisualManagerXP::DrawShortcutBarCaption(dc, rect, text);
        return;
    }
    FillDown(dc, rect, m_clrCaptionBarLight, m_clrCaptionBarDark);
    text = SystemInfo().m_clrBarHilite;
}

COLORREF CZynVisualManager2003::DrawShortcutBarPageButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                          BOOL onCaption)
{
    // The parent class does all the drawing. Only the text colour is changed, and only for a
    // button at rest on a caption, where the ground is the caption's gradient.
    const COLORREF text = CZynVisualManagerXP::DrawShortcutBarPageButton(dc, rect, highlighted, pressed, onCaption);
    return !IsLowColor() && onCaption && !highlighted && !pressed ? SystemInfo().m_clrBarHilite : text;
}

COLORREF CZynVisualManager2003::DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected)
{
    if (IsLowColor() || !m_bToolbarLookInLists)
        return CZynVisualManagerXP::DrawCustomizeSelectionFrame(dc, rect, selected);
    if (selected) {
        COLORREF fill = MenuHighlightOrHot();
        Box(dc, rect, fill, m_clrHighlightBorder);
        // The text is white if any one of the three parts of the colour is 100 or less. RGB(255,
        // 238, 194) has 194 as its smallest and gets black text, RGB(49, 106, 197) has 49 and gets
        // white.
        bool dark = std::min({GetRValue(fill), GetGValue(fill), GetBValue(fill)}) <= 100;
        return dark ? RGB(255, 255, 255) : RGB(0, 0, 0);
    }
    dc->FillRect(rect, &m_brMenuBack);
    // What is not selected shows the menu's ground with an image column at its left, as in a real
    // menu.
    rect.right = rect.left + GetMenuImageSize().cx + 2 * GetMenuImageMargin() + 2;
    FillAcross(dc, rect, m_clrToolbarLight, m_clrToolbarDark);
    return SystemInfo().m_clrBarText;
}

// Headers

void CZynVisualManager2003::DrawHeaderItemBorder(CZynHeaderCtrl* header, CDC* dc, CRect& rect, BOOL pressed, BOOL hot)
{
    HTHEME theme = GetHandlesForWindow(header)->m_hThemeHeader;
    if (theme && m_pfDrawThemeBackground) {
        // Pressed takes precedence over hot, here and in the palette's version below.
        m_pfDrawThemeBackground(theme, dc->GetSafeHdc(), 1, pressed ? 3 : hot ? 2 : 1, rect, nullptr);
    } else if (IsLowColor() || (header && header->UsesButtonColors())) {
        CZynVisualManagerXP::DrawHeaderItemBorder(header, dc, rect, pressed, hot);
    } else if (pressed || hot) {
        DrawHighlight(dc, rect, pressed ? &m_brHighlightChecked : &m_brHighlight);
    } else {
        dc->FillRect(rect, &m_brBarBack);
        Frame(dc, rect, SystemInfo().m_clrBarShadow);
    }
}

void CZynVisualManager2003::DrawHeaderSortArrow(CZynHeaderCtrl* header, CDC* dc, CRect rect, BOOL ascending)
{
    // If the header has no text colour to follow, the arrow is matched to the ground at the centre
    // of its place. The header's background must therefore be painted before the arrow.
    const COLORREF text = header ? GetHeaderTextColor(header, FALSE, FALSE) : None;
    CZynGlyphImages::DrawCentered(dc, ascending ? CZynGlyphImages::LargeUp : CZynGlyphImages::LargeDown, rect,
                                  text == None ? VariantOn(GroundColor(dc, rect.CenterPoint()))
                                               : CZynGlyphImages::VariantForText(text));
}

// Auto-hide buttons, calculator, edits, toolbox

void CZynVisualManager2003::DrawAutoHideButtonBackground(CDC* dc, CRect rect, CZynAutoHideButton* button)
{
    if (IsLowColor()) {
        CZynVisualManagerXP::DrawAutoHideButtonBackground(dc, rect, button);
        return;
    }
    // A null button is drawn as horizontal and at rest.
    bool active = button && button->IsHighlighted();
    COLORREF dark = active ? m_clrHotDark : m_clrDockDark, light = active ? m_clrHotLight : m_clrDockLight;
    if (!button || button->IsHorizontal())
        FillDown(dc, rect, dark, light);
    else
        FillAcross(dc, rect, light, dark);
}

BOOL CZynVisualManager2003::DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state, int command)
{
    if (IsLowColor())
        return CZynVisualManagerXP::DrawCalculatorButton(dc, rect, button, state, command);
    constexpr int Result = 14;
    COLORREF border = m_clrToolbarDark;
    // A pressed or hot key is tested before the result key, so that key reacts to the mouse like
    // the others and shows its checked colours only at rest.
    if (state == 1 || state == 2) {
        FillHighlightArea(dc, rect, state == 1 ? &m_brHighlightDn : &m_brHighlight);
        border = m_clrHighlightBorder;
    } else if (command == Result) {
        FillHighlightArea(dc, rect, &m_brHighlightChecked);
        border = m_clrHighlightBorder;
    } else if (button && IsPlain(DYNAMIC_DOWNCAST(CZynBaseControlBar, button->m_pWndParent))) {
        FillDown(dc, rect, SystemInfo().m_clrBtnHilite, SystemInfo().m_clrBtnFace);
        border = SystemInfo().m_clrBtnShadow;
    } else {
        FillDown(dc, rect, m_clrToolbarLight, m_clrToolbarDark);
    }
    Frame(dc, rect, border);
    return TRUE;
}

BOOL CZynVisualManager2003::DrawCalculatorDisplay(CDC* dc, CRect rect, const CString& text, BOOL hasMemory)
{
    if (IsLowColor())
        return CZynVisualManagerXP::DrawCalculatorDisplay(dc, rect, text, hasMemory);
    // Paints the ground and the frame only. Neither the text nor the memory mark is drawn here.
    dc->FillRect(rect, &SystemInfo().m_brWindow);
    Frame(dc, rect, m_clrToolbarDark);
    return TRUE;
}

BOOL CZynVisualManager2003::DrawEditBrowseButton(CDC* dc, CRect rect, CZynEdit* edit, int state)
{
    if (IsLowColor() || !edit || !edit->m_bVisualManagerStyle)
        return CZynVisualManagerXP::DrawEditBrowseButton(dc, rect, edit, state);
    // Grows by a pixel at the top, right and bottom, but not at the left, where the text of the
    // edit is.
    rect.InflateRect(0, 1, 1, 1);
    COLORREF ground = m_clrToolbarLight;
    if (state == 1 || state == 2) {
        DrawHighlight(dc, rect, state == 1 ? &m_brHighlightDn : &m_brHighlight);
        ground = state == 1 ? m_clrPressedLight : m_clrHotLight;
    } else {
        FillDown(dc, rect, m_clrToolbarLight, m_clrToolbarDark);
    }
    // Left in the device context for the label that is drawn next, so it must not be restored
    // here.
    dc->SetTextColor(Painter::ContrastingGray(ground));
    return TRUE;
}

BOOL CZynVisualManager2003::DrawThemedDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot)
{
    return DrawThemedComboDropButton(dc, rect, disabled, pressed, hot);
}

BOOL CZynVisualManager2003::DrawThemedDropButtonEx(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot)
{
    return DrawThemedComboBorder(dc, rect, disabled, pressed, hot);
}

BOOL CZynVisualManager2003::DrawToolBoxItemHighlight(CDC* dc, CRect rect, CZynToolBox* toolbox, CZynToolbarButton* item)
{
    if (IsHighContrast())
        return CZynVisualManagerXP::DrawToolBoxItemHighlight(dc, rect, toolbox, item);
    // Nothing is drawn for a disabled item or one at rest, yet the result is TRUE as if it had
    // been.
    if (item->IsDisabled() || (!item->m_bHighlighted && !item->IsChecked()))
        return TRUE;
    // Checked takes precedence, so a checked item does not change its fill under the mouse.
    FillHighlightArea(dc, rect, item->IsChecked() ? &m_brHighlightChecked : &m_brHighlight);
    return TRUE;
}

BOOL CZynVisualManager2003::DrawToolBoxItemBorder(CDC* dc, CRect rect, CZynToolbarButton* item)
{
    if (item->m_bHighlighted || item->IsChecked())
        Frame(dc, rect, m_clrHighlightBorder);
    return TRUE;
}

// Smart docking and desktop alerts

void CZynVisualManager2003::GetSmartDockingColors(COLORREF& face, COLORREF& border)
{
    // Fixed greys, the same in each scheme; only with few colours do they follow the system.
    face = IsLowColor() ? SystemInfo().m_clrBarFace : RGB(228, 228, 228);
    border = IsLowColor() ? SystemInfo().m_clrBarShadow : RGB(181, 181, 181);
}

COLORREF CZynVisualManager2003::GetSmartDockingHighlightColor()
{
    static constexpr COLORREF colors[] = {RGB(61, 123, 241), RGB(190, 146, 109), RGB(134, 130, 169)};
    // The test for a standard scheme keeps the index within the table: the schemes 1 to 3 become 0
    // to 2, so olive green, 2, gets RGB(190, 146, 109). Other schemes use the colour of active
    // captions.
    return IsLowColor() || !m_bStandardScheme ? SystemInfo().m_clrActiveCaption : colors[m_nScheme - 1];
}

void CZynVisualManager2003::DrawPopupWindowBackground(CDC* dc, CRect rect)
{
    if (IsLowColor())
        CZynVisualManagerXP::DrawPopupWindowBackground(dc, rect);
    else
        FillDown(dc, rect, m_clrDockLight, m_clrDockDark);
}

void CZynVisualManager2003::DrawPopupWindowBorder(CDC* dc, CRect rect)
{
    if (IsLowColor())
        CZynVisualManagerXP::DrawPopupWindowBorder(dc, rect);
    else
        Frame(dc, rect, m_clrHighlightBorder);
}

COLORREF CZynVisualManager2003::GetPopupWindowBorderColor()
{
    return IsLowColor() ? CZynVisualManagerXP::GetPopupWindowBorderColor() : m_clrHighlightBorder;
}

void CZynVisualManager2003::DrawPopupWindowRoundedBorder(CDC* dc, CRect rect, int corner)
{
    if (IsLowColor())
        CZynVisualManagerXP::DrawPopupWindowRoundedBorder(dc, rect, corner);
    else
        Painter(*dc).DrawRoundRect(rect, CSize(corner + 1, corner + 1), None, m_clrHighlightBorder);
}

COLORREF CZynVisualManager2003::DrawPopupWindowCaption(CDC* dc, CRect rect, CZynPopupWindow* popup)
{
    if (IsLowColor())
        return CZynVisualManagerXP::DrawPopupWindowCaption(dc, rect, popup);
    // The popup supplies the area to be shaded, so in the gradient look it must not be null,
    // unlike the bar of a gripper.
    rect = popup->GetCaptionGround(rect);
    if (!popup->m_bSmallCaption) {
        FillDown(dc, rect, m_clrToolbarLight, m_clrToolbarDark);
        return SystemInfo().m_clrBarText;
    }
    FillDown(dc, rect, m_clrCaptionBarLight, m_clrCaptionBarDark);
    // A strip of 40 by 6 pixels in the middle of the caption. Its height limits the dots to 2
    // pixels at any scaling, so DrawBarGripper places nine of them in a row.
    CRect dots(CPoint(rect.CenterPoint().x - 20, rect.CenterPoint().y - 3), CSize(40, 6));
    DrawBarGripper(dc, dots, FALSE, nullptr);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager2003::GetPopupWindowTextColor(CZynPopupWindow* popup, CZynButton* button)
{
    return IsLowColor() ? CZynVisualManagerXP::GetPopupWindowTextColor(popup, button) : SystemInfo().m_clrBarText;
}

void CZynVisualManager2003::DrawPopupWindowButton(CDC* dc, CRect rect, CZynButton* button)
{
    // The button's own handle is tested first because GetFocus returns null when no window of the
    // thread has the focus. A button without a window would then compare equal and look focused.
    bool focused = button->GetSafeHwnd() && ::GetFocus() == button->GetSafeHwnd();
    // Pressed is tested before hot or focused, so a click shows although the mouse is over the
    // button. At rest the drawing is left to CZynVisualManager, past the version of the direct
    // parent.
    if (IsLowColor())
        CZynVisualManagerXP::DrawPopupWindowButton(dc, rect, button);
    else if (button->IsPressed())
        Fill(dc, rect, m_bStandardScheme ? m_clrPressedLight : m_clrHighlightDn);
    else if (button->hot || focused)
        Fill(dc, rect, MenuHighlightOrHot());
    else
        CZynVisualManager::DrawPopupWindowButton(dc, rect, button);
}
