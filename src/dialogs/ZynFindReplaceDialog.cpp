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

BOOL CZynFindReplaceDialog::Create(BOOL findOnly, LPCTSTR find, LPCTSTR replace, DWORD flags, CWnd* owner)
{
    m_bFindOnly = findOnly;
    m_strFind = find;
    m_strReplace = replace;
    m_dwFlags = flags & Lasting;
    m_pFindOwner = owner;
    SetThemedLook(TRUE, TRUE);
    return Create(findOnly ? IDD_FIND : IDD_REPLACE, owner);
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
    CWnd* text = GetDlgItem(IDC_FIND_TEXT);
    text->SetFocus();
    text->SendMessage(EM_SETSEL, 0, -1);
    return FALSE;
}

void CZynFindReplaceDialog::Activate()
{
    ShowWindow(SW_SHOW);
    SetActiveWindow();
}

void CZynFindReplaceDialog::OnTextChanged()
{
    const BOOL text = GetDlgItem(IDC_FIND_TEXT)->GetWindowTextLength() > 0;
    for (int id : {int(IDOK), IDC_FIND_REPLACE, IDC_FIND_REPLACE_ALL})
        if (CWnd* button = GetDlgItem(id))
            button->EnableWindow(text);
}

void CZynFindReplaceDialog::Tell(DWORD action)
{
    static const UINT findMessage = ::RegisterWindowMessageW(u"commdlg_FindReplace");
    GetDlgItemText(IDC_FIND_TEXT, m_strFind);
    if (!m_bFindOnly)
        GetDlgItemText(IDC_FIND_REPLACE_TEXT, m_strReplace);
    m_dwFlags = action;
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
