/*
 * Offers each window message to the themed scroll bars before the base class sees it, and turns
 * finger pans into scrolling.
 */
#include "frames/ZynScrollView.h"

IMPLEMENT_DYNAMIC(CZynScrollView, CScrollView)

BEGIN_MESSAGE_MAP(CZynScrollView, CScrollView)
ON_WM_CREATE()
ON_MESSAGE(WM_GESTURE, &CZynScrollView::OnGesture)
END_MESSAGE_MAP()

LRESULT CZynScrollView::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    BOOL handled = FALSE;
    const LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &handled);
    return handled ? result : CScrollView::WindowProc(message, wParam, lParam);
}

// The message has 16 bits for the position: what lies further on is reached without it.
BOOL CZynScrollView::ScrollBars::OnThumbTrack(int bar, int pos)
{
    // Up to 65535 the ordinary message can carry the position, so FALSE leaves the work to it.
    if (pos <= 0xFFFF)
        return FALSE;
    // OnScrollBy wants a distance: dragging from 70000 to 70500 passes 500.
    const int distance = pos - m_view.GetScrollPos(bar);
    if (m_view.OnScrollBy(bar == SB_HORZ ? CSize(distance, 0) : CSize(0, distance)))
        m_view.UpdateWindow();
    return TRUE;
}

int CZynScrollView::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CScrollView::OnCreate(createStruct) == -1)
        return -1;
    CZynGestureConfig config;
    config.EnablePan(TRUE, GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_SINGLE_FINGER_HORIZONTALLY |
                               GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA);
    CZynGestureApi::SetGestureConfig(m_hWnd, config);
    return 0;
}

LRESULT CZynScrollView::OnGesture(WPARAM wParam, LPARAM lParam)
{
    return ProcessGestureEvent(this, wParam, lParam) ? Default() : 0;
}

BOOL CZynScrollView::OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize)
{
    // The content follows the finger: moving it up from y 300 to 280 gives +20, which scrolls
    // down.
    CSize delta = fromPoint - toPoint;
    // Panes that share their bars go along.
    const BOOL sharesBars = GetScrollBarCtrl(SB_HORZ) && GetScrollBarCtrl(SB_VERT);
    CSplitterWnd* splitter = sharesBars ? GetParentSplitter(this, TRUE) : nullptr;
    // A pan that moved nothing is handed back as overpan, in the finger's own direction and so
    // with the opposite sign of delta.
    if (!(splitter ? splitter->DoScrollBy(this, delta) : OnScrollBy(delta)))
        overPanSize = toPoint - fromPoint;
    return TRUE;
}
