/*
 * Browses folders with a tree, a list, a path and a toolbar, and keeps the name field and the file
 * types in step with them. Create builds the parts from a copy of the caller's OPENFILENAME and
 * sets m_bReady shortly before it shows the first folder; until then messages about folders and
 * selection are ignored. A new folder arrives as ZYNM_CHANGE_CURRENT_FOLDER and updates
 * m_strFolder and the history, while a new selection goes through ReadSelection into the name
 * field. If the parent is a CZynFileDialogEx, it is told of these changes and receives Enter and
 * Escape.
 */
#include "dialogs/ZynFilePane.h"

#include <algorithm>

#include "app/ZynWinApp.h"
#include "app/ZynWorkspace.h"
#include "core/TranslatedText.h"
#include "core/WindowNesting.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynControlsLayout.h"
#include "dialogs/ZynFileDialogEx.h"
#include "drawing/ZynGdiPainter.h"
#include "platform/mfc/DialogItem.h"
#include "theme/ZynVisualManager.h"

namespace paths = platform::paths;

namespace
{

// A splitter finds its panes by id, counted from AFX_IDW_PANE_FIRST: the tree is column 0 of row
// 0, the list column 1. The message map uses ListId for the list's notifications, too.
enum : UINT { TreeId = AFX_IDW_PANE_FIRST, ListId = AFX_IDW_PANE_FIRST + 1 };

}

// --- The list

void CZynFilePaneList::SetPatterns(const CString& patterns, BOOL refresh)
{
    // Callers pass FALSE where a refill follows anyway, as OnTypeSelected does to fill the list
    // once for two changes.
    m_strPatterns = patterns;
    if (refresh)
        Refresh();
}

void CZynFilePaneList::SetTypedPattern(const CString& pattern, BOOL refresh)
{
    m_strTypedPattern = pattern;
    if (refresh)
        Refresh();
}

BOOL CZynFilePaneList::IsFolder(int item)
{
    CZynShellItemInfo* info = GetItemInfo(item);
    // An item without data counts as no folder.
    return info && GetItemAttributes(info->m_pidlAbsolute.get(), info->m_pParentFolder) & SFGAO_FOLDER;
}

BOOL CZynFilePaneList::IncludeItem(const CZynShellItemInfo* info)
{
    // A typed pattern replaces those of the chosen type; the two are never combined.
    const CString& patterns = m_strTypedPattern.IsEmpty() ? m_strPatterns : m_strTypedPattern;
    // Folders pass whatever the patterns are, or the user couldn't go down into them.
    if (patterns.IsEmpty() || GetItemAttributes(info->m_pidlAbsolute.get(), info->m_pParentFolder) & SFGAO_FOLDER)
        return TRUE;
    CString name = GetShellServices()->GetItemName(info->m_pidlAbsolute.get()), pattern;
    // One match is enough: with "*.txt; *.log" the name "a.log" fails the first part and passes
    // the second. Trim drops the blank after the semicolon.
    for (int i = 0; AfxExtractSubString(pattern, patterns, i, u';'); i++) {
        pattern.Trim();
        // Every file, those without a dot included.
        if (pattern == u"*" || pattern == u"*.*" || ::PathMatchSpecW(name, pattern))
            return TRUE;
    }
    return FALSE;
}

void CZynFilePaneList::Refresh()
{
    // Filling the list again would end the editing of a label. The refresh is dropped then, not
    // made up for later.
    if (!GetEditControl())
        CZynShellList::Refresh();
}

void CZynFilePaneList::Sort(int column, BOOL ascending, BOOL add)
{
    CZynShellList::Sort(column, ascending, add);
    // Only sorting in the details view is remembered. The two values are static, so the next pane
    // starts with them.
    if (GetViewMode() == VIEW_REPORT) {
        m_nLastSortColumn = column;
        m_bLastSortAscending = ascending;
    }
}

int CZynFilePaneList::DoDefaultAction(int item)
{
    // Opening a file means OK for the dialog around the pane. Folders, and files in a pane without
    // such a dialog, get the list's own action.
    if (!IsFolder(item) && m_pane.OnOpenItem())
        return CZynShellServices::CommandDone;
    return CZynShellList::DoDefaultAction(item);
}

void CZynFilePaneList::OnAfterRename(int)
{
    // The name field would otherwise still show the old name.
    m_pane.ReadSelection();
}

// --- Between tree and list

BEGIN_MESSAGE_MAP(CZynFilePaneSplitter, CZynSplitterWnd)
ON_REGISTERED_MESSAGE(ZYNM_CHANGE_CURRENT_FOLDER, &CZynFilePaneSplitter::OnChangeCurrentFolder)
END_MESSAGE_MAP()

CZynFilePaneSplitter::CZynFilePaneSplitter()
{
    SetDialogMode(TRUE);
    SetBorderSize(0); // tree and list have their own
}

LRESULT CZynFilePaneSplitter::OnChangeCurrentFolder(WPARAM wParam, LPARAM lParam)
{
    // Tree and list are children of the splitter, so their message arrives here and has to be
    // handed up to the pane.
    return GetParent()->SendMessage(ZYNM_CHANGE_CURRENT_FOLDER, wParam, lParam);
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
ON_CONTROL(CBN_EDITCHANGE, IDC_FILE_NAME, &CZynFilePane::OnNameChanged)
ON_CONTROL(CBN_SELENDOK, IDC_FILE_NAME, &CZynFilePane::OnNameChanged)
ON_NOTIFY(LVN_ITEMCHANGED, ListId, &CZynFilePane::OnItemChanged)
ON_REGISTERED_MESSAGE(ZYNM_CHANGE_CURRENT_FOLDER, &CZynFilePane::OnChangeCurrentFolder)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynFilePane::OnDpiChangedAfterParent)
END_MESSAGE_MAP()

CZynFilePane::CZynFilePane(BOOL open, const CZynFileDialogOptions& options)
    : m_bOpen(open), m_options(options), m_wndList(*this)
{
    m_bPreferLibraryResources = TRUE;
    SetThemedLook();
}

CZynFilePane::~CZynFilePane() = default;

CZynFileDialogEx* CZynFilePane::GetFrame() const
{
    // Null when the pane sits in another kind of window; the callers below do without the hooks
    // then.
    return DYNAMIC_DOWNCAST(CZynFileDialogEx, GetParent());
}

BOOL CZynFilePane::OnOpenItem()
{
    CZynFileDialogEx* frame = GetFrame();
    if (frame)
        frame->OnOK();
    // Tells whether there was a dialog to ask, not whether it accepted. The pointer is only
    // compared, as OnOK may have closed the dialog.
    return frame != nullptr;
}

void CZynFilePane::OnSelectionChanged(int item, const CString& path, BOOL folder)
{
    if (CZynFileDialogEx* frame = GetFrame())
        frame->OnSelectionChanged(item, path, folder);
}

void CZynFilePane::OnFolderAccepted(const CString& folder)
{
    if (CZynFileDialogEx* frame = GetFrame())
        frame->OnFolderAccepted(folder);
}

void CZynFilePane::OnTypeChanged()
{
    if (CZynFileDialogEx* frame = GetFrame())
        frame->OnTypeChanged();
}

// --- Making it

BOOL CZynFilePane::Create(CWnd* parent, const CRect& rect, const OPENFILENAME& ofn)
{
    CWaitCursor wait;
    m_ofn = ofn;
    // Tree, list and history work through the shell services, so they are made on demand, and
    // without them the pane fails.
    if (!GetShellServices() && GetWorkspace())
        GetWorkspace()->InitShellServices();
    if (!GetShellServices() || !CZynDialog::Create(IDD_FILE_PANE, parent))
        return FALSE;
    SetDlgCtrlID(IDC_FILE_PANE);
    MoveWindow(rect); // the fields move with it; what follows gets its size from them
    // Gives the place of a placeholder in the pane's client coordinates and destroys it, so that
    // the real control can take that place.
    auto ofRect = [this](UINT id) {
        CRect controlRect;
        DialogItem(*this, int(id)).GetWindowRect(controlRect);
        ScreenToClient(controlRect);
        DialogItem(*this, int(id)).DestroyWindow();
        return controlRect;
    };
    CRect barRect = ofRect(IDC_FILE_PANE), viewsRect = ofRect(IDC_FILE_VIEWS);
    if (!m_wndToolBar.Create(this, barRect) ||
        !m_wndSplitter.CreateStatic(this, 1, 2, WS_CHILD | WS_VISIBLE | WS_TABSTOP, 0xE900))
        return FALSE;
    m_wndSplitter.ModifyStyleEx(0, WS_EX_CONTROLPARENT);
    CZynWorkspace* workspace = GetWorkspace();
    // A width kept from an earlier pane is limited to three quarters of the room: of 900 pixels, a
    // stored 800 becomes 675. With nothing stored the tree gets a third, 300.
    BOOL stored = workspace && workspace->m_nSplitterOffset >= 1;
    // This order matters: CreateViews and CreateToolBar need the resolved options, and
    // CreateToolBar shows the m_nLastView that CreateViews may have set and ties the path to the
    // list.
    ResolveOptions();
    CreateViews(stored ? std::min(workspace->m_nSplitterOffset, viewsRect.Width() * 3 / 4) : viewsRect.Width() / 3);
    CreateToolBar();
    SetFonts();
    ReadFilters();
    // With no types to choose from, the name field moves down one line and the views grow to just
    // above it.
    if (m_options.m_bFolderMode || m_arFilters.empty()) {
        HideTypes();
        CRect nameRect;
        m_wndName.GetWindowRect(nameRect);
        ScreenToClient(nameRect);
        viewsRect.bottom = nameRect.top - CZynCommonTools::ScaleByDpi(8, this);
    }
    m_wndSplitter.MoveWindow(viewsRect);
    // Each call puts its window in front, so the Tab key meets the toolbar first, then the views,
    // then the fields of the template.
    m_wndSplitter.SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    m_wndToolBar.SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    // Added only now, when both have their final places, because the layout goes by the place a
    // control has when it is added.
    if (auto* layout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_Support.GetControlsLayout())) {
        layout->AddControl(m_wndToolBar.m_hWnd, CZynStaticLayout::None, CZynStaticLayout::Horizontal);
        layout->AddControl(m_wndSplitter.m_hWnd, CZynStaticLayout::None, CZynStaticLayout::Both);
    }
    // Has to be set before ShowInitialFolder, or the message about the first folder would be
    // ignored and m_strFolder and the history would start empty.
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
    // The two placeholders are in the layout as well, so that MoveWindow in Create stretches them
    // before their rectangles are read.
    if (auto* layout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_Support.GetControlsLayout())) {
        layout->AddControlByID(IDC_FILE_PANE, CZynStaticLayout::None, CZynStaticLayout::Horizontal);
        layout->AddControlByID(IDC_FILE_VIEWS, CZynStaticLayout::None, CZynStaticLayout::Both);
        for (UINT id : {IDC_FILE_NAME_LABEL, IDC_FILE_TYPE_LABEL})
            layout->AddControlByID(id, CZynStaticLayout::Vertical, CZynStaticLayout::None);
        for (UINT id : {IDC_FILE_NAME, IDC_FILE_TYPE})
            layout->AddControlByID(id, CZynStaticLayout::Vertical, CZynStaticLayout::Horizontal);
    }
    return FALSE;
}

void CZynFilePane::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    DDX_Control(dx, IDC_FILE_NAME, m_wndName);
    DDX_Control(dx, IDC_FILE_TYPE, m_wndType);
}

void CZynFilePane::ResolveOptions()
{
    // The flag overrules the options, even an explicit Off.
    if (m_ofn.Flags & OFN_FORCESHOWHIDDEN)
        m_options.m_nHiddenFiles = m_options.m_nHiddenFolders = CZynFileDialogOptions::On;
    auto isSet = [](int setting) { return CZynShellServices::GetExplorerSetting(setting); };
    // Replaces only the choice that was left to the user's settings; an explicit On or Off stays.
    // Afterwards the four options can be used as plain conditions.
    auto resolve = [](int& choice, BOOL isSetting) {
        if (choice == CZynFileDialogOptions::AsTheUserLikes)
            choice = isSetting ? CZynFileDialogOptions::On : CZynFileDialogOptions::Off;
    };
    BOOL hidden = isSet(CZynShellServices::SettingHidden);
    resolve(m_options.m_nHiddenFiles, hidden);
    resolve(m_options.m_nHiddenFolders, hidden || isSet(CZynShellServices::SettingShowAllFolders));
    // Turned round, since the setting says that icons are shown instead of thumbnails.
    resolve(m_options.m_nThumbnails, !isSet(CZynShellServices::SettingIconsOnly));
    // Without a place to switch that on, few would ever see the tree go along.
    resolve(m_options.m_nExpandToCurrent,
            CZynShellServices::GetExplorerSetting(CZynShellServices::SettingExpandToCurrent, TRUE));
}

void CZynFilePane::CreateToolBar()
{
    CRect rect(0, 0, CZynCommonTools::ScaleByDpi(200, this), CZynCommonTools::ScaleByDpi(24, this));
    // The path has one flag for both kinds, so either option brings in the hidden folders.
    SHCONTF hidden = m_options.m_nHiddenFiles || m_options.m_nHiddenFolders ? SHCONTF_INCLUDEHIDDEN : 0;
    m_wndBreadcrumb.m_bVisualManagerStyle = TRUE;
    m_wndBreadcrumb.Create(rect, &m_wndToolBar, ID_FILE_ADDRESS,
                           WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_BORDER | BRCS_EDITABLE);
    m_wndBreadcrumb.SetEnumFlags(SHCONTF_FOLDERS | hidden);
    m_wndBreadcrumb.SetShellList(&m_wndList, TRUE);
    m_wndToolBar.SetAddressBar(ID_FILE_ADDRESS, m_wndBreadcrumb.m_hWnd, TRUE, rect.Width() / 2, CRect(2, 0, 6, 0));
    m_wndToolBar.SetView(m_nLastView);
}

void CZynFilePane::CreateViews(int treeWidth)
{
    CRect rect;
    m_wndSplitter.GetClientRect(rect);
    // Set before the window is made, so that the first filling already obeys it. The same goes for
    // the list below.
    m_wndTree.SetEnumFlags(SHCONTF_FOLDERS | (m_options.m_nHiddenFolders ? SHCONTF_INCLUDEHIDDEN : 0), FALSE);
    constexpr DWORD ofTree = TVS_HASBUTTONS | TVS_LINESATROOT | TVS_SHOWSELALWAYS | TVS_TRACKSELECT | TVS_FULLROWSELECT;
    m_wndTree.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_BORDER | ofTree, rect, &m_wndSplitter, TreeId);
    m_wndTree.SetIndent(UINT(CZynCommonTools::ScaleByDpi(8, this)));

    // A negative view keeps the last one, 0 to 3 are the LVS_ values themselves, and a greater
    // number means details.
    if (m_options.m_nView >= 0)
        m_nLastView = m_options.m_nView <= int(LVS_LIST) ? m_options.m_nView : LVS_REPORT;
    // In folder mode the list isn't even asked for files, so no pattern is needed to hide them.
    SHCONTF files = m_options.m_bFolderMode ? 0 : SHCONTF_NONFOLDERS;
    m_wndList.SetEnumFlags(SHCONTF_FOLDERS | files | (m_options.m_nHiddenFiles ? SHCONTF_INCLUDEHIDDEN : 0));
    m_wndList.SetSortAfterFill();
    m_wndList.m_bVisualManagerStyle = TRUE;
    m_wndList.m_bExpandInTree = m_options.m_nExpandToCurrent;
    DWORD style = LVS_EDITLABELS | LVS_SHOWSELALWAYS | DWORD(m_nLastView);
    if (m_nLastView != LVS_REPORT)
        style |= LVS_AUTOARRANGE;
    if (!(m_ofn.Flags & OFN_ALLOWMULTISELECT))
        style |= LVS_SINGLESEL;
    // The kind of sorting is the last one's; making the list sorts it in its own way.
    int sortColumn = CZynFilePaneList::m_nLastSortColumn;
    BOOL ascending = CZynFilePaneList::m_bLastSortAscending;
    m_wndList.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_BORDER | style, rect, &m_wndSplitter, ListId);
    m_wndList.SetExtendedStyle(LVS_EX_FULLROWSELECT | LVS_EX_DOUBLEBUFFER);
    m_wndList.EnableThumbnails(m_options.m_nThumbnails);
    // Sort writes to the remembered values, also while the list is being made, hence the copies
    // taken before. A negative column means that none is remembered.
    if (sortColumn >= 0)
        m_wndList.Sort(sortColumn, ascending);
    m_wndSplitter.SetColumnInfo(0, treeWidth, CZynCommonTools::ScaleByDpi(10, this));
    m_wndSplitter.SetColumnInfo(1, rect.Width(), CZynCommonTools::ScaleByDpi(10, this));
    m_wndTree.SetShellList(&m_wndList, TRUE);
}

void CZynFilePane::SetFonts()
{
    // These windows are made by code and not from the template, so the dialog's font has to be
    // given to them.
    for (CWnd* window :
         {static_cast<CWnd*>(&m_wndTree), static_cast<CWnd*>(&m_wndList), static_cast<CWnd*>(&m_wndBreadcrumb)}) {
        if (window->m_hWnd)
            window->SetFont(GetFont());
    }
}

LRESULT CZynFilePane::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    // The default handling comes first, so that GetFont in SetFonts can give the font for the new
    // resolution.
    LRESULT result = Default();
    SetFonts();
    return result;
}

void CZynFilePane::ReadFilters()
{
    m_arFilters.clear();
    // The filter is a row of pairs, text and patterns, each ended by 0, and an empty text ends it.
    // "Text", "*.txt", "All", "*.*" give two filters.
    for (LPCTSTR part = m_ofn.lpstrFilter; part && *part;) {
        Filter filter;
        filter.m_strText = part;
        part += lstrlenW(part) + 1;
        filter.m_strPatterns = part;
        // If the patterns are missing, part stays on the closing 0 and the loop ends there instead
        // of running past the buffer.
        if (*part)
            part += lstrlenW(part) + 1;
        // Empty patterns let everything through in IncludeItem without a look at the name.
        if (filter.m_strPatterns == u"*.*" || filter.m_strPatterns == u"*")
            filter.m_strPatterns.Empty();
        m_wndType.AddString(filter.m_strText);
        // OnTypeSelected uses the index in the combo box for this array, so both must keep the
        // same order.
        m_arFilters.push_back(filter);
    }
    // Needed before the clamp, which has no valid range without filters.
    if (m_arFilters.empty())
        return;
    // nFilterIndex counts from 1. With three filters, 0 becomes index 0 and 9 becomes index 2.
    size_t filterKind = std::clamp<size_t>(m_ofn.nFilterIndex, 1, m_arFilters.size()) - 1;
    m_wndType.SetCurSel(int(filterKind));
    // No refresh, since ShowInitialFolder has yet to fill the list.
    if (!m_options.m_bFolderMode)
        m_wndList.SetPatterns(m_arFilters[filterKind].m_strPatterns, FALSE);
}

// The field for the name takes the last line.
void CZynFilePane::HideTypes()
{
    CWnd* label = GetDlgItem(IDC_FILE_TYPE_LABEL);
    CWnd* nameLabel = GetDlgItem(IDC_FILE_NAME_LABEL);
    CRect nameRect, typeRect;
    m_wndName.GetWindowRect(nameRect);
    m_wndType.GetWindowRect(typeRect);
    // The distance between the two lines: with the name at 300 and the types at 330, the name and
    // its label both go down by 30.
    int down = typeRect.top - nameRect.top;
    for (CWnd* window : {static_cast<CWnd*>(&m_wndName), nameLabel}) {
        CRect rect;
        window->GetWindowRect(rect);
        ScreenToClient(rect);
        window->SetWindowPos(nullptr, rect.left, rect.top + down, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    }
    m_wndType.ShowWindow(SW_HIDE);
    label->ShowWindow(SW_HIDE);
    if (m_options.m_bFolderMode)
        nameLabel->SetWindowText(LoadTranslatedText(IDS_FILE_FOLDER) + u":");
    // The layout remembers where they were.
    if (auto* layout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_Support.GetControlsLayout())) {
        // Clearing hWnd puts the old entry out of use, so that AddControl below takes in the new
        // place.
        for (CWnd* window : {static_cast<CWnd*>(&m_wndName), nameLabel}) {
            if (CZynStaticLayout::Item* item = layout->FindItem(window->m_hWnd))
                item->hWnd = nullptr;
        }
        layout->AddControl(nameLabel->m_hWnd, CZynStaticLayout::Vertical, CZynStaticLayout::None);
        layout->AddControl(m_wndName.m_hWnd, CZynStaticLayout::Vertical, CZynStaticLayout::Horizontal);
    }
}

void CZynFilePane::FillName()
{
    for (int i = 0; m_options.m_bRecentFiles && i < GetRecentFileCount(); i++) {
        CString file = GetRecentFileName(i);
        file.Trim();
        // Blank entries in the list of recent files are left out.
        if (!file.IsEmpty())
            m_wndName.AddString(file);
    }
}

void CZynFilePane::ShowInitialFolder()
{
    std::u16string file = m_ofn.lpstrFile ? m_ofn.lpstrFile : u"", folder;
    DWORD attributes = file.empty() ? INVALID_FILE_ATTRIBUTES : ::GetFileAttributesW(file.c_str());
    // An existing absolute directory is the folder to show and leaves the name empty. Other text
    // with a separator is divided into folder and name, and text without one stays a name.
    if (attributes != INVALID_FILE_ATTRIBUTES && attributes & FILE_ATTRIBUTE_DIRECTORY && paths::IsAbsolute(file)) {
        folder = std::exchange(file, std::u16string());
    } else if (file.find(paths::Separator) != std::u16string::npos) {
        folder = paths::FolderOf(file);
        file = paths::NameOf(file);
    }
    TCHAR current[MAX_PATH]{};
    ::GetCurrentDirectoryW(MAX_PATH, current);
    CZynWorkspace* workspace = GetWorkspace();
    CString recent = workspace ? workspace->m_strRecentFolder : CString();
    // The first folder that the list can display wins: the one from lpstrFile, then
    // lpstrInitialDir, the recent one, the current directory and at last the home folder. One that
    // no longer exists is thus passed over.
    for (const std::u16string& candidate :
         {folder, std::u16string(m_ofn.lpstrInitialDir ? m_ofn.lpstrInitialDir : u""), std::u16string(LPCTSTR(recent)),
          std::u16string(current), paths::HomeFolder()}) {
        if (!candidate.empty() && SUCCEEDED(m_wndList.DisplayFolder(candidate.c_str())))
            break;
    }
    // Comes after the folder is shown, because in folder mode OnChangeCurrentFolder clears the
    // name.
    SetName(file.c_str());
}

void CZynFilePane::FocusName()
{
    m_wndName.SetFocus();
    // All of the text is selected, so that typing replaces it.
    m_wndName.SetEditSel(0, -1);
}

void CZynFilePane::OnDestroy()
{
    // Messages that the views send while they are taken down are ignored from here on.
    m_bReady = FALSE;
    m_History.RemoveAll();
    int width = 0, least = 0;
    // The children still exist during WM_DESTROY, so the width can be read now; Create takes it up
    // for the next pane.
    if (m_wndSplitter.m_hWnd)
        m_wndSplitter.GetColumnInfo(0, width, least);
    if (GetWorkspace() && width > 0)
        GetWorkspace()->m_nSplitterOffset = width;
    CZynDialog::OnDestroy();
}

// --- Folders

LRESULT CZynFilePane::OnChangeCurrentFolder(WPARAM, LPARAM)
{
    if (!m_bReady)
        return 0;
    // A folder of the shell need not have a path in the file system; m_strFolder is empty then.
    if (!m_wndList.GetCurrentFolderPath(m_strFolder))
        m_strFolder.Empty();
    // The selected folder belonged to the list as it was before.
    m_strFolderItem.Empty();
    if (m_options.m_bFolderMode)
        SetName(CString());
    // On a move through the history the folder is already in it and must not be added again.
    if (!m_bGoingHistory)
        m_History.Add(std::make_unique<CZynShellHistoryItem>(m_strFolder, m_wndList.GetCurrentItemIdList()));
    UpdateCommands();
    OnSelectionChanged(-1, m_strFolder, TRUE); // the list tells of no item that went with its folder
    return 0;
}

void CZynFilePane::GoHistory(int steps)
{
    // Peek looks without moving: -1 is the folder before, 1 the one after, and null means there is
    // none.
    auto* item = static_cast<CZynShellHistoryItem*>(m_History.Peek(steps));
    if (!item)
        return;
    // A folder that has been deleted since is reported, and the position in the history stays as
    // it was. An item without a path can't be tested this way and is tried as it is.
    if (!item->GetPath().IsEmpty() && ::GetFileAttributesW(item->GetPath()) == INVALID_FILE_ATTRIBUTES) {
        Ask(IDS_FILE_NO_PATH, item->GetPath());
        return;
    }
    m_History.Go(steps);
    // Holds while DisplayFolder runs, so that OnChangeCurrentFolder doesn't record the move; the
    // scope puts the old value back at the end.
    CZynValueScope going(m_bGoingHistory, TRUE);
    LPCITEMIDLIST pidl = item->GetItem();
    CZynShellItemInfo info;
    info.m_pidlAbsolute.reset(GetShellServices()->CopyItem(pidl));
    // An id list without items is the desktop itself, which has no parent. In the other case the
    // absolute list also serves as the relative one, since the parent given is the desktop folder.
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
    // In folder mode the name mirrors the selected item, which the refill may have dropped.
    if (m_options.m_bFolderMode)
        SetName(CString());
    UpdateCommands();
}

void CZynFilePane::OnNewFolder()
{
    constexpr int MaxFolders = 100;
    CString name = LoadTranslatedText(IDS_FILE_NEW_FOLDER), format = LoadTranslatedText(IDS_FILE_NEW_FOLDER_NUMBERED);
    // Takes name by reference, so each round of the loop tests the name formatted last.
    auto exists = [&] {
        return ::GetFileAttributesW(paths::Join(LPCTSTR(m_strFolder), LPCTSTR(name)).c_str()) !=
               INVALID_FILE_ATTRIBUTES;
    };
    // The plain name is tried first, then the numbers from 1 up to 99.
    for (int i = 1; i < MaxFolders && exists(); i++)
        name.Format(format, i);
    // Everything is deselected, so that the new folder is the selected item that GetNextItem finds
    // further down for the renaming.
    for (int i = m_wndList.GetNextItem(-1, LVNI_SELECTED); i >= 0; i = m_wndList.GetNextItem(i, LVNI_SELECTED))
        m_wndList.SetItemState(i, 0, LVIS_SELECTED);
    if (!m_wndList.CreateNewFolder(name)) {
        Ask(IDS_FILE_FOLDER_READ_ONLY, m_strFolder);
        return;
    }
    m_wndList.SetFocus();
    int item = m_wndList.GetNextItem(-1, LVNI_SELECTED);
    m_wndList.SetItemState(item, LVIS_FOCUSED, LVIS_FOCUSED);
    m_wndList.EditLabel(item);
}

// --- Views

void CZynFilePane::SetView(int view)
{
    m_nLastView = view;
    // The mask takes out the old view and the arranging before the new bits go in; details, a list
    // of lines, does without LVS_AUTOARRANGE.
    m_wndList.ModifyStyle(LVS_TYPEMASK | LVS_AUTOARRANGE, DWORD(view) | (view == LVS_REPORT ? 0 : LVS_AUTOARRANGE));
    if (view == LVS_REPORT)
        m_wndList.Refresh();
    m_wndToolBar.SetView(view);
}

void CZynFilePane::OnChangeView()
{
    // Goes round large icons (0), details (1) and small icons (2): 2 + 1 = 3 leaves 0 and starts
    // again. The plain list (3) isn't part of the round and goes on to details.
    SetView(m_nLastView == LVS_LIST ? LVS_REPORT : (m_nLastView + 1) % 3);
}

static int ViewOf(UINT command)
{
    // Serves both OnView and OnUpdateView, so the radio mark agrees with the view that the command
    // sets.
    switch (command) {
    case ID_VIEW_SMALLICON: return LVS_SMALLICON;
    case ID_VIEW_LARGEICON: return LVS_ICON;
    case ID_VIEW_LIST: return LVS_LIST;
    default: return LVS_REPORT;
    }
}

void CZynFilePane::OnView(UINT command)
{
    SetView(ViewOf(command));
}

void CZynFilePane::OnUpdateView(CCmdUI* cmdUI)
{
    cmdUI->Enable();
    cmdUI->SetRadio(ViewOf(cmdUI->m_nID) == m_nLastView);
}

void CZynFilePane::OnUpdateUp(CCmdUI* cmdUI)
{
    cmdUI->Enable(!m_wndList.IsDesktop());
}

void CZynFilePane::OnUpdateHistory(CCmdUI* cmdUI)
{
    // Back looks one step behind, forward one step ahead; the button is enabled only if a folder
    // is there.
    cmdUI->Enable(m_History.Peek(cmdUI->m_nID == ID_FILE_BACK ? -1 : 1) != nullptr);
}

BOOL CZynFilePane::GetCommandTip(UINT command, CString& text) const
{
    text = LoadTranslatedText(command);
    // The tip stands after the line break in the command's string. Without a break Find gives -1,
    // and Mid(0) keeps the whole text.
    text = text.Mid(text.Find(u'\n') + 1);
    // The general tip stays unless there is a name to put into the more exact one.
    auto place = [&](UINT format, const CString& name) {
        if (!name.IsEmpty())
            text = FormatTranslatedText(format, LPCTSTR(name));
    };
    auto visited = [&](int steps) {
        const CZynHistoryItem* item = m_History.Peek(steps);
        return item ? item->GetName() : CString();
    };
    LPITEMIDLIST pidlParent = nullptr;
    switch (command) {
    case ID_FILE_BACK: place(IDS_FILE_BACK_TO, visited(-1)); break;
    case ID_FILE_FORWARD: place(IDS_FILE_FORWARD_TO, visited(1)); break;
    case ID_FILE_REFRESH: place(IDS_FILE_REFRESH_FOLDER, visited(0)); break;
    case ID_FILE_UP:
        // The parent's id list belongs to this method; the temporary CZynItemPtr frees it once the
        // name has been read.
        if (GetShellServices()->GetParentItem(m_wndList.GetCurrentItemIdList(), &pidlParent) >= 0)
            place(IDS_FILE_UP_TO, GetShellServices()->GetItemName(CZynItemPtr(pidlParent).get()));
        break;
    }
    return !text.IsEmpty();
}

// --- Selection

void CZynFilePane::SetName(const CString& name)
{
    // Without this the combo box would still count a recent file as chosen while the field shows
    // another text.
    m_wndName.SetCurSel(-1);
    m_wndName.SetWindowText(name);
}

// Of several files each name stands in quotes.
void CZynFilePane::CollectNames()
{
    constexpr UINT MaxNames = 50;
    CString namesText;
    // With more than 50 items selected the names aren't collected and the field is left empty.
    if (m_wndList.GetSelectedCount() <= MaxNames) {
        std::vector<CString> names;
        for (int i = m_wndList.GetNextItem(-1, LVNI_SELECTED); i >= 0; i = m_wndList.GetNextItem(i, LVNI_SELECTED)) {
            if (!m_wndList.IsFolder(i))
                names.push_back(m_wndList.GetItemText(i, 0));
        }
        // A single name stands without quotes. Two files give "a.txt" "b.txt", with a blank
        // between them, and selected folders are left out.
        if (names.size() == 1)
            namesText = names.front();
        for (size_t i = 0; names.size() > 1 && i < names.size(); i++)
            namesText += (i ? u" \"" : u"\"") + names[i] + u"\"";
    }
    m_strSelectedText = namesText;
    SetName(namesText);
}

void CZynFilePane::OnItemChanged(NMHDR* nmhdr, LRESULT* result)
{
    *result = 0;
    const auto& note = *reinterpret_cast<NMLISTVIEW*>(nmhdr);
    // The list also reports changes of focus. The exclusive or lets through only those where the
    // selected bit differs: from focused to focused and selected counts, from nothing to focused
    // doesn't.
    if (m_bReady && note.uChanged & LVIF_STATE && (note.uOldState ^ note.uNewState) & LVIS_SELECTED)
        ReadSelection();
}

void CZynFilePane::ReadSelection()
{
    m_strFolderItem.Empty();
    // Exactly one selected item is treated as in a list for single selection; none or several go
    // by the collected names.
    if (m_ofn.Flags & OFN_ALLOWMULTISELECT && m_wndList.GetSelectedCount() != 1) {
        CollectNames();
        OnSelectionChanged(-1, m_strFolder, TRUE);
        return;
    }
    int item = m_wndList.GetSingleSelectedItem();
    if (item < 0) {
        // In a dialog for files the name stays when the selection goes, so that a typed name isn't
        // lost by a click beside the items.
        if (m_options.m_bFolderMode)
            SetName(CString());
        OnSelectionChanged(-1, m_strFolder, TRUE);
        return;
    }
    CString path, text = m_wndList.GetItemText(item, 0);
    m_wndList.GetItemPath(item, path);
    BOOL folder = m_wndList.IsFolder(item);
    // In a dialog for files a selected folder leaves the name alone and is kept in m_strFolderItem
    // only.
    if (!folder || m_options.m_bFolderMode)
        SetName(text);
    // Stored after SetName, because OnNameChanged clears it.
    if (folder)
        m_strFolderItem = path;
    OnSelectionChanged(item, path, folder);
}

void CZynFilePane::OnTypeSelected()
{
    int filter = m_wndType.GetCurSel();
    // CB_ERR, when nothing is chosen, and an index without a filter change nothing.
    if (filter < 0 || filter >= int(m_arFilters.size()))
        return;
    // A typed pattern would otherwise go on hiding the patterns of the type just chosen. The
    // refresh is left to the next call.
    m_wndList.SetTypedPattern(CString(), FALSE);
    m_wndList.SetPatterns(m_arFilters[size_t(filter)].m_strPatterns, TRUE);
    m_strFolderItem.Empty();
    // The refilled list has no selection to go by, so the folder itself is reported, before the
    // hook for the type runs.
    OnSelectionChanged(-1, m_strFolder, TRUE);
    OnTypeChanged();
}

// A name of the user's own counts before the folder that is still selected.
void CZynFilePane::OnNameChanged()
{
    m_strFolderItem.Empty();
}

// --- Keyboard

BOOL CZynFilePane::HasFocus(const CWnd& wnd) const
{
    return HasFocusWithin(wnd);
}

BOOL CZynFilePane::IsEditing() const
{
    // Covers the labels in both views and the path as text.
    return m_wndList.GetEditControl() || m_wndTree.GetEditControl() || m_wndBreadcrumb.IsEditing();
}

BOOL CZynFilePane::PreTranslateMessage(MSG* msg)
{
    if ((msg->message == WM_KEYDOWN || msg->message == WM_SYSKEYDOWN) && TranslateShortcut(*msg))
        return TRUE;
    // The frame's keys reach into the pane, and out of it to its buttons.
    return GetFrame() ? m_Support.PreTranslateMessage(msg) : CZynDialog::PreTranslateMessage(msg);
}

BOOL CZynFilePane::TranslateShortcut(const MSG& msg)
{
    // While a label or the path is edited, keys such as Delete or Ctrl+V belong to that field.
    if (IsEditing())
        return FALSE;
    BOOL ctrl = ::GetKeyState(VK_CONTROL) < 0, shift = ::GetKeyState(VK_SHIFT) < 0;
    // With Alt held a key arrives as WM_SYSKEYDOWN, so the message tells of it. F10 comes the same
    // way without Alt and ends at the FALSE below.
    BOOL alt = msg.message == WM_SYSKEYDOWN, plain = !ctrl && !shift && !alt;
    auto key = UINT(msg.wParam);
    auto run = [this](UINT command) {
        // Goes the way of a toolbar command, through the message map.
        SendMessage(WM_COMMAND, command);
        return TRUE;
    };
    if (alt && !ctrl) {
        switch (key) {
        case VK_LEFT: return run(ID_FILE_BACK);
        case VK_RIGHT: return run(ID_FILE_FORWARD);
        case VK_UP: return run(ID_FILE_UP);
        case u'D': m_wndBreadcrumb.BeginEdit(); return TRUE;
        }
        return FALSE;
    }
    if (plain) {
        switch (key) {
        case VK_F4: m_wndBreadcrumb.BeginEdit(); return TRUE;
        case VK_F5: return run(ID_FILE_REFRESH);
        case VK_F7: return run(ID_FILE_CHANGE_VIEW);
        case VK_RETURN: // goes to the crumb, not to the dialog
            // Elsewhere Enter stays with the dialog and means its default button.
            if (!HasFocus(m_wndBreadcrumb))
                return FALSE;
            m_wndBreadcrumb.SendMessage(WM_KEYDOWN, key, msg.lParam);
            return TRUE;
        case VK_MULTIPLY:
            if (HasFocus(m_wndTree))
                return TRUE; // it would open the whole disk
            break;
        }
    }
    // This one works wherever the focus is in the dialog; the keys after it need the focus in the
    // list.
    if (ctrl && shift && key == u'N')
        return run(ID_FILE_NEW_FOLDER);
    // In the name field Delete, Ctrl+C and Ctrl+V must go on to edit the text instead of touching
    // files.
    if (!HasFocus(m_wndList))
        return FALSE;
    if (key == VK_DELETE && !ctrl) {
        // Shift is passed on to DeleteItemFile. The key is used up even if nothing was deleted, so
        // nothing else acts on it.
        int item = m_wndList.GetSingleSelectedItem();
        if (item >= 0 && m_wndList.DeleteItemFile(item, shift)) {
            // The name of the deleted item would otherwise stay in the field.
            SetName(CString());
            m_wndList.Refresh();
        }
        return TRUE;
    }
    // F2 goes by the focused item, which need not be the selected one.
    int focused = m_wndList.GetNextItem(-1, LVNI_FOCUSED);
    if (plain && key == VK_F2 && focused >= 0) {
        m_wndList.EditLabel(focused);
        return TRUE;
    }
    if ((ctrl && !shift && key == u'V') || (shift && !ctrl && key == VK_INSERT)) {
        m_wndList.PasteIntoFolder();
        m_wndList.Refresh();
        return TRUE;
    }
    // The comma makes the result TRUE whatever the copying gives; Ctrl+X below differs only in the
    // argument.
    if (ctrl && !shift && (key == u'C' || key == VK_INSERT))
        return m_wndList.CopySelectedItems(), TRUE;
    if (ctrl && !shift && key == u'X')
        return m_wndList.CopySelectedItems(TRUE), TRUE;
    return FALSE;
}

// Enter and Escape mean the frame's buttons.
void CZynFilePane::OnOK()
{
    // The base method isn't called, as it would end the pane instead of the dialog around it.
    // Without such a dialog Enter does nothing here.
    OnOpenItem();
}

void CZynFilePane::OnCancel()
{
    // The first Escape only ends the editing of a label. Otherwise the parent's Cancel is posted,
    // not sent, so that this handler has returned before the parent closes and takes the pane with
    // it.
    if (CEdit* edit = m_wndList.GetEditControl())
        edit->SendMessage(WM_KEYDOWN, VK_ESCAPE);
    else if (CWnd* parent = GetParent())
        parent->PostMessage(WM_COMMAND, IDCANCEL);
}
