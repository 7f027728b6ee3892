#include "ribbon/ZynRibbonColorButton.h"

IMPLEMENT_DYNCREATE(CZynRibbonColorButton, CZynRibbonPaletteButton)
IMPLEMENT_DYNCREATE(CZynRibbonColorMenuButton, CZynRibbonButton)

CZynRibbonColorButton::CZynRibbonColorButton(UINT id, LPCTSTR text, BOOL, int smallImage, int largeImage,
                                             COLORREF color)
    : CZynRibbonPaletteButton(id, text, smallImage, largeImage), m_clrColor(color)
{
}
