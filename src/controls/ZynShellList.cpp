/*
 * Shows one shell folder as a list and keeps the related tree, the breadcrumb and the parent
 * window in step with it. Ways into a folder end in DisplayFolder, which binds the folder, empties
 * the list, fills it from the shell's enumeration and then tells the others. A row owns a
 * CZynShellItemInfo through its item data; icon, attributes and further columns are added when the
 * row is prepared. Commands and shell events change single rows or fill the list again. Many of
 * these steps send messages whose handlers may destroy the list, so window guards are asked before
 * members are used again.
 */
#include "controls/ZynShellList.h"

#include <algorithm>
#include <set>
#include <utility>
#include <vector>

#include "controls/ZynShellView.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynWindowGuard.h"
#include "resources/controls/Ids.h"

const UINT ZYNM_CHANGE_CURRENT_FOLDER = RegisterWindowMessageW(u"ZYNM_CHANGE_CURRENT_FOLDER");
extern const UINT ZYNM_PREPARE_THUMBNAIL; // ZynShellListThumbnails.cpp

IMPLEMENT_DYNAMIC(CZynShellList, CZynListCtrl)

BEGIN_MESSAGE_MAP(CZynShellList, CZynListCtrl)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_CONTEXTMENU()
ON_WM_KEYDOWN()
ON_NOTIFY_REFLECT(LVN_DELETEITEM, &CZynShellList::OnDeleteItem)
ON_NOTIFY_REFLECT(NM_DBLCLK, &CZynShellList::OnDoubleClick)
ON_NOTIFY_REFLECT(NM_RETURN, &CZynShellList::OnReturn)
ON_NOTIFY_REFLECT_EX(LVN_BEGINLABELEDIT, &CZynShellList::OnBeginLabelEdit)
ON_NOTIFY_REFLECT(LVN_ENDLABELEDIT, &CZynShellList::OnEndLabelEdit)
ON_REGISTERED_MESSAGE(ZYNM_ON_SHELL_NOTIFY, &CZynShellList::OnShellNotify)
ON_REGISTERED_MESSAGE(ZYNM_PREPARE_THUMBNAIL, &CZynShellList::OnPrepareThumbnail)
ON_MESSAGE(WM_STYLECHANGED, &CZynShellList::OnShellStyleChanged)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynShellList::OnDpiChangedAfterParent)
END_MESSAGE_MAP()

namespace
{

// The numbers given to the commands of a context menu. They start at 1 because TrackPopupMenu
// returns 0 when nothing was chosen.
constexpr UINT FirstCommand = 1, LastCommand = 0x7FFF;

// The menu that is open, of whichever list: it gets the messages about its items.
IContextMenu2* openMenu = nullptr;

CString NameOf(LPCITEMIDLIST pidl)
{
    return GetShellServices() ? GetShellServices()->GetItemName(pidl) : CString();
}

CString PathOf(LPCITEMIDLIST pidl)
{
    return GetShellServices() ? GetShellServices()->GetItemPath(pidl) : CString();
}

// A name that is being typed is taken before the items go: a button on a toolbar, for one, leaves the focus there.
// FALSE: the list went with it.
BOOL EndLabelEdit(CZynShellList& list)
{
    const CZynWindowGuard guard(&list);
    // Moving the focus to the list takes it from the edit control, which ends the edit and sends
    // LVN_ENDLABELEDIT. The handler renames the file and tells partners, so the list may be gone
    // afterwards; hence the guard.
    if (AfxGetSafeHwnd(&list) && list.GetEditControl())
        list.SetFocus();
    return !guard.IsGone();
}

// Who comes from a folder further down goes on at its place.
void FocusWayFrom(CZynShellList& list, const CZynItemPtr& pidl)
{
    const CZynShellServices& services = *GetShellServices();
    CZynItemPtr item(services.CopyItem(pidl.get()));
    // Climbs until the parent of item is the folder now shown, so item is the row to focus. Coming
    // from a/b/c to a, it begins with c, whose parent is b, moves to b, whose parent is a, and
    // stops there. If the new folder isn't above the old one, GetParentItem goes below 0 at the
    // top and the focus is left alone.
    while (item) {
        LPITEMIDLIST above = nullptr;
        if (services.GetParentItem(item.get(), &above) < 0)
            return;
        CZynItemPtr parent(above);
        if (GetShellServices()->IsEqual(parent.get(), list.GetCurrentItemIdList()))
            break;
        item = std::move(parent);
    }
    const int index = list.FindItemByPidl(item.get());
    if (index >= 0 && list.SetItemState(index, LVIS_FOCUSED, LVIS_FOCUSED) && AfxGetSafeHwnd(&list))
        list.EnsureVisible(index, FALSE);
}

// The folder itself, or the nearest one above it that is still there.
CString RemainingFolder(const CString& path)
{
    std::u16string folder = LPCTSTR(path);
    platform::FileStatus status;
    // With a/b/c and a/b both gone this goes from a/b/c to a/b and then to a. The test of the
    // length ends the search at a root of one character and at an empty path, where there is
    // nothing further up to try.
    while (folder.size() > 1 && !platform::GetFileStatus(folder, status))
        folder = platform::paths::FolderOf(folder);
    return folder.c_str();
}

}

CZynShellList::CZynShellList() : m_Notifier(*this) {}

CZynShellList::~CZynShellList()
{
    // In the destructor of the base class this object would no longer be a CZynShellList, and
    // OnDestroy of this class wouldn't be reached.
    DestroyWindow(); // while it can still take leave of its partners
}

// --- Set-up

int CZynShellList::OnCreate(LPCREATESTRUCT createStruct)
{
    // Without shell services InitShellList fails, and the -1 makes the creation of the window fail
    // with it.
    return CZynListCtrl::OnCreate(createStruct) != -1 && InitShellList() ? 0 : -1;
}

void CZynShellList::PreSubclassWindow()
{
    CZynListCtrl::PreSubclassWindow();
    // MFC sets m_pWndInit while it creates a window itself, and then OnCreate does the set-up. It
    // is null when an existing control is subclassed, for instance one from a dialog template,
    // whose WM_CREATE has long passed. Without the test a created list would get its columns
    // twice.
    if (!AfxGetThreadState()->m_pWndInit)
        InitShellList();
}

BOOL CZynShellList::InitShellList()
{
    CZynShellServices* services = GetShellServices();
    if (!services)
        return FALSE;
    // The image lists come from outside and are used by others too. Without this style the control
    // would destroy them together with its window.
    ModifyStyle(0, LVS_SHAREIMAGELISTS);
    SetImageLists();
    InitColumns();
    if (!m_pCurrentFolder) {
        // A record without a parent folder means the desktop; BindFolder goes by that. Only the
        // absolute item list is needed then.
        CZynShellItemInfo info;
        LPITEMIDLIST pidl = nullptr;
        ::SHGetSpecialFolderLocation(m_hWnd, CSIDL_DESKTOP, &pidl);
        info.m_pidlAbsolute.reset(pidl);
        DisplayFolder(&info);
    }
    return TRUE;
}

void CZynShellList::SetImageLists()
{
    for (int list : {LVSIL_NORMAL, LVSIL_SMALL}) {
        HIMAGELIST images = SystemInfo().GetShellImageList(this, list == LVSIL_NORMAL);
        SendMessage(LVM_SETIMAGELIST, WPARAM(list), LPARAM(images));
        int cx = 0, cy = 0;
        // Thumbnails take the size of the large icons. OnDpiChangedAfterParent compares this size
        // before and after the call to see whether the thumbnails still fit.
        if (list == LVSIL_NORMAL && ::ImageList_GetIconSize(images, &cx, &cy))
            m_sizeThumbnail = CSize(cx, cy);
    }
}

LRESULT CZynShellList::OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = OnThemeOrDpiChanged(wParam, lParam);
    const CSize size = m_sizeThumbnail;
    SetImageLists();
    if (m_sizeThumbnail != size)
        ClearThumbnails(); // they come again when they are painted
    return result;
}

void CZynShellList::InitColumns()
{
    CZynResourceScope resources;
    constexpr struct {
        UINT text;
        int width, format;
    } columns[] = {{IDS_SHELL_NAME, 200, LVCFMT_LEFT},
                   {IDS_SHELL_SIZE, 75, LVCFMT_RIGHT},
                   {IDS_SHELL_TYPE, 100, LVCFMT_LEFT},
                   {IDS_SHELL_MODIFIED, 150, LVCFMT_LEFT}};
    // The place in the table becomes both the position and the subitem of the column. Its order
    // therefore has to agree with the Column constants by which OnGetItemText and OnCompareItems
    // choose what to do.
    for (int i = 0; i < int(std::size(columns)); i++) {
        InsertColumn(i, LoadTranslatedText(columns[i].text), columns[i].format,
                     CZynCommonTools::ScaleByDpi(columns[i].width, this), i);
    }
    InitHeader();
}

void CZynShellList::OnDestroy()
{
    // The order matters: the notifier is silenced before the rows go, so that no shell event meets
    // a half-empty list, and the rows go while the window can still send LVN_DELETEITEM, which
    // frees their records.
    ClearThumbnails();
    m_Notifier.Unregister();
    DeleteAllItems();
    // Both handles are set to null before the first partner is called, so whatever a partner sets
    // off in return finds no partners here.
    for (HWND hwnd : {std::exchange(m_hwndRelatedTree, nullptr), std::exchange(m_hwndRelatedBreadcrumb, nullptr)}) {
        if (CZynShellListPartner* partner = GetPartner(hwnd))
            partner->OnListDestroyed();
    }
    ReleaseCurrentFolder();
    CZynListCtrl::OnDestroy();
}

CZynShellListPartner* CZynShellList::GetPartner(HWND hwnd) const
{
    // FromHandlePermanent makes no temporary object, so a handle without a lasting CWnd gives
    // null, and so does a window of another class. The cast has to be a dynamic one because the
    // partner interface isn't derived from CWnd.
    return hwnd ? dynamic_cast<CZynShellListPartner*>(CWnd::FromHandlePermanent(hwnd)) : nullptr;
}

// --- Folders

void CZynShellList::ReleaseCurrentFolder()
{
    m_pCurrentFolder = nullptr;
    m_pidlCurrent.reset();
}

HRESULT CZynShellList::BindFolder(const CZynShellItemInfo& info)
{
    CComPtr<IShellFolder> folder;
    HRESULT hr = S_OK;
    if (!info.m_pParentFolder)
        folder = GetDesktopFolder();
    else
        hr = info.m_pParentFolder->BindToObject(info.m_pidlRelative.get(), nullptr, IID_IShellFolder,
                                                reinterpret_cast<void**>(&folder));
    // The record may belong to an item that is about to go.
    CZynItemPtr pidl(GetShellServices()->CopyItem(info.m_pidlAbsolute.get()));
    BOOL isDesktop = !info.m_pParentFolder;
    // The old folder is let go even if the new one couldn't be bound. After an error
    // m_pCurrentFolder is null, by which DisplayFolder knows that the old rows have to go as well.
    ReleaseCurrentFolder();
    if (FAILED(hr))
        return hr;
    m_pCurrentFolder = folder;
    m_pidlCurrent = std::move(pidl);
    m_bIsDesktop = isDesktop;
    // The folder to watch is another one now, so a wish for news that was expressed earlier is
    // registered again.
    if (m_bWantsNotifications)
        m_Notifier.Register(m_hWnd, GetNotificationEvents(), FALSE);
    return S_OK;
}

HRESULT CZynShellList::DisplayFolder(const CZynShellItemInfo* info)
{
    // With a record the list moves to that folder; with null it reads the current one again, which
    // is what Refresh needs. In the second case neither the focus is moved to the way back nor are
    // partners and parent told, as the folder is the same.
    CZynShellServices* services = GetShellServices();
    if (!services)
        return E_FAIL;
    const CZynWindowGuard guard(this); // its owner hears of each item that goes or comes
    HRESULT hr = S_OK;
    CZynItemPtr before;
    if (info) {
        if (m_bSkipSameFolder && m_pidlCurrent && services->IsEqual(info->m_pidlAbsolute.get(), m_pidlCurrent.get()))
            return S_OK;
        // Kept so that FocusWayFrom can find the row that leads back to the old folder, since
        // BindFolder replaces m_pidlCurrent.
        before.reset(services->CopyItem(m_pidlCurrent.get()));
        hr = BindFolder(*info);
    }
    if (SUCCEEDED(hr) || !m_pCurrentFolder) {
        // The record may be that of a row, which is freed here. From now on info may be compared
        // with null but not read; what is needed of it was copied in BindFolder.
        DeleteAllItems();
        if (guard.IsGone())
            return hr;
        ClearThumbnails();
    }
    const HRESULT hrRead = m_pCurrentFolder ? FillList() : S_OK;
    if (before && SUCCEEDED(hr) && !guard.IsGone())
        FocusWayFrom(*this, before);
    if (info && SUCCEEDED(hr) && !guard.IsGone())
        TellNewFolder();
    return FAILED(hr) ? hr : hrRead; // a folder that may not be read is shown, too, without its items
}

HRESULT CZynShellList::FillList()
{
    CWaitCursor wait;
    BOOL visible = IsWindowVisible();
    // Drawing is switched off only for a visible list: WM_SETREDRAW with TRUE marks a window as
    // visible, so a hidden one would show up at the end.
    if (visible)
        SetRedraw(FALSE);
    const CZynWindowGuard guard(this);
    const HRESULT hr = EnumObjects(m_pCurrentFolder, m_pidlCurrent.get());
    if (guard.IsGone())
        return hr;
    // The sort column is below 0 as long as there is none; the first column is taken then. Other
    // views are sorted by name, and only if m_bSortAfterFill asks for it.
    if (GetViewMode() == VIEW_REPORT)
        Sort(std::max(GetSortColumn(), 0), IsSortAscending());
    else if (m_bSortAfterFill)
        Sort(ColumnName);
    if (visible) {
        SetRedraw(TRUE);
        RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
    }
    return hr;
}

void CZynShellList::TellNewFolder()
{
    // The handle is kept in a local variable because the object itself may be deleted by those who
    // are told. After each of them it is tested before a member is used again.
    HWND hwnd = m_hWnd;
    // While m_bIsSynchronising is set the tree is left out, but the breadcrumb, the parent and the
    // view still hear of the folder.
    if (CZynShellListPartner* tree = m_bIsSynchronising ? nullptr : GetPartner(m_hwndRelatedTree))
        tree->OnListFolderChanged(m_pidlCurrent.get(), m_bExpandInTree);
    if (CZynShellListPartner* breadcrumb = ::IsWindow(hwnd) ? GetPartner(m_hwndRelatedBreadcrumb) : nullptr)
        breadcrumb->OnListFolderChanged(m_pidlCurrent.get(), FALSE);
    if (!::IsWindow(hwnd))
        return;
    CWnd* parent = GetParent();
    if (!AfxGetSafeHwnd(parent))
        return;
    parent->SendMessage(ZYNM_CHANGE_CURRENT_FOLDER);
    if (!::IsWindow(hwnd))
        return;
    if (auto* view = DYNAMIC_DOWNCAST(CZynShellView, GetParent())) {
        // Some shell folders have no path in the file system; the view gets their display name
        // instead.
        if (!GetCurrentFolderPath(view->m_strFolder))
            GetCurrentFolderDisplayName(view->m_strFolder);
        view->OnCurrentFolderChanged(view->m_strFolder);
    }
}

HRESULT CZynShellList::DisplayFolder(LPCTSTR path)
{
    CZynShellServices* services = GetShellServices();
    if (!services || !EndLabelEdit(*this))
        return E_FAIL;
    LPITEMIDLIST pidl = nullptr;
    HRESULT hr = services->ItemFromPath(path, &pidl);
    // Success without an item becomes E_INVALIDARG, or the caller would believe that the folder
    // was shown.
    if (FAILED(hr) || !pidl)
        return FAILED(hr) ? hr : E_INVALIDARG;
    CZynShellItemInfo info;
    // The item list made from a path starts at the desktop. So the desktop serves as the parent
    // folder, and the relative list is the same as the absolute one, however deep the folder lies.
    info.m_pParentFolder = GetDesktopFolder();
    info.m_pidlAbsolute.reset(pidl);
    info.m_pidlRelative.reset(services->CopyItem(pidl));
    return DisplayFolder(&info);
}

HRESULT CZynShellList::DisplayParentFolder()
{
    CZynShellServices* services = GetShellServices();
    if (!services || !EndLabelEdit(*this) || !m_pidlCurrent)
        return E_FAIL;
    LPITEMIDLIST pidl = nullptr;
    // The result tells three cases apart. Below 0 there is nothing above, as on the desktop
    // itself. With 0 the parent is the desktop, and the record stays without a parent folder, as
    // BindFolder expects. Above 0 the parent is an ordinary folder, reached from the desktop by
    // its full item list.
    int left = services->GetParentItem(m_pidlCurrent.get(), &pidl);
    if (left < 0)
        return E_FAIL;
    CZynShellItemInfo info;
    info.m_pidlAbsolute.reset(pidl);
    if (left > 0) {
        info.m_pParentFolder = GetDesktopFolder();
        info.m_pidlRelative.reset(services->CopyItem(pidl));
    }
    return DisplayFolder(&info);
}

HRESULT CZynShellList::SyncWithItem(const CZynShellItemInfo& info)
{
    // The paths are compared first, so that a partner which reports the folder already shown
    // doesn't cause it to be read again. If the current folder has no path the comparison is
    // skipped and the folder is displayed.
    CString path = info.m_strPath.IsEmpty() ? PathOf(info.m_pidlAbsolute.get()) : info.m_strPath, current;
    if (GetCurrentFolderPath(current) && CZynShellServices::IsSamePath(current, path))
        return S_OK;
    return info.m_strPath.IsEmpty() ? DisplayFolder(&info) : DisplayFolder(LPCTSTR(info.m_strPath));
}

void CZynShellList::Refresh()
{
    if (!EndLabelEdit(*this))
        return;
    CString path;
    if (GetCurrentFolderPath(path)) {
        // If the folder itself is gone the list moves to the nearest one left. This goes through
        // the path and not through a null record, so that partners and parent hear of the new
        // place.
        const CString remaining = RemainingFolder(path);
        if (!remaining.IsEmpty() && remaining != path) { // somebody deleted it
            DisplayFolder(LPCTSTR(remaining));
            return;
        }
    }
    // The items are found again by their names.
    std::set<std::u16string> selected;
    std::u16string focused;
    // The focus is remembered by position as well as by name, for the case that its file is gone.
    // With five rows and the focus on index 4, four rows remain after a deletion, and min(4, 3)
    // puts the focus on index 3.
    const int focusedIndex = GetNextItem(-1, LVNI_FOCUSED);
    const CZynWindowGuard guard(this);
    for (int i = 0; guard.IsAlive() && i < GetItemCount(); i++) {
        UINT state = GetItemState(i, LVIS_SELECTED | LVIS_FOCUSED);
        if (state & LVIS_FOCUSED)
            focused = LPCTSTR(GetItemText(i, 0));
        // The focused row needn't be selected, so its name is taken before this test.
        if (!(state & LVIS_SELECTED))
            continue;
        selected.insert(LPCTSTR(GetItemText(i, 0)));
        platform::FileStatus status;
        if (GetItemPath(i, path) && !platform::GetFileStatus(LPCTSTR(path), status))
            SetItemState(i, 0, LVIS_SELECTED); // for a preview, which isn't told of items that go
    }
    if (!guard.IsAlive())
        return;
    int top = GetTopIndex();
    // The cast chooses the overload for records; a bare null would fit the one for paths just as
    // well.
    DisplayFolder(static_cast<const CZynShellItemInfo*>(nullptr));
    for (int i = 0; guard.IsAlive() && i < GetItemCount() && (!selected.empty() || !focused.empty()); i++) {
        std::u16string name = LPCTSTR(GetItemText(i, 0));
        UINT state = (selected.contains(name) ? LVIS_SELECTED : 0) | (name == focused ? LVIS_FOCUSED : 0);
        if (state)
            SetItemState(i, state, state);
    }
    // Who has deleted a file goes on with the next one.
    if (guard.IsAlive() && focusedIndex >= 0 && GetNextItem(-1, LVNI_FOCUSED) < 0)
        SetItemState(std::min(focusedIndex, GetItemCount() - 1), LVIS_FOCUSED, LVIS_FOCUSED);
    if (guard.IsAlive() && top > 0 && top < GetItemCount()) {
        // Going to the end first and then back brings the row to the upper edge. With 100 rows, 10
        // of them in sight and top at 40, the first call shows 90 to 99 and the second scrolls up
        // until 40 is the first. Alone, the second call would stop as soon as 40 came in at the
        // lower edge.
        EnsureVisible(GetItemCount() - 1, FALSE);
        EnsureVisible(top, FALSE);
    }
}

BOOL CZynShellList::GetCurrentFolderPath(CString& path) const
{
    // The text is empty, and the result FALSE, for a folder without a path. Renaming, creating and
    // pasting use this as their test that there is a real directory to work in.
    path = PathOf(m_pidlCurrent.get());
    return !path.IsEmpty();
}

BOOL CZynShellList::GetCurrentFolderDisplayName(CString& name) const
{
    name = NameOf(m_pidlCurrent.get());
    return !name.IsEmpty();
}

void CZynShellList::SetEnumFlags(SHCONTF flags)
{
    if (m_nEnumFlags == flags)
        return;
    // Before there is a window the flags merely wait for the first filling.
    m_nEnumFlags = flags;
    if (m_hWnd)
        Refresh();
}

// --- Items

HRESULT CZynShellList::EnumObjects(IShellFolder* psf, LPCITEMIDLIST pidlFolder)
{
    CComPtr<IEnumIDList> items;
    // With an owner window the shell may ask the user something, such as a password; with null it
    // has to do without.
    HRESULT hr = psf->EnumObjects(m_bOwnerForEnum ? m_hWnd : nullptr, m_nEnumFlags, &items);
    // The shell may answer with S_FALSE and no enumerator if there is nothing to list. That isn't
    // an error, so the enumerator is tested separately.
    if (FAILED(hr) || !items)
        return hr;
    const CZynWindowGuard guard(this);
    // The arguments can be the members of the list itself. A handler that is called during AddItem
    // may show another folder and so release them; the reference and the copy keep them alive for
    // this loop.
    const CComPtr<IShellFolder> folder(psf);
    const CZynItemPtr folderItem(GetShellServices()->CopyItem(pidlFolder));
    LPITEMIDLIST pidl = nullptr;
    for (int count = 0; !guard.IsGone() && count < m_nMaxItems && items->Next(1, &pidl, nullptr) == S_OK; count++) {
        CZynItemPtr item(pidl);
        AddItem(psf, folderItem.get(), pidl);
    }
    return S_OK;
}

int CZynShellList::AddItem(IShellFolder* psf, LPCITEMIDLIST pidlFolder, LPCITEMIDLIST pidlRelative)
{
    CZynShellServices* services = GetShellServices();
    auto info = std::make_unique<CZynShellItemInfo>();
    info->m_pParentFolder = psf;
    info->m_pidlRelative.reset(services->CopyItem(pidlRelative));
    info->m_pidlAbsolute.reset(services->ConcatenateItem(pidlFolder, pidlRelative));
    if (!IncludeItem(info.get()))
        return -1;
    CString name = NameOf(info->m_pidlAbsolute.get());
    LVITEM item{};
    item.mask = LVIF_TEXT | LVIF_IMAGE | LVIF_PARAM;
    item.pszText = const_cast<LPTSTR>(LPCTSTR(name));
    // Only the name is set now. The icon is left open and put in by OnPrepareItem together with
    // the other details, so a large folder isn't held up by asking the shell about each file.
    item.iImage = I_IMAGECALLBACK;
    if (!m_hWnd)
        return -1;
    item.lParam = LPARAM(info.release()); // until LVN_DELETEITEM, which may come before InsertItem returns
    return InsertItem(&item);
}

void CZynShellList::OnDeleteItem(NMHDR* nmhdr, LRESULT* result)
{
    *result = 0;
    int item = reinterpret_cast<NMLISTVIEW*>(nmhdr)->iItem;
    // Thumbnails are filed by the index of their row. When a row comes or goes, those behind it
    // get another index, which is why CreateNewFolder and OnShellChange clear the whole map.
    if (auto found = m_Thumbnails.find(item); found != m_Thumbnails.end()) {
        if (found->second.m_hBitmap)
            ::DeleteObject(found->second.m_hBitmap);
        m_Thumbnails.erase(found);
    }
    // Takes the record back from the row; it is freed at the end of this method. The item data is
    // set to 0 before that, so that a later lookup finds nothing instead of a dead pointer.
    std::unique_ptr<CZynShellItemInfo> info(GetItemInfo(item));
    if (info)
        SetItemData(item, 0);
}

// Also after a change of the name: the old lists go.
void CZynShellList::SetItemIds(CZynShellItemInfo& info, LPCITEMIDLIST pidl)
{
    // pidl must not be the record's own list: this reset frees the old one, and the next line
    // still reads pidl.
    info.m_pidlAbsolute.reset(GetShellServices()->CopyItem(pidl));
    info.m_pidlRelative.reset(GetShellServices()->CopyItem(pidl, TRUE));
    // Type and status are read when needed and then kept. Empty and -1 mean that they haven't been
    // read; after a rename both may differ, for instance because of another ending.
    info.m_strTypeName.Empty();
    info.m_nStatus = -1;
}

ULONG CZynShellList::GetItemAttributes(LPCITEMIDLIST pidl, IShellFolder* psf)
{
    // GetAttributesOf takes the flags that are asked for and returns those of them that the item
    // has. It expects the item relative to its folder, hence the last part of the list. Without a
    // folder, or on failure, the result is 0 and the row is drawn plainly.
    ULONG attributes = SFGAO_FOLDER | SFGAO_LINK | SFGAO_SHARE | SFGAO_GHOSTED;
    LPCITEMIDLIST pidlLast = ::ILFindLastID(pidl);
    return psf && SUCCEEDED(psf->GetAttributesOf(1, &pidlLast, &attributes)) ? attributes : 0;
}

void CZynShellList::OnPrepareItem(int itemIndex)
{
    CZynShellItemInfo* info = itemIndex >= 0 && itemIndex < GetItemCount() ? GetItemInfo(itemIndex) : nullptr;
    if (!info || info->m_bHasDetails || !info->m_pidlAbsolute)
        return;
    info->m_bHasDetails = TRUE; // what follows may paint
    info->m_ulAttributes = GetItemAttributes(info->m_pidlAbsolute.get(), info->m_pParentFolder);
    LVITEM item{};
    item.mask = LVIF_IMAGE | LVIF_STATE;
    item.iItem = itemIndex;
    item.iImage = OnGetItemIcon(itemIndex, info);
    // The number of the overlay is moved to bits 8 to 11 of the state: 2 for a link becomes 0x200.
    // LVIS_OVERLAYMASK has to be in the mask, or the control ignores these bits.
    UINT overlay = (info->m_ulAttributes & SFGAO_SHARE ? 1 : 0) | (info->m_ulAttributes & SFGAO_LINK ? 2 : 0);
    if (overlay) {
        item.stateMask |= LVIS_OVERLAYMASK;
        item.state |= INDEXTOOVERLAYMASK(overlay);
    }
    if (info->m_ulAttributes & SFGAO_GHOSTED) {
        item.stateMask |= LVIS_CUT;
        item.state |= LVIS_CUT;
    }
    const CZynWindowGuard guard(this);
    SetItem(&item);
    if (guard.IsAlive())
        SetItemSubTexts(itemIndex, FALSE);
}

BOOL CZynShellList::SetItemSubTexts(int item, BOOL fromFirst, BOOL onlyEmpty)
{
    const CZynWindowGuard guard(this); // its owner hears of each text
    // Outside the report view only the name counts as a column. With fromFirst FALSE the loop then
    // does nothing, and OnShellStyleChanged fills in the rest when the view becomes a report.
    int columns = GetViewMode() == VIEW_REPORT ? GetHeaderWithInit().GetItemCount() : 1;
    for (int i = fromFirst ? 0 : 1; guard.IsAlive() && i < columns; i++) {
        // The record is fetched again for each column, because the message about the previous text
        // may have led to the row being deleted.
        CZynShellItemInfo* info = GetItemInfo(item);
        if (!info)
            break;
        if (onlyEmpty && !GetItemText(item, i).IsEmpty())
            return FALSE;
        SetItemText(item, i, OnGetItemText(item, i, info));
    }
    return TRUE;
}

int CZynShellList::OnGetItemIcon(int, CZynShellItemInfo* itemInfo)
{
    SHFILEINFO info{};
    if (!::SHGetFileInfoW(LPCWSTR(itemInfo->m_pidlAbsolute.get()), 0, &info, sizeof info,
                          SHGFI_PIDL | SHGFI_SYSICONINDEX | SHGFI_SMALLICON | SHGFI_LINKOVERLAY))
        return I_IMAGENONE;
    auto images = HIMAGELIST(SendMessage(LVM_GETIMAGELIST, LVSIL_SMALL));
    // Indexes start at 0: with 300 images 299 is the last good one, and 300 already gives a row
    // without an icon.
    if (SystemInfo().m_bValidateIconIndexes && info.iIcon >= ::ImageList_GetImageCount(images))
        return I_IMAGENONE;
    return info.iIcon;
}

BOOL CZynShellList::ReadStatus(CZynShellItemInfo& info)
{
    // There are three states: below 0 not yet read, 0 read without success, 1 read. A failure is
    // kept, too, so that sorting doesn't go back to the file system at each comparison.
    if (info.m_nStatus < 0) {
        CString path = PathOf(info.m_pidlAbsolute.get());
        info.m_nStatus = !path.IsEmpty() && platform::GetFileStatus(LPCTSTR(path), info.m_Status);
    }
    return info.m_nStatus;
}

const CString& CZynShellList::ReadTypeName(CZynShellItemInfo& info)
{
    SHFILEINFO file{};
    if (info.m_strTypeName.IsEmpty() &&
        ::SHGetFileInfoW(LPCWSTR(info.m_pidlAbsolute.get()), 0, &file, sizeof file, SHGFI_PIDL | SHGFI_TYPENAME))
        info.m_strTypeName = file.szTypeName;
    return info.m_strTypeName;
}

CString CZynShellList::OnGetItemText(int, int column, CZynShellItemInfo* info)
{
    CString text;
    switch (column) {
    case ColumnName: return NameOf(info->m_pidlAbsolute.get());
    case ColumnType: return ReadTypeName(*info);
    case ColumnSize:
        if (ReadStatus(*info) && !info->m_Status.isFolder)
            OnFormatFileSize(info->m_Status.size, text);
        break;
    case ColumnModified:
        if (ReadStatus(*info))
            OnFormatFileDate(info->m_Status.modified, text);
        break;
    }
    return text;
}

void CZynShellList::OnFormatFileSize(ULONGLONG size, CString& str)
{
    // A text that is set here is taken as it is, without the unit added below.
    OnPreFormatFileSize(size, str);
    if (!str.IsEmpty())
        return;
    constexpr DWORD UserLocale = 0x400;
    // Whole kilobytes plus one, so that a small file isn't shown as 0: 500 bytes give 0 + 1 = 1,
    // and 3000 bytes give 2 + 1 = 3. Only an empty file shows 0.
    std::string number = size ? std::to_string((size >> 10) + 1) : "0";
    CString numberText(std::u16string(number.begin(), number.end()).c_str());
    TCHAR text[64]{}, decimal[8]{};
    if (::GetNumberFormatW(UserLocale, LOCALE_NOUSEROVERRIDE, numberText, nullptr, text, 64) &&
        ::GetLocaleInfoW(UserLocale, LOCALE_SDECIMAL, decimal, 8)) {
        // The number format of the locale may add decimals. With US settings 1234 becomes
        // 1,234.00, and cutting at the last decimal sign leaves 1,234. If there is no such sign
        // rfind returns npos and the text stays whole.
        std::u16string whole = text;
        str = whole.substr(0, whole.rfind(decimal)).c_str();
    } else {
        str = numberText;
    }
    str += u" KB";
}

void CZynShellList::OnFormatFileDate(std::time_t time, CString& str)
{
    str = COleDateTime(time).Format();
}

int CZynShellList::OnCompareItems(LPARAM param1, LPARAM param2, int column)
{
    auto* info1 = reinterpret_cast<CZynShellItemInfo*>(param1);
    auto* info2 = reinterpret_cast<CZynShellItemInfo*>(param2);
    if (!info1 || !info2)
        return 0;
    int order = 0;
    if (column == ColumnType) {
        const CString &type1 = ReadTypeName(*info1), &type2 = ReadTypeName(*info2);
        order = type1.IsEmpty() || type2.IsEmpty() ? 0 : ::lstrcmpiW(type1, type2);
    } else if (column == ColumnSize || column == ColumnModified) {
        order = CompareStatus(*info1, *info2, column);
    }
    // Rows with the same type, size or time go on to the comparison of the shell, as does the name
    // column, whose order is still 0. Columns beyond the four of this class count as equal here.
    if (order || column < ColumnName || column > ColumnModified)
        return order;
    HRESULT hr = info1->m_pParentFolder->CompareIDs(0, info1->m_pidlRelative.get(), info2->m_pidlRelative.get());
    // CompareIDs puts the order into the low 16 bits of the result, with a sign. 0xFFFF has to
    // become -1; without SHORT it would be 65535 and turn the order round.
    return FAILED(hr) ? 0 : SHORT(LOWORD(DWORD_PTR(hr)));
}

int CZynShellList::CompareStatus(CZynShellItemInfo& info1, CZynShellItemInfo& info2, int column)
{
    BOOL first = ReadStatus(info1), second = ReadStatus(info2);
    // With the first unknown and the second known this is 0 - 1 = -1, so the unknown one goes in
    // front. If both are unknown it is 0, and the shell's order decides.
    if (!first || !second)
        return first - second; // those that nobody knows anything of come first
    const platform::FileStatus &status1 = info1.m_Status, &status2 = info2.m_Status;
    if (status1.isFolder != status2.isFolder) // sizes: folders first; times: after all files
        return status1.isFolder == (column == ColumnSize) ? -1 : 1;
    // Compared and not subtracted, because the difference of two large sizes doesn't fit into an
    // int and could come out with the wrong sign.
    if (column == ColumnSize)
        return status1.isFolder ? 0 : int(status1.size > status2.size) - int(status1.size < status2.size);
    return int(status1.modified > status2.modified) - int(status1.modified < status2.modified);
}

BOOL CZynShellList::GetItemPath(int item, CString& path)
{
    CZynShellItemInfo* info = GetItemInfo(item);
    path = info ? PathOf(info->m_pidlAbsolute.get()) : CString();
    return !path.IsEmpty();
}

int CZynShellList::GetSingleSelectedItem()
{
    return GetSelectedCount() == 1 ? GetNextItem(-1, LVNI_SELECTED) : -1;
}

int CZynShellList::FindItemByPidl(LPCITEMIDLIST pidl)
{
    // A null item finds nothing, so callers may pass on the result of a copy or a climb without
    // testing it. The absolute lists are compared, not the names.
    for (int i = 0; pidl && i < GetItemCount(); i++) {
        CZynShellItemInfo* info = GetItemInfo(i);
        if (info && GetShellServices()->IsEqual(info->m_pidlAbsolute.get(), pidl))
            return i;
    }
    return -1;
}

// --- Commands

int CZynShellList::DoDefaultAction(int item)
{
    CZynShellServices* services = GetShellServices();
    CZynShellItemInfo* info = GetItemInfo(item);
    if (!services || !info)
        return CZynShellServices::CommandFailed;
    int result = services->InvokeShellCommand(this, info->m_pParentFolder, info->m_pidlRelative.get());
    if (result != CZynShellServices::CommandOpenFolder)
        return result; // by now the list may have others
    // Read before the folder is displayed, because that deletes the row and with it info.
    const CString path = PathOf(info->m_pidlAbsolute.get());
    // Without a word it would look like an empty one.
    if (DisplayFolder(info) == E_ACCESSDENIED)
        CFileException(CFileException::accessDenied, -1, path).ReportError(MB_ICONEXCLAMATION);
    return result;
}

void CZynShellList::OnDoubleClick(NMHDR*, LRESULT* result)
{
    *result = 0;
    int item = GetNextItem(-1, LVNI_SELECTED);
    if (item >= 0)
        DoDefaultAction(item);
}

void CZynShellList::OnReturn(NMHDR*, LRESULT* result)
{
    *result = 0;
    int item = GetNextItem(-1, LVNI_FOCUSED);
    if (item >= 0)
        DoDefaultAction(item);
}

void CZynShellList::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    if (character == VK_BACK)
        DisplayParentFolder();
    else if (character == VK_F5)
        Refresh();
    else
        CZynListCtrl::OnKeyDown(character, repCnt, flags);
}

BOOL CZynShellList::RunCommand(int command)
{
    CZynShellItemInfo* info = GetItemInfo(GetSingleSelectedItem());
    return info && GetShellServices() &&
           GetShellServices()->InvokeShellCommand(this, info->m_pParentFolder, info->m_pidlRelative.get(), command) ==
               CZynShellServices::CommandDone;
}

BOOL CZynShellList::CopySelection()
{
    return GetSingleSelectedItem() >= 0 && RunCommand(CZynShellServices::CommandCopy);
}

BOOL CZynShellList::CutSelection()
{
    return GetSingleSelectedItem() >= 0 && RunCommand(CZynShellServices::CommandCut);
}

BOOL CZynShellList::CopySelectedItems(BOOL cut)
{
    if (GetSelectedCount() == 1)
        return cut ? CutSelection() : CopySelection();
    std::vector<LPCITEMIDLIST> pidls;
    // The pointers belong to the records of the rows and are good only as long as no row goes.
    // They are passed on at once and not kept.
    for (int i = GetNextItem(-1, LVNI_SELECTED); i >= 0; i = GetNextItem(i, LVNI_SELECTED)) {
        if (CZynShellItemInfo* itemInfo = GetItemInfo(i))
            pidls.push_back(itemInfo->m_pidlRelative.get());
    }
    CComPtr<IContextMenu> commands;
    // One call covers the whole selection because its items are relative to the same folder.
    if (pidls.empty() || !m_pCurrentFolder ||
        FAILED(m_pCurrentFolder->GetUIObjectOf(m_hWnd, UINT(pidls.size()), pidls.data(), IID_IContextMenu, nullptr,
                                               reinterpret_cast<void**>(&commands))))
        return FALSE;
    CMINVOKECOMMANDINFO info{};
    info.cbSize = sizeof info;
    info.hwnd = ::GetParent(m_hWnd);
    // The command is named by its verb, so no menu has to be built to find its number.
    info.lpVerb = cut ? "cut" : "copy";
    return SUCCEEDED(commands->InvokeCommand(&info));
}

BOOL CZynShellList::PasteIntoFolder()
{
    CString path;
    LPITEMIDLIST pidl = nullptr;
    // Pasting goes into the folder shown, and is refused while something is selected or if the
    // folder has no path.
    if (GetSelectedCount() || !GetCurrentFolderPath(path) || !GetShellServices() ||
        FAILED(GetShellServices()->ItemFromPath(path, &pidl)))
        return FALSE;
    CZynItemPtr folder(pidl);
    // The item is a full list from the desktop, so the desktop has to be given as its parent
    // folder.
    return GetShellServices()->InvokeShellCommand(this, GetDesktopFolder(), pidl, CZynShellServices::CommandPaste) ==
           CZynShellServices::CommandDone;
}

BOOL CZynShellList::DeleteItemFile(int item, BOOL permanent, BOOL confirm)
{
    CString path;
    // The home folder and the whole disk stand among the files of the desktop, but aren't deleted with them.
    if (!GetItemPath(item, path) ||
        !(GetShellServices()->GetItemAttributes(GetItemInfo(item)->m_pidlAbsolute.get()) & SFGAO_CANDELETE))
        return FALSE;
    // Copied now because the row and its record may be gone after the deletion, while partners
    // still have to be told which item it was.
    const CZynItemPtr deleted(GetShellServices()->CopyItem(GetItemInfo(item)->m_pidlAbsolute.get()));
    std::u16string paths = LPCTSTR(path);
    // The function reads names until it meets two zeros in a row. c_str() supplies one of them and
    // this line the other; without it the function would take whatever follows in memory for
    // further files to delete.
    paths += u'\0'; // the end of the list
    SHFILEOPSTRUCT operation{};
    operation.hwnd = m_hWnd;
    operation.wFunc = FO_DELETE;
    operation.pFrom = paths.c_str();
    operation.fFlags = WORD(FOF_SILENT | (permanent ? 0 : FOF_ALLOWUNDO) | (confirm ? 0 : FOF_NOCONFIRMATION));
    // The call also returns 0 when the user cancelled, so the flag is needed to tell whether the
    // file was deleted.
    if (::SHFileOperationW(&operation) != 0 || operation.fAnyOperationsAborted)
        return FALSE;
    TellRenamed(deleted.get(), nullptr);
    return TRUE;
}

// What is typed takes the place of a file's name; the ending, which tells its type, stays.
BOOL CZynShellList::OnBeginLabelEdit(NMHDR* nmhdr, LRESULT* result)
{
    const int item = reinterpret_cast<NMLVDISPINFO*>(nmhdr)->item.iItem;
    CZynShellItemInfo* info = GetItemInfo(item);
    // Without a record there are no attributes, and the edit is refused: a nonzero result means no
    // to LVN_BEGINLABELEDIT.
    const ULONG attributes = info ? GetShellServices()->GetItemAttributes(info->m_pidlAbsolute.get()) : 0;
    *result = !(attributes & SFGAO_CANRENAME);
    // In "report.txt" the last dot is at 6, so the first six characters are selected. In
    // ".profile" it is at 0 and without a dot it is -1; both fail the test, and the whole name
    // stays selected, as it does for folders.
    const int ending = GetItemText(item, ColumnName).ReverseFind(u'.');
    if (CEdit* edit = GetEditControl(); edit && ending > 0 && !(attributes & SFGAO_FOLDER))
        edit->SetSel(0, ending);
    return *result != 0; // else the parent may refuse it
}

void CZynShellList::OnEndLabelEdit(NMHDR* nmhdr, LRESULT* result)
{
    *result = 0; // the list sets the text itself
    m_Notifier.TellLateNews(m_hWnd);
    // The text is null when the edit was cancelled, and then nothing is renamed.
    const LVITEM& item = reinterpret_cast<NMLVDISPINFO*>(nmhdr)->item;
    if (item.pszText)
        RenameItem(item.iItem, item.pszText);
}

void CZynShellList::TellRenamed(LPCITEMIDLIST pidlOld, LPCITEMIDLIST pidlNew) const
{
    // A null pidlNew means that the item was deleted. A partner whose window is gone is passed
    // over, as GetPartner gives null for it.
    for (HWND hwnd : {m_hwndRelatedTree, m_hwndRelatedBreadcrumb}) {
        CZynShellListPartner* partner = GetPartner(hwnd);
        if (partner && !partner->IsRegisteredForChanges())
            partner->OnListItemRenamed(pidlOld, pidlNew);
    }
}

void CZynShellList::TellFolderCreated(LPCITEMIDLIST pidl) const
{
    for (HWND hwnd : {m_hwndRelatedTree, m_hwndRelatedBreadcrumb}) {
        CZynShellListPartner* partner = GetPartner(hwnd);
        if (partner && !partner->IsRegisteredForChanges())
            partner->OnListFolderCreated(m_pidlCurrent.get(), pidl);
    }
}

BOOL CZynShellList::RenameItem(int item, CString name)
{
    name.TrimLeft();
    name.TrimRight();
    CString folder, old;
    CZynShellItemInfo* info = GetItemInfo(item);
    if (!info || !CZynShellServices::IsValidFileName(name) || !GetCurrentFolderPath(folder) || !GetItemPath(item, old))
        return FALSE;
    CString fresh = platform::paths::Join(LPCTSTR(folder), LPCTSTR(name)).c_str();
    // A name that didn't change ends here, before the file system is troubled with it.
    if (fresh == old || !::MoveFileW(old, fresh))
        return FALSE;
    LPITEMIDLIST pidl = nullptr;
    // The file has its new name, but the shell finds no item for it. The row would still stand for
    // the old name, so it is removed.
    if (FAILED(GetShellServices()->ItemFromPath(fresh, &pidl)) || !pidl) {
        DeleteItem(item);
        return FALSE;
    }
    // The old item has to be copied before SetItemIds frees it, since partners need both to find
    // their own entry.
    CZynItemPtr newItem(pidl), oldItem(GetShellServices()->CopyItem(info->m_pidlAbsolute.get()));
    SetItemIds(*info, pidl);
    const CZynWindowGuard guard(this);
    SetItemSubTexts(item, TRUE);
    // The file was renamed, so the result is TRUE even if a handler has ended the list in the
    // meantime.
    if (!guard.IsAlive())
        return TRUE;
    TellRenamed(oldItem.get(), pidl);
    OnAfterRename(item);
    return TRUE;
}

BOOL CZynShellList::CreateNewFolder(const CString& name, void* security, BOOL select)
{
    CString folder;
    if (!m_pCurrentFolder || !CZynShellServices::IsValidFileName(name) || !GetCurrentFolderPath(folder))
        return FALSE;
    CString path = platform::paths::Join(LPCTSTR(folder), LPCTSTR(name)).c_str();
    LPITEMIDLIST pidl = nullptr;
    if (!::CreateDirectoryW(path, security) || FAILED(GetShellServices()->ItemFromPath(path, &pidl)) || !pidl)
        return FALSE;
    CZynItemPtr fresh(pidl);
    // The new row may push others down, and their thumbnails would then belong to the wrong index.
    ClearThumbnails();
    // AddItem expects the item relative to the folder, so only the last part of the full list is
    // passed; it puts the two together again itself.
    int item = AddItem(m_pCurrentFolder, m_pidlCurrent.get(), ::ILFindLastID(pidl));
    if (item < 0)
        return FALSE;
    if (select) {
        EnsureVisible(item, FALSE);
        SetItemState(-1, 0, LVIS_SELECTED); // or they would be renamed, opened or deleted with it
        SetItemState(item, LVIS_SELECTED | LVIS_FOCUSED, LVIS_SELECTED | LVIS_FOCUSED);
    }
    TellFolderCreated(pidl);
    return TRUE;
}

// --- Context menu

LRESULT CZynShellList::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Entries that are drawn by a shell extension, and submenus filled when they open, depend on
    // these three messages. They go to the window that owns the menu, which is this list, and have
    // to be handed on to the menu's object.
    if (openMenu &&
        (message == UINT(WM_DRAWITEM) || message == UINT(WM_MEASUREITEM) || message == UINT(WM_INITMENUPOPUP))) {
        openMenu->HandleMenuMsg(message, wParam, lParam);
        return 0;
    }
    return CZynListCtrl::WindowProc(message, wParam, lParam);
}

void CZynShellList::OnContextMenu(CWnd* window, CPoint point)
{
    // The pointer is shared by all lists, so a second menu opened from within the first would take
    // its messages away.
    if (openMenu)
        return;
    if (!m_bShellContextMenu) {
        CZynListCtrl::OnContextMenu(window, point);
        return;
    }
    if (!m_pCurrentFolder)
        return;
    int clicked = -1;
    if (point == CPoint(-1, -1)) { // from the keyboard: under the last selected item
        int last = -1;
        for (int i = GetNextItem(-1, LVNI_SELECTED); i >= 0; i = GetNextItem(i, LVNI_SELECTED))
            last = i;
        CRect rect;
        if (last < 0 || !GetItemRect(last, rect, LVIR_BOUNDS))
            return;
        point = CPoint(rect.left, rect.bottom + 1);
        ClientToScreen(&point);
    } else {
        LVHITTESTINFO hit{};
        hit.pt = point;
        ScreenToClient(&hit.pt);
        // A click beside the rows leaves clicked at -1 and opens no menu.
        if (HitTest(&hit) >= 0 && hit.flags & LVHT_ONITEM)
            clicked = hit.iItem;
        if (clicked < 0)
            return;
    }
    ShowContextMenu(point, clicked);
}

// For all that is selected; the clicked item comes first.
void CZynShellList::ShowContextMenu(CPoint point, int clicked)
{
    std::vector<int> items;
    if (clicked >= 0)
        items.push_back(clicked);
    for (int i = GetNextItem(-1, LVNI_SELECTED); i >= 0; i = GetNextItem(i, LVNI_SELECTED)) {
        if (i != clicked)
            items.push_back(i);
    }
    std::vector<CZynItemPtr> copies; // the list may change while the menu is open
    std::vector<LPCITEMIDLIST> pidls;
    for (int item : items) {
        if (CZynShellItemInfo* itemInfo = GetItemInfo(item)) {
            // pidls points to the item lists, not to the smart pointers that own them. When the
            // vector grows it moves the owners, but the lists stay where they are.
            copies.emplace_back(GetShellServices()->CopyItem(itemInfo->m_pidlRelative.get()));
            pidls.push_back(copies.back().get());
        }
    }
    // While the menu is open the list may go to another folder. The command and the check for
    // deleted files still need the one from which the items came.
    CComPtr<IShellFolder> folder = m_pCurrentFolder;
    const CZynItemPtr folderItem(GetShellServices()->CopyItem(m_pidlCurrent.get()));
    CComPtr<IContextMenu> contextMenu;
    if (pidls.empty() || FAILED(folder->GetUIObjectOf(m_hWnd, UINT(pidls.size()), pidls.data(), IID_IContextMenu,
                                                      nullptr, reinterpret_cast<void**>(&contextMenu))))
        return;
    CComQIPtr<IContextMenu2> contextMenu2(contextMenu);
    CMenu menu;
    menu.CreatePopupMenu();
    contextMenu->QueryContextMenu(menu.m_hMenu, 0, FirstCommand, LastCommand, CMF_EXPLORE);
    // Both handles are saved, because the menu and the command run foreign code that may end
    // either window.
    HWND hwnd = m_hWnd, hwndParent = ::GetParent(hwnd);
    UINT fallback = ::GetMenuDefaultItem(menu.m_hMenu, FALSE, 0);
    openMenu = contextMenu2;
    // With TPM_RETURNCMD the choice comes back as the result and no WM_COMMAND is sent. The call
    // runs a message loop of its own, during which openMenu has to be set.
    auto command = UINT(menu.TrackPopupMenu(TPM_RETURNCMD | TPM_RIGHTBUTTON, point.x, point.y, this));
    openMenu = nullptr;
    if (!command || !::IsWindow(hwnd))
        return;
    ULONG attributes = SFGAO_FOLDER;
    int item = GetSingleSelectedItem();
    // The default command on a single folder opens it in this list instead of handing it to the
    // shell. The row is looked up again, as it may have moved while the menu was open.
    if (item >= 0 && command == fallback && SUCCEEDED(folder->GetAttributesOf(1, pidls.data(), &attributes)) &&
        attributes & SFGAO_FOLDER) {
        DisplayFolder(GetItemInfo(item));
        return;
    }
    CMINVOKECOMMANDINFO info{};
    info.cbSize = sizeof info;
    info.hwnd = hwndParent;
    // The shell counts its commands from 0, while the menu numbers them from FirstCommand. Menu
    // number 5 is therefore passed as 4, in the place where a verb's text could stand.
    info.lpVerb = reinterpret_cast<LPCSTR>(ULONG_PTR(command - FirstCommand));
    info.nShow = SW_SHOWNORMAL;
    if (FAILED(contextMenu->InvokeCommand(&info)))
        return;
    if (::IsWindow(hwndParent))
        ::SendMessageW(hwndParent, ZYNM_ON_AFTER_SHELL_COMMAND, command, LPARAM(hwnd));
    for (const CZynItemPtr& copy : copies) {
        // Rebuilt from the copies, because the rows may no longer exist. An item whose path can't
        // be found any more counts as deleted by the command.
        const CZynItemPtr item(GetShellServices()->ConcatenateItem(folderItem.get(), copy.get()));
        const CString path = PathOf(item.get());
        platform::FileStatus status;
        if (::IsWindow(hwnd) && !path.IsEmpty() && !platform::GetFileStatus(LPCTSTR(path), status))
            TellRenamed(item.get(), nullptr); // it was deleted
    }
    // Without news of changes the list looks for itself.
    if (::IsWindow(hwnd) && !m_Notifier.IsRegistered() && command != fallback)
        Refresh();
}

// --- Changes

LONG CZynShellList::GetNotificationEvents() const
{
    // Events that were asked for explicitly replace the choice made below, which follows the kinds
    // of items the list shows.
    if (m_lNotificationEvents)
        return m_lNotificationEvents;
    constexpr LONG ofFolders = SHCNE_MKDIR | SHCNE_RMDIR | SHCNE_MEDIAINSERTED | SHCNE_MEDIAREMOVED |
                               SHCNE_DRIVEREMOVED | SHCNE_DRIVEADD | SHCNE_RENAMEFOLDER;
    return SHCNE_UPDATEDIR | SHCNE_UPDATEITEM | (m_nEnumFlags & SHCONTF_FOLDERS ? ofFolders : 0) |
           (m_nEnumFlags & SHCONTF_NONFOLDERS ? SHCNE_RENAMEITEM | SHCNE_CREATE | SHCNE_DELETE : 0);
}

BOOL CZynShellList::RegisterNotifications(LONG events)
{
    m_lNotificationEvents = events;
    // Noted even if the registration fails now, because BindFolder goes by it and tries again with
    // the next folder.
    m_bWantsNotifications = TRUE;
    return m_Notifier.Register(m_hWnd, GetNotificationEvents(), FALSE);
}

void CZynShellList::OnShellChange(LONG event, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2)
{
    const CZynWindowGuard guard(this);
    // The index is -1 if the changed item isn't in the list; it may then be the folder itself or
    // something that was never shown.
    int item = FindItemByPidl(pidl1);
    switch (event) {
    case SHCNE_RENAMEITEM:
    case SHCNE_RENAMEFOLDER:
        if (item >= 0 && pidl2) {
            if (CZynShellItemInfo* info = GetItemInfo(item)) {
                SetItemIds(*info, pidl2);
                SetItemSubTexts(item, TRUE);
            }
        } else if (GetShellServices()->IsEqual(pidl1, m_pidlCurrent.get())) {
            // The folder shown has itself been renamed. The list goes to the parent, looks for the
            // new name there and opens it again. The copy is made first because showing the parent
            // runs other handlers before the item is needed.
            CZynItemPtr fresh(GetShellServices()->CopyItem(pidl2));
            DisplayParentFolder();
            item = guard.IsAlive() ? FindItemByPidl(fresh.get()) : -1;
            if (item >= 0)
                DoDefaultAction(item);
        }
        break;
    case SHCNE_MKDIR:
        Refresh();
        // Refresh doesn't tell partners about single items, so the new folder is reported here.
        if (guard.IsAlive()) // trees watch only the folders that are open in them
            TellFolderCreated(pidl1);
        break;
    case SHCNE_CREATE:
    case SHCNE_DRIVEADD:
    case SHCNE_UPDATEITEM: Refresh(); break;
    case SHCNE_UPDATEDIR:
        if (pidl2) // a folder above has another name
            DisplayFolder(LPCTSTR(PathOf(pidl2)));
        else
            Refresh();
        break;
    case SHCNE_DELETE:
    case SHCNE_RMDIR:
    case SHCNE_DRIVEREMOVED:
        if (item >= 0) {
            SetItemState(item, 0, LVIS_SELECTED); // for a preview, which isn't told of items that go
            // The index is looked up again, as a handler of the change of selection may have moved
            // or removed rows.
            item = guard.IsAlive() ? FindItemByPidl(pidl1) : -1;
        }
        if (item >= 0) {
            // The rows behind the deleted one move up by one, so the thumbnails filed under their
            // old indexes are dropped afterwards.
            DeleteItem(item);
            if (guard.IsAlive())
                ClearThumbnails();
        }
        break;
    }
}

// --- Views

LRESULT CZynShellList::OnShellStyleChanged(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = OnListStyleChanged(wParam, lParam);
    auto* styles = reinterpret_cast<const STYLESTRUCT*>(lParam);
    // Leaves the bits that differ. From large icons (0) to report (1) this is 1, which lies in
    // LVS_TYPEMASK. Automatic arrangement counts only when it is switched on, since the mask below
    // takes that bit from the new style.
    DWORD changed = styles->styleOld ^ styles->styleNew;
    if (wParam != WPARAM(GWL_STYLE) || !(changed & (LVS_TYPEMASK | (LVS_AUTOARRANGE & styles->styleNew))))
        return result;
    ClearThumbnails();
    if (changed & LVS_TYPEMASK && (styles->styleNew & LVS_TYPEMASK) == LVS_REPORT) {
        // Those that were painted in another view have their details, but for the texts of the columns.
        const CZynWindowGuard guard(this);
        for (int i = 0; guard.IsAlive() && i < GetItemCount(); i++) {
            CZynShellItemInfo* info = GetItemInfo(i);
            // Rows without details are passed over: OnPrepareItem gives them all their texts when
            // their turn comes.
            if (info && info->m_bHasDetails)
                SetItemSubTexts(i, FALSE);
        }
    }
    return result;
}
