#include "grid/ZynGridCtrl.h"

void CZynGridCtrl::EnableVirtualMode(BOOL enable, int rows, ZYNGRIDDISPINFOPROC fillInfo, LPARAM lParam) {}

void CZynGridCtrl::SetVirtualRowCount(int rows) {}

CZynGridRow* CZynGridCtrl::GetVirtualRow(int index)
{
    return nullptr;
}

CZynGridRow* CZynGridCtrl::CreateVirtualRow(int index)
{
    return nullptr;
}

CZynGridRow* CZynGridCtrl::CreateVirtualRowObject(const CZynGridDispInfo& info)
{
    return nullptr;
}

CZynGridItem* CZynGridCtrl::CreateVirtualItem(const CZynGridDispInfo& info)
{
    return nullptr;
}

BOOL CZynGridCtrl::SendDispInfo(CZynGridDispInfo& info)
{
    return FALSE;
}
