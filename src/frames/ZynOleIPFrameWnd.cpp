#include "frames/ZynOleIPFrameWnd.h"

#include <utility>

#include "core/ZynSystemInfo.h"
#include "menus/ZynPopupMenu.h"

IMPLEMENT_DYNCREATE(CZynOleIPFrameWnd, CFrameWnd)
IMPLEMENT_DYNCREATE(CZynOleDocIPFrameWnd, CZynOleIPFrameWnd)

BEGIN_MESSAGE_MAP(CZynOleIPFrameWnd, CZynFrameBase<CFrameWnd>)
ON_WM_ACTIVATE()
ON_WM_DESTROY()
END_MESSAGE_MAP()

CFrameWnd* CZynOleIPFrameWnd::GetActiveInPlaceFrame()
{
    return SystemInfo().m_pActiveFrame;
}

void CZynOleIPFrameWnd::TakeRole()
{
    CFrameWnd*& active = SystemInfo().m_pActiveFrame;
    if (active == this)
        return;
    m_hwndPreviousFrame = AfxGetSafeHwnd(active);
    active = this;
}

void CZynOleIPFrameWnd::HandRoleBack()
{
    if (CZynPopupMenu* menu = CZynPopupMenu::GetActiveMenu(); menu && SystemInfo().m_pActiveFrame == this)
        menu->SendMessage(WM_CLOSE);
    const HWND previous = std::exchange(m_hwndPreviousFrame, nullptr);
    if (SystemInfo().m_pActiveFrame == this)
        SystemInfo().m_pActiveFrame =
            ::IsWindow(previous) ? DYNAMIC_DOWNCAST(CFrameWnd, CWnd::FromHandlePermanent(previous)) : nullptr;
}

void CZynOleIPFrameWnd::OnActivate(UINT state, CWnd* other, BOOL minimized)
{
    const HWND window = m_hWnd;
    CZynFrameBase<CFrameWnd>::OnActivate(state, other, minimized);
    if (!::IsWindow(window))
        return;
    if (state == WA_INACTIVE) {
        HandRoleBack();
        return;
    }
    if (state == WA_CLICKACTIVE)
        UpdateWindow();
    TakeRole();
}

void CZynOleIPFrameWnd::OnDestroy()
{
    HandRoleBack();
    CZynFrameBase<CFrameWnd>::OnDestroy();
}
