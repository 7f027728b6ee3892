#pragma once
// Takes appointments that are dragged over a planner, and scrolls it while they rest near one of its edges.

#include "core/ZynDropTarget.h"

class CZynPlannerManagerCtrl;

class CZynPlannerDropTarget : public CZynDropTarget
{
public:
    explicit CZynPlannerDropTarget(CZynPlannerManagerCtrl& control) : m_control(control) {}

    DROPEFFECT OnDragEnter(CWnd* window, COleDataObject* data, DWORD keyState, CPoint point) override;
    DROPEFFECT OnDragOver(CWnd* window, COleDataObject* data, DWORD keyState, CPoint point) override;
    void OnDragLeave(CWnd* window) override;
    DROPEFFECT OnDropEx(CWnd* window, COleDataObject* data, DROPEFFECT effect, DROPEFFECT allowed,
                        CPoint point) override;

    static constexpr UINT_PTR ScrollTimer = 2007; // wakes the drag while the mouse rests

private:
    UINT GetScrollCode(CPoint point) const; // as OnScroll takes it
    void ScrollAtEdge(CPoint point);
    void StopScrolling();

    CZynPlannerManagerCtrl& m_control;
    UINT m_nScrollCode = 0; // 0: not at an edge
    DWORD m_dwNextScroll = 0;
};
