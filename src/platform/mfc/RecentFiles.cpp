/*
 * Keeps a fixed number of paths with the latest in front, shows them as numbered menu items and
 * stores them in the application's profile. ReadList fills the array that Add and Remove then
 * reorder, and WriteList puts it back, so changes between the two live in memory alone. UpdateMenu
 * asks GetDisplayName for a short text for each path and takes the first empty slot as the end of
 * the list.
 */
#include "platform/mfc/State.h"
#include "platform/system/Paths.h"

CRecentFileList::CRecentFileList(UINT start, LPCTSTR section, LPCTSTR entryFormat, int size, int maxDispLen)
    : m_nSize(size), m_arrNames(new CString[size_t(size)]), m_strSectionName(section), m_strEntryFormat(entryFormat),
      m_nStart(start), m_nMaxDisplayLength(maxDispLen)
{
}

CRecentFileList::~CRecentFileList()
{
    delete[] m_arrNames;
}

void CRecentFileList::Add(LPCTSTR pathName)
{
    CString path(pathName); // it may be one of the names that move
    int old = 0;
    // Ends at the last slot at the latest, so a path that isn't listed pushes the last one out.
    // With A, B, C, D in the list, adding C stops at 2 and gives C, A, B, D, while adding E gives
    // E, A, B, C.
    while (old < m_nSize - 1 && !platform::paths::IsSame(m_arrNames[old].GetString(), path.GetString()))
        ++old;
    for (; old > 0; --old)
        m_arrNames[old] = m_arrNames[old - 1];
    m_arrNames[0] = path;
}

void CRecentFileList::Remove(int index)
{
    for (; index < m_nSize - 1; ++index)
        m_arrNames[index] = m_arrNames[index + 1];
    m_arrNames[m_nSize - 1].Empty();
}

BOOL CRecentFileList::GetDisplayName(CString& shownName, int index, LPCTSTR curDir, int curDirLength,
                                     BOOL atLeastName) const
{
    const CString& path = m_arrNames[index];
    if (path.IsEmpty())
        return FALSE;
    std::u16string_view full(path.GetString(), size_t(path.GetLength()));
    std::u16string name = platform::paths::NameOf(full);
    std::u16string current(curDir ? curDir : u"", size_t(curDir ? curDirLength : 0));
    while (current.size() > 1 && current.back() == platform::paths::Separator)
        current.pop_back();
    auto limit = size_t(m_nMaxDisplayLength);
    if (platform::paths::FolderOf(full) == current) {
        shownName = name.c_str();
        return TRUE;
    }
    // A negative limit means none. It has to be tested by itself, as it has become a huge number
    // in the unsigned `limit`.
    if (m_nMaxDisplayLength < 0 || full.size() <= limit) {
        shownName = path;
        return TRUE;
    }

    // As many folders before the name as there is room for behind "/...".
    constexpr std::u16string_view gap = u"/...";
    size_t start = full.size() - name.size() - 1;
    if (gap.size() + full.size() - start > limit) {
        shownName = name.size() <= limit || atLeastName ? name.c_str() : u"";
        return TRUE;
    }
    // With "/data/old/docs/a.txt" and a limit of 15, start goes from 14 to 9, where 4 + 20 - 9 is
    // just 15. The next separator at 5 would need 19, so the result is "/.../docs/a.txt".
    while (start > 0) {
        size_t before = full.rfind(platform::paths::Separator, start - 1);
        if (before == full.npos || gap.size() + full.size() - before > limit)
            break;
        start = before;
    }
    shownName = (std::u16string(gap) + std::u16string(full.substr(start))).c_str();
    return TRUE;
}

void CRecentFileList::UpdateMenu(CCmdUI* cmdUI)
{
    CMenu* menu = cmdUI->m_pMenu;
    // The placeholder's text is fetched once, before the file items take its place, and comes back
    // when the list is empty.
    if (m_strOriginal.IsEmpty() && menu)
        menu->GetMenuString(cmdUI->m_nID, m_strOriginal, MF_BYCOMMAND);
    if (m_arrNames[0].IsEmpty()) {
        if (!m_strOriginal.IsEmpty())
            cmdUI->SetText(m_strOriginal);
        cmdUI->Enable(FALSE);
        return;
    }
    if (!menu)
        return;

    for (int i = 0; i < m_nSize; ++i)
        menu->DeleteMenu(cmdUI->m_nID + UINT(i), MF_BYCOMMAND);
    TCHAR folder[MAX_PATH];
    int length = int(::GetCurrentDirectoryW(MAX_PATH, folder));
    // A result this large is the size that would be needed, not a path in the buffer. With length
    // 0 GetDisplayName compares against an empty folder.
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
        menu->InsertMenu(cmdUI->m_nIndex++, MF_STRING | MF_BYPOSITION, cmdUI->m_nID + UINT(i), text);
    }
    // The caller goes on behind the last item, in a menu of a new length.
    --cmdUI->m_nIndex;
    cmdUI->m_nIndexMax = menu->GetMenuItemCount();
    cmdUI->m_bEnableChanged = TRUE;
}

void CRecentFileList::ReadList()
{
    CWinApp* app = AfxGetApp();
    for (int i = 0; app && i < m_nSize; ++i) {
        CString entry;
        // Entries are numbered from m_nStart + 1, here and in WriteList alike.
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
        // A null value deletes the entry, so slots that became empty don't return with the next
        // ReadList.
        app->WriteProfileString(m_strSectionName, entry, m_arrNames[i].IsEmpty() ? nullptr : m_arrNames[i].GetString());
    }
}
