#include "dialogs/customize/ZynToolbarNameDlg.h"

#include "core/ZynCommonTools.h"
#include "resources/customize/Ids.h"

IMPLEMENT_DYNAMIC(CZynToolbarNameDlg, CZynDialog)

BEGIN_MESSAGE_MAP(CZynToolbarNameDlg, CZynDialog)
ON_CONTROL(EN_UPDATE, IDC_TOOLBAR_NAME, &CZynToolbarNameDlg::OnUpdateName)
END_MESSAGE_MAP()

CZynToolbarNameDlg::CZynToolbarNameDlg(CWnd* pParent) : CZynDialog(IDD_TOOLBAR_NAME, pParent)
{
    m_bPreferLibraryResources = TRUE;
}

void CZynToolbarNameDlg::DoDataExchange(CDataExchange* pDX)
{
    CZynDialog::DoDataExchange(pDX);
    DDX_Text(pDX, IDC_TOOLBAR_NAME, m_strName);
}

BOOL CZynToolbarNameDlg::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    if (CZynCommonTools::IsWindowRTL(AfxGetMainWnd()))
        ModifyStyleEx(0, WS_EX_LAYOUTRTL);
    GetDlgItem(IDOK)->EnableWindow(!m_strName.IsEmpty());
    return TRUE;
}

void CZynToolbarNameDlg::OnUpdateName()
{
    UpdateData(TRUE);
    GetDlgItem(IDOK)->EnableWindow(!CString(m_strName).Trim().IsEmpty());
}
