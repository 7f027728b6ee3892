#include "grid/ZynGridCtrl.h"

void CZynGridCtrl::EnsureVisible(CZynGridRow* row, BOOL expandParents) {}

void CZynGridCtrl::EnsureColumnVisible(int column, CZynGridItem* item) {}

BOOL CZynGridCtrl::EnsureHorzVisible(int column, int left, int right, CZynGridItem* item)
{
    return FALSE;
}

void CZynGridCtrl::ScrollToRow(int rowIndex) {}

void CZynGridCtrl::UpdateScrollBars() {}

LONGLONG CZynGridCtrl::GetTotalRowsHeight()
{
    return 0;
}

LONGLONG CZynGridCtrl::GetExtraRowsHeight()
{
    return 0;
}

int CZynGridCtrl::GetWheelScrollLines(int direction)
{
    return 0;
}

BOOL CZynGridCtrl::AutoScroll(CPoint point)
{
    return FALSE;
}

BOOL CZynGridCtrl::OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize)
{
    return FALSE;
}

BOOL CZynGridCtrl::OnGestureZoom(const CPoint& center, double zoomFactor)
{
    return FALSE;
}

CScrollBar* CZynGridCtrl::GetScrollBarCtrl(int bar) const
{
    return nullptr;
}

void CZynGridCtrl::OnVScroll(UINT code, UINT pos, CScrollBar* scrollBar)
{
    Default();
}

void CZynGridCtrl::OnHScroll(UINT code, UINT pos, CScrollBar* scrollBar)
{
    Default();
}
