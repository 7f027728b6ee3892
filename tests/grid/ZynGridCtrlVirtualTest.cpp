/*
 * Checks grids in virtual mode, which get their rows from a callback when they need them and keep
 * only some. Source plays the owner of the data: its Fill makes each value from the row and column
 * and counts the requests, so the tests can tell a kept row from one asked for again. Where the
 * user types or pastes, the owner hears of it through ZYLM_GRID_ITEM_CHANGED and stores the value
 * itself. Columns are added before virtual mode is turned on, and the Source has to outlive the
 * grid's use of it, as only its address is passed.
 */
#include "core/ZynClipboard.h"
#include "grid/GridFixture.h"
#include "support/Hand.h"

using namespace test;

namespace
{

struct Source {
    int rows = 0;
    int cells = 0;
    // -1 refuses nothing, because a request with that column is for the row itself and is answered
    // before this is looked at.
    int refusedColumn = -1;

    static BOOL CALLBACK Fill(CZynGridDispInfo* info, LPARAM lParam)
    {
        auto* source = reinterpret_cast<Source*>(lParam);
        // Column -1 asks for the row as a whole; its cells are asked for one by one. The data is
        // ten times the number, so row 7 carries 70.
        if (info->m_nColumn == -1) {
            ++source->rows;
            info->m_dwData = DWORD_PTR(info->m_nRow * 10);
            return TRUE;
        }
        ++source->cells;
        // Row 7, column 2 gives 702. The LL keeps the product from overflowing an int in the test
        // with 150 million rows, before it is cut down to a LONG.
        info->m_value = COleVariant(LONG(info->m_nRow * 100LL + info->m_nColumn));
        if (info->m_nRow == 5) // what a cell can't show
            info->m_value.vt = VT_ERROR;
        return info->m_nColumn != source->refusedColumn;
    }
};

class ZynGridCtrlVirtualTest : public GridFixture<>
{
protected:
    ZynGridCtrlVirtualTest() { AddColumns(3); }
    Source source;
};

struct SecretGrid : CZynGridCtrl {
    // Refuses every operation on every item, so copying has nothing it may take.
    BOOL IsOperationAllowedOnItem(CZynGridItem*, int) override { return FALSE; }
};

class SecretGridTest : public GridFixture<SecretGrid>
{
};

}

TEST_F(ZynGridCtrlVirtualTest, AsksForARowOnce)
{
    grid.EnableVirtualMode(TRUE, 1000, &Source::Fill, LPARAM(&source));
    EXPECT_EQ(grid.GetRow(7)->GetItem(2)->GetValue().lVal, 702);
    EXPECT_EQ(grid.GetRow(7)->GetData(), 70u);
    // Row 7 was fetched twice above, and the second time came from what the grid keeps.
    EXPECT_EQ(source.rows, 1);
    EXPECT_EQ(grid.GetRow(5)->GetItem(0)->GetValue().vt, VT_EMPTY);
    source.refusedColumn = 2;
    // Row 8 has not been asked for until now, so the refusal of its last column takes effect and
    // two of three cells remain.
    EXPECT_EQ(grid.GetRow(8)->GetItemCount(), 2);
    EXPECT_EQ(grid.GetRow(1000), nullptr);
    EXPECT_EQ(grid.GetRow(-1), nullptr);
    EXPECT_EQ(grid.AddRow(grid.NewRow()), -1);
}

TEST_F(ZynGridCtrlVirtualTest, KeepsAFewPages)
{
    grid.EnableVirtualMode(TRUE, 100'000, &Source::Fill, LPARAM(&source));
    // Turning virtual mode on may already have asked for rows, and those are not to be counted.
    source.rows = 0;
    for (int index = 0; index < 900; ++index)
        ASSERT_EQ(grid.GetRow(index)->GetIndex(), index);
    EXPECT_EQ(source.rows, 900);
    grid.GetRow(899);
    grid.GetRow(300);
    EXPECT_EQ(source.rows, 900) << "the last 750 are still there";
    // Rows 150 to 899 are the 750 still kept. Row 300 is among them, but row 0 has been dropped
    // and costs one more request.
    grid.GetRow(0);
    EXPECT_EQ(source.rows, 901);
}

TEST_F(ZynGridCtrlVirtualTest, ATextIsTypedToItsEndWhileRowsCome)
{
    struct Calls {
        CString note = u"note";
        LONG minutes = 7;
    } calls;
    // Captures nothing, so that it can serve as the callback. The row number is ignored: every row
    // shows the same call.
    const auto fill = [](CZynGridDispInfo* info, LPARAM lParam) -> BOOL {
        const auto& calls = *reinterpret_cast<const Calls*>(lParam);
        info->m_value = info->m_nColumn == 0 ? COleVariant(calls.note) : COleVariant(calls.minutes);
        return TRUE;
    };
    // The grid only passes on what was typed; without this the callback would go on giving the old
    // values.
    window.on[ZYLM_GRID_ITEM_CHANGED] = [&](HWND, WPARAM, LPARAM lParam) {
        const auto& record = *reinterpret_cast<const CZynGridNotifyRecord*>(lParam);
        if (record.m_nColumn == 0)
            calls.note = record.m_pItem->FormatItem();
        else
            calls.minutes = record.m_pItem->GetValue().lVal;
        return 0;
    };
    int rows = 20;
    grid.EnableVirtualMode(TRUE, rows, fill, LPARAM(&calls));
    grid.SetFocus();
    // Types a text in parts and lets one more row arrive after each. The editor has to stay open
    // each time, and only Return hands the text over.
    const auto type = [&](int column, std::initializer_list<LPCTSTR> parts) {
        grid.SetCurSel(3, column, SM_SINGLE | SM_SELECT);
        for (const LPCTSTR part : parts) {
            Type(part);
            grid.SetVirtualRowCount(++rows);
            Settle();
            EXPECT_TRUE(grid.IsEditing());
        }
        Key(VK_RETURN);
    };
    type(0, {u"call", u"ed", u" back"});
    type(1, {u"-", u"5"}); // the first part is no number
    EXPECT_EQ(calls.note, u"called back");
    EXPECT_EQ(calls.minutes, -5);
    grid.SetCurSel(3, 0, SM_SINGLE | SM_SELECT);
    Type(u"late");
    // The value under the open editor changes, unlike above where only the number of rows did. The
    // editor closes, and the newer value wins over what was being typed.
    calls.note = u"another call"; // has come before it
    grid.SetVirtualRowCount(++rows);
    Settle();
    EXPECT_FALSE(grid.IsEditing());
    EXPECT_EQ(calls.note, u"another call");
}

TEST_F(ZynGridCtrlVirtualTest, TheKeyboardBringsWholeRowsIntoView)
{
    grid.EnableVirtualMode(TRUE, 1000, &Source::Fill, LPARAM(&source));
    grid.SetFocus();
    grid.SetCurSel(0, 0, SM_SELECT | SM_SINGLE);
    for (int row = 1; row < 40; ++row) {
        Key(VK_DOWN);
        Settle();
        const CRect cell = grid.GetRow(row)->GetItem(0)->GetRect();
        // Checked after every step, since a row that is only partly in view would pass a test of
        // visibility.
        ASSERT_LE(cell.bottom, grid.GetRowsArea().bottom) << row;
        ASSERT_EQ(grid.GetSelectionBorderRect().left, cell.left - 2) << "around the cell, not the pointer beside it";
    }
}

TEST_F(ZynGridCtrlVirtualTest, SortingLeavesNoOtherRowSelected)
{
    grid.EnableVirtualMode(TRUE, 1000, &Source::Fill, LPARAM(&source));
    grid.SetCurSel(7, 1, SM_SELECT | SM_SINGLE);
    grid.ToggleSortColumn(2);
    // Row 7 may hold another record once the order has changed, so the selection is dropped and
    // not left at the number.
    EXPECT_EQ(grid.GetCurSelRow(), nullptr);
}

TEST_F(ZynGridCtrlVirtualTest, WholeRowsAreCopied)
{
    grid.EnableVirtualMode(TRUE, 1000, &Source::Fill, LPARAM(&source));
    // With SM_ROW the column is -1, as no single cell is meant.
    grid.SetCurSel(7, -1, SM_ROW | SM_SELECT | SM_SINGLE);
    EXPECT_TRUE(grid.Copy());
}

TEST_F(SecretGridTest, CellsAreCopiedOnlyWhereThatIsAllowed)
{
    AddColumns(3);
    Source source;
    grid.EnableVirtualMode(TRUE, 1000, &Source::Fill, LPARAM(&source));
    grid.SetCurSel(7, 1, SM_SELECT | SM_SINGLE);
    EXPECT_FALSE(grid.CanCopy());
}

TEST_F(ZynGridCtrlVirtualTest, TakesMoreLinesThanItKeepsRows)
{
    grid.EnableVirtualMode(TRUE, 1000, &Source::Fill, LPARAM(&source));
    std::u16string lines;
    for (int line = 0; line < 800; ++line)
        lines += u"7\r\n";
    ASSERT_TRUE(CZynClipboard(grid).PutText(lines.c_str()));
    grid.SetCurSel(0, 0, SM_SELECT | SM_SINGLE);
    // Set up beforehand, because Paste doesn't return until its question is answered.
    Later([] { Key(VK_RETURN); }); // yes, replace them
    EXPECT_TRUE(grid.Paste());
    // The source would give 79900 here, so a 7 can only come from the paste.
    EXPECT_EQ(grid.GetRow(799)->GetItem(0)->FormatItem(), u"7");
}

TEST_F(ZynGridCtrlVirtualTest, TheOwnerHearsOfMoreCellsThanTheGridKeepsRows)
{
    // -1 marks rows the owner has heard nothing about; no value from the source is negative here.
    std::vector<LONG> stored(2000, -1);
    window.on[ZYLM_GRID_ITEM_CHANGED] = [&](HWND, WPARAM, LPARAM lParam) -> LRESULT {
        const auto* record = reinterpret_cast<CZynGridNotifyRecord*>(lParam);
        stored[size_t(record->m_nRow)] = record->m_pItem->GetValue().lVal;
        return 0;
    };
    grid.EnableVirtualMode(TRUE, 2000, &Source::Fill, LPARAM(&source));
    grid.SetCurSel(0, 0, SM_SELECT | SM_SINGLE);
    grid.SetCurSel(1799, 0, SM_SELECT | SM_EXTEND | SM_EXTEND_FROM_ANCHOR);
    ASSERT_TRUE(grid.Copy());
    grid.SetCurSel(100, 1, SM_SELECT | SM_SINGLE);
    Later([] { Key(VK_RETURN); }); // yes, replace them
    EXPECT_TRUE(grid.Paste());
    for (int line : {0, 4, 700, 1799})
        EXPECT_EQ(stored[size_t(100 + line)], line * 100);
    // The 1800 lines fill rows 100 to 1899, which leaves 100 rows untouched above and 100 below.
    EXPECT_EQ(std::ranges::count(stored, -1), 200);
    EXPECT_EQ(grid.GetSelectionRangeCount(), 1);
}

TEST(ZynGridCtrlVirtualTestCache, PagesBeginWhereOthersEnd)
{
    CZynGridRowCache cache;
    CZynGridRow* row = nullptr;
    cache.Insert(10, nullptr);
    // A null row is kept like any other, so the owner isn't asked again for a row it refused. Find
    // tells the two cases apart by its result, not by the row.
    EXPECT_TRUE(cache.Find(10, row)) << "refused is an answer";
    EXPECT_FALSE(cache.Find(11, row));
    cache.Insert(160, nullptr);
    EXPECT_EQ(cache.GetPageCount(), 2);
    // 150 and 299 fall into the page opened for 160, while 1000 and 301 below each open a new one.
    // That fits pages of 150 rows.
    cache.Insert(150, nullptr);
    cache.Insert(299, nullptr);
    EXPECT_EQ(cache.GetPageCount(), 2);
    cache.Insert(1000, nullptr);
    cache.Insert(301, nullptr);
    EXPECT_EQ(cache.GetPageCount(), 4);
}

TEST_F(ZynGridCtrlVirtualTest, AMillionRowsScrollToTheirEnd)
{
    grid.EnableVirtualMode(TRUE, 150'000'000, &Source::Fill, LPARAM(&source)); // higher than a scroll bar can count
    Settle();
    source.rows = 0;
    grid.SendMessage(WM_VSCROLL, SB_BOTTOM);
    const CRect last = grid.GetRowRectAt(149'999'999);
    EXPECT_EQ(last.bottom, grid.GetRowsArea().bottom);
    grid.SendMessage(WM_VSCROLL, SB_LINEUP);
    // After one step back from the end the position is again a whole number of rows, though the
    // end itself need not be.
    EXPECT_EQ(grid.GetVScrollPos() % last.Height(), 0);
    CZynGridItemID id;
    CZynGridItem* item = nullptr;
    grid.HitTest(grid.GetRowsArea().TopLeft() + CSize(30, 5), id, item);
    EXPECT_GT(id.m_nRow, 149'999'000);
    // Going to the end must ask for little more than the rows in view, not for those passed on the
    // way.
    EXPECT_LT(source.rows, 50);
}
