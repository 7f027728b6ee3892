/*
 * Checks a tree view's items, keys, mouse, scrolling and notifications through messages and
 * simulated input. TreeHost wraps the control: its helpers turn handles into messages and back,
 * and its parent window records each WM_NOTIFY code before looking up an answer that the test has
 * set for it. Tests fill the tree, often clear the notes, act once, and then compare the caret,
 * the open state, rectangles or the notes. Giving the tree the focus also selects its first item,
 * on which several key tests build.
 */
#include "platform/controls/ControlHost.h"

#include <algorithm>
#include <map>

#include "platform/controls/CommonControls.h"

using namespace test;

namespace
{

struct TreeHost : ControlHost {
    explicit TreeHost(DWORD style = TVS_HASBUTTONS | TVS_HASLINES | TVS_LINESATROOT)
        : ControlHost(WC_TREEVIEWW, style, {20, 20, 320, 180})
    {
        // The code is noted even when no answer is set; the answer is then 0, which for
        // notifications such as TVN_ITEMEXPANDING lets the control go on. An answer gets the raw
        // lParam and casts it to the record that fits its code.
        window.on[WM_NOTIFY] = [this](HWND, WPARAM, LPARAM lParam) -> LRESULT {
            auto& note = *reinterpret_cast<const NMHDR*>(lParam);
            notes.push_back(note.code);
            auto answer = answers.find(note.code);
            return answer == answers.end() ? 0 : answer->second(lParam);
        };
    }

    // With children at -1 the flag TVIF_CHILDREN stays out and the control goes by the children
    // really inserted. With 1 the item claims to have children, and shows a button, before there
    // are any.
    HTREEITEM Add(HTREEITEM parent, std::u16string text, int children = -1)
    {
        TVINSERTSTRUCT insert{};
        insert.hParent = parent;
        insert.hInsertAfter = TVI_LAST;
        insert.item.mask = TVIF_TEXT | (children >= 0 ? TVIF_CHILDREN : 0);
        insert.item.pszText = text.data();
        insert.item.cChildren = children;
        return reinterpret_cast<HTREEITEM>(Send(TVM_INSERTITEMW, 0, reinterpret_cast<LPARAM>(&insert)));
    }
    HTREEITEM Get(UINT which, HTREEITEM of = nullptr)
    {
        return reinterpret_cast<HTREEITEM>(Send(TVM_GETNEXTITEM, which, reinterpret_cast<LPARAM>(of)));
    }
    bool IsOpen(HTREEITEM item) { return Send(TVM_GETITEMSTATE, WPARAM(item), TVIS_EXPANDED); }
    // TVM_GETITEMRECT reads the item's handle from the start of the very RECT it fills, hence the
    // copying of bytes. TRUE asks for the text's rectangle alone, so the button and the picture
    // lie to the left of it. The item has to be showing, as a hidden one has no rectangle.
    RECT RectOf(HTREEITEM item)
    {
        RECT rect{};
        std::copy_n(reinterpret_cast<const char*>(&item), sizeof item, reinterpret_cast<char*>(&rect));
        Send(TVM_GETITEMRECT, TRUE, reinterpret_cast<LPARAM>(&rect));
        return rect;
    }

    std::vector<UINT> notes;
    std::map<UINT, std::function<LRESULT(LPARAM)>> answers;
};

}

TEST(TreeViewTest, WhoWritesANameGoesOnAfterAMessage)
{
    TreeHost tree(TVS_EDITLABELS);
    // TRUE accepts the new name; the default answer of 0 would refuse it.
    tree.answers[TVN_ENDLABELEDIT] = [](LPARAM) -> LRESULT { return TRUE; };
    HTREEITEM item = tree.Add(nullptr, u"old");
    const auto name = [&] {
        char16_t text[20]{};
        TVITEM record{};
        record.mask = TVIF_TEXT;
        record.hItem = item;
        record.pszText = text;
        record.cchTextMax = 20;
        tree.Send(TVM_GETITEMW, 0, reinterpret_cast<LPARAM>(&record));
        return std::u16string(text);
    };
    SetFocus(tree.control);
    Settle();
    Key(VK_F2);
    Type(u"ne");
    // Has to be queued before MessageBoxW, which returns only once the box is closed. The step
    // runs inside the box's own message loop, finds the half-written name already in the item, and
    // closes the box with Return.
    Later([&] {
        EXPECT_EQ(name(), u"ne");
        Key(VK_RETURN);
    });
    MessageBoxW(tree.window, u"A call", u"", MB_OK);
    SetFocus(tree.control);
    Settle();
    Type(u"w");
    // Escape brings back the name from before F2, not the "ne" that the item held during the box.
    Key(VK_ESCAPE);
    EXPECT_EQ(name(), u"old");
}

TEST(TreeViewTest, ChildrenComeWhenTheyAreWanted)
{
    TreeHost tree;
    HTREEITEM root = tree.Add(TVI_ROOT, u"root", 1);
    int asked = 0;
    tree.answers[TVN_ITEMEXPANDING] = [&](LPARAM lParam) -> LRESULT {
        auto& note = *reinterpret_cast<const NMTREEVIEW*>(lParam);
        // The second operand is there to count: it is never zero, so each wanted expansion adds a
        // child, while a collapse is neither counted nor answered.
        if (note.action == TVE_EXPAND && ++asked)
            tree.Add(note.itemNew.hItem, u"child");
        return 0;
    };
    RECT label = tree.RectOf(root);
    Click(tree.control, label.left - 8, (label.top + label.bottom) / 2); // the button
    EXPECT_TRUE(tree.IsOpen(root));
    tree.Send(TVM_EXPAND, TVE_COLLAPSE, reinterpret_cast<LPARAM>(root));
    tree.Send(TVM_EXPAND, TVE_EXPAND, reinterpret_cast<LPARAM>(root));
    // An item that has been expanded once is not asked about again, though it was closed in
    // between.
    EXPECT_EQ(asked, 1);
    // TVE_COLLAPSERESET also removes the children and forgets that the item was expanded. Only the
    // root is left, and the next expansion asks again.
    tree.Send(TVM_EXPAND, TVE_COLLAPSE | TVE_COLLAPSERESET, reinterpret_cast<LPARAM>(root));
    EXPECT_EQ(tree.Send(TVM_GETCOUNT), 1);
    tree.Send(TVM_EXPAND, TVE_EXPAND, reinterpret_cast<LPARAM>(root));
    EXPECT_EQ(asked, 2);
}

TEST(TreeViewTest, KeysWalkThroughWhatIsOpen)
{
    TreeHost tree;
    HTREEITEM first = tree.Add(TVI_ROOT, u"first"), child = tree.Add(first, u"child"),
              second = tree.Add(TVI_ROOT, u"second");
    SetFocus(tree.control);
    EXPECT_EQ(tree.Get(TVGN_CARET), first);
    // The first item is still closed, so Down passes over its child.
    Key(VK_DOWN);
    EXPECT_EQ(tree.Get(TVGN_CARET), second);
    Key(VK_UP);
    // Right does one thing at a time: the first press opens the item, the second moves to its
    // child.
    Key(VK_RIGHT);
    EXPECT_TRUE(tree.IsOpen(first));
    Key(VK_RIGHT);
    EXPECT_EQ(tree.Get(TVGN_CARET), child);
    // What hides the selection takes it over.
    tree.Send(TVM_EXPAND, TVE_COLLAPSE, reinterpret_cast<LPARAM>(first));
    EXPECT_EQ(tree.Get(TVGN_CARET), first);
    Type(u"s");
    EXPECT_EQ(tree.Get(TVGN_CARET), second);
}

TEST(TreeViewTest, LeftGoesUpFromAnItemThatHasLostItsChildren)
{
    TreeHost tree;
    HTREEITEM root = tree.Add(TVI_ROOT, u"root"), middle = tree.Add(root, u"middle"), leaf = tree.Add(middle, u"leaf");
    SetFocus(tree.control);
    tree.Send(TVM_EXPAND, TVE_EXPAND, LPARAM(middle));
    tree.Send(TVM_SELECTITEM, TVGN_CARET, LPARAM(middle));
    // The item was open when its only child went. Left must not take it for open still and spend
    // the key on closing it.
    tree.Send(TVM_DELETEITEM, 0, LPARAM(leaf));
    Key(VK_LEFT);
    EXPECT_EQ(tree.Get(TVGN_CARET), root);
}

TEST(TreeViewTest, TheStarOpensAllBelowButWhatMayHaveNoEnd)
{
    TreeHost tree;
    // The item "unread" claims children that nobody has inserted. Opening it would mean asking for
    // them, and such asking might go on for ever.
    HTREEITEM root = tree.Add(TVI_ROOT, u"root"), folder = tree.Add(root, u"folder"),
              inner = tree.Add(folder, u"inner"), unread = tree.Add(root, u"unread", 1),
              other = tree.Add(TVI_ROOT, u"other");
    tree.Add(inner, u"file");
    tree.Add(other, u"file");
    SetFocus(tree.control);
    tree.notes.clear();
    Key(VK_MULTIPLY);
    EXPECT_TRUE(tree.IsOpen(root) && tree.IsOpen(folder) && tree.IsOpen(inner));
    EXPECT_FALSE(tree.IsOpen(other));
    EXPECT_FALSE(tree.IsOpen(unread));
    // One each for root, folder and inner; "unread" is not even asked about, and "other" lies
    // outside the selected branch.
    EXPECT_EQ(std::ranges::count(tree.notes, TVN_ITEMEXPANDING), 3);
}

TEST(TreeViewTest, ATreeWithoutScrollingStaysWhereItIs)
{
    TreeHost tree(TVS_NOSCROLL);
    const HTREEITEM first = tree.Add(TVI_ROOT, u"item");
    // Far more rows than there is room for, so it is the style alone that keeps the wheel from
    // moving them.
    for (int i = 0; i < 50; ++i)
        tree.Add(TVI_ROOT, u"item");
    const CRect before = tree.RectOf(first);
    for (int i = 0; i < 30; ++i)
        tree.Send(WM_MOUSEWHEEL, MAKEWPARAM(0, -WHEEL_DELTA));
    EXPECT_EQ(CRect(tree.RectOf(first)), before);
}

TEST(TreeViewTest, BarsComeAndGoWithWhatThereIsToScroll)
{
    TreeHost tree;
    const auto getBars = [&] { return GetWindowLongPtrW(tree.control, GWL_STYLE) & (WS_HSCROLL | WS_VSCROLL); };
    const auto setText = [&](HTREEITEM item, std::u16string text) {
        TVITEM record{};
        record.mask = TVIF_TEXT;
        record.hItem = item;
        record.pszText = text.data();
        tree.Send(TVM_SETITEMW, 0, reinterpret_cast<LPARAM>(&record));
        Settle();
    };
    const HTREEITEM first = tree.Add(TVI_ROOT, u"item");
    RECT client{}, row = tree.RectOf(first);
    GetClientRect(tree.control, &client);
    // Counts whole rows and starts at 1 because the first item is there already: a height of 160
    // with rows of 18 would give 8 rows, so 7 are added.
    for (int i = 1; i < client.bottom / (row.bottom - row.top); ++i) // as many as there is room for
        tree.Add(TVI_ROOT, u"item");
    setText(first, std::u16string(100, u'W'));
    // The long text needs the horizontal bar, which takes room from the rows, and so the vertical
    // bar is needed as well.
    EXPECT_EQ(getBars(), WS_HSCROLL | WS_VSCROLL);
    setText(first, u"item");
    // Both bars must go together. Judged with the horizontal bar still in place, the rows would
    // seem not to fit, and the vertical one would stay.
    EXPECT_EQ(getBars(), 0);
}

TEST(TreeViewTest, TypedNamesMayHaveBlanks)
{
    TreeHost tree;
    tree.Add(TVI_ROOT, u"Group 1");
    tree.Add(TVI_ROOT, u"Group 2");
    HTREEITEM wanted = tree.Add(TVI_ROOT, u"Group 3");
    SetFocus(tree.control);
    // The names differ only in their last character, so the search has to keep the blank as part
    // of the typed text and must not mind the case.
    Type(u"group 3");
    EXPECT_EQ(tree.Get(TVGN_CARET), wanted);
}

TEST(TreeViewTest, ADeletedSelectionPassesToItsNeighbour)
{
    TreeHost tree;
    HTREEITEM parent = tree.Add(TVI_ROOT, u"parent"), one = tree.Add(parent, u"one"), two = tree.Add(parent, u"two");
    tree.Send(TVM_SELECTITEM, TVGN_CARET, reinterpret_cast<LPARAM>(one));
    tree.notes.clear();
    tree.Send(TVM_DELETEITEM, 0, reinterpret_cast<LPARAM>(one));
    // The next item on the same level takes over the selection; when none is left, the parent
    // does.
    EXPECT_EQ(tree.Get(TVGN_CARET), two);
    EXPECT_EQ(std::ranges::count(tree.notes, TVN_DELETEITEM), 1);
    tree.Send(TVM_DELETEITEM, 0, reinterpret_cast<LPARAM>(two));
    EXPECT_EQ(tree.Get(TVGN_CARET), parent);
    // A handle from before is no item any more.
    EXPECT_FALSE(tree.Send(TVM_DELETEITEM, 0, reinterpret_cast<LPARAM>(one)));
    EXPECT_FALSE(tree.Get(TVGN_NEXT, one));
}

TEST(TreeViewTest, TheNeighbourOfALongDeletedGroupIsInSight)
{
    for (bool isFrozen : {false, true}) {
        TreeHost tree;
        HTREEITEM groups[2];
        for (HTREEITEM& group : groups) {
            group = tree.Add(TVI_ROOT, u"group");
            for (int i = 0; i < 50; ++i)
                tree.Add(group, u"item");
            tree.Send(TVM_EXPAND, TVE_EXPAND, reinterpret_cast<LPARAM>(group));
        }
        tree.Send(TVM_SELECTITEM, TVGN_CARET, reinterpret_cast<LPARAM>(groups[0]));
        // With drawing off, the view has to be set right by the time drawing is on again, so both
        // ways must end alike.
        tree.Send(WM_SETREDRAW, !isFrozen);
        tree.Send(TVM_DELETEITEM, 0, reinterpret_cast<LPARAM>(groups[0]));
        tree.Send(WM_SETREDRAW, TRUE);
        Settle();
        EXPECT_EQ(tree.Get(TVGN_CARET), groups[1]);
        // The deletion takes 51 rows away at once, and a scroll position kept from before could
        // leave the selected group out of sight.
        EXPECT_EQ(tree.Get(TVGN_FIRSTVISIBLE), groups[1]) << isFrozen;
    }
}

TEST(TreeViewTest, WhatIsSelectedWhileATreeIsFilledIsInSight)
{
    TreeHost tree;
    tree.Send(WM_SETREDRAW, FALSE);
    HTREEITEM items[50];
    for (HTREEITEM& item : items)
        item = tree.Add(TVI_ROOT, u"item");
    // Selecting scrolls the item into sight, but drawing is off and one more item follows, so the
    // place must still hold after both.
    tree.Send(TVM_SELECTITEM, TVGN_CARET, reinterpret_cast<LPARAM>(items[40]));
    tree.Add(TVI_ROOT, u"last");
    tree.Send(WM_SETREDRAW, TRUE);
    Settle();
    const RECT label = tree.RectOf(items[40]);
    EXPECT_GT(label.top, 0);
    // The control reaches from 20 to 180, so it is 160 high.
    EXPECT_LE(label.bottom, 160);
}

TEST(TreeViewTest, ATreeThatIsFilledAgainUnderThePressedMouseLetsItGo)
{
    TreeHost tree;
    const RECT label = tree.RectOf(tree.Add(TVI_ROOT, u"old"));
    Move(tree.control, label.left + 4, (label.top + label.bottom) / 2);
    Press();
    // Deleting TVI_ROOT empties the whole tree, so the item under the pressed button is gone
    // before the release. The capture must end all the same, and the click is still told once.
    tree.Send(TVM_DELETEITEM, 0, reinterpret_cast<LPARAM>(TVI_ROOT));
    tree.Add(TVI_ROOT, u"new");
    tree.notes.clear();
    Release();
    EXPECT_EQ(GetCapture(), nullptr);
    EXPECT_EQ(std::ranges::count(tree.notes, NM_CLICK), 1);
}

TEST(TreeViewTest, ADoubleClickOpensTheItemThatIsHalfInSight)
{
    TreeHost tree;
    std::vector<HTREEITEM> items;
    // Each folder gets a file, so that any of them could open and a hit on the wrong one would
    // show.
    for (int index = 0; index < 20; ++index)
        tree.Add(items.emplace_back(tree.Add(TVI_ROOT, u"folder")), u"file");
    RECT client{};
    GetClientRect(tree.control, &client);
    // For a height of 160 this gives rows of 45: the fourth begins at 135 and shows only 25 of its
    // lines.
    tree.Send(TVM_SETITEMHEIGHT, WPARAM(client.bottom * 2 / 7)); // three and a half of them
    const RECT label = tree.RectOf(items[3]);
    // The same point is hit all four times. Had the first click scrolled by a row to show the item
    // whole, the double click would land on items[4].
    for (UINT message : {WM_LBUTTONDOWN, WM_LBUTTONUP, WM_LBUTTONDBLCLK, WM_LBUTTONUP})
        tree.Send(message, 0, MAKELPARAM(label.left + 5, client.bottom - 2));
    EXPECT_EQ(tree.Get(TVGN_CARET), items[3]);
    EXPECT_TRUE(tree.IsOpen(items[3]));
    EXPECT_FALSE(tree.IsOpen(items[4]));
}

TEST(TreeViewTest, APictureIsMetAboveItAndUpToTheText)
{
    TreeHost tree;
    HIMAGELIST images = ImageList_Create(16, 16, ILC_COLOR32, 1, 1);
    tree.Send(TVM_SETIMAGELIST, TVSIL_NORMAL, reinterpret_cast<LPARAM>(images));
    tree.Send(TVM_SETITEMHEIGHT, 24);
    RECT label = tree.RectOf(tree.Add(TVI_ROOT, u"root"));
    // The picture is 16 high in a row of 24, so the first point lies above it, and the second in
    // the gap before the text. Both count as the picture.
    for (POINT point : {POINT{label.left - 10, label.top}, POINT{label.left - 1, (label.top + label.bottom) / 2}}) {
        TVHITTESTINFO hit{point, 0, nullptr};
        tree.Send(TVM_HITTEST, 0, reinterpret_cast<LPARAM>(&hit));
        EXPECT_EQ(hit.flags, TVHT_ONITEMICON);
    }
    // The tree does not own its normal image list, so the test frees it.
    ImageList_Destroy(images);
}
