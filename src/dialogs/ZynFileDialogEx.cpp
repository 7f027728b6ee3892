#include "dialogs/ZynFileDialogEx.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "dialogs/ZynControlsLayout.h"

IMPLEMENT_DYNAMIC(CZynFileDialogEx, CZynDialog)
IMPLEMENT_DYNAMIC(CZynFolderPickerDialog, CZynFileDialogEx)

BEGIN_MESSAGE_MAP(CZynFileDialogEx, CZynDialog)
ON_MESSAGE(WM_KICKIDLE, &CZynFileDialogEx::OnKickIdle)
END_MESSAGE_MAP()

CZynFileDialogEx::CZynFileDialogEx(BOOL bOpenFileDialog, LPCTSTR lpszDefExt, LPCTSTR lpszFileName, DWORD dwFlags,
                                   LPCTSTR lpszFilter, CWnd* pParentWnd, const CZynFileDialogOptions& options,
                                   UINT nIDTemplate)
    : CZynDialog(nIDTemplate, pParentWnd), m_bOpenFileDialog(bOpenFileDialog), m_options(options),
      m_filter(lpszFilter ? lpszFilter : u""), m_file(lpszFileName ? lpszFileName : u""),
      m_Pane(bOpenFileDialog, options)
{
    constexpr size_t FileBuffer = 0x8000; // many names
    m_bPreferLibraryResources = TRUE;
    SetThemedLook();
    std::ranges::replace(m_filter, u'|', u'\0');
    m_file.resize(std::max(m_file.size() + 1, FileBuffer));
    m_ofn.lStructSize = sizeof m_ofn;
    m_ofn.lpstrFilter = lpszFilter ? m_filter.c_str() : nullptr;
    m_ofn.nFilterIndex = 1;
    m_ofn.lpstrFile = m_file.data();
    m_ofn.nMaxFile = DWORD(m_file.size());
    m_ofn.lpstrDefExt = lpszDefExt;
    m_ofn.Flags = dwFlags | OFN_EXPLORER | OFN_ENABLESIZING;
}

BOOL CZynFileDialogEx::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    CZynResourceScope resources;
    CWnd* pMain = AfxGetMainWnd();
    BOOL bDestroy = FALSE;
    if (HICON hIcon = pMain ? CZynCommonTools::GetWindowSmallIcon(pMain, bDestroy) : nullptr; hIcon && !bDestroy)
        SetIcon(hIcon, FALSE);

    CString strCaption, strOK;
    if (m_options.m_bFolderMode) {
        strCaption.LoadString(IDS_FILE_SELECT_FOLDER);
        strOK = strCaption;
    } else if (!m_bOpenFileDialog) {
        strCaption.LoadString(IDS_FILE_SAVE_AS);
        strOK.LoadString(IDS_FILE_SAVE);
    }
    if (m_ofn.lpstrTitle && *m_ofn.lpstrTitle)
        strCaption = m_ofn.lpstrTitle;
    if (!m_options.m_strCaption.IsEmpty())
        strCaption = m_options.m_strCaption;
    if (!m_options.m_strOKText.IsEmpty())
        strOK = m_options.m_strOKText;
    if (!strCaption.IsEmpty())
        SetWindowText(strCaption);
    if (!strOK.IsEmpty())
        SetOKText(strOK);

    CRect rect;
    GetClientRect(rect);
    if (CWnd* pPlaceholder = GetDlgItem(int(GetPlaceholderId()))) {
        pPlaceholder->GetWindowRect(rect);
        ScreenToClient(rect);
        pPlaceholder->DestroyWindow(); // its id is the pane's, too
    }
    EnableControlsLayout(TRUE, RUNTIME_CLASS(CZynStaticLayout));
    if (!m_Pane.Create(this, rect, m_ofn)) {
        EndDialog(-1);
        return TRUE;
    }
    m_Pane.SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE); // first for the Tab key
    if (auto* pLayout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_Support.GetControlsLayout())) {
        pLayout->AddControl(m_Pane.m_hWnd, CZynStaticLayout::None, CZynStaticLayout::Both);
        for (UINT nID : {IDOK, IDCANCEL})
            pLayout->AddControlByID(nID, CZynStaticLayout::Both, CZynStaticLayout::None);
    }
    m_Pane.FocusName();
    return FALSE;
}

// A wider text pushes the button's left edge away.
void CZynFileDialogEx::SetOKText(const CString& strText)
{
    CWnd* pButton = GetDlgItem(IDOK);
    if (!pButton)
        return;
    CRect rect;
    pButton->GetWindowRect(rect);
    ScreenToClient(rect);
    CClientDC dc(pButton);
    CFont* pOldFont = dc.SelectObject(pButton->GetFont());
    int nWidth = dc.GetTextExtent(strText).cx + CZynCommonTools::ScaleByDpi(30, this);
    dc.SelectObject(pOldFont);
    if (nWidth > rect.Width()) {
        rect.left = std::max(0, int(rect.right) - nWidth);
        pButton->MoveWindow(rect);
    }
    pButton->SetWindowText(strText);
}

LRESULT CZynFileDialogEx::OnKickIdle(WPARAM, LPARAM)
{
    m_Pane.UpdateCommands();
    return 0;
}

BOOL CZynFileDialogEx::PreTranslateMessage(MSG* pMsg)
{
    if ((pMsg->message == WM_KEYDOWN || pMsg->message == WM_SYSKEYDOWN) && m_Pane.m_hWnd &&
        m_Pane.TranslateShortcut(*pMsg))
        return TRUE;
    return CZynDialog::PreTranslateMessage(pMsg);
}

void CZynFileDialogEx::OnOK()
{
    HWND hwnd = m_hWnd;
    if (!m_Pane.Accept() || !::IsWindow(hwnd))
        return;
    m_ofn = m_Pane.m_ofn;
    EndDialog(IDOK);
}

static CZynFileDialogOptions ForFolders(CZynFileDialogOptions options)
{
    options.m_bFolderMode = TRUE;
    return options;
}

CZynFolderPickerDialog::CZynFolderPickerDialog(LPCTSTR lpszFolder, DWORD dwFlags, CWnd* pParentWnd,
                                               CZynFileDialogOptions options, UINT nIDTemplate)
    : CZynFileDialogEx(TRUE, nullptr, lpszFolder, dwFlags, nullptr, pParentWnd, ForFolders(std::move(options)),
                       nIDTemplate)
{
}
