#pragma once
// The calculator that drops from an edit.

#include "controls/ZynCalculator.h"
#include "menus/ZynPopupMenu.h"

class CZynCalculatorPopup : public CZynPopupMenu
{
    DECLARE_DYNAMIC(CZynCalculatorPopup)

public:
    CZynCalculatorPopup(CZynEdit* pEdit, double dValue);
    CZynCalculatorPopup(std::unique_ptr<CZynCalculatorOwner> pOwner, double dValue);

    CZynPopupMenuBar* GetMenuBar() override { return &m_Calculator; }
    CZynCalculator& GetCalculator() { return m_Calculator; }
    CZynToolBar* CreateTearOffBar(CFrameWnd* pFrame, UINT nID, LPCTSTR lpszTitle) override;

protected:
    afx_msg void OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags);
    DECLARE_MESSAGE_MAP()

private:
    CZynCalculator m_Calculator;
};
