#include "grid/ZynGridCtrl.h"

int CZynGridCtrl::InsertGroupByColumn(int position, int column, BOOL keepSelection)
{
    return -1;
}

BOOL CZynGridCtrl::RemoveGroupByColumn(int column, BOOL keepSelection)
{
    return FALSE;
}

void CZynGridCtrl::EnableGroupByBox(BOOL enable) {}

CRect CZynGridCtrl::GetGroupByBoxArea() const
{
    return CRect(0, 0, 0, 0);
}

int CZynGridCtrl::GetGroupByItemRect(int position, CRect& rect, CDC* dc)
{
    return -1;
}

int CZynGridCtrl::CompareGroups(CZynGridRow* row1, CZynGridRow* row2, int column)
{
    return 0;
}

CString CZynGridCtrl::GetGroupCaption(int column, CZynGridItem* item)
{
    return {};
}

BOOL CZynGridCtrl::GetGroupRowText(CZynGridRow* row, CString& text)
{
    return FALSE;
}

void CZynGridCtrl::DropGroupRows(int mode) {}
