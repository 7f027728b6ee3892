#include "app/ZynShellServices.h"

#include <algorithm>
#include <cstring>

#include "app/ZynWorkspace.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ZynFileDialogEx.h"
#include "dialogs/ZynFolderBrowseDialog.h"
#include "platform/com/ShellItems.h"

const UINT ZYNM_ON_AFTER_SHELL_COMMAND = RegisterWindowMessageW(u"ZYNM_ON_AFTER_SHELL_COMMAND");
const UINT ZYNM_ON_SHELL_NOTIFY = RegisterWindowMessageW(u"ZYNM_ON_SHELL_NOTIFY");

namespace
{

CZynShellServices* theServices = nullptr;

constexpr UINT FirstCommand = 1, LastCommand = 0x7FFF;

}

CZynShellServices* GetShellServices()
{
    return theServices;
}

void CZynFreeItem::operator()(LPITEMIDLIST pidl) const
{
    CComPtr<IMalloc> malloc;
    if (SUCCEEDED(::SHGetMalloc(&malloc)))
        malloc->Free(pidl);
}

CZynShellServices::CZynShellServices()
{
    theServices = this;
    ::SHGetMalloc(&m_pMalloc);
    BindShellEntryPoints();
}

CZynShellServices::~CZynShellServices()
{
    if (m_hShell32)
        ::FreeLibrary(m_hShell32);
    if (theServices == this)
        theServices = nullptr;
}

BOOL CZynShellServices::BindShellEntryPoints()
{
    if (m_hShell32)
        return TRUE;
    m_hShell32 = ::LoadLibraryW(u"Shell32.DLL");
    if (!m_hShell32)
        return FALSE;
    auto bind = [this](auto& pfn, LPCSTR name) {
        pfn = reinterpret_cast<std::remove_reference_t<decltype(pfn)>>(::GetProcAddress(m_hShell32, name));
    };
    bind(m_pfnILFindLastID, "ILFindLastID");
    bind(m_pfnILIsEqual, "ILIsEqual");
    bind(m_pfnChangeNotifyRegister, "SHChangeNotifyRegister");
    bind(m_pfnChangeNotifyDeregister, "SHChangeNotifyDeregister");
    bind(m_pfnChangeNotificationLock, "SHChangeNotification_Lock");
    bind(m_pfnChangeNotificationUnlock, "SHChangeNotification_Unlock");
    bind(m_pfnCreateItemFromIDList, "SHCreateItemFromIDList");
    return TRUE;
}

// --- Item-id lists

LPITEMIDLIST CZynShellServices::GetNextItem(LPCITEMIDLIST pidl) const
{
    if (!pidl)
        return nullptr;
    auto* next = reinterpret_cast<const BYTE*>(pidl) + pidl->mkid.cb;
    return reinterpret_cast<LPITEMIDLIST>(const_cast<BYTE*>(next));
}

LPITEMIDLIST CZynShellServices::CreateItem(UINT cbSize) const
{
    void* memory = m_pMalloc ? m_pMalloc->Alloc(cbSize) : nullptr;
    return static_cast<LPITEMIDLIST>(memory ? std::memset(memory, 0, cbSize) : nullptr);
}

void CZynShellServices::FreeItem(LPITEMIDLIST pidl) const
{
    if (pidl && m_pMalloc)
        m_pMalloc->Free(pidl);
}

UINT CZynShellServices::GetItemCount(LPCITEMIDLIST pidl) const
{
    UINT count = 0;
    for (; pidl && pidl->mkid.cb; pidl = GetNextItem(pidl))
        count++;
    return count;
}

UINT CZynShellServices::GetItemSize(LPCITEMIDLIST pidl) const
{
    if (!pidl)
        return 0;
    UINT cbSize = sizeof(USHORT);
    for (; pidl->mkid.cb; pidl = GetNextItem(pidl))
        cbSize += pidl->mkid.cb;
    return cbSize;
}

LPITEMIDLIST CZynShellServices::ConcatenateItem(LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2) const
{
    UINT cbFirst = pidl1 ? GetItemSize(pidl1) - sizeof(USHORT) : 0, cbSecond = GetItemSize(pidl2);
    LPITEMIDLIST pidl = CreateItem(cbFirst + std::max(cbSecond, UINT(sizeof(USHORT))));
    if (pidl && cbFirst)
        std::memcpy(pidl, pidl1, cbFirst);
    if (pidl && cbSecond)
        std::memcpy(reinterpret_cast<BYTE*>(pidl) + cbFirst, pidl2, cbSecond);
    return pidl;
}

LPITEMIDLIST CZynShellServices::CopyItem(LPCITEMIDLIST pidl, BOOL lastOnly) const
{
    if (lastOnly)
        pidl = pidl && m_pfnILFindLastID ? m_pfnILFindLastID(pidl) : nullptr;
    return pidl ? ConcatenateItem(nullptr, pidl) : nullptr;
}

BOOL CZynShellServices::IsEqual(LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2)
{
    return pidl1 && pidl2 && m_pfnILIsEqual && m_pfnILIsEqual(pidl1, pidl2);
}

HRESULT CZynShellServices::ItemFromPath(LPCTSTR path, LPITEMIDLIST* ppidl) const
{
    *ppidl = nullptr;
    constexpr int Longest = 4096; // that the system opens
    CString fullPath(path);
    if (!path || fullPath.GetLength() >= Longest)
        return S_FALSE;
    CComPtr<IShellFolder> desktop;
    HRESULT hr = ::SHGetDesktopFolder(&desktop);
    return FAILED(hr) ? hr : desktop->ParseDisplayName(nullptr, nullptr, fullPath.GetBuffer(), nullptr, ppidl, nullptr);
}

int CZynShellServices::GetParentItem(LPCITEMIDLIST pidl, LPITEMIDLIST* ppidlParent) const
{
    *ppidlParent = nullptr;
    int count = int(GetItemCount(pidl)) - 1;
    if (count < 0)
        return -1;
    if (count == 0) {
        ::SHGetSpecialFolderLocation(nullptr, CSIDL_DESKTOP, ppidlParent);
        return 0;
    }
    LPCITEMIDLIST last = pidl;
    for (int i = 0; i < count; i++)
        last = GetNextItem(last);
    auto cbSize = UINT(reinterpret_cast<const BYTE*>(last) - reinterpret_cast<const BYTE*>(pidl));
    *ppidlParent = CreateItem(cbSize + sizeof(USHORT));
    if (*ppidlParent)
        std::memcpy(*ppidlParent, pidl, cbSize);
    return count;
}

ULONG CZynShellServices::GetItemAttributes(LPCITEMIDLIST pidl) const
{
    SHFILEINFO info{};
    return pidl && ::SHGetFileInfoW(LPCWSTR(pidl), 0, &info, sizeof info, SHGFI_ATTRIBUTES | SHGFI_PIDL)
               ? info.dwAttributes
               : 0;
}

CString CZynShellServices::GetItemPath(LPCITEMIDLIST pidl) const
{
    return pidl ? platform::shell::PathOf(pidl).c_str() : u"";
}

CString CZynShellServices::GetItemName(LPCITEMIDLIST pidl) const
{
    SHFILEINFO info{};
    BOOL found = pidl && ::SHGetFileInfoW(LPCWSTR(pidl), 0, &info, sizeof info, SHGFI_DISPLAYNAME | SHGFI_PIDL);
    return found ? CString(info.szDisplayName) : CString();
}

// --- Special folders

BOOL CZynShellServices::HasClassId(IShellFolder* psf, LPCITEMIDLIST pidl, std::initializer_list<CLSID> ids) const
{
    SHDESCRIPTIONID description{};
    return psf && pidl &&
           SUCCEEDED(::SHGetDataFromIDListW(psf, pidl, SHGDFIL_DESCRIPTIONID, &description, sizeof description)) &&
           std::ranges::find(ids, description.clsid) != ids.end();
}

BOOL CZynShellServices::IsCompressedFolder(IShellFolder* psf, LPCITEMIDLIST pidl) const
{
    return HasClassId(psf, pidl,
                      {platform::MakeGuid("e88dcce0-b7b3-11d1-a9f0-00aa0060fa31"),
                       platform::MakeGuid("80213e82-bcfd-4c4f-8817-bb27601267a9"),
                       platform::MakeGuid("0c1fd748-b888-443d-9ec3-ad7e22d48808")});
}

BOOL CZynShellServices::IsControlPanel(IShellFolder* psf, LPCITEMIDLIST pidl) const
{
    return HasClassId(psf, pidl,
                      {platform::MakeGuid("26ee0668-a00a-44d7-9371-beb064c98683"),
                       platform::MakeGuid("21ec2020-3aea-1069-a2dd-08002b30309d")});
}

BOOL CZynShellServices::IsRecycleBin(IShellFolder* psf, LPCITEMIDLIST pidl) const
{
    return HasClassId(psf, pidl, {platform::MakeGuid("645ff040-5081-101b-9f08-00aa002f954e")});
}

BOOL CZynShellServices::IsComputer(IShellFolder* psf, LPCITEMIDLIST pidl) const
{
    return HasClassId(psf, pidl,
                      {platform::MakeGuid("20d04fe0-3aea-1069-a2d8-08002b30309d"),
                       platform::MakeGuid("5e5f29ce-e0a8-49d3-af32-7a7bdc173478")});
}

BOOL CZynShellServices::IsLibraries(IShellFolder* psf, LPCITEMIDLIST pidl) const
{
    return HasClassId(psf, pidl,
                      {platform::MakeGuid("031e4825-7b94-4dc3-b131-e946b44c8dd5"),
                       platform::MakeGuid("a302545d-deff-464b-abe8-61c8648d939b")});
}

BOOL CZynShellServices::IsExcludedFolder(UINT flags, IShellFolder* psf, LPCITEMIDLIST pidl) const
{
    return flags != 0xFFFF &&
           ((!(flags & 1) && IsCompressedFolder(psf, pidl)) || (!(flags & 2) && IsControlPanel(psf, pidl)) ||
            (!(flags & 4) && IsRecycleBin(psf, pidl)) || (!(flags & 8) && IsLibraries(psf, pidl)));
}

// --- Paths and names

BOOL CZynShellServices::IsValidFileName(const CString& name)
{
    if (name.IsEmpty() || name == u"." || name == u".." || name.FindOneOf(u"<>:\"/\\|?*") >= 0)
        return FALSE;
    for (int i = 0; i < name.GetLength(); i++) {
        if (name[i] < u' ')
            return FALSE;
    }
    CString upper = name;
    upper.MakeUpper();
    for (LPCTSTR device : {u"CON", u"PRN", u"AUX", u"NUL"}) {
        if (upper == device)
            return FALSE;
    }
    CString port = upper.Left(3);
    return !(upper.GetLength() == 4 && (port == u"COM" || port == u"LPT") && upper[3] >= u'1' && upper[3] <= u'9');
}

BOOL CZynShellServices::IsSamePath(const CString& path1, const CString& path2)
{
    return platform::paths::IsSame(LPCTSTR(path1), LPCTSTR(path2));
}

BOOL CZynShellServices::ResolvePath(CString& fullPath, const CString& base, BOOL mustExist)
{
    if (fullPath.IsEmpty())
        return FALSE;
    std::u16string path = LPCTSTR(fullPath);
    if (path == u"~" || path.starts_with(u"~/")) // the shell's short form of the home folder is what people type
        path = platform::paths::HomeFolder() + path.substr(1);
    else if (!platform::paths::IsAbsolute(path))
        path = platform::paths::Join(LPCTSTR(base), path);
    std::u16string full(::GetFullPathNameW(path.c_str(), 0, nullptr, nullptr), u'\0'); // with room for its end
    full.resize(full.empty() ? 0 : ::GetFullPathNameW(path.c_str(), DWORD(full.size()), full.data(), nullptr));
    if (full.empty() || (mustExist && ::_waccess(full.c_str(), 0)))
        return FALSE;
    fullPath = full.c_str();
    return TRUE;
}

BOOL CZynShellServices::ResolveShortcut(const CString& link, CString& target)
{
    target = platform::TargetOfLink(LPCTSTR(link)).c_str();
    return !target.IsEmpty();
}

BOOL CZynShellServices::GetExplorerSetting(int kind, BOOL fallback)
{
    constexpr LPCTSTR names[] = {u"IconsOnly", u"NavPaneExpandToCurrentFolder", u"NavPaneShowAllFolders", u"Hidden"};
    constexpr DWORD HiddenOff = 2;
    HKEY key = nullptr;
    if (kind < 0 || kind >= int(std::size(names)) ||
        ::RegOpenKeyExW(HKEY_CURRENT_USER, u"Software\\Microsoft\\Windows\\CurrentVersion\\Explorer\\Advanced", 0,
                        KEY_READ, &key) != ERROR_SUCCESS)
        return fallback;
    DWORD value = 0, size = sizeof value;
    LONG result = ::RegQueryValueExW(key, names[kind], nullptr, nullptr, reinterpret_cast<BYTE*>(&value), &size);
    ::RegCloseKey(key);
    if (result != ERROR_SUCCESS)
        return fallback;
    return value && !(kind == SettingHidden && value == HiddenOff);
}

// "/home/ann/Desktop/Plans" is "/Desktop/Plans", "/home/ann/Music" is "/ann/Music".
BOOL CZynShellServices::GetDesktopRelativePath(const CString& path, CString& out)
{
    constexpr LPCTSTR Desktop = u"/Desktop";
    out.Empty();
    TCHAR desktop[MAX_PATH];
    LPITEMIDLIST pidl = nullptr;
    if (FAILED(::SHGetSpecialFolderLocation(nullptr, CSIDL_DESKTOP, &pidl)))
        return FALSE;
    BOOL found = ::SHGetPathFromIDListW(pidl, desktop);
    if (GetShellServices())
        GetShellServices()->FreeItem(pidl);
    CString desktopPath(found ? desktop : u"");
    int home = desktopPath.GetLength() - CString(Desktop).GetLength();
    if (home <= 0 || desktopPath.Mid(home) != Desktop)
        return FALSE;
    CString homePath = desktopPath.Left(home), rest = path.Mid(home);
    if (path.Left(home) != homePath || (!rest.IsEmpty() && rest[0] != platform::paths::Separator))
        return FALSE;
    out = rest;
    if (rest.Left(CString(Desktop).GetLength()) != Desktop)
        out = homePath.Mid(homePath.ReverseFind(platform::paths::Separator)) + rest;
    if (out.GetLength() <= 1)
        out.Empty();
    return TRUE;
}

// --- Commands

int CZynShellServices::InvokeShellCommand(CWnd* wndControl, IShellFolder* psf, LPCITEMIDLIST pidl, int command)
{
    if (!AfxGetSafeHwnd(wndControl) || !psf || !pidl)
        return CommandFailed;
    ULONG attributes = SFGAO_FOLDER;
    if (FAILED(psf->GetAttributesOf(1, &pidl, &attributes)))
        return CommandFailed;
    if (command == CommandDefault && attributes & SFGAO_FOLDER)
        return CommandOpenFolder;
    CComPtr<IContextMenu> contextMenu;
    HWND hwndControl = wndControl->m_hWnd, hwndParent = ::GetParent(hwndControl);
    if (FAILED(psf->GetUIObjectOf(hwndControl, 1, &pidl, IID_IContextMenu, nullptr,
                                  reinterpret_cast<void**>(&contextMenu))))
        return CommandFailed;
    CMenu menu;
    menu.CreatePopupMenu();
    if (FAILED(
            contextMenu->QueryContextMenu(menu.m_hMenu, 0, FirstCommand, LastCommand, CMF_DEFAULTONLY | CMF_EXPLORE)))
        return CommandFailed;
    constexpr LPCSTR verbs[] = {nullptr, "copy", "cut", "paste"};
    CMINVOKECOMMANDINFO info{};
    info.cbSize = sizeof info;
    info.hwnd = hwndParent;
    info.nShow = SW_SHOWNORMAL;
    UINT fallback = 0;
    if (command == CommandDefault) {
        fallback = ::GetMenuDefaultItem(menu.m_hMenu, FALSE, 0);
        if (fallback == UINT(-1))
            return CommandFailed;
        info.lpVerb = reinterpret_cast<LPCSTR>(ULONG_PTR(fallback - FirstCommand));
    } else {
        info.lpVerb = verbs[std::clamp(command, 1, 3)];
    }
    if (FAILED(contextMenu->InvokeCommand(&info)))
        return CommandFailed;
    if (command == CommandDefault && ::IsWindow(hwndParent))
        ::SendMessageW(hwndParent, ZYNM_ON_AFTER_SHELL_COMMAND, fallback, LPARAM(hwndControl));
    return CommandDone;
}

BOOL CZynShellServices::BrowseForFolder(CString& outFolder, CWnd* wndParent, LPCTSTR initialFolder, LPCTSTR title,
                                        UINT flags, int* folderImage, int style)
{
    if (style == 2) {
        CZynFileDialogOptions options;
        options.m_strCaption = title;
        CZynFolderPickerDialog dlg(initialFolder, 0, wndParent, options);
        if (dlg.DoModal() != IDOK)
            return FALSE;
        outFolder = dlg.GetPathName();
        if (folderImage)
            *folderImage = dlg.GetImageIndex();
        return TRUE;
    }
    // The system has no dialog of its own for this: the other styles are the library's.
    CZynFolderBrowseDialog dlg(wndParent, initialFolder, title, flags);
    if (dlg.DoModal() != IDOK)
        return FALSE;
    outFolder = dlg.GetPath();
    if (folderImage)
        *folderImage = dlg.GetImageIndex();
    return TRUE;
}

// --- Changes

BOOL CZynShellChangeNotifier::Register(HWND window, LONG events, BOOL recursive)
{
    CZynShellServices* services = GetShellServices();
    if (!services || !services->m_pfnChangeNotifyRegister)
        return FALSE;
    Unregister();
    BOOL free = FALSE;
    LPITEMIDLIST pidl = GetWatchedItem(free);
    if (!pidl)
        return FALSE;
    SHChangeNotifyEntry entry{pidl, recursive};
    m_ulId = services->m_pfnChangeNotifyRegister(window, SHCNRF_InterruptLevel | SHCNRF_ShellLevel | SHCNRF_NewDelivery,
                                                 events, ZYNM_ON_SHELL_NOTIFY, 1, &entry);
    if (free)
        services->FreeItem(pidl);
    return m_ulId != 0;
}

void CZynShellChangeNotifier::Unregister()
{
    CZynShellServices* services = GetShellServices();
    if (m_ulId && services && services->m_pfnChangeNotifyDeregister)
        services->m_pfnChangeNotifyDeregister(m_ulId);
    m_ulId = 0;
}

void CZynShellChangeNotifier::TellLateNews(HWND window)
{
    for (const auto& [wParam, lParam] : std::exchange(m_lateNews, {}))
        ::PostMessageW(window, ZYNM_ON_SHELL_NOTIFY, wParam, lParam);
}

LRESULT CZynShellChangeNotifier::OnShellNotify(WPARAM wParam, LPARAM lParam, BOOL isWriting)
{
    if (isWriting) {
        m_lateNews.emplace_back(wParam, lParam);
        return 0;
    }
    CZynShellServices* services = GetShellServices();
    if (!services || !services->m_pfnChangeNotificationLock)
        return 0;
    LPITEMIDLIST* ppidl = nullptr;
    LONG event = 0;
    auto unlock = services->m_pfnChangeNotificationUnlock;
    HANDLE lock = services->m_pfnChangeNotificationLock(HANDLE(wParam), DWORD(lParam), &ppidl, &event);
    if (!lock)
        return 0;
    OnChangeNotify(event, ppidl[0], ppidl[1]);
    unlock(lock);
    return 0;
}

// --- Folder groups

CZynFolderGroup& CZynFolderGroup::operator=(const CZynFolderGroup& other)
{
    m_nImage = other.m_nImage;
    m_nExpanded = other.m_nExpanded;
    m_strName = other.m_strName;
    m_arFolders.Copy(other.m_arFolders);
    m_bAddRecent = other.m_bAddRecent;
    m_bAddPinned = other.m_bAddPinned;
    return *this;
}

void CZynFolderGroup::GetFolders(CStringArray& folders) const
{
    folders.Copy(m_arFolders);
    if (!m_bAddRecent)
        return;
    auto add = [&](const CString& folder) {
        for (INT_PTR i = 0; i < folders.GetSize(); i++) {
            if (CZynShellServices::IsSamePath(folders[i], folder))
                return;
        }
        folders.Add(folder);
    };
    if (m_bAddPinned && GetWorkspace()) {
        const CStringArray& pinned = GetWorkspace()->GetPinnedPaths(FALSE);
        for (INT_PTR i = 0; i < pinned.GetSize(); i++)
            add(pinned[i]);
    }
    CWinApp* app = AfxGetApp();
    CRecentFileList* recent = app ? app->m_pRecentFileList : nullptr;
    for (int i = 0; recent && i < recent->GetSize(); i++) {
        if (!(*recent)[i].IsEmpty())
            add(platform::paths::FolderOf(LPCTSTR((*recent)[i])).c_str());
    }
}

void CZynFolderGroup::Serialize(CArchive& ar)
{
    if (ar.IsStoring())
        ar << m_nImage << m_nExpanded << m_strName;
    else
        ar >> m_nImage >> m_nExpanded >> m_strName;
    m_arFolders.Serialize(ar);
    if (ar.IsStoring())
        ar << m_bAddRecent << m_bAddPinned;
    else
        ar >> m_bAddRecent >> m_bAddPinned;
}
