#include "grid/ZynGridCtrl.h"

void CZynGridCtrl::OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* params)
{
    Default();
}

void CZynGridCtrl::OnNcPaint()
{
    Default();
}

void CZynGridCtrl::OnSetFocus(CWnd* oldWnd)
{
    Default();
}

void CZynGridCtrl::OnKillFocus(CWnd* newWnd)
{
    Default();
}

void CZynGridCtrl::OnCancelMode()
{
    Default();
}

HBRUSH CZynGridCtrl::OnCtlColor(CDC* dc, CWnd* wnd, UINT ctlColor)
{
    return CZynWnd::OnCtlColor(dc, wnd, ctlColor);
}
