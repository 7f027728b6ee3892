/*
 * Declares the page on which user tools are edited: a list of them, and three fields for command,
 * arguments and folder. List and page work on shared state: the list keeps a reference to the page
 * and, as its friend, may reach the private selection and fields from its own event overrides.
 */
#pragma once
// The programs that the user added to the menus.

#include "controls/ZynEditListBox.h"
#include "dialogs/customize/CustomizePageBase.h"

class CZynToolsPage;
class CZynUserTool;
class CZynUserToolsManager;

// Item data are the tools.
class CZynToolsListBox : public CZynEditListBox
{
public:
    explicit CZynToolsListBox(CZynToolsPage& page) : m_page(page) {}

    void OnSelectionChanged() override;
    void OnAfterAddItem(int index) override;
    void OnAfterRenameItem(int index) override;
    BOOL OnBeforeRemoveItem(int index) override;
    void OnAfterMoveItemUp(int index) override;
    void OnAfterMoveItemDown(int index) override;

private:
    CZynUserTool* GetTool(int index);

    // A reference is enough because the list is itself a member of the page and so never outlives
    // it.
    CZynToolsPage& m_page;
};

class CZynToolsPage : public CCustomizePageBase
{
    DECLARE_DYNAMIC(CZynToolsPage)

public:
    CZynToolsPage();

    BOOL OnKillActive() override;
    void OnOK() override;

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;
    virtual CZynUserToolsManager* GetTools(); // that the page changes; null: there is none

    afx_msg void OnChangeField();
    afx_msg void OnBrowseCommand();
    afx_msg void OnArgumentsMenu();
    afx_msg void OnFolderMenu();
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    DECLARE_MESSAGE_MAP()

private:
    void SelectTool(CZynUserTool* tool);
    CZynUserTool* FindTool(CZynUserTool* tool); // null: it isn't there any more
    CZynUserTool* CreateNewTool();              // null: there are too many
    void EnableControls();
    void InsertMacro(UINT buttonIndex, UINT menuId, CWnd& edit);

    // The page is still under construction when it is passed here, so the list's constructor may
    // store the reference but must not use the page yet.
    CZynToolsListBox m_wndTools{*this};
    CZynEdit m_wndCommand;
    CZynEdit m_wndArguments;
    CZynEdit m_wndFolder;
    CString m_strCommand;
    CString m_strArguments;
    CString m_strFolder;
    CZynUserTool* m_pSelected = nullptr;
    BOOL m_bFilling = FALSE;

    friend class CZynToolsListBox;
};
