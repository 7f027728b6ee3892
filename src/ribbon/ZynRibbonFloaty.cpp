#include "ribbon/ZynRibbonFloaty.h"

IMPLEMENT_DYNCREATE(CZynRibbonFloaty, CZynRibbonPanelMenu)
