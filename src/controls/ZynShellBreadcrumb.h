#pragma once
// A breadcrumb of folders, from the desktop down. It shows where a list is and leads it elsewhere; any path can be
// typed. Without a list its parent hears ZYNM_CHANGE_CURRENT_FOLDER.

#include "controls/ZynBreadcrumb.h"
#include "controls/ZynShellList.h"

class CZynShellBreadcrumb : public CZynBreadcrumb, public CZynShellListPartner
{
    DECLARE_DYNAMIC(CZynShellBreadcrumb)

public:
    CZynShellBreadcrumb();
    ~CZynShellBreadcrumb() override;

    BOOL SelectPath(const CString& strPath, TCHAR chSeparator = Separator) override;
    CString GetItemPath(HBREADCRUMBITEM hItem, TCHAR chSeparator = Separator) override;
    void InitializeRoot() override;
    void OnSelectionChanged(HBREADCRUMBITEM hItem) override;
    void OnGetChildren(HBREADCRUMBITEM hItem) override;
    BOOL ValidatePath(CString& strText) override;
    CZynEdit* CreateInPlaceEdit(CWnd* pParent, const RECT& rect, UINT nID) override; // completes folders

    virtual BOOL SelectDesktop() { return SelectItemByPidl(nullptr); }
    virtual BOOL IsExcludedItem(IShellFolder* psf, LPCITEMIDLIST pidl);

    // With bFocusFollows the list takes the focus when the breadcrumb led it to a folder.
    void SetShellList(CZynShellList* pList, BOOL bFocusFollows = FALSE);
    BOOL EnableShellNotifications(LONG lEvents = 0); // 0: all that change folders
    void SetEnumFlags(SHCONTF nFlags);
    BOOL SelectItemByPidl(LPCITEMIDLIST pidl, BOOL bExact = TRUE);
    HBREADCRUMBITEM FindItemByPidl(LPCITEMIDLIST pidl, BOOL bExact = TRUE);

    void OnListFolderChanged(LPCITEMIDLIST pidlFolder, BOOL bExpand) override;
    void OnListItemRenamed(LPCITEMIDLIST pidlOld, LPCITEMIDLIST pidlNew) override;
    void OnListFolderCreated(LPCITEMIDLIST pidlParent, LPCITEMIDLIST pidlNew) override;
    BOOL IsRegisteredForChanges() const override { return m_Notifier.IsRegistered(); }
    void OnListDestroyed() override { m_pList = nullptr; }

    UINT m_nFilter = 0xFFFF; // CZynShellServices::IsExcludedFolder

protected:
    afx_msg void OnDestroy();
    afx_msg LRESULT OnShellNotify(WPARAM wParam, LPARAM lParam) { return m_Notifier.OnShellNotify(wParam, lParam); }
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg void DeleteItem(LPDELETEITEMSTRUCT lpDelete);
    DECLARE_MESSAGE_MAP()

private:
    class Notifier final : public CZynShellChangeNotifier
    {
    public:
        explicit Notifier(CZynShellBreadcrumb& breadcrumb) : m_breadcrumb(breadcrumb) {}
        LPITEMIDLIST GetWatchedItem(BOOL& bFree) override;
        void OnChangeNotify(LONG lEvent, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2) override
        {
            m_breadcrumb.OnShellChange(lEvent, pidl1, pidl2);
        }

    private:
        CZynShellBreadcrumb& m_breadcrumb;
    };

    CZynShellItemInfo* GetInfo(HBREADCRUMBITEM hItem) const
    {
        return reinterpret_cast<CZynShellItemInfo*>(GetItemData(hItem));
    }
    CComPtr<IShellFolder> BindItem(HBREADCRUMBITEM hItem) const;
    void RenameChild(HBREADCRUMBITEM hItem, LPCITEMIDLIST pidl);
    BOOL InsertChildItem(HBREADCRUMBITEM hParent, LPCITEMIDLIST pidl);
    void OnShellChange(LONG lEvent, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2);

    Notifier m_Notifier;
    LONG m_lEvents = 0;
    CZynShellList* m_pList = nullptr;
    BOOL m_bFocusFollows = FALSE;
    BOOL m_bFollowing = FALSE; // the list leads
    SHCONTF m_nEnumFlags = SHCONTF_FOLDERS;
};
