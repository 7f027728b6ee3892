// Owners act on what they are told: they remove the row, empty the grid, take its columns or close it.

#include "grid/GridFixture.h"
#include "grid/ZynGridCheckItem.h"
#include "grid/ZynGridDateTimeItem.h"
#include "support/Hand.h"

namespace test
{
namespace
{

struct Act {
    const char* name;
    void (*go)(CZynGridCtrl& grid);
};

CPoint At(CZynGridCtrl& grid, int row, int column)
{
    CZynGridItem* item = grid.m_hWnd ? grid.GetItemByID({row, column}) : nullptr;
    return item ? item->GetRect().CenterPoint() : CPoint(5, 5);
}

void ClickAt(CZynGridCtrl& grid, int row, int column)
{
    const CPoint point = At(grid, row, column);
    Click(grid, point.x, point.y);
}

const Act Acts[] = {
    {"Type", [](CZynGridCtrl& grid) { ClickAt(grid, 1, 0), Type(u"new"), Key(VK_RETURN); }},
    {"TypeAndTab", [](CZynGridCtrl& grid) { ClickAt(grid, 1, 0), Type(u"new"), Key(VK_TAB), Type(u"5"); }},
    {"TypeAndClick", [](CZynGridCtrl& grid) { ClickAt(grid, 1, 0), Type(u"new"), ClickAt(grid, 3, 1); }},
    {"TypeAndScroll", [](CZynGridCtrl& grid) { ClickAt(grid, 1, 0), Type(u"new"), Wheel(-3); }},
    {"TypeAndSize",
     [](CZynGridCtrl& grid) {
         ClickAt(grid, 1, 0), Type(u"new");
         if (grid.m_hWnd)
             grid.SetWindowPos(nullptr, 0, 0, 200, 200, SWP_NOMOVE | SWP_NOZORDER);
     }},
    {"Check", [](CZynGridCtrl& grid) { ClickAt(grid, 2, 3), Key(VK_SPACE); }},
    {"RowCheckBox", [](CZynGridCtrl& grid) { Click(grid, 30, At(grid, 2, 0).y), Key(VK_HOME), Key(VK_SPACE); }},
    {"Date", [](CZynGridCtrl& grid) { ClickAt(grid, 2, 4), Type(u"7"), Key(VK_RETURN); }},
    {"DoubleClick",
     [](CZynGridCtrl& grid) {
         const CPoint point = At(grid, 2, 0);
         DoubleClick(grid, point.x, point.y);
     }},
    {"RightClick",
     [](CZynGridCtrl& grid) {
         const CPoint point = At(grid, 2, 0);
         Click(grid, point.x, point.y, VK_RBUTTON);
     }},
    {"Keys",
     [](CZynGridCtrl& grid) {
         ClickAt(grid, 1, 1);
         for (const int key : {VK_ESCAPE, VK_DOWN, VK_UP, VK_RIGHT, VK_NEXT, VK_END, VK_HOME, VK_F2, VK_TAB})
             Key(key);
     }},
    {"Clear",
     [](CZynGridCtrl& grid) {
         grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
         if (grid.m_hWnd)
             grid.SetCurSel(4, 2, SM_EXTEND | SM_SELECT);
         if (grid.m_hWnd)
             grid.Clear(FALSE);
     }},
    {"Delete", [](CZynGridCtrl& grid) { grid.SelectRowByIndex(3), grid.m_hWnd&& grid.DeleteSelectedRows(); }},
    {"Paste",
     [](CZynGridCtrl& grid) {
         grid.SetCurSel(1, 0, SM_SINGLE | SM_SELECT);
         if (grid.m_hWnd)
             grid.SetCurSel(3, 0, SM_EXTEND | SM_SELECT);
         if (!grid.m_hWnd || !grid.CopyText())
             return;
         grid.SetCurSel(2, 0, SM_SINGLE | SM_SELECT);
         Later([] { Key(VK_RETURN); }); // yes, replace them
         if (grid.m_hWnd)
             grid.Paste();
     }},
    {"Filter",
     [](CZynGridCtrl& grid) {
         if (CWnd* edit = grid.GetColumnsInfo()->GetColumnFilterEdit(0))
             edit->SetFocus(), Type(u"te"), Key(VK_ESCAPE);
     }},
    {"Header",
     [](CZynGridCtrl& grid) {
         Click(grid, 60, 5), Drag(grid, {60, 5}, {200, 5});
     }},
    {"Group",
     [](CZynGridCtrl& grid) { ClickAt(grid, 1, 0), Type(u"x"), grid.m_hWnd&& grid.InsertGroupByColumn(0, 1); }},
    {"Expand",
     [](CZynGridCtrl& grid) {
         ClickAt(grid, 7, 0), Key(VK_ESCAPE);
         if (CZynGridRow* row = grid.m_hWnd ? grid.GetRowAt(5) : nullptr)
             grid.ExpandRow(row, FALSE);
         if (CZynGridRow* row = grid.m_hWnd ? grid.GetRowAt(5) : nullptr)
             grid.ExpandRow(row, TRUE);
     }},
    {"Move",
     [](CZynGridCtrl& grid) {
         ClickAt(grid, 1, 0), Type(u"x"), grid.m_hWnd&& grid.MoveRow(grid.GetRowAt(1), 2, TRUE);
     }},
    {"Find", [](CZynGridCtrl& grid) { grid.Find(u"text 4", 1, 0); }},
};

struct Reaction {
    const char* name;
    void (*go)(CZynGridCtrl& grid);
};

const Reaction Reactions[] = {
    {"RemovesTheRow",
     [](CZynGridCtrl& grid) { grid.RemoveRow(grid.GetCurSelRow() ? grid.GetCurSelRow() : grid.GetRowAt(0)); }},
    {"RemovesAll", [](CZynGridCtrl& grid) { grid.RemoveAll(); }},
    {"DeletesTheColumns", [](CZynGridCtrl& grid) { grid.DeleteAllColumns(); }},
    {"Sorts", [](CZynGridCtrl& grid) { grid.SetSortColumn(1, FALSE); }},
    {"ClosesIt", [](CZynGridCtrl& grid) { grid.DestroyWindow(); }},
};

class ZynGridOwnerTest : public GridFixture<>, public testing::WithParamInterface<Reaction>
{
protected:
    void Fill()
    {
        if (!grid.m_hWnd) {
            EXPECT_TRUE(
                grid.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP, CRect(0, 0, 380, 250), CWnd::FromHandle(window), 7));
        }
        grid.GetColumnsInfo()->DeleteAllColumns();
        grid.RemoveAll();
        AddColumns(5, 60);
        grid.EnableRowCheckBoxes(TRUE);
        grid.EnableFilterBar(TRUE);
        CZynGridRow* parentRow = nullptr;
        for (int number = 0; number < 40; ++number) {
            CString text;
            text.Format(u"text %d", number % 10);
            CZynGridRow* row = MakeRow(text, LONG(number % 4), number * 0.5);
            row->AddItem(new CZynGridCheckItem(number % 3 == 0));
            row->AddItem(new CZynGridDateTimeItem);
            if (number == 5) {
                parentRow = row;
                row->AllowSubItems(TRUE);
            }
            if (number > 5 && number < 9)
                parentRow->AddSubItem(row);
            else
                grid.AddRow(row);
        }
        grid.AdjustLayout();
        Settle();
    }
};

TEST_P(ZynGridOwnerTest, MayActOnWhateverItIsTold)
{
    const UINT messages[] = {
        ZYLM_GRID_SEL_CHANGED,         ZYLM_GRID_ITEM_CHANGED,         ZYLM_GRID_ITEM_BEGININPLACEEDIT,
        ZYLM_GRID_ITEM_ENDINPLACEEDIT, ZYLM_GRID_ITEM_DBLCLICK,        ZYLM_GRID_ROW_CHECKBOX_CLICK,
        ZYLM_GRID_COLUMN_CLICK,        ZYLM_GRID_FILTERBAR_CHANGED,    ZYLM_GRID_HEADER_CHANGED,
        ZYLM_GRID_FIND_RESULT,         ZYLM_GRID_HEADERCHECKBOX_CLICK, WM_NOTIFY};
    for (const Act& act : Acts)
        for (const UINT message : messages) {
            SCOPED_TRACE(std::string(act.name) + " " + std::to_string(message));
            window.on.clear();
            Fill();
            BOOL acted = FALSE;
            window.on[message] = [&](HWND, WPARAM, LPARAM) -> LRESULT {
                if (!std::exchange(acted, TRUE) && grid.m_hWnd)
                    GetParam().go(grid);
                return 0;
            };
            act.go(grid);
            Settle();
            window.on.clear();
            if (!grid.m_hWnd || !grid.GetColumnCount())
                continue;
            Key(VK_ESCAPE); // it still works
            grid.AdjustLayout();
            grid.SelectRow(grid.GetRowAt(0));
            EXPECT_EQ(grid.GetCurSelRow(), grid.GetRowAt(0));
            Settle();
        }
}

INSTANTIATE_TEST_SUITE_P(, ZynGridOwnerTest, testing::ValuesIn(Reactions),
                         [](const auto& info) { return std::string(info.param.name); });

} // namespace
} // namespace test
