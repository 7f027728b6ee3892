/*
 * Tests a Gantt control, a table of tasks beside a chart of their bars, through its windows: tasks
 * are added or changed in code, or by simulated mouse and keys, and then rows, items, dates,
 * messages or pixels are compared. The fixture creates a host window with one control in it for
 * each test, and the host records or answers what the control reports to its owner. Most
 * structural tests rest on one rule: row i of the table belongs to item i of the chart's storage
 * and lies at the same height. The helper that checks it settles first, so it can directly follow
 * a change.
 */
#include "gantt/ZynGanttControl.h"

#include <functional>
#include <random>

#include "app/ZynWorkspace.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "gantt/ZynGanttChart.h"
#include "gantt/ZynGanttGrid.h"
#include "gantt/ZynGanttItem.h"
#include "gantt/ZynGanttView.h"
#include "grid/ZynGridDateTimeItem.h"
#include "platform/host/MemoryDesktop.h"
#include "platform/system/Settings.h"
#include "support/Program.h"
#include "theme/ThemeRegistry.h"
#include "theme/ZynVisualManager.h"

using namespace test;

namespace
{

// Dates are given as days from this midnight, so day 3 is 17 June 2027 and day 5 is 19 June.
const COleDateTime Monday(2027, 6, 14, 0, 0, 0);

class ZynGanttControlTest : public Program
{
protected:
    ZynGanttControlTest()
    {
        control.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 700, 300), CWnd::FromHandle(window), 1);
        control.GetGrid()->InsertColumn(0, u"Task", 150);
        control.GetGrid()->InsertColumn(1, u"Progress", 60);
        // The roles refer to column indexes, so the columns are inserted first. Tests that add a
        // date column go on with index 2.
        control.SetNameColumn(0);
        control.SetProgressColumn(1);
        // The delta is the time that one pixel stands for. At an hour each, a task of two days is
        // 48 pixels wide, and a drag by 24 pixels is one day.
        Chart().SetTimeDelta(COleDateTimeSpan(0, 1, 0, 0), FALSE); // 24 pixels for a day
        Chart().SetLeftMostTime(Monday);
    }
    // The control's window is a child of the host, so it is destroyed here, while both members
    // still exist.
    ~ZynGanttControlTest() override { control.DestroyWindow(); }

    // Both times are in days and may be fractions: from 2 and days 1 give a task from the start of
    // day 2 to the start of day 3. The item goes to the chart, which holds it from then on, so
    // tests don't delete it and use the reference only while the item is in the storage.
    CZynGanttItem& Add(LPCTSTR name, double from, double days, int level = 0, BOOL group = FALSE)
    {
        auto* item =
            new CZynGanttItem(name, Monday + COleDateTimeSpan(from), Monday + COleDateTimeSpan(from + days), 0, level);
        // Set before the item is added, so that the chart meets it as a group from the start.
        item->SetGroup(group);
        Chart().AddItem(item);
        return *item;
    }
    // Checks the rule that joins the two panes: as many rows as items, the same names in the same
    // order, the same rows hidden and the same upper edge for those that show. The tops are
    // compared as they are, each in its own pane, so headers of different heights would fail here
    // too.
    void ExpectInStep()
    {
        Settle();
        const CZynGanttItemStorageBase& items = *Chart().GetStorage();
        // An ASSERT because the loop would otherwise ask the table for rows that it doesn't have.
        // It leaves only this helper; the calling test goes on.
        ASSERT_EQ(Grid().GetRowCount(), items.GetCount());
        for (int i = 0; i < items.GetCount(); ++i) {
            EXPECT_EQ(Grid().GetRowAt(i)->GetItem(0)->GetLabel(), items.GetItem(i)->GetName());
            const CRect row = Grid().GetRowRectAt(i), bar = Chart().GetItemRowRect(items.GetItem(i));
            EXPECT_EQ(row.IsRectEmpty(), bar.IsRectEmpty()) << i;
            // A hidden row has an empty rectangle on both sides, and its top says nothing.
            if (!bar.IsRectEmpty()) {
                EXPECT_EQ(row.top, bar.top) << i;
            }
        }
    }
    // Opens the first update to the tests and calls the printing of CZynControlView by its
    // qualified name, so no override further down takes part.
    struct View : CZynGanttView {
        using CZynGanttView::OnInitialUpdate;
        void Print(CDC& dc, CPrintInfo& info) { CZynControlView::OnPrint(&dc, &info); }
    };
    // Hides the fixture's control, as the view lies in the same host window. The columns come
    // after OnInitialUpdate, which the framework would otherwise call. Callers end the view with
    // DestroyWindow and don't delete it.
    View* OpenView()
    {
        control.ShowWindow(SW_HIDE);
        auto* view = new View;
        view->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, CRect(0, 0, 600, 200), CWnd::FromHandle(window), 9);
        view->OnInitialUpdate();
        view->GetGanttControl().GetGrid()->InsertColumn(0, u"Task", 150);
        view->GetGanttControl().SetNameColumn(0);
        return view;
    }
    // The screen keeps its 1920 by 1080 pixels; only the DPI changes. Tests that use this go back
    // to 96 at their end.
    static void ScaleDesktop(int dpi)
    {
        platform::Answers().perMonitorDpi = true;
        platform::host::Memory().SetScreens({{{0, 0, 1920, 1080}, {0, 0, 1920, 1080}, true, u"Screen"}}, dpi);
        Settle();
    }
    // Gives fractions as well, so a task that was dragged to noon would show as 1.5 and fail a
    // comparison with a whole day.
    static double Day(const COleDateTime& time) { return (time - Monday).GetTotalDays(); }

    TestWindow window;
    CZynGanttControl control;
    CZynGanttChart& Chart() { return *control.GetChart(); }
    CZynGanttGrid& Grid() { return *control.GetGrid(); }
};

// The theme is chosen before the control exists. If creation has already applied it everywhere,
// the message that announces a new theme can't change a single pixel.
TEST_F(ZynGanttControlTest, WearsTheThemeFromTheStart)
{
    CZynVisualManager::SetManagerClass(ThemeRegistry::Prepare(44));
    CZynValueScope themed(SystemInfo().m_bControlsVisualManagerStyle, TRUE);
    CZynGanttControl dark;
    dark.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 700, 300), CWnd::FromHandle(window), 2);
    dark.GetGrid()->InsertColumn(0, u"Task", 150);
    Settle();
    const Picture before = TakeWindow(dark);
    dark.SendMessage(ZYLM_CHANGEVISUALMANAGER);
    Settle();
    EXPECT_EQ(Differences(before, TakeWindow(dark)), 0);
    dark.DestroyWindow();
    // The manager is shared by the whole program, so the theme must not stay for the tests that
    // follow.
    CZynVisualManager::SetManagerClass(nullptr);
}

// Has the control paint itself and its children into a bitmap through WM_PRINT and compares that
// with what is on its window.
TEST_F(ZynGanttControlTest, APictureOfItShowsWhatTheWindowShows)
{
    Add(u"One", 0, 2);
    Settle();
    CBitmap bitmap;
    bitmap.Attach(CZynGdiPainter::CreateDIB24(CSize(700, 300)));
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    CBitmap* old = dc.SelectObject(&bitmap);
    control.SendMessage(WM_PRINT, WPARAM(dc.m_hDC), PRF_CLIENT | PRF_CHILDREN | PRF_ERASEBKGND);
    // Both pictures are cut to these 360 by 260 pixels, so they have the same size when they are
    // compared.
    const CRect seen(0, 0, 360, 260);
    EXPECT_EQ(Differences(TakeWindow(control).Part(seen), TakeDC(dc, 360, 260)), 0);
    // GDI doesn't delete a bitmap while it is selected into a DC, so the old one goes back before
    // the destructors run.
    dc.SelectObject(old);
}

// Takes one tree through collapsing, renaming, hiding, filters, scale, size and removal, and
// checks the rows after each step. The steps build on each other: states such as the closed inner
// group are meant to be still there later on.
TEST_F(ZynGanttControlTest, BothPanesShowTheSameRowsWhateverHappens)
{
    Add(u"Group", 0, 4, 0, TRUE);
    Add(u"One", 0, 2, 1);
    CZynGanttItem& inner = Add(u"Inner", 2, 2, 1, TRUE);
    Add(u"Deep", 2, 1, 2);
    CZynGanttItem& last = Add(u"Last", 4, 1);
    ExpectInStep();
    // Hides Deep alone; closing row 0 afterwards hides rows 1 to 3.
    Grid().GetRowAt(2)->Expand(FALSE);
    ExpectInStep();
    Grid().GetRowAt(0)->Expand(FALSE);
    ExpectInStep();
    // Ends with FALSE, so Inner is closed when its parent opens again below.
    for (const BOOL open : {TRUE, FALSE}) { // inside of the closed one
        Grid().GetRowAt(2)->Expand(open);
        ExpectInStep();
    }
    last.SetName(u"Renamed");
    Add(u"New", 1, 1);
    ExpectInStep();
    Grid().GetRowAt(0)->Expand(TRUE);
    EXPECT_FALSE(Chart().GetStorage()->GetItem(3)->IsVisible()); // its own group is still closed
    ExpectInStep();
    last.SetVisible(FALSE);
    ExpectInStep();
    Chart().SetRowHeight(40);
    ExpectInStep();
    Grid().EnableFilterBar(TRUE);
    ExpectInStep();
    Grid().EnableGroupByBox(TRUE);
    ExpectInStep();
    Grid().EnableGroupByBox(FALSE);
    ExpectInStep();
    // Of the names at this point only New contains a w, so the row of One must be empty in the
    // chart as well.
    Grid().SetFilterBarText(0, u"w");
    ExpectInStep();
    EXPECT_TRUE(Chart().GetItemRowRect(Chart().GetStorage()->GetItem(1)).IsRectEmpty());
    Grid().ClearAllFilters();
    ExpectInStep();
    Grid().SetScaleRange(0.5, 2);
    Grid().SetScale(1.5);
    ExpectInStep();
    control.SetWindowPos(nullptr, 0, 0, 600, 280, SWP_NOMOVE | SWP_NOZORDER);
    ExpectInStep();
    // The 40 that were set above, times the scale of 1.5.
    EXPECT_EQ(Chart().GetRowHeight(), 60);
    // Both indexes are included. Deep, the child of the removed group, stays in the storage.
    Chart().GetStorage()->RemoveItems(2, 2); // the group alone
    ExpectInStep();
    for (const int header : {0, 1}) { // the table has one anyway
        Chart().ShowHeader(header, FALSE);
        ExpectInStep();
    }
    (void)inner;
    Chart().GetStorage()->RemoveAllItems();
    ExpectInStep();
}

// Nothing settles between adding and asking: the table must have row 100 as soon as the item is in
// the storage, or there would be nothing to scroll to.
TEST_F(ZynGanttControlTest, ANewTaskIsSelectedAndShownAtOnce)
{
    for (int i = 0; i < 100; ++i)
        Add(u"Task", i % 20, 2);
    CZynGridRow* last = Grid().GetRowAt(99);
    Grid().SelectRow(last);
    EXPECT_TRUE(Chart().GetStorage()->GetItem(99)->IsSelected());
    Add(u"New", 1, 2);
    Grid().EnsureVisible(Grid().GetRowAt(100), TRUE);
    EXPECT_GT(Grid().GetVScrollPos(), 0);
    ExpectInStep();
}

// Each turn appends one task, so the new one is at index 0, 1 and 2 in turn. Its cell is opened
// without settling first, which would fail if the row came only later.
TEST_F(ZynGanttControlTest, ANewTaskGetsTheNameThatIsTypedAtOnce)
{
    for (const int place : {0, 1, 2}) {
        CZynGanttItem& task = Add(u"New", 1, 2);
        Grid().SetCurSel(place, 0, SM_SINGLE | SM_SELECT);
        Grid().SetFocus();
        EXPECT_TRUE(Grid().EditItem(Grid().GetRowAt(place)));
        Settle();
        EXPECT_TRUE(Grid().IsEditing());
        // Selects the text that the editor opened with, so that the typed name replaces it.
        Key({VK_CONTROL, 'A'});
        Type(u"Stairs");
        Key(VK_RETURN);
        EXPECT_EQ(std::u16string(task.GetName()), u"Stairs");
    }
}

// Rows 4 and 5 are selected as a range and row 2 is added, which also makes it the current one.
// Indenting items 2 and 4 turns them into children of the groups above them; neither the current
// cell nor the selection may follow from that to other rows.
TEST_F(ZynGanttControlTest, WhoIndentsTasksStaysInTheirRows)
{
    for (int i = 0; i < 6; ++i)
        Add(u"Task", i, 2, 0, TRUE);
    Settle();
    Grid().SetCurSel(4, 1, SM_SINGLE | SM_SELECT);
    Grid().SetCurSel(5, 1, SM_EXTEND | SM_SELECT);
    Grid().SetCurSel(2, 1, SM_ADD | SM_SELECT);
    CZynGanttItemStorageBase& items = *Chart().GetStorage();
    items.GetItem(2)->SetLevel(1);
    items.GetItem(4)->SetLevel(1);
    Settle();
    EXPECT_EQ(Grid().GetCurSelItemID(), CZynGridItemID(2, 1));
    for (int i = 0; i < 6; ++i) {
        EXPECT_EQ(Grid().IsRowSelected(i), i == 2 || i >= 4);
        EXPECT_EQ(items.GetItem(i)->IsSelected(), i == 2 || i >= 4);
    }
    ExpectInStep();
}

// The selected task is Two, first in row 1. Adding a task, indenting another and removing One
// change its surroundings and its row number, but not the selection, so no message may arrive. The
// second removal takes Two itself, and that has to be reported exactly once.
TEST_F(ZynGanttControlTest, TheOwnerHearsOfASelectionOnlyWhenItIsAnotherOne)
{
    for (const LPCTSTR name : {u"One", u"Two", u"Three"})
        Add(name, 0, 2, 0, TRUE);
    Settle();
    Grid().SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
    window.records.clear(); // a pane beside the plan may show that task, and what is being written about it
    Add(u"New", 1, 2);
    Settle();
    Chart().GetStorage()->GetItem(2)->SetLevel(1);
    Chart().GetStorage()->RemoveItems(0, 0);
    Settle();
    EXPECT_EQ(Grid().GetCurSelItemID().m_nRow, 0);
    EXPECT_EQ(window.Count(ZYLM_GRID_SEL_CHANGED), 0);
    Chart().GetStorage()->RemoveItems(0, 0);
    Settle();
    EXPECT_EQ(window.Count(ZYLM_GRID_SEL_CHANGED), 1);
}

// Starts typing a name, changes the plan in the middle and types the rest. Each of the seven ways
// runs twice, first without a filter and then with one that the unfinished name doesn't pass.
TEST_F(ZynGanttControlTest, ANameIsTypedToItsEndWhileOtherTasksComeAndGo)
{
    CZynGanttItemStorageBase& items = *Chart().GetStorage();
    for (LPCTSTR name : {u"House", u"Dig", u"Walls", u"Roof"})
        Add(name, 0, 2, name == std::u16string(u"House") ? 0 : 1, TRUE);
    CZynGanttItem* walls = items.GetItem(2);
    // The order matters, as the changes add up over the turns. The third way removes index 1,
    // which is the Plan that the second one has just put there; walls itself must not be removed,
    // as the pointer is used to the end. The last way needs an item after walls to swap with.
    const std::function<void()> ways[] = {[&] { Add(u"Last", 4, 1); },
                                          [&] {
                                              // Insert and Swap work on the storage directly, so
                                              // the table and the chart are brought up to date by
                                              // hand.
                                              items.Insert(1, new CZynGanttItem(u"Plan", Monday, Monday));
                                              control.UpdateGrid();
                                              Chart().RedrawAll();
                                          },
                                          [&] { items.RemoveItems(1, 1); },
                                          [&] { items.RemoveItems(0, 0); },
                                          [&] { walls->SetLevel(walls->GetLevel() + 1); },
                                          [&] { items.GetItem(0)->SetName(u"Other"); },
                                          [&] {
                                              items.Swap(items.IndexOf(walls), items.IndexOf(walls) + 1);
                                              control.UpdateGrid();
                                              Chart().RedrawAll();
                                          }};
    Grid().EnableFilterBar(TRUE);
    for (size_t turn = 0; turn < 2 * std::size(ways); ++turn) {
        SCOPED_TRACE(turn);
        const auto& go = ways[turn % std::size(ways)];
        Grid().SetFilterBarText(0, turn < std::size(ways) ? u"" : u"w"); // half the name doesn't match
        Settle();
        // The index is looked up in each turn, since earlier ones have moved the task.
        Grid().SetCurSel(items.IndexOf(walls), 0, SM_SINGLE | SM_SELECT);
        Grid().SetFocus();
        Type(u"Inner");
        ASSERT_TRUE(Grid().IsEditing());
        go();
        Settle();
        Type(u" walls");
        Key(VK_RETURN);
        // Both halves have to arrive in the same task; an editor that was closed or moved to
        // another row by the change would lose one of them.
        EXPECT_EQ(std::u16string(walls->GetName()), u"Inner walls");
        ExpectInStep();
        walls->SetName(u"Walls");
    }
}

// A lone minus is no number, so the edit can't simply be stored when another task arrives. After
// Escape the current cell must still be the progress of row 2: 50 becomes 0.5 there, and the name
// in row 0 is untouched.
TEST_F(ZynGanttControlTest, WhoWroteNoNumberIsStillThereAfterATaskHasCome)
{
    for (int i = 0; i < 3; ++i)
        Add(u"Task", i, 2);
    Settle();
    Grid().SetFocus();
    Grid().SetCurSel(2, 1, SM_SINGLE | SM_SELECT);
    Type(u"-");
    Add(u"New", 4, 1);
    Settle();
    Key(VK_ESCAPE);
    Type(u"50");
    Key(VK_RETURN);
    EXPECT_EQ(std::u16string(Chart().GetStorage()->GetItem(0)->GetName()), u"Task");
    EXPECT_EQ(Chart().GetStorage()->GetItem(2)->GetProgress(), 0.5);
}

// Both names pass the filter until the first one becomes Roof. New contains a w and passes too, so
// there would be a visible row to select; still, neither a current row nor a selected item may be
// left over.
TEST_F(ZynGanttControlTest, ATaskThatIsFilteredOutByItsNewNameIsSelectedNoMore)
{
    for (LPCTSTR name : {u"Walls", u"Window"})
        Add(name, 0, 2);
    Grid().EnableFilterBar(TRUE);
    Grid().SetFilterBarText(0, u"w");
    Settle();
    Grid().SetFocus();
    Grid().SetCurSel(0, 0, SM_SINGLE | SM_SELECT);
    Type(u"Roof");
    Key(VK_RETURN);
    Add(u"New", 4, 1);
    Settle();
    EXPECT_FALSE(Grid().GetCurSelRow());
    EXPECT_FALSE(Chart().GetStorage()->GetItem(0)->IsSelected());
}

// Opens a date cell and changes the scale to 150 percent and back. The editor must survive both
// and move along with its cell.
TEST_F(ZynGanttControlTest, AnOpenDateStaysInItsCellAtAnotherScale)
{
    Grid().InsertColumn(2, u"Start", 120);
    control.SetStartColumn(2, CZynGridDateTimeItem::ShowDate);
    for (int i = 0; i < 4; ++i)
        Add(u"Task", i, 2);
    Settle();
    Grid().SetFocus();
    Grid().SetCurSel(3, 2, SM_SINGLE | SM_SELECT);
    Key(VK_F2);
    for (const int dpi : {144, 96}) {
        ScaleDesktop(dpi);
        CZynGridItem* item = Grid().GetItemByID({3, 2});
        ASSERT_TRUE(AfxGetSafeHwnd(item->GetInPlaceWnd()));
        CRect edit;
        // The window's rectangle is in screen coordinates and the cell's in those of the table, so
        // it is converted before they are compared.
        item->GetInPlaceWnd()->GetWindowRect(edit);
        Grid().ScreenToClient(edit);
        EXPECT_TRUE(item->GetRect().PtInRect(edit.CenterPoint())) << dpi;
    }
}

// Rows and bars have to change their height together, and the view should keep its place in the
// list while they do.
TEST_F(ZynGanttControlTest, ScrolledRowsStayBesideTheirBarsAtAnotherScaleAndInAnotherFont)
{
    for (int i = 0; i < 100; ++i)
        Add(u"Task", i % 20, 2);
    Settle();
    int upper = 0, lower = 0, upperBefore = 0, lowerBefore = 0;
    Chart().GetHeaderHeights(upperBefore, lowerBefore);
    Chart().SetVScrollPos(600);
    // Gives the index of the uppermost row. Its distance in pixels depends on the row height, so
    // it can't be compared across scales or fonts.
    const auto top = [this] { return Grid().GetRowLayout().FindAt(Grid().GetVScrollPos()); };
    const int before = top();
    for (const int dpi : {192, 96}) {
        ScaleDesktop(dpi);
        ExpectInStep();
        EXPECT_EQ(top(), before);
    }
    CFont large;
    // The size is in tenths of a point, so this is 20 points.
    large.CreatePointFont(200, u"Segoe UI");
    // A null handle in WM_SETFONT asks for the default font, so the second turn undoes the first.
    for (const HFONT font : {HFONT(large), HFONT()}) {
        control.SendMessage(WM_SETFONT, WPARAM(font), TRUE);
        ExpectInStep();
        EXPECT_EQ(top(), before);
    }
    Chart().SetVScrollPos(100000); // to the end
    for (const int dpi : {192, 96}) {
        ScaleDesktop(dpi);
        ExpectInStep();
    }
    // The scale is back at 96 DPI here and the font is the default one, so any difference would be
    // left over from the changes.
    Chart().GetHeaderHeights(upper, lower);
    EXPECT_EQ(upper, upperBefore);
    EXPECT_EQ(lower, lowerBefore);
}

// At a height of 30 there is no room for the headers. What they were squeezed to must not be taken
// for their proper height when the window is 300 high again.
TEST_F(ZynGanttControlTest, HeadersAreAsHighAsBeforeWhenTheWindowWasTooLowForThem)
{
    Add(u"One", 0, 2);
    Settle();
    const int top = Chart().GetChartRect().top;
    for (int height : {30, 300}) {
        control.SetWindowPos(nullptr, 0, 0, 700, height, SWP_NOMOVE);
        Settle();
    }
    EXPECT_EQ(Chart().GetChartRect().top, top);
    ExpectInStep();
}

// Each pair of FALSE and TRUE ends with the header shown, so the rows must start where they did
// before, with the filter bar and without it. In between the rows may move, but only in both panes
// together.
TEST_F(ZynGanttControlTest, ScalesThatAreHiddenAndShownLeaveTheRowsWhereTheyWere)
{
    Add(u"One", 0, 2);
    for (const BOOL filterBar : {FALSE, TRUE, FALSE}) {
        Grid().EnableFilterBar(filterBar);
        Settle();
        const int top = Chart().GetChartRect().top;
        for (const int header : {0, 1, 0}) {
            for (const BOOL show : {FALSE, TRUE}) {
                Chart().ShowHeader(header, show);
                ExpectInStep();
            }
            EXPECT_EQ(Chart().GetChartRect().top, top) << filterBar << header;
        }
        CZynGanttHeaderCell lower;
        // Three pixels above the first row is inside the lower scale. Beside a filter bar that
        // scale has to begin exactly where the bar does.
        ASSERT_TRUE(Chart().HitTestHeader({40, top - 3}, lower));
        if (filterBar) {
            EXPECT_EQ(lower.headerRect.top, Grid().GetFilterBarArea().top);
            Grid().SetScaleRange(0.5, 1);
            Grid().SetScale(0.5);
            Settle();
            ASSERT_TRUE(Chart().HitTestHeader({40, Chart().GetChartRect().top - 3}, lower));
            EXPECT_GT(lower.headerRect.Height(), 15); // a line of its own letters
            // Back to full size, as the next turn measures again.
            Grid().SetScale(1);
        }
    }
}

// A pixel stands for 30 seconds, and the left edge is at 9:07, inside an hour that began at 9:00.
// The cells that are cut off there must still be named after their own beginning and not after the
// edge.
TEST_F(ZynGanttControlTest, APartOfAnHourIsNamedAsTheWholeOne)
{
    struct Chart : CZynGanttChart {
        void DrawHeaderText(CDC*, const CZynGanttHeaderCell& cell, const CString& text) override
        {
            // try_emplace keeps the first text for each header row and drops the later ones. The
            // map is sorted by the upper edge, so begin() is the upper scale and rbegin() the
            // lower one.
            names.try_emplace(cell.headerRect.top, text);
        }
        std::map<int, CString> names; // of the first cells
    } chart;
    chart.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 600, 200), CWnd::FromHandle(window), 2);
    control.ShowWindow(SW_HIDE);
    chart.SetTimeDelta(COleDateTimeSpan(0, 0, 0, 30), FALSE);
    chart.SetLeftMostTime(Monday + COleDateTimeSpan(0, 9, 7, 0));
    Settle();
    ASSERT_EQ(chart.names.size(), 2u);
    EXPECT_EQ(chart.names.begin()->second, u"9:00 AM");
    EXPECT_EQ(chart.names.rbegin()->second, u"00");
    chart.DestroyWindow();
}

// There are no tasks, so the point at 100, 150 shows the plain background. Beside the chart's
// headers the table must look just like that, over the row header at x 5 as well as over the
// cells.
TEST_F(ZynGanttControlTest, ATableWithoutHeadersIsBlankBesideThoseOfTheChart)
{
    Grid().EnableHeader(FALSE);
    Grid().EnableRowHeader(TRUE);
    Settle();
    const Picture table = TakeWindow(Grid());
    for (const int x : {5, 100})
        EXPECT_EQ(table.At(x, 5), table.At(100, 150)) << x; // below the rows
}

// The panes scroll together, but a table that is hidden must not pull the chart back to its own
// position when a task is added.
TEST_F(ZynGanttControlTest, AChartWhoseTableIsHiddenStaysWhereItWasScrolled)
{
    for (int i = 0; i < 100; ++i)
        Add(u"Task", i % 20, 2);
    Grid().ShowWindow(SW_HIDE);
    Settle();
    Chart().SetVScrollPos(700);
    Add(u"Another", 1, 2);
    Settle();
    EXPECT_EQ(Chart().GetVScrollPos(), 700);
}

// Saves at 96 DPI and loads at 192. The column of 100 pixels must come back as 200, and an hour
// for each pixel as half an hour, so that the same days take the same part of the screen.
TEST_F(ZynGanttControlTest, StoredSizesFitTheScreenThatTheyComeBackOn)
{
    CZynWorkspace workspace;
    app.SetRegistryKey(u"Test\\Gantt");
    control.GetSplitter().SetColumnInfo(0, 100, 30);
    control.GetSplitter().RecalcLayout();
    ASSERT_TRUE(control.SaveState(u"Main", 1));
    ScaleDesktop(192);
    // Another value than the stored one, so that the check fails if loading leaves the delta
    // alone.
    Chart().SetTimeDelta(COleDateTimeSpan(0, 3, 0, 0), FALSE);
    ASSERT_TRUE(control.LoadState(u"Main", 1));
    int width = 0, least = 0;
    control.GetSplitter().GetColumnInfo(0, width, least);
    EXPECT_EQ(width, 200);
    EXPECT_NEAR(Chart().GetTimeDelta().GetTotalMinutes(), 30, 0.01);
    ScaleDesktop(96);
}

// A view that was created but not initialised stores its state under the same name as the control.
// When the control loads that name afterwards, its name column must still work, so that a change
// in the cell reaches the task.
TEST_F(ZynGanttControlTest, WhatIsTypedReachesTheTasksAfterAnotherDocumentCouldNotBeOpened)
{
    CZynWorkspace workspace;
    app.SetRegistryKey(u"Test\\Gantt");
    ASSERT_TRUE(control.SaveState(u"Main", 1));
    struct View : CZynGanttView {
    };
    auto* unused = new View; // without its OnInitialUpdate
    ASSERT_TRUE(unused->Create(nullptr, nullptr, WS_CHILD, CRect(0, 0, 600, 200), CWnd::FromHandle(window), 9));
    unused->GetGanttControl().SaveState(u"Main", 1);
    unused->DestroyWindow();
    ASSERT_TRUE(control.LoadState(u"Main", 1));
    const CZynGanttItem& task = Add(u"One", 0, 2);
    Grid().GetRowAt(0)->GetItem(0)->SetValue(COleVariant(u"Two"));
    // The value was set in code, so the table is told of the change by hand.
    Grid().OnItemChanged(Grid().GetRowAt(0)->GetItem(0), 0, 0);
    EXPECT_EQ(task.GetName(), u"Two");
}

// The range and its left edge are set while the control is hidden, and the width changes once more
// before anything has settled. The wish has to hold until then: ten days, beginning at day 3.
TEST_F(ZynGanttControlTest, TheWantedRangeIsThereWhenItIsFirstSeen)
{
    control.ShowWindow(SW_HIDE);
    Chart().ShowTimeRange(Monday, Monday + COleDateTimeSpan(10.0));
    Chart().SetLeftMostTime(Monday + COleDateTimeSpan(3.0));
    control.ShowWindow(SW_SHOW);
    control.MoveWindow(0, 0, 1000, 300);
    EXPECT_EQ(Day(Chart().GetLeftMostTime()), 3);
    // The span counts in days, so days for each pixel times the width gives the days that are
    // visible.
    const auto days = [&] { return Chart().GetTimeDelta().m_span * Chart().GetChartRect().Width(); };
    EXPECT_NEAR(days(), 10, 0.1);
    Settle();
    control.MoveWindow(0, 0, 700, 300); // the user does that
    // From now on the time for each pixel stays and a narrower window shows fewer days; the old
    // wish must not stretch them again.
    EXPECT_LT(days(), 8);
}

// Does 200 random things to the plan and checks the rows after each. The fixed seed repeats the
// same acts, and the loop ends at the first failure, whose act is in the trace.
TEST_F(ZynGanttControlTest, TasksComeAtAllLevelsWhileTheRowsAreScrolled)
{
    std::mt19937 random(7);
    // Gives 0 to count - 1. The count must not be zero because of the remainder, hence the minimum
    // of 1 for an empty storage below.
    const auto below = [&random](int count) { return int(random() % unsigned(count)); };
    CZynGanttItemStorageBase& items = *Chart().GetStorage();
    for (int act = 0; act < 200 && !HasFailure(); ++act) {
        CString name;
        name.Format(u"%d", act);
        const int index = below(std::max(items.GetCount(), 1));
        // With fewer than 20 items the act is 0, which adds a task, so the cases that use the
        // index have items to work on. Otherwise 0 and 7 add, two of the eight choices.
        switch (items.GetCount() < 20 ? 0 : below(8)) {
        case 1: items.RemoveItems(index, index); break;
        case 2: items.GetItem(index)->SetLevel(below(3)); break;
        case 3: items.GetItem(index)->SetGroup(below(2)); break;
        case 4: Chart().SetVScrollPos(below(300)); break;
        case 5: Grid().EnableFilterBar(below(2)); break;
        case 6: Grid().SetFilterBarText(0, below(2) ? u"1" : u""); break;
        default: Add(name, below(5), 1, below(4), below(3) == 0); break;
        }
        SCOPED_TRACE(act);
        ExpectInStep();
    }
}

// Types into the parts of a date and checks what is stored once Return or Escape ends it. A date
// in the making may be invalid beside the other one; only the result counts.
TEST_F(ZynGanttControlTest, ADateIsTypedPartByPart)
{
    Grid().InsertColumn(2, u"Start", 100);
    control.SetStartColumn(2, CZynGridDateTimeItem::ShowDate);
    // Wide enough for all the date columns, since the clicks need visible cells.
    control.GetSplitter().SetColumnInfo(0, 500, 30);
    control.GetSplitter().RecalcLayout();
    CZynGanttItem& task = Add(u"Task", 0, 9);
    Settle();
    const CRect cell = Grid().GetRowAt(0)->GetItem(2)->GetRect();
    DoubleClick(Grid(), cell.left + 6, cell.CenterPoint().y); // the month
    // From the month to the day, which three steps up take from 14 to 17, day 3. The finish must
    // not move along.
    Key(VK_RIGHT);
    for (int i = 0; i < 3; ++i)
        Key(VK_UP);
    Key(VK_RETURN);
    EXPECT_EQ(Day(task.GetStart()), 3);
    EXPECT_EQ(Day(task.GetFinish()), 9);

    // On its way a date may pass the other one.
    Grid().InsertColumn(3, u"Finish", 100);
    control.SetFinishColumn(3, CZynGridDateTimeItem::ShowDate);
    const auto type = [this](int column, std::initializer_list<UINT> keys) {
        Settle();
        const CRect date = Grid().GetRowAt(0)->GetItem(column)->GetRect();
        DoubleClick(Grid(), date.left + 6, date.CenterPoint().y);
        for (const UINT key : keys)
            Key(key);
        Settle();
    };
    // After the first digit the day is 1, before the start on the 17th. That mustn't be refused or
    // corrected before the 9 follows.
    type(3, {VK_RIGHT, '1', '9', VK_RETURN});
    EXPECT_EQ(Day(task.GetStart()), 3);
    EXPECT_EQ(Day(task.GetFinish()), 5);
    // One month up the start lies after the finish; the step down brings it back before Return, so
    // both dates stay as they were.
    type(2, {VK_UP, VK_DOWN, VK_RETURN});
    EXPECT_EQ(Day(task.GetStart()), 3);
    EXPECT_EQ(Day(task.GetFinish()), 5);
    type(2, {VK_UP, VK_ESCAPE});
    EXPECT_EQ(Day(task.GetStart()), 3);
    EXPECT_EQ(Day(task.GetFinish()), 5);
    // Twice to the right is the year. Its digits pass through much earlier years, which must not
    // widen the scroll range.
    type(2, {VK_RIGHT, VK_RIGHT, '2', '0', '2', '7', VK_RETURN});
    EXPECT_EQ(Day(task.GetStart()), 3);
    Chart().RecalcLayout();                                                     // as the next painting does
    EXPECT_GT(Chart().GetScrollRange().start, Monday - COleDateTimeSpan(100.)); // not the year 2002
    // A month earlier would be 19 May, before the start on 17 June, so the finish is held at the
    // start.
    type(3, {VK_DOWN, VK_RETURN});                                              // no end before the start
    EXPECT_EQ(Day(task.GetFinish()), 3);
    EXPECT_EQ(Grid().GetRowAt(0)->GetItem(3)->GetLabel(), u"6/17/2027");

    // The editor is open but nothing was typed, so Return mustn't write its old date over the one
    // that the program has set meanwhile.
    type(3, {}); // only looks, while the program moves the task
    task.SetTimes(Monday, Monday + COleDateTimeSpan(1.0));
    Key(VK_RETURN);
    Settle();
    EXPECT_EQ(Grid().GetRowAt(0)->GetItem(3)->GetLabel(), u"6/15/2027");
}

// The owner computes dates from a column of its own while the control reports the changed cell.
// Five days give 19 June for the first task, and the next one ends two days later, so a row that
// wasn't edited has to show its new date as well.
TEST_F(ZynGanttControlTest, RowsShowTheDatesThatTheProgramGivesThemAfterACellWasChanged)
{
    Grid().InsertColumn(2, u"Finish", 100);
    control.SetFinishColumn(2, CZynGridDateTimeItem::ShowDate);
    Grid().InsertColumn(3, u"Days", 60); // the program's own
    CZynGanttItem& task = Add(u"Task", 0, 2);
    CZynGanttItem& next = Add(u"Next", 2, 2);
    window.on[ZYLM_GANTT_CTRL_READITEMFROMGRID] = [&](HWND, WPARAM, LPARAM lParam) {
        const auto& info = *reinterpret_cast<const CZynGanttGridItemInfo*>(lParam);
        const COleDateTime finish = Monday + COleDateTimeSpan(double(info.row->GetItem(3)->GetValue().lVal));
        task.SetTimes(Monday, finish);
        next.SetTimes(finish, finish + COleDateTimeSpan(2.0));
        return 0;
    };
    CZynGridItem& days = *Grid().GetRowAt(0)->GetItem(3);
    days.SetValue(COleVariant(LONG(5)));
    Grid().OnItemChanged(&days, 0, 3);
    EXPECT_EQ(Grid().GetRowAt(0)->GetItem(2)->GetLabel(), u"6/19/2027");
    EXPECT_EQ(Grid().GetRowAt(1)->GetItem(2)->GetLabel(), u"6/21/2027");
}

// The plan grows from 2 to 302 days, so the scroll bar's page must shrink to less than a fifth. It
// is read without settling, right after the dates were set.
TEST_F(ZynGanttControlTest, TheScrollBarReachesATaskThatIsPutOff)
{
    CZynGanttItem& task = Add(u"Task", 0, 2);
    Settle();
    const auto thumb = [this] {
        SCROLLINFO info{sizeof(info), SIF_PAGE};
        Chart().GetScrollBarCtrl(SB_HORZ)->GetScrollInfo(&info);
        return info.nPage;
    };
    const UINT before = thumb();
    task.SetTimes(task.GetStart(), task.GetFinish() + COleDateTimeSpan(300.));
    EXPECT_LT(thumb(), before / 5);
}

// Three cases: the owner has chosen nothing, has switched the themed look on, and has switched it
// off. The scroll bars of both panes must agree after each change of theme.
TEST_F(ZynGanttControlTest, ScrollBarsOfBothPanesLookAlikeInANewTheme)
{
    const auto look = [](CWnd& pane) {
        return static_cast<CZynScrollBar*>(pane.GetScrollBarCtrl(SB_HORZ))->m_nDrawMode;
    };
    for (int i = 0; i < 3; ++i) {
        if (i > 0) // at first nobody has chosen
            control.EnableVisualManagerStyle(i == 1);
        control.SendMessage(ZYLM_CHANGEVISUALMANAGER);
        EXPECT_EQ(look(Grid()), look(Chart())) << i;
    }
}

// The bar ends at day 1 and the view starts at day 3, so its right edge is at -48. The red beside
// it reaches from there to 52, so x 5 must be red although the bar itself is out of sight.
TEST_F(ZynGanttControlTest, WhatARendererDrawsBesideABarIsSeenWithoutTheBar)
{
    constexpr COLORREF Red = RGB(255, 0, 0);
    struct Renderer : CZynGanttRenderer {
        void DrawItem(CZynGanttItemDrawData& data) override
        {
            CZynGanttRenderer::DrawItem(data);
            data.dc->FillSolidRect(data.barRect.right, data.barRect.top, 100, data.barRect.Height(), Red);
        }
    };
    struct OwnChart : CZynGanttChart {
        CZynGanttRenderer* CreateRenderer() override { return new Renderer; }
    } chart;
    chart.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), CWnd::FromHandle(window), 2);
    control.ShowWindow(SW_HIDE);
    auto* item = new CZynGanttItem(u"One", Monday, Monday + COleDateTimeSpan(1.0));
    chart.AddItem(item);
    chart.SetTimeDelta(COleDateTimeSpan(0, 1, 0, 0), FALSE);
    chart.SetLeftMostTime(Monday + COleDateTimeSpan(3.0));
    Settle();
    const CRect bar = chart.GetItemBarRect(item);
    ASSERT_LT(bar.right, -40);
    EXPECT_EQ(TakeWindow(chart).At(5, bar.CenterPoint().y), Red);
    chart.DestroyWindow();
}

// The plain click on the middle bar sets the start of the range anew in each turn, so the second
// range doesn't include the first.
TEST_F(ZynGanttControlTest, AShiftClickSelectsAllBarsInBetween)
{
    std::vector<CZynGanttItem*> tasks;
    for (const LPCTSTR name : {u"1", u"2", u"3", u"4", u"5"})
        tasks.push_back(&Add(name, 1, 2));
    Settle();
    const auto click = [&](int task) {
        const CPoint center = Chart().GetItemBarRect(tasks[size_t(task)]).CenterPoint();
        Click(Chart(), center.x, center.y);
    };
    for (const int end : {0, 4}) { // from the middle, up and down
        click(2);
        HoldKey(VK_SHIFT);
        click(end);
        ReleaseKey(VK_SHIFT);
        for (int i = 0; i < 5; ++i)
            EXPECT_EQ(tasks[size_t(i)]->IsSelected() != FALSE, i >= std::min(2, end) && i <= std::max(2, end)) << i;
    }
}

// A task that is added to a closed group is hidden at once, and showing it by hand takes effect no
// sooner than the group opens. Rebuilding the table keeps the group closed, and once the group is
// removed its tasks must not stay hidden.
TEST_F(ZynGanttControlTest, ACollapsedGroupStaysSoAndGivesBackItsTasksWhenItGoes)
{
    Add(u"Group", 0, 4, 0, TRUE);
    CZynGanttItem& first = Add(u"One", 0, 2, 1);
    Settle();
    Grid().GetRowAt(0)->Expand(FALSE);
    CZynGanttItem& added = Add(u"Two", 2, 2, 1);
    EXPECT_FALSE(added.IsVisible());
    ExpectInStep();
    added.SetVisible(TRUE); // not before its group opens
    ExpectInStep();
    control.UpdateGrid();
    EXPECT_FALSE(Grid().GetRowAt(0)->IsExpanded());
    ExpectInStep();
    Chart().GetStorage()->RemoveItems(0, 0);
    EXPECT_TRUE(first.IsVisible());
    EXPECT_TRUE(added.IsVisible());
    ExpectInStep();
}

// House and Walls go, so Roof moves from row 3 to row 1 with Tiles behind it. It has to stay
// closed there and still be able to show Tiles.
TEST_F(ZynGanttControlTest, ACollapsedGroupStaysSoWhenTheOneAboveItGoes)
{
    Add(u"Plan", 0, 1);
    Add(u"House", 0, 4, 0, TRUE);
    Add(u"Walls", 0, 2, 1);
    Add(u"Roof", 2, 2, 1, TRUE);
    const CZynGanttItem& tiles = Add(u"Tiles", 2, 1, 2);
    Settle();
    Grid().GetRowAt(3)->Expand(FALSE);
    Chart().GetStorage()->RemoveItems(1, 2);
    EXPECT_FALSE(Grid().GetRowAt(1)->IsExpanded());
    ExpectInStep();
    Grid().GetRowAt(1)->Expand(TRUE);
    EXPECT_TRUE(tiles.IsVisible());
    ExpectInStep();
}

// Writes the storage to a file in memory and reads it back into the same storage. The closed group
// must come back closed, with its task hidden but not lost.
TEST_F(ZynGanttControlTest, ACollapsedGroupIsStillSoWhenItsPlanIsOpenedAgain)
{
    Add(u"Closed", 0, 4, 0, TRUE);
    Add(u"One", 0, 2, 1);
    Add(u"Open", 0, 4, 0, TRUE);
    Add(u"Two", 0, 2, 1);
    Settle();
    Grid().GetRowAt(0)->Expand(FALSE);
    CMemFile file;
    auto& storage = static_cast<CZynGanttItemStorage&>(*Chart().GetStorage());
    for (const UINT mode : {CArchive::store, CArchive::load}) {
        file.SeekToBegin();
        // The archive's destructor writes out its buffer at the end of each turn, so the data is
        // complete before the second turn reads it.
        CArchive archive(&file, mode);
        storage.Serialize(archive);
    }
    ExpectInStep();
    EXPECT_FALSE(Grid().GetRowAt(0)->IsExpanded());
    EXPECT_TRUE(Grid().GetRowAt(2)->IsExpanded());
    Grid().GetRowAt(0)->Expand(TRUE);
    EXPECT_TRUE(storage.GetItem(1)->IsVisible());
    ExpectInStep();
}

// The cell may show fewer digits than the task holds. Opening and closing it without a change must
// not store the shown value, or 0.456 would be rounded.
TEST_F(ZynGanttControlTest, AnEditorThatChangesNothingRoundsNothing)
{
    CZynGanttItem& task = Add(u"Task", 0, 2);
    task.SetProgress(0.456);
    Settle();
    CZynGridItem& cell = *Grid().GetRowAt(0)->GetItem(1);
    const CPoint center = cell.GetRect().CenterPoint();
    Click(Grid(), center.x, center.y);
    Key(VK_F2);
    ASSERT_TRUE(cell.GetInPlaceWnd());
    Key(VK_RETURN);
    EXPECT_FALSE(cell.GetInPlaceWnd());
    EXPECT_EQ(task.GetProgress(), 0.456);
}

// Moves a bar, then drags its end from just inside and from just outside the edge, and last has
// the owner refuse.
TEST_F(ZynGanttControlTest, ABarIsDraggedToTheNextDayUnlessItsOwnerRefuses)
{
    CZynGanttItem& task = Add(u"Task", 1, 2);
    CZynGanttItem& fixed = Add(u"Fixed", 1, 2);
    Settle();
    const CRect bar = Chart().GetItemBarRect(&task);
    EXPECT_EQ(bar.Width(), 48);
    // 30 pixels are 1.25 days and snap to one, so the task goes from days 1 to 3 to days 2 to 4
    // and keeps its length.
    Drag(Chart(), {bar.left + 10, bar.top + 5}, {bar.left + 10 + 30, bar.top + 5}); // a day and a quarter
    EXPECT_EQ(Day(task.GetStart()), 2);
    EXPECT_EQ(Day(task.GetFinish()), 4);

    const CRect moved = Chart().GetItemBarRect(&task);
    Drag(Chart(), {moved.right - 2, moved.top + 5}, {moved.right - 2 + 24, moved.top + 5});
    EXPECT_EQ(Day(task.GetStart()), 2);
    EXPECT_EQ(Day(task.GetFinish()), 5);

    const int end = Chart().GetItemBarRect(&task).right; // from outside, as the hand hardly sees the difference
    Drag(Chart(), {end + 2, moved.top + 5}, {end + 2 + 24, moved.top + 5});
    EXPECT_EQ(Day(task.GetStart()), 2);
    EXPECT_EQ(Day(task.GetFinish()), 6);

    // Any result but zero would do as a no; the bar must then stay where it was.
    window.on[ZYLM_GANTT_ITEM_MOVING] = [](HWND, WPARAM, LPARAM) { return 1; };
    const CRect other = Chart().GetItemBarRect(&fixed);
    Drag(Chart(), {other.left + 10, other.top + 5}, {other.left + 60, other.top + 5});
    EXPECT_EQ(Day(fixed.GetStart()), 1);
}

// While the button is down, each turn adds a task and removes another: first the one above the
// dragged bar, then Last, which is the selected one. The drag must hold on to its task and not to
// its row number.
TEST_F(ZynGanttControlTest, ABarIsDraggedToItsEndWhileOtherTasksComeAndGo)
{
    Add(u"First", 0, 2);
    const CZynGanttItem& task = Add(u"Task", 1, 2);
    Add(u"Last", 1, 2);
    Settle();
    Grid().SetCurSel(2, 1, SM_SINGLE | SM_SELECT);
    const CPoint bar = Chart().GetItemBarRect(&task).CenterPoint();
    Move(Chart(), bar.x, bar.y);
    Press();
    for (const int gone : {0, 1}) {
        // 24 pixels and then 48, both from the point where the drag began, so the task ends two
        // days later, at day 3.
        Move(Chart(), bar.x + 24 * (gone + 1), bar.y);
        Add(u"New", 1, 2);
        Settle();
        EXPECT_EQ(Grid().GetCurSelItemID(), CZynGridItemID(2 - gone, 1));
        Chart().GetStorage()->RemoveItems(gone, gone);
    }
    Release();
    EXPECT_EQ(Day(task.GetStart()), 3);
}

// The first right click comes during the drag and must not open a menu. The left button is
// released after it, so the second one does.
TEST_F(ZynGanttControlTest, NoMenuOpensWhileABarIsDragged)
{
    const CZynGanttItem& task = Add(u"Task", 1, 2);
    Settle();
    const CPoint bar = Chart().GetItemBarRect(&task).CenterPoint();
    Move(Chart(), bar.x, bar.y);
    Press();
    Move(Chart(), bar.x + 30, bar.y);
    for (const int menus : {0, 1}) {
        Press(VK_RBUTTON);
        Release(VK_RBUTTON);
        EXPECT_EQ(window.Count(WM_CONTEXTMENU), menus);
        Release();
    }
}

// Two tasks are selected, and the owner removes both when the first move is announced. The chart
// must not go on to tasks that are gone.
TEST_F(ZynGanttControlTest, AnOwnerMayRemoveWhatIsBeingMoved)
{
    CZynGanttItem* first = &Add(u"First", 1, 2);
    CZynGanttItem* second = &Add(u"Second", 1, 2);
    first->SetSelected(TRUE);
    second->SetSelected(TRUE);
    window.on[ZYLM_GANTT_ITEM_MOVING] = [this](HWND, WPARAM, LPARAM) {
        Chart().GetStorage()->RemoveAllItems();
        return 0;
    };
    Chart().MoveSelectedItems(COleDateTimeSpan(1, 0, 0, 0));
    EXPECT_EQ(Chart().GetStorage()->GetCount(), 0);
    ExpectInStep();
}

// The editor is still open when the save command arrives, so its text must be stored in the task
// first; otherwise the document would keep the old name.
TEST_F(ZynGanttControlTest, ADocumentIsSavedWithTheNameThatIsBeingWritten)
{
    View* view = OpenView();
    CZynGanttControl& plan = view->GetGanttControl();
    auto* task = new CZynGanttItem(u"old", Monday, Monday + COleDateTimeSpan(2.0));
    plan.GetChart()->AddItem(task);
    Settle();
    plan.GetGrid()->SetCurSel(CZynGridItemID(0, 0));
    plan.GetGrid()->SetFocus();
    Type(u"new");
    ASSERT_TRUE(plan.GetGrid()->IsEditing());
    view->OnCmdMsg(ID_FILE_SAVE, CN_COMMAND, nullptr, nullptr);
    EXPECT_EQ(std::u16string(task->GetName()), u"new");
    view->DestroyWindow();
}

// The view is 200 pixels high and there are 40 tasks, so the last one isn't on the screen. It must
// still be printed on page 2, with its name in the table and its bar in the chart.
TEST_F(ZynGanttControlTest, TasksThatAreNotSeenArePrintedWithTheirBars)
{
    View* view = OpenView();
    CZynGanttControl& plan = view->GetGanttControl();
    CZynGanttItem* last = nullptr;
    for (int i = 0; i < 40; ++i)
        plan.GetChart()->AddItem(last = new CZynGanttItem(u"", Monday, Monday + COleDateTimeSpan(2.0)));
    plan.GetChart()->ShowTimeRange(Monday, Monday + COleDateTimeSpan(4.0));
    Settle();

    CBitmap bitmap;
    bitmap.Attach(CZynGdiPainter::CreateDIB24(CSize(600, 700)));
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    CBitmap* old = dc.SelectObject(&bitmap);
    CPrintInfo info;
    info.m_rectDraw.SetRect(0, 0, 600, 700);
    const auto print = [&](UINT page) {
        // The same bitmap serves every page, so what the page before has left is painted over
        // first.
        dc.FillSolidRect(info.m_rectDraw, RGB(255, 255, 255));
        info.m_nCurPage = page;
        view->Print(dc, info);
        return TakeDC(dc, 600, 700);
    };
    const Picture pages[] = {print(1), print(2)};
    // The name changes the table and the colour the chart, so each side is tested by itself. Page
    // 1 doesn't contain the task and must stay the same to the pixel.
    last->SetName(u"Last");
    last->m_clrBar = RGB(255, 0, 0);
    const Picture changed = print(2);
    EXPECT_EQ(Differences(pages[0], print(1)), 0);
    for (const CRect& side : {CRect(0, 0, 150, 700), CRect(300, 0, 600, 700)}) // table and chart
        EXPECT_GT(Differences(pages[1].Part(side), changed.Part(side)), 0) << side.left;
    dc.SelectObject(old);
    view->DestroyWindow();
}

}
