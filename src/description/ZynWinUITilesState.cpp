// How the user has arranged the tiles is kept as their description, and copies are made by it.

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

void CZynWinUITiles::Build(CZynWinUITilesInfo& info)
{
    RemoveAll();
    CZynVisualContainerXML none;
    CZynVisualContainerXMLBuilder(none).ConfigureElement(this, info);
    // As the user has put them, whatever their importance.
    m_shown.clear();
    for (const auto& tile : m_tiles)
        m_shown.push_back(tile.get());
    std::stable_sort(m_shown.begin(), m_shown.end(),
                     [](const auto* first, const auto* second) { return first->m_nGroup < second->m_nGroup; });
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

    Build(info);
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

void CZynWinUITiles::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynBaseVisualObject::CopyFrom(other);
    auto* tiles = dynamic_cast<CZynWinUITiles*>(const_cast<CZynBaseVisualObject*>(&other));
    if (!tiles || tiles == this)
        return;
    CZynVisualContainerXML none;
    std::unique_ptr<CZynVisualElementInfo> info(
        CZynVisualContainerXMLCollector(none, ZynSaveAll).CollectElement(tiles));
    Build(static_cast<CZynWinUITilesInfo&>(*info));
    SetRect(tiles->m_rect);

    // What a description leaves out.
    m_bVisualManagerColors = tiles->m_bVisualManagerColors;
    m_dblRadius = tiles->m_dblRadius;
    m_dblThemeRadius = tiles->m_dblThemeRadius;
    m_bScaleImages = tiles->m_bScaleImages;
    m_bKeepTextBesideImage = tiles->m_bKeepTextBesideImage;
    m_szContentInset = tiles->m_szContentInset;
    std::copy(std::begin(tiles->m_formats), std::end(tiles->m_formats), m_formats);
    m_brFrame = tiles->m_brFrame;
    m_brTile = tiles->m_brTile;
    m_brHotTile = tiles->m_brHotTile;
    m_brPressedTile = tiles->m_brPressedTile;
    m_borderColor = tiles->m_borderColor;
    m_hotBorderColor = tiles->m_hotBorderColor;
    m_pressedBorderColor = tiles->m_pressedBorderColor;
    m_focusColor = tiles->m_focusColor;
    m_tileTextColor = tiles->m_tileTextColor;
    m_customBadgeGlyphs = tiles->m_customBadgeGlyphs;
    m_scrollBar.m_colors = tiles->m_scrollBar.m_colors;
    m_scrollBar.SetStyle(tiles->m_scrollBar.m_nStyle);
    for (size_t i = 0; i < m_shown.size(); ++i) {
        CZynWinUITile& tile = *m_shown[i];
        const CZynWinUITile& source = *tiles->m_shown[i];
        tile.m_image = source.m_image;
        tile.m_nImageAlign = source.m_nImageAlign;
        tile.m_szContentInset = source.m_szContentInset;
        tile.m_brHot = source.m_brHot;
        tile.m_brPressed = source.m_brPressed;
    }
    for (size_t i = 0; i < m_buttons.size() && i < tiles->m_buttons.size(); ++i)
        m_buttons[i]->m_image = tiles->m_buttons[i]->m_image;
}
