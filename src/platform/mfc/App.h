#pragma once
// The application and its thread: the message loop, idle time, documents, recent files, settings.

#include "platform/base/Collections.h"
#include "platform/mfc/Dialogs.h"

class CDocManager;
class CDocTemplate;
class CDocument;
class CException;
class CRecentFileList;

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
    virtual BOOL PreTranslateMessage(MSG* pMsg);
    virtual BOOL OnIdle(LONG lCount); // TRUE: there is more to do
    virtual BOOL IsIdleMessage(MSG* pMsg);
    virtual BOOL ProcessMessageFilter(int code, LPMSG lpMsg);
    virtual LRESULT ProcessWndProcException(CException* e, const MSG* pMsg);
    virtual CWnd* GetMainWnd();
    BOOL PostThreadMessage(UINT message, WPARAM wParam, LPARAM lParam);

    CWnd* m_pMainWnd = nullptr;
    CWnd* m_pActiveWnd = nullptr; // an embedded frame, where there is one
    BOOL m_bAutoDelete = TRUE;
    DWORD m_nThreadID = 0;
    MSG m_msgCur{};

protected:
    BOOL DispatchThreadMessage(MSG* pMsg);

private:
    POINT m_lastMousePosition{};
    UINT m_lastMouseMessage = 0;
};

class CCommandLineInfo : public CObject
{
public:
    enum { FileNew, FileOpen, FileNothing = -1 };

    // One argument: a switch without its dash, or a file.
    virtual void ParseParam(LPCTSTR pszParam, BOOL bFlag, BOOL bLast);

    BOOL m_bShowSplash = TRUE;
    int m_nShellCommand = FileNew;
    CString m_strFileName;
};

class CWinApp : public CWinThread
{
    DECLARE_DYNAMIC(CWinApp)

public:
    explicit CWinApp(LPCTSTR lpszAppName = nullptr);
    ~CWinApp() override;

    virtual BOOL InitApplication();
    BOOL InitInstance() override { return TRUE; }
    int Run() override;
    int ExitInstance() override;
    BOOL OnIdle(LONG lCount) override;

    // --- Resources
    HCURSOR LoadCursor(LPCTSTR lpszResourceName) const;
    HCURSOR LoadCursor(UINT nIDResource) const { return LoadCursor(MAKEINTRESOURCEW(nIDResource)); }
    HCURSOR LoadStandardCursor(LPCTSTR lpszCursorName) const { return ::LoadCursorW(nullptr, lpszCursorName); }
    HICON LoadIcon(LPCTSTR lpszResourceName) const;
    HICON LoadIcon(UINT nIDResource) const { return LoadIcon(MAKEINTRESOURCEW(nIDResource)); }
    HICON LoadStandardIcon(LPCTSTR lpszIconName) const { return ::LoadIconW(nullptr, lpszIconName); }

    // --- Settings: in the registry under Software, the registry key and the profile name
    void SetRegistryKey(LPCTSTR lpszRegistryKey);
    void SetRegistryKey(UINT nIDRegistryKey);
    HKEY GetAppRegistryKey();
    HKEY GetSectionKey(LPCTSTR lpszSection);
    virtual UINT GetProfileInt(LPCTSTR lpszSection, LPCTSTR lpszEntry, int nDefault);
    virtual BOOL WriteProfileInt(LPCTSTR lpszSection, LPCTSTR lpszEntry, int nValue);
    virtual CString GetProfileString(LPCTSTR lpszSection, LPCTSTR lpszEntry, LPCTSTR lpszDefault = nullptr);
    virtual BOOL WriteProfileString(LPCTSTR lpszSection, LPCTSTR lpszEntry, LPCTSTR lpszValue);
    virtual BOOL GetProfileBinary(LPCTSTR lpszSection, LPCTSTR lpszEntry, LPBYTE* ppData, UINT* pBytes); // delete[]
    virtual BOOL WriteProfileBinary(LPCTSTR lpszSection, LPCTSTR lpszEntry, LPBYTE pData, UINT nBytes);

    // --- Documents and files
    void AddDocTemplate(CDocTemplate* pTemplate);
    POSITION GetFirstDocTemplatePosition() const;
    CDocTemplate* GetNextDocTemplate(POSITION& pos) const;
    virtual CDocument* OpenDocumentFile(LPCTSTR lpszFileName);
    virtual CDocument* OpenDocumentFile(LPCTSTR lpszFileName, BOOL bAddToMRU);
    virtual void AddToRecentFileList(LPCTSTR lpszPathName);
    BOOL DoPromptFileName(CString& fileName, UINT nIDSTitle, DWORD lFlags, BOOL bOpenFileDialog,
                          CDocTemplate* pTemplate);
    int GetOpenDocumentCount();
    virtual BOOL SaveAllModified();
    void CloseAllDocuments(BOOL bEndSession);
    void HideApplication();

    void ParseCommandLine(CCommandLineInfo& rCmdInfo);
    BOOL ProcessShellCommand(CCommandLineInfo& rCmdInfo);

    // --- Messages and waiting
    virtual int DoMessageBox(LPCTSTR lpszPrompt, UINT nType, UINT nIDPrompt);
    // What it shows, once owner and icon are known.
    virtual int ShowMessageBox(HWND hWndOwner, LPCTSTR lpszPrompt, UINT nType);
    virtual void DoWaitCursor(int nCode); // 1 begins, -1 ends, 0 shows it again
    void EnableModeless(BOOL bEnable);
    LRESULT ProcessWndProcException(CException* e, const MSG* pMsg) override;
    virtual void WinHelp(DWORD_PTR dwData, UINT nCmd = HELP_CONTEXT);
    BOOL Enable3dControls() { return TRUE; }
    BOOL Enable3dControlsStatic() { return TRUE; }

    afx_msg void OnFileNew();
    afx_msg void OnFileOpen();
    afx_msg void OnAppExit();
    afx_msg void OnHelp();
    afx_msg void OnHelpIndex();
    afx_msg void OnHelpFinder();
    afx_msg void OnHelpUsing();
    afx_msg void OnUpdateRecentFileMenu(CCmdUI* pCmdUI);
    afx_msg BOOL OnOpenRecentFile(UINT nID);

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
    BOOL m_bHelpMode = FALSE;
    DWORD m_dwPromptContext = 0; // help for the message box that is open
    int m_nWaitCursorCount = 0;
    HCURSOR m_hcurWaitCursorRestore = nullptr;

protected:
    void LoadStdProfileSettings(UINT nMaxMRU = 4);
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

    virtual void AddDocTemplate(CDocTemplate* pTemplate);
    virtual POSITION GetFirstDocTemplatePosition() const { return m_templateList.GetHeadPosition(); }
    virtual CDocTemplate* GetNextDocTemplate(POSITION& pos) const;
    virtual void OnFileNew();
    virtual void OnFileOpen();
    virtual BOOL DoPromptFileName(CString& fileName, UINT nIDSTitle, DWORD lFlags, BOOL bOpenFileDialog,
                                  CDocTemplate* pTemplate);
    virtual CDocument* OpenDocumentFile(LPCTSTR lpszFileName);
    virtual CDocument* OpenDocumentFile(LPCTSTR lpszFileName, BOOL bAddToMRU);
    virtual BOOL SaveAllModified();
    virtual void CloseAllDocuments(BOOL bEndSession);
    virtual int GetOpenDocumentCount();

protected:
    // For file dialogs; without a template those of all.
    void GetFilters_(CDocTemplate* pTemplate, CString& filters, CString& defaultExtension) const;

    CPtrList m_templateList;
};

class CRecentFileList
{
public:
    CRecentFileList(UINT nStart, LPCTSTR lpszSection, LPCTSTR lpszEntryFormat, int nSize, int nMaxDispLen = 30);
    virtual ~CRecentFileList();

    int GetSize() const { return m_nSize; }
    CString& operator[](int nIndex) { return m_arrNames[nIndex]; }

    virtual void Remove(int nIndex);
    virtual void Add(LPCTSTR lpszPathName);
    // The name as a menu shows it: without the folder when it is the current one, else shortened in the middle.
    virtual BOOL GetDisplayName(CString& strName, int nIndex, LPCTSTR lpszCurDir, int nCurDir,
                                BOOL bAtLeastName = TRUE) const;
    virtual void UpdateMenu(CCmdUI* pCmdUI);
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
void AfxSetResourceHandle(HINSTANCE hInstResource);
// The module that has the resource, or the current one when none has.
HINSTANCE AfxFindResourceHandle(LPCTSTR lpszName, LPCTSTR lpszType);
int AfxLoadString(UINT nID, LPTSTR lpszBuf, UINT nMaxBuf = 256);
// Part number iSubString of a text; FALSE and an empty text when there are fewer.
BOOL AfxExtractSubString(CString& rString, LPCTSTR lpszFullString, int iSubString, TCHAR chSep = u'\n');
void AfxFormatString1(CString& rString, UINT nIDS, LPCTSTR lpsz1);
void AfxFormatString2(CString& rString, UINT nIDS, LPCTSTR lpsz1, LPCTSTR lpsz2);

int AfxMessageBox(LPCTSTR lpszText, UINT nType = MB_OK, UINT nIDHelp = 0);
int AfxMessageBox(UINT nIDPrompt, UINT nType = MB_OK, UINT nIDHelp = UINT(-1));

// A class without a name of its own: one for each combination of the arguments.
LPCTSTR AfxRegisterWndClass(UINT nClassStyle, HCURSOR hCursor = nullptr, HBRUSH hbrBackground = nullptr,
                            HICON hIcon = nullptr);
BOOL AfxRegisterClass(WNDCLASS* lpWndClass);
// Registers the library's own window classes that the bits name.
BOOL AfxEndDeferRegisterClass(LONG fToRegister);
BOOL AfxDeferRegisterClass(LONG fClass);
constexpr LONG AFX_WND_REG = 0x00001;
constexpr LONG AFX_WNDCONTROLBAR_REG = 0x00002;
constexpr LONG AFX_WNDMDIFRAME_REG = 0x00004;
constexpr LONG AFX_WNDFRAMEORVIEW_REG = 0x00008;
constexpr LONG AFX_WNDCOMMCTLS_REG = 0x00010;
LRESULT CALLBACK AfxWndProc(HWND hWnd, UINT nMsg, WPARAM wParam, LPARAM lParam);
inline WNDPROC AfxGetAfxWndProc()
{
    return &AfxWndProc;
}

void AfxPostQuitMessage(int nExitCode);
BOOL AfxOleInit(); // whether the thread takes drops and clipboard objects
BOOL AfxIsOleInitialized();
enum { CRIT_DYNLINKLIST = 0, CRIT_RUNTIMECLASSLIST = 0, CRIT_OBJECTFACTORYLIST = 1, CRIT_LOCKSHARED = 2, CRIT_MAX };
void AfxLockGlobals(int nLockType);
void AfxUnlockGlobals(int nLockType);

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
