#pragma once
#include "platform/platform.h"

class CZynSliderCtrl : public CWnd
{
    DECLARE_DYNAMIC(CZynSliderCtrl)

public:
    BOOL IsDisabled() const { return GetSafeHwnd() && !IsWindowEnabled(); }
    virtual BOOL HasSelectionRange() const { return !m_rectSelection.IsRectEmpty(); }
    virtual CRect GetSelectionRect() const { return m_rectSelection; }

    CRect m_rectSelection;
    COLORREF m_clrSelection = COLORREF(-1);
    BOOL m_bRoundThumb = FALSE;
    BOOL m_bBarColors = FALSE;
};
