#pragma once
// The commands of the quick access toolbar. The ribbon gets them when the page is confirmed.

#include "controls/ZynComboBox.h"
#include "ribbon/ZynRibbonCommandsListBox.h"
#include "ribbon/customize/RibbonPageBase.h"

class CZynRibbonCustomizeQATPage : public CRibbonPageBase
{
    DECLARE_DYNAMIC(CZynRibbonCustomizeQATPage)

public:
    explicit CZynRibbonCustomizeQATPage(CZynRibbonBar* bar);

    void OnOK() override;

    // For the page on which tabs and groups come and go
    void ApplyChanges();
    void DropRemovedCommands();                              // of tabs and groups that are marked as removed
    void TakeCommands(CZynCommandIdList& commands);          // before live objects go: the lists are empty
    void RestoreCommands(const CZynCommandIdList& commands); // as far as they still exist

    BOOL m_bCustomTabs = FALSE; // those that the user made are sources, too

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;

    afx_msg void OnSelectCommandsSource();
    afx_msg void OnAdd();
    afx_msg void OnRemove();
    afx_msg void OnMoveUp() { MoveSelected(-1); }
    afx_msg void OnMoveDown() { MoveSelected(1); }
    afx_msg void OnResetClicked();
    afx_msg void OnSelectCommand();
    DECLARE_MESSAGE_MAP()

private:
    void RefillSources();
    void GetCommands(CZynCommandIdList& commands);
    void MoveSelected(int step);

    CZynComboBox m_wndSources;
    CZynRibbonCommandsListBox m_wndCommands;
    CZynRibbonCommandsListBox m_wndToolbar;
    std::vector<Source> m_sources;
    BOOL m_bBelowRibbon;
    BOOL m_bApplied = FALSE;
    BOOL m_bReset = FALSE;
};
