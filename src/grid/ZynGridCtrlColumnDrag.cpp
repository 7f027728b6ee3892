#include "grid/ZynGridCtrl.h"

BOOL CZynGridCtrl::BeginColumnDrag(int column, CRect rect, BOOL fromGroupBox, BOOL fromChooser)
{
    return FALSE;
}

BOOL CZynGridCtrl::MoveColumnDrag(CPoint screenPoint)
{
    return FALSE;
}

BOOL CZynGridCtrl::EndColumnDrag(CPoint point, BOOL drop)
{
    return FALSE;
}

void CZynGridCtrl::ShowDropArrows(CPoint screenPoint) {}

int CZynGridCtrl::HitTestGroupByBox(CPoint point, CRect* rect)
{
    return -1;
}

int CZynGridCtrl::GetGroupByInsertPos(CPoint point, CPoint* arrowPoint)
{
    return -1;
}
