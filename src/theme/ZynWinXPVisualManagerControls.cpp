// Controls, lists, grids and the ribbon of the native look.

#include "controls/ZynButton.h"
#include "controls/ZynEdit.h"
#include "controls/ZynListBox.h"
#include "controls/ZynProgressCtrl.h"
#include "core/ZynValueScope.h"
#include "ribbon/ZynRibbonPanelButtons.h"
#include "ribbon/ZynRibbonProgressBar.h"
#include "theme/DrawTools.h"
#include "theme/ZynWinXPVisualManager.h"

using namespace theme;
using XP = CZynVisualManagerXP;
using Base = CZynVisualManager;

namespace
{

enum { Normal = 1, Hot, Pressed, Disabled, Default };

int StateOf(BOOL disabled, BOOL pressed, BOOL hot)
{
    return disabled ? Disabled : pressed ? Pressed : hot ? Hot : Normal;
}

// As the drawing operations of buttons get it.
int StateOf(int state)
{
    enum { Pushed = 1, Lit };
    return StateOf(FALSE, state == Pushed, state == Lit);
}

}

// --- Buttons, edits and progress

int CZynWinXPVisualManager::DrawCheckBox(CDC* dc, CRect rect, int state, BOOL hot, BOOL pressed, BOOL enabled)
{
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
    text = SystemInfo().m_clrBtnText;
    return DrawThemedPushButton(dc, rect, button, FALSE);
}

void CZynWinXPVisualManager::DrawMenuButtonSplit(CDC* dc, CZynMenuButton* button, CRect rect)
{
    constexpr int Separator = 5;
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
    return DrawPart(dc, m_hThemeButton, 1, part == Normal && command == Equals ? int(Default) : part, rect);
}

BOOL CZynWinXPVisualManager::DrawEditBrowseButton(CDC* dc, CRect rect, CZynEdit* edit, int state)
{
    if (!IsThemed())
        return XP::DrawEditBrowseButton(dc, rect, edit, state);
    rect.InflateRect(0, 1);
    dc->FillRect(rect, &SystemInfo().m_brWindow);
    return DrawPart(dc, m_hThemeButton, 1, StateOf(state), rect);
}

void CZynWinXPVisualManager::DrawDateTimeDropButton(CDC* dc, CRect rect, BOOL disabled, BOOL pressed, BOOL hot,
                                                    CWnd* control)
{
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
    if (!IsThemed() || !DrawThemedProgressBar(dc, rect, filled, infinite, FALSE, filled.Width(), 0, rect.Width()))
        Base::DrawRibbonProgressBar(dc, progress, rect, filled, infinite);
}

// --- Lists and task panes

COLORREF CZynWinXPVisualManager::DrawListBoxItemSelection(CDC* dc, CZynListBox* list, int item, CRect rect,
                                                          BOOL focused, BOOL selected)
{
    if (!IsThemed())
        return XP::DrawListBoxItemSelection(dc, list, item, rect, focused, selected);
    if (!focused && !selected)
        return SystemInfo().m_clrBarText;
    return DrawItemHighlight(dc, rect, list && !list->IsItemEnabled(item));
}

COLORREF CZynWinXPVisualManager::DrawDropDownListItem(CDC* dc, CWnd* list, int item, CRect rect, BOOL focused,
                                                      BOOL selected)
{
    if (!IsThemed())
        return XP::DrawDropDownListItem(dc, list, item, rect, focused, selected);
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

void CZynWinXPVisualManager::DrawTasksPaneScrollButton(CDC* dc, CRect rect, int offset, int glyph, BOOL hot)
{
    if (!IsThemed()) {
        XP::DrawTasksPaneScrollButton(dc, rect, offset, glyph, hot);
        return;
    }
    CRect ground = rect;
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
    FillGridHeaderBackground(grid, dc, rect);
}

BOOL CZynWinXPVisualManager::DrawGridHeaderItemBorder(CZynGridCtrl* grid, CDC* dc, CRect rect, BOOL pressed)
{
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
    return DrawGridHeaderItemBorder(grid, dc, rect, pressed);
}

// --- The ribbon

void CZynWinXPVisualManager::DrawRibbonDefaultPanelButton(CDC* dc, CZynRibbonDefaultPanelButton* button)
{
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
    if (!IsThemed() || separatorOnly ||
        !DrawPart(dc, m_hThemeButton, 1, StateOf(FALSE, pressed || (selected && !hot), hot), rect))
        Base::DrawTabCtrlTab(dc, tabs, rect, index, selected, pressed, hot, separatorOnly);
}
