/*
 * Takes a program from its start to its end and gives it settings, documents, message boxes and a
 * wait cursor. The CWinApp constructor enters the object in the thread and module state, where
 * AfxWinMain finds it, stores the arguments, fills in missing names and then calls
 * InitApplication, InitInstance and Run. Settings go through a registry key built from the
 * registry key name and the profile name, so those must be set before anything is read. Work on
 * documents is handed to a document manager that exists only once a template has been added.
 */
#include "platform/mfc/App.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <optional>

#include "platform/base/Exceptions.h"
#include "platform/host/Host.h"
#include "platform/mfc/State.h"
#include "platform/system/Modules.h"
#include "platform/system/Paths.h"
#include "platform/system/Registry.h"
#include "platform/system/Threads.h"

IMPLEMENT_DYNAMIC(CWinApp, CWinThread)

BEGIN_MESSAGE_MAP(CWinApp, CWinThread)
ON_COMMAND(ID_APP_EXIT, &CWinApp::OnAppExit)
ON_UPDATE_COMMAND_UI(ID_FILE_MRU_FILE1, &CWinApp::OnUpdateRecentFileMenu)
ON_COMMAND_EX_RANGE(ID_FILE_MRU_FILE1, ID_FILE_MRU_FILE16, &CWinApp::OnOpenRecentFile)
END_MESSAGE_MAP()

namespace
{

// The names are freed one by one, since programs replace them.
void SetName(LPCTSTR& name, LPCTSTR value)
{
    // The old text is freed before the new one is copied, so value must not be the very pointer
    // that name holds. Whatever a program puts into these fields must come from malloc or _wcsdup.
    std::free(const_cast<LPTSTR>(name));
    name = nullptr;
    if (!value)
        return;
    // The ending zero is counted: a name of 5 characters takes (5 + 1) * 2 = 12 bytes.
    size_t bytes = (size_t(lstrlenW(value)) + 1) * sizeof(TCHAR);
    name = static_cast<LPCTSTR>(std::memcpy(std::malloc(bytes), value, bytes));
}

}

CWinApp::CWinApp(LPCTSTR appName)
{
    SetName(m_pszAppName, appName);
    m_nThreadID = GetCurrentThreadId();
    // The thread that constructs the application becomes its main thread.
    AfxGetThreadState()->m_pCurrentWinThread = this;
    AFX_MODULE_STATE* state = AfxGetModuleState();
    state->m_pCurrentWinApp = this;
    state->m_hCurrentInstanceHandle = m_hInstance = GetModuleHandleW(nullptr);
    // A resource module that was chosen before the application was constructed stays.
    if (!state->m_hCurrentResourceHandle)
        state->m_hCurrentResourceHandle = m_hInstance;
}

CWinApp::~CWinApp()
{
    delete m_pDocManager;
    delete m_pRecentFileList;
    AFX_MODULE_STATE* state = AfxGetModuleState();
    // Another application object may have registered itself since; its entry must stay.
    if (state->m_pCurrentWinApp == this) {
        state->m_pCurrentWinApp = nullptr;
        // The module state only borrowed m_pszAppName, which is freed below, so it gets a text
        // that outlives the object.
        state->m_lpszCurrentAppName = u"";
    }
    for (LPCTSTR* name : {&m_pszAppName, &m_pszRegistryKey, &m_pszExeName, &m_pszHelpFilePath, &m_pszProfileName})
        SetName(*name, nullptr);
}

BOOL CWinApp::InitApplication()
{
    return TRUE;
}

// Expects a constructed application object. The result is what Run or ExitInstance returns, or -1
// when there is no object or InitApplication fails.
int AfxWinMain(int argc, char** argv)
{
    CWinApp* app = AfxGetApp();
    if (!app) {
        std::fputs("The program ends: there is no application object.\n", stderr);
        return -1;
    }
    AFX_MODULE_STATE* state = AfxGetModuleState();
    state->m_arguments.clear();
    CString commandLine;
    for (int i = 1; i < argc; ++i) {
        if (std::string_view(argv[i]) == "-session") { // the desktop's, when it restores a session
            // The switch is followed by its value, which is skipped as well.
            ++i;
            continue;
        }
        state->m_arguments.emplace_back(platform::paths::FromNative(argv[i]));
        commandLine += (i > 1 ? u" " : u"") + state->m_arguments.back();
    }
    // Points into the local string, which is why the member is cleared before this function
    // returns.
    app->m_lpCmdLine = commandLine.GetBuffer(commandLine.GetLength());
    // The names have to be complete before the program's own start code runs, since settings and
    // message boxes use them.
    app->SetCurrentHandles();

    int code = -1;
    if (app->InitApplication()) {
        if (app->InitInstance()) {
            code = app->Run();
        } else {
            // A failed InitInstance may have made a window already. It is destroyed, the message
            // loop is skipped, and ExitInstance still cleans up and supplies the exit code.
            if (app->m_pMainWnd)
                app->m_pMainWnd->DestroyWindow();
            code = app->ExitInstance();
        }
    }
    platform::host::KeepClipboard();
    app->m_lpCmdLine = nullptr;
    _AFX_THREAD_STATE* thread = AfxGetThreadState();
    // The member is emptied before the deletion, so code that runs during it doesn't find a window
    // that is half gone.
    delete std::exchange(thread->m_pToolTip, nullptr);
    AfxDeleteTempMaps();
    return code;
}

void CWinApp::SetCurrentHandles()
{
    std::u16string program(MAX_PATH, 0);
    for (;;) { // an answer that doesn't fit is the length it needs
        DWORD length = GetModuleFileNameW(nullptr, program.data(), DWORD(program.size()));
        bool fits = length < program.size();
        program.resize(length);
        if (fits)
            break;
    }
    std::u16string name = platform::paths::NameOf(program);
    // Only missing names are filled in, and the order matters: the title falls back on the name of
    // the executable, and the profile name on the title.
    if (!m_pszExeName)
        SetName(m_pszExeName, name.c_str());
    if (!m_pszAppName) {
        CString title;
        SetName(m_pszAppName, title.LoadString(AFX_IDS_APP_TITLE) ? title.GetString() : m_pszExeName);
    }
    if (!m_pszProfileName)
        SetName(m_pszProfileName, m_pszAppName);
    // Borrowed, not copied: replacing m_pszAppName later leaves this pointer on freed memory
    // unless it is set anew.
    AfxGetModuleState()->m_lpszCurrentAppName = m_pszAppName;
}

int CWinApp::Run()
{
    // Without a window that ends the program, only a program that was started to serve others stays.
    if (!m_pMainWnd) {
        std::fputs("The program ends: InitInstance hasn't set m_pMainWnd.\n", stderr);
        // WM_QUIT already waits in the queue when the loop begins, so the loop ends once
        // PumpMessage reaches it.
        AfxPostQuitMessage(0);
    }
    return CWinThread::Run();
}

int CWinApp::ExitInstance()
{
    // An override of ExitInstance that doesn't call this one loses the changes to the recent
    // files.
    SaveStdProfileSettings();
    return CWinThread::ExitInstance();
}

BOOL CWinApp::OnIdle(LONG count)
{
    CWinThread::OnIdle(count);
    // The base class's answer is dropped. Count 0 gives TRUE and asks for one more round, count 1
    // gives FALSE, and the thread can wait for messages.
    return count < 1;
}

// --- Resources

HCURSOR CWinApp::LoadCursor(LPCTSTR resourceName) const
{
    // The name stands for a group of pictures in several sizes, so the search is for the group
    // type and not for a single cursor.
    return ::LoadCursorW(AfxFindResourceHandle(resourceName, RT_GROUP_CURSOR), resourceName);
}

HICON CWinApp::LoadIcon(LPCTSTR resourceName) const
{
    return ::LoadIconW(AfxFindResourceHandle(resourceName, RT_GROUP_ICON), resourceName);
}

// --- Settings

void CWinApp::SetRegistryKey(LPCTSTR registryKey)
{
    SetName(m_pszRegistryKey, registryKey);
    // The profile name goes back to the application's name. Since both names are part of the path,
    // values stored under the earlier path are no longer found.
    SetName(m_pszProfileName, m_pszAppName);
}

void CWinApp::SetRegistryKey(UINT idRegistryKey)
{
    CString key;
    if (key.LoadString(idRegistryKey))
        SetRegistryKey(key);
}

// With registry key "Tools" and profile "Editor" the path is Software\Tools\Editor, without a
// registry key Software\Editor. The key is created if missing, even when a caller only wants to
// read. The caller closes it; null means failure.
HKEY CWinApp::GetAppRegistryKey()
{
    CString path(u"Software\\");
    if (m_pszRegistryKey)
        path += CString(m_pszRegistryKey) + u"\\";
    path += m_pszProfileName;
    HKEY key = nullptr;
    DWORD disposition;
    RegCreateKeyExW(HKEY_CURRENT_USER, path, 0, nullptr, 0, KEY_READ | KEY_WRITE, nullptr, &key, &disposition);
    return key;
}

HKEY CWinApp::GetSectionKey(LPCTSTR section)
{
    HKEY application = GetAppRegistryKey();
    if (!application)
        return nullptr;
    HKEY key = nullptr;
    DWORD disposition;
    RegCreateKeyExW(application, section, 0, nullptr, 0, KEY_READ | KEY_WRITE, nullptr, &key, &disposition);
    // The section's key stays valid without its parent. It belongs to the caller, and ReadValue
    // and WriteValue close it for the methods below.
    RegCloseKey(application);
    return key;
}

namespace
{

// A value of the wanted type, or nothing.
std::optional<std::vector<BYTE>> ReadValue(HKEY key, LPCTSTR name, DWORD wanted)
{
    // Null is accepted so that the result of GetSectionKey can be passed on unchecked.
    if (!key)
        return {};
    std::optional<std::vector<BYTE>> value;
    DWORD type = 0, size = 0;
    // The first query yields only type and size, the second the data.
    if (RegQueryValueExW(key, name, nullptr, &type, nullptr, &size) == ERROR_SUCCESS && type == wanted) {
        value.emplace(size);
        // The value may have changed between the two queries, so type and size are checked again,
        // and one that has outgrown the buffer counts as missing.
        if (RegQueryValueExW(key, name, nullptr, &type, value->data(), &size) == ERROR_SUCCESS && type == wanted)
            value->resize(std::min<size_t>(size, value->size()));
        else
            value.reset();
    }
    RegCloseKey(key);
    return value;
}

// Closes the key whether or not writing succeeds, so callers must not use it afterwards.
BOOL WriteValue(HKEY key, LPCTSTR name, DWORD type, const void* data, size_t size)
{
    if (!key)
        return FALSE;
    LSTATUS result = RegSetValueExW(key, name, 0, type, static_cast<const BYTE*>(data), DWORD(size));
    RegCloseKey(key);
    return result == ERROR_SUCCESS;
}

}

UINT CWinApp::GetProfileInt(LPCTSTR section, LPCTSTR entry, int fallback)
{
    auto value = ReadValue(GetSectionKey(section), entry, REG_DWORD);
    // A missing value, one of another type and one of the wrong size all lead to the fallback.
    if (!value || value->size() != sizeof(DWORD))
        return UINT(fallback);
    DWORD number;
    std::memcpy(&number, value->data(), sizeof number);
    // A negative number comes back as its unsigned pattern: -1 was stored as 0xFFFFFFFF, and a
    // conversion to int gives -1 again.
    return number;
}

BOOL CWinApp::WriteProfileInt(LPCTSTR section, LPCTSTR entry, int value)
{
    return WriteValue(GetSectionKey(section), entry, REG_DWORD, &value, sizeof value);
}

CString CWinApp::GetProfileString(LPCTSTR section, LPCTSTR entry, LPCTSTR fallback)
{
    auto value = ReadValue(GetSectionKey(section), entry, REG_SZ);
    if (!value)
        return fallback;
    // Stored sizes are in bytes: 12 bytes make 6 characters, the last normally the ending zero.
    // The string adds a zero of its own, so a value stored without one is read correctly too.
    std::u16string text(value->size() / sizeof(TCHAR), 0);
    std::memcpy(text.data(), value->data(), text.size() * sizeof(TCHAR));
    // Going through c_str cuts the text at its first zero, so the stored one isn't counted as a
    // character.
    return text.c_str();
}

BOOL CWinApp::WriteProfileString(LPCTSTR section, LPCTSTR entry, LPCTSTR value)
{
    if (entry && value)
        return WriteValue(GetSectionKey(section), entry, REG_SZ, value, (size_t(lstrlenW(value)) + 1) * sizeof(TCHAR));
    // Without a text the entry goes, without an entry the section.
    HKEY key = entry ? GetSectionKey(section) : GetAppRegistryKey();
    if (!key)
        return FALSE;
    LSTATUS result = entry ? RegDeleteValueW(key, entry) : RegDeleteKeyW(key, section);
    RegCloseKey(key);
    // Deleting what isn't there counts as success.
    return result == ERROR_SUCCESS || result == ERROR_FILE_NOT_FOUND;
}

// On failure the outputs are null and 0. An empty value succeeds with 0 bytes, and its array still
// has to be freed by the caller.
BOOL CWinApp::GetProfileBinary(LPCTSTR section, LPCTSTR entry, LPBYTE* data, UINT* bytes)
{
    *data = nullptr;
    *bytes = 0;
    auto value = ReadValue(GetSectionKey(section), entry, REG_BINARY);
    if (!value)
        return FALSE;
    *data = new BYTE[value->size()];
    *bytes = UINT(value->size());
    std::copy(value->begin(), value->end(), *data);
    return TRUE;
}

BOOL CWinApp::WriteProfileBinary(LPCTSTR section, LPCTSTR entry, LPBYTE data, UINT bytes)
{
    return WriteValue(GetSectionKey(section), entry, REG_BINARY, data, bytes);
}

static constexpr LPCTSTR recentFilesSection = u"Recent File List";
static constexpr LPCTSTR recentFilesEntry = u"File%d";

void CWinApp::LoadStdProfileSettings(UINT maxMRU)
{
    // A maximum of 0 means no list at all, and a second call keeps the list that exists.
    if (maxMRU == 0 || m_pRecentFileList)
        return;
    m_pRecentFileList = new CRecentFileList(0, recentFilesSection, recentFilesEntry, int(maxMRU));
    m_pRecentFileList->ReadList();
}

void CWinApp::SaveStdProfileSettings()
{
    if (m_pRecentFileList)
        m_pRecentFileList->WriteList();
}

// --- The command line

void CWinApp::ParseCommandLine(CCommandLineInfo& rCmdInfo)
{
    // The separate arguments are used and not the joined m_lpCmdLine, so a path with spaces stays
    // in one piece.
    const std::vector<CString>& arguments = AfxGetModuleState()->m_arguments;
    for (size_t i = 0; i < arguments.size(); ++i) {
        // Paths begin with "/", so only a dash makes a switch.
        bool isSwitch = arguments[i].GetLength() > 1 && arguments[i][0] == u'-';
        rCmdInfo.ParseParam(arguments[i].GetString() + (isSwitch ? 1 : 0), isSwitch, i + 1 == arguments.size());
    }
}

// The first argument that isn't a switch becomes the file; later ones are ignored. Switches have
// no effect here and are left to overrides.
void CCommandLineInfo::ParseParam(LPCTSTR param, BOOL flag, BOOL last)
{
    if (!flag && m_strFileName.IsEmpty())
        m_strFileName = param;
    // Only the default command turns into opening a file. An override that has chosen FileNothing
    // keeps its choice even when a file is named.
    if (m_nShellCommand == FileNew && !m_strFileName.IsEmpty())
        m_nShellCommand = FileOpen;
}

BOOL CWinApp::ProcessShellCommand(CCommandLineInfo& rCmdInfo)
{
    switch (rCmdInfo.m_nShellCommand) {
    case CCommandLineInfo::FileNew:
        // The command is routed first, so that a program's own handler for it is used; OnFileNew
        // is called directly only when nobody took it.
        if (!OnCmdMsg(ID_FILE_NEW, CN_COMMAND, nullptr, nullptr))
            OnFileNew();
        // OnFileNew returns nothing, so success is judged by whether there is a main window now.
        return m_pMainWnd != nullptr;
    case CCommandLineInfo::FileOpen: return OpenDocumentFile(rCmdInfo.m_strFileName) != nullptr;
    default: return TRUE;
    }
}

// --- Messages to the user, waiting, help

int CWinApp::ShowMessageBox(HWND wndOwner, LPCTSTR prompt, UINT type)
{
    return ::MessageBoxW(wndOwner, prompt, AfxGetAppName(), type);
}

int CWinApp::DoMessageBox(LPCTSTR prompt, UINT type, UINT idPrompt)
{
    EnableModeless(FALSE);
    HWND top = nullptr;
    HWND owner = CWnd::GetSafeOwner_(nullptr, &top);

    // Boxes can be nested, so the outer help context is kept and put back. While this box is open,
    // OnHelp uses the new one.
    DWORD outerContext = m_dwPromptContext;
    if (idPrompt)
        m_dwPromptContext = HID_BASE_PROMPT + idPrompt;
    // An icon chosen by the caller stays. Otherwise the buttons decide: OK and OK/Cancel get an
    // exclamation mark, the Yes/No kinds a question mark, others none.
    if (!(type & MB_ICONMASK)) {
        UINT buttons = type & MB_TYPEMASK;
        if (buttons == MB_OK || buttons == MB_OKCANCEL)
            type |= MB_ICONEXCLAMATION;
        else if (buttons == MB_YESNO || buttons == MB_YESNOCANCEL)
            type |= MB_ICONQUESTION;
    }
    // A frame that is disabled takes all around it along. The owner is to have the activation again afterwards.
    if (top)
        ::EnableWindow(owner, TRUE);
    int answer = ShowMessageBox(owner, prompt, type);

    m_dwPromptContext = outerContext;
    // The window may have been destroyed while the box was open.
    if (::IsWindow(top))
        ::EnableWindow(top, TRUE);
    EnableModeless(TRUE);
    return answer;
}

// Only frames inside other programs have modeless windows that the system doesn't know to disable.
void CWinApp::EnableModeless(BOOL enable) {}

void CWinApp::DoWaitCursor(int code)
{
    // Counts nested waits and stops at 0, so one end too many doesn't spoil the next begin. After
    // begin, begin, end the count is 1 and the wait cursor stays; the second end restores the old
    // one.
    m_nWaitCursorCount = std::max(m_nWaitCursorCount + code, 0);
    if (m_nWaitCursorCount == 0) {
        ::SetCursor(m_hcurWaitCursorRestore);
        return;
    }
    HCURSOR before = ::SetCursor(afxData.hcurWait);
    // Only the outermost begin keeps the cursor it replaced; an inner one would keep the wait
    // cursor itself.
    if (code > 0 && m_nWaitCursorCount == 1)
        m_hcurWaitCursorRestore = before;
}

// Failures while a window is created or painted are left to the base class. All others are
// reported here, except those that the user caused and already knows of.
LRESULT CWinApp::ProcessWndProcException(CException* e, const MSG* msg)
{
    if (msg->message == UINT(WM_CREATE) || msg->message == UINT(WM_PAINT))
        return CWinThread::ProcessWndProcException(e, msg);
    if (e->IsKindOf(RUNTIME_CLASS(CUserException)))
        return 0; // the user knows already
    bool isCommand = msg->message == UINT(WM_COMMAND);
    e->ReportError(MB_ICONEXCLAMATION, isCommand ? AFX_IDP_COMMAND_FAILURE : AFX_IDP_INTERNAL_FAILURE);
    return isCommand; // it was the right handler, so nobody else shall try
}

void CWinApp::WinHelp(DWORD_PTR data, UINT cmd)
{
    // There is no viewer for such help; programs put their own in this place.
}

void CWinApp::OnHelp()
{
    // While a message box with a help context is open, help is about that box; otherwise the main
    // window decides.
    if (m_dwPromptContext)
        WinHelp(m_dwPromptContext);
    else if (m_pMainWnd)
        m_pMainWnd->OnHelp();
}

void CWinApp::OnHelpIndex()
{
    WinHelp(0, HELP_INDEX);
}

void CWinApp::OnHelpFinder()
{
    WinHelp(0, HELP_FINDER);
}

void CWinApp::OnHelpUsing()
{
    WinHelp(0, HELP_HELPONHELP);
}

void CWinApp::OnAppExit()
{
    // As if the user had closed the main window: documents are asked first.
    if (m_pMainWnd)
        m_pMainWnd->SendMessage(WM_CLOSE);
}

void CWinApp::HideApplication()
{
    m_pMainWnd->ShowWindow(SW_HIDE);
    // Also moves the window behind all others without activating it. A main window must exist.
    m_pMainWnd->SetWindowPos(&CWnd::wndBottom, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}

// --- Documents

void CWinApp::AddDocTemplate(CDocTemplate* docTemplate)
{
    // Made with the first template. The methods below therefore treat a missing manager as a
    // program without documents.
    if (!m_pDocManager)
        m_pDocManager = new CDocManager;
    m_pDocManager->AddDocTemplate(docTemplate);
}

POSITION CWinApp::GetFirstDocTemplatePosition() const
{
    return m_pDocManager ? m_pDocManager->GetFirstDocTemplatePosition() : nullptr;
}

CDocTemplate* CWinApp::GetNextDocTemplate(POSITION& pos) const
{
    // There is no check for a manager: pos must be a position that isn't null, and
    // GetFirstDocTemplatePosition returns null without a manager.
    return m_pDocManager->GetNextDocTemplate(pos);
}

CDocument* CWinApp::OpenDocumentFile(LPCTSTR fileName)
{
    // Opening by name alone also enters the file in the recent files.
    return OpenDocumentFile(fileName, TRUE);
}

CDocument* CWinApp::OpenDocumentFile(LPCTSTR fileName, BOOL addToMRU)
{
    return m_pDocManager ? m_pDocManager->OpenDocumentFile(fileName, addToMRU) : nullptr;
}

BOOL CWinApp::DoPromptFileName(CString& fileName, UINT idsTitle, DWORD lFlags, BOOL openFileDialog,
                               CDocTemplate* docTemplate)
{
    return m_pDocManager && m_pDocManager->DoPromptFileName(fileName, idsTitle, lFlags, openFileDialog, docTemplate);
}

int CWinApp::GetOpenDocumentCount()
{
    return m_pDocManager ? m_pDocManager->GetOpenDocumentCount() : 0;
}

BOOL CWinApp::SaveAllModified()
{
    // Without a manager nothing can be unsaved, so the caller may go on.
    return !m_pDocManager || m_pDocManager->SaveAllModified();
}

void CWinApp::CloseAllDocuments(BOOL endSession)
{
    if (m_pDocManager)
        m_pDocManager->CloseAllDocuments(endSession);
}

void CWinApp::OnFileNew()
{
    if (m_pDocManager)
        m_pDocManager->OnFileNew();
}

void CWinApp::OnFileOpen()
{
    if (m_pDocManager)
        m_pDocManager->OnFileOpen();
}

void CWinApp::AddToRecentFileList(LPCTSTR pathName)
{
    if (m_pRecentFileList)
        m_pRecentFileList->Add(platform::paths::Canonical(pathName).c_str());
}

void CWinApp::OnUpdateRecentFileMenu(CCmdUI* cmdUI)
{
    if (m_pRecentFileList)
        m_pRecentFileList->UpdateMenu(cmdUI);
    else
        cmdUI->Enable(FALSE);
}

BOOL CWinApp::OnOpenRecentFile(UINT id)
{
    // Command ids are consecutive: ID_FILE_MRU_FILE1 + 2 gives index 2, the third entry. FALSE for
    // an unused entry leaves the command to other handlers.
    int index = int(id - ID_FILE_MRU_FILE1);
    if (!m_pRecentFileList || index >= m_pRecentFileList->GetSize() || (*m_pRecentFileList)[index].IsEmpty())
        return FALSE;
    // The list changes while the file is opened.
    CString path = (*m_pRecentFileList)[index];
    // The user may as well have kept the document that has unsaved changes.
    if (!OpenDocumentFile(path) && GetFileAttributesW(path) == INVALID_FILE_ATTRIBUTES)
        m_pRecentFileList->Remove(index);
    // The command counts as handled even when the file couldn't be opened.
    return TRUE;
}

// --- Waiting

CWaitCursor::CWaitCursor()
{
    // Objects may be nested, since the application counts them. Without an application object they
    // do nothing.
    if (CWinApp* app = AfxGetApp())
        app->BeginWaitCursor();
}

CWaitCursor::~CWaitCursor()
{
    if (CWinApp* app = AfxGetApp())
        app->EndWaitCursor();
}

// For use after something else, such as a message box, has changed the cursor during the wait.
void CWaitCursor::Restore()
{
    if (CWinApp* app = AfxGetApp())
        app->RestoreWaitCursor();
}
