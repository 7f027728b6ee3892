#include "bars/ZynMiniFrameWnd.h"

IMPLEMENT_DYNAMIC(CZynMiniFrameWnd, CWnd)
