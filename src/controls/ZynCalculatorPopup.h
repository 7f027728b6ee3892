/*
 * A menu that hands its own calculator member to the menu code as the bar to show, so popup and
 * calculator live and die together.
 */
#pragma once
// The calculator that drops from an edit.

#include "controls/ZynCalculator.h"
#include "menus/ZynPopupMenu.h"

class CZynCalculatorPopup : public CZynPopupMenu
{
    DECLARE_DYNAMIC(CZynCalculatorPopup)

public:
    CZynCalculatorPopup(CZynEdit* edit, double value);
    CZynCalculatorPopup(std::unique_ptr<CZynCalculatorOwner> owner, double value);

    // Points into this object, so it must not be deleted or used once the popup is gone.
    CZynPopupMenuBar* GetMenuBar() override { return &m_Calculator; }
    CZynCalculator& GetCalculator() { return m_Calculator; }
    CZynToolBar* CreateTearOffBar(CFrameWnd* frame, UINT id, LPCTSTR title) override;

protected:
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    DECLARE_MESSAGE_MAP()

private:
    CZynCalculator m_Calculator;
};
