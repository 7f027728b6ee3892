#pragma once
#include "platform/platform.h"

class CZynProgressCtrl : public CWnd
{
    DECLARE_DYNAMIC(CZynProgressCtrl)

public:
    int GetState() const; // 1 normal, 2 error, 3 paused

    int m_nState = 1; // while it has no window
    BOOL m_bThemed = TRUE;
    BOOL m_bGlow = FALSE;
    COLORREF m_clrBar = COLORREF(-1);
    COLORREF m_clrBack = COLORREF(-1);
};
