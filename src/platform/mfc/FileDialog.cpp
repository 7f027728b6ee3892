/*
 * Lets the user choose a file to open or save, by browsing a list or typing a name. Filters and
 * start values come in through the constructor and m_ofn, and OnInitDialog fills the type box
 * before it shows the first folder that can be read. ShowFolder keeps m_entries and the list box
 * in the same order, so that a line's index finds its entry. A double click on a file and a typed
 * file name both end in Accept, which completes and checks the path, stores it in m_path and
 * closes the dialog. The document manager runs the same dialog with filters made from its
 * templates.
 */
#include "platform/mfc/FileDialog.h"

#include <algorithm>
#include <filesystem>

#include "platform/mfc/State.h"
#include "platform/mfc/SystemDialogs.h"
#include "platform/system/Paths.h"

namespace paths = platform::paths;

// Where the last file was chosen: whoever opens the next one goes on there, also after a restart.
constexpr LPCTSTR SettingsSection = u"File Dialog", FolderEntry = u"Last Folder";

IMPLEMENT_DYNAMIC(CFileDialog, CDialog)

BEGIN_MESSAGE_MAP(CFileDialog, CDialog)
ON_LBN_DBLCLK(AFX_IDC_FILE_LIST, &CFileDialog::OnItemChosen)
ON_LBN_SELCHANGE(AFX_IDC_FILE_LIST, &CFileDialog::OnItemSelected)
ON_CBN_SELCHANGE(AFX_IDC_FILE_TYPE, &CFileDialog::OnFilterSelected)
ON_BN_CLICKED(AFX_IDC_FILE_UP, &CFileDialog::OnUp)
END_MESSAGE_MAP()

CFileDialog::CFileDialog(BOOL openFileDialog, LPCTSTR defExt, LPCTSTR fileName, DWORD flags, LPCTSTR filter,
                         CWnd* parentWnd)
    : CDialog(UINT(AFX_IDD_FILE), parentWnd), m_bOpenFileDialog(openFileDialog)
{
    m_fileBuffer[0] = 0;
    if (fileName)
        lstrcpynW(m_fileBuffer, fileName, MAX_PATH);
    m_ofn.lStructSize = sizeof m_ofn;
    m_ofn.lpstrFile = m_fileBuffer;
    m_ofn.nMaxFile = MAX_PATH;
    // Only the pointer is kept, here as for the other texts in m_ofn, so the caller's string must
    // live as long as the dialog.
    m_ofn.lpstrDefExt = defExt;
    m_ofn.Flags = flags | OFN_EXPLORER;
    m_ofn.nFilterIndex = 1;
    if (filter)
        ReadFilters(filter, u'|');
}

// Takes pairs of a text and its patterns until a text is empty: "Texts|*.txt;*.log|All|*||" gives
// two filters, the first with the patterns "*.txt;*.log". Earlier filters are dropped.
void CFileDialog::ReadFilters(LPCTSTR texts, TCHAR separator)
{
    m_filters.clear();
    auto next = [&texts, separator] {
        LPCTSTR start = texts;
        while (*texts && *texts != separator)
            ++texts;
        CString part(start, int(texts - start));
        if (*texts == separator)
            ++texts;
        return part;
    };
    while (*texts && *texts != separator) {
        CString text = next();
        m_filters.push_back({text, next()});
    }
}

INT_PTR CFileDialog::DoModal()
{
    // A filter set in m_ofn replaces the one given to the constructor. "Texts", 0, "*.txt", 0, 0
    // becomes "Texts|*.txt|", so a "|" inside a part would split it.
    if (m_ofn.lpstrFilter) {
        // Its parts end with 0, so the whole has no end that a text function finds.
        std::u16string joined;
        for (LPCTSTR part = m_ofn.lpstrFilter; *part; part += lstrlenW(part) + 1)
            joined += std::u16string(part) + u'|';
        ReadFilters(joined.c_str(), u'|');
    }
    if (m_ofn.hwndOwner && !m_pParentWnd)
        m_pParentWnd = FromHandle(m_ofn.hwndOwner);
    // While this is empty GetFolderPath answers with the folder on show, so the result of an
    // earlier run must not remain.
    m_path.Empty();
    return CDialog::DoModal();
}

// In some languages it is longer than the button. All three grow, and the fields beside them give way.
static void SetActionText(CWnd& dialog, const CString& text)
{
    CWnd* button = dialog.GetDlgItem(IDOK);
    button->SetWindowText(text);
    CRect rect;
    button->GetClientRect(rect);
    CClientDC dc(button);
    CFont* font = dc.SelectObject(button->GetFont());
    // The button's height serves as the margin around the text: 90 pixels of text on a button of
    // 80 by 24 lack 90 + 24 - 80 = 34.
    const int missing = dc.GetTextExtent(text).cx + rect.Height() - rect.Width();
    dc.SelectObject(font);
    // Shifts one edge to the left by the missing width. The left edge makes a control wider, the
    // right edge makes it narrower. MoveWindow wants the dialog's coordinates, hence the
    // conversion from the screen's.
    const auto move = [&](int id, LONG CRect::*edge) {
        CWnd* control = dialog.GetDlgItem(id);
        control->GetWindowRect(rect);
        dialog.ScreenToClient(rect);
        rect.*edge -= missing;
        control->MoveWindow(rect);
    };
    if (missing <= 0)
        return;
    for (int id : {AFX_IDC_FILE_UP, IDOK, IDCANCEL})
        move(id, &CRect::left);
    for (int id : {AFX_IDC_FILE_FOLDER, AFX_IDC_FILE_NAME, AFX_IDC_FILE_TYPE})
        move(id, &CRect::right);
}

BOOL CFileDialog::OnInitDialog()
{
    CDialog::OnInitDialog();
    platform::TakeLookOfProgram(*this);
    CString action;
    action.LoadString(UINT(m_bOpenFileDialog ? AFX_IDS_OPENFILE : AFX_IDS_SAVEFILE));
    SetWindowText(m_ofn.lpstrTitle && *m_ofn.lpstrTitle ? m_ofn.lpstrTitle : action.GetString());
    SetActionText(*this, action);

    // The type box needs at least one entry, so without filters there is one that lets every file
    // through.
    if (m_filters.empty()) {
        CString all;
        all.LoadString(AFX_IDS_ALLFILTER);
        m_filters.push_back({all, u"*"});
    }
    for (const Filter& filter : m_filters)
        SendDlgItemMessage(AFX_IDC_FILE_TYPE, CB_ADDSTRING, 0, LPARAM(filter.text.GetString()));
    // nFilterIndex counts from 1 and the box from 0; both 0 and 1 select the first entry. This has
    // to come before ShowFolder, which reads the selection to filter the files.
    SendDlgItemMessage(AFX_IDC_FILE_TYPE, CB_SETCURSEL, std::max<DWORD>(m_ofn.nFilterIndex, 1) - 1);

    std::u16string file = m_ofn.lpstrFile ? m_ofn.lpstrFile : u"";
    std::u16string folder = m_ofn.lpstrInitialDir ? m_ofn.lpstrInitialDir : u"";
    // A full path in the file name outweighs lpstrInitialDir; the name field then gets only the
    // last part.
    if (paths::IsAbsolute(file)) {
        folder = paths::FolderOf(file);
        file = paths::NameOf(file);
    }
    CWinApp* app = AfxGetApp();
    const CString last = app ? app->GetProfileString(SettingsSection, FolderEntry) : CString();
    // The first folder that can be listed wins: the one asked for, the one used last, the current
    // one, the home folder, the root. Failures on the way are not reported.
    for (const std::u16string& candidate :
         {folder, std::u16string(last), std::u16string(u"."), paths::HomeFolder(), std::u16string(u"/")})
        if (!candidate.empty() && ShowFolder(candidate))
            break;
    SetDlgItemText(AFX_IDC_FILE_NAME, file.c_str());
    ::SetFocus(::GetDlgItem(m_hWnd, AFX_IDC_FILE_NAME));
    SendDlgItemMessage(AFX_IDC_FILE_NAME, EM_SETSEL, 0, -1);
    return FALSE; // the focus is set
}

// --- The list

const CString* CFileDialog::CurrentPatterns()
{
    // Null when nothing is selected; MatchesPattern then accepts every file.
    LRESULT index = SendDlgItemMessage(AFX_IDC_FILE_TYPE, CB_GETCURSEL);
    return index >= 0 && index < LRESULT(m_filters.size()) ? &m_filters[size_t(index)].patterns : nullptr;
}

// "*.*" means every file here too, those without a dot included.
static bool MatchesPattern(const std::u16string& name, const CString* patterns)
{
    CString pattern;
    for (int i = 0; patterns && AfxExtractSubString(pattern, *patterns, i, u';'); ++i) {
        pattern.Trim();
        if (pattern == u"*" || pattern == u"*.*" || ::PathMatchSpecW(name.c_str(), pattern))
            return true;
    }
    return !patterns;
}

// Says why a file or folder can't be reached, by the last error.
static void ReportFailure(const std::u16string& path)
{
    // Read before anything else is called, since other calls may change the last error.
    const auto error = LONG(::GetLastError());
    CFileException(CFileException::OsErrorToException(error), error, path.c_str()).ReportError(MB_ICONEXCLAMATION);
}

// Lists a folder and makes it the current one. The folder is opened before any member changes, so
// on failure the old folder and its list stay, and the last error tells ReportFailure the reason.
bool CFileDialog::ShowFolder(const std::u16string& folder)
{
    std::u16string canonical = paths::Canonical(folder);
    std::error_code error;
    std::filesystem::directory_iterator iterator(paths::ToNative(canonical), error);
    if (error) {
        ::SetLastError(platform::ErrorFromErrno(error.value()));
        return false;
    }

    const CString* patterns = CurrentPatterns();
    m_entries.clear();
    // An error in the middle of reading ends the loop without an exception; the entries found so
    // far are shown.
    for (; !error && iterator != std::filesystem::directory_iterator(); iterator.increment(error)) {
        std::u16string name = paths::FromNative(iterator->path().filename().native());
        std::error_code ignored;
        // Links are followed, so a link to a folder counts as a folder. What can't be examined
        // counts as a file.
        bool isFolder = iterator->is_directory(ignored);
        bool isHidden = name[0] == u'.';
        // Folders skip the patterns, else a filter such as "*.txt" would leave no way to go down
        // into them.
        if (!isHidden && (isFolder || MatchesPattern(name, patterns)))
            m_entries.push_back({name, isFolder});
    }
    // Folders come first, then names without regard to case. The list box must keep this order and
    // not sort by itself, because the handlers use its index for m_entries.
    std::sort(m_entries.begin(), m_entries.end(), [](const Entry& a, const Entry& b) {
        return a.isFolder != b.isFolder ? a.isFolder : lstrcmpiW(a.name.c_str(), b.name.c_str()) < 0;
    });

    // Compared before m_folder is overwritten. Reading the same folder again, as after a change of
    // filter, doesn't call OnFolderChange.
    bool changes = m_folder != canonical;
    m_folder = canonical;
    SetDlgItemText(AFX_IDC_FILE_FOLDER, canonical.c_str());
    SendDlgItemMessage(AFX_IDC_FILE_LIST, WM_SETREDRAW, FALSE);
    SendDlgItemMessage(AFX_IDC_FILE_LIST, LB_RESETCONTENT);
    for (const Entry& entry : m_entries) {
        // The separator marks folders only on the screen; the name in m_entries stays without it.
        std::u16string text = entry.isFolder ? entry.name + paths::Separator : entry.name;
        SendDlgItemMessage(AFX_IDC_FILE_LIST, LB_ADDSTRING, 0, LPARAM(text.c_str()));
    }
    SendDlgItemMessage(AFX_IDC_FILE_LIST, WM_SETREDRAW, TRUE);
    ::InvalidateRect(::GetDlgItem(m_hWnd, AFX_IDC_FILE_LIST), nullptr, TRUE);
    if (changes)
        OnFolderChange();
    return true;
}

void CFileDialog::OnItemSelected()
{
    LRESULT index = SendDlgItemMessage(AFX_IDC_FILE_LIST, LB_GETCURSEL);
    // Selecting a folder leaves the name field alone, so a name typed for saving survives the way
    // through the folders.
    if (index < 0 || index >= LRESULT(m_entries.size()) || m_entries[size_t(index)].isFolder)
        return;
    SetDlgItemText(AFX_IDC_FILE_NAME, m_entries[size_t(index)].name.c_str());
    OnFileNameChange();
}

void CFileDialog::OnItemChosen()
{
    LRESULT index = SendDlgItemMessage(AFX_IDC_FILE_LIST, LB_GETCURSEL);
    if (index < 0 || index >= LRESULT(m_entries.size()))
        return;
    const Entry entry = m_entries[size_t(index)];
    const std::u16string path = paths::Join(m_folder, entry.name);
    if (!entry.isFolder)
        Accept(path);
    else if (!ShowFolder(path))
        ReportFailure(path);
}

void CFileDialog::OnFilterSelected()
{
    // The same folder is read again, now with the patterns of the new selection, before
    // OnTypeChange is told.
    ShowFolder(m_folder);
    OnTypeChange();
}

void CFileDialog::OnUp()
{
    if (const std::u16string folder = paths::FolderOf(m_folder); !ShowFolder(folder))
        ReportFailure(folder);
}

// --- The choice

void CFileDialog::OnOK()
{
    CString typed;
    GetDlgItemText(AFX_IDC_FILE_NAME, typed);
    typed.Trim();
    if (typed.IsEmpty()) {
        if (::GetFocus() == ::GetDlgItem(m_hWnd, AFX_IDC_FILE_LIST))
            OnItemChosen(); // Enter on a folder
        return;
    }
    std::u16string path = typed.GetString();
    // Only "~" alone or with a separator after it means the home folder; in "~abc" it is an
    // ordinary character.
    if (path[0] == u'~' && (path.size() == 1 || path[1] == paths::Separator))
        path = paths::HomeFolder() + path.substr(1);
    // Relative names count from the folder on show, not from the current folder of the process.
    if (!paths::IsAbsolute(path))
        path = paths::Join(m_folder, path);
    DWORD attributes = ::GetFileAttributesW(path.c_str());
    // INVALID_FILE_ATTRIBUTES has all bits set, the one for folders too, so it must be ruled out
    // first. A typed folder is entered instead of being returned as the choice.
    if (attributes != INVALID_FILE_ATTRIBUTES && (attributes & FILE_ATTRIBUTE_DIRECTORY)) {
        if (ShowFolder(path))
            SetDlgItemText(AFX_IDC_FILE_NAME, u"");
        else
            ReportFailure(path);
        return;
    }
    Accept(path);
}

// The extension is completed first, so that all later checks and questions concern the final path.
// Each FALSE leaves the dialog open for another try.
BOOL CFileDialog::Accept(std::u16string path)
{
    auto exists = [](const std::u16string& name) {
        return ::GetFileAttributesW(name.c_str()) != INVALID_FILE_ATTRIBUTES;
    };
    // Holds path by reference, so a message names whatever path contains by then, such as the
    // folder alone when that is missing.
    auto ask = [&path](UINT text, UINT type) {
        CString prompt;
        AfxFormatString1(prompt, text, path.c_str());
        return AfxMessageBox(prompt, type);
    };
    // Relies on the last error of the exists call that has just failed; nothing that changes it
    // may come between.
    auto reportMissing = [&](UINT text) { // behind a locked door nobody knows what is there
        if (::GetLastError() == ERROR_ACCESS_DENIED)
            ReportFailure(path);
        else
            ask(text, MB_ICONEXCLAMATION);
        return FALSE;
    };
    // The search starts at the second character, so ".profile" has no extension. With "txt" as
    // default, "report" becomes "report.txt", but when opening, an existing "report" is taken as
    // it is.
    bool hasExtension = paths::NameOf(path).find(u'.', 1) != std::u16string::npos;
    if (m_ofn.lpstrDefExt && m_ofn.lpstrDefExt[0] && !hasExtension && !(m_bOpenFileDialog && exists(path)))
        path += std::u16string(u".") + m_ofn.lpstrDefExt;

    if ((m_ofn.Flags & OFN_FILEMUSTEXIST) && m_bOpenFileDialog && !exists(path))
        return reportMissing(AFX_IDS_FILE_MISSING);
    // Checked whatever the flags say, for opening and saving alike.
    if (!exists(paths::FolderOf(path))) {
        path = paths::FolderOf(path);
        return reportMissing(AFX_IDS_FOLDER_MISSING);
    }
    if ((m_ofn.Flags & OFN_OVERWRITEPROMPT) && !m_bOpenFileDialog && exists(path) &&
        ask(AFX_IDS_FILE_REPLACE, MB_YESNO | MB_ICONEXCLAMATION | MB_DEFBUTTON2) != IDYES)
        return FALSE;

    // Set before OnFileNameOK, so that an override can ask GetPathName what was chosen.
    m_path = path.c_str();
    if (OnFileNameOK())
        return FALSE;
    if (CWinApp* app = AfxGetApp())
        app->WriteProfileString(SettingsSection, FolderEntry, paths::FolderOf(path).c_str());
    // Callers may look into the buffer instead of asking; a path that doesn't fit is not cut.
    if (m_ofn.lpstrFile && path.size() < m_ofn.nMaxFile)
        lstrcpynW(m_ofn.lpstrFile, path.c_str(), int(m_ofn.nMaxFile));
    // Back to counting from 1; without a selection, -1 becomes 0.
    m_ofn.nFilterIndex = DWORD(SendDlgItemMessage(AFX_IDC_FILE_TYPE, CB_GETCURSEL) + 1);
    EndDialog(IDOK);
    return TRUE;
}

short GetFileTitleW(LPCWSTR path, LPWSTR title, WORD size)
{
    std::u16string name = paths::NameOf(path ? path : u"");
    if (name.empty() || name.find_first_of(u"*?[]") != name.npos || name.back() == u':')
        return -1;
    // The room includes the final 0: "a.txt" needs 6, so a size of 5 writes nothing and returns 6.
    if (!title || name.size() >= size)
        return short(name.size() + 1);
    title[name.copy(title, name.size())] = 0;
    return 0;
}

CString CFileDialog::GetFileName() const
{
    return paths::NameOf(m_path.GetString()).c_str();
}

CString CFileDialog::GetFileTitle() const
{
    CString name = GetFileName();
    int dot = name.ReverseFind(u'.');
    // "a.tar.gz" gives "a.tar", and GetFileExt gives "gz". A dot at the start separates nothing:
    // ".profile" is all title and has no extension.
    return dot > 0 ? name.Left(dot) : name;
}

CString CFileDialog::GetFileExt() const
{
    CString name = GetFileName();
    int dot = name.ReverseFind(u'.');
    return dot > 0 ? name.Mid(dot + 1) : CString();
}

CString CFileDialog::GetFolderPath() const
{
    return m_path.IsEmpty() ? CString(m_folder.c_str()) : CString(paths::FolderOf(m_path.GetString()).c_str());
}

// --- The document manager asks for names with the filters of its templates.

void CDocManager::GetFilters_(CDocTemplate* docTemplate, CString& filters, CString& defaultExtension) const
{
    // Adds one template: the extensions ".txt;.log" become the patterns "*.txt;*.log". The first
    // template with both a text and extensions also supplies the default extension, here "txt";
    // templates lacking either are left out.
    auto add = [&](CDocTemplate& documentTemplate) {
        CString text, extensions;
        documentTemplate.GetDocString(text, CDocTemplate::filterName);
        documentTemplate.GetDocString(extensions, CDocTemplate::filterExt);
        if (text.IsEmpty() || extensions.IsEmpty())
            return;
        if (defaultExtension.IsEmpty()) {
            AfxExtractSubString(defaultExtension, extensions, 0, u';');
            defaultExtension = defaultExtension.Mid(1); // without its dot
        }
        CString patterns, extension;
        for (int i = 0; AfxExtractSubString(extension, extensions, i, u';'); ++i)
            patterns += (i ? u";*" : u"*") + extension;
        filters += text + u"|" + patterns + u"|";
    };
    if (docTemplate) {
        add(*docTemplate);
    } else {
        POSITION position = GetFirstDocTemplatePosition();
        while (position)
            add(*GetNextDocTemplate(position));
    }
    CString all;
    all.LoadString(AFX_IDS_ALLFILTER);
    // The second "|" at the end is the empty text at which ReadFilters stops.
    filters += all + u"|*||";
}

BOOL CDocManager::DoPromptFileName(CString& fileName, UINT idsTitle, DWORD lFlags, BOOL openFileDialog,
                                   CDocTemplate* docTemplate)
{
    CString filters, defaultExtension;
    GetFilters_(docTemplate, filters, defaultExtension);
    CString title;
    title.LoadString(idsTitle);
    // Saving always asks before it replaces a file, whatever lFlags holds. The dialog keeps
    // pointers to defaultExtension, title and path, so these locals must outlast DoModal.
    CFileDialog dialog(openFileDialog, defaultExtension, fileName,
                       lFlags | (openFileDialog ? 0u : DWORD(OFN_OVERWRITEPROMPT)), filters);
    dialog.m_ofn.lpstrTitle = title;
    TCHAR path[4096]; // the dialog's own buffer would cut long ones
    lstrcpynW(path, fileName, int(std::size(path)));
    dialog.m_ofn.lpstrFile = path;
    dialog.m_ofn.nMaxFile = DWORD(std::size(path));
    if (dialog.DoModal() != IDOK)
        return FALSE;
    // Reached only after a choice; on cancelling, the caller's fileName stays unchanged.
    fileName = dialog.GetPathName();
    return TRUE;
}
