#pragma once
// A list of what is in a folder: with the icons and names of the desktop, sorted by a click on a title, and opened by a
// double click. Icons and details come when an item is first painted.

#include <map>
#include <memory>

#include "app/ZynShellServices.h"
#include "controls/ZynListCtrl.h"

// To the parent: another folder is shown.
extern const UINT ZYNM_CHANGE_CURRENT_FOLDER;

// An item of a shell control. It also describes a folder to show.
struct CZynShellItemInfo {
    CComPtr<IShellFolder> m_pParentFolder; // null: the desktop itself
    CZynItemPtr m_pidlAbsolute;
    CZynItemPtr m_pidlRelative; // in the parent folder
    ULONG m_ulAttributes = 0;   // SFGAO_, once the details are there
    CString m_strPath;          // set by those who describe a folder by its path
    BOOL m_bHasDetails = FALSE;

    // Kept for sorting
    CString m_strTypeName;
    platform::FileStatus m_Status;
    int m_nStatus = -1; // not asked yet; else whether there is one
};

// A tree or a breadcrumb that shows the same folder as a list. The list finds it by its window.
class CZynShellListPartner
{
public:
    virtual ~CZynShellListPartner() = default;
    virtual void OnListFolderChanged(LPCITEMIDLIST pidlFolder, BOOL expand) = 0;
    // These come only while the partner doesn't hear of changes by itself.
    virtual void OnListItemRenamed(LPCITEMIDLIST pidlOld, LPCITEMIDLIST pidlNew) {} // pidlNew null: deleted
    virtual void OnListFolderCreated(LPCITEMIDLIST pidlParent, LPCITEMIDLIST pidlNew) {}
    virtual BOOL IsRegisteredForChanges() const { return FALSE; }
    virtual void OnListDestroyed() {}
};

class CZynShellList : public CZynListCtrl
{
    DECLARE_DYNAMIC(CZynShellList)

public:
    enum Column { ColumnName, ColumnSize, ColumnType, ColumnModified };

    CZynShellList();
    ~CZynShellList() override;

    // --- Folders
    virtual void Refresh();                                       // what was selected stays so
    virtual HRESULT DisplayFolder(const CZynShellItemInfo* info); // null: reads the present one again
    virtual HRESULT DisplayFolder(LPCTSTR path);
    virtual HRESULT DisplayParentFolder();
    HRESULT SyncWithItem(const CZynShellItemInfo& info); // does nothing when it is shown already
    BOOL GetCurrentFolderPath(CString& path) const;      // FALSE outside of the file system
    BOOL GetCurrentFolderDisplayName(CString& name) const;
    LPCITEMIDLIST GetCurrentItemIdList() const { return m_pidlCurrent.get(); }
    IShellFolder* GetCurrentShellFolder() const { return m_pCurrentFolder; }
    BOOL IsDesktop() const { return m_bIsDesktop; }

    // --- Items
    BOOL GetItemPath(int item, CString& path);
    CZynShellItemInfo* GetItemInfo(int item) { return static_cast<CZynShellItemInfo*>(GetItemDataPtr(item)); }
    int GetSingleSelectedItem(); // -1: none, or several
    int FindItemByPidl(LPCITEMIDLIST pidl);
    BOOL RenameItem(int item, CString name);
    BOOL DeleteItemFile(int item, BOOL permanent = FALSE, BOOL confirm = TRUE);
    BOOL CreateNewFolder(const CString& name, void* security = nullptr, BOOL select = TRUE);
    virtual BOOL CopySelection(); // a single item, as CutSelection
    virtual BOOL CutSelection();
    BOOL CopySelectedItems(BOOL cut = FALSE); // one or several
    virtual BOOL PasteIntoFolder();
    virtual int DoDefaultAction(int item); // a CZynShellServices::CommandResult

    // --- For derived lists
    virtual void InitColumns();
    virtual CString OnGetItemText(int item, int column, CZynShellItemInfo* info);
    virtual int OnGetItemIcon(int item, CZynShellItemInfo* itemInfo);
    virtual void OnFormatFileSize(ULONGLONG size, CString& str);
    virtual void OnFormatFileDate(std::time_t time, CString& str);
    virtual void OnPreFormatFileSize(ULONGLONG size, CString& str) {} // what it writes is taken
    virtual BOOL IncludeItem(const CZynShellItemInfo* info) { return TRUE; }
    virtual ULONG GetItemAttributes(LPCITEMIDLIST pidl, IShellFolder* psf);
    virtual HRESULT EnumObjects(IShellFolder* psf, LPCITEMIDLIST pidlFolder);
    virtual void OnAfterRename(int item) {}
    int OnCompareItems(LPARAM param1, LPARAM param2, int column) override;
    void OnPrepareItem(int itemIndex) override;
    BOOL IsCustomDrawnImage(int item) override;
    void OnDrawItemImage(CDC* dc, int item, CRect rect) override;

    // --- Options
    void SetEnumFlags(SHCONTF flags);
    SHCONTF GetEnumFlags() const { return m_nEnumFlags; }
    void SetSortAfterFill(BOOL sort = TRUE) { m_bSortAfterFill = sort; } // by name
    void SetMaxItems(int max) { m_nMaxItems = max; }
    void EnableThumbnails(BOOL enable = TRUE); // needs LVS_ICON | LVS_AUTOARRANGE
    void ClearThumbnails();
    BOOL RegisterNotifications(LONG events = 0); // 0: all that change what is shown
    void SetRelatedShellTree(HWND hwnd) { m_hwndRelatedTree = hwnd; }
    void SetRelatedBreadcrumb(HWND hwnd) { m_hwndRelatedBreadcrumb = hwnd; }

    BOOL m_bOwnerForEnum = FALSE; // the system may ask the user while it reads a folder
    BOOL m_bShellContextMenu = TRUE;
    BOOL m_bExpandInTree = TRUE;
    BOOL m_bSkipSameFolder = FALSE;
    BOOL m_bIsSynchronising = FALSE; // the tree drives the list

protected:
    void PreSubclassWindow() override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnDeleteItem(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnDoubleClick(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnReturn(NMHDR* nmhdr, LRESULT* result);
    afx_msg BOOL OnBeginLabelEdit(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnEndLabelEdit(NMHDR* nmhdr, LRESULT* result);
    afx_msg LRESULT OnShellNotify(WPARAM wParam, LPARAM lParam)
    {
        return m_Notifier.OnShellNotify(wParam, lParam, GetEditControl() != nullptr);
    }
    afx_msg LRESULT OnPrepareThumbnail(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnShellStyleChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    class Notifier final : public CZynShellChangeNotifier
    {
    public:
        explicit Notifier(CZynShellList& list) : m_list(list) {}
        LPITEMIDLIST GetWatchedItem(BOOL& free) override
        {
            free = FALSE;
            return m_list.m_pidlCurrent.get();
        }
        void OnChangeNotify(LONG event, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2) override
        {
            m_list.OnShellChange(event, pidl1, pidl2);
        }

    private:
        CZynShellList& m_list;
    };
    struct ThumbnailRequest;
    struct Thumbnail {
        HBITMAP m_hBitmap = nullptr; // null: there is none
        CSize m_size;
    };

    BOOL InitShellList();
    void SetImageLists();
    HRESULT BindFolder(const CZynShellItemInfo& info);
    void ReleaseCurrentFolder();
    HRESULT FillList();
    void TellNewFolder();
    int AddItem(IShellFolder* psf, LPCITEMIDLIST pidlFolder, LPCITEMIDLIST pidlRelative);
    void SetItemIds(CZynShellItemInfo& info, LPCITEMIDLIST pidl);
    BOOL SetItemSubTexts(int item, BOOL fromFirst, BOOL onlyEmpty = FALSE);
    BOOL ReadStatus(CZynShellItemInfo& info);
    int CompareStatus(CZynShellItemInfo& info1, CZynShellItemInfo& info2, int column);
    const CString& ReadTypeName(CZynShellItemInfo& info);
    BOOL RunCommand(int command);
    CZynShellListPartner* GetPartner(HWND hwnd) const;
    void TellRenamed(LPCITEMIDLIST pidlOld, LPCITEMIDLIST pidlNew) const; // its partners
    void TellFolderCreated(LPCITEMIDLIST pidl) const;
    void OnShellChange(LONG event, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2);
    LONG GetNotificationEvents() const;
    void ShowContextMenu(CPoint point, int clicked);
    void RequestThumbnail(int item, LPCITEMIDLIST pidl);
    static void ThumbnailWorker(void* parameter);

    Notifier m_Notifier;
    BOOL m_bWantsNotifications = FALSE; // also after a folder that can't be watched
    CComPtr<IShellFolder> m_pCurrentFolder;
    CZynItemPtr m_pidlCurrent;
    HWND m_hwndRelatedTree = nullptr;
    HWND m_hwndRelatedBreadcrumb = nullptr;
    BOOL m_bIsDesktop = FALSE;
    SHCONTF m_nEnumFlags = SHCONTF_FOLDERS | SHCONTF_NONFOLDERS;
    LONG m_lNotificationEvents = 0;
    BOOL m_bSortAfterFill = FALSE;
    int m_nMaxItems = INT_MAX;

    BOOL m_bThumbnails = FALSE;
    BOOL m_bWorkerRuns = FALSE; // of this list
    int m_nGeneration = 0;      // thumbnails of earlier contents come too late
    CSize m_sizeThumbnail = CSize(0, 0);
    std::map<int, Thumbnail> m_Thumbnails;
    std::map<int, CZynItemPtr> m_PendingThumbnails;
};
