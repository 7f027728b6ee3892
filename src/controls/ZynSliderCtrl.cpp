#include "controls/ZynSliderCtrl.h"

IMPLEMENT_DYNAMIC(CZynSliderCtrl, CWnd)
