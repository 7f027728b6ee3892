#include "menus/ZynPopupMenu.h"

IMPLEMENT_DYNAMIC(CZynPopupMenu, CWnd)
IMPLEMENT_DYNAMIC(CZynPopupMenuBar, CZynToolBar)
