#include "ribbon/ZynRibbonPaletteIcon.h"

IMPLEMENT_DYNCREATE(CZynRibbonPaletteIcon, CZynRibbonButton)

CZynRibbonPaletteIcon::CZynRibbonPaletteIcon(CZynRibbonPaletteButton* gallery, int index)
    : m_pGallery(gallery), m_nIndex(index)
{
}
