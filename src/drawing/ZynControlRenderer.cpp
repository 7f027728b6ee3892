#include "drawing/ZynControlRenderer.h"

IMPLEMENT_DYNCREATE(CZynControlRenderer, CObject)
