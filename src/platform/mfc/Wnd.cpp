#include "platform/mfc/Wnd.h"

#include <cstdio>

#include "platform/mfc/State.h"
#include "platform/system/Threads.h"

IMPLEMENT_DYNCREATE(CWnd, CCmdTarget)

const CWnd CWnd::wndTop(HWND_TOP);
const CWnd CWnd::wndBottom(HWND_BOTTOM);
const CWnd CWnd::wndTopMost(HWND_TOPMOST);
const CWnd CWnd::wndNoTopMost(HWND_NOTOPMOST);

CWnd::CWnd() = default;

CWnd::CWnd(HWND window) : m_hWnd(window) {}

CWnd::~CWnd()
{
    // A derived class's window should be gone by now, since its own handlers can't run any more.
    if (m_hWnd && FromHandlePermanent(m_hWnd) == this)
        DestroyWindow();
}

void* CWnd::operator new(size_t size)
{
    return ::operator new(size);
}

void CWnd::operator delete(void* memory)
{
    ::operator delete(memory);
}

void CWnd::operator delete(CWnd* window, std::destroying_delete_t)
{
    if (AfxGetThreadState()->m_pWndEnding == window && platform::Handler::DeleteLater(window))
        return;
    void* memory = dynamic_cast<void*>(window);
    window->~CWnd();
    ::operator delete(memory);
}

void CWnd::DeleteLater(CWnd* window)
{
    if (window && !platform::Handler::DeleteLater(window))
        delete window;
}

// --- Handles and objects

CWnd* CWnd::FromHandle(HWND window)
{
    return AfxGetThreadState()->m_windows.FindOrMake(window, [=] { return new CWnd(window); });
}

CWnd* CWnd::FromHandlePermanent(HWND window)
{
    return AfxGetThreadState()->m_windows.Permanent(window);
}

void CWnd::DeleteTempMap()
{
    AfxGetThreadState()->m_windows.DeleteTemporaries([](CWnd& wnd) { wnd.m_hWnd = nullptr; });
}

BOOL CWnd::Attach(HWND wndNew)
{
    if (!wndNew)
        return FALSE;
    m_hWnd = wndNew;
    AfxGetThreadState()->m_windows.Attach(wndNew, this);
    return TRUE;
}

HWND CWnd::Detach()
{
    HWND window = m_hWnd;
    if (window && FromHandlePermanent(window) == this)
        AfxGetThreadState()->m_windows.Detach(window);
    m_hWnd = nullptr;
    return window;
}

WNDPROC* CWnd::GetSuperWndProcAddr()
{
    return &m_pfnSuper;
}

// Puts the library's procedure in front of the window's own, which goes on to do the default processing.
static void TakeOver(CWnd& object, HWND window)
{
    auto own = WNDPROC(::GetWindowLongPtrW(window, GWLP_WNDPROC));
    if (own == &AfxWndProc)
        return;
    *object.GetSuperWndProcAddr() = own;
    ::SetWindowLongPtrW(window, GWLP_WNDPROC, LONG_PTR(&AfxWndProc));
}

BOOL CWnd::SubclassWindow(HWND window)
{
    if (!::IsWindow(window))
        return FALSE;
    // Whoever had the window before knows its own procedure: a themed dialog, for instance, which gives objects to
    // controls before the program does.
    if (CWnd* before = FromHandlePermanent(window); before && before != this && !*GetSuperWndProcAddr())
        *GetSuperWndProcAddr() = *before->GetSuperWndProcAddr();
    if (!Attach(window))
        return FALSE;
    PreSubclassWindow();
    if (m_hWnd != window || !::IsWindow(window))
        return FALSE;
    TakeOver(*this, window);
    return TRUE;
}

BOOL CWnd::SubclassDlgItem(UINT id, CWnd* parent)
{
    return SubclassWindow(::GetDlgItem(parent->m_hWnd, int(id)));
}

HWND CWnd::UnsubclassWindow()
{
    WNDPROC* own = GetSuperWndProcAddr();
    if (*own)
        ::SetWindowLongPtrW(m_hWnd, GWLP_WNDPROC, LONG_PTR(*own));
    *own = nullptr;
    return Detach();
}

// --- Creation

namespace platform
{

static LRESULT CALLBACK AttachNewWindow(int code, WPARAM wParam, LPARAM lParam)
{
    _AFX_THREAD_STATE* state = AfxGetThreadState();
    if (code == HCBT_CREATEWND && state->m_pWndInit && !state->m_pWndInit->m_hWnd) {
        auto window = HWND(wParam);
        CWnd* object = state->m_pWndInit;
        object->Attach(window);
        // While this runs, the thread state still names the object: so it tells creation from subclassing.
        object->PreSubclassWindow();
        state->m_pWndInit = nullptr;
        if (::IsWindow(window) && object->m_hWnd == window)
            TakeOver(*object, window);
    }
    return CallNextHookEx(state->m_hHookCreate, code, wParam, lParam);
}

CreationHook::CreationHook(CWnd* object) : m_outer(AfxGetThreadState()->m_pWndInit), m_object(object)
{
    _AFX_THREAD_STATE* state = AfxGetThreadState();
    if (!state->m_hHookCreate)
        state->m_hHookCreate = SetWindowsHookExW(WH_CBT, &AttachNewWindow, nullptr, GetCurrentThreadId());
    state->m_pWndInit = object;
}

CreationHook::~CreationHook()
{
    AfxGetThreadState()->m_pWndInit = m_outer;
}

bool CreationHook::WasUsed() const
{
    return AfxGetThreadState()->m_pWndInit != m_object;
}

}

BOOL CWnd::PreCreateWindow(CREATESTRUCT& cs)
{
    if (!cs.lpszClass) {
        AfxDeferRegisterClass(AFX_WND_REG);
        cs.lpszClass = u"AfxWnd";
    }
    return TRUE;
}

BOOL CWnd::CreateEx(DWORD exStyle, LPCTSTR className, LPCTSTR windowName, DWORD style, const RECT& rect,
                    CWnd* parentWnd, UINT id, LPVOID param)
{
    // The difference to CW_USEDEFAULT, the smallest number, is CW_USEDEFAULT again.
    auto extent = [](LONG from, LONG to) { return int(unsigned(to) - unsigned(from)); };
    return CreateEx(exStyle, className, windowName, style, rect.left, rect.top, extent(rect.left, rect.right),
                    extent(rect.top, rect.bottom), AfxGetSafeHwnd(parentWnd), HMENU(UINT_PTR(id)), param);
}

BOOL CWnd::CreateEx(DWORD exStyle, LPCTSTR className, LPCTSTR windowName, DWORD style, int x, int y, int width,
                    int height, HWND wndParent, HMENU iDorHMenu, LPVOID param)
{
    if (::IsWindow(m_hWnd)) { // which nobody would own any more
        std::fprintf(stderr, "An object of the class %s has its window already.\n", GetRuntimeClass()->m_lpszClassName);
        return FALSE;
    }
    CREATESTRUCT cs{};
    cs.dwExStyle = exStyle;
    cs.lpszClass = className;
    cs.lpszName = windowName;
    cs.style = LONG(style);
    cs.x = x;
    cs.y = y;
    cs.cx = width;
    cs.cy = height;
    cs.hwndParent = wndParent;
    cs.hMenu = iDorHMenu;
    cs.hInstance = AfxGetInstanceHandle();
    cs.lpCreateParams = param;
    if (!PreCreateWindow(cs)) {
        PostNcDestroy();
        return FALSE;
    }

    HWND window;
    bool wasAttached;
    {
        platform::CreationHook hook(this);
        window = ::CreateWindowExW(cs.dwExStyle, cs.lpszClass, cs.lpszName, DWORD(cs.style), cs.x, cs.y, cs.cx, cs.cy,
                                   cs.hwndParent, cs.hMenu, cs.hInstance, cs.lpCreateParams);
        wasAttached = hook.WasUsed();
    }
    // Objects that delete themselves with their window do it here when there never was one.
    if (!wasAttached)
        PostNcDestroy();
    return window != nullptr;
}

BOOL CWnd::Create(LPCTSTR className, LPCTSTR windowName, DWORD style, const RECT& rect, CWnd* parentWnd, UINT id,
                  CCreateContext* context)
{
    return CreateEx(0, className, windowName, style | WS_CHILD, rect, parentWnd, id, context);
}

// --- The end

BOOL CWnd::DestroyWindow()
{
    HWND window = m_hWnd;
    if (!window)
        return FALSE;
    bool isPermanent = FromHandlePermanent(window) == this;
    BOOL result = ::DestroyWindow(window);
    // The object may be gone with its window. One that was attached without subclassing never heard of it.
    if (isPermanent && FromHandlePermanent(window) == this)
        Detach();
    return result;
}

void CWnd::OnDestroy()
{
    _AFX_THREAD_STATE* state = AfxGetThreadState();
    if (state->m_hLastToolTipWindow == m_hWnd)
        CancelToolTips(TRUE);
    Default();
}

void CWnd::OnNcDestroy()
{
    if (CWinThread* thread = AfxGetThread()) {
        if (thread->m_pActiveWnd == this)
            thread->m_pActiveWnd = nullptr;
        if (thread->m_pMainWnd == this) {
            thread->m_pMainWnd = nullptr;
            // The main window's end is the program's.
            AfxPostQuitMessage(0);
        }
    }

    HWND window = m_hWnd;
    if (m_nFlags & WF_MODALLOOP)
        ::PostMessageW(nullptr, WM_NULL, 0, 0); // its loop must not go on waiting
    Default();
    // Give the window back its procedure, unless somebody else took over meanwhile.
    WNDPROC* own = GetSuperWndProcAddr();
    if (*own && WNDPROC(::GetWindowLongPtrW(window, GWLP_WNDPROC)) == &AfxWndProc)
        ::SetWindowLongPtrW(window, GWLP_WNDPROC, LONG_PTR(*own));
    *own = nullptr;
    Detach();
    CWnd* outer = std::exchange(AfxGetThreadState()->m_pWndEnding, this);
    PostNcDestroy();
    AfxGetThreadState()->m_pWndEnding = outer;
}
