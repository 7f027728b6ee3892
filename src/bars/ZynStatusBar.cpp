#include "bars/ZynStatusBar.h"

IMPLEMENT_DYNAMIC(CZynStatusBar, CZynBaseControlBar)
