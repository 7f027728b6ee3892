#pragma once
#include "controls/ZynListBox.h"

// A list box with a check box, or a radio button, in front of every item. The parent hears of changes with
// CLBN_CHKCHANGE.
class CZynCheckListBox : public CZynListBox
{
    DECLARE_DYNAMIC(CZynCheckListBox)

public:
    CZynCheckListBox() { m_bHasCheckBoxes = TRUE; }

    int GetCheck(int index) override;
    BOOL IsCheckEnabled(int index) override;
    BOOL IsRadioItem(int index) override;
    virtual void SetCheck(int index, int check, BOOL redraw = TRUE);

    void SetCheckStyle(UINT style) { m_nCheckStyle = int(style); } // BS_CHECKBOX and its kin
    UINT GetCheckStyle() const { return UINT(m_nCheckStyle); }
    void EnableCheck(int index, BOOL enable = TRUE, BOOL redraw = TRUE);
    void SetRadioItem(int index, BOOL radio = TRUE);
    int GetCheckCount();
    void SetCheckForSelection(int check);

protected:
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg LRESULT OnGetTraits(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    BOOL IsAutomatic() const { return m_nCheckStyle == BS_AUTOCHECKBOX || m_nCheckStyle == BS_AUTO3STATE; }
    int GetNextCheck(int index, BOOL radioRule = TRUE);

    int m_nCheckStyle = BS_AUTOCHECKBOX;
    BOOL m_bUpdatingRadioGroup = FALSE;
};
