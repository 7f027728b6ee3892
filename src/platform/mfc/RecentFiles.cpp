#include "platform/mfc/State.h"
#include "platform/system/Paths.h"

CRecentFileList::CRecentFileList(UINT nStart, LPCTSTR lpszSection, LPCTSTR lpszEntryFormat, int nSize, int nMaxDispLen)
    : m_nSize(nSize), m_arrNames(new CString[size_t(nSize)]), m_strSectionName(lpszSection),
      m_strEntryFormat(lpszEntryFormat), m_nStart(nStart), m_nMaxDisplayLength(nMaxDispLen)
{
}

CRecentFileList::~CRecentFileList()
{
    delete[] m_arrNames;
}

void CRecentFileList::Add(LPCTSTR lpszPathName)
{
    CString path(lpszPathName); // it may be one of the names that move
    int old = 0;
    while (old < m_nSize - 1 && !platform::paths::IsSame(m_arrNames[old].GetString(), path.GetString()))
        ++old;
    for (; old > 0; --old)
        m_arrNames[old] = m_arrNames[old - 1];
    m_arrNames[0] = path;
}

void CRecentFileList::Remove(int nIndex)
{
    for (; nIndex < m_nSize - 1; ++nIndex)
        m_arrNames[nIndex] = m_arrNames[nIndex + 1];
    m_arrNames[m_nSize - 1].Empty();
}

BOOL CRecentFileList::GetDisplayName(CString& strName, int nIndex, LPCTSTR lpszCurDir, int nCurDir,
                                     BOOL bAtLeastName) const
{
    const CString& path = m_arrNames[nIndex];
    if (path.IsEmpty())
        return FALSE;
    std::u16string_view full(path.GetString(), size_t(path.GetLength()));
    std::u16string name = platform::paths::NameOf(full);
    std::u16string current(lpszCurDir ? lpszCurDir : u"", size_t(lpszCurDir ? nCurDir : 0));
    while (current.size() > 1 && current.back() == platform::paths::Separator)
        current.pop_back();
    auto limit = size_t(m_nMaxDisplayLength);
    if (platform::paths::FolderOf(full) == current) {
        strName = name.c_str();
        return TRUE;
    }
    if (m_nMaxDisplayLength < 0 || full.size() <= limit) {
        strName = path;
        return TRUE;
    }

    // As many folders before the name as there is room for behind "/...".
    constexpr std::u16string_view gap = u"/...";
    size_t start = full.size() - name.size() - 1;
    if (gap.size() + full.size() - start > limit) {
        strName = name.size() <= limit || bAtLeastName ? name.c_str() : u"";
        return TRUE;
    }
    while (start > 0) {
        size_t before = full.rfind(platform::paths::Separator, start - 1);
        if (before == full.npos || gap.size() + full.size() - before > limit)
            break;
        start = before;
    }
    strName = (std::u16string(gap) + std::u16string(full.substr(start))).c_str();
    return TRUE;
}

void CRecentFileList::UpdateMenu(CCmdUI* pCmdUI)
{
    CMenu* menu = pCmdUI->m_pMenu;
    if (m_strOriginal.IsEmpty() && menu)
        menu->GetMenuString(pCmdUI->m_nID, m_strOriginal, MF_BYCOMMAND);
    if (m_arrNames[0].IsEmpty()) {
        if (!m_strOriginal.IsEmpty())
            pCmdUI->SetText(m_strOriginal);
        pCmdUI->Enable(FALSE);
        return;
    }
    if (!menu)
        return;

    for (int i = 0; i < m_nSize; ++i)
        menu->DeleteMenu(pCmdUI->m_nID + UINT(i), MF_BYCOMMAND);
    TCHAR folder[MAX_PATH];
    int length = int(::GetCurrentDirectoryW(MAX_PATH, folder));
    if (length >= MAX_PATH)
        length = 0;
    CString name, text;
    for (int i = 0; i < m_nSize && GetDisplayName(name, i, folder, length); ++i) {
        name.Replace(u"&", u"&&");
        // The last digit of the number is its key.
        if (i < 9)
            text.Format(u"&%d %s", i + 1, name.GetString());
        else
            text.Format(u"%d&%d %s", (i + 1) / 10, (i + 1) % 10, name.GetString());
        menu->InsertMenu(pCmdUI->m_nIndex++, MF_STRING | MF_BYPOSITION, pCmdUI->m_nID + UINT(i), text);
    }
    // The caller goes on behind the last item, in a menu of a new length.
    --pCmdUI->m_nIndex;
    pCmdUI->m_nIndexMax = menu->GetMenuItemCount();
    pCmdUI->m_bEnableChanged = TRUE;
}

void CRecentFileList::ReadList()
{
    CWinApp* app = AfxGetApp();
    for (int i = 0; app && i < m_nSize; ++i) {
        CString entry;
        entry.Format(m_strEntryFormat, int(m_nStart) + i + 1);
        m_arrNames[i] = app->GetProfileString(m_strSectionName, entry, u"");
    }
}

void CRecentFileList::WriteList()
{
    CWinApp* app = AfxGetApp();
    for (int i = 0; app && i < m_nSize; ++i) {
        CString entry;
        entry.Format(m_strEntryFormat, int(m_nStart) + i + 1);
        app->WriteProfileString(m_strSectionName, entry, m_arrNames[i].IsEmpty() ? nullptr : m_arrNames[i].GetString());
    }
}
