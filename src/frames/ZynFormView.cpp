/*
 * Puts a support object in front of CFormView: messages, commands and keys are offered to
 * m_Support first and go on to the base when it leaves them, window messages by way of the themed
 * scroll bars. Size changes run the layout under m_bInLayout, a flag that lives in the support. A
 * change of DPI is split over two handlers, the first of which scrolls to the origin and leaves
 * the old position in m_ptSavedScroll for the second.
 */
#include "frames/ZynFormView.h"

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynMemoryDC.h"
#include "frames/AltKey.h"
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

void CZynFormView::SetThemedLook(BOOL on, const CList<int, int>* excludedIds)
{
    m_Support.SetThemedLook(on, FALSE, excludedIds);
}

void CZynFormView::EnableControlsLayout(BOOL enable, CRuntimeClass* layoutClass)
{
    m_Support.EnableControlsLayout(enable, layoutClass, FALSE);
}

// --- Messages that the support knows how to answer

LRESULT CZynFormView::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // The lambda is the way on for what the support passes down: the scroll bars come next, and
    // CFormView only if they leave handled at FALSE. The base is named outright, as a virtual call
    // would end up here again.
    return m_Support.Handle(message, wParam, lParam, [this](UINT message, WPARAM wParam, LPARAM lParam) {
        BOOL handled = FALSE;
        const LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &handled);
        return handled ? result : CFormView::WindowProc(message, wParam, lParam);
    });
}

BOOL CZynFormView::ScrollBars::OnFillScrollBarArea(CDC* dc, CRect rect, BOOL, COLORREF*)
{
    if (!m_view.m_Support.IsThemedLook() || m_view.m_Support.IsWhiteBackground())
        return FALSE;
    ::FillRect(dc->GetSafeHdc(), rect, Theme().GetDialogBackBrush(&m_view));
    return TRUE;
}

BOOL CZynFormView::OnCommand(WPARAM wParam, LPARAM lParam)
{
    return m_Support.OnCommand(wParam, lParam) || CFormView::OnCommand(wParam, lParam);
}

int CZynFormView::OnCreate(LPCREATESTRUCT createStruct)
{
    return CFormView::OnCreate(createStruct) == -1 ? -1 : m_Support.OnCreate();
}

LRESULT CZynFormView::OnInitDialogMessage(WPARAM wParam, LPARAM lParam)
{
    LRESULT result = CFormView::HandleInitDialog(wParam, lParam);
    m_Support.LoadDynamicLayout(m_lpszTemplateName);
    return result;
}

void CZynFormView::OnInitialUpdate()
{
    // The framework calls this again when a single-document frame reuses its view for another
    // document. The support is set up the first time only; later calls just update the view.
    if (m_bInitialized) {
        CFormView::OnInitialUpdate();
        return;
    }
    m_bInitialized = TRUE;
    m_Support.ConfigureGestures(TRUE);
    CFormView::OnInitialUpdate();
    if (m_Support.IsThemedLook())
        m_Support.SetThemedLook(TRUE);
    if (m_Support.IsTranslated())
        m_Support.EnableTranslation();
    m_Support.FinishInit();
}

BOOL CZynFormView::PreTranslateMessage(MSG* msg)
{
    if (m_Support.PreTranslateMessage(msg))
        return TRUE;
    // The focus has not moved yet when the key is seen here. So the present focus is posted along,
    // and OnScrollOnChangeFocus compares it with the one it finds once the key has done its work.
    // Alt alone picks no control and is left out.
    const BOOL leadsOn =
        msg->message == WM_KEYDOWN && (msg->wParam == VK_TAB || msg->wParam == VK_UP || msg->wParam == VK_DOWN);
    const BOOL isMnemonic = msg->message == WM_SYSCHAR || (msg->message == WM_SYSKEYDOWN && msg->wParam != VK_MENU);
    if (m_bScrollToFocus && (leadsOn || isMnemonic))
        PostMessage(ZYLM_SCROLLONCHANGEFOCUS, WPARAM(::GetFocus()));
    return CFormView::PreTranslateMessage(msg);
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

void CZynFormView::OnActivateView(BOOL activate, CView* activateView, CView* deactiveView)
{
    if (!activate)
        HideKeyboardCues();
    CFormView::OnActivateView(activate, activateView, deactiveView);
}

// --- Background

HBRUSH CZynFormView::OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor)
{
    HBRUSH brush = m_Support.IsThemedLook() ? m_Support.OnCtlColor(dc, window, ctlColor) : nullptr;
    return brush ? brush : CFormView::OnCtlColor(dc, window, ctlColor);
}

BOOL CZynFormView::OnEraseBkgnd(CDC* dc)
{
    CZynDpiContextScope dpi(this);
    if (m_bBufferedErase) {
        CZynMemoryDC buffer(*dc, this);
        EraseInto(&buffer.GetDC());
    } else {
        EraseInto(dc);
    }
    return TRUE;
}

void CZynFormView::EraseInto(CDC* dc)
{
    CRect client;
    GetClientRect(client);
    if (!m_Support.IsThemedLook())
        CFormView::OnEraseBkgnd(dc);
    else if (m_Support.IsWhiteBackground())
        dc->FillSolidRect(client, RGB(255, 255, 255));
    else if (!Theme().FillDialogBackground(dc, this, client))
        ::FillRect(dc->GetSafeHdc(), client, Theme().GetDialogBackBrush(this));
    // The image belongs to the form, not to the window: scrolled down by 40, its rectangle starts
    // at y = -40. It comes after the fill, which would cover it.
    m_Support.DrawBackgroundImage(dc, client - GetDeviceScrollPosition());
    m_Support.DrawGroupBoxes(dc);
    m_Support.DrawInfoTipMarkers(dc);
}

// --- Size and place

void CZynFormView::AdjustLayoutRect(CRect& rect) // the whole form, with what is scrolled away
{
    // A client area of 300 x 200 on a form of 500 x 400, scrolled down by 50, gives (0, -50, 500,
    // 350): controls are placed as if the whole form were seen.
    CSize total = GetTotalSize();
    rect.OffsetRect(-GetDeviceScrollPosition());
    rect.right = std::max(rect.right, rect.left + total.cx);
    rect.bottom = std::max(rect.bottom, rect.top + total.cy);
}

void CZynFormView::OnSize(UINT type, int cx, int cy)
{
    CFormView::OnSize(type, cx, cy);
    // Moving controls can change the view's size again, for instance through its scroll bars. The
    // base still handles such a nested call, but no second layout starts inside the first.
    if (m_Support.m_bInLayout)
        return;
    CZynValueScope<BOOL> sizing(m_Support.m_bInLayout, TRUE);
    OnLayout();
    if (CZynControlsLayout* layout = m_Support.GetControlsLayout())
        layout->AdjustLayout();
}

LRESULT CZynFormView::OnDpiChangedBefore(WPARAM, LPARAM)
{
    // The form goes back to its origin so that no scroll offset gets mixed into the places of the
    // controls while they are scaled.
    m_ptSavedScroll = GetScrollPosition();
    ScrollToPosition(CPoint(0, 0));
    return Default();
}

LRESULT CZynFormView::OnDpiChangedAfter(WPARAM, LPARAM)
{
    const auto getUnits = [this] {
        CRect rect(0, 0, 1000, 1000);
        ::MapDialogRect(m_hWnd, rect);
        return rect.Size();
    };
    // Dialog units follow the font, so measuring 1000 of them before and after Default gives the
    // growth. If they were 1500 pixels wide and are now 2250, a total width of 600 becomes 900.
    const CSize from = getUnits();
    LRESULT result = Default();
    const CSize to = getUnits();

    int mode = 0;
    CSize total, page, line;
    GetDeviceScrollSizes(mode, total, page, line);
    if (mode == MM_TEXT && to != from) { // the form has grown with its letters
        for (CSize* size : {&total, &page, &line})
            *size = CSize(MulDiv(size->cx, to.cx, from.cx), MulDiv(size->cy, to.cy, from.cy));
        SetScrollSizes(mode, total, page, line);
    }
    // Comes after the new sizes are set, since the position is limited to the range they allow.
    ScrollToPosition(m_ptSavedScroll);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
    return result;
}

LRESULT CZynFormView::OnGesture(WPARAM wParam, LPARAM lParam)
{
    return ProcessGestureEvent(this, wParam, lParam) ? Default() : 0;
}

BOOL CZynFormView::OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize)
{
    if (CZynPopupMenu::GetActiveMenu())
        return FALSE;
    SendMessageToDescendants(WM_CANCELMODE, 0, 0, TRUE, FALSE);
    // One direction is taken at a time. From (100, 200) to (100, 170) the form scrolls down by 30;
    // if x differs at all, only the sideways part counts.
    BOOL vertical = fromPoint.x == toPoint.x;
    CSize delta(vertical ? 0 : fromPoint.x - toPoint.x, vertical ? fromPoint.y - toPoint.y : 0);
    if (OnScrollBy(delta)) {
        UpdateWindow();
        return TRUE;
    }
    int mode = 0;
    CSize total, page, line;
    GetDeviceScrollSizes(mode, total, page, line);
    // Nothing could be scrolled, so the end is reached: the overpan is one line against delta,
    // which is the way the finger went.
    auto step = [](int moved, int one) { return moved > 0 ? -one : moved < 0 ? one : 0; };
    overPanSize = CSize(step(delta.cx, line.cx), step(delta.cy, line.cy));
    return TRUE;
}
