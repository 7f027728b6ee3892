#include "grid/ZynGridCtrl.h"

int CZynGridCtrl::AddRow(CZynGridRow* row, BOOL recalcLayout)
{
    return -1;
}

int CZynGridCtrl::AddCaptionRow(LPCTSTR caption, BOOL recalcLayout)
{
    return -1;
}

int CZynGridCtrl::InsertRowBefore(int position, CZynGridRow* row, BOOL recalcLayout)
{
    return -1;
}

int CZynGridCtrl::InsertRowAfter(int position, CZynGridRow* row, BOOL recalcLayout)
{
    return -1;
}

int CZynGridCtrl::InsertRowAt(int position, CZynGridRow* row, BOOL recalcLayout)
{
    return -1;
}

int CZynGridCtrl::RemoveRow(int position, BOOL recalcLayout)
{
    return 0;
}

BOOL CZynGridCtrl::RemoveRow(CZynGridRow* row, BOOL recalcLayout)
{
    return FALSE;
}

int CZynGridCtrl::RemoveRows(const std::vector<CZynGridRow*>& rows, BOOL recalcLayout)
{
    return 0;
}

void CZynGridCtrl::RemoveAll() {}

CZynGridRow* CZynGridCtrl::MoveRow(CZynGridRow* row, int offset, BOOL keepParent)
{
    return nullptr;
}

CZynGridRow* CZynGridCtrl::CloneRow(CZynGridRow* source)
{
    return nullptr;
}

int CZynGridCtrl::CloneSubRows(CZynGridRow* source, CZynGridRow* target)
{
    return 0;
}

void CZynGridCtrl::ReleaseRow(CZynGridRow* row) {}

CZynGridRow* CZynGridCtrl::NewRow()
{
    return nullptr;
}

CZynGridRow* CZynGridCtrl::CreateRow(int columns)
{
    return nullptr;
}

CZynGridRow* CZynGridCtrl::CreateMultiLineRow(int lines)
{
    return nullptr;
}

CZynGridRow* CZynGridCtrl::CreateCaptionRow(LPCTSTR caption)
{
    return nullptr;
}

CZynGridRow* CZynGridCtrl::CreateCaptionRowObject(LPCTSTR caption)
{
    return nullptr;
}

CZynGridItem* CZynGridCtrl::CreateItem(int row, int column)
{
    return nullptr;
}

void CZynGridCtrl::SetColumnItemClass(int column, CRuntimeClass* itemClass) {}

void CZynGridCtrl::ExpandRow(CZynGridRow* row, BOOL expand) {}

int CZynGridCtrl::CalcCombinedCheckState(const std::vector<CZynGridRow*>& rows, BOOL allowMixed) const
{
    return 0;
}

CZynGridRow* CZynGridCtrl::GetRow(int rowIndex)
{
    return nullptr;
}

CZynGridRow* CZynGridCtrl::GetRowAt(int place) const
{
    return nullptr;
}

int CZynGridCtrl::GetRowPosition(const CZynGridRow* row) const
{
    return -1;
}

int CZynGridCtrl::GetRowCount(BOOL includeAutoGroups) const
{
    return 0;
}

BOOL CZynGridCtrl::IsGridEmpty() const
{
    return FALSE;
}

int CZynGridCtrl::GetDisplayRowCount(BOOL visibleOnly) const
{
    return 0;
}

int CZynGridCtrl::CountRowsBetween(int from, int to, BOOL visibleOnly) const
{
    return 0;
}

int CZynGridCtrl::GetGroupRowCount(BOOL visibleOnly) const
{
    return 0;
}

int CZynGridCtrl::CountGroupRowsBetween(int from, int to, BOOL visibleOnly) const
{
    return 0;
}

int CZynGridCtrl::StepVisibleRows(int place, int count, BOOL forward) const
{
    return 0;
}

int CZynGridCtrl::GetFullyVisibleRows(int& first, int& last, int start)
{
    return 0;
}

int CZynGridCtrl::GetNextVisibleRow(int rowIndex, BOOL forward) const
{
    return -1;
}

BOOL CZynGridCtrl::IsRowShown(CZynGridRow* row) const
{
    return FALSE;
}

CZynGridRow* CZynGridCtrl::FindRowByData(DWORD_PTR data, BOOL searchSubRows) const
{
    return nullptr;
}

const CZynGridRowList& CZynGridCtrl::GetRowListInUse() const
{
    return IsSortActive() || IsGroupActive() ? m_display : m_rows;
}

CRect CZynGridCtrl::GetRowRect(const CZynGridRow* row) const
{
    return CRect(0, 0, 0, 0);
}

CRect CZynGridCtrl::GetRowRectAt(int place) const
{
    return CRect(0, 0, 0, 0);
}

void CZynGridCtrl::RowsChanged(BOOL recalcLayout) {}

void CZynGridCtrl::ForgetRow(CZynGridRow* row) {}

void CZynGridCtrl::ForgetItem(CZynGridItem* item, CZynGridItem* replacement) {}
