/*
 * Declares a property page that pairs a box of categories with a list of commands, and builds on
 * CKeyAssignment by private inheritance, so code outside the page can't use it as a key
 * assignment.
 */
#pragma once
// The keys of commands.

#include "dialogs/customize/CustomizePageBase.h"
#include "dialogs/customize/KeyAssignment.h"

class CZynKeyboardPage : public CCustomizePageBase, private CKeyAssignment
{
    DECLARE_DYNAMIC(CZynKeyboardPage)

public:
    CZynKeyboardPage(CFrameWnd* frame, BOOL autoSetFromMenus);

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

    afx_msg void OnSelectCategory();
    afx_msg void OnSelectCommand();
    DECLARE_MESSAGE_MAP()

private:
    CString GetCommandName(UINT id) const override;
    // The key comes by reference, so an implementation can change it as well as refuse it.
    BOOL MayAssign(ACCEL& key) override;
    int AskAboutKeys(const CString& question, UINT style) override { return ShowMessage(question, style); }

    BOOL m_bAutoSetFromMenus;
    CZynComboBox m_wndCategories;
    CZynListBox m_wndCommands; // item data are the buttons of the catalogue
};
