#pragma once
// A view that tiles fill.

#include "frames/ZynControlView.h"

class CZynWinUITiles;

class CZynWinUITilesView : public CZynControlView
{
    DECLARE_DYNCREATE(CZynWinUITilesView)

public:
    CZynWinUITilesView() { m_bOwnBorder = TRUE; }

    CWnd* CreateControl(UINT id) override;
    CZynWinUITiles* GetTiles() const; // null before the view has its window

    BOOL m_bVisualManagerColors = TRUE;

protected:
    void OnPrint(CDC* dc, CPrintInfo* info) override;
};
