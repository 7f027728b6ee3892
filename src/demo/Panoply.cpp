#include "demo/Panoply.h"

#include "demo/MainFrame.h"
#include "demo/PanoplyDoc.h"
#include "demo/PanoplyView.h"
#include "resources/demo/Ids.h"

BEGIN_MESSAGE_MAP(CPanoplyApp, CZynWinApp)
ON_COMMAND(ID_APP_ABOUT, &CPanoplyApp::OnAppAbout)
ON_COMMAND(ID_FILE_NEW, &CWinApp::OnFileNew)
END_MESSAGE_MAP()

CPanoplyApp::CPanoplyApp()
{
    m_pszAppName = _wcsdup(u"Panoply");
    m_nVisualTheme = XPTheme;
    SetThemeCommand(ID_THEME_BASE, BaseTheme);
    SetThemeCommand(ID_THEME_XP, XPTheme);
    SetThemeCommand(ID_THEME_SYSTEM, SystemModeTheme);
}

BOOL CPanoplyApp::InitInstance()
{
    if (!CZynWinApp::InitInstance())
        return FALSE;
    SetRegistryKey(u"Orlent\\QuorvelPro\\Samples");
    LoadStdProfileSettings(4);
    SetRegistryBase(u"Settings376");

    AddDocTemplate(new CSingleDocTemplate(IDR_MAINFRAME, RUNTIME_CLASS(CPanoplyDoc), RUNTIME_CLASS(CMainFrame),
                                          RUNTIME_CLASS(CPanoplyView)));
    CCommandLineInfo commandLine;
    ParseCommandLine(commandLine);
    if (!ProcessShellCommand(commandLine))
        return FALSE;
    m_pMainWnd->UpdateWindow();
    return TRUE;
}

void CPanoplyApp::OnAppAbout()
{
    AfxMessageBox(u"Panoply\n\nA desktop program, and the library of windows, themes and controls that it is made of.",
                  MB_OK | MB_ICONINFORMATION);
}
