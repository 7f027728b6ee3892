/*
 * Drives a list view with window messages and simulated mouse and keyboard input, then reads back
 * its selection, order, geometry, notifications and pixels. ListHost supplies a filled list. What
 * the control reports travels as WM_NOTIFY to the host window, whose handler logs the code and
 * returns the answer that a test has registered for it, or 0. So a test first registers its
 * answers, then acts, lets pending messages run where the result depends on them, and then checks.
 */
#include "platform/controls/ControlHost.h"

#include <algorithm>
#include <map>

#include "platform/controls/CommonControls.h"

using namespace test;

namespace
{

// Has two columns of 100 pixels and items "a", "b", "c" and so on, whose data count from 1: item 2
// is "c" with data 3. The one-letter texts let a test state an order or a selection as a short
// string. The notification handler holds a pointer to this object, so the host must not be copied
// or moved.
struct ListHost : ControlHost {
    explicit ListHost(DWORD style, int items = 5) : ControlHost(WC_LISTVIEWW, style, {20, 20, 320, 180})
    {
        // Set in the body because notes and answers don't exist yet while the base class is
        // constructed.
        window.on[WM_NOTIFY] = [this](HWND, WPARAM, LPARAM lParam) -> LRESULT {
            auto& note = *reinterpret_cast<const NMHDR*>(lParam);
            notes.push_back(note.code);
            // A lookup with find adds no entry for codes without an answer; these get 0, which for
            // most notifications means that the control goes on as usual.
            auto answer = answers.find(note.code);
            return answer == answers.end() ? 0 : answer->second(lParam);
        };
        LVCOLUMN column{};
        column.mask = LVCF_TEXT | LVCF_WIDTH;
        column.cx = 100;
        for (int i = 0; i < 2; ++i) {
            // The structure wants a writable pointer, but inserting a column just reads the text.
            column.pszText = const_cast<LPWSTR>(i ? u"Second" : u"First");
            Send(LVM_INSERTCOLUMNW, WPARAM(i), reinterpret_cast<LPARAM>(&column));
        }
        for (int i = 0; i < items; ++i)
            Add(i, std::u16string(1, char16_t(u'a' + i)), i + 1);
        // What filling the list has caused is handled and forgotten here, so a test counts the
        // notifications of its own actions alone.
        Settle();
        notes.clear();
    }

    // Takes the text by value because the item needs a pointer to writable characters. Returns the
    // index the list has given the item, or -1 if it refused.
    int Add(int index, std::u16string text, LPARAM data)
    {
        LVITEM item{};
        item.mask = LVIF_TEXT | LVIF_PARAM;
        item.iItem = index;
        item.pszText = text.data();
        item.lParam = data;
        return int(Send(LVM_INSERTITEMW, 0, reinterpret_cast<LPARAM>(&item)));
    }
    // Reads the first column, as iSubItem stays 0. The buffer holds 63 characters and the
    // terminator, and being zeroed it yields an empty string if the list writes nothing.
    std::u16string TextAt(int index)
    {
        char16_t text[64]{};
        LVITEM item{};
        item.pszText = text;
        item.cchTextMax = 64;
        Send(LVM_GETITEMTEXTW, WPARAM(index), reinterpret_cast<LPARAM>(&item));
        return text;
    }
    // Joins the texts from top to bottom without a separator, so five items sorted backwards read
    // "edcba".
    std::u16string All()
    {
        std::u16string all;
        for (int i = 0; i < Send(LVM_GETITEMCOUNT); ++i)
            all += TextAt(i);
        return all;
    }
    // Goes through the items by index, so the result shows list order and not the order in which
    // they were selected.
    std::u16string Selected()
    {
        std::u16string all;
        for (int i = 0; i < Send(LVM_GETITEMCOUNT); ++i)
            if (Send(LVM_GETITEMSTATE, WPARAM(i), LVIS_SELECTED))
                all += TextAt(i);
        return all;
    }
    // Clicks 8 pixels into the label at half its height. The time that passes afterwards keeps the
    // next click from being taken as the second half of a double click.
    void ClickItem(int index)
    {
        // On the way in, the left field says which part is wanted; the list then overwrites it
        // with the coordinate.
        RECT rect{LVIR_LABEL, 0, 0, 0};
        Send(LVM_GETITEMRECT, WPARAM(index), reinterpret_cast<LPARAM>(&rect));
        Click(control, rect.left + 8, (rect.top + rect.bottom) / 2);
        Pass(1000);
    }
    HWND Header() { return reinterpret_cast<HWND>(Send(LVM_GETHEADER)); }

    // Codes in the order in which they came, repeated ones included.
    std::vector<UINT> notes;
    // Answers by notification code; the value returned becomes the result of WM_NOTIFY.
    std::map<UINT, std::function<LRESULT(LPARAM)>> answers;
};

}

TEST(ListViewTest, WhatIsShownWhileAListIsFilledIsInSight)
{
    ListHost list(LVS_REPORT, 0);
    // Scrolling to item 40 is asked for while drawing is off, and has to hold once it is on again.
    list.Send(WM_SETREDRAW, FALSE);
    for (int i = 0; i < 50; ++i)
        list.Add(i, u"item", i);
    list.Send(LVM_ENSUREVISIBLE, 40);
    list.Send(WM_SETREDRAW, TRUE);
    Settle();
    const int top = int(list.Send(LVM_GETTOPINDEX));
    EXPECT_LE(top, 40);
    // Together with the check above, this says that row 40 is on the page. With a page of 8 rows,
    // a top row from 33 to 40 would pass.
    EXPECT_GT(top + list.Send(LVM_GETCOUNTPERPAGE), 40);
}

TEST(ListViewTest, SelectsWithMouseAndKeysAsTheUserMeansIt)
{
    ListHost list(LVS_REPORT);
    SetFocus(list.control);
    list.ClickItem(1);
    EXPECT_EQ(list.Selected(), u"b");
    // Shift extends from the item clicked before, so 1 to 3 gives "bcd"; Control then takes out
    // item 2 alone and leaves the focus on it.
    HoldKey(VK_SHIFT);
    list.ClickItem(3);
    ReleaseKey(VK_SHIFT);
    EXPECT_EQ(list.Selected(), u"bcd");
    HoldKey(VK_CONTROL);
    list.ClickItem(2);
    ReleaseKey(VK_CONTROL);
    EXPECT_EQ(list.Selected(), u"bd");
    // Goes on from "c", which has the focus though it is no longer selected, and so selects "d"
    // and nothing else.
    Key(VK_DOWN);
    EXPECT_EQ(list.Selected(), u"d");
    // The range now starts at "d", where the plain arrow key has set its beginning.
    Key({VK_SHIFT, VK_END});
    EXPECT_EQ(list.Selected(), u"de");
    Type(u"a");
    EXPECT_EQ(list.Selected(), u"a");
    // A frame drawn from the empty room takes what it touches.
    Drag(list.control, {250, 130}, {20, 60});
    EXPECT_EQ(list.Selected(), u"bcde");
}

TEST(ListViewTest, SortingKeepsFocusAndSelectionWithTheirItems)
{
    ListHost list(LVS_REPORT);
    list.ClickItem(1);
    // Compares the items' data: for 2 and 5 the result is 3, positive, so 5 goes first and the
    // list is turned round.
    auto backwards = [](LPARAM first, LPARAM second, LPARAM) { return int(second - first); };
    // The plus sign turns the lambda into a plain function pointer, which can be passed in a
    // message. This works because it captures nothing.
    list.Send(LVM_SORTITEMS, 0, reinterpret_cast<LPARAM>(+backwards));
    EXPECT_EQ(list.All(), u"edcba");
    EXPECT_EQ(list.Selected(), u"b");
    // Searching from -1 includes the first item. "b" was at index 1 of five and is at 3 after the
    // reversal, and the focus must have moved along.
    EXPECT_EQ(list.Send(LVM_GETNEXTITEM, WPARAM(-1), LVNI_FOCUSED), 3);
    // By index the comparison may ask the list.
    static ListHost* asked;
    // The comparison can't capture the list and still be a plain function pointer, so it finds it
    // through this static pointer.
    asked = &list;
    auto byText = [](LPARAM first, LPARAM second, LPARAM) {
        return asked->TextAt(int(first)).compare(asked->TextAt(int(second)));
    };
    // This message hands over indexes in place of item data. The list therefore has to answer
    // questions about its items by consistent indexes while it is being sorted.
    list.Send(LVM_SORTITEMSEX, 0, reinterpret_cast<LPARAM>(+byText));
    EXPECT_EQ(list.All(), u"abcde");
}

TEST(ListViewTest, AsksTheOwnerBeforeEachPartIsDrawn)
{
    ListHost list(LVS_REPORT, 2);
    std::vector<std::pair<DWORD, int>> stages;
    list.answers[NM_CUSTOMDRAW] = [&](LPARAM lParam) -> LRESULT {
        auto& draw = *reinterpret_cast<NMLVCUSTOMDRAW*>(lParam);
        // Packs item and column into one number: item 1, column 1 becomes 11. For the stage before
        // the whole list both are expected to be 0.
        stages.emplace_back(draw.nmcd.dwDrawStage, int(draw.nmcd.dwItemSpec) * 10 + draw.iSubItem);
        if (draw.nmcd.dwDrawStage == (CDDS_ITEMPREPAINT | CDDS_SUBITEM)) {
            draw.clrTextBk = RGB(255, 0, 0);
            // Asks to be called again after this cell; without it the AfterPart entries below
            // would be missing.
            return CDRF_NOTIFYPOSTPAINT;
        }
        // Before the list this asks for the items, and before an item, having the same value as
        // CDRF_NOTIFYSUBITEMDRAW, for its cells. Nobody asks for the stage after an item, so none
        // is expected.
        return CDRF_NOTIFYITEMDRAW;
    };
    InvalidateRect(list.control, nullptr, TRUE);
    // Paints at once and a single time, so the stages of one pass are recorded.
    UpdateWindow(list.control);
    constexpr DWORD Part = CDDS_ITEMPREPAINT | CDDS_SUBITEM, AfterPart = CDDS_ITEMPOSTPAINT | CDDS_SUBITEM;
    const std::vector<std::pair<DWORD, int>> wanted = {
        {CDDS_PREPAINT, 0}, {CDDS_ITEMPREPAINT, 0},  {Part, 0},  {AfterPart, 0},  {Part, 1},
        {AfterPart, 1},     {CDDS_ITEMPREPAINT, 10}, {Part, 10}, {AfterPart, 10}, {Part, 11},
        {AfterPart, 11}};
    EXPECT_EQ(stages, wanted);
    // Here top carries the column on the way in, as left carries the part.
    RECT cell{LVIR_BOUNDS, 1, 0, 0};
    list.Send(LVM_GETSUBITEMRECT, 1, reinterpret_cast<LPARAM>(&cell));
    // Looks at the second cell, which has no text, near its right edge: the colour set in the
    // answer must have been used.
    EXPECT_EQ(TakeWindow(list.control).At(cell.right - 3, cell.top + 3), RGB(255, 0, 0));
}

TEST(ListViewTest, AColumnFollowsItsDivider)
{
    ListHost list(LVS_REPORT);
    RECT title{};
    SendMessageW(list.Header(), HDM_GETITEMRECT, 0, reinterpret_cast<LPARAM>(&title));
    // Grabs the divider one pixel inside the title and pulls it 40 pixels, from 99 to 139 for a
    // column of 100, which makes it 140 wide.
    Drag(list.Header(), {title.right - 1, 8}, {title.right + 39, 8});
    EXPECT_EQ(list.Send(LVM_GETCOLUMNWIDTH, 0), 140);
    EXPECT_EQ(std::ranges::count(list.notes, LVN_COLUMNCLICK), 0);
    Click(list.Header(), 50, 8);
    EXPECT_EQ(std::ranges::count(list.notes, LVN_COLUMNCLICK), 1);
}

TEST(ListViewTest, ATitleIsDraggedToAnotherPlaceWithItsColumn)
{
    ListHost list(LVS_REPORT);
    // Lists the columns by place from left to right: {1, 0, 2} means that column 1 stands first.
    const auto order = [&] {
        std::vector<int> columns(size_t(SendMessageW(list.Header(), HDM_GETITEMCOUNT, 0, 0)));
        list.Send(LVM_GETCOLUMNORDERARRAY, columns.size(), reinterpret_cast<LPARAM>(columns.data()));
        return columns;
    };
    LVCOLUMN third{};
    third.mask = LVCF_WIDTH;
    third.cx = 60;
    list.Send(LVM_INSERTCOLUMNW, 2, reinterpret_cast<LPARAM>(&third));
    // The titles cover 0 to 100, 100 to 200 and 200 to 260, so this drops the first one on the
    // right half of the second.
    Drag(list.Header(), {50, 8}, {190, 8});
    EXPECT_EQ(order(), (std::vector{0, 1, 2})) << "only where that is wanted";
    // With a mask of 0, the styles given replace the whole extended style.
    list.Send(LVM_SETEXTENDEDLISTVIEWSTYLE, 0, LVS_EX_HEADERDRAGDROP | LVS_EX_FULLROWSELECT);
    Drag(list.Header(), {50, 8}, {190, 8});
    EXPECT_EQ(order(), (std::vector{1, 0, 2}));
    EXPECT_EQ(std::ranges::count(list.notes, LVN_COLUMNCLICK), 0);

    // The cells have gone with it.
    list.answers[NM_CUSTOMDRAW] = [&](LPARAM lParam) -> LRESULT {
        auto& draw = *reinterpret_cast<NMLVCUSTOMDRAW*>(lParam);
        draw.clrTextBk = draw.iSubItem == 0 ? RGB(255, 0, 0) : RGB(0, 0, 255);
        return CDRF_NOTIFYITEMDRAW;
    };
    InvalidateRect(list.control, nullptr, TRUE);
    RECT row{LVIR_BOUNDS, 0, 0, 0};
    list.Send(LVM_GETITEMRECT, 1, reinterpret_cast<LPARAM>(&row));
    // The row spans all columns, 100 + 100 + 60 pixels, although column 0 now begins at 100.
    EXPECT_EQ(row.left, 0);
    EXPECT_EQ(row.right, 260);
    const Picture picture = TakeWindow(list.control);
    for (int place = 0; place < 3; ++place) {
        LVHITTESTINFO hit{};
        // Tests x at 50, 150 and 250, which lies inside each of the three places, the last of
        // which ends at 260.
        hit.pt = {place * 100 + 50, row.top + 3};
        list.Send(LVM_SUBITEMHITTEST, 0, reinterpret_cast<LPARAM>(&hit));
        // Hit testing and painting must both follow the new order: at place 0 stands column 1,
        // which is painted blue.
        EXPECT_EQ(hit.iSubItem, order()[size_t(place)]);
        EXPECT_EQ(picture.At(hit.pt.x + 2, hit.pt.y), hit.iSubItem == 0 ? RGB(255, 0, 0) : RGB(0, 0, 255));
    }

    // The owner and the user may think better of it.
    for (int code : {HDN_BEGINDRAG, HDN_ENDDRAG}) {
        // TRUE forbids the drag at its beginning, or at its end leaves the title where it was. The
        // answer is erased after each round, so the two refusals are tried separately.
        list.answers[code] = [](LPARAM) -> LRESULT { return TRUE; };
        Drag(list.Header(), {50, 8}, {240, 8});
        list.answers.erase(code);
    }
    // Starts at 0 so that the -1 expected below can come from the notification alone.
    int place = 0;
    list.answers[HDN_ENDDRAG] = [&](LPARAM lParam) -> LRESULT {
        place = reinterpret_cast<const NMHEADER*>(lParam)->pitem->iOrder;
        return FALSE;
    };
    Pass(1000); // no double click
    Move(list.Header(), 50, 8);
    Press();
    // Pressed, moved and released step by step, because Escape has to come while the button is
    // still down.
    Move(list.Header(), 240, 8);
    Key(VK_ESCAPE);
    Release();
    EXPECT_EQ(place, -1);
    // Covers the two drags that were refused as well as the one that was cancelled.
    EXPECT_EQ(order(), (std::vector{1, 0, 2}));

    third.mask = LVCF_WIDTH | LVCF_ORDER;
    third.iOrder = 0;
    list.Send(LVM_INSERTCOLUMNW, 1, reinterpret_cast<LPARAM>(&third));
    // The new column 1 moves the old 1 and 2 up to 2 and 3, so {1, 0, 2} becomes {2, 0, 3}, and
    // place 0 then puts the new one in front.
    EXPECT_EQ(order(), (std::vector{1, 2, 0, 3}));
    list.Send(LVM_DELETECOLUMN, 0);
    // Without column 0 the order is {1, 2, 3}, and the remaining numbers each go down by one.
    EXPECT_EQ(order(), (std::vector{0, 1, 2}));
    // The first names column 2 twice and column 1 not at all, so it is no order and must be
    // refused as a whole.
    int wrong[] = {0, 2, 2}, right[] = {2, 0, 1};
    EXPECT_FALSE(list.Send(LVM_SETCOLUMNORDERARRAY, 3, reinterpret_cast<LPARAM>(wrong)));
    EXPECT_TRUE(list.Send(LVM_SETCOLUMNORDERARRAY, 3, reinterpret_cast<LPARAM>(right)));
    EXPECT_EQ(order(), (std::vector{2, 0, 1}));
}

TEST(ListViewTest, ALabelIsWrittenAnewInAFieldOfItsOwn)
{
    ListHost list(LVS_REPORT | LVS_EDITLABELS | WS_TABSTOP);
    // The text pointer is null when editing was cancelled. A text beginning with a question mark
    // is turned down, which leaves the old label.
    list.answers[LVN_ENDLABELEDIT] = [](LPARAM lParam) -> LRESULT {
        auto& item = reinterpret_cast<const NMLVDISPINFO*>(lParam)->item;
        return item.pszText && item.pszText[0] != u'?';
    };
    list.ClickItem(2);
    Key(VK_F2);
    Type(u"new");
    Key(VK_RETURN);
    EXPECT_EQ(list.TextAt(2), u"new");
    Key(VK_F2);
    Type(u"other");
    Key(VK_ESCAPE);
    EXPECT_EQ(list.TextAt(2), u"new");
    Key(VK_F2);
    Type(u"next");
    // Made by hand and addressed to the edit field, to pass through the dialog keyboard handling
    // as a message loop would do it.
    MSG tab{HWND(list.Send(LVM_GETEDITCONTROL)), WM_KEYDOWN, VK_TAB, 0, 0, {}};
    EXPECT_TRUE(IsDialogMessageW(list.window, &tab));
    EXPECT_EQ(list.TextAt(2), u"next") << "Tab leaves it for the next control";
    Key(VK_F2);
    Type(u"ner");
    // Two steps back put the caret after the "n" of "ner". The "ew" typed after the message box
    // then makes "newer", which shows that field and caret have survived.
    Key(VK_LEFT);
    Key(VK_LEFT);
    // Has to be queued before the message box opens, since that call returns only when the box is
    // closed; Return closes it.
    Later([&] {
        EXPECT_EQ(list.TextAt(2), u"ner") << "for whoever reads it now";
        Key(VK_RETURN);
    });
    MessageBoxW(list.window, u"A call", u"", MB_OK);
    SetFocus(list.control);
    Settle();
    Type(u"ew");
    Key(VK_RETURN);
    EXPECT_EQ(list.TextAt(2), u"newer") << "he goes on after a message";
    Key(VK_F2);
    Later([] { Key(VK_RETURN); });
    MessageBoxW(list.window, u"A call", u"", MB_OK);
    // This time the focus goes to the window and not back to the list, so the click that follows
    // must end the editing.
    SetFocus(list.window);
    list.ClickItem(2);
    EXPECT_FALSE(list.Send(LVM_GETEDITCONTROL)) << "he has gone on elsewhere, and clicks here";
    Key(VK_F2);
    Type(u"?"); // the owner doesn't want it
    list.ClickItem(0);
    EXPECT_EQ(list.TextAt(2), u"newer");
    EXPECT_FALSE(list.Send(LVM_GETEDITCONTROL));
    list.answers[LVN_COLUMNCLICK] = [&](LPARAM) -> LRESULT {
        // The data already rise with the index, so the sort moves nothing and index 2 is still the
        // edited item.
        const auto keep = [](LPARAM a, LPARAM b, LPARAM) { return int(a - b); };
        return list.Send(LVM_SORTITEMS, 0, reinterpret_cast<LPARAM>(static_cast<PFNLVCOMPARE>(keep)));
    };
    list.Send(LVM_EDITLABELW, 2);
    Type(u"last");
    Click(list.Header(), 50, 8);
    EXPECT_EQ(list.TextAt(2), u"last") << "a click on a title takes it before the list is sorted";
    // The list may go while somebody types.
    list.Send(LVM_EDITLABELW, 1);
    // Nothing is compared here; the test passes if the list and its open field go away without
    // trouble.
    DestroyWindow(list.control);
    Settle();
}

TEST(ListViewTest, AClickThatBringsTheWindowToTheFrontWritesNoLabel)
{
    ListHost list(LVS_REPORT | LVS_EDITLABELS);
    list.ClickItem(2);
    Pass(1000);
    // Item 2 stays selected while the focus is away. Clicking a selected item normally opens its
    // label, but this click comes just as the focus returns.
    SetFocus(nullptr);
    SetFocus(list.control); // as the desktop has it, before the press
    list.ClickItem(2);
    Pass(1000);
    EXPECT_FALSE(list.Send(LVM_GETEDITCONTROL));
    // The same click again, now that the list has kept the focus, does open the field. The extra
    // time lets the delayed start of editing come.
    list.ClickItem(2);
    Pass(1000);
    EXPECT_TRUE(list.Send(LVM_GETEDITCONTROL));
}

TEST(ListViewTest, GivesEachItemBackOnce)
{
    // Counts by item data, and is declared before the list so that it outlives it.
    std::map<LPARAM, int> deleted;
    ListHost list(LVS_ICON);
    list.answers[LVN_DELETEITEM] = [&](LPARAM lParam) -> LRESULT {
        ++deleted[reinterpret_cast<const NMLISTVIEW*>(lParam)->lParam];
        return 0;
    };
    list.Send(LVM_DELETEITEM, 1);
    // Nobody answers LVN_DELETEALLITEMS with TRUE, so the items are still reported one by one.
    list.Send(LVM_DELETEALLITEMS);
    list.Add(0, u"x", 9);
    // Destroyed before the check, because item 9 is reported only as the window goes.
    DestroyWindow(list.control);
    EXPECT_EQ(deleted, (std::map<LPARAM, int>{{1, 1}, {2, 1}, {3, 1}, {4, 1}, {5, 1}, {9, 1}}));
}

TEST(ListViewTest, FindsItsItemsInEveryView)
{
    ListHost list(LVS_REPORT, 26);
    for (DWORD view : {LV_VIEW_ICON, LV_VIEW_DETAILS, LV_VIEW_SMALLICON, LV_VIEW_LIST, LV_VIEW_TILE}) {
        list.Send(LVM_SETVIEW, view);
        EXPECT_EQ(DWORD(list.Send(LVM_GETVIEW)), view);
        // From 25 the next view has to scroll back to 0, so both directions are tried.
        for (int index : {0, 7, 25}) {
            list.Send(LVM_ENSUREVISIBLE, WPARAM(index));
            RECT label{LVIR_LABEL, 0, 0, 0};
            list.Send(LVM_GETITEMRECT, WPARAM(index), reinterpret_cast<LPARAM>(&label));
            LVHITTESTINFO hit{};
            hit.pt = {label.left + 4, (label.top + label.bottom) / 2};
            // A round trip: a point inside the rectangle reported for an item must lead back to
            // that item, scrolled or not.
            EXPECT_EQ(list.Send(LVM_HITTEST, 0, reinterpret_cast<LPARAM>(&hit)), index) << "view " << view;
        }
    }
}

TEST(ListViewTest, NothingLiesBetweenAPictureAndItsText)
{
    // With shared image lists the control leaves their destruction to the test, which uses one
    // list for both sizes.
    ListHost list(LVS_REPORT | LVS_SHAREIMAGELISTS);
    HIMAGELIST images = ImageList_Create(16, 16, ILC_COLOR32, 1, 1);
    list.Send(LVM_SETIMAGELIST, LVSIL_NORMAL, reinterpret_cast<LPARAM>(images));
    list.Send(LVM_SETIMAGELIST, LVSIL_SMALL, reinterpret_cast<LPARAM>(images));
    for (DWORD view : {LV_VIEW_ICON, LV_VIEW_DETAILS, LV_VIEW_SMALLICON, LV_VIEW_LIST, LV_VIEW_TILE}) {
        list.Send(LVM_SETVIEW, view);
        RECT icon{LVIR_ICON, 0, 0, 0}, label{LVIR_LABEL, 0, 0, 0};
        list.Send(LVM_GETITEMRECT, 1, reinterpret_cast<LPARAM>(&icon));
        list.Send(LVM_GETITEMRECT, 1, reinterpret_cast<LPARAM>(&label));
        LVHITTESTINFO hit{};
        // In the icon view the picture is above the text, so the point is one pixel above the
        // label; elsewhere it is one pixel to its left. Both must still belong to item 1.
        hit.pt = view == LV_VIEW_ICON ? POINT{icon.left + 8, label.top - 1} : POINT{label.left - 1, label.top};
        EXPECT_EQ(list.Send(LVM_HITTEST, 0, reinterpret_cast<LPARAM>(&hit)), 1) << "view " << view;
    }
    ImageList_Destroy(images);
}

// So they go from one screen to another of a different scale: first the window grows, then the rows.
TEST(ListViewTest, RowsThatAllFittedForAWhileAreScrolledAsBefore)
{
    ListHost list(LVS_REPORT, 20);
    ControlHost box(u"ListBox", WS_VSCROLL, {20, 20, 180, 80});
    for (int i = 0; i < 20; ++i)
        box.Send(LB_ADDSTRING, 0, u"text");
    list.Send(LVM_ENSUREVISIBLE, 19);
    box.Send(LB_SETTOPINDEX, 7);
    const LRESULT top = list.Send(LVM_GETTOPINDEX);
    // Otherwise the comparison below would prove nothing.
    EXPECT_GT(top, 0);
    for (HWND control : {list.control, box.control}) {
        RECT place{};
        GetWindowRect(control, &place);
        // At 900 pixels all 20 rows fit and nothing is left to scroll; going back to the old
        // height must bring back the old top row.
        SetWindowPos(control, nullptr, 0, 0, 200, 900, SWP_NOMOVE);
        SetWindowPos(control, nullptr, 0, 0, 200, place.bottom - place.top, SWP_NOMOVE);
    }
    EXPECT_EQ(list.Send(LVM_GETTOPINDEX), top);
    EXPECT_EQ(box.Send(LB_GETTOPINDEX), 7);
    // Exactly 20 rows high, so the three texts added next are the first that don't fit.
    SetWindowPos(box.control, nullptr, 0, 0, 200, int(box.Send(LB_GETITEMHEIGHT)) * 20, SWP_NOMOVE);
    for (int i = 0; i < 3; ++i)
        box.Send(LB_ADDSTRING, 0, u"text");
    EXPECT_EQ(box.Send(LB_GETTOPINDEX), 0) << "the bar that comes scrolls nothing";
}

TEST(ListViewTest, NamesSideBySideHaveTheRoomThatTheirFontNeeds)
{
    ControlHost host(WC_LISTVIEWW, LVS_LIST, {0, 0, 400, 100});
    LVITEM item{};
    item.mask = LVIF_TEXT;
    item.pszText = const_cast<LPWSTR>(u"A name of some length");
    host.Send(LVM_INSERTITEMW, 0, LPARAM(&item));
    const auto width = [&] {
        RECT rect{LVIR_BOUNDS};
        host.Send(LVM_GETITEMRECT, 0, LPARAM(&rect));
        return rect.right - rect.left;
    };
    const int before = width();
    item.iSubItem = 1;
    // The list view mode shows no second column, so its text must not widen the item.
    host.Send(LVM_SETITEMTEXTW, 0, LPARAM(&item)); // isn't seen here
    EXPECT_EQ(width(), before);
    item.iSubItem = 0;
    item.pszText = const_cast<LPWSTR>(u"A name of some length, and now longer");
    host.Send(LVM_SETITEMTEXTW, 0, LPARAM(&item));
    EXPECT_GT(width(), before);
    LOGFONT large{};
    // A negative height gives the size of the letters themselves in pixels.
    large.lfHeight = -40;
    HFONT font = CreateFontIndirectW(&large);
    host.Send(WM_SETFONT, WPARAM(font), TRUE);
    EXPECT_GT(width(), 2 * before);
    // The control still uses the font, so it has to go first.
    DestroyWindow(host.control);
    DeleteObject(font);
}

TEST(ListViewTest, TheSpaceBarTicksAllThatIsSelected)
{
    ListHost host(LVS_REPORT);
    host.Send(LVM_SETEXTENDEDLISTVIEWSTYLE, LVS_EX_CHECKBOXES, LVS_EX_CHECKBOXES);
    const auto ticks = [&] {
        std::string all;
        // The state image number stands in the bits from 12 up: 1 is an empty box, 2 a ticked one.
        for (int i = 0; i < 5; ++i)
            all += host.Send(LVM_GETITEMSTATE, WPARAM(i), LVIS_STATEIMAGEMASK) >> 12 == 2 ? 'x' : '-';
        return all;
    };
    SetFocus(host.control);
    Key(VK_DOWN);
    Key(VK_SPACE);
    EXPECT_EQ(ticks(), "-x---");
    HoldKey(VK_SHIFT);
    Key(VK_DOWN);
    Key(VK_DOWN);
    ReleaseKey(VK_SHIFT);
    // "b" is ticked already, "c" and "d" are not. The focused "d" becomes ticked and the others
    // take its new state, so "b" stays ticked.
    Key(VK_SPACE);
    EXPECT_EQ(ticks(), "-xxx-") << "as the focused one, whatever they were";
    Key(VK_SPACE);
    EXPECT_EQ(ticks(), "-----");
    host.notes.clear();
    host.answers[LVN_ITEMCHANGING] = [](LPARAM) { return TRUE; };
    Key(VK_SPACE);
    // Three items are selected and every change is refused, so there must be three questions and
    // no repeats.
    EXPECT_EQ(std::ranges::count(host.notes, LVN_ITEMCHANGING), 3)
        << "who says no, maybe with a message, is asked once";
}

TEST(ListViewTest, ScrollsByTheRowsThatItsHeaderLeaves)
{
    ListHost host(LVS_REPORT, 20);
    // The page of the vertical bar, in rows, as the list has set it.
    const auto page = [&] {
        SCROLLINFO info{sizeof info, SIF_PAGE, 0, 0, 0, 0, 0};
        GetScrollInfo(host.control, SB_VERT, &info);
        return info.nPage;
    };
    const auto font = HFONT(host.Send(WM_GETFONT));
    const UINT before = page();
    LOGFONT large{};
    large.lfHeight = -40;
    const HFONT other = CreateFontIndirectW(&large);
    host.Send(WM_SETFONT, WPARAM(other), TRUE);
    // A larger font makes both rows and header taller; the bar must count the rows that are left
    // below the header.
    EXPECT_EQ(page(), UINT(host.Send(LVM_GETCOUNTPERPAGE)));
    host.Send(WM_SETFONT, WPARAM(font), TRUE);
    EXPECT_EQ(page(), before);
    DestroyWindow(host.control);
    DeleteObject(other);
}
