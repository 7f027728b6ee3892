#pragma once
#include "visual/tiles/ZynWinUITilesView.h"

// Tiles in two groups.
class CView10 : public CZynWinUITilesView
{
    DECLARE_DYNCREATE(CView10)

public:
    void OnInitialUpdate() override;

private:
    BOOL m_bIsFilled = FALSE;
};
