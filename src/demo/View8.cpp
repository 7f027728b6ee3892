/*
 * Fills the list once with 6 columns and 50 rows of numbered text, and the flag keeps a repeated
 * initial update from adding them again.
 */
#include "demo/View8.h"

#include "core/ZynCommonTools.h"

IMPLEMENT_DYNCREATE(CView8, CZynListView)

void CView8::OnInitialUpdate()
{
    CZynListView::OnInitialUpdate();
    if (m_bIsFilled)
        return;
    constexpr int Columns = 6, Rows = 50, ColumnWidth = 80;
    CZynListCtrl* list = GetListCtrl();
    list->ModifyStyle(LVS_TYPEMASK, LVS_REPORT);
    CString text;
    for (int column = 1; column <= Columns; column++) {
        text.Format(u"Column %d", column);
        list->InsertColumn(column - 1, text, LVCFMT_LEFT, CZynCommonTools::ScaleByDpi(ColumnWidth, this));
    }
    for (int row = 1; row <= Rows; row++) {
        for (int column = 1; column <= Columns; column++) {
            text.Format(u"Item (%d, %d)", column, row);
            // InsertItem makes the row, so column 1 has to come first. The texts count from 1, the
            // list from 0: "Item (2, 1)" goes to row 0, subitem 1.
            if (column == 1)
                list->InsertItem(row - 1, text);
            else
                list->SetItemText(row - 1, column - 1, text);
        }
    }
    m_bIsFilled = TRUE;
}
