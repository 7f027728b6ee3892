#include "frames/ZynFormView.h"

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynMemoryDC.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynFormView, CFormView)

BEGIN_MESSAGE_MAP(CZynFormView, CFormView)
ON_WM_CREATE()
ON_MESSAGE(WM_INITDIALOG, &CZynFormView::OnInitDialogMessage)
ON_WM_CTLCOLOR()
ON_WM_ERASEBKGND()
ON_WM_SIZE()
ON_REGISTERED_MESSAGE(ZYLM_SCROLLONCHANGEFOCUS, &CZynFormView::OnScrollOnChangeFocus)
ON_MESSAGE(WM_DPICHANGED_BEFOREPARENT, &CZynFormView::OnDpiChangedBefore)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynFormView::OnDpiChangedAfter)
ON_MESSAGE(WM_GESTURE, &CZynFormView::OnGesture)
END_MESSAGE_MAP()

void CZynFormView::SetThemedLook(BOOL bOn, const CList<int, int>* pExcludedIds)
{
    m_Support.SetThemedLook(bOn, FALSE, pExcludedIds);
}

void CZynFormView::EnableControlsLayout(BOOL bEnable, CRuntimeClass* pLayoutClass)
{
    m_Support.EnableControlsLayout(bEnable, pLayoutClass, FALSE);
}

// --- Messages that the support knows how to answer

LRESULT CZynFormView::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    return m_Support.Handle(message, wParam, lParam, [this](UINT message, WPARAM wParam, LPARAM lParam) {
        BOOL bHandled = FALSE;
        const LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &bHandled);
        return bHandled ? result : CFormView::WindowProc(message, wParam, lParam);
    });
}

BOOL CZynFormView::ScrollBars::OnFillScrollBarArea(CDC* pDC, CRect rect, BOOL, COLORREF*)
{
    if (!m_view.m_Support.IsThemedLook() || m_view.m_Support.IsWhiteBackground())
        return FALSE;
    ::FillRect(pDC->GetSafeHdc(), rect, CZynVisualManager::GetInstance()->GetDialogBackBrush(&m_view));
    return TRUE;
}

BOOL CZynFormView::OnCommand(WPARAM wParam, LPARAM lParam)
{
    return m_Support.OnCommand(wParam, lParam) || CFormView::OnCommand(wParam, lParam);
}

int CZynFormView::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    return CFormView::OnCreate(lpCreateStruct) == -1 ? -1 : m_Support.OnCreate();
}

LRESULT CZynFormView::OnInitDialogMessage(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = CFormView::HandleInitDialog(wParam, lParam);
    m_Support.LoadDynamicLayout(m_lpszTemplateName);
    return result;
}

void CZynFormView::OnInitialUpdate()
{
    if (m_bInitialized) {
        CFormView::OnInitialUpdate();
        return;
    }
    m_bInitialized = TRUE;
    m_Support.ConfigureGestures(TRUE);
    CFormView::OnInitialUpdate();
    if (m_Support.IsThemedLook())
        m_Support.SetThemedLook(TRUE);
    m_Support.FinishInit();
}

BOOL CZynFormView::PreTranslateMessage(MSG* pMsg)
{
    if (m_Support.PreTranslateMessage(pMsg))
        return TRUE;
    BOOL movesFocus =
        pMsg->message == WM_KEYDOWN && (pMsg->wParam == VK_TAB || pMsg->wParam == VK_UP || pMsg->wParam == VK_DOWN);
    if (m_bScrollToFocus && movesFocus)
        PostMessage(ZYLM_SCROLLONCHANGEFOCUS, WPARAM(::GetFocus()));
    return CFormView::PreTranslateMessage(pMsg);
}

LRESULT CZynFormView::OnScrollOnChangeFocus(WPARAM wParam, LPARAM)
{
    if (::GetFocus() == HWND(wParam))
        return 0;
    CSize offset = m_Support.GetFocusScrollOffset();
    if (offset != CSize(0, 0))
        OnScrollBy(offset);
    return 0;
}

void CZynFormView::OnActivateView(BOOL bActivate, CView* pActivateView, CView* pDeactiveView)
{
    CZynSystemInfo& info = SystemInfo();
    if (!bActivate && !info.m_bSystemKeyboardCues && info.m_bShowKeyboardCues) {
        info.m_bShowKeyboardCues = FALSE;
        CZynToolBar::RedrawMnemonicButtons();
    }
    CFormView::OnActivateView(bActivate, pActivateView, pDeactiveView);
}

// --- Background

HBRUSH CZynFormView::OnCtlColor(CDC* pDC, CWnd* pWnd, UINT nCtlColor)
{
    HBRUSH brush = m_Support.IsThemedLook() ? m_Support.OnCtlColor(pDC, pWnd, nCtlColor) : nullptr;
    return brush ? brush : CFormView::OnCtlColor(pDC, pWnd, nCtlColor);
}

BOOL CZynFormView::OnEraseBkgnd(CDC* pDC)
{
    CZynDpiContextScope dpi(this);
    if (m_bBufferedErase) {
        CZynMemoryDC buffer(*pDC, this);
        EraseInto(&buffer.GetDC());
    } else {
        EraseInto(pDC);
    }
    return TRUE;
}

void CZynFormView::EraseInto(CDC* pDC)
{
    CRect client;
    GetClientRect(client);
    if (!m_Support.IsThemedLook())
        CFormView::OnEraseBkgnd(pDC);
    else if (m_Support.IsWhiteBackground())
        pDC->FillSolidRect(client, RGB(255, 255, 255));
    else if (!CZynVisualManager::GetInstance()->FillDialogBackground(pDC, this, client))
        ::FillRect(pDC->GetSafeHdc(), client, CZynVisualManager::GetInstance()->GetDialogBackBrush(this));
    m_Support.DrawBackgroundImage(pDC, client - GetDeviceScrollPosition());
    m_Support.DrawGroupBoxes(pDC);
    m_Support.DrawInfoTipMarkers(pDC);
}

// --- Size and place

void CZynFormView::AdjustLayoutRect(CRect& rect) // the whole form, with what is scrolled away
{
    CSize total = GetTotalSize();
    rect.OffsetRect(-GetDeviceScrollPosition());
    rect.right = std::max(rect.right, rect.left + total.cx);
    rect.bottom = std::max(rect.bottom, rect.top + total.cy);
}

void CZynFormView::OnSize(UINT nType, int cx, int cy)
{
    CFormView::OnSize(nType, cx, cy);
    if (m_Support.m_bInLayout)
        return;
    CZynValueScope<BOOL> sizing(m_Support.m_bInLayout, TRUE);
    OnLayout();
    if (CZynControlsLayout* layout = m_Support.GetControlsLayout())
        layout->AdjustLayout();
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
