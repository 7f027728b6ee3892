#include "grid/ZynGridCtrl.h"

BOOL CZynGridCtrl::DoDrawText(CDC* dc, const CString& text, CRect rect, UINT format, const CRect* clipRect,
                              BOOL calcOnly)
{
    return FALSE;
}

BOOL CZynGridCtrl::DrawItemText(CDC* dc, CZynGridItem* item, const CString& text, CRect rect, UINT format,
                                const CRect* clipRect)
{
    return FALSE;
}

CString CZynGridCtrl::GetItemText(CZynGridItem* item)
{
    return {};
}
