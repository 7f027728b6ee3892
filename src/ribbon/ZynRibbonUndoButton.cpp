#include "ribbon/ZynRibbonUndoButton.h"

IMPLEMENT_DYNCREATE(CZynRibbonUndoButton, CZynRibbonPaletteButton)
IMPLEMENT_DYNCREATE(CZynRibbonUndoLabel, CZynRibbonButton)

CZynRibbonUndoButton::CZynRibbonUndoButton(UINT id, LPCTSTR text, int smallImage, int largeImage, LPCTSTR, LPCTSTR,
                                           LPCTSTR, int simplifiedType, BOOL hideInFullMode)
    : CZynRibbonPaletteButton(id, text, smallImage, largeImage, 0, 0, 0, 0, simplifiedType, hideInFullMode)
{
}
