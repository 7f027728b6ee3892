#include "controls/ZynTabCtrl.h"

IMPLEMENT_DYNAMIC(CZynTabCtrl, CWnd)
