// Cursors and icons in the size of a window's resolution.

#include "core/ZynCommonTools.h"

UINT CZynCommonTools::GetDrawIconFlags(const CWnd* pWnd)
{
    return IsWindowRTL(AfxGetSafeHwnd(pWnd) ? pWnd : AfxGetMainWnd()) ? DI_NORMAL | DI_NOMIRROR : DI_NORMAL;
}
