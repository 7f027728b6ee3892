/*
 * Puts a file pane into a dialog that takes and returns an OPENFILENAME. The constructor fills
 * m_ofn with pointers into the object's own strings, OnInitDialog settles the texts and makes the
 * pane in the place of a placeholder, and OnOK lets the pane accept and copies its m_ofn back.
 * Keys and idle-time updates are handed to the pane, which does the browsing. The folder picker is
 * the same dialog with folder mode forced into its options.
 */
#include "dialogs/ZynFileDialogEx.h"

#include <algorithm>

#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "dialogs/ZynControlsLayout.h"

IMPLEMENT_DYNAMIC(CZynFileDialogEx, CZynDialog)
IMPLEMENT_DYNAMIC(CZynFolderPickerDialog, CZynFileDialogEx)

BEGIN_MESSAGE_MAP(CZynFileDialogEx, CZynDialog)
ON_MESSAGE(WM_KICKIDLE, &CZynFileDialogEx::OnKickIdle)
END_MESSAGE_MAP()

CZynFileDialogEx::CZynFileDialogEx(BOOL openFileDialog, LPCTSTR defExt, LPCTSTR fileName, DWORD flags, LPCTSTR filter,
                                   CWnd* parentWnd, const CZynFileDialogOptions& options, UINT idTemplate)
    : CZynDialog(idTemplate, parentWnd), m_bOpenFileDialog(openFileDialog), m_options(options),
      m_filter(filter ? filter : u""), m_file(fileName ? fileName : u""), m_Pane(openFileDialog, options)
{
    constexpr size_t FileBuffer = 0x8000; // many names
    m_bPreferLibraryResources = TRUE;
    SetThemedLook(TRUE, TRUE);
    // "Text|*.txt||" becomes two strings, each ended by 0, and one more 0, the form in which
    // ReadFilters of the pane walks through it.
    std::ranges::replace(m_filter, u'|', u'\0');
    // Must come before m_file.data() is taken, since growing the string can move its buffer. The
    // added room is filled with zeros, so the name stays terminated.
    m_file.resize(std::max(m_file.size() + 1, FileBuffer));
    m_ofn.lStructSize = sizeof m_ofn;
    m_ofn.lpstrFilter = filter ? m_filter.c_str() : nullptr;
    m_ofn.nFilterIndex = 1;
    m_ofn.lpstrFile = m_file.data();
    m_ofn.nMaxFile = DWORD(m_file.size());
    // Only the pointer is kept, so the caller's extension has to outlive the dialog.
    m_ofn.lpstrDefExt = defExt;
    m_ofn.Flags = flags | OFN_EXPLORER | OFN_ENABLESIZING;
}

BOOL CZynFileDialogEx::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    CZynResourceScope resources;
    CWnd* main = AfxGetMainWnd();
    BOOL destroy = FALSE;
    if (HICON icon = main ? CZynCommonTools::GetWindowSmallIcon(main, destroy) : nullptr; icon && !destroy)
        SetIcon(icon, FALSE);

    CString caption, ok;
    if (m_options.m_bFolderMode) {
        caption = LoadTranslatedText(IDS_FILE_SELECT_FOLDER);
        ok = caption;
    } else if (!m_bOpenFileDialog) {
        caption = LoadTranslatedText(IDS_FILE_SAVE_AS);
        ok = LoadTranslatedText(IDS_FILE_SAVE);
    }
    // The later source wins: first the text for the mode, then lpstrTitle, then the options'
    // caption. If all are empty, the template's own text stays.
    if (m_ofn.lpstrTitle && *m_ofn.lpstrTitle)
        caption = m_ofn.lpstrTitle;
    if (!m_options.m_strCaption.IsEmpty())
        caption = m_options.m_strCaption;
    if (!m_options.m_strOKText.IsEmpty())
        ok = m_options.m_strOKText;
    if (!caption.IsEmpty())
        SetWindowText(caption);
    // Done before the layout is switched on, so that it starts from the widened button.
    if (!ok.IsEmpty())
        SetOKText(ok);

    CRect rect;
    GetClientRect(rect);
    // Without a placeholder the pane fills the whole client area.
    if (CWnd* placeholder = GetDlgItem(int(GetPlaceholderId()))) {
        placeholder->GetWindowRect(rect);
        ScreenToClient(rect);
        placeholder->DestroyWindow(); // its id is the pane's, too
    }
    EnableControlsLayout(TRUE, RUNTIME_CLASS(CZynStaticLayout));
    CList<int, int> names;
    names.AddTail(IDC_FILE_NAME);
    m_Pane.GetDialogSupport()->EnableTranslation(m_Support.IsTranslated(), &names);
    if (!m_Pane.Create(this, rect, m_ofn)) {
        EndDialog(-1);
        return TRUE;
    }
    m_Pane.SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE); // first for the Tab key
    // The pane grows with the dialog, while OK and Cancel keep their size and move with its lower
    // right corner.
    if (auto* layout = DYNAMIC_DOWNCAST(CZynStaticLayout, m_Support.GetControlsLayout())) {
        layout->AddControl(m_Pane.m_hWnd, CZynStaticLayout::None, CZynStaticLayout::Both);
        for (UINT id : {IDOK, IDCANCEL})
            layout->AddControlByID(id, CZynStaticLayout::Both, CZynStaticLayout::None);
    }
    m_Pane.FocusName();
    // FALSE tells the system that the focus is already set; TRUE would move it away from the name
    // field.
    return FALSE;
}

// A wider text pushes the button's left edge away.
void CZynFileDialogEx::SetOKText(const CString& text)
{
    CWnd* button = GetDlgItem(IDOK);
    if (!button)
        return;
    CRect rect;
    button->GetWindowRect(rect);
    ScreenToClient(rect);
    CClientDC dc(button);
    CFont* oldFont = dc.SelectObject(button->GetFont());
    int width = dc.GetTextExtent(text).cx + CZynCommonTools::ScaleByDpi(30, this);
    dc.SelectObject(oldFont);
    if (width > rect.Width()) {
        // The right edge stays: a button from 300 to 375 whose text needs 100 starts at 275
        // afterwards. The left edge never goes below 0.
        rect.left = std::max(0, int(rect.right) - width);
        button->MoveWindow(rect);
    }
    button->SetWindowText(text);
}

LRESULT CZynFileDialogEx::OnKickIdle(WPARAM, LPARAM)
{
    // The 0 returned ends the idle work of the modal loop until the next message.
    m_Pane.UpdateCommands();
    return 0;
}

BOOL CZynFileDialogEx::PreTranslateMessage(MSG* msg)
{
    // The pane looks at keys first, wherever in the dialog the focus is, so F5 refreshes even from
    // the OK button.
    if ((msg->message == WM_KEYDOWN || msg->message == WM_SYSKEYDOWN) && m_Pane.m_hWnd &&
        m_Pane.TranslateShortcut(*msg))
        return TRUE;
    return CZynDialog::PreTranslateMessage(msg);
}

void CZynFileDialogEx::OnOK()
{
    // The handle is kept in a local, because the window may be gone after Accept, and then nothing
    // more may be done with the dialog. If Accept gives FALSE, the dialog stays open.
    HWND hwnd = m_hWnd;
    if (!m_Pane.Accept() || !::IsWindow(hwnd))
        return;
    m_ofn = m_Pane.m_ofn;
    EndDialog(IDOK);
}

// The base keeps its options const, so folder mode has to be set on a copy before the base is
// constructed.
static CZynFileDialogOptions ForFolders(CZynFileDialogOptions options)
{
    options.m_bFolderMode = TRUE;
    return options;
}

// The folder travels as the file name; the pane's ShowInitialFolder sees that it is a directory
// and opens it.
CZynFolderPickerDialog::CZynFolderPickerDialog(LPCTSTR folder, DWORD flags, CWnd* parentWnd,
                                               CZynFileDialogOptions options, UINT idTemplate)
    : CZynFileDialogEx(TRUE, nullptr, folder, flags, nullptr, parentWnd, ForFolders(std::move(options)), idTemplate)
{
}
