#include "grid/ZynGridCtrl.h"

BOOL CZynGridCtrl::Cut(UINT flags)
{
    return FALSE;
}

BOOL CZynGridCtrl::Copy(UINT flags)
{
    return FALSE;
}

BOOL CZynGridCtrl::Paste()
{
    return FALSE;
}

BOOL CZynGridCtrl::Clear(BOOL confirm)
{
    return FALSE;
}

BOOL CZynGridCtrl::DeleteSelectedRows()
{
    return FALSE;
}

BOOL CZynGridCtrl::CanCut()
{
    return FALSE;
}

BOOL CZynGridCtrl::CanCopy()
{
    return FALSE;
}

BOOL CZynGridCtrl::CanPaste()
{
    return FALSE;
}

BOOL CZynGridCtrl::CanClear()
{
    return FALSE;
}

BOOL CZynGridCtrl::CanDoOperation5()
{
    return FALSE;
}

BOOL CZynGridCtrl::IsOperationAllowedOnItem(CZynGridItem* item, int operation)
{
    return FALSE;
}

BOOL CZynGridCtrl::IsOperationAllowed(int operation, BOOL all)
{
    return FALSE;
}

BOOL CZynGridCtrl::ConfirmClear()
{
    return FALSE;
}

BOOL CZynGridCtrl::ConfirmReplace()
{
    return FALSE;
}

BOOL CZynGridCtrl::CopyHTML()
{
    return FALSE;
}

BOOL CZynGridCtrl::CopyText()
{
    return FALSE;
}

UINT CZynGridCtrl::GetPasteTextFormat(COleDataObject* data)
{
    return 0;
}

BOOL CZynGridCtrl::PasteFromDataObject(COleDataObject* data, int row, int column, BOOL redraw)
{
    return FALSE;
}
