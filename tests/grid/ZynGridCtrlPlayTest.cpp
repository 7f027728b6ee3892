// A hand that plays at random with grids of all sorts. Whatever it does, what is on the screen is what painting
// everything puts there, and there is never more than one editor.

#include <random>

#include "grid/GridFixture.h"
#include "grid/ZynGridCheckItem.h"
#include "support/Hand.h"
#include "support/Picture.h"

namespace test
{
namespace
{

// Each Kind is one setup of the same grid: name becomes the ending of the test's name, and set
// makes the grid differ from the plain one. set is a bare function pointer, so the lambdas given
// for it can't capture anything.
struct Kind {
    const char* name;
    void (*set)(CZynGridCtrl& grid);
};

class ZynGridCtrlPlayTest : public GridFixture<>, public testing::WithParamInterface<Kind>
{
protected:
    // Everything a Kind may refer to has to exist before its set runs: the frozen rows and the
    // merged ranges name rows and columns by number, so the six columns and sixty rows are added
    // first. Settle comes last, so that a test starts from a grid already at rest.
    ZynGridCtrlPlayTest() : GridFixture<>(500, 300)
    {
        grid.SetVisualManagerColorTheme(TRUE);
        grid.EnableRowHeader(TRUE);
        AddColumns(6);
        for (int number = 0; number < 60; ++number) {
            CZynGridRow* row =
                MakeRow(LONG(number), u"text", number * 1.5, number % 2 != 0, u"a text that is cut", LONG(0));
            // The LONG(0) given to MakeRow only holds the sixth place, which is column 5, until a
            // check box takes it. It is ticked in rows 0, 3, 6 and so on.
            row->ReplaceItem(5, new CZynGridCheckItem(number % 3 == 0));
            // Rows 3, 10, 17 and so on are two lines high, so positions can't be had by
            // multiplying a row number by one height.
            row->SetLines(number % 7 == 3 ? 2 : 1);
            grid.AddRow(row);
        }
        GetParam().set(grid);
        Settle();
    }

    // Gives 0 to count - 1. The count must not be zero, as it is the divisor.
    int Below(int count) { return int(m_random() % unsigned(count)); }
    CPoint Somewhere()
    {
        CRect rect;
        grid.GetClientRect(&rect);
        return CPoint(Below(rect.right), Below(rect.bottom));
    }
    // What was done, for the failure's message.
    std::string Act()
    {
        // Both points and the key are drawn before the choice of the act, even for acts that use
        // none of them.
        const CPoint point = Somewhere(), other = Somewhere();
        const int keys[] = {VK_DOWN, VK_UP,     VK_LEFT, VK_RIGHT, VK_HOME,   VK_END, VK_NEXT,    VK_PRIOR,
                            VK_TAB,  VK_RETURN, VK_F2,   VK_SPACE, VK_ESCAPE, VK_ADD, VK_SUBTRACT};
        const int key = keys[Below(int(std::size(keys)))];
        const auto at = [&](const char* act) {
            return act + (" " + std::to_string(point.x)) + "," + std::to_string(point.y);
        };
        // The share of an act is its number of cases out of sixteen: a plain click has four, a key
        // three, and a change of focus the one that is left, 15.
        switch (Below(16)) {
        case 0:
        case 1:
        case 2:
        case 3: Click(grid, point.x, point.y); return at("click");
        case 4:
        case 5: {
            const int with = Below(2) ? VK_CONTROL : VK_SHIFT;
            // The key has to be let go again before returning, or the acts that follow would all
            // be done with it held down.
            HoldKey(with);
            Click(grid, point.x, point.y);
            ReleaseKey(with);
            return at("click with a key");
        }
        case 6:
        case 7: Drag(grid, point, other); return at("drag from");
        case 8: DoubleClick(grid, point.x, point.y); return at("double click");
        // Turns by -3 to 3, so now and then by nothing at all.
        case 9: Wheel(Below(7) - 3); return "wheel";
        case 10:
        case 11:
        case 12: Key(key); return "key " + std::to_string(key);
        // Only the first eight entries of keys are drawn from here, those that move the current
        // cell. Whoever adds a key to the array has to keep these eight in front.
        case 13: Key({VK_SHIFT, keys[Below(8)]}); return "extend";
        case 14: Type(u"7a"); return "type"; // refused by numbers
        // The focus goes to the parent window as often as to the grid, so an open editor also gets
        // to lose it.
        default: ::SetFocus(Below(2) ? HWND(window) : grid.m_hWnd); return "focus";
        }
    }
    int CountEditors()
    {
        int count = 0;
        // Walks the direct children of the grid and adds one for each that bears the editor's id,
        // so a second editor left behind would give 2.
        for (HWND child = ::GetWindow(grid, GW_CHILD); child; child = ::GetWindow(child, GW_HWNDNEXT))
            count += ::GetDlgCtrlID(child) == CZynGridCtrl::EditId;
        return count;
    }

private:
    // The seed is fixed and each test has a fixture of its own, so a failing run can be repeated
    // act by act.
    std::mt19937 m_random{1};
};

TEST_P(ZynGridCtrlPlayTest, LeavesAWholePictureAndOneEditorAtMost)
{
    std::string acts;
    // Stops after the first round that fails, because the rounds after it would only report the
    // same damage again.
    for (int i = 0; i < 80 && !HasFailure(); ++i) {
        // Below(2) is asked once, as the loop starts: 0 means one act and 1 means two, so some
        // acts follow another without a check or a pause between them.
        for (int act = Below(2); act >= 0; --act)
            acts = Act() + "; before that " + acts.substr(0, 300);
        Pass(600); // to the end of what moves
        EXPECT_EQ(CountEditors(), grid.IsEditing() ? 1 : 0) << acts;
        // This picture has to be taken before the grid is invalidated. It holds what the partial
        // repaints left on the screen, and the second one holds what painting everything gives; a
        // pixel that differs was not repainted when it should have been.
        const Picture seen = TakeWindow(grid);
        grid.RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN);
        Settle();
        EXPECT_EQ(Differences(seen, TakeWindow(grid)), 0) << acts;
    }
}

INSTANTIATE_TEST_SUITE_P(Grids, ZynGridCtrlPlayTest,
                         testing::Values(Kind{"Plain", [](CZynGridCtrl&) {}},
                                         Kind{"Frozen",
                                              [](CZynGridCtrl& grid) {
                                                  grid.FreezeRows(2);
                                                  grid.FreezeColumns(1);
                                                  // The numbers are column, row, column, row: columns
                                                  // 2 to 4 of rows 8 to 11. Row 10 among them is two
                                                  // lines high.
                                                  grid.MergeRange({2, 8, 4, 11});
                                                  // Columns 0 and 1 of the first row, so the merged
                                                  // cell lies across the edge of the one frozen
                                                  // column.
                                                  grid.MergeRange({0, 0, 1, 0});
                                              }},
                                         Kind{"Moving",
                                              [](CZynGridCtrl& grid) { grid.SetSelectionAnimationDuration(250); }},
                                         Kind{"Groups",
                                              [](CZynGridCtrl& grid) {
                                                  grid.EnableGroupByBox(TRUE);
                                                  grid.InsertGroupByColumn(0, 3);
                                              }},
                                         Kind{"Rows",
                                              [](CZynGridCtrl& grid) {
                                                  grid.EnableRowHeader(FALSE);
                                                  grid.EnableWholeRowSelection(TRUE);
                                                  grid.EnableRowCheckBoxes(TRUE);
                                                  grid.m_bTrackHotRow = TRUE;
                                              }},
                                         Kind{"Headless", [](CZynGridCtrl& grid) { grid.EnableHeader(FALSE); }},
                                         Kind{"Filled",
                                              [](CZynGridCtrl& grid) {
                                                  grid.EnableColumnAutoSize(TRUE);
                                                  grid.m_bItemGridLines = FALSE;
                                                  grid.m_bTextSpill = TRUE;
                                              }}),
                         [](const auto& info) { return info.param.name; });

} // namespace
} // namespace test
