#pragma once
#include "visual/tiles/ZynWinUITilesView.h"

// Tiles in two groups, which the user can arrange.
class CView10 : public CZynWinUITilesView
{
    DECLARE_DYNCREATE(CView10)

public:
    void OnInitialUpdate() override;

private:
    void OnDestroy();

    DECLARE_MESSAGE_MAP()

    BOOL m_bIsFilled = FALSE;
};
