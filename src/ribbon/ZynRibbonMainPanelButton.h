#pragma once
#include "ribbon/ZynRibbonButton.h"

// A button in the bottom row of the application menu, such as "Options" and "Exit".
class CZynRibbonMainPanelButton : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonMainPanelButton)

public:
    explicit CZynRibbonMainPanelButton(UINT id = 0, LPCTSTR text = nullptr, int smallImage = -1)
        : CZynRibbonButton(id, text, smallImage)
    {
    }

    COLORREF OnFillBackground(CDC* dc) override;
    void OnDrawBorder(CDC* dc) override;
};
