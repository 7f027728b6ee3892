#include "frames/ZynFormView.h"

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynMemoryDC.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynFormView, CFormView)

BEGIN_MESSAGE_MAP(CZynFormView, CFormView)
ON_WM_CTLCOLOR()
ON_WM_ERASEBKGND()
ON_WM_SIZE()
ON_REGISTERED_MESSAGE(ZYLM_SCROLLONCHANGEFOCUS, &CZynFormView::OnScrollOnChangeFocus)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynFormView::OnChangeVisualManager)
ON_MESSAGE(WM_DPICHANGED_BEFOREPARENT, &CZynFormView::OnDpiChangedBefore)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynFormView::OnDpiChangedAfter)
ON_MESSAGE(WM_GESTURE, &CZynFormView::OnGesture)
END_MESSAGE_MAP()

void CZynFormView::SetThemedLook(BOOL bOn)
{
    if (m_bThemedLook == bOn)
        return;
    m_bThemedLook = bOn;
    if (!GetSafeHwnd())
        return;
    SendMessageToDescendants(ZYLM_ONSETCONTROLVMMODE, WPARAM(bOn), 0, TRUE, FALSE);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}

void CZynFormView::OnInitialUpdate()
{
    CFormView::OnInitialUpdate();
    if (m_bInitialized)
        return;
    m_bInitialized = TRUE;
    CZynGestureConfig config;
    config.EnablePan(TRUE);
    CZynGestureApi::SetGestureConfig(m_hWnd, config);
    if (m_bThemedLook)
        SendMessageToDescendants(ZYLM_ONSETCONTROLVMMODE, TRUE, 0, TRUE, FALSE);
}

BOOL CZynFormView::PreTranslateMessage(MSG* pMsg)
{
    BOOL movesFocus =
        pMsg->message == WM_KEYDOWN && (pMsg->wParam == VK_TAB || pMsg->wParam == VK_UP || pMsg->wParam == VK_DOWN);
    if (m_bScrollToFocus && movesFocus)
        PostMessage(ZYLM_SCROLLONCHANGEFOCUS, WPARAM(::GetFocus()));
    return CFormView::PreTranslateMessage(pMsg);
}

LRESULT CZynFormView::OnScrollOnChangeFocus(WPARAM wParam, LPARAM)
{
    HWND focus = ::GetFocus();
    if (!focus || focus == HWND(wParam) || !::IsChild(m_hWnd, focus))
        return 0;
    CRect client, control;
    GetClientRect(client);
    ::GetWindowRect(focus, control);
    ScreenToClient(control);
    auto offset = [](int first, int last, int start, int end) {
        return first < start ? first - start : last > end ? std::min(last - end, first - start) : 0;
    };
    CSize scroll(offset(control.left, control.right, client.left, client.right),
                 offset(control.top, control.bottom, client.top, client.bottom));
    if (scroll != CSize(0, 0))
        OnScrollBy(scroll);
    return 0;
}

HBRUSH CZynFormView::OnCtlColor(CDC* pDC, CWnd* pWnd, UINT nCtlColor)
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    BOOL plain = nCtlColor == CTLCOLOR_STATIC || nCtlColor == CTLCOLOR_BTN || nCtlColor == CTLCOLOR_DLG;
    if (!m_bThemedLook || !plain)
        return CFormView::OnCtlColor(pDC, pWnd, nCtlColor);
    pDC->SetTextColor(theme->GetDialogTextColor(this));
    pDC->SetBkMode(TRANSPARENT);
    return theme->GetDialogBackBrush(this);
}

BOOL CZynFormView::OnEraseBkgnd(CDC* pDC)
{
    if (!m_bThemedLook)
        return CFormView::OnEraseBkgnd(pDC);
    CRect rect;
    GetClientRect(rect);
    return CZynVisualManager::GetInstance()->FillDialogBackground(pDC, this, rect);
}

void CZynFormView::OnSize(UINT nType, int cx, int cy)
{
    CFormView::OnSize(nType, cx, cy);
    if (m_bInSize)
        return;
    CZynValueScope<BOOL> sizing(m_bInSize, TRUE);
    OnLayout();
}

LRESULT CZynFormView::OnChangeVisualManager(WPARAM, LPARAM)
{
    if (m_bThemedLook)
        RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    return 0;
}

LRESULT CZynFormView::OnDpiChangedBefore(WPARAM, LPARAM)
{
    m_ptSavedScroll = GetScrollPosition();
    ScrollToPosition(CPoint(0, 0));
    return Default();
}

LRESULT CZynFormView::OnDpiChangedAfter(WPARAM, LPARAM)
{
    LRESULT result = Default();
    ScrollToPosition(m_ptSavedScroll);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    return result;
}

LRESULT CZynFormView::OnGesture(WPARAM wParam, LPARAM lParam)
{
    return ProcessGestureEvent(this, wParam, lParam) ? Default() : 0;
}

BOOL CZynFormView::OnGesturePan(const CPoint& ptFrom, const CPoint& ptTo, CSize& sizeOverPan)
{
    if (CZynPopupMenu::GetActiveMenu())
        return FALSE;
    SendMessageToDescendants(WM_CANCELMODE, 0, 0, TRUE, FALSE);
    BOOL vertical = ptFrom.x == ptTo.x;
    CSize delta(vertical ? 0 : ptFrom.x - ptTo.x, vertical ? ptFrom.y - ptTo.y : 0);
    if (OnScrollBy(delta)) {
        UpdateWindow();
        return TRUE;
    }
    int mode = 0;
    CSize total, page, line;
    GetDeviceScrollSizes(mode, total, page, line);
    auto step = [](int moved, int one) { return moved > 0 ? -one : moved < 0 ? one : 0; };
    sizeOverPan = CSize(step(delta.cx, line.cx), step(delta.cy, line.cy));
    return TRUE;
}
