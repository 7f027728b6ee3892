#include "grid/GridFixture.h"
#include "platform/mfc/Ids.h"
#include "support/Hand.h"

namespace test
{
namespace
{

enum : DWORD { Down = 1, WholeWord = 2, MatchCase = 4, ReplaceAll = 0x20 };

class ZynGridFindTest : public GridFixture<>
{
protected:
    ZynGridFindTest()
    {
        AddColumns(2);
        AddRow(u"ab", u"xab");
        AddRow(u"(AB)", u"none");
        AddRow(u"last", u"ab");
        Settle();
        grid.SetCurSel(0, 0, SM_SELECT | SM_SINGLE);
    }
    CZynGridItemID Next(const char16_t* text, DWORD flags, DWORD options = 0x10)
    {
        return grid.Find(text, flags, options) ? grid.GetCurSelItemID() : CZynGridItemID();
    }
};

TEST_F(ZynGridFindTest, GoesOnFromTheCurrentItemAndStopsAtTheEnd)
{
    EXPECT_EQ(Next(u"ab", Down), CZynGridItemID(0, 1));
    EXPECT_EQ(Next(u"ab", Down), CZynGridItemID(1, 0));
    EXPECT_EQ(Next(u"ab", Down), CZynGridItemID(2, 1));
    EXPECT_EQ(Next(u"ab", Down), CZynGridItemID());
    EXPECT_EQ(grid.GetCurSelItemID(), CZynGridItemID(2, 1));
    EXPECT_EQ(Next(u"ab", 0), CZynGridItemID(1, 0)); // upwards
    EXPECT_EQ(Next(u"ab", Down | ReplaceAll), CZynGridItemID());
}

TEST_F(ZynGridFindTest, KnowsWordsCaseAndColumns)
{
    EXPECT_EQ(Next(u"ab", Down | WholeWord), CZynGridItemID(1, 0));
    grid.SetCurSel(0, 0, SM_SELECT | SM_SINGLE);
    EXPECT_EQ(Next(u"AB", Down | MatchCase), CZynGridItemID(1, 0));
    grid.SetCurSel(0, 0, SM_SELECT | SM_SINGLE);
    EXPECT_EQ(Next(u"ab", Down, 0x11), CZynGridItemID(1, 0)); // down the columns
    EXPECT_EQ(Next(u"ab", Down, 0x11), CZynGridItemID(0, 1));
}

TEST_F(ZynGridFindTest, WholeRowsAreLeftBehindOnceTheyAreFound)
{
    grid.EnableWholeRowSelection(TRUE);
    grid.SetCurSel(CZynGridItemID(), 0);
    std::vector<int> rows;
    while (grid.Find(u"ab", Down, 0x10) && rows.size() < 9)
        rows.push_back(grid.GetCurSelRowIndex());
    EXPECT_EQ(rows, (std::vector<int>{0, 0, 1, 2}));
}

TEST_F(ZynGridFindTest, TheDialogSearchesAndTellsTheOwner)
{
    grid.EnableFilterBar(TRUE);
    Settle();
    grid.SetFilterBarFocus(0);
    ASSERT_TRUE(grid.OpenFindDialog());
    Settle();
    Type(u"last");
    Key(VK_RETURN);
    EXPECT_EQ(grid.GetCurSelItemID(), CZynGridItemID(2, 0));

    // It goes out of the way.
    CWnd* dialog = CWnd::FromHandle(::GetAncestor(::GetFocus(), GA_ROOT));
    CRect cell = grid.GetCurSelItem()->GetRect(), place, covered;
    grid.ClientToScreen(&cell);
    dialog->SetWindowPos(nullptr, cell.left - 20, cell.top - 20, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    grid.SetCurSel(0, 0, SM_SELECT | SM_SINGLE);
    Key(VK_RETURN);
    EXPECT_EQ(grid.GetCurSelItemID(), CZynGridItemID(2, 0));
    dialog->GetWindowRect(&place);
    EXPECT_FALSE(covered.IntersectRect(place, cell));
    Key(VK_ESCAPE);
    EXPECT_EQ(::GetFocus(), grid.m_hWnd);
    ASSERT_TRUE(grid.OpenFindDialog()); // a grid that goes takes its dialog along
}

TEST_F(ZynGridFindTest, OneDialogIsOpenForGridsBesideEachOther)
{
    CZynGridCtrl other;
    ASSERT_TRUE(other.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 50, 50), &parent, 8));
    ASSERT_TRUE(other.OpenFindDialog());
    Settle();
    const HWND first = ::GetAncestor(::GetFocus(), GA_ROOT);
    ASSERT_TRUE(grid.OpenFindDialog());
    Settle();
    EXPECT_FALSE(::IsWindow(first));
    EXPECT_NE(::GetAncestor(::GetFocus(), GA_ROOT), ::GetAncestor(grid, GA_ROOT)); // the keys are in the second one
}

}
}
