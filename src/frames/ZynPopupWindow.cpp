#include "frames/ZynPopupWindow.h"

IMPLEMENT_DYNAMIC(CZynPopupWindow, CWnd)
