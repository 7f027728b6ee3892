#include "ribbon/ZynRibbonComboGalleryCtrl.h"

IMPLEMENT_DYNCREATE(CZynRibbonComboGalleryCtrl, CZynMenuButton)
