#pragma once
// The keys of commands. Every change counts at once.

#include "controls/ZynComboBox.h"
#include "controls/ZynListBox.h"
#include "dialogs/customize/CustomizePageBase.h"
#include "dialogs/customize/KeyTable.h"
#include "dialogs/customize/ZynKeyAssignEdit.h"

class CZynToolbarButton;

class CZynKeyboardPage : public CCustomizePageBase
{
    DECLARE_DYNAMIC(CZynKeyboardPage)

public:
    CZynKeyboardPage(CFrameWnd* frame, BOOL autoSetFromMenus);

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
    CFrameWnd* m_pFrame;
    BOOL m_bAutoSetFromMenus;
    CKeyTable m_keys;
    CZynComboBox m_wndCategories;
    CZynListBox m_wndCommands;
    CZynComboBox m_wndTables;
    CZynListBox m_wndCurrentKeys; // item data are indexes into the table
    CZynKeyAssignEdit m_wndNewKey;
    CString m_strDescription;
    CString m_strAssignedTo;
    const CZynToolbarButton* m_pSelected = nullptr;
};
