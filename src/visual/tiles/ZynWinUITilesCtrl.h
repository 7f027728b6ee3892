/*
 * Puts a CZynWinUITiles into a window of its own, passes it the drawing of the border, and turns
 * Back keys into closing the open view.
 */
#pragma once
// The window of a surface of tiles.

#include "visual/ZynVisualCtrl.h"
#include "visual/tiles/ZynWinUITiles.h"

class CZynWinUITilesCtrl : public CZynVisualCtrl
{
    DECLARE_DYNAMIC(CZynWinUITilesCtrl)

public:
    CZynWinUITilesCtrl() { m_nDialogCode = DLGC_WANTARROWS; }

    CZynWinUITiles* GetTiles() { return static_cast<CZynWinUITiles*>(GetHostedObject()); }
    void DrawNcArea(CZynGraphicsManager* manager, const CZynRect& rect) override;
    BOOL PreTranslateMessage(MSG* message) override;

    CRuntimeClass* m_pTilesClass = nullptr; // before GetTiles; null: CZynWinUITiles

protected:
    // A class that isn't derived from CZynWinUITiles is passed over, so the cast in GetTiles
    // holds.
    CZynBaseVisualObject* CreateHostedObject() override;
    BOOL HasNcArea() override { return GetStyle() & WS_BORDER; }
};
