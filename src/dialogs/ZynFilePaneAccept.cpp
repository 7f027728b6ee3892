// What the dialog makes of the name that was typed or chosen.

#include <algorithm>

#include "app/ZynWorkspace.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "dialogs/ZynFilePane.h"
#include "resources/dialogs/Ids.h"

namespace paths = platform::paths;

namespace
{

// Folders count too. On failure the last error stays set, and CheckOpen reads it straight after
// the call.
BOOL Exists(const CString& path)
{
    return ::GetFileAttributesW(path) != INVALID_FILE_ATTRIBUTES;
}

BOOL IsDirectory(const CString& path)
{
    DWORD attributes = ::GetFileAttributesW(path);
    // INVALID_FILE_ATTRIBUTES has every bit set, so the directory bit alone would also be found
    // for a path that does not exist.
    return attributes != INVALID_FILE_ATTRIBUTES && attributes & FILE_ATTRIBUTE_DIRECTORY;
}

BOOL HasWildcard(const CString& str)
{
    return str.FindOneOf(u"*?") >= 0;
}

CString NameOf(const CString& path)
{
    return paths::NameOf(LPCTSTR(path)).c_str();
}

// Of several files: each stands in quotes, as when they are selected.
std::vector<CString> SplitNames(const CString& text)
{
    std::vector<CString> names;
    for (int pos = 0; pos < text.GetLength();)
        if (const CString name = CZynCommonTools::GetNextToken(text, pos, u" "); !name.IsEmpty())
            names.push_back(name);
    return names;
}

void ReportLocked(const CString& path)
{
    CFileException(CFileException::accessDenied, -1, path).ReportError(MB_ICONEXCLAMATION);
}

}

int CZynFilePane::Ask(UINT text, const CString& name, UINT type)
{
    return AfxMessageBox(FormatTranslatedText(text, LPCTSTR(name)), type);
}

CString CZynFilePane::GetTypedName()
{
    CString name;
    m_wndName.GetWindowText(name);
    name.Trim();
    int length = name.GetLength();
    // Quotes go only if the second one is the last character. "a b.txt" loses its quotes, while
    // "a" "b" keeps them, because the search from 1 stops at 2 and not at 6. Accept takes a quote
    // still in front as a sign of several names.
    if (length >= 2 && name[0] == u'"' && name[length - 1] == u'"' && name.Find(u'"', 1) == length - 1)
        name = name.Mid(1, length - 2);
    return name;
}

// Names are those of the folder that is shown, wherever the program itself was started. The path has no "." and "..",
// but the links that lead there.
CString CZynFilePane::ResolveName(const CString& name) const
{
    CString path = name.IsEmpty() ? m_strFolder : name;
    CZynShellServices::ResolvePath(path, m_strFolder);
    return path;
}

// TRUE means that the path was a folder and the list has gone there, so callers then keep the
// dialog open. A locked folder counts as shown.
BOOL CZynFilePane::ShowFolder(const CString& path)
{
    if (!IsDirectory(path))
        return FALSE;
    const HRESULT shown = m_wndList.DisplayFolder(LPCTSTR(path));
    if (shown == E_ACCESSDENIED)
        ReportLocked(path); // it is shown, without what is in it
    return SUCCEEDED(shown) || shown == E_ACCESSDENIED;
}

// The order of the cases matters: a selected folder comes before the files, an existing name
// before its reading as a list or a pattern, and a folder before a file. Only AcceptFolder,
// AcceptSelection, AcceptFiles and AcceptFile can end the dialog, and they do so through Finish.
BOOL CZynFilePane::Accept()
{
    CWaitCursor wait;
    if (m_wndTree.IsListUpdatePending()) {
        m_wndTree.UpdateShellList();
        return FALSE;
    }
    CString name = GetTypedName();
    if (HasFocus(m_wndName) && !name.IsEmpty())
        m_strFolderItem.Empty(); // what is typed counts
    BOOL namesFolder = name.IsEmpty() || name == NameOf(m_strFolderItem);
    // With the focus in the list, the tree or the path, a folder is opened and not chosen, so that
    // one can go on down the folders.
    if (m_options.m_bFolderMode && !HasFocus(m_wndList) && !HasFocus(m_wndTree) && !HasFocus(m_wndBreadcrumb) &&
        (name.IsEmpty() || (!m_strFolderItem.IsEmpty() && namesFolder)))
        return AcceptFolder(name);
    if (!m_strFolderItem.IsEmpty() && (!m_options.m_bFolderMode || namesFolder)) {
        // ShowFolder takes a reference and may read it again after the list has moved, so it gets
        // a copy and not the member.
        ShowFolder(CString(m_strFolderItem));
        return FALSE;
    }
    // If the text differs from what the selection put there, the user has edited it, and the text
    // counts instead of the selection.
    if (m_ofn.Flags & OFN_ALLOWMULTISELECT && m_wndList.GetSelectedCount() > 1 && name == m_strSelectedText)
        return AcceptSelection();
    if (name.IsEmpty()) {
        m_wndList.SetTypedPattern(CString(), TRUE);
        return FALSE;
    }
    if (m_ofn.Flags & OFN_ALLOWMULTISELECT && name[0] == u'"' && name.Find(paths::Separator) < 0 &&
        !Exists(ResolveName(name)))
        return AcceptFiles(SplitNames(name));
    if (name == u"..") {
        SetName(CString());
        OnUp();
        return FALSE;
    }
    // A file may really have such a name.
    if (HasWildcard(name) && !Exists(ResolveName(name)))
        return ApplyTypedPattern(name);
    // The old pattern goes before ShowFolder, so that it does not filter the folder opened next.
    m_wndList.SetTypedPattern(CString(), FALSE);

    CString path = ResolveName(name);
    if (ShowFolder(path)) {
        SetName(CString());
        return FALSE;
    }
    // A separator at the end asks for a folder, and ShowFolder has just failed to show one, so the
    // name must not go on as a file's.
    if (m_options.m_bFolderMode || name[name.GetLength() - 1] == paths::Separator) {
        Ask(IDS_FILE_NO_PATH, name);
        return FALSE;
    }
    return AcceptFile(path);
}

BOOL CZynFilePane::AcceptFolder(const CString& name)
{
    CString folder = m_strFolderItem.IsEmpty() ? m_strFolder : m_strFolderItem;
    if (!IsDirectory(folder)) {
        Ask(IDS_FILE_NO_PATH, name.IsEmpty() ? folder : name);
        return FALSE;
    }
    LPITEMIDLIST pidl = nullptr;
    SHFILEINFO info{};
    // If either call fails, the image keeps its former value and the folder is accepted all the
    // same.
    if (SUCCEEDED(GetShellServices()->ItemFromPath(folder, &pidl)) &&
        ::SHGetFileInfoW(LPCWSTR(CZynItemPtr(pidl).get()), 0, &info, sizeof info,
                         SHGFI_PIDL | SHGFI_SYSICONINDEX | SHGFI_SMALLICON))
        m_nFolderImage = info.iIcon;
    // Set before Finish, which stores this folder as the workspace's recent one.
    m_strFolder = folder;
    m_arPaths = {folder};
    OnFolderAccepted(folder);
    return Finish();
}

// With a folder before it, the pattern goes on to that one.
BOOL CZynFilePane::ApplyTypedPattern(const CString& name)
{
    CString pattern = name;
    int separator = name.ReverseFind(paths::Separator);
    if (separator < 0) {
        m_wndList.SetTypedPattern(pattern, TRUE);
        return FALSE;
    }
    pattern = name.Mid(separator + 1);
    CString folder = ResolveName(name.Left(std::max(separator, 1)));
    if (!IsDirectory(folder)) {
        Ask(IDS_FILE_NO_PATH, folder);
        return FALSE;
    }
    m_wndList.SetTypedPattern(pattern, FALSE);
    ShowFolder(folder);
    SetName(pattern);
    return FALSE;
}

BOOL CZynFilePane::AcceptSelection()
{
    std::vector<CString> files;
    for (int i = m_wndList.GetNextItem(-1, LVNI_SELECTED); i >= 0; i = m_wndList.GetNextItem(i, LVNI_SELECTED))
        m_wndList.GetItemPath(i, files.emplace_back());
    return AcceptFiles(std::move(files));
}

// All or nothing: the first folder among the names is opened instead, the first failed check stops
// the loop, and m_arPaths changes only after every file has passed.
BOOL CZynFilePane::AcceptFiles(std::vector<CString> files)
{
    for (CString& path : files) {
        path = ResolveName(path);
        if (ShowFolder(path))
            return FALSE;
        if (!Exists(path))
            AddDefaultExtension(path);
        if (!(m_bOpen ? CheckOpen(path) : CheckSave(path)))
            return FALSE;
    }
    m_arPaths = std::move(files);
    // Finish reads the front element, so an empty list must not get there.
    return !m_arPaths.empty() && Finish();
}

BOOL CZynFilePane::AcceptFile(CString path)
{
    CString target;
    // The extension is tested first, so other files are not read as shortcuts. If the target is
    // missing, the shortcut itself is the choice.
    if (!(m_ofn.Flags & OFN_NODEREFERENCELINKS) && CZynCommonTools::GetFileExtension(path) == u".desktop" &&
        CZynShellServices::ResolveShortcut(path, target) && Exists(target)) {
        if (ShowFolder(target)) {
            SetName(CString());
            return FALSE;
        }
        path = target;
    }
    if (!Exists(path))
        AddDefaultExtension(path);
    if (!(m_bOpen ? CheckOpen(path) : CheckSave(path)))
        return FALSE;
    m_arPaths = {path};
    return Finish();
}

void CZynFilePane::AddDefaultExtension(CString& path) const
{
    // Only the last part of the path is searched, so a dot in a folder's name does not matter. A
    // null default turns the whole step off.
    if (!m_ofn.lpstrDefExt || NameOf(path).Find(u'.') >= 0)
        return;
    CString extension;
    int filter = m_wndType.GetCurSel();
    if (filter >= 0 && filter < int(m_arFilters.size())) {
        CString pattern;
        // The first pattern of the chosen type decides: "*.cpp;*.h" gives "cpp". "*.*" gives "*",
        // which is no extension, so the caller's default is used.
        AfxExtractSubString(pattern, m_arFilters[size_t(filter)].m_strPatterns, 0, u';');
        if (int dot = pattern.ReverseFind(u'.'); dot >= 0)
            extension = pattern.Mid(dot + 1);
    }
    if (extension.IsEmpty() || HasWildcard(extension))
        extension = m_ofn.lpstrDefExt;
    if (!extension.IsEmpty())
        path += u"." + extension;
}

BOOL CZynFilePane::CheckOpen(const CString& path)
{
    if (Exists(path))
        return TRUE;
    // This is the error left by Exists; no other system call may come between them.
    if (::GetLastError() == ERROR_ACCESS_DENIED) { // nobody knows whether it is there
        ReportLocked(path);
        return FALSE;
    }
    // The question comes before OFN_FILEMUSTEXIST and decides alone if both flags are set. With
    // neither flag a missing file is accepted.
    if (m_ofn.Flags & OFN_CREATEPROMPT)
        return Ask(IDS_FILE_CREATE, path, MB_YESNO | MB_ICONQUESTION) == IDYES;
    if (m_ofn.Flags & OFN_FILEMUSTEXIST) {
        Ask(IDS_FILE_NOT_FOUND, path);
        return FALSE;
    }
    return TRUE;
}

BOOL CZynFilePane::CheckSave(const CString& path)
{
    constexpr int MayWrite = 2;
    if (Exists(path)) {
        if (m_ofn.Flags & OFN_OVERWRITEPROMPT &&
            Ask(IDS_FILE_EXISTS, path, MB_YESNO | MB_ICONEXCLAMATION | MB_DEFBUTTON2) != IDYES)
            return FALSE;
        // _waccess returns 0 if writing is allowed.
        if (::_waccess(path, MayWrite)) {
            Ask(IDS_FILE_READ_ONLY, path);
            return FALSE;
        }
        return TRUE;
    }
    // A new file has no rights of its own yet, so its folder must exist and be writable.
    CString folder = paths::FolderOf(LPCTSTR(path)).c_str();
    if (!IsDirectory(folder)) {
        Ask(IDS_FILE_NO_PATH, folder);
        return FALSE;
    }
    if (::_waccess(folder, MayWrite)) {
        Ask(IDS_FILE_FOLDER_READ_ONLY, folder);
        return FALSE;
    }
    return TRUE;
}

// Hands the choice to the caller. A buffer that is too small gets nothing, rather than half a name.
BOOL CZynFilePane::Finish()
{
    std::u16string file = LPCTSTR(m_arPaths.front());
    // Several files become the folder, then the bare names, each ended by a null, with one more
    // null at the end. Folder "/d" with "a" and "b" makes 7 characters here, and the copy below
    // adds the eighth.
    if (m_ofn.Flags & OFN_ALLOWMULTISELECT) {
        if (m_arPaths.size() > 1) {
            file = LPCTSTR(m_strFolder);
            for (const CString& path : m_arPaths)
                file += u'\0' + std::u16string(LPCTSTR(NameOf(path)));
        }
        file += u'\0';
    }
    // The closing null needs a place too, so 7 characters require nMaxFile to be at least 8.
    if (m_ofn.lpstrFile && file.size() >= m_ofn.nMaxFile) {
        Ask(IDS_FILE_TOO_LONG, CString());
        return FALSE;
    }
    if (m_ofn.lpstrFile)
        std::copy_n(file.c_str(), file.size() + 1, m_ofn.lpstrFile);

    m_strPath = m_arPaths.front();
    CString title = NameOf(m_strPath);
    // "a.tar.gz" becomes "a.tar"; ".profile" stays whole because its dot is at 0. Folders keep
    // their dots.
    if (int dot = title.ReverseFind(u'.'); dot > 0 && !m_options.m_bFolderMode)
        title = title.Left(dot);
    // Unlike the path, a title that is too long is cut to fit, with its closing null.
    if (m_ofn.lpstrFileTitle && m_ofn.nMaxFileTitle > 0)
        lstrcpynW(m_ofn.lpstrFileTitle, title, int(m_ofn.nMaxFileTitle));
    // nFilterIndex counts from 1, the combo box from 0.
    if (m_wndType.GetCount() > 1 && m_wndType.GetCurSel() >= 0)
        m_ofn.nFilterIndex = DWORD(m_wndType.GetCurSel() + 1);
    if (CZynWorkspace* workspace = GetWorkspace())
        workspace->m_strRecentFolder = m_strFolder;
    return TRUE;
}
