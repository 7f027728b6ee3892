#include "ribbon/ZynRibbonBackstagePagePrint.h"

IMPLEMENT_DYNCREATE(CZynRibbonBackstagePagePrint, CZynDialog)
