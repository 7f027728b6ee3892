#include "grid/ZynGridColorItem.h"

#include "grid/ZynGridCtrl.h"

IMPLEMENT_SERIAL(CZynGridColorItem, CZynGridItem, VERSIONABLE_SCHEMA | 1)

CZynGridColorItem::CZynGridColorItem(COLORREF color) : CZynGridItem(COleVariant(LONG(color))), m_color(color)
{
    SetItemFlags(OptionsList);
}

void CZynGridCtrl::OnColorPopupClosed() {}

void CZynGridCtrl::OnSelectColor(COLORREF color) {}

BOOL CZynGridCtrl::OnDrawColorCell(CDC* dc, CRect rect, COLORREF color, BOOL automatic, BOOL state, BOOL inPopup)
{
    return FALSE;
}

void CZynGridColorItem::SetColor(COLORREF color) {}

void CZynGridColorItem::SetPalette(const CArray<COLORREF, COLORREF>& colors, int columnCount) {}

void CZynGridColorItem::EnableAutomaticButton(LPCTSTR text, COLORREF automaticColor) {}

void CZynGridColorItem::EnableOtherButton(LPCTSTR text, BOOL systemDialog) {}
