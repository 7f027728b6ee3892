#pragma once
#include "ribbon/ZynRibbonBar.h"

// A ribbon that is nothing but the caption of a frame: quick access toolbar, title, search and document tabs.
class CZynRibbonFrameCaptionBar : public CZynRibbonBar
{
    DECLARE_DYNCREATE(CZynRibbonFrameCaptionBar)

public:
    BOOL IsFrameIconShown() const override { return TRUE; }
    BOOL IsFrameCaptionBar() const override { return TRUE; }
    void HideKeyTipsAndToolTip() override;
};
