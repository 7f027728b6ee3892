#pragma once
// The application and its thread: the message loop, idle time, documents, recent files, settings.

#include "platform/base/Collections.h"
#include "platform/mfc/Dialogs.h"

class CDocManager;
class CDocTemplate;
class CDocument;
class CException;
class CPrintDialog;
class CRecentFileList;
struct PRINTDLG;

class CWinThread : public CCmdTarget
{
    DECLARE_DYNAMIC(CWinThread)

public:
    CWinThread() = default;
    ~CWinThread() override;

    virtual BOOL InitInstance() { return FALSE; }
    virtual int Run();
    virtual int ExitInstance();

    virtual BOOL PumpMessage(); // one message; FALSE at WM_QUIT
    virtual BOOL PreTranslateMessage(MSG* msg);
    virtual BOOL OnIdle(LONG count); // TRUE: there is more to do
    virtual BOOL IsIdleMessage(MSG* msg);
    virtual BOOL ProcessMessageFilter(int code, LPMSG msg);
    virtual LRESULT ProcessWndProcException(CException* e, const MSG* msg);
    virtual CWnd* GetMainWnd();
    BOOL PostThreadMessage(UINT message, WPARAM wParam, LPARAM lParam);

    CWnd* m_pMainWnd = nullptr;
    CWnd* m_pActiveWnd = nullptr; // an embedded frame, where there is one
    BOOL m_bAutoDelete = TRUE;
    DWORD m_nThreadID = 0;
    MSG m_msgCur{};

protected:
    BOOL DispatchThreadMessage(MSG* msg);

private:
    POINT m_lastMousePosition{};
    UINT m_lastMouseMessage = 0;
};

class CCommandLineInfo : public CObject
{
public:
    enum { FileNew, FileOpen, FileNothing = -1 };

    // One argument: a switch without its dash, or a file.
    virtual void ParseParam(LPCTSTR param, BOOL flag, BOOL last);

    BOOL m_bShowSplash = TRUE;
    int m_nShellCommand = FileNew;
    CString m_strFileName;
};

class CWinApp : public CWinThread
{
    DECLARE_DYNAMIC(CWinApp)

public:
    explicit CWinApp(LPCTSTR appName = nullptr);
    ~CWinApp() override;

    virtual BOOL InitApplication();
    BOOL InitInstance() override { return TRUE; }
    int Run() override;
    int ExitInstance() override;
    BOOL OnIdle(LONG count) override;

    // --- Resources
    HCURSOR LoadCursor(LPCTSTR resourceName) const;
    HCURSOR LoadCursor(UINT idResource) const { return LoadCursor(MAKEINTRESOURCEW(idResource)); }
    HCURSOR LoadStandardCursor(LPCTSTR cursorName) const { return ::LoadCursorW(nullptr, cursorName); }
    HICON LoadIcon(LPCTSTR resourceName) const;
    HICON LoadIcon(UINT idResource) const { return LoadIcon(MAKEINTRESOURCEW(idResource)); }
    HICON LoadStandardIcon(LPCTSTR iconName) const { return ::LoadIconW(nullptr, iconName); }

    // --- Settings: in the registry under Software, the registry key and the profile name
    void SetRegistryKey(LPCTSTR registryKey);
    void SetRegistryKey(UINT idRegistryKey);
    HKEY GetAppRegistryKey();
    HKEY GetSectionKey(LPCTSTR section);
    virtual UINT GetProfileInt(LPCTSTR section, LPCTSTR entry, int fallback);
    virtual BOOL WriteProfileInt(LPCTSTR section, LPCTSTR entry, int value);
    virtual CString GetProfileString(LPCTSTR section, LPCTSTR entry, LPCTSTR fallback = nullptr);
    virtual BOOL WriteProfileString(LPCTSTR section, LPCTSTR entry, LPCTSTR value);
    virtual BOOL GetProfileBinary(LPCTSTR section, LPCTSTR entry, LPBYTE* data, UINT* bytes); // delete[]
    virtual BOOL WriteProfileBinary(LPCTSTR section, LPCTSTR entry, LPBYTE data, UINT bytes);

    // --- Documents and files
    void AddDocTemplate(CDocTemplate* docTemplate);
    POSITION GetFirstDocTemplatePosition() const;
    CDocTemplate* GetNextDocTemplate(POSITION& pos) const;
    virtual CDocument* OpenDocumentFile(LPCTSTR fileName);
    virtual CDocument* OpenDocumentFile(LPCTSTR fileName, BOOL addToMRU);
    virtual void AddToRecentFileList(LPCTSTR pathName);
    BOOL DoPromptFileName(CString& fileName, UINT idsTitle, DWORD lFlags, BOOL openFileDialog,
                          CDocTemplate* docTemplate);
    int GetOpenDocumentCount();
    virtual BOOL SaveAllModified();
    void CloseAllDocuments(BOOL endSession);
    void HideApplication();

    void ParseCommandLine(CCommandLineInfo& rCmdInfo);
    BOOL ProcessShellCommand(CCommandLineInfo& rCmdInfo);

    // --- The printer that views print on: the default one until the user chooses
    BOOL GetPrinterDeviceDefaults(PRINTDLG* printDlg);
    BOOL CreatePrinterDC(CDC& dc);
    void SelectPrinter(HGLOBAL devNames, HGLOBAL devMode, BOOL freeOld = TRUE); // takes both
    void DevModeChange(LPCTSTR deviceName) {}                                   // settings are read when they are used
    INT_PTR DoPrintDialog(CPrintDialog* dialog);                                // and remembers what was chosen
    afx_msg void OnFilePrintSetup();

    // --- Messages and waiting
    virtual int DoMessageBox(LPCTSTR prompt, UINT type, UINT idPrompt);
    // What it shows, once owner and icon are known.
    virtual int ShowMessageBox(HWND wndOwner, LPCTSTR prompt, UINT type);
    virtual void DoWaitCursor(int code); // 1 begins, -1 ends, 0 shows it again
    void EnableModeless(BOOL enable);
    LRESULT ProcessWndProcException(CException* e, const MSG* msg) override;
    virtual void WinHelp(DWORD_PTR data, UINT cmd = HELP_CONTEXT);
    BOOL Enable3dControls() { return TRUE; }
    BOOL Enable3dControlsStatic() { return TRUE; }

    afx_msg void OnFileNew();
    afx_msg void OnFileOpen();
    afx_msg void OnAppExit();
    afx_msg void OnHelp();
    afx_msg void OnHelpIndex();
    afx_msg void OnHelpFinder();
    afx_msg void OnHelpUsing();
    afx_msg void OnUpdateRecentFileMenu(CCmdUI* cmdUI);
    afx_msg BOOL OnOpenRecentFile(UINT id);

    HINSTANCE m_hInstance = nullptr;
    LPTSTR m_lpCmdLine = nullptr;
    int m_nCmdShow = SW_SHOWNORMAL;
    LPCTSTR m_pszAppName = nullptr; // these names are made by _wcsdup and freed with the application
    LPCTSTR m_pszRegistryKey = nullptr;
    LPCTSTR m_pszExeName = nullptr;
    LPCTSTR m_pszHelpFilePath = nullptr;
    LPCTSTR m_pszProfileName = nullptr;
    CRecentFileList* m_pRecentFileList = nullptr;
    CDocManager* m_pDocManager = nullptr;
    CCommandLineInfo* m_pCmdInfo = nullptr;
    HGLOBAL m_hDevMode = nullptr; // of the chosen printer
    HGLOBAL m_hDevNames = nullptr;
    BOOL m_bHelpMode = FALSE;
    DWORD m_dwPromptContext = 0; // help for the message box that is open
    int m_nWaitCursorCount = 0;
    HCURSOR m_hcurWaitCursorRestore = nullptr;

protected:
    void LoadStdProfileSettings(UINT maxMRU = 4);
    void SaveStdProfileSettings();

private:
    friend int AfxWinMain(int argc, char** argv);
    void SetCurrentHandles();

    DECLARE_MESSAGE_MAP()
};

// Keeps the templates, asks for file names and opens documents.
class CDocManager : public CObject
{
    DECLARE_DYNAMIC(CDocManager)

public:
    CDocManager() = default;
    ~CDocManager() override;

    virtual void AddDocTemplate(CDocTemplate* docTemplate);
    virtual POSITION GetFirstDocTemplatePosition() const { return m_templateList.GetHeadPosition(); }
    virtual CDocTemplate* GetNextDocTemplate(POSITION& pos) const;
    virtual void OnFileNew();
    virtual void OnFileOpen();
    virtual BOOL DoPromptFileName(CString& fileName, UINT idsTitle, DWORD lFlags, BOOL openFileDialog,
                                  CDocTemplate* docTemplate);
    virtual CDocument* OpenDocumentFile(LPCTSTR fileName);
    virtual CDocument* OpenDocumentFile(LPCTSTR fileName, BOOL addToMRU);
    virtual BOOL SaveAllModified();
    virtual void CloseAllDocuments(BOOL endSession);
    virtual int GetOpenDocumentCount();

protected:
    // For file dialogs; without a template those of all.
    void GetFilters_(CDocTemplate* docTemplate, CString& filters, CString& defaultExtension) const;

    CPtrList m_templateList;
};

class CRecentFileList
{
public:
    CRecentFileList(UINT start, LPCTSTR section, LPCTSTR entryFormat, int size, int maxDispLen = 30);
    virtual ~CRecentFileList();

    int GetSize() const { return m_nSize; }
    CString& operator[](int index) { return m_arrNames[index]; }

    virtual void Remove(int index);
    virtual void Add(LPCTSTR pathName);
    // The name as a menu shows it: without the folder when it is the current one, else shortened in the middle.
    virtual BOOL GetDisplayName(CString& shownName, int index, LPCTSTR curDir, int curDirLength,
                                BOOL atLeastName = TRUE) const;
    virtual void UpdateMenu(CCmdUI* cmdUI);
    virtual void ReadList();
    virtual void WriteList();

    int m_nSize;
    CString* m_arrNames;
    CString m_strSectionName;
    CString m_strEntryFormat;
    UINT m_nStart; // the first entry's number in its name
    int m_nMaxDisplayLength;
    CString m_strOriginal; // the menu's text while the list is empty
};

// Shows the wait cursor as long as it lives.
class CWaitCursor
{
public:
    CWaitCursor();
    ~CWaitCursor();
    CWaitCursor(const CWaitCursor&) = delete;
    CWaitCursor& operator=(const CWaitCursor&) = delete;
    void Restore();
};

// --- What everybody asks for

CWinApp* AfxGetApp();
CWinThread* AfxGetThread();
CWnd* AfxGetMainWnd();
LPCTSTR AfxGetAppName();
HINSTANCE AfxGetInstanceHandle();
HINSTANCE AfxGetResourceHandle();
void AfxSetResourceHandle(HINSTANCE instResource);
// The module that has the resource, or the current one when none has.
HINSTANCE AfxFindResourceHandle(LPCTSTR name, LPCTSTR type);
int AfxLoadString(UINT id, LPTSTR buf, UINT maxBuf = 256);
// Part number subString of a text; FALSE and an empty text when there are fewer.
BOOL AfxExtractSubString(CString& rString, LPCTSTR fullString, int subString, TCHAR chSep = u'\n');
void AfxFormatString1(CString& rString, UINT ids, LPCTSTR lpsz1);
void AfxFormatString2(CString& rString, UINT ids, LPCTSTR lpsz1, LPCTSTR lpsz2);

int AfxMessageBox(LPCTSTR text, UINT type = MB_OK, UINT idHelp = 0);
int AfxMessageBox(UINT idPrompt, UINT type = MB_OK, UINT idHelp = UINT(-1));

// A class without a name of its own: one for each combination of the arguments.
LPCTSTR AfxRegisterWndClass(UINT classStyle, HCURSOR cursor = nullptr, HBRUSH hbrBackground = nullptr,
                            HICON icon = nullptr);
BOOL AfxRegisterClass(WNDCLASS* wndClass);
// Registers the library's own window classes that the bits name.
BOOL AfxEndDeferRegisterClass(LONG fToRegister);
BOOL AfxDeferRegisterClass(LONG fClass);
constexpr LONG AFX_WND_REG = 0x00001;
constexpr LONG AFX_WNDCONTROLBAR_REG = 0x00002;
constexpr LONG AFX_WNDMDIFRAME_REG = 0x00004;
constexpr LONG AFX_WNDFRAMEORVIEW_REG = 0x00008;
constexpr LONG AFX_WNDCOMMCTLS_REG = 0x00010;
LRESULT CALLBACK AfxWndProc(HWND window, UINT msg, WPARAM wParam, LPARAM lParam);
inline WNDPROC AfxGetAfxWndProc()
{
    return &AfxWndProc;
}

void AfxPostQuitMessage(int exitCode);
BOOL AfxOleInit(); // whether the thread takes drops and clipboard objects
BOOL AfxIsOleInitialized();
enum { CRIT_DYNLINKLIST = 0, CRIT_RUNTIMECLASSLIST = 0, CRIT_OBJECTFACTORYLIST = 1, CRIT_LOCKSHARED = 2, CRIT_MAX };
void AfxLockGlobals(int lockType);
void AfxUnlockGlobals(int lockType);

// The program starts here: the application object stands, the arguments are the desktop's.
int AfxWinMain(int argc, char** argv);

// Measures and colours that the library itself works with; read when the first frame is made and on changes.
struct AUX_DATA {
    int cxVScroll, cyHScroll;
    int cxIcon, cyIcon;
    int cxBorder2, cyBorder2;
    COLORREF clrBtnFace, clrBtnShadow, clrBtnHilite, clrBtnText, clrWindowFrame;
    HBRUSH hbrBtnFace, hbrWindowFrame;
    HCURSOR hcurWait, hcurArrow, hcurHelp;
    BOOL bWin4 = TRUE;
    void UpdateSysColors();
    void UpdateSysMetrics();
};
AUX_DATA& AfxGetAuxData();
#define afxData AfxGetAuxData()
