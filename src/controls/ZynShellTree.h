#pragma once
// A tree of folders, from the desktop down, perhaps under groups of folders that the application keeps at hand. Folders
// are read when they open. It can lead a list and follows where the list goes.

#include "controls/ZynShellList.h"
#include "controls/ZynTreeCtrl.h"

class CZynShellTree : public CZynTreeCtrl, public CZynShellListPartner
{
    DECLARE_DYNAMIC(CZynShellTree)

public:
    CZynShellTree();
    ~CZynShellTree() override;

    virtual CString GetItemText(const CZynShellItemInfo& info); // empty: nobody knows it
    virtual int GetItemIcon(const CZynShellItemInfo& info);
    virtual BOOL IsExcludedItem(IShellFolder* psf, LPCITEMIDLIST pidlRelative);
    virtual ULONG GetItemAttributes(LPCITEMIDLIST pidl);
    virtual BOOL HasChildren(const CZynShellItemInfo& info);
    virtual void EnumerateChildren(HTREEITEM hItem, IShellFolder* psf, LPCITEMIDLIST pidlFolder);
    using CZynTreeCtrl::GetItemText;

    void Refresh();
    // With bExpand folders open on the way; what can't be found gives way to the nearest folder above it.
    BOOL SelectPath(LPCTSTR lpszPath, BOOL bExpand = TRUE);
    BOOL SelectPidl(LPCITEMIDLIST pidl, BOOL bExpand = TRUE);
    BOOL GetItemPath(HTREEITEM hItem, CString& strPath); // null: of the selected one
    CZynShellItemInfo* GetItemInfo(HTREEITEM hItem) { return static_cast<CZynShellItemInfo*>(GetItemDataPtr(hItem)); }
    HTREEITEM FindItem(LPCITEMIDLIST pidl, BOOL bExpand = FALSE);
    HTREEITEM FindComputerItem();
    HTREEITEM GetDesktopItem() const { return m_hDesktop; }
    HTREEITEM InsertChildByPath(HTREEITEM hParent, LPCTSTR lpszPath);

    // With bDeferKeyboard the list stays while the user moves through the tree by keys: UpdateShellList shows the
    // folder then. A click on the selected folder shows it again, if bClickShows.
    void SetShellList(CZynShellList* pList, BOOL bDeferKeyboard = FALSE, BOOL bClickShows = TRUE);
    BOOL IsListUpdatePending() const { return m_bListUpdatePending; }
    void UpdateShellList();
    void SetEnumFlags(SHCONTF nFlags, BOOL bRefresh = TRUE);
    SHCONTF GetEnumFlags() const { return m_nEnumFlags; }
    BOOL EnableShellNotifications(LONG lEvents = 0); // 0: all that change what is shown

    void OnListFolderChanged(LPCITEMIDLIST pidlFolder, BOOL bExpand) override;
    void OnListItemRenamed(LPCITEMIDLIST pidlOld, LPCITEMIDLIST pidlNew) override;
    void OnListFolderCreated(LPCITEMIDLIST pidlParent, LPCITEMIDLIST pidlNew) override;
    BOOL IsRegisteredForChanges() const override { return m_Notifier.IsRegistered(); }
    void OnListDestroyed() override { m_pList = nullptr; }

    BOOL m_bShellContextMenu = TRUE;
    BOOL m_bOwnerForEnum = FALSE; // the system may ask the user while it reads a folder
    BOOL m_bShowGroups = TRUE;
    UINT m_nFilter = 0xFFFF;    // CZynShellServices::IsExcludedFolder
    int m_nExtraItemHeight = 4; // between two lines

protected:
    void PreSubclassWindow() override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnDestroy();
    afx_msg void OnContextMenu(CWnd* pWnd, CPoint point);
    afx_msg void OnRButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnItemExpanding(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg void OnDeleteItem(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg void OnEndLabelEdit(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg BOOL OnSelectionChanged(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnShellNotify(WPARAM wParam, LPARAM lParam) { return m_Notifier.OnShellNotify(wParam, lParam); }
    DECLARE_MESSAGE_MAP()

private:
    class Notifier final : public CZynShellChangeNotifier
    {
    public:
        explicit Notifier(CZynShellTree& tree) : m_tree(tree) {}
        LPITEMIDLIST GetWatchedItem(BOOL& bFree) override;
        void OnChangeNotify(LONG lEvent, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2) override
        {
            m_tree.OnShellChange(lEvent, pidl1, pidl2);
        }

    private:
        CZynShellTree& m_tree;
    };

    void UpdateImageList();
    void UpdateItemHeight();
    void FillRoots();
    void FillGroup(const CZynFolderGroup& group);
    HTREEITEM InsertInfo(HTREEITEM hParent, std::unique_ptr<CZynShellItemInfo> pInfo, const CString& strText);
    HTREEITEM InsertShellItem(HTREEITEM hParent, IShellFolder* psf, LPCITEMIDLIST pidlFolder, LPCITEMIDLIST pidl);
    CComPtr<IShellFolder> BindItem(HTREEITEM hItem);
    void FillItem(HTREEITEM hItem);
    void ReadAgain(HTREEITEM hItem);
    void SetItemIds(HTREEITEM hItem, LPCITEMIDLIST pidl);
    void ShowButton(HTREEITEM hItem, BOOL bShow);
    void AddFolder(LPCITEMIDLIST pidl);
    void RemoveFolder(HTREEITEM hItem);
    void OnShellChange(LONG lEvent, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2);
    void ShowContextMenu(HTREEITEM hItem, CPoint point);

    Notifier m_Notifier;
    CZynShellList* m_pList = nullptr;
    BOOL m_bDeferKeyboard = FALSE;
    BOOL m_bClickShows = TRUE;
    BOOL m_bListUpdatePending = FALSE;
    BOOL m_bSelecting = FALSE; // by itself: the list stays
    BOOL m_bResetting = FALSE;
    BOOL m_bMenuOpen = FALSE;
    HTREEITEM m_hDesktop = nullptr;
    SHCONTF m_nEnumFlags = SHCONTF_FOLDERS;
};
