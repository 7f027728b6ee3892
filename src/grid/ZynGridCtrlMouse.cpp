#include "grid/ZynGridCtrl.h"

void CZynGridCtrl::OnHeaderClick(int column, CPoint point, int area) {}

void CZynGridCtrl::OnRowHeaderClick(CZynGridRow* row, CPoint point, CRect rect) {}

void CZynGridCtrl::OnRowHeaderSelect(CZynGridRow* row, CPoint point, CRect rect) {}

void CZynGridCtrl::OnRowHeaderDblClk(CZynGridRow* row, CPoint point, CRect rect) {}

void CZynGridCtrl::TrackColumnResize(int x) {}

BOOL CZynGridCtrl::StartSelectItems()
{
    return FALSE;
}

void CZynGridCtrl::OnDragSelect(CPoint point) {}

void CZynGridCtrl::StopSelectItems() {}

void CZynGridCtrl::DoClickValue(CZynGridItem* item, UINT message, CPoint point, BOOL selChanged, BOOL inButton) {}

void CZynGridCtrl::ClearHotItem(BOOL redraw) {}

BOOL CZynGridCtrl::IsInActivePopup()
{
    return FALSE;
}

void CZynGridCtrl::TrackItemToolTip(CPoint point) {}

void CZynGridCtrl::OnLButtonDown(UINT flags, CPoint point)
{
    Default();
}

void CZynGridCtrl::OnLButtonUp(UINT flags, CPoint point)
{
    Default();
}

void CZynGridCtrl::OnLButtonDblClk(UINT flags, CPoint point)
{
    Default();
}

void CZynGridCtrl::OnRButtonDown(UINT flags, CPoint point)
{
    Default();
}

void CZynGridCtrl::OnRButtonUp(UINT flags, CPoint point)
{
    Default();
}

void CZynGridCtrl::OnMouseMove(UINT flags, CPoint point)
{
    Default();
}

void CZynGridCtrl::OnMouseLeave()
{
    Default();
}

BOOL CZynGridCtrl::OnMouseWheel(UINT flags, short delta, CPoint point)
{
    return BOOL(Default());
}

BOOL CZynGridCtrl::OnSetCursor(CWnd* wnd, UINT hitTest, UINT message)
{
    return BOOL(Default());
}

void CZynGridCtrl::OnTimer(UINT_PTR id)
{
    Default();
}

LRESULT CZynGridCtrl::OnUpdateToolTips(WPARAM wParam, LPARAM lParam)
{
    return Default();
}

BOOL CZynGridCtrl::OnNeedToolTipText(UINT id, NMHDR* notify, LRESULT* result)
{
    return BOOL(Default());
}
