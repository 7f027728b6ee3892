/*
 * Turns method calls into the messages that the common controls understand and casts the results
 * back. The three classes build on CWnd for the window and SendMessage and add no fields, so
 * answers come from the control itself. Overloads that take a structure send it as it is, while
 * those with plain parameters fill one in first. Image lists and child windows come back through
 * FromHandle, so such a pointer may be a temporary object that shouldn't be stored.
 */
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
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
    {
        return CWnd::Create(WC_HEADERW, nullptr, style, rect, parentWnd, id);
    }

    int GetItemCount() const { return int(SendMessage(HDM_GETITEMCOUNT)); }
    BOOL GetItem(int pos, HDITEM* headerItem) const
    {
        return BOOL(SendMessage(HDM_GETITEMW, WPARAM(pos), LPARAM(headerItem)));
    }
    BOOL SetItem(int pos, HDITEM* headerItem)
    {
        return BOOL(SendMessage(HDM_SETITEMW, WPARAM(pos), LPARAM(headerItem)));
    }
    // Returns the index the item really got, or -1 on failure.
    int InsertItem(int pos, HDITEM* phdi) { return int(SendMessage(HDM_INSERTITEMW, WPARAM(pos), LPARAM(phdi))); }
    BOOL DeleteItem(int pos) { return BOOL(SendMessage(HDM_DELETEITEM, WPARAM(pos))); }
    BOOL GetItemRect(int index, LPRECT rect) const
    {
        return BOOL(SendMessage(HDM_GETITEMRECT, WPARAM(index), LPARAM(rect)));
    }
    // The indexes of the items as they stand from left to right.
    BOOL GetOrderArray(int* piArray, int iCount = -1) const
    {
        // With the default count the array needs room for GetItemCount() entries.
        return BOOL(SendMessage(HDM_GETORDERARRAY, WPARAM(iCount < 0 ? GetItemCount() : iCount), LPARAM(piArray)));
    }
    BOOL SetOrderArray(int iCount, int* piArray)
    {
        return BOOL(SendMessage(HDM_SETORDERARRAY, WPARAM(iCount), LPARAM(piArray)));
    }
    // Turns a place from the left into an item index: if the order is 2, 0, 1, place 0 gives 2.
    int OrderToIndex(int nOrder) const { return int(SendMessage(HDM_ORDERTOINDEX, WPARAM(nOrder))); }
    // Returns the index of the item at the point, or -1; the flags in the structure tell which
    // part was hit.
    int HitTest(HDHITTESTINFO* phdhti) const { return int(SendMessage(HDM_HITTEST, 0, LPARAM(phdhti))); }
    // Only calculates: the control fills in the position the header should get within the given
    // rectangle, and the caller has to move it there.
    BOOL Layout(HDLAYOUT* headerLayout) { return BOOL(SendMessage(HDM_LAYOUT, 0, LPARAM(headerLayout))); }
    CImageList* GetImageList() const { return CImageList::FromHandle(HIMAGELIST(SendMessage(HDM_GETIMAGELIST))); }
    // Returns the list that was set before. Null takes the present one away.
    CImageList* SetImageList(CImageList* imageList)
    {
        return CImageList::FromHandle(
            HIMAGELIST(SendMessage(HDM_SETIMAGELIST, 0, LPARAM(imageList ? imageList->GetSafeHandle() : nullptr))));
    }

    // Does nothing by default; a class for an owner-drawn header overrides it.
    virtual void DrawItem(LPDRAWITEMSTRUCT drawItemStruct) {}
};

class CListCtrl : public CWnd
{
    DECLARE_DYNAMIC(CListCtrl)

public:
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
    {
        return CWnd::Create(WC_LISTVIEWW, nullptr, style, rect, parentWnd, id);
    }

    COLORREF GetBkColor() const { return COLORREF(SendMessage(LVM_GETBKCOLOR)); }
    BOOL SetBkColor(COLORREF cr) { return BOOL(SendMessage(LVM_SETBKCOLOR, 0, LPARAM(cr))); }
    COLORREF GetTextColor() const { return COLORREF(SendMessage(LVM_GETTEXTCOLOR)); }
    BOOL SetTextColor(COLORREF cr) { return BOOL(SendMessage(LVM_SETTEXTCOLOR, 0, LPARAM(cr))); }
    COLORREF GetTextBkColor() const { return COLORREF(SendMessage(LVM_GETTEXTBKCOLOR)); }
    // CLR_NONE lets the background show through behind the text.
    BOOL SetTextBkColor(COLORREF cr) { return BOOL(SendMessage(LVM_SETTEXTBKCOLOR, 0, LPARAM(cr))); }
    CImageList* GetImageList(int imageList) const
    {
        return CImageList::FromHandle(HIMAGELIST(SendMessage(LVM_GETIMAGELIST, WPARAM(imageList))));
    }
    // A list view destroys its image lists along with itself unless it has the style
    // LVS_SHAREIMAGELISTS. Use that style if the CImageList remains the owner, or the list is
    // destroyed twice.
    CImageList* SetImageList(CImageList* imageList, int imageListType)
    {
        return CImageList::FromHandle(HIMAGELIST(SendMessage(
            LVM_SETIMAGELIST, WPARAM(imageListType), LPARAM(imageList ? imageList->GetSafeHandle() : nullptr))));
    }
    DWORD GetExtendedStyle() const { return DWORD(SendMessage(LVM_GETEXTENDEDLISTVIEWSTYLE)); }
    // The mask parameter is 0, which makes newStyle replace all extended styles. To add one,
    // combine it with GetExtendedStyle() first.
    DWORD SetExtendedStyle(DWORD newStyle)
    {
        return DWORD(SendMessage(LVM_SETEXTENDEDLISTVIEWSTYLE, 0, LPARAM(newStyle)));
    }
    DWORD GetView() const { return DWORD(SendMessage(LVM_GETVIEW)); }
    DWORD SetView(int view) { return DWORD(SendMessage(LVM_SETVIEW, WPARAM(view))); }
    virtual CHeaderCtrl* GetHeaderCtrl()
    {
        return static_cast<CHeaderCtrl*>(CWnd::FromHandle(HWND(SendMessage(LVM_GETHEADER))));
    }

    int GetItemCount() const { return int(SendMessage(LVM_GETITEMCOUNT)); }
    // The caller sets mask, iItem and iSubItem to say what is wanted. For a text, pszText and
    // cchTextMax must describe a buffer.
    BOOL GetItem(LVITEM* item) const { return BOOL(SendMessage(LVM_GETITEMW, 0, LPARAM(item))); }
    BOOL SetItem(const LVITEM* item) { return BOOL(SendMessage(LVM_SETITEMW, 0, LPARAM(item))); }
    // Returns the index the item really got, which in a sorted list can differ from the one asked
    // for, or -1 on failure.
    int InsertItem(const LVITEM* item) { return int(SendMessage(LVM_INSERTITEMW, 0, LPARAM(item))); }
    int InsertItem(int itemIndex, LPCTSTR itemText, int image = I_IMAGECALLBACK);
    // Later items move down by one index, so delete several from the highest index to the lowest.
    BOOL DeleteItem(int item) { return BOOL(SendMessage(LVM_DELETEITEM, WPARAM(item))); }
    BOOL DeleteAllItems() { return BOOL(SendMessage(LVM_DELETEALLITEMS)); }
    CString GetItemText(int itemIndex, int subItem) const;
    BOOL SetItemText(int itemIndex, int subItem, LPCTSTR text);
    DWORD_PTR GetItemData(int itemIndex) const;
    BOOL SetItemData(int itemIndex, DWORD_PTR data);
    // Only the bits in mask come back; the others are 0.
    UINT GetItemState(int item, UINT mask) const
    {
        return UINT(SendMessage(LVM_GETITEMSTATE, WPARAM(item), LPARAM(mask)));
    }
    BOOL SetItemState(int itemIndex, UINT state, UINT mask);
    // A check box is a state image, whose number sits in bits 12 to 15: 1 is unchecked, 2 is
    // checked. A state of 0x2000 gives 2 and so TRUE; a list without check boxes gives 0 and so
    // FALSE.
    BOOL GetCheck(int item) const { return (GetItemState(item, LVIS_STATEIMAGEMASK) >> 12) == 2; }
    BOOL SetCheck(int item, BOOL check = TRUE)
    {
        return SetItemState(item, (check ? 2U : 1U) << 12, LVIS_STATEIMAGEMASK);
    }
    // The search starts behind item, which itself is left out. So -1 includes the first item, and
    // a result of -1 means nothing was found.
    int GetNextItem(int item, int flags) const
    {
        return int(SendMessage(LVM_GETNEXTITEM, WPARAM(item), MAKELPARAM(flags, 0)));
    }
    // Adds one to the index so that item 0 gives 1 and the -1 for no selection gives null.
    // GetNextSelectedItem takes the one off again.
    POSITION GetFirstSelectedItemPosition() const { return POSITION(1 + LONG_PTR(GetNextItem(-1, LVNI_SELECTED))); }
    int GetNextSelectedItem(POSITION& pos) const;
    UINT GetSelectedCount() const { return UINT(SendMessage(LVM_GETSELECTEDCOUNT)); }
    // As in GetNextItem, start itself is skipped and -1 searches from the beginning.
    int FindItem(LVFINDINFO* findInfo, int start = -1) const
    {
        return int(SendMessage(LVM_FINDITEMW, WPARAM(start), LPARAM(findInfo)));
    }
    BOOL GetItemRect(int item, LPRECT rect, UINT code) const
    {
        // The control reads from left which part is wanted, such as LVIR_BOUNDS or LVIR_LABEL,
        // before it writes the rectangle over it.
        rect->left = LONG(code);
        return BOOL(SendMessage(LVM_GETITEMRECT, WPARAM(item), LPARAM(rect)));
    }
    BOOL GetSubItemRect(int item, int subItem, int area, CRect& ref) const
    {
        // The rectangle carries the request here too: left names the part, and top the subitem,
        // where 1 is the first one after the item's own column.
        ref.left = area;
        ref.top = subItem;
        return BOOL(SendMessage(LVM_GETSUBITEMRECT, WPARAM(item), LPARAM(LPRECT(ref))));
    }
    int HitTest(LVHITTESTINFO* hitTestInfo) const { return int(SendMessage(LVM_HITTEST, 0, LPARAM(hitTestInfo))); }
    // Unlike HitTest it also fills in iSubItem, the column that was hit.
    int SubItemHitTest(LVHITTESTINFO* info) const { return int(SendMessage(LVM_SUBITEMHITTEST, 0, LPARAM(info))); }
    // With partialOK an item that shows in part counts as visible, and the list doesn't scroll.
    BOOL EnsureVisible(int item, BOOL partialOK)
    {
        return BOOL(SendMessage(LVM_ENSUREVISIBLE, WPARAM(item), partialOK));
    }
    BOOL Scroll(CSize size) { return BOOL(SendMessage(LVM_SCROLL, WPARAM(size.cx), size.cy)); }
    // Only marks the items; they are drawn with the next paint message.
    BOOL RedrawItems(int first, int last) { return BOOL(SendMessage(LVM_REDRAWITEMS, WPARAM(first), last)); }
    BOOL Arrange(UINT code) { return BOOL(SendMessage(LVM_ARRANGE, code)); }
    int GetTopIndex() const { return int(SendMessage(LVM_GETTOPINDEX)); }
    int GetCountPerPage() const { return int(SendMessage(LVM_GETCOUNTPERPAGE)); }
    // The compare function gets the lParam values of two items, not their indexes, followed by
    // data. So the items need data that tells them apart, set on insertion or with SetItemData.
    BOOL SortItems(PFNLVCOMPARE compare, DWORD_PTR data)
    {
        return BOOL(SendMessage(LVM_SORTITEMS, data, LPARAM(compare)));
    }
    CEdit* EditLabel(int item);
    CEdit* GetEditControl() const;

    int InsertColumn(int col, const LVCOLUMN* column)
    {
        return int(SendMessage(LVM_INSERTCOLUMNW, WPARAM(col), LPARAM(column)));
    }
    // A width or subItem of -1 isn't passed on to the control.
    int InsertColumn(int col, LPCTSTR columnHeading, int format = LVCFMT_LEFT, int width = -1, int subItem = -1);
    BOOL DeleteColumn(int col) { return BOOL(SendMessage(LVM_DELETECOLUMN, WPARAM(col))); }
    BOOL GetColumn(int col, LVCOLUMN* column) const
    {
        return BOOL(SendMessage(LVM_GETCOLUMNW, WPARAM(col), LPARAM(column)));
    }
    BOOL SetColumn(int col, const LVCOLUMN* column)
    {
        return BOOL(SendMessage(LVM_SETCOLUMNW, WPARAM(col), LPARAM(column)));
    }
    // The indexes of the columns as they stand from left to right.
    BOOL GetColumnOrderArray(int* piArray, int iCount = -1) const;
    // The array lists column indexes from left to right. Only the display order changes; the
    // indexes used by the other methods stay as they are.
    BOOL SetColumnOrderArray(int iCount, int* piArray)
    {
        return BOOL(SendMessage(LVM_SETCOLUMNORDERARRAY, WPARAM(iCount), LPARAM(piArray)));
    }
    int GetColumnWidth(int col) const { return int(SendMessage(LVM_GETCOLUMNWIDTH, WPARAM(col))); }
    BOOL SetColumnWidth(int col, int cx)
    {
        return BOOL(SendMessage(LVM_SETCOLUMNWIDTH, WPARAM(col), MAKELPARAM(cx, 0)));
    }
    // The width of the bare text. A column needs some more for its margins, or the text is cut
    // off.
    int GetStringWidth(LPCTSTR lpsz) const { return int(SendMessage(LVM_GETSTRINGWIDTHW, 0, LPARAM(lpsz))); }

    virtual void DrawItem(LPDRAWITEMSTRUCT drawItemStruct) {}
};

class CTreeCtrl : public CWnd
{
    DECLARE_DYNAMIC(CTreeCtrl)

public:
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
    {
        return CWnd::Create(WC_TREEVIEWW, nullptr, style, rect, parentWnd, id);
    }

    UINT GetCount() const { return UINT(SendMessage(TVM_GETCOUNT)); }
    // Returns the colour used before, unlike the list view's method, which returns success or
    // failure.
    COLORREF SetBkColor(COLORREF clr) { return COLORREF(SendMessage(TVM_SETBKCOLOR, 0, LPARAM(clr))); }
    COLORREF GetBkColor() const { return COLORREF(SendMessage(TVM_GETBKCOLOR)); }
    COLORREF SetTextColor(COLORREF clr) { return COLORREF(SendMessage(TVM_SETTEXTCOLOR, 0, LPARAM(clr))); }
    COLORREF GetTextColor() const { return COLORREF(SendMessage(TVM_GETTEXTCOLOR)); }
    COLORREF SetLineColor(COLORREF clr = CLR_DEFAULT)
    {
        return COLORREF(SendMessage(TVM_SETLINECOLOR, 0, LPARAM(clr)));
    }
    COLORREF GetLineColor() const { return COLORREF(SendMessage(TVM_GETLINECOLOR)); }
    CImageList* GetImageList(UINT imageList) const
    {
        return CImageList::FromHandle(HIMAGELIST(SendMessage(TVM_GETIMAGELIST, imageList)));
    }
    // A tree doesn't destroy its image lists, so the owner of the list has to keep it alive as
    // long as the tree uses it.
    CImageList* SetImageList(CImageList* imageList, int imageListType)
    {
        return CImageList::FromHandle(HIMAGELIST(SendMessage(
            TVM_SETIMAGELIST, WPARAM(imageListType), LPARAM(imageList ? imageList->GetSafeHandle() : nullptr))));
    }

    HTREEITEM InsertItem(LPTVINSERTSTRUCT insertStruct)
    {
        return HTREEITEM(SendMessage(TVM_INSERTITEMW, 0, LPARAM(insertStruct)));
    }
    HTREEITEM InsertItem(UINT mask, LPCTSTR item, int image, int selectedImage, UINT state, UINT stateMask,
                         LPARAM lParam, HTREEITEM parent, HTREEITEM insertAfter);
    // The mask names the text only, so the zeros for images, state and data have no effect.
    HTREEITEM InsertItem(LPCTSTR item, HTREEITEM parent = TVI_ROOT, HTREEITEM insertAfter = TVI_LAST)
    {
        return InsertItem(TVIF_TEXT, item, 0, 0, 0, 0, 0, parent, insertAfter);
    }
    // A tree item has two images; selectedImage is shown while it is selected. Pass the same index
    // twice for one that doesn't change.
    HTREEITEM InsertItem(LPCTSTR item, int image, int selectedImage, HTREEITEM parent = TVI_ROOT,
                         HTREEITEM insertAfter = TVI_LAST)
    {
        return InsertItem(TVIF_TEXT | TVIF_IMAGE | TVIF_SELECTEDIMAGE, item, image, selectedImage, 0, 0, 0, parent,
                          insertAfter);
    }
    // Takes all items below it along, so their handles become invalid too.
    BOOL DeleteItem(HTREEITEM item) { return BOOL(SendMessage(TVM_DELETEITEM, 0, LPARAM(item))); }
    // TVI_ROOT stands for the invisible parent of the top level, so everything goes with it.
    BOOL DeleteAllItems() { return DeleteItem(TVI_ROOT); }
    BOOL GetItem(TVITEM* item) const { return BOOL(SendMessage(TVM_GETITEMW, 0, LPARAM(item))); }
    BOOL SetItem(TVITEM* item) { return BOOL(SendMessage(TVM_SETITEMW, 0, LPARAM(item))); }
    CString GetItemText(HTREEITEM treeItem) const;
    BOOL SetItemText(HTREEITEM treeItem, LPCTSTR itemText);
    DWORD_PTR GetItemData(HTREEITEM treeItem) const;
    BOOL SetItemData(HTREEITEM treeItem, DWORD_PTR data);
    UINT GetItemState(HTREEITEM item, UINT stateMask) const
    {
        return UINT(SendMessage(TVM_GETITEMSTATE, WPARAM(item), LPARAM(stateMask)));
    }
    BOOL SetItemState(HTREEITEM treeItem, UINT state, UINT stateMask);
    // Coded as in the list view: state image 2, shifted up by 12 bits, means checked.
    BOOL GetCheck(HTREEITEM item) const { return (GetItemState(item, TVIS_STATEIMAGEMASK) >> 12) == 2; }
    BOOL SetCheck(HTREEITEM item, BOOL check = TRUE)
    {
        return SetItemState(item, (check ? 2U : 1U) << 12, TVIS_STATEIMAGEMASK);
    }
    BOOL ItemHasChildren(HTREEITEM treeItem) const;
    // The methods below differ only in the relation they ask for. Null means there is no such
    // item, which ends a walk: take GetChildItem first, then GetNextSiblingItem until it returns
    // null.
    HTREEITEM GetNextItem(HTREEITEM item, UINT code) const
    {
        return HTREEITEM(SendMessage(TVM_GETNEXTITEM, code, LPARAM(item)));
    }
    HTREEITEM GetRootItem() const { return GetNextItem(nullptr, TVGN_ROOT); }
    HTREEITEM GetChildItem(HTREEITEM item) const { return GetNextItem(item, TVGN_CHILD); }
    HTREEITEM GetNextSiblingItem(HTREEITEM item) const { return GetNextItem(item, TVGN_NEXT); }
    HTREEITEM GetPrevSiblingItem(HTREEITEM item) const { return GetNextItem(item, TVGN_PREVIOUS); }
    HTREEITEM GetParentItem(HTREEITEM item) const { return GetNextItem(item, TVGN_PARENT); }
    // The item at the top of the window, which after scrolling isn't the root.
    HTREEITEM GetFirstVisibleItem() const { return GetNextItem(nullptr, TVGN_FIRSTVISIBLE); }
    // Follows the items as they are shown, across levels. The item passed in must be visible
    // itself.
    HTREEITEM GetNextVisibleItem(HTREEITEM item) const { return GetNextItem(item, TVGN_NEXTVISIBLE); }
    HTREEITEM GetPrevVisibleItem(HTREEITEM item) const { return GetNextItem(item, TVGN_PREVIOUSVISIBLE); }
    HTREEITEM GetSelectedItem() const { return GetNextItem(nullptr, TVGN_CARET); }
    BOOL Select(HTREEITEM item, UINT code) { return BOOL(SendMessage(TVM_SELECTITEM, code, LPARAM(item))); }
    // Moves the real selection, so the parent gets the notifications of a selection change.
    BOOL SelectItem(HTREEITEM item) { return Select(item, TVGN_CARET); }
    // Only highlights the item as a target and leaves the selection alone. Null removes the
    // highlight.
    BOOL SelectDropTarget(HTREEITEM item) { return Select(item, TVGN_DROPHILITE); }
    BOOL Expand(HTREEITEM item, UINT code) { return BOOL(SendMessage(TVM_EXPAND, code, LPARAM(item))); }
    // Also expands the parents of the item if they are collapsed.
    BOOL EnsureVisible(HTREEITEM item) { return BOOL(SendMessage(TVM_ENSUREVISIBLE, 0, LPARAM(item))); }
    // The item must be visible, otherwise the result is FALSE. textOnly limits the rectangle to
    // the label instead of the whole line.
    BOOL GetItemRect(HTREEITEM item, LPRECT rect, BOOL textOnly) const;
    HTREEITEM HitTest(TVHITTESTINFO* hitTestInfo) const
    {
        return HTREEITEM(SendMessage(TVM_HITTEST, 0, LPARAM(hitTestInfo)));
    }
    HTREEITEM HitTest(CPoint pt, UINT* flags = nullptr) const;
    // Sorts the direct children by their text; deeper levels keep their order.
    BOOL SortChildren(HTREEITEM item) { return BOOL(SendMessage(TVM_SORTCHILDREN, 0, LPARAM(item))); }
    // The structure names the parent, the compare function and its extra value. As in the list
    // view, the function gets the lParam values of the items.
    BOOL SortChildrenCB(LPTVSORTCB sort) { return BOOL(SendMessage(TVM_SORTCHILDRENCB, 0, LPARAM(sort))); }
    CEdit* EditLabel(HTREEITEM item);
    CEdit* GetEditControl() const;
    UINT GetIndent() const { return UINT(SendMessage(TVM_GETINDENT)); }
    // A value below the control's minimum is raised to that minimum.
    void SetIndent(UINT indent) { SendMessage(TVM_SETINDENT, indent); }
    // The number of items that fit into the window, not the number of expanded ones.
    UINT GetVisibleCount() const { return UINT(SendMessage(TVM_GETVISIBLECOUNT)); }
    SHORT GetItemHeight() const { return SHORT(SendMessage(TVM_GETITEMHEIGHT)); }
    // Returns the height used before. -1 restores the default, and odd heights are rounded down
    // unless the tree has the style TVS_NONEVENHEIGHT.
    SHORT SetItemHeight(SHORT heightHeight) { return SHORT(SendMessage(TVM_SETITEMHEIGHT, WPARAM(heightHeight))); }
    DWORD GetExtendedStyle() const { return DWORD(SendMessage(TVM_GETEXTENDEDSTYLE)); }
};
