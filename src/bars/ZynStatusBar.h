#pragma once
#include "bars/ZynBaseControlBar.h"

struct CZynStatusBarPane {
    UINT nStyle = 0; // SBPS_ bits
    COLORREF clrText = COLORREF(-1);
    COLORREF clrDisabledText = COLORREF(-1);
};

class CZynStatusBar : public CZynBaseControlBar
{
    DECLARE_DYNAMIC(CZynStatusBar)
};
