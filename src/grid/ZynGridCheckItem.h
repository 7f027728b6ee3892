#pragma once
// A check box, a radio button or a switch, with a text if there is one.

#include "grid/ZynGridItem.h"

class CZynGridCheckItem : public CZynGridItem
{
    DECLARE_SERIAL(CZynGridCheckItem)

public:
    enum Style { CheckBox, Switch, RadioButton };

    CZynGridCheckItem() : CZynGridCheckItem(FALSE) {}
    explicit CZynGridCheckItem(BOOL checked, DWORD data = 0, int style = CheckBox);

    int GetState(); // 0 off, 1 on, 2 neither
    void SetState(int state, BOOL redraw = TRUE);
    virtual BOOL Toggle();
    void SetText(LPCTSTR text);
    void SetStyle(int style, BOOL threeState = FALSE);
    void SetColors(COLORREF onColor, COLORREF offColor);

    BOOL CanSpillText() override { return FALSE; }
    BOOL HandlesClicks() override { return TRUE; }

protected:
    CString m_strText;
    BOOL m_bThreeState = FALSE;
    int m_nStyle = CheckBox;
    COLORREF m_clrOn = 0xFF000000;
    COLORREF m_clrOff = 0xFF000000;
    CRect m_rectBox = CRect(0, 0, 0, 0); // as last drawn
};
