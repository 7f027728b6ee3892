/*
 * Tests the grid view: entries that are refused or completed, the Delete key, a chart in merged
 * cells, and printing. Cells are addressed by row and column, both from zero, and each test works
 * with the view's own sample contents, so a change to those can break the expected labels.
 */
#include "demo/View2.h"

#include "demo/DemoTest.h"
#include "grid/ZynGridCtrl.h"
#include "support/Picture.h"

namespace
{

using View2Test = DemoTest;

// The grid wants the focus back for an entry that it can't take: a dialog would be there without it.
TEST_F(View2Test, SearchingWaitsForAnEntryThatIsRefused)
{
    auto* view = Show<CView2>(ID_VIEW_FIRST + 2);
    ASSERT_TRUE(view);
    CZynGridCtrl* grid = view->GetGrid();
    CZynGridItem* const number = grid->GetRow(0)->GetItem(0);
    const CString before = number->GetLabel();
    const CPoint center = number->GetRect().CenterPoint();
    test::Click(*grid, center.x, center.y);
    test::Key(VK_F2);
    // The cell doesn't take this letter as an entry. The search has to end the entry first, fails,
    // and leaves both the label and the open field as they were.
    test::Type(u"w");
    ASSERT_TRUE(AfxGetSafeHwnd(number->GetInPlaceWnd()));
    frame->SendMessage(WM_COMMAND, ID_EDIT_FIND);
    test::Settle();
    EXPECT_EQ(number->GetLabel(), before);
    EXPECT_EQ(::GetFocus(), number->GetInPlaceWnd()->m_hWnd);
    EXPECT_FALSE(grid->OpenFindDialog());
    // Escape gives up the entry, after which nothing holds the dialog back.
    test::Key(VK_ESCAPE);
    EXPECT_TRUE(grid->OpenFindDialog());
}

TEST_F(View2Test, AShareIsTypedAndSoughtAsItIsShown)
{
    auto* view = Show<CView2>(ID_VIEW_FIRST + 2);
    ASSERT_TRUE(view);
    CZynGridCtrl* grid = view->GetGrid();
    grid->SetCurSel(3, 0, SM_SINGLE | SM_SELECT);
    grid->SetFocus();
    // Typing starts the entry without F2. The number is taken as a share in percent: 45 becomes
    // "45%", without the sign being typed.
    test::Type(u"45");
    test::Key(VK_RETURN);
    EXPECT_FALSE(grid->IsEditing());
    EXPECT_EQ(grid->GetRow(3)->GetItem(0)->GetLabel(), u"45%");
}

TEST_F(View2Test, DeleteClearsTheMarkedCellsButOnlyLettersInAField)
{
    auto* view = Show<CView2>(ID_VIEW_FIRST + 2);
    ASSERT_TRUE(view);
    CZynGridCtrl* grid = view->GetGrid();
    const auto label = [&](int column) { return grid->GetRow(1)->GetItem(column)->GetLabel(); };
    grid->SetCurSel(1, 1, SM_SINGLE | SM_SELECT);
    grid->SetFocus();
    test::Key(VK_F2);
    // Inside the field, Delete takes only the letter after the caret. From an entry of one letter,
    // such as 5, nothing is left, and typing makes it 77.
    test::Key(VK_HOME);
    test::Key(VK_DELETE);
    test::Type(u"77");
    test::Key(VK_RETURN);
    EXPECT_EQ(label(1), u"77");
    grid->SetCurSel(1, 1, SM_SINGLE | SM_SELECT);
    // Now the cell is selected but not being edited, so Delete empties all of it, and its
    // neighbour keeps its 6.
    test::Key(VK_DELETE);
    EXPECT_EQ(label(1), u"");
    EXPECT_EQ(label(2), u"6");
    CZynGridItem* green = grid->GetRow(3)->GetItem(2);
    const COLORREF color = green->GetItemBackColor();
    grid->SetCurSel(3, 2, SM_SINGLE | SM_SELECT);
    test::Key(VK_DELETE);
    EXPECT_EQ(green->GetLabel(), u"");
    // Delete removes the contents of a cell but not its colour.
    EXPECT_EQ(green->GetItemBackColor(), color);
}

TEST_F(View2Test, TheChartCoversItsOwnColumnsWhereverTheyAreMoved)
{
    auto* view = Show<CView2>(ID_VIEW_FIRST + 2);
    ASSERT_TRUE(view);
    CZynGridCtrl& grid = *view->GetGrid();
    // Moves a column to a position and returns the columns that the chart's merged cell then
    // covers. The moves add up. The chart owns 2, 3 and 4: with 3 far away, 2 and 4 are adjacent
    // and both covered. With 5 between them, the range stops after 2. Once 5 is behind 4 and 3 is
    // back, all three are covered again.
    const auto covered = [&](int column, int position) {
        grid.GetColumnsInfo()->ChangeColumnOrder(position, column);
        grid.AdjustLayout();
        CZynGridRange range;
        EXPECT_TRUE(grid.GetItemByID({17, 2})->GetMergedCellRange(range));
        return grid.GetColumnsInRange(range);
    };
    EXPECT_EQ(covered(3, 9), (std::vector{2, 4}));
    EXPECT_EQ(covered(5, 3), (std::vector{2}));
    EXPECT_EQ(covered(5, 4), (std::vector{2, 4}));
    EXPECT_EQ(covered(3, 3), (std::vector{2, 3, 4}));
}

// The chart has no text that the grid could print for it.
TEST_F(View2Test, TheChartIsPrintedToo)
{
    auto* view = Show<CView2>(ID_VIEW_FIRST + 2);
    ASSERT_TRUE(view);
    CZynGridCtrl& grid = *view->GetGrid();
    constexpr CRect Page{0, 0, 900, 1100};
    CClientDC screen(&grid);
    CDC page;
    page.CreateCompatibleDC(&screen);
    CBitmap bitmap;
    // Made to match the screen, because a new memory DC holds a monochrome bitmap and would pass
    // that on.
    bitmap.CreateCompatibleBitmap(&screen, Page.right, Page.bottom);
    // Makes the memory DC count as a printer for code that asks CDC::IsPrinting.
    page.m_bPrinting = TRUE;
    CBitmap* old = page.SelectObject(&bitmap);
    // A new bitmap has undefined contents, so the paper is made white first.
    page.FillSolidRect(Page, RGB(255, 255, 255));
    // The rows, the DC and the fonts are set before PreparePrinting divides the grid into pages,
    // and only then can page 0 be printed.
    grid.BeginPrinting(nullptr, 0, grid.GetDisplayRowCount() - 1);
    grid.SetPrintDC(&page, Page);
    grid.CreatePrintFonts(&page, nullptr);
    ASSERT_GT(grid.PreparePrinting(&page, nullptr), 0);
    grid.SetPrintPage(0);
    grid.PrintPage(&page, nullptr);
    grid.ReleasePrintFonts(&page, nullptr);
    grid.SetPrintDC(nullptr);
    const test::Picture paper = test::TakeDC(page, Page.right, Page.bottom);
    EXPECT_GT(std::count(paper.pixels.begin(), paper.pixels.end(), 0xFF6656C9), 1000); // its columns
    // The bitmap is destroyed before the DC, and GDI doesn't delete a bitmap that is still
    // selected.
    page.SelectObject(old);
}

}
