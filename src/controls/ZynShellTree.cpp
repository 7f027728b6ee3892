#include "controls/ZynShellTree.h"

#include <algorithm>
#include <set>
#include <vector>

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"

IMPLEMENT_DYNAMIC(CZynShellTree, CZynTreeCtrl)

BEGIN_MESSAGE_MAP(CZynShellTree, CZynTreeCtrl)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_CONTEXTMENU()
ON_WM_RBUTTONDOWN()
ON_WM_LBUTTONDOWN()
ON_NOTIFY_REFLECT(TVN_ITEMEXPANDING, &CZynShellTree::OnItemExpanding)
ON_NOTIFY_REFLECT(TVN_DELETEITEM, &CZynShellTree::OnDeleteItem)
ON_NOTIFY_REFLECT(TVN_ENDLABELEDIT, &CZynShellTree::OnEndLabelEdit)
ON_NOTIFY_REFLECT_EX(TVN_SELCHANGED, &CZynShellTree::OnSelectionChanged)
ON_MESSAGE(WM_SETFONT, &CZynShellTree::OnSetFont)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynShellTree::OnDpiChangedAfterParent)
ON_REGISTERED_MESSAGE(ZYNM_ON_SHELL_NOTIFY, &CZynShellTree::OnShellNotify)
END_MESSAGE_MAP()

namespace
{

CComPtr<IShellFolder> DesktopFolder()
{
    CComPtr<IShellFolder> pDesktop;
    ::SHGetDesktopFolder(&pDesktop);
    return pDesktop;
}

// The list of the folder above; null for the desktop.
CZynItemPtr ParentOf(LPCITEMIDLIST pidl)
{
    LPITEMIDLIST pidlParent = nullptr;
    int nLeft = GetShellServices()->GetParentItem(pidl, &pidlParent);
    CZynItemPtr pParent(pidlParent);
    return nLeft < 0 ? nullptr : std::move(pParent);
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

int CZynShellTree::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynTreeCtrl::OnCreate(lpCreateStruct) == -1 || !GetShellServices())
        return -1;
    UpdateImageList();
    FillRoots();
    return 0;
}

void CZynShellTree::PreSubclassWindow()
{
    CZynTreeCtrl::PreSubclassWindow();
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
    if (m_nExtraItemHeight <= 0)
        return;
    int cx = 0, cy = 0;
    ::ImageList_GetIconSize(HIMAGELIST(SendMessage(TVM_GETIMAGELIST, TVSIL_NORMAL)), &cx, &cy);
    CClientDC dc(this);
    CFont* pOldFont = dc.SelectObject(GetFont() ? GetFont() : CZynCommonTools::GetWindowFont(this));
    TEXTMETRIC metrics{};
    dc.GetTextMetrics(&metrics);
    dc.SelectObject(pOldFont);
    int nHeight = std::max(cy, int(metrics.tmHeight + metrics.tmExternalLeading));
    SetItemHeight(SHORT(nHeight + CZynCommonTools::ScaleByDpi(m_nExtraItemHeight, this)));
}

LRESULT CZynShellTree::OnSetFont(WPARAM, LPARAM)
{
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
    if (m_pList)
        m_pList->SetRelatedShellTree(nullptr);
    m_pList = nullptr;
    m_bSelecting = TRUE;
    DeleteAllItems(); // while their records are still heard of
    m_hDesktop = nullptr;
    CZynTreeCtrl::OnDestroy();
}

void CZynShellTree::SetEnumFlags(SHCONTF nFlags, BOOL bRefresh)
{
    m_nEnumFlags = nFlags;
    if (bRefresh && m_hWnd)
        Refresh();
}

// --- Items

void CZynShellTree::Refresh()
{
    CZynItemPtr pSelected;
    if (CZynShellItemInfo* pInfo = GetItemInfo(GetSelectedItem()))
        pSelected.reset(GetShellServices()->CopyItem(pInfo->m_pidlAbsolute.get()));
    CZynValueScope selecting(m_bSelecting, TRUE);
    DeleteAllItems();
    m_hDesktop = nullptr;
    FillRoots();
    if (pSelected)
        SelectPidl(pSelected.get());
}

void CZynShellTree::FillRoots()
{
    CZynShellServices* pServices = GetShellServices();
    for (int i = 0; m_bShowGroups && i < pServices->GetFolderGroupCount(); i++)
        FillGroup(pServices->GetFolderGroup(i));
    auto pInfo = std::make_unique<CZynShellItemInfo>();
    LPITEMIDLIST pidl = nullptr;
    ::SHGetSpecialFolderLocation(m_hWnd, CSIDL_DESKTOP, &pidl);
    pInfo->m_pidlAbsolute.reset(pidl);
    pInfo->m_pidlRelative.reset(pServices->CopyItem(pidl));
    pInfo->m_ulAttributes = GetItemAttributes(pidl) | SFGAO_HASSUBFOLDER;
    CString strText = GetItemText(*pInfo);
    m_hDesktop = InsertInfo(TVI_ROOT, std::move(pInfo), strText);
    Expand(m_hDesktop, TVE_EXPAND);
}

void CZynShellTree::FillGroup(const CZynFolderGroup& group)
{
    CStringArray arFolders;
    group.GetFolders(arFolders);
    HTREEITEM hGroup = nullptr;
    std::set<std::u16string> known;
    for (int i = 0; i < arFolders.GetSize(); i++) {
        if (!known.insert(LPCTSTR(arFolders[i])).second)
            continue;
        auto pInfo = std::make_unique<CZynShellItemInfo>();
        pInfo->m_strPath = arFolders[i];
        LPITEMIDLIST pidl = nullptr;
        if (FAILED(GetShellServices()->ItemFromPath(arFolders[i], &pidl)) || !pidl)
            continue;
        pInfo->m_ulAttributes = GetItemAttributes(CZynItemPtr(pidl).get()) & ~SFGAO_HASSUBFOLDER;
        CString strText = GetItemText(*pInfo);
        if (strText.IsEmpty())
            continue;
        if (!hGroup) {
            int nImage = group.m_nImage >= 0 ? group.m_nImage : GetItemIcon(*pInfo);
            hGroup = InsertItem(group.m_strName, nImage, nImage);
        }
        InsertInfo(hGroup, std::move(pInfo), strText);
    }
    if (hGroup && group.m_nExpanded)
        Expand(hGroup, TVE_EXPAND);
}

HTREEITEM CZynShellTree::InsertInfo(HTREEITEM hParent, std::unique_ptr<CZynShellItemInfo> pInfo, const CString& strText)
{
    TVINSERTSTRUCT insert{};
    insert.hParent = hParent;
    insert.hInsertAfter = TVI_LAST;
    insert.item.mask = TVIF_TEXT | TVIF_IMAGE | TVIF_SELECTEDIMAGE | TVIF_PARAM | TVIF_CHILDREN | TVIF_STATE;
    insert.item.pszText = const_cast<LPTSTR>(LPCTSTR(strText));
    insert.item.iImage = insert.item.iSelectedImage = GetItemIcon(*pInfo);
    insert.item.cChildren = HasChildren(*pInfo);
    insert.item.stateMask = TVIS_OVERLAYMASK | TVIS_CUT;
    insert.item.state = (pInfo->m_ulAttributes & SFGAO_SHARE ? INDEXTOOVERLAYMASK(1) : 0) |
                        (pInfo->m_ulAttributes & SFGAO_GHOSTED ? TVIS_CUT : 0);
    insert.item.lParam = LPARAM(pInfo.get());
    HTREEITEM hItem = InsertItem(&insert);
    if (hItem)
        pInfo.release(); // until TVN_DELETEITEM
    return hItem;
}

HTREEITEM CZynShellTree::InsertShellItem(HTREEITEM hParent, IShellFolder* psf, LPCITEMIDLIST pidlFolder,
                                         LPCITEMIDLIST pidl)
{
    if (IsExcludedItem(psf, pidl))
        return nullptr;
    CZynShellServices* pServices = GetShellServices();
    auto pInfo = std::make_unique<CZynShellItemInfo>();
    pInfo->m_pParentFolder = psf;
    pInfo->m_pidlRelative.reset(pServices->CopyItem(pidl));
    pInfo->m_pidlAbsolute.reset(pServices->ConcatenateItem(pidlFolder, pidl));
    pInfo->m_ulAttributes = GetItemAttributes(pInfo->m_pidlAbsolute.get());
    CString strText = GetItemText(*pInfo);
    return InsertInfo(hParent, std::move(pInfo), strText);
}

void CZynShellTree::OnDeleteItem(NMHDR* pNMHDR, LRESULT* pResult)
{
    *pResult = 0;
    delete reinterpret_cast<CZynShellItemInfo*>(reinterpret_cast<NMTREEVIEW*>(pNMHDR)->itemOld.lParam);
}

CString CZynShellTree::GetItemText(const CZynShellItemInfo& info)
{
    if (info.m_strPath.IsEmpty())
        return GetShellServices()->GetItemName(info.m_pidlAbsolute.get());
    SHFILEINFO file{};
    ::SHGetFileInfoW(info.m_strPath, 0, &file, sizeof file, SHGFI_DISPLAYNAME);
    return file.szDisplayName;
}

int CZynShellTree::GetItemIcon(const CZynShellItemInfo& info)
{
    SHFILEINFO file{};
    constexpr UINT flags = SHGFI_SYSICONINDEX | SHGFI_SMALLICON;
    BOOL bPath = !info.m_strPath.IsEmpty();
    auto lpszItem = bPath ? LPCWSTR(info.m_strPath) : LPCWSTR(info.m_pidlAbsolute.get());
    return ::SHGetFileInfoW(lpszItem, 0, &file, sizeof file, flags | (bPath ? 0 : SHGFI_PIDL)) ? file.iIcon : -1;
}

BOOL CZynShellTree::IsExcludedItem(IShellFolder* psf, LPCITEMIDLIST pidlRelative)
{
    UINT nArchives = m_nEnumFlags & SHCONTF_NONFOLDERS ? 1 : 0;
    return GetShellServices()->IsExcludedFolder(m_nFilter | nArchives, psf, pidlRelative);
}

ULONG CZynShellTree::GetItemAttributes(LPCITEMIDLIST pidl)
{
    return GetShellServices()->GetItemAttributes(pidl);
}

BOOL CZynShellTree::HasChildren(const CZynShellItemInfo& info)
{
    ULONG ulFolder = m_nEnumFlags & SHCONTF_NONFOLDERS ? SFGAO_FOLDER | SFGAO_HASSUBFOLDER : SFGAO_HASSUBFOLDER;
    return info.m_strPath.IsEmpty() && info.m_ulAttributes & ulFolder;
}

// --- Opening folders

CComPtr<IShellFolder> CZynShellTree::BindItem(HTREEITEM hItem)
{
    CComPtr<IShellFolder> pFolder;
    CZynShellItemInfo* pInfo = GetItemInfo(hItem);
    if (!pInfo || !pInfo->m_pidlAbsolute)
        return pFolder;
    if (!GetShellServices()->GetItemCount(pInfo->m_pidlAbsolute.get()))
        return DesktopFolder();
    DesktopFolder()->BindToObject(pInfo->m_pidlAbsolute.get(), nullptr, IID_IShellFolder,
                                  reinterpret_cast<void**>(&pFolder));
    return pFolder;
}

void CZynShellTree::FillItem(HTREEITEM hItem)
{
    CZynShellItemInfo* pInfo = GetItemInfo(hItem);
    if (!pInfo || GetChildItem(hItem))
        return;
    CWaitCursor wait;
    if (CComPtr<IShellFolder> pFolder = BindItem(hItem))
        EnumerateChildren(hItem, pFolder, pInfo->m_pidlAbsolute.get());
    if (!GetChildItem(hItem))
        ShowButton(hItem, FALSE);
}

void CZynShellTree::EnumerateChildren(HTREEITEM hItem, IShellFolder* psf, LPCITEMIDLIST pidlFolder)
{
    CComPtr<IEnumIDList> pItems;
    if (FAILED(psf->EnumObjects(m_bOwnerForEnum ? m_hWnd : nullptr, m_nEnumFlags, &pItems)) || !pItems)
        return;
    std::vector<CZynItemPtr> items;
    for (LPITEMIDLIST pidl = nullptr; pItems->Next(1, &pidl, nullptr) == S_OK;)
        items.emplace_back(pidl);
    std::ranges::sort(items, [&](const CZynItemPtr& a, const CZynItemPtr& b) {
        HRESULT hr = psf->CompareIDs(0, a.get(), b.get());
        return SUCCEEDED(hr) && SHORT(LOWORD(DWORD_PTR(hr))) < 0;
    });
    SetRedraw(FALSE);
    for (const CZynItemPtr& pItem : items)
        InsertShellItem(hItem, psf, pidlFolder, pItem.get());
    SetRedraw(TRUE);
}

// What was closed is read again when it opens.
void CZynShellTree::OnItemExpanding(NMHDR* pNMHDR, LRESULT* pResult)
{
    *pResult = 0;
    const auto& note = *reinterpret_cast<NMTREEVIEW*>(pNMHDR);
    HTREEITEM hItem = note.itemNew.hItem;
    if (note.action == TVE_EXPAND) {
        FillItem(hItem);
    } else if (GetItemInfo(hItem) && !m_bResetting) {
        CZynValueScope resetting(m_bResetting, TRUE);
        Expand(hItem, TVE_COLLAPSE | TVE_COLLAPSERESET);
    }
}

void CZynShellTree::ShowButton(HTREEITEM hItem, BOOL bShow)
{
    TVITEM item{};
    item.mask = TVIF_CHILDREN;
    item.hItem = hItem;
    item.cChildren = bShow;
    SetItem(&item);
}

void CZynShellTree::ReadAgain(HTREEITEM hItem)
{
    // The selection may lie within, and goes back there.
    CZynItemPtr pSelected;
    if (CZynShellItemInfo* pInfo = GetItemInfo(GetSelectedItem()))
        pSelected.reset(GetShellServices()->CopyItem(pInfo->m_pidlAbsolute.get()));
    BOOL bOpen = GetItemState(hItem, TVIS_EXPANDED) & TVIS_EXPANDED;
    CZynValueScope selecting(m_bSelecting, TRUE);
    Expand(hItem, TVE_COLLAPSE | TVE_COLLAPSERESET);
    ShowButton(hItem, TRUE);
    if (bOpen)
        Expand(hItem, TVE_EXPAND);
    if (pSelected && !SelectPidl(pSelected.get()))
        SelectPidl(pSelected.get(), FALSE);
}

// --- Finding and selecting

HTREEITEM CZynShellTree::FindItem(LPCITEMIDLIST pidl, BOOL bExpand)
{
    CZynShellServices* pServices = GetShellServices();
    HTREEITEM hItem = m_hDesktop;
    for (UINT nDepth = 1, nCount = pServices->GetItemCount(pidl); hItem && nDepth <= nCount; nDepth++) {
        CZynItemPtr pPart(pServices->CopyItem(pidl));
        LPITEMIDLIST pidlEnd = pPart.get();
        for (UINT i = 0; i < nDepth; i++)
            pidlEnd = pServices->GetNextItem(pidlEnd);
        pidlEnd->mkid.cb = 0;
        if (bExpand)
            FillItem(hItem);
        HTREEITEM hChild = GetChildItem(hItem);
        while (hChild &&
               !(GetItemInfo(hChild) && pServices->IsEqual(GetItemInfo(hChild)->m_pidlAbsolute.get(), pPart.get())))
            hChild = GetNextSiblingItem(hChild);
        hItem = hChild;
    }
    return hItem;
}

BOOL CZynShellTree::SelectPidl(LPCITEMIDLIST pidl, BOOL bExpand)
{
    if (!GetShellServices() || !m_hWnd)
        return FALSE;
    HTREEITEM hItem = FindItem(pidl, bExpand);
    for (CZynItemPtr pParent = ParentOf(pidl); !hItem && !bExpand && pParent; pParent = ParentOf(pParent.get()))
        hItem = FindItem(pParent.get());
    if (!hItem)
        return FALSE;
    CZynValueScope selecting(m_bSelecting, TRUE);
    SelectItem(hItem);
    EnsureVisible(hItem);
    return TRUE;
}

BOOL CZynShellTree::SelectPath(LPCTSTR lpszPath, BOOL bExpand)
{
    LPITEMIDLIST pidl = nullptr;
    if (!GetShellServices() || FAILED(GetShellServices()->ItemFromPath(lpszPath, &pidl)) || !pidl)
        return FALSE;
    return SelectPidl(CZynItemPtr(pidl).get(), bExpand);
}

BOOL CZynShellTree::GetItemPath(HTREEITEM hItem, CString& strPath)
{
    CZynShellItemInfo* pInfo = GetItemInfo(hItem ? hItem : GetSelectedItem());
    if (!pInfo)
        return FALSE;
    strPath =
        pInfo->m_strPath.IsEmpty() ? GetShellServices()->GetItemPath(pInfo->m_pidlAbsolute.get()) : pInfo->m_strPath;
    return !strPath.IsEmpty();
}

HTREEITEM CZynShellTree::FindComputerItem()
{
    FillItem(m_hDesktop);
    for (HTREEITEM hItem = GetChildItem(m_hDesktop); hItem; hItem = GetNextSiblingItem(hItem)) {
        CZynShellItemInfo* pInfo = GetItemInfo(hItem);
        if (pInfo && GetShellServices()->IsComputer(pInfo->m_pParentFolder, pInfo->m_pidlRelative.get()))
            return hItem;
    }
    return nullptr;
}

HTREEITEM CZynShellTree::InsertChildByPath(HTREEITEM hParent, LPCTSTR lpszPath)
{
    CZynShellItemInfo* pInfo = GetItemInfo(hParent);
    CComPtr<IShellFolder> pFolder = BindItem(hParent);
    LPITEMIDLIST pidl = nullptr;
    if (!pFolder || FAILED(GetShellServices()->ItemFromPath(lpszPath, &pidl)) || !pidl)
        return nullptr;
    return InsertShellItem(hParent, pFolder, pInfo->m_pidlAbsolute.get(), ::ILFindLastID(CZynItemPtr(pidl).get()));
}

// --- With a list

void CZynShellTree::SetShellList(CZynShellList* pList, BOOL bDeferKeyboard, BOOL bClickShows)
{
    if (m_pList && m_pList != pList)
        m_pList->SetRelatedShellTree(nullptr);
    m_pList = pList;
    m_bDeferKeyboard = bDeferKeyboard;
    m_bClickShows = bClickShows;
    if (pList)
        pList->SetRelatedShellTree(m_hWnd);
}

BOOL CZynShellTree::OnSelectionChanged(NMHDR* pNMHDR, LRESULT* pResult)
{
    *pResult = 0;
    m_bListUpdatePending = FALSE;
    if (m_bSelecting)
        return FALSE;
    if (m_pList && m_bDeferKeyboard && reinterpret_cast<NMTREEVIEW*>(pNMHDR)->action == TVC_BYKEYBOARD) {
        m_bListUpdatePending = TRUE;
        return TRUE;
    }
    UpdateShellList();
    return m_pList != nullptr;
}

void CZynShellTree::UpdateShellList()
{
    m_bListUpdatePending = FALSE;
    const CZynShellItemInfo* pInfo = GetItemInfo(GetSelectedItem());
    if (!m_pList || !pInfo)
        return;
    CWaitCursor wait;
    HWND hwndList = m_pList->m_hWnd;
    CZynShellList* pList = m_pList;
    pList->m_bIsSynchronising = TRUE;
    if (pInfo->m_strPath.IsEmpty())
        pList->DisplayFolder(pInfo);
    else
        pList->DisplayFolder(LPCTSTR(pInfo->m_strPath));
    if (::IsWindow(hwndList))
        pList->m_bIsSynchronising = FALSE;
}

void CZynShellTree::OnListFolderChanged(LPCITEMIDLIST pidlFolder, BOOL bExpand)
{
    m_bListUpdatePending = FALSE;
    if (!SelectPidl(pidlFolder, bExpand))
        SelectPidl(pidlFolder, FALSE);
}

void CZynShellTree::OnListItemRenamed(LPCITEMIDLIST pidlOld, LPCITEMIDLIST pidlNew)
{
    if (HTREEITEM hItem = FindItem(pidlOld))
        SetItemIds(hItem, pidlNew);
}

void CZynShellTree::OnListFolderCreated(LPCITEMIDLIST, LPCITEMIDLIST pidlNew)
{
    AddFolder(pidlNew);
}

void CZynShellTree::OnLButtonDown(UINT nFlags, CPoint point)
{
    HWND hwnd = m_hWnd;
    UINT nHit = 0;
    HTREEITEM hItem = HitTest(point, &nHit);
    UINT nOnItem = TVHT_ONITEMICON | TVHT_ONITEMLABEL | (GetStyle() & TVS_FULLROWSELECT ? TVHT_ONITEMRIGHT : 0);
    if (m_pList && m_bClickShows && hItem && hItem == GetSelectedItem() && nHit & nOnItem)
        UpdateShellList();
    if (::IsWindow(hwnd))
        CZynTreeCtrl::OnLButtonDown(nFlags, point);
}

void CZynShellTree::OnRButtonDown(UINT, CPoint point)
{
    SetFocus();
    if (HTREEITEM hItem = HitTest(point))
        SelectItem(hItem);
}

// --- Context menu

void CZynShellTree::OnContextMenu(CWnd* pWnd, CPoint point)
{
    if (!m_bShellContextMenu) {
        CZynTreeCtrl::OnContextMenu(pWnd, point);
        return;
    }
    HTREEITEM hItem = nullptr;
    if (point == CPoint(-1, -1)) { // from the keyboard: under the selected item
        hItem = GetSelectedItem();
        CRect rect;
        if (!hItem || !GetItemRect(hItem, rect, TRUE))
            return;
        point = CPoint(rect.left, rect.bottom + 1);
        ClientToScreen(&point);
    } else {
        CPoint ptClient = point;
        ScreenToClient(&ptClient);
        hItem = HitTest(ptClient);
    }
    if (hItem && !m_bMenuOpen)
        ShowContextMenu(hItem, point);
}

void CZynShellTree::ShowContextMenu(HTREEITEM hItem, CPoint point)
{
    constexpr UINT FirstCommand = 1, LastCommand = 0x7FFF;
    CZynShellItemInfo* pInfo = GetItemInfo(hItem);
    if (!pInfo || !pInfo->m_pidlRelative)
        return;
    CZynItemPtr pItem(GetShellServices()->CopyItem(pInfo->m_pidlRelative.get())); // the tree may change meanwhile
    LPCITEMIDLIST pidl = pItem.get();
    CComPtr<IShellFolder> pFolder = pInfo->m_pParentFolder ? pInfo->m_pParentFolder : DesktopFolder();
    CComPtr<IContextMenu> pContextMenu;
    if (FAILED(pFolder->GetUIObjectOf(m_hWnd, 1, &pidl, IID_IContextMenu, nullptr,
                                      reinterpret_cast<void**>(&pContextMenu))) ||
        !pContextMenu)
        return;
    CMenu menu;
    menu.CreatePopupMenu();
    pContextMenu->QueryContextMenu(menu.m_hMenu, 0, FirstCommand, LastCommand, CMF_EXPLORE);
    HWND hwnd = m_hWnd, hwndParent = ::GetParent(hwnd);
    m_bMenuOpen = TRUE;
    auto nCommand = UINT(menu.TrackPopupMenu(TPM_RETURNCMD | TPM_RIGHTBUTTON, point.x, point.y, this));
    if (!::IsWindow(hwnd))
        return;
    m_bMenuOpen = FALSE;
    if (!nCommand)
        return;
    CWaitCursor wait;
    CMINVOKECOMMANDINFO info{};
    info.cbSize = sizeof info;
    info.hwnd = hwndParent;
    info.lpVerb = reinterpret_cast<LPCSTR>(ULONG_PTR(nCommand - FirstCommand));
    info.nShow = SW_SHOWNORMAL;
    if (SUCCEEDED(pContextMenu->InvokeCommand(&info)) && ::IsWindow(hwndParent))
        ::SendMessageW(hwndParent, ZYNM_ON_AFTER_SHELL_COMMAND, nCommand, LPARAM(hwnd));
    if (::IsWindow(hwnd))
        SetFocus();
}

// --- New names

void CZynShellTree::SetItemIds(HTREEITEM hItem, LPCITEMIDLIST pidl)
{
    CZynShellItemInfo* pInfo = GetItemInfo(hItem);
    if (!pInfo)
        return;
    CZynValueScope selecting(m_bSelecting, TRUE);
    // What lies below has the old name in its lists.
    Expand(hItem, TVE_COLLAPSE | TVE_COLLAPSERESET);
    pInfo->m_pidlAbsolute.reset(GetShellServices()->CopyItem(pidl));
    pInfo->m_pidlRelative.reset(GetShellServices()->CopyItem(pidl, TRUE));
    SetItemText(hItem, GetItemText(*pInfo));
}

void CZynShellTree::OnEndLabelEdit(NMHDR* pNMHDR, LRESULT* pResult)
{
    *pResult = 0; // the tree sets the text itself
    const TVITEM& item = reinterpret_cast<NMTVDISPINFO*>(pNMHDR)->item;
    CZynShellItemInfo* pInfo = GetItemInfo(item.hItem);
    CString strName = item.pszText, strOld;
    strName.Trim();
    if (!item.pszText || !pInfo || !pInfo->m_pidlAbsolute || !CZynShellServices::IsValidFileName(strName) ||
        !GetItemPath(item.hItem, strOld))
        return;
    namespace paths = platform::paths;
    CString strNew = paths::Join(paths::FolderOf(LPCTSTR(strOld)), LPCTSTR(strName)).c_str();
    if (strNew == strOld || !::MoveFileW(strOld, strNew))
        return;
    LPITEMIDLIST pidl = nullptr;
    if (FAILED(GetShellServices()->ItemFromPath(strNew, &pidl)) || !pidl) {
        DeleteItem(item.hItem);
        return;
    }
    HTREEITEM hItem = item.hItem;
    SetItemIds(hItem, CZynItemPtr(pidl).get());
    if (hItem == GetSelectedItem())
        UpdateShellList(); // it shows the folder under its old name
}

// --- Changes

LPITEMIDLIST CZynShellTree::Notifier::GetWatchedItem(BOOL& bFree)
{
    bFree = TRUE;
    LPITEMIDLIST pidl = nullptr;
    ::SHGetSpecialFolderLocation(m_tree.m_hWnd, CSIDL_DESKTOP, &pidl);
    return pidl;
}

BOOL CZynShellTree::EnableShellNotifications(LONG lEvents)
{
    constexpr LONG ofFolders = SHCNE_MKDIR | SHCNE_RMDIR | SHCNE_MEDIAINSERTED | SHCNE_MEDIAREMOVED |
                               SHCNE_DRIVEREMOVED | SHCNE_DRIVEADD | SHCNE_UPDATEDIR | SHCNE_UPDATEITEM |
                               SHCNE_RENAMEFOLDER;
    constexpr LONG ofFiles = SHCNE_RENAMEITEM | SHCNE_CREATE | SHCNE_DELETE;
    if (!lEvents)
        lEvents = ofFolders | (m_nEnumFlags & SHCONTF_NONFOLDERS ? ofFiles : 0);
    return m_Notifier.Register(m_hWnd, lEvents, TRUE);
}

void CZynShellTree::AddFolder(LPCITEMIDLIST pidl)
{
    CZynItemPtr pParent = ParentOf(pidl);
    HTREEITEM hParent = pParent ? FindItem(pParent.get()) : nullptr;
    if (!hParent || FindItem(pidl))
        return;
    if (GetItemState(hParent, TVIS_EXPANDED) & TVIS_EXPANDED)
        ReadAgain(hParent);
    else
        ShowButton(hParent, TRUE);
}

void CZynShellTree::RemoveFolder(HTREEITEM hItem)
{
    HTREEITEM hParent = GetParentItem(hItem);
    DeleteItem(hItem);
    if (hParent && !GetChildItem(hParent)) {
        Expand(hParent, TVE_COLLAPSE | TVE_COLLAPSERESET);
        ShowButton(hParent, FALSE);
    }
}

void CZynShellTree::OnShellChange(LONG lEvent, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2)
{
    HTREEITEM hItem = pidl1 ? FindItem(pidl1) : nullptr;
    switch (lEvent) {
    case SHCNE_RENAMEITEM:
    case SHCNE_RENAMEFOLDER:
        if (hItem && pidl2 && GetShellServices()->IsEqual(ParentOf(pidl1).get(), ParentOf(pidl2).get())) {
            SetItemIds(hItem, pidl2);
        } else { // it went elsewhere
            if (hItem)
                RemoveFolder(hItem);
            if (pidl2)
                AddFolder(pidl2);
        }
        break;
    case SHCNE_CREATE:
    case SHCNE_MKDIR: AddFolder(pidl1); break;
    case SHCNE_UPDATEDIR:
    case SHCNE_UPDATEITEM:
        if (hItem && GetItemState(hItem, TVIS_EXPANDED) & TVIS_EXPANDED)
            ReadAgain(hItem);
        break;
    case SHCNE_DELETE:
    case SHCNE_RMDIR:
    case SHCNE_DRIVEREMOVED:
        if (hItem && hItem != m_hDesktop)
            RemoveFolder(hItem);
        break;
    case SHCNE_MEDIAREMOVED:
        if (hItem)
            Expand(hItem, TVE_COLLAPSE | TVE_COLLAPSERESET);
        break;
    case SHCNE_DRIVEADD: Refresh(); break;
    }
}
