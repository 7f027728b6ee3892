// Controls and scroll bars. The dialogs of "Dark Gray" are darker than its bars: what stands on them has light texts.

#include "bars/ZynStatusBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynButton.h"
#include "controls/ZynCalculator.h"
#include "controls/ZynCalendarColors.h"
#include "controls/ZynListBox.h"
#include "controls/ZynMenuButton.h"
#include "controls/ZynSliderCtrl.h"
#include "controls/ZynTabCtrl.h"
#include "core/ZynToolTipParams.h"
#include "core/ZynValueScope.h"
#include "frames/ZynPopupWindow.h"
#include "menus/ZynTasksPane.h"
#include "theme/ControlColors.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager2016.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

constexpr COLORREF Pale = RGB(240, 240, 240); // on dark dialogs

}

bool CZynVisualManager2016::IsDarkGray()
{
    // "Black" is not included: it shares only the light dialog texts with "Dark Gray". Code for
    // both dark schemes has to ask IsDarkTheme() instead.
    return m_nScheme == DarkGray && !IsLowColor();
}

// Texts on dialogs

COLORREF CZynVisualManager2016::GetDialogTextColor(CWnd* dialog)
{
    // Both dark schemes get the light text. The low colour test comes along because IsDarkTheme()
    // does not make it.
    return IsDarkTheme() && !IsLowColor() ? Pale : Base::GetDialogTextColor(dialog);
}

COLORREF CZynVisualManager2016::GetPopupDialogTextColor(CWnd* dialog)
{
    // The second call is virtual, so a derived manager that changes its dialog texts changes those
    // of popup dialogs with them.
    return IsLowColor() ? Base::GetPopupDialogTextColor(dialog) : GetDialogTextColor(dialog);
}

// Texts stand there, too.
HBRUSH CZynVisualManager2016::GetDialogButtonAreaBrush(CWnd* dialog, COLORREF& line)
{
    // The base is asked in every scheme, since it also receives the line colour by reference.
    // Calling it only for the other schemes would leave that colour unset by anyone in "Dark
    // Gray".
    const HBRUSH brush = Base::GetDialogButtonAreaBrush(dialog, line);
    return IsDarkGray() ? Handle(m_brFrameBack) : brush;
}

void CZynVisualManager2016::DrawDialogDecoration(CDC* dc, CWnd* dialog, CRect rect)
{
    // Painted over afterwards in "Dark Gray" with the brush that also fills the button area, so
    // that both parts match.
    Base::DrawDialogDecoration(dc, dialog, rect);
    if (IsDarkGray())
        dc->FillRect(rect, &m_brFrameBack);
}

COLORREF CZynVisualManager2016::GetMainInstructionColor(CWnd* dialog)
{
    // The accent is fitted to the dialog's actual background, read back from its brush, so a
    // dialog with another brush still gets a colour meant for it.
    return IsDarkGray() ? ReadableColor(m_clrAccentHot, BrushColor(GetDialogBackBrush(dialog)))
                        : Base::GetMainInstructionColor(dialog);
}

COLORREF CZynVisualManager2016::GetLinkButtonColor(CWnd* button, BOOL visited, BOOL hot)
{
    if (!IsDarkGray())
        return Base::GetLinkButtonColor(button, visited, hot);
    // Disabled comes first: a visited link that is disabled looks disabled. Visited and hot share
    // one shade, the accent darkened by 0.1, so a visited link does not change under the mouse.
    return IsDisabled(button)         ? m_clrTextDisabled
           : visited != 0 || hot != 0 ? Painter::DarkerColor(m_clrAccentHot, 0.1)
                                      : m_clrAccentHot;
}

COLORREF CZynVisualManager2016::GetUrlLinkColor(CWnd* button, BOOL visited)
{
    const bool onDialog = IsDarkGray() && !IsOfClass(button, "CZynCaptionBar"); // bars are light
    // An address has no hot state here, hence the FALSE. An unvisited one gets the plain accent, a
    // visited one the darker shade.
    return onDialog ? GetLinkButtonColor(button, visited, FALSE) : Base::GetUrlLinkColor(button, visited);
}

COLORREF CZynVisualManager2016::GetLinkColor()
{
    return IsDarkGray() ? Pale : Base::GetLinkColor();
}

COLORREF CZynVisualManager2016::GetHeadingTextColor()
{
    return IsDarkGray() ? Pale : Base::GetHeadingTextColor();
}

COLORREF CZynVisualManager2016::GetControlAccentColor(CWnd* control)
{
    // UnsetColor leaves the control without an accent from this manager.
    return IsDarkGray() ? UnsetColor : Base::GetControlAccentColor(control);
}

COLORREF CZynVisualManager2016::GetStatusBarPaneTextColor(CZynStatusBar* bar, const CZynStatusPaneRecord* pane)
{
    // A null pane counts as enabled and goes to the base.
    const bool disabled = pane && (pane->nStyle & SBPS_DISABLED);
    return disabled && !IsLowColor() && m_nScheme != White ? m_clrTextDisabled
                                                           : Base::GetStatusBarPaneTextColor(bar, pane);
}

void CZynVisualManager2016::GetRatingColors(CWnd* control, CZynRatingColors& colors)
{
    if (IsDarkGray()) {
        // Filled in before the base is called, so that the base finds these colours already set.
        // The other way round, its own choice for unset fields could get in first and the tests
        // would no longer hold.
        if (colors.fill == UnsetColor)
            colors.fill = m_clrAccentHot;
        if (colors.outline == UnsetColor)
            colors.outline = GetDialogTextColor(control);
    }
    Base::GetRatingColors(control, colors);
}

void CZynVisualManager2016::GetSwitchColors(CZynSwitchColors& colors, CWnd* control)
{
    // Here the base goes first and single brushes are replaced afterwards, unlike the rating
    // colours, because this override does not ask whether a brush was set before.
    Base::GetSwitchColors(colors, control);
    if (!IsDarkGray())
        return;
    const CZynBrush light(CZynColor(RGB(216, 216, 216)));
    // With controlLook only the outline of the track changes, to the light gray. Fill and thumb
    // keep the brushes of the base.
    if (colors.controlLook) {
        colors.brushes[CZynSwitchColors::TrackOutline] = light;
        return;
    }
    // Without controlLook the roles change: the track has a near-black outline round a light fill,
    // and the light gray goes to the thumb.
    colors.brushes[CZynSwitchColors::Fill] = CZynBrush(CZynColor(SystemInfo().m_clrBarLight));
    colors.brushes[CZynSwitchColors::TrackOutline] = CZynBrush(CZynColor(RGB(20, 20, 20)));
    colors.brushes[CZynSwitchColors::ThumbOutline] = light;
}

void CZynVisualManager2016::GetInfoBoxColors(void* infoBox, COLORREF& back, COLORREF& text, COLORREF& border,
                                             COLORREF& link)
{
    // The light schemes, "Colorful" and "White", put in their own ground and border before the
    // base sees them. Text and link are passed on untouched, so the base decides about them.
    if (!IsLowColor() && !IsDarkTheme()) {
        if (back == UnsetColor)
            back = RGB(255, 243, 206);
        if (border == UnsetColor)
            border = RGB(68, 68, 68);
    }
    Base::GetInfoBoxColors(infoBox, back, text, border, link);
}

void CZynVisualManager2016::GetCalendarColors(CWnd* calendar, CZynCalendarColors& colors)
{
    Base::GetCalendarColors(calendar, colors);
    if (IsLowColor() || m_nScheme != Black)
        return;
    // The accent marks the selected day only if it differs enough from the background. If the two
    // are closer than the limit of 0.1, the mark would hardly show, and m_clrAccentActive takes
    // its place. This needs the background that the base has just filled in.
    colors.clrSelected =
        Painter::ColorsDiffer(m_clrAccentColor, colors.clrBackground, 0.1) ? m_clrAccentColor : m_clrAccentActive;
    // Has to follow the choice above, since the text is contrasted with the colour finally taken.
    colors.clrSelectedText = Painter::ContrastingGray(colors.clrSelected);
}

BOOL CZynVisualManager2016::GetToolTipParams(CZynToolTipParams& params, int kind)
{
    // If the base declines, params stay as it left them and the caller is told so. Otherwise fill
    // and border are replaced after the base has written its own.
    if (!Base::GetToolTipParams(params, kind))
        return FALSE;
    if (IsDarkGray()) {
        params.m_clrFill = m_clrMenuBack;
        params.m_clrBorder = RGB(171, 171, 171);
    }
    return TRUE;
}

// Lists and edits

COLORREF CZynVisualManager2016::DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect, BOOL focused,
                                                         BOOL selected)
{
    // Disabled items are left to the base. Without a list the item cannot be asked and counts as
    // enabled.
    if (IsLowColor() || m_nScheme == White || (list && !list->IsItemEnabled(item)))
        return Base::DrawListBoxItemSelection(dc, list, item, rect, focused, selected);
    // Leaves one pixel free on the left and on the right: an item from 0 to 100 is filled from 1
    // to 99.
    rect.DeflateRect(1, 0);
    // The third colour is for a call with an item that is not selected. Focus matters only
    // together with selection: a focused item that is not selected gets this one, too. "Black"
    // passes a negative amount to DarkerColor where the other schemes pass 0.1.
    Fill(dc, rect,
         selected && focused ? m_clrHighlightDn
         : selected          ? m_clrHighlight
                             : Painter::DarkerColor(m_clrWindowBack, m_nScheme == Black ? -0.25 : 0.1));
    return SystemInfo().m_clrBarText;
}

void CZynVisualManager2016::FillHeaderBackground(CZynHeaderCtrl* header, CDC* dc, CRect rect)
{
    if (IsDarkGray())
        dc->FillRect(rect, &SystemInfo().m_brBarFace);
    else
        Base::FillHeaderBackground(header, dc, rect);
}

void CZynVisualManager2016::DrawHeaderItemBorder(CZynHeaderCtrl* header, CDC* dc, CRect& rect, BOOL pressed, BOOL hot)
{
    if (!IsDarkGray()) {
        Base::DrawHeaderItemBorder(header, dc, rect, pressed, hot);
        return;
    }
    // Pressed wins over hot. The fill covers the whole item, so the lines have to come after it.
    dc->FillRect(rect, pressed ? &m_brHighlightDn : hot ? &m_brHighlight : &SystemInfo().m_brBarFace);
    // Only the right and bottom edges are drawn, so neighbours share one line instead of showing
    // two. They lie inside the item: for one of 100 by 20 at the origin, at x = 99 and y = 19.
    Line(dc, rect.right - 1, rect.top, rect.right - 1, rect.bottom, m_clrSeparator);
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, m_clrSeparator);
}

COLORREF CZynVisualManager2016::GetGridHyperlinkColor(CZynGridCtrl* grid, CZynGridItem* item)
{
    return IsDarkGray() ? m_clrAccentText : Base::GetGridHyperlinkColor(grid, item);
}

HBRUSH CZynVisualManager2016::GetEditBackBrush(CWnd* edit)
{
    // Without a control or its window there is no state to ask, and the edit counts as writable.
    // Disabled and read-only ones are treated alike and get the highlight brush in "Dark Gray".
    const bool writable =
        !edit || !edit->GetSafeHwnd() || (edit->IsWindowEnabled() && !(edit->GetStyle() & ES_READONLY));
    return IsDarkGray() && !writable ? Handle(m_brHighlight) : Base::GetEditBackBrush(edit);
}

void CZynVisualManager2016::DrawMenuButtonSplit(CDC* dc, CZynMenuButton* button, CRect rect)
{
    // The button is needed below for its hot state and for scaling, so a null one goes to the
    // base.
    if (IsLowColor() || !button) {
        Base::DrawMenuButtonSplit(dc, button, rect);
        return;
    }
    const COLORREF line = SystemInfo().m_clrBarDkShadow;
    // Narrows the rectangle to a line at its left edge, one unit wide before scaling. Only this
    // copy changes, not the caller's rectangle.
    rect.right = rect.left + Scale(1, button);
    Fill(dc, rect, m_nScheme == Black && button->hot ? Painter::LighterColor(line, 0.3) : line);
}

// Close buttons are red under the mouse, everywhere

bool CZynVisualManager2016::DrawRedCloseButton(CDC* dc, const CRect& rect, bool hot, bool pressed)
{
    // Neither hot nor pressed means that nothing is drawn, and false hands the button back to the
    // caller.
    if (IsLowColor() || !m_bRedCloseButton || !(hot || pressed))
        return false;
    // The fill has to come before the glyph, which is white for this ground.
    Fill(dc, rect, GetCaptionButtonFill(SC_CLOSE, pressed));
    CZynGlyphImages::DrawCentered(dc, GetCloseButtonGlyph(), rect, CZynGlyphImages::White);
    return true;
}

int CZynVisualManager2016::DrawLightBoxCloseButton(CDC* dc, CWnd* dialog, CRect rect, BOOL hot, BOOL pressed)
{
    // Tested here although DrawRedCloseButton tests it as well: its false does not tell "red is
    // switched off", which is for the base, from "not under the mouse", which is drawn below.
    if (IsLowColor() || !m_bRedCloseButton)
        return Base::DrawLightBoxCloseButton(dc, dialog, rect, hot, pressed);
    if (DrawRedCloseButton(dc, rect, hot, pressed))
        return TRUE;
    // At rest the glyph stands directly on the dialog, so its variant follows the colour of the
    // dialog's brush.
    return CZynGlyphImages::DrawCentered(dc, GetCloseButtonGlyph(), rect,
                                         VariantOn(BrushColor(GetDialogBackBrush(dialog))));
}

COLORREF CZynVisualManager2016::DrawPopupWindowCaption(CDC* dc, CRect rect, CZynPopupWindow* popup)
{
    // The base paints the caption in all schemes; only the text colour it returns is exchanged,
    // for the one that dialogs have.
    const COLORREF text = Base::DrawPopupWindowCaption(dc, rect, popup);
    return IsLowColor() ? text : GetDialogTextColor(popup);
}

COLORREF CZynVisualManager2016::GetPopupWindowTextColor(CZynPopupWindow* popup, CZynButton* button)
{
    return IsLowColor() ? Base::GetPopupWindowTextColor(popup, button) : GetDialogTextColor(popup);
}

COLORREF CZynVisualManager2016::GetPopupWindowLinkColor(CZynPopupWindow* popup, BOOL visited)
{
    if (!IsDarkGray())
        return Base::GetPopupWindowLinkColor(popup, visited);
    return visited ? Painter::DarkerColor(m_clrAccentHot, 0.1) : m_clrAccentHot;
}

// Tabs

void CZynVisualManager2016::DrawActiveTabIndicator(CDC* dc, CZynBaseTabWnd* tabs, CRect rect)
{
    // Lends the base another accent for this one call; the scope puts the old value back on
    // leaving. In the other schemes the colour is replaced by itself, so nothing changes.
    CZynValueScope<COLORREF> mark(m_clrAccentActive, IsDarkGray() ? m_clrAccentHot : m_clrAccentActive);
    Base::DrawActiveTabIndicator(dc, tabs, rect);
}

COLORREF CZynVisualManager2016::GetTabCtrlTextColor(CZynTabCtrl* tabs, BOOL hot, BOOL pressed, BOOL selected,
                                                    BOOL separator)
{
    if (!IsDarkGray())
        return Base::GetTabCtrlTextColor(tabs, hot, pressed, selected, separator);
    const DWORD style = tabs->GetStyle();
    const bool marked = hot || pressed || selected;
    // Example in "Dark Gray": a flat button at rest shows the dialog through and gets the light
    // dialog text, but once hot, pressed or selected it has a face and takes the bar text. Buttons
    // that are not flat take the bar text in each state.
    if (style & TCS_BUTTONS) // flat ones have no face of their own
        return marked || !(style & TCS_FLATBUTTONS) ? SystemInfo().m_clrBarText : GetDialogTextColor(tabs->GetParent());
    // Selected is asked first, so a selected tab keeps its accent text under the mouse.
    return selected ? m_clrAccentText : hot || pressed ? RGB(255, 255, 255) : GetDialogTextColor(tabs->GetParent());
}

// Menus, task panes, shortcut bar

COLORREF CZynVisualManager2016::DrawMenuLabel(CDC* dc, CRect rect)
{
    // Indexed by scheme. The 0 stands in the place of "White" and is not read, because that scheme
    // returns before the lookup. "Black", with index 3, gets RGB(74, 74, 74).
    static const COLORREF grounds[] = {RGB(235, 235, 235), RGB(225, 225, 225), 0, RGB(74, 74, 74)};
    if (IsLowColor() || m_nScheme == White)
        return Base::DrawMenuLabel(dc, rect);
    Fill(dc, rect, grounds[m_nScheme]);
    return SystemInfo().m_clrBarText;
}

void CZynVisualManager2016::DrawShortcutBarScrollButton(CDC* dc, CRect rect, BOOL highlighted, BOOL pressed,
                                                        COLORREF& text)
{
    if (IsLowColor() || m_nScheme == White) {
        Base::DrawShortcutBarScrollButton(dc, rect, highlighted, pressed, text);
        return;
    }
    // Pressed wins over highlighted. At rest "Colorful" takes the bar face and the two dark
    // schemes the control face.
    Fill(dc, rect,
         pressed                 ? m_clrHighlightDn
         : highlighted           ? m_clrHighlight
         : m_nScheme == Colorful ? SystemInfo().m_clrBarFace
                                 : m_clrControlFace);
    text = SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager2016::DrawTaskGroupCaptionBackground(CDC* dc, CRect rect, CZynTaskGroup* group, BOOL hot,
                                                               BOOL pressed, BOOL canCollapse)
{
    // Only special groups are painted here; ordinary ones and a missing group keep the caption of
    // the base.
    if (IsLowColor() || m_nScheme == White || !group || !group->m_bSpecial)
        return Base::DrawTaskGroupCaptionBackground(dc, rect, group, hot, pressed, canCollapse);
    const COLORREF fill = hot ? m_clrHighlight : GetQuietGround();
    Fill(dc, rect, fill);
    // Taken from the fill just used, not from the scheme, so the text stays readable when the
    // caption turns to the highlight colour.
    return Painter::ContrastingGray(fill);
}

// Of what is marked, but not under the mouse.
COLORREF CZynVisualManager2016::GetQuietGround() const
{
    const CZynSystemInfo& info = SystemInfo();
    // "White" would fall into the last case, with "Colorful", but the task group and toolbox code
    // hands that scheme to the base before asking.
    return m_nScheme == Black ? info.m_clrBarShadow : m_nScheme == DarkGray ? m_clrToolbarDark : info.m_clrBarLight;
}

BOOL CZynVisualManager2016::DrawToolBoxItemHighlight(CDC* dc, CRect rect, CZynToolBox* toolbox, CZynToolbarButton* item)
{
    if (IsLowColor() || m_nScheme == White)
        return Base::DrawToolBoxItemHighlight(dc, rect, toolbox, item);
    // The mouse wins over the check mark: an item that is both gets the highlight, and the quiet
    // ground returns when the mouse leaves. The item must not be null here.
    if (item->m_bHighlighted || item->IsChecked())
        Fill(dc, rect, item->m_bHighlighted ? m_clrHighlight : GetQuietGround());
    return TRUE;
}

COLORREF CZynVisualManager2016::GetToolBoxItemTextColor(CZynToolbarButton* item)
{
    // Disabled items go to the base, while a missing item is treated as an enabled one.
    return IsLowColor() || m_nScheme == White || (item && item->IsDisabled()) ? Base::GetToolBoxItemTextColor(item)
                                                                              : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager2016::GetDockingBarBorderColor(BOOL active)
{
    return IsLowColor() ? Base::GetDockingBarBorderColor(active) : SystemInfo().m_clrBarShadow;
}

// Dark frames have a quiet border, also while they are active.
COLORREF CZynVisualManager2016::GetFrameBorderColor(CWnd* window, BOOL active)
{
    if (IsLowColor() || !IsDarkTheme() || IsOfClass(window, "CZynMiniFrameWnd"))
        return Base::GetFrameBorderColor(window, active);
    // For the length of the call m_clrAccentText holds the focus border colour, so a base that
    // borders active frames in the accent text colour draws them quietly. Mini frames are let
    // through above and keep the accent.
    const CZynValueScope<COLORREF> color(m_clrAccentText, m_clrFocusBorder);
    return Base::GetFrameBorderColor(window, active);
}

int CZynVisualManager2016::GetDropArrowGlyph(BOOL flag)
{
    return IsLowColor() ? Base::GetDropArrowGlyph(flag) : int(CZynGlyphImages::ChevronDown);
}

// The calculator, gauges, sliders

BOOL CZynVisualManager2016::DrawCalculatorDisplay(CDC* dc, CRect rect, const CString& text, BOOL hasMemory)
{
    if (!IsDarkGray())
        return Base::DrawCalculatorDisplay(dc, rect, text, hasMemory);
    Box(dc, rect, m_clrWindowBack, SystemInfo().m_clrBarShadow);
    return TRUE;
}

BOOL CZynVisualManager2016::DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state, int command)
{
    if (!IsDarkGray())
        return Base::DrawCalculatorButton(dc, rect, button, state, command);
    enum { Pressed = 1, Hot = 2 };
    const bool equals = command == CZynCalculator::Equals;
    // "=" is drawn at rest as other keys are under the mouse, and its accent border sets it apart.
    // Pressed comes first, so a pressed "=" still takes the highlight fill and keeps its border.
    Box(dc, rect,
        state == Pressed         ? m_clrHighlight
        : state == Hot || equals ? m_clrWindowBack
                                 : m_clrMenuBack,
        equals ? m_clrAccentText : None);
    return TRUE;
}

// Pointers lie on a light face, rings and their numbers on the dialog.
void CZynVisualManager2016::GetCircularGaugeColors(CZynGaugeColors& colors)
{
    Base::GetCircularGaugeColors(colors);
    if (IsDarkGray())
        colors.brushes[CZynGaugeColors::PointerOutline] = CZynBrush(CZynColor(m_clrAccentHot));
}

COLORREF CZynVisualManager2016::GetSliderChannelFillColor(BOOL flat)
{
    return IsDarkGray() ? m_clrMenuBack : Base::GetSliderChannelFillColor(flat);
}

COLORREF CZynVisualManager2016::GetSliderChannelBorderColor(BOOL flat)
{
    // Only a flat channel loses its visible border, as it gets the colour of its own fill. Others
    // keep the border of the base.
    return IsDarkGray() && flat ? m_clrMenuBack : Base::GetSliderChannelBorderColor(flat);
}

// Its scale stands on the dialog.
void CZynVisualManager2016::DrawSliderTicks(CDC* dc, CZynSliderCtrl* slider, CRect rect, BOOL vertical, BOOL first,
                                            BOOL alternateLook)
{
    // The member is changed only until the method returns. The base call has to stay inside this
    // scope, or the ticks would be drawn in the usual bar shadow.
    const CZynValueScope<COLORREF> color(m_clrBarShadowCopy, IsDarkGray() ? RGB(200, 200, 200) : m_clrBarShadowCopy);
    Base::DrawSliderTicks(dc, slider, rect, vertical, first, alternateLook);
}

void CZynVisualManager2016::DrawSliderMarks(CDC* dc, CZynSliderCtrl* slider, CRect rect, BOOL first, BOOL vertical,
                                            BOOL topSide, BOOL alternateLook)
{
    // The same loan for the texts of the scale, which have to match the other light texts on the
    // dialog.
    const CZynValueScope<COLORREF> color(m_clrBarTextCopy,
                                         IsDarkGray() ? GetDialogTextColor(slider) : m_clrBarTextCopy);
    Base::DrawSliderMarks(dc, slider, rect, first, vertical, topSide, alternateLook);
}

int CZynVisualManager2016::GetNavButtonImageState(BOOL hot, BOOL pressed, BOOL disabled, BOOL active)
{
    if (!IsDarkGray())
        return Base::GetNavButtonImageState(hot, pressed, disabled, active);
    // Disabled wins over hot. Pressed and active do not count in "Dark Gray": such a button looks
    // as it does at rest unless it is also hot.
    return disabled ? CZynGlyphImages::Gray : hot ? CZynGlyphImages::Own : CZynGlyphImages::Base;
}

// Lists of suggestions, print preview, property lists

COLORREF CZynVisualManager2016::GetListItemBackColor(CWnd* list, BOOL selected)
{
    if (IsLowColor() || m_nScheme == White)
        return Base::GetListItemBackColor(list, selected);
    // Goes together with GetListItemTextColor: both leave the same cases to the base, so ground
    // and text come from one source. Changing the test in one of them means changing it in the
    // other.
    return selected ? m_clrHighlight : m_clrWindowBack;
}

COLORREF CZynVisualManager2016::GetListItemTextColor(CWnd* list, BOOL selected)
{
    return IsLowColor() || m_nScheme == White ? Base::GetListItemTextColor(list, selected) : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager2016::GetPrintPreviewPageFrameColor(BOOL selected)
{
    if (IsLowColor())
        return Base::GetPrintPreviewPageFrameColor(selected);
    return selected ? SystemInfo().m_clrBarDkShadow : SystemInfo().m_clrBarShadow;
}

COLORREF CZynVisualManager2016::GetPropListDisabledTextColor(CZynPropList* list)
{
    return IsLowColor() || m_nScheme == White ? Base::GetPropListDisabledTextColor(list) : m_clrTextDisabled;
}

COLORREF CZynVisualManager2016::FillPropListNameCell(CDC* dc, CZynProp* prop, CZynPropList* list, CRect rect,
                                                     BOOL selected)
{
    if (IsLowColor() || m_nScheme == White)
        return Base::FillPropListNameCell(dc, prop, list, rect, selected);
    // The name column has a ground of its own while it is not selected: the bar shadow in "Black",
    // the light toolbar colour in "Colorful" and "Dark Gray".
    Fill(dc, rect, selected ? m_clrHighlight : m_nScheme == Black ? SystemInfo().m_clrBarShadow : m_clrToolbarLight);
    return SystemInfo().m_clrBarText;
}

// Scroll bars

COLORREF CZynVisualManager2016::GetScrollBarButtonColor(BOOL hot, BOOL pressed, BOOL disabled)
{
    const CZynSystemInfo& info = SystemInfo();
    switch (m_nScheme) {
    // Hot makes no difference in "Colorful"; there a thumb shows the mouse by its border alone.
    case Colorful: return pressed ? info.m_clrBarLight : info.m_clrBarHilite;
    case DarkGray: return pressed ? RGB(196, 196, 196) : hot ? m_clrControlFace : info.m_clrBarLight;
    case Black: return pressed ? m_clrHighlightChecked : hot ? m_clrWindowBack : info.m_clrBarHilite;
    default: return Base::GetScrollBarButtonColor(hot, pressed, disabled);
    }
}

void CZynVisualManager2016::DrawScrollBarTrack(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                                               BOOL lower, BOOL disabled)
{
    if (IsLowColor() || m_nScheme == White)
        Base::DrawScrollBarTrack(dc, bar, rect, horizontal, hot, pressed, lower, disabled);
    else
        Box(dc, rect, m_nScheme == Colorful ? SystemInfo().m_clrBarFace : m_clrScrollBarBack, None);
}

void CZynVisualManager2016::DrawScrollBarThumb(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                                               BOOL disabled)
{
    if (IsLowColor() || m_nScheme == White) {
        Base::DrawScrollBarThumb(dc, bar, rect, horizontal, hot, pressed, disabled);
        return;
    }
    const COLORREF border = GetScrollBarBorderColor(hot);
    if (m_nScheme != Black) {
        // A disabled thumb is passed on as pressed and so gets the pressed colour. In "Dark Gray"
        // that is RGB(196, 196, 196), also while the mouse is over it.
        Box(dc, rect, GetScrollBarButtonColor(hot, pressed || disabled, disabled), border);
        return;
    }
    // "Black" has a thumb narrower than the bar, so the strip around it has to be filled first. A
    // disabled bar stops there and shows no thumb at all.
    Box(dc, rect, SystemInfo().m_clrBarHilite, None);
    if (disabled)
        return;
    const int inset = Scale(4, bar);
    // Shrinks across the bar, not along it, so the thumb's length still tells the position and
    // page size. With an inset of 4, a vertical thumb 17 wide becomes 9 wide and keeps its height.
    rect.DeflateRect(horizontal ? 0 : inset, horizontal ? inset : 0);
    Box(dc, rect, hot || pressed ? m_clrHighlightChecked : m_clrWindowBack, border);
}

COLORREF CZynVisualManager2016::GetScrollBarBorderColor(BOOL hot)
{
    // Low colour is not tested here: DrawScrollBarThumb has already gone to the base in that case.
    // Another caller has to make that test itself.
    if (m_nScheme == White)
        return Base::GetScrollBarBorderColor(hot);
    return hot ? m_clrScrollBarThumb : m_clrScrollBarBack;
}
