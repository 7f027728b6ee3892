#pragma once
// The object for the tab control.

#include "platform/controls/TabControl.h"
#include "platform/mfc/ImageList.h"
#include "platform/mfc/Wnd.h"
#include "platform/user/OwnerDraw.h"

class CTabCtrl : public CWnd
{
    DECLARE_DYNAMIC(CTabCtrl)

public:
    using CWnd::Create;
    virtual BOOL Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID)
    {
        return CWnd::Create(WC_TABCONTROLW, nullptr, dwStyle, rect, pParentWnd, nID);
    }
    int GetItemCount() const { return int(SendMessage(TCM_GETITEMCOUNT)); }
    BOOL GetItem(int nItem, TCITEM* pItem) const { return BOOL(SendMessage(TCM_GETITEMW, nItem, LPARAM(pItem))); }
    BOOL SetItem(int nItem, TCITEM* pItem) { return BOOL(SendMessage(TCM_SETITEMW, nItem, LPARAM(pItem))); }
    LONG InsertItem(int nItem, TCITEM* pItem) { return LONG(SendMessage(TCM_INSERTITEMW, nItem, LPARAM(pItem))); }
    LONG InsertItem(int nItem, LPCTSTR lpszItem);
    LONG InsertItem(int nItem, LPCTSTR lpszItem, int nImage);
    BOOL DeleteItem(int nItem) { return BOOL(SendMessage(TCM_DELETEITEM, nItem)); }
    BOOL DeleteAllItems() { return BOOL(SendMessage(TCM_DELETEALLITEMS)); }
    BOOL GetItemRect(int nItem, LPRECT lpRect) const
    {
        return BOOL(SendMessage(TCM_GETITEMRECT, nItem, LPARAM(lpRect)));
    }
    int GetCurSel() const { return int(SendMessage(TCM_GETCURSEL)); }
    int SetCurSel(int nItem) { return int(SendMessage(TCM_SETCURSEL, nItem)); }
    int HitTest(TCHITTESTINFO* pHitTestInfo) const { return int(SendMessage(TCM_HITTEST, 0, LPARAM(pHitTestInfo))); }
    void AdjustRect(BOOL bLarger, LPRECT lpRect) { SendMessage(TCM_ADJUSTRECT, bLarger, LPARAM(lpRect)); }
    DWORD GetExtendedStyle() { return DWORD(SendMessage(TCM_GETEXTENDEDSTYLE)); }
    DWORD SetExtendedStyle(DWORD dwNewStyle, DWORD dwExMask = 0)
    {
        return DWORD(SendMessage(TCM_SETEXTENDEDSTYLE, dwExMask, dwNewStyle));
    }
    BOOL HighlightItem(int idItem, BOOL fHighlight = TRUE)
    {
        return BOOL(SendMessage(TCM_HIGHLIGHTITEM, idItem, fHighlight));
    }
    CImageList* GetImageList() const { return CImageList::FromHandle(HIMAGELIST(SendMessage(TCM_GETIMAGELIST))); }
    CImageList* SetImageList(CImageList* pImageList)
    {
        const HIMAGELIST list = pImageList ? pImageList->GetSafeHandle() : nullptr;
        return CImageList::FromHandle(HIMAGELIST(SendMessage(TCM_SETIMAGELIST, 0, LPARAM(list))));
    }

    virtual void DrawItem(LPDRAWITEMSTRUCT lpDrawItemStruct) {}

protected:
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* pResult) override;
};
