// Tabs, buttons and boxes. Boxes lie flat on their bar: only what the user touches has a frame.

#include "bars/ZynBaseControlBar.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/docking/ZynAutoHideButton.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynButton.h"
#include "controls/ZynCalculator.h"
#include "core/WorkingFocus.h"
#include "menus/ZynBaseTabWnd.h"
#include "theme/ControlColors.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManagerVS2022.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

// Shared by DrawScrollBarTrack and GetVisualContainerBackColor, so both change together.
constexpr COLORREF BlueGround = RGB(232, 232, 236); // of scroll bars and containers

}

// A dark scheme with few colours counts as not dark. Callers then take the base's path, which
// spares them a low-colour test of their own.
bool CZynVisualManagerVS2022::IsDark() const
{
    return m_nColorScheme == Dark && !IsLowColor();
}

// Panes and tabs

void CZynVisualManagerVS2022::DrawMiniFrameBorder(CDC* dc, CZynMiniFrameWnd* frame, CRect rect, CRect border)
{
    if (!IsDark()) {
        Base::DrawMiniFrameBorder(dc, frame, rect, border);
        return;
    }
    // The border area is filled first, because the frame below is drawn on the same rectangle and
    // has to end up on top.
    FrameBorder(dc, rect, border, &SystemInfo().m_brBarFace, &SystemInfo().m_brBarFace);
    // False for a null frame and for a floating toolbar. The test also keeps IsWorkedIn from being
    // called with a null frame, and a toolbar keeps the shadow colour even while it is being
    // worked in.
    const bool pane = frame && !IsOfClass(frame->GetFirstBar(), "CZynBaseToolBar");
    Frame(dc, rect, pane && IsWorkedIn(frame) ? m_clrAccentColor : SystemInfo().m_clrBarShadow);
}

COLORREF CZynVisualManagerVS2022::GetAutoHideButtonTextColor(CZynAutoHideButton* button)
{
    if (!IsDark())
        return Base::GetAutoHideButtonTextColor(button);
    // A null button counts as not highlighted and gets the inactive text colour.
    return button && button->IsHighlighted() ? m_clrFlatCaptionTextActive : m_clrFlatCaptionTextInactive;
}

COLORREF CZynVisualManagerVS2022::GetTabTextColor(CZynBaseTabWnd* tabs, BOOL active, BOOL focused, int index)
{
    if (!IsDark())
        return Base::GetTabTextColor(tabs, active, focused, index);
    // Either flag is enough: a tab that is focused but not active still gets the active text
    // colour.
    return active || focused ? m_clrFlatCaptionTextActive : m_clrFlatCaptionTextInactive;
}

COLORREF CZynVisualManagerVS2022::GetInactiveTabBackColor(CZynBaseTabWnd* tabs, int)
{
    // None means that there is no colour of its own for inactive tabs. What passes this test is
    // blue or dark in many colours, which the last line tells apart. The first two tests come
    // before the use of tabs, which must not be null when they fail.
    if (IsLowColor() || m_nColorScheme == Light || tabs->UsesDialogColors())
        return None;
    return IsBlue() ? m_clrPaneCaption : SystemInfo().m_clrBarLight;
}

BOOL CZynVisualManagerVS2022::UseTabOwnColor(CZynBaseTabWnd* tabs, int index)
{
    // In the dark scheme, standard tabs of an MDI group use their own colour without asking the
    // base. Other tabs, dark ones included, leave the answer to it.
    return (IsDark() && tabs->IsStandardStyle() && tabs->IsMDITabGroup()) || Base::UseTabOwnColor(tabs, index);
}

int CZynVisualManagerVS2022::GetSmartDockingStyle()
{
    constexpr int OnDark = 6;
    return IsDark() ? OnDark : Base::GetSmartDockingStyle();
}

// Buttons

COLORREF CZynVisualManagerVS2022::DrawCustomizeSelectionFrame(CDC* dc, CRect rect, BOOL selected)
{
    // An item that isn't selected stays with the base even in the dark scheme; the box below is
    // for the selected one.
    if (!IsDark() || !selected)
        return Base::DrawCustomizeSelectionFrame(dc, rect, selected);
    Box(dc, rect, m_clrHighlightDn, m_clrHighlightBorder);
    return SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2022::DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    const bool inMenu = IsOfClass(button->m_pWndParent, "CZynPopupMenuBar");
    // A button that is dropped down outside a menu is left to the base. Inside a menu it goes on
    // to the frame below, so inMenu has to be known before this test.
    if (IsLowColor() || IsOfClass(button, "CZynOutlookButton") || (!inMenu && button->IsDroppedDown())) {
        Base::DrawButtonBorder(dc, button, rect, state);
        return;
    }
    // In a menu the state and the check mark play no part; what counts is whether the button is
    // disabled. Elsewhere hot goes before checked: a checked button under the mouse gets
    // m_clrHighlightBorder, and m_clrMenuBorder once the mouse has left. A button that is neither
    // gets None.
    const COLORREF color = inMenu ? (button->IsDisabled() ? SystemInfo().m_clrBarShadow : m_clrFocusBorder)
                           : state == CZynToolbarButton::Hot ? m_clrHighlightBorder
                           : button->IsChecked()             ? m_clrMenuBorder
                                                             : None;
    DrawScaledFrameRect(dc, rect, color, None, button->m_pWndParent, 0);
}

BOOL CZynVisualManagerVS2022::DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text)
{
    if (!IsDark())
        return Base::DrawButtonBackground(dc, rect, button, text);
    // Hot and pressed both require an enabled button, so a disabled one falls through the tests
    // below and keeps the plain fill and border.
    const bool enabled = !IsDisabled(button), hot = enabled && button->hot, pressed = enabled && button->IsPressed();
    COLORREF fill = m_clrEditBack, border = m_clrScrollThumb;
    text = enabled ? SystemInfo().m_clrBarText : m_clrTextDisabled;
    // The first match decides the fill: pressed, then checked, then hot. A checked button that is
    // held down therefore shows m_clrHighlightDn, and its text changes to m_clrHighlightText to
    // suit that fill.
    if (pressed) {
        fill = m_clrHighlightDn;
        text = m_clrHighlightText;
    } else if (enabled && button->IsChecked()) {
        fill = m_clrHighlightChecked;
        border = m_clrAccentColor;
    } else if (hot) {
        fill = m_clrScrollThumb;
    }
    // The border is settled apart from the fill and may replace the one chosen above. Example: a
    // checked button under the mouse that is neither the default nor worked in keeps the fill
    // m_clrHighlightChecked, but its accent border gives way to m_clrFocusBorder. As the default
    // button it would have the accent border.
    if (enabled && (button->IsDefaultButton(TRUE) || IsWorkedIn(button)))
        border = m_clrAccentColor;
    else if (hot || pressed)
        border = m_clrFocusBorder;
    Box(dc, rect, fill, border);
    return TRUE;
}

BOOL CZynVisualManagerVS2022::DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state,
                                                   int command)
{
    if (IsLowColor())
        return Base::DrawCalculatorButton(dc, rect, button, state, command);
    const bool equals = command == CZynCalculator::Equals;
    // The light scheme derives the colour for state 1 from its highlight, darkened by 0.1; the
    // others have m_clrHighlightDn for it.
    const COLORREF pressed = m_nColorScheme == Light ? Painter::DarkerColor(m_clrHighlight, 0.1) : m_clrHighlightDn;
    // State 1 is tested first, so the equals button still reacts to it. Otherwise that button
    // wears m_clrHighlight all the time, and state 2 changes nothing on it, while another button
    // goes from m_clrBarFace to m_clrHighlight. The equals button is also the one with a border.
    Box(dc, rect,
        state == 1             ? pressed
        : state == 2 || equals ? m_clrHighlight
                               : SystemInfo().m_clrBarFace,
        equals ? m_clrAccentText : None);
    return TRUE;
}

// Edit and combo boxes on bars

COLORREF CZynVisualManagerVS2022::GetBoxFill(BOOL disabled, BOOL marked) const
{
    // Disabled goes before marked, so callers may pass hot or dropped flags for a disabled box
    // without checking them first.
    return disabled ? m_clrEditDisabledBack : marked ? m_clrComboButtonFace : m_clrEditBack;
}

// Fills without a frame; the outline of a combo box comes from DrawComboBorder.
void CZynVisualManagerVS2022::DrawEditBoxFrame(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                               CZynToolbarComboBoxButton* button)
{
    if (IsLowColor())
        Base::DrawEditBoxFrame(dc, rect, disabled, dropped, hot, button);
    else
        Box(dc, rect, GetBoxFill(disabled, dropped || hot), None);
}

void CZynVisualManagerVS2022::DrawComboBorder(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                              CZynToolbarComboBoxButton* button)
{
    if (IsLowColor()) {
        Base::DrawComboBorder(dc, rect, disabled, dropped, hot, button);
        return;
    }
    // Under the mouse the dark scheme changes just the fill, while the others change the frame
    // too. Example: an enabled box that is hot but not dropped gets m_clrHighlightBorder in the
    // light scheme and m_clrMenuBorder in the dark one. Once dropped it has the highlight border
    // in both, unless it is disabled.
    const bool framed = dropped || (hot && m_nColorScheme != Dark);
    Box(dc, rect, GetBoxFill(disabled, dropped || hot), framed && !disabled ? m_clrHighlightBorder : m_clrMenuBorder);
}

// Passes None as the fill, so this draws a border and leaves the background to others. A disabled
// box keeps the shadow colour even when it is hot.
void CZynVisualManagerVS2022::DrawToolbarEditBorder(CDC* dc, CRect rect, BOOL disabled, BOOL hot,
                                                    CZynToolbarEditBoxButton* button)
{
    if (IsLowColor())
        Base::DrawToolbarEditBorder(dc, rect, disabled, hot, button);
    else
        Box(dc, rect, None, disabled ? SystemInfo().m_clrBarShadow : hot ? m_clrHighlightBorder : m_clrControlBorder);
}

void CZynVisualManagerVS2022::DrawComboDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL dropped, BOOL hot,
                                                  CZynToolbarComboBoxButton* button)
{
    if (IsLowColor()) {
        Base::DrawComboDropButton(dc, rect, disabled, dropped, hot, button);
        return;
    }
    // A dropped button is darker than the box around it, so dropped isn't passed to GetBoxFill as
    // a mark. For a disabled button the drop is ignored and GetBoxFill returns
    // m_clrEditDisabledBack.
    const COLORREF fill = dropped && !disabled ? m_clrHighlightDn : GetBoxFill(disabled, hot);
    Box(dc, rect, fill, None);
    // Parts the button from the text, and has to follow the fill that would cover it. The line
    // reaches past the rectangle at both ends: with top 4 and bottom 20 it is given 3 and 21.
    if (!disabled && (dropped || hot) && m_nColorScheme != Dark)
        Line(dc, rect.left, rect.top - 1, rect.left, rect.bottom + 1, m_clrHighlightBorder);
    // The arrow is chosen to suit the fill, so a new fill colour needs no change here. A disabled
    // button has a fixed light grey arrow instead.
    CZynGlyphImages::DrawCentered(dc, GetDropArrowGlyph(FALSE), rect,
                                  disabled ? int(CZynGlyphImages::LightGray) : VariantOn(fill));
}

// Boxes and lists on dialogs

COLORREF CZynVisualManagerVS2022::DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused,
                                                       BOOL selected)
{
    if (IsLowColor() || IsBlue())
        return Base::DrawDropDownListItem(dc, list, item, rect, focused, selected);
    // Focus and selection look alike, and the text colour returned below is the same for both and
    // for plain items.
    Fill(dc, rect, focused || selected ? m_clrMenuItemHighlight : m_clrEditBack);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2022::GetComboBorderColor(CWnd* combo, BOOL hot)
{
    if (IsLowColor())
        return Base::GetComboBorderColor(combo, hot);
    // The order is the rule, since several of these can hold at once: a box that is hot and worked
    // in takes m_clrEditBack, and shows the highlight border after the mouse has left.
    return hot                 ? m_clrEditBack
           : IsDisabled(combo) ? m_clrEditDisabledBack
           : IsWorkedIn(combo) ? m_clrHighlightBorder
           : IsDark()          ? m_clrMenuBorder
                               : SystemInfo().m_clrBarShadow;
}

COLORREF CZynVisualManagerVS2022::GetComboInnerBorderColor(CWnd* combo)
{
    // The inner border has the colour of the box's own fill, so it doesn't stand out from it. Hot
    // and dropped aren't known here, so the box counts as unmarked.
    return IsLowColor() ? Base::GetComboInnerBorderColor(combo) : GetBoxFill(IsDisabled(combo), FALSE);
}

HBRUSH CZynVisualManagerVS2022::GetEditBackBrush(CWnd* edit)
{
    // A null edit, or one without a window yet, counts as writable. These tests come first so that
    // the window is asked for its state and style when there is one. Read-only and disabled boxes
    // get the base's brush in the dark scheme too.
    const bool writable =
        !edit || !edit->GetSafeHwnd() || (edit->IsWindowEnabled() && !(edit->GetStyle() & ES_READONLY));
    return IsDark() && writable ? Handle(m_brEditBack) : Base::GetEditBackBrush(edit);
}

void CZynVisualManagerVS2022::GetControlBorderColors(CWnd* window, COLORREF& outer, COLORREF& second, COLORREF& inner)
{
    // The base fills the three colours first, so they have values when the low-colour case returns
    // early.
    Base::GetControlBorderColors(window, outer, second, inner);
    if (IsLowColor())
        return;
    inner = IsDark() ? m_clrEditBack : m_clrWindowBack;
    // Outer and second get one colour and so read as a single border. Disabled goes before worked
    // in.
    outer = second = IsDisabled(window)   ? m_clrTextDisabled
                     : IsWorkedIn(window) ? m_clrHighlightBorder
                                          : m_clrMenuBorder;
}

void CZynVisualManagerVS2022::GetEditPromptAndLinkColors(COLORREF& prompt, COLORREF& link)
{
    // Both results are set by the base before the dark scheme replaces them; the other schemes
    // keep what it chose.
    Base::GetEditPromptAndLinkColors(prompt, link);
    if (!IsDark())
        return;
    prompt = m_clrFlatCaptionTextInactive;
    link = m_clrFlatCaptionTextActive;
}

COLORREF CZynVisualManagerVS2022::DrawListBoxCaption(CDC* dc, CWnd* list, CRect rect)
{
    if (IsLowColor() || m_nColorScheme == Light)
        return Base::DrawListBoxCaption(dc, list, rect);
    // The light scheme has left by now, so this is a choice between blue and dark.
    Fill(dc, rect, IsBlue() ? SystemInfo().m_clrBarFace : SystemInfo().m_clrBarShadow);
    return SystemInfo().m_clrBarText;
}

// Scroll bars, switches, containers

void CZynVisualManagerVS2022::DrawScrollBarTrack(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot,
                                                 BOOL pressed, BOOL lower, BOOL disabled)
{
    // In many colours the track is flat: hot, pressed, lower and disabled matter to the base's
    // drawing alone.
    if (IsLowColor())
        Base::DrawScrollBarTrack(dc, bar, rect, horizontal, hot, pressed, lower, disabled);
    else
        Box(dc, rect, IsBlue() ? BlueGround : SystemInfo().m_clrBarLight, None);
}

void CZynVisualManagerVS2022::GetSwitchColors(CZynSwitchColors& colors, CWnd* control)
{
    // The base has to run first, because just three brushes are replaced below and the rest of the
    // record keeps its values. The controlLook flag is read after that call and leaves the base's
    // brushes as they are.
    Base::GetSwitchColors(colors, control);
    if (!IsDark() || colors.controlLook)
        return;
    colors.brushes[CZynSwitchColors::Fill] = Solid(m_clrWindowBack);
    colors.brushes[CZynSwitchColors::TrackOutline] = Solid(SystemInfo().m_clrBarShadow);
    colors.brushes[CZynSwitchColors::Thumb] = Solid(SystemInfo().m_clrBarHilite);
}

COLORREF CZynVisualManagerVS2022::GetVisualContainerBackColor(void* owner)
{
    return !IsLowColor() && IsBlue() ? BlueGround : Base::GetVisualContainerBackColor(owner);
}

// --- Images of checked menu items

void CZynVisualManagerVS2022::DrawCheckedImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (!IsDark())
        Base::DrawCheckedImageFrame(dc, button, rect, state);
    else if (button->GetImage() >= 0)
        Fill(dc, rect, button->IsChecked() ? m_clrMenuBorder : SystemInfo().m_clrBarShadow);
}

// Follows the same rule as DrawCheckedImageFrame: in the dark scheme there is no frame where there
// is no image.
void CZynVisualManagerVS2022::DrawMenuImageBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state)
{
    if (!IsDark())
        Base::DrawMenuImageBorder(dc, button, rect, state);
    else if (button->GetImage() >= 0)
        Frame(dc, rect, button->IsDisabled() ? SystemInfo().m_clrBarShadow : m_clrFocusBorder);
}
