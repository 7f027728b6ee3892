#include "bars/toolbars/ZynToolBar.h"

IMPLEMENT_DYNAMIC(CZynBaseToolBar, CZynBaseControlBar)
IMPLEMENT_DYNAMIC(CZynToolBar, CZynBaseToolBar)
