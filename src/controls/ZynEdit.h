#pragma once
#include "platform/platform.h"

class CZynEdit : public CEdit
{
    DECLARE_DYNAMIC(CZynEdit)

public:
    enum ButtonSide { NoButton, Right, Left };

    // Shown while there is no text; the second one in place of any text, until the user types.
    void SetPrompt(LPCTSTR lpszPrompt, COLORREF clr = COLORREF(-1), BOOL bRedraw = TRUE,
                   BOOL bShowWhenFocused = FALSE);
    void SetSecondPrompt(LPCTSTR lpszPrompt, COLORREF clr = COLORREF(-1), BOOL bRedraw = TRUE);
    const CString& GetPrompt() const { return m_strPrompt; }
    virtual void SetVerticalAlignment(int nAlignment) { m_nVertAlign = nAlignment; } // 6: centred

    ButtonSide m_buttonSide = NoButton;
    BOOL m_bFlat = FALSE;
    BOOL m_bVisualManagerStyle = FALSE;
    BOOL m_bOnGlass = FALSE;

protected:
    CString m_strPrompt;
    COLORREF m_clrPrompt = COLORREF(-1);
    int m_nVertAlign = 0;
};
