// The functions that the class library offers beside its classes.
#include <mutex>
#include <set>

#include "platform/com/Unknown.h"
#include "platform/mfc/State.h"
#include "platform/system/Modules.h"
#include "platform/system/Settings.h"
#include "platform/user/Queue.h"

CWinApp* AfxGetApp()
{
    return AfxGetModuleState()->m_pCurrentWinApp;
}

CWinThread* AfxGetThread()
{
    return AfxGetThreadState()->m_pCurrentWinThread;
}

// On a thread without a CWinThread object the application stands in, so a worker thread gets the
// program's main window. Without an application either, the answer is null.
CWnd* AfxGetMainWnd()
{
    CWinThread* thread = AfxGetThread();
    if (!thread)
        thread = AfxGetApp(); // whose window other threads tell that they are ready
    return thread ? thread->GetMainWnd() : nullptr;
}

LPCTSTR AfxGetAppName()
{
    // Until SetCurrentHandles has filled in the application's name, or when there is no
    // application object, the name kept in the module state serves.
    CWinApp* app = AfxGetApp();
    return app && app->m_pszAppName ? app->m_pszAppName : AfxGetModuleState()->m_lpszCurrentAppName;
}

// --- Resources

HINSTANCE AfxGetInstanceHandle()
{
    // The CWinApp constructor sets this handle; a call before that gets the program's own module.
    HINSTANCE module = AfxGetModuleState()->m_hCurrentInstanceHandle;
    return module ? module : GetModuleHandleW(nullptr);
}

HINSTANCE AfxGetResourceHandle()
{
    HINSTANCE module = AfxGetModuleState()->m_hCurrentResourceHandle;
    return module ? module : AfxGetInstanceHandle();
}

void AfxSetResourceHandle(HINSTANCE instResource)
{
    AfxGetModuleState()->m_hCurrentResourceHandle = instResource;
}

HINSTANCE AfxFindResourceHandle(LPCTSTR name, LPCTSTR type)
{
    HINSTANCE current = AfxGetResourceHandle();
    HINSTANCE program = AfxGetInstanceHandle();
    // The program is searched only when another module is current and lacks the resource. If
    // neither has it, the current module is returned, so a caller can't take the result as proof
    // that the resource exists.
    if (current != program && !FindResourceW(current, name, type) && FindResourceW(program, name, type))
        return program;
    return current;
}

// String 100, for example, lies in table (100 >> 4) + 1 = 7, and that table decides which module
// is read. A module that has the table but not this string therefore still wins over the program.
int AfxLoadString(UINT id, LPTSTR buf, UINT maxBuf)
{
    // Strings lie in tables of 16, which are what modules are searched for.
    HINSTANCE module = AfxFindResourceHandle(MAKEINTRESOURCEW((id >> 4) + 1), RT_STRING);
    int length = LoadStringW(module, id, buf, int(maxBuf));
    // Callers that ignore the length still find an ended text, so buf needs room for at least one
    // character.
    if (length == 0)
        buf[0] = 0;
    return length;
}

// Parts count from 0. In "a\nb\n" part 1 is "b", part 2 is empty but exists, since a separator
// stands before it, and part 3 gives FALSE.
BOOL AfxExtractSubString(CString& rString, LPCTSTR fullString, int subString, TCHAR chSep)
{
    rString.Empty();
    if (!fullString)
        return FALSE;
    LPCTSTR start = fullString;
    for (; subString > 0; --subString) {
        while (*start && *start != chSep)
            ++start;
        // The text ended before the separator that would open the wanted part.
        if (!*start)
            return FALSE;
        ++start;
    }
    LPCTSTR end = start;
    while (*end && *end != chSep)
        ++end;
    rString = CString(start, int(end - start));
    return TRUE;
}

// "%1" and "%2" stand for the texts; texts that hold such signs themselves stay as they are.
static void FormatStrings(CString& result, UINT id, std::initializer_list<LPCTSTR> texts)
{
    CString format, filled;
    format.LoadString(id);
    for (int i = 0; i < format.GetLength(); ++i) {
        // Only one digit counts, so "%12" is the first text followed by "2". Any other character
        // after the sign gives a number out of range, and "%3" with two texts does too; both are
        // copied unchanged.
        int number = format[i] == u'%' && i + 1 < format.GetLength() ? format[i + 1] - u'0' : 0;
        if (number < 1 || number > int(texts.size())) {
            filled += format[i];
            continue;
        }
        // A null text makes its sign vanish.
        if (LPCTSTR text = texts.begin()[number - 1])
            filled += text;
        // Skips the digit; the loop itself skips the percent sign.
        ++i;
    }
    // Assigned only at the end, because one of the texts may point into result, as when a string
    // is formatted into itself.
    result = filled;
}

void AfxFormatString1(CString& rString, UINT ids, LPCTSTR lpsz1)
{
    FormatStrings(rString, ids, {lpsz1});
}

void AfxFormatString2(CString& rString, UINT ids, LPCTSTR lpsz1, LPCTSTR lpsz2)
{
    FormatStrings(rString, ids, {lpsz1, lpsz2});
}

int AfxMessageBox(LPCTSTR text, UINT type, UINT idHelp)
{
    // The lambda holds only the pointer, so the text has to stay alive until the interface thread
    // has answered.
    if (!platform::IsInterfaceThread()) // whose active window owns it
        return int(
            platform::DoOnInterfaceThread(::GetTopWindow(nullptr), [=] { return AfxMessageBox(text, type, idHelp); }));
    // DoMessageBox is virtual, so a program that overrides it also changes the boxes asked for
    // here.
    if (CWinApp* app = AfxGetApp())
        return app->DoMessageBox(text, type, idHelp);
    return ::MessageBoxW(nullptr, text, AfxGetAppName(), type);
}

int AfxMessageBox(UINT idPrompt, UINT type, UINT idHelp)
{
    CString prompt;
    prompt.LoadString(idPrompt);
    // Without a help id of its own, the box uses the id of its prompt as the help context.
    return AfxMessageBox(prompt, type, idHelp == UINT(-1) ? idPrompt : idHelp);
}

// --- Window classes

BOOL AfxRegisterClass(WNDCLASS* wndClass)
{
    WNDCLASS known;
    // A class that is already known counts as success, so registering twice does no harm, but the
    // first registration's settings remain in force.
    return ::GetClassInfoW(wndClass->hInstance, wndClass->lpszClassName, &known) || ::RegisterClassW(wndClass);
}

LPCTSTR AfxRegisterWndClass(UINT classStyle, HCURSOR cursor, HBRUSH hbrBackground, HICON icon)
{
    // Callers keep the name, so it lives as long as the program.
    static auto* names = new std::set<std::u16string>;

    CString name;
    // The name is made of the arguments, so equal arguments lead to the same class and different
    // ones never share one.
    name.Format(u"Afx:%x:%p:%p:%p", classStyle, cursor, hbrBackground, icon);
    // Elements of a set don't move when others are added, so the pointer stays valid; a name that
    // is already there yields the stored copy.
    LPCTSTR stored = names->emplace(name.GetString()).first->c_str();
    WNDCLASS windowClass{};
    windowClass.style = classStyle;
    windowClass.lpfnWndProc = &::DefWindowProcW;
    windowClass.hInstance = AfxGetInstanceHandle();
    windowClass.hCursor = cursor;
    windowClass.hbrBackground = hbrBackground;
    windowClass.hIcon = icon;
    windowClass.lpszClassName = stored;
    if (!AfxRegisterClass(&windowClass))
        AfxThrowResourceException();
    return stored;
}

BOOL AfxEndDeferRegisterClass(LONG fToRegister)
{
    constexpr UINT styles = CS_DBLCLKS | CS_HREDRAW | CS_VREDRAW;
    struct Own {
        LONG bit;
        LPCTSTR name;
        UINT style;
        int background; // a COLOR_ index
    };
    static constexpr Own classes[] = {
        {AFX_WND_REG, u"AfxWnd", styles, -1},
        {AFX_WNDCONTROLBAR_REG, u"AfxControlBar", 0, COLOR_BTNFACE},
        {AFX_WNDFRAMEORVIEW_REG, u"AfxFrameOrView", styles, COLOR_WINDOW},
    };
    // Bits that the table doesn't list register nothing and don't make the call fail.
    for (const Own& own : classes) {
        if (!(fToRegister & own.bit))
            continue;
        WNDCLASS windowClass{};
        windowClass.style = own.style;
        windowClass.lpfnWndProc = &::DefWindowProcW;
        windowClass.hInstance = AfxGetInstanceHandle();
        windowClass.hCursor = ::LoadCursorW(nullptr, IDC_ARROW);
        // A class takes a system colour as its index plus one, which keeps index 0 apart from
        // null. A null brush means that the background isn't erased.
        windowClass.hbrBackground = own.background < 0 ? nullptr : HBRUSH(UINT_PTR(own.background) + 1);
        windowClass.lpszClassName = own.name;
        if (!AfxRegisterClass(&windowClass))
            return FALSE;
    }
    return TRUE; // the common controls are always there
}

BOOL AfxDeferRegisterClass(LONG fClass)
{
    return AfxEndDeferRegisterClass(fClass);
}

// --- Program and threads

void AfxPostQuitMessage(int exitCode)
{
    ::PostQuitMessage(exitCode);
}

BOOL AfxOleInit()
{
    _AFX_THREAD_STATE* state = AfxGetThreadState();
    // The flag belongs to the thread and records success, so OleInitialize succeeds at most once
    // for it here, while a failed attempt is repeated at the next call.
    if (!state->m_bNeedTerm)
        state->m_bNeedTerm = SUCCEEDED(::OleInitialize(nullptr));
    return state->m_bNeedTerm;
}

BOOL AfxIsOleInitialized()
{
    return AfxGetThreadState()->m_bNeedTerm;
}

static std::recursive_mutex& GlobalLock(int type)
{
    // Recursive, so a thread may lock a type it already holds, provided it unlocks as often. The
    // array is never freed and stays usable while static objects are destroyed. The type must be
    // below CRIT_MAX.
    static auto* locks = new std::recursive_mutex[CRIT_MAX];
    return locks[type];
}

void AfxLockGlobals(int lockType)
{
    GlobalLock(lockType).lock();
}

void AfxUnlockGlobals(int lockType)
{
    GlobalLock(lockType).unlock();
}

// --- Measures and colours

AUX_DATA& AfxGetAuxData()
{
    static auto* data = [] {
        auto* made = new AUX_DATA;
        made->UpdateSysColors();
        made->hcurWait = ::LoadCursorW(nullptr, IDC_WAIT);
        made->hcurArrow = ::LoadCursorW(nullptr, IDC_ARROW);
        made->hcurHelp = ::LoadCursorW(nullptr, IDC_HELP);
        return made;
    }();
    static UINT dpi = 0; // windows ask while they are told of another scale
    // Starting from 0, the first call always measures. The new scale is stored before measuring,
    // so a nested call finds it unchanged and doesn't measure again. Colours aren't read again
    // here; that takes a call of UpdateSysColors.
    if (const UINT now = ::GetDpiForSystem(); std::exchange(dpi, now) != now)
        data->UpdateSysMetrics();
    return *data;
}

void AUX_DATA::UpdateSysMetrics()
{
    cxVScroll = ::GetSystemMetrics(SM_CXVSCROLL);
    cyHScroll = ::GetSystemMetrics(SM_CYHSCROLL);
    cxIcon = ::GetSystemMetrics(SM_CXICON);
    cyIcon = ::GetSystemMetrics(SM_CYICON);
    cxBorder2 = 2 * ::GetSystemMetrics(SM_CXBORDER);
    cyBorder2 = 2 * ::GetSystemMetrics(SM_CYBORDER);
}

void AUX_DATA::UpdateSysColors()
{
    clrBtnFace = ::GetSysColor(COLOR_BTNFACE);
    clrBtnShadow = ::GetSysColor(COLOR_BTNSHADOW);
    clrBtnHilite = ::GetSysColor(COLOR_BTNHIGHLIGHT);
    clrBtnText = ::GetSysColor(COLOR_BTNTEXT);
    clrWindowFrame = ::GetSysColor(COLOR_WINDOWFRAME);
    // These brushes belong to the system and must not be deleted.
    hbrBtnFace = ::GetSysColorBrush(COLOR_BTNFACE);
    hbrWindowFrame = ::GetSysColorBrush(COLOR_WINDOWFRAME);
}
