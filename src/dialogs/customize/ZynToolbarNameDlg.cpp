/*
 * Runs a small modal prompt that hands the typed name back in m_strName; every edit of the field
 * is read at once and decides whether OK can be pressed.
 */
#include "dialogs/customize/ZynToolbarNameDlg.h"

#include "core/ZynCommonTools.h"
#include "platform/mfc/DialogItem.h"
#include "resources/customize/Ids.h"

IMPLEMENT_DYNAMIC(CZynToolbarNameDlg, CZynDialog)

BEGIN_MESSAGE_MAP(CZynToolbarNameDlg, CZynDialog)
ON_CONTROL(EN_UPDATE, IDC_TOOLBAR_NAME, &CZynToolbarNameDlg::OnUpdateName)
END_MESSAGE_MAP()

CZynToolbarNameDlg::CZynToolbarNameDlg(CWnd* parent) : CZynDialog(IDD_TOOLBAR_NAME, parent)
{
    m_bPreferLibraryResources = TRUE;
    m_Support.FollowTheme();
}

void CZynToolbarNameDlg::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    DDX_Text(dx, IDC_TOOLBAR_NAME, m_strName);
}

BOOL CZynToolbarNameDlg::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    if (CZynCommonTools::IsWindowRTL(AfxGetMainWnd()))
        ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    DialogItem(*this, IDOK).EnableWindow(!m_strName.IsEmpty());
    return TRUE;
}

void CZynToolbarNameDlg::OnUpdateName()
{
    UpdateData(TRUE);
    // Trims a copy, as Trim changes the string it is called on: three spaces leave OK disabled,
    // while " A " enables it and m_strName keeps its spaces.
    DialogItem(*this, IDOK).EnableWindow(!CString(m_strName).Trim().IsEmpty());
}
