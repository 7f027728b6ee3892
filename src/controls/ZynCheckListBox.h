#pragma once
#include "controls/ZynListBox.h"

// A list box with a check box, or a radio button, in front of every item. The parent hears of changes with
// CLBN_CHKCHANGE.
class CZynCheckListBox : public CZynListBox
{
    DECLARE_DYNAMIC(CZynCheckListBox)

public:
    CZynCheckListBox() { m_bHasCheckBoxes = TRUE; }

    int GetCheck(int nIndex) override;
    BOOL IsCheckEnabled(int nIndex) override;
    BOOL IsRadioItem(int nIndex) override;
    virtual void SetCheck(int nIndex, int nCheck, BOOL bRedraw = TRUE);

    void SetCheckStyle(UINT nStyle) { m_nCheckStyle = int(nStyle); } // BS_CHECKBOX and its kin
    UINT GetCheckStyle() const { return UINT(m_nCheckStyle); }
    void EnableCheck(int nIndex, BOOL bEnable = TRUE, BOOL bRedraw = TRUE);
    void SetRadioItem(int nIndex, BOOL bRadio = TRUE);
    int GetCheckCount();
    void SetCheckForSelection(int nCheck);

protected:
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags);
    DECLARE_MESSAGE_MAP()

private:
    BOOL IsAutomatic() const { return m_nCheckStyle == BS_AUTOCHECKBOX || m_nCheckStyle == BS_AUTO3STATE; }
    int GetNextCheck(int nIndex, BOOL bRadioRule = TRUE);

    int m_nCheckStyle = BS_AUTOCHECKBOX;
    BOOL m_bUpdatingRadioGroup = FALSE;
};
