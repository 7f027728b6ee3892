#pragma once
// The path to a place as a row of crumbs: each leads to its own place, the arrow behind it to those within. With
// BRCS_EDITABLE the path can also be typed. It can take the place of an edit on a dialog.

#include <memory>

#include "controls/ZynBreadcrumbImpl.h"
#include "controls/ZynControlLook.h"

class CZynEdit;

class CZynBreadcrumb : public CEdit, public CZynControlLook
{
    DECLARE_DYNAMIC(CZynBreadcrumb)

public:
    static constexpr TCHAR Separator = platform::paths::Separator;

    CZynBreadcrumb();
    ~CZynBreadcrumb() override;

    virtual BOOL Create(const RECT& rect, CWnd* parentWnd, UINT id, DWORD style, DWORD exStyle = 0);
    // Names that hold the separator stand in quotes.
    virtual BOOL SelectPath(const CString& fullPath, TCHAR chSeparator = Separator);
    virtual CString GetItemPath(HBREADCRUMBITEM item, TCHAR chSeparator = Separator);
    virtual CString GetItemText(HBREADCRUMBITEM item);
    virtual BOOL DrawMenuItemImage(CDC* dc, UINT command, const CRect& rect); // of a crumb's menu
    virtual void BeginEdit();
    virtual void InitializeRoot() {}                               // once, before anything else is asked of it
    virtual BOOL OnKeyDown(UINT key, UINT flags) { return FALSE; } // TRUE swallows the key
    virtual void OnReturn() {}
    virtual void OnClick(int x, int y, int part, HBREADCRUMBITEM item) {}
    virtual void OnRightClick(int x, int y, int part, HBREADCRUMBITEM item) {}
    virtual void OnSelectionChanged(HBREADCRUMBITEM item) {}
    virtual void OnGetChildren(HBREADCRUMBITEM item) {} // inserts them
    virtual void OnUpdateChildren(HBREADCRUMBITEM) {}   // those that are there are about to be listed again
    virtual CZynEdit* CreateInPlaceEdit(CWnd* parent, const RECT& rect, UINT id);
    virtual void DestroyInPlaceEdit(CZynEdit* edit);
    virtual BOOL IsPathTextValid(const CString& text) { return !text.IsEmpty(); }
    virtual BOOL ValidatePath(CString& text) { return TRUE; } // may complete it

    HBREADCRUMBITEM GetRootItem() const { return HBREADCRUMBITEM(SendMessage(BRCM_GETROOT)); }
    HBREADCRUMBITEM GetSelectedItem() const { return HBREADCRUMBITEM(SendMessage(BRCM_GETSELECTED)); }
    void SelectItem(HBREADCRUMBITEM item) { SendMessage(BRCM_SELECTITEM, 0, LPARAM(item)); }
    HBREADCRUMBITEM InsertItem(LPCTSTR text, HBREADCRUMBITEM parent = nullptr, int image = -1, LPARAM lParam = 0,
                               BOOL dynamic = FALSE);
    BOOL DeleteItem(HBREADCRUMBITEM item) { return BOOL(SendMessage(BRCM_DELETEITEM, 0, LPARAM(item))); }
    int GetChildCount(HBREADCRUMBITEM item) const { return int(SendMessage(BRCM_GETCHILDCOUNT, 0, LPARAM(item))); }
    HBREADCRUMBITEM GetChild(HBREADCRUMBITEM item, int index) const
    {
        return HBREADCRUMBITEM(SendMessage(BRCM_GETCHILD, WPARAM(index), LPARAM(item)));
    }
    void SetItemText(HBREADCRUMBITEM item, LPCTSTR text);
    LPARAM GetItemData(HBREADCRUMBITEM item) const;
    HBREADCRUMBITEM GetParentItem(HBREADCRUMBITEM item) const;
    HBREADCRUMBITEM FindChild(HBREADCRUMBITEM item, const CString& text) const;
    BOOL ReloadItem(HBREADCRUMBITEM item); // only where children come when they are wanted
    CString GetSelectedPath(TCHAR chSeparator = Separator);
    CFont* GetOwnFont(); // as long as nobody sets one
    BOOL IsEditing() const { return m_pEdit != nullptr; }

    BOOL m_bPartialPath = FALSE; // of a path that doesn't exist the first part is selected
    BOOL m_bToolTips = FALSE;

protected:
    void OnLookChanged(LookChange change) override;
    void PreSubclassWindow() override;
    BOOL PreTranslateMessage(MSG* msg) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void EndEdit();
    void UpdateToolTip();

    afx_msg void OnInitialize(NMHDR* nmhdr, LRESULT* result);
    afx_msg BOOL OnKeyDownNotify(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnReturnNotify(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnSelChangedNotify(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnClickNotify(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnRightClickNotify(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnBeginEditNotify(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnGetChildrenNotify(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnKillEditFocus() { EndEdit(); }
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnDestroy();
    afx_msg void OnStyleChanging(int styleType, LPSTYLESTRUCT styles);
    afx_msg void OnContextMenu(CWnd*, CPoint) {} // not that of an edit
    afx_msg LRESULT OnRoundedCornersAllowed(WPARAM, LPARAM) { return 0; }
    DECLARE_MESSAGE_MAP()

private:
    std::unique_ptr<CZynBreadcrumbImpl> m_pImpl; // from the first message on
    CZynEdit* m_pEdit = nullptr;                 // while a path is typed
    BOOL m_bCreating = FALSE;
    HFONT m_hDialogFont = nullptr;
};
