// Controls and lists of the flat look.

#include "controls/ZynButton.h"
#include "controls/ZynCalendarColors.h"
#include "controls/ZynListBox.h"
#include "controls/ZynProgressCtrl.h"
#include "controls/ZynSpinButtonCtrl.h"
#include "controls/ZynTabCtrl.h"
#include "core/WorkingFocus.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManagerVS2012.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

// The square in the middle, or an empty rectangle where there is no room for one.
CRect BoxIn(CRect rect)
{
    // Gives up one pixel on each side, then centres the largest square that fits. A rectangle of
    // 21 by 15 at the origin shrinks to 19 by 13, so the side is 13 and the left edge moves by a
    // further (19 - 13) / 2 = 3, which puts the square at 4, 1.
    rect.DeflateRect(1, 1);
    const int side = std::min(rect.Width(), rect.Height());
    if (side <= 0)
        return CRect(0, 0, 0, 0);
    return CRect(CPoint(rect.left + (rect.Width() - side) / 2, rect.top + (rect.Height() - side) / 2),
                 CSize(side, side));
}

}

COLORREF CZynVisualManagerVS2012::GetControlBorderColor(CWnd*)
{
    // The same colour is returned for every window, and IsLowColor() isn't asked here as it is in
    // most of the neighbouring methods.
    return SystemInfo().m_clrBarDkShadow;
}

// Check boxes and radio buttons

CSize CZynVisualManagerVS2012::GetCheckBoxSize()
{
    if (IsLowColor())
        return Base::GetCheckBoxSize();
    // The method is given no window, so the 13 units are scaled for the one that CZynCommonTools
    // holds as its DPI context.
    const int side = Scale(13, CZynCommonTools::GetDpiContextWnd());
    return CSize(side, side);
}

int CZynVisualManagerVS2012::DrawThemedCheckBox(CDC* dc, CRect rect, BOOL hot, int state, BOOL enabled, BOOL pressed)
{
    if (IsLowColor())
        return Base::DrawThemedCheckBox(dc, rect, hot, state, enabled, pressed);
    const CRect box = BoxIn(rect);
    // A rectangle 2 pixels wide or high has nothing left after BoxIn trims it. The method then
    // paints nothing but still returns TRUE.
    if (box.IsRectEmpty())
        return TRUE;
    const CZynSystemInfo& info = SystemInfo();
    // A disabled box ignores the mouse, so it keeps the resting fill and border even if hot or
    // pressed is passed in.
    const bool touched = enabled && (hot || pressed);
    COLORREF fill = IsDarkTheme() ? info.m_clrBarFace : RGB(255, 255, 255);
    COLORREF border = enabled ? info.m_clrBarDkShadow : info.m_clrBarShadow;
    if (touched) {
        fill = pressed ? m_clrHighlightDn : m_clrHighlight;
        // Blue has a highlight border of its own. Elsewhere the accent's text variant is used on
        // dark themes and for light accents, and m_clrHighlightDn in the remaining case.
        border = IsBlue() ? m_clrHighlightBorder : IsDarkTheme() || m_bAccentLight ? m_clrAccentText : m_clrHighlightDn;
    }
    Box(dc, box, fill, border);
    // State 1 draws the check glyph and state 2 a filled square; any other value leaves the box
    // empty.
    if (state == 1) {
        // A disabled box always has the resting fill, so this picks the darker gray when a dark
        // theme's bar face is itself light. An enabled mark instead follows the final fill,
        // including that of a hot or pressed box.
        const bool isGray = IsDarkTheme() && !Painter::IsDarkColor(fill); // where light gray isn't seen
        const int disabled = isGray ? CZynGlyphImages::Gray : CZynGlyphImages::LightGray;
        CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::GetCheckGlyph(), box, enabled ? VariantOn(fill) : disabled,
                                      GetCheckMarkSize(box));
    } else if (state == 2) {
        CRect mark = box;
        // Takes a quarter off each side with integer division: a box of 13 loses 3 on each side,
        // which leaves a square of 7.
        mark.DeflateRect(box.Width() / 4, box.Height() / 4);
        Box(dc, mark, enabled ? info.m_clrBarText : info.m_clrBarShadow, None);
    }
    return TRUE;
}

int CZynVisualManagerVS2012::DrawThemedRadioButton(CDC* dc, CRect rect, BOOL hot, BOOL checked, BOOL enabled,
                                                   BOOL pressed)
{
    if (IsLowColor())
        return Base::DrawThemedRadioButton(dc, rect, hot, checked, enabled, pressed);
    const CRect box = BoxIn(rect);
    if (box.IsRectEmpty())
        return TRUE;
    const CZynSystemInfo& info = SystemInfo();
    COLORREF fill = IsDarkTheme() ? info.m_clrBarFace : RGB(255, 255, 255);
    // This colour also serves as the dot of a disabled button that is checked, further down. On
    // dark themes it is therefore adjusted to stay readable on the fill, and on light ones it is
    // made slightly darker than m_clrBarShadow.
    COLORREF border = enabled         ? info.m_clrBarDkShadow
                      : IsDarkTheme() ? ReadableColor(m_clrTextDisabled, fill, DisabledContrast)
                                      : Painter::DarkerColor(info.m_clrBarShadow, 0.1);
    if (enabled && (hot || pressed)) {
        fill = pressed ? m_clrHighlightDn : m_clrHighlight;
        border = IsBlue() ? m_clrHighlightBorder : IsDarkTheme() || m_bAccentLight ? m_clrAccentText : m_clrHighlightDn;
    }
    Painter painter(*dc);
    painter.DrawEllipse(box, fill, border);
    if (!checked)
        return TRUE;
    CRect dot = box;
    // The box is square, so its width serves both directions. A side of 13 loses 4 at each edge,
    // which leaves a dot of 5.
    dot.DeflateRect(box.Width() / 3, box.Width() / 3);
    // The order matters: a pressed button is often hot as well, and its dot must contrast with the
    // pressed fill, not take the accent colour meant for the hover fill.
    painter.DrawEllipse(dot,
                        !enabled  ? border
                        : pressed ? Painter::ContrastingGray(fill)
                        : hot     ? m_clrAccentText
                                  : info.m_clrBarText,
                        None);
    return TRUE;
}

// Leads to the same drawing as DrawThemedRadioButton. The flags are all BOOL and come in a
// different order there, so the compiler won't notice if two of them are swapped.
void CZynVisualManagerVS2012::DrawRadioButton(CDC* dc, CRect rect, BOOL checked, BOOL hot, BOOL pressed, BOOL enabled)
{
    if (IsLowColor())
        Base::DrawRadioButton(dc, rect, checked, hot, pressed, enabled);
    else
        DrawThemedRadioButton(dc, rect, hot, checked, enabled, pressed);
}

// Progress

COLORREF CZynVisualManagerVS2012::GetProgressStateColor(int state)
{
    // Only state 1 takes the accent; every other state keeps the colour that Base gives it.
    if (IsLowColor() || state != 1)
        return Base::GetProgressStateColor(state);
    // The accent is replaced by its text variant where it would be hard to see: when it is light,
    // or when it is very dark in the Dark scheme.
    return m_bAccentLight || (m_bAccentVeryDark && m_nColorScheme == Dark) ? m_clrAccentText : m_clrAccentColor;
}

COLORREF CZynVisualManagerVS2012::GetProgressBarBackColor()
{
    const bool dark = m_nColorScheme == Dark;
    // Reads the state from m_nProgressState because no control is passed in. In states other than
    // 1 the track is a tint of the bar's own colour, so the two belong together; in state 1 it is
    // a neutral gray.
    if (m_nProgressState != 1) {
        const COLORREF color = GetProgressStateColor(m_nProgressState);
        return dark ? Painter::LighterColor(color, 0.5) : Painter::SetColorLightness(color, 0.7);
    }
    const COLORREF shadow = SystemInfo().m_clrBarShadow;
    return dark ? Painter::LighterColor(shadow, 0.2) : shadow;
}

int CZynVisualManagerVS2012::DrawThemedProgressBar(CDC* dc, CRect rect, CRect filled, BOOL infinite, BOOL vertical,
                                                   int position, int minimum, int maximum)
{
    if (IsLowColor())
        return Base::DrawThemedProgressBar(dc, rect, filled, infinite, vertical, position, minimum, maximum);
    // The track covers the whole rectangle first and the filled part goes on top. Only the
    // rectangles count here: infinite, vertical, position, minimum and maximum are merely handed
    // to Base when there are few colours.
    Box(dc, rect, GetProgressBarBackColor(), None);
    if (!filled.IsRectEmpty())
        Box(dc, filled, GetProgressStateColor(m_nProgressState), None);
    return TRUE;
}

void CZynVisualManagerVS2012::DrawProgressBarBack(CDC* dc, CZynProgressCtrl* progress, CRect rect, CRect filled)
{
    if (IsLowColor()) {
        Base::DrawProgressBarBack(dc, progress, rect, filled);
        return;
    }
    // Puts the control's state into m_nProgressState for the call below, since the themed drawing
    // reads that member and not the control. The scope object therefore has to stay alive until
    // the call is done. Without a control window the member is given its own value, which changes
    // nothing.
    CZynValueScope<int> state(m_nProgressState,
                              progress && progress->GetSafeHwnd() ? progress->GetState() : m_nProgressState);
    // The zeros are harmless because the flat path of DrawThemedProgressBar doesn't use these
    // arguments.
    DrawThemedProgressBar(dc, rect, filled, FALSE, FALSE, 0, 0, 0);
}

void CZynVisualManagerVS2012::DrawProgressBarChunk(CDC* dc, CZynProgressCtrl* progress, CRect chunk, BOOL vertical)
{
    // A control that has turned the theme off or has a marquee colour of its own is left to Base.
    // Unlike in DrawProgressBarBack, progress is used without a check and must not be null here.
    if (IsLowColor() || !progress->useTheme || progress->marqueeColor != None) {
        Base::DrawProgressBarChunk(dc, progress, chunk, vertical);
        return;
    }
    COLORREF color = GetProgressStateColor(progress->GetState());
    const double distance = GetProgressChunkDistance(progress, chunk);
    // A chunk at distance 0 has the full colour, and a greater distance mixes in the parent's
    // background. The cap keeps the share within range, so a distance of 1.5 counts as 1.0.
    if (distance > 0)
        color = Painter::InterpolateColor(color, progress->GetParentBackgroundColor(), std::min(distance, 1.0));
    Box(dc, chunk, color, None);
}

// Buttons and links

BOOL CZynVisualManagerVS2012::DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text)
{
    if (IsLowColor())
        return Base::DrawButtonBackground(dc, rect, button, text);
    const CZynSystemInfo& info = SystemInfo();
    const bool enabled = !IsDisabled(button), focused = IsWorkedIn(button);
    text = enabled ? info.m_clrBarText : m_clrTextDisabled;
    COLORREF fill = IsBlue() ? info.m_clrBarFace : m_clrWindowBack;
    COLORREF border = m_nColorScheme == Dark ? info.m_clrBarShadow : info.m_clrBarDkShadow;
    // Marks the default button by its border. This comes before the states below, so a checked
    // button at rest replaces the mark with its own border.
    if (enabled && button->GetSafeHwnd() && button->IsDefaultButton(TRUE))
        border = m_clrAccentText;
    // Pressed wins over everything else. The checked look applies only at rest: once the mouse or
    // the focus is on a checked button, it gets the hover fill and keeps the border chosen above.
    // A disabled button takes none of these branches.
    if (enabled && button->IsPressed()) {
        fill = m_clrHighlightDn;
        text = m_clrHighlightText;
    } else if (enabled && button->IsChecked() && !focused && !button->hot) {
        fill = m_clrHighlightChecked;
        border = m_clrAccentColor;
    } else if (enabled && (button->hot || focused)) {
        fill = m_clrHighlight;
    }
    Box(dc, rect, fill, border);
    return TRUE;
}

int CZynVisualManagerVS2012::GetGlyphStateForButton(CZynButton* button, BOOL checked, BOOL pushed, BOOL pressed,
                                                    BOOL focused)
{
    // Base also decides for blue, for a missing button and for one that isn't themed. The four
    // flags are only passed on to it; the code below asks the button itself.
    if (IsLowColor() || IsBlue() || !button || !button->IsThemed())
        return Base::GetGlyphStateForButton(button, checked, pushed, pressed, focused);
    const bool dark = m_nColorScheme == Dark;
    if (IsDisabled(button))
        return dark ? CZynGlyphImages::DarkGray : CZynGlyphImages::LightGray;
    // The glyph has to show on the pressed fill, so it is white unless the accent is light.
    if (button->IsPressed())
        return m_bAccentLight ? CZynGlyphImages::Own : CZynGlyphImages::White;
    return dark ? CZynGlyphImages::White : CZynGlyphImages::Base;
}

COLORREF CZynVisualManagerVS2012::GetLinkButtonColor(CWnd* button, BOOL visited, BOOL hot)
{
    if (IsLowColor())
        return Base::GetLinkButtonColor(button, visited, hot);
    if (IsDisabled(button))
        return m_clrTextDisabled;
    // Disabled has been dealt with, so a dead link never lights up under the mouse. Blue uses one
    // colour whether hot or not, and the visited flag matters only to Base.
    if (hot || IsBlue())
        return m_clrAccentText;
    if (IsDarkTheme())
        return Painter::LighterColor(m_clrAccentText, 0.25);
    // On a light ground the accent is used only if it is dark enough to read; otherwise its text
    // variant is darkened a little.
    return Painter::IsDarkColor(m_clrAccentColor) ? m_clrAccentColor : Painter::DarkerColor(m_clrAccentText, 0.1);
}

COLORREF CZynVisualManagerVS2012::GetUrlLinkColor(CWnd* button, BOOL visited)
{
    if (IsLowColor())
        return Base::GetUrlLinkColor(button, visited);
    return IsDisabled(button) ? m_clrTextDisabled : m_clrAccentText;
}

// Edits, spin buttons

HBRUSH CZynVisualManagerVS2012::GetEditBackBrush(CWnd* edit)
{
    if (IsLowColor())
        return Base::GetEditBackBrush(edit);
    // An edit that can be typed in has the window's ground, and so does a missing one. A disabled
    // or read-only edit takes the brush of its parent's dialog, so that it looks like part of the
    // surface around it.
    if (!edit || !edit->GetSafeHwnd() || (edit->IsWindowEnabled() && !(edit->GetStyle() & ES_READONLY)))
        return Handle(m_brWindowBack);
    return GetDialogBackBrush(edit->GetParent());
}

COLORREF CZynVisualManagerVS2012::GetEditTextColor(CWnd* edit)
{
    if (IsLowColor())
        return Base::GetEditTextColor(edit);
    if (!IsDisabled(edit))
        return SystemInfo().m_clrBarText;
    // Measures the gray against the brush that GetEditBackBrush returns for this same edit, so the
    // text stays readable if that brush changes.
    return ReadableColor(m_clrTextDisabled, BrushColor(GetEditBackBrush(edit)), DisabledContrast);
}

void CZynVisualManagerVS2012::GetEditPromptAndLinkColors(COLORREF& prompt, COLORREF& link)
{
    // Base sets both colours, and only the link is then replaced; the prompt stays as Base left
    // it.
    Base::GetEditPromptAndLinkColors(prompt, link);
    if (!IsLowColor())
        link = m_bAccentLight || m_nColorScheme == Dark ? m_clrAccentText : m_clrAccentActive;
}

void CZynVisualManagerVS2012::GetControlBorderColors(CWnd* window, COLORREF& outer, COLORREF& second, COLORREF& inner)
{
    if (IsLowColor()) {
        Base::GetControlBorderColors(window, outer, second, inner);
        return;
    }
    // The inner line has the colour of the field's ground and so disappears into it.
    inner = m_clrWindowBack;
    // A field is active, too, while its list or calendar has the focus.
    const bool isActive =
        IsWorkedIn(window) || (window && window->GetSafeHwnd() && AskPainted(window, ZYLM_IS_CONTROL_ACTIVE));
    // Disabled outranks active. The outer two lines get the same colour and so read as a single
    // border.
    outer = second = IsDisabled(window) ? m_clrTextDisabled : isActive ? m_clrFocusBorder : m_clrSeparator;
}

COLORREF CZynVisualManagerVS2012::GetViewBackColor(CWnd* window)
{
    return IsLowColor() ? Base::GetViewBackColor(window) : m_clrWindowBack;
}

// A spin button continues its edit.
HBRUSH CZynVisualManagerVS2012::GetSpinBackBrush(CWnd* spin)
{
    auto* upDown = DYNAMIC_DOWNCAST(CSpinButtonCtrl, spin);
    // DYNAMIC_DOWNCAST yields null for a null window or one of another class, so the buddy is
    // asked for only on a real spin control that has a window.
    CWnd* edit = upDown && upDown->GetSafeHwnd() ? upDown->GetBuddy() : nullptr;
    if (!edit || !edit->GetSafeHwnd())
        return Handle(m_brWindowBack);
    COLORREF text = 0, back = 0;
    // An edit on a toolbar gets its colours by another route, so its spin button has to follow it
    // there. The two colours are needed for the call, but only the brush is used.
    return IsOfClass(edit->GetParent(), "CZynBaseToolBar") ? GetEditCtlColors(edit, text, back)
                                                           : GetEditBackBrush(edit);
}

void CZynVisualManagerVS2012::DrawSpinButtonBackground(CDC* dc, CRect half, BOOL first, BOOL disabled, CWnd* window)
{
    // A CZynSpinButtonCtrl with a back colour of its own is left unpainted, so that colour isn't
    // covered. Any other window, including null, is filled to match the edit beside it.
    if (IsLowColor())
        Base::DrawSpinButtonBackground(dc, half, first, disabled, window);
    else if (auto* spin = DYNAMIC_DOWNCAST(CZynSpinButtonCtrl, window); !spin || spin->backColor == None)
        Box(dc, half, BrushColor(GetSpinBackBrush(window)), None);
}

int CZynVisualManagerVS2012::DrawSpinButtonHighlight(CDC* dc, CRect half, BOOL pressed, BOOL first, CWnd* window)
{
    if (IsLowColor())
        return Base::DrawSpinButtonHighlight(dc, half, pressed, first, window);
    const COLORREF fill = pressed ? m_clrHighlightDn : IsBlue() ? m_clrHighlight : m_clrAccentHot;
    Box(dc, half, fill, IsBlue() ? m_clrHighlightBorder : m_clrFocusBorder);
    // The result is the glyph variant that suits the fill just painted, so it has to be computed
    // from the same colour.
    return VariantOn(fill);
}

// Dates, tab controls, find marks

void CZynVisualManagerVS2012::GetCalendarColors(CWnd* calendar, CZynCalendarColors& colors)
{
    Base::GetCalendarColors(calendar, colors);
    if (IsLowColor())
        return;
    const CZynSystemInfo& info = SystemInfo();
    const bool disabled = IsDisabled(calendar);
    colors.clrText = disabled ? m_clrTextDisabled : info.m_clrBarText;
    colors.clrBackground = m_clrWindowBack;
    colors.clrInactiveText = m_clrTextDisabled;
    colors.clrSeparator = m_clrSeparator;
    // Leaving here keeps the caption, selection and today colours from Base. The text, ground and
    // separator above apply to blue as well.
    if (IsBlue()) // days are marked in its amber
        return;
    colors.clrCaption = info.m_clrBarFace;
    // Copies the text colour chosen above, so the caption of a disabled calendar is grayed too.
    colors.clrCaptionText = colors.clrText;
    colors.clrSelected = m_clrAccentHot;
    colors.clrSelectedText = Painter::ContrastingGray(m_clrAccentHot);
    colors.clrTodayBorder = m_clrAccentText;
}

void CZynVisualManagerVS2012::GetDateTimeListColors(CDC* dc, CRect rect, CZynDateTimeList* list, COLORREF& text,
                                                    COLORREF& link, COLORREF& hotLink)
{
    Base::GetDateTimeListColors(dc, rect, list, text, link, hotLink);
    if (!IsLowColor())
        link = hotLink = m_clrAccentText;
}

COLORREF CZynVisualManagerVS2012::DrawDateTimeListItem(CDC* dc, CRect rect, CZynDateTimeList* list, int state)
{
    constexpr int Selected = 1, Hot = 2;
    // Base draws the item in every case. Only the colour returned for the text is replaced, and
    // only for items that are neither selected nor hot, since the others need the colour that goes
    // with their highlight.
    const COLORREF text = Base::DrawDateTimeListItem(dc, rect, list, state);
    return IsLowColor() || IsBlue() || state == Selected || state == Hot ? text : m_clrAccentText;
}

void CZynVisualManagerVS2012::DrawDateTimeDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot, CWnd*)
{
    // Shares the combo box's drawing so that the two drop buttons look alike.
    DrawComboDropButton(dc, rect, disabled, pressed, hot, nullptr);
}

void CZynVisualManagerVS2012::DrawTabCtrlTab(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected,
                                             BOOL pressed, BOOL hot, BOOL separatorOnly)
{
    if (IsLowColor() || separatorOnly) {
        Base::DrawTabCtrlTab(dc, tabs, rect, index, selected, pressed, hot, separatorOnly);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    // Selected is tested first, so pressing the selected tab doesn't change its fill.
    // GetTabCtrlTextColor follows the same order, using the pressed text colour only for a tab
    // that isn't selected; the two must stay in step.
    const COLORREF fill = selected   ? m_clrHighlightChecked
                          : pressed  ? m_clrHighlightDn
                          : hot      ? m_clrHighlight
                          : IsBlue() ? info.m_clrBarFace
                                     : m_clrWindowBack;
    Box(dc, rect, fill,
        selected                 ? m_clrAccentColor
        : m_nColorScheme == Dark ? info.m_clrBarShadow
                                 : info.m_clrBarDkShadow);
}

COLORREF CZynVisualManagerVS2012::GetTabCtrlBackColor(CZynTabCtrl* tabs)
{
    if (IsLowColor() || IsBlue() || (tabs && tabs->m_bParentBackground))
        return Base::GetTabCtrlBackColor(tabs);
    return m_clrWindowBack;
}

COLORREF CZynVisualManagerVS2012::GetTabCtrlTextColor(CZynTabCtrl* tabs, BOOL hot, BOOL pressed, BOOL selected,
                                                      BOOL separator)
{
    if (IsLowColor() || (!hot && !pressed && !selected))
        return Base::GetTabCtrlTextColor(tabs, hot, pressed, selected, separator);
    return pressed && !selected ? m_clrHighlightText : m_clrAccentText;
}

COLORREF CZynVisualManagerVS2012::GetFindHighlightColor(BOOL background)
{
    if (IsLowColor() || IsBlue())
        return Base::GetFindHighlightColor(background);
    // Each scheme has a fixed pair of ground and text, and both are light grounds with dark text,
    // so the two colours of a pair should be changed together.
    if (m_nColorScheme == Dark)
        return background ? RGB(254, 252, 200) : RGB(30, 30, 30);
    return background ? RGB(208, 247, 255) : RGB(0, 37, 128);
}

// Scroll bars

BOOL CZynVisualManagerVS2012::DrawsOwnScrollBars()
{
    // With few colours this returns FALSE, and the track, thumb and arrow methods below then draw
    // nothing.
    return !IsLowColor();
}

void CZynVisualManagerVS2012::DrawScrollBarTrack(CDC* dc, CWnd*, CRect rect, BOOL, BOOL, BOOL, BOOL, BOOL)
{
    if (!IsLowColor())
        Box(dc, rect, m_nColorScheme == Dark ? m_clrHighlight : SystemInfo().m_clrBarFace, None);
}

void CZynVisualManagerVS2012::DrawScrollBarThumb(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot,
                                                 BOOL pressed, BOOL disabled)
{
    if (IsLowColor())
        return;
    // The thumb is narrower than the bar, so the track is painted first to cover what an earlier
    // thumb left at its sides.
    DrawScrollBarTrack(dc, bar, rect, horizontal, hot, pressed, FALSE, disabled);
    const int inset = Scale(4, bar);
    // Trims the two long sides only. With an unscaled inset of 4, a vertical bar 17 wide has a
    // thumb 9 wide, while its length stays as passed in.
    rect.DeflateRect(horizontal ? 0 : inset, horizontal ? inset : 0);
    Box(dc, rect, pressed ? m_clrScrollThumbPressed : hot ? m_clrScrollThumbHot : m_clrScrollThumb, None);
}

void CZynVisualManagerVS2012::DrawScrollBarArrow(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot,
                                                 BOOL pressed, BOOL first, BOOL disabled)
{
    if (IsLowColor())
        return;
    DrawScrollBarTrack(dc, bar, rect, horizontal, hot, pressed, first, disabled);
    const bool dark = m_nColorScheme == Dark;
    // The first arrow points up, or left on a horizontal bar; the other points down or right.
    int glyph = first ? CZynGlyphImages::LargeUp : CZynGlyphImages::LargeDown;
    if (horizontal)
        glyph = first ? CZynGlyphImages::LargeLeft : CZynGlyphImages::LargeRight;
    // Disabled outranks pressed, and pressed outranks hot, so an arrow held under the mouse shows
    // its pressed variant.
    CZynGlyphImages::DrawCentered(dc, glyph, rect,
                                  disabled  ? (dark ? CZynGlyphImages::DarkGray : CZynGlyphImages::LightGray)
                                  : pressed ? (dark ? CZynGlyphImages::White : CZynGlyphImages::Base)
                                  : hot     ? CZynGlyphImages::Own
                                            : CZynGlyphImages::Gray);
}

int CZynVisualManagerVS2012::DrawScrollBarSizeBox(CDC* dc, CRect rect, BOOL grip)
{
    if (IsLowColor())
        return Base::DrawScrollBarSizeBox(dc, rect, grip);
    DrawScrollBarTrack(dc, nullptr, rect, FALSE, FALSE, FALSE, FALSE, FALSE);
    return TRUE;
}

// Headers

COLORREF CZynVisualManagerVS2012::GetHeaderTextColor(CZynHeaderCtrl* header, BOOL pressed, BOOL hot)
{
    if (IsLowColor())
        return Base::GetHeaderTextColor(header, pressed, hot);
    return pressed ? m_clrHighlightText : SystemInfo().m_clrBarText;
}

void CZynVisualManagerVS2012::FillHeaderBackground(CZynHeaderCtrl* header, CDC* dc, CRect rect)
{
    if (IsLowColor())
        Base::FillHeaderBackground(header, dc, rect);
    else
        dc->FillRect(rect, &m_brDialogBack);
}

void CZynVisualManagerVS2012::DrawHeaderItemBorder(CZynHeaderCtrl* header, CDC* dc, CRect& rect, BOOL pressed, BOOL hot)
{
    if (IsLowColor()) {
        Base::DrawHeaderItemBorder(header, dc, rect, pressed, hot);
        return;
    }
    const COLORREF line = SystemInfo().m_clrBarShadow;
    // The fill covers the whole item, so the lines have to follow it. Each item draws only its
    // right and bottom edges, which leaves a single line between neighbours.
    dc->FillRect(rect, pressed ? &m_brHighlightDn : hot ? &m_brHighlight : &m_brDialogBack);
    Fill(dc, CRect(rect.right - 1, rect.top, rect.right, rect.bottom), line);
    Fill(dc, CRect(rect.left, rect.bottom - 1, rect.right, rect.bottom), line);
}

void CZynVisualManagerVS2012::DrawHeaderSortArrow(CZynHeaderCtrl* header, CDC* dc, CRect rect, BOOL ascending)
{
    // The method isn't told whether the item is hot or pressed, so the variant is chosen from the
    // colour found at the centre of the rectangle. The item's ground must therefore be painted
    // before the arrow.
    if (IsLowColor())
        Base::DrawHeaderSortArrow(header, dc, rect, ascending);
    else
        CZynGlyphImages::DrawCentered(dc, ascending ? CZynGlyphImages::LargeUp : CZynGlyphImages::LargeDown, rect,
                                      VariantOn(GroundColor(dc, rect.CenterPoint())));
}

// List boxes and combo boxes

COLORREF CZynVisualManagerVS2012::FillListBoxBackground(CDC* dc, CZynListBox* list, CRect rect)
{
    if (IsLowColor())
        return Base::FillListBoxBackground(dc, list, rect);
    dc->FillRect(rect, &m_brWindowBack);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::GetListBoxBackColor(CZynListBox* list)
{
    return IsLowColor() ? Base::GetListBoxBackColor(list) : m_clrWindowBack;
}

COLORREF CZynVisualManagerVS2012::DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect,
                                                           BOOL focused, BOOL selected)
{
    if (IsLowColor())
        return Base::DrawListBoxItemSelection(dc, list, item, rect, focused, selected);
    // A disabled item gets gray text and no fill, even when it is selected. Without a list, the
    // item counts as enabled.
    if (list && !list->IsItemEnabled(item))
        return m_clrTextDisabled;
    // Selection hides the focus highlight, which shows only on an item that is focused but not
    // selected.
    if (selected) {
        Fill(dc, rect, m_clrActiveGround);
        if (IsBlue())
            Frame(dc, rect, m_clrHighlightBorder);
        return m_clrActiveGroundText;
    }
    if (focused)
        dc->FillRect(rect, &m_brHighlight);
    return SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused,
                                                       BOOL selected)
{
    if (IsLowColor())
        return Base::DrawDropDownListItem(dc, list, item, rect, focused, selected);
    // The ground is painted for unselected items too, so the text of an item drawn earlier doesn't
    // show through.
    Fill(dc, rect, selected ? m_clrActiveGround : m_clrWindowBack);
    return selected ? m_clrActiveGroundText : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::GetComboBorderColor(CWnd* combo, BOOL hot)
{
    if (IsLowColor())
        return Base::GetComboBorderColor(combo, hot);
    // Under the mouse the border takes the same colour as the inner one from
    // GetComboInnerBorderColor, and this outranks the focus colour.
    return hot ? m_clrWindowBack : IsWorkedIn(combo) ? m_clrFocusBorder : m_clrSeparator;
}

COLORREF CZynVisualManagerVS2012::GetComboInnerBorderColor(CWnd* combo)
{
    return IsLowColor() ? Base::GetComboInnerBorderColor(combo) : m_clrWindowBack;
}

BOOL CZynVisualManagerVS2012::OwnerDrawsComboList(CWnd*)
{
    return !IsLowColor() && IsDarkTheme();
}

// List and tree controls; the theme is asked for selected items only

HBRUSH CZynVisualManagerVS2012::GetListCtrlBackBrush(CWnd* list)
{
    return IsLowColor() ? Base::GetListCtrlBackBrush(list) : Handle(m_brWindowBack);
}

COLORREF CZynVisualManagerVS2012::GetListCtrlTextColor(CWnd* list)
{
    if (IsLowColor())
        return Base::GetListCtrlTextColor(list);
    return IsDisabled(list) ? m_clrTextDisabled : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::GetListCtrlSortColumnColor(CWnd* list)
{
    if (IsLowColor())
        return Base::GetListCtrlSortColumnColor(list);
    return m_nColorScheme == Light ? Painter::DarkerColor(m_clrWindowBack, 0.05) : SystemInfo().m_clrBarLight;
}

// As only selected items are asked about, a focused value of zero means a selection in a list that
// doesn't have the focus, and it gets a neutral gray. With few colours the answer is None, not a
// call to Base.
COLORREF CZynVisualManagerVS2012::GetListCtrlItemBackColor(CWnd*, int focused, BOOL)
{
    const CZynSystemInfo& info = SystemInfo();
    if (IsLowColor())
        return None;
    return focused ? m_clrActiveGround : IsDarkTheme() ? info.m_clrBarLight : info.m_clrBarShadow;
}

// Chosen by the same test as the ground in GetListCtrlItemBackColor, so text and fill always come
// as a pair.
COLORREF CZynVisualManagerVS2012::GetListCtrlItemTextColor(CWnd*, int focused, BOOL)
{
    return IsLowColor() ? None : focused ? m_clrActiveGroundText : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::GetTreeCtrlItemBackColor(CWnd* tree, HANDLE selected, BOOL focused, BOOL disabled)
{
    if (IsLowColor())
        return None;
    // A tree passes in whether the item is selected. A selected one shares the list's colours, and
    // any other gets the window's ground.
    return selected ? GetListCtrlItemBackColor(tree, focused, disabled) : m_clrWindowBack;
}

COLORREF CZynVisualManagerVS2012::GetTreeCtrlItemTextColor(CWnd* tree, HANDLE selected, BOOL focused, BOOL disabled)
{
    if (IsLowColor())
        return None;
    // A selected item in a focused tree keeps the text made for its strong fill, even if disabled.
    // Without the focus, disabled decides and the text turns gray.
    return selected && focused ? GetListCtrlItemTextColor(tree, TRUE, disabled)
           : disabled          ? m_clrTextDisabled
                               : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManagerVS2012::GetListItemBackColor(CWnd* list, BOOL selected)
{
    if (IsLowColor() || IsBlue())
        return Base::GetListItemBackColor(list, selected);
    return selected ? m_clrAccentHot : m_clrWindowBack;
}

COLORREF CZynVisualManagerVS2012::GetListItemTextColor(CWnd* list, BOOL selected)
{
    if (IsLowColor())
        return Base::GetListItemTextColor(list, selected);
    if (!selected || IsBlue())
        return SystemInfo().m_clrBarText;
    // Goes with the m_clrAccentHot fill that GetListItemBackColor returns for a selected item.
    // Blue has left earlier, because its ground comes from Base.
    return GetTextOnStrong(m_clrAccentHot);
}

// Task panes

void CZynVisualManagerVS2012::FillTasksPaneBackground(CDC* dc, CRect rect)
{
    if (IsLowColor())
        Base::FillTasksPaneBackground(dc, rect);
    else
        dc->FillRect(rect, &m_brDialogBack);
}

void CZynVisualManagerVS2012::DrawTasksPaneScrollButton(CDC* dc, CRect rect, int offset, int glyph, BOOL hot)
{
    if (IsLowColor()) {
        Base::DrawTasksPaneScrollButton(dc, rect, offset, glyph, hot);
        return;
    }
    const COLORREF fill = hot ? m_clrHighlight : SystemInfo().m_clrBarFace;
    // First clears the button's area and the strip of offset pixels above it. With a top of 20 and
    // an offset of 4 the fill starts at 16, and the button is then drawn over it from 20 down.
    Fill(dc, CRect(rect.left, rect.top - offset, rect.right, rect.bottom), SystemInfo().m_clrBarFace);
    Box(dc, rect, fill, SystemInfo().m_clrBarShadow);
    CZynGlyphImages::DrawCentered(dc, glyph, rect, VariantOn(fill));
}
