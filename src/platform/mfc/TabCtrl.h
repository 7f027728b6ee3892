/*
 * Wraps the Windows tab control in a window object. Nearly every method is one TCM_ message to the
 * control, which keeps the tabs itself; the object adds no fields. The exception is drawing: a
 * WM_DRAWITEM that comes back from the parent arrives in OnChildNotify and goes on to DrawItem,
 * which a derived class overrides.
 */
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
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
    {
        return CWnd::Create(WC_TABCONTROLW, nullptr, style, rect, parentWnd, id);
    }
    int GetItemCount() const { return int(SendMessage(TCM_GETITEMCOUNT)); }
    BOOL GetItem(int item, TCITEM* entry) const { return BOOL(SendMessage(TCM_GETITEMW, item, LPARAM(entry))); }
    BOOL SetItem(int item, TCITEM* entry) { return BOOL(SendMessage(TCM_SETITEMW, item, LPARAM(entry))); }
    LONG InsertItem(int item, TCITEM* entry) { return LONG(SendMessage(TCM_INSERTITEMW, item, LPARAM(entry))); }
    LONG InsertItem(int item, LPCTSTR itemText);
    LONG InsertItem(int itemIndex, LPCTSTR itemText, int image);
    BOOL DeleteItem(int item) { return BOOL(SendMessage(TCM_DELETEITEM, item)); }
    BOOL DeleteAllItems() { return BOOL(SendMessage(TCM_DELETEALLITEMS)); }
    BOOL GetItemRect(int item, LPRECT rect) const { return BOOL(SendMessage(TCM_GETITEMRECT, item, LPARAM(rect))); }
    int GetCurSel() const { return int(SendMessage(TCM_GETCURSEL)); }
    int SetCurSel(int item) { return int(SendMessage(TCM_SETCURSEL, item)); }
    int HitTest(TCHITTESTINFO* hitTestInfo) const { return int(SendMessage(TCM_HITTEST, 0, LPARAM(hitTestInfo))); }
    // With larger set, a display area grows to the window that it needs; without, a window shrinks
    // to the area left beside the tabs. The result replaces rect.
    void AdjustRect(BOOL larger, LPRECT rect) { SendMessage(TCM_ADJUSTRECT, larger, LPARAM(rect)); }
    DWORD GetExtendedStyle() { return DWORD(SendMessage(TCM_GETEXTENDEDSTYLE)); }
    DWORD SetExtendedStyle(DWORD newStyle, DWORD exMask = 0)
    {
        // The mask goes first in the message, unlike in the parameters. A mask of 0 lets newStyle
        // replace the whole extended style.
        return DWORD(SendMessage(TCM_SETEXTENDEDSTYLE, exMask, newStyle));
    }
    BOOL HighlightItem(int idItem, BOOL highlight = TRUE)
    {
        return BOOL(SendMessage(TCM_HIGHLIGHTITEM, idItem, highlight));
    }
    CImageList* GetImageList() const { return CImageList::FromHandle(HIMAGELIST(SendMessage(TCM_GETIMAGELIST))); }
    // Null takes the pictures away. The answer is the list used before, and the control destroys
    // neither, so both stay with their owners.
    CImageList* SetImageList(CImageList* imageList)
    {
        const HIMAGELIST list = imageList ? imageList->GetSafeHandle() : nullptr;
        return CImageList::FromHandle(HIMAGELIST(SendMessage(TCM_SETIMAGELIST, 0, LPARAM(list))));
    }

    // Empty, so a tab control with owner-drawn tabs needs an override to show anything on them.
    virtual void DrawItem(LPDRAWITEMSTRUCT drawItemStruct) {}

protected:
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override;
};
