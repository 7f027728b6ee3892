// Controls, lists, grids and the ribbon of the native look.

#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynButton.h"
#include "controls/ZynEdit.h"
#include "controls/ZynListBox.h"
#include "controls/ZynProgressCtrl.h"
#include "controls/ZynSliderCtrl.h"
#include "core/WindowNesting.h"
#include "core/ZynValueScope.h"
#include "gantt/ZynGanttTimeScale.h"
#include "menus/ZynTasksPane.h"
#include "ribbon/ZynRibbonPaletteIcon.h"
#include "ribbon/ZynRibbonPanelButtons.h"
#include "ribbon/ZynRibbonProgressBar.h"
#include "theme/ControlColors.h"
#include "theme/DrawTools.h"
#include "theme/ZynWinXPVisualManager.h"

using namespace theme;
using XP = CZynVisualManagerXP;
using Base = CZynVisualManager;

namespace
{

// The first four values match the states used for bars, but 5 means Default here, as push buttons
// have it. Toolbar parts read 5 as Checked, so DrawToolBoxItemHighlight declares its own names for
// those states.
enum { Normal = 1, Hot, Pressed, Disabled, Default };

int StateOf(BOOL disabled, BOOL pressed, BOOL hot)
{
    return disabled ? Disabled : pressed ? Pressed : hot ? Hot : Normal;
}

// As the drawing operations of buttons get it.
int StateOf(int state)
{
    // Translates the drawing state of a button into a theme state, and the two orders differ: 1
    // (pushed) becomes Pressed, 3, while 2 (lit) becomes Hot, 2. Other values, 0 among them, give
    // Normal. Disabled cannot come out of this overload.
    enum { Pushed = 1, Lit };
    return StateOf(FALSE, state == Pushed, state == Lit);
}

}

// --- Borders

void CZynWinXPVisualManager::DrawControlBorder(CDC* dc, CRect rect, CWnd* control, BOOL alphaDrawing)
{
    // The first four names are parts of the edit theme, numbered 6 to 9, one for each combination
    // of scroll bars. Focused is a state and shares the list for convenience; it has the same
    // number as Pressed.
    enum { Plain = 6, HorzScroll, VertScroll, BothScrolls, Focused = 3 };
    if (!IsThemed() || !control->GetSafeHwnd()) {
        Base::DrawControlBorder(dc, rect, control, alphaDrawing);
        return;
    }
    const COLORREF inner = SystemInfo().m_clrBarWindow;
    if (IsOfClass(control, "CZynEdit") || IsOfClass(control, "CZynIPAddressCtrl")) {
        // The downcast gives null for a control that is not a CZynEdit, so the helper has to
        // accept a null edit here.
        DrawEditBorderBackground(dc, DYNAMIC_DOWNCAST(CZynEdit, control), rect, alphaDrawing);
        const DWORD style = control->GetStyle();
        const int part = style & WS_HSCROLL   ? (style & WS_VSCROLL ? BothScrolls : HorzScroll)
                         : style & WS_VSCROLL ? VertScroll
                                              : Plain;
        const bool focused = HasFocusWithin(control->GetSafeHwnd());
        CRect inside = rect;
        inside.DeflateRect(2, 2);
        const SavedDC saved(dc);
        // Cuts the inside out of the clip so that the part paints a rim two pixels wide and leaves
        // the text alone. The saved context ends with this block, so the plain border below, used
        // when DrawPart fails, is not drawn under this clip.
        dc->ExcludeClipRect(inside);
        if (DrawPart(dc, GetHandlesForWindow(control)->m_hThemeEdit, part,
                     !control->IsWindowEnabled() ? int(Disabled)
                     : focused                   ? int(Focused)
                                                 : int(Normal),
                     rect))
            return;
    }
    Box(dc, rect, None, GetPartColor(m_hThemeComboBox, 5, 0, ThemeBorderColor, SystemInfo().m_clrBarShadow));
    // The outer line above comes in addition to these. A border width of 2 gives one outer line
    // and two inner ones, each a pixel further in, and a width of 0 gives the outer line alone.
    for (int lines = GetNcBorderWidth(control); lines > 0; lines--) {
        rect.DeflateRect(1, 1);
        Box(dc, rect, None, inner);
    }
}

void CZynWinXPVisualManager::DrawSpinButton(CDC* dc, CRect rect, BOOL horizontal, UINT flags, CWnd* window)
{
    enum { Up = 1, Down, UpHorz, DownHorz };
    constexpr int Shortest = 16;
    // The flags pack several things: the two lowest bits say which half is hot, 4 and 8 which half
    // is pressed, and 16 that the control is disabled.
    constexpr UINT IsDisabled = 16;
    const CWnd* buddy =
        window && window->GetSafeHwnd() ? CWnd::FromHandle(HWND(window->SendMessage(UDM_GETBUDDY))) : nullptr;
    const HTHEME theme = GetHandlesForWindow(window)->m_hThemeSpin;
    // Base keeps the spin buttons of a CZynEdit and those that are too small. The size is measured
    // along the axis on which the halves are split, and 16 itself still counts as too small.
    if (!IsThemed() || !theme || !window || IsOfClass(buddy, "CZynEdit") ||
        (horizontal ? rect.Width() : rect.Height()) <= Shortest) {
        Base::DrawSpinButton(dc, rect, horizontal, flags, window);
        return;
    }
    const bool disabled = (flags & IsDisabled) || !window->IsWindowEnabled();
    const CPoint middle = rect.CenterPoint();
    for (int i = 0; i < 2; i++) {
        CRect half = rect;
        if (horizontal)
            (i == 0 ? half.right : half.left) = middle.x;
        else
            (i == 0 ? half.bottom : half.top) = middle.y;
        // For flags of 5 the first half has 4 set and is Pressed, although it is hot as well, and
        // the second half is Normal. Hot compares the two low bits as a number, 1 or 2, so a value
        // of 3 lights neither half.
        const int state = StateOf(disabled, flags & (4u << i), (flags & 3) == UINT(i + 1));
        // The left half of a horizontal one counts down.
        DrawPart(dc, theme, horizontal ? (i == 0 ? DownHorz : UpHorz) : i == 0 ? Up : Down, state, half);
    }
}

HBRUSH CZynWinXPVisualManager::GetDialogButtonAreaBrush(CWnd* dialog, COLORREF& line)
{
    if (!IsThemed())
        return XP::GetDialogButtonAreaBrush(dialog, line);
    line = None;
    // The handle still belongs to the brush in SystemInfo, so the caller must not delete it. The
    // line colour is set to None along with it, as part of the answer.
    return HBRUSH(SystemInfo().m_brBarFace.GetSafeHandle());
}

HBRUSH CZynWinXPVisualManager::GetDialogBackBrush(CWnd* dialog)
{
    // Message boxes of both kinds get the window colour, and other dialogs keep the XP brush even
    // with themes on. As with the button area, the brush returned stays the property of
    // SystemInfo.
    const bool asks = IsOfClass(dialog, "CZynMessageBox") || IsOfClass(dialog, "CZynMessageLightBox");
    return asks && IsThemed() ? HBRUSH(SystemInfo().m_brWindow.GetSafeHandle()) : XP::GetDialogBackBrush(dialog);
}

int CZynWinXPVisualManager::DrawLightBoxCloseButton(CDC* dc, CWnd* dialog, CRect rect, BOOL hot, BOOL pressed)
{
    constexpr COLORREF red = RGB(232, 17, 35), pressedRed = RGB(241, 112, 122);
    if (!IsThemed())
        return XP::DrawLightBoxCloseButton(dc, dialog, rect, hot, pressed);
    // The red ground is painted under the mouse only, and pressed without hot changes nothing. The
    // glyph goes on afterwards: white on red, and otherwise in the variant that suits the bar
    // face.
    if (hot)
        Fill(dc, rect, pressed ? pressedRed : red);
    return CZynGlyphImages::DrawCentered(dc, GetCloseButtonGlyph(), rect,
                                         hot ? int(CZynGlyphImages::White) : VariantOn(SystemInfo().m_clrBarFace));
}

void CZynWinXPVisualManager::DrawEditorGutter(CDC* dc, CZynEditCtrl* editor, CRect rect)
{
    if (!IsThemed() || !DrawPart(dc, m_hThemeButton, 1, Hot, rect))
        Base::DrawEditorGutter(dc, editor, rect);
}

// --- Colours

COLORREF CZynWinXPVisualManager::GetSliderThumbFillColor(CZynSliderCtrl* slider, BOOL hot, BOOL pressed, BOOL disabled)
{
    // Keyboard focus lights the thumb as the mouse does. The window handle is tested before it is
    // compared with the focus, since both could be null and would then be equal.
    const bool lit = hot || pressed || (slider && slider->GetSafeHwnd() && ::GetFocus() == slider->GetSafeHwnd());
    if (!IsThemed() || disabled || !lit)
        return XP::GetSliderThumbFillColor(slider, hot, pressed, disabled);
    return pressed ? RGB(204, 204, 204) : RGB(23, 23, 23);
}

void CZynWinXPVisualManager::GetSwitchColors(CZynSwitchColors& colors, CWnd* control)
{
    using Colors = CZynSwitchColors;
    // XP has to run first, because it fills the colours and the controlLook flag is read right
    // after. Switches without that look keep the XP colours.
    XP::GetSwitchColors(colors, control);
    if (!colors.controlLook || !IsThemed())
        return;
    auto& brushes = colors.brushes;
    brushes[Colors::FillOn] = brushes[Colors::ThumbOnOutline] = brushes[Colors::OnOutline] =
        Solid(::GetSysColor(COLOR_HIGHLIGHT));
}

void CZynWinXPVisualManager::GetTilesColors(CZynTilesColors& colors)
{
    XP::GetTilesColors(colors);
    if (!IsThemed())
        return;
    // XP has filled the whole structure before this point, so the entries not named below keep its
    // colours.
    const CZynSystemInfo& info = SystemInfo();
    colors.back = Solid(GetPartColor(m_hThemeComboBox, 2, 0, ThemeFillColor, info.m_clrWindow));
    colors.captionButtonFrame = Solid(GetPartColor(m_hThemeComboBox, 4, 0, ThemeBorderColor, info.m_clrBarShadow));
    colors.hotBorder = CZynColor(m_clrHighlightBorder);
    colors.hotTile = Solid(m_clrHighlight);
    colors.tileText = CZynColor(GetPartColor(m_hThemeToolBar, 1, Normal, ThemeTextColor, info.m_clrBarText));
}

void CZynWinXPVisualManager::GetRibbonSliderButtonColors(CZynRibbonSlider*, BOOL hot, BOOL pressed, BOOL disabled,
                                                         COLORREF& frame, COLORREF& fill, COLORREF& glyph)
{
    const CZynSystemInfo& info = SystemInfo();
    frame = disabled ? info.m_clrBtnShadow : info.m_clrBtnDkShadow;
    // Pressed matters only together with hot, so a button held while the mouse is elsewhere looks
    // at rest. The pressed fill is dark, and the glyph turns to the highlight colour to stand out
    // from it. There is no theme test: these system colours serve in both cases.
    fill = !hot ? info.m_clrBtnFace : pressed ? info.m_clrBtnShadow : info.m_clrBtnHilite;
    glyph = disabled ? info.m_clrGrayText : hot && pressed ? info.m_clrBtnHilite : info.m_clrBtnText;
}

// --- Buttons, edits and progress

int CZynWinXPVisualManager::DrawCheckBox(CDC* dc, CRect rect, int state, BOOL hot, BOOL pressed, BOOL enabled)
{
    // The helper takes hot before state, and enabled before pressed, unlike this method; the
    // arguments are easy to swap by mistake. A result of 0 means that nothing was drawn, and Base
    // then takes over.
    const int drawn = IsThemed() ? DrawThemedCheckBox(dc, rect, hot, state, enabled, pressed) : 0;
    return drawn ? drawn : Base::DrawCheckBox(dc, rect, state, hot, pressed, enabled);
}

void CZynWinXPVisualManager::DrawRadioButton(CDC* dc, CRect rect, BOOL checked, BOOL hot, BOOL pressed, BOOL enabled)
{
    if (!IsThemed() || !DrawThemedRadioButton(dc, rect, hot, checked, enabled, pressed))
        Base::DrawRadioButton(dc, rect, checked, hot, pressed, enabled);
}

BOOL CZynWinXPVisualManager::DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text)
{
    if (!IsThemed())
        return Base::DrawButtonBackground(dc, rect, button, text);
    // The text colour is set before the face is drawn, so the caller has it whatever the helper
    // returns.
    text = SystemInfo().m_clrBtnText;
    return DrawThemedPushButton(dc, rect, button, FALSE);
}

void CZynWinXPVisualManager::DrawMenuButtonSplit(CDC* dc, CZynMenuButton* button, CRect rect)
{
    constexpr int Separator = 5;
    // The line is made a pixel longer at both ends. This comes before the choice, so Base gets the
    // longer rectangle too.
    rect.InflateRect(0, 1);
    if (!IsThemed() || !DrawPart(dc, m_hThemeToolBar, Separator, 0, rect))
        Base::DrawMenuButtonSplit(dc, button, rect);
}

BOOL CZynWinXPVisualManager::DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state,
                                                  int command)
{
    constexpr int Equals = 14;
    const int part = StateOf(state);
    if (!IsThemed())
        return XP::DrawCalculatorButton(dc, rect, button, state, command);
    // The equals key looks like the default button while at rest. Once it is pushed or lit it
    // shows that state like the other keys.
    return DrawPart(dc, m_hThemeButton, 1, part == Normal && command == Equals ? int(Default) : part, rect);
}

BOOL CZynWinXPVisualManager::DrawEditBrowseButton(CDC* dc, CRect rect, CZynEdit* edit, int state)
{
    if (!IsThemed())
        return XP::DrawEditBrowseButton(dc, rect, edit, state);
    rect.InflateRect(0, 1);
    // The window colour goes under the button first, so that places the part leaves open match the
    // edit box. Both cover the rectangle after it has grown by a pixel above and below.
    dc->FillRect(rect, &SystemInfo().m_brWindow);
    return DrawPart(dc, m_hThemeButton, 1, StateOf(state), rect);
}

void CZynWinXPVisualManager::DrawDateTimeDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot,
                                                    CWnd* control)
{
    // The part is tried from a width of 14 upwards; at 13 or less XP draws the button, and also
    // when DrawPart reports failure.
    constexpr int Narrow = 13;
    const HTHEME theme = GetHandlesForWindow(control)->m_hThemeComboBox;
    if (!IsThemed() || rect.Width() <= Narrow || !DrawPart(dc, theme, 1, StateOf(disabled, pressed, hot), rect))
        XP::DrawDateTimeDropButton(dc, rect, disabled, pressed, hot, control);
}

void CZynWinXPVisualManager::DrawProgressBarBack(CDC* dc, CZynProgressCtrl* progress, CRect rect, CRect filled)
{
    if (!IsThemed() || !progress) {
        Base::DrawProgressBarBack(dc, progress, rect, filled);
        return;
    }
    const int state = progress->GetSafeHwnd() ? int(progress->SendMessage(PBM_GETSTATE)) : m_nProgressState;
    // The state reaches DrawThemedProgressBar through this member and not as an argument, so the
    // scope must cover the call below. A control without a window keeps the value that the member
    // already holds.
    const CZynValueScope fill(m_nProgressState, state);
    int minimum = 0, maximum = 0;
    progress->GetRange(minimum, maximum);
    const BOOL vertical = (progress->GetStyle() & PBS_VERTICAL) != 0;
    if (!DrawThemedProgressBar(dc, rect, filled, (progress->GetStyle() & PBS_MARQUEE) != 0, vertical,
                               progress->GetPos(), minimum, maximum))
        Base::DrawProgressBarBack(dc, progress, rect, filled);
}

void CZynWinXPVisualManager::DrawRibbonProgressBar(CDC* dc, CZynRibbonProgressBar* progress, CRect rect, CRect filled,
                                                   BOOL infinite)
{
    // Shares DrawThemedProgressBar with the control above, but asks for no state: m_nProgressState
    // is used as it stands.
    if (!IsThemed() || !DrawThemedProgressBar(dc, rect, filled, infinite, progress->IsVertical(), progress->GetPos(),
                                              progress->GetMin(), progress->GetMax()))
        Base::DrawRibbonProgressBar(dc, progress, rect, filled, infinite);
}

// --- Lists and task panes

COLORREF CZynWinXPVisualManager::DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect,
                                                          BOOL focused, BOOL selected)
{
    if (!IsThemed())
        return XP::DrawListBoxItemSelection(dc, list, item, rect, focused, selected);
    // An item that is neither focused nor selected gets no ground from here, just its text colour.
    if (!focused && !selected)
        return SystemInfo().m_clrBarText;
    return DrawItemHighlight(dc, rect, list && !list->IsItemEnabled(item));
}

COLORREF CZynWinXPVisualManager::DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused,
                                                      BOOL selected)
{
    if (!IsThemed())
        return XP::DrawDropDownListItem(dc, list, item, rect, focused, selected);
    // The ground is painted for every item before the highlight, so what an earlier highlight left
    // in this rectangle is covered.
    dc->FillRect(rect, &SystemInfo().m_brWindow);
    return focused || selected ? DrawItemHighlight(dc, rect, FALSE) : SystemInfo().m_clrWindowText;
}

void CZynWinXPVisualManager::FillTasksPaneBackground(CDC* dc, CRect rect)
{
    if (IsThemed())
        dc->FillRect(rect, &SystemInfo().m_brBtnFace);
    else
        Base::FillTasksPaneBackground(dc, rect);
}

void CZynWinXPVisualManager::DrawTaskGroupCaption(CDC* dc, CZynTaskGroup* group, BOOL hot, BOOL selected,
                                                  BOOL canCollapse)
{
    CZynTasksPane* pane = group->m_pPane;
    if (!IsThemed() || pane->UsesFlatCaptions()) {
        XP::DrawTaskGroupCaption(dc, group, hot, selected, canCollapse);
        return;
    }
    // A group without a name gets no caption at all on this path: its icon and arrow are left out
    // as well.
    if (group->m_strName.IsEmpty())
        return;
    const CZynSystemInfo& info = SystemInfo();
    const int margin = Scale(4, pane);
    const bool isBar = group->m_bSpecial || pane->IsToolBoxStyle(); // else a line follows the text
    // A caption that cannot collapse does nothing on a click, so it does not light up under the
    // mouse either.
    const bool lit = hot && canCollapse;
    // The group's own colours go first, and None asks for the default of the same state. A
    // selected bar overrides both further down, so that the text suits the highlight.
    COLORREF text = lit ? group->m_clrTextHot : group->m_clrText;
    if (text == None)
        text = lit ? m_clrTaskTextHot : info.m_clrBtnText;

    CRect rect = group->m_rect;
    const SavedDC saved(dc);
    dc->SetBkMode(TRANSPARENT);
    dc->SelectObject(isBar ? pane->GetBoldFont() : pane->GetRegularFont());
    if (isBar) {
        CRect bar = rect;
        bar.DeflateRect(Scale(1, pane), Scale(1, pane));
        dc->FillRect(bar, &SystemInfo().m_brBarFace);
        if (selected)
            text = DrawItemHighlight(dc, bar, FALSE);
    }
    // From here on the left edge of the rectangle moves right as the arrow and icon take their
    // room, and the text gets what remains. The order of these steps is therefore the order on
    // screen. The arrow's variant is derived from the text colour, which must be final by now.
    if (canCollapse) {
        CRect arrow = rect;
        arrow.right = arrow.left + CZynGlyphImages::GetSize().cx + 2 * margin;
        CZynGlyphImages::DrawCentered(dc, group->m_bCollapsed ? GetExpandArrowGlyph() : GetDropArrowGlyph(TRUE), arrow,
                                      CZynGlyphImages::VariantForBackground(text, TRUE));
        rect.left = arrow.right;
    } else {
        rect.left += margin;
    }
    // An icon taller than the caption is left out and takes no room. One that fits is centred:
    // with a caption 20 high and an icon of 16, its top lies 16 + 2 = 18 above the bottom edge.
    if (group->m_hIcon && group->m_sizeIcon.cy <= rect.Height()) {
        const CSize size = group->m_sizeIcon;
        ::DrawIconEx(dc->GetSafeHdc(), rect.left, rect.bottom - size.cy - (rect.Height() - size.cy) / 2, group->m_hIcon,
                     size.cx, size.cy, 0, nullptr, CZynCommonTools::GetDrawIconFlags(pane));
        rect.left += size.cx + Scale(5, pane);
    }
    dc->SetTextColor(text);
    KeepTextReadable(dc, rect);
    dc->DrawText(group->GetShownName(), rect, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);
    // The rule fills the space after the text. With the text starting at 30 and 100 wide, a margin
    // of 4 and a right edge of 200, it runs from 138 to 196. Text that leaves no room, such as one
    // cut short with an ellipsis, gets no rule. The width is measured while the caption's font is
    // still selected.
    if (const int line = rect.left + dc->GetTextExtent(group->GetShownName()).cx + 2 * margin;
        !isBar && line < rect.right - margin)
        Line(dc, line, rect.CenterPoint().y + 1, rect.right - margin, rect.CenterPoint().y + 1, m_clrSeparator);
}

void CZynWinXPVisualManager::DrawTask(CDC* dc, CZynTaskItem* task, CImageList* images, BOOL hot, BOOL selected)
{
    // A task counts as a link when it has a command and no colour of its own. It borrows the hot
    // text colour while XP draws it, by way of the task's own member, so the scope object must
    // outlive that call.
    const bool isLink = IsThemed() && task->m_nCommand != 0 && task->m_clrText == None;
    const CZynValueScope text(task->m_clrText, isLink ? m_clrTaskTextHot : task->m_clrText);
    XP::DrawTask(dc, task, images, hot, selected);
}

void CZynWinXPVisualManager::DrawTasksPaneSeparator(CDC* dc, CRect rect)
{
    // With themes on, no separator is drawn and the pane's background shows.
    if (!IsThemed())
        XP::DrawTasksPaneSeparator(dc, rect);
}

BOOL CZynWinXPVisualManager::DrawToolBoxItemHighlight(CDC* dc, CRect rect, CZynToolBox* toolbox,
                                                      CZynToolbarButton* item)
{
    enum { Checked = 5, HotChecked };
    if (!IsThemed())
        return XP::DrawToolBoxItemHighlight(dc, rect, toolbox, item);
    // Checked is looked at first, and hovering merely picks its brighter state.
    if (item->IsChecked())
        return DrawPart(dc, m_hThemeToolBar, 1, item->m_bHighlighted ? HotChecked : Checked, rect);
    // An item that is neither checked nor highlighted reports success although nothing is painted.
    // Returning FALSE would tell the caller that the item had not been dealt with.
    return !item->m_bHighlighted || DrawPart(dc, m_hThemeToolBar, 1, Hot, rect);
}

BOOL CZynWinXPVisualManager::DrawToolBoxItemBorder(CDC* dc, CRect rect, CZynToolbarButton* item)
{
    // Reports the border as done without drawing, since the face from DrawToolBoxItemHighlight
    // carries its own edge.
    return IsThemed() || XP::DrawToolBoxItemBorder(dc, rect, item);
}

COLORREF CZynWinXPVisualManager::FillPropListNameCell(CDC* dc, CZynProp* prop, CZynPropList* list, CRect rect,
                                                      BOOL selected)
{
    if (!IsThemed() || !selected)
        return XP::FillPropListNameCell(dc, prop, list, rect, selected);
    // The pane's ground goes down first and the highlight over it, so the cell has a defined
    // background wherever the highlight does not cover it.
    FillPropListPane(dc, list, rect);
    return DrawItemHighlight(dc, rect, FALSE);
}

void CZynWinXPVisualManager::DrawTasksPaneScrollButton(CDC* dc, CRect rect, int offset, int glyph, BOOL hot)
{
    if (!IsThemed()) {
        XP::DrawTasksPaneScrollButton(dc, rect, offset, glyph, hot);
        return;
    }
    CRect ground = rect;
    // The ground grows upwards by the offset and down by one pixel: with an offset of 3, a
    // rectangle from 40 to 56 becomes 37 to 57. The glyph is centred in the original rectangle and
    // so does not move with it.
    ground.InflateRect(0, offset, 0, 1);
    dc->FillRect(ground, &SystemInfo().m_brBarFace);
    if (hot)
        DrawPart(dc, m_hThemeToolBar, 1, Hot, ground);
    CZynGlyphImages::DrawCentered(dc, glyph, rect, hot ? int(CZynGlyphImages::Own) : int(CZynGlyphImages::Base));
}

void CZynWinXPVisualManager::DrawTreeExpandBox(CDC* dc, CRect rect, BOOL expanded, COLORREF color)
{
    constexpr int Glyph = 2, Closed = 1, Opened = 2;
    if (!IsThemed() || !DrawPart(dc, m_hThemeTree, Glyph, expanded ? Opened : Closed, rect))
        Base::DrawTreeExpandBox(dc, rect, expanded, color);
}

// --- Headers, grids and Gantt charts

void CZynWinXPVisualManager::DrawHeaderItemBorder(CZynHeaderCtrl* header, CDC* dc, CRect& rect, BOOL pressed, BOOL hot)
{
    if (!IsThemed() || !DrawPart(dc, m_hThemeHeader, 1, StateOf(FALSE, pressed, hot), rect))
        Base::DrawHeaderItemBorder(header, dc, rect, pressed, hot);
}

void CZynWinXPVisualManager::DrawHeaderSortArrow(CZynHeaderCtrl* header, CDC* dc, CRect rect, BOOL ascending)
{
    constexpr int SortArrow = 4, Up = 1, Down = 2;
    CRect room = rect;
    // A rectangle narrower than one and a half times its height is widened for the themed arrow.
    // At 9 by 8 the limit is 12, so 6 is added on both sides and the width becomes 21. The widened
    // copy is for the part alone; Base gets the rectangle as it came.
    if (const int height = rect.Height(); rect.Width() < 3 * height / 2)
        room.InflateRect(3 * height / 4, 0);
    if (!IsThemed() || !DrawPart(dc, m_hThemeHeader, SortArrow, ascending ? Up : Down, room))
        Base::DrawHeaderSortArrow(header, dc, rect, ascending);
}

void CZynWinXPVisualManager::FillGridHeaderBackground(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    if (IsThemed())
        dc->FillRect(rect, &SystemInfo().m_brBtnFace);
    else
        Base::FillGridHeaderBackground(grid, dc, rect);
}

void CZynWinXPVisualManager::FillGridRowHeader(CZynGridCtrl* grid, CDC* dc, CRect rect)
{
    FillGridHeaderBackground(grid, dc, rect);
}

void CZynWinXPVisualManager::FillGridSelectAllBox(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    // The pressed flag has no effect on the ground; DrawGridSelectAllBorder shows it.
    FillGridHeaderBackground(grid, dc, rect);
}

BOOL CZynWinXPVisualManager::DrawGridHeaderItemBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    // DrawPart is tried first, and Base is called when it fails or themes are off. The result is
    // TRUE if either of them reports success.
    return (IsThemed() && DrawPart(dc, m_hThemeHeader, 1, pressed ? Pressed : Normal, rect)) ||
           Base::DrawGridHeaderItemBorder(grid, dc, rect, pressed);
}

BOOL CZynWinXPVisualManager::DrawGridRowHeaderBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    return (IsThemed() && DrawPart(dc, m_hThemeHeader, 1, pressed ? Pressed : Normal, rect)) ||
           Base::DrawGridRowHeaderBorder(grid, dc, rect, pressed);
}

BOOL CZynWinXPVisualManager::DrawGridSelectAllBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
    // Goes through the method for column headers, so the corner box looks like them, and the
    // fallback is theirs as well.
    return DrawGridHeaderItemBorder(grid, dc, rect, pressed);
}

void CZynWinXPVisualManager::DrawGanttHeaderCell(CZynGanttChart* chart, CDC* dc, const CZynGanttHeaderCell& cell,
                                                 BOOL highlighted)
{
    // The themed cell is drawn as Normal even when highlighted; that flag counts in the XP drawing
    // alone.
    if (!IsThemed() || !DrawPart(dc, m_hThemeHeader, 1, Normal, cell.cellRect))
        XP::DrawGanttHeaderCell(chart, dc, cell, highlighted);
}

void CZynWinXPVisualManager::FillGanttBar(CZynGanttItem* item, CDC* dc, CRect rect, COLORREF color, double shade)
{
    using Painter = CZynGdiPainter;
    if (!IsThemed()) {
        XP::FillGanttBar(item, dc, rect, color, shade);
        return;
    }
    CRect upper = rect, lower = rect;
    // The shade is the share of the height taken by the lighter upper part, held between 0 and 1
    // so that the split stays within the bar. With 0.4 and a height of 20 the upper part gets 8
    // rows and the lower 12. Both share this edge, so no gap opens between them.
    upper.bottom = lower.top = rect.top + int(std::clamp(shade, 0.0, 1.0) * rect.Height());
    FillDown(dc, upper, Painter::LighterColor(color, 0.3), Painter::LighterColor(color, 0.15));
    FillDown(dc, lower, Painter::DarkerColor(color, 0.2), color);
}

// --- The ribbon

void CZynWinXPVisualManager::DrawRibbonPaletteIcon(CDC* dc, CZynRibbonPaletteIcon* icon)
{
    const CRect rect = icon->GetRect();
    const COLORREF line = SystemInfo().m_clrBarShadow;
    // The fill comes first, as the lines drawn below lie within the same rectangle. An icon in use
    // gets a full frame, while one at rest or disabled has just a line on its left that parts it
    // from the palette.
    FillRibbonButton(dc, icon);
    if (!icon->IsDisabled() && (icon->IsHighlighted() || icon->IsPressed() || icon->IsFocused()))
        Frame(dc, rect, line);
    else
        Line(dc, rect.left, rect.top, rect.left, rect.bottom, line);
}

void CZynWinXPVisualManager::DrawRibbonDefaultPanelButton(CDC* dc, CZynRibbonDefaultPanelButton* button)
{
    // An open panel keeps its button pressed for as long as it is dropped down. The part covers
    // just the face, so the content is drawn after it; on the other path Base is handed the whole
    // button.
    const int state = StateOf(FALSE, button->IsDroppedDown() || button->IsPressed(), button->IsHighlighted());
    if (!IsThemed() || button->IsQATCopy() || button->IsMenuMode() ||
        !DrawPart(dc, m_hThemeButton, 1, state, button->GetRect()))
        Base::DrawRibbonDefaultPanelButton(dc, button);
    else
        DrawRibbonDefaultPanelButtonContent(dc, button);
}

void CZynWinXPVisualManager::DrawTabCtrlTab(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected,
                                            BOOL pressed, BOOL hot, BOOL separatorOnly)
{
    // A selected tab looks pressed until the mouse is over it, and then shows Hot unless it is
    // really pressed. Base draws the tab when just the separator is wanted, and is passed the
    // original flags, not the combined state.
    if (!IsThemed() || separatorOnly ||
        !DrawPart(dc, m_hThemeButton, 1, StateOf(FALSE, pressed || (selected && !hot), hot), rect))
        Base::DrawTabCtrlTab(dc, tabs, rect, index, selected, pressed, hot, separatorOnly);
}
