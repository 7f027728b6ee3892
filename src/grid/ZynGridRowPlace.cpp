#include "grid/ZynGridCtrl.h"

CRect CZynGridRow::GetRect() const
{
    return CRect(0, 0, 0, 0);
}

void CZynGridRow::Repos(int& y) {}

BOOL CZynGridRow::IsFilteredOut()
{
    return FALSE;
}

BOOL CZynGridRow::IsVisible()
{
    return FALSE;
}

BOOL CZynGridRow::HasCommandButtonItems()
{
    return FALSE;
}

BOOL CZynGridRow::HasExpandBox()
{
    return FALSE;
}

BOOL CZynGridRow::HasCheckBox()
{
    return FALSE;
}

CRect CZynGridRow::GetRowHeaderRect(int offset)
{
    return CRect(0, 0, 0, 0);
}

CRect CZynGridRow::GetCaptionRect(int offset)
{
    return CRect(0, 0, 0, 0);
}

CRect CZynGridRow::GetExpandBoxRect(int offset)
{
    return CRect(0, 0, 0, 0);
}

CRect CZynGridRow::GetCheckBoxRect(int offset)
{
    return CRect(0, 0, 0, 0);
}

CRect CZynGridRow::GetNameRect()
{
    return CRect(0, 0, 0, 0);
}

CZynGridRow* CZynGridRow::HitTest(CPoint point, int& column, CZynGridItem*& item, int* area)
{
    return nullptr;
}

void CZynGridRow::RedrawRow() {}

void CZynGridRow::UpdateItemButtons() {}

void CZynGridRow::CalcTextSpill(CDC* dc, BOOL reset) {}

BOOL CZynGridRow::IsSelectedOrCurrent() const
{
    return FALSE;
}

void CZynGridRow::EnsurePlaced() {}
