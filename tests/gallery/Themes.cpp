// Every drawing operation of a theme, by name, in each state it has. A new theme is judged by opening its page.

#include "bars/ZynBaseControlBar.h"
#include "bars/ZynCaptionBar.h"
#include "bars/ZynCaptionButton.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/ZynStatusBar.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynButton.h"
#include "controls/ZynEdit.h"
#include "controls/ZynHeaderCtrl.h"
#include "controls/ZynListBox.h"
#include "controls/ZynProgressCtrl.h"
#include "controls/ZynSliderCtrl.h"
#include "core/ZynSystemInfo.h"
#include "frames/ZynPopupWindow.h"
#include "gallery/Gallery.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynTasksPane.h"
#include "theme/ZynVisualManagerXP.h"

namespace
{

struct State {
    const char16_t* name;
    BOOL hot, pressed, disabled, checked, focused;

    int Number() const { return pressed ? 1 : hot ? 2 : 0; }
};

const State States[] = {
    {u"normal", 0, 0, 0, 0, 0},   {u"hot", 1, 0, 0, 0, 0},     {u"pressed", 1, 1, 0, 0, 0},
    {u"disabled", 0, 0, 1, 0, 0}, {u"checked", 0, 0, 0, 1, 0}, {u"focused", 0, 0, 0, 0, 1},
};

struct Operation {
    const char16_t* name;
    std::function<void(CZynVisualManager&, CDC*, CRect, const State&)> draw;
    int height = 24;
};

// A tab window with three tabs, the middle one active.
class Tabs : public CZynBaseTabWnd
{
public:
    Tabs(int style, CRect strip) : m_style(style), m_strip(strip) {}

    int GetTabStyle() const override { return m_style; }
    CRect GetTabsRect() const override { return m_strip; }
    int GetActiveTab() const override { return 1; }
    CString GetTabLabel(int index) const override
    {
        static const char16_t* labels[] = {u"Files", u"Classes", u"Output"};
        return labels[index];
    }

private:
    int m_style;
    CRect m_strip;
};

void Apply(CZynToolbarButton& button, const State& state)
{
    button.m_nStyle = (state.checked ? CZynToolbarButton::Checked : 0) |
                      (state.disabled ? CZynToolbarButton::Disabled : 0) |
                      (state.pressed ? CZynToolbarButton::Pressed : 0);
    button.m_bHighlighted = state.hot;
    button.m_nImage = 0;
}

void Text(CDC* dc, const CString& text, CRect rect, COLORREF color, UINT format = DT_CENTER)
{
    int mode = dc->SetBkMode(TRANSPARENT);
    COLORREF old = color == COLORREF(-1) ? dc->GetTextColor() : dc->SetTextColor(color);
    dc->DrawText(text, rect, format | DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);
    dc->SetTextColor(old);
    dc->SetBkMode(mode);
}

template <class Button>
void DrawCaptionButton(CDC* dc, CRect rect, const State& state, Button draw)
{
    CZynCaptionButton button(HTCLOSE);
    rect.left = rect.CenterPoint().x - 9;
    button.m_rect = CRect(rect.TopLeft(), CSize(18, 18));
    button.m_bHighlighted = state.hot;
    button.m_bPushed = state.pressed;
    draw(button);
}

const Operation Operations[] = {
    {u"Bar background, gripper, separator",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State&) {
         CZynToolBar bar;
         vm.DrawBarBackground(dc, &bar, rect, rect);
         vm.DrawBarGripper(dc, CRect(rect.left, rect.top, rect.left + 12, rect.bottom), TRUE, &bar);
         vm.DrawSeparator(dc, &bar, CRect(rect.right - 14, rect.top + 2, rect.right - 6, rect.bottom - 2), TRUE);
     }},
    {u"Bar caption and its button",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynBaseControlBar bar;
         Text(dc, u"Caption", rect, vm.DrawBarCaption(dc, &bar, state.focused, rect, rect), DT_LEFT);
         DrawCaptionButton(dc, rect, state, [&](CZynCaptionButton& button) {
             button.m_rect.OffsetRect(30, 2);
             vm.DrawBarCaptionButton(dc, &button, state.focused, TRUE, FALSE, state.disabled);
         });
     }},
    {u"Caption bar's message and button",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynCaptionBar bar;
         bar.m_bMessageBarMode = TRUE;
         vm.DrawCaptionBarMessageArea(dc, &bar, rect);
         rect.DeflateRect(20, 3);
         COLORREF text =
             vm.DrawCaptionBarMessageButton(dc, &bar, rect, state.pressed, state.hot, state.disabled, FALSE);
         vm.DrawCaptionBarMessageButtonBorder(dc, &bar, rect, state.pressed, state.hot, state.disabled, FALSE);
         Text(dc, u"Save", rect, text);
     }},
    {u"Toolbar button",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynToolbarButton button;
         Apply(button, state);
         vm.DrawMenuImageFrame(dc, &button, rect, state.checked ? 1 : state.Number());
         vm.DrawButtonBorder(dc, &button, rect, state.checked ? 1 : state.Number());
         Text(dc, u"Button", rect, vm.GetToolbarButtonTextColor(&button, state.Number()));
     }},
    {u"Menu item",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynPopupMenuBar bar;
         CZynToolbarMenuButton item;
         Apply(item, state);
         vm.DrawBarBackground(dc, &bar, rect, rect);
         COLORREF text = vm.GetMenuItemTextColor(&item, FALSE, state.disabled);
         if (state.hot) {
             text = vm.GetHighlightedMenuTextColor(&item);
             vm.DrawMenuItemHighlight(dc, &item, rect, text);
         }
         if (state.checked)
             vm.DrawMenuCheckMark(dc, &item, CRect(rect.left, rect.top, rect.left + 20, rect.bottom), FALSE, FALSE);
         Text(dc, u"Open", rect, text);
     }},
    {u"Menu border, tear-off bar, resize bar",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         vm.DrawPopupMenuBorder(dc, rect);
         rect.DeflateRect(3, 3);
         vm.DrawMenuTearOffBar(dc, CRect(rect.left, rect.top, rect.right, rect.top + 9), state.hot);
         vm.DrawMenuResizeBar(dc, CRect(rect.left, rect.bottom - 9, rect.right, rect.bottom), state.checked ? 0 : 1);
     },
     30},
    {u"Combo box on a bar",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynToolbarComboBoxButton combo;
         vm.DrawEditBoxFrame(dc, rect, state.disabled, state.pressed, state.hot, &combo);
         CRect drop(rect.right - 18, rect.top + 2, rect.right - 2, rect.bottom - 2);
         vm.DrawComboDropButton(dc, drop, state.disabled, state.pressed, state.hot, &combo);
         vm.DrawComboBorder(dc, rect, state.disabled, state.pressed, state.hot, &combo);
         Text(dc, u"Arial", rect, vm.GetComboTextColor(&combo, state.disabled, state.hot, state.pressed));
     }},
    {u"Push button",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynButton button;
         button.m_bHighlighted = state.hot;
         button.m_bPushed = state.pressed;
         COLORREF text = 0;
         vm.DrawButtonBackground(dc, rect, &button, text);
         Text(dc, u"OK", rect, text);
     }},
    {u"Check box, radio button, switch",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CSize box = vm.GetCheckBoxSize(), toggle = vm.GetToggleSwitchSize();
         CPoint corner = rect.TopLeft() + CPoint(2, 4);
         vm.DrawCheckBox(dc, CRect(corner, box), state.focused ? 2 : state.checked, state.hot, state.pressed,
                         !state.disabled);
         vm.DrawRadioButton(dc, CRect(corner + CPoint(20, 0), box), state.checked, state.hot, state.pressed,
                            !state.disabled);
         vm.DrawToggleSwitchDefault(dc, CRect(corner + CPoint(42, 0), toggle), state.checked, state.hot, state.pressed,
                                    !state.disabled);
     }},
    {u"Scroll bar",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         rect.DeflateRect(0, 3);
         int side = rect.Height();
         vm.DrawScrollBarTrack(dc, nullptr, rect, TRUE, FALSE, FALSE, FALSE, state.disabled);
         vm.DrawScrollBarArrow(dc, nullptr, CRect(rect.TopLeft(), CSize(side, side)), TRUE, state.hot, state.pressed,
                               TRUE, state.disabled);
         vm.DrawScrollBarThumb(dc, nullptr, CRect(rect.left + side + 6, rect.top, rect.right - side - 20, rect.bottom),
                               TRUE, state.hot, state.pressed, state.disabled);
         vm.DrawScrollBarArrow(dc, nullptr, CRect(CPoint(rect.right - side, rect.top), CSize(side, side)), TRUE,
                               state.hot, state.pressed, FALSE, state.disabled);
     }},
    {u"Slider",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynSliderCtrl slider;
         int middle = rect.CenterPoint().y;
         vm.DrawSliderChannel(dc, &slider, FALSE, CRect(rect.left, middle - 2, rect.right, middle + 2), FALSE);
         vm.DrawSliderCtrlThumb(dc, &slider, CRect(rect.left + 30, rect.top, rect.left + 41, rect.bottom), state.hot,
                                state.pressed, state.disabled, FALSE, TRUE, TRUE);
     }},
    {u"Progress bar",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynProgressCtrl progress;
         progress.m_nState = state.disabled ? 2 : state.checked ? 3 : 1;
         rect.DeflateRect(0, 4);
         vm.DrawProgressBarBack(dc, &progress, rect, CRect(rect.left, rect.top, rect.left + 55, rect.bottom));
     }},
    {u"Spin button",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         UINT flags = (state.hot ? 1 : 0) | (state.pressed ? 4 : 0) | (state.disabled ? 16 : 0);
         vm.DrawSpinButton(dc, CRect(rect.left, rect.top, rect.left + 18, rect.bottom), FALSE, flags, nullptr);
         vm.DrawSpinButton(dc, CRect(rect.left + 30, rect.top + 3, rect.left + 62, rect.bottom - 3), TRUE, flags,
                           nullptr);
     }},
    {u"Header item",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynHeaderCtrl header;
         vm.FillHeaderBackground(&header, dc, rect);
         vm.DrawHeaderItemBorder(&header, dc, rect, state.pressed, state.hot);
         vm.DrawHeaderSortArrow(&header, dc, CRect(rect.right - 18, rect.top, rect.right, rect.bottom), state.checked);
         Text(dc, u"Name", rect, -1, DT_LEFT);
     }},
    {u"List item",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         COLORREF text = vm.FillListBoxBackground(dc, nullptr, rect);
         COLORREF marked = vm.DrawListBoxItemSelection(dc, nullptr, 0, rect, state.focused, state.checked || state.hot);
         Text(dc, u"Item", rect, marked == COLORREF(-1) ? text : marked);
     }},
    {u"Tabs at the top (style 0 to 5)",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         int style = int(&state - States);
         Tabs tabs(style, rect);
         vm.DrawTabAreaBackground(dc, rect, &tabs);
         int width = rect.Width() / 3 - 1;
         for (int i : {0, 2, 1}) {
             CRect tab(rect.left + i * width, rect.top + 2, rect.left + (i + 1) * width, rect.bottom - 2);
             vm.DrawTab(dc, tab, i, i == 1, &tabs);
         }
     }},
    {u"Task group, task",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynTasksPane pane;
         CZynTaskGroup group;
         group.m_pPane = &pane;
         group.m_strName = u"Tasks";
         group.m_rect = CRect(rect.left, rect.top, rect.right, rect.top + 22);
         group.m_bSpecial = state.checked;
         group.m_bCollapsed = state.pressed;
         vm.FillTasksPaneBackground(dc, rect);
         vm.DrawTaskGroupCaption(dc, &group, state.hot, state.focused, TRUE);
         CZynTask task;
         task.m_pGroup = &group;
         task.m_strName = u"Print";
         task.m_nCommand = 1;
         task.m_bEnabled = !state.disabled;
         task.m_rect = CRect(rect.left + 4, rect.top + 24, rect.right, rect.bottom);
         vm.DrawTask(dc, &task, nullptr, state.hot);
     },
     42},
    {u"Status bar pane, size box",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynStatusBar bar;
         vm.DrawBarBackground(dc, &bar, rect, rect);
         vm.DrawStatusBarPaneBorder(dc, &bar, rect, 0, state.pressed ? SBPS_POPOUT : 0);
         CZynStatusBarPane pane;
         pane.nStyle = state.disabled ? SBPS_DISABLED : 0;
         Text(dc, u"Ready", rect, vm.GetStatusBarPaneTextColor(&bar, &pane));
         vm.DrawStatusBarSizeBox(dc, &bar, rect);
     }},
    {u"Desktop alert, tooltip",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CRect alert = rect, tip = rect;
         alert.right = tip.left = rect.CenterPoint().x;
         tip.left += 4;
         vm.DrawPopupWindowBackground(dc, alert);
         vm.DrawPopupWindowBorder(dc, alert);
         COLORREF text = ::GetSysColor(COLOR_INFOTEXT), border = text;
         vm.FillToolTipBackground(dc, nullptr, tip, text, border);
         Text(dc, u"Tip", tip, text);
     }},
    {u"Date-time button, badge, expando",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         vm.DrawDateTimeDropButton(dc, CRect(rect.left, rect.top, rect.left + 18, rect.bottom), state.disabled,
                                   state.pressed, state.hot, nullptr);
         vm.DrawBadge(dc, CRect(rect.left + 28, rect.top + 3, rect.left + 46, rect.top + 21), state.checked ? 120 : 7);
         vm.DrawExpandoButtonState(dc, CRect(rect.left + 56, rect.top + 3, rect.left + 74, rect.top + 21),
                                   state.checked, state.hot, state.pressed, !state.disabled);
     }},
};

constexpr int NameWidth = 200, CellWidth = 92, Gap = 8;

template <class Theme>
void DrawPage(HDC handle, const RECT& client)
{
    Theme theme(TRUE);
    CDC* dc = CDC::FromHandle(handle);
    dc->FillSolidRect(&client, SystemInfo().m_clrBarFace);
    dc->SelectObject(&SystemInfo().m_fontRegular);
    int x = NameWidth;
    for (const State& state : States) {
        Text(dc, state.name, CRect(x, 2, x + CellWidth, 20), SystemInfo().m_clrBarText);
        x += CellWidth + Gap;
    }
    int y = 24;
    for (const Operation& operation : Operations) {
        Text(dc, operation.name, CRect(8, y, NameWidth, y + 24), SystemInfo().m_clrBarText, DT_LEFT);
        for (size_t i = 0; i < std::size(States); i++) {
            CRect cell(CPoint(NameWidth + int(i) * (CellWidth + Gap), y), CSize(CellWidth, operation.height));
            int saved = dc->SaveDC();
            operation.draw(theme, dc, cell, States[i]);
            dc->RestoreDC(saved);
        }
        y += operation.height + 6;
    }
}

constexpr int PageWidth = NameWidth + 6 * (CellWidth + Gap);
gallery::Page base(u"ThemeBase", gallery::Drawing(DrawPage<CZynVisualManager>), PageWidth, 680);
gallery::Page xp(u"ThemeXP", gallery::Drawing(DrawPage<CZynVisualManagerXP>), PageWidth, 680);

}
