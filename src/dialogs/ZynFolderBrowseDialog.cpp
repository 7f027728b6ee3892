#include "dialogs/ZynFolderBrowseDialog.h"

#include <algorithm>
#include <vector>

#include "core/ZynCommonTools.h"
#include "core/ZynShellServices.h"
#include "dialogs/ZynControlsLayout.h"
#include "resources/dialogs/Ids.h"

IMPLEMENT_DYNAMIC(CZynFolderBrowseDialog, CZynDialog)

BEGIN_MESSAGE_MAP(CZynFolderBrowseDialog, CZynDialog)
ON_WM_DESTROY()
ON_CONTROL(EN_CHANGE, IDC_FOLDER_NAME, &CZynFolderBrowseDialog::OnChangeName)
ON_NOTIFY(TVN_SELCHANGED, IDC_FOLDER_TREE, &CZynFolderBrowseDialog::OnSelectionChanged)
ON_NOTIFY(TVN_ITEMEXPANDING, IDC_FOLDER_TREE, &CZynFolderBrowseDialog::OnExpanding)
ON_NOTIFY(TVN_DELETEITEM, IDC_FOLDER_TREE, &CZynFolderBrowseDialog::OnDeleteItem)
ON_MESSAGE(BFFM_ENABLEOK, &CZynFolderBrowseDialog::OnEnableOK)
ON_MESSAGE(BFFM_SETOKTEXT, &CZynFolderBrowseDialog::OnSetOKText)
ON_MESSAGE(BFFM_SETSELECTIONW, &CZynFolderBrowseDialog::OnSetSelection)
ON_MESSAGE(BFFM_SETEXPANDED, &CZynFolderBrowseDialog::OnSetExpanded)
ON_MESSAGE(BFFM_SETSTATUSTEXTW, &CZynFolderBrowseDialog::OnSetStatusText)
END_MESSAGE_MAP()

CZynFolderBrowseDialog::CZynFolderBrowseDialog(CWnd* pParent, LPCTSTR lpszInitialFolder, LPCTSTR lpszTitle, UINT nFlags,
                                               BFFCALLBACK pfnCallback, LPARAM lParam)
    : CZynDialog(IDD_FOLDER_BROWSE, pParent), m_strPath(lpszInitialFolder), m_strTitle(lpszTitle), m_nFlags(nFlags),
      m_pfnCallback(pfnCallback), m_lCallbackData(lParam)
{
}

void CZynFolderBrowseDialog::DoDataExchange(CDataExchange* pDX)
{
    CZynDialog::DoDataExchange(pDX);
    DDX_Control(pDX, IDC_FOLDER_TREE, m_wndTree);
}

int CZynFolderBrowseDialog::Tell(UINT nMessage, LPARAM lParam) const
{
    return m_pfnCallback ? m_pfnCallback(m_hWnd, nMessage, lParam, m_lCallbackData) : 0;
}

BOOL CZynFolderBrowseDialog::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    CString strCaption;
    strCaption.LoadString(m_nFlags & BIF_BROWSEINCLUDEFILES ? IDS_BROWSE_FOR_FILES : IDS_BROWSE_FOR_FOLDER);
    SetWindowText(strCaption);
    SetDlgItemText(IDC_FOLDER_TITLE, m_strTitle);
    ArrangeControls();

    CImageList images;
    images.Attach(SystemInfo().GetShellImageList(this, FALSE));
    m_wndTree.SetImageList(&images, TVSIL_NORMAL);
    images.Detach(); // the system's own
    LPITEMIDLIST pidlDesktop = nullptr;
    ::SHGetSpecialFolderLocation(m_hWnd, CSIDL_DESKTOP, &pidlDesktop);
    HTREEITEM hRoot = AddItem(TVI_ROOT, pidlDesktop);
    m_wndTree.Expand(hRoot, TVE_EXPAND);
    if (m_strPath.IsEmpty() || !Select(TRUE, LPARAM(LPCTSTR(m_strPath))))
        m_wndTree.SelectItem(hRoot);
    Tell(BFFM_INITIALIZED, 0);
    m_wndTree.SetFocus();
    return FALSE;
}

// What isn't wanted leaves its room to the tree.
void CZynFolderBrowseDialog::ArrangeControls()
{
    auto rectOf = [this](UINT nID) {
        CRect rect;
        GetDlgItem(int(nID))->GetWindowRect(rect);
        ScreenToClient(rect);
        return rect;
    };
    CRect rectTree = rectOf(IDC_FOLDER_TREE);
    if (m_strTitle.IsEmpty() && !m_pfnCallback) {
        GetDlgItem(IDC_FOLDER_TITLE)->ShowWindow(SW_HIDE);
        rectTree.top = rectOf(IDC_FOLDER_TITLE).top;
    }
    if (!(m_nFlags & BIF_EDITBOX)) {
        GetDlgItem(IDC_FOLDER_NAME)->EnableWindow(FALSE);
        GetDlgItem(IDC_FOLDER_NAME)->ShowWindow(SW_HIDE);
        rectTree.bottom = rectOf(IDC_FOLDER_NAME).bottom;
    }
    m_wndTree.MoveWindow(rectTree);
    if (!(m_nFlags & BIF_NEWDIALOGSTYLE))
        return;
    EnableControlsLayout(TRUE, RUNTIME_CLASS(CZynStaticLayout));
    auto* pLayout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_Support.GetControlsLayout());
    if (!pLayout)
        return;
    pLayout->AddControlByID(IDC_FOLDER_TITLE, CZynStaticLayout::None, CZynStaticLayout::Horizontal);
    pLayout->AddControlByID(IDC_FOLDER_TREE, CZynStaticLayout::None, CZynStaticLayout::Both);
    pLayout->AddControlByID(IDC_FOLDER_NAME, CZynStaticLayout::Vertical, CZynStaticLayout::Horizontal);
    for (UINT nID : {IDOK, IDCANCEL})
        pLayout->AddControlByID(nID, CZynStaticLayout::Both, CZynStaticLayout::None);
}

// --- Tree

HTREEITEM CZynFolderBrowseDialog::AddItem(HTREEITEM hParent, LPITEMIDLIST pidl)
{
    SHFILEINFO info{};
    ::SHGetFileInfoW(LPCWSTR(pidl), 0, &info, sizeof info,
                     SHGFI_PIDL | SHGFI_DISPLAYNAME | SHGFI_SYSICONINDEX | SHGFI_SMALLICON | SHGFI_ATTRIBUTES);
    TVINSERTSTRUCT insert{};
    insert.hParent = hParent;
    insert.hInsertAfter = TVI_LAST;
    insert.item.mask = TVIF_TEXT | TVIF_IMAGE | TVIF_SELECTEDIMAGE | TVIF_PARAM | TVIF_CHILDREN;
    insert.item.pszText = info.szDisplayName;
    insert.item.iImage = insert.item.iSelectedImage = info.iIcon;
    insert.item.lParam = LPARAM(pidl);
    BOOL bFiles = m_nFlags & BIF_BROWSEINCLUDEFILES && info.dwAttributes & SFGAO_FOLDER;
    insert.item.cChildren = bFiles || info.dwAttributes & SFGAO_HASSUBFOLDER || hParent == TVI_ROOT;
    return m_wndTree.InsertItem(&insert);
}

void CZynFolderBrowseDialog::FillItem(HTREEITEM hItem)
{
    CZynShellServices* pServices = GetShellServices();
    if (!pServices || m_wndTree.GetChildItem(hItem))
        return;
    LPCITEMIDLIST pidl = GetItem(hItem);
    CComPtr<IShellFolder> pDesktop, pFolder;
    ::SHGetDesktopFolder(&pDesktop);
    if (!pServices->GetItemCount(pidl))
        pFolder = pDesktop;
    else
        pDesktop->BindToObject(pidl, nullptr, IID_IShellFolder, reinterpret_cast<void**>(&pFolder));
    CComPtr<IEnumIDList> pItems;
    SHCONTF nFlags = SHCONTF_FOLDERS | (m_nFlags & BIF_BROWSEINCLUDEFILES ? SHCONTF_NONFOLDERS : 0);
    if (!pFolder || FAILED(pFolder->EnumObjects(m_hWnd, nFlags, &pItems)))
        return;
    CWaitCursor wait;
    std::vector<LPITEMIDLIST> items;
    for (LPITEMIDLIST pidlNext = nullptr; pItems->Next(1, &pidlNext, nullptr) == S_OK;)
        items.push_back(pidlNext);
    std::ranges::sort(items, [&](LPCITEMIDLIST a, LPCITEMIDLIST b) {
        return SHORT(LOWORD(DWORD_PTR(pFolder->CompareIDs(0, a, b)))) < 0;
    });
    for (LPITEMIDLIST pidlItem : items) {
        AddItem(hItem, pServices->ConcatenateItem(pidl, pidlItem));
        pServices->FreeItem(pidlItem);
    }
}

// Opens every folder on the way.
BOOL CZynFolderBrowseDialog::SelectItem(LPCITEMIDLIST pidl)
{
    CZynShellServices* pServices = GetShellServices();
    HTREEITEM hItem = m_wndTree.GetRootItem();
    for (UINT nDepth = 1, nCount = pServices->GetItemCount(pidl); nDepth <= nCount; nDepth++) {
        LPITEMIDLIST pidlPart = pServices->CopyItem(pidl), pidlEnd = pidlPart;
        for (UINT i = 0; i < nDepth; i++)
            pidlEnd = pServices->GetNextItem(pidlEnd);
        pidlEnd->mkid.cb = 0;
        FillItem(hItem);
        HTREEITEM hChild = m_wndTree.GetChildItem(hItem);
        while (hChild && !pServices->IsEqual(GetItem(hChild), pidlPart))
            hChild = m_wndTree.GetNextSiblingItem(hChild);
        pServices->FreeItem(pidlPart);
        if (!hChild)
            return FALSE;
        hItem = hChild;
    }
    return m_wndTree.SelectItem(hItem);
}

BOOL CZynFolderBrowseDialog::Select(WPARAM wParam, LPARAM lParam)
{
    CZynShellServices* pServices = GetShellServices();
    if (!pServices || !lParam)
        return FALSE;
    if (!wParam)
        return SelectItem(LPCITEMIDLIST(lParam));
    LPITEMIDLIST pidl = nullptr;
    pServices->ItemFromPath(LPCTSTR(lParam), &pidl);
    BOOL bSelected = pidl && SelectItem(pidl);
    pServices->FreeItem(pidl);
    return bSelected;
}

void CZynFolderBrowseDialog::OnExpanding(NMHDR* pNMHDR, LRESULT* pResult)
{
    auto* pNote = reinterpret_cast<NMTREEVIEW*>(pNMHDR);
    if (pNote->action == TVE_EXPAND)
        FillItem(pNote->itemNew.hItem);
    *pResult = 0;
}

void CZynFolderBrowseDialog::OnDeleteItem(NMHDR* pNMHDR, LRESULT* pResult)
{
    if (GetShellServices())
        GetShellServices()->FreeItem(LPITEMIDLIST(reinterpret_cast<NMTREEVIEW*>(pNMHDR)->itemOld.lParam));
    *pResult = 0;
}

void CZynFolderBrowseDialog::OnSelectionChanged(NMHDR*, LRESULT* pResult)
{
    *pResult = 0;
    HTREEITEM hItem = m_wndTree.GetSelectedItem();
    if (!hItem || !GetShellServices())
        return;
    CString strPath = GetShellServices()->GetItemPath(GetItem(hItem));
    SetDlgItemText(IDC_FOLDER_NAME, strPath);
    GetDlgItem(IDOK)->EnableWindow(!strPath.IsEmpty());
    Tell(BFFM_SELCHANGED, LPARAM(GetItem(hItem)));
}

// --- Answer

void CZynFolderBrowseDialog::OnChangeName()
{
    if (m_nFlags & BIF_EDITBOX)
        GetDlgItem(IDOK)->EnableWindow(GetDlgItem(IDC_FOLDER_NAME)->GetWindowTextLength() > 0);
}

void CZynFolderBrowseDialog::OnOK()
{
    HTREEITEM hItem = m_wndTree.GetSelectedItem();
    CString strTyped;
    if (m_nFlags & BIF_EDITBOX)
        GetDlgItemText(IDC_FOLDER_NAME, strTyped);
    if (m_nFlags & BIF_VALIDATE && m_pfnCallback && !strTyped.IsEmpty()) {
        LPITEMIDLIST pidl = nullptr;
        GetShellServices()->ItemFromPath(strTyped, &pidl);
        GetShellServices()->FreeItem(pidl);
        if (!pidl && Tell(BFFM_VALIDATEFAILED, LPARAM(LPCTSTR(strTyped))))
            return;
    }
    m_strPath = strTyped.IsEmpty() && hItem ? GetShellServices()->GetItemPath(GetItem(hItem)) : strTyped;
    TVITEM item{};
    item.mask = TVIF_IMAGE;
    item.hItem = hItem;
    m_nImage = m_wndTree.GetItem(&item) ? item.iImage : -1;
    CZynDialog::OnOK();
}

void CZynFolderBrowseDialog::OnDestroy()
{
    m_wndTree.DeleteAllItems(); // while their lists are still heard of
    CZynDialog::OnDestroy();
}

// --- What the callback asks for

LRESULT CZynFolderBrowseDialog::OnEnableOK(WPARAM, LPARAM lParam)
{
    GetDlgItem(IDOK)->EnableWindow(lParam != 0);
    return 0;
}

LRESULT CZynFolderBrowseDialog::OnSetOKText(WPARAM, LPARAM lParam)
{
    SetDlgItemText(IDOK, LPCTSTR(lParam));
    return 0;
}

LRESULT CZynFolderBrowseDialog::OnSetSelection(WPARAM wParam, LPARAM lParam)
{
    return Select(wParam, lParam);
}

LRESULT CZynFolderBrowseDialog::OnSetExpanded(WPARAM wParam, LPARAM lParam)
{
    return Select(wParam, lParam) && m_wndTree.Expand(m_wndTree.GetSelectedItem(), TVE_EXPAND);
}

LRESULT CZynFolderBrowseDialog::OnSetStatusText(WPARAM, LPARAM lParam)
{
    SetDlgItemText(IDC_FOLDER_TITLE, m_strTitle + u"\r\n\r\n" + LPCTSTR(lParam));
    return 0;
}
