/*
 * Columns are inserted, deleted and sized through the grid, which passes the work to its column
 * list and keeps what depends on it in step: the selection, the filters, the cached rows and the
 * layout. Widths given by callers are raised to a minimum that comes from the row height. Best
 * widths are measured from the caption and the cells with the grid's font, then applied by way of
 * ResizeColumn, which also moves the filter bar.
 */
#include <algorithm>

#include "drawing/ZynPaintDC.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridFilterBar.h"
#include "grid/ZynGridFilterMenu.h"

int CZynGridCtrl::InsertColumn(int position, LPCTSTR caption, int width, int image, BOOL hideCaption)
{
    // A width of 0 or less is passed on unchanged. The column has no index yet, hence -1, which
    // gives the minimum without room for boxes.
    if (width > 0)
        width = std::max(width, GetColumnMinWidth(-1));
    const int column = m_columns.InsertColumn(position, caption, width, image, hideCaption);
    if (column >= 0) {
        // The selection and the filters go by column index, so those at and behind the new column
        // have to be adapted. If the insertion fails, nothing is touched.
        m_selection.OnInsertColumn(column);
        ShiftFilters(column);
        if (m_bFilterBar && !m_pFilterOptions->m_bOnlyColumns)
            SetColumnFilterEdit(TRUE, column, m_pFilterOptions->GetPrompt());
        m_virtual.cache.Clear(); // its rows lack the cell
    }
    return column;
}

void CZynGridCtrl::DeleteAllColumns()
{
    // The filter bar has to be emptied while its columns still exist. If that fails, no column is
    // deleted.
    if (m_bFilterBar && m_hWnd && !EmptyFilterBar())
        return;
    if (m_pFilterParams)
        m_pFilterParams->m_map.RemoveAll();
    m_virtual.cache.Clear();
    m_bRowsDirty = TRUE;
    m_columns.DeleteAllColumns();
}

BOOL CZynGridCtrl::SetColumnWidth(int column, int width)
{
    if (width > 0)
        width = std::max(width, GetColumnMinWidth(column));
    return m_columns.SetColumnWidth(column, width);
}

void CZynGridCtrl::EnableColumnAutoSize(BOOL enable)
{
    m_columns.EnableAutoSize(enable);
    AdjustLayout();
}

int CZynGridCtrl::GetColumnMinWidth(int column)
{
    // Only the tree column shows the boxes. With a row height of 20 and a button width of 16 its
    // minimum is 36, that of the others 20.
    const BOOL hasBoxes = column >= 0 && column == GetTreeColumn() && (m_bRowCheckBoxes || m_pStateImages);
    return m_nRowHeight + (hasBoxes ? m_nButtonWidth : 0);
}

int CZynGridCtrl::CalcColumnBestWidth(int column, BOOL header, BOOL items)
{
    const CZynGridColumnInfo* info = m_columns.GetColumn(column);
    if (!info || !m_hWnd)
        return -1;
    CZynClientDC dc(this);
    const HFONT oldFont = SelectGridFont(&dc);
    const BOOL isFirst = column == m_columns.GetFirstVisibleColumn();
    int width = -1;
    if (header) {
        const int margin = ScaleByDpi(2) + GetScaledTextMarginX();
        // A margin on both sides and one pixel more: a caption of 50 with margins of 5 needs 61.
        width = info->m_bHideName ? 0 : int(dc.GetTextExtent(info->m_strName).cx) + 2 * margin + 1;
        if (isFirst && m_columns.m_bCheckBox)
            width += GetRowStateAreaWidth();
        if (m_columns.GetColumnSortState(column) || HasColumnFilterButton(column))
            width += m_nButtonWidth;
        if (info->m_nImage >= 0)
            width += int(GetHeaderImageSize().cx) + GetScaledImageMargin();
    }
    // Virtual rows aren't measured, so there the header alone decides, and without it the result
    // is -1.
    for (int place = 0; items && !m_virtual.on && place < m_rows.GetCount(); ++place) {
        CZynGridRow* row = m_rows.GetAt(place);
        CZynGridItem* item = row->GetItem(column);
        // The content of a merged cell isn't bound to the width of this one column.
        if (!item || item->GetMerged())
            continue;
        const HFONT normalFont = row->IsBold() ? SelectBoldFont(&dc) : nullptr;
        int needed = item->GetContentWidth(&dc);
        if (normalFont)
            ::SelectObject(dc.m_hDC, normalFont);
        if (column == GetTreeColumn())
            needed += row->GetTreeWidth() - GetLeftOffset(column); // the column is shown wider by that
        width = std::max(width, needed);
    }
    ::SelectObject(dc.m_hDC, oldFont);
    return width;
}

void CZynGridCtrl::BestFitColumn(int column)
{
    // Stays -1 if the feature is off or nothing could be measured; the column then keeps its
    // width.
    const int width = m_bBestFitOnDblClick ? CalcColumnBestWidth(column) : -1;
    if (width < 0)
        return;
    ResizeColumn(column, std::max(width, GetColumnMinWidth(column))); // measured as it is shown
    AdjustAreas();
}

BOOL CZynGridCtrl::ResizeColumn(int column, int width)
{
    if (!m_columns.GetColumn(column))
        return FALSE;
    const BOOL result = m_columns.ResizeColumn(column, width);
    RepositionFilterBar();
    return result;
}

void CZynGridCtrl::GetColumnToolTip(int column, CString& text, CString& description)
{
    m_columns.GetColumnTooltip(column, text, description);
}

void CZynGridCtrl::GetHeaderToolTip(int column, CString& text, CString& description)
{
    GetColumnToolTip(column, text, description);
}
