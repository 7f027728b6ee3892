/*
 * Checks that a grid's column order, visibility, widths and sorting survive a trip through the
 * registry, and that the window offering the hidden columns follows its grid. Saved state goes
 * under the name Main and the index 3; a test then changes the grid or the stored values, loads,
 * and compares. The chooser is looked at through its grid and, where its own messages matter,
 * through its window, which is found by title. The final test turns from layout to content and
 * follows typed text from an open cell into the saved document.
 */
#include "app/ZynWorkspace.h"
#include "bars/ZynCaptionButton.h"
#include "core/ZynRegistry.h"
#include "frames/StoreField.h"
#include "grid/GridFixture.h"
#include "grid/ZynGridColumnChooser.h"
#include "grid/ZynGridView.h"
#include "platform/host/MemoryDesktop.h"
#include "platform/system/Settings.h"
#include "support/Hand.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

namespace test
{
namespace
{

class ZynGridStateTest : public GridFixture<>
{
protected:
    ZynGridStateTest()
    {
        app.SetRegistryKey(u"Test\\GridState");
        AddColumns(4);
        AddRow(1, 2, 3, 4);
    }
    std::u16string Columns() // as they are displayed
    {
        std::u16string names;
        // TRUE counts just the columns on show, so a hidden one adds no letter. Going by position
        // and not by index is what makes a move visible.
        for (int position = 0; position < grid.GetColumnCount(TRUE); ++position)
            names += grid.GetColumnName(grid.GetColumnsInfo()->GetColumnAtPosition(position));
        return names;
    }
    // Writes straight into the key that SaveState uses for Main and 3, so a test can plant values
    // that differ from what the grid saved. A failed ASSERT_TRUE leaves only this method; the
    // calling test goes on.
    template <class Collection>
    void Store(LPCTSTR name, Collection& collection)
    {
        CZynRegistryHolder holder;
        CZynRegistry& registry = holder.GetRegistry();
        ASSERT_TRUE(registry.CreateKey(grid.GetRegistryKey(u"Main", 3)));
        EXPECT_TRUE(registry.Write(name, collection));
    }

    CZynWorkspace workspace;
};

TEST_F(ZynGridStateTest, ColumnsComeBackAsTheUserLeftThem)
{
    // The last 14 characters hold the given name, a fixed middle part and the index, so grids with
    // another name or index keep their state apart.
    EXPECT_EQ(grid.GetRegistryKey(u"Main", 3).Right(14), u"\\MainZynGrid-3");
    // Nothing was ever saved under this name, and loading reports that instead of succeeding with
    // defaults.
    EXPECT_FALSE(grid.LoadState(u"Nobody", 0));
    grid.GetColumnsInfo()->ChangeColumnOrder(0, 2);
    grid.GetColumnsInfo()->SetColumnVisible(1, FALSE);
    grid.SetColumnWidth(3, 133);
    grid.SetSortColumn(3, FALSE);
    ASSERT_TRUE(grid.SaveState(u"Main", 3));
    const std::u16string before = Columns();

    // Each setting is moved away from its saved value first; otherwise the checks below would pass
    // even if LoadState did nothing.
    grid.GetColumnsInfo()->ChangeColumnOrder(2, 2);
    grid.GetColumnsInfo()->SetColumnVisible(1, TRUE);
    grid.SetColumnWidth(3, 50);
    grid.RemoveSortColumn(3);
    ASSERT_TRUE(grid.LoadState(u"Main", 3));
    EXPECT_EQ(Columns(), before);
    EXPECT_EQ(grid.GetColumnWidth(3), 133);
    // -1 stands for the descending order that SetSortColumn was given with FALSE.
    EXPECT_EQ(grid.GetColumnsInfo()->GetColumnSortState(3), -1);

    grid.InsertColumn(4, u"E", 50); // another version of the program
    // The saved state describes four columns and the grid now has five, so it is refused.
    EXPECT_FALSE(grid.LoadState(u"Main", 3));
}

TEST_F(ZynGridStateTest, AViewWhoseDocumentCouldNotBeOpenedLeavesTheColumnsOfOthers)
{
    grid.SetColumnWidth(1, 133);
    ASSERT_TRUE(grid.SaveState(u"Main", 3));
    // This control never gets a window or columns. It saves under the same name and index as the
    // real grid, so a save that went through would replace the 133 stored above.
    CZynGridCtrl unused;
    EXPECT_FALSE(unused.SaveState(u"Main", 3));
    grid.SetColumnWidth(1, 50);
    EXPECT_TRUE(grid.LoadState(u"Main", 3));
    EXPECT_EQ(grid.GetColumnWidth(1), 133);
}

TEST_F(ZynGridStateTest, WidthsFitTheScreenThatTheyComeBackOn)
{
    grid.SetColumnWidth(1, 100);
    ASSERT_TRUE(grid.SaveState(u"Main", 3));
    {
        // The block ends the holder's life before LoadState reads the changed key.
        CZynRegistryHolder holder;
        CZynRegistry& registry = holder.GetRegistry();
        ASSERT_TRUE(registry.CreateKey(grid.GetRegistryKey(u"Main", 3)));
        registry.Write(u"Resolution", 192); // where all is twice as large
    }
    ASSERT_TRUE(grid.LoadState(u"Main", 3));
    // The width of 100 was stored for 192 dots per inch and is loaded at 96, so it becomes 100 *
    // 96 / 192 = 50.
    EXPECT_EQ(grid.GetColumnWidth(1), 50);
}

TEST_F(ZynGridStateTest, NarrowColumnsComeBackFromALargerScreen)
{
    platform::Answers().perMonitorDpi = true;
    grid.SetCustomRowHeights(40, 40);
    grid.AdjustLayout();
    grid.SetColumnWidth(1, 50);
    // The width goes from 50 to 100 at 192 and must return to exactly 50 at 96. The change reaches
    // the grid through messages, hence Settle before the check.
    for (const int dpi : {192, 96}) {
        platform::host::Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Screen"}}, dpi);
        Settle();
        EXPECT_EQ(grid.GetColumnWidth(1), 50 * dpi / 96);
    }
}

TEST_F(ZynGridStateTest, DamagedStateIsPutRight)
{
    ASSERT_TRUE(grid.SaveState(u"Main", 3));
    CArray<int, int> order, widths;
    // Column 3 appears twice, and 99 and -5 don't exist. What remains is 3, 1, and the missing
    // columns 0 and 2 follow in their own order, which gives DBAC.
    for (const int column : {3, 99, -5, 3, 1})
        order.Add(column);
    // One width is negative and one absurdly large. Column 0 comes back 80 wide in place of -7.
    for (const int width : {-7, 2'000'000'000, 90, 100})
        widths.Add(width);
    Store(u"ColumnOrder", order);
    Store(u"ColumnWidth", widths);
    CList<int, int> groups;
    // Column 77 doesn't exist and 2 is named twice, so a single group column is left.
    for (const int column : {77, 2, 2})
        groups.AddTail(column);
    Store(u"Groupping", groups);
    CMap<int, int, int, int> sorted;
    // The first entry names a column that doesn't exist, the second a sort state that is none, so
    // no sorting remains at all.
    sorted.SetAt(50, 1);
    sorted.SetAt(1, 12345);
    Store(u"SortColumns", sorted);
    ASSERT_TRUE(grid.LoadState(u"Main", 3));
    EXPECT_EQ(Columns(), u"DBAC");
    EXPECT_EQ(grid.GetColumnWidth(0), 80);
    EXPECT_EQ(grid.GetColumnsInfo()->GetGroupColumnCount(), 1);
    EXPECT_FALSE(grid.IsSortActive());
}

TEST_F(ZynGridStateTest, HiddenColumnsWaitInTheChooserAndAreDraggedBack)
{
    grid.EnableHeader(TRUE, ZynGridHeaderMove | ZynGridHeaderSelect);
    grid.GetColumnsInfo()->SetColumnVisible(1, FALSE);
    grid.AdjustLayout();
    grid.ShowColumnChooser(TRUE);
    Settle();
    ASSERT_TRUE(grid.IsColumnChooserVisible());
    const HWND chooser = ::FindWindowW(nullptr, u"Field Chooser");
    // GW_CHILD gives the topmost child of the chooser, which is its list box.
    const HWND list = ::GetWindow(chooser, GW_CHILD);
    ASSERT_EQ(::SendMessageW(list, LB_GETCOUNT, 0, 0), 1);
    // The open chooser must take up a column hidden now, and drop it again once it is shown,
    // without being opened anew.
    grid.GetColumnsInfo()->SetColumnVisible(2, FALSE);
    EXPECT_EQ(::SendMessageW(list, LB_GETCOUNT, 0, 0), 2);
    grid.GetColumnsInfo()->SetColumnVisible(2, TRUE);
    // Drag takes both points relative to the list, so the spot in the grid's header goes through
    // screen coordinates first. The start lies on the first entry, which is the hidden column.
    POINT target{100, grid.GetHeaderArea().top + 5}, from{20, 8};
    ::ClientToScreen(grid, &target);
    ::ScreenToClient(list, &target);
    Drag(list, from, target);
    EXPECT_EQ(grid.GetColumnCount(TRUE), 4);
    EXPECT_EQ(::SendMessageW(list, LB_GETCOUNT, 0, 0), 0);

    ::SendMessageW(chooser, WM_CLOSE, 0, 0);
    Settle();
    EXPECT_FALSE(grid.IsColumnChooserVisible());
    // Closing merely hides the chooser; its window lives on.
    EXPECT_TRUE(::IsWindow(chooser));
}

TEST_F(ZynGridStateTest, TheChoosersFrameGrowsWithIt)
{
    CRuntimeClass* before = CZynVisualManager::GetInstance()->GetRuntimeClass();
    // The manager class holds for the whole process, so it is put back at the end for the tests
    // that follow.
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    grid.ShowColumnChooser(TRUE, TRUE, TRUE);
    const HWND chooser = ::FindWindowW(nullptr, u"Field Chooser");
    ::SetWindowPos(chooser, nullptr, 100, 100, 300, 300, SWP_NOZORDER);
    Settle();
    // The window now reaches from 100 to 400 across, so 387, 115 lies 13 pixels from its right
    // edge and 15 below its top, where the close button belongs.
    EXPECT_EQ(::SendMessageW(chooser, WM_NCHITTEST, 0, MAKELPARAM(387, 115)), CZynCaptionButton::HitClose);
    EXPECT_EQ(::WindowFromPoint(CPoint(387, 115)), chooser) << "its old shape cuts nothing off";
    CZynVisualManager::SetManagerClass(before);
}

// The constructor that the compiler supplies is public, so the tests can create such a view with
// new.
class ShownView : public CZynGridView
{
};

TEST_F(ZynGridStateTest, TheChooserComesAndGoesWithItsView)
{
    auto* view = new ShownView; // deletes itself
    ASSERT_TRUE(view->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), &parent, 9));
    view->GetGrid()->InsertColumn(0, u"A", 50);
    view->GetGrid()->ShowColumnChooser(TRUE);
    Settle();
    ASSERT_TRUE(view->GetGrid()->IsColumnChooserVisible());
    view->ShowWindow(SW_HIDE); // another view takes its place
    Settle();
    EXPECT_FALSE(view->GetGrid()->IsColumnChooserVisible());
    view->ShowWindow(SW_SHOW);
    Settle();
    // Nobody asked for the chooser again: the view remembers that it was open when it was hidden.
    EXPECT_TRUE(view->GetGrid()->IsColumnChooserVisible());
    view->DestroyWindow();
}

TEST_F(ZynGridStateTest, AnActiveChooserGoesWithItsViewThoughThatGetsTheFocus)
{
    auto* frame = new CFrameWnd; // both delete themselves
    ASSERT_TRUE(frame->Create(nullptr, u"", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 400, 300)));
    auto* view = new ShownView;
    ASSERT_TRUE(view->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), frame, 9));
    view->GetGrid()->InsertColumn(0, u"A", 50);
    view->GetGrid()->AddRow(view->GetGrid()->CreateRow(1));
    view->GetGrid()->AdjustLayout();
    view->GetGrid()->SetCurSel(0, 0, SM_SINGLE | SM_SELECT); // drawn anew with the focus
    frame->SetActiveView(view);
    view->GetGrid()->ShowColumnChooser(TRUE);
    Settle();
    ::SetActiveWindow(::FindWindowW(nullptr, u"Field Chooser"));
    Settle();
    // The chooser is the active window at this moment, so hiding the view also moves the
    // activation. The focus coming back to the grid must not bring the chooser up again.
    view->ShowWindow(SW_HIDE);
    Settle();
    EXPECT_FALSE(view->GetGrid()->IsColumnChooserVisible());
    frame->DestroyWindow();
}

TEST_F(ZynGridStateTest, TheChooserStaysAwayWhileAnotherDocumentLiesOverTheGrid)
{
    // With this style the area under a sibling is left out of the grid's painting, so the grid
    // counts as covered while the other window lies on top.
    grid.ModifyStyle(0, WS_CLIPSIBLINGS);
    CWnd other;
    other.Create(u"Static", u"", WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, CRect(0, 0, 600, 500), &parent, 9);
    other.SetWindowPos(&CWnd::wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    grid.ShowColumnChooser(TRUE);
    CZynGridColumnChooser::HideWith(grid);
    grid.RedrawWindow(); // as when the theme changes
    EXPECT_FALSE(grid.IsColumnChooserVisible());
    // Now the grid has to paint the uncovered area, and the chooser returns with that.
    other.DestroyWindow();
    Settle();
    EXPECT_TRUE(grid.IsColumnChooserVisible());
}

TEST_F(ZynGridStateTest, ADocumentIsSavedWithWhatIsBeingWritten)
{
    struct Program : CZynGridView { // makes one change of what was typed
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            // The comparison adds 1 for an end of editing and 0 for other messages.
            changes += message == ZYLM_GRID_ITEM_ENDINPLACEEDIT;
            return CZynGridView::WindowProc(message, wParam, lParam);
        }
        int changes = 0;
    };
    grid.ShowWindow(SW_HIDE); // it lies above
    auto* view = new Program;
    ASSERT_TRUE(view->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), &parent, 9));
    CZynGridCtrl& cells = *view->GetGrid();
    cells.InsertColumn(0, u"A", 50);
    cells.AddRow(cells.CreateRow(1));
    cells.AdjustLayout();
    CZynGridItem* item = cells.GetRow(0)->GetItem(0);
    const CPoint place = item->GetRect().CenterPoint();
    // The first round ends the edit by the save command, the second by taking the focus away. The
    // texts differ so that the label left by the first can't satisfy the second.
    for (const bool isInPane : {false, true}) {
        Click(cells, place.x, place.y);
        ASSERT_TRUE(cells.IsEditing());
        const CString text(isInPane ? u"newer" : u"new");
        item->GetInPlaceWnd()->SetWindowText(text);
        const int before = view->changes;
        if (isInPane)
            LeaveField(::GetFocus());
        else
            view->OnCmdMsg(ID_FILE_SAVE, CN_COMMAND, nullptr, nullptr);
        EXPECT_EQ(item->GetLabel(), text);
        EXPECT_EQ(view->changes, before + 1) << "after it, the document would count as changed";
    }
    view->DestroyWindow();
}
}
}
