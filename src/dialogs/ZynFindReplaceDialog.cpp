#include "dialogs/ZynFindReplaceDialog.h"

#include "core/ZynMessages.h"
#include "resources/dialogs/Ids.h"

IMPLEMENT_DYNAMIC(CZynFindReplaceDialog, CZynDialog)

BEGIN_MESSAGE_MAP(CZynFindReplaceDialog, CZynDialog)
ON_CONTROL(BN_CLICKED, IDC_FIND_REPLACE, &CZynFindReplaceDialog::OnReplace)
ON_CONTROL(BN_CLICKED, IDC_FIND_REPLACE_ALL, &CZynFindReplaceDialog::OnReplaceAll)
ON_CONTROL(EN_CHANGE, IDC_FIND_TEXT, &CZynFindReplaceDialog::OnTextChanged)
ON_WM_DESTROY()
END_MESSAGE_MAP()

BOOL CZynFindReplaceDialog::Create(BOOL bFindOnly, LPCTSTR lpszFind, LPCTSTR lpszReplace, DWORD dwFlags, CWnd* pOwner)
{
    m_bFindOnly = bFindOnly;
    m_strFind = lpszFind;
    m_strReplace = lpszReplace;
    m_dwFlags = dwFlags & Lasting;
    m_pFindOwner = pOwner;
    SetThemedLook(TRUE, TRUE);
    return Create(bFindOnly ? IDD_FIND : IDD_REPLACE, pOwner);
}

BOOL CZynFindReplaceDialog::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    SetDlgItemText(IDC_FIND_TEXT, m_strFind);
    CheckDlgButton(IDC_FIND_WHOLE_WORD, (m_dwFlags & WholeWord) != 0);
    CheckDlgButton(IDC_FIND_MATCH_CASE, (m_dwFlags & MatchCase) != 0);
    if (m_bFindOnly)
        CheckRadioButton(IDC_FIND_UP, IDC_FIND_DOWN, m_dwFlags & Down ? IDC_FIND_DOWN : IDC_FIND_UP);
    else
        SetDlgItemText(IDC_FIND_REPLACE_TEXT, m_strReplace);
    OnTextChanged();
    CenterWindow();
    ShowWindow(SW_SHOW);
    CWnd* pText = GetDlgItem(IDC_FIND_TEXT);
    pText->SetFocus();
    pText->SendMessage(EM_SETSEL, 0, -1);
    return FALSE;
}

void CZynFindReplaceDialog::Activate()
{
    ShowWindow(SW_SHOW);
    SetActiveWindow();
}

void CZynFindReplaceDialog::OnTextChanged()
{
    const BOOL bText = GetDlgItem(IDC_FIND_TEXT)->GetWindowTextLength() > 0;
    for (int nId : {int(IDOK), IDC_FIND_REPLACE, IDC_FIND_REPLACE_ALL})
        if (CWnd* pButton = GetDlgItem(nId))
            pButton->EnableWindow(bText);
}

void CZynFindReplaceDialog::Tell(DWORD dwAction)
{
    static const UINT findMessage = ::RegisterWindowMessageW(u"commdlg_FindReplace");
    GetDlgItemText(IDC_FIND_TEXT, m_strFind);
    if (!m_bFindOnly)
        GetDlgItemText(IDC_FIND_REPLACE_TEXT, m_strReplace);
    m_dwFlags = dwAction;
    if (IsDlgButtonChecked(IDC_FIND_WHOLE_WORD))
        m_dwFlags |= WholeWord;
    if (IsDlgButtonChecked(IDC_FIND_MATCH_CASE))
        m_dwFlags |= MatchCase;
    if (!m_bFindOnly || IsDlgButtonChecked(IDC_FIND_DOWN))
        m_dwFlags |= Down;
    if (m_pFindOwner && ::IsWindow(m_pFindOwner->GetSafeHwnd()))
        m_pFindOwner->SendMessage(findMessage, 0, reinterpret_cast<LPARAM>(this));
}

void CZynFindReplaceDialog::OnOK()
{
    if (GetDlgItem(IDOK)->IsWindowEnabled())
        Tell(FindNext);
}

void CZynFindReplaceDialog::OnReplace()
{
    Tell(Replace);
}

void CZynFindReplaceDialog::OnReplaceAll()
{
    Tell(ReplaceAll);
}

void CZynFindReplaceDialog::OnCancel()
{
    // The owner's window must be able to take the focus when this one goes.
    if (m_pFindOwner && ::IsWindow(m_pFindOwner->GetSafeHwnd()))
        m_pFindOwner->SendMessage(ZYLM_PRECLOSEFINDREPLACEDLG);
    DestroyWindow();
}

void CZynFindReplaceDialog::OnDestroy()
{
    m_dwFlags |= Terminating;
    CZynDialog::OnDestroy();
}

void CZynFindReplaceDialog::PostNcDestroy()
{
    if (m_pFindOwner && ::IsWindow(m_pFindOwner->GetSafeHwnd()))
        m_pFindOwner->SendMessage(ZYLM_CLOSEFINDREPLACEDLG, 0, reinterpret_cast<LPARAM>(this));
    CZynDialog::PostNcDestroy();
    delete this;
}
