#pragma once
// As its base in the light and the dark scheme; the blue one has deep blue captions, the active ones in gold.

#include "theme/ZynVisualManagerVS2013.h"

class CZynVisualManagerVS2019 : public CZynVisualManagerVS2013
{
    DECLARE_DYNCREATE(CZynVisualManagerVS2019)

public:
    explicit CZynVisualManagerVS2019(BOOL temporary = FALSE);

    void UpdateBarColors() override;
    void SetupSchemeColors() override;

protected:
    using Base = CZynVisualManagerVS2013;

    COLORREF m_clrButtonHighlight = COLORREF(-1); // buttons under the mouse, except in menus
    COLORREF m_clrComboBorderHot = COLORREF(-1);
};
