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
    auto pInfo = std::make_unique<CZynShellItemInfo>();
    pInfo->m_pidlAbsolute.reset(pidl);
    ItemLook look(pidl);
    BRCITEMINFO info{};
    info.mask = BRCIF_TEXT | BRCIF_IMAGE | BRCIF_DYNAMIC | BRCIF_PARAM;
    info.pszText = look.file.szDisplayName;
    info.iImage = look.file.iIcon;
    info.bDynamicChildren = TRUE;
    info.lParam = LPARAM(pInfo.release());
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
    CZynBreadcrumb::OnDestroy();
}

void CZynShellBreadcrumb::DeleteItem(LPDELETEITEMSTRUCT lpDelete)
{
    delete reinterpret_cast<CZynShellItemInfo*>(lpDelete->itemData);
}

// --- Folders

BOOL CZynShellBreadcrumb::IsExcludedItem(IShellFolder* psf, LPCITEMIDLIST pidl)
{
    return GetShellServices() && GetShellServices()->IsExcludedFolder(m_nFilter, psf, pidl);
}

CComPtr<IShellFolder> CZynShellBreadcrumb::BindItem(HBREADCRUMBITEM hItem) const
{
    CComPtr<IShellFolder> pFolder;
    CZynShellItemInfo* pInfo = GetInfo(hItem);
    if (pInfo && pInfo->m_pParentFolder)
        pInfo->m_pParentFolder->BindToObject(pInfo->m_pidlRelative.get(), nullptr, IID_IShellFolder,
                                             reinterpret_cast<void**>(&pFolder));
    else if (pInfo)
        ::SHGetDesktopFolder(&pFolder);
    return pFolder;
}

void CZynShellBreadcrumb::OnGetChildren(HBREADCRUMBITEM hItem)
{
    CWaitCursor wait;
    CZynShellItemInfo* pInfo = GetInfo(hItem);
    CComPtr<IShellFolder> pFolder = GetShellServices() ? BindItem(hItem) : nullptr;
    CComPtr<IEnumIDList> pItems;
    if (!pFolder || IsExcludedItem(pInfo->m_pParentFolder, pInfo->m_pidlRelative.get()) ||
        FAILED(pFolder->EnumObjects(nullptr, m_nEnumFlags, &pItems)))
        return;
    std::vector<CZynItemPtr> children;
    for (LPITEMIDLIST pidl = nullptr; pItems->Next(1, &pidl, nullptr) == S_OK;) {
        CZynItemPtr pChild(pidl);
        if (!IsExcludedItem(pFolder, pidl))
            children.emplace_back(GetShellServices()->ConcatenateItem(pInfo->m_pidlAbsolute.get(), pidl));
    }
    std::ranges::sort(children, [&](const CZynItemPtr& a, const CZynItemPtr& b) {
        return SHORT(LOWORD(DWORD_PTR(pFolder->CompareIDs(0, ::ILFindLastID(a.get()), ::ILFindLastID(b.get()))))) < 0;
    });
    for (const CZynItemPtr& pChild : children)
        InsertChildItem(hItem, pChild.get());
}

BOOL CZynShellBreadcrumb::InsertChildItem(HBREADCRUMBITEM hParent, LPCITEMIDLIST pidl)
{
    auto pInfo = std::make_unique<CZynShellItemInfo>();
    pInfo->m_pParentFolder = BindItem(hParent);
    pInfo->m_pidlAbsolute.reset(GetShellServices()->CopyItem(pidl));
    pInfo->m_pidlRelative.reset(GetShellServices()->CopyItem(pidl, TRUE));
    ItemLook look(pidl);
    if (!InsertItem(look.file.szDisplayName, hParent, look.file.iIcon, LPARAM(pInfo.get()), TRUE))
        return FALSE;
    pInfo.release(); // until WM_DELETEITEM
    return TRUE;
}

void CZynShellBreadcrumb::SetEnumFlags(SHCONTF nFlags)
{
    if (m_nEnumFlags == nFlags)
        return;
    m_nEnumFlags = nFlags;
    if (!m_hWnd)
        return;
    SendMessage(BRCM_DELETEALL);
    InitializeRoot();
}

// --- Paths

CString CZynShellBreadcrumb::GetItemPath(HBREADCRUMBITEM hItem, TCHAR chSeparator)
{
    CZynShellItemInfo* pInfo = GetInfo(hItem);
    CString strPath =
        pInfo && GetShellServices() ? GetShellServices()->GetItemPath(pInfo->m_pidlAbsolute.get()) : CString();
    return strPath.IsEmpty() ? CZynBreadcrumb::GetItemPath(hItem, chSeparator) : strPath;
}

BOOL CZynShellBreadcrumb::ValidatePath(CString& strText)
{
    strText.TrimLeft();
    strText.TrimRight();
    // The shell's short form of the home folder is what people type.
    if (strText == u"~" || strText.Left(2) == u"~/")
        strText = platform::paths::HomeFolder().c_str() + strText.Mid(1);
    return CZynShellServices::ResolvePath(strText, GetSelectedPath(), TRUE);
}

CZynEdit* CZynShellBreadcrumb::CreateInPlaceEdit(CWnd* pParent, const RECT& rect, UINT nID)
{
    CZynEdit* pEdit = CZynBreadcrumb::CreateInPlaceEdit(pParent, rect, nID);
    if (pEdit)
        pEdit->EnableFileSystemAutoComplete(TRUE, GetSelectedPath());
    return pEdit;
}

HBREADCRUMBITEM CZynShellBreadcrumb::FindItemByPidl(LPCITEMIDLIST pidl, BOOL bExact)
{
    CZynShellServices* pServices = GetShellServices();
    HBREADCRUMBITEM hItem = GetRootItem();
    UINT nCount = pServices ? pServices->GetItemCount(pidl) : 0;
    for (UINT nDepth = 1; nDepth <= nCount; nDepth++) {
        CZynItemPtr pPart(pServices->CopyItem(pidl));
        LPITEMIDLIST pEnd = pPart.get();
        for (UINT i = 0; i < nDepth; i++)
            pEnd = pServices->GetNextItem(pEnd);
        pEnd->mkid.cb = 0;
        HBREADCRUMBITEM hFound = nullptr;
        for (int i = 0, nChildren = GetChildCount(hItem); i < nChildren && !hFound; i++) {
            HBREADCRUMBITEM hChild = GetChild(hItem, i);
            CZynShellItemInfo* pInfo = GetInfo(hChild);
            if (pInfo && pServices->IsEqual(pInfo->m_pidlAbsolute.get(), pPart.get()))
                hFound = hChild;
        }
        // Folders that aren't listed are there all the same.
        if (!hFound && pServices->GetItemAttributes(pPart.get()) & SFGAO_FOLDER && InsertChildItem(hItem, pPart.get()))
            hFound = GetChild(hItem, GetChildCount(hItem) - 1);
        if (!hFound)
            return bExact ? nullptr : hItem;
        hItem = hFound;
    }
    return hItem;
}

BOOL CZynShellBreadcrumb::SelectItemByPidl(LPCITEMIDLIST pidl, BOOL bExact)
{
    HBREADCRUMBITEM hItem = FindItemByPidl(pidl, bExact);
    if (hItem)
        SelectItem(hItem);
    return hItem != nullptr;
}

BOOL CZynShellBreadcrumb::SelectPath(const CString& strPath, TCHAR chSeparator)
{
    if (strPath.IsEmpty())
        return SelectDesktop();
    LPITEMIDLIST pidl = nullptr;
    if (!GetShellServices() || FAILED(GetShellServices()->ItemFromPath(strPath, &pidl)) || !pidl)
        return CZynBreadcrumb::SelectPath(strPath, chSeparator);
    CZynItemPtr pItem(pidl);
    return SelectItemByPidl(pidl);
}

// --- List

void CZynShellBreadcrumb::SetShellList(CZynShellList* pList, BOOL bFocusFollows)
{
    m_bFocusFollows = bFocusFollows;
    if (m_pList == pList)
        return;
    if (m_pList)
        m_pList->SetRelatedBreadcrumb(nullptr);
    m_pList = pList;
    if (!pList)
        return;
    pList->SetRelatedBreadcrumb(m_hWnd);
    OnListFolderChanged(pList->GetCurrentItemIdList(), FALSE);
}

void CZynShellBreadcrumb::OnSelectionChanged(HBREADCRUMBITEM hItem)
{
    if (m_bFollowing)
        return;
    CZynShellItemInfo* pInfo = GetInfo(hItem);
    if (!m_pList) {
        if (AfxGetSafeHwnd(GetParent()))
            GetParent()->SendMessage(ZYNM_CHANGE_CURRENT_FOLDER);
        return;
    }
    if (!pInfo)
        return;
    CZynValueScope leading(m_bFollowing, TRUE);
    m_pList->DisplayFolder(pInfo);
    if (m_bFocusFollows && ::GetFocus() == m_hWnd && m_pList)
        m_pList->SetFocus();
}

void CZynShellBreadcrumb::OnListFolderChanged(LPCITEMIDLIST pidlFolder, BOOL)
{
    CZynValueScope following(m_bFollowing, TRUE);
    SelectItemByPidl(pidlFolder, FALSE);
}

void CZynShellBreadcrumb::OnListItemRenamed(LPCITEMIDLIST pidlOld, LPCITEMIDLIST pidlNew)
{
    OnShellChange(SHCNE_RENAMEFOLDER, pidlOld, pidlNew);
}

void CZynShellBreadcrumb::OnListFolderCreated(LPCITEMIDLIST, LPCITEMIDLIST pidlNew)
{
    OnShellChange(SHCNE_MKDIR, pidlNew, nullptr);
}

// --- Changes

LPITEMIDLIST CZynShellBreadcrumb::Notifier::GetWatchedItem(BOOL& bFree)
{
    bFree = FALSE;
    CZynShellItemInfo* pInfo = m_breadcrumb.GetInfo(m_breadcrumb.GetSelectedItem());
    return pInfo ? pInfo->m_pidlAbsolute.get() : nullptr;
}

BOOL CZynShellBreadcrumb::EnableShellNotifications(LONG lEvents)
{
    m_lEvents = lEvents ? lEvents
                        : SHCNE_MKDIR | SHCNE_RMDIR | SHCNE_MEDIAINSERTED | SHCNE_MEDIAREMOVED | SHCNE_DRIVEREMOVED |
                              SHCNE_DRIVEADD | SHCNE_RENAMEFOLDER | SHCNE_UPDATEDIR;
    return m_Notifier.Register(m_hWnd, m_lEvents, FALSE);
}

// What lies within has the old name in its lists.
void CZynShellBreadcrumb::RenameChild(HBREADCRUMBITEM hItem, LPCITEMIDLIST pidl)
{
    CZynShellServices* pServices = GetShellServices();
    CZynShellItemInfo* pInfo = GetInfo(hItem);
    HBREADCRUMBITEM hInner = GetSelectedItem();
    while (hInner && hInner != hItem)
        hInner = GetParentItem(hInner);
    CZynItemPtr pSelected;
    if (hInner && hItem != GetSelectedItem()) {
        LPCITEMIDLIST pidlRest = GetInfo(GetSelectedItem())->m_pidlAbsolute.get();
        for (UINT i = pServices->GetItemCount(pInfo->m_pidlAbsolute.get()); i > 0; i--)
            pidlRest = pServices->GetNextItem(pidlRest);
        pSelected.reset(pServices->ConcatenateItem(pidl, pidlRest));
    }
    pInfo->m_pidlAbsolute.reset(pServices->CopyItem(pidl));
    pInfo->m_pidlRelative.reset(pServices->CopyItem(pidl, TRUE));
    SetItemText(hItem, pServices->GetItemName(pidl));
    if (hItem->m_bLoaded) {
        CZynValueScope following(m_bFollowing, TRUE);
        ReloadItem(hItem);
    }
    if (pSelected)
        SelectItemByPidl(pSelected.get(), FALSE);
}

// Only of items that are there already: nothing is read because of news.
void CZynShellBreadcrumb::OnShellChange(LONG lEvent, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2)
{
    CZynShellServices* pServices = GetShellServices();
    LPITEMIDLIST pidl = nullptr;
    if (!pServices || pServices->GetParentItem(pidl1, &pidl) < 0)
        return;
    CZynItemPtr pParent(pidl);
    HBREADCRUMBITEM hParent = GetSelectedItem(), hItem = nullptr;
    while (hParent && !pServices->IsEqual(GetInfo(hParent)->m_pidlAbsolute.get(), pidl))
        hParent = GetParentItem(hParent);
    if (!hParent || !hParent->m_bLoaded)
        return;
    for (int i = 0, nCount = GetChildCount(hParent); i < nCount && !hItem; i++) {
        HBREADCRUMBITEM hChild = GetChild(hParent, i);
        if (pServices->IsEqual(GetInfo(hChild)->m_pidlAbsolute.get(), pidl1))
            hItem = hChild;
    }
    switch (lEvent) {
    case SHCNE_MKDIR:
    case SHCNE_DRIVEADD:
        if (!hItem)
            InsertChildItem(hParent, pidl1);
        break;
    case SHCNE_RMDIR:
    case SHCNE_DRIVEREMOVED:
        if (hItem)
            CZynBreadcrumb::DeleteItem(hItem);
        break;
    case SHCNE_RENAMEFOLDER:
        if (hItem && pidl2)
            RenameChild(hItem, pidl2);
        break;
    }
}
