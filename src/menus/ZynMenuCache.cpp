/*
 * Lets a bar serialize itself into a memory file for each menu handle and plays that file back
 * into a bar on demand. The active flag is up during both, and an archive exception becomes FALSE.
 */
#include "menus/ZynMenuCache.h"

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynValueScope.h"

CZynMenuCache& GetMenuCache()
{
    static CZynMenuCache cache;
    return cache;
}

BOOL CZynMenuCache::SaveMenuBar(HMENU menu, CZynToolBar& bar)
{
    if (!menu || bar.GetCount() == 0)
        return FALSE;
    m_files.erase(menu); // also when the new one fails
    CZynValueScope active(m_bActive, TRUE);
    auto file = std::make_unique<CMemFile>(4096);
    try {
        CArchive archive(file.get(), CArchive::store);
        bar.Serialize(archive);
        // Closing writes out the buffer and can throw, so it happens inside the try and before the
        // file enters the map.
        archive.Close();
    } catch (CException* exception) {
        exception->Delete();
        return FALSE;
    }
    m_files[menu] = std::move(file);
    return TRUE;
}

BOOL CZynMenuCache::LoadMenuBar(HMENU menu, CZynToolBar& bar)
{
    auto found = m_files.find(menu);
    if (found == m_files.end())
        return FALSE;
    CZynValueScope active(m_bActive, TRUE);
    try {
        // The last store or load left the position at the end; rewinding lets one file be loaded
        // repeatedly.
        found->second->SeekToBegin();
        CArchive archive(found->second.get(), CArchive::load);
        bar.Serialize(archive);
        archive.Close();
    } catch (CException* exception) {
        exception->Delete();
        return FALSE;
    }
    return TRUE;
}

BOOL CZynMenuCache::RemoveMenuBar(HMENU menu)
{
    return m_files.erase(menu) > 0;
}
