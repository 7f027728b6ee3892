#include "frames/ZynScrollView.h"

IMPLEMENT_DYNAMIC(CZynScrollView, CScrollView)

BEGIN_MESSAGE_MAP(CZynScrollView, CScrollView)
ON_WM_CREATE()
ON_MESSAGE(WM_GESTURE, &CZynScrollView::OnGesture)
END_MESSAGE_MAP()

LRESULT CZynScrollView::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    BOOL bHandled = FALSE;
    const LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &bHandled);
    return bHandled ? result : CScrollView::WindowProc(message, wParam, lParam);
}

int CZynScrollView::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CScrollView::OnCreate(lpCreateStruct) == -1)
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

BOOL CZynScrollView::OnGesturePan(const CPoint& ptFrom, const CPoint& ptTo, CSize& sizeOverPan)
{
    CSize delta = ptFrom - ptTo;
    if (!OnScrollBy(delta))
        sizeOverPan = ptTo - ptFrom;
    return TRUE;
}
