#include "controls/ZynHeaderCtrl.h"

IMPLEMENT_DYNAMIC(CZynHeaderCtrl, CWnd)
