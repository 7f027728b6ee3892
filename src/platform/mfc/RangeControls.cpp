#include "platform/mfc/RangeControls.h"

IMPLEMENT_DYNAMIC(CSliderCtrl, CWnd)
IMPLEMENT_DYNAMIC(CProgressCtrl, CWnd)
IMPLEMENT_DYNAMIC(CSpinButtonCtrl, CWnd)

BOOL CSliderCtrl::Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
{
    return CWnd::Create(TRACKBAR_CLASSW, nullptr, style, rect, parentWnd, id);
}

BOOL CProgressCtrl::Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
{
    return CWnd::Create(PROGRESS_CLASSW, nullptr, style, rect, parentWnd, id);
}

BOOL CSpinButtonCtrl::Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id)
{
    return CWnd::Create(UPDOWN_CLASSW, nullptr, style, rect, parentWnd, id);
}
