#pragma once
#include "bars/ZynBaseControlBar.h"

class CZynBaseToolBar : public CZynBaseControlBar
{
    DECLARE_DYNAMIC(CZynBaseToolBar)
};

class CZynToolBar : public CZynBaseToolBar
{
    DECLARE_DYNAMIC(CZynToolBar)

public:
    virtual void OnChangeTheme() {} // border region, layout and pen follow the new theme

    static inline BOOL m_bCustomizeMode = FALSE;        // the user arranges the buttons of all toolbars
    static inline COLORREF m_clrTextHot = COLORREF(-1); // -1: the text colour of buttons
};
