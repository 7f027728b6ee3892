#pragma once
// The library's one way to folders and files as the desktop shows them: item-id lists, commands of items, links, names
// and paths, the choice of a folder, and news of what changes. There is one object of it in a program; without it the
// shell controls can't be made.

#include <memory>
#include <utility>
#include <vector>

#include "platform/platform.h"

// To the parent of a control that ran a command of an item: its id, the control's window.
extern const UINT ZYNM_ON_AFTER_SHELL_COMMAND;
// To the window of a CZynShellChangeNotifier, which reads it.
extern const UINT ZYNM_ON_SHELL_NOTIFY;

// An item-id list that is freed with its owner.
struct CZynFreeItem {
    void operator()(LPITEMIDLIST pidl) const;
};
using CZynItemPtr = std::unique_ptr<ITEMIDLIST, CZynFreeItem>;

// Folders that stand together at the top of a shell tree.
struct CZynFolderGroup {
    // Duplicates are left out.
    void GetFolders(CStringArray& folders) const;
    void Serialize(CArchive& ar);

    int m_nImage = -1;
    int m_nExpanded = 0;
    CString m_strName;
    CStringArray m_arFolders;
    BOOL m_bAddRecent = FALSE; // and the folders of the recently used files
    BOOL m_bAddPinned = FALSE; // then also those that the user pinned

    CZynFolderGroup() = default;
    CZynFolderGroup(const CZynFolderGroup& other) { *this = other; }
    CZynFolderGroup& operator=(const CZynFolderGroup& other);
};

// For windows that follow what happens in a folder.
class CZynShellChangeNotifier
{
public:
    virtual ~CZynShellChangeNotifier() { Unregister(); }

    // The folder, and whether the notifier is to free the list afterwards.
    virtual LPITEMIDLIST GetWatchedItem(BOOL& free) = 0;
    virtual void OnChangeNotify(LONG event, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2) = 0;

    BOOL Register(HWND window, LONG events, BOOL recursive);
    void Unregister();
    BOOL IsRegistered() const { return m_ulId != 0; }
    // The window's handler of ZYNM_ON_SHELL_NOTIFY. While a label is being written the news waits: to show what has
    // changed would end that, with half a name.
    LRESULT OnShellNotify(WPARAM wParam, LPARAM lParam, BOOL isWriting = FALSE);
    void TellLateNews(HWND window); // the label is written

private:
    ULONG m_ulId = 0;
    std::vector<std::pair<WPARAM, LPARAM>> m_lateNews;
};

class CZynShellServices : public CObject
{
public:
    enum Command { CommandDefault, CommandCopy, CommandCut, CommandPaste };
    enum CommandResult { CommandFailed, CommandDone, CommandOpenFolder }; // the last: the caller opens it itself
    enum Setting { SettingIconsOnly, SettingExpandToCurrent, SettingShowAllFolders, SettingHidden };

    CZynShellServices();
    ~CZynShellServices() override;

    // --- Item-id lists. New ones are the caller's, who frees them with FreeItem. Null stands for nothing.
    LPITEMIDLIST GetNextItem(LPCITEMIDLIST pidl) const;
    LPITEMIDLIST CreateItem(UINT cbSize) const;
    UINT GetItemCount(LPCITEMIDLIST pidl) const;
    UINT GetItemSize(LPCITEMIDLIST pidl) const; // with its end
    LPITEMIDLIST ConcatenateItem(LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2) const;
    LPITEMIDLIST CopyItem(LPCITEMIDLIST pidl, BOOL lastOnly = FALSE) const;
    BOOL IsEqual(LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2);
    void FreeItem(LPITEMIDLIST pidl) const;
    HRESULT ItemFromPath(LPCTSTR path, LPITEMIDLIST* ppidl) const;
    // The number of items left: 0 for the desktop, -1 when there is no parent.
    int GetParentItem(LPCITEMIDLIST pidl, LPITEMIDLIST* ppidlParent) const;
    ULONG GetItemAttributes(LPCITEMIDLIST pidl) const; // SFGAO_
    CString GetItemPath(LPCITEMIDLIST pidl) const;     // empty outside of the file system
    CString GetItemName(LPCITEMIDLIST pidl) const;

    BOOL IsCompressedFolder(IShellFolder* psf, LPCITEMIDLIST pidl) const;
    BOOL IsControlPanel(IShellFolder* psf, LPCITEMIDLIST pidl) const;
    BOOL IsRecycleBin(IShellFolder* psf, LPCITEMIDLIST pidl) const;
    BOOL IsComputer(IShellFolder* psf, LPCITEMIDLIST pidl) const;
    BOOL IsLibraries(IShellFolder* psf, LPCITEMIDLIST pidl) const;
    // Bits of flags let in: 1 archives, 2 the control panel, 4 the trash, 8 libraries; 0xFFFF all.
    BOOL IsExcludedFolder(UINT flags, IShellFolder* psf, LPCITEMIDLIST pidl) const;

    // --- Paths and names
    static BOOL IsValidFileName(const CString& name); // also on other systems
    static BOOL IsSamePath(const CString& path1, const CString& path2);
    static BOOL ResolvePath(CString& fullPath, const CString& base, BOOL mustExist = FALSE);
    static BOOL ResolveShortcut(const CString& link, CString& target);
    static BOOL GetExplorerSetting(int kind, BOOL fallback = FALSE); // the latter where nothing was ever chosen
    static BOOL GetDesktopRelativePath(const CString& path, CString& out);

    // --- Commands of an item. A default command that ran is told to the control's parent.
    int InvokeShellCommand(CWnd* wndControl, IShellFolder* psf, LPCITEMIDLIST pidl, int command = CommandDefault);

    // --- Choice of a folder
    BOOL BrowseForFolder(CString& outFolder, CWnd* wndParent = nullptr, LPCTSTR initialFolder = nullptr,
                         LPCTSTR title = nullptr, UINT flags = BIF_RETURNONLYFSDIRS, int* folderImage = nullptr,
                         int style = 1);

    int GetFolderGroupCount() const { return int(m_arrFolderGroups.size()); }
    CZynFolderGroup GetFolderGroup(int index) const { return m_arrFolderGroups[size_t(index)]; }
    std::vector<CZynFolderGroup> m_arrFolderGroups;

    // Functions that a system may lack; null then.
    BOOL BindShellEntryPoints();
    decltype(&::ILFindLastID) m_pfnILFindLastID = nullptr;
    decltype(&::ILIsEqual) m_pfnILIsEqual = nullptr;
    decltype(&::SHChangeNotifyRegister) m_pfnChangeNotifyRegister = nullptr;
    decltype(&::SHChangeNotifyDeregister) m_pfnChangeNotifyDeregister = nullptr;
    decltype(&::SHChangeNotification_Lock) m_pfnChangeNotificationLock = nullptr;
    decltype(&::SHChangeNotification_Unlock) m_pfnChangeNotificationUnlock = nullptr;
    decltype(&::SHCreateItemFromIDList) m_pfnCreateItemFromIDList = nullptr;

private:
    BOOL HasClassId(IShellFolder* psf, LPCITEMIDLIST pidl, std::initializer_list<CLSID> ids) const;

    CComPtr<IMalloc> m_pMalloc;
    HINSTANCE m_hShell32 = nullptr;
};

CZynShellServices* GetShellServices(); // null while there are none

inline CComPtr<IShellFolder> GetDesktopFolder()
{
    CComPtr<IShellFolder> desktop;
    ::SHGetDesktopFolder(&desktop);
    return desktop;
}
