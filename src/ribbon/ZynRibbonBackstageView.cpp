#include "ribbon/ZynRibbonBackstageView.h"

IMPLEMENT_DYNAMIC(CZynRibbonBackstageView, CZynRibbonPanelMenuBar)
