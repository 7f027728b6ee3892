#include "ribbon/ZynRibbonBackstageViewPanel.h"

IMPLEMENT_DYNCREATE(CZynRibbonBackstageViewPanel, CZynRibbonMainPanel)
