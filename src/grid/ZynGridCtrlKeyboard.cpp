#include "grid/ZynGridCtrl.h"

BOOL CZynGridCtrl::SelectFirstOrLastColumn(BOOL first, BOOL extend, BOOL redraw)
{
    return FALSE;
}

BOOL CZynGridCtrl::SelectFirstOrLastRow(BOOL first, BOOL extend, BOOL redraw)
{
    return FALSE;
}

BOOL CZynGridCtrl::MoveSelectionByFlags(DWORD direction)
{
    return FALSE;
}

CZynGridItem* CZynGridCtrl::SelectRowFirstItem(CZynGridRow* row)
{
    return nullptr;
}

DWORD CZynGridCtrl::GetMoveDirection(DWORD endReason)
{
    return 0;
}

BOOL CZynGridCtrl::PreTranslateMessage(MSG* msg)
{
    return CZynWnd::PreTranslateMessage(msg);
}

void CZynGridCtrl::OnKeyDown(UINT key, UINT repeat, UINT flags)
{
    Default();
}

void CZynGridCtrl::OnChar(UINT ch, UINT repeat, UINT flags)
{
    Default();
}

UINT CZynGridCtrl::OnGetDlgCode()
{
    return UINT(Default());
}
