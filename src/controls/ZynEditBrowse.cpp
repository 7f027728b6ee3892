// What the button of CZynEdit does.

#include "controls/ZynEdit.h"

#include "controls/ZynCalculatorPopup.h"
#include "core/ZynCommonTools.h"
#include "core/ZynShellServices.h"
#include "dialogs/ZynDlgPopupMenu.h"
#include "dialogs/ZynFileDialogEx.h"
#include "dialogs/ZynMessageBox.h"
#include "dialogs/ZynPopupDlg.h"

namespace paths = platform::paths;

// --- Which button there is

void CZynEdit::SetBrowseMode(BrowseMode mode)
{
    m_browseMode = mode;
    m_ButtonImages.Clear();
    m_bDefaultImages = FALSE;
    if (mode == Calculator || mode == File || mode == Folder || mode == PasswordPeek)
        LoadDefaultImages();
    OnChangeLayout();
    RedrawFrame(FALSE);
}

void CZynEdit::EnableBrowseButton(BOOL bEnable, LPCTSTR lpszLabel)
{
    m_strButtonLabel = lpszLabel;
    SetBrowseMode(bEnable ? Custom : NoBrowse);
}

void CZynEdit::EnableSearchMode(BOOL bEnable, LPCTSTR lpszPrompt, COLORREF clrPrompt, BOOL bRedraw,
                                BOOL bShowWhenFocused)
{
    m_bSearchMode = bEnable;
    if (bEnable) {
        SetPrompt(lpszPrompt, clrPrompt, FALSE, bShowWhenFocused);
        CheckTextEmpty();
        PrepareClearImages(FALSE);
    } else {
        m_ClearImages.Clear();
    }
    EnableBrowseButton(bEnable);
    if (bRedraw)
        RedrawFrame();
}

void CZynEdit::EnableFileButton(BOOL bOpen, LPCTSTR lpszDefaultExtension, LPCTSTR lpszFilter, LPCTSTR lpszFolder)
{
    m_bOpenDialog = bOpen;
    m_strDefaultExtension = lpszDefaultExtension;
    m_strFileFilter = lpszFilter;
    m_strDefaultFolder = lpszFolder;
    SetBrowseMode(File);
}

void CZynEdit::EnableFolderButton(LPCTSTR lpszTitle, LPCTSTR lpszFolder, UINT nFlags, int nKind)
{
    m_strFolderTitle = lpszTitle;
    m_strDefaultFolder = lpszFolder;
    m_nFolderFlags = nFlags;
    m_nFolderDialogKind = nKind;
    SetBrowseMode(Folder);
}

void CZynEdit::EnablePasswordPeek(BOOL bEnable)
{
    SetBrowseMode(bEnable ? PasswordPeek : NoBrowse);
}

void CZynEdit::EnableCalculatorButton(const CStringList* pAdditionalCommands, const CList<UINT, UINT>* pUserCommands,
                                      LPCTSTR lpszFormat)
{
    auto copy = [](auto& to, const auto* pFrom) {
        to.RemoveAll();
        for (POSITION pos = pFrom ? pFrom->GetHeadPosition() : nullptr; pos;)
            to.AddTail(pFrom->GetNext(pos));
    };
    copy(m_lstAdditionalCommands, pAdditionalCommands);
    copy(m_lstUserCommands, pUserCommands);
    if (lpszFormat)
        m_strDisplayFormat = lpszFormat;
    SetBrowseMode(Calculator);
}

void CZynEdit::EnablePopupDialogButton(CRuntimeClass* pDialogClass, UINT nDialogId, LPARAM lUserValue, BOOL bResizable,
                                       BOOL bRightAlign)
{
    m_pPopupDlgClass = pDialogClass;
    m_nPopupDlgTemplate = nDialogId;
    m_lPopupDlgValue = lUserValue;
    m_bPopupDlgResizable = bResizable;
    m_bPopupDlgRightAlign = bRightAlign;
    if (m_strButtonLabel.IsEmpty())
        m_strButtonLabel = u"...";
    SetBrowseMode(PopupDialog);
}

// --- What it does

void CZynEdit::OnBrowse()
{
    if (m_bSearchMode) {
        if (GetWindowTextLength() > 0) {
            m_bButtonHot = FALSE;
            SetWindowText(u"");
            return;
        }
    } else if (m_browseMode == PopupDialog) {
        ShowPopupDlg();
        return;
    } else if (m_browseMode == Calculator) {
        ShowCalculator();
        return;
    } else if (m_browseMode == File) {
        BrowseForFile();
        return;
    } else if (m_browseMode == Folder) {
        BrowseForFolder();
        return;
    }
    SetFocus();
}

void CZynEdit::ShowPopupDlg()
{
    if (m_pPopupDlg) {
        ClosePopupDlg(FALSE, 0);
        return;
    }
    const HWND hwnd = m_hWnd;
    if (CZynPopupMenu* pActive = CZynPopupMenu::GetActiveMenu())
        pActive->SendMessage(WM_CLOSE);
    if (!::IsWindow(hwnd))
        return;
    auto* pMenu = new CZynDlgPopupMenu(this, m_pPopupDlgClass, m_nPopupDlgTemplate);
    pMenu->m_bResizable = m_bPopupDlgResizable;
    pMenu->SetRightAlign(m_bPopupDlgRightAlign);
    m_pPopupDlg = pMenu->GetDialog();
    if (auto* pPopupDlg = DYNAMIC_DOWNCAST(CZynPopupDlg, m_pPopupDlg))
        pPopupDlg->m_lUserValue = m_lPopupDlgValue;
    if (m_pPopupDlg)
        OnBeforeShowPopupDlg(m_pPopupDlg);
    CRect rect;
    GetWindowRect(rect);
    if (!pMenu->Create(this, m_bPopupDlgRightAlign ? rect.right : rect.left - 1, rect.bottom, nullptr) &&
        ::IsWindow(hwnd))
        m_pPopupDlg = nullptr;
    if (::IsWindow(hwnd))
        RedrawFrame();
}

void CZynEdit::ClosePopupDlg(BOOL, LPARAM)
{
    CZynDialog* pDialog = std::exchange(m_pPopupDlg, nullptr);
    if (pDialog && pDialog->m_hWnd)
        pDialog->GetParent()->PostMessage(WM_CLOSE);
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
}

void CZynEdit::ShowCalculator()
{
    if (m_pCalculatorPopup) {
        m_pCalculatorPopup->SendMessage(WM_CLOSE);
        return;
    }
    const HWND hwnd = m_hWnd;
    if (CZynPopupMenu* pActive = CZynPopupMenu::GetActiveMenu())
        pActive->SendMessage(WM_CLOSE);
    if (!::IsWindow(hwnd))
        return;
    SetFocus(); // keys reach the calculator through the edit
    auto* pPopup = new CZynCalculatorPopup(this, CZynCalculator::ParseValue(GetText())); // deletes itself
    CZynCalculator& calculator = pPopup->GetCalculator();
    if (!m_strDisplayFormat.IsEmpty())
        calculator.SetFormat(m_strDisplayFormat);
    calculator.SetUserCommands(m_lstAdditionalCommands);
    calculator.SetExtendedCommands(m_lstUserCommands);
    m_pCalculatorPopup = pPopup;
    CRect rect;
    GetWindowRect(rect);
    const BOOL bRTL = (GetExStyle() & WS_EX_RTLREADING) != 0;
    if (!pPopup->Create(this, bRTL ? rect.right : rect.left, rect.bottom, nullptr) && ::IsWindow(hwnd))
        m_pCalculatorPopup = nullptr;
    if (::IsWindow(hwnd))
        RedrawFrame();
}

void CZynEdit::OnCalculatorClosed()
{
    m_pCalculatorPopup = nullptr;
    RedrawFrame(FALSE);
}

void CZynEdit::BrowseForFile()
{
    const HWND hwnd = m_hWnd;
    const CString strOld = GetText();
    CString strText = strOld;
    // Such names may exist here; others are rather patterns or typing errors.
    const BOOL bExists = ::GetFileAttributesW(strText) != INVALID_FILE_ATTRIBUTES;
    if (strText.FindOneOf(u"*?<>|") >= 0 && !bExists && !OnIllegalFileName(strText)) {
        if (::IsWindow(hwnd))
            SetFocus();
        return;
    }

    CString strFolder, strName;
    const DWORD dwAttributes = strText.IsEmpty() ? INVALID_FILE_ATTRIBUTES : ::GetFileAttributesW(strText);
    if (dwAttributes != INVALID_FILE_ATTRIBUTES && dwAttributes & FILE_ATTRIBUTE_DIRECTORY) {
        strFolder = strText;
    } else if (const int nName = strText.ReverseFind(paths::Separator); nName >= 0) {
        strFolder = strText.Left(std::max(nName, 1));
        strName = strText.Mid(nName + 1);
    } else {
        strName = strText;
    }
    if (strFolder.IsEmpty())
        strFolder = m_strDefaultFolder;

    auto orNone = [](const CString& str) { return str.IsEmpty() ? nullptr : str.GetString(); };
    auto ask = [&](auto&& dialog) {
        dialog.m_ofn.lpstrInitialDir = orNone(strFolder);
        return dialog.DoModal() == IDOK ? dialog.GetPathName() : CString();
    };
    constexpr DWORD dwFlags = OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT;
    const CString strPath = m_bLibraryFileDialog
                                ? ask(CZynFileDialogEx(m_bOpenDialog, orNone(m_strDefaultExtension), orNone(strName),
                                                       dwFlags, orNone(m_strFileFilter), GetParent()))
                                : ask(CFileDialog(m_bOpenDialog, orNone(m_strDefaultExtension), orNone(strName),
                                                  dwFlags, orNone(m_strFileFilter), GetParent()));
    if (::IsWindow(hwnd) && !strPath.IsEmpty() && strPath != strOld)
        TakeBrowsedPath(strPath);
    if (!::IsWindow(hwnd))
        return;
    if (CWnd* pParent = GetParent())
        pParent->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_ALLCHILDREN | RDW_INVALIDATE);
    SetFocus();
}

void CZynEdit::TakeBrowsedPath(const CString& strPath)
{
    SetWindowText(strPath);
    SetModify();
    OnAfterUpdate();
}

void CZynEdit::BrowseForFolder()
{
    const HWND hwnd = m_hWnd;
    CString strOld = GetText(), strFolder;
    if (strOld.IsEmpty())
        strOld = m_strDefaultFolder;
    CZynShellServices* pServices = GetShellServices();
    const BOOL bChosen =
        pServices && pServices->BrowseForFolder(strFolder, this, strOld,
                                                m_strFolderTitle.IsEmpty() ? nullptr : m_strFolderTitle.GetString(),
                                                m_nFolderFlags, nullptr, m_nFolderDialogKind);
    if (!::IsWindow(hwnd))
        return;
    if (bChosen && !strFolder.IsEmpty() && strFolder != GetText())
        TakeBrowsedPath(strFolder);
    if (::IsWindow(hwnd))
        SetFocus();
}

BOOL CZynEdit::OnIllegalFileName(CString& strName)
{
    CString strTitle;
    if (!strTitle.LoadString(AFX_IDP_INVALID_FILENAME))
        return FALSE;
    const EDITBALLOONTIP tip{sizeof(EDITBALLOONTIP), strTitle, strName, TTI_ERROR};
    if (SendMessage(EM_SHOWBALLOONTIP, 0, LPARAM(&tip)))
        return FALSE;
    const CString strText = strName + u"\r\n" + strTitle;
    if (m_bVisualManagerStyle)
        ShowMessageBox(m_hWnd, strText, nullptr, MB_ICONEXCLAMATION);
    else
        MessageBox(strText, nullptr, MB_ICONWARNING);
    return FALSE;
}

void CZynEdit::OnAfterUpdate()
{
    CWnd* pOwner = GetOwnerOrParent();
    if (!AfxGetSafeHwnd(pOwner))
        return;
    for (int nCode : {EN_CHANGE, EN_UPDATE})
        pOwner->PostMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), nCode), LPARAM(m_hWnd));
}

// --- Only what makes a number

BOOL CZynEdit::IsCalculatorChar(UINT nChar)
{
    const auto c = TCHAR(nChar);
    if (c < u' ' || c == 0x7F || (c >= u'0' && c <= u'9'))
        return TRUE;
    const CString strText = GetText();
    if (c == u'.' || c == u',')
        return strText.FindOneOf(u".,") < 0;
    int nStart = 0, nEnd = 0;
    GetSel(nStart, nEnd);
    return c == u'-' && nStart == 0 && (nEnd == strText.GetLength() || strText.Find(u'-') < 0);
}
