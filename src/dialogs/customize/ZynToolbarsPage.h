/*
 * A page of the customize dialog whose list points to bars that it doesn't own and that may go at
 * any time.
 */
#pragma once
// The frame's toolbars: which are shown, and those that the user makes.

#include "controls/ZynCheckListBox.h"
#include "dialogs/customize/CustomizePageBase.h"

class CZynToolBar;

class CZynToolbarsPage : public CCustomizePageBase
{
    DECLARE_DYNAMIC(CZynToolbarsPage)

public:
    explicit CZynToolbarsPage(CFrameWnd* frame);

    void EnableUserDefinedToolbars(BOOL enable);
    void OnShowToolBar(CZynToolBar* bar, BOOL show);

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

    afx_msg void OnSelectToolbar();
    afx_msg void OnToggleToolbar();
    afx_msg void OnTextLabels();
    afx_msg void OnReset();
    afx_msg void OnResetAll();
    afx_msg void OnDeleteToolbar();
    afx_msg void OnNewToolbar();
    afx_msg void OnRenameToolbar();
    DECLARE_MESSAGE_MAP()

private:
    CString GetToolbarName(CZynToolBar& bar) const;
    int AddToolbar(CZynToolBar& bar);
    CZynToolBar* GetToolbar(int item);
    void SelectItem(int item);

    CFrameWnd* m_pFrame;
    CZynCheckListBox m_wndToolbars;
    // Not owned. OnSelectToolbar sets it from the list; null if no existing bar is selected.
    CZynToolBar* m_pSelected = nullptr;
    BOOL m_bTextLabels = FALSE;
    // Whether toolbars can be made, renamed and deleted here.
    BOOL m_bUserDefined = FALSE;
    // TRUE while OnCommand shows and hides bars, so that OnShowToolBar doesn't change the marks
    // meanwhile.
    BOOL m_bShowing = FALSE;
};
