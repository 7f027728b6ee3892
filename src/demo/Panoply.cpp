#include "demo/Panoply.h"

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
    SetSystemModeThemes(43, 44); // the light and the dark one of the newest look
    SetVisualTheme(SystemModeTheme);
}

BOOL CPanoplyApp::InitInstance()
{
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
    SetRegistryKey(u"Orlent\\QuorvelPro\\Samples");
    LoadStdProfileSettings(4);
    SetRegistryBase(u"Settings376");

    for (UINT id = ID_VIEW_FIRST; id <= ID_VIEW_LAST; id++) {
        CString text;
        text.LoadString(id);
        int end = text.Find(u'\n');
        m_arViewNames.Add(text.Mid(end + 1));
        m_arViewDescriptions.Add(end == -1 ? CString() : text.Left(end));
    }
    AddDocTemplate(new CSingleDocTemplate(IDR_MAINFRAME, RUNTIME_CLASS(CPanoplyDoc), RUNTIME_CLASS(CMainFrame),
                                          RUNTIME_CLASS(CPanoplyView)));
    CCommandLineInfo commandLine;
    ParseCommandLine(commandLine);
    if (!ProcessShellCommand(commandLine))
        return FALSE;
    m_pMainWnd->ShowWindow(SW_SHOW);
    m_pMainWnd->UpdateWindow();
    return TRUE;
}

void CPanoplyApp::OnAppAbout()
{
    ShowAppAboutDialog();
}
