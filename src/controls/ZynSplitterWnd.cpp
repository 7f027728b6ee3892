#include "controls/ZynSplitterWnd.h"

IMPLEMENT_DYNAMIC(CZynSplitterWnd, CSplitterWnd)
