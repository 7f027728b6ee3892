#pragma once
#include "platform/platform.h"

class CZynEdit : public CEdit
{
    DECLARE_DYNAMIC(CZynEdit)

public:
    enum ButtonSide { NoButton, Right, Left };

    virtual void SetVerticalAlignment(int nAlignment) {}

    ButtonSide m_buttonSide = NoButton;
    BOOL m_bFlat = FALSE;
};
