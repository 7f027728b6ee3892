#include "menus/ZynMenuCache.h"

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynValueScope.h"

CZynMenuCache& GetMenuCache()
{
    static CZynMenuCache cache;
    return cache;
}

BOOL CZynMenuCache::SaveMenuBar(HMENU hMenu, CZynToolBar& bar)
{
    if (!hMenu || bar.GetCount() == 0)
        return FALSE;
    m_files.erase(hMenu); // also when the new one fails
    CZynValueScope active(m_bActive, TRUE);
    auto pFile = std::make_unique<CMemFile>(4096);
    try {
        CArchive archive(pFile.get(), CArchive::store);
        bar.Serialize(archive);
        archive.Close();
    } catch (CException* pException) {
        pException->Delete();
        return FALSE;
    }
    m_files[hMenu] = std::move(pFile);
    return TRUE;
}

BOOL CZynMenuCache::LoadMenuBar(HMENU hMenu, CZynToolBar& bar)
{
    auto found = m_files.find(hMenu);
    if (found == m_files.end())
        return FALSE;
    CZynValueScope active(m_bActive, TRUE);
    try {
        found->second->SeekToBegin();
        CArchive archive(found->second.get(), CArchive::load);
        bar.Serialize(archive);
        archive.Close();
    } catch (CException* pException) {
        pException->Delete();
        return FALSE;
    }
    return TRUE;
}

BOOL CZynMenuCache::RemoveMenuBar(HMENU hMenu)
{
    return m_files.erase(hMenu) > 0;
}
