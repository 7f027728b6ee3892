#include "grid/ZynGridCtrl.h"

CZynGridRow* CZynGridCtrl::HitTest(CPoint point, CZynGridItemID& id, CZynGridItem*& item, int* area, BOOL anywhere)
{
    return nullptr;
}

CZynGridRow* CZynGridCtrl::HitTestRowHeader(CPoint point, CRect* rect)
{
    return nullptr;
}

BOOL CZynGridCtrl::IsHotRow(const CZynGridRow* row) const
{
    return FALSE;
}

BOOL CZynGridCtrl::IsCheckItem(const CZynGridItem* item) const
{
    return FALSE;
}
