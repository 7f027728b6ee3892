#include "ribbon/ZynRibbonPaletteButton.h"

IMPLEMENT_DYNCREATE(CZynRibbonPaletteButton, CZynRibbonButton)

CZynRibbonPaletteButton::CZynRibbonPaletteButton(UINT id, LPCTSTR text, int smallImage, int largeImage, UINT, int, UINT,
                                                 int, int simplifiedType, BOOL hideInFullMode)
    : CZynRibbonButton(id, text, smallImage, largeImage, FALSE, simplifiedType, hideInFullMode)
{
}

CZynRibbonPaletteButton::CZynRibbonPaletteButton(UINT id, LPCTSTR text, int smallImage, int largeImage, CSize, int,
                                                 BOOL defaultStyle, CSize, int simplifiedType, BOOL hideInFullMode)
    : CZynRibbonButton(id, text, smallImage, largeImage, FALSE, simplifiedType, hideInFullMode)
{
    m_bDefaultButtonStyle = defaultStyle;
}

void CZynRibbonPaletteButton::AddSubItem(CZynBaseRibbonElement* element, int index, BOOL onTop)
{
    CZynRibbonButton::AddSubItem(element, index);
    element->m_bOnTop = onTop;
}
