#include "grid/ZynGridCtrl.h"

void CZynGridCtrl::SetSortColumn(int column, BOOL ascending, BOOL add) {}

void CZynGridCtrl::ToggleSortColumn(int column) {}

void CZynGridCtrl::SetSortColumnNoRedraw(int column, BOOL ascending, BOOL add) {}

BOOL CZynGridCtrl::RemoveSortColumn(int column)
{
    return FALSE;
}

void CZynGridCtrl::EnableMultipleSort(BOOL enable) {}

int CZynGridCtrl::CompareItems(CZynGridItem* item1, CZynGridItem* item2)
{
    return 0;
}

int CZynGridCtrl::CompareRows(CZynGridRow* row1, CZynGridRow* row2, int column)
{
    return 0;
}

int CZynGridCtrl::CompareRowsByColumn(CZynGridRow* row1, CZynGridRow* row2, int column, BOOL ascending, BOOL tieByIndex)
{
    return 0;
}

int CZynGridCtrl::CompareRowsByHierarchy(CZynGridRow* row1, CZynGridRow* row2)
{
    return 0;
}

int CZynGridCtrl::CompareRowsByKeys(CZynGridRow* row1, CZynGridRow* row2)
{
    return 0;
}

void CZynGridCtrl::SortRows() {}

void CZynGridCtrl::SetSortColumns(const int* columns, int count, int groupCount) {}

BOOL CZynGridCtrl::GetSortColumns(const int*& columns, int& count, int& groupCount) const
{
    return FALSE;
}

int CZynGridCtrl::SortSubItems(CZynGridRow* parent, ZYNGRIDCOMPAREPROC compare, LPARAM data, BOOL byData)
{
    return 0;
}

int CZynGridCtrl::SortSubItemsByColumn(CZynGridRow* parent, int column)
{
    return 0;
}
