// Nothing is found yet: there is neither a search nor its dialog.

#include "grid/ZynGridCtrl.h"

#include "grid/ZynGridFindDialog.h"

void CZynGridCtrl::EnableFindOptions(BOOL themedDialog, BOOL modal, BOOL expandToShow, BOOL rowNames) {}

BOOL CZynGridCtrl::OpenFindDialog(BOOL findOnly)
{
    return FALSE;
}

void CZynGridCtrl::CloseFindDialog() {}

BOOL CZynGridCtrl::Find(LPCTSTR text, DWORD flags, DWORD options)
{
    return FALSE;
}

void CZynGridCtrl::OnTextNotFound(LPCTSTR text) {}

void CZynGridCtrl::OnTextFound(LPCTSTR text, int rowIndex, int column) {}

CZynGridFindDialog* CZynGridCtrl::CreateFindDialog()
{
    return nullptr;
}

BOOL CZynGridCtrl::SearchItem(CZynGridItemID& found, int startRow, int startColumn, const CZynGridFindParams& params)
{
    return FALSE;
}

CZynGridItem* CZynGridCtrl::FindInRowItems(CZynGridRow* row, int& column, int startColumn,
                                           const CZynGridFindParams& params)
{
    return nullptr;
}

CZynGridItem* CZynGridCtrl::FindInColumn(int column, int& rowIndex, int startRow, const CZynGridFindParams& params)
{
    return nullptr;
}

BOOL CZynGridCtrl::MatchItem(CZynGridItem* item, const CZynGridFindParams& params)
{
    return FALSE;
}

BOOL CZynGridCtrl::MatchRowDescription(CZynGridRow* row, const CZynGridFindParams& params)
{
    return FALSE;
}

BOOL CZynGridCtrl::MatchRowName(CZynGridRow* row, const CZynGridFindParams& params)
{
    return FALSE;
}

void CZynGridCtrl::GetFindParams(DWORD flags, DWORD options, CZynGridFindParams& params) {}

LRESULT CZynGridCtrl::OnFindReplace(WPARAM wParam, LPARAM lParam)
{
    return Default();
}

LRESULT CZynGridCtrl::OnCloseFindDialog(WPARAM wParam, LPARAM lParam)
{
    return Default();
}

LRESULT CZynGridCtrl::OnPreCloseFindDialog(WPARAM wParam, LPARAM lParam)
{
    return Default();
}
