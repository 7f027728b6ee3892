#pragma once
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "ribbon/ZynRibbonPaletteButton.h"

// A gallery that drops from a toolbar.
class CZynRibbonPaletteMenuButton : public CZynToolbarMenuButton
{
    DECLARE_DYNCREATE(CZynRibbonPaletteMenuButton)

public:
    CZynRibbonPaletteButton& GetGallery() { return m_gallery; }

private:
    CZynRibbonPaletteButton m_gallery;
};
