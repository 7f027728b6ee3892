#include "grid/ZynGridCtrl.h"

BOOL CZynGridRow::InsertSubItem(CZynGridRow* row, CZynGridRow* after, BOOL redraw, BOOL first)
{
    return FALSE;
}

CZynGridRow* CZynGridRow::GetSubItem(int position) const
{
    return nullptr;
}

CZynGridRow* CZynGridRow::GetSubItemAt(int number, BOOL recursive) const
{
    return nullptr;
}

void CZynGridRow::GetSubItems(CZynGridRowPtrList& rows, BOOL recursive) const {}

BOOL CZynGridRow::IsSubItemOf(const CZynGridRow* row) const
{
    return FALSE;
}

BOOL CZynGridRow::IsParentOf(const CZynGridRow* row) const
{
    return FALSE;
}

CZynGridRow* CZynGridRow::FindSubItemByData(DWORD_PTR data) const
{
    return nullptr;
}

CZynGridRow* CZynGridRow::FindSubItemById(int index) const
{
    return nullptr;
}

BOOL CZynGridRow::HasNextSibling(BOOL visibleOnly) const
{
    return FALSE;
}

BOOL CZynGridRow::HasUnfilteredSubItems()
{
    return FALSE;
}

BOOL CZynGridRow::AreAllParentsExpanded() const
{
    return FALSE;
}

void CZynGridRow::SetSubItemsOnDemand(BOOL on) {}

void CZynGridRow::Expand(BOOL expand) {}

int CZynGridRow::GetHierarchyLevel()
{
    return 0;
}

BOOL CZynGridRow::SetCheck(int state)
{
    return FALSE;
}

void CZynGridRow::ToggleCheck() {}

void CZynGridRow::SetSubItemsCheck(int state, BOOL recursive) {}

void CZynGridRow::UpdateParentsCheck(BOOL allowMixed) {}
