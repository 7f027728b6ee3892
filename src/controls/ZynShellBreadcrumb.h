/*
 * Joins the generic breadcrumb to the folders of the shell: the overrides supply paths, children
 * and checks, while an item's data holds the address of a CZynShellItemInfo. A list attached with
 * SetShellList talks back through the CZynShellListPartner calls. Events of the shell arrive as a
 * registered message, go through the nested notifier and end in OnShellChange. So the same items
 * can change from three sides: the user, the list and the shell.
 */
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

    BOOL SelectPath(const CString& path, TCHAR chSeparator = Separator) override;
    CString GetItemPath(HBREADCRUMBITEM item, TCHAR chSeparator = Separator) override;
    void InitializeRoot() override;
    void OnSelectionChanged(HBREADCRUMBITEM item) override;
    void OnGetChildren(HBREADCRUMBITEM item) override;
    void OnUpdateChildren(HBREADCRUMBITEM item) override;
    BOOL ValidatePath(CString& text) override;
    CZynEdit* CreateInPlaceEdit(CWnd* parent, const RECT& rect, UINT id) override; // completes folders

    // Null stands for the desktop here, so a caller whose lookup gave no item has to stop before
    // SelectItemByPidl if it doesn't mean the desktop.
    virtual BOOL SelectDesktop() { return SelectItemByPidl(nullptr); }
    virtual BOOL IsExcludedItem(IShellFolder* psf, LPCITEMIDLIST pidl);

    // With focusFollows the list takes the focus when the breadcrumb led it to a folder.
    void SetShellList(CZynShellList* list, BOOL focusFollows = FALSE);
    BOOL EnableShellNotifications(LONG events = 0); // 0: all that change folders
    void SetEnumFlags(SHCONTF flags);
    BOOL SelectItemByPidl(LPCITEMIDLIST pidl, BOOL exact = TRUE);
    HBREADCRUMBITEM FindItemByPidl(LPCITEMIDLIST pidl, BOOL exact = TRUE);

    void OnListFolderChanged(LPCITEMIDLIST pidlFolder, BOOL expand) override;
    void OnListItemRenamed(LPCITEMIDLIST pidlOld, LPCITEMIDLIST pidlNew) override;
    void OnListFolderCreated(LPCITEMIDLIST pidlParent, LPCITEMIDLIST pidlNew) override;
    // The list asks this before it passes on a rename, a deletion or a new folder. A partner with
    // a registration of its own hears of them from the shell and would otherwise handle them
    // twice.
    BOOL IsRegisteredForChanges() const override { return m_Notifier.IsRegistered(); }
    // The list calls this while its window is being destroyed. The pointer is a plain one, so it
    // would be left dangling without this call.
    void OnListDestroyed() override { m_pList = nullptr; }

    UINT m_nFilter = 0xFFFF; // CZynShellServices::IsExcludedFolder

protected:
    afx_msg void OnDestroy();
    afx_msg LRESULT OnShellNotify(WPARAM wParam, LPARAM lParam) { return m_Notifier.OnShellNotify(wParam, lParam); }
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg void DeleteItem(LPDELETEITEMSTRUCT remove);
    DECLARE_MESSAGE_MAP()

private:
    class Notifier final : public CZynShellChangeNotifier
    {
    public:
        explicit Notifier(CZynShellBreadcrumb& breadcrumb) : m_breadcrumb(breadcrumb) {}
        LPITEMIDLIST GetWatchedItem(BOOL& free) override;
        void OnChangeNotify(LONG event, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2) override
        {
            m_breadcrumb.OnShellChange(event, pidl1, pidl2);
        }

    private:
        CZynShellBreadcrumb& m_breadcrumb;
    };

    CZynShellItemInfo* GetInfo(HBREADCRUMBITEM item) const
    {
        // The address is kept as a plain number, so nothing but a CZynShellItemInfo may be stored
        // as the data of an item.
        return reinterpret_cast<CZynShellItemInfo*>(GetItemData(item));
    }
    CComPtr<IShellFolder> BindItem(HBREADCRUMBITEM item) const;
    std::vector<CZynItemPtr> ReadFolders(HBREADCRUMBITEM item); // in their order
    void RenameChild(HBREADCRUMBITEM item, LPCITEMIDLIST pidl);
    BOOL InsertChildItem(HBREADCRUMBITEM parent, LPCITEMIDLIST pidl);
    void OnShellChange(LONG event, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2);

    Notifier m_Notifier;
    LONG m_lEvents = 0;
    CZynShellList* m_pList = nullptr;
    BOOL m_bFocusFollows = FALSE;
    BOOL m_bFollowing = FALSE; // the list leads
    SHCONTF m_nEnumFlags = SHCONTF_FOLDERS;
};
