#pragma once
#include <utility>
#include <vector>

#include "controls/ZynCheckListBox.h"
#include "dialogs/ZynDialog.h"

class CZynOutlookWnd;

// Lets the user order the pages of a navigation pane and hide some of them.
class CZynOutlookOptionsDlg : public CZynDialog
{
public:
    // The order to which Reset goes back, by ids of tabs; empty: there is no such button.
    CZynOutlookOptionsDlg(CZynOutlookWnd& owner, std::vector<int> defaultOrder);

    using Page = std::pair<int, BOOL>; // the id of its tab, and whether it is shown
    const std::vector<Page>& GetPages() const { return m_pages; }

protected:
    void DoDataExchange(CDataExchange* dx) override;
    BOOL OnInitDialog() override;
    void OnOK() override;

    afx_msg void OnMoveUp() { Move(-1); }
    afx_msg void OnMoveDown() { Move(1); }
    afx_msg void OnReset();
    afx_msg void OnSelChange() { UpdateButtons(); }
    afx_msg void OnDblClk();
    afx_msg void OnCheckChange() { UpdateButtons(); }
    DECLARE_MESSAGE_MAP()

private:
    void AddPage(int tab, BOOL checked);
    void Move(int step);
    void UpdateButtons();
    void Enable(int id, BOOL enable);

    CZynOutlookWnd& m_owner;
    std::vector<int> m_defaultOrder;
    std::vector<Page> m_pages;
    CZynCheckListBox m_wndList;
};
