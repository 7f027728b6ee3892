#include "grid/ZynGridCtrl.h"

BOOL CZynGridCtrl::SetCurSel(CZynGridItemID id, DWORD flags, BOOL redraw)
{
    return FALSE;
}

CZynGridRow* CZynGridCtrl::GetCurSel(CZynGridItemID& id)
{
    return nullptr;
}

CZynGridRow* CZynGridCtrl::GetCurSelRow()
{
    return nullptr;
}

CZynGridItem* CZynGridCtrl::GetCurSelItem(CZynGridRow* row)
{
    return nullptr;
}

int CZynGridCtrl::GetCurSelRowIndex() const
{
    return -1;
}

void CZynGridCtrl::SelectRow(CZynGridRow* row, BOOL redraw) {}

BOOL CZynGridCtrl::SelectRowByIndex(int rowIndex, BOOL redraw)
{
    return FALSE;
}

BOOL CZynGridCtrl::SelectColumn(int column, BOOL redraw)
{
    return FALSE;
}

BOOL CZynGridCtrl::SelectAll(BOOL redraw)
{
    return FALSE;
}

CZynGridItem* CZynGridCtrl::GetItemByID(CZynGridItemID id)
{
    return nullptr;
}

BOOL CZynGridCtrl::IsValidItemID(CZynGridItemID id) const
{
    return FALSE;
}

BOOL CZynGridCtrl::IsItemInRange(const CZynGridRange& range, CZynGridItemID id) const
{
    return FALSE;
}

BOOL CZynGridCtrl::IsItemSelected(CZynGridItemID id) const
{
    return FALSE;
}

BOOL CZynGridCtrl::IsRowSelected(int rowIndex, BOOL allItems) const
{
    return FALSE;
}

BOOL CZynGridCtrl::IsColumnSelected(int column, BOOL allItems) const
{
    return FALSE;
}

BOOL CZynGridCtrl::IsWholeGridSelected() const
{
    return FALSE;
}

BOOL CZynGridCtrl::HasFullWidthRange() const
{
    return FALSE;
}

void CZynGridCtrl::GetSelectedItems(CList<CZynGridItem*, CZynGridItem*>& items) {}

int CZynGridCtrl::GetSelectedItemCount()
{
    return 0;
}

BOOL CZynGridCtrl::GetSelectionRange(int number, CZynGridRange& range) const
{
    return FALSE;
}

void CZynGridCtrl::SelectRange(const CZynGridRange& range, BOOL select, BOOL redraw) {}

CRect CZynGridCtrl::GetRangeRect(const CZynGridRange& range, BOOL withRowHeader)
{
    return CRect(0, 0, 0, 0);
}

void CZynGridCtrl::InvalidateRange(const CZynGridRange& range) {}

void CZynGridCtrl::UnionRange(CZynGridRange& range, const CZynGridRange& other) const {}

BOOL CZynGridCtrl::RangeToPositions(const CZynGridRange& range, int& first, int& last) const
{
    return FALSE;
}

BOOL CZynGridCtrl::ClearRange(const CZynGridRange& range, BOOL redraw, BOOL confirm, BOOL* asked)
{
    return FALSE;
}

BOOL CZynGridCtrl::CheckRangeForReplace(const CZynGridRange& range, BOOL confirm, BOOL* asked, BOOL replacePrompt)
{
    return FALSE;
}

BOOL CZynGridCtrl::NormalizeSelection()
{
    return FALSE;
}

int CZynGridCtrl::RemoveSelectedRows(BOOL redraw)
{
    return 0;
}

void CZynGridCtrl::SetSelectionAnimationDuration(UINT milliseconds) {}

LRESULT CZynGridCtrl::NotifyRange(CZynGridRangeNotify& notify, UINT code)
{
    return 0;
}

void CZynGridCtrl::ForEachItemInRange(CZynGridRange range, RangeWalk& walk) {}

std::vector<int> CZynGridCtrl::GetColumnsInRange(const CZynGridRange& range) const
{
    return {};
}

void CZynGridCtrl::OnBeforeSelectRange(const CZynGridRange& range, BOOL select) {}

void CZynGridCtrl::OnAfterSelectRange(const CZynGridRange& range, BOOL select) {}

BOOL CZynGridCtrl::HitTestSelectionBorder(CPoint point)
{
    return FALSE;
}

CRect CZynGridCtrl::GetSelectionBorderRect()
{
    return CRect(0, 0, 0, 0);
}

void CZynGridCtrl::OnSelectionAnimationStep() {}

void CZynGridCtrl::OnSelectionAnimationFinished() {}
