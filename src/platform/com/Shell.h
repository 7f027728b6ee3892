#pragma once
// Folders, files and the places they are reached from, as the desktop shows them. An item-id list names one of them by
// the way from the desktop down; only the functions here know what is in it.

#include <ctime>
#include <string>
#include <string_view>

#include "platform/com/Unknown.h"
#include "platform/user/Windows.h"

// --- Item-id lists: items that begin with their size, and a size of 0

struct SHITEMID {
    USHORT cb;
    BYTE abID[1];
};
struct ITEMIDLIST {
    SHITEMID mkid;
};
using LPITEMIDLIST = ITEMIDLIST*;
using LPCITEMIDLIST = const ITEMIDLIST*;

struct IMalloc : IUnknown {
    virtual void* Alloc(SIZE_T size) = 0;
    virtual void* Realloc(void* memory, SIZE_T size) = 0;
    virtual void Free(void* memory) = 0;
    virtual SIZE_T GetSize(void* memory) = 0;
    virtual int DidAlloc(void* memory) = 0;
    virtual void HeapMinimize() = 0;
};
INTERFACE_ID(IMalloc, IUnknown, "00000002-0000-0000-c000-000000000046")
HRESULT SHGetMalloc(IMalloc** allocator);

LPITEMIDLIST ILFindLastID(LPCITEMIDLIST list);
BOOL ILIsEqual(LPCITEMIDLIST first, LPCITEMIDLIST second);

// --- Attributes

constexpr ULONG SFGAO_CANCOPY = 0x00000001;
constexpr ULONG SFGAO_CANMOVE = 0x00000002;
constexpr ULONG SFGAO_CANRENAME = 0x00000010;
constexpr ULONG SFGAO_CANDELETE = 0x00000020;
constexpr ULONG SFGAO_DROPTARGET = 0x00000100;
constexpr ULONG SFGAO_GHOSTED = 0x00008000;
constexpr ULONG SFGAO_LINK = 0x00010000;
constexpr ULONG SFGAO_SHARE = 0x00020000;
constexpr ULONG SFGAO_READONLY = 0x00040000;
constexpr ULONG SFGAO_HIDDEN = 0x00080000;
constexpr ULONG SFGAO_FILESYSANCESTOR = 0x10000000;
constexpr ULONG SFGAO_FOLDER = 0x20000000;
constexpr ULONG SFGAO_FILESYSTEM = 0x40000000;
constexpr ULONG SFGAO_HASSUBFOLDER = 0x80000000;

using SHCONTF = DWORD;
constexpr SHCONTF SHCONTF_FOLDERS = 0x0020;
constexpr SHCONTF SHCONTF_NONFOLDERS = 0x0040;
constexpr SHCONTF SHCONTF_INCLUDEHIDDEN = 0x0080;

// --- Folders

struct IEnumIDList : IUnknown {
    virtual HRESULT Next(ULONG count, LPITEMIDLIST* items, ULONG* fetched) = 0;
    virtual HRESULT Skip(ULONG count) = 0;
    virtual HRESULT Reset() = 0;
    virtual HRESULT Clone(IEnumIDList** copy) = 0;
};
INTERFACE_ID(IEnumIDList, IUnknown, "000214f2-0000-0000-c000-000000000046")

struct IShellFolder : IUnknown {
    virtual HRESULT ParseDisplayName(HWND window, void* context, LPWSTR name, ULONG* eaten, LPITEMIDLIST* item,
                                     ULONG* attributes) = 0;
    virtual HRESULT EnumObjects(HWND window, SHCONTF flags, IEnumIDList** items) = 0;
    virtual HRESULT BindToObject(LPCITEMIDLIST item, void* context, REFIID iid, void** object) = 0;
    // The low word of the result is negative, 0 or positive.
    virtual HRESULT CompareIDs(LPARAM how, LPCITEMIDLIST first, LPCITEMIDLIST second) = 0;
    virtual HRESULT GetAttributesOf(UINT count, LPCITEMIDLIST* items, ULONG* attributes) = 0;
    virtual HRESULT GetUIObjectOf(HWND window, UINT count, LPCITEMIDLIST* items, REFIID iid, UINT* reserved,
                                  void** object) = 0;
};
INTERFACE_ID(IShellFolder, IUnknown, "000214e6-0000-0000-c000-000000000046")

constexpr int CSIDL_DESKTOP = 0x0000;
constexpr int CSIDL_PERSONAL = 0x0005;
constexpr int CSIDL_DRIVES = 0x0011;
constexpr int CSIDL_PROFILE = 0x0028;

HRESULT SHGetDesktopFolder(IShellFolder** folder);
HRESULT SHGetSpecialFolderLocation(HWND window, int which, LPITEMIDLIST* list);
BOOL SHGetPathFromIDListW(LPCITEMIDLIST list, LPWSTR path); // MAX_PATH characters

constexpr int SHGDFIL_DESCRIPTIONID = 3;
struct SHDESCRIPTIONID {
    DWORD dwDescriptionId;
    CLSID clsid; // of the places that aren't plain folders
};
HRESULT SHGetDataFromIDListW(IShellFolder* folder, LPCITEMIDLIST item, int format, void* data, int size);

// --- Names, kinds and icons

constexpr UINT SHGFI_LARGEICON = 0x000000;
constexpr UINT SHGFI_SMALLICON = 0x000001;
constexpr UINT SHGFI_SHELLICONSIZE = 0x000004;
constexpr UINT SHGFI_PIDL = 0x000008;
constexpr UINT SHGFI_ICON = 0x000100;
constexpr UINT SHGFI_DISPLAYNAME = 0x000200;
constexpr UINT SHGFI_TYPENAME = 0x000400;
constexpr UINT SHGFI_ATTRIBUTES = 0x000800;
constexpr UINT SHGFI_SYSICONINDEX = 0x004000;
constexpr UINT SHGFI_LINKOVERLAY = 0x008000;
struct SHFILEINFO {
    HICON hIcon;
    int iIcon;
    DWORD dwAttributes; // SFGAO_
    WCHAR szDisplayName[MAX_PATH];
    WCHAR szTypeName[80];
};
using SHFILEINFOW = SHFILEINFO;
// With SHGFI_SYSICONINDEX the answer is the image list of that size, otherwise not 0 for success.
DWORD_PTR SHGetFileInfoW(LPCWSTR pathOrList, DWORD attributes, SHFILEINFO* info, UINT size, UINT flags);

constexpr int SHIL_LARGE = 0;
constexpr int SHIL_SMALL = 1;
constexpr int SHIL_EXTRALARGE = 2;
constexpr int SHIL_SYSSMALL = 3;
constexpr int SHIL_JUMBO = 4;
HRESULT SHGetImageList(int which, REFIID iid, void** list);

enum SIIGBF { SIIGBF_RESIZETOFIT = 0, SIIGBF_ICONONLY = 4, SIIGBF_THUMBNAILONLY = 8 };
struct IShellItemImageFactory : IUnknown {
    virtual HRESULT GetImage(SIZE size, int flags, HBITMAP* bitmap) = 0; // straight alpha
};
INTERFACE_ID(IShellItemImageFactory, IUnknown, "bcc18b79-ba16-442f-80c4-8a59c30c463b")
HRESULT SHCreateItemFromIDList(LPCITEMIDLIST list, REFIID iid, void** object);

// --- Context menus

constexpr UINT CMF_NORMAL = 0x0000;
constexpr UINT CMF_DEFAULTONLY = 0x0001;
constexpr UINT CMF_EXPLORE = 0x0004;
struct CMINVOKECOMMANDINFO {
    DWORD cbSize;
    DWORD fMask;
    HWND hwnd;
    LPCSTR lpVerb; // a name such as "copy", or the command's number in the menu
    LPCSTR lpParameters;
    LPCSTR lpDirectory;
    int nShow;
    DWORD dwHotKey;
    HANDLE hIcon;
};
struct IContextMenu : IUnknown {
    virtual HRESULT QueryContextMenu(HMENU menu, UINT index, UINT firstId, UINT lastId, UINT flags) = 0;
    virtual HRESULT InvokeCommand(CMINVOKECOMMANDINFO* info) = 0;
};
INTERFACE_ID(IContextMenu, IUnknown, "000214e4-0000-0000-c000-000000000046")
struct IContextMenu2 : IContextMenu {
    virtual HRESULT HandleMenuMsg(UINT message, WPARAM wParam, LPARAM lParam) = 0;
};
INTERFACE_ID(IContextMenu2, IContextMenu, "000214f4-0000-0000-c000-000000000046")

// --- Files

constexpr UINT FO_MOVE = 1;
constexpr UINT FO_COPY = 2;
constexpr UINT FO_DELETE = 3;
constexpr WORD FOF_SILENT = 0x0004;
constexpr WORD FOF_RENAMEONCOLLISION = 0x0008;
constexpr WORD FOF_NOCONFIRMATION = 0x0010;
constexpr WORD FOF_ALLOWUNDO = 0x0040; // to the trash
struct SHFILEOPSTRUCT {
    HWND hwnd;
    UINT wFunc;
    LPCWSTR pFrom; // paths that end in 0, and another 0. Every character stands for itself.
    LPCWSTR pTo;   // a folder
    WORD fFlags;
    BOOL fAnyOperationsAborted;
    void* hNameMappings;
    LPCWSTR lpszProgressTitle;
};
int SHFileOperationW(SHFILEOPSTRUCT* operation); // 0: done

// Opens a document, folder or link (http, https, ftp, mailto) with the desktop's program for it. A file is never run:
// that is StartProgram's. The answer is above 32 when it went well.
HINSTANCE ShellExecuteW(HWND window, LPCWSTR verb, LPCWSTR file, LPCWSTR parameters, LPCWSTR folder, int show);
constexpr ULONG SEE_MASK_NOCLOSEPROCESS = 0x40;
struct SHELLEXECUTEINFO {
    DWORD cbSize;
    ULONG fMask;
    HWND hwnd;
    LPCWSTR lpVerb;
    LPCWSTR lpFile;
    LPCWSTR lpParameters;
    LPCWSTR lpDirectory;
    int nShow;
    HINSTANCE hInstApp; // the answer of ShellExecuteW
    void* lpIDList;
    LPCWSTR lpClass;
    HKEY hkeyClass;
    DWORD dwHotKey;
    HANDLE hIcon;
    HANDLE hProcess; // null: the desktop's program is no child of this one
};
using SHELLEXECUTEINFOW = SHELLEXECUTEINFO;
BOOL ShellExecuteExW(SHELLEXECUTEINFO* info);
// Where a program of that name is; the length of its path, 0 when there is none.
DWORD SearchPathW(LPCWSTR path, LPCWSTR file, LPCWSTR extension, DWORD length, LPWSTR result, LPWSTR* fileName);

// --- Bars at the edges of the screen, which maximized windows leave free

constexpr DWORD ABM_NEW = 0;
constexpr DWORD ABM_REMOVE = 1;
constexpr DWORD ABM_QUERYPOS = 2; // moves the rectangle behind the panels that are there
constexpr DWORD ABM_SETPOS = 3;   // and reserves it
constexpr DWORD ABM_GETSTATE = 4;
constexpr DWORD ABM_ACTIVATE = 6;
constexpr DWORD ABM_GETAUTOHIDEBAR = 7;
constexpr DWORD ABM_SETAUTOHIDEBAR = 8; // one for each edge
constexpr DWORD ABM_WINDOWPOSCHANGED = 9;
constexpr WPARAM ABN_STATECHANGE = 0;
constexpr WPARAM ABN_POSCHANGED = 1;
constexpr WPARAM ABN_FULLSCREENAPP = 2;
constexpr WPARAM ABN_WINDOWARRANGE = 3;
constexpr UINT_PTR ABS_AUTOHIDE = 1;
constexpr UINT_PTR ABS_ALWAYSONTOP = 2;
constexpr UINT ABE_LEFT = 0;
constexpr UINT ABE_TOP = 1;
constexpr UINT ABE_RIGHT = 2;
constexpr UINT ABE_BOTTOM = 3;
struct APPBARDATA {
    DWORD cbSize;
    HWND hWnd;
    UINT uCallbackMessage;
    UINT uEdge;
    RECT rc;
    LPARAM lParam;
};
UINT_PTR SHAppBarMessage(DWORD message, APPBARDATA* data);

// --- Changes

constexpr LONG SHCNE_RENAMEITEM = 0x00000001;
constexpr LONG SHCNE_CREATE = 0x00000002;
constexpr LONG SHCNE_DELETE = 0x00000004;
constexpr LONG SHCNE_MKDIR = 0x00000008;
constexpr LONG SHCNE_RMDIR = 0x00000010;
constexpr LONG SHCNE_MEDIAINSERTED = 0x00000020;
constexpr LONG SHCNE_MEDIAREMOVED = 0x00000040;
constexpr LONG SHCNE_DRIVEREMOVED = 0x00000080;
constexpr LONG SHCNE_DRIVEADD = 0x00000100;
constexpr LONG SHCNE_UPDATEDIR = 0x00001000;
constexpr LONG SHCNE_UPDATEITEM = 0x00002000;
constexpr LONG SHCNE_RENAMEFOLDER = 0x00020000;
constexpr int SHCNRF_InterruptLevel = 0x0001;
constexpr int SHCNRF_ShellLevel = 0x0002;
constexpr int SHCNRF_NewDelivery = 0x8000;
struct SHChangeNotifyEntry {
    LPCITEMIDLIST pidl;
    BOOL fRecursive;
};
// The message comes with a notification in wParam and lParam, which the lock opens. What happens within a moment comes
// as one event.
ULONG SHChangeNotifyRegister(HWND window, int sources, LONG events, UINT message, int count,
                             const SHChangeNotifyEntry* entries);
BOOL SHChangeNotifyDeregister(ULONG id);
HANDLE SHChangeNotification_Lock(HANDLE notification, DWORD process, LPITEMIDLIST** lists, LONG* event);
BOOL SHChangeNotification_Unlock(HANDLE lock);

namespace platform
{

// Runs a program with arguments that are parted as a command line parts them: by blanks, unless they stand in quotes.
bool StartProgram(LPCWSTR program, LPCWSTR arguments, LPCWSTR folder);
struct FileStatus {
    std::uint64_t size = 0;
    std::time_t modified = 0;
    bool isFolder = false;
};
bool GetFileStatus(std::u16string_view path, FileStatus& status); // of what a link leads to
// What a link leads to: the file behind a symbolic link, or the one that a ".desktop" link names. Empty: it is none.
std::u16string TargetOfLink(std::u16string_view path);

}

// --- Dialogs that choose a folder: what they show, and what they and their callback tell each other

constexpr UINT BIF_RETURNONLYFSDIRS = 0x0001;
constexpr UINT BIF_EDITBOX = 0x0010;
constexpr UINT BIF_VALIDATE = 0x0020;
constexpr UINT BIF_NEWDIALOGSTYLE = 0x0040;
constexpr UINT BIF_BROWSEINCLUDEFILES = 0x4000;
constexpr UINT BFFM_INITIALIZED = 1;
constexpr UINT BFFM_SELCHANGED = 2;
constexpr UINT BFFM_VALIDATEFAILED = 4; // not 0 keeps the dialog open
constexpr UINT BFFM_ENABLEOK = 0x0465;
constexpr UINT BFFM_SETSELECTIONW = 0x0467; // wParam: lParam is a path
constexpr UINT BFFM_SETSTATUSTEXTW = 0x0468;
constexpr UINT BFFM_SETOKTEXT = 0x0469;
constexpr UINT BFFM_SETEXPANDED = 0x046A;
using BFFCALLBACK = int(CALLBACK*)(HWND window, UINT message, LPARAM lParam, LPARAM data);
