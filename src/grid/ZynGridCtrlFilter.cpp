// Rows are not filtered yet: every one passes.

#include "grid/ZynGridCtrl.h"

#include "grid/ZynGridFilterBar.h"

void CZynGridCtrl::EnableFilterBar(BOOL enable, LPCTSTR prompt, BOOL caseSensitive, const CList<int, int>* columns,
                                   BOOL recalcLayout, COLORREF highlightColor, COLORREF highlightTextColor,
                                   const COLORREF* colors, BOOL filterSubRows, BOOL expandGroups)
{
}

BOOL CZynGridCtrl::SetColumnFilterEdit(BOOL show, int column, LPCTSTR prompt)
{
    return FALSE;
}

CEdit* CZynGridCtrl::CreateFilterEdit(int column, LPCTSTR prompt)
{
    return nullptr;
}

void CZynGridCtrl::SetFilterBarText(int column, const CString& text) {}

CString CZynGridCtrl::GetColumnFilterText(int column) const
{
    return {};
}

void CZynGridCtrl::ClearAllFilters() {}

void CZynGridCtrl::ApplyFilter(int column) {}

void CZynGridCtrl::SetFilterBarFocusColumn(int column) {}

void CZynGridCtrl::MoveFilterBarFocus(BOOL previous) {}

void CZynGridCtrl::SetFilterBarFocus(int column) {}

void CZynGridCtrl::OnFilterBarEnter() {}

void CZynGridCtrl::RepositionFilterBar() {}

void CZynGridCtrl::UpdateFilterBarFonts() {}

void CZynGridCtrl::UpdateFilterBarColors() {}

BOOL CZynGridCtrl::IsRowFilteredOut(CZynGridRow* row)
{
    return FALSE;
}

BOOL CZynGridCtrl::IsRowFilteredByFilterBar(CZynGridRow* row)
{
    return FALSE;
}

BOOL CZynGridCtrl::IsRowRejectedByColumnFilters(CZynGridRow* row)
{
    return FALSE;
}

BOOL CZynGridCtrl::FilterItem(CZynGridItem* item, int column, const CString& filter)
{
    return FALSE;
}

void CZynGridCtrl::SetNoMatchText(LPCTSTR text) {}

BOOL CZynGridCtrl::IsFilterActive() const
{
    return FALSE;
}

void CZynGridCtrl::EnableFilter(BOOL enable, ZYNGRIDFILTERPROC filter, LPARAM lParam) {}

void CZynGridCtrl::OnClearAllFilters()
{
    Default();
}
