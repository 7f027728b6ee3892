/*
 * Puts edit boxes, sliders, combo boxes, menus and date fields on toolbars inside child frame
 * windows. Host fills four bars with the same buttons and varies alignment, button style and
 * labels, while DateHost does the same for date and time fields, on plain bars and on tabs. The
 * bars ask their frame for undo actions and document colours by message, and Host answers in
 * WindowProc. Two of the pages also pass Host a button class and start a timer, whose first tick
 * opens the menus of that class.
 */
#include "bars/toolbars/ZynColorMenuButton.h"
#include "bars/toolbars/ZynDropDownToolBar.h"
#include "bars/toolbars/ZynTabbedToolbar.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarDateTimeCtrl.h"
#include "bars/toolbars/ZynToolbarFontCombo.h"
#include "bars/toolbars/ZynToolbarSlider.h"
#include "bars/toolbars/ZynToolbarSpinEditBoxButton.h"
#include "bars/toolbars/ZynToolbarUndoButton.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "gallery/Board.h"
#include "menus/ZynPopupMenu.h"
#include "resources/demo/Ids.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

// Toolbars with controls: as they are, disabled, with texts below, and upright.
namespace
{

// Must be created with new, as it deletes itself once its window is gone. The bars are members and
// go with it.
class Host : public CFrameWnd
{
public:
    explicit Host(CWnd* parent, const CRuntimeClass* opened = nullptr) : m_opened(opened)
    {
        CRect client;
        parent->GetClientRect(client);
        Create(AfxRegisterWndClass(0, nullptr, ::GetSysColorBrush(COLOR_BTNFACE)), nullptr, WS_CHILD | WS_VISIBLE,
               client, parent);
        // Created without WS_VISIBLE, because it appears when the Shapes button drops it. It is
        // filled before the other bars, which receive its address in Add.
        m_shapes.Create(this, WS_CHILD | CBRS_TOP, m_id++);
        CZynToolBarImageIds images;
        images.m_nImages = IDR_TOOLBAR_IMAGES;
        SetSizes(m_shapes);
        m_shapes.LoadBitmapEx(images, TRUE);
        // Commands 180 to 184 go with images 0 to 4.
        for (int i = 0; i < 5; ++i)
            m_shapes.InsertButton(CZynToolbarButton(UINT(180 + i), i, nullptr, FALSE, TRUE));
        // Add returns the bar it filled, so Place measures it with its buttons in it. The bar with
        // labels starts at 88 and the next at 150, a wider step than the 40 between the others,
        // since the labels need height.
        Place(Add(m_plain, CBRS_TOP, 0, FALSE), S(8), S(8));
        Place(Add(m_disabled, CBRS_TOP, CZynToolbarButton::Disabled, FALSE), S(8), S(48));
        Place(Add(m_texts, CBRS_TOP, 0, TRUE), S(8), S(88));
        Place(Add(m_upright, CBRS_LEFT, 0, FALSE), S(8), S(150));
    }

    // What drops from them
    void Open()
    {
        // A window timer repeats until it is killed. Without this the menus would be opened again
        // at every tick.
        KillTimer(1);
        // The Shapes toolbar drops whatever class was asked for; of the menu buttons, those of the
        // class in m_opened open. OpenPage starts the timer that leads here and passes that class.
        for (int i = 0; i < m_plain.GetCount(); ++i) {
            CZynToolbarButton* button = m_plain.GetButton(i);
            if (auto* shapes = DYNAMIC_DOWNCAST(CZynDropDownToolbarButton, button))
                shapes->DropDownToolbar();
            else if (auto* menu = DYNAMIC_DOWNCAST(CZynToolbarMenuButton, button); menu && menu->IsKindOf(m_opened))
                menu->OpenPopupMenu();
        }
        // Sends the Down key three times to the menu that is active now, which relies on the loop
        // above having opened one.
        for (int i = 0; i < 3 && m_opened; ++i)
            CZynPopupMenu::GetActiveMenu()->SendMessage(WM_KEYDOWN, VK_DOWN);
    }

protected:
    // CFrameWnd would arrange the control bars along its edges here. Doing nothing keeps them
    // where Place put them.
    void RecalcLayout(BOOL) override {}
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // The button passes itself in lParam, and its list is filled before it is shown. The first
        // action added, Typing, stands at the head.
        if (message == ZYLM_ON_BEFORE_SHOW_UNDO_ACTIONS_LIST) {
            for (LPCTSTR action : {u"Typing", u"Bold", u"Paste", u"Delete", u"Move", u"Colour", u"Font"})
                reinterpret_cast<CZynToolbarUndoButton*>(lParam)->m_lstActions.AddTail(action);
            return 0;
        }
        // Here lParam is the list to fill, which supplies the colours for the Document Colors part
        // of the menu.
        if (message == ZYLTOOLBAR__GETDOCUMENTCOLORS) {
            for (COLORREF color : {RGB(200, 80, 40), RGB(40, 120, 90), RGB(250, 190, 60)})
                reinterpret_cast<CList<COLORREF, COLORREF>*>(lParam)->AddTail(color);
            return 0;
        }
        if (message == WM_TIMER)
            Open();
        return CFrameWnd::WindowProc(message, wParam, lParam);
    }
    // MFC calls this last when a window is destroyed, so nothing may touch the object afterwards.
    void PostNcDestroy() override { delete this; }

private:
    int S(int size) { return CZynCommonTools::ScaleByDpi(size, this); }

    void SetSizes(CZynToolBar& bar)
    {
        // With per-monitor awareness the button size is given unscaled; otherwise it is scaled
        // here, so 23 by 22 becomes 46 by 44 at 200 percent. The image size stays 16 by 16 in both
        // cases.
        const BOOL isScaledLater = CZynSystemInfo::IsPerMonitorDpiAwareV2();
        bar.SetLockedSizes(isScaledLater ? CSize(23, 22) : CSize(S(23), S(22)), CSize(16, 16));
    }

    // Creates a bar and fills it with one fixed set of controls, so that the four bars differ just
    // by the arguments.
    CZynToolBar& Add(CZynToolBar& bar, DWORD alignment, UINT style, BOOL texts)
    {
        bar.Create(this, WS_CHILD | WS_VISIBLE | alignment, m_id++);
        CZynToolBarImageIds images;
        images.m_nImages = IDR_TOOLBAR_IMAGES;
        SetSizes(bar);
        bar.LoadBitmapEx(images, TRUE);
        // Create has already raised m_id, so the first bar, with id 11, counts from 200 + 20 * 12
        // = 440. Nine commands are used per bar, from 440 to 448, and the next bar starts at 460.
        // More than twenty would run into its range.
        UINT command = 200 + 20 * m_id;
        // Numbers the button, sets its text and applies the style at the index that InsertButton
        // returns. The buttons are locals and temporaries of Add, so they are set up in full
        // before they come here.
        const auto insert = [&](auto&& button, LPCTSTR text) {
            button.m_nID = command++;
            button.m_strText = text;
            button.m_bLocked = TRUE;
            bar.SetButtonStyle(bar.InsertButton(button), style);
        };

        insert(CZynDropDownToolbarButton(u"Shapes", &m_shapes), u"");
        CZynToolbarEditBoxButton find(0, 0, S(90));
        find.SetPrompt(u"Find");
        insert(find, u"Find");
        CZynToolbarEditBoxButton edit(0, 1, S(90));
        edit.SetContents(u"Some text");
        insert(edit, u"Text");
        CZynToolbarSpinEditBoxButton spin(0, 2, S(60));
        spin.SetContents(u"42");
        insert(spin, u"Copies");
        CZynToolbarSlider slider(0, 3, 0, S(110));
        slider.SetPos(30, FALSE);
        insert(slider, u"Zoom");
        bar.InsertSeparator();
        CZynToolbarFontCombo font(0, 4, CZynToolbarFontCombo::AllFontTypes, DEFAULT_CHARSET, CBS_DROPDOWNLIST, S(130));
        font.SelectItem(1);
        insert(font, u"Font");
        CZynToolbarFontSizeCombo size(0, 5, CBS_DROPDOWN, S(50));
        // The list must hold its items before one of them can be selected by index.
        for (LPCTSTR item : {u"8", u"10", u"12", u"16"})
            size.AddItem(item);
        size.SelectItem(2);
        insert(size, u"Size");
        bar.InsertSeparator();
        insert(CZynToolbarUndoButton(0, nullptr, 3), u"Undo");
        CZynColorMenuButton color(0, nullptr, 2);
        color.EnableAutomaticButton(u"Automatic", RGB(0, 128, 64));
        color.EnableOtherButton(u"More Colors...");
        color.EnableDocumentColors(u"Document Colors");
        color.SetColumnsNumber(8);
        insert(color, u"Color");
        // Labels come last, when the buttons and their texts are in place.
        if (texts)
            bar.EnableTextLabels();
        return bar;
    }

    static void Place(CZynToolBar& bar, int x, int y)
    {
        // The orientation comes from the bar, so an upright one is measured as a column.
        const CSize size = bar.CalcFixedLayout(FALSE, bar.IsHorizontal());
        // Names the base class to call the plain window function, past any MoveWindow of the
        // toolbar classes.
        bar.CWnd::MoveWindow(x, y, size.cx, size.cy);
    }

    // Null on the pages where nothing opens by itself.
    const CRuntimeClass* m_opened;
    CZynDropDownToolBar m_shapes;
    CZynToolBar m_plain, m_disabled, m_texts, m_upright;
    UINT m_id = 10;
};

// Keeps its kind of fields, which a program chooses for all of them.
class DateBar : public CZynToolBar
{
public:
    BOOL m_bThemed = TRUE;

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // The flag is static and so shared by the fields of every bar. Setting it around each
        // message lets bars with different looks stand in one window.
        const CZynValueScope kind(CZynToolbarDateTimeCtrl::m_bThemedControl, m_bThemed);
        return CZynToolBar::WindowProc(message, wParam, lParam);
    }
};

// Dates and times on toolbars, in both looks, and toolbars on tabs
class DateHost : public CFrameWnd
{
public:
    // Makes two bars one above the other and a tabbed bar with two more. In the first pair, the
    // bar at 10 has the unthemed fields, and the one at 70 has themed fields and labels.
    explicit DateHost(CWnd* parent)
    {
        CRect client;
        parent->GetClientRect(client);
        Create(AfxRegisterWndClass(0, nullptr, ::GetSysColorBrush(COLOR_BTNFACE)), nullptr, WS_CHILD | WS_VISIBLE,
               client, parent);
        for (int i = 0; i < 2; ++i) {
            m_dates[i].m_bThemed = i;
            Add(m_dates[i], this, 10 + i, i == 1);
            const CSize size = m_dates[i].CalcFixedLayout(FALSE, TRUE);
            m_dates[i].CWnd::MoveWindow(S(10), S(10 + 60 * i), size.cx, size.cy);
        }
        m_tabbed.Create(this, WS_CHILD | WS_VISIBLE | CBRS_TOP, 20);
        // These bars are children of the tabbed bar, so that has to be created first. It is
        // measured after both tabs are in, so its size takes them into account.
        for (int i = 0; i < 2; ++i) {
            Add(m_inTabs[i], &m_tabbed, 30 + i, FALSE);
            m_inTabs[i].SetWindowText(i ? u"Insert" : u"Home");
            m_tabbed.AddTab(&m_inTabs[i], TRUE, i == 0);
        }
        const CSize size = m_tabbed.CalcFixedLayout(FALSE, TRUE);
        m_tabbed.CWnd::MoveWindow(S(10), S(150), size.cx, size.cy);
    }

protected:
    void RecalcLayout(BOOL) override {}
    void PostNcDestroy() override { delete this; }

private:
    int S(int size) { return CZynCommonTools::ScaleByDpi(size, this); }
    static void Add(DateBar& bar, CWnd* parent, int id, BOOL texts)
    {
        // The fields are constructed in this function, outside any message to the bar, so the flag
        // that DateBar::WindowProc sets has to be set here too.
        const CZynValueScope kind(CZynToolbarDateTimeCtrl::m_bThemedControl, bar.m_bThemed);
        bar.Create(parent, WS_CHILD | WS_VISIBLE | CBRS_TOP, UINT(id));
        CZynToolBarImageIds images;
        images.m_nImages = IDR_TOOLBAR_IMAGES;
        bar.LoadBitmapEx(images, TRUE);
        bar.InsertButton(CZynToolbarButton(180, 0, u"Open", FALSE, TRUE));
        // Control ids come from the bar's id: bar 10 uses 100 to 102 and bar 31 uses 310 to 312,
        // so they don't meet.
        CZynToolbarDateTimeCtrl2 date(UINT(id * 10));
        date.m_strText = u"Date";
        bar.InsertButton(date);
        CZynToolbarDateTimeCtrl time(UINT(id * 10 + 1), CZynToolbarButton::NoImage, DTS_TIMEFORMAT);
        time.m_strText = u"Time";
        bar.InsertButton(time);
        // DTS_SHOWNONE adds a check box with which the field can be left without a date.
        CZynToolbarDateTimeCtrl2 optional(UINT(id * 10 + 2), CZynToolbarButton::NoImage, DTS_SHOWNONE,
                                          CZynCommonTools::ScaleByDpi(140, parent));
        optional.m_strText = u"Due";
        bar.InsertButton(optional);
        if (texts)
            bar.EnableTextLabels();
    }

    DateBar m_dates[2], m_inTabs[2];
    CZynTabbedToolbar m_tabbed;
};

gallery::ThemedPages dates(u"ToolBarDates", gallery::Show<DateHost>, 560, 260);

const gallery::Page page(
    u"ToolBarControls", [](HWND window) { new Host(CWnd::FromHandle(window)); }, 800, 420);
// Opens the menus by timer and not at once, so that the frame is complete and messages are being
// handled by then.
void OpenPage(HWND window, const CRuntimeClass* opened)
{
    (new Host(CWnd::FromHandle(window), opened))->SetTimer(1, 100, nullptr);
}
const gallery::Page undoPage(
    u"ToolBarControlsUndo", [](HWND window) { OpenPage(window, RUNTIME_CLASS(CZynToolbarUndoButton)); }, 800, 420);
const gallery::Page colorPage(
    u"ToolBarControlsColor", [](HWND window) { OpenPage(window, RUNTIME_CLASS(CZynColorMenuButton)); }, 800, 420);
const gallery::Page xpPage(
    u"ToolBarControlsXP",
    [](HWND window) {
        // The look is chosen before the frame exists, so the bars are measured and drawn with it
        // from the start.
        CZynVisualManager::SetManagerClass(RUNTIME_CLASS(CZynVisualManagerXP));
        new Host(CWnd::FromHandle(window));
    },
    800, 420);

}
