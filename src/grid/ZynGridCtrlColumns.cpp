#include "grid/ZynGridCtrl.h"

int CZynGridCtrl::InsertColumn(int position, LPCTSTR caption, int width, int image, BOOL hideCaption)
{
    return -1;
}

void CZynGridCtrl::DeleteAllColumns() {}

BOOL CZynGridCtrl::SetColumnWidth(int column, int width)
{
    return FALSE;
}

void CZynGridCtrl::EnableColumnAutoSize(BOOL enable) {}

int CZynGridCtrl::GetColumnMinWidth(int column)
{
    return 0;
}

int CZynGridCtrl::CalcColumnBestWidth(int column, BOOL header, BOOL items)
{
    return -1;
}

void CZynGridCtrl::BestFitColumn(int column) {}

BOOL CZynGridCtrl::ResizeColumn(int column, int width)
{
    return FALSE;
}

void CZynGridCtrl::GetColumnToolTip(int column, CString& text, CString& description) {}

void CZynGridCtrl::GetHeaderToolTip(int column, CString& text, CString& description) {}
