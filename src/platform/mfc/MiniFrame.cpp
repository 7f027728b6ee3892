/*
 * Runs the small floating frames around tools and bars. The MFS_... bits of the window's style
 * decide how it behaves: whether the caption follows the owner, whether the edges move the frame,
 * and whether the system menu opens. The owner steers activation, visibility and the enabled state
 * through WM_FLOATSTATUS, while menu keys travel the other way, up to the parent frame.
 */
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
    // Both styles imply a sizing border, which the system draws for WS_THICKFRAME.
    if (cs.style & (MFS_THICKFRAME | MFS_4THICKFRAME))
        cs.style |= WS_THICKFRAME;
    return TRUE;
}

BOOL CMiniFrameWnd::Create(LPCTSTR className, LPCTSTR windowName, DWORD style, const RECT& rect, CWnd* parentWnd,
                           UINT id)
{
    return CreateEx(0, className, windowName, style, rect, parentWnd, id);
}

BOOL CMiniFrameWnd::CreateEx(DWORD exStyle, LPCTSTR className, LPCTSTR windowName, DWORD style, const RECT& rect,
                             CWnd* parentWnd, UINT id)
{
    m_strCaption = windowName;
    // Goes straight to CWnd, past the frame's own way of creating windows.
    return CWnd::CreateEx(exStyle, className, windowName, style, rect, parentWnd, id);
}

void CMiniFrameWnd::CalcWindowRect(LPRECT clientRect, UINT adjustType)
{
    ::AdjustWindowRectEx(clientRect, GetStyle(), FALSE, GetExStyle());
}

// --- Activation follows the owner where the style says so.

BOOL CMiniFrameWnd::OnNcActivate(BOOL active)
{
    // With the style the owner tells by WM_FLOATSTATUS how the caption shall look.
    if (GetStyle() & MFS_SYNCACTIVE)
        return !(m_nFlags & WF_KEEPMINIACTIVE);
    m_bActive = active;
    return BOOL(Default());
}

LRESULT CMiniFrameWnd::OnFloatStatus(WPARAM wParam, LPARAM lParam)
{
    auto status = UINT(wParam);
    if ((GetStyle() & MFS_SYNCACTIVE) && (status & (FS_ACTIVATE | FS_DEACTIVATE))) {
        m_bActive = (status & FS_ACTIVATE) != 0;
        // Goes to the system's procedure directly, since OnNcActivate returns early for frames
        // with this style and the caption would not be redrawn.
        DefWindowProc(WM_NCACTIVATE, WPARAM(m_bActive), 0);
    }
    // SW_SHOWNA shows the frame without taking the activation from the owner.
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
    // The owner may itself float on another window, so it is asked first; an answer of 0 means the
    // owner will do.
    auto better = HWND(::SendMessageW(owner, WM_QUERYCENTERWND, 0, 0));
    return LRESULT(better ? better : owner);
}

// --- Moving and sizing

void CMiniFrameWnd::OnGetMinMaxInfo(MINMAXINFO* mmi)
{
    // Allows frames far smaller than the system's usual minimum.
    mmi->ptMinTrackSize = {10, 10};
}

LRESULT CMiniFrameWnd::OnNcHitTest(CPoint point)
{
    LRESULT hit = Default();
    // With this style the edges move the frame instead of sizing it.
    bool isEdge = hit >= HTSIZEFIRST && hit <= HTSIZELAST;
    // For the system a press on HTCAPTION starts a move, and OnNcLButtonDown then treats the edge
    // as a caption too.
    return isEdge && (GetStyle() & MFS_MOVEFRAME) ? LRESULT(HTCAPTION) : hit;
}

void CMiniFrameWnd::OnNcLButtonDown(UINT hitTest, CPoint point)
{
    // Activation may destroy this window and object, so the test below needs a copy of the handle.
    HWND window = m_hWnd;
    if (hitTest == UINT(HTCAPTION))
        ActivateTopParent();
    if (::IsWindow(window))
        Default();
}

void CMiniFrameWnd::OnSysCommand(UINT id, LPARAM lParam)
{
    // Removes the bits the system uses itself: 0xF012 becomes 0xF010, which is SC_MOVE.
    UINT command = id & 0xFFF0;
    if ((GetStyle() & MFS_BLOCKSYSMENU) && (command == SC_KEYMENU || command == SC_MOUSEMENU))
        return;
    // Alt and the menu keys belong to the main frame's menu.
    if (command == SC_KEYMENU && lParam != ' ') {
        // A space stands for Alt+Space, which opens this frame's own system menu and so doesn't
        // come here.
        if (CFrameWnd* frame = GetParentFrame()) {
            frame->SetActiveWindow();
            frame->SendMessage(WM_SYSCOMMAND, id, lParam);
            return;
        }
    }
    Default();
}
