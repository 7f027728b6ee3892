#pragma once
#include "platform/platform.h"

// A desktop alert: what a theme must know of it.
class CZynPopupWindow : public CWnd
{
    DECLARE_DYNAMIC(CZynPopupWindow)

public:
    int m_nPosition = 0;        // where its buttons stand: 1 left, 3 to 5 above
    int m_nAnimationOffset = 0; // how far the band has slid in
    BOOL m_bSmallCaption = FALSE;
    COLORREF m_clrCaption = COLORREF(-1);
};
