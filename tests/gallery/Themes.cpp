// Every drawing operation of a theme, by name, in each state it has. A new theme is judged by opening its page.

#include "bars/ZynBaseControlBar.h"
#include "bars/ZynCaptionBar.h"
#include "bars/ZynCaptionButton.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/ZynSlider.h"
#include "bars/ZynStatusBar.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "controls/ZynButton.h"
#include "controls/ZynCalendarColors.h"
#include "controls/ZynEdit.h"
#include "controls/ZynGroup.h"
#include "controls/ZynHeaderCtrl.h"
#include "controls/ZynListBox.h"
#include "controls/ZynProgressCtrl.h"
#include "controls/ZynSliderCtrl.h"
#include "controls/ZynSplitterWnd.h"
#include "controls/ZynTabCtrl.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGlyphImages.h"
#include "frames/ZynPopupWindow.h"
#include "gallery/Gallery.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynPopupMenu.h"
#include "menus/ZynTasksPane.h"
#include "theme/ZynVisualManager2003.h"

namespace
{

// One column of the page. An operation reads only those flags that mean something to it.
struct State {
    const char16_t* name;
    BOOL hot, pressed, disabled, checked, focused;

    // Pressed is tested before hot, because the pressed state has both flags set: it gives 1, hot
    // gives 2 and the others give 0.
    int Number() const { return pressed ? 1 : hot ? 2 : 0; }
    // A checked button counts as pressed until the mouse is over it: checked alone gives 1,
    // checked and hot gives 2, and pressed gives 1 in any case.
    int ButtonNumber() const { return pressed || (checked && !hot) ? 1 : hot ? 2 : 0; }
};

// The flags stand in the order hot, pressed, disabled, checked, focused. Pressed is hot as well,
// as under a real mouse. ColumnWidth counts the states with a literal 6, so a new entry here needs
// that changed too.
const State States[] = {
    {u"normal", 0, 0, 0, 0, 0},   {u"hot", 1, 0, 0, 0, 0},     {u"pressed", 1, 1, 0, 0, 0},
    {u"disabled", 0, 0, 1, 0, 0}, {u"checked", 0, 0, 0, 1, 0}, {u"focused", 0, 0, 0, 0, 1},
};

// One row of the page: its label, the code that draws a single cell, and the cell's height.
// DrawLook calls draw once for each state and saves the device context around the call, so a draw
// may leave a colour or an origin changed. Controls that it makes as locals live for that one
// call.
struct Operation {
    const char16_t* name;
    std::function<void(CZynVisualManager&, CDC*, CRect, const State&)> draw;
    // Unscaled pixels; rows that need another height give it after the function.
    int height = 24;
};

// Sizes are written for 96 DPI and scaled where they are used; at 144 DPI 24 becomes 36. A length
// that has been through here must not go through again.
int S(int size) // in pixels of 96 DPI
{
    return CZynCommonTools::ScaleByDpi(size, &CWnd::wndTop);
}

// Parts of a cell: at its left or right end, or a piece of the given size at an offset.
CRect Left(CRect rect, int width)
{
    // The parameter is a copy, so the caller's rectangle keeps its width.
    rect.right = rect.left + S(width);
    return rect;
}
CRect Right(CRect rect, int width)
{
    rect.left = rect.right - S(width);
    return rect;
}
// Uses only the top left corner of rect, so a piece may reach past the other edges. With a corner
// of (216, 24) at 96 DPI, Piece(rect, 78, 2, 8, 20) covers x 294 to 302 and y 26 to 46.
CRect Piece(const CRect& rect, int x, int y, int width, int height)
{
    return CRect(CPoint(rect.left + S(x), rect.top + S(y)), CSize(S(width), S(height)));
}
CRect Inside(CRect rect, int x, int y)
{
    rect.DeflateRect(S(x), S(y));
    return rect;
}

// A tab window with three tabs, the middle one active.
class Tabs : public CZynBaseTabWnd
{
public:
    // No window is created; the overrides below hold the answers for a theme that asks while it
    // draws. m_location belongs to the base class and so is set in the body, not in the
    // initialiser list.
    Tabs(int style, Location location, CRect strip) : m_style(style), m_strip(strip) { m_location = location; }

    int GetTabStyle() const override { return m_style; }
    CRect GetTabsRect() const override { return m_strip; }
    // Must agree with DrawTabWindow, which passes index 1 as the active tab.
    int GetActiveTab() const override { return 1; }
    BOOL GetTabLabel(int index, CString& label) const override
    {
        // There are three labels, and three colours below, so index has to lie between 0 and 2.
        static const char16_t* labels[] = {u"Files", u"Classes", u"Output"};
        label = labels[index];
        return TRUE;
    }
    COLORREF GetTabBkColorForDraw(int index) const override
    {
        // -1 stands for no colour of the tab's own; just the sliding box styles get coloured tabs
        // here.
        return IsSlidingBoxStyle() ? Colors[index] : COLORREF(-1);
    }

private:
    static constexpr COLORREF Colors[] = {RGB(220, 120, 60), RGB(60, 140, 220), RGB(70, 170, 90)};

    int m_style;
    CRect m_strip;
};

class TabControl : public CZynTabCtrl
{
public:
    // Makes a real control, since the system's window keeps the tabs. It has no parent, hence
    // WS_POPUP, and without WS_VISIBLE it stays hidden.
    explicit TabControl(DWORD style)
    {
        CreateEx(0, WC_TABCONTROLW, u"", WS_POPUP | style, 0, 0, 10, 10, nullptr, nullptr);
        for (LPCTSTR name : {u"One", u"Two", u"Three"})
            InsertItem(GetItemCount(), name);
    }
    // The window has to go before the C++ object does, while its messages can still reach this
    // class.
    ~TabControl() override { DestroyWindow(); }
};

class Group : public CZynGroup
{
public:
    // Replaces the caption of the base class by a fixed text and returns the height that DrawText
    // reports.
    int OnDrawCaption(CDC* dc, CRect rect, CSize, int) override
    {
        dc->SetBkMode(TRANSPARENT);
        return dc->DrawText(u"Options", rect, DT_SINGLELINE | DT_CENTER);
    }
};

// Some states belong to the button's window.
class Button : public CZynButton
{
public:
    // Checked wins over focused when the style is chosen: a checked state makes a check box that
    // looks like a push button, a focused one makes the default button. The window has no parent
    // and stays hidden.
    explicit Button(const State& state)
    {
        DWORD style = WS_POPUP | (state.disabled ? WS_DISABLED : 0);
        style |= state.checked ? BS_AUTOCHECKBOX | BS_PUSHLIKE : state.focused ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON;
        CreateEx(0, u"BUTTON", u"", style, 0, 0, 10, 10, nullptr, nullptr);
        // Sends a message to the window, so it must follow CreateEx.
        SetCheck(state.checked);
        // Set directly, as a hidden window gets no mouse.
        hot = state.hot;
        pushed = state.pressed;
    }
    ~Button() override { DestroyWindow(); }
};

// Puts a state on a toolbar button that stands on no toolbar. The style is assigned and not
// merged, so bits that the constructor may have set are lost. Focused has no counterpart here.
void Apply(CZynToolbarButton& button, const State& state)
{
    UINT style = 0;
    if (state.checked)
        style |= CZynToolbarButton::Checked;
    if (state.disabled)
        style |= CZynToolbarButton::Disabled;
    if (state.pressed)
        style |= CZynToolbarButton::Pressed;
    button.m_nStyle = style;
    button.m_bHighlighted = state.hot;
    button.m_nImage = 0;
}

// Takes a class with these two members. The overload below serves CZynButton itself; for a class
// derived from it, such as Button above, this template would be the closer match and would look
// for m_bHighlighted and m_bPushed. Inside the template, the parameter hides the class of that
// name.
template <class Button>
void Press(Button& button, const State& state)
{
    button.m_bHighlighted = state.hot;
    button.m_bPushed = state.pressed;
}

void Press(CZynButton& button, const State& state)
{
    button.hot = state.hot;
    button.pushed = state.pressed;
}

// Draws one line over what the cell holds. The colour often comes from a theme call written as the
// argument: that call runs before this body, so the theme paints its background first and the
// words land on top. A colour of -1 keeps the one that is set in the device context.
void Text(CDC* dc, const CString& text, CRect rect, COLORREF color, UINT format = DT_CENTER)
{
    int mode = dc->SetBkMode(TRANSPARENT);
    // Both branches yield the current colour, so it can be put back below in either case.
    COLORREF old = color == COLORREF(-1) ? dc->GetTextColor() : dc->SetTextColor(color);
    // DT_LEFT is 0, so it is told by comparing the whole value; there is no bit to test.
    if (format == DT_LEFT)
        rect.left += S(5);
    // DT_VCENTER works only together with DT_SINGLELINE. Text that is too long ends in dots.
    dc->DrawText(text, rect, format | DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS);
    dc->SetTextColor(old);
    dc->SetBkMode(mode);
}

void Swatches(CDC* dc, CRect rect, std::initializer_list<COLORREF> colors)
{
    int index = 0, count = int(colors.size());
    for (COLORREF color : colors) {
        // Both edges come from the full width, so rounding leaves no gap: 92 pixels for 11 colours
        // give edges at 0, 8, 16, 25 and so on, with the last at 92.
        CRect part(rect.left + rect.Width() * index / count, rect.top, rect.left + rect.Width() * (index + 1) / count,
                   rect.bottom);
        if (color != COLORREF(-1) && color != 0xFF000000) // the control keeps its own
            dc->FillSolidRect(part, color);
        // Drawn for a skipped colour too, so that its place stays visible.
        dc->Draw3dRect(part, SystemInfo().m_clrBarShadow, SystemInfo().m_clrBarShadow);
        index++;
    }
}

// The order decides where a row lands, since DrawLook fills one column and goes on in the next.
// Where an operation has no checked or focused look, the flag may pick some other option instead,
// such as a small caption or a bigger number, so that the column still shows something of use.
const Operation Operations[] = {
    {u"Bar background, gripper, separator",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State&) {
         CZynToolBar bar;
         vm.DrawBarBackground(dc, &bar, rect, rect);
         vm.DrawBarGripper(dc, Left(rect, 12), TRUE, &bar);
         vm.DrawSeparator(dc, &bar, Piece(rect, 78, 2, 8, 20), TRUE);
     }},
    {u"Bar caption and its button",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynBaseControlBar bar;
         Text(dc, u"Caption", rect, vm.DrawBarCaption(dc, &bar, state.focused, rect, rect), DT_LEFT);
         CZynFrameCaptionButton button(HTCLOSE);
         button.m_rect = Piece(rect, 71, 3, 18, 18);
         Press(button, state);
         vm.DrawBarCaptionButton(dc, &button, state.focused, TRUE, FALSE, state.disabled);
     }},
    {u"Small caption button, pin, frame",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         // One button serves both drawings; its rectangle is moved in between.
         CZynFrameCaptionButton button(HTCLOSE);
         Press(button, state);
         button.m_rect = Piece(rect, 2, 3, 20, 18);
         vm.DrawSmallCaptionButton(dc, &button);
         vm.DrawPinGlyph(dc, Piece(rect, 32, 3, 18, 18), state.checked, TRUE, state.hot, state.pressed, FALSE);
         button.m_rect = Piece(rect, 60, 2, 20, 20);
         vm.DrawFrameSysButton(dc, nullptr, &button, SC_CLOSE);
     }},
    {u"Caption bar's message and button",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynCaptionBar bar;
         bar.m_bMessageBarMode = TRUE;
         vm.DrawCaptionBarMessageArea(dc, &bar, rect);
         rect = Inside(rect, 20, 3);
         // Background, border, then text: the colour has to be kept until the border is done.
         COLORREF text =
             vm.DrawCaptionBarMessageButton(dc, &bar, rect, state.pressed, state.hot, state.disabled, FALSE);
         vm.DrawCaptionBarMessageButtonBorder(dc, &bar, rect, state.pressed, state.hot, state.disabled, FALSE);
         Text(dc, u"Save", rect, text);
     }},
    {u"Toolbar button",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynToolbarButton button;
         Apply(button, state);
         vm.DrawMenuImageFrame(dc, &button, rect, state.ButtonNumber());
         vm.DrawButtonBorder(dc, &button, rect, state.ButtonNumber());
         Text(dc, u"Button", rect, vm.GetToolbarButtonTextColor(&button, state.ButtonNumber()));
     }},
    {u"Menu bar's buttons of a window",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         // The theme gets disabled and pressed as owner-draw bits, and hot as an argument of its
         // own. The pressed state therefore passes both ODS_SELECTED and hot.
         UINT bits = (state.disabled ? UINT(ODS_DISABLED) : 0) | (state.pressed ? UINT(ODS_SELECTED) : 0);
         int x = 2;
         for (UINT command : {SC_MINIMIZE, SC_RESTORE, SC_CLOSE}) {
             vm.DrawMenuBarSystemButton(dc, Piece(rect, x, 3, 18, 18), command, bits, state.hot);
             x += 24;
         }
     }},
    {u"Menu item",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynPopupMenuBar bar;
         CZynToolbarMenuButton item;
         Apply(item, state);
         // The bar is declared before the item, so it outlives the item that points to it.
         item.m_pWndParent = &bar;
         vm.DrawBarBackground(dc, &bar, rect, rect);
         COLORREF text = vm.GetMenuItemTextColor(&item, FALSE, state.disabled);
         // Hot replaces the colour found above. The pressed state is hot too and gets the same
         // highlight.
         if (state.hot) {
             text = vm.GetHighlightedMenuTextColor(&item);
             vm.DrawMenuItemHighlight(dc, &item, rect, text);
         }
         // Comes after the highlight, so that the check mark lies on top of it.
         if (state.checked) {
             vm.DrawMenuImageFrame(dc, &item, Piece(rect, 2, 2, 20, 20), 1);
             vm.DrawMenuImageBorder(dc, &item, Piece(rect, 2, 2, 20, 20), 1);
             vm.DrawMenuCheckMark(dc, &item, Piece(rect, 2, 2, 20, 20), FALSE, FALSE);
         }
         Text(dc, u"Open", rect, text);
     }},
    {u"Menu border, tear-off bar, resize bar",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         vm.DrawPopupMenuBorder(dc, rect);
         rect = Inside(rect, 3, 3);
         vm.DrawMenuTearOffBar(dc, Piece(rect, 0, 0, 86, 9), state.hot);
         // Ends at 3 + 17 + 9 = 29 of the row's 32 pixels, which leaves 3 for the border below.
         vm.DrawMenuResizeBar(dc, Piece(rect, 0, 17, 86, 9), state.checked ? 0 : 1);
     },
     32},
    {u"Menu's scroll button, label",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         vm.DrawMenuScrollButton(dc, Piece(rect, 0, 4, 40, 16), state.checked, state.hot, state.pressed, FALSE);
         rect.left += S(46);
         Text(dc, u"Label", rect, vm.DrawMenuLabel(dc, rect));
     }},
    {u"Customize dialog's item",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         // The flag is a static member that all themes share, so it must not stay changed after
         // this cell.
         CZynValueScope<BOOL> look(CZynVisualManager::m_bToolbarLookInLists, TRUE);
         COLORREF text = vm.DrawCustomizeSelectionFrame(dc, rect, state.checked);
         rect.left += S(22);
         Text(dc, u"Open", rect, text, DT_LEFT);
     }},
    {u"Combo box on a bar",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynToolbarComboBoxButton combo;
         vm.DrawEditBoxFrame(dc, rect, state.disabled, state.pressed, state.hot, &combo);
         // In a cell 92 wide this leaves a button of 16 by 20 at 96 DPI, 2 pixels inside the
         // frame.
         vm.DrawComboDropButton(dc, Inside(Right(rect, 20), 2, 2), state.disabled, state.pressed, state.hot, &combo);
         vm.DrawComboBorder(dc, rect, state.disabled, state.pressed, state.hot, &combo);
         Text(dc, u"Arial", rect, vm.GetComboTextColor(&combo, state.disabled, state.hot, state.pressed), DT_LEFT);
     }},
    {u"Edit box on a bar",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         // The theme is asked just for the border, so the inside is filled here.
         dc->FillSolidRect(Inside(rect, 1, 1), SystemInfo().m_clrWindow);
         vm.DrawToolbarEditBorder(dc, rect, state.disabled, state.hot, nullptr);
     }},
    {u"Shortcut bar: page, scroll, caption",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CRect page = Left(rect, 40), scroll = Piece(rect, 44, 3, 18, 18), caption = Right(rect, 26);
         Text(dc, u"Mail", page, vm.DrawShortcutBarPageButton(dc, page, state.hot, state.pressed, FALSE));
         // 0 is black, and it stays in force unless one of the calls below changes it.
         COLORREF text = 0;
         vm.DrawShortcutBarScrollButton(dc, scroll, state.hot, state.pressed, text);
         vm.DrawShortcutBarScrollButtonBorder(dc, scroll, state.hot, state.pressed);
         CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Down, scroll);
         vm.DrawShortcutBarCaption(dc, caption, text);
         Text(dc, u"A", caption, text);
     }},
    {u"Toolbox item, its border",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynToolbarButton item;
         Apply(item, state);
         vm.DrawToolBoxItemHighlight(dc, rect, nullptr, &item);
         vm.DrawToolBoxItemBorder(dc, rect, &item);
         Text(dc, u"Pointer", rect, vm.GetToolBoxItemTextColor(&item));
     }},
    {u"Auto-hide button, app bar's caption",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State&) {
         CRect button = Left(rect, 44);
         vm.DrawAutoHideButtonBackground(dc, button, nullptr);
         // The rectangle is not a place but the widths of the four sides: only the bottom has one.
         vm.DrawAutoHideButtonBorder(dc, button, CRect(0, 0, 0, S(4)), nullptr);
         Text(dc, u"Files", button, vm.GetAutoHideButtonTextColor(nullptr));
         vm.DrawAppBarCaption(dc, nullptr, Right(rect, 44), u"App");
     }},
    {u"Mini-frame: border, caption",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynMiniFrameWnd frame;
         // The shift is added to the present origin instead of replacing it, and RestoreDC in
         // DrawLook undoes it.
         dc->SetViewportOrg(dc->GetViewportOrg() + rect.TopLeft()); // themes count from the frame's corner
         rect.MoveToXY(0, 0);
         vm.DrawMiniFrameBorder(dc, &frame, rect, CRect(4, 4, 4, 4));
         // Unscaled, like the border widths of 4 passed above; the two must agree for the caption
         // to start at the border's inner edge.
         rect.DeflateRect(4, 4);
         rect.bottom = rect.top + S(18);
         Text(dc, u"Pane", rect, vm.DrawMiniFrameCaption(dc, rect, &frame, state.focused), DT_LEFT);
     },
     34},
    {u"Frames of a toolbar and an app bar",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State&) {
         CZynToolBar bar;
         vm.DrawToolbarFrameBorder(dc, &bar, Left(rect, 42), CRect(4, 4, 4, 4));
         vm.DrawAppBarBorder(dc, Right(rect, 42), CRect(4, 4, 4, 4));
     }},
    {u"Status bar pane, size box",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynStatusBar bar;
         vm.DrawBarBackground(dc, &bar, rect, rect);
         vm.DrawStatusBarPaneBorder(dc, &bar, Left(rect, 72), 0, state.pressed ? SBPS_POPOUT : 0);
         CZynStatusPaneRecord pane;
         pane.nStyle = state.disabled ? SBPS_DISABLED : 0;
         Text(dc, u"Ready", Left(rect, 72), vm.GetStatusBarPaneTextColor(&bar, &pane), DT_LEFT);
         vm.DrawStatusBarSizeBox(dc, &bar, Piece(rect, 74, 6, 18, 18));
     }},
    {u"Docking splitter; bar and box",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynSlider slider;
         slider.m_dwSliderStyle = ZYN_SLIDER_VERTICAL;
         vm.DrawDockingSplitter(dc, &slider, Piece(rect, 4, 0, 5, 24), state.checked);
         CZynSplitterWnd splitter;
         splitter.m_bDrawingViewBox = state.hot;
         vm.DrawSplitterBorder(dc, &splitter, Piece(rect, 16, 0, 30, 24));
         vm.DrawSplitterBar(dc, &splitter, Piece(rect, 54, 0, 7, 24));
         vm.DrawSplitterBox(dc, &splitter, Piece(rect, 70, 4, 16, 16));
     }},
    {u"Desktop alert: caption, button",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynPopupWindow popup;
         popup.m_bSmallCaption = state.checked;
         vm.DrawPopupWindowBackground(dc, rect);
         vm.DrawPopupWindowBorder(dc, rect);
         rect.DeflateRect(2, 2);
         rect.bottom = rect.top + S(10);
         vm.DrawPopupWindowCaption(dc, rect, &popup);
         CZynButton button;
         Press(button, state);
         // Piece counts from the corner, so it does not matter that the rectangle was cut down to
         // the caption: the button lies 13 to 29 pixels below the corner, under a caption of 10.
         CRect place = Piece(rect, 20, 13, 48, 16);
         // In the other states the button shows its border alone.
         if (state.hot || state.pressed)
             vm.DrawPopupWindowButton(dc, place, &button);
         vm.DrawPopupWindowButtonBorder(dc, place, &button);
         Text(dc, u"Open", place, vm.GetPopupWindowTextColor(&popup, &button));
     },
     34},
    {u"Task group, task",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynTasksPane pane;
         CZynTaskGroup group;
         // The links run from the task to the group to the pane. The locals are destroyed in the
         // opposite order of their declaration, task first, so no link outlives what it points to.
         group.m_pPane = &pane;
         group.m_strName = u"Tasks";
         group.m_rect = Piece(rect, 0, 0, 92, 25);
         group.m_bSpecial = state.checked;
         group.m_bCollapsed = state.pressed;
         vm.FillTasksPaneBackground(dc, rect);
         vm.DrawTaskGroupCaption(dc, &group, state.hot, state.focused, TRUE);
         CZynTaskItem task;
         task.m_pGroup = &group;
         task.m_strName = u"Print";
         task.m_nCommand = 1;
         task.m_bEnabled = !state.disabled;
         // The caption takes 0 to 25 and the task 26 to 44, which is why the row is 46 high.
         task.m_rect = Piece(rect, 4, 26, 88, 18);
         vm.DrawTask(dc, &task, nullptr, state.hot);
     },
     46},
    {u"Push button",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         // Makes a hidden window for this cell and destroys it at the end of the draw.
         Button button(state);
         COLORREF text = 0;
         vm.DrawButtonBackground(dc, rect, &button, text);
         Text(dc, u"OK", rect, text);
     }},
    {u"Menu button's split, button in a ribbon",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         vm.DrawMenuButtonSplit(dc, nullptr, Piece(rect, 20, 3, 2, 18));
         Button button(state);
         vm.DrawRibbonHostedButton(dc, &button, Piece(rect, 46, 2, 20, 20));
     }},
    {u"Check box, radio button, switch",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CSize box = vm.GetCheckBoxSize(), toggle = vm.GetToggleSwitchSize();
         // The boxes have the theme's sizes, while their distances are fixed: the radio button
         // starts 20 after the check box and the switch 42 after it, so much wider boxes would
         // overlap.
         CPoint corner = rect.TopLeft() + CPoint(S(2), S(4));
         // 2 is the third state of a check box, which the focused column shows here.
         vm.DrawCheckBox(dc, CRect(corner, box), state.focused ? 2 : state.checked, state.hot, state.pressed,
                         !state.disabled);
         vm.DrawRadioButton(dc, CRect(corner + CPoint(S(20), 0), box), state.checked, state.hot, state.pressed,
                            !state.disabled);
         vm.DrawToggleSwitchDefault(dc, CRect(corner + CPoint(S(42), 0), toggle), state.checked, state.hot,
                                    state.pressed, !state.disabled);
     }},
    {u"Scroll bar",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         rect = Inside(rect, 0, 3);
         // The arrows are square: 24 less 3 at both edges gives 18 at 96 DPI. In a cell 92 wide
         // the thumb then runs from 18 + 6 = 24 to 92 - 18 - 20 = 54.
         int side = rect.Height();
         // The track goes first, as the arrows and the thumb lie on it.
         vm.DrawScrollBarTrack(dc, nullptr, rect, TRUE, FALSE, FALSE, FALSE, state.disabled);
         vm.DrawScrollBarArrow(dc, nullptr, CRect(rect.TopLeft(), CSize(side, side)), TRUE, state.hot, state.pressed,
                               TRUE, state.disabled);
         vm.DrawScrollBarThumb(dc, nullptr,
                               CRect(rect.left + side + S(6), rect.top, rect.right - side - S(20), rect.bottom), TRUE,
                               state.hot, state.pressed, state.disabled);
         vm.DrawScrollBarArrow(dc, nullptr, CRect(CPoint(rect.right - side, rect.top), CSize(side, side)), TRUE,
                               state.hot, state.pressed, FALSE, state.disabled);
     }},
    {u"Slider, its ticks",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynSliderCtrl slider;
         slider.m_bVisualManagerStyle = state.checked;
         vm.DrawSliderChannel(dc, &slider, FALSE, Piece(rect, 0, 8, 92, 4), FALSE);
         vm.DrawSliderCtrlThumb(dc, &slider, Piece(rect, 30, 0, 11, 20), state.hot, state.pressed, state.disabled,
                                FALSE, TRUE, TRUE);
         for (int x = 4; x < 92; x += 16) {
             CRect tick = Piece(rect, x, 21, 1, 4);
             // One device pixel at any resolution, where S(1) could give more.
             tick.right = tick.left + 1;
             vm.DrawSliderTicks(dc, &slider, tick, FALSE, x == 4, FALSE);
         }
     },
     26},
    {u"Progress bar",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynProgressCtrl progress;
         rect = Inside(rect, 0, 4);
         vm.DrawProgressBarBack(dc, &progress, rect, Left(rect, 55));
     }},
    {u"Spin button",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         // The pressed state is hot too, so it gives 1 + 4 = 5.
         UINT flags = (state.hot ? 1 : 0) | (state.pressed ? 4 : 0) | (state.disabled ? 16 : 0);
         vm.DrawSpinButton(dc, Left(rect, 18), FALSE, flags, nullptr);
         vm.DrawSpinButton(dc, Piece(rect, 30, 3, 32, 18), TRUE, flags, nullptr);
     }},
    {u"Edit's browse button, calculator",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynEdit edit;
         edit.m_bVisualManagerStyle = TRUE;
         CRect browse = Piece(rect, 1, 2, 20, 20), key = Piece(rect, 30, 2, 22, 20), display = Piece(rect, 58, 2, 34, 20);
         // The theme calls below may change the text colour, which Text then uses through -1. It
         // is put back after the first two labels, so that the next part starts from the same
         // colour.
         COLORREF old = dc->GetTextColor();
         vm.DrawEditBrowseButton(dc, browse, &edit, state.Number());
         Text(dc, u"...", browse, -1);
         dc->SetTextColor(old);
         CZynToolbarButton button;
         Apply(button, state);
         vm.DrawCalculatorButton(dc, key, &button, state.Number(), state.checked ? 14 : 1);
         Text(dc, u"7", key, -1);
         dc->SetTextColor(old);
         vm.DrawCalculatorDisplay(dc, display, u"42", FALSE);
         Text(dc, u"42", display, -1);
     }},
    {u"Header item",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CZynHeaderCtrl header;
         vm.FillHeaderBackground(&header, dc, rect);
         // A copy, so that the arrow and the name still have the full rectangle, whatever the call
         // does with this one.
         CRect inner = rect;
         vm.DrawHeaderItemBorder(&header, dc, inner, state.pressed, state.hot);
         vm.DrawHeaderSortArrow(&header, dc, Right(rect, 18), state.checked);
         Text(dc, u"Name", rect, vm.GetHeaderTextColor(&header, state.pressed, state.hot), DT_LEFT);
     }},
    {u"List item, drop-down list's item",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         // Two flags each stand for one question here: the pressed state is hot as well and so
         // shows an item that is both selected and focused.
         BOOL selected = state.checked || state.pressed, focused = state.hot || state.focused;
         CRect item = Left(rect, 44), drop = Right(rect, 44);
         COLORREF text = vm.FillListBoxBackground(dc, nullptr, item);
         COLORREF marked = vm.DrawListBoxItemSelection(dc, nullptr, 0, item, focused, selected);
         // -1 means that the selection has no text colour of its own; then the one found with the
         // background stays.
         Text(dc, u"Item", item, marked == COLORREF(-1) ? text : marked);
         Text(dc, u"Item", drop, vm.DrawDropDownListItem(dc, nullptr, 0, drop, focused, selected));
     }},
    {u"Property list: name, group, buttons",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CRect name = Left(rect, 30), group = Piece(rect, 31, 0, 22, 24), drop = Piece(rect, 55, 3, 16, 18);
         CRect browse = Piece(rect, 74, 3, 18, 18);
         Text(dc, u"Size", name, vm.FillPropListNameCell(dc, nullptr, nullptr, name, state.checked));
         Text(dc, u"A", group, vm.FillPropListGroupArea(dc, nullptr, group));
         vm.DrawPropListDropButton(dc, drop, !state.disabled, state.pressed, state.hot);
         Text(dc, u"...", browse,
              vm.DrawPropListBrowseButton(dc, browse, TRUE, !state.disabled, state.pressed, state.hot));
     }},
    {u"Group box, tree's box, separator",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         Group group;
         vm.DrawGroupBox(dc, &group, Left(rect, 66), u"Options");
         vm.DrawTreeExpandBox(dc, Piece(rect, 76, 2, 9, 9), state.checked, SystemInfo().m_clrBarText);
         vm.DrawControlSeparator(dc, nullptr, Piece(rect, 72, 20, 20, 2), TRUE);
     },
     34},
    {u"Tab control",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         TabControl tabs(0), buttons(0x100);
         CRect tab = Left(rect, 44), button = Right(rect, 44);
         // Has to be taken out of the device context before the function ends, because a selected
         // pen cannot be deleted and RestoreDC comes only after that.
         CPen pen(PS_SOLID, 1, vm.GetTabCtrlBorderColor(&tabs));
         CPen* old = dc->SelectObject(&pen);
         vm.FillTabCtrlItem(dc, &tabs, tab, 0, state.checked, state.hot, state.pressed);
         vm.DrawTabCtrlBorder(dc, &tabs, tab, 0, state.checked, state.hot, state.pressed, FALSE);
         dc->SelectObject(old);
         Text(dc, u"Tab", tab, SystemInfo().m_clrBarText);
         vm.DrawTabCtrlTab(dc, &buttons, button, 0, state.checked, state.pressed, state.hot, FALSE);
         Text(dc, u"Tab", button, vm.GetTabCtrlTextColor(&buttons, state.hot, state.pressed, state.checked));
     }},
    {u"Tab window: button, close, marker",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         Tabs tabs(0, Tabs::Top, rect);
         CZynButton button;
         Press(button, state);
         CRect place = Piece(rect, 4, 3, 18, 18), inner = place;
         vm.DrawTabButton(dc, place, &button, &tabs);
         vm.DrawTabButtonBorder(dc, inner, &button, 0, &tabs);
         vm.DrawTabCloseButton(dc, Piece(rect, 34, 4, 16, 16), &tabs, state.hot, state.pressed);
         vm.DrawTabActiveMarker(dc, &tabs, 0, Piece(rect, 62, 7, 10, 10), 0, state.hot, state.checked);
     }},
    {u"Date-time button, badge, expando",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         vm.DrawDateTimeDropButton(dc, Left(rect, 18), state.disabled, state.pressed, state.hot, nullptr);
         vm.DrawBadge(dc, Piece(rect, 28, 3, 18, 18), state.checked ? 120 : 7);
         vm.DrawExpandoButtonState(dc, Piece(rect, 56, 3, 18, 18), state.checked, state.hot, state.pressed,
                                   !state.disabled);
     }},
    {u"Tooltip, information sign, light box",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State& state) {
         CRect tip = Left(rect, 34);
         // Both start with the system's colour for tooltip text, which stays where the theme sets
         // nothing else.
         COLORREF text = ::GetSysColor(COLOR_INFOTEXT), border = text;
         vm.FillToolTipBackground(dc, nullptr, tip, text, border);
         Text(dc, u"Tip", tip, text);
         vm.DrawPropListInfoIcon(dc, nullptr, Piece(rect, 40, 3, 18, 18));
         vm.DrawLightBoxCloseButton(dc, nullptr, Piece(rect, 64, 0, 24, 24), state.hot, state.pressed);
     }},
    {u"Colours: calendar, smart docking",
     [](CZynVisualManager& vm, CDC* dc, CRect rect, const State&) {
         // Nine of these colours and the two for docking make eleven swatches. The state is not
         // used, so the six cells look alike.
         CZynCalendarColors c;
         vm.GetCalendarColors(nullptr, c);
         COLORREF face = 0, border = 0;
         vm.GetSmartDockingColors(face, border);
         Swatches(dc, rect,
                  {c.clrCaption, c.clrCaptionText, c.clrSelected, c.clrSelectedText, c.clrTodayBorder, c.clrBackground,
                   c.clrText, c.clrInactiveText, c.clrSeparator, face, border});
     }},
};

// A column is 216 + 6 * 100 + 8 = 824 wide, and each page is two columns wide.
constexpr int NameWidth = 216, CellWidth = 92, Gap = 8, ColumnWidth = NameWidth + 6 * (CellWidth + Gap) + 8;
// The rows of operations have to end above TabsTop. Six tab windows side by side need 8 + 6 * 270
// = 1628 of the page's 1648.
constexpr int TabsTop = 740, TabsWidth = 262, TabsHeight = 44;

// Draws one tab window from its parts: the strip, the client area, the frame and then the tabs.
// For the bottom location, strip and client area change places. Of 44 pixels the strip takes 26
// and the client area 18.
void DrawTabWindow(CZynVisualManager& vm, CDC* dc, CRect rect, int style, CZynBaseTabWnd::Location location)
{
    bool top = location == CZynBaseTabWnd::Top;
    CRect strip = rect, client = rect;
    if (top)
        client.top = strip.bottom = rect.top + S(26);
    else
        client.bottom = strip.top = rect.bottom - S(26);
    Tabs tabs(style, location, strip);
    vm.DrawTabAreaBackground(dc, strip, &tabs);
    bool white = tabs.IsFlatTab() || tabs.IsSlantedStyle() || tabs.IsRoundedStyle();
    dc->FillSolidRect(client, white ? SystemInfo().m_clrWindow : SystemInfo().m_clrBarFace);
    // Selected as well as handed over below, so the theme finds the same pen either way.
    CPen pen(PS_SOLID, 1, vm.GetTabFrameColor(&tabs));
    CPen* old = dc->SelectObject(&pen);
    vm.DrawTabFrame(dc, &tabs, client, vm.GetTabFrameColor(&tabs), pen);

    // Sloping tabs lie partly over each other.
    int height = S(22), overlap = tabs.IsSlantedStyle() ? height - 2 * S(4) - 1 : tabs.IsFlatTab() ? height / 2 : 0;
    // The overlap is added to the width and taken off again in the step, so tabs stand S(72) apart
    // in every style. At 96 DPI slanted ones overlap by 22 - 8 - 1 = 13 and are 85 wide; flat ones
    // overlap by 11 and are 83 wide.
    int width = S(72) + overlap;
    dc->SelectStockObject(BLACK_PEN);
    // The active tab in the middle comes last, so that it lies over both neighbours.
    for (int index : {0, 2, 1}) {
        // At the top the tabs stand on the strip's lower edge, at the bottom they hang from its
        // upper edge; either way they touch the client area.
        CRect tab(CPoint(strip.left + S(4) + index * (width - overlap), top ? strip.bottom - height : strip.top),
                  CSize(width, height));
        CPen outline(PS_SOLID, 1, SystemInfo().m_clrBarDkShadow);
        dc->SelectObject(&outline);
        dc->SelectObject(index == 1 ? &SystemInfo().m_brWindow : &SystemInfo().m_brBarFace);
        vm.DrawTab(dc, tab, index, index == 1, &tabs);
        // The outline pen ends with this round of the loop, so it must not stay selected.
        dc->SelectStockObject(BLACK_PEN);
    }
    dc->SelectObject(old);
}

// Draws a whole page: the operations as rows with a cell for each state, then the tab windows
// below. Many colours are read from SystemInfo() and not from the theme, so the theme's colours
// must be in place there before this call.
void DrawLook(CZynVisualManager& theme, HDC handle, const RECT& client)
{
    CDC* dc = CDC::FromHandle(handle);
    COLORREF text = SystemInfo().m_clrBarText;
    dc->FillSolidRect(&client, SystemInfo().m_clrBarFace);
    dc->SelectObject(&SystemInfo().m_fontRegular);
    dc->SetTextColor(text); // of whatever leaves it to the control
    int y = 0, left = 0;
    for (const Operation& operation : Operations) {
        // Starts a column with its headings, at first and when a row would pass 734. With the
        // present heights the push button ends the first column at 728, and the menu button's
        // split begins the second.
        if (y == 0 || y + operation.height > TabsTop - 6) {
            left = y == 0 ? 0 : left + ColumnWidth;
            for (size_t i = 0; i < std::size(States); i++) {
                int x = left + NameWidth + int(i) * (CellWidth + Gap);
                Text(dc, States[i].name, CRect(S(x), S(2), S(x + CellWidth), S(20)), text);
            }
            y = 24;
        }
        Text(dc, operation.name, CRect(S(left + 4), S(y), S(left + NameWidth - 4), S(y + 24)), text, DT_LEFT);
        for (size_t i = 0; i < std::size(States); i++) {
            int x = left + NameWidth + int(i) * (CellWidth + Gap);
            // Each edge is scaled from its full position and not added up from scaled parts, so
            // rounding errors do not build up along the page.
            CRect cell(S(x), S(y), S(x + CellWidth), S(y + operation.height));
            // Undoes what a draw leaves behind, such as the shifted origin of the mini-frame,
            // which would displace the cells after it.
            int saved = dc->SaveDC();
            operation.draw(theme, dc, cell, States[i]);
            dc->RestoreDC(saved);
        }
        y += operation.height + 6;
    }
    for (int i = 0; i < 22; i++) { // each style at the top, then at the bottom
        // Six stand in a row: i = 7 is the second of the second row, at (278, 792), and shows
        // style 3 with tabs at the bottom.
        int x = 8 + i % 6 * (TabsWidth + 8), top = TabsTop + i / 6 * (TabsHeight + 8), style = i / 2;
        CRect cell(S(x), S(top), S(x + TabsWidth), S(top + TabsHeight));
        int saved = dc->SaveDC();
        DrawTabWindow(theme, dc, cell, style, i % 2 ? Tabs::Bottom : Tabs::Top);
        dc->RestoreDC(saved);
    }
}

template <class Theme>
void DrawPage(HDC handle, const RECT& client)
{
    // Has to come before Theme: made later, it would put its colours over those of the theme to be
    // shown.
    CZynVisualManager::GetInstance(); // sets its own colours when it is made
    // Made anew for each drawing and destroyed at its end, so nothing may keep a pointer to it.
    Theme theme(TRUE);
    DrawLook(theme, handle, client);
}

// Uses the installed manager with the colours that are in force, and makes no theme of its own.
void DrawInstalled(HDC handle, const RECT& client)
{
    DrawLook(*CZynVisualManager::GetInstance(), handle, client);
}

// Four rows hold the 22 tab windows at six to a row: 740 + 4 * 52 = 948.
constexpr int PageHeight = TabsTop + 4 * (TabsHeight + 8);
template <class Theme>
void OpenInHighContrast(HWND window)
{
    // The answer has to change before the colours are updated, and both before the page is drawn.
    // It is not set back here, so it stays in force for what the process draws later.
    platform::Answers().highContrast = true;
    SystemInfo().UpdateSysColors();
    gallery::Drawing(DrawPage<Theme>)(window);
}

gallery::Page installed(u"Theme", gallery::Drawing(DrawInstalled), 2 * ColumnWidth, PageHeight); // see --theme
gallery::Page base(u"ThemeBase", gallery::Drawing(DrawPage<CZynVisualManager>), 2 * ColumnWidth, PageHeight);
gallery::Page xp(u"ThemeXP", gallery::Drawing(DrawPage<CZynVisualManagerXP>), 2 * ColumnWidth, PageHeight);
gallery::Page baseContrast(u"ThemeBaseContrast", OpenInHighContrast<CZynVisualManager>, 2 * ColumnWidth, PageHeight);
gallery::Page xpContrast(u"ThemeXPContrast", OpenInHighContrast<CZynVisualManagerXP>, 2 * ColumnWidth, PageHeight);
gallery::Page shaded(u"Theme2003", gallery::Drawing(DrawPage<CZynVisualManager2003>), 2 * ColumnWidth, PageHeight);
gallery::Page shadedContrast(u"Theme2003Contrast", OpenInHighContrast<CZynVisualManager2003>, 2 * ColumnWidth,
                             PageHeight);

// As on a desktop with one of the schemes that the theme knows.
template <int Scheme>
class Scheme2003 : public CZynVisualManager2003
{
public:
    // While the base class is constructed, its virtual calls do not reach the overrides below. So
    // the colours are set up again here, where they do.
    explicit Scheme2003(BOOL temporary = FALSE) : CZynVisualManager2003(temporary) { SetupColors(); }
    // Answers with the chosen scheme, whatever the desktop uses.
    int GetStandardWindowsTheme() override { return Scheme; }
    COLORREF GetBaseThemeColor() override
    {
        // Scheme has to be 1, 2 or 3: Silver2003 with 3 takes the last entry, at index 2.
        static constexpr COLORREF colors[] = {RGB(51, 153, 255), RGB(147, 160, 112), RGB(178, 180, 191)};
        return m_bStandardScheme ? colors[Scheme - 1] : CZynVisualManager2003::GetBaseThemeColor();
    }
};
// A named class, because the macros for runtime classes need a plain name and not a template with
// its argument. The inherited constructor lets DrawPage pass TRUE.
class Blue2003 : public Scheme2003<1>
{
    DECLARE_DYNCREATE(Blue2003)
public:
    using Scheme2003::Scheme2003;
};
class Olive2003 : public Scheme2003<2>
{
    DECLARE_DYNCREATE(Olive2003)
public:
    using Scheme2003::Scheme2003;
};
class Silver2003 : public Scheme2003<3>
{
    DECLARE_DYNCREATE(Silver2003)
public:
    using Scheme2003::Scheme2003;
};
// CZynVisualManager2003 is given as the base, because Scheme2003 between them declares no runtime
// class.
IMPLEMENT_DYNCREATE(Blue2003, CZynVisualManager2003)
IMPLEMENT_DYNCREATE(Olive2003, CZynVisualManager2003)
IMPLEMENT_DYNCREATE(Silver2003, CZynVisualManager2003)
gallery::Page blue(u"Theme2003Blue", gallery::Drawing(DrawPage<Blue2003>), 2 * ColumnWidth, PageHeight);

}
