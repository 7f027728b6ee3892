/*
 * Shows the folders of the shell as a tree under the desktop, with optional groups before it; a
 * folder is read when it opens and its items are dropped when it closes. Shell items own a
 * CZynShellItemInfo in their lParam from InsertInfo until OnDeleteItem, while group headings have
 * none. A selection goes to the partner list through UpdateShellList, and a folder chosen in the
 * list comes back through OnListFolderChanged. While m_bSelecting is set, the tree doesn't pass
 * its own selections on. Changes told by the system arrive in OnShellChange, which renames,
 * removes or reads again what they touch.
 */
#include "controls/ZynShellTree.h"

#include <algorithm>
#include <functional>
#include <set>
#include <utility>
#include <vector>

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"

IMPLEMENT_DYNAMIC(CZynShellTree, CZynTreeCtrl)

BEGIN_MESSAGE_MAP(CZynShellTree, CZynTreeCtrl)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_CONTEXTMENU()
ON_WM_RBUTTONDOWN()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_NOTIFY_REFLECT(TVN_ITEMEXPANDING, &CZynShellTree::OnItemExpanding)
ON_NOTIFY_REFLECT(TVN_DELETEITEM, &CZynShellTree::OnDeleteItem)
ON_NOTIFY_REFLECT_EX(TVN_BEGINLABELEDIT, &CZynShellTree::OnBeginLabelEdit)
ON_NOTIFY_REFLECT(TVN_ENDLABELEDIT, &CZynShellTree::OnEndLabelEdit)
ON_NOTIFY_REFLECT_EX(TVN_SELCHANGED, &CZynShellTree::OnSelectionChanged)
ON_MESSAGE(WM_SETFONT, &CZynShellTree::OnSetFont)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynShellTree::OnDpiChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYNM_ON_SHELL_NOTIFY, &CZynShellTree::OnShellNotify)
END_MESSAGE_MAP()

namespace
{

CComPtr<IShellFolder> BindFolder(LPCITEMIDLIST pidl)
{
    CComPtr<IShellFolder> folder;
    if (!pidl)
        return folder;
    // A list without entries is the desktop itself, which is the root and can't be bound to from
    // itself.
    if (!GetShellServices()->GetItemCount(pidl))
        return GetDesktopFolder();
    GetDesktopFolder()->BindToObject(pidl, nullptr, IID_IShellFolder, reinterpret_cast<void**>(&folder));
    return folder;
}

// The list of the folder above; null for the desktop.
CZynItemPtr ParentOf(LPCITEMIDLIST pidl)
{
    LPITEMIDLIST pidlParent = nullptr;
    int left = GetShellServices()->GetParentItem(pidl, &pidlParent);
    CZynItemPtr parent(pidlParent);
    // The loops that climb from a folder to its ancestors end on this null. The list is already in
    // its owner, so it is freed on this way out too.
    return left < 0 ? nullptr : std::move(parent);
}

int CALLBACK CompareFolders(LPARAM first, LPARAM second, LPARAM folder)
{
    const auto *info1 = reinterpret_cast<const CZynShellItemInfo*>(first),
               *info2 = reinterpret_cast<const CZynShellItemInfo*>(second);
    if (!info1 || !info2)
        return 0;
    HRESULT hr = reinterpret_cast<IShellFolder*>(folder)->CompareIDs(0, info1->m_pidlRelative.get(),
                                                                     info2->m_pidlRelative.get());
    // The order is in the low 16 bits as a signed number: 0xFFFF must become -1, first before
    // second, and not 65535. A failed comparison counts as equal.
    return FAILED(hr) ? 0 : SHORT(LOWORD(DWORD_PTR(hr)));
}

}

CZynShellTree::CZynShellTree() : m_Notifier(*this)
{
    m_bVisualManagerStyle = TRUE;
}

CZynShellTree::~CZynShellTree()
{
    DestroyWindow(); // while it can still take leave of its partners
}

// --- Set-up

int CZynShellTree::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynTreeCtrl::OnCreate(createStruct) == -1 || !GetShellServices())
        return -1;
    UpdateImageList();
    FillRoots();
    return 0;
}

void CZynShellTree::PreSubclassWindow()
{
    CZynTreeCtrl::PreSubclassWindow();
    // While MFC creates the window itself, m_pWndInit is set and OnCreate does the filling. Here
    // only a control that existed before, as in a dialog, is filled; otherwise the roots would
    // come twice.
    if (AfxGetThreadState()->m_pWndInit || !GetShellServices())
        return;
    UpdateImageList();
    FillRoots();
}

void CZynShellTree::UpdateImageList()
{
    SendMessage(TVM_SETIMAGELIST, TVSIL_NORMAL, LPARAM(SystemInfo().GetShellImageList(this, FALSE)));
    UpdateItemHeight();
}

void CZynShellTree::UpdateItemHeight()
{
    // Without an extra height the control keeps the one it chose itself.
    if (m_nExtraItemHeight <= 0)
        return;
    int cx = 0, cy = 0;
    ::ImageList_GetIconSize(HIMAGELIST(SendMessage(TVM_GETIMAGELIST, TVSIL_NORMAL)), &cx, &cy);
    CClientDC dc(this);
    CFont* oldFont = dc.SelectObject(GetFont() ? GetFont() : CZynCommonTools::GetWindowFont(this));
    TEXTMETRIC metrics{};
    dc.GetTextMetrics(&metrics);
    dc.SelectObject(oldFont);
    // The higher of icon and text counts: with an icon of 16, text of 15 and an extra that scales
    // to 4, an item is 20 high.
    int height = std::max(cy, int(metrics.tmHeight + metrics.tmExternalLeading));
    SetItemHeight(SHORT(height + CZynCommonTools::ScaleByDpi(m_nExtraItemHeight, this)));
}

LRESULT CZynShellTree::OnSetFont(WPARAM, LPARAM)
{
    // The control takes the font first, because UpdateItemHeight measures the one it has now.
    LRESULT result = Default();
    UpdateItemHeight();
    return result;
}

LRESULT CZynShellTree::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    LRESULT result = Default();
    UpdateImageList();
    return result;
}

void CZynShellTree::OnDestroy()
{
    m_Notifier.Unregister();
    m_FolderNotifiers.clear();
    // With no events to watch, Watch registers nothing more while the items go.
    m_nWatchedEvents = 0;
    if (m_pList)
        m_pList->SetRelatedShellTree(nullptr);
    m_pList = nullptr;
    // Deleting items can move the selection. With this set for good, OnSelectionChanged leaves the
    // list and the parent's window alone.
    m_bSelecting = TRUE;
    DeleteAllItems(); // while their records are still heard of
    m_hDesktop = nullptr;
    CZynTreeCtrl::OnDestroy();
}

void CZynShellTree::SetEnumFlags(SHCONTF flags, BOOL refresh)
{
    // Without a refresh the items present stay as they are, and the new flags count for folders
    // read from now on.
    m_nEnumFlags = flags;
    if (refresh && m_hWnd)
        Refresh();
}

// --- Items

void CZynShellTree::Refresh()
{
    if (GetEditControl())
        SetFocus(); // takes the name that is being typed
    if (!m_hWnd)
        return;
    CZynItemPtr selected;
    // A copy, since DeleteAllItems frees the record it comes from.
    if (CZynShellItemInfo* info = GetItemInfo(GetSelectedItem()))
        selected.reset(GetShellServices()->CopyItem(info->m_pidlAbsolute.get()));
    CZynValueScope selecting(m_bSelecting, TRUE);
    DeleteAllItems();
    m_hDesktop = nullptr;
    FillRoots();
    if (selected && !SelectPidl(selected.get()))
        SelectPidl(selected.get(), FALSE); // the nearest one above it that is still there
}

void CZynShellTree::FillRoots()
{
    CZynShellServices* services = GetShellServices();
    for (int i = 0; m_bShowGroups && i < services->GetFolderGroupCount(); i++)
        FillGroup(services->GetFolderGroup(i));
    auto info = std::make_unique<CZynShellItemInfo>();
    LPITEMIDLIST pidl = nullptr;
    ::SHGetSpecialFolderLocation(m_hWnd, CSIDL_DESKTOP, &pidl);
    info->m_pidlAbsolute.reset(pidl);
    // The desktop has no folder above it, so its own list also serves as the relative one, which
    // ShowContextMenu needs.
    info->m_pidlRelative.reset(services->CopyItem(pidl));
    // The flag is forced so that the item has a button and can be expanded below, which is what
    // reads the first level.
    info->m_ulAttributes = GetItemAttributes(pidl) | SFGAO_HASSUBFOLDER;
    // Taken before info is moved. As an argument of the same call it might be worked out after the
    // move, on a null pointer.
    CString text = GetItemText(*info);
    m_hDesktop = InsertInfo(TVI_ROOT, std::move(info), text);
    Expand(m_hDesktop, TVE_EXPAND);
}

void CZynShellTree::FillGroup(const CZynFolderGroup& group)
{
    CStringArray folders;
    group.GetFolders(folders);
    HTREEITEM groupItem = nullptr;
    std::set<std::u16string> known;
    for (int i = 0; i < folders.GetSize(); i++) {
        // A folder named twice is shown once. The comparison is exact, so a different case makes a
        // different entry.
        if (!known.insert(LPCTSTR(folders[i])).second)
            continue;
        auto info = std::make_unique<CZynShellItemInfo>();
        // These records carry a path and no item lists. Text, icon and the list's folder go by the
        // path, and FindItem doesn't meet them because it starts at m_hDesktop.
        info->m_strPath = folders[i];
        LPITEMIDLIST pidl = nullptr;
        if (FAILED(GetShellServices()->ItemFromPath(folders[i], &pidl)) || !pidl)
            continue;
        info->m_ulAttributes = GetItemAttributes(CZynItemPtr(pidl).get()) & ~SFGAO_HASSUBFOLDER;
        CString text = GetItemText(*info);
        if (text.IsEmpty())
            continue;
        // The heading comes with the first folder that can be shown, so a group whose folders are
        // all missing leaves no empty heading. Its lParam stays 0: whoever asks for its record
        // must cope with null.
        if (!groupItem) {
            int image = group.m_nImage >= 0 ? group.m_nImage : GetItemIcon(*info);
            groupItem = InsertItem(group.m_strName, image, image);
        }
        InsertInfo(groupItem, std::move(info), text);
    }
    if (groupItem && group.m_nExpanded)
        Expand(groupItem, TVE_EXPAND);
}

HTREEITEM CZynShellTree::InsertInfo(HTREEITEM parent, std::unique_ptr<CZynShellItemInfo> info, const CString& text)
{
    TVINSERTSTRUCT insert{};
    insert.hParent = parent;
    insert.hInsertAfter = TVI_LAST;
    insert.item.mask = TVIF_TEXT | TVIF_IMAGE | TVIF_SELECTEDIMAGE | TVIF_PARAM | TVIF_CHILDREN | TVIF_STATE;
    insert.item.pszText = const_cast<LPTSTR>(LPCTSTR(text));
    insert.item.iImage = insert.item.iSelectedImage = GetItemIcon(*info);
    // The button follows from the attributes alone, so a folder needn't be read to show it.
    // FillItem takes it away if nothing turns up.
    insert.item.cChildren = HasChildren(*info);
    insert.item.stateMask = TVIS_OVERLAYMASK | TVIS_CUT;
    insert.item.state = (info->m_ulAttributes & SFGAO_SHARE ? INDEXTOOVERLAYMASK(1) : 0) |
                        (info->m_ulAttributes & SFGAO_GHOSTED ? TVIS_CUT : 0);
    CZynShellItemInfo* const given = info.release(); // the tree's, until TVN_DELETEITEM
    insert.item.lParam = LPARAM(given);
    const CZynWindowGuard guard(this);
    HTREEITEM item = InsertItem(&insert);
    // An insertion that failed sends no TVN_DELETEITEM, so the record is freed here. If the window
    // went meanwhile, the record may have gone with it, and a second delete would corrupt the
    // heap.
    if (!item && guard.IsAlive())
        delete given;
    return item;
}

HTREEITEM CZynShellTree::InsertShellItem(HTREEITEM parent, IShellFolder* psf, LPCITEMIDLIST pidlFolder,
                                         LPCITEMIDLIST pidl)
{
    if (IsExcludedItem(psf, pidl))
        return nullptr;
    CZynShellServices* services = GetShellServices();
    auto info = std::make_unique<CZynShellItemInfo>();
    info->m_pParentFolder = psf;
    // The relative list is for CompareIDs and other calls on the parent folder, the absolute one
    // for finding the item from the desktop down.
    info->m_pidlRelative.reset(services->CopyItem(pidl));
    info->m_pidlAbsolute.reset(services->ConcatenateItem(pidlFolder, pidl));
    info->m_ulAttributes = GetItemAttributes(info->m_pidlAbsolute.get());
    CString text = GetItemText(*info);
    return InsertInfo(parent, std::move(info), text);
}

void CZynShellTree::OnDeleteItem(NMHDR* nmhdr, LRESULT* result)
{
    *result = 0;
    const TVITEM& item = reinterpret_cast<NMTREEVIEW*>(nmhdr)->itemOld;
    // The notifier goes before the record, whose own item list it was given to watch.
    m_FolderNotifiers.erase(item.hItem);
    delete reinterpret_cast<CZynShellItemInfo*>(item.lParam);
}

CString CZynShellTree::GetItemText(const CZynShellItemInfo& info)
{
    if (info.m_strPath.IsEmpty())
        return GetShellServices()->GetItemName(info.m_pidlAbsolute.get());
    SHFILEINFO file{};
    ::SHGetFileInfoW(info.m_strPath, 0, &file, sizeof file, SHGFI_DISPLAYNAME);
    // If the call fails, the zeroed structure gives an empty text, and FillGroup leaves such a
    // folder out.
    return file.szDisplayName;
}

int CZynShellTree::GetItemIcon(const CZynShellItemInfo& info)
{
    SHFILEINFO file{};
    constexpr UINT flags = SHGFI_SYSICONINDEX | SHGFI_SMALLICON;
    BOOL path = !info.m_strPath.IsEmpty();
    // The function takes a path or an item list through the same parameter; SHGFI_PIDL tells it
    // which one it gets.
    auto item = path ? LPCWSTR(info.m_strPath) : LPCWSTR(info.m_pidlAbsolute.get());
    return ::SHGetFileInfoW(item, 0, &file, sizeof file, flags | (path ? 0 : SHGFI_PIDL)) ? file.iIcon : -1;
}

BOOL CZynShellTree::IsExcludedItem(IShellFolder* psf, LPCITEMIDLIST pidlRelative)
{
    UINT archives = m_nEnumFlags & SHCONTF_NONFOLDERS ? 1 : 0;
    return GetShellServices()->IsExcludedFolder(m_nFilter | archives, psf, pidlRelative);
}

ULONG CZynShellTree::GetItemAttributes(LPCITEMIDLIST pidl)
{
    return GetShellServices()->GetItemAttributes(pidl);
}

BOOL CZynShellTree::HasChildren(const CZynShellItemInfo& info)
{
    // When files are shown, a folder without subfolders may still have something to open, so being
    // a folder is enough for a button.
    ULONG ulFolder = m_nEnumFlags & SHCONTF_NONFOLDERS ? SFGAO_FOLDER | SFGAO_HASSUBFOLDER : SFGAO_HASSUBFOLDER;
    return info.m_strPath.IsEmpty() && info.m_ulAttributes & ulFolder;
}

// --- Opening folders

CComPtr<IShellFolder> CZynShellTree::BindItem(HTREEITEM item)
{
    const CZynShellItemInfo* info = GetItemInfo(item);
    return info ? BindFolder(info->m_pidlAbsolute.get()) : nullptr;
}

void CZynShellTree::FillItem(HTREEITEM item)
{
    CZynShellItemInfo* info = GetItemInfo(item);
    // An item that has children is left as it is, so this may be called again at no cost, as
    // FindItem does on each level.
    if (!info || GetChildItem(item))
        return;
    CWaitCursor wait;
    if (CComPtr<IShellFolder> folder = BindItem(item))
        EnumerateChildren(item, folder, info->m_pidlAbsolute.get());
    // Also when the folder can't be opened. ReadAgain and AddFolder give the button back.
    if (!GetChildItem(item))
        ShowButton(item, FALSE);
}

std::vector<CZynItemPtr> CZynShellTree::ListFolder(IShellFolder* psf)
{
    CComPtr<IEnumIDList> enumerator;
    std::vector<CZynItemPtr> items;
    // Without an owner window the folder can't ask the user anything. EnumObjects may also succeed
    // with S_FALSE and no enumerator, hence the second test.
    if (FAILED(psf->EnumObjects(m_bOwnerForEnum ? m_hWnd : nullptr, m_nEnumFlags, &enumerator)) || !enumerator)
        return items;
    for (LPITEMIDLIST pidl = nullptr; enumerator->Next(1, &pidl, nullptr) == S_OK;)
        items.emplace_back(pidl);
    // The same order as in CompareFolders. IsUpToDate depends on it, since it compares a fresh
    // list with the children place by place.
    std::ranges::sort(items, [&](const CZynItemPtr& a, const CZynItemPtr& b) {
        HRESULT hr = psf->CompareIDs(0, a.get(), b.get());
        return SUCCEEDED(hr) && SHORT(LOWORD(DWORD_PTR(hr))) < 0;
    });
    return items;
}

void CZynShellTree::EnumerateChildren(HTREEITEM item, IShellFolder* psf, LPCITEMIDLIST pidlFolder)
{
    const std::vector<CZynItemPtr> items = ListFolder(psf);
    SetRedraw(FALSE);
    for (const CZynItemPtr& entry : items)
        InsertShellItem(item, psf, pidlFolder, entry.get());
    SetRedraw(TRUE);
}

// What was closed is read again when it opens.
void CZynShellTree::OnItemExpanding(NMHDR* nmhdr, LRESULT* result)
{
    *result = 0;
    const auto& note = *reinterpret_cast<NMTREEVIEW*>(nmhdr);
    HTREEITEM item = note.itemNew.hItem;
    // Watching begins before the folder is read, so that a change during the reading is still
    // told.
    Watch(item, note.action == TVE_EXPAND);
    if (note.action == TVE_EXPAND) {
        FillItem(item);
    } else if (GetItemInfo(item) && !m_bResetting) {
        CZynValueScope resetting(m_bResetting, TRUE);
        Expand(item, TVE_COLLAPSE | TVE_COLLAPSERESET);
    }
}

void CZynShellTree::ShowButton(HTREEITEM treeItem, BOOL show)
{
    TVITEM item{};
    item.mask = TVIF_CHILDREN;
    item.hItem = treeItem;
    item.cChildren = show;
    SetItem(&item);
}

// Walks through the folder's present entries and the item's children in step. With a, b, d on disk
// and a, b, c in the tree, the third pair differs and the answer is FALSE. A folder that can't be
// opened is FALSE too.
BOOL CZynShellTree::IsUpToDate(HTREEITEM item)
{
    const CComPtr<IShellFolder> folder = BindItem(item);
    if (!folder)
        return FALSE;
    HTREEITEM child = GetChildItem(item);
    for (const CZynItemPtr& entry : ListFolder(folder)) {
        if (IsExcludedItem(folder, entry.get()))
            continue;
        const CZynShellItemInfo* info = child ? GetItemInfo(child) : nullptr;
        if (!info || !GetShellServices()->IsEqual(info->m_pidlRelative.get(), entry.get()))
            return FALSE;
        child = GetNextSiblingItem(child);
    }
    // Children left over have no entry any more.
    return !child;
}

// Closes the item to drop its children, then restores what was open and selected. All of that is
// kept as copies of item lists, because the tree items and their records don't survive the
// closing.
void CZynShellTree::ReadAgain(HTREEITEM item)
{
    std::vector<CZynItemPtr> opened; // from the top down
    const std::function<void(HTREEITEM)> collect = [&](HTREEITEM parent) {
        for (HTREEITEM child = GetChildItem(parent); child; child = GetNextSiblingItem(child)) {
            const CZynShellItemInfo* info = GetItemInfo(child);
            if (!info || !(GetItemState(child, TVIS_EXPANDED) & TVIS_EXPANDED))
                continue;
            // A parent is noted before what lies in it, so when the list is worked through below,
            // it is open again before its children are looked for.
            opened.emplace_back(GetShellServices()->CopyItem(info->m_pidlAbsolute.get()));
            collect(child);
        }
    };
    collect(item);
    // The selection may lie within, and goes back there.
    CZynItemPtr selected;
    if (CZynShellItemInfo* info = GetItemInfo(GetSelectedItem()))
        selected.reset(GetShellServices()->CopyItem(info->m_pidlAbsolute.get()));
    BOOL open = GetItemState(item, TVIS_EXPANDED) & TVIS_EXPANDED;
    CZynValueScope selecting(m_bSelecting, TRUE);
    Expand(item, TVE_COLLAPSE | TVE_COLLAPSERESET);
    // FillItem may have taken the button away when the folder was empty, and without it the item
    // wouldn't open.
    ShowButton(item, TRUE);
    if (open)
        Expand(item, TVE_EXPAND);
    // Folders that no longer exist aren't found and are passed over.
    for (const CZynItemPtr& folder : opened)
        if (HTREEITEM again = FindItem(folder.get()))
            Expand(again, TVE_EXPAND);
    if (selected && !SelectPidl(selected.get()))
        SelectPidl(selected.get(), FALSE);
}

// --- Finding and selecting

HTREEITEM CZynShellTree::FindItem(LPCITEMIDLIST pidl, BOOL expand)
{
    CZynShellServices* services = GetShellServices();
    HTREEITEM item = m_hDesktop;
    // Goes down one level for each entry of the list. For a list of three, the children of the
    // desktop are compared with its first entry, the next level with the first two, then with all
    // three. An empty list gives the desktop, and a level without a match ends the search with
    // null.
    for (UINT depth = 1, count = services->GetItemCount(pidl); item && depth <= count; depth++) {
        CZynItemPtr part(services->CopyItem(pidl));
        LPITEMIDLIST pidlEnd = part.get();
        for (UINT i = 0; i < depth; i++)
            pidlEnd = services->GetNextItem(pidlEnd);
        // A size of 0 ends an item list, so the copy now holds the first depth entries. The rest
        // is lost to it, which is why each round starts from a new copy.
        pidlEnd->mkid.cb = 0;
        // This reads the folder but doesn't open it, so a closed item can have children.
        if (expand)
            FillItem(item);
        HTREEITEM child = GetChildItem(item);
        while (child &&
               !(GetItemInfo(child) && services->IsEqual(GetItemInfo(child)->m_pidlAbsolute.get(), part.get())))
            child = GetNextSiblingItem(child);
        item = child;
    }
    return item;
}

BOOL CZynShellTree::SelectPidl(LPCITEMIDLIST pidl, BOOL expand)
{
    if (!GetShellServices() || !m_hWnd)
        return FALSE;
    HTREEITEM item = FindItem(pidl, expand);
    // Without expand the nearest folder above that is in the tree will do. With expand a miss
    // returns FALSE, and callers then try again without it.
    for (CZynItemPtr parent = ParentOf(pidl); !item && !expand && parent; parent = ParentOf(parent.get()))
        item = FindItem(parent.get());
    if (!item)
        return FALSE;
    // The list isn't told of a selection made by the program, or the two would drive each other in
    // a circle.
    CZynValueScope selecting(m_bSelecting, TRUE);
    SelectItem(item);
    EnsureVisible(item);
    return TRUE;
}

BOOL CZynShellTree::SelectPath(LPCTSTR path, BOOL expand)
{
    LPITEMIDLIST pidl = nullptr;
    if (!GetShellServices() || FAILED(GetShellServices()->ItemFromPath(path, &pidl)) || !pidl)
        return FALSE;
    // The temporary owner lives until SelectPidl has returned and then frees the list.
    return SelectPidl(CZynItemPtr(pidl).get(), expand);
}

BOOL CZynShellTree::GetItemPath(HTREEITEM item, CString& path)
{
    CZynShellItemInfo* info = GetItemInfo(item ? item : GetSelectedItem());
    if (!info)
        return FALSE;
    // Folders of a group have no item list, only their path. An empty path, as for places outside
    // of the file system, counts as failure.
    path = info->m_strPath.IsEmpty() ? GetShellServices()->GetItemPath(info->m_pidlAbsolute.get()) : info->m_strPath;
    return !path.IsEmpty();
}

HTREEITEM CZynShellTree::FindComputerItem()
{
    // The search looks at children only, so the desktop's must have been read.
    FillItem(m_hDesktop);
    for (HTREEITEM item = GetChildItem(m_hDesktop); item; item = GetNextSiblingItem(item)) {
        CZynShellItemInfo* info = GetItemInfo(item);
        if (info && GetShellServices()->IsComputer(info->m_pParentFolder, info->m_pidlRelative.get()))
            return item;
    }
    return nullptr;
}

HTREEITEM CZynShellTree::InsertChildByPath(HTREEITEM parent, LPCTSTR path)
{
    LPITEMIDLIST pidl = nullptr;
    // Binding here only tests that the parent is a folder that opens. The result isn't used.
    if (!BindItem(parent) || FAILED(GetShellServices()->ItemFromPath(path, &pidl)) || !pidl)
        return nullptr;
    // Its own folder may be another one than the tree item's.
    const CZynItemPtr item(pidl), folderItem = ParentOf(pidl);
    const CComPtr<IShellFolder> folder = BindFolder(folderItem.get());
    // The last entry points into the list that item owns. InsertShellItem copies it, so it may go
    // when this returns. The desktop has no folder above it, and the answer is null.
    return folder ? InsertShellItem(parent, folder, folderItem.get(), ::ILFindLastID(pidl)) : nullptr;
}

// --- With a list

void CZynShellTree::SetShellList(CZynShellList* list, BOOL deferKeyboard, BOOL clickShows)
{
    // The former list forgets this tree first, so that it doesn't go on sending it its folders.
    // Null as the new list just ends the partnership.
    if (m_pList && m_pList != list)
        m_pList->SetRelatedShellTree(nullptr);
    m_pList = list;
    m_bDeferKeyboard = deferKeyboard;
    m_bClickShows = clickShows;
    if (list)
        list->SetRelatedShellTree(m_hWnd);
}

// TRUE keeps the notification from the parent, which hears of a selection only when there is no
// list to show it.
BOOL CZynShellTree::OnSelectionChanged(NMHDR* nmhdr, LRESULT* result)
{
    *result = 0;
    m_bListUpdatePending = FALSE;
    if (m_bSelecting)
        return FALSE;
    const UINT action = reinterpret_cast<NMTREEVIEW*>(nmhdr)->action;
    if (m_pList && m_bDeferKeyboard && action == TVC_BYKEYBOARD) {
        // Moving through the tree by keys doesn't read each folder on the way. UpdateShellList
        // shows the last one and clears the mark.
        m_bListUpdatePending = TRUE;
        return TRUE;
    }
    if (m_pList && action == TVC_BYMOUSE) {
        // The list waits for the button to be released, since the press may begin a drag, which
        // shouldn't change the folder shown. OnLButtonUp or OnMouseMove settles it.
        m_bUpdateOnRelease = TRUE;
        return TRUE;
    }
    UpdateShellList();
    return m_pList != nullptr;
}

void CZynShellTree::UpdateShellList()
{
    m_bListUpdatePending = FALSE;
    HTREEITEM item = GetSelectedItem();
    const CZynShellItemInfo* info = GetItemInfo(item);
    // Of a file in the tree the list shows the folder.
    if (m_nEnumFlags & SHCONTF_NONFOLDERS && info && info->m_pidlAbsolute &&
        !(GetShellServices()->GetItemAttributes(info->m_pidlAbsolute.get()) & SFGAO_FOLDER))
        info = GetItemInfo(GetParentItem(item));
    if (!m_pList || !info)
        return;
    CWaitCursor wait;
    // Both are kept in local variables because showing a folder can run foreign code that closes
    // windows. Afterwards the handle tells whether the list may still be written to.
    HWND hwndList = m_pList->m_hWnd;
    CZynShellList* list = m_pList;
    list->m_bIsSynchronising = TRUE;
    if (info->m_strPath.IsEmpty())
        list->DisplayFolder(info);
    else
        list->DisplayFolder(LPCTSTR(info->m_strPath));
    if (::IsWindow(hwndList))
        list->m_bIsSynchronising = FALSE;
}

// Who makes a folder and shows it doesn't wait until the tree has heard of it.
void CZynShellTree::ReadForItem(LPCITEMIDLIST pidl)
{
    // This reads unread folders on the way down, so a miss means that a folder was read before the
    // new one was made, or that the item isn't shown at all.
    HTREEITEM above = FindItem(pidl, TRUE);
    if (above)
        return;
    for (CZynItemPtr parent = ParentOf(pidl); !above && parent; parent = ParentOf(parent.get()))
        above = FindItem(parent.get());
    // The comparison spares the closing and opening when nothing is missing, as for a folder that
    // IsExcludedItem keeps out.
    if (above && above != m_hDesktop && !IsUpToDate(above))
        ReadAgain(above);
}

void CZynShellTree::OnListFolderChanged(LPCITEMIDLIST pidlFolder, BOOL expand)
{
    m_bListUpdatePending = FALSE;
    if (expand)
        ReadForItem(pidlFolder);
    // What the tree doesn't show is stood in for by the nearest folder above it.
    if (!SelectPidl(pidlFolder, expand))
        SelectPidl(pidlFolder, FALSE);
}

void CZynShellTree::OnListItemRenamed(LPCITEMIDLIST pidlOld, LPCITEMIDLIST pidlNew)
{
    HTREEITEM item = FindItem(pidlOld);
    if (item && pidlNew)
        SetItemIds(item, pidlNew);
    else if (item)
        RemoveFolder(item);
}

void CZynShellTree::OnListFolderCreated(LPCITEMIDLIST, LPCITEMIDLIST pidlNew)
{
    AddFolder(pidlNew);
}

void CZynShellTree::OnLButtonDown(UINT flags, CPoint point)
{
    HWND hwnd = m_hWnd;
    UINT hit = 0;
    HTREEITEM item = HitTest(point, &hit);
    UINT onItem = TVHT_ONITEMICON | TVHT_ONITEMLABEL | (GetStyle() & TVS_FULLROWSELECT ? TVHT_ONITEMRIGHT : 0);
    // A click on the item already selected causes no TVN_SELCHANGED, so the list is brought back
    // to its folder from here.
    if (m_pList && m_bClickShows && item && item == GetSelectedItem() && hit & onItem)
        UpdateShellList();
    // Updating the list may have closed this window. The handle was taken beforehand, since no
    // member may be read then.
    if (::IsWindow(hwnd))
        CZynTreeCtrl::OnLButtonDown(flags, point);
}

void CZynShellTree::OnLButtonUp(UINT flags, CPoint point)
{
    HWND hwnd = m_hWnd;
    // The mark is cleared before the update, so that a message handled during it doesn't start a
    // second one.
    if (std::exchange(m_bUpdateOnRelease, FALSE))
        UpdateShellList();
    if (::IsWindow(hwnd))
        CZynTreeCtrl::OnLButtonUp(flags, point);
}

void CZynShellTree::OnMouseMove(UINT flags, CPoint point)
{
    HWND hwnd = m_hWnd;
    CZynTreeCtrl::OnMouseMove(flags, point); // a whole drag, perhaps
    // The mark still set with the button up means that a drag took the release and OnLButtonUp
    // didn't come. The selection then returns to the folder the list still shows.
    if (!::IsWindow(hwnd) || !m_bUpdateOnRelease || ::GetKeyState(VK_LBUTTON) < 0)
        return;
    m_bUpdateOnRelease = FALSE;
    if (m_pList) // which has stayed
        SelectPidl(m_pList->GetCurrentItemIdList());
}

void CZynShellTree::OnRButtonDown(UINT, CPoint point)
{
    if (!TakeFocus(this))
        return;
    // The menu is to belong to the item under the pointer. Selected by the program, it counts
    // neither as keyboard nor mouse, so the list follows at once.
    if (HTREEITEM item = HitTest(point))
        SelectItem(item);
}

// --- Context menu

void CZynShellTree::OnContextMenu(CWnd* window, CPoint point)
{
    if (!m_bShellContextMenu) {
        CZynTreeCtrl::OnContextMenu(window, point);
        return;
    }
    HTREEITEM item = nullptr;
    if (point == CPoint(-1, -1)) { // from the keyboard: under the selected item
        item = GetSelectedItem();
        CRect rect;
        if (!item || !GetItemRect(item, rect, TRUE))
            return;
        point = CPoint(rect.left, rect.bottom + 1);
        ClientToScreen(&point);
    } else {
        CPoint clientPoint = point;
        ScreenToClient(&clientPoint);
        item = HitTest(clientPoint);
    }
    // The menu runs its own message loop, in which another request for a menu can arrive. It is
    // ignored until the first is closed.
    if (item && !m_bMenuOpen)
        ShowContextMenu(item, point);
}

void CZynShellTree::ShowContextMenu(HTREEITEM item, CPoint point)
{
    // TrackPopupMenu returns 0 when nothing was chosen, so the commands must begin at 1.
    constexpr UINT FirstCommand = 1, LastCommand = 0x7FFF;
    CZynShellItemInfo* itemInfo = GetItemInfo(item);
    if (!itemInfo || !itemInfo->m_pidlRelative)
        return;
    CZynItemPtr entry(GetShellServices()->CopyItem(itemInfo->m_pidlRelative.get())); // the tree may change meanwhile
    LPCITEMIDLIST pidl = entry.get();
    CComPtr<IShellFolder> folder = itemInfo->m_pParentFolder ? itemInfo->m_pParentFolder : GetDesktopFolder();
    CComPtr<IContextMenu> contextMenu;
    if (FAILED(folder->GetUIObjectOf(m_hWnd, 1, &pidl, IID_IContextMenu, nullptr,
                                     reinterpret_cast<void**>(&contextMenu))) ||
        !contextMenu)
        return;
    CMenu menu;
    menu.CreatePopupMenu();
    contextMenu->QueryContextMenu(menu.m_hMenu, 0, FirstCommand, LastCommand, CMF_EXPLORE);
    // Taken now because the menu and the command can outlast this window, after which the object
    // may be gone.
    HWND hwnd = m_hWnd, hwndParent = ::GetParent(hwnd);
    m_bMenuOpen = TRUE;
    auto command = UINT(menu.TrackPopupMenu(TPM_RETURNCMD | TPM_RIGHTBUTTON, point.x, point.y, this));
    if (!::IsWindow(hwnd))
        return;
    m_bMenuOpen = FALSE;
    if (!command)
        return;
    CWaitCursor wait;
    CMINVOKECOMMANDINFO info{};
    info.cbSize = sizeof info;
    info.hwnd = hwndParent;
    // The handler counts from its first command: 5 from the menu is verb 4. A number in place of a
    // text is passed as a pointer with a small value.
    info.lpVerb = reinterpret_cast<LPCSTR>(ULONG_PTR(command - FirstCommand));
    info.nShow = SW_SHOWNORMAL;
    if (SUCCEEDED(contextMenu->InvokeCommand(&info)) && ::IsWindow(hwndParent))
        ::SendMessageW(hwndParent, ZYNM_ON_AFTER_SHELL_COMMAND, command, LPARAM(hwnd));
    if (::IsWindow(hwnd))
        SetFocus();
}

// --- New names

void CZynShellTree::SetItemIds(HTREEITEM item, LPCITEMIDLIST pidl)
{
    CZynShellItemInfo* info = GetItemInfo(item);
    if (!info)
        return;
    // Closing the item moves a selection below it up to the item, which isn't to be taken for the
    // user's choice.
    CZynValueScope selecting(m_bSelecting, TRUE);
    // What lies below has the old name in its lists.
    Expand(item, TVE_COLLAPSE | TVE_COLLAPSERESET);
    info->m_pidlAbsolute.reset(GetShellServices()->CopyItem(pidl));
    info->m_pidlRelative.reset(GetShellServices()->CopyItem(pidl, TRUE));
    SetItemText(item, GetItemText(*info));
    // The new name may belong elsewhere among its siblings, so they are sorted by their common
    // folder. The desktop and the folders of a group have none, and their order stays.
    TVSORTCB sort{GetParentItem(item), CompareFolders, LPARAM(static_cast<IShellFolder*>(info->m_pParentFolder))};
    if (sort.lParam)
        SortChildrenCB(&sort);
}

// The desktop and other places have their folders' names from the system, which wouldn't find them again.
BOOL CZynShellTree::OnBeginLabelEdit(NMHDR* nmhdr, LRESULT* result)
{
    HTREEITEM item = reinterpret_cast<NMTVDISPINFO*>(nmhdr)->item.hItem;
    CZynShellItemInfo* info = GetItemInfo(item);
    // Asked anew, not taken from the record, as the rights may have changed since the folder was
    // read.
    const ULONG attributes =
        info && info->m_pidlAbsolute ? GetShellServices()->GetItemAttributes(info->m_pidlAbsolute.get()) : 0;
    *result = !(attributes & SFGAO_CANRENAME);
    const int ending = CZynTreeCtrl::GetItemText(item).ReverseFind(u'.'); // stays, as in the list
    // In "report.txt" the last dot is at 6, so "report" is selected. With ".txt" it is at 0 and
    // the whole name stays selected, as for a folder, where a dot doesn't begin an ending.
    if (CEdit* edit = GetEditControl(); edit && ending > 0 && !(attributes & SFGAO_FOLDER))
        edit->SetSel(0, ending);
    return *result != 0; // else the parent may refuse it
}

void CZynShellTree::OnEndLabelEdit(NMHDR* nmhdr, LRESULT* result)
{
    *result = 0; // the tree sets the text itself
    m_Notifier.TellLateNews(m_hWnd);
    const TVITEM& item = reinterpret_cast<NMTVDISPINFO*>(nmhdr)->item;
    CZynShellItemInfo* info = GetItemInfo(item.hItem);
    CString name = item.pszText, old;
    name.Trim();
    // The text is null when the edit was cancelled.
    if (!item.pszText || !info || !info->m_pidlAbsolute || !CZynShellServices::IsValidFileName(name) ||
        !GetItemPath(item.hItem, old))
        return;
    namespace paths = platform::paths;
    // Only the last part changes: for C:\Data\Old and the name New this is C:\Data\New.
    CString fresh = paths::Join(paths::FolderOf(LPCTSTR(old)), LPCTSTR(name)).c_str();
    if (fresh == old || !::MoveFileW(old, fresh))
        return;
    LPITEMIDLIST pidl = nullptr;
    // The file has its new name but the shell doesn't find it, so the item, whose lists hold the
    // old one, is taken out.
    if (FAILED(GetShellServices()->ItemFromPath(fresh, &pidl)) || !pidl) {
        DeleteItem(item.hItem);
        return;
    }
    HTREEITEM treeItem = item.hItem;
    SetItemIds(treeItem, CZynItemPtr(pidl).get());
    EnsureVisible(treeItem); // it stands where its new name belongs
    if (treeItem == GetSelectedItem())
        UpdateShellList(); // it shows the folder under its old name
}

// --- Changes

// The system tells of one folder, not of those in it.
void CZynShellTree::Watch(HTREEITEM item, BOOL isOpen)
{
    // Any earlier notifier goes first, whether the item opens or closes, so an item has at most
    // one.
    m_FolderNotifiers.erase(item);
    const CZynShellItemInfo* info = isOpen && m_nWatchedEvents ? GetItemInfo(item) : nullptr;
    // The desktop is left to m_Notifier. Headings and folders of a group have no item list to
    // watch.
    if (!info || !info->m_pidlAbsolute || item == m_hDesktop)
        return;
    auto notifier = std::make_unique<Notifier>(*this, info->m_pidlAbsolute.get());
    if (notifier->Register(m_hWnd, m_nWatchedEvents, FALSE))
        m_FolderNotifiers[item] = std::move(notifier);
}

LPITEMIDLIST CZynShellTree::Notifier::GetWatchedItem(BOOL& free)
{
    // A folder's list belongs to the record of its tree item and mustn't be freed by the caller.
    // The desktop's is made for this call and must be.
    if (m_folder) {
        free = FALSE;
        return const_cast<LPITEMIDLIST>(m_folder);
    }
    free = TRUE;
    LPITEMIDLIST pidl = nullptr;
    ::SHGetSpecialFolderLocation(m_tree.m_hWnd, CSIDL_DESKTOP, &pidl);
    return pidl;
}

BOOL CZynShellTree::EnableShellNotifications(LONG events)
{
    constexpr LONG ofFolders = SHCNE_MKDIR | SHCNE_RMDIR | SHCNE_MEDIAINSERTED | SHCNE_MEDIAREMOVED |
                               SHCNE_DRIVEREMOVED | SHCNE_DRIVEADD | SHCNE_UPDATEDIR | SHCNE_UPDATEITEM |
                               SHCNE_RENAMEFOLDER;
    constexpr LONG ofFiles = SHCNE_RENAMEITEM | SHCNE_CREATE | SHCNE_DELETE;
    // With 0 the events follow from what the tree shows: those of files are added only when it
    // shows files.
    if (!events)
        events = ofFolders | (m_nEnumFlags & SHCONTF_NONFOLDERS ? ofFiles : 0);
    m_nWatchedEvents = events;
    // Folders opened before this call had no events to watch and are caught up on here. Later ones
    // come through OnItemExpanding.
    for (HTREEITEM item = GetRootItem(); item; item = GetNextItem(item, TVGN_NEXTVISIBLE))
        if (GetItemState(item, TVIS_EXPANDED) & TVIS_EXPANDED)
            Watch(item, TRUE);
    return m_Notifier.Register(m_hWnd, events, TRUE);
}

void CZynShellTree::AddFolder(LPCITEMIDLIST pidl)
{
    CZynItemPtr parent = ParentOf(pidl);
    HTREEITEM parentItem = parent ? FindItem(parent.get()) : nullptr;
    // A parent that isn't in the tree will show the folder when it is read. The second test
    // matters when the same folder is told of twice, by the list and by the system.
    if (!parentItem || FindItem(pidl))
        return;
    // One that is closed may have been read on the way to a folder that was looked for.
    if (GetChildItem(parentItem) || (GetItemState(parentItem, TVIS_EXPANDED) & TVIS_EXPANDED))
        ReadAgain(parentItem);
    else
        ShowButton(parentItem, TRUE);
}

void CZynShellTree::RemoveFolder(HTREEITEM item)
{
    HTREEITEM parent = GetParentItem(item);
    HTREEITEM selected = GetSelectedItem();
    // Climbs from the selection to the root. It stops at item if the selection is that item or
    // lies below it, and ends with null otherwise.
    while (selected && selected != item)
        selected = GetParentItem(selected);
    if (selected) // whoever was in it goes on above, not in the folder beside it
        SelectItem(parent);
    DeleteItem(item);
    if (parent && !GetChildItem(parent)) {
        // The reset also forgets that the folder was once open. Without that, the control wouldn't
        // send TVN_ITEMEXPANDING the next time, and new content wouldn't be read.
        Expand(parent, TVE_COLLAPSE | TVE_COLLAPSERESET);
        ShowButton(parent, FALSE);
    }
}

void CZynShellTree::OnShellChange(LONG event, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2)
{
    // Null also when the folder is there but its parent hasn't been read yet. The cases below must
    // bear that.
    HTREEITEM item = pidl1 ? FindItem(pidl1) : nullptr;
    switch (event) {
    case SHCNE_RENAMEITEM:
    case SHCNE_RENAMEFOLDER:
        // With the same folder above it, as from C:\A\x to C:\A\y, the item is renamed in place.
        // From C:\A\x to C:\B\x it is removed and added instead.
        if (item && pidl2 && GetShellServices()->IsEqual(ParentOf(pidl1).get(), ParentOf(pidl2).get())) {
            SetItemIds(item, pidl2);
        } else { // it went elsewhere
            if (item)
                RemoveFolder(item);
            if (pidl2)
                AddFolder(pidl2);
        }
        break;
    case SHCNE_CREATE:
    case SHCNE_MKDIR: AddFolder(pidl1); break;
    case SHCNE_UPDATEDIR:
    case SHCNE_UPDATEITEM:
        // A closed folder is read when it opens, so only an open one needs a look, and it is
        // rebuilt only if its content really differs.
        if (item && GetItemState(item, TVIS_EXPANDED) & TVIS_EXPANDED && !IsUpToDate(item))
            ReadAgain(item);
        break;
    case SHCNE_DELETE:
    case SHCNE_RMDIR:
    case SHCNE_DRIVEREMOVED:
        // The desktop's item must stay, since FindItem starts every search there.
        if (item && item != m_hDesktop)
            RemoveFolder(item);
        break;
    case SHCNE_MEDIAREMOVED:
        // The drive itself stays in the tree. Its content is dropped and read again when it is
        // next opened.
        if (item)
            Expand(item, TVE_COLLAPSE | TVE_COLLAPSERESET);
        break;
    case SHCNE_DRIVEADD: Refresh(); break;
    }
}
