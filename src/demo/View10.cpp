/*
 * Fills a tile view with two groups of four tiles and keeps the user's arrangement between runs:
 * it is loaded once the tiles exist and saved under the same index when the window goes.
 */
#include "demo/View10.h"

#include "visual/tiles/ZynWinUITiles.h"

IMPLEMENT_DYNCREATE(CView10, CZynWinUITilesView)

BEGIN_MESSAGE_MAP(CView10, CZynWinUITilesView)
ON_WM_DESTROY()
END_MESSAGE_MAP()

static constexpr int StateIndex = 10; // of this view's tiles among the program's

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
        // Counting starts anew in each group, so both have a "Tile 1".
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
    tiles->EnableDragDrop(TRUE);
    tiles->LoadState(nullptr, StateIndex);
    m_bIsFilled = TRUE;
}

void CView10::OnDestroy()
{
    // Saved while the tiles still exist. A view that was never filled saves nothing, which would
    // replace the stored arrangement.
    if (CZynWinUITiles* tiles = m_bIsFilled ? GetTiles() : nullptr)
        tiles->SaveState(nullptr, StateIndex);
    CZynWinUITilesView::OnDestroy();
}
