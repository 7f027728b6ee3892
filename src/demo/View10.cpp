#include "demo/View10.h"

#include "visual/tiles/ZynWinUITiles.h"

IMPLEMENT_DYNCREATE(CView10, CZynWinUITilesView)

void CView10::OnInitialUpdate()
{
    CZynWinUITilesView::OnInitialUpdate();
    CZynWinUITiles* tiles = GetTiles();
    if (m_bIsFilled || !tiles)
        return;
    constexpr int TilesInGroup = 4;
    const LPCTSTR groups[] = {u"First group", u"Second group"};
    tiles->RemoveAll();
    tiles->SetCaption(u"Tiles");
    for (int group = 0; group < int(std::size(groups)); ++group) {
        tiles->SetGroupCaption(group, groups[group]);
        for (int i = 1; i <= TilesInGroup; ++i) {
            CString name, header;
            name.Format(u"Tile %d", i);
            header.Format(u"Header %d", i);
            auto* tile = new CZynWinUITile(name);
            tile->SetHeader(header);
            tile->SetText(u"Some information about this tile.");
            tiles->AddTile(tile, group);
        }
    }
    m_bIsFilled = TRUE;
}
