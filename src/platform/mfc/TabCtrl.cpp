#include "platform/mfc/TabCtrl.h"

IMPLEMENT_DYNAMIC(CTabCtrl, CWnd)

LONG CTabCtrl::InsertItem(int item, LPCTSTR lpszItem)
{
    return InsertItem(item, lpszItem, -1);
}

LONG CTabCtrl::InsertItem(int nItem, LPCTSTR lpszItem, int image)
{
    TCITEM item{};
    item.mask = TCIF_TEXT | TCIF_IMAGE;
    item.pszText = const_cast<LPTSTR>(lpszItem);
    item.iImage = image;
    return InsertItem(nItem, &item);
}

BOOL CTabCtrl::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    if (message != UINT(WM_DRAWITEM))
        return CWnd::OnChildNotify(message, wParam, lParam, result);
    DrawItem(reinterpret_cast<LPDRAWITEMSTRUCT>(lParam));
    return TRUE;
}
