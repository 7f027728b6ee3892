#include "grid/ZynGridCtrl.h"

void CZynGridRow::OnFillLeftOffset(CDC* dc, CRect rect, BOOL groupLine) {}

void CZynGridRow::OnDrawCaption(CDC* dc, CRect rect) {}

void CZynGridRow::OnDrawExpandBox(CDC* dc, CRect rect) {}

void CZynGridRow::OnDrawRowGlyph(CDC* dc, CRect rect) {}

void CZynGridRow::OnDrawItems(CDC* dc, CRect clipRect) {}

void CZynGridRow::OnPrintName(CDC* dc, CRect rect) {}

void CZynGridRow::OnPrintItems(CDC* dc, CRect rect) {}

HBRUSH CZynGridRow::OnCtlColor(CDC* dc, UINT ctlColor)
{
    return nullptr;
}

void CZynGridRow::PrintText(CDC* dc, CRect rect, const CString& text) {}
