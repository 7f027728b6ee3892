#include "grid/ZynTreeCtrlEx.h"

IMPLEMENT_DYNAMIC(CZynTreeCtrlEx, CZynGridCtrl)

CZynTreeCtrlEx::CZynTreeCtrlEx() = default;

HTREEITEM CZynTreeCtrlEx::GetNextItem(HTREEITEM row, UINT code)
{
    return nullptr;
}

BOOL CZynTreeCtrlEx::SelectItem(HTREEITEM row, UINT code)
{
    return FALSE;
}

HTREEITEM CZynTreeCtrlEx::HitTest(CPoint point, UINT* flags)
{
    return nullptr;
}

BOOL CZynTreeCtrlEx::FillItemInfo(TVITEM* item)
{
    return FALSE;
}

BOOL CZynTreeCtrlEx::SendTreeNotify(UINT code, CZynGridRow* oldRow, CZynGridRow* newRow, UINT action,
                                    const POINT* point)
{
    return FALSE;
}
