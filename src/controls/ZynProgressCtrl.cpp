#include "controls/ZynProgressCtrl.h"

IMPLEMENT_DYNAMIC(CZynProgressCtrl, CWnd)

int CZynProgressCtrl::GetState() const
{
    return GetSafeHwnd() ? int(::SendMessageW(m_hWnd, PBM_GETSTATE, 0, 0)) : m_nState;
}
