#pragma once
#include "platform/platform.h"

class CZynHeaderCtrl : public CWnd
{
    DECLARE_DYNAMIC(CZynHeaderCtrl)

public:
    // The colours of buttons instead of those of bars.
    BOOL UsesButtonColors() const { return m_bButtonColors || !m_bBarLook; }

    BOOL m_bButtonColors = FALSE;
    BOOL m_bBarLook = FALSE;
};
