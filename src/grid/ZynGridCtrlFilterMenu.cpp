// There are no filter menus in the header yet.

#include "grid/ZynGridCtrl.h"

#include "grid/ZynGridFilterMenu.h"

void CZynGridCtrl::EnableFilterMenu(BOOL enable, UINT menuId, UINT command, BOOL singleColumn) {}

CZynGridFilterParamsProvider* CZynGridCtrl::GetFilterParams()
{
    return nullptr;
}

CZynGridFilterParamsProvider* CZynGridCtrl::CreateFilterParams()
{
    return nullptr;
}

int CZynGridCtrl::GetColumnValues(int column, CStringList& values, BOOL sort, BOOL visibleOnly)
{
    return 0;
}

BOOL CZynGridCtrl::HasColumnFilterButton(int column)
{
    return FALSE;
}

int CZynGridCtrl::GetFilterButtonImage(int column, BOOL showSort)
{
    return -1;
}

void CZynGridCtrl::OnDrawColumnButton(CDC* dc, CRect rect, int column, BOOL showSort) {}

CRect CZynGridCtrl::GetColumnButtonRect(CRect cellRect, int column)
{
    return CRect(0, 0, 0, 0);
}

void CZynGridCtrl::OnColumnButtonClick(int column, CRect rect) {}

BOOL CZynGridCtrl::ShowFilterPopupMenu(HMENU menu, UINT command, int column, CZynGridFilterParams* params,
                                       CStringList& values, int x, int y, DWORD flags)
{
    return FALSE;
}

BOOL CZynGridCtrl::LoadFilterButtonImages()
{
    return FALSE;
}

void CZynGridCtrl::OnFilterMenuCommand()
{
    Default();
}
