/*
 * Declares a property page with a list of views beside a list of commands, where the selected view
 * decides what the command list shows.
 */
#pragma once
// Which command a double click runs in each of the program's views.

#include "controls/ZynListBox.h"
#include "controls/ZynListCtrl.h"
#include "dialogs/customize/CustomizePageBase.h"

class CZynMousePage : public CCustomizePageBase
{
    DECLARE_DYNAMIC(CZynMousePage)

public:
    CZynMousePage();

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;

    afx_msg void OnChangeView(NMHDR* nmhdr, LRESULT* result);
    afx_msg void OnNoDoubleClick();
    afx_msg void OnDoubleClick();
    afx_msg void OnSelectCommand();
    DECLARE_MESSAGE_MAP()

private:
    void AddViews();
    void EnableCommands(BOOL enable);
    int GetSelectedView(); // -1: none

    CZynListCtrl m_wndViews;
    CImageList m_Images;
    CZynListBox m_wndCommands;
    // Reaches the control through DDX_Text, so a new text shows only after UpdateData(FALSE).
    CString m_strDescription;
};
