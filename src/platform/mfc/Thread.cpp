// The message loop, and what is done when it has nothing to do.
#include "platform/base/Exceptions.h"
#include "platform/mfc/Idle.h"
#include "platform/mfc/State.h"
#include "platform/system/Threads.h"

IMPLEMENT_DYNAMIC(CWinThread, CCmdTarget)

CWinThread::~CWinThread()
{
    _AFX_THREAD_STATE* state = AfxGetThreadState();
    if (state->m_pCurrentWinThread == this)
        state->m_pCurrentWinThread = nullptr;
}

int CWinThread::Run()
{
    bool isIdle = true;
    LONG idleCount = 0;
    platform::IdleWait wait;
    MSG next;
    for (;;) {
        while (isIdle && (wait.IsTooLong() || !::PeekMessageW(&next, nullptr, 0, 0, PM_NOREMOVE))) {
            if (!OnIdle(idleCount++))
                isIdle = false;
            wait.Begin();
        }
        do {
            if (!PumpMessage())
                return ExitInstance();
            if (IsIdleMessage(&m_msgCur)) {
                if (!isIdle)
                    wait.Begin();
                isIdle = true;
                idleCount = 0;
            }
        } while (!(isIdle && wait.IsTooLong()) && ::PeekMessageW(&next, nullptr, 0, 0, PM_NOREMOVE));
    }
}

int CWinThread::ExitInstance()
{
    return m_msgCur.message == WM_QUIT ? int(m_msgCur.wParam) : 0; // a program that is a dialog ends without it
}

namespace platform
{

// Loops may run where there is no thread object, as in a test.
BOOL PumpMessage()
{
    MSG message;
    if (!::GetMessageW(&message, nullptr, 0, 0))
        return FALSE;
    if (message.message != WM_KICKIDLE && !PreTranslateMessage(&message)) {
        ::TranslateMessage(&message);
        ::DispatchMessageW(&message);
    }
    return TRUE;
}

BOOL PreTranslateMessage(MSG* message)
{
    const Handler handler(message->hwnd);
    CWnd* main = AfxGetMainWnd();
    HWND mainWindow = AfxGetSafeHwnd(main);
    if (CWnd::WalkPreTranslateTree(mainWindow, message))
        return TRUE;
    // Windows beside the main one still know its accelerators. Frames that were loaded don't, for their resources say
    // which keys they have: Delete in a letter would remove what is selected in the main window.
    main = CWnd::FromHandlePermanent(mainWindow);
    CWnd* top = main && ::IsWindow(message->hwnd) ? CWnd::FromHandle(message->hwnd)->GetTopLevelParent() : main;
    const bool isKey = message->message >= UINT(WM_KEYFIRST) && message->message <= UINT(WM_KEYLAST);
    auto* frame = isKey ? dynamic_cast<CFrameWnd*>(top) : nullptr;
    if (top == main || (frame && frame->m_nIDHelp))
        return FALSE;
    return main->PreTranslateMessage(message);
}

}

BOOL CWinThread::PumpMessage()
{
    if (!::GetMessageW(&m_msgCur, nullptr, 0, 0))
        return FALSE;
    // A handler may run a loop of its own; the message that is dispatched here stays what it was.
    MSG message = m_msgCur;
    if (message.message != WM_KICKIDLE && !PreTranslateMessage(&message)) {
        ::TranslateMessage(&message);
        ::DispatchMessageW(&message);
    }
    m_msgCur = message;
    return TRUE;
}

BOOL CWinThread::PreTranslateMessage(MSG* msg)
{
    if (!msg->hwnd && DispatchThreadMessage(msg))
        return TRUE;
    return platform::PreTranslateMessage(msg);
}

BOOL CWinThread::DispatchThreadMessage(MSG* msg)
{
    const AFX_MSGMAP_ENTRY* entry = platform::FindEntry(GetMessageMap(), AfxMsgKind::Thread, msg->message, 0, 0);
    if (!entry)
        return FALSE;
    AfxMsgCall call;
    call.message = msg->message;
    call.wParam = msg->wParam;
    call.lParam = msg->lParam;
    return entry->thunk(this, call);
}

BOOL CWinThread::PostThreadMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    return ::PostThreadMessageW(m_nThreadID, message, wParam, lParam);
}

BOOL CWinThread::IsIdleMessage(MSG* msg)
{
    constexpr UINT CARET_BLINK = 0x0118;
    if (msg->message == UINT(WM_PAINT) || msg->message == CARET_BLINK)
        return FALSE;
    if (msg->message != UINT(WM_MOUSEMOVE) && msg->message != UINT(WM_NCMOUSEMOVE))
        return TRUE;
    // The mouse "moves" without moving whenever a window changes under it.
    bool isSame =
        m_lastMouseMessage == msg->message && m_lastMousePosition.x == msg->pt.x && m_lastMousePosition.y == msg->pt.y;
    m_lastMousePosition = msg->pt;
    m_lastMouseMessage = msg->message;
    return !isSame;
}

BOOL CWinThread::ProcessMessageFilter(int code, LPMSG msg)
{
    return FALSE;
}

CWnd* CWinThread::GetMainWnd()
{
    return m_pActiveWnd ? m_pActiveWnd : m_pMainWnd;
}

namespace
{

void UpdateCommands(HWND window)
{
    if (CWnd* object = CWnd::FromHandlePermanent(window))
        object->SendMessage(WM_IDLEUPDATECMDUI, TRUE);
    CWnd::SendMessageToDescendants(window, WM_IDLEUPDATECMDUI, TRUE, 0, TRUE, TRUE);
}

}

BOOL CWinThread::OnIdle(LONG count)
{
    if (count > 0) {
        AfxDeleteTempMaps();
        return FALSE;
    }

    HWND main = AfxGetSafeHwnd(m_pMainWnd);
    if (main && ::IsWindowVisible(main))
        UpdateCommands(main);
    // Frames may come and go on the way, so only handles are kept.
    std::vector<HWND> frames;
    for (CFrameWnd* frame = AfxGetThreadState()->m_pFirstFrame; frame; frame = frame->m_pNextFrameWnd)
        if (frame->m_hWnd && frame->m_hWnd != main)
            frames.push_back(frame->m_hWnd);
    for (HWND window : frames) {
        auto* frame = static_cast<CFrameWnd*>(CWnd::FromHandlePermanent(window));
        if (!frame)
            continue;
        if (frame->m_nShowDelay == SW_HIDE)
            frame->ShowWindow(SW_HIDE);
        if (::IsWindowVisible(window) || frame->m_nShowDelay > SW_HIDE)
            UpdateCommands(window);
        frame = static_cast<CFrameWnd*>(CWnd::FromHandlePermanent(window));
        if (!frame)
            continue;
        if (frame->m_nShowDelay > SW_HIDE)
            frame->ShowWindow(frame->m_nShowDelay);
        frame->m_nShowDelay = -1;
    }
    return TRUE;
}

LRESULT CWinThread::ProcessWndProcException(CException* e, const MSG* msg)
{
    if (msg->message == UINT(WM_CREATE))
        return -1; // there will be no window
    if (msg->message == UINT(WM_PAINT))
        ::ValidateRect(msg->hwnd, nullptr); // or it would be asked to paint for ever
    return 0;
}
