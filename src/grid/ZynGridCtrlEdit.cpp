#include "grid/ZynGridCtrl.h"

BOOL CZynGridCtrl::EditItem(CZynGridRow* row, LPPOINT point)
{
    return FALSE;
}

BOOL CZynGridCtrl::EndEditItem(BOOL accept)
{
    return TRUE;
}

BOOL CZynGridCtrl::IsEditing()
{
    return FALSE;
}

void CZynGridCtrl::ClickCurItemButton(CPoint point) {}

void CZynGridCtrl::RepositionInplaceEditor() {}

BOOL CZynGridCtrl::IsNonEditKey(UINT key, UINT repeat, UINT flags)
{
    return FALSE;
}

BOOL CZynGridCtrl::CanBeginEditByKey(UINT key, UINT repeat, UINT flags)
{
    return TRUE;
}

BOOL CZynGridCtrl::IsEndEditKey(UINT key, UINT repeat, UINT flags)
{
    return FALSE;
}

BOOL CZynGridCtrl::OnInplaceEditKeyDown(CZynGridRow* row, MSG* msg)
{
    return FALSE;
}

BOOL CZynGridCtrl::ProcessInPlaceEditKey(UINT key)
{
    return FALSE;
}

DWORD CZynGridCtrl::GetEditSelectionMode(CZynGridItem* item, DWORD reason)
{
    return 0;
}

void CZynGridCtrl::SetEditSelection(DWORD mode) {}

void CZynGridCtrl::ClearItemValue(CZynGridItem* item) {}

void CZynGridCtrl::SetBeginEditReason(DWORD reason, BOOL shift, BOOL ctrl) {}

BOOL CZynGridCtrl::SetEndEditReason(DWORD reason, BOOL shift, BOOL ctrl)
{
    return FALSE;
}

void CZynGridCtrl::OnComboSelEndOk()
{
    Default();
}

void CZynGridCtrl::OnComboCloseUp()
{
    Default();
}

void CZynGridCtrl::OnComboKillFocus()
{
    Default();
}

void CZynGridCtrl::OnEditKillFocus()
{
    Default();
}

void CZynGridCtrl::OnDateTimeKillFocus()
{
    Default();
}
