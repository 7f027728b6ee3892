#pragma once
// A tree of folders, from the desktop down, perhaps under groups of folders that the application keeps at hand. Folders
// are read when they open. It can lead a list and follows where the list goes.

#include <map>
#include <memory>
#include <vector>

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
    virtual void EnumerateChildren(HTREEITEM item, IShellFolder* psf, LPCITEMIDLIST pidlFolder);
    using CZynTreeCtrl::GetItemText;

    void Refresh();
    // With expand folders open on the way; what can't be found gives way to the nearest folder above it.
    // The list stays: where it should follow, its DisplayFolder leads both.
    BOOL SelectPath(LPCTSTR path, BOOL expand = TRUE);
    BOOL SelectPidl(LPCITEMIDLIST pidl, BOOL expand = TRUE);
    BOOL GetItemPath(HTREEITEM item, CString& path); // null: of the selected one
    CZynShellItemInfo* GetItemInfo(HTREEITEM item) { return static_cast<CZynShellItemInfo*>(GetItemDataPtr(item)); }
    HTREEITEM FindItem(LPCITEMIDLIST pidl, BOOL expand = FALSE);
    HTREEITEM FindComputerItem();
    HTREEITEM GetDesktopItem() const { return m_hDesktop; }
    HTREEITEM InsertChildByPath(HTREEITEM parent, LPCTSTR path);

    // With deferKeyboard the list stays while the user moves through the tree by keys: UpdateShellList shows the
    // folder then. A click on the selected folder shows it again, if clickShows.
    void SetShellList(CZynShellList* list, BOOL deferKeyboard = FALSE, BOOL clickShows = TRUE);
    BOOL IsListUpdatePending() const { return m_bListUpdatePending; }
    void UpdateShellList();
    void SetEnumFlags(SHCONTF flags, BOOL refresh = TRUE);
    SHCONTF GetEnumFlags() const { return m_nEnumFlags; }
    BOOL EnableShellNotifications(LONG events = 0); // 0: all that change what is shown

    void OnListFolderChanged(LPCITEMIDLIST pidlFolder, BOOL expand) override;
    void OnListItemRenamed(LPCITEMIDLIST pidlOld, LPCITEMIDLIST pidlNew) override;
    void OnListFolderCreated(LPCITEMIDLIST pidlParent, LPCITEMIDLIST pidlNew) override;
    void OnListDestroyed() override { m_pList = nullptr; }

    BOOL m_bShellContextMenu = TRUE;
    BOOL m_bOwnerForEnum = FALSE; // the system may ask the user while it reads a folder
    BOOL m_bShowGroups = TRUE;
    UINT m_nFilter = 0xFFFF;    // CZynShellServices::IsExcludedFolder
    int m_nExtraItemHeight = 4; // between two lines

protected:
    void PreSubclassWindow() override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg void OnRButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnItemExpanding(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnDeleteItem(NMHDR* nmhdr, LRESULT* result);
    afx_msg BOOL OnBeginLabelEdit(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnEndLabelEdit(NMHDR* nmhdr, LRESULT* result);
    afx_msg BOOL OnSelectionChanged(NMHDR* nmhdr, LRESULT* result);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnShellNotify(WPARAM wParam, LPARAM lParam)
    {
        return m_Notifier.OnShellNotify(wParam, lParam, GetEditControl() != nullptr);
    }
    DECLARE_MESSAGE_MAP()

private:
    class Notifier final : public CZynShellChangeNotifier
    {
    public:
        explicit Notifier(CZynShellTree& tree, LPCITEMIDLIST folder = nullptr) : m_tree(tree), m_folder(folder) {}
        LPITEMIDLIST GetWatchedItem(BOOL& free) override;
        void OnChangeNotify(LONG event, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2) override
        {
            m_tree.OnShellChange(event, pidl1, pidl2);
        }

    private:
        CZynShellTree& m_tree;
        LPCITEMIDLIST m_folder; // while it registers; null: the desktop
    };

    void UpdateImageList();
    void UpdateItemHeight();
    void FillRoots();
    void FillGroup(const CZynFolderGroup& group);
    HTREEITEM InsertInfo(HTREEITEM parent, std::unique_ptr<CZynShellItemInfo> info, const CString& text);
    HTREEITEM InsertShellItem(HTREEITEM parent, IShellFolder* psf, LPCITEMIDLIST pidlFolder, LPCITEMIDLIST pidl);
    CComPtr<IShellFolder> BindItem(HTREEITEM item);
    void FillItem(HTREEITEM item);
    std::vector<CZynItemPtr> ListFolder(IShellFolder* psf);
    BOOL IsUpToDate(HTREEITEM item);
    void ReadForItem(LPCITEMIDLIST pidl); // that was made or renamed just now
    void ReadAgain(HTREEITEM item);       // what is open in it stays so
    void Watch(HTREEITEM item, BOOL isOpen);
    void SetItemIds(HTREEITEM item, LPCITEMIDLIST pidl);
    void ShowButton(HTREEITEM treeItem, BOOL show);
    void AddFolder(LPCITEMIDLIST pidl);
    void RemoveFolder(HTREEITEM item);
    void OnShellChange(LONG event, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2);
    void ShowContextMenu(HTREEITEM item, CPoint point);

    Notifier m_Notifier;
    std::map<HTREEITEM, std::unique_ptr<Notifier>> m_FolderNotifiers; // of those that are open
    LONG m_nWatchedEvents = 0;
    CZynShellList* m_pList = nullptr;
    BOOL m_bDeferKeyboard = FALSE;
    BOOL m_bClickShows = TRUE;
    BOOL m_bListUpdatePending = FALSE;
    BOOL m_bUpdateOnRelease = FALSE; // of the mouse: until then the folder may be dragged into the list
    BOOL m_bSelecting = FALSE;       // by itself: the list stays
    BOOL m_bResetting = FALSE;
    BOOL m_bMenuOpen = FALSE;
    HTREEITEM m_hDesktop = nullptr;
    SHCONTF m_nEnumFlags = SHCONTF_FOLDERS;
};
