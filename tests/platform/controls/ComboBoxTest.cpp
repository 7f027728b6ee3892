/*
 * Plays mouse and keyboard input into ComboBox windows and compares the notices, selection and
 * text that follow. Combo puts three colours into a ControlHost and keeps the handles of the
 * control's parts, so that tests can reach the list, which is a window of its own. The order of
 * the notices is part of what is checked. TakeCodes empties the record, so an expectation covers
 * what came since the last take. Tests that handle owner messages or watch the parent's end work
 * with a bare TestWindow.
 */
#include "platform/controls/ControlHost.h"

using namespace test;
using Codes = std::vector<int>;

namespace
{

class Combo : public ControlHost
{
public:
    // With the drop-down styles the height given here, 180, covers the opened list as well as the
    // field.
    explicit Combo(DWORD style) : ControlHost(u"ComboBox", style | WS_VSCROLL, {20, 20, 180, 200}, u"")
    {
        // The styles used here don't sort, so the indices follow this order: Red is 0, Green 1 and
        // Blue 2.
        for (const char16_t* text : {u"Red", u"Green", u"Blue"})
            Send(CB_ADDSTRING, 0, text);
        // GetComboBoxInfo refuses a structure whose size isn't filled in.
        info.cbSize = sizeof(info);
        GetComboBoxInfo(control, &info);
    }
    bool IsOpen() const { return IsWindowVisible(info.hwndList); }
    void ClickArrow() { Click(control, (info.rcButton.left + info.rcButton.right) / 2, 10); }
    void ClickItem(int item)
    {
        RECT rect{};
        // The list itself is asked, so the rectangle is in the list's own client coordinates, as
        // the click needs.
        SendMessageW(info.hwndList, LB_GETITEMRECT, WPARAM(item), reinterpret_cast<LPARAM>(&rect));
        Click(info.hwndList, 20, (rect.top + rect.bottom) / 2);
    }

    // Taken once, at construction. Whoever exchanges the control has to fill it again.
    COMBOBOXINFO info{};
};

}

TEST(ComboBoxTest, TellsInOrderWhenAnItemIsPicked)
{
    for (DWORD style : {CBS_DROPDOWNLIST, CBS_DROPDOWN}) {
        SCOPED_TRACE(style);
        Combo combo(style);
        combo.ClickArrow();
        EXPECT_TRUE(combo.IsOpen());
        EXPECT_EQ(combo.TakeCodes(), (Codes{CBN_SETFOCUS, CBN_DROPDOWN}));
        // Neither an index nor CB_ERR, which is -1, so a handler that didn't run is noticed.
        int atEnd = -2;
        // A copy of the handler that records the codes. The new one passes everything on to it, or
        // TakeCodes would find nothing below.
        auto note = combo.window.on[WM_COMMAND];
        combo.window.on[WM_COMMAND] = [&](HWND window, WPARAM wParam, LPARAM lParam) {
            // Asks in the middle of the notice, since owners read the selection there: it has to
            // be in place before CBN_SELENDOK is sent.
            if (HIWORD(DWORD_PTR(wParam)) == CBN_SELENDOK)
                atEnd = int(combo.Send(CB_GETCURSEL));
            return note(window, wParam, lParam);
        };
        combo.ClickItem(1);
        EXPECT_EQ(combo.TakeCodes(), (Codes{CBN_SELCHANGE, CBN_SELENDOK, CBN_CLOSEUP}));
        EXPECT_EQ(atEnd, 1);
        EXPECT_EQ(combo.Text(), u"Green");
        EXPECT_FALSE(combo.IsOpen());
        // A capture left behind would keep drawing mouse input to the closed list.
        EXPECT_EQ(GetCapture(), nullptr);
    }
}

TEST(ComboBoxTest, KeysOpenChooseAndClose)
{
    Combo combo(CBS_DROPDOWNLIST);
    SetFocus(combo.control);
    // Drops the notice of the focus, so that the next list begins with what the keys do.
    combo.TakeCodes();
    Key(VK_F4);
    // Nothing is selected yet, so the first step leads to Red and the second to Green. With the
    // list open, both are changes that wait for Return to be final.
    Key(VK_DOWN);
    Key(VK_DOWN);
    EXPECT_EQ(combo.TakeCodes(), (Codes{CBN_DROPDOWN, CBN_SELCHANGE, CBN_SELCHANGE}));
    Key(VK_RETURN);
    EXPECT_EQ(combo.TakeCodes(), (Codes{CBN_SELENDOK, CBN_CLOSEUP}));
    EXPECT_EQ(combo.Text(), u"Green");
    Key({VK_MENU, VK_DOWN});
    EXPECT_TRUE(combo.IsOpen());
    Key(VK_ESCAPE);
    EXPECT_EQ(combo.TakeCodes(), (Codes{CBN_DROPDOWN, CBN_SELENDCANCEL, CBN_CLOSEUP}));
    Key(VK_DOWN); // closed, each step is a choice
    // Green was kept through the Escape, so this step leads to Blue. CBN_SELENDOK follows at once,
    // as there is no list left to confirm in.
    EXPECT_EQ(combo.TakeCodes(), (Codes{CBN_SELCHANGE, CBN_SELENDOK}));
    Type(u"r");
    EXPECT_EQ(combo.Text(), u"Red");
    // Losing the focus has to end the search by letters. No time passes here, so nothing else
    // would make it forget the r.
    SetFocus(combo.window);
    SetFocus(combo.control);
    Type(u"g"); // at once, but not as "rg"
    EXPECT_EQ(combo.Text(), u"Green");
}

TEST(ComboBoxTest, ClicksElsewhereOnlyClose)
{
    Combo combo(CBS_DROPDOWNLIST);
    combo.Send(CB_SETCURSEL, 2);
    combo.ClickArrow();
    combo.TakeCodes();
    Move(combo.info.hwndList, 20, 5); // shows what it would choose
    // The row under the mouse is merely highlighted; the selection stays Blue until a click.
    EXPECT_EQ(combo.Send(CB_GETCURSEL), 2);
    // Outside the control, which lies between 20 and 180 across and 20 and 200 down.
    Click(combo.window, 300, 250);
    EXPECT_EQ(combo.TakeCodes(), (Codes{CBN_SELENDCANCEL, CBN_CLOSEUP}));
    EXPECT_EQ(combo.Send(CB_GETCURSEL), 2);
    // The second click must close the list, not close it on the press and open it again.
    combo.ClickArrow();
    combo.ClickArrow();
    EXPECT_FALSE(combo.IsOpen());
}

TEST(ComboBoxTest, TypedTextIsNoItem)
{
    Combo combo(CBS_DROPDOWN | CBS_AUTOHSCROLL);
    combo.Send(CB_SETCURSEL, 0);
    // A selection made by the program isn't told to the owner.
    EXPECT_EQ(combo.TakeCodes(), Codes());
    SetFocus(combo.control);
    // The focus given to the combo box is handed on to the edit field inside it.
    EXPECT_EQ(GetFocus(), combo.info.hwndItem);
    combo.TakeCodes();
    Type(u"B"); // in place of all
    EXPECT_EQ(combo.TakeCodes(), (Codes{CBN_EDITUPDATE, CBN_EDITCHANGE}));
    EXPECT_EQ(combo.Text(), u"B");
    // Blue begins with B, but a beginning isn't a choice: typing takes the selection away.
    EXPECT_EQ(combo.Send(CB_GETCURSEL), CB_ERR);
    Key(VK_DOWN); // on from the item that begins like it
    EXPECT_EQ(combo.Text(), u"Blue");
    SetWindowTextW(combo.control, u"Purple");
    EXPECT_EQ(combo.Send(CB_GETCURSEL), CB_ERR);
}

TEST(ComboBoxTest, AHiddenOneOpensItsListInItsPlace)
{
    Combo combo(CBS_DROPDOWNLIST);
    ShowWindow(combo.control, SW_HIDE);
    combo.Send(CB_SHOWDROPDOWN, TRUE);
    // The rectangles below mean nothing if the list didn't open.
    ASSERT_TRUE(combo.IsOpen());
    RECT field{}, list{};
    GetWindowRect(combo.control, &field);
    GetWindowRect(combo.info.hwndList, &list);
    // Both rectangles are in screen coordinates and can be compared directly, although the field
    // is hidden.
    EXPECT_EQ(list.left, field.left);
    EXPECT_EQ(list.top, field.bottom);
    combo.ClickItem(2);
    EXPECT_EQ(combo.TakeCodes(), (Codes{CBN_DROPDOWN, CBN_SELCHANGE, CBN_SELENDOK, CBN_CLOSEUP}));
    EXPECT_EQ(combo.Text(), u"Blue");
}

TEST(ComboBoxTest, ItsOwnerDrawsAndFreesItems)
{
    // Declared outside the block because the handlers write to them until the window is gone.
    int drawn = 0, freed = 0;
    {
        TestWindow window;
        window.on[WM_DRAWITEM] = [&](HWND, WPARAM id, LPARAM lParam) -> LRESULT {
            auto& item = *reinterpret_cast<const DRAWITEMSTRUCT*>(lParam);
            EXPECT_EQ(item.CtlType, ODT_COMBOBOX);
            EXPECT_EQ(item.CtlID, 9u);
            ++drawn;
            return TRUE;
        };
        window.on[WM_DELETEITEM] = [&](HWND, WPARAM, LPARAM) -> LRESULT { return ++freed; };
        HWND combo =
            CreateWindowExW(0, u"ComboBox", nullptr, WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED, 0,
                            0, 100, 200, window, reinterpret_cast<HMENU>(UINT_PTR(9)), nullptr, nullptr);
        // Without CBS_HASSTRINGS the numbers are kept as the items' data. With it they would be
        // read as pointers to text.
        for (int data : {1, 2, 3})
            SendMessageW(combo, CB_ADDSTRING, 0, data);
        SendMessageW(combo, CB_SHOWDROPDOWN, TRUE, 0);
        Settle();
        // At least three, since the field and further paints may draw items again.
        EXPECT_GE(drawn, 3);
        DestroyWindow(combo);
    }
    EXPECT_EQ(freed, 3);
}

TEST(ComboBoxTest, TheWheelGoesOnWhereTheListCantScroll)
{
    Combo combo(CBS_SIMPLE);
    // The wheel goes to the window under the mouse. Three rows fit into the list, so it has no use
    // for the turn and its parent has to get it.
    Move(combo.info.hwndList, 5, 5);
    Wheel(-1);
    EXPECT_EQ(combo.window.Count(WM_MOUSEWHEEL), 1);
}

TEST(ComboBoxTest, HasItsEntriesUntilItsEnd)
{
    TestWindow window;
    HWND combo = CreateWindowExW(0, u"ComboBox", nullptr, WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST, 10, 10, 100, 100,
                                 window, nullptr, nullptr, nullptr);
    SendMessageW(combo, CB_ADDSTRING, 0, LPARAM(u"Red"));
    LRESULT count = -1;
    // A parent gets WM_DESTROY before its children are destroyed, so the combo box still has to
    // answer from here.
    window.on[WM_DESTROY] = [&](HWND, WPARAM, LPARAM) -> LRESULT {
        count = SendMessageW(combo, CB_GETCOUNT, 0, 0);
        return 0;
    };
    DestroyWindow(window);
    EXPECT_EQ(count, 1);
    EXPECT_EQ(Left(), "");
}

TEST(ComboBoxTest, TheButtonChangesSidesWithTheText)
{
    for (DWORD exStyle : {DWORD(0), DWORD(WS_EX_RIGHT | WS_EX_LEFTSCROLLBAR)}) {
        // A plain ControlHost, because Combo takes no extended style.
        ControlHost host(u"ComboBox", CBS_DROPDOWN, {20, 20, 180, 200}, u"", exStyle);
        COMBOBOXINFO info{sizeof(info), {}, {}, 0, nullptr, nullptr, nullptr};
        GetComboBoxInfo(host.control, &info);
        RECT edit{}, common{};
        GetWindowRect(info.hwndItem, &edit);
        // The edit's rectangle is in screen coordinates and the button's in those of the control.
        // The two points are the corners of the rectangle.
        MapWindowPoints(nullptr, host.control, reinterpret_cast<POINT*>(&edit), 2);
        EXPECT_FALSE(IntersectRect(&common, &edit, &info.rcButton));
        // The control is 160 wide, so 80 is its middle: the button begins left of it just where
        // the extended styles are set.
        EXPECT_EQ(info.rcButton.left < 80, exStyle != 0);
    }
}

// As fields on a toolbar that floated first, and was docked then.
TEST(ComboBoxTest, KeepsItsItemsWhenItMovesToAnotherWindow)
{
    Combo combo(CBS_DROPDOWNLIST);
    {
        Combo first(CBS_DROPDOWNLIST);
        // From here combo holds the control made in the other window, and first holds the one it
        // replaces.
        std::swap(first.control, combo.control);
        // Has to come before the block ends, or the control would go with the window it was made
        // in.
        SetParent(combo.control, combo.window);
    }
    EXPECT_EQ(combo.Send(CB_GETCOUNT), 3);
    combo.Send(CB_SHOWDROPDOWN, TRUE);
    combo.info.cbSize = sizeof combo.info;
    // The info still names the parts of the exchanged control, so IsOpen would ask the wrong list.
    GetComboBoxInfo(combo.control, &combo.info);
    EXPECT_TRUE(combo.IsOpen());
    // The list is a popup with an owner of its own, which has to change along with the parent.
    EXPECT_EQ(GetWindow(combo.info.hwndList, GW_OWNER), HWND(combo.window));
}
