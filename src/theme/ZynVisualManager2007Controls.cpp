// Controls, lists, scroll bars and desktop alerts of the 2007 look, and the colours of what draws itself.

#include "bars/ZynCaptionBar.h"
#include "bars/ZynCaptionButton.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynButton.h"
#include "controls/ZynCalendarColors.h"
#include "controls/ZynEdit.h"
#include "controls/ZynGroup.h"
#include "controls/ZynListBox.h"
#include "controls/ZynMenuButton.h"
#include "controls/ZynProgressCtrl.h"
#include "controls/ZynSliderCtrl.h"
#include "controls/ZynTabCtrl.h"
#include "core/ZynValueScope.h"
#include "frames/ZynPopupWindow.h"
#include "menus/ZynTasksPane.h"
#include "theme/ControlColors.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager2007.h"

using namespace theme;
using namespace skin;
using Painter = CZynGdiPainter;
using Base = CZynVisualManager2003;

// --- Check boxes and push buttons

CSize CZynVisualManager2007::GetCheckBoxSize()
{
    if (!IsSkinned() || !Skin(ButtonCheck).HasImage())
        return Base::GetCheckBoxSize();
    return Skin(ButtonCheck).GetSize() + CSize(2, 2);
}

int CZynVisualManager2007::DrawThemedCheckBox(CDC* dc, CRect rect, BOOL hot, int state, BOOL enabled, BOOL pressed)
{
    if (!IsSkinned() || m_bOwnDrawnChecks || !Skin(ButtonCheck).HasImage())
        return Base::DrawThemedCheckBox(dc, rect, hot, state, enabled, pressed);
    Skin(ButtonCheck).DrawCentered(dc, rect, 4 * state + (!enabled ? 3 : hot ? 1 + (pressed != 0) : 0));
    return TRUE;
}

int CZynVisualManager2007::DrawThemedRadioButton(CDC* dc, CRect rect, BOOL hot, BOOL checked, BOOL enabled,
                                                 BOOL pressed)
{
    if (!IsSkinned() || m_bOwnDrawnChecks || !Skin(ButtonRadio).HasImage())
        return Base::DrawThemedRadioButton(dc, rect, hot, checked, enabled, pressed);
    Skin(ButtonRadio).DrawCentered(dc, rect, (checked ? 4 : 0) + (!enabled ? 3 : hot ? 1 + (pressed != 0) : 0));
    return TRUE;
}

BOOL CZynVisualManager2007::DrawButtonBackground(CDC* dc, CRect rect, CZynButton* button, COLORREF& text)
{
    if (!IsSkinned() || !Skin(ButtonPush).HasImage())
        return Base::DrawButtonBackground(dc, rect, button, text);
    return DrawPushButtonSkin(dc, rect, button, text, ButtonPush);
}

BOOL CZynVisualManager2007::DrawPushButtonSkin(CDC* dc, CRect rect, CZynButton* button, COLORREF& text, skin::Skin skin)
{
    enum { Normal, Focused, CheckedBox, Pushed, PushedLit, Hot, Disabled };
    const bool isWindow = button->GetSafeHwnd();
    const bool disabled = isWindow && !button->IsWindowEnabled();
    const bool pushed = button->IsPressed(), checked = button->IsChecked();
    if (isWindow)
        CZynCommonTools::DrawParentBackground(button, dc, rect);
    int state = disabled            ? Disabled
                : pushed && checked ? PushedLit
                : pushed || checked ? Pushed
                : button->hot       ? Hot
                                    : Normal;
    Skin(skin).Draw(dc, rect, state);
    if (state == Normal && isWindow && button->IsDefaultButton(TRUE)) {
        rect.DeflateRect(1, 1);
        Painter(*dc).DrawRoundRect(rect, CSize(2, 2), None, m_clrHighlightBorder);
    }
    text = disabled ? m_style.ribbonButton.disabled : SystemInfo().m_clrBarText;
    return TRUE;
}

void CZynVisualManager2007::DrawMenuButtonSplit(CDC* dc, CZynMenuButton* button, CRect rect)
{
    if (!IsSkinned()) {
        Base::DrawMenuButtonSplit(dc, button, rect);
        return;
    }
    rect.DeflateRect(0, Scale(2, button));
    rect.right = rect.left + 2;
    DrawSeparatorLines(dc, rect, m_clrToolbarEdge, m_style.menuSeparator[1], FALSE);
}

int CZynVisualManager2007::DrawGroupBox(CDC* dc, CZynGroup* group, CRect rect, const CString& text)
{
    if (!IsSkinned() || !Skin(ButtonGroup).HasImage())
        return Base::DrawGroupBox(dc, group, rect, text);
    const CSize check = group->GetCheckSize();
    const CRect caption = group->GetCaptionRect(dc, text, rect, check);
    CRect frame = rect;
    frame.top += dc->GetTextExtent(u"A", 1).cy / 2;
    {
        const SavedDC saved(dc);
        if (!text.IsEmpty())
            dc->ExcludeClipRect(caption);
        Skin(ButtonGroup).DrawFrame(dc, frame);
    }
    return text.IsEmpty() ? 0 : group->OnDrawCaption(dc, caption, check, Scale(6, group));
}

void CZynVisualManager2007::DrawControlSeparator(CDC* dc, CWnd* control, CRect rect, BOOL horizontal)
{
    if (IsSkinned())
        DrawSeparatorLines(dc, rect, SystemInfo().m_clrBarShadow, SystemInfo().m_clrBarLight, horizontal);
    else
        Base::DrawControlSeparator(dc, control, rect, horizontal);
}

BOOL CZynVisualManager2007::DrawEditBrowseButton(CDC* dc, CRect rect, CZynEdit* edit, int state)
{
    if (!IsSkinned() || (edit && !edit->m_bVisualManagerStyle) || !Skin(ButtonPush).HasImage())
        return Base::DrawEditBrowseButton(dc, rect, edit, state);
    enum { Pressed = 1, Hot = 2, Disabled = 6 };
    const bool disabled = edit && edit->GetSafeHwnd() && !edit->IsWindowEnabled();
    dc->FillRect(rect, CBrush::FromHandle(GetEditBackBrush(edit))); // seen around the corners
    Skin(ButtonPush).Draw(dc, rect, disabled ? Disabled : state == Pressed ? 2 : state == Hot ? 1 : 0);
    dc->SetTextColor(disabled ? m_style.ribbonButton.disabled : SystemInfo().m_clrBarText);
    return TRUE;
}

void CZynVisualManager2007::GetEditPromptAndLinkColors(COLORREF& prompt, COLORREF& link)
{
    Base::GetEditPromptAndLinkColors(prompt, link);
    if (IsSkinned())
        link = m_style.link == None ? RGB(213, 138, 0) : m_style.link;
}

// --- Calculator, dates, property sheets

BOOL CZynVisualManager2007::DrawCalculatorButton(CDC* dc, CRect rect, CZynToolbarButton* button, int state, int command)
{
    if (!IsSkinned() || !Skin(ButtonPush).HasImage())
        return Base::DrawCalculatorButton(dc, rect, button, state, command);
    constexpr int Result = 14, User = 100;
    const int look = state == 1 ? 2 : state == 2 || command == Result ? 1 : 0; // pressed, hot
    if (!Skin(CalculatorButton).HasImage()) {
        Skin(ButtonPush).Draw(dc, rect, look);
        return TRUE;
    }
    const bool extended = (command >= 1 && command <= 16) || (command >= 50 && command <= 59);
    Skin(CalculatorButton).Draw(dc, rect, look ? look + 2 : command >= User ? 2 : extended);
    return TRUE;
}

BOOL CZynVisualManager2007::DrawCalculatorDisplay(CDC* dc, CRect rect, const CString& text, BOOL hasMemory)
{
    if (!IsSkinned())
        return Base::DrawCalculatorDisplay(dc, rect, text, hasMemory);
    FillDown(dc, rect, m_style.ribbonEditBack, m_style.ribbonEditHot);
    Frame(dc, rect, m_style.ribbonEdit.normal);
    return TRUE;
}

COLORREF CZynVisualManager2007::GetCalculatorButtonTextColor(BOOL user, int command)
{
    if (!IsSkinned())
        return Base::GetCalculatorButtonTextColor(user, command);
    const bool extended = (command >= 1 && command <= 16) || (command >= 50 && command <= 59);
    return user ? m_style.calculatorUser : extended ? m_style.calculatorExtended : m_style.calculatorNumber;
}

void CZynVisualManager2007::DrawDateTimeDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot,
                                                   CWnd* control)
{
    if (!IsSkinned()) {
        Base::DrawDateTimeDropButton(dc, rect, disabled, pressed, hot, control);
        return;
    }
    const Face& face = m_style.comboButton.Of(disabled, pressed, hot);
    if (Skin(ComboButton).HasImage()) {
        Skin(ComboButton).Draw(dc, rect, disabled ? 3 : pressed ? 2 : hot != 0);
    } else {
        FillDown(dc, rect, face.finish, face.start);
        if (face.border != None)
            Box(dc, rect, None, face.border);
    }
    CZynGlyphImages::DrawCentered(dc, GetDropArrowGlyph(FALSE), rect,
                                  disabled ? int(CZynGlyphImages::Gray) : int(CZynGlyphImages::Base));
}

void CZynVisualManager2007::GetDateTimeListColors(CDC* dc, CRect rect, CZynDateTimeList* list, COLORREF& text,
                                                  COLORREF& link, COLORREF& hotLink)
{
    Base::GetDateTimeListColors(dc, rect, list, text, link, hotLink);
    if (!IsSkinned())
        return;
    FillDown(dc, rect, m_style.header.normal.start, m_style.header.normal.finish);
    text = m_style.headerText.normal;
}

void CZynVisualManager2007::GetCalendarColors(CWnd* calendar, CZynCalendarColors& colors)
{
    Base::GetCalendarColors(calendar, colors);
    if (!IsSkinned())
        return;
    const CZynSystemInfo& info = SystemInfo();
    colors.clrCaption = m_clrCaptionBarDark;
    colors.clrCaptionText = m_style.captionBarText;
    colors.clrSelected = m_clrHotDark;
    colors.clrSelectedText = m_style.shortcutPageText.hot;
    colors.clrTodayBorder = m_style.todayBorder;
    colors.clrSeparator = info.m_clrBarShadow;
    if (calendar && calendar->GetSafeHwnd() && !calendar->IsWindowEnabled()) {
        colors.clrText = colors.clrSelectedText = info.m_clrGrayText;
        colors.clrSeparator = info.m_clrGrayText;
    }
}

void CZynVisualManager2007::DrawPropertySheetNavBackground(CDC* dc, CZynPropertySheet* sheet, CRect rect)
{
    if (!IsSkinned()) {
        Base::DrawPropertySheetNavBackground(dc, sheet, rect);
        return;
    }
    const COLORREF edge = SystemInfo().m_clrBarFace, middle = SystemInfo().m_clrBarLight;
    Painter(*dc).FillFourColorGradient(rect, edge, middle, middle, edge, TRUE);
}

// --- Lists and trees

COLORREF CZynVisualManager2007::DrawSelectionSkin(CDC* dc, CRect rect, int state)
{
    enum { Rest, Focused };
    const CRect& corners = Skin(ButtonSmall).GetCorners();
    if (rect.Height() >= corners.top + corners.bottom + 2 && Skin(ButtonSmall).HasImage()) {
        constexpr int looks[] = {0, 3, 2}; // hot; selected with and without the focus
        Skin(ButtonSmall).Draw(dc, rect, looks[state]);
    } else {
        Box(dc, rect, state == Rest ? m_clrHotLight : m_clrHotDark, m_clrHighlightBorder);
    }
    return m_style.toolbarText.hot;
}

COLORREF CZynVisualManager2007::DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect, BOOL focused,
                                                         BOOL selected)
{
    if (!IsSkinned())
        return Base::DrawListBoxItemSelection(dc, list, item, rect, focused, selected);
    if (!focused && !selected)
        return SystemInfo().m_clrBarText;
    rect.DeflateRect(0, 1);
    if (list && !list->IsItemEnabled(item)) {
        Box(dc, rect, SystemInfo().m_clrBarFace, SystemInfo().m_clrBarShadow);
        return m_style.toolbarText.disabled;
    }
    return DrawSelectionSkin(dc, rect, !selected ? 0 : focused ? 1 : 2);
}

COLORREF CZynVisualManager2007::DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused,
                                                     BOOL selected)
{
    if (!IsSkinned())
        return Base::DrawDropDownListItem(dc, list, item, rect, focused, selected);
    if (focused || selected)
        return DrawSelectionSkin(dc, rect, !selected ? 0 : focused ? 1 : 2);
    dc->FillRect(rect, &SystemInfo().m_brWindow);
    return SystemInfo().m_clrWindowText;
}

int CZynVisualManager2007::GetListBoxItemExtraHeight(CZynListBox* list)
{
    return IsSkinned() ? Scale(4, list) : 0;
}

COLORREF CZynVisualManager2007::GetListItemBackColor(CWnd* list, BOOL selected)
{
    if (!IsSkinned())
        return Base::GetListItemBackColor(list, selected);
    return selected ? m_clrHighlight : SystemInfo().m_clrBarLight;
}

COLORREF CZynVisualManager2007::GetListItemTextColor(CWnd* list, BOOL selected)
{
    if (!IsSkinned())
        return Base::GetListItemTextColor(list, selected);
    return selected ? m_style.toolbarText.hot : SystemInfo().m_clrBarText;
}

HBRUSH CZynVisualManager2007::GetListCtrlBackBrush(CWnd* list)
{
    return IsSkinned() ? HBRUSH(m_brListBack.GetSafeHandle()) : Base::GetListCtrlBackBrush(list);
}

COLORREF CZynVisualManager2007::GetListCtrlTextColor(CWnd* list)
{
    if (!IsSkinned())
        return Base::GetListCtrlTextColor(list);
    const bool disabled = list && list->GetSafeHwnd() && !list->IsWindowEnabled();
    return disabled ? SystemInfo().m_clrGrayText : SystemInfo().m_clrBarText;
}

// Of the selected items.
COLORREF CZynVisualManager2007::GetListCtrlItemBackColor(CWnd* list, int focused, BOOL disabled)
{
    if (!IsSkinned())
        return Base::GetListCtrlItemBackColor(list, focused, disabled);
    return focused && !disabled ? m_clrHighlight : SystemInfo().m_clrBarFace;
}

COLORREF CZynVisualManager2007::GetListCtrlItemTextColor(CWnd* list, int focused, BOOL disabled)
{
    if (!IsSkinned())
        return Base::GetListCtrlItemTextColor(list, focused, disabled);
    return disabled ? m_style.toolbarText.disabled : focused ? m_style.toolbarText.hot : SystemInfo().m_clrBarText;
}

COLORREF CZynVisualManager2007::GetTreeCtrlItemBackColor(CWnd* tree, HANDLE selected, BOOL focused, BOOL disabled)
{
    if (!IsSkinned())
        return Base::GetTreeCtrlItemBackColor(tree, selected, focused, disabled);
    return selected ? GetListCtrlItemBackColor(tree, focused, disabled) : SystemInfo().m_clrBarLight;
}

COLORREF CZynVisualManager2007::GetTreeCtrlItemTextColor(CWnd* tree, HANDLE selected, BOOL focused, BOOL disabled)
{
    if (!IsSkinned())
        return Base::GetTreeCtrlItemTextColor(tree, selected, focused, disabled);
    return GetListCtrlItemTextColor(tree, selected && focused, disabled);
}

// --- Task panes, tool boxes and property lists

void CZynVisualManager2007::DrawTaskGroupCaption(CDC* dc, CZynTaskGroup* group, BOOL hot, BOOL selected,
                                                 BOOL canCollapse)
{
    const auto& [normal, lit] = (group->m_bSpecial ? m_style.specialTask : m_style.task).text;
    const auto choose = [&](COLORREF own, COLORREF given) { return IsSkinned() && own == None ? given : own; };
    const CZynValueScope text(group->m_clrText, choose(group->m_clrText, normal));
    const CZynValueScope hotText(group->m_clrTextHot, choose(group->m_clrTextHot, lit));
    Base::DrawTaskGroupCaption(dc, group, hot, selected, canCollapse);
}

void CZynVisualManager2007::DrawTasksPaneScrollButton(CDC* dc, CRect rect, int offset, int glyph, BOOL hot)
{
    CZynSkin& skin = Skin(TaskScrollButton);
    if (!IsSkinned() || !skin.HasImage()) {
        Base::DrawTasksPaneScrollButton(dc, rect, offset, glyph, hot);
        return;
    }
    skin.Draw(dc, rect - CPoint(0, 1), hot != 0);
    CZynGlyphImages::DrawCentered(dc, glyph, rect);
}

void CZynVisualManager2007::DrawTask(CDC* dc, CZynTaskItem* task, CImageList* images, BOOL hot, BOOL selected)
{
    if (IsSkinned() && task->m_bSeparator) { // strongest in the middle
        CRect left = task->m_rect;
        left.top = left.CenterPoint().y;
        left.bottom = left.top + 1;
        CRect right = left;
        left.right = right.left = left.CenterPoint().x;
        FillAcross(dc, left, m_clrTaskAreaTop, m_clrTaskBorder);
        FillAcross(dc, right, m_clrTaskBorder, m_clrTaskAreaTop);
        return;
    }
    const CZynValueScope<COLORREF> text(
        task->m_clrText, IsSkinned() && task->m_clrText == None ? SystemInfo().m_clrBarText : task->m_clrText);
    Base::DrawTask(dc, task, images, hot, selected);
}

COLORREF CZynVisualManager2007::GetToolBoxItemTextColor(CZynToolbarButton* item)
{
    if (!IsSkinned() || !item)
        return Base::GetToolBoxItemTextColor(item);
    return item->IsDisabled()  ? m_style.toolbarText.disabled
           : item->IsChecked() ? m_style.toolbarText.hot
                               : m_style.toolbarText.normal;
}

COLORREF CZynVisualManager2007::GetPropListGroupTextColor(CZynPropList* list)
{
    return IsSkinned() ? SystemInfo().m_clrBarText : Base::GetPropListGroupTextColor(list);
}

// --- Scroll bars

CZynSkin& CZynVisualManager2007::ScrollBarSkin(BOOL horizontal, ScrollBarPart part)
{
    constexpr int SecondLook = 4, Upright = 8;
    return Skin(ScrollBar + ((horizontal ? 0 : Upright) + SecondLook + part));
}

void CZynVisualManager2007::DrawScrollBarTrack(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                                               BOOL lower, BOOL disabled)
{
    if (IsSkinned())
        ScrollBarSkin(horizontal, ScrollBack).Draw(dc, rect, pressed != 0);
    else
        Base::DrawScrollBarTrack(dc, bar, rect, horizontal, hot, pressed, lower, disabled);
}

void CZynVisualManager2007::DrawScrollBarThumb(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                                               BOOL disabled)
{
    if (!IsSkinned()) {
        Base::DrawScrollBarThumb(dc, bar, rect, horizontal, hot, pressed, disabled);
        return;
    }
    ScrollBarSkin(horizontal, ScrollBack).Draw(dc, rect);
    if (disabled)
        return;
    rect.DeflateRect(horizontal ? 0 : 1, horizontal ? 1 : 0);
    const int state = pressed ? 2 : hot != 0;
    ScrollBarSkin(horizontal, ScrollThumb).Draw(dc, rect, state);
    CZynSkin& icon = ScrollBarSkin(horizontal, ScrollThumbIcon);
    const CSize size = icon.GetSize();
    if (size.cx < rect.Width() - 4 && size.cy < rect.Height() - 4)
        icon.DrawCentered(dc, rect, state);
}

void CZynVisualManager2007::DrawScrollBarArrow(CDC* dc, CWnd* bar, CRect rect, BOOL horizontal, BOOL hot, BOOL pressed,
                                               BOOL first, BOOL disabled)
{
    if (!IsSkinned()) {
        Base::DrawScrollBarArrow(dc, bar, rect, horizontal, hot, pressed, first, disabled);
        return;
    }
    ScrollBarSkin(horizontal, ScrollBack).Draw(dc, rect);
    CRect face = rect;
    face.DeflateRect(horizontal ? 0 : 1, horizontal ? 1 : 0);
    if (!disabled)
        ScrollBarSkin(horizontal, ScrollItem).Draw(dc, face, pressed ? 3 : hot ? 2 : 0);
    using Glyphs = CZynGlyphImages;
    const int glyph = horizontal ? (first ? Glyphs::PreviousTab : Glyphs::NextTab)
                      : first    ? Glyphs::LargeUp
                                 : Glyphs::LargeDown;
    Glyphs::DrawCentered(dc, glyph, rect, disabled ? Glyphs::Gray : Glyphs::Own);
}

// --- Sliders and progress

void CZynVisualManager2007::DrawSliderChannel(CDC* dc, CZynSliderCtrl* slider, BOOL vertical, CRect rect, BOOL flat)
{
    if (!IsSkinned() || (slider && (!slider->m_bVisualManagerStyle || slider->HasSelectionRange())))
        Base::DrawSliderChannel(dc, slider, vertical, rect, flat);
    else
        DrawSeparatorLines(dc, rect, m_clrToolbarEdge, m_style.menuSeparator[1], !vertical);
}

COLORREF CZynVisualManager2007::GetSliderThumbFillColor(CZynSliderCtrl* slider, BOOL hot, BOOL pressed, BOOL disabled)
{
    if (!IsSkinned() || disabled || (slider && !slider->m_bVisualManagerStyle))
        return Base::GetSliderThumbFillColor(slider, hot, pressed, disabled);
    const Faces& button = m_style.comboButton;
    return pressed ? button.pressed.finish : hot ? button.hot.finish : m_style.menuBarDark;
}

void CZynVisualManager2007::DrawSliderCtrlThumb(CDC* dc, CZynSliderCtrl* slider, CRect rect, BOOL hot, BOOL pressed,
                                                BOOL disabled, BOOL vertical, BOOL ticks, BOOL bothSides)
{
    const skin::Skin skin = SliderThumb + ((vertical ? 3 : 0) + (!ticks ? 0 : bothSides ? 1 : 2));
    if (!IsSkinned() || (slider && !slider->m_bVisualManagerStyle) || !Skin(skin).HasImage())
        Base::DrawSliderCtrlThumb(dc, slider, rect, hot, pressed, disabled, vertical, ticks, bothSides);
    else
        Skin(skin).DrawCentered(dc, rect, disabled ? 3 : pressed ? 2 : hot != 0);
}

COLORREF CZynVisualManager2007::GetSliderSelectionColor(CZynSliderCtrl* slider, BOOL disabled)
{
    const bool hasOwn = slider && slider->m_clrFill != None;
    return IsSkinned() && !disabled && !hasOwn && m_style.progress != None
               ? m_style.progress
               : Base::GetSliderSelectionColor(slider, disabled);
}

void CZynVisualManager2007::DrawProgressBarBack(CDC* dc, CZynProgressCtrl* progress, CRect rect, CRect filled)
{
    Base::DrawProgressBarBack(dc, progress, rect, filled); // which asks for the themed bar
}

int CZynVisualManager2007::DrawThemedProgressBar(CDC* dc, CRect rect, CRect filled, BOOL infinite, BOOL vertical,
                                                 int position, int minimum, int maximum)
{
    const int upright = vertical ? ProgressVertical : 0;
    if (!IsSkinned() || !Skin(skin::Progress + upright).HasImage())
        return Base::DrawThemedProgressBar(dc, rect, filled, infinite, vertical, position, minimum, maximum);
    const auto part = [&](int kind) -> CZynSkin& { return Skin(skin::Progress + (upright + kind)); };
    // Errors and pauses have pictures of their own, where the style has them.
    const auto ofState = [&](int kind) -> CZynSkin& {
        enum { Error = 2, Paused = 3 };
        const int other = m_nProgressState == Error ? 1 : m_nProgressState == Paused ? 2 : 0;
        return other && part(kind + other).HasImage() ? part(kind + other) : part(kind);
    };
    part(ProgressBack).Draw(dc, rect);
    CRect inside = rect;
    inside.DeflateRect(part(ProgressBack).GetCorners());
    if (infinite) {
        CZynSkin& frames = ofState(ProgressInfinite);
        const int count = frames.GetStateCount();
        if (maximum > minimum && count > 0) {
            const double share = double(position - minimum) / (maximum - minimum + 1);
            frames.Fill(dc, inside, std::clamp(int(share * count), 0, count - 1));
        }
        return TRUE;
    }
    filled.IntersectRect(CRect(filled), inside);
    if (filled.IsRectEmpty() && position == minimum)
        return TRUE;
    const SavedDC saved(dc);
    dc->IntersectClipRect(inside);
    if (!filled.IsRectEmpty())
        ofState(ProgressNormal).Fill(dc, filled);
    CZynSkin& cap = part(ProgressEndCap);
    const CSize size = cap.GetSize();
    if (!vertical && filled.right < inside.right)
        cap.Fill(dc, CRect(filled.right, inside.top, filled.right + size.cx, inside.bottom));
    else if (vertical && filled.top > inside.top)
        cap.Fill(dc, CRect(inside.left, filled.top - size.cy, inside.right, filled.top));
    return TRUE;
}

// --- Tab controls

COLORREF CZynVisualManager2007::GetTabCtrlBorderColor(CZynTabCtrl* tabs)
{
    return IsSkinned() ? m_style.ribbonEdit.normal : Base::GetTabCtrlBorderColor(tabs);
}

COLORREF CZynVisualManager2007::GetTabCtrlBackColor(CZynTabCtrl* tabs)
{
    if (!IsSkinned() || (tabs && tabs->m_bParentBackground))
        return Base::GetTabCtrlBackColor(tabs);
    return SystemInfo().m_clrBarLight;
}

void CZynVisualManager2007::DrawTabCtrlTab(CDC* dc, CZynTabCtrl* tabs, CRect rect, int index, BOOL selected,
                                           BOOL pressed, BOOL hot, BOOL separatorOnly)
{
    if (!IsSkinned()) {
        Base::DrawTabCtrlTab(dc, tabs, rect, index, selected, pressed, hot, separatorOnly);
    } else if (separatorOnly) {
        DrawSeparatorLines(dc, CRect(rect.right - 2, rect.top + 1, rect.right, rect.bottom - 1), m_clrToolbarEdge,
                           RGB(255, 255, 255), FALSE);
    } else {
        Skin(ButtonPush).Draw(dc, rect, selected ? 3 : pressed ? 2 : hot != 0);
    }
}

// --- Windows: MDI area, print preview, tooltips, alerts

BOOL CZynVisualManager2007::DrawMdiClientBackground(CDC* dc, CWnd* client, CRect rect)
{
    if (!IsSkinned() || !m_brMainClient.GetSafeHandle())
        return Base::DrawMdiClientBackground(dc, client, rect);
    dc->FillRect(rect, &m_brMainClient);
    return TRUE;
}

COLORREF CZynVisualManager2007::GetPrintPreviewBackColor()
{
    return IsSkinned() && m_style.mainClient != None ? m_style.mainClient : Base::GetPrintPreviewBackColor();
}

BOOL CZynVisualManager2007::GetToolTipParams(CZynToolTipParams& params, int kind)
{
    if (!IsSkinned() || !m_style.hasToolTip)
        return Base::GetToolTipParams(params, kind);
    params = m_style.toolTip;
    params.m_bVisualManagerLook = TRUE;
    return TRUE;
}

void CZynVisualManager2007::DrawPopupWindowBackground(CDC* dc, CRect rect)
{
    if (IsSkinned())
        FillDown(dc, rect, m_style.popupLight, m_style.popupDark);
    else
        Base::DrawPopupWindowBackground(dc, rect);
}

COLORREF CZynVisualManager2007::DrawPopupWindowCaption(CDC* dc, CRect rect, CZynPopupWindow* popup)
{
    if (!IsSkinned() || popup->m_bSmallCaption) {
        const COLORREF text = Base::DrawPopupWindowCaption(dc, rect, popup);
        return IsSkinned() ? m_style.shortcutCaptionText : text;
    }
    Fill(dc, popup->GetCaptionGround(rect), m_style.popupLight);
    return m_style.shortcutCaptionText;
}

COLORREF CZynVisualManager2007::GetPopupWindowTextColor(CZynPopupWindow* popup, CZynButton* button)
{
    return IsSkinned() ? m_style.shortcutCaptionText : Base::GetPopupWindowTextColor(popup, button);
}

COLORREF CZynVisualManager2007::GetVisualContainerBackColor(void* owner)
{
    return IsSkinned() ? SystemInfo().m_clrBarFace : Base::GetVisualContainerBackColor(owner);
}

int CZynVisualManager2007::DrawFrameSysButton(CDC* dc, CWnd* frame, CZynCaptionButton* button, UINT command)
{
    if (!IsSkinned())
        return Base::DrawFrameSysButton(dc, frame, button, command);
    DrawCaptionSysButton(dc, button->GetRect(), command,
                         !button->m_bHighlighted ? 0
                         : button->m_bPushed     ? 1
                                                 : 2,
                         !UseNormalPaneCaptionButtons(), IsWindowActiveCached(frame), TRUE);
    return 0;
}

// --- Colours of tiles, charts, gauges, switches and ratings

void CZynVisualManager2007::GetTilesColors(CZynTilesColors& colors)
{
    Base::GetTilesColors(colors);
    if (!IsSkinned())
        return;
    const Faces& header = m_style.header;
    const auto gradient = [](const Face& face) {
        return CZynBrush(CZynColor(face.start), CZynColor(face.finish), ZynGradientVertical);
    };
    colors.back = CZynBrush(CZynColor(SystemInfo().m_clrBarLight));
    colors.tile = gradient(header.normal);
    colors.hotTile = gradient(header.hot);
    colors.pressedTile = gradient(header.pressed);
    colors.border = CZynColor(header.normal.border);
    colors.hotBorder = colors.focus = CZynColor(header.hot.border);
    colors.pressedBorder = CZynColor(header.pressed.border);
    colors.tileText = CZynColor(m_style.ribbonButton.normal);
    colors.captionText = CZynColor(SystemInfo().m_clrBarText);
    colors.cornerRadius = 4;
}

void CZynVisualManager2007::GetChartThemeColors(CZynChartThemeColors& colors)
{
    if (!IsSkinned()) {
        Base::GetChartThemeColors(colors);
        return;
    }
    colors.background = colors.plotArea = CZynColor(SystemInfo().m_clrBarLight);
    colors.line = colors.text = CZynColor(m_style.panelText.normal);
}

namespace
{

// The pointer's fill, from the style or as a button's.
CZynBrush PointerFill(const Style& style)
{
    COLORREF start = style.pointerStart, finish = style.pointerFinish == Derived ? start : style.pointerFinish;
    if (start == Derived) {
        start = style.comboButton.normal.start;
        finish = style.comboButton.normal.finish;
    }
    return CZynBrush(CZynColor(start), CZynColor(finish), ZynGradientDiagonalDown);
}

}

namespace
{

// The faces of gauges are nearly white else, under light texts.
template <class Colors>
void SuitDarkStyle(Colors& colors)
{
    const CZynSystemInfo& info = SystemInfo();
    if (!Painter::IsDarkColor(info.m_clrBarWindow))
        return;
    colors.brushes[Colors::Face] =
        CZynBrush(CZynColor(info.m_clrBarLight), CZynColor(info.m_clrBarWindow), ZynGradientDiagonalDown);
    colors.brushes[Colors::TickMark] = CZynBrush(CZynColor(info.m_clrBarText));
}

}

void CZynVisualManager2007::GetCircularGaugeColors(CZynGaugeColors& colors)
{
    using Colors = CZynGaugeColors;
    Base::GetCircularGaugeColors(colors);
    if (!IsSkinned())
        return;
    colors.brushes[Colors::Text] = CZynBrush(CZynColor(m_style.captionBarText));
    colors.brushes[Colors::PointerOutline] = m_style.pointerOutline == Derived
                                                 ? colors.brushes[Colors::CapOutline]
                                                 : CZynBrush(CZynColor(m_style.pointerOutline));
    colors.brushes[Colors::Pointer] = PointerFill(m_style);
    SuitDarkStyle(colors);
}

void CZynVisualManager2007::GetLinearGaugeColors(CZynLinearGaugeColors& colors)
{
    using Colors = CZynLinearGaugeColors;
    Base::GetLinearGaugeColors(colors);
    if (!IsSkinned())
        return;
    colors.brushes[Colors::Text] = CZynBrush(CZynColor(m_style.captionBarText));
    colors.brushes[Colors::PointerOutline] =
        CZynBrush(CZynColor(m_style.pointerOutline == Derived ? m_style.captionBarText : m_style.pointerOutline));
    colors.brushes[Colors::Pointer] = PointerFill(m_style);
    SuitDarkStyle(colors);
}

void CZynVisualManager2007::GetSwitchColors(CZynSwitchColors& colors, CWnd* control)
{
    using Colors = CZynSwitchColors;
    Base::GetSwitchColors(colors, control);
    if (!IsSkinned())
        return;
    const COLORREF accent = SystemInfo().m_clrHilite;
    if (colors.controlLook) {
        colors.brushes[Colors::TrackOutline] = CZynBrush(CZynColor(RGB(87, 108, 126)));
        colors.brushes[Colors::FillOff] = CZynBrush(CZynColor(SystemInfo().m_clrBarHilite));
        colors.brushes[Colors::FillOn] = CZynBrush(CZynColor(accent));
        if (Painter::IsDarkColor(SystemInfo().m_clrBarHilite))
            colors.brushes[Colors::Thumb] = CZynBrush(CZynColor(SystemInfo().m_clrBarText));
        return;
    }
    const COLORREF face = SystemInfo().m_clrBarFace;
    const Faces& header = m_style.header;
    const auto gradient = [](COLORREF first, COLORREF second) {
        return CZynBrush(CZynColor(first), CZynColor(second), ZynGradientVertical);
    };
    colors.brushes[Colors::Thumb] = colors.brushes[Colors::ThumbOn] =
        gradient(Painter::SetColorLightness(face, 0.97), Painter::DarkerColor(face, 0.1));
    colors.brushes[Colors::LabelOff] = CZynBrush(CZynColor(SystemInfo().m_clrBarText));
    colors.brushes[Colors::LabelOn] = CZynBrush(CZynColor(m_style.menuText.hot));
    colors.brushes[Colors::FillOff] = gradient(header.normal.start, header.normal.finish);
    colors.brushes[Colors::FillOn] = gradient(header.hot.start, header.hot.finish);
    colors.brushes[Colors::ThumbOutline] = colors.brushes[Colors::ThumbOnOutline] =
        CZynBrush(CZynColor(header.normal.border));
}

void CZynVisualManager2007::GetRatingColors(CWnd* control, CZynRatingColors& colors)
{
    if (!IsSkinned()) {
        Base::GetRatingColors(control, colors);
        return;
    }
    CWnd* parent = control && control->GetSafeHwnd() ? control->GetParent() : nullptr;
    const COLORREF back = parent ? BrushColor(GetDialogBackBrush(parent)) : SystemInfo().m_clrBarFace;
    if (colors.fill == Derived)
        colors.fill = Painter::IsLightColor(back) ? Painter::DarkerColor(m_style.progress, 0.2) : m_style.progress;
    if (colors.outline == Derived)
        colors.outline = m_style.gridHeader.border;
}

COLORREF CZynVisualManager2007::GetTileBorderColor(CWnd* tiles, int index)
{
    if (!IsSkinned())
        return Base::GetTileBorderColor(tiles, index);
    return index >= 0 ? Painter::DarkerColor(m_style.progress, 0.2, TRUE) : m_style.gridHeader.border;
}

COLORREF CZynVisualManager2007::GetTileHighlightColor(CWnd* tiles, int index, BOOL selected)
{
    if (!IsSkinned())
        return Base::GetTileHighlightColor(tiles, index, selected);
    return selected ? Painter::DarkerColor(m_style.progress, 0.4, TRUE)
                    : Painter::LighterColor(m_style.progress, 0.2, TRUE);
}
