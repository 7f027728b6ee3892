#include "grid/ZynGridCtrl.h"

int CZynGridCtrl::InsertColumn(int position, LPCTSTR caption, int width, int image, BOOL hideCaption)
{
    if (width > 0)
        width = std::max(width, GetColumnMinWidth(-1));
    const int column = m_columns.InsertColumn(position, caption, width, image, hideCaption);
    if (column >= 0) {
        m_bColumnsDirty = TRUE;
        m_selection.OnInsertColumn(column);
    }
    return column;
}

void CZynGridCtrl::DeleteAllColumns()
{
    if (m_bFilterBar)
        ClearAllFilters();
    m_bColumnsDirty = m_bRowsDirty = TRUE;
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
    const BOOL hasBoxes = column >= 0 && column == GetTreeColumn() && (m_bRowCheckBoxes || m_pStateImages);
    return m_nRowHeight + (hasBoxes ? m_nButtonWidth : 0);
}

int CZynGridCtrl::CalcColumnBestWidth(int column, BOOL header, BOOL items)
{
    return -1;
}

void CZynGridCtrl::BestFitColumn(int column)
{
    const int width = m_bBestFitOnDblClick ? CalcColumnBestWidth(column) : -1;
    if (width < 0)
        return;
    SetColumnWidth(column, width);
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

void CZynGridCtrl::GetColumnToolTip(int column, CString& text, CString& description) {}

void CZynGridCtrl::GetHeaderToolTip(int column, CString& text, CString& description) {}
