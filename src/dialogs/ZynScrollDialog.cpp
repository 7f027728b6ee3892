/*
 * Keeps the content's size, the part of it that doesn't fit and the scroll position in step with
 * the client area. OnInitDialog measures the content, fits the window to the screen and sets up
 * the bars; a new size or DPI runs UpdateScrollBars again. Scroll bars, wheel and focus changes
 * end in ScrollTo, which limits the position and moves the controls. Content is measured from
 * where the controls stand, so the dialog must be scrolled back to its origin before that.
 */
#include "dialogs/ZynScrollDialog.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynScrollDialog, CZynDialog)

BEGIN_MESSAGE_MAP(CZynScrollDialog, CZynDialog)
ON_WM_SIZE()
ON_WM_HSCROLL()
ON_WM_VSCROLL()
ON_WM_MOUSEWHEEL()
ON_REGISTERED_MESSAGE(ZYLM_SCROLLONCHANGEFOCUS, &CZynScrollDialog::OnScrollOnChangeFocus)
ON_MESSAGE(WM_DPICHANGED, &CZynScrollDialog::OnDpiChanged)
END_MESSAGE_MAP()

static void KeepRoomForScrollBars(CWnd& window, DWORD styles, RECT& client)
{
    // The rectangle comes with WM_NCCALCSIZE, whose lParam points to a RECT or to a structure that
    // begins with one, so the same cast serves both.
    const int width = CZynCommonTools::GetSystemMetricsForWindow(&window, SM_CXVSCROLL);
    if (styles & WS_VSCROLL) {
        const DWORD exStyle = window.GetExStyle();
        // The bar is on the left if exactly one of the two styles is set. Together they cancel
        // each other out.
        if (!(exStyle & WS_EX_LEFTSCROLLBAR) != !(exStyle & WS_EX_LAYOUTRTL))
            client.left += width;
        else
            client.right -= width;
    }
    if (styles & WS_HSCROLL)
        client.bottom -= CZynCommonTools::GetSystemMetricsForWindow(&window, SM_CYHSCROLL);
}

// Messages go to m_Support first, then to the scroll bars, and to CDialog if the bars have not
// handled them. What follows needs the result of that: the moved controls, the painted frame or
// the computed client rectangle.
LRESULT CZynScrollDialog::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    const LRESULT result =
        m_Support.Handle(message, wParam, lParam, [this](UINT message, WPARAM wParam, LPARAM lParam) {
            BOOL handled = FALSE;
            const LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &handled);
            // CDialog is called by name, so an override in CZynDialog takes no part here.
            return handled ? result : CDialog::WindowProc(message, wParam, lParam);
        });
    // A content size of zero means that OnInitDialog has not measured yet.
    if (message == WM_DPICHANGED && m_hWnd && m_sizeContent != CSize(0, 0)) { // its controls have followed
        GetContentSize(m_sizeContent);
        if (!IsZoomed())
            FitIntoScreen();
        UpdateScrollBars();
        return result;
    }
    // The theme's frame covers them, and leaves no room for them in a maximized window.
    if (message == WM_NCPAINT && m_Support.IsOwnerDrawnFrame() && m_ScrollBars.IsActive())
        m_ScrollBars.DrawScrollBars();
    else if (message == WM_NCCALCSIZE && m_Support.IsOwnerDrawnFrame() && IsZoomed())
        KeepRoomForScrollBars(*this, m_ScrollBars.GetScrollStyles(), *reinterpret_cast<RECT*>(lParam));
    return result;
}

BOOL CZynScrollDialog::ScrollBars::OnFillScrollBarArea(CDC* dc, CRect rect, BOOL, COLORREF* thumb)
{
    // FALSE leaves the area unfilled here when the look isn't themed. The thumb's colour is only
    // wanted when a pointer is given.
    if (!m_dialog.m_Support.IsThemedLook())
        return FALSE;
    if (thumb)
        *thumb = Theme().GetDialogTextColor(&m_dialog);
    return m_dialog.FillBackground(dc, rect);
}

BOOL CZynScrollDialog::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    // Must come before GetContentSize, which asks for these styles. The content in turn must be
    // known before FitIntoScreen and UpdateScrollBars.
    m_ScrollBars.ReadStyles();
    m_ptScroll = CPoint(0, 0); // it may have been shown before
    GetContentSize(m_sizeContent);
    FitIntoScreen();
    m_Support.SetMinWindowSize(); // also for a smaller place that is restored
    m_Support.ConfigureGestures(TRUE);
    UpdateScrollBars();
    return TRUE;
}

// That of the template, from which the scroll bars have taken their room.
void CZynScrollDialog::GetContentSize(CSize& size)
{
    const DWORD styles = m_ScrollBars.GetScrollStyles();
    size = m_Support.GetDesignClientSize();
    if (styles & WS_VSCROLL)
        size.cx += CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    if (styles & WS_HSCROLL)
        size.cy += CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYHSCROLL);
    // A window that is too large for the screen is cut as it is made, but not what stands on it.
    CRect client;
    GetClientRect(client);
    // Room between the outermost control and the edge, for controls that reach beyond the client
    // area.
    const int margin = CZynCommonTools::ScaleByDpi(10, this);
    for (CWnd* control = GetWindow(GW_CHILD); control; control = control->GetNextWindow()) {
        CRect rect;
        control->GetWindowRect(rect);
        ScreenToClient(rect);
        // The control's own style is asked, because IsWindowVisible would say no for each of them
        // while the dialog itself is still hidden.
        if (!(control->GetStyle() & WS_VISIBLE))
            continue;
        // With a client width of 800, a control that ends at 950 and a margin of 10 make the
        // content at least 960 wide. These are client coordinates, valid as content coordinates
        // only while nothing is scrolled.
        if (rect.right > client.right)
            size.cx = std::max<int>(size.cx, rect.right + margin);
        if (rect.bottom > client.bottom)
            size.cy = std::max<int>(size.cy, rect.bottom + margin);
    }
}

// What has no room on the screen is reached by the scroll bars, which themselves lie beside the controls.
void CZynScrollDialog::FitIntoScreen()
{
    const DWORD styles = GetStyle();
    if ((styles & WS_CHILD) || m_sizeContent == CSize(0, 0))
        return;
    CRect window, client;
    GetWindowRect(window);
    GetClientRect(client);
    const CRect screen = CZynCommonTools::GetMonitorRectFromWindow(this);
    CSize size = window.Size();
    // The window grows by what is missing, but by no more than a bar takes. With a bar of 17,
    // content of 600 in a room of 583 adds 17; content of 900 adds 17 as well, and the rest is
    // scrolled.
    auto missing = [this](int content, int room, int bar) {
        return std::clamp<int>(content - room, 0, CZynCommonTools::GetSystemMetricsForWindow(this, bar));
    };
    if (styles & WS_VSCROLL)
        size.cx += missing(m_sizeContent.cx, client.Width(), SM_CXVSCROLL);
    if (styles & WS_HSCROLL)
        size.cy += missing(m_sizeContent.cy, client.Height(), SM_CYHSCROLL);
    // Only a direction that has a scroll bar is cut to the screen. In the other, what is cut off
    // could not be reached.
    if (styles & WS_HSCROLL)
        size.cx = std::min<int>(size.cx, screen.Width());
    if (styles & WS_VSCROLL)
        size.cy = std::min<int>(size.cy, screen.Height());
    if (size == window.Size())
        return;
    // The inner maximum keeps the upper limit from falling below the lower one, which std::clamp
    // does not allow. A width of 1200 on a screen from 0 to 1000 gives left = 0.
    const int left = std::clamp<int>(window.left, screen.left, std::max<int>(screen.left, screen.right - size.cx));
    const int top = std::clamp<int>(window.top, screen.top, std::max<int>(screen.top, screen.bottom - size.cy));
    SetWindowPos(nullptr, left, top, size.cx, size.cy, SWP_NOZORDER | SWP_NOACTIVATE);
}

// The window keeps its size; only the range, the bars and the position follow.
void CZynScrollDialog::SetContentSize(CSize size)
{
    m_sizeContent = size;
    UpdateScrollBars();
}

void CZynScrollDialog::UpdateScrollBars()
{
    CRect client;
    GetClientRect(client);
    m_sizeRange = CSize(std::max<int>(0, m_sizeContent.cx - client.Width()),
                        std::max<int>(0, m_sizeContent.cy - client.Height()));
    // A window that grows pulls the content back. With content of 900, a client height going from
    // 600 to 800 shrinks the range from 300 to 100, and a position of 250 becomes 100.
    const CPoint point(std::clamp<int>(m_ptScroll.x, 0, m_sizeRange.cx),
                       std::clamp<int>(m_ptScroll.y, 0, m_sizeRange.cy));
    const DWORD styles = m_ScrollBars.GetScrollStyles();
    // SIF_DISABLENOSCROLL greys a bar that isn't needed. If it vanished, the client area would
    // change and with it the range just computed.
    SCROLLINFO si{sizeof si, SIF_RANGE | SIF_PAGE | SIF_POS | SIF_DISABLENOSCROLL, 0, 0, 0, 0, 0};
    if (styles & WS_HSCROLL) {
        si.nMax = m_sizeRange.cx ? m_sizeContent.cx : 0;
        si.nPage = UINT(client.Width());
        si.nPos = point.x;
        SetScrollInfo(SB_HORZ, &si);
    }
    if (styles & WS_VSCROLL) {
        si.nMax = m_sizeRange.cy ? m_sizeContent.cy : 0;
        si.nPage = UINT(client.Height());
        si.nPos = point.y;
        SetScrollInfo(SB_VERT, &si);
    }
    // Does nothing if the position was still within the range.
    ScrollTo(point);
}

void CZynScrollDialog::ScrollTo(CPoint point)
{
    point.x = std::clamp<int>(point.x, 0, m_sizeRange.cx);
    point.y = std::clamp<int>(point.y, 0, m_sizeRange.cy);
    const CSize delta = point - m_ptScroll;
    if (delta == CSize(0, 0))
        return;
    m_ptScroll = point;
    if (delta.cx)
        SetScrollPos(SB_HORZ, point.x);
    if (delta.cy)
        SetScrollPos(SB_VERT, point.y);
    // The footer area is held in client coordinates, so it has to travel with the controls.
    if (HasFooterArea())
        SetFooterArea(GetFooterArea() - delta, FALSE);
    // A growing position moves the content, child windows included, up and to the left, hence the
    // minus.
    ScrollWindow(-delta.cx, -delta.cy);
    // The size grip stays in its corner.
    CRect client;
    GetClientRect(client);
    const CRect grip(client.right - CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL),
                     client.bottom - CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYHSCROLL), client.right,
                     client.bottom);
    // Two places need painting: the corner, and the spot to which scrolling has carried the old
    // picture of the grip.
    InvalidateRect(grip);
    InvalidateRect(grip - delta);
}

// A line is a tenth of the range but at least 1, so a range of 45 gives 4 and one of 5 gives 1. A
// page is the whole range and leads to its end. For the thumb it is the distance to the new
// position; other codes don't move.
int CZynScrollDialog::GetStep(UINT code, int pos, int now, int range) const
{
    const int line = std::max(1, range / 10);
    switch (code) {
    case SB_LINEUP: return -line;
    case SB_LINEDOWN: return line;
    case SB_PAGEUP: return -range;
    case SB_PAGEDOWN: return range;
    case SB_THUMBPOSITION:
    case SB_THUMBTRACK: return pos - now;
    default: return 0;
    }
}

void CZynScrollDialog::OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar)
{
    // Null stands for the dialog's own bar, not for a scroll bar control on it.
    if (!scrollBar)
        ScrollTo(m_ptScroll + CSize(GetStep(sbCode, int(pos), m_ptScroll.x, m_sizeRange.cx), 0));
    CZynDialog::OnHScroll(sbCode, pos, scrollBar);
}

void CZynScrollDialog::OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar)
{
    if (!scrollBar)
        ScrollTo(m_ptScroll + CSize(0, GetStep(sbCode, int(pos), m_ptScroll.y, m_sizeRange.cy)));
    else
        CZynDialog::OnVScroll(sbCode, pos, scrollBar);
}

BOOL CZynScrollDialog::OnMouseWheel(UINT flags, short zDelta, CPoint)
{
    if (flags & (MK_SHIFT | MK_CONTROL))
        return FALSE;
    // The wheel scrolls sideways only if there is nothing to scroll vertically.
    const BOOL vert = m_sizeRange.cy > 0;
    // Stands if the system doesn't answer.
    UINT lines = 3;
    ::SystemParametersInfoW(SPI_GETWHEELSCROLLLINES, 0, &lines, 0);
    const int range = vert ? m_sizeRange.cy : m_sizeRange.cx;
    // One notch of 120 at 3 lines makes 3 steps, and a fine turn of 10 still makes 1. The limit of
    // 100 tames the huge value that means a page at a time.
    const int steps = std::max(1, std::abs(zDelta) * int(std::min(lines, 100u)) / WHEEL_DELTA);
    // With a range of 300, 3 steps move by 90. A positive zDelta, away from the user, goes up.
    const int delta = steps * std::max(1, range / 10) * (zDelta > 0 ? -1 : 1);
    ScrollTo(m_ptScroll + (vert ? CSize(0, delta) : CSize(delta, 0)));
    return TRUE;
}

BOOL CZynScrollDialog::PreTranslateMessage(MSG* msg)
{
    // Keys that may move the focus. The message is posted, not sent, so that it arrives after the
    // base class has dealt with the key and the focus has moved.
    const BOOL leadsOn =
        msg->message == WM_KEYDOWN && (msg->wParam == VK_TAB || msg->wParam == VK_UP || msg->wParam == VK_DOWN);
    const BOOL isMnemonic = msg->message == WM_SYSCHAR || (msg->message == WM_SYSKEYDOWN && msg->wParam != VK_MENU);
    if (m_bScrollToFocus && (leadsOn || isMnemonic))
        PostMessage(ZYLM_SCROLLONCHANGEFOCUS);
    return CZynDialog::PreTranslateMessage(msg);
}

LRESULT CZynScrollDialog::OnScrollOnChangeFocus(WPARAM, LPARAM)
{
    ScrollTo(m_ptScroll + m_Support.GetFocusScrollOffset());
    return 0;
}

void CZynScrollDialog::OnSize(UINT type, int cx, int cy)
{
    CZynDialog::OnSize(type, cx, cy);
    // A minimized window has no useful client area, and WM_SIZE also comes before OnInitDialog has
    // measured.
    if (type != SIZE_MINIMIZED && m_sizeContent != CSize(0, 0))
        UpdateScrollBars();
}

LRESULT CZynScrollDialog::OnDpiChanged(WPARAM, LPARAM)
{
    // Controls are to be moved and measured from the origin. WindowProc calls GetContentSize after
    // this and relies on it.
    ScrollTo(CPoint(0, 0));
    return Default();
}

BOOL CZynScrollDialog::RestorePlacement(const WINDOWPLACEMENT* placement)
{
    if (!m_hWnd)
        return FALSE;
    // SetWindowPlacement also applies the show state. A normal placement only moves and sizes the
    // window here, so a hidden dialog stays hidden.
    if (placement->showCmd != SW_SHOWNORMAL)
        return SetWindowPlacement(placement);
    const CRect rect(placement->rcNormalPosition);
    return SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOOWNERZORDER);
}
