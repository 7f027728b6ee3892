#pragma once
// The shortcut keys of a ribbon's commands. Every change counts at once.

#include "controls/ZynComboBox.h"
#include "dialogs/ZynDialog.h"
#include "dialogs/customize/KeyTable.h"
#include "dialogs/customize/ZynKeyAssignEdit.h"
#include "ribbon/ZynRibbonCommandsListBox.h"

class CZynRibbonKeyboardDlg : public CZynDialog
{
public:
    CZynRibbonKeyboardDlg(CZynRibbonBar* bar, CWnd* parent);

    static inline BOOL m_bDocuments = FALSE; // the keys of documents can be changed, too

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;

    afx_msg void OnSelectCategory();
    afx_msg void OnSelectCommand();
    afx_msg void OnSelectTable();
    afx_msg void OnSelectKey();
    afx_msg void OnChangeNewKey();
    afx_msg void OnAssign();
    afx_msg void OnRemove();
    afx_msg void OnResetAll();
    DECLARE_MESSAGE_MAP()

private:
    CString GetCommandName(UINT id) const;
    void AfterChange(BOOL done);
    int Ask(UINT text, UINT style);

    CZynRibbonBar* m_pRibbonBar;
    CFrameWnd* m_pFrame;
    CKeyTable m_keys;
    CZynListBox m_wndCategories; // item data: the category, 0 for all commands
    CZynRibbonCommandsListBox m_wndCommands;
    CZynListBox m_wndCurrentKeys;
    CZynComboBox m_wndTables;
    CZynKeyAssignEdit m_wndNewKey;
};
