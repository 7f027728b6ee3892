#include "controls/ZynShellList.h"

#include <algorithm>
#include <set>
#include <utility>
#include <vector>

#include "controls/ZynShellView.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynSystemInfo.h"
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
ON_NOTIFY_REFLECT(LVN_ENDLABELEDIT, &CZynShellList::OnEndLabelEdit)
ON_REGISTERED_MESSAGE(ZYNM_ON_SHELL_NOTIFY, &CZynShellList::OnShellNotify)
ON_REGISTERED_MESSAGE(ZYNM_PREPARE_THUMBNAIL, &CZynShellList::OnPrepareThumbnail)
ON_MESSAGE(WM_STYLECHANGED, &CZynShellList::OnShellStyleChanged)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynShellList::OnDpiChangedAfterParent)
END_MESSAGE_MAP()

namespace
{

constexpr UINT FirstCommand = 1, LastCommand = 0x7FFF;

// The menu that is open, of whichever list: it gets the messages about its items.
IContextMenu2* openMenu = nullptr;

CComPtr<IShellFolder> DesktopFolder()
{
    CComPtr<IShellFolder> pDesktop;
    ::SHGetDesktopFolder(&pDesktop);
    return pDesktop;
}

CString NameOf(LPCITEMIDLIST pidl)
{
    return GetShellServices() ? GetShellServices()->GetItemName(pidl) : CString();
}

CString PathOf(LPCITEMIDLIST pidl)
{
    return GetShellServices() ? GetShellServices()->GetItemPath(pidl) : CString();
}

}

CZynShellList::CZynShellList() : m_Notifier(*this) {}

CZynShellList::~CZynShellList()
{
    DestroyWindow(); // while it can still take leave of its partners
}

// --- Set-up

int CZynShellList::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    return CZynListCtrl::OnCreate(lpCreateStruct) != -1 && InitShellList() ? 0 : -1;
}

void CZynShellList::PreSubclassWindow()
{
    CZynListCtrl::PreSubclassWindow();
    if (!AfxGetThreadState()->m_pWndInit)
        InitShellList();
}

BOOL CZynShellList::InitShellList()
{
    CZynShellServices* pServices = GetShellServices();
    if (!pServices)
        return FALSE;
    ModifyStyle(0, LVS_SHAREIMAGELISTS);
    SetImageLists();
    InitColumns();
    if (!m_pCurrentFolder) {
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
    for (int nList : {LVSIL_NORMAL, LVSIL_SMALL}) {
        HIMAGELIST hImages = SystemInfo().GetShellImageList(this, nList == LVSIL_NORMAL);
        SendMessage(LVM_SETIMAGELIST, WPARAM(nList), LPARAM(hImages));
        int cx = 0, cy = 0;
        if (nList == LVSIL_NORMAL && ::ImageList_GetIconSize(hImages, &cx, &cy))
            m_sizeThumbnail = CSize(cx, cy);
    }
}

LRESULT CZynShellList::OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = OnThemeOrDpiChanged(wParam, lParam);
    SetImageLists();
    return result;
}

void CZynShellList::InitColumns()
{
    CZynResourceScope resources;
    constexpr struct {
        UINT nText;
        int nWidth, nFormat;
    } columns[] = {{IDS_SHELL_NAME, 200, LVCFMT_LEFT},
                   {IDS_SHELL_SIZE, 75, LVCFMT_RIGHT},
                   {IDS_SHELL_TYPE, 100, LVCFMT_LEFT},
                   {IDS_SHELL_MODIFIED, 150, LVCFMT_LEFT}};
    for (int i = 0; i < int(std::size(columns)); i++) {
        CString strTitle;
        strTitle.LoadString(columns[i].nText);
        InsertColumn(i, strTitle, columns[i].nFormat, CZynCommonTools::ScaleByDpi(columns[i].nWidth, this), i);
    }
    InitHeader();
}

void CZynShellList::OnDestroy()
{
    ClearThumbnails();
    m_Notifier.Unregister();
    DeleteAllItems();
    for (HWND hwnd : {std::exchange(m_hwndRelatedTree, nullptr), std::exchange(m_hwndRelatedBreadcrumb, nullptr)}) {
        if (CZynShellListPartner* pPartner = GetPartner(hwnd))
            pPartner->OnListDestroyed();
    }
    ReleaseCurrentFolder();
    CZynListCtrl::OnDestroy();
}

CZynShellListPartner* CZynShellList::GetPartner(HWND hwnd) const
{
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
    CComPtr<IShellFolder> pFolder;
    HRESULT hr = S_OK;
    if (!info.m_pParentFolder)
        pFolder = DesktopFolder();
    else
        hr = info.m_pParentFolder->BindToObject(info.m_pidlRelative.get(), nullptr, IID_IShellFolder,
                                                reinterpret_cast<void**>(&pFolder));
    // The record may belong to an item that is about to go.
    CZynItemPtr pidl(GetShellServices()->CopyItem(info.m_pidlAbsolute.get()));
    BOOL bIsDesktop = !info.m_pParentFolder;
    ReleaseCurrentFolder();
    if (FAILED(hr))
        return hr;
    m_pCurrentFolder = pFolder;
    m_pidlCurrent = std::move(pidl);
    m_bIsDesktop = bIsDesktop;
    if (m_Notifier.IsRegistered())
        m_Notifier.Register(m_hWnd, GetNotificationEvents(), FALSE);
    return S_OK;
}

HRESULT CZynShellList::DisplayFolder(const CZynShellItemInfo* pInfo)
{
    CZynShellServices* pServices = GetShellServices();
    if (!pServices)
        return E_FAIL;
    HRESULT hr = S_OK;
    if (pInfo) {
        if (m_bSkipSameFolder && m_pidlCurrent && pServices->IsEqual(pInfo->m_pidlAbsolute.get(), m_pidlCurrent.get()))
            return S_OK;
        hr = BindFolder(*pInfo);
    }
    if (SUCCEEDED(hr) || !m_pCurrentFolder) {
        DeleteAllItems();
        ClearThumbnails();
    }
    if (m_pCurrentFolder)
        FillList();
    if (pInfo && SUCCEEDED(hr))
        TellNewFolder();
    return hr;
}

void CZynShellList::FillList()
{
    CWaitCursor wait;
    BOOL bVisible = IsWindowVisible();
    if (bVisible)
        SetRedraw(FALSE);
    EnumObjects(m_pCurrentFolder, m_pidlCurrent.get());
    if (GetViewMode() == VIEW_REPORT)
        Sort(std::max(GetSortColumn(), 0), IsSortAscending());
    else if (m_bSortAfterFill)
        Sort(ColumnName);
    if (bVisible) {
        SetRedraw(TRUE);
        RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
    }
}

void CZynShellList::TellNewFolder()
{
    HWND hwnd = m_hWnd;
    if (CZynShellListPartner* pTree = m_bIsSynchronising ? nullptr : GetPartner(m_hwndRelatedTree))
        pTree->OnListFolderChanged(m_pidlCurrent.get(), m_bExpandInTree);
    if (CZynShellListPartner* pBreadcrumb = ::IsWindow(hwnd) ? GetPartner(m_hwndRelatedBreadcrumb) : nullptr)
        pBreadcrumb->OnListFolderChanged(m_pidlCurrent.get(), FALSE);
    if (!::IsWindow(hwnd))
        return;
    CWnd* pParent = GetParent();
    if (!AfxGetSafeHwnd(pParent))
        return;
    pParent->SendMessage(ZYNM_CHANGE_CURRENT_FOLDER);
    if (!::IsWindow(hwnd))
        return;
    if (auto* pView = DYNAMIC_DOWNCAST(CZynShellView, GetParent())) {
        if (!GetCurrentFolderPath(pView->m_strFolder))
            GetCurrentFolderDisplayName(pView->m_strFolder);
        pView->OnCurrentFolderChanged(pView->m_strFolder);
    }
}

HRESULT CZynShellList::DisplayFolder(LPCTSTR lpszPath)
{
    CZynShellServices* pServices = GetShellServices();
    if (!pServices)
        return E_FAIL;
    LPITEMIDLIST pidl = nullptr;
    HRESULT hr = pServices->ItemFromPath(lpszPath, &pidl);
    if (FAILED(hr) || !pidl)
        return FAILED(hr) ? hr : E_INVALIDARG;
    CZynShellItemInfo info;
    info.m_pParentFolder = DesktopFolder();
    info.m_pidlAbsolute.reset(pidl);
    info.m_pidlRelative.reset(pServices->CopyItem(pidl));
    return DisplayFolder(&info);
}

HRESULT CZynShellList::DisplayParentFolder()
{
    CZynShellServices* pServices = GetShellServices();
    if (!pServices || !m_pidlCurrent)
        return E_FAIL;
    LPITEMIDLIST pidl = nullptr;
    int nLeft = pServices->GetParentItem(m_pidlCurrent.get(), &pidl);
    if (nLeft < 0)
        return E_FAIL;
    CZynShellItemInfo info;
    info.m_pidlAbsolute.reset(pidl);
    if (nLeft > 0) {
        info.m_pParentFolder = DesktopFolder();
        info.m_pidlRelative.reset(pServices->CopyItem(pidl));
    }
    return DisplayFolder(&info);
}

HRESULT CZynShellList::SyncWithItem(const CZynShellItemInfo& info)
{
    CString strPath = info.m_strPath.IsEmpty() ? PathOf(info.m_pidlAbsolute.get()) : info.m_strPath, strCurrent;
    if (GetCurrentFolderPath(strCurrent) && CZynShellServices::IsSamePath(strCurrent, strPath))
        return S_OK;
    return info.m_strPath.IsEmpty() ? DisplayFolder(&info) : DisplayFolder(LPCTSTR(info.m_strPath));
}

void CZynShellList::Refresh()
{
    // The items are found again by their names.
    std::set<std::u16string> selected;
    std::u16string focused;
    for (int i = 0; i < GetItemCount(); i++) {
        UINT nState = GetItemState(i, LVIS_SELECTED | LVIS_FOCUSED);
        if (nState & LVIS_SELECTED)
            selected.insert(LPCTSTR(GetItemText(i, 0)));
        if (nState & LVIS_FOCUSED)
            focused = LPCTSTR(GetItemText(i, 0));
    }
    int nTop = GetTopIndex();
    DisplayFolder(static_cast<const CZynShellItemInfo*>(nullptr));
    for (int i = 0; i < GetItemCount() && (!selected.empty() || !focused.empty()); i++) {
        std::u16string name = LPCTSTR(GetItemText(i, 0));
        UINT nState = (selected.contains(name) ? LVIS_SELECTED : 0) | (name == focused ? LVIS_FOCUSED : 0);
        if (nState)
            SetItemState(i, nState, nState);
    }
    if (nTop > 0 && nTop < GetItemCount()) {
        EnsureVisible(GetItemCount() - 1, FALSE);
        EnsureVisible(nTop, FALSE);
    }
}

BOOL CZynShellList::GetCurrentFolderPath(CString& strPath) const
{
    strPath = PathOf(m_pidlCurrent.get());
    return !strPath.IsEmpty();
}

BOOL CZynShellList::GetCurrentFolderDisplayName(CString& strName) const
{
    strName = NameOf(m_pidlCurrent.get());
    return !strName.IsEmpty();
}

void CZynShellList::SetEnumFlags(SHCONTF nFlags)
{
    if (m_nEnumFlags == nFlags)
        return;
    m_nEnumFlags = nFlags;
    if (m_hWnd)
        Refresh();
}

// --- Items

HRESULT CZynShellList::EnumObjects(IShellFolder* psf, LPCITEMIDLIST pidlFolder)
{
    CComPtr<IEnumIDList> pItems;
    HRESULT hr = psf->EnumObjects(m_bOwnerForEnum ? m_hWnd : nullptr, m_nEnumFlags, &pItems);
    if (FAILED(hr) || !pItems)
        return hr;
    LPITEMIDLIST pidl = nullptr;
    for (int nCount = 0; nCount < m_nMaxItems && pItems->Next(1, &pidl, nullptr) == S_OK; nCount++) {
        CZynItemPtr pItem(pidl);
        AddItem(psf, pidlFolder, pidl);
    }
    return S_OK;
}

int CZynShellList::AddItem(IShellFolder* psf, LPCITEMIDLIST pidlFolder, LPCITEMIDLIST pidlRelative)
{
    CZynShellServices* pServices = GetShellServices();
    auto pInfo = std::make_unique<CZynShellItemInfo>();
    pInfo->m_pParentFolder = psf;
    pInfo->m_pidlRelative.reset(pServices->CopyItem(pidlRelative));
    pInfo->m_pidlAbsolute.reset(pServices->ConcatenateItem(pidlFolder, pidlRelative));
    if (!IncludeItem(pInfo.get()))
        return -1;
    CString strName = NameOf(pInfo->m_pidlAbsolute.get());
    LVITEM item{};
    item.mask = LVIF_TEXT | LVIF_IMAGE | LVIF_PARAM;
    item.pszText = const_cast<LPTSTR>(LPCTSTR(strName));
    item.iImage = I_IMAGECALLBACK;
    item.lParam = LPARAM(pInfo.get());
    int nItem = InsertItem(&item);
    if (nItem >= 0)
        pInfo.release(); // until LVN_DELETEITEM
    return nItem;
}

void CZynShellList::OnDeleteItem(NMHDR* pNMHDR, LRESULT* pResult)
{
    *pResult = 0;
    int nItem = reinterpret_cast<NMLISTVIEW*>(pNMHDR)->iItem;
    if (auto found = m_Thumbnails.find(nItem); found != m_Thumbnails.end()) {
        if (found->second.m_hBitmap)
            ::DeleteObject(found->second.m_hBitmap);
        m_Thumbnails.erase(found);
    }
    std::unique_ptr<CZynShellItemInfo> pInfo(GetItemInfo(nItem));
    if (pInfo)
        SetItemData(nItem, 0);
}

// Also after a change of the name: the old lists go.
void CZynShellList::SetItemIds(CZynShellItemInfo& info, LPCITEMIDLIST pidl)
{
    info.m_pidlAbsolute.reset(GetShellServices()->CopyItem(pidl));
    info.m_pidlRelative.reset(GetShellServices()->CopyItem(pidl, TRUE));
    info.m_strTypeName.Empty();
    info.m_nStatus = -1;
}

ULONG CZynShellList::GetItemAttributes(LPCITEMIDLIST pidl, IShellFolder* psf)
{
    ULONG ulAttributes = SFGAO_FOLDER | SFGAO_LINK | SFGAO_SHARE | SFGAO_GHOSTED;
    LPCITEMIDLIST pidlLast = ::ILFindLastID(pidl);
    return psf && SUCCEEDED(psf->GetAttributesOf(1, &pidlLast, &ulAttributes)) ? ulAttributes : 0;
}

void CZynShellList::OnPrepareItem(int nItem)
{
    CZynShellItemInfo* pInfo = nItem >= 0 && nItem < GetItemCount() ? GetItemInfo(nItem) : nullptr;
    if (!pInfo || pInfo->m_bHasDetails || !pInfo->m_pidlAbsolute)
        return;
    pInfo->m_bHasDetails = TRUE; // what follows may paint
    pInfo->m_ulAttributes = GetItemAttributes(pInfo->m_pidlAbsolute.get(), pInfo->m_pParentFolder);
    LVITEM item{};
    item.mask = LVIF_IMAGE | LVIF_STATE;
    item.iItem = nItem;
    item.iImage = OnGetItemIcon(nItem, pInfo);
    UINT nOverlay = (pInfo->m_ulAttributes & SFGAO_SHARE ? 1 : 0) | (pInfo->m_ulAttributes & SFGAO_LINK ? 2 : 0);
    if (nOverlay) {
        item.stateMask |= LVIS_OVERLAYMASK;
        item.state |= INDEXTOOVERLAYMASK(nOverlay);
    }
    if (pInfo->m_ulAttributes & SFGAO_GHOSTED) {
        item.stateMask |= LVIS_CUT;
        item.state |= LVIS_CUT;
    }
    SetItem(&item);
    SetItemSubTexts(nItem, FALSE);
}

BOOL CZynShellList::SetItemSubTexts(int nItem, BOOL bFromFirst, BOOL bOnlyEmpty)
{
    CZynShellItemInfo* pInfo = GetItemInfo(nItem);
    int nColumns = GetViewMode() == VIEW_REPORT ? GetHeaderWithInit().GetItemCount() : 1;
    for (int i = bFromFirst ? 0 : 1; pInfo && i < nColumns; i++) {
        if (bOnlyEmpty && !GetItemText(nItem, i).IsEmpty())
            return FALSE;
        SetItemText(nItem, i, OnGetItemText(nItem, i, pInfo));
    }
    return TRUE;
}

int CZynShellList::OnGetItemIcon(int, CZynShellItemInfo* pInfo)
{
    SHFILEINFO info{};
    if (!::SHGetFileInfoW(LPCWSTR(pInfo->m_pidlAbsolute.get()), 0, &info, sizeof info,
                          SHGFI_PIDL | SHGFI_SYSICONINDEX | SHGFI_SMALLICON | SHGFI_LINKOVERLAY))
        return I_IMAGENONE;
    auto hImages = HIMAGELIST(SendMessage(LVM_GETIMAGELIST, LVSIL_SMALL));
    if (SystemInfo().m_bValidateIconIndexes && info.iIcon >= ::ImageList_GetImageCount(hImages))
        return I_IMAGENONE;
    return info.iIcon;
}

BOOL CZynShellList::ReadStatus(CZynShellItemInfo& info)
{
    if (info.m_nStatus < 0) {
        CString strPath = PathOf(info.m_pidlAbsolute.get());
        info.m_nStatus = !strPath.IsEmpty() && platform::GetFileStatus(LPCTSTR(strPath), info.m_Status);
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

CString CZynShellList::OnGetItemText(int, int nColumn, CZynShellItemInfo* pInfo)
{
    CString strText;
    switch (nColumn) {
    case ColumnName: return NameOf(pInfo->m_pidlAbsolute.get());
    case ColumnType: return ReadTypeName(*pInfo);
    case ColumnSize:
        if (ReadStatus(*pInfo) && !pInfo->m_Status.isFolder)
            OnFormatFileSize(pInfo->m_Status.size, strText);
        break;
    case ColumnModified:
        if (ReadStatus(*pInfo))
            OnFormatFileDate(pInfo->m_Status.modified, strText);
        break;
    }
    return strText;
}

void CZynShellList::OnFormatFileSize(ULONGLONG nSize, CString& str)
{
    OnPreFormatFileSize(nSize, str);
    if (!str.IsEmpty())
        return;
    constexpr DWORD UserLocale = 0x400;
    std::string number = nSize ? std::to_string((nSize >> 10) + 1) : "0";
    CString strNumber(std::u16string(number.begin(), number.end()).c_str());
    TCHAR szText[64]{}, szDecimal[8]{};
    if (::GetNumberFormatW(UserLocale, LOCALE_NOUSEROVERRIDE, strNumber, nullptr, szText, 64) &&
        ::GetLocaleInfoW(UserLocale, LOCALE_SDECIMAL, szDecimal, 8)) {
        std::u16string whole = szText;
        str = whole.substr(0, whole.rfind(szDecimal)).c_str();
    } else {
        str = strNumber;
    }
    str += u" KB";
}

void CZynShellList::OnFormatFileDate(std::time_t time, CString& str)
{
    str = COleDateTime(time).Format();
}

int CZynShellList::OnCompareItems(LPARAM lParam1, LPARAM lParam2, int iColumn)
{
    auto* pInfo1 = reinterpret_cast<CZynShellItemInfo*>(lParam1);
    auto* pInfo2 = reinterpret_cast<CZynShellItemInfo*>(lParam2);
    if (!pInfo1 || !pInfo2)
        return 0;
    if (iColumn == ColumnName) {
        HRESULT hr = pInfo1->m_pParentFolder->CompareIDs(0, pInfo1->m_pidlRelative.get(), pInfo2->m_pidlRelative.get());
        return FAILED(hr) ? 0 : SHORT(LOWORD(DWORD_PTR(hr)));
    }
    if (iColumn == ColumnType) {
        const CString &strType1 = ReadTypeName(*pInfo1), &strType2 = ReadTypeName(*pInfo2);
        return strType1.IsEmpty() || strType2.IsEmpty() ? 0 : ::lstrcmpiW(strType1, strType2);
    }
    if (iColumn != ColumnSize && iColumn != ColumnModified)
        return 0;
    BOOL bFirst = ReadStatus(*pInfo1), bSecond = ReadStatus(*pInfo2);
    if (!bFirst || !bSecond)
        return bFirst - bSecond; // those that nobody knows anything of come first
    const platform::FileStatus &status1 = pInfo1->m_Status, &status2 = pInfo2->m_Status;
    if (status1.isFolder != status2.isFolder) // sizes: folders first; times: after all files
        return status1.isFolder == (iColumn == ColumnSize) ? -1 : 1;
    if (iColumn == ColumnSize)
        return status1.isFolder ? 0 : int(status1.size > status2.size) - int(status1.size < status2.size);
    return int(status1.modified > status2.modified) - int(status1.modified < status2.modified);
}

BOOL CZynShellList::GetItemPath(int nItem, CString& strPath)
{
    CZynShellItemInfo* pInfo = GetItemInfo(nItem);
    strPath = pInfo ? PathOf(pInfo->m_pidlAbsolute.get()) : CString();
    return !strPath.IsEmpty();
}

int CZynShellList::GetSingleSelectedItem()
{
    return GetSelectedCount() == 1 ? GetNextItem(-1, LVNI_SELECTED) : -1;
}

int CZynShellList::FindItemByPidl(LPCITEMIDLIST pidl)
{
    for (int i = 0; pidl && i < GetItemCount(); i++) {
        CZynShellItemInfo* pInfo = GetItemInfo(i);
        if (pInfo && GetShellServices()->IsEqual(pInfo->m_pidlAbsolute.get(), pidl))
            return i;
    }
    return -1;
}

// --- Commands

int CZynShellList::DoDefaultAction(int nItem)
{
    CZynShellServices* pServices = GetShellServices();
    CZynShellItemInfo* pInfo = GetItemInfo(nItem);
    if (!pServices || !pInfo)
        return CZynShellServices::CommandFailed;
    int nResult = pServices->InvokeShellCommand(this, pInfo->m_pParentFolder, pInfo->m_pidlRelative.get());
    if (nResult == CZynShellServices::CommandOpenFolder)
        DisplayFolder(pInfo);
    return nResult;
}

void CZynShellList::OnDoubleClick(NMHDR*, LRESULT* pResult)
{
    *pResult = 0;
    int nItem = GetNextItem(-1, LVNI_SELECTED);
    if (nItem >= 0)
        DoDefaultAction(nItem);
}

void CZynShellList::OnReturn(NMHDR*, LRESULT* pResult)
{
    *pResult = 0;
    int nItem = GetNextItem(-1, LVNI_FOCUSED);
    if (nItem >= 0)
        DoDefaultAction(nItem);
}

void CZynShellList::OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags)
{
    if (nChar == VK_BACK)
        DisplayParentFolder();
    else if (nChar == VK_F5)
        Refresh();
    else
        CZynListCtrl::OnKeyDown(nChar, nRepCnt, nFlags);
}

BOOL CZynShellList::RunCommand(int nCommand)
{
    CZynShellItemInfo* pInfo = GetItemInfo(GetSingleSelectedItem());
    return pInfo && GetShellServices() &&
           GetShellServices()->InvokeShellCommand(this, pInfo->m_pParentFolder, pInfo->m_pidlRelative.get(),
                                                  nCommand) == CZynShellServices::CommandDone;
}

BOOL CZynShellList::CopySelection()
{
    return GetSingleSelectedItem() >= 0 && RunCommand(CZynShellServices::CommandCopy);
}

BOOL CZynShellList::CutSelection()
{
    return GetSingleSelectedItem() >= 0 && RunCommand(CZynShellServices::CommandCut);
}

BOOL CZynShellList::PasteIntoFolder()
{
    CString strPath;
    LPITEMIDLIST pidl = nullptr;
    if (GetSelectedCount() || !GetCurrentFolderPath(strPath) || !GetShellServices() ||
        FAILED(GetShellServices()->ItemFromPath(strPath, &pidl)))
        return FALSE;
    CZynItemPtr pFolder(pidl);
    return GetShellServices()->InvokeShellCommand(this, DesktopFolder(), pidl, CZynShellServices::CommandPaste) ==
           CZynShellServices::CommandDone;
}

BOOL CZynShellList::DeleteItemFile(int nItem, BOOL bPermanent, BOOL bConfirm)
{
    CString strPath;
    if (!GetItemPath(nItem, strPath))
        return FALSE;
    std::u16string paths = LPCTSTR(strPath);
    paths += u'\0'; // the end of the list
    SHFILEOPSTRUCT operation{};
    operation.hwnd = m_hWnd;
    operation.wFunc = FO_DELETE;
    operation.pFrom = paths.c_str();
    operation.fFlags = WORD(FOF_SILENT | (bPermanent ? 0 : FOF_ALLOWUNDO) | (bConfirm ? 0 : FOF_NOCONFIRMATION));
    return ::SHFileOperationW(&operation) == 0 && !operation.fAnyOperationsAborted;
}

void CZynShellList::OnEndLabelEdit(NMHDR* pNMHDR, LRESULT* pResult)
{
    *pResult = 0; // the list sets the text itself
    const LVITEM& item = reinterpret_cast<NMLVDISPINFO*>(pNMHDR)->item;
    if (item.pszText)
        RenameItem(item.iItem, item.pszText);
}

BOOL CZynShellList::RenameItem(int nItem, CString strName)
{
    strName.TrimLeft();
    strName.TrimRight();
    CString strFolder, strOld;
    CZynShellItemInfo* pInfo = GetItemInfo(nItem);
    if (!pInfo || !CZynShellServices::IsValidFileName(strName) || !GetCurrentFolderPath(strFolder) ||
        !GetItemPath(nItem, strOld))
        return FALSE;
    CString strNew = platform::paths::Join(LPCTSTR(strFolder), LPCTSTR(strName)).c_str();
    if (strNew == strOld || !::MoveFileW(strOld, strNew))
        return FALSE;
    LPITEMIDLIST pidl = nullptr;
    if (FAILED(GetShellServices()->ItemFromPath(strNew, &pidl)) || !pidl) {
        DeleteItem(nItem);
        return FALSE;
    }
    CZynItemPtr pNew(pidl), pOld(GetShellServices()->CopyItem(pInfo->m_pidlAbsolute.get()));
    SetItemIds(*pInfo, pidl);
    SetItemSubTexts(nItem, TRUE);
    for (HWND hwnd : {m_hwndRelatedTree, m_hwndRelatedBreadcrumb}) {
        CZynShellListPartner* pPartner = GetPartner(hwnd);
        if (pPartner && !pPartner->IsRegisteredForChanges())
            pPartner->OnListItemRenamed(pOld.get(), pidl);
    }
    OnAfterRename(nItem);
    return TRUE;
}

BOOL CZynShellList::CreateNewFolder(const CString& strName, void* pSecurity, BOOL bSelect)
{
    CString strFolder;
    if (!m_pCurrentFolder || !CZynShellServices::IsValidFileName(strName) || !GetCurrentFolderPath(strFolder))
        return FALSE;
    CString strPath = platform::paths::Join(LPCTSTR(strFolder), LPCTSTR(strName)).c_str();
    LPITEMIDLIST pidl = nullptr;
    if (!::CreateDirectoryW(strPath, pSecurity) || FAILED(GetShellServices()->ItemFromPath(strPath, &pidl)) || !pidl)
        return FALSE;
    CZynItemPtr pNew(pidl);
    ClearThumbnails();
    int nItem = AddItem(m_pCurrentFolder, m_pidlCurrent.get(), ::ILFindLastID(pidl));
    if (nItem < 0)
        return FALSE;
    if (bSelect) {
        EnsureVisible(nItem, FALSE);
        SetItemState(nItem, LVIS_SELECTED, LVIS_SELECTED);
    }
    for (HWND hwnd : {m_hwndRelatedTree, m_hwndRelatedBreadcrumb}) {
        CZynShellListPartner* pPartner = GetPartner(hwnd);
        if (pPartner && !pPartner->IsRegisteredForChanges())
            pPartner->OnListFolderCreated(m_pidlCurrent.get(), pidl);
    }
    return TRUE;
}

// --- Context menu

LRESULT CZynShellList::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (openMenu &&
        (message == UINT(WM_DRAWITEM) || message == UINT(WM_MEASUREITEM) || message == UINT(WM_INITMENUPOPUP))) {
        openMenu->HandleMenuMsg(message, wParam, lParam);
        return 0;
    }
    return CZynListCtrl::WindowProc(message, wParam, lParam);
}

void CZynShellList::OnContextMenu(CWnd* pWnd, CPoint point)
{
    if (openMenu)
        return;
    if (!m_bShellContextMenu) {
        CZynListCtrl::OnContextMenu(pWnd, point);
        return;
    }
    if (!m_pCurrentFolder)
        return;
    int nClicked = -1;
    if (point == CPoint(-1, -1)) { // from the keyboard: under the last selected item
        int nLast = -1;
        for (int i = GetNextItem(-1, LVNI_SELECTED); i >= 0; i = GetNextItem(i, LVNI_SELECTED))
            nLast = i;
        CRect rect;
        if (nLast < 0 || !GetItemRect(nLast, rect, LVIR_BOUNDS))
            return;
        point = CPoint(rect.left, rect.bottom + 1);
        ClientToScreen(&point);
    } else {
        LVHITTESTINFO hit{};
        hit.pt = point;
        ScreenToClient(&hit.pt);
        if (HitTest(&hit) >= 0 && hit.flags & LVHT_ONITEM)
            nClicked = hit.iItem;
        if (nClicked < 0)
            return;
    }
    ShowContextMenu(point, nClicked);
}

// For all that is selected; the clicked item comes first.
void CZynShellList::ShowContextMenu(CPoint point, int nClicked)
{
    std::vector<int> items;
    if (nClicked >= 0)
        items.push_back(nClicked);
    for (int i = GetNextItem(-1, LVNI_SELECTED); i >= 0; i = GetNextItem(i, LVNI_SELECTED)) {
        if (i != nClicked)
            items.push_back(i);
    }
    std::vector<CZynItemPtr> copies; // the list may change while the menu is open
    std::vector<LPCITEMIDLIST> pidls;
    for (int nItem : items) {
        if (CZynShellItemInfo* pInfo = GetItemInfo(nItem)) {
            copies.emplace_back(GetShellServices()->CopyItem(pInfo->m_pidlRelative.get()));
            pidls.push_back(copies.back().get());
        }
    }
    CComPtr<IShellFolder> pFolder = m_pCurrentFolder;
    CComPtr<IContextMenu> pContextMenu;
    if (pidls.empty() || FAILED(pFolder->GetUIObjectOf(m_hWnd, UINT(pidls.size()), pidls.data(), IID_IContextMenu,
                                                       nullptr, reinterpret_cast<void**>(&pContextMenu))))
        return;
    CComQIPtr<IContextMenu2> pContextMenu2(pContextMenu);
    CMenu menu;
    menu.CreatePopupMenu();
    pContextMenu->QueryContextMenu(menu.m_hMenu, 0, FirstCommand, LastCommand, CMF_EXPLORE);
    HWND hwnd = m_hWnd, hwndParent = ::GetParent(hwnd);
    UINT nDefault = ::GetMenuDefaultItem(menu.m_hMenu, FALSE, 0);
    openMenu = pContextMenu2;
    auto nCommand = UINT(menu.TrackPopupMenu(TPM_RETURNCMD | TPM_RIGHTBUTTON, point.x, point.y, this));
    openMenu = nullptr;
    if (!nCommand || !::IsWindow(hwnd))
        return;
    ULONG ulAttributes = SFGAO_FOLDER;
    int nItem = GetSingleSelectedItem();
    if (nItem >= 0 && nCommand == nDefault && SUCCEEDED(pFolder->GetAttributesOf(1, pidls.data(), &ulAttributes)) &&
        ulAttributes & SFGAO_FOLDER) {
        DisplayFolder(GetItemInfo(nItem));
        return;
    }
    CMINVOKECOMMANDINFO info{};
    info.cbSize = sizeof info;
    info.hwnd = hwndParent;
    info.lpVerb = reinterpret_cast<LPCSTR>(ULONG_PTR(nCommand - FirstCommand));
    info.nShow = SW_SHOWNORMAL;
    if (FAILED(pContextMenu->InvokeCommand(&info)))
        return;
    if (::IsWindow(hwndParent))
        ::SendMessageW(hwndParent, ZYNM_ON_AFTER_SHELL_COMMAND, nCommand, LPARAM(hwnd));
    // Without news of changes the list looks for itself.
    if (::IsWindow(hwnd) && !m_Notifier.IsRegistered() && nCommand != nDefault)
        Refresh();
}

// --- Changes

LONG CZynShellList::GetNotificationEvents() const
{
    if (m_lNotificationEvents)
        return m_lNotificationEvents;
    constexpr LONG ofFolders = SHCNE_MKDIR | SHCNE_RMDIR | SHCNE_MEDIAINSERTED | SHCNE_MEDIAREMOVED |
                               SHCNE_DRIVEREMOVED | SHCNE_DRIVEADD | SHCNE_RENAMEFOLDER;
    return SHCNE_UPDATEDIR | SHCNE_UPDATEITEM | (m_nEnumFlags & SHCONTF_FOLDERS ? ofFolders : 0) |
           (m_nEnumFlags & SHCONTF_NONFOLDERS ? SHCNE_RENAMEITEM | SHCNE_CREATE | SHCNE_DELETE : 0);
}

BOOL CZynShellList::RegisterNotifications(LONG lEvents)
{
    m_lNotificationEvents = lEvents;
    return m_Notifier.Register(m_hWnd, GetNotificationEvents(), FALSE);
}

void CZynShellList::OnShellChange(LONG lEvent, LPCITEMIDLIST pidl1, LPCITEMIDLIST pidl2)
{
    int nItem = FindItemByPidl(pidl1);
    switch (lEvent) {
    case SHCNE_RENAMEITEM:
    case SHCNE_RENAMEFOLDER:
        if (nItem >= 0 && pidl2) {
            if (CZynShellItemInfo* pInfo = GetItemInfo(nItem)) {
                SetItemIds(*pInfo, pidl2);
                SetItemSubTexts(nItem, TRUE);
            }
        } else if (GetShellServices()->IsEqual(pidl1, m_pidlCurrent.get())) {
            CZynItemPtr pNew(GetShellServices()->CopyItem(pidl2));
            DisplayParentFolder();
            nItem = FindItemByPidl(pNew.get());
            if (nItem >= 0)
                DoDefaultAction(nItem);
        }
        break;
    case SHCNE_CREATE:
    case SHCNE_MKDIR:
    case SHCNE_DRIVEADD:
    case SHCNE_UPDATEDIR:
    case SHCNE_UPDATEITEM: Refresh(); break;
    case SHCNE_DELETE:
    case SHCNE_RMDIR:
    case SHCNE_DRIVEREMOVED:
        if (nItem >= 0) {
            DeleteItem(nItem);
            ClearThumbnails();
        }
        break;
    }
}

// --- Views

LRESULT CZynShellList::OnShellStyleChanged(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = OnListStyleChanged(wParam, lParam);
    auto* pStyles = reinterpret_cast<const STYLESTRUCT*>(lParam);
    DWORD dwChanged = pStyles->styleOld ^ pStyles->styleNew;
    if (wParam != WPARAM(GWL_STYLE) || !(dwChanged & (LVS_TYPEMASK | (LVS_AUTOARRANGE & pStyles->styleNew))))
        return result;
    ClearThumbnails();
    if (dwChanged & LVS_TYPEMASK && (pStyles->styleNew & LVS_TYPEMASK) == LVS_REPORT) {
        // Those that were painted in another view have their details, but for the texts of the columns.
        for (int i = 0; i < GetItemCount(); i++) {
            CZynShellItemInfo* pInfo = GetItemInfo(i);
            if (pInfo && pInfo->m_bHasDetails)
                SetItemSubTexts(i, FALSE);
        }
    }
    return result;
}
