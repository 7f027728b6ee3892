#pragma once
// The application's context menus with the ribbon's commands. No dialog of the library holds the page; programs add it
// to theirs. A menu counts as soon as another one is chosen, or the page is confirmed.

#include <memory>

#include "controls/ZynComboBox.h"
#include "ribbon/ZynRibbonCommandsListBox.h"
#include "ribbon/customize/RibbonPageBase.h"
#include "ribbon/customize/ZynRibbonCustomizeTree.h"

class CZynRibbonCustomizeContextMenuPage : public CRibbonPageBase
{
    DECLARE_DYNAMIC(CZynRibbonCustomizeContextMenuPage)

public:
    explicit CZynRibbonCustomizeContextMenuPage(CZynRibbonBar* bar);
    ~CZynRibbonCustomizeContextMenuPage() override;

    void OnOK() override;

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;

    afx_msg void OnSelectCommandsSource();
    afx_msg void OnSelectContextMenu();
    afx_msg void OnAdd();
    afx_msg void OnRemove();
    afx_msg void OnMoveUp() { MoveSelected(-1); }
    afx_msg void OnMoveDown() { MoveSelected(1); }
    afx_msg void OnNewPopupMenu();
    afx_msg void OnRename();
    afx_msg void OnResetClicked();
    afx_msg void OnSelectCommand() { UpdateControls(); }
    afx_msg LRESULT OnTreeSelChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    struct Place { // of an item
        HMENU menu;
        int index;
        bool operator==(const Place&) const = default;
    };
    int GetSelected();         // row; -1: none
    HMENU GetRegisteredMenu(); // null: it is gone
    Place GetPlaceBehindSelected();
    void ShowMenu(HMENU menu, CZynGridRow* parent);
    void Refill(Place selected);
    void Insert(Place place, UINT flags, UINT_PTR id, const CString& text);
    void MoveSelected(int step);
    BOOL SaveMenu(HMENU items); // FALSE: it was refused
    BOOL SaveCurrentMenu();
    CString GetItemText(Place place) const;
    BOOL AskName(CString& name);
    void UpdateControls();

    CZynComboBox m_wndSources;
    CZynComboBox m_wndMenus;
    CZynRibbonCommandsListBox m_wndCommands;
    CZynRibbonCustomizeTree m_wndTree;
    std::vector<Source> m_sources;
    std::vector<CString> m_names;                                   // of the menus, by item data
    HMENU m_hCurrent = nullptr;                                     // as it is registered
    CMenu m_menu;                                                   // as it is edited
    std::vector<Place> m_places;                                    // a row each
    std::vector<std::unique_ptr<CZynBaseRibbonElement>> m_elements; // of items that the ribbon doesn't have
    BOOL m_bSaved = TRUE;
};
