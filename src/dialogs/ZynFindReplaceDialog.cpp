#include "dialogs/ZynFindReplaceDialog.h"

#include <initializer_list>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "platform/mfc/DialogItem.h"
#include "resources/dialogs/Ids.h"

IMPLEMENT_DYNAMIC(CZynFindReplaceDialog, CZynDialog)

BEGIN_MESSAGE_MAP(CZynFindReplaceDialog, CZynDialog)
ON_BN_CLICKED(IDC_FIND_REPLACE, &CZynFindReplaceDialog::OnReplace)
ON_BN_CLICKED(IDC_FIND_REPLACE_ALL, &CZynFindReplaceDialog::OnReplaceAll)
ON_EN_CHANGE(IDC_FIND_TEXT, &CZynFindReplaceDialog::OnTextChanged)
ON_WM_DESTROY()
END_MESSAGE_MAP()

BOOL CZynFindReplaceDialog::Create(BOOL findOnly, LPCTSTR find, LPCTSTR replace, DWORD flags, CWnd* owner)
{
    m_bFindOnly = findOnly;
    m_strFind = find;
    m_strReplace = replace;
    m_dwFlags = flags & Lasting;
    m_dwOffered = flags;
    m_pFindOwner = owner;
    SetThemedLook(m_bThemed, m_bThemed);
    return Create(findOnly ? IDD_FIND : IDD_REPLACE, owner);
}

BOOL CZynFindReplaceDialog::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    SetDlgItemText(IDC_FIND_TEXT, m_strFind);
    CheckDlgButton(IDC_FIND_WHOLE_WORD, (m_dwFlags & WholeWord) != 0);
    CheckDlgButton(IDC_FIND_MATCH_CASE, (m_dwFlags & MatchCase) != 0);
    CheckDlgButton(IDC_FIND_WRAP, (m_dwFlags & WrapAround) != 0);
    CheckRadioButton(IDC_FIND_UP, IDC_FIND_DOWN, m_dwFlags & Down ? IDC_FIND_DOWN : IDC_FIND_UP);
    if (!m_bFindOnly)
        SetDlgItemText(IDC_FIND_REPLACE_TEXT, m_strReplace);
    Restrict(m_dwOffered);
    OnTextChanged();
    CenterWindow();
    ShowWindow(SW_SHOW);
    FocusText();
    return FALSE;
}

void CZynFindReplaceDialog::FocusText()
{
    CWnd* text = GetDlgItem(IDC_FIND_TEXT);
    text->SetFocus();
    text->SendMessage(EM_SETSEL, 0, -1);
}

void CZynFindReplaceDialog::Restrict(DWORD flags)
{
    const auto restrict = [this](std::initializer_list<int> ids, BOOL off, BOOL hidden) {
        for (int id : ids) {
            DialogItem(*this, id).EnableWindow(!off && !hidden);
            DialogItem(*this, id).ShowWindow(hidden ? SW_HIDE : SW_SHOWNOACTIVATE);
        }
    };
    restrict({IDC_FIND_DIRECTION, IDC_FIND_UP, IDC_FIND_DOWN}, (flags & NoUpDown) != 0, (flags & HideUpDown) != 0);
    restrict({IDC_FIND_MATCH_CASE}, (flags & NoMatchCase) != 0, (flags & HideMatchCase) != 0);
    restrict({IDC_FIND_WHOLE_WORD}, (flags & NoWholeWord) != 0, (flags & HideWholeWord) != 0);
    restrict({IDC_FIND_WRAP}, FALSE, !(flags & OfferWrap));
    if (flags & OfferWrap)
        return;
    // The box stands alone at the lower end.
    CRect wrap, above, window;
    DialogItem(*this, IDC_FIND_WRAP).GetWindowRect(wrap);
    DialogItem(*this, IDC_FIND_MATCH_CASE).GetWindowRect(above);
    GetWindowRect(window);
    SetWindowPos(nullptr, 0, 0, window.Width(), window.Height() - (wrap.bottom - above.bottom),
                 SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynFindReplaceDialog::Activate()
{
    ShowWindow(SW_SHOW);
    SetActiveWindow();
    // Who asks for the dialog again types what to find. On a button the letters would be mnemonics, also that of
    // replacing everything.
    if (!m_bTelling)
        FocusText();
}

void CZynFindReplaceDialog::KeepClear(const CRect& found)
{
    CRect rect, covered;
    GetWindowRect(&rect);
    if (!covered.IntersectRect(rect, found))
        return;
    const CRect work = CZynCommonTools::GetMonitorRectFromPoint(found.TopLeft());
    const int gap = CZynCommonTools::ScaleByDpi(8, this);
    int top = found.bottom + gap;
    if (top + rect.Height() > work.bottom)
        top = found.top - gap - rect.Height();
    if (top >= work.top)
        SetWindowPos(nullptr, rect.left, top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynFindReplaceDialog::OnTextChanged()
{
    const BOOL text = DialogItem(*this, IDC_FIND_TEXT).GetWindowTextLength() > 0;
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
    if (IsDlgButtonChecked(IDC_FIND_WRAP))
        m_dwFlags |= WrapAround;
    if (IsDlgButtonChecked(IDC_FIND_DOWN))
        m_dwFlags |= Down;
    if (!m_pFindOwner || !::IsWindow(m_pFindOwner->GetSafeHwnd()))
        return;
    const HWND window = m_hWnd;
    m_bTelling = TRUE;
    m_pFindOwner->SendMessage(findMessage, 0, reinterpret_cast<LPARAM>(this));
    if (::IsWindow(window)) // the owner may have closed it
        m_bTelling = FALSE;
}

void CZynFindReplaceDialog::OnOK()
{
    if (DialogItem(*this, IDOK).IsWindowEnabled())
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
