#include "frames/ZynMdiTabDragWnd.h"

#include <utility>

#include "core/ZynCommonTools.h"
#include "core/ZynObjects.h"
#include "core/ZynSystemInfo.h"
#include "frames/ZynFrameSupport.h"
#include "frames/ZynMDIFrameWnd.h"
#include "frames/ZynMainClientAreaWnd.h"

BEGIN_MESSAGE_MAP(CZynMdiTabDragWnd, CWnd)
ON_WM_DESTROY()
ON_WM_PAINT()
END_MESSAGE_MAP()

CZynMdiTabDragWnd::CZynMdiTabDragWnd(CWnd& owner, CZynTabWnd& source, std::vector<HWND> children)
    : m_hwndOwner(owner.m_hWnd), m_hwndSource(source.m_hWnd), m_Children(std::move(children))
{
}

BOOL CZynMdiTabDragWnd::Create()
{
    CWnd* first = FromHandlePermanent(m_Children.front());
    auto* source = WindowOf<CZynTabWnd>(m_hwndSource);
    CRect rect;
    first->GetClientRect(rect);
    first->ClientToScreen(rect);
    rect.bottom += source->GetTabsHeight();
    CZynCommonTools::CaptureWindowBitmap(m_Snapshot, first);
    LPCTSTR windowClass = AfxRegisterWndClass(CS_SAVEBITS, ::LoadCursorW(nullptr, IDC_ARROW));
    return CreateEx(WS_EX_TOOLWINDOW | WS_EX_TOPMOST | WS_EX_NOACTIVATE, windowClass, u"", WS_POPUP | WS_DISABLED, rect,
                    CWnd::FromHandle(m_hwndOwner), 0);
}

void CZynMdiTabDragWnd::OnDestroy()
{
    if (CZynMDIFrameWnd* target = GetTargetFrame())
        target->GetClientArea().HighlightAsDropTarget(FALSE);
    CWnd::OnDestroy();
}

CZynMDIFrameWnd* CZynMdiTabDragWnd::GetTargetFrame() const
{
    return WindowOf<CZynMDIFrameWnd>(m_hwndTarget);
}

void CZynMdiTabDragWnd::Hide()
{
    if (CZynMDIFrameWnd* target = GetTargetFrame())
        target->GetClientArea().HighlightAsDropTarget(FALSE);
    m_hwndTarget = nullptr;
    ShowWindow(SW_HIDE);
}

void CZynMdiTabDragWnd::FindTarget(CPoint screenPoint)
{
    HWND found = nullptr;
    for (CFrameWnd* each : CZynFrameSupport::GetFrames()) {
        auto* frame = dynamic_cast<CZynMDIFrameWnd*>(each);
        if (!frame || found || frame->m_hWndMDIClient == m_hwndOwner || !frame->IsWindowVisible() || frame->IsIconic())
            continue;
        CRect client;
        ::GetWindowRect(frame->m_hWndMDIClient, client);
        if (client.PtInRect(screenPoint))
            found = frame->m_hWnd;
    }
    if (found == m_hwndTarget)
        return;
    if (CZynMDIFrameWnd* old = GetTargetFrame())
        old->GetClientArea().HighlightAsDropTarget(FALSE);
    m_hwndTarget = found;
    if (CZynMDIFrameWnd* target = GetTargetFrame())
        target->GetClientArea().HighlightAsDropTarget(TRUE);
}

void CZynMdiTabDragWnd::Track(CPoint screenPoint)
{
    auto* source = WindowOf<CZynTabWnd>(m_hwndSource);
    CRect window, tab(0, 0, 0, 0);
    GetWindowRect(window);
    const int index = source ? source->GetTabFromHwnd(m_Children.front()) : -1;
    if (index >= 0)
        source->GetTabRect(index, tab);
    // The mouse holds the first tab.
    CPoint corner(screenPoint.x - tab.Width() / 2, screenPoint.y - tab.Height() / 2);
    if (source && source->m_location == CZynBaseTabWnd::Bottom)
        corner.y -= window.Height() - tab.Height();
    SetWindowPos(&wndTopMost, corner.x, corner.y, 0, 0, SWP_NOSIZE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
    FindTarget(screenPoint);
    ::SetCursor(::LoadCursorW(nullptr, IDC_ARROW));
}

void CZynMdiTabDragWnd::OnPaint()
{
    CPaintDC dc(this);
    CRect client;
    GetClientRect(client);
    dc.FillRect(client, &SystemInfo().m_brBarFace);
    auto* source = WindowOf<CZynTabWnd>(m_hwndSource);
    if (!source)
        return;
    const BOOL top = source->m_location == CZynBaseTabWnd::Top;
    const int height = source->GetTabsHeight();
    CRect page = client;
    (top ? page.top : page.bottom) += top ? height : -height;

    CDC memory;
    memory.CreateCompatibleDC(&dc);
    CBitmap* old = memory.SelectObject(&m_Snapshot);
    dc.BitBlt(page.left, page.top, page.Width(), page.Height(), &memory, 0, 0, SRCCOPY);
    memory.SelectObject(old);

    dc.SetBkMode(TRANSPARENT);
    CFont* oldFont = dc.SelectObject(source->GetTabFont());
    int x = client.left;
    for (HWND child : m_Children) {
        CRect tab;
        const int index = source->GetTabFromHwnd(child);
        if (index < 0 || !source->GetTabRect(index, tab))
            continue;
        const CPoint origin = dc.GetViewportOrg();
        dc.SetViewportOrg(origin.x + x - tab.left, origin.y + (top ? height : client.bottom) - tab.bottom);
        source->DrawTab(&dc, index, TRUE);
        dc.SetViewportOrg(origin);
        x += tab.Width();
    }
    dc.SelectObject(oldFont);
    dc.Draw3dRect(client, SystemInfo().m_clrBarShadow, SystemInfo().m_clrBarShadow);
}
