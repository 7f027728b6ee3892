#pragma once
// The shortcut keys of a ribbon's commands.

#include "dialogs/ZynDialog.h"
#include "dialogs/customize/KeyAssignment.h"
#include "ribbon/ZynRibbonCommandsListBox.h"

class CZynRibbonKeyboardDlg : public CZynDialog, private CKeyAssignment
{
public:
    CZynRibbonKeyboardDlg(CZynRibbonBar* bar, CWnd* parent);

    static inline BOOL m_bDocuments = FALSE; // the keys of documents can be changed, too

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

    afx_msg void OnSelectCategory();
    afx_msg void OnSelectCommand();
    DECLARE_MESSAGE_MAP()

private:
    CString GetCommandName(UINT id) const override;
    BOOL MayAssign(ACCEL& key) override;
    int AskAboutKeys(const CString& question, UINT style) override;

    CZynRibbonBar* m_pRibbonBar;
    CZynListBox m_wndCategories; // item data: the category, 0 for all commands
    CZynRibbonCommandsListBox m_wndCommands;
};
