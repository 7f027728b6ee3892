#include "dialogs/ZynFilePane.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynValueScope.h"
#include "core/ZynWinApp.h"
#include "core/ZynWorkspace.h"
#include "dialogs/ZynControlsLayout.h"
#include "dialogs/ZynFileDialogEx.h"
#include "drawing/ZynGdiPainter.h"
#include "theme/ZynVisualManager.h"

namespace paths = platform::paths;

namespace
{

enum : UINT { TreeId = AFX_IDW_PANE_FIRST, ListId = AFX_IDW_PANE_FIRST + 1 };

CString Text(UINT nID)
{
    CZynResourceScope resources;
    CString strText;
    strText.LoadString(nID);
    return strText;
}

CString FormatName(UINT nFormat, const CString& strName)
{
    CString strText;
    strText.Format(Text(nFormat), LPCTSTR(strName));
    return strText;
}

}

// --- The list

void CZynFilePaneList::SetPatterns(const CString& strPatterns, BOOL bRefresh)
{
    m_strPatterns = strPatterns;
    if (bRefresh)
        Refresh();
}

void CZynFilePaneList::SetTypedPattern(const CString& strPattern, BOOL bRefresh)
{
    m_strTypedPattern = strPattern;
    if (bRefresh)
        Refresh();
}

BOOL CZynFilePaneList::IsFolder(int nItem)
{
    CZynShellItemInfo* pInfo = GetItemInfo(nItem);
    return pInfo && GetItemAttributes(pInfo->m_pidlAbsolute.get(), pInfo->m_pParentFolder) & SFGAO_FOLDER;
}

BOOL CZynFilePaneList::IncludeItem(const CZynShellItemInfo* pInfo)
{
    const CString& strPatterns = m_strTypedPattern.IsEmpty() ? m_strPatterns : m_strTypedPattern;
    if (strPatterns.IsEmpty() || GetItemAttributes(pInfo->m_pidlAbsolute.get(), pInfo->m_pParentFolder) & SFGAO_FOLDER)
        return TRUE;
    CString strName = GetShellServices()->GetItemName(pInfo->m_pidlAbsolute.get()), strPattern;
    for (int i = 0; AfxExtractSubString(strPattern, strPatterns, i, u';'); i++) {
        strPattern.Trim();
        // Every file, those without a dot included.
        if (strPattern == u"*" || strPattern == u"*.*" || ::PathMatchSpecW(strName, strPattern))
            return TRUE;
    }
    return FALSE;
}

void CZynFilePaneList::Refresh()
{
    if (!GetEditControl())
        CZynShellList::Refresh();
}

void CZynFilePaneList::Sort(int iColumn, BOOL bAscending, BOOL bAdd)
{
    CZynShellList::Sort(iColumn, bAscending, bAdd);
    if (GetViewMode() == VIEW_REPORT) {
        m_nLastSortColumn = iColumn;
        m_bLastSortAscending = bAscending;
    }
}

int CZynFilePaneList::DoDefaultAction(int nItem)
{
    if (!IsFolder(nItem) && m_pane.OnOpenItem())
        return CZynShellServices::CommandDone;
    return CZynShellList::DoDefaultAction(nItem);
}

void CZynFilePaneList::OnAfterRename(int)
{
    m_pane.ReadSelection();
}

// --- Between tree and list

BEGIN_MESSAGE_MAP(CZynFilePaneSplitter, CZynSplitterWnd)
ON_REGISTERED_MESSAGE(ZYNM_CHANGE_CURRENT_FOLDER, &CZynFilePaneSplitter::OnChangeCurrentFolder)
END_MESSAGE_MAP()

BOOL CZynFilePaneSplitter::OnCommand(WPARAM wParam, LPARAM lParam)
{
    return CWnd::OnCommand(wParam, lParam) || GetParent()->SendMessage(WM_COMMAND, wParam, lParam);
}

BOOL CZynFilePaneSplitter::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* pResult)
{
    if (!CWnd::OnNotify(wParam, lParam, pResult))
        *pResult = GetParent()->SendMessage(WM_NOTIFY, wParam, lParam);
    return TRUE;
}

LRESULT CZynFilePaneSplitter::OnChangeCurrentFolder(WPARAM wParam, LPARAM lParam)
{
    return GetParent()->SendMessage(ZYNM_CHANGE_CURRENT_FOLDER, wParam, lParam);
}

void CZynFilePaneSplitter::OnDrawSplitter(CDC* pDC, ESplitType nType, const CRect& rect)
{
    if (!pDC) {
        RedrawWindow(rect, nullptr, RDW_INVALIDATE | RDW_NOCHILDREN);
        return;
    }
    ::FillRect(pDC->GetSafeHdc(), rect, CZynVisualManager::GetInstance()->GetDialogBackBrush(GetParent()));
}

// --- The pane

IMPLEMENT_DYNAMIC(CZynFilePane, CZynDialog)

BEGIN_MESSAGE_MAP(CZynFilePane, CZynDialog)
ON_WM_DESTROY()
ON_COMMAND(ID_FILE_UP, &CZynFilePane::OnUp)
ON_COMMAND(ID_FILE_BACK, &CZynFilePane::OnBack)
ON_COMMAND(ID_FILE_FORWARD, &CZynFilePane::OnForward)
ON_COMMAND(ID_FILE_REFRESH, &CZynFilePane::OnRefresh)
ON_COMMAND(ID_FILE_NEW_FOLDER, &CZynFilePane::OnNewFolder)
ON_COMMAND(ID_FILE_CHANGE_VIEW, &CZynFilePane::OnChangeView)
ON_COMMAND_RANGE(ID_VIEW_SMALLICON, ID_VIEW_DETAILS, &CZynFilePane::OnView)
ON_UPDATE_COMMAND_UI(ID_FILE_UP, &CZynFilePane::OnUpdateUp)
ON_UPDATE_COMMAND_UI_RANGE(ID_FILE_BACK, ID_FILE_FORWARD, &CZynFilePane::OnUpdateHistory)
ON_UPDATE_COMMAND_UI(ID_FILE_REFRESH, &CZynFilePane::OnUpdateEnabled)
ON_UPDATE_COMMAND_UI(ID_FILE_NEW_FOLDER, &CZynFilePane::OnUpdateEnabled)
ON_UPDATE_COMMAND_UI(ID_FILE_CHANGE_VIEW, &CZynFilePane::OnUpdateEnabled)
ON_UPDATE_COMMAND_UI_RANGE(ID_VIEW_SMALLICON, ID_VIEW_DETAILS, &CZynFilePane::OnUpdateView)
ON_CONTROL(CBN_SELENDOK, IDC_FILE_TYPE, &CZynFilePane::OnTypeSelected)
ON_NOTIFY(LVN_ITEMCHANGED, ListId, &CZynFilePane::OnItemChanged)
ON_REGISTERED_MESSAGE(ZYNM_CHANGE_CURRENT_FOLDER, &CZynFilePane::OnChangeCurrentFolder)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynFilePane::OnDpiChangedAfterParent)
END_MESSAGE_MAP()

CZynFilePane::CZynFilePane(BOOL bOpen, const CZynFileDialogOptions& options)
    : m_bOpen(bOpen), m_options(options), m_wndList(*this)
{
    m_bPreferLibraryResources = TRUE;
    SetThemedLook();
}

CZynFilePane::~CZynFilePane() = default;

CZynFileDialogEx* CZynFilePane::GetFrame() const
{
    return DYNAMIC_DOWNCAST(CZynFileDialogEx, GetParent());
}

BOOL CZynFilePane::OnOpenItem()
{
    CZynFileDialogEx* pFrame = GetFrame();
    if (pFrame)
        pFrame->OnOK();
    return pFrame != nullptr;
}

void CZynFilePane::OnSelectionChanged(int nItem, const CString& strPath, BOOL bFolder)
{
    if (CZynFileDialogEx* pFrame = GetFrame())
        pFrame->OnSelectionChanged(nItem, strPath, bFolder);
}

void CZynFilePane::OnFolderAccepted(const CString& strFolder)
{
    if (CZynFileDialogEx* pFrame = GetFrame())
        pFrame->OnFolderAccepted(strFolder);
}

void CZynFilePane::OnTypeChanged()
{
    if (CZynFileDialogEx* pFrame = GetFrame())
        pFrame->OnTypeChanged();
}

// --- Making it

BOOL CZynFilePane::Create(CWnd* pParent, const CRect& rect, const OPENFILENAME& ofn)
{
    CWaitCursor wait;
    m_ofn = ofn;
    if (!GetShellServices() && GetWorkspace())
        GetWorkspace()->InitShellServices();
    if (!GetShellServices() || !CZynDialog::Create(IDD_FILE_PANE, pParent))
        return FALSE;
    SetDlgCtrlID(IDC_FILE_PANE);
    MoveWindow(rect); // the fields move with it; what follows gets its size from them
    auto rectOf = [this](UINT nID) {
        CRect rectControl;
        GetDlgItem(int(nID))->GetWindowRect(rectControl);
        ScreenToClient(rectControl);
        GetDlgItem(int(nID))->DestroyWindow();
        return rectControl;
    };
    CRect rectBar = rectOf(IDC_FILE_PANE), rectViews = rectOf(IDC_FILE_VIEWS);
    if (!m_wndToolBar.Create(this, rectBar) ||
        !m_wndSplitter.CreateStatic(this, 1, 2, WS_CHILD | WS_VISIBLE | WS_TABSTOP, 0xE900))
        return FALSE;
    m_wndSplitter.ModifyStyleEx(0, WS_EX_CONTROLPARENT);
    CZynWorkspace* pWorkspace = GetWorkspace();
    BOOL bStored = pWorkspace && pWorkspace->m_nSplitterOffset >= 1;
    ResolveOptions();
    CreateViews(bStored ? std::min(pWorkspace->m_nSplitterOffset, rectViews.Width() * 3 / 4) : rectViews.Width() / 3);
    CreateToolBar();
    SetFonts();
    ReadFilters();
    if (m_options.m_bFolderMode || m_arFilters.empty()) {
        HideTypes();
        CRect rectName;
        m_wndName.GetWindowRect(rectName);
        ScreenToClient(rectName);
        rectViews.bottom = rectName.top - CZynCommonTools::ScaleByDpi(8, this);
    }
    m_wndSplitter.MoveWindow(rectViews);
    m_wndSplitter.SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    m_wndToolBar.SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    if (auto* pLayout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_Support.GetControlsLayout())) {
        pLayout->AddControl(m_wndToolBar.m_hWnd, CZynStaticLayout::None, CZynStaticLayout::Horizontal);
        pLayout->AddControl(m_wndSplitter.m_hWnd, CZynStaticLayout::None, CZynStaticLayout::Both);
    }
    m_bReady = TRUE;
    FillName();
    ShowInitialFolder();
    ShowWindow(SW_SHOW);
    m_wndToolBar.CalcFixedLayout(FALSE, TRUE); // brings the buttons of navigation
    m_wndToolBar.LayoutButtons();
    UpdateCommands();
    return TRUE;
}

BOOL CZynFilePane::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    EnableControlsLayout(TRUE, RUNTIME_CLASS(CZynStaticLayout), FALSE);
    if (auto* pLayout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_Support.GetControlsLayout())) {
        pLayout->AddControlByID(IDC_FILE_PANE, CZynStaticLayout::None, CZynStaticLayout::Horizontal);
        pLayout->AddControlByID(IDC_FILE_VIEWS, CZynStaticLayout::None, CZynStaticLayout::Both);
        for (UINT nID : {IDC_FILE_NAME_LABEL, IDC_FILE_TYPE_LABEL})
            pLayout->AddControlByID(nID, CZynStaticLayout::Vertical, CZynStaticLayout::None);
        for (UINT nID : {IDC_FILE_NAME, IDC_FILE_TYPE})
            pLayout->AddControlByID(nID, CZynStaticLayout::Vertical, CZynStaticLayout::Horizontal);
    }
    return FALSE;
}

void CZynFilePane::DoDataExchange(CDataExchange* pDX)
{
    CZynDialog::DoDataExchange(pDX);
    DDX_Control(pDX, IDC_FILE_NAME, m_wndName);
    DDX_Control(pDX, IDC_FILE_TYPE, m_wndType);
}

void CZynFilePane::ResolveOptions()
{
    if (m_ofn.Flags & OFN_FORCESHOWHIDDEN)
        m_options.m_nHiddenFiles = m_options.m_nHiddenFolders = CZynFileDialogOptions::On;
    auto isSet = [](int nSetting) { return CZynShellServices::GetExplorerSetting(nSetting); };
    auto resolve = [](int& nChoice, BOOL bSetting) {
        if (nChoice == CZynFileDialogOptions::AsTheUserLikes)
            nChoice = bSetting ? CZynFileDialogOptions::On : CZynFileDialogOptions::Off;
    };
    BOOL bHidden = isSet(CZynShellServices::SettingHidden);
    resolve(m_options.m_nHiddenFiles, bHidden);
    resolve(m_options.m_nHiddenFolders, bHidden || isSet(CZynShellServices::SettingShowAllFolders));
    resolve(m_options.m_nThumbnails, !isSet(CZynShellServices::SettingIconsOnly));
    resolve(m_options.m_nExpandToCurrent, isSet(CZynShellServices::SettingExpandToCurrent));
}

void CZynFilePane::CreateToolBar()
{
    CRect rect(0, 0, CZynCommonTools::ScaleByDpi(200, this), CZynCommonTools::ScaleByDpi(24, this));
    SHCONTF nHidden = m_options.m_nHiddenFiles || m_options.m_nHiddenFolders ? SHCONTF_INCLUDEHIDDEN : 0;
    m_wndBreadcrumb.m_bVisualManagerStyle = TRUE;
    m_wndBreadcrumb.Create(rect, &m_wndToolBar, ID_FILE_ADDRESS,
                           WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_BORDER | BRCS_EDITABLE);
    m_wndBreadcrumb.SetEnumFlags(SHCONTF_FOLDERS | nHidden);
    m_wndBreadcrumb.SetShellList(&m_wndList, TRUE);
    m_wndToolBar.SetAddressBar(ID_FILE_ADDRESS, m_wndBreadcrumb.m_hWnd, TRUE, rect.Width() / 2, CRect(2, 0, 6, 0));
    m_wndToolBar.SetView(m_nLastView);
}

void CZynFilePane::CreateViews(int nTreeWidth)
{
    CRect rect;
    m_wndSplitter.GetClientRect(rect);
    m_wndTree.SetEnumFlags(SHCONTF_FOLDERS | (m_options.m_nHiddenFolders ? SHCONTF_INCLUDEHIDDEN : 0), FALSE);
    constexpr DWORD ofTree = TVS_HASBUTTONS | TVS_LINESATROOT | TVS_SHOWSELALWAYS | TVS_TRACKSELECT | TVS_FULLROWSELECT;
    m_wndTree.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_BORDER | ofTree, rect, &m_wndSplitter, TreeId);
    m_wndTree.SetIndent(UINT(CZynCommonTools::ScaleByDpi(8, this)));

    if (m_options.m_nView >= 0)
        m_nLastView = m_options.m_nView <= int(LVS_LIST) ? m_options.m_nView : LVS_REPORT;
    SHCONTF nFiles = m_options.m_bFolderMode ? 0 : SHCONTF_NONFOLDERS;
    m_wndList.SetEnumFlags(SHCONTF_FOLDERS | nFiles | (m_options.m_nHiddenFiles ? SHCONTF_INCLUDEHIDDEN : 0));
    m_wndList.SetSortAfterFill();
    m_wndList.m_bVisualManagerStyle = TRUE;
    m_wndList.m_bExpandInTree = m_options.m_nExpandToCurrent;
    DWORD dwStyle = LVS_EDITLABELS | LVS_SHOWSELALWAYS | DWORD(m_nLastView);
    if (m_nLastView != LVS_REPORT)
        dwStyle |= LVS_AUTOARRANGE;
    if (!(m_ofn.Flags & OFN_ALLOWMULTISELECT))
        dwStyle |= LVS_SINGLESEL;
    // The kind of sorting is the last one's; making the list sorts it in its own way.
    int nSortColumn = CZynFilePaneList::m_nLastSortColumn;
    BOOL bAscending = CZynFilePaneList::m_bLastSortAscending;
    m_wndList.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_BORDER | dwStyle, rect, &m_wndSplitter, ListId);
    m_wndList.SetExtendedStyle(LVS_EX_FULLROWSELECT | LVS_EX_DOUBLEBUFFER);
    m_wndList.EnableThumbnails(m_options.m_nThumbnails);
    if (nSortColumn >= 0)
        m_wndList.Sort(nSortColumn, bAscending);
    m_wndSplitter.SetColumnInfo(0, nTreeWidth, CZynCommonTools::ScaleByDpi(10, this));
    m_wndSplitter.SetColumnInfo(1, rect.Width(), CZynCommonTools::ScaleByDpi(10, this));
    m_wndTree.SetShellList(&m_wndList, TRUE);
}

void CZynFilePane::SetFonts()
{
    for (CWnd* pWnd :
         {static_cast<CWnd*>(&m_wndTree), static_cast<CWnd*>(&m_wndList), static_cast<CWnd*>(&m_wndBreadcrumb)}) {
        if (pWnd->m_hWnd)
            pWnd->SetFont(GetFont());
    }
}

LRESULT CZynFilePane::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    LRESULT result = Default();
    SetFonts();
    return result;
}

void CZynFilePane::ReadFilters()
{
    for (LPCTSTR lpszPart = m_ofn.lpstrFilter; lpszPart && *lpszPart;) {
        Filter filter;
        filter.m_strText = lpszPart;
        lpszPart += lstrlenW(lpszPart) + 1;
        filter.m_strPatterns = lpszPart;
        if (*lpszPart)
            lpszPart += lstrlenW(lpszPart) + 1;
        if (filter.m_strPatterns == u"*.*" || filter.m_strPatterns == u"*")
            filter.m_strPatterns.Empty();
        m_wndType.AddString(filter.m_strText);
        m_arFilters.push_back(filter);
    }
    if (m_arFilters.empty())
        return;
    size_t nFilter = std::clamp<size_t>(m_ofn.nFilterIndex, 1, m_arFilters.size()) - 1;
    m_wndType.SetCurSel(int(nFilter));
    if (!m_options.m_bFolderMode)
        m_wndList.SetPatterns(m_arFilters[nFilter].m_strPatterns, FALSE);
}

// The field for the name takes the last line.
void CZynFilePane::HideTypes()
{
    CWnd* pLabel = GetDlgItem(IDC_FILE_TYPE_LABEL);
    CWnd* pNameLabel = GetDlgItem(IDC_FILE_NAME_LABEL);
    CRect rectName, rectType;
    m_wndName.GetWindowRect(rectName);
    m_wndType.GetWindowRect(rectType);
    int nDown = rectType.top - rectName.top;
    for (CWnd* pWnd : {static_cast<CWnd*>(&m_wndName), pNameLabel}) {
        CRect rect;
        pWnd->GetWindowRect(rect);
        ScreenToClient(rect);
        pWnd->SetWindowPos(nullptr, rect.left, rect.top + nDown, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    m_wndType.ShowWindow(SW_HIDE);
    pLabel->ShowWindow(SW_HIDE);
    if (m_options.m_bFolderMode)
        pNameLabel->SetWindowText(Text(IDS_FILE_FOLDER) + u":");
    // The layout remembers where they were.
    if (auto* pLayout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_Support.GetControlsLayout())) {
        for (CWnd* pWnd : {static_cast<CWnd*>(&m_wndName), pNameLabel}) {
            if (CZynStaticLayout::Item* pItem = pLayout->FindItem(pWnd->m_hWnd))
                pItem->hWnd = nullptr;
        }
        pLayout->AddControl(pNameLabel->m_hWnd, CZynStaticLayout::Vertical, CZynStaticLayout::None);
        pLayout->AddControl(m_wndName.m_hWnd, CZynStaticLayout::Vertical, CZynStaticLayout::Horizontal);
    }
}

void CZynFilePane::FillName()
{
    for (int i = 0; m_options.m_bRecentFiles && i < GetRecentFileCount(); i++) {
        CString strFile = GetRecentFileName(i);
        strFile.Trim();
        if (!strFile.IsEmpty())
            m_wndName.AddString(strFile);
    }
}

void CZynFilePane::ShowInitialFolder()
{
    std::u16string file = m_ofn.lpstrFile ? m_ofn.lpstrFile : u"", folder;
    DWORD dwAttributes = file.empty() ? INVALID_FILE_ATTRIBUTES : ::GetFileAttributesW(file.c_str());
    if (dwAttributes != INVALID_FILE_ATTRIBUTES && dwAttributes & FILE_ATTRIBUTE_DIRECTORY && paths::IsAbsolute(file)) {
        folder = std::exchange(file, std::u16string());
    } else if (file.find(paths::Separator) != std::u16string::npos) {
        folder = paths::FolderOf(file);
        file = paths::NameOf(file);
    }
    TCHAR szCurrent[MAX_PATH]{};
    ::GetCurrentDirectoryW(MAX_PATH, szCurrent);
    CZynWorkspace* pWorkspace = GetWorkspace();
    CString strRecent = pWorkspace ? pWorkspace->m_strRecentFolder : CString();
    for (const std::u16string& candidate :
         {folder, std::u16string(m_ofn.lpstrInitialDir ? m_ofn.lpstrInitialDir : u""),
          std::u16string(LPCTSTR(strRecent)), std::u16string(szCurrent), paths::HomeFolder()}) {
        if (!candidate.empty() && ShowFolder(candidate.c_str()))
            break;
    }
    SetName(file.c_str());
}

void CZynFilePane::FocusName()
{
    m_wndName.SetFocus();
    m_wndName.SetEditSel(0, -1);
}

void CZynFilePane::OnDestroy()
{
    m_bReady = FALSE;
    m_History.RemoveAll();
    int nWidth = 0, nLeast = 0;
    if (m_wndSplitter.m_hWnd)
        m_wndSplitter.GetColumnInfo(0, nWidth, nLeast);
    if (GetWorkspace() && nWidth > 0)
        GetWorkspace()->m_nSplitterOffset = nWidth;
    CZynDialog::OnDestroy();
}

// --- Folders

LRESULT CZynFilePane::OnChangeCurrentFolder(WPARAM, LPARAM)
{
    if (!m_bReady)
        return 0;
    if (!m_wndList.GetCurrentFolderPath(m_strFolder))
        m_strFolder.Empty();
    m_strFolderItem.Empty();
    if (m_options.m_bFolderMode)
        SetName(CString());
    if (!m_bGoingHistory)
        m_History.Add(std::make_unique<CZynShellHistoryItem>(m_strFolder, m_wndList.GetCurrentItemIdList()));
    UpdateCommands();
    return 0;
}

void CZynFilePane::GoHistory(int nSteps)
{
    auto* pItem = static_cast<CZynShellHistoryItem*>(m_History.Peek(nSteps));
    if (!pItem)
        return;
    if (!pItem->GetPath().IsEmpty() && ::GetFileAttributesW(pItem->GetPath()) == INVALID_FILE_ATTRIBUTES) {
        Ask(IDS_FILE_NO_PATH, pItem->GetPath());
        return;
    }
    m_History.Go(nSteps);
    CZynValueScope going(m_bGoingHistory, TRUE);
    LPCITEMIDLIST pidl = pItem->GetItem();
    CZynShellItemInfo info;
    info.m_pidlAbsolute.reset(GetShellServices()->CopyItem(pidl));
    if (GetShellServices()->GetItemCount(pidl)) {
        ::SHGetDesktopFolder(&info.m_pParentFolder);
        info.m_pidlRelative.reset(GetShellServices()->CopyItem(pidl));
    }
    m_wndList.DisplayFolder(&info);
    UpdateCommands();
}

void CZynFilePane::OnUp()
{
    m_wndList.DisplayParentFolder();
}

void CZynFilePane::OnRefresh()
{
    CWaitCursor wait;
    m_wndList.Refresh();
    m_wndTree.Refresh();
    m_wndBreadcrumb.ReloadItem(m_wndBreadcrumb.GetSelectedItem());
    if (m_options.m_bFolderMode)
        SetName(CString());
    UpdateCommands();
}

void CZynFilePane::OnNewFolder()
{
    constexpr int MaxFolders = 100;
    CString strName = Text(IDS_FILE_NEW_FOLDER), strFormat = Text(IDS_FILE_NEW_FOLDER_NUMBERED);
    auto exists = [&] {
        return ::GetFileAttributesW(paths::Join(LPCTSTR(m_strFolder), LPCTSTR(strName)).c_str()) !=
               INVALID_FILE_ATTRIBUTES;
    };
    for (int i = 1; i < MaxFolders && exists(); i++)
        strName.Format(strFormat, i);
    for (int i = m_wndList.GetNextItem(-1, LVNI_SELECTED); i >= 0; i = m_wndList.GetNextItem(i, LVNI_SELECTED))
        m_wndList.SetItemState(i, 0, LVIS_SELECTED);
    if (!m_wndList.CreateNewFolder(strName)) {
        Ask(IDS_FILE_FOLDER_READ_ONLY, m_strFolder);
        return;
    }
    m_wndList.SetFocus();
    int nItem = m_wndList.GetNextItem(-1, LVNI_SELECTED);
    m_wndList.SetItemState(nItem, LVIS_FOCUSED, LVIS_FOCUSED);
    m_wndList.EditLabel(nItem);
}

// --- Views

void CZynFilePane::SetView(int nView)
{
    m_nLastView = nView;
    m_wndList.ModifyStyle(LVS_TYPEMASK | LVS_AUTOARRANGE, DWORD(nView) | (nView == LVS_REPORT ? 0 : LVS_AUTOARRANGE));
    if (nView == LVS_REPORT)
        m_wndList.Refresh();
    m_wndToolBar.SetView(nView);
}

void CZynFilePane::OnChangeView()
{
    SetView(m_nLastView == LVS_LIST ? LVS_REPORT : (m_nLastView + 1) % 3);
}

static int ViewOf(UINT nCommand)
{
    switch (nCommand) {
    case ID_VIEW_SMALLICON: return LVS_SMALLICON;
    case ID_VIEW_LARGEICON: return LVS_ICON;
    case ID_VIEW_LIST: return LVS_LIST;
    default: return LVS_REPORT;
    }
}

void CZynFilePane::OnView(UINT nCommand)
{
    SetView(ViewOf(nCommand));
}

void CZynFilePane::OnUpdateView(CCmdUI* pCmdUI)
{
    pCmdUI->Enable();
    pCmdUI->SetRadio(ViewOf(pCmdUI->m_nID) == m_nLastView);
}

void CZynFilePane::OnUpdateUp(CCmdUI* pCmdUI)
{
    pCmdUI->Enable(!m_wndList.IsDesktop());
}

void CZynFilePane::OnUpdateHistory(CCmdUI* pCmdUI)
{
    pCmdUI->Enable(m_History.Peek(pCmdUI->m_nID == ID_FILE_BACK ? -1 : 1) != nullptr);
}

BOOL CZynFilePane::GetCommandTip(UINT nCommand, CString& strText) const
{
    strText = Text(nCommand);
    strText = strText.Mid(strText.Find(u'\n') + 1);
    auto place = [&](UINT nFormat, const CString& strName) {
        if (!strName.IsEmpty())
            strText = FormatName(nFormat, strName);
    };
    auto visited = [&](int nSteps) {
        const CZynHistoryItem* pItem = m_History.Peek(nSteps);
        return pItem ? pItem->GetName() : CString();
    };
    LPITEMIDLIST pidlParent = nullptr;
    switch (nCommand) {
    case ID_FILE_BACK: place(IDS_FILE_BACK_TO, visited(-1)); break;
    case ID_FILE_FORWARD: place(IDS_FILE_FORWARD_TO, visited(1)); break;
    case ID_FILE_REFRESH: place(IDS_FILE_REFRESH_FOLDER, visited(0)); break;
    case ID_FILE_UP:
        if (GetShellServices()->GetParentItem(m_wndList.GetCurrentItemIdList(), &pidlParent) >= 0)
            place(IDS_FILE_UP_TO, GetShellServices()->GetItemName(CZynItemPtr(pidlParent).get()));
        break;
    }
    return !strText.IsEmpty();
}

// --- Selection

void CZynFilePane::SetName(const CString& strName)
{
    m_wndName.SetCurSel(-1);
    m_wndName.SetWindowText(strName);
}

// Of several files each name stands in quotes.
void CZynFilePane::CollectNames()
{
    constexpr UINT MaxNames = 50;
    CString strNames;
    if (m_wndList.GetSelectedCount() <= MaxNames) {
        std::vector<CString> names;
        for (int i = m_wndList.GetNextItem(-1, LVNI_SELECTED); i >= 0; i = m_wndList.GetNextItem(i, LVNI_SELECTED)) {
            if (!m_wndList.IsFolder(i))
                names.push_back(m_wndList.GetItemText(i, 0));
        }
        if (names.size() == 1)
            strNames = names.front();
        for (size_t i = 0; names.size() > 1 && i < names.size(); i++)
            strNames += (i ? u" \"" : u"\"") + names[i] + u"\"";
    }
    m_strSelectedText = strNames;
    SetName(strNames);
}

void CZynFilePane::OnItemChanged(NMHDR* pNMHDR, LRESULT* pResult)
{
    *pResult = 0;
    const auto& note = *reinterpret_cast<NMLISTVIEW*>(pNMHDR);
    if (m_bReady && note.uChanged & LVIF_STATE && (note.uOldState ^ note.uNewState) & LVIS_SELECTED)
        ReadSelection();
}

void CZynFilePane::ReadSelection()
{
    m_strFolderItem.Empty();
    if (m_ofn.Flags & OFN_ALLOWMULTISELECT && m_wndList.GetSelectedCount() != 1) {
        CollectNames();
        OnSelectionChanged(-1, m_strFolder, TRUE);
        return;
    }
    int nItem = m_wndList.GetSingleSelectedItem();
    if (nItem < 0) {
        if (m_options.m_bFolderMode)
            SetName(CString());
        OnSelectionChanged(-1, m_strFolder, TRUE);
        return;
    }
    CString strPath, strText = m_wndList.GetItemText(nItem, 0);
    m_wndList.GetItemPath(nItem, strPath);
    BOOL bFolder = m_wndList.IsFolder(nItem);
    if (bFolder)
        m_strFolderItem = strPath;
    if (!bFolder || m_options.m_bFolderMode)
        SetName(strText);
    OnSelectionChanged(nItem, strPath, bFolder);
}

void CZynFilePane::OnTypeSelected()
{
    int nFilter = m_wndType.GetCurSel();
    if (nFilter < 0 || nFilter >= int(m_arFilters.size()))
        return;
    m_wndList.SetTypedPattern(CString(), FALSE);
    m_wndList.SetPatterns(m_arFilters[size_t(nFilter)].m_strPatterns, TRUE);
    m_strFolderItem.Empty();
    OnSelectionChanged(-1, m_strFolder, TRUE);
    OnTypeChanged();
}

// --- Keyboard

BOOL CZynFilePane::HasFocus(const CWnd& wnd) const
{
    HWND hwndFocus = ::GetFocus();
    return hwndFocus && wnd.m_hWnd && (hwndFocus == wnd.m_hWnd || ::IsChild(wnd.m_hWnd, hwndFocus));
}

BOOL CZynFilePane::IsEditing() const
{
    return m_wndList.GetEditControl() || m_wndTree.GetEditControl() || m_wndBreadcrumb.IsEditing();
}

BOOL CZynFilePane::PreTranslateMessage(MSG* pMsg)
{
    if ((pMsg->message == WM_KEYDOWN || pMsg->message == WM_SYSKEYDOWN) && TranslateShortcut(*pMsg))
        return TRUE;
    // The frame's keys reach into the pane, and out of it to its buttons.
    return GetFrame() ? m_Support.PreTranslateMessage(pMsg) : CZynDialog::PreTranslateMessage(pMsg);
}

BOOL CZynFilePane::TranslateShortcut(const MSG& msg)
{
    if (IsEditing())
        return FALSE;
    BOOL bCtrl = ::GetKeyState(VK_CONTROL) < 0, bShift = ::GetKeyState(VK_SHIFT) < 0;
    BOOL bAlt = msg.message == WM_SYSKEYDOWN, bPlain = !bCtrl && !bShift && !bAlt;
    auto nKey = UINT(msg.wParam);
    auto run = [this](UINT nCommand) {
        SendMessage(WM_COMMAND, nCommand);
        return TRUE;
    };
    if (bAlt && !bCtrl) {
        switch (nKey) {
        case VK_LEFT: return run(ID_FILE_BACK);
        case VK_RIGHT: return run(ID_FILE_FORWARD);
        case VK_UP: return run(ID_FILE_UP);
        case u'D': m_wndBreadcrumb.BeginEdit(); return TRUE;
        }
        return FALSE;
    }
    if (bPlain) {
        switch (nKey) {
        case VK_F4: m_wndBreadcrumb.BeginEdit(); return TRUE;
        case VK_F5: return run(ID_FILE_REFRESH);
        case VK_F7: return run(ID_FILE_CHANGE_VIEW);
        case VK_RETURN: // goes to the crumb, not to the dialog
            if (!HasFocus(m_wndBreadcrumb))
                return FALSE;
            m_wndBreadcrumb.SendMessage(WM_KEYDOWN, nKey, msg.lParam);
            return TRUE;
        case VK_MULTIPLY:
            if (HasFocus(m_wndTree))
                return TRUE; // it would open the whole disk
            break;
        }
    }
    if (bCtrl && bShift && nKey == u'N')
        return run(ID_FILE_NEW_FOLDER);
    if (!HasFocus(m_wndList))
        return FALSE;
    if (nKey == VK_DELETE && !bCtrl) {
        int nItem = m_wndList.GetSingleSelectedItem();
        if (nItem >= 0 && m_wndList.DeleteItemFile(nItem, bShift)) {
            SetName(CString());
            m_wndList.Refresh();
        }
        return TRUE;
    }
    int nFocused = m_wndList.GetNextItem(-1, LVNI_FOCUSED);
    if (bPlain && nKey == VK_F2 && nFocused >= 0) {
        m_wndList.EditLabel(nFocused);
        return TRUE;
    }
    if ((bCtrl && !bShift && nKey == u'V') || (bShift && !bCtrl && nKey == VK_INSERT)) {
        m_wndList.PasteIntoFolder();
        m_wndList.Refresh();
        return TRUE;
    }
    if (bCtrl && !bShift && (nKey == u'C' || nKey == VK_INSERT))
        return m_wndList.CopySelection(), TRUE;
    if (bCtrl && !bShift && nKey == u'X')
        return m_wndList.CutSelection(), TRUE;
    return FALSE;
}

// Enter and Escape mean the frame's buttons.
void CZynFilePane::OnOK()
{
    OnOpenItem();
}

void CZynFilePane::OnCancel()
{
    if (CEdit* pEdit = m_wndList.GetEditControl())
        pEdit->SendMessage(WM_KEYDOWN, VK_ESCAPE);
    else if (CWnd* pParent = GetParent())
        pParent->PostMessage(WM_COMMAND, IDCANCEL);
}
