#pragma once
// Takes appointments that are dragged over a planner, and scrolls it when they come near its edges.

#include "core/ZynDropTarget.h"

class CZynPlannerDropTarget : public CZynDropTarget
{
public:
    DROPEFFECT OnDragEnter(CWnd* window, COleDataObject* data, DWORD keyState, CPoint point) override;
    DROPEFFECT OnDragOver(CWnd* window, COleDataObject* data, DWORD keyState, CPoint point) override;
    DROPEFFECT OnDropEx(CWnd* window, COleDataObject* data, DROPEFFECT effect, DROPEFFECT allowed,
                        CPoint point) override;
    DROPEFFECT OnDragScroll(CWnd* window, DWORD keyState, CPoint point) override;
};
