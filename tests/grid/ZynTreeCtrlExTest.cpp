/*
 * Drives a grid that behaves as a tree view, chiefly through the standard TVM messages that a
 * program would send to the Windows control. Small helpers wrap inserting, walking and reading
 * items, and the tests compare the resulting order, selection and text. Where the parent has a
 * say, a handler for WM_NOTIFY in the test window records the notifications or answers them.
 * Keyboard and mouse input goes through the shared input helpers, so it reaches the control as a
 * user's would.
 */
#include "grid/ZynTreeCtrlEx.h"

#include "grid/GridFixture.h"
#include "support/Hand.h"

namespace test
{
namespace
{

class ZynTreeCtrlExTest : public GridFixture<CZynTreeCtrlEx>
{
protected:
    LRESULT Send(UINT message, WPARAM wParam = 0, LPARAM lParam = 0)
    {
        return ::SendMessageW(grid.m_hWnd, message, wParam, lParam);
    }
    HTREEITEM Insert(HTREEITEM parent, const char16_t* text, HTREEITEM after = TVI_LAST)
    {
        TVINSERTSTRUCT insert{};
        insert.hParent = parent;
        insert.hInsertAfter = after;
        insert.item.mask = TVIF_TEXT;
        // The structure also serves for reading and so wants a writable pointer; inserting only
        // reads the text.
        insert.item.pszText = const_cast<LPTSTR>(text);
        return HTREEITEM(Send(TVM_INSERTITEMW, 0, LPARAM(&insert)));
    }
    HTREEITEM Next(HTREEITEM item, UINT code) { return HTREEITEM(Send(TVM_GETNEXTITEM, code, LPARAM(item))); }
    std::u16string Text(HTREEITEM handle)
    {
        char16_t text[20] = {};
        TVITEM item{};
        item.mask = TVIF_TEXT;
        item.hItem = handle;
        item.pszText = text;
        item.cchTextMax = 20;
        // The buffer holds 19 characters and the closing zero. A question mark tells a refused
        // request from an empty label.
        return Send(TVM_GETITEMW, 0, LPARAM(&item)) ? text : u"?";
    }
    std::u16string Children(HTREEITEM parent)
    {
        std::u16string texts;
        // Goes through one level only; deeper items don't appear. Each text is followed by a
        // space, the last one too.
        for (HTREEITEM item = Next(parent, TVGN_CHILD); item; item = Next(item, TVGN_NEXT))
            texts += Text(item) + u" ";
        return texts;
    }
};

TEST_F(ZynTreeCtrlExTest, ItemsStandWhereTheyWereAskedFor)
{
    const HTREEITEM first = Insert(TVI_ROOT, u"m");
    const HTREEITEM child = Insert(first, u"child");
    Insert(TVI_ROOT, u"z");
    Insert(TVI_ROOT, u"n", first);
    Insert(TVI_ROOT, u"a", TVI_FIRST);
    // The roots are a, m, n, z by now, so sorting puts o between n and z.
    Insert(TVI_ROOT, u"o", TVI_SORT);
    Insert(first, u"x", TVI_SORT);
    Insert(first, u"b", TVI_SORT);
    EXPECT_EQ(Children(TVI_ROOT), u"a m n o z ");
    EXPECT_EQ(Children(first), u"b child x ");
    EXPECT_EQ(Next(child, TVGN_PARENT), first);
    // A top item reports null as its parent, not TVI_ROOT.
    EXPECT_EQ(Next(first, TVGN_PARENT), nullptr);
    EXPECT_EQ(Text(Next(first, TVGN_PREVIOUS)), u"a");
    // Five roots and three children: the count covers both levels.
    EXPECT_EQ(Send(TVM_GETCOUNT), 8);

    EXPECT_TRUE(Send(TVM_DELETEITEM, 0, LPARAM(first)));
    // Deleting an item takes its branch along; the other roots keep their order.
    EXPECT_EQ(Children(TVI_ROOT), u"a n o z ");
    EXPECT_TRUE(Send(TVM_DELETEITEM, 0, LPARAM(TVI_ROOT)));
    EXPECT_EQ(Next(nullptr, TVGN_ROOT), nullptr);
}

TEST_F(ZynTreeCtrlExTest, ABranchOpensByKeysAndDoubleClickWithOrWithoutAButton)
{
    const HTREEITEM branch = Insert(TVI_ROOT, u"branch");
    Insert(branch, u"leaf");
    const auto isOpen = [&] { return (Send(TVM_GETITEMSTATE, WPARAM(branch), TVIS_EXPANDED) & TVIS_EXPANDED) != 0; };
    // Each round starts and ends with the branch closed, so the second, with buttons, meets the
    // same state as the first.
    for (const DWORD buttons : {0u, DWORD(TVS_HASBUTTONS)}) {
        grid.ModifyStyle(TVS_HASBUTTONS, buttons);
        Settle();
        Key(VK_HOME);
        Key(VK_RIGHT);
        EXPECT_TRUE(isOpen()) << buttons;
        Key(VK_LEFT);
        EXPECT_FALSE(isOpen()) << buttons;
        // The branch is the sole root, so it is row 0. The click goes to the label and not to a
        // button, since the first round has none.
        const CPoint label = grid.GetRowAt(0)->GetItem(0)->GetRect().CenterPoint();
        DoubleClick(grid, label.x, label.y);
        EXPECT_TRUE(isOpen()) << buttons;
        DoubleClick(grid, label.x, label.y);
        EXPECT_FALSE(isOpen()) << buttons;
    }
}

TEST_F(ZynTreeCtrlExTest, AnItemThatIsDraggedKeepsItsLabelAndTheOthersTheirs)
{
    // With editable labels a click on the selected item may start an edit, which a drag must not
    // do.
    grid.ModifyStyle(0, TVS_EDITLABELS);
    for (const char16_t* text : {u"a", u"b", u"c"})
        Insert(TVI_ROOT, text);
    Settle();
    std::vector<HTREEITEM> dragged;
    window.on[WM_NOTIFY] = [&](HWND, WPARAM, LPARAM lParam) {
        if (reinterpret_cast<const NMHDR*>(lParam)->code == UINT(TVN_BEGINDRAG))
            dragged.push_back(reinterpret_cast<const NMTREEVIEW*>(lParam)->itemNew.hItem);
        return 0;
    };
    const auto at = [this](int row) { return grid.GetRowAt(row)->GetItem(0)->GetRect().CenterPoint(); };
    const HTREEITEM first = Next(nullptr, TVGN_ROOT), second = Next(first, TVGN_NEXT);
    // The first drag starts on the selected item, the second on one that isn't selected; both have
    // to be reported with the item under the mouse.
    Send(TVM_SELECTITEM, TVGN_CARET, LPARAM(first));
    Drag(grid, at(0), at(2));
    Drag(grid, at(1), at(2)); // which wasn't selected
    EXPECT_EQ(dragged, (std::vector{first, second}));
    // The control only announces a drag. Nobody carries out the move here, so the order stays.
    EXPECT_EQ(Children(TVI_ROOT), u"a b c ");
}

TEST_F(ZynTreeCtrlExTest, ChildrenAreSortedByTheOwnersOrder)
{
    const HTREEITEM parent = Insert(TVI_ROOT, u"parent");
    for (const char16_t* text : {u"b", u"c", u"a"})
        Insert(parent, text);
    EXPECT_TRUE(Send(TVM_SORTCHILDREN, 0, LPARAM(parent)));
    EXPECT_EQ(Children(parent), u"a b c ");

    int value = 0;
    // The walk relies on the sort above: the values 2, 1, 0 go to a, b, c in that order.
    for (HTREEITEM item = Next(parent, TVGN_CHILD); item; item = Next(item, TVGN_NEXT)) {
        TVITEM info{};
        info.mask = TVIF_PARAM;
        info.hItem = item;
        info.lParam = (++value * 2) % 3; // a 2, b 1, c 0
        EXPECT_TRUE(Send(TVM_SETITEMW, 0, LPARAM(&info)));
    }
    TVSORTCB sort{};
    sort.hParent = parent;
    // The callback gets the lParam values of two items, not their handles or texts, so the
    // ascending order is c, b, a.
    sort.lpfnCompare = [](LPARAM left, LPARAM right, LPARAM) { return int(left - right); };
    EXPECT_TRUE(Send(TVM_SORTCHILDRENCB, 0, LPARAM(&sort)));
    EXPECT_EQ(Children(parent), u"c b a ");
}

TEST_F(ZynTreeCtrlExTest, CollapsedChildrenAreNotShown)
{
    const HTREEITEM parent = Insert(TVI_ROOT, u"parent");
    const HTREEITEM child = Insert(parent, u"child");
    const HTREEITEM last = Insert(TVI_ROOT, u"last");
    // Expanding may report failure if the branch is open already; then it is enough that the child
    // is the next visible item.
    EXPECT_TRUE(Send(TVM_EXPAND, TVE_EXPAND, LPARAM(parent)) || Next(parent, TVGN_NEXTVISIBLE) == child);
    EXPECT_EQ(Next(parent, TVGN_NEXTVISIBLE), child);
    EXPECT_TRUE(Send(TVM_EXPAND, TVE_COLLAPSE, LPARAM(parent)));
    EXPECT_EQ(Next(parent, TVGN_NEXTVISIBLE), last);
    RECT rect;
    *reinterpret_cast<HTREEITEM*>(&rect) = child;
    // The message reads the item's handle from the start of the rectangle and overwrites it with
    // the result, so the handle is put in before each call. A child in a closed branch has no
    // rectangle.
    EXPECT_FALSE(Send(TVM_GETITEMRECT, FALSE, LPARAM(&rect)));
    *reinterpret_cast<HTREEITEM*>(&rect) = last;
    EXPECT_TRUE(Send(TVM_GETITEMRECT, FALSE, LPARAM(&rect)));
    TVHITTESTINFO hit{};
    // FALSE above asked for the whole line, so the point is taken 60 pixels in, halfway down the
    // row.
    hit.pt = {rect.left + 60, (rect.top + rect.bottom) / 2};
    EXPECT_EQ(HTREEITEM(Send(TVM_HITTEST, 0, LPARAM(&hit))), last);
}

TEST_F(ZynTreeCtrlExTest, TheSelectionIsWhereItCanBeSeen)
{
    const HTREEITEM parent = Insert(TVI_ROOT, u"parent"), a = Insert(parent, u"a"), b = Insert(parent, u"b");
    Send(TVM_SELECTITEM, TVGN_CARET, LPARAM(a));
    const HTREEITEM first = Insert(TVI_ROOT, u"first", TVI_FIRST);
    Settle();
    // The new root pushes the rows down by one; the selection belongs to the item and moves with
    // it.
    EXPECT_EQ(Next(nullptr, TVGN_CARET), a);
    Send(TVM_DELETEITEM, 0, LPARAM(a));
    // A deleted selection passes to the next sibling, a collapsed one to the parent, and the last
    // deletion leaves it on the only item there is.
    EXPECT_EQ(Next(nullptr, TVGN_CARET), b);
    Send(TVM_EXPAND, TVE_COLLAPSE, LPARAM(parent));
    EXPECT_EQ(Next(nullptr, TVGN_CARET), parent);
    Send(TVM_DELETEITEM, 0, LPARAM(parent));
    EXPECT_EQ(Next(nullptr, TVGN_CARET), first);
}

TEST_F(ZynTreeCtrlExTest, TypingFindsTheItemThatBeginsSo)
{
    const HTREEITEM pear = Insert(TVI_ROOT, u"Pear");
    const HTREEITEM plum = Insert(pear, u"Plum");
    const HTREEITEM apple = Insert(TVI_ROOT, u"Apple pie");
    const HTREEITEM peach = Insert(TVI_ROOT, u"Peach");
    Send(TVM_EXPAND, TVE_EXPAND, LPARAM(pear));
    const auto current = [&] { return Next(nullptr, TVGN_CARET); };
    Send(TVM_SELECTITEM, TVGN_CARET, LPARAM(apple));
    Type(u"pl");
    EXPECT_EQ(current(), plum);
    // After this pause the letters typed so far no longer count, and the next one starts a new
    // search.
    Pass(1500);
    // A repeated letter steps on instead of looking for pp: from Plum to Peach, then around the
    // end to Pear.
    Type(u"pp"); // from one to the next
    EXPECT_EQ(current(), pear);
    Pass(1500);
    Type(u"apple p");
    EXPECT_EQ(current(), apple);
    // Nothing begins with "apple px", so the selection stays where it is.
    Type(u"x");
    EXPECT_EQ(current(), apple);
    Send(TVM_EXPAND, TVE_COLLAPSE, LPARAM(pear));
    Pass(1500);
    Type(u"pl");
    // The p alone moves from Apple pie to Peach. With the l nothing visible fits, since Plum is
    // hidden, and Peach remains.
    EXPECT_EQ(current(), peach); // what is collapsed isn't found
}

// As a tree view does it.
TEST_F(ZynTreeCtrlExTest, TheParentDecidesAboutANewName)
{
    grid.ModifyStyle(0, TVS_EDITLABELS);
    const HTREEITEM item = Insert(TVI_ROOT, u"old");
    std::vector<std::u16string> told;
    BOOL accepts = FALSE;
    window.on[WM_NOTIFY] = [&](HWND, WPARAM, LPARAM lParam) -> LRESULT {
        const auto& record = *reinterpret_cast<const NMTVDISPINFO*>(lParam);
        if (record.hdr.code != UINT(TVN_ENDLABELEDIT))
            return 0;
        // A cancelled edit is reported too, with a null text.
        told.push_back(record.item.pszText ? record.item.pszText : u"none");
        // For this notification the parent's answer decides: zero keeps the old label, anything
        // else takes the new one.
        return accepts;
    };
    const auto edit = [&](int end) {
        EXPECT_TRUE(Send(TVM_EDITLABELW, 0, LPARAM(item)));
        Type(u"new"); // takes the place of the old one
        Key(end);
        return Text(item);
    };
    EXPECT_EQ(edit(VK_RETURN), u"old");
    accepts = TRUE;
    // The parent would accept now, but Escape brings no text to accept.
    EXPECT_EQ(edit(VK_ESCAPE), u"old");
    EXPECT_EQ(edit(VK_RETURN), u"new");
    EXPECT_EQ(told, (std::vector<std::u16string>{u"new", u"none", u"new"}));
    Type(u" ");
    EXPECT_FALSE(Send(TVM_GETEDITCONTROL)) << "a space would take the place of the name";
}

TEST_F(ZynTreeCtrlExTest, ANameIsTypedToItsEndWhileItemsComeAndGo)
{
    grid.ModifyStyle(0, TVS_EDITLABELS);
    const HTREEITEM first = Insert(TVI_ROOT, u"first"), item = Insert(TVI_ROOT, u"old");
    Insert(TVI_ROOT, u"report"); // is what the rest would find
    window.on[WM_NOTIFY] = [](HWND, WPARAM, LPARAM lParam) -> LRESULT {
        // Accepts every finished edit and answers zero to the rest.
        return reinterpret_cast<const NMHDR*>(lParam)->code == UINT(TVN_ENDLABELEDIT);
    };
    Send(TVM_SELECTITEM, TVGN_CARET, LPARAM(item));
    Key(VK_F2);
    Type(u"new ");
    // This shifts the edited row down and the deletion below shifts it up again. The edit must
    // stay with its item, or the remaining letters would be lost or go to the search and select
    // report.
    Insert(TVI_ROOT, u"another", TVI_FIRST);
    Settle();
    Type(u"re");
    Send(TVM_DELETEITEM, 0, LPARAM(first));
    Settle();
    Type(u"port");
    Key(VK_RETURN);
    EXPECT_EQ(Text(item), u"new report");
    EXPECT_EQ(Next(nullptr, TVGN_CARET), item);
    Key(VK_F2);
    Insert(TVI_ROOT, u"third");
    Pass(2000);
    // The old name is still marked after the insertion and the wait, so the first letter replaces
    // it and the result is rep, not an addition to the old text.
    Type(u"rep"); // doesn't look for it
    Key(VK_RETURN);
    EXPECT_EQ(Text(item), u"rep");
}

TEST_F(ZynTreeCtrlExTest, TheParentHearsOfEachItemThatGoes)
{
    LPARAM gone = 0;
    window.on[WM_NOTIFY] = [&](HWND, WPARAM, LPARAM lParam) -> LRESULT {
        const auto& record = *reinterpret_cast<const NMTREEVIEW*>(lParam);
        if (record.hdr.code == UINT(TVN_DELETEITEM))
            gone = gone * 10 + record.itemOld.lParam;
        return 0;
    };
    HTREEITEM items[4];
    for (int number = 0; number < 4; ++number) {
        // The second item becomes a child of the first; the other three are roots.
        items[number] = Insert(number == 1 ? items[0] : TVI_ROOT, u"item");
        TVITEM info{};
        info.mask = TVIF_PARAM;
        info.hItem = items[number];
        info.lParam = number + 1;
        Send(TVM_SETITEMW, 0, LPARAM(&info));
    }
    Send(TVM_DELETEITEM, 0, LPARAM(items[0]));
    // The child, 2, is reported before its parent, 1.
    EXPECT_EQ(gone, 21);
    grid.DestroyWindow();
    // Destroying the window reports the items still there, 3 and 4, and none a second time.
    EXPECT_EQ(gone, 2134);
}

TEST_F(ZynTreeCtrlExTest, LinesAtTheRootHaveAColumnOfTheirOwn)
{
    const HTREEITEM item = Insert(TVI_ROOT, u"item");
    const auto left = [&] {
        RECT rect;
        *reinterpret_cast<HTREEITEM*>(&rect) = item;
        // TRUE asks for the rectangle of the text alone, whose left edge shows the indent.
        EXPECT_TRUE(Send(TVM_GETITEMRECT, TRUE, LPARAM(&rect)));
        return rect.left;
    };
    grid.ModifyStyle(0, TVS_HASLINES);
    const LONG without = left();
    grid.ModifyStyle(0, TVS_LINESATROOT);
    // The lines for the top items take one level's width, so the text moves right by exactly that.
    EXPECT_EQ(left(), without + grid.GetLevelOffset());
}

} // namespace
} // namespace test
