#include "grid/ZynGridCtrl.h"

void CZynGridCtrl::SetPrintDC(CDC* dc) {}

int CZynGridCtrl::BeginPrinting(CPrintInfo* info, int firstRow, int lastRow)
{
    return -1;
}

COLORREF CZynGridCtrl::CreatePrintFonts(CDC* dc, CPrintInfo* info)
{
    return COLORREF(-1);
}

void CZynGridCtrl::ReleasePrintFonts(CDC* dc, CPrintInfo* info) {}

CRect CZynGridCtrl::GetPrintPageMetrics(CDC* dc, CPrintInfo* info)
{
    return CRect(0, 0, 0, 0);
}

int CZynGridCtrl::PreparePrinting(CDC* dc, CPrintInfo* info)
{
    return 0;
}

void CZynGridCtrl::PrintPage(CDC* dc, CPrintInfo* info) {}

void CZynGridCtrl::PreparePage(CDC* dc, CPrintInfo* info) {}

int CZynGridCtrl::Paginate(CDC* dc, CPrintInfo* info)
{
    return 0;
}

int CZynGridCtrl::AddPrintPages(const CZynGridPrintPage& page, CRect rect)
{
    return 0;
}

CRect CZynGridCtrl::GetPrintRowsRect()
{
    return CRect(0, 0, 0, 0);
}

COLORREF CZynGridCtrl::InitPrintColors()
{
    return COLORREF(-1);
}

BOOL CZynGridCtrl::PrintRow(CDC* dc, CPrintInfo* info, CZynGridRow* row)
{
    return FALSE;
}

void CZynGridCtrl::PrintColumnHeader(CDC* dc, CPrintInfo* info) {}

void CZynGridCtrl::PrintRowHeader(CDC* dc, CPrintInfo* info, CZynGridRow* row) {}

void CZynGridCtrl::PrintSelectAllBox(CDC* dc, CPrintInfo* info) {}

void CZynGridCtrl::PrintRowNumber(CDC* dc, CPrintInfo* info, CZynGridRow* row, CRect rect) {}

void CZynGridCtrl::PrintRows(CDC* dc, CPrintInfo* info) {}

void CZynGridCtrl::OnPrintHeaderItem(CDC* dc, int column, CRect rect, CRect clipRect) {}

int CZynGridCtrl::ToPrinterX(int screenPixels) const
{
    return 0;
}

int CZynGridCtrl::ToPrinterY(int screenPixels) const
{
    return 0;
}

void CZynGridCtrl::PrintExpandBox(const CZynGridExpandBox& box) {}
