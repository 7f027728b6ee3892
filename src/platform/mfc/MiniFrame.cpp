#include "platform/mfc/State.h"
#include "platform/system/Settings.h"

IMPLEMENT_DYNCREATE(CMiniFrameWnd, CFrameWnd)

BEGIN_MESSAGE_MAP(CMiniFrameWnd, CFrameWnd)
ON_WM_NCACTIVATE()
ON_WM_GETMINMAXINFO()
ON_WM_NCHITTEST()
ON_WM_NCLBUTTONDOWN()
ON_WM_SYSCOMMAND()
ON_MESSAGE(WM_FLOATSTATUS, &CMiniFrameWnd::OnFloatStatus)
ON_MESSAGE(WM_QUERYCENTERWND, &CMiniFrameWnd::OnQueryCenterWnd)
END_MESSAGE_MAP()

CMiniFrameWnd::~CMiniFrameWnd()
{
    if (m_hWnd)
        DestroyWindow();
}

BOOL CMiniFrameWnd::PreCreateWindow(CREATESTRUCT& cs)
{
    if (!CFrameWnd::PreCreateWindow(cs))
        return FALSE;
    cs.dwExStyle = (cs.dwExStyle & ~WS_EX_CLIENTEDGE) | WS_EX_TOOLWINDOW;
    if (cs.style & (MFS_THICKFRAME | MFS_4THICKFRAME))
        cs.style |= WS_THICKFRAME;
    return TRUE;
}

BOOL CMiniFrameWnd::Create(LPCTSTR lpClassName, LPCTSTR lpWindowName, DWORD dwStyle, const RECT& rect, CWnd* pParentWnd,
                           UINT nID)
{
    return CreateEx(0, lpClassName, lpWindowName, dwStyle, rect, pParentWnd, nID);
}

BOOL CMiniFrameWnd::CreateEx(DWORD dwExStyle, LPCTSTR lpClassName, LPCTSTR lpWindowName, DWORD dwStyle,
                             const RECT& rect, CWnd* pParentWnd, UINT nID)
{
    m_strCaption = lpWindowName;
    return CWnd::CreateEx(dwExStyle, lpClassName, lpWindowName, dwStyle, rect, pParentWnd, nID);
}

void CMiniFrameWnd::CalcWindowRect(LPRECT lpClientRect, UINT nAdjustType)
{
    ::AdjustWindowRectEx(lpClientRect, GetStyle(), FALSE, GetExStyle());
}

// --- Activation follows the owner where the style says so.

BOOL CMiniFrameWnd::OnNcActivate(BOOL bActive)
{
    // With the style the owner tells by WM_FLOATSTATUS how the caption shall look.
    if (GetStyle() & MFS_SYNCACTIVE)
        return !(m_nFlags & WF_KEEPMINIACTIVE);
    m_bActive = bActive;
    return BOOL(Default());
}

LRESULT CMiniFrameWnd::OnFloatStatus(WPARAM wParam, LPARAM lParam)
{
    auto status = UINT(wParam);
    if ((GetStyle() & MFS_SYNCACTIVE) && (status & (FS_ACTIVATE | FS_DEACTIVATE))) {
        m_bActive = (status & FS_ACTIVATE) != 0;
        DefWindowProc(WM_NCACTIVATE, WPARAM(m_bActive), 0);
    }
    if (status & (FS_SHOW | FS_HIDE))
        ShowWindow(status & FS_SHOW ? SW_SHOWNA : SW_HIDE);
    if (status & (FS_ENABLE | FS_DISABLE))
        EnableWindow((status & FS_ENABLE) != 0);
    return status & FS_SYNCACTIVE ? (GetStyle() & MFS_SYNCACTIVE) != 0 : 0;
}

// Message boxes of a small frame belong over the window it floats on.
LRESULT CMiniFrameWnd::OnQueryCenterWnd(WPARAM, LPARAM)
{
    HWND owner = ::GetWindow(m_hWnd, GW_OWNER);
    if (!owner)
        return LRESULT(m_hWnd);
    auto better = HWND(::SendMessageW(owner, WM_QUERYCENTERWND, 0, 0));
    return LRESULT(better ? better : owner);
}

// --- Moving and sizing

void CMiniFrameWnd::OnGetMinMaxInfo(MINMAXINFO* pMMI)
{
    pMMI->ptMinTrackSize = {10, 10};
}

LRESULT CMiniFrameWnd::OnNcHitTest(CPoint point)
{
    LRESULT hit = Default();
    // With this style the edges move the frame instead of sizing it.
    bool isEdge = hit >= HTSIZEFIRST && hit <= HTSIZELAST;
    return isEdge && (GetStyle() & MFS_MOVEFRAME) ? LRESULT(HTCAPTION) : hit;
}

void CMiniFrameWnd::OnNcLButtonDown(UINT nHitTest, CPoint point)
{
    HWND window = m_hWnd;
    if (nHitTest == UINT(HTCAPTION))
        ActivateTopParent();
    if (::IsWindow(window))
        Default();
}

void CMiniFrameWnd::OnSysCommand(UINT nID, LPARAM lParam)
{
    UINT command = nID & 0xFFF0;
    if ((GetStyle() & MFS_BLOCKSYSMENU) && (command == SC_KEYMENU || command == SC_MOUSEMENU))
        return;
    // Alt and the menu keys belong to the main frame's menu.
    if (command == SC_KEYMENU && lParam != ' ') {
        if (CFrameWnd* frame = GetParentFrame()) {
            frame->SetActiveWindow();
            frame->SendMessage(WM_SYSCOMMAND, nID, lParam);
            return;
        }
    }
    Default();
}
