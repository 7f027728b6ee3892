#pragma once
// A view that shows a folder. Whether it has hidden files and small pictures follows the user's settings, if nothing
// else is set before the view is made.

#include "controls/ZynListCtrl.h"

class CZynShellList;

class CZynShellView : public CZynListView
{
    DECLARE_DYNCREATE(CZynShellView)

public:
    enum Choice { No, Yes, AsTheUserLikes };

    CZynShellView();

    CWnd* CreateControl(UINT id) override;
    CWnd* CreateTopControl(UINT id, int& height) override;
    CZynListCtrl* CreateListCtrl() override;
    DWORD GetListCtrlStyle() override;
    virtual void OnSelectionChanged() {}
    virtual void OnCurrentFolderChanged(const CString& folder) {}
    CZynShellList* GetShellList() const;

    CString m_strFolder; // its path, or its name where it has none

    BOOL m_bBreadcrumb = FALSE; // a bar with the way to the folder
    int m_nThumbnails = AsTheUserLikes;
    int m_nHiddenItems = AsTheUserLikes;
    BOOL m_bOwnerForEnum = FALSE;
    BOOL m_bChangeNotifications = FALSE;
    BOOL m_bMultipleSelection = FALSE;

protected:
    void OnInitialUpdate() override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    afx_msg void OnEditCommand(UINT command); // copies, cuts, pastes into the folder
    DECLARE_MESSAGE_MAP()
};
