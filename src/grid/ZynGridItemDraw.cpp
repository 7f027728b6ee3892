#include "grid/ZynGridCtrl.h"

void CZynGridItem::OnDrawValue(CDC* dc, CRect rect) {}

COLORREF CZynGridItem::OnFillBackground(CDC* dc, CRect rect)
{
    return COLORREF(-1);
}

BOOL CZynGridItem::OnFillColor(CDC* dc, CRect rect)
{
    return FALSE;
}

void CZynGridItem::OnDrawDataBar(CDC* dc, CRect rect) {}

BOOL CZynGridItem::GetBackgroundColor(COLORREF& color, BOOL forSelection)
{
    return FALSE;
}

void CZynGridItem::OnDrawImage(CDC* dc, CRect& rect) {}

int CZynGridItem::OnDrawColumnImage(CDC* dc, CRect& rect)
{
    return 0;
}

void CZynGridItem::OnDrawButton(CDC* dc, CRect rect) {}

void CZynGridItem::OnDrawBorders(CDC* dc, CRect rect) {}

void CZynGridItem::GetBorders(CRect& sides) {}

BOOL CZynGridItem::GetBorderFlags(CRect& sides)
{
    return FALSE;
}

void CZynGridItem::OnPrintValue(CDC* dc, CRect rect) {}

void CZynGridItem::OnPrintBorders(CDC* dc, CRect rect) {}

BOOL CZynGridItem::CalcTextSize(CDC* dc, CRect& rect, BOOL rightOnly)
{
    return FALSE;
}

int CZynGridItem::GetAlign()
{
    return 0;
}

int CZynGridItem::MeasureAdornment(CDC* dc, CRect& textRect, BOOL printing)
{
    return 0;
}

void CZynGridItem::DrawAdornment(CDC* dc, CRect rect, COLORREF textColor) {}

BOOL CZynGridItem::CanSpillText()
{
    return FALSE;
}

void CZynGridItem::OnPosSizeChanged(CRect oldRect) {}

CString CZynGridItem::GetValueTooltip()
{
    return {};
}

CRect CZynGridItem::GetTooltipRect()
{
    return CRect(0, 0, 0, 0);
}

void CZynGridItem::Select(BOOL select) {}

BOOL CZynGridItem::IsSelected() const
{
    return FALSE;
}

BOOL CZynGridItem::HasButton()
{
    return FALSE;
}

int CZynGridItem::GetButtonWidth(CZynGridCtrl* grid)
{
    return 0;
}

void CZynGridItem::AdjustButtonRect() {}

BOOL CZynGridItem::HasCommandButtons()
{
    return FALSE;
}

void CZynGridItem::HighlightCommandButton(CPoint point) {}

void CZynGridItem::ResetCommandButtonHighlight() {}
