// Sliders, expand buttons, the calculator, task panes and the explorer's buttons in the flat look.

#include "controls/ZynCalculator.h"
#include "controls/ZynMenuButton.h"
#include "controls/ZynSliderCtrl.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynImageStrip.h"
#include "menus/ZynTasksPane.h"
#include "resources/drawing/Ids.h"
#include "svg/ZynSVGImage.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManagerVS2012.h"

using namespace theme;
using Painter = CZynGdiPainter;

namespace
{

// Null and windowless sliders give false here, so callers go on to their flat drawing with them
// and must test the pointer themselves before reading a member.
bool HasOwnLook(const CZynSliderCtrl* slider) // not the theme's
{
    return slider && slider->GetSafeHwnd() && !slider->m_bVisualManagerStyle;
}

}

// Sliders

COLORREF CZynVisualManagerVS2012::GetSliderThumbDefaultColor(CZynSliderCtrl*)
{
    // The gray follows the brightness of the bar text, so it stands out from the bar as the text
    // does: dark text gives the dark gray 97, light text the light gray 210. The slider is not
    // looked at, so null will do.
    return Painter::IsDarkColor(SystemInfo().m_clrBarText) ? RGB(97, 97, 97) : RGB(210, 210, 210);
}

// Sets both fill and border on each path, for the enabled states only. DrawSliderCtrlThumb sets
// the disabled colours itself and doesn't call this for them.
void CZynVisualManagerVS2012::GetSliderThumbColors(CZynSliderCtrl* slider, BOOL hot, BOOL pressed, COLORREF& fill,
                                                   COLORREF& border)
{
    const bool dark = m_nColorScheme == Dark;
    if (!slider) {
        // Without a slider, fill and border are one colour. TRUE goes in for pressed even when the
        // thumb is merely hot, so both states share the darker shade.
        fill = border =
            hot || pressed ? GetSliderThumbFillColor(slider, hot, TRUE, FALSE) : GetSliderThumbDefaultColor(slider);
    } else if (!hot && !pressed) {
        fill = dark ? RGB(200, 200, 200) : SystemInfo().m_clrBarFace;
        border = SystemInfo().m_clrBarDkShadow;
    } else if (m_bAccentLight) {
        fill = m_clrAccentActive;
        border = m_clrAccentText;
    } else {
        fill = dark ? m_clrAccentText : m_clrAccentHot;
        border = IsBlue() ? m_clrAccentColor : m_clrHighlightDn;
    }
}

// Also the source of the outline and selection colours, so a change here shows in them too. It
// starts from the accent, lets a live slider's own m_clrFill replace it, then shifts the result
// for the state. Pressed is tested before hot, so a thumb that is both gets the pressed shade.
COLORREF CZynVisualManagerVS2012::GetSliderThumbFillColor(CZynSliderCtrl* slider, BOOL hot, BOOL pressed, BOOL disabled)
{
    if (IsLowColor() || disabled || HasOwnLook(slider))
        return Base::GetSliderThumbFillColor(slider, hot, pressed, disabled);
    const bool isWindow = slider && slider->GetSafeHwnd();
    COLORREF color = m_bAccentLight ? m_clrAccentText : m_clrAccentActive;
    // None means that the slider has no colour of its own. A slider without a window never has its
    // m_clrFill read and takes a lighter accent instead.
    if (isWindow && slider->m_clrFill != None)
        color = slider->m_clrFill;
    else if (!isWindow)
        color = Painter::LighterColor(color, 0.2);
    if (pressed)
        return Painter::DarkerColor(color, 0.2);
    // The shift goes away from the colour's own end of the scale: a dark fill becomes lighter and
    // a light one darker, so the change shows on either.
    if (hot)
        return Painter::IsDarkColor(color) ? Painter::LighterColor(color, 0.2) : Painter::DarkerColor(color, 0.3);
    return color;
}

COLORREF CZynVisualManagerVS2012::GetSliderOutlineColor(CZynSliderCtrl* slider, BOOL hot, BOOL pressed, BOOL disabled)
{
    if (IsLowColor() || HasOwnLook(slider))
        return Base::GetSliderOutlineColor(slider, hot, pressed, disabled);
    // A thumb in a live window gets no outline. Otherwise the outline is a lighter shade of the
    // fill for the same state, so the two change together.
    if (slider && slider->GetSafeHwnd())
        return None;
    return Painter::LighterColor(GetSliderThumbFillColor(slider, hot, pressed, disabled), 0.3);
}

COLORREF CZynVisualManagerVS2012::GetSliderSelectionColor(CZynSliderCtrl* slider, BOOL disabled)
{
    if (IsLowColor() || disabled || HasOwnLook(slider))
        return Base::GetSliderSelectionColor(slider, disabled);
    // The selected range has the colour of the idle thumb, including the slider's own fill colour,
    // and doesn't change while the thumb is hot or pressed.
    return GetSliderThumbFillColor(slider, FALSE, FALSE, FALSE);
}

COLORREF CZynVisualManagerVS2012::GetSliderChannelFillColor(BOOL flat)
{
    if (IsLowColor())
        return Base::GetSliderChannelFillColor(flat);
    // For a flat channel this is the same colour as GetSliderChannelBorderColor returns, so its
    // edge merges into the fill. Otherwise the border stands out from the menu background colour.
    return flat ? SystemInfo().m_clrBarShadow : m_clrMenuBack;
}

COLORREF CZynVisualManagerVS2012::GetSliderChannelBorderColor(BOOL flat)
{
    return IsLowColor() ? Base::GetSliderChannelBorderColor(flat) : SystemInfo().m_clrBarShadow;
}

void CZynVisualManagerVS2012::DrawSliderChannel(CDC* dc, CZynSliderCtrl* slider, BOOL vertical, CRect rect, BOOL flat)
{
    if (IsLowColor() || HasOwnLook(slider)) {
        Base::DrawSliderChannel(dc, slider, vertical, rect, flat);
        return;
    }
    const CPoint middle = rect.CenterPoint();
    // With no live window there is no range or fill mode to ask for, so the channel is a single
    // line through the middle of the rectangle. The code below this branch may use the slider
    // freely.
    if (!slider || !slider->GetSafeHwnd()) {
        Line(dc, vertical ? middle.x : rect.left, vertical ? rect.top : middle.y, vertical ? middle.x : rect.right,
             vertical ? rect.bottom : middle.y, GetControlBorderColor(slider));
        return;
    }
    const BOOL filled = slider->m_bFillMode;
    const CSize corner = GetRoundedCornerSize();
    // Each call paints either the inside or the edge, with None for the other, so that the
    // selection can go between the two passes. Rounding needs both corner sizes above zero;
    // otherwise a plain box is drawn.
    auto draw = [&](COLORREF fill, COLORREF border) {
        if (corner.cx > 0 && corner.cy > 0)
            Painter(*dc).DrawRoundRect(rect, corner, fill, border);
        else
            Box(dc, rect, fill, border);
    };
    CRect selection;
    if (slider->HasSelectionRange())
        slider->GetSelectionRect(selection);
    // Takes one pixel off both long sides, so a horizontal selection 6 high becomes 4 and stays
    // inside the border. With no selection range the rectangle is empty, and shrinking leaves it
    // empty, so the test below skips it.
    if (!filled)
        selection.DeflateRect(vertical ? 1 : 0, vertical ? 0 : 1);
    draw(GetSliderChannelFillColor(filled), None);
    // The order depends on the mode. In fill mode the border comes before the selection, which may
    // then cover it; otherwise the border comes last and stays whole on top.
    if (filled)
        draw(None, GetSliderChannelBorderColor(filled));
    if (!selection.IsRectEmpty())
        Box(dc, selection, GetSliderSelectionColor(slider, slider->IsDisabled()), None);
    if (!filled)
        draw(None, GetSliderChannelBorderColor(filled));
}

void CZynVisualManagerVS2012::DrawSliderCtrlThumb(CDC* dc, CZynSliderCtrl* slider, CRect rect, BOOL hot, BOOL pressed,
                                                  BOOL disabled, BOOL vertical, BOOL ticks, BOOL bothSides)
{
    if (IsLowColor() || HasOwnLook(slider) || (slider && slider->m_bFillMode)) {
        Base::DrawSliderCtrlThumb(dc, slider, rect, hot, pressed, disabled, vertical, ticks, bothSides);
        return;
    }
    // These are the disabled colours, and they stay when the call below is skipped. The slider may
    // still be null here, which GetSliderThumbColors accepts.
    COLORREF fill = SystemInfo().m_clrBarShadow, border = fill;
    if (!disabled)
        GetSliderThumbColors(slider, hot, pressed, fill, border);
    // A narrow bar across the channel, in the middle of the place that the control keeps for it.
    const CPoint middle = rect.CenterPoint();
    // Example: a horizontal thumb 12 wide gives size 10. Where Scale(3) is 3, along is 10 / 4 + 3
    // = 5 and across is 2 * 10 - 2 = 18, so the bar is 5 wide and 18 high. Both measures come from
    // the extent along the channel, not from the rectangle's other side.
    const int size = (vertical ? rect.Height() : rect.Width()) - 2;
    const int along = size / 4 + Scale(3, slider), across = 2 * size - 2;
    const CSize bar = vertical ? CSize(across, along) : CSize(along, across);
    Box(dc, CRect(CPoint(middle.x - bar.cx / 2, middle.y - bar.cy / 2), bar), fill, border);
}

// Expand buttons

CSize CZynVisualManagerVS2012::GetExpandoButtonSize()
{
    if (IsLowColor())
        return Base::GetExpandoButtonSize();
    const CSize glyph = CZynGlyphImages::GetSize();
    // Twice the glyph each way, so a 9 by 9 glyph asks for 18 by 18. That exceeds glyph plus
    // margin when the margin is 4, and DrawExpandoButton then draws lines rather than the small
    // image.
    return CSize(2 * glyph.cx, 2 * glyph.cy);
}

void CZynVisualManagerVS2012::DrawExpandoButton(CDC* dc, CWnd* owner, CRect rect, BOOL expanded, BOOL hot, BOOL pressed,
                                                BOOL enabled)
{
    // A null owner goes to the base class, because the scaling and the parent's colours below need
    // a window.
    if (IsLowColor() || !owner) {
        Base::DrawExpandoButton(dc, owner, rect, expanded, hot, pressed, enabled);
        return;
    }
    const CSize glyph = CZynGlyphImages::GetSize();
    const int margin = Scale(4, owner);
    // Too little room for lines with a margin, so a ready-made chevron is used. When enabled and
    // idle, its variant is picked to suit the background of the owner's parent.
    if (rect.Width() < glyph.cx + margin || rect.Height() < glyph.cy + margin) {
        CZynGlyphImages::DrawCentered(dc, expanded ? CZynGlyphImages::ChevronUp : CZynGlyphImages::ChevronDown, rect,
                                      hot || pressed ? CZynGlyphImages::Own
                                      : enabled      ? VariantOn(BrushColor(GetDialogBackBrush(owner->GetParent())))
                                                     : int(CZynGlyphImages::Gray));
        return;
    }
    COLORREF color = m_clrTextDisabled;
    // A dark accent is lightened before it is used for the lines; a light one is taken as it is. A
    // disabled button keeps the disabled text colour even when hot or pressed.
    if (enabled && (hot || pressed))
        color = Painter::IsDarkColor(m_clrAccentText) ? Painter::LighterColor(m_clrAccentText, 0.3) : m_clrAccentText;
    else if (enabled)
        color = GetDialogTextColor(owner->GetParent());
    rect.DeflateRect(margin, margin);
    // The height is half the width, which gives slopes of 45 degrees. Example: a 24 by 24
    // rectangle at 0,0 with margin 4 leaves 4 to 20, so height is 8 and top is 8. Collapsed, the
    // points are (4,8), (12,16), (20,8); expanded, the outer ends move to 16 and the tip to 8.
    const int height = (rect.Width() + 1) / 2, top = rect.top + (rect.Height() - height) / 2;
    const int outer = expanded ? top + height : top, tip = expanded ? top : top + height;
    const int middle = rect.left + rect.Width() / 2, half = rect.Width() / 2;
    const POINT points[] = {{middle - half, outer}, {middle, tip}, {middle + half, outer}};
    const SavedDC saved(dc);
    CPen pen(PS_SOLID, Scale(2, owner), color);
    dc->SelectObject(&pen);
    dc->Polyline(points, 3);
    // The pen is declared after the saved state, so it is destroyed first. It has to be out of the
    // DC by then, since GDI can't properly delete a selected pen.
    dc->SelectStockObject(BLACK_PEN);
}

// Pressed wins over hot, and a disabled button ignores both. The arrow's variant is chosen from
// the final fill, so a new fill colour needs no change to the arrow.
void CZynVisualManagerVS2012::DrawExpandoButtonState(CDC* dc, CRect rect, BOOL expanded, BOOL hot, BOOL pressed,
                                                     BOOL enabled)
{
    if (IsLowColor()) {
        Base::DrawExpandoButtonState(dc, rect, expanded, hot, pressed, enabled);
        return;
    }
    const CZynSystemInfo& info = SystemInfo();
    COLORREF fill = info.m_clrBarFace, border = enabled ? info.m_clrBarDkShadow : info.m_clrBarShadow;
    if (enabled && pressed) {
        fill = m_clrHighlightDn;
    } else if (enabled && hot) {
        fill = m_clrHighlight;
        border = IsBlue() ? m_clrHighlightBorder : m_clrHighlightDn;
    } else if (enabled && !IsDarkTheme()) {
        fill = RGB(255, 255, 255);
    }
    Box(dc, rect, fill, border);
    CZynGlyphImages::DrawCentered(dc, expanded ? CZynGlyphImages::LargeUp : CZynGlyphImages::LargeDown, rect,
                                  VariantOn(fill));
}

// Calculator

BOOL CZynVisualManagerVS2012::DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state,
                                                   int command)
{
    if (IsLowColor() || IsBlue())
        return Base::DrawCalculatorButton(dc, rect, button, state, command);
    // The equals button has the hot fill even when idle, plus an accent frame. State 1 is tested
    // first in the next line, so it still shows when that button is down.
    const bool hot = state == 2 || command == CZynCalculator::Equals;
    Fill(dc, rect, state == 1 ? m_clrHighlightDn : hot ? m_clrHighlight : SystemInfo().m_clrBarFace);
    if (command == CZynCalculator::Equals)
        Frame(dc, rect, m_clrAccentText);
    return TRUE;
}

// Paints only the background and frame; the text and the memory flag matter just to the base class
// in low colour. Unlike the buttons, the display keeps this look in the blue scheme.
BOOL CZynVisualManagerVS2012::DrawCalculatorDisplay(CDC* dc, CRect rect, const CString& text, BOOL hasMemory)
{
    if (IsLowColor())
        return Base::DrawCalculatorDisplay(dc, rect, text, hasMemory);
    dc->FillRect(rect, &m_brHighlight);
    Frame(dc, rect, SystemInfo().m_clrBarShadow);
    return TRUE;
}

COLORREF CZynVisualManagerVS2012::GetCalculatorButtonTextColor(BOOL extended, int command)
{
    if (IsLowColor() || IsBlue() || extended)
        return Base::GetCalculatorButtonTextColor(extended, command);
    if (command == CZynCalculator::Digit || command == CZynCalculator::Point)
        return SystemInfo().m_clrBarText;
    // The same choice as for the display text, so operators and result match. Digits and the point
    // have already left with the plain bar text colour.
    return m_nColorScheme == Dark && m_bAccentLight ? m_clrAccentColor : m_clrAccentText;
}

COLORREF CZynVisualManagerVS2012::GetCalculatorDisplayTextColor()
{
    if (IsLowColor() || IsBlue())
        return None;
    return m_nColorScheme == Dark && m_bAccentLight ? m_clrAccentColor : m_clrAccentText;
}

// Task panes

COLORREF CZynVisualManagerVS2012::DrawTaskGroupCaptionBackground(CDC* dc, CRect rect, CZynTaskGroup*, BOOL hot,
                                                                 BOOL pressed, BOOL canCollapse)
{
    const CZynSystemInfo& info = SystemInfo();
    if (!canCollapse) {
        Fill(dc, rect, m_clrHighlight);
        return Painter::ContrastingGray(m_clrHighlight);
    }
    // An idle caption paints nothing and leaves the background as it is. Pressed without hot
    // counts as idle too.
    if (!hot)
        return info.m_clrBarText;
    if (!pressed) {
        Fill(dc, rect, IsDarkTheme() ? info.m_clrBarLight : info.m_clrBarShadow);
        return info.m_clrBarText;
    }
    if (IsBlue()) {
        Box(dc, rect, m_clrHighlightChecked, m_clrHighlightBorder);
        return info.m_clrBarText;
    }
    Fill(dc, rect, m_clrAccentHot);
    return Painter::ContrastingGray(m_clrAccentHot);
}

void CZynVisualManagerVS2012::DrawTaskGroupCaption(CDC* dc, CZynTaskGroup* group, BOOL hot, BOOL selected,
                                                   BOOL canCollapse)
{
    // The group must belong to a pane: the pointer is used at once for the style tests, and later
    // for scaling and the font.
    CZynTasksPane* pane = group->m_pPane;
    if (IsLowColor() || pane->UsesFlatCaptions() || pane->IsToolBoxStyle()) {
        Base::DrawTaskGroupCaption(dc, group, hot, selected, canCollapse);
        return;
    }
    const CRect caption = group->m_rect;
    const COLORREF plain = DrawTaskGroupCaptionBackground(dc, caption, group, hot, selected, canCollapse);
    // The group's own colour comes first, with None meaning unset. Next is the accent, for special
    // groups that can collapse and aren't hot. Last is the colour returned with the background,
    // which also serves special groups while hot, as it was chosen to go with the hot fill.
    COLORREF text = hot && canCollapse ? group->m_clrTextHot : group->m_clrText;
    if (text == None)
        text = group->m_bSpecial && canCollapse && !hot ? m_clrAccentText : plain;

    // A pane value of zero or more is used as it is, so zero really means no offset. A negative
    // one selects the theme's metric at that index, and only that one is scaled here.
    auto metric = [&](int own, int index) { return own >= 0 ? own : Scale(m_nTasksPaneMetrics[index], pane); };
    CRect label = caption;
    if (group->m_hIcon) {
        DrawTaskGroupIcon(dc, group, 5, hot, selected, canCollapse);
        label.left += group->m_sizeIcon.cx + 5;
    } else {
        label.left += metric(pane->m_nCaptionHorzOffset, 4);
    }
    label.top += metric(pane->m_nCaptionVertOffset, 5);
    // Keeps a square as wide as the caption is high for the arrow: a caption 200 wide and 24 high
    // ends its label at 176. The maximum stops the label from getting a negative width in a very
    // narrow caption.
    if (canCollapse)
        label.right = std::max(label.left, caption.right - caption.Height());
    const SavedDC saved(dc);
    dc->SelectObject(pane->GetBoldFont());
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(text);
    // Must come after the text colour is set and before the arrow is drawn. The arrow reads the
    // colour back from the DC, so it matches the text even if this call has changed it.
    KeepTextReadable(dc, label);
    if (canCollapse)
        CZynGlyphImages::DrawCentered(dc, group->m_bCollapsed ? CZynGlyphImages::LargeDown : CZynGlyphImages::LargeUp,
                                      CRect(label.right, caption.top, caption.right, caption.bottom),
                                      CZynGlyphImages::VariantForText(dc->GetTextColor()));
    dc->DrawText(group->GetShownName(), label, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);
}

void CZynVisualManagerVS2012::DrawTasksPaneSeparator(CDC* dc, CRect rect)
{
    // Naming the class bypasses virtual dispatch, so this exact version runs whatever Base does.
    CZynVisualManagerXP::DrawTasksPaneSeparator(dc, rect);
}

void CZynVisualManagerVS2012::DrawTask(CDC* dc, CZynTaskItem* task, CImageList* images, BOOL hot, BOOL selected)
{
    if (IsLowColor()) {
        Base::DrawTask(dc, task, images, hot, selected);
        return;
    }
    if (task->m_bSeparator) {
        const int y = task->m_rect.CenterPoint().y;
        Line(dc, task->m_rect.left, y, task->m_rect.right, y, m_clrSeparator);
        return;
    }
    auto either = [](COLORREF own, COLORREF theme) { return own == None ? theme : own; };
    // The base class does the drawing but reads the colours from the task, so the theme's are put
    // there for the length of the call. A colour set on the task itself is kept. Both scopes need
    // their names: an unnamed temporary would end before the drawing starts.
    const CZynValueScope<COLORREF> text(task->m_clrText, either(task->m_clrText, SystemInfo().m_clrBarText));
    const CZynValueScope<COLORREF> hotText(task->m_clrTextHot, either(task->m_clrTextHot, m_clrAccentText));
    Base::DrawTask(dc, task, images, hot, selected);
}

COLORREF CZynVisualManagerVS2012::DrawListBoxCaption(CDC* dc, CWnd* list, CRect rect)
{
    if (IsLowColor() || IsBlue())
        return Base::DrawListBoxCaption(dc, list, rect);
    // The returned colour is for the caption's text, which is not drawn here.
    Box(dc, rect, m_clrWindowBack, m_clrSeparator);
    return SystemInfo().m_clrBarText;
}

// Menu buttons, the arrow that shows all of a menu

void CZynVisualManagerVS2012::DrawMenuButtonSplit(CDC* dc, CZynMenuButton* button, CRect rect)
{
    if (IsLowColor() || !button) {
        Base::DrawMenuButtonSplit(dc, button, rect);
        return;
    }
    COLORREF color = button->IsPressed() && button->hot ? m_clrHighlightText : SystemInfo().m_clrBarText;
    // Tested last, so disabled overrides the pressed colour. A button without a window skips the
    // test, as there is nothing to ask.
    if (button->GetSafeHwnd() && !button->IsWindowEnabled())
        color = m_clrTextDisabled;
    Fill(dc, CRect(rect.left, rect.top, rect.left + Scale(1, button), rect.bottom), color);
}

int CZynVisualManagerVS2012::DrawShowAllButton(CDC* dc, CRect rect, int state)
{
    if (IsLowColor())
        return Base::DrawShowAllButton(dc, rect, state);
    return CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::ShowAll, rect,
                                         IsDarkTheme() ? CZynGlyphImages::White : CZynGlyphImages::Base);
}

// Explorer toolbars

UINT CZynVisualManagerVS2012::GetExplorerNavImagesId(BOOL large)
{
    return large ? IDR_EXPLORER_BUTTONS_FLAT : IDR_EXPLORER_BUTTONS_FLAT_SMALL;
}

UINT CZynVisualManagerVS2012::GetExplorerToolbarImagesId(BOOL large)
{
    return large ? IDR_EXPLORER_HISTORY_FLAT : IDR_EXPLORER_HISTORY_FLAT_SMALL;
}

// Disabled comes before hot, so a disabled button doesn't light up. Its gray lies nearer the
// background, dark on dark and light on light. Pressed and active count only in the base class.
int CZynVisualManagerVS2012::GetNavButtonImageState(BOOL hot, BOOL pressed, BOOL disabled, BOOL active)
{
    if (IsLowColor())
        return Base::GetNavButtonImageState(hot, pressed, disabled, active);
    const bool dark = m_nColorScheme == Dark;
    if (disabled)
        return dark ? CZynGlyphImages::DarkGray : CZynGlyphImages::LightGray;
    return hot ? CZynGlyphImages::Own : dark ? CZynGlyphImages::White : CZynGlyphImages::DarkGray;
}

// Turns the pictures' blue into the current accent, in place. The strips should therefore arrive
// with their original colours, since the replacement looks for that one blue.
void CZynVisualManagerVS2012::AdaptExplorerToolbarImages(CZynImageStrip& navigation, CZynImageStrip& buttons)
{
    if (m_clrAccentColor == GetAccentPaletteColor(0))
        return; // the pictures' own blue goes with it
    constexpr COLORREF pictureBlue = RGB(3, 132, 194);
    for (CZynImageStrip* strip : {&navigation, &buttons}) {
        bool changed = false;
        for (int i = 0; i < strip->GetCount(); ++i) {
            if (CZynSVGImage* picture = strip->GetSVG(i)) {
                picture->ReplaceColor(pictureBlue, m_clrAccentColor);
                changed = true;
            }
        }
        // Rendering waits until the whole strip has been recoloured, so it happens once per strip.
        // A strip with no SVG pictures has its bitmap colours mapped instead, and an empty one is
        // left alone.
        if (changed)
            strip->RenderSVGIntoWell();
        else if (strip->GetCount() > 0)
            strip->MapTo3DColors(FALSE, pictureBlue, m_clrAccentColor);
    }
}

void CZynVisualManagerVS2012::DrawControlSeparator(CDC* dc, CWnd* control, CRect rect, BOOL horizontal)
{
    // This has to be a reference: the scope below changes the shared value itself, which a copy
    // would not do. Other drawing reads the same value, so the change must last no longer than
    // this call. In low colour it is set to itself.
    COLORREF& color = SystemInfo().m_clrBtnShadow; // the shared drawing has it from here
    CZynValueScope<COLORREF> line(color, IsLowColor() ? color : m_clrSeparator);
    CZynVisualManager::DrawControlSeparator(dc, control, rect, horizontal);
}
