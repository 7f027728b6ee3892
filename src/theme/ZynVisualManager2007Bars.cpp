// Bars, menus and toolbar buttons of the 2007 look.

#include "bars/ZynCaptionButton.h"
#include "bars/ZynStatusBar.h"
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/ZynToolBar.h"
#include "controls/ZynSpinButtonCtrl.h"
#include "core/FramePlaces.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "ribbon/ZynRibbonStatusBar.h"
#include "theme/DrawTools.h"
#include "theme/FrameParts.h"
#include "theme/ZynVisualManager2007.h"

using namespace theme;
using namespace skin;
using Painter = CZynGdiPainter;
using Base = CZynVisualManager2003;

namespace
{

// Gives false for a null bar, so a caller that goes on to use the pointer still needs its own null
// test, as DrawBarBackground and DrawSeparator have. In most drawing methods a plain bar is handed
// on to the 2003 look.
bool IsPlain(const CZynBaseControlBar* bar)
{
    return bar && bar->UsesDialogColors();
}

// Both kinds of status bar share one path in DrawBarBackground; DrawStatusBarBackground tells them
// apart again when it asks for the extended area.
bool IsStatusBar(const CWnd* bar)
{
    return IsOfClass(bar, "CZynStatusBar") || IsOfClass(bar, "CZynRibbonStatusBar");
}

// Both halves are needed: a menu button that sits on a toolbar or on the menu bar fails the second
// test and gets the look of its bar, not that of a menu entry.
bool IsMenuItem(const CZynToolbarButton* button)
{
    return IsOfClass(button, "CZynToolbarMenuButton") && IsOfClass(button->m_pWndParent, "CZynPopupMenuBar");
}

// The class test comes first, so the dropped state is asked of menu buttons only; other buttons
// never count as open here.
bool IsOpen(const CZynToolbarButton* button)
{
    return IsOfClass(button, "CZynToolbarMenuButton") && button->IsDroppedDown();
}

// Two lines through the middle, the second of which is light.
void DrawGroove(CDC* dc, const CRect& rect, COLORREF dark, COLORREF light, BOOL horizontal)
{
    if (horizontal) {
        // For top 10 and height 6 this gives 10 + 3 - 1 = 12, so the lines take rows 12 and 13
        // with two free rows on either side. A rectangle just 2 high gives its own top, so the
        // pair fills it exactly; DrawMenuLabel and the menu gutter rely on that.
        const int y = rect.top + rect.Height() / 2 - 1;
        Line(dc, rect.left, y, rect.right, y, dark);
        Line(dc, rect.left, y + 1, rect.right, y + 1, light);
    } else {
        const int x = rect.left + rect.Width() / 2 - 1;
        Line(dc, x, rect.top, x, rect.bottom, dark);
        Line(dc, x + 1, rect.top, x + 1, rect.bottom, light);
    }
}

}

void CZynVisualManager2007::DrawSeparatorLines(CDC* dc, CRect rect, COLORREF first, COLORREF second, BOOL horizontal)
{
    DrawGroove(dc, rect, first, second, horizontal);
}

// Here horizontal is the direction of the lines themselves. DrawSeparator gets the direction of
// the bar under the same name, which is the opposite one for toolbars.
void CZynVisualManager2007::DrawSeparatorLinesDefault(CDC* dc, CRect rect, BOOL horizontal)
{
    DrawSeparatorLines(dc, rect, m_style.menuSeparator[0], m_style.menuSeparator[1], horizontal);
}

// --- Grounds

// The ends of the status bar belong to the frame's border, of which both paint their part.
void CZynVisualManager2007::DrawStatusBarBackground(CDC* dc, CWnd* bar, CRect strip, CPoint barCorner, BOOL active)
{
    // Stays empty for a bar of another class, and then the plain picture below is all that is
    // drawn.
    CRect extended(0, 0, 0, 0);
    if (auto* status = DYNAMIC_DOWNCAST(CZynStatusBar, bar)) {
        if (!status->GetExtendedArea(extended))
            extended.SetRectEmpty();
    } else if (auto* ribbon = DYNAMIC_DOWNCAST(CZynRibbonStatusBar, bar)) {
        extended = ribbon->GetExtendedArea();
    }
    // The plain picture goes over the full strip first, since the extended one replaces just its
    // right-hand part. Image 0 is the active state, image 1 the inactive one.
    Skin(StatusBack).Draw(dc, strip, !active);
    if (extended.IsRectEmpty() || !Skin(StatusBackExtended).HasImage())
        return;
    // barCorner moves the bar's coordinates to those of the DC. The picture starts earlier by its
    // own left corner, so that its stretched part begins where the extended area does: with
    // extended.left 300, corner x 8 and a left corner of 5, the strip starts at 303.
    strip.left = extended.left + barCorner.x - Skin(StatusBackExtended).GetCorners().left;
    Skin(StatusBackExtended).Draw(dc, strip, !active);
}

// Menu bar and docking areas are of one piece with the frame: its colour at both sides, lighter in the middle.
void CZynVisualManager2007::FillFrameGround(CDC* dc, CWnd* bar, CRect rect, BOOL nonClient)
{
    // Without a bar, without a window or when the bar is itself the root window, the gradient
    // spans just the given rectangle.
    CRect area = rect;
    CWnd* frame = bar && bar->GetSafeHwnd() ? CWnd::FromHandle(::GetAncestor(*bar, GA_ROOT)) : nullptr;
    if (frame && frame != bar) {
        // The width comes from the frame and the height from rect. Bars beside each other thus
        // paint sections of one gradient, and no seam shows where they meet.
        area = ClientOf(*frame, *bar, nonClient);
        area.top = rect.top;
        area.bottom = rect.bottom;
    }
    // The clip set next must not outlive this call, or the caller's later drawing would be cut off
    // too.
    const SavedDC saved(dc);
    // The gradient's area can be far wider than rect, so the clip keeps it from painting over
    // neighbours.
    dc->IntersectClipRect(rect);
    const COLORREF dark = m_style.menuBarDark, light = m_style.menuBarLight;
    Painter(*dc).FillFourColorGradient(area, dark, light, light, dark, FALSE);
}

// The kinds of bar are tested in turn and the first match paints and returns, so the order carries
// meaning: special cases stand before the general ones that would also catch them. What is left at
// the end gets either the toolbar ground of the 2003 look or the frame's gradient.
void CZynVisualManager2007::DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip,
                                              BOOL nonClient)
{
    // Has to stand before the next test, which sends every other plain bar to the 2003 look.
    if (IsSkinned() && IsPlain(bar) && IsOfClass(bar, "CZynRibbonBar")) {
        // An empty clip rectangle stands for the whole client area, here and in the fills for
        // dialogs and menus below.
        dc->FillRect(clip.IsRectEmpty() ? client : clip, &m_brDialogBack);
        return;
    }
    if (!IsSkinned() || !bar || IsPlain(bar) || IsOfClass(bar, "CZynCalendarBar")) {
        Base::DrawBarBackground(dc, bar, client, clip, nonClient);
        return;
    }
    CWnd* parent = bar->GetSafeHwnd() ? bar->GetParent() : nullptr;
    // Comes before the menu branch, which expects colour bars as well; in a dialog they should
    // take the dialog's colour instead of the menu's.
    if (IsOfClass(bar, "CZynCalculator") || (IsOfClass(bar, "CZynColorBar") && IsOfClass(parent, "CDialog"))) {
        dc->FillRect(clip.IsRectEmpty() ? client : clip, &m_brDialogBack);
        return;
    }
    if (auto* menu = DYNAMIC_DOWNCAST(CZynPopupMenuBar, bar)) {
        dc->FillRect(clip.IsRectEmpty() ? client : clip, &m_brMenuBack);
        // These menus have no column of images, so the menu colour alone is enough.
        if (menu->m_bNoImageColumn || menu->IsRibbonPanel() || IsOfClass(bar, "CZynColorBar"))
            return;
        // The column for images at the left edge, kept one pixel short at top and bottom. The
        // groove beside it is exactly 2 wide, so its dark line falls on gutter.right and its light
        // line on the next pixel.
        CRect gutter = client;
        gutter.right = gutter.left + menu->GetGutterWidth();
        gutter.DeflateRect(0, 1);
        dc->FillRect(gutter, &m_brBarBack);
        DrawSeparatorLinesDefault(dc, CRect(gutter.right, gutter.top, gutter.right + 2, gutter.bottom), FALSE);
        return;
    }
    if (IsStatusBar(bar)) {
        // In a skinned frame the strip is widened to the whole window, in the bar's coordinates,
        // so that the ends of the picture fall on the frame's border and the bar shows the part
        // between. The top goes back to the bar's own, as the window's top is far above it.
        CRect strip = client;
        CWnd* frame = bar->GetSafeHwnd() ? bar->GetParentFrame() : nullptr;
        if (frame && IsWindowSkinned(frame)) {
            frame->GetWindowRect(strip);
            bar->ScreenToClient(strip);
            strip.top = client.top;
        }
        // A bar without a frame is drawn as active.
        DrawStatusBarBackground(dc, bar, strip, CPoint(0, 0), !frame || IsWindowActiveCached(frame));
        return;
    }
    if (IsOfClass(bar, "CZynOutlookBarToolBar")) {
        if (Skin(ShortcutBarBack).HasImage())
            Skin(ShortcutBarBack).Draw(dc, client);
        else
            FillDown(dc, client, m_clrToolbarLight, m_clrToolbarDark);
        return;
    }
    if (IsOfClass(bar, "CZynReBar")) { // its toolbars let it through
        FillDown(dc, client, m_clrToolbarLight, m_clrToolbarDark);
        return;
    }
    if (IsToolBox(bar)) {
        FillAcross(dc, client, m_clrToolbarLight, m_clrToolbarDark);
        return;
    }
    // A menu bar docked at the left or right is shaded along its length, dark at both ends and
    // light in the middle, with two fills that meet at the centre. It must be caught here, since
    // the last branch would shade it across.
    if (IsOfClass(bar, "CZynMenuBar") && (bar->GetBarStyle() & (CBRS_ALIGN_LEFT | CBRS_ALIGN_RIGHT))) {
        const COLORREF light = m_style.menuBarVertLight, dark = m_style.menuBarVertDark;
        CRect upper = client, lower = client;
        upper.bottom = lower.top = client.CenterPoint().y;
        FillDown(dc, upper, dark, light);
        FillDown(dc, lower, light, dark);
        return;
    }
    // The menu bar also passes as a toolbar, so it is taken out by name; a horizontal one then
    // gets the same ground as the frame around it.
    const bool isToolbar = IsOfClass(bar, "CZynToolBar") && !IsOfClass(bar, "CZynMenuBar");
    if (isToolbar || IsOfClass(bar, "CZynCaptionBar") || IsOfClass(bar, "CZynOutlookBarPane"))
        Base::DrawBarBackground(dc, bar, client, clip, nonClient);
    else
        FillFrameGround(dc, bar, client, nonClient);
}

void CZynVisualManager2007::DrawPopupMenuBorder(CDC* dc, CRect rect, CZynPopupMenu* menu)
{
    auto* bar = menu ? DYNAMIC_DOWNCAST(CZynRibbonPanelMenuBar, menu->GetMenuBar()) : nullptr;
    // Past this test PopupBorder is known to have a picture, which makes it the fallback for the
    // choices below.
    if (!IsSkinned() || !Skin(PopupBorder).HasImage()) {
        Base::DrawPopupMenuBorder(dc, rect, menu);
        return;
    }
    skin::Skin border = PopupBorder;
    if (bar && bar->IsMainPanel()) {
        // The main panel is settled first, so the flags tested in the next branch have no say in
        // it.
        border = Skin(MainPanel).HasImage() ? MainPanel : PopupBorder;
    } else if (bar && !bar->m_bDropDown) {
        // The QAT look wins over the floaty one when both flags are set. A panel that belongs to a
        // category gets no border here at all.
        border = bar->m_bQATMenuLook ? BorderQat : bar->m_bFloaty ? BorderFloaty : BorderPanel;
        if (bar->GetCategory())
            return;
    } else if (!bar && menu) {
        // What drops from a toolbar or the menu bar is joined to its button.
        CZynPopupMenu* first = menu;
        // Climbs to the topmost menu of the chain. Only when that is the menu itself, and it hangs
        // on a button outside any popup menu, does the 2003 look draw the border. A submenu, or a
        // menu opened without a button, keeps the picture.
        while (CZynPopupMenu* parent = first->GetParentPopupMenu())
            first = parent;
        if (first == menu && first->m_pParentButton &&
            !IsOfClass(first->m_pParentButton->m_pWndParent, "CZynPopupMenuBar")) {
            Base::DrawPopupMenuBorder(dc, rect, menu);
            return;
        }
    }
    // The style may lack one of the special borders; the common one was checked at the start.
    if (!Skin(border).HasImage())
        border = PopupBorder;
    Skin(border).DrawFrame(dc, rect);
}

void CZynVisualManager2007::DrawBarGripper(CDC* dc, CRect rect, BOOL horizontal, CZynBaseControlBar* bar)
{
    if (!IsSkinned() || IsPlain(bar) || !Skin(Gripper).HasImage() || IsOfClass(bar, "CZynDockingControlBar")) {
        Base::DrawBarGripper(dc, rect, horizontal, bar);
        return;
    }
    // The size serves as a divisor further down, so an empty picture has to leave before that.
    const CSize size = Skin(Gripper).GetSize();
    if (size.cx <= 0 || size.cy <= 0)
        return;
    if (auto* toolbar = DYNAMIC_DOWNCAST(CZynToolBar, bar); toolbar && toolbar->GetSafeHwnd()) {
        // As long as the images are high.
        const CSize room = toolbar->CalcCellSize() - CZynToolBar::GetMenuImageSize(toolbar);
        rect.DeflateRect(horizontal ? 0 : std::max<int>(room.cy / 2, 0),
                         horizontal ? std::max<int>(room.cy / 2, 0) : 0);
    }
    // At its inner end; at high resolutions the place is narrower than the picture.
    if (horizontal)
        rect.left = std::max<int>(rect.left + 2, rect.right - size.cx);
    else
        rect.top = std::max<int>(rect.top + 2, rect.bottom - size.cy);
    // A horizontal bar has an upright gripper, so the pictures are stacked along the height there
    // and along the width on a vertical bar.
    const int length = horizontal ? rect.Height() : rect.Width(), step = horizontal ? size.cy : size.cx;
    // One picture fewer than would fit, to leave a margin. For a length of 22 and a step of 4 this
    // is 18 / 4 = 4 pictures, which take 16 pixels and start (22 - 16) / 2 = 3 pixels in. A length
    // shorter than two steps gives 0 or less, and the loop does not run.
    const int count = (length - step) / step;
    CPoint place(rect.left, rect.top);
    (horizontal ? place.y : place.x) += (length - count * step) / 2;
    for (int i = 0; i < count; ++i) {
        Skin(Gripper).DrawAligned(dc, CRect(place, size), CZynImageStrip::AlignNear, CZynImageStrip::AlignNear);
        (horizontal ? place.y : place.x) += step;
    }
}

// Here horizontal is the direction of the bar, so the line itself stands upright on a horizontal
// bar. Ribbon status bars, ribbon panels and menus are settled first; toolbars and the menu bar
// reach the end.
void CZynVisualManager2007::DrawSeparator(CDC* dc, CZynBaseControlBar* bar, CRect rect, BOOL horizontal)
{
    using enum CZynImageStrip::Align;
    if (!IsSkinned() || !bar || IsPlain(bar)) {
        Base::DrawSeparator(dc, bar, rect, horizontal);
        return;
    }
    if (IsOfClass(bar, "CZynRibbonStatusBar")) {
        // Reaches 5 pixels above and 2 below the given place, because the picture is stretched to
        // the height of the rectangle.
        rect.InflateRect(1, 5, 1, 2);
        Skin(StatusPaneBorder).DrawAligned(dc, rect, AlignFar, AlignStretch);
        return;
    }
    auto* menu = DYNAMIC_DOWNCAST(CZynPopupMenuBar, bar);
    if ((IsOfClass(bar, "CZynRibbonBar") || (menu && menu->IsRibbonPanel())) && horizontal) {
        // A place narrower than the picture grows to the left and keeps its right edge: for a
        // picture 2 wide, a place from 10 to 11 becomes 9 to 11.
        const int width = Skin(PanelSeparator).GetSize().cx;
        if (rect.Width() < width)
            rect.left = rect.right - width;
        Skin(PanelSeparator).DrawAligned(dc, rect, AlignCenter, AlignStretch);
        return;
    }
    if (menu && !horizontal) {
        CRect client;
        menu->GetClientRect(client);
        // The colour bar, the calculator and the calendar keep the rectangle they were given, as
        // they are not laid out with an image column.
        if (!IsOfClass(bar, "CZynColorBar") && !IsOfClass(bar, "CZynCalculator") &&
            !IsOfClass(bar, "CZynCalendarBar")) {
            // The line starts where the item texts do, past the image column: left 0, gutter 24
            // and margin 2 give 27. Menus without that column, or with full-width separators,
            // start at the client edge.
            rect.left = menu->m_bNoImageColumn || menu->m_bFullWidthSeparators
                            ? client.left
                            : rect.left + menu->GetGutterWidth() + GetMenuImageMargin() + 1;
            // A separator that ends near the right edge is drawn out to it. In a client 200 wide,
            // an end at 180 becomes 200, while one at 100 is left alone.
            if (client.Width() - rect.right < 50)
                rect.right = client.right;
        }
        DrawSeparatorLinesDefault(dc, rect, TRUE);
        return;
    }
    // Takes a fifth off both ends of the line: a height of 20 loses 4 above and 4 below, so 12
    // remain.
    if (horizontal)
        rect.DeflateRect(0, rect.Height() / 5);
    else
        rect.DeflateRect(rect.Width() / 5, 0);
    // On a dark menu bar the second line takes the bar's own light colour; the toolbar's separator
    // colour is meant for a toolbar ground.
    const bool isDark = IsOfClass(bar, "CZynMenuBar") && Painter::IsDarkColor(m_style.menuBarDark);
    const auto& [first, second] = m_style.toolbarSeparator;
    // The direction is turned round, since the lines run across the bar. None as the first colour
    // means the style sets none, and the toolbar's edge colour steps in.
    DrawSeparatorLines(dc, rect, first == None ? m_clrToolbarEdge : first, isDark ? m_style.menuBarLight : second,
                       !horizontal);
}

// Paints the ground and returns the colour for the text, which is left to the caller.
COLORREF CZynVisualManager2007::DrawMenuLabel(CDC* dc, CRect rect)
{
    if (!IsSkinned())
        return Base::DrawMenuLabel(dc, rect);
    // A style without a colour for groups leaves this brush uncreated, and the label then has the
    // same ground as the menu.
    dc->FillRect(rect, m_brMenuGroup.GetSafeHandle() ? &m_brMenuGroup : &m_brMenuBack);
    // The two lowest rows, exactly the space the pair of lines takes.
    DrawSeparatorLinesDefault(dc, CRect(rect.left, rect.bottom - 2, rect.right, rect.bottom), TRUE);
    return m_style.menuGroupText == None ? m_style.menuText.normal : m_style.menuGroupText;
}

// --- Captions of panes and floating bars

COLORREF CZynVisualManager2007::FillPaneCaption(CDC* dc, CRect rect, BOOL active)
{
    const CZynSystemInfo& info = SystemInfo();
    const COLORREF color = active ? info.m_clrActiveCaption : info.m_clrInactiveCaption;
    const COLORREF light = Painter::LighterColor(color, 0.45);
    // An active caption is nearly flat, from 104 percent of its colour to the colour itself; an
    // inactive one starts clearly lighter.
    FillDown(dc, rect, active ? Painter::ScaleColorPercent(color, 104) : light, color);
    return active ? info.m_clrCaptionText : info.m_clrInactiveCaptionText;
}

COLORREF CZynVisualManager2007::DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect, CRect buttons)
{
    if (!IsSkinned() || IsPlain(bar))
        return Base::DrawBarCaption(dc, bar, active, rect, buttons);
    const COLORREF text = FillPaneCaption(dc, rect, active);
    // Drawn after the fill, which covers the same rectangle and would hide the line.
    Frame(dc, rect, SystemInfo().m_clrBarShadow);
    return text;
}

// The same fill and text colour as for a pane's caption, but without the line around it.
COLORREF CZynVisualManager2007::DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active)
{
    if (!IsSkinned())
        return Base::DrawMiniFrameCaption(dc, rect, frame, active);
    return FillPaneCaption(dc, rect, active);
}

void CZynVisualManager2007::DrawCaptionButtonGlyph(CDC* dc, CZynCaptionButton* button, int glyph, BOOL active,
                                                   BOOL disabled, CPoint topLeft)
{
    if (!IsSkinned()) {
        Base::DrawCaptionButtonGlyph(dc, button, glyph, active, disabled, topLeft);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    // Any of the three states puts the highlight behind the glyph, so the ground to judge by is no
    // longer the caption.
    const bool touched = button->m_bHighlighted || button->m_bPushed || button->m_bFocused;
    const COLORREF caption = active ? info.m_clrActiveCaption : info.m_clrInactiveCaption;
    const COLORREF ground = touched ? m_clrHighlight : GetCaptionGround(dc, topLeft, caption);
    // The variant follows the ground so that the glyph stands out from it; a disabled one is gray
    // on any ground.
    CZynGlyphImages::Draw(dc, glyph, topLeft, disabled ? int(CZynGlyphImages::Gray) : VariantOn(ground));
}

// --- Status bar

void CZynVisualManager2007::DrawStatusBarPaneBorder(CDC* dc, CZynStatusBar* bar, CRect rect, int pane, UINT style)
{
    if (!IsSkinned() || !Skin(StatusPaneBorder).HasImage()) {
        Base::DrawStatusBarPaneBorder(dc, bar, rect, pane, style);
        return;
    }
    // Tested only once there is a picture; without one the 2003 look receives the style and deals
    // with it.
    if (style & SBPS_NOBORDERS)
        return;
    rect.OffsetRect(Skin(StatusPaneBorder).GetSize().cx / 2, 0); // half of it lies between the panes
    Skin(StatusPaneBorder).DrawAligned(dc, rect, CZynImageStrip::AlignFar, CZynImageStrip::AlignStretch);
}

void CZynVisualManager2007::DrawStatusBarSizeBox(CDC* dc, CZynStatusBar* bar, CRect rect)
{
    if (IsSkinned() && Skin(StatusSizeBox).HasImage())
        Skin(StatusSizeBox).DrawAligned(dc, rect, CZynImageStrip::AlignFar, CZynImageStrip::AlignFar);
    else
        Base::DrawStatusBarSizeBox(dc, bar, rect);
}

COLORREF CZynVisualManager2007::GetStatusBarPaneTextColor(CZynStatusBar* bar, const CZynStatusPaneRecord* pane)
{
    if (!IsSkinned() || !pane || IsPlain(bar))
        return Base::GetStatusBarPaneTextColor(bar, pane);
    const bool disabled = pane->nStyle & SBPS_DISABLED;
    // A colour set on the pane itself wins over the style. None means not set, and it is looked up
    // separately for the enabled and the disabled state.
    const COLORREF own = disabled ? pane->clrTextDisabled : pane->clrText;
    return own != None ? own : disabled ? m_style.statusText.disabled : m_style.statusText.normal;
}

// --- Combo boxes, edits and spin buttons on bars

void CZynVisualManager2007::DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                                CZynToolbarComboBoxButton* button)
{
    if (!IsSkinned()) {
        Base::DrawComboDropButton(dc, rect, disabled, dropped, hot, button);
        return;
    }
    // The pointer to the button matters to the 2003 look only; the face depends on the three
    // states alone.
    DrawDropButtonFace(dc, rect, ComboButton, m_style.comboButton, disabled, dropped, hot);
}

// Disabled goes before pressed and pressed before hot, with a picture as well as with plain
// colours.
void CZynVisualManager2007::DrawDropButtonFace(CDC* dc, CRect rect, skin::Skin skin, const Faces& faces, BOOL disabled,
                                               BOOL pressed, BOOL hot)
{
    CRect face = rect;
    // Grows by one pixel at the top, right and bottom, while the left edge stays. The arrow below
    // is still centred in the original rectangle.
    face.InflateRect(0, 1, 1, 1);
    if (Skin(skin).HasImage()) {
        // The strip holds normal, hot, pressed and disabled as images 0 to 3; hot is reduced to 0
        // or 1 because a BOOL may hold other values.
        Skin(skin).Draw(dc, face, disabled ? 3 : pressed ? 2 : hot != 0);
    } else {
        const Face& look = faces.Of(disabled, pressed, hot);
        // The finish colour goes to the top and the start colour to the bottom, the reverse of
        // what the names suggest.
        FillDown(dc, face, look.finish, look.start);
        if (look.border != None)
            Box(dc, face, None, look.border);
    }
    CZynGlyphImages::DrawCentered(dc, GetDropArrowGlyph(FALSE), rect,
                                  disabled ? int(CZynGlyphImages::Gray) : int(CZynGlyphImages::Base));
}

void CZynVisualManager2007::DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                            CZynToolbarComboBoxButton* button)
{
    if (!IsSkinned()) {
        Base::DrawComboBorder(dc, rect, disabled, dropped, hot, button);
        return;
    }
    const Borders& borders = m_style.combo;
    rect.DeflateRect(1, 1);
    // None in place of a fill draws the outline alone, so what is inside stays visible. A disabled
    // box shows neither the dropped nor the hot border.
    Box(dc, rect, None, disabled ? borders.disabled : dropped ? borders.pressed : hot ? borders.hot : borders.normal);
}

void CZynVisualManager2007::DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL hot,
                                                  CZynToolbarEditBoxButton* button)
{
    if (!IsSkinned()) {
        Base::DrawToolbarEditBorder(dc, rect, disabled, hot, button);
        return;
    }
    // The same inset as in DrawComboBorder, so that edit and combo boxes have equal outlines on a
    // bar.
    rect.DeflateRect(1, 1);
    Box(dc, rect, None, disabled ? m_style.edit.disabled : hot ? m_style.edit.hot : m_style.edit.normal);
}

void CZynVisualManager2007::DrawSpinButtonBackground(CDC* dc, CRect half, BOOL first, BOOL disabled, CWnd* window)
{
    if (!IsSkinned()) {
        Base::DrawSpinButtonBackground(dc, half, first, disabled, window);
        return;
    }
    // Only the resting states are handled here, in the colours of the combo button; hot and
    // pressed halves are painted by DrawSpinButtonHighlight.
    const Face& face = disabled ? m_style.comboButton.disabled : m_style.comboButton.normal;
    FillDown(dc, half, face.finish, face.start);
    if (face.border != None)
        Box(dc, half, None, face.border);
}

// Returns the glyph variant for the arrow, chosen against the lower colour of the gradient it has
// just painted.
int CZynVisualManager2007::DrawSpinButtonHighlight(CDC* dc, CRect half, BOOL pressed, BOOL first, CWnd* window)
{
    if (!IsSkinned())
        return Base::DrawSpinButtonHighlight(dc, half, pressed, first, window);
    const COLORREF bottom = pressed ? m_clrPressedDark : m_clrHotDark;
    FillDown(dc, half, pressed ? m_clrPressedLight : m_clrHotLight, bottom);
    Box(dc, half, None, m_clrHighlightBorder);
    return VariantOn(bottom);
}

// --- Buttons

void CZynVisualManager2007::FillHighlightArea(CDC* dc, CRect rect, CBrush* brush, CObject* element)
{
    COLORREF top = None, bottom = None;
    // The brush is recognised by its address and serves only to name the state; the gradient's
    // colours come from the matching pair. A brush of any other origin leaves top at None and is
    // used as it is by the 2003 look.
    if (brush == &m_brHighlight) {
        top = m_clrHotLight;
        bottom = m_clrHotDark;
    } else if (brush == &m_brHighlightDn) {
        top = m_clrPressedLight;
        bottom = m_clrPressedDark;
    } else if (brush == &m_brHighlightChecked) {
        top = m_clrCheckedLight;
        bottom = m_clrCheckedDark;
    }
    if (!IsSkinned() || top == None) {
        Base::FillHighlightArea(dc, rect, brush, element);
        return;
    }
    // A null element or one that is no button gives null here and is filled from top to bottom.
    // Only a button on a vertical bar is shaded across.
    auto* button = DYNAMIC_DOWNCAST(CZynToolbarButton, element);
    if (!button || button->m_bHorz)
        FillDown(dc, rect, top, bottom);
    else
        FillAcross(dc, rect, top, bottom);
}

// Three kinds of place are told apart in turn: entries of popup menus, buttons on the menu bar,
// and the rest, which count as toolbar buttons. The button must not be null.
void CZynVisualManager2007::DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (!IsSkinned() || IsOfClass(button, "CCustomizeButton") || IsOfClass(button, "CZynOutlookButton")) {
        Base::DrawMenuImageFrame(dc, button, rect, state);
        return;
    }
    // While customizing, a button without an image gets no frame behind it.
    if (CZynToolBar::m_bCustomizeMode && button->m_nImage < 0)
        return;
    const bool marked = state == CZynToolbarButton::Marked || state == CZynToolbarButton::Hot;
    if (IsMenuItem(button)) {
        // A checked entry shows the frame around its check mark and not the highlight, even when
        // it is marked as well.
        if (button->IsChecked()) {
            rect.bottom++;
            Skin(MenuItemBack).Draw(dc, rect, button->IsDisabled());
        } else if (marked) {
            Skin(button->IsDisabled() ? MenuButtonDisabled : MenuButton).Draw(dc, rect);
        }
        return;
    }
    if (IsOfClass(button->m_pWndParent, "CZynMenuBar")) {
        if (!marked)
            return;
        // An open button is extended towards its menu so that the two look joined; image 1 of the
        // strip is the open state, image 0 the highlighted one.
        if (IsOpen(button))
            ExtendButtonRectToMenu(button, rect);
        Skin(MenuBarButton).Draw(dc, rect, IsOpen(button));
        return;
    }
    // These are the positions of the images in the strip, so the order here must follow the
    // picture.
    enum { CheckedDisabled, Hot, Pressed, Checked, CheckedHot };
    const bool hot = state == CZynToolbarButton::Hot;
    // An open button looks pressed whatever its state. A pressed one does so only while marked;
    // otherwise it falls through to the checked look or to none. A disabled button that is not
    // checked gets no highlight.
    if (IsOpen(button)) {
        ExtendButtonRectToMenu(button, rect);
        Skin(ToolbarButton).Draw(dc, rect, Pressed);
    } else if (button->IsPressed() && marked) {
        Skin(ToolbarButton).Draw(dc, rect, Pressed);
    } else if (button->IsChecked()) {
        Skin(ToolbarButton).Draw(dc, rect, button->IsDisabled() ? CheckedDisabled : hot ? CheckedHot : Checked);
    } else if (marked && !button->IsDisabled()) {
        Skin(ToolbarButton).Draw(dc, rect, Hot);
    }
}

// The pictures have their borders; an open button throws a shadow, as its menu does.
void CZynVisualManager2007::DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (!IsSkinned() || IsOfClass(button, "CCustomizeButton") || IsOfClass(button, "CZynOutlookButton")) {
        Base::DrawButtonBorder(dc, button, rect, state);
        return;
    }
    // Entries of a popup menu throw no shadow even while their submenu is open. Elsewhere both the
    // manager's own switch and the one for menu shadows must be on.
    if (state == CZynToolbarButton::Normal || IsMenuItem(button) || !IsOpen(button) || !m_bShadowUnderOpenButton ||
        !CZynPopupMenu::m_bShadows || CZynToolBar::m_bCustomizeMode)
        return;
    // The same extension as in DrawMenuImageFrame, so that the shadow follows the outline of the
    // joined button.
    ExtendButtonRectToMenu(button, rect);
    Painter(*dc).DrawShadow(rect, m_nMenuShadowDepth, 100, 75, nullptr, nullptr, m_style.menuShadow);
}

void CZynVisualManager2007::DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text)
{
    if (!IsSkinned() || !Skin(MenuButton).HasImage()) {
        Base::DrawMenuItemHighlight(dc, button, rect, text);
        return;
    }
    rect.DeflateRect(1, 0);
    Skin(button->IsDisabled() ? MenuButtonDisabled : MenuButton).Draw(dc, rect);
    // The text colour goes back through the reference, because the entry's usual colour may not be
    // readable on the highlight.
    text = button->IsDisabled() ? m_style.menuText.disabled : m_style.menuText.hot;
}

COLORREF CZynVisualManager2007::GetHighlightedMenuTextColor(CZynToolbarMenuButton* button)
{
    if (!IsSkinned())
        return Base::GetHighlightedMenuTextColor(button);
    // A null button is allowed and counts as enabled.
    return button && button->IsDisabled() ? m_style.menuText.disabled : m_style.menuText.hot;
}

COLORREF CZynVisualManager2007::GetMenuItemTextColor(CZynToolbarMenuButton* button, BOOL highlighted, BOOL disabled)
{
    if (!IsSkinned())
        return Base::GetMenuItemTextColor(button, highlighted, disabled);
    // Disabled wins over highlighted, in line with the picture that DrawMenuItemHighlight picks.
    return disabled ? m_style.menuText.disabled : highlighted ? m_style.menuText.hot : m_style.menuText.normal;
}

COLORREF CZynVisualManager2007::GetToolbarButtonTextColor(CZynToolbarButton* button, int state)
{
    if (!IsSkinned() || IsOfClass(button, "CZynOutlookButton"))
        return Base::GetToolbarButtonTextColor(button, state);
    // A parent that is no control bar gives null, which does not count as plain, so the style's
    // own colours still apply.
    auto* bar = DYNAMIC_DOWNCAST(CZynBaseControlBar, button->m_pWndParent);
    if (IsPlain(bar))
        return Base::GetToolbarButtonTextColor(button, state);
    const Texts& texts = IsOfClass(bar, "CZynMenuBar") ? m_style.menuBarText : m_style.toolbarText;
    const bool customize = CZynToolBar::m_bCustomizeMode;
    // While customizing, gray means that the button cannot be customized, and its enabled state is
    // ignored: a disabled button that can be customized gets the normal colour. The hot colour is
    // not used in that mode.
    if (customize ? !button->CanBeCustomized() : button->IsDisabled())
        return texts.disabled;
    return !customize && (state != CZynToolbarButton::Normal || IsOpen(button)) ? texts.hot : texts.normal;
}

COLORREF CZynVisualManager2007::GetDisabledTextColor()
{
    return IsSkinned() ? m_style.toolbarText.disabled : Base::GetDisabledTextColor();
}

COLORREF CZynVisualManager2007::GetToolbarDisabledTextColor()
{
    return IsSkinned() ? m_style.toolbarText.disabled : Base::GetToolbarDisabledTextColor();
}

int CZynVisualManager2007::GetToolbarImageEffect(CZynToolbarButton* button, BOOL hot)
{
    constexpr int Light = 2;
    // Only a resting image stands directly on the dark bar. A hot or open button has its own
    // picture behind it, so the usual effect suits it.
    const bool onDark = IsSkinned() && !hot && button && IsOfClass(button->m_pWndParent, "CZynMenuBar") &&
                        !IsOpen(button) && Painter::IsDarkColor(m_style.menuBarDark);
    return onDark ? Light : Base::GetToolbarImageEffect(button, hot);
}

// --- Menus

void CZynVisualManager2007::DrawMenuTearOffBar(CDC* dc, CRect rect, BOOL active)
{
    if (!IsSkinned() || !Skin(Tear).HasImage()) {
        Base::DrawMenuTearOffBar(dc, rect, active);
        return;
    }
    // Painted in layers: the ground, then the highlight if active, and the tear picture last so
    // that it stays on top.
    dc->FillRect(rect, &m_brBarBack);
    if (active)
        Skin(MenuButton).Draw(dc, rect);
    Skin(Tear).DrawCentered(dc, rect);
}

void CZynVisualManager2007::DrawMenuResizeBar(CDC* dc, CRect rect, int gripperStyle)
{
    using enum CZynImageStrip::Align;
    // These are values of gripperStyle. Any value besides 1 and 3 means a menu that is resized in
    // height only.
    enum { Both = 1, BothTop = 3 };
    // Chosen before the test below, which also needs to know whether this very picture exists.
    const skin::Skin icon = gripperStyle == Both      ? ResizeBoth
                            : gripperStyle == BothTop ? ResizeBothTop
                                                      : ResizeVertical;
    if (!IsSkinned() || !Skin(ResizeBack).HasImage() || !Skin(icon).HasImage()) {
        Base::DrawMenuResizeBar(dc, rect, gripperStyle);
        return;
    }
    Skin(ResizeBack).Draw(dc, rect);
    // The vertical grip sits in the middle. The others belong in a corner at the far side: at the
    // bottom for ResizeBoth, at the top for ResizeBothTop.
    if (icon == ResizeVertical)
        Skin(icon).DrawCentered(dc, rect);
    else
        Skin(icon).DrawAligned(dc, rect, AlignFar, icon == ResizeBoth ? AlignFar : AlignNear);
}

void CZynVisualManager2007::DrawMenuScrollButton(CDC* dc, CRect rect, BOOL down, BOOL highlighted, BOOL pressed,
                                                 BOOL animated)
{
    if (!IsSkinned() || !Skin(MenuScrollTop).HasImage()) {
        Base::DrawMenuScrollButton(dc, rect, down, highlighted, pressed, animated);
        return;
    }
    // Moves the top edge up by one pixel for the picture and the arrow alike.
    rect.top--;
    // The lower button has a picture of its own only in some styles and otherwise borrows the
    // upper one; the arrow drawn over it tells the direction.
    Skin(down && Skin(MenuScrollBottom).HasImage() ? MenuScrollBottom : MenuScrollTop).Draw(dc, rect, highlighted != 0);
    CZynGlyphImages::DrawCentered(dc, down ? CZynGlyphImages::Down : CZynGlyphImages::Up, rect, CZynGlyphImages::Base);
}

void CZynVisualManager2007::DrawMenuBarSystemButton(CDC* dc, CRect rect, UINT command, UINT state, BOOL hot)
{
    if (!IsSkinned()) {
        Base::DrawMenuBarSystemButton(dc, rect, command, state, hot);
        return;
    }
    // Every command that is neither minimize nor restore lands on ButtonClose, so the next test is
    // needed to drop the strangers: SC_MAXIMIZE, for one, draws nothing.
    skin::Skin glyph = command == SC_MINIMIZE ? ButtonMinimize : command == SC_RESTORE ? ButtonRestore : ButtonClose;
    if (glyph == ButtonClose && command != SC_CLOSE)
        return;
    // The small close picture stands for the whole small set, so a style that has it needs the
    // small minimize and restore pictures too.
    if (UseSmallMenuBarSysButtons() && Skin(Small(ButtonClose)).HasImage())
        glyph = Small(glyph);
    const bool disabled = state & ODS_DISABLED, pressed = state & ODS_SELECTED;
    // A resting or disabled button has no face, just its glyph on the bar. Image 1 of the face is
    // the pressed state.
    if (!disabled && (hot || pressed))
        Skin(ButtonSmall).Draw(dc, rect, pressed);
    // Positions in the glyph's strip; image 1 is not used here, hence the jump to 2.
    enum { Normal, Hot = 2, Inactive };
    Skin(glyph).DrawCentered(dc, rect, disabled ? Inactive : hot || pressed ? Hot : Normal);
}

void CZynVisualManager2007::DrawEmbeddedPaletteBorder(CDC* dc, CRect rect)
{
    // Names the XP class directly, which passes over the border of the 2003 look.
    if (IsSkinned())
        CZynVisualManagerXP::DrawEmbeddedPaletteBorder(dc, rect);
    else
        Base::DrawEmbeddedPaletteBorder(dc, rect);
}

void CZynVisualManager2007::DrawMenuCheckMark(CDC* dc, CZynToolbarMenuButton* button, CRect rect, BOOL highlighted,
                                              BOOL radio)
{
    // Each mark has its own picture and falls back by itself, so a style may supply just one of
    // the two.
    const skin::Skin mark = radio ? MenuRadio : MenuCheck;
    if (IsSkinned() && Skin(mark).HasImage())
        Skin(mark).DrawCentered(dc, rect, button && button->IsDisabled());
    else
        Base::DrawMenuCheckMark(dc, button, rect, highlighted, radio);
}

void CZynVisualManager2007::DrawMenuSplitSeparator(CDC* dc, CZynToolbarMenuButton* button, CRect rect, BOOL onMenuBar,
                                                   int state)
{
    if (!IsSkinned() || !Skin(MenuButtonSeparator).HasImage()) {
        Base::DrawMenuSplitSeparator(dc, button, rect, onMenuBar, state);
        return;
    }
    if (state != 0) {
        // Two pixels wide around the left edge: for a left of 50 it covers 49 and 50. The resting
        // state below uses only the first of them, with a line kept 4 pixels off each end.
        const CRect column(rect.left - 1, rect.top + 1, rect.left + 1, rect.bottom - 1);
        Skin(MenuButtonSeparator).DrawAligned(dc, column, CZynImageStrip::AlignNear, CZynImageStrip::AlignStretch);
    } else {
        Line(dc, rect.left - 1, rect.top + 4, rect.left - 1, rect.bottom - 4, m_clrSeparator);
    }
}

void CZynVisualManager2007::DrawPinGlyph(CDC* dc, CRect rect, BOOL pinned, BOOL dark, BOOL hot, BOOL pressed,
                                         BOOL onCaption)
{
    // A pin on a caption goes to the 2003 look even when the style has a picture, which is used
    // for menus only. Image 1 is the pinned state.
    if (IsSkinned() && Skin(MenuPin).HasImage() && !onCaption)
        Skin(MenuPin).DrawCentered(dc, rect, pinned != 0);
    else
        Base::DrawPinGlyph(dc, rect, pinned, dark, hot, pressed, onCaption);
}

int CZynVisualManager2007::GetShowAllButtonHeight()
{
    if (!IsSkinned() || !Skin(MenuShowAll).HasImage())
        return Base::GetShowAllButtonHeight();
    // The picture's height plus a scaled margin of 3 above and below: 12 becomes 18 at normal
    // scale. The test above must stay the same as in DrawShowAllButton, or the height would belong
    // to a different drawing.
    return Skin(MenuShowAll).GetSize().cy + 2 * Scale(3);
}

int CZynVisualManager2007::DrawShowAllButton(CDC* dc, CRect rect, int state)
{
    if (!IsSkinned() || !Skin(MenuShowAll).HasImage())
        return Base::DrawShowAllButton(dc, rect, state);
    // Any state other than 0 shows image 1, so hot and pressed look alike.
    Skin(MenuShowAll).DrawCentered(dc, rect, state != 0);
    return 0;
}
