#pragma once
// The path to a place as a row of crumbs: each leads to its own place, the arrow behind it to those within. With
// BRCS_EDITABLE the path can also be typed. It can take the place of an edit on a dialog.

#include <memory>

#include "controls/ZynBreadcrumbImpl.h"

class CZynEdit;

class CZynBreadcrumb : public CEdit
{
    DECLARE_DYNAMIC(CZynBreadcrumb)

public:
    static constexpr TCHAR Separator = platform::paths::Separator;

    CZynBreadcrumb();
    ~CZynBreadcrumb() override;

    virtual BOOL Create(const RECT& rect, CWnd* pParentWnd, UINT nID, DWORD dwStyle, DWORD dwExStyle = 0);
    // Names that hold the separator stand in quotes.
    virtual BOOL SelectPath(const CString& strPath, TCHAR chSeparator = Separator);
    virtual CString GetItemPath(HBREADCRUMBITEM hItem, TCHAR chSeparator = Separator);
    virtual CString GetItemText(HBREADCRUMBITEM hItem);
    virtual BOOL DrawMenuItemImage(CDC* pDC, UINT nCommand, const CRect& rect); // of a crumb's menu
    virtual void BeginEdit();
    virtual void InitializeRoot() {}                                 // once, before anything else is asked of it
    virtual BOOL OnKeyDown(UINT nKey, UINT nFlags) { return FALSE; } // TRUE swallows the key
    virtual void OnReturn() {}
    virtual void OnClick(int x, int y, int nPart, HBREADCRUMBITEM hItem) {}
    virtual void OnRightClick(int x, int y, int nPart, HBREADCRUMBITEM hItem) {}
    virtual void OnSelectionChanged(HBREADCRUMBITEM hItem) {}
    virtual void OnGetChildren(HBREADCRUMBITEM hItem) {} // inserts them
    virtual CZynEdit* CreateInPlaceEdit(CWnd* pParent, const RECT& rect, UINT nID);
    virtual void DestroyInPlaceEdit(CZynEdit* pEdit);
    virtual BOOL IsPathTextValid(const CString& strText) { return !strText.IsEmpty(); }
    virtual BOOL ValidatePath(CString& strText) { return TRUE; } // may complete it

    HBREADCRUMBITEM GetRootItem() const { return HBREADCRUMBITEM(SendMessage(BRCM_GETROOT)); }
    HBREADCRUMBITEM GetSelectedItem() const { return HBREADCRUMBITEM(SendMessage(BRCM_GETSELECTED)); }
    void SelectItem(HBREADCRUMBITEM hItem) { SendMessage(BRCM_SELECTITEM, 0, LPARAM(hItem)); }
    HBREADCRUMBITEM InsertItem(LPCTSTR lpszText, HBREADCRUMBITEM hParent = nullptr, int nImage = -1, LPARAM lParam = 0,
                               BOOL bDynamic = FALSE);
    BOOL DeleteItem(HBREADCRUMBITEM hItem) { return BOOL(SendMessage(BRCM_DELETEITEM, 0, LPARAM(hItem))); }
    int GetChildCount(HBREADCRUMBITEM hItem) const { return int(SendMessage(BRCM_GETCHILDCOUNT, 0, LPARAM(hItem))); }
    HBREADCRUMBITEM GetChild(HBREADCRUMBITEM hItem, int nIndex) const
    {
        return HBREADCRUMBITEM(SendMessage(BRCM_GETCHILD, WPARAM(nIndex), LPARAM(hItem)));
    }
    void SetItemText(HBREADCRUMBITEM hItem, LPCTSTR lpszText);
    LPARAM GetItemData(HBREADCRUMBITEM hItem) const;
    HBREADCRUMBITEM GetParentItem(HBREADCRUMBITEM hItem) const;
    HBREADCRUMBITEM FindChild(HBREADCRUMBITEM hItem, const CString& strText) const;
    BOOL ReloadItem(HBREADCRUMBITEM hItem); // only where children come when they are wanted
    CString GetSelectedPath(TCHAR chSeparator = Separator);
    CFont* GetOwnFont(); // as long as nobody sets one
    BOOL IsEditing() const { return m_pEdit != nullptr; }

    BOOL m_bVisualManagerStyle;
    BOOL m_bOnGlass = FALSE;
    BOOL m_bPartialPath = FALSE; // of a path that doesn't exist the first part is selected
    BOOL m_bToolTips = FALSE;

protected:
    void PreSubclassWindow() override;
    BOOL PreTranslateMessage(MSG* pMsg) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void EndEdit();
    void UpdateToolTip();

    afx_msg void OnInitialize(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg BOOL OnKeyDownNotify(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg void OnReturnNotify(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg void OnSelChangedNotify(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg void OnClickNotify(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg void OnRightClickNotify(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg void OnBeginEditNotify(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg void OnGetChildrenNotify(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg void OnKillEditFocus() { EndEdit(); }
    afx_msg BOOL OnSetCursor(CWnd* pWnd, UINT nHitTest, UINT message);
    afx_msg void OnDestroy();
    afx_msg void OnContextMenu(CWnd*, CPoint) {} // not that of an edit
    afx_msg LRESULT OnSetControlVMMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlAero(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnRoundedCornersAllowed(WPARAM, LPARAM) { return 0; }
    DECLARE_MESSAGE_MAP()

private:
    std::unique_ptr<CZynBreadcrumbImpl> m_pImpl; // from the first message on
    CZynEdit* m_pEdit = nullptr;                 // while a path is typed
    BOOL m_bCreating = FALSE;
    HFONT m_hDialogFont = nullptr;
    CToolTipCtrl* m_pToolTip = nullptr;
};
