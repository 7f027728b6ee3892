// Buttons, boxes, lists and scroll bars with round corners.

#include "bars/ZynCaptionBar.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "bars/toolbars/ZynToolbarEditBoxButton.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "controls/ZynButton.h"
#include "controls/ZynCalculator.h"
#include "controls/ZynEdit.h"
#include "controls/ZynListBox.h"
#include "controls/ZynProgressCtrl.h"
#include "core/WindowNesting.h"
#include "core/ZynMessages.h"
#include "core/ZynToolTipParams.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "menus/ZynBaseTabWnd.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager2022.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

// The basic shape of the painters below. The corner is used for width and height, so the arcs are
// parts of circles. None as the fill leaves what is already inside, and None as the border gives a
// plain filled shape.
void RoundBox(CDC* dc, const CRect& rect, int corner, COLORREF fill, COLORREF border)
{
    Painter(*dc).DrawRoundRect(rect, CSize(corner, corner), fill, border);
}

// Only its right corners are round.
void RightEnd(CDC* dc, const CRect& rect, int corner, COLORREF fill)
{
    // The shape is made wider than the target, so that its left arcs lie outside of it and get
    // clipped away. With a target from 100 to 120 and a corner of 5, the shape runs from 95 to
    // 120; the part from 95 to 100 is cut off and the left edge at 100 is straight.
    CRect whole = rect;
    whole.left -= corner;
    // Must live until the end of the function, or the narrowed clip area would remain for whatever
    // the caller draws next.
    const SavedDC saved(dc);
    dc->IntersectClipRect(rect);
    RoundBox(dc, whole, corner, fill, None);
}

bool AllowsRoundCorners(CWnd* control)
{
    // The tests run from left to right: null and a control without a window count as a no, and
    // only then is the control asked by a message.
    return control && control->GetSafeHwnd() && AskPainted(control, ZYLM_ROUNDED_CORNERS_ALLOWED);
}

CRect SquareIn(CRect rect)
{
    // Keeps one pixel free on each side. For 20 by 16 that leaves 18 by 14, so the square has a
    // side of 14 and starts 3 pixels from the left and 1 from the top.
    rect.DeflateRect(1, 1);
    // A rectangle of one pixel has a width of -1 after the deflation. The lower limit of 0 makes
    // that an empty square, which the callers test for.
    const int side = std::max(0, std::min(rect.Width(), rect.Height()));
    return CRect(CPoint(rect.left + (rect.Width() - side) / 2, rect.top + (rect.Height() - side) / 2),
                 CSize(side, side));
}

}

int CZynVisualManager2022::GetCorner(const CWnd* window)
{
    // Toolbars get the tighter curve. The value is scaled for the window, so compare or subtract
    // it only with that in mind.
    return Scale(IsOfClass(window, "CZynBaseToolBar") ? 7 : 9, window);
}

// Toolbar buttons

void CZynVisualManager2022::FillHighlightArea(CDC* dc, CRect rect, CBrush* brush, CObject* element)
{
    // The result is null for a null element and for one of another class. Both then go to the base
    // class, as does a brush that yields no colour.
    auto* button = DYNAMIC_DOWNCAST(CZynToolbarButton, element);
    const COLORREF color = brush ? BrushColor(HBRUSH(brush->GetSafeHandle())) : None;
    if (IsLowColor() || !button || color == None)
        Base::FillHighlightArea(dc, rect, brush, element);
    else
        RoundBox(dc, rect, GetCorner(button->m_pWndParent), color, None);
}

void CZynVisualManager2022::DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    // These buttons keep the look of the base class. DrawButtonBorder makes the same test; the two
    // must agree, or one button would get its fill from one style and its border from the other.
    if (IsLowColor() || IsOfClass(button, "CZynOutlookButton") || IsOfClass(button->m_pWndParent, "CZynPopupMenuBar")) {
        Base::DrawMenuImageFrame(dc, button, rect, state);
        return;
    }
    const bool checked = button->IsChecked(), pressed = button->IsPressed();
    COLORREF fill = None;
    // The hot state is looked at before the checked one. The stronger colour is for a button that
    // is either checked or pressed but not both: a hot checked button shows it, and turns to the
    // plain highlight while it is pressed.
    if (state == CZynToolbarButton::Hot)
        fill = checked != pressed ? m_clrHighlightDn : m_clrHighlight;
    else if (checked)
        fill = m_clrHighlightChecked;
    else if (state == CZynToolbarButton::Marked)
        fill = m_clrHighlight;
    // A button in none of these states stays unpainted, so the bar's ground shows through.
    if (fill != None)
        RoundBox(dc, rect, GetCorner(button->m_pWndParent), fill, None);
}

void CZynVisualManager2022::DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    // Keep this in step with DrawMenuImageFrame, which paints the fill that belongs to this
    // border.
    if (IsLowColor() || IsOfClass(button, "CZynOutlookButton") || IsOfClass(button->m_pWndParent, "CZynPopupMenuBar")) {
        Base::DrawButtonBorder(dc, button, rect, state);
        return;
    }
    COLORREF border = None;
    // Checked goes before dropped down, so a button that is both gets the checked border. While
    // toolbars are being customized, a disabled button keeps this border too and doesn't turn to
    // the shadow colour.
    if (button->IsChecked())
        border = button->IsDisabled() && !CZynToolBar::m_bCustomizeMode ? SystemInfo().m_clrBarShadow
                                                                        : m_clrCheckedButtonBorder;
    else if (button->IsDroppedDown())
        border = m_clrControlBorder;
    // For a button that is neither checked nor dropped down the border is still None here.
    DrawScaledFrameRect(dc, rect, border, None, button->m_pWndParent, GetCorner(button->m_pWndParent));
}

COLORREF CZynVisualManager2022::GetMenuButtonBorderColor(CZynToolbarMenuButton* button, int state)
{
    // In full colour the border is the same for each state.
    return IsLowColor() ? Base::GetMenuButtonBorderColor(button, state) : m_clrControlBorder;
}

// Menus

void CZynVisualManager2022::DrawMenuItemHighlight(CDC* dc, CZynToolbarButton* button, CRect rect, COLORREF& text)
{
    if (IsLowColor()) {
        Base::DrawMenuItemHighlight(dc, button, rect, text);
        return;
    }
    const bool disabled = button->IsDisabled();
    // Narrows the highlight at its left and right ends only, so that it stays clear of the menu's
    // sides but keeps the item's full height.
    rect.DeflateRect(Scale(2, button->m_pWndParent), 0);
    // A disabled item gets an outline without a fill, so keyboard users can still see where they
    // are.
    RoundBox(dc, rect, Scale(9, button->m_pWndParent), disabled ? None : m_clrMenuItemHighlight,
             disabled ? m_clrPaneBorder : None);
    // Set in both cases, because the caller writes the item's text with it over the highlight.
    text = disabled ? m_clrTextDisabled : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager2022::DrawMenuLabel(CDC* dc, CRect rect)
{
    if (IsLowColor())
        return Base::DrawMenuLabel(dc, rect);
    // The label has the same ground as the menu, so it is told apart by its text and not by a band
    // of colour.
    dc->FillRect(rect, &m_brMenuBack);
    return SystemInfo().m_clrBarText;
}

void CZynVisualManager2022::DrawPopupMenuBorder(CDC* dc, CRect rect, CZynPopupMenu* menu)
{
    // Turns the joining off for the call below and puts the old value back when the scope ends. It
    // has to be a named object: a temporary one would restore the value before the border is
    // drawn.
    CZynValueScope<BOOL> joined(m_bJoinMenuToButton, FALSE);
    Base::DrawPopupMenuBorder(dc, rect, menu);
}

// Tabs

CSize CZynVisualManager2022::GetTabPadding(CZynBaseTabWnd* tabs)
{
    // No extra padding for null or for tab styles other than these two. The styles are asked last
    // because that needs a valid pointer.
    if (IsLowColor() || !m_bModernTabs || !tabs || (!tabs->IsStandardStyle() && !tabs->IsOneNoteStyle()))
        return CSize(0, 0);
    const int padding = Scale(tabs->IsOneNoteStyle() ? 6 : 4, tabs);
    return CSize(padding, padding);
}

BOOL CZynVisualManager2022::UseTabbedBarModernTabs(CZynBaseTabbedBar*)
{
    // The answer is the same for each bar; only the colour depth and the common switch count.
    return !IsLowColor() && m_bModernTabs;
}

// Lines that are lighter than what they part.
COLORREF CZynVisualManager2022::GetTabFrameColor(CZynBaseTabWnd* tabs)
{
    // Other schemes than Black keep the frame of the base class.
    if (IsLowColor() || GetScheme() != Black)
        return Base::GetTabFrameColor(tabs);
    return tabs->IsInPropertySheet() ? SystemInfo().m_clrBtnShadow : SystemInfo().m_clrBarHilite;
}

// Edit and combo boxes on bars

void CZynVisualManager2022::DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                            CZynToolbarComboBoxButton* button)
{
    if (IsLowColor()) {
        Base::DrawComboBorder(dc, rect, disabled, dropped, hot, button);
        return;
    }
    // The border lies one pixel inside of the box. It is drawn without a fill, so the contents
    // that DrawEditBoxFrame and the drop button painted aren't covered.
    rect.DeflateRect(1, 1);
    RoundBox(dc, rect, GetCorner(button ? button->m_pWndParent : nullptr), None, GetToolbarBoxBorder(button, disabled));
}

void CZynVisualManager2022::DrawEditBoxFrame(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                             CZynToolbarComboBoxButton* button)
{
    if (IsLowColor()) {
        Base::DrawEditBoxFrame(dc, rect, disabled, dropped, hot, button);
        return;
    }
    // The fill is chosen in steps, and a later one wins: first the general colour, then the one
    // for hot or dropped, and at last the toolbar's own colour.
    COLORREF fill = disabled ? m_clrEditDisabledBack : m_clrEditBack;
    if (!disabled && (dropped || hot))
        fill = IsDarkTheme() ? m_clrWindowBack : SystemInfo().m_clrBarHilite;
    // Disabled is tested first, so a disabled box ignores hot and dropped here as well.
    const COLORREF own = disabled         ? m_clrToolbarEditReadOnly
                         : dropped || hot ? m_clrToolbarComboButtonHot
                                          : m_clrToolbarComboButton;
    // None means that the scheme has no special colour for this state, and the fill from above
    // stays. A disabled box on a docked toolbar then keeps m_clrEditDisabledBack. Boxes elsewhere
    // don't use these colours at all.
    if (own != None && button && button->IsOnDockedToolbar())
        fill = own;
    // On a toolbar the frame has a corner of 7 before scaling, and this fill gets 2 less, so its
    // curve fits within the frame's.
    RoundBox(dc, rect, GetCorner(button ? button->m_pWndParent : nullptr) - 2, fill, None);
}

void CZynVisualManager2022::DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                                CZynToolbarComboBoxButton* button)
{
    if (IsLowColor()) {
        Base::DrawComboDropButton(dc, rect, disabled, dropped, hot, button);
        return;
    }
    const int glyph = GetDropArrowGlyph(FALSE);
    // Draws the arrow alone and leaves the ground as it is, since the disabled box has been filled
    // as a whole.
    if (disabled) {
        CZynGlyphImages::DrawCentered(dc, glyph, rect,
                                      IsDarkTheme() ? CZynGlyphImages::DarkGray : CZynGlyphImages::LightGray);
        return;
    }
    const bool marked = dropped || hot;
    // Dropped wins over hot. At rest the button takes the ground of the box it stands in; null
    // means a box that isn't on a bar, which has the window's ground.
    COLORREF fill = dropped ? m_clrHighlightDn : hot ? m_clrHighlight : button ? m_clrEditBack : m_clrWindowBack;
    // On a docked toolbar the special colour replaces even the one for dropped, so hot and dropped
    // look alike there. The variable lives only within this statement.
    if (const COLORREF own = marked ? m_clrToolbarComboButtonHot : m_clrToolbarComboButton;
        own != None && button && button->IsOnDockedToolbar())
        fill = own;
    // Only the right side touches the round frame; the left side meets the text and must be
    // straight. The corner is the reduced one of DrawEditBoxFrame.
    RightEnd(dc, rect, GetCorner(button ? button->m_pWndParent : nullptr) - 2, fill);
    // At rest the button has the colour of the box and needs no line between them.
    if (marked)
        Line(dc, rect.left, rect.top, rect.left, rect.bottom, m_clrControlBorder);
    // The arrow's shade is picked from the final fill, so this must stay behind each change of it.
    CZynGlyphImages::DrawCentered(dc, glyph, rect, VariantOn(fill));
}

void CZynVisualManager2022::DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL hot,
                                                  CZynToolbarEditBoxButton* button)
{
    if (IsLowColor()) {
        Base::DrawToolbarEditBorder(dc, rect, disabled, hot, button);
        return;
    }
    // The toolbar's own colour is used if the scheme has one and the box is on a docked toolbar. A
    // null button gets the general edit colour.
    const COLORREF fill =
        m_clrToolbarEditBack != None && button && button->IsOnDockedToolbar() ? m_clrToolbarEditBack : m_clrEditBack;
    // Fill and border are one shape here, so the corner isn't reduced as in DrawEditBoxFrame. A
    // disabled box gets no fill and shows the bar beneath.
    RoundBox(dc, rect, GetCorner(button ? button->m_pWndParent : nullptr), disabled ? None : fill,
             GetToolbarBoxBorder(button, disabled));
}

// Edit and combo boxes on dialogs

COLORREF CZynVisualManager2022::GetComboBorderColor(CWnd* combo, BOOL hot)
{
    if (IsLowColor())
        return Base::GetComboBorderColor(combo, hot);
    // The order matters: hot wins over the focus, and the focus over disabled.
    if (hot)
        return m_clrWindowBack;
    // The focus may be in the edit control inside of the combo box, so comparing it with the combo
    // box itself wouldn't do. A null combo gives a null handle here.
    if (HasFocusWithin(AfxGetSafeHwnd(combo)))
        return m_clrFocusBorder;
    return IsDisabled(combo) ? m_clrEditDisabledBack : SystemInfo().m_clrBarShadow;
}

void CZynVisualManager2022::DrawControlBorder(CDC* dc, CRect rect, CWnd* control, BOOL alphaDrawing)
{
    // The list that a combo box drops has its border, too, but a window with corners.
    CRect own(0, 0, 0, 0);
    // Without a window the rectangle stays empty, and its height of 0 sends the call to the base
    // class below.
    if (control && control->GetSafeHwnd())
        control->GetWindowRect(own);
    const bool isInDialog =
        control && IsOfClass(control->GetParent(), {"CZynDialog", "CZynPropertyPage", "CZynFormView", "CZynDialogBar"});
    // The round frame is for a control on one of the dialog classes that allows it, has a border
    // of at most one pixel, and is drawn at its full window height. The control is asked by
    // message only after the cheaper tests have passed. The height test is what sorts out the
    // dropped list.
    if (IsLowColor() || own.Height() != rect.Height() || !isInDialog || !AllowsRoundCorners(control) ||
        GetNcBorderWidth(control) > 1) {
        Base::DrawControlBorder(dc, rect, control, alphaDrawing);
        return;
    }
    COLORREF outer = None, second = None, inner = None;
    GetControlBorderColors(control, outer, second, inner);
    // The second colour stands in when there is no outer one, so a single line is drawn either
    // way.
    const COLORREF border = outer == None ? second : outer;
    // A border of one pixel holds no larger arc: the control paints over the rest of it.
    const int lines = GetNcBorderWidth(control) + 1, corner = lines == 1 ? 2 : GetCorner(control);
    // A border width of 1 gives 2 lines and the full corner, a width of 0 gives 1 line and a
    // corner of 2, and a negative width ends up here, where just the outline is drawn.
    if (lines <= 0) { // on the control's own face, which has its ground already
        RoundBox(dc, rect, corner, None, border);
        return;
    }
    const SavedDC saved(dc);
    CRect inside = rect;
    inside.DeflateRect(lines, lines);
    // Cuts the inside out of the clip area. The fills below then touch the frame alone and can't
    // wipe out the control's contents.
    dc->ExcludeClipRect(inside);
    ::FillRect(dc->GetSafeHdc(), rect, GetDialogBackBrush(control->GetParent()));
    // The cast gives null for a control that isn't an edit box, and the call is made with it all
    // the same.
    DrawEditBorderBackground(dc, DYNAMIC_DOWNCAST(CZynEdit, control), rect, alphaDrawing);
    // Comes last, over the dialog's ground: the pixels outside of the arcs have to keep that
    // ground for the corners to look round.
    RoundBox(dc, rect, corner, inner, border);
}

BOOL CZynVisualManager2022::DrawEditBrowseButton(CDC* dc, CRect rect, CZynEdit* edit, int state)
{
    // An edit box that hasn't asked for the visual manager's style keeps the button of the base
    // class.
    if (IsLowColor() || !edit || !edit->m_bVisualManagerStyle)
        return Base::DrawEditBrowseButton(dc, rect, edit, state);
    const COLORREF fill = state == 1   ? m_clrHighlightDn
                          : state == 2 ? m_clrHighlight
                                       : BrushColor(GetEditBackBrush(edit));
    // At rest this is the colour of the box itself, so the button seems to be part of it. The
    // corner is 2 smaller to fit within the frame.
    RightEnd(dc, rect, GetCorner(edit) - 2, fill);
    // The colour stays set in the device context on purpose of the label, which is drawn after the
    // return; the other states leave the caller's colour alone.
    if (state == 1)
        dc->SetTextColor(Painter::ContrastingGray(fill));
    return TRUE;
}

// Push buttons

HRGN CZynVisualManager2022::DrawPushButtonByTheme(CDC* dc, CRect rect, CZynButton* button)
{
    if (IsLowColor())
        return Base::DrawPushButtonByTheme(dc, rect, button);
    const int corner = GetCorner(button);
    // A region for a window is measured in device units, while the rectangle comes in logical
    // ones.
    dc->LPtoDP(rect);
    // Such a region leaves out its right and bottom edges, so one pixel is added to each to cover
    // the whole button.
    return ::CreateRoundRectRgn(rect.left, rect.top, rect.right + 1, rect.bottom + 1, corner, corner);
}

// The default button is the one in the accent colour.
BOOL CZynVisualManager2022::DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text)
{
    // A button that doesn't allow round corners, or has no window yet, is left to the base class.
    if (IsLowColor() || !AllowsRoundCorners(button))
        return Base::DrawButtonBackground(dc, rect, button, text);
    const CZynSystemInfo& info = SystemInfo();
    // Pushed counts only while the button is hot, too. If the mouse is dragged off a button that
    // is held down, it no longer looks pressed.
    const bool enabled = !IsDisabled(button), hot = button->hot, checked = button->IsChecked(),
               pushed = button->pushed && hot, focused = ::GetFocus() == button->GetSafeHwnd();
    // When the accent is a light colour, its text variant takes its place as the fill and border.
    const COLORREF accent = m_bAccentLight ? m_clrAccentText : m_clrAccentColor;
    COLORREF fill =
        GetScheme() == DarkGray && !IsOfClass(button, "CZynColorButton") ? info.m_clrBarFace : m_clrWindowBack;
    COLORREF border = info.m_clrBarShadow, ring = None;
    text = enabled ? info.m_clrBarText : m_clrTextDisabled;
    // A disabled default button doesn't come here: it looks like any other disabled one, with the
    // plain fill and grey text.
    if (enabled && button->IsDefaultButton(TRUE)) {
        fill = pushed ? Painter::DarkerColor(accent, 0.1) : hot ? m_clrAccentActive : accent;
        // Worked out from the fill just chosen, so the caption can be read on each of the three
        // accent shades.
        text = Painter::ContrastingGray(fill);
        border = fill;
        // The default button is in the accent colour already, so the focus is shown by a second
        // line inside of the first.
        if (focused) {
            border = accent;
            ring = info.m_clrBarLight;
        }
    } else if (enabled) {
        // Set before the fill is chosen, so a checked button keeps its accent border while it is
        // pushed, hot or focused.
        if (checked)
            border = accent;
        // Pushed goes before hot and focused, and these before checked, so a checked button shows
        // its own fill only when it is left alone.
        if (pushed) {
            fill = m_clrHighlightDn;
            text = m_clrHighlightText;
        } else if (hot || focused) {
            fill = m_clrHighlight;
        } else if (checked) {
            fill = m_clrHighlightChecked;
        }
    }
    // Must come before the round shapes. They don't cover the corners of the rectangle, which
    // would otherwise keep old pixels.
    button->OnDrawParentBackground(dc, rect);
    const int corner = GetCorner(button);
    // Two nested shapes make the double line: the accent outline on the full rectangle, then the
    // filled one a pixel further in with the ring as its border. On a button from 0 to 100 the
    // second shape runs from 1 to 99.
    if (ring != None) {
        RoundBox(dc, rect, corner, border, None);
        rect.DeflateRect(1, 1);
        border = ring;
    }
    RoundBox(dc, rect, corner, fill, border);
    return TRUE;
}

// Check and radio boxes

int CZynVisualManager2022::DrawThemedCheckBox(CDC* dc, CRect rect, BOOL hot, int state, BOOL enabled, BOOL pressed)
{
    if (IsLowColor())
        return Base::DrawThemedCheckBox(dc, rect, hot, state, enabled, pressed);
    // A disabled box doesn't react to the mouse, and the colour queries below rely on both flags
    // being cleared.
    hot = hot && enabled;
    pressed = pressed && enabled;
    const CRect box = SquareIn(rect);
    // Too small to hold a box. TRUE tells the caller that there is nothing left to draw.
    if (box.IsRectEmpty())
        return TRUE;
    const COLORREF border = GetCheckBoxBorderColor(hot, state, enabled, pressed);
    const COLORREF fill = GetCheckBoxFillColor(hot, state, enabled, pressed);
    RoundBox(dc, box, Scale(5), fill, border);
    if (state == 0)
        return TRUE;
    // The third state is a flat bar, half as wide as the box.
    if (state == 2) {
        CRect bar = box;
        // The thickness is an eighth of the box but at least 2 pixels. A box of 16 gives a bar of
        // 8 by 2. Division rounds down, so a box of 13 is cut by 3 at the sides and by 5 above and
        // below, which leaves 7 by 3 in the middle.
        bar.DeflateRect(box.Width() / 4, (box.Height() - std::max(2, box.Height() / 8)) / 2);
        Fill(dc, bar, enabled ? Painter::ContrastingGray(fill) : m_clrTextDisabled);
        return TRUE;
    }
    // Any state other than 0 and 2 gets the check mark, with a size that is taken from the box and
    // not from the glyph.
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::GetCheckGlyph(), box,
                                  GetCheckGlyphVariant(hot, state, enabled, pressed), GetCheckMarkSize(box));
    return TRUE;
}

int CZynVisualManager2022::DrawThemedRadioButton(CDC* dc, CRect rect, BOOL hot, BOOL checked, BOOL enabled,
                                                 BOOL pressed)
{
    if (IsLowColor())
        return Base::DrawThemedRadioButton(dc, rect, hot, checked, enabled, pressed);
    // Cleared for a disabled button as in DrawThemedCheckBox, whose colour queries are used here
    // as well.
    hot = hot && enabled;
    pressed = pressed && enabled;
    const CRect box = SquareIn(rect);
    if (box.IsRectEmpty())
        return TRUE;
    Painter painter(*dc);
    // The comparison turns any true value into 1, so a radio button can't be taken for the third
    // state of a check box.
    painter.DrawEllipse(box, GetCheckBoxFillColor(hot, checked != 0, enabled, pressed),
                        GetCheckBoxBorderColor(hot, checked != 0, enabled, pressed));
    if (checked) {
        CRect dot = box;
        // Takes a third off each side. A box of 15 gets a dot of 5, one of 16 a dot of 6; as both
        // sides are cut alike, the dot stays in the centre.
        dot.DeflateRect(box.Width() / 3, box.Width() / 3);
        painter.DrawEllipse(dot, GetRadioDotColor(hot, enabled, pressed), None);
    }
    return TRUE;
}

// Progress: a round end on both sides, however little is filled

int CZynVisualManager2022::DrawThemedProgressBar(CDC* dc, CRect rect, CRect filled, BOOL infinite, BOOL vertical,
                                                 int position, int minimum, int maximum)
{
    // One pixel has no room for a curve.
    if (IsLowColor() || std::min(rect.Width(), rect.Height()) <= 1)
        return Base::DrawThemedProgressBar(dc, rect, filled, infinite, vertical, position, minimum, maximum);
    // Limits the corner to the bar's shorter side. A bar 6 pixels high gets 6 instead of the
    // scaled 9, as a larger arc wouldn't fit.
    const int corner = std::min({Scale(9), rect.Width(), rect.Height()});
    RoundBox(dc, rect, corner, GetProgressBarBackColor(), None);
    if (filled.IsRectEmpty())
        return TRUE;
    const SavedDC saved(dc);
    // The filled part is the whole bar's shape seen through a clip, not a small round box of its
    // own. If 3 of 100 pixels are filled, they still follow the curve of the bar's end, where a
    // box that narrow would be squeezed. The front edge is straight until the bar is full.
    dc->IntersectClipRect(filled);
    RoundBox(dc, rect, corner, GetProgressStateColor(m_nProgressState), None);
    return TRUE;
}

// Scroll bars

COLORREF CZynVisualManager2022::GetScrollBarButtonColor(BOOL, BOOL, BOOL)
{
    // Hot, pressed and disabled don't matter: track and arrows share one ground, and the thumb and
    // the arrow glyphs show the state.
    return GetScheme() == DarkGray ? m_clrHighlight
           : GetScheme() == Black  ? m_clrScrollBarBack
                                   : SystemInfo().m_clrBarFace;
}

void CZynVisualManager2022::DrawScrollBarTrack(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                                               BOOL lower, BOOL disabled)
{
    if (IsLowColor())
        Base::DrawScrollBarTrack(dc, bar, rect, horizontal, hot, pressed, lower, disabled);
    else
        Box(dc, rect, GetScrollBarButtonColor(FALSE, FALSE, FALSE), None);
}

COLORREF CZynVisualManager2022::GetScrollThumbColor(BOOL hot, BOOL pressed)
{
    const CZynSystemInfo& info = SystemInfo();
    // Light schemes get darker from rest to hot to pressed, and Black gets lighter, so the thumb
    // stands out more from its track with each step. DarkGray goes lighter when hot and darker
    // when pressed.
    switch (GetScheme()) {
    case DarkGray:
        return pressed ? Painter::DarkerColor(info.m_clrGrayText, 0.1)
               : hot   ? Painter::LighterColor(info.m_clrGrayText, 0.1)
                       : info.m_clrGrayText;
    case Black:
        return pressed ? Painter::LighterColor(m_clrHighlight, 0.2) : hot ? m_clrHighlight : info.m_clrBarDkShadow;
    default:
        return pressed ? Painter::DarkerColor(info.m_clrBarDkShadow, 0.1)
               : hot   ? info.m_clrBarDkShadow
                       : info.m_clrBarShadow;
    }
}

void CZynVisualManager2022::DrawScrollBarThumb(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                                               BOOL disabled)
{
    if (IsLowColor()) {
        Base::DrawScrollBarThumb(dc, bar, rect, horizontal, hot, pressed, disabled);
        return;
    }
    // The thumb is narrower than its rectangle, so the track is painted first; otherwise the
    // strips beside it would keep old pixels.
    DrawScrollBarTrack(dc, bar, rect, horizontal, hot, pressed, FALSE, disabled);
    // About a quarter of the bar's breadth goes off each side, with the length unchanged. A bar of
    // 17 gives (17 + 2) / 4 = 4, which leaves a thumb of 9.
    const int inset = (int(horizontal ? rect.Height() : rect.Width()) + 2) / 4;
    rect.DeflateRect(horizontal ? 0 : inset, horizontal ? inset : 0);
    const COLORREF fill = GetScrollThumbColor(hot, pressed);
    // A bar of 5 is cut to 3 and can still be round, but one of 4 is cut to 2 and gets a plain
    // box. A very short thumb ends here, too.
    if (std::min(rect.Width(), rect.Height()) < 3) // too thin for corners
        Box(dc, rect, fill, None);
    else
        RoundBox(dc, rect, Scale(7, bar), fill, None);
}

void CZynVisualManager2022::DrawScrollBarArrow(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                                               BOOL first, BOOL disabled)
{
    if (IsLowColor()) {
        Base::DrawScrollBarArrow(dc, bar, rect, horizontal, hot, pressed, first, disabled);
        return;
    }
    // The ground comes from the track, so arrows and track join without a seam.
    DrawScrollBarTrack(dc, bar, rect, horizontal, hot, pressed, first, disabled);
    int glyph = first ? CZynGlyphImages::LargeUp : CZynGlyphImages::LargeDown;
    if (horizontal)
        glyph = first ? CZynGlyphImages::LargeLeft : CZynGlyphImages::LargeRight;
    const bool dark = IsDarkTheme();
    // The mouse changes the arrow's shade and not its ground. Disabled is tested first, so a
    // disabled bar doesn't react.
    CZynGlyphImages::DrawCentered(dc, glyph, rect,
                                  disabled         ? (dark ? CZynGlyphImages::DarkGray : CZynGlyphImages::LightGray)
                                  : hot || pressed ? VariantOn(GetScrollBarButtonColor(FALSE, FALSE, FALSE))
                                                   : int(CZynGlyphImages::Gray));
}

// Lists

// Both are greys, so the one with the focus is the stronger one.
COLORREF CZynVisualManager2022::GetListCtrlItemBackColor(CWnd* list, int focused, BOOL disabled)
{
    if (IsLowColor())
        return Base::GetListCtrlItemBackColor(list, focused, disabled);
    if (!focused)
        return m_clrHighlightChecked;
    // The stronger grey is a lighter one on a dark window and a darker one on a light window. The
    // window's colour decides this, not the scheme's name.
    return Painter::IsDarkColor(m_clrWindowBack) ? Painter::LighterColor(m_clrHighlightChecked, 0.3)
                                                 : Painter::DarkerColor(m_clrHighlightChecked, 0.08);
}

int CZynVisualManager2022::GetListBoxSelectionInset(CZynListBox* list)
{
    // The inset makes room around the round selection. Lists without the visual manager's style
    // keep 0 and their full rows.
    return IsLowColor() || !list || !list->m_bVisualManagerStyle ? 0 : Scale(2, list);
}

COLORREF CZynVisualManager2022::DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect, BOOL focused,
                                                         BOOL selected)
{
    // Disabled items are left to the base class, and so is a call without a list.
    if (IsLowColor() || !list || !list->IsItemEnabled(item))
        return Base::DrawListBoxItemSelection(dc, list, item, rect, focused, selected);
    // Drawn whether the item is selected or not; the bar below is what tells a selected one apart.
    RoundBox(dc, rect, Scale(7, list), m_clrHighlight, None);
    if (selected) {
        // The bar is two thirds of the row and centred. A row of 24 gives 16 with 4 pixels free
        // above and below.
        const int height = rect.Height() * 2 / 3;
        rect.DeflateRect(0, (rect.Height() - height) / 2);
        rect.right = rect.left + Scale(3, list);
        Fill(dc, rect, IsDisabled(list) ? m_clrTextDisabled : m_clrAccentText);
    }
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager2022::DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused,
                                                     BOOL selected)
{
    if (IsLowColor())
        return Base::DrawDropDownListItem(dc, list, item, rect, focused, selected);
    // Clears the whole row first, because the round highlight doesn't reach its corners and an
    // earlier one may still be there.
    Fill(dc, rect, m_clrWindowBack);
    if (focused || selected) {
        rect.DeflateRect(1, 0);
        // A selected item without the focus gets the stronger colour, except in Black, where both
        // look the same.
        const COLORREF fill = focused || GetScheme() == Black ? m_clrHighlight : m_clrHighlightDn;
        RoundBox(dc, rect, GetCorner(list) - Scale(3, list), fill, None);
    }
    return SystemInfo().m_clrBarText;
}

// A bar at the item's beginning, inside of its border.
void CZynVisualManager2022::DrawSelectionMarker(CDC* dc, CRect rect, CWnd* window)
{
    // Before scaling, a rectangle that starts at 10 gets its bar from 12 to 15, with 3 pixels free
    // above and below.
    rect.DeflateRect(Scale(2, window), Scale(3, window));
    rect.right = rect.left + Scale(3, window);
    Fill(dc, rect, IsDisabled(window) ? m_clrTextDisabled : m_clrAccentText);
}

BOOL CZynVisualManager2022::DrawToolBoxItemHighlight(CDC* dc, CRect rect, CZynToolBox* toolbox, CZynToolbarButton* item)
{
    if (IsLowColor())
        return Base::DrawToolBoxItemHighlight(dc, rect, toolbox, item);
    const CZynSystemInfo& info = SystemInfo();
    const bool checked = item->IsChecked(), hot = item->m_bHighlighted;
    // TRUE without any drawing: the item is meant to look plain, and the caller shouldn't add a
    // highlight of its own.
    if (!checked && !hot)
        return TRUE;
    // Only a checked item has a border, which is darker while it is hot; a merely hot one is a
    // plain fill.
    RoundBox(dc, rect, GetCorner(item->m_pWndParent), checked ? m_clrHighlightChecked : m_clrHighlight,
             !checked ? None
             : hot    ? info.m_clrBarDkShadow
                      : info.m_clrBarShadow);
    // Has to follow the fill, which would cover it.
    if (checked)
        DrawSelectionMarker(dc, rect, item->m_pWndParent);
    return TRUE;
}

COLORREF CZynVisualManager2022::DrawTaskGroupCaptionBackground(CDC* dc, CRect rect, CZynTaskGroup* group, BOOL hot,
                                                               BOOL pressed, BOOL canCollapse)
{
    // The round highlight is a sign that the caption can be clicked, so a group that can't
    // collapse doesn't get one.
    if (IsLowColor() || !canCollapse || (!hot && !pressed))
        return Base::DrawTaskGroupCaptionBackground(dc, rect, group, hot, pressed, canCollapse);
    const COLORREF fill = pressed ? m_clrHighlightChecked : m_clrHighlight;
    RoundBox(dc, rect, Scale(7), fill, None);
    // The caller writes the caption in this colour, so it is worked out from the fill beneath.
    return Painter::ContrastingGray(fill);
}

void CZynVisualManager2022::DrawPropertySheetNavBackground(CDC* dc, CZynPropertySheet* sheet, CRect rect)
{
    if (IsLowColor() || GetScheme() != DarkGray)
        Base::DrawPropertySheetNavBackground(dc, sheet, rect);
    else
        Fill(dc, rect, Painter::LighterColor(m_clrCaptionBar, 0.2));
}

void CZynVisualManager2022::GetEditPromptAndLinkColors(COLORREF& prompt, COLORREF& link)
{
    // The base class sets both colours first; below, only the link's is replaced, and the prompt
    // keeps its value.
    Base::GetEditPromptAndLinkColors(prompt, link);
    if (!IsLowColor() && GetScheme() == Black)
        link = SystemInfo().m_clrBarText;
}

BOOL CZynVisualManager2022::GetToolTipParams(CZynToolTipParams& params, int kind)
{
    // The base class fills in params first, so fields that aren't set below keep its values.
    if (!Base::GetToolTipParams(params, kind))
        return FALSE;
    if (!IsLowColor() && GetScheme() == DarkGray) {
        params.m_clrFill = RGB(240, 240, 240);
        // No second colour, so the tip has a flat ground.
        params.m_clrFillGradient = None;
        params.m_clrText = RGB(38, 38, 38);
        params.m_clrBorder = RGB(100, 100, 100);
    }
    return TRUE;
}

// A card, whatever is marked on it.
COLORREF CZynVisualManager2022::DrawMarkerStrip(CDC* dc, CWnd* window, CRect rect)
{
    if (IsLowColor())
        return Base::DrawMarkerStrip(dc, window, rect);
    const COLORREF fill = GetScheme() == Black      ? RGB(66, 66, 66)
                          : GetScheme() == DarkGray ? RGB(220, 220, 220)
                                                    : RGB(254, 254, 254);
    RoundBox(dc, rect, Scale(7, window), fill, m_clrBarBorderBlue);
    // The strip has fixed shades, so its text colour is taken from the shade and not from the
    // scheme.
    return Painter::ContrastingGray(fill);
}

void CZynVisualManager2022::FillEditorOutlineArea(CDC* dc, CZynEditCtrl* editor, CRect rect)
{
    if (IsLowColor() || GetScheme() != Black)
        Base::FillEditorOutlineArea(dc, editor, rect);
    else
        dc->FillRect(rect, &SystemInfo().m_brBarFace);
}

// Shortcut bar, caption bar, calculator

void CZynVisualManager2022::DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                        COLORREF& text)
{
    // The base class paints with m_clrControlFace, which is swapped for the bar's face during the
    // call and put back afterwards. With few colours the member is set to its own value, so
    // nothing changes.
    CZynValueScope<COLORREF> ground(m_clrControlFace, IsLowColor() ? m_clrControlFace : SystemInfo().m_clrBarFace);
    Base::DrawShortcutBarScrollButton(dc, rect, highlighted, pressed, text);
}

COLORREF CZynVisualManager2022::DrawCaptionBarMessageButton(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed,
                                                            BOOL hot, BOOL disabled, BOOL dropDown, BOOL spare)
{
    if (IsLowColor() || !bar->IsMessageBarMode())
        return Base::DrawCaptionBarMessageButton(dc, bar, rect, pressed, hot, disabled, dropDown, spare);
    // Nothing is painted for a disabled button; the caller just gets the colour for its text.
    if (disabled)
        return m_clrTextDisabled;
    const COLORREF fill = pressed ? m_clrHighlightDn : hot ? m_clrHighlight : m_clrMenuBack;
    RoundBox(dc, rect, GetCorner(bar), fill, None);
    return Painter::ContrastingGray(fill);
}

void CZynVisualManager2022::DrawCaptionBarMessageButtonBorder(CDC* dc, CZynCaptionBar* bar, CRect rect, BOOL pressed,
                                                              BOOL hot, BOOL disabled, BOOL dropDown, BOOL spare)
{
    // Makes the same test as DrawCaptionBarMessageButton and uses the same corner, so the outline
    // follows the edge of that fill.
    if (IsLowColor() || !bar->IsMessageBarMode())
        Base::DrawCaptionBarMessageButtonBorder(dc, bar, rect, pressed, hot, disabled, dropDown, spare);
    else
        RoundBox(dc, rect, GetCorner(bar), None, SystemInfo().m_clrBarDkShadow);
}

BOOL CZynVisualManager2022::DrawCalculatorDisplay(CDC* dc, CRect rect, const CString& text, BOOL hasMemory)
{
    if (IsLowColor())
        return Base::DrawCalculatorDisplay(dc, rect, text, hasMemory);
    // Paints the ground alone; the number itself isn't written here.
    RoundBox(dc, rect, Scale(9), m_clrHighlight, SystemInfo().m_clrBarShadow);
    return TRUE;
}

BOOL CZynVisualManager2022::DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state, int command)
{
    if (IsLowColor())
        return Base::DrawCalculatorButton(dc, rect, button, state, command);
    const bool equals = command == CZynCalculator::Equals;
    // The equals key is highlighted even at rest, so it stands out from the other keys.
    const COLORREF fill = state == 1             ? m_clrHighlightDn
                          : state == 2 || equals ? m_clrHighlight
                                                 : SystemInfo().m_clrBarFace;
    // As its fill is the same at rest and in state 2, the equals key needs the accent border to
    // show the difference.
    RoundBox(dc, rect, Scale(9), fill, state != 0 && equals ? m_clrAccentText : None);
    return TRUE;
}
