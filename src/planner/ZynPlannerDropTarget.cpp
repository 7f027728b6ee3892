#include "planner/ZynPlannerDropTarget.h"

DROPEFFECT CZynPlannerDropTarget::OnDragEnter(CWnd* window, COleDataObject* data, DWORD keyState, CPoint point)
{
    return {};
}

DROPEFFECT CZynPlannerDropTarget::OnDragOver(CWnd* window, COleDataObject* data, DWORD keyState, CPoint point)
{
    return {};
}

DROPEFFECT CZynPlannerDropTarget::OnDropEx(CWnd* window, COleDataObject* data, DROPEFFECT effect, DROPEFFECT allowed,
                                           CPoint point)
{
    return {};
}

DROPEFFECT CZynPlannerDropTarget::OnDragScroll(CWnd* window, DWORD keyState, CPoint point)
{
    return {};
}
