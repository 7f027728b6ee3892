// Which row and item lie at a point.

#include "grid/ZynGridCheckItem.h"
#include "grid/ZynGridCtrl.h"

// A row may have fewer items than there are columns; -1: the point isn't beside them.
static int FindMissingItem(const CZynGridColumnsInfo& columns, CZynGridRow& row, int x)
{
    // The left edge is left out and the right one counts: in a column from 100 to 180, x = 180 is
    // a hit and x = 100 belongs to the column before it.
    for (int column = 0; column < columns.GetColumnCount(); ++column) {
        CRect rect;
        columns.GetColumnRect(column, rect);
        if (x > rect.left && x <= rect.right)
            return row.GetItem(column) ? -1 : column;
    }
    return -1;
}

CZynGridRow* CZynGridCtrl::HitTest(CPoint point, CZynGridItemID& id, CZynGridItem*& item, int* area, BOOL anywhere)
{
    id = CZynGridItemID();
    item = nullptr;
    const HWND hwnd = m_hWnd;
    // The layout can send a message to the owner, who may destroy the grid, so the window is
    // checked again below through the handle copied above.
    if (m_bRowsDirty)
        AdjustLayout();
    if (hwnd && !LivesAs(hwnd))
        return nullptr;
    if (!anywhere && !m_areas.rows.PtInRect(point))
        return nullptr;
    // Nothing is hit where scrolled rows lie under the frozen ones.
    LONGLONG y = point.y - m_areas.rows.top;
    // Frozen rows keep their place and the others are scrolled. With the rows' top at 50, frozen
    // rows 40 high and a scroll position of 200, point 70 gives y = 20, but point 100 gives y =
    // 250.
    if (point.y >= m_areas.rows.top + m_areas.frozenRows.Height() || y < 0)
        y += m_scroll.vertPos;
    const int place = m_layout.FindAt(y);
    CZynGridRow* row = place >= 0 ? GetRowAt(place) : nullptr;
    int column = -1, where = -1;
    if (!row || !row->HitTest(point, column, item, &where))
        return nullptr;
    if (area)
        *area = where;
    if (where == ZynGridHitRow && row->ShowsItems())
        column = FindMissingItem(m_columns, *row, point.x);
    // A group row has no columns to report, so its id carries -1 whatever was hit in it.
    id = CZynGridItemID(row->GetIndex(), row->IsAutoGroup() ? -1 : column);
    return row;
}

CZynGridRow* CZynGridCtrl::HitTestRowHeader(CPoint point, CRect* rect)
{
    if (rect)
        rect->SetRectEmpty();
    if (!m_bRowHeader || !m_areas.rowHeader.PtInRect(point))
        return nullptr;
    LONGLONG y = point.y - m_areas.rows.top;
    if (point.y >= m_areas.rows.top + m_areas.frozenRows.Height())
        y += m_scroll.vertPos;
    const int place = m_layout.FindAt(y);
    CZynGridRow* row = place >= 0 ? GetRowAt(place) : nullptr;
    if (row && rect) {
        const CRect rowRect = GetRowRectAt(place);
        rect->SetRect(m_areas.rowHeader.left, rowRect.top, m_areas.rowHeader.right, rowRect.bottom);
    }
    return row;
}

BOOL CZynGridCtrl::IsHotRow(const CZynGridRow* row) const
{
    // Without the check for a negative row, a hot id that names no row could match a row whose
    // index is also negative.
    return m_bTrackHotRow && row && m_mouse.hotID.m_nRow >= 0 && row->GetIndex() == m_mouse.hotID.m_nRow;
}

BOOL CZynGridCtrl::IsCheckItem(const CZynGridItem* item) const
{
    return dynamic_cast<const CZynGridCheckItem*>(item) != nullptr;
}
