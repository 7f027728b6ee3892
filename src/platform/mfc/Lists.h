#pragma once
// Objects for header, list view and tree view.

#include "platform/base/Collections.h"
#include "platform/controls/CommonControls.h"
#include "platform/mfc/ImageList.h"
#include "platform/mfc/Wnd.h"

class CEdit;

class CHeaderCtrl : public CWnd
{
    DECLARE_DYNAMIC(CHeaderCtrl)

public:
    virtual BOOL Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID)
    {
        return CWnd::Create(WC_HEADERW, nullptr, dwStyle, rect, pParentWnd, nID);
    }

    int GetItemCount() const { return int(SendMessage(HDM_GETITEMCOUNT)); }
    BOOL GetItem(int nPos, HDITEM* pHeaderItem) const
    {
        return BOOL(SendMessage(HDM_GETITEMW, WPARAM(nPos), LPARAM(pHeaderItem)));
    }
    BOOL SetItem(int nPos, HDITEM* pHeaderItem)
    {
        return BOOL(SendMessage(HDM_SETITEMW, WPARAM(nPos), LPARAM(pHeaderItem)));
    }
    int InsertItem(int nPos, HDITEM* phdi) { return int(SendMessage(HDM_INSERTITEMW, WPARAM(nPos), LPARAM(phdi))); }
    BOOL DeleteItem(int nPos) { return BOOL(SendMessage(HDM_DELETEITEM, WPARAM(nPos))); }
    BOOL GetItemRect(int nIndex, LPRECT lpRect) const
    {
        return BOOL(SendMessage(HDM_GETITEMRECT, WPARAM(nIndex), LPARAM(lpRect)));
    }
    int HitTest(HDHITTESTINFO* phdhti) const { return int(SendMessage(HDM_HITTEST, 0, LPARAM(phdhti))); }
    BOOL Layout(HDLAYOUT* pHeaderLayout) { return BOOL(SendMessage(HDM_LAYOUT, 0, LPARAM(pHeaderLayout))); }
    CImageList* GetImageList() const { return CImageList::FromHandle(HIMAGELIST(SendMessage(HDM_GETIMAGELIST))); }
    CImageList* SetImageList(CImageList* pImageList)
    {
        return CImageList::FromHandle(
            HIMAGELIST(SendMessage(HDM_SETIMAGELIST, 0, LPARAM(pImageList ? pImageList->GetSafeHandle() : nullptr))));
    }

    virtual void DrawItem(LPDRAWITEMSTRUCT lpDrawItemStruct) {}
};

class CListCtrl : public CWnd
{
    DECLARE_DYNAMIC(CListCtrl)

public:
    virtual BOOL Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID)
    {
        return CWnd::Create(WC_LISTVIEWW, nullptr, dwStyle, rect, pParentWnd, nID);
    }

    COLORREF GetBkColor() const { return COLORREF(SendMessage(LVM_GETBKCOLOR)); }
    BOOL SetBkColor(COLORREF cr) { return BOOL(SendMessage(LVM_SETBKCOLOR, 0, LPARAM(cr))); }
    COLORREF GetTextColor() const { return COLORREF(SendMessage(LVM_GETTEXTCOLOR)); }
    BOOL SetTextColor(COLORREF cr) { return BOOL(SendMessage(LVM_SETTEXTCOLOR, 0, LPARAM(cr))); }
    COLORREF GetTextBkColor() const { return COLORREF(SendMessage(LVM_GETTEXTBKCOLOR)); }
    BOOL SetTextBkColor(COLORREF cr) { return BOOL(SendMessage(LVM_SETTEXTBKCOLOR, 0, LPARAM(cr))); }
    CImageList* GetImageList(int nImageList) const
    {
        return CImageList::FromHandle(HIMAGELIST(SendMessage(LVM_GETIMAGELIST, WPARAM(nImageList))));
    }
    CImageList* SetImageList(CImageList* pImageList, int nImageListType)
    {
        return CImageList::FromHandle(HIMAGELIST(SendMessage(
            LVM_SETIMAGELIST, WPARAM(nImageListType), LPARAM(pImageList ? pImageList->GetSafeHandle() : nullptr))));
    }
    DWORD GetExtendedStyle() const { return DWORD(SendMessage(LVM_GETEXTENDEDLISTVIEWSTYLE)); }
    DWORD SetExtendedStyle(DWORD dwNewStyle)
    {
        return DWORD(SendMessage(LVM_SETEXTENDEDLISTVIEWSTYLE, 0, LPARAM(dwNewStyle)));
    }
    DWORD GetView() const { return DWORD(SendMessage(LVM_GETVIEW)); }
    DWORD SetView(int iView) { return DWORD(SendMessage(LVM_SETVIEW, WPARAM(iView))); }
    virtual CHeaderCtrl* GetHeaderCtrl()
    {
        return static_cast<CHeaderCtrl*>(CWnd::FromHandle(HWND(SendMessage(LVM_GETHEADER))));
    }

    int GetItemCount() const { return int(SendMessage(LVM_GETITEMCOUNT)); }
    BOOL GetItem(LVITEM* pItem) const { return BOOL(SendMessage(LVM_GETITEMW, 0, LPARAM(pItem))); }
    BOOL SetItem(const LVITEM* pItem) { return BOOL(SendMessage(LVM_SETITEMW, 0, LPARAM(pItem))); }
    int InsertItem(const LVITEM* pItem) { return int(SendMessage(LVM_INSERTITEMW, 0, LPARAM(pItem))); }
    int InsertItem(int nItem, LPCTSTR lpszItem, int nImage = I_IMAGECALLBACK);
    BOOL DeleteItem(int nItem) { return BOOL(SendMessage(LVM_DELETEITEM, WPARAM(nItem))); }
    BOOL DeleteAllItems() { return BOOL(SendMessage(LVM_DELETEALLITEMS)); }
    CString GetItemText(int nItem, int nSubItem) const;
    BOOL SetItemText(int nItem, int nSubItem, LPCTSTR lpszText);
    DWORD_PTR GetItemData(int nItem) const;
    BOOL SetItemData(int nItem, DWORD_PTR dwData);
    UINT GetItemState(int nItem, UINT nMask) const
    {
        return UINT(SendMessage(LVM_GETITEMSTATE, WPARAM(nItem), LPARAM(nMask)));
    }
    BOOL SetItemState(int nItem, UINT nState, UINT nMask);
    BOOL GetCheck(int nItem) const { return (GetItemState(nItem, LVIS_STATEIMAGEMASK) >> 12) == 2; }
    BOOL SetCheck(int nItem, BOOL fCheck = TRUE)
    {
        return SetItemState(nItem, (fCheck ? 2U : 1U) << 12, LVIS_STATEIMAGEMASK);
    }
    int GetNextItem(int nItem, int nFlags) const
    {
        return int(SendMessage(LVM_GETNEXTITEM, WPARAM(nItem), MAKELPARAM(nFlags, 0)));
    }
    POSITION GetFirstSelectedItemPosition() const { return POSITION(1 + LONG_PTR(GetNextItem(-1, LVNI_SELECTED))); }
    int GetNextSelectedItem(POSITION& pos) const;
    UINT GetSelectedCount() const { return UINT(SendMessage(LVM_GETSELECTEDCOUNT)); }
    int FindItem(LVFINDINFO* pFindInfo, int nStart = -1) const
    {
        return int(SendMessage(LVM_FINDITEMW, WPARAM(nStart), LPARAM(pFindInfo)));
    }
    BOOL GetItemRect(int nItem, LPRECT lpRect, UINT nCode) const
    {
        lpRect->left = LONG(nCode);
        return BOOL(SendMessage(LVM_GETITEMRECT, WPARAM(nItem), LPARAM(lpRect)));
    }
    BOOL GetSubItemRect(int iItem, int iSubItem, int nArea, CRect& ref) const
    {
        ref.left = nArea;
        ref.top = iSubItem;
        return BOOL(SendMessage(LVM_GETSUBITEMRECT, WPARAM(iItem), LPARAM(LPRECT(ref))));
    }
    int HitTest(LVHITTESTINFO* pHitTestInfo) const { return int(SendMessage(LVM_HITTEST, 0, LPARAM(pHitTestInfo))); }
    int SubItemHitTest(LVHITTESTINFO* pInfo) const { return int(SendMessage(LVM_SUBITEMHITTEST, 0, LPARAM(pInfo))); }
    BOOL EnsureVisible(int nItem, BOOL bPartialOK)
    {
        return BOOL(SendMessage(LVM_ENSUREVISIBLE, WPARAM(nItem), bPartialOK));
    }
    BOOL Scroll(CSize size) { return BOOL(SendMessage(LVM_SCROLL, WPARAM(size.cx), size.cy)); }
    BOOL RedrawItems(int nFirst, int nLast) { return BOOL(SendMessage(LVM_REDRAWITEMS, WPARAM(nFirst), nLast)); }
    BOOL Arrange(UINT nCode) { return BOOL(SendMessage(LVM_ARRANGE, nCode)); }
    int GetTopIndex() const { return int(SendMessage(LVM_GETTOPINDEX)); }
    int GetCountPerPage() const { return int(SendMessage(LVM_GETCOUNTPERPAGE)); }
    BOOL SortItems(PFNLVCOMPARE pfnCompare, DWORD_PTR dwData)
    {
        return BOOL(SendMessage(LVM_SORTITEMS, dwData, LPARAM(pfnCompare)));
    }
    CEdit* EditLabel(int nItem);
    CEdit* GetEditControl() const;

    int InsertColumn(int nCol, const LVCOLUMN* pColumn)
    {
        return int(SendMessage(LVM_INSERTCOLUMNW, WPARAM(nCol), LPARAM(pColumn)));
    }
    int InsertColumn(int nCol, LPCTSTR lpszColumnHeading, int nFormat = LVCFMT_LEFT, int nWidth = -1,
                     int nSubItem = -1);
    BOOL DeleteColumn(int nCol) { return BOOL(SendMessage(LVM_DELETECOLUMN, WPARAM(nCol))); }
    BOOL GetColumn(int nCol, LVCOLUMN* pColumn) const
    {
        return BOOL(SendMessage(LVM_GETCOLUMNW, WPARAM(nCol), LPARAM(pColumn)));
    }
    BOOL SetColumn(int nCol, const LVCOLUMN* pColumn)
    {
        return BOOL(SendMessage(LVM_SETCOLUMNW, WPARAM(nCol), LPARAM(pColumn)));
    }
    int GetColumnWidth(int nCol) const { return int(SendMessage(LVM_GETCOLUMNWIDTH, WPARAM(nCol))); }
    BOOL SetColumnWidth(int nCol, int cx)
    {
        return BOOL(SendMessage(LVM_SETCOLUMNWIDTH, WPARAM(nCol), MAKELPARAM(cx, 0)));
    }
    int GetStringWidth(LPCTSTR lpsz) const { return int(SendMessage(LVM_GETSTRINGWIDTHW, 0, LPARAM(lpsz))); }

    virtual void DrawItem(LPDRAWITEMSTRUCT lpDrawItemStruct) {}
};

class CTreeCtrl : public CWnd
{
    DECLARE_DYNAMIC(CTreeCtrl)

public:
    virtual BOOL Create(DWORD dwStyle, const RECT& rect, CWnd* pParentWnd, UINT nID)
    {
        return CWnd::Create(WC_TREEVIEWW, nullptr, dwStyle, rect, pParentWnd, nID);
    }

    UINT GetCount() const { return UINT(SendMessage(TVM_GETCOUNT)); }
    COLORREF SetBkColor(COLORREF clr) { return COLORREF(SendMessage(TVM_SETBKCOLOR, 0, LPARAM(clr))); }
    COLORREF GetBkColor() const { return COLORREF(SendMessage(TVM_GETBKCOLOR)); }
    COLORREF SetTextColor(COLORREF clr) { return COLORREF(SendMessage(TVM_SETTEXTCOLOR, 0, LPARAM(clr))); }
    COLORREF GetTextColor() const { return COLORREF(SendMessage(TVM_GETTEXTCOLOR)); }
    COLORREF SetLineColor(COLORREF clr = CLR_DEFAULT)
    {
        return COLORREF(SendMessage(TVM_SETLINECOLOR, 0, LPARAM(clr)));
    }
    COLORREF GetLineColor() const { return COLORREF(SendMessage(TVM_GETLINECOLOR)); }
    CImageList* GetImageList(UINT nImageList) const
    {
        return CImageList::FromHandle(HIMAGELIST(SendMessage(TVM_GETIMAGELIST, nImageList)));
    }
    CImageList* SetImageList(CImageList* pImageList, int nImageListType)
    {
        return CImageList::FromHandle(HIMAGELIST(SendMessage(
            TVM_SETIMAGELIST, WPARAM(nImageListType), LPARAM(pImageList ? pImageList->GetSafeHandle() : nullptr))));
    }

    HTREEITEM InsertItem(LPTVINSERTSTRUCT lpInsertStruct)
    {
        return HTREEITEM(SendMessage(TVM_INSERTITEMW, 0, LPARAM(lpInsertStruct)));
    }
    HTREEITEM InsertItem(UINT nMask, LPCTSTR lpszItem, int nImage, int nSelectedImage, UINT nState, UINT nStateMask,
                         LPARAM lParam, HTREEITEM hParent, HTREEITEM hInsertAfter);
    HTREEITEM InsertItem(LPCTSTR lpszItem, HTREEITEM hParent = TVI_ROOT, HTREEITEM hInsertAfter = TVI_LAST)
    {
        return InsertItem(TVIF_TEXT, lpszItem, 0, 0, 0, 0, 0, hParent, hInsertAfter);
    }
    HTREEITEM InsertItem(LPCTSTR lpszItem, int nImage, int nSelectedImage, HTREEITEM hParent = TVI_ROOT,
                         HTREEITEM hInsertAfter = TVI_LAST)
    {
        return InsertItem(TVIF_TEXT | TVIF_IMAGE | TVIF_SELECTEDIMAGE, lpszItem, nImage, nSelectedImage, 0, 0, 0,
                          hParent, hInsertAfter);
    }
    BOOL DeleteItem(HTREEITEM hItem) { return BOOL(SendMessage(TVM_DELETEITEM, 0, LPARAM(hItem))); }
    BOOL DeleteAllItems() { return DeleteItem(TVI_ROOT); }
    BOOL GetItem(TVITEM* pItem) const { return BOOL(SendMessage(TVM_GETITEMW, 0, LPARAM(pItem))); }
    BOOL SetItem(TVITEM* pItem) { return BOOL(SendMessage(TVM_SETITEMW, 0, LPARAM(pItem))); }
    CString GetItemText(HTREEITEM hItem) const;
    BOOL SetItemText(HTREEITEM hItem, LPCTSTR lpszItem);
    DWORD_PTR GetItemData(HTREEITEM hItem) const;
    BOOL SetItemData(HTREEITEM hItem, DWORD_PTR dwData);
    UINT GetItemState(HTREEITEM hItem, UINT nStateMask) const
    {
        return UINT(SendMessage(TVM_GETITEMSTATE, WPARAM(hItem), LPARAM(nStateMask)));
    }
    BOOL SetItemState(HTREEITEM hItem, UINT nState, UINT nStateMask);
    BOOL GetCheck(HTREEITEM hItem) const { return (GetItemState(hItem, TVIS_STATEIMAGEMASK) >> 12) == 2; }
    BOOL SetCheck(HTREEITEM hItem, BOOL fCheck = TRUE)
    {
        return SetItemState(hItem, (fCheck ? 2U : 1U) << 12, TVIS_STATEIMAGEMASK);
    }
    BOOL ItemHasChildren(HTREEITEM hItem) const;
    HTREEITEM GetNextItem(HTREEITEM hItem, UINT nCode) const
    {
        return HTREEITEM(SendMessage(TVM_GETNEXTITEM, nCode, LPARAM(hItem)));
    }
    HTREEITEM GetRootItem() const { return GetNextItem(nullptr, TVGN_ROOT); }
    HTREEITEM GetChildItem(HTREEITEM hItem) const { return GetNextItem(hItem, TVGN_CHILD); }
    HTREEITEM GetNextSiblingItem(HTREEITEM hItem) const { return GetNextItem(hItem, TVGN_NEXT); }
    HTREEITEM GetPrevSiblingItem(HTREEITEM hItem) const { return GetNextItem(hItem, TVGN_PREVIOUS); }
    HTREEITEM GetParentItem(HTREEITEM hItem) const { return GetNextItem(hItem, TVGN_PARENT); }
    HTREEITEM GetFirstVisibleItem() const { return GetNextItem(nullptr, TVGN_FIRSTVISIBLE); }
    HTREEITEM GetNextVisibleItem(HTREEITEM hItem) const { return GetNextItem(hItem, TVGN_NEXTVISIBLE); }
    HTREEITEM GetPrevVisibleItem(HTREEITEM hItem) const { return GetNextItem(hItem, TVGN_PREVIOUSVISIBLE); }
    HTREEITEM GetSelectedItem() const { return GetNextItem(nullptr, TVGN_CARET); }
    BOOL Select(HTREEITEM hItem, UINT nCode) { return BOOL(SendMessage(TVM_SELECTITEM, nCode, LPARAM(hItem))); }
    BOOL SelectItem(HTREEITEM hItem) { return Select(hItem, TVGN_CARET); }
    BOOL SelectDropTarget(HTREEITEM hItem) { return Select(hItem, TVGN_DROPHILITE); }
    BOOL Expand(HTREEITEM hItem, UINT nCode) { return BOOL(SendMessage(TVM_EXPAND, nCode, LPARAM(hItem))); }
    BOOL EnsureVisible(HTREEITEM hItem) { return BOOL(SendMessage(TVM_ENSUREVISIBLE, 0, LPARAM(hItem))); }
    BOOL GetItemRect(HTREEITEM hItem, LPRECT lpRect, BOOL bTextOnly) const;
    HTREEITEM HitTest(TVHITTESTINFO* pHitTestInfo) const
    {
        return HTREEITEM(SendMessage(TVM_HITTEST, 0, LPARAM(pHitTestInfo)));
    }
    HTREEITEM HitTest(CPoint pt, UINT* pFlags = nullptr) const;
    BOOL SortChildren(HTREEITEM hItem) { return BOOL(SendMessage(TVM_SORTCHILDREN, 0, LPARAM(hItem))); }
    BOOL SortChildrenCB(LPTVSORTCB pSort) { return BOOL(SendMessage(TVM_SORTCHILDRENCB, 0, LPARAM(pSort))); }
    CEdit* EditLabel(HTREEITEM hItem);
    CEdit* GetEditControl() const;
    UINT GetIndent() const { return UINT(SendMessage(TVM_GETINDENT)); }
    void SetIndent(UINT nIndent) { SendMessage(TVM_SETINDENT, nIndent); }
    UINT GetVisibleCount() const { return UINT(SendMessage(TVM_GETVISIBLECOUNT)); }
    SHORT GetItemHeight() const { return SHORT(SendMessage(TVM_GETITEMHEIGHT)); }
    SHORT SetItemHeight(SHORT cyHeight) { return SHORT(SendMessage(TVM_SETITEMHEIGHT, WPARAM(cyHeight))); }
    DWORD GetExtendedStyle() const { return DWORD(SendMessage(TVM_GETEXTENDEDSTYLE)); }
};
