#include "menus/ZynOutlookPopupWnd.h"

#include <utility>

#include "bars/ZynDockingCBWrapper.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynPaintDC.h"
#include "menus/ZynOutlookWnd.h"
#include "menus/ZynPopupMenu.h"

BEGIN_MESSAGE_MAP(CZynOutlookPopupWnd, CWnd)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_MOVE()
ON_WM_NCPAINT()
ON_WM_CANCELMODE()
ON_WM_ACTIVATE()
ON_WM_ACTIVATEAPP()
ON_WM_DESTROY()
END_MESSAGE_MAP()

BOOL CZynOutlookPopupWnd::Create(const CRect& rect)
{
    LPCTSTR name = AfxRegisterWndClass(CS_SAVEBITS, ::LoadCursorW(nullptr, IDC_ARROW), HBRUSH(COLOR_BTNFACE + 1));
    return CreateEx(WS_EX_DLGMODALFRAME, name, u"", WS_POPUP | WS_VISIBLE | WS_BORDER | WS_CLIPCHILDREN, rect,
                    AfxGetMainWnd(), 0);
}

int CZynOutlookPopupWnd::OnCreate(LPCREATESTRUCT create)
{
    if (CWnd::OnCreate(create) == -1)
        return -1;
    m_hwndPage = m_page.GetSafeHwnd();
    m_hwndOldParent = ::GetParent(m_hwndPage);
    ::SetParent(m_hwndPage, m_hWnd);
    CRect client;
    GetClientRect(client);
    ::SetWindowPos(m_hwndPage, nullptr, 0, 0, client.Width(), client.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
    ::ShowWindow(m_hwndPage, SW_SHOWNOACTIVATE);
    auto* wrapper = DYNAMIC_DOWNCAST(CZynDockingCBWrapper, &m_page);
    auto* bar = DYNAMIC_DOWNCAST(CZynBaseControlBar, wrapper ? wrapper->GetWrappedWindow() : &m_page);
    ::SetFocus(bar && !bar->CanFocus() ? m_hWnd : m_hwndPage); // toolbars would keep Escape for themselves
    m_shadow.Create();
    m_shadow.Reposition();
    return 0;
}

void CZynOutlookPopupWnd::GiveBackPage()
{
    const HWND page = std::exchange(m_hwndPage, nullptr);
    if (!::IsWindow(page))
        return;
    ::ShowWindow(page, SW_HIDE);
    if (::IsWindow(m_hwndOldParent))
        ::SetParent(page, m_hwndOldParent);
}

void CZynOutlookPopupWnd::Close()
{
    if (!m_hwndPage)
        return;
    GiveBackPage();
    if (CZynOutlookWnd* owner = std::exchange(m_pOwner, nullptr))
        owner->OnPagePopupGone();
    ShowWindow(SW_HIDE);
    PostMessage(WM_CLOSE);
}

void CZynOutlookPopupWnd::OnDestroy()
{
    GiveBackPage();
    if (CZynOutlookWnd* owner = std::exchange(m_pOwner, nullptr))
        owner->OnPagePopupGone();
    if (m_shadow.GetSafeHwnd())
        m_shadow.DestroyWindow();
    CWnd::OnDestroy();
}

void CZynOutlookPopupWnd::PostNcDestroy()
{
    delete this;
}

// --- Its place

void CZynOutlookPopupWnd::OnSize(UINT type, int cx, int cy)
{
    CWnd::OnSize(type, cx, cy);
    if (m_hwndPage)
        ::SetWindowPos(m_hwndPage, nullptr, 0, 0, cx, cy, SWP_NOACTIVATE | SWP_NOZORDER);
    if (m_shadow.GetSafeHwnd())
        m_shadow.Reposition();
}

void CZynOutlookPopupWnd::OnMove(int x, int y)
{
    CWnd::OnMove(x, y);
    if (m_shadow.GetSafeHwnd())
        m_shadow.Reposition();
}

void CZynOutlookPopupWnd::OnNcPaint()
{
    CZynWindowDC dc(this);
    CRect window, client;
    GetWindowRect(window);
    GetClientRect(client);
    ClientToScreen(client);
    dc.ExcludeClipRect(client - window.TopLeft());
    dc.FillSolidRect(CRect(CPoint(0, 0), window.Size()), SystemInfo().m_clrBarShadow);
}

// --- What closes it

BOOL CZynOutlookPopupWnd::PreTranslateMessage(MSG* msg)
{
    if (msg->message != WM_KEYDOWN || msg->wParam != VK_ESCAPE || CZynPopupMenu::GetActiveMenu())
        return CWnd::PreTranslateMessage(msg);
    Close();
    return TRUE;
}

void CZynOutlookPopupWnd::OnCancelMode()
{
    CWnd::OnCancelMode();
    if (!CZynPopupMenu::GetActiveMenu())
        Close();
}

void CZynOutlookPopupWnd::OnActivate(UINT state, CWnd* other, BOOL minimized)
{
    CWnd::OnActivate(state, other, minimized);
    if (state == WA_INACTIVE && !CZynPopupMenu::GetActiveMenu())
        Close();
}

void CZynOutlookPopupWnd::OnActivateApp(BOOL active, DWORD thread)
{
    CWnd::OnActivateApp(active, thread);
    if (!active && !CZynPopupMenu::GetActiveMenu())
        Close();
}
