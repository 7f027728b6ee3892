/*
 * Puts a live grid into a real window for each test and offers short ways to fill it and to read
 * the shown rows back. The constructor creates and focuses the grid and lets the messages settle
 * before a test begins, and the destructor takes it down in reverse.
 */
#pragma once
// A grid in a window that writes down what it is told.

#include <string>

#include "core/ZynMessages.h"
#include "grid/ZynGridCtrl.h"
#include "support/Program.h"

namespace test
{

template <class Grid = CZynGridCtrl>
class GridFixture : public Program
{
protected:
    explicit GridFixture(int width = 380, int height = 250)
    {
        parent.SubclassWindow(window);
        EXPECT_TRUE(
            grid.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(0, 0, width, height), CWnd::FromHandle(window), 7));
        grid.SetFocus();
        Settle();
        // Drops what creating and focusing the grid has reported, so that a test finds only its
        // own records.
        window.records.clear();
    }
    ~GridFixture() override
    {
        grid.DestroyWindow();
        Settle();
        // Lets go of the handle, which belongs to `window`; otherwise the CWnd would still hold it
        // when it is destroyed.
        parent.UnsubclassWindow();
    }

    void AddColumns(int count, int width = 80)
    {
        for (int column = 0; column < count; ++column)
            grid.InsertColumn(column, CString(std::u16string(1, char16_t(u'A' + column)).c_str()), width);
    }
    // A row with these values, not in the grid yet.
    template <class... Values>
    CZynGridRow* MakeRow(Values... values)
    {
        CZynGridRow* row = grid.NewRow();
        (row->AddItem(new CZynGridItem(COleVariant(values))), ...);
        return row;
    }
    template <class... Values>
    CZynGridRow* AddRow(Values... values)
    {
        CZynGridRow* row = MakeRow(values...);
        grid.AddRow(row);
        return row;
    }
    // The rows as they are shown, by their data.
    std::vector<int> Shown()
    {
        std::vector<int> rows;
        // Starting at -1 finds the first visible row, and a negative result ends the walk.
        for (int place = grid.GetNextVisibleRow(-1); place >= 0; place = grid.GetNextVisibleRow(place))
            rows.push_back(int(grid.GetRowAt(place)->GetData()));
        return rows;
    }

    TestWindow window{WS_OVERLAPPEDWINDOW | WS_VISIBLE, {100, 100, 700, 600}};
    CWnd parent;
    Grid grid;
};

}
