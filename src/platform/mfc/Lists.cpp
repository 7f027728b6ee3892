/*
 * Holds the list view and tree view calls that need more than a single message. They fill an item
 * structure whose mask tells the control which fields count, then send it directly or through the
 * struct overloads of the header. Texts of unknown length are read by WholeText, which both
 * GetItemText methods share. The objects store nothing themselves; the control is asked afresh on
 * every call.
 */
#include "platform/mfc/Lists.h"

#include <cstring>

#include "platform/mfc/Controls.h"

IMPLEMENT_DYNAMIC(CHeaderCtrl, CWnd)
IMPLEMENT_DYNAMIC(CListCtrl, CWnd)
IMPLEMENT_DYNAMIC(CTreeCtrl, CWnd)

namespace
{

// Asks with a growing buffer until the whole text fits.
template <class Ask>
CString WholeText(Ask ask)
{
    CString text;
    // The sizes run 260, 1040, 4160 and so on up to 1064960, the first one above 0x100000, where
    // the loop gives up and returns what it has.
    for (int size = 260;; size *= 4) {
        LPTSTR buffer = text.GetBuffer(size);
        // Leaves an empty text if the control writes nothing, for instance for an item that
        // doesn't exist.
        buffer[0] = 0;
        ask(buffer, size);
        text.ReleaseBuffer();
        // A text that fills the buffer may have been cut: with size 260, 259 characters lead to
        // another try and 258 don't.
        if (text.GetLength() < size - 1 || size > 0x100000)
            return text;
    }
}

}

// --- List

int CListCtrl::InsertItem(int itemIndex, LPCTSTR itemText, int image)
{
    LVITEM item{};
    // Without an image given, the field is left out of the mask and the control isn't told about
    // one.
    item.mask = LVIF_TEXT | (image == I_IMAGECALLBACK ? 0 : LVIF_IMAGE);
    item.iItem = itemIndex;
    item.pszText = const_cast<LPTSTR>(itemText);
    item.iImage = image;
    return InsertItem(&item);
}

CString CListCtrl::GetItemText(int itemIndex, int subItem) const
{
    return WholeText([&](LPTSTR buffer, int size) {
        // The message takes the item's index as its parameter and always means the text, so
        // neither iItem nor mask is set.
        LVITEM item{};
        item.iSubItem = subItem;
        item.pszText = buffer;
        item.cchTextMax = size;
        SendMessage(LVM_GETITEMTEXTW, WPARAM(itemIndex), LPARAM(&item));
    });
}

BOOL CListCtrl::SetItemText(int itemIndex, int subItem, LPCTSTR text)
{
    LVITEM item{};
    item.iSubItem = subItem;
    item.pszText = const_cast<LPTSTR>(text);
    return BOOL(SendMessage(LVM_SETITEMTEXTW, WPARAM(itemIndex), LPARAM(&item)));
}

// Returns 0 if the item doesn't exist, which looks the same as a stored 0.
DWORD_PTR CListCtrl::GetItemData(int itemIndex) const
{
    LVITEM item{};
    item.mask = LVIF_PARAM;
    item.iItem = itemIndex;
    return GetItem(&item) ? DWORD_PTR(item.lParam) : 0;
}

BOOL CListCtrl::SetItemData(int itemIndex, DWORD_PTR data)
{
    LVITEM item{};
    item.mask = LVIF_PARAM;
    item.iItem = itemIndex;
    item.lParam = LPARAM(data);
    return SetItem(&item);
}

// Only the bits in mask change. An index of -1 applies the change to all items.
BOOL CListCtrl::SetItemState(int itemIndex, UINT state, UINT mask)
{
    LVITEM item{};
    item.state = state;
    item.stateMask = mask;
    return BOOL(SendMessage(LVM_SETITEMSTATE, WPARAM(itemIndex), LPARAM(&item)));
}

// A position is the index plus one, so that null can mean the end. With items 3 and 7 selected it
// comes in as 4, the call returns 3 and leaves 8; the next call returns 7 and leaves null. The
// position must not be null on entry.
int CListCtrl::GetNextSelectedItem(POSITION& pos) const
{
    int index = int(LONG_PTR(pos)) - 1;
    pos = POSITION(1 + LONG_PTR(GetNextItem(index, LVNI_SELECTED)));
    return index;
}

int CListCtrl::InsertColumn(int col, LPCTSTR columnHeading, int format, int width, int subItem)
{
    LVCOLUMN column{};
    // -1 for width or subItem means not given: the bit stays out of the mask and the control
    // ignores the -1 in the field.
    column.mask = LVCF_TEXT | LVCF_FMT | (width == -1 ? 0 : LVCF_WIDTH) | (subItem == -1 ? 0 : LVCF_SUBITEM);
    column.pszText = const_cast<LPTSTR>(columnHeading);
    column.fmt = format;
    column.cx = width;
    column.iSubItem = subItem;
    return InsertColumn(col, &column);
}

BOOL CListCtrl::GetColumnOrderArray(int* piArray, int iCount) const
{
    // A negative count asks the list's header how many columns there are, so piArray needs room
    // for that many.
    if (iCount < 0)
        iCount = int(::SendMessageW(HWND(SendMessage(LVM_GETHEADER)), HDM_GETITEMCOUNT, 0, 0));
    return BOOL(SendMessage(LVM_GETCOLUMNORDERARRAY, WPARAM(iCount), LPARAM(piArray)));
}

CEdit* CListCtrl::EditLabel(int item)
{
    return static_cast<CEdit*>(CWnd::FromHandle(HWND(SendMessage(LVM_EDITLABELW, WPARAM(item)))));
}

CEdit* CListCtrl::GetEditControl() const
{
    return static_cast<CEdit*>(CWnd::FromHandle(HWND(SendMessage(LVM_GETEDITCONTROL))));
}

// --- Tree

HTREEITEM CTreeCtrl::InsertItem(UINT mask, LPCTSTR item, int image, int selectedImage, UINT state, UINT stateMask,
                                LPARAM lParam, HTREEITEM parent, HTREEITEM insertAfter)
{
    TVINSERTSTRUCT insert{};
    insert.hParent = parent;
    insert.hInsertAfter = insertAfter;
    // Only fields named in mask count, so callers may pass 0 for the rest.
    insert.item.mask = mask;
    insert.item.pszText = const_cast<LPTSTR>(item);
    insert.item.iImage = image;
    insert.item.iSelectedImage = selectedImage;
    insert.item.state = state;
    insert.item.stateMask = stateMask;
    insert.item.lParam = lParam;
    return InsertItem(&insert);
}

CString CTreeCtrl::GetItemText(HTREEITEM treeItem) const
{
    return WholeText([&](LPTSTR buffer, int size) {
        TVITEM item{};
        item.mask = TVIF_TEXT;
        item.hItem = treeItem;
        item.pszText = buffer;
        item.cchTextMax = size;
        GetItem(&item);
    });
}

BOOL CTreeCtrl::SetItemText(HTREEITEM treeItem, LPCTSTR itemText)
{
    TVITEM item{};
    item.mask = TVIF_TEXT;
    item.hItem = treeItem;
    item.pszText = const_cast<LPTSTR>(itemText);
    return SetItem(&item);
}

// As in the list, 0 stands both for a stored 0 and for an item that can't be read.
DWORD_PTR CTreeCtrl::GetItemData(HTREEITEM treeItem) const
{
    TVITEM item{};
    item.mask = TVIF_PARAM;
    item.hItem = treeItem;
    return GetItem(&item) ? DWORD_PTR(item.lParam) : 0;
}

BOOL CTreeCtrl::SetItemData(HTREEITEM treeItem, DWORD_PTR data)
{
    TVITEM item{};
    item.mask = TVIF_PARAM;
    item.hItem = treeItem;
    item.lParam = LPARAM(data);
    return SetItem(&item);
}

BOOL CTreeCtrl::SetItemState(HTREEITEM treeItem, UINT state, UINT stateMask)
{
    TVITEM item{};
    item.mask = TVIF_STATE;
    item.hItem = treeItem;
    item.state = state;
    item.stateMask = stateMask;
    return SetItem(&item);
}

// Reports the control's children flag. A program can set it before it inserts the children, so
// TRUE doesn't prove that GetChildItem finds one.
BOOL CTreeCtrl::ItemHasChildren(HTREEITEM treeItem) const
{
    TVITEM item{};
    item.mask = TVIF_CHILDREN;
    item.hItem = treeItem;
    return GetItem(&item) && item.cChildren;
}

// The item's handle goes where the rectangle comes back.
BOOL CTreeCtrl::GetItemRect(HTREEITEM item, LPRECT rect, BOOL textOnly) const
{
    // Copied as bytes because a RECT consists of four LONGs and needn't be aligned for a pointer.
    // The handle fits, as a RECT has 16 bytes.
    std::memcpy(rect, &item, sizeof item);
    return BOOL(SendMessage(TVM_GETITEMRECT, WPARAM(textOnly), LPARAM(rect)));
}

// Returns null if no item is there; flags then still tells where the point lies, such as below the
// last item.
HTREEITEM CTreeCtrl::HitTest(CPoint pt, UINT* flags) const
{
    TVHITTESTINFO hit{};
    hit.pt = pt;
    HTREEITEM item = HitTest(&hit);
    if (flags)
        *flags = hit.flags;
    return item;
}

CEdit* CTreeCtrl::EditLabel(HTREEITEM item)
{
    return static_cast<CEdit*>(CWnd::FromHandle(HWND(SendMessage(TVM_EDITLABELW, 0, LPARAM(item)))));
}

CEdit* CTreeCtrl::GetEditControl() const
{
    return static_cast<CEdit*>(CWnd::FromHandle(HWND(SendMessage(TVM_GETEDITCONTROL))));
}
