/*
 * Drives the selection logic without a window: a small Space of ten rows and five columns answers
 * the questions that a grid would. Select() applies one step with its mode flags, and Cells() then
 * asks cell by cell what is selected and draws it with # and dots in display order, so an expected
 * picture reads like the screen. Tests reorder or hide columns by changing the list of shown ones,
 * which is why a column's number and its position have to be kept apart.
 */
#include "grid/ZynGridSelection.h"

#include <algorithm>

#include <gtest/gtest.h>

namespace test
{
namespace
{

// Columns 0 to 4, displayed in the order given; one block of merged cells.
struct Space final : CZynGridSelection::Space {
    // The value is the column number and its place in the list the position; a hidden column is
    // not in it and gets the position -1.
    std::vector<int> shown{0, 1, 2, 3, 4};
    CZynGridRange block;

    int GetRowCount() const override { return 10; }
    int GetColumnCount() const override { return int(shown.size()); }
    int GetColumnPosition(int column) const override
    {
        const auto found = std::ranges::find(shown, column);
        return found == shown.end() ? -1 : int(found - shown.begin());
    }
    int GetColumnAtPosition(int position) const override
    {
        return position < 0 || position >= GetColumnCount() ? -1 : shown[size_t(position)];
    }
    void GrowOverMergedCells(CZynGridRange& range) const override
    {
        // Ranges include both ends, so one that meets the block in a single cell already grows
        // over all of it. With one block, one pass is enough.
        if (!block.IsValid() || range.m_nBottom < block.m_nTop || range.m_nTop > block.m_nBottom ||
            range.m_nRight < block.m_nLeft || range.m_nLeft > block.m_nRight)
            return;
        range = {std::min(range.m_nLeft, block.m_nLeft), std::min(range.m_nTop, block.m_nTop),
                 std::max(range.m_nRight, block.m_nRight), std::max(range.m_nBottom, block.m_nBottom)};
    }
};

class ZynGridSelectionTest : public testing::Test
{
protected:
    BOOL Select(int row, int column, DWORD mode) { return selection.Apply(space, {row, column}, mode, FALSE).changed; }
    // The selected cells, row by row as they are displayed.
    std::vector<std::string> Cells() const
    {
        std::vector<std::string> rows;
        for (int row = 0; row < space.GetRowCount(); ++row) {
            std::string line;
            for (const int column : space.shown)
                line += selection.Contains(space, {row, column}) ? '#' : '.';
            rows.push_back(line);
        }
        // Empty rows at the end are dropped and those in between stay, so the length of a picture
        // tells the last selected row.
        while (!rows.empty() && rows.back().find('#') == std::string::npos)
            rows.pop_back();
        return rows;
    }
    using Rows = std::vector<std::string>;

    Space space;
    CZynGridSelection selection;
};

TEST_F(ZynGridSelectionTest, AHiddenColumnLeavesItsPlaceToItsNeighbour)
{
    Select(0, 1, SM_SINGLE | SM_SELECT);
    Select(1, 3, SM_EXTEND | SM_SELECT);
    Select(3, 3, SM_ADD | SM_SELECT);
    // The selection is told while the column is still in the space. The block over columns 1 to 3
    // shrinks to 1 and 2, the cell added in row 3 is no longer selected, and the active cell
    // passes to column 4.
    selection.OnHideColumn(space, 3);
    std::erase(space.shown, 3);
    EXPECT_EQ(Cells(), (Rows{".##.", ".##."}));
    EXPECT_EQ(selection.GetActive(), CZynGridItemID(3, 4));

    Select(2, 4, SM_SINGLE | SM_SELECT);
    // With nothing to its right, the selection passes to the left neighbour, column 2.
    selection.OnHideColumn(space, 4); // the last one
    std::erase(space.shown, 4);
    EXPECT_EQ(Cells(), (Rows{"...", "...", "..#"}));
}

constexpr DWORD single = SM_SINGLE | SM_SELECT, extend = SM_EXTEND | SM_SELECT, add = SM_ADD | SM_SELECT;

TEST_F(ZynGridSelectionTest, RangesGrowFromTheActiveCell)
{
    Select(2, 2, single);
    Select(0, 1, extend);
    EXPECT_EQ(Cells(), (Rows{".##..", ".##..", ".##.."}));
    // The range is drawn anew from the active cell (2, 2), not from its last extent, so rows 0 and
    // 1 fall out of it.
    Select(3, 3, extend);
    EXPECT_EQ(Cells(), (Rows{".....", ".....", "..##.", "..##."}));
    Select(0, 0, add);
    Select(1, 0, extend); // only the last range
    EXPECT_EQ(Cells(), (Rows{"#....", "#....", "..##.", "..##."}));
    EXPECT_EQ(selection.GetActive(), CZynGridItemID(0, 0));
    EXPECT_EQ(selection.GetLast(), CZynGridItemID(1, 0));
}

TEST_F(ZynGridSelectionTest, ACellCanLeaveARange)
{
    Select(0, 0, single);
    Select(2, 2, extend);
    Select(1, 1, SM_ADD | SM_TOGGLE | SM_BY_USER);
    EXPECT_EQ(Cells(), (Rows{"###..", "#.#..", "###.."}));
    Select(1, 1, SM_ADD | SM_TOGGLE | SM_BY_USER);
    EXPECT_EQ(Cells(), (Rows{"###..", "###..", "###.."}));
}

TEST_F(ZynGridSelectionTest, ColumnsCountAsTheyAreDisplayed)
{
    space.shown = {3, 0, 4, 1}; // 2 is hidden
    Select(0, 0, single);
    // From column 0 to 1 means positions 1 to 3 here, which takes in column 4.
    Select(0, 1, extend);
    EXPECT_EQ(Cells(), (Rows{".###"}));
    Select(0, 4, SM_ADD | SM_TOGGLE | SM_BY_USER);
    EXPECT_EQ(Cells(), (Rows{".#.#"}));
    EXPECT_FALSE(selection.Contains(space, {0, 2}));
}

TEST_F(ZynGridSelectionTest, WholeRowsAndColumns)
{
    // A column of -1 stands for the whole row, and a row of -1 for the whole column.
    Select(1, -1, single);
    EXPECT_EQ(Cells(), (Rows{".....", "#####"}));
    EXPECT_TRUE(selection.Contains(space, {1, -1}));
    Select(-1, 2, single);
    EXPECT_EQ(Cells().size(), 10u);
    EXPECT_TRUE(selection.Contains(space, {-1, 2}));
    EXPECT_FALSE(selection.Contains(space, {1, -1}));
    Select(-1, 3, extend);
    EXPECT_EQ(Cells().back(), "..##.");
    Select(-1, -1, SM_ALL);
    EXPECT_TRUE(selection.Contains(space, CZynGridItemID::WholeGrid()));
}

TEST_F(ZynGridSelectionTest, BlocksAreSelectedWhole)
{
    space.block = {1, 1, 2, 2};
    Select(2, 2, single);
    EXPECT_EQ(Cells(), (Rows{".....", ".##..", ".##.."}));
    // The range from (2, 2) to (2, 3) lies in row 2 alone, but it meets the block and grows to
    // rows 1 and 2 and columns 1 to 3.
    Select(2, 3, extend);
    EXPECT_EQ(Cells(), (Rows{".....", ".###.", ".###."}));
}

TEST_F(ZynGridSelectionTest, NothingChangesWithoutNeed)
{
    EXPECT_TRUE(Select(1, 1, single));
    EXPECT_FALSE(Select(1, 1, SM_SINGLE));
    EXPECT_TRUE(Select(1, 1, single)); // asked for again
    EXPECT_FALSE(Select(5, 1, SM_SET_ACTIVE));
    // Going to no cell clears the selection once; the second time there is nothing left to clear.
    EXPECT_TRUE(Select(-1, -1, 0));
    EXPECT_FALSE(Select(-1, -1, 0));
    EXPECT_TRUE(selection.GetActive().IsNull());
}

} // namespace
} // namespace test
