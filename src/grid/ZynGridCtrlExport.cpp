#include "grid/ZynGridCtrl.h"

void CZynGridCtrl::ExportRangeToHTML(CString& text, const CZynGridRange& range, UINT flags) {}

void CZynGridCtrl::ExportToHTML(CString& text, UINT flags) {}

void CZynGridCtrl::ExportRowToHTML(CZynGridRow* row, CString& text, UINT flags) {}

void CZynGridCtrl::EscapeHTML(CString& text) {}

void CZynGridCtrl::ExportToText(CString& text, UINT flags) {}

void CZynGridCtrl::ExportRangeToText(CString& text, const CZynGridRange& range, UINT flags) {}

void CZynGridCtrl::QuoteTextField(CString& field, UINT flags) {}

CString CZynGridCtrl::GetTextSeparator(UINT flags)
{
    return {};
}
