#include "dialogs/ZynFolderBrowseDialog.h"

#include <algorithm>
#include <vector>

#include "app/ZynShellServices.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynWindowGuard.h"
#include "dialogs/ZynControlsLayout.h"
#include "platform/mfc/DialogItem.h"
#include "resources/dialogs/Ids.h"

IMPLEMENT_DYNAMIC(CZynFolderBrowseDialog, CZynDialog)

BEGIN_MESSAGE_MAP(CZynFolderBrowseDialog, CZynDialog)
ON_WM_DESTROY()
ON_EN_CHANGE(IDC_FOLDER_NAME, &CZynFolderBrowseDialog::OnChangeName)
ON_NOTIFY(TVN_SELCHANGED, IDC_FOLDER_TREE, &CZynFolderBrowseDialog::OnSelectionChanged)
ON_NOTIFY(TVN_ITEMEXPANDING, IDC_FOLDER_TREE, &CZynFolderBrowseDialog::OnExpanding)
ON_NOTIFY(TVN_DELETEITEM, IDC_FOLDER_TREE, &CZynFolderBrowseDialog::OnDeleteItem)
ON_MESSAGE(WM_DPICHANGED, &CZynFolderBrowseDialog::OnDpiChanged)
ON_MESSAGE(BFFM_ENABLEOK, &CZynFolderBrowseDialog::OnEnableOK)
ON_MESSAGE(BFFM_SETOKTEXT, &CZynFolderBrowseDialog::OnSetOKText)
ON_MESSAGE(BFFM_SETSELECTIONW, &CZynFolderBrowseDialog::OnSetSelection)
ON_MESSAGE(BFFM_SETEXPANDED, &CZynFolderBrowseDialog::OnSetExpanded)
ON_MESSAGE(BFFM_SETSTATUSTEXTW, &CZynFolderBrowseDialog::OnSetStatusText)
END_MESSAGE_MAP()

CZynFolderBrowseDialog::CZynFolderBrowseDialog(CWnd* parent, LPCTSTR initialFolder, LPCTSTR title, UINT flags,
                                               BFFCALLBACK callback, LPARAM lParam)
    : CZynDialog(IDD_FOLDER_BROWSE, parent), m_strPath(initialFolder), m_strTitle(title), m_nFlags(flags),
      m_pfnCallback(callback), m_lCallbackData(lParam)
{
    m_Support.FollowTheme();
}

void CZynFolderBrowseDialog::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    DDX_Control(dx, IDC_FOLDER_TREE, m_wndTree);
}

int CZynFolderBrowseDialog::Tell(UINT message, LPARAM lParam) const
{
    return m_pfnCallback ? m_pfnCallback(m_hWnd, message, lParam, m_lCallbackData) : 0;
}

BOOL CZynFolderBrowseDialog::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    SetWindowText(LoadTranslatedText(m_nFlags & BIF_BROWSEINCLUDEFILES ? IDS_BROWSE_FOR_FILES : IDS_BROWSE_FOR_FOLDER));
    SetDlgItemText(IDC_FOLDER_TITLE, m_strTitle);
    ArrangeControls();

    LoadImages();
    LPITEMIDLIST pidlDesktop = nullptr;
    ::SHGetSpecialFolderLocation(m_hWnd, CSIDL_DESKTOP, &pidlDesktop);
    HTREEITEM root = AddItem(TVI_ROOT, pidlDesktop);
    m_wndTree.Expand(root, TVE_EXPAND);
    if (m_strPath.IsEmpty() || !Select(TRUE, LPARAM(LPCTSTR(m_strPath))))
        m_wndTree.SelectItem(root);
    Tell(BFFM_INITIALIZED, 0);
    m_wndTree.SetFocus();
    return FALSE;
}

void CZynFolderBrowseDialog::LoadImages()
{
    m_wndTree.SendMessage(TVM_SETIMAGELIST, TVSIL_NORMAL, LPARAM(SystemInfo().GetShellImageList(this, FALSE)));
}

LRESULT CZynFolderBrowseDialog::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    LoadImages();
    return result;
}

// What isn't wanted leaves its room to the tree.
void CZynFolderBrowseDialog::ArrangeControls()
{
    auto ofRect = [this](UINT id) {
        CRect rect;
        DialogItem(*this, int(id)).GetWindowRect(rect);
        ScreenToClient(rect);
        return rect;
    };
    CRect treeRect = ofRect(IDC_FOLDER_TREE);
    if (m_strTitle.IsEmpty() && !m_pfnCallback) {
        DialogItem(*this, IDC_FOLDER_TITLE).ShowWindow(SW_HIDE);
        treeRect.top = ofRect(IDC_FOLDER_TITLE).top;
    }
    if (!(m_nFlags & BIF_EDITBOX)) {
        DialogItem(*this, IDC_FOLDER_NAME).EnableWindow(FALSE);
        DialogItem(*this, IDC_FOLDER_NAME).ShowWindow(SW_HIDE);
        treeRect.bottom = ofRect(IDC_FOLDER_NAME).bottom;
    }
    m_wndTree.MoveWindow(treeRect);
    if (!(m_nFlags & BIF_NEWDIALOGSTYLE))
        return;
    EnableControlsLayout(TRUE, RUNTIME_CLASS(CZynStaticLayout));
    auto* layout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_Support.GetControlsLayout());
    if (!layout)
        return;
    layout->AddControlByID(IDC_FOLDER_TITLE, CZynStaticLayout::None, CZynStaticLayout::Horizontal);
    layout->AddControlByID(IDC_FOLDER_TREE, CZynStaticLayout::None, CZynStaticLayout::Both);
    layout->AddControlByID(IDC_FOLDER_NAME, CZynStaticLayout::Vertical, CZynStaticLayout::Horizontal);
    for (UINT id : {IDOK, IDCANCEL})
        layout->AddControlByID(id, CZynStaticLayout::Both, CZynStaticLayout::None);
}

// --- Tree

HTREEITEM CZynFolderBrowseDialog::AddItem(HTREEITEM parent, LPITEMIDLIST pidl)
{
    SHFILEINFO info{};
    ::SHGetFileInfoW(LPCWSTR(pidl), 0, &info, sizeof info,
                     SHGFI_PIDL | SHGFI_DISPLAYNAME | SHGFI_SYSICONINDEX | SHGFI_SMALLICON | SHGFI_ATTRIBUTES);
    TVINSERTSTRUCT insert{};
    insert.hParent = parent;
    insert.hInsertAfter = TVI_LAST;
    insert.item.mask = TVIF_TEXT | TVIF_IMAGE | TVIF_SELECTEDIMAGE | TVIF_PARAM | TVIF_CHILDREN;
    insert.item.pszText = info.szDisplayName;
    insert.item.iImage = insert.item.iSelectedImage = info.iIcon;
    insert.item.lParam = LPARAM(pidl);
    BOOL files = m_nFlags & BIF_BROWSEINCLUDEFILES && info.dwAttributes & SFGAO_FOLDER;
    insert.item.cChildren = files || info.dwAttributes & SFGAO_HASSUBFOLDER || parent == TVI_ROOT;
    return m_wndTree.InsertItem(&insert);
}

void CZynFolderBrowseDialog::FillItem(HTREEITEM item)
{
    CZynShellServices* services = GetShellServices();
    if (!services || m_wndTree.GetChildItem(item))
        return;
    LPCITEMIDLIST pidl = GetItem(item);
    CComPtr<IShellFolder> desktop, folder;
    ::SHGetDesktopFolder(&desktop);
    if (!services->GetItemCount(pidl))
        folder = desktop;
    else
        desktop->BindToObject(pidl, nullptr, IID_IShellFolder, reinterpret_cast<void**>(&folder));
    CComPtr<IEnumIDList> enumerator;
    SHCONTF flags = SHCONTF_FOLDERS | (m_nFlags & BIF_BROWSEINCLUDEFILES ? SHCONTF_NONFOLDERS : 0);
    if (!folder || FAILED(folder->EnumObjects(m_hWnd, flags, &enumerator)))
        return;
    CWaitCursor wait;
    std::vector<LPITEMIDLIST> items;
    for (LPITEMIDLIST pidlNext = nullptr; enumerator->Next(1, &pidlNext, nullptr) == S_OK;)
        items.push_back(pidlNext);
    std::ranges::sort(items, [&](LPCITEMIDLIST a, LPCITEMIDLIST b) {
        return SHORT(LOWORD(DWORD_PTR(folder->CompareIDs(0, a, b)))) < 0;
    });
    const CZynWindowGuard tree(&m_wndTree); // with it go the items
    for (LPITEMIDLIST pidlItem : items) {
        if (tree.IsAlive())
            AddItem(item, services->ConcatenateItem(pidl, pidlItem));
        services->FreeItem(pidlItem);
    }
}

// Opens every folder on the way.
BOOL CZynFolderBrowseDialog::SelectItem(LPCITEMIDLIST pidl)
{
    CZynShellServices* services = GetShellServices();
    HTREEITEM item = m_wndTree.GetRootItem();
    for (UINT depth = 1, count = services->GetItemCount(pidl); depth <= count; depth++) {
        LPITEMIDLIST pidlPart = services->CopyItem(pidl), pidlEnd = pidlPart;
        for (UINT i = 0; i < depth; i++)
            pidlEnd = services->GetNextItem(pidlEnd);
        pidlEnd->mkid.cb = 0;
        FillItem(item);
        HTREEITEM child = m_wndTree.GetChildItem(item);
        while (child && !services->IsEqual(GetItem(child), pidlPart))
            child = m_wndTree.GetNextSiblingItem(child);
        services->FreeItem(pidlPart);
        if (!child)
            return FALSE;
        item = child;
    }
    return m_wndTree.SelectItem(item);
}

BOOL CZynFolderBrowseDialog::Select(WPARAM wParam, LPARAM lParam)
{
    CZynShellServices* services = GetShellServices();
    if (!services || !lParam)
        return FALSE;
    if (!wParam)
        return SelectItem(LPCITEMIDLIST(lParam));
    LPITEMIDLIST pidl = nullptr;
    services->ItemFromPath(LPCTSTR(lParam), &pidl);
    BOOL selected = pidl && SelectItem(pidl);
    services->FreeItem(pidl);
    return selected;
}

void CZynFolderBrowseDialog::OnExpanding(NMHDR* nmhdr, LRESULT* result)
{
    auto* note = reinterpret_cast<NMTREEVIEW*>(nmhdr);
    if (note->action == TVE_EXPAND)
        FillItem(note->itemNew.hItem);
    *result = 0;
}

void CZynFolderBrowseDialog::OnDeleteItem(NMHDR* nmhdr, LRESULT* result)
{
    if (GetShellServices())
        GetShellServices()->FreeItem(LPITEMIDLIST(reinterpret_cast<NMTREEVIEW*>(nmhdr)->itemOld.lParam));
    *result = 0;
}

void CZynFolderBrowseDialog::OnSelectionChanged(NMHDR*, LRESULT* result)
{
    *result = 0;
    HTREEITEM item = m_wndTree.GetSelectedItem();
    if (!item || !GetShellServices())
        return;
    CString path = GetShellServices()->GetItemPath(GetItem(item));
    SetDlgItemText(IDC_FOLDER_NAME, path);
    DialogItem(*this, IDOK).EnableWindow(!path.IsEmpty());
    Tell(BFFM_SELCHANGED, LPARAM(GetItem(item)));
}

// --- Answer

void CZynFolderBrowseDialog::OnChangeName()
{
    if (m_nFlags & BIF_EDITBOX)
        DialogItem(*this, IDOK).EnableWindow(DialogItem(*this, IDC_FOLDER_NAME).GetWindowTextLength() > 0);
}

// From the selected folder on
static BOOL ResolveTyped(CString& path, const CString& selected, BOOL onlyFolders)
{
    if (!CZynShellServices::ResolvePath(path, selected, TRUE))
        return FALSE;
    const DWORD attributes = ::GetFileAttributesW(path);
    return attributes != INVALID_FILE_ATTRIBUTES && (!onlyFolders || attributes & FILE_ATTRIBUTE_DIRECTORY);
}

void CZynFolderBrowseDialog::OnOK()
{
    HTREEITEM treeItem = m_wndTree.GetSelectedItem();
    CString typed, selected = treeItem ? GetShellServices()->GetItemPath(GetItem(treeItem)) : CString();
    if (m_nFlags & BIF_EDITBOX)
        GetDlgItemText(IDC_FOLDER_NAME, typed);
    const BOOL validates = m_nFlags & BIF_VALIDATE && m_pfnCallback;
    const BOOL onlyFolders = m_nFlags & BIF_RETURNONLYFSDIRS && !(m_nFlags & BIF_BROWSEINCLUDEFILES);
    const CString name = typed;
    if (!name.IsEmpty() && (validates || m_nFlags & BIF_RETURNONLYFSDIRS) &&
        !ResolveTyped(typed, selected, onlyFolders)) {
        if (validates) { // the program decides
            if (Tell(BFFM_VALIDATEFAILED, LPARAM(LPCTSTR(name))))
                return;
        } else {
            AfxMessageBox(FormatTranslatedText(IDS_FILE_NO_PATH, LPCTSTR(name)), MB_OK | MB_ICONEXCLAMATION);
            return;
        }
    }
    m_strPath = typed.IsEmpty() ? selected : typed;
    TVITEM item{};
    item.mask = TVIF_IMAGE;
    item.hItem = treeItem;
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
    DialogItem(*this, IDOK).EnableWindow(lParam != 0);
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
