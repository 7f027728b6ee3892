// How the user has arranged the tiles is kept as their description.

#include "core/ZynRegistry.h"
#include "description/ZynVisualContainerXMLBuilder.h"
#include "description/ZynVisualContainerXMLCollector.h"
#include "description/ZynWinUITilesInfo.h"
#include "visual/tiles/ZynWinUITiles.h"

namespace
{

constexpr LPCWSTR ValueName = u"CustomizationData";

CString GetKey(LPCTSTR path, int id, int extra)
{
    CString key;
    if (extra == -1)
        key.Format(u"%sZynWinUITiles-%d", LPCTSTR(GetRegistryPath(u"ZynWinUITiles", path)), id);
    else
        key.Format(u"%sZynWinUITiles-%d%x", LPCTSTR(GetRegistryPath(u"ZynWinUITiles", path)), id, extra);
    return key;
}

}

BOOL CZynWinUITiles::LoadState(LPCTSTR path, int id, int extra)
{
    CString text;
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (!registry.Open(GetKey(path, id == -1 ? m_nId : id, extra)) || !registry.Read(ValueName, text))
        return FALSE;
    CZynWinUITilesInfo info;
    if (text.IsEmpty() || !TagFields::Read(text, [&](TagFields& fields) { info.Fields(fields); }))
        return FALSE;
    info.m_rect = CRect(int(m_rect.left), int(m_rect.top), int(m_rect.right), int(m_rect.bottom)); // the window's now
    info.m_bBackButton = m_bBackButton;
    if (const CZynWinUITilesCaptionButton* back = GetBackButton())
        info.m_pBackButtonClass = back->GetRuntimeClass();

    RemoveAll();
    CZynVisualContainerXML none;
    CZynVisualContainerXMLBuilder(none).ConfigureElement(this, info);
    // As the user has put them, whatever their importance.
    m_shown.clear();
    for (const auto& tile : m_tiles)
        m_shown.push_back(tile.get());
    std::stable_sort(m_shown.begin(), m_shown.end(),
                     [](const auto* first, const auto* second) { return first->m_nGroup < second->m_nGroup; });
    OnChangeVisualManager(); // the theme may be another one now
    return TRUE;
}

BOOL CZynWinUITiles::SaveState(LPCTSTR path, int id, int extra)
{
    CZynVisualContainerXML none;
    std::unique_ptr<CZynVisualElementInfo> info(CZynVisualContainerXMLCollector(none, ZynSaveAll).CollectElement(this));
    CString text;
    info->ToTag(text);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry();
    return registry.CreateKey(GetKey(path, id == -1 ? m_nId : id, extra)) && registry.Write(ValueName, text);
}
