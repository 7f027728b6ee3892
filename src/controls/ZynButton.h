#pragma once
#include "platform/platform.h"

// The themed push button: what a theme must know of it.
class CZynButton : public CButton
{
    DECLARE_DYNAMIC(CZynButton)

public:
    virtual BOOL IsDefaultButton() const { return (GetButtonStyle() & 0x0F) == BS_DEFPUSHBUTTON; }
    virtual BOOL IsChecked() const { return GetSafeHwnd() && GetCheck() != 0; }
    BOOL IsPressed() const { return m_bPushed && m_bHighlighted; }

    BOOL m_bPushed = FALSE;
    BOOL m_bHighlighted = FALSE;
    BOOL m_bFlat = FALSE;
    BOOL m_bNoHotLook = FALSE;
};
