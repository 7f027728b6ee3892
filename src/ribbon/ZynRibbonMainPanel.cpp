#include "ribbon/ZynRibbonMainPanel.h"

IMPLEMENT_DYNCREATE(CZynRibbonMainPanel, CZynRibbonPanel)

int CZynRibbonMainPanel::AddToRight(CZynBaseRibbonElement* element, int width)
{
    Add(element);
    return width;
}
