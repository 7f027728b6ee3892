#include "controls/ZynNcScrollBars.h"

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr DWORD scrollStyles = WS_HSCROLL | WS_VSCROLL;
constexpr DWORD sideStyles = WS_EX_LEFTSCROLLBAR | WS_EX_LAYOUTRTL;

BOOL IsSameScrollInfo(const SCROLLINFO& a, const SCROLLINFO& b)
{
    return a.nMin == b.nMin && a.nMax == b.nMax && a.nPage == b.nPage && a.nPos == b.nPos && a.nTrackPos == b.nTrackPos;
}

}

CZynNcScrollBars::CZynNcScrollBars(CWnd* owner) : m_VertBar(TRUE, FALSE), m_HorzBar(TRUE, TRUE), m_pOwner(owner) {}

BOOL CZynNcScrollBars::IsActive()
{
    return SystemInfo().m_dwThemedScrollBarKinds != 0 && AfxGetSafeHwnd(m_pOwner) && IsEnabled() &&
           Theme().DrawsOwnScrollBars();
}

BOOL CZynNcScrollBars::MayChangeScrollInfo(UINT message, WPARAM, LPARAM)
{
    return message == WM_PAINT || message == WM_MOUSEWHEEL || message == WM_MOUSEHWHEEL;
}

// --- Places

CPoint CZynNcScrollBars::ToWindow(CPoint screenPoint) const
{
    CRect rect;
    m_pOwner->GetWindowRect(rect);
    if (m_pOwner->GetExStyle() & WS_EX_LAYOUTRTL)
        return CPoint(rect.right - screenPoint.x, screenPoint.y - rect.top);
    return CPoint(screenPoint.x - rect.left, screenPoint.y - rect.top);
}

CRect CZynNcScrollBars::GetClientRect() const
{
    CRect rect;
    m_pOwner->GetClientRect(rect);
    m_pOwner->ClientToScreen(rect);
    return rect;
}

CZynScrollBarImpl* CZynNcScrollBars::BarFromHitTest(WPARAM hitTest)
{
    return hitTest == HTHSCROLL ? &m_HorzBar : hitTest == HTVSCROLL ? &m_VertBar : nullptr;
}

CZynScrollBarImpl* CZynNcScrollBars::GetPressedBar()
{
    return m_VertBar.m_nPressedPart ? &m_VertBar : m_HorzBar.m_nPressedPart ? &m_HorzBar : nullptr;
}

CRect CZynNcScrollBars::GetBarRect(int bar, const CRect& clientRect) const
{
    if (!(m_pOwner->GetStyle() & (bar == SB_HORZ ? WS_HSCROLL : WS_VSCROLL)))
        return CRect(0, 0, 0, 0);
    if (bar == SB_HORZ) {
        const int height = CZynCommonTools::GetSystemMetricsForWindow(m_pOwner, SM_CYHSCROLL);
        return CRect(clientRect.left, clientRect.bottom, clientRect.right, clientRect.bottom + height);
    }
    const int width = CZynCommonTools::GetSystemMetricsForWindow(m_pOwner, SM_CXVSCROLL);
    const int left = m_pOwner->GetExStyle() & WS_EX_LEFTSCROLLBAR ? clientRect.left - width : clientRect.right;
    return CRect(left, clientRect.top, left + width, clientRect.bottom);
}

// --- Painting

void CZynNcScrollBars::DrawScrollBars(HRGN updateRgn, int bar, HDC dc)
{
    if (!AfxGetSafeHwnd(m_pOwner))
        return;
    CRect windowRect;
    m_pOwner->GetWindowRect(windowRect);
    CRect clientRect = GetClientRect() - windowRect.TopLeft();
    const DWORD exStyle = m_pOwner->GetExStyle();
    if (exStyle & WS_EX_LAYOUTRTL && m_pOwner->GetStyle() & WS_VSCROLL) {
        const int width = CZynCommonTools::GetSystemMetricsForWindow(m_pOwner, SM_CXVSCROLL);
        clientRect.OffsetRect(exStyle & WS_EX_LEFTSCROLLBAR ? width : -width, 0);
    }

    m_VertBar.m_hWnd = m_HorzBar.m_hWnd = m_pOwner->m_hWnd;
    if (bar != SB_VERT)
        m_HorzBar.m_rectBar = GetBarRect(SB_HORZ, clientRect);
    if (bar != SB_HORZ)
        m_VertBar.m_rectBar = GetBarRect(SB_VERT, clientRect);
    const CRect horzRect = bar == SB_VERT ? CRect(0, 0, 0, 0) : m_HorzBar.m_rectBar;
    const CRect vertRect = bar == SB_HORZ ? CRect(0, 0, 0, 0) : m_VertBar.m_rectBar;
    if (bar == -1) {
        m_rectSizeBox.SetRectEmpty();
        if (!horzRect.IsRectEmpty() && !vertRect.IsRectEmpty())
            m_rectSizeBox.SetRect(vertRect.left, horzRect.top, vertRect.right, horzRect.bottom);
    }

    CRgn region;
    region.CreateRectRgnIndirect(horzRect);
    for (const CRect& rect : {vertRect, bar == -1 ? m_rectSizeBox : CRect(0, 0, 0, 0)}) {
        CRgn part;
        part.CreateRectRgnIndirect(rect);
        region.CombineRgn(&region, &part, RGN_OR);
    }
    CRect allRect;
    if (region.GetRgnBox(allRect) == NULLREGION)
        return;
    if (updateRgn) { // on the screen
        region.OffsetRgn(windowRect.TopLeft());
        const int kind = region.CombineRgn(&region, CRgn::FromHandle(updateRgn), RGN_AND);
        if (kind == NULLREGION || kind == ERROR)
            return;
        region.OffsetRgn(-windowRect.left, -windowRect.top);
    }

    const HWND hwnd = m_pOwner->m_hWnd;
    const HDC hdcWindow = dc ? nullptr : ::GetWindowDC(hwnd);
    CDC* paintDC = CDC::FromHandle(dc ? dc : hdcWindow);
    if (!paintDC)
        return;
    if (hdcWindow)
        paintDC->SelectClipRgn(&region);
    if (!horzRect.IsRectEmpty())
        DrawBar(paintDC, m_HorzBar);
    if (!vertRect.IsRectEmpty())
        DrawBar(paintDC, m_VertBar);
    if (bar == -1 && !m_rectSizeBox.IsRectEmpty()) {
        COLORREF thumbColor = NoColor;
        if (!m_VertBar.IsCompactAllowed() || !OnFillScrollBarArea(paintDC, m_rectSizeBox, TRUE, &thumbColor))
            Theme().DrawScrollBarSizeBox(paintDC, m_rectSizeBox, FALSE);
    }
    if (hdcWindow) {
        paintDC->SelectClipRgn(nullptr);
        ::ReleaseDC(hwnd, hdcWindow);
    } else {
        paintDC->ExcludeClipRect(allRect);
    }
}

void CZynNcScrollBars::DrawBar(CDC* dc, CZynScrollBarImpl& bar)
{
    const CRect rect = bar.m_rectBar;
    SCROLLINFO si;
    bar.GetScrollInfo(m_pOwner, si);
    m_LastScrollInfo[bar.m_bHorz ? SB_HORZ : SB_VERT] = si;

    CDC memoryDC;
    CBitmap bitmap;
    if (!memoryDC.CreateCompatibleDC(dc) || !bitmap.CreateCompatibleBitmap(dc, rect.Width(), rect.Height()))
        return;
    CBitmap* oldBitmap = memoryDC.SelectObject(&bitmap);
    const BOOL ground = PrepareCompactGround(&memoryDC, bar, CRect(CPoint(0, 0), rect.Size()));
    bar.Draw(&memoryDC, m_pOwner->IsWindowEnabled(), si, CPoint(-rect.left, -rect.top), !ground);
    dc->BitBlt(rect.left, rect.top, rect.Width(), rect.Height(), &memoryDC, 0, 0, SRCCOPY);
    memoryDC.SelectObject(oldBitmap);
}

// TRUE: the owner has painted what is seen behind the thin line.
BOOL CZynNcScrollBars::PrepareCompactGround(CDC* dc, CZynScrollBarImpl& bar, CRect rect)
{
    bar.SyncAutoHideOption();
    if (!bar.m_bCompact)
        return FALSE;
    if (!IsEnabled()) {
        bar.m_bCompact = FALSE;
        return FALSE;
    }
    if (OnFillScrollBarArea(dc, rect, bar.m_bHorz, &bar.m_clrCompactThumb))
        return TRUE;
    bar.GiveUpCompactForm();
    return FALSE;
}

void CZynNcScrollBars::PrintBars(CDC* dc)
{
    if (!m_rectSizeBox.IsRectEmpty()) {
        COLORREF thumbColor = NoColor;
        if (!m_HorzBar.IsCompactAllowed() || !OnFillScrollBarArea(dc, m_rectSizeBox, TRUE, &thumbColor))
            ::FillRect(dc->GetSafeHdc(), m_rectSizeBox, Theme().GetDialogBackBrush(m_pOwner));
    }
    for (CZynScrollBarImpl* bar : {&m_HorzBar, &m_VertBar}) {
        if (bar->m_rectBar.IsRectEmpty())
            continue;
        SCROLLINFO si;
        bar->GetScrollInfo(m_pOwner, si);
        const BOOL ground =
            bar->m_bCompact && OnFillScrollBarArea(dc, bar->m_rectBar, bar->m_bHorz, &bar->m_clrCompactThumb);
        bar->Draw(dc, m_pOwner->IsWindowEnabled(), si, CPoint(0, 0), !ground);
    }
}

BOOL CZynNcScrollBars::RedrawIfScrolled()
{
    for (CZynScrollBarImpl* bar : {&m_HorzBar, &m_VertBar}) {
        SCROLLINFO si;
        bar->GetScrollInfo(m_pOwner, si);
        SCROLLINFO& last = m_LastScrollInfo[bar->m_bHorz ? SB_HORZ : SB_VERT];
        if (!IsSameScrollInfo(si, last)) {
            last = si;
            DrawScrollBars();
            return TRUE;
        }
    }
    return FALSE;
}

// --- Styles

void CZynNcScrollBars::ReadStyles()
{
    m_dwScrollStyles = m_pOwner->GetStyle() & scrollStyles;
    m_dwScrollExStyles = m_pOwner->GetExStyle() & sideStyles;
}

BOOL CZynNcScrollBars::UpdateStyles()
{
    const DWORD old = m_dwScrollStyles;
    ReadStyles();
    return old != m_dwScrollStyles;
}

void CZynNcScrollBars::OnChangeTheme()
{
    const DWORD old = m_dwScrollStyles;
    if (Theme().DrawsOwnScrollBars()) {
        ReadStyles();
    } else {
        m_dwScrollStyles = m_dwScrollExStyles = 0;
        m_VertBar.m_rectBar.SetRectEmpty();
        m_HorzBar.m_rectBar.SetRectEmpty();
        m_rectSizeBox.SetRectEmpty();
        m_LastScrollInfo[0] = m_LastScrollInfo[1] = SCROLLINFO{};
    }
    if (old != m_dwScrollStyles)
        m_pOwner->SetWindowPos(nullptr, 0, 0, 0, 0,
                               SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOOWNERZORDER | SWP_NOACTIVATE |
                                   SWP_FRAMECHANGED);
    m_pOwner->RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE); // its border is the theme's
}

// The system neither keeps room for its scroll bars nor paints them; at all other times the owner has its styles.
LRESULT CZynNcScrollBars::CallWithoutScrollStyles(UINT message, WPARAM wParam, LPARAM lParam)
{
    const HWND hwnd = m_pOwner->m_hWnd;
    const LONG_PTR style = GetWindowLongPtrW(hwnd, GWL_STYLE);
    // Lists and trees would otherwise ask for their bars again, edits would break their lines anew.
    LONG_PTR extra = 0;
    if (CZynCommonTools::IsWindowClass(m_pOwner, u"SysTreeView32", u"SysListView32"))
        extra = 0x2000;
    else if (CZynCommonTools::IsWindowClass(m_pOwner, u"Edit"))
        extra = ES_AUTOVSCROLL | ES_AUTOHSCROLL;

    m_bInDefaultProc = TRUE;
    SetWindowLongPtrW(hwnd, GWL_STYLE, (style & ~LONG_PTR(scrollStyles)) | extra);
    const LRESULT result = OwnerWindowProc(message, wParam, lParam);
    if (::IsWindow(hwnd)) {
        SetWindowLongPtrW(hwnd, GWL_STYLE, style);
        m_bInDefaultProc = FALSE;
    }
    return result;
}

LRESULT CZynNcScrollBars::CalcClientArea(WPARAM wParam, LPARAM lParam)
{
    const HWND hwnd = m_pOwner->m_hWnd;
    const LRESULT result = CallWithoutScrollStyles(WM_NCCALCSIZE, wParam, lParam);
    if (!::IsWindow(hwnd))
        return result;
    // Without wParam it is a plain rectangle, which stands at the same place.
    RECT& rect = *reinterpret_cast<RECT*>(lParam);
    if (m_dwScrollStyles & WS_VSCROLL) {
        const int width =
            std::min<int>(CZynCommonTools::GetSystemMetricsForWindow(m_pOwner, SM_CXVSCROLL), rect.right - rect.left);
        const BOOL left =
            ((m_dwScrollExStyles & WS_EX_LEFTSCROLLBAR) != 0) != ((m_dwScrollExStyles & WS_EX_LAYOUTRTL) != 0);
        if (left)
            rect.left += width;
        else
            rect.right -= width;
    }
    if (m_dwScrollStyles & WS_HSCROLL)
        rect.bottom -=
            std::min<int>(CZynCommonTools::GetSystemMetricsForWindow(m_pOwner, SM_CYHSCROLL), rect.bottom - rect.top);
    return result;
}

BOOL CZynNcScrollBars::OnNcPaint(WPARAM wParam, LPARAM lParam, LRESULT& result)
{
    const HWND hwnd = m_pOwner->m_hWnd;
    const BOOL border = m_bDrawViewBorder && DYNAMIC_DOWNCAST(CView, m_pOwner) &&
                        Theme().DrawViewBorder(m_pOwner, UnsetColor, UnsetColor);
    if (!m_dwScrollStyles)
        return border;
    if (!IsNcPaintEnabled())
        return FALSE;
    if (!border)
        result = CallWithoutScrollStyles(WM_NCPAINT, wParam, lParam);
    if (::IsWindow(hwnd))
        DrawScrollBars();
    return TRUE;
}

// --- Mouse

LRESULT CZynNcScrollBars::HitTest(WPARAM wParam, LPARAM lParam)
{
    const HWND hwnd = m_pOwner->m_hWnd;
    const LRESULT result = OwnerWindowProc(WM_NCHITTEST, wParam, lParam);
    if (result != HTNOWHERE || !::IsWindow(hwnd))
        return result;
    const CPoint point(lParam);
    const DWORD style = m_pOwner->GetStyle();
    CRect windowRect;
    m_pOwner->GetWindowRect(windowRect);
    const CRect clientRect = GetClientRect();
    if (style & WS_HSCROLL && point.y >= clientRect.bottom && point.y < windowRect.bottom)
        return HTHSCROLL;
    if (style & WS_VSCROLL) {
        if (m_pOwner->GetExStyle() & sideStyles && point.x >= windowRect.left && point.x < clientRect.left)
            return HTVSCROLL;
        if (point.x >= clientRect.right && point.x < windowRect.right)
            return HTVSCROLL;
    }
    return HTNOWHERE;
}

// Who holds the capture hears of presses on its bars as if they were in its client area.
UINT CZynNcScrollBars::ToFrameMessage(UINT message, WPARAM& wParam, LPARAM& lParam)
{
    switch (message) {
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
    case WM_RBUTTONDOWN:
    case WM_RBUTTONDBLCLK:
    case WM_MBUTTONDOWN:
    case WM_MBUTTONDBLCLK: break;
    default: return message;
    }
    CPoint point(lParam);
    m_pOwner->ClientToScreen(&point);
    CRect windowRect;
    m_pOwner->GetWindowRect(windowRect);
    if (!windowRect.PtInRect(point) || GetClientRect().PtInRect(point))
        return message;
    const CPoint windowPoint(point.x - windowRect.left, point.y - windowRect.top);
    WPARAM hitTest = HTNOWHERE;
    if (m_VertBar.HitTest(m_pOwner, windowPoint))
        hitTest = HTVSCROLL;
    else if (m_HorzBar.HitTest(m_pOwner, windowPoint))
        hitTest = HTHSCROLL;
    else
        hitTest = WPARAM(m_pOwner->SendMessage(WM_NCHITTEST, 0, MAKELPARAM(point.x, point.y)));
    if (hitTest != HTVSCROLL && hitTest != HTHSCROLL)
        return message;
    wParam = hitTest;
    lParam = MAKELPARAM(point.x, point.y);
    return message - (WM_LBUTTONDOWN - WM_NCLBUTTONDOWN);
}

BOOL CZynNcScrollBars::OnFrameButton(UINT message, WPARAM wParam, LPARAM lParam)
{
    CZynScrollBarImpl* bar = BarFromHitTest(wParam);
    if (!bar)
        return FALSE;
    const CPoint point = ToWindow(CPoint(lParam));
    if (message == WM_NCLBUTTONUP)
        return bar->OnLButtonUp(m_pOwner, point.x, point.y);
    return bar->OnLButtonDown(m_pOwner, point.x, point.y) || message == WM_NCLBUTTONDBLCLK;
}

void CZynNcScrollBars::OnMouseMove(CPoint point)
{
    const HWND hwnd = m_pOwner->m_hWnd;
    m_pOwner->ClientToScreen(&point);
    point = ToWindow(point);
    for (CZynScrollBarImpl* bar : {&m_VertBar, &m_HorzBar}) {
        const BOOL pressed = bar->m_nPressedPart != CZynScrollBarImpl::NoPart;
        if (pressed || bar->m_rectBar.PtInRect(point))
            bar->OnMouseMove(m_pOwner, pressed, point.x, point.y);
        else
            bar->OnMouseLeave(m_pOwner);
        if (!::IsWindow(hwnd))
            return;
    }
}

BOOL CZynNcScrollBars::OnTimer(UINT_PTR id)
{
    if (id != CZynScrollBarImpl::FirstDelayTimer && id != CZynScrollBarImpl::RepeatTimer)
        return FALSE;
    CZynScrollBarImpl& bar = m_HorzBar.HasTimer() ? m_HorzBar : m_VertBar;
    if (!bar.HasTimer())
        return FALSE;
    const HWND hwnd = m_pOwner->m_hWnd;
    const int hotPart = bar.m_nHotPart;
    if (bar.IsRepeating()) { // paging ends where the thumb has come to the mouse
        CPoint point;
        ::GetCursorPos(&point);
        bar.m_nHotPart = bar.HitTest(m_pOwner, ToWindow(point));
    }
    bar.OnTimer(m_pOwner, id);
    if (::IsWindow(hwnd) && hotPart != bar.m_nHotPart)
        bar.Redraw(m_pOwner);
    return TRUE;
}

// --- Messages

LRESULT CZynNcScrollBars::ProcessMessage(UINT message, WPARAM wParam, LPARAM lParam, BOOL* handled)
{
    BOOL& isHandled = *handled;
    isHandled = FALSE;
    if (SystemInfo().m_dwThemedScrollBarKinds == 0 || !AfxGetSafeHwnd(m_pOwner) || !IsEnabled())
        return 0;
    if (message == ZYLM_CHANGEVISUALMANAGER) {
        if (!m_bInDefaultProc)
            OnChangeTheme();
        return 0;
    }
    if (!Theme().DrawsOwnScrollBars())
        return 0;

    const HWND hwnd = m_pOwner->m_hWnd;
    message = ToFrameMessage(message, wParam, lParam);
    if (message == WM_CREATE) {
        isHandled = TRUE;
        const LRESULT result = OwnerWindowProc(message, wParam, lParam);
        if (result != -1 && ::IsWindow(hwnd))
            ReadStyles();
        return result;
    }
    if (message == WM_DESTROY) {
        m_dwScrollStyles = m_dwScrollExStyles = 0;
        for (CZynScrollBarImpl* bar : {&m_VertBar, &m_HorzBar}) { // nobody tells that the mouse has left
            bar->m_bMouseOver = FALSE;
            bar->m_nHotPart = bar->m_nPressedPart = CZynScrollBarImpl::NoPart;
        }
        return 0;
    }
    if (m_dwScrollStyles && MayChangeScrollInfo(message, wParam, lParam)) {
        isHandled = TRUE;
        const LRESULT result = OwnerWindowProc(message, wParam, lParam);
        if (::IsWindow(hwnd))
            RedrawIfScrolled();
        return result;
    }
    if (message == ZYLM_REDRAW_SCROLLBAR) {
        isHandled = TRUE;
        DrawScrollBars(nullptr, int(wParam), HDC(lParam));
        return 0;
    }

    switch (message) {
    case WM_PRINT: {
        if (m_bInDefaultProc || !m_dwScrollStyles)
            return 0;
        isHandled = TRUE;
        const LRESULT result = OwnerWindowProc(message, wParam, lParam);
        if (lParam & PRF_NONCLIENT && ::IsWindow(hwnd))
            PrintBars(CDC::FromHandle(HDC(wParam)));
        return result;
    }
    case WM_NCPAINT: {
        LRESULT result = 0;
        if (!m_bInDefaultProc)
            isHandled = OnNcPaint(wParam, lParam, result);
        return result;
    }
    case WM_NCLBUTTONDOWN:
    case WM_NCLBUTTONUP:
    case WM_NCLBUTTONDBLCLK: isHandled = OnFrameButton(message, wParam, lParam); return 0;
    case WM_LBUTTONUP:
        if (CZynScrollBarImpl* bar = GetPressedBar()) {
            CPoint point(lParam);
            m_pOwner->ClientToScreen(&point);
            point = ToWindow(point);
            bar->OnLButtonUp(m_pOwner, point.x, point.y);
            isHandled = TRUE;
        }
        return 0;
    case WM_NCMOUSEMOVE:
        if (CZynScrollBarImpl* bar = BarFromHitTest(wParam)) {
            const CPoint point = ToWindow(CPoint(lParam));
            bar->OnMouseMove(m_pOwner, bar->m_nPressedPart != CZynScrollBarImpl::NoPart, point.x, point.y);
            isHandled = TRUE;
        }
        return 0;
    case WM_NCHITTEST:
        if (m_bInDefaultProc)
            return 0;
        isHandled = TRUE;
        return HitTest(wParam, lParam);
    case WM_NCCALCSIZE:
        if (m_bInDefaultProc)
            return 0;
        ReadStyles();
        if (!m_dwScrollStyles)
            return 0;
        isHandled = TRUE;
        return CalcClientArea(wParam, lParam);
    case WM_SIZE: {
        isHandled = TRUE;
        const LRESULT result = OwnerWindowProc(message, wParam, lParam);
        if (::IsWindow(hwnd) && UpdateStyles())
            m_pOwner->PostMessage(ZYLM_REDRAW_SCROLLBAR, WPARAM(-1));
        else if (::IsWindow(hwnd) && m_dwScrollStyles)
            RedrawIfScrolled(); // a smaller window may have nothing to paint
        return result;
    }
    case WM_STYLECHANGING:
    case WM_STYLECHANGED:
        if (!m_bInDefaultProc) {
            const DWORD fresh = reinterpret_cast<const STYLESTRUCT*>(lParam)->styleNew;
            if (int(wParam) == GWL_STYLE)
                m_dwScrollStyles = fresh & scrollStyles;
            else
                m_dwScrollExStyles = fresh & sideStyles;
        }
        return 0;
    case WM_TIMER: isHandled = OnTimer(wParam); return 0;
    case WM_CANCELMODE: {
        CPoint point;
        ::GetCursorPos(&point);
        point = ToWindow(point);
        m_VertBar.StopTracking(m_pOwner, point.x, point.y);
        if (::IsWindow(hwnd))
            m_HorzBar.StopTracking(m_pOwner, point.x, point.y);
        break;
    }
    case WM_MOUSELEAVE:
    case WM_NCMOUSELEAVE:
        m_VertBar.OnMouseLeave(m_pOwner);
        if (::IsWindow(hwnd))
            m_HorzBar.OnMouseLeave(m_pOwner);
        break;
    case WM_MOUSEMOVE: OnMouseMove(CPoint(lParam)); break;
    case WM_HSCROLL:
    case WM_VSCROLL:
        if (!lParam && LOWORD(DWORD_PTR(wParam)) == SB_THUMBTRACK) {
            const BOOL horz = message == WM_HSCROLL;
            isHandled = OnThumbTrack(horz ? SB_HORZ : SB_VERT, (horz ? m_HorzBar : m_VertBar).m_nTrackPos);
        }
        return 0;
    case WM_NCRBUTTONDOWN:
    case WM_NCRBUTTONUP: isHandled = BarFromHitTest(wParam) != nullptr; return 0;
    case WM_RBUTTONDOWN:
    case WM_RBUTTONUP: isHandled = m_VertBar.m_bMouseOver || m_HorzBar.m_bMouseOver || GetPressedBar(); return 0;
    default: return 0;
    }
    isHandled = !::IsWindow(hwnd); // nothing is left that could go on with it
    return 0;
}
