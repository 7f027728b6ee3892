// Ranges of cells are not dragged yet: the grid neither begins a drag nor takes a drop.

#include "grid/ZynGridCtrl.h"

BOOL CZynGridCtrl::ArmSelectionDrag(CPoint point)
{
    return FALSE;
}

BOOL CZynGridCtrl::StartSelectionDrag(CPoint point)
{
    return FALSE;
}

void CZynGridCtrl::CancelSelectionDrag() {}

void CZynGridCtrl::ClearDropRangeRect() {}

int CZynGridCtrl::CanDropData(COleDataObject* data, DWORD keyState, CPoint point)
{
    return 0;
}

BOOL CZynGridCtrl::DropData(COleDataObject* data, DROPEFFECT effect)
{
    return FALSE;
}

BOOL CZynGridCtrl::CreateSerializeManager()
{
    return FALSE;
}

CZynGridRow* CZynGridCtrl::ReadRowFromArchive(CArchive& archive, int rowIndex)
{
    return nullptr;
}

CZynGridItem* CZynGridCtrl::ReadItemFromArchive(CArchive& archive, int rowIndex, int column)
{
    return nullptr;
}

BOOL CZynGridCtrl::PasteItemFromArchive(CArchive& archive, CZynGridRow* row, int column, BOOL testOnly)
{
    return FALSE;
}

BOOL CZynGridCtrl::AppendItemFromArchive(CArchive& archive, CZynGridRow* row, int column)
{
    return FALSE;
}

DROPEFFECT CZynGridCtrl::OnDragEnter(COleDataObject* data, DWORD keyState, CPoint point)
{
    return DROPEFFECT_NONE;
}

DROPEFFECT CZynGridCtrl::OnDragOver(COleDataObject* data, DWORD keyState, CPoint point)
{
    return DROPEFFECT_NONE;
}

void CZynGridCtrl::OnDragLeave() {}

BOOL CZynGridCtrl::OnDrop(COleDataObject* data, DROPEFFECT effect, CPoint point)
{
    return FALSE;
}

DROPEFFECT CZynGridCtrl::OnDragScroll(DWORD keyState, CPoint point)
{
    return DROPEFFECT_NONE;
}
