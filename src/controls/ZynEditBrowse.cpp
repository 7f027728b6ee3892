// What the button of CZynEdit does.

#include "controls/ZynEdit.h"

#include <algorithm>

#include "app/ZynShellServices.h"
#include "controls/ZynCalculatorPopup.h"
#include "core/ZynCommonTools.h"
#include "core/ZynWindowGuard.h"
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

void CZynEdit::EnableBrowseButton(BOOL enable, LPCTSTR label)
{
    m_strButtonLabel = label;
    SetBrowseMode(enable ? Custom : NoBrowse);
}

void CZynEdit::EnableSearchMode(BOOL enable, LPCTSTR prompt, COLORREF promptColor, BOOL redraw, BOOL showWhenFocused)
{
    m_bSearchMode = enable;
    if (enable) {
        SetPrompt(prompt, promptColor, FALSE, showWhenFocused);
        CheckTextEmpty();
        PrepareClearImages(FALSE);
    } else {
        m_ClearImages.Clear();
    }
    EnableBrowseButton(enable);
    if (redraw)
        RedrawFrame();
}

void CZynEdit::EnableFileButton(BOOL open, LPCTSTR defaultExtension, LPCTSTR filter, LPCTSTR folder)
{
    m_bOpenDialog = open;
    m_strDefaultExtension = defaultExtension;
    m_strFileFilter = filter;
    m_strDefaultFolder = folder;
    SetBrowseMode(File);
}

void CZynEdit::EnableFolderButton(LPCTSTR title, LPCTSTR folder, UINT flags, int kind)
{
    m_strFolderTitle = title;
    m_strDefaultFolder = folder;
    m_nFolderFlags = flags;
    m_nFolderDialogKind = kind;
    SetBrowseMode(Folder);
}

void CZynEdit::EnablePasswordPeek(BOOL enable)
{
    SetBrowseMode(enable ? PasswordPeek : NoBrowse);
}

void CZynEdit::EnableCalculatorButton(const CStringList* additionalCommands, const CList<UINT, UINT>* userCommands,
                                      LPCTSTR format)
{
    auto copy = [](auto& to, const auto* from) {
        to.RemoveAll();
        for (POSITION pos = from ? from->GetHeadPosition() : nullptr; pos;)
            to.AddTail(from->GetNext(pos));
    };
    copy(m_lstAdditionalCommands, additionalCommands);
    copy(m_lstUserCommands, userCommands);
    if (format)
        m_strDisplayFormat = format;
    SetBrowseMode(Calculator);
}

void CZynEdit::EnablePopupDialogButton(CRuntimeClass* dialogClass, UINT dialogId, LPARAM userValue, BOOL resizable,
                                       BOOL rightAlign)
{
    m_pPopupDlgClass = dialogClass;
    m_nPopupDlgTemplate = dialogId;
    m_lPopupDlgValue = userValue;
    m_bPopupDlgResizable = resizable;
    m_bPopupDlgRightAlign = rightAlign;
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
    CZynPopupMenu::CloseAllMenus(this);
    if (!::IsWindow(hwnd))
        return;
    auto* menu = new CZynDlgPopupMenu(this, m_pPopupDlgClass, m_nPopupDlgTemplate);
    menu->m_bResizable = m_bPopupDlgResizable;
    menu->SetRightAlign(m_bPopupDlgRightAlign);
    m_pPopupDlg = menu->GetDialog();
    if (auto* popupDlg = DYNAMIC_DOWNCAST(CZynPopupDlg, m_pPopupDlg))
        popupDlg->m_lUserValue = m_lPopupDlgValue;
    if (m_pPopupDlg)
        OnBeforeShowPopupDlg(m_pPopupDlg);
    CRect rect;
    GetWindowRect(rect);
    const BOOL atRight = m_bPopupDlgRightAlign || CZynCommonTools::IsWindowRTL(this);
    if (!menu->Create(this, atRight ? rect.right : rect.left - 1, rect.bottom, nullptr) && ::IsWindow(hwnd))
        m_pPopupDlg = nullptr;
    if (::IsWindow(hwnd))
        RedrawFrame();
}

void CZynEdit::ClosePopupDlg(BOOL, LPARAM)
{
    CZynDialog* dialog = std::exchange(m_pPopupDlg, nullptr);
    if (dialog && dialog->m_hWnd)
        dialog->GetParent()->PostMessage(WM_CLOSE);
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
}

void CZynEdit::ShowCalculator()
{
    if (m_pCalculatorPopup) {
        m_pCalculatorPopup->SendMessage(WM_CLOSE);
        return;
    }
    const HWND hwnd = m_hWnd;
    CZynPopupMenu::CloseAllMenus(this);
    if (!::IsWindow(hwnd))
        return;
    if (!TakeFocus(this)) // keys reach the calculator through the edit
        return;
    auto* popup = new CZynCalculatorPopup(this, CZynCalculator::ParseValue(GetText())); // deletes itself
    CZynCalculator& calculator = popup->GetCalculator();
    if (!m_strDisplayFormat.IsEmpty())
        calculator.SetFormat(m_strDisplayFormat);
    calculator.SetUserCommands(m_lstAdditionalCommands);
    calculator.SetExtendedCommands(m_lstUserCommands);
    m_pCalculatorPopup = popup;
    CRect rect;
    GetWindowRect(rect);
    const BOOL rtl = (GetExStyle() & WS_EX_RTLREADING) != 0;
    if (!popup->Create(this, rtl ? rect.right : rect.left, rect.bottom, nullptr) && ::IsWindow(hwnd))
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
    const CString old = GetText();
    CString text = old;
    // Such names may exist here; others are rather patterns or typing errors.
    const BOOL exists = ::GetFileAttributesW(text) != INVALID_FILE_ATTRIBUTES;
    if (text.FindOneOf(u"*?<>|") >= 0 && !exists && !OnIllegalFileName(text)) {
        if (::IsWindow(hwnd))
            SetFocus();
        return;
    }

    CString folder, name;
    const DWORD attributes = text.IsEmpty() ? INVALID_FILE_ATTRIBUTES : ::GetFileAttributesW(text);
    if (attributes != INVALID_FILE_ATTRIBUTES && attributes & FILE_ATTRIBUTE_DIRECTORY) {
        folder = text;
    } else if (const int nameStart = text.ReverseFind(paths::Separator); nameStart >= 0) {
        folder = text.Left(std::max(nameStart, 1));
        name = text.Mid(nameStart + 1);
    } else {
        name = text;
    }
    if (folder.IsEmpty())
        folder = m_strDefaultFolder;

    auto orNone = [](const CString& str) { return str.IsEmpty() ? nullptr : str.GetString(); };
    auto ask = [&](auto&& dialog) {
        dialog.m_ofn.lpstrInitialDir = orNone(folder);
        return dialog.DoModal() == IDOK ? dialog.GetPathName() : CString();
    };
    constexpr DWORD flags = OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT;
    const CString path = m_bLibraryFileDialog
                             ? ask(CZynFileDialogEx(m_bOpenDialog, orNone(m_strDefaultExtension), orNone(name), flags,
                                                    orNone(m_strFileFilter), GetParent()))
                             : ask(CFileDialog(m_bOpenDialog, orNone(m_strDefaultExtension), orNone(name), flags,
                                               orNone(m_strFileFilter), GetParent()));
    if (::IsWindow(hwnd) && !path.IsEmpty() && path != old)
        TakeBrowsedPath(path);
    if (!::IsWindow(hwnd))
        return;
    if (CWnd* parent = GetParent())
        parent->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_ALLCHILDREN | RDW_INVALIDATE);
    SetFocus();
}

void CZynEdit::TakeBrowsedPath(const CString& path)
{
    const CZynWindowGuard guard(this); // an owner hears of the new text
    SetWindowText(path);
    if (!guard.IsAlive())
        return;
    SetModify();
    OnAfterUpdate();
}

void CZynEdit::BrowseForFolder()
{
    const HWND hwnd = m_hWnd;
    CString old = GetText(), folder;
    if (old.IsEmpty())
        old = m_strDefaultFolder;
    CZynShellServices* services = GetShellServices();
    const BOOL chosen =
        services && services->BrowseForFolder(folder, this, old,
                                              m_strFolderTitle.IsEmpty() ? nullptr : m_strFolderTitle.GetString(),
                                              m_nFolderFlags, nullptr, m_nFolderDialogKind);
    if (!::IsWindow(hwnd))
        return;
    if (chosen && !folder.IsEmpty() && folder != GetText())
        TakeBrowsedPath(folder);
    if (::IsWindow(hwnd))
        SetFocus();
}

BOOL CZynEdit::OnIllegalFileName(CString& name)
{
    CString title;
    if (!title.LoadString(AFX_IDP_INVALID_FILENAME))
        return FALSE;
    const EDITBALLOONTIP tip{sizeof(EDITBALLOONTIP), title, name, TTI_ERROR};
    if (SendMessage(EM_SHOWBALLOONTIP, 0, LPARAM(&tip)))
        return FALSE;
    const CString text = name + u"\r\n" + title;
    if (m_bVisualManagerStyle)
        ShowMessageBox(m_hWnd, text, nullptr, MB_ICONEXCLAMATION);
    else
        MessageBox(text, nullptr, MB_ICONWARNING);
    return FALSE;
}

void CZynEdit::OnAfterUpdate()
{
    CWnd* owner = GetOwnerOrParent();
    if (!AfxGetSafeHwnd(owner))
        return;
    for (int code : {EN_CHANGE, EN_UPDATE})
        owner->PostMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), code), LPARAM(m_hWnd));
}

// --- Only what makes a number

BOOL CZynEdit::IsCalculatorChar(UINT character)
{
    const auto c = TCHAR(character);
    if (c < u' ' || c == 0x7F || (c >= u'0' && c <= u'9'))
        return TRUE;
    const CString text = GetText();
    int start = 0, end = 0;
    GetSel(start, end);
    if (c == u'.' || c == u',') {
        const CString rest = text.Left(start) + text.Mid(end); // of what is selected nothing stays
        // They may part the thousands: who types 1,234,567.89 doesn't mean 1,23456789.
        const int lastSign = std::max(rest.ReverseFind(u'.'), rest.ReverseFind(u','));
        const int behind = rest.GetLength() - lastSign - 1;
        const BOOL hasOther = rest.Find(c == u'.' ? u',' : u'.') >= 0;
        return lastSign < 0 || (rest.Find(c) < 0 ? behind >= 3 : behind == 3 && !hasOther);
    }
    return c == u'-' && start == 0 && (end == text.GetLength() || text.Find(u'-') < 0);
}
