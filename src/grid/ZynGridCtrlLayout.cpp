#include "grid/ZynGridCtrl.h"

void CZynGridCtrl::AdjustLayout() {}

void CZynGridCtrl::SetRowHeight() {}

void CZynGridCtrl::RepositionRows() {}

void CZynGridCtrl::OffsetRows(int dx, int dy) {}

CRect CZynGridCtrl::GetGroupByBoxRect(CDC* dc, const CRect& clientRect)
{
    return CRect(0, 0, 0, 0);
}

CRect CZynGridCtrl::GetHeaderRect(CDC* dc, const CRect& clientRect)
{
    return CRect(0, 0, 0, 0);
}

CRect CZynGridCtrl::GetFilterBarRect(CDC* dc, const CRect& clientRect)
{
    return CRect(0, 0, 0, 0);
}

CRect CZynGridCtrl::GetRowHeaderRect(CDC* dc, const CRect& clientRect)
{
    return CRect(0, 0, 0, 0);
}

CRect CZynGridCtrl::GetSelectAllRect(CDC* dc, const CRect& clientRect)
{
    return CRect(0, 0, 0, 0);
}

CRect CZynGridCtrl::GetFrozenRowsRect(CDC* dc, const CRect& clientRect)
{
    return CRect(0, 0, 0, 0);
}

CRect CZynGridCtrl::GetRowsRect(CDC* dc, const CRect& clientRect)
{
    return CRect(0, 0, 0, 0);
}

CRect CZynGridCtrl::GetTopBandRect() const
{
    return CRect(0, 0, 0, 0);
}

CRect CZynGridCtrl::GetBottomBandRect() const
{
    return CRect(0, 0, 0, 0);
}

int CZynGridCtrl::GetRowPointerWidth()
{
    return 0;
}

int CZynGridCtrl::GetHierarchyOffset()
{
    return 0;
}

int CZynGridCtrl::GetExpandBoxWidth()
{
    return 0;
}

int CZynGridCtrl::GetBaseRowHeight() const
{
    return 0;
}

BOOL CZynGridCtrl::IsScrollBarBesideHeader()
{
    return FALSE;
}

int CZynGridCtrl::GetFirstColumnExtraWidth(int column)
{
    return 0;
}

int CZynGridCtrl::GetRowIndent(CZynGridRow* row)
{
    return 0;
}

int CZynGridCtrl::GetRowStateAreaWidth()
{
    return 0;
}

int CZynGridCtrl::GetRowHeight() const
{
    return 0;
}

int CZynGridCtrl::GetLargeRowHeight() const
{
    return 0;
}

int CZynGridCtrl::GetFrozenColumnCount() const
{
    return 0;
}

int CZynGridCtrl::GetFrozenAreaRight() const
{
    return 0;
}

BOOL CZynGridCtrl::IsRangeVisible(const CZynGridRange& range) const
{
    return FALSE;
}

void CZynGridCtrl::PostLayout() {}

void CZynGridCtrl::PlaceItems(CZynGridRow* row) {}

void CZynGridCtrl::OnSize(UINT type, int cx, int cy)
{
    Default();
}

LRESULT CZynGridCtrl::OnAdjustLayoutMessage(WPARAM wParam, LPARAM lParam)
{
    return Default();
}
