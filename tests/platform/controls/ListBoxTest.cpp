/*
 * Exercises list boxes through messages, keys, clicks, drags and the wheel, and checks selection,
 * notices, scrolling and the bars. Small helpers fill a ControlHost, read the selected indices and
 * click an item where the control says it is. The owner-drawn test uses a bare TestWindow, whose
 * handlers measure, compare and free items before the test looks at the counts. Some tests look at
 * the state before and after a change of style, size or scale, as sorting, bars and row heights
 * depend on these.
 */
#include "platform/controls/ControlHost.h"
#include "platform/user/Resolution.h"

#include <map>

using namespace test;
using Codes = std::vector<int>;

namespace
{

const RECT TALL{20, 20, 180, 180};

void Fill(ControlHost& host, std::initializer_list<const char16_t*> texts)
{
    for (const char16_t* text : texts)
        host.Send(LB_ADDSTRING, 0, text);
}

std::vector<int> Selected(ControlHost& host)
{
    // Needs a list with multiple selection. Others answer LB_ERR, which would become a huge size.
    std::vector<int> items(size_t(host.Send(LB_GETSELCOUNT)));
    host.Send(LB_GETSELITEMS, items.size(), reinterpret_cast<LPARAM>(items.data()));
    return items;
}

POINT Middle(ControlHost& host, int item)
{
    RECT rect{};
    host.Send(LB_GETITEMRECT, WPARAM(item), reinterpret_cast<LPARAM>(&rect));
    return {(rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2};
}

void ClickItem(ControlHost& host, int item)
{
    POINT place = Middle(host, item);
    Click(host.control, place.x, place.y);
    // Lets time go by, so that two calls in a row aren't taken for a double click.
    Pass(1000);
}

}

TEST(ListBoxTest, OwnersFreeEachItemsDataOnce)
{
    std::map<ULONG_PTR, int> freed;
    {
        TestWindow window;
        window.on[WM_MEASUREITEM] = [](HWND, WPARAM, LPARAM lParam) -> LRESULT {
            auto& item = *reinterpret_cast<MEASUREITEMSTRUCT*>(lParam);
            // Heights that differ with the data show whose height is returned: the item with 5 is
            // 15 high.
            item.itemHeight = 10 + UINT(item.itemData);
            return TRUE;
        };
        window.on[WM_COMPAREITEM] = [](HWND, WPARAM, LPARAM lParam) -> LRESULT {
            auto& pair = *reinterpret_cast<const COMPAREITEMSTRUCT*>(lParam);
            // Gives -1, 0 or 1, the order that LBS_SORT asks the owner for when items have no
            // text.
            return pair.itemData1 < pair.itemData2 ? -1 : pair.itemData1 > pair.itemData2;
        };
        window.on[WM_DELETEITEM] = [&](HWND, WPARAM, LPARAM lParam) -> LRESULT {
            auto& item = *reinterpret_cast<const DELETEITEMSTRUCT*>(lParam);
            ++freed[item.itemData];
            // The item is still there to be asked about.
            EXPECT_EQ(ULONG_PTR(SendMessageW(item.hwndItem, LB_GETITEMDATA, item.itemID, 0)), item.itemData);
            return TRUE;
        };
        HWND list = CreateWindowExW(0, u"ListBox", nullptr, WS_CHILD | WS_VISIBLE | LBS_OWNERDRAWVARIABLE | LBS_SORT, 0,
                                    0, 100, 100, window, nullptr, nullptr, nullptr);
        // Without LBS_HASSTRINGS the number itself is stored as the item's data.
        auto add = [&](int data) { return SendMessageW(list, LB_ADDSTRING, 0, data); };
        for (int data : {5, 3, 9, 1, 7})
            add(data);
        // Sorted, the data is 1, 3, 5, 7, 9.
        EXPECT_EQ(SendMessageW(list, LB_GETITEMDATA, 0, 0), 1);
        EXPECT_EQ(SendMessageW(list, LB_GETITEMDATA, 4, 0), 9);
        EXPECT_EQ(SendMessageW(list, LB_GETITEMHEIGHT, 2, 0), 15);
        // For items without text the number is looked for in the data, and 7 is at index 3.
        EXPECT_EQ(SendMessageW(list, LB_FINDSTRING, WPARAM(-1), 7), 3);
        // Removes the 3 and returns how many are left.
        EXPECT_EQ(SendMessageW(list, LB_DELETESTRING, 1, 0), 4);
        EXPECT_EQ(freed, (std::map<ULONG_PTR, int>{{3, 1}}));
        SendMessageW(list, LB_RESETCONTENT, 0, 0);
        add(20);
        add(21);
        // Two new items are still in the list here, so the three ways of losing them, by deletion,
        // reset and destruction, are all counted.
        DestroyWindow(list);
    }
    EXPECT_EQ(freed, (std::map<ULONG_PTR, int>{{1, 1}, {3, 1}, {5, 1}, {7, 1}, {9, 1}, {20, 1}, {21, 1}}));
}

TEST(ListBoxTest, TheFirstKeyFindsTheFirstItem)
{
    ControlHost host(u"ListBox", LBS_NOTIFY | LBS_SORT, TALL);
    Fill(host, {u"pear", u"fig", u"apple"});
    SetFocus(host.control);
    // Nothing is chosen before, so the first step must land on item 0, not go past it.
    Key(VK_DOWN);
    EXPECT_EQ(host.Send(LB_GETCURSEL), 0);
}

TEST(ListBoxTest, MouseAndKeysSelectOne)
{
    ControlHost host(u"ListBox", LBS_NOTIFY | LBS_SORT | WS_VSCROLL, TALL);
    Fill(host, {u"pear", u"Apple", u"plum", u"Peach", u"fig"}); // Apple, fig, Peach, pear, plum
    ClickItem(host, 2);
    EXPECT_EQ(host.Send(LB_GETCURSEL), 2);
    EXPECT_EQ(host.TakeCodes(), (Codes{LBN_SETFOCUS, LBN_SELCHANGE}));
    POINT place = Middle(host, 3);
    DoubleClick(host.control, place.x, place.y);
    // The first press moves the choice from 2 to 3, and the second tells a change again before the
    // double click.
    EXPECT_EQ(host.TakeCodes(), (Codes{LBN_SELCHANGE, LBN_SELCHANGE, LBN_DBLCLK}));
    Key(VK_UP);
    EXPECT_EQ(host.Send(LB_GETCURSEL), 2);
    // Both letters are searched for together: p and then l by themselves wouldn't lead to plum.
    Type(u"pl");
    EXPECT_EQ(host.Send(LB_GETCURSEL), 4);
    // Enough time for the search to begin anew, or the a would be added to the letters before.
    Pass(2000);
    Type(u"a");
    EXPECT_EQ(host.Send(LB_GETCURSEL), 0);
    host.TakeCodes();
    Key(VK_UP); // there is nothing above
    EXPECT_EQ(host.TakeCodes(), Codes());
    // The program's own choice isn't told.
    host.Send(LB_SETCURSEL, 1);
    EXPECT_EQ(host.TakeCodes(), Codes());
    EXPECT_EQ(host.Send(LB_FINDSTRINGEXACT, WPARAM(-1), u"PEAR"), 3);
    // The search begins behind the given index and goes round at the end: from 2 it finds pear at
    // 3, from 3 it comes back to Peach at 2.
    EXPECT_EQ(host.Send(LB_FINDSTRING, 2, u"pe"), 3);
    EXPECT_EQ(host.Send(LB_FINDSTRING, 3, u"pe"), 2);
    EXPECT_EQ(host.Send(LB_FINDSTRING, WPARAM(-1), u""), LB_ERR);
}

TEST(ListBoxTest, ClicksStayOnAnItemThatIsPartlyInSight)
{
    for (DWORD style : {DWORD(0), DWORD(LBS_EXTENDEDSEL)}) {
        ControlHost host(u"ListBox", LBS_NOTIFY | WS_VSCROLL | LBS_NOINTEGRALHEIGHT | style, TALL);
        Fill(host, {u"a", u"b", u"c", u"d", u"e", u"f"});
        RECT client{};
        GetClientRect(host.control, &client);
        // Rows of two fifths of the height: the third begins at four fifths and is cut in half by
        // the edge. LBS_NOINTEGRALHEIGHT keeps the list from shrinking to whole rows.
        host.Send(LB_SETITEMHEIGHT, 0, client.bottom * 2 / 5); // two and a half of them
        const int y = client.bottom - 3;
        Drag(host.control, {20, y}, {25, y});
        Click(host.control, 20, y);
        EXPECT_EQ(host.Send(LB_GETCARETINDEX), 2);
        EXPECT_TRUE(host.Send(LB_GETSEL, 2));
        // Scrolling the half row into view would put another item under the mouse between the
        // presses.
        EXPECT_EQ(host.Send(LB_GETTOPINDEX), 0);
    }
}

TEST(ListBoxTest, ManyAreSelectedWithShiftAndControl)
{
    ControlHost host(u"ListBox", LBS_NOTIFY | LBS_EXTENDEDSEL, TALL);
    Fill(host, {u"a", u"b", u"c", u"d", u"e", u"f"});
    ClickItem(host, 1);
    // The click before set the anchor at 1, so this one takes 1 to 3.
    HoldKey(VK_SHIFT);
    ClickItem(host, 3);
    ReleaseKey(VK_SHIFT);
    EXPECT_EQ(Selected(host), (std::vector<int>{1, 2, 3}));
    HoldKey(VK_CONTROL);
    // With Control a click turns one item over: 2 goes, 5 is added and becomes the anchor.
    ClickItem(host, 2);
    ClickItem(host, 5);
    ReleaseKey(VK_CONTROL);
    EXPECT_EQ(Selected(host), (std::vector<int>{1, 3, 5}));
    EXPECT_EQ(host.Send(LB_GETANCHORINDEX), 5);
    // Selects from the anchor at 5 to the caret at 4 and drops the rest.
    Key({VK_SHIFT, VK_UP});
    EXPECT_EQ(Selected(host), (std::vector<int>{4, 5}));
    Drag(host.control, Middle(host, 0), Middle(host, 2));
    EXPECT_EQ(Selected(host), (std::vector<int>{0, 1, 2}));
    host.Send(LB_SELITEMRANGEEX, 1, 0); // the wrong way round takes away
    EXPECT_EQ(Selected(host), (std::vector<int>{2}));
}

TEST(ListBoxTest, ScrollsToWhatIsSelected)
{
    ControlHost host(u"ListBox", LBS_NOTIFY | WS_VSCROLL | LBS_NOINTEGRALHEIGHT, TALL);
    EXPECT_FALSE(GetWindowLongPtrW(host.control, GWL_STYLE) & WS_VSCROLL); // nothing to scroll yet
    for (int i = 0; i < 100; ++i)
        host.Send(LB_ADDSTRING, 0, u"item");
    EXPECT_TRUE(GetWindowLongPtrW(host.control, GWL_STYLE) & WS_VSCROLL);
    host.Send(LB_SETCURSEL, 50);
    RECT rect{}, client{};
    host.Send(LB_GETITEMRECT, 50, reinterpret_cast<LPARAM>(&rect));
    GetClientRect(host.control, &client);
    EXPECT_GE(rect.top, 0);
    EXPECT_LE(rect.bottom, client.bottom);
    // Puts the mouse over the list, and the focus there too, so that the wheel reaches it.
    Move(host.control, 10, 10);
    SetFocus(host.control);
    auto top = host.Send(LB_GETTOPINDEX);
    Wheel(-1);
    EXPECT_EQ(host.Send(LB_GETTOPINDEX), top + 3);
    host.Send(WM_VSCROLL, SB_BOTTOM);
    host.Send(LB_GETITEMRECT, 99, reinterpret_cast<LPARAM>(&rect));
    EXPECT_LE(rect.bottom, client.bottom);
    // Less than a row may stay empty below the last item, so the list doesn't scroll past its end.
    EXPECT_GT(rect.bottom, client.bottom - (rect.bottom - rect.top));
}

TEST(ListBoxTest, StaysAtItsBeginningWhileTheProgramSaysWhichAreSelected)
{
    ControlHost host(u"LISTBOX", LBS_MULTIPLESEL, TALL);
    for (int i = 0; i < 50; ++i)
        host.Send(LB_ADDSTRING, 0, u"Item");
    // Item 1 is selected and the others are cleared one by one. Clearing must neither scroll nor
    // move the caret, which stays at 1.
    for (int i = 0; i < 50; ++i)
        host.Send(LB_SETSEL, i == 1, i);
    EXPECT_EQ(host.Send(LB_GETTOPINDEX), 0);
    EXPECT_EQ(host.Send(LB_GETCARETINDEX), 1);
    host.Send(LB_SETSEL, TRUE, 40);
    EXPECT_GT(host.Send(LB_GETTOPINDEX), 0);
}

TEST(ListBoxTest, KeysScrollSidewaysWhereThereIsABar)
{
    for (const bool hasBar : {false, true}) {
        ControlHost list(u"ListBox", hasBar ? WS_HSCROLL : 0, TALL);
        Fill(list, {u"one", u"two"});
        list.Send(LB_SETHORIZONTALEXTENT, 1000);
        list.Send(LB_SETCURSEL, 0);
        list.Send(WM_KEYDOWN, VK_RIGHT);
        // Without a bar the right arrow moves the selection on by one. With one it scrolls, and
        // the selection stays.
        EXPECT_EQ(list.Send(LB_GETCURSEL), hasBar ? 0 : 1);
    }
}

TEST(ListBoxTest, ColumnsThatFitWithoutTheirBarHaveNone)
{
    ControlHost host(u"ListBox", LBS_MULTICOLUMN | WS_HSCROLL | LBS_NOINTEGRALHEIGHT, TALL);
    RECT client{};
    GetClientRect(host.control, &client);
    // One column fills the width, so a second one is enough to need the bar.
    host.Send(LB_SETCOLUMNWIDTH, WPARAM(client.right));
    const LRESULT rows = client.bottom / host.Send(LB_GETITEMHEIGHT);
    // Goes up to and including rows, so there is one item more than a column holds without the
    // bar.
    for (LRESULT i = 0; i <= rows; ++i)
        host.Send(LB_ADDSTRING, 0, u"item");
    EXPECT_TRUE(GetWindowLongPtrW(host.control, GWL_STYLE) & WS_HSCROLL);
    host.Send(LB_SETTOPINDEX, WPARAM(rows));
    host.Send(LB_DELETESTRING, WPARAM(rows));
    // What is left fits just without the bar, whose own height would push an item into a second
    // column. So the need for it has to be judged as if it weren't there.
    EXPECT_FALSE(GetWindowLongPtrW(host.control, GWL_STYLE) & WS_HSCROLL);
    EXPECT_EQ(host.Send(LB_GETTOPINDEX), 0);
}

TEST(ListBoxTest, ItsBarIsSeenAfterItWasFilledUnseen)
{
    ControlHost host(u"ListBox", WS_VSCROLL, TALL);
    Settle();
    host.Send(WM_SETREDRAW, FALSE);
    for (int i = 0; i < 50; ++i)
        host.Send(LB_ADDSTRING, 0, u"Item");
    host.Send(WM_SETREDRAW, TRUE);
    Settle();
    // Taken before the forced redraw below. If the frame wasn't painted when drawing was turned on
    // again, the two pictures differ.
    const Picture filled = TakeWindow(host.control);
    RedrawWindow(host.control, nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME);
    Settle();
    EXPECT_EQ(Differences(filled, TakeWindow(host.control)), 0);
}

TEST(ListBoxTest, RowsThatOwnersDrawHaveRoomForLettersOfALargeScale)
{
    const auto heights = [] {
        ControlHost list(u"ListBox", LBS_OWNERDRAWFIXED, TALL);
        ControlHost combo(u"ComboBox", CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED);
        // Index 0 is a row of the list, and -1 stands for the field.
        return std::vector{list.Send(LB_GETITEMHEIGHT), combo.Send(CB_GETITEMHEIGHT), // and its field
                           combo.Send(CB_GETITEMHEIGHT, WPARAM(-1))};
    };
    std::vector<LRESULT> expected = heights();
    // 192 is twice the usual 96 dots per inch, so the heights measured before the change have to
    // double.
    for (LRESULT& height : expected)
        height *= 2;
    platform::SetDpiInForce(192);
    // Builds new controls, which measure their rows at the scale now in force.
    EXPECT_EQ(heights(), expected);
}
