/*
 * Tests the column bookkeeping behind a grid: display order, visibility, sorting, grouping, widths
 * and hit testing. Columns are named by index throughout, while their place on screen is kept
 * apart from it, so Order and Widths read the state from left to right as it is shown. Changes are
 * made on the grid's own column object, so the grid's selection can be checked along with them.
 */
#include "grid/GridFixture.h"

using namespace test;

namespace
{

class ZynGridColumnsInfoTest : public GridFixture<>
{
protected:
    using Columns = std::vector<int>;
    // The base class has created the grid by the time this is initialized.
    CZynGridColumnsInfo& columns = *grid.GetColumnsInfo();

    Columns Order()
    {
        // Counts visible columns only, which is as many as the order call fills in.
        Columns order(size_t(columns.GetColumnCount(TRUE)));
        columns.GetColumnsOrder(order.data());
        return order;
    }
    Columns Widths()
    {
        Columns widths;
        for (int column : Order())
            widths.push_back(columns.GetColumnWidth(column));
        return widths;
    }
};

}

TEST_F(ZynGridColumnsInfoTest, AnInsertedColumnMovesWhatIsKnownOfTheOthers)
{
    AddColumns(3);
    // The position comes first, then the column: column 2 moves to the front.
    columns.ChangeColumnOrder(0, 2);
    columns.SetSortColumn(2, FALSE, FALSE);
    columns.InsertGroupColumn(0, 1);
    EXPECT_EQ(Order(), (Columns{2, 0, 1}));
    // With three columns, index 3 would be the last valid place, so 4 is refused.
    EXPECT_EQ(grid.InsertColumn(4, u"X", 50), -1);
    EXPECT_EQ(grid.InsertColumn(1, u"X", 50), 1);
    // Old columns 1 and 2 became 2 and 3, in the order, the sorting and the grouping alike. The
    // new column 1 is shown last, because the order had been changed by hand.
    EXPECT_EQ(Order(), (Columns{3, 0, 2, 1}));
    EXPECT_EQ(columns.GetColumnSortState(3), -1);
    EXPECT_EQ(columns.GetColumnSortState(2), 0);
    EXPECT_EQ(columns.GetGroupColumn(0), 2);
}

TEST_F(ZynGridColumnsInfoTest, HiddenColumnsLeaveTheOrder)
{
    AddColumns(4);
    columns.SetColumnVisible(1, FALSE);
    EXPECT_EQ(Order(), (Columns{0, 2, 3}));
    columns.SetColumnVisible(1, TRUE);
    EXPECT_EQ(Order(), (Columns{0, 1, 2, 3})) << "by index, as long as nobody has moved a column";
    EXPECT_FALSE(columns.ChangeColumnOrder(4, 0));
    columns.ChangeColumnOrder(3, 0);
    columns.SetColumnVisible(2, FALSE);
    columns.SetColumnVisible(2, TRUE);
    // Column 0 went to position 3, giving 1, 2, 3, 0. Once columns have been moved, one that is
    // shown again goes to the end instead of back to its index.
    EXPECT_EQ(Order(), (Columns{1, 3, 0, 2}));
    EXPECT_EQ(columns.GetColumnPosition(3), 1);
}

TEST_F(ZynGridColumnsInfoTest, SortsOneOrMany)
{
    AddColumns(3);
    columns.SetSortColumn(0, TRUE, TRUE);
    columns.SetSortColumn(1, TRUE, TRUE);
    EXPECT_EQ(columns.GetSortColumn(), 1) << "only one at a time";
    columns.m_bMultipleSort = TRUE;
    columns.SetSortColumn(2, FALSE, TRUE);
    columns.InsertGroupColumn(0, 2);
    EXPECT_EQ(columns.GetSortColumnCount(), 2);
    int keys[3];
    EXPECT_EQ(columns.GetSortAndGroupColumns(keys, 3), 3);
    // Group keys come before sort keys, and column 2 appears twice because it is both grouped and
    // sorted.
    EXPECT_EQ(Columns(keys, keys + 3), (Columns{2, 1, 2}));
    columns.InsertGroupColumn(1, 0);
    // Column 2 is already the first group. Moving it behind column 0 leaves two groups, 0 and then
    // 2.
    columns.InsertGroupColumn(2, 2);
    EXPECT_EQ(columns.GetGroupColumnCount(), 2) << "a grouped column is moved";
    EXPECT_EQ(columns.GetGroupColumn(0), 0);
}

TEST_F(ZynGridColumnsInfoTest, ColumnsShareTheWidth)
{
    AddColumns(3, 100);
    grid.EnableRowHeader(TRUE); // no room for the pointer beside the first column
    columns.m_bAutoSize = TRUE;
    const struct {
        int available;
        Columns widths;
    } cases[] = {{330, {110, 110, 110}}, {331, {110, 110, 111}}, {250, {84, 83, 83}}};
    // The difference is shared evenly and the odd pixels fall to the last columns. For 331 each
    // gets 10 of the 31 and the last one more; for 250 each gives up 16 of the 50 and the last two
    // one more. Two pixels of the width passed in are not handed out.
    for (const auto& [available, widths] : cases) {
        for (int column = 0; column < 3; ++column)
            columns.SetColumnWidth(column, 100);
        columns.RecalcColumnsWidth(available + 2);
        EXPECT_EQ(Widths(), widths) << available;
    }
    // Far too narrow for three columns, so each stops at its minimum.
    columns.RecalcColumnsWidth(20);
    const int minimum = columns.GetColumnMinWidth(1);
    EXPECT_EQ(Widths(), (Columns{minimum, minimum, minimum}));
}

TEST_F(ZynGridColumnsInfoTest, PointsOnTheHeader)
{
    AddColumns(3, 100);
    grid.EnableRowHeader(TRUE);
    // Brings the layout up to date before the header's rectangle is read.
    grid.AdjustLayout();
    const CRect header = grid.GetHeaderArea();
    const auto hit = [&](int x, BOOL dividerOnly = FALSE) {
        int area = -1;
        const int column = columns.HitTestColumn(CPoint(header.left + x, header.top + 3), dividerOnly, 2, &area);
        return std::pair(column, area);
    };
    EXPECT_EQ(hit(50), std::pair(0, int(ZynGridHeaderHitCaption)));
    // The divider is at 100 and catches two pixels to each side, 98 to 102, always for the column
    // on its left.
    EXPECT_EQ(hit(98), std::pair(0, int(ZynGridHeaderHitDivider)));
    EXPECT_EQ(hit(102), std::pair(0, int(ZynGridHeaderHitDivider))) << "also from the next column's side";
    EXPECT_EQ(hit(103), std::pair(1, int(ZynGridHeaderHitCaption)));
    EXPECT_EQ(hit(150, TRUE).first, -1);
    EXPECT_EQ(hit(310).first, -1);
}

TEST_F(ZynGridColumnsInfoTest, SelectedRowsTakeInAColumnThatIsShownAgain)
{
    AddColumns(4);
    for (int row = 0; row < 3; ++row)
        AddRow(u"a", u"b", u"c", u"d");
    grid.AdjustLayout();
    columns.SetColumnVisible(3, FALSE);
    columns.SetColumnVisible(0, FALSE);
    grid.SelectRowByIndex(1);
    grid.SetCurSel(2, 1, SM_ADD | SM_SELECT);
    // Column -1 stands for the whole row. Rows 0 and 1 must therefore take in columns 0 and 3 when
    // they return, while row 2 has a single selected cell and must not.
    grid.SetCurSel(0, -1, SM_ADD | SM_SELECT);
    columns.SetColumnVisible(3, TRUE);
    columns.SetColumnVisible(0, TRUE);
    EXPECT_TRUE(grid.IsRowSelected(0, TRUE));
    EXPECT_TRUE(grid.IsRowSelected(1, TRUE));
    EXPECT_FALSE(grid.IsItemSelected({2, 0}));
    EXPECT_FALSE(grid.IsItemSelected({2, 3}));
}
