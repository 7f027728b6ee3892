// The state of the columns is not kept yet.

#include "grid/ZynGridCtrl.h"

CString CZynGridCtrl::GetRegistryKey(LPCTSTR profileName, int index)
{
    return {};
}

BOOL CZynGridCtrl::LoadState(LPCTSTR profileName, int index)
{
    return FALSE;
}

BOOL CZynGridCtrl::SaveState(LPCTSTR profileName, int index)
{
    return FALSE;
}
