#include "bars/ZynCaptionBar.h"

IMPLEMENT_DYNAMIC(CZynCaptionBar, CZynBaseControlBar)
