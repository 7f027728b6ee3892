#include "drawing/ZynShadowRenderer.h"

IMPLEMENT_DYNCREATE(CZynShadowRenderer, CZynControlRenderer)
