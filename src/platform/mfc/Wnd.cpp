#include "platform/mfc/Wnd.h"

#include "platform/mfc/State.h"
#include "platform/system/Threads.h"

IMPLEMENT_DYNCREATE(CWnd, CCmdTarget)

const CWnd CWnd::wndTop(HWND_TOP);
const CWnd CWnd::wndBottom(HWND_BOTTOM);
const CWnd CWnd::wndTopMost(HWND_TOPMOST);
const CWnd CWnd::wndNoTopMost(HWND_NOTOPMOST);

CWnd::CWnd() = default;

CWnd::CWnd(HWND hWnd) : m_hWnd(hWnd) {}

CWnd::~CWnd()
{
    // A derived class's window should be gone by now, since its own handlers can't run any more.
    if (m_hWnd && FromHandlePermanent(m_hWnd) == this)
        DestroyWindow();
}

// --- Handles and objects

CWnd* CWnd::FromHandle(HWND hWnd)
{
    return AfxGetThreadState()->m_windows.FindOrMake(hWnd, [=] { return new CWnd(hWnd); });
}

CWnd* CWnd::FromHandlePermanent(HWND hWnd)
{
    return AfxGetThreadState()->m_windows.Permanent(hWnd);
}

void CWnd::DeleteTempMap()
{
    AfxGetThreadState()->m_windows.DeleteTemporaries([](CWnd& wnd) { wnd.m_hWnd = nullptr; });
}

BOOL CWnd::Attach(HWND hWndNew)
{
    if (!hWndNew)
        return FALSE;
    m_hWnd = hWndNew;
    AfxGetThreadState()->m_windows.Attach(hWndNew, this);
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

BOOL CWnd::SubclassWindow(HWND hWnd)
{
    if (!::IsWindow(hWnd) || !Attach(hWnd))
        return FALSE;
    PreSubclassWindow();
    if (m_hWnd != hWnd || !::IsWindow(hWnd))
        return FALSE;
    TakeOver(*this, hWnd);
    return TRUE;
}

BOOL CWnd::SubclassDlgItem(UINT nID, CWnd* pParent)
{
    return SubclassWindow(::GetDlgItem(pParent->m_hWnd, int(nID)));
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

BOOL CWnd::CreateEx(DWORD dwExStyle, LPCTSTR lpszClassName, LPCTSTR lpszWindowName, DWORD dwStyle, const RECT& rect,
                    CWnd* pParentWnd, UINT nID, LPVOID lpParam)
{
    return CreateEx(dwExStyle, lpszClassName, lpszWindowName, dwStyle, rect.left, rect.top, rect.right - rect.left,
                    rect.bottom - rect.top, AfxGetSafeHwnd(pParentWnd), HMENU(UINT_PTR(nID)), lpParam);
}

BOOL CWnd::CreateEx(DWORD dwExStyle, LPCTSTR lpszClassName, LPCTSTR lpszWindowName, DWORD dwStyle, int x, int y,
                    int nWidth, int nHeight, HWND hWndParent, HMENU nIDorHMenu, LPVOID lpParam)
{
    CREATESTRUCT cs{};
    cs.dwExStyle = dwExStyle;
    cs.lpszClass = lpszClassName;
    cs.lpszName = lpszWindowName;
    cs.style = LONG(dwStyle);
    cs.x = x;
    cs.y = y;
    cs.cx = nWidth;
    cs.cy = nHeight;
    cs.hwndParent = hWndParent;
    cs.hMenu = nIDorHMenu;
    cs.hInstance = AfxGetInstanceHandle();
    cs.lpCreateParams = lpParam;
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

BOOL CWnd::Create(LPCTSTR lpszClassName, LPCTSTR lpszWindowName, DWORD dwStyle, const RECT& rect, CWnd* pParentWnd,
                  UINT nID, CCreateContext* pContext)
{
    return CreateEx(0, lpszClassName, lpszWindowName, dwStyle | WS_CHILD, rect, pParentWnd, nID, pContext);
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
    PostNcDestroy();
}
