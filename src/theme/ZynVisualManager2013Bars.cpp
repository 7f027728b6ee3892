// Captions, menus, boxes on bars, tabs, scroll bars.

#include "bars/ZynBaseControlBar.h"
#include "bars/ZynCaptionButton.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "bars/toolbars/ZynToolbarEditBoxButton.h"
#include "core/WorkingFocus.h"
#include "core/ZynToolTipParams.h"
#include "menus/ZynBaseTabWnd.h"
#include "theme/DrawTools.h"
#include "theme/FrameParts.h"
#include "theme/ZynVisualManager2013.h"

using namespace theme;
using Painter = CZynGdiPainter;

// Captions of panes: text on the pane's ground, without dots

COLORREF CZynVisualManager2013::DrawBarCaption(CDC* dc, CZynBaseControlBar* bar, BOOL active, CRect rect, CRect buttons)
{
    if (IsLowColor())
        return Base::DrawBarCaption(dc, bar, active, rect, buttons);
    // The fill reaches one row below the given rect: a caption from 0 to 20 is painted to 21. The
    // rect is a copy, so the caller's stays as it was.
    rect.bottom++;
    Fill(dc, rect, active ? m_clrBarCaptionActive : m_clrBarCaptionInactive);
    // The caller gets the colour for the text, which has to match the ground just painted.
    return active ? m_clrBarCaptionTextActive : m_clrBarCaptionTextInactive;
}

void CZynVisualManager2013::DrawBarCaptionText(CDC* dc, CZynBaseControlBar* bar, BOOL active, const CString& text,
                                               CRect rect)
{
    // Names the XP class outright, which passes over the override of the direct base class.
    CZynVisualManagerXP::DrawBarCaptionText(dc, bar, active, text, rect);
}

void CZynVisualManager2013::DrawBarCaptionButton(CDC* dc, CZynCaptionButton* button, BOOL active, BOOL horizontal,
                                                 BOOL maximized, BOOL disabled, int glyph)
{
    if (IsLowColor()) {
        Base::DrawBarCaptionButton(dc, button, active, horizontal, maximized, disabled, glyph);
        return;
    }
    const CRect rect = button->GetRect();
    // A disabled button counts as neither hot nor pushed, so it gets no fill.
    const bool hot = (button->m_bHighlighted || button->m_bFocused) && !disabled,
               pushed = button->m_bPushed && !disabled;
    COLORREF ground = m_clrBarCaptionInactive;
    if (hot || pushed) {
        // The darker fill needs both states. A button held down while the mouse has moved off it
        // is pushed but not hot and shows the plain highlight.
        const BOOL both = hot && pushed;
        ground = both ? m_clrHighlightDn : m_clrHighlight;
        // The close button takes its special fill if there is one, which shows as a difference
        // from the answer for command 0. If both answers agree, the highlight stays.
        if (const COLORREF close = GetCaptionButtonFill(SC_CLOSE, both);
            button->m_nHit == CZynCaptionButton::HitClose && close != GetCaptionButtonFill(0, both))
            ground = close;
        Fill(dc, rect, ground);
    } else
        ground = GetCaptionGround(dc, rect.CenterPoint(), ground);
    // A glyph of -1 asks the button for its icon. If that is -1 too, just the ground is left.
    if (glyph == -1)
        glyph = button->GetIconID(horizontal, maximized);
    if (glyph != -1)
        CZynGlyphImages::DrawCentered(dc, glyph, rect, disabled ? int(CZynGlyphImages::Gray) : VariantOn(ground));
}

COLORREF CZynVisualManager2013::DrawMiniFrameCaption(CDC* dc, CRect rect, CZynMiniFrameWnd* frame, BOOL active)
{
    if (IsLowColor())
        return Base::DrawMiniFrameCaption(dc, rect, frame, active);
    // A floating toolbar keeps the inactive caption even while it is in use. A null frame skips
    // this test.
    if (frame && IsOfClass(frame->GetFirstBar(), "CZynBaseToolBar"))
        active = FALSE;
    Fill(dc, rect, active ? m_clrBarCaptionActive : m_clrBarCaptionInactive);
    return active ? m_clrBarCaptionTextActive : m_clrBarCaptionTextInactive;
}

void CZynVisualManager2013::DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border)
{
    if (IsLowColor()) {
        Base::DrawMiniFrameBorder(dc, frame, rect, border);
        return;
    }
    // Activity is worked out here, as the caller passes no such flag.
    const bool active = IsWorkedIn(frame);
    CBrush ground(m_clrBarCaptionInactive);
    FrameBorder(dc, rect, border, &ground, &ground);
    // A theme's own border colour comes first. Without one, an inactive frame takes the menu
    // border, and an active one the accent, or the accent text colour where the accent is light.
    const COLORREF own = GetMiniFrameBorderColor(frame, active);
    Frame(dc, rect,
          own != None      ? own
          : !active        ? m_clrMenuBorder
          : m_bAccentLight ? m_clrAccentText
                           : m_clrAccentColor);
}

void CZynVisualManager2013::DrawBarGripper(CDC* dc, CRect rect, BOOL horizontal, CZynBaseControlBar* bar)
{
    CZynVisualManager2003::DrawBarGripper(dc, rect, horizontal, bar); // one row of dots
}

// The shortcut bar and toolboxes

void CZynVisualManager2013::DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                        COLORREF& text)
{
    if (IsLowColor()) {
        Base::DrawShortcutBarScrollButton(dc, rect, highlighted, pressed, text);
        return;
    }
    // Pressed is tested before highlighted, as a pressed button is usually under the mouse too.
    Fill(dc, rect, pressed ? m_clrHighlightChecked : highlighted ? m_clrHighlight : SystemInfo().m_clrBarLight);
    text = SystemInfo().m_clrBarText;
}

void CZynVisualManager2013::DrawShortcutBarScrollButtonBorder(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed)
{
    // Outside low colour no border is drawn, since the fill of DrawShortcutBarScrollButton already
    // shows the state.
    if (IsLowColor())
        Base::DrawShortcutBarScrollButtonBorder(dc, rect, highlighted, pressed);
}

BOOL CZynVisualManager2013::DrawToolBoxItemHighlight(CDC* dc, CRect rect, CZynToolBox* toolbox, CZynToolbarButton* item)
{
    if (IsLowColor())
        return Base::DrawToolBoxItemHighlight(dc, rect, toolbox, item);
    // An item that is pressed but neither checked nor highlighted gets no fill. Among the fills,
    // checked wins over pressed, and the grey is for mere hovering.
    if (item->IsChecked() || item->m_bHighlighted)
        Fill(dc, rect,
             item->IsChecked()   ? m_clrHighlight
             : item->IsPressed() ? m_clrHighlightChecked
                                 : SystemInfo().m_clrBarShadow);
    // TRUE even when nothing was filled, because an item without a fill is a finished drawing
    // here.
    return TRUE;
}

COLORREF CZynVisualManager2013::GetToolBoxItemTextColor(CZynToolbarButton* item)
{
    // A null item is allowed and gets the bar's text colour. Disabled items leave the choice to
    // the base class.
    return IsLowColor() || (item && item->IsDisabled()) ? Base::GetToolBoxItemTextColor(item)
                                                        : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager2013::GetFindHighlightColor(BOOL background)
{
    if (IsLowColor())
        return Base::GetFindHighlightColor(background);
    // Text and ground both come from m_clrAccentHot, so they keep their contrast when the accent
    // changes.
    return background ? m_clrAccentHot : Painter::ContrastingGray(m_clrAccentHot);
}

// Menus and toolbar buttons

COLORREF CZynVisualManager2013::DrawMenuLabel(CDC* dc, CRect rect)
{
    if (IsLowColor())
        return Base::DrawMenuLabel(dc, rect);
    Fill(dc, rect, SystemInfo().m_clrBarShadow);
    return SystemInfo().m_clrBarText;
}

// Outside low colour, a border is left just for an unchecked button whose menu is open.
void CZynVisualManager2013::DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    // The fill says it already; open menus are joined to their button.
    if (IsLowColor() || (!button->IsChecked() && button->IsDroppedDown()))
        Base::DrawButtonBorder(dc, button, rect, state);
}

COLORREF CZynVisualManager2013::GetToolbarBoxBorder(const CZynToolbarButton* button, BOOL disabled) const
{
    const COLORREF own = disabled ? m_clrToolbarEditBorderDisabled : m_clrToolbarEditBorder;
    // A special border needs a colour for this state and a button on a docked toolbar. Without a
    // button, or on a floating toolbar, the usual control border is used.
    if (own != None && button && button->IsOnDockedToolbar())
        return own;
    return disabled ? m_clrControlBorderLight : m_clrControlBorder;
}

void CZynVisualManager2013::DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                            CZynToolbarComboBoxButton* button)
{
    if (IsLowColor()) {
        Base::DrawComboBorder(dc, rect, disabled, dropped, hot, button);
        return;
    }
    // Draws the outline one pixel inside: a box of 100 by 22 gets a line round 98 by 20. The edit
    // box does the same, so the two line up.
    rect.DeflateRect(1, 1);
    Box(dc, rect, None, GetToolbarBoxBorder(button, disabled));
}

void CZynVisualManager2013::DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL hot,
                                                  CZynToolbarEditBoxButton* button)
{
    if (IsLowColor()) {
        Base::DrawToolbarEditBorder(dc, rect, disabled, hot, button);
        return;
    }
    rect.DeflateRect(1, 1);
    // No fill is asked for, so what the edit control has painted inside is kept.
    Box(dc, rect, None, GetToolbarBoxBorder(button, disabled));
}

void CZynVisualManager2013::DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                                CZynToolbarComboBoxButton* button)
{
    // Disabled buttons go to the base class as well, so the code below handles enabled ones.
    if (IsLowColor() || disabled) {
        Base::DrawComboDropButton(dc, rect, disabled, dropped, hot, button);
        return;
    }
    COLORREF fill = dropped ? m_clrHighlightDn : hot ? m_clrHighlight : m_clrEditBack;
    // Dropped and hot share one special colour, whereas the standard fills differ. If just the
    // normal special colour is set, a hot button still gets m_clrHighlight.
    if (const COLORREF own = dropped || hot ? m_clrToolbarComboButtonHot : m_clrToolbarComboButton;
        own != None && button && button->IsOnDockedToolbar())
        fill = own;
    Box(dc, rect, fill, None);
    // Chosen from the final fill, so this must come after both choices above.
    CZynGlyphImages::DrawCentered(dc, GetDropArrowGlyph(FALSE), rect, VariantOn(fill));
}

HBRUSH CZynVisualManager2013::GetEditCtlColors(CWnd* control, COLORREF& text, COLORREF& back)
{
    // Runs first because it sets text and back, which stay valid for each early return below.
    const HBRUSH brush = Base::GetEditCtlColors(control, text, back);
    CWnd* bar = control && control->GetSafeHwnd() ? control->GetParent() : nullptr;
    // The special colours are for controls that sit directly on a toolbar within a frame. In low
    // colour the toolbar brushes are empty, so that case has to leave here too.
    if (IsLowColor() || !IsOfClass(bar, "CZynToolBar") || !IsInFrame(bar))
        return brush;
    const bool enabled = control->IsWindowEnabled();
    const COLORREF own = enabled ? m_clrToolbarComboButton : m_clrToolbarEditReadOnly;
    if (own == None)
        return brush;
    back = own;
    // Needs the new ground, so back is assigned first. The text is then adjusted to keep the
    // contrast meant for disabled controls against it.
    if (!enabled)
        text = ReadableColor(text, back, DisabledContrast);
    // The brush fills the control and back lies behind its letters, so both must have one colour.
    // The brush stays with the manager, and the caller must not delete it.
    return Handle(enabled ? m_brToolbarComboButton : m_brToolbarEditReadOnly);
}

COLORREF CZynVisualManager2013::DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected)
{
    // The accent ground is for a selected entry when lists take the toolbar look; other cases use
    // the base drawing.
    if (IsLowColor() || !m_bToolbarLookInLists || !selected)
        return Base::DrawCustomizeSelectionFrame(dc, rect, selected);
    Box(dc, rect, m_clrActiveGround, m_clrHighlightBorder);
    return m_clrActiveGroundText;
}

BOOL CZynVisualManager2013::GetToolTipParams(CZynToolTipParams& params, int kind)
{
    // The base call comes first in the test, so it runs in low colour too and may already have
    // changed params when FALSE is returned.
    if (!Base::GetToolTipParams(params, kind) || IsLowColor())
        return FALSE;
    params.m_clrFill = SystemInfo().m_clrBarHilite;
    params.m_clrText = SystemInfo().m_clrBarText;
    params.m_clrBorder = SystemInfo().m_clrBarDkShadow;
    params.m_nExtraHorzPadding = params.m_nExtraVertPadding = 4;
    return TRUE;
}

// Tabs. The active one is open to its page.

COLORREF CZynVisualManager2013::GetTabFrameColor(CZynBaseTabWnd* tabs)
{
    return IsLowColor() ? Base::GetTabFrameColor(tabs) : IsDarkTheme() ? m_clrHighlightDn : m_clrSeparator;
}

COLORREF CZynVisualManager2013::GetTabTextColor(CZynBaseTabWnd* tabs, BOOL active, BOOL focused, int index)
{
    if (IsLowColor())
        return Base::GetTabTextColor(tabs, active, focused, index);
    // Document tabs treat active and focused alike. Pane tabs look at active alone, and tabs
    // elsewhere use the accent text for either state.
    if (tabs->IsMDITabGroup())
        return active || focused ? m_clrTabTextActive : m_clrTabText;
    if (IsOfClass(tabs->GetParent(), "CZynBaseTabbedBar")) // panes
        return active ? m_clrTabTextActiveInBar : m_clrTabTextInBar;
    return active || focused ? m_clrAccentText : SystemInfo().m_clrBarText;
}

// Documents can have a frame of their own, whose colour tells the group that the user works in.
COLORREF CZynVisualManager2013::GetTabLineColor(CZynBaseTabWnd* tabs)
{
    // The separator colour is asked for document groups alone. Its flag is true when this group is
    // the active one and the focus is in the document area.
    const COLORREF own = tabs->IsMDITabGroup() ? GetTabSeparatorColor(tabs, tabs->IsActiveDocumentGroup() &&
                                                                                tabs->IsDocumentAreaFocused())
                                               : None;
    return own == None ? GetTabFrameColor(tabs) : own;
}

void CZynVisualManager2013::DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs)
{
    const bool framed = tabs->IsOneNoteStyle() && !IsTabStyleSupported(); // every tab, in its own colour
    // DrawTabFrame makes the same choice. The two must agree, or tabs and frame would come from
    // different drawing code.
    if (IsLowColor() || (!tabs->IsStandardStyle() && !framed)) {
        Base::DrawTab(dc, tab, index, active, tabs);
        return;
    }
    const bool hot = !active && tabs->GetHotTab() == index;
    const COLORREF own = tabs->GetTabBkColorForDraw(index);
    // Hover is passed as focus, so a hovered document tab gets the text of an active one.
    COLORREF text = GetTabTextColor(tabs, active, hot, index);
    // Written to a member, not a local, so it holds the ground of the tab drawn last.
    m_clrCurrentTab = active ? m_clrWindowBack : hot ? m_clrHighlight : SystemInfo().m_clrBarFace;
    if (framed && own != None) {
        // A hovered tab moves away from its own colour in the direction that shows: a light one
        // gets darker by 0.1, a dark one lighter by 0.2.
        m_clrCurrentTab = !hot                         ? own
                          : Painter::IsLightColor(own) ? Painter::DarkerColor(own, 0.1)
                                                       : Painter::LighterColor(own, 0.2);
        text = Painter::ContrastingGray(own);
    }
    // A framed tab has its open shape even when idle. A standard tab that is neither active nor
    // hot gets no ground and shows the strip behind it.
    if (active || framed)
        DrawOpenTab(dc, tab, active, tabs, m_clrCurrentTab);
    else if (hot)
        FillHotTab(dc, tab, tabs);
    const CSize padding = GetTabPadding(tabs);
    if (own != None && !framed) { // a strip at the page's side
        CRect strip = tab;
        // Kept clear of the side lines and the round corners: with a padding of 4 the strip is 5
        // narrower on each side, without one 1 or 2.
        strip.DeflateRect(padding.cx > 0 ? int(padding.cx) + 1 : active ? 1 : 2, 0);
        // A sixth of the tab but at least 3: a height of 24 gives 4, while 12 would give 2 and is
        // raised to 3.
        const int height = std::max(3, tab.Height() / 6);
        const bool atTop = tabs->m_location == CZynBaseTabWnd::Top;
        (atTop ? strip.top : strip.bottom) = atTop ? strip.bottom - height : strip.top + height;
        Fill(dc, strip, own);
    }
    // A text colour set for this one tab has the last word, even over the contrast colour picked
    // above.
    if (const COLORREF chosen = tabs->GetTabTextColor(index); chosen != None)
        text = chosen;
    // The padding is taken off after the shapes are drawn, so that it narrows just the icon and
    // text.
    tab.DeflateRect(padding.cx, 0);
    DrawTabContent(dc, tab, index, active, tabs, text);
}

// Open towards its page. With a padding it has round corners, and feet that run out into the page's edge.
void CZynVisualManager2013::DrawOpenTab(CDC* dc, CRect tab, BOOL active, CZynBaseTabWnd* tabs, COLORREF fill)
{
    const bool atTop = tabs->m_location == CZynBaseTabWnd::Top;
    const CSize padding = GetTabPadding(tabs);
    const CRect strip = tabs->GetTabsRect();
    const COLORREF line = GetTabLineColor(tabs);
    if (padding.cx > 0) {
        // An inactive framed tab is one pixel lower on the side away from the page, so the active
        // one stands out. An active tab at the bottom reaches one pixel up over the page's edge
        // instead.
        if (!active)
            (atTop ? tab.top : tab.bottom) += atTop ? 1 : -1;
        else if (!atTop)
            tab.top--;
        // The two comparisons report whether the tab touches the left or right end of the strip,
        // where there is no room for a foot to run out.
        Painter(*dc).DrawOpenRoundRect(tab, padding, fill, line, tab.left <= strip.left, tab.right >= strip.right,
                                       atTop);
        return;
    }
    // A tab cut off by the strip still gets its right line, drawn at the strip's end.
    tab.right = std::min(tab.right, strip.right);
    (atTop ? tab.bottom : tab.top) += atTop ? 1 : -1; // over the page's edge
    // The fill comes before the lines, which would otherwise be painted over.
    Fill(dc, tab, fill);
    Line(dc, tab.left, tab.top, tab.left, tab.bottom, line);
    Line(dc, tab.right - 1, tab.top, tab.right - 1, tab.bottom, line);
    // The third line is on the side away from the page; the side towards it gets none, and that
    // leaves the tab open. The last row of a rect is bottom - 1, hence the subtraction.
    const int y = atTop ? tab.top : tab.bottom - 1;
    Line(dc, tab.left, y, tab.right, y, line);
}

void CZynVisualManager2013::FillHotTab(CDC* dc, CRect tab, CZynBaseTabWnd* tabs)
{
    // The window handle is checked before GetParent, which needs a real window. A document group
    // is settled by the first test and does not get that far.
    const bool onBar =
        tabs->IsMDITabGroup() || (tabs->GetSafeHwnd() && IsOfClass(tabs->GetParent(), "CZynBaseTabbedBar"));
    const COLORREF fill = onBar && m_clrTabAreaInBar != None ? m_clrTabAreaInBar : m_clrHighlight;
    const CSize padding = GetTabPadding(tabs);
    // Half the padding comes off at each side: with 5, integer division takes 2. The pixel above
    // and below keeps the fill off the edges of the strip.
    tab.DeflateRect(padding.cx / 2, 1);
    if (padding.cx > 0)
        Painter(*dc).DrawRoundRect(tab, CSize(2 * padding.cx, 2 * padding.cy), fill, None);
    else
        Fill(dc, tab, fill);
}

void CZynVisualManager2013::DrawTabFrame(CDC* dc, CZynBaseTabWnd* tabs, CRect rect, COLORREF frame, CPen& pen)
{
    if (IsLowColor() || (!tabs->IsStandardStyle() && !(tabs->IsOneNoteStyle() && !IsTabStyleSupported())))
        Base::DrawTabFrame(dc, tabs, rect, frame, pen);
    else
        Frame(dc, rect, GetTabLineColor(tabs));
}

// Scroll bars

COLORREF CZynVisualManager2013::GetScrollBarBorderColor(BOOL hot)
{
    // Hovering wins in every scheme. At rest, White takes the pale separator and the greys the
    // darker menu border.
    return hot ? SystemInfo().m_clrBarDkShadow : m_nScheme == White ? m_clrSeparator : m_clrMenuBorder;
}

void CZynVisualManager2013::DrawScrollBarTrack(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                                               BOOL lower, BOOL disabled)
{
    if (IsLowColor())
        Base::DrawScrollBarTrack(dc, bar, rect, horizontal, hot, pressed, lower, disabled);
    else
        Box(dc, rect, m_nScheme == White && !IsDarkTheme() ? SystemInfo().m_clrBarShadow : SystemInfo().m_clrBarFace,
            None);
}

void CZynVisualManager2013::DrawScrollBarThumb(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                                               BOOL disabled)
{
    const CZynSystemInfo& info = SystemInfo();
    if (IsLowColor()) {
        Base::DrawScrollBarThumb(dc, bar, rect, horizontal, hot, pressed, disabled);
        return;
    }
    // Disabled wins over pressed. In a light theme the disabled fill equals the track's colour, so
    // that the thumb shows by its outline alone.
    const COLORREF fill = disabled  ? (m_nScheme == White ? info.m_clrBarShadow : info.m_clrBarFace)
                          : pressed ? info.m_clrBarDkShadow
                                    : info.m_clrBarHilite;
    Box(dc, rect, fill, GetScrollBarBorderColor(hot));
}

void CZynVisualManager2013::DrawScrollBarArrow(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                                               BOOL first, BOOL disabled)
{
    if (IsLowColor()) {
        Base::DrawScrollBarArrow(dc, bar, rect, horizontal, hot, pressed, first, disabled);
        return;
    }
    // Goes through the virtual getter, so a theme that changes the button colour also gets a
    // fitting arrow from VariantOn below.
    const COLORREF fill = GetScrollBarButtonColor(hot, pressed, disabled);
    // A disabled arrow loses its outline, unlike a disabled thumb.
    Box(dc, rect, fill, disabled ? None : GetScrollBarBorderColor(hot));
    // Starts with the vertical pair and replaces it for a horizontal bar, where first means left.
    int glyph = first ? CZynGlyphImages::LargeUp : CZynGlyphImages::LargeDown;
    if (horizontal)
        glyph = first ? CZynGlyphImages::LargeLeft : CZynGlyphImages::LargeRight;
    const int grayed = IsDarkTheme() ? CZynGlyphImages::DarkGray : CZynGlyphImages::LightGray;
    CZynGlyphImages::DrawCentered(dc, glyph, rect, disabled ? grayed : VariantOn(fill));
}

int CZynVisualManager2013::DrawScrollBarSizeBox(CDC* dc, CRect rect, BOOL grip)
{
    if (IsLowColor())
        return Base::DrawScrollBarSizeBox(dc, rect, grip);
    // Three times FALSE asks for the colour of an arrow button at rest, so the corner blends with
    // the buttons beside it.
    Fill(dc, rect, GetScrollBarButtonColor(FALSE, FALSE, FALSE));
    return TRUE;
}

// --- Images and marks of checked menu items

void CZynVisualManager2013::DrawCheckedImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (IsLowColor())
        Base::DrawCheckedImageFrame(dc, button, rect, state);
    else if (button->IsChecked())
        Fill(dc, rect, Painter::LighterColor(m_clrHighlight, 0.04));
    else if (button->GetImage() >= 0)
        dc->FillRect(rect, &m_brHighlight);
}

void CZynVisualManager2013::DrawMenuImageBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (IsLowColor()) {
        Base::DrawMenuImageBorder(dc, button, rect, state);
        return;
    }
    // The same test as for the fill in DrawCheckedImageFrame, so a frame appears just where there
    // is a ground. Disabled is looked at first and gives a grey frame in dark themes too.
    if (button->IsChecked() || button->GetImage() >= 0)
        Frame(dc, rect,
              button->IsDisabled() ? SystemInfo().m_clrBarShadow
              : IsDarkTheme()      ? m_clrMenuBorder
                                   : m_clrHighlightDn);
}
