#include "grid/ZynGridCtrl.h"

void CZynGridCtrl::OnDrawGroupByBox(CDC* dc, CRect rect) {}

void CZynGridCtrl::OnDrawHeader(CDC* dc) {}

void CZynGridCtrl::OnDrawSortArrow(CDC* dc, CRect rect, BOOL ascending) {}

void CZynGridCtrl::OnFillHeaderBackground(CDC* dc, CRect rect) {}

void CZynGridCtrl::OnDrawHeaderItemBorder(CDC* dc, CRect rect, int column) {}

COLORREF CZynGridCtrl::GetHeaderTextColor(BOOL selected, BOOL inGroupBox, int column)
{
    return COLORREF(-1);
}

void CZynGridCtrl::OnFillRowHeaderArea(CDC* dc, CRect rect) {}

void CZynGridCtrl::OnDrawRowHeaderItem(CDC* dc, CZynGridRow* row) {}

void CZynGridCtrl::OnDrawSelectAllBox(CDC* dc) {}

BOOL CZynGridCtrl::OnDrawRowPointerImage(CDC* dc, CZynGridRow* row, CRect rect)
{
    return FALSE;
}

void CZynGridCtrl::OnDrawRowHeaderText(CDC* dc, CRect rect, CZynGridRow* row, BOOL selected) {}

void CZynGridCtrl::OnDrawFilterBar(CDC* dc) {}

void CZynGridCtrl::OnDrawHeaderItem(CDC* dc, CRect rect, int column) {}

void CZynGridCtrl::OnDrawHeaderItemText(CDC* dc, CRect rect, int column) {}

void CZynGridCtrl::OnDrawHeaderPart(CDC* dc, const CZynGridHeaderPart& part) {}

void CZynGridCtrl::OnFillHeaderPart(CDC* dc, const CZynGridHeaderPart& part) {}

void CZynGridCtrl::GetHeaderPartMargins(CRect& outer, CRect& inner, const CZynGridHeaderPart& part) {}

CString CZynGridCtrl::GetRowHeaderText(int rowIndex)
{
    return {};
}
