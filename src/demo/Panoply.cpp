/*
 * Starts the program and holds what its windows share: the look, the names and descriptions of the
 * views, and the menu of text fields. InitInstance sets up the look, OLE, the registry, the view
 * names and the document template before it runs the command line. That last step creates the
 * frame, and its shortcut bar reads the names, so they have to be loaded by then. A failed start
 * ends with exit code 1.
 */
#include "demo/Panoply.h"

#include "app/ZynContextMenuManager.h"
#include "core/ZynSystemInfo.h"
#include "demo/MainFrame.h"
#include "demo/PanoplyDoc.h"
#include "demo/PanoplyView.h"
#include "dialogs/ZynAboutDlg.h"
#include "resources/demo/Ids.h"

BEGIN_MESSAGE_MAP(CPanoplyApp, CZynWinApp)
ON_COMMAND(ID_APP_ABOUT, &CPanoplyApp::OnAppAbout)
ON_COMMAND(ID_FILE_NEW, &CWinApp::OnFileNew)
ON_COMMAND(ID_FILE_OPEN, &CWinApp::OnFileOpen)
ON_COMMAND(ID_FILE_PRINT_SETUP, &CWinApp::OnFilePrintSetup)
END_MESSAGE_MAP()

CPanoplyApp::CPanoplyApp() : CZynWinApp(TRUE)
{
    m_bTooltipThemed = TRUE;
    m_bLibraryFileDialog = TRUE;
    SetSystemModeThemes(43, 44); // the light and the dark one of the newest look
    SetVisualTheme(SystemModeTheme);
}

BOOL CPanoplyApp::InitInstance()
{
    // Windows wants this before the process has any window, so it stands ahead of the base class.
    SetProcessDpiAwarenessContext(DPI_AWARENESS_CONTEXT_PER_MONITOR_AWARE_V2);
    if (!CZynWinApp::InitInstance())
        return FALSE;
    CZynSystemInfo& look = SystemInfo();
    look.m_nFrameCornerType = look.m_nDialogCornerType = look.m_nMenuCornerType = 2;
    look.m_nMiniFrameCornerType = 3;
    look.m_bThemedDialogs = TRUE;
    look.m_bNoThemedCaptions = FALSE;
    look.m_bNativeMiniFrames = TRUE;
    look.m_dwDarkLookKinds = ZYN_IMAGES_CONTROLS | ZYN_IMAGES_TABS | ZYN_IMAGES_CAPTION;

    if (!AfxOleInit()) {
        AfxMessageBox(IDS_NO_OLE);
        return FALSE;
    }
    // The list of recent files is read from the registry, so the key has to be set before it.
    SetRegistryKey(u"Orlent\\QuorvelPro\\Samples");
    LoadStdProfileSettings(4);
    SetRegistryBase(u"Settings376");

    for (UINT id = ID_VIEW_FIRST; id <= ID_VIEW_LAST; id++) {
        CString text;
        text.LoadString(id);
        // A text is the description, a line feed and the name. "Shows rows\nGrid" gives end = 10,
        // the name "Grid" from 11 on, and the description from the first 10 characters. Without a
        // line feed end is -1: Mid(0) takes the whole text as the name, and the description stays
        // empty but is still added, so both arrays keep the same indexes.
        int end = text.Find(u'\n');
        m_arViewNames.Add(text.Mid(end + 1));
        m_arViewDescriptions.Add(end == -1 ? CString() : text.Left(end));
    }
    AddDocTemplate(new CSingleDocTemplate(IDR_MAINFRAME, RUNTIME_CLASS(CPanoplyDoc), RUNTIME_CLASS(CMainFrame),
                                          RUNTIME_CLASS(CPanoplyView)));
    CCommandLineInfo commandLine;
    ParseCommandLine(commandLine);
    m_bStarted = ProcessShellCommand(commandLine);
    if (!m_bStarted)
        return FALSE;
    m_pMainWnd->ShowWindow(SW_SHOW);
    m_pMainWnd->UpdateWindow();
    return TRUE;
}

int CPanoplyApp::ExitInstance()
{
    // MFC also comes here when InitInstance returns FALSE, so the base class cleans up in both
    // cases.
    const int code = CZynWinApp::ExitInstance();
    return m_bStarted ? code : 1;
}

CDocument* CPanoplyApp::OpenDocumentFile(LPCTSTR fileName)
{
    CDocument* document = CZynWinApp::OpenDocumentFile(fileName);
    if (auto* frame = document ? DYNAMIC_DOWNCAST(CMainFrame, m_pMainWnd) : nullptr)
        frame->ShowEditor();
    return document;
}

void CPanoplyApp::OnAppAbout()
{
    ShowAppAboutDialog();
}

// The menu that fields have, in the look of the theme.
BOOL CPanoplyApp::OnShowEditContextMenu(CWnd* edit, CPoint screenPoint)
{
    DWORD start = 0, end = 0;
    edit->SendMessage(EM_GETSEL, WPARAM(&start), LPARAM(&end));
    const BOOL canChange = !(edit->GetStyle() & ES_READONLY), isSelected = start != end;
    // The text of a password field can't be copied, nor cut; deleting it needs just a selection.
    const BOOL canCopy = isSelected && !(edit->GetStyle() & ES_PASSWORD);
    // The message doubles as the command of its item, and 0 makes a separator. Select All is
    // greyed once everything is selected: 10 of 10 characters fail the "less than" test.
    const struct {
        UINT message;
        LPCTSTR text;
        BOOL enabled;
    } items[] = {{WM_UNDO, u"&Undo", canChange && edit->SendMessage(EM_CANUNDO)},
                 {0, nullptr, FALSE},
                 {WM_CUT, u"Cu&t", canCopy && canChange},
                 {WM_COPY, u"&Copy", canCopy},
                 {WM_PASTE, u"&Paste", canChange && ::IsClipboardFormatAvailable(CF_UNICODETEXT)},
                 {WM_CLEAR, u"&Delete", isSelected && canChange},
                 {0, nullptr, FALSE},
                 {EM_SETSEL, u"Select &All", int(end - start) < edit->GetWindowTextLength()}};
    CMenu menu;
    menu.CreatePopupMenu();
    for (const auto& item : items)
        menu.AppendMenu(!item.message  ? MF_SEPARATOR
                        : item.enabled ? MF_STRING
                                       : MF_STRING | MF_GRAYED,
                        item.message, item.text);
    if (screenPoint == CPoint(-1, -1)) { // by the keyboard
        screenPoint = CWnd::GetCaretPos();
        edit->ClientToScreen(&screenPoint);
    }
    // The field may be destroyed while the menu is open, so its handle is kept and tested before
    // use.
    const HWND hwnd = edit->m_hWnd;
    const UINT chosen = TrackContextMenu(menu, screenPoint, edit);
    // EM_SETSEL from 0 to -1 selects all the text; the other messages take zeros.
    if (chosen && ::IsWindow(hwnd))
        ::SendMessageW(hwnd, chosen, 0, chosen == EM_SETSEL ? -1 : 0);
    return TRUE;
}
