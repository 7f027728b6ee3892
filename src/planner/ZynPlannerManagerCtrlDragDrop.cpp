#include "planner/ZynPlannerManagerCtrl.h"
DROPEFFECT CZynPlannerManagerCtrl::OnDragEnter(COleDataObject*, DWORD, CPoint)
{
    return DROPEFFECT_NONE;
}
DROPEFFECT CZynPlannerManagerCtrl::OnDragOver(COleDataObject*, DWORD, CPoint)
{
    return DROPEFFECT_NONE;
}
void CZynPlannerManagerCtrl::OnDragLeave() {}
BOOL CZynPlannerManagerCtrl::OnDrop(COleDataObject*, DROPEFFECT, CPoint)
{
    return FALSE;
}
DROPEFFECT CZynPlannerManagerCtrl::OnDragScroll(DWORD, CPoint)
{
    return DROPEFFECT_NONE;
}
CRect CZynPlannerManagerCtrl::GetDragScrollRect() const
{
    return CRect(0, 0, 0, 0);
}
CRect CZynPlannerManagerCtrl::GetDragScrollInsets() const
{
    return CRect(0, 0, 0, 0);
}
BOOL CZynPlannerManagerCtrl::OnScroll(UINT, UINT, BOOL)
{
    return FALSE;
}
BOOL CZynPlannerManagerCtrl::AcceptsCalendarDrop(COleDataObject*)
{
    return FALSE;
}
BOOL CZynPlannerManagerCtrl::OnCalendarDrop(COleDataObject*, DROPEFFECT, const COleDateTime&)
{
    return FALSE;
}
BOOL CZynPlannerManagerCtrl::IsDragStartAllowed() const
{
    return FALSE;
}
void CZynPlannerManagerCtrl::StartDragDrop() {}
void CZynPlannerManagerCtrl::StopDragDrop() {}
