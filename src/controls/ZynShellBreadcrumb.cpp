#include "controls/ZynShellBreadcrumb.h"

#include <algorithm>
#include <vector>

#include "controls/ZynEdit.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"

IMPLEMENT_DYNAMIC(CZynShellBreadcrumb, CZynBreadcrumb)

BEGIN_MESSAGE_MAP(CZynShellBreadcrumb, CZynBreadcrumb)
ON_WM_DESTROY()
ON_WM_DELETEITEM_REFLECT()
ON_REGISTERED_MESSAGE(ZYNM_ON_SHELL_NOTIFY, &CZynShellBreadcrumb::OnShellNotify)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynShellBreadcrumb::OnDpiChangedAfterParent)
END_MESSAGE_MAP()

namespace
{

struct ItemLook {
    explicit ItemLook(LPCITEMIDLIST pidl)
    {
        ::SHGetFileInfoW(LPCWSTR(pidl), 0, &file, sizeof file,
                         SHGFI_PIDL | SHGFI_DISPLAYNAME | SHGFI_SYSICONINDEX | SHGFI_SMALLICON);
    }
    SHFILEINFO file{};
};

}

CZynShellBreadcrumb::CZynShellBreadcrumb() : m_Notifier(*this) {}

CZynShellBreadcrumb::~CZynShellBreadcrumb()
{
    DestroyWindow(); // while it can still take leave of its list
}

void CZynShellBreadcrumb::InitializeRoot()
{
    if (!GetShellServices())
        return;
    SendMessage(BRCM_SETIMAGELIST, 0, LPARAM(SystemInfo().GetShellImageList(this, FALSE)));
    LPITEMIDLIST pidl = nullptr;
    ::SHGetSpecialFolderLocation(m_hWnd, CSIDL_DESKTOP, &pidl);
    auto itemInfo = std::make_unique<CZynShellItemInfo>();
    itemInfo->m_pidlAbsolute.reset(pidl);
    ItemLook look(pidl);
    BRCITEMINFO info{};
    info.mask = BRCIF_TEXT | BRCIF_IMAGE | BRCIF_DYNAMIC | BRCIF_PARAM;
    info.pszText = look.file.szDisplayName;
    info.iImage = look.file.iIcon;
    info.bDynamicChildren = TRUE;
    info.lParam = LPARAM(itemInfo.release());
    SendMessage(BRCM_SETITEM, WPARAM(GetRootItem()), LPARAM(&info));
}

LRESULT CZynShellBreadcrumb::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    LRESULT result = Default();
    SendMessage(BRCM_SETIMAGELIST, 0, LPARAM(SystemInfo().GetShellImageList(this, FALSE)));
    return result;
}

void CZynShellBreadcrumb::OnDestroy()
{
    m_Notifier.Unregister();
    if (m_pList)
        m_pList->SetRelatedBreadcrumb(nullptr);
    m_pList = nullptr;
    CZynBreadcrumb::OnDestroy();
}

void CZynShellBreadcrumb::DeleteItem(LPDELETEITEMSTRUCT remove)
{
    delete reinterpret_cast<CZynShellItemInfo*>(remove->itemData);
}

// --- Folders

BOOL CZynShellBreadcrumb::IsExcludedItem(IShellFolder* psf, LPCITEMIDLIST pidl)
{
    return GetShellServices() && GetShellServices()->IsExcludedFolder(m_nFilter, psf, pidl);
}

CComPtr<IShellFolder> CZynShellBreadcrumb::BindItem(HBREADCRUMBITEM item) const
{
    CComPtr<IShellFolder> folder;
    CZynShellItemInfo* info = GetInfo(item);
    if (info && info->m_pParentFolder)
        info->m_pParentFolder->BindToObject(info->m_pidlRelative.get(), nullptr, IID_IShellFolder,
                                            reinterpret_cast<void**>(&folder));
    else if (info)
        ::SHGetDesktopFolder(&folder);
    return folder;
}

std::vector<CZynItemPtr> CZynShellBreadcrumb::ReadFolders(HBREADCRUMBITEM item)
{
    CWaitCursor wait;
    CZynShellItemInfo* info = GetInfo(item);
    CComPtr<IShellFolder> folder = GetShellServices() ? BindItem(item) : nullptr;
    CComPtr<IEnumIDList> items;
    std::vector<CZynItemPtr> folders;
    if (!folder || IsExcludedItem(info->m_pParentFolder, info->m_pidlRelative.get()) ||
        FAILED(folder->EnumObjects(nullptr, m_nEnumFlags, &items)))
        return folders;
    for (LPITEMIDLIST pidl = nullptr; items->Next(1, &pidl, nullptr) == S_OK;) {
        CZynItemPtr child(pidl);
        if (!IsExcludedItem(folder, pidl))
            folders.emplace_back(GetShellServices()->ConcatenateItem(info->m_pidlAbsolute.get(), pidl));
    }
    std::ranges::sort(folders, [&](const CZynItemPtr& a, const CZynItemPtr& b) {
        return SHORT(LOWORD(DWORD_PTR(folder->CompareIDs(0, ::ILFindLastID(a.get()), ::ILFindLastID(b.get()))))) < 0;
    });
    return folders;
}

void CZynShellBreadcrumb::OnGetChildren(HBREADCRUMBITEM item)
{
    for (const CZynItemPtr& folder : ReadFolders(item))
        InsertChildItem(item, folder.get());
}

// News comes of one folder only; the menus of all have to be right.
void CZynShellBreadcrumb::OnUpdateChildren(HBREADCRUMBITEM item)
{
    std::vector<CZynItemPtr> folders = ReadFolders(item);
    HBREADCRUMBITEM onPath = GetSelectedItem();
    while (onPath && GetParentItem(onPath) != item)
        onPath = GetParentItem(onPath);
    std::vector<HBREADCRUMBITEM> gone;
    for (int i = 0, count = GetChildCount(item); i < count; i++) {
        HBREADCRUMBITEM child = GetChild(item, i);
        const auto same = std::ranges::find_if(folders, [&](const CZynItemPtr& folder) {
            return GetShellServices()->IsEqual(folder.get(), GetInfo(child)->m_pidlAbsolute.get());
        });
        if (same != folders.end())
            folders.erase(same);
        else if (child != onPath)
            gone.push_back(child);
    }
    for (HBREADCRUMBITEM child : gone)
        CZynBreadcrumb::DeleteItem(child);
    for (const CZynItemPtr& folder : folders)
        InsertChildItem(item, folder.get());
}

BOOL CZynShellBreadcrumb::InsertChildItem(HBREADCRUMBITEM parent, LPCITEMIDLIST pidl)
{
    auto info = std::make_unique<CZynShellItemInfo>();
    info->m_pParentFolder = BindItem(parent);
    info->m_pidlAbsolute.reset(GetShellServices()->CopyItem(pidl));
    info->m_pidlRelative.reset(GetShellServices()->CopyItem(pidl, TRUE));
    ItemLook look(pidl);
    if (!InsertItem(look.file.szDisplayName, parent, look.file.iIcon, LPARAM(info.get()), TRUE))
        return FALSE;
    info.release(); // until WM_DELETEITEM
    return TRUE;
}

void CZynShellBreadcrumb::SetEnumFlags(SHCONTF flags)
{
    if (m_nEnumFlags == flags)
        return;
    m_nEnumFlags = flags;
    if (!m_hWnd)
        return;
    SendMessage(BRCM_DELETEALL);
    InitializeRoot();
}

// --- Paths

CString CZynShellBreadcrumb::GetItemPath(HBREADCRUMBITEM item, TCHAR chSeparator)
{
    CZynShellItemInfo* info = GetInfo(item);
    CString path = info && GetShellServices() ? GetShellServices()->GetItemPath(info->m_pidlAbsolute.get()) : CString();
    return path.IsEmpty() ? CZynBreadcrumb::GetItemPath(item, chSeparator) : path;
}

BOOL CZynShellBreadcrumb::ValidatePath(CString& text)
{
    text.Trim(u" \t\""); // as it was copied from a command
    return CZynShellServices::ResolvePath(text, GetSelectedPath(), TRUE);
}

CZynEdit* CZynShellBreadcrumb::CreateInPlaceEdit(CWnd* parent, const RECT& rect, UINT id)
{
    CZynEdit* edit = CZynBreadcrumb::CreateInPlaceEdit(parent, rect, id);
    if (edit)
        edit->EnableFileSystemAutoComplete(TRUE, GetSelectedPath());
    return edit;
}

HBREADCRUMBITEM CZynShellBreadcrumb::FindItemByPidl(LPCITEMIDLIST pidl, BOOL exact)
{
    CZynShellServices* services = GetShellServices();
    HBREADCRUMBITEM item = GetRootItem();
    UINT count = services ? services->GetItemCount(pidl) : 0;
    for (UINT depth = 1; depth <= count; depth++) {
        CZynItemPtr part(services->CopyItem(pidl));
        LPITEMIDLIST end = part.get();
        for (UINT i = 0; i < depth; i++)
            end = services->GetNextItem(end);
        end->mkid.cb = 0;
        HBREADCRUMBITEM found = nullptr;
        for (int i = 0, children = GetChildCount(item); i < children && !found; i++) {
            HBREADCRUMBITEM child = GetChild(item, i);
            CZynShellItemInfo* info = GetInfo(child);
            if (info && services->IsEqual(info->m_pidlAbsolute.get(), part.get()))
                found = child;
        }
        // Folders that aren't listed are there all the same.
        if (!found && services->GetItemAttributes(part.get()) & SFGAO_FOLDER && InsertChildItem(item, part.get()))
            found = GetChild(item, GetChildCount(item) - 1);
        if (!found)
            return exact ? nullptr : item;
        item = found;
    }
    return item;
}

BOOL CZynShellBreadcrumb::SelectItemByPidl(LPCITEMIDLIST pidl, BOOL exact)
{
    HBREADCRUMBITEM item = FindItemByPidl(pidl, exact);
    if (item)
        SelectItem(item);
    return item != nullptr;
}

BOOL CZynShellBreadcrumb::SelectPath(const CString& path, TCHAR chSeparator)
{
    if (path.IsEmpty())
        return SelectDesktop();
    LPITEMIDLIST pidl = nullptr;
    if (!GetShellServices() || FAILED(GetShellServices()->ItemFromPath(path, &pidl)) || !pidl)
        return CZynBreadcrumb::SelectPath(path, chSeparator);
    CZynItemPtr item(pidl);
    return SelectItemByPidl(pidl);
}

// --- List

void CZynShellBreadcrumb::SetShellList(CZynShellList* list, BOOL focusFollows)
{
    m_bFocusFollows = focusFollows;
    if (m_pList == list)
        return;
    if (m_pList)
        m_pList->SetRelatedBreadcrumb(nullptr);
    m_pList = list;
    if (!list)
        return;
    list->SetRelatedBreadcrumb(m_hWnd);
    OnListFolderChanged(list->GetCurrentItemIdList(), FALSE);
}

void CZynShellBreadcrumb::OnSelectionChanged(HBREADCRUMBITEM item)
{
    if (m_bFollowing)
        return;
    CZynShellItemInfo* info = GetInfo(item);
    if (!m_pList) {
        if (AfxGetSafeHwnd(GetParent()))
            GetParent()->SendMessage(ZYNM_CHANGE_CURRENT_FOLDER);
        return;
    }
    if (!info)
        return;
    CZynValueScope leading(m_bFollowing, TRUE);
    m_pList->DisplayFolder(info);
    if (!m_bFocusFollows || ::GetFocus() != m_hWnd || !m_pList)
        return;
    auto* view = DYNAMIC_DOWNCAST(CView, m_pList->GetParent());
    if (CFrameWnd* frame = view ? view->GetParentFrame() : nullptr)
        frame->SetActiveView(view); // gets the commands, too
    if (m_pList)
        m_pList->SetFocus();
}

void CZynShellBreadcrumb::OnListFolderChanged(LPCITEMIDLIST pidlFolder, BOOL)
{
    CZynValueScope following(m_bFollowing, TRUE);
    SelectItemByPidl(pidlFolder, FALSE);
}

void CZynShellBreadcrumb::OnListItemRenamed(LPCITEMIDLIST pidlOld, LPCITEMIDLIST pidlNew)
{
    OnShellChange(pidlNew ? SHCNE_RENAMEFOLDER : SHCNE_RMDIR, pidlOld, pidlNew);
}

void CZynShellBreadcrumb::OnListFolderCreated(LPCITEMIDLIST, LPCITEMIDLIST pidlNew)
{
    OnShellChange(SHCNE_MKDIR, pidlNew, nullptr);
}

// --- Changes

LPITEMIDLIST CZynShellBreadcrumb::Notifier::GetWatchedItem(BOOL& free)
{
    free = FALSE;
    CZynShellItemInfo* info = m_breadcrumb.GetInfo(m_breadcrumb.GetSelectedItem());
    return info ? info->m_pidlAbsolute.get() : nullptr;
}

BOOL CZynShellBreadcrumb::EnableShellNotifications(LONG events)
{
    m_lEvents = events ? events
                       : SHCNE_MKDIR | SHCNE_RMDIR | SHCNE_MEDIAINSERTED | SHCNE_MEDIAREMOVED | SHCNE_DRIVEREMOVED |
                             SHCNE_DRIVEADD | SHCNE_RENAMEFOLDER | SHCNE_UPDATEDIR;
    return m_Notifier.Register(m_hWnd, m_lEvents, FALSE);
}

// What lies within has the old name in its lists.
void CZynShellBreadcrumb::RenameChild(HBREADCRUMBITEM item, LPCITEMIDLIST pidl)
{
    CZynShellServices* services = GetShellServices();
    CZynShellItemInfo* info = GetInfo(item);
    HBREADCRUMBITEM inner = GetSelectedItem();
    while (inner && inner != item)
        inner = GetParentItem(inner);
    CZynItemPtr selected;
    if (inner && item != GetSelectedItem()) {
        LPCITEMIDLIST pidlRest = GetInfo(GetSelectedItem())->m_pidlAbsolute.get();
        for (UINT i = services->GetItemCount(info->m_pidlAbsolute.get()); i > 0; i--)
            pidlRest = services->GetNextItem(pidlRest);
        selected.reset(services->ConcatenateItem(pidl, pidlRest));
    }
    info->m_pidlAbsolute.reset(services->CopyItem(pidl));
    info->m_pidlRelative.reset(services->CopyItem(pidl, TRUE));
    SetItemText(item, services->GetItemName(pidl));
    if (item->m_bLoaded) {
        CZynValueScope following(m_bFollowing, TRUE);
        ReloadItem(item);
    }
    if (selected)
        SelectItemByPidl(selected.get(), FALSE);
}

// Only of items that are there already: nothing is read because of news.
void CZynShellBreadcrumb::OnShellChange(LONG event, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2)
{
    CZynShellServices* services = GetShellServices();
    LPITEMIDLIST pidl = nullptr;
    if (!services || services->GetParentItem(pidl1, &pidl) < 0)
        return;
    CZynItemPtr parent(pidl);
    HBREADCRUMBITEM parentItem = GetSelectedItem(), item = nullptr;
    while (parentItem && !services->IsEqual(GetInfo(parentItem)->m_pidlAbsolute.get(), pidl))
        parentItem = GetParentItem(parentItem);
    if (!parentItem || !parentItem->m_bLoaded)
        return;
    for (int i = 0, count = GetChildCount(parentItem); i < count && !item; i++) {
        HBREADCRUMBITEM child = GetChild(parentItem, i);
        if (services->IsEqual(GetInfo(child)->m_pidlAbsolute.get(), pidl1))
            item = child;
    }
    switch (event) {
    case SHCNE_MKDIR:
    case SHCNE_DRIVEADD:
        if (!item)
            InsertChildItem(parentItem, pidl1);
        break;
    case SHCNE_RMDIR:
    case SHCNE_DRIVEREMOVED:
        if (item)
            CZynBreadcrumb::DeleteItem(item);
        break;
    case SHCNE_RENAMEFOLDER:
        if (item && pidl2)
            RenameChild(item, pidl2);
        break;
    }
}
