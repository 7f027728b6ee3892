// What the dialog makes of the name that was typed or chosen.

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynWorkspace.h"
#include "dialogs/ZynFilePane.h"
#include "resources/dialogs/Ids.h"

namespace paths = platform::paths;

namespace
{

BOOL Exists(const CString& strPath)
{
    return ::GetFileAttributesW(strPath) != INVALID_FILE_ATTRIBUTES;
}

BOOL IsDirectory(const CString& strPath)
{
    DWORD dwAttributes = ::GetFileAttributesW(strPath);
    return dwAttributes != INVALID_FILE_ATTRIBUTES && dwAttributes & FILE_ATTRIBUTE_DIRECTORY;
}

BOOL HasWildcard(const CString& str)
{
    return str.FindOneOf(u"*?") >= 0;
}

// Without "." and "..", but with the links that lead there.
CString FullPath(const std::u16string& path)
{
    std::u16string full(MAX_PATH, u'\0');
    DWORD dwLength = ::GetFullPathNameW(path.c_str(), DWORD(full.size()), full.data(), nullptr);
    if (dwLength >= full.size()) {
        full.resize(dwLength + 1);
        dwLength = ::GetFullPathNameW(path.c_str(), DWORD(full.size()), full.data(), nullptr);
    }
    full.resize(dwLength);
    return full.c_str();
}

CString NameOf(const CString& strPath)
{
    return paths::NameOf(LPCTSTR(strPath)).c_str();
}

}

int CZynFilePane::Ask(UINT nText, const CString& strName, UINT nType)
{
    CString strFormat, strText;
    {
        CZynResourceScope resources;
        strFormat.LoadString(nText);
    }
    strText.Format(strFormat, LPCTSTR(strName));
    return AfxMessageBox(strText, nType);
}

CString CZynFilePane::GetTypedName()
{
    CString strName;
    m_wndName.GetWindowText(strName);
    strName.Trim();
    int nLength = strName.GetLength();
    if (nLength >= 2 && strName[0] == u'"' && strName[nLength - 1] == u'"' && strName.Find(u'"', 1) == nLength - 1)
        strName = strName.Mid(1, nLength - 2);
    return strName;
}

// Names are those of the folder that is shown, wherever the program itself was started.
CString CZynFilePane::ResolveName(const CString& strName) const
{
    std::u16string path = LPCTSTR(strName);
    if (path == u"~" || path.starts_with(u"~/"))
        path = paths::HomeFolder() + path.substr(1);
    else if (!paths::IsAbsolute(path))
        path = paths::Join(LPCTSTR(m_strFolder), path);
    return FullPath(path);
}

BOOL CZynFilePane::ShowFolder(const CString& strPath)
{
    return IsDirectory(strPath) && SUCCEEDED(m_wndList.DisplayFolder(LPCTSTR(strPath)));
}

BOOL CZynFilePane::Accept()
{
    CWaitCursor wait;
    if (m_wndTree.IsListUpdatePending()) {
        m_wndTree.UpdateShellList();
        return FALSE;
    }
    CString strName = GetTypedName();
    if (HasFocus(m_wndName) && !strName.IsEmpty())
        m_strFolderItem.Empty(); // what is typed counts
    BOOL bNamesFolder = strName.IsEmpty() || strName == NameOf(m_strFolderItem);
    if (m_options.m_bFolderMode && !HasFocus(m_wndList) && !HasFocus(m_wndTree) && !HasFocus(m_wndBreadcrumb) &&
        (strName.IsEmpty() || (!m_strFolderItem.IsEmpty() && bNamesFolder)))
        return AcceptFolder(strName);
    if (!m_strFolderItem.IsEmpty() && (!m_options.m_bFolderMode || bNamesFolder)) {
        ShowFolder(CString(m_strFolderItem));
        return FALSE;
    }
    if (m_ofn.Flags & OFN_ALLOWMULTISELECT && m_wndList.GetSelectedCount() > 1 && strName == m_strSelectedText)
        return AcceptSelection();
    if (strName.IsEmpty()) {
        m_wndList.SetTypedPattern(CString(), TRUE);
        return FALSE;
    }
    if (strName == u"..") {
        SetName(CString());
        OnUp();
        return FALSE;
    }
    // A file may really have such a name.
    if (HasWildcard(strName) && !Exists(ResolveName(strName)))
        return ApplyTypedPattern(strName);
    m_wndList.SetTypedPattern(CString(), FALSE);

    CString strPath = ResolveName(strName);
    if (ShowFolder(strPath)) {
        SetName(CString());
        return FALSE;
    }
    if (m_options.m_bFolderMode || strName[strName.GetLength() - 1] == paths::Separator) {
        Ask(IDS_FILE_NO_PATH, strName);
        return FALSE;
    }
    return AcceptFile(strPath);
}

BOOL CZynFilePane::AcceptFolder(const CString& strName)
{
    CString strFolder = m_strFolderItem.IsEmpty() ? m_strFolder : m_strFolderItem;
    if (!IsDirectory(strFolder)) {
        Ask(IDS_FILE_NO_PATH, strName.IsEmpty() ? strFolder : strName);
        return FALSE;
    }
    LPITEMIDLIST pidl = nullptr;
    SHFILEINFO info{};
    if (SUCCEEDED(GetShellServices()->ItemFromPath(strFolder, &pidl)) &&
        ::SHGetFileInfoW(LPCWSTR(CZynItemPtr(pidl).get()), 0, &info, sizeof info,
                         SHGFI_PIDL | SHGFI_SYSICONINDEX | SHGFI_SMALLICON))
        m_nFolderImage = info.iIcon;
    m_strFolder = strFolder;
    m_arPaths = {strFolder};
    OnFolderAccepted(strFolder);
    return Finish();
}

// With a folder before it, the pattern goes on to that one.
BOOL CZynFilePane::ApplyTypedPattern(const CString& strName)
{
    CString strPattern = strName;
    int nSeparator = strName.ReverseFind(paths::Separator);
    if (nSeparator < 0) {
        m_wndList.SetTypedPattern(strPattern, TRUE);
        return FALSE;
    }
    strPattern = strName.Mid(nSeparator + 1);
    CString strFolder = ResolveName(strName.Left(std::max(nSeparator, 1)));
    if (!IsDirectory(strFolder)) {
        Ask(IDS_FILE_NO_PATH, strFolder);
        return FALSE;
    }
    m_wndList.SetTypedPattern(strPattern, FALSE);
    ShowFolder(strFolder);
    SetName(strPattern);
    return FALSE;
}

BOOL CZynFilePane::AcceptSelection()
{
    std::vector<CString> arPaths;
    for (int i = m_wndList.GetNextItem(-1, LVNI_SELECTED); i >= 0; i = m_wndList.GetNextItem(i, LVNI_SELECTED)) {
        CString strPath;
        m_wndList.GetItemPath(i, strPath);
        if (m_wndList.IsFolder(i)) {
            ShowFolder(strPath);
            return FALSE;
        }
        if (!(m_bOpen ? CheckOpen(strPath) : CheckSave(strPath)))
            return FALSE;
        arPaths.push_back(strPath);
    }
    m_arPaths = std::move(arPaths);
    return Finish();
}

BOOL CZynFilePane::AcceptFile(CString strPath)
{
    CString strTarget;
    if (!(m_ofn.Flags & OFN_NODEREFERENCELINKS) && CZynCommonTools::GetFileExtension(strPath) == u".desktop" &&
        CZynShellServices::ResolveShortcut(strPath, strTarget) && Exists(strTarget)) {
        if (ShowFolder(strTarget)) {
            SetName(CString());
            return FALSE;
        }
        strPath = strTarget;
    }
    if (!Exists(strPath))
        AddDefaultExtension(strPath);
    if (!(m_bOpen ? CheckOpen(strPath) : CheckSave(strPath)))
        return FALSE;
    m_arPaths = {strPath};
    return Finish();
}

void CZynFilePane::AddDefaultExtension(CString& strPath) const
{
    if (!m_ofn.lpstrDefExt || NameOf(strPath).Find(u'.') >= 0)
        return;
    CString strExtension;
    int nFilter = m_wndType.GetCurSel();
    if (nFilter >= 0 && nFilter < int(m_arFilters.size())) {
        CString strPattern;
        AfxExtractSubString(strPattern, m_arFilters[size_t(nFilter)].m_strPatterns, 0, u';');
        if (int nDot = strPattern.ReverseFind(u'.'); nDot >= 0)
            strExtension = strPattern.Mid(nDot + 1);
    }
    if (strExtension.IsEmpty() || HasWildcard(strExtension))
        strExtension = m_ofn.lpstrDefExt;
    if (!strExtension.IsEmpty())
        strPath += u"." + strExtension;
}

BOOL CZynFilePane::CheckOpen(const CString& strPath)
{
    if (Exists(strPath))
        return TRUE;
    if (m_ofn.Flags & OFN_CREATEPROMPT)
        return Ask(IDS_FILE_CREATE, strPath, MB_YESNO | MB_ICONQUESTION) == IDYES;
    if (m_ofn.Flags & OFN_FILEMUSTEXIST) {
        Ask(IDS_FILE_NOT_FOUND, strPath);
        return FALSE;
    }
    return TRUE;
}

BOOL CZynFilePane::CheckSave(const CString& strPath)
{
    constexpr int MayWrite = 2;
    if (Exists(strPath)) {
        if (m_ofn.Flags & OFN_OVERWRITEPROMPT &&
            Ask(IDS_FILE_EXISTS, strPath, MB_YESNO | MB_ICONEXCLAMATION | MB_DEFBUTTON2) != IDYES)
            return FALSE;
        if (::GetFileAttributesW(strPath) & FILE_ATTRIBUTE_READONLY) {
            Ask(IDS_FILE_READ_ONLY, strPath);
            return FALSE;
        }
        return TRUE;
    }
    CString strFolder = paths::FolderOf(LPCTSTR(strPath)).c_str();
    if (!IsDirectory(strFolder)) {
        Ask(IDS_FILE_NO_PATH, strFolder);
        return FALSE;
    }
    if (::_waccess(strFolder, MayWrite)) {
        Ask(IDS_FILE_FOLDER_READ_ONLY, strFolder);
        return FALSE;
    }
    return TRUE;
}

// Hands the choice to the caller. A buffer that is too small gets nothing, rather than half a name.
BOOL CZynFilePane::Finish()
{
    std::u16string file = LPCTSTR(m_arPaths.front());
    if (m_ofn.Flags & OFN_ALLOWMULTISELECT) {
        if (m_arPaths.size() > 1) {
            file = LPCTSTR(m_strFolder);
            for (const CString& strPath : m_arPaths)
                file += u'\0' + std::u16string(LPCTSTR(NameOf(strPath)));
        }
        file += u'\0';
    }
    if (m_ofn.lpstrFile && file.size() >= m_ofn.nMaxFile) {
        Ask(IDS_FILE_TOO_LONG, CString());
        return FALSE;
    }
    if (m_ofn.lpstrFile)
        std::copy_n(file.c_str(), file.size() + 1, m_ofn.lpstrFile);

    m_strPath = m_arPaths.front();
    CString strTitle = NameOf(m_strPath);
    if (int nDot = strTitle.ReverseFind(u'.'); nDot > 0 && !m_options.m_bFolderMode)
        strTitle = strTitle.Left(nDot);
    if (m_ofn.lpstrFileTitle && m_ofn.nMaxFileTitle > 0)
        lstrcpynW(m_ofn.lpstrFileTitle, strTitle, int(m_ofn.nMaxFileTitle));
    if (m_wndType.GetCount() > 1 && m_wndType.GetCurSel() >= 0)
        m_ofn.nFilterIndex = DWORD(m_wndType.GetCurSel() + 1);
    if (CZynWorkspace* pWorkspace = GetWorkspace())
        pWorkspace->m_strRecentFolder = m_strFolder;
    return TRUE;
}
