#pragma once
// The tabs and groups of the ribbon: on the left what the program has, on the right what the user makes of it. New tabs
// and groups are live at once, though not seen on the ribbon; all else stands in a copy of the user's changes, which
// the ribbon gets when the page is confirmed.

#include "controls/ZynComboBox.h"
#include "controls/ZynMenuButton.h"
#include "ribbon/customize/RibbonPageBase.h"
#include "ribbon/customize/ZynRibbonCustomizeTree.h"

class CZynRibbonCustomizeQATPage;

class CZynRibbonCustomizeRibbonPage : public CRibbonPageBase
{
    DECLARE_DYNAMIC(CZynRibbonCustomizeRibbonPage)

public:
    explicit CZynRibbonCustomizeRibbonPage(CZynRibbonBar* bar, BOOL allCategories = FALSE);

    void OnOK() override;
    void OnCancel() override;
    void OnTreeContextMenu(CZynRibbonCustomizeTree& tree, int x, int y) override;

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;

    afx_msg void OnSelectCommandsSource();
    afx_msg void OnSelectRibbonTabs();
    afx_msg void OnAdd();
    afx_msg void OnRemove();
    afx_msg void OnMoveUp() { MoveSelected(TRUE); }
    afx_msg void OnMoveDown() { MoveSelected(FALSE); }
    afx_msg void OnNewTab();
    afx_msg void OnNewGroup();
    afx_msg void OnRename();
    afx_msg void OnResetClicked();
    afx_msg void OnImportExport();
    afx_msg LRESULT OnTreeSelChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnTreeItemChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    // What a tree has selected; one of them at most
    struct Selection {
        explicit Selection(CZynRibbonCustomizeTree& tree);
        CZynRibbonPanel* GetPanel() const;       // or the one that the element stands on
        CZynRibbonCategory* GetCategory() const; // or the one that it belongs to

        CZynRibbonCategory* category;
        CZynRibbonPanel* panel;
        CZynBaseRibbonElement* element;
    };
    enum AddState { CannotAdd, NeedsGroup, CanAdd };

    AddState GetAddState();
    void UpdateControls();
    void RebuildRibbonTree(const CObject* selected = nullptr, BOOL expand = FALSE); // null: as it was
    void AddTab(CZynRibbonCategory* category);
    void AddGroup(CZynRibbonPanel* panel, CZynRibbonCategory* category, int place);
    int GetNewPanelPlace(const Selection& target) const;
    void MoveSelected(BOOL up);
    BOOL AskName(CString& name);
    template <class Change>
    void ChangeAtOnce(Change change);         // what isn't undone when the dialog is cancelled
    const CZynCommandIdList& ForgetObjects(); // gives the toolbar's commands
    CString AskPath(BOOL open);
    CZynRibbonCustomizeQATPage* GetQATPage() const;

    CZynComboBox m_wndSources;
    CZynComboBox m_wndTabs;
    CZynMenuButton m_btnImportExport;
    CZynRibbonUserChanges m_changes; // before the tree that shows them
    CZynRibbonCustomizeTree m_wndCommands;
    CZynRibbonCustomizeTree m_wndRibbon;
    std::vector<Source> m_sources; // before the kinds of tabs
    BOOL m_bMainTabsOnly = FALSE;  // there are no others
    CString m_strMainTabs;
    BOOL m_bApplied = FALSE;
    CZynCommandIdList m_toolbarCommands; // while its list is empty
};
