#include "ribbon/ZynRibbonBackstagePageRecent.h"

IMPLEMENT_DYNCREATE(CZynRibbonBackstagePageRecent, CZynDialog)
