/*
 * A modal prompt for one string, which m_strName carries in before DoModal and out again after
 * IDOK.
 */
#pragma once
#include "dialogs/ZynDialog.h"

// Asks for the name of a toolbar.
class CZynToolbarNameDlg : public CZynDialog
{
    DECLARE_DYNAMIC(CZynToolbarNameDlg)

public:
    explicit CZynToolbarNameDlg(CWnd* parent = nullptr);

    CString m_strName;

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;
    afx_msg void OnUpdateName();
    DECLARE_MESSAGE_MAP()
};
