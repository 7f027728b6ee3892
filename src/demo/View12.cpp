#include "demo/View12.h"

IMPLEMENT_DYNCREATE(CView12, CZynShellView)
