/*
 * Brings the forms of InsertItem that take a text down to the one that takes a TCITEM, and turns a
 * reflected WM_DRAWITEM into a call of the virtual DrawItem.
 */
#include "platform/mfc/TabCtrl.h"

IMPLEMENT_DYNAMIC(CTabCtrl, CWnd)

LONG CTabCtrl::InsertItem(int item, LPCTSTR itemText)
{
    // An image index of -1 gives the tab no picture.
    return InsertItem(item, itemText, -1);
}

LONG CTabCtrl::InsertItem(int itemIndex, LPCTSTR itemText, int image)
{
    TCITEM item{};
    item.mask = TCIF_TEXT | TCIF_IMAGE;
    // Inserting only reads the text, so dropping const changes nothing of the caller's.
    item.pszText = const_cast<LPTSTR>(itemText);
    item.iImage = image;
    return InsertItem(itemIndex, &item);
}

BOOL CTabCtrl::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    if (message != UINT(WM_DRAWITEM))
        return CWnd::OnChildNotify(message, wParam, lParam, result);
    DrawItem(reinterpret_cast<LPDRAWITEMSTRUCT>(lParam));
    return TRUE;
}
