#include "ribbon/ZynRibbonPaletteMenuButton.h"

IMPLEMENT_DYNCREATE(CZynRibbonPaletteMenuButton, CZynToolbarMenuButton)
