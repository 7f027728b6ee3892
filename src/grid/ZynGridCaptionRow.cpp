#include "grid/ZynGridCtrl.h"

IMPLEMENT_SERIAL(CZynGridCaptionRow, CZynGridRow, VERSIONABLE_SCHEMA | 1)

CZynGridCaptionRow::CZynGridCaptionRow(const CString& caption, DWORD_PTR data)
    : CZynGridRow(CString(), data), m_strCaption(caption)
{
    AllowSubItems(FALSE);
}

void CZynGridCaptionRow::OnDrawCaption(CDC* dc, CRect rect) {}

void CZynGridCaptionRow::OnPrintName(CDC* dc, CRect rect) {}

CRect CZynGridCaptionRow::GetCaptionRect(int offset)
{
    return CRect(0, 0, 0, 0);
}

void CZynGridCaptionRow::ReadFromArchive(CArchive& archive, BOOL skip) {}

void CZynGridCaptionRow::WriteToArchive(CArchive& archive) {}
