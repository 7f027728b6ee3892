/*
 * Runs a real grid through adding, nesting, moving, sorting, grouping, scrolling and archiving
 * rows, and compares the resulting order with the expected one. Rows made by Row() carry a number
 * as their data, and Shown() is compared in these numbers, so an order reads as a plain list. Row
 * indexes and the count of displayed rows follow in a layout made after the change, by Settle() or
 * AdjustLayout(); several tests look at the grid before that on purpose, when a row's place is
 * already new and its index still old. Some tests override a virtual method to count calls or
 * change the order.
 */
#include <numeric>

#include "grid/GridFixture.h"
#include "grid/ZynGridCheckItem.h"

using namespace test;

namespace
{

class ZynGridRowsTest : public GridFixture<>
{
protected:
    ZynGridRowsTest() { AddColumns(2); }

    // Column 0 holds the number and column 1 its negative, so the two columns sort in opposite
    // directions. A row made without the group flag refuses sub rows.
    CZynGridRow* Row(int data, BOOL group = FALSE)
    {
        CZynGridRow* row = MakeRow(LONG(data), LONG(-data));
        row->SetData(DWORD_PTR(data));
        row->AllowSubItems(group);
        return row;
    }
    // Walks the rows by place, which follows the current order, and reports the index stored in
    // each; the two can differ until the next layout.
    std::vector<int> Indexes()
    {
        std::vector<int> indexes;
        for (int place = 0; place < grid.GetRowCount(); ++place)
            indexes.push_back(grid.GetRowAt(place)->GetIndex());
        return indexes;
    }
};

using Rows = std::vector<int>;

}

TEST_F(ZynGridRowsTest, ManyRowsMakeOneLayout)
{
    for (int i = 0; i < 1000; ++i)
        EXPECT_EQ(grid.AddRow(Row(i)), i);
    // Each row has its place at once, but none counts as displayed before the layout, which lets a
    // thousand additions share one.
    EXPECT_EQ(grid.GetDisplayRowCount(TRUE), 0);
    Settle();
    EXPECT_EQ(grid.GetDisplayRowCount(TRUE), 1000);
    EXPECT_EQ(grid.GetRow(999)->GetData(), 999u);
}

TEST_F(ZynGridRowsTest, InsertsWhereAsked)
{
    for (int i = 0; i < 3; ++i)
        grid.AddRow(Row(i));
    Settle();
    // Positions are current places, not the old indexes. From 0 1 2 the list becomes 10 0 1 2,
    // then 10 0 1 2 11. Place 1 is now row 0, so 12 goes behind it at place 2, and 13 in front of
    // it at place 1.
    EXPECT_EQ(grid.InsertRowBefore(3, Row(10)), 0) << "outside: at the head";
    EXPECT_EQ(grid.GetRowAt(1)->GetIndex(), 0) << "numbers are those of the last layout";
    EXPECT_EQ(grid.InsertRowAfter(-1, Row(11)), 4) << "outside: at the end";
    EXPECT_EQ(grid.InsertRowAfter(1, Row(12)), 2);
    EXPECT_EQ(grid.InsertRowBefore(1, Row(13)), 1);
    Settle();
    EXPECT_EQ(Shown(), (Rows{10, 13, 0, 12, 1, 2, 11}));
    EXPECT_EQ(Indexes(), (Rows{0, 1, 2, 3, 4, 5, 6}));
}

TEST_F(ZynGridRowsTest, ARowStandsInOnePlace)
{
    CZynGridRow *top = Row(0, TRUE), *under = Row(1, TRUE);
    EXPECT_EQ(grid.AddRow(top), 0);
    EXPECT_EQ(grid.AddRow(top), -1);
    EXPECT_TRUE(top->AddSubItem(under));
    EXPECT_FALSE(top->AddSubItem(under));
    EXPECT_FALSE(under->AddSubItem(top)) << "it stands above";
    EXPECT_EQ(grid.GetRowCount(), 2);
}

TEST_F(ZynGridRowsTest, TreesKeepTheirOrderHoweverTheyAreFilled)
{
    // Two parents filled in turn, from behind, without a layout in between
    CZynGridRow* first = Row(1, TRUE);
    CZynGridRow* second = Row(2, TRUE);
    grid.AddRow(first);
    grid.AddRow(second);
    // Putting each row first while counting down leaves 11 12 13 and 21 22 23. The rows of the
    // first parent have to go in ahead of the second parent and all that it already holds.
    for (int i = 3; i > 0; --i) {
        EXPECT_TRUE(second->AddSubItemFirst(Row(20 + i)));
        EXPECT_TRUE(first->AddSubItemFirst(Row(10 + i, TRUE)));
    }
    EXPECT_TRUE(first->GetSubItem(0)->AddSubItem(Row(111)));
    EXPECT_TRUE(first->InsertSubItemAfter(Row(119), first->GetSubItem(0)));
    // Row 111 belongs to 11 and not to the first parent, so 118 goes behind the whole branch of
    // 11, ahead of 119. It becomes a child of the first parent: folding 11 below hides 111 and
    // leaves 118 shown.
    EXPECT_TRUE(first->InsertSubItemAfter(Row(118), first->GetSubItem(0)->GetSubItem(0))) << "after what it is under";
    EXPECT_FALSE(second->GetSubItem(0)->AddSubItem(Row(0))) << "no group";
    Settle();
    EXPECT_EQ(Shown(), (Rows{1, 11, 111, 118, 119, 12, 13, 2, 21, 22, 23}));
    EXPECT_EQ(first->GetSubItemsCount(TRUE), 6);

    first->GetSubItem(0)->Expand(FALSE);
    EXPECT_EQ(Shown(), (Rows{1, 11, 118, 119, 12, 13, 2, 21, 22, 23}));
    first->Expand(FALSE);
    EXPECT_EQ(Shown(), (Rows{1, 2, 21, 22, 23}));
    // The first parent and its six descendants come before it, shown or not.
    EXPECT_EQ(second->GetIndex(), 7) << "hidden rows keep their numbers";

    // Right after an insertion, when numbers are stale
    grid.InsertRowBefore(0, Row(9));
    // Place 1 is the first parent now, though index 1 still belongs to 11. Its six descendants go
    // with it, hence 7.
    EXPECT_EQ(grid.RemoveRow(1), 7);
    Settle();
    EXPECT_EQ(Shown(), (Rows{9, 2, 21, 22, 23}));
}

TEST_F(ZynGridRowsTest, TreesMadeBeforehandComeWhole)
{
    // The tree is complete before the grid knows of it, so AddRow has to take in the whole branch
    // and put row 4 behind all of it.
    CZynGridRow* parent = Row(1, TRUE);
    parent->AddSubItem(Row(2, TRUE));
    parent->GetSubItem(0)->AddSubItem(Row(3));
    grid.AddRow(parent);
    grid.AddRow(Row(4));
    Settle();
    EXPECT_EQ(Shown(), (Rows{1, 2, 3, 4}));
    EXPECT_EQ(grid.GetRowAt(2)->GetHierarchyLevel(), 2);
}

TEST_F(ZynGridRowsTest, FillsALargeTreeRowByRow)
{
    CZynGridRow* parents[1000];
    for (CZynGridRow*& parent : parents) {
        parent = new CZynGridRow(0);
        parent->AllowSubItems(TRUE);
        grid.AddRow(parent, FALSE);
    }
    // The outer loop runs over the sub rows, so nearly all additions land in the middle of the row
    // list. A cost that grew with the rows behind would add up over 200,000 of them.
    for (int i = 0; i < 200; ++i)
        for (CZynGridRow* parent : parents)
            parent->AddSubItem(new CZynGridRow(0), FALSE);
    grid.AdjustLayout();
    EXPECT_EQ(grid.GetDisplayRowCount(TRUE), 201'000);
    // A branch has 201 rows, and 999 branches stand before the last parent.
    EXPECT_EQ(grid.GetRowPosition(parents[999]), 999 * 201);
    EXPECT_EQ(grid.RemoveRow(0), 201);
}

TEST_F(ZynGridRowsTest, MovingTakesSubRowsAlong)
{
    CZynGridRow* parent = Row(1, TRUE);
    grid.AddRow(parent);
    parent->AddSubItem(Row(2));
    parent->AddSubItem(Row(3));
    grid.AddRow(Row(4));
    grid.AddRow(Row(5));
    Settle();
    grid.SelectRow(parent);
    // The second argument is an offset from where the row stands. Only two rows follow the
    // parent's branch, so 3 is too far, and -1 would lead above the head of the list.
    EXPECT_FALSE(grid.MoveRow(parent, 3, TRUE));
    EXPECT_FALSE(grid.MoveRow(parent, -1, TRUE));
    EXPECT_EQ(grid.GetCurSelRow(), parent) << "nothing has happened";
    // One step passes row 4 with the whole branch of 1, 2 and 3. The test goes on with the row
    // that MoveRow returns instead of the pointer passed in.
    CZynGridRow* moved = grid.MoveRow(parent, 1, TRUE);
    EXPECT_EQ(Shown(), (Rows{4, 1, 2, 3, 5}));
    moved = grid.MoveRow(moved, -1, TRUE);
    EXPECT_EQ(Shown(), (Rows{1, 2, 3, 4, 5}));
    EXPECT_EQ(moved->GetSubItemsCount(), 2);
}

TEST_F(ZynGridRowsTest, SortingKeepsARowThatWasPutBetweenAParentAndItsOwn)
{
    CZynGridRow* parent = Row(3, TRUE);
    grid.AddRow(parent);
    parent->AddSubItem(Row(31));
    grid.AddRow(Row(1));
    // Place 1 is that of 31, so the list reads 3 2 31 1, with 2 as a row of the top level. The
    // sort counts the three top-level rows and brings 31 back directly behind its parent.
    grid.InsertRowBefore(1, Row(2));
    EXPECT_EQ(grid.SortSubItemsByColumn(nullptr, 0), 3);
    EXPECT_EQ(Shown(), (Rows{1, 2, 3, 31}));
}

TEST_F(ZynGridRowsTest, AMovedRowKeepsItsCells)
{
    CZynGridRow* row = AddRow(u"text", 1.5);
    row->ReplaceItem(1, new CZynGridCheckItem(TRUE));
    AddRow(u"other", 2.5);
    Settle();
    CZynGridRow* moved = grid.MoveRow(row, 1, TRUE);
    ASSERT_TRUE(moved);
    ASSERT_EQ(moved->GetItemCount(), 2);
    EXPECT_EQ(moved->GetItem(0)->GetLabel(), u"text");
    EXPECT_TRUE(dynamic_cast<CZynGridCheckItem*>(moved->GetItem(1)));
    EXPECT_EQ(moved->GetItem(1)->FormatText(), u"1");
    EXPECT_EQ(grid.GetRowAt(1), moved);
}

TEST_F(ZynGridRowsTest, ANewRowCanBeSelectedAtOnce)
{
    AddRow(u"first");
    Settle();
    CZynGridRow* row = MakeRow(u"second");
    grid.InsertRowBefore(0, row);
    // No layout lies between insertion and selection, so the row has to be found without an index
    // from the last one.
    grid.SelectRow(row);
    EXPECT_EQ(grid.GetCurSelRow(), row);
}

TEST_F(ZynGridRowsTest, ARowWhoseSubRowsStandInGroupsHasNothingToOpen)
{
    CZynGridRow* parent = Row(1, TRUE);
    grid.AddRow(parent);
    parent->AddSubItem(Row(2));
    EXPECT_TRUE(parent->HasExpandBox());
    // The arguments are the grouping level and the column. Parent and sub row hold -1 and -2 in
    // column 1, so they go to different groups and the parent has nothing left to open until the
    // grouping is removed.
    grid.InsertGroupByColumn(0, 1);
    EXPECT_FALSE(parent->HasExpandBox());
    EXPECT_TRUE(grid.GetRowAt(0)->HasExpandBox());
    grid.RemoveGroupByColumn(1);
    EXPECT_TRUE(parent->HasExpandBox());
}

TEST_F(ZynGridRowsTest, AGroupIsDeletedWithItsRows)
{
    for (LONG number = 0; number < 12; ++number)
        AddRow(number, number % 3);
    grid.InsertGroupByColumn(0, 1);
    // Twelve rows and three groups, one for each remainder. Removing a group takes its four rows
    // along, which leaves 10.
    ASSERT_EQ(grid.GetDisplayRowCount(), 15);
    grid.RemoveRow(0); // a group
    grid.AdjustLayout();
    EXPECT_EQ(grid.GetDisplayRowCount(), 10);
    grid.SelectAll();
    EXPECT_TRUE(grid.DeleteSelectedRows());
    grid.AdjustLayout();
    EXPECT_EQ(grid.GetDisplayRowCount(), 0);
}

TEST_F(ZynGridRowsTest, AFoldedGroupStaysFoldedWhenANewRowComesFirstInIt)
{
    AddRow(5L, 1L);
    AddRow(6L, 2L);
    grid.InsertGroupByColumn(0, 1);
    grid.SetSortColumn(0, TRUE);
    // Folds the group of the value 1, whose first row is 5 at this time. The new row 1 sorts ahead
    // of it, so the fold state must not hang on which row comes first.
    grid.GetRowAt(0)->Expand(FALSE);
    AddRow(1L, 1L);
    AddRow(1L, 3L);
    grid.AdjustLayout();
    // Three groups and four rows, counting those in the folded group; the groups stand at places
    // 0, 3 and 5.
    ASSERT_EQ(grid.GetDisplayRowCount(), 7);
    EXPECT_FALSE(grid.GetRowAt(0)->IsExpanded());
    EXPECT_TRUE(grid.GetRowAt(3)->IsExpanded());
    EXPECT_TRUE(grid.GetRowAt(5)->IsExpanded());
}

TEST_F(ZynGridRowsTest, SortedRowsStayBelowTheirCaption)
{
    // Capitals come before 'a' in the character code, so texts that begin with one become
    // captions. Rows are sorted between one caption and the next, and the captions stay where they
    // are.
    for (const char16_t* text : {u"Herbs", u"mint", u"dill", u"Flowers", u"rose", u"aster"})
        grid.AddRow(text[0] < u'a' ? grid.CreateCaptionRowObject(text) : MakeRow(text), FALSE);
    grid.SetSortColumn(0);
    CString all;
    for (int place = 0; place < grid.GetDisplayRowCount(); ++place) {
        CZynGridRow* row = grid.GetRowAt(place);
        all += (row->ShowsItems() ? row->GetRowText() : row->GetRowName()) + u"|";
    }
    EXPECT_EQ(all, CString(u"Herbs|dill|mint|Flowers|aster|rose|"));
}

TEST_F(ZynGridRowsTest, MergedCellsAreSortedByTheirOwnValues)
{
    CZynGridRow* first = AddRow(u"b", u"1");
    AddRow(u"a", 2L);
    Settle();
    // A range is given as left, top, right, bottom, so this joins columns 0 and 1 of the first
    // row. The sort by column 1 still has to compare that row's own "1" with 2, not the "b" that
    // heads the block.
    ASSERT_TRUE(grid.MergeRange({0, 0, 1, 0}));
    grid.SetSortColumn(1);
    EXPECT_EQ(grid.GetRowAt(0), first);
}

TEST_F(ZynGridRowsTest, ExpandBoxesStandBesideTheirItems)
{
    CZynGridRow* parent = AddRow(u"parent");
    parent->AllowSubItems(TRUE);
    parent->AddSubItem(MakeRow(u"child"));
    // The row header can change where the cells begin, so both settings are tried. The text starts
    // a margin inside its cell and must not begin left of the box's right edge.
    for (const BOOL rowHeader : {FALSE, TRUE}) {
        grid.EnableRowHeader(rowHeader);
        grid.AdjustLayout();
        Settle();
        const CRect box = parent->GetExpandBoxRect(0);
        EXPECT_FALSE(box.IsRectEmpty());
        EXPECT_GE(parent->GetItem(0)->GetRect().left + grid.GetScaledTextMarginX(), box.right) << rowHeader;
    }
}

TEST_F(ZynGridRowsTest, SubRowsOnDemand)
{
    struct Lazy : CZynGridCtrl {
        void OnLoadSubItems(CZynGridRow* row) override
        {
            ++loads;
            for (int i = 0; i < 3; ++i)
                row->AddSubItem(new CZynGridRow(0));
        }
        int loads = 0;
    } lazy;
    lazy.Create(WS_CHILD, CRect(0, 0, 100, 100), CWnd::FromHandle(window), 8);
    auto* row = new CZynGridRow(0);
    row->SetSubItemsOnDemand(TRUE);
    lazy.AddRow(row);
    Settle();
    EXPECT_TRUE(row->HasExpandBox());
    row->Expand(TRUE);
    EXPECT_EQ(lazy.GetDisplayRowCount(TRUE), 4);
    row->Expand(FALSE);
    // Folding drops the loaded rows and leaves the row itself. It keeps its box because it can be
    // loaded again, and the second opening does so, hence two loads.
    EXPECT_EQ(lazy.GetRowCount(), 1);
    EXPECT_TRUE(row->HasExpandBox());
    row->Expand(TRUE);
    EXPECT_EQ(lazy.loads, 2);
    // The window has to go while the object still exists, and the local grid leaves its scope
    // right after.
    lazy.DestroyWindow();
}

TEST_F(ZynGridRowsTest, ScrollingPlacesOnlyWhatIsSeen)
{
    struct Counted : CZynGridRow {
        // Counts how often the grid places this row. The counter is set before the row goes into
        // the grid, since a placement writes through it.
        void Repos(int& y) override
        {
            ++*count;
            CZynGridRow::Repos(y);
        }
        int* count = nullptr;
    };
    int counts[2]{};
    int total = 0;
    for (int rows : {900, 300'000}) {
        grid.RemoveAll();
        for (int i = 0; i < rows; ++i) {
            auto* row = new Counted;
            row->count = &counts[total];
            row->AddItem(new CZynGridItem(COleVariant(LONG(i))));
            grid.AddRow(row, FALSE);
        }
        grid.AdjustLayout();
        grid.ScrollToRow(500);
        Settle();
        // Forgets the placements made while filling and jumping to row 500, so that the numbers
        // compared come from the short scroll alone.
        counts[total] = 0;
        grid.SetVScrollPos(grid.GetVScrollPos() + 40);
        Settle();
        ++total;
    }
    // Equal counts for 900 and 300,000 rows show that the work depends on the view and not on the
    // size of the grid.
    EXPECT_EQ(counts[0], counts[1]);
    EXPECT_LT(counts[0], 40);
}

TEST_F(ZynGridRowsTest, FrozenRowsStayAndTheLastRowIsReached)
{
    for (int i = 0; i < 100; ++i)
        grid.AddRow(Row(i));
    grid.FreezeRows(2);
    Settle();
    const CRect first = grid.GetRowAt(0)->GetRect();
    EXPECT_EQ(first.top, grid.GetRowsArea().top);
    grid.EnsureVisible(grid.GetRowAt(99));
    EXPECT_EQ(grid.GetRowAt(0)->GetRect(), first);
    // Row 99 ends exactly at the lower edge, so the scroll range has to allow for the space that
    // the frozen rows take.
    EXPECT_EQ(grid.GetRowAt(99)->GetRect().bottom, grid.GetRowsArea().bottom);
    CZynGridItemID id;
    CZynGridItem* item = nullptr;
    EXPECT_EQ(grid.HitTest(first.CenterPoint(), id, item), grid.GetRowAt(0));
    // Row 2 is the first one that scrolls. To be visible it has to stand below the two frozen
    // rows, not beneath them.
    grid.EnsureVisible(grid.GetRowAt(2));
    EXPECT_EQ(grid.GetRowAt(2)->GetRect().top, first.top + 2 * first.Height());
}

TEST_F(ZynGridRowsTest, ArchivesKeepWhatARowIs)
{
    CZynGridRow row(0);
    row.SetData(7);
    row.SetLines(3);
    row.SetBold(TRUE);
    row.AllowSubItems(TRUE);
    CMemFile file;
    CArchive store(&file, CArchive::store);
    // Row and caption share one archive, so a row that read back more or fewer bytes than it wrote
    // would spoil the caption behind it.
    row.Serialize(store);
    CZynGridCaptionRow caption(u"Sum", 9);
    caption.Serialize(store);
    // Closing flushes what the archive still buffers; rewinding before that would leave data out.
    store.Close();
    file.SeekToBegin();

    CArchive load(&file, CArchive::load);
    CZynGridRow copy(0);
    copy.ReadFromArchive(load, FALSE);
    EXPECT_EQ(copy.GetData(), 7u);
    EXPECT_EQ(copy.GetLines(), 3);
    EXPECT_TRUE(copy.IsBold() && copy.IsGroup() && copy.IsExpanded());
    CZynGridCaptionRow captionCopy;
    captionCopy.ReadFromArchive(load, FALSE);
    EXPECT_EQ(captionCopy.GetCaption(), u"Sum");
}

TEST_F(ZynGridRowsTest, ThousandsOfRowsAreSortedByTextsThenByNumbers)
{
    constexpr int Count = 3000;
    // 379 and 1501 have no common divisor, so only rows 1501 apart share a text: 0 and 1501 both
    // get 1000. The numbers have four digits throughout, which makes text order the same as number
    // order.
    const auto textOf = [](int row) { return 1000 + row * 379 % 1501; }; // two rows have each
    for (int i = 0; i < Count; ++i) {
        CString text;
        text.Format(u"Number %d", textOf(i));
        CZynGridRow* row = MakeRow(text.GetString(), LONG(-i));
        row->SetData(DWORD_PTR(i));
        grid.AddRow(row, FALSE);
    }
    Rows rows(Count);
    std::iota(rows.begin(), rows.end(), 0);
    for (const BOOL ascending : {TRUE, FALSE}) {
        grid.SetSortColumn(0, ascending, FALSE);
        // Goes back to the order of insertion, which the stable sort then keeps among equal texts.
        // The grid has to do so in both directions; descending isn't ascending turned round.
        std::ranges::sort(rows);
        std::ranges::stable_sort(
            rows, [&](int a, int b) { return ascending ? textOf(a) < textOf(b) : textOf(a) > textOf(b); });
        EXPECT_EQ(Shown(), rows);
    }
    // Column 0 stays the first key, descending from the last pass above, and column 1 decides
    // between equal texts: row 1501 holds -1501 and comes before row 0.
    grid.EnableMultipleSort(TRUE);
    grid.SetSortColumn(1, TRUE, TRUE); // the later row of two has the lesser number
    std::ranges::sort(rows, [&](int a, int b) { return textOf(a) != textOf(b) ? textOf(a) > textOf(b) : a > b; });
    EXPECT_EQ(Shown(), rows);
}

TEST_F(ZynGridRowsTest, ChangedValuesAreSortedAgainAndTheSelectedRowStaysSelected)
{
    for (int data : {1, 2, 3})
        grid.AddRow(Row(data), FALSE);
    grid.AdjustLayout();
    grid.SelectAll();
    grid.SortRows(); // by nothing
    EXPECT_EQ(grid.GetSelectedItemCount(), 6);
    grid.SetSortColumn(0, TRUE, FALSE);
    grid.InsertGroupByColumn(0, 0);
    CZynGridRow* row = grid.FindRowByData(3);
    grid.SetCurSel(row->GetIndex(), 1, SM_SINGLE | SM_SELECT);
    // Row 1 now belongs in a group of 9, behind those of 2 and 3. The selected row 3 thereby moves
    // from the last place to the fourth, and the selection has to follow the row, not the index.
    grid.FindRowByData(1)->GetItem(0)->SetValue(COleVariant(9l));
    int heard = 0;
    window.on[ZYLM_GRID_SEL_CHANGED] = [&](HWND, WPARAM, LPARAM) { return heard++, 0; };
    grid.SortRows();
    EXPECT_EQ(heard, 0); // what shows the selected row isn't filled again with each new price
    grid.AdjustLayout();
    // The zeros are the group rows.
    EXPECT_EQ(Shown(), (Rows{0, 2, 0, 3, 0, 1}));
    EXPECT_EQ(grid.GetCurSelRow(), row);
    EXPECT_TRUE(grid.IsItemSelected(CZynGridItemID(row->GetIndex(), 1)));
}

namespace
{

class RemainderGrid : public CZynGridCtrl
{
protected:
    // Orders by the remainder of 1009, so a sort by the plain values that went past this override
    // would give another order. The remainders are small, so their difference can't overflow.
    int CompareItems(CZynGridItem* item1, CZynGridItem* item2) override
    {
        return int(item1->GetValue().lVal % 1009) - int(item2->GetValue().lVal % 1009);
    }
};
using ZynGridOwnOrderTest = GridFixture<RemainderGrid>;

}

TEST_F(ZynGridOwnOrderTest, ThousandsOfRowsFollowTheGridsOwnComparison)
{
    constexpr int Count = 3000;
    AddColumns(1);
    for (int i = 0; i < Count; ++i) {
        CZynGridRow* row = MakeRow(LONG(i * 7));
        row->SetData(DWORD_PTR(i));
        grid.AddRow(row, FALSE);
    }
    grid.SetSortColumn(0, TRUE, FALSE);
    Rows rows(Count);
    std::iota(rows.begin(), rows.end(), 0);
    // Rows 0, 1009 and 2018 all have the remainder 0 and keep the order of insertion, in the grid
    // as in the stable sort here.
    std::ranges::stable_sort(rows, {}, [](int row) { return row * 7 % 1009; });
    EXPECT_EQ(Shown(), rows);
}

namespace
{

class TotalsGrid : public CZynGridCtrl
{
public:
    TotalsGrid() { m_nBottomBand = 30; }
};
using ZynGridTotalsTest = GridFixture<TotalsGrid>;

}

TEST_F(ZynGridTotalsTest, TheBandBelowTheRowsStandsAboveTheScrollBar)
{
    AddColumns(2);
    AddRow(1l, 2l);
    EXPECT_EQ(grid.GetBottomBandRect(), CRect(0, 220, 380, 250));
    // Seven columns are too wide for the grid and bring up the horizontal scroll bar, which pushes
    // the band up by its own height and leaves its size alone.
    AddColumns(5);
    grid.AdjustLayout();
    const int bar = ::GetSystemMetrics(SM_CYHSCROLL);
    EXPECT_EQ(grid.GetBottomBandRect(), CRect(0, 220 - bar, 380, 250 - bar));
}

// As views are, which are made before they have their place.
TEST_F(ZynGridRowsTest, ARowSelectedInAGridWithoutSizeLeavesItsFirstColumnInPlace)
{
    AddColumns(6);
    CZynGridRow* row = AddRow(1l, 2l);
    const auto resize = [this](int size) { grid.SetWindowPos(nullptr, 0, 0, size, size, SWP_NOMOVE | SWP_NOZORDER); };
    // At size 0 no cell fits into the view, so a scroll worked out now would go past the first
    // column and remain after the grid has grown.
    resize(0);
    grid.SetCurSel(0, 0, SM_SINGLE | SM_SELECT);
    grid.EnsureVisible(row);
    resize(200);
    EXPECT_EQ(grid.GetHScrollPos(), 0);

    for (int i = 0; i < 40; ++i)
        AddRow(1l, 2l, 3l, 4l, 5l, 6l);
    // Asks for the cell at size 0, then grows the grid and returns where the cell ended up, so the
    // request has to be made good at the new size.
    const auto show = [&](int index, int column) {
        resize(0);
        grid.SetCurSel(index, column, SM_SINGLE | SM_SELECT);
        grid.EnsureVisible(grid.GetRowAt(index));
        resize(300);
        return grid.GetCurSelItem()->GetRect();
    };
    show(2, 1);
    EXPECT_EQ(grid.GetHScrollPos(), 0);
    EXPECT_EQ(grid.GetVScrollPos(), 0);
    // This cell doesn't fit into the unscrolled view. The grid has to scroll just far enough to
    // bring it to the lower right corner, within a few pixels.
    const CRect last = show(30, 5);
    EXPECT_NEAR(last.right, grid.GetRowsArea().right, 2);
    EXPECT_NEAR(last.bottom, grid.GetRowsArea().bottom, 4);
}

// Enough rows for the grid to deal them to their few values.
TEST_F(ZynGridRowsTest, ManyRowsAreGroupedBySeveralColumnsAndSortedWithinThem)
{
    // The members stand in the order of grouping and sorting, so the defaulted comparison puts the
    // expected rows in the order that the grid should show.
    struct Row {
        int region, state, number;
        auto operator<=>(const Row&) const = default;
    };
    grid.InsertColumn(2, u"C", 80);
    std::vector<Row> rows;
    for (int i = 0; i < 700; ++i) {
        // 701 is prime, so the 700 numbers all differ and the order has no ties. Regions repeat
        // after 5 rows and states after 3, so any 15 rows in turn meet all 15 pairs.
        rows.push_back({i * 7 % 5, i * 13 % 3, i * 379 % 701});
        grid.AddRow(MakeRow(LONG(rows.back().region), LONG(rows.back().state), LONG(rows.back().number)), FALSE);
    }
    std::ranges::sort(rows);
    grid.SetSortColumnNoRedraw(2, TRUE, FALSE);
    grid.InsertGroupByColumn(0, 0);
    grid.InsertGroupByColumn(1, 1);
    size_t next = 0;
    int groups = 0;
    for (int place = 0; place < grid.GetDisplayRowCount(); ++place) {
        CZynGridRow* row = grid.GetRowAt(place);
        if (row->IsAutoGroup()) {
            ++groups;
            continue;
        }
        const auto value = [row](int column) { return int(row->GetItem(column)->GetValue().lVal); };
        ASSERT_EQ((Row{value(0), value(1), value(2)}), rows[next]) << next;
        // The first row of the group must have the same state, which shows that rows stand under
        // the right parent and not merely in the right order.
        ASSERT_EQ(row->GetParentRow()->GetSubItem(0)->GetItem(1)->GetValue().lVal, value(1));
        ++next;
    }
    EXPECT_EQ(next, rows.size());
    EXPECT_EQ(groups, 5 + 15);
}
