#include "grid/ZynGridCtrl.h"

CWnd* CZynGridCtrl::GetNotifyWnd() const
{
    return nullptr;
}

LRESULT CZynGridCtrl::SendToOwner(UINT message, WPARAM wParam, LPARAM lParam)
{
    return 0;
}

void CZynGridCtrl::OnItemChanged(CZynGridItem* item, int rowIndex, int column) {}

void CZynGridCtrl::OnBeginInplaceEdit(CZynGridItem* item, int rowIndex, int column) {}

void CZynGridCtrl::OnEndInplaceEdit(CZynGridItem* item, int rowIndex, int column) {}

BOOL CZynGridCtrl::OnBeginDrag(CPoint point)
{
    return FALSE;
}

void CZynGridCtrl::OnColumnClick(int column) {}

BOOL CZynGridCtrl::OnRowCheckBoxClick(CZynGridRow* row)
{
    return FALSE;
}

BOOL CZynGridCtrl::OnHeaderCheckBoxClick(int column)
{
    return FALSE;
}

void CZynGridCtrl::OnHeaderChanged() {}

void CZynGridCtrl::OnHideColumnChooser() {}

void CZynGridCtrl::OnItemCommandClick(CZynGridItem* item, int rowIndex, int column, int index) {}

void CZynGridCtrl::OnItemLinkClick(CZynGridItem* item, int link, const CString& text, const CString& target) {}

int CZynGridCtrl::GetNextCheckState(int state) const
{
    return 0;
}
