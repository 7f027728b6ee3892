/*
 * Wraps what the library needs from the shell: item-id lists, special folders, paths, commands on
 * items and change messages. A CZynShellServices object makes itself the one that GetShellServices
 * returns and binds some Shell32 functions at run time, so it has to exist before a change
 * notifier can register. The notifier asks for messages, unpacks them and hands them to
 * OnChangeNotify. Folder groups put together their own folders, the workspace's pinned paths and
 * the folders of recent files.
 */
#include "core/ZynShellServices.h"

#include <algorithm>
#include <cstring>

#include "core/ZynSystemInfo.h"
#include "core/ZynWorkspace.h"
#include "dialogs/ZynFileDialogEx.h"
#include "dialogs/ZynFolderBrowseDialog.h"

// The system gives the numbers at run time, the same for every program that registers the same
// text, so they can't be case labels in a switch.
const UINT ZYNM_ON_AFTER_SHELL_COMMAND = RegisterWindowMessageW(u"ZYNM_ON_AFTER_SHELL_COMMAND");
const UINT ZYNM_ON_SHELL_NOTIFY = RegisterWindowMessageW(u"ZYNM_ON_SHELL_NOTIFY");

namespace
{

// The object made last; its destructor clears the pointer only if no later one has taken the
// place.
CZynShellServices* theServices = nullptr;

// The range of menu ids offered to a context menu. It starts at 1 because 0 can't be told from no
// command.
constexpr UINT FirstCommand = 1, LastCommand = 0x7FFF;

}

CZynShellServices* GetShellServices()
{
    return theServices;
}

// Fetches the shell's allocator itself, so it also works when no CZynShellServices exists.
void CZynFreeItem::operator()(LPITEMIDLIST pidl) const
{
    CComPtr<IMalloc> pMalloc;
    if (SUCCEEDED(::SHGetMalloc(&pMalloc)))
        pMalloc->Free(pidl);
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
    // A name that Shell32 doesn't export leaves its pointer null. IsEqual and CopyItem, for
    // example, test for that and answer FALSE or null.
    auto bind = [this](auto& pfn, LPCSTR lpszName) {
        pfn = reinterpret_cast<std::remove_reference_t<decltype(pfn)>>(::GetProcAddress(m_hShell32, lpszName));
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
    // cb counts the whole item with its own two bytes, so adding it leads to the next one. At the
    // end of the list cb is 0 and the same address comes back: loops must test cb themselves.
    auto* pNext = reinterpret_cast<const BYTE*>(pidl) + pidl->mkid.cb;
    return reinterpret_cast<LPITEMIDLIST>(const_cast<BYTE*>(pNext));
}

// The memory is all zeros, so a list copied into it without its end is already ended by the two
// bytes behind it. ConcatenateItem and GetParentItem rely on this.
LPITEMIDLIST CZynShellServices::CreateItem(UINT cbSize) const
{
    void* pMemory = m_pMalloc ? m_pMalloc->Alloc(cbSize) : nullptr;
    return static_cast<LPITEMIDLIST>(pMemory ? std::memset(pMemory, 0, cbSize) : nullptr);
}

void CZynShellServices::FreeItem(LPITEMIDLIST pidl) const
{
    if (pidl && m_pMalloc)
        m_pMalloc->Free(pidl);
}

UINT CZynShellServices::GetItemCount(LPCITEMIDLIST pidl) const
{
    UINT nCount = 0;
    for (; pidl && pidl->mkid.cb; pidl = GetNextItem(pidl))
        nCount++;
    return nCount;
}

// The ending two bytes count too: items of 20 and 30 bytes make 52. An empty list has 2, null has
// 0.
UINT CZynShellServices::GetItemSize(LPCITEMIDLIST pidl) const
{
    if (!pidl)
        return 0;
    UINT cbSize = sizeof(USHORT);
    for (; pidl->mkid.cb; pidl = GetNextItem(pidl))
        cbSize += pidl->mkid.cb;
    return cbSize;
}

// The first list goes in without its end, the second with it: 52 and 22 bytes give 50 + 22 = 72.
// Either may be null, and two nulls give an empty list of 2 bytes. The caller frees the result,
// which is null when memory runs out.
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

// ILFindLastID points into the given list, and from there to the end is a complete list of one
// item, which can be copied like any other.
LPITEMIDLIST CZynShellServices::CopyItem(LPCITEMIDLIST pidl, BOOL bLastOnly) const
{
    if (bLastOnly)
        pidl = pidl && m_pfnILFindLastID ? m_pfnILFindLastID(pidl) : nullptr;
    return pidl ? ConcatenateItem(nullptr, pidl) : nullptr;
}

BOOL CZynShellServices::IsEqual(LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2)
{
    return pidl1 && pidl2 && m_pfnILIsEqual && m_pfnILIsEqual(pidl1, pidl2);
}

// A null or too long path answers S_FALSE, which SUCCEEDED takes for success, so callers have to
// look at *ppidl as well.
HRESULT CZynShellServices::ItemFromPath(LPCTSTR lpszPath, LPITEMIDLIST* ppidl) const
{
    *ppidl = nullptr;
    CString strPath(lpszPath);
    if (!lpszPath || strPath.GetLength() >= MAX_PATH)
        return S_FALSE;
    CComPtr<IShellFolder> pDesktop;
    HRESULT hr = ::SHGetDesktopFolder(&pDesktop);
    return FAILED(hr) ? hr : pDesktop->ParseDisplayName(nullptr, nullptr, strPath.GetBuffer(), nullptr, ppidl, nullptr);
}

// Returns how many items the parent has, or -1 for a null or empty list. Items of 20, 30 and 10
// bytes give a parent of 50 + 2 bytes and the answer 2. A single item has the desktop as its
// parent and answers 0. The number doesn't tell whether the list could be made; *ppidlParent does.
int CZynShellServices::GetParentItem(LPCITEMIDLIST pidl, LPITEMIDLIST* ppidlParent) const
{
    *ppidlParent = nullptr;
    int nCount = int(GetItemCount(pidl)) - 1;
    if (nCount < 0)
        return -1;
    if (nCount == 0) {
        ::SHGetSpecialFolderLocation(nullptr, CSIDL_DESKTOP, ppidlParent);
        return 0;
    }
    LPCITEMIDLIST pLast = pidl;
    for (int i = 0; i < nCount; i++)
        pLast = GetNextItem(pLast);
    auto cbSize = UINT(reinterpret_cast<const BYTE*>(pLast) - reinterpret_cast<const BYTE*>(pidl));
    *ppidlParent = CreateItem(cbSize + sizeof(USHORT));
    if (*ppidlParent)
        std::memcpy(*ppidlParent, pidl, cbSize);
    return nCount;
}

ULONG CZynShellServices::GetItemAttributes(LPCITEMIDLIST pidl) const
{
    // With SHGFI_PIDL the first argument is taken as an item-id list and not as a path, hence the
    // cast.
    SHFILEINFO info{};
    return pidl && ::SHGetFileInfoW(LPCWSTR(pidl), 0, &info, sizeof info, SHGFI_ATTRIBUTES | SHGFI_PIDL)
               ? info.dwAttributes
               : 0;
}

CString CZynShellServices::GetItemPath(LPCITEMIDLIST pidl) const
{
    // Items that aren't in the file system have no path and give an empty text.
    TCHAR szPath[MAX_PATH]{};
    return pidl && ::SHGetPathFromIDListW(pidl, szPath) ? CString(szPath) : CString();
}

CString CZynShellServices::GetItemName(LPCITEMIDLIST pidl) const
{
    SHFILEINFO info{};
    BOOL bFound = pidl && ::SHGetFileInfoW(LPCWSTR(pidl), 0, &info, sizeof info, SHGFI_DISPLAYNAME | SHGFI_PIDL);
    return bFound ? CString(info.szDisplayName) : CString();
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

// A set bit lets its kind of folder stay: with nFlags 5, compressed folders and the recycle bin
// stay, while the control panel and libraries are excluded. 0xFFFF excludes nothing and spares the
// questions to the shell.
BOOL CZynShellServices::IsExcludedFolder(UINT nFlags, IShellFolder* psf, LPCITEMIDLIST pidl) const
{
    return nFlags != 0xFFFF &&
           ((!(nFlags & 1) && IsCompressedFolder(psf, pidl)) || (!(nFlags & 2) && IsControlPanel(psf, pidl)) ||
            (!(nFlags & 4) && IsRecycleBin(psf, pidl)) || (!(nFlags & 8) && IsLibraries(psf, pidl)));
}

// --- Paths and names

BOOL CZynShellServices::IsValidFileName(const CString& strName)
{
    if (strName.IsEmpty() || strName == u"." || strName == u".." || strName.FindOneOf(u"<>:\"/\\|?*") >= 0)
        return FALSE;
    for (int i = 0; i < strName.GetLength(); i++) {
        if (strName[i] < u' ')
            return FALSE;
    }
    CString strUpper = strName;
    strUpper.MakeUpper();
    for (LPCTSTR lpszDevice : {u"CON", u"PRN", u"AUX", u"NUL"}) {
        if (strUpper == lpszDevice)
            return FALSE;
    }
    // Ports are refused from 1 to 9 only: "com7" fails, "COM0" and "COM10" pass.
    CString strPort = strUpper.Left(3);
    return !(strUpper.GetLength() == 4 && (strPort == u"COM" || strPort == u"LPT") && strUpper[3] >= u'1' &&
             strUpper[3] <= u'9');
}

BOOL CZynShellServices::IsSamePath(const CString& strPath1, const CString& strPath2)
{
    return platform::paths::IsSame(LPCTSTR(strPath1), LPCTSTR(strPath2));
}

// A relative path starts from strBase, not from the current directory. strPath changes only on
// success.
BOOL CZynShellServices::ResolvePath(CString& strPath, const CString& strBase, BOOL bMustExist)
{
    if (strPath.IsEmpty())
        return FALSE;
    std::u16string path = LPCTSTR(strPath);
    if (!platform::paths::IsAbsolute(path))
        path = platform::paths::Join(LPCTSTR(strBase), path);
    TCHAR szFull[MAX_PATH];
    // When the buffer is too small, the call returns the size it would need, so a length of
    // MAX_PATH or more means that szFull holds no result.
    DWORD dwLength = ::GetFullPathNameW(path.c_str(), MAX_PATH, szFull, nullptr);
    if (!dwLength || dwLength >= DWORD(MAX_PATH) || (bMustExist && ::_waccess(szFull, 0)))
        return FALSE;
    strPath = szFull;
    return TRUE;
}

BOOL CZynShellServices::ResolveShortcut(const CString& strLink, CString& strTarget)
{
    strTarget = strLink.GetLength() < MAX_PATH ? platform::TargetOfLink(LPCTSTR(strLink)).c_str() : u"";
    return !strTarget.IsEmpty();
}

// A missing key or value counts as off. nKind is the index into names, so their order must follow
// the setting constants. Hidden is the odd one: it is off at 2 as well as at 0, and on at 1.
BOOL CZynShellServices::GetExplorerSetting(int nKind)
{
    constexpr LPCTSTR names[] = {u"IconsOnly", u"NavPaneExpandToCurrentFolder", u"NavPaneShowAllFolders", u"Hidden"};
    constexpr DWORD HiddenOff = 2;
    HKEY hKey = nullptr;
    if (nKind < 0 || nKind >= int(std::size(names)) ||
        ::RegOpenKeyExW(HKEY_CURRENT_USER, u"Software\\Microsoft\\Windows\\CurrentVersion\\Explorer\\Advanced", 0,
                        KEY_READ, &hKey) != ERROR_SUCCESS)
        return FALSE;
    DWORD dwValue = 0, dwSize = sizeof dwValue;
    LONG lResult = ::RegQueryValueExW(hKey, names[nKind], nullptr, nullptr, reinterpret_cast<BYTE*>(&dwValue), &dwSize);
    ::RegCloseKey(hKey);
    return lResult == ERROR_SUCCESS && dwValue && !(nKind == SettingHidden && dwValue == HiddenOff);
}

// "/home/ann/Desktop/Plans" is "/Desktop/Plans", "/home/ann/Music" is "/ann/Music".
BOOL CZynShellServices::GetDesktopRelativePath(const CString& strPath, CString& strOut)
{
    constexpr LPCTSTR Desktop = u"/Desktop";
    strOut.Empty();
    TCHAR szDesktop[MAX_PATH];
    LPITEMIDLIST pidl = nullptr;
    if (FAILED(::SHGetSpecialFolderLocation(nullptr, CSIDL_DESKTOP, &pidl)))
        return FALSE;
    BOOL bFound = ::SHGetPathFromIDListW(pidl, szDesktop);
    if (GetShellServices())
        GetShellServices()->FreeItem(pidl);
    CString strDesktop(bFound ? szDesktop : u"");
    // With the desktop at "/home/ann/Desktop", the first 17 - 8 = 9 characters are the home
    // folder, "/home/ann". If the desktop's path doesn't end in "/Desktop", the home folder can't
    // be told and the answer is FALSE.
    int nHome = strDesktop.GetLength() - CString(Desktop).GetLength();
    if (nHome <= 0 || strDesktop.Mid(nHome) != Desktop)
        return FALSE;
    CString strHome = strDesktop.Left(nHome), strRest = strPath.Mid(nHome);
    // The separator test keeps out neighbours that merely begin alike: "/home/annex" leaves "ex",
    // which doesn't start with one.
    if (strPath.Left(nHome) != strHome || (!strRest.IsEmpty() && strRest[0] != platform::paths::Separator))
        return FALSE;
    strOut = strRest;
    if (strRest.Left(CString(Desktop).GetLength()) != Desktop)
        strOut = strHome.Mid(strHome.ReverseFind(platform::paths::Separator)) + strRest;
    if (strOut.GetLength() <= 1)
        strOut.Empty();
    return TRUE;
}

// --- Commands

int CZynShellServices::InvokeShellCommand(CWnd* pWndControl, IShellFolder* psf, LPCITEMIDLIST pidl, int nCommand)
{
    if (!AfxGetSafeHwnd(pWndControl) || !psf || !pidl)
        return CommandFailed;
    ULONG ulAttributes = SFGAO_FOLDER;
    if (FAILED(psf->GetAttributesOf(1, &pidl, &ulAttributes)))
        return CommandFailed;
    // A folder isn't opened by the shell: the caller is told to go there itself.
    if (nCommand == CommandDefault && ulAttributes & SFGAO_FOLDER)
        return CommandOpenFolder;
    CComPtr<IContextMenu> pContextMenu;
    HWND hwndControl = pWndControl->m_hWnd, hwndParent = ::GetParent(hwndControl);
    if (FAILED(psf->GetUIObjectOf(hwndControl, 1, &pidl, IID_IContextMenu, nullptr,
                                  reinterpret_cast<void**>(&pContextMenu))))
        return CommandFailed;
    // This menu is never shown. The shell fills it in, and the default command can then be read
    // from it.
    CMenu menu;
    menu.CreatePopupMenu();
    if (FAILED(
            pContextMenu->QueryContextMenu(menu.m_hMenu, 0, FirstCommand, LastCommand, CMF_DEFAULTONLY | CMF_EXPLORE)))
        return CommandFailed;
    constexpr LPCSTR verbs[] = {nullptr, "copy", "cut", "paste"};
    CMINVOKECOMMANDINFO info{};
    info.cbSize = sizeof info;
    info.hwnd = hwndParent;
    info.nShow = SW_SHOWNORMAL;
    UINT nDefault = 0;
    if (nCommand == CommandDefault) {
        nDefault = ::GetMenuDefaultItem(menu.m_hMenu, FALSE, 0);
        if (nDefault == UINT(-1))
            return CommandFailed;
        // The shell expects the offset from the first id in place of a verb's name: id 5 becomes
        // 4.
        info.lpVerb = reinterpret_cast<LPCSTR>(ULONG_PTR(nDefault - FirstCommand));
    } else {
        // nCommand is the index into verbs; the clamp keeps it inside the table, so anything above
        // 3 becomes "paste".
        info.lpVerb = verbs[std::clamp(nCommand, 1, 3)];
    }
    if (FAILED(pContextMenu->InvokeCommand(&info)))
        return CommandFailed;
    // The command may have closed the window, so the parent is tested before it gets the menu id
    // and the control that started it.
    if (nCommand == CommandDefault && ::IsWindow(hwndParent))
        ::SendMessageW(hwndParent, ZYNM_ON_AFTER_SHELL_COMMAND, nDefault, LPARAM(hwndControl));
    return CommandDone;
}

BOOL CZynShellServices::BrowseForFolder(CString& strOutFolder, CWnd* pWndParent, LPCTSTR lplszInitialFolder,
                                        LPCTSTR lpszTitle, UINT ulFlags, int* piFolderImage, int nStyle)
{
    // Style 2 takes the file dialog's folder picker, which gets no ulFlags. In both branches the
    // results are set only after OK.
    if (nStyle == 2) {
        CZynFileDialogOptions options;
        options.m_strCaption = lpszTitle;
        CZynFolderPickerDialog dlg(lplszInitialFolder, 0, pWndParent, options);
        if (dlg.DoModal() != IDOK)
            return FALSE;
        strOutFolder = dlg.GetPathName();
        if (piFolderImage)
            *piFolderImage = dlg.GetImageIndex();
        return TRUE;
    }
    // The system has no dialog of its own for this: the other styles are the library's.
    CZynFolderBrowseDialog dlg(pWndParent, lplszInitialFolder, lpszTitle, ulFlags);
    if (dlg.DoModal() != IDOK)
        return FALSE;
    strOutFolder = dlg.GetPath();
    if (piFolderImage)
        *piFolderImage = dlg.GetImageIndex();
    return TRUE;
}

// --- Changes

BOOL CZynShellChangeNotifier::Register(HWND hWnd, LONG lEvents, BOOL bRecursive)
{
    CZynShellServices* pServices = GetShellServices();
    if (!pServices || !pServices->m_pfnChangeNotifyRegister)
        return FALSE;
    // An object has at most one registration, so the old one goes first. If there is then nothing
    // to watch, none is left.
    Unregister();
    BOOL bFree = FALSE;
    LPITEMIDLIST pidl = GetWatchedItem(bFree);
    if (!pidl)
        return FALSE;
    SHChangeNotifyEntry entry{pidl, bRecursive};
    // SHCNRF_NewDelivery makes each message carry a handle to shared memory, which OnShellNotify
    // has to lock before it can read the event.
    m_ulId = pServices->m_pfnChangeNotifyRegister(hWnd, SHCNRF_InterruptLevel | SHCNRF_ShellLevel | SHCNRF_NewDelivery,
                                                  lEvents, ZYNM_ON_SHELL_NOTIFY, 1, &entry);
    if (bFree)
        pServices->FreeItem(pidl);
    return m_ulId != 0;
}

// May be called repeatedly: once m_ulId is 0, nothing more is deregistered.
void CZynShellChangeNotifier::Unregister()
{
    CZynShellServices* pServices = GetShellServices();
    if (m_ulId && pServices && pServices->m_pfnChangeNotifyDeregister)
        pServices->m_pfnChangeNotifyDeregister(m_ulId);
    m_ulId = 0;
}

LRESULT CZynShellChangeNotifier::OnShellNotify(WPARAM wParam, LPARAM lParam)
{
    CZynShellServices* pServices = GetShellServices();
    if (!pServices || !pServices->m_pfnChangeNotificationLock)
        return 0;
    LPITEMIDLIST* ppidl = nullptr;
    LONG lEvent = 0;
    auto pfnUnlock = pServices->m_pfnChangeNotificationUnlock;
    HANDLE hLock = pServices->m_pfnChangeNotificationLock(HANDLE(wParam), DWORD(lParam), &ppidl, &lEvent);
    if (!hLock)
        return 0;
    // The lists belong to the locked memory and are gone after the unlock, so OnChangeNotify must
    // copy what it wants to keep.
    OnChangeNotify(lEvent, ppidl[0], ppidl[1]);
    pfnUnlock(hLock);
    return 0;
}

// --- Folder groups

CZynFolderGroup& CZynFolderGroup::operator=(const CZynFolderGroup& other)
{
    // CStringArray has no assignment, so the members are copied by hand. A new member has to be
    // added here and, if it is saved, in Serialize.
    m_nImage = other.m_nImage;
    m_nExpanded = other.m_nExpanded;
    m_strName = other.m_strName;
    m_arFolders.Copy(other.m_arFolders);
    m_bAddRecent = other.m_bAddRecent;
    m_bAddPinned = other.m_bAddPinned;
    return *this;
}

void CZynFolderGroup::GetFolders(CStringArray& arFolders) const
{
    arFolders.Copy(m_arFolders);
    // Without m_bAddRecent the pinned paths stay out too, whatever m_bAddPinned says.
    if (!m_bAddRecent)
        return;
    // Adds a folder unless it is there already, so one that is both pinned and recent appears
    // once, at its first place.
    auto add = [&](const CString& strFolder) {
        for (INT_PTR i = 0; i < arFolders.GetSize(); i++) {
            if (CZynShellServices::IsSamePath(arFolders[i], strFolder))
                return;
        }
        arFolders.Add(strFolder);
    };
    if (m_bAddPinned && GetWorkspace()) {
        const CStringArray& arPinned = GetWorkspace()->GetPinnedPaths(FALSE);
        for (INT_PTR i = 0; i < arPinned.GetSize(); i++)
            add(arPinned[i]);
    }
    CWinApp* pApp = AfxGetApp();
    CRecentFileList* pRecent = pApp ? pApp->m_pRecentFileList : nullptr;
    // Unused places in the recent list are empty and are skipped. The others name files, of which
    // only the folder counts.
    for (int i = 0; pRecent && i < pRecent->GetSize(); i++) {
        if (!(*pRecent)[i].IsEmpty())
            add(platform::paths::FolderOf(LPCTSTR((*pRecent)[i])).c_str());
    }
}

void CZynFolderGroup::Serialize(CArchive& ar)
{
    // Both directions must keep the same order, with the folders between the two groups of
    // members. No version is stored, so another order couldn't read older data.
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
