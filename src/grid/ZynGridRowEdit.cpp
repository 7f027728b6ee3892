#include "grid/ZynGridCtrl.h"

BOOL CZynGridRow::OnClickValue(LPPOINT point)
{
    return FALSE;
}

BOOL CZynGridRow::UpdateEditedValue()
{
    return FALSE;
}

BOOL CZynGridRow::OnEndEdit()
{
    return FALSE;
}

BOOL CZynGridRow::OnUpdateValue()
{
    return FALSE;
}

BOOL CZynGridRow::CanEndEdit(CWnd* newFocus)
{
    return TRUE;
}

BOOL CZynGridRow::ValidateEdit()
{
    return TRUE;
}

void CZynGridRow::OnSelectCombo() {}

void CZynGridRow::OnCloseCombo() {}

BOOL CZynGridRow::OnEditChanged(UINT ch)
{
    return FALSE;
}

CWnd* CZynGridRow::GetInPlaceWnd() const
{
    return nullptr;
}

CWnd* CZynGridRow::GetInPlaceCombo() const
{
    return nullptr;
}

CWnd* CZynGridRow::GetInPlaceSpin() const
{
    return nullptr;
}

CZynGridItem* CZynGridRow::RelayMouseMessage(UINT message, CPoint point)
{
    return nullptr;
}

BOOL CZynGridRow::OnDblClk(CPoint point)
{
    return FALSE;
}

BOOL CZynGridRow::OnRightClick(CPoint point, BOOL selChanged)
{
    return FALSE;
}
