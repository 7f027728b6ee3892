#include "grid/GridFixture.h"
#include "grid/ZynGridCheckItem.h"
#include "support/Picture.h"

namespace test
{
namespace
{

class ZynGridCtrlDrawTest : public GridFixture<>
{
protected:
    ZynGridCtrlDrawTest()
    {
        grid.SetVisualManagerColorTheme(TRUE);
        grid.EnableRowHeader(TRUE);
        AddColumns(6);
        for (int row = 0; row < 60; ++row) {
            CZynGridRow* added =
                MakeRow(LONG(row), u"text", row * 1.5, row % 2 != 0, u"a text that is cut", LONG(-row));
            added->SetLines(row % 7 == 3 ? 2 : 1);
            grid.AddRow(added);
        }
        Settle();
    }

    // What scrolling has left on the screen is what painting everything puts there.
    void ExpectWholePicture(const char* where)
    {
        Settle();
        const Picture scrolled = TakeWindow(grid);
        grid.RedrawWindow();
        Settle();
        const Picture painted = TakeWindow(grid);
        EXPECT_EQ(Differences(scrolled, painted), 0) << where;
        if (Differences(scrolled, painted)) {
            scrolled.Save(std::string(where) + "-scrolled.png");
            painted.Save(std::string(where) + "-painted.png");
        }
    }
    void ScrollAround(const char* where)
    {
        for (const UINT code : {SB_LINEDOWN, SB_LINEDOWN, SB_PAGEDOWN, SB_LINEUP, SB_BOTTOM, SB_PAGEUP, SB_TOP}) {
            grid.SendMessage(WM_VSCROLL, code);
            ExpectWholePicture(where);
        }
        grid.SetVScrollPos(33); // between two rows
        ExpectWholePicture(where);
        for (const UINT code : {SB_LINERIGHT, SB_PAGERIGHT, SB_LINELEFT}) {
            grid.SendMessage(WM_HSCROLL, code);
            ExpectWholePicture(where);
        }
        grid.SendMessage(WM_VSCROLL, SB_LINEDOWN);
        ExpectWholePicture(where);
    }
};

TEST_F(ZynGridCtrlDrawTest, AScrolledWindowIsTheWholePicture)
{
    grid.SetCurSel(3, 2, SM_SINGLE | SM_SELECT);
    grid.SetCurSel(6, 4, SM_EXTEND | SM_SELECT);
    ScrollAround("plain");
}

TEST_F(ZynGridCtrlDrawTest, FrozenRowsAndColumnsStay)
{
    grid.FreezeRows(2);
    grid.FreezeColumns(1);
    grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    grid.SetCurSel(5, 3, SM_EXTEND | SM_SELECT);
    ASSERT_TRUE(grid.MergeRange({2, 8, 4, 11}));
    ASSERT_TRUE(grid.MergeRange({0, 0, 1, 0}));
    ScrollAround("frozen");
}

TEST_F(ZynGridCtrlDrawTest, GroupsAndTreesScrollWhole)
{
    grid.InsertGroupByColumn(0, 3);
    grid.SetCurSel(3, 2, SM_SINGLE | SM_SELECT);
    ScrollAround("groups");
}

TEST_F(ZynGridCtrlDrawTest, ChangingASelectionPaintsWhatItTouches)
{
    const struct {
        int row, column;
        DWORD mode;
    } steps[] = {{2, 1, SM_SINGLE},  {5, 3, SM_EXTEND},  {7, 0, SM_ADD},   {3, 2, SM_ADD | SM_TOGGLE},
                 {4, -1, SM_SINGLE}, {-1, 2, SM_SINGLE}, {1, 1, SM_SINGLE}};
    for (const auto& step : steps) {
        grid.SetCurSel(step.row, step.column, step.mode | SM_SELECT);
        ExpectWholePicture("selection");
    }
    grid.EnableWholeRowSelection(TRUE);
    for (const int row : {3, 8, 2}) {
        grid.SelectRowByIndex(row);
        ExpectWholePicture("row");
    }
}

} // namespace
} // namespace test
